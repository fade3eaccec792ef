/*
 * Keeps tutorial progress, ad counts, test groups, the player's name and window flags in the game
 * data. The times of the last ads live in fields instead: the Record methods set them and
 * IsOkInterval reads them, together with the remote cool-downs and the time a player counts as
 * new. That time starts at Gametime, which ResetSlashCD may move forward, and so it changes what
 * IsOkInterval answers.
 */
using Engine;
using Google.Protobuf.Collections;

namespace Game;

/// <summary>The steps of the home tutorial.</summary>
public enum EGuideType
{
    /// <summary>
    /// The numbers of these steps are the keys of the stored progress, so a new step belongs at the
    /// end; inserting one shifts the later ones.
    /// </summary>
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
        if (_gameData.Ee.TryGetValue((int)step, out bool done)) return done;
        // Asking about an unknown step stores it as not done, so this getter changes the game
        // data.
        _gameData.Ee[(int)step] = false;
        return false;
    }

    /// <summary>A step once done stays done.</summary>
    public void SetGuideStatus(EGuideType step, bool status)
    {
        // Leaves when the step is already done or when false would replace false, so a repeat does
        // not raise the step counter.
        if (_gameData.Ee.TryGetValue((int)step, out bool done) && (done || !status)) return;
        _gameData.Ee[(int)step] = status;
        _gameData.An++;
        SaveSoon();
    }

    /// <summary>
    /// Hands out the live list; AddBattleGuideAction keeps it free of duplicates, which a direct
    /// Add would not.
    /// </summary>
    public RepeatedField<int> FinishedGuide => _gameData.Hh;
    public void AddBattleGuideAction(EBattleGuideType action) { if (!_gameData.Hh.Contains((int)action)) _gameData.Hh.Add((int)action); }

    // ---- ads

    public void OnWatchAdsEnd(string adSource, SDK.AdsType adType, SDK.AdsPosType adPos, SDK.AdsPlayResult adResult)
    {
        // The total and the day's count rise together; ReachWatchAdsLimit compares the day's one.
        _gameData.Rr++;
        _gameData.Pp++;
        SaveGameData();
    }

    public bool ReachWatchAdsLimit => _gameData.Pp >= GlobalConfig.DailyAdsLimit;
    public int DailyWatchAdsTimes { get => _gameData.Pp; set => _gameData.Pp = value; }
    public int WatchAdTotal { get => _gameData.Rr; set => _gameData.Rr = value; }
    public EInsertAdType TypeInsert { get; set; }
    public int Gametime { get => _gameData.Ach; set => _gameData.Ach = value; }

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
        // The latest of these ends decides. A reward ad shown at 100 and closed at 120 with
        // afterReward 60 gives 180 and 190, so 190 holds; the show time thus still blocks when no
        // close was recorded. The fields start at 0, so the cool-downs also run from start-up,
        // before any ad.
        float closeRv = rvCloseTime + afterReward, showRv = showRvAdTime + 30 + afterReward;
        float closeInter = interCloseTime + fromOther, showInter = showInterAdTime + 5 + fromOther;
        float closeBattle = interCloseTime + fromBattle, showBattle = showInterAdTime + 5 + fromBattle;
        float end = MathF.Max(MathF.Max(closeRv, showRv), MathF.Max(closeBattle, showBattle));
        // Outside a battle the fromOther ends are added to the battle ones, so this wait is never
        // the shorter.
        if (!isFromBattle) end = MathF.Max(end, MathF.Max(closeInter, showInter));
        bool isOver = now > end;
        Framework.CLogger.Log(Framework.ELoggerLevel.Log, "[AdTools] CheckInterShowTime {0} time {1} closeRv {2} showRv {3} closeInter {4} showInter {5} closeBattleInter {6} showBattleInter {7}",
            isOver, now, closeRv, showRv, closeInter, showInter, closeBattle, showBattle);
        // With Gametime 1000 and 600 seconds for new players, 1599 is still new and 1600 is not.
        // The cast to long keeps the sum from overflowing.
        bool isNew = Now < (long)Gametime + NewPlayerSeconds;
        Log.Info($"[AdTools] isNew {isNew}Global.ServerTime-> {Now}Gametime-> {Gametime} count {NewPlayerSeconds}");
        return isOver && !isNew;
    }

    /// <summary>A new player who comes back shortly before his time without interstitials ends gets some seconds more.</summary>
    public void ResetSlashCD(int cd, bool isreward)
    {
        // A player is new while Gametime lies above this end. With Now 5000, 600 seconds and cd 60
        // the end is 4400: a Gametime of 4420, with 20 seconds left, becomes 4460, with 60 left.
        // At 4400 or below the time is over, and from 4460 on enough is left, so both stay as they
        // are.
        long end = Now - NewPlayerSeconds;
        if (Gametime <= end || Gametime >= end + cd) return;
        Log.Info("重置前CD" + Gametime);
        Gametime = (int)(end + cd);
        Log.Info("重置后的CD" + Gametime);
    }

    // ---- test groups and name

    public EABTest BoxABTest { get => (EABTest)_gameData.Ww; set => _gameData.Ww = (int)value; }
    public EABTest AIABTest { get => (EABTest)_gameData.Xx; set => _gameData.Xx = (int)value; }
    public EABTest InsertABTest { get => (EABTest)_gameData.Ack; set => _gameData.Ack = (int)value; }
    public EABTest BoxOutputABTest { get => (EABTest)_gameData.Zz; set => _gameData.Zz = (int)value; }
    public string userName => _gameData.Z;

    public void SetUserName(string name)
    {
        _gameData.Z = name;
        SaveSoon();
    }

    // ---- once-only flags and counters of the windows

    public bool Guid_firsthangupbuff { get => _gameData.Acc; set => _gameData.Acc = value; }
    /// <summary>
    /// The setters of this group write straight to the game data and ask for no save, unlike
    /// SetUserName.
    /// </summary>
    public bool FirsttoMergeui { get => _gameData.Acd; set => _gameData.Acd = value; }
    public bool TipBuyCar { get => _gameData.Ace; set => _gameData.Ace = value; }
    public bool TipBuyPlayer { get => _gameData.Acf; set => _gameData.Acf = value; }
    public bool RateInAppStore { get => _gameData.Uu; set => _gameData.Uu = value; }
    public bool FirstWatchAD { get => _gameData.Abm; set => _gameData.Abm = value; }
    public int Hanguptimes { get => _gameData.Abi; set => _gameData.Abi = value; }
    public int Birdtimes { get => _gameData.Abj; set => _gameData.Abj = value; }
    public int HangupBoxTimes { get => _gameData.Abk; set => _gameData.Abk = value; }
    public int AddGoldtime { get => _gameData.Acb; set => _gameData.Acb = value; }
    public int AddSpeedtime { get => _gameData.Aca; set => _gameData.Aca = value; }
    public int TypeCdInsert { get => _gameData.Acm; set => _gameData.Acm = value; }
    public string GetLocalVersionCode { get => _gameData.Aaa; set => _gameData.Aaa = value; }
    public int GetPorpNums { get => _gameData.Aab; set => _gameData.Aab = value; }
}
