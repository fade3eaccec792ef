using Framework;
using Game;

namespace SDK;

public enum AnalysisSdkType { None, UMora, Korvalin = 3 }

/// <summary>Receives what the game reports about itself.</summary>
public abstract class AnalysisSdk
{
    public static AnalysisSdk? CreateSdk(AnalysisSdkType type, ChannelConfigItem? config, string mark) => type switch
    {
        AnalysisSdkType.UMora => new UmoraAnalysisSdk(),
        AnalysisSdkType.Korvalin => new KorvalinAnalysisSdk(config, mark),
        _ => null,
    };

    public abstract void SendEvent(string eventId, string? value);
    public abstract void SendEvent(string eventId, Dictionary<string, object>? profile, Dictionary<string, object> values);
    public virtual void SendPageEvent(string pageName, int eventId) { }
    public virtual void RegisterUserInfo(string userId, string registerChannel, string registerSource, string registerVersion) { }
    public virtual void UnInitialize() { }
    public virtual void OnAppFocus(bool focus, float time) { }

    protected static string GetISOTimeNow() => Util.DateTimeToIsoTime(SyncSystem.Source.GetUtcNow().UtcDateTime);

    protected static Dictionary<string, string> InitDeviceModel() => new()
    {
        ["brand"] = DeviceHelper.GetDeviceBrand(), ["model"] = "desktop", ["platform"] = Environment.OSVersion.Platform.ToString(),
        ["system_version"] = DeviceHelper.GetSystemVersion(), ["idfa"] = DeviceHelper.GetDeviceIDFAorIMEI(),
    };
}
