using System.Numerics;

namespace Engine;

/// <summary>
/// Places an object: an animator does so with the parts of its model, a rectangle with its element of the interface.
/// It is asked before a place is read, so that places are worked out only when somebody looks.
/// </summary>
internal interface IPoser
{
    void RefreshPose();
    /// <summary>Code has put the object somewhere itself.</summary>
    void WasMoved(Vector3 localPosition) { }
}

public sealed partial class SceneObject
{
    static int lastStamp;

    Vector3 localPosition, worldPosition, worldScale = Vector3.One, localScale = Vector3.One;
    Quaternion localRotation = Quaternion.Identity, worldRotation = Quaternion.Identity;
    int stamp, parentStamp = -1;
    bool moved = true;
    internal IPoser? poser;

    /// <summary>Changes whenever the world placement does: lets others cache what they derive from it.</summary>
    internal int PlacementStamp
    {
        get
        {
            Place();
            return stamp;
        }
    }

    void Place()
    {
        poser?.RefreshPose();
        if (parent == null)
        {
            if (!moved) return;
            (worldPosition, worldRotation, worldScale) = (localPosition, localRotation, localScale);
        }
        else
        {
            parent.Place();
            if (!moved && parentStamp == parent.stamp) return;
            parentStamp = parent.stamp;
            worldRotation = parent.worldRotation * localRotation;
            worldPosition = parent.worldPosition + Vector3.Transform(parent.worldScale * localPosition, parent.worldRotation);
            worldScale = parent.worldScale * localScale;
        }
        moved = false;
        stamp = ++lastStamp;
    }

    // What the poser itself writes and reads: none of it asks the poser again.

    internal void SetPose(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        localPosition = position;
        localRotation = rotation;
        localScale = scale;
        moved = true;
    }

    internal void SetPose(Vector3 position)
    {
        if (localPosition == position) return;
        localPosition = position;
        moved = true;
    }

    internal float LocalZ => localPosition.Z;

    public Vector3 LocalPosition
    {
        get { poser?.RefreshPose(); return localPosition; }
        set
        {
            localPosition = value;
            moved = true;
            poser?.WasMoved(value);
        }
    }

    public Quaternion LocalRotation
    {
        get { poser?.RefreshPose(); return localRotation; }
        set { localRotation = Quaternion.Normalize(value); moved = true; }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set { localScale = value; moved = true; }
    }

    public Vector3 Position
    {
        get { Place(); return worldPosition; }
        set => LocalPosition = parent == null ? value : parent.ToLocal(value);
    }

    public Quaternion Rotation
    {
        get { Place(); return worldRotation; }
        set => LocalRotation = parent == null ? value : Quaternion.Conjugate(parent.Rotation) * value;
    }

    public Vector3 WorldScale
    {
        get { Place(); return worldScale; }
        set => LocalScale = parent == null ? value : Divide(value, parent.WorldScale);
    }

    /// <summary>Degrees, turned about z, then x, then y.</summary>
    public Vector3 LocalEuler
    {
        get => MathExtra.ToEuler(LocalRotation);
        set => LocalRotation = MathExtra.Euler(value);
    }

    public Vector3 Euler
    {
        get => MathExtra.ToEuler(Rotation);
        set => Rotation = MathExtra.Euler(value);
    }

    /// <summary>The world direction of +z; writing turns the object to look along the vector, y up.</summary>
    public Vector3 Forward
    {
        get => Vector3.Transform(Vector3.UnitZ, Rotation);
        set { if (value.LengthSquared() > 1e-10f) Rotation = MathExtra.LookRotation(value); }
    }

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    public Matrix4x4 WorldMatrix
    {
        get
        {
            Place();
            var m = Matrix4x4.CreateFromQuaternion(worldRotation);
            return new Matrix4x4(
                m.M11 * worldScale.X, m.M12 * worldScale.X, m.M13 * worldScale.X, 0,
                m.M21 * worldScale.Y, m.M22 * worldScale.Y, m.M23 * worldScale.Y, 0,
                m.M31 * worldScale.Z, m.M32 * worldScale.Z, m.M33 * worldScale.Z, 0,
                worldPosition.X, worldPosition.Y, worldPosition.Z, 1);
        }
    }

    public void LookAt(Vector3 point) => Forward = point - Position;

    /// <summary>A point of this object's space in the world.</summary>
    public Vector3 ToWorld(Vector3 local)
    {
        Place();
        return worldPosition + Vector3.Transform(worldScale * local, worldRotation);
    }

    public Vector3 ToLocal(Vector3 world)
    {
        Place();
        return Divide(Vector3.Transform(world - worldPosition, Quaternion.Conjugate(worldRotation)), worldScale);
    }

    static Vector3 Divide(Vector3 a, Vector3 b) => new(
        b.X == 0 ? 0 : a.X / b.X, b.Y == 0 ? 0 : a.Y / b.Y, b.Z == 0 ? 0 : a.Z / b.Z);
}
