/*
 * Steps the pets of a battle through their states. One object per state serves all pets, so
 * whatever belongs to a single pet, such as its target, path or attack delay, is kept in the pet.
 * A typical state first runs pet.OnUpdate, which may choose a target or ask for another state, and
 * then moves, turns or animates the pet. Fighting states add each tick to the attack delay and
 * call OnAttackFinished once CanAttack allows it. Disappear is the end: the pet is marked there,
 * and the machine then removes it from the world.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>
/// The values are the numbers under which states are registered and asked for. Each one but Max has
/// its state in CreateStates, and a new one needs an entry there too.
/// </summary>
public enum EPetState
{
    None, Follow, Hover, Guard, Attack, Back, Dead, Destroy, Disappear, Parabola, BarrierBegin, BarrierWarning, BarrierTrigger, BarrierEnd, BarrierCrash,
    Free, Shooting, FlyTrace, Birth, StandBy, Flying, FlyAway, Fallen, FlyCircle, Max,
}

public sealed class PetStateMachine : BaseStateMachine<BattleEntity, PetEntity>
{
    protected override void CreateStates()
    {
        AddState(new PetBaseState(EPetState.None));
        AddState(new PetFollowState());
        AddState(new PetHoverState(EPetState.Guard));
        AddState(new PetHoverState(EPetState.Hover));
        AddState(new PetAttackState());
        AddState(new PetBackState());
        AddState(new PetDisappearState());
        // Destroy goes on to Disappear by itself when its animation ends, while the plain Dead
        // state waits until the pet asks for something else.
        AddState(new PetAnimState(EPetState.Destroy, DefineAnimName.Pet_Destroyed, crossFade: false, EPetState.Disappear));
        AddState(new PetBaseState(EPetState.Dead));
        AddState(new PetParabolaState());
        AddState(new PetBarrierBeginState());
        AddState(new PetAnimState(EPetState.BarrierWarning, DefineAnimName.Pet_LuzhangLoop, crossFade: true));
        AddState(new PetAnimState(EPetState.BarrierTrigger, DefineAnimName.Pet_LuzhangLoop, crossFade: true));
        AddState(new PetAnimState(EPetState.BarrierEnd, DefineAnimName.Pet_LuzhangEnd, crossFade: true, EPetState.Disappear));
        AddState(new PetBarrierCrashState());
        AddState(new PetFreeState());
        AddState(new PetShootingState());
        AddState(new PetFlyTraceState());
        AddState(new PetBirthState());
        AddState(new PetBaseState(EPetState.StandBy));
        AddState(new PetFlyingState());
        AddState(new PetLeaveState(EPetState.FlyAway, DefineAnimName.Pet_Flying, length: 10, ticks: 100, highPoint: 0.67f));
        AddState(new PetLeaveState(EPetState.Fallen, DefineAnimName.Pet_Fallen, length: 4, ticks: 60, highPoint: 0.75f));
        AddState(new PetFlyCircleState());
    }

    public void Update(BattleEntity world)
    {
        var pets = world.totalPetLst;
        for (int i = pets.Count - 1; i >= 0; i--)
        {
            // With five pets, if the step at index 4 leaves only two, indices 3 and 2 are passed
            // over and the loop goes on at 1.
            if (i >= pets.Count) continue; // the step of one may take several away
            var pet = pets[i];
            // A fault in one pet is handed to the world, and the others still get their step. The
            // removal check below runs after a fault as well.
            try { Update(world, pet); }
            catch (Exception fault) when (!Guard.Rethrow) { world.OnFault(pet, fault); }
            if (pet.isDisapperd) world.RemovePetEntity(pet);
        }
    }
}

/// <summary>Runs only what the kind of pet does in every tick.</summary>
public class PetBaseState(EPetState number) : BaseState<BattleEntity, PetEntity>
{
    public override int actionType => (int)number;
    public override bool TryEnter(BattleEntity world, PetEntity pet) => true;
    public override void OnEnter(BattleEntity world, PetEntity pet) { }
    /// <summary>
    /// A state that overrides this without calling base shuts off the pet's own OnUpdate, as
    /// PetFollowState and PetParabolaState do. Where base is called it comes first, so that the
    /// state reads ai.target after the pet has chosen or dropped it.
    /// </summary>
    public override void OnUpdate(BattleEntity world, PetEntity pet) => pet.OnUpdate(world);
    public override void OnExit(BattleEntity world, PetEntity pet) { }

    protected static void Play(PetEntity pet, string animation, bool crossFade)
    {
        pet.SetNextAnimState(animation);
        pet.PlayNextAnim(crossFade);
    }

    protected static void Request(PetEntity pet, EPetState state) => pet.SetNextState((int)state);
    protected static BattlePlayerEntity? Owner(BattleEntity world, PetEntity pet) => world.GetPlayerEntity(pet.runtime.ownerId);
    internal static Vector3 Above(BattlePlayerEntity owner) => owner.position + new Vector3(0, 2, 0);
    protected static void AddTick(BattleEntity world, PetEntity pet) => pet.IncreaseAttackDelay(world.runtime.deltaTime);

    /// <summary>The next point of the path; false at its end.</summary>
    protected static bool Follow(PetEntity pet, ParabolaComponent path, bool faces = true)
    {
        // A path of three points gives true three times and false on the fourth call, when the pet
        // already stands on the last. The first point has none before it to give a direction, so
        // the pet keeps its facing there.
        if (path.index >= path.points.Count) return false;
        pet.SetPosition(path.points[path.index]);
        if (faces && path.index > 0) pet.SetForward(path.points[path.index] - path.points[path.index - 1]);
        path.index++;
        return true;
    }

    /// <summary>So near the hand that its owner catches it: three ticks of its flight, and of the way that his car makes meanwhile.</summary>
    protected static bool IsAtHand(BattleEntity world, PetEntity pet, BattlePlayerEntity owner, EPetAttribute reach)
    {
        // With a reach of 10 and a speed of 20 the pet's share is 0.5. A car at 15 with ticks of
        // 0.04 s adds 0.6, so the catch happens within 1.1 × 3 = 3.3, measured flat.
        float tick = pet.GetAttribute(reach) / Safe(pet.GetAttribute(EPetAttribute.MoveSpeed)) + owner.move.MoveSpeed * world.runtime.deltaTime;
        return (owner.HandPosition - pet.position).Flat().Length() < tick * 3;
    }

    /// <summary>
    /// Rounds up and stays between 0 and 1000: 12.3 gives 13, and 5000 gives 1000. NaN and infinity
    /// give 0, as they have no meaningful int value.
    /// </summary>
    protected static int Points(float length) => (int)MathF.Ceiling(float.IsFinite(length) ? Math.Clamp(length, 0, 1000) : 0);
    /// <summary>
    /// Keeps a divisor away from zero, so a pet with speed 0 is reckoned with 0.01.
    /// </summary>
    protected static float Safe(float value) => MathF.Max(value, 0.01f);
}

/// <summary>Plays an animation and may go on when it has ended.</summary>
public sealed class PetAnimState(EPetState number, string animation, bool crossFade, EPetState next = EPetState.None) : PetBaseState(number)
{
    public override void OnEnter(BattleEntity world, PetEntity pet) => Play(pet, animation, crossFade);

    public override void OnUpdate(BattleEntity world, PetEntity pet)
    {
        base.OnUpdate(world, pet);
        // With next left at None the state does not end by itself. The barrier's warning and
        // trigger states last until the barrier asks for another.
        if (next != EPetState.None && pet.IsAnimCompleted()) Request(pet, next);
    }
}

/// <summary>Its soldier moves it.</summary>
public sealed class PetFollowState() : PetBaseState(EPetState.Follow)
{
    public override void OnUpdate(BattleEntity world, PetEntity pet) { }
}

/// <summary>Hovers over the soldier; on guard it also keeps level.</summary>
public sealed class PetHoverState(EPetState number) : PetBaseState(number)
{
    readonly bool keepsLevel = number == EPetState.Guard;

    public override void OnEnter(BattleEntity world, PetEntity pet)
    {
        pet.ResetTarget();
        Play(pet, DefineAnimName.Pet_IdleInCar, false);
    }

    public override void OnUpdate(BattleEntity world, PetEntity pet)
    {
        base.OnUpdate(world, pet);
        if (Owner(world, pet) is { } owner)
        {
            MoveSystem.FlightMoveTo(world, pet, Above(owner));
            if (keepsLevel) pet.SetLocalRotation(Quaternion.Identity);
        }
        // The delay runs up while hovering too, so the first shot of the next attack need not wait
        // for all of it.
        AddTick(world, pet);
    }
}

public sealed class PetAttackState() : PetBaseState(EPetState.Attack)
{
    /// <summary>
    /// The place aimed for lies inside the attack distance, 8.5 for a distance of 10, so a small
    /// move of the target does not put it out of range at once.
    /// </summary>
    const float Closeness = 0.85f;

    public override void OnEnter(BattleEntity world, PetEntity pet)
    {
        Play(pet, DefineAnimName.People_Run, false);
        pet.OnAttackBegin(world);
    }

    public override void OnUpdate(BattleEntity world, PetEntity pet)
    {
        base.OnUpdate(world, pet);
        var target = world.GetTargetEntity(pet.ai.target);
        var owner = Owner(world, pet);
        if (target != null && owner != null) pet.SetForward((target.GetCenterPos() - pet.position).Flat());
        // The check range decides whether the target is kept, the attack range whether to close in
        // or shoot. A ready pet shoots, and one still waiting for its delay keeps moving in
        // relation to the target. If the owner is gone, the target is dropped as well.
        if (target != null && owner != null && pet.IsTargetInCheckRange(world))
        {
            float distance = pet.GetAttribute(EPetAttribute.AttackDis) * Closeness;
            if (!pet.IsTargetInAttackRange(world)) MoveSystem.FlightRelativeTo(world, pet, owner.position, target.GetCenterPos(), distance);
            else if (pet.CanAttack()) pet.OnAttackFinished(world);
            else MoveSystem.FlightRelativeStableTo(world, pet, owner.position, target.GetCenterPos(), distance);
        }
        else pet.ResetTarget();
        AddTick(world, pet);
    }

    public override void OnExit(BattleEntity world, PetEntity pet) => pet.OnAttackEnd(world);
}

public sealed class PetBackState() : PetBaseState(EPetState.Back)
{
    public override void OnEnter(BattleEntity world, PetEntity pet) => pet.ResetTarget();

    public override void OnUpdate(BattleEntity world, PetEntity pet)
    {
        base.OnUpdate(world, pet);
        // Half the check radius is near enough: with a radius of 12 the pet asks for Hover once it
        // is within 6.
        if (Owner(world, pet) is { } owner && MoveSystem.FlightCloseTo(world, pet, Above(owner), pet.GetAttribute(EPetAttribute.CheckRadius) * 0.5f))
            Request(pet, EPetState.Hover);
    }
}

public sealed class PetDisappearState() : PetBaseState(EPetState.Disappear)
{
    public override void OnEnter(BattleEntity world, PetEntity pet)
    {
        // Marked before OnDisappear, so the mark stands even if a callback in there throws.
        pet.runtime.disappeared = true;
        pet.OnDisappear();
    }
}

public sealed class PetFreeState() : PetBaseState(EPetState.Free)
{
    public override void OnEnter(BattleEntity world, PetEntity pet)
    {
        pet.ResetTarget();
        Play(pet, DefineAnimName.Pet_Free, true);
    }
}

/// <summary>A gun on its mount.</summary>
public sealed class PetShootingState() : PetBaseState(EPetState.Shooting)
{
    /// <summary>
    /// The share is taken of vectors that are not brought to one length. For a target at right
    /// angles to a forward of length 1, 2 away gives 0.5 against 0.75, a turn of about 34 degrees,
    /// while 20 away gives 5 against 0.75, about 81.
    /// </summary>
    const float TurnRate = 0.25f;

    public override void OnUpdate(BattleEntity world, PetEntity pet)
    {
        base.OnUpdate(world, pet);
        var target = world.GetTargetEntity(pet.ai.target);
        bool canShoot = target != null && world.GetCarEntity(pet.runtime.ownerId) != null;
        // The gun's barrel points backwards on its model. Far targets count for more: it swings round to them faster.
        if (canShoot) pet.SetForward(Vector3.Lerp(pet.forward, pet.position - target!.GetCenterPos(), TurnRate).Flat());
        if (canShoot && pet.IsTargetInCheckRange(world))
        {
            if (pet.IsTargetInAttackRange(world))
            {
                // A gun drops its target when the attack is finished, so the animation below goes
                // by the local variable, which still holds the unit just shot at.
                if (pet.CanAttack()) pet.OnAttackFinished(world);
                Play(pet, target is PetEntity or BulletItemEntity ? DefineAnimName.Pet_Shooting2 : DefineAnimName.Pet_Shooting1, true);
            }
            else Play(pet, DefineAnimName.Pet_Free, true);
        }
        else pet.ResetTarget();
        AddTick(world, pet);
    }

    public override void OnExit(BattleEntity world, PetEntity pet) => pet.OnAttackEnd(world);
}

public sealed class PetBirthState() : PetBaseState(EPetState.Birth)
{
    public override void OnEnter(BattleEntity world, PetEntity pet) => pet.ForcePlayAnim(DefineAnimName.Pet_Birth, false);

    public override void OnUpdate(BattleEntity world, PetEntity pet)
    {
        base.OnUpdate(world, pet);
        if (!pet.IsAnimCompleted()) return;
        pet.OnBirth(world);
        // StandBy does nothing but run the pet's own OnUpdate, so the pet waits there for its
        // attack.
        Request(pet, EPetState.StandBy);
    }
}

// ---- road barriers

public sealed class PetBarrierBeginState() : PetBaseState(EPetState.BarrierBegin)
{
    /// <summary>It stands a little larger than it flew.</summary>
    const float Growth = 0.15f;

    public override void OnEnter(BattleEntity world, PetEntity pet)
    {
        Play(pet, DefineAnimName.Pet_LuzhangStart, true);
        pet.SetForward(-1, 0, 0);
        pet.OnAttackBegin(world);
    }

    public override void OnUpdate(BattleEntity world, PetEntity pet)
    {
        base.OnUpdate(world, pet);
        if (!pet.IsAnimCompleted()) return;
        Request(pet, EPetState.BarrierWarning);
        // Grows only once the opening animation is over: a config scale of 1 and a progress of 1
        // give 1.15.
        pet.SetLocalScale((pet.config?.scale ?? 1) + pet.GetAnimProgress() * Growth);
    }
}

public sealed class PetBarrierCrashState() : PetBaseState(EPetState.BarrierCrash)
{
    public override void OnEnter(BattleEntity world, PetEntity pet) => pet.OnDestroyed(world);
}

/// <summary>A thrown barrier; one that misses the map falls on.</summary>
public sealed class PetParabolaState() : PetBaseState(EPetState.Parabola)
{
    const float HighPoint = 0.6f, FallDrift = 50;
    const int FallTicks = 300;

    public override void OnEnter(BattleEntity world, PetEntity pet)
    {
        Play(pet, DefineAnimName.Pet_Fly, true);
        var path = pet.parabola;
        path.Bend(HighPoint, path.hight);
        // Rewound because the path belongs to the pet and not to the state, and Follow reads on
        // from wherever the index stands.
        path.index = 0;
        pet.SetPosition(path.startPos);
        pet.SetForward(path.endPos - path.startPos);
    }

    public override void OnUpdate(BattleEntity world, PetEntity pet)
    {
        var path = pet.parabola;
        // The pet's own OnUpdate is not called in flight, so no timer of the barrier runs before
        // it has landed.
        if (Follow(pet, path)) return;
        pet.SetPosition(path.endPos);
        // Sight is checked first, so a path that ends out of sight finishes the pet even if its
        // end lies on the map. After FallOn the pet stays in this state and goes on following its
        // path in the next ticks.
        if (path.EndsOutOfSight) Request(pet, EPetState.Disappear);
        else if (world.IsInSide(path.endPos)) Request(pet, EPetState.BarrierBegin);
        else path.FallOn(pet.forward * FallDrift, FallTicks);
    }
}
