namespace Game;

public sealed class PetConfig(string path = "data/configs/petconfig.bytes") : Table<PetConfigItem>(path);

public sealed class PetConfigItem : ConfigItem
{
    // id: pet id
    public int petType; // EPetType 0–6 (Barrier 2, BetGun 3, FlySword 4…)
    public int petGroup; // group for buff filters
    public int rank; // not read
    public string icon = ""; // not read
    [Link<ModelConfig>] public int modelId; // pet model
    [Link<ModelConfig>] public int destroyModelId; // wreck model of plane or barrier
    public float scale; // model scale × summoner's scale
    [Link<WeaponConfig>] public int wid; // pet's weapon; barrier: weapon its soldier switches to
    [Link<BuffConfig>] public List<int> immuBuffs = []; // buffs ignored

    protected override void Columns(IColumns c)
    {
        c.Add(ref petType); c.Add(ref petGroup); c.Add(ref rank); c.Add(ref icon); c.Add(ref modelId); c.Add(ref destroyModelId);
        c.Add(ref scale); c.Add(ref wid); c.Add(ref immuBuffs);
    }

    public EPetType PetType => (EPetType)petType;
}
