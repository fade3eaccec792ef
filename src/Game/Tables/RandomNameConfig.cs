using Engine;

namespace Game;

public sealed class RandomNameConfig(string path = "data/configs/randomnameconfig.bytes") : Table<RandomNameConfigItem>(path)
{
    /// <summary>A name for a computer-driven car; empty when there are none.</summary>
    public string GetRandomName() => GetItem(1) is { names.Count: > 0 } row ? row.names[GameRandom.Range(0, row.names.Count)] : "";
}

public sealed class RandomNameConfigItem : ConfigItem
{
    // id: list id; row 1 is the one used
    [AtLeast(1)] public List<string> names = []; // AI car names; at least one

    protected override void Columns(IColumns c)
    {
        c.Add(ref names);
    }
}
