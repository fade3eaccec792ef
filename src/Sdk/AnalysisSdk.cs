/*
 * Defines what the game can report about itself and creates the reporter for a configured type.
 * CreateSdk also initializes it, so a caller gets it ready for events, or null for a type that has
 * no reporter here. The static helpers supply the time and the device description that reporters
 * put into their events.
 */
using Framework;
using Game;

namespace SDK;

public enum AnalysisSdkType { None, UMora, Brisklow, Korvalin, DmpAndroid, Max }

/// <summary>Receives what the game reports about itself.</summary>
public abstract class AnalysisSdk
{
    public static AnalysisSdk? CreateSdk(AnalysisSdkType type, ChannelConfigItem? config, string mark)
    {
        AnalysisSdk? sdk = type switch
        {
            AnalysisSdkType.UMora => new UmoraAnalysisSdk(),
            AnalysisSdkType.Korvalin => new KorvalinAnalysisSdk(),
            _ => null,
        };
        sdk?.Initialize(config, mark);
        return sdk;
    }

    public abstract void Initialize(ChannelConfigItem? config, string mark);
    public abstract void UnInitialize();
    public abstract void SendEvent(string eventId, string? value);
    /// <summary>
    /// Passes no profile; what a missing profile means is up to the reporter.
    /// </summary>
    public void SendEvent(string eventId, Dictionary<string, object> values) => SendEvent(eventId, null, values);
    public abstract void SendEvent(string eventId, Dictionary<string, object>? profile, Dictionary<string, object> values);
    public virtual void SendPageEvent(string pageName, int eventId) { }
    public virtual void RegisterUserInfo(string userId, string registerChannel, string registerSource, string registerVersion) { }
    public virtual void OnAppFocus(bool focus, float time) { }

    public static string GetISOTimeNow() => Util.DateTimeToIsoTime(SyncSystem.Source.GetUtcNow().UtcDateTime);

    /// <summary>
    /// The "idfa" entry carries the random id of this installation from DeviceHelper, not a
    /// hardware id.
    /// </summary>
    public static Dictionary<string, string> InitDeviceModel() => new()
    {
        ["brand"] = DeviceHelper.GetDeviceBrand(), ["model"] = "desktop", ["platform"] = Environment.OSVersion.Platform.ToString(),
        ["system_version"] = DeviceHelper.GetSystemVersion(), ["idfa"] = DeviceHelper.GetDeviceIDFAorIMEI(),
    };
}
