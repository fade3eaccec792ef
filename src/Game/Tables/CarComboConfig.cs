namespace Game;

public sealed class CarComboConfig(string path = "data/configs/carcomboconfig.bytes") : Table<CarComboConfigItem>(path);

public sealed class CarComboConfigItem : ConfigItem
{
    // id: combo id (car's comboId)
    public int seatNum; // not read
    public List<List<int>> sequenceCombo = []; // seat patterns: 0 any, equal symbols = same group, −1 never
    public int counterCombo; // crew members of one group for a counter combo

    protected override void Columns(IColumns c)
    {
        c.Add(ref seatNum); c.Add(ref sequenceCombo); c.Add(ref counterCombo);
    }
}
