/*
 * Converts times, numbers, texts and bytes, and does simple file work. The methods are largely
 * independent of each other; what they share is the encoding, the 1970 start and one text builder
 * per thread. Clock texts are built through StringHelper.Format, so they do not depend on the
 * device's language.
 */
using System.Globalization;
using System.Numerics;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Engine;

namespace Framework;

// Time, numbers, texts and files.
public static partial class Util
{
    /// <summary>Seconds of a minute, minutes of an hour, seconds of an hour.</summary>
    public const int SECONDS = 60, MINUTES = 60, HOURS = 3600;

    /// <summary>
    /// Inside this class the name means this field, not the framework's type. No byte order mark,
    /// and invalid input is replaced rather than thrown on.
    /// </summary>
    public static readonly Encoding UTF8Encoding = new UTF8Encoding(false);
    /// <summary>
    /// Its Kind is unspecified and subtraction ignores Kind, so times must be given in UTC; a local
    /// time would be off by its zone.
    /// </summary>
    static readonly DateTime startDateTime = new(1970, 1, 1);
    /// <summary>
    /// Starts as null on each thread, which is why the property below creates it on demand.
    /// </summary>
    [ThreadStatic] static StringBuilder? _sbCache;
    static StringBuilder sbCache => (_sbCache ??= new StringBuilder(300)).Clear();

    // ---- time, in whole seconds since 1970

    public static long CaculateTimeStamp(DateTime time) => (long)Math.Round((time - startDateTime).TotalSeconds);
    public static DateTime TimeStampToDateTime(long seconds) => startDateTime.AddSeconds(seconds);
    /// <summary>The device's present moment, whatever time is given.</summary>
    public static string DateTimeToIsoTime(DateTime time) => DateTime.UtcNow.ToString("yyyy-MM-ddTHH:mm:ss.fffZ", CultureInfo.InvariantCulture);
    /// <summary>
    /// 3725 gives "01:02:05"; hours may grow past two digits.
    /// </summary>
    public static string FormatTime(int seconds) =>
        StringHelper.Format("{0:00}:{1:00}:{2:00}", seconds / HOURS, seconds % HOURS / SECONDS, seconds % SECONDS);
    /// <summary>
    /// Whole hours are dropped: 3725 gives "02:05". FormatTimeCheckHour therefore switches to
    /// FormatTime from 3600 on.
    /// </summary>
    public static string FormatTimeToMinutes(int seconds) => StringHelper.Format("{0:00}:{1:00}", seconds % HOURS / SECONDS, seconds % SECONDS);
    public static string FormatTimeCheckHour(int seconds) => seconds < HOURS ? FormatTimeToMinutes(seconds) : FormatTime(seconds);

    // ---- numbers

    public static bool IsFloatEqual(float a, float b) => MathF.Abs(a - b) < 0.001f;
    /// <summary>
    /// The limits may come in either order; Math.Clamp alone throws when the lower one is larger.
    /// </summary>
    public static float Clamp(float value, float a, float b) => Math.Clamp(value, MathF.Min(a, b), MathF.Max(a, b));
    public static Vector3 Clamp(Vector3 value, Vector3 min, Vector3 max) =>
        new(Clamp(value.X, min.X, max.X), Clamp(value.Y, min.Y, max.Y), Clamp(value.Z, min.Z, max.Z));
    public static int RandomSign() => GameRandom.Range(0, 2) == 0 ? 1 : -1;

    /// <summary>
    /// [3] draws between 0 and 3, [2, 5, 9] between 2 and 5; further entries are ignored.
    /// </summary>
    public static float RandomRange(IReadOnlyList<float> range) => range.Count switch
    {
        0 => 0,
        1 => GameRandom.Range(0f, range[0]),
        _ => GameRandom.Range(range[0], range[1]),
    };

    /// <summary>
    /// Empty pieces vanish, but unreadable ones keep their place as 0: "1,x,,2" split at commas
    /// gives 1, 0, 2.
    /// </summary>
    public static float[] ConverStrToFloatArr(string text, params char[] separators) =>
        [.. text.Split(separators, StringSplitOptions.RemoveEmptyEntries).Select(p => float.TryParse(p, CultureInfo.InvariantCulture, out float f) ? f : 0)];

    // ---- texts and bytes

    public static byte[] StringToBytes(string text) => UTF8Encoding.GetBytes(text);

    /// <summary>
    /// Keeps only the low byte of each character, so only characters up to U+00FF survive the way
    /// back through ConverBytesToString. The array must hold at least text.Length bytes.
    /// </summary>
    public static int ConvertStringToBytes(string text, byte[] bytes)
    {
        for (int i = 0; i < text.Length; i++) bytes[i] = (byte)text[i];
        return text.Length;
    }

    public static string ConverBytesToString(byte[] bytes, int length)
    {
        var sb = sbCache;
        for (int i = 0; i < length; i++) sb.Append((char)bytes[i]);
        return sb.ToString();
    }

    public static void PrintBytes(byte[] bytes, int length) => Log.Info(string.Concat(bytes.Take(length).Select(b => b + " ")));

    /// <summary>Always empty.</summary>
    public static string GetRandomString(int length, bool digits, bool lower, bool upper, bool special, string custom) => "";

    public static string DictionaryToJson(Dictionary<string, string>? values)
    {
        if (values == null) return "";
        using var stream = new MemoryStream();
        // The inner block ends before the stream is read, because disposing the writer flushes it.
        using (var json = new Utf8JsonWriter(stream, new JsonWriterOptions { Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping }))
        {
            json.WriteStartObject();
            foreach (var (key, value) in values) json.WriteString(key, value);
            json.WriteEndObject();
        }
        return UTF8Encoding.GetString(stream.ToArray());
    }

    // ---- files

    public static void WriteFile(string path, string? text) { if (text != null) WriteFile(path, UTF8Encoding.GetBytes(text)); }

    public static void WriteFile(string path, byte[] bytes)
    {
        // A bare file name has an empty folder part, and there is nothing to create.
        if (Path.GetDirectoryName(path) is { Length: > 0 } folder) CreateDirectory(folder);
        File.WriteAllBytes(path, bytes);
    }

    public static void CreateDirectory(string path) => Directory.CreateDirectory(path);
    public static void DeleteDirectory(string path) { if (Directory.Exists(path)) Directory.Delete(path, true); }

    internal const uint PathHashStart = 0x0027CCDF, PathHashFactor = 0x001958BD;

    /// <summary>
    /// Null and "" both give PathHashStart. Letter case and the kind of slash change the result.
    /// </summary>
    public static uint Path2Hash(string? path)
    {
        uint hash = PathHashStart;
        foreach (char c in path ?? "") hash = (hash * PathHashFactor) ^ (c & 0xFFu);
        return hash;
    }

    public static string FileToMd5(string path, int offset)
    {
        if (!File.Exists(path)) return "";
        using var stream = File.OpenRead(path);
        // An offset past the end hashes no bytes instead of failing.
        stream.Position = Math.Min(offset, stream.Length);
        return Convert.ToHexStringLower(MD5.HashData(stream));
    }
}
