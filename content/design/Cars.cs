using Game;

namespace ContentBuilder.Design;

/// <summary>What tells the cars apart. Values are those of level 1.</summary>
/// <param name="Class">1 light, 2 medium, 3 heavy: light beats heavy, heavy beats medium, medium beats light.</param>
/// <param name="CrewAttack">How hard each seated soldier hits, and his pet; few seats mean strong arms, so that full crews are worth the same.</param>
/// <param name="Width">Of the model, as is the length.</param>
sealed record CarKind(
    int Id, ECarType Type, int Seats, int Class, float Hp, float Speed, float Start, float Turn, int Mass,
    float CrewAttack, float CrewPets, float Width, float Length)
{
    public float FireResistance, MoveResistance, EffectDelay, EffectValue;
    public float PickRim = 2.3f;
    public int Equipment, Key, Trials;
    public required string NameColor;

    /// <summary>The fourth value that the workshop improves, after health, speed and steering.</summary>
    public required Special Special;

    public string Model => Type.ToString().ToLowerInvariant();
    public int Text => 31000 + Id * 10;
}

/// <param name="Value">What the windows show at a level.</param>
/// <param name="Attributes">Values of the car that rise with it; PetAttributes: of its guns; Skill: index of the skill.</param>
sealed record Special(int Text, string Unit, Func<CarKind, int, float> Value, int[] Attributes, int[] PetAttributes, int Skill = -1);

static class Cars
{
    /// <summary>Windows list them in this order, and test drives follow it.</summary>
    public static readonly CarKind[] All =
    [
        //  id  type                 seats class health speed start turn mass  crew   pets   width  length

        // Hardly burns, and forgives a beginner's mistakes.
        new(2,  ECarType.Outfire,    4,    3,    3350,  7.5f, 14,   180, 2500, 1.95f, 2.05f, 1.35f, 3.2f)
        {
            FireResistance = 0.01f, MoveResistance = 0.1f,
            NameColor = "#ff5a4f",
            Special = new(32011, "%", (_, level) => 100 * Growth.Line(0.1f, 0.3f, level),
                [(int)ECarAttribute.MoveResistance, (int)ECarAttribute.FireResistance], []),
        },

        // Room for the first full crew.
        new(1,  ECarType.Normal,     6,    2,    3250,  9,    14,   180, 1500, 1,     0.83f, 1.3f,  3)
        {
            PickRim = 3,
            NameColor = "#ffc928",
            Special = new(32012, "%", (_, level) => 100 * CrewSpirit(level), [], [], Skill: 1),
        },

        // Light and quick; whoever its crew hits slips on the peel.
        new(9,  ECarType.Banana,     6,    1,    3050,  9.5f, 14,   200, 1000, 1.48f, 0.92f, 1.2f,  3.1f)
        {
            NameColor = "#ffd93b",
            Special = new(32015, "%", (_, level) => 100 * Slip(level), [], [], Skill: 1),
        },

        // Two guns that aim by themselves.
        new(6,  ECarType.Bat,        9,    1,    2600,  9,    14,   180, 1000, 0.42f, 0.33f, 1.35f, 3.3f)
        {
            Equipment = 3, Key = 3003, Trials = Drives,
            NameColor = "#a05cff",
            Special = new(32013, "*", (_, level) => GunAttack * Growth.Strength(level),
                [], [(int)EPetAttribute.Attack, (int)EPetAttribute.HpMax]),
        },

        // Punches whoever comes near.
        new(4,  ECarType.Raid,       5,    3,    3400,  9.5f, 14,   180, 2500, 0.97f, 0.81f, 1.35f, 2.7f)
        {
            EffectDelay = 3, EffectValue = 110,
            Equipment = 14, Key = 3001, Trials = ManyDrives,
            NameColor = "#ff4d4d",
            Special = new(32016, "*", (own, level) => own.EffectValue(level), [(int)ECarAttribute.EffectValue], []),
        },

        // Mends itself wherever it stops.
        new(3,  ECarType.Fix,        6,    2,    3500,  9,    14,   180, 1500, 1.07f, 0.96f, 1.35f, 3)
        {
            EffectDelay = 0.5f, EffectValue = 30,
            Equipment = 13, Key = 3001, Trials = Drives,
            NameColor = "#ff9838",
            Special = new(32014, "*", (own, level) => own.EffectValue(level), [(int)ECarAttribute.EffectValue], []),
        },

        // Flattens barriers, swallows bullets.
        new(7,  ECarType.Roller,     7,    3,    2750,  7.5f, 14,   170, 3500, 0.64f, 0.77f, 1.45f, 3.2f)
        {
            MoveResistance = 0.2f,
            Equipment = 17, Key = 3002, Trials = Drives,
            NameColor = "#ff9838",
            Special = new(32017, "%", (_, level) => 100 * Growth.Line(0.2f, 0.5f, level), [(int)ECarAttribute.MoveResistance], []),
        },

        // Heavy and round, rolls others aside.
        new(10, ECarType.Watermelon, 7,    3,    3000,  7,    14,   180, 3000, 0.85f, 1.5f,  1.5f,  2.9f)
        {
            Key = 3002, Trials = Drives,
            NameColor = "#4ccb66",
            Special = new(32012, "%", (_, level) => 100 * CrewSpirit(level), [], [], Skill: 1),
        },

        // Shrugs off whole kinds of bullets.
        new(8,  ECarType.Cyber,      8,    2,    1800,  9,    14,   190, 1500, 0.61f, 0.52f, 1.4f,  3.2f)
        {
            EffectValue = 0.5f,
            Equipment = 18, Key = 3003, Trials = ManyDrives,
            NameColor = "#2bd6cb",
            Special = new(32019, "%", (_, level) => 100 * (1 - Armour(level)), [(int)ECarAttribute.EffectValue], []),
        },

        // The fastest thing on four wheels.
        new(5,  ECarType.Rocket,     8,    1,    2650,  11,   22,   220, 1000, 1,     0.56f, 1.2f,  3.3f)
        {
            Key = 3003, Trials = Drives,
            NameColor = "#3d8bff",
            Special = new(32018, "%", (_, level) => 100 * Hurry(level), [], [], Skill: 1),
        },
    ];

    public const float GunAttack = 9;

    /// <summary>
    /// Test drives that win a car. The offers go round as long as the car with nine seats can be won by them, and then once more:
    /// each car gets its drives. Of the cars of a grade a key goes to the last one first. The other one has to wait for its key longest,
    /// and takes so many drives that they do not win it before: no key is left without a car.
    /// </summary>
    const int Drives = 5, ManyDrives = 8;

    /// <summary>Added to the attack of the whole crew.</summary>
    public static float CrewSpirit(int level) => Growth.Line(0.05f, 0.2f, level);

    /// <summary>Speed that a car loses when hit by the crew of the banana.</summary>
    public static float Slip(int level) => Growth.Line(0.3f, 0.45f, level);

    /// <summary>How much quicker the rocket's crew works.</summary>
    public static float Hurry(int level) => Growth.Line(0.03f, 0.15f, level);

    /// <summary>Share of the damage that gets through to the cyber car.</summary>
    public static float Armour(int level) => Growth.Line(0.5f, 0.28f, level);

    public static float EffectValue(this CarKind car, int level) =>
        car.Type == ECarType.Cyber ? Armour(level) : car.EffectValue * Growth.Strength(level);
    public static float MoveResistance(this CarKind car, int level) =>
        car.MoveResistance == 0 ? 0 : car.Special.Value(car, level) / 100;
}
