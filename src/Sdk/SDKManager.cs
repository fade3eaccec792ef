/*
 * Runs one ad attempt at a time, answers its caller through a callback, and creates the outside
 * services in InitSdks. A show method first turns down what may not run; then Begin pauses the
 * game and stores the attempt in curType, adSource, curAdCallback and isEarned. Results pass
 * through OnRewardAdShowCallback or OnFullScreenAdShowCallback into OnAdShowCallback, which clears
 * the attempt on AllDone before it tells the caller. Updated ends an attempt that has been silent
 * for longer than StuckTime. InitSdks has to run first: without an ad service, requests are
 * answered with NotInitialized.
 */
using System.Text.Json;
using Engine;
using Engine.Platform;
using Framework;
using SDK;

namespace Game;

/// <summary>The one way to outside services. Here: the breaks that pay a reward, and interstitials.</summary>
public sealed partial class SDKManager : Component, IManager
{
    /// <summary>
    /// The first is compared with the time given to OnAppFocus, the other two with differences of
    /// Clock.UnscaledTime: silence that ends an attempt, and the wait after which a failed reward
    /// break still pays.
    /// </summary>
    const float ONFOCUS_RELOAD_AD_TIME = 600, StuckTime = 50, LongEnough = 10;
    /// <summary>After so many an ad is loaded anew.</summary>
    const int MostErrors = 3;

    /// <summary>
    /// Holds only until InitSdks overwrites it with the configured value.
    /// </summary>
    public static float FULL_SCREEN_AD_CD_TIME = 180;

    internal AdsSdk? _adsSdk;
    int rewardPlayErrorCount, slashPlayErrorCount;

    // The attempt in progress; its results reach nobody else.
    ShowAdCallback? curAdCallback;
    /// <summary>
    /// None means that no attempt runs. RefuseWhileBusy and both result handlers decide by this
    /// field alone, so it must change together with curAdCallback.
    /// </summary>
    AdsType curType;
    /// <summary>
    /// Set by a Reward result and read at AllDone, so Reward has to come before AllDone for the
    /// break to count.
    /// </summary>
    bool isEarned;
    string adSource = "";
    /// <summary>
    /// The first is the start of the attempt, the second its latest sign of life. A negative second
    /// value switches off the check in Updated.
    /// </summary>
    float lastCallTime, lastAdCodeTime = -1;

    static GameDataManager Data => Global.GameDataManager;

    /// <summary>For developers: interstitials end at once.</summary>
    public bool CloseAd { get; set; }
    /// <summary>
    /// Tells only that Initialize ran; the services themselves come later, with InitSdks.
    /// </summary>
    public bool IsInitialized { get; private set; }
    public void Initialize() => IsInitialized = true;

    public void UnInitialize()
    {
        _adsSdk?.UnInitialize();
        korvalinSdk?.UnInitialize();
        IsInitialized = false;
    }

    public void OnAppFocus(bool focus, float time)
    {
        // Looks at the time alone, not at focus: from 600 on the ads are loaded anew.
        if (time >= ONFOCUS_RELOAD_AD_TIME) _adsSdk?.ReloadAll();
        korvalinSdk?.OnAppFocus(focus, time);
    }

    /// <summary>The channel's login comes first: what it reports goes to the other services.</summary>
    public void InitSdks(ChannelConfigItem? channelConfig, float fullScreenCdTime, string mark, Action? cb)
    {
        FULL_SCREEN_AD_CD_TIME = fullScreenCdTime;
        // Everything in this callback waits for the channel's answer, so the service fields may
        // still be null when InitSdks returns. cb runs last, when they are set.
        ChannelSdk.CreateSdk(channelConfig, (text, channel) =>
        {
            // With a channel, its text becomes both the main and the sub mark. Without one, the
            // main mark comes from the config row, or is empty if there is no row, and the sub
            // mark is the one passed in.
            channelSdk = channel;
            (_channelMainMark, string subMark) = channel != null ? (text, text) : (channelConfig?.channelMark ?? "", mark);
            SetChannelResourceMark(_channelMainMark);
            _adsSdk = AdsSdk.CreateSdk(channelConfig ?? new()); // breaks need no row
            _adsSdk.SetStateCallback(OnAdStateModify);
            _adsSdk.SetOptionCallback(OnAdOption);
            umAnalysisSdk = AnalysisSdk.CreateSdk(AnalysisSdkType.UMora, channelConfig, subMark);
            korvalinSdk = AnalysisSdk.CreateSdk(AnalysisSdkType.Korvalin, channelConfig, subMark);
            pushSdk = PushSdk.CreateSdk(channelConfig);
            // Destroyed removes this handler again; otherwise the window would go on calling into
            // a destroyed manager's service.
            GameWindow.Waits += pushSdk.Update; // that is when reminders are for
            BugReportSdk.CreateSdk(BugReportSdkType.Bugdra, channelConfig, subMark);
            cb?.Invoke();
        });
    }

    public bool IsRewardAdLoaded(AdsPosType pos) => _adsSdk?.IsAdLoaded(pos) ?? false;

    // ---- breaks that pay a reward

    /// <param name="pos">Not heeded: all breaks come from the first place.</param>
    /// <param name="source">Where in the game it was asked for; analytics counts by it.</param>
    public void ShowRewardAd(AdsPosType pos, string source, ShowAdCallback? callback)
    {
        // Comes before Begin, so a used-up limit pauses nothing. The caller hears AllDone without
        // a Reward and must not pay.
        if (!CheckDailyAdTime())
        {
            callback?.Invoke(AdsPosType.Pos0, AdsPlayResult.AllDone);
            // No attempt was begun, so the source is taken from the parameter and not from
            // adSource.
            SendVideoEvent("video_type", "video_location", source, (int)AdsPlayResult.Max);
            return;
        }
        if (RefuseWhileBusy(callback, AdsPosType.Pos0)) return;
        // Only after both refusals, so a request that is turned down lengthens no boost.
        ExtendBuffs();
        ADEvent.VIDEO_FIRST(source);
        Begin(AdsType.Reward, source, callback);
        // Plays the results of a full break through the normal handler. Reward comes before
        // AllDone, so isEarned is set in time and the break counts towards the day's rewards.
        if (Setting.config.closeAd)
        {
            OnRewardAdShowCallback(AdsPosType.Pos0, AdsPlayResult.Show);
            OnRewardAdShowCallback(AdsPosType.Pos0, AdsPlayResult.Reward);
            OnRewardAdShowCallback(AdsPosType.Pos0, AdsPlayResult.AllDone);
        }
        else if (_adsSdk == null) OnRewardAdShowCallback(AdsPosType.Pos0, AdsPlayResult.NotInitialized);
        else
        {
            Data.RecordShowRvTime();
            Log.Info("TOPVIASDK------------------ShowRewardAd");
            _adsSdk.ShowRewardAd(AdsPosType.Pos0, OnRewardAdShowCallback);
        }
    }

    /// <summary>False, and a dialog that says so, when today's rewards are used up.</summary>
    static bool CheckDailyAdTime()
    {
        if (!Data.ReachWatchAdsLimit) return true;
        // Without a UI manager the dialog is left out, but the request is still refused.
        Global.UIManager?.ShowConfirm(new ConfirmParam
        {
            content = StringHelper.Format(LanguageConfig.GetValue(70005), GlobalConfig.DailyAdsLimit), blueConfirmContent = LanguageConfig.GetValue(70006),
            hideOrange = true,
        });
        return false;
    }

    // A second request while one runs is refused, so that no result can reach the wrong window.
    bool RefuseWhileBusy(ShowAdCallback? callback, AdsPosType pos)
    {
        if (curType == AdsType.None) return false;
        // Goes to the new caller only and leaves the running attempt alone. AllDone follows the
        // error, so a caller that waits for the end is released.
        callback?.Invoke(pos, AdsPlayResult.Error);
        callback?.Invoke(pos, AdsPlayResult.AllDone);
        return true;
    }

    /// <summary>
    /// Expects that RefuseWhileBusy has let the request through; otherwise it would overwrite the
    /// callback of a running attempt.
    /// </summary>
    void Begin(AdsType type, string source, ShowAdCallback? callback)
    {
        Data.PauseGame();
        (curType, adSource, curAdCallback, isEarned) = (type, source, callback, false);
        // Setting lastAdCodeTime also arms the check in Updated, so even a service that never
        // answers cannot hold the game.
        lastCallTime = lastAdCodeTime = Clock.UnscaledTime;
    }

    // The merge scene's boosts must not run out during the break.
    static void ExtendBuffs()
    {
        const int seconds = 40;
        long now = (long)Global.ServerTime;
        // Lengthens only a boost that still runs: with now at 1000, an end of 1010 becomes 1050,
        // while 990 stays as it is.
        if (Data.AddGoldtime > now) Data.AddGoldtime += seconds;
        if (Data.AddSpeedtime > now) Data.AddSpeedtime += seconds;
    }

    /// <summary>
    /// Skip is left out, so a skipped break neither raises the error count nor opens the dialog.
    /// </summary>
    static bool IsFailure(AdsPlayResult result) => result is AdsPlayResult.IdError or AdsPlayResult.NotInitialized or AdsPlayResult.Error;

    void OnRewardAdShowCallback(AdsPosType pos, AdsPlayResult result)
    {
        // Drops results that arrive after the attempt was ended by AllDone or by Updated, and
        // those of the other type.
        if (curType != AdsType.Reward) return;
        // Kept now because result may be turned into Reward below, and the closing AllDone still
        // depends on it.
        bool isUnavailable = result == AdsPlayResult.NotInitialized;
        if (IsFailure(result))
        {
            // Sent before result can change, so analytics gets the real failure even when the
            // player is paid.
            SendVideoEvent("video_type", "video_location", adSource, (int)result);
            // Who watched that long gets the reward, whatever went wrong afterwards.
            if (Clock.UnscaledTime - lastCallTime > LongEnough) result = AdsPlayResult.Reward;
            else ShowAdNotLoaded();
            // Counts before comparing: failures one and two only count, the third has the ad
            // loaded anew.
            if (++rewardPlayErrorCount >= MostErrors) _adsSdk?.ReloadAd((int)pos);
            Data.ResumeGame();
        }
        else if (result == AdsPlayResult.AllDone)
        {
            Data.ResumeGame();
            Data.RecordRvCloseTime();
        }
        else if (result == AdsPlayResult.Skip) SendVideoEvent("video_type", "video_location", adSource, (int)result);
        OnAdShowCallback(AdsType.Reward, pos, result);
        // Calls the inner method directly, because the game has already been resumed above and no
        // closing time is to be recorded for a break that did not start.
        if (isUnavailable) OnAdShowCallback(AdsType.Reward, pos, AdsPlayResult.AllDone);
    }

    public void ShowAdNotLoaded() => Global.UIManager?.ShowConfirm(new ConfirmParam
    {
        content = LanguageConfig.GetValue(70007), blueConfirmContent = LanguageConfig.GetValue(70008), hideOrange = true,
    });

    // ---- interstitials

    public void ShowFullScreenAd(AdsPosType pos, string source, ShowAdCallback? callback, bool isforcePlayad, bool isFromBattle)
    {
        // All three conditions are needed; without a callback the request takes the normal way.
        // Nothing has begun yet, so there is nothing to resume.
        if (Setting.config.enableGM && callback != null && CloseAd)
        {
            callback(AdsPosType.Pos1, AdsPlayResult.Reward);
            callback(AdsPosType.Pos1, AdsPlayResult.AllDone);
            return;
        }
        if (_adsSdk == null)
        {
            callback?.Invoke(AdsPosType.Pos1, AdsPlayResult.NotInitialized);
            return;
        }
        if (Data.InsertABTest == EABTest.TestB) return; // this group sees none
        // A forced ad skips the interval but not the test group above. Both returns leave the
        // callback uncalled, so callers cannot count on an answer.
        if (!isforcePlayad && !Data.IsOkInterval(isFromBattle)) return;
        if (RefuseWhileBusy(callback, AdsPosType.Pos1)) return;
        // CheckInsertADType also sets Data.TypeInsert, which the AllDone branch reads for its
        // event.
        Begin(AdsType.FullScreen, CheckInsertADType(source, isforcePlayad, isFromBattle), callback);
        Data.RecordShowInterTime();
        _adsSdk.ShowFullScreenAd(AdsPosType.Pos1, OnFullScreenAdShowCallback);
    }

    static string CheckInsertADType(string source, bool isforcePlayad, bool isFromBattle)
    {
        // Forced wins over battle. The enum's name ends up in the source, so "shop" in a forced
        // call becomes "shop_FORCE".
        if (isforcePlayad) Data.TypeInsert = EInsertAdType.FORCE;
        else Data.TypeInsert = isFromBattle ? EInsertAdType.BATTLE : EInsertAdType.NORMAL;
        return source + "_" + Data.TypeInsert;
    }

    void OnFullScreenAdShowCallback(AdsPosType pos, AdsPlayResult result)
    {
        if (curType != AdsType.FullScreen) return;
        bool isUnavailable = result == AdsPlayResult.NotInitialized;
        if (IsFailure(result))
        {
            SendVideoEvent("insert_type", "insert_location", adSource, (int)AdsPlayResult.Max);
            if (++slashPlayErrorCount >= MostErrors) _adsSdk?.ReloadAd((int)pos);
            Data.ResumeGame();
        }
        else if (result == AdsPlayResult.AllDone)
        {
            // A finished interstitial starts the count anew, so only failures since the last
            // finished one lead to a reload.
            slashPlayErrorCount = 0;
            Data.ResumeGame();
            Data.RecordInterCloseTime();
            // The type goes out twice, as a name in the event id and as a number in the value.
            SendEvent("VIDEO_INSERT_" + Data.TypeInsert, (int)Data.TypeInsert);
        }
        OnAdShowCallback(AdsType.FullScreen, pos, result);
        if (isUnavailable) OnAdShowCallback(AdsType.FullScreen, pos, AdsPlayResult.AllDone);
    }

    void OnAdShowCallback(AdsType type, AdsPosType pos, AdsPlayResult result)
    {
        // Taken before the fields are cleared and called at the very end, so the caller may ask
        // for the next ad from inside its callback without being refused as busy.
        var callback = curAdCallback;
        // Each result restarts the StuckTime wait; AllDone then switches it off with -1.
        lastAdCodeTime = Clock.UnscaledTime;
        if (result == AdsPlayResult.Reward) isEarned = true;
        if (result == AdsPlayResult.AllDone)
        {
            (lastAdCodeTime, curType, curAdCallback) = (-1, AdsType.None, null);
            if (type == AdsType.Reward && isEarned)
            {
                // Only what paid him uses up the day's rewards.
                Data.OnWatchAdsEnd(adSource, type, pos, result);
                SendEvent(DefineAnalysisEventId.VIDEO_ALL, Global.ABTestManager?.TestMark());
                Log.Info("video_all-------->VIDEO_ALL");
            }
            // Cleared only after OnWatchAdsEnd has used it.
            adSource = "";
        }
        callback?.Invoke(pos, result);
    }

    void SendVideoEvent(string typeKey, string placeKey, string source, int reason) =>
        SendEvent(DefineAnalysisEventId.EVENT_VIDEO, new() { [typeKey] = "fail", [placeKey] = source, ["reason"] = reason });

    internal void OnAdStateModify(string adId, AdState state, string param)
    {
        // Relies on the order of AdState: a new state placed below Loaded would be reported as
        // "loaded".
        if (state <= AdState.Loaded)
            SendEvent("ad_load", new() { ["load_result"] = state switch { AdState.UnLoad => "onload", AdState.Loading => "loading", _ => "loaded" } });
        if (state != AdState.Error) return;
        int code = 0;
        string message = "";
        try
        {
            using var json = JsonDocument.Parse(param);
            // The code must be a number inside a JSON string:
            // {"errorCode":"12","errorMessage":"x"} gives 12 and "12_x". A bare number makes
            // GetString throw, which is caught below.
            code = int.Parse(json.RootElement.GetProperty("errorCode").GetString()!);
            message = json.RootElement.GetProperty("errorMessage").GetString() ?? "";
        }
        catch (Exception e) when (e is JsonException or KeyNotFoundException or FormatException or OverflowException or InvalidOperationException
            or ArgumentNullException)
        {
            Log.Error(e.Message);
        }
        // Sent even if param could not be read. When the code fails, 0 and an empty message remain
        // and the second event carries "0_"; when only the message is missing, the code is kept.
        SendEvent("ad_loaderror", new() { ["error_code"] = code });
        SendEvent(DefineAnalysisEventId.ADS_STATE_ERROR, StringHelper.Format("{0}_{1}", code, message));
    }

    void OnAdOption(string adId, AdOption option) { }

    protected override void Destroyed() { if (pushSdk != null) GameWindow.Waits -= pushSdk.Update; }

    protected override void Updated()
    {
        _adsSdk?.Update();
        pushSdk?.Update();
        // A negative time means nothing to watch. Exactly StuckTime still waits; only more than
        // that ends the attempt.
        if (lastAdCodeTime < 0 || Clock.UnscaledTime - lastAdCodeTime <= StuckTime) return;
        // Nobody answered: the attempt ends as failed, and the game goes on.
        var (type, pos, callback) = (curType, curType == AdsType.FullScreen ? AdsPosType.Pos1 : AdsPosType.Pos0, curAdCallback);
        (lastAdCodeTime, curType, curAdCallback, adSource) = (-1, AdsType.None, null, "");
        // The attempt is already cleared here, so the callbacks below may start another. While the
        // connecting window shows, the game is not resumed from here.
        if (!UIConnecting.IsShowing) Data.ResumeGame();
        if (type == AdsType.None) return;
        callback?.Invoke(pos, AdsPlayResult.Error);
        callback?.Invoke(pos, AdsPlayResult.AllDone);
    }
}
