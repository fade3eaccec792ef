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
            new() { id = 1001 }, new() { id = 1537, intData = 3 }, new() { id = 1538, floatData = 60 }, new() { id = 3001, intData = 2 }, new() { id = 3002, intData = 1 },
            new() { id = 3003, intArrData = [[3001, 1, 1, 0, 1], [3001, 0, 0, 0, 99], [3002, 0, 0, 0, 99]] }, new() { id = 3004, floatArr = [1] },
            new() { id = 3006, intData = 30 }, new() { id = 3009, intData = 8 }, new() { id = 3010, floatArr = [60, 120, 0] }, new() { id = 3015, intData = 30 }, new() { id = 3017, intData = 4 },
            new() { id = 3040, intData = 3 }, new() { id = 3041, floatData = 0.05f }, new() { id = 3045, intArrData = [[1, 60], [2, 120]] }, new() { id = 3046, intArrData = [[1, 600], [2, 3000]] },
            new() { id = 3047, intData = 1500 }, new() { id = 3048, intData = 20 }, new() { id = 3050, floatArr = [2, 1, 3] }, new() { id = 3054, intData = 8 }, new() { id = 3061, floatArr = [0.5f, 0.1f] },
            new() { id = 3067, intData = 60 }, new() { id = 3075, intData = 10 }, new() { id = 3076, intData = 120 }, new() { id = 3077, floatData = 0.01f }, new() { id = 3085, floatArr = [2, 1] },
            new() { id = 3087, intData = 100 }, new() { id = 3088, intData = 1 }, new() { id = 3093, intData = 300 });
        Fill(Tables.soldierConfig, [.. Enumerable.Range(1, 3).Select(id => new SoldierConfigItem { id = id, pieceId = 100 + id, pieceCount = 5, piecePrice = 50, expandRate = 1.18f, rewardGoldRate = 12, maxAnimations = 3 })]);
        Fill(Tables.soldierLevelConfig, [.. Enumerable.Range(1, 3).Select(id => new SoldierLevelConfigItem { id = id * 1000 + 1, playerSkills = [1, 2], petSkills = [3] })]);
        Fill(Tables.carConfig, Car(2, 4), Car(1, 6), Car(6, 9, trials: 2), Car(3, 6, key: 3001));
        Fill(Tables.carLevelConfig, [.. from id in (int[])[1, 2, 3, 6] from level in Enumerable.Range(1, 30) select new CarLevelConfigItem { id = id * 1000 + level, carSkills = [1, 2], carUpLvlTime = 30 * level }]);
        Fill(Tables.propConfig, [.. Enumerable.Range(1, 6).SelectMany(id => (PropConfigItem[])[new() { id = 100 + id, propType = 1 }, new() { id = 200 + id, propType = 2 }])]);
        Fill(Tables.boxConfig, [.. Enumerable.Range(1, 3).Select(id => new BoxConfigItem { id = id, level = id, carPieceCount = 2, carPieceMin = 1, carPieceMax = 4, playerPieceCount = 2, playerPieceMin = 1, playerPieceMax = 4,
            otherCount = 1, otherMin = 1, otherMax = 3, goldMin = 100, goldMax = 200, diamondMin = 0, diamondMax = 3, time = 100 * id })]);
        Fill(Tables.cupRankCofnig, [.. Enumerable.Range(0, 10).Select(i => new CupRankConfigItem { id = i + 1, rankId = i / 3 + 1, cupCount = 50 * i, enemyLevel = [i + 1, i + 1] })]);
        Fill(Tables.cupRewardConfig,
            new() { id = 1, rewardType = 1, cupCount = 10, rewardCount = 1000 }, new() { id = 2, rewardType = 3, cupCount = 20, rewardId = 3 }, new() { id = 3, rewardType = 6, cupCount = 30, rewardId = 2 },
            new() { id = 4, rewardType = 5, cupCount = 40, rewardId = 1 }, new() { id = 5, rewardType = 2, cupCount = 90, rewardCount = 5 }, new() { id = 8, rewardType = 4, cupCount = 150 }, new() { id = 9, rewardType = 6, cupCount = 300, rewardId = 3 });
        Fill(Tables.aiCarUnlockConfig, new() { id = 1, unLockCup = -1, unlockID = [2] }, new() { id = 2, unLockCup = 30, unlockID = [1, 2] }, new() { id = 3, unLockCup = 99_999, unlockID = [3] });
        Fill(Tables.aiLevelConfig, [.. Enumerable.Range(0, 10).Select(id => new AiLevelConfigItem { id = id })]);
        Fill(Tables.languageConfig, new LanguageConfigItem { id = 70004, text = "车手" });
    }

    static CarConfigItem Car(int id, int seats, int key = 0, int trials = 0) => new()
    {
        id = id, standPos = [.. new System.Numerics.Vector3[seats]], pieceId = 200 + id, pieceCount = 5, piecePrice = 60, expandRate = 1.18f, rewardGoldRate = 8,
        maxLvlRwardGold = [0, 0], maxLvlRwardDiamond = [5, 10], propId = key, unlockCount = trials,
    };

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
