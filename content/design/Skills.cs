using Game;
using static Game.EBuffEffectTarget;
using static Game.EEffectGroup;

namespace ContentBuilder.Design;

/// <param name="For">Whom it reaches, seen from the one who has the skill.</param>
sealed record Skill(int Id, ESkillType Type, EEffectGroup For, ESkillEffectTarget On)
{
    public int[] Buffs = [];
    public float CoolDown, Radius;
    public int Most, Effect;

    /// <summary>The wait begins only when what the skill brought is over.</summary>
    public bool WaitsForEnd;

    public Row Cells => new()
    {
        ["id"] = Id,
        ["skillType"] = Type,
        ["buffId"] = Buffs,
        ["coolDown"] = CoolDown,
        ["resetCoolDownType"] = WaitsForEnd ? ESkillResetType.Target : ESkillResetType.None,
        ["effectGroup"] = For,
        ["effectTarget"] = On,
        ["skillTarget"] = Radius > 0 ? ESkillTarget.Range : ESkillTarget.Single,
        ["targetCount"] = Most,
        ["effectRadius"] = Radius,
        ["effectId"] = Effect,
    };
}

static class SkillConfig
{
    public static IEnumerable<string[]> Rows => Row.Sheet(SoldierSkills.Skills.Concat(CarSkills.Skills).Select(skill => skill.Cells));
}

/// <summary>What soldiers do besides shooting. Skills and buffs that grow have a row for each level.</summary>
static class SoldierSkills
{
    // How strong they are, from level 1 to the top.
    public static float Wet(int level) => Growth.Line(0.1f, 0.25f, level);        // speed lost by a soaked car
    public static float Shout(int level) => Growth.Line(0.6f, 0.9f, level);       // how much faster the boss's crew works
    public static float Umbrella(int level) => Growth.Line(3, 4.5f, level);       // seconds
    public static float Block(int level) => Growth.Line(0.18f, 0.27f, level);     // health that a folding road block takes
    public static float Burn(int level) => Growth.Line(0.01f, 0.02f, level);      // health that a fire takes each second
    public static float Dizzy(int level) => Growth.Line(2, 2.9f, level);          // seconds; always over when the next disc comes, which would else be lost
    public static float Fortune(int level) => Growth.Line(0.38f, 0.56f, level);   // attack of the cat's whole crew
    public static float LuckyHits(int level) => Growth.Line(0.03f, 0.1f, level);
    public static float Dream(int level) => Growth.Line(3, 4.5f, level);          // seconds in the bubble
    public static float DreamCure(int level) => Growth.Line(0.01f, 0.03f, level); // health regained in it each second

    /// <summary>
    /// Health of the car while the soldier is aboard.
    /// A robot gives less than the boss: he also hurts, and four who did both at their best won half of the matches.
    /// </summary>
    public static float CarHealth(ESoldierType type, int level) => Growth.Line(0.1f, 0.2f, level) * type switch
    {
        ESoldierType.Boss => 2,
        ESoldierType.Robot => 1.5f,
        _ => 1,
    };

    /// <summary>Seconds that a fire burns, and that a dream heals. Windows show what the whole of them takes or gives.</summary>
    public const int BurnTime = 5, CureTime = 3;

    static int Id(ESoldierType type, int slot, int level) => Levelled.Id(Levelled.Soldier + (int)type, slot, level);
    static int Summon(ESoldierType type) => 1000 + (int)type;

    /// <summary>By skill index, as many at each level.</summary>
    public static int[] Own(ESoldierType type, int level) => type switch
    {
        ESoldierType.Fix => [Id(type, 0, level)],
        ESoldierType.Girl or ESoldierType.Fancier => [Summon(type)],
        ESoldierType.Dog or ESoldierType.Robot => [Summon(type), Id(type, 1, level)],
        ESoldierType.Boss or ESoldierType.Guard or ESoldierType.Sleep => [Id(type, 0, level), Id(type, 1, level)],
        ESoldierType.Cat => [Id(type, 0, level), Id(type, 1, level), Id(type, 2, level)],
        _ => [],
    };

    public static int[] OfPet(ESoldierType type, int level) =>
        type is ESoldierType.Dog or ESoldierType.Robot ? [Id(type, 2, level), Id(type, 3, level)] : [];

    /// <summary>What each hit brings with it.</summary>
    public static int[] Hits(ESoldierType type, int level) => type switch
    {
        ESoldierType.Kid => [Id(type, 0, level), Buff.OutFire],
        ESoldierType.Fancier => [Id(type, 0, level)],
        _ => [],
    };

    // Who brings a pet along, its number, and seconds from the end of one to the next.
    static readonly (ESoldierType Type, int Pet, float Wait)[] summoners =
    [
        (ESoldierType.Girl,    1, 6),
        (ESoldierType.Robot,   2, 2),
        (ESoldierType.Fancier, 5, 2.2f),
        (ESoldierType.Dog,     6, 5),
    ];

    public static IEnumerable<Skill> Skills =>
        summoners
            .Select(one => new Skill(Summon(one.Type), ESkillType.Summon, Self, ESkillEffectTarget.People)
                { Buffs = [one.Pet], CoolDown = one.Wait, WaitsForEnd = true })
            .Concat(Growing.Select(made => made.Skill).OfType<Skill>());

    public static IEnumerable<Buff> Buffs => Growing.SelectMany(made => made.Buffs);

    static IEnumerable<(Skill? Skill, Buff[] Buffs)> Growing =>
        from level in Growth.Levels
        from soldier in Soldiers.All
        from made in Of(soldier.Type, level)
        select made;

    static IEnumerable<(Skill? Skill, Buff[] Buffs)> Of(ESoldierType type, int level)
    {
        int Id(int slot) => SoldierSkills.Id(type, slot, level);
        (Skill?, Buff[]) Sturdy(int slot) => Aura(slot, ESkillEffectTarget.Car, Buff.MoreHealth(Id(slot), CarHealth(type, level)));
        (Skill?, Buff[]) Aura(int slot, ESkillEffectTarget on, params Buff[] buffs) =>
            (new Skill(Id(slot), ESkillType.Holo, SelfGroup, on) { Buffs = [.. buffs.Select(buff => buff.Id)] }, buffs);

        // Each skill with the buffs that it brings; buffs without a skill come with a hit.
        return type switch
        {
            ESoldierType.Fix => [Sturdy(0)],
            ESoldierType.Kid => [(null, [Buff.Slow(Id(0), Buff.SlowDown, Wet(level), 1.2f)])],
            ESoldierType.Fancier =>
            [
                (null, [Buff.Change(Id(0), Enemy, ECarAttribute.Hp) with
                {
                    Group = Buff.Burning, Share = -Burn(level), Resistance = (int)ECarAttribute.FireResistance,
                    Seconds = BurnTime, Step = 1, Again = EBuffAppendType.Alone, Effect = 9, Harmful = true,
                }]),
            ],
            ESoldierType.Boss =>
            [
                (new(Id(0), ESkillType.ActiveHelp, SelfGroup, ESkillEffectTarget.People) { Buffs = [Id(0)], CoolDown = 8, Effect = 121 },
                    [Buff.Change(Id(0), SelfGroup, EBattlePlayerAttribute.ActionSpeed) with { Amount = Shout(level), Seconds = 6, Effect = 115 }]),
                Sturdy(1),
            ],
            ESoldierType.Guard =>
            [
                // Closed most of the time, for it keeps bullets from the whole car: open every other moment, one guard was worth four of most others.
                (new(Id(0), ESkillType.ActiveHelp, Self, ESkillEffectTarget.People) { Buffs = [Id(0)], CoolDown = 8, WaitsForEnd = true, Effect = 122 },
                    [new(Id(0), EBuffType.StateAdd, Self, People) { Group = Buff.Shield, Seconds = Umbrella(level) }]),
                Sturdy(1),
            ],
            ESoldierType.Robot =>
            [
                Sturdy(1),
                // Whoever drives through it is slowed down; whoever stands in it when it folds away is hit.
                (new(Id(2), ESkillType.PassiveDefend, All, ESkillEffectTarget.Car) { Buffs = [Id(2)], CoolDown = 1 },
                    [Buff.Slow(Id(2), Buff.SlowDown, 0.35f, 2, All)]),
                (new(Id(3), ESkillType.ActiveAttack, All, ESkillEffectTarget.Car) { Buffs = [Id(3), Buff.Knock], Effect = 125 },
                    [Buff.Change(Id(3), All, ECarAttribute.Hp) with { Share = -Block(level), Once = true, Harmful = true }]),
            ],
            ESoldierType.Dog =>
            [
                Sturdy(1),
                // The disc is gone from a car in less than half a second: it strikes twice on its way past.
                (new(Id(2), ESkillType.ActiveAttack, Enemy, ESkillEffectTarget.People) { Buffs = [Id(2)], CoolDown = 0.2f, Radius = 3, Most = 3 },
                    [new(Id(2), EBuffType.StateAdd, Enemy, People)
                        { Group = Buff.Dizzy, Seconds = Dizzy(level), Again = EBuffAppendType.None, Harmful = true }]),
                (new(Id(3), ESkillType.ActiveAttack, Enemy, ESkillEffectTarget.Pet) { Buffs = [Id(3)], CoolDown = 0.5f, Radius = 3, Most = 1 },
                    [Buff.Change(Id(3), Enemy, EPetAttribute.Hp) with { Amount = -60 * Growth.Strength(level), Once = true, Harmful = true }]),
            ],
            ESoldierType.Cat =>
            [
                (new(Id(0), ESkillType.Holo, SelfGroup, ESkillEffectTarget.People) { Buffs = [Id(0), Id(3)], Effect = 124 },
                    [Buff.MoreAttack(Id(0), Fortune(level)), Buff.MorePetAttack(Id(3), Fortune(level))]),
                Sturdy(1),
                Aura(2, ESkillEffectTarget.People,
                    Buff.Change(Id(2), SelfGroup, EBattlePlayerAttribute.CriticalRate) with { Amount = LuckyHits(level), Again = EBuffAppendType.Alone }),
            ],
            ESoldierType.Sleep =>
            [
                // The game lets buffs 142000 to 142999 strike with the sleeper's own luck: the cure must have slot 0.
                (new(Id(1), ESkillType.ActiveAttack, SelfGroup, ESkillEffectTarget.Car) { Buffs = [Id(0)], CoolDown = 10 },
                    [Buff.Change(Id(0), SelfGroup, ECarAttribute.Hp) with { Share = DreamCure(level), Seconds = CureTime, Step = 1 }]),
                (new(Id(0), ESkillType.ActiveAttack, SelfGroup, ESkillEffectTarget.Car) { Buffs = [Id(1), Buff.OutFire], CoolDown = 10, Effect = 123 },
                    [new(Id(1), EBuffType.StateAdd, SelfGroup, Car) { Group = Buff.Bubble, Amount = ModelConfig.Bubble, Seconds = Dream(level) }]),
            ],
            _ => [],
        };
    }
}
