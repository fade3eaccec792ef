using System.Numerics;
using Engine;

namespace Game;

/// <summary>
/// A driver's view of the ground before him. He remembers the heavy things that he has come across, and sees the edge and,
/// shortly before it breaks off, the ground beyond the announced cut.
/// </summary>
public sealed class AiSight
{
    /// <summary>So far he looks, in steps; half a car and some room; how near the edge he drives; seconds before a cut.</summary>
    const float Far = 6, Step = 1.5f, Room = 1.7f, EdgeRoom = 1, CutWarning = 3;
    const int Turn = 15;

    readonly List<Collider> obstacles = [];

    public void Forget() => obstacles.Clear();
    public void Notice(Collider obstacle) { if (!obstacles.Contains(obstacle)) obstacles.Add(obstacle); }

    /// <summary>Whatever the driver has in mind, he steers past what he sees in the way.</summary>
    public void SteerClear(BattleEntity world, CarEntity car)
    {
        var wanted = new Vector3(car.input.moveDir.X, 0, car.input.moveDir.Y).Normalized();
        if (!car.input.touched || wanted == Vector3.Zero) return;
        var way = FindWay(world, car, wanted);
        if (way != wanted) car.input.moveDir = new(way.X, way.Z);
    }

    /// <summary>The free way nearest to the wanted one; of two equal turns the one towards the side, or that the car is already making.</summary>
    public Vector3 FindWay(BattleEntity world, CarEntity car, Vector3 wanted, int least = 0, Vector3? towards = null)
    {
        var at = car.position.Flat();
        if (least == 0 && IsFree(world, at, wanted)) return wanted;
        float side = MathExtra.SignedAngle(wanted, towards ?? car.forward.Flat(), Vector3.UnitY) < 0 ? -1 : 1;
        for (int turn = Math.Max(least, Turn); turn < 180; turn += Turn)
            for (int i = 0; i < 2; i++, side = -side)
            {
                var way = Vector3.Transform(wanted, MathExtra.AngleAxis(turn * side, Vector3.UnitY));
                if (IsFree(world, at, way)) return way;
            }
        return -wanted;
    }

    public bool IsFree(BattleEntity world, Vector3 at, Vector3 way)
    {
        var map = world.map;
        var ground = map.nextScaleTime - world.runtime.time < CutWarning ? map.mapSlicingRect : map.mapRect;
        float beyond = Beyond(ground, at);
        // Who is already too far out only has to come in.
        if (beyond > 0 ? Beyond(ground, at + way * Step) > beyond - Step / 2 : Beyond(ground, at + way * Far) > 0) return false;
        for (int i = obstacles.Count - 1; i >= 0; i--)
        {
            var obstacle = obstacles[i];
            if (!obstacle.Exists())
            {
                obstacles.RemoveAt(i);
                continue;
            }
            float last = Distance(obstacle, at);
            if (last > Far + Room) continue;
            for (float ahead = Step; ahead <= Far; ahead += Step)
            {
                float distance = Distance(obstacle, at + way * ahead);
                if (distance < Room && distance <= last) return false;
                last = distance;
            }
        }
        return true;
    }

    static float Distance(Collider obstacle, Vector3 point) => (obstacle.Nearest(point) - point).Flat().Length();

    static float Beyond(MapRect ground, Vector3 p) =>
        EdgeRoom + MathF.Max(MathF.Max(-ground.left - p.X, p.X - ground.right), MathF.Max(p.Z - ground.top, -ground.bottom - p.Z));
}
