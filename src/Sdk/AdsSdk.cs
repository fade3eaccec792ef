namespace SDK;

public enum AdsPlayResult { IdError, NotInitialized, Show, Click, Close, Complete, Error, Skip, Reward, AllDone, Max }
public enum AdsPosType { None = -1, Pos0, Pos1, Pos2, Pos3, Pos4, Max }
public enum AdsType : byte { None, FullScreen, Reward, Max }
public enum AdState { UnLoad, Loading, Loaded, Playing, Error, Complete, AdState_WillPlay, AdState_MetaLoaded, Max }
public enum AdOption { Skip, Closed, ClickBar, Max }

/// <summary>Called several times during an attempt; the reward is earned only when Reward came before AllDone.</summary>
public delegate void ShowAdCallback(AdsPosType pos, AdsPlayResult adsResult);

/// <summary>Whoever plays the short breaks that pay a reward. Every show ends with one result and AllDone.</summary>
public abstract class AdsSdk
{
    /// <summary>There is no ad network on a desktop: the game shows a short break of its own.</summary>
    public static AdsSdk CreateSdk(Game.ChannelConfigItem? config)
    {
        var sdk = new BreakSdk();
        sdk.Initialize(config);
        return sdk;
    }

    public abstract void Initialize(Game.ChannelConfigItem? config);
    public abstract void UnInitialize();
    public abstract void ShowFullScreenAd(AdsPosType pos, ShowAdCallback? callback);
    public abstract void ShowRewardAd(AdsPosType pos, ShowAdCallback? callback);
    public abstract bool IsAdLoaded(AdsPosType pos);
    public virtual void SetStateCallback(Action<string, AdState, string> cb) { }
    public virtual void SetOptionCallback(Action<string, AdOption> cb) { }
    public virtual void ReloadAd(int index) { }
    public virtual void ReloadAll() { }
    public virtual void Update() { }
}
