/*
 * Simulates the first days of one player on the game's real managers and tables, and prints what
 * he earns and when he meets something new. Live runs the days and their sessions; each session
 * repeats Round, which settles everything at home and then fights one match. Time moves only
 * through Pass and Away, which push the shared clock and let the game's data catch up. The first
 * matches are played in the arena, and later ones are drawn by lot with odds fitted to those
 * results. Sums gather in figures and novelties in news, until Road prints both after the last
 * day.
 */
using Engine;
using Engine.Platform;
using Game;

namespace Balance;

/// <summary>A clock that moves when the player does something.</summary>
sealed class LifeClock : TimeProvider
{
    /// <summary>
    /// Starts at 18:00 UTC, the hour to which Live returns at the end of each day.
    /// </summary>
    public DateTimeOffset Now = new(DateTime.UtcNow.Date.AddHours(18), TimeSpan.Zero);
    public override DateTimeOffset GetUtcNow() => Now;
    /// <summary>
    /// Local time equals UTC, so the change of day does not depend on the machine's time zone.
    /// </summary>
    public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;
}

/// <summary>The first days of one player with the game's own rules for boxes, levels and rewards: minute by minute what is new.</summary>
public sealed class Journey
{
    // Seconds that things take at home, as the windows show them.
    const int ToMatch = 8, Result = 7, Walk = 4, OpenBox = 6, Break = 5, Buy = 6, Duels = 45, QuickDuels = 14, LevelUp = 4, Present = 5, Draw = 14;

    /// <summary>Whoever has so much gold at home does not go before he has spent some.</summary>
    const int Rich = 50_000;

    readonly Habit habit;
    /// <summary>
    /// So many matches at the start are really played in the arena; those after them are drawn by
    /// lot.
    /// </summary>
    readonly int real;
    /// <summary>
    /// Lengths in minutes of one day's sessions; null leaves them to the habit.
    /// </summary>
    readonly double[]? daily;
    readonly int wantedBreaks;
    /// <summary>
    /// Taken before the constructor body runs, so the report still reaches the console after
    /// Console.Out is silenced.
    /// </summary>
    readonly TextWriter paper = Console.Out;
    readonly Arena arena;
    readonly LifeClock clock = new();
    readonly SceneObject nobody = new("row");
    readonly Figures figures = new();
    readonly List<(double Minute, string What)> news = [];
    /// <summary>
    /// Counts of today's places, indexed by the place itself; index 0 stays unused and the last
    /// entry also takes places beyond 12.
    /// </summary>
    readonly int[] places = new int[13];
    /// <summary>
    /// One entry for each real match; Fit finds the odds from them.
    /// </summary>
    readonly List<(float Frailty, int Place, int Cars)> seen = [];
    /// <summary>
    /// Seconds of play so far, without the hours away.
    /// </summary>
    double played, levelUps;
    /// <summary>
    /// lastRank is the highest rank already told as news; it starts at 1, so the first rank is no
    /// news.
    /// </summary>
    int matches, day, lastRank = 1, breaks;
    bool knowsDuck;

    static GameDataManager Data => Global.GameDataManager;
    static ConfigManager Tables => Global.ConfigManager;

    /// <param name="minutes">Played each day; 0 leaves it to the habit.</param>
    /// <param name="breaks">Watched on one day at most.</param>
    public Journey(Habit habit, int seed, int real, int minutes, int breaks)
    {
        (this.habit, this.real, wantedBreaks) = (habit, real, breaks);
        // More than 30 minutes are split in two: 50 gives sessions of 30 and 20, while 30 stays
        // one session.
        if (minutes > 0) daily = minutes > 30 ? [minutes * 0.6, minutes * 0.4] : [minutes];
        Console.SetOut(TextWriter.Null); // the game's own log
        // A fresh, empty folder, set before the arena is built, keeps this run apart from saves of
        // other runs.
        Folders.User = Directory.CreateTempSubdirectory("balance-").FullName;
        arena = new Arena(seed);
        SyncSystem.Source = clock;
        Data.CalculateOfflineActions(0);
    }

    // ---- time

    void Pass(double seconds)
    {
        // Moves the game on in steps of at most 5 seconds, so 12 seconds become 5, 5 and 2. The
        // day's checks run once, after the last step, even when no time passes.
        played += seconds;
        for (; seconds > 0; seconds -= 5)
        {
            float step = (float)Math.Min(seconds, 5);
            clock.Now += TimeSpan.FromSeconds(step);
            Data.UpdatePlayers(step);
            Data.UpdateCars(step);
            Data.UpdateBoxs(step);
        }
        Data.CheckTime();
    }

    void Away(double hours)
    {
        // The clock jumps in one go and the game is told the difference in whole seconds. Hours
        // away do not count as played; only the window that pays for them does.
        long before = (long)Global.ServerTime;
        clock.Now += TimeSpan.FromHours(hours);
        Data.CalculateOfflineActions((long)Global.ServerTime - before);
        if (!Data.IsTimeAwayPaid) return;
        int gold = Data.GoldForTimeAway;
        // A watched break triples the gold, so its own share, noted in the figures, is twice the
        // gold.
        Data.AddGold(habit != Habit.Careful && TakeBreak("gold while away", 2 * gold) ? 3 * gold : gold, false);
        Data.offtime_gold = 0;
        Pass(Present);
    }

    /// <summary>
    /// Minutes are those of play, so waiting times in the report leave out the nights and pauses.
    /// </summary>
    void New(string what) => news.Add((played / 60, what));

    /// <summary>Everybody keeps a few of the day's breaks for cars that he has never driven.</summary>
    bool TakeBreak(string what, double gold)
    {
        if (habit is Habit.Idle or Habit.Quitter || Data.ReachWatchAdsLimit) return false;
        // Test drives may use up the whole daily limit, other breaks leave some over. With a limit
        // of 10 and no lower wish, a careful player stops other breaks at 5 and the rest stop at
        // 7.
        int kept = what == "test drive" ? 0 : habit == Habit.Careful ? 5 : 3;
        if (Data.DailyWatchAdsTimes >= Math.Min(wantedBreaks, GlobalConfig.DailyAdsLimit - kept)) return false;
        Data.DailyWatchAdsTimes++;
        breaks++;
        figures.Add("break " + what, 1);
        // Only notes what the break was worth; paying it out is left to the caller, who must do so
        // when this returns true.
        figures.Add("gold of " + what, gold);
        Pass(Break);
        return true;
    }

    // ---- days

    public void Live(int days)
    {
        paper.WriteLine($"{habit}\nday  min  cups  soldiers cars  car crew  levels  gold earned   left  diamonds  breaks  matches  places");
        for (day = 1; day <= days; day++)
        {
            // Minutes given to the constructor win over the habit's own sessions.
            double[] sessions = daily ?? habit switch
            {
                Habit.Skilled => [60, 30, 30],
                Habit.Shiny => [60, 20],
                Habit.Careful => day == 1 ? [60, 20] : [25, 20],
                _ => [60],
            };
            // Running totals are remembered here so that the day's line can print differences.
            double wasPlayed = played, wasLevels = levelUps;
            int wasMatches = matches, wasBreaks = breaks;
            Array.Clear(places);
            var start = clock.Now;
            double earned = figures["gold"];
            foreach (double minutes in sessions)
            {
                // The end is measured in played time. A round that has begun is finished, so a
                // session may run over by most of a round.
                double until = played + minutes * 60;
                while (played < until) Round();
                Away(2.5);
            }
            var (best, crew) = (Data.cars.Values.Max(c => c.level), Data.players.Values.Average(p => p.level));
            paper.WriteLine(
                $"{day,3} {(played - wasPlayed) / 60,4:0} {Data.cup,5} {Data.players.Count,6} {Data.cars.Count,6} {best,5} {crew,5:0.0} "
                + $"{levelUps - wasLevels,5:0} {figures["gold"] - earned,10:0} {Data.gold,9} {Data.diamond,6} "
                + $"{breaks - wasBreaks,7} {matches - wasMatches,7}   {string.Join(' ', places.Skip(1).Take(8))}");
            // Counts from the day's starting date, so overruns do not add up. Sessions of 60 and
            // 20 minutes with their two pauses end about 00:20, which leaves some 17 hours and 40
            // minutes to the next 18:00.
            Away((start.Date.AddDays(1).AddHours(18) - clock.Now.DateTime).TotalHours);
        }
        Road();
    }

    void Road()
    {
        const double firstHour = 60, fiveHours = 300;
        double last = 0;
        // A wait belongs to the part in which it ends: news at minutes 10, 55 and 70 gives a
        // longest wait of 45 in the first hour and 15 in the next part. The time after the last
        // news is printed on its own.
        double[] longest = new double[3];
        int[] things = new int[3];
        foreach (var (minute, what) in news)
        {
            paper.WriteLine($"{minute,6:0.0}  +{minute - last,5:0.0}  {what}");
            int part = minute <= firstHour ? 0 : minute <= fiveHours ? 1 : 2;
            longest[part] = Math.Max(longest[part], minute - last);
            things[part]++;
            last = minute;
        }
        paper.WriteLine(
            "longest wait for something new: "
            + $"first hour {longest[0]:0.0} min, next four {longest[1]:0.0} min, later {longest[2]:0.0} min; "
            + $"{things[0]}, {things[1]} and {things[2]} new things, nothing in the last {played / 60 - last:0} min");
        paper.WriteLine($"keys without use: {Tables.propConfig.dataLst.Where(prop => prop.propType == 0).Sum(key => Data.GetPropCount(key.id))}");
        foreach (string name in figures.Names) paper.WriteLine($"  {name,-40} {figures[name]:0}");
        Felt("soldiers", Tables.soldierConfig.levelUpLst.Select(row => row.id), Tables.soldierShowLevelConfig.Of);
        Felt("cars", Tables.carConfig.dataLst.Select(row => row.id), Tables.carShowLevelConfig.Of);
        if (seen.Count > 0) paper.WriteLine($"real matches {seen.Count}: place {seen.Average(s => s.Place):0.0}, odds {Skill:0.00}");
    }

    /// <summary>What one level-up brings to a value, by its first value, as the windows show both.</summary>
    void Felt(string whose, IEnumerable<int> ids, Func<int, int, ShowLevelItem?> levels)
    {
        // Steps of one level and then of four, the two amounts that Raise gives to a value. Each
        // gain is set against the value at level 1.
        int[] stations = [1, 2, 3, 4, 5, 6, 10, 14, 18, 22, 26, 30];
        var gains = (from id in ids
                     from i in Enumerable.Range(0, 4)
                     from at in Enumerable.Range(1, stations.Length - 1)
                     let gain = levels(id, stations[at])!.values[i] - levels(id, stations[at - 1])!.values[i]
                     let share = Math.Abs(gain) / levels(id, 1)!.values[i]
                     orderby share
                     select (Share: share, Id: id, Value: i + 1, Level: stations[at])).ToList();
        // The list is sorted by share, so the first is the least and the middle one the median; it
        // must not be empty. The bound 0.0395 keeps shares that print as 4.0 % out of the count
        // below 4 %.
        var (least, median) = (gains[0], gains[gains.Count / 2]);
        paper.WriteLine(
            $"level-ups of {whose}: the least brings {least.Share:P1} (id {least.Id}, value {least.Value}, level {least.Level}), "
            + $"half of them more than {median.Share:P1}; {gains.Count(gain => gain.Share < 0.0395f)} of {gains.Count} less than 4 %");
    }

    // ---- one round: home, then a match

    void Round()
    {
        Home();
        // Remembered after Home, so the three sums cover only the match with its ways, its rewards
        // and the breaks taken there.
        long gold = Data.gold;
        double start = played;
        int cups = Data.cup;
        Fight();
        figures.Add("seconds of matches with their ways", played - start);
        figures.Add("gold of matches", Data.gold - gold);
        figures.Add("cups of matches", Data.cup - cups);
    }

    /// <summary>
    /// Pays gold and also counts it in the sum behind the report's column of earned gold.
    /// </summary>
    void Gain(int gold)
    {
        Data.AddGold(gold, false);
        figures.Add("gold", gold);
    }

    // How much sooner than another car he goes down.
    float Frailty(CarInfo car, bool isTrial)
    {
        var rank = Tables.cupRankCofnig;
        // The level of the opponents: the easy one while the game lowers its parameters, that of
        // zero cups for a test drive, otherwise the car's own measure but at least 1.
        int level = Data.IsReduceParams ? Data.EasyLevel : isTrial ? rank.GetLevelforCup(0, true) : Math.Max((int)car.OpponentLevel, 1);
        float Health(int id, int l) => Tables.carLevelConfig.Of(id, l)!.hp;
        float Attack(double l) => Tables.soldierLevelConfig.Of(1, (int)Math.Clamp(Math.Round(l), 1, 30))!.attack;
        // Health and attack are both taken relative to a car and a soldier of the opponents'
        // level, so equal strength gives a power of 1.
        float health = Health(car.Id, Math.Clamp(car.FightLevels[(int)ECarAttribute.HpMax], 1, 30)) / Health(car.Id, level);
        float power = health * Attack(Data.players.Values.Average(p => p.level)) / Attack(level);
        // The opponents' mind is at least the basic one of the rank and at most 10, but 0 in a
        // newcomer's match.
        int mind = Data.IsInNewerMatch ? 0 : Math.Min(Math.Max(car.AILevel, rank.GetRankConfigItem(false, -1)!.basicAILevel), 10);
        float damage = Tables.aiLevelConfig.GetItem(mind)!.damageValue + Data.DamageParam;
        float share = Math.Min(car.DamageValue, Data.PeopleDamageValue) * damage;
        share = Math.Clamp(share, GlobalConfig.DamageParamAddMin, GlobalConfig.DamageParamAddMax);
        // 1 means as likely to go down as another car. The root softens the effect: four times the
        // power at the same damage only halves the frailty.
        return MathF.Sqrt(share / power);
    }

    /// <summary>
    /// Higher means worse play. With fewer than 10 real matches the mean place says too little, so
    /// fixed odds by habit stand in for the fit.
    /// </summary>
    float Skill => seen.Count < 10 ? habit switch { Habit.Skilled => 0.25f, Habit.Idle => 4.5f, Habit.Quitter => 1000, _ => 0.5f } : Fit();

    // The odds that give the mean place of the real matches.
    float Fit()
    {
        // Halves the range on a logarithmic scale, beginning with the root of 0.02 * 50, which is
        // 1. It works because a higher factor always gives a worse expected place; a result
        // outside the range ends at its border.
        float low = 0.02f, high = 50;
        for (int i = 0; i < 25; i++)
        {
            float middle = MathF.Sqrt(low * high);
            if (seen.Sum(s => Expected(s.Frailty * middle, s.Cars)) < seen.Sum(s => s.Place)) low = middle;
            else high = middle;
        }
        return low;

        // With n cars left, the own car is the next to go with chance f / (f + n - 1) and then
        // takes place n. For f = 1 and 3 cars this sums to 1 + 2/3 + 1/3 = 2, the middle place.
        // Fight draws by the same chance, so both must change together.
        static float Expected(float f, int cars)
        {
            float alive = 1, place = 0;
            for (int n = cars; n > 1; n--)
            {
                float dies = f / (f + n - 1);
                place += alive * dies * n;
                alive *= 1 - dies;
            }
            return place + alive;
        }
    }

    void Fight()
    {
        // Asked before the match, because the test drive is over by the time TakeRewards needs to
        // know.
        bool isTrial = Data.GetTrialCar != null;
        var car = Data.GetTrialCar ?? Data.CurrentSelectedCar!;
        int group = Tables.cupRankCofnig.GetRankConfigItem(false, -1)!.rankId, cars = group == 1 ? 6 : 8, place;
        float frailty = Frailty(car, isTrial), time;
        Pass(ToMatch);
        if (matches < real) (place, time, cars) = PlayReal();
        else
        {
            // Goes down from the full field, one lot for each car that drops out; whoever survives
            // them all is first.
            place = 1;
            for (int n = cars; n > 1; n--)
                if (GameRandom.Range(0f, 1f) < frailty * Skill / (frailty * Skill + n - 1))
                {
                    place = n;
                    break;
                }
            // The last place takes 25 seconds and a win 95, with the others evenly between.
            time = habit == Habit.Quitter ? 8 : 25 + 70f * (cars - place) / (cars - 1);
            Data.CountEasyMatch();
            Data.SetTrialCar(0);
        }
        // Must come before the count goes up, so that it asks the same question as the choice of
        // match above.
        if (matches < real) seen.Add((frailty, place, cars));
        matches++;
        // Places beyond 12 are counted with 12 to stay inside the array.
        places[Math.Min(place, 12)]++;
        figures.Add("places", place);
        figures.Add("matches", 1);
        figures.Add("seconds in matches", time);
        Pass(time + 3);
        // The first three places are reported as a win, the others as a loss.
        Data.OnBattleEnd(place <= 3 ? 1 : -1, place, time);
        TakeRewards(place, isTrial);
    }

    (int Place, float Time, int Cars) PlayReal()
    {
        var world = arena.OpenOwn();
        Global.UIManager.CloseAll(); // the match's own windows would count it, and pay for it, once more
        var own = BattleEntity.Self!;
        int cars = world.totalCarLst.Count, place = 0;
        float time = 0;
        // Ends with the own car's death, the end of the game or after 240 seconds. In the last
        // case place stays 0 and is returned as 1.
        while (place == 0 && time < 240)
        {
            // The input is set before the step, so that this step already drives by it.
            Hand.Steer(habit, world, own);
            Runtime.Step();
            time += Clock.Delta;
            // Cars still alive came out ahead: with three of them left the place is 4.
            if (own.IsDead) place = world.totalCarLst.Count(c => !c.IsDead) + 1;
            else if (world.runtime.isGameOver) place = world.runtime.rank;
        }
        arena.Close();
        return (Math.Max(place, 1), time, cars);
    }

    /// <summary>As the window of the result does it.</summary>
    void TakeRewards(int place, bool isTrial)
    {
        // Both are read before RewardMatch, which pays out the match and may move them.
        int group = Tables.cupRankCofnig.GetRankConfigItem(false, -1)!.rankId, battles = Data.BattleTotalNum;
        var (_, gold, box, slot) = Data.RewardMatch(place);
        // A test drive brings a chest even without a free slot, once enough battles are fought.
        bool hasBox = slot != null || isTrial && battles >= GlobalConfig.BattlesBeforeBoxes;
        if (battles >= GlobalConfig.BattlesBeforeOffers)
        {
            // Which results are worth a break: each one for Shiny, only a win for Skilled, the
            // first two places for the others.
            bool isGood = habit == Habit.Shiny || place <= (habit == Habit.Skilled ? 1 : 2);
            if (isGood && TakeBreak("result", 2 * gold + (hasBox ? Worth(5, group) - Worth(box, group) : 0)))
            {
                // Two more shares on top of the one from RewardMatch; the local value is tripled
                // to match, for the figures below.
                Data.AddGold(2 * gold, false);
                gold *= 3;
                if (hasBox) box = 5;
                if (slot != null) Data.ChangeBox(slot, box);
            }
            if (habit == Habit.Shiny && TakeBreak("cups", 0)) Data.AddCup(GlobalConfig.OfferedCups, true);
        }
        figures.Add("gold", gold);
        figures.Add("gold of results", gold);
        // After a test drive the chest is opened at once, from its slot or, without one, directly
        // by its number.
        if (hasBox && isTrial) Open(() => slot != null ? Data.OpenBox(slot) : Global.BoxManager.Open(box));
        else if (!hasBox && battles >= GlobalConfig.BattlesBeforeBoxes) figures.Add("matches without a place for the box", 1);
        Pass(Result);
        CheckRank();
    }

    /// <summary>Of a chest in gold, its pieces at what they cost now.</summary>
    static double Worth(int box, int group)
    {
        // An unknown chest is worth nothing.
        if (Tables.boxConfig.GetItem(box) is not { } row) return 0;
        // Twice the mean number of pieces, so that halves survive the whole numbers. A count of 2
        // from 3 up to 6 gives 2 * (3 + 6 - 1) = 16, which is 8 pieces, or 4 on average each time.
        int twice = Twice(row.carPieceCount, row.carPieceMin, row.carPieceMax)
            + Twice(row.playerPieceCount, row.playerPieceMin, row.playerPieceMax)
            + Twice(row.otherCount, row.otherMin, row.otherMax);
        double pieces = twice / 2.0;
        return (row.goldMin + row.goldMax) / 2 + box * GlobalConfig.BoxGold * group + pieces * (Data.AllCarCost + Data.Allplayercost) / 2;

        // The upper bound is never reached.
        static int Twice(int count, int min, int max) => count * (min + max - 1);
    }

    void CheckRank()
    {
        int group = Tables.cupRankCofnig.GetHighestRankConfigItem(false, -1)!.rankId;
        // Tells each rank passed, also when several are gained at once. lastRank never goes down,
        // so losing cups and regaining them is no news.
        for (; lastRank < group; lastRank++) New($"rank and arena {lastRank + 1}");
        if (knowsDuck || !Data.CanShowDuck) return;
        knowsDuck = true;
        New("room: duck lottery, calendar");
    }

    // ---- home

    void Home()
    {
        // Rewards of the road are collected first and once more after the other steps, since these
        // can bring further cups. The car is chosen last, when all levels are settled.
        TakeRoad();
        Calendar();
        Boxes();
        Levels();
        Duck();
        TakeRoad();
        var cars = Data.cars.Values.OrderByDescending(c => c.level).ToList();
        Data.lastSelectCar = (habit == Habit.Shiny ? Data.cars.Values.Last() : cars[0]).Id;
        if (!Data.ShouldShowCarTrial) return;
        int id = Data.NextTrialCar();
        if (id < 0) return;
        // Cleared before the break is asked for, so a refused offer is used up as well.
        Data.ClearCarTrialConditions();
        Pass(Walk);
        if (!Data.IsAdFreeTrial && !TakeBreak("test drive", 0))
        {
            figures.Add("test drives refused", 1);
            return;
        }
        Drive(id);
    }

    /// <summary>
    /// Only prepares the test drive: the next Fight finds the trial car and plays it. Counting a
    /// drive can complete the car's price in drives, which shows in the number of owned cars.
    /// </summary>
    void Drive(int id)
    {
        int owned = Data.cars.Count;
        if (Data.GetCarTrialCount(id) == 0) New("test drive " + Name(id));
        figures.Add("test drives", 1);
        Data.SetTrialCar(id);
        Data.AddCarTrialCount(id);
        Data.ClearCarTrialConditions();
        Data.ISDuckMasterFreeTrial = false;
        if (Data.cars.Count > owned) New("car " + Name(id) + " (test drives)");
    }

    static string Name(int car) => $"{Tables.carConfig.GetItem(car)?.CarType}";

    void TakeRoad()
    {
        // Copied to an array first, because receiving a reward changes what is still open while
        // the loop runs.
        foreach (int id in Data.GetAllUnreceiveReward().Keys.OrderBy(id => Tables.cupRewardConfig.GetItem(id)!.cupCount).ToArray())
        {
            var row = Tables.cupRewardConfig.GetItem(id)!;
            int gold = Data.gold;
            if (!Data.OnReceiveRankReward(id, false)) continue;
            figures.Add("gold", Data.gold - gold);
            figures.Add("gold of the road", Data.gold - gold);
            if (row.RewardType == ERankRewardType.Player) New("soldier " + (ESoldierType)row.rewardId);
            if (row.RewardType == ERankRewardType.Car) New("car " + Name(row.rewardId));
            bool isShown = row.RewardType is ERankRewardType.Player or ERankRewardType.Car;
            // Soldiers and cars are shown for 8 seconds, a rank icon takes no time and the rest
            // takes 2.
            if (row.RewardType is not ERankRewardType.RankIcon) Pass(isShown ? Present + 3 : 2);
        }
        CheckRank();
    }

    void Calendar()
    {
        if (Data.HasTodayPrize && Data.CanShowDuck && Data.LoginPrizeGotCount < GlobalConfig.LoginPrizes.Count)
        {
            Data.TakeLoginPrize();
            Pass(Present);
        }
        // AsEnumerable picks the Reverse that leaves the table's own order alone. UseProp stands
        // last in the condition because it spends the key.
        foreach (var row in Tables.carConfig.dataLst.AsEnumerable().Reverse()) // the windows lead to the last car of a key
            if (row.propId > 0 && !Data.cars.ContainsKey(row.id) && Data.GetPropCount(row.propId) > 0 && Data.UseProp(row.propId, 1))
            {
                Data.AddCar(row.id, false);
                New("car " + row.CarType + " (key)");
                Pass(Present + Walk);
            }
    }

    /// <summary>
    /// Measures a chest's gold by the difference in the purse, whichever way it is opened. The
    /// calendar follows because the chest may have held a key to a car.
    /// </summary>
    void Open(Func<List<BoxReward>> open)
    {
        int gold = Data.gold;
        open();
        figures.Add("gold", Data.gold - gold);
        figures.Add("gold of boxes", Data.gold - gold);
        figures.Add("boxes", 1);
        Pass(OpenBox);
        Calendar();
    }

    void Boxes()
    {
        // The guide's first chest is finished without waiting, so the loop below opens it in the
        // same visit.
        if (Data.boxCount > 0 && !Data.GetGuideStatus(EGuideType.FirstCallPlayers) && Data.CurUnlockingBox is { } first)
        {
            Data.SetGuideStatus(EGuideType.FirstCallPlayers, true);
            first.Countdown = 0;
            New("room: cave");
        }
        int found = Data.PendingBox.BoxId;
        if (found > 0 && !Data.isBoxFull && habit != Habit.Careful && TakeBreak("found box", Worth(found, lastRank)))
        {
            // The new chest is added at the end of the list; with its countdown at 0 it too is
            // opened below.
            Data.AddNewBox(found, EBoxSource.Dig);
            Data.boxDatas[^1].Countdown = 0;
        }
        while (Data.GetUnlockedBox() is { } box) Open(() => Data.OpenBox(box));
        // Both turns take index 0, which relies on an opened chest leaving the list.
        if (Data.isBoxFull && habit == Habit.Shiny && TakeBreak("two boxes", 0))
            for (int i = 0; i < 2; i++) Open(() => Data.OpenBox(Data.boxDatas[0]));
    }

    void Duck()
    {
        while (habit != Habit.Careful && Data.CanShowDuck && Data.GetDuckRemainTime == 0)
        {
            // Skilled gives up the lottery after more than five breaks on a day; anybody stops
            // when the break is refused.
            if (habit == Habit.Skilled && Data.DailyWatchAdsTimes > 5 || !TakeBreak("duck", Worth(3, lastRank))) return;
            int id = GameDataManager.DrawDuckBox();
            Data.OnDuckFinish();
            bool key = false;
            Open(() =>
            {
                var rewards = Global.BoxManager.Open(id);
                key = rewards.Exists(r => r.type == BoxReward.Key && r.id > 0);
                return rewards;
            });
            Pass(Draw);
            // A key makes a test drive needless. Otherwise the first one is certain and later ones
            // come by chance.
            if (key || Data.IsfirstTryCar && GameRandom.Range(0f, 1f) > GlobalConfig.FreeTrialChance) continue;
            Data.IsfirstTryCar = true;
            // Ends the visit, since only one trial car can wait for the next match.
            if (Data.NextTrialCar() is >= 0 and var car)
            {
                Drive(car);
                return;
            }
        }
    }

    // ---- levels

    void Levels()
    {
        // Repairs that ended since the last visit give their points first, so the costs below
        // start from the current levels.
        Spend();
        // The limit is tested anew in each turn: a careful player stops after 3 lessons unless he
        // is still rich, and 9 is the end for all.
        for (int done = 0; done < (habit == Habit.Careful && Data.gold < Rich ? 3 : 9); done++)
        {
            // The cheapest next level of all, as far as the money goes.
            var soldiers = Data.players.Values.Where(soldier => soldier.level < GlobalConfig.PlayerMaxLevel).Select(NextLevel);
            var cars = Data.cars.Values.Where(car => !car.isFixing && car.level < GlobalConfig.CarMaxLevel).Select(NextLevel);
            var next = soldiers.Concat(cars).OrderBy(lesson => lesson.Cost).ToList();
            if (next.Count == 0)
            {
                if (!BuyCups()) return;
                continue;
            }
            var pick = next[0];
            if (pick.Cost > Data.gold)
            {
                // Broke: the helpers bring what is missing.
                if (habit == Habit.Careful) return;
                // The helpers bring the missing pieces whatever they cost, so all but Shiny use
                // them for the dearest lesson.
                pick = habit == Habit.Shiny ? pick : next.MaxBy(lesson => lesson.Cost);
                // Buys what the gold allows: with 10 missing at 100 each and 350 gold he buys 3
                // for 300, and the break brings 7 worth 700.
                int some = Math.Min(pick.Missing, Data.gold / pick.Price);
                // The helpers need at least one piece to start from, owned or just bought.
                if (some == pick.Missing || Data.GetPropCount(pick.Piece) + some == 0) return;
                // Asked before gold is spent. If the break is refused even so, the bought pieces
                // stay in stock for later.
                if (Data.DailyWatchAdsTimes >= GlobalConfig.DailyAdsLimit - 3) return;
                Data.AddGold(-some * pick.Price, false);
                Data.AddProp(pick.Piece, some);
                if (!TakeBreak("all pieces", (pick.Missing - some) * pick.Price)) return;
                Data.AddProp(pick.Piece, pick.Missing - some);
            }
            else
            {
                Data.AddGold(-pick.Cost, false);
                Data.AddProp(pick.Piece, pick.Missing);
            }
            Pass(Walk + (pick.Missing > 0 ? Buy : 0));
            // A soldier is merged at once, while a car goes into repair and gets its points in
            // Spend when that has ended.
            if (pick.Soldier is { } soldier) Merge(soldier);
            else if (pick.Car!.StartFix()) Hurry(pick.Car);
            Spend();
        }
    }

    /// <summary>What somebody's next level needs: pieces, of which some may be missing, each at a price in gold.</summary>
    readonly record struct Lesson(int Piece, int Missing, int Price, PlayerInfo? Soldier = null, CarInfo? Car = null)
    {
        public int Cost => Missing * Price;
    }

    static Lesson NextLevel(PlayerInfo soldier)
    {
        var row = Tables.soldierConfig.GetItem(soldier.Id)!;
        return new(row.pieceId, Missing(row.pieceId, row.pieceCount), GameDataManager.PiecePrice(row, soldier.level), Soldier: soldier);
    }

    static Lesson NextLevel(CarInfo car)
    {
        var row = Tables.carConfig.GetItem(car.Id)!;
        return new(row.pieceId, Missing(row.pieceId, row.pieceCount), GameDataManager.PiecePrice(row, car.level), Car: car);
    }

    /// <summary>
    /// Pieces beyond the wanted number count as none missing: 14 owned of 10 wanted gives 0.
    /// </summary>
    static int Missing(int piece, int wanted) => Math.Max(wanted - Data.GetPropCount(piece), 0);

    /// <summary>Nothing is left to learn: merges still turn gold into cups.</summary>
    bool BuyCups()
    {
        var soldier = Data.players.Values.First();
        var next = NextLevel(soldier);
        // Goes ahead only with a soldier at the highest level and gold for all missing pieces;
        // false ends the lessons.
        if (soldier.level < GlobalConfig.PlayerMaxLevel || next.Cost > Data.gold) return false;
        Data.AddGold(-next.Cost, false);
        Data.AddProp(next.Piece, next.Missing);
        Pass(Walk + Buy);
        figures.Add("merges for cups", 1);
        Merge(soldier);
        return true;
    }

    /// <summary>Long repairs are what diamonds are for; some stay for the helpers of merges.</summary>
    void Hurry(CarInfo car)
    {
        Pass(2);
        int price = Data.GetDiamondCostByTime(car.remainTime);
        // Waits out repairs under two minutes, and keeps 30 diamonds, the amount Merge asks for: a
        // price of 50 needs 80 in hand.
        if (car.remainTime < 120 || Data.diamond < price + 30) return;
        Data.AddDiamond(-price, false);
        figures.Add("diamonds for repairs", price);
        // Shortens the rest of the repair and then lets just that time pass, so the game's own
        // update of cars ends it.
        car.remainTime = Math.Min(car.remainTime, GlobalConfig.FixCarAddSpeedTime);
        Pass(GlobalConfig.FixCarAddSpeedTime);
    }

    /// <summary>
    /// Uses up the pieces, which the caller must have bought before, and collects the gold of the
    /// duels.
    /// </summary>
    void Merge(PlayerInfo soldier)
    {
        var row = Tables.soldierConfig.GetItem(soldier.Id)!;
        int price = Data.MergeGroupPrice(soldier.Id);
        // Helpers are taken when they are free or when 30 diamonds are there; they cut the duels
        // from 45 seconds to 14.
        bool helps = price == 0 || Data.diamond >= 30;
        if (helps)
        {
            Data.AddDiamond(-price, false);
            Data.OnMergeGroupPaid(soldier.Id);
        }
        Pass(helps ? QuickDuels : Duels);
        Data.UseProp(row.pieceId, row.pieceCount);
        // Worked out before the level-up, because the gold depends on the soldier's state.
        int gold = 29 * GameDataManager.DuelGold(row, soldier);
        Gain(gold);
        figures.Add("gold of duels", gold);
        bool isTop = Data.OnPlayerLevelUp(row, out _, out _);
        if (soldier.isUnlockFinish) Data.UnlockPlayerAnim(soldier);
        // At the top there are no values left to raise; only the gold and whatever the level-up
        // call itself brings remain.
        if (isTop) return;
        if (levelUps == 0) New("room: merge stage");
        levelUps++;
        figures.Add("soldier levels", 1);
        // The points are taken away here because Raise hands out the levels itself.
        soldier.remainSkillPoint = 0;
        Data.LevelUpplayertimes = 3;
        var values = new AttributeList(null, soldier, level => Tables.soldierShowLevelConfig.Of(soldier.Id, level), GlobalConfig.PlayerMaxLevel);
        Raise(values, chooses: soldier.level > GlobalConfig.PlayerAutoIncreaseLevel);
        CheckRank();
    }

    /// <summary>
    /// Both ways give four levels in all: one to each value, or all four to the lowest. With levels
    /// 7, 6, 6 and 9 the second value is chosen, as the first of equals wins.
    /// </summary>
    void Raise(AttributeList list, bool chooses)
    {
        if (!chooses)
            for (int i = 0; i < 4; i++) list.Raise(nobody, i, 1);
        else
        {
            int at = Enumerable.Range(0, 4).MinBy(i => list.LevelOf(i));
            list.Raise(nobody, at, 4);
        }
        Pass(LevelUp);
    }

    /// <summary>Repairs that have ended: their points are spent.</summary>
    void Spend()
    {
        // Each point is one level of the car; several are spent in turn until none is left.
        foreach (var car in Data.cars.Values)
            while (car.remainSkillPoint > 0)
            {
                // Read before the count goes up, so 0 means the very first car level.
                if (figures["car levels"] == 0) New("room: workshop");
                levelUps++;
                figures.Add("car levels", 1);
                car.remainSkillPoint--;
                car.EasyMatchesLeft = 3;
                var values = new AttributeList(null, car, level => Tables.carShowLevelConfig.Of(car.Id, level), GlobalConfig.CarMaxLevel);
                Raise(values, chooses: car.level > GlobalConfig.CarAutoIncreaseLevel);
            }
    }
}
