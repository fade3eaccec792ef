using System.Numerics;
using static System.MathF;

namespace Toys;

public struct Vertex
{
    /// <summary>Position, normal, and colour (sRGB, 0..1).</summary>
    public Vector3 P, N, C;

    /// <summary>1 takes the team colour.</summary>
    public float Tint;

    /// <summary>0 matt .. 1 toy plastic, negative = glows (clouds, smoke).</summary>
    public float Gloss;
}

public sealed class Shape
{
    /// <summary>The vertices.</summary>
    public readonly List<Vertex> V = [];

    /// <summary>The triangles: three numbers of vertices for each.</summary>
    public readonly List<int> I = [];

    /// <summary>Set while a recipe runs: 0 close-up, 1 battle camera (about half the triangles), 2 shadow caster (crude blocks).</summary>
    [ThreadStatic] public static int Level;

    static int Sides(int near) => Level == 0 ? near : Level == 1 ? Math.Max(4, (near * 5 + 4) / 8) : 6;

    // ---- solids

    /// <summary>Rounded box.</summary>
    /// <param name="r">Radius of its edges.</param>
    /// <param name="round">0: one chamfer (24 vertices); 1 and more: finer.</param>
    /// <param name="cuts">Extra lines over the flat areas, where Warp or darkened creases need them.</param>
    public static Shape Box(float x, float y, float z, float r, int round = 0, int cuts = 0)
    {
        if (Level == 1)
        {
            round = round == 3 ? 2 : Math.Max(0, round - 1);
            // Thin bevels are under 4 pixels.
            if (r < .065f) (r, round) = (0, 0);
        }
        if (Level == 2)
        {
            // A ball becomes a slightly smaller cube.
            float size = r > .45f * Min(x, Min(y, z)) ? .8f : 1;
            (x, y, z, r, round) = (x * size, y * size, z * size, 0, 0);
        }

        var half = new Vector3(x, y, z) / 2;
        r = Min(r, Min(half.X, Min(half.Y, half.Z)));
        var inner = half - new Vector3(r);
        if (round == 0) return ChamferBox(half, inner);

        var s = new Shape();
        for (int face = 0; face < 6; face++)
        {
            int axis = face % 3, across = (axis + 1) % 3, up = (axis + 2) % 3;
            var columns = Samples(inner[across], r, round, cuts);
            var rows = Samples(inner[up], r, round, cuts);
            int first = s.V.Count;
            foreach (float u in columns)
                foreach (float v in rows)
                {
                    var onBox = new Vector3();
                    onBox[axis] = face < 3 ? half[axis] : -half[axis];
                    onBox[across] = u;
                    onBox[up] = v;
                    var core = Vector3.Clamp(onBox, -inner, inner);
                    var normal = Vector3.Normalize(onBox - core);
                    s.Point(core + normal * r, normal);
                }
            s.Grid(first, columns.Count, rows.Count);
        }
        return s.Weld();

        // Where the lines of a face run: close together on the rounding, and some on the flat area between.
        static List<float> Samples(float flat, float r, int round, int cuts)
        {
            var list = new List<float>();
            for (int k = round; k >= 0; k--) list.Add(-flat - r * Tan(k * PI / 4 / round));
            // Without a flat area both roundings share the line in the middle.
            if (flat > 1e-4f)
            {
                for (int k = 1; k <= cuts; k++) list.Add(-flat + 2 * flat * k / (cuts + 1));
                list.Add(flat);
            }
            for (int k = 1; k <= round; k++) list.Add(flat + r * Tan(k * PI / 4 / round));
            return list;
        }
    }

    /// <summary>Every corner has three vertices, one for each face: flat faces stay flat, chamfers shade like a rounded edge.</summary>
    static Shape ChamferBox(Vector3 half, Vector3 inner)
    {
        var s = new Shape();
        for (int axis = 0; axis < 3; axis++)
            for (int corner = 0; corner < 8; corner++)
            {
                var sign = new Vector3((corner & 4) > 0 ? 1 : -1, (corner & 2) > 0 ? 1 : -1, (corner & 1) > 0 ? 1 : -1);
                Vector3 at = inner * sign, normal = new();
                at[axis] = half[axis] * sign[axis];
                normal[axis] = sign[axis];
                s.Point(at, normal);
            }

        // faces
        for (int axis = 0; axis < 3; axis++)
            foreach (int side in new[] { -1, 1 })
                s.Quad(At(axis, side, -1, -1, axis), At(axis, side, 1, -1, axis), At(axis, side, 1, 1, axis), At(axis, side, -1, 1, axis));

        // edges along each axis
        for (int axis = 0; axis < 3; axis++)
        {
            int one = (axis + 1) % 3, other = (axis + 2) % 3;
            foreach (var (u, v) in new[] { (-1, -1), (1, -1), (1, 1), (-1, 1) })
                s.Quad(At(axis, -1, u, v, one), At(axis, 1, u, v, one), At(axis, 1, u, v, other), At(axis, -1, u, v, other));
        }

        for (int corner = 0; corner < 8; corner++)
            s.Triangle(corner, 8 + corner, 16 + corner);
        return s;

        // A corner by its side on the axis and on the two that follow; the vertex is the one for the face that looks along "face".
        static int At(int axis, int side, int u, int v, int face)
        {
            Span<int> sign = stackalloc int[3];
            sign[axis] = side;
            sign[(axis + 1) % 3] = u;
            sign[(axis + 2) % 3] = v;
            return face * 8 + (sign[0] > 0 ? 4 : 0) + (sign[1] > 0 ? 2 : 0) + (sign[2] > 0 ? 1 : 0);
        }
    }

    /// <summary>Ball or egg: a rounded box that is nothing but rounding (even triangles, no poles).</summary>
    public static Shape Ball(float x, float y, float z, int round = 2) => Box(1, 1, 1, .5f, round).Scale(x, y, z);

    /// <summary>Turns a (radius, height) profile, bottom to top, around the Y axis.</summary>
    public static Shape Lathe(int sides, params (float r, float y)[] profile) => Lathe(sides, 1, profile);

    /// <param name="stripes">To be painted around the axis: each keeps whole sides, from afar too.</param>
    public static Shape Lathe(int sides, int stripes, params (float r, float y)[] profile)
    {
        sides = Sides(sides);
        if (Level == 1) sides = Math.Max(1, (sides + stripes / 2) / stripes) * stripes;
        if (Level == 2)
        {
            // The ends, and every other one of the wide places between them.
            float wide = .15f * profile.Max(q => q.r);
            profile = [.. profile.Where((q, i) => i == 0 || i == profile.Length - 1 || i % 2 == 1 && q.r > wide)];
        }

        var s = new Shape();
        var rows = ProfileNormals([.. profile.Select(q => new Vector2(q.r, q.y))], closed: false);
        foreach (var (at, normal) in rows)
            for (int k = 0; k < sides; k++)
            {
                var (sin, cos) = SinCos(k * Tau / sides);
                s.Point(new(at.X * cos, at.Y, at.X * sin), new(normal.X * cos, normal.Y, normal.X * sin));
            }
        for (int row = 0; row + 1 < rows.Count; row++)
        {
            // A hard edge: the same place with two normals.
            if (rows[row].At == rows[row + 1].At) continue;
            for (int k = 0; k < sides; k++)
            {
                int a = row * sides + k, b = row * sides + (k + 1) % sides;
                s.Quad(a, a + sides, b + sides, b);
            }
        }
        return s.Weld();
    }

    /// <summary>Cylinder or cone with bevelled rims, standing on y = 0.</summary>
    public static Shape Cylinder(float bottom, float top, float height, float bevel = .03f, int sides = 12)
    {
        if (Level == 1 && bevel < .05f) return Lathe(sides, (0, 0), (bottom, 0), (top, height), (0, height));
        return Lathe(sides, (0, 0), (bottom - bevel, 0), (bottom, bevel), (top, height - bevel), (top - bevel, height), (0, height));
    }

    public static Shape Capsule(float r, float length, int sides = 8, int rings = 3)
    {
        var profile = new List<(float, float)>();
        for (int k = 0; k <= rings; k++)
        {
            var (sin, cos) = SinCos(k * PI / 2 / rings);
            profile.Add((r * sin, r - r * cos));
        }
        for (int k = 0; k <= rings; k++)
        {
            var (sin, cos) = SinCos(k * PI / 2 / rings);
            profile.Add((r * cos, length - r + r * sin));
        }
        return Lathe(sides, [.. profile]);
    }

    public static Shape Torus(float radius, float thick, int sides = 16, int ring = 8)
    {
        sides = Sides(sides);
        var path = Enumerable.Range(0, sides).Select(k => new Vector3(Cos(k * Tau / sides), 0, -Sin(k * Tau / sides)) * radius);
        return Tube(thick, ring, true, [.. path]);
    }

    /// <summary>Round bar along a path, with rounded ends.</summary>
    public static Shape Tube(float r, int sides, bool closed, params Vector3[] path)
    {
        if (Level > 0) sides = Math.Max(5 - Level, sides / 2);

        // Each row is a ring of vertices; Lean tells how far their normals tilt along the way.
        var rows = new List<(Vector3 At, Vector3 Way, float Radius, float Lean)>();
        int n = path.Length;
        for (int i = 0; i < n; i++)
        {
            var before = closed ? path[(i + n - 1) % n] : path[Math.Max(i - 1, 0)];
            var after = closed ? path[(i + 1) % n] : path[Math.Min(i + 1, n - 1)];
            var way = Vector3.Normalize(after - before);
            if (!closed && i == 0)
            {
                rows.Add((path[i] - way * r * .8f, way, 0, -1));
                rows.Add((path[i] - way * r * .45f, way, r * .72f, -.6f));
            }
            rows.Add((path[i], way, r, 0));
            if (!closed && i == n - 1)
            {
                rows.Add((path[i] + way * r * .45f, way, r * .72f, .6f));
                rows.Add((path[i] + way * r * .8f, way, 0, 1));
            }
        }

        var s = new Shape();
        var side = Vector3.Normalize(Vector3.Cross(rows[0].Way, Abs(rows[0].Way.Y) > .9f ? Vector3.UnitX : Vector3.UnitY));
        foreach (var (at, way, radius, lean) in rows)
        {
            side = Vector3.Normalize(side - way * Vector3.Dot(side, way));
            var up = Vector3.Cross(way, side);
            for (int k = 0; k < sides; k++)
            {
                var (sin, cos) = SinCos(k * Tau / sides);
                var outward = side * cos + up * sin;
                s.Point(at + outward * radius, Vector3.Normalize(outward * (1 - Abs(lean)) + way * lean));
            }
        }
        for (int row = 0; row < (closed ? rows.Count : rows.Count - 1); row++)
            for (int k = 0; k < sides; k++)
            {
                int first = row * sides, next = (row + 1) % rows.Count * sides, beside = (k + 1) % sides;
                s.Quad(first + k, first + beside, next + beside, next + k);
            }
        return s.Weld();
    }

    /// <summary>Extrudes an outline (counter-clockwise in XY) along Z with bevelled rims: stars, arches, arrows, body profiles.</summary>
    public static Shape Extrude(float depth, float bevel, params (float x, float y)[] outline)
    {
        if (Level == 2 || Level == 1 && bevel < .03f) bevel = 0;
        var s = new Shape();
        var rim = outline.Select(q => new Vector2(q.x, q.y)).ToArray();

        // the wall between the bevels: a front and a back row
        var wall = ProfileNormals(rim, closed: true);
        int count = wall.Count;
        foreach (float z in new[] { depth / 2 - bevel, bevel - depth / 2 })
            foreach (var (at, normal) in wall)
                s.Point(new(at, z), new(normal, 0));
        for (int i = 0; i < count; i++)
        {
            int next = (i + 1) % count;
            if (wall[i].At != wall[next].At) s.Quad(i, i + count, next + count, next);
        }

        // front and back, and the bevels that join them to the wall
        var inset = Inset(rim, bevel);
        var cap = Triangulate(inset);
        foreach (int side in new[] { 1, -1 })
        {
            int first = s.V.Count, wallRow = side > 0 ? 0 : count;
            foreach (var at in inset) s.Point(new(at, side * depth / 2), new(0, 0, side));
            s.Triangles(first, cap);
            for (int i = 0; i < count; i++)
            {
                int next = (i + 1) % count;
                int a = first + Array.IndexOf(rim, wall[i].At), b = first + Array.IndexOf(rim, wall[next].At);
                if (a != b) s.Quad(a, wallRow + i, wallRow + next, b);
            }
        }
        return s;

        static Vector2[] Inset(Vector2[] rim, float by)
        {
            int n = rim.Length;
            var result = new Vector2[n];
            for (int i = 0; i < n; i++)
            {
                Vector2 before = Vector2.Normalize(rim[i] - rim[(i + n - 1) % n]), after = Vector2.Normalize(rim[(i + 1) % n] - rim[i]);
                Vector2 one = new(-before.Y, before.X), other = new(-after.Y, after.X);
                result[i] = rim[i] + (one + other) * (by / Max(.35f, 1 + Vector2.Dot(one, other)));
            }
            return result;
        }
    }

    /// <summary>Smooth skin over rows of points; inward turns its face to the middle of the rows.</summary>
    public static Shape Loft(Vector3[][] rows, bool inward = false)
    {
        var s = new Shape();
        int last = rows.Length - 1, lastInRow = rows[0].Length - 1;
        for (int i = 0; i <= last; i++)
        {
            var middle = rows[i].Aggregate(Vector3.Zero, (sum, p) => sum + p) / rows[i].Length;
            for (int j = 0; j <= lastInRow; j++)
            {
                var along = rows[Math.Min(i + 1, last)][j] - rows[Math.Max(i - 1, 0)][j];
                var across = rows[i][Math.Min(j + 1, lastInRow)] - rows[i][Math.Max(j - 1, 0)];
                var normal = Vector3.Cross(along, across);
                normal = normal.LengthSquared() > 1e-12f ? Vector3.Normalize(normal) : Vector3.UnitY;
                if (Vector3.Dot(normal, rows[i][j] - middle) < 0 != inward) normal = -normal;
                s.Point(rows[i][j], normal);
            }
        }
        s.Grid(0, rows.Length, rows[0].Length);
        return s;
    }

    // ---- flat on the ground, and outlines

    /// <summary>Flat patch on the ground. Its outline runs counter-clockwise for who faces the model: x to his right, y away from him, to -z.</summary>
    public static Shape Patch(params (float x, float y)[] outline)
    {
        var s = new Shape();
        var rim = outline.Select(q => new Vector2(q.x, q.y)).ToArray();
        foreach (var at in rim) s.Point(new(at.X, 0, -at.Y), Vector3.UnitY);
        s.Triangles(0, Triangulate(rim));
        return s;
    }

    /// <summary>Flat rectangle on the ground, from its near left corner to the far right one, seen in the same way.</summary>
    public static Shape Tile(float left, float near, float right, float far) => Patch((left, near), (right, near), (right, far), (left, far));

    /// <summary>Painted line on the ground.</summary>
    public static Shape Line(float width, bool closed, params (float x, float y)[] path)
    {
        var s = new Shape();
        int n = path.Length;
        for (int i = 0; i < n; i++)
        {
            Vector2 at = At(i), way = Vector2.Normalize(At(i + 1) - At(i - 1)), side = new Vector2(-way.Y, way.X) * width / 2;
            foreach (var q in new[] { at + side, at - side }) s.Point(new(q.X, 0, -q.Y), Vector3.UnitY);
        }
        for (int i = 0; i < (closed ? n : n - 1); i++)
        {
            int a = i * 2, b = (i + 1) % n * 2;
            s.Quad(a, a + 1, b + 1, b);
        }
        return s;

        Vector2 At(int k)
        {
            var (x, y) = path[closed ? (k + n) % n : Math.Clamp(k, 0, n - 1)];
            return new(x, y);
        }
    }

    /// <summary>Rounds the corners of an outline before Extrude.</summary>
    public static (float, float)[] Round(float r, int steps, params (float x, float y)[] outline)
    {
        var result = new List<(float, float)>();
        for (int i = 0; i < outline.Length; i++)
        {
            Vector2 at = At(i), back = At(i - 1) - at, ahead = At(i + 1) - at;
            float cut = Min(r, Min(back.Length(), ahead.Length()) * .48f);
            Vector2 from = at + Vector2.Normalize(back) * cut, to = at + Vector2.Normalize(ahead) * cut;
            for (int k = 0; k <= steps; k++)
            {
                float t = k / (float)steps;
                var q = Vector2.Lerp(Vector2.Lerp(from, at, t), Vector2.Lerp(at, to, t), t);
                result.Add((q.X, q.Y));
            }
        }
        return [.. result];

        Vector2 At(int k)
        {
            var (x, y) = outline[(k + outline.Length) % outline.Length];
            return new(x, y);
        }
    }

    // ---- place and form

    public Shape Map(Func<Vertex, Vertex> change)
    {
        for (int i = 0; i < V.Count; i++) V[i] = change(V[i]);
        return this;
    }

    public Shape Move(float x, float y, float z) => Map(v =>
    {
        v.P += new Vector3(x, y, z);
        return v;
    });

    public Shape Turn(float x, float y, float z)
    {
        var turn = Clip.Degrees(x, y, z);
        return Map(v =>
        {
            v.P = Vector3.Transform(v.P, turn);
            v.N = Vector3.Transform(v.N, turn);
            return v;
        });
    }

    public Shape Scale(float size) => Scale(size, size, size);

    public Shape Scale(float x, float y, float z)
    {
        var size = new Vector3(x, y, z);
        Map(v =>
        {
            v.P *= size;
            v.N = Vector3.Normalize(v.N / size);
            return v;
        });
        // A mirrored triangle would show its back.
        if (x * y * z < 0)
            for (int i = 0; i < I.Count; i += 3) (I[i], I[i + 1]) = (I[i + 1], I[i]);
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

    // ---- colour

    public Shape Paint(string hex, float gloss = .25f) => Paint(Rgb(hex), gloss);

    public Shape Paint(Vector3 color, float gloss) => Map(v => v with { C = color, Gloss = gloss, Tint = 0 });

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
    public Shape Team(float shade = 1, float gloss = .6f) => Map(v => v with { C = new(shade), Gloss = gloss, Tint = 1 });

    /// <summary>Darkens what is painted, or above 1 lightens it.</summary>
    public Shape Shade(float light) => Map(v => v with { C = v.C * light });

    /// <summary>Vertical gradient: multiplies the colour from low (bottom) to high (top).</summary>
    public Shape Fade(float low, float high = 1)
    {
        float bottom = V.Min(v => v.P.Y), top = V.Max(v => v.P.Y);
        return Map(v => v with { C = v.C * (low + (high - low) * (v.P.Y - bottom) / (top - bottom)) });
    }

    public static Vector3 Rgb(string hex)
    {
        int v = Convert.ToInt32(hex.TrimStart('#'), 16);
        return new Vector3(v >> 16, v >> 8 & 255, v & 255) / 255;
    }

    // ---- joining and cutting

    public Shape Add(params Shape[] others)
    {
        foreach (var other in others)
        {
            int first = V.Count;
            V.AddRange(other.V);
            I.AddRange(other.I.Select(i => i + first));
        }
        return this;
    }

    public Shape Copy() => new Shape().Add(this);

    /// <summary>The shape and its mirror image at -x.</summary>
    public Shape Both() => Add(Copy().Scale(-1, 1, 1));

    /// <summary>Removes faces nobody will ever see (by middle and direction): hidden tops cost a full layer of pixels each.</summary>
    public Shape Cut(Func<Vector3, Vector3, bool> hidden)
    {
        var seen = new bool[I.Count / 3];
        for (int k = 0; k < seen.Length; k++)
        {
            Vector3 a = V[I[k * 3]].P, b = V[I[k * 3 + 1]].P, c = V[I[k * 3 + 2]].P;
            seen[k] = !hidden((a + b + c) / 3, Vector3.Normalize(Vector3.Cross(b - a, c - a)));
        }
        Keep(seen);
        return this;
    }

    /// <summary>Keeps the marked triangles and the vertices they use.</summary>
    internal void Keep(bool[] triangle)
    {
        var places = new Dictionary<int, int>();
        var vertices = new List<Vertex>();
        var indices = new List<int>();
        for (int i = 0; i < I.Count; i++)
        {
            if (!triangle[i / 3]) continue;
            if (!places.TryGetValue(I[i], out int place))
            {
                places[I[i]] = place = vertices.Count;
                vertices.Add(V[I[i]]);
            }
            indices.Add(place);
        }
        Replace(vertices, indices);
    }

    /// <summary>For every vertex: the size (box diagonal) of the connected piece it belongs to.</summary>
    internal float[] Pieces()
    {
        // Vertices of one piece lead to the same root.
        int[] root = [.. Enumerable.Range(0, V.Count)];

        // At hard edges several vertices lie in one place.
        var places = new Dictionary<Vector3, int>();
        for (int i = 0; i < V.Count; i++)
            if (!places.TryAdd(V[i].P, i)) root[Root(i)] = Root(places[V[i].P]);

        for (int i = 0; i < I.Count; i += 3)
        {
            root[Root(I[i])] = Root(I[i + 1]);
            root[Root(I[i + 2])] = Root(I[i + 1]);
        }

        float[] sizes = new float[V.Count];
        foreach (var piece in Enumerable.Range(0, V.Count).GroupBy(Root))
        {
            Vector3 min = new(1e9f), max = new(-1e9f);
            foreach (int i in piece) (min, max) = (Vector3.Min(min, V[i].P), Vector3.Max(max, V[i].P));
            foreach (int i in piece) sizes[i] = (max - min).Length();
        }
        return sizes;

        int Root(int i)
        {
            while (root[i] != i) i = root[i] = root[root[i]];
            return i;
        }
    }

    // ---- helpers

    void Point(Vector3 at, Vector3 normal) => V.Add(new Vertex { P = at, N = normal, C = Vector3.One });

    void Triangle(int a, int b, int c)
    {
        var normal = Vector3.Cross(V[b].P - V[a].P, V[c].P - V[a].P);
        if (normal.LengthSquared() < 1e-13f) return;
        // Turned by the normals of the vertices, so that recipes need not care about winding.
        bool outward = Vector3.Dot(normal, V[a].N + V[b].N + V[c].N) > 0;
        I.Add(a);
        I.Add(outward ? b : c);
        I.Add(outward ? c : b);
    }

    void Triangles(int first, List<int> corners)
    {
        for (int i = 0; i < corners.Count; i += 3) Triangle(first + corners[i], first + corners[i + 1], first + corners[i + 2]);
    }

    void Quad(int a, int b, int c, int d)
    {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }

    void Grid(int first, int rows, int columns)
    {
        for (int i = 0; i + 1 < rows; i++)
            for (int j = 0; j + 1 < columns; j++)
            {
                int a = first + i * columns + j;
                Quad(a, a + columns, a + columns + 1, a + 1);
            }
    }

    void Replace(List<Vertex> vertices, List<int> indices)
    {
        V.Clear();
        V.AddRange(vertices);
        I.Clear();
        I.AddRange(indices);
    }

    /// <summary>Joins vertices that lie and look alike.</summary>
    Shape Weld()
    {
        var seen = new Dictionary<(int, int, int, int, int, int), int>();
        int[] places = new int[V.Count];
        var kept = new List<Vertex>();
        for (int i = 0; i < V.Count; i++)
        {
            Vector3 p = V[i].P * 4000, n = V[i].N * 50;
            var key = (Whole(p.X), Whole(p.Y), Whole(p.Z), Whole(n.X), Whole(n.Y), Whole(n.Z));
            if (!seen.TryGetValue(key, out places[i]))
            {
                seen[key] = places[i] = kept.Count;
                kept.Add(V[i]);
            }
        }
        Replace(kept, [.. I.Select(i => places[i])]);
        return this;

        static int Whole(float x) => (int)MathF.Round(x);
    }

    /// <summary>Normals along a 2D line: long segments win over short bevels; corners sharper than 50 degrees stay hard.</summary>
    static List<(Vector2 At, Vector2 Normal)> ProfileNormals(Vector2[] line, bool closed)
    {
        var list = new List<(Vector2 At, Vector2 Normal)>();
        int n = line.Length;
        for (int i = 0; i < n; i++)
        {
            bool first = !closed && i == 0, last = !closed && i == n - 1;
            var before = first ? default : Out(line[(i + n - 1) % n], line[i]);
            var after = last ? default : Out(line[i], line[(i + 1) % n]);
            if (first || last)
                list.Add((line[i], Vector2.Normalize(before + after)));
            else if (Vector2.Dot(Vector2.Normalize(before), Vector2.Normalize(after)) < .64f)
            {
                list.Add((line[i], Vector2.Normalize(before)));
                list.Add((line[i], Vector2.Normalize(after)));
            }
            else
                list.Add((line[i], Vector2.Normalize(before * before.Length() + after * after.Length())));
        }

        // Poles look straight up or down.
        if (!closed)
            foreach (int end in new[] { 0, list.Count - 1 })
            {
                var (at, normal) = list[end];
                if (at.X < 1e-5f && Abs(normal.Y) > .5f) list[end] = (at, new(0, Sign(normal.Y)));
            }
        return list;

        static Vector2 Out(Vector2 from, Vector2 to)
        {
            var way = to - from;
            return new(way.Y, -way.X);
        }
    }

    /// <summary>Cuts one ear after the other off an outline; returns three numbers of corners for each triangle.</summary>
    static List<int> Triangulate(Vector2[] outline)
    {
        var left = Enumerable.Range(0, outline.Length).ToList();
        var result = new List<int>();
        while (left.Count > 2)
        {
            int ear = Enumerable.Range(0, left.Count).FirstOrDefault(IsEar, 0);
            result.AddRange([Before(ear), left[ear], After(ear)]);
            left.RemoveAt(ear);
        }
        return result;

        int Before(int i) => left[(i + left.Count - 1) % left.Count];
        int After(int i) => left[(i + 1) % left.Count];

        bool IsEar(int i)
        {
            Vector2 a = outline[Before(i)], b = outline[left[i]], c = outline[After(i)];
            if (Area(a, b, c) <= 0) return false;
            var others = left.Select(k => outline[k]).Where(p => p != a && p != b && p != c);
            return !others.Any(p => Area(a, b, p) >= 0 && Area(b, c, p) >= 0 && Area(c, a, p) >= 0);
        }

        static float Area(Vector2 a, Vector2 b, Vector2 c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
    }
}
