namespace Game;

public sealed class GlobalConfig(string path = "data/configs/globalconfig.bytes") : Table<GlobalConfigItem>(path);

public sealed class GlobalConfigItem : ConfigItem
{
    // id: parameter key
    public string text = ""; // description for editors; not read
    public int intData; // integer value
    public float floatData; // float value
    public List<List<int>> intArrData = []; // integer lists (pairs, triples…)
    public List<float> floatArr = []; // float list

    protected override void Columns(IColumns c)
    {
        c.Add(ref text); c.Add(ref intData); c.Add(ref floatData); c.Add(ref intArrData); c.Add(ref floatArr);
    }
}
