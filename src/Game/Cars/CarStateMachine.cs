/*
 * Steps the cars of the world through their states. CarStateMachine.Update runs each car's current
 * state, which first calls car.OnUpdate and then picks an animation or asks for the next state
 * through SetNextState. Hits, attacks and landings lead back to Idle in the end. A dead car bursts
 * through OnDisappear, and one found in Disappeared is taken out of the world after the loop.
 * FloatStart lifts a car into Floating, and FloatEnd drops it and goes on to HitAway.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>
/// The numbers serve as actionType and as the argument of SetNextState, so reordering the names
/// renumbers the states.
/// </summary>
public enum ECarState { None, Idle, Move, Shake, HitAway, BeHit, Attack, Dead, Disappeared, FloatStart, Floating, FloatEnd, Max }

public sealed class CarStateMachine : BaseStateMachine<BattleEntity, CarEntity>
{
    /// <summary>
    /// Reused by each update to save allocations, and emptied at the end so that it keeps no
    /// removed car alive.
    /// </summary>
    static readonly HashSet<CarEntity> disappearedCars = [];

    protected override void CreateStates()
    {
        AddState(new CarBaseState(ECarState.None));
        AddState(new CarDeadState());
        AddState(new CarHitAwayState());
        AddState(new CarIdleState());
        AddState(new CarMoveState());
        AddState(new CarAttackState());
        AddState(new CarBeHitState());
        AddState(new CarBaseState(ECarState.Disappeared));
        AddState(new CarFloatStartState());
        AddState(new CarBaseState(ECarState.Floating));
        AddState(new CarFloatEndState());
    }

    public void Update(BattleEntity world)
    {
        disappearedCars.Clear();
        var cars = world.totalCarLst;
        // Runs backwards so that removals don't make it skip a car. If the step at index 5 of six
        // cars takes three away, indexes 4 and 3 are passed over and 2 is next.
        for (int i = cars.Count - 1; i >= 0; i--)
        {
            if (i >= cars.Count) continue; // the step of one may take several away
            var car = cars[i];
            // One car's fault is reported and the others still get their step; with Guard.Rethrow
            // set, the exception passes through instead.
            try { Update(world, car); }
            catch (Exception fault) when (!Guard.Rethrow) { world.OnFault(car, fault); }
            if (car.IsIn(ECarState.Disappeared)) disappearedCars.Add(car);
        }
        // Removal waits until the loop is over, so the indexes above stay valid. The world is told
        // while the car is still in it.
        foreach (var car in disappearedCars)
        {
            world.OnCarDisapper(car);
            world.RemoveCarEntity(car);
        }
        disappearedCars.Clear();
    }
}

/// <summary>
/// Used as it is for states without behaviour of their own. An empty animation name leaves the
/// current one running.
/// </summary>
public class CarBaseState(ECarState number, string animation = "") : BaseState<BattleEntity, CarEntity>
{
    public override int actionType => (int)number;
    /// <summary>
    /// No state here refuses entry, so whoever asks for a state must check beforehand that it fits.
    /// </summary>
    public override bool TryEnter(BattleEntity world, CarEntity car) => true;
    public override void OnEnter(BattleEntity world, CarEntity car) { if (animation.Length > 0) Play(car, animation); }
    public override void OnUpdate(BattleEntity world, CarEntity car) => car.OnUpdate(world);
    public override void OnExit(BattleEntity world, CarEntity car) { }

    protected static void Play(CarEntity car, string name)
    {
        // States call this on every update; without the test the animation would start over each
        // time.
        if (car.anim.stateName == name) return;
        car.SetNextAnimState(name);
        car.PlayNextAnim(true);
    }

    protected static void Request(CarEntity car, ECarState state) => car.SetNextState((int)state);
    protected static bool Shakes(CarEntity car) => BuffSystem.HasBuffGroup(car, DefineBuffGroup.CAR_BUMP);
}

/// <summary>
/// No animation is given to the base, because OnUpdate chooses one each time.
/// </summary>
public sealed class CarIdleState() : CarBaseState(ECarState.Idle)
{
    public override void OnEnter(BattleEntity world, CarEntity car)
    {
        car.ShowSmoke(false);
        car.MuteDriveAudio(true);
    }

    public override void OnUpdate(BattleEntity world, CarEntity car)
    {
        base.OnUpdate(world, car);
        // The order is the priority: a bump hides the repair, and repair hides driving and
        // standing.
        if (Shakes(car)) Play(car, DefineAnimName.Car_Shake);
        else if (car.IsFixing)
        {
            Play(car, DefineAnimName.Car_Fix);
            car.PlayRepairAudio();
        }
        else Play(car, car.move.MoveSpeed > CarEntity.StandingSpeed ? DefineAnimName.Car_Move : DefineAnimName.Car_Idle);
    }

    public override void OnExit(BattleEntity world, CarEntity car)
    {
        car.StopRepairAudio();
        car.MuteDriveAudio(false);
    }
}

/// <summary>
/// Nothing stops the smoke on exit: it goes on through hits and attacks until Idle or FloatStart
/// ends it.
/// </summary>
public sealed class CarMoveState() : CarBaseState(ECarState.Move, DefineAnimName.Car_Move)
{
    public override void OnEnter(BattleEntity world, CarEntity car)
    {
        base.OnEnter(world, car);
        car.ShowSmoke(true);
    }

    public override void OnUpdate(BattleEntity world, CarEntity car)
    {
        base.OnUpdate(world, car);
        Play(car, Shakes(car) ? DefineAnimName.Car_Shake : DefineAnimName.Car_Move);
    }
}

public sealed class CarHitAwayState() : CarBaseState(ECarState.HitAway)
{
    public override void OnEnter(BattleEntity world, CarEntity car)
    {
        // Forced, since Play would do nothing if a second blow found this animation already
        // running.
        car.ForcePlayAnim(DefineAnimName.Car_HitAway, true);
        if (car.runtime.isUser) Global.Vibrate(0.5f, 3);
    }

    public override void OnUpdate(BattleEntity world, CarEntity car)
    {
        base.OnUpdate(world, car);
        if (car.IsAnimCompleted()) Request(car, ECarState.Idle);
    }
}

/// <summary>A short jolt: only the beginning of the animation.</summary>
public sealed class CarBeHitState() : CarBaseState(ECarState.BeHit)
{
    /// <summary>
    /// Together these set the length: an animation of one second is left after about 0.3 / 1.5 =
    /// 0.2 s.
    /// </summary>
    const float Speed = 1.5f, ShownShare = 0.3f;

    public override void OnEnter(BattleEntity world, CarEntity car)
    {
        car.ForcePlayAnim(DefineAnimName.Car_BeHit, true);
        car.SetAnimatorSpeed(Speed);
    }

    public override void OnUpdate(BattleEntity world, CarEntity car)
    {
        base.OnUpdate(world, car);
        if (car.GetAnimProgress() > ShownShare) Request(car, ECarState.Idle);
    }

    /// <summary>
    /// Without this the faster playback would carry over into the next state.
    /// </summary>
    public override void OnExit(BattleEntity world, CarEntity car) => car.SetAnimatorSpeed(1);
}

public sealed class CarAttackState() : CarBaseState(ECarState.Attack)
{
    public override void OnEnter(BattleEntity world, CarEntity car)
    {
        car.ForcePlayAnim(DefineAnimName.Car_Attack, true);
        car.OnAttackBegin(world);
        // Allows one blow for each entry into the state.
        car.runtime.attackEnd = false;
    }

    public override void OnUpdate(BattleEntity world, CarEntity car)
    {
        base.OnUpdate(world, car);
        // The car may have died in its own update just above, and a dead car must not strike.
        if (car.IsDead) return;
        // The blow falls at the first update past attackAnimDelay, and the flag keeps later ones
        // from repeating it.
        if (!car.runtime.attackEnd && car.GetAnimProgress() > car.config!.attackAnimDelay)
        {
            car.OnAttackFinished(world);
            car.runtime.attackEnd = true;
        }
        if (car.IsAnimCompleted()) Request(car, ECarState.Idle);
    }

    /// <summary>
    /// Also reached when something breaks the attack off, so a blow not yet dealt is dropped.
    /// </summary>
    public override void OnExit(BattleEntity world, CarEntity car) => car.OnAttackEnd(world);
}

public sealed class CarDeadState() : CarBaseState(ECarState.Dead)
{
    /// <summary>Seconds until it bursts: on the ground at the latest, and past the edge, where it falls.</summary>
    const float LongestBurst = 5, FallTime = 1.5f;
    /// <summary>How deep it falls in a tick.</summary>
    const float FallStep = 0.05f;

    public override void OnEnter(BattleEntity world, CarEntity car)
    {
        car.ForcePlayAnim(DefineAnimName.Car_Boom, true);
        car.SetAnimatorSpeed(3);
        (car.runtime.deadDisappearDelay, car.runtime.deadOuttime) = (LongestBurst, FallTime);
        if (car.runtime.isUser) Global.BattleManager.BattleCamera?.ChangeDstOffset(ECameraState.None);
        // Past the edge the people aboard are cleared at once, before the fall begins.
        if (!world.IsInSide(car.position)) car.ClearAllPeople(world);
        Effects.Follow(DefineEffectName.CAR_WRECK, car.CenterPivot, Vector3.UnitY);
    }

    public override void OnUpdate(BattleEntity world, CarEntity car)
    {
        base.OnUpdate(world, car);
        float dt = world.runtime.deltaTime;
        // Each side of the edge has its own clock, and only the one for the car's present place
        // runs down.
        if (world.IsInSide(car.position))
        {
            car.runtime.deadDisappearDelay -= dt;
            // The end of the animation normally sets off the burst; the delay is a fallback for
            // one that never completes, and is logged.
            if (!car.IsAnimCompleted() && car.runtime.deadDisappearDelay >= 0) return;
            if (car.runtime.deadDisappearDelay < 0) Log.Error("REF WARNING Dead Action Break ERROR");
            Explode(world, car);
        }
        else if ((car.runtime.deadOuttime -= dt) < 0) Explode(world, car);
        else car.SetPosition(car.position - new Vector3(0, FallStep, 0));
    }

    /// <summary>
    /// Effect and sound come first because they need the car's position; OnDisappear then releases
    /// tools, guns and effects.
    /// </summary>
    static void Explode(BattleEntity world, CarEntity car)
    {
        world.ShowEffect(DefineEffectId.Car_Boom, car.position, 1, DefineLayer.Effect);
        car.Play3DAudio(BattleCommonAudio.bombAudio);
        car.OnDisappear();
    }

    public override void OnExit(BattleEntity world, CarEntity car) => car.SetAnimatorSpeed(1);
}

/// <summary>A bubble lifts the car in one second…</summary>
public sealed class CarFloatStartState() : CarBaseState(ECarState.FloatStart, DefineAnimName.Car_Idle)
{
    public override void OnEnter(BattleEntity world, CarEntity car)
    {
        base.OnEnter(world, car);
        // Off the car layer, a floating car is passed over by checks such as the raid tool's.
        // FloatEnd puts the layer back.
        car.ChangeLayer(DefineLayer.Default);
        car.ShowSmoke(false);
        BuffSystem.RemoveBuff(world, car, debuff: true);
    }

    public override void OnUpdate(BattleEntity world, CarEntity car)
    {
        base.OnUpdate(world, car);
        var pos = car.position;
        // Rises by the full height per second from the ground: for a height of 2, an update of 0.1
        // s adds 0.2. The cap makes the comparison below exact.
        pos.Y = MathF.Min(pos.Y + GlobalConfig.BubbleFloatHeight * world.runtime.deltaTime, GlobalConfig.BubbleFloatHeight);
        car.SetPosition(pos);
        if (pos.Y >= GlobalConfig.BubbleFloatHeight) Request(car, ECarState.Floating);
    }
}

/// <summary>…and drops it three times as fast.</summary>
public sealed class CarFloatEndState() : CarBaseState(ECarState.FloatEnd)
{
    public static float FallSpeed => 3 * GlobalConfig.BubbleFloatHeight;

    public override void OnUpdate(BattleEntity world, CarEntity car)
    {
        base.OnUpdate(world, car);
        var pos = car.position;
        // Stops at exactly 0, so the landing below is reached; from full height that takes a third
        // of a second.
        pos.Y = MathF.Max(pos.Y - FallSpeed * world.runtime.deltaTime, 0);
        car.SetPosition(pos);
        if (pos.Y > 0) return;
        car.ShowSmoke(true);
        car.ChangeLayer(DefineLayer.Car);
        // The landing is shown as a hit, whose state then leads to Idle.
        Request(car, ECarState.HitAway);
    }
}
