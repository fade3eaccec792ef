using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Keeps the screen on while the game runs, by the means of each system; they end with the game.</summary>
static partial class Awake
{
    [LibraryImport("kernel32")]
    private static partial uint SetThreadExecutionState(uint state);

    public static void Keep()
    {
        const uint fromNowOn = 0x80000000, display = 2, system = 1;
        int game = Environment.ProcessId;
        if (OperatingSystem.IsWindows()) _ = SetThreadExecutionState(fromNowOn | display | system);
        else if (OperatingSystem.IsMacOS()) Start("caffeinate", "-d", "-w", $"{game}");
        else if (OperatingSystem.IsLinux()) Start("systemd-inhibit", "--what=idle", "--why=a game is running", "tail", $"--pid={game}", "-f", "/dev/null");
    }

    // Systems without it have no such rule, either.
    static void Start(string program, params string[] arguments) =>
        Programs.Start(new(program, arguments) { RedirectStandardError = true, RedirectStandardOutput = true });
}
