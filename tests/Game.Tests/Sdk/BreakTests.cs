using Engine;
using Framework;
using Game.Tests.Data;
using SDK;

namespace Game.Tests.Sdk;

public class BreakTests : ProgressTest
{
    sealed class Network : IAdSdk
    {
        public Action<bool>? OnClose;
        public int Reloads;
        public bool IsAdLoaded { get; set; } = true;
        public void ReLoadAll() => Reloads++;
        public void SetStateCallback(Action<string, AdState, string> cb) { }

        public bool Show(Action<bool> onClose)
        {
            OnClose = onClose;
            return IsAdLoaded;
        }
    }

    readonly Network network = new();
    readonly List<AdsPlayResult> results = [];
    readonly SDKManager sdk;

    public BreakTests()
    {
        Setting.config = new SettingConfig();
        Start();
        sdk = Global.SDKManager = new SceneObject("sdk").AddComponent<SDKManager>();
        sdk.InitSdks(null, 0, "", null);
        sdk._adsSdk = new AdsSdk(network);
    }

    void Ask() => sdk.ShowRewardAd(AdsPosType.Pos2, "VIDEO_GACHA", (pos, result) =>
    {
        Assert.Equal(AdsPosType.Pos0, pos);
        results.Add(result);
    });

    [Theory]
    [InlineData(3, true, AdsPlayResult.Reward)]
    [InlineData(3, false, AdsPlayResult.Error)]
    [InlineData(12, false, AdsPlayResult.Reward)] // long enough
    public void EachBreakEndsWithOneResult(int seconds, bool isWatched, AdsPlayResult result)
    {
        Data.AddGoldtime = (int)Global.ServerTime + 5;
        Ask();
        Assert.Equal((0f, (int)Global.ServerTime + 45), (Engine.Clock.Scale, Data.AddGoldtime));
        Ask(); // pressed twice: refused, and the first one runs on
        Assert.Equal([AdsPlayResult.Error, AdsPlayResult.AllDone], results);
        results.Clear();
        Runtime.Steps(seconds * 60);
        network.OnClose!(isWatched);
        network.OnClose(true); // said twice
        Assert.Equal([result, AdsPlayResult.AllDone], results);
        Assert.Equal(1, Engine.Clock.Scale);
    }

    [Fact]
    public void NothingToShowAndNoAnswerEndTooAndLateAnswersReachNobody()
    {
        network.IsAdLoaded = false;
        for (int i = 0; i < 3; i++) Ask();
        Assert.Equal((AdsPlayResult.NotInitialized, AdsPlayResult.AllDone, 6, 1), (results[0], results[1], results.Count, network.Reloads));

        network.IsAdLoaded = true;
        results.Clear();
        Ask();
        var late = network.OnClose!;
        Runtime.Steps(51 * 60);
        Assert.Equal([AdsPlayResult.Error, AdsPlayResult.AllDone], results);
        Assert.Equal(1, Engine.Clock.Scale);
        Ask();
        late(true);
        Assert.Equal(2, results.Count);
    }

    [Fact]
    public void ABreakWithoutItsCardEndsAndIsReported()
    {
        sdk.InitSdks(null, 0, "", null);
        for (int i = 0; i < 2; i++)
        {
            results.Clear();
            Ask();
            Runtime.Steps(5);
            Assert.Equal([AdsPlayResult.Error, AdsPlayResult.AllDone], results);
            Assert.Equal((1, true), (Engine.Clock.Scale, sdk.IsRewardAdLoaded(AdsPosType.Pos0)));
        }
        Assert.Contains("\"error_code\":-2", File.ReadAllText(Path.Combine(Folder, "events.log")));
    }

    [Fact]
    public void OnlyBreaksThatPayUseUpTheDaysRewards()
    {
        int ended = 0;
        for (int i = 0; i < 20; i++) sdk.ShowFullScreenAd(AdsPosType.Pos1, "VIDEO_INSERT", (_, result) => ended += result == AdsPlayResult.AllDone ? 1 : 0, isforcePlayad: true, isFromBattle: false);
        Assert.Equal((20, 0), (ended, Data.DailyWatchAdsTimes));

        Setting.config.closeAd = true; // rewards come at once
        Ask();
        Assert.Equal(1, Data.DailyWatchAdsTimes);
        Assert.Equal([AdsPlayResult.Show, AdsPlayResult.Reward, AdsPlayResult.AllDone], results);

        Data.DailyWatchAdsTimes = GlobalConfig.DailyAdsLimit;
        results.Clear();
        Ask();
        Assert.Equal([AdsPlayResult.AllDone], results);
    }
}
