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
        // The library below would crash.
        if (OperatingSystem.IsLinux() && string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY")))
        {
            Failure = "没有找到屏幕，游戏窗口打不开。\nThere is no screen to open a window on (DISPLAY is not set).";
            return;
        }
        Keyboard.Prepare();
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        // Always run: otherwise the library itself waits while the window is minimised, and nobody is told.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | ConfigFlags.AlwaysRunWindow);
        unsafe
        {
            Raylib.SetTraceLogCallback(&HearStart);
            Raylib.InitWindow(width, height, title);
            Raylib.SetTraceLogCallback(null);
        }
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetWindowMinSize(270, 480);
        Icon.Show();
        FitToMonitor(width, height);
        int shownPerSecond = Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor());
        enoughTime = 1.08 / (shownPerSecond is > 0 and < 60 ? shownPerSecond : 60);
        (Screen.Width, Screen.Height, IsOpen) = (Raylib.GetScreenWidth(), Raylib.GetScreenHeight(), true);
        Mouse.Listen();
        SceneRenderer.Start();
        (Failure, closes) = (null, false);
        AudioPlayer.Open();
        Awake.Keep();
    }

    /// <summary>Warnings of the library below while it opens the window. Where nothing can draw, it would crash next.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(System.Runtime.CompilerServices.CallConvCdecl)])]
    static unsafe void HearStart(int level, sbyte* text, sbyte* values)
    {
        const string ofWindow = "GLFW: ";
        string warning = Logging.GetLogMessage((nint)text, (nint)values);
        Log.Warning(warning);
        if (!warning.StartsWith(ofWindow)) return;
        string fault = warning[ofWindow.Length..];
        bool lacksGraphics = fault.Contains("Failed to initialize") || fault.Contains("GL"); // WGL, GLX, NSGL, OpenGL
        if (!lacksGraphics) return;
        Notice.Show("游戏窗口打不开：请更新显卡驱动，再试一次。\n"
            + "The game's window cannot be opened: it needs a screen, and a graphics driver with OpenGL 3.3.");
        Environment.Exit(1);
    }

    /// <summary>Never higher than the monitor has room for, at 9:16.</summary>
    static void FitToMonitor(int width, int height)
    {
        const int bars = 80, titleBar = 32;
        int monitor = Raylib.GetCurrentMonitor();
        // Only a Mac enlarges windows itself. Elsewhere title bar and task bar are larger where texts are, and so is the game.
        bool isMac = OperatingSystem.IsMacOS();
        float scale = isMac ? 1 : Math.Max(Raylib.GetWindowScaleDPI().Y, 1);
        int room = Raylib.GetMonitorHeight(monitor) - (int)(bars * scale);
        if (room <= 0) return;
        int high = Math.Min(room, (int)(height * scale)), wide = high * width / height;
        if (high != height) Raylib.SetWindowSize(wide, high);
        if (isMac) return;
        // The library leaves a high window's title bar above the screen, and not every desktop pulls it down.
        var corner = Raylib.GetMonitorPosition(monitor);
        Raylib.SetWindowPosition((int)corner.X + (Raylib.GetMonitorWidth(monitor) - wide) / 2, (int)(corner.Y + titleBar * scale) + (room - high) / 2);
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
        while (!closes && !Raylib.WindowShouldClose())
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
            // Once for each picture: the library looks at the devices when it has shown one.
            ReadInput();
            if (!goesOn)
            {
                Thread.Sleep(50);
                Waits?.Invoke();
                Raylib.PollInputEvents();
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
        AudioPlayer.Close();
        Raylib.CloseWindow();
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
        if (SceneRenderer.Smoothness == 1 || !SceneRenderer.DrewScene || !Raylib.IsWindowFocused()) return;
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

    static void ReadInput()
    {
        // On some systems a minimised window has no size at all: nothing could be worked out from that.
        if (!Raylib.IsWindowMinimized()) (Screen.Width, Screen.Height) = (Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        bool mayGoOn = RunsInBackground || !Raylib.IsWindowMinimized();
        if (goesOn != mayGoOn)
        {
            goesOn = mayGoOn;
            Raylib.SetMasterVolume(goesOn ? 1 : 0);
            FocusChanged?.Invoke(goesOn);
        }
        var pointer = Mouse.Read();
        float wheel = Raylib.GetMouseWheelMove();
        if (wheel != 0) Input.Add(new(InputKind.Wheel, pointer, wheel));
        Keyboard.Read();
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
        if (KeepsPicture() && savesTo == null) Raylib.PollInputEvents();
        else DrawPicture();
        Tasks.EndPicture();
    }

    static void DrawPicture()
    {
        Raylib.BeginDrawing();
        // A picture that is saved is worth smooth edges on any machine.
        SceneRenderer.DrawFrame(savesTo != null ? 2 : SceneRenderer.Smoothness);
        if (savesTo != null) SavePicture(savesTo);
        savesTo = null;
        Raylib.EndDrawing();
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

    static void SavePicture(string path)
    {
        Rlgl.DrawRenderBatchActive();
        var image = Raylib.LoadImageFromScreen();
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        Raylib.ExportImage(image, path);
        Raylib.UnloadImage(image);
    }

    /// <summary>Opens the system's browser; only absolute https addresses.</summary>
    public static bool OpenAddress(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme == Uri.UriSchemeHttps
        && Programs.Start(new(uri.AbsoluteUri) { UseShellExecute = true });
}
