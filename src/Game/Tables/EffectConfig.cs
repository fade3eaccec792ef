using System.Numerics;

namespace Game;

public sealed class EffectConfig(string path = "data/configs/effectconfig.bytes") : Table<EffectConfigItem>(path);

public sealed class EffectConfigItem : ConfigItem
{
    // id: effect id
    public string path = ""; // effect asset path
    public Vector3 pos; // offset added to show position
    public Quaternion rotation; // degrees, stored as quaternion (z, then x, then y)
    public Vector3 scale; // effect scale; callers may multiply

    protected override void Columns(IColumns c)
    {
        c.Add(ref path); c.Add(ref pos); c.Euler(ref rotation); c.Add(ref scale);
    }
}
