/*
 * Checks the rules of progress one at a time, with numbers worked out by hand: dances, boxes, the
 * cup road, difficulty, pay, trial cars, chests and videos. The constructor starts the game before
 * each test, which then sets cups, tables or settings, calls Data directly and compares the
 * outcome. Time reaches the rules in two ways, as seconds handed to an update method or through
 * Clock, and a test must use the one that its rule reads. Settings in GlobalConfig and rows put in
 * with Fill have to be in place before the call that uses them.
 */
namespace Game.Tests.Progress;

public class ProgressRulesTests : ProgressTest
{
    /// <summary>
    /// Runs anew for each test and each row of a theory. A box that is already pending and errors
    /// from the start are cleared, so that a test sees only its own.
    /// </summary>
    public ProgressRulesTests()
    {
        Start();
        Data.SetPendingBoxInfo(-1, EBoxSource.None);
        Errors.Clear();
    }

    [Fact]
    public void DancesWaitForLevelsAndForTheirTime()
    {
        var soldier = Data.GetPlayer(1)!;
        void Level() => Data.OnPlayerLevelUp(Tables.soldierConfig.GetItem(1)!, out _, out _);

        Level(); // 2: the first dance from level 1 on, a minute long
        Data.UpdatePlayers(60); // exactly
        Assert.Equal((0f, true), (soldier.unlockAnimRemainTime, soldier.isUnlockFinish));
        // Unlocking moves on to the second dance, but at level 2 its time doesn't start: zero
        // seconds remain and yet it isn't finished. Zero alone therefore doesn't mean ready.
        Data.UnlockPlayerAnim(soldier); // the second needs level 3
        Assert.Equal((1, false, 0f), (soldier.unlockAnimIndex, soldier.isUnlockFinish, soldier.unlockAnimRemainTime));
        Level();
        Data.UpdatePlayers(121);
        Data.UnlockPlayerAnim(soldier);
        Level();
        Level(); // 5: the third takes no time
        Data.UpdatePlayers(0.01f);
        Assert.True(soldier.isUnlockFinish);
        Data.UnlockPlayerAnim(soldier);
        // There are three dances. Neither a further level nor more time may start a fourth or move
        // the index past 3.
        Level();
        Data.UpdatePlayers(999);
        Assert.Equal((3, false), (soldier.unlockAnimIndex, soldier.isUnlockFinish));
    }

    [Fact]
    public void OnlyOneBoxUnlocksAtATime()
    {
        Data.CalculateOfflineActions(0);
        Data.SetPendingBoxInfo(3, EBoxSource.Offline);
        // Four boxes fill the slots, with countdowns of 100, 200, 300 and 100 seconds. The pending
        // box takes no slot and must outlast the additions.
        foreach (int id in (int[])[1, 2, 3, 1]) Assert.True(Data.AddNewBox(id, EBoxSource.Battle));
        Assert.Equal(3, Data.PendingBox.BoxId); // found, and still there
        Assert.False(Data.AddNewBox(1, EBoxSource.Battle));
        Data.UpdateBoxs(40);
        Assert.Equal([60, 200, 300, 100], Data.boxDatas.Select(box => box.Countdown));
        // The first box ends at 60 - 80 = -20 and the second at 200 - 20 = 180. A finished box
        // keeps its negative countdown and its slot until it is opened.
        Data.CalculateOfflineActions(80); // 60 for the first, the rest for the next
        Assert.Equal([-20, 180, 300, 100], Data.boxDatas.Select(box => box.Countdown));
        Assert.Equal((Data.boxDatas[0], Data.boxDatas[1]), (Data.GetUnlockedBox()!, Data.CurUnlockingBox!));

        // A reward that finds no slot waits on the cup road.
        Data.AddCup(25, false);
        Assert.Equal([1, 2], Data.GetAllUnreceiveReward().Keys);
        // Refused while four boxes lie there, even though one of them is ready. The refusal must
        // not use up the reward, which is claimed again below once a slot is free.
        Assert.False(Data.OnReceiveRankReward(2, false));
        Data.OpenBox(Data.boxDatas[0]);
        Assert.Equal(1, Data.GetOldestUnreceiveRewardId());
        Assert.True(Data.OnReceiveRankReward(2, false));
        Assert.Equal((3, EBoxSource.Cup), (Data.boxDatas[^1].BoxId, Data.boxDatas[^1].Source));
    }

    [Fact]
    public void TheRoadPaysGoldForWhatThePlayerHasAlready()
    {
        Data.AddCar(1, true); // by test drives
        Data.AddPlayer(2);
        Data.GetPlayer(2)!.IncreaseLevel();
        Data.AddCup(40, false);
        int gold = Data.gold;
        Data.GetAllUnreceiveReward();
        Assert.True(Data.OnReceiveRankReward(4, false));
        // The expected gold is carried along by the assignment, so the next check builds on this
        // payment and the order of the two claims matters.
        Assert.Equal(gold += 5 * 60, Data.gold); // the pieces of a level
        Assert.True(Data.OnReceiveRankReward(3, false));
        Assert.Equal(gold + 5 * 58, Data.gold);
        int diamonds = Data.diamond;
        Data.AddCup(50, false);
        Data.GetAllUnreceiveReward();
        Assert.True(Data.OnReceiveRankReward(5, false));
        Assert.Equal(diamonds + 5, Data.diamond);
        Assert.Empty(Errors);
    }

    [Fact]
    public void BoxesTurnUpWhileThePlayerHasNone()
    {
        Data.UpdateBoxs(59);
        Assert.Equal(-1, Data.PendingBox.BoxId);
        Data.UpdateBoxs(1);
        Assert.Equal((1, EBoxSource.Online, 120f), (Data.PendingBox.BoxId, Data.PendingBox.Source, Data.OnlineBox.Countdown));
        Data.UpdateBoxs(120);
        // However long he waits, the series goes no further than the second box while one is
        // pending. Clearing the pending box begins it again with box 1 and 60 seconds.
        Data.UpdateBoxs(9999);
        Assert.Equal(2, Data.PendingBox.BoxId);
        Data.SetPendingBoxInfo(-1, EBoxSource.None);
        Assert.Equal((1, 60f), (Data.OnlineBox.BoxId, Data.OnlineBox.Countdown));
        Data.SetPendingBoxInfo(3, EBoxSource.Dig);
        // A box from another source holds up the online one: after 999 seconds its countdown still
        // stands at 60.
        Data.UpdateBoxs(999);
        Assert.Equal((3, 60f), (Data.PendingBox.BoxId, Data.OnlineBox.Countdown));
        Assert.Equal([0, 1, 2], ((int[])[500, 601, 3601]).Select(seconds => Data.GetOfflineBoxByTime(seconds)));
    }

    // The player's step is 5 (200 cups) unless said otherwise; enemies of a step have its number as their level.
    [Theory]
    [InlineData(9, 4, 1, 1, 200, 9, 0.15f, 8)] // at the top of the table: more damage instead of a level
    [InlineData(1, -3, -1, 8, 200, 1, -0.1f, 5)]
    [InlineData(4, 0, 0, 2, 200, 4, 0, 8)] // out of time moves nothing, but a second place meets stronger enemies
    [InlineData(5, 0, 1, 3, 449, 6, 0, 10)] // no step 12: the nearest serves
    [InlineData(5, 0, 1, 1, 900, 6, 0, 10)] // nothing above: no step 31 either
    public void DifficultyFollowsTheResults(int level, int run, int result, int rank, int cups, int newLevel, float damage, float enemies)
    {
        Data.AddCup(cups, false);
        // With -1 the matches count for difficulty; TheFirstMatchesDontCountForDifficulty shows
        // how the number gets there.
        Data.NewerMatchCount = -1;
        // With this match the run is as long as given; losses are negative.
        (Data.BattleWinsNum, Data.BattleLosesNum) = (Math.Max(run - 1, 0), Math.Max(-run - 1, 0));
        var car = Data.CurrentSelectedCar!;
        car.AILevel = level;
        // The match itself adds the last step of the run. For a run of 4 there are three wins
        // beforehand, for -3 two losses, and for 0 neither.
        Data.OnBattleEnd(result, rank, 90);
        Assert.Equal((newLevel, damage, enemies, 0.6f), (car.AILevel, Data.DamageParam, car.OpponentLevel, car.DamageValue));
    }

    [Fact]
    public void TheFirstMatchesDontCountForDifficulty()
    {
        // Three wins leave the level at 1 and count no win. The next three all count, so there are
        // six matches but only three wins.
        for (int i = 0; i < 3; i++) Data.OnBattleEnd(1, 1, 100);
        Assert.Equal((0, 0, 1, false), (Data.NewerMatchCount, Data.BattleWinsNum, Data.CurrentSelectedCar!.AILevel, Data.IsInNewerMatch));
        for (int i = 0; i < 3; i++) Data.OnBattleEnd(1, 1, 100);
        Assert.Equal((-1, 3, 6), (Data.NewerMatchCount, Data.BattleWinsNum, Data.BattleTotalNum));
        Assert.True(Data.CurrentSelectedCar.AILevel > 1);
    }

    [Fact]
    public void ThreeMatchesAfterALevelAreEasierAndEachLessSo()
    {
        Data.AddCup(200, false);
        Data.CurrentSelectedCar!.EasyMatchesLeft = 3;
        List<int> levels = [];
        // At step 5 the three matches are played at 5 - 3, 5 - 2 and 5 - 1. The limit of nine ends
        // the loop if CountEasyMatch should ever stop counting down.
        for (; Data.IsReduceParams && levels.Count < 9; Data.CountEasyMatch()) levels.Add(Data.EasyLevel);
        Assert.Equal([2, 3, 4], levels);
        Data.LevelUpplayertimes = 1; // a soldier's
        Assert.Equal((true, 4), (Data.IsReduceParams, Data.EasyLevel));
        Data.CountEasyMatch();
        Assert.False(Data.IsReduceParams);
    }

    [Theory]
    [InlineData(1800, 0)]
    [InlineData(1801, 5500)]
    [InlineData(5400, 8250)]
    [InlineData(90_000, 16_500)]
    public void TimeAwayIsPaidByTheHourAndForThreeAtMost(int seconds, int gold)
    {
        // An hour is worth 50 × 60 + 50 × 50 = 5500. Half an hour pays nothing, one second more
        // pays a whole hour, 90 minutes pay one and a half, and 25 hours are cut to three.
        GlobalConfig.OfflineGoldFactor = 100; // pieces, half of them a car's for 60 and half a soldier's for 50
        Data.offtime_gold = seconds;
        Assert.Equal(gold > 0, Data.IsTimeAwayPaid);
        if (gold > 0) Assert.Equal(gold, Data.GoldForTimeAway);
    }

    [Fact]
    public void TheFirstHelpersInAMergeCostNothing()
    {
        Global.RemoteCfgManager = new Framework.RemoteCfgManager();
        Data.SetGuideStatus(EGuideType.FirstSpeedUpPlayer1, true);
        int later = Global.RemoteCfgManager.RemoteConfig.sixStageDiamondNeed;
        List<int> prices = [];
        // The price is asked before each payment, so the list shows what the first to the fifth
        // helper would cost. Only the first three are free.
        for (int i = 0; i < 5; i++, Data.OnMergeGroupPaid(1)) prices.Add(Data.MergeGroupPrice(1));
        // Without this a configured price of zero would make the comparison below meaningless.
        Assert.True(later > 0);
        Assert.Equal([0, 0, 0, later, later], prices);
    }

    [Fact]
    public void TheDuckWaitsForCupsAndHasSoManyDrawsADay()
    {
        GlobalConfig.GachaLimit = 2;
        Data.AddCup(39, false);
        Assert.False(Data.CanShowDuck);
        Data.AddCup(1, false);
        for (int draws = 0; draws < 2; draws++)
        {
            Assert.True(Data.CanShowDuck);
            Data.OnDuckFinish();
        }
        Assert.False(Data.CanShowDuck);
        // The limit is per day. The update is needed for the game to notice the new date and give
        // the draws back.
        Clock.Pass(86_400);
        Data.OnUpdate(0);
        Assert.True(Data.CanShowDuck);
    }

    [Fact]
    public void ATrialCarStaysAfterItsLastTrial()
    {
        Assert.Equal((0, false, true), (Data.GetCurrTrialCar, Data.ShouldShowCarTrial, Data.IsAdFreeTrial));
        Data.AddCar(1, false); // six seats start the offers
        Assert.Equal((1, false), (Data.GetCurrTrialCar, Data.ShouldShowCarTrial));
        Clock.Pass(600);
        Assert.True(Data.ShouldShowCarTrial);
        Assert.Equal(6, Data.NextTrialCar());
        Data.ClearCarTrialConditions();
        Assert.False(Data.ShouldShowCarTrial);

        // The first value goes to fight level 2, which rises to 30, while fight level 3 isn't
        // named and stays at 1. The second raises skill 1 and leaves skill 0. The 99 in the map
        // must cause no error.
        Fill(Tables.carShowLevelConfig, new CarShowLevelConfigItem
        {
            id = 6030, attrIndexes = [0, 1], values = [1, 1], playerIndexMap = [[2, 99]], playerSkillMap = [[], [1]],
        });
        Data.SetTrialCar(6);
        var trial = Data.GetTrialCar!;
        Assert.Equal((30, 30, 1), (trial.ShowLevels[0], trial.FightLevels[2], trial.FightLevels[3]));
        Assert.Equal((30, 1, 1, false), (trial.SkillLevels[1], trial.SkillLevels[0], trial.level, Data.IsAdFreeTrial));

        // One trial doesn't give him the car. After three he owns it at level 1, and only once:
        // three cars in all, with the one he began with and car 1.
        Data.AddCarTrialCount(6);
        Assert.Null(Data.GetCar(6));
        Data.AddCarTrialCount(6);
        Data.AddCarTrialCount(6);
        Assert.Equal((1, 3), (Data.GetCar(6)!.level, Data.cars.Count));
        Assert.Equal((-1, -1), (Data.NextTrialCar(), Data.GetCurrTrialCar)); // the others can't be tried
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(4, 1, 0)]
    [InlineData(57, 1, 50)] // two digits
    [InlineData(456, 2, 910)]
    [InlineData(1234, 1, 1220)]
    public void PricesAreRound(int value, int factor, int price)
    {
        // The price is piecePrice times the parameter, rounded down to a multiple of ten: 456 × 2
        // = 912 becomes 910, and 4 becomes nothing. It needn't be the nearest multiple, as 1234
        // gives 1220.
        Fill(Tables.soldierConfig, new SoldierConfigItem { id = 1, piecePrice = value, expandRate = 2 });
        Fill(Tables.globalConfig, Parameter(3088, factor));
        Assert.Equal(price, Data.GetUnlockMergeGold);
    }

    [Theory]
    [InlineData(0, 400)]
    [InlineData(200, 700)]
    public void AChestHoldsMoreGoldAtAHigherRankAndPiecesOfWhatHeHasFewestOf(int cups, int least)
    {
        GlobalConfig.KeyChance = 0;
        Data.AddCup(cups, false);
        Data.AddCar(1, false);
        Data.AddPlayer(2);
        // With 100 of each of these, he has fewest of 201 and 102, so the chest must begin with
        // those.
        foreach (int piece in (int[])[101, 202]) Data.AddProp(piece, 100);
        Tables.boxConfig.GetItem(3)!.diamondMin = 2;
        var (gold, diamonds) = (Data.gold, Data.diamond);
        var pieces = Global.BoxManager.Open(3).FindAll(static reward => reward.type is (int)EPropType.CarPiece or (int)EPropType.PlayerPiece);
        Assert.InRange(Data.gold - gold, least, least + 99);
        Assert.Equal(diamonds + 2, Data.diamond);
        Assert.Equal([201, 201, 102, 102], pieces.Take(4).Select(static reward => reward.id));
        Assert.Equal(5, pieces.Count); // and one of any kind
        // Open hands out the contents itself. The 200 pieces given above plus those listed must be
        // all he has, so a caller must not add them again.
        Assert.Equal(200 + pieces.Sum(static reward => reward.count), Tables.propConfig.dataLst.Sum(static row => Data.GetPropCount(row.id)));
    }

    [Fact]
    public void SomeChestsPromiseAKeyAndOthersHoldOneTheSoonerTheLongerNoneCame()
    {
        const int golden = 1, splendid = 2, plain = 3;
        Fill(Tables.boxConfig,
            new() { id = golden, level = 5 }, new() { id = splendid, level = 4 }, new() { id = plain, otherCount = 1, otherMin = 1, otherMax = 2 });
        (GlobalConfig.BoxKeys, GlobalConfig.KeyChance) = ([[3003, 99, 1, 0, 0], [3001, 0, 0, 0, 99], [3002, 0, 0, 0, 99]], 0.5f);
        // Gives the id of the key in each chest, or 0 for a chest without one, since Find then
        // returns the default value.
        static int[] Keys(int box, int count) =>
            [.. Enumerable.Range(0, count).Select(_ => Global.BoxManager.Open(box).Find(static reward => reward is { type: BoxReward.Key, id: > 0 }).id)];
        // Every second chest holds a key, and a different one each time until all three have come.
        // Each kind of chest is tested for a pattern of its own.
        Assert.Equal([3001, 0, 3003, 0, 3002, 0], Keys(golden, 6));
        Assert.Equal([3003, 0], Keys(splendid, 2));
        Assert.Equal([1, 1, 2], ((int[])[3001, 3002, 3003]).Select(Data.GetPropCount));

        int[] drawn = Keys(plain, 50); // every other one at least
        Assert.Contains(0, drawn);
        // Pairs each chest with the next one: two without a key in a row must not occur, though
        // the chance is only one half. The check before it makes sure that some chests did come
        // without.
        Assert.DoesNotContain(drawn.Zip(drawn.Skip(1)), static pair => pair is (0, 0));
    }

    /// <summary>Else each new soldier would raise the pay of all.</summary>
    [Fact]
    public void CoinsAndDancesPayWhatTheSoldiersAreWorthOnAverage()
    {
        GlobalConfig.CoinGoldShare = 1;
        (float, int) Pay() => (Data.GetGoldHangupGold(1), Data.GetUnlockMergeGold);
        var alone = Pay();
        Data.AddPlayer(2);
        Data.AddPlayer(3);
        // The second part rules out a pay so small that equal results would prove little.
        Assert.Equal((alone, true), (Pay(), alone.Item1 > 1));
    }

    [Fact]
    public void ARichPlayerStaysRich()
    {
        // The second addition would overflow an int and turn the gold negative; it has to stop at
        // the maximum instead.
        for (int i = 0; i < 2; i++) Data.AddGold(int.MaxValue, false);
        Assert.Equal(int.MaxValue, Data.gold);
    }

    [Fact]
    public void VideosKeepTheirDistance()
    {
        Global.RemoteCfgManager = new Framework.RemoteCfgManager();
        Data.Gametime = (int)Global.ServerTime - 280;
        Engine.Runtime.Steps(131 * 60);
        Assert.False(Data.IsOkInterval(true)); // a new player has his peace for 300 seconds
        Data.ResetSlashCD(60, false);
        // More than 300 seconds have gone since Gametime by now, so only the 60 set by
        // ResetSlashCD still hold: 59 are too few, 61 enough.
        Clock.Pass(59);
        Assert.False(Data.IsOkInterval(true));
        Clock.Pass(2);
        Assert.True(Data.IsOkInterval(true));
        Data.RecordInterCloseTime();
        Engine.Runtime.Steps(51 * 60);
        // After 51 seconds the answer depends on the argument: true is content with that distance,
        // false asks for a longer one.
        Assert.Equal((true, false), (Data.IsOkInterval(true), Data.IsOkInterval(false)));
    }

    [Fact]
    public void TutorialStepsAreDoneOnce()
    {
        Assert.False(Data.GetGuideStatus(EGuideType.ClickBox));
        // Setting a step twice counts it once, as the level of 1 below shows, and a later false
        // doesn't undo it.
        foreach (bool status in (bool[])[true, true, false]) Data.SetGuideStatus(EGuideType.ClickBox, status);
        Assert.True(Data.GetGuideStatus(EGuideType.ClickBox));
        var props = new Dictionary<string, object>();
        Data.GetEventProps(props);
        // The number of properties is exact, so adding one to GetEventProps means changing it
        // here.
        Assert.Equal((23, 1), (props.Count, props["fte_level"]));
    }
}
