/*
 * Drives the home screen's windows with simulated taps and a clock that the tests move by hand,
 * then checks the player's holdings, the windows on show and what is written in them. A test
 * brings up home with StartHome, often passing a callback that sets the player's progress, opens a
 * window with name and value pairs, and acts on it through Click, Pass, WaitFor and StepUntil.
 * State that a window must react to on opening, such as offtime_gold or cups, is set before Open,
 * while later changes need an explicit nudge such as CheckGuideUI. Player, Global, Setting and
 * Tables are shared by the game code and the tests, so an assertion can read a result directly
 * from them after a tap.
 */
using Engine;
using Engine.Ui;
using Framework;

namespace Game.Tests.Home;

public class HomeWindowTests : WindowTest
{
    /// <summary>
    /// A row holds the window's path, then the name and value pairs that Open hands on to it. A
    /// window without parameters gets an empty array.
    /// </summary>
    [Theory]
    [InlineData("data/ui/ui_main.prefab")]
    [InlineData("data/ui/ui_game_top.prefab", "type", 1)]
    [InlineData("data/ui/ui_select_car.prefab")]
    [InlineData("data/ui/ui_select_mode.prefab")]
    [InlineData("data/ui/ui_setting.prefab")]
    [InlineData("data/ui/ui_login_prize.prefab")]
    [InlineData("data/ui/ui_gm.prefab")]
    [InlineData("data/ui/ui_game_player_info.prefab", "playerId", 1)]
    [InlineData("data/ui/ui_game_player_levelup.prefab", "playerId", 1)]
    [InlineData("data/ui/ui_game_player_lock.prefab", "playerId", 5)]
    [InlineData("data/ui/ui_game_player_note.prefab")]
    [InlineData("data/ui/ui_game_car_info.prefab", "carId", 2)]
    [InlineData("data/ui/ui_game_car_levelup.prefab", "carId", 2)]
    [InlineData("data/ui/ui_game_car_lock.prefab", "carId", 5)]
    [InlineData("data/ui/ui_game_car_trial.prefab", "carId", 1)]
    public void WindowsOpenWaitAndCloseWithoutLeavingAnything(string window, params object[] param)
    {
        StartHome(DoAllGuides);
        for (int i = 0; i < 2; i++) // what is made once for all stays
        {
            // The count is taken anew in both rounds, so the comparison in the second is against a
            // world that already holds whatever the first round left for good.
            int before = World.Roots.Count;
            var opened = Open<UIBaseWindow>(window, param);
            Pass(1);
            // Inactive buttons are left out, so a hidden close button does not count. The search
            // gives null where no button has one of the three names; that is tolerated for the two
            // home windows, which are closed by path, and fails the test for the rest.
            var cross = opened.Object.GetComponentsInChildren<Button>(includeInactive: false)
                .FirstOrDefault(static button => button.Object.Name is "btn_close" or "closeBtn" or "Close");
            if (window == DefineUIName.UI_GAME_MAIN || window == DefineUIName.UI_GAME_TOP) Close(window); // home itself
            else cross!.OnPointerClick(default!);
            Pass(1);
            Assert.False(IsOpen(window));
            if (i == 1) Assert.Equal(before, World.Roots.Count);
        }
        // Checked after both rounds, so a fault from opening, waiting or closing in either one
        // fails the row.
        Assert.Empty(Faults);
    }

    /// <summary>
    /// The orange button pays three times the offer while breaks are left, and the plain offer once
    /// the daily limit is reached. With an offer of 500 the gold grows by 1500 in the first row and
    /// by 500 in the second.
    /// </summary>
    [Theory]
    [InlineData(false, 3)]
    [InlineData(true, 1)]
    public void WhoHasNoBreaksLeftCanStillTakeTheGoldOfTheTimeAwayOnce(bool noBreaksLeft, int times)
    {
        StartHome(() => Player.SetGuideStatus(EGuideType.FirstFight, true));
        Global.SDKManager.InitSdks(null, 0, "", null);
        // Setting the counter to the limit itself is enough to use up the day's breaks.
        if (noBreaksLeft) Player.DailyWatchAdsTimes = GlobalConfig.DailyAdsLimit;
        Player.offtime_gold = 7200;
        var main = Open<UIMain>(DefineUIName.UI_GAME_MAIN, "start_game", true);
        main.OnLoadingComplete();
        Pass(1);
        Assert.Null(Global.UIManager.GetUIBaseWindow(DefineUIName.UI_GUIDE)); // not over the offer
        const string panel = "offline_panel/content (1)/panel_info/";
        // The offer is read from the label rather than computed, so the test holds whatever rate
        // the 7200 is paid at. The parse also demands that the label is a bare number.
        long before = Player.gold, offered = long.Parse(TextOf(main, panel + "bg_top/Image/Text"));
        Click(main, panel + "bg_down/button_group/orange_button");
        // In this case the panel is closed by hand after paying. The exact sum below shows that
        // the two taps together pay once, not twice.
        if (noBreaksLeft) Click(main, "offline_panel/content (1)/btn_close");
        Assert.True(offered > 0);
        Assert.Equal(before + times * offered, Player.gold);
        // The lesson that was held back while the offer was up must come now that the offer is
        // gone.
        WaitFor(DefineUIName.UI_GUIDE);
    }

    /// <summary>Whoever closes the game during the break has not lost the gold.</summary>
    [Fact]
    public void TheTimeAwayCountsAsPaidWhenItsBreakHasEnded()
    {
        StartHome(DoAllGuides);
        // With closeAd off the reward waits for a break that takes time, so the moments before and
        // after payment can be told apart.
        Setting.config.closeAd = false;
        Global.SDKManager.InitSdks(null, 0, "", null);
        Player.offtime_gold = 7200;
        var main = Open<UIMain>(DefineUIName.UI_GAME_MAIN);
        int before = Player.gold;
        Click(main, "offline_panel/content (1)/panel_info/bg_down/button_group/orange_button");
        Pass(2);
        // Two seconds in, the panel is gone but nothing is paid, and offtime_gold still holds
        // 7200. Clearing it at the tap would lose the gold if the game ended here.
        Assert.Equal((7200, before, false), (Player.offtime_gold, Player.gold, Shows(main, "offline_panel")));
        // This makes 3.2 seconds since the tap, just past the end of the break, which is still
        // running at 3 seconds.
        Pass(1.2f);
        Assert.Equal((0, true), (Player.offtime_gold, Player.gold > before));
    }

    [Fact]
    public void TheCupRoadFollowsTheGoldOfTheTimeAway()
    {
        StartHome(static () => DoGuides(EGuideType.FirstFight, EGuideType.SecondFight, EGuideType.ThirdFight));
        Global.SDKManager.InitSdks(null, 0, "", null);
        // Sixty cups leave rewards waiting on the cup road, which gives home a reason to open it.
        // The gold offer set next competes with it for the same moment.
        Player.AddCup(60, false);
        Player.offtime_gold = 7200;
        var main = Open<UIMain>(DefineUIName.UI_GAME_MAIN, "start_game", true);
        main.OnLoadingComplete();
        Pass(1);
        // The road must hold back while the gold panel is up; closing the panel is what lets it
        // open.
        Assert.Null(Global.UIManager.GetUIBaseWindow(DefineUIName.UI_GAME_LEVEL_ROAD));
        Click(main, "offline_panel/content (1)/btn_close");
        WaitFor(DefineUIName.UI_GAME_LEVEL_ROAD);
    }

    /// <summary>
    /// Two ways to collect: closing the road, or tapping one card that has been reached. Both must
    /// take everything that waits, not just the card under the finger.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void OneTapTakesAllThatLiesOnTheCupRoad(bool isOnAReward)
    {
        StartHome(DoAllGuides);
        Player.AddCup(60, false);
        // The ids are copied before the tap, because the set of waiting rewards is empty
        // afterwards and could no longer say what had to be received.
        int[] reached = [.. Player.GetAllUnreceiveReward().Keys];
        // With a single waiting reward the test could not tell taking one from taking all.
        Assert.True(reached.Length > 1);
        var road = Open<UIGameLevelRoad>(DefineUIName.UI_GAME_LEVEL_ROAD);
        Pass(0.5f);
        // A card counts as reached when its Cups is at most the player's cups; a card further up
        // the road would have nothing to give.
        var reward = road.Object.GetComponentsInChildren<SingleRankReward>().First(static card => card.Cups <= Player.cup);
        if (isOnAReward) reward.Object.GetComponentInChildren<Button>()!.OnPointerClick(default!);
        else ClickUntilItCloses(road, "main_panel/close_button");
        Assert.All(reached, static id => Assert.True(Player.GetRankReward(id).isReceive));
        Assert.Empty(Player.GetAllUnreceiveReward());
    }

    /// <summary>Whoever accepted the test drive would drive below the road.</summary>
    [Fact]
    public void NoTestDriveIsOfferedBetweenTheGoldOfTheTimeAwayAndTheCupRoad()
    {
        StartHome(DoAllGuides);
        Global.SDKManager.InitSdks(null, 0, "", null);
        Player.NextTrialCar();
        // The limit is multiplied by 60 to give the time away in the unit that
        // CalculateOfflineActions takes, so the absence is exactly long enough for an offer to
        // fall due.
        Player.CalculateOfflineActions(GlobalConfig.CarTrialOfflineTime * 60L);
        // Without this precondition the final check would pass simply because no test drive was
        // due.
        Assert.True(Player.ShouldShowCarTrial);
        Player.AddCup(60, false);
        Player.offtime_gold = 7200;
        var main = Open<UIMain>(DefineUIName.UI_GAME_MAIN, "rewards", new List<GameReward> { new(ERankRewardType.Gold, 1, 1) });
        Pass(1);
        Click(main, "offline_panel/content (1)/btn_close");
        WaitFor(DefineUIName.UI_GAME_LEVEL_ROAD);
        // The extra second gives a wrongly timed offer the chance to appear over the road before
        // its absence is checked.
        Pass(1);
        Assert.Null(Global.UIManager.GetUIBaseWindow(DefineUIName.UI_GAME_CAR_TRIAL));
    }

    [Fact]
    public void WhatIsJustOpeningOverHomeDoesNotStayOverTheNextRoom()
    {
        StartHome(DoAllGuides);
        var main = Open<UIMain>(DefineUIName.UI_GAME_MAIN);
        string[] opening = [DefineUIName.UI_GAME_LEVEL_ROAD, DefineUIName.UI_GAME_CAR_TRIAL, DefineUIName.UI_GAME_BOXREWARDS, DefineUIName.UI_CONFIRM];
        // The windows are asked for in a row with no Pass in between, so home closes while they
        // are still on their way in.
        Click(main, "CupBtn");
        main.ShowCarTrial();
        UIGameBoxRewards.Open([], [], static _ => { });
        for (int i = 0; i < 2; i++) SingleRankReward.ShowBoxFull(static () => { }, static () => { }); // the second question waits for its turn
        Assert.All(opening, static window => Assert.True(Global.UIManager.IsViewShowing(window)));
        Close(DefineUIName.UI_GAME_MAIN);
        Pass(1);
        // Both questions use the same confirm window. This also fails if the second one, still
        // waiting for its turn, comes up once the first has gone with home.
        Assert.All(opening, static window => Assert.False(Global.UIManager.IsViewShowing(window)));
    }

    [Fact]
    public void NoticesGoByThemselves()
    {
        StartHome(DoAllGuides);
        // The first notice starts at 0 and the second at 1 second. At 1.5 both are seen, at 2.5
        // the first has gone, and at 3.5 neither is left, so each lasts longer than 1.5 and no
        // longer than 2.5 seconds.
        Util.ShowNotice("一");
        Pass(1);
        Util.ShowNotice("二");
        Pass(0.5f);
        Assert.Equal("一二", Seen());
        Pass(1);
        Assert.Equal("二", Seen());
        Pass(1);
        Assert.Equal("", Seen());

        // A label counts as seen while the CanvasGroup above it has an alpha above zero, so one
        // that has faded out is ignored even if its object still exists. The notice component
        // itself must outlive its labels, or the last call would fail instead of giving an empty
        // string.
        static string Seen() => string.Concat(World.FindComponent<UIGameNotice>()!.Object.GetComponentsInChildren<Text>()
            .Where(static label => label.Object.GetComponentInParent<CanvasGroup>() is { Alpha: > 0 }).Select(static label => label.Content));
    }

    [Fact]
    public void ASecondQuestionWaitsForTheAnswerToTheFirst()
    {
        StartHome(DoAllGuides);
        List<int> answered = [];
        // Both questions are asked before either is answered. The loop variable is fresh in each
        // turn, so each callback records its own number.
        foreach (int question in (int[])[1, 2]) SingleRankReward.ShowBoxFull(() => answered.Add(question), static () => { });
        for (int i = 1; i <= 2; i++)
        {
            Click(WaitFor(DefineUIName.UI_CONFIRM).Object.FindDeep("card")!, "orangeButton");
            Pass(0.5f);
            // After the first tap the list must be 1, after the second 1, 2. A tap that answered
            // both questions at once, or the wrong one first, would break this.
            Assert.Equal(Enumerable.Range(1, i), answered);
        }
        Assert.False(IsOpen(DefineUIName.UI_CONFIRM));
    }

    [Fact]
    public void ABreakCoversTheWindowUntilItHasPaid()
    {
        StartHome();
        Setting.config.closeAd = false;
        Global.SDKManager.InitSdks(null, 0, "", null);
        var results = new List<SDK.AdsPlayResult>();
        // The callback runs twice, first with Reward and then with AllDone. The check inside it
        // demands that the covering window still exists at both calls, so it may be removed only
        // after the last of them.
        Global.SDKManager.ShowRewardAd(SDK.AdsPosType.Pos0, "here", (_, result) =>
        {
            Assert.NotNull(World.FindComponent<UIBreak>());
            results.Add(result);
        });
        Pass(3);
        // At 3 seconds nothing has been reported and the game clock stands still. The break
        // therefore has to count its time independently of Clock.Scale, or it would never end.
        Assert.Equal((0, 0), (results.Count, Clock.Scale));
        Pass(0.2f);
        Assert.Equal([SDK.AdsPlayResult.Reward, SDK.AdsPlayResult.AllDone], results);
        Assert.Null(World.FindComponent<UIBreak>());
        // The break counts once against the daily limit although two results were reported, and
        // the clock runs at its normal speed again.
        Assert.Equal((1, 1), (Player.DailyWatchAdsTimes, Clock.Scale));
    }

    // ---- the tutorial at home

    static bool IsTaught => IsOpen(DefineUIName.UI_GUIDE);

    /// <summary>The first lesson keeps touches away from everything but the start button.</summary>
    [Fact]
    public void GoldForTheTimeAwayIsNotOfferedBelowALesson()
    {
        StartHome(() => Player.SetGuideStatus(EGuideType.FirstFight, true));
        Global.SDKManager.InitSdks(null, 0, "", null);
        var main = Open<UIMain>(DefineUIName.UI_GAME_MAIN, "start_game", true);
        main.OnLoadingComplete();
        StepUntil(() => IsTaught);
        Player.offtime_gold = 7200; // the computer has slept
        // The handler is called directly, as if the time away had been noticed while home is
        // already open. It returns true when it has an offer to show.
        Assert.True(GameRespones.OfflinetoShowPanel!());
        Pass(1);
        // The offer takes the lesson down instead of opening beneath it; closing the offer brings
        // the lesson back.
        Assert.False(IsTaught);
        Click(main, "offline_panel/content (1)/btn_close");
        StepUntil(() => IsTaught);
    }

    [Fact]
    public void WhoHasLostHisProgressIsToldBeforeTheFirstLesson()
    {
        // Both copies of the save are overwritten before StartHome, so that loading finds no good
        // one to fall back on.
        foreach (string copy in (string[])["f.bytes", "f.bak"]) File.WriteAllBytes(Path.Combine(Folder, copy), new byte[400]);
        StartHome();
        Open<UIMain>(DefineUIName.UI_GAME_MAIN, "start_game", true).OnLoadingComplete();
        var news = WaitFor(DefineUIName.UI_CONFIRM);
        // The lesson gets a second in which it could wrongly appear over the news; it may come
        // only after the answer.
        Pass(1);
        Assert.False(IsTaught);
        Click(news.Object.FindDeep("card")!, "orangeButton");
        StepUntil(() => IsTaught);
    }

    /// <param name="done">Steps done; cars, battles, boxes and cups of the player.</param>
    /// <param name="pointsAt">Where the finger is; nothing: no tutorial.</param>
    [Theory]
    [InlineData("", 1, 0, 0, 0, "Middle/StartGame", true)]
    [InlineData("FirstFight SecondFight", 1, 1, 0, 0, "Middle/StartGame", true)]
    [InlineData("FirstFight SecondFight", 2, 1, 0, 0, "Middle/StartGame", false)]
    [InlineData("FirstFight SecondFight StartUp ThirdFight", 2, 3, 0, 60, null, false)]
    [InlineData("FirstFight SecondFight StartUp ThirdFight", 2, 3, 0, 61, "Top/UserInfo/UserNamgBg", false)]
    [InlineData("FirstFight SecondFight StartUp ThirdFight EditNickname", 1, 3, 0, 99, null, true)]
    public void TheFingerPointsAtTheNextStep(string done, int cars, int battles, int boxes, int cups, string? pointsAt, bool startsAtOnce)
    {
        // The first row has no steps done: RemoveEmptyEntries turns its empty string into an empty
        // list, where a plain split would hand an empty name to Enum.Parse and throw. The rows
        // with 60 and 61 cups mark the edge at which the finger begins to point at the name.
        StartHome(() =>
        {
            DoGuides([.. done.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Enum.Parse<EGuideType>)]);
            if (cars > 1) Player.AddCar(1, false);
            Player.AddCup(cups, false);
            // Waiting rewards are settled here, or the cup road would open over home and hold the
            // lesson back.
            SettleCupRoad();
            for (int i = 0; i < battles; i++) Player.BattleTotalNum++;
            for (int i = 0; i < boxes; i++) Player.AddNewBox(1, EBoxSource.Battle);
        });
        var main = Open<UIMain>(DefineUIName.UI_GAME_MAIN, "start_game", true);
        main.OnLoadingComplete();
        Pass(1);
        var guide = Global.UIManager.GetUIBaseWindow(DefineUIName.UI_GUIDE);
        // A row without a target demands that there is no guide window at all, not merely a hidden
        // finger.
        Assert.Equal(pointsAt != null, guide != null);
        if (pointsAt != null)
        {
            // Depth is dropped because finger and target may lie on different planes; what counts
            // is that they meet within half a unit on the screen.
            var way = guide!.Object.Find("finger")!.Position - main.Object.Find(pointsAt)!.Position;
            Assert.True(new System.Numerics.Vector2(way.X, way.Y).Length() < 0.5f, $"{way} from {pointsAt}");
        }
        Assert.Equal(startsAtOnce, Shows(main, "Middle/StartGame/Go"));
        // Two cars or more: the first tap only shows what can be chosen.
        if (startsAtOnce) return;
        Click(main, "Middle/StartGame");
        Pass(0.5f);
        Assert.True(Shows(main, "Middle/CarSelect") && Shows(main, "Middle/ModeSelect"));
        // In the row with two cars and two fights done StartUp is not set beforehand, so here the
        // first tap itself must have completed that step.
        Assert.True(Player.GetGuideStatus(EGuideType.StartUp));
        Click(main, "BgBtn");
        Pass(0.5f);
        Assert.False(Shows(main, "Middle/CarSelect"));
    }

    // ---- rewards

    [Fact]
    public void CountersCountUpToWhatABattleBrought()
    {
        StartHome(DoAllGuides);
        int gold = Player.gold;
        Player.AddGold(100, false);
        Player.AddCup(3, false);
        List<GameReward> won = [new(ERankRewardType.Gold, 0, 100), new(ERankRewardType.Car, 1, 1), new(ERankRewardType.Cup, 0, 3)];
        var main = Open<UIMain>(DefineUIName.UI_GAME_MAIN, "rewards", won);
        // The player already owns the winnings, yet the counters begin at the old values: the
        // window has to subtract the rewards it was given. With 1000 gold before the battle it
        // shows 1000 although the player has 1100.
        Assert.Equal((gold.ToString(), "0"), (TextOf(main, "Top/GoldContainer/GoldText"), TextOf(main, "CupBtn/CupsText")));
        // More lands while the counter still runs.
        Player.AddGold(50, false);
        // The second batch starts before any time has passed, so the two overlap. The final 150
        // more shows that neither batch overwrites the other's share.
        main.AddRewardWithAnimation([new(ERankRewardType.Gold, 0, 50)], main.OnRewardArrived);
        Pass(6);
        Assert.Equal(((gold + 150).ToString(), "3"), (TextOf(main, "Top/GoldContainer/GoldText"), TextOf(main, "CupBtn/CupsText")));
    }

    [Fact]
    public void NothingThatRidesOrDrivesIsWonInSilence()
    {
        StartHome(() =>
        {
            DoGuides(EGuideType.FirstFight, EGuideType.SecondFight);
            Player.AddCup(50, false); // a newcomer who trained a lot before his third match
        });
        Open<UIMain>(DefineUIName.UI_GAME_MAIN);
        // Opening home has collected the waiting rewards without a tap. Player 3 is among them,
        // and must be shown in a window of his own.
        Assert.Empty(Player.GetAllUnreceiveReward());
        Assert.NotNull(Player.GetPlayer(3));
        Click(WaitFor(DefineUIName.UI_GAME_PLAYER_INFO), "won/btn_close");
        // The lesson comes only after the window of the won player has been closed.
        StepUntil(() => IsTaught);
        Close(DefineUIName.UI_GAME_MAIN);

        // Car 6 is won by completing its unlockCount test drives, and the loop records exactly
        // that many. Home is closed first because the car is presented when home opens again.
        for (int drives = Global.ConfigManager.carConfig.GetItem(6)!.unlockCount; drives > 0; drives--) Player.AddCarTrialCount(6);
        Open<UIMain>(DefineUIName.UI_GAME_MAIN);
        WaitFor(DefineUIName.UI_GAME_CAR_INFO);
        // The window takes the car off the list of those still to be introduced, so it is not
        // presented again at the next visit.
        Assert.Empty(Player.ToIntroduce);
    }

    [Fact]
    public void ATestDriveIsOfferedWhenTheCoinsHaveLanded()
    {
        StartHome(() =>
        {
            DoAllGuides();
            Player.AddCar(1, false);
        });
        // CarTrialIdleTime times 60 gives seconds for the clock; waiting exactly this long makes
        // an offer due.
        TestClock.Pass(GlobalConfig.CarTrialIdleTime * 60);
        static bool IsOffered() => IsOpen(DefineUIName.UI_GAME_CAR_TRIAL);
        void ComeHome() => Open<UIMain>(DefineUIName.UI_GAME_MAIN, "rewards", new List<GameReward> { new(ERankRewardType.Gold, 0, 100) });
        ComeHome();
        Open<UISetting>(DefineUIName.UI_SETTING);
        Pass(5);
        Assert.False(IsOffered()); // he is busy: another time
        Close(DefineUIName.UI_SETTING);
        Close(DefineUIName.UI_GAME_MAIN);
        ComeHome();
        Pass(1);
        // One second in, the coins are still flying and the offer has to wait for them. The first
        // visit showed that it is also skipped when another window is open as they land.
        Assert.False(IsOffered());
        StepUntil(IsOffered);
    }

    /// <summary>A low place in the last of them makes the next one due at once.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheNextTestDriveDoesNotCoverTheCarThatTheLastOneWon(bool withCoins)
    {
        StartHome(() =>
        {
            DoAllGuides();
            Player.AddCar(1, false);
            // Whatever waits on the cup road is taken beforehand, so the road cannot open and be
            // the true reason why the offer stays away.
            foreach (int reward in Player.GetAllUnreceiveReward().Keys) Player.OnReceiveRankReward(reward, true);
        });
        for (int drives = Global.ConfigManager.carConfig.GetItem(6)!.unlockCount; drives > 0; drives--) Player.AddCarTrialCount(6);
        Player.OnBattleEnd(-1, 9, 90);
        Assert.True(Player.ShouldShowCarTrial);
        // Home takes different paths with and without rewards to animate; the won car must come
        // before the offer on both.
        Open<UIMain>(DefineUIName.UI_GAME_MAIN, withCoins ? ["rewards", new List<GameReward> { new(ERankRewardType.Gold, 0, 100) }] : []);
        WaitFor(DefineUIName.UI_GAME_CAR_INFO);
        Pass(1);
        Assert.Null(Global.UIManager.GetUIBaseWindow(DefineUIName.UI_GAME_CAR_TRIAL));
    }

    [Theory]
    [InlineData(0.02f)] // the pictures are still loading
    [InlineData(1.3f)] // in the air
    [InlineData(9)] // over
    public void EachRewardIsReportedOnceHoweverSoonTheWindowCloses(float closesAfter)
    {
        StartHome(DoAllGuides);
        var window = Open<UIGuide>(DefineUIName.UI_GUIDE);
        var landed = new List<ERankRewardType>();
        int ends = 0;
        List<GameReward> rewards = [new(ERankRewardType.Gold, 0, 50), new(ERankRewardType.Diamond, 0, 4), new(ERankRewardType.Cup, 0, 1)];
        window.AddRewardWithAnimation(rewards, info => landed.Add(info.reward.rewardType), () => ends++);
        Pass(closesAfter);
        Close(DefineUIName.UI_GUIDE);
        // The window is closed, and time runs on past the end of the animation. Rewards that had
        // not landed must be reported because of the closing, and an animation that went on
        // regardless would show up here as a duplicate.
        Pass(9);
        Assert.Equal([ERankRewardType.Gold, ERankRewardType.Diamond, ERankRewardType.Cup], landed);
        // The end is reported once in all three rows, including the one where everything was over
        // before the window closed.
        Assert.Equal(1, ends);
    }

    [Fact]
    public void ALessonThatComesLateLeavesTheWindowOverItsButtonFree()
    {
        StartHome(() => Player.SetGuideStatus(EGuideType.FirstFight, true));
        var main = Open<UIMain>(DefineUIName.UI_GAME_MAIN);
        WaitFor(DefineUIName.UI_GUIDE);
        // The first lesson is removed so that the trial window opens first and the lesson raised
        // afterwards comes on top of it.
        Close(DefineUIName.UI_GUIDE);
        var trial = Open<UIGameCarTrial>(DefineUIName.UI_GAME_CAR_TRIAL, "carId", 1);
        main.CheckGuideUI(); // the last coin has landed
        WaitFor(DefineUIName.UI_GUIDE);
        Pass(2);
        // The late lesson must not block the window that covers its button, or the player could
        // neither follow the lesson nor close the window.
        Assert.True(CanTouch(trial, "contentObject/closeBtn"));
        Close(DefineUIName.UI_GAME_CAR_TRIAL);
        Pass(1);
        Assert.True(CanTouch(main, "Middle/StartGame"));
        // With the trial gone the lesson keeps touches away again from everything but its own
        // button.
        Assert.False(CanTouch(main, "CupBtn"));

        // Tests what a finger at the button's centre would reach: the world position is turned
        // into a screen point, and the object hit there must belong to the button. A path that
        // finds nothing and a point that hits nothing both count as not touchable.
        static bool CanTouch(UIBaseWindow window, string path)
        {
            if (window.Object.Find(path) is not { } button) return false;
            var canvas = window.Object.GetComponentInParent<Canvas>()!;
            return UiInput.Hit(canvas.WorldToScreen(button.Position))?.IsBelow(button) == true;
        }
    }

    [Fact]
    public void TheHandHidesWhileAnotherWindowLiesOverItsButton()
    {
        StartHome(static () => DoGuides(EGuideType.FirstFight, EGuideType.SecondFight));
        Open<UIMain>(DefineUIName.UI_GAME_MAIN).CheckGuideUI();
        // The finger object stays in place, and it is its first child that is switched on and off,
        // so the child is what the checks look at.
        var hand = WaitFor(DefineUIName.UI_GUIDE).Object.Find("finger")!.GetChild(0);
        var first = hand.Position;
        Pass(1);
        Assert.True(hand.IsActive);
        Assert.Equal(first, hand.Position);
        Open<UILoginPrize>(DefineUIName.UI_LOGIN_PRIZE);
        Pass(1);
        Assert.False(hand.IsActive);
        Close(DefineUIName.UI_LOGIN_PRIZE);
        Pass(1);
        Assert.True(hand.IsActive);
    }

    /// <summary>It lay over the offer's words, and told him to accept.</summary>
    [Fact]
    public void TheHandDoesNotPointAtAnOfferThatOpenedBeforeIt()
    {
        StartHome(static () =>
        {
            DoAllGuidesBut(EGuideType.ChooseCar);
            // A further car is needed, since with a single one the start button begins at once and
            // there is no choice to teach. The first car in the table that the player lacks is
            // taken.
            Player.AddCar(Tables.carConfig.dataLst.Find(static row => Player.GetCar(row.id) == null)!.id, false);
            SettleCupRoad(); // else it opens next
        });
        var main = Open<UIMain>(DefineUIName.UI_GAME_MAIN);
        main.ShowCarTrial();
        WaitFor(DefineUIName.UI_GAME_CAR_TRIAL);
        Pass(1);
        // This tap unfolds the choice of cars, which calls up the ChooseCar lesson while the offer
        // is already open.
        Click(main, "Middle/StartGame");
        StepUntil(() => IsTaught);
        Pass(1);
        var hand = Global.UIManager.GetUIBaseWindow(DefineUIName.UI_GUIDE)!.Object.Find("finger")!.GetChild(0);
        Assert.False(hand.IsActive);
        Close(DefineUIName.UI_GAME_CAR_TRIAL);
        Pass(1);
        Assert.True(hand.IsActive);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheHandStaysAtItsButtonInAWindowOfAnotherShape(bool isHighlighted)
    {
        StartHome(() =>
        {
            Player.SetGuideStatus(EGuideType.FirstFight, true);
            // The flag decides which lesson comes. With SecondFight still open the lesson
            // highlights its button with maskImage; with it done the finger points alone.
            Player.SetGuideStatus(EGuideType.SecondFight, !isHighlighted);
        });
        Open<UIMain>(DefineUIName.UI_GAME_MAIN).CheckGuideUI();
        var guide = WaitFor(DefineUIName.UI_GUIDE);
        Pass(1);
        foreach (int height in (int[])[1400, 700, 960])
        {
            // The height changes while the lesson is on show, so finger and highlight have to find
            // their button again after the window opened. They hide when they lose it, which is
            // why being active is what is checked.
            Engine.Platform.Screen.Height = height;
            Pass(0.1f);
            bool IsSeen(string part) => guide.Object.Find(part)!.GetChild(0).IsActive;
            Assert.Equal((true, isHighlighted), (IsSeen("finger"), IsSeen("maskImage")));
        }
    }

    [Fact]
    public void TwoBoxesOpenForABreakWhenThereIsNoRoomForMore()
    {
        StartHome(() =>
        {
            DoAllGuides();
            while (!Player.isBoxFull) Player.AddNewBox(1, EBoxSource.Battle);
        });
        var main = Open<UIMain>(DefineUIName.UI_GAME_MAIN);
        int boxes = Player.boxCount;
        Click(main, "Middle/StartGame");
        // The first tap unfolds the choices and the second asks for the fight, which the full
        // boxes turn into a question.
        Click(main, "Middle/StartGame");
        Click(WaitFor(DefineUIName.UI_CONFIRM).Object.FindDeep("card")!, "blueButton");
        Assert.Equal(boxes - 2, Player.boxCount);
        Pass(2);
        Assert.False(Global.UIManager.IsViewShowing(DefineUIName.UI_CONFIRM));
    }

    // ---- pickers and settings

    [Fact]
    public void TheTextOfTheLowestCarUnfoldsInView()
    {
        StartHome(() =>
        {
            DoAllGuides();
            // Owning all the cars makes the list longer than its view, so that some row lies below
            // the edge.
            foreach (var car in Tables.carConfig.dataLst.Where(static car => Player.GetCar(car.id) == null)) Player.AddCar(car.id, false);
        });
        var view = Open<UISelectCar>(DefineUIName.UI_CAR_SELECT).Object.Find("Container/Viewport")!.GetComponent<UiRect>()!;
        // Gives the height of the row's lower edge above the lower edge of the view, in the view's
        // own units. Zero means flush, and a negative value means that the row reaches out of
        // sight below.
        float Bottom(SceneObject row)
        {
            var corner = row.ToWorld(new(row.GetComponent<UiRect>()!.LocalMin, 0));
            return view.Object.ToLocal(corner).Y - view.LocalMin.Y;
        }
        var lowest = view.Object.Find("Content")!.Children.First(row => row.ActiveSelf && Bottom(row) < 0);
        Click(lowest, "Info");
        Pass(1);
        // Unfolding makes the row taller, and the list must scroll just far enough: its new lower
        // edge ends within one unit of the view's.
        Assert.Equal(0, Bottom(lowest), 1f);
    }

    [Fact]
    public void SettingsStayAsThePlayerLeftThem()
    {
        StartHome(DoAllGuides);
        // The first visit changes the settings and checks them at once; the second changes nothing
        // and shows that a newly opened window starts from what was kept.
        for (int visit = 0; visit < 2; visit++)
        {
            var window = Open<UISetting>(DefineUIName.UI_SETTING);
            Slider Of(string name) => window.Object.Find($"Panel/Bottom/{name}/Slider")!.GetComponent<Slider>()!;
            const string shake = "Panel/Bottom/Shake/ShakeBtn";
            if (visit == 0)
            {
                Assert.True(Shows(window, shake + "/ShakeBottomOpen"));
                Click(window, shake);
                (Of("Music").Value, Of("Audio").Value, Of("View").Value) = (0.25f, 0.5f, GlobalConfig.ViewPointMin);
            }
            Assert.Equal(
                (0.25f, 0.5f, GlobalConfig.ViewPointMin, false),
                (Of("Music").Value, Of("Audio").Value, Of("View").Value, Shows(window, shake + "/ShakeBottomOpen")));
            Assert.Equal(
                (0.25f, 0.5f, GlobalConfig.ViewPointMin, false),
                (Player.musicVolume, Player.audioVolume, Player.BattleViewPoint, Player.vibrate));
            Close(DefineUIName.UI_SETTING);
        }
    }

    [Fact]
    public void TheNameThatHeWasGivenMakesRoomForHisOwn()
    {
        StartHome(DoAllGuides);
        string given = Player.userName;
        var field = Open<UISetting>(DefineUIName.UI_SETTING).Object.Find("Panel/Top/InputField")!.GetComponent<TextField>()!;
        // Returns what the field held on gaining focus, before anything is typed. That is empty
        // for a given name and the name itself once the player has chosen one. Null means that he
        // leaves without typing.
        string Edit(string? typed)
        {
            field.Focus();
            string found = field.Content;
            if (typed != null) field.Content = typed;
            field.Blur();
            return found;
        }
        // The tuple is evaluated from left to right, so field.Content is read after the field has
        // lost focus and shows the given name again.
        Assert.Equal(("", given), (Edit(null), field.Content)); // he types nothing and keeps it
        Assert.Equal(("", "小车神"), (Edit("小车神"), Player.userName));
        Assert.Equal("小车神", Edit(null));

        var words = new TableWriter();
        words.String("坏人,");
        Tables.sensitiveConfig.Initialize(new TableReader(words.ToArray()));
        // The typed name merely contains the forbidden word, and that is enough to refuse it: the
        // earlier name stays.
        Assert.Equal(("小车神", "小车神"), (Edit("大坏人"), Player.userName));
    }

    /// <summary>With 60 cups, as after three first places, nobody has led him there yet: he only wanted less noise.</summary>
    [Theory]
    [InlineData(61, true)]
    [InlineData(60, false)]
    public void WhoKeepsHisNameIsLedToItOnce(int cups, bool isLedAtOnce)
    {
        StartHome(() =>
        {
            // He has never looked at his cars: the settings themselves have no hand for him.
            DoGuides(EGuideType.FirstFight, EGuideType.SecondFight, EGuideType.ThirdFight, EGuideType.StartUp);
            Player.AddCup(cups, false);
            SettleCupRoad();
        });
        var main = Open<UIMain>(DefineUIName.UI_GAME_MAIN, "start_game", true);
        main.OnLoadingComplete();
        Pass(1);
        Assert.Equal(isLedAtOnce, IsTaught);
        Click(main, "Top/UserInfo/UserNamgBg");
        var settings = WaitFor(DefineUIName.UI_SETTING);
        Pass(1);
        Click(settings, "BottomContainer/Close");
        Pass(1);
        // This gives 62 or 61 cups, past the edge in both rows. The row that began with 61 was led
        // there already and must not be led again; the one that began with 60 is led now, although
        // he has visited the settings by himself.
        Player.AddCup(1, false);
        main.CheckGuideUI();
        Pass(1);
        Assert.Equal(!isLedAtOnce, IsTaught);
    }

    // ---- cars that he does not own yet

    [Fact]
    public void AKeyWinsTheCarThatItIsFor()
    {
        StartHome(DoAllGuides);
        // The car must not be owned yet, and its propId names the key that wins it.
        var car = Tables.carConfig.dataLst.First(static car => car.propId > 3000 && Player.GetCar(car.id) == null);
        const string unlock = "panel_info/btn_unlock";
        Assert.False(Shows(Open<UIGameCarLock>(DefineUIName.UI_GAME_CAR_LOCK, "carId", car.id), unlock));
        Close(DefineUIName.UI_GAME_CAR_LOCK);
        Player.AddProp(car.propId, 1);
        Click(Open<UIGameCarLock>(DefineUIName.UI_GAME_CAR_LOCK, "carId", car.id), unlock);
        // The key is used up and the car arrives at level 1. The null-conditional makes a car that
        // was not won fail the comparison rather than throw.
        Assert.Equal((0, 1), (Player.GetPropCount(car.propId), Player.GetCar(car.id)?.level));
        WaitFor(DefineUIName.UI_GAME_CAR_INFO);
    }

    [Fact]
    public void AnAcceptedTestDriveBeginsAtOnceInThatCar()
    {
        StartHome(DoAllGuides);
        Global.SDKManager.InitSdks(null, 0, "", null);
        var car = Tables.carConfig.GetItem(6)!;
        // Counting from 1 records one drive fewer than needed, so the drive accepted below is the
        // one that wins the car.
        for (int drives = 1; drives < car.unlockCount; drives++) Player.AddCarTrialCount(car.id);
        Click(Open<UIGameCarTrial>(DefineUIName.UI_GAME_CAR_TRIAL, "carId", car.id), "contentObject/adBtn");
        Assert.Equal((0, 1), (Player.DailyWatchAdsTimes, Player.GetCar(car.id)?.level)); // the first one is a gift; the last one wins the car
        StepUntil(() => Global.BattleManager.UserId == car.id);
        // The car just won is at level 1, but the one driven in the test shows its attributes at
        // the top level.
        Assert.Equal(GlobalConfig.CarMaxLevel, Player.GetTrialCar!.GetShowAttrLevel(Tables.carShowLevelConfig.Of(car.id, 1)!.attrIndexes[0]));
    }

    [Fact]
    public void TheChosenCarIsKept()
    {
        StartHome(() =>
        {
            DoAllGuides();
            Player.AddCar(6, false);
        });
        var list = Open<UISelectCar>(DefineUIName.UI_CAR_SELECT).Object.Find("Container/Viewport/Content")!;
        var rows = list.Children.Where(static row => row.ActiveSelf && row.Find("SelectionBtn") != null).ToList();
        Assert.NotEqual(6, Player.lastSelectCar);
        // The row is found by the car's place among the owned cars, so the list must show them in
        // the order of Player.cars.
        Click(rows[Player.cars.Keys.ToList().IndexOf(6)], "SelectionBtn");
        Assert.Equal(6, Player.lastSelectCar);
    }

    // ---- levels

    [Theory]
    [InlineData(10, 1, 5)]
    [InlineData(10, 28, 30)]
    public void AChosenAttributeRisesByFourButNeverAboveThirty(int level, int before, int after)
    {
        StartHome(DoAllGuides);
        var soldier = Player.GetPlayer(1)!;
        while (soldier.level < level) soldier.IncreaseLevel();
        // Set after the levels have been raised, so that exactly one point is there to spend
        // whatever the raising did.
        soldier.remainSkillPoint = 1;
        int attribute = Tables.soldierShowLevelConfig.GetItem(1001)!.attrIndexes[0];
        // An attribute starts at 1, so raising it by one less than the wanted value lands on it.
        // The point then adds 4: 1 becomes 5, while 28 would become 32 and stops at 30.
        soldier.IncreasePlayerShowAttrLevel(attribute, before - 1);
        var window = Open<UIGamePlayerLevelUp>(DefineUIName.UI_GAME_PLAYER_LEVELUP, "playerId", 1);
        // The window cannot be left while a point is unspent; the close button comes with the last
        // one.
        Assert.False(Shows(window, "btn_close"));
        Click(window, "panel_info/list_attrs/attr_1/btn_add");
        Click(window, "panel_info/list_attrs/attr_2/btn_add"); // spent: nothing happens
        Assert.Equal((after, 0), (soldier.GetShowAttrLevel(attribute), soldier.remainSkillPoint));
        Assert.Equal(1, soldier.GetShowAttrLevel(Tables.soldierShowLevelConfig.GetItem(1001)!.attrIndexes[1]));
        Assert.True(Shows(window, "btn_close"));
    }

    [Theory]
    [InlineData(26, 20057)]
    [InlineData(30, 20056)]
    public void TheTopIsReachedWithTheLastChoice(int last, int text)
    {
        StartHome(DoAllGuides);
        var soldier = Player.GetPlayer(1)!;
        while (soldier.level < 30) soldier.IncreaseLevel();
        var attributes = Tables.soldierShowLevelConfig.GetItem(1001)!.attrIndexes;
        // All attributes but the first are put at 30. With the first at 26 one choice is left,
        // which the text announces; with it at 30 there is none from the start.
        foreach (int attribute in attributes) soldier.IncreasePlayerShowAttrLevel(attribute, (attribute == attributes[0] ? last : 30) - 1);
        var window = Open<UIGamePlayerLevelUp>(DefineUIName.UI_GAME_PLAYER_LEVELUP, "playerId", 1);
        Assert.Equal(LanguageConfig.GetValue(text), TextOf(window, "panel_info/txt_desc"));
        Assert.EndsWith("%", TextOf(window, "panel_info/list_attrs/attr_3/panel_values/txt_add_value"));
        Click(window, "panel_info/list_attrs/attr_1/btn_add");
        Assert.Equal(LanguageConfig.GetValue(20056), TextOf(window, "panel_info/txt_desc")); // nothing is left to choose
    }

    /// <param name="before">Of the first attribute; the others are at the top.</param>
    [Theory]
    [InlineData(1, 2, 9)]
    [InlineData(26, 1, 30)] // a point that finds no room holds nobody up
    public void ACarsPointsAreSpentOneByOneBeforeItsWindowCloses(int before, int clicks, int after)
    {
        StartHome(DoAllGuides);
        var car = Player.GetCar(2)!;
        while (car.level < 12) car.IncreaseLevel();
        var attributes = Tables.carShowLevelConfig.GetItem(2001)!.attrIndexes;
        foreach (int attribute in attributes) car.IncreaseCarShowAttrLevel(attribute, (attribute == attributes[0] ? before : 30) - 1);
        // Two points, four levels each: from 1 the first attribute goes to 5 and then 9. From 26
        // one tap reaches 30, and the second point is dropped because nothing has room for it, so
        // the window can close.
        car.remainSkillPoint = 2;
        var window = Open<UIGameCarLevelUp>(DefineUIName.UI_GAME_CAR_LEVELUP, "carId", 2);
        for (int i = 0; i < clicks; i++)
        {
            Assert.False(Shows(window, "btn_close"));
            Click(window, "panel_info/list_attrs/attr_1/btn_add");
        }
        Assert.Equal((after, 0, true), (car.GetShowAttrLevel(attributes[0]), car.remainSkillPoint, Shows(window, "btn_close")));
    }

    [Fact]
    public void AtLowLevelsEverythingGrowsByItself()
    {
        StartHome(DoAllGuides);
        var car = Player.GetCar(2)!;
        car.remainSkillPoint = 1;
        var window = Open<UIGameCarLevelUp>(DefineUIName.UI_GAME_CAR_LEVELUP, "carId", 2);
        // Opening the window has spent the point without a tap and raised each attribute from 1 to
        // 2.
        Assert.All(Tables.carShowLevelConfig.GetItem(2001)!.attrIndexes, index => Assert.Equal(2, car.GetShowAttrLevel(index)));
        Assert.Equal(0, car.remainSkillPoint);
        Assert.True(Shows(window, "btn_close"));
    }

    [Fact]
    public void OneKeyADayFromTheSecondDayOn()
    {
        StartHome(DoAllGuides);
        int Keys() => Player.GetPropTotalCount(3001);
        void Visit()
        {
            Open<UILoginPrize>(DefineUIName.UI_LOGIN_PRIZE);
            Close(DefineUIName.UI_LOGIN_PRIZE);
        }

        Visit();
        Assert.Equal(0, Keys());
        // Three days of 86,400 seconds pass, and the date is checked on each, but the prize window
        // is not opened.
        for (int day = 0; day < 3; day++)
        {
            TestClock.Pass(86_400);
            Player.CheckLoginDateChange();
        }
        Visit();
        Visit();
        Assert.Equal(1, Keys()); // days without a visit are not paid later
    }
}
