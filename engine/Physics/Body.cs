using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Engine;

/// <summary>
/// Makes the solid colliders of its object and below one thing. The game may set the object's place each step;
/// physics then only pushes overlapping boxes apart, by mass.
/// </summary>
public sealed class Body : Component
{
    float mass = 1, drag, angularDrag = 0.05f;
    bool usesGravity = true, isKinematic, freezesRotation, freezeX, freezeY, freezeZ, continuous;
    Vector3 velocity, angularVelocity, pivot;
    RigidBody? rigid;
    int placed = -1;
    bool shapesAreOld, settingsAreOld, isListed;

    public float Mass { get => mass; set => Set(ref mass, MathF.Max(value, 1e-3f)); }
    public float Drag { get => drag; set => Set(ref drag, value); }
    public float AngularDrag { get => angularDrag; set => Set(ref angularDrag, value); }
    public bool UsesGravity { get => usesGravity; set => Set(ref usesGravity, value); }
    /// <summary>Moved by code only; pushes others, is never pushed.</summary>
    public bool IsKinematic { get => isKinematic; set => Set(ref isKinematic, value); }
    public bool FreezesRotation { get => freezesRotation; set => Set(ref freezesRotation, value); }
    /// <summary>Position axes that physics may not move.</summary>
    public bool FreezeX { get => freezeX; set => Set(ref freezeX, value); }
    public bool FreezeY { get => freezeY; set => Set(ref freezeY, value); }
    public bool FreezeZ { get => freezeZ; set => Set(ref freezeZ, value); }
    /// <summary>Never passes through things, however fast.</summary>
    public bool Continuous { get => continuous; set => Set(ref continuous, value); }

    void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        settingsAreOld = true;
        if (isListed) Physics.Dirty(this);
    }

    public Vector3 Velocity
    {
        get => rigid != null ? ToVector(rigid.Velocity) : velocity;
        set { velocity = value; if (rigid is { MotionType: not MotionType.Static }) rigid.Velocity = ToJitter(value); }
    }

    public Vector3 AngularVelocity
    {
        get => rigid != null ? ToVector(rigid.AngularVelocity) : angularVelocity;
        set { angularVelocity = value; if (rigid is { MotionType: not MotionType.Static }) rigid.AngularVelocity = ToJitter(value); }
    }

    /// <summary>Held on all axes: only code moves it, and it pushes nobody, so it needs no place in the solver.</summary>
    internal bool IsFrozen => freezeX && freezeY && freezeZ && freezesRotation;

    public void FreezeAll() => FreezeX = FreezeY = FreezeZ = FreezesRotation = true;

    // What a driven body keeps of its recoil a step, and the longest move that still counts as driving.
    const float RecoilKept = 0.93f, LongestDrive = 1;

    /// <summary>Code drives it, yet what stands in the way resists by its mass: short moves become speed for one step in place of a leap into others.</summary>
    public bool IsDriven { get; set; }

    JVector drive;

    protected internal override void Activated()
    {
        isListed = shapesAreOld = true;
        foreach (var collider in Object.GetComponentsInChildren<Collider>())
            if (collider.body != this && collider.Object.GetComponentInParent<Body>() == this)
            {
                if (collider.IsActive) Physics.StaticGone(collider);
                collider.body = this;
            }
        Physics.Add(this);
    }

    protected internal override void Deactivated()
    {
        isListed = false;
        Physics.Remove(this);
        Leave();
    }

    protected internal override void Destroyed()
    {
        // Without the body its shapes stand for themselves again.
        foreach (var collider in Object.GetComponentsInChildren<Collider>())
            if (collider.body == this)
            {
                collider.body = null;
                if (collider.IsActive) Physics.StaticChanged(collider);
            }
    }

    internal void ShapesChanged()
    {
        shapesAreOld = true;
        if (isListed) Physics.Dirty(this);
    }

    void Leave()
    {
        if (rigid == null) return;
        (velocity, angularVelocity) = (ToVector(rigid.Velocity), ToVector(rigid.AngularVelocity));
        Physics.Solver.Remove(rigid);
        rigid = null;
    }

    /// <summary>Brings shapes and settings into the solver.</summary>
    internal void Renew()
    {
        if (shapesAreOld) RenewShapes();
        if (rigid != null && settingsAreOld) ApplySettings();
        shapesAreOld = settingsAreOld = false;
    }

    static readonly List<Collider> own = []; // used by one body after the other

    void RenewShapes()
    {
        Leave();
        if (IsFrozen) return;
        own.Clear();
        Object.GetComponentsInChildren(own, includeInactive: false);
        own.RemoveAll(static c => c.IsTrigger || !c.IsActive || c.Object.Layer == Camera.HiddenLayer);
        own.RemoveAll(c => c.body != this);
        if (own.Count == 0) return;

        rigid = Physics.Solver.CreateRigidBody();
        // A body turns about its position: free ones need it in the middle of their shapes, or a tipped box stands up by itself.
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (var c in own)
        {
            c.Place();
            var center = CenterOf(c);
            var half = c.shape.IsBall ? new Vector3(c.shape.Radius) : c.shape.HalfSize;
            (min, max) = (Vector3.Min(min, center - half), Vector3.Max(max, center + half));
        }
        pivot = freezesRotation ? Vector3.Zero : (min + max) / 2;
        var turnBack = Quaternion.Conjugate(Object.Rotation);
        foreach (var c in own)
            rigid.AddShape(Physics.SolidShape(c, CenterOf(c) - pivot, turnBack * c.Object.Rotation), MassInertiaUpdateMode.Preserve);
        own.Clear();
        placed = -1;
        ApplySettings();
        SetMass(max - min);
        PushPlace();
        (rigid.Velocity, rigid.AngularVelocity) = isKinematic ? (default, default) : (ToJitter(velocity), ToJitter(angularVelocity));
    }

    /// <summary>As seen from the body's object.</summary>
    Vector3 CenterOf(Collider c) => Vector3.Transform(c.shape.Center - Object.Position, Quaternion.Conjugate(Object.Rotation));

    /// <summary>It resists turning like one box of its size and mass, whatever its shapes.</summary>
    void SetMass(Vector3 size)
    {
        const float thin = 0.05f;
        var box = new BoxShape(MathF.Max(size.X, thin), MathF.Max(size.Y, thin), MathF.Max(size.Z, thin));
        box.CalculateMassInertia(out var inertia, out _, out float boxMass);
        float k = mass / boxMass;
        rigid!.SetMassInertia(
            new JSymmetricMatrix(inertia.M11 * k, inertia.M21 * k, inertia.M31 * k, inertia.M22 * k, inertia.M32 * k, inertia.M33 * k), mass, false);
    }

    void ApplySettings()
    {
        rigid!.MotionType = isKinematic ? MotionType.Kinematic : MotionType.Dynamic;
        rigid.AffectedByGravity = usesGravity;
        rigid.EnableCcd = continuous;
        rigid.Damping = (Math.Clamp(drag / 60, 0, 1), Math.Clamp(angularDrag / 60, 0, 1));
        var axes = MotionAxes.None;
        if (!freezeX) axes |= MotionAxes.LinearX;
        if (!freezeY) axes |= MotionAxes.LinearY;
        if (!freezeZ) axes |= MotionAxes.LinearZ;
        if (!freezesRotation) axes |= MotionAxes.Angular;
        rigid.AllowedMotion = axes;
    }

    /// <summary>Before the solver's step: what the game has moved since the last one.</summary>
    internal void PushPlace()
    {
        if (rigid == null) return;
        int stamp = Object.PlacementStamp;
        if (stamp == placed) return;
        var rotation = Object.Rotation;
        var to = ToJitter(Object.Position + Vector3.Transform(pivot, rotation));
        if (IsDriven && placed != -1 && !isKinematic)
        {
            var way = new JVector(to.X - rigid.Position.X, 0, to.Z - rigid.Position.Z);
            if (way.LengthSquared() < LongestDrive * LongestDrive)
            {
                drive = way * (1 / Clock.Step);
                rigid.Velocity += drive;
                to = new JVector(rigid.Position.X, to.Y, rigid.Position.Z);
            }
        }
        placed = stamp;
        rigid.Position = to;
        rigid.Orientation = ToJitter(rotation);
        rigid.SetActivationState(true);
    }

    /// <summary>After it: where physics has brought the object.</summary>
    internal void PullPlace()
    {
        var driven = drive;
        drive = default;
        if (rigid is not { IsActive: true }) return;
        if (IsDriven && !isKinematic) rigid.Velocity = (rigid.Velocity - driven) * RecoilKept;
        var q = rigid.Orientation;
        var rotation = new Quaternion(q.X, q.Y, q.Z, q.W);
        var position = ToVector(rigid.Position) - Vector3.Transform(pivot, rotation);
        if (!float.IsFinite(position.X + position.Y + position.Z))
        {
            // Never let a broken number into the game: stay where the object was.
            placed = -1;
            (Velocity, AngularVelocity) = (default, default);
            PushPlace();
            return;
        }
        if (isKinematic) rigid.Velocity = default;
        if (!freezesRotation) Object.Rotation = rotation;
        if ((position - Object.Position).LengthSquared() > 1e-12f) Object.Position = position;
        placed = Object.PlacementStamp;
    }

    internal static JVector ToJitter(Vector3 v) => new(v.X, v.Y, v.Z);
    internal static JQuaternion ToJitter(Quaternion q) => new(q.X, q.Y, q.Z, q.W);
    internal static Vector3 ToVector(JVector v) => new(v.X, v.Y, v.Z);

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var b = (Body)source;
        mass = b.mass;
        drag = b.drag;
        angularDrag = b.angularDrag;
        usesGravity = b.usesGravity;
        isKinematic = b.isKinematic;
        freezesRotation = b.freezesRotation;
        freezeX = b.freezeX;
        freezeY = b.freezeY;
        freezeZ = b.freezeZ;
        continuous = b.continuous;
        IsDriven = b.IsDriven;
    }
}
