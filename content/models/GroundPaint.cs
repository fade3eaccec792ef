using System.Numerics;
using static System.MathF;

namespace Toys;

/// <summary>
/// Flat colours on the ground of an arena, by which a player knows where he is. x goes to the right and z to the north, as on the maps.
/// A higher layer covers a lower one; marks of one layer must not touch.
/// </summary>
public sealed class GroundPaint
{
    const float First = .004f, Step = .002f;

    readonly SortedDictionary<int, Shape> layers = [];
    readonly List<(Vector2[] Path, float Reach)> bare = [];

    /// <summary>Round spots with something growing at their rims.</summary>
    public List<(float X, float Z, float Radius)> Spots { get; } = [];

    void Add(int layer, string color, Shape mark)
    {
        if (!layers.TryGetValue(layer, out var all)) layers[layer] = all = new Shape();
        all.Add(mark.Paint(color, 0).Move(0, First + layer * Step, 0));
    }

    // ---- areas

    public void Area(int layer, string color, params (float x, float z)[] outline) => Add(layer, color, Shape.Patch(outline));

    public void Disc(int layer, string color, float x, float z, float r, float wobble = 0) =>
        Area(layer, color, Scenery.Circle(r, r > 3 ? 40 : 20, x, z, wobble, x + z));

    public void Ring(int layer, string color, float x, float z, float r, float width) =>
        Add(layer, color, Shape.Line(width, true, Scenery.Circle(r, 40, x, z)));

    /// <param name="turn">Degrees, counter-clockwise.</param>
    public void Box(int layer, string color, float x, float z, float w, float d, float turn = 0)
    {
        var (sin, cos) = SinCos(turn * PI / 180);
        Area(layer, color, At(-w, -d), At(w, -d), At(w, d), At(-w, d));

        (float, float) At(float right, float far) => (x + (right * cos - far * sin) / 2, z + (right * sin + far * cos) / 2);
    }

    public void Spot(int layer, string rim, string middle, float x, float z, float r)
    {
        Disc(layer, rim, x, z, r, .09f);
        Disc(layer + 1, middle, x, z, r * .92f, .09f);
        Spots.Add((x, z, r));
        KeepBare(r * .9f, (x, z));
    }

    /// <summary>Squares in two colours across a way.</summary>
    public void Chequers(int layer, string a, string b, float x, float z, int columns, int rows, float size)
    {
        for (int i = 0; i < columns; i++)
            for (int k = 0; k < rows; k++)
            {
                float right = (i - (columns - 1) / 2f) * size, far = (k - (rows - 1) / 2f) * size;
                Box(layer, (i + k) % 2 == 0 ? a : b, x + right, z + far, size, size);
            }
    }

    /// <summary>Bent arms from the middle outwards, as on a lollipop.</summary>
    public void Swirl(int layer, string color, float x, float z, float r, int arms, float twist)
    {
        const int steps = 8;
        for (int arm = 0; arm < arms; arm++)
        {
            // out on one side, along the rim, and back on the other
            var outward = Enumerable.Range(0, steps + 1).Select(i => At(i, 0));
            var rim = Enumerable.Range(1, 3).Select(i => At(steps, i / 8f));
            var back = Enumerable.Range(0, steps).Select(i => At(steps - i, .5f));
            Area(layer, color, [.. outward, .. rim, .. back]);

            (float, float) At(int step, float side)
            {
                float t = (float)step / steps, angle = (arm + side) * Tau / arms + t * twist;
                return (x + Cos(angle) * r * t, z + Sin(angle) * r * t);
            }
        }
    }

    // ---- along a path

    public void Line(int layer, string color, float width, params (float x, float z)[] path) => Add(layer, color, Shape.Line(width, false, path));

    /// <summary>Nothing grows on it.</summary>
    public void Road(int layer, string color, float width, params (float x, float z)[] path)
    {
        Line(layer, color, width, path);
        KeepBare(width / 2 + .5f, path);
    }

    /// <summary>A road that leads back to its beginning.</summary>
    public void Track(int layer, string color, float width, params (float x, float z)[] path)
    {
        Add(layer, color, Shape.Line(width, true, path));
        KeepBare(width / 2 + .5f, [.. path, path[0]]);
    }

    public void Dashes(int layer, string color, float width, float length, params (float x, float z)[] path)
    {
        float walked = 0;
        for (int i = 0; i + 1 < path.Length; i++)
        {
            Vector2 from = new(path[i].x, path[i].z), to = new(path[i + 1].x, path[i + 1].z), way = Vector2.Normalize(to - from);
            float whole = Vector2.Distance(from, to);
            for (float at = 0; at < whole;)
            {
                float left = length - walked % length, next = Min(whole, at + left + .001f);
                // Every other length stays free; what a corner leaves of a dash may be too short to see.
                if ((int)(walked / length) % 2 == 0 && next - at > .05f) Line(layer, color, width, At(at), At(next));
                (walked, at) = (walked + next - at, next);
            }

            (float, float) At(float t) => (from.X + way.X * t, from.Y + way.Y * t);
        }
    }

    // ---- what grows

    /// <summary>Nothing grows this near to the path.</summary>
    public void KeepBare(float reach, params (float x, float z)[] path) => bare.Add(([.. path.Select(p => new Vector2(p.x, p.z))], reach));

    public bool CanGrow(float x, float z)
    {
        Vector2 at = new(x, z);
        foreach (var (path, reach) in bare)
            for (int i = 0; i < Math.Max(1, path.Length - 1); i++)
            {
                // A path of one point is a round place.
                Vector2 from = path[i], way = (path.Length > 1 ? path[i + 1] : from) - from;
                float t = way == default ? 0 : Math.Clamp(Vector2.Dot(at - from, way) / way.LengthSquared(), 0, 1);
                if (Vector2.Distance(at, from + way * t) < reach) return false;
            }
        return true;
    }

    /// <summary>The uppermost first: what lies below them is then not drawn at all.</summary>
    public Shape Finish() => new Shape().Add([.. layers.Values.Reverse()]).Turn(0, 180, 0);
}
