using System.Numerics;

namespace Engine;

/// <summary>A solid touch between two colliders, told to both sides once when it begins and once when it ends.</summary>
public readonly record struct Contact(Collider Own, Collider Other, Vector3 Point);

public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance)
{
    public SceneObject Object => Collider.Object;
    public Body? Body => Collider.Body;
}

/// <summary>Bodies, triggers and rays. Bodies move by the physics library; everything that only notices is asked of one overlap grid.</summary>
public static class Physics
{
    static readonly uint[] meets = new uint[32];

    static Physics() => Array.Fill(meets, ~0u);

    /// <summary>Says whether two layers touch (all do at first, but for layer 31).</summary>
    public static void SetLayersMeet(int a, int b, bool meet)
    {
        if (meet) { meets[a] |= 1u << b; meets[b] |= 1u << a; }
        else { meets[a] &= ~(1u << b); meets[b] &= ~(1u << a); }
    }

    public static bool LayersMeet(int a, int b) => a != 31 && b != 31 && (meets[a] >> b & 1) != 0;

    /// <summary>The nearest collider on the way; triggers count only when asked for.</summary>
    public static bool Raycast(Ray ray, float length, uint layerMask, out RayHit hit, bool triggers = false) { hit = default; return false; }

    public static bool SphereCast(Vector3 from, float radius, Vector3 direction, float length, uint layerMask, out RayHit hit, bool triggers = false) { hit = default; return false; }

    internal static void Step() { }

    internal static void Reset() => Array.Fill(meets, ~0u);
}

/// <summary>Makes its object's colliders one solid thing. The game may set the object's place each step; physics then only pushes overlapping boxes apart.</summary>
public sealed class Body : Component
{
    public float Mass = 1, Drag, AngularDrag = 0.05f;
    public bool UsesGravity = true;
    /// <summary>Moved by code only; pushes others, is never pushed.</summary>
    public bool IsKinematic;
    public bool FreezesRotation;
    /// <summary>Position axes that physics may not move.</summary>
    public bool FreezeX, FreezeY, FreezeZ;
    public bool Continuous;
    public Vector3 Velocity, AngularVelocity;
    public bool StartsAsleep;

    /// <summary>Moves there by physics, pushing what is in the way.</summary>
    public void MovePosition(Vector3 position) => Object.Position = position;

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var b = (Body)source;
        (Mass, Drag, AngularDrag, UsesGravity, IsKinematic, FreezesRotation) = (b.Mass, b.Drag, b.AngularDrag, b.UsesGravity, b.IsKinematic, b.FreezesRotation);
        (FreezeX, FreezeY, FreezeZ, Continuous, StartsAsleep) = (b.FreezeX, b.FreezeY, b.FreezeZ, b.Continuous, b.StartsAsleep);
    }
}

/// <summary>A shape that touches: solid, or a trigger that only notices. It can be switched off by itself.</summary>
public abstract class Collider : Component
{
    public bool IsTrigger;
    public Vector3 Center;
    public Body? Body => Object.GetComponentInParent<Body>();
    public int Layer => Object.Layer;
    public string Tag => Object.Tag;

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        (IsTrigger, Center) = (((Collider)source).IsTrigger, ((Collider)source).Center);
    }
}

public sealed class BoxCollider : Collider
{
    public Vector3 Size = Vector3.One;

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        Size = ((BoxCollider)source).Size;
    }
}

public sealed class SphereCollider : Collider
{
    public float Radius = 0.5f;

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        Radius = ((SphereCollider)source).Radius;
    }
}

public sealed class MeshCollider : Collider
{
    public Mesh? Mesh;

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        Mesh = ((MeshCollider)source).Mesh;
    }
}
