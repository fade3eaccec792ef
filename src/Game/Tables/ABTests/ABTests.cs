using Engine;

namespace Game;

/// <summary>An experiment that sorts players into groups. A player's group is drawn once and kept with the progress.</summary>
public abstract class ABTest(int id)
{
    public AbtestConfigItem? configItem { get; } = Global.ConfigManager.abTestConfig.GetItem(id);

    /// <summary>The group in force for this run.</summary>
    public EABTest testVal { get; protected set; }

    public abstract string testMark { get; }

    public abstract void Init(bool isOldUser, Action callback);

    /// <summary>
    /// The player's group: the stored one, unless there is none yet or the test is closed. Without a row in the table everyone is in the first.
    /// </summary>
    protected EABTest Choose(EABTest stored, bool isOldUser)
    {
        if (stored != EABTest.None && configItem?.close != 1) return stored;
        if (configItem is { close: 0 } open && isOldUser) return (EABTest)open.influenceOldUser;
        return configItem is { } row ? Draw(row.weights) : EABTest.TestA;
    }

    static EABTest Draw(List<float> weights)
    {
        float drawn = GameRandom.Range(0, weights.Sum()), sum = 0;
        for (int i = 0; i < weights.Count; i++)
        {
            sum += weights[i];
            if (drawn < sum) return (EABTest)(i + 1);
        }
        return EABTest.None;
    }
}

public sealed class BoxABTest() : ABTest(1)
{
    public override string testMark => $"BoxLimit_{testVal}";

    // The experiment is over: whoever has no group yet gets the first.
    public override void Init(bool isOldUser, Action callback)
    {
        var player = Global.GameDataManager;
        if (player.BoxABTest == EABTest.None || configItem?.close == 1) player.BoxABTest = EABTest.TestA;
        testVal = player.BoxABTest;
        callback();
    }
}

public sealed class AIABTest() : ABTest(2)
{
    public override string testMark => $"AI_{testVal}";

    // The experiment is over: everyone plays with the third group's levels, whatever group is stored.
    public override void Init(bool isOldUser, Action callback)
    {
        Global.GameDataManager.AIABTest = Choose(Global.GameDataManager.AIABTest, isOldUser);
        testVal = EABTest.TestC;
        ChooseInterstitials();
        Global.ConfigManager.ReloadConfig(Global.ConfigManager.aiLevelConfig, "data/configs/aiLevelConfig_3.bytes", callback);
    }

    static void ChooseInterstitials()
    {
        var player = Global.GameDataManager;
        var row = Global.ConfigManager.abTestConfig.GetItem(4);
        if (row is { influenceOldUser: not 0 }) player.InsertABTest = (EABTest)row.influenceOldUser;
        else if (player.InsertABTest == EABTest.None)
        {
            player.InsertABTest = row is { weights.Count: > 0 } && GameRandom.Value > row.weights[0] ? EABTest.TestB : EABTest.TestA;
            if (!player.isNewPlayer)
            {
                Log.Info($"老用户必定为：{EABTest.TestB}");
                player.InsertABTest = EABTest.TestB;
            }
        }
        Log.Info($"InsertAB>>>>>{player.InsertABTest}");
    }
}

public sealed class BoxOutputABTest() : ABTest(3)
{
    public override string testMark => $"BoxOutput_{testVal}";

    public override void Init(bool isOldUser, Action callback)
    {
        testVal = Global.GameDataManager.BoxOutputABTest = Choose(Global.GameDataManager.BoxOutputABTest, isOldUser);
        if (testVal == EABTest.TestB) Global.ConfigManager.ReloadConfig(Global.ConfigManager.boxConfig, "data/configs/boxConfig_1.bytes", callback);
        else callback();
    }
}
