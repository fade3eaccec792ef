/*
 * Lets the game ask for an ad by position and hear the outcome as a sequence of results. CreateSdk
 * wraps the network in a ByteVaneAdsSdk and initializes it, which also hands that network to
 * AdSdkManager. Ad setup, the loaded check before a show and the show itself go through the
 * manager; callbacks and reloads go straight to the network. Until Initialize has run with a
 * config, and again after UnInitialize, a show is answered with NotInitialized.
 */
using Engine;
using Game;

namespace SDK;

public enum AdsPlayResult { IdError, NotInitialized, Show, Click, Close, Complete, Error, Skip, Reward, AllDone, Max }
/// <summary>
/// Cast to int, a position is the index of its ad in the config's list.
/// </summary>
public enum AdsPosType { None = -1, Pos0, Pos1, Pos2, Pos3, Pos4, Max }
public enum AdsType : byte { None, FullScreen, Reward, Max }

/// <summary>Called several times during an attempt; the reward is earned only when Reward came before AllDone.</summary>
public delegate void ShowAdCallback(AdsPosType pos, AdsPlayResult adsResult);

/// <summary>What the game asks of ads. Every show ends with one result and AllDone, or with NotInitialized when there is nothing to show.</summary>
public abstract class AdsSdk
{
    /// <summary>A desktop has no mediation service: the game's own short break takes its place.</summary>
    public static AdsSdk CreateSdk(ChannelConfigItem? config)
    {
        var sdk = new ByteVaneAdsSdk(new TopViaAdsSdk(new ShortBreak()));
        sdk.Initialize(config);
        return sdk;
    }

    public abstract void Initialize(ChannelConfigItem? config);
    public abstract void UnInitialize();
    public abstract void ShowFullScreenAd(AdsPosType pos, ShowAdCallback? callback);
    public abstract void ShowRewardAd(AdsPosType pos, ShowAdCallback? callback);
    public abstract bool IsAdLoaded(AdsPosType pos);
    public abstract void SetStateCallback(Action<string, AdState, string> cb);
    public abstract void SetOptionCallback(Action<string, AdOption> cb);
    public virtual void ReloadAd(int index) { }
    public virtual void ReloadAll() { }
    public virtual void Update() { }
}

/// <summary>Turns a network's answers into results.</summary>
public sealed class ByteVaneAdsSdk(IAdSdk network) : AdsSdk
{
    bool isInitialized;
    int shows;

    public override void Initialize(ChannelConfigItem? config)
    {
        // Without a config isInitialized stays false, so a later show answers NotInitialized.
        if (config == null) return;
        Log.Info("add item app id " + config.adappId_zh);
        AdSdkManager.Instance.InitAdSdk(network);
        List<AdItemInfo> items = [];
        // Zip stops at the shorter list: three ids with two types give only the items 0 and 1. The
        // index is the count before adding, so the first item belongs to Pos0.
        foreach (var (id, type) in config.adIds_zh.Zip(config.adTypes))
        {
            Log.Info("create ad item " + id);
            items.Add(new() { index = items.Count, adId = id, adType = type });
        }
        if (items.Count > 0) AdSdkManager.Instance.InitAds(config.adappId_zh, items);
        isInitialized = true;
    }

    public override void UnInitialize() => isInitialized = false;

    public override bool IsAdLoaded(AdsPosType pos) => network.IsAdLoaded((int)pos);
    public override void SetStateCallback(Action<string, AdState, string> cb) => network.SetStateCallback(cb);
    public override void SetOptionCallback(Action<string, AdOption> cb) => network.SetOptionCallback(cb);
    public override void ReloadAd(int index) => network.ReLoad(index);
    public override void ReloadAll() => network.ReLoadAll();

    public bool LoadVideoAdsState(AdsType type, AdsPosType pos)
    {
        if (!isInitialized) return false;
        Log.Info("LoadVideoAdsState-_isInitialized");
        return AdSdkManager.Instance.IsAdLoaded((int)pos);
    }

    /// <summary>
    /// A failed reward ad ends with Error and AllDone, so nothing is earned.
    /// </summary>
    public override void ShowRewardAd(AdsPosType pos, ShowAdCallback? callback) => Show(pos, callback, AdsPlayResult.Error);

    /// <summary>Nobody asked for these: one that fails counts as seen.</summary>
    public override void ShowFullScreenAd(AdsPosType pos, ShowAdCallback? callback) => Show(pos, callback, AdsPlayResult.Reward);

    void Show(AdsPosType pos, ShowAdCallback? callback, AdsPlayResult failed)
    {
        if (!LoadVideoAdsState(AdsType.None, pos))
        {
            Log.Info("LoadVideoAdsState");
            callback?.Invoke(pos, AdsPlayResult.NotInitialized);
            return;
        }
        // The number ties an answer to its show. If shows was 4, this one is 5; its answer raises
        // shows to 6, and a second answer from number 5 is ignored.
        int show = ++shows;
        // False means that nothing is shown, so the failure is answered here. Should the network
        // have called Answer already, this second call does nothing.
        if (!AdSdkManager.Instance.Show((int)pos, Answer)) Answer(false);

        void Answer(bool finish)
        {
            if (show != shows) return; // answered already, or another one runs
            // Raised before the callbacks, so that a show started inside one of them gets a number
            // of its own.
            shows++;
            callback?.Invoke(pos, finish ? AdsPlayResult.Reward : failed);
            callback?.Invoke(pos, AdsPlayResult.AllDone);
        }
    }

    public void ShowFloatWindow(int x, int y, string param) { }
    public void DestroyFloatWindow(string param) { }
}
