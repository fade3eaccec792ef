using System.Numerics;
using static System.MathF;

namespace Toys;

public struct Vertex
{
    public Vector3 P, N, C;      // position, normal, colour (sRGB, 0..1)
    public float Tint, Gloss;    // Tint 1 = takes the team colour; Gloss 0 matt .. 1 toy plastic, negative = glows (clouds, smoke)
}

public sealed class Shape
{
    public readonly List<Vertex> V = [];
    public readonly List<int> I = [];

    /// <summary>Set while a recipe runs: 0 close-up, 1 battle camera (about half the triangles), 2 shadow caster (crude blocks).</summary>
    [ThreadStatic] public static int Level;
    static int Sides(int near) => Level == 0 ? near : Level == 1 ? Math.Max(4, (near * 5 + 4) / 8) : 6;

    // ------------------------------------------------------------------ primitives

    /// <summary>Rounded box. round 0 = one chamfer (24 vertices), 1.. = finer; cuts = extra loops on the flat areas for Warp and AO.</summary>
    public static Shape Box(float x, float y, float z, float r, int round = 0, int cuts = 0)
    {
        var s = new Shape();
        if (Level == 2) { float k = r > .45f * Min(x, Min(y, z)) ? .8f : 1; (x, y, z, r, round) = (x * k, y * k, z * k, 0, 0); }      // a ball becomes a slightly smaller cube
        if (Level == 1) { round = round == 3 ? 2 : Math.Max(0, round - 1); if (r < .065f) (r, round) = (0, 0); }                       // thin bevels are under 4 pixels
        var h = new Vector3(x, y, z) / 2;
        r = Min(r, Min(h.X, Min(h.Y, h.Z)));
        var inner = h - new Vector3(r);
        if (round == 0) return s.ChamferBox(h, inner);
        for (int face = 0; face < 6; face++)
        {
            int a = face % 3, b = (a + 1) % 3, c = (a + 2) % 3;
            float sign = face < 3 ? 1 : -1;
            var us = Samples(inner[b], r, round, cuts);
            var vs = Samples(inner[c], r, round, cuts);
            int first = s.V.Count;
            foreach (float u in us)
                foreach (float v in vs)
                {
                    var p = new Vector3();
                    p[a] = sign * h[a]; p[b] = u; p[c] = v;
                    var core = Vector3.Clamp(p, -inner, inner);
                    var n = Vector3.Normalize(p - core);
                    s.V.Add(new Vertex { P = core + n * r, N = n, C = Vector3.One });
                }
            s.Grid(first, us.Count, vs.Count);
        }
        return s.Weld();

        static List<float> Samples(float flat, float r, int round, int cuts)
        {
            var list = new List<float>();
            for (int k = round; k >= 0; k--) list.Add(-flat - r * Tan(k * PI / 4 / round));
            if (flat > 1e-4f)
            {
                for (int k = 1; k <= cuts; k++) list.Add(-flat + 2 * flat * k / (cuts + 1));
                for (int k = 0; k <= round; k++) list.Add(flat + r * Tan(k * PI / 4 / round));
            }
            else for (int k = 1; k <= round; k++) list.Add(r * Tan(k * PI / 4 / round));
            return list;
        }
    }

    Shape ChamferBox(Vector3 h, Vector3 inner)
    {
        // every corner has three vertices, one per face: flat faces stay flat, chamfers shade like a rounded edge
        int Corner(int axis, int sx, int sy, int sz) => axis * 8 + (sx > 0 ? 4 : 0) + (sy > 0 ? 2 : 0) + (sz > 0 ? 1 : 0);
        for (int axis = 0; axis < 3; axis++)
            for (int k = 0; k < 8; k++)
            {
                var sign = new Vector3((k & 4) > 0 ? 1 : -1, (k & 2) > 0 ? 1 : -1, (k & 1) > 0 ? 1 : -1);
                var p = inner * sign; var n = new Vector3();
                p[axis] = h[axis] * sign[axis]; n[axis] = sign[axis];
                V.Add(new Vertex { P = p, N = n, C = Vector3.One });
            }
        void Face(params int[] q) { for (int i = 2; i < q.Length; i++) Triangle(q[0], q[i - 1], q[i]); }
        for (int axis = 0; axis < 3; axis++)
            foreach (int s in new[] { -1, 1 })
                Face([.. new[] { (-1, -1), (1, -1), (1, 1), (-1, 1) }.Select(q => At(axis, s, q.Item1, q.Item2, axis))]);
        for (int axis = 0; axis < 3; axis++)                       // edges parallel to 'axis'
            foreach (var (u, v) in new[] { (-1, -1), (1, -1), (1, 1), (-1, 1) })
                Face(At(axis, -1, u, v, (axis + 1) % 3), At(axis, 1, u, v, (axis + 1) % 3), At(axis, 1, u, v, (axis + 2) % 3), At(axis, -1, u, v, (axis + 2) % 3));
        for (int k = 0; k < 8; k++)
            Face(k, 8 + k, 16 + k);
        return this;

        int At(int axis, int s, int u, int v, int owner)
        {
            Span<int> sign = stackalloc int[3];
            sign[axis] = s; sign[(axis + 1) % 3] = u; sign[(axis + 2) % 3] = v;
            return Corner(owner, sign[0], sign[1], sign[2]);
        }
    }

    /// <summary>Ball or egg: a rounded box that is nothing but rounding (even triangles, no poles).</summary>
    public static Shape Ball(float x, float y, float z, int round = 2) =>
        Box(1, 1, 1, .5f, round).Scale(x, y, z);

    /// <summary>Turns a (radius, height) profile, bottom to top, around the Y axis.</summary>
    public static Shape Lathe(int sides, params (float r, float y)[] profile) => Lathe(sides, 1, profile);

    /// <param name="stripes">To be painted around the axis: each keeps whole sides, from afar too.</param>
    public static Shape Lathe(int sides, int stripes, params (float r, float y)[] profile)
    {
        var s = new Shape();
        sides = Sides(sides);
        if (Level == 1) sides = Math.Max(1, (sides + stripes / 2) / stripes) * stripes;
        if (Level == 2) profile = [.. profile.Where((q, i) => i == 0 || i == profile.Length - 1 || i % 2 == 1 && q.r > .15f * profile.Max(o => o.r))];
        var p = profile.Select(q => new Vector2(q.r, q.y)).ToArray();
        var rows = ProfileNormals(p, false);
        foreach (var (at, n) in rows)
            for (int k = 0; k < sides; k++)
            {
                var (sin, cos) = SinCos(k * Tau / sides);
                s.V.Add(new Vertex { P = new(at.X * cos, at.Y, at.X * sin), N = new(n.X * cos, n.Y, n.X * sin), C = Vector3.One });
            }
        for (int row = 0; row + 1 < rows.Count; row++)
        {
            if (rows[row].at == rows[row + 1].at) continue;        // hard edge: same place, two normals
            for (int k = 0; k < sides; k++)
            {
                int a = row * sides + k, b = row * sides + (k + 1) % sides;
                s.Triangle(a, a + sides, b + sides); s.Triangle(a, b + sides, b);
            }
        }
        return s.Weld();
    }

    /// <summary>Cylinder or cone with bevelled rims, standing on y = 0.</summary>
    public static Shape Cylinder(float bottom, float top, float height, float bevel = .03f, int sides = 12) => Level == 1 && bevel < .05f ?
        Lathe(sides, (0, 0), (bottom, 0), (top, height), (0, height)) : Lathe(sides, (0, 0), (bottom - bevel, 0), (bottom, bevel), (top, height - bevel), (top - bevel, height), (0, height));

    public static Shape Capsule(float r, float length, int sides = 8, int rings = 3)
    {
        var p = new List<(float, float)>();
        for (int k = 0; k <= rings; k++) { var (s, c) = SinCos(k * PI / 2 / rings); p.Add((r * s, r - r * c)); }
        for (int k = 0; k <= rings; k++) { var (s, c) = SinCos(k * PI / 2 / rings); p.Add((r * c, length - r + r * s)); }
        return Lathe(sides, [.. p]);
    }

    public static Shape Torus(float radius, float thick, int sides = 16, int ring = 8)
    {
        sides = Sides(sides);
        var path = Enumerable.Range(0, sides).Select(k => new Vector3(Cos(k * Tau / sides), 0, -Sin(k * Tau / sides)) * radius).ToArray();
        return Tube(thick, ring, true, path);
    }

    /// <summary>Round bar along a path, with rounded ends.</summary>
    public static Shape Tube(float r, int sides, bool closed, params Vector3[] path)
    {
        var s = new Shape();
        if (Level > 0) sides = Math.Max(5 - Level, sides / 2);
        int n = path.Length;
        var rows = new List<(Vector3 at, Vector3 dir, float r, float lean)>();
        for (int i = 0; i < n; i++)
        {
            var before = closed ? path[(i + n - 1) % n] : path[Math.Max(i - 1, 0)];
            var after = closed ? path[(i + 1) % n] : path[Math.Min(i + 1, n - 1)];
            var dir = Vector3.Normalize(after - before);
            if (!closed && i == 0) { rows.Add((path[0] - dir * r * .8f, dir, 0, -1)); rows.Add((path[0] - dir * r * .45f, dir, r * .72f, -.6f)); }
            rows.Add((path[i], dir, r, 0));
            if (!closed && i == n - 1) { rows.Add((path[i] + dir * r * .45f, dir, r * .72f, .6f)); rows.Add((path[i] + dir * r * .8f, dir, 0, 1)); }
        }
        var side = Vector3.Normalize(Vector3.Cross(rows[0].dir, Abs(rows[0].dir.Y) > .9f ? Vector3.UnitX : Vector3.UnitY));
        foreach (var row in rows)
        {
            side = Vector3.Normalize(side - row.dir * Vector3.Dot(side, row.dir));
            var up = Vector3.Cross(row.dir, side);
            for (int k = 0; k < sides; k++)
            {
                var (sin, cos) = SinCos(k * Tau / sides);
                var radial = side * cos + up * sin;
                s.V.Add(new Vertex { P = row.at + radial * row.r, N = Vector3.Normalize(radial * (1 - Abs(row.lean)) + row.dir * row.lean), C = Vector3.One });
            }
        }
        int last = closed ? rows.Count : rows.Count - 1;
        for (int row = 0; row < last; row++)
            for (int k = 0; k < sides; k++)
            {
                int next = (row + 1) % rows.Count * sides, a = row * sides + k, b = row * sides + (k + 1) % sides;
                s.Triangle(a, b, next + (k + 1) % sides); s.Triangle(a, next + (k + 1) % sides, next + k);
            }
        return s.Weld();
    }

    /// <summary>Extrudes an outline (counter-clockwise in XY) along Z with bevelled rims: stars, arches, arrows, body profiles.</summary>
    public static Shape Extrude(float depth, float bevel, params (float x, float y)[] outline)
    {
        var s = new Shape();
        if (Level == 2 || Level == 1 && bevel < .03f) bevel = 0;
        var p = outline.Select(q => new Vector2(q.x, q.y)).ToArray();
        int n = p.Length;
        var inset = new Vector2[n];
        for (int i = 0; i < n; i++)
        {
            Vector2 a = Vector2.Normalize(p[i] - p[(i + n - 1) % n]), b = Vector2.Normalize(p[(i + 1) % n] - p[i]);
            Vector2 na = new(-a.Y, a.X), nb = new(-b.Y, b.X);
            inset[i] = p[i] + (na + nb) * (bevel / Max(.35f, 1 + Vector2.Dot(na, nb)));
        }
        var ring = ProfileNormals(p, true);
        foreach (float z in new[] { depth / 2 - bevel, bevel - depth / 2 })       // side wall
            foreach (var (at, nor) in ring) s.V.Add(new Vertex { P = new(at, z), N = new(nor, 0), C = Vector3.One });
        int m = ring.Count;
        for (int i = 0; i < m; i++)
        {
            int j = (i + 1) % m;
            if (ring[i].at == ring[j].at) continue;
            s.Triangle(i, i + m, j + m); s.Triangle(i, j + m, j);
        }
        var cap = Triangulate(inset);
        foreach (int sign in new[] { 1, -1 })                                     // caps and bevels
        {
            int first = s.V.Count, wall = sign > 0 ? 0 : m;
            foreach (var q in inset) s.V.Add(new Vertex { P = new(q, sign * depth / 2), N = new(0, 0, sign), C = Vector3.One });
            for (int i = 0; i < cap.Count; i += 3) s.Triangle(first + cap[i], first + cap[i + 1], first + cap[i + 2]);
            for (int i = 0; i < m; i++)
            {
                int j = (i + 1) % m, a = first + Array.IndexOf(p, ring[i].at), b = first + Array.IndexOf(p, ring[j].at);
                if (a != b) { s.Triangle(a, wall + i, wall + j); s.Triangle(a, wall + j, b); }
            }
        }
        return s;
    }

    /// <summary>Smooth skin over rows of points; inward turns its face to the middle of the rows.</summary>
    public static Shape Loft(Vector3[][] rows, bool inward = false)
    {
        var s = new Shape();
        int n = rows.Length, m = rows[0].Length;
        for (int i = 0; i < n; i++)
        {
            var middle = rows[i].Aggregate(Vector3.Zero, (sum, p) => sum + p) / m;
            for (int j = 0; j < m; j++)
            {
                Vector3 along = rows[Math.Min(i + 1, n - 1)][j] - rows[Math.Max(i - 1, 0)][j], across = rows[i][Math.Min(j + 1, m - 1)] - rows[i][Math.Max(j - 1, 0)];
                var normal = Vector3.Cross(along, across);
                normal = normal.LengthSquared() > 1e-12f ? Vector3.Normalize(normal) : Vector3.UnitY;
                if (Vector3.Dot(normal, rows[i][j] - middle) < 0 != inward) normal = -normal;
                s.V.Add(new Vertex { P = rows[i][j], N = normal, C = Vector3.One });
            }
        }
        s.Grid(0, n, m);
        return s;
    }

    /// <summary>Flat patch on the ground (outline counter-clockwise seen from above, x to the right, y away from the viewer).</summary>
    public static Shape Patch(params (float x, float y)[] outline)
    {
        var s = new Shape();
        var p = outline.Select(q => new Vector2(q.x, q.y)).ToArray();
        foreach (var q in p) s.V.Add(new Vertex { P = new(q.X, 0, -q.Y), N = Vector3.UnitY, C = Vector3.One });
        var t = Triangulate(p);
        for (int i = 0; i < t.Count; i += 3) s.Triangle(t[i], t[i + 1], t[i + 2]);
        return s;
    }

    /// <summary>Painted line on the ground.</summary>
    public static Shape Line(float width, bool closed, params (float x, float y)[] path)
    {
        var s = new Shape();
        int n = path.Length;
        for (int i = 0; i < n; i++)
        {
            Vector2 P(int k) { var q = path[closed ? (k + n) % n : Math.Clamp(k, 0, n - 1)]; return new(q.x, q.y); }
            Vector2 dir = Vector2.Normalize(P(i + 1) - P(i - 1)), side = new Vector2(-dir.Y, dir.X) * width / 2;
            foreach (var q in new[] { P(i) + side, P(i) - side }) s.V.Add(new Vertex { P = new(q.X, 0, -q.Y), N = Vector3.UnitY, C = Vector3.One });
        }
        for (int i = 0; i < (closed ? n : n - 1); i++)
        {
            int a = i * 2, b = (i + 1) % n * 2;
            s.Triangle(a, a + 1, b + 1); s.Triangle(a, b + 1, b);
        }
        return s;
    }

    /// <summary>Rounds the corners of an outline before Extrude.</summary>
    public static (float, float)[] Round(float r, int steps, params (float x, float y)[] outline)
    {
        var result = new List<(float, float)>();
        for (int i = 0; i < outline.Length; i++)
        {
            Vector2 P(int k) { var q = outline[(k + outline.Length) % outline.Length]; return new(q.x, q.y); }
            Vector2 at = P(i), a = P(i - 1) - at, b = P(i + 1) - at;
            float cut = Min(r, Min(a.Length(), b.Length()) * .48f);
            Vector2 from = at + Vector2.Normalize(a) * cut, to = at + Vector2.Normalize(b) * cut;
            for (int k = 0; k <= steps; k++)
            {
                float t = k / (float)steps;
                var q = Vector2.Lerp(Vector2.Lerp(from, at, t), Vector2.Lerp(at, to, t), t);
                result.Add((q.X, q.Y));
            }
        }
        return [.. result];
    }

    // ------------------------------------------------------------------ fluent changes

    public Shape Map(Func<Vertex, Vertex> change)
    {
        for (int i = 0; i < V.Count; i++) V[i] = change(V[i]);
        return this;
    }
    public Shape Move(float x, float y, float z) => Map(v => { v.P += new Vector3(x, y, z); return v; });
    public Shape Turn(float x, float y, float z)
    {
        var q = Clip.Degrees(x, y, z);
        return Map(v => { v.P = Vector3.Transform(v.P, q); v.N = Vector3.Transform(v.N, q); return v; });
    }
    public Shape Scale(float x, float y, float z)
    {
        var k = new Vector3(x, y, z);
        Map(v => { v.P *= k; v.N = Vector3.Normalize(v.N / k); return v; });
        if (x * y * z < 0) for (int i = 0; i < I.Count; i += 3) (I[i], I[i + 1]) = (I[i + 1], I[i]);
        return this;
    }
    /// <summary>Free deformation; the normals follow.</summary>
    public Shape Warp(Func<Vector3, Vector3> f) => Map(v =>
    {
        const float e = .002f;
        var p = f(v.P);
        Vector3 a = f(v.P + new Vector3(e, 0, 0)) - p, b = f(v.P + new Vector3(0, e, 0)) - p, c = f(v.P + new Vector3(0, 0, e)) - p;
        v.N = Vector3.Normalize(v.N.X * Vector3.Cross(b, c) + v.N.Y * Vector3.Cross(c, a) + v.N.Z * Vector3.Cross(a, b));
        v.P = p;
        return v;
    });
    public Shape Paint(string hex, float gloss = .25f) => Map(v => { v.C = Rgb(hex); v.Gloss = gloss; v.Tint = 0; return v; });
    /// <summary>Sharp borders between colours: each triangle takes the colour for its middle; none leaves it as it is.</summary>
    public Shape PaintFaces(Func<Vector3, string?> color)
    {
        var copies = new Dictionary<(int, string), int>();
        for (int i = 0; i < I.Count; i += 3)
        {
            if (color((V[I[i]].P + V[I[i + 1]].P + V[I[i + 2]].P) / 3) is not { } hex) continue;
            for (int k = i; k < i + 3; k++)
            {
                if (!copies.TryGetValue((I[k], hex), out int copy))
                {
                    copies[(I[k], hex)] = copy = V.Count;
                    V.Add(V[I[k]] with { C = Rgb(hex), Tint = 0 });
                }
                I[k] = copy;
            }
        }
        return this;
    }

    /// <summary>The sector of a turned shape that a point lies in, counted round the y axis.</summary>
    public static int Sector(Vector3 p, int count) => (int)Floor((Atan2(p.Z, p.X) / Tau + 1) * count) % count;

    /// <summary>Takes the team colour at run time (the file holds near-white).</summary>
    public Shape Team(float shade = 1, float gloss = .6f) => Map(v => { v.C = new(shade); v.Gloss = gloss; v.Tint = 1; return v; });
    /// <summary>Vertical gradient: multiplies the colour from low (bottom) to high (top).</summary>
    public Shape Fade(float low, float high = 1)
    {
        float min = V.Min(v => v.P.Y), max = V.Max(v => v.P.Y);
        return Map(v => { v.C *= low + (high - low) * (v.P.Y - min) / (max - min); return v; });
    }
    public Shape Add(params Shape[] others)
    {
        foreach (var o in others)
        {
            int first = V.Count;
            V.AddRange(o.V);
            I.AddRange(o.I.Select(i => i + first));
        }
        return this;
    }
    /// <summary>Removes faces nobody will ever see (by middle and direction): hidden tops cost a full layer of pixels each.</summary>
    public Shape Cut(Func<Vector3, Vector3, bool> hidden)
    {
        Keep([.. Enumerable.Range(0, I.Count / 3).Select(k =>
        {
            Vector3 a = V[I[k * 3]].P, b = V[I[k * 3 + 1]].P, c = V[I[k * 3 + 2]].P;
            return !hidden((a + b + c) / 3, Vector3.Normalize(Vector3.Cross(b - a, c - a)));
        })]);
        return this;
    }
    public Shape Copy() => new Shape().Add(this);
    /// <summary>The shape and its mirror image at -x.</summary>
    public Shape Both() => Add(Copy().Scale(-1, 1, 1));

    public static Vector3 Rgb(string hex)
    {
        int v = Convert.ToInt32(hex.TrimStart('#'), 16);
        return new Vector3(v >> 16, v >> 8 & 255, v & 255) / 255;
    }

    // ------------------------------------------------------------------ helpers

    void Triangle(int a, int b, int c)
    {
        if (Vector3.Cross(V[b].P - V[a].P, V[c].P - V[a].P).LengthSquared() < 1e-13f) return;
        // orient by the normals, so that recipes need not care about winding
        bool outward = Vector3.Dot(Vector3.Cross(V[b].P - V[a].P, V[c].P - V[a].P), V[a].N + V[b].N + V[c].N) > 0;
        I.Add(a); I.Add(outward ? b : c); I.Add(outward ? c : b);
    }

    void Grid(int first, int rows, int columns)
    {
        for (int i = 0; i + 1 < rows; i++)
            for (int j = 0; j + 1 < columns; j++)
            {
                int a = first + i * columns + j;
                Triangle(a, a + columns, a + columns + 1); Triangle(a, a + columns + 1, a + 1);
            }
    }

    /// <summary>For every vertex: the size (box diagonal) of the connected piece it belongs to.</summary>
    internal float[] Pieces()
    {
        var root = Enumerable.Range(0, V.Count).ToArray();
        int Find(int i) { while (root[i] != i) i = root[i] = root[root[i]]; return i; }
        var place = new Dictionary<Vector3, int>();                 // hard edges: several vertices in one place
        for (int i = 0; i < V.Count; i++) { if (!place.TryAdd(V[i].P, i)) root[Find(i)] = Find(place[V[i].P]); }
        for (int i = 0; i < I.Count; i += 3) { root[Find(I[i])] = Find(I[i + 1]); root[Find(I[i + 2])] = Find(I[i + 1]); }
        return [.. Enumerable.Range(0, V.Count).GroupBy(Find).SelectMany(g =>
        {
            Vector3 min = new(1e9f), max = new(-1e9f);
            foreach (int i in g) { min = Vector3.Min(min, V[i].P); max = Vector3.Max(max, V[i].P); }
            return g.Select(i => (i, (max - min).Length()));
        }).OrderBy(p => p.i).Select(p => p.Item2)];
    }

    /// <summary>Keeps the marked triangles and the vertices they use.</summary>
    internal void Keep(bool[] triangle)
    {
        var map = new Dictionary<int, int>(); var v = new List<Vertex>(); var index = new List<int>();
        for (int i = 0; i < I.Count; i++)
        {
            if (!triangle[i / 3]) continue;
            if (!map.TryGetValue(I[i], out int k)) { map[I[i]] = k = v.Count; v.Add(V[I[i]]); }
            index.Add(k);
        }
        V.Clear(); V.AddRange(v); I.Clear(); I.AddRange(index);
    }

    Shape Weld()
    {
        var seen = new Dictionary<(int, int, int, int, int, int), int>();
        var map = new int[V.Count];
        var kept = new List<Vertex>();
        for (int i = 0; i < V.Count; i++)
        {
            Vector3 p = V[i].P * 4000, n = V[i].N * 50;
            var key = ((int)Round(p.X), (int)Round(p.Y), (int)Round(p.Z), (int)Round(n.X), (int)Round(n.Y), (int)Round(n.Z));
            if (!seen.TryGetValue(key, out map[i])) { seen[key] = map[i] = kept.Count; kept.Add(V[i]); }
        }
        V.Clear(); V.AddRange(kept);
        for (int i = 0; i < I.Count; i++) I[i] = map[I[i]];
        return this;

        static float Round(float x) => MathF.Round(x);
    }

    /// <summary>Normals along a 2D line: long segments win over short bevels; corners sharper than 50 degrees stay hard.</summary>
    static List<(Vector2 at, Vector2 n)> ProfileNormals(Vector2[] p, bool closed)
    {
        var list = new List<(Vector2, Vector2)>();
        Vector2 Out(Vector2 a, Vector2 b) { var d = b - a; return new(d.Y, -d.X); }
        for (int i = 0; i < p.Length; i++)
        {
            bool first = !closed && i == 0, last = !closed && i == p.Length - 1;
            var a = first ? default : Out(p[(i + p.Length - 1) % p.Length], p[i]);
            var b = last ? default : Out(p[i], p[(i + 1) % p.Length]);
            if (first || last) { list.Add((p[i], Vector2.Normalize(a + b))); continue; }
            if (Vector2.Dot(Vector2.Normalize(a), Vector2.Normalize(b)) < .64f)
            { list.Add((p[i], Vector2.Normalize(a))); list.Add((p[i], Vector2.Normalize(b))); }
            else list.Add((p[i], Vector2.Normalize(a * a.Length() + b * b.Length())));
        }
        if (!closed)
            for (int i = 0; i < list.Count; i += Math.Max(1, list.Count - 1))       // poles look straight up or down
                if (list[i].Item1.X < 1e-5f && Abs(list[i].Item2.Y) > .5f) list[i] = (list[i].Item1, new(0, Sign(list[i].Item2.Y)));
        return list;
    }

    static List<int> Triangulate(Vector2[] p)
    {
        var left = Enumerable.Range(0, p.Length).ToList();
        var result = new List<int>();
        float Area(Vector2 a, Vector2 b, Vector2 c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
        while (left.Count > 2)
        {
            int ear = Enumerable.Range(0, left.Count).FirstOrDefault(i =>
            {
                Vector2 a = p[left[(i + left.Count - 1) % left.Count]], b = p[left[i]], c = p[left[(i + 1) % left.Count]];
                if (Area(a, b, c) <= 0) return false;
                return !left.Any(k => p[k] != a && p[k] != b && p[k] != c && Area(a, b, p[k]) >= 0 && Area(b, c, p[k]) >= 0 && Area(c, a, p[k]) >= 0);
            }, 0);
            result.AddRange([left[(ear + left.Count - 1) % left.Count], left[ear], left[(ear + 1) % left.Count]]);
            left.RemoveAt(ear);
        }
        return result;
    }
}
