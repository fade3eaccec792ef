/*
 * Fighting values live in two arrays for each unit: baseAttributes, filled from the level tables,
 * and attributes, the current values that fights change. An Init method writes the base values and
 * StartFresh then copies them over the current ones, with health at its maximum. Later changes go
 * through an Increase method, where NextValue works out the new value and tells whether the unit
 * died. Slots are the attribute enums cast to int, and slot 0 means no attribute. Init needs the
 * config tables to be loaded.
 */
using Framework;
using Google.Protobuf.Collections;

namespace Game;

/// <summary>
/// Max is no attribute but the upper bound that IncreaseBulletAttribute checks against, so new
/// members go before it.
/// </summary>
public enum EBulletAttribute { None, Hp, HpMax, Damage, DamageRange, Max }

/// <summary>Fills, reads and changes the fighting values of units.</summary>
public static class AttributeSystem
{
    /// <summary>
    /// StartFresh, GetHpRatio and NextValue use these slots for units of all kinds. An attribute
    /// enum with health or its maximum elsewhere would have the wrong values clamped and scaled.
    /// </summary>
    const int Hp = 1, HpMax = 2; // the same for every kind

    /// <summary>Everybody at the first level, for whom no record of the player applies.</summary>
    public static MapField<int, PlayerInfo> DefaultPlayerInfos { get; } = [];
    public static MapField<int, CarInfo> DefaultCarInfos { get; } = [];

    public static void Init()
    {
        // Emptied first so that Init can run again: Add throws on a key that is already there. For
        // the same reason ids must be unique within each table.
        DefaultPlayerInfos.Clear();
        DefaultCarInfos.Clear();
        // The debug level applies to soldiers only; the default cars below stay at level 1.
        int level = Setting.config.debugAIInfo ? Setting.config.debugPlayerLevel : 1;
        foreach (var row in Global.ConfigManager.soldierConfig.dataLst)
            if (row.soldierKind != 0) DefaultPlayerInfos.Add(row.id, LevelledSoldier(row.id, level));
        foreach (var row in Global.ConfigManager.carConfig.dataLst) DefaultCarInfos.Add(row.id, LevelledCar(row.id, 1));
    }

    /// <summary>A record with the same level everywhere.</summary>
    public static PlayerInfo LevelledSoldier(int id, int level)
    {
        var info = new PlayerInfo { Id = id };
        Fill(info.FightLevels, PlayerInfo.FightAttributes, level);
        Fill(info.PetLevels, PlayerInfo.PetAttributes, level);
        // The row of level 1 serves only to count the skills, whatever level is asked for. Without
        // such a row the record gets no skill levels.
        var row = Global.ConfigManager.soldierLevelConfig.Of(id, 1);
        Fill(info.SkillLevels, row?.playerSkills.Count ?? 0, level);
        Fill(info.PetSkillLevels, row?.petSkills.Count ?? 0, level);
        return info;
    }

    public static CarInfo LevelledCar(int id, int level)
    {
        var info = new CarInfo { Id = id };
        Fill(info.FightLevels, CarInfo.FightAttributes, level);
        Fill(info.PetLevels, CarInfo.PetAttributes, level);
        var row = Global.ConfigManager.carLevelConfig.Of(id, 1);
        Fill(info.SkillLevels, row?.carSkills.Count ?? 0, level);
        Fill(info.PetSkillLevels, row?.petSkills.Count ?? 0, level);
        return info;
    }

    /// <summary>
    /// Appends, so the list must be empty beforehand for position i to hold the level of attribute
    /// i.
    /// </summary>
    static void Fill(RepeatedField<int> levels, int count, int level)
    {
        for (int i = 0; i < count; i++) levels.Add(level);
    }

    /// <summary>
    /// Keys count from 0: a count of 3 at level 2 gives 0, 1 and 2, each with the value 2.
    /// </summary>
    static void Fill(MapField<int, int> levels, int count, int level)
    {
        for (int i = 0; i < count; i++) levels[i] = level;
    }

    // ---- base values: each attribute has a level of its own

    public static void InitCarAttribute(CarEntity car, IReadOnlyList<int> levels)
    {
        var values = car.attribute;
        if (car.config is { } row)
        {
            // The position in levels is the attribute and the entry is its level: with 5 at
            // position 2, the maximum health comes from the row of level 5. Position 0 is skipped,
            // as it stands for no attribute. The list must not be longer than baseAttributes.
            for (int i = levels.Count - 1; i >= 1; i--)
                values.baseAttributes[i] = Value(Global.ConfigManager.carLevelConfig.Of(row.id, levels[i]), (ECarAttribute)i);
            // Value knows no column for this one and gives 0, so the 1 has to be written after the
            // loop.
            values.baseAttributes[(int)ECarAttribute.DamageValue] = 1;
        }
        // Runs even without a config; the car then starts from whatever its base values already
        // hold.
        StartFresh(values);
    }

    /// <summary>
    /// A missing row and an attribute without a column both give 0. A rotateSpeed of 120 in the
    /// table becomes 2.
    /// </summary>
    static float Value(CarLevelConfigItem? row, ECarAttribute attribute) => row == null ? 0 : attribute switch
    {
        ECarAttribute.HpMax => row.hp,
        ECarAttribute.MoveSpeed => row.moveSpeed,
        ECarAttribute.StartSpeed => row.startSpeed,
        ECarAttribute.StopSpeed => row.stopSpeed,
        ECarAttribute.RotateSpeed => row.rotateSpeed / 60, // degrees a tick
        ECarAttribute.FireResistance => row.fireResistance,
        ECarAttribute.MoveResistance => row.moveResistance,
        ECarAttribute.ViewPortSize => row.viewPortsize,
        ECarAttribute.MoveDelay => row.moveDelay,
        ECarAttribute.Power => row.power,
        ECarAttribute.EffectDelay => row.effectDelay,
        ECarAttribute.EffectValue => row.effectValue,
        ECarAttribute.FloatSpeed => row.floatSpeed,
        _ => 0,
    };

    public static void InitPlayerAttribute(BattlePlayerEntity soldier, IReadOnlyList<int> levels)
    {
        // Without a config the soldier's values stay wholly as they were; unlike a car's, they are
        // not even started afresh.
        if (soldier.SoldierConfig is not { } row) return;
        var values = soldier.attribute;
        for (int i = levels.Count - 1; i >= 1; i--)
            values.baseAttributes[i] = Value(Global.ConfigManager.soldierLevelConfig.Of(row.id, levels[i]), (EBattlePlayerAttribute)i);
        // These three do not depend on a level and replace what the loop wrote, so they must
        // follow it. ActionSpeed is a factor on elapsed time, as in AttackActionData, and 1 leaves
        // that time unchanged.
        values.baseAttributes[(int)EBattlePlayerAttribute.MoveSpeed] = row.moveSpeed;
        values.baseAttributes[(int)EBattlePlayerAttribute.JumpDistance] = row.jumpDistance;
        values.baseAttributes[(int)EBattlePlayerAttribute.ActionSpeed] = 1;
        StartFresh(values);
    }

    /// <summary>
    /// The two attack distances are the first and second entries of one list; an entry that is
    /// absent counts as 0.
    /// </summary>
    static float Value(SoldierLevelConfigItem? row, EBattlePlayerAttribute attribute) => row == null ? 0 : attribute switch
    {
        EBattlePlayerAttribute.HpMax => row.playerHp,
        EBattlePlayerAttribute.Attack => row.attack,
        EBattlePlayerAttribute.AttackDisL => row.playerAttackDis.ElementAtOrDefault(0),
        EBattlePlayerAttribute.AttackDisR => row.playerAttackDis.ElementAtOrDefault(1),
        EBattlePlayerAttribute.AttackFrequence => row.playerAttackFrequence,
        EBattlePlayerAttribute.Fix => row.fix,
        EBattlePlayerAttribute.FixFrequence => row.fixFrequence,
        EBattlePlayerAttribute.Power => row.power,
        EBattlePlayerAttribute.CriticalRate => row.playerCriticalRate,
        EBattlePlayerAttribute.CriticalDamageRate => row.playerCriticalDamageRate,
        EBattlePlayerAttribute.Accuracy => row.playerAccuracy,
        EBattlePlayerAttribute.SKillCdCut => row.playerSkillCdReduce,
        EBattlePlayerAttribute.BulletSpeedRate => row.bulletSpeedRate,
        _ => 0,
    };

    /// <summary>
    /// The columns for a pet stand in the rows of its car, so entityConfigId is the id of the car
    /// and not of the pet. Critical rate and damage have no column here and become 0.
    /// </summary>
    public static void InitPetAttributeByCar(PetEntity pet, IReadOnlyList<int> levels, int entityConfigId)
    {
        for (int i = levels.Count - 1; i >= 0; i--)
        {
            var row = Global.ConfigManager.carLevelConfig.Of(entityConfigId, levels[i]);
            pet.attribute.baseAttributes[i] = row == null ? 0 : (EPetAttribute)i switch
            {
                EPetAttribute.HpMax => row.petHp,
                EPetAttribute.CheckRadius => row.petCheckRadius,
                EPetAttribute.AttackDis => row.petAttackDis,
                EPetAttribute.AttackFrequence => row.petAttackFrequence,
                EPetAttribute.MoveSpeed => row.petMoveSpeed,
                EPetAttribute.Attack => row.petAttack,
                _ => 0,
            };
        }
        StartFresh(pet.attribute);
    }

    /// <summary>
    /// Works as for a car's pet, but from the soldier's rows, and the pet takes over the critical
    /// rate and critical damage of the soldier himself.
    /// </summary>
    public static void InitPetAttributeByPlayer(PetEntity pet, IReadOnlyList<int> levels, int entityConfigId)
    {
        for (int i = levels.Count - 1; i >= 0; i--)
        {
            var row = Global.ConfigManager.soldierLevelConfig.Of(entityConfigId, levels[i]);
            pet.attribute.baseAttributes[i] = row == null ? 0 : (EPetAttribute)i switch
            {
                EPetAttribute.HpMax => row.petHp,
                EPetAttribute.CheckRadius => row.petCheckRadius,
                EPetAttribute.AttackDis => row.petAttackDis,
                EPetAttribute.AttackFrequence => row.petAttackFrequence,
                EPetAttribute.MoveSpeed => row.petMoveSpeed,
                EPetAttribute.Attack => row.petAttack,
                EPetAttribute.CriticalRate => row.playerCriticalRate,
                EPetAttribute.CriticalDamageRate => row.playerCriticalDamageRate,
                _ => 0,
            };
        }
        StartFresh(pet.attribute);
    }

    /// <summary>
    /// Health comes from the weapon row, without levels. The other base values are not set here,
    /// yet StartFresh copies them too, so they must be in baseAttributes before this call; a value
    /// written only to attributes is lost.
    /// </summary>
    public static void InitBulletAttribute(BulletItemEntity bullet)
    {
        if (bullet.WeaponConfig is not { } row) return;
        bullet.attribute.baseAttributes[Hp] = bullet.attribute.baseAttributes[HpMax] = row.hp;
        StartFresh(bullet.attribute);
    }

    /// <summary>
    /// Health is taken from the maximum before the copy, so that both arrays begin with full
    /// health. The copy overwrites all earlier changes to the current values.
    /// </summary>
    static void StartFresh(AttributeComponent values)
    {
        values.baseAttributes[Hp] = values.baseAttributes[HpMax];
        values.baseAttributes.AsSpan().CopyTo(values.attributes.AsSpan());
    }

    // ---- reading and writing: 0 is no attribute

    public static float GetAttribute(IBattleUnit unit, int type) => type > 0 ? unit.attribute?.attributes[type] ?? 0 : 0;
    public static float GetBaseAttribute(IBattleUnit unit, int type) => type > 0 ? unit.attribute?.baseAttributes[type] ?? 0 : 0;
    /// <summary>
    /// Writes the value as it is, with no clamping and no check for death; damage and healing
    /// belong in the Increase methods.
    /// </summary>
    public static void SetAttribute(IBattleUnit unit, int type, float value) { if (type > 0 && unit.attribute is { } values) values.attributes[type] = value; }
    /// <summary>
    /// The current value does not follow until StartFresh copies the base values again.
    /// </summary>
    public static void SetBaseAttribute(IBattleUnit unit, int type, float value)
    {
        if (type > 0 && unit.attribute is { } values) values.baseAttributes[type] = value;
    }

    /// <summary>Health by its maximum; 0 where there is none.</summary>
    public static float GetHpRatio(IBattleUnit unit) => GetAttribute(unit, HpMax) is > 0 and var most ? GetAttribute(unit, Hp) / most : 0;

    /// <summary>True when the car died of it.</summary>
    public static bool IncreaseCarAttribute(IBattleUnit unit, ECarAttribute type, float value, ulong trigger) =>
        type < ECarAttribute.Max && Increase(unit, (int)type, value, trigger);

    /// <summary>True when the soldier died of it.</summary>
    public static bool IncreasePlayerAttribute(IBattleUnit unit, EBattlePlayerAttribute type, float value, ulong trigger) =>
        type < EBattlePlayerAttribute.Max && Increase(unit, (int)type, value, trigger);

    public static void IncreasePetAttribute(IBattleUnit unit, EPetAttribute type, float value, ulong trigger)
    {
        // Pets get no result, but Increase still calls OnDead when their health runs out.
        if (type < EPetAttribute.Max) Increase(unit, (int)type, value, trigger);
    }

    static bool Increase(IBattleUnit unit, int type, float value, ulong trigger)
    {
        if (type <= 0) return false;
        // Damage is a negative value: health 30 with a change of -50 gives -20, is clamped to 0
        // and counts as death.
        bool died = NextValue(unit, type, value, out float now);
        if (died)
        {
            // The killer is set before OnDead, so that it is already known while the death is
            // handled.
            if (unit is CarEntity car) car.SetKiller(trigger);
            else if (unit is BattlePlayerEntity soldier) soldier.SetKiller(trigger);
            // While this runs, GetAttribute still returns the health from before the hit, in the
            // example 30 and not 0.
            unit.OnDead();
        }
        // Only now: leaving the car resets a soldier's values.
        SetAttribute(unit, type, now);
        return died;
    }

    public static void IncreaseBulletAttribute(BulletItemEntity bullet, EBulletAttribute type, float value, ulong trigger)
    {
        if (type is <= EBulletAttribute.None or >= EBulletAttribute.Max) return;
        bool died = NextValue(bullet, (int)type, value, out float now);
        // The other way round than in Increase: the value is stored first, so OnDead already finds
        // the bullet's health at 0.
        SetAttribute(bullet, (int)type, now);
        if (died) bullet.OnDead();
    }

    // True when no health is left.
    static bool NextValue(IBattleUnit unit, int type, float change, out float now)
    {
        // Raising the maximum from 100 to 200 at health 50 keeps the ratio of 0.5 and makes health
        // 100. This works because the caller stores the new maximum only afterwards, so GetHpRatio
        // still sees the old one. Only a change of health itself can report a death.
        now = GetAttribute(unit, type) + change;
        // Healing stops at the maximum: 90 and 30 more give 100 of 100. The inner Max keeps the
        // upper bound from falling below 0, on which Math.Clamp would throw.
        if (type == Hp) now = Math.Clamp(now, 0, MathF.Max(GetAttribute(unit, HpMax), 0));
        else if (type == HpMax) SetAttribute(unit, Hp, now * GetHpRatio(unit)); // the unit is as healthy as before
        return type == Hp && now <= 0;
    }

    public static void IncreaseCarBaseAttribute(CarEntity car, ECarAttribute type, float value)
    {
        // Health is left out because StartFresh derives it from the maximum and would overwrite
        // it.
        if (type is > ECarAttribute.Hp and < ECarAttribute.Max) car.attribute.baseAttributes[(int)type] += value;
    }
}
