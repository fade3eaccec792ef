namespace Game;

public sealed class SvPointConfig(string path = "data/configs/svpointconfig.bytes") : Table<SvPointConfigItem>(path);

public sealed class SvPointConfigItem : ConfigItem
{
    // id: soldier group × 10000 + car group
    public List<float> data = []; // entry 0 enemy side, entry 1 own side
    public int type; // 1 Fixed points, 2 Percent of base power

    protected override void Columns(IColumns c)
    {
        c.Add(ref data); c.Add(ref type);
    }
}
