/*
 * Holds the scene objects of a match: one scene under one root, a parent for each listed kind of
 * entity, and queues of resting views and models keyed by asset path. Initialize comes first,
 * since it makes the parents that later calls look up. Loads end in callbacks, so a scene load
 * compares its number with loadNumber and a view load with entity.render.loadNumber, and a result
 * that is out of date is dropped or put to rest. A view comes from its pool or from LoadNew,
 * passes through LoadController if it has a controller, and reaches its caller in Finish. The
 * Recycle methods hide a thing and queue it again.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>
/// The scene side of entities: the scene of the current mode, parents by kind, pools of views and models by asset path, materials,
/// the warning on the next cut of the ground and the ground itself.
/// </summary>
public sealed partial class MapObjectManager : Component, IManager
{
    /// <summary>
    /// Bullets have no row because ParentOf puts them under the items; a kind without a row gets no
    /// parent.
    /// </summary>
    static readonly (EEntityType Kind, string Name)[] parents =
    [
        (EEntityType.Player, "playerSpawnPoint"), (EEntityType.Car, "carSpawnPoint"), (EEntityType.Item, "itemsPoint"),
        (EEntityType.Pet, "petsPoint"), (EEntityType.Box, "boxsPoint"), (EEntityType.Finger, "fingerPoint"),
    ];
    /// <summary>
    /// New views are made up here, so that none shows at the origin before it has been given its
    /// place.
    /// </summary>
    static readonly Vector3 outOfSight = new(0, 1000, 0);

    readonly Dictionary<EEntityType, SceneObject> entityParents = new(8);
    /// <summary>
    /// The key is the asset path and not the type of the view, so one queue can hold views of
    /// several types; LoadRenderObject therefore tests the type of what it takes out.
    /// </summary>
    readonly Dictionary<string, Queue<EntityRenderObject>> entitiesRenderObjectCaches = new(20);
    readonly Dictionary<string, Queue<SceneObject>> carModelCaches = new(20);
    readonly Dictionary<string, Queue<WeaponRenderObject>> weaponModelCaches = new(20);
    SceneObject? _matchSceneRoot;
    /// <summary>
    /// Number of the newest scene load. Each load keeps its own copy, and a callback whose copy
    /// differs knows that it has been overtaken.
    /// </summary>
    int loadNumber;

    public bool IsInitialized { get; private set; }
    public SceneObject? MatchSceneRoot => _matchSceneRoot;

    public void Initialize()
    {
        foreach (var (kind, name) in parents)
        {
            var parent = new SceneObject(name);
            // The parents are made once and kept in the dictionary, so they have to outlive a
            // change of scene.
            parent.KeepAcrossScenes();
            entityParents[kind] = parent;
        }
        CreateMapScaleNotice();
        LetOnlyThingsLie();
        IsInitialized = true;
    }

    /// <summary>
    /// Ends the scene and its materials. The parents and the pools stay as they are;
    /// RemoveUnusedRenderObject empties the pools.
    /// </summary>
    public void UnInitialize()
    {
        ClearMatchScene(true);
        IsInitialized = false;
    }

    public void OnAppFocus(bool focus, float time) { }

    protected override void Updated()
    {
        UpdateMapNoticeFading();
        ResetGroundPos();
    }

    /// <summary>The workshop lifts its car.</summary>
    public void SwichCarRootMode(bool inWorkshop) => entityParents[EEntityType.Car].LocalPosition = inWorkshop ? new(0, 0.85f, 0) : Vector3.Zero;

    SceneObject? ParentOf(EEntityType kind) => entityParents.GetValueOrDefault(kind == EEntityType.Bullet ? EEntityType.Item : kind);

    // ---- scenes

    /// <summary>Answers once: with the map, or without one when the scene or its map cannot be loaded. A newer load silences an older one.</summary>
    public void InitMatchScene(SceneConfigItem? row, bool destroyMaterial, Action<SceneConfigItem?, MapInfo?> callback)
    {
        // Raised before anything else, so that callbacks still under way are already out of date
        // when the old scene goes. If load 1 is pending when load 2 starts, its callback finds 1
        // against 2, gives its asset back and does not answer.
        int number = ++loadNumber;
        ClearMatchScene(destroyMaterial);
        _matchSceneRoot = new SceneObject("MatchRoot");
        string path = row?.model?.resource ?? "";
        // Without a path the answer comes inside this call, not in a later step, and the empty
        // root stays until the next clearing.
        if (path.Length == 0)
        {
            Log.Error($"the scene {row?.id} names no asset to load");
            callback(row, null);
            return;
        }
        ResourceManager.Instance.LoadAsync(path, (_, info) =>
        {
            if (number != loadNumber)
            {
                info.Release();
                return;
            }
            var scene = info.Instantiate(_matchSceneRoot);
            if (scene == null)
            {
                Fail();
                return;
            }
            scene.LocalPosition = Vector3.Zero;
            FindGround(scene);
            Enliven(scene, row!.model!.showController);
            // Loading the map is a second wait, so the number is tested again in its callback.
            // Nothing has to be released there: the newer load has destroyed the root with the
            // scene below it.
            row.LoadMapInfo(map =>
            {
                if (number != loadNumber) return;
                // A scale of zero in the row means that none was set, and would make the scene
                // vanish: (0, 0, 0) becomes (1, 1, 1), while (2, 1, 2) is taken as it is.
                scene.LocalScale = row.scale == Vector3.Zero ? Vector3.One : row.scale;
                scene.LocalEuler = row.rotation;
                callback(row, map);
            });
        }, (_, _) => Fail());

        // Shared by a load that fails and an asset that gives no scene. The test keeps a failed
        // old load from answering after a newer one has begun.
        void Fail()
        {
            if (number != loadNumber) return;
            Log.Error($"the scene {path} cannot be loaded");
            callback(row, null);
        }
    }

    /// <summary>Scenery may have moves of its own; and an effect plays at each point that is named after one.</summary>
    static void Enliven(SceneObject scene, string controller)
    {
        const string effect = "effect-";
        if (controller.Length > 0)
            ResourceManager.Instance.LoadAsync(controller, (_, info) =>
            {
                // The scene may be gone by the time its controller arrives, or have no animator;
                // then nobody takes the asset and it is released.
                if (scene.Exists() && scene.GetComponent<Animator>() is { } animator) animator.Set = info.Require<AnimationSet>(scene);
                else info.Release();
            });
        Search(scene);

        static void Search(SceneObject at)
        {
            // The rest of the name picks the prefab: "effect-fire" plays data/effects/fire.prefab
            // at that point. Case counts, so "Effect-fire" is passed over.
            if (at.Name.StartsWith(effect, StringComparison.Ordinal))
                Global.EffectManager.AddEffect($"data/effects/{at.Name[effect.Length..]}.prefab", at, default, DefineLayer.Effect).SetUseYZero(false);
            foreach (var child in at.Children) Search(child);
        }
    }

    public void ClearMatchScene(bool destroyMaterial)
    {
        // Also fit for a call with no scene, or with a root that is already destroyed.
        if (_matchSceneRoot.Exists()) _matchSceneRoot.Destroy();
        _matchSceneRoot = null;
        // The ground was found in the scene that has just been destroyed, so what is remembered of
        // it must go too.
        ForgetGround();
        if (destroyMaterial) DestroyAllMaterials();
    }

    // ---- views

    /// <summary>A view from the pool answers inside this call, another one in a later step.</summary>
    public void LoadRenderObject<T>(string path, string controllerPath, BaseEntity entity, EEntityType kind, Action<EntityRenderObject?> callback)
        where T : EntityRenderObject, new()
    {
        var parent = ParentOf(kind);
        if (entitiesRenderObjectCaches.TryGetValue(path, out var free))
        {
            while (free.TryDequeue(out var view))
            {
                // A view can be destroyed while it rests. Such entries leave the queue here, and
                // the search goes on to the next.
                if (!view.Exists()) continue;
                if (view is not T)
                {
                    view.Object.Destroy(); // whoever was on show at home has the same model, but in a match nobody could pick him up
                    continue;
                }
                if (view.Object.Parent != parent) view.Object.SetParent(parent, keepWorldPlace: false);
                // With a controller path the answer waits for LoadController, even for a view from
                // the pool.
                OnRenderObjectLoaded(view, controllerPath, entity, callback);
                return;
            }
        }
        LoadNew<T>(path, controllerPath, entity, parent, callback);
    }

    // Apart, so that a view from the pool costs no memory: bullets come by the dozen.
    void LoadNew<T>(string path, string controllerPath, BaseEntity entity, SceneObject? parent, Action<EntityRenderObject?> callback)
        where T : EntityRenderObject, new()
    {
        // Taken now and compared when the model arrives: if the entity's number has changed by
        // then, the new model goes to the pool for a later owner. Neither an outdated nor a failed
        // load calls the callback.
        int number = entity.render.loadNumber;
        ResourceManager.Instance.LoadAsync(path, (_, info) =>
        {
            var made = info.Instantiate(parent, null, outOfSight);
            if (made == null) Log.Error("load resource failed " + path);
            else if (number != entity.render.loadNumber) RecycleRenderObject(path, made.GetOrAddComponent<T>());
            else OnRenderObjectLoaded(made.GetOrAddComponent<T>(), controllerPath, entity, callback);
        }, (_, errorCode) => Log.Error($"load resource failed{path} {errorCode}"));
    }

    void OnRenderObjectLoaded(EntityRenderObject view, string controllerPath, BaseEntity entity, Action<EntityRenderObject?> callback)
    {
        if (string.IsNullOrWhiteSpace(controllerPath)) Finish(view, callback);
        else LoadController(view, controllerPath, entity, callback);
    }

    static void LoadController(EntityRenderObject view, string path, BaseEntity entity, Action<EntityRenderObject?> callback)
    {
        int number = entity.render.loadNumber;
        ResourceManager.Instance.LoadAsync(path, (_, info) =>
        {
            if (view.Exists()) view.SetAnimationController(info.Require<AnimationSet>(entity));
            else info.Release();
            Answer();
        }, (_, _) => Answer());

        // Runs after success and failure alike, so a view whose controller cannot be loaded is
        // still delivered. An outdated view is destroyed and not pooled, because the path known
        // here is that of the controller and not the pool's key.
        void Answer()
        {
            if (number == entity.render.loadNumber) Finish(view, callback);
            else if (view.Exists()) view.Object.Destroy();
        }
    }

    static void Finish(EntityRenderObject view, Action<EntityRenderObject?> callback)
    {
        // Undoes the switching off in RecycleRenderObject, but not the hidden layer, which remains
        // until another is set. A view destroyed during the wait is answered with null.
        if (view.Exists())
        {
            view.Object.SetActive(true);
            view.Enabled = true;
        }
        callback(view.Exists() ? view : null);
    }

    /// <summary>An empty scene object with a view, for entities that load their models themselves.</summary>
    public void CreateRenderObject<T>(ulong entityId, BaseEntity entity, EEntityType kind, Action<EntityRenderObject?> callback)
        where T : EntityRenderObject, new()
    {
        // Answers inside this call and uses neither pool nor load number, as there is no asset to
        // wait for.
        var made = new SceneObject(entityId.ToString(), ParentOf(kind)) { LocalPosition = outOfSight };
        callback(made.AddComponent<T>());
    }

    // ---- pools: what rests there is hidden by its layer

    static Queue<T> Pool<T>(Dictionary<string, Queue<T>> pools, string path, int capacity)
    {
        // The capacity is the room a new queue starts with and no limit; the queue grows beyond
        // it.
        if (!pools.TryGetValue(path, out var queue)) pools.Add(path, queue = new(capacity));
        return queue;
    }

    /// <summary>
    /// Puts a view to rest under the path it was loaded from, which must be the same path that
    /// LoadRenderObject is asked for. Hand a view back once per use: a second entry would give it
    /// to two owners.
    /// </summary>
    public void RecycleRenderObject(string path, EntityRenderObject? view)
    {
        if (!view.Exists()) return;
        Tween.StopAll(view.Object); // it must not go on with the next owner
        view.SetOwner(null);
        view.Object.SetActive(false);
        view.Object.SetLayer(DefineLayer.Hidden);
        view.Enabled = false;
        Pool(entitiesRenderObjectCaches, path, 100).Enqueue(view);
    }

    /// <summary>
    /// Null tells the caller to load a model itself. A model from the pool still has the hidden
    /// layer and the parent it had when it was returned.
    /// </summary>
    public SceneObject? TryGetCarModel(string path)
    {
        if (carModelCaches.TryGetValue(path, out var free))
            while (free.TryDequeue(out var model))
                if (model.Exists()) return model;
        return null;
    }

    public void RecycleCarModel(string path, SceneObject? model)
    {
        if (!model.Exists()) return;
        model.SetLayer(DefineLayer.Hidden);
        Pool(carModelCaches, path, 20).Enqueue(model);
    }

    public WeaponRenderObject? TryGetWeaponModel(string path)
    {
        if (weaponModelCaches.TryGetValue(path, out var free))
            while (free.TryDequeue(out var weapon))
            {
                if (!weapon.Exists()) continue;
                // Counterpart of the switching off in RecycleWeaponModel; the layer is left to the
                // caller.
                weapon.Enabled = true;
                return weapon;
            }
        return null;
    }

    public void RecycleWeaponModel(string path, WeaponRenderObject? model)
    {
        if (!model.Exists()) return;
        model.Object.SetLayer(DefineLayer.Hidden);
        model.Enabled = false;
        Pool(weaponModelCaches, path, 20).Enqueue(model);
    }

    /// <summary>Frees everything that rests in the pools.</summary>
    public void RemoveUnusedRenderObject()
    {
        // Views and weapons are components, so the object that carries them is destroyed. The
        // emptied queues keep their paths, and whatever is in use is untouched.
        foreach (var queue in entitiesRenderObjectCaches.Values)
            while (queue.TryDequeue(out var view))
                if (view.Exists()) view.Object.Destroy();
        foreach (var queue in carModelCaches.Values)
            while (queue.TryDequeue(out var model))
                if (model.Exists()) model.Destroy();
        foreach (var (path, queue) in weaponModelCaches)
            while (queue.TryDequeue(out var weapon))
            {
                if (weapon.Exists()) weapon.Object.Destroy();
                else Log.Error("REF WARNING _weaponModelCaches " + path);
            }
    }
}
