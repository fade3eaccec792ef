using System.Numerics;
using Engine;

namespace Game;

/// <summary>Is there a hazard? The edge of the map is noticed here, obstacles by the rim ahead of the car.</summary>
public sealed class BT_CheckHideBehaviorCondition : SwitchCondition
{
    protected override TaskStatus CheckCondition()
    {
        if (OwnerCar.ai.curAiBehavior is EAIBehavior.ReachBarrier or EAIBehavior.ReachRoadBarrier or EAIBehavior.HideBarrier or EAIBehavior.HideBorder
            or EAIBehavior.FollowGuidePoint)
            return TaskStatus.Success;
        return context.IsClearOfEdge ? TaskStatus.Failure : Decide(EAIBehavior.ReachBorder);
    }
}

/// <summary>Turns roughly towards the middle. In the end that may lie at the edge itself: then towards the nearest place that does not.</summary>
public sealed class BT_OnReachBorderCondition() : BranchCondition(EAIBehavior.ReachBorder)
{
    protected override TaskStatus CheckCondition()
    {
        var to = Vector3.Zero;
        BattleEntity.map.mapSlicingRect.ClampDistance(ref to, context.EdgeMargin);
        var way = to - OwnerCar.position;
        context.Steer(new(way.X * GameRandom.Range(0.5f, 1.5f), 0, way.Z * GameRandom.Range(0.5f, 1.5f)));
        return Decide(EAIBehavior.HideBorder);
    }
}

/// <summary>Finds a way past a heavy obstacle: along the map's guide points, else by bouncing off it.</summary>
public sealed class BT_OnReachBarrierCondition() : BranchCondition(EAIBehavior.ReachBarrier)
{
    const float ProbeRadius = 1.5f, ProbeShare = 1.05f;
    readonly SharedFloat HideAngle = 60;
    readonly SharedFloat GuidePointRadius = 4; // kept for trees that set it

    protected override TaskStatus CheckCondition()
    {
        Vector3 ahead = AiBaseBehavior.DetectCenter.Flat(), forward = context.Forward, centre = OwnerCar.GetCenterPos().Flat();
        var guide = BattleEntity.GetGuidePoint(ahead, forward, AiBaseBehavior.DetectRadius / 2);
        if (guide.IsValidPoint)
        {
            OwnerCar.ai.guidePoint = guide;
            if (guide.IsContinuePath) return Go(AiMath.Along(guide.NavDir, forward), EAIBehavior.FollowGuidePoint);
            var toPoint = (guide.Pos - ahead).Flat().Normalized();
            return HideAngle > MathExtra.Angle(forward, toPoint) ? Go(forward - toPoint, EAIBehavior.HideBarrier) : Go(forward, EAIBehavior.KeepMove);
        }
        if (Physics.SphereCast(centre, ProbeRadius, forward, (ahead - centre).Length() + AiBaseBehavior.DetectRadius * ProbeShare,
            1u << DefineLayer.Item, out var hit))
            return Go(Vector3.Reflect(forward, hit.Normal), EAIBehavior.HideBarrier);
        if (!OwnerCar.ai.hideTarget.Exists()) return Decide(EAIBehavior.Recheck);
        var toTarget = (OwnerCar.ai.hideTarget!.Position - ahead).Flat().Normalized();
        if (HideAngle > MathExtra.Angle(forward, toTarget)) return Go(forward - toTarget, EAIBehavior.HideBarrier);
        OwnerCar.ai.hideTarget = null;
        return Decide(EAIBehavior.KeepMove);
    }

    TaskStatus Go(Vector3 way, EAIBehavior next)
    {
        context.Steer(next == EAIBehavior.HideBarrier ? AiBaseBehavior.PassOn(way) : way);
        return Decide(next);
    }
}

/// <summary>Passes a road barrier at an angle, if the car notices it in time.</summary>
public sealed class BT_OnReachRoadBarrierCondition() : BranchCondition(EAIBehavior.ReachRoadBarrier)
{
    protected override TaskStatus CheckCondition()
    {
        // The barrier may have gone off since the rim touched it.
        if (!OwnerCar.ai.hideTarget.Exists()) return Decide(EAIBehavior.Recheck);
        var forward = context.Forward;
        float side = MathExtra.SignedAngle(forward, (OwnerCar.ai.hideTarget!.Position - AiBaseBehavior.DetectCenter).Flat(), Vector3.UnitY);
        float most = AiConfig.hideRoadBarrierAngle;
        if (most <= MathF.Abs(side) || AiConfig.hideRoadBarrierPercent <= GameRandom.Value) return Decide(EAIBehavior.Recheck);
        context.Steer(Vector3.Transform(forward, MathExtra.AngleAxis(side < 0 ? side + most : side - most, Vector3.UnitY)));
        return Decide(EAIBehavior.HideRoadBarrier);
    }
}

public sealed class BT_DoKeepMoveAction() : BaseAiAction(EAIBehavior.KeepMove)
{
    protected override void DoRuningAction()
    {
        if (OwnerCar.input.moveDir != Vector2.Zero) OwnerCar.input.touched = true;
        else Recheck();
    }
}

public sealed class BT_DoHideBorderAction() : BaseAiAction(EAIBehavior.HideBorder);
public sealed class BT_DoHideRoadBarrierAction() : BaseAiAction(EAIBehavior.HideRoadBarrier);

/// <summary>Looks ahead whenever it ends, and goes on hiding while something heavy is in the way.</summary>
public sealed class BT_DoHideBarrierAction() : BaseAiAction(EAIBehavior.HideBarrier)
{
    const float ProbeRadius = 2;
    readonly SharedFloat RecheckAngle = 60; // kept for trees that set it

    protected override void DoEndAction()
    {
        if (!AiBaseBehavior.RunLogic) return;
        var forward = context.Forward;
        if (!Physics.SphereCast(OwnerCar.GetCenterPos().Flat(), ProbeRadius, forward, AiBaseBehavior.DetectRadius, 1u << DefineLayer.Item, out var hit)
            || AIBaseBehavior.MassOf(hit.Collider) <= AIBaseBehavior.HeavyMass) return;
        context.Steer(AiBaseBehavior.PassOn(Vector3.Reflect(forward, hit.Normal)));
        AiBaseBehavior.SetNextBehavior(EAIBehavior.HideBarrier);
    }
}

public sealed class BT_DoFollowGuidePointAction() : BaseAiAction(EAIBehavior.FollowGuidePoint)
{
    const float Reached = 0.1f; // squared
    readonly SharedFloat MinAngle = 5;

    protected override void DoRuningAction()
    {
        if (OwnerCar.ai.guidePoint is not { } guide) return;
        var toPoint = (guide.Pos - Object.Position).Flat();
        var forward = context.Forward;
        if (toPoint.LengthSquared() >= Reached && MathExtra.Angle(forward, toPoint) >= MinAngle) return;
        OwnerCar.ai.guidePoint = null;
        context.Steer(AiMath.Along(guide.NavDir, forward));
    }
}

static class AiMath
{
    /// <summary>A path can be driven both ways: the one that needs the smaller turn.</summary>
    public static Vector3 Along(Vector3 path, Vector3 forward) => MathExtra.Angle(path, forward) > 90 ? -path : path;
}
