/*
 * Answers questions about the player by reading and writing gameData; of the state declared here,
 * only the four ad times and TypeInsert live in memory alone. The Record methods note when an ad
 * opens and closes, and IsOkInterval later turns those times into a yes or no. Gametime, on the
 * scale of Now, starts a new player's time without interstitials: IsOkInterval tests it and
 * ResetSlashCD can move it forward. Some setters ask for a save themselves while others only
 * change gameData, so look before relying on a change being kept.
 */
using Engine;
using Google.Protobuf.Collections;

namespace Game;

/// <summary>The steps of the home tutorial.</summary>
public enum EGuideType
{
    /// <summary>
    /// The numbers of these members are the keys of GuideSteps in the save, with FirstFight as 1. A
    /// new step belongs at the end: put in between, it would shift the later ones onto the saved
    /// state of their neighbours.
    /// </summary>
    None, FirstFight, SecondFight, ClickBox, ThirdFight, StartUp, ChooseCar, EditNickname, ClickLevelRoad, FirstCallPlayers,
    ClickOpenBoxCloseBtn, ClickBoxCaveCloseBtn, SelectTaxi, FirstSpeedUpPlayer1, FirstSpeedUpPlayer2, FirstBuyPlayer1Piece, FirstBuyCar1Piece,
}

/// <summary>Why an interstitial was asked for.</summary>
public enum EInsertAdType { NORMAL, BATTLE, FORCE }

// Tutorial steps, when ads may show, test groups, the player's name and once-only flags of the windows.
partial class GameDataManager
{
    /// <summary>Seconds that an ad takes, for one whose end was never told.</summary>
    const float RewardedLength = 30, InterstitialLength = 5;

    // Seconds since start-up.
    float showRvAdTime, showInterAdTime, interCloseTime, rvCloseTime;

    // ---- tutorials

    public bool GetGuideStatus(EGuideType step)
    {
        if (gameData.GuideSteps.TryGetValue((int)step, out bool done)) return done;
        // An unknown step is entered as not done, so asking also writes to gameData, though no
        // save is requested for it.
        gameData.GuideSteps[(int)step] = false;
        return false;
    }

    /// <summary>A step once done stays done.</summary>
    public void SetGuideStatus(EGuideType step, bool status)
    {
        // Leaves early when the step is already done, or when it is known and the new status is
        // false too. Thus true after false is written, and false after true is not.
        if (gameData.GuideSteps.TryGetValue((int)step, out bool done) && (done || !status)) return;
        gameData.GuideSteps[(int)step] = status;
        // Goes up once for each write that passes the check above; analytics sends it as
        // fte_level.
        gameData.GuideProgress++;
        SaveSoon();
    }

    /// <summary>
    /// This is the save's own list, so changing it changes gameData.
    /// </summary>
    public RepeatedField<int> FinishedGuide => gameData.BattleGuideActions;
    public void AddBattleGuideAction(EBattleGuideType action)
    {
        // Each action is kept once, however often it is reported.
        if (!gameData.BattleGuideActions.Contains((int)action)) gameData.BattleGuideActions.Add((int)action);
    }

    // ---- ads

    public void OnWatchAdsEnd(string adSource, SDK.AdsType adType, SDK.AdsPosType adPos, SDK.AdsPlayResult adResult)
    {
        gameData.BreaksTotal++;
        // ReachWatchAdsLimit compares this count with the daily limit.
        gameData.BreaksToday++;
        SaveGameData();
    }

    public bool ReachWatchAdsLimit => gameData.BreaksToday >= GlobalConfig.DailyAdsLimit;
    public int DailyWatchAdsTimes { get => gameData.BreaksToday; set => gameData.BreaksToday = value; }
    public int WatchAdTotal { get => gameData.BreaksTotal; set => gameData.BreaksTotal = value; }
    /// <summary>
    /// Not part of the save: it is NORMAL again in each new manager.
    /// </summary>
    public EInsertAdType TypeInsert { get; set; }
    /// <summary>The save has 32 bits for a moment, as for the others below: without a sign they last beyond 2038.</summary>
    public long Gametime { get => (uint)gameData.FirstTimeAtHome; set => gameData.FirstTimeAtHome = (int)value; }

    public void RecordShowInterTime() => showInterAdTime = Clock.UnscaledTime;
    public void RecordInterCloseTime() => interCloseTime = Clock.UnscaledTime;
    public void RecordShowRvTime() => showRvAdTime = Clock.UnscaledTime;
    public void RecordRvCloseTime() => rvCloseTime = Clock.UnscaledTime;

    /// <summary>Whether an interstitial may show now: not soon after another ad, and never to a new player.</summary>
    public bool IsOkInterval(bool isFromBattle)
    {
        var remote = Global.RemoteCfgManager.RemoteConfig;
        float fromBattle = remote.interCdFromBattle, fromOther = remote.interCdFromOther, afterReward = remote.interCDAfterRv, now = Clock.UnscaledTime;
        // Each ad gives two ends: one from its closing and one from its opening plus an assumed
        // length, which still holds when the closing was not recorded. The times start at zero, so
        // with afterReward at 60 and no ad yet, showRv is 0 + 30 + 60 = 90 seconds.
        float closeRv = rvCloseTime + afterReward, showRv = showRvAdTime + RewardedLength + afterReward;
        float closeInter = interCloseTime + fromOther, showInter = showInterAdTime + InterstitialLength + fromOther;
        float closeBattle = interCloseTime + fromBattle, showBattle = showInterAdTime + InterstitialLength + fromBattle;
        // The latest end decides. Say an interstitial opened at 95 and closed at 100, with
        // fromBattle 30, fromOther 60 and no later limit from rewarded ads: after a battle the
        // wait ends at 130, elsewhere at 160. At 140 only the call from a battle passes.
        float end = MathF.Max(MathF.Max(closeRv, showRv), MathF.Max(closeBattle, showBattle));
        if (!isFromBattle) end = MathF.Max(end, MathF.Max(closeInter, showInter));
        bool isOver = now > end;
        Framework.CLogger.Log(Framework.ELoggerLevel.Log,
            "[AdTools] CheckInterShowTime {0} time {1} closeRv {2} showRv {3} closeInter {4} showInter {5} closeBattleInter {6} showBattleInter {7}",
            isOver, now, closeRv, showRv, closeInter, showInter, closeBattle, showBattle);
        // This test runs on Now and the saved Gametime, not on the seconds since start-up used
        // above, so a restart does not begin it again.
        bool isNew = Now < Gametime + GlobalConfig.NewPlayerPeace;
        Log.Info($"[AdTools] isNew {isNew}Global.ServerTime-> {Now}Gametime-> {Gametime} count {GlobalConfig.NewPlayerPeace}");
        return isOver && !isNew;
    }

    /// <summary>A new player who comes back shortly before his time without interstitials ends gets some seconds more.</summary>
    public void ResetSlashCD(int cd, bool isreward)
    {
        // The Gametime whose peace would end at this very moment. With Now 10000 and a peace of
        // 600 it is 9400.
        long end = Now - GlobalConfig.NewPlayerPeace;
        // Nothing changes when the peace is over or has at least cd seconds left. With cd 60, a
        // Gametime of 9430 has 30 seconds left and becomes 9460, which ends the peace at 10060,
        // just cd seconds from now.
        if (Gametime <= end || Gametime >= end + cd) return;
        Log.Info("重置前CD" + Gametime);
        Gametime = end + cd;
        Log.Info("重置后的CD" + Gametime);
    }

    // ---- test groups and name

    public EABTest BoxABTest { get => (EABTest)gameData.BoxTestGroup; set => gameData.BoxTestGroup = (int)value; }
    /// <summary>
    /// The cast does not check the stored number, so code that switches on a group needs a default
    /// case.
    /// </summary>
    public EABTest AIABTest { get => (EABTest)gameData.OpponentTestGroup; set => gameData.OpponentTestGroup = (int)value; }
    public EABTest InsertABTest { get => (EABTest)gameData.InterstitialTestGroup; set => gameData.InterstitialTestGroup = (int)value; }
    public EABTest BoxOutputABTest { get => (EABTest)gameData.BoxOutputTestGroup; set => gameData.BoxOutputTestGroup = (int)value; }
    public string userName => gameData.UserName;
    /// <summary>
    /// Read anew at each use, so HasGivenName tests against the text that LanguageConfig gives
    /// then. If that were "Guest", "Guest123" would count as given, but "Guest" and "GuestAnn"
    /// would not, as a whole number must follow.
    /// </summary>
    static string GivenName => LanguageConfig.GetValue(70004);
    /// <summary>He has not chosen one himself.</summary>
    public bool HasGivenName => userName.StartsWith(GivenName) && int.TryParse(userName.AsSpan(GivenName.Length), out _);

    public void SetUserName(string name)
    {
        gameData.UserName = name;
        SaveSoon();
    }

    // ---- once-only flags and counters of the windows

    public bool Guid_firsthangupbuff { get => gameData.HasHadSpeedBuff; set => gameData.HasHadSpeedBuff = value; }
    public bool FirsttoMergeui { get => gameData.HasSelectedOtherSoldier; set => gameData.HasSelectedOtherSoldier = value; }
    public bool TipBuyCar { get => gameData.IsCarPieceHintDone; set => gameData.IsCarPieceHintDone = value; }
    public bool TipBuyPlayer { get => gameData.IsSoldierPieceHintDone; set => gameData.IsSoldierPieceHintDone = value; }
    public bool RateInAppStore { get => gameData.IsRatingAsked; set => gameData.IsRatingAsked = value; }
    public bool FirstWatchAD { get => gameData.IsFirstBreakReported; set => gameData.IsFirstBreakReported = value; }
    public int Hanguptimes { get => gameData.BirdBoxesDropped; set => gameData.BirdBoxesDropped = value; }
    public int Birdtimes { get => gameData.BirdBoxesSeen; set => gameData.BirdBoxesSeen = value; }
    public int HangupBoxTimes { get => gameData.IdleBoxesTaken; set => gameData.IdleBoxesTaken = value; }
    /// <summary>
    /// A moment of 3000000000 is stored as -1294967296 and read back unchanged through uint. Unlike
    /// the plain setters above, this one and the next also ask for a save.
    /// </summary>
    public long AddGoldtime { get => (uint)gameData.GoldBuffEnd; set { gameData.GoldBuffEnd = (int)value; SaveSoon(); } }
    public long AddSpeedtime { get => (uint)gameData.SpeedBuffEnd; set { gameData.SpeedBuffEnd = (int)value; SaveSoon(); } }
    public int TypeCdInsert { get => gameData.InterstitialPause; set => gameData.InterstitialPause = value; }
    public string GetLocalVersionCode { get => gameData.VersionCode; set => gameData.VersionCode = value; }
    public int GetPorpNums { get => gameData.PropNumbers; set => gameData.PropNumbers = value; }
}
