/*
 * Decides whom a soldier attacks and when, and applies damage, buffs, skills and death to him. His
 * car calls CheckAttackAction, which finds a target and asks for the KeepAttack state; the states
 * call the On... methods, which pass on to the Do... hooks that subclasses override. The target is
 * kept in ai.target as an id, 0 for none, and looked up in the world when it is needed. Buffs for
 * people go to BuffSystem, those for other kinds into runtime.buffCache, from which
 * AppendCachedBuffs hands them to a unit that comes later.
 */
using System.Numerics;
using Engine;

namespace Game;

// How a soldier attacks, is hurt, takes buffs and dies. His kind fills the hooks.
partial class BattlePlayerEntity
{
    const float AcquireShare = 0.85f; // a target is taken within this share of the reach and kept within all of it

    public BaseEntity Entity => this;
    public Vector3 GetCenterPos() => position;
    public float GetHeight() => 0;
    /// <summary>
    /// Compares squares, so the caller passes the radius squared. A target exactly on the edge is
    /// out.
    /// </summary>
    public bool IsInSqrtAttackRange(Vector3 pos, float squaredRadius) => (pos - position).Flat().LengthSquared() < squaredRadius;

    /// <summary>Only whoever repairs on the ground can be hit.</summary>
    public bool CanBeTarget(int team) =>
        HaveOwner && team != runtime.playerGroup && IsIn(EBattlePlayerState.FixOnLand) && !IsDead
            && !BuffSystem.HasBuffGroup(this, DefineBuffGroup.PEOPLE_COVER);

    // ---- target

    public void SetTarget(ulong id) => ai.target = id;
    public void ResetTarget() => ai.target = 0;
    public void ResetAttackDelay() => runtime.attackDelay = 0;
    public void IncreaseAttackDelay(float seconds) => runtime.attackDelay += seconds;

    /// <summary>The car asks every seated soldier in every tick.</summary>
    public virtual void CheckAttackAction(BattleEntity world)
    {
        if (!IsIn(EBattlePlayerState.IdleInCar)) return;
        // An attractor within reach comes first and stays the target; only without one does the
        // search run, which may set another.
        if (!IsBeAttracted(world) && !CheckIsPlayerOrCarInAttackRange(world)) return;
        if (OwnerCar(world) is { } car && car == BattleEntity.Self)
            Global.BattleGuideManager?.OnGuideActionFinished(EBattleGuideType.Attack, EBattleGuideType.EventTrans, EBattleGuideType.TakePeople);
        SetNextState(EBattlePlayerState.KeepAttack);
    }

    /// <summary>
    /// With a reach of 10 he takes targets within 8.5, compared as 72.25, while
    /// IsTargetInAttackRange keeps them up to 10. The gap stops a target at the edge from being
    /// taken and lost in turn.
    /// </summary>
    float SquaredAcquireReach
    {
        get
        {
            float reach = AcquireShare * GetAttribute(EBattlePlayerAttribute.AttackDisR);
            return reach * reach;
        }
    }

    /// <summary>
    /// OnBuffEnable has made the sender of the attracting buff his target. It counts only while it
    /// exists, can be hit and lies within the shorter reach.
    /// </summary>
    protected bool IsBeAttracted(BattleEntity world) =>
        BuffSystem.HasBuffGroup(this, DefineBuffGroup.PEOPLE_ATTRACTING) && world.GetTargetEntity(ai.target) is { } target
            && target.CanBeTarget(runtime.playerGroup) && (target.GetCenterPos() - position).Flat().LengthSquared() < SquaredAcquireReach;

    /// <summary>Whoever is found becomes his target.</summary>
    protected bool CheckIsPlayerOrCarInAttackRange(BattleEntity world)
    {
        float squaredReach = SquaredAcquireReach;
        // Runs from the end of the list, and the first match wins, not the nearest. Cars are tried
        // only when no soldier fits.
        for (int i = world.totalPlayerLst.Count - 1; i >= 0; i--)
        {
            var soldier = world.totalPlayerLst[i];
            if (!soldier.CanBeTarget(runtime.playerGroup) || !soldier.IsInSqrtAttackRange(position, squaredReach)) continue;
            SetTarget(soldier.entityId);
            return true;
        }
        return CheckIsCarInAttackRange(world);
    }

    protected bool CheckIsCarInAttackRange(BattleEntity world)
    {
        if (FindCar(world, SquaredAcquireReach) is not { } car) return false;
        SetTarget(car.entityId);
        return true;
    }

    protected CarEntity? FindCar(BattleEntity world, float squaredRadius)
    {
        for (int i = world.totalCarLst.Count - 1; i >= 0; i--)
            if (world.totalCarLst[i] is { } car && car.CanBeTarget(runtime.playerGroup) && car.IsInSqrtAttackRange(position, squaredRadius)) return car;
        return null;
    }

    public virtual bool IsTargetInAttackRange(BattleEntity world)
    {
        // A target that has gone is forgotten here. One that is merely out of range or cannot be
        // hit keeps its id, and only the answer is false.
        if (world.GetTargetEntity(ai.target) is not { } target)
        {
            ResetTarget();
            return false;
        }
        float reach = GetAttribute(EBattlePlayerAttribute.AttackDisR);
        return target.CanBeTarget(runtime.playerGroup) && target.IsInSqrtAttackRange(position, reach * reach);
    }

    /// <summary>
    /// AttackFrequence works as a waiting time, shortened by ActionSpeed: at 2 with a speed of 2, a
    /// delay of 1 is enough, since 2 &lt;= 1 * 2.
    /// </summary>
    public virtual bool CanAttack() =>
        !IsFreezed && GetAttribute(EBattlePlayerAttribute.AttackFrequence) <= runtime.attackDelay * GetAttribute(EBattlePlayerAttribute.ActionSpeed);
    public virtual bool IsAttacking() => IsIn(EBattlePlayerState.DoAttack) || IsIn(EBattlePlayerState.KeepAttack) || IsIn(EBattlePlayerState.DoReleaseSkill);
    protected bool IsInLongAttack =>
        IsIn(EBattlePlayerState.LongAttackBegin) || IsIn(EBattlePlayerState.LongAttacking) || IsIn(EBattlePlayerState.LongAttackEnd);
    /// <summary>
    /// The long attack states are not part of IsAttacking, so by this rule dizziness does not
    /// interrupt them.
    /// </summary>
    public virtual bool CanDizzy() =>
        IsIn(EBattlePlayerState.IdleInCar) || IsIn(EBattlePlayerState.FixOnLand) || IsIn(EBattlePlayerState.FixOnCar) || IsAttacking();
    /// <summary>Lends a hand with repairs, if not just now.</summary>
    public virtual bool Mends => true;
    public virtual bool CanFix(BattleEntity world) => Mends && (IsIn(EBattlePlayerState.IdleInCar) || IsIn(EBattlePlayerState.DoFix)) && !runtime.isFixing;

    /// <summary>
    /// After coming round he must find a target anew and wait the full attack time again.
    /// </summary>
    public virtual void OnDizzy(BattleEntity world)
    {
        ResetTarget();
        ResetAttackDelay();
    }

    // ---- hooks of the kinds: the states call them while there is something to see. Those at an animation's end come in every tick until the kind goes on.

    public void OnAttackBegin(BattleEntity world) { if (_renderObject != null) DoAttackBeginAction(world); }
    public void OnAttackEnd(BattleEntity world) { if (_renderObject != null) DoAttackEndAction(world); }
    public void OnAttackFinished(BattleEntity world) { if (_renderObject != null) DoAttackFinishedAction(world); }
    public void OnAttackKeepBegin(BattleEntity world) { if (_renderObject != null) DoAttackKeepBeginAction(world); }
    public void OnAttackKeeping(BattleEntity world) { if (_renderObject != null) DoAttackKeepingAction(world); }
    public void OnAttackKeepEnd(BattleEntity world) { if (_renderObject != null) DoAttackKeepEndAction(world); }
    public void OnReleaseSkillBegin(BattleEntity world) { if (_renderObject != null) DoReleaseSkillBeginAction(world); }
    public void OnReleaseSkillEnd(BattleEntity world) { if (_renderObject != null) DoReleaseSkillEndAction(world); }
    protected virtual void DoAttackBeginAction(BattleEntity world) { }
    protected virtual void DoAttackEndAction(BattleEntity world) { }
    protected virtual void DoAttackFinishedAction(BattleEntity world) { }
    protected virtual void DoAttackKeepBeginAction(BattleEntity world) { }
    protected virtual void DoAttackKeepingAction(BattleEntity world) { }
    protected virtual void DoAttackKeepEndAction(BattleEntity world) { }
    protected virtual void DoReleaseSkillBeginAction(BattleEntity world) { }
    protected virtual void DoReleaseSkillEndAction(BattleEntity world) { }
    public virtual void UpdateAttackActionDelay(BattleEntity world) { }

    // ---- what an attack carries

    public float GetDamage()
    {
        float damage = GetAttribute(EBattlePlayerAttribute.Attack);
        // Rolls anew in each call, so two calls for one attack may differ. A hit of 100 with a
        // CriticalDamageRate of 1.5 becomes 150, not 250.
        return GameRandom.Value < GetAttribute(EBattlePlayerAttribute.CriticalRate) ? damage * GetAttribute(EBattlePlayerAttribute.CriticalDamageRate) : damage;
    }

    /// <summary>One shared list: it holds until the next call.</summary>
    public List<int> GetAttackBuffs()
    {
        intListBuffer.Clear();
        const int slot = (int)EBattlePlayerAttribute.AttackBuffs;
        // The attribute's number is also its index in FightLevels. Without player info, that slot
        // or a config row, the list comes back empty, not null.
        if (runtime.playerInfo is not { } info || slot >= info.FightLevels.Count
            || Tables.soldierLevelConfig.Of(SoldierConfig.id, info.FightLevels[slot]) is not { } row) return intListBuffer;
        BattleUnitHelper.AddAttackBuffs(intListBuffer, row.attackBuffs, buff);
        return intListBuffer;
    }

    // ---- skills

    public void ReleaseHoloSkill(BattleEntity world) => TryReleaseSkill(ESkillType.Holo, EEffectGroup.Self, ESkillEffectTarget.People, world);
    public void TryReleaseSkill(ESkillType type, EEffectGroup group, ESkillEffectTarget target, BattleEntity world) =>
        BattleUnitHelper.TryReleaseSkill(this, type, group, target, world);
    bool CanUseSkills => !IsDead && !runtime.isFreezed;
    public bool HaveSkillCanRelease(ESkillType type, EEffectGroup group, ESkillEffectTarget target, List<Skill> ready) =>
        CanUseSkills && SkillSystem.HaveSkillCanRelease(type, group, target, skill, ready);
    public bool CheckSkillCanRelease(ESkillType type, EEffectGroup group, ESkillEffectTarget target) =>
        CanUseSkills && SkillSystem.CheckSkillCanRelease(type, group, target, skill);
    public void ResetSkillCooldown(int skillId) { if (!IsDead) BattleUnitHelper.ResetSkillCooldown(skill, skillId); }

    /// <summary>
    /// Summoning is left to the subclass; other skills take the target that was stored in ai
    /// beforehand.
    /// </summary>
    public void OnSkillRelease(BattleEntity world, SkillConfigItem released)
    {
        if (released.SkillType == ESkillType.Summon) OnSummonPet(world, released);
        else SkillSystem.OnReleaseSkill(world, released, this, runtime.playerGroup, ai.skillTarget, ai.skillTargetPos);
    }

    protected virtual void OnSummonPet(BattleEntity world, SkillConfigItem summon) { }

    // ---- damage

    public void OnReciveDamage(BattleEntity world, float damage, ulong sender, WeaponConfigItem? weapon, List<int>? buffs)
    {
        if (weapon == null || IsDead || BuffSystem.HasBuffGroup(this, DefineBuffGroup.PEOPLE_COVER)) return;
        // A weapon that cannot harm people still passes on its buffs below.
        if (weapon.CanMakeDamage(EDamageTargetType.People)) AttributeSystem.IncreasePlayerAttribute(this, EBattlePlayerAttribute.Hp, -damage, sender);
        // Asked again, since the damage may have killed him.
        if (IsDead || buffs == null) return;
        // The list may be a shared one and shrink while AddBuff runs; an index past its new end is
        // skipped.
        for (int i = buffs.Count - 1; i >= 0; i--)
            if (i < buffs.Count) AddBuff(world, sender, buffs[i], EEffectGroup.Enemy, -1);
    }

    public override void OnTriggerEnterAction(Collider other)
    {
        if (IsDead || !IsIn(EBattlePlayerState.FixOnLand) || World is not { } world || BulletItemEntity.From(other, runtime.playerGroup) is not { } bullet)
            return;
        // The sender is 0 when no car is found for the bullet's owner.
        ulong sender = world.GetCarEntity(bullet.runtime.ownerId)?.entityId ?? 0;
        // The bullet is spent in any case, even if cover then turns the damage away.
        bullet.SetNextState((int)EItemState.Disappear);
        OnReciveDamage(world, bullet.GetAttribute(EBulletAttribute.Damage), sender, bullet.WeaponConfig, bullet.appendBuffs);
    }

    // ---- buffs

    public void AddBuff(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param)
    {
        if (IsDead || Tables.buffConfig.GetItem(buffId) is not { } row) return;
        // Buffs for people end here, taken or refused; those for other kinds go on to the cache.
        if (row.BuffEffectTarget == EBuffEffectTarget.People)
        {
            if (BattleUnitHelper.Accepts(row, group, SoldierConfig.immuBuffs, SoldierConfig.soldierGroup))
                BuffSystem.AddBuff(world, sender, this, buffId, param);
            return;
        }
        // Reaches a pet that is already there; the cache entry below serves one that comes later.
        if (row is { BuffEffectTarget: EBuffEffectTarget.Pet, EffectGroup: EEffectGroup.Self }) AddBuffToPet(world, sender, buffId, row.EffectGroup, param);
        if (!runtime.buffCache.TryGetValue(row.BuffEffectTarget, out var cached)) runtime.buffCache.Add(row.BuffEffectTarget, cached = []);
        // Duplicates are kept: the same buff twice makes two entries, and RemoveCachedBuff takes
        // out one at a time.
        cached.Add(new(buffId, sender, group, param));
    }

    /// <summary>
    /// This and the next two go through his car; without one nothing happens.
    /// </summary>
    public void AddBuffToCar(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param) =>
        OwnerCar(world)?.AddBuffToCar(world, sender, buffId, group, param);
    public void AddBuffToPlayers(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param) =>
        OwnerCar(world)?.AddBuffToPlayers(world, sender, buffId, group, param);
    public void AddBuffToPets(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param) =>
        OwnerCar(world)?.AddBuffToPets(world, sender, buffId, group, param);
    public virtual void AddBuffToPet(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param) { }
    public virtual void RemoveBuffFromPet(BattleEntity world, ulong sender, int buffId, bool removeAll) { }
    public void RemoveBuffs(BattleEntity world, ulong sender, int buffId, bool removeAll) => BuffSystem.RemoveBuff(world, sender, this, buffId, removeAll);

    /// <summary>Hands over what was meant for a pet before it was there.</summary>
    public void AppendCachedBuffs(BattleEntity world, IBattleUnit unit, EBuffEffectTarget kind)
    {
        // The entries stay in the cache, so a unit that comes later still gets them as well.
        if (!runtime.buffCache.TryGetValue(kind, out var cached)) return;
        foreach (var held in cached) unit.AddBuff(world, held.senderId, held.buffId, held.effectGroup, held.source);
    }

    void RemoveCachedBuff(BattleEntity world, int buffId)
    {
        if (!runtime.buffCache.TryGetValue(EBuffEffectTarget.Pet, out var cached)) return;
        // Takes the newest entry with this id. Without an entry the pet is left alone, too.
        int at = cached.FindLastIndex(held => held.buffId == buffId);
        if (at < 0) return;
        cached.RemoveAt(at);
        RemoveBuffFromPet(world, entityId, buffId, false);
    }

    public virtual void OnBuffEnable(BuffConfigItem row, ulong sender, int param)
    {
        FollowActionSpeed(row);
        // CanDizzy looks at the state he is in: a soldier on his way to a repair, in MoveToFixPos,
        // has the buff but does not change his state.
        if (HaveOwner && row.groupId == DefineBuffGroup.PEOPLE_DIZZY && CanDizzy()) SetNextState(EBattlePlayerState.Dizzy);
        if (HaveOwner && row.groupId == DefineBuffGroup.PEOPLE_ATTRACTING) SetTarget(sender);
        if (row.BuffEffectTarget == EBuffEffectTarget.People) BattleUnitHelper.GiveSkill(skill, row);
        // This one buff is passed on to the car, and no effect is shown over his head.
        if (row.id == DefineBuffGroup.KILL_PEOPLE_ATTRACT_RATE) OwnerCar(World)?.OnBuffEnable(row, sender, param);
        else ShowOverHead(row.effectId);
    }

    /// <summary>
    /// Sets the present value instead of adding to it, so the same call serves when a buff starts
    /// and when it ends.
    /// </summary>
    void FollowActionSpeed(BuffConfigItem row)
    {
        if (row is { BuffEffectTarget: EBuffEffectTarget.People, attrType: (int)EBattlePlayerAttribute.ActionSpeed })
            SetAnimatorSpeed(GetAttribute(EBattlePlayerAttribute.ActionSpeed));
    }

    public virtual void OnBuffEffect(BuffConfigItem row, ulong sender, int param) { }

    public virtual void OnBuffDisable(BuffConfigItem row, ulong sender, int param)
    {
        FollowActionSpeed(row);
        // Counts also a dizziness that is asked for but not entered yet; otherwise he would still
        // fall into it after the buff has ended.
        bool isDizzy = IsIn(EBattlePlayerState.Dizzy) || IsAskedInto(EBattlePlayerState.Dizzy);
        if (HaveOwner && isDizzy && row.groupId == DefineBuffGroup.PEOPLE_DIZZY) ComeRound();
        if (HaveOwner && row.groupId == DefineBuffGroup.PEOPLE_ATTRACTING) ResetTarget();
        if (row.BuffEffectTarget == EBuffEffectTarget.People) BattleUnitHelper.TakeSkillBack(skill, row);
        if (row.id == DefineBuffGroup.KILL_PEOPLE_ATTRACT_RATE) OwnerCar(World)?.OnBuffDisable(row, sender, param);
        else HideOverHead(row.effectId);
    }

    /// <summary>
    /// In the car he goes back to idle. On the ground he takes up his way again: to the repair if
    /// isFixing is set, else to the car.
    /// </summary>
    void ComeRound()
    {
        if (runtime.isInCar)
        {
            runtime.isFixing = false; // the car sends him anew
            SetNextState(EBattlePlayerState.IdleInCar);
        }
        else SetNextState(runtime.isFixing ? EBattlePlayerState.MoveToFixPos : EBattlePlayerState.MoveToCar);
    }

    // ---- crew combos: marks are 1 while a combo is fulfilled

    public void CheckComboBuffsState(BattleEntity world, List<int> sequence, List<int> counter)
    {
        // Each combo has a slot in runtime.comboBuffs, sequences first: with 3 sequences and 2
        // counters they are 0 to 2 and 3 to 4.
        for (int i = 0; i < sequence.Count; i++) CheckComboBuffState(world, i, sequence[i], SoldierConfig.sequenceComboBuffs, i);
        // The first counter combo uses buff list 0, each later one list 1.
        for (int i = 0; i < counter.Count; i++) CheckComboBuffState(world, sequence.Count + i, counter[i], SoldierConfig.counterComboBuffs, Math.Min(i, 1));
        // Slots left from a longer earlier call get mark 0, which takes their buffs back: with 6
        // slots and 5 marks, slot 5.
        for (int i = sequence.Count + counter.Count; i < runtime.comboBuffs.Count; i++) CheckComboBuffState(world, i, 0, SoldierConfig.counterComboBuffs, 1);
    }

    void CheckComboBuffState(BattleEntity world, int index, int mark, List<List<int>> buffsByCombo, int combo)
    {
        while (runtime.comboBuffs.Count <= index) runtime.comboBuffs.Add(0);
        // Only a change acts, so repeated calls with the same marks do not stack buffs.
        if (runtime.comboBuffs[index] == mark) return;
        runtime.comboBuffs[index] = mark;
        if (combo >= buffsByCombo.Count) return;
        foreach (int id in buffsByCombo[combo])
        {
            if (mark == 1) AddBuff(world, entityId, id, EEffectGroup.Self, -1);
            else
            {
                // AddBuff put the buff on him or into the cache, depending on its row. Both places
                // are tried, because the row is not looked up here.
                RemoveBuffs(world, entityId, id, false);
                RemoveCachedBuff(world, id);
            }
        }
    }

    /// <summary>
    /// Without a world nothing happens, not even the change of state. The car hears of the death
    /// before the Dead state is asked for here.
    /// </summary>
    public virtual void OnDead()
    {
        if (World is not { } world) return;
        OwnerCar(world)?.OnPeopleDead(world, this);
        SetNextState(EBattlePlayerState.Dead);
    }
}
