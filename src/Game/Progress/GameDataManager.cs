using Engine;
using Engine.Platform;
using Framework;

namespace Game;

/// <summary>
/// The only way to the player's progress, and the only writer of the save file.
/// Here: its life from loading to shutdown, the time away, the daily reset, reminders and settings.
/// What the player is told he has is on its way to the disk at the end of the same step: a crash takes nothing back.
/// </summary>
public sealed partial class GameDataManager : IManager
{
    /// <summary>Seconds without a single step: the computer slept.</summary>
    const int Asleep = 60;
    /// <summary>Seconds after which choices that nobody counts are saved too.</summary>
    const int SaveInterval = 60;

    readonly List<PlayerInfo> soldiersNow = [];
    readonly List<CarInfo> carsNow = [];
    GameData gameData = new();
    bool maySave, isLoadFinish, focus = true, isUnsaved;
    long lastBattleTime, lastSave;

    static ConfigManager Tables => Global.ConfigManager;
    static long Now => (long)Global.ServerTime;

    /// <summary>Seconds of the longest time away whose gold still waits; the main window pays it and clears them.</summary>
    public int offtime_gold { get => gameData.UnpaidTimeAway; set => gameData.UnpaidTimeAway = value; }
    public long lastOfflineTime { get => gameData.LastMoment; set => gameData.LastMoment = value; }
    public long lastAssignTime { get => gameData.DayReference; set => gameData.DayReference = value; }

    /// <summary>The progress began with this start.</summary>
    public bool isNewPlayer { get; internal set; }
    /// <summary>There was progress, and no copy of it could be read.</summary>
    public bool IsSaveLost { get; private set; }
    public bool IsInitialized { get; private set; }

    public void Initialize()
    {
        maySave = isLoadFinish = false;
        IsInitialized = true;
    }

    public void UnInitialize()
    {
        SaveGameData();
        StorageUtil.CloseMessageStream();
        IsInitialized = false;
    }

    // ---- loading and saving

    /// <summary>True for a new player.</summary>
    public bool Load()
    {
        StorageUtil.InitToken();
        try { isNewPlayer = StorageUtil.LoadMessage(ref gameData); }
        catch (InvalidDataException e)
        {
            Global.SDKManager?.SendEvent(DefineAnalysisEventId.STORAGE_ERROR, "");
            Log.Error(e.Message);
            Log.Error("WARNING STORAGE ERROR!!!!!!!!!!");
            gameData = new GameData();
            isNewPlayer = IsSaveLost = true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            GameWindow.Fail($"你的进度还在，只是现在打不开。重启电脑再试试。\nYour progress is there, but it cannot be opened. {e.Message}");
            throw;
        }
        soldiersNow.Clear();
        carsNow.Clear();
        if (isNewPlayer) CreateNewPlayer();
        Repair();
        for (; gameData.SaveVersion < Migrations.Length; gameData.SaveVersion++) Migrations[gameData.SaveVersion]();
        CalculateOfflineActions(Now - gameData.LastMoment);
        InitGameDatas();
        isLoadFinish = true;
        SaveSoon();
        return isNewPlayer;
    }

    void CreateNewPlayer()
    {
        var data = gameData;
        data.UserName = GivenName + GameRandom.Range(100, 999);
        data.NewcomerMatchesLeft = GlobalConfig.NewerProtectTime;
        AddPlayer(GlobalConfig.DefaultPlayerId);
        AddCar(GlobalConfig.DefaultCarId, false);
        AddGold(GlobalConfig.DefaultGold, true);
        AddDiamond(GlobalConfig.DefaultDiamond, true);
        data.SelectedSoldier = GlobalConfig.DefaultPlayerId;
        data.SelectedCar = data.WorkshopCar = GlobalConfig.DefaultCarId;
        data.ViewDistance = GlobalConfig.DefaultViewPoint;
        CheckAIUnlock();
        data.SoldierDamageFactor = GlobalConfig.AIDefaultDamageParam;
        data.SaveVersion = Migrations.Length;
        Log.Info("新用户");
    }

    void Repair()
    {
        var data = gameData;
        data.SoldierDamageFactor = Util.Clamp(data.SoldierDamageFactor, GlobalConfig.AIDefaultDamageParam, 1);
        // An update may have taken what he owns or has chosen from the tables.
        bool HasCar(int id) => data.Cars.ContainsKey(id) && Tables.carConfig.GetItem(id) != null;
        bool HasSoldier(int id) => data.Soldiers.ContainsKey(id) && Tables.soldierConfig.GetItem(id) != null;
        if (!data.Cars.Keys.Any(HasCar)) AddCar(GlobalConfig.DefaultCarId, false);
        if (!data.Soldiers.Keys.Any(HasSoldier)) AddPlayer(GlobalConfig.DefaultPlayerId);
        int anyCar = HasCar(GlobalConfig.DefaultCarId) ? GlobalConfig.DefaultCarId : data.Cars.Keys.FirstOrDefault(HasCar);
        if (!HasCar(data.SelectedCar)) data.SelectedCar = anyCar;
        if (!HasCar(data.WorkshopCar)) data.WorkshopCar = anyCar;
        if (!HasSoldier(data.SelectedSoldier)) data.SelectedSoldier = data.Soldiers.Keys.FirstOrDefault(HasSoldier);
        foreach (var car in data.Cars.Values)
            if (car.AILevel == 0) (car.AILevel, car.DamageValue) = (1, GlobalConfig.AIDefaultDamageParam);
        data.Setting ??= new SettingData { AudioVolume = 1, MusicVolume = 1, Vibrate = true };
        data.Props ??= new PackageInfo();
        data.BoxLuck ??= new BoxData { KeyLuck = 1 };
        data.PendingBox ??= BoxInfo.Empty();
        foreach (var soldier in data.Soldiers.Values)
        {
            soldier.EnsureShowAttr(PlayerInfo.ShowAttributes);
            soldier.EnsureFightAttr(PlayerInfo.FightAttributes);
            soldier.EnsurePetAttr(PlayerInfo.PetAttributes);
        }
    }

    /// <summary>Does nothing until the save has been loaded and the clock checked; the next save then brings the change.</summary>
    public void SaveGameData()
    {
        if (!maySave || !isLoadFinish) return;
        (isUnsaved, lastSave) = (false, Now);
        StorageUtil.SaveMessage(gameData);
    }

    /// <summary>Saves at the end of this step, however much changes until then.</summary>
    public void SaveSoon() => isUnsaved = true;

    public void SetSaveState(bool isNormal) => maySave = isNormal;

    // ---- time

    public void OnUpdate(float dt)
    {
        if (!isLoadFinish || !focus) return;
        try
        {
            if (Now - lastOfflineTime > Asleep) ComeBack();
            UpdatePlayers(dt);
            UpdateCars(dt);
            UpdateBoxs(dt);
            CheckTime();
        }
        finally // whatever fails above
        {
            if (isUnsaved || Math.Abs(Now - lastSave) >= SaveInterval) SaveGameData();
        }
    }

    public void AddTime(long seconds) => OnUpdate(seconds);

    public void UpdatePlayers(float dt)
    {
        // Every step: the save's own lists cannot be walked without garbage.
        if (soldiersNow.Count != gameData.Soldiers.Count) Refill(soldiersNow, gameData.Soldiers.Values);
        foreach (var soldier in soldiersNow) soldier.OnUpdate(dt);
    }

    public void UpdateCars(float dt)
    {
        if (carsNow.Count != gameData.Cars.Count) Refill(carsNow, gameData.Cars.Values);
        foreach (var car in carsNow) UpdateCar(car, dt);
    }

    static void Refill<T>(List<T> list, IEnumerable<T> values)
    {
        list.Clear();
        list.AddRange(values);
    }

    public void CheckTime()
    {
        FollowClockBack();
        lastOfflineTime = Now;
        CheckDateChange();
    }

    /// <summary>A clock that ran ahead may be set right while the game runs: the duck's rest and the boosts last no longer for that.</summary>
    void FollowClockBack()
    {
        long back = lastOfflineTime - Now;
        if (back <= 0) return;
        DuckMasterTime = Math.Max(DuckMasterTime - back, 0);
        AddGoldtime = Math.Max(AddGoldtime - back, 0);
        AddSpeedtime = Math.Max(AddSpeedtime - back, 0);
    }

    /// <summary>What the time away brings. A clock set back counts as no time at all.</summary>
    public void CalculateOfflineActions(long away)
    {
        var data = gameData;
        away = Math.Max(away, 0);
        TimeZoneInfo.ClearCachedData(); // the player may have travelled
        lastBattleTime = Now;
        FollowClockBack();
        if (data.TrialCar > 0 && away > GlobalConfig.CarTrialOfflineTime * 30L) offlineTriggerCarTrial = true;

        long rest = away;
        foreach (var box in data.Boxes)
        {
            if (rest < 1 || box.IsReady) continue;
            float countdown = box.Countdown;
            box.Countdown = countdown - rest;
            rest -= (long)countdown;
        }
        if (data.Boxes.Count == 0) OfferOfflineBox(GetOfflineBoxByTime(away));

        UpdatePlayers(away);
        UpdateCars(away);
        if (data.LastMoment != 0) offtime_gold = (int)Math.Clamp(Now - data.LastMoment, offtime_gold, int.MaxValue);
        data.LastMoment = Now;
        CheckLoginDateChange();
        CheckDateChange();
        data.DayReference = data.LastMoment;
        CheckUnlockingBox();
        SaveGameData();
    }

    void OfferOfflineBox(int id)
    {
        var pending = Tables.boxConfig.GetItem(PendingBox.BoxId);
        if (Tables.boxConfig.GetItem(id) is { } box && (pending == null || pending.level < box.level)) PendingBox.Set(id, box.time, EBoxSource.Offline);
    }

    /// <summary>The rows are stretches of time, one after another; the last one fully covered gives its box.</summary>
    public int GetOfflineBoxByTime(long seconds)
    {
        int answer = 0;
        foreach (var row in GlobalConfig.OfflineBox)
        {
            if (row[1] >= seconds) break;
            answer = row[0];
            seconds -= row[1];
        }
        return answer;
    }

    static long Day(long localSeconds) => localSeconds / 86_400;

    /// <summary>At local midnight the counters of the day start again. A clock set back to an earlier day resets nothing.</summary>
    public void CheckDateChange()
    {
        var data = gameData;
        long local = Global.LocalTime, days = Day(local) - Day(data.DayReference + local - Now);
        if (days < -1) data.DayReference = Now; // the clock had run ahead: the next midnight counts again
        if (days <= 0) return;
        data.DayReference = Now;
        data.LastDuckPlay = 0;
        data.BreaksToday = data.DuckPlaysToday = data.MatchesToday = 0;
        data.SoldierPieceBuysToday = data.SoldiersWonToday = data.SoldierLevelUpsToday = data.AnimationsWonToday = 0;
        data.CarPieceBuysToday = data.CarLevelUpsToday = 0;
        data.DiamondsSpentToday = data.DiamondsGainedToday = data.GoldSpentToday = data.GoldGainedToday = 0;
        CheckLoginDateChange(); // the day's key comes to those, too, who play past midnight
        SaveGameData();
    }

    public void CheckLoginDateChange()
    {
        long local = Global.LocalTime, days = Day(local) - Day(LoginTimeStamp);
        Log.Info($"CheckLoginDateChange {Util.TimeStampToDateTime(LoginTimeStamp):yyyy-MM-dd} {Util.TimeStampToDateTime(local):yyyy-MM-dd}");
        if (days is 0 or -1) return; // a traveller may live the same day twice; it counts once
        LoginTimeStamp = local;
        if (days > 0) LoginDayCount++; // else the clock had run ahead
    }

    // ---- focus and reminders

    public void OnAppFocus(bool focus, float time)
    {
        if (!isLoadFinish) return;
        CLogger.Log(ELoggerLevel.Log, "OnAppFocus {0}", focus);
        this.focus = focus;
        if (focus)
        {
            ComeBack();
            return;
        }
        if (UIConnecting.IsShowing) return;
        CheckTime();
        SaveGameData();
        if (Global.SDKManager is not { } sdk) return;
        float seconds = 0;
        foreach (var box in gameData.Boxes) seconds += Math.Max(box.Countdown, 0);
        if (seconds > 0) sdk.SendPush(1, LanguageConfig.GetValue(60030), LanguageConfig.GetValue(60031), SyncSystem.LocalNow.AddSeconds(seconds));
        if (HasTodayPrize && LoginPrizeGotCount < GlobalConfig.LoginPrizes.Count && CanShowDuck)
            sdk.SendPush(2, LanguageConfig.GetValue(70026), LanguageConfig.GetValue(70025), SyncSystem.LocalNow.Date.AddHours(19).AddMinutes(10));
    }

    void ComeBack()
    {
        CalculateOfflineActions(Now - lastOfflineTime);
        GameRespones.OfflinetoShowPanel?.Invoke();
    }

    /// <summary>A month of reminders, one each evening.</summary>
    public void RegiestEverydayNotify()
    {
        const string done = "EveryDayNotifyInstall";
        const int firstText = 70027, daysOfWeek = 7; // two texts for each day
        if (Preferences.GetInt(done) != 0) return;
        var today = SyncSystem.LocalNow.Date;
        Preferences.Set(done, (int)Util.CaculateTimeStamp(today));
        Log.Info("=== RegiestEverydayNotify");
        for (int day = 0; day < 30; day++)
        {
            int text = firstText + 2 * (day % daysOfWeek);
            string message = LanguageConfig.GetValue(text) + " " + LanguageConfig.GetValue(text + 1);
            Global.SDKManager?.SendPush(0, "", message, today.AddDays(day + 1).AddHours(19).AddMinutes(GameRandom.Range(30, 60)));
        }
    }

    // ---- settings

    public float audioVolume => gameData.Setting?.AudioVolume ?? 1;
    public float musicVolume => gameData.Setting?.MusicVolume ?? 1;
    public bool vibrate => gameData.Setting?.Vibrate ?? true;

    public void SetMusicVolume(float volume) { if (!Util.IsFloatEqual(volume, musicVolume)) gameData.Setting.MusicVolume = volume; }
    public void SetAudioVolume(float volume, bool save) { if (!Util.IsFloatEqual(volume, audioVolume)) gameData.Setting.AudioVolume = volume; }
    public void SetVibrate(bool on) => gameData.Setting.Vibrate = on;

    /// <summary>Silence and a standing clock, for instance while an ad shows.</summary>
    public void PauseGame() => (AudioPlayer.IsMuted, Clock.Scale) = (true, 0);
    public void ResumeGame() => (AudioPlayer.IsMuted, Clock.Scale) = (false, 1);
}
