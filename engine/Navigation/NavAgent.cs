/*
 * Walks objects along a list of corners and finds those corners. SetDestination searches at once
 * and fills the agent's own list; StepAll then moves each active agent, which drops a corner on
 * reaching it, so an empty list means it stands. The search tries the straight line first, then A*
 * over a grid around both ends, and cuts needless corners. Obstacles are read only during the
 * search, so a way stays as found until SetDestination is called again.
 */
using System.Numerics;

namespace Engine;

/// <summary>Walks its object over the ground, round solid things that never move. To place the object by hand, switch the agent off.</summary>
public sealed class NavAgent : Component
{
    static readonly List<NavAgent> all = [];

    readonly List<Vector3> path = [];
    float speedNow;

    public float Radius = 0.3f, Height = 1, Speed = 1, AngularSpeed = 120, Acceleration = 4, StoppingDistance = 0.1f;
    /// <summary>True while there is way left.</summary>
    public bool HasPath => path.Count > 0;
    public Vector3 Destination { get; private set; }

    public void SetDestination(Vector3 target)
    {
        Destination = target;
        NavPath.Find(Object.Position, target, Radius, Height, path);
    }

    public void Stop()
    {
        path.Clear();
        speedNow = 0;
    }

    protected internal override void Activated() => all.Add(this);
    protected internal override void Deactivated() { all.Remove(this); Stop(); }

    void Walk(float seconds)
    {
        if (path.Count == 0) return;
        var position = Object.Position;
        var way = (path[0] - position).Flat();
        // Corners must be met closely; only the last point uses StoppingDistance.
        float left = way.Length(), reach = path.Count == 1 ? StoppingDistance : 0.05f;
        if (left <= reach)
        {
            Arrive();
            return;
        }
        speedNow = MathF.Min(speedNow + Acceleration * seconds, Speed);
        float step = speedNow * seconds;
        // Never steps past the corner, or the agent would swing back and forth over it.
        if (step >= left) step = left;
        Object.Position = position + way / left * step;
        var turned = MathExtra.SignedAngle(Object.Forward.Flat(), way, Vector3.UnitY);
        // With AngularSpeed 120 and a step of 0.02 seconds it turns by at most 2.4 either way.
        Object.Rotation = MathExtra.AngleAxis(Math.Clamp(turned, -AngularSpeed * seconds, AngularSpeed * seconds), Vector3.UnitY) * Object.Rotation;
        if (left - step <= reach) Arrive();
    }

    void Arrive()
    {
        path.RemoveAt(0);
        // Speed drops only at the end of the way, so corners in between are passed without
        // braking.
        if (path.Count == 0) speedNow = 0;
    }

    internal static void StepAll()
    {
        for (int i = all.Count - 1; i >= 0; i--) all[i].Walk(Clock.Delta);
    }

    internal static void Reset() => all.Clear();

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var a = (NavAgent)source;
        (Radius, Height, Speed) = (a.Radius, a.Height, a.Speed);
        (AngularSpeed, Acceleration, StoppingDistance) = (a.AngularSpeed, a.Acceleration, a.StoppingDistance);
    }
}

/// <summary>Searches a way on a small grid laid over the two ends, made when somebody asks.</summary>
static class NavPath
{
    const int Side = 96;
    /// <summary>
    /// Room for detours beyond the two ends; it also keeps cells above zero size when both ends
    /// coincide.
    /// </summary>
    const float Margin = 6;
    /// <summary>Whatever is lower is stepped over.</summary>
    const float StepHeight = 0.15f;

    /// <summary>
    /// These buffers are shared by all searches, so two must never run at once. cameFrom is not
    /// cleared: it is read only for cells reached in the present search.
    /// </summary>
    static readonly bool[] blocked = new bool[Side * Side];
    static readonly int[] cameFrom = new int[Side * Side];
    static readonly float[] cost = new float[Side * Side];
    static readonly PriorityQueue<int, float> open = new();

    public static void Find(Vector3 from, Vector3 to, float radius, float height, List<Vector3> path)
    {
        path.Clear();
        if (IsFree(from, to, radius, height))
        {
            path.Add(to);
            return;
        }

        Vector3 min = Vector3.Min(from, to) - new Vector3(Margin), max = Vector3.Max(from, to) + new Vector3(Margin);
        // Ends 36 apart along X and level in Z give (36 + 12) / 96 = 0.5 a cell.
        float cell = MathF.Max(max.X - min.X, max.Z - min.Z) / Side;
        Vector3 At(int i) => new(min.X + (i % Side + 0.5f) * cell, from.Y, min.Z + (i / Side + 0.5f) * cell);
        int Cell(Vector3 p) => Math.Clamp((int)((p.Z - min.Z) / cell), 0, Side - 1) * Side + Math.Clamp((int)((p.X - min.X) / cell), 0, Side - 1);

        Physics.MarkObstacles(blocked, Side, min, cell, from.Y + StepHeight, from.Y + height, radius);
        int start = Cell(from), goal = Cell(to);
        Array.Fill(cost, float.MaxValue);
        open.Clear();
        (cost[start], cameFrom[start]) = (0, -1);
        open.Enqueue(start, 0);
        int best = start;
        float bestLeft = float.MaxValue;
        while (open.TryDequeue(out int at, out _))
        {
            float left = Vector3.Distance(At(at), At(goal));
            // Remembers the reached cell nearest the goal, so an unreachable target still yields a
            // way towards it.
            if (left < bestLeft) (best, bestLeft) = (at, left);
            if (at == goal) break;
            for (int dz = -1; dz <= 1; dz++)
                for (int dx = -1; dx <= 1; dx++)
                {
                    int x = at % Side + dx, z = at / Side + dz, next = z * Side + x;
                    bool isOnGrid = x is >= 0 and < Side && z is >= 0 and < Side;
                    if (!isOnGrid || next == at) continue;
                    // The goal cell may be blocked, as when the target lies close to a wall.
                    if (blocked[next] && next != goal) continue;
                    float way = cost[at] + (dx != 0 && dz != 0 ? 1.414f : 1) * cell;
                    if (way >= cost[next]) continue;
                    (cost[next], cameFrom[next]) = (way, at);
                    // A cell may be queued again when a cheaper way turns up; its older entry then
                    // improves nothing.
                    open.Enqueue(next, way + Vector3.Distance(At(next), At(goal)));
                }
        }
        for (int at = best; at >= 0 && at != start; at = cameFrom[at]) path.Add(At(at));
        path.Reverse();
        // Only a reached goal gets the exact target; otherwise the way ends at a cell's middle.
        if (best == goal && path.Count > 0) path[^1] = to;
        Straighten(from, path, radius, height);
    }

    static void Straighten(Vector3 from, List<Vector3> path, float radius, float height)
    {
        var at = from;
        int i = 0;
        while (i + 1 < path.Count)
        {
            // From A, B, C, D, if the start sees B and C but not D, A and B go and the look
            // continues from C.
            if (IsFree(at, path[i + 1], radius, height))
            {
                path.RemoveAt(i);
                continue;
            }
            at = path[i];
            i++;
        }
    }

    static bool IsFree(Vector3 from, Vector3 to, float radius, float height)
    {
        var way = (to - from).Flat();
        // What has a Body does not block, just as MarkObstacles skips it.
        return !Physics.SphereCast(from + new Vector3(0, height / 2 + radius, 0), radius, way, way.Length(), ~0u, out var hit) || hit.Body != null;
    }
}
