using System.Numerics;

namespace Engine;

/// <summary>A loaded model: rigid parts in one mesh, in three levels of detail. Many objects share one.</summary>
public sealed class Model : IDisposable
{
    /// <summary>As many matrices as the shaders take.</summary>
    internal const int MostParts = 32;

    public string Name = "";
    public string[] PartNames = [];
    public Vector3 BoundsCenter, BoundsSize;

    internal int[] Parents = [];
    /// <summary>Place of each part in the shader's list of matrices, -1 for parts without triangles.</summary>
    internal int[] Slots = [];
    internal int SlotCount;
    internal PartMesh Near = null!, Far = null!, Shadow = null!;
    /// <summary>Some of it shines or glows.</summary>
    internal bool IsGlossy;

    /// <summary>The box round all parts at rest, in the space of the root.</summary>
    internal void SetBounds(SceneObject?[] parts, SceneObject root)
    {
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (var v in Near.Vertices)
        {
            if (parts[(int)v.Look.Z] is not { } part) continue;
            var p = root.ToLocal(part.ToWorld(v.Position));
            (min, max) = (Vector3.Min(min, p), Vector3.Max(max, p));
        }
        if (min.X > max.X) min = max = Vector3.Zero;
        (BoundsCenter, BoundsSize) = ((min + max) / 2, max - min);
    }

    public void Dispose()
    {
        Near.Dispose();
        if (Far != Near) Far.Dispose();
        if (Shadow != Far) Shadow.Dispose();
    }
}

internal struct PartVertex
{
    public Vector3 Position, Normal;
    public Vector2 Uv;
    /// <summary>Group tint, gloss, slot of the part.</summary>
    public Vector4 Look;
    public uint Color;

    public static uint Pack(Color c) => (uint)(c.R * 255) | (uint)(c.G * 255) << 8 | (uint)(c.B * 255) << 16 | (uint)(c.A * 255) << 24;
}

/// <summary>Triangles on their way to the graphics card; sent at the first drawing.</summary>
internal sealed class PartMesh : IDisposable
{
    public readonly List<PartVertex> Vertices = [];
    public readonly List<ushort> Indices = [];
    public uint Vao;
    public int Corners => Indices.Count;
    readonly List<uint> buffers = [];

    /// <summary>The triangles of one part, in its own space.</summary>
    public Mesh Part(int slot)
    {
        var kept = new Dictionary<ushort, int>();
        var vertices = new List<PartVertex>();
        var triangles = new List<int>();
        foreach (ushort i in Indices)
        {
            if ((int)Vertices[i].Look.Z != slot) continue;
            if (!kept.TryGetValue(i, out int at))
            {
                kept[i] = at = vertices.Count;
                vertices.Add(Vertices[i]);
            }
            triangles.Add(at);
        }
        return new Mesh
        {
            Vertices = [.. vertices.Select(v => v.Position)],
            Normals = [.. vertices.Select(v => v.Normal)],
            Uvs = [.. vertices.Select(v => v.Uv)],
            Colors = [.. vertices.Select(v => new Color(
                (v.Color & 255) / 255f, (v.Color >> 8 & 255) / 255f, (v.Color >> 16 & 255) / 255f, (v.Color >> 24) / 255f))],
            Triangles = [.. triangles],
        };
    }

    public void Sent(uint vao, params ReadOnlySpan<uint> vbos)
    {
        Vao = vao;
        buffers.AddRange(vbos);
    }

    public void Dispose()
    {
        if (Vao != 0) Gpu.Free(Vao, buffers);
        buffers.Clear();
        Vao = 0;
    }
}
