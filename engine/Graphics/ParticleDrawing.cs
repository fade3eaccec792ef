/*
 * Turns the living particles of one system into draw calls of at most 32 copies of a shape. Draw
 * fetches or builds the shape's mesh, writes three matrix rows and a colour for each visible
 * particle into shared buffers, and hands them to the caller's DrawBatch. The buffers are filled
 * from the start again after each call, so the callback must be done with its spans when it
 * returns.
 */
using System.Numerics;

namespace Engine;

/// <summary>Draws up to 32 particles in one call: each shape's mesh holds 32 copies, moved by the matrices that parts of a model use.</summary>
static class ParticleDrawing
{
    const int Batch = 32;

    public delegate void DrawBatch(ReadOnlySpan<Vector4> rows, ReadOnlySpan<Vector4> colors, PartMesh mesh, int corners);

    static readonly PartMesh?[] meshes = new PartMesh?[Enum.GetValues<ParticleShape>().Length];
    static readonly Vector4[] rows = new Vector4[Batch * 3], colors = new Vector4[Batch];
    static readonly Quaternion lying = MathExtra.Euler(new(90, 0, 0));

    public static void Forget() => Array.Clear(meshes);

    public static void Draw(ParticleSystem system, Camera camera, DrawBatch draw)
    {
        var look = system.Look;
        var mesh = meshes[(int)look.Shape] ??= Copies(ParticleShapes.Make(look.Shape));
        bool round = look.Shape is ParticleShape.Puff or ParticleShape.Ball;
        bool flat = look.Facing != ParticleFacing.Free && ParticleShapes.IsFlat(look.Shape);
        var facing = look.Facing == ParticleFacing.Ground ? lying : camera.Object.Rotation;
        // Following particles are stored relative to their object; only its position is added
        // here, as its rotation went in when they were born.
        var root = look.Follows ? system.Object.Position : Vector3.Zero;
        int n = 0;
        foreach (ref readonly var p in system.Alive)
        {
            float t = p.Age / p.Life, size = p.Size * Over(look.Sizes, t);
            if (size <= 0) continue;
            var turn = flat
                ? facing * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, p.Turn)
                : MathExtra.Turn(p.Turn, round ? 0 : p.Turn * 0.7f, 0);
            var scale = new Vector3(size);
            if (look.Stretch > 0 && p.Velocity.LengthSquared() > 0.01f)
            {
                // The shape's y axis goes along the flight and replaces the turn above; at Stretch
                // 0.2 and speed 5 it is 1 + 1 = 2 times as long.
                turn = MathExtra.FromTo(Vector3.UnitY, p.Velocity);
                scale.Y *= 1 + (look.Stretch * p.Velocity.Length());
            }
            var m = Matrix4x4.CreateFromQuaternion(turn);
            var at = p.Position + root;
            // Columns of m become rows, since System.Numerics keeps the axes in rows; scale acts
            // before the turn, and the fourth number moves.
            rows[n * 3] = new(m.M11 * scale.X, m.M21 * scale.Y, m.M31 * scale.Z, at.X);
            rows[(n * 3) + 1] = new(m.M12 * scale.X, m.M22 * scale.Y, m.M32 * scale.Z, at.Y);
            rows[(n * 3) + 2] = new(m.M13 * scale.X, m.M23 * scale.Y, m.M33 * scale.Z, at.Z);
            var c = look.Tones.Length == 0 ? p.Color : p.Color * Over(look.Tones, t);
            colors[n] = new(c.R, c.G, c.B, c.A);
            n++;
            if (n < Batch) continue;
            draw(rows, colors, mesh, mesh.Corners);
            n = 0;
        }
        // Copies lie one after another, so n/32 of the corners draws just the first n.
        if (n > 0) draw(rows.AsSpan(0, n * 3), colors.AsSpan(0, n), mesh, mesh.Corners / Batch * n);
    }

    static float Over(float[] values, float t)
    {
        var (from, to, part) = MathExtra.Between(values.Length, t);
        return values[from] + ((values[to] - values[from]) * part);
    }

    static Color Over(Color[] values, float t)
    {
        var (from, to, part) = MathExtra.Between(values.Length, t);
        return Color.Lerp(values[from], values[to], part);
    }

    static PartMesh Copies(PartMesh one)
    {
        var all = new PartMesh();
        for (int copy = 0; copy < Batch; copy++)
        {
            int first = all.Vertices.Count;
            foreach (var v in one.Vertices) all.Vertices.Add(v with { Look = v.Look with { Z = copy } });
            // Indices are 16 bits wide, so a shape may have 2048 vertices at most.
            foreach (ushort i in one.Indices) all.Indices.Add((ushort)(first + i));
        }
        return all;
    }
}
