using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Tells the player something where the game has no window to say it in.</summary>
public static partial class Notice
{
    [LibraryImport("user32", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBoxW(nint owner, string text, string title, uint kind);

    /// <summary>Why the game does not open. Who started it by its icon sees no terminal.</summary>
    public static void Show(string text)
    {
        const uint warning = 0x30;
        Log.Error(text);
        if (OperatingSystem.IsWindows()) _ = MessageBoxW(0, text, Folders.ProgramName, warning);
        else Remind(Folders.ProgramName, text);
    }

    /// <summary>A message that the desktop shows for a moment, and nobody has to answer.</summary>
    public static void Remind(string title, string text) => Programs.Start(new("notify-send", ["--", title, text]));
}
