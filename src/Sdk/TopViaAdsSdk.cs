using System.Text.Json;
using Framework;
using Game;

namespace SDK;

/// <summary>The game's own network: its one ad is a card with a countdown of a few seconds. It is always there, and always answers.</summary>
public sealed class TopViaAdsSdk : IAdSdk
{
    const string Card = "data/ui/ui_break.prefab";

    Action<string, AdState, string>? stateCallback;

    public bool IsAdLoaded { get; private set; } = true;
    public void SetStateCallback(Action<string, AdState, string> cb) => stateCallback = cb;

    public bool Show(Action<bool> onClose)
    {
        if (!IsAdLoaded) return false;
        IsAdLoaded = false;
        Report(AdState.Loading);
        ResourceManager.Instance.LoadSync(Card, (_, info) =>
        {
            Report(AdState.Loaded);
            UIBreak.Show(info, End);
        }, (path, code) =>
        {
            Report(AdState.Error, JsonSerializer.Serialize(new Dictionary<string, string> { ["errorCode"] = code.ToString(), ["errorMessage"] = path }));
            End(false);
        });
        return true;

        void End(bool isWatched)
        {
            IsAdLoaded = true;
            onClose(isWatched);
        }
    }

    void Report(AdState state, string fault = "") => stateCallback?.Invoke("break", state, fault);
}
