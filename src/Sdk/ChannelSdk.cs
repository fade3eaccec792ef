using Engine;
using Game;

namespace SDK;

public enum ChannelSdkType { None, Dozoveda, Max }

/// <param name="text">What the store calls itself.</param>
/// <param name="sdk">None in builds without a login.</param>
public delegate void ChannelInitCallback(string text, ChannelSdk? sdk);

/// <summary>The login that some stores want.</summary>
public abstract class ChannelSdk
{
    /// <summary>Answers once: with a login later, when the store has answered; without one at once.</summary>
    public static void CreateSdk(ChannelConfigItem? config, ChannelInitCallback callback)
    {
        if (config?.channelType == (int)ChannelSdkType.Dozoveda) new DozovedaChannelSdk().Initialize(config, callback);
        else callback("", null);
    }

    public abstract void Initialize(ChannelConfigItem config, ChannelInitCallback callback);
    public abstract void UnInitialize();
    public abstract void Login();
    public abstract void Logout();
    public abstract void DoChannelAction(string aType, string param);
}

public sealed class DozovedaChannelSdk : ChannelSdk
{
    ChannelSDKManager? manager;

    public override void Initialize(ChannelConfigItem config, ChannelInitCallback callback)
    {
        manager = ChannelSDKManager.Instance;
        manager.InitChannelSdk(Phone.Bridge == null ? new DesktopChannelSDK(config.channelMark) : new AndroidChannelSDK(), text => callback(text, this));
    }

    public override void UnInitialize() => manager = null;
    public override void Login() => manager?.Login();
    public override void Logout() => manager?.Logout();
    public override void DoChannelAction(string aType, string param) => manager?.DoChannelAction(aType, param);
}

/// <summary>A store, and what it reports.</summary>
public interface IChannelSDK
{
    void InitSdk(string objName, Action<string> cb);
    void OnInited(string channelMark) { }
    void Login() { }
    void OnLogined(string param) { }
    void Logout() { }
    void OnLogout(string param) { }
    void DoChannelAction(string aType, string param) { }
    void InitNativeClassInfo(string managerName, string listenerName) { }
    void OnAppFocus(float time) { }
}

/// <summary>On a desktop no store takes part: the installation is the account, and everything stays on this machine.</summary>
sealed class DesktopChannelSDK(string mark) : IChannelSDK
{
    public void InitSdk(string objName, Action<string> cb) => Loom.QueueOnMainThread(cb, mark);
}

/// <summary>Keeps the store in use.</summary>
public sealed class ChannelSDKManager : MonoSingleton<ChannelSDKManager>
{
    IChannelSDK? channelSdk;

    public void InitChannelSdk(IChannelSDK? sdk, Action<string> callback)
    {
        channelSdk = sdk;
        sdk?.InitNativeClassInfo("com.brisklow.sdk.ChannelManager", "com.brisklow.sdk.channel.IChannelListener");
        if (sdk == null) callback("");
        else sdk.InitSdk(Object.Name, callback);
    }

    public void Login() => channelSdk?.Login();
    public void Logout() => channelSdk?.Logout();
    public void DoChannelAction(string aType, string param) => channelSdk?.DoChannelAction(aType, param);
}
