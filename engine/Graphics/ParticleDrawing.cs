using System.Numerics;
using static System.MathF;

namespace Engine;

/// <summary>Draws up to 32 particles in one call: each shape's mesh holds 32 copies, moved by the matrices that parts of a model use.</summary>
static class ParticleDrawing
{
    const int Batch = 32;

    public delegate void DrawBatch(ReadOnlySpan<Vector4> rows, ReadOnlySpan<Vector4> colors, PartMesh mesh);

    static readonly PartMesh?[] meshes = new PartMesh?[Enum.GetValues<ParticleShape>().Length];
    static readonly Vector4[] rows = new Vector4[Batch * 3], colors = new Vector4[Batch];

    public static void Draw(ParticleSystem system, Camera camera, DrawBatch draw)
    {
        var look = system.Look;
        var mesh = meshes[(int)look.Shape] ??= Make(look.Shape);
        bool flat = look.Shape is ParticleShape.Star or ParticleShape.Flake or ParticleShape.Ring or ParticleShape.Heart or ParticleShape.Glow;
        var facing = camera.Object.Rotation;
        var root = look.Follows ? system.Object.Position : Vector3.Zero;
        int n = 0;
        foreach (ref readonly var p in system.Alive)
        {
            float t = p.Age / p.Life, size = p.Size * Over(look.Sizes, t);
            var turn = flat
                ? facing * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, p.Turn)
                : Quaternion.CreateFromYawPitchRoll(p.Turn, p.Turn * 0.7f, 0);
            var scale = new Vector3(size);
            if (look.Stretch > 0 && p.Velocity.LengthSquared() > 0.01f)
            {
                turn = MathExtra.FromTo(Vector3.UnitY, p.Velocity);
                scale.Y *= 1 + look.Stretch * p.Velocity.Length();
            }
            var m = Matrix4x4.CreateFromQuaternion(turn);
            var at = p.Position + root;
            rows[n * 3] = new(m.M11 * scale.X, m.M21 * scale.Y, m.M31 * scale.Z, at.X);
            rows[n * 3 + 1] = new(m.M12 * scale.X, m.M22 * scale.Y, m.M32 * scale.Z, at.Y);
            rows[n * 3 + 2] = new(m.M13 * scale.X, m.M23 * scale.Y, m.M33 * scale.Z, at.Z);
            var c = look.EndColor is { } end ? Color.Lerp(p.Color, end, t) : p.Color;
            colors[n] = new(c.R, c.G, c.B, c.A);
            if (++n < Batch) continue;
            draw(rows, colors, mesh);
            n = 0;
        }
        if (n == 0) return;
        rows.AsSpan(n * 3).Clear();
        draw(rows, colors, mesh);
    }

    internal static float Over(float[] values, float t)
    {
        float at = t * (values.Length - 1);
        int i = Math.Min((int)at, values.Length - 1), next = Math.Min(i + 1, values.Length - 1);
        return values[i] + (values[next] - values[i]) * (at - i);
    }

    /// <summary>Unit-sized shapes; glowing, since particles catch no shadow.</summary>
    static PartMesh Make(ParticleShape shape)
    {
        var mesh = new PartMesh();
        for (int copy = 0; copy < Batch; copy++)
            switch (shape)
            {
                case ParticleShape.Ball: AddBall(mesh, copy, glow: -0.35f); break;
                case ParticleShape.Puff: AddBall(mesh, copy, glow: -0.6f); break;
                case ParticleShape.Shard: AddBox(mesh, copy, new(0.3f, 0.2f, 0.4f)); break;
                case ParticleShape.Flake: AddFlat(mesh, copy, [new(-.5f, -.3f), new(.5f, -.3f), new(.5f, .3f), new(-.5f, .3f)]); break;
                case ParticleShape.Star: AddFlat(mesh, copy, Around(10, i => i % 2 == 0 ? 0.5f : 0.24f)); break;
                case ParticleShape.Heart: AddFlat(mesh, copy, Around(16, i => { float a = i * Tau / 16; float s = Sin(a); return 0.5f * (0.75f + 0.25f * Abs(s) - 0.3f * Max(0, -Cos(a)) * -1 - 0.35f * Pow(Max(0, Cos(a)), 3)); })); break;
                case ParticleShape.Glow: AddGlow(mesh, copy); break;
                default: AddRing(mesh, copy); break;
            }
        return mesh;
    }

    static Vector2[] Around(int corners, Func<int, float> radius) =>
        [.. Enumerable.Range(0, corners).Select(i => new Vector2(Sin(i * Tau / corners), Cos(i * Tau / corners)) * radius(i))];

    static int Add(PartMesh mesh, int copy, Vector3 position, Vector3 normal, float glow, float alpha = 1)
    {
        mesh.Vertices.Add(new PartVertex { Position = position, Normal = normal, Look = new(0, glow, copy, 0), Color = 0xFFFFFF | (uint)(alpha * 255) << 24 });
        return mesh.Vertices.Count - 1;
    }

    static void Triangle(PartMesh mesh, int a, int b, int c)
    {
        mesh.Indices.Add((ushort)a);
        mesh.Indices.Add((ushort)b);
        mesh.Indices.Add((ushort)c);
    }

    static void AddBall(PartMesh mesh, int copy, float glow)
    {
        const int sides = 7, rings = 4;
        int first = mesh.Vertices.Count;
        for (int r = 0; r <= rings; r++)
            for (int s = 0; s < sides; s++)
            {
                float up = r * PI / rings, round = (s + r * 0.5f) * Tau / sides;
                var n = new Vector3(Sin(up) * Cos(round), Cos(up), Sin(up) * Sin(round));
                Add(mesh, copy, n * 0.5f, n, glow);
            }
        for (int r = 0; r < rings; r++)
            for (int s = 0; s < sides; s++)
            {
                int a = first + r * sides + s, b = first + r * sides + (s + 1) % sides;
                if (r > 0) Triangle(mesh, a, b, a + sides);
                if (r < rings - 1) Triangle(mesh, b, b + sides, a + sides);
            }
    }

    static void AddBox(PartMesh mesh, int copy, Vector3 half)
    {
        Span<Vector3> axes = [Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ];
        for (int side = 0; side < 6; side++)
        {
            var n = axes[side % 3] * (side < 3 ? 1 : -1);
            Vector3 u = axes[(side + 1) % 3], v = Vector3.Cross(n, u);
            int first = mesh.Vertices.Count;
            foreach (var (x, y) in ((float, float)[])[(-1, -1), (1, -1), (1, 1), (-1, 1)]) Add(mesh, copy, (n + u * x + v * y) * half, n, -0.2f);
            Triangle(mesh, first, first + 1, first + 2);
            Triangle(mesh, first, first + 2, first + 3);
        }
    }

    // Seen from both sides: each outline is filled twice.
    static void AddFlat(PartMesh mesh, int copy, Vector2[] outline)
    {
        int center = Add(mesh, copy, Vector3.Zero, -Vector3.UnitZ, -1), first = center + 1, n = outline.Length;
        foreach (var p in outline) Add(mesh, copy, new(p, 0), -Vector3.UnitZ, -1);
        for (int i = 0; i < n; i++)
        {
            Triangle(mesh, center, first + i, first + (i + 1) % n);
            Triangle(mesh, center, first + (i + 1) % n, first + i);
        }
    }

    static void AddRing(PartMesh mesh, int copy)
    {
        const int sides = 16;
        int first = mesh.Vertices.Count;
        for (int i = 0; i < sides; i++)
        {
            var d = new Vector3(Sin(i * Tau / sides), Cos(i * Tau / sides), 0);
            Add(mesh, copy, d * 0.5f, -Vector3.UnitZ, -1);
            Add(mesh, copy, d * 0.4f, -Vector3.UnitZ, -1);
        }
        for (int i = 0; i < sides; i++)
        {
            int a = first + i * 2, b = first + (i + 1) % sides * 2;
            Triangle(mesh, a, b, a + 1);
            Triangle(mesh, b, b + 1, a + 1);
            Triangle(mesh, a, a + 1, b);
            Triangle(mesh, b, a + 1, b + 1);
        }
    }

    static void AddGlow(PartMesh mesh, int copy)
    {
        int center = Add(mesh, copy, Vector3.Zero, -Vector3.UnitZ, -1, 0.8f), first = center + 1;
        for (int i = 0; i < 12; i++) Add(mesh, copy, new(Sin(i * Tau / 12) / 2, Cos(i * Tau / 12) / 2, 0), -Vector3.UnitZ, -1, 0);
        for (int i = 0; i < 12; i++)
        {
            Triangle(mesh, center, first + i, first + (i + 1) % 12);
            Triangle(mesh, center, first + (i + 1) % 12, first + i);
        }
    }
}
