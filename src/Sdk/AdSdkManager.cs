namespace SDK;

public enum AdState { UnLoad, Loading, Loaded, Playing, Error, Complete, AdState_WillPlay, AdState_MetaLoaded, Max }
public enum AdOption { Skip, Closed, ClickBar, Max }

/// <summary>One ad of the channel's row.</summary>
public sealed class AdItemInfo
{
    /// <summary>Also the position that asks for it.</summary>
    public int index;
    public string adId = "";
    public int adType;
    public float lastLoadTime;
    public AdState state;
}

/// <summary>Someone who has ads to show, and answers on the game's own thread. Much of this only some of them need.</summary>
public interface IAdSdk
{
    void InitSdk(string name);
    void InitAds(string adAppId, List<AdItemInfo> items) { }
    /// <summary>False when nothing is shown; else <paramref name="onClose"/> hears whether it was watched to the end.</summary>
    bool Show(int index, Action<bool> onClose);
    void Load(int index) { }
    void ReLoad(int index) { }
    void ReLoadAll() { }
    void Update() { }
    void OnAdStateModify(int index, string adId, int state, string param) { }
    void OnAdOption(int index, string adId, int option) { }
    void OnRewardVerify(int index, string adId, bool verify, int amount, string rewardName) { }
    bool IsAdLoaded(int index);
    void InitNativeClassInfo(string managerName, string listenerName) { }
    void OnAppFocus(float time) { }
    /// <summary>Hears of an ad's name, its state, and what went wrong as {"errorCode", "errorMessage"}.</summary>
    void SetStateCallback(Action<string, AdState, string> cb) { }
    void SetOptionCallback(Action<string, AdOption> cb) { }
}

/// <summary>Keeps the network in use, and gives it its turn in every step.</summary>
public sealed class AdSdkManager : MonoSingleton<AdSdkManager>
{
    IAdSdk? adsdk;

    public void InitAdSdk(IAdSdk? sdk)
    {
        adsdk = sdk;
        sdk?.InitSdk(Object.Name);
    }

    public void InitAds(string adAppId, List<AdItemInfo> items) => adsdk?.InitAds(adAppId, items);
    public void LoadAd(int index) => adsdk?.Load(index);
    public void ReLoadAd(int index) => adsdk?.ReLoad(index);
    public bool Show(int index, Action<bool> onClose) => adsdk?.Show(index, onClose) ?? false;
    public bool IsAdLoaded(int index) => adsdk?.IsAdLoaded(index) ?? false;
    public void OnAppFocus(float time) => adsdk?.OnAppFocus(time);

    protected override void Updated() => adsdk?.Update();
}
