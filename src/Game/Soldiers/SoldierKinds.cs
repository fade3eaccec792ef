/*
 * Gives each kind of soldier its own rules for attacking, repairing, releasing skills or guarding.
 * CheckAttackAction or a buff callback decides that something is to be done and asks for a state
 * with SetNextState; the hooks for that state do the work and ask for the state after it. Shooters
 * share Shoot, _curIndex and _isAttackAniFinished, and the kid switches _curIndex between enemies
 * and water. The kinds that serve their own car start from IdleInCar and reach the car through
 * OwnerCar, which may give null.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>Shoots volleys by its patterns.</summary>
public class BattleRemotePlayerEntity : BattlePlayerEntity
{
    /// <summary>
    /// One pattern for each id in attackActions, in the same order; _curIndex points into this
    /// list.
    /// </summary>
    readonly List<AttackActionData> patterns = [];
    protected bool _isAttackAniFinished;
    protected int _curIndex;
    protected AttackActionData? _curAttackAction;

    public BattleRemotePlayerEntity(SoldierConfigItem config) : base(config)
    {
        // OnBulletArrived is virtual, so a pattern calls the override of the actual class, which
        // is how the kid learns where his water lands.
        foreach (int id in config.attackActions) patterns.Add(new AttackActionData(id, OnBulletArrived));
    }

    public virtual void OnBulletArrived(ulong target, BattleEntity world, FlyItemEntity bullet) { }

    protected override void DoAttackBeginAction(BattleEntity world)
    {
        _isAttackAniFinished = false;
        // An index past the end gives null instead of failing; Shoot then treats the attack as
        // over.
        _curAttackAction = _curIndex < patterns.Count ? patterns[_curIndex] : null;
        _curAttackAction?.Reset();
    }

    protected override void DoAttackEndAction(BattleEntity world) => _isAttackAniFinished = true;

    public override void UpdateAttackActionDelay(BattleEntity world)
    {
        // Shoot stands first so that it runs on each update, even after the animation has ended.
        // The attack is over when both are done, in whichever order they finish.
        if (!Shoot(world) && _isAttackAniFinished) SetNextState(EBattlePlayerState.KeepAttack);
    }

    /// <summary>False once the whole pattern has been fired.</summary>
    protected bool Shoot(BattleEntity world, SceneObject? aimAt = null)
    {
        if (_curAttackAction is not { } pattern)
        {
            if (RenderObject != null) Log.Error("REF WARNING _curAttackAction == NULL"); // else he has begun before his model came
            // Without a pattern no shot can end the attack, so it is marked finished here;
            // otherwise he could stay in this state.
            _isAttackAniFinished = true;
            return false;
        }
        // A target of 0 means there is none, so a pattern under way is stopped before its state is
        // read.
        if (ai.target == 0) pattern.Stop();
        if (pattern.ShootFinished) return false;
        if (aimAt == null) pattern.Update(world, this, ai.target);
        else
        {
            // Taken anew on each update, so the aim follows a point that moves with the car.
            ai.targetPos = aimAt.Position;
            pattern.Update(world, this, ai.targetPos);
        }
        return !pattern.ShootFinished;
    }
}

/// <summary>Shoots as well, and puts out fires on the own car with the second pattern.</summary>
public sealed class BattleKidPlayerEntity(SoldierConfigItem config) : BattleRemotePlayerEntity(config)
{
    const int FiresAtOnce = 3;
    /// <summary>His patterns.</summary>
    const int AtEnemies = 0, Water = 1;

    SceneObject? firePoint;

    /// <summary>
    /// Both are needed: the buff can still be there when the remaining fires have already been
    /// claimed.
    /// </summary>
    static bool Burns(CarEntity car) => BuffSystem.HasBuffGroup(car, DefineBuffGroup.CAR_BURNING) && car.FireCount > 0;

    /// <summary>
    /// Pattern and fire point are chosen before the state is requested, because DoAttackBeginAction
    /// picks the pattern by _curIndex.
    /// </summary>
    void StartWater(CarEntity car)
    {
        SetTarget(car.entityId);
        (_curIndex, firePoint) = (Water, car.GetFirePos());
        // Claimed at the start, not when the water lands, so that others see what is left. From 5
        // fires the first claim leaves 2, which still burns; a second leaves -1, and Burns turns
        // false.
        car.FireCount -= FiresAtOnce;
        SetNextState(EBattlePlayerState.KeepOutFire);
    }

    public override void CheckAttackAction(BattleEntity world)
    {
        // Fire on the own car goes before enemies, but only from rest or between attacks, so an
        // attack under way is not cut off.
        if (OwnerCar(world) is { } car && (IsIn(EBattlePlayerState.IdleInCar) || IsIn(EBattlePlayerState.KeepAttack)) && Burns(car)) StartWater(car);
        else
        {
            // Whoever was torn from a fire must not go on with water against enemies.
            if (IsIn(EBattlePlayerState.IdleInCar)) (_curIndex, firePoint) = (AtEnemies, null);
            base.CheckAttackAction(world);
        }
    }

    public override void UpdateAttackActionDelay(BattleEntity world)
    {
        // The target tells water from enemies, as StartWater sets it to the car. The test for 0
        // keeps "no target" from matching "no owner".
        bool onOwnCar = ai.target != 0 && ai.target == ownerId;
        if (Shoot(world, onOwnCar ? firePoint : null) || !_isAttackAniFinished || IsDead) return;
        // Asked after each finished attack, so he goes from enemies to a new fire, or from one
        // fire to the next, without sitting down between.
        if (OwnerCar(world) is { } car && Burns(car)) StartWater(car);
        else if (!onOwnCar) SetNextState(EBattlePlayerState.KeepAttack);
        else
        {
            // The fire is out: target and pattern go back together, or the next attack would send
            // water at an enemy.
            ResetTarget();
            (_curIndex, firePoint) = (AtEnemies, null);
            SetNextState(EBattlePlayerState.IdleInCar);
        }
    }

    public override void OnBulletArrived(ulong target, BattleEntity world, FlyItemEntity bullet)
    {
        // Only water that reaches the own car counts; hits on anything else end here.
        if (target == 0 || target != ownerId || bullet is not BulletItemEntity water || OwnerCar(world) is not { } car) return;
        foreach (int id in water.appendBuffs) car.AddBuff(world, car.entityId, id, EEffectGroup.SelfGroup, -1);
    }

    /// <summary>
    /// A burning car has to be put out before he may repair it; without a car the base rule decides
    /// alone.
    /// </summary>
    public override bool CanFix(BattleEntity world) =>
        base.CanFix(world) && (OwnerCar(world) is not { } car || !BuffSystem.HasBuffGroup(car, DefineBuffGroup.CAR_BURNING));
    public override bool IsAttacking() => base.IsAttacking() || IsIn(EBattlePlayerState.OutFire) || IsIn(EBattlePlayerState.KeepOutFire);
}

/// <summary>Never attacks: heals the own car from the seat.</summary>
public sealed class BattleFixPlayerEntity(SoldierConfigItem config) : BattlePlayerEntity(config)
{
    /// <summary>
    /// Half a unit ahead and 0.3 up: position (2, 0, 1) with forward (0, 0, 1) gives (2, 0.3, 1.5).
    /// </summary>
    Vector3 RepairPoint => position + forward * 0.5f + new Vector3(0, 0.3f, 0);

    public override void CheckAttackAction(BattleEntity world)
    {
        // The pattern fails for a missing car as well as for one at full health.
        if (OwnerCar(world) is not { IsHpFull: false } car || !IsIn(EBattlePlayerState.IdleInCar) || IsFreezed) return;
        SetTarget(car.entityId);
        SetNextState(EBattlePlayerState.DoFix);
    }

    protected override void DoAttackKeepBeginAction(BattleEntity world) => ShowFixEffect(RepairPoint, 0.5f);
    protected override void DoAttackKeepEndAction(BattleEntity world) => HideFixEffect();

    protected override void DoAttackKeepingAction(BattleEntity world)
    {
        if (IsDead) return;
        UpdateFixPos(RepairPoint);
        if (OwnerCar(world) is not { } car) return;
        // The attack delay serves as the pause between repairs, and GetDamage as the amount
        // healed. Time is added only while he waits.
        if (CanAttack())
        {
            car.OnFixAction(GetDamage(), false);
            ResetAttackDelay();
        }
        else IncreaseAttackDelay(world.runtime.deltaTime);
        if (car.IsHpFull) SetNextState(EBattlePlayerState.IdleInCar);
    }

    public override bool IsTargetInAttackRange(BattleEntity world) => true;
    public override bool IsAttacking() => base.IsAttacking() || IsIn(EBattlePlayerState.DoFix);
}

/// <summary>Cheers the crew on with a skill.</summary>
public sealed class BattleBossPlayerEntity(SoldierConfigItem config) : BattlePlayerEntity(config)
{
    /// <summary>
    /// Only asks for the state; the skill itself is released when that state begins, and its end
    /// brings him back to IdleInCar.
    /// </summary>
    public override void CheckAttackAction(BattleEntity world)
    {
        if (IsIn(EBattlePlayerState.IdleInCar) && CheckSkillCanRelease(ESkillType.ActiveHelp, EEffectGroup.SelfGroup, ESkillEffectTarget.People))
            SetNextState(EBattlePlayerState.DoReleaseSkill);
    }

    protected override void DoReleaseSkillBeginAction(BattleEntity world)
    {
        // Checked again because the car may have been lost between the request and the start of
        // the state.
        if (OwnerCar(world) is { IsDead: false }) TryReleaseSkill(ESkillType.ActiveHelp, EEffectGroup.SelfGroup, ESkillEffectTarget.People, world);
    }
    protected override void DoReleaseSkillEndAction(BattleEntity world) => SetNextState(EBattlePlayerState.IdleInCar);
    public override bool IsTargetInAttackRange(BattleEntity world) => true;
}

/// <summary>Does nothing but be there: its standing skills do the work.</summary>
public sealed class BattleCatPlayerEntity(SoldierConfigItem config) : BattlePlayerEntity(config)
{
    public override void CheckAttackAction(BattleEntity world) { }
    public override bool IsTargetInAttackRange(BattleEntity world) => true;

    /// <summary>Each wave of his paw shows that luck is aboard.</summary>
    public override void OnAnimationEvent(string eventName)
    {
        // The event name is not looked at: any animation event shows the effect of his first
        // skill, provided he has an owner and a skill.
        if (HaveOwner && skill.skills.Count > 0) World?.ShowEffect(skill.skills[0].Config.effectId, position + OverHead, 1, DefineLayer.Effect);
    }
}

/// <summary>Falls asleep when the car is badly hurt, and dreams it well again.</summary>
public sealed class BattleSleepPlayerEntity(SoldierConfigItem config) : BattlePlayerEntity(config)
{
    /// <summary>
    /// With a rate of 0.3, a HpPercent of 0.3 keeps him awake and 0.29 lets him try. One sleeper at
    /// a time may begin, so that two do not spend their skills on the same wound.
    /// </summary>
    public override void CheckAttackAction(BattleEntity world)
    {
        if (!IsIn(EBattlePlayerState.IdleInCar) || OwnerCar(world) is not { } car || SomeoneFallsAsleep(world, car)) return;
        // The attack rate stands for the share of health below which he does it.
        if (car.HpPercent >= GetAttribute(EBattlePlayerAttribute.AttackFrequence)
            || !CheckSkillCanRelease(ESkillType.ActiveAttack, EEffectGroup.SelfGroup, ESkillEffectTarget.Car)) return;
        TryReleaseSkill(ESkillType.ActiveAttack, EEffectGroup.SelfGroup, ESkillEffectTarget.Car, world);
        SetNextState(EBattlePlayerState.LongAttackBegin);
    }

    static bool SomeoneFallsAsleep(BattleEntity world, CarEntity car)
    {
        // The requested state counts as well as the current one, else two sleepers checked one
        // after the other could both begin before either has changed.
        foreach (var seat in car.People)
            if (world.GetPlayerEntity(seat.PeoplEntityId) is BattleSleepPlayerEntity other
                && (other.IsIn(EBattlePlayerState.LongAttackBegin) || other.state.nextState == (int)EBattlePlayerState.LongAttackBegin)) return true;
        return false;
    }

    public override bool IsTargetInAttackRange(BattleEntity world) => true;
    public override bool Mends => false;
    public override bool CanDizzy() => false;
}

/// <summary>Holds an umbrella over the crew while the shield buff lasts.</summary>
public sealed class BattleGuardPlayerEntity(SoldierConfigItem config) : BattlePlayerEntity(config)
{
    /// <summary>
    /// Null until the model has come, so each use has to allow for a guard without an umbrella.
    /// </summary>
    UmbrellaRenderObject? umbrellaRenderObj;

    public bool IsGuarding => IsInLongAttack;
    /// <summary>For the whole car: his umbrella is no wider than his seat.</summary>
    public bool Catches(BulletItemEntity bullet) => umbrellaRenderObj?.Catch(bullet) == true;

    public override void OnResourceLoaded(EntityRenderObject? view)
    {
        base.OnResourceLoaded(view);
        if (BattleView is not { } own) return;
        // A view used before may still carry its umbrella as a child; taking that one avoids
        // hanging up a second.
        if (own.Object.GetComponentInChildren<UmbrellaRenderObject>() is { } kept) SetUmbrella(kept);
        else if (Tables.modelConfig.GetItem(SoldierConfig.eid) is { resource.Length: > 0 } model)
            ResourceManager.Instance.LoadAsync(model.resource, (_, info) =>
            {
                // By now the view may be gone or an umbrella found, and then the loaded one is not
                // needed.
                if (BattleView == null || umbrellaRenderObj != null) info.Release();
                else SetUmbrella(info.Instantiate(BattleView.Object)?.GetOrAddComponent<UmbrellaRenderObject>());
            });
    }

    void SetUmbrella(UmbrellaRenderObject? umbrella)
    {
        if (umbrella == null || BattleView == null) return;
        umbrellaRenderObj = umbrella;
        umbrella.SetOwner(this);
        umbrella.Initialize();
        umbrella.Object.SetParent(BattleView.Object, keepWorldPlace: false);
        (umbrella.Object.LocalPosition, umbrella.Object.LocalRotation, umbrella.Object.LocalScale) =
            (default, Quaternion.Identity, new(SoldierConfig.scale));
    }

    /// <summary>
    /// Releases the skill from the seat as soon as it can; the umbrella does not open here but
    /// through OnBuffEnable, when the guard buff arrives.
    /// </summary>
    public override void OnUpdate(BattleEntity world)
    {
        base.OnUpdate(world);
        if (!IsIn(EBattlePlayerState.IdleInCar) || !CheckSkillCanRelease(ESkillType.ActiveHelp, EEffectGroup.Self, ESkillEffectTarget.People)) return;
        TryReleaseSkill(ESkillType.ActiveHelp, EEffectGroup.Self, ESkillEffectTarget.People, world);
        ResetTarget();
        CheckIsCarInAttackRange(world);
    }

    public override void OnBuffEnable(BuffConfigItem row, ulong sender, int param)
    {
        base.OnBuffEnable(row, sender, param);
        // While he is repairing, the buff does not raise the umbrella.
        if (row.groupId == DefineBuffGroup.PEOPLE_GUARD && HaveOwner && IsIn(EBattlePlayerState.IdleInCar) && !runtime.isFixing)
            SetNextState(EBattlePlayerState.LongAttackBegin);
    }

    public override void OnBuffDisable(BuffConfigItem row, ulong sender, int param)
    {
        base.OnBuffDisable(row, sender, param);
        if (row.groupId != DefineBuffGroup.PEOPLE_GUARD) return;
        // Only a guard already holding the umbrella has to fold it; the cooldown below is reset in
        // any state.
        if (HaveOwner && IsIn(EBattlePlayerState.LongAttacking)) SetNextState(EBattlePlayerState.LongAttackEnd);
        ResetSkillCooldown(param); // the skill that gave the buff
    }

    protected override void DoAttackKeepBeginAction(BattleEntity world)
    {
        Play3DAudio(BattleCommonAudio.openUmbrellaAudio);
        umbrellaRenderObj?.Show(true);
    }

    protected override void DoAttackKeepEndAction(BattleEntity world) => umbrellaRenderObj?.Show(false);
    public override void CheckAttackAction(BattleEntity world) { }
    public override bool IsTargetInAttackRange(BattleEntity world) => true;
    public override bool CanFix(BattleEntity world) => base.CanFix(world) && !IsGuarding;
    public override bool IsAttacking() => base.IsAttacking() || IsGuarding;

    public override void OnDisappear()
    {
        // Folded while it can still be reached, since OnResourceLoaded may find this same umbrella
        // again on a view that is reused.
        umbrellaRenderObj?.Show(false);
        umbrellaRenderObj = null;
        base.OnDisappear();
    }
}
