namespace Game;

public sealed class StarConfig(string path = "data/configs/starconfig.bytes") : Table<StarConfigItem>(path);

public sealed class StarConfigItem : ConfigItem
{
    // id: star row id
    public int stars; // not read
    public int requestNum; // kills needed; taken off the kill count
    [Link<BuffConfig>] public List<int> buffs = []; // buffs given, applied last entry to first

    protected override void Columns(IColumns c)
    {
        c.Add(ref stars); c.Add(ref requestNum); c.Add(ref buffs);
    }
}

public sealed record StarAttribute(ECarAttribute CarAttribute, EBuffModifyPattern ModifyType, float ModifyValue);
