/*
 * Drives a computer-controlled car through one concrete behaviour at a time; each class hands its
 * behaviour to the base constructor and overrides only the hooks it needs. The running steps read
 * `ai.target` afresh, so a target that dies or vanishes is noticed there. They act by writing the
 * car's input or by steering through the context, and call Recheck once their goal or condition is
 * gone. Distances are squared, so limits are squared before comparing.
 */
using System.Numerics;
using Engine;

namespace Game;

/// <summary>Chases the target; beside it, swerves off its course so that the two do not drive in parallel for ever.</summary>
public sealed class BT_DoAttackAction() : BaseAiAction(EAIBehavior.Attack)
{
    const float ParallelAngle = 20, Swerve = 45;

    protected override void DoRuningAction()
    {
        if (BattleEntity.GetCarEntity(OwnerCar.ai.target) is not { IsDead: false } target)
        {
            Recheck();
            return;
        }
        OwnerCar.input.touched = true;
        float distance = context.SquareDistance(target), reach = OwnerCar.GetMaxAttackDistance(BattleEntity);
        // Between the two ranges, with headings well apart, neither branch runs and the car keeps
        // its last direction.
        if (distance < AiConfig.traceDis * AiConfig.traceDis) context.Steer(context.Towards(target));
        else if (distance < reach * reach / 2 && MathExtra.Angle(target.forward, OwnerCar.forward) is > 0 and < ParallelAngle)
        {
            var way = Vector3.Transform(target.forward, MathExtra.AngleAxis(Swerve, Vector3.UnitY));
            OwnerCar.input.moveDir = new(way.X, way.Z);
        }
    }
}

public sealed class BT_DoEscapeAction() : BaseAiAction(EAIBehavior.Escape)
{
    protected override void DoRuningAction()
    {
        var pursuer = BattleEntity.GetCarEntity(OwnerCar.ai.target);
        if (pursuer is { IsDead: false } && context.SquareDistance(pursuer) < AiConfig.escapeDis * AiConfig.escapeDis)
            context.Steer(-context.Towards(pursuer));
        else Recheck();
    }
}

public sealed class BT_DoPickPeopleAction() : BaseAiAction(EAIBehavior.PickPeople)
{
    protected override void DoRuningAction()
    {
        // Here the target id names a soldier, not a car as in the chase; a seat filled meanwhile
        // also ends the errand.
        if (BattleEntity.GetPlayerEntity(OwnerCar.ai.target) is not { CanPickUp: true } soldier || !OwnerCar.HaveEmptySeat)
        {
            Recheck();
            return;
        }
        context.Steer(context.Towards(soldier));
        CheckBreakFixAction();
    }
}

/// <summary>Lets the car roll out: its crew repairs a standing car.</summary>
public sealed class BT_DoFixAction() : BaseAiAction(EAIBehavior.Fix)
{
    protected override void DoBeginAction() => OwnerCar.input.touched = false;

    protected override void DoRuningAction()
    {
        // Health exactly at the limit still counts as unrepaired.
        if (OwnerCar.HpPercent <= AiConfig.fixEndHpPercent)
        {
            CheckBreakFixAction();
            return;
        }
        Recheck();
        context.OutputDebugInfo("Fix End");
    }
}

public sealed class BT_DoStayAction() : BaseAiAction(EAIBehavior.Stay)
{
    protected override void DoBeginAction() => OwnerCar.input.touched = false;
    protected override void DoRuningAction() => CheckBreakFixAction();
}

/// <summary>
/// Sets no direction: the car drives on with the one already in its input.
/// </summary>
public sealed class BT_DoMoveRandomAction() : BaseAiAction(EAIBehavior.MoveRandom) { protected override void DoBeginAction() => OwnerCar.input.touched = true; }

public sealed class BT_DoMoveToTargetAction() : BaseAiAction(EAIBehavior.MoveToTarget)
{
    protected override void DoRuningAction()
    {
        if (BattleEntity.GetCarEntity(OwnerCar.ai.target) is not { IsDead: false } target) return;
        OwnerCar.input.touched = true;
        // Near enough to detect the target, the approach is over and another behaviour may take
        // its place.
        if (context.SquareDistance(target) <= AiConfig.detectRadius * AiConfig.detectRadius) Recheck();
        else context.Steer(context.Towards(target));
    }
}

/// <summary>Keeps the heading that the decision set.</summary>
public sealed class BT_DoFloatAwayAction() : BaseAiAction(EAIBehavior.FloatAway);
