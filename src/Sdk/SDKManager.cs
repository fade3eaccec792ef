using Engine;
using Framework;

namespace SDK;

/// <summary>The one facade for ads, analytics, push and channel login. On a desktop stand-ins answer behind it, and always do.</summary>
public sealed partial class SDKManager : Component, IManager
{
    public bool IsInitialized { get; private set; }
    public void Initialize() => IsInitialized = true;
    public void UnInitialize() => IsInitialized = false;
    public void OnAppFocus(bool focus, float time) { }

    /// <param name="code">0: the page opens, 1: it closes.</param>
    public void SendPageEvent(string page, int code) { }
}
