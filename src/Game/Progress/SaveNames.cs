/*
 * Passes each named property straight to a field of the protobuf message, with no state of its
 * own. An assignment changes the message in memory only; it reaches the disk when GameDataManager
 * hands the message to StorageUtil. Maps and lists have no setter here and are changed in place.
 * Fields that hold another message can be null after loading, and GameDataManager.Repair fills
 * Props, BoxLuck and PendingBox before the game uses them.
 */
using Google.Protobuf.Collections;

namespace Game;

// The save file knows its fields by letters, and keeps them for ever. Here they get their names; nothing else uses the letters.
partial class GameData
{
    public MapField<int, PlayerInfo> Soldiers => C;
    public int gold { get => D; set => D = value; }
    public PackageInfo Props { get => E; set => E = value; }
    public MapField<int, CarInfo> Cars => F;
    public int cup { get => G; set => G = value; }
    public BoxData BoxLuck { get => H; set => H = value; }
    public int diamond { get => I; set => I = value; }
    public int AnimationOffersShown { get => J; set => J = value; }
    public int MergeGroupOffersShown { get => K; set => K = value; }
    public bool PaidAnimationWithDiamonds { get => L; set => L = value; }
    public bool PaidMergeGroupWithDiamonds { get => M; set => M = value; }
    /// <summary>
    /// Repair picks another owned soldier when this one is not owned or has no row in the soldier
    /// table.
    /// </summary>
    public int SelectedSoldier { get => N; set => N = value; }
    /// <summary>
    /// Repair falls back to the default car if that is usable, otherwise to the first owned car
    /// that still has a table row.
    /// </summary>
    public int SelectedCar { get => O; set => O = value; }
    public RepeatedField<BoxInfo> Boxes => P;
    /// <summary>
    /// Server time in seconds, moved on by every CheckTime. The time away is measured from it, and
    /// zero means there is no earlier moment, so no time away is noted for gold.
    /// </summary>
    public long LastMoment { get => Q; set => Q = value; }
    /// <summary>
    /// An offline box takes this place only if its level is higher than that of the box already
    /// waiting.
    /// </summary>
    public BoxInfo PendingBox { get => R; set => R = value; }
    public int SelectedMode { get => T; set => T = value; }
    public int Matches { get => U; set => U = value; }
    public int MatchesWon { get => V; set => V = value; }
    public int MatchesLost { get => W; set => W = value; }
    public int MatchesDrawn { get => X; set => X = value; }
    public int MatchesSinceLoss { get => Y; set => Y = value; }
    public string UserName { get => Z; set => Z = value; }
    public MapField<int, RewardInfo> CupRoad => Ri;
    public int LossesInARow { get => Aa; set => Aa = value; }
    public float DamageAdjustment { get => Cc; set => Cc = value; }
    /// <summary>
    /// Starts at GlobalConfig.NewerProtectTime for a new player.
    /// </summary>
    public int NewcomerMatchesLeft { get => Dd; set => Dd = value; }
    public MapField<int, bool> GuideSteps => Ee;
    public float ViewDistance { get => Ff; set => Ff = value; }
    public RepeatedField<int> BattleGuideActions => Hh;
    public float SecondsInMatches { get => Ii; set => Ii = value; }
    public RepeatedField<int> OpponentCars => Jj;
    public int NextOpponentCarRow { get => Ll; set => Ll = value; }
    /// <summary>
    /// Chosen apart from SelectedCar, though both start as the default car and get the same
    /// fallback in Repair.
    /// </summary>
    public int WorkshopCar { get => Mm; set => Mm = value; }
    /// <summary>
    /// One of the counters that CheckDateChange sets to zero at local midnight; a new counter of
    /// the day must be added to that list too.
    /// </summary>
    public int DuckPlaysToday { get => Nn; set => Nn = value; }
    public long LastDuckPlay { get => Oo; set => Oo = value; }
    public int BreaksToday { get => Pp; set => Pp = value; }
    /// <summary>
    /// Server seconds, not local ones: CheckDateChange adds the present local offset before
    /// dividing by 86,400. With an offset of 3,600, a reference of 80,000 falls on day 0 and a
    /// present time of 83,000 on day 1, so the counters start again.
    /// </summary>
    public long DayReference { get => Qq; set => Qq = value; }
    public int BreaksTotal { get => Rr; set => Rr = value; }
    public int BoxTipsShown { get => Ss; set => Ss = value; }
    public int MatchesToday { get => Ab; set => Ab = value; }
    public int SoldierPieceBuys { get => Ad; set => Ad = value; }
    public int SoldierPieceBuysToday { get => Ae; set => Ae = value; }
    public int SoldiersWonToday { get => Af; set => Af = value; }
    public int SoldierLevelUps { get => Ag; set => Ag = value; }
    public int SoldierLevelUpsToday { get => Ah; set => Ah = value; }
    public int AnimationsWonToday { get => Ai; set => Ai = value; }
    public int CarPieceBuys { get => Aj; set => Aj = value; }
    public int CarPieceBuysToday { get => Ak; set => Ak = value; }
    public int CarLevelUps { get => Al; set => Al = value; }
    public int CarLevelUpsToday { get => Am; set => Am = value; }
    public int GuideProgress { get => An; set => An = value; }
    public bool IsRatingAsked { get => Uu; set => Uu = value; }
    /// <summary>
    /// Held between GlobalConfig.AIDefaultDamageParam and 1 at each load.
    /// </summary>
    public float SoldierDamageFactor { get => Vv; set => Vv = value; }
    public int BoxTestGroup { get => Ww; set => Ww = value; }
    public int OpponentTestGroup { get => Xx; set => Xx = value; }
    public int historyHighestCup { get => Yy; set => Yy = value; }
    public int BoxOutputTestGroup { get => Zz; set => Zz = value; }
    public string VersionCode { get => Aaa; set => Aaa = value; }
    public int PropNumbers { get => Aab; set => Aab = value; }
    public MapField<int, int> TrialsByCar => Aba;
    public int TrialRounds { get => Abb; set => Abb = value; }
    /// <summary>
    /// Above zero while a car is on trial; a long enough time away then sets
    /// offlineTriggerCarTrial.
    /// </summary>
    public int TrialCar { get => Abc; set => Abc = value; }
    public int TrialCounter1 { get => Abd; set => Abd = value; }
    public int TrialCounter2 { get => Abe; set => Abe = value; }
    public int TrialCounter3 { get => Abf; set => Abf = value; }
    public int TrialCounter4 { get => Abg; set => Abg = value; }
    public bool HasTakenTrial { get => Abh; set => Abh = value; }
    public int BirdBoxesDropped { get => Abi; set => Abi = value; }
    public int BirdBoxesSeen { get => Abj; set => Abj = value; }
    public int IdleBoxesTaken { get => Abk; set => Abk = value; }
    public bool IsFirstBreakReported { get => Abm; set => Abm = value; }
    public int DiamondsSpentToday { get => Abn; set => Abn = value; }
    public int DiamondsGainedToday { get => Abo; set => Abo = value; }
    public int GoldSpentToday { get => Abp; set => Abp = value; }
    public int GoldGainedToday { get => Abq; set => Abq = value; }
    public int TrialProgress { get => Abr; set => Abr = value; }
    public int Level5BoxesOpened { get => Abx; set => Abx = value; }
    public int EasyMatchesLeft { get => Abz; set => Abz = value; }
    public int SpeedBuffEnd { get => Aca; set => Aca = value; }
    public int GoldBuffEnd { get => Acb; set => Acb = value; }
    public bool HasHadSpeedBuff { get => Acc; set => Acc = value; }
    public bool HasSelectedOtherSoldier { get => Acd; set => Acd = value; }
    public bool IsCarPieceHintDone { get => Ace; set => Ace = value; }
    public bool IsSoldierPieceHintDone { get => Acf; set => Acf = value; }
    public bool HasHadDuckTrial { get => Acg; set => Acg = value; }
    public int FirstTimeAtHome { get => Ach; set => Ach = value; }
    public int Level4BoxesOpened { get => Aci; set => Aci = value; }
    public int InterstitialTestGroup { get => Ack; set => Ack = value; }
    public int InterstitialPause { get => Acm; set => Acm = value; }
    public int MergeSpeedUps { get => Acn; set => Acn = value; }
    public int LoginDays { get => Lgn; set => Lgn = value; }
    public int LoginPrizesTaken { get => Lgp; set => Lgp = value; }
    public int LastLoginDay { get => Lgd; set => Lgd = value; }
    /// <summary>
    /// Seconds, and the longest absence wins instead of the sum: with 600 waiting, 200 more away
    /// leaves 600, while 900 away makes it 900.
    /// </summary>
    public int UnpaidTimeAway { get => Oft; set => Oft = value; }
    /// <summary>
    /// The index of the next entry of Migrations to run. Version 2 with five entries runs 2, 3 and
    /// 4; a new player starts at the full length and runs none. Entries must therefore keep their
    /// places, and new ones go at the end.
    /// </summary>
    public int SaveVersion { get => Ver; set => Ver = value; }
}

partial class CarInfo
{
    /// <summary>
    /// Stored plain, unlike a soldier's level.
    /// </summary>
    public int level { get => B; set => B = value; }
    public RepeatedField<int> ShowLevels => E;
    public RepeatedField<int> FightLevels => D;
    public RepeatedField<int> PetLevels => F;
    public MapField<int, int> SkillLevels => G;
    public MapField<int, int> PetSkillLevels => H;
    public int remainNeedPieces { get => I; set => I = value; }
    public float remainTime { get => J; set => J = value; }
    public bool isFixing { get => K; set => K = value; }
    public bool isAddSpeed { get => L; set => L = value; }
    public bool fixFinish { get => M; set => M = value; }
    public float FixDuration { get => N; set => N = value; }
    public int remainSkillPoint { get => O; set => O = value; }
    /// <summary>
    /// Zero means not set yet: Repair turns it into 1 and gives DamageValue its default along with
    /// it.
    /// </summary>
    public int AILevel { get => P; set => P = value; }
    public float DamageValue { get => Q; set => Q = value; }
    public float OpponentLevel { get => Z; set => Z = value; }
    public int EasyMatchesLeft { get => Ab; set => Ab = value; }
}

partial class PlayerInfo
{
    public int remainNeedPieces { get => B; set => B = value; }
    /// <summary>
    /// Read it through level and raise it through IncreaseLevel; a plain number written here would
    /// be decoded into another level.
    /// </summary>
    public int MaskedLevel { get => C; set => C = value; }
    /// <summary>
    /// Repair passes this list, ShowLevels and PetLevels to their Ensure methods at each load, with
    /// the attribute counts declared in PlayerInfo.
    /// </summary>
    public RepeatedField<int> FightLevels => D;
    public RepeatedField<int> ShowLevels => E;
    public RepeatedField<int> PetLevels => F;
    public MapField<int, int> SkillLevels => G;
    public MapField<int, int> PetSkillLevels => H;
    /// <summary>
    /// Seconds, above zero only while an unlock runs.
    /// </summary>
    public float unlockAnimRemainTime { get => J; set => J = value; }
    /// <summary>
    /// Counts from zero into GlobalConfig.UnlockAnimTimes and moves on when an animation is
    /// collected, not when its time ends.
    /// </summary>
    public int unlockAnimIndex { get => K; set => K = value; }
    /// <summary>
    /// The share of the unlock done in a second: a duration of 20 gives 0.05, and no duration gives
    /// 1.
    /// </summary>
    public float unlockAnimRate { get => L; set => L = value; }
    public bool isUnlockFinish { get => M; set => M = value; }
    public bool isMerging { get => N; set => N = value; }
    public bool isAddSpeed { get => O; set => O = value; }
    public int remainSkillPoint { get => P; set => P = value; }
    public int InScenetimes { get => Z; set => Z = value; }
}

partial class PackageInfo
{
    /// <summary>
    /// Box draws weigh pieces and limit keys by this tally, so lowering it would change the odds
    /// and let keys come again.
    /// </summary>
    public MapField<int, int> TotalCounts => B;
    /// <summary>
    /// A prop that is used up keeps its entry with zero.
    /// </summary>
    public MapField<int, int> Counts => C;
}

partial class BoxInfo
{
    public int BoxId { get => A; set => A = value; }
    /// <summary>
    /// Seconds, and may go below zero. Time away is spent on one box after another: 150 seconds on
    /// boxes of 100 and 200 leave -50 and 150.
    /// </summary>
    public float Countdown { get => B; set => B = value; }
    public int SourceNumber { get => C; set => C = value; }
}

partial class BoxData
{
    public int KeyLuck { get => K; set => K = value; }
}

partial class RewardInfo
{
    public int id { get => A; set => A = value; }
    public bool isReceive { get => B; set => B = value; }
}
