using System.Numerics;
using Engine;

namespace Game;

/// <summary>
/// A driver's view of the ground before him. He remembers the heavy things that he has come across, and sees the edge and,
/// shortly before it breaks off, the ground beyond the announced cut.
/// </summary>
public sealed class AiSight
{
    /// <summary>So far he looks, in steps; how near the edge he drives; seconds before a cut.</summary>
    const float Far = 6, Step = 1.5f, EdgeRoom = 1, CutWarning = 3;
    /// <summary>From the middle of the car: what he leaves beside it, and what it takes at least.</summary>
    const float Room = 1.7f, LeastRoom = 0.9f;
    /// <summary>Seconds for which he keeps to the side on which he has begun to pass.</summary>
    const float Loyalty = 1;
    const int Turn = 15;
    /// <summary>He takes the longer turn where it keeps him so much farther from the edge; in so many ticks at a time he thinks it through.</summary>
    const float WorthTheTurn = 0.5f;
    const int TurnTicks = 6;

    readonly List<Collider> obstacles = [];
    float side, sideUntil;
    /// <summary>The stick of a longer turn, and the way to which it leads.</summary>
    (Vector2 Stick, Vector3 Way) longTurn;

    public void Forget()
    {
        obstacles.Clear();
        (sideUntil, longTurn) = (0, default);
    }

    public void Notice(Collider obstacle) { if (!obstacles.Contains(obstacle)) obstacles.Add(obstacle); }

    /// <summary>Whatever the driver has in mind, he steers past what he sees in the way.</summary>
    public void SteerClear(BattleEntity world, CarEntity car)
    {
        var stick = car.input.moveDir;
        var wanted = stick == longTurn.Stick ? longTurn.Way : new Vector3(stick.X, 0, stick.Y).Normalized();
        if (!car.input.touched || wanted == Vector3.Zero) return;
        var way = FindWay(world, car, wanted);
        if (LongerTurn(world, car, way) is { } round)
        {
            car.input.moveDir = new(round.X, round.Z);
            longTurn = (car.input.moveDir, way);
        }
        else if (way != wanted || stick == longTurn.Stick) car.input.moveDir = new(way.X, way.Z);
    }

    /// <summary>A car can't turn on the spot: where the shorter turn would swing it over the edge, the stick for the other one.</summary>
    static Vector3? LongerTurn(BattleEntity world, CarEntity car, Vector3 way)
    {
        var forward = car.forward.Flat().Normalized();
        float angle = MathExtra.SignedAngle(forward, way, Vector3.UnitY);
        var ground = GroundOf(world);
        float swing = Swing(angle);
        return swing > 0 && Swing(angle - MathF.CopySign(360, angle)) < swing - WorthTheTurn
            ? Vector3.Transform(forward, MathExtra.AngleAxis(-MathF.CopySign(90, angle), Vector3.UnitY)) : null;

        // How far beyond the edge the turn takes him.
        float Swing(float degrees)
        {
            float step = MathF.Max(car.GetAttribute(ECarAttribute.RotateSpeed), 1) * TurnTicks, farthest = float.MinValue;
            var (at, heading) = (car.position.Flat(), forward);
            for (float left = MathF.Abs(degrees); left > 0; left -= step)
            {
                heading = Vector3.Transform(heading, MathExtra.AngleAxis(MathF.CopySign(MathF.Min(step, left), degrees), Vector3.UnitY));
                at += heading * car.move.MoveSpeed * world.runtime.deltaTime * TurnTicks;
                farthest = MathF.Max(farthest, Beyond(ground, at));
            }
            return farthest;
        }
    }

    /// <summary>The free way nearest to the wanted one; of two equal turns the one towards the side, or that the car is already making.</summary>
    public Vector3 FindWay(BattleEntity world, CarEntity car, Vector3 wanted, int least = 0, Vector3? towards = null)
    {
        var at = car.position.Flat();
        float room = Room, now = world.runtime.time;
        obstacles.RemoveAll(static thing => !thing.Exists());
        foreach (var obstacle in obstacles) room = MathF.Min(room, Distance(obstacle, at));
        room = MathF.Max(room - 0.1f, LeastRoom); // who is close to one thing may drive along it, and pass the next as closely
        if (least == 0 && IsFree(world, at, wanted, room, Step / 2)) return wanted;
        if (towards != null || now > sideUntil) side = MathExtra.SignedAngle(wanted, towards ?? car.forward.Flat(), Vector3.UnitY) < 0 ? -1 : 1;
        // Too near the edge he comes in; where that is blocked, he drives along it.
        for (float comeIn = Step / 2; comeIn >= 0; comeIn -= Step / 2)
            for (int turn = Math.Max(least, Turn); turn < 180; turn += Turn)
                foreach (float towardsSide in (ReadOnlySpan<float>)[side, -side])
                {
                    var way = Vector3.Transform(wanted, MathExtra.AngleAxis(turn * towardsSide, Vector3.UnitY));
                    if (!IsFree(world, at, way, room, comeIn)) continue;
                    (side, sideUntil) = (towardsSide, now + Loyalty);
                    return way;
                }
        return least > 0 ? -wanted : wanted; // hemmed in: he turns back only when he is stuck
    }

    bool IsFree(BattleEntity world, Vector3 at, Vector3 way, float room, float comeIn)
    {
        var ground = GroundOf(world);
        float beyond = Beyond(ground, at);
        bool leadsOut = beyond > 0 ? Beyond(ground, at + way * Step) > beyond - comeIn : Beyond(ground, at + way * Far) > 0;
        if (leadsOut) return false;
        foreach (var obstacle in obstacles)
        {
            if (Distance(obstacle, at) > Far + Room) continue;
            for (float ahead = Step; ahead <= Far; ahead += Step)
                if (Distance(obstacle, at + way * ahead) < room) return false;
        }
        return true;
    }

    static MapRect GroundOf(BattleEntity world) =>
        world.map.nextScaleTime - world.runtime.time < CutWarning ? world.map.mapSlicingRect : world.map.mapRect;

    static float Distance(Collider obstacle, Vector3 point) => (obstacle.Nearest(point) - point).Flat().Length();

    /// <summary>How far a place lies outside, or too near the edge; below 0 it is well inside.</summary>
    static float Beyond(MapRect ground, Vector3 place) =>
        EdgeRoom + MathF.Max(MathF.Max(-ground.left - place.X, place.X - ground.right), MathF.Max(place.Z - ground.top, -ground.bottom - place.Z));
}
