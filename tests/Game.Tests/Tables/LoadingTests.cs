/*
 * Ships small bundles and loads them through the game's own managers, to check what happens to
 * good, damaged and missing content. Each test first writes its bundles with Ship, then starts a
 * load and steps until its callback or flag reports the end. Loads answer even when they fail, and
 * the tests rely on that, since start-up would otherwise hang on a bad file. The table manager
 * made in the constructor is shared through Global with the code under test.
 */
using Engine;
using Framework;

namespace Game.Tests.Tables;

/// <summary>Tables, variants and maps as the running game loads them: from bundles, by asset path.</summary>
public class LoadingTests : ShippedTest
{
    readonly ConfigManager tables;

    /// <summary>
    /// The same manager is kept here and in Global, so rows changed by the code under test are
    /// visible through this field.
    /// </summary>
    public LoadingTests() => tables = Global.ConfigManager = new SceneObject("Global").AddComponent<ConfigManager>();

    static byte[] Boxes(params int[] ids) => TableWriter.Write([.. ids.Select(id => new BoxConfigItem { id = id })]);

    [Fact]
    public void StartUpGoesOnWithoutMissingAndDamagedTables()
    {
        var boxes = Boxes(1, 2);
        // Cutting the last byte damages row 2 but leaves row 1 whole, so one box survives. The car
        // table is not shipped, and looking it up must give null.
        Ship(
            ("bytes", "data/configs/boxconfig.bytes", boxes[..^1]),
            ("bytes", "data/configs/starconfig.bytes", TableWriter.Write([new StarConfigItem { id = 3 }])));
        tables.Initialize();
        // Initialize only begins the loading; the tables are not ready until later steps.
        Assert.False(tables.IsInitialized);
        StepUntil(() => tables.IsInitialized);

        Assert.Equal([1], tables.boxConfig.dataLst.Select(box => box.id));
        Assert.NotNull(tables.starConfig.GetItem(3));
        Assert.Null(tables.carConfig.GetItem(1));
    }

    [Fact]
    public void AVariantReplacesAllRows()
    {
        Fill(tables.boxConfig, new() { id = 1 }, new() { id = 2 });
        Ship(("bytes", "data/configs/boxConfig_1.bytes", Boxes(2, 9)));
        int answers = 0;
        // A missing variant must still call back, and must leave the present rows alone.
        tables.ReloadConfig(tables.boxConfig, "data/configs/nothing.bytes", () => answers++);
        StepUntil(() => answers == 1);
        Assert.NotNull(tables.boxConfig.GetItem(1));

        tables.ReloadConfig(tables.boxConfig, "data/configs/boxConfig_1.bytes", () => answers++);
        StepUntil(() => answers == 2);
        // Replacement, not merging: row 1 is gone, 2 comes from the variant and 9 is new.
        Assert.Equal([2, 9], tables.boxConfig.dataLst.Select(box => box.id));
    }

    [Theory]
    [InlineData(false, 0, "131", 2)] // new player, everything drawn: the weights leave only the first group
    [InlineData(true, 0, "132", 2)] // known players get the group that the table names
    [InlineData(true, 0, "132", 0)] // which needs no weights
    [InlineData(true, 1, "131", 2)] // a closed test draws for everyone, whatever is stored
    public void PlayersAreSortedIntoGroups(bool isOldUser, int close, string mark, int weights)
    {
        Ship(("bytes", "data/configs/boxConfig_1.bytes", Boxes(9)));
        FillRows(tables.abTestConfig, 4, id => new()
        {
            id = id, weights = [.. new[] { 1f, 0 }.Take(weights)], influenceOldUser = id == 4 ? 0 : 2, close = close,
        });
        var player = Global.GameDataManager;
        player.isNewPlayer = !isOldUser;
        // Stores the second group beforehand, so the expected 131 proves that the draw overrides a
        // stored value.
        if (close == 1) player.BoxOutputABTest = EABTest.TestB;

        var manager = new ABTestManager();
        bool isComplete = false;
        manager.InitABTest(isOldUser, () => isComplete = true);
        StepUntil(() => isComplete);

        Assert.Equal(mark, manager.TestMark());
        Assert.StartsWith("BoxLimit_TestA_AI_TestC_BoxOutput_Test", manager.DebugMark());
        // The group in the manager and the one stored with the player must agree, or the next
        // start would sort him differently.
        Assert.Equal(manager.boxOutputAbTest!.testVal, player.BoxOutputABTest);
        Assert.Equal(isOldUser ? EABTest.TestB : EABTest.TestA, player.InsertABTest);
        Assert.Equal(mark == "132", tables.boxConfig.GetItem(9) != null);
    }

    [Fact]
    public void WithoutATableEveryoneIsInTheFirstGroup()
    {
        // Ships no files, so the variant tests have neither rows nor weights to go by.
        Ship();
        Global.GameDataManager.isNewPlayer = true;
        var manager = new ABTestManager();
        bool isComplete = false;
        manager.InitABTest(false, () => isComplete = true);
        StepUntil(() => isComplete);
        Assert.Equal("131", manager.TestMark());
        Assert.Equal(EABTest.TestA, Global.GameDataManager.InsertABTest);
    }

    [Fact]
    public void AMapIsReadOnce()
    {
        var file = new TableWriter();
        new MapInfo { robotPos = [new()] }.Write(file);
        // The short map is the good one without its last three bytes, so reading it runs out of
        // data.
        Ship(("bytes", "data/maps/good.bytes", file.ToArray()), ("bytes", "data/maps/short.bytes", file.ToArray()[..^3]));

        var good = new SceneConfigItem { dataPath = "data/maps/good.bytes" };
        var map = Load(good);
        Assert.Single(map!.robotPos);
        MapInfo? again = null;
        // No step is taken before the check: a map already read is handed over within the call, as
        // the same object.
        good.LoadMapInfo(read => again = read);
        Assert.Same(map, again);

        Assert.Null(Load(new SceneConfigItem { dataPath = "data/maps/short.bytes" }));
        Assert.Null(Load(new SceneConfigItem { dataPath = "data/maps/nothing.bytes" }));

        static MapInfo? Load(SceneConfigItem scene)
        {
            // A failed load answers with null, so a separate flag is needed to tell that from no
            // answer yet.
            bool isAnswered = false;
            MapInfo? map = null;
            scene.LoadMapInfo(read => (isAnswered, map) = (true, read));
            StepUntil(() => isAnswered);
            return map;
        }
    }
}
