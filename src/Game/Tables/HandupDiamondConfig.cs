namespace Game;

public sealed class HandupDiamondConfig(string path = "data/configs/handupdiamondconfig.bytes") : LevelTable<HandupDiamondConfigItem>(path);

public sealed class HandupDiamondConfigItem : ConfigItem
{
    // id: soldier id × 1000 + 1; only soldier 3 is used
    [Link<SoldierConfig>] public int charaId; // not read
    public float treehp; // not read
    public List<float> hpPercent = []; // not read
    [Bounds] public List<float> treetime = []; // [min,max] seconds before the tree event
    public float charaDamage; // not read
    [Bounds] public List<float> charaAttackCD = []; // [min,max] seconds between hits
    public float goldRate; // chance that a hit drops gold
    public float gold; // drop = whole part of gold × level / 5, 1 to 30
    public float charaLvelRate; // not read
    public float diamondRate; // not read

    protected override void Columns(IColumns c)
    {
        c.Add(ref charaId); c.Add(ref treehp); c.Add(ref hpPercent); c.Add(ref treetime); c.Add(ref charaDamage);
        c.Add(ref charaAttackCD); c.Add(ref goldRate); c.Add(ref gold); c.Add(ref charaLvelRate); c.Add(ref diamondRate);
    }
}
