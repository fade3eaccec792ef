namespace Engine.Platform;

/// <summary>Only one running copy a user: two would overwrite each other's files. The system frees the lock also after a crash.</summary>
public static class SingleCopy
{
    static FileStream? held;

    public static bool TryBecome()
    {
        if (held != null) return true;
        try
        {
            held = new FileStream(Path.Combine(Folders.User, "running.lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            return true;
        }
        catch (IOException) { return false; }
    }

    internal static void Reset()
    {
        held?.Dispose();
        held = null;
    }
}
