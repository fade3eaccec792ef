/*
 * Fetches tuning values as JSON and holds them for readers. CheckUpdate starts a coroutine that
 * sends the request, waits frame by frame for the callback and then replaces the stored values;
 * until that succeeds, readers get the defaults.
 */
using System.Collections;
using System.Text.Json;
using Engine;

namespace Framework;

/// <summary>Tuning values that a server may set. What it leaves out keeps its default.</summary>
public sealed class RemoteConfig
{
    public int interCdFromBattle { get; set; } = 50;
    public int interCdFromOther { get; set; } = 120;
    public int interCDAfterRv { get; set; } = 100;
    public int sixStageDiamondNeed { get; set; } = 2;
}

public sealed class RemoteCfgManager : Component, IManager
{
    RemoteConfig? _remoteConfig;

    public bool IsInitialized { get; private set; }
    /// <summary>
    /// While nothing is stored, each read builds a new object with the defaults, so a change made
    /// to that object is lost unless it is assigned back.
    /// </summary>
    public RemoteConfig RemoteConfig { get => _remoteConfig ?? new RemoteConfig(); set => _remoteConfig = value; }
    public void Initialize() => IsInitialized = true;
    public void UnInitialize() => IsInitialized = false;
    public void OnAppFocus(bool focus, float time) { }
    public static string GetPlatformTag() => "Android";

    /// <summary>Without a remote address nothing is asked.</summary>
    public void CheckUpdate() { if (!string.IsNullOrWhiteSpace(Setting.config.remoteUrl)) Run(GetRemoteConfig()); }

    IEnumerator GetRemoteConfig()
    {
        string url = StringHelper.Format("{0}/{1}/{2}", Setting.config.remoteUrl, GetPlatformTag(), DefineConstant.REMOTE_CONFIG);
        bool done = false;
        string? content = null;
        Host.HttpManager().Request(url, (_, _, _, text) => (done, content) = (true, text));
        while (!done) yield return null;
        if (!string.IsNullOrEmpty(content))
        {
            Log.Info("[AdTools] remoteCfg " + content);
            // Malformed JSON throws before the assignment, so values from an earlier load stay in
            // place, and the check below then logs nothing more.
            try { _remoteConfig = JsonSerializer.Deserialize<RemoteConfig>(content); }
            catch (JsonException e) { Log.Error(e.Message); }
        }
        if (_remoteConfig == null) Log.Error("load remote config failed " + url);
    }
}
