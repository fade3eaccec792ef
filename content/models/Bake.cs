/*
 * Bakes soft shadows into the vertex colours of a model and removes triangles that lie buried in
 * their own part. Bake first puts the triangles of all the parts it handles into one TriangleTree
 * in world space, then builds the tree, and only then sends rays from each part. A hit tells how
 * far a ray got and whose triangle stopped it, and from which side; distance gives the darkness,
 * owner and side give the burial. The shapes are changed in place and the same root is returned.
 */
using System.Numerics;
using static System.MathF;

namespace Toys;

/// <summary>Darkens creases and drops triangles that nobody can ever see.</summary>
public static class Baking
{
    const int Rays = 32;

    /// <summary>Evenly spread directions round +z, more of them straight ahead.</summary>
    static readonly Vector3[] fan = [.. Enumerable.Range(0, Rays).Select(k =>
    {
        // Taking r as the root of u makes the rays denser round the normal by the cosine law, so
        // Look can take a plain average without weights. The last u is 63/64, which still leaves z
        // at .125: no ray runs within the surface itself.
        float u = (k + .5f) / Rays, r = Sqrt(u);
        return new Vector3(r * Cos(k * 2.4f), r * Sin(k * 2.4f), Sqrt(1 - u));
    })];

    /// <summary>
    /// Casts short rays from every vertex against the whole model in its rest pose: creases get darker and richer in colour.
    /// Triangles that are buried inside another shape of the same part are dropped.
    /// </summary>
    public static Part Bake(this Part root, float reach = .45f, float strength = .75f, bool ground = true)
    {
        // Parts that are empty or Plain neither get shadows nor cast any. The index in this list
        // is the owner number in the tree.
        var parts = root.Walk().Where(p => p.part is { Shape.I.Count: > 0, Plain: false }).ToList();
        var solid = new TriangleTree();
        for (int owner = 0; owner < parts.Count; owner++)
        {
            var s = parts[owner].part.Shape!;
            var points = s.V.Select(v => Vector3.Transform(v.P, parts[owner].world)).ToArray();
            for (int i = 0; i < s.I.Count; i += 3)
                solid.Add(points[s.I[i]], points[s.I[i + 1]], points[s.I[i + 2]], owner);
        }
        solid.Build();

        for (int owner = 0; owner < parts.Count; owner++)
        {
            var (part, world) = parts[owner];
            var s = part.Shape!;
            int self = owner;
            (float dark, bool buried) Look(Vector3 p, Vector3 normal)
            {
                var n = Vector3.Normalize(Vector3.TransformNormal(normal, world));
                // Starting slightly off the surface keeps a ray from hitting the triangle it comes
                // from.
                var at = Vector3.Transform(p, world) + n * .008f;
                // Near the vertical the cross product with Y would shrink to nothing, so X takes
                // its place.
                var side = Vector3.Normalize(Vector3.Cross(n, Abs(n.Y) > .9f ? Vector3.UnitX : Vector3.UnitY));
                var up = Vector3.Cross(n, side);
                float dark = 0;
                int inside = 0;
                foreach (var f in fan)
                {
                    var d = side * f.X + up * f.Y + n * f.Z;
                    // The ground is the plane y = 0, not a triangle. From a height of .1 with d.Y
                    // = -.5 the ray is free for .2, which adds 1 - .2 / .45 = .56 to the darkness;
                    // a point below the ground gets 0 and full darkness.
                    float free = ground && d.Y < 0 ? Min(reach, Max(0, at.Y) / -d.Y) : reach;
                    if (solid.Hit(at, d, ref free, out bool back) == self && back) inside++;
                    dark += 1 - free / reach;
                }
                // Buried takes at least 26 of 32 rays that meet the inside of the same part first.
                return (dark / Rays, inside > Rays * .8f);
            }

            var seen = new (float dark, bool buried)[s.V.Count];
            for (int i = 0; i < seen.Length; i++) seen[i] = Look(s.V[i].P, s.V[i].N);

            var keep = new bool[s.I.Count / 3];
            for (int k = 0; k < keep.Length; k++)
            {
                int a = s.I[k * 3], b = s.I[k * 3 + 1], c = s.I[k * 3 + 2];
                bool Hidden(float x, float y, float z) =>
                    Look(s.V[a].P * x + s.V[b].P * y + s.V[c].P * z, s.V[a].N + s.V[b].N + s.V[c].N).buried;
                // One visible corner is enough to keep a triangle. If all three are buried, up to
                // 15 points across it are tried, since its middle may still stick out; the first
                // visible one saves it.
                keep[k] = !(seen[a].buried && seen[b].buried && seen[c].buried);
                for (int x = 0; x <= 4 && !keep[k]; x++)
                    for (int y = 0; x + y <= 4 && !keep[k]; y++)
                        keep[k] = !Hidden(x / 4f, y / 4f, 1 - (x + y) / 4f);
            }

            for (int i = 0; i < seen.Length; i++)
            {
                var v = s.V[i];
                // The power lowers weak channels more than strong ones: at dark = .5, .8 becomes
                // .72 but .4 becomes .25.
                float dark = strength * seen[i].dark;
                // richer first, then darker with a violet lean: creases never turn grey or olive
                v.C = new Vector3(Pow(v.C.X, 1 + dark), Pow(v.C.Y, 1 + dark), Pow(v.C.Z, 1 + dark))
                    * (Vector3.One - dark * new Vector3(.50f, .68f, .50f));
                s.V[i] = v;
            }
            // Comes last, as the flags follow the triangle order of s.I. The tree has its own
            // copies, so dropped triangles still shade the parts that follow.
            s.Keep(keep);
        }
        return root;
    }
}

/// <summary>Finds what a short ray hits first. Boxes in boxes, halved along their longest side.</summary>
sealed class TriangleTree
{
    struct Triangle { public Vector3 A, AB, AC, Middle; public int Owner; }
    struct Node { public Vector3 Min, Max; public int First, Count, Right; }       // Count 0: two halves, the left one follows

    const int LeafSize = 4;
    readonly List<Triangle> list = [];
    readonly List<Node> nodes = [];
    /// <summary>
    /// Split sorts this array in place, and each leaf refers to a run of it.
    /// </summary>
    Triangle[] triangles = [];

    public void Add(Vector3 a, Vector3 b, Vector3 c, int owner) =>
        list.Add(new() { A = a, AB = b - a, AC = c - a, Middle = (a + b + c) / 3, Owner = owner });

    public void Build()
    {
        triangles = [.. list];
        if (triangles.Length > 0) Split(0, triangles.Length);
    }

    int Split(int first, int count)
    {
        Vector3 min = new(float.MaxValue), max = new(float.MinValue), low = min, high = max;
        foreach (ref readonly var t in triangles.AsSpan(first, count))
        {
            min = Vector3.Min(Vector3.Min(min, t.A), Vector3.Min(t.A + t.AB, t.A + t.AC));
            max = Vector3.Max(Vector3.Max(max, t.A), Vector3.Max(t.A + t.AB, t.A + t.AC));
            (low, high) = (Vector3.Min(low, t.Middle), Vector3.Max(high, t.Middle));
        }
        // The node takes its place before its halves do, which puts the left half at index at + 1.
        // It starts as a leaf and becomes a branch once both halves exist.
        int at = nodes.Count;
        nodes.Add(new() { Min = min, Max = max, First = first, Count = count });
        var size = high - low;
        // If all middles coincide, no axis can separate them, so such a leaf may hold more than
        // LeafSize.
        if (count <= LeafSize || size == Vector3.Zero) return at;
        int axis = size.X >= size.Y && size.X >= size.Z ? 0 : size.Y >= size.Z ? 1 : 2;
        triangles.AsSpan(first, count).Sort((a, b) => a.Middle[axis].CompareTo(b.Middle[axis]));
        Split(first, count / 2);
        int right = Split(first + count / 2, count - count / 2);
        nodes[at] = nodes[at] with { Count = 0, Right = right };
        return at;
    }

    /// <summary>The owner of the first triangle closer than the given distance, which then shrinks to it, or -1; back: seen from inside.</summary>
    public int Hit(Vector3 from, Vector3 direction, ref float distance, out bool back)
    {
        back = false;
        int owner = -1, depth = 0;
        if (triangles.Length == 0) return owner;
        var inverse = Vector3.One / direction;
        var all = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(nodes);
        // Halving by count keeps the tree about 30 levels deep at worst, and each level leaves at
        // most one extra node waiting, so 64 places suffice.
        Span<int> waiting = stackalloc int[64];
        waiting[depth++] = 0;
        while (depth > 0)
        {
            int at = waiting[--depth];
            ref readonly var node = ref all[at];
            Vector3 a = (node.Min - from) * inverse, b = (node.Max - from) * inverse;
            Vector3 near = Vector3.Min(a, b), far = Vector3.Max(a, b);
            float enter = Max(near.X, Max(near.Y, near.Z)), leave = Min(far.X, Min(far.Y, far.Z));
            // Skips boxes that the ray misses, that lie behind it, or that begin beyond the
            // nearest hit so far.
            if (enter > leave || leave < 0 || enter > distance) continue;
            if (node.Count == 0)
            {
                waiting[depth++] = node.Right;
                waiting[depth++] = at + 1;
                continue;
            }
            for (int i = node.First; i < node.First + node.Count; i++)
            {
                ref readonly var t = ref triangles[i];
                // Möller–Trumbore test: u and w are the shares of AB and AC at the hit point, and
                // a det near zero means that the ray runs parallel to the triangle.
                var p = Vector3.Cross(direction, t.AC);
                float det = Vector3.Dot(t.AB, p);
                if (Abs(det) < 1e-9f) continue;
                var s = from - t.A;
                float u = Vector3.Dot(s, p) / det;
                if (u < 0 || u > 1) continue;
                var q = Vector3.Cross(s, t.AB);
                float w = Vector3.Dot(direction, q) / det, hit = Vector3.Dot(t.AC, q) / det;
                if (w < 0 || u + w > 1 || hit <= 0 || hit >= distance) continue;
                (distance, owner) = (hit, t.Owner);
                // A negative det means that the ray runs along the cross product of AB and AC, so
                // it meets the triangle from behind.
                back = det < 0;
            }
        }
        return owner;
    }
}
