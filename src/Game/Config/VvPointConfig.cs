namespace Game;

public sealed class VvPointConfig(string path = "data/configs/vvpointconfig.bytes") : Table<VvPointConfigItem>(path);

public sealed class VvPointConfigItem : ConfigItem
{
    // id: car group × 10000 + car group
    public List<float> data = []; // entry 0 enemy side, entry 1 own side
    public int type; // 1 Fixed points, 2 Percent of base power

    protected override void Columns(IColumns c)
    {
        c.Add(ref data); c.Add(ref type);
    }
}
