/*
 * Holds a lower and an upper bound for each car attribute and bullet damage type, and clamps
 * values to them. LoadData copies the bounds from GlobalConfig, so it has to run after those are
 * set and before the first clamp. A reset zeroes both tables.
 */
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
        // Zeroed entries are the range 0 to 0, not unbounded: until LoadData runs again, a known
        // type above 0 clamps every ordinary number to 0.
        Array.Clear(carAttributeRange);
        Array.Clear(bulletDamageRange);
    });

    public static void LoadData()
    {
        var notBelowZero = new ValueRange(0, float.MaxValue);
        // Fills all attributes first, as the two resistances then overwrite their own entries.
        Array.Fill(carAttributeRange, notBelowZero);
        carAttributeRange[(int)ECarAttribute.FireResistance] = GlobalConfig.FireBounds;
        carAttributeRange[(int)ECarAttribute.MoveResistance] = GlobalConfig.SlowingBounds;

        bulletDamageRange[(int)EBulletDamageType.None] = notBelowZero;
        bulletDamageRange[(int)EBulletDamageType.Watermelon] = GlobalConfig.FruitBounds;
        bulletDamageRange[(int)EBulletDamageType.Watergun] = GlobalConfig.WaterBounds;
        bulletDamageRange[(int)EBulletDamageType.Airplane] = GlobalConfig.ShellBounds;
        bulletDamageRange[(int)EBulletDamageType.Banana] = GlobalConfig.BladeBounds;
        bulletDamageRange[(int)EBulletDamageType.Worry] = GlobalConfig.EggBounds;
    }

    public static float ClampCarAttribute(int attribute, float value) => Clamp(carAttributeRange, attribute, value);
    public static float ClampBulletDamage(int bulletType, float value) => Clamp(bulletDamageRange, bulletType, value);

    // Type 0 is none, and other numbers than the known ones have no bounds.
    static float Clamp(ValueRange[] ranges, int index, float value)
    {
        // Both bounds are allowed results. With the range 0 to 0.8, 1.2 becomes 0.8 and -1 becomes
        // 0, while index 0 returns 1.2 unchanged.
        if (index <= 0 || index >= ranges.Length) return value;
        var (min, max) = ranges[index];
        return value < min ? min : value > max ? max : value;
    }
}
