/*
 * Checks how the events of a mediation service become the results that the game sees, and how ads
 * are loaded ahead. The fake Mediation notes each call made to it and raises events when a test
 * says so; above it stand TopViaAdsSdk and ByteVaneAdsSdk, as the constructor joins them. A test
 * first answers the initialization through Answered, then asks for ads or lets steps pass, and
 * compares results or Calls.
 */
using Engine;
using SDK;
using static SDK.AdsPlayResult;
using static SDK.MediationEvent;

namespace Game.Tests.Sdk;

/// <summary>Ads that come by way of a mediation service.</summary>
public class MediationTests : GameTest
{
    sealed class Mediation : IMediation
    {
        public readonly HashSet<AdsType> Ready = [];
        public readonly List<string> Calls = [];
        public string Status = "";
        public Action<bool>? Answered;

        public event Action<MediationEvent>? Happened;

        public void SetDebugLog(bool on) { }
        public bool IsReady(AdsType type, string placement) => Ready.Contains(type);
        public string GetStatus(AdsType type, string placement) => Status;
        public void Load(AdsType type, string placement, Dictionary<string, string> extra) => Calls.Add("load " + placement);
        public void Show(AdsType type, string placement) => Calls.Add("show " + placement);

        public void Initialize(string appId, string appKey, Action<bool> answered)
        {
            Calls.Add($"init {appId} {appKey}");
            Answered = answered;
        }

        /// <summary>
        /// Raises the events in order by way of the thread pool and returns when all are told.
        /// Handlers may thus run outside the test's thread, and the results are looked for after
        /// some steps.
        /// </summary>
        public void Tell(MediationEvent[] events) => Task.Run(() => Array.ForEach(events, what => Happened?.Invoke(what))).Wait();
    }

    readonly Mediation mediation = new();
    readonly ByteVaneAdsSdk ads;

    public MediationTests()
    {
        GUtil.channel = new() { adAppId = "app", adAppKey = "key", rewardPlacement = "video", interstitialPlacement = "page" };
        // The ids in the channel have to be set before Initialize, which hands them on as "init
        // app key", the first entry in Calls.
        ads = new(new TopViaAdsSdk(mediation));
        ads.Initialize(new());
    }

    [Theory]
    [InlineData(AdsPosType.Pos0, false, new[] { AdsType.Reward }, null, new MediationEvent[0], new[] { NotInitialized })]
    [InlineData(AdsPosType.Pos0, true, new[] { AdsType.FullScreen }, null, new MediationEvent[0], new[] { NotInitialized })]
    [InlineData(AdsPosType.Pos0, true, new[] { AdsType.Reward }, "show video", new[] { PlayStarted, Rewarded, PlayEnded, Closed }, new[] { Reward, AllDone })]
    [InlineData(AdsPosType.Pos0, true, new[] { AdsType.Reward }, "show video", new[] { Closed, Rewarded }, new[] { Reward, AllDone })] // told a little late
    [InlineData(AdsPosType.Pos0, true, new[] { AdsType.Reward }, "show video", new[] { PlayStarted, Closed, Closed }, new[] { Error, AllDone })]
    [InlineData(AdsPosType.Pos0, true, new[] { AdsType.Reward }, "show video", new[] { PlayFailed, Closed }, new[] { Error, AllDone })]
    [InlineData(AdsPosType.Pos1, true, new[] { AdsType.Reward, AdsType.FullScreen }, "show page", new MediationEvent[0], new[] { Reward, AllDone })]
    [InlineData(AdsPosType.Pos1, true, new[] { AdsType.Reward }, null, new MediationEvent[0], new[] { Reward, AllDone })]
    [InlineData(AdsPosType.Pos1, true, new[] { AdsType.FullScreen }, null, new MediationEvent[0], new[] { NotInitialized })]
    [InlineData(AdsPosType.Pos4, true, new[] { AdsType.Reward }, null, new MediationEvent[0], new[] { Error, AllDone })]
    public void EachShowIsAnsweredOnceAlsoInAPausedGame(
        AdsPosType pos, bool isActive, AdsType[] ready, string? shown, MediationEvent[] events, AdsPlayResult[] expected)
    {
        var results = new List<AdsPlayResult>();
        mediation.Answered!(isActive);
        mediation.Ready.UnionWith(ready);
        // Game time stands still, as it does during an ad; the results have to come all the same.
        Engine.Clock.Scale = 0;
        Action<AdsPosType, ShowAdCallback> show = pos == AdsPosType.Pos1 ? ads.ShowFullScreenAd : ads.ShowRewardAd;
        show(pos, (_, result) => results.Add(result));
        Assert.Equal(shown == null ? ["init app key"] : ["init app key", shown], mediation.Calls);
        // Rows without events are answered within the call itself, even when a page is shown. Rows
        // with events get nothing until the service has spoken. Closed before Rewarded still gives
        // Reward, so closing alone does not settle the result at once.
        Assert.Equal(events.Length == 0, results.Count > 0);
        mediation.Tell(events);
        Runtime.Steps(10);
        Assert.Equal(expected, results);
    }

    [Fact]
    public void OneOfEachIsKeptInStore()
    {
        mediation.Calls.Clear();
        Runtime.Steps(310); // it has not answered yet
        Assert.Contains("没初始化好", Assert.Single(Errors));
        mediation.Answered!(true);
        // Each round of 301 steps holds one check of the store. The first and the last status lead
        // to a load of both placements, which makes four; an ad that is loading or ready is left
        // alone.
        foreach (string status in (string[])["", "{\"isLoading\":true}", "{\"isReady\":true}", "{\"isLoading\":false}"])
        {
            mediation.Status = status;
            Runtime.Steps(301);
        }
        Assert.Equal(["load video", "load page", "load video", "load page"], mediation.Calls);
        // The last status would call for loads, but none come while game time stands still.
        // Afterwards the rewarded ad is ready, so the next check loads the page alone.
        Engine.Clock.Scale = 0;
        Runtime.Steps(600);
        Engine.Clock.Scale = 1;
        mediation.Ready.Add(AdsType.Reward);
        Runtime.Steps(301);
        Assert.Equal("load page", Assert.Single(mediation.Calls[4..]));
    }
}
