using ContentBuilder;
using ContentBuilder.Models;
using ContentBuilder.Tables;
using ContentBuilder.Ui;
using Engine;
using Engine.Platform;
using Framework;

[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Game.Tests;

/// <summary>A fresh game without a window and without any rows; tests add the rows that they need.</summary>
public abstract class GameTest : IDisposable
{
    protected List<string> Errors { get; } = [];

    protected static ConfigManager Tables => Global.ConfigManager;

    protected GameTest()
    {
        Runtime.Reset();
        (Screen.Width, Screen.Height) = (540, 960); // whatever the last test left
        Folders.Shipped = Path.Combine(AppContext.BaseDirectory, "content"); // whatever the environment names
        // Files and requests take the same number of steps on every machine.
        Beside.Awaited = static name => !TestServer.IsSilent(name);
        CLogger.SetEnable(true);
        Log.Written += (level, text) =>
        {
            if (level == Log.Level.Error || text.StartsWith("FindChild failed")) Errors.Add(text);
        };
        Global.ConfigManager = new ConfigManager();
        Global.GameDataManager = new GameDataManager();
    }

    protected static ContentFolders Sources { get; } = new(FindRoot(AppContext.BaseDirectory));

    static string FindRoot(string folder) => File.Exists(Path.Combine(folder, "Quartzbay.slnx")) ? folder : FindRoot(Path.GetDirectoryName(folder)!);

    /// <summary>The real models, animations, maps and windows by path; each is made once for all tests.</summary>
    protected static Dictionary<string, Asset> Made => made.Value;

    static readonly Lazy<Dictionary<string, Asset>> made = new(() =>
    {
        IContentStep[] steps = [new ModelStep(), new AnimationStep(), new MapStep(new TableStep()), new WindowStep()];
        return steps.SelectMany(step => step.Assets(Sources)).ToDictionary(asset => asset.Path, MadeOnce);
    });

    static Asset MadeOnce(Asset asset)
    {
        var files = new Lazy<IReadOnlyList<(string, byte[])>>(asset.Make);
        return asset with { Make = () => files.Value };
    }

    static readonly Lazy<TableSet> design = new(() => new TableSet(Sources));

    /// <summary>Fills all tables with the game's real design.</summary>
    protected static void LoadDesign()
    {
        foreach (var table in Tables.configs)
            if (design.Value.Unchecked.TryGetValue(table.configPath, out var file)) table.Initialize(new TableReader(file));
    }

    /// <summary>Gives a table these rows by way of its file.</summary>
    protected static void Fill<TItem>(Table<TItem> table, params TItem[] rows) where TItem : ConfigItem, new() =>
        table.Initialize(new TableReader(TableWriter.Write(rows)));

    /// <summary>So many rows, made of their numbers from 1 on.</summary>
    protected static void FillRows<TItem>(Table<TItem> table, int count, Func<int, TItem> row) where TItem : ConfigItem, new() =>
        Fill(table, [.. Enumerable.Range(1, count).Select(row)]);

    // Rows of the table that holds the game's parameters.
    protected static GlobalConfigItem Parameter(int id, int value) => new() { id = id, intData = value };
    protected static GlobalConfigItem Parameter(int id, float value) => new() { id = id, floatData = value };
    protected static GlobalConfigItem Parameter(int id, List<float> values) => new() { id = id, floatArr = values };
    protected static GlobalConfigItem Parameter(int id, List<List<int>> values) => new() { id = id, intArrData = values };

    /// <summary>A row of the cup road.</summary>
    protected static CupRewardConfigItem CupReward(int id, int cups, ERankRewardType type, int what = 0, int count = 0) =>
        new() { id = id, cupCount = cups, rewardType = (int)type, rewardId = what, rewardCount = count };

    protected static void StepUntil(Func<bool> done, int most = 3000)
    {
        for (int i = 0; i < most && !done(); i++) Runtime.Step();
        Assert.True(done());
    }

    public virtual void Dispose()
    {
        Runtime.Reset();
        Beside.WaitFor(static _ => true);
        GC.SuppressFinalize(this);
    }
}
