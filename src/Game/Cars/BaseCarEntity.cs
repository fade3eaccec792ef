/*
 * Keeps a slot for the model of each damage stage, fills it when that stage is first asked for and
 * has one model on show. Initialize must run first: it reads the config rows and sizes the slots.
 * OnResourceLoaded then sets up the collider and asks for stage 0. A request goes from
 * OnSwitchCarModel through the pool or the loader to OnCarModelLoaded and ends in SwitchCarModel;
 * isSwitchingModel is held all that way. OnDisappear gives the models back before the view is
 * destroyed. The render object owns body and collider and passes contacts and late updates to its
 * car.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>The look of a battle car: one model a stage of damage, loaded when first needed, one shown at a time.</summary>
public abstract class BaseCarEntity : AnimEntity
{
    /// <summary>Wheels and bumpers stand out from what bullets hit: without them cars would sink into what they crash into.</summary>
    internal static readonly Vector3 Bumpers = new(0.25f, 0, 0.5f);

    public readonly BaseCarComponent baseComponent = new();
    protected CarRenderObject? _renderObject;
    SceneObject?[] carModels = [], carRidePoint = [];
    bool isSwitchingModel;

    protected int CurModelIndex { get; private set; }
    protected int ModelCount => carModels.Length;
    protected SceneObject? curRidePoint { get; private set; }

    public CarConfigItem? config => baseComponent.carConfig;
    public override EEntityType EntityType => EEntityType.Car;
    public SceneObject? curCarModel => CurModelIndex >= 0 && CurModelIndex < carModels.Length ? carModels[CurModelIndex] : null;

    protected void Initialize(int carId)
    {
        var tables = Global.ConfigManager;
        baseComponent.carConfig = tables.carConfig.GetItem(carId);
        // An unknown id leaves the slots unsized and config null, so that OnResourceLoaded stops
        // before it touches the collider.
        if (config is not { } row)
        {
            Log.Error("BaseCarEntity Initialize Failed ID: " + carId);
            return;
        }
        if (row.eid.Count > 0) baseComponent.equiConfig = tables.carEquipConfig.GetItem(row.eid[0]);
        baseComponent.driveAudio = tables.audioConfig.GetItem(row.audioId);
        baseComponent.stopAudio = tables.audioConfig.GetItem(row.stopAudioId);
        baseComponent.comboConfig = tables.carComboConfig.GetItem(row.comboId);
        baseComponent.carModels = [.. row.carModelId.Select(tables.modelConfig.GetItem)];
        (carModels, carRidePoint) = (new SceneObject?[row.carModelId.Count], new SceneObject?[row.carModelId.Count]);
    }

    public override void OnResourceLoaded(EntityRenderObject? view)
    {
        base.OnResourceLoaded(view);
        _renderObject = RenderObject as CarRenderObject;
        if (_renderObject == null || config is not { } row) return;
        _renderObject.SetColliderParams(row.colliderCenter, row.colliderSize + Bumpers);
        _renderObject.SetPlayerLayer(DefineLayer.Car);
        // The property starts at 0, and OnSwitchCarModel refuses the index it already has: without
        // -1 the request for stage 0 would be dropped.
        CurModelIndex = -1;
        OnSwitchCarModel(0);
    }

    public virtual void OnSwitchCarModel(int index)
    {
        // A request that comes while another runs is dropped, not queued; the caller has to ask
        // again. An index out of range and the stage on show are ignored too.
        if (index < 0 || index >= carModels.Length || index == CurModelIndex || isSwitchingModel) return;
        isSwitchingModel = true;
        if (carModels[index] != null) SwitchIfPossible(index);
        else LoadCarModel(index);
    }

    /// <summary>
    /// Asked when the model is ready, not when it is requested. On false the model stays hidden in
    /// its slot, and a later request shows it without loading.
    /// </summary>
    protected virtual bool CanSwitchModel => true;

    void SwitchIfPossible(int index)
    {
        isSwitchingModel = false;
        if (CanSwitchModel) SwitchCarModel(index);
    }

    void LoadCarModel(int index)
    {
        string path = baseComponent.carModels[index]?.resource ?? "";
        if (path.Length == 0)
        {
            Fail($"car {config!.id} has no model for stage {index}");
            return;
        }
        // A pooled model takes the same way as a freshly instantiated one, so both are placed,
        // painted and hidden alike.
        if (Global.MapObjectManager.TryGetCarModel(path) is { } pooled) OnCarModelLoaded(index, path, pooled);
        else
            ResourceManager.Instance.LoadAsync(path, (_, info) => OnCarModelLoaded(index, path, info.Instantiate()),
                (_, _) => Fail($"the car model {path} cannot be loaded"));
    }

    // The car keeps what it shows and may ask again.
    void Fail(string text)
    {
        isSwitchingModel = false;
        Log.Error(text);
    }

    /// <summary>At home each type has a paint of its own.</summary>
    protected virtual Color BodyColor => config!.nameColor;

    protected virtual void OnCarModelLoaded(int index, string path, SceneObject? model)
    {
        // Loading may end after the car has gone, when the view is null and the slots are empty.
        // What cannot be used goes to the pool, and the flag is cleared for the next request.
        if (model == null || _renderObject == null || carModels.Length == 0 || carModels[index] != null)
        {
            isSwitchingModel = false;
            Global.MapObjectManager.RecycleCarModel(path, model);
            return;
        }
        model.SetParent(_renderObject.Object, keepWorldPlace: false);
        (model.LocalPosition, model.LocalRotation, model.LocalScale) = (config!.carPanOffset, Quaternion.Identity, Vector3.One);
        if (model.GetComponentInChildren<ModelRenderer>() is { } renderer)
        {
            renderer.Material = Global.MapObjectManager.CreateCarEntityMaterial();
            renderer.Material?.SetColor("_MaskColor", BodyColor);
            MapObjectManager.LoadTexture(renderer.Material, baseComponent.carModels[index]!.texture);
        }
        carRidePoint[index] = model.FindDeep("point_ride");
        // Out of sight until SwitchCarModel shows it: the animation set may still be loading, and
        // CanSwitchModel may say no.
        model.SetLayer(DefineLayer.Hidden);
        string controller = baseComponent.carModels[index]!.battleController;
        if (string.IsNullOrWhiteSpace(controller))
        {
            Finish();
            return;
        }
        // The model is used even if its set fails to load: both callbacks end in Finish. A set
        // that finds no Animator is released at once.
        ResourceManager.Instance.LoadAsync(controller, (_, info) =>
        {
            if (model.GetComponentInChildren<Animator>() is { } animator) animator.Set = info.Require<AnimationSet>(this);
            else info.Release();
            Finish();
        }, (path, _) =>
        {
            Log.Error($"the animation set {path} cannot be loaded");
            Finish();
        });

        void Finish()
        {
            if (carModels.Length == 0 || !model.Exists()) return; // the car has gone meanwhile
            // The slot is filled here and not earlier, so a filled slot means a model that has
            // been through all steps and can be shown at once.
            carModels[index] = model;
            SwitchIfPossible(index);
        }
    }

    protected virtual void SwitchCarModel(int index)
    {
        if (_renderObject == null) return;
        // The old model is hidden while CurModelIndex still points to it; after the next line
        // curCarModel is the new one. On the first switch the index is -1 and Show gets null.
        Show(curCarModel, false);
        CurModelIndex = index;
        Show(curCarModel, true);
        _renderObject.SetAnimator(curCarModel?.GetComponentInChildren<Animator>());
        ForcePlayAnim(anim.stateName, false); // it may come from a wreck, which lay on its back
        _renderObject.SetAnimatorSpeed(anim.animSpeed);
        curRidePoint = carRidePoint[index];
    }

    static void Show(SceneObject? model, bool show)
    {
        if (!model.Exists()) return;
        model.SetLayer(show ? DefineLayer.Car : DefineLayer.Hidden);
        if (model.GetComponentInChildren<Animator>() is { } animator) animator.Enabled = show;
    }

    public virtual void OnCollisionEnterAction(in Contact contact) { }
    public virtual void OnTriggerEnterAction(Collider other) { }
    public virtual void OnUpdate(BattleEntity world) { }
    /// <summary>By its view in every step, once the animations have moved the body: also when the match is over.</summary>
    public virtual void OnAnimated(BattleEntity world) { }

    public override void OnDisappear()
    {
        var view = _renderObject;
        // The models go back first: the view is destroyed with all that is under it.
        for (int i = carModels.Length - 1; i >= 0; i--)
        {
            if (!carModels[i].Exists() || baseComponent.carModels[i] is not { } row) continue;
            var model = carModels[i]!;
            // The car may have changed the speed; the pool gets the model back at 1, for whichever
            // car takes it next.
            if (model.GetComponentInChildren<Animator>() is { } animator) (animator.Enabled, animator.Speed) = (false, 1);
            model.SetParent(null, keepWorldPlace: false);
            model.KeepAcrossScenes();
            Global.MapObjectManager.RecycleCarModel(row.resource, model);
        }
        (carModels, carRidePoint, curRidePoint) = ([], [], null);
        transform.position = position;
        base.OnDisappear();
        // Loads still on their way find null here and hand their models to the pool.
        _renderObject = null;
        if (view.Exists()) view.Object.Destroy();
    }
}

/// <summary>The body of a car on the ground.</summary>
public sealed class CarRenderObject : AnimRenderObject
{
    BoxCollider collider = null!;
    Body rigidbody = null!;

    public BaseCarEntity? Car { get; private set; }

    protected override void Created()
    {
        base.Created();
        collider = Object.GetOrAddComponent<BoxCollider>();
        rigidbody = Object.GetOrAddComponent<Body>();
        rigidbody.UsesGravity = false;
        // Height and rotation are frozen, so a crash can push the car along the ground but neither
        // lift nor turn it.
        rigidbody.FreezeY = rigidbody.FreezesRotation = rigidbody.Continuous = rigidbody.IsDriven = true;
    }

    public override void Initialize()
    {
        Car = owner as BaseCarEntity;
        base.Initialize();
        // The mass comes from the config row, so the entity has to be initialized before its view.
        if (Car?.config is { } row) rigidbody.Mass = row.mass;
    }

    public void SetColliderParams(Vector3 center, Vector3 size) => (collider.Center, collider.Size) = (center, size);
    public void SetPlayerLayer(int layer) => Object.SetLayer(layer);
    public void SetVelocity(Vector3 velocity) => rigidbody.Velocity = velocity;
    public void WinFreeze() => rigidbody.IsKinematic = true;
    protected override void LateUpdated() { if (Global.BattleManager?.BattleEntity is { } world) Car?.OnAnimated(world); }
    protected override void OnCollisionAction(in Contact contact, ECollisionState state)
    {
        if (state == ECollisionState.Enter) Car?.OnCollisionEnterAction(contact);
    }
}
