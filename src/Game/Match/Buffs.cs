/*
 * Holds a unit's buffs and defines what they do while they last. The component files instances by
 * group and id and keeps the waiting requests; BuffSystem drives both. A buff is enabled once,
 * updated every tick until it expires or is removed, and disabled at the end, telling its unit at
 * each stage. The two derived kinds change an attribute of the unit or the value and time of its
 * other buffs.
 */
using Engine;
using Framework;

namespace Game;

/// <summary>
/// How a buff that changes other buffs reads its attrType: as one of these, not as an attribute of
/// the unit.
/// </summary>
public enum EBuffAttribute { None, Time, Value, Max }

/// <summary>A buff that was asked for and waits for the unit's next buff step.</summary>
public record struct BuffTrigger(ulong trigger, int param);

/// <summary>A unit's buffs: running ones by group and id, and those asked for.</summary>
public sealed class BuffComponent : BaseComponent
{
    /// <summary>
    /// Group id, then buff id, then the instances. Lists may be empty, so a key alone doesn't mean
    /// that a buff is running.
    /// </summary>
    public readonly Dictionary<int, Dictionary<int, List<BaseBuff>>> buffs = new(10);
    /// <summary>
    /// Sorted, so waiting requests start by ascending buff id, whatever the order in which they
    /// were made.
    /// </summary>
    public readonly SortedDictionary<int, NativeList<BuffTrigger>> addBuffIds = [];
    public readonly HashSet<BaseBuff> buffList = [];

    /// <summary>The instances in the order in which they came; the set above only answers whether one is held.</summary>
    internal readonly List<BaseBuff> running = [];

    /// <summary>
    /// Forgets the buffs without disabling them: attribute changes aren't taken back and the unit
    /// isn't told. BuffSystem.RemoveAllBuff ends them properly.
    /// </summary>
    public override void Reset()
    {
        buffs.Clear();
        buffList.Clear();
        running.Clear();
        ReleaseRequests();
    }

    /// <summary>
    /// Reached from Reset and from the finalizer. Clearing the dictionary keeps the second call
    /// from disposing the same lists again.
    /// </summary>
    void ReleaseRequests()
    {
        foreach (var requests in addBuffIds.Values) requests.Dispose();
        addBuffIds.Clear();
    }

    ~BuffComponent() => ReleaseRequests();

    /// <summary>
    /// Creates the group and list that are missing, so merely asking leaves empty ones behind.
    /// </summary>
    internal List<BaseBuff> Instances(BuffConfigItem row)
    {
        if (!buffs.TryGetValue(row.groupId, out var group)) buffs.Add(row.groupId, group = new(5));
        if (!group.TryGetValue(row.id, out var list)) group.Add(row.id, list = new(5));
        return list;
    }

    /// <summary>
    /// Set and list must hold the same buffs, so the list changes only if the set did; taking a
    /// buff twice has no effect.
    /// </summary>
    internal void Take(BaseBuff buff)
    {
        if (buffList.Add(buff)) running.Add(buff);
    }

    internal void Drop(BaseBuff buff)
    {
        if (buffList.Remove(buff)) running.Remove(buff);
    }
}

/// <summary>One effect on a unit. States, summons and skills are told to the unit, which knows what they mean.</summary>
public class BaseBuff(BuffConfigItem? config, BuffTrigger request)
{
    public readonly BuffConfigItem? config = config;
    public ulong trigger = request.trigger;
    protected readonly int _param = request.param;
    public bool enable;
    /// <summary>
    /// Seconds left, and the span that the last refill allowed, which is -1 for an untimed buff.
    /// </summary>
    public float remainTime, existTime;
    float effectStepTime = -1, nextEffectTime;

    public BaseBuff(int buffId, BuffTrigger request) : this(Global.ConfigManager.buffConfig.GetItem(buffId), request) { }

    bool IsTimed => config?.buffContinueType == EBuffContinueType.Time;
    /// <summary>
    /// Once has expired as soon as it is asked, Time when nothing is left, and the other kinds last
    /// until they are removed. A buff without a row or not enabled counts as expired too.
    /// </summary>
    public bool IsExpired => config == null || !enable || config.buffContinueType switch
    {
        EBuffContinueType.Once => true,
        EBuffContinueType.Time => remainTime <= 0,
        _ => false,
    };

    public static BaseBuff? CreateBuff(BuffConfigItem row, BuffTrigger request) => row.BuffType switch
    {
        EBuffType.ChangeAttribute => new AttributeBuff(row, request),
        EBuffType.EffectToBuff => new BuffEffectBuff(row, request),
        > EBuffType.None and < EBuffType.Max => new BaseBuff(row, request),
        _ => null,
    };

    public virtual void OnEnable(BattleEntity world, IBattleUnit unit, bool immediateEffect)
    {
        effectStepTime = config!.effectStep;
        ExtendTime(IsTimed ? config.continueParam : -1, trigger);
        enable = true;
        // The first repeated effect comes a full step after the start; the immediate one covers
        // the start itself.
        nextEffectTime = effectStepTime;
        unit.OnBuffEnable(config, trigger, _param);
        if (immediateEffect) OnEffect(world, unit);
    }

    public virtual void OnEffect(BattleEntity world, IBattleUnit unit) => unit.OnBuffEffect(config!, trigger, _param);

    public virtual void OnDisable(BattleEntity world, IBattleUnit unit)
    {
        enable = false;
        unit.OnBuffDisable(config!, trigger, _param);
    }

    public virtual void OnUpdate(BattleEntity world, IBattleUnit unit)
    {
        float dt = world.runtime.deltaTime;
        if (IsTimed && remainTime > 0) remainTime -= dt;
        // A step of 0 or less means no repeats. The wait restarts in full without carrying over
        // the excess: with a step of 0.5 and ticks of 0.2 the effect comes at 0.6 and 1.2 seconds.
        if (effectStepTime > 0 && (nextEffectTime -= dt) <= 0)
        {
            nextEffectTime = effectStepTime;
            OnEffect(world, unit);
        }
    }

    /// <summary>Refills a timed buff, never beyond its duration.</summary>
    public void ExtendTime(float extendTime, ulong trigger)
    {
        if (!IsTimed)
        {
            existTime = -1;
            return;
        }
        // With a refill of 4 and a continueTime of 10 the span is 4: a buff with 3 seconds left
        // goes to min(3 + 4, 4) = 4, not to 7.
        existTime = MathF.Min(extendTime, config!.continueTime);
        remainTime = MathF.Min(remainTime + extendTime, existTime);
        // The latest source takes the buff over, and removal on behalf of the former one no longer
        // finds it.
        this.trigger = trigger;
    }

    public virtual void ExtendValue(BattleEntity world, IBattleUnit unit, ulong trigger) => this.trigger = trigger;

    /// <summary>Another buff changes this one: its value or the time that it has left.</summary>
    public void EffectByBuff(BuffConfigItem effect, IBattleUnit unit)
    {
        // A percentage of time refers to the whole span, not to what is left: 0.25 of a span of 8
        // adds 2 seconds. Unlike a refill this isn't capped, and a negative value can make the
        // buff expire.
        float value = effect.GetModifyValue();
        if (effect.attrType == (int)EBuffAttribute.Value) EffectByBuffValue(unit, effect, value);
        else if (effect.attrType == (int)EBuffAttribute.Time && IsTimed)
            remainTime += effect.modifyPattern == EBuffModifyPattern.Percent ? value * existTime : value;
    }

    protected virtual void EffectByBuffValue(IBattleUnit unit, BuffConfigItem effect, float value) { }
}

/// <summary>Raises or lowers an attribute, once or at every effect.</summary>
public sealed class AttributeBuff(BuffConfigItem config, BuffTrigger request) : BaseBuff(config, request)
{
    const int FirstSleepBuff = 142_000, LastSleepBuff = 142_999;

    /// <summary>
    /// The critical figures stay 0 except for the sleepers' buffs. The total adds up everything
    /// given, critical hits included, so that it can be undone.
    /// </summary>
    float baseModifyValue, criticalRate, criticalValue, totalModifyValue;

    /// <summary>All that it has changed so far.</summary>
    internal float Given => totalModifyValue;

    /// <summary>
    /// Gives the value itself and passes false on, or OnEffect would give it a second time at the
    /// start.
    /// </summary>
    public override void OnEnable(BattleEntity world, IBattleUnit unit, bool immediateEffect)
    {
        WorkOutAndModify(world, unit);
        base.OnEnable(world, unit, false);
    }

    public override void OnEffect(BattleEntity world, IBattleUnit unit)
    {
        ModifyAttribute(unit, baseModifyValue);
        base.OnEffect(world, unit);
    }

    public override void OnDisable(BattleEntity world, IBattleUnit unit)
    {
        // Takes back the sum and not the single value: 5 at the start and two repeats of 5 are
        // undone with -15.
        if (config!.revertAttr) Change(unit, -totalModifyValue);
        base.OnDisable(world, unit);
    }

    /// <summary>
    /// Works the value out afresh from the attributes as they are now. At 10 percent of 100, a
    /// second helping is 10 if it refers to the base, but 11 if it refers to the current value,
    /// which already holds the first.
    /// </summary>
    public override void ExtendValue(BattleEntity world, IBattleUnit unit, ulong trigger)
    {
        WorkOutAndModify(world, unit);
        base.ExtendValue(world, unit, trigger);
    }

    protected override void EffectByBuffValue(IBattleUnit unit, BuffConfigItem effect, float value) =>
        ModifyAttribute(unit, effect.modifyPattern == EBuffModifyPattern.Percent ? baseModifyValue * value : value);

    void WorkOutAndModify(BattleEntity world, IBattleUnit unit)
    {
        int attribute = config!.attrType;
        // An attribute number outside the unit's list leaves the base value at 0.
        if (attribute <= 0 || attribute >= unit.attribute.attributes.Count) return;
        float value = config.GetModifyValue();
        // The level of another attribute is added to the configured value before the pattern
        // applies; for cars the sum is held within that attribute's limits.
        if (config.checkAttrType != 0)
        {
            value += AttributeSystem.GetAttribute(unit, config.checkAttrType);
            if (unit is CarEntity) value = BattleCommonData.ClampCarAttribute(config.checkAttrType, value);
        }
        // Matters for percentages only: 0.2 of a reference of 50 gives 10, while a fixed value
        // ignores it.
        float reference = config.BuffEffectAttrType switch
        {
            EBuffEffctAttrType.Base => AttributeSystem.GetBaseAttribute(unit, attribute),
            EBuffEffctAttrType.Current => AttributeSystem.GetAttribute(unit, attribute),
            _ => 0,
        };
        // This one buff is a share of full health whatever its pattern says: 0.3 with a maximum of
        // 1000 gives 300.
        bool isOfAllHealth = config.id == CarEntity.RepairKillBuff;
        baseModifyValue = isOfAllHealth ? value * AttributeSystem.GetAttribute(unit, (int)ECarAttribute.HpMax) : config.modifyPattern switch
        {
            EBuffModifyPattern.Fixed => value,
            EBuffModifyPattern.Percent => reference * value,
            _ => 0,
        };
        // The sleeper's critical figures are copied here, so later effects don't have to find him
        // again.
        if (config.id is >= FirstSleepBuff and <= LastSleepBuff && world.GetPlayerEntity(trigger) is BattleSleepPlayerEntity sleeper)
        {
            criticalRate = AttributeSystem.GetAttribute(sleeper, (int)EBattlePlayerAttribute.CriticalRate);
            criticalValue = AttributeSystem.GetAttribute(sleeper, (int)EBattlePlayerAttribute.CriticalDamageRate);
        }
        ModifyAttribute(unit, baseModifyValue);
    }

    void ModifyAttribute(IBattleUnit unit, float value)
    {
        // Rolled anew for each change, so one repeat may be critical and the next not: 10 with a
        // critical value of 1.5 becomes 15.
        if (criticalRate > 0 && GameRandom.Value < criticalRate) value *= criticalValue;
        Change(unit, value);
    }

    // Undoing takes back exactly what was given, without another critical roll.
    void Change(IBattleUnit unit, float value)
    {
        totalModifyValue += value;
        // The same attrType number means a different attribute for a player, a pet and a car, so
        // the kind of unit decides how it is read.
        switch (unit.Entity.EntityType)
        {
            case EEntityType.Player: AttributeSystem.IncreasePlayerAttribute(unit, (EBattlePlayerAttribute)config!.attrType, value, trigger); break;
            case EEntityType.Pet: AttributeSystem.IncreasePetAttribute(unit, (EPetAttribute)config!.attrType, value, 0); break;
            case EEntityType.Car: AttributeSystem.IncreaseCarAttribute(unit, (ECarAttribute)config!.attrType, value, trigger); break;
        }
    }
}

/// <summary>Changes other buffs of the same unit.</summary>
public sealed class BuffEffectBuff(BuffConfigItem config, BuffTrigger request) : BaseBuff(config, request)
{
    public override void OnEffect(BattleEntity world, IBattleUnit unit)
    {
        base.OnEffect(world, unit);
        if (unit.buff is not { } held || !held.buffs.TryGetValue(config!.targetBuff, out var group)) return;
        // For each buff id in the target group just the newest fitting instance is changed.
        // Expired ones are passed over and, with checkTrigger, those from another source too; the
        // search then goes on to the next older one.
        foreach (var instances in group.Values)
        {
            for (int i = instances.Count - 1; i >= 0; i--)
            {
                bool isOfAnother = config.checkTrigger && instances[i].trigger != trigger;
                if (instances[i].IsExpired || isOfAnother) continue;
                instances[i].EffectByBuff(config, unit);
                break;
            }
        }
    }
}
