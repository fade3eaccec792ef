/*
 * Passes login, logout and other actions to the phone's store object and takes its reports back.
 * InitNativeClassInfo comes before InitSdk, which uses both names to fetch the object and give it
 * a ChannelListenerCallback. That listener turns reports into calls of OnInited, OnLogined and
 * OnLogout. Only the first goes further, to the callback given to InitSdk; the other two are just
 * logged.
 */
using Engine;

namespace SDK;

/// <summary>The login of a phone's store.</summary>
public sealed class AndroidChannelSDK : IChannelSDK
{
    string managerClassName = "", listenerClassName = "";
    INativeObject? manager;
    object? activity;
    Action<string>? initCallback;

    public void InitNativeClassInfo(string managerName, string listenerName) => (managerClassName, listenerClassName) = (managerName, listenerName);

    public void InitSdk(string objName, Action<string> cb)
    {
        (initCallback, activity, manager) = (cb, Phone.Activity, Phone.GetInstance(managerClassName));
        // Before "init", so that its answer finds a listener.
        manager?.Call("setChannelListener", new ChannelListenerCallback(listenerClassName, this));
        Call("init", activity);
    }

    public void Login() => Call("login", activity);
    public void Logout() => Call("logout", activity);
    public void DoChannelAction(string aType, string param) => Call("doChannelAction", aType, param);

    /// <summary>
    /// Without an activity or a manager the call is dropped, and the caller isn't told.
    /// </summary>
    void Call(string method, params object?[] arguments) { if (activity != null) manager?.Call(method, arguments); }

    public void OnInited(string channelMark)
    {
        Log.Info("AndroidChannelSDK OnInited " + channelMark);
        initCallback?.Invoke(channelMark);
    }

    public void OnLogined(string param) => Log.Info("AndroidChannelSDK OnLogined " + param);
    public void OnLogout(string param) => Log.Info("AndroidChannelSDK OnLogout " + param);
}

/// <summary>Hands a store's reports on to the game.</summary>
public sealed class ChannelListenerCallback(string interfaceName, IChannelSDK channel) : NativeListener(interfaceName)
{
    protected override void Hear(string method, object?[] arguments)
    {
        // A report must carry exactly one string; null or another count is ignored.
        if (arguments is not [string text]) return;
        if (method == "OnInited") channel.OnInited(text);
        else if (method == "OnLogined") channel.OnLogined(text);
        else if (method == "OnLogout") channel.OnLogout(text);
    }
}
