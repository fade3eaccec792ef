using Game;
using static Game.EBattlePlayerAttribute;
using Show = Game.EShowPlayerAttribute;

namespace ContentBuilder.Design;

/// <summary>What tells the twelve soldiers apart. Values are those of level 1.</summary>
/// <param name="Cups">On the cup road, where he is won.</param>
/// <param name="Interval">Seconds between attacks; for the sleepyhead the health of his car below which he falls asleep.</param>
/// <param name="Reach">Farthest distance of a target.</param>
/// <param name="Wanted">How early computer-driven cars pick him up, 1 first.</param>
/// <param name="Strong">What a crew of friends gives him.</param>
sealed record Soldier(ESoldierType Type, ESoldierKind Kind, int Cups, int Wanted, Strong Strong, float Attack, float Interval, float Reach, string Color)
{
    public int Id => (int)Type;
    public int Text => 21000 + Id * 10;
    public string Model => Type.ToString().ToLowerInvariant();

    public float Near = 7, Fix = 20, Accuracy;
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
sealed record Trait(Show Kind, int Text, string Unit, Func<int, float> Value, EBattlePlayerAttribute[]? Attributes = null, EPetAttribute[]? PetAttributes = null, int[]? Skills = null, int[]? PetSkills = null);

static class Soldiers
{
    // Traits that several soldiers share.
    static Trait Repair(float fix = 20) => new(Show.FixIntensity, 22001, "", level => fix * Growth.Strength(level), [Fix]);
    static Trait Luck(EPetAttribute[]? pet = null) => new(Show.CriticalRate, 22002, "%", level => 100 * CriticalRate(level), [EBattlePlayerAttribute.CriticalRate, CriticalDamageRate], pet);
    static Trait Quick(int text, float interval) => new(Show.AttackFrequence, text, "次/分", level => 60 / interval * Growth.Pace(level), [AttackFrequence]);
    static Trait Sturdy(Show kind, int skill) => new(kind, 22004, "%", level => 100 * SoldierSkills.CarHealth(level), Skills: [skill]);
    static Trait Ready => new(Show.PlayerSkillCD, 22005, "秒", SkillCut, [SKillCdCut]);
    static Trait PetPower(int text, float attack) => new(Show.PetAttack, text, "", level => attack * Growth.Strength(level), [HpMax, Power], [EPetAttribute.Attack]);
    static Trait PetHealth(int text, float hp) => new(Show.PetHp, text, "", level => hp * Growth.Strength(level), PetAttributes: [EPetAttribute.HpMax]);
    static Trait Range(int text, float reach, params EBattlePlayerAttribute[] own) => new(Show.PetAttackDistance, text, "米", level => reach * Growth.Pace(level), own, [EPetAttribute.CheckRadius, EPetAttribute.AttackDis]);

    /// <summary>In the order in which a player wins them; the merge window lists them so.</summary>
    public static readonly Soldier[] All =
    [
        // Fires volleys of fruit.
        new(ESoldierType.Remote, ESoldierKind.DPS, 0, 1, Strong.Attack, 14, 1.2f, 9, "#ff4d4d")
        {
            RightHand = [11], Shots = [101],
            Traits = [new(Show.Attack, 22011, "", level => 14 * Growth.Strength(level), [Attack, HpMax, Power]), Quick(22012, 1.2f), Luck(), Repair()],
        },
        // Soaks enemies, which slows them down, and puts out the fires of his own car.
        new(ESoldierType.Kid, ESoldierKind.DPS, 50, 4, Strong.Attack, 9, 1, 8, "#3fc4fa")
        {
            RightHand = [13], Shots = [103, 104],
            Traits = [new(Show.Attack, 22031, "", level => 9 * Growth.Strength(level), [Attack, HpMax, Power]), Quick(22032, 1), new(Show.AttackEffect, 22033, "%", level => 100 * SoldierSkills.Wet(level), [AttackBuffs]), Repair()],
        },
        // Hammers the car whole without leaving his seat.
        new(ESoldierType.Fix, ESoldierKind.Recover, 130, 6, Strong.Attack, 10, 1, 9, "#ffc928")
        {
            RightHand = [12], Fix = 32,
            Traits =
            [
                new(Show.FixIntensity, 22001, "", level => 32 * Growth.Strength(level), [EBattlePlayerAttribute.Fix, Attack, HpMax, Power]),
                new(Show.FixFrequence, 22022, "次/分", level => 120 * Growth.Pace(level), [FixFrequence, AttackFrequence]), Luck(), Sturdy(Show.SkillEffect, 0),
            ],
        },
        // Her toy plane hunts on its own.
        new(ESoldierType.Girl, ESoldierKind.DPS, 350, 2, Strong.Pet, 0, 1.5f, 9, "#ff6fb5")
        {
            RightHand = [15], Pet = new(26, 120, 10, 4, 0.6f, 12, 4001),
            Traits = [PetPower(22051, 26), PetHealth(22052, 120), Range(22053, 10), Luck([EPetAttribute.CriticalRate, EPetAttribute.CriticalDamageRate])],
        },
        // Throws a disc that makes whole crews dizzy, and catches it again.
        new(ESoldierType.Dog, ESoldierKind.DPS, 650, 5, Strong.Pace, 0, 2, 9, "#c98a55")
        {
            RightHand = [20], Pet = new(0, 100, 8, 9, 1, 24),
            Traits = [new(Show.PetSkillEffect, 22101, "秒", SoldierSkills.Dizzy, [HpMax, Power], PetSkills: [0, 1]), Quick(22102, 2), PetHealth(22103, 100), Sturdy(Show.SkillEffect, 1)],
        },
        // Shouts, and the whole crew works harder.
        new(ESoldierType.Boss, ESoldierKind.Support, 1000, 7, Strong.Repair, 0, 1, 9, "#8c5430")
        {
            LeftHand = [14],
            Traits = [new(Show.SkillEffect, 22041, "%", level => 100 * SoldierSkills.Shout(level), [HpMax, Power], Skills: [0]), Ready, Sturdy(Show.SkillEffect2, 1), Repair()],
        },
        // His pigeon drops eggs full of chilli: they go on burning.
        new(ESoldierType.Fancier, ESoldierKind.DPS, 1350, 3, Strong.Pet, 0, 1, 11, "#b9b4cc")
        {
            Pet = new(62, 60, 8, 1.5f, 1, 30, 4005),
            Traits = [PetPower(22091, 62), Quick(22092, 1), new(Show.AttackEffect, 22093, "%", level => 100 * SoldierSkills.Burn(level), [AttackBuffs]), PetHealth(22094, 60)],
        },
        // One umbrella keeps everybody dry and safe.
        new(ESoldierType.Guard, ESoldierKind.Support, 1700, 8, Strong.Repair, 0, 1, 9, "#f0a81e")
        {
            RightHand = [16], Extra = 3301,
            Traits = [new(Show.SkillEffect, 22061, "秒", SoldierSkills.Umbrella, [HpMax, Power], Skills: [0]), Ready, Sturdy(Show.SkillEffect2, 1), Repair()],
        },
        // Builds a road block behind you.
        new(ESoldierType.Robot, ESoldierKind.Control, 2050, 9, Strong.Pace, 0, 3, 8, "#6e7fa8")
        {
            Near = 3, Accuracy = 0.4f, RightHand = [17], Pet = new(0, 100, 4, 4, 12, 1),
            Traits =
            [
                new(Show.PetSkillEffect, 22071, "%", level => 100 * SoldierSkills.Block(level), [HpMax, Power], PetSkills: [0, 1]), Quick(22072, 3),
                new(Show.Accuracy, 22073, "%", level => 100 * Aim(level), [Accuracy]), Sturdy(Show.SkillEffect, 1),
            ],
        },
        // Falls asleep when all is lost, and saves it.
        new(ESoldierType.Sleep, ESoldierKind.Recover, 2350, 11, Strong.Luck, 0, 0.25f, 9, "#8fa0ff")
        {
            RightHand = [22],
            Traits =
            [
                new(Show.SkillEffect, 22121, "秒", SoldierSkills.Dream, [HpMax, Power], Skills: [0]), new(Show.SkillEffect2, 22122, "%", level => 100 * SoldierSkills.DreamCure(level), Skills: [1]),
                new(Show.AttackFrequence, 22123, "%", level => 100 * SleepLine(level), [AttackFrequence]), Luck(),
            ],
        },
        // Does nothing at all, luckily.
        new(ESoldierType.Cat, ESoldierKind.Support, 2700, 10, Strong.Repair, 0, 1.5f, 9, "#ff9f45")
        {
            LeftHand = [21],
            Traits =
            [
                new(Show.SkillEffect, 22111, "%", level => 100 * SoldierSkills.Fortune(level), [HpMax, Power], Skills: [0]), new(Show.SkillEffect3, 22112, "%", level => 100 * SoldierSkills.LuckyHits(level), Skills: [2]),
                Sturdy(Show.SkillEffect2, 1), Repair(),
            ],
        },
        // His sword fights while he sits.
        new(ESoldierType.SwordMan, ESoldierKind.DPS, 3100, 1, Strong.Pet, 0, 1.8f, 10, "#2bd6cb")
        {
            RightHand = [18], Extra = 4, Pet = new(74, 100, 8, 4, 0.4f, 10),
            Traits = [PetPower(22081, 74), Quick(22082, 1.8f), Luck([EPetAttribute.CriticalRate, EPetAttribute.CriticalDamageRate]), Range(22083, 10, AttackDisL, AttackDisR)],
        },
    ];

    public static float CriticalRate(int level) => Growth.Line(0.1f, 0.2f, level);
    public static float SkillCut(int level) => Growth.Line(0.05f, 1.5f, level);
    public static float Aim(int level) => Growth.Line(0.4f, 0.8f, level);
    public static float SleepLine(int level) => Growth.Line(0.25f, 0.4f, level);
}
