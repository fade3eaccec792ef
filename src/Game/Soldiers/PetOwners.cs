/*
 * Gives a soldier one entity that fights or blocks for him, and passes his car, group, buffs and
 * removal on to it. The generic base stores the id of that entity and looks it up in the world
 * whenever it is needed. Four of the owners ask for a summon in OnUpdate, and OnSummonPet then
 * goes through Build, Adopt and OnPetBuilt; the sword is made when its owner's view loads and is
 * handed to Adopt directly. Where an owner must hear from his pet, he passes callbacks at
 * creation, which end his attack, swap the visible models or call Lose. The model he carries and
 * the entity itself are shown in turn, so a change to a throw or a return has to deal with both.
 */
using System.Numerics;
using Engine;

namespace Game;

/// <summary>Has at most one pet. A summon skill brings the next one, a cooldown after the last has gone.</summary>
public abstract class PetOwnerEntity<TPet>(SoldierConfigItem config) : BattlePlayerEntity(config) where TPet : PetEntity
{
    /// <summary>
    /// An id and not a reference, with 0 for none. The id may outlive the entity: Pet then finds
    /// nothing in the world and gives null, so callers test Pet and not this field.
    /// </summary>
    ulong petId;

    /// <summary>None as soon as the world has removed it.</summary>
    protected TPet? Pet => petId == 0 ? null : World?.GetPetEntity(petId) as TPet;
    /// <summary>
    /// Cuts the link only. The pet's state and the summon cooldown stay as they are, unlike in
    /// Lose.
    /// </summary>
    protected void ForgetPet() => petId = 0;

    /// <summary>
    /// Lets TrySummon work in the Spawn state too. An owner who returns true must expect OnPetBuilt
    /// to run before he has landed.
    /// </summary>
    protected virtual bool SummonsWhileFalling => false;
    /// <summary>
    /// May return null; OnSummonPet then adopts nothing and petId keeps its value.
    /// </summary>
    protected abstract TPet? Build(BattleEntity world, int pet, int linkedSkill);
    /// <summary>
    /// Runs at the end of Adopt, when petId is set and the cached buffs have been handed over.
    /// </summary>
    protected virtual void OnPetBuilt(BattleEntity world, TPet pet) { }
    /// <summary>
    /// CanAttack is asked first and is overridden by the owners, so a missing or absent pet ends
    /// the check before a car is looked for.
    /// </summary>
    protected bool HasCarToAttack(BattleEntity world) =>
        CanAttack() && IsIn(EBattlePlayerState.IdleInCar) && (IsBeAttracted(world) || CheckIsCarInAttackRange(world));

    protected void TrySummon(BattleEntity world)
    {
        // States not named here refuse, so he does not summon in the middle of an attack, for
        // example.
        bool maySummon = (EBattlePlayerState)state.curState switch
        {
            EBattlePlayerState.IdleOnLand or EBattlePlayerState.IdleInCar or EBattlePlayerState.FixOnLand => true,
            EBattlePlayerState.Spawn => SummonsWhileFalling,
            _ => false,
        };
        if (maySummon) TryReleaseSkill(ESkillType.Summon, EEffectGroup.Self, ESkillEffectTarget.People, world);
    }

    protected override void OnSummonPet(BattleEntity world, SkillConfigItem summon)
    {
        // A summon that arrives while he still has a pet builds nothing, which keeps him to one.
        // The skill's cooldown is reset all the same.
        if (Pet != null)
        {
            ResetSkillCooldown(summon.id);
            return;
        }
        // The first entry of buffId serves as the id of the pet to build: with 7 and 9 in the
        // list, pet 7 is built. An empty list builds nothing.
        if (summon.buffId.Count > 0 && Build(world, summon.buffId[0], summon.id) is { } pet) Adopt(world, pet);
    }

    /// <summary>
    /// The id is stored first, so that code reached from the buffs or from OnPetBuilt can already
    /// use Pet.
    /// </summary>
    protected void Adopt(BattleEntity world, TPet pet)
    {
        petId = pet.entityId;
        pet.AppendCachedBuffs(world);
        OnPetBuilt(world, pet);
    }

    /// <summary>It has gone: the next one may come.</summary>
    protected void Lose(PetEntity pet)
    {
        ResetSkillCooldown(pet.runtime.linkedSkill);
        // A pet may report its end after another has taken its place. With petId 12, a late call
        // for pet 9 resets the cooldown of 9's skill but leaves 12 in place. For the same reason a
        // second call for one pet does not disturb the link.
        if (petId == pet.entityId) ForgetPet();
    }

    public override void OnTakeCar(BattleEntity world, CarEntity car, PlayerInfo info)
    {
        if (Pet is { } pet)
        {
            pet.OnTakeCar(world, car, info);
            car.AppendCachedBuffs(world, pet, EBuffEffectTarget.Pet); // before his own gifts, which reach it anyway
        }
        base.OnTakeCar(world, car, info);
    }

    /// <summary>
    /// Reaches only a pet that exists now. One built later gets its group from runtime.playerGroup
    /// at creation.
    /// </summary>
    public override void SetPlayGroup(BattleEntity world, int group, ulong owner)
    {
        base.SetPlayGroup(world, group, owner);
        Pet?.SetPlayGroup(world, group, owner);
    }

    // His weapon is what he throws, and its model comes late: he may have nothing to throw yet.
    public override void OnWeaponLoaded(WeaponRenderObject? weapon) { if (!runtime.isFixing) SwitchToWeapon(); }

    /// <summary>
    /// Without a pet the buff is dropped here and not kept for the next one.
    /// </summary>
    public override void AddBuffToPet(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param) =>
        Pet?.AddBuff(world, sender, buffId, group, param);
    public override void RemoveBuffFromPet(BattleEntity world, ulong sender, int buffId, bool removeAll) => Pet?.RemoveBuffs(world, sender, buffId, removeAll);

    /// <summary>For developers.</summary>
    public void DebugPetBuffs(int index)
    {
        if (Pet is { } pet) Log.Error("Pet " + index + " Buffs: \n" + string.Concat(pet.buff.running.Select(held => held.config?.id + " ")));
    }
}

/// <summary>Throws a flying dish round its target and catches it.</summary>
public sealed class BattleDogPlayerEntity(SoldierConfigItem config) : PetOwnerEntity<FlyDishEntity>(config)
{
    /// <summary>
    /// Null until the view has loaded, and also when the view has no such node.
    /// </summary>
    SceneObject? _attackPoint;
    /// <summary>
    /// True while the dish is in his hand. OnUpdate works it out from the pet in each tick; the
    /// callbacks and DestroyFlyDish also set it at once, so that CanAttack and SwitchToWeapon need
    /// not wait for the next tick.
    /// </summary>
    bool haveFlyDish;

    public FlyDishEntity? FlyDishEntity => Pet;
    public bool IsControlingFlyDish => IsInLongAttack;
    public override SceneObject? GetAttackPoint() => _attackPoint;
    public override Color GetColorByGroup() => ColorOf(DefineConstant.FLYDISH_GROUP_COLOR);

    public override void OnResourceLoaded(EntityRenderObject? view)
    {
        base.OnResourceLoaded(view);
        _attackPoint = BattleView?.Object.FindDeep("point_head");
    }

    public override void OnUpdate(BattleEntity world)
    {
        base.OnUpdate(world);
        // The pattern fails on null too, so no dish, a flying one and a broken one all count as an
        // empty hand.
        haveFlyDish = Pet is { IsFlying: false, IsDead: false };
        if (Pet == null) TrySummon(world);
    }

    /// <summary>
    /// The dish gets both handlers here; they are how he learns that it is back or destroyed. The
    /// playerInfo is taken as present without a check.
    /// </summary>
    protected override FlyDishEntity? Build(BattleEntity world, int pet, int linkedSkill) =>
        world.CreateFlyDishEntity(pet, entityId, ownerId, SoldierConfig.id, runtime.playerGroup, HandPosition, 1, Quaternion.Identity, linkedSkill,
            runtime.playerInfo!, null, OnFlyDishEndAttack, OnFlyDishDestroyed);

    protected override void OnPetBuilt(BattleEntity world, FlyDishEntity pet)
    {
        haveFlyDish = true;
        // While he is fixing, his hand holds something else. SwitchToWeapon shows the dish later,
        // from haveFlyDish.
        if (!runtime.isFixing) SetWeaponActive(true);
    }

    public override void SwitchToWeapon()
    {
        base.SwitchToWeapon();
        // Set after the base call, so that haveFlyDish has the last word on whether the weapon is
        // seen.
        SetWeaponActive(haveFlyDish);
    }

    public override bool CanAttack() => haveFlyDish && base.CanAttack();
    /// <summary>
    /// Only starts the animation. The dish leaves his hand when that animation raises attack_begin.
    /// </summary>
    public override void CheckAttackAction(BattleEntity world) { if (HasCarToAttack(world)) SetNextState(EBattlePlayerState.LongAttackBegin); }
    /// <summary>
    /// Range is judged in HasCarToAttack instead.
    /// </summary>
    public override bool IsTargetInAttackRange(BattleEntity world) => false;
    public override bool IsAttacking() => base.IsAttacking() || IsControlingFlyDish;

    /// <summary>
    /// The moment of the throw: the model in his hand is hidden and the entity appears in the same
    /// place. Position and target are set before FlyCircle, so that the flight starts from his hand
    /// and knows whom to circle. haveFlyDish is left to the next OnUpdate, which clears it once the
    /// dish counts as flying.
    /// </summary>
    public override void OnAnimationEvent(string eventName)
    {
        if (eventName != "attack_begin") return;
        SetWeaponActive(false);
        if (Pet is not { } dish) return;
        dish.SetPosition(HandPosition);
        dish.SetLocalRotation(Quaternion.Identity);
        dish.ShowFlyDish(true);
        dish.SetTarget(ai.target);
        dish.SetNextState((int)EPetState.FlyCircle);
    }

    /// <summary>
    /// The reverse of the throw: the model is shown again and the entity hidden, but it lives on as
    /// his pet for the next throw.
    /// </summary>
    void OnFlyDishEndAttack(BattleEntity world, FlyDishEntity dish)
    {
        SetWeaponActive(true);
        dish.SetPosition(HandPosition);
        dish.ShowFlyDish(false);
        haveFlyDish = true;
        // He may have left the attack while the dish was out; his present state must then not be
        // replaced.
        if (IsAttacking()) SetNextState(EBattlePlayerState.LongAttackEnd);
    }

    // A dish that broke just as he was about to throw it never comes back.
    protected override void DoAttackKeepingAction(BattleEntity world) { if (Pet == null) SetNextState(EBattlePlayerState.LongAttackEnd); }
    protected override void DoAttackEndAction(BattleEntity world) { if (HaveOwner) SetNextState(EBattlePlayerState.IdleInCar); }

    /// <summary>
    /// Nothing will return to end the attack, so it is ended here. Lose then clears the way for a
    /// new dish.
    /// </summary>
    void OnFlyDishDestroyed(BattleEntity world, FlyDishEntity dish)
    {
        if (IsAttacking()) SetNextState(EBattlePlayerState.LongAttackEnd);
        Lose(dish);
    }

    void DestroyFlyDish()
    {
        if (Pet is { } dish)
        {
            // A flying dish goes through Destroy, one in his hand just disappears. Should that
            // lead to OnFlyDishDestroyed after the link is cut, Lose finds another id and only
            // resets the cooldown again.
            dish.SetNextState((int)(dish.IsFlying ? EPetState.Destroy : EPetState.Disappear));
            Lose(dish);
        }
        haveFlyDish = false;
        SetWeaponActive(false);
    }

    public override void OnDownCar(BattleEntity world, CarEntity car)
    {
        // A dish in the air is given up and has to be summoned anew; one in his hand stays with
        // him and is told that he left the car.
        if (Pet is { IsFlying: true }) DestroyFlyDish();
        else Pet?.OnDownCar(world, car);
        base.OnDownCar(world, car);
    }

    public override void OnDead()
    {
        DestroyFlyDish();
        base.OnDead();
    }

    public override void OnDisappear()
    {
        DestroyFlyDish();
        base.OnDisappear();
    }

    public override void SetPlayGroup(BattleEntity world, int group, ulong owner)
    {
        base.SetPlayGroup(world, group, owner);
        SetWeaponColor(GetColorByGroup(), group);
    }

    public override void OnWeaponLoaded(WeaponRenderObject? weapon)
    {
        base.OnWeaponLoaded(weapon);
        // The model can arrive after the group was set, so the colour is applied again here.
        SetWeaponColor(GetColorByGroup(), runtime.playerGroup);
    }
}

/// <summary>Sends his sword after the target. He has it for life.</summary>
public sealed class BattleSwordManPlayerEntity(SoldierConfigItem config) : PetOwnerEntity<FlySwordEntity>(config)
{
    SceneObject? _attackPoint;

    public bool IsControlingFlySword => IsInLongAttack;
    public override SceneObject? GetAttackPoint() => _attackPoint;
    public override Color GetColorByGroup() => ColorOf(DefineConstant.SWORD_GROUP_COLOR);
    /// <summary>
    /// A summon skill brings him nothing: his sword is made in OnResourceLoaded.
    /// </summary>
    protected override FlySwordEntity? Build(BattleEntity world, int pet, int linkedSkill) => null;

    public override void OnResourceLoaded(EntityRenderObject? view)
    {
        base.OnResourceLoaded(view);
        if (BattleView is not { } own) return;
        _attackPoint = own.Object.FindDeep("point_head");
        // The view can load more than once, and the test for Pet keeps that from making a second
        // sword. Without a world or playerInfo no sword is made in this call.
        if (Pet != null || World is not { } world || runtime.playerInfo is not { } info) return;
        // The pet id comes from the soldier's own config and not from a skill, and no linked skill
        // is passed.
        var sword = world.CreateFlySwordEntity(SoldierConfig.eid, entityId, ownerId, SoldierConfig.id, runtime.playerGroup, position, 1, Quaternion.Identity,
            info, OnFlySwordBeginAttack, OnFlySwordEndAttack);
        if (sword != null) Adopt(world, sword);
    }

    public override void CheckAttackAction(BattleEntity world) { if (HasCarToAttack(world)) SetNextState(EBattlePlayerState.LongAttackBegin); }
    public override bool IsTargetInAttackRange(BattleEntity world) => false;
    public override bool IsAttacking() => base.IsAttacking() || IsControlingFlySword;
    public override void OnDizzy(BattleEntity world) { } // nothing distracts him

    protected override void DoAttackKeepBeginAction(BattleEntity world)
    {
        // OnFlySwordEndAttack is what normally ends LongAttacking. Without a sword that call would
        // not come and he would stay in the attack, so he leaves it at once.
        if (Pet is not { } sword)
        {
            SetNextState(EBattlePlayerState.LongAttackEnd);
            return;
        }
        // Placed, shown and aimed before FlyTrace is set, so that the flight begins at his hand
        // with a target.
        PutIntoHand(sword);
        sword.ShowFlySword(true);
        sword.SetTarget(ai.target);
        sword.SetNextState((int)EPetState.FlyTrace);
    }

    void PutIntoHand(FlySwordEntity sword)
    {
        sword.SetPosition(HandPosition);
        // Without an attack point the sword keeps the rotation it had.
        if (_attackPoint.Exists()) sword.SetLocalRotation(_attackPoint.Rotation);
    }

    // Whoever was stunned meanwhile has no second sword.
    bool IsSwordAway => Pet?.IsIn(EPetState.FlyTrace) == true;
    /// <summary>
    /// Read from the sword's state and not from a flag. With no sword at all IsSwordAway is false,
    /// so he may still begin an attack; DoAttackKeepBeginAction then ends it.
    /// </summary>
    public override bool CanAttack() => !IsSwordAway && base.CanAttack();

    public override void SwitchToWeapon()
    {
        base.SwitchToWeapon();
        SetWeaponActive(!IsSwordAway);
    }

    void OnFlySwordBeginAttack(BattleEntity world) => SetWeaponActive(false);

    void OnFlySwordEndAttack(BattleEntity world)
    {
        if (!runtime.isFixing) // else the hammer stays in his hand
        {
            SwitchToWeapon();
            // SwitchToWeapon decides by IsSwordAway, which may still be true while the sword is
            // reporting its return, so the weapon is shown explicitly afterwards.
            SetWeaponActive(true);
        }
        if (Pet is { } sword)
        {
            PutIntoHand(sword);
            sword.ShowFlySword(false);
        }
        // Only a throw still in progress is ended. If he was stunned or left the car meanwhile,
        // that state stays.
        if (IsIn(EBattlePlayerState.LongAttacking)) SetNextState(EBattlePlayerState.LongAttackEnd);
    }

    public override void OnDownCar(BattleEntity world, CarEntity car)
    {
        base.OnDownCar(world, car);
        Pet?.OnDownCar(world, car);
    }

    public override void OnDisappear()
    {
        // The id is kept; Pet becomes null once the world has removed the sword.
        Pet?.SetNextState((int)EPetState.Disappear);
        base.OnDisappear();
    }

    public override void SetPlayGroup(BattleEntity world, int group, ulong owner)
    {
        base.SetPlayGroup(world, group, owner);
        SetWeaponColor(GetColorByGroup(), group);
    }

    public override void OnWeaponLoaded(WeaponRenderObject? weapon)
    {
        base.OnWeaponLoaded(weapon);
        SetWeaponColor(GetColorByGroup(), runtime.playerGroup);
    }
}

/// <summary>Keeps pigeons: one sits on his head until he sends it off.</summary>
public sealed class BattleFancierPlayerEntity(SoldierConfigItem config) : PetOwnerEntity<PigeonEntity>(config)
{
    /// <summary>
    /// The pigeonModel belongs to his view and is what is seen while the pigeon waits; the entity
    /// itself is hidden then.
    /// </summary>
    SceneObject? _attackPoint, pigeonModel;
    /// <summary>
    /// Worked out anew in each tick: true only for a pigeon in StandBy that is not flying, and only
    /// if the attack point exists.
    /// </summary>
    bool canPigeonAttack;

    public PigeonEntity? PigeonEntity => Pet;
    public override SceneObject? GetAttackPoint() => _attackPoint;
    public override Color GetColorByGroup() => ColorOf(DefineConstant.PIGEON_GROUP_COLOR);
    protected override bool SummonsWhileFalling => true;

    public override void OnResourceLoaded(EntityRenderObject? view)
    {
        base.OnResourceLoaded(view);
        if (BattleView is not { } own) return;
        own.SetMaskColor(GetColorByGroup());
        (_attackPoint, pigeonModel) = (own.Object.FindDeep("point_head"), own.Object.FindDeep("driver_gezi"));
        pigeonModel?.SetActive(true); // the view may come from another keeper, whose pigeon was on its way
    }

    public override void OnUpdate(BattleEntity world)
    {
        base.OnUpdate(world);
        // Cleared before the early returns below, so that each of them leaves him unable to
        // attack.
        canPigeonAttack = false;
        if (IsDead) return;
        if (Pet is not { } pigeon)
        {
            TrySummon(world);
            return;
        }
        if (pigeon.IsFlying || !_attackPoint.Exists()) return;
        // During its birth the pigeon is carried along with his head and turned his way in each
        // tick. Afterwards it is no longer moved, which is why a throw or his death first puts it
        // at his hand.
        if (pigeon.IsIn(EPetState.Birth))
        {
            pigeon.SetPosition(_attackPoint.Position);
            pigeon.SetForward(forward);
        }
        else canPigeonAttack = pigeon.IsIn(EPetState.StandBy);
    }

    protected override PigeonEntity? Build(BattleEntity world, int pet, int linkedSkill) =>
        world.CreatePigeonEntity(pet, entityId, ownerId, SoldierConfig.id, runtime.playerGroup, position, 1, Quaternion.Identity, linkedSkill,
            runtime.playerInfo!, null, OnPigeonBirth, (_, pigeon) => Lose(pigeon));

    protected override void OnPetBuilt(BattleEntity world, PigeonEntity pigeon)
    {
        // A pigeon summoned during the fall gets no birth scene: the model on his head stays
        // visible and the entity's state is left alone.
        if (IsIn(EBattlePlayerState.Spawn)) return;
        pigeonModel?.SetActive(false);
        pigeon.ShowPigeon(true);
        pigeon.SetNextState((int)EPetState.Birth);
    }

    /// <summary>
    /// The birth scene is over: the entity hides and the model takes its place until the throw.
    /// </summary>
    void OnPigeonBirth(BattleEntity world, PigeonEntity pigeon)
    {
        pigeonModel?.SetActive(true);
        pigeon.ShowPigeon(false);
    }

    public override bool CanAttack() => canPigeonAttack && base.CanAttack();
    /// <summary>
    /// He goes to DoAttack and not to a long attack, since he does not wait for the pigeon to come
    /// back.
    /// </summary>
    public override void CheckAttackAction(BattleEntity world) { if (HasCarToAttack(world)) SetNextState(EBattlePlayerState.DoAttack); }
    public override bool IsTargetInAttackRange(BattleEntity world) => false;
    /// <summary>
    /// The target is set as the attack begins; the pigeon leaves later, on the animation event.
    /// </summary>
    protected override void DoAttackBeginAction(BattleEntity world) => Pet?.SetTarget(ai.target);
    protected override void DoAttackEndAction(BattleEntity world) => SetNextState(EBattlePlayerState.IdleInCar);

    public override void OnAnimationEvent(string eventName)
    {
        if (eventName != "attack_begin") return;
        pigeonModel?.SetActive(false);
        // Only a pigeon in StandBy can be sent. The model hidden above is shown again by
        // OnPigeonBirth when the next one is ready.
        if (Pet is not { } pigeon || !pigeon.IsIn(EPetState.StandBy)) return;
        pigeon.ShowPigeon(true);
        pigeon.SetPosition(HandPosition);
        pigeon.SetNextState((int)EPetState.Flying);
    }

    /// <summary>
    /// Shown first, because a waiting pigeon is hidden and its death would not be seen.
    /// </summary>
    static void Kill(PigeonEntity pigeon)
    {
        pigeon.ShowPigeon(true);
        pigeon.SetNextAnimState(DefineAnimName.Pet_Death);
        pigeon.PlayNextAnim(false);
        pigeon.OnDead();
    }

    public override void OnDead()
    {
        if (Pet is { IsFlying: false } pigeon)
        {
            pigeonModel?.SetActive(false);
            pigeon.SetPosition(HandPosition); // it has waited where it was born
            if (position.Y < 0) pigeon.SetNextState((int)EPetState.Disappear); // he lies far below the edge: it would come up again
            else Kill(pigeon);
        }
        // Also reached with a pigeon in flight, which carries on without him. When its callback
        // later calls Lose, the id no longer matches and only the cooldown is reset.
        ForgetPet();
        base.OnDead();
    }

    public override void OnDownCar(BattleEntity world, CarEntity car)
    {
        // A pigeon in flight dies when he leaves the car; a waiting one stays his and is only
        // informed.
        if (Pet is { IsFlying: true } pigeon)
        {
            Kill(pigeon);
            Lose(pigeon);
        }
        else Pet?.OnDownCar(world, car);
        base.OnDownCar(world, car);
    }

    public override void OnDisappear()
    {
        Pet?.SetNextState((int)EPetState.Disappear);
        ForgetPet();
        base.OnDisappear();
    }

    public override void SetPlayGroup(BattleEntity world, int group, ulong owner)
    {
        base.SetPlayGroup(world, group, owner);
        BattleView?.SetMaskColor(GetColorByGroup());
    }
}

/// <summary>Her plane follows her on the ground, circles over her seat and fights on its own.</summary>
public sealed class BattleGirlPlayerEntity(SoldierConfigItem config) : PetOwnerEntity<FlightEntity>(config)
{
    /// <summary>
    /// Distance from which the plane counts as away in CanFix. It is compared squared, so the limit
    /// there is 6.25.
    /// </summary>
    const float NearPlane = 2.5f;

    /// <summary>What the plane has followed so far.</summary>
    EBattlePlayerState followedState;
    /// <summary>
    /// Compared along with the state, because her animation can change while her state does not.
    /// </summary>
    string followedAnimation = "";

    public FlightEntity? FlightEntity => Pet;
    protected override bool SummonsWhileFalling => true;

    public override void OnUpdate(BattleEntity world)
    {
        base.OnUpdate(world);
        if (IsDead) return;
        if (Pet is not { } plane)
        {
            TrySummon(world);
            return;
        }
        if (plane.IsDead) return; // a wreck comes down alone
        var now = (EBattlePlayerState)state.curState;
        switch (now)
        {
            // On foot, the plane gets a new order only when her state or animation changes, so its
            // animation is not restarted in each tick. Its place and rotation are updated in every
            // such tick.
            case EBattlePlayerState.IdleOnLand or EBattlePlayerState.MoveToCar or EBattlePlayerState.Recover
                or EBattlePlayerState.OnJump or EBattlePlayerState.Jump or EBattlePlayerState.OnLanding or EBattlePlayerState.OnBoom:
                if (now != followedState || followedAnimation != anim.stateName)
                {
                    followedAnimation = anim.stateName;
                    plane.SetNextState((int)EPetState.Follow);
                    plane.SetNextAnimState(followedAnimation);
                    plane.PlayNextAnim(false);
                }
                MoveSystem.FlightMoveTo(world, plane, PetBaseState.Above(this)); // it may have been far away
                plane.SetLocalRotation(localRotation);
                break;
            case EBattlePlayerState.IdleInCar or EBattlePlayerState.MoveToFixPos:
                // One that hovers may have found a target in this very tick: it must not be called back.
                if (now != followedState && !plane.IsIn(EPetState.Hover)) plane.SetNextState((int)EPetState.Hover);
                break;
            case EBattlePlayerState.FixOnLand:
                if (now != followedState) plane.SetNextState((int)EPetState.Guard);
                break;
        }
        // Stored for states without a case too, so coming back from one counts as a change and the
        // order is given again. It must follow the switch, which compares with the previous tick.
        followedState = now;
        // She turns to face her fighting plane; the height difference is removed so that she does
        // not tilt.
        if (plane.IsIn(EPetState.Attack)) SetForward((plane.position - position).Flat());
    }

    protected override FlightEntity? Build(BattleEntity world, int pet, int linkedSkill) =>
        world.CreateFlightEntity(pet, entityId, ownerId, SoldierConfig.id, runtime.playerGroup, position, 1, Quaternion.Identity, linkedSkill,
            runtime.playerInfo!, (_, plane) => Lose(plane), OnFlightAttackBegin, OnFlightAttackEnd);

    // A new plane takes its place beside her at once, not at her next change.
    protected override void OnPetBuilt(BattleEntity world, FlightEntity plane) => followedState = EBattlePlayerState.None;

    /// <summary>
    /// Limited to IdleInCar, so that the plane's fights do not interrupt what she does in other
    /// states, such as fixing.
    /// </summary>
    void Wave(string animation)
    {
        if (!IsIn(EBattlePlayerState.IdleInCar)) return;
        SetNextAnimState(animation);
        PlayNextAnim(true);
    }

    void OnFlightAttackEnd(BattleEntity world, FlightEntity plane) => Wave(DefineAnimName.People_IdleInCar);

    void OnFlightAttackBegin(BattleEntity world, FlightEntity plane)
    {
        Wave(DefineAnimName.People_Attack);
        if (IsIn(EBattlePlayerState.IdleInCar)) Play3DAudio(baseComponent.attackAudioConfig);
    }

    /// <summary>
    /// There is no attack of her own to start: the plane reports its fights through
    /// OnFlightAttackBegin and OnFlightAttackEnd.
    /// </summary>
    public override void CheckAttackAction(BattleEntity world) { }
    public override bool IsTargetInAttackRange(BattleEntity world) => false;

    public override bool CanFix(BattleEntity world)
    {
        // A plane is at hand only if it hovers less than 2.5 from her. Offset by (2, 1, 0) it has
        // a squared distance of 5 and she may fix; by (2, 2, 0) it has 8 and she may not. Without
        // a plane nothing holds her back.
        bool isPlaneAway = Pet is { } plane
            && (!plane.IsIn(EPetState.Hover) || Vector3.DistanceSquared(plane.position, position) >= NearPlane * NearPlane);
        return !isPlaneAway && base.CanFix(world);
    }

    public override void OnDead()
    {
        Pet?.OnDead();
        base.OnDead();
    }

    public override void OnDisappear()
    {
        Pet?.SetNextState((int)EPetState.Disappear);
        base.OnDisappear();
    }

    public override void OnDownCar(BattleEntity world, CarEntity car)
    {
        Pet?.OnDownCar(world, car);
        base.OnDownCar(world, car);
    }
}

/// <summary>Throws road barriers: behind the car, or with luck in front of an enemy.</summary>
public sealed class BattleRobotPlayerEntity : PetOwnerEntity<BarrierEntity>
{
    /// <summary>
    /// AimTicks is how far ahead Aim predicts the target and also the flight time at full reach.
    /// AimReach stretches AttackDisR when a target is sought.
    /// </summary>
    const float AimTicks = 60, AimReach = 1.5f;
    /// <summary>Ticks of a throw without a target: far out from the ground, and behind the car.</summary>
    const int FarTicks = 50, NearTicks = 30;

    bool haveBarrier;
    /// <summary>
    /// Added to the wait between throws on the ground, so that robots do not all throw in step.
    /// </summary>
    float randomDelay = DrawDelay();
    /// <summary>
    /// Stays 0 until the first barrier with a config; the model is replaced only when this id
    /// changes.
    /// </summary>
    int curWeaponId;

    public BattleRobotPlayerEntity(SoldierConfigItem config) : base(config) { }
    public BarrierEntity? BarrierEntity => Pet;
    static float DrawDelay() => GameRandom.Range(0.5f, 1.5f);

    public override void OnUpdate(BattleEntity world)
    {
        base.OnUpdate(world);
        haveBarrier = Pet != null;
        if (!haveBarrier) TrySummon(world);
        // On the ground he throws without a target, timed by attackDelay. In a car
        // CheckAttackAction starts the throw.
        if (!IsIn(EBattlePlayerState.IdleOnLand)) return;
        IncreaseAttackDelay(world.runtime.deltaTime);
        if (CanAttack()) SetNextState(EBattlePlayerState.DropBarrier);
    }

    public override bool CanAttack()
    {
        if (!haveBarrier) return false;
        if (!IsIn(EBattlePlayerState.IdleOnLand)) return base.CanAttack();
        // ActionSpeed scales the time waited, not the limit. With a delay of 4 and a speed of 1.5
        // he has 6, which passes a frequency of 5 plus a random 0.8.
        return runtime.attackDelay * GetAttribute(EBattlePlayerAttribute.ActionSpeed) >= GetAttribute(EBattlePlayerAttribute.AttackFrequence) + randomDelay;
    }

    public override void CheckAttackAction(BattleEntity world)
    {
        // No car need be in range: without a target the barrier is dropped behind his own.
        if (CanAttack() && IsIn(EBattlePlayerState.IdleInCar)) SetNextState(EBattlePlayerState.DropBarrier);
    }
    public override bool IsAttacking() => base.IsAttacking() || IsIn(EBattlePlayerState.DropBarrier);

    /// <summary>
    /// No callbacks are passed, since he gives the barrier up himself at the moment of the throw.
    /// </summary>
    protected override BarrierEntity? Build(BattleEntity world, int pet, int linkedSkill) =>
        world.CreateBarrierEntity(pet, entityId, ownerId, SoldierConfig.id, runtime.playerGroup, position, 1, Quaternion.Identity,
            linkedSkill, runtime.playerInfo!);

    protected override void OnPetBuilt(BattleEntity world, BarrierEntity barrier)
    {
        haveBarrier = true;
        // A barrier without a config keeps the present weapon id, so the model is not replaced.
        int weapon = barrier.config?.wid ?? curWeaponId;
        if (weapon != curWeaponId)
        {
            curWeaponId = weapon;
            ReplaceWeapon([[NoWeapon], [weapon]]);
        }
        if (!runtime.isFixing) SetWeaponActive(true);
    }

    public override void SwitchToWeapon()
    {
        base.SwitchToWeapon();
        SetWeaponActive(haveBarrier);
    }

    // Called in every tick of the throw's second half: the first throws, the others find no barrier in his hand.
    protected override void DoAttackBeginAction(BattleEntity world)
    {
        if (Pet is not { } barrier || BattleView is not { } view) return;
        // Without a weapon object on the right side the throw starts from his own position.
        var from = view.GetWeaponRenderObject(Right)?.Position ?? position;
        barrier.SetPosition(from);
        barrier.ShowBarrier(true);
        // The whole path must be filled in before the state changes to Parabola. The hight is
        // absolute: from a hand at 0.8 it is 2.3.
        var path = barrier.parabola;
        (path.startPos, path.hight) = (from, from.Y + 1.5f);
        if (!Aim(world, out var end, out int points))
        {
            (end, points) = Unaimed(world, from);
            // Asked one cell before the aim, the grid answers with the one that holds it, or with a free one beside it: that may be under his own car.
            if (world.GetBarrierGridData(end - new Vector3(GlobalConfig.BarrierSpace, 0, GlobalConfig.BarrierSpace)) is { } cell
                && (OwnerCar(world) is not { } car || (cell.Pos - car.CarRearPos).Flat().Length() >= GetAttribute(EBattlePlayerAttribute.AttackDisL)))
            {
                // Cell and barrier are recorded with each other, and the landing point moves to
                // the cell. If no cell is found, or it is nearer to the car's rear than
                // AttackDisL, the barrier lands at the unaimed point with no cell taken.
                barrier.SetGridIndex(cell.Index);
                world.SetIndexData(cell.Index, barrier.entityId);
                end = cell.Pos;
            }
        }
        (path.endPos, path.speed) = (end, points);
        barrier.SetNextState((int)EPetState.Parabola);
        // Given up in the act of throwing, not when it is removed, so the next one can be summoned
        // while this one still lies on the road. It also makes the later calls in this throw
        // return at the top.
        Lose(barrier);
        haveBarrier = false;
        SetWeaponActive(false);
    }

    (Vector3 End, int Points) Unaimed(BattleEntity world, Vector3 from)
    {
        // From (1, 2, 0), facing (0, 0, 1) with an AttackDisR of 10, it lands at (1, 0, 10).
        if (!HaveOwner) return ((from + forward * GetAttribute(EBattlePlayerAttribute.AttackDisR)) with { Y = 0 }, FarTicks);
        float length = GetAttribute(EBattlePlayerAttribute.AttackDisL);
        if (OwnerCar(world) is { } car)
        {
            // He must turn before the end is worked out, because the return below uses his
            // forward.
            SetForward(-car.forward.Flat().Normalized());
            // The distance to the rear is added so that the throw clears his own car. With an
            // AttackDisL of 4, a draw of 1.5 and the rear 2 away, the length is 8.
            length = length * GameRandom.Range(1f, 2f) + (car.CarRearPos - position).Flat().Length();
        }
        return ((from + forward * length) with { Y = 0 }, NearTicks);
    }

    // To where an enemy's car will be by then.
    bool Aim(BattleEntity world, out Vector3 end, out int points)
    {
        (end, points) = (default, 0);
        float reach = AimReach * GetAttribute(EBattlePlayerAttribute.AttackDisR);
        // Tested in order: he must be in a car, then the draw must fall below Accuracy, and only
        // then is a car searched for. FindCar is given the squared reach: an AttackDisR of 10
        // makes a reach of 15 and passes 225.
        if (!HaveOwner || OwnerCar(world) == null || GameRandom.Value >= GetAttribute(EBattlePlayerAttribute.Accuracy)
            || FindCar(world, reach * reach) is not { } target) return false;
        SetForward((target.GetCenterPos() - position).Flat().Normalized());
        // MoveDelta counts as the movement of one tick, so a car moving 0.1 is expected 6 further
        // along its direction.
        end = target.GetCenterPos().Flat() + target.move.MoveDir.Flat().Normalized() * target.move.MoveDelta.Length() * AimTicks;
        // Flight time grows with distance: at a reach of 15, a point 10 away takes 40 ticks and
        // one 15 away takes 60. The two lower limits prevent a division by zero and a path without
        // points.
        points = Math.Max((int)((end - position).Flat().Length() / MathF.Max(reach, 0.01f) * AimTicks), 1);
        return true;
    }

    protected override void DoAttackEndAction(BattleEntity world)
    {
        if (ownerId == 0) SetNextState(EBattlePlayerState.IdleOnLand);
        else
        {
            SetNextState(EBattlePlayerState.IdleInCar);
            randomDelay = DrawDelay();
        }
    }

    /// <summary>
    /// Concerns only a barrier not yet thrown. A thrown one was given up in DoAttackBeginAction and
    /// stays on the road when he dies or disappears.
    /// </summary>
    void DestroyBarrier()
    {
        if (Pet is { } barrier)
        {
            barrier.SetNextState((int)EPetState.Disappear);
            Lose(barrier);
        }
        haveBarrier = false;
        SetWeaponActive(false);
    }

    public override void OnDownCar(BattleEntity world, CarEntity car)
    {
        Pet?.OnDownCar(world, car);
        base.OnDownCar(world, car);
    }

    public override void OnDead()
    {
        DestroyBarrier();
        base.OnDead();
    }

    public override void OnDisappear()
    {
        DestroyBarrier();
        base.OnDisappear();
    }
}
