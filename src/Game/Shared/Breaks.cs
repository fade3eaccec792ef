using Engine;
using SDK;

namespace Game;

/// <summary>The short break that pays a reward: one way to offer it, one to report it.</summary>
static class Breaks
{
    /// <summary>Today's are not used up: else what only they pay is not offered.</summary>
    public static bool AreLeft => !Global.GameDataManager.ReachWatchAdsLimit;

    /// <param name="window">Nothing is paid when it has gone; null pays in any case.</param>
    /// <param name="earned">The break was watched to its end.</param>
    public static void Offer(Component? window, AdsPosType place, string source, Action earned, Action? missed = null)
    {
        bool isWatched = false;
        Global.SDKManager.ShowRewardAd(place, source, (_, result) =>
        {
            if (result == AdsPlayResult.Reward) isWatched = true;
            if (result != AdsPlayResult.AllDone || window is { IsDestroyed: true }) return;
            if (isWatched) earned();
            else missed?.Invoke();
        });
    }

    /// <param name="what">"show", "click" or "finish".</param>
    public static void Report(string what, string source, params (string Key, object Value)[] more)
    {
        Dictionary<string, object> values = new() { ["video_type"] = what, ["video_location"] = source };
        foreach (var (key, value) in more) values[key] = value;
        Global.SDKManager.SendEvent(DefineAnalysisEventId.EVENT_VIDEO, values);
    }
}
