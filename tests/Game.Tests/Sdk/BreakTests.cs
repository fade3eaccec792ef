/*
 * Checks that a request for an ad break ends with AllDone, that game time stands still during the
 * break and runs again after it, and which breaks count towards the day's limit. The constructor
 * starts a game and puts a fake Network beneath SDKManager. Ask requests a rewarded ad and gathers
 * what is reported in results; a test then lets time run with Runtime.Steps or closes the ad by
 * calling OnClose itself.
 */
using Engine;
using Framework;
using Game.Tests.Progress;
using SDK;

namespace Game.Tests.Sdk;

public class BreakTests : ProgressTest
{
    sealed class Network : IAdSdk
    {
        public Action<bool>? OnClose;
        public int Reloads;
        public bool HasAds = true;
        public void InitSdk(string name) { }
        public bool IsAdLoaded(int index) => HasAds;
        public void ReLoad(int index) => Reloads++;

        public bool Show(int index, Action<bool> onClose)
        {
            // Keeps the callback instead of calling it, so that the test decides when the ad
            // closes, how, and how often.
            OnClose = onClose;
            return HasAds;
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
        // Has to follow InitSdks, which puts the game's own ads in this place; tests that want
        // those call InitSdks again.
        sdk._adsSdk = new ByteVaneAdsSdk(network);
        sdk._adsSdk.Initialize(new());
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
        int now = (int)Global.ServerTime;
        // Both bonuses would end 5 seconds from now. The break moves their ends 40 seconds on, to
        // now + 45.
        Data.AddGoldtime = Data.AddSpeedtime = now + 5;
        Ask();
        Assert.Equal((0f, now + 45, now + 45), (Engine.Clock.Scale, Data.AddGoldtime, Data.AddSpeedtime));
        Ask(); // pressed twice: refused, and the first one runs on
        Assert.Equal([AdsPlayResult.Error, AdsPlayResult.AllDone], results);
        results.Clear();
        // Sixty steps make a second. An ad closed unwatched after 3 seconds gives Error, after 12
        // seconds Reward, so the time that is enough lies between them.
        Runtime.Steps(seconds * 60);
        network.OnClose!(isWatched);
        network.OnClose(true); // said twice
        Assert.Equal([result, AdsPlayResult.AllDone], results);
        Assert.Equal(1, Engine.Clock.Scale);
    }

    [Fact]
    public void NothingToShowAndNoAnswerEndTooAndLateAnswersReachNobody()
    {
        network.HasAds = false;
        // Each request is answered with two results, hence 6, but the three together start one
        // reload.
        for (int i = 0; i < 3; i++) Ask();
        Assert.Equal((AdsPlayResult.NotInitialized, AdsPlayResult.AllDone, 6, 1), (results[0], results[1], results.Count, network.Reloads));
        Assert.Equal(0, Data.DailyWatchAdsTimes);

        network.HasAds = true;
        results.Clear();
        Ask();
        var late = network.OnClose!;
        // After 51 seconds without an answer the break has ended by itself, with Error.
        Runtime.Steps(51 * 60);
        Assert.Equal([AdsPlayResult.Error, AdsPlayResult.AllDone], results);
        Assert.Equal(1, Engine.Clock.Scale);
        Ask();
        late(true);
        // These are the two results of the first break: its late answer neither adds one nor ends
        // the second break, which is still open.
        Assert.Equal(2, results.Count);
    }

    [Fact]
    public void ABreakWithoutItsCardEndsAndIsReported()
    {
        sdk.InitSdks(null, 0, "", null);
        // The second round shows that a failed break leaves nothing behind that would block the
        // next.
        for (int i = 0; i < 2; i++)
        {
            results.Clear();
            Ask();
            Runtime.Steps(5);
            Assert.Equal([AdsPlayResult.Error, AdsPlayResult.AllDone], results);
            Assert.Equal((1, true, 0), (Engine.Clock.Scale, sdk.IsRewardAdLoaded(AdsPosType.Pos0), Data.DailyWatchAdsTimes));
        }
        Assert.Contains(Errors, static text => text.Contains("ui_break"));
    }

    [Theory]
    [InlineData(AdState.Loading, "", "\"load_result\":\"loading\"")]
    [InlineData(AdState.Error, """{"errorCode":"7","errorMessage":"empty"}""", "\"value\":\"7_empty\"")]
    [InlineData(AdState.Error, """{"errorCode":"7"}""", "\"value\":\"7_\"")]
    [InlineData(AdState.Error, "nonsense", "\"value\":\"0_\"")]
    [InlineData(AdState.Error, """{"errorCode":"99999999999","errorMessage":"busy"}""", "\"value\":\"0_\"")]
    public void WhatBecomesOfAnAdIsReported(AdState state, string param, string report)
    {
        // Code and message are joined as code_message, and a missing message leaves the part after
        // the underscore empty. Text that is no JSON, or a code too big for an int such as
        // 99999999999, gives "0_", without the message.
        sdk.OnAdStateModify("ad", state, param);
        Assert.Contains(report, File.ReadAllText(Path.Combine(Folder, "events.log")));
    }

    [Fact]
    public void OnlyBreaksThatPayUseUpTheDaysRewards()
    {
        int ended = 0;
        sdk.InitSdks(null, 0, "", null); // the game's own, which shows no interstitials
        void Count(AdsPosType place, AdsPlayResult result) => ended += result == AdsPlayResult.AllDone ? 1 : 0;
        for (int i = 0; i < 20; i++) sdk.ShowFullScreenAd(AdsPosType.Pos1, "VIDEO_INSERT", Count, isforcePlayad: true, isFromBattle: false);
        Assert.Equal((20, 0, 1), (ended, Data.DailyWatchAdsTimes, Engine.Clock.Scale));

        Setting.config.closeAd = true; // rewards come at once
        Ask();
        Assert.Equal(1, Data.DailyWatchAdsTimes);
        Assert.Equal([AdsPlayResult.Show, AdsPlayResult.Reward, AdsPlayResult.AllDone], results);

        // With the day's limit reached, a request still ends with AllDone but brings no Reward.
        Data.DailyWatchAdsTimes = GlobalConfig.DailyAdsLimit;
        results.Clear();
        Ask();
        Assert.Equal([AdsPlayResult.AllDone], results);
    }
}
