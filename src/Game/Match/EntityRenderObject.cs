/*
 * Carries an entity's place, rotation, scale and material over to its scene object, and hands
 * contacts and animation events back. The setters for position, rotation, direction and scale go
 * through TransformSystem, which drops them during a pause and otherwise calls the matching OnSet
 * method here. Those methods compare with the values remembered from the last write, so the memory
 * and the object must change together. SetOwner just stores the entity; Initialize or SetParent
 * then brings the view to its place, so the owner must be set first.
 */
using System.Numerics;
using Engine;

namespace Game;

/// <summary>The view of an entity. It writes the scene object only where something changed, and reads it at most once a step.</summary>
public abstract class EntityRenderObject : Component
{
    Quaternion lastRotation = Quaternion.Identity;
    Vector3 lastScale = Vector3.One, lastPosition, lastForward;
    Material? _material;
    protected Renderer[] _meshRenders = [];
    protected BaseEntity? _owner;
    int positionReadIn = -1;

    public BaseEntity? owner => _owner;
    public Material? material { get => _material; set => _material = value; }
    public ulong EntityId => _owner?.entityId ?? 0;
    /// <summary>
    /// Needs an owner and throws without one, where EntityId gives 0.
    /// </summary>
    public ulong GetEntityId() => _owner!.entityId;
    public void SetOwner(BaseEntity? owner) => _owner = owner;

    protected override void Created()
    {
        // Taken once, so SetMaterial does not reach renderers that are added later.
        _meshRenders = [.. Object.GetComponentsInChildren<Renderer>()];
        lastRotation = Object.LocalRotation;
    }

    /// <summary>What can be hit needs a collider of its model's size.</summary>
    protected void AddMissingCollider()
    {
        // A collider of whatever size in the object or below it is enough; without a model there
        // are no bounds to take.
        if (Object.GetComponentInChildren<Collider>() != null || Object.GetComponentInChildren<ModelRenderer>() is not { Model: { } model }) return;
        var box = Object.AddComponent<BoxCollider>();
        (box.Center, box.Size) = (model.BoundsCenter, model.BoundsSize);
    }

    public virtual void Initialize() => InitTransform();
    public virtual void OnUpdate() { }
    public virtual void OnDisappear() { }

    public Vector3 localPosition
    {
        get
        {
            // A second read in the same frame gives the remembered value. Writes through
            // OnSetPosition update it and show at once; a move by the engine shows in the next
            // frame.
            if (positionReadIn == Clock.Frame) return lastPosition;
            positionReadIn = Clock.Frame;
            return lastPosition = Object.LocalPosition;
        }
    }

    /// <summary>
    /// Sets the object and the remembered values to the same neutral state together, or the
    /// comparisons in the OnSet methods would skip writes that are needed.
    /// </summary>
    public void InitTransform()
    {
        (lastRotation, lastForward, lastPosition, lastScale) = (Quaternion.Identity, Vector3.UnitZ, Vector3.Zero, Vector3.One);
        (Object.LocalRotation, Object.LocalPosition, Object.LocalScale) = (lastRotation, lastPosition, lastScale);
        TakeOwnersPlace();
    }

    void TakeOwnersPlace()
    {
        if (_owner == null) return;
        SetPosition(_owner.position);
        SetRotation(_owner.localRotation);
        SetLocalScale(_owner.localScale.X, _owner.localScale.Y, _owner.localScale.Z);
    }

    public void SetParent(SceneObject parent)
    {
        // The world place need not be kept, because the owner's values are applied next and count
        // within the new parent.
        Object.SetParent(parent, keepWorldPlace: false);
        TakeOwnersPlace();
    }

    public virtual void SetLocalScale(float scale) => SetLocalScale(scale, scale, scale);
    public virtual void SetLocalScale(float x, float y, float z) => TransformSystem.SetLocalScale(this, new(x, y, z));
    /// <summary>
    /// Goes straight to the object: PauseSystem does not stop it, and lastRotation keeps its value.
    /// </summary>
    public virtual void SetLocalRotation(float x, float y, float z, float w) => Object.LocalRotation = new(x, y, z, w);
    public virtual void SetLocalRotation(float x, float y, float z) => Object.LocalEuler = new(x, y, z);
    public void SetPosition(Vector3 pos) => TransformSystem.SetPosition(this, pos);
    public void SetWorldPosition(Vector3 pos) => TransformSystem.SetWorldPosition(this, pos);
    public void SetRotation(Quaternion rotation) => TransformSystem.SetRotation(this, rotation);
    public void SetForward(Vector3 way) => TransformSystem.SetForward(this, way);

    internal void OnSetPosition(Vector3 pos) { if (!BaseEntity.IsSame(pos, lastPosition)) Object.LocalPosition = lastPosition = pos; }

    // Both turn the same object: after one of them, what the other wrote last holds no more.
    internal void OnSetRotation(Quaternion rotation)
    {
        if (BaseEntity.IsSame(rotation, lastRotation)) return;
        Object.LocalRotation = lastRotation = rotation;
        // Zero is no direction, so the next OnSetForward writes even the direction it wrote
        // before.
        lastForward = Vector3.Zero;
    }

    internal void OnSetLocalScale(Vector3 scale) { if (!BaseEntity.IsSame(scale, lastScale)) Object.LocalScale = lastScale = scale; }

    internal void OnSetForward(Vector3 way)
    {
        if (BaseEntity.IsSame(way, lastForward)) return;
        lastForward = way;
        // The way may have any length except zero, for which Normalize gives NaN: (0, 0, 5)
        // becomes (0, 0, 1).
        Object.Forward = Vector3.Normalize(way);
        // Read back because the engine has worked out the rotation, and OnSetRotation compares
        // with it next.
        lastRotation = Object.LocalRotation;
    }

    internal void OnSetWorldPosition(Vector3 pos)
    {
        Object.Position = pos;
        // lastPosition is in the parent's space: under an unturned, unscaled parent at (10, 0, 0),
        // world (12, 0, 0) is remembered as (2, 0, 0).
        lastPosition = Object.LocalPosition;
    }

    public void SetMaterial(Material? material)
    {
        if (_material == material) return;
        _material = material;
        foreach (var renderer in _meshRenders) if (renderer.Exists()) renderer.Material = material;
    }

    /// <summary>
    /// Does nothing until a material has been set.
    /// </summary>
    public void SetTexture(string property, Texture texture) => _material?.SetTexture(property, texture);

    public void SetAnimationController(AnimationSet? controller)
    {
        // Null leaves the animator with the set it has.
        if (controller != null && Object.GetComponentInChildren<Animator>() is { } animator) animator.Set = controller;
    }

    public void OnAnimationEvent(string eventName) => _owner?.OnAnimationEvent(eventName);
    protected override void AnimationEvent(string name) => OnAnimationEvent(name);

    // ---- contacts: each kind of view decides what they mean. Lasting contacts are not told, lasting overlaps are.

    protected override void CollisionEntered(in Contact contact) => OnCollisionAction(contact, ECollisionState.Enter);
    protected override void CollisionExited(in Contact contact) => OnCollisionAction(contact, ECollisionState.Exit);
    protected override void TriggerEntered(Collider other) => OnTriggerAction(other, ECollisionState.Enter);
    protected override void TriggerStayed(Collider other) => OnTriggerAction(other, ECollisionState.Stay);
    protected override void TriggerExited(Collider other) => OnTriggerAction(other, ECollisionState.Exit);
    protected abstract void OnCollisionAction(in Contact contact, ECollisionState state);
    protected abstract void OnTriggerAction(Collider other, ECollisionState state);
}

/// <summary>The one switch between entities and their views: while it is off, views stay where they are.</summary>
public static class TransformSystem
{
    public static bool PauseSystem;

    static TransformSystem() => Runtime.AtReset(() => PauseSystem = false);

    /// <summary>
    /// A call during the pause is dropped, not stored: afterwards the view stays put until the next
    /// call.
    /// </summary>
    public static void SetPosition(EntityRenderObject view, Vector3 value) { if (!PauseSystem) view.OnSetPosition(value); }
    public static void SetWorldPosition(EntityRenderObject view, Vector3 value) { if (!PauseSystem) view.OnSetWorldPosition(value); }
    public static void SetRotation(EntityRenderObject view, Quaternion value) { if (!PauseSystem) view.OnSetRotation(value); }
    public static void SetForward(EntityRenderObject view, Vector3 value) { if (!PauseSystem) view.OnSetForward(value); }
    public static void SetLocalScale(EntityRenderObject view, Vector3 value) { if (!PauseSystem) view.OnSetLocalScale(value); }
}
