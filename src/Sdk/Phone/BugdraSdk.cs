using Framework;
using Game;

namespace SDK;

/// <summary>Sets up the phone's crash reports, which then work on their own.</summary>
public sealed class BugdraSdk : BugReportSdk
{
    public override void Initialize(ChannelConfigItem? config, string mark)
    {
        var reports = Phone.GetInstance("Bugdra");
        reports?.Call("setDebug", Setting.config.enableGM);
        reports?.Call("setDefaults", config?.channelMark ?? "", Global.gameVersion, DeviceHelper.GetDeviceIDFAorIMEI(), 0);
        reports?.Call("init", config?.bugdraAppId ?? "");
        reports?.Call("catchExceptions");
    }
}

/// <summary>Phones get no reminders so far.</summary>
public sealed class AndroidPushSdk : PushSdk;
