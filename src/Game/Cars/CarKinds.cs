/*
 * Builds the car its config row asks for and holds what each kind adds to CarEntity: self-repair,
 * a tool in front, two guns, or effects at points of the model. A tool is loaded asynchronously,
 * so the car has to run with none until the load ends. The raid car and its tool call each other
 * in turn: the tool's trigger asks for an attack, the car asks for its Attack state, and that
 * state's callbacks return to the tool to deal the damage or drop it. Guns and effects don't hang
 * on the model; OnAnimated moves them to its points. OnDisappear lets go of tool, guns and effects
 * before the base runs.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>
/// A missing row makes the switched value null, which ends in the discard arm just like an unlisted
/// type. A new ECarType needs its own arm here, or callers get null for it.
/// </summary>
public static class CarFactory
{
    /// <summary>Nothing for a car that is in no table or of no known type.</summary>
    public static CarEntity? CreateCar(int carId, int group) => Global.ConfigManager.carConfig.GetItem(carId)?.CarType switch
    {
        ECarType.Normal => new NormalCarEntity(carId, group),
        ECarType.Outfire => new OutfireCarEntity(carId, group),
        ECarType.Fix => new FixCarEntity(carId, group),
        ECarType.Raid => new RaidCarEntity(carId, group),
        ECarType.Rocket => new RocketCarEntity(carId, group),
        ECarType.Bat => new BatCarEntity(carId, group),
        ECarType.Roller => new RollerCarEntity(carId, group),
        ECarType.Cyber => new CyberCarEntity(carId, group),
        ECarType.Banana => new BananaCarEntity(carId, group),
        ECarType.Watermelon => new WatermelonCarEntity(carId, group),
        _ => null,
    };
}

public sealed class NormalCarEntity(int carId, int group) : CarEntity(carId, group);
public sealed class OutfireCarEntity(int carId, int group) : CarEntity(carId, group);

/// <summary>Repairs itself while it stands.</summary>
public sealed class FixCarEntity(int carId, int group) : CarEntity(carId, group)
{
    /// <summary>
    /// Seconds gathered towards the next portion of repair. It grows only while IsFixing holds and
    /// is not cleared when repair breaks off, so a half-served wait counts for the next one.
    /// </summary>
    float fixDelay;

    protected override bool MendsItself => true;

    public override void OnUpdate(BattleEntity world)
    {
        base.OnUpdate(world);
        if (IsDead) return;
        // This only switches repair on; the method never switches it off. CarIdleState reads the
        // same flag to choose the repair animation and sound.
        if (IsIn(ECarState.Idle) && !IsHpFull && move.MoveSpeed < StandingSpeed) IsFixing = true;
        if (!IsFixing || baseComponent.equiConfig == null) return;
        fixDelay += world.runtime.deltaTime;
        if (fixDelay <= GetAttribute(ECarAttribute.EffectDelay)) return;
        // The surplus is dropped, not carried over. With a delay of 1 and updates of 0.4 s the sum
        // goes 0.4, 0.8, 1.2: the third update heals, and counting starts again from 0 instead of
        // 0.2.
        fixDelay = 0;
        IncreaseAttribute(ECarAttribute.Hp, GetAttribute(ECarAttribute.EffectValue));
    }
}

/// <summary>A car with a tool in front.</summary>
public abstract class EquippedCarEntity<T>(int carId, int group) : CarEntity(carId, group) where T : CarEquipmentRenderObject, new()
{
    /// <summary>
    /// Null until the load ends, for good if a config row is missing, and again after OnDisappear.
    /// </summary>
    protected T? _equipment { get; private set; }

    public override void OnResourceLoaded(EntityRenderObject? view)
    {
        base.OnResourceLoaded(view);
        // The rows form a chain: the equipment's modelId is a key of the weapon table, and that
        // weapon's modelId is a key of the model table. A break anywhere leaves the car without a
        // tool.
        if (_renderObject == null || baseComponent.equiConfig is not { } row || Tables.weaponConfig.GetItem(row.modelId) is not { } weapon
            || Tables.modelConfig.GetItem(weapon.modelId) is not { } model) return;
        ResourceManager.Instance.LoadAsync(model.resource, (_, info) =>
        {
            // The load can end after the view has gone or after another load has fitted a tool.
            // The resource is then handed back, so a car never gets a second tool on top of the
            // first.
            if (_renderObject == null || _equipment != null)
            {
                info.Release();
                return;
            }
            if (info.Instantiate(_renderObject.Object) is not { } made) return;
            (made.LocalPosition, made.LocalRotation, made.LocalScale) = (row.equipPos, Quaternion.Identity, Vector3.One);
            _equipment = made.GetOrAddComponent<T>();
            _equipment.Initialize(this, weapon, model);
        });
    }

    protected override void Carry(BattleEntity world, SceneObject? deck)
    {
        base.Carry(world, deck);
        if (_equipment == null) return;
        // The null-forgiving mark rests on OnResourceLoaded, which fits a tool only where
        // equiConfig has a row.
        var (tool, place) = (_equipment.Object, baseComponent.equiConfig!.equipPos);
        // On a deck the tool is placed in world space and turns with the deck; otherwise it
        // returns to its mounting offset within the view.
        if (deck != null) (tool.Position, tool.Rotation) = (PlaceOn(deck, place), deck.Rotation);
        else (tool.LocalPosition, tool.LocalRotation) = (place, Quaternion.Identity);
    }

    public override void OnDisappear()
    {
        // The owner goes first: a trigger callback that still reaches the tool then finds no car
        // and returns.
        _equipment?.SetEquipmentOwner(null);
        _equipment = null;
        base.OnDisappear();
    }
}

/// <summary>A tool that acts on what touches its box.</summary>
public abstract class CarEquipmentRenderObject : EntityRenderObject
{
    /// <summary>
    /// Null before Initialize and after the car has disappeared, so trigger handlers must test it.
    /// </summary>
    protected CarEntity? _ownerCar;
    protected WeaponConfigItem _weaponConfig = null!;
    protected BoxCollider collider = null!;

    protected abstract string EquipTag { get; }

    protected override void Created()
    {
        base.Created();
        collider = Object.GetOrAddComponent<BoxCollider>();
        collider.IsTrigger = true;
    }

    /// <summary>
    /// Created must have run before this, since it supplies the collider that is sized here from
    /// the model's row.
    /// </summary>
    public void Initialize(CarEntity car, WeaponConfigItem weapon, ModelConfigItem model)
    {
        (_ownerCar, _weaponConfig) = (car, weapon);
        (collider.Center, collider.Size) = (model.colliderCenter, model.colliderSize);
        Object.SetLayer(DefineLayer.Equip);
        Object.SetTag(EquipTag);
    }

    public void SetEquipmentOwner(CarEntity? car) => _ownerCar = car;
    protected override void OnCollisionAction(in Contact contact, ECollisionState state) { }
}

/// <summary>Strikes the enemies in front of it.</summary>
public sealed class RaidCarEntity(int carId, int group) : EquippedCarEntity<RaidCarEquipmentRenderObject>(carId, group)
{
    public override void OnUpdate(BattleEntity world)
    {
        base.OnUpdate(world);
        // A hit may take the place of the attack that was asked for: nobody would end it then.
        if (_equipment is { IsAttacking: true } && !IsIn(ECarState.Attack) && !IsAskedInto(ECarState.Attack)) _equipment.ForceStopAttack();
        // Comes after the forced stop, so the pause before the next attack starts to count in this
        // same update.
        _equipment?.OnUpdate(world);
    }

    /// <summary>
    /// Called by the tool when an enemy touches it. Only a living car in Idle or Move accepts; a
    /// car that is being hit or is attacking already ignores the call.
    /// </summary>
    public void TargetEnterAttackRange()
    {
        bool isFree = IsIn(ECarState.Idle) || IsIn(ECarState.Move);
        if (IsDead || !isFree) return;
        // The tool starts collecting targets before the state is entered. The check in OnUpdate
        // leaves it alone meanwhile, because the car is already asked into Attack.
        _equipment?.OnAttackBegin();
        SetNextState(ECarState.Attack);
    }

    /// <summary>
    /// The names cross over here. CarAttackState calls this at the moment of the blow, and the
    /// tool's OnAttackEnd deals the damage; the car's own OnAttackEnd runs when the state is left
    /// and only drops what remains.
    /// </summary>
    public override void OnAttackFinished(BattleEntity world) => _equipment?.OnAttackEnd(world);
    public override void OnAttackEnd(BattleEntity world) => _equipment?.ForceStopAttack();
    public override float GetMaxAttackDistance(BattleEntity world) => 0;

    public override void OnDead()
    {
        // With IsAttacking false, a blow that is still called for deals nothing.
        _equipment?.ForceStopAttack();
        base.OnDead();
    }
}

public sealed class RaidCarEquipmentRenderObject : CarEquipmentRenderObject
{
    /// <summary>
    /// Cars touching the box during this attack. A set, because repeated contacts must not multiply
    /// the damage; ids, because a car may leave the world before the blow and is then skipped.
    /// </summary>
    readonly HashSet<ulong> targets = [];
    /// <summary>
    /// Seconds since the counter was last spent. It starts at 0, so the first attack has to wait as
    /// well.
    /// </summary>
    float attackDelay;

    public bool IsAttacking { get; private set; }
    protected override string EquipTag => DefineTag.RaidEquip;

    /// <summary>
    /// Time stands still during an attack, so the pause runs from the blow and not from the start.
    /// With an EffectDelay of 2 and a blow 0.5 s in, the next attack can start a little over 2.5 s
    /// after the last.
    /// </summary>
    public void OnUpdate(BattleEntity world) { if (!IsAttacking) attackDelay += world.runtime.deltaTime; }

    public void OnAttackBegin()
    {
        targets.Clear();
        IsAttacking = true;
    }

    public void ForceStopAttack()
    {
        targets.Clear();
        IsAttacking = false;
    }

    public void OnAttackEnd(BattleEntity world)
    {
        // An attack that was stopped before this moment has cleared the flag, and then there is
        // neither sound nor damage. An attack that reached nobody still sounds.
        if (IsAttacking && _ownerCar is { } car)
        {
            car.Play3DAudio(Global.ConfigManager.audioConfig.GetItem(_weaponConfig.hittedAudioIds));
            if (car.runtime.isUser && _weaponConfig is { vibrateTime: > 0, vibrateType: > 0 })
                Global.Vibrate(_weaponConfig.vibrateTime, _weaponConfig.vibrateType);
            // Each target is looked up and tested again, since it may have gone or become
            // untouchable after it was recorded.
            foreach (ulong id in targets)
                if (world.GetCarEntity(id) is { } target && target.CanBeTarget(car.runtime.playerGroup))
                    target.OnReciveDamage(world, car.GetAttribute(ECarAttribute.EffectValue), car.entityId, _weaponConfig, car.GetAttackBuffs());
        }
        ForceStopAttack();
    }

    protected override void OnTriggerAction(Collider other, ECollisionState state)
    {
        if (_ownerCar is not RaidCarEntity { IsDead: false } car || other.Layer != DefineLayer.Car) return;
        if (other.Object.GetComponentInParent<CarRenderObject>()?.Car is not CarEntity target || !target.CanBeTarget(car.runtime.playerGroup)) return;
        if (IsAttacking)
        {
            // Whoever leaves the box before the blow escapes it.
            if (state == ECollisionState.Exit) targets.Remove(target.entityId);
            else targets.Add(target.entityId);
        }
        else if (attackDelay > car.GetAttribute(ECarAttribute.EffectDelay))
        {
            // The wait is spent even if the car turns the request down. The contact that starts an
            // attack is not recorded itself; its car enters the set through a later callback.
            attackDelay = 0;
            car.TargetEnterAttackRange();
        }
    }
}

/// <summary>Its roller crushes barriers and stops bullets.</summary>
public sealed class RollerCarEntity(int carId, int group) : EquippedCarEntity<RollerCarEquipmentRenderObject>(carId, group);

public sealed class RollerCarEquipmentRenderObject : CarEquipmentRenderObject
{
    protected override string EquipTag => DefineTag.RollerEquip;

    protected override void OnTriggerAction(Collider other, ECollisionState state)
    {
        if (_ownerCar is not { IsDead: false } car) return;
        // Only a living, working barrier is crushed. Everything else, a finished barrier included,
        // is tried as a bullet, and a null from that lookup ends the matter.
        if (other.Layer == DefineLayer.Pet
            && other.Object.GetComponentInParent<BarrierRenderObject>()?.owner is BarrierEntity { IsDead: false, IsWorking: true } barrier)
        {
            barrier.SetNextState((int)EPetState.BarrierCrash);
        }
        else BulletItemEntity.From(other, car.runtime.playerGroup)?.Catch();
    }

    /// <param name="position">In the roller's own space.</param>
    public bool CheckBulletInRoller(Vector3 position) => Vector3.LessThanAll(Vector3.Abs(position - collider.Center), collider.Size / 2);
}

/// <summary>Carries two guns.</summary>
public sealed class BatCarEntity(int carId, int group) : CarEntity(carId, group)
{
    /// <summary>
    /// Mount points in the model. The index ties together a name, its mount and its gun in the
    /// arrays below.
    /// </summary>
    static readonly string[] gunStrings = ["paoguan01", "paoguan02"];

    /// <summary>
    /// Guns outlive a change of model, while the mounts are looked up afresh for each one.
    /// </summary>
    readonly BatGunEntity?[] batGunEntity = new BatGunEntity?[gunStrings.Length];
    readonly SceneObject?[] gunTransforms = new SceneObject?[gunStrings.Length];

    protected override void SwitchCarModel(int index)
    {
        base.SwitchCarModel(index);
        if (IsDead || curCarModel is not { } model) return;
        for (int i = 0; i < gunStrings.Length; i++) gunTransforms[i] = model.FindDeep(gunStrings[i]);
        // Without these the mounts are still renewed but no gun is made; a later change of model
        // tries again.
        if (World is not { } world || config!.eid.Count == 0 || runtime.carInfo is not { } info) return;
        for (int i = 0; i < gunStrings.Length; i++)
            if (gunTransforms[i] is { } mount)
                batGunEntity[i] ??= world.CreateBatGunEntity(config.eid[0], entityId, entityId, config.id, runtime.playerGroup,
                    mount.Position, 1, localRotation, info);
    }

    public override void OnAnimated(BattleEntity world)
    {
        base.OnAnimated(world);
        for (int i = 0; i < gunStrings.Length; i++)
        {
            // The mount may belong to a model that has been destroyed, and a model may lack one of
            // the points.
            if (gunTransforms[i] is not { IsDestroyed: false } mount || batGunEntity[i] is not { } gun) continue;
            gun.SetPosition(mount.Position);
            if (ThrownDeck != null) gun.SetLocalRotation(mount.Rotation); // they spin and turn over with it
        }
    }

    protected override void AddBuffToPet(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param)
    {
        foreach (var gun in batGunEntity) gun?.AddBuff(world, sender, buffId, group, param);
    }

    public override void OnDisappear()
    {
        // The guns are entities of the world, not children of the model, so they must be sent away
        // explicitly.
        foreach (var gun in batGunEntity) gun?.SetNextState((int)EPetState.Disappear);
        base.OnDisappear();
    }
}

/// <summary>Nothing smokes; some bullets do more or less harm.</summary>
public sealed class CyberCarEntity(int carId, int group) : CarEntity(carId, group)
{
    public override void ShowSmoke(bool show) { }

    protected override float CalculateWeaponDamagePercent(WeaponConfigItem weapon, float damage)
    {
        // Scales the damage before the base works on it: with an EffectValue of 0.5, 40 goes in as
        // 20. Without an equipment row nothing is scaled.
        if (baseComponent.equiConfig?.extraParam.Contains(weapon.bulletType) == true) damage *= GetAttribute(ECarAttribute.EffectValue);
        return base.CalculateWeaponDamagePercent(weapon, damage);
    }
}

/// <summary>Flames or smoke at several points of the model; each stage of damage has its own.</summary>
public abstract class BoostCarEntity(int carId, int group) : CarEntity(carId, group)
{
    /// <summary>Points that share an effect: its row while intact, and its row afterwards.</summary>
    protected readonly record struct Boost(string[] Points, int Effect, int DamagedEffect, float Scale, bool Tinted);

    // Those of earlier stages rest until the car has gone.
    readonly List<(int Stage, SceneObject Point, EffectItem Effect, Quaternion Rotation)> made = [];
    /// <summary>
    /// What ShowSmoke was last asked for while the car lived and had a model; SwitchCarModel needs
    /// it to carry the effects over.
    /// </summary>
    bool isShowingEffect;

    protected abstract Boost[] Boosts { get; }

    protected override void SwitchCarModel(int index)
    {
        bool wasShowing = isShowingEffect;
        // Must come before the base call: ShowSmoke touches only effects of the current stage, so
        // the old ones have to be paused while CurModelIndex still names them. The flag is saved
        // first because this call overwrites it.
        if (wasShowing) ShowSmoke(false);
        base.SwitchCarModel(index);
        if (wasShowing) ShowSmoke(true);
    }

    public override void ShowSmoke(bool show)
    {
        if (IsDead || curCarModel is not { } model) return;
        isShowingEffect = show;
        // Effects are made the first time a stage is shown; later calls only pause and resume
        // them.
        if (show && !HasBoosts() && Global.EffectManager is { } effects)
        {
            foreach (var boost in Boosts)
            {
                if (Tables.effectConfig.GetItem(CurModelIndex == 0 ? boost.Effect : boost.DamagedEffect) is not { } row) continue;
                foreach (string name in boost.Points)
                {
                    if (model.FindDeep(name) is not { } point) continue;
                    var effect = effects.AddEffect(row.path, point.Position, DefineLayer.Effect);
                    effect.SetScale(row.scale * boost.Scale, false);
                    effect.SetUseYZero(false);
                    // Gray marks the last model: with three models, indexes 0 and 1 are white and
                    // 2 is gray.
                    if (boost.Tinted) effect.SetParticleColor(CurModelIndex == ModelCount - 1 ? Color.Gray : Color.White);
                    made.Add((CurModelIndex, point, effect, row.rotation));
                }
            }
        }
        foreach (var (stage, _, effect, _) in made)
        {
            if (stage != CurModelIndex) continue;
            if (show) effect.Resume();
            else effect.Pause();
        }
    }

    bool HasBoosts()
    {
        // A stage where no point or row was found leaves no entry, so the next show searches
        // again.
        foreach (var boost in made)
            if (boost.Stage == CurModelIndex) return true;
        return false;
    }

    public override void OnAnimated(BattleEntity world)
    {
        base.OnAnimated(world);
        if (IsDead) return;
        foreach (var (stage, point, effect, rotation) in made)
        {
            if (stage != CurModelIndex || !point.Exists()) continue;
            effect.SetPosition(point.Position);
            // The product applies the row's rotation first, then the point's, so the row's is
            // relative to the point.
            effect.SetRotation(point.Rotation * rotation);
        }
    }

    public override void OnDisappear()
    {
        foreach (var (_, _, effect, _) in made) Global.EffectManager?.RemoveEffect(effect);
        // Emptied so that a second call removes no effect twice.
        made.Clear();
        base.OnDisappear();
    }
}

public sealed class RocketCarEntity(int carId, int group) : BoostCarEntity(carId, group)
{
    /// <summary>
    /// Shared by all rocket cars. Four points and two make six effects a stage if the model has
    /// them all.
    /// </summary>
    static readonly Boost[] boosts =
    [
        new(["point_ride004", "point_ride005", "point_ride006", "point_ride007"], DefineEffectId.Car_Boost1, DefineEffectId.Car_Boost23, 1, false),
        new(["point_ride002", "point_ride003"], DefineEffectId.Car_BoostSoft1, DefineEffectId.Car_BoostSoft23, 1, false),
    ];

    protected override Boost[] Boosts => boosts;
}

/// <summary>Smokes at all four wheels.</summary>
public class BananaCarEntity(int carId, int group) : BoostCarEntity(carId, group)
{
    /// <summary>
    /// The effect is the same before and after damage, so only the tint tells the last stage apart.
    /// </summary>
    static readonly Boost[] boosts =
    [
        new(["point_ride001", "point_ride002", "point_ride003", "point_ride004"], DefineEffectId.Car_Weiqi, DefineEffectId.Car_Weiqi, 0.5f, true),
    ];

    protected override Boost[] Boosts => boosts;
}

public sealed class WatermelonCarEntity(int carId, int group) : BananaCarEntity(carId, group);
