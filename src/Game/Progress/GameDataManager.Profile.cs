using Engine;
using Google.Protobuf.Collections;

namespace Game;

/// <summary>The steps of the home tutorial.</summary>
public enum EGuideType
{
    None, FirstFight, SecondFight, ClickBox, ThirdFight, StartUp, ChooseCar, EditNickname, ClickLevelRoad, FirstCallPlayers,
    ClickOpenBoxCloseBtn, ClickBoxCaveCloseBtn, SelectTaxi, FirstSpeedUpPlayer1, FirstSpeedUpPlayer2, FirstBuyPlayer1Piece, FirstBuyCar1Piece,
}

/// <summary>Why an interstitial was asked for.</summary>
public enum EInsertAdType { NORMAL, BATTLE, FORCE }

// Tutorial steps, when ads may show, test groups, the player's name and once-only flags of the windows.
partial class GameDataManager
{
    // Seconds since start-up.
    float showRvAdTime, showInterAdTime, interCloseTime, rvCloseTime;

    // ---- tutorials

    public bool GetGuideStatus(EGuideType step)
    {
        if (_gameData.GuideSteps.TryGetValue((int)step, out bool done)) return done;
        _gameData.GuideSteps[(int)step] = false;
        return false;
    }

    /// <summary>A step once done stays done.</summary>
    public void SetGuideStatus(EGuideType step, bool status)
    {
        if (_gameData.GuideSteps.TryGetValue((int)step, out bool done) && (done || !status)) return;
        _gameData.GuideSteps[(int)step] = status;
        _gameData.GuideProgress++;
        SaveSoon();
    }

    public RepeatedField<int> FinishedGuide => _gameData.BattleGuideActions;
    public void AddBattleGuideAction(EBattleGuideType action) { if (!_gameData.BattleGuideActions.Contains((int)action)) _gameData.BattleGuideActions.Add((int)action); }

    // ---- ads

    public void OnWatchAdsEnd(string adSource, SDK.AdsType adType, SDK.AdsPosType adPos, SDK.AdsPlayResult adResult)
    {
        _gameData.BreaksTotal++;
        _gameData.BreaksToday++;
        SaveGameData();
    }

    public bool ReachWatchAdsLimit => _gameData.BreaksToday >= GlobalConfig.DailyAdsLimit;
    public int DailyWatchAdsTimes { get => _gameData.BreaksToday; set => _gameData.BreaksToday = value; }
    public int WatchAdTotal { get => _gameData.BreaksTotal; set => _gameData.BreaksTotal = value; }
    public EInsertAdType TypeInsert { get; set; }
    public int Gametime { get => _gameData.FirstTimeAtHome; set => _gameData.FirstTimeAtHome = value; }

    public void RecordShowInterTime() => showInterAdTime = Clock.UnscaledTime;
    public void RecordInterCloseTime() => interCloseTime = Clock.UnscaledTime;
    public void RecordShowRvTime() => showRvAdTime = Clock.UnscaledTime;
    public void RecordRvCloseTime() => rvCloseTime = Clock.UnscaledTime;

    static int NewPlayerSeconds => Tables.globalConfig.GetIntValue(3093, 0);

    /// <summary>Whether an interstitial may show now: not soon after another ad, and never to a new player.</summary>
    public bool IsOkInterval(bool isFromBattle)
    {
        var remote = Global.RemoteCfgManager.RemoteConfig;
        float fromBattle = remote.interCdFromBattle, fromOther = remote.interCdFromOther, afterReward = remote.interCDAfterRv, now = Clock.UnscaledTime;
        float closeRv = rvCloseTime + afterReward, showRv = showRvAdTime + 30 + afterReward;
        float closeInter = interCloseTime + fromOther, showInter = showInterAdTime + 5 + fromOther;
        float closeBattle = interCloseTime + fromBattle, showBattle = showInterAdTime + 5 + fromBattle;
        float end = MathF.Max(MathF.Max(closeRv, showRv), MathF.Max(closeBattle, showBattle));
        if (!isFromBattle) end = MathF.Max(end, MathF.Max(closeInter, showInter));
        bool isOver = now > end;
        Framework.CLogger.Log(Framework.ELoggerLevel.Log, "[AdTools] CheckInterShowTime {0} time {1} closeRv {2} showRv {3} closeInter {4} showInter {5} closeBattleInter {6} showBattleInter {7}",
            isOver, now, closeRv, showRv, closeInter, showInter, closeBattle, showBattle);
        bool isNew = Now < (long)Gametime + NewPlayerSeconds;
        Log.Info($"[AdTools] isNew {isNew}Global.ServerTime-> {Now}Gametime-> {Gametime} count {NewPlayerSeconds}");
        return isOver && !isNew;
    }

    /// <summary>A new player who comes back shortly before his time without interstitials ends gets some seconds more.</summary>
    public void ResetSlashCD(int cd, bool isreward)
    {
        long end = Now - NewPlayerSeconds;
        if (Gametime <= end || Gametime >= end + cd) return;
        Log.Info("重置前CD" + Gametime);
        Gametime = (int)(end + cd);
        Log.Info("重置后的CD" + Gametime);
    }

    // ---- test groups and name

    public EABTest BoxABTest { get => (EABTest)_gameData.BoxTestGroup; set => _gameData.BoxTestGroup = (int)value; }
    public EABTest AIABTest { get => (EABTest)_gameData.OpponentTestGroup; set => _gameData.OpponentTestGroup = (int)value; }
    public EABTest InsertABTest { get => (EABTest)_gameData.InterstitialTestGroup; set => _gameData.InterstitialTestGroup = (int)value; }
    public EABTest BoxOutputABTest { get => (EABTest)_gameData.BoxOutputTestGroup; set => _gameData.BoxOutputTestGroup = (int)value; }
    public string userName => _gameData.UserName;

    public void SetUserName(string name)
    {
        _gameData.UserName = name;
        SaveSoon();
    }

    // ---- once-only flags and counters of the windows

    public bool Guid_firsthangupbuff { get => _gameData.HasHadSpeedBuff; set => _gameData.HasHadSpeedBuff = value; }
    public bool FirsttoMergeui { get => _gameData.HasSelectedOtherSoldier; set => _gameData.HasSelectedOtherSoldier = value; }
    public bool TipBuyCar { get => _gameData.IsCarPieceHintDone; set => _gameData.IsCarPieceHintDone = value; }
    public bool TipBuyPlayer { get => _gameData.IsSoldierPieceHintDone; set => _gameData.IsSoldierPieceHintDone = value; }
    public bool RateInAppStore { get => _gameData.IsRatingAsked; set => _gameData.IsRatingAsked = value; }
    public bool FirstWatchAD { get => _gameData.IsFirstBreakReported; set => _gameData.IsFirstBreakReported = value; }
    public int Hanguptimes { get => _gameData.BirdBoxesDropped; set => _gameData.BirdBoxesDropped = value; }
    public int Birdtimes { get => _gameData.BirdBoxesSeen; set => _gameData.BirdBoxesSeen = value; }
    public int HangupBoxTimes { get => _gameData.IdleBoxesTaken; set => _gameData.IdleBoxesTaken = value; }
    public int AddGoldtime { get => _gameData.GoldBuffEnd; set => _gameData.GoldBuffEnd = value; }
    public int AddSpeedtime { get => _gameData.SpeedBuffEnd; set => _gameData.SpeedBuffEnd = value; }
    public int TypeCdInsert { get => _gameData.InterstitialPause; set => _gameData.InterstitialPause = value; }
    public string GetLocalVersionCode { get => _gameData.VersionCode; set => _gameData.VersionCode = value; }
    public int GetPorpNums { get => _gameData.PropNumbers; set => _gameData.PropNumbers = value; }
}
