/*
 * Decides how each soldier moves and acts, one state object per state, shared by the whole crowd.
 * What belongs to a single soldier is therefore kept in his showProperty, never in a state. A duel
 * runs through Run, Lerp, Waite, Fight and Result, a coin jump through HandUpJump, HandUpJumpRturn
 * and Recover, and an arrival through Spawn and Recover. States change a soldier with Go and
 * report to MergeEntity, which sets further states from outside, for instance to begin a fight.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>
/// The numbers are the states' keys, cast to int wherever a state is set or compared. Max is passed
/// to InitStates and has to stay last; a new state also needs its AddState in CreateStates.
/// </summary>
public enum EShowMergePlayerState
{
    None, Idle, Run, Waite, Lerp, Fight, Result, Win, Spawn, Recover, HandUpIdle, HandUpAttack, HandUpJump, HandUpJumpRturn, Max,
}

/// <summary>Moves the soldiers of the merge scene: dropping in, duelling, attacking a visitor, jumping on the coin.</summary>
public sealed class ShowPlayerStateMachine : BaseStateMachine<MergeEntity, ShowMergePlayerEntity>
{
    protected override void CreateStates()
    {
        AddState(new ShowPlayerState(EShowMergePlayerState.None, ""));
        AddState<ShowPlayerIdleState>();
        AddState<ShowPlayerRunState>();
        // Has no step of its own: a soldier stays in Waite until MergeTuple.OnUpdate finds both
        // duellists there.
        AddState(new ShowPlayerState(EShowMergePlayerState.Waite, DefineAnimName.ShowPlayerIdle1));
        AddState<ShowPlayerLerpState>();
        AddState<ShowPlayerFightState>();
        AddState<ShowPlayerResultState>();
        AddState<ShowPlayerWinState>();
        AddState<ShowPlayerSpawnState>();
        AddState<ShowPlayerRecoverState>();
        AddState(new ShowPlayerState(EShowMergePlayerState.HandUpIdle, DefineAnimName.HandUpIdle));
        AddState<HandUpAttackState>();
        AddState<ShowPlayerJumpState>();
        AddState<ShowPlayerJumpReturnState>();
    }

    public void Update(MergeEntity merge)
    {
        // Backwards, because a loser is removed from the list during his own update: if number 3
        // of 5 goes, number 2 is still next. A soldier born on the coin is appended behind and has
        // his first update in the next frame.
        for (int i = merge.showPlayerEntities.Count - 1; i >= 0; i--)
            if (i < merge.showPlayerEntities.Count) Update(merge, merge.showPlayerEntities[i]);
    }
}

/// <summary>
/// Serves as it stands for states that only play an animation; the others override what they need.
/// </summary>
class ShowPlayerState(EShowMergePlayerState kind, string animation) : BaseState<MergeEntity, ShowMergePlayerEntity>
{
    public override int actionType => (int)kind;
    public override bool TryEnter(MergeEntity merge, ShowMergePlayerEntity soldier) => true;
    public override void OnEnter(MergeEntity merge, ShowMergePlayerEntity soldier) => Play(soldier, animation);
    public override void OnUpdate(MergeEntity merge, ShowMergePlayerEntity soldier) { }
    public override void OnExit(MergeEntity merge, ShowMergePlayerEntity soldier) { }

    protected static void Play(ShowMergePlayerEntity soldier, string name, bool crossFade = true)
    {
        soldier.SetNextAnimState(name);
        soldier.PlayNextAnim(crossFade);
    }

    protected static void Go(ShowMergePlayerEntity soldier, EShowMergePlayerState next) => soldier.SetNextState((int)next);

    /// <summary>A step of a run; true at its end.</summary>
    protected static bool Walk(ShowMergePlayerEntity soldier, Vector3 target, float share)
    {
        const float near = 0.25f;
        // posDelta is the whole way, set on entry and not shortened since, so share is a part of
        // the whole. At speed 2 and a step of 0.02 seconds he covers 4 percent, and any distance
        // takes about half a second.
        var way = soldier.showProperty.posDelta;
        var next = soldier.position + way * share;
        // There when within half a unit (near is a squared length) or when the step has passed the
        // target, which a long frame could otherwise overshoot for good. A way of zero also ends
        // at once, as for a winner who is already on his spot.
        bool isThere = Vector3.Dot(target - next, way) < 0 || (target - next).LengthSquared() < near;
        soldier.SetPosition(next);
        return isThere;
    }

    /// <summary>A step of a turn.</summary>
    protected static void TurnTo(ShowMergePlayerEntity soldier, Quaternion target, float share) =>
        soldier.SetLocalRotation(Quaternion.Normalize(Quaternion.Lerp(soldier.localRotation, target, Math.Clamp(share, 0, 1))));

    /// <summary>
    /// A way shorter than 0.01 on the ground has no usable direction, so the actor keeps the one he
    /// has.
    /// </summary>
    protected static void Turn(BaseEntity actor, Vector3 way) { if (way.Flat().LengthSquared() > 0.0001f) actor.SetForward(way.Flat()); }
}

sealed class ShowPlayerIdleState() : ShowPlayerState(EShowMergePlayerState.Idle, DefineAnimName.ShowPlayerIdle2)
{
    public override void OnEnter(MergeEntity merge, ShowMergePlayerEntity soldier)
    {
        base.OnEnter(merge, soldier);
        // An attack may have left the animator faster, up to double near the visitor's end.
        soldier.SetAnimatorSpeed(merge.animation_speed);
    }
}

sealed class ShowPlayerRunState() : ShowPlayerState(EShowMergePlayerState.Run, DefineAnimName.ShowPlayerRun)
{
    public override void OnEnter(MergeEntity merge, ShowMergePlayerEntity soldier)
    {
        base.OnEnter(merge, soldier);
        var show = soldier.showProperty;
        // Taken from where he stands now, so targetPos has to be set before this state.
        show.posDelta = show.targetPos - soldier.position;
        Turn(soldier, show.posDelta);
    }

    public override void OnUpdate(MergeEntity merge, ShowMergePlayerEntity soldier)
    {
        if (Walk(soldier, soldier.showProperty.targetPos, merge.deltaTime * soldier.showProperty.moveSpeed)) Go(soldier, EShowMergePlayerState.Lerp);
    }
}

/// <summary>The last steps to the duel's spot, turning to the opponent.</summary>
sealed class ShowPlayerLerpState() : ShowPlayerState(EShowMergePlayerState.Lerp, DefineAnimName.ShowPlayerIdle1)
{
    const float Pull = 5, Reached = 0.01f;

    public override void OnUpdate(MergeEntity merge, ShowMergePlayerEntity soldier)
    {
        var show = soldier.showProperty;
        // A share of what is left, not of the whole: at 0.02 seconds he closes a tenth per step,
        // and from half a unit away he is within 0.1 after 16 steps. He never arrives exactly,
        // hence the limit Reached, a squared length.
        float share = Math.Clamp(merge.deltaTime * Pull, 0, 1);
        TurnTo(soldier, show.targetRotation, share);
        soldier.SetPosition(Vector3.Lerp(soldier.position, show.targetPos, share));
        if ((soldier.position - show.targetPos).Flat().LengthSquared() < Reached) Go(soldier, EShowMergePlayerState.Waite);
    }
}

sealed class ShowPlayerFightState() : ShowPlayerState(EShowMergePlayerState.Fight, "")
{
    public override void OnEnter(MergeEntity merge, ShowMergePlayerEntity soldier)
    {
        // StartDuel gives both duellists the same index, so their animations belong together. In a
        // row of ShowPlayerGameSeq, entry 0 is the fight, 1 the winner's end and 2 the loser's. An
        // index outside the table plays nothing new.
        int index = soldier.showProperty.showAnimIndex;
        if (index >= 0 && index < DefineAnimName.ShowPlayerGameSeq.Length) Play(soldier, DefineAnimName.ShowPlayerGameSeq[index][0]);
    }

    public override void OnUpdate(MergeEntity merge, ShowMergePlayerEntity soldier)
    {
        // Each goes on by his own animation, so the two may reach Result in different frames.
        if (soldier.IsAnimCompleted()) Go(soldier, EShowMergePlayerState.Result);
    }
}

sealed class ShowPlayerResultState() : ShowPlayerState(EShowMergePlayerState.Result, "")
{
    public override void OnEnter(MergeEntity merge, ShowMergePlayerEntity soldier)
    {
        int index = soldier.showProperty.showAnimIndex;
        if (index >= 0 && index < DefineAnimName.ShowPlayerGameSeq.Length)
            Play(soldier, DefineAnimName.ShowPlayerGameSeq[index][soldier.showProperty.win ? 1 : 2], false);
    }

    public override void OnUpdate(MergeEntity merge, ShowMergePlayerEntity soldier)
    {
        if (!soldier.IsAnimCompleted()) return;
        bool win = soldier.showProperty.win;
        // Has to come before the report: OnMergeResult may set Idle or Win, which Waite would
        // otherwise replace. Leaving Result also keeps the winner from reporting again. The loser
        // needs no next state, since the report removes him.
        if (win) Go(soldier, EShowMergePlayerState.Waite);
        merge.OnMergeResult(win, soldier);
    }
}

/// <summary>The last one cheers to the player.</summary>
sealed class ShowPlayerWinState() : ShowPlayerState(EShowMergePlayerState.Win, DefineAnimName.ShowPlayerWin)
{
    const float Turning = 6;
    static readonly Quaternion toThePlayer = MathExtra.Euler(0, 180, 0);

    public override void OnUpdate(MergeEntity merge, ShowMergePlayerEntity soldier) => TurnTo(soldier, toThePlayer, merge.deltaTime * Turning);
}

sealed class ShowPlayerSpawnState() : ShowPlayerState(EShowMergePlayerState.Spawn, DefineAnimName.ShowPlayerSpawn)
{
    const float FallSpeed = 20;

    public override void OnUpdate(MergeEntity merge, ShowMergePlayerEntity soldier)
    {
        float ground = soldier.showProperty.bornPosition.Y, height = soldier.position.Y - FallSpeed * merge.deltaTime;
        // From 10 above at 20 a second the fall takes half a second. The height is held at the
        // ground, so a long frame doesn't sink him.
        if (height <= ground) Go(soldier, EShowMergePlayerState.Recover);
        soldier.SetPosition(soldier.position with { Y = MathF.Max(height, ground) });
    }
}

/// <summary>
/// Ends every arrival, whether by falling or by jumping back from the coin.
/// </summary>
sealed class ShowPlayerRecoverState() : ShowPlayerState(EShowMergePlayerState.Recover, DefineAnimName.ShowPlayerRecover)
{
    const float Turning = 8;

    public override void OnUpdate(MergeEntity merge, ShowMergePlayerEntity soldier)
    {
        // Whoever the coin has thrown back turns to it again.
        TurnTo(soldier, MergeEntity.FacingCentre(soldier.showProperty.bornAngle), merge.deltaTime * Turning);
        if (!soldier.IsAnimCompleted()) return;
        // The visitor is looked for only now, so whoever was in the air when it came still joins
        // the attack.
        Go(soldier, merge.Visitor == null ? EShowMergePlayerState.Idle : EShowMergePlayerState.HandUpAttack);
        merge.OnSpawnComplete();
    }
}

/// <summary>Everybody hits the bird or the tree, each in his own rhythm.</summary>
sealed class HandUpAttackState() : ShowPlayerState(EShowMergePlayerState.HandUpAttack, DefineAnimName.ShowPlayerIdle1)
{
    public override void OnEnter(MergeEntity merge, ShowMergePlayerEntity soldier)
    {
        base.OnEnter(merge, soldier);
        // A first pause of his own between 1.5 and 2.5 seconds keeps the crowd from striking
        // together.
        soldier.showProperty.Acctacktime = GameRandom.Range(1.5f, 2.5f);
        if (merge.Visitor is not { } visitor) return;
        soldier.SetAnimatorSpeed(MathF.Max(merge.animation_speed, visitor.animSpeed));
        Turn(soldier, visitor.position - soldier.position);
    }

    public override void OnUpdate(MergeEntity merge, ShowMergePlayerEntity soldier)
    {
        // Without a visitor he just stands until StopAttack or another order moves him on.
        if (merge.Visitor is not { } visitor) return;
        var show = soldier.showProperty;
        // Runs on during the blow: with a pause of 1 second and a blow of 0.6 he rests for 0.4. If
        // the pause is shorter than the blow, the next begins right after it.
        show.Acctacktime -= merge.deltaTime;
        if (soldier.anim.stateName == DefineAnimName.Attack)
        {
            if (soldier.IsAnimCompleted()) Play(soldier, DefineAnimName.ShowPlayerIdle1);
        }
        else if (show.Acctacktime < 0)
        {
            show.Acctacktime = GameRandom.Range(visitor.AttackPause[0], visitor.AttackPause[1]);
            // Near the end they hurry.
            if (visitor.GetBloodPre() < 0.5f) soldier.SetAnimatorSpeed(2 * MathF.Max(merge.animation_speed, visitor.animSpeed));
            Play(soldier, DefineAnimName.Attack, false);
            // Called as the blow starts, once per blow.
            visitor.StartAttack();
        }
    }
}

/// <summary>Runs to the coin, climbs up and jumps on it: that pays.</summary>
sealed class ShowPlayerJumpState() : ShowPlayerState(EShowMergePlayerState.HandUpJump, DefineAnimName.ShowPlayerRun)
{
    static readonly Vector3 onTheCoin = new(0, 1.96f, 0), coin = new(0, 0.96f, 0);

    public override void OnEnter(MergeEntity merge, ShowMergePlayerEntity soldier)
    {
        // The crowd may have filled since he was chosen; he then neither runs nor pays.
        if (merge.IsFull)
        {
            Go(soldier, EShowMergePlayerState.Waite);
            return;
        }
        var show = soldier.showProperty;
        (show.runOver, show.StartJump, show.indexjump) = (false, false, 0);
        // Set first, because the way below is measured from his position.
        soldier.SetPosition(show.bornPosition);
        base.OnEnter(merge, soldier);
        // The run ends at a fixed share of the way from his place to the coin; the curve covers
        // the rest.
        show.jumpendpos = Vector3.Lerp(show.bornPosition, coin, DefineConstant.Jump_Pos_Lenth);
        show.posDelta = show.jumpendpos - soldier.position;
        Turn(soldier, show.posDelta);
    }

    public override void OnUpdate(MergeEntity merge, ShowMergePlayerEntity soldier)
    {
        var show = soldier.showProperty;
        // First the run, then the curve: runOver is set only once, so the curve is made once, from
        // the point where the run stopped.
        if (!show.runOver)
        {
            if (!Walk(soldier, show.jumpendpos, merge.deltaTime * merge.goldSpeed)) return;
            show.runOver = true;
            Play(soldier, DefineAnimName.People_Climbup);
            var row = soldier.config!;
            // A quicker coin gives fewer points: with showSpeed 30, a goldSpeed of 0.7 gives 30
            // steps and one of 2.7 about 10. A result of 0 is raised to 1 in MakeJump.
            merge.MakeJump(soldier, onTheCoin, row.showHeight, (int)(row.showSpeed / (merge.goldSpeed + 0.3f)));
            return;
        }
        if (soldier.anim.stateName == DefineAnimName.People_Climbup && soldier.IsAnimCompleted())
            soldier.ForcePlayAnim(DefineAnimName.People_Climbhovering, true);
        if (show.indexjump < soldier.parabola.points.Count)
        {
            soldier.SetPosition(soldier.parabola.points[show.indexjump++]);
            return;
        }
        // Sets the exact place before the report, as a new soldier may be born at this position.
        soldier.SetPosition(onTheCoin);
        Go(soldier, EShowMergePlayerState.HandUpJumpRturn);
        merge.OnCoinHit(soldier.position);
    }
}

/// <summary>From the coin back to the crowd.</summary>
sealed class ShowPlayerJumpReturnState() : ShowPlayerState(EShowMergePlayerState.HandUpJumpRturn, DefineAnimName.People_Down)
{
    const float Height = 2;
    const int Steps = 30;

    /// <summary>
    /// Also entered by a newborn and by jumpers whom AttackBird calls back, so the curve starts
    /// wherever he is now, not always on the coin.
    /// </summary>
    public override void OnEnter(MergeEntity merge, ShowMergePlayerEntity soldier)
    {
        base.OnEnter(merge, soldier);
        // The curve is made anew, so its counter has to start over; indexjump belongs to the way
        // up.
        soldier.showProperty.index = 0;
        Turn(soldier, soldier.showProperty.bornPosition - soldier.position);
        if (merge.goldEntity is { } coin) Turn(coin, soldier.showProperty.bornPosition - coin.position); // it throws him back
        merge.MakeJump(soldier, soldier.showProperty.bornPosition, Height, Steps);
    }

    public override void OnUpdate(MergeEntity merge, ShowMergePlayerEntity soldier)
    {
        var show = soldier.showProperty;
        if (show.index < soldier.parabola.points.Count)
        {
            soldier.SetPosition(soldier.parabola.points[show.index++]);
            return;
        }
        // Ends exactly on his own place, which stayed reserved for him during the jump.
        soldier.SetPosition(show.bornPosition);
        Go(soldier, EShowMergePlayerState.Recover);
        // Makes him available for the coin again, after a delay that MergeEntity keeps.
        merge.OnJumpedBack(soldier);
    }
}
