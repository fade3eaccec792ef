using System.Globalization;
using System.Text;

namespace Framework;

/// <summary>Builds short texts in one reused builder a thread.</summary>
public static class StringHelper
{
    [ThreadStatic] static StringBuilder? _builderCache;

    /// <summary>The calling thread's builder, emptied. Take its text before any other call here.</summary>
    public static StringBuilder builderCache => (_builderCache ??= new StringBuilder(50)).Clear();

    public static string Format(string format, params object?[] args)
    {
        var builder = builderCache;
        try { builder.AppendFormat(CultureInfo.InvariantCulture, format, args); }
        catch (Exception ex) { Engine.Log.Error($"format = {format} ex = {ex}"); }
        return builder.ToString();
    }

    public static string Append(string? src, string? arg0) => builderCache.Append(src).Append(arg0).ToString();

    public static string ToLowerAndRemove(string src, HashSet<char>? removeChars)
    {
        var builder = builderCache;
        foreach (char c in src)
            if (removeChars?.Contains(c) != true) builder.Append(char.ToLowerInvariant(c));
        return builder.ToString();
    }
}
