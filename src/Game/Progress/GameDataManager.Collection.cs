/*
 * Keeps the soldiers and cars of the save: adds them, uses up their pieces, raises their levels,
 * and works out the prices and gold that follow from those levels. For soldiers, OnPlayerMerged
 * takes one piece at a time and OnPlayerLevelUp closes a won merge. For cars, UpdateCar steps the
 * repair and calls OnCarLevelUp once the time is up. At the top level both pay out instead of
 * raising the level. Piece prices grow with the level, and their averages over the collection feed
 * the idle and offline gold.
 */
using System.Globalization;
using Engine;
using Framework;
using Google.Protobuf.Collections;

namespace Game;

// Owned soldiers and cars, their pieces, levels and prices.
partial class GameDataManager
{
    /// <summary>Soldiers and cars that he has won and home has yet to show him.</summary>
    public Queue<GameReward> ToIntroduce { get; } = [];

    public MapField<int, PlayerInfo> players => gameData.Soldiers;
    public MapField<int, CarInfo> cars => gameData.Cars;
    public PlayerInfo? GetPlayer(int playerId) => gameData.Soldiers.TryGetValue(playerId, out var soldier) ? soldier : null;
    public CarInfo? GetCar(int carId) => gameData.Cars.TryGetValue(carId, out var car) ? car : null;

    public int lastSelectPlayer { get => gameData.SelectedSoldier; set => gameData.SelectedSoldier = value; }
    /// <summary>The car that drives the next match.</summary>
    public int lastSelectCar { get => gameData.SelectedCar; set => gameData.SelectedCar = value; }
    public int LastUISelectCar { get => gameData.WorkshopCar; set => gameData.WorkshopCar = value; }
    public int lastSelectMode { get => gameData.SelectedMode; set => gameData.SelectedMode = value; }
    /// <summary>
    /// Null when the selected id is not among the owned cars.
    /// </summary>
    public CarInfo? CurrentSelectedCar => GetCar(gameData.SelectedCar);

    /// <summary>
    /// Does not fill ToIntroduce; a caller that wants the soldier shown at home enqueues him
    /// itself, as OnReceiveRankReward does. A soldier already owned, or one without table rows, is
    /// logged and left out, so his progress is never overwritten.
    /// </summary>
    public void AddPlayer(int playerId)
    {
        if (gameData.Soldiers.ContainsKey(playerId))
        {
            CLogger.Log(ELoggerLevel.Error, "GameDataManger::AddPlayer the player is exists!!! playerId = {0}", playerId);
            return;
        }
        if (Tables.soldierConfig.GetItem(playerId) is not { } row || Tables.soldierLevelConfig.Of(playerId, 1) is not { } level)
        {
            CLogger.Log(ELoggerLevel.Error, "GameDataManger::AddPlayer get player config failed!!! playerId = {0}", playerId);
            return;
        }
        gameData.SoldiersWonToday++;
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.EVENT_UNLOCK_ROLE, new() { ["role_id"] = playerId });
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.PLAYER_GET, playerId.ToString());
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.PLAYER_INFO, playerId + "_1");
        var soldier = new PlayerInfo { Id = playerId, remainNeedPieces = row.pieceCount, MaskedLevel = Util.E3(1), unlockAnimRemainTime = -1 };
        soldier.EnsureShowAttr(PlayerInfo.ShowAttributes);
        soldier.EnsureFightAttr(PlayerInfo.FightAttributes);
        soldier.EnsurePetAttr(PlayerInfo.PetAttributes);
        // The level 1 row decides how many skills there are; these calls come before the soldier
        // enters the save, so he is stored with his levels filled.
        soldier.EnsurePlayerSkillAttr(level.playerSkills.Count);
        soldier.EnsurePetSkillAttr(level.petSkills.Count);
        gameData.Soldiers.Add(playerId, soldier);
        SaveSoon();
    }

    /// <summary>
    /// Pass true for trialUnlock when enough trials have earned the car. That changes the reported
    /// source and keeps this car from starting the trial offers.
    /// </summary>
    public void AddCar(int carId, bool trialUnlock)
    {
        if (gameData.Cars.ContainsKey(carId))
        {
            CLogger.Log(ELoggerLevel.Error, "GameDataManger::AddCar the car is exists!!! carId = {0}", carId);
            return;
        }
        if (Tables.carConfig.GetItem(carId) is not { } row || Tables.carLevelConfig.Of(carId, 1) is not { } level)
        {
            CLogger.Log(ELoggerLevel.Error, "GameDataManger::AddCar get car config failed!!! carId = {0}", carId);
            return;
        }
        bool haveTrialsBegun = gameData.TrialCar != 0;
        // The first car with six seats or more that was not won by trials opens the trial offers.
        // TrialCar leaves 0, so NextTrialCar goes on with the cars after id 1, and lastBattleTime
        // starts the idle wait that ShouldShowCarTrial measures from now instead of from an older
        // match.
        if (!haveTrialsBegun && !trialUnlock && row.SeatCount >= SeatsOfLarge) (gameData.TrialCar, lastBattleTime) = (TrialsBegin, Now);
        const int byKey = 1, byTrials = 2, given = 3;
        int source = row.propId > 0 ? byKey : given;
        // Trials win over the key: a car with a propId that was earned by trials is reported as 2,
        // not 1.
        if (trialUnlock) source = byTrials;
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.EVENT_UNLOCK_CAR, new() { ["car_id"] = carId, ["source_id"] = source });
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.CAR_GET, carId.ToString());
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.CAR_INFO, carId + "_1");
        gameData.Cars.Add(carId, NewCar(carId, level, row.pieceCount));
        SaveSoon();
    }

    /// <summary>
    /// Builds a level 1 car without putting it into the save, so SetTrialCar can use it for a car
    /// that is not owned. The skills row only gives the number of skills; with null the car has
    /// none. SetTrialCar passes the row of the highest level and then raises the attributes itself.
    /// </summary>
    static CarInfo NewCar(int carId, CarLevelConfigItem? skills, int pieces)
    {
        var car = new CarInfo { Id = carId, level = 1, remainNeedPieces = pieces, remainTime = -1, AILevel = 1,
            DamageValue = GlobalConfig.AIDefaultDamageParam };
        car.EnsureShowAttr(CarInfo.ShowAttributes);
        car.EnsureFightAttr(CarInfo.FightAttributes);
        car.EnsurePetAttr(CarInfo.PetAttributes);
        car.EnsureCarSkillAttr(skills?.carSkills.Count ?? 0);
        car.EnsurePetSkillAttr(skills?.petSkills.Count ?? 0);
        return car;
    }

    // ---- props

    public void AddProp(int id, int count)
    {
        gameData.Props.AddProp(id, count);
        SaveSoon();
    }

    public bool UseProp(int id, int count)
    {
        SaveSoon();
        return gameData.Props.UseProp(id, count);
    }

    public int GetPropCount(int id) => gameData.Props.GetPropCount(id);
    public int GetPropTotalCount(int id) => gameData.Props.GetPropTotalCount(id);
    public int GetPropCountByType(EPropType type) => gameData.Props.GetPropCountByType((int)type);
    public int GetPropTotalCountByType(EPropType type) => gameData.Props.GetPropTotalCountByType((int)type);

    // ---- levels

    public void OnPlayerMerged(int playerId, int pieceId)
    {
        if (GetPlayer(playerId) is not { } soldier) return;
        // Stops at 0, so more merges than pieces needed can't make the count negative.
        soldier.remainNeedPieces = Math.Max(soldier.remainNeedPieces - 1, 0);
        UseProp(pieceId, 1);
    }

    /// <summary>After a won merge. True: the soldier is at the top, and gold is paid instead of a level.</summary>
    public bool OnPlayerLevelUp(SoldierConfigItem config, out int cupCount, out int goldCount)
    {
        cupCount = goldCount = 0;
        if (GetPlayer(config.id) is not { } soldier) return false;
        // Read before the level changes. The merge that lifts a soldier from one below the maximum
        // to the maximum still returns false and pays no gold; the next one returns true and pays.
        bool isTop = soldier.level >= GlobalConfig.PlayerMaxLevel;
        if (isTop)
        {
            goldCount = TopLevelGold(config.expandRate, config.piecePrice, config.rewardGoldRate);
            AddGold(goldCount, false);
        }
        else
        {
            soldier.IncreaseLevel();
            Global.SDKManager?.SendEvent(DefineAnalysisEventId.PLAYER_INFO, $"{config.id}_{soldier.level}");
        }
        cupCount = GlobalConfig.MergePlayerCupBase;
        AddCup(cupCount, false);
        soldier.CheckStartUnlockNextAnim(config.maxAnimations);
        // From here on the soldier is made ready for the next merge, at the top level too: the
        // full piece count is due again and the merging flags are cleared.
        soldier.remainNeedPieces = config.pieceCount;
        soldier.isMerging = soldier.isAddSpeed = false;
        soldier.IncreaseSkillPoint();
        gameData.SoldierDamageFactor = GlobalConfig.AIDefaultDamageParam;
        SaveGameData();
        return isTop;
    }

    /// <summary>After a finished repair. True: the car is at the top, and gold and diamonds are paid instead of a level.</summary>
    public bool OnCarLevelUp(CarInfo? car, out int goldCount, out int diamondCount)
    {
        goldCount = diamondCount = 0;
        if (car == null) return false;
        var row = Tables.carConfig.GetItem(car.Id);
        // Taken before IncreaseLevel, so the repair that reaches the maximum counts as a normal
        // level and only later ones pay.
        bool isTop = car.level >= GlobalConfig.CarMaxLevel;
        if (!isTop)
        {
            car.IncreaseLevel();
            Global.SDKManager?.SendEvent(DefineAnalysisEventId.CAR_INFO, $"{car.Id}_{car.level}");
        }
        else if (row != null)
        {
            // The gold list only decides whether gold is paid; the amount comes from TopLevelGold.
            // The diamond list below is different: its first two entries are the bounds of the
            // draw, hence the check for more than one entry.
            if (row.maxLvlRwardGold.Count > 1)
            {
                goldCount = TopLevelGold(row.expandRate, row.piecePrice, row.rewardGoldRate);
                AddGold(goldCount, false);
            }
            if (row.maxLvlRwardDiamond.Count > 1)
            {
                diamondCount = GameRandom.Range(row.maxLvlRwardDiamond[0], row.maxLvlRwardDiamond[1]);
                AddDiamond(diamondCount, false);
            }
        }
        car.remainNeedPieces = row?.pieceCount ?? car.remainNeedPieces;
        // Ends the repair for OnUpdate, which does nothing while isFixing is false. fixFinish is
        // left set, so CheckCarIsUpgrade goes on answering true until StartFix clears it.
        car.isFixing = car.isAddSpeed = false;
        car.AILevel = 1;
        car.DamageValue = GlobalConfig.AIDefaultDamageParam;
        SaveGameData();
        return isTop;
    }

    /// <summary>
    /// Sets the exponent in TopLevelGold, while GlobalConfig.PlayerMaxLevel and CarMaxLevel decide
    /// who is at the top. With rate 1.1, price 100 and factor 5 the gold is 1.1^29 * 500, about
    /// 7931.5, floored to 7931.
    /// </summary>
    const int TopLevel = 30;

    /// <summary>So many times what a piece costs at the top level.</summary>
    static int TopLevelGold(float rate, int price, int factor) => (int)MathF.Floor(MathF.Pow(rate, TopLevel - 1) * price * factor);

    /// <summary>True in the step in which the repair ends.</summary>
    public bool UpdateCar(CarInfo? car, float dt)
    {
        if (car == null) return false;
        car.OnUpdate(dt);
        // Both flags are needed, since fixFinish outlives the repair. OnCarLevelUp clears
        // isFixing, so the reward and the message come once for each repair.
        if (!car.isFixing || !car.fixFinish) return false;
        OnCarLevelUp(car, out int goldCount, out int diamondCount);
        UIGameCarFix.TellLevelUp(car.Id, goldCount, diamondCount);
        return true;
    }

    /// <summary>
    /// Skips repair time by running one large step, so a skip that uses up the rest also raises the
    /// level at once. A car that is not owned gives false.
    /// </summary>
    public bool ReduceFixTime(int carId, float dt) => UpdateCar(GetCar(carId), dt);
    public bool CheckCarIsUpgrade(int carId) => GetCar(carId)?.fixFinish ?? false;

    public bool UnlockPlayerAnim(PlayerInfo playerInfo)
    {
        gameData.AnimationsWonToday++;
        if (Tables.soldierConfig.GetItem(playerInfo.Id) is not { } row) return false;
        playerInfo.GetUnlockAnim(row.maxAnimations);
        SaveSoon();
        return true;
    }

    // ---- offers of the merge window

    const int FreeMergeGroups = 3;

    public int unlockAnimAdCount => gameData.AnimationOffersShown;
    public void AddUnlockAnimAdCount() => gameData.AnimationOffersShown++;
    public void ResetUnlockAnimAdCount() => gameData.AnimationOffersShown = 0;
    public bool isUseDiamondUnlockAnim { get => gameData.PaidAnimationWithDiamonds; set => gameData.PaidAnimationWithDiamonds = value; }
    public int buyMergeGroupAdCount => gameData.MergeGroupOffersShown;
    public void AddMergeGroupAdCount() => gameData.MergeGroupOffersShown++;
    public void ResetMergeGroupAdCount() => gameData.MergeGroupOffersShown = 0;
    public bool isUseDiamondBuyMergeGroup { get => gameData.PaidMergeGroupWithDiamonds; set => gameData.PaidMergeGroupWithDiamonds = value; }
    public int MergeSpeedtimes { get => gameData.MergeSpeedUps; set => gameData.MergeSpeedUps = value; }

    /// <summary>Diamonds for another pair that duels at the same time. The first ones are free.</summary>
    public int MergeGroupPrice(int soldierId)
    {
        // Soldier 1 costs nothing until the guide step is marked, whatever the count says. For
        // others, counts 0, 1 and 2 are free and the remote price applies from 3 on.
        bool isLesson = soldierId == 1 && !GetGuideStatus(EGuideType.FirstSpeedUpPlayer1);
        return isLesson || MergeSpeedtimes < FreeMergeGroups ? 0 : Global.RemoteCfgManager.RemoteConfig.sixStageDiamondNeed;
    }

    public void OnMergeGroupPaid(int soldierId)
    {
        // Free groups must be reported here as well: this count is what uses up the free ones, and
        // the guide status set below ends the free lesson of soldier 1.
        MergeSpeedtimes++;
        ResetMergeGroupAdCount();
        if (soldierId == 1) SetGuideStatus(EGuideType.FirstSpeedUpPlayer1, true);
        if (soldierId == 3) SetGuideStatus(EGuideType.FirstSpeedUpPlayer2, true);
    }

    // ---- prices, and gold that grows with them

    const int LeastTimeAway = 1800;

    public static int PiecePrice(SoldierConfigItem row, int level) => Grown(row.expandRate, level, row.piecePrice);
    public static int PiecePrice(CarConfigItem row, int level) => Grown(row.expandRate, level, row.piecePrice);
    /// <summary>
    /// Level 1 costs the plain table price, and fractions are cut off: rate 1.5, price 101 and
    /// level 3 give 2.25 * 101 = 227.25, so 227.
    /// </summary>
    static int Grown(float rate, int level, int price) => (int)(MathF.Pow(rate, level - 1) * price);

    /// <summary>For each won duel of a merge.</summary>
    public static int DuelGold(SoldierConfigItem row, PlayerInfo soldier) =>
        (int)MathF.Round(row.piecePrice / GlobalConfig.DuelGoldParts * ((soldier.unlockAnimIndex + 1) / GlobalConfig.DuelGoldAnims + 1));

    /// <summary>
    /// Adds one piece price for each soldier at his present level, in a long so that many high
    /// prices don't overflow. A soldier without a table row adds nothing but still counts in the
    /// averages made from this sum.
    /// </summary>
    long SoldierValues()
    {
        long sum = 0;
        foreach (var soldier in gameData.Soldiers.Values)
            if (Tables.soldierConfig.GetItem(soldier.Id) is { } row) sum += PiecePrice(row, soldier.level);
        return sum;
    }

    /// <summary>What a piece costs on average over all soldiers.</summary>
    public int Allplayercost => (int)(SoldierValues() / Math.Max(gameData.Soldiers.Count, 1));

    public int AllCarCost
    {
        get
        {
            long sum = 0;
            foreach (var car in gameData.Cars.Values)
                if (Tables.carConfig.GetItem(car.Id) is { } row) sum += PiecePrice(row, car.level);
            // The divisor is at least 1, so an empty collection gives 0 instead of a division by
            // zero. Prices of 100 and 151 give 125.
            return (int)(sum / Math.Max(gameData.Cars.Count, 1));
        }
    }

    /// <summary>He was away long enough to earn something.</summary>
    public bool IsTimeAwayPaid => offtime_gold > LeastTimeAway;

    /// <summary>For one hour at least and three at most.</summary>
    public int GoldForTimeAway =>
        (int)(Math.Clamp(offtime_gold / 60 / 60f, 1, 3) * (AllCarCost + Allplayercost) * 0.5f * GlobalConfig.OfflineGoldFactor);

    /// <summary>Rounded down, the more the larger it is: three digits to tens, four to twenties…</summary>
    public int GetUnlockMergeGold
    {
        get
        {
            int value = (int)Math.Min(SoldierValues() * GlobalConfig.UnlockAnimGold / Math.Max(gameData.Soldiers.Count, 1), int.MaxValue);
            // The number of digits picks the step: 10 for three digits, 20 for four, 30 for five.
            // So 12345 has step 30 and becomes 12330, and 57 becomes 50. A single digit gets step
            // -10, whose remainder is the value itself, so the result is 0.
            int digits = value.ToString().Length;
            Log.Info("位数" + digits);
            int step = digits == 2 ? 10 : 10 * digits - 20; // by the rule alone a value of two digits would have no step
            return value - value % step;
        }
    }

    /// <summary>Gold of one idle coin of this soldier.</summary>
    public float GetGoldHangupGold(int soldierId)
    {
        // The soldier matters only through his animations; the gold itself follows the average
        // price over all soldiers. One that is not owned counts as having animation index 0.
        int animations = GetPlayer(soldierId)?.unlockAnimIndex ?? 0;
        float bonus = GlobalConfig.CoinGoldAnims > 0 ? (animations + 1) / GlobalConfig.CoinGoldAnims : 0;
        float gold = (bonus + 1) * SoldierValues() / Math.Max(gameData.Soldiers.Count, 1) * GlobalConfig.CoinGoldShare;
        // Rounds to one decimal by way of text. Writing and parsing both use the invariant
        // culture, because a decimal comma from the player's own settings would be misread.
        return float.Parse(gold.ToString("f1", CultureInfo.InvariantCulture), CultureInfo.InvariantCulture);
    }

    /// <summary>
    /// Half a diamond for each DiamondTimeCost seconds, rounded up: at a setting of 60, 300 seconds
    /// give 2.5 and cost 3. Even no time left costs 1, and a setting below 1 is taken as 1 to avoid
    /// dividing by zero.
    /// </summary>
    public int GetDiamondCostByTime(float seconds) => Math.Max(1, (int)MathF.Ceiling(seconds / Math.Max(GlobalConfig.DiamondTimeCost, 1) * 0.5f));
}
