using Engine;

namespace Game;

public sealed class SoliderShowConfig(string path = "data/configs/solidershowconfig.bytes") : Table<SoliderShowConfigItem>(path);

public sealed class SoliderShowConfigItem : ConfigItem
{
    // id: show id (soldier's showId)
    [Link<ModelConfig>] public int petModel; // pet shown beside soldier in merge scene; 0 none
    [Link<SoliderShowEffectConfig>] public List<int> fightEffectIds = []; // entry i = effects of show animation i
    public bool useWeapon; // show model carries its weapons
    public float winEffectScale; // fight effect scale when show ends in win
    public float loseEffectScale; // fight effect scale otherwise
    public Color weaponColor; // weapon colour when useWeapon

    protected override void Columns(IColumns c)
    {
        c.Add(ref petModel); c.Add(ref fightEffectIds); c.Add(ref useWeapon); c.Add(ref winEffectScale);
        c.Add(ref loseEffectScale); c.Add(ref weaponColor);
    }
}
