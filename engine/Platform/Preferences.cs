/*
 * Holds all settings as strings in one dictionary, loaded from JSON at first use and written back
 * whole after a change. Numbers are turned to text on the way in and parsed again at each get, so
 * a missing or unparsable value yields the caller's default. Failures to read or write are logged,
 * not thrown.
 */
using System.Globalization;
using System.Text.Json;

namespace Engine.Platform;

/// <summary>Small values by key, kept between runs. Each change is on disk before the call returns, by a new file that takes the old one's place.</summary>
public static class Preferences
{
    /// <summary>
    /// Null until the first access loads it, and again after Reset.
    /// </summary>
    static Dictionary<string, string>? values;
    static string File => Path.Combine(Folders.User, "preferences.json");

    /// <summary>Where the first file is missing or damaged, the new one may still wait to take its place.</summary>
    static Dictionary<string, string> Values => values ??= Read(File) ?? Read(File + ".new") ?? [];

    /// <summary>
    /// Null, unlike an empty dictionary, sends Values on to the next source.
    /// </summary>
    static Dictionary<string, string>? Read(string file)
    {
        try
        {
            if (!System.IO.File.Exists(file)) return null;
            var read = JsonSerializer.Deserialize(System.IO.File.ReadAllBytes(file), PreferencesJson.Default.DictionaryStringString);
            // JSON may hold null despite the declared type; dropping such pairs makes their keys
            // count as absent.
            return read?.Where(static pair => pair.Value != null).ToDictionary();
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"{Path.GetFileName(file)} cannot be read: {e.Message}");
            return null;
        }
    }

    public static bool Has(string key) => Values.ContainsKey(key);
    public static string GetText(string key, string otherwise = "") => Values.GetValueOrDefault(key, otherwise);
    /// <summary>
    /// Text such as "1.5" is no int and gives the default too.
    /// </summary>
    public static int GetInt(string key, int otherwise = 0) => int.TryParse(GetText(key), out int value) ? value : otherwise;
    public static float GetFloat(string key, float otherwise = 0) =>
        float.TryParse(GetText(key), CultureInfo.InvariantCulture, out float value) ? value : otherwise;
    public static void Set(string key, int value) => Set(key, value.ToString());
    /// <summary>
    /// Invariant, so 0.5 is stored as "0.5" and read back alike under a language with decimal
    /// commas.
    /// </summary>
    public static void Set(string key, float value) => Set(key, value.ToString("R", CultureInfo.InvariantCulture));

    public static void Set(string key, string value)
    {
        if (Values.TryGetValue(key, out string? old) && old == value) return;
        Values[key] = value;
        Write();
    }

    public static void Remove(string key) { if (Values.Remove(key)) Write(); }

    /// <summary>
    /// After a failure the new value still holds in memory, and the next change tries to write
    /// everything again.
    /// </summary>
    static void Write()
    {
        try { SafeFile.Write(File, JsonSerializer.SerializeToUtf8Bytes(Values, PreferencesJson.Default.DictionaryStringString)); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Error($"settings could not be stored: {e.Message}"); }
    }

    internal static void Reset() => values = null;
}

[System.Text.Json.Serialization.JsonSerializable(typeof(Dictionary<string, string>))]
partial class PreferencesJson : System.Text.Json.Serialization.JsonSerializerContext;
