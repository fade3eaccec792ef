namespace Engine.Platform;

/// <summary>Only one running copy a user: two would overwrite each other's files. The system frees the lock also after a crash.</summary>
public static class SingleCopy
{
    static FileStream? held;

    public static bool TryBecome()
    {
        if (held != null) return true;
        string file = Path.Combine(Folders.User, "running.lock");
        try { held = new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None); }
        catch (IOException) { return !IsHeld(file); } // where nothing can be written, nothing can be overwritten
        return true;
    }

    static bool IsHeld(string file)
    {
        try { if (File.Exists(file)) new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.Read).Dispose(); }
        catch (IOException) { return true; }
        return false;
    }

    internal static void Reset()
    {
        held?.Dispose();
        held = null;
    }
}
