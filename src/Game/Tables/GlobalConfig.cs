using Engine;

namespace Game;

public sealed class GlobalConfig(string path = "data/configs/globalconfig.bytes") : Table<GlobalConfigItem>(path)
{
    static GlobalConfig()
    {
        Action useDefaults = new GlobalConfig().Handler;
        useDefaults(); // they hold when the file is missing
        Runtime.AtReset(useDefaults);
    }

    static readonly List<List<int>> intArrTemp = [];
    static readonly List<float> floatArrTemp = [];

    // Parameters that are read often, under their names.
    public static float SpeedLoadParam, CarBombRange, BarrierSpace, MergeDistance, MergePlayerScale, MergePlaneRadius, MergeMoveSpeed,
        MergeAnimSpeed, BubbleFloatHeight, BoxSpeedUpTime, DamageParamAdd, DamageParamAddMin, DamageParamAddMax, GachaCD,
        DefaultViewPoint, ViewPointMin, ViewPointMax, AIDefaultDamageParam, AIDefaultDamageParamAdd, NewerProtectDamageValue,
        NewerProtectHpPercent, DigGoldShare, DigDiamonds, DigLuck, DuelGoldParts = 1, DuelGoldAnims = 1, KeyChance, CoinGoldShare, CoinGoldAnims,
        CoinBirthChance, FreeTrialChance;
    public static int MergePlayerCount, MergeNoramlGroupCount, MergeTempGroupCount, DefaultCarId, DefaultPlayerId, PlayerMaxLevel,
        PlayerAutoIncreaseLevel, MergeBuyPiecesLevel, UnlockAnimDiamond, UnlockAnimShowAdCount, MergeGroupDiamond,
        MergeGroupShowAdCount, BoxCount, CarMaxLevel, MergePlayerCupBase, CarAutoIncreaseLevel, FixBuyPiecesLevel, FixCarReduceTime,
        FixCarAddSpeedTime, FixCarAddSpeedTimeHalf, RandomPeopleDSPCount, RandomPeopleTotalCount, DailyGachaTotal, PlayerShowTipsLevel,
        CarShowTipsLevel, NewerProtectTime, DefaultGold, DefaultDiamond, AdSpeedUseDiamond, GachaLimit, UnlockGestureBaseValue,
        UnlockGestureExtraValue, DailyAdsLimit, HighLevelAILimit, NewerProtectMatchNum, DiamondTimeCost, KillBuffMatchNum,
        CarTrialIdleTime, CarTrialOfflineTime, BoxRewardTipTimes, MergeAllPiecesLimit, MatchGold, BoxGold, UnlockAnimGold, BattlesBeforeOffers,
        OfflineGoldFactor, BattlesBeforeBoxes, NewPlayerPeace, PeaceAfterLongAway, UnlockAnimReward, OfferedCups;
    public static List<List<int>> DigOutputValues = [], DigBox = [], OnlineBox = [], OfflineBox = [], BoxKeys = [];
    public static List<float> DigIdleDelay = [], DiggingDelay = [], BoxKeyChances = [], UnlockAnimTimes = [], UnlockAnimLevels = [], CoinGoldBuff = [],
        CoinSpeedBuff = [],
        LoginPrizes = [];
    public static BattleCommonData.ValueRange FruitBounds, WaterBounds, ShellBounds, BladeBounds, EggBounds, FireBounds, SlowingBounds;

    /// <summary>Duck lottery: (box id, weight) pairs. Read anew each time.</summary>
    public static List<List<int>> GachaBoxes => Global.ConfigManager.globalConfig.GetIntArr(1539);

    public int GetIntValue(int id, int defaultValue) => GetItem(id)?.intData ?? defaultValue;
    public float GetFloatValue(int id, float defaultValue) => GetItem(id)?.floatData ?? defaultValue;

    /// <summary>The row's own list, or an empty one that all missing rows share: never change it.</summary>
    public List<List<int>> GetIntArr(int id) => GetItem(id)?.intArrData ?? intArrTemp;

    /// <summary>The row's own list, or an empty one that all missing rows share: never change it.</summary>
    public List<float> GetFloatArr(int id) => GetItem(id)?.floatArr ?? floatArrTemp;

    public override void Handler()
    {
        if (GetItem(1001) == null && dataLst.Count > 0) Log.Error("GlobalConfig 1001 is missing");
        SpeedLoadParam = GetFloatValue(1001, 0); // fraction of a car's top speed lost per seated soldier
        CarBombRange = GetFloatValue(1002, 0); // SQUARED distance at which an exploding car is felt
        BarrierSpace = GetFloatValue(1003, 0); // battle map set-up: barrier spacing
        MergeDistance = GetFloatValue(1004, 0); // merge scene: distance between soldier places
        MergePlayerScale = GetFloatValue(1005, 0); // merge scene: scale of the shown soldiers
        MergePlayerCount = GetIntValue(1006, 0); // merge scene: soldier places
        MergePlaneRadius = GetFloatValue(1007, 0); // merge scene: radius of the ground the places lie on
        MergeNoramlGroupCount = GetIntValue(1008, 0); // merge scene: count of normal groups
        MergeTempGroupCount = GetIntValue(1009, 0); // merge scene: count of temporary groups
        MergeMoveSpeed = GetFloatValue(1010, 0); // merge scene: soldier move speed
        MergeAnimSpeed = GetFloatValue(1011, 0); // merge scene: soldier animation speed
        BubbleFloatHeight = GetFloatValue(1012, 0); // height to which a floating car rises
        FruitBounds = Range(2002, 2001); // what a hit of each kind takes from a car: hardest and mildest, both negative
        WaterBounds = Range(2004, 2003);
        ShellBounds = Range(2006, 2005);
        BladeBounds = Range(2008, 2007);
        EggBounds = Range(2014, 2013);
        FireBounds = Range(2010, 2009); // what burning takes from a car
        SlowingBounds = Range(2012, 2011); // share of its speed that a car loses
        DefaultCarId = GetIntValue(3001, 0); // car of a new save
        DefaultPlayerId = GetIntValue(3002, 0); // soldier of a new save
        PlayerMaxLevel = GetIntValue(3006, 0); // highest soldier level
        PlayerAutoIncreaseLevel = GetIntValue(3007, 0); // soldier level-up window: level of the extra attribute gains
        MergeBuyPiecesLevel = GetIntValue(3008, 0); // merge window: soldier level of the piece purchase
        UnlockAnimDiamond = GetIntValue(3011, 0); // diamond price of unlocking a soldier animation slot
        UnlockAnimShowAdCount = GetIntValue(3012, 0); // animation-slot unlock: ad count
        MergeGroupDiamond = GetIntValue(3013, 0); // diamond price of a merge group
        MergeGroupShowAdCount = GetIntValue(3014, 0); // the merge group is offered for an ad while its ad count is below this
        BoxCount = GetIntValue(3017, 0); // number of box slots
        CarMaxLevel = GetIntValue(3015, 0); // highest car level
        BoxSpeedUpTime = GetFloatValue(3018, 0); // seconds that one box speed-up removes
        MergePlayerCupBase = GetIntValue(3009, 0); // cup base of soldier level-ups
        DigOutputValues = GetIntArr(3019); // box cave: digging output groups
        DigIdleDelay = GetFloatArr(3020); // box cave: idle delays of the diggers
        DigBox = GetIntArr(3021); // box cave: (box id, weight) pairs of the box to dig
        CarAutoIncreaseLevel = GetIntValue(3022, 0); // car level-up window: level of the extra attribute gains
        FixBuyPiecesLevel = GetIntValue(3016, 0); // workshop window: car level of the piece purchase
        FixCarReduceTime = GetIntValue(3033, 0); // workshop: time removed by calling workers for an ad
        FixCarAddSpeedTime = GetIntValue(3034, 0); // workshop: duration of the speed-up
        FixCarAddSpeedTimeHalf = FixCarAddSpeedTime / 2;
        RandomPeopleDSPCount = GetIntValue(3035, 0); // soldiers of the damage kind in a random crew
        RandomPeopleTotalCount = GetIntValue(3036, 0); // soldiers in a random crew
        DailyGachaTotal = GetIntValue(1537, 0); // daily draws of the duck lottery (same key as GachaLimit)
        PlayerShowTipsLevel = GetIntValue(3037, 0); // detail windows: level of the tips
        CarShowTipsLevel = GetIntValue(3038, 0);
        DiggingDelay = GetFloatArr(3039); // box cave: delays between digging strokes
        NewerProtectTime = GetIntValue(3040, 0); // protected matches of a new save
        DamageParamAdd = GetFloatValue(3041, 0); // AI level calculation
        DamageParamAddMin = GetFloatValue(3043, 0);
        DamageParamAddMax = GetFloatValue(3044, 0);
        OnlineBox = GetIntArr(3045); // boxes handed out while playing, by index
        OfflineBox = GetIntArr(3046);
        DefaultGold = GetIntValue(3047, 0); // gold of a new save
        DefaultDiamond = GetIntValue(3048, 0); // diamonds of a new save
        AdSpeedUseDiamond = GetIntValue(3049, 0);
        GachaLimit = GetIntValue(1537, 0); // daily draws of the duck lottery
        GachaCD = GetFloatValue(1538, 0); // seconds between duck-lottery draws
        DefaultViewPoint = Element(3050, 0); // battle camera view point of a new save
        ViewPointMin = Element(3050, 1); // smallest battle camera view point
        ViewPointMax = Element(3050, 2); // largest battle camera view point
        UnlockGestureBaseValue = GetIntValue(3052, 0);
        UnlockGestureExtraValue = GetIntValue(3053, 0);
        DailyAdsLimit = GetIntValue(3054, 0); // rewarded ads per day
        HighLevelAILimit = GetIntValue(3055, 0);
        AIDefaultDamageParam = Element(3061, 0); // AI damage factor of a new save and of level-ups
        AIDefaultDamageParamAdd = Element(3061, 1); // AI level calculation
        NewerProtectMatchNum = GetIntValue(3064, 0); // seconds of battle up to which the protection holds
        NewerProtectDamageValue = GetFloatValue(3065, 0); // battle tutorial: newbie protection damage value
        NewerProtectHpPercent = GetFloatValue(3066, 0); // battle tutorial: newbie protection health share
        DiamondTimeCost = GetIntValue(3067, 0); // time unit of the diamond price for skipping a wait
        KillBuffMatchNum = GetIntValue(3073, 0); // kill buff of the battle: match count
        CarTrialIdleTime = GetIntValue(3075, 0); // minutes after the last battle before the car trial is offered
        CarTrialOfflineTime = GetIntValue(3076, 0); // offline-time check of the car trial
        BoxKeys = GetIntArr(3003); // boxes: each key's prop id, most ever gained, weight, least cups, least box level
        BoxKeyChances = GetFloatArr(3004); // boxes: factor of the key chance by number of cars owned
        KeyChance = GetFloatValue(3077, 0); // boxes: chance of a key for each draw since the last one
        BoxGold = GetIntValue(3087, 0); // boxes: gold for each box id and rank group
        BoxRewardTipTimes = GetIntValue(3056, 0); // times that the hint over the box rewards shows
        FreeTrialChance = GetFloatValue(3090, 0); // chance of a free car trial after a duck-lottery draw without a key
        DigGoldShare = GetFloatValue(3068, 0); // box cave: gold of a helper's stroke, in pieces of his soldier
        DigDiamonds = GetFloatValue(3069, 0); // box cave: diamonds of a lucky stroke
        DigLuck = GetFloatValue(3070, 0); // box cave: strokes without luck for each lucky one
        DuelGoldParts = GetFloatValue(3071, 1); // merge scene: a won duel pays a piece's price divided by this
        DuelGoldAnims = GetFloatValue(3072, 1); // merge scene: unlocked animations that double it
        MergeAllPiecesLimit = GetIntValue(3084, 0); // merge window: all pieces are offered for an ad while the gold is below so many pieces' price
        CoinGoldShare = GetFloatValue(3079, 0); // idle coin: gold of a jump, in mean pieces
        CoinGoldAnims = GetFloatValue(3080, 0); // idle coin: unlocked animations that double it
        CoinBirthChance = GetFloatValue(3081, 0); // idle coin: chance that a jump brings a new soldier
        CoinGoldBuff = GetFloatArr(3082); // idle coin: factor and seconds of the gold boost
        CoinSpeedBuff = GetFloatArr(3083); // idle coin: speed and seconds of the speed boost
        UnlockAnimTimes = GetFloatArr(3010); // seconds until each soldier animation is unlocked
        UnlockAnimLevels = GetFloatArr(3085); // soldier levels between two animations, and that of the first
        UnlockAnimGold = GetIntValue(3088, 0); // gold of an unlocked animation, in mean pieces
        UnlockAnimReward = GetIntValue(3096, 0); // diamonds of an unlocked animation
        MatchGold = GetIntValue(3086, 0); // gold of a match for each rank group
        BattlesBeforeOffers = GetIntValue(3089, 0); // matches before the result offers more for an ad
        BattlesBeforeBoxes = GetIntValue(3092, 0); // matches before boxes are won
        OfferedCups = GetIntValue(3098, 0); // cups that the result offers for an ad
        OfflineGoldFactor = GetIntValue(3091, 0); // gold for each hour away, in mean pieces
        LoginPrizes = GetFloatArr(3099); // keys of the login calendar from the second day on
        NewPlayerPeace = GetIntValue(3093, 0); // seconds without interstitials for a new player
        PeaceAfterLongAway = GetIntValue(3094, 0); // seconds without interstitials after a long time away
    }

    BattleCommonData.ValueRange Range(int least, int most) => new(GetFloatValue(least, 0), GetFloatValue(most, float.MaxValue));

    float Element(int id, int index)
    {
        var values = GetFloatArr(id);
        if (index < values.Count) return values[index];
        if (dataLst.Count > 0) Log.Error($"GlobalConfig {id}: floatArr has no element {index}");
        return 0;
    }
}

public sealed class GlobalConfigItem : ConfigItem
{
    // id: parameter key
    public string text = ""; // description for editors; not read
    public int intData; // integer value
    public float floatData; // float value
    public List<List<int>> intArrData = []; // integer lists (pairs, triples…)
    public List<float> floatArr = []; // float list

    protected override void Columns(IColumns c)
    {
        c.Add(ref text); c.Add(ref intData); c.Add(ref floatData); c.Add(ref intArrData); c.Add(ref floatArr);
    }
}
