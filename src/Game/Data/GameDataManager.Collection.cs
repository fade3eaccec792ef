/*
 * Manages the owned soldiers and cars: adding them, spending their pieces, raising levels and
 * working out prices. A car's repair runs through UpdateCar, which ticks CarInfo and, at the end,
 * calls OnCarLevelUp and tells two windows; a soldier's level comes from OnPlayerLevelUp after a
 * merge. Level rows are found by id × 1000 + level, and adding needs both the config row and the
 * row of level 1. Prices are averages over what is owned, so a level-up moves them.
 */
using System.Globalization;
using Engine;
using Framework;
using Google.Protobuf.Collections;

namespace Game;

// Owned soldiers and cars, their pieces, levels and prices.
partial class GameDataManager
{
    /// <summary>
    /// Hands out the live map, not a copy; a soldier put into it directly would miss the attribute
    /// lists, events and save of AddPlayer.
    /// </summary>
    public MapField<int, PlayerInfo> players => _gameData.C;
    public MapField<int, CarInfo> cars => _gameData.F;
    public PlayerInfo? GetPlayer(int playerId) => _gameData.C.TryGetValue(playerId, out var soldier) ? soldier : null;
    public CarInfo? GetCar(int carId) => _gameData.F.TryGetValue(carId, out var car) ? car : null;

    public int lastSelectPlayer { get => _gameData.N; set => _gameData.N = value; }
    /// <summary>The car that drives the next match.</summary>
    public int lastSelectCar { get => _gameData.O; set => _gameData.O = value; }
    public int LastUISelectCar { get => _gameData.Mm; set => _gameData.Mm = value; }
    public int lastSelectMode { get => _gameData.T; set => _gameData.T = value; }
    public CarInfo? CurrentSelectedCar => GetCar(_gameData.O);

    public void AddPlayer(int playerId)
    {
        if (_gameData.C.ContainsKey(playerId))
        {
            CLogger.Log(ELoggerLevel.Error, "GameDataManger::AddPlayer the player is exists!!! playerId = {0}", playerId);
            return;
        }
        // Both rows are looked up before anything changes, so a failed call leaves no half-made
        // soldier, counter or event behind.
        if (Tables.soldierConfig.GetItem(playerId) is not { } row || Tables.soldierLevelConfig.GetItem(playerId * 1000 + 1) is not { } level)
        {
            CLogger.Log(ELoggerLevel.Error, "GameDataManger::AddPlayer get player config failed!!! playerId = {0}", playerId);
            return;
        }
        _gameData.Af++;
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.EVENT_UNLOCK_ROLE, new() { ["role_id"] = playerId });
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.PLAYER_GET, playerId.ToString());
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.PLAYER_INFO, playerId + "_1");
        var soldier = new PlayerInfo { Id = playerId, B = row.pieceCount, C = Util.E3(1), J = -1 };
        soldier.EnsureShowAttr(PlayerInfo.ShowAttributes);
        soldier.EnsureFightAttr(PlayerInfo.FightAttributes);
        soldier.EnsurePetAttr(PlayerInfo.PetAttributes);
        soldier.EnsurePlayerSkillAttr(level.playerSkills.Count);
        soldier.EnsurePetSkillAttr(level.petSkills.Count);
        _gameData.C.Add(playerId, soldier);
        SaveSoon();
    }

    public void AddCar(int carId, bool trialUnlock)
    {
        if (_gameData.F.ContainsKey(carId))
        {
            CLogger.Log(ELoggerLevel.Error, "GameDataManger::AddCar the car is exists!!! carId = {0}", carId);
            return;
        }
        if (Tables.carConfig.GetItem(carId) is not { } row || Tables.carLevelConfig.GetItem(carId * 1000 + 1) is not { } level)
        {
            CLogger.Log(ELoggerLevel.Error, "GameDataManger::AddCar get car config failed!!! carId = {0}", carId);
            return;
        }
        // The first car with more than five seats that is not a trial sets the mark and moves the
        // last battle time to now. Once the mark is 1 the condition fails, so later big cars leave
        // the time alone.
        if (!trialUnlock && _gameData.Abc == 0 && row.SeatCount > 5) (_gameData.Abc, _lastBattleTime) = (1, Now);
        // source_id is 2 for a trial, 3 for a car whose propId is 0 or less, otherwise 1; the
        // trial test comes first.
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.EVENT_UNLOCK_CAR, new() { ["car_id"] = carId, ["source_id"] = trialUnlock ? 2 : row.propId <= 0 ? 3 : 1 });
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.CAR_GET, carId.ToString());
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.CAR_INFO, carId + "_1");
        _gameData.F.Add(carId, NewCar(carId, level, row.pieceCount));
        SaveSoon();
    }

    static CarInfo NewCar(int carId, CarLevelConfigItem? skills, int pieces)
    {
        // Starts at level 1 with no repair running: a remainTime of -1 makes OnUpdate return at
        // once.
        var car = new CarInfo { Id = carId, B = 1, I = pieces, J = -1, P = 1, Q = GlobalConfig.AIDefaultDamageParam };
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
        _gameData.E.AddProp(id, count);
        SaveSoon();
    }

    public bool UseProp(int id, int count)
    {
        SaveSoon();
        return _gameData.E.UseProp(id, count);
    }

    public int GetPropCount(int id) => _gameData.E.GetPropCount(id);
    public int GetPropTotalCount(int id) => _gameData.E.GetPropTotalCount(id);
    public int GetPropCountByType(EPropType type) => _gameData.E.GetPropCountByType((int)type);
    public int GetPropTotalCountByType(EPropType type) => _gameData.E.GetPropTotalCountByType((int)type);

    // ---- levels

    public void OnPlayerMerged(int playerId, int pieceId)
    {
        // An unknown soldier returns before the piece is spent.
        if (GetPlayer(playerId) is not { } soldier) return;
        soldier.B = Math.Max(soldier.B - 1, 0);
        UseProp(pieceId, 1);
    }

    /// <summary>After a won merge. True: the soldier is at the top, and gold is paid instead of a level.</summary>
    public bool OnPlayerLevelUp(SoldierConfigItem config, out int cupCount, out int goldCount)
    {
        cupCount = goldCount = 0;
        if (GetPlayer(config.id) is not { } soldier) return false;
        // Read before IncreaseLevel: a soldier one below the maximum still gets the last level
        // now, and gold from the next merge on.
        bool isTop = soldier.level >= GlobalConfig.PlayerMaxLevel;
        if (isTop) AddGold(goldCount = TopLevelGold(config.expandRate, config.piecePrice, config.rewardGoldRate), false);
        else
        {
            soldier.IncreaseLevel();
            Global.SDKManager?.SendEvent(DefineAnalysisEventId.PLAYER_INFO, $"{config.id}_{soldier.level}");
        }
        AddCup(cupCount = GlobalConfig.MergePlayerCupBase, false);
        soldier.CheckStartUnlockNextAnim(config.maxAnimations);
        soldier.B = config.pieceCount;
        soldier.N = soldier.O = false;
        soldier.IncreaseSkillPoint();
        _gameData.Vv = GlobalConfig.AIDefaultDamageParam;
        SaveGameData();
        return isTop;
    }

    /// <summary>After a finished repair. True: the car is at the top, and gold and diamonds are paid instead of a level.</summary>
    public bool OnCarLevelUp(CarInfo? car, out int goldCount, out int diamondCount)
    {
        goldCount = diamondCount = 0;
        if (car == null) return false;
        var row = Tables.carConfig.GetItem(car.Id);
        bool isTop = car.B >= GlobalConfig.CarMaxLevel;
        if (!isTop)
        {
            car.IncreaseLevel();
            Global.SDKManager?.SendEvent(DefineAnalysisEventId.CAR_INFO, $"{car.Id}_{car.B}");
        }
        else if (row != null)
        {
            // The gold list just switches the reward on, while the amount comes from TopLevelGold;
            // the diamond list gives the bounds of a random amount. Fewer than two entries mean no
            // reward of that kind.
            if (row.maxLvlRwardGold.Count > 1) AddGold(goldCount = TopLevelGold(row.expandRate, row.piecePrice, row.rewardGoldRate), false);
            if (row.maxLvlRwardDiamond.Count > 1) AddDiamond(diamondCount = GameRandom.Range(row.maxLvlRwardDiamond[0], row.maxLvlRwardDiamond[1]), false);
        }
        car.I = row?.pieceCount ?? car.I;
        // Clearing isFixing keeps UpdateCar from levelling the car again in the next step;
        // fixFinish stays true until StartFix resets it.
        car.K = car.L = false;
        car.P = 1;
        car.Q = GlobalConfig.AIDefaultDamageParam;
        SaveGameData();
        return isTop;
    }

    /// <summary>
    /// The exponent 29 is level - 1 for level 30, as in Value. A rate of 1.1, a price of 100 and a
    /// factor of 2 give 15.863 × 200 = 3172.6, so 3172.
    /// </summary>
    static int TopLevelGold(float rate, int price, int factor) => (int)MathF.Floor(MathF.Pow(rate, 29) * price * factor);

    /// <summary>True in the step in which the repair ends.</summary>
    public bool UpdateCar(CarInfo? car, float dt)
    {
        if (car == null) return false;
        car.OnUpdate(dt);
        if (!car.K || !car.M) return false;
        OnCarLevelUp(car, out int goldCount, out int diamondCount);
        // The level-up is done and saved by now, so the answer is true even with no UI to tell.
        if (Global.UIManager is not { } ui) return true;
        var param = new UIParam("levelUp", car.Id);
        if (goldCount > 0) param.Push("addGold", goldCount);
        if (diamondCount > 0) param.Push("addDiamond", diamondCount);
        ui.SendEvent(EUIOption.Refresh, DefineUIName.UI_GAME_FIX, param);
        ui.SendEvent(EUIOption.Refresh, DefineUIName.UI_GAME_MAIN, param);
        return true;
    }

    /// <summary>
    /// Takes the time off through the same path as a normal step, so a skip that ends the repair
    /// also brings the level or the reward.
    /// </summary>
    public bool ReduceFixTime(int carId, float dt) => UpdateCar(GetCar(carId), dt);
    public bool CheckCarIsUpgrade(int carId) => GetCar(carId)?.fixFinish ?? false;

    public bool UnlockPlayerAnim(PlayerInfo playerInfo)
    {
        _gameData.Ai++;
        if (Tables.soldierConfig.GetItem(playerInfo.Id) is not { } row) return false;
        playerInfo.GetUnlockAnim(row.maxAnimations);
        SaveSoon();
        return true;
    }

    // ---- offers of the merge window

    public int unlockAnimAdCount => _gameData.J;
    public void AddUnlockAnimAdCount() => _gameData.J++;
    public void ResetUnlockAnimAdCount() => _gameData.J = 0;
    public bool isUseDiamondUnlockAnim { get => _gameData.L; set => _gameData.L = value; }
    public int buyMergeGroupAdCount => _gameData.K;
    public void AddMergeGroupAdCount() => _gameData.K++;
    public void ResetMergeGroupAdCount() => _gameData.K = 0;
    public bool isUseDiamondBuyMergeGroup { get => _gameData.M; set => _gameData.M = value; }
    public int MergeSpeedtimes { get => _gameData.Acn; set => _gameData.Acn = value; }

    // ---- prices

    static int Value(float rate, int level, int price) => (int)(MathF.Pow(rate, level - 1) * price);

    long SoldierValues()
    {
        // A long, since many large prices could overflow an int sum. Value gives rate^(level - 1)
        // × price, cut to an integer: rate 1.5, level 3 and price 100 make 225.
        long sum = 0;
        foreach (var soldier in _gameData.C.Values)
            if (Tables.soldierConfig.GetItem(soldier.Id) is { } row) sum += Value(row.expandRate, soldier.level, row.piecePrice);
        return sum;
    }

    /// <summary>What a piece costs on average over all soldiers.</summary>
    public int Allplayercost => (int)(SoldierValues() / Math.Max(_gameData.C.Count, 1));

    public int AllCarCost
    {
        get
        {
            long sum = 0;
            foreach (var car in _gameData.F.Values)
                if (Tables.carConfig.GetItem(car.Id) is { } row) sum += Value(row.expandRate, car.B, row.piecePrice);
            // With no cars the divisor is 1 and the sum 0, so the cost is 0 instead of a division
            // by zero.
            return (int)(sum / Math.Max(_gameData.F.Count, 1));
        }
    }

    /// <summary>Rounded down, the more the larger it is: three digits to tens, four to twenties…</summary>
    public int GetUnlockMergeGold
    {
        get
        {
            // Multiplies before dividing so that the integer division loses less, and caps at the
            // int limit before the cast.
            int value = (int)Math.Min(SoldierValues() * Tables.globalConfig.GetIntValue(3088, 0) / Math.Max(_gameData.C.Count, 1), int.MaxValue);
            int digits = value.ToString().Length;
            Log.Info("位数" + digits);
            int step = digits == 2 ? 10 : 10 * digits - 20; // by the rule alone a value of two digits would have no step
            // 12345 has five digits, so the step is 30 and the result 12330; 1234 has step 20 and
            // gives 1220. One digit gives step -10, whose remainder is the value itself, so the
            // result is 0.
            return value - value % step;
        }
    }

    /// <summary>Gold of one idle coin of this soldier.</summary>
    public float GetGoldHangupGold(int soldierId)
    {
        int animations = GetPlayer(soldierId)?.K ?? 0;
        float perAnimation = Tables.globalConfig.GetFloatValue(3080, 0), factor = Tables.globalConfig.GetFloatValue(3079, 0);
        // A setting of 0 or less means no bonus rather than a division by zero. With 4 animations
        // and a setting of 10 the bonus is 0.5, so an average value of 200 and a factor of 0.1 pay
        // 1.5 × 200 × 0.1 = 30.
        float bonus = perAnimation > 0 ? (animations + 1) / perAnimation : 0;
        float gold = (bonus + 1) * SoldierValues() / Math.Max(_gameData.C.Count, 1) * factor;
        // Rounds to one decimal by way of text; the invariant culture on both sides keeps a
        // decimal comma from breaking the parse.
        return float.Parse(gold.ToString("f1", CultureInfo.InvariantCulture), CultureInfo.InvariantCulture);
    }

    /// <summary>
    /// Half a diamond per DiamondTimeCost seconds, rounded up and at least 1: at a setting of 60,
    /// 300 seconds come to 2.5, so 3, and 0 seconds cost 1.
    /// </summary>
    public int GetDiamondCostByTime(float seconds) => Math.Max(1, (int)MathF.Ceiling(seconds / Math.Max(GlobalConfig.DiamondTimeCost, 1) * 0.5f));
}
