/*
 * Plays a made-up life on the saved progress and holds it against what the player was shown. The
 * seeded test runs sessions of random actions, takes a snapshot, ends the game by crash or by
 * orderly exit, moves the clock, starts again and compares. Act makes one move and calls Check,
 * which holds the rules that must be true at any moment. The other tests put the clock in awkward
 * places: set back, beyond 2038, at midnight, or run on while the computer slept.
 */
namespace Game.Tests.Progress;

/// <summary>Some weeks of a player. Whatever happens, he finds on the next start what he was told he had.</summary>
public class LifeTests : ProgressTest
{
    /// <summary>
    /// Local dates that Check has seen. A date that comes round again after a change of time zone
    /// is held once, so the size of the set is the upper limit for LoginDayCount.
    /// </summary>
    readonly HashSet<DateTime> days = [];
    Random luck = new();

    /// <summary>
    /// Lists are kept as strings because a record compares its members with Equals: two lists with
    /// the same contents would differ, two such strings don't.
    /// </summary>
    record Belongings(
        int Gold, int Diamonds, int Cups, int Best, string Soldiers, string Cars, string Pieces, string Boxes, int Prizes, int Matches,
        string Rewards, long GoldBuffEnd);

    /// <summary>
    /// Pieces are read by way of the table, so a prop with a count of zero takes part too. The time
    /// left on a repair is left out, since it runs on.
    /// </summary>
    static Belongings Look() => new(
        Data.gold, Data.diamond, Data.cup, Data.historyHighestCup,
        Soldiers: List(Data.players.Select(p => (p.Key, p.Value.level, p.Value.remainSkillPoint, p.Value.unlockAnimIndex))),
        Cars: List(Data.cars.Select(c => (c.Key, c.Value.level, c.Value.isFixing))),
        Pieces: List(Tables.propConfig.dataLst.Select(prop => (prop.id, Data.GetPropCount(prop.id)))),
        Boxes: List(Data.boxDatas.Select(box => (box.BoxId, (int)box.Source))),
        Data.LoginPrizeGotCount, Data.BattleTotalNum,
        Rewards: List(Tables.cupRewardConfig.dataLst.Select(row => (row.id, Data.GetRankReward(row.id).isReceive))),
        Data.AddGoldtime);

    /// <summary>
    /// Sorted, so that the order in which things are loaded makes no difference.
    /// </summary>
    static string List<T>(IEnumerable<T> values) => string.Join(" ", values.Order());

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void NothingIsLostAndNothingIsGivenTwice(int seed)
    {
        // Both sources of chance get the seed, the test's own and the game's, so a failing seed
        // can be run again with the same choices.
        luck = new Random(seed);
        Engine.GameRandom.Seed(seed);
        Assert.True(Start());
        Check();
        int crashes = 0;

        for (int session = 0; session < 120; session++)
        {
            for (int i = luck.Next(1, 12); i > 0; i--) Act();
            Play(1);
            var told = Look();
            // Half the sessions end without UnInitialize. What the snapshot holds must therefore
            // be stored already, not only on an orderly exit.
            if (luck.Next(2) == 0)
            {
                Crash();
                crashes++;
            }
            else Data.UnInitialize();

            // Repairs are the one thing that goes on without him.
            int away = luck.Next(5) switch { 0 => 10, 1 => 45, < 4 => luck.Next(60, 20_000), _ => luck.Next(20_000, 100_000) };
            // Must be read before the clock moves and the game starts again. A repair counts as
            // done if its remaining time is less than the time away.
            var levels = Data.cars.ToDictionary(car => car.Key, car => (car.Value.level, isDone: car.Value.isFixing && car.Value.remainTime < away));
            Clock.Pass(away);
            if (luck.Next(10) == 0) Clock.Offset = TimeSpan.FromHours(luck.Next(-11, 13));
            Assert.False(Start());

            // A repair at the top level pays instead.
            int paid = levels.Count(car => car.Value is { level: 30, isDone: true });
            Assert.InRange(Data.diamond - told.Diamonds, 5 * paid, 9 * paid);
            // Cars are blanked on both sides because repairs change them; the next assertion
            // checks their levels. Diamonds were checked as a range above, so the present number
            // is put in. With one car paid at level 30, gold must be higher by exactly 58,320.
            Assert.Equal(told with { Cars = "", Gold = told.Gold + 58_320 * paid, Diamonds = Data.diamond }, Look() with { Cars = "" });
            Assert.All(levels, car => Assert.Equal(Math.Min(30, car.Value.level + (car.Value.isDone ? 1 : 0)), Data.GetCar(car.Key)!.level));
            Check();
        }
        Assert.InRange(Data.LoginDayCount, 20, days.Count);
        // Keeps the test from passing on a life in which hardly anything happened: after a change
        // to the odds in Act, these floors may need another look.
        Assert.True(crashes > 30 && Data.cars.Count > 1 && Data.players.Count == 3 && Data.cars[2].level > 3, "a life worth testing");
        Assert.Empty(Errors);
    }

    /// <summary>One thing that a player does, through the doors that the windows use and with their checks.</summary>
    void Act()
    {
        int gold = Data.gold, diamonds = Data.diamond;
        switch (luck.Next(8))
        {
            case 0 or 1:
                // Ranks go from 1 to 8, which gives from +9 to -12 cups. A poor player can thus
                // lose more than he has, and Check demands that cups stay at zero or above.
                int rank = luck.Next(1, 9);
                Play(luck.Next(60, 150));
                Data.OnBattleEnd(rank <= 3 ? 1 : luck.Next(-1, 1), rank, 100);
                Data.AddCup(12 - 3 * rank, true);
                Data.AddGold(900 / rank, true);
                Data.AddNewBox(luck.Next(1, 4), EBoxSource.Battle);
                break;
            case 2:
                while (Data.GetUnlockedBox() is { } box)
                {
                    // Taken anew for each box, since the one before has changed both numbers.
                    int boxes = Data.boxCount, before = Data.gold;
                    int won = Data.OpenBox(box).Where(reward => reward is { type: BoxReward.Gold, id: 0 }).Sum(reward => reward.count);
                    Assert.Equal((boxes - 1, before + won), (Data.boxCount, Data.gold));
                    Assert.Empty(Data.OpenBox(box)); // a second click
                }
                break;
            case 3:
                var soldier = Data.players.Values.ElementAt(luck.Next(Data.players.Count));
                var row = Tables.soldierConfig.GetItem(soldier.Id)!;
                int price = row.pieceCount * Data.Allplayercost, level = soldier.level, cups = Data.cup;
                if (gold < price) break;
                Data.AddGold(-price, true);
                Data.AddProp(row.pieceId, row.pieceCount);
                // The pieces are merged one by one before the level goes up; afterwards the
                // soldier needs a full set again.
                for (int i = 0; i < row.pieceCount; i++) Data.OnPlayerMerged(soldier.Id, row.pieceId);
                Data.OnPlayerLevelUp(row, out _, out _);
                int reward = level == 30 ? 72_900 : 0;
                // Adding the price back leaves only what the level paid: nothing below level 30,
                // about 72,900 at the top, where the level stays but the 8 cups still come.
                Assert.InRange(Data.gold - gold + price, reward - 50, reward + 50);
                Assert.Equal((Math.Min(30, level + 1), cups + 8, row.pieceCount), (soldier.level, Data.cup, soldier.remainNeedPieces));
                break;
            case 4:
                Data.AddGoldtime = (int)Global.ServerTime + 600;
                foreach (var car in Data.cars.Values)
                {
                    int pieces = Data.GetPropCount(200 + car.Id);
                    // The expected value is worked out before StartFix runs, and the pieces are
                    // counted earlier still, so both describe the car before the repair begins.
                    Assert.Equal(!car.isFixing && pieces >= 5, car.StartFix());
                }
                break;
            case 5:
                foreach (int id in Data.GetAllUnreceiveReward().Keys)
                {
                    // Fullness is read for each reward, because a box claimed a moment ago may
                    // have taken the last slot. Only a box can be refused for that.
                    bool isBox = Tables.cupRewardConfig.GetItem(id)!.RewardType == ERankRewardType.Box, isFull = Data.isBoxFull;
                    Assert.Equal(!(isBox && isFull), Data.OnReceiveRankReward(id, true));
                    Assert.False(Data.OnReceiveRankReward(id, true));
                }
                break;
            case 6:
                if (Data.HasTodayPrize) Data.LoginPrizeGotCount++;
                if (Data.CanShowDuck && Data.GetDuckRemainTime == 0) Data.OnDuckFinish();
                foreach (var dancer in Data.players.Values)
                    if (dancer.isUnlockFinish) Data.UnlockPlayerAnim(dancer);
                break;
            case 7:
                Data.OnAppFocus(false, 0);
                Clock.Pass(luck.Next(1, 4000));
                Data.OnAppFocus(true, 0);
                break;
        }
        Check();
    }

    void Check()
    {
        days.Add(SyncSystem.LocalNow.Date);
        Assert.True(Data.gold >= 0 && Data.diamond >= 0 && Data.cup >= 0 && Data.historyHighestCup >= Data.cup);
        Assert.InRange(Data.boxCount, 0, 4);
        // Prizes stay at least one behind the counted days, and zero is allowed before any day has
        // counted.
        Assert.InRange(Data.LoginPrizeGotCount, 0, Math.Max(0, Data.LoginDayCount - 1));
        Assert.All(Tables.propConfig.dataLst, prop => Assert.InRange(Data.GetPropCount(prop.id), 0, Data.GetPropTotalCount(prop.id)));
        Assert.All(Data.players.Values, soldier => Assert.InRange(soldier.unlockAnimIndex, 0, 3));
    }

    [Fact]
    public void AClockThatIsSetBackOrWasAheadDoesNoHarm()
    {
        Start();
        // Five pieces of prop 202, which is 200 plus the car's id, are enough to start the repair
        // of car 2.
        Data.AddProp(202, 5);
        Assert.True(Data.GetCar(2)!.StartFix());
        Data.AddNewBox(1, EBoxSource.Battle);
        Data.OnDuckFinish();
        Data.AddGoldtime = Data.AddSpeedtime = (long)Global.ServerTime + 120;
        Play(10);

        Clock.Pass(-86_400 * 40);
        Data.OnAppFocus(false, 0);
        Data.OnAppFocus(true, 0);
        AssertNothingPassed();
        Clock.Pass(-3600);
        Data.OnUpdate(0);
        AssertNothingPassed();
        Data.SaveGameData();
        Crash();
        Clock.Pass(-3600);
        Start();
        AssertNothingPassed();
        // After ten seconds of play a repair of 30 has 20 left, a box of 100 has 90, the duck 50
        // of 60 and the boosts 110 of 120. Boosts are stored as end times, so they have to move
        // back along with the clock.
        void AssertNothingPassed()
        {
            long now = (long)Global.ServerTime;
            Assert.Equal((20, 90), (Data.GetCar(2)!.remainTime, Data.boxDatas[0].Countdown));
            Assert.Equal((50, 110, 110), (Data.GetDuckRemainTime, Data.AddGoldtime - now, Data.AddSpeedtime - now));
        }

        // Days that were counted while the clock ran ahead don't keep the right ones from counting.
        Data.OnDuckFinish();
        Data.OnUpdate(0);
        int days = Data.LoginDayCount;
        Crash();
        Start();
        Assert.Equal((days, 60), (Data.LoginDayCount, Data.GetDuckRemainTime));
        Clock.Pass(86_400);
        Data.OnUpdate(0);
        Assert.Equal((days + 1, 0), (Data.LoginDayCount, Data.DuckMasterCount));
    }

    [Fact]
    public void AfterJanuary2038ADayIsADayAndABoostLasts()
    {
        // Seconds since 1970 no longer fit an int here, so a cast to int anywhere on the way
        // through saving and loading would show.
        Clock.Utc = new(2040, 5, 6, 7, 8, 9, TimeSpan.Zero);
        Start();
        var stage = new MergeEntity { AddGoldtime = (long)Global.ServerTime + 60, AddSpeedtime = (long)Global.ServerTime + 60 };
        int days = Data.LoginDayCount;
        Data.Gametime = (long)Global.ServerTime;
        Data.OnUpdate(0);
        Crash();
        Start();
        long now = (long)Global.ServerTime;
        Assert.Equal((days, 0, 60, 60), (Data.LoginDayCount, Data.Gametime - now, stage.AddGoldtime - now, stage.AddSpeedtime - now));
    }

    [Fact]
    public void MidnightIsWhereThePlayerIs()
    {
        Start();
        Clock.Utc = new(2026, 3, 4, 15, 59, 50, TimeSpan.Zero); // ten seconds to midnight in the east
        Data.OnUpdate(0);
        Data.OnDuckFinish();
        Data.OnBuyCarPiece(1);
        int days = Data.LoginDayCount;
        Play(9);
        Assert.Equal((1, days), (Data.DuckMasterCount, Data.LoginDayCount));
        Play(2);
        Assert.Equal((0, 0L, ++days), (Data.DuckMasterCount, Data.DuckMasterTime, Data.LoginDayCount));

        // Over the date line back into yesterday, and midnight once more: the day counted already.
        Clock.Offset = TimeSpan.FromHours(-10);
        Data.CheckLoginDateChange();
        Clock.Pass(3600 * 18);
        Data.CheckLoginDateChange();
        Assert.Equal(days, Data.LoginDayCount);
    }

    [Fact]
    public void TheLongestTimeAwayWaitsUntilItIsPaid()
    {
        Start();
        Play(1);
        // The longer absence stands: three seconds after two hours must not replace the 7200, nor
        // may the crash and the five seconds that follow.
        foreach (int seconds in (int[])[7200, 3])
        {
            Data.OnAppFocus(false, 0);
            Clock.Pass(seconds);
            Data.OnAppFocus(true, seconds);
            Assert.Equal(7200, Data.offtime_gold);
        }
        Crash();
        Clock.Pass(5);
        Start();
        Assert.Equal(7200, Data.offtime_gold);
    }

    [Fact]
    public void ASleepingComputerIsTimeAway()
    {
        Start();
        Data.AddNewBox(1, EBoxSource.Battle);
        Data.AddNewBox(1, EBoxSource.Battle);
        Clock.Pass(130);
        Data.OnUpdate(0.25f);
        // The 130 seconds finish the first box, which needed 100, and the other 30 go to the
        // second. The frame's own 0.25 comes on top: 100 - 30 - 0.25 = 69.75.
        Assert.Equal((-30f, 69.75f, 130), (Data.boxDatas[0].Countdown, Data.boxDatas[1].Countdown, Data.offtime_gold));
    }
}
