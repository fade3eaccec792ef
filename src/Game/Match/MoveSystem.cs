/*
 * Computes where cars and flying pets go in one tick and writes the result into them; the class
 * keeps no state of its own. A car on land gets its speed first, then its direction from Steer,
 * and then its place from Place, which holds it inside the map; a floating car shares that last
 * step. The flight methods move a pet by at most about one step and tell whether it has arrived,
 * so they are meant to be called again until they return true. The curve methods fill a list of
 * points for a whole flight at once.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>Moves cars and flying pets once a tick, and works out curved flights in advance.</summary>
public static class MoveSystem
{
    // ---- cars

    public static void CheckCarInput(BattleEntity world, CarEntity car)
    {
        // A floating car keeps its state whatever the stick does, as does a dead one or one in a
        // match that has not started.
        if (world.runtime.isStart && !car.IsDead && !car.IsFloating) car.SetNextState((int)(car.input.touched ? ECarState.Move : ECarState.Idle));
    }

    public static void CarMoveOnLand(BattleEntity world, CarEntity car)
    {
        // The lower bound of 0 matters: Math.Clamp throws when its maximum lies below its minimum.
        if (!world.runtime.isStart || car.IsDead) return;
        // Several things that slow a car down may add up to more than its speed.
        float dt = world.runtime.deltaTime, most = MathF.Max(car.GetCarSpeedMax, 0);
        var (move, input) = (car.move, car.input);
        // While the stick is held, a remaining delay is used up first; speed and direction stay as
        // they are during that time.
        bool drives = input.touched && move.MoveDelay <= 0;
        // At speed 5 with StartSpeed 4 and ticks of 0.05 the next speed is 5.2. If the top speed
        // drops from 10 to 6, a driving car falls to 6 at once.
        if (drives) move.MoveSpeed = move.MoveSpeed < most ? Math.Clamp(move.MoveSpeed + car.GetAttribute(ECarAttribute.StartSpeed) * dt, 0, most) : most;
        else if (input.touched) move.MoveDelay -= dt;
        else if (move.MoveSpeed > 0) move.MoveSpeed = Math.Clamp(move.MoveSpeed - car.GetAttribute(ECarAttribute.StopSpeed) * dt, 0, most);
        // Before Place, so that this tick's movement already follows the new direction. Place runs
        // even at speed 0 and so keeps a standing car inside and on the ground.
        if (drives) Steer(car);
        Place(world, car, car.position + move.MoveDir * dt * move.MoveSpeed, onGround: true);
    }

    static void Steer(CarEntity car)
    {
        var facing = car.forward.Flat();
        var stick = new Vector3(car.input.moveDir.X, 0, car.input.moveDir.Y);
        float angle = MathExtra.SignedAngle(facing, stick, Vector3.UnitY);
        var way = stick.Normalized();
        // Within one degree the car takes the direction of the stick exactly. Beyond that it turns
        // by RotateSpeed at most: with 5 and a stick 30 degrees off, 25 degrees remain after this
        // tick.
        if (MathF.Abs(angle) > 1)
        {
            float most = MathF.Max(car.GetAttribute(ECarAttribute.RotateSpeed), 0); // degrees a tick
            way = Vector3.Transform(facing, MathExtra.AngleAxis(Math.Clamp(angle, -most, most), Vector3.UnitY)).Normalized();
        }
        car.SetForward(way);
        car.move.MoveDir = way;
    }

    /// <summary>
    /// FloatSpeed is both the top speed and the gain per second, so full speed takes about one
    /// second. The direction is the stick's vector unnormalized: a length of 0.5 halves the
    /// distance. The car's facing is not turned.
    /// </summary>
    public static void CarMoveFloating(BattleEntity world, CarEntity car)
    {
        if (!world.runtime.isStart || car.IsDead) return;
        float dt = world.runtime.deltaTime, most = MathF.Max(car.GetAttribute(ECarAttribute.FloatSpeed), 0);
        var move = car.move;
        if (car.input.touched)
        {
            move.MoveSpeed = move.MoveSpeed < most ? Math.Clamp(move.MoveSpeed + most * dt, 0, most) : most;
            move.MoveDir = new(car.input.moveDir.X, 0, car.input.moveDir.Y);
        }
        else if (move.MoveSpeed > 0) move.MoveSpeed = Math.Clamp(move.MoveSpeed - most * dt, 0, most);
        Place(world, car, car.position + move.MoveDir * dt * move.MoveSpeed, onGround: false);
    }

    /// <summary>Others may push a car that is thrown about, but not into the air beyond the edge.</summary>
    public static void StayInside(BattleEntity world, CarEntity car)
    {
        var at = car.position;
        if (world.MakeSureInSide(ref at)) car.SetPosition(at);
    }

    static void Place(BattleEntity world, CarEntity car, Vector3 to, bool onGround)
    {
        world.MakeSureInSide(ref to);
        // Old place minus new one, so it points backwards: from x 2 to x 3 gives -1. It is taken
        // after the map's edge has had its say and before the height is set to 0.
        car.move.MoveDelta = car.position - to;
        if (onGround) to.Y = 0;
        car.SetPosition(to);
    }

    // ---- flying pets; true when there

    const float FlyingHeight = 3;
    /// <summary>On the way back to its owner: below this height a pet climbs, by so much in a tick.</summary>
    const float LowFlight = 4, Climb = 0.1f;

    static float Step(BattleEntity world, PetEntity pet) => world.runtime.deltaTime * AttributeSystem.GetAttribute(pet, (int)EPetAttribute.MoveSpeed);

    public static bool FlightMoveTo(BattleEntity world, PetEntity pet, Vector3 dest)
    {
        float step = Step(world, pet);
        var way = dest - pet.position;
        bool arrives = way.LengthSquared() < step * step;
        // The last bit is bridged by taking the destination itself, so a pet cannot shoot past it.
        pet.SetPosition(arrives ? dest : pet.position + way.Normalized() * step);
        return arrives;
    }

    public static bool FlightCloseTo(BattleEntity world, PetEntity pet, Vector3 dest, float dis)
    {
        var way = dest - pet.position;
        // The distance counts height as well. Once within it the pet stays where it is.
        if (way.LengthSquared() <= dis * dis) return true;
        var to = pet.position + way.Normalized() * Step(world, pet);
        if (pet.position.Y < LowFlight) to.Y += Climb;
        pet.SetPosition(to);
        return false;
    }

    // The point short of the destination on the level line from the start, at flying height.
    static Vector3 ShortOf(Vector3 begin, Vector3 dest, float dis)
    {
        var way = (dest - begin).Flat();
        float length = way.Length();
        // From x 0 to x 10 with a distance of 2 the target is x 8 at height 3. A destination
        // already within the distance is kept, with its height changed.
        if (length > dis) dest = begin + way / length * (length - dis);
        return dest with { Y = FlyingHeight };
    }

    public static bool FlightRelativeTo(BattleEntity world, PetEntity pet, Vector3 begin, Vector3 dest, float dis)
    {
        float step = Step(world, pet);
        var target = ShortOf(begin, dest, dis);
        var way = target - pet.position;
        // Arrival ignores height, so a pet that is level with the target on the ground plan is set
        // to flying height in one go.
        bool arrives = way.Flat().LengthSquared() <= step * step;
        pet.SetPosition(arrives ? target : pet.position + way.Normalized() * step);
        return arrives;
    }

    /// <summary>At half speed, closing in by halves at the end.</summary>
    public static bool FlightRelativeStableTo(BattleEntity world, PetEntity pet, Vector3 begin, Vector3 dest, float dis)
    {
        float step = Step(world, pet);
        var target = ShortOf(begin, dest, dis);
        var way = target - pet.position;
        bool arrives = way.Flat().LengthSquared() <= step * step;
        // Near the end half of the remaining way is covered per tick: 0.4 becomes 0.2, then 0.1.
        // It already returns true during this approach.
        pet.SetPosition(pet.position + (arrives ? way : way.Normalized() * step) * 0.5f);
        return arrives;
    }

    // ---- curves: the last point is one step short of the end

    public static Vector3 GetBezierPoint3D(Vector3 anchor1, Vector3 control1, Vector3 anchor2, Vector3 control2, float t)
    {
        // Coefficients of the cubic in t: t = 0 gives anchor1, and at t = 1 the terms add up to
        // anchor2. Mind the order of arguments: each control point follows its own anchor.
        var c = 3 * (control1 - anchor1);
        var b = 3 * (control2 - control1) - c;
        var a = anchor2 - anchor1 - c - b;
        return a * (t * t * t) + b * (t * t) + c * t + anchor1;
    }

    public static void CmakeCurve(Vector3 anchor1, Vector3 control1, Vector3 anchor2, Vector3 control2, int segments, ref NativeList<Vector3> points)
    {
        points.Clear();
        points.CheckResetCapacity(segments);
        // Four segments give t = 0, 0.25, 0.5 and 0.75; anchor2 itself is left out. With zero
        // segments the list stays empty.
        for (int i = 0; i < segments; i++) points.Add(GetBezierPoint3D(anchor1, control1, anchor2, control2, 1f / segments * i));
    }

    /// <summary>An arc round a centre beside the middle of the way.</summary>
    public static void CmakeSphereCurve(Vector3 begin, Vector3 end, float offset, int segments, ref NativeList<Vector3> points)
    {
        points.Clear();
        points.CheckResetCapacity(segments);
        var side = Vector3.Transform((end - begin).Normalized(), MathExtra.AngleAxis(-90, Vector3.UnitY));
        // The sign of the offset picks the side on which the centre lies. The nearer the centre is
        // to the middle of the way, the rounder the arc.
        var center = (begin + end) / 2 + side * offset;
        for (int i = 0; i < segments; i++) points.Add(center + MathExtra.Slerp(begin - center, end - center, (float)i / segments));
    }
}
