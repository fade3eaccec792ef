using Engine;

namespace Game;

/// <summary>Bounds that buffs and bullets can't cross.</summary>
public static class BattleCommonData
{
    public record struct ValueRange(float min, float max);

    public static readonly ValueRange[] carAttributeRange = new ValueRange[(int)ECarAttribute.Max];
    public static readonly ValueRange[] bulletDamageRange = new ValueRange[6];

    static BattleCommonData() => Runtime.AtReset(() =>
    {
        Array.Clear(carAttributeRange);
        Array.Clear(bulletDamageRange);
    });

    public static void LoadData()
    {
        Array.Fill(carAttributeRange, LoadValueRange(0, 0));
        carAttributeRange[(int)ECarAttribute.FireResistance] = LoadValueRange(2010, 2009);
        carAttributeRange[(int)ECarAttribute.MoveResistance] = LoadValueRange(2012, 2011);

        bulletDamageRange[(int)EBulletDamageType.None] = LoadValueRange(0, 0);
        bulletDamageRange[(int)EBulletDamageType.Watermelon] = LoadValueRange(2002, 2001);
        bulletDamageRange[(int)EBulletDamageType.Watergun] = LoadValueRange(2004, 2003);
        bulletDamageRange[(int)EBulletDamageType.Airplane] = LoadValueRange(2006, 2005);
        bulletDamageRange[(int)EBulletDamageType.Banana] = LoadValueRange(2008, 2007);
        bulletDamageRange[(int)EBulletDamageType.Worry] = LoadValueRange(2014, 2013);
    }

    public static float ClampCarAttribute(int attribute, float value) => Clamp(carAttributeRange, attribute, value);
    public static float ClampBulletDamage(int bulletType, float value) => Clamp(bulletDamageRange, bulletType, value);

    // Type 0 is none, and other numbers than the known ones have no bounds.
    static float Clamp(ValueRange[] ranges, int index, float value)
    {
        if (index <= 0 || index >= ranges.Length) return value;
        var (min, max) = ranges[index];
        return value < min ? min : value > max ? max : value;
    }

    // Parameter 0 stands for no bound above, and for 0 below.
    static ValueRange LoadValueRange(int minKey, int maxKey)
    {
        var parameters = Global.ConfigManager.globalConfig;
        return new(parameters.GetFloatValue(minKey, 0), parameters.GetFloatValue(maxKey, float.MaxValue));
    }
}
