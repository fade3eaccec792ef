/*
 * Builds the mesh for one copy of a particle shape in code, round the origin. Make picks a
 * builder, which adds vertices through Add and joins them by index, so vertices must be added in
 * the order that its index sums expect. Solid shapes send their triangles through Facing, which
 * sorts out the winding; flat ones lie parallel to the xy plane, have normals towards -z and go
 * through BothSides. Make keeps nothing: ParticleDrawing stores the result and repeats it 32
 * times, which is why vertex counts must stay small.
 */
using System.Numerics;
using static System.MathF;

namespace Engine;

/// <summary>The little toys that effects are made of, one unit large. They glow by themselves, since particles catch no shadow.</summary>
static class ParticleShapes
{
    /// <summary>A gloss below 0 glows: with this one a shape is as bright in the shade as in the sun.</summary>
    const float Glowing = -1;

    /// <summary>
    /// Flat is whatever is not listed, so a new solid shape must be added here, or ParticleDrawing
    /// would turn it to the camera or the ground like a plate.
    /// </summary>
    public static bool IsFlat(ParticleShape shape) => shape is not
        (ParticleShape.Puff or ParticleShape.Ball or ParticleShape.Shard or ParticleShape.Coin
        or ParticleShape.Gem or ParticleShape.Drop or ParticleShape.Flame);
    /// <summary>Fades towards its edge: drawn like glass, after everything solid.</summary>
    public static bool IsClear(ParticleShape shape) => shape is ParticleShape.Glow or ParticleShape.Ray;

    /// <summary>
    /// A shape without a case gives an empty mesh instead of an error.
    /// </summary>
    public static PartMesh Make(ParticleShape shape)
    {
        var mesh = new PartMesh();
        switch (shape)
        {
            case ParticleShape.Puff: AddBall(mesh, gloss: -0.2f, tip: 0, bulges: true); break;
            case ParticleShape.Ball: AddBall(mesh, gloss: 0.3f, tip: 0); break;
            case ParticleShape.Drop: AddBall(mesh, gloss: 0.8f, tip: 1); break;
            case ParticleShape.Flame: AddBall(mesh, gloss: -0.8f, tip: 1); break;
            // Four corners of equal radius stand on the axes, so this is a square on its tip; face
            // 1 leaves almost no border.
            case ParticleShape.Shard: AddSolid(mesh, Outline(4, _ => 0.42f), half: 0.12f, gloss: -0.2f, face: 1); break;
            case ParticleShape.Coin: AddSolid(mesh, Outline(12, _ => 0.5f), half: 0.08f, gloss: 0.7f, face: 0.7f); break;
            case ParticleShape.Gem: AddGem(mesh); break;
            case ParticleShape.Flake: AddPlate(mesh, [new(-.5f, -.3f), new(-.5f, .3f), new(.5f, .3f), new(.5f, -.3f)], z: 0, shade: 1); break;
            case ParticleShape.Disc: AddPlate(mesh, Outline(24, _ => 0.5f), z: 0, shade: 1); break;
            // Ten corners, by turns at 0.5 and 0.27, make five points, the first straight up.
            case ParticleShape.Star: AddBadge(mesh, Outline(10, i => i % 2 == 0 ? 0.5f : 0.27f), face: 0.66f, rim: new(0.95f, 0.64f, 0.5f)); break;
            case ParticleShape.Flash: AddFlash(mesh); break;
            case ParticleShape.Tongue: AddTongue(mesh); break;
            case ParticleShape.Heart: AddBadge(mesh, Heart(), face: 0.72f, rim: new(0.75f, 0.6f, 0.7f)); break;
            case ParticleShape.Plus: AddBadge(mesh, Plus(), face: 0.66f, rim: new(0.6f, 0.7f, 0.62f)); break;
            case ParticleShape.Zed: AddZed(mesh); break;
            case ParticleShape.Glow: AddGlow(mesh); break;
            case ParticleShape.Ray: AddRays(mesh); break;
            case ParticleShape.Ring: AddRing(mesh); break;
        }
        return mesh;
    }

    /// <summary>
    /// Corner 0 is straight up and the rest follow towards +x: four corners of radius 0.42 give (0,
    /// 0.42), (0.42, 0), (0, -0.42), (-0.42, 0).
    /// </summary>
    static Vector2[] Outline(int corners, Func<int, float> radius) =>
        [.. Enumerable.Range(0, corners).Select(i => new Vector2(Sin(i * Tau / corners), Cos(i * Tau / corners)) * radius(i))];

    /// <summary>
    /// Dividing by 34 brings the curve to size: x reaches 16 / 34 = 0.47. The 2 shifts it up to
    /// centre it, so that the notch lies at 7 / 34 = 0.21 and the tip at -15 / 34 = -0.44.
    /// </summary>
    static Vector2[] Heart() => [.. Enumerable.Range(0, 20).Select(i => i * Tau / 20).Select(a =>
        new Vector2(16 * Pow(Sin(a), 3), 2 + (13 * Cos(a)) - (5 * Cos(2 * a)) - (2 * Cos(3 * a)) - Cos(4 * a)) / 34)];

    static Vector2[] Plus()
    {
        // Half the length and half the width of the bars.
        const float a = .5f, b = .19f;
        return [new(-b, a), new(b, a), new(b, b), new(a, b), new(a, -b), new(b, -b), new(b, -a), new(-b, -a), new(-b, -b), new(-a, -b), new(-a, b), new(-b, b)];
    }

    static int Add(PartMesh mesh, Vector3 position, Vector3 normal, float gloss, float shade = 1, float alpha = 1) =>
        Add(mesh, position, normal, gloss, new Color(shade, shade, shade, alpha));

    /// <summary>
    /// Returns the index of the new vertex, from which builders count on to its neighbours. The
    /// third number of Look stays 0 until ParticleDrawing writes the copy's number there.
    /// </summary>
    static int Add(PartMesh mesh, Vector3 position, Vector3 normal, float gloss, Color c)
    {
        mesh.Vertices.Add(new PartVertex
        {
            Position = position, Normal = normal, Look = new(0, gloss, 0, 0), Color = PartVertex.Pack(c),
        });
        return mesh.Vertices.Count - 1;
    }

    static void Triangle(PartMesh mesh, int a, int b, int c)
    {
        mesh.Indices.Add((ushort)a);
        mesh.Indices.Add((ushort)b);
        mesh.Indices.Add((ushort)c);
    }

    /// <summary>
    /// The same three corners in both windings, so a plate shows from either side and callers need
    /// not care about their order.
    /// </summary>
    static void BothSides(PartMesh mesh, int a, int b, int c)
    {
        Triangle(mesh, a, b, c);
        Triangle(mesh, a, c, b);
    }

    /// <summary>The balls that make up a cloud: each reaches from its middle to the rim of the shape.</summary>
    static readonly Vector3[] bulge =
    [
        new(0.16f, 0.1f, -0.12f), new(-0.18f, 0.04f, -0.06f), new(0.02f, 0.17f, 0.12f), new(0.05f, -0.15f, -0.13f), new(-0.03f, -0.08f, 0.19f),
    ];

    /// <summary>
    /// Follows a ray from the origin, whose direction must have length 1, to where it leaves the
    /// ball that reaches farthest that way. The root is real and the reach positive because the
    /// origin is inside all the balls: the farthest middle is 0.22 away, less than the radius of
    /// 0.33. The normal is that of the winning ball, which keeps the creases between bulges.
    /// </summary>
    static (Vector3 Place, Vector3 Normal) OnCloud(Vector3 way)
    {
        const float radius = 0.33f;
        var (far, ball) = (0f, Vector3.Zero);
        foreach (var middle in bulge)
        {
            float along = Vector3.Dot(way, middle), reach = along + Sqrt((along * along) - middle.LengthSquared() + (radius * radius));
            if (reach > far) (far, ball) = (reach, middle);
        }
        return (way * far, ((way * far) - ball) / radius);
    }

    /// <param name="tip">Pulls the upper end into a point.</param>
    static void AddBall(PartMesh mesh, float gloss, float tip, bool bulges = false)
    {
        const int sides = 12, rings = 7;
        // A strong glow, like the flame's -0.8, keeps only 0.3 of the darkening below.
        float strength = gloss < -0.5f ? 0.3f : 1;
        // The index sums below rely on this order: the top, then 6 rows of 12, then the bottom, 74
        // vertices in all.
        int top = Add(mesh, new(0, 0.5f + (tip * 0.35f), 0), Vector3.UnitY, gloss), first = top + 1;
        for (int r = 1; r < rings; r++)
            for (int s = 0; s < sides; s++)
            {
                // A row is turned half a side further than the one above, so its corners fall
                // between those.
                float up = r * PI / rings, round = (s + (r * 0.5f)) * Tau / sides;
                var n = new Vector3(Sin(up) * Cos(round), Cos(up), Sin(up) * Sin(round));
                if (bulges)
                {
                    var (place, normal) = OnCloud(n);
                    Add(mesh, place, normal, gloss, Shade(normal.Y));
                    continue;
                }
                // Only the upper half changes: with tip 1 the highest row, at n.Y 0.9, shrinks to
                // 0.6 of its width and rises from 0.45 to 0.57, towards a top at 0.85.
                float narrow = 1 - (tip * 0.45f * Max(0, n.Y));
                Add(mesh, new Vector3(n.X * narrow, n.Y * (1 + (tip * 0.3f * Max(0, n.Y))), n.Z * narrow) * 0.5f, n, gloss, Shade(n.Y));
            }
        int bottom = Add(mesh, new(0, -0.5f, 0), -Vector3.UnitY, gloss, Shade(-1));
        // Seen from above in full sun a ball would look flat: its lower half is darker by itself.
        Color Shade(float up)
        {
            // Nothing from up 0.62 on; at the very bottom the full 0.27, which leaves about (0.77,
            // 0.73, 0.84), a cool tone since blue loses least.
            float dark = Math.Clamp(0.62f - up, 0, 1) * 0.27f * strength;
            return new(1 - (dark * 0.85f), 1 - dark, 1 - (dark * 0.6f));
        }
        // The sum of the corners points away from the origin, which is inside the ball, so the
        // calls below may name corners in any order.
        void Outward(int a, int b, int c) => Facing(mesh, a, b, c, mesh.Vertices[a].Position + mesh.Vertices[b].Position + mesh.Vertices[c].Position);
        for (int s = 0; s < sides; s++)
        {
            int next = (s + 1) % sides;
            Outward(top, first + next, first + s);
            for (int r = 0; r < rings - 2; r++)
            {
                int a = first + (r * sides) + s, b = first + (r * sides) + next;
                Outward(a, b, a + sides);
                Outward(b, b + sides, a + sides);
            }
            // The last row starts 12 vertices before the bottom.
            Outward(bottom, bottom - sides + s, bottom - sides + next);
        }
    }

    /// <summary>A thick plate with slanted rims; its faces may have a darker border, like coins.</summary>
    /// <param name="half">Of its thickness.</param>
    /// <param name="face">The part of each side that the border leaves.</param>
    static void AddSolid(PartMesh mesh, Vector2[] outline, float half, float gloss, float face)
    {
        int n = outline.Length;
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            var up = new Vector3(0, 0, side);
            // From first on come n corners of the inner face, then n of the border; at face 0.7
            // the border runs from 0.63 to 0.92 of the outline.
            int center = Add(mesh, up * half, up, gloss), first = center + 1;
            foreach (var p in outline) Add(mesh, new(p * face * 0.9f, half * side), up, gloss);
            foreach (var p in outline) Add(mesh, new(p * 0.92f, half * side), up, gloss, 0.86f);
            for (int i = 0; i < n; i++)
            {
                int next = (i + 1) % n;
                Facing(mesh, center, first + i, first + next, up);
                Facing(mesh, first + i, first + n + i, first + n + next, up);
                Facing(mesh, first + i, first + n + next, first + next, up);
            }
        }
        for (int i = 0; i < n; i++)
        {
            // Walls get four corners of their own, since sharing those of the faces would smooth
            // the edge away in the light.
            Vector2 a = outline[i], b = outline[(i + 1) % n];
            var outward = new Vector3(a + b, 0).Normalized();
            int first = Add(mesh, new(a, -half * 0.8f), outward, gloss, 0.9f);
            Add(mesh, new(b, -half * 0.8f), outward, gloss, 0.9f);
            Add(mesh, new(b, half * 0.8f), outward, gloss, 0.9f);
            Add(mesh, new(a, half * 0.8f), outward, gloss, 0.9f);
            Facing(mesh, first, first + 1, first + 2, outward);
            Facing(mesh, first, first + 2, first + 3, outward);
        }
    }

    /// <summary>In the order that the graphics card takes for a front, seen from where the face looks.</summary>
    static void Facing(PartMesh mesh, int a, int b, int c, Vector3 way)
    {
        // The stored order has its cross product pointing against way; if it points along it, two
        // corners are swapped. Only the sign counts, so way need not have length 1.
        var (p, q, r) = (mesh.Vertices[a].Position, mesh.Vertices[b].Position, mesh.Vertices[c].Position);
        if (Vector3.Dot(Vector3.Cross(q - p, r - p), way) > 0) Triangle(mesh, a, c, b);
        else Triangle(mesh, a, b, c);
    }

    static void AddGem(PartMesh mesh)
    {
        const int sides = 6;
        Vector3 Ring(int i, float r, float y) => new(r * Sin(i * Tau / sides), y, r * Cos(i * Tau / sides));
        // A facet has its own vertices with one normal, so that edges stay sharp. The gem
        // surrounds the origin, so the sum of three corners tells which side is out. Points must
        // go round the facet, and it must be convex for the fan to fill it.
        void Face(float shade, params ReadOnlySpan<Vector3> points)
        {
            var way = points[0] + points[1] + points[2];
            var n = Vector3.Cross(points[1] - points[0], points[2] - points[0]).Normalized();
            if (Vector3.Dot(n, way) < 0) n = -n;
            int first = mesh.Vertices.Count;
            foreach (var p in points) Add(mesh, p, n, -0.3f, shade);
            for (int i = 2; i < points.Length; i++) Facing(mesh, first, first + i - 1, first + i, n);
        }
        for (int i = 0; i < sides; i++)
        {
            float shade = i % 2 == 0 ? 1 : 0.88f;
            // Ring takes i + 1 = 6 without wrapping, as sine and cosine come round by themselves.
            Face(1, new(0, .32f, 0), Ring(i, .3f, .3f), Ring(i + 1, .3f, .3f));
            Face(shade, Ring(i, .3f, .3f), Ring(i, .5f, .1f), Ring(i + 1, .5f, .1f), Ring(i + 1, .3f, .3f));
            Face(0.92f * shade, Ring(i, .5f, .1f), new(0, -.5f, 0), Ring(i + 1, .5f, .1f));
        }
    }

    static void AddPlate(PartMesh mesh, Vector2[] outline, float z, float shade) => AddPlate(mesh, outline, z, new Color(shade, shade, shade));

    static void AddPlate(PartMesh mesh, Vector2[] outline, float z, Color color)
    {
        int center = Add(mesh, new(0, 0, z), -Vector3.UnitZ, Glowing, color), first = center + 1, n = outline.Length;
        foreach (var p in outline) Add(mesh, new(p, z), -Vector3.UnitZ, Glowing, color);
        // A fan round the middle, closed by the remainder; it fills just the outline where the
        // edges can be seen from the middle.
        for (int i = 0; i < n; i++) BothSides(mesh, center, first + i, first + ((i + 1) % n));
    }

    /// <summary>Spikes of different lengths in three warm tones.</summary>
    static void AddFlash(PartMesh mesh)
    {
        ReadOnlySpan<float> spikes = [.5f, .4f, .47f, .38f, .5f, .42f, .48f, .37f, .46f];
        var outline = new Vector2[spikes.Length * 2];
        for (int i = 0; i < outline.Length; i++)
        {
            float angle = i * Tau / outline.Length;
            // Even corners are spikes, odd ones the notches between: corner 4 stands at 80 degrees
            // and takes spikes[2] = 0.47.
            outline[i] = new Vector2(Sin(angle), Cos(angle)) * (i % 2 == 0 ? spikes[i / 2] : 0.27f);
        }
        AddPlate(mesh, outline, 0, new Color(1, 0.5f, 0.2f));
        // Smaller plates lie a little before and behind the larger one, so that both sides show
        // them and depths do not tie.
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            AddPlate(mesh, [.. outline.Select(p => p * 0.76f)], side * 0.02f, new Color(1, 0.82f, 0.3f));
            AddPlate(mesh, [.. outline.Select(p => p * 0.48f)], side * 0.04f, new Color(1, 0.98f, 0.85f));
        }
    }

    /// <summary>A flame as a child draws it: a yellow heart in an orange tongue with a bent tip.</summary>
    static void AddTongue(PartMesh mesh)
    {
        Vector2[] outline =
        [
            new(.08f, .62f), new(.14f, .34f), new(.3f, .2f), new(.36f, -.08f), new(.27f, -.34f), new(0, -.46f),
            new(-.27f, -.34f), new(-.36f, -.08f), new(-.26f, .14f), new(-.2f, .3f), new(-.1f, .2f), new(-.04f, .4f),
        ];
        AddPlate(mesh, outline, 0, new Color(1, 0.38f, 0.16f));
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            // Shrinks towards the middle, then moves down: the tip drops from 0.62 to 0.39, while
            // the foot only rises from -0.46 to -0.41.
            AddPlate(mesh, [.. outline.Select(p => (p * 0.74f) - new Vector2(0, 0.07f))], side * 0.02f, new Color(1, 0.68f, 0.14f));
            AddPlate(mesh, [.. outline.Select(p => (p * 0.42f) - new Vector2(0, 0.16f))], side * 0.04f, new Color(1, 0.95f, 0.55f));
        }
    }

    /// <summary>A darker rim round a lighter face, on both sides.</summary>
    static void AddBadge(PartMesh mesh, Vector2[] outline, float face, Color rim)
    {
        AddPlate(mesh, outline, 0, rim);
        // A star's points at 0.5 come to 0.33 here; what sticks out from the plate between is the
        // rim.
        var inner = outline.Select(p => p * face).ToArray();
        AddPlate(mesh, inner, -0.03f, 1);
        AddPlate(mesh, inner, 0.03f, 1);
    }

    static void AddZed(PartMesh mesh)
    {
        // A darker and thicker one between two light ones. g: how much thicker.
        foreach (var (g, z, shade) in ((float, float, float)[])[(0.07f, 0, 0.62f), (0, -0.03f, 1), (0, 0.03f, 1)])
        {
            // Takes z and shade from the current layer; the corners must go round the bar.
            void Bar(Vector2 a, Vector2 b, Vector2 c, Vector2 d)
            {
                int first = Add(mesh, new(a, z), -Vector3.UnitZ, Glowing, shade);
                foreach (var p in (ReadOnlySpan<Vector2>)[b, c, d]) Add(mesh, new(p, z), -Vector3.UnitZ, Glowing, shade);
                BothSides(mesh, first, first + 1, first + 2);
                BothSides(mesh, first, first + 2, first + 3);
            }
            Bar(new(-.36f - g, .42f + g), new(.36f + g, .42f + g), new(.36f + g, .22f - g), new(-.36f - g, .22f - g));
            Bar(new(-.36f - g, -.22f + g), new(.36f + g, -.22f + g), new(.36f + g, -.42f - g), new(-.36f - g, -.42f - g));
            // The slanted bar grows only sideways, as its ends at 0.26 and -0.26 already lie
            // within the level bars.
            Bar(new(.1f - g, .26f), new(.36f + g, .26f), new(-.1f + g, -.26f), new(-.36f - g, -.26f));
        }
    }

    static void AddRing(PartMesh mesh)
    {
        const int sides = 24;
        int first = mesh.Vertices.Count;
        for (int i = 0; i < sides; i++)
        {
            var d = new Vector3(Sin(i * Tau / sides), Cos(i * Tau / sides), 0);
            Add(mesh, d * 0.5f, -Vector3.UnitZ, Glowing);
            Add(mesh, d * 0.4f, -Vector3.UnitZ, Glowing);
        }
        for (int i = 0; i < sides; i++)
        {
            // Counted from first, even vertices are outer and odd ones inner; at i = 23 the
            // remainder is 0, which closes the ring.
            int a = first + (i * 2), b = first + ((i + 1) % sides * 2);
            BothSides(mesh, a, b, a + 1);
            BothSides(mesh, b, b + 1, a + 1);
        }
    }

    static void AddGlow(PartMesh mesh)
    {
        const int sides = 20;
        int center = Add(mesh, Vector3.Zero, -Vector3.UnitZ, Glowing, 1, 0.85f), first = center + 1;
        // Alpha is blended between vertices: 0.85 in the middle, 0.5 at radius 0.22, nothing at
        // the rim. The inner circle comes first, so a + sides below is the outer corner at the
        // same angle.
        foreach (var (radius, alpha) in ((float, float)[])[(0.22f, 0.5f), (0.5f, 0)])
            for (int i = 0; i < sides; i++) Add(mesh, new(Sin(i * Tau / sides) * radius, Cos(i * Tau / sides) * radius, 0), -Vector3.UnitZ, Glowing, 1, alpha);
        for (int i = 0; i < sides; i++)
        {
            int a = first + i, b = first + ((i + 1) % sides);
            BothSides(mesh, center, a, b);
            BothSides(mesh, a, a + sides, b + sides);
            BothSides(mesh, a, b + sides, b);
        }
    }

    /// <summary>Eight beams of light round the middle.</summary>
    static void AddRays(PartMesh mesh)
    {
        const int beams = 8;
        for (int i = 0; i < beams; i++)
        {
            // A beam has 45 degrees to itself and fills 21.6 of them, 10.8 to either side of a.
            float a = i * Tau / beams, half = Tau / beams * 0.24f;
            int center = Add(mesh, Vector3.Zero, -Vector3.UnitZ, Glowing, 1, 0.9f);
            Add(mesh, new(Sin(a - half) / 2, Cos(a - half) / 2, 0), -Vector3.UnitZ, Glowing, 1, 0);
            Add(mesh, new(Sin(a + half) / 2, Cos(a + half) / 2, 0), -Vector3.UnitZ, Glowing, 1, 0);
            BothSides(mesh, center, center + 1, center + 2);
        }
    }
}
