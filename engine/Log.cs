namespace Engine;

/// <summary>Everything the program reports. One switch silences all of it; tests listen through <see cref="Written"/>.</summary>
public static class Log
{
    public enum Level { Info, Warning, Error }

    public static bool Enabled = true;
    public static event Action<Level, string>? Written;

    public static void Info(string text) => Write(Level.Info, text);
    public static void Warning(string text) => Write(Level.Warning, text);
    public static void Error(string text) => Write(Level.Error, text);

    static void Write(Level level, string text)
    {
        if (!Enabled) return;
        Written?.Invoke(level, text);
        try
        {
            if (level == Level.Info) Console.Out.WriteLine(text);
            else Console.Error.WriteLine($"{level}: {text}");
        }
        catch (IOException) { } // a desktop keeps this output in a file, and its disk may be full
    }

    internal static void Reset()
    {
        Enabled = true;
        Written = null;
    }
}
