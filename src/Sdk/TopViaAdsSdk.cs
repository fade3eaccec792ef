using System.Text.Json;
using Engine;
using Framework;
using Game;

namespace SDK;

/// <summary>The game's own network. Its one ad is a card with a countdown of a few seconds, which lies ready from the start.</summary>
public sealed class TopViaAdsSdk : IAdSdk
{
    const string Card = "data/ui/ui_break.prefab";
    /// <summary>Seconds from one attempt to load to the next.</summary>
    const float RetryTime = 10;

    Action<string, AdState, string>? _stateCallback;
    AdState state;
    ResourceInfo? card;
    float lastLoadTime;

    public bool IsAdLoaded => state == AdState.Loaded;
    public void SetStateCallback(Action<string, AdState, string> cb) => _stateCallback = cb;

    public void Update()
    {
        if (state == AdState.UnLoad || state == AdState.Error && Clock.UnscaledTime - lastLoadTime > RetryTime) Load();
    }

    void Load()
    {
        lastLoadTime = Clock.UnscaledTime;
        SetState(AdState.Loading);
        ResourceManager.Instance.LoadAsync(Card, (_, info) =>
        {
            card = info;
            SetState(AdState.Loaded);
        }, (_, code) => SetState(AdState.Error, JsonSerializer.Serialize(new Dictionary<string, string> { ["errorCode"] = code.ToString(), ["errorMessage"] = "the card is missing" })));
    }

    void SetState(AdState to, string fault = "")
    {
        state = to;
        _stateCallback?.Invoke("break", to, fault);
    }

    public void ReLoadAll()
    {
        if (state != AdState.Loaded) return;
        card!.Release();
        SetState(AdState.UnLoad);
    }

    public bool Show(Action<bool> onClose)
    {
        if (!IsAdLoaded) return false;
        SetState(AdState.Playing);
        UIBreak.Show(card!, isWatched =>
        {
            SetState(AdState.Loaded);
            onClose(isWatched);
        });
        return true;
    }
}
