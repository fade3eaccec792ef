using System.Security.Cryptography;
using Engine.Platform;

namespace SDK;

/// <summary>
/// What the game may know of the device. A random id of this installation stands for hardware ids; it keys the save file and is never logged.
/// </summary>
public static class DeviceHelper
{
    const string IdKey = "installation";
    static string deviceId = "", otherId = "";

    static DeviceHelper() => Engine.Runtime.AtReset(() => deviceId = otherId = "");

    static string IdFile => Path.Combine(Folders.User, "installation.id");

    /// <summary>Made once and kept in two places: without it the save file is lost.</summary>
    public static string GetDeviceId()
    {
        if (deviceId.Length > 0) return deviceId;
        string inFile = ReadIdFile(), inPreferences = Preferences.GetText(IdKey);
        if (IsId(inFile)) deviceId = inFile;
        else if (IsId(inPreferences)) deviceId = inPreferences;
        else deviceId = Convert.ToHexString(RandomNumberGenerator.GetBytes(16));
        if (IsId(inPreferences) && inPreferences != deviceId) otherId = inPreferences;
        else Preferences.Set(IdKey, deviceId);
        return deviceId;
    }

    /// <summary>The two places may differ: one is damaged, and only a save knows which. False when they agree.</summary>
    public static bool TryOtherId()
    {
        if (otherId.Length == 0) return false;
        (deviceId, otherId) = (otherId, deviceId);
        return true;
    }

    /// <summary>The present id has opened a save.</summary>
    public static void ConfirmId()
    {
        if (otherId.Length == 0) return;
        otherId = "";
        Preferences.Set(IdKey, deviceId);
    }

    /// <summary>Comes before each save: on a disk that was full a save without its key could never be read.</summary>
    public static void KeepDeviceId()
    {
        if (deviceId.Length > 0 && ReadIdFile() != deviceId) SafeFile.Write(IdFile, System.Text.Encoding.UTF8.GetBytes(deviceId));
    }

    static bool IsId(string text) => text.Length == 32 && text.All(char.IsAsciiHexDigit);

    static string ReadIdFile()
    {
        try { return File.Exists(IdFile) ? File.ReadAllText(IdFile) : ""; }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return ""; }
    }

    public static string GetDeviceBrand() => "unknown";

    /// <summary>For analytics: tells installations apart, and leads nobody back to the id.</summary>
    public static string GetDeviceIDFAorIMEI() =>
        Convert.ToHexStringLower(SHA256.HashData(System.Text.Encoding.UTF8.GetBytes("analytics " + GetDeviceId())))[..16];

    public static string GetSystemVersion() => System.Runtime.InteropServices.RuntimeInformation.OSDescription;
}
