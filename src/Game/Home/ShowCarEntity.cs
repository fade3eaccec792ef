/*
 * Shows one car model at a time on a rig, and swaps it as the stage changes. Initialize reads the
 * car's rows and makes one empty slot per model; OnResourceLoaded then sorts the rig's layouts and
 * picks the first place for the car. SwitchCarModel fills a slot from the pool or by loading, and
 * ShowModel brings the requested slot into view with its extras. The view must be there before
 * SwitchCarModel, since a model that arrives without one is sent to the pool. OnDisappear empties
 * the slots, and late loads detect that by the array length.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>
/// A car on show: in the workshop and inside windows. Its view is a rig with places for the car and for the mechanics around it;
/// the car's models, one a stage of repair, hang there one at a time.
/// </summary>
/// <param name="refGo">Whoever shows the car: what loads after his end is dropped.</param>
public sealed class ShowCarEntity(SceneObject refGo) : AnimEntity
{
    /// <summary>One layout of the rig. The name of a group of places is the animation that mechanics play there.</summary>
    public sealed class ShowEntityPositionInfo
    {
        /// <summary>
        /// Null when the layout has no group with "car" in its name.
        /// </summary>
        public SceneObject? carParent;
        public readonly Dictionary<string, List<SceneObject>> playerParents = [];
        /// <summary>
        /// Sum of the places in the groups for mechanics; the car's own group isn't counted.
        /// </summary>
        public int playerCount;
    }

    public readonly BaseCarComponent baseComponent = new();
    public readonly CarShowComponent show = new();
    readonly List<ShowEntityPositionInfo> normalPositionInfo = new(3), specialPositionInfo = new(3);
    /// <summary>
    /// carModels runs parallel to baseComponent.carModels, with null for what hasn't loaded.
    /// extraModels stays empty until a first model is shown, which HangExtras uses as its sign to
    /// load.
    /// </summary>
    SceneObject?[] carModels = [], extraModels = [];
    SceneObject? currentCarModel, carParent;
    ShowCarRenderObject? _renderObject;
    /// <summary>
    /// The model last asked for, which may still be loading; -1 before the first request.
    /// </summary>
    int curCarModelIndex = -1;

    public override EEntityType EntityType => EEntityType.Car;

    public void Initialize(CarConfigItem? carConfig)
    {
        baseComponent.carConfig = carConfig;
        // Without a config the slots stay empty, so SwitchCarModel turns down every index.
        if (carConfig == null) return;
        var tables = Global.ConfigManager;
        if (carConfig.eid.Count > 0) baseComponent.equiConfig = tables.carEquipConfig.GetItem(carConfig.eid[0]);
        baseComponent.carModels = [.. carConfig.carModelId.Select(tables.modelConfig.GetItem)];
        carModels = new SceneObject?[carConfig.carModelId.Count];
        show.config = tables.carShowConfig.GetItem(carConfig.showId);
        if (show.config == null) return;
        show.model = tables.modelConfig.GetItem(show.config.carShowModel);
        SetLocalScale(show.config.scale);
        render.model = show.model;
    }

    // ---- the rig

    public override void OnResourceLoaded(EntityRenderObject? view)
    {
        // A view of another type counts as none, and car models are then not accepted.
        _renderObject = view as ShowCarRenderObject;
        view?.Object.SetLayer(show.layer); // one from the pool is hidden, and whoever is hidden hears no touch
        if (view?.Object.Find("root") is { } root)
            foreach (var layout in root.Children) (layout.Name.Contains("normal") ? normalPositionInfo : specialPositionInfo).Add(Read(layout));
        if (GetNormalPositionInfo(0) is { } first) ResetCarParent(first.carParent);
        base.OnResourceLoaded(view);
    }

    static ShowEntityPositionInfo Read(SceneObject layout)
    {
        var info = new ShowEntityPositionInfo();
        foreach (var group in layout.Children)
        {
            // The car hangs on the group's first child, or on the group itself if it has no
            // children.
            if (group.Name.Contains("car"))
            {
                info.carParent = group.ChildCount > 0 ? group.GetChild(0) : group;
                continue;
            }
            info.playerCount += group.ChildCount;
            // Groups of the same name share one list: two of them with 2 and 1 places give a list
            // of 3 and add 3 to playerCount.
            if (!info.playerParents.TryGetValue(group.Name, out var places)) info.playerParents.Add(group.Name, places = []);
            places.AddRange(group.Children);
        }
        return info;
    }

    /// <summary>
    /// A stage out of range gets the nearest layout: of three, stage 5 gives the last and stage -1
    /// the first. Null only when there are none.
    /// </summary>
    static ShowEntityPositionInfo? At(List<ShowEntityPositionInfo> layouts, int stage) =>
        layouts.Count == 0 ? null : layouts[Math.Clamp(stage, 0, layouts.Count - 1)];
    public ShowEntityPositionInfo? GetNormalPositionInfo(int stage) => At(normalPositionInfo, stage);
    public ShowEntityPositionInfo? GetSpecialPositionInfo(int stage) => At(specialPositionInfo, stage);

    public void ResetCarParent(SceneObject? parent)
    {
        if (parent == carParent) return;
        carParent = parent;
        Seat();
    }

    void Seat()
    {
        if (!currentCarModel.Exists()) return;
        // Falls back to the rig itself when the place is missing. The local values are set anew,
        // as a pooled model may bring others along.
        currentCarModel.SetParent(carParent.Exists() ? carParent : _renderObject?.Object, keepWorldPlace: false);
        (currentCarModel.LocalPosition, currentCarModel.LocalRotation, currentCarModel.LocalScale) =
            (Vector3.Zero, Quaternion.Identity, new(show.config?.carModelScale ?? 1));
    }

    // ---- the car's models

    /// <param name="callback">Not called when that model is shown already.</param>
    public void SwitchCarModel(int index, Action? callback = null)
    {
        if (index < 0 || index >= carModels.Length || index == curCarModelIndex) return;
        // Recorded before the load, so that ShowModel knows the latest request when an earlier one
        // finishes late.
        curCarModelIndex = index;
        if (carModels[index].Exists())
        {
            ShowModel();
            callback?.Invoke();
            return;
        }
        // A missing row or an empty path ends the request here, without the callback.
        string path = baseComponent.carModels[index]?.resource ?? "";
        if (path.Length == 0) return;
        if (Global.MapObjectManager.TryGetCarModel(path) is { } parked) OnCarModelLoaded(index, path, parked, callback);
        else
            ResourceManager.Instance.LoadAsync(path, (_, info) =>
            {
                // Once the owner is gone nothing is instantiated, and the resource is released
                // instead.
                if (refGo.Exists()) OnCarModelLoaded(index, path, info.Instantiate(), callback);
                else info.Release();
            });
    }

    void OnCarModelLoaded(int index, string path, SceneObject? model, Action? callback)
    {
        if (model == null) return;
        // The slot can be taken already: asking for 1, 2 and 1 again before anything has loaded
        // starts two loads of 1. The array is empty after OnDisappear. The surplus model goes to
        // the pool in either case.
        if (_renderObject == null || index >= carModels.Length || carModels[index].Exists())
        {
            Global.MapObjectManager.RecycleCarModel(path, model);
            return;
        }
        Paint(model, baseComponent.carModels[index]!);
        // Kept out of sight until its animations are there; ShowModel gives it the proper layer.
        model.SetLayer(DefineLayer.Hidden);
        string controller = baseComponent.carModels[index]!.showController;
        if (controller.Length == 0) Finish(null);
        else ResourceManager.Instance.LoadAsync(controller, (_, info) => Finish(info), (_, _) => Finish(null));

        void Finish(ResourceInfo? info)
        {
            // The animations took a second wait, so the view and the slots are checked again.
            if (!model.Exists() || _renderObject == null || index >= carModels.Length)
            {
                info?.Release();
                Global.MapObjectManager.RecycleCarModel(path, model);
                return;
            }
            if (info != null && model.GetComponentInChildren<Animator>() is { } animator) animator.Set = info.Require<AnimationSet>(model);
            carModels[index] = model;
            ShowModel();
            callback?.Invoke();
        }
    }

    void Paint(SceneObject model, ModelConfigItem row)
    {
        if (model.GetComponentInChildren<ModelRenderer>() is not { } renderer) return;
        // Reads the showBlack of this moment, so a model loaded after SetBlack starts out in the
        // right state.
        renderer.Material = Global.MapObjectManager.CreateShowCarEntityMaterial(show.showBlack ? 1 : 0);
        renderer.Material?.SetColor("_MaskColor", baseComponent.carConfig!.nameColor);
        MapObjectManager.LoadTexture(renderer.Material, row.texture);
    }

    /// <summary>The latest request wins, whatever has loaded in between.</summary>
    void ShowModel()
    {
        if (currentCarModel.Exists())
        {
            currentCarModel.SetLayer(DefineLayer.Hidden);
            SetAnimated(currentCarModel, false);
        }
        currentCarModel = carModels[curCarModelIndex];
        // If 2 was requested after 1 and 1 loads first, slot 2 is still empty: nothing is shown
        // until 2 arrives and calls this again.
        if (!currentCarModel.Exists()) return;
        SetAnimated(currentCarModel, true);
        currentCarModel.SetLayer(show.layer);
        // The view must have the new model's animator before the current state is started again on
        // it.
        _renderObject?.SetAnimator(currentCarModel.GetComponentInChildren<Animator>());
        ForcePlayAnim(anim.stateName, true);
        Seat();
        HangExtras();
    }

    static void SetAnimated(SceneObject model, bool on) { if (model.GetComponentInChildren<Animator>() is { } animator) animator.Enabled = on; }

    void HangExtras()
    {
        if (show.config is not { extraModelPoint.Count: > 0 } row) return;
        bool isFirst = extraModels.Length == 0;
        // Sized at once, so the next model finds it filled and moves the extras instead of loading
        // them again.
        if (isFirst) extraModels = new SceneObject?[row.extraModelPoint.Count];
        for (int i = 0; i < extraModels.Length; i++)
        {
            if (isFirst) LoadExtra(row, i);
            else Hang(i);
        }
    }

    void LoadExtra(CarShowConfigItem row, int at)
    {
        // A point without a matching id or resource keeps an empty slot, which Hang passes over.
        if (at >= row.extraModelId.Count || Global.ConfigManager.modelConfig.GetItem(row.extraModelId[at]) is not { resource.Length: > 0 } extra) return;
        ResourceManager.Instance.LoadAsync(extra.resource, (_, info) =>
        {
            if (!refGo.Exists() || at >= extraModels.Length) { info.Release(); return; }
            if (info.Instantiate() is not { } made) return;
            Paint(made, extra);
            extraModels[at] = made;
            // Hangs on whichever model is current by now, not the one that was shown when the load
            // began.
            Hang(at);
        });
    }

    void Hang(int i)
    {
        // The point is looked up by name in the current model; if it has none, the extra stays
        // under its former parent.
        if (!extraModels[i].Exists() || !currentCarModel.Exists() || currentCarModel.FindDeep(show.config!.extraModelPoint[i]) is not { } point) return;
        extraModels[i]!.SetParent(point, keepWorldPlace: false);
        extraModels[i]!.ResetTranform();
        extraModels[i]!.SetLayer(show.layer);
    }

    public void SetBlack(bool black)
    {
        // Kept even when no model is shown, for Paint to use on later ones.
        show.showBlack = black;
        if (!currentCarModel.Exists()) return;
        foreach (var renderer in currentCarModel.GetComponentsInChildren<ModelRenderer>()) renderer.Material?.SetInt("_Black", black ? 1 : 0);
    }

    public override void OnDisappear()
    {
        for (int i = carModels.Length - 1; i >= 0; i--)
        {
            if (!carModels[i].Exists()) continue;
            // Taken off the rig and kept across scenes, so that pooled models outlive both.
            carModels[i]!.SetParent(null, keepWorldPlace: false);
            carModels[i]!.KeepAcrossScenes();
            Global.MapObjectManager.RecycleCarModel(baseComponent.carModels[i]!.resource, carModels[i]);
        }
        // Extras don't go through the pool, so they are destroyed here.
        foreach (var extra in extraModels)
            if (extra.Exists()) extra.Destroy();
        (carModels, extraModels, currentCarModel, _renderObject) = ([], [], null, null);
        base.OnDisappear();
    }
}

public sealed class ShowCarRenderObject : AnimRenderObject;
