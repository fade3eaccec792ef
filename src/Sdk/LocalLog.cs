using Engine.Platform;

namespace SDK;

/// <summary>Files of lines in the player's folder. A long one is put aside, and the one before it goes.</summary>
static class LocalLog
{
    const long Limit = 1 << 20;

    public static void Write(string name, string line)
    {
        string file = Path.Combine(Folders.User, name);
        try
        {
            if (new FileInfo(file) is { Exists: true, Length: > Limit }) File.Move(file, file + ".old", overwrite: true);
            File.AppendAllText(file, line + "\n");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { } // a full disk must not stop the game
    }
}
