using System.Globalization;
using Engine;
using Framework;
using Google.Protobuf.Collections;

namespace Game;

// Owned soldiers and cars, their pieces, levels and prices.
partial class GameDataManager
{
    public MapField<int, PlayerInfo> players => _gameData.Soldiers;
    public MapField<int, CarInfo> cars => _gameData.Cars;
    public PlayerInfo? GetPlayer(int playerId) => _gameData.Soldiers.TryGetValue(playerId, out var soldier) ? soldier : null;
    public CarInfo? GetCar(int carId) => _gameData.Cars.TryGetValue(carId, out var car) ? car : null;

    public int lastSelectPlayer { get => _gameData.SelectedSoldier; set => _gameData.SelectedSoldier = value; }
    /// <summary>The car that drives the next match.</summary>
    public int lastSelectCar { get => _gameData.SelectedCar; set => _gameData.SelectedCar = value; }
    public int LastUISelectCar { get => _gameData.WorkshopCar; set => _gameData.WorkshopCar = value; }
    public int lastSelectMode { get => _gameData.SelectedMode; set => _gameData.SelectedMode = value; }
    public CarInfo? CurrentSelectedCar => GetCar(_gameData.SelectedCar);

    public void AddPlayer(int playerId)
    {
        if (_gameData.Soldiers.ContainsKey(playerId))
        {
            CLogger.Log(ELoggerLevel.Error, "GameDataManger::AddPlayer the player is exists!!! playerId = {0}", playerId);
            return;
        }
        if (Tables.soldierConfig.GetItem(playerId) is not { } row || Tables.soldierLevelConfig.GetItem(playerId * 1000 + 1) is not { } level)
        {
            CLogger.Log(ELoggerLevel.Error, "GameDataManger::AddPlayer get player config failed!!! playerId = {0}", playerId);
            return;
        }
        _gameData.SoldiersWonToday++;
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.EVENT_UNLOCK_ROLE, new() { ["role_id"] = playerId });
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.PLAYER_GET, playerId.ToString());
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.PLAYER_INFO, playerId + "_1");
        var soldier = new PlayerInfo { Id = playerId, remainNeedPieces = row.pieceCount, MaskedLevel = Util.E3(1), unlockAnimRemainTime = -1 };
        soldier.EnsureShowAttr(PlayerInfo.ShowAttributes);
        soldier.EnsureFightAttr(PlayerInfo.FightAttributes);
        soldier.EnsurePetAttr(PlayerInfo.PetAttributes);
        soldier.EnsurePlayerSkillAttr(level.playerSkills.Count);
        soldier.EnsurePetSkillAttr(level.petSkills.Count);
        _gameData.Soldiers.Add(playerId, soldier);
        SaveSoon();
    }

    public void AddCar(int carId, bool trialUnlock)
    {
        if (_gameData.Cars.ContainsKey(carId))
        {
            CLogger.Log(ELoggerLevel.Error, "GameDataManger::AddCar the car is exists!!! carId = {0}", carId);
            return;
        }
        if (Tables.carConfig.GetItem(carId) is not { } row || Tables.carLevelConfig.GetItem(carId * 1000 + 1) is not { } level)
        {
            CLogger.Log(ELoggerLevel.Error, "GameDataManger::AddCar get car config failed!!! carId = {0}", carId);
            return;
        }
        if (!trialUnlock && _gameData.TrialCar == 0 && row.SeatCount > 5) (_gameData.TrialCar, _lastBattleTime) = (1, Now);
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.EVENT_UNLOCK_CAR, new() { ["car_id"] = carId, ["source_id"] = trialUnlock ? 2 : row.propId <= 0 ? 3 : 1 });
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.CAR_GET, carId.ToString());
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.CAR_INFO, carId + "_1");
        _gameData.Cars.Add(carId, NewCar(carId, level, row.pieceCount));
        SaveSoon();
    }

    static CarInfo NewCar(int carId, CarLevelConfigItem? skills, int pieces)
    {
        var car = new CarInfo { Id = carId, level = 1, remainNeedPieces = pieces, remainTime = -1, AILevel = 1, DamageValue = GlobalConfig.AIDefaultDamageParam };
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
        _gameData.Props.AddProp(id, count);
        SaveSoon();
    }

    public bool UseProp(int id, int count)
    {
        SaveSoon();
        return _gameData.Props.UseProp(id, count);
    }

    public int GetPropCount(int id) => _gameData.Props.GetPropCount(id);
    public int GetPropTotalCount(int id) => _gameData.Props.GetPropTotalCount(id);
    public int GetPropCountByType(EPropType type) => _gameData.Props.GetPropCountByType((int)type);
    public int GetPropTotalCountByType(EPropType type) => _gameData.Props.GetPropTotalCountByType((int)type);

    // ---- levels

    public void OnPlayerMerged(int playerId, int pieceId)
    {
        if (GetPlayer(playerId) is not { } soldier) return;
        soldier.remainNeedPieces = Math.Max(soldier.remainNeedPieces - 1, 0);
        UseProp(pieceId, 1);
    }

    /// <summary>After a won merge. True: the soldier is at the top, and gold is paid instead of a level.</summary>
    public bool OnPlayerLevelUp(SoldierConfigItem config, out int cupCount, out int goldCount)
    {
        cupCount = goldCount = 0;
        if (GetPlayer(config.id) is not { } soldier) return false;
        bool isTop = soldier.level >= GlobalConfig.PlayerMaxLevel;
        if (isTop) AddGold(goldCount = TopLevelGold(config.expandRate, config.piecePrice, config.rewardGoldRate), false);
        else
        {
            soldier.IncreaseLevel();
            Global.SDKManager?.SendEvent(DefineAnalysisEventId.PLAYER_INFO, $"{config.id}_{soldier.level}");
        }
        AddCup(cupCount = GlobalConfig.MergePlayerCupBase, false);
        soldier.CheckStartUnlockNextAnim(config.maxAnimations);
        soldier.remainNeedPieces = config.pieceCount;
        soldier.isMerging = soldier.isAddSpeed = false;
        soldier.IncreaseSkillPoint();
        _gameData.SoldierDamageFactor = GlobalConfig.AIDefaultDamageParam;
        SaveGameData();
        return isTop;
    }

    /// <summary>After a finished repair. True: the car is at the top, and gold and diamonds are paid instead of a level.</summary>
    public bool OnCarLevelUp(CarInfo? car, out int goldCount, out int diamondCount)
    {
        goldCount = diamondCount = 0;
        if (car == null) return false;
        var row = Tables.carConfig.GetItem(car.Id);
        bool isTop = car.level >= GlobalConfig.CarMaxLevel;
        if (!isTop)
        {
            car.IncreaseLevel();
            Global.SDKManager?.SendEvent(DefineAnalysisEventId.CAR_INFO, $"{car.Id}_{car.level}");
        }
        else if (row != null)
        {
            if (row.maxLvlRwardGold.Count > 1) AddGold(goldCount = TopLevelGold(row.expandRate, row.piecePrice, row.rewardGoldRate), false);
            if (row.maxLvlRwardDiamond.Count > 1) AddDiamond(diamondCount = GameRandom.Range(row.maxLvlRwardDiamond[0], row.maxLvlRwardDiamond[1]), false);
        }
        car.remainNeedPieces = row?.pieceCount ?? car.remainNeedPieces;
        car.isFixing = car.isAddSpeed = false;
        car.AILevel = 1;
        car.DamageValue = GlobalConfig.AIDefaultDamageParam;
        SaveGameData();
        return isTop;
    }

    static int TopLevelGold(float rate, int price, int factor) => (int)MathF.Floor(MathF.Pow(rate, 29) * price * factor);

    /// <summary>True in the step in which the repair ends.</summary>
    public bool UpdateCar(CarInfo? car, float dt)
    {
        if (car == null) return false;
        car.OnUpdate(dt);
        if (!car.isFixing || !car.fixFinish) return false;
        OnCarLevelUp(car, out int goldCount, out int diamondCount);
        if (Global.UIManager is not { } ui) return true;
        var param = new UIParam("levelUp", car.Id);
        if (goldCount > 0) param.Push("addGold", goldCount);
        if (diamondCount > 0) param.Push("addDiamond", diamondCount);
        ui.SendEvent(EUIOption.Refresh, DefineUIName.UI_GAME_FIX, param);
        ui.SendEvent(EUIOption.Refresh, DefineUIName.UI_GAME_MAIN, param);
        return true;
    }

    public bool ReduceFixTime(int carId, float dt) => UpdateCar(GetCar(carId), dt);
    public bool CheckCarIsUpgrade(int carId) => GetCar(carId)?.fixFinish ?? false;

    public bool UnlockPlayerAnim(PlayerInfo playerInfo)
    {
        _gameData.AnimationsWonToday++;
        if (Tables.soldierConfig.GetItem(playerInfo.Id) is not { } row) return false;
        playerInfo.GetUnlockAnim(row.maxAnimations);
        SaveSoon();
        return true;
    }

    // ---- offers of the merge window

    public int unlockAnimAdCount => _gameData.AnimationOffersShown;
    public void AddUnlockAnimAdCount() => _gameData.AnimationOffersShown++;
    public void ResetUnlockAnimAdCount() => _gameData.AnimationOffersShown = 0;
    public bool isUseDiamondUnlockAnim { get => _gameData.PaidAnimationWithDiamonds; set => _gameData.PaidAnimationWithDiamonds = value; }
    public int buyMergeGroupAdCount => _gameData.MergeGroupOffersShown;
    public void AddMergeGroupAdCount() => _gameData.MergeGroupOffersShown++;
    public void ResetMergeGroupAdCount() => _gameData.MergeGroupOffersShown = 0;
    public bool isUseDiamondBuyMergeGroup { get => _gameData.PaidMergeGroupWithDiamonds; set => _gameData.PaidMergeGroupWithDiamonds = value; }
    public int MergeSpeedtimes { get => _gameData.MergeSpeedUps; set => _gameData.MergeSpeedUps = value; }

    // ---- prices

    static int Value(float rate, int level, int price) => (int)(MathF.Pow(rate, level - 1) * price);

    long SoldierValues()
    {
        long sum = 0;
        foreach (var soldier in _gameData.Soldiers.Values)
            if (Tables.soldierConfig.GetItem(soldier.Id) is { } row) sum += Value(row.expandRate, soldier.level, row.piecePrice);
        return sum;
    }

    /// <summary>What a piece costs on average over all soldiers.</summary>
    public int Allplayercost => (int)(SoldierValues() / Math.Max(_gameData.Soldiers.Count, 1));

    public int AllCarCost
    {
        get
        {
            long sum = 0;
            foreach (var car in _gameData.Cars.Values)
                if (Tables.carConfig.GetItem(car.Id) is { } row) sum += Value(row.expandRate, car.level, row.piecePrice);
            return (int)(sum / Math.Max(_gameData.Cars.Count, 1));
        }
    }

    /// <summary>Rounded down, the more the larger it is: three digits to tens, four to twenties…</summary>
    public int GetUnlockMergeGold
    {
        get
        {
            int value = (int)Math.Min(SoldierValues() * Tables.globalConfig.GetIntValue(3088, 0) / Math.Max(_gameData.Soldiers.Count, 1), int.MaxValue);
            int digits = value.ToString().Length;
            Log.Info("位数" + digits);
            int step = digits == 2 ? 10 : 10 * digits - 20; // by the rule alone a value of two digits would have no step
            return value - value % step;
        }
    }

    /// <summary>Gold of one idle coin of this soldier.</summary>
    public float GetGoldHangupGold(int soldierId)
    {
        int animations = GetPlayer(soldierId)?.unlockAnimIndex ?? 0;
        float perAnimation = Tables.globalConfig.GetFloatValue(3080, 0), factor = Tables.globalConfig.GetFloatValue(3079, 0);
        float bonus = perAnimation > 0 ? (animations + 1) / perAnimation : 0;
        float gold = (bonus + 1) * SoldierValues() / Math.Max(_gameData.Soldiers.Count, 1) * factor;
        return float.Parse(gold.ToString("f1", CultureInfo.InvariantCulture), CultureInfo.InvariantCulture);
    }

    public int GetDiamondCostByTime(float seconds) => Math.Max(1, (int)MathF.Ceiling(seconds / Math.Max(GlobalConfig.DiamondTimeCost, 1) * 0.5f));
}
