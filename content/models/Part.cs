using System.Numerics;

namespace Toys;

/// <summary>A named node. Parts without a shape are attach points.</summary>
public sealed class Part(string name, float x = 0, float y = 0, float z = 0, Shape? shape = null)
{
    public readonly string Name = name;
    public Vector3 At = new(x, y, z);
    public Quaternion Turned = Quaternion.Identity;
    public Shape? Shape = shape;
    public readonly List<Part> Children = [];
    public readonly List<Clip> Clips = [];                 // on the root only

    /// <summary>Of a point named "trail": how wide the ribbon is that it leaves behind, 1 = 0.3.</summary>
    public float Size = 1;
    /// <summary>Stays as painted when creases are darkened: hidden at rest, out in the open later.</summary>
    public bool Plain;

    /// <summary>A model in one piece.</summary>
    public static Part Solid(string name, params Shape[] shapes) => new Part(name).Add(new Part(name + "_body", 0, 0, 0, new Shape().Add(shapes)));

    public Part Add(params Part[] parts) { Children.AddRange(parts); return this; }
    public Part Animate(params Clip[] clips) { Clips.AddRange(clips); return this; }
    public Part Facing(float dx, float dy, float dz) { Turned = Clip.Degrees(dx, dy, dz); return this; }

    /// <summary>The whole model with its moves, so many times as large: some things are shown small by the game and are built large.</summary>
    public Part Enlarge(float k)
    {
        foreach (var (part, _) in Walk())
        {
            part.At *= k;
            part.Shape?.Scale(k);
        }
        foreach (var clip in Clips) clip.Enlarge(k);
        return this;
    }

    public IEnumerable<(Part part, Matrix4x4 world)> Walk(Matrix4x4? parent = null)
    {
        var world = Matrix4x4.CreateFromQuaternion(Turned) * Matrix4x4.CreateTranslation(At) * (parent ?? Matrix4x4.Identity);
        yield return (this, world);
        foreach (var child in Children)
            foreach (var item in child.Walk(world))
                yield return item;
    }
}
