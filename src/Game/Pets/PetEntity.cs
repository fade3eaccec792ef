/*
 * Holds what fighting pets have in common, as entity and as view. SetPetData clears the
 * components, reads the config rows and stores the owner ids; SetAttributes then fills values and
 * skills from the soldier's or the car's tables, so it has to come after. The view may arrive
 * later: setters store their value and touch PetView only if it is there, and OnResourceLoaded
 * applies what was stored. PetRenderObject passes contacts back to its entity.
 */
using System.Numerics;
using Engine;
using Framework;
using Google.Protobuf.Collections;

namespace Game;

public sealed class BasePetComponent : BaseComponent
{
    public ModelConfigItem? petModel;
    public PetConfigItem? petConfig;

    public override void Reset() => (petModel, petConfig) = (null, null);
}

public sealed class PetRuntimeComponent : BaseComponent
{
    /// <summary>
    /// Makes isDisapperd true only together with the Disappear state.
    /// </summary>
    public bool disappeared;
    /// <summary>-1 for none.</summary>
    public int playerGroup;
    /// <summary>The soldier, or for a car's gun the car.</summary>
    public ulong ownerId, ownerCarId;
    /// <summary>
    /// Counts up from the last ResetAttackDelay towards AttackFrequence, not down to zero.
    /// </summary>
    public float attackDelay;
    /// <summary>The skill that summoned the pet.</summary>
    public int linkedSkill;

    /// <summary>
    /// The group becomes 0, which HaveOwner takes for a real group; it is the zero ownerId that
    /// makes a reset pet ownerless.
    /// </summary>
    public override void Reset() => (disappeared, playerGroup, ownerId, attackDelay, ownerCarId, linkedSkill) = (false, 0, 0, 0, 0, 0);
}

/// <summary>The path of trace and circle flights.</summary>
public sealed class PetFlyTraceComponent : ParabolaComponent
{
    /// <summary>On the way back.</summary>
    public bool hitTarget;
    /// <summary>The side of the next zig-zag, 1 or -1.</summary>
    public int lastDir = 1;

    /// <summary>
    /// PetFlyTraceState and PetFlyCircleState call this on entry, since PetEntity.ResetComponents
    /// leaves flyTrace alone; an attack thus starts outward, with side 1 next.
    /// </summary>
    public override void Reset()
    {
        base.Reset();
        (lastDir, hitTarget) = (1, false);
    }
}

/// <summary>A small fighter that belongs to a soldier or a car.</summary>
public abstract class PetEntity : AnimEntity, IBattleUnit
{
    public readonly BasePetComponent baseComponent = new();
    public readonly ParabolaComponent parabola = new();
    public readonly PetRuntimeComponent runtime = new();
    public AttributeComponent attribute { get; } = new((int)EPetAttribute.Max);
    public readonly AIComponent ai = new();
    public readonly PetFlyTraceComponent flyTrace = new();
    public BuffComponent buff { get; } = new();
    public readonly SkillComponent skill = new();

    /// <summary>
    /// Null while no ring is shown. MarkOwn compares this with what should be shown, so repeated
    /// calls don't add a second ring.
    /// </summary>
    EffectItem? ownRing;

    BuffComponent? IBattleUnit.buff => buff;
    /// <summary>
    /// Null until a view of this type has loaded, and again after ResetComponents, so users have to
    /// allow for that.
    /// </summary>
    protected PetRenderObject? PetView { get; private set; }
    /// <summary>
    /// None until SetAttributes has run. Hurt then looks for a soldier, and ResetToDefaultAttribute
    /// does nothing.
    /// </summary>
    public EEntityType OwnerType { get; private set; }
    /// <summary>
    /// Selects the owner's row in soldierLevelConfig or carLevelConfig, whichever SetAttributes was
    /// called for.
    /// </summary>
    public int OwnerConfigId { get; private set; }
    protected WeaponConfigItem? Weapon { get; private set; }

    public PetConfigItem? config => baseComponent.petConfig;
    public override EEntityType EntityType => EEntityType.Pet;
    public bool HaveOwner => runtime.ownerId != 0 && runtime.playerGroup != -1;
    public bool isDisapperd => IsIn(EPetState.Disappear) && runtime.disappeared;
    /// <summary>
    /// Looks at the current state only, whereas IsDead also counts the next one.
    /// </summary>
    public bool IsIn(EPetState state) => this.state.curState == (int)state;

    protected static ConfigManager Tables => Global.ConfigManager;
    protected static BattleEntity? World => Global.BattleManager?.BattleEntity;

    /// <summary>
    /// The reset has to come first, as it zeroes the ids and the OwnerConfigId stored at the end.
    /// With an unknown petId the ids are still stored, but config stays null.
    /// </summary>
    protected void SetPetData(int petId, ulong ownerId, ulong ownerCarId, int ownerConfigId)
    {
        ResetComponents();
        Initialize(petId);
        (runtime.ownerId, runtime.ownerCarId, OwnerConfigId) = (ownerId, ownerCarId, ownerConfigId);
    }

    void Initialize(int petId)
    {
        baseComponent.petConfig = Tables.petConfig.GetItem(petId);
        if (config is not { } row)
        {
            Log.Error("BasePetEntity Initialize Failed ID: " + petId);
            return;
        }
        Weapon = Tables.weaponConfig.GetItem(row.wid);
        ShowModel(baseComponent.petModel = Tables.modelConfig.GetItem(row.modelId));
    }

    protected void ShowModel(ModelConfigItem? model)
    {
        render.model = model;
        render.resourcePath = "";
        render.controller = model?.battleController ?? "";
    }

    /// <summary>
    /// Drops the view reference as well, so hooks such as OnBirth stay silent until a view has
    /// loaded again.
    /// </summary>
    protected override void ResetComponents()
    {
        base.ResetComponents();
        baseComponent.Reset();
        parabola.Reset();
        runtime.Reset();
        attribute.Reset();
        ai.Reset();
        buff.Reset();
        skill.Reset();
        (OwnerType, OwnerConfigId, PetView) = (EEntityType.None, 0, null);
    }

    // ---- view: a hidden pet waits in its owner's hand

    /// <summary>Tag of the view; the group colours of the kind, none for white.</summary>
    protected virtual string ViewTag => "";
    protected virtual Color[]? GroupColors => null;
    protected bool IsShown { get; private set; } = true;

    /// <summary>
    /// Depends on playerGroup, so SetPlayGroup has to colour the view and the trail again after a
    /// change.
    /// </summary>
    public virtual Color GetColorByGroup() => GroupColors is { } colors ? DefineConstant.ColorOf(runtime.playerGroup, colors) : Color.White;

    /// <summary>
    /// Brings a fresh view up to date with what was set while there was none: collider size, group
    /// colour, layer, tag and trail. MarkOwn comes last, as it needs PetView and hangs the ring on
    /// its object. A view of another type leaves PetView null and ends the work early.
    /// </summary>
    public override void OnResourceLoaded(EntityRenderObject? view)
    {
        base.OnResourceLoaded(view);
        PetView = RenderObject as PetRenderObject;
        LoadTexture(view);
        if (PetView == null) return;
        PetView.SetColliderParams(render.model);
        PetView.SetMaskColor(GetColorByGroup());
        PetView.Object.SetLayer(IsShown ? DefineLayer.Pet : DefineLayer.Hidden);
        if (ViewTag.Length > 0) PetView.Object.SetTag(ViewTag);
        SetTrailColor();
        PetView.ShowTrail(IsShown);
        OnViewReady(PetView);
        MarkOwn();
    }

    protected virtual void OnViewReady(PetRenderObject view) { }

    /// <summary>
    /// Layer and trail are touched only when the value changes, but the ring is checked each time.
    /// IsShown is stored before MarkOwn, which reads it.
    /// </summary>
    protected void SetShown(bool show)
    {
        if (show != IsShown)
        {
            PetView?.Object.SetLayer(show ? DefineLayer.Pet : DefineLayer.Hidden);
            PetView?.ShowTrail(show);
        }
        IsShown = show;
        MarkOwn();
    }

    /// <summary>A ring tells the player's own pets from all others where many fight. Guns that are part of his car need none.</summary>
    void MarkOwn()
    {
        // A soldier 7 in the player's car 3 gives his pet ownerCarId 3 and ownerId 7, so it counts
        // as own; a gun of that car has 3 in both and does not.
        bool isOwn = BattleEntity.Self is { } car && runtime.ownerCarId == car.entityId && runtime.ownerId != car.entityId;
        bool isMarked = isOwn && IsShown && !IsDead && HaveOwner && PetView.Exists();
        // Nothing to change. If AddEffect returned null, ownRing is still null and the next call
        // tries again.
        if (isMarked == (ownRing != null)) return;
        if (isMarked)
        {
            ownRing = Global.EffectManager?.AddEffect(DefineEffectName.OWN_PET, PetView!.Object, Vector3.Zero, DefineLayer.Effect);
            ownRing?.SetUseYZero(false);
        }
        else RemoveMark();
    }

    /// <summary>
    /// Can be called repeatedly, because the field is cleared along with the effect.
    /// </summary>
    public void RemoveMark()
    {
        if (ownRing != null) Global.EffectManager?.RemoveEffect(ownRing);
        ownRing = null;
    }

    /// <summary>
    /// The ring is a separate effect kept by EffectManager, so it has to be taken down together
    /// with the pet.
    /// </summary>
    public override void OnDisappear()
    {
        RemoveMark();
        base.OnDisappear();
    }

    public void SetTrailColor() => PetView?.SetTrailColor(GetColorByGroup());

    // ---- per tick and contacts

    public virtual void OnUpdate(BattleEntity world) { }
    public virtual void OnTriggerEnterAction(Collider other) { }
    public virtual void OnTriggerStayAction(Collider other) { }

    // ---- owner

    protected BattlePlayerEntity? Owner(BattleEntity world) => world.GetPlayerEntity(runtime.ownerId);

    /// <summary>
    /// The ids are stored before colours and ring are refreshed, since both are worked out from
    /// them. Without a view only the ids are kept, and OnResourceLoaded does the colouring later.
    /// </summary>
    public virtual void SetPlayGroup(BattleEntity world, int group, ulong ownerCarId)
    {
        (runtime.ownerCarId, runtime.playerGroup) = (ownerCarId, group);
        PetView?.SetMaskColor(GetColorByGroup());
        SetTrailColor();
        MarkOwn();
    }

    /// <summary>
    /// The type of info decides whose tables count: CarInfo leads to the car's level row,
    /// PlayerInfo to the soldier's.
    /// </summary>
    public virtual void OnTakeCar(BattleEntity world, CarEntity car, CarInfo info) => SetAttributes(info);
    public virtual void OnTakeCar(BattleEntity world, CarEntity car, PlayerInfo info) => SetAttributes(info);

    /// <summary>
    /// Buffs go first and the defaults are written afterwards; the other way round, taking the
    /// buffs off would act on the fresh defaults.
    /// </summary>
    public virtual void OnDownCar(BattleEntity world, CarEntity car)
    {
        BuffSystem.RemoveAllBuff(world, this);
        ResetToDefaultAttribute();
    }

    // ---- attributes and skills

    public void SetAttributes(PlayerInfo info)
    {
        OwnerType = EEntityType.Player;
        AttributeSystem.InitPetAttributeByPlayer(this, info.PetLevels, OwnerConfigId);
        InitSkills(info.PetSkillLevels, level => Tables.soldierLevelConfig.Of(OwnerConfigId, level)?.petSkills);
    }

    public void SetAttributes(CarInfo info)
    {
        OwnerType = EEntityType.Car;
        AttributeSystem.InitPetAttributeByCar(this, info.PetLevels, OwnerConfigId);
        InitSkills(info.PetSkillLevels, level => Tables.carLevelConfig.Of(OwnerConfigId, level)?.petSkills);
    }

    /// <summary>
    /// Takes the default info registered for the same owner row. If there is none, attributes and
    /// skills stay as they are.
    /// </summary>
    public void ResetToDefaultAttribute()
    {
        if (OwnerType == EEntityType.Player && AttributeSystem.DefaultPlayerInfos.TryGetValue(OwnerConfigId, out var soldier)) SetAttributes(soldier);
        else if (OwnerType == EEntityType.Car && AttributeSystem.DefaultCarInfos.TryGetValue(OwnerConfigId, out var car)) SetAttributes(car);
    }

    /// <summary>
    /// Each entry maps a position in the owner's petSkills list to a level. The entry 1 to 3 reads
    /// the level 3 row and takes its second skill; a missing row, a position outside the list or an
    /// unknown skill is passed over. The old skills are dropped even when levels is null.
    /// </summary>
    void InitSkills(MapField<int, int>? levels, Func<int, List<int>?> skillsOf)
    {
        skill.Reset();
        if (levels == null) return;
        foreach (var (index, level) in levels)
            if (index >= 0 && skillsOf(level) is { } skills && index < skills.Count && Tables.skillConfig.GetItem(skills[index]) is { } row)
                skill.skills.Add(Skill.CreateSkill(row, 0, true));
    }

    public float GetAttribute(EPetAttribute type) => AttributeSystem.GetAttribute(this, (int)type);
    public void SetAttribute(EPetAttribute type, float value) => AttributeSystem.SetAttribute(this, (int)type, value);
    public void IncreaseAttribute(EPetAttribute type, float value) => AttributeSystem.IncreasePetAttribute(this, type, value, entityId);
    public void ReleaseHoloSkill(BattleEntity world) => TryReleaseSkill(ESkillType.Holo, EEffectGroup.Self, ESkillEffectTarget.Pet, world);
    public void TryReleaseSkill(ESkillType type, EEffectGroup group, ESkillEffectTarget target, BattleEntity world) =>
        BattleUnitHelper.TryReleaseSkill(this, type, group, target, world);
    public bool HaveSkillCanRelease(ESkillType type, EEffectGroup group, ESkillEffectTarget target, List<Skill> ready) =>
        !IsDead && SkillSystem.HaveSkillCanRelease(type, group, target, skill, ready);
    public bool CheckSkillCanRelease(ESkillType type, EEffectGroup group, ESkillEffectTarget target) =>
        !IsDead && SkillSystem.CheckSkillCanRelease(type, group, target, skill);
    public void ResetSkillCooldown(int skillId) { if (!IsDead) BattleUnitHelper.ResetSkillCooldown(skill, skillId); }
    /// <summary>
    /// The skill gets ai.skillTarget and ai.skillTargetPos, which are kept apart from the attack
    /// target in ai.target.
    /// </summary>
    public void OnSkillRelease(BattleEntity world, SkillConfigItem released) =>
        SkillSystem.OnReleaseSkill(world, released, this, runtime.playerGroup, ai.skillTarget, ai.skillTargetPos);

    // ---- target and attack

    public void SetTarget(ulong id) => ai.target = id;
    public void ResetTarget() => ai.target = 0;
    public void ResetAttackDelay() => runtime.attackDelay = 0;
    public void IncreaseAttackDelay(float seconds) => runtime.attackDelay += seconds;
    /// <summary>
    /// AttackFrequence is the wait between attacks, not a rate: at 1.5, three additions of 0.5 are
    /// enough. Asking does not use the delay up; ResetAttackDelay starts the next wait.
    /// </summary>
    public bool CanAttack() => runtime.attackDelay >= GetAttribute(EPetAttribute.AttackFrequence);
    /// <summary>
    /// A kind that overrides neither range check has no target in range, however near it is.
    /// </summary>
    public virtual bool IsTargetInAttackRange(BattleEntity world) => false;
    public virtual bool IsTargetInCheckRange(BattleEntity world) => false;

    /// <summary>
    /// The critical roll is made anew on each call, so two calls for one hit can disagree. With
    /// Attack 100, CriticalRate 0.25 and CriticalDamageRate 2, a roll of 0.1 gives 200 and one of
    /// 0.6 gives 100.
    /// </summary>
    public float GetDamage()
    {
        float damage = GetAttribute(EPetAttribute.Attack);
        return GameRandom.Value < GetAttribute(EPetAttribute.CriticalRate) ? damage * GetAttribute(EPetAttribute.CriticalDamageRate) : damage;
    }

    /// <summary>Something draws the pet's attention and is within its reach.</summary>
    protected bool IsBeAttracted(BattleEntity world, Vector3 from) =>
        BuffSystem.HasBuffGroup(this, DefineBuffGroup.PEOPLE_ATTRACTING) && world.GetTargetEntity(ai.target) is { } target
            && target.CanBeTarget(runtime.playerGroup)
            && (target.GetCenterPos() - from).Flat().LengthSquared() < GetAttribute(EPetAttribute.CheckRadius) * GetAttribute(EPetAttribute.CheckRadius);

    /// <summary>The pet's own damage, credited to the car, with the soldier's attack buffs.</summary>
    protected void Hurt(BattleEntity world, IBattleUnit target, WeaponConfigItem weapon) =>
        target.OnReciveDamage(world, GetDamage(), runtime.ownerCarId, weapon,
            OwnerType == EEntityType.Car ? world.GetCarEntity(runtime.ownerId)?.GetAttackBuffs() : Owner(world)?.GetAttackBuffs());

    // Hooks run only while there is something to see.
    public void OnBirth(BattleEntity world) { if (PetView != null) DoBirthAction(world); }
    public void OnDestroyed(BattleEntity world) { if (PetView != null) DoDestroyedAction(world); }
    public void OnAttackBegin(BattleEntity world) { if (PetView != null) DoAttackBeginAction(world); }
    public void OnAttackEnd(BattleEntity world) { if (PetView != null) DoAttackEndAction(world); }
    public void OnAttackFinished(BattleEntity world) { if (PetView != null) DoAttackFinishedAction(world); }
    protected virtual void DoBirthAction(BattleEntity world) { }
    protected virtual void DoDestroyedAction(BattleEntity world) { }
    protected virtual void DoAttackBeginAction(BattleEntity world) { }
    protected virtual void DoAttackEndAction(BattleEntity world) { }
    protected virtual void DoAttackFinishedAction(BattleEntity world) { }

    // ---- as a unit

    public BaseEntity Entity => this;
    /// <summary>
    /// The next state counts too, so a pet whose end is already queued takes no more hits or buffs
    /// while the change is pending. Disappear counts as well, even for a pet that merely flew away.
    /// </summary>
    public bool IsDead => IsDying(state.curState) || IsDying(state.nextState);
    static bool IsDying(int state) => state is (int)EPetState.Dead or (int)EPetState.Destroy or (int)EPetState.Disappear;
    /// <summary>
    /// An ownerless pet is nobody's target, and neither is a pet of the asking team.
    /// </summary>
    public virtual bool CanBeTarget(int team) => HaveOwner && team != runtime.playerGroup && !IsDead;
    public Vector3 GetCenterPos() => position;
    /// <summary>
    /// Flights that aim at centre plus height therefore aim at a pet's position itself.
    /// </summary>
    public float GetHeight() => 0;

    /// <summary>
    /// Expects the radius already squared: for a reach of 3 pass 9, and a pet 2 away gives 4 and is
    /// inside. Height is ignored, and a pet exactly on the edge is outside.
    /// </summary>
    public bool IsInSqrtAttackRange(Vector3 pos, float squaredRadius) => (pos - GetCenterPos()).Flat().LengthSquared() < squaredRadius;

    /// <summary>
    /// A hit without a weapon does nothing at all. The weapon's target type decides only about the
    /// Hp loss; the buffs are handed on even if it cannot damage pets.
    /// </summary>
    public void OnReciveDamage(BattleEntity world, float damage, ulong sender, WeaponConfigItem? weapon, List<int>? buffs)
    {
        if (weapon == null || IsDead) return;
        if (weapon.CanMakeDamage(EDamageTargetType.Pet)) AttributeSystem.IncreasePetAttribute(this, EPetAttribute.Hp, -damage, sender);
        // Asked a second time because the loss just above may have killed the pet.
        if (IsDead || buffs == null) return;
        for (int i = buffs.Count - 1; i >= 0; i--) AddBuff(world, sender, buffs[i], EEffectGroup.Enemy, -1);
    }

    /// <summary>
    /// Takes only buffs whose row is aimed at pets, then lets Accepts judge the sender's side, the
    /// pet's immunities and its group. A pet without a config row takes none.
    /// </summary>
    public void AddBuff(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param)
    {
        if (IsDead || Tables.buffConfig.GetItem(buffId) is not { BuffEffectTarget: EBuffEffectTarget.Pet } row || config is not { } pet) return;
        if (BattleUnitHelper.Accepts(row, group, pet.immuBuffs, pet.petGroup)) BuffSystem.AddBuff(world, sender, this, buffId, param);
    }

    /// <summary>
    /// Buffs for others travel through the soldier found by ownerId; if there is none, they are
    /// dropped.
    /// </summary>
    public void AddBuffToCar(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param) =>
        Owner(world)?.AddBuffToCar(world, sender, buffId, group, param);
    public void AddBuffToPlayers(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param) =>
        Owner(world)?.AddBuffToPlayers(world, sender, buffId, group, param);
    public void AddBuffToPets(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param) =>
        Owner(world)?.AddBuffToPets(world, sender, buffId, group, param);
    public void RemoveBuffs(BattleEntity world, ulong sender, int buffId, bool removeAll) => BuffSystem.RemoveBuff(world, sender, this, buffId, removeAll);

    /// <summary>Buffs that car and soldier received for pets before this one was there.</summary>
    public void AppendCachedBuffs(BattleEntity world)
    {
        // Both owner ids must be set by now, as each lookup that finds nobody is skipped silently.
        world.GetCarEntity(runtime.ownerCarId)?.AppendCachedBuffs(world, this, EBuffEffectTarget.Pet);
        Owner(world)?.AppendCachedBuffs(world, this, EBuffEffectTarget.Pet);
    }

    public void OnBuffEnable(BuffConfigItem row, ulong sender, int param)
    {
        if (row.BuffEffectTarget == EBuffEffectTarget.Pet) BattleUnitHelper.GiveSkill(skill, row);
    }

    /// <summary>
    /// The sender of an attracting buff becomes the attack target, which IsBeAttracted then tests
    /// for side and reach.
    /// </summary>
    public void OnBuffEffect(BuffConfigItem row, ulong sender, int param)
    {
        if (row.groupId == DefineBuffGroup.PEOPLE_ATTRACTING && HaveOwner) SetTarget(sender);
    }

    /// <summary>
    /// Clears whatever target is set by then, even if it is no longer the sender of the buff.
    /// </summary>
    public void OnBuffDisable(BuffConfigItem row, ulong sender, int param)
    {
        if (row.groupId == DefineBuffGroup.PEOPLE_ATTRACTING && HaveOwner) ResetTarget();
        if (row.BuffEffectTarget == EBuffEffectTarget.Pet) BattleUnitHelper.TakeSkillBack(skill, row);
    }

    public virtual void OnDead() { }
}

public class PetRenderObject : AnimRenderObject
{
    /// <summary>
    /// Assigned in Created, so SetColliderParams must not run earlier.
    /// </summary>
    BoxCollider collider = null!;
    TrailRenderer? trail;

    public PetEntity? PetEntity { get; private set; }

    /// <summary>
    /// The collider only reports contacts, and the frozen body without gravity leaves the pet's
    /// place to the positions its states set.
    /// </summary>
    protected override void Created()
    {
        base.Created();
        collider = Object.GetOrAddComponent<BoxCollider>();
        collider.IsTrigger = true;
        var body = Object.GetOrAddComponent<Body>();
        body.UsesGravity = false;
        body.FreezeAll();
        trail = Object.GetComponentInChildren<TrailRenderer>();
        ShowTrail(false);
    }

    /// <summary>Off until its pet asks for it: the ribbon begins where the pet is by then.</summary>
    public void ShowTrail(bool show) => Util.SetTrailEnable(trail, show);
    public void SetTrailColor(Color color) => Util.SetTrailColor(trail, color);

    /// <summary>
    /// Leaves the ribbon off, so a view used again shows none until its pet calls ShowTrail.
    /// </summary>
    public override void OnDisappear()
    {
        base.OnDisappear();
        ShowTrail(false);
    }

    public override void Initialize()
    {
        base.Initialize();
        PetEntity = owner as PetEntity;
        if (PetEntity == null) return;
        Object.Name = PetEntity.entityId.ToString();
        // White is the neutral first tint; the group's colour is put on through SetMaskColor.
        SetMaterial(Global.MapObjectManager.CreatePetEntityMaterial(PetEntity.render.model, Color.White));
        PlayAnimation(PetEntity.anim.stateName, 0); // begun before there was anything to see
    }

    public void SetColliderParams(ModelConfigItem? model) { if (model != null) (collider.Center, collider.Size) = (model.colliderCenter, model.colliderSize); }

    /// <summary>
    /// Only entering and staying are passed on; other contact states are dropped, as are contacts
    /// of a view without a pet.
    /// </summary>
    protected override void OnTriggerAction(Collider other, ECollisionState state)
    {
        if (state == ECollisionState.Enter) PetEntity?.OnTriggerEnterAction(other);
        else if (state == ECollisionState.Stay) PetEntity?.OnTriggerStayAction(other);
    }
}
