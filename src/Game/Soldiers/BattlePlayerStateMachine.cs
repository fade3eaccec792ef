/*
 * Decides tick by tick what each soldier does, with one state object for each value of the enum.
 * The state objects are shared by the soldiers of a machine and hold no data about them; timers
 * and flags live in the soldier's runtime, the flight path in his parabola. A state works by
 * asking for the next one through SetNextState, and most run the soldier's own tick first. Free
 * soldiers go from Spawn through Recover to IdleOnLand, jumps run from OnJump through Jump to
 * OnLanding, and crew members start their work from IdleInCar. Whoever reaches Disappeared is
 * taken out of the world at the end of the same update.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>
/// The numbers are what curState and nextState hold and what a state reports as actionType. A new
/// value needs its state in CreateStates; Max marks the end and has none.
/// </summary>
public enum EBattlePlayerState
{
    None, IdleOnLand, IdleInCar, DoAttack, MoveToCar, MoveToFixPos, KeepAttack, Dead, Win, Spawn, Recover, Run, Dizzy, FixOnLand, OnJump, Jump, OnLanding,
    OnBoom,
    Disappeared, FixOnCar, DoFix, OutFire, KeepOutFire, LongAttackBegin, LongAttacking, LongAttackEnd, DropBarrier, DoReleaseSkill, FlyAway, Max,
}

public sealed class BattlePlayerStateMachine : BaseStateMachine<BattleEntity, BattlePlayerEntity>
{
    /// <summary>
    /// Filled and emptied within one Update; between updates it holds nobody. It is static, so
    /// machines share it and must not update at the same time.
    /// </summary>
    static readonly HashSet<BattlePlayerEntity> disapperedPlayers = [];

    protected override void CreateStates()
    {
        // None has no animation, but unlike a still state it lets the soldier's own tick run.
        AddState(new BattlePlayerBaseState(EBattlePlayerState.None, ""));
        AddState(new BattlePlayerIdleOnLandState());
        AddState(new BattlePlayerIdleInCarState());
        AddState(new BattlePlayerDoAttackState());
        AddState(new BattlePlayerMoveToCarState());
        AddState(new BattlePlayerMoveToFixPosState());
        AddState(new BattlePlayerKeepAttackState());
        AddState(new BattlePlayerDeadState());
        AddState(new BattlePlayerStillState(EBattlePlayerState.Win, DefineAnimName.People_Cheer));
        AddState(new BattlePlayerSpawnState());
        AddState(new BattlePlayerRecoverState());
        AddState(new BattlePlayerStillState(EBattlePlayerState.Run, ""));
        AddState(new BattlePlayerDoReleaseSkillState());
        AddState(new BattlePlayerDizzyState());
        AddState(new BattlePlayerFixOnLandState());
        AddState(new BattlePlayerFixOnCarState());
        AddState(new BattlePlayerOnLandingState());
        AddState(new BattlePlayerOnJumpState());
        AddState(new BattlePlayerJumpState());
        AddState(new BattlePlayerOnBoomState());
        AddState(new BattlePlayerDoFixState());
        // Nothing more happens to him here; he waits for the removal at the end of Update.
        AddState(new BattlePlayerStillState(EBattlePlayerState.Disappeared, ""));
        AddState(new BattlePlayerOutFireState());
        AddState(new BattlePlayerKeepOutFireState());
        AddState(new BattlePlayerLongAttackBeginState());
        AddState(new BattlePlayerLongAttackingState());
        AddState(new BattlePlayerLongAttackEndState());
        AddState(new BattlePlayerDropBarrierState());
        AddState(new BattlePlayerFlyAwayState());
    }

    public void Update(BattleEntity world)
    {
        disapperedPlayers.Clear();
        var soldiers = world.totalPlayerLst;
        // Runs backwards, so that an entry taken out at or behind the current place does not make
        // the loop skip another.
        for (int i = soldiers.Count - 1; i >= 0; i--)
        {
            if (i >= soldiers.Count) continue; // the step of one may take several away
            var soldier = soldiers[i];
            // A fault in one soldier's step is reported to the world and the others still get
            // their turn, unless Guard.Rethrow lets it through.
            try { Update(world, soldier); }
            catch (Exception fault) when (!Guard.Rethrow) { world.OnFault(soldier, fault); }
            if (soldier.IsIn(EBattlePlayerState.Disappeared)) disapperedPlayers.Add(soldier);
        }
        if (disapperedPlayers.Count == 0) return;
        // Removal waits until the loop is over, so it does not disturb the walk through the list.
        foreach (var soldier in disapperedPlayers) world.RemovePlayerEntity(soldier);
        disapperedPlayers.Clear();
    }
}

/// <summary>Plays its animation and lets the soldier do what he does in every tick.</summary>
public class BattlePlayerBaseState(EBattlePlayerState number, string animation, bool refusesDead = false) : BaseState<BattleEntity, BattlePlayerEntity>
{
    public override int actionType => (int)number;
    /// <summary>
    /// With refusesDead set, one who has been asked to disappear cannot enter; without it the state
    /// takes anyone.
    /// </summary>
    public override bool TryEnter(BattleEntity world, BattlePlayerEntity soldier) => !refusesDead || !soldier.IsDead;
    /// <summary>
    /// An empty name leaves the running animation alone; such states choose their own or need none.
    /// </summary>
    public override void OnEnter(BattleEntity world, BattlePlayerEntity soldier) { if (animation.Length > 0) Play(soldier, animation); }
    /// <summary>
    /// A state that overrides this without calling the base stops the soldier's own tick, and with
    /// it the update of his view and the checks for the edge.
    /// </summary>
    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier) => soldier.OnUpdate(world);
    public override void OnExit(BattleEntity world, BattlePlayerEntity soldier) { }

    protected static void Play(BattlePlayerEntity soldier, string name, bool crossFade = true)
    {
        soldier.SetNextAnimState(name);
        soldier.PlayNextAnim(crossFade);
    }

    /// <summary>
    /// The height difference is dropped, so he turns towards the point without tilting up or down.
    /// </summary>
    protected static void LookAtPos(BattlePlayerEntity soldier, Vector3 point) => soldier.SetForward((point - soldier.position).Flat());
    /// <summary>
    /// Null for a free soldier, and also when the world no longer has his car; callers have to
    /// allow for both.
    /// </summary>
    protected static CarEntity? Car(BattleEntity world, BattlePlayerEntity soldier) => soldier.ownerId == 0 ? null : world.GetCarEntity(soldier.ownerId);
    protected static void LookAtTarget(BattleEntity world, BattlePlayerEntity soldier)
    {
        // With a dead or missing target he keeps the direction he has.
        if (world.GetTargetEntity(soldier.ai.target) is { IsDead: false } target) LookAtPos(soldier, target.GetCenterPos());
    }
}

/// <summary>Nothing happens here; the soldier's own tick rests as well.</summary>
public sealed class BattlePlayerStillState(EBattlePlayerState number, string animation) : BattlePlayerBaseState(number, animation)
{
    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier) { }
}

// ---- on the ground

public sealed class BattlePlayerSpawnState() : BattlePlayerBaseState(EBattlePlayerState.Spawn, DefineAnimName.People_Spawn)
{
    /// <summary>
    /// Units per second: from a height of 14 he needs two seconds to the ground.
    /// </summary>
    const float FallSpeed = 7;

    public override void OnEnter(BattleEntity world, BattlePlayerEntity soldier)
    {
        // Recover follows and would hold him for as long as this is above 0, so a rest from
        // earlier is cleared.
        soldier.runtime.dizzyDelay = 0;
        base.OnEnter(world, soldier);
        soldier.SetWeaponActive(true);
        soldier.SwitchToWeapon();
    }

    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnUpdate(world, soldier);
        var pos = soldier.position;
        // Cut off at 0, so a long tick cannot carry him below the ground, and the test that
        // follows is sure to be met.
        pos.Y = MathF.Max(pos.Y - FallSpeed * world.runtime.deltaTime, 0);
        soldier.SetPosition(pos);
        if (pos.Y <= 0) soldier.SetNextState(EBattlePlayerState.Recover);
    }
}

public sealed class BattlePlayerRecoverState() : BattlePlayerBaseState(EBattlePlayerState.Recover, DefineAnimName.People_Recover)
{
    public override void OnEnter(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnEnter(world, soldier);
        soldier.SetWeaponActive(true);
        soldier.SwitchToWeapon();
    }

    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnUpdate(world, soldier);
        // The dizzy time starts only after the animation. With 0.25 left and ticks of 0.1 it goes
        // to 0.15, 0.05 and -0.05, and he stands up in the fourth tick; with 0 he does so at once.
        if (!soldier.IsAnimCompleted()) return;
        if (soldier.runtime.dizzyDelay > 0) soldier.runtime.dizzyDelay -= world.runtime.deltaTime;
        else soldier.SetNextState(EBattlePlayerState.IdleOnLand);
    }
}

public sealed class BattlePlayerIdleOnLandState() : BattlePlayerBaseState(EBattlePlayerState.IdleOnLand, "")
{
    /// <summary>Seconds for which he stands before he may do something else.</summary>
    const float ChangeTime = 5;
    /// <summary>In so many of 100 cases he stands on.</summary>
    const int StandsOn = 71;

    /// <summary>
    /// The first idle animation is the plain standing one; the code tells it from the other by
    /// name.
    /// </summary>
    static string Standing => DefineAnimName.People_IdleOnLand[0];

    static void Choose(BattlePlayerEntity soldier)
    {
        // Cleared for either choice, so that the next spell of standing gets its full time.
        soldier.runtime.idleAnimChangeDelay = 0;
        Play(soldier, GameRandom.Range(0, 100) < StandsOn ? Standing : DefineAnimName.People_IdleOnLand[1]);
    }

    public override void OnEnter(BattleEntity world, BattlePlayerEntity soldier)
    {
        Choose(soldier);
        // Set here as well as on taking off, since he can arrive from Recover without a jump.
        soldier.runtime.isInCar = false;
    }

    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnUpdate(world, soldier);
        // The other animation plays to its end before a new choice is made; only standing is
        // measured by time. Choosing to stand on starts another full spell.
        if (soldier.anim.stateName != Standing)
        {
            if (soldier.IsAnimCompleted()) Choose(soldier);
            return;
        }
        soldier.runtime.idleAnimChangeDelay += world.runtime.deltaTime;
        if (soldier.runtime.idleAnimChangeDelay > ChangeTime) Choose(soldier);
    }
}

public sealed class BattlePlayerMoveToCarState() : BattlePlayerBaseState(EBattlePlayerState.MoveToCar, DefineAnimName.People_Run)
{
    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnUpdate(world, soldier);
        // Without a car he stays where he is, running on the spot, until someone asks for another
        // state.
        if (Car(world, soldier) is not { } car) return;
        var way = (car.position - soldier.position).Flat();
        float near = soldier.SoldierConfig.jumpDistance;
        // Compares squares, which spares the root. The way is flat, so the height of the car plays
        // no part.
        if (way.LengthSquared() < near * near)
        {
            // The seat has to be in parabola.target before he is sent running. It is handed over
            // again because Launch overwrites that field.
            soldier.JumpAboard(car, soldier.parabola.target);
            return;
        }
        soldier.SetForward(way);
        // Uses the speed from the configuration, whereas the run to the repair place uses the
        // MoveSpeed attribute.
        soldier.SetPosition(soldier.position + way.Normalized() * world.runtime.deltaTime * soldier.SoldierConfig.moveSpeed);
    }
}

// ---- in the air

public sealed class BattlePlayerOnJumpState() : BattlePlayerBaseState(EBattlePlayerState.OnJump, DefineAnimName.People_Climbup)
{
    public override void OnEnter(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnEnter(world, soldier);
        // He counts as off the car from take-off, also when he jumps down to repair; boarding sets
        // the flag again on landing.
        soldier.runtime.isInCar = false;
    }

    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnUpdate(world, soldier);
        // Only the crouch before the jump; the path that Launch has stored is not touched until
        // Jump is entered.
        if (soldier.IsAnimCompleted()) soldier.SetNextState(EBattlePlayerState.Jump);
    }
}

/// <summary>
/// Moves a soldier along the path in his parabola, which Launch must have filled beforehand.
/// Derived states decide by Lands what becomes of him at the end.
/// </summary>
public abstract class BattlePlayerPathState(EBattlePlayerState number, string animation) : BattlePlayerBaseState(number, animation)
{
    const float Middle = 0.5f, FallDrift = 50;
    const int FallTicks = 200;

    protected static void Arch(ParabolaComponent path) => path.Bend(Middle, path.hight);

    public override void OnEnter(BattleEntity world, BattlePlayerEntity soldier)
    {
        var path = soldier.parabola;
        // The parabola is reused from jump to jump, so the count has to start again.
        path.index = 0;
        // The target may have moved since Launch, for instance while the climbing animation
        // played, so the end is read afresh before the path is bent.
        if (path.target.Exists()) path.endPos = path.target.Position;
        Arch(path);
        soldier.SetPosition(path.startPos);
        soldier.SetForward(path.endPos - path.startPos);
        base.OnEnter(world, soldier);
    }

    /// <summary>
    /// Called after each point, for a path whose end can still change.
    /// </summary>
    protected virtual void OnPoint(BattlePlayerEntity soldier) { }
    /// <summary>
    /// True if he has come down and the next state is asked for; false sends him on falling.
    /// </summary>
    protected abstract bool Lands(BattleEntity world, BattlePlayerEntity soldier);

    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnUpdate(world, soldier);
        var path = soldier.parabola;
        if (path.index < path.points.Count)
        {
            // One point per tick, whatever the tick's length, so the number of points sets how
            // long the flight lasts.
            soldier.SetPosition(path.points[path.index++]);
            OnPoint(soldier);
            return;
        }
        soldier.SetPosition(path.endPos);
        // A path that ends out of sight means death. One that ends in view but cannot land is
        // continued by FallOn, 50 units of drift along his flat forward direction and 200 ticks,
        // while the state goes on.
        if (path.EndsOutOfSight) soldier.OnDead();
        else if (!Lands(world, soldier)) path.FallOn(soldier.forward.Flat() * FallDrift, FallTicks);
    }
}

public sealed class BattlePlayerJumpState() : BattlePlayerPathState(EBattlePlayerState.Jump, DefineAnimName.People_Climbhovering)
{
    // The seat may drive on meanwhile.
    protected override void OnPoint(BattlePlayerEntity soldier)
    {
        var path = soldier.parabola;
        // On a repair errand the end is a fixed place on the ground, so there is no seat to
        // follow.
        if (soldier.runtime.isFixing || !path.target.Exists()) return;
        path.endPos = path.target.Position;
        // The path is bent anew to the moved end while index stays, so he goes on from the same
        // step of the new curve.
        Arch(path);
    }

    protected override bool Lands(BattleEntity world, BattlePlayerEntity soldier)
    {
        // A free soldier past the edge falls on. One with an owner lands even there; if he came to
        // repair, FixOnLand then has the car call him back.
        if (!soldier.HaveOwner && !world.IsInSide(soldier.parabola.endPos)) return false;
        soldier.SetNextState(EBattlePlayerState.OnLanding);
        return true;
    }
}

public sealed class BattlePlayerOnBoomState() : BattlePlayerPathState(EBattlePlayerState.OnBoom, DefineAnimName.People_Down)
{
    public override void OnEnter(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnEnter(world, soldier);
        // An explosion takes him off the car without OnJump, so the flag is cleared here too.
        soldier.runtime.isInCar = false;
    }

    protected override bool Lands(BattleEntity world, BattlePlayerEntity soldier)
    {
        soldier.SetForward(soldier.forward.Flat());
        // Unlike after a jump, having an owner does not help here: outside the map he falls.
        if (!world.IsInSide(soldier.parabola.endPos)) return false;
        // Recover lets him get up, and only from there does he reach IdleOnLand.
        soldier.SetNextState(EBattlePlayerState.Recover);
        return true;
    }
}

public sealed class BattlePlayerOnLandingState() : BattlePlayerBaseState(EBattlePlayerState.OnLanding, DefineAnimName.People_Climbdown)
{
    public override void OnEnter(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnEnter(world, soldier);
        // The path state has pointed him along the line from start to end, which tilts when the
        // two differ in height; this sets him upright.
        soldier.SetForward(soldier.forward.Flat());
        // Only one who boards as crew counts as seated and gets the effect; free soldiers and
        // repairers stop here.
        if (!soldier.HaveOwner || soldier.runtime.isFixing) return;
        soldier.runtime.isInCar = true;
        Global.EffectManager?.AddEffect(DefineEffectName.SOLDIER_ABOARD, soldier.position, DefineLayer.Effect).SetUseYZero(false);
    }

    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnUpdate(world, soldier);
        if (!soldier.IsAnimCompleted()) return;
        // Three ways on: a free soldier stands about, a repairer starts to mend, and a crew member
        // takes his seat.
        if (!soldier.HaveOwner) soldier.SetNextState(EBattlePlayerState.IdleOnLand);
        else soldier.SetNextState(soldier.runtime.isFixing ? EBattlePlayerState.FixOnLand : EBattlePlayerState.IdleInCar);
    }
}

public sealed class BattlePlayerFlyAwayState() : BattlePlayerBaseState(EBattlePlayerState.FlyAway, DefineAnimName.People_Spawn)
{
    /// <summary>
    /// From the ground he is gone after a little under three seconds, 20 units at 7 a second.
    /// </summary>
    const float RiseSpeed = 7, Top = 20;

    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnUpdate(world, soldier);
        // OnDisappear asks for Disappeared, and through that he also leaves the world.
        if (soldier.position.Y >= Top) soldier.OnDisappear();
        else soldier.SetPosition(soldier.position + new Vector3(0, RiseSpeed * world.runtime.deltaTime, 0));
    }
}

// ---- seated

public sealed class BattlePlayerIdleInCarState() : BattlePlayerBaseState(EBattlePlayerState.IdleInCar, "")
{
    /// <summary>
    /// The flag may be set from elsewhere at any time; OnUpdate notices the change and calls this
    /// again.
    /// </summary>
    static void PlayIdle(BattlePlayerEntity soldier) =>
        Play(soldier, soldier.runtime.isCheering ? DefineAnimName.People_Cheer : DefineAnimName.People_IdleInCar);

    public override void OnEnter(BattleEntity world, BattlePlayerEntity soldier)
    {
        soldier.SetWeaponActive(true);
        soldier.SwitchToWeapon();
        // Target and attack delay start afresh whenever he returns to his seat, so an old target
        // is not carried over.
        soldier.ResetTarget();
        soldier.ResetAttackDelay();
        soldier.runtime.isInCar = true;
        PlayIdle(soldier);
    }

    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnUpdate(world, soldier);
        soldier.IncreaseAttackDelay(world.runtime.deltaTime);
        bool seemsToCheer = soldier.anim.stateName == DefineAnimName.People_Cheer;
        // Compares what is shown with what is wanted and plays only on a difference, so the
        // animation does not start over in every tick.
        if (seemsToCheer != soldier.runtime.isCheering) PlayIdle(soldier);
    }

    /// <summary>
    /// Cheering ends with the state, whatever comes next; on his return he sits normally.
    /// </summary>
    public override void OnExit(BattleEntity world, BattlePlayerEntity soldier) => soldier.runtime.isCheering = false;
}

public sealed class BattlePlayerKeepAttackState() : BattlePlayerBaseState(EBattlePlayerState.KeepAttack, DefineAnimName.People_IdleInCar, refusesDead: true)
{
    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnUpdate(world, soldier);
        soldier.IncreaseAttackDelay(world.runtime.deltaTime);
        // The range is tested first: if the target has gone too far he returns to idling, even if
        // his weapon is ready.
        if (!soldier.IsTargetInAttackRange(world)) soldier.SetNextState(EBattlePlayerState.IdleInCar);
        else if (soldier.CanAttack()) soldier.SetNextState(EBattlePlayerState.DoAttack);
    }
}

/// <summary>
/// The number is a parameter so that OutFire can share the whole course of an attack under its own
/// state.
/// </summary>
public class BattlePlayerDoAttackState(EBattlePlayerState number = EBattlePlayerState.DoAttack)
    : BattlePlayerBaseState(number, DefineAnimName.People_Attack, refusesDead: true)
{
    protected virtual bool FacesTarget => true;

    public override void OnEnter(BattleEntity world, BattlePlayerEntity soldier)
    {
        // Does not call the base entry, because ForcePlayAnim starts the animation itself.
        soldier.ForcePlayAnim(DefineAnimName.People_Attack, true);
        soldier.Play3DAudio(soldier.baseComponent.attackAudioConfig);
        soldier.ResetAttackDelay();
        soldier.OnAttackBegin(world);
    }

    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnUpdate(world, soldier);
        if (FacesTarget) LookAtTarget(world, soldier);
        soldier.UpdateAttackActionDelay(world);
        // The state asks for no successor; the end of the animation is reported to OnAttackEnd.
        if (soldier.IsAnimCompleted()) soldier.OnAttackEnd(world);
    }
}

/// <summary>Water on the own car; the car turns him to the fire.</summary>
public sealed class BattlePlayerOutFireState() : BattlePlayerDoAttackState(EBattlePlayerState.OutFire)
{
    protected override bool FacesTarget => false;
}

public sealed class BattlePlayerKeepOutFireState() : BattlePlayerBaseState(EBattlePlayerState.KeepOutFire, DefineAnimName.People_IdleInCar, refusesDead: true)
{
    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnUpdate(world, soldier);
        soldier.IncreaseAttackDelay(world.runtime.deltaTime);
        // The pause between two shots of water; there is no test of range, since the fire is on
        // his own car.
        if (soldier.CanAttack()) soldier.SetNextState(EBattlePlayerState.OutFire);
    }
}

public sealed class BattlePlayerLongAttackBeginState() : BattlePlayerBaseState(EBattlePlayerState.LongAttackBegin, DefineAnimName.People_LongAttackBegin)
{
    /// <summary>
    /// Asked while the old state is still the current one, so a long attack can start from the seat
    /// only.
    /// </summary>
    public override bool TryEnter(BattleEntity world, BattlePlayerEntity soldier) => soldier.IsIn(EBattlePlayerState.IdleInCar);

    public override void OnEnter(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnEnter(world, soldier);
        soldier.Play3DAudio(soldier.baseComponent.attackAudioConfig);
        soldier.ResetAttackDelay();
        soldier.OnAttackBegin(world);
    }

    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnUpdate(world, soldier);
        // Without an owner he does not go on to the attack itself but holds the last pose until
        // another state is asked for.
        if (soldier.IsAnimCompleted() && soldier.HaveOwner) soldier.SetNextState(EBattlePlayerState.LongAttacking);
        LookAtTarget(world, soldier);
    }
}

public sealed class BattlePlayerLongAttackingState() : BattlePlayerBaseState(EBattlePlayerState.LongAttacking, "")
{
    public override void OnEnter(BattleEntity world, BattlePlayerEntity soldier)
    {
        // Started without a cross-fade, directly from the end of the opening animation.
        Play(soldier, DefineAnimName.People_LongAttacking, false);
        soldier.OnAttackKeepBegin(world);
    }

    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnUpdate(world, soldier);
        LookAtTarget(world, soldier);
        soldier.OnAttackKeeping(world);
    }

    /// <summary>
    /// Tied to leaving, so the begin on entry gets its end also when the attack is broken off.
    /// </summary>
    public override void OnExit(BattleEntity world, BattlePlayerEntity soldier) => soldier.OnAttackKeepEnd(world);
}

public sealed class BattlePlayerLongAttackEndState() : BattlePlayerBaseState(EBattlePlayerState.LongAttackEnd, "")
{
    public override void OnEnter(BattleEntity world, BattlePlayerEntity soldier)
    {
        Play(soldier, DefineAnimName.People_LongAttackEnd, false);
        // The attack is finished on entry, but OnAttackEnd waits for the exit, so it comes even if
        // the closing animation is interrupted.
        soldier.OnAttackFinished(world);
    }

    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnUpdate(world, soldier);
        if (soldier.IsAnimCompleted() && soldier.HaveOwner) soldier.SetNextState(EBattlePlayerState.IdleInCar);
    }

    public override void OnExit(BattleEntity world, BattlePlayerEntity soldier) => soldier.OnAttackEnd(world);
}

public sealed class BattlePlayerDropBarrierState() : BattlePlayerBaseState(EBattlePlayerState.DropBarrier, "", refusesDead: true)
{
    /// <summary>
    /// Share of the animation that has to pass before the throw, so it goes with the swing of the
    /// arm and not with the start.
    /// </summary>
    const float ThrowProgress = 0.45f;

    public override void OnEnter(BattleEntity world, BattlePlayerEntity soldier)
    {
        soldier.ResetAttackDelay();
        soldier.ForcePlayAnim(DefineAnimName.People_Attack, true);
        // A free soldier has no car to take his bearing from, so the direction is drawn at random.
        if (!soldier.HaveOwner) soldier.SetForward(GameRandom.Range(-10, 10), GameRandom.Range(-10, 10));
        soldier.Play3DAudio(soldier.baseComponent.attackAudioConfig);
    }

    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnUpdate(world, soldier);
        // On a car he faces backwards, against its direction of travel, and turns along with it.
        if (Car(world, soldier) is { } car) soldier.SetForward(-car.forward.Flat());
        if (soldier.GetAnimProgress() > ThrowProgress) soldier.OnAttackBegin(world);
        if (soldier.IsAnimCompleted()) soldier.OnAttackEnd(world);
    }
}

public sealed class BattlePlayerDoReleaseSkillState()
    : BattlePlayerBaseState(EBattlePlayerState.DoReleaseSkill, DefineAnimName.People_Attack, refusesDead: true)
{
    public override void OnEnter(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnEnter(world, soldier);
        soldier.Play3DAudio(soldier.baseComponent.attackAudioConfig);
        soldier.OnReleaseSkillBegin(world);
    }

    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnUpdate(world, soldier);
        LookAtTarget(world, soldier);
        // Begin on entry and end with the animation belong together; what follows is not chosen in
        // this state.
        if (soldier.IsAnimCompleted()) soldier.OnReleaseSkillEnd(world);
    }
}

/// <summary>
/// Has no end of its own: another state must be asked for to release him. Meanwhile IsFreezed is
/// true.
/// </summary>
public sealed class BattlePlayerDizzyState() : BattlePlayerBaseState(EBattlePlayerState.Dizzy, DefineAnimName.People_Dizzy)
{
    public override void OnEnter(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnEnter(world, soldier);
        soldier.OnDizzy(world);
        soldier.ShowOverHead(DefineEffectId.Player_Dizzy);
    }

    /// <summary>
    /// Removed on any way out, so the sign does not stay above someone who is awake again.
    /// </summary>
    public override void OnExit(BattleEntity world, BattlePlayerEntity soldier) => soldier.HideOverHead(DefineEffectId.Player_Dizzy);
}

// ---- repairing

public sealed class BattlePlayerMoveToFixPosState() : BattlePlayerBaseState(EBattlePlayerState.MoveToFixPos, DefineAnimName.People_Run)
{
    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnUpdate(world, soldier);
        if (!soldier.runtime.fixPos.Exists()) return;
        var way = (soldier.runtime.fixPos.Position - soldier.position).Flat();
        float step = world.runtime.deltaTime * soldier.GetAttribute(EBattlePlayerAttribute.MoveSpeed);
        // Less than one step away counts as there, or he would run past and back. With a tick of
        // 0.02 and speed 5 the step is 0.1, so at 0.08 he stops and starts to repair.
        if (way.LengthSquared() < step * step) soldier.SetNextState(EBattlePlayerState.FixOnLand);
        else
        {
            soldier.SetForward(way);
            soldier.SetPosition(soldier.position + way.Normalized() * step);
        }
    }
}

public sealed class BattlePlayerFixOnLandState() : BattlePlayerBaseState(EBattlePlayerState.FixOnLand, DefineAnimName.People_Fix)
{
    /// <summary>
    /// How far he may be from his place before he runs after it. The run ends within a single step,
    /// which is usually far less, so small movements of the car do not make him switch back and
    /// forth.
    /// </summary>
    const float Strayed = 0.5f;

    /// <summary>
    /// One unit ahead of him at half a unit of height, where the hammer strikes.
    /// </summary>
    static Vector3 Spot(BattlePlayerEntity soldier) => (soldier.position + soldier.forward.Flat().Normalized()) with { Y = 0.5f };

    public override void OnEnter(BattleEntity world, BattlePlayerEntity soldier)
    {
        soldier.SwitchToHammer();
        soldier.ResetAttackDelay();
        soldier.ResetTarget();
        // Turned to the car before the effect is shown, since its place depends on his forward
        // direction.
        if (Car(world, soldier) is { } car) LookAtPos(soldier, car.position);
        base.OnEnter(world, soldier);
        soldier.ShowFixEffect(Spot(soldier), 1);
        soldier.runtime.fixDelay = 0;
        soldier.runtime.isInCar = false;
    }

    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnUpdate(world, soldier);
        soldier.UpdateFixPos(Spot(soldier));
        // What exceeds the interval is dropped. With an interval of 1 and ticks of 0.3 the stroke
        // comes in the fourth tick, at 1.2, and counting starts again from 0.
        if ((soldier.runtime.fixDelay += world.runtime.deltaTime) > soldier.GetAttribute(EBattlePlayerAttribute.FixFrequence))
        {
            soldier.runtime.fixDelay = 0;
            Car(world, soldier)?.OnFixAction(soldier.GetAttribute(EBattlePlayerAttribute.Fix), true);
        }
        // Falling ground comes before a strayed place: running to that place would not help him,
        // so the car takes him back.
        if (!world.IsInSide(soldier.position)) Car(world, soldier)?.CallBack(soldier); // his ground has fallen
        else if (soldier.runtime.fixPos.Exists() && (soldier.runtime.fixPos.Position - soldier.position).Flat().LengthSquared() > Strayed * Strayed)
            soldier.SetNextState(EBattlePlayerState.MoveToFixPos);
    }

    public override void OnExit(BattleEntity world, BattlePlayerEntity soldier)
    {
        // The hammer and the effect belong to this state, so both are put away however he leaves
        // it.
        soldier.SwitchToWeapon();
        soldier.HideFixEffect();
    }
}

public sealed class BattlePlayerFixOnCarState() : BattlePlayerBaseState(EBattlePlayerState.FixOnCar, DefineAnimName.People_Fix, refusesDead: true)
{
    /// <summary>
    /// The effect sits just above his own position, as he mends the part he is on.
    /// </summary>
    static Vector3 Spot(BattlePlayerEntity soldier) => soldier.position + new Vector3(0, 0.25f, 0);

    public override void OnEnter(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnEnter(world, soldier);
        soldier.ShowFixEffect(Spot(soldier), 1);
        soldier.runtime.fixDelay = 0;
    }

    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnUpdate(world, soldier);
        soldier.UpdateFixPos(Spot(soldier));
        // Works as on land: FixFrequence is the interval, and the time beyond it is not carried
        // over.
        if ((soldier.runtime.fixDelay += world.runtime.deltaTime) <= soldier.GetAttribute(EBattlePlayerAttribute.FixFrequence)) return;
        soldier.runtime.fixDelay = 0;
        float amount = soldier.GetAttribute(EBattlePlayerAttribute.Fix);
        // Repairs can be critical on the car but not on land: an amount of 10 with a damage rate
        // of 1.5 gives 15 when the draw falls below CriticalRate.
        if (GameRandom.Value < soldier.GetAttribute(EBattlePlayerAttribute.CriticalRate))
            amount *= soldier.GetAttribute(EBattlePlayerAttribute.CriticalDamageRate);
        Car(world, soldier)?.OnFixAction(amount, false);
    }

    public override void OnExit(BattleEntity world, BattlePlayerEntity soldier)
    {
        soldier.SwitchToWeapon();
        soldier.HideFixEffect();
    }
}

public sealed class BattlePlayerDoFixState() : BattlePlayerBaseState(EBattlePlayerState.DoFix, DefineAnimName.People_DoFix, refusesDead: true)
{
    public override void OnEnter(BattleEntity world, BattlePlayerEntity soldier)
    {
        // The begin comes before the animation and the keeping after it; OnExit closes the keeping
        // in any case.
        soldier.OnAttackBegin(world);
        base.OnEnter(world, soldier);
        soldier.OnAttackKeepBegin(world);
    }

    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnUpdate(world, soldier);
        soldier.OnAttackKeeping(world);
    }

    public override void OnExit(BattleEntity world, BattlePlayerEntity soldier) => soldier.OnAttackKeepEnd(world);
}

public sealed class BattlePlayerDeadState() : BattlePlayerBaseState(EBattlePlayerState.Dead, DefineAnimName.People_Death)
{
    /// <summary>
    /// The time runs from the start of the death, animation included: if that takes 2 seconds, he
    /// sinks for 3 and gets 1.5 units down.
    /// </summary>
    const float StayTime = 5, SinkSpeed = 0.5f;

    public override void OnEnter(BattleEntity world, BattlePlayerEntity soldier)
    {
        base.OnEnter(world, soldier);
        (soldier.runtime.deadDisappearDelay, soldier.runtime.deadEnd) = (0, false);
    }

    public override void OnUpdate(BattleEntity world, BattlePlayerEntity soldier)
    {
        // The base update is not called, so the dead no longer jump aside or check the edge. The
        // time is tested before the animation, so he goes after 5 seconds even if it never
        // completes.
        if ((soldier.runtime.deadDisappearDelay += world.runtime.deltaTime) > StayTime)
        {
            soldier.OnDisappear();
            return;
        }
        if (!soldier.IsAnimCompleted()) return;
        // Without this flag the effect would be shown again in every tick while he sinks.
        if (!soldier.runtime.deadEnd)
        {
            soldier.runtime.deadEnd = true;
            world.ShowEffect(DefineEffectId.Player_Dead, soldier.GetDeadPoint() with { Y = 1 }, 1, DefineLayer.Effect);
        }
        soldier.SetPosition(soldier.position - new Vector3(0, SinkSpeed * world.runtime.deltaTime, 0));
    }
}
