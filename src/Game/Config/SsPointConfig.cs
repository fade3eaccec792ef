namespace Game;

public sealed class SsPointConfig(string path = "data/configs/sspointconfig.bytes") : Table<SsPointConfigItem>(path);

public sealed class SsPointConfigItem : ConfigItem
{
    // id: soldier group × 10000 + soldier group
    public List<float> data = []; // entry 0 enemy side, entry 1 own side
    public int type; // 1 Fixed points, 2 Percent of base power

    protected override void Columns(IColumns c)
    {
        c.Add(ref data); c.Add(ref type);
    }
}
