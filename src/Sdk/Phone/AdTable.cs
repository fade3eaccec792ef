/*
 * Keeps a state for each ad, found by its index, and takes it round from loading to showing to
 * closing. AdTable holds the rules: commands leave through CallManager, and the answers come back
 * later through OnAdStateModify, OnAdOption and OnRewardVerify. On Android the order is
 * InitNativeClassInfo, InitSdk, InitAds, since without a manager InitAds fills nothing. Update
 * must then be called again and again, because it alone retries a load that failed or got no
 * answer. UnionAdSdk has no table and turns nearly everything down.
 */
using Engine;

namespace SDK;

/// <summary>A table of ads, each with a state of its own that the phone's reports move on.</summary>
public abstract class AdTable : IAdSdk
{
    const float Patience = 10;

    readonly Dictionary<int, AdItemInfo> items = [];
    /// <summary>
    /// A callback waits here from Show until the Closed report, at most one for an index.
    /// </summary>
    readonly Dictionary<int, Action<bool>> closeCallbacks = [];
    Action<string, AdState, string>? stateCallback;
    Action<string, AdOption>? optionCallback;

    protected virtual bool HasManager => true;
    protected virtual void CallManager(string method, params object?[] arguments) { }

    public abstract void InitSdk(string name);
    public virtual void InitNativeClassInfo(string managerName, string listenerName) { }
    public void SetStateCallback(Action<string, AdState, string> cb) => stateCallback = cb;
    public void SetOptionCallback(Action<string, AdOption> cb) => optionCallback = cb;

    public virtual void InitAds(string adAppId, List<AdItemInfo> ads)
    {
        if (!HasManager) return;
        items.Clear();
        closeCallbacks.Clear();
        foreach (var ad in ads)
        {
            // The first ad with an index wins. A second one is logged and never reaches the
            // manager.
            if (items.TryAdd(ad.index, ad)) CallManager("initAd", ad.index, ad.adType, ad.adId);
            else Log.Error("The index is exists, please check index = " + ad.index);
        }
        // A second pass, so that the manager has been told of all the ads before it is asked to
        // load one.
        foreach (int index in items.Keys) Load(index);
    }

    /// <summary>
    /// Works only from UnLoad, so repeated calls send no second "loadAd" while one is under way.
    /// The time noted here is what Update measures Patience from.
    /// </summary>
    public void Load(int index)
    {
        if (!HasManager || !items.TryGetValue(index, out var ad)) Log.Info("The manager or item is null");
        else if (ad.state != AdState.UnLoad) Log.Info("The ad is loaded " + index);
        else
        {
            (ad.lastLoadTime, ad.state) = (Clock.Time, AdState.Loading);
            CallManager("loadAd", index);
        }
    }

    /// <summary>
    /// Forgets the state whatever it is, even Loaded, because Load would otherwise turn the ad
    /// away. An unknown index ends in Load's log line.
    /// </summary>
    public void ReLoad(int index)
    {
        if (items.TryGetValue(index, out var ad)) ad.state = AdState.UnLoad;
        Load(index);
    }

    public void ReLoadAll() { foreach (int index in items.Keys) ReLoad(index); }

    public bool IsAdLoaded(int index) => items.TryGetValue(index, out var ad) && ad.state == AdState.Loaded;

    /// <summary>
    /// When the ad can't be shown, onClose hears false before this returns. Otherwise it is called
    /// later, from OnAdOption, with true only if the ad was watched to its end.
    /// </summary>
    public bool Show(int index, Action<bool> onClose)
    {
        if (!HasManager || !IsAdLoaded(index))
        {
            onClose(false);
            return false;
        }
        closeCallbacks[index] = onClose;
        CallManager("showAd", index);
        return true;
    }

    public void Update()
    {
        foreach (var ad in items.Values)
        {
            // An ad asked for at 100 with no answer is still waiting at 110; just after that it
            // becomes UnLoad, and the next Update loads it. An error reported at 103 also waits
            // until 110, as the time counts from the load and not from the error. Playing and
            // Complete are left alone.
            if (ad.state == AdState.UnLoad) Load(ad.index);
            else if ((ad.state is AdState.Loading or AdState.Error) && Clock.Time - ad.lastLoadTime > Patience) ad.state = AdState.UnLoad;
        }
    }

    public void OnAppFocus(float time)
    {
        // Only a loaded ad survives. The others needn't wait out Patience: the next Update asks
        // for them again.
        foreach (var ad in items.Values)
            if (ad.state != AdState.Loaded) ad.state = AdState.UnLoad;
    }

    // ---- the phone's reports

    public virtual void OnAdStateModify(int index, string adId, int state, string param)
    {
        if (!items.TryGetValue(index, out var ad)) return;
        // Only what was playing can have been watched to its end.
        bool isOutOfPlace = (AdState)state == AdState.Complete && ad.state is not (AdState.Playing or AdState.Complete);
        // A Complete for an ad that is merely Loaded makes it UnLoad, so closing it gives no
        // reward and it is fetched anew. A second Complete is accepted, since a state report and a
        // verified reward can both bring one. The callback is told the state as reported, not the
        // corrected one.
        ad.state = isOutOfPlace ? AdState.UnLoad : (AdState)state;
        stateCallback?.Invoke(adId, (AdState)state, param);
    }

    public virtual void OnAdOption(int index, string adId, int option)
    {
        if ((AdOption)option == AdOption.Closed && items.TryGetValue(index, out var ad))
        {
            // Must be read before the next line overwrites the state, or no ad would ever count as
            // watched.
            bool isWatched = ad.state == AdState.Complete;
            ad.state = AdState.UnLoad;
            // Remove takes the callback out as it is read, so a second Closed report calls nobody.
            if (closeCallbacks.Remove(index, out var close)) Guard.Call(close, close => close(isWatched));
        }
        // Told of every option, also for an index that is not in the table.
        optionCallback?.Invoke(adId, (AdOption)option);
    }

    public virtual void OnRewardVerify(int index, string adId, bool verify, int amount, string rewardName)
    {
        // Takes the same way as a reported Complete, so a reward counts only for an ad that was
        // playing or is complete already. Without verify nothing changes.
        if (verify) OnAdStateModify(index, adId, (int)AdState.Complete, "");
    }
}

/// <summary>An ad manager on Android.</summary>
public sealed class AndroidAdByteVaneSDK : AdTable
{
    string managerClassName = "", listenerClassName = "";
    INativeObject? manager;

    protected override bool HasManager => manager != null;
    protected override void CallManager(string method, params object?[] arguments) => manager?.Call(method, arguments);

    public override void InitNativeClassInfo(string managerName, string listenerName) => (managerClassName, listenerClassName) = (managerName, listenerName);

    public override void InitSdk(string name)
    {
        manager = Phone.GetInstance(managerClassName);
        // The listener is handed over here, ahead of "init" and "initAd", so that their answers
        // find somebody to hear them.
        manager?.Call("setAdListener", new AdListenerCallback(listenerClassName, this));
    }

    public override void InitAds(string adAppId, List<AdItemInfo> ads)
    {
        // Goes before the base, which sends "initAd" and "loadAd" for the ads. Without an activity
        // "init" is left out, but the table is still filled.
        if (Phone.Activity is { } activity) manager?.Call("init", activity, adAppId);
        base.InitAds(adAppId, ads);
    }
}

/// <summary>The same table where nothing is called: its ads come and go by reports alone.</summary>
public sealed class IOSAdByteVaneSdk : AdTable
{
    /// <summary>
    /// Only logs. HasManager stays true and CallManager stays empty, so Load marks an ad as Loading
    /// without asking anybody, and Show works once a report has said Loaded.
    /// </summary>
    public override void InitSdk(string name) => Log.Info("set listenerName " + name);

    public override void OnAdStateModify(int index, string adId, int state, string param)
    {
        Log.Info($"index:{index} adId:{adId} state:{state}");
        base.OnAdStateModify(index, adId, state, param);
    }

    public override void OnAdOption(int index, string adId, int option)
    {
        Log.Info($"index:{index} adId:{adId} option:{option}");
        base.OnAdOption(index, adId, option);
    }

    public override void OnRewardVerify(int index, string adId, bool verify, int amount, string rewardName)
    {
        Log.Info($"index:{index} adId:{adId} rewardName:{rewardName}");
        base.OnRewardVerify(index, adId, verify, amount, rewardName);
    }
}

/// <summary>For builds that never show ads.</summary>
public sealed class UnionAdSdk : IAdSdk
{
    public void InitSdk(string name) { }
    public bool IsAdLoaded(int index) => true;
    public bool Show(int index, Action<bool> onClose) => false;

    public void InitAds(string adAppId, List<AdItemInfo> items) => Refuse();
    public void Load(int index) => Refuse();
    public void ReLoad(int index) => Refuse();
    public void ReLoadAll() => Refuse();
    public void OnAdStateModify(int index, string adId, int state, string param) => Refuse();
    public void OnAdOption(int index, string adId, int option) => Refuse();
    public void OnRewardVerify(int index, string adId, bool verify, int amount, string rewardName) => Refuse();
    public void OnAppFocus(float time) => Refuse();
    public void SetStateCallback(Action<string, AdState, string> cb) => Refuse();
    public void SetOptionCallback(Action<string, AdOption> cb) => Refuse();

    /// <summary>
    /// Logs and returns without throwing, so the game runs on. Callbacks passed to a refused method
    /// are not kept.
    /// </summary>
    static void Refuse() => Log.Error("Not support platform");
}
