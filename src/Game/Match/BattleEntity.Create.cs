/*
 * Builds cars, soldiers, pets, bullets, items and pointing fingers and enters them into the
 * running match. Most creators take the same path: look up the config row and give up if it is
 * missing, build the unit or take a used one, place it under a new id, set its first state,
 * request its view and register it. Cars, soldiers and pets release their standing skills last,
 * when they are already registered. Cars and pets need their attributes before that step: car
 * creators set them ahead of Enter, pets get them in Ready or, for the bat gun, in its creator.
 * Fingers stay outside this path and are kept for reuse.
 */
using System.Numerics;
using Engine;
using Framework;
using Google.Protobuf.Collections;

namespace Game;

// How everybody enters the match: id, place, first state, view, registration, standing skills.
partial class BattleEntity
{
    /// <summary>The type of things that stop cars and bullets.</summary>
    const int Obstacle = 1;
    /// <summary>The special type of all but the markers on the merge stage.</summary>
    const int Ordinary = -1;

    /// <summary>
    /// Raised before it is handed out, so a counter at 0 gives 1 first. Cars, soldiers, pets,
    /// bullets, items and fingers draw on this one sequence, so an id doesn't depend on the kind of
    /// unit.
    /// </summary>
    public ulong GenerateEntityId() => ++_runtime.entityId;

    /// <summary>
    /// Callers do this before they request the view, so the unit has its id and place by the time a
    /// load can end.
    /// </summary>
    static void Place(BaseEntity entity, ulong id, Vector3 pos, Vector3 scale, Quaternion rotation)
    {
        entity.SetEntityId(id);
        entity.SetPosition(pos);
        entity.SetLocalScale(scale);
        entity.SetLocalRotation(rotation);
    }

    // ---- cars

    public CarEntity? CreateSelfCarEntity(int carId, int group, CarInfo carInfo, MapField<int, PlayerInfo> soldiers)
    {
        // Drawing a place takes it off the free list, so it isn't drawn again; when none is left,
        // a blank MapTransformInfo comes back.
        var born = GetNextBornPos();
        // On failure the player keeps the present car, where the enemy version returns null.
        if (Tables.carConfig.GetItem(carId) is not { } row || CarFactory.CreateCar(carId, group) is not { } car) return Self;
        car.SetAttributes(carInfo, soldiers);
        car.runtime.isUser = true;
        car.match.name = Global.GameDataManager.userName;
        Enter(car, row, born);
        // The old car goes only after the new one has entered, and Self must still name the old
        // one here; the next line replaces it.
        if (Self != null) RemoveCarEntity(Self);
        return statsData.player = Self = car;
    }

    public CarEntity? CreateEnemyCarEntity(bool isNewer, int carId, int group, MapField<int, CarInfo> cars, MapField<int, PlayerInfo> soldiers)
    {
        var born = GetNextBornPos();
        // The car needs a config row and also an entry of its own in cars, which supplies its
        // attributes.
        if (Tables.carConfig.GetItem(carId) is not { } row || !cars.TryGetValue(carId, out var carInfo) || CarFactory.CreateCar(carId, group) is not { } car)
            return null;
        car.SetAttributes(carInfo, soldiers);
        car.runtime.isUser = false;
        // Chosen before the name, because the debug name is made from its id: config 7 gives
        // "AI_7".
        car.ai.AiConfig = Tables.aiConfig.GetRandomItem(isNewer);
        car.match.name = Setting.config.debugAIInfo ? StringHelper.Format("AI_{0}", car.ai.AiConfig?.id) : FreeName();
        Enter(car, row, born);
        return car;
    }

    /// <summary>One that nobody in this match has, if there is any.</summary>
    string FreeName()
    {
        string name = "";
        // The limit ends the search when each name is taken: after 20 draws the last one is used,
        // though another car has it.
        for (int tries = 0; tries < 20; tries++)
        {
            name = Tables.randomNameConfig.GetRandomName();
            if (!_totalCarLst.Exists(car => car.match.name == name)) break;
        }
        return name;
    }

    void Enter(CarEntity car, CarConfigItem row, MapTransformInfo born)
    {
        Place(car, GenerateEntityId(), born.pos, born.scale * row.scale, born.rot);
        car.SetNextState((int)ECarState.Idle);
        car.CreateRenderObject<CarRenderObject>(EEntityType.Car);
        // Dictionary and list hold the same cars, one for lookup by id, the other for walking by
        // index, so a car has to enter and leave both together.
        totalCarEntities.Add(car.entityId, car);
        _totalCarLst.Add(car);
        // Comes last, so that a skill can already find the car by its id and read its attributes.
        car.ReleaseHoloSkill(this);
    }

    // ---- soldiers

    public BattlePlayerEntity? CreatePeopleEntity(int soldierId, Vector3 pos, float scale, Quaternion rotation, int firstState)
    {
        if (Tables.soldierConfig.GetItem(soldierId) is not { } row || PlayerFactory.CreatePlayer(soldierId) is not { } soldier) return null;
        soldier.runtime.playerGroup = -1;
        // One number for all three axes: a row scale of 1.2 and a scale of 0.5 give (0.6, 0.6,
        // 0.6).
        Place(soldier, GenerateEntityId(), pos, new(row.scale * scale), rotation);
        soldier.SetNextState(firstState);
        soldier.LoadResource<BattlePlayerRenderObject>(EEntityType.Player);
        totalPlayerEntities.Add(soldier.entityId, soldier);
        _totalPlayerLst.Add(soldier);
        soldier.ReleaseHoloSkill(this);
        return soldier;
    }

    // ---- pets

    T Enter<T>(T pet, PetConfigItem row, int group, Vector3 pos, float scale, Quaternion rotation, EPetState firstState) where T : PetEntity
    {
        // The common part for pets of each kind. It leaves attributes and standing skills to the
        // caller, since the source of the attributes differs.
        pet.runtime.playerGroup = group;
        Place(pet, GenerateEntityId(), pos, new(row.scale * scale), rotation);
        pet.SetNextState((int)firstState);
        // The view class must be named at compile time, so the pet's actual type picks the call;
        // barriers have a view class of their own.
        if (pet is BarrierEntity) pet.LoadResource<BarrierRenderObject>(EEntityType.Pet);
        else pet.LoadResource<PetRenderObject>(EEntityType.Pet);
        petEntities.Add(pet.entityId, pet);
        _totalPetLst.Add(pet);
        return pet;
    }

    T Ready<T>(T pet, PlayerInfo info) where T : PetEntity
    {
        // Attributes go first, so that the skills released next work with them. The pet passed in
        // has already been through Enter.
        pet.SetAttributes(info);
        pet.ReleaseHoloSkill(this);
        return pet;
    }

    public FlightEntity? CreateFlightEntity(int petId, ulong ownerId, ulong ownerCarId, int ownerConfigId, int group, Vector3 pos, float scale,
        Quaternion rotation, int linkedSkill, PlayerInfo info,
        Action<BattleEntity, FlightEntity>? onDead, Action<BattleEntity, FlightEntity>? onAttackBegin, Action<BattleEntity, FlightEntity>? onAttackEnd)
    {
        // Checked before anything is built, so an unknown pet uses up no id.
        if (Tables.petConfig.GetItem(petId) is not { } row) return null;
        var pet = new FlightEntity(petId, ownerId, ownerCarId, ownerConfigId, onDead, onAttackBegin, onAttackEnd);
        // Set before Enter, so the link is there when the pet gets its first state and its skills.
        pet.runtime.linkedSkill = linkedSkill;
        return Ready(Enter(pet, row, group, pos, scale, rotation, EPetState.Hover), info);
    }

    public FlySwordEntity? CreateFlySwordEntity(int petId, ulong ownerId, ulong ownerCarId, int ownerConfigId, int group, Vector3 pos, float scale,
        Quaternion rotation, PlayerInfo info,
        Action<BattleEntity>? onAttackBegin, Action<BattleEntity>? onAttackEnd)
    {
        if (Tables.petConfig.GetItem(petId) is not { } row) return null;
        // The attack callbacks receive only the match, not the sword, unlike those of the other
        // flying pets.
        var pet = new FlySwordEntity(petId, ownerId, ownerCarId, ownerConfigId, onAttackBegin, onAttackEnd);
        return Ready(Enter(pet, row, group, pos, scale, rotation, EPetState.Free), info);
    }

    public PigeonEntity? CreatePigeonEntity(int petId, ulong ownerId, ulong ownerCarId, int ownerConfigId, int group, Vector3 pos, float scale,
        Quaternion rotation, int linkedSkill, PlayerInfo info,
        Action<BattleEntity, PigeonEntity>? onAttackBegin, Action<BattleEntity, PigeonEntity>? onBirth, Action<BattleEntity, PigeonEntity>? onDisappear)
    {
        if (Tables.petConfig.GetItem(petId) is not { } row) return null;
        var pet = new PigeonEntity(petId, ownerId, ownerCarId, ownerConfigId, onAttackBegin, onBirth, onDisappear);
        // As with the flight pet, the link has to be there before Enter.
        pet.runtime.linkedSkill = linkedSkill;
        return Ready(Enter(pet, row, group, pos, scale, rotation, EPetState.StandBy), info);
    }

    public FlyDishEntity? CreateFlyDishEntity(int petId, ulong ownerId, ulong ownerCarId, int ownerConfigId, int group, Vector3 pos, float scale,
        Quaternion rotation, int linkedSkill, PlayerInfo info,
        Action<BattleEntity, FlyDishEntity>? onAttackBegin, Action<BattleEntity, FlyDishEntity>? onAttackEnd, Action<BattleEntity, FlyDishEntity>? onDisappear)
    {
        if (Tables.petConfig.GetItem(petId) is not { } row) return null;
        var pet = new FlyDishEntity(petId, ownerId, ownerCarId, ownerConfigId, onAttackBegin, onAttackEnd, onDisappear);
        pet.runtime.linkedSkill = linkedSkill;
        return Ready(Enter(pet, row, group, pos, scale, rotation, EPetState.Free), info);
    }

    public BatGunEntity? CreateBatGunEntity(int petId, ulong ownerId, ulong ownerCarId, int ownerConfigId, int group, Vector3 pos, float scale,
        Quaternion rotation, CarInfo info)
    {
        if (Tables.petConfig.GetItem(petId) is not { } row) return null;
        // Its attributes come from a CarInfo, which Ready doesn't take, so the same two steps
        // follow here in the same order.
        var pet = Enter(new BatGunEntity(petId, ownerId, ownerCarId, ownerConfigId), row, group, pos, scale, rotation, EPetState.Free);
        pet.SetAttributes(info);
        pet.ReleaseHoloSkill(this);
        return pet;
    }

    public BarrierEntity? CreateBarrierEntity(int petId, ulong ownerId, ulong ownerCarId, int ownerConfigId, int group, Vector3 pos, float scale,
        Quaternion rotation, int linkedSkill, PlayerInfo info)
    {
        if (Tables.petConfig.GetItem(petId) is not { } row) return null;
        // Used barriers wait in a queue for each pet id. One taken from there still carries its
        // last owner, which is why SetBarrierData runs for new and used ones alike.
        if (!FreeBarriers(petId).TryDequeue(out var barrier)) barrier = new BarrierEntity();
        barrier.SetBarrierData(petId, ownerId, ownerCarId, ownerConfigId);
        barrier.runtime.linkedSkill = linkedSkill;
        return Ready(Enter(barrier, row, group, pos, scale, rotation, EPetState.StandBy), info);
    }

    // ---- bullets and props

    public BulletItemEntity? CreateBulletEntity(int weaponId, float damage, Vector3 start, Vector3 end, float scale, int speed, float hight, bool autoRotate,
        Vector3 rotateAxis, float rotateAngle,
        ulong target, ulong ownerId, Action<ulong, BattleEntity, FlyItemEntity>? onArrived)
    {
        // The owner must still be in the match, because the bullet takes its id and group from
        // that car.
        if (Tables.weaponConfig.GetItem(weaponId) is not { } row || GetCarEntity(ownerId) is not { } owner) return null;
        // A cached bullet comes with the values of its last shot, so damage, owner, place, flight,
        // rotation and target are all set anew below.
        if (!bulletCaches.TryDequeue(out var bullet)) bullet = new BulletItemEntity(EItemType.Bullet);
        bullet.SetBulletData(weaponId, row.modelId, damage, owner.entityId, owner.runtime.playerGroup);
        Place(bullet, GenerateEntityId(), start, new(scale), Quaternion.Identity);
        bullet.SetNextState((int)EItemState.Parabola);
        bullet.LoadResource<BulletRenderObject>(EEntityType.Item);
        var flight = bullet.parabola;
        (flight.speed, flight.startPos, flight.endPos, flight.hight) = (speed, start, end, hight);
        (bullet.autoRotate.autoRotate, bullet.autoRotate.rotateAxis, bullet.autoRotate.deltaAngle) = (autoRotate, rotateAxis, rotateAngle);
        bullet.SetTarget(target, onArrived);
        _bulletEntities.Add(bullet.entityId, bullet);
        return bullet;
    }

    public ItemEntity CreateItemEntity(ItemConfigItem row, MapItemInfo place, int sceneId)
    {
        // Only obstacles go on the Item layer; other types count as Static.
        var item = new ItemEntity(row, row.itemType == Obstacle ? DefineLayer.Item : DefineLayer.Static, sceneId, place.uv);
        var pos = place.transformInfo.pos;
        // The map shrinks during the match, so a configured place may lie outside by now. Only the
        // local copy is moved, and the place passed in stays as it is.
        MakeSureInSide(ref pos);
        Place(item, GenerateEntityId(), pos, place.transformInfo.scale, place.transformInfo.rot);
        item.SetInitRigidbody(place.initRigidbody);
        item.SetNextState((int)EItemState.Free);
        // Registered before LoadResource, so that a load that ends at once finds it.
        item.SetResourceLoadCallback(_ =>
        {
            // Ordinary items need nothing more. For the others the view's object is named after
            // the special type, 3 becoming "3", and the waiting scene load is told, even if no
            // view came.
            if (row.specialType == Ordinary) return;
            if (item.RenderObject is { } view) view.Object.Name = row.specialType.ToString();
            GameRespones.WaittoLoadScene?.Invoke();
        });
        item.LoadResource<ItemRenderObject>(EEntityType.Item);
        itemEntities.Add(item);
        return item;
    }

    // ---- fingers: they show what can be tapped

    const int FingerModel = 30039;
    const float FingerScale = 0.08f;

    public FingerEntity? CreateFingerEntity(int modelId, Vector3 pos, float scale, Quaternion rotation, string stateName,
        ulong entityId, Action<ulong>? callback)
    {
        if (Tables.modelConfig.GetItem(modelId) is not { } row) return null;
        var finger = new FingerEntity(row);
        finger.SetEntityId(GenerateEntityId());
        finger.SetLocalScale(scale);
        finger.SetLocalRotation(rotation);
        // This sets the position, so Place isn't used. The guide finger is first shown this way
        // too, with the idle animation and no callback.
        finger.ShowStickFinger(pos, callback, entityId, stateName);
        finger.LoadResource<FingerRenderObject>(EEntityType.Finger);
        return finger;
    }

    public void ShowStickFinger(Vector3 pos, ulong entityId, Action<ulong>? callback)
    {
        FingerEntity? free = null;
        // Goes on after the first free finger, since a later one may already point at the entity.
        // With one free and the next busy on 7, a request for 7 ends at the second and shows
        // nothing new.
        foreach (var finger in fingers)
        {
            if (finger.IsFree) free ??= finger;
            else if (finger.TargetEid == entityId) return;
        }
        // Only when no finger is free is another made, and it joins the list for later requests.
        if (free != null) free.ShowStickFinger(pos, callback, entityId, DefineAnimName.Finger_Attack);
        else if (CreateFingerEntity(FingerModel, pos, FingerScale, Quaternion.Identity, DefineAnimName.Finger_Attack, entityId, callback) is { } made)
            fingers.Add(made);
    }

    public void ShowGuideFinger(BattlePlayerEntity soldier)
    {
        // The height is fixed, whatever the soldier's own; only X and Z follow him.
        var pos = soldier.position with { Y = 4 };
        if (guideFinger != null) guideFinger.ShowGuideFinger(pos);
        else guideFinger = CreateFingerEntity(FingerModel, pos, FingerScale, Quaternion.Identity, DefineAnimName.Finger_Idle, soldier.entityId, null);
    }

    /// <summary>
    /// The finger is hidden but kept, so the next ShowGuideFinger moves it instead of making
    /// another.
    /// </summary>
    public void HideGuideFinger() => guideFinger?.HideFinger();
    /// <summary>Where a lesson points at a soldier; none while it doesn't.</summary>
    public Vector3? GuideFinger => guideFinger is { IsShown: true } finger ? finger.position : null;

    /// <summary>The player taps one of his soldiers while the car stands: a finger flicks him off.</summary>
    public void OnUserRemovePlayer(CarEntity? car, Ray ray)
    {
        if (car == null || car.IsDead || car.move.MoveSpeed > CarEntity.Standstill) return;
        // The mask has a single bit set, so the ray, 30 long, meets only the People layer; a layer
        // 3 would give 8.
        if (!Physics.Raycast(ray, 30, 1u << DefineLayer.People, out var hit, triggers: true)) return;
        // The collider hit may sit on a child object, so the view is looked for among its parents,
        // and its owner is the soldier.
        if (hit.Object.GetComponentInParent<BasePlayerRenderObject>()?.owner is not BattlePlayerEntity soldier) return;
        // Soldiers on other cars can't be tapped off.
        if (!soldier.CanBeFlickedOff || soldier.ownerId != car.entityId) return;
        HideGuideFinger();
        Global.BattleGuideManager.OnGuideActionFinished(EBattleGuideType.Stick, EBattleGuideType.EventTrans, EBattleGuideType.None);
        ShowStickFinger(soldier.position + new Vector3(0, 5, 0), soldier.entityId, id =>
        {
            Global.BattleGuideManager.OnTipsAction(soldier, EBattleGuideType.StickEnd, EBattleGuideType.Stick);
            // Checked again, because the callback comes later than the tap and the car may have
            // died or driven off; the soldier then stays on, and no change is counted.
            if (car.IsDead || car.move.MoveSpeed >= CarEntity.Standstill) return;
            car.OnRemovePeopleFromCar(id, (int)EBattlePlayerState.OnJump);
            statsData.changeNum++;
        });
    }
}
