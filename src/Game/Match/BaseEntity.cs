/*
 * Keeps an entity's place, scale and model in its own components and passes them on to a view
 * whenever one is attached. The placing methods write the transform component first and then the
 * view, while position, localRotation and forward are read from the view if there is one. SetModel
 * has to come before LoadResource, which requests a view and gets the answer in OnResourceLoaded.
 * There the view is attached and the waiting callbacks run, or it goes straight back if the entity
 * has disappeared meanwhile. OnDisappear hands an attached view back.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>
/// Everything visible of matches and home scenes. It keeps its place itself and pushes changes to its view, which comes from a pool or a load;
/// until then it works on its own data alone.
/// </summary>
public abstract class BaseEntity : Entity
{
    /// <summary>
    /// IsSame compares squares and so needs no root: the limit is 1e-10, and a step of 0.001 gives
    /// 1e-6, which counts as a move.
    /// </summary>
    const float SameDistance = 1e-5f;

    public readonly TransformComponent transform = new();
    public readonly RenderComponent render = new();
    public readonly EntityComponent entity = new();
    public readonly MoveComponent move = new();
    Action<BaseEntity>? resourceLoadedCallback;
    readonly Action<EntityRenderObject?> onResourceLoadedCallback;
    readonly OnResourceLoadComplete onTextureLoadedCallback;

    /// <summary>
    /// Both delegates are built once, so that loads needn't allocate new ones. OnResourceLoaded is
    /// virtual, so the delegate runs a subclass's override.
    /// </summary>
    protected BaseEntity() => (onResourceLoadedCallback, onTextureLoadedCallback) = (OnResourceLoaded, OnTextureInfoLoaded);

    internal static bool IsSame(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < SameDistance * SameDistance;
    /// <summary>
    /// For unit quaternions the dot product is the cosine of half the angle between them, so turns
    /// below about 0.16 degrees count as the same.
    /// </summary>
    internal static bool IsSame(Quaternion a, Quaternion b) => Quaternion.Dot(a, b) > 0.999999f;

    public virtual EEntityType EntityType => EEntityType.None;
    public EntityRenderObject? RenderObject => render.renderObject;
    public ulong entityId => entity.entityId;
    public void SetEntityId(ulong id) => entity.entityId = id;

    // Agreed: a reset leaves move alone.
    protected override void ResetComponents()
    {
        base.ResetComponents();
        transform.Reset();
        render.Reset();
        entity.Reset();
    }

    // ---- place

    public Vector3 position { get => RenderObject?.localPosition ?? transform.position; set => transform.position = value; }
    public Quaternion localRotation => RenderObject is { } view ? view.Object.LocalRotation : transform.localRotation;
    public Vector3 forward => RenderObject is { } view ? view.Object.Forward : transform.forward;
    public Vector3 localScale => transform.localScale;

    public void SetPosition(Vector3 pos) => SetPosition(pos.X, pos.Y, pos.Z);

    public void SetPosition(float x, float y, float z)
    {
        var pos = new Vector3(x, y, z);
        // Compared with what the getter gives, thus with the view's place once there is one; a
        // skipped move leaves the transform as it was, too.
        if (IsSame(position, pos)) return;
        transform.position = pos;
        RenderObject?.SetPosition(pos);
    }

    public void SetLocalRotation(Quaternion rotation) => SetLocalRotation(rotation.X, rotation.Y, rotation.Z, rotation.W);

    public void SetLocalRotation(float x, float y, float z, float w)
    {
        var rotation = transform.localRotation = new Quaternion(x, y, z, w);
        // The direction follows from the rotation: identity gives (0, 0, 1), a quarter turn about
        // Y, (0, 0.707, 0, 0.707), gives (1, 0, 0).
        transform.forward = Vector3.Transform(Vector3.UnitZ, rotation);
        RenderObject?.SetRotation(rotation);
    }

    public bool SetForward(Vector2 way) => SetForward(way.X, 0, way.Y);
    public bool SetForward(Vector3 way) => SetForward(way.X, way.Y, way.Z);
    public bool SetForward(float x, float z) => SetForward(x, 0, z);

    public bool SetForward(float x, float y, float z)
    {
        var way = new Vector3(x, y, z);
        // A zero vector has no direction to turn to. False tells the caller that nothing changed.
        if (IsSame(way, transform.forward) || IsSame(way, Vector3.Zero)) return false;
        transform.forward = way;
        transform.localRotation = MathExtra.FromTo(Vector3.UnitZ, way);
        RenderObject?.SetForward(way);
        return true;
    }

    public void RotateByAngle(float angle)
    {
        transform.forward = Vector3.Transform(transform.forward, MathExtra.AngleAxis(angle, Vector3.UnitY));
        RenderObject?.SetForward(transform.forward);
    }

    public void SetLocalScale(float scale) => SetLocalScale(scale, scale, scale);
    public void SetLocalScale(Vector3 scale) => SetLocalScale(scale.X, scale.Y, scale.Z);

    public virtual void SetLocalScale(float x, float y, float z)
    {
        var scale = new Vector3(x, y, z);
        if (IsSame(scale, transform.localScale)) return;
        transform.localScale = scale;
        RenderObject?.SetLocalScale(x, y, z);
    }

    // ---- view

    public void SetModel(int id)
    {
        // An unknown id is only logged, and the model set before stays in use.
        if (Global.ConfigManager.modelConfig.GetItem(id) is { } model) render.model = model;
        else Log.Error("BaseEntity SetModel Failed ID: " + id);
    }

    public void LoadResource<T>(EEntityType kind) where T : EntityRenderObject, new()
    {
        if (render.model == null || render.resourcePath.Length == 0) return;
        render.loadNumber++;
        Global.MapObjectManager.LoadRenderObject<T>(render.resourcePath, render.controller, this, kind, onResourceLoadedCallback);
    }

    /// <summary>
    /// Handlers add up and run once, after the next load that finds the entity still present, even
    /// if that load brought no view.
    /// </summary>
    public void SetResourceLoadCallback(Action<BaseEntity> callback) => resourceLoadedCallback += callback;

    public virtual void OnResourceLoaded(EntityRenderObject? view)
    {
        // The load may end after OnDisappear. Then nobody else would return the view, so it is
        // recycled here, and the callbacks don't run.
        if (entity.isDisappear)
        {
            if (render.model != null) Global.MapObjectManager.RecycleRenderObject(render.resourcePath, view);
            render.renderObject = null;
            return;
        }
        SetRenderObject(view);
        var callback = resourceLoadedCallback;
        // Cleared before the call, so that a handler may register the next one without losing it.
        resourceLoadedCallback = null;
        callback?.Invoke(this);
    }

    /// <summary>While the view takes the place over, the entity still answers from its own data.</summary>
    protected virtual void SetRenderObject(EntityRenderObject? view)
    {
        if (view == null) return;
        view.SetOwner(this);
        view.Initialize();
        render.renderObject = view;
    }

    public virtual void OnDisappear()
    {
        // Set even when there is no view yet: a load still under way sees it in OnResourceLoaded.
        entity.isDisappear = true;
        if (RenderObject is not { } view) return;
        view.OnDisappear();
        if (render.model != null) Global.MapObjectManager.RecycleRenderObject(render.resourcePath, view);
        render.renderObject = null;
    }

    public void LoadTexture(EntityRenderObject? view)
    {
        // The view passed in only decides whether to load; the texture goes to the one attached
        // when the load ends.
        if (view != null && render.model is { texture.Length: > 0 } model) ResourceManager.Instance.LoadAsync(model.texture, onTextureLoadedCallback);
    }

    void OnTextureInfoLoaded(string path, ResourceInfo info)
    {
        // The view may have gone while the texture was loading; the info is then released, as
        // nothing will use it.
        if (RenderObject is not { } view)
        {
            info.Release();
            return;
        }
        if (info.Require<Texture>(view) is not { } texture) return;
        view.SetTexture("_MainTex", texture);
        OnTextureLoaded();
    }

    public virtual void OnTextureLoaded() { }
    public virtual void OnAnimationEvent(string eventName) { }

    // ---- sound

    public ulong Play3DAudio(AudioConfigItem? sound, bool loop = false) =>
        sound != null && RenderObject is { } view ? Global.PlayAudio(sound, loop, view.Object) : 0;

    /// <summary>
    /// Sets the caller's id to 0, which is also what Play3DAudio returns when it plays nothing, so
    /// a second call does nothing.
    /// </summary>
    public void StopAudio(ref ulong id)
    {
        if (id == 0) return;
        Global.StopAudio(id);
        id = 0;
    }
}
