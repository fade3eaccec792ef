namespace Game;

public sealed class SoliderShowEffectConfig(string path = "data/configs/solidershoweffectconfig.bytes") : Table<SoliderShowEffectConfigItem>(path);

public sealed class SoliderShowEffectConfigItem : ConfigItem
{
    // id: show-effect id
    [Link<EffectConfig>(Entry = 0)] public List<List<int>> fightEffect = []; // triples [effect id, effect point index, attach flag]; other lengths skipped

    protected override void Columns(IColumns c)
    {
        c.Add(ref fightEffect);
    }
}
