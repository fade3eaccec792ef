/*
 * Keeps ads of a mediation service loaded and turns its events into one yes or no for the caller
 * of Show. InitSdk comes first; nothing is loaded or shown until the service has answered that it
 * takes part. Update then checks both placements at intervals and asks for whatever is missing. A
 * video's events go from Happened over the main thread to Hear, and its end is reported through
 * the stored onClose. An interstitial is answered inside Show itself, without waiting for an
 * event.
 */
using System.Text.Json;
using Engine;

namespace SDK;

/// <summary>
/// Hear ends a video on PlayFailed or Closed. Rewarded only notes that the reward is due, and the
/// others are merely logged.
/// </summary>
public enum MediationEvent { Loaded, LoadFailed, PlayStarted, PlayEnded, PlayFailed, Clicked, Rewarded, Closed }

/// <summary>A service that fetches ads from many networks. Rewarded videos and interstitials each have a placement there.</summary>
public interface IMediation
{
    /// <summary>What becomes of rewarded videos, told on any thread.</summary>
    event Action<MediationEvent>? Happened;

    void SetDebugLog(bool on);
    /// <param name="answered">Hears whether the service takes part.</param>
    void Initialize(string appId, string appKey, Action<bool> answered);
    bool IsReady(AdsType type, string placement);
    /// <summary>As {"isLoading", "isReady"}, or nothing.</summary>
    string GetStatus(AdsType type, string placement);
    void Load(AdsType type, string placement, Dictionary<string, string> extra);
    /// <summary>
    /// Returns no outcome: for a video it comes through Happened, for an interstitial it is not
    /// told.
    /// </summary>
    void Show(AdsType type, string placement);
}

/// <summary>Keeps a rewarded video and an interstitial of a mediation service in store, and gives one answer for each show.</summary>
public sealed class TopViaAdsSdk : IAdSdk
{
    /// <summary>
    /// The first is the time between two looks at the store, the second the wait after Closed for a
    /// late Rewarded.
    /// </summary>
    const float PollInterval = 5, AfterClosing = 0.1f;

    /// <summary>
    /// The field names are the JSON keys of GetStatus, so renaming one would leave it false.
    /// </summary>
    sealed class State { public bool isLoading, isReady; }

    /// <summary>
    /// System.Text.Json passes over fields unless told otherwise, and State has nothing but fields.
    /// </summary>
    static readonly JsonSerializerOptions format = new() { IncludeFields = true };
    static readonly Dictionary<string, string> jsonmap = new() { ["UserId"] = "test_user_id", ["UserExtraData"] = "test_user_extra_data" };

    readonly IMediation mediation;
    string rewardvideoid = "", interstitalid = "";
    /// <summary>
    /// Both start full, so the first load is asked for one interval after updates begin and not in
    /// the first frame.
    /// </summary>
    float time = PollInterval, insertTime = PollInterval;
    Action<bool>? onClose;
    bool isReward;

    public TopViaAdsSdk(IMediation mediation)
    {
        this.mediation = mediation;
        // Events may come on any thread, while Hear changes state and calls into the game; hence
        // the queue to the main thread.
        mediation.Happened += what => Loom.QueueOnMainThread(Hear, what);
    }

    /// <summary>
    /// False until the service answers. Every look at the store and every load depends on it.
    /// </summary>
    public bool SdkIsActive { get; private set; }
    bool HaveVideo => SdkIsActive && mediation.IsReady(AdsType.Reward, rewardvideoid);
    bool HaveInterstitialAd => SdkIsActive && mediation.IsReady(AdsType.FullScreen, interstitalid);

    public void InitSdk(string name)
    {
        // The placements are stored before Initialize, since a service may answer within that call
        // and be asked for ads from then on.
        var build = GUtil.GetBuildConfig() ?? new();
        (rewardvideoid, interstitalid) = (build.rewardPlacement, build.interstitialPlacement);
        mediation.SetDebugLog(false);
        mediation.Initialize(build.adAppId, build.adAppKey, isActive => SdkIsActive = isActive);
    }

    /// <summary>Interstitials wait for a video, too: then the service has answered and has ads.</summary>
    public bool IsAdLoaded(int index) => HaveVideo;

    /// <summary>
    /// For a video, false means that nothing started and onClose will not be called. For an
    /// interstitial, onClose has already run when this returns, with the same value.
    /// </summary>
    public bool Show(int index, Action<bool> onClose)
    {
        Log.Info("广告index:" + index);
        if (index is (int)AdsPosType.Pos1 or (int)AdsPosType.Pos2)
        {
            bool isShown = HaveInterstitialAd;
            if (isShown)
            {
                Log.Info("Developer show InterstitialAd....");
                mediation.Show(AdsType.FullScreen, interstitalid);
            }
            // Tells whether the ad was started, not whether it was watched or closed.
            onClose(isShown);
            return isShown;
        }
        // Checked before the fields change. The callback and the cleared flag then stand before
        // the service is told to play, so its events find this show's state.
        if (index != (int)AdsPosType.Pos0 || !HaveVideo) return false;
        (this.onClose, isReward) = (onClose, false);
        mediation.Show(AdsType.Reward, rewardvideoid);
        return true;
    }

    void Hear(MediationEvent what)
    {
        switch (what)
        {
            case MediationEvent.Loaded: Log.Info("Developer onRewardedVideoAdLoaded------"); break;
            case MediationEvent.PlayStarted: Log.Info("Developer onRewardedVideoAdPlayStart------"); break;
            case MediationEvent.PlayEnded: Log.Info("Developer onRewardedVideoAdPlayEnd------"); break;
            case MediationEvent.PlayFailed: onClose?.Invoke(false); break;
            case MediationEvent.Rewarded:
                // Only noted here; the caller hears of it when Close runs.
                isReward = true;
                goto case MediationEvent.Clicked;
            case MediationEvent.Clicked: Log.Info("Developer onRewardVideoAdPlayClicked------"); break;
            case MediationEvent.Closed: GUtil.DelayCall(AfterClosing, Close, ingnoreTS: true); break; // the reward may be told a little later
        }
    }

    void Close()
    {
        Log.Info($"Developer onRewardedVideoAdPlayClosed------isReward:{isReward}");
        onClose?.Invoke(isReward);
    }

    // ---- the store

    public void Update()
    {
        // Checks before it subtracts: with steps of 0.5 the eleventh call is the first to find
        // zero. The timer is reset even if a video is there.
        if (time <= 0)
        {
            time = PollInterval;
            // HaveVideo is also false while the service is inactive, so Load then logs its error
            // at each interval.
            if (!HaveVideo) Load(0);
        }
        if (insertTime <= 0)
        {
            insertTime = PollInterval;
            if (!HaveInterstitialAd) LoadInterstitialAd();
        }
        time -= Clock.Delta;
        insertTime -= Clock.Delta;
    }

    public void Load(int index)
    {
        // Asks only when a video is neither loading nor ready, so repeated calls do not pile up
        // requests. The index plays no part, as there is one video placement.
        if (!SdkIsActive) Log.Error("adstate:广告SDK没初始化好");
        else if (GetState(AdsType.Reward, rewardvideoid) is { isLoading: false, isReady: false }) mediation.Load(AdsType.Reward, rewardvideoid, jsonmap);
    }

    void LoadInterstitialAd()
    {
        // Silent, unlike Load, which already logs the inactive service.
        if (!SdkIsActive) return;
        var state = GetState(AdsType.FullScreen, interstitalid);
        if (state.isLoading) Log.Info("adstate:插页广告正在加载!");
        else if (state.isReady) Log.Info("adstate:插页广告已经加载好了!");
        else mediation.Load(AdsType.FullScreen, interstitalid, []);
    }

    State GetState(AdsType type, string placement)
    {
        // A JSON null also gives a fresh State, so callers never get null. Neither loading nor
        // ready means that a new load is allowed.
        try { return JsonSerializer.Deserialize<State>(mediation.GetStatus(type, placement), format) ?? new(); }
        catch (JsonException) { return new(); } // no status: neither of the two
    }
}
