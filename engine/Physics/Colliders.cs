using System.Numerics;

namespace Engine;

/// <summary>A shape that touches: solid, or a trigger that only notices. It can be switched off by itself.</summary>
public abstract class Collider : Component
{
    static int lastId;

    internal readonly int id = ++lastId;
    internal WorldShape shape;
    internal int slot = -1, placed = -1;
    internal Body? body;
    Vector3 center;
    bool isTrigger;

    public bool IsTrigger
    {
        get => isTrigger;
        set
        {
            if (isTrigger == value) return;
            isTrigger = value;
            ShapeChanged();
        }
    }

    public Vector3 Center { get => center; set { center = value; ShapeChanged(); } }

    /// <summary>The body that this shape belongs to: on its own object or above it.</summary>
    public Body? Body => body;
    public int Layer => Object.Layer;
    public string Tag => Object.Tag;

    protected internal override void Activated()
    {
        body = Object.GetComponentInParent<Body>();
        placed = -1;
        Physics.Add(this);
        body?.ShapesChanged();
    }

    protected internal override void Deactivated()
    {
        Physics.Remove(this);
        body?.ShapesChanged();
    }

    internal void ShapeChanged()
    {
        placed = -1;
        if (!IsActive) return;
        if (body != null) body.ShapesChanged();
        else Physics.StaticChanged(this);
    }

    /// <summary>Brings the shape to the object's present place.</summary>
    internal void Place()
    {
        int stamp = Object.PlacementStamp;
        if (placed == stamp) return;
        placed = stamp;
        SetShape(ref shape);
    }

    /// <summary>The point of the shape that is nearest to another point, or that point itself when it lies inside.</summary>
    public Vector3 Nearest(Vector3 point)
    {
        Place();
        return shape.Nearest(point);
    }

    internal abstract void SetShape(ref WorldShape shape);

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        (isTrigger, center) = (((Collider)source).isTrigger, ((Collider)source).center);
    }
}

public sealed class BoxCollider : Collider
{
    Vector3 size = Vector3.One;
    public Vector3 Size { get => size; set { size = value; ShapeChanged(); } }

    /// <summary>For triggers that jump: from here back to where it was, in world space. The way between is touched too; holds from the next move on.</summary>
    public Vector3 Tail;

    internal override void SetShape(ref WorldShape shape)
    {
        var (center, half) = (Object.ToWorld(Center), size * Object.WorldScale / 2);
        if (Tail == Vector3.Zero) shape.SetBox(center, half, Object.Rotation);
        else shape.SetBox(center + Tail / 2, half + new Vector3(0, 0, Tail.Length() / 2), MathExtra.LookRotation(Tail));
    }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        size = ((BoxCollider)source).size;
    }
}

public sealed class SphereCollider : Collider
{
    float radius = 0.5f;
    public float Radius { get => radius; set { radius = value; ShapeChanged(); } }

    internal override void SetShape(ref WorldShape shape)
    {
        var scale = Vector3.Abs(Object.WorldScale);
        shape.SetBall(Object.ToWorld(Center), radius * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z)));
    }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        radius = ((SphereCollider)source).radius;
    }
}

/// <summary>
/// Touches with the box around its mesh. That is exact for the pieces of a flat ground cut along x and z,
/// and a solid box holds cars better than thin triangles do.
/// </summary>
public sealed class MeshCollider : Collider
{
    Mesh? mesh;
    Vector3 boxCenter, boxSize;

    public Mesh? Mesh
    {
        get => mesh;
        set
        {
            mesh = value;
            if (mesh is { Vertices.Length: > 0 })
            {
                var (min, max) = mesh.Bounds;
                SetBox((min + max) / 2, max - min);
            }
            else ShapeChanged();
        }
    }

    /// <summary>For models, whose triangles live on the graphics card.</summary>
    public void SetBox(Vector3 center, Vector3 size)
    {
        (boxCenter, boxSize) = (center, size);
        ShapeChanged();
    }

    internal override void SetShape(ref WorldShape shape) =>
        shape.SetBox(Object.ToWorld(Center + boxCenter), boxSize * Object.WorldScale / 2, Object.Rotation);

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var m = (MeshCollider)source;
        (mesh, boxCenter, boxSize) = (m.mesh, m.boxCenter, m.boxSize);
    }
}
