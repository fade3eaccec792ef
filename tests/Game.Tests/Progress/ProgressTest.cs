using Engine.Platform;
using Framework;

namespace Game.Tests.Progress;

/// <summary>A clock that stands until it is told to move, in any time zone.</summary>
sealed class TestClock : TimeProvider
{
    public DateTimeOffset Utc = new(2026, 3, 2, 8, 0, 0, TimeSpan.Zero);
    public TimeSpan Offset = TimeSpan.FromHours(8);

    public override DateTimeOffset GetUtcNow() => Utc;
    public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.CreateCustomTimeZone("here", Offset, null, null);
    public void Pass(double seconds) => Utc += TimeSpan.FromSeconds(seconds);
}

/// <summary>A small game design, a clock and a folder of its own for the save.</summary>
public abstract class ProgressTest : GameTest
{
    private protected TestClock Clock { get; } = new();
    protected string Folder { get; } = Directory.CreateTempSubdirectory("progress-").FullName;
    protected static GameDataManager Data => Global.GameDataManager;

    protected ProgressTest()
    {
        Folders.User = Folder;
        SyncSystem.Source = Clock;
        Global.BoxManager = new BoxManager();
        Fill(Tables.globalConfig,
            Parameter(1001, 0),
            // a new player's car, soldier, gold, diamonds and protected matches
            Parameter(3001, 2), Parameter(3002, 1), Parameter(3047, 1500), Parameter(3048, 20), Parameter(3040, 3),
            // the highest levels, and cups for a soldier's
            Parameter(3006, 30), Parameter(3015, 30), Parameter(3009, 8),
            // dances: their seconds, their levels, their gold
            Parameter(3010, [60, 120, 0]), Parameter(3085, [2, 1]), Parameter(3088, 1),
            // boxes: places for them, what turns up while playing and while away, their gold
            Parameter(3017, 4), Parameter(3045, [[1, 60], [2, 120]]), Parameter(3046, [[1, 600], [2, 3000]]), Parameter(3087, 100),
            // keys in boxes
            Parameter(3003, [[3001, 1, 1, 0, 1], [3001, 0, 0, 0, 99], [3002, 0, 0, 0, 99]]), Parameter(3004, [1]), Parameter(3077, 0.01f),
            // the duck's draws a day, and seconds between them
            Parameter(1537, 3), Parameter(1538, 60f),
            // test drives: minutes after a match, seconds away
            Parameter(3075, 10), Parameter(3076, 120),
            // how hard opponents hit
            Parameter(3041, 0.05f), Parameter(3061, [0.5f, 0.1f]),
            // breaks a day, and seconds before the first; seconds for a diamond; the camera
            Parameter(3054, 8), Parameter(3093, 300), Parameter(3067, 60), Parameter(3050, [2, 1, 3]));

        FillRows(Tables.soldierConfig, 3, static id => new()
        {
            id = id, pieceId = 100 + id, pieceCount = 5, piecePrice = 50, expandRate = 1.18f, rewardGoldRate = 12, maxAnimations = 3,
        });
        FillRows(Tables.soldierLevelConfig, 3, static id => new() { id = id * 1000 + 1, playerSkills = [1, 2], petSkills = [3] });
        Fill(Tables.carConfig, Car(2, seats: 4), Car(1, seats: 6), Car(6, seats: 9, trials: 2), Car(3, seats: 6, key: 3001));
        Fill(Tables.carLevelConfig, [.. LevelsOf(1), .. LevelsOf(2), .. LevelsOf(3), .. LevelsOf(6)]);
        Fill(Tables.propConfig, [.. Enumerable.Range(1, 6).SelectMany(static id => (PropConfigItem[])
            [new() { id = 100 + id, propType = 1 }, new() { id = 200 + id, propType = 2 }])]); // pieces of soldiers and of cars
        FillRows(Tables.boxConfig, 3, static id => new()
        {
            id = id, level = id, time = 100 * id,
            carPieceCount = 2, carPieceMin = 1, carPieceMax = 4,
            playerPieceCount = 2, playerPieceMin = 1, playerPieceMax = 4,
            otherCount = 1, otherMin = 1, otherMax = 3,
            goldMin = 100, goldMax = 200,
            diamondMin = 0, diamondMax = 3,
        });
        FillRows(Tables.cupRankCofnig, 10, static id => new() { id = id, rankId = (id + 2) / 3, cupCount = 50 * (id - 1), enemyLevel = [id, id] });
        Fill(Tables.cupRewardConfig,
            CupReward(1, cups: 10, ERankRewardType.Gold, count: 1000),
            CupReward(2, cups: 20, ERankRewardType.Box, what: 3),
            CupReward(3, cups: 30, ERankRewardType.Player, what: 2),
            CupReward(4, cups: 40, ERankRewardType.Car, what: 1),
            CupReward(5, cups: 90, ERankRewardType.Diamond, count: 5),
            CupReward(8, cups: 150, ERankRewardType.RankIcon),
            CupReward(9, cups: 300, ERankRewardType.Player, what: 3));
        Fill(Tables.aiCarUnlockConfig,
            new() { id = 1, unLockCup = -1, unlockID = [2] },
            new() { id = 2, unLockCup = 30, unlockID = [1, 2] },
            new() { id = 3, unLockCup = 99_999, unlockID = [3] });
        FillRows(Tables.aiLevelConfig, 10, static number => new() { id = number - 1 });
        Fill(Tables.languageConfig, new LanguageConfigItem { id = 70004, text = "车手" });
    }

    static CarConfigItem Car(int id, int seats, int key = 0, int trials = 0) => new()
    {
        id = id,
        standPos = [.. new System.Numerics.Vector3[seats]],
        pieceId = 200 + id,
        pieceCount = 5,
        piecePrice = 60,
        expandRate = 1.18f,
        rewardGoldRate = 8,
        maxLvlRwardGold = [0, 0],
        maxLvlRwardDiamond = [5, 10],
        propId = key,
        unlockCount = trials,
    };

    static IEnumerable<CarLevelConfigItem> LevelsOf(int car) => Enumerable.Range(1, 30).Select(level =>
        new CarLevelConfigItem { id = car * 1000 + level, carSkills = [1, 2], carUpLvlTime = 30 * level });

    /// <summary>Starts the program: true for a new player.</summary>
    protected static bool Start()
    {
        Global.GameDataManager = new GameDataManager();
        Data.Initialize();
        Data.SetSaveState(true);
        return Data.Load();
    }

    /// <summary>The process ends without a word. What was on its way to the disk arrives.</summary>
    protected static void Crash() => StorageUtil.CloseMessageStream();

    /// <summary>Plays on, a step a second.</summary>
    protected void Play(int seconds)
    {
        for (int i = 0; i < seconds; i++)
        {
            Clock.Pass(1);
            Data.OnUpdate(1);
        }
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(Folder, true);
    }
}
