using Game;
using static Game.EBuffEffectTarget;
using static Game.EEffectGroup;

namespace ContentBuilder.Design;

/// <summary>
/// Something that happens to a car, a soldier or a pet. Without Seconds it lasts until it is taken back; with Once it only strikes.
/// Share changes a value by a part of itself, Amount by a number; the change is undone at the end, except for health that was hit or healed.
/// </summary>
/// <param name="For">Whom it is meant for, seen from the one who gives it.</param>
sealed record Buff(int Id, EBuffType Type, EEffectGroup For, EBuffEffectTarget On)
{
    // Groups that the game knows by number; three common buffs have the number of theirs.
    public const int
        Plain = 1100,
        SlowDown = 1001,
        Burning = 1002,
        OutFire = 1003,
        Shield = 1007,
        ThrowOut = 1008,
        Knock = 1009,
        Slippery = 1017,
        Dizzy = 1022,
        Bubble = 1030;

    public int Group = Plain, Attribute, Resistance, Target, Effect;
    public float Seconds, Step, Share, Amount;
    public int[] Only = [];
    public bool Once, Harmful;
    public EBuffAppendType Again = EBuffAppendType.AddTime;

    public Row Cells => new()
    {
        ["id"] = Id,
        ["groupId"] = Group,
        ["buffType"] = Type,
        ["continueType"] = Once ? EBuffContinueType.Once : Seconds > 0 ? EBuffContinueType.Time : EBuffContinueType.Fixed,
        ["continueParam"] = Seconds,
        ["effectStep"] = Step,
        ["attrType"] = Attribute,
        ["modifyType"] = Share != 0 ? EBuffModifyPattern.Percent : EBuffModifyPattern.Fixed,
        ["effectAttrType"] = EBuffEffctAttrType.Base,
        ["modifyValue"] = (float[])[Share != 0 ? Share : Amount],
        ["targetBuff"] = Target,
        ["checkAttrType"] = Resistance,
        ["effectGroup"] = For,
        ["effectTarget"] = On,
        ["effectTargetFilter"] = Only,
        ["revertAttr"] = Type == EBuffType.ChangeAttribute && Attribute != (int)ECarAttribute.Hp,
        ["appendType"] = Again,
        ["effectId"] = Effect,
        ["debuff"] = Harmful,
    };

    /// <summary>Changes a value of the car, of the soldiers or of the pets.</summary>
    public static Buff Change(int id, EEffectGroup whom, ECarAttribute value) =>
        new(id, EBuffType.ChangeAttribute, whom, Car) { Attribute = (int)value };
    public static Buff Change(int id, EEffectGroup whom, EBattlePlayerAttribute value) =>
        new(id, EBuffType.ChangeAttribute, whom, People) { Attribute = (int)value };
    public static Buff Change(int id, EEffectGroup whom, EPetAttribute value) =>
        new(id, EBuffType.ChangeAttribute, whom, Pet) { Attribute = (int)value };

    /// <summary>For as long as the giver is aboard; several givers add up.</summary>
    public static Buff MoreHealth(int id, float share) =>
        Change(id, SelfGroup, ECarAttribute.HpMax) with { Share = share, Again = EBuffAppendType.Alone };
    public static Buff MoreAttack(int id, float share, EEffectGroup group = SelfGroup) =>
        Change(id, group, EBattlePlayerAttribute.Attack) with { Share = share, Again = EBuffAppendType.Alone };
    public static Buff MorePetAttack(int id, float share, EEffectGroup group = SelfGroup) =>
        Change(id, group, EPetAttribute.Attack) with { Share = share, Again = EBuffAppendType.Alone };

    public static Buff Slow(int id, int group, float share, float seconds, EEffectGroup whom = Enemy) =>
        Change(id, whom, ECarAttribute.MoveSpeed) with
        {
            Group = group, Share = -share, Resistance = (int)ECarAttribute.MoveResistance, Seconds = seconds, Harmful = true,
        };
}

static class BuffConfig
{
    public static IEnumerable<string[]> Rows => Row.Sheet(
        Common.Concat(CrewBuffs.All).Concat(CarSkills.Buffs).Concat(SoldierSkills.Buffs).Select(buff => buff.Cells));

    static IEnumerable<Buff> Common =>
    [
        new(Buff.OutFire, EBuffType.EffectToBuff, SelfGroup, Car) { Group = Buff.OutFire, Target = Buff.Burning, Attribute = 1, Amount = -60, Once = true },
        new(Buff.ThrowOut, EBuffType.StateAdd, Enemy, Car) { Group = Buff.ThrowOut, Amount = 0.2f, Once = true, Harmful = true },
        new(Buff.Knock, EBuffType.StateAdd, All, Car) { Group = Buff.Knock, Once = true, Harmful = true },

        // After a victory: the car is quicker; the crew works faster, or, when the car is nearly done for, it recovers.
        Buff.Change(2030, SelfGroup, ECarAttribute.MoveSpeed) with { Group = 2030, Share = 0.25f, Seconds = 4, Effect = 112 },
        Buff.Change(2029, SelfGroup, EBattlePlayerAttribute.ActionSpeed) with { Group = 2029, Amount = 0.25f, Seconds = 6, Effect = 111 },
        Buff.Change(2031, SelfGroup, ECarAttribute.Hp) with { Group = 2031, Share = 0.03f, Seconds = 4, Step = 1, Effect = 113 },

        // Each star (StarConfig). Even with all seven a car must be beatable.
        Buff.MoreAttack(2101, 0.04f),
        Buff.MorePetAttack(2102, 0.04f),
        Buff.MoreHealth(2103, 0.03f),
    ];
}

/// <summary>What soldiers gain from sitting among their like: an arm, a wing, speed, care or luck, as suits their trade.</summary>
static class CrewBuffs
{
    // Six of a kind, two pairs, the second of a kind, each further one.
    static readonly float[] grades = [0.2f, 0.1f, 0.15f, 0.08f];

    public static int[][] Patterns(Strong strong) => [[Id(strong, 0)], [Id(strong, 1)], [Id(strong, 1)], [Id(strong, 1)]];
    public static int[][] Friends(Strong strong) => [[Id(strong, 2)], [Id(strong, 3)]];
    static int Id(Strong strong, int grade) => 2200 + (int)strong * 10 + grade;

    public static IEnumerable<Buff> All =>
        from strong in Enum.GetValues<Strong>()
        from grade in Enumerable.Range(0, grades.Length)
        let id = Id(strong, grade)
        let gain = grades[grade]
        select strong switch
        {
            Strong.Attack => Buff.MoreAttack(id, gain, Self),
            Strong.Pet => Buff.MorePetAttack(id, gain, Self),
            Strong.Pace => Own(id, EBattlePlayerAttribute.ActionSpeed) with { Amount = gain },
            Strong.Repair => Own(id, EBattlePlayerAttribute.Fix) with { Share = gain * 2 },
            _ => Own(id, EBattlePlayerAttribute.CriticalRate) with { Amount = gain },
        };

    static Buff Own(int id, EBattlePlayerAttribute value) => Buff.Change(id, Self, value) with { Again = EBuffAppendType.Alone };
}

/// <summary>What a car does for its crew.</summary>
static class CarSkills
{
    public static int Crew(CarKind car) => 2000 + car.Id;
    static int Crew(CarKind car, int part) => 2300 + car.Id * 10 + part;

    /// <summary>Cars whose fourth value is such a skill; it has a row for each level.</summary>
    static IEnumerable<(CarKind Car, int Level)> Growing =>
        from car in Cars.All
        where car.Special.Skill >= 0
        from level in Growth.Levels
        select (car, level);

    public static IEnumerable<Skill> Skills =>
        Cars.All.Select(car => ForCrew(Crew(car), BuffsOf(car)))
            .Concat(Growing.Select(each => ForCrew(
                Levelled.Id(Levelled.Car + each.Car.Id, 0, each.Level),
                Grown(each.Car, each.Level).Where(buff => buff.For == SelfGroup))));

    static Skill ForCrew(int id, IEnumerable<Buff> buffs) =>
        new(id, ESkillType.Holo, SelfGroup, ESkillEffectTarget.People) { Buffs = [.. buffs.Select(buff => buff.Id)] };

    public static IEnumerable<Buff> Buffs =>
        Cars.All.SelectMany(BuffsOf)
            .Concat(Enumerable.Range(1, 3).Select(Cracked))
            .Concat(Growing.SelectMany(each => Grown(each.Car, each.Level)));

    static IEnumerable<Buff> BuffsOf(CarKind car)
    {
        if (car.CrewAttack != 1) yield return Buff.MoreAttack(Crew(car, 0), car.CrewAttack - 1);
        yield return Buff.MorePetAttack(Crew(car, 1), car.CrewPets - 1);
        yield return new(Crew(car, 2), EBuffType.AttackStateAdd, SelfGroup, People) { Attribute = Cracked(car.Class).Id };
    }

    /// <summary>Cars of the class that this one beats take a fifth more damage for a moment after each hit.</summary>
    static Buff Cracked(int by) =>
        Buff.Change(1200 + by, Enemy, ECarAttribute.DamageValue) with { Share = 0.2f, Seconds = 2, Only = [Weaker(by)], Harmful = true };

    // The class that a hit makes weaker: light beats heavy, heavy beats medium, medium beats light.
    static int Weaker(int carClass) => carClass == 1 ? 3 : carClass - 1;

    static IEnumerable<Buff> Grown(CarKind car, int level)
    {
        int Id(int slot) => Levelled.Id(Levelled.Car + car.Id, slot, level);
        return car.Type switch
        {
            ECarType.Banana =>
            [
                new(Id(0), EBuffType.AttackStateAdd, SelfGroup, People) { Attribute = Id(1) },
                Buff.Slow(Id(1), Buff.Slippery, Cars.Slip(level), 1.5f),
            ],
            ECarType.Rocket => [Buff.Change(Id(0), SelfGroup, EBattlePlayerAttribute.ActionSpeed) with { Amount = Cars.Hurry(level) }],
            _ => [Buff.MoreAttack(Id(0), Cars.CrewSpirit(level)), Buff.MorePetAttack(Id(1), Cars.CrewSpirit(level))],
        };
    }
}
