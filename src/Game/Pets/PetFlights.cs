/*
 * Moves pets along curves, one state for each manner of flight. OnEnter plans a path and OnUpdate
 * lets Follow advance along it; once Follow returns false the leg is over, and the state plans
 * another, ends the attack or requests a closing state. Trace and circle flights keep their path
 * in flyTrace, where hitTarget turns the way out into the way back; the others use parabola. Each
 * OnEnter clears its component before planning, so nothing of an earlier flight remains.
 */
using System.Numerics;
using Engine;

namespace Game;

/// <summary>The flying sword: zig-zag to the target, straight back.</summary>
public sealed class PetFlyTraceState() : PetBaseState(EPetState.FlyTrace)
{
    /// <summary>
    /// Within AttackDis the leg runs right to the goal; farther off it gets a random length between
    /// AttackDis and CheckRadius and swings out to alternating sides. The way back is planned here
    /// too, so a distant hand is approached in the same swings.
    /// </summary>
    static void MakePath(PetEntity pet, Vector3 to, float hump)
    {
        var path = pet.flyTrace;
        var from = path.startPos = pet.position;
        var way = (to - from).Normalized();
        float reach = Safe(pet.GetAttribute(EPetAttribute.AttackDis)), speed = pet.GetAttribute(EPetAttribute.MoveSpeed), flat = (to - from).Flat().Length();
        var side = Vector3.UnitX;
        float bulge = 0;
        // Speed scales with the leg: 2 away, with a reach of 4 and a MoveSpeed of 20, hands 10 to
        // Points.
        if (flat < reach) (path.endPos, path.hight, path.speed) = (to, hump, Points(flat / reach * speed));
        else
        {
            float angle = MathExtra.SignedAngle(-Vector3.UnitX, way, Vector3.UnitY);
            if (angle < 0) angle += 360;
            // The bulge follows the world axis that lies more across the flight: Z when the way is
            // within 45 degrees of the X axis in either direction, otherwise X.
            bool fliesAlongX = angle is > 315 or < 45 or (> 135 and < 225);
            if (fliesAlongX) side = Vector3.UnitZ;
            float radius = pet.GetAttribute(EPetAttribute.CheckRadius), length = GameRandom.Range(reach, MathF.Max(radius, reach));
            // With radius 6, reach 4, length 6 and side -1 this gives -9.
            bulge = radius * (length / reach) * path.lastDir;
            path.lastDir = -path.lastDir;
            (path.endPos, path.hight, path.speed) = (from + way * length, 0, Points(length / reach * speed));
        }
        // The random divisor puts the bend between one and two thirds of the way, so the legs
        // differ in shape.
        var control = from + (path.endPos - from) / GameRandom.Range(1.5f, 3f) + new Vector3(0, path.hight, 0) + side * bulge;
        MoveSystem.CmakeCurve(from, control, path.endPos, control, path.speed, ref path.points);
        path.index = 0;
    }

    public override void OnEnter(BattleEntity world, PetEntity pet)
    {
        pet.flyTrace.Reset();
        // Without a target the attack ends at once, and OnAttackBegin is not called.
        if (world.GetTargetEntity(pet.ai.target) is not { } target)
        {
            pet.OnAttackEnd(world);
            return;
        }
        MakePath(pet, target.GetCenterPos(), target.GetHeight() + GameRandom.Range(-1f, 1f));
        pet.OnAttackBegin(world);
    }

    public override void OnUpdate(BattleEntity world, PetEntity pet)
    {
        base.OnUpdate(world, pet);
        AddTick(world, pet);
        var path = pet.flyTrace;
        if (Follow(pet, path)) return;
        if (!path.hitTarget)
        {
            // Turns back when the target is gone, dead or at most 1 away on the ground plane. The
            // return leg is planned on a later tick, as this one ends here.
            if (world.GetTargetEntity(pet.ai.target) is not { IsDead: false } target || (target.GetCenterPos() - pet.position).Flat().LengthSquared() <= 1)
                path.hitTarget = true;
            else MakePath(pet, target.GetCenterPos(), GameRandom.Range(-1f, 1f));
            return;
        }
        if (Owner(world, pet) is not { } owner)
        {
            Request(pet, EPetState.Disappear);
            return;
        }
        var hand = owner.HandPosition;
        if (!IsAtHand(world, pet, owner, EPetAttribute.AttackDis))
        {
            MakePath(pet, hand, 0);
            return;
        }
        pet.SetPosition(hand);
        pet.SetLocalRotation(owner.GetAttackPoint()?.Rotation ?? Quaternion.Identity);
        pet.OnAttackEnd(world);
    }
}

/// <summary>The pigeon dives; the path bends with its target.</summary>
public sealed class PetFlyingState() : PetBaseState(EPetState.Flying)
{
    /// <summary>
    /// Repeated during the dive while start and speed stay as OnEnter set them, so only the end and
    /// the bend follow the target.
    /// </summary>
    static void UpdatePath(PetEntity pet, IBattleUnit target)
    {
        pet.parabola.endPos = target.GetCenterPos() + new Vector3(0, target.GetHeight() * 1.5f, 0);
        pet.parabola.Bend(0.5f, 2);
    }

    public override void OnEnter(BattleEntity world, PetEntity pet)
    {
        Play(pet, DefineAnimName.Pet_Flying, true);
        pet.OnAttackBegin(world);
        pet.parabola.Reset();
        if (world.GetTargetEntity(pet.ai.target) is not { } target)
        {
            pet.OnAttackEnd(world);
            return;
        }
        pet.parabola.startPos = pet.position;
        float distance = (target.GetCenterPos() - pet.position).Flat().Length();
        pet.parabola.speed = Points(distance / Safe(pet.GetAttribute(EPetAttribute.CheckRadius)) * pet.GetAttribute(EPetAttribute.MoveSpeed));
        UpdatePath(pet, target);
    }

    public override void OnUpdate(BattleEntity world, PetEntity pet)
    {
        base.OnUpdate(world, pet);
        var target = world.GetTargetEntity(pet.ai.target);
        // A vanished target skips Follow, and the attack ends where the pet is, without the jump
        // to endPos below.
        if (target != null && Follow(pet, pet.parabola))
        {
            if (!target.IsDead) UpdatePath(pet, target); // a wreck has no place any more
            return;
        }
        if (target != null) pet.SetPosition(pet.parabola.endPos);
        pet.OnAttackEnd(world);
    }
}

/// <summary>Away into the sky, or down to the ground.</summary>
public sealed class PetLeaveState(EPetState number, string animation, float length, int ticks, float highPoint) : PetBaseState(number)
{
    const float Rise = 5, Dip = 2;

    public override void OnEnter(BattleEntity world, PetEntity pet)
    {
        Play(pet, animation, true);
        var path = pet.parabola;
        path.Reset();
        path.startPos = pet.position;
        path.endPos = path.startPos + pet.forward.Flat() * length;
        // One class serves both endings, told apart by the state number. From height 3 a fallen
        // pet ends at 0, a leaving one at 8.
        bool falls = actionType == (int)EPetState.Fallen;
        path.endPos.Y = falls ? 0 : path.endPos.Y + Rise;
        // A fixed number, so unlike in the other flights the distance has no influence.
        path.speed = ticks;
        path.Bend(highPoint, falls ? 0 : -Dip);
    }

    public override void OnUpdate(BattleEntity world, PetEntity pet)
    {
        base.OnUpdate(world, pet);
        if (Follow(pet, pet.parabola)) return;
        pet.SetPosition(pet.parabola.endPos);
        Request(pet, EPetState.Disappear);
    }
}

/// <summary>The flying dish: an arc out, another back to the hand.</summary>
public sealed class PetFlyCircleState() : PetBaseState(EPetState.FlyCircle)
{
    static void MakePath(PetEntity pet, Vector3 to, bool isBack)
    {
        var path = pet.flyTrace;
        path.startPos = pet.position;
        // The way out is AttackDis long wherever the target stands: at 8, a target 5 away is
        // overflown by 3.
        if (!isBack) to = path.startPos + (to - path.startPos).Normalized() * pet.GetAttribute(EPetAttribute.AttackDis);
        path.endPos = to;
        path.index = 0;
        float distance = (to - path.startPos).Flat().Length();
        path.speed = Points(distance / Safe(pet.GetAttribute(EPetAttribute.CheckRadius)) * pet.GetAttribute(EPetAttribute.MoveSpeed));
        if (isBack) BendBack(path);
        else MoveSystem.CmakeSphereCurve(path.startPos, to, 0.1f, path.speed, ref path.points);
    }

    /// <summary>
    /// Sets the control point beside the middle of the way, off by half its flat length: for 6
    /// level units, 3 along and 3 aside. Index and speed are left alone, so the dish keeps its
    /// place when the curve is redrawn in flight.
    /// </summary>
    static void BendBack(PetFlyTraceComponent path)
    {
        var way = path.endPos - path.startPos;
        var side = Vector3.Transform(way.Normalized(), MathExtra.AngleAxis(90, Vector3.UnitY));
        var control = path.startPos + way / 2 + side * way.Flat().Length() / 2;
        MoveSystem.CmakeCurve(path.startPos, control, path.endPos, control, path.speed, ref path.points);
    }

    public override void OnEnter(BattleEntity world, PetEntity pet)
    {
        Play(pet, DefineAnimName.Pet_Fly, true);
        pet.flyTrace.Reset();
        if (world.GetTargetEntity(pet.ai.target) is not { } target)
        {
            pet.OnAttackEnd(world);
            return;
        }
        MakePath(pet, target.GetCenterPos() + new Vector3(0, target.GetHeight(), 0), false);
        pet.OnAttackBegin(world);
    }

    public override void OnUpdate(BattleEntity world, PetEntity pet)
    {
        base.OnUpdate(world, pet);
        var path = pet.flyTrace;
        var owner = Owner(world, pet);
        if (Follow(pet, path, faces: false))
        {
            var facing = pet.forward.Flat();
            if (path.index > 1 && facing != Vector3.Zero) pet.SetLocalRotation(MathExtra.LookRotation(facing)); // keeps level
            // The hand moves with its owner, so the return curve is drawn again on each tick.
            if (path.hitTarget && owner != null)
            {
                path.endPos = owner.HandPosition;
                BendBack(path);
            }
            return;
        }
        // The owner is needed only once a leg has ended; until then the dish flies on without him.
        if (owner == null)
        {
            Request(pet, EPetState.Destroy);
            return;
        }
        var hand = owner.HandPosition;
        if (path.hitTarget && IsAtHand(world, pet, owner, EPetAttribute.CheckRadius))
        {
            pet.SetPosition(hand);
            pet.OnAttackEnd(world);
            return;
        }
        // The first return leg aims at the owner's centre, and BendBack moves its end to the hand
        // from the next tick on. hitTarget is set after this choice, because it tells the first
        // return from later ones.
        var to = path.hitTarget ? hand : owner.GetCenterPos();
        path.hitTarget = true;
        MakePath(pet, to, true);
    }
}
