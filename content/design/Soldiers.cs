using Game;
using static Game.EBattlePlayerAttribute;
using Show = Game.EShowPlayerAttribute;

namespace ContentBuilder.Design;

/// <summary>What tells the twelve soldiers apart. Values are those of level 1.</summary>
/// <param name="Cups">On the cup road, where he is won.</param>
/// <param name="Wanted">How early computer-driven cars pick him up, 1 first.</param>
/// <param name="Strong">What a crew of friends gives him.</param>
/// <param name="Interval">Seconds between attacks; for the sleepyhead the health of his car below which he falls asleep.</param>
/// <param name="Reach">Farthest distance of a target.</param>
sealed record Soldier(
    ESoldierType Type, ESoldierKind Kind, int Cups, int Wanted, Strong Strong, float Attack, float Interval, float Reach, string Color)
{
    public int Id => (int)Type;
    public int Text => 21000 + Id * 10;
    public string Model => Type.ToString().ToLowerInvariant();

    public float Near = 7, Fix = 20;
    /// <summary>
    /// Seconds from the beginning of an attack until the next interval begins: he aims and shoots,
    /// or what he has thrown flies out and back.
    /// </summary>
    public float Strike = 0.65f;
    public PetKind? Pet;
    public int[] LeftHand = [], RightHand = [], Shots = [];
    public int Extra;

    /// <summary>The four values that merging improves.</summary>
    public required Trait[] Traits;
}

enum Strong { Attack, Pet, Pace, Repair, Luck }

/// <param name="Model">Shown beside him in the merge scene; 0 for none.</param>
sealed record PetKind(float Attack, float Hp, float Search, float Reach, float Interval, float Speed, int Model = 0);

/// <param name="Value">What the windows show at a level.</param>
/// <param name="Attributes">Values of the soldier that rise with it; PetAttributes: of his pet; Skills and PetSkills: indexes of skills.</param>
sealed record Trait(
    Show Kind, int Text, string Unit, Func<Soldier, int, float> Value,
    EBattlePlayerAttribute[]? Attributes = null, EPetAttribute[]? PetAttributes = null, int[]? Skills = null, int[]? PetSkills = null);

static class Soldiers
{
    // Traits that several soldiers share.
    static Trait Hits(int text) => new(Show.Attack, text, "",
        (own, level) => own.Attack * Growth.Strength(level),
        [Attack, HpMax, Power]);

    static Trait Quick(int text) => new(Show.AttackFrequence, text, "次/分",
        (own, level) => 60 / (own.Interval / Growth.Pace(level) + own.Strike),
        [AttackFrequence]);

    static Trait Luck(params EPetAttribute[] pet) => new(Show.CriticalRate, 22002, "%",
        (_, level) => 100 * CriticalRate(level),
        [EBattlePlayerAttribute.CriticalRate, CriticalDamageRate], pet);

    static Trait Sturdy(Show kind, int skill) => new(kind, 22004, "%",
        (own, level) => 100 * SoldierSkills.CarHealth(own.Type, level),
        Skills: [skill]);

    static Trait PetPower(int text) => new(Show.PetAttack, text, "",
        (own, level) => own.Pet!.Attack * Growth.Strength(level),
        [HpMax, Power], [EPetAttribute.Attack]);

    static Trait PetHealth(int text) => new(Show.PetHp, text, "",
        (own, level) => own.Pet!.Hp * Growth.Strength(level),
        PetAttributes: [EPetAttribute.HpMax]);

    static Trait Range(int text, params EBattlePlayerAttribute[] own) => new(Show.PetAttackDistance, text, "米",
        (soldier, level) => soldier.Pet!.Search * Growth.Pace(level),
        own, [EPetAttribute.CheckRadius, EPetAttribute.AttackDis]);

    static Trait Repair => new(Show.FixIntensity, 22001, "",
        (own, level) => own.Fix * Growth.Strength(level),
        [Fix]);

    static Trait Ready => new(Show.PlayerSkillCD, 22005, "秒",
        (own, level) => SkillCut(own.Type, level),
        [SKillCdCut]);

    /// <summary>The next pigeon comes sooner: his throws wait for it alone.</summary>
    static Trait NextPigeon(int text) => new(Show.AttackFrequence, text, "次/分",
        (own, level) => 60 / (own.Interval + own.Strike - SkillCut(own.Type, level)),
        [SKillCdCut]);

    /// <summary>Strength of a skill, in hundredths or in seconds.</summary>
    static Trait Skill(Show kind, int text, string unit, Func<int, float> value, int skill) => new(kind, text, unit,
        (_, level) => unit == "%" ? 100 * value(level) : value(level),
        skill == 0 ? [HpMax, Power] : null, Skills: [skill]);

    static Trait PetSkill(int text, string unit, Func<int, float> value) => new(Show.PetSkillEffect, text, unit,
        (_, level) => unit == "%" ? 100 * value(level) : value(level),
        [HpMax, Power], PetSkills: [0, 1]);

    static Trait Extra(int text, Func<int, float> share) => new(Show.AttackEffect, text, "%",
        (_, level) => 100 * share(level),
        [AttackBuffs]);

    /// <summary>In the order in which a player wins them; the merge window lists them so.</summary>
    public static readonly Soldier[] All =
    [
        //  type                   kind                  cups  wanted friends give   attack interval reach colour

        // Fires volleys of fruit.
        new(ESoldierType.Remote,   ESoldierKind.DPS,     0,    1,     Strong.Attack, 13,    1.2f,    9,    "#ff4d4d")
        {
            RightHand = [11], Shots = [101],
            Traits = [Hits(22011), Quick(22012), Luck(), Repair],
        },

        // Soaks enemies, which slows them down, and puts out the fires of his own car.
        new(ESoldierType.Kid,      ESoldierKind.DPS,     50,   4,     Strong.Attack, 10,    1,       8,    "#3fc4fa")
        {
            RightHand = [13], Shots = [103, 104],
            Traits = [Hits(22031), Quick(22032), Extra(22033, SoldierSkills.Wet), Repair],
        },

        // Hammers the car whole without leaving his seat.
        new(ESoldierType.Fix,      ESoldierKind.Recover, 130,  6,     Strong.Attack, 8.5f,  1,       9,    "#ffc928")
        {
            RightHand = [12], Fix = 29,
            Traits =
            [
                Repair with { Attributes = [Fix, Attack, HpMax, Power] },
                new(Show.FixFrequence, 22022, "次/分", (_, level) => 120 * Growth.Pace(level), [FixFrequence, AttackFrequence]),
                Luck(),
                Sturdy(Show.SkillEffect, 0),
            ],
        },

        // Her toy plane hunts on its own.
        new(ESoldierType.Girl,     ESoldierKind.DPS,     280,  2,     Strong.Pet,    0,     1.5f,    9,    "#ff6fb5")
        {
            RightHand = [15],
            Pet = new(Attack: 27, Hp: 120, Search: 10, Reach: 4, Interval: 0.6f, Speed: 12, Model: 4001),
            Traits = [PetPower(22051), PetHealth(22052), Range(22053), Luck(EPetAttribute.CriticalRate, EPetAttribute.CriticalDamageRate)],
        },

        // Throws a disc that makes whole crews dizzy, and catches it again.
        new(ESoldierType.Dog,      ESoldierKind.Control, 370,  5,     Strong.Pace,   0,     2,       9,    "#c98a55")
        {
            Strike = 1.6f, RightHand = [20],
            Pet = new(Attack: 0, Hp: 100, Search: 8, Reach: 9, Interval: 1, Speed: 24),
            Traits = [PetSkill(22101, "秒", SoldierSkills.Dizzy), Quick(22102), PetHealth(22103), Sturdy(Show.SkillEffect, 1)],
        },

        // Shouts, and the whole crew works harder.
        new(ESoldierType.Boss,     ESoldierKind.Support, 545,  7,     Strong.Repair, 0,     1,       9,    "#8c5430")
        {
            LeftHand = [14],
            Traits = [Skill(Show.SkillEffect, 22041, "%", SoldierSkills.Shout, 0), Ready, Sturdy(Show.SkillEffect2, 1), Repair],
        },

        // His pigeon drops eggs full of chilli: they go on burning.
        new(ESoldierType.Fancier,  ESoldierKind.DPS,     650,  3,     Strong.Pet,    0,     1,       11,   "#b9b4cc")
        {
            Strike = 4,
            Pet = new(Attack: 70, Hp: 60, Search: 8, Reach: 1.5f, Interval: 1, Speed: 30),
            Traits =
            [
                PetPower(22091),
                NextPigeon(22092),
                Extra(22093, level => SoldierSkills.BurnTime * SoldierSkills.Burn(level)),
                PetHealth(22094),
            ],
        },

        // One umbrella keeps everybody dry and safe.
        new(ESoldierType.Guard,    ESoldierKind.Support, 1000, 8,     Strong.Repair, 0,     1,       9,    "#f0a81e")
        {
            RightHand = [16], Extra = 3301,
            Traits = [Skill(Show.SkillEffect, 22061, "秒", SoldierSkills.Umbrella, 0), Ready, Sturdy(Show.SkillEffect2, 1), Repair],
        },

        // Builds a road block behind you.
        new(ESoldierType.Robot,    ESoldierKind.Control, 1300, 9,     Strong.Pace,   0,     3,       8,    "#6e7fa8")
        {
            Near = 3, Strike = 0.95f, RightHand = [17],
            Pet = new(Attack: 0, Hp: 100, Search: 4, Reach: 4, Interval: 12, Speed: 1),
            Traits =
            [
                PetSkill(22071, "%", SoldierSkills.Block),
                Quick(22072),
                new(Show.Accuracy, 22073, "%", (_, level) => 100 * Aim(level), [Accuracy]),
                Sturdy(Show.SkillEffect, 1),
            ],
        },

        // Falls asleep when all is lost, and saves it.
        new(ESoldierType.Sleep,    ESoldierKind.Recover, 1480, 11,    Strong.Luck,   0,     0.25f,   9,    "#8fa0ff")
        {
            RightHand = [22],
            Traits =
            [
                Skill(Show.SkillEffect, 22121, "秒", SoldierSkills.Dream, 0),
                Skill(Show.SkillEffect2, 22122, "%", level => SoldierSkills.CureTime * SoldierSkills.DreamCure(level), 1),
                new(Show.AttackFrequence, 22123, "%", (_, level) => 100 * SleepLine(level), [AttackFrequence]),
                Luck(),
            ],
        },

        // Does nothing at all, luckily.
        new(ESoldierType.Cat,      ESoldierKind.Support, 1930, 10,    Strong.Repair, 0,     1.5f,    9,    "#ff9f45")
        {
            LeftHand = [21],
            Traits =
            [
                Skill(Show.SkillEffect, 22111, "%", SoldierSkills.Fortune, 0),
                Skill(Show.SkillEffect3, 22112, "%", SoldierSkills.LuckyHits, 2),
                Sturdy(Show.SkillEffect2, 1),
                Repair,
            ],
        },

        // His sword fights while he sits.
        new(ESoldierType.SwordMan, ESoldierKind.DPS,     2330, 1,     Strong.Pet,    0,     1.8f,    10,   "#2bd6cb")
        {
            Strike = 1.35f, RightHand = [18], Extra = 4,
            // The sword's search radius is how far it swings out to the sides.
            Pet = new(Attack: 120, Hp: 100, Search: 2.5f, Reach: 4, Interval: 0.4f, Speed: 12),
            Traits =
            [
                PetPower(22081),
                Quick(22082),
                Luck(EPetAttribute.CriticalRate, EPetAttribute.CriticalDamageRate),
                Range(22083, AttackDisL, AttackDisR) with { Value = (own, level) => own.Reach * Growth.Pace(level) },
            ],
        },
    ];

    public static float CriticalRate(int level) => Growth.Line(0.1f, 0.2f, level);
    public static float SkillCut(ESoldierType type, int level) =>
        type == ESoldierType.Fancier ? Growth.Line(0, 1, level) : Growth.Line(0.05f, 1.5f, level);
    public static float Aim(int level) => Growth.Line(0.4f, 0.8f, level);
    public static float SleepLine(int level) => Growth.Line(0.25f, 0.4f, level);
}
