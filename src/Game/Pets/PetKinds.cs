/*
 * Gives each kind of battle pet its own behaviour: plane, roof gun, dish, sword, pigeon and road
 * barrier, with the view that can show a barrier smashed. The current state calls the pet's
 * OnUpdate, which looks at ai.target, the owner and its own timers and asks for the next state
 * through SetNextState, while the states do the moving. Harm comes in different ways: a gun hurts
 * when its attack is finished, the sword on touch, the pigeon when its bullet arrives, the dish
 * and the barrier through skills. Pet and state share ai.target and the attack delay, so either
 * may clear the target before the other reads it.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>A gun that shows its fire; the damage itself comes at the pet's attack rate.</summary>
public abstract class GunPetEntity : PetEntity
{
    /// <summary>
    /// Fire shoots when more than this has gathered and then counts from 0 again. With ticks of
    /// 0.02 s the sums are 0.02, 0.04 and 0.06, so a tracer leaves on every third tick.
    /// </summary>
    const float TracerTime = 0.05f;
    /// <summary>Seconds without a target, or with one out of reach, until it gives up.</summary>
    protected const float GiveUpTime = 0.5f;

    EffectItem? fireEffectItem;
    /// <summary>
    /// Starts true so that the first ShowFireEffect(false) merely turns it over: there is no effect
    /// yet, and the pause falls on null. It holds what was last asked for, not whether an effect
    /// exists.
    /// </summary>
    bool isShooting = true;
    float attackEffectDelay;

    /// <summary>
    /// Both are null until OnViewReady has found them in the loaded model. Until then
    /// ShowFireEffect makes no effect and Fire sends no tracer, but the attack itself needs
    /// neither.
    /// </summary>
    protected SceneObject? Muzzle, TracerPoint;
    protected abstract Quaternion FireRotation { get; }

    /// <summary>
    /// Makes the effect at the first show that has a muzzle, and afterwards only pauses and resumes
    /// it. Making one sets isShooting to true, so that call returns before Resume. The rotation is
    /// set ahead of that return because the pet may turn while the fire stays on.
    /// </summary>
    public void ShowFireEffect(bool show)
    {
        if (fireEffectItem == null && show && Muzzle != null)
        {
            fireEffectItem = Effects.Follow(DefineEffectId.Pet_Kaihuo, Muzzle);
            isShooting = true;
        }
        fireEffectItem?.SetRotation(localRotation * FireRotation);
        if (show == isShooting) return;
        isShooting = show;
        if (show) fireEffectItem?.Resume();
        else fireEffectItem?.Pause();
    }

    /// <summary>Quick tracers without damage while the target is in range.</summary>
    protected void Fire(BattleEntity world)
    {
        ShowFireEffect(true);
        attackEffectDelay += world.runtime.deltaTime;
        if (attackEffectDelay <= TracerTime) return;
        // The timer is cleared before the checks, so a missing weapon, tracer point or target
        // costs a whole interval and is not tried again in the next tick.
        attackEffectDelay = 0;
        if (Weapon == null || TracerPoint == null || world.GetTargetEntity(ai.target) is not { } target) return;
        var end = target.GetCenterPos();
        // A car is aimed at by its CarHeight, while X and Z stay those of its centre.
        if (target is CarEntity car) end.Y = car.CarHeight;
        world.CreateBulletEntity(Weapon.id, damage: 0, TracerPoint.Position, end, Weapon.weaponScale, speed: 10, hight: 0,
            autoRotate: false, default, 0, ai.target, runtime.ownerCarId, null);
    }

    /// <summary>
    /// The delay is reset first and in any case, so an attack whose target has already gone is
    /// spent too. Hurt is called at once, without waiting for a bullet to arrive, since the tracers
    /// of Fire carry damage 0.
    /// </summary>
    protected override void DoAttackFinishedAction(BattleEntity world)
    {
        ResetAttackDelay();
        if (Weapon != null && world.GetTargetEntity(ai.target) is { } target)
        {
            Hurt(world, target, Weapon);
            Play3DAudio(BattleCommonAudio.airShootAudio);
        }
        ResetTarget(); // and it looks again for the best one
    }

    /// <summary>
    /// The point from which CheckRadius is measured, both for finding a target and for keeping it.
    /// The attack distance is measured from the gun's own position instead.
    /// </summary>
    protected abstract Vector3 SearchCenter(BattleEntity world);

    public override bool IsTargetInAttackRange(BattleEntity world) => IsInReach(world, position, EPetAttribute.AttackDis);
    public override bool IsTargetInCheckRange(BattleEntity world) => IsInReach(world, SearchCenter(world), EPetAttribute.CheckRadius);

    /// <summary>
    /// Not a plain question: when the target's entity is gone, it also clears the target. One that
    /// exists but is too far off, or may not be hit, is kept, and the caller decides when to let it
    /// go.
    /// </summary>
    bool IsInReach(BattleEntity world, Vector3 from, EPetAttribute radius)
    {
        if (world.GetTargetEntity(ai.target) is not { } target)
        {
            ResetTarget();
            return false;
        }
        return Suits(target, from, GetAttribute(radius));
    }

    /// <summary>
    /// Takes a plain radius and squares it for the range check, so 6 is passed on as 36.
    /// </summary>
    bool Suits(IBattleUnit unit, Vector3 from, float radius) => unit.CanBeTarget(runtime.playerGroup) && unit.IsInSqrtAttackRange(from, radius * radius);

    /// <summary>Bullets first, then soldiers if wanted, pets, cars.</summary>
    protected bool Search(BattleEntity world, bool soldiers)
    {
        var from = SearchCenter(world);
        float radius = GetAttribute(EPetAttribute.CheckRadius);
        // The chain stops at the first list with a hit, so a bullet in reach wins over a nearer
        // car. Find walks its list from the end and takes the first that suits, which is the last
        // one listed and not the nearest. If nothing suits, ai.target is left as it was.
        var found = FindBullet() ?? (soldiers ? Find(world.totalPlayerLst) : null) ?? Find(world.totalPetLst) ?? Find(world.totalCarLst);
        if (found == null) return false;
        SetTarget(found.Entity.entityId);
        return true;

        IBattleUnit? FindBullet()
        {
            foreach (var bullet in world.bulletEntities.Values)
                if (Suits(bullet, from, radius)) return bullet;
            return null;
        }

        IBattleUnit? Find<T>(List<T> units) where T : IBattleUnit
        {
            for (int i = units.Count - 1; i >= 0; i--)
                if (Suits(units[i], from, radius)) return units[i];
            return null;
        }
    }

    /// <summary>
    /// Forgets the effect after removing it, so a second call does nothing and a later
    /// ShowFireEffect(true) makes a new one.
    /// </summary>
    protected virtual void ClearEffect()
    {
        if (fireEffectItem != null) Global.EffectManager?.RemoveEffect(fireEffectItem);
        fireEffectItem = null;
    }

    public override void OnDisappear()
    {
        ClearEffect();
        base.OnDisappear();
    }
}

/// <summary>The girl's plane: circles over her, shoots what comes near, crashes as a wreck.</summary>
public sealed class FlightEntity : GunPetEntity
{
    static readonly string[] propellers = ["body_fly1", "body_fly2", "body_fly3", "body_fly4"];
    const int CrashSound = 6005;

    /// <summary>
    /// One slot for each name in propellers, at the same index. A point that the model lacks leaves
    /// its slot null.
    /// </summary>
    readonly EffectItem?[] propellerEffects = new EffectItem?[propellers.Length];
    readonly Action<BattleEntity, FlightEntity>? onDeadCallback, onAttackBeginCallback, onAttackEndCallback;
    /// <summary>
    /// Time spent without a target. It also runs on while the plane hovers, where it has no effect,
    /// and a successful search sets it back to 0 before the attack.
    /// </summary>
    float guardDelay;

    public FlightEntity(int petId, ulong ownerId, ulong ownerCarId, int ownerConfigId, Action<BattleEntity, FlightEntity>? onDead,
        Action<BattleEntity, FlightEntity>? onAttackBegin, Action<BattleEntity, FlightEntity>? onAttackEnd)
    {
        SetPetData(petId, ownerId, ownerCarId, ownerConfigId);
        (onDeadCallback, onAttackBeginCallback, onAttackEndCallback) = (onDead, onAttackBegin, onAttackEnd);
    }

    protected override string ViewTag => DefineTag.Flight;
    protected override Color[] GroupColors => DefineConstant.FLIGHT_GROUP_COLOR;
    protected override Quaternion FireRotation => MathExtra.Euler(0, -90, -40);
    /// <summary>
    /// The search is centred on the owner, so the plane guards her and not the place it has flown
    /// to. Its own position serves only when she is gone.
    /// </summary>
    protected override Vector3 SearchCenter(BattleEntity world) => Owner(world)?.position ?? position;
    public bool IsInAttackState => IsIn(EPetState.Hover) || IsIn(EPetState.Attack);

    protected override void OnViewReady(PetRenderObject view)
    {
        Muzzle = TracerPoint = view.Object.FindDeep("qiang_effect");
        // This method runs for the plane's model and again for the wreck's, which OnDead loads,
        // and IsDead tells the two apart. The pending nextState counts as well as the current
        // state, because the wreck may arrive before the change to Dead has been carried out.
        if (IsDead)
        {
            if (IsIn(EPetState.Dead) || state.nextState == (int)EPetState.Dead) SetNextState((int)EPetState.Destroy); // what has come is the wreck's model
            return;
        }
        World?.ShowEffect(DefineEffectId.Pet_Appear, position, 1, DefineLayer.Effect);
        for (int i = 0; i < propellers.Length; i++)
            if (view.Object.FindDeep(propellers[i]) is { } point) propellerEffects[i] = Effects.Follow(DefineEffectId.Pet_Luoxuanjiang, point);
    }

    /// <summary>
    /// The checks go from the strongest reason to the weakest: dead, no owner, no car, owner
    /// frozen, a target in hand, and last the search. Only a plane that hovers or attacks without a
    /// target gets as far as searching. With a target, PetAttackState does the moving and the
    /// hitting, and this method only adds the tracers.
    /// </summary>
    public override void OnUpdate(BattleEntity world)
    {
        if (IsDead) return;
        if (Owner(world) is not { } owner)
        {
            SetNextState((int)EPetState.Disappear);
            return;
        }
        if (runtime.ownerCarId == 0)
        {
            ShowFireEffect(false);
            return;
        }
        if (owner.IsFreezed)
        {
            ShowFireEffect(false);
            // PetHoverState drops the target on entry, so after the thaw the plane has to search
            // again.
            if (!IsIn(EPetState.Hover)) SetNextState((int)EPetState.Hover);
            return;
        }
        if (ai.target != 0 || !IsInAttackState)
        {
            if (ai.target != 0 && IsIn(EPetState.Attack) && IsTargetInAttackRange(world)) Fire(world);
            else ShowFireEffect(false);
            return;
        }
        if (IsBeAttracted(world, owner.position)) return;
        if (Search(world, soldiers: true))
        {
            guardDelay = 0;
            SetNextState((int)EPetState.Attack);
            return;
        }
        ShowFireEffect(false);
        guardDelay += world.runtime.deltaTime;
        // A hovering plane returns here. An attacking one first waits out GiveUpTime, so a short
        // gap between two targets does not send it back. With ticks of 0.2 s it asks for Hover on
        // the third, at 0.6.
        if (!IsIn(EPetState.Attack) || guardDelay <= GiveUpTime) return;
        guardDelay = 0;
        SetNextState((int)EPetState.Hover);
    }

    protected override void DoAttackBeginAction(BattleEntity world) => onAttackBeginCallback?.Invoke(world, this);
    protected override void DoAttackEndAction(BattleEntity world) => onAttackEndCallback?.Invoke(world, this);

    public override void OnTriggerEnterAction(Collider other)
    {
        if (IsDead || World is not { } world || BulletItemEntity.From(other, runtime.playerGroup) is not { } bullet) return;
        // The bullet is told to vanish before the damage is given, so it is spent whatever comes
        // of the hit. If the shooter's car is no longer found, the attacker's id is 0.
        bullet.SetNextState((int)EItemState.Disappear);
        OnReciveDamage(world, bullet.GetAttribute(EBulletAttribute.Damage), world.GetCarEntity(bullet.runtime.ownerId)?.entityId ?? 0,
            bullet.WeaponConfig, bullet.appendBuffs);
    }

    /// <summary>
    /// The order matters: the effects follow points inside the old view, so they go before that
    /// view is handed back, and only then is the wreck loaded. The Dead state never goes on by
    /// itself. The wreck's arrival in OnViewReady moves the pet to Destroy, and without a wreck
    /// Disappear is asked for here. With neither, the dead plane would stay in the world.
    /// </summary>
    public override void OnDead()
    {
        if (IsDead) return; // it was shot down before its pilot died
        SetNextState((int)EPetState.Dead);
        Play3DAudio(Tables.audioConfig.GetItem(CrashSound));
        ClearEffect();
        if (RenderObject is { } view)
        {
            transform.position = position;
            view.OnDisappear();
            Global.MapObjectManager.RecycleRenderObject(render.resourcePath, view);
            render.renderObject = null;
        }
        Effects.Show(DefineEffectId.Pet_Dead, position);
        if (Tables.modelConfig.GetItem(config?.destroyModelId ?? 0) is { } wreck)
        {
            ShowModel(wreck);
            LoadResource<PetRenderObject>(EEntityType.Pet);
        }
        else SetNextState((int)EPetState.Disappear);
    }

    /// <summary>
    /// Each slot is emptied after its removal because this runs in OnDead and once more in
    /// OnDisappear.
    /// </summary>
    protected override void ClearEffect()
    {
        base.ClearEffect();
        for (int i = 0; i < propellerEffects.Length; i++)
        {
            if (propellerEffects[i] != null) Global.EffectManager?.RemoveEffect(propellerEffects[i]);
            propellerEffects[i] = null;
        }
    }

    public override void OnDisappear()
    {
        // The callback runs before the base class clears the effects, and it is left out when the
        // pet has no world.
        if (World is { } world) onDeadCallback?.Invoke(world, this);
        base.OnDisappear();
    }
}

/// <summary>A gun on the roof of a bat car. It never aims at soldiers and cannot be hit.</summary>
public sealed class BatGunEntity : GunPetEntity
{
    /// <summary>Of the way back to the car's own direction, in a tick.</summary>
    const float ReturnRate = 0.3f;

    /// <summary>
    /// Time for which a target has been kept out of attack range. It goes back to 0 when the target
    /// is let go, and in states other than Free and Shooting.
    /// </summary>
    float resetTargetDelay;

    /// <summary>
    /// The ownerId is here the car that carries the gun, as OnUpdate looks it up with GetCarEntity.
    /// States that look for a player by this id do not suit this pet.
    /// </summary>
    public BatGunEntity(int petId, ulong ownerId, ulong ownerCarId, int ownerConfigId) => SetPetData(petId, ownerId, ownerCarId, ownerConfigId);

    protected override Quaternion FireRotation => MathExtra.Euler(0, 90, 0);
    protected override Vector3 SearchCenter(BattleEntity world) => position;
    public override bool CanBeTarget(int team) => false;

    protected override void OnViewReady(PetRenderObject view) =>
        (Muzzle, TracerPoint) = (view.Object.FindDeep("point_effort"), view.Object.FindDeep("point_effort_zidan"));

    public override void OnUpdate(BattleEntity world)
    {
        // A car that is gone, dead or floating silences the gun but leaves its state alone, so a
        // gun whose car stops floating goes on from where it was.
        if (world.GetCarEntity(runtime.ownerId) is not { IsDead: false, IsFloating: false } car)
        {
            ShowFireEffect(false);
            return;
        }
        if (IsIn(EPetState.Free))
        {
            ShowFireEffect(false);
            // Each tick covers roughly 0.3 of the turn that is left, so about a third remains
            // after three (0.7 × 0.7 × 0.7 = 0.34). It counts ticks and not seconds, so another
            // tick rate changes the speed of the turn.
            SetLocalRotation(Quaternion.Lerp(localRotation, car.localRotation, ReturnRate));
            SearchTarget(world);
        }
        else if (!IsIn(EPetState.Shooting))
        {
            resetTargetDelay = 0;
            ShowFireEffect(false);
        }
        else if (ai.target == 0)
        {
            // SearchTarget returns nothing, so ai.target is read again to see whether it found
            // one. Searching before the change to Free spares the gun a detour through Free
            // between two targets.
            SearchTarget(world);
            if (ai.target == 0) SetNextState((int)EPetState.Free);
        }
        else if (IsTargetInAttackRange(world)) Fire(world);
        else
        {
            ShowFireEffect(false);
            // A target out of range is kept until the timer has passed GiveUpTime. With ticks of
            // 0.15 s the sums are 0.15, 0.3, 0.45 and 0.6, so it is let go on the fourth.
            if ((resetTargetDelay += world.runtime.deltaTime) <= GiveUpTime) return;
            resetTargetDelay = 0;
            ResetTarget();
        }
    }

    public void SearchTarget(BattleEntity world)
    {
        // If the gun is being attracted, no search is made and no state is asked for here. It may
        // also ask for Shooting while already in it, since OnUpdate calls it from both states.
        if (!IsBeAttracted(world, position) && Search(world, soldiers: false)) SetNextState((int)EPetState.Shooting);
    }
}

/// <summary>Once it is dying, only its end is accepted.</summary>
public abstract class ThrownPetEntity : PetEntity
{
    /// <summary>
    /// Refused requests are dropped silently, so a caller such as FlyDishEntity.DoAttackEndAction
    /// need not ask whether the pet still lives. Disappear has to pass, or the pet could not leave
    /// after its last animation.
    /// </summary>
    public override void SetNextState(int next) { if (!IsDead || next == (int)EPetState.Disappear) base.SetNextState(next); }
}

/// <summary>The dog's flying dish: it does its harm by skills while it flies.</summary>
public sealed class FlyDishEntity : ThrownPetEntity
{
    readonly Action<BattleEntity, FlyDishEntity>? onAttackBeginCallback, onAttackEndCallback, onDestroyedCallback;

    public FlyDishEntity(int petId, ulong ownerId, ulong ownerCarId, int ownerConfigId, Action<BattleEntity, FlyDishEntity>? onAttackBegin,
        Action<BattleEntity, FlyDishEntity>? onAttackEnd, Action<BattleEntity, FlyDishEntity>? onDestroyed)
    {
        SetPetData(petId, ownerId, ownerCarId, ownerConfigId);
        (onAttackBeginCallback, onAttackEndCallback, onDestroyedCallback) = (onAttackBegin, onAttackEnd, onDestroyed);
        SetShown(false);
    }

    public bool IsFlying { get; private set; }
    protected override string ViewTag => DefineTag.FlyDish;
    protected override Color[] GroupColors => DefineConstant.FLYDISH_GROUP_COLOR;
    public void ShowFlyDish(bool show) => SetShown(show);

    protected override void DoAttackBeginAction(BattleEntity world)
    {
        IsFlying = true;
        SetNextState((int)EPetState.FlyCircle);
        onAttackBeginCallback?.Invoke(world, this);
    }

    protected override void DoAttackEndAction(BattleEntity world)
    {
        IsFlying = false;
        SetNextState((int)EPetState.Free);
        onAttackEndCallback?.Invoke(world, this);
    }

    public override void OnUpdate(BattleEntity world)
    {
        if (!IsFlying) return;
        // The point given to the skills follows the dish, so it is set anew in each tick of
        // flight.
        ai.skillTargetPos = position;
        // Spent on empty air, a skill would not be ready again where somebody is.
        float reach = 0;
        // The widest effect radius of its skills is taken: 2 and 3.5 give 3.5, which is compared
        // as 12.25. Without skills the reach stays 0.
        foreach (var held in skill.skills) reach = MathF.Max(reach, held.Config.effectRadius);
        // One in reach is enough to try the release, so the loop stops there. Soldiers and pets
        // are looked for separately because each release names the kind of target it is meant for.
        foreach (var soldier in world.totalPlayerLst)
            if (soldier.HaveOwner && soldier.runtime.playerGroup != runtime.playerGroup && soldier.IsInSqrtAttackRange(position, reach * reach))
            {
                TryReleaseSkill(ESkillType.ActiveAttack, EEffectGroup.Enemy, ESkillEffectTarget.People, world);
                break;
            }
        foreach (var pet in world.totalPetLst)
            if (pet.CanBeTarget(runtime.playerGroup) && pet.IsInSqrtAttackRange(position, reach * reach))
            {
                TryReleaseSkill(ESkillType.ActiveAttack, EEffectGroup.Enemy, ESkillEffectTarget.Pet, world);
                break;
            }
    }

    /// <summary>
    /// IsFlying changes at once, the state only when the request is carried out. Asking for both
    /// keeps a dish that is just leaving the hand, or just back in it, from being hit.
    /// </summary>
    public override bool CanBeTarget(int team) => IsFlying && IsIn(EPetState.FlyCircle) && base.CanBeTarget(team);
    /// <summary>
    /// Destroy plays its animation and then asks for Disappear, which ends in OnDisappear and the
    /// callback.
    /// </summary>
    public override void OnDead() => SetNextState((int)EPetState.Destroy);

    public override void OnDisappear()
    {
        if (World is { } world) onDestroyedCallback?.Invoke(world, this);
        base.OnDisappear();
    }
}

/// <summary>The swordsman's flying sword cuts whom it touches, at its attack rate. It cannot be hit.</summary>
public sealed class FlySwordEntity : PetEntity
{
    readonly Action<BattleEntity>? onAttackBeginCallback, onAttackEndCallback;
    readonly AudioConfigItem? cutSound;
    bool isFlying;

    public FlySwordEntity(int petId, ulong ownerId, ulong ownerCarId, int ownerConfigId, Action<BattleEntity>? onAttackBegin, Action<BattleEntity>? onAttackEnd)
    {
        SetPetData(petId, ownerId, ownerCarId, ownerConfigId);
        (onAttackBeginCallback, onAttackEndCallback) = (onAttackBegin, onAttackEnd);
        // Looked up once here and then played on whichever car is cut, so that a cut needs no
        // lookup.
        cutSound = Tables.audioConfig.GetItem(Weapon?.hittedAudioIds ?? 0);
        SetShown(false);
    }

    protected override string ViewTag => DefineTag.FlySword;
    protected override Color[] GroupColors => DefineConstant.SWORD_GROUP_COLOR;
    public override bool CanBeTarget(int team) => false;
    /// <summary>
    /// Both must hold: a sword at rest harms nobody, and after a cut it has to wait until the
    /// attack delay has run up again.
    /// </summary>
    public bool CanMakeDamage => isFlying && CanAttack();

    public void ShowFlySword(bool show) => SetShown(show);

    protected override void DoAttackBeginAction(BattleEntity world)
    {
        isFlying = true;
        IncreaseAttackDelay(GetAttribute(EPetAttribute.AttackFrequence)); // it has rested in the hand: the first touch cuts
        onAttackBeginCallback?.Invoke(world);
    }

    protected override void DoAttackEndAction(BattleEntity world)
    {
        ResetAttackDelay();
        isFlying = false;
        SetNextState((int)EPetState.Free);
        onAttackEndCallback?.Invoke(world);
    }

    public override void OnTriggerEnterAction(Collider other) => CheckDamagePhase(other);
    public override void OnTriggerStayAction(Collider other) => CheckDamagePhase(other);

    /// <summary>
    /// Enter and stay both lead here, so a unit that remains in the blade is cut again when the
    /// delay has passed. One delay serves for all units: after the reset at the end, a second enemy
    /// touched in the same tick has to wait.
    /// </summary>
    void CheckDamagePhase(Collider other)
    {
        if (!CanMakeDamage || Weapon == null || other.Layer is not (DefineLayer.Car or DefineLayer.People or DefineLayer.Bullet or DefineLayer.Pet)
            || World is not { } world) return;
        // The collider may sit deep inside a model, so the entity's view is looked for among the
        // parents, and its id leads to the unit.
        if (other.Object.GetComponentInParent<EntityRenderObject>() is not { } view || world.GetTargetEntity(view.EntityId) is not { } unit
            || !unit.CanBeTarget(runtime.playerGroup)) return;
        // Only the car it was sent at counts as the hit. Cutting a soldier, a pet, a bullet or
        // another car on the way leaves the mark as it is.
        if (unit is CarEntity && unit.Entity.entityId == ai.target) flyTrace.hitTarget = true;
        Hurt(world, unit, Weapon);
        world.ShowHit(Weapon.hittedEffectIds, position, runtime.playerGroup);
        if (unit is CarEntity car) car.Play3DAudio(cutSound);
        ResetAttackDelay();
    }
}

/// <summary>A pigeon is used once: it is born on its keeper's head, drops one gift on the target and flies away.</summary>
public sealed class PigeonEntity : ThrownPetEntity
{
    readonly Action<BattleEntity, PigeonEntity>? onAttackBeginCallback, onBirthCallback, onDisappearCallback;

    public PigeonEntity(int petId, ulong ownerId, ulong ownerCarId, int ownerConfigId, Action<BattleEntity, PigeonEntity>? onAttackBegin,
        Action<BattleEntity, PigeonEntity>? onBirth, Action<BattleEntity, PigeonEntity>? onDisappear)
    {
        SetPetData(petId, ownerId, ownerCarId, ownerConfigId);
        (onAttackBeginCallback, onBirthCallback, onDisappearCallback) = (onAttackBegin, onBirth, onDisappear);
        SetShown(false);
    }

    /// <summary>
    /// Turns true when the attack begins and is not set back. What prevents a second gift is the
    /// state: OnUpdate works only in Flying, and it asks for FlyAway right after the drop.
    /// </summary>
    public bool IsFlying { get; private set; }
    protected override string ViewTag => DefineTag.Pigeon;
    protected override Color[] GroupColors => DefineConstant.PIGEON_GROUP_COLOR;
    public void ShowPigeon(bool show) => SetShown(show);
    protected override void DoBirthAction(BattleEntity world) => onBirthCallback?.Invoke(world, this);

    protected override void DoAttackBeginAction(BattleEntity world)
    {
        IsFlying = true;
        onAttackBeginCallback?.Invoke(world, this);
    }

    protected override void DoAttackEndAction(BattleEntity world) => SetNextState((int)EPetState.FlyAway);

    public override void OnUpdate(BattleEntity world)
    {
        if (!IsFlying || !IsIn(EPetState.Flying)) return;
        // Without a living target the pigeon leaves with its gift undropped.
        if (world.GetTargetEntity(ai.target) is not { IsDead: false } target)
        {
            SetNextState((int)EPetState.FlyAway);
            return;
        }
        var center = target.GetCenterPos();
        float reach = GetAttribute(EPetAttribute.AttackDis);
        // Only the flat distance counts, compared in squares. With a reach of 3, a pigeon 2 away
        // along the ground drops its gift (4 < 9) however high it flies.
        if ((center - position).Flat().LengthSquared() >= reach * reach) return;
        if (Weapon != null)
            world.CreateBulletEntity(Weapon.id, damage: 0, position, center, Weapon.weaponScale, speed: 20, hight: 0,
                autoRotate: true, rotateAxis: Vector3.UnitX, rotateAngle: 1000, ai.target, runtime.ownerCarId, OnBulletArrived);
        SetNextState((int)EPetState.FlyAway);
    }

    /// <summary>
    /// The gift flies with damage 0, and the harm is done here on its arrival. The target is looked
    /// up again by its id, because it may have gone or become unhittable while the bullet was in
    /// the air.
    /// </summary>
    public void OnBulletArrived(ulong targetId, BattleEntity world, FlyItemEntity item)
    {
        if (item is BulletItemEntity { WeaponConfig: { } weapon } && world.GetTargetEntity(targetId) is { } target && target.CanBeTarget(runtime.playerGroup))
            Hurt(world, target, weapon);
    }

    public override bool CanBeTarget(int team) => IsIn(EPetState.Flying) && base.CanBeTarget(team);

    public override void OnDead()
    {
        // Feathers show only if it had already set out, but Fallen is asked for either way.
        if (IsFlying) World?.ShowEffect(DefineEffectId.Pet_Feathers, position, 1, DefineLayer.Effect);
        SetNextState((int)EPetState.Fallen);
    }

    public override void OnDisappear()
    {
        if (World is { } world) onDisappearCallback?.Invoke(world, this);
        base.OnDisappear();
    }
}

/// <summary>The robot's road barrier warns, then strikes every car that touches it, whoever's it is.</summary>
public sealed class BarrierEntity : ThrownPetEntity
{
    /// <summary>How much faster its lamps flash once a car is in it.</summary>
    const float Alarm = 5;

    /// <summary>
    /// One timer with three uses: how long the barrier waits for a car, how long it warns once
    /// touched, and how long a smashed one stays.
    /// </summary>
    float countDown;
    /// <summary>
    /// True once ActiveAttack has been tried, so that a touch during BarrierEnd does not try it
    /// again.
    /// </summary>
    bool effected;
    int gridIndex = -1;

    protected override string ViewTag => DefineTag.Barrier;
    public bool IsWorking => IsIn(EPetState.BarrierBegin) || IsIn(EPetState.BarrierWarning) || IsIn(EPetState.BarrierTrigger);
    public override bool CanBeTarget(int team) => false;
    public void ShowBarrier(bool show) => SetShown(show);
    public void SetGridIndex(int index) => gridIndex = index;

    /// <summary>
    /// Does a constructor's work and puts back the class's own fields, so a barrier that has been
    /// used can be set up again. SetGridIndex has to come after it, or the index is lost to -1.
    /// </summary>
    public void SetBarrierData(int petId, ulong ownerId, ulong ownerCarId, int ownerConfigId)
    {
        SetPetData(petId, ownerId, ownerCarId, ownerConfigId);
        (effected, countDown, gridIndex) = (false, 0, -1);
        SetShown(false);
    }

    /// <summary>
    /// A view that has served before may still show the smashed model or run at the alarm's speed,
    /// so both are put back.
    /// </summary>
    protected override void OnViewReady(PetRenderObject view)
    {
        view.SetAnimatorSpeed(1);
        (view as BarrierRenderObject)?.SwitchToNormalRenderObj();
    }

    protected override void DoAttackBeginAction(BattleEntity world) => countDown = GetAttribute(EPetAttribute.AttackFrequence);

    protected override void DoDestroyedAction(BattleEntity world)
    {
        (PetView as BarrierRenderObject)?.SwichToCrashRenderObj();
        world.ShowEffect(DefineEffectId.Pet_RoadBlock, position + Vector3.UnitY, 1, DefineLayer.Effect);
        Play3DAudio(BattleCommonAudio.crashAudio);
    }

    public override void OnUpdate(BattleEntity world)
    {
        bool isCrashed = IsIn(EPetState.BarrierCrash);
        // The timer stands still while the barrier is being set up, so none of its time is lost to
        // the opening animation.
        if (!isCrashed && !IsIn(EPetState.BarrierWarning) && !IsIn(EPetState.BarrierTrigger)) return;
        if ((countDown -= world.runtime.deltaTime) > 0) return;
        if (isCrashed) SetNextState((int)EPetState.Disappear);
        else GoOff(world);
    }

    void GoOff(BattleEntity world)
    {
        effected = true;
        // The skill comes first: a barrier on its way out releases none.
        TryReleaseSkill(ESkillType.ActiveAttack, EEffectGroup.All, ESkillEffectTarget.Car, world);
        Play3DAudio(BattleCommonAudio.crashAudio);
        SetAnimatorSpeed(1);
        SetNextState((int)EPetState.BarrierEnd);
    }

    public override void OnTriggerStayAction(Collider other)
    {
        // Any living car counts, and its group is not asked for. The first touch only starts the
        // alarm, touches during BarrierTrigger try PassiveDefend on that car, and GoOff strikes
        // when the time is up.
        if (other.Layer != DefineLayer.Car || World is not { } world
            || other.Object.GetComponentInParent<CarRenderObject>()?.owner is not CarEntity { IsDead: false } car) return;
        if (IsIn(EPetState.BarrierWarning))
        {
            // A touch can only shorten the time left. With 4 s left and a warningTime of 1.5 it
            // becomes 1.5, but with 0.6 left it stays 0.6. A car without config changes nothing.
            countDown = MathF.Min(countDown, car.config?.warningTime ?? countDown);
            SetNextState((int)EPetState.BarrierTrigger);
            SetAnimatorSpeed(Alarm);
            Play3DAudio(BattleCommonAudio.roadBlockAudio);
        }
        else if (IsIn(EPetState.BarrierTrigger)) Strike(ESkillType.PassiveDefend);
        else if (IsIn(EPetState.BarrierEnd) && !effected)
        {
            effected = true;
            Strike(ESkillType.ActiveAttack);
        }

        void Strike(ESkillType type)
        {
            // The skill finds its car through ai.skillTarget, so this is set before each release.
            ai.skillTarget = car.entityId;
            TryReleaseSkill(type, EEffectGroup.All, ESkillEffectTarget.Car, world);
        }
    }

    public override void OnDisappear()
    {
        // Writes 0 at the barrier's index, so the place does not stay marked after it has gone.
        World?.SetIndexData(gridIndex, 0);
        base.OnDisappear();
    }
}

/// <summary>Can show the barrier smashed.</summary>
public sealed class BarrierRenderObject : PetRenderObject
{
    /// <summary>
    /// Null until the first crash has loaded it. Afterwards it is kept and only switched on and
    /// off.
    /// </summary>
    SceneObject? crashRenderObj;
    Renderer? meshRenderer;

    protected override void Created()
    {
        base.Created();
        meshRenderer = Object.GetComponentInChildren<ModelRenderer>();
    }

    public void SwitchToNormalRenderObj() => Show(crashed: false);

    public void SwichToCrashRenderObj()
    {
        // While the smashed model loads, the normal one stays in sight. If the config has no row
        // for it, nothing changes.
        if (crashRenderObj != null) Show(crashed: true);
        else if (Global.ConfigManager.modelConfig.GetItem(PetEntity?.config?.destroyModelId ?? 0) is { } row)
            ResourceManager.Instance.LoadAsync(row.resource, (_, info) =>
            {
                // The view may have gone by the time the loading ends. The resource is then
                // released, as there is nothing left to attach it to.
                if (!this.Exists())
                {
                    info.Release();
                    return;
                }
                crashRenderObj = info.Instantiate(Object);
                if (crashRenderObj?.GetComponentInChildren<ModelRenderer>() is { } renderer) renderer.Material = material;
                Show(crashed: true);
            }, (path, _) => Log.Error("load resource failed " + path));
    }

    void Show(bool crashed)
    {
        crashRenderObj?.SetActive(crashed);
        // The normal mesh is hidden only when a smashed model stands in for it, so a model that
        // could not be made does not leave the barrier invisible.
        if (meshRenderer != null) meshRenderer.Enabled = !crashed || crashRenderObj == null;
    }
}
