/*
 * Flies bullets through a match and settles how each one ends. SetBulletData clears and fills the
 * entity; BulletStateMachine.Update then lets its current state act. The parabola states work out
 * a list of points on entry and move the bullet one point an update. The end of the path, a
 * blocking contact, Catch and OnDead ask for the Disappear state, which calls the waiting
 * callback, marks the bullet and has the hit shown. Update takes marked bullets out of the world
 * after its round.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>An item on its way to somebody.</summary>
public abstract class FlyItemEntity : ItemEntity
{
    Action<ulong, BattleEntity, FlyItemEntity>? _onArrowArrived;
    readonly Action<BattleEntity> onArrowArrivedCallback;

    public ulong TargetId { get; private set; }

    protected FlyItemEntity(int layer, EItemType itemType) : base(itemType, layer) => onArrowArrivedCallback = OnArrowArrived;

    protected override void ResetComponents()
    {
        base.ResetComponents();
        TargetId = 0;
    }

    /// <summary>
    /// The Disappear state calls OnDisappearCallback, which leads back to OnArrowArrived, so a null
    /// onArrived makes the end silent. Call this after ResetComponents, which sets TargetId to 0.
    /// </summary>
    public void SetTarget(ulong target, Action<ulong, BattleEntity, FlyItemEntity>? onArrived) =>
        (TargetId, _onArrowArrived, OnDisappearCallback) = (target, onArrived, onArrowArrivedCallback);
    public void OnArrowArrived(BattleEntity world) => _onArrowArrived?.Invoke(TargetId, world, this);
}

public sealed class ItemAutoRotateComponent : BaseComponent
{
    public bool autoRotate;
    public Vector3 rotateAxis;
    /// <summary>Degrees a tick.</summary>
    public float deltaAngle;

    public override void Reset() => (autoRotate, rotateAxis, deltaAngle) = (false, default, 0);
}

/// <summary>A bullet flies along an arc; whoever it touches takes its damage. It may be shot down itself.</summary>
public sealed class BulletItemEntity : FlyItemEntity, IBattleUnit
{
    public AttributeComponent attribute { get; } = new((int)EBulletAttribute.Max);
    public readonly ParabolaComponent parabola = new();
    public readonly ItemAutoRotateComponent autoRotate = new();
    /// <summary>Buffs for whom it hits.</summary>
    public readonly List<int> appendBuffs = new(10);

    public BulletItemEntity(EItemType itemType) : base(DefineLayer.Bullet, itemType) { }

    public override EEntityType EntityType => EEntityType.Bullet;
    public WeaponConfigItem? WeaponConfig { get; private set; }
    public BuffComponent? buff => null;

    protected override void ResetComponents()
    {
        base.ResetComponents();
        attribute.Reset();
        parabola.Reset();
        autoRotate.Reset();
        appendBuffs.Clear();
    }

    public void SetBulletData(int weaponId, int modelId, float damage, ulong ownerId, int group)
    {
        // Comes first because it wipes attributes, path, spin, buffs and TargetId. Whoever fires
        // must therefore call this method before SetTarget, AppendAttackState or filling the
        // parabola.
        ResetComponents();
        SetModel(modelId);
        WeaponConfig = Global.ConfigManager.weaponConfig.GetItem(weaponId);
        (runtime.ownerId, runtime.playerGroup, property.layer) = (ownerId, group, DefineLayer.Bullet);
        AttributeSystem.InitBulletAttribute(this);
        IncreaseAttribute(EBulletAttribute.Damage, damage);
    }

    public void AppendAttackState(List<int> buffs)
    {
        // Copies from the back: buffs 1, 2, 3 land as 3, 2, 1 behind those already there. The list
        // stays the caller's.
        for (int i = buffs.Count - 1; i >= 0; i--) appendBuffs.Add(buffs[i]);
    }

    public float GetAttribute(EBulletAttribute type) => AttributeSystem.GetAttribute(this, (int)type);
    public void SetAttribute(EBulletAttribute type, float value) => AttributeSystem.SetAttribute(this, (int)type, value);
    public void IncreaseAttribute(EBulletAttribute type, float value) => AttributeSystem.IncreaseBulletAttribute(this, type, value, entityId);

    public override void OnCollisionEnterAction(in Contact contact) => Block(contact.Other);
    public override void OnTriggerEnterAction(Collider other) => Block(other);
    void Block(Collider other) { if (other.Layer is DefineLayer.Item or DefineLayer.Bubble) SetNextState((int)EItemState.Disappear); }

    /// <summary>Caught on its way: whoever waits for it to arrive hears nothing.</summary>
    public void Catch()
    {
        // Clears the receiver before Disappear is asked for. OnDisappearCallback stays set, but
        // OnArrowArrived then finds nobody to tell.
        SetTarget(0, null);
        SetNextState((int)EItemState.Disappear);
    }

    public override void OnDisappear()
    {
        if (WeaponConfig is { } weapon && isDisapperd) // the others still fly: the match is left
        {
            ShowHit(weapon);
            if (weapon.hittedAudioIds != 0) Play3DAudio(Global.ConfigManager.audioConfig.GetItem(weapon.hittedAudioIds));
        }
        base.OnDisappear();
    }

    void ShowHit(WeaponConfigItem weapon)
    {
        var (scale, speed) = BattleEntity.HitLook(runtime.playerGroup);
        // Follows the target if the weapon asks for it and the target has a view. The offset is
        // level with the target's height, not the bullet's: bullet (3, 1, 5), view (2, 0, 5) and
        // height 2 give (1, 2, 0). Otherwise the effect stays at the bullet's place.
        var effect = weapon.effectFollowTarget && Global.BattleManager.BattleEntity?.GetTargetEntity(TargetId) is { Entity.RenderObject: { } view } target
            ? Effects.Follow(weapon.hittedEffectIds, view.Object, (position - view.Object.Position) with { Y = target.GetHeight() }, scale)
            : Effects.Show(weapon.hittedEffectIds, position, scale);
        effect?.SetPlaySpeed(speed);
    }

    /// <summary>Everybody whom it touches asks this first.</summary>
    public bool CanMakeDamage(int group) => group != runtime.playerGroup && !IsDead;

    // ---- as a unit

    public BaseEntity Entity => this;
    /// <summary>
    /// The requested state counts too, so a bullet that has just been stopped no longer hurts the
    /// next one it touches, even before the state machine enters Disappear. CanMakeDamage rests on
    /// this.
    /// </summary>
    public bool IsDead => state.curState == (int)EItemState.Disappear || state.nextState == (int)EItemState.Disappear || entity.isDisappear;
    public bool CanBeTarget(int team) => WeaponConfig is { canDestroy: true } && CanMakeDamage(team);
    public Vector3 GetCenterPos() => position;
    public float GetHeight() => 0;

    /// <summary>
    /// The radius comes squared and the border is outside: for a radius of 3 pass 9, and a point
    /// exactly 3 away gives 9 &lt; 9, so false.
    /// </summary>
    public bool IsInSqrtAttackRange(Vector3 pos, float squaredRadius) => (pos - position).Flat().LengthSquared() < squaredRadius;

    public void OnReciveDamage(BattleEntity world, float damage, ulong sender, WeaponConfigItem? weapon, List<int>? buffs)
    {
        // Damage without a weapon, or from one that does not hurt bullets, is ignored. The amount
        // is negated because the attribute is increased: damage 5 adds -5 to Hp.
        if (!IsDead && weapon != null && weapon.CanMakeDamage(EDamageTargetType.Bullet))
            AttributeSystem.IncreaseBulletAttribute(this, EBulletAttribute.Hp, -damage, sender);
    }

    /// <summary>
    /// A bullet shot down ends like one that arrives: the Disappear state still calls the callback,
    /// unlike after Catch.
    /// </summary>
    public void OnDead() => SetNextState((int)EItemState.Disappear);
    public void OnBuffEnable(BuffConfigItem buff, ulong sender, int param) { }
    public void OnBuffEffect(BuffConfigItem buff, ulong sender, int param) { }
    public void OnBuffDisable(BuffConfigItem buff, ulong sender, int param) { }
    public void AddBuff(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param) { }
    public void AddBuffToCar(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param) { }
    public void AddBuffToPlayers(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param) { }
    public void AddBuffToPets(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param) { }
    public void OnSkillRelease(BattleEntity world, SkillConfigItem skill) { }
    public bool HaveSkillCanRelease(ESkillType type, EEffectGroup group, ESkillEffectTarget target, List<Skill> ready) => false;
    public void ResetSkillCooldown(int skillId) { }

    /// <summary>The bullet that a trigger contact brought, when it may hurt that group.</summary>
    public static BulletItemEntity? From(Collider other, int group) =>
        other.Layer == DefineLayer.Bullet && other.Object.GetComponentInParent<ItemRenderObject>()?.itemEntity is BulletItemEntity bullet
            && bullet.CanMakeDamage(group) ? bullet : null;
}

public sealed class BulletRenderObject : ItemRenderObject
{
    TrailRenderer? trail;
    BoxCollider? box;

    protected override void Created()
    {
        base.Created();
        box = Object.GetComponentInChildren<BoxCollider>();
        trail = Object.FindDeep("trail")?.GetComponent<TrailRenderer>();
        Util.SetTrailEnable(trail, false);
        foreach (var collider in Object.GetComponentsInChildren<Collider>()) collider.IsTrigger = true;
    }

    public override void Initialize()
    {
        base.Initialize();
        // Switched on after base.Initialize has put the view in its owner's place, or the trail
        // would draw a streak across from the old one.
        Util.SetTrailEnable(trail, true);
        JumpFrom(Object.Position);
    }

    /// <summary>Bullets jump from point to point: what lies between is hit as well.</summary>
    public void JumpFrom(Vector3 last) { if (box != null) box.Tail = last - Object.Position; }

    public override void OnDisappear()
    {
        base.OnDisappear();
        Util.SetTrailEnable(trail, false);
    }

    protected override void OnCollisionAction(in Contact contact, ECollisionState state)
    {
        if (state == ECollisionState.Enter) itemEntity?.OnCollisionEnterAction(contact);
    }
    protected override void OnTriggerAction(Collider other, ECollisionState state)
    {
        if (state == ECollisionState.Enter) itemEntity?.OnTriggerEnterAction(other);
    }
}

// ---- states

public class BulletBaseState : BaseState<BattleEntity, BulletItemEntity>
{
    readonly EItemState number;

    public BulletBaseState(EItemState number = EItemState.None) => this.number = number;
    public override int actionType => (int)number;
    public override bool TryEnter(BattleEntity world, BulletItemEntity bullet) => true;
    public override void OnEnter(BattleEntity world, BulletItemEntity bullet) { }
    public override void OnUpdate(BattleEntity world, BulletItemEntity bullet) { }
    public override void OnExit(BattleEntity world, BulletItemEntity bullet) { }
}

public class BulletParabolaState(EItemState number = EItemState.Parabola) : BulletBaseState(number)
{
    const float HighPoint = 0.5f;

    public override void OnEnter(BattleEntity world, BulletItemEntity bullet)
    {
        var path = bullet.parabola;
        // Fills path.points from startPos, endPos and speed, which must be set by now. From (0, 0,
        // 0) to (10, 0, 0) with hight 4 the control point is (5, 4, 0).
        path.Bend(HighPoint, path.hight);
        // The way back enters with the index of the first flight, so it must start again at 0.
        path.index = 0;
        bullet.SetPosition(path.startPos);
        bullet.SetForward(path.endPos - path.startPos);
    }

    public override void OnUpdate(BattleEntity world, BulletItemEntity bullet)
    {
        var path = bullet.parabola;
        // With 20 points, updates 1 to 20 take points 0 to 19, and update 21 puts the bullet on
        // endPos and ends it. An empty list ends it at the first update.
        if (path.index >= path.points.Count)
        {
            bullet.SetPosition(path.endPos);
            bullet.SetNextState((int)EItemState.Disappear);
            return;
        }
        // Read before the move, since JumpFrom subtracts the new place from it: from x 3 to x 5
        // the box gets a tail of -2, which covers the gap.
        var last = bullet.position;
        bullet.SetPosition(path.points[path.index]);
        (bullet.RenderObject as BulletRenderObject)?.JumpFrom(last);
        if (path.index > 0) Turn(bullet, path);
        path.index++;
    }

    /// <summary>The way it flies; one that spins only starts out like that.</summary>
    static void Turn(BulletItemEntity bullet, ParabolaComponent path)
    {
        var spin = bullet.autoRotate;
        if (path.index == 1 || !spin.autoRotate) bullet.SetForward(path.points[path.index] - path.points[path.index - 1]);
        // Multiplied on the right, the step turns around the bullet's own axes as they stand now,
        // so the spin adds up update by update.
        if (spin.autoRotate) bullet.SetLocalRotation(bullet.transform.localRotation * MathExtra.Euler(spin.rotateAxis * spin.deltaAngle));
    }
}

/// <summary>Back the way it came, twice as fast.</summary>
public sealed class BulletParabolaBackState() : BulletParabolaState(EItemState.ParabolaBack)
{
    public override void OnEnter(BattleEntity world, BulletItemEntity bullet)
    {
        var path = bullet.parabola;
        (path.startPos, path.endPos, path.speed) = (path.endPos, path.startPos, path.speed / 2);
        // Comes after the swap, because it works out the points from the ends and the speed. Speed
        // counts points, so 20 become 10; the division drops the remainder, so 7 become 3.
        base.OnEnter(world, bullet);
    }
}

public sealed class BulletDisappearState() : BulletBaseState(EItemState.Disappear)
{
    public override void OnEnter(BattleEntity world, BulletItemEntity bullet)
    {
        // Called first, while the bullet still has its target, place and weapon for the receiver
        // to read.
        bullet.OnDisappearCallback?.Invoke(world);
        // Must precede OnDisappear, which shows the hit just for a bullet marked as disappeared.
        bullet.runtime.disappeared = true;
        bullet.OnDisappear();
    }
}

public sealed class BulletStateMachine : BaseStateMachine<BattleEntity, BulletItemEntity>
{
    readonly List<BulletItemEntity> flying = new(100), gone = new(100);

    protected override void CreateStates()
    {
        AddState(new BulletBaseState());
        AddState(new BulletBaseState(EItemState.Free));
        AddState(new BulletBaseState(EItemState.Flying));
        AddState(new BulletParabolaState());
        AddState(new BulletDisappearState());
        AddState(new BulletParabolaBackState());
    }

    public void Update(BattleEntity world)
    {
        // Over a copy: an arriving bullet may cause others to be fired.
        flying.Clear();
        foreach (var bullet in world.bulletEntities.Values) flying.Add(bullet);
        gone.Clear();
        foreach (var bullet in flying)
        {
            // A fault in one bullet goes to OnFault and the others still get their update; with
            // Guard.Rethrow set it leaves this method before the removals.
            try { Update(world, bullet); }
            catch (Exception fault) when (!Guard.Rethrow) { world.OnFault(bullet, fault); }
            if (bullet.isDisapperd) gone.Add(bullet);
        }
        // Removed after the loop, so bullets updated later in the round can still find the earlier
        // ones in the world.
        for (int i = gone.Count - 1; i >= 0; i--) world.RemoveBullet(gone[i]);
        gone.Clear();
    }
}
