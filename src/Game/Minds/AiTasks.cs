/*
 * Provides the base classes on which the tasks of a car's mind are built. Each task owns an
 * AiContext, which gets its mind in OnAwake and is refreshed in OnStart, so a task that overrides
 * either must call the base method. Conditions set a behaviour through Decide, and actions work
 * while the car's current behaviour is their own. What is remembered between tasks lies in the
 * mind's BehaviorParams: conditions write it, and BaseAiAction compares it with the car's present
 * state to notice losses. RunLogic on the mind is the common switch: conditions fail and actions
 * end at once while it is off.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>What every task of a car's mind works with; refreshed at each start of the task.</summary>
public sealed class AiContext
{
    /// <summary>
    /// Set once when the task wakes; the three fields below are derived from it by Refresh.
    /// </summary>
    public AIBaseBehavior AiBaseBehavior = null!;
    public CarEntity OwnerCar = null!;
    public AiConfigItem AiConfig = null!;
    public BattleEntity BattleEntity = null!;

    public void Refresh()
    {
        // Without an owner the old values stay as they are. Once there is an owner, the mind must
        // have its AiConfig and BattleEntity too.
        if (AiBaseBehavior is not { Owner: { } owner } mind) return;
        (OwnerCar, AiConfig, BattleEntity) = (owner, mind.AiConfig!, mind.BattleEntity!);
    }

    public void OutputDebugInfo(string format, params object[] args)
    {
        if (Setting.config.debugAIInfo) CLogger.Log(ELoggerLevel.Error, "{0} {1}", AiBaseBehavior.DebugName, StringHelper.Format(format, args));
    }

    /// <summary>Presses the stick towards a horizontal direction.</summary>
    public void Steer(Vector3 way)
    {
        // BT_DoKeepMoveAction and its like set this flag themselves, which is why a condition may
        // use TurnStick alone.
        OwnerCar.input.touched = true;
        TurnStick(way);
    }

    /// <summary>The same without pressing it: the action that follows does so.</summary>
    public void TurnStick(Vector3 way) => OwnerCar.input.moveDir = new Vector2(way.X, way.Z).Normalized();

    /// <summary>
    /// Squared to spare the root, so callers must compare it with a squared radius.
    /// </summary>
    public float SquareDistance(BaseEntity other) => (other.position - OwnerCar.position).Flat().LengthSquared();
    public Vector3 Towards(BaseEntity other) => (other.position - OwnerCar.position).Flat();
    public Vector3 Forward => OwnerCar.forward.Flat().Normalized();

    /// <summary>So near the edge a driver turns back; of narrow ground at least the middle half is left to him.</summary>
    public float EdgeMargin
    {
        get
        {
            var ground = BattleEntity.map.mapRect;
            // The four sides are distances from the middle, so left + right is the width. On
            // ground 20 by 12 with a borderCheckDis of 5 the margin is 12 / 4 = 3, which leaves 6
            // of the 12.
            return MathF.Min(AiConfig.borderCheckDis, MathF.Min(ground.left + ground.right, ground.top + ground.bottom) / 4);
        }
    }

    /// <summary>
    /// False within the margin, and also in the area that is about to be cut off, however far that
    /// is from the edge.
    /// </summary>
    public bool IsClearOfEdge => BattleEntity.IsInSide(OwnerCar.position, EdgeMargin) && !BattleEntity.IsInSlicingArea(OwnerCar.position);

    /// <summary>A living car other than the own one that is nearer than the radius.</summary>
    public bool HasRivalWithin(float radius)
    {
        foreach (var car in BattleEntity.totalCarLst)
            if (!car.IsDead && car != OwnerCar && SquareDistance(car) < radius * radius) return true;
        return false;
    }
}

public abstract class BaseAiCondition : ConditionTask
{
    protected readonly AiContext context = new();
    protected AIBaseBehavior AiBaseBehavior => context.AiBaseBehavior;
    protected CarEntity OwnerCar => context.OwnerCar;
    protected AiConfigItem AiConfig => context.AiConfig;
    protected BattleEntity BattleEntity => context.BattleEntity;
    /// <summary>
    /// One object for the whole mind, not a copy: what one condition writes here the next one
    /// reads, and the bonuses last from one decision to the next.
    /// </summary>
    protected BehaviorParams Params => AiBaseBehavior.BehaviorParams;
    /// <summary>
    /// Common to all drivers, so a change to AttackCount by one of them limits the others.
    /// </summary>
    protected static BattleAIManager Shared => Global.BattleAIManager;

    protected override void OnAwake() => context.AiBaseBehavior = GetComponent<AIBaseBehavior>()!;
    protected override void OnStart() => context.Refresh();
    protected virtual TaskStatus CheckCondition() => TaskStatus.Success;

    protected TaskStatus Decide(EAIBehavior behaviour)
    {
        AiBaseBehavior.SetNextBehavior(behaviour);
        return TaskStatus.Success;
    }

    protected TaskStatus Decide(EAIBehavior behaviour, ulong target)
    {
        // The target is set first, so that it is already in place when the behaviour changes.
        OwnerCar.SetTarget(target);
        return Decide(behaviour);
    }

    protected static TaskStatus Answer(bool yes) => yes ? TaskStatus.Success : TaskStatus.Failure;

    /// <summary>At levels where drivers kill without weighing it: a healthy car with a much larger crew than its rival's, and some luck.</summary>
    protected bool WantsToKill(int crew, int rivalCrew) =>
        AiBaseBehavior.IsOpenKill && crew - rivalCrew > AiConfig.killCount && Params.selfHpPercent > AiConfig.killHpPercent
            && GameRandom.Value < AiBaseBehavior.KillPercent;

    /// <summary>A roll against a chance that grows by a step with each loss and starts over with a win.</summary>
    protected static bool Roll(float chance, ref float bonus, float step)
    {
        // The chance is compared as it is given, so a bonus counts only if the caller's chance
        // already contains it. With a step of 0.05, two losses from 0 leave a bonus of 0.1, and a
        // win sets it back to 0.
        bool won = GameRandom.Value < chance;
        bonus = won ? 0 : bonus + step;
        return won;
    }
}

/// <summary>Checks in every behaviour.</summary>
public abstract class SwitchCondition : BaseAiCondition
{
    protected override TaskStatus OnUpdate() => AiBaseBehavior.RunLogic ? CheckCondition() : TaskStatus.Failure;
}

/// <summary>Checks only while the car is in one behaviour.</summary>
public abstract class BranchCondition(EAIBehavior behaviour) : BaseAiCondition
{
    protected EAIBehavior ConditionBehavior { get; } = behaviour;
    /// <summary>
    /// The behaviour is read at each update, so the condition fails as soon as the car is in
    /// another one.
    /// </summary>
    protected override TaskStatus OnUpdate() =>
        AiBaseBehavior.RunLogic && OwnerCar.ai.curAiBehavior == ConditionBehavior ? CheckCondition() : TaskStatus.Failure;
}

public abstract class BaseAiDecorator : DecoratorTask
{
    protected readonly AiContext context = new();
    /// <summary>
    /// The child's last result; Inactive means that it has not run since the decorator started.
    /// </summary>
    TaskStatus executionStatus;

    protected override void OnAwake() => context.AiBaseBehavior = GetComponent<AIBaseBehavior>()!;
    protected override void OnStart() => context.Refresh();
    /// <summary>
    /// Without this reset an old success would keep CanExecute false at the next start.
    /// </summary>
    protected override void OnEnd() => executionStatus = TaskStatus.Inactive;
    protected virtual bool CheckExcute() => true;
    protected virtual void OnChildExecuted() { }
    /// <summary>
    /// Repeats the child as long as it fails and CheckExcute allows it; any other result ends the
    /// repetition.
    /// </summary>
    protected sealed override bool CanExecute() => executionStatus is (TaskStatus.Inactive or TaskStatus.Failure) && CheckExcute();

    protected sealed override void OnChildExecuted(TaskStatus status)
    {
        // Stored before the hook is called, so that a subclass prepares the next run with the
        // result already in place.
        executionStatus = status;
        OnChildExecuted();
    }
}

/// <summary>
/// Drives the car for a while in one behaviour. Whatever it does, it first minds the edge of the map and lets the car
/// decide anew when its health or crew has changed much.
/// </summary>
public abstract class BaseAiAction(EAIBehavior behaviour) : ActionTask
{
    protected readonly AiContext context = new();
    protected readonly SharedFloat ActionDelay = 2, HpCheckChangePercet = 0.2f;
    float runingDelay;
    bool beginRuning;

    protected EAIBehavior ActionBehavior { get; } = behaviour;
    protected AIBaseBehavior AiBaseBehavior => context.AiBaseBehavior;
    protected CarEntity OwnerCar => context.OwnerCar;
    protected AiConfigItem AiConfig => context.AiConfig;
    protected BattleEntity BattleEntity => context.BattleEntity;

    protected override void OnAwake() => context.AiBaseBehavior = GetComponent<AIBaseBehavior>()!;
    protected override void OnStart() => context.Refresh();
    protected virtual void DoBeginAction() { }
    protected virtual void DoRuningAction() { }
    protected virtual void DoEndAction() { }

    protected override TaskStatus OnUpdate()
    {
        if (!AiBaseBehavior.RunLogic) return TaskStatus.Success;
        var now = OwnerCar.ai.curAiBehavior;
        // These behaviours are themselves the answer to an edge or an obstacle. Without the
        // exception a car near the edge would be sent back to ReachBorder at each update and never
        // finish turning away.
        if (now is not (EAIBehavior.ReachBorder or EAIBehavior.ReachBarrier or EAIBehavior.HideBarrier or EAIBehavior.HideBorder
            or EAIBehavior.FollowGuidePoint))
        {
            if (!context.IsClearOfEdge)
            {
                AiBaseBehavior.SetNextBehavior(EAIBehavior.ReachBorder);
                return TaskStatus.Success;
            }
            if (MustDecideAnew())
            {
                AiBaseBehavior.SetNextBehavior(EAIBehavior.Recheck);
                return TaskStatus.Success;
            }
        }
        // Failure, not Success, tells the tree that this action was not the one wanted. It comes
        // after the edge and loss checks, which therefore also run in actions whose turn it is
        // not.
        if (now != ActionBehavior) return TaskStatus.Failure;
        // True only at the first update of a run, so the time is set and DoBeginAction called
        // once.
        if (!beginRuning)
        {
            (beginRuning, runingDelay) = (true, ActionDelay);
            DoBeginAction();
        }
        DoRuningAction();
        // The time is taken off after the work, so even a very short delay gives one full update.
        // With a delay of 2 and ticks of 0.5 the fourth update ends the run.
        if ((runingDelay -= BattleEntity.runtime.deltaTime) > 0) return TaskStatus.Running;
        AiBaseBehavior.SetNextBehavior(EAIBehavior.None);
        return TaskStatus.Success;
    }

    bool MustDecideAnew()
    {
        var known = AiBaseBehavior.BehaviorParams;
        // Present health is divided by the maximum noted at the decision, so both sides of each
        // comparison use the same scale.
        float health = OwnerCar.GetAttribute(ECarAttribute.Hp), share = health / known.selfHpMax;
        // A smaller crew counts, a larger one does not.
        if (Crossed(AiConfig.attackHpPercent) || Crossed(AiConfig.escapeHpPercent) || Crossed(AiConfig.perishTogetherLine)
            || OwnerCar.GetPeopleNum < known.selfPeopleCount)
        {
            if (Setting.config.debugAIInfo) context.OutputDebugInfo("Hp Line Change {0}", known.selfHpPercent);
            return true;
        }
        // Catches heavy loss that crosses no line. With a maximum of 100, a noted health of 90 and
        // the default of 0.2, the car decides anew at 69 but not yet at 70.
        if (known.selfHp - health <= known.selfHpMax * HpCheckChangePercet) return false;
        if (Setting.config.debugAIInfo) context.OutputDebugInfo("Hp Warning {0}", known.selfHp - health);
        return true;

        // Counts only on the way down. With a line of 0.5, falling from 0.6 to 0.45 crosses it; a
        // car noted at 0.5 or less cannot cross it again, and healing never does.
        bool Crossed(float line) => known.selfHpPercent > line && share < line;
    }

    protected override void OnEnd()
    {
        (beginRuning, runingDelay) = (false, 0);
        // Called after the reset and without word of how the run ended, so an override has to
        // check the state for itself, as BT_DoHideBarrierAction does with RunLogic.
        DoEndAction();
    }

    protected void Recheck() => AiBaseBehavior.SetNextBehavior(EAIBehavior.Recheck);

    /// <summary>A rival too close ends repairs, rests and pick-ups.</summary>
    protected void CheckBreakFixAction()
    {
        // A healthy car minds flxBreakRadius alone. Below flxWarningHpPercent a rival within
        // fixWarningRadius is enough as well, the same radius that keeps BT_CheckFixCondition from
        // starting a repair. OnUpdate does not call this, so an action that wants it must do so
        // itself.
        bool isInDanger = context.HasRivalWithin(AiConfig.flxBreakRadius)
            || (OwnerCar.HpPercent < AiConfig.flxWarningHpPercent && context.HasRivalWithin(AiConfig.fixWarningRadius));
        if (!isInDanger) return;
        if (Setting.config.debugAIInfo) context.OutputDebugInfo("CheckBreakFixAction");
        Recheck();
    }
}

public sealed class BT_OnDefaultCondition : ConditionTask;
public sealed class BT_DoDefaultAction : ActionTask;
