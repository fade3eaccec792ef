namespace Engine.Platform;

public static class SafeFile
{
    const int MostTries = 20;

    /// <summary>To be read. Another program may hold the file for a moment: one that looks for viruses, or copies it.</summary>
    public static FileStream Open(string path)
    {
        for (int tries = 1; ; tries++)
        {
            try
            {
                return File.OpenRead(path);
            }
            catch (Exception e) when (tries < MostTries && IsHeld(e))
            {
                Thread.Sleep(50);
            }
        }

        static bool IsHeld(Exception e) =>
            e is UnauthorizedAccessException || e is IOException and not (FileNotFoundException or DirectoryNotFoundException);
    }

    /// <summary>Writes beside the old file, brings it to the disk, and only then swaps: at any moment there is a whole file.</summary>
    public static void Write(string path, ReadOnlySpan<byte> bytes, string? keepOldAs = null)
    {
        string fresh = path + ".new";
        using (var stream = new FileStream(fresh, FileMode.Create, FileAccess.Write, FileShare.None))
        {
            stream.Write(bytes);
            stream.Flush(flushToDisk: true);
        }
        for (int tries = 1; ; tries++)
            try
            {
                if (keepOldAs != null && File.Exists(path)) File.Replace(fresh, path, keepOldAs);
                else File.Move(fresh, path, overwrite: true);
                return;
            }
            // On Windows virus scanners look at what was just written, and nobody else can move it for a moment.
            catch (Exception e) when (tries < MostTries && e is IOException or UnauthorizedAccessException) { Thread.Sleep(10); }
    }
}
