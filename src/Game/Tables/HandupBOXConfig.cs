namespace Game;

public sealed class HandupBOXConfig(string path = "data/configs/handupboxconfig.bytes") : LevelTable<HandupBOXConfigItem>(path);

public sealed class HandupBOXConfigItem : ConfigItem
{
    // id: soldier id × 1000 + 1; only soldier 1 is used
    [Link<SoldierConfig>] public int charaId; // not read
    public float birdhp; // bird base health
    public float hpRate; // bird health term from soldier level 10
    [Bounds] public List<float> birdtime = []; // [min,max] seconds before the bird comes
    public float charaDamage; // soldier hit damage at level 1
    public float damageRate; // damage growth per soldier level
    public float animSpeedRate; // animation speed growth per soldier level
    public float maxAnimSpeedRate; // not read
    [Bounds] public List<float> charaAttackCD = []; // [min,max] seconds between hits
    public float goldRate; // chance that a hit drops gold
    public float gold; // drop = whole part of gold × level / 5, 1 to 30
    public float charaLvelRate; // not read

    protected override void Columns(IColumns c)
    {
        c.Add(ref charaId); c.Add(ref birdhp); c.Add(ref hpRate); c.Add(ref birdtime); c.Add(ref charaDamage);
        c.Add(ref damageRate); c.Add(ref animSpeedRate); c.Add(ref maxAnimSpeedRate); c.Add(ref charaAttackCD);
        c.Add(ref goldRate); c.Add(ref gold); c.Add(ref charaLvelRate);
    }
}
