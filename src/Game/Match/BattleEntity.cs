/*
 * Keeps a match's units and props in id-keyed dictionaries and in lists, and offers the look-ups
 * and group actions that the tutorial and other systems work with. One world serves scene after
 * scene: BattleManager calls CleanUpBattle, then Init once the next scene has loaded. In a tick
 * PreUpdate comes first and LateUpdate last, with the tutorial, skills, buffs and state machines
 * between them. Units leave through the Remove methods, which also queue bullets and barriers.
 * Self is static, so it stands beside the world and not in it.
 */
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>Keys of entities, compared without boxing.</summary>
public sealed class ULongEqualComparer : IEqualityComparer<ulong>
{
    public bool Equals(ulong x, ulong y) => x == y;
    public int GetHashCode(ulong id) => id.GetHashCode();
}

/// <summary>
/// The world of a match. It owns every soldier, car, pet, bullet and prop, and gives them their ids.
/// Here: its life, the tick's first and last step, look-ups and removal.
/// </summary>
public sealed partial class BattleEntity : Entity
{
    static readonly ULongEqualComparer comparer = new();

    /// <summary>
    /// Self would outlive any single world, so the reset callback drops the reference to the car.
    /// </summary>
    static BattleEntity() => Runtime.AtReset(() => Self = null);

    /// <summary>The player's car.</summary>
    public static CarEntity? Self { get; set; }

    /// <summary>The player drives a car that he only tries.</summary>
    public bool carTrial;
    /// <summary>
    /// Cars, soldiers and pets are held twice: the dictionary finds them by id, the list gives
    /// loops and sorting an order. Both must change together.
    /// </summary>
    readonly Dictionary<ulong, BattlePlayerEntity> totalPlayerEntities = new(100, comparer);
    readonly List<BattlePlayerEntity> _totalPlayerLst = new(100);
    readonly List<ItemEntity> itemEntities = new(200);
    readonly Dictionary<ulong, BulletItemEntity> _bulletEntities = new(100, comparer);
    /// <summary>
    /// Filled by RemoveBullet with bullets that have left the dictionary.
    /// </summary>
    readonly Queue<BulletItemEntity> bulletCaches = new(100);
    readonly Dictionary<ulong, CarEntity> totalCarEntities = new(30, comparer);
    readonly List<CarEntity> _totalCarLst = new(30);
    readonly Dictionary<ulong, PetEntity> petEntities = new(100, comparer);
    readonly List<PetEntity> _totalPetLst = new(30);
    /// <summary>
    /// One queue for each pet config id, made on demand by FreeBarriers.
    /// </summary>
    readonly Dictionary<int, Queue<BarrierEntity>> barrierCaches = [];
    readonly MatchMapComponent _map = new();
    readonly BattleRuntimeComponent _runtime = new();
    public readonly BattleStatsComponent statsData = new();
    readonly BarrierGridGroup barrierGridGroup = new();
    readonly NavGuidePoints navGuidePoints = new();
    readonly List<FingerEntity> fingers = [];
    FingerEntity? guideFinger;

    /// <summary>
    /// These properties hand out the world's own collections, not copies. Whoever removes something
    /// directly leaves the matching dictionary or list behind.
    /// </summary>
    public List<BattlePlayerEntity> totalPlayerLst => _totalPlayerLst;
    public List<CarEntity> totalCarLst => _totalCarLst;
    public List<PetEntity> totalPetLst => _totalPetLst;
    public Dictionary<ulong, BulletItemEntity> bulletEntities => _bulletEntities;
    public MatchMapComponent map => _map;
    public BattleRuntimeComponent runtime => _runtime;

    static ConfigManager Tables => Global.ConfigManager;
    static MapObjectManager Scene => Global.MapObjectManager;

    // ---- life

    public void Init(SceneConfigItem? scene, MapInfo? mapInfo)
    {
        // Without a scene nothing below runs, neither the items nor the barrier grid. Without a
        // map only the guide points, material and items are left out, and the grid is still laid.
        if (scene == null)
        {
            _map.sceneConfig = null;
            CLogger.Log(ELoggerLevel.Error, "InitMapInfo the scene config is null");
            return;
        }
        _map.SetUp(scene);
        if (mapInfo == null) CLogger.Log(ELoggerLevel.Error, "InitEntities the map info is null, please check");
        else
        {
            navGuidePoints.InitPointsData(mapInfo);
            Scene.CreateSceneItemMaterial(scene.id, mapInfo.texturePath);
            // An item whose id has no row in the config is passed over silently.
            foreach (var item in mapInfo.items)
                if (Tables.itemConfig.GetItem(item.itemId) is { } row) CreateItemEntity(row, item, scene.id);
        }
        // The grid spans twice the configured size: a width of 50 gives 100.
        barrierGridGroup.Init(2 * scene.gameMapWidth, 2 * scene.gameMapHeight, GlobalConfig.BarrierSpace);
    }

    /// <summary>From now on the match's clock runs.</summary>
    public void PrepareBattle() => _runtime.isStart = true;

    /// <summary>
    /// The delta is stored even before the start, because others such as the tutorial count down
    /// with it. The field time runs from PrepareBattle on, runTime only while isRunLogic is set,
    /// which the first driving lesson does.
    /// </summary>
    public void PreUpdate()
    {
        _runtime.deltaTime = Clock.Delta;
        if (!_runtime.isStart) return;
        _runtime.time += _runtime.deltaTime;
        if (_runtime.isRunLogic) _runtime.runTime += _runtime.deltaTime;
        _runtime.frameCount++;
    }

    public void LateUpdate()
    {
        if (!_runtime.isStart) return;
        if (!Setting.config.enableDebugShoot) Global.BattleAIManager?.Update(this);
        // A finger must not add to or remove from this list in OnUpdate, or the loop throws.
        foreach (var finger in fingers) finger.OnUpdate(this);
        if (_runtime.isRunLogic) CheckMapScale();
    }

    public void CleanUpBattle()
    {
        // Counting down lets an entity take itself out of the list in OnDisappear without another
        // being skipped.
        for (int i = _totalPlayerLst.Count - 1; i >= 0; i--) _totalPlayerLst[i].OnDisappear();
        _totalPlayerLst.Clear();
        totalPlayerEntities.Clear();
        for (int i = _totalCarLst.Count - 1; i >= 0; i--) _totalCarLst[i].OnDisappear();
        _totalCarLst.Clear();
        totalCarEntities.Clear();
        foreach (var pet in petEntities.Values) pet.OnDisappear();
        petEntities.Clear();
        // Must follow the pets' OnDisappear: a barrier removed through RemovePetEntity is queued
        // here and would otherwise survive into the next match. The bullet queue is cleared after
        // its loop for the same reason.
        barrierCaches.Clear();
        _totalPetLst.Clear();
        for (int i = itemEntities.Count - 1; i >= 0; i--) itemEntities[i].OnDisappear();
        itemEntities.Clear();
        foreach (var bullet in _bulletEntities.Values) bullet.OnDisappear();
        _bulletEntities.Clear();
        bulletCaches.Clear();
        // The units above disappear while map and runtime still hold the match's values; the
        // fingers below do so after the reset.
        _map.Reset();
        _runtime.Reset();
        barrierGridGroup.Clear();
        statsData.Reset();
        failing.Clear();
        for (int i = fingers.Count - 1; i >= 0; i--) fingers[i].OnDisappear();
        fingers.Clear();
        guideFinger?.OnDisappear();
        guideFinger = null;
    }

    // ---- look-ups

    public CarEntity? GetCarEntity(ulong id) => totalCarEntities.GetValueOrDefault(id);
    /// <summary>
    /// Null for an unknown id. The tutorial relies on this when it asks for the soldier of each
    /// seat.
    /// </summary>
    public BattlePlayerEntity? GetPlayerEntity(ulong id) => totalPlayerEntities.GetValueOrDefault(id);
    public BulletItemEntity? GetBulletEntity(ulong id) => _bulletEntities.GetValueOrDefault(id);
    public PetEntity? GetPetEntity(ulong id) => petEntities.GetValueOrDefault(id);

    /// <summary>
    /// Id 0 means no target. Otherwise cars, soldiers, bullets and pets are asked in turn and the
    /// first match wins; props are not searched.
    /// </summary>
    public IBattleUnit? GetTargetEntity(ulong id)
    {
        if (id == 0) return null;
        if (totalCarEntities.TryGetValue(id, out var car)) return car;
        if (totalPlayerEntities.TryGetValue(id, out var soldier)) return soldier;
        if (_bulletEntities.TryGetValue(id, out var bullet)) return bullet;
        return petEntities.GetValueOrDefault(id);
    }

    // ---- removal, once an entity has finished disappearing

    public void RemoveCarEntity(CarEntity car)
    {
        // The list is searched only if the id was registered, so a second call changes nothing.
        // Self is checked separately, so that it never keeps pointing at a removed car.
        if (totalCarEntities.Remove(car.entityId)) _totalCarLst.Remove(car);
        if (Self == car) Self = null;
    }

    public void RemovePlayerEntity(BattlePlayerEntity soldier) { if (totalPlayerEntities.Remove(soldier.entityId)) _totalPlayerLst.Remove(soldier); }

    public void RemovePetEntity(PetEntity pet)
    {
        petEntities.Remove(pet.entityId);
        _totalPetLst.Remove(pet);
        // Only a barrier with a config row is kept, since the row's id is the key of its queue.
        // Nothing here checks whether the pet was still registered, so call this once per
        // disappearance.
        if (pet is BarrierEntity { baseComponent.petConfig: { } row } barrier) FreeBarriers(row.id).Enqueue(barrier);
    }

    Queue<BarrierEntity> FreeBarriers(int petId)
    {
        // The new queue is assigned to free inside the call, so the return below has it in both
        // cases.
        if (!barrierCaches.TryGetValue(petId, out var free)) barrierCaches.Add(petId, free = new(100));
        return free;
    }

    public void RemoveBullet(BulletItemEntity bullet)
    {
        // The dictionary acts as guard: a bullet already removed is not queued twice.
        if (_bulletEntities.Remove(bullet.entityId)) bulletCaches.Enqueue(bullet);
    }

    [SuppressMessage("Performance", "CA1822", Justification = "part of the world's notifications")]
    public void OnCarDisapper(CarEntity car) { }

    // ---- everyone at once

    /// <summary>While ground goes on falling, as in a lesson, whoever stands on it may leave.</summary>
    public void FreezeMove()
    {
        // Called anew each tick while the repair lessons hold the others. The player's car is left
        // out; before isRunLogic is set, every other car is frozen, wherever it stands.
        foreach (var car in _totalCarLst)
            if (!car.runtime.isUser && !(_runtime.isRunLogic && IsInSlicingArea(car.position))) car.FreezeMove();
    }

    public void WinFreeze()
    {
        foreach (var car in _totalCarLst) car.WinFreeze();
        foreach (var pet in _totalPetLst) pet.RemoveMark(); // the camera comes close: a plane's ring would lie over the crew
        foreach (var bullet in _bulletEntities.Values) bullet.RenderObject?.Object.SetActive(false); // none hangs in the air
    }

    /// <summary>The camera comes close to the player's car: the others go up in smoke, so that none of them stands in his picture.</summary>
    public void LeaveStageTo(CarEntity hero)
    {
        // The others are only hidden and stay in the lists, so look-ups still find them. Soldiers
        // with owner 0 remain visible; pets have no such exception.
        foreach (var car in _totalCarLst)
            if (car != hero) car.LeaveStage();
        foreach (var soldier in _totalPlayerLst)
            if (soldier.ownerId != 0 && soldier.ownerId != hero.entityId) Hide(soldier);
        foreach (var pet in _totalPetLst)
            if (pet.runtime.ownerCarId != hero.entityId) Hide(pet);

        static void Hide(BaseEntity entity) => entity.RenderObject?.Object.SetActive(false);
    }

    public void SetItemUseGravity(bool on)
    {
        foreach (var item in itemEntities) item.SetUseGravity(on);
    }

    /// <summary>With as many stars as another the player comes before him.</summary>
    public void SortCarListByStar() =>
        _totalCarLst.Sort(static (a, b) => a.match.starNum != b.match.starNum
            ? b.match.starNum - a.match.starNum : b.runtime.isUser.CompareTo(a.runtime.isUser));

    // ---- effects

    const float ManyBullets = 20;

    public void ShowHit(int effectId, Vector3 pos, int group)
    {
        // The look is worked out at the moment of the hit; if no effect comes back, the speed is
        // dropped.
        var (scale, speed) = HitLook(group);
        Effects.Show(effectId, pos, scale)?.SetPlaySpeed(speed);
    }

    /// <summary>The player's own hits stand out; the more bullets fly, the smaller and shorter are those of others.</summary>
    public static (float Scale, float Speed) HitLook(int group)
    {
        // Without a player's car the comparison is null against a number, hence false, and the hit
        // counts as somebody else's.
        bool isOwn = Self?.runtime.playerGroup == group;
        // Runs from 0 to 1 and stays at 1 from 20 bullets on. With 10 bullets it is 0.5: own hits
        // get scale 1.05 and speed 1.15, others 0.7 and 1.4.
        float crowd = MathF.Min((Global.BattleManager.BattleEntity?._bulletEntities.Count ?? 0) / ManyBullets, 1);
        return isOwn ? (MathExtra.Lerp(1.25f, 0.85f, crowd), 1 + crowd * 0.3f) : (MathExtra.Lerp(0.9f, 0.5f, crowd), 1 + crowd * 0.8f);
    }

    public void ShowEffect(int effectId, Vector3 pos, Quaternion rotation, float scale, int layer) => Effects.Show(effectId, pos, scale, rotation, layer);
    public void ShowEffect(int effectId, Vector3 pos, float scale, int layer) => Effects.Show(effectId, pos, scale, layer: layer);
}
