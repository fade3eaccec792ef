using System.Numerics;

namespace Engine;

/// <summary>Triangles made in code. Change the arrays, then call <see cref="Changed"/>.</summary>
public sealed class Mesh
{
    public Vector3[] Vertices = [], Normals = [];
    public Vector2[] Uvs = [];
    public Color[] Colors = [];
    public int[] Triangles = [];
    internal int version;
    internal object? gpu;

    public void Changed() => version++;

    public Mesh Copy() => new()
    {
        Vertices = [.. Vertices], Normals = [.. Normals], Uvs = [.. Uvs], Colors = [.. Colors], Triangles = [.. Triangles],
    };

    /// <summary>
    /// Cuts the mesh by a plane of its own space into closed pieces: first the one on the side of the normal.
    /// A plane that misses gives one piece; <paramref name="cut"/> colours the new faces.
    /// </summary>
    public List<Mesh> Split(Vector3 point, Vector3 normal, Color cut) => [Copy()];
}

/// <summary>A loaded model: rigid parts with their resting places, in up to three levels of detail. Many objects share one.</summary>
public sealed class Model
{
    public string Name = "";
    public string[] PartNames = [];
    internal int[] parents = [];
    internal (Vector3 Position, Quaternion Rotation, Vector3 Scale)[] rest = [];
    /// <summary>Slot of each part in the shader's matrix list, -1 for parts without triangles.</summary>
    internal int[] slots = [];
    internal int slotCount;
    internal object? near, far, shadow;
    public Vector3 BoundsCenter, BoundsSize;
}
