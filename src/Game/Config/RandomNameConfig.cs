namespace Game;

public sealed class RandomNameConfig(string path = "data/configs/randomnameconfig.bytes") : Table<RandomNameConfigItem>(path);

public sealed class RandomNameConfigItem : ConfigItem
{
    // id: list id; row 1 is the one used
    public List<string> names = []; // AI car names; at least one

    protected override void Columns(IColumns c)
    {
        c.Add(ref names);
    }
}
