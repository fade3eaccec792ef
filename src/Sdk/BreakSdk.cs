using Engine;

namespace SDK;

/// <summary>A full-window card with a countdown of a few seconds; then the reward. It always answers.</summary>
public sealed class BreakSdk : AdsSdk
{
    bool isInitialized;

    public override void Initialize(Game.ChannelConfigItem? config) => isInitialized = true;
    public override void UnInitialize() => isInitialized = false;
    public override bool IsAdLoaded(AdsPosType pos) => isInitialized && !Game.UIBreak.IsShowing;
    public override void ShowRewardAd(AdsPosType pos, ShowAdCallback? callback) => Show(pos, callback);

    /// <summary>Nobody asked for these, and they bring no reward: the game goes on at once.</summary>
    public override void ShowFullScreenAd(AdsPosType pos, ShowAdCallback? callback)
    {
        callback?.Invoke(pos, AdsPlayResult.Close);
        callback?.Invoke(pos, AdsPlayResult.AllDone);
    }

    void Show(AdsPosType pos, ShowAdCallback? callback)
    {
        if (!IsAdLoaded(pos))
        {
            callback?.Invoke(pos, AdsPlayResult.NotInitialized);
            return;
        }
        Game.UIBreak.Show(finished =>
        {
            callback?.Invoke(pos, finished ? AdsPlayResult.Reward : AdsPlayResult.Error);
            callback?.Invoke(pos, AdsPlayResult.AllDone);
        });
    }
}
