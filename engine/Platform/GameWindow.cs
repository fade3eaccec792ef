using System.Diagnostics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Platform;

/// <summary>The program's one window: steps the game 60 times a second and draws as often as the machine can.</summary>
public static class GameWindow
{
    static bool goesOn = true, closes;
    /// <summary>The file that the next picture is saved in.</summary>
    static string? savesTo;

    public static bool IsOpen { get; private set; }

    /// <summary>A minimised game goes on. Otherwise it stands still, in silence, until its window is back.</summary>
    public static bool RunsInBackground { get; set; }

    /// <summary>Told once a change: false when the game stands still, true when it goes on. A window that is only covered plays on.</summary>
    public static event Action<bool>? FocusChanged;

    /// <summary>Told again and again while the game stands still, for what a minimised game does.</summary>
    public static event Action? Waits;

    /// <summary>Measured over the last second.</summary>
    public static float PicturesPerSecond { get; private set; }

    /// <summary>Without a display it does not open, and <see cref="Failure"/> says so.</summary>
    public static void Open(string title, int width = 540, int height = 960)
    {
        Failure = SystemWindow.Open(title, width, height);
        if (Failure != null) return;
        enoughTime = 1.08 / (SystemWindow.Rate is > 0 and < 60 and var rate ? rate : 60);
        (IsOpen, closes) = (true, false);
        SceneRenderer.Start();
        AudioPlayer.Open();
    }

    /// <summary>Until the player closes the window, or <see cref="Close"/> is called.</summary>
    public static void Run()
    {
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, CloseInstead);
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, CloseInstead);
        using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, CloseInstead);
        var watch = Stopwatch.StartNew();
        double owed = Clock.Step, last = 0, counted = 0;
        int pictures = 0; // since they were counted
        while (!closes)
        {
            double now = watch.Elapsed.TotalSeconds;
            double passed = now - last;
            last = now;
            // A display of about 60 pictures a second shows each step once, without a stumble now and then.
            owed += Math.Abs(passed - Clock.Step) < 0.0015 ? Clock.Step : passed;
            int steps = (int)(owed / Clock.Step);
            if (steps == 0)
            {
                hadTime = true;
                Thread.Sleep(1);
                continue;
            }
            // After five steps without a picture the game slows down instead of falling further behind.
            if (steps > 5) (steps, owed) = (5, 0);
            else owed -= steps * Clock.Step;
            SystemWindow.ReadEvents();
            FollowFocus();
            if (!goesOn)
            {
                Thread.Sleep(50);
                Waits?.Invoke();
                continue;
            }
            for (int i = 0; i < steps; i++) Runtime.Step();
            Draw();
            now = watch.Elapsed.TotalSeconds;
            pictures++;
            if (now - counted < 1) continue;
            PicturesPerSecond = (float)(pictures / (now - counted));
            (pictures, counted) = (0, now);
        }
        End();
    }

    /// <summary>Everybody is told of the end, then the window goes.</summary>
    internal static void End()
    {
        IsOpen = false;
        Runtime.Reset();
        Gpu.IsReady = false;
        SystemWindow.Close(); // first: a sound server may let us wait
        AudioPlayer.Close();
    }

    static int slow, measured;
    static long lastPicture;
    /// <summary>The last picture was there before the next step was due. A monitor with 100 pictures a second shows it late all the same.</summary>
    static bool hadTime;
    /// <summary>From one picture to the next: 60 a second, or as many as the monitor shows.</summary>
    static double enoughTime;

    /// <summary>A machine that needs long for smooth edges makes do with softened ones, for good.</summary>
    static void Measure(double seconds)
    {
        const int series = 30, mostForOne = 3;
        // Some desktops show a window that others cover only once a second, however fast it draws.
        if (SceneRenderer.Smoothness == 1 || !SceneRenderer.DrewScene || !SystemWindow.HasFocus) return;
        // The slower, the sooner; but a few long ones, as when something loads, decide nothing.
        if (seconds > enoughTime && !hadTime) slow += Math.Min((int)(seconds / enoughTime), mostForOne);
        measured++;
        if (slow > series / 2) SceneRenderer.Smoothness = 1;
        else if (measured < series) return;
        (slow, measured) = (0, 0);
    }

    public static void Close() => closes = true;

    /// <summary>The user logs out, stops the game from its terminal, or closes that: it ends as if he had closed the window.</summary>
    static void CloseInstead(PosixSignalContext signal)
    {
        signal.Cancel = true;
        closes = true;
    }

    /// <summary>Why the game had to end, in words for the player.</summary>
    public static string? Failure { get; private set; }

    /// <summary>Ends the game, because nothing can go on. Players read the first line, and whoever helps them the second.</summary>
    public static void Fail(string message) => (Failure, closes) = (message, true);

    /// <summary>The same when something is missing that was shipped with it.</summary>
    public static void FailWithout(string file) => Fail($"游戏文件缺失或损坏，请重新安装游戏。\n{file} is missing or damaged. Please install the game again.");

    static void FollowFocus()
    {
        bool mayGoOn = RunsInBackground || !SystemWindow.IsMinimised;
        if (mayGoOn == goesOn) return;
        goesOn = mayGoOn;
        Raylib.SetMasterVolume(goesOn ? 1 : 0);
        FocusChanged?.Invoke(goesOn);
    }

    static Func<bool>? isComplete;
    static long keptSince;
    static TimeSpan longest;

    /// <summary>The last picture stays on the screen, and the game goes on behind it, until what comes next is complete or the time is over.</summary>
    public static void KeepPicture(Func<bool> until, float seconds) =>
        (isComplete, keptSince, longest) = (until, Stopwatch.GetTimestamp(), TimeSpan.FromSeconds(seconds));

    internal static bool ShowsOldPicture => isComplete != null;

    static bool KeepsPicture()
    {
        if (isComplete == null) return false;
        if (Stopwatch.GetElapsedTime(keptSince) < longest && !isComplete()) return true;
        isComplete = null;
        return false;
    }

    static void Draw()
    {
        if (!KeepsPicture() || savesTo != null) DrawPicture();
        Tasks.EndPicture();
    }

    static void DrawPicture()
    {
        SystemWindow.BeginPicture();
        // A picture that is saved is worth smooth edges on any machine.
        SceneRenderer.DrawFrame(savesTo != null ? 2 : SceneRenderer.Smoothness);
        if (savesTo != null) SavePicture(savesTo);
        savesTo = null;
        SystemWindow.EndPicture();
        Measure(Stopwatch.GetElapsedTime(lastPicture).TotalSeconds);
        (lastPicture, hadTime) = (Stopwatch.GetTimestamp(), false);
    }

    /// <summary>Draws and saves now: for tools and tests that step the game themselves.</summary>
    public static void DrawTo(string path)
    {
        savesTo = path;
        Draw();
    }

    /// <summary>Draws the present moment, for programs that step the game themselves.</summary>
    public static void DrawOnce() => Draw();

    static unsafe void SavePicture(string path)
    {
        Rlgl.DrawRenderBatchActive();
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var image = new Image
        {
            Data = Rlgl.ReadScreenPixels(Screen.Width, Screen.Height), Width = Screen.Width, Height = Screen.Height, Mipmaps = 1,
            Format = PixelFormat.UncompressedR8G8B8A8,
        };
        Raylib.ExportImage(image, path);
        Raylib.UnloadImage(image);
    }

    /// <summary>Opens the system's browser; only absolute https addresses.</summary>
    public static bool OpenAddress(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme == Uri.UriSchemeHttps
        && SDL.SDL3.SDL_OpenURL(uri.AbsoluteUri);
}
