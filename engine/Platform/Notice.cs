using System.ComponentModel;
using System.Diagnostics;
using SDL;

namespace Engine.Platform;

/// <summary>Tells the player something where the game has no window to say it in.</summary>
public static unsafe class Notice
{
    /// <summary>Why the game does not open. Who started it by its icon sees no terminal.</summary>
    public static void Show(string text)
    {
        Log.Error(text);
        bool isSeen = SDL3.SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_WARNING, Folders.ProgramName, text, null);
        if (!isSeen) Remind(Folders.ProgramName, text); // on Wayland without X
    }

    /// <summary>A message that the desktop shows for a moment, and nobody has to answer.</summary>
    public static void Remind(string title, string text)
    {
        try { Process.Start("notify-send", ["--", title, text])?.Dispose(); }
        catch (Exception e) when (e is Win32Exception or IOException) // the latter when the folder in which the game was started has gone
        {
            Log.Info($"no reminder appears: {e.Message}");
        }
    }
}
