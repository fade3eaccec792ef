/*
 * Forwards game events, page views, reminders and channel actions to the services held in the
 * fields here, which InitSdks fills. Until then those calls do nothing. Events with a dictionary
 * of values go to korvalinSdk together with a player profile, while events with a single value go
 * to umAnalysisSdk as text. The main channel mark decides the resource suffix and which contact
 * and terms entries are shown. ADEvent puts ready-made events together and sends them through
 * Global.SDKManager.
 */
using System.Runtime.CompilerServices;
using Engine;
using SDK;

namespace Game;

// Analytics, reminders and the channel that the build is for.
partial class SDKManager
{
    /// <summary>Counted events and pages; events with values.</summary>
    AnalysisSdk? umAnalysisSdk, korvalinSdk;
    /// <summary>
    /// InitSdks hooks its Update to GameWindow.Waits and Destroyed unhooks it, so putting another
    /// object here needs the same two steps.
    /// </summary>
    internal PushSdk? pushSdk;
    ChannelSdk? channelSdk;
    /// <summary>
    /// Both are empty until the channel has answered in InitSdks. The second is derived from the
    /// first, for instance "_tap" from "Android_TapRoo".
    /// </summary>
    string _channelMainMark = "", _channelResourceMark = "";

    /// <summary>An event with values; the player's profile goes with it.</summary>
    [OverloadResolutionPriority(1)] // lets callers write new() for the values
    public void SendEvent(string eventId, Dictionary<string, object> values)
    {
        // Left before the profile is built, so without the service neither config nor game data is
        // touched.
        if (korvalinSdk == null) return;
        var profile = new Dictionary<string, object>(32) { ["id_level"] = Global.ConfigManager.cupRankCofnig.GetRankConfigItem(false, -1)?.id ?? 0 };
        // A test that is null leaves its key out of the profile instead of sending a default
        // group.
        if (Global.ABTestManager is { } tests)
        {
            if (tests.boxABTest is { } box) profile["ABtest_8box"] = box.testVal == EABTest.TestA ? "A" : "B";
            // Three groups here: whatever is neither TestA nor TestB counts as C. The other two
            // tests report everything but TestA as B.
            if (tests.aiABTest is { } ai) profile["Abtest_level"] = ai.testVal switch { EABTest.TestA => "A", EABTest.TestB => "B", _ => "C" };
            if (tests.boxOutputAbTest is { } output) profile["ABtest_diamond"] = output.testVal == EABTest.TestA ? "A" : "B";
        }
        // Gets the same dictionary after the keys above are set, so what it writes joins them in
        // one profile.
        Global.GameDataManager?.GetEventProps(profile);
        korvalinSdk.SendEvent(eventId, profile, values);
    }

    /// <summary>A counted event.</summary>
    public void SendEvent(string eventId, string? value)
    {
        if (umAnalysisSdk == null) return;
        Log.Info("umoralog" + eventId);
        umAnalysisSdk.SendEvent(eventId, value);
    }

    /// <summary>
    /// Takes numbers and enums the counted way by turning them into text: an int 2 is sent as "2".
    /// </summary>
    public void SendEvent<T>(string eventId, T value) where T : struct => SendEvent(eventId, value.ToString());

    /// <param name="eventId">0: the page opens, 1: it closes.</param>
    public void SendPageEvent(string pageName, int eventId) => umAnalysisSdk?.SendPageEvent(pageName, eventId);

    public void RegisterUserInfo(string userId, string registerChannel, string registerSource, string registerVersion) =>
        korvalinSdk?.RegisterUserInfo(userId, registerChannel, registerSource, registerVersion);

    // ---- reminders

    public void SendPush(int groupId, string title, string msg, DateTime time) => pushSdk?.Notify(groupId, title, msg, time);
    public void ClearNotify() => pushSdk?.ClearNotify();

    // A push service may call these by name.
    public void OnReceiveMessage(string text) => Log.Info("recv----message-----" + text);
    public void OnReceiveNotification(string text) => Log.Info("recv---notification---" + text);
    public void OnOpenNotification(string text) => Log.Info("recv---openNotification---" + text);
    public void OnJPushTagOperateResult(string text) => Log.Info("JPush tag operate result: " + text);
    public void OnJPushAliasOperateResult(string text) => Log.Info("JPush alias operate result: " + text);
    public void OnGetRegistrationId(string text) => Log.Info("JPush on get registration Id: " + text);
    public void OnMobileNumberOperatorResult(string text) => Log.Info("JPush On Mobile Number Operator Result: " + text);

    // ---- the channel that the build is for

    public void Login() => channelSdk?.Login();
    public void Logout() => channelSdk?.Logout();
    public void DoChannelAction(string aType, string param) => channelSdk?.DoChannelAction(aType, param);
    /// <summary>
    /// Loads nothing; the callback runs before this returns, so a caller that waits for it goes on
    /// at once.
    /// </summary>
    public void ReloadChannelConfig(string channelMark, Action? callback) => callback?.Invoke();
    public void RateInAppStore() { }

    public string ChannelMainMark => _channelMainMark;
    public string ChannelResourceMark => _channelResourceMark;

    /// <summary>
    /// InitSdks calls this with the main mark. A mark not listed clears the suffix instead of
    /// keeping the last one.
    /// </summary>
    public void SetChannelResourceMark(string channelMark) => _channelResourceMark = channelMark switch
    {
        "Android_TapRoo" => "_tap",
        "m4127" => "_yxdq",
        "Android_Kuaida" => "_bmh",
        _ => "",
    };

    /// <summary>
    /// Compares the exact text, so it is false for an unknown mark and before InitSdks has set one.
    /// </summary>
    public bool ShowContactInfo => _channelMainMark is "Android_TapRoo" or "Android_Kuaida" or "IOS_China_GVT" or "IOS_GVT_Test" or "Android_GVT_Test";
    public bool ShowContractUs => _channelMainMark is "m4127" or "vilo";
    public bool ShowPrivateTerms => ShowContractUs;
}

/// <summary>
/// Ready-made events of the merge scene and of breaks. The names that analytics receives for start and finish are swapped; its reports rely on
/// that.
/// </summary>
public static class ADEvent
{
    /// <summary>
    /// Goes out under the same event name as PLAYER_HANG_UP_START below; the "type" value is found
    /// only here.
    /// </summary>
    public static void VIDEO_HANG_UP_BONUS(int adtimes, int playerid, int boxtype) =>
        Global.SDKManager?.SendEvent("PLAYER_HANG_UP_FINISH", new() { [" Count"] = adtimes, ["Player_ID"] = playerid, ["type"] = boxtype });

    public static void PLAYER_HANG_UP_FINISH(int hanguptimes, int id) =>
        Global.SDKManager?.SendEvent("PLAYER_HANG_UP_START", new() { ["Count"] = hanguptimes, ["Player_ID"] = id });

    public static void PLAYER_HANG_UP_START(int hanguptimes, int id) =>
        Global.SDKManager?.SendEvent("PLAYER_HANG_UP_FINISH", new() { ["Count"] = hanguptimes, ["Player_ID"] = id });

    public static void VIDEO_FIRST(string adid)
    {
        // The pattern fails both without a data manager and when the flag is already set. The flag
        // is raised before sending, so later calls stop here. As adid is a string, this takes the
        // counted route without a profile.
        if (Global.GameDataManager is not { FirstWatchAD: false } data) return;
        data.FirstWatchAD = true;
        Global.SDKManager?.SendEvent("PLAYER_HANG_UP_FINISH", adid);
    }
}
