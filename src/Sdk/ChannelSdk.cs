using Engine;
using Game;

namespace SDK;

/// <param name="text">The channel's mark.</param>
/// <param name="sdk">None in builds without a login.</param>
public delegate void ChannelInitCallback(string text, ChannelSdk? sdk);

/// <summary>The login that some stores want. On a desktop no store takes part: the installation is the account, and everything stays on this machine.</summary>
public sealed class ChannelSdk
{
    const int HasLogin = 1;

    bool isLoggedIn;

    /// <summary>Answers once; with a login in the next step, when a store would be asked.</summary>
    public static void CreateSdk(ChannelConfigItem? config, ChannelInitCallback callback)
    {
        if (config is { channelType: HasLogin }) MainThreadDispatcher.PostTask(() => callback(config.channelMark, new ChannelSdk()));
        else callback("", null);
    }

    public void Login() => Set(true);
    public void Logout() => Set(false);

    void Set(bool loggedIn)
    {
        if (isLoggedIn == loggedIn) return;
        isLoggedIn = loggedIn;
        Log.Info(loggedIn ? "the channel's login is done" : "logged out of the channel");
    }
}
