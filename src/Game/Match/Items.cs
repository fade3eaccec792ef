/*
 * Keeps the state of map items and bullets apart from what is shown of them. ItemEntity holds the
 * data in two components, and ItemRenderObject owns the mesh copy and the physics body. Once a
 * view has loaded, the entity passes its layer and body setting on to it, while the view's
 * Initialize reads the scene id and texture part back from the entity to choose a material. Those
 * properties therefore have to be set before the view is initialized.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

public enum EItemType { None, Bullet, NormalItem }
public enum EItemState { None, Free, Flying, Parabola, Disappear, ParabolaBack, Max }

public sealed class ItemRuntimeComponent : BaseComponent
{
    public bool disappeared;
    /// <summary>Bullets: the car that fired.</summary>
    public ulong ownerId;
    public int playerGroup;

    public override void Reset() => (disappeared, ownerId, playerGroup) = (false, 0, 0);
}

public sealed class ItemPropertyComponent : BaseComponent
{
    public bool initRigidbody;
    public ItemConfigItem? config;
    public int layer = DefineLayer.Item;
    /// <summary>-1 for one with a material of its own.</summary>
    public int sceneId = -1;
    /// <summary>The part of the shared texture that the model shows.</summary>
    public Vector4? uv;

    /// <summary>
    /// The layer goes back to the default here, not to the one given to the constructor, so an
    /// entity used again needs its layer set anew.
    /// </summary>
    public override void Reset() => (initRigidbody, config, layer, sceneId, uv) = (false, null, DefineLayer.Item, -1, null);
}

/// <summary>A lifeless thing of the map; bullets are items as well.</summary>
public class ItemEntity : BaseEntity
{
    public readonly ItemRuntimeComponent runtime = new();
    public readonly ItemPropertyComponent property = new();
    protected ItemRenderObject? _renderObject;
    public Action<BattleEntity>? OnDisappearCallback;

    public EItemType ItemType { get; }
    /// <summary>
    /// Both have to hold: the state alone, or the flag alone, still counts as present.
    /// </summary>
    public bool isDisapperd => state.curState == (int)EItemState.Disappear && runtime.disappeared;

    public ItemEntity(EItemType itemType, int layer) => (ItemType, property.layer) = (itemType, layer);

    /// <summary>
    /// A texture part counts only if its width and height are above zero: (0.5, 0, 0.25, 0) becomes
    /// null and the model keeps its own coordinates. The model is set last, after the properties
    /// that its view reads.
    /// </summary>
    public ItemEntity(ItemConfigItem config, int layer, int sceneId, Vector4? uv) : this((EItemType)config.itemType, layer)
    {
        (property.config, property.sceneId, property.uv) = (config, sceneId, uv is { Z: > 0, W: > 0 } ? uv : null);
        SetModel(config.modelId);
    }

    protected override void ResetComponents()
    {
        base.ResetComponents();
        runtime.Reset();
        property.Reset();
    }

    public void SetInitRigidbody(bool value) => property.initRigidbody = value;

    public override void OnResourceLoaded(EntityRenderObject? view)
    {
        base.OnResourceLoaded(view);
        // A view of another kind gives null here, and then layer and body are left alone.
        _renderObject = RenderObject as ItemRenderObject;
        // Props with a scene id share the scene's material, which gets its texture elsewhere, so
        // only the others load one.
        if (property.sceneId < 0) LoadTexture(view);
        if (_renderObject == null) return;
        _renderObject.Object.SetLayer(property.layer);
        CheckRigidbody();
    }

    /// <summary>
    /// Brings the view in line with the flag. Without a view nothing happens, but loading calls
    /// this again, so a flag set early is not lost.
    /// </summary>
    public void CheckRigidbody()
    {
        if (property.initRigidbody) _renderObject?.AddRigidBody();
        else _renderObject?.RemoveRigidBody();
    }

    public void SetUseGravity(bool on) => _renderObject?.SetUseGravity(on);

    /// <summary>Rocks and trees stand fast, but not in the air.</summary>
    public void LoseGround()
    {
        if (property.initRigidbody) return; // it falls by itself
        SetInitRigidbody(true);
        CheckRigidbody();
        // Has to follow the check above, because gravity is ignored while there is no body.
        SetUseGravity(true);
    }

    public virtual void OnUpdate(BattleEntity world) { }
    public virtual void OnCollisionEnterAction(in Contact contact) { }
    public virtual void OnTriggerEnterAction(Collider other) { }
}

public class ItemRenderObject : EntityRenderObject
{
    Body? rigidBody;
    MeshRenderer? picture;
    /// <summary>
    /// The mesh is this view's own copy, made when a texture part is first shown; the original
    /// keeps the untouched coordinates.
    /// </summary>
    Mesh? mesh, original;

    public ItemEntity? itemEntity { get; private set; }

    protected override void Created()
    {
        base.Created();
        picture = Object.GetComponentInChildren<MeshRenderer>();
        AddMissingCollider();
    }

    public override void Initialize()
    {
        base.Initialize();
        itemEntity = owner as ItemEntity;
        if (itemEntity == null) return;
        var scene = Global.MapObjectManager;
        // An item without a model asks for the material of id 0.
        SetMaterial(itemEntity.property.sceneId < 0 ? scene.CreateItemMaterial(itemEntity.render.model?.id ?? 0) : scene.SceneItemMaterial);
        if (itemEntity.property.uv is { } part) RefreshMeshUV(part);
        else if (mesh != null) RefreshMeshUV(new(0, 0, 1, 1));
    }

    /// <summary>Shows another part of the texture: x, y, width, height.</summary>
    public void RefreshMeshUV(Vector4 part)
    {
        if (picture is not { Mesh: { } shown }) return;
        original ??= shown;
        mesh ??= picture.Mesh = original.Copy();
        // Reckoned from the original each time, so repeated calls do not add up. With part (0.5,
        // 0, 0.25, 1) a U of 0.4 becomes 0.5 + 0.25 * 0.4 = 0.6.
        mesh.Uvs = [.. original.Uvs.Select(uv => new Vector2(part.X + part.Z * uv.X, part.Y + part.W * uv.Y))];
        mesh.Changed();
    }

    public void AddRigidBody()
    {
        if (rigidBody != null) return;
        rigidBody = Object.GetOrAddComponent<Body>();
        (rigidBody.Mass, rigidBody.Drag, rigidBody.AngularDrag) = (itemEntity?.property.config?.mass ?? 1, 1, 0.5f);
    }

    public void RemoveRigidBody()
    {
        // Asks the object instead of the field, so a body that was not added through this class
        // goes too. Clearing the field lets a later call add one again.
        Object.GetComponent<Body>()?.Destroy();
        rigidBody = null;
    }

    public void SetUseGravity(bool on) { if (rigidBody != null) rigidBody.UsesGravity = on; }
    public override void OnDisappear() => RemoveRigidBody();

    protected override void Destroyed()
    {
        // Only the copy is freed; the original is not this view's to dispose of.
        mesh?.Dispose();
        base.Destroyed();
    }

    protected override void OnCollisionAction(in Contact contact, ECollisionState state) { }
    protected override void OnTriggerAction(Collider other, ECollisionState state) { }
}
