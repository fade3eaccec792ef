using Engine;
using Framework;
using Game;

namespace SDK;

/// <summary>
/// The desktop's stand-in for a mediation service. Its one video is a card with a countdown of a few seconds, which is always there; its
/// interstitials show nothing, because nobody asked for them.
/// </summary>
public sealed class ShortBreak : IMediation
{
    const string Card = "data/ui/ui_break.prefab";

    public event Action<MediationEvent>? Happened;

    public void SetDebugLog(bool on) { }
    public void Initialize(string appId, string appKey, Action<bool> answered) => answered(true);
    public bool IsReady(AdsType type, string placement) => true;
    public string GetStatus(AdsType type, string placement) => "";
    public void Load(AdsType type, string placement, Dictionary<string, string> extra) { }

    public void Show(AdsType type, string placement)
    {
        if (type != AdsType.Reward) return;
        ResourceManager.Instance.LoadSync(Card, (_, info) => UIBreak.Show(info, End), (path, code) =>
        {
            Log.Error($"no break: {path} does not load ({code})");
            Happened?.Invoke(MediationEvent.PlayFailed);
        });
    }

    void End(bool isWatched)
    {
        if (isWatched) Happened?.Invoke(MediationEvent.Rewarded);
        Happened?.Invoke(MediationEvent.Closed);
    }
}
