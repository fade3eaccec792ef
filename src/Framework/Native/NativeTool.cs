using System.Security.Cryptography;

namespace Framework;

/// <summary>Path hashes and MD5 texts, as the resource lists hold them.</summary>
public static class NativeTool
{
    static readonly Dictionary<string, uint> hashes = [];

    /// <summary>Upper and lower case give the same hash (A to Z only).</summary>
    public static uint LowerPathToHash(string path) => Hash(string.Create(path.Length, path, static (to, from) =>
    {
        for (int i = 0; i < to.Length; i++) to[i] = from[i] is >= 'A' and <= 'Z' ? (char)(from[i] + 32) : from[i];
    }));

    public static uint NormalPathToHash(string path) => Hash(path);

    static uint Hash(string text)
    {
        if (hashes.TryGetValue(text, out uint known)) return known;
        uint hash = Util.PathHashStart;
        foreach (byte b in Util.UTF8Encoding.GetBytes(text))
        {
            if (b == 0) break;
            hash = (hash * Util.PathHashFactor) ^ b;
        }
        return hashes[text] = hash;
    }

    /// <summary>Empty when there is no such file or it cannot be read.</summary>
    public static string FileToMd5(string filePath)
    {
        if (!File.Exists(filePath)) return "";
        try
        {
            using var stream = File.OpenRead(filePath);
            return Text(MD5.HashData(stream));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return ""; }
    }

    /// <param name="length">The end of the range, not a count.</param>
    public static string BufferToMd5(byte[]? data, uint offset, int length) => data == null ? "" : Text(MD5.HashData(data.AsSpan((int)offset..length)));

    // The lists hold the digits in a field of 40 characters.
    static string Text(byte[] digest) => Convert.ToHexStringLower(digest).PadRight(40, '\0');
}
