namespace Game;

/// <summary>
/// How much a fighter's power counts more or less against another: soldiers against soldiers, soldiers against cars, cars against cars.
/// The three tables differ in nothing but their files.
/// </summary>
public abstract class PointTable<TItem>(string path) : Table<TItem>(path) where TItem : PointItem, new()
{
    public static int ConvertIdGroup(int selfgGid, int targetGid) => selfgGid * 10000 + targetGid;

    public float GetPointValueAdd(int selfgGid, int targetGid, EPointGroup group, float basePoint)
    {
        if (GetItem(ConvertIdGroup(selfgGid, targetGid)) is not { } row) return 0;
        int side = (int)group;
        float value = group is EPointGroup.Enemy or EPointGroup.Self && side < row.data.Count ? row.data[side] : 0;
        return row.PointType == EPointType.Percent ? value * basePoint : value;
    }
}

public abstract class PointItem : ConfigItem
{
    // id: first group x 10000 + second group
    public List<float> data = []; // for the enemy's side, for the own side
    public int type; // EPointType: 1 adds points, 2 multiplies the base power

    public EPointType PointType => (EPointType)type;

    protected override void Columns(IColumns c)
    {
        c.Add(ref data); c.Add(ref type);
    }
}

public sealed class SsPointConfig(string path = "data/configs/sspointconfig.bytes") : PointTable<SsPointConfigItem>(path);
public sealed class SvPointConfig(string path = "data/configs/svpointconfig.bytes") : PointTable<SvPointConfigItem>(path);
public sealed class VvPointConfig(string path = "data/configs/vvpointconfig.bytes") : PointTable<VvPointConfigItem>(path);

public sealed class SsPointConfigItem : PointItem;
public sealed class SvPointConfigItem : PointItem;
public sealed class VvPointConfigItem : PointItem;
