namespace Game;

public sealed class ItemConfig(string path = "data/configs/itemconfig.bytes") : Table<ItemConfigItem>(path);

public sealed class ItemConfigItem : ConfigItem
{
    // id: map item id, named by map files
    public int itemType; // 1 = layer 10 (Item); others layer 15 (Static)
    [Link<ModelConfig>] public int modelId; // item model
    public float mass; // physics mass; drag 1, angular drag 0.5 fixed
    [Link<BuffConfig>] public List<int> buffs = []; // not read
    public int specialType; // −1 ordinary; else object named by it, WaittoLoadScene raised

    protected override void Columns(IColumns c)
    {
        c.Add(ref itemType); c.Add(ref modelId); c.Add(ref mass); c.Add(ref buffs); c.Add(ref specialType);
    }
}
