namespace Game;

// One match with a fully upgraded car that the player does not own yet; after enough trials it is his.
partial class GameDataManager
{
    /// <summary>The taxi, as if it had been offered last: the offers begin with the car after it.</summary>
    const int TrialsBegin = 1;
    /// <summary>Points of matches beyond which an offer is due.</summary>
    const int PointsForOffer = 3;
    const int SeatsOfLarge = 6, SeatsOfLargest = 9;

    bool offlineTriggerCarTrial;
    CarInfo? trialCar;

    /// <summary>The duck lottery gave a trial away.</summary>
    public bool ISDuckMasterFreeTrial { get; set; }
    public bool IsfirstTryCar { get => gameData.HasHadDuckTrial; set => gameData.HasHadDuckTrial = value; }
    public bool IsAdFreeTrial => !gameData.HasTakenTrial || ISDuckMasterFreeTrial;
    public int GetCurrTrialCar => gameData.TrialCar;
    public CarInfo? GetTrialCar => trialCar;

    bool IsEligible(CarConfigItem car) => !gameData.Cars.ContainsKey(car.id) && GetCarTrialCount(car.id) < car.unlockCount;

    // Kept for later: these come only after a few rounds through all cars.
    bool IsExcluded(CarConfigItem car) => gameData.TrialRounds <= 3 && car.id is 8 or 21 or 19;

    /// <summary>The car to offer next, or -1.</summary>
    public int NextTrialCar()
    {
        var cars = Tables.carConfig.dataLst;
        CarConfigItem? next;
        if (gameData.TrialCar == 0) next = cars.Find(car => car.propId > 0 && IsEligible(car));
        else
        {
            int current = cars.FindIndex(car => car.id == gameData.TrialCar);
            next = cars.Skip(current + 1).FirstOrDefault(car => IsEligible(car) && !IsExcluded(car));
            if (next == null)
            {
                next = cars.Find(car => car.SeatCount == SeatsOfLargest && !IsExcluded(car) && IsEligible(car));
                gameData.TrialRounds++;
            }
        }
        gameData.TrialCar = next?.id ?? -1;
        if (next != null) SaveGameData();
        return gameData.TrialCar;
    }

    public bool ShouldShowCarTrial
    {
        get
        {
            if (gameData.TrialCar <= 0) return false;
            if (offlineTriggerCarTrial) return true;
            if (lastBattleTime > 0 && Now - lastBattleTime >= GlobalConfig.CarTrialIdleTime * 60L) return true;
            return gameData.TrialProgress > PointsForOffer;
        }
    }

    public void ClearCarTrialConditions()
    {
        gameData.TrialCounter1 = gameData.TrialCounter2 = gameData.TrialCounter3 = gameData.TrialCounter4 = gameData.TrialProgress = 0;
        lastBattleTime = Now;
        offlineTriggerCarTrial = false;
        SaveGameData();
    }

    public int GetCarTrialCount(int carId) => AttributeLevels.Get(gameData.TrialsByCar, carId);

    public void AddCarTrialCount(int carId)
    {
        int count = GetCarTrialCount(carId) + 1;
        gameData.TrialsByCar[carId] = count;
        if (!gameData.Cars.ContainsKey(carId) && count >= Tables.carConfig.GetItem(carId)?.unlockCount)
        {
            AddCar(carId, true);
            ToIntroduce.Enqueue(new(ERankRewardType.Car, carId, 1));
        }
        SaveGameData();
    }

    /// <summary>The car of the next match, at its highest level; 0 for none.</summary>
    public void SetTrialCar(int carId)
    {
        trialCar = null;
        if (carId == 0) return;
        if (!gameData.HasTakenTrial)
        {
            gameData.HasTakenTrial = true;
            SaveGameData();
        }
        int level = GlobalConfig.CarMaxLevel, more = level - 1;
        var car = trialCar = NewCar(carId, Tables.carLevelConfig.Of(carId, level), 0);
        if (Tables.carShowLevelConfig.Of(carId, level) is not { } row) return;
        for (int i = 0; i < Math.Min(row.attrIndexes.Count, row.values.Count); i++)
        {
            car.IncreaseCarShowAttrLevel(row.attrIndexes[i], more);
            foreach (int index in At(row.playerIndexMap, i)) car.IncreaseCarFightAttrLevel(index, more);
            foreach (int index in At(row.petIndexMap, i)) car.IncreasePetFightAttrLevel(index, more);
            foreach (int index in At(row.playerSkillMap, i)) if (index > 0) car.IncreaseCarSkillLevel(index, more);
            foreach (int index in At(row.petSkillMap, i)) if (index > 0) car.IncreasePetSkillLevel(index, more);
        }
    }
}
