namespace SDK;

public enum AdsPlayResult { IdError, NotInitialized, Show, Click, Close, Complete, Error, Skip, Reward, AllDone, Max }
public enum AdsPosType { None = -1, Pos0, Pos1, Pos2, Pos3, Pos4, Max }
public enum AdsType : byte { None, FullScreen, Reward, Max }
public enum AdState { UnLoad, Loading, Loaded, Error = 4 }

/// <summary>Called several times during an attempt; the reward is earned only when Reward came before AllDone.</summary>
public delegate void ShowAdCallback(AdsPosType pos, AdsPlayResult adsResult);

/// <summary>Someone who has ads to show, and answers on the game's own thread.</summary>
public interface IAdSdk
{
    bool IsAdLoaded { get; }
    /// <summary>False when there is nothing to show; else <paramref name="onClose"/> hears whether it was watched to the end.</summary>
    bool Show(Action<bool> onClose);
    /// <summary>After failures, and after long absence: for those who keep ads in store.</summary>
    void ReLoadAll() { }
    /// <summary>Hears of the ad's name, its state, and what went wrong as {"errorCode", "errorMessage"}.</summary>
    void SetStateCallback(Action<string, AdState, string> cb);
}

/// <summary>Turns a network's answers into results: every show ends with one result and AllDone, or with NotInitialized.</summary>
public sealed class AdsSdk(IAdSdk network)
{
    int shows;

    /// <summary>There is no ad network on a desktop: the game shows a short break of its own.</summary>
    public static AdsSdk CreateSdk() => new(new TopViaAdsSdk());

    public bool IsAdLoaded => network.IsAdLoaded;
    public void SetStateCallback(Action<string, AdState, string> cb) => network.SetStateCallback(cb);
    public void ReloadAll() => network.ReLoadAll();

    public void ShowRewardAd(AdsPosType pos, ShowAdCallback callback)
    {
        int show = ++shows;
        bool isStarted = network.Show(isWatched =>
        {
            if (show != shows) return; // answered already, or another one runs
            shows++;
            callback(pos, isWatched ? AdsPlayResult.Reward : AdsPlayResult.Error);
            callback(pos, AdsPlayResult.AllDone);
        });
        if (!isStarted) callback(pos, AdsPlayResult.NotInitialized);
    }

    /// <summary>Nobody asked for these: the game goes on at once.</summary>
    public void ShowFullScreenAd(AdsPosType pos, ShowAdCallback callback)
    {
        callback(pos, AdsPlayResult.Reward);
        callback(pos, AdsPlayResult.AllDone);
    }
}
