namespace ContentBuilder.Design;

/// <summary>How values grow from level 1 to the top.</summary>
static class Growth
{
    public const int Top = 30;

    public static IEnumerable<int> Levels => Enumerable.Range(1, Top);

    /// <summary>Up to here a level-up raises all four values by one level; later it raises one of them by four (GlobalConfig 3007 and 3022).</summary>
    const int Shared = 6, ByChoice = 4;

    /// <summary>Level-ups that a value has had: 11 on the way to the top. Each of them must be felt.</summary>
    static float Steps(int level) => Math.Min(level, Shared) - 1 + Math.Max(level - Shared, 0) / (float)ByChoice;

    /// <summary>Attack, repair, pets: 8 % for each of the first level-ups, a fifth for each chosen one.</summary>
    public static float Strength(int level) => MathF.Pow(1.08f, Math.Min(level, Shared) - 1) * MathF.Pow(1.05f, Math.Max(level - Shared, 0));

    /// <summary>Strengths and speeds are small numbers; windows show ten times as much, so that each level-up brings whole points.</summary>
    public const int Points = 10;

    /// <summary>Speeds, intervals and distances: each level-up brings 4 % of the first value.</summary>
    public static float Pace(int level) => 1 + 0.04f * Steps(level);

    /// <summary>Health of cars: as crews grow stronger and quicker, so that a fight between equals lasts as long at the top as at the start.</summary>
    public static float Health(int level) => Strength(level) * Pace(level);

    /// <summary>
    /// Shares, ranges and seconds: each level-up brings an equal part.
    /// The last value is at least 1.45 times the first, or the first 1.45 times the last.
    /// </summary>
    public static float Line(float first, float last, int level) => first + (last - first) * Steps(level) / Steps(Top);
}

/// <summary>Buffs and skills that grow with their owner have a row for each level.</summary>
static class Levelled
{
    public const int Soldier = 130, Car = 160;

    /// <param name="owner">Soldier + soldier id, or Car + car id.</param>
    /// <param name="slot">Tells several skills or buffs of one owner apart.</param>
    public static int Id(int owner, int slot, int level) => (slot * 100 + owner) * 1000 + level;
}
