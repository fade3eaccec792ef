using System.Numerics;

namespace Game;

public sealed class CarEquipConfig(string path = "data/configs/carequipconfig.bytes") : Table<CarEquipConfigItem>(path);

public sealed class CarEquipConfigItem : ConfigItem
{
    // id: equipment id
    [Link<WeaponConfig>] public int modelId; // weapon row id (not a model id), Raid and Roller cars
    public Vector3 equipPos; // local position on the car
    public int effectType; // not read
    public List<int> extraParam = []; // bullet types whose damage Cyber car multiplies by EffectValue

    protected override void Columns(IColumns c)
    {
        c.Add(ref modelId); c.Add(ref equipPos); c.Add(ref effectType); c.Add(ref extraParam);
    }
}
