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

    public void Area(int layer, string color, params (float x, float z)[] outline) => Add(layer, color, Shape.Patch(outline));
    public void Disc(int layer, string color, float x, float z, float r, float wobble = 0) => Area(layer, color, Scenery.Circle(r, r > 3 ? 40 : 20, x, z, wobble, x + z));
    public void Ring(int layer, string color, float x, float z, float r, float width) => Add(layer, color, Shape.Line(width, true, Scenery.Circle(r, 40, x, z)));
    public void Line(int layer, string color, float width, params (float x, float z)[] path) => Add(layer, color, Shape.Line(width, false, path));

    public void Box(int layer, string color, float x, float z, float w, float d, float turn = 0)
    {
        var (sin, cos) = SinCos(turn * PI / 180);
        Area(layer, color, [.. new[] { (-w, -d), (w, -d), (w, d), (-w, d) }.Select(p => (x + (p.Item1 * cos - p.Item2 * sin) / 2, z + (p.Item1 * sin + p.Item2 * cos) / 2))]);
    }

    /// <summary>A closed way with round corners; nothing grows on it.</summary>
    public void Track(int layer, string color, float w, float d, float corner, float width)
    {
        var path = Scenery.Rect(w, d, corner);
        Add(layer, color, Shape.Line(width, true, path));
        KeepBare(width / 2 + .5f, [.. path, path[0]]);
    }

    public void Road(int layer, string color, float width, params (float x, float z)[] path)
    {
        Line(layer, color, width, path);
        KeepBare(width / 2 + .5f, path);
    }

    public void Dashes(int layer, string color, float width, float length, params (float x, float z)[] path)
    {
        float walked = 0;
        for (int i = 0; i + 1 < path.Length; i++)
        {
            Vector2 a = new(path[i].x, path[i].z), b = new(path[i + 1].x, path[i + 1].z), way = Vector2.Normalize(b - a);
            float whole = Vector2.Distance(a, b);
            for (float at = 0; at < whole;)
            {
                float left = length - walked % length, next = Min(whole, at + left + .001f);
                if ((int)(walked / length) % 2 == 0 && next - at > .05f) Line(layer, color, width, At(at), At(next));
                (walked, at) = (walked + next - at, next);
            }
            (float, float) At(float t) => (a.X + way.X * t, a.Y + way.Y * t);
        }
    }

    /// <summary>Bent arms from the middle outwards, as on a lollipop.</summary>
    public void Swirl(int layer, string color, float x, float z, float r, int arms, float twist)
    {
        const int steps = 8;
        for (int k = 0; k < arms; k++)
        {
            (float, float) At(int i, float side) { float t = (float)i / steps, a = (k + side) * Tau / arms + t * twist; return (x + Cos(a) * r * t, z + Sin(a) * r * t); }
            Area(layer, color, [.. Enumerable.Range(0, steps + 1).Select(i => At(i, 0)), .. Enumerable.Range(1, 3).Select(i => At(steps, i / 8f)), .. Enumerable.Range(0, steps).Select(i => At(steps - i, .5f))]);
        }
    }

    /// <summary>Squares in two colours across a way.</summary>
    public void Chequers(int layer, string a, string b, float x, float z, int columns, int rows, float size)
    {
        for (int i = 0; i < columns; i++)
            for (int k = 0; k < rows; k++) Box(layer, (i + k) % 2 == 0 ? a : b, x + (i - (columns - 1) / 2f) * size, z + (k - (rows - 1) / 2f) * size, size, size);
    }

    public void Spot(int layer, string rim, string middle, float x, float z, float r)
    {
        Disc(layer, rim, x, z, r, .09f);
        Disc(layer + 1, middle, x, z, r * .92f, .09f);
        Spots.Add((x, z, r));
        KeepBare(r * .9f, (x, z));
    }

    /// <summary>Nothing grows this near to the path.</summary>
    public void KeepBare(float reach, params (float x, float z)[] path) => bare.Add(([.. path.Select(p => new Vector2(p.x, p.z))], reach));

    public bool CanGrow(float x, float z)
    {
        Vector2 at = new(x, z);
        foreach (var (path, reach) in bare)
            for (int i = 0; i < Max(1, path.Length - 1); i++)
            {
                Vector2 a = path[i], way = (path.Length > 1 ? path[i + 1] : a) - a;
                float t = way == default ? 0 : Math.Clamp(Vector2.Dot(at - a, way) / way.LengthSquared(), 0, 1);
                if (Vector2.Distance(at, a + way * t) < reach) return false;
            }
        return true;
    }

    /// <summary>The uppermost first: what lies below them is then not drawn at all.</summary>
    public Shape Finish()
    {
        var all = new Shape();
        foreach (var layer in layers.Values.Reverse()) all.Add(layer);
        return all.Turn(0, 180, 0);
    }
}
