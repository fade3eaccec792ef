using System.Security.Cryptography;
using Engine.Platform;

namespace SDK;

/// <summary>What the game may know of the device. A random id of this installation stands for hardware ids; it keys the save file and is never logged.</summary>
public static class DeviceHelper
{
    const string IdKey = "installation";
    static string _deviceId = "";

    static DeviceHelper() => Engine.Runtime.AtReset(() => _deviceId = "");

    /// <summary>Made once and kept in two places: without it the save file is lost.</summary>
    public static string GetDeviceId()
    {
        if (_deviceId.Length > 0) return _deviceId;
        string file = Path.Combine(Folders.User, "installation.id"), stored = Preferences.GetText(IdKey);
        string beside = File.Exists(file) ? File.ReadAllText(file).Trim() : "";
        _deviceId = beside.Length > 0 ? beside : stored.Length > 0 ? stored : Convert.ToHexString(RandomNumberGenerator.GetBytes(16));
        if (beside != _deviceId) SafeFile.Write(file, System.Text.Encoding.UTF8.GetBytes(_deviceId));
        if (stored != _deviceId) Preferences.Set(IdKey, _deviceId);
        return _deviceId;
    }

    public static string GetDeviceBrand() => "unknown";
    public static string GetDeviceIDFAorIMEI() => GetDeviceId();
    public static string GetSystemVersion() => System.Runtime.InteropServices.RuntimeInformation.OSDescription;
}
