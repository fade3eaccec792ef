#if NO_WORLD // The battle's world is still being written; delete this file, and the switch in the project, when it is there.
#pragma warning disable
using System.Numerics;
using Engine;
using Framework;
using Google.Protobuf.Collections;

namespace Game;

public abstract class BaseEntity : Entity { public Vector3 position; public readonly Moving move = new(); public EntityRenderObject? RenderObject; }
public class Moving { public float MoveSpeed, MoveDelay; }
public class EntityRenderObject : Component;
public enum ECarState { None, Idle, Move }
public enum EBattlePlayerState { Spawn = 9 }
public class CarPeople { public ulong PeoplEntityId; }
public class CarInput { public bool touched; public Vector2 moveDir; }

public class CarEntity : BaseEntity
{
    public CarPeople[] People = [];
    public CarInput input = new();
    public bool IsDead, HaveEmptySeat, IsFixing;
    public float HpPercent, GetCarSpeedMax;
    public float GetAttribute(ECarAttribute a) => 0;
    public void SetAttribute(ECarAttribute a, float v) { }
    public void OnCarWin(BattleEntity w) { }
}

public class BattlePlayerEntity : BaseEntity { public bool CanPickUp; }
public class Running { public bool isStart, isRunLogic, isGameOver, countDownActive; public float deltaTime, time, countDown; public int sceneId, totalCount, countdownNum, result, rank; }
public class WorldMap { public List<MapTransformInfo> remainPosInfos = []; }
public class WorldStats { public AiLevelConfigItem? aiLevelCfg; }

public class BattleEntity : Entity
{
    public static CarEntity? Self;
    public bool carTrial;
    public readonly Running runtime = new();
    public readonly WorldMap map = new();
    public readonly WorldStats statsData = new();
    public readonly List<CarEntity> totalCarLst = [];
    public readonly List<BattlePlayerEntity> totalPlayerLst = [];
    public void Init(SceneConfigItem? row, MapInfo? map) { }
    public void CleanUpBattle() { }
    public void PreUpdate() { }
    public void LateUpdate() { }
    public void PrepareBattle() { }
    public void FreezeMove() { }
    public void WinFreeze() { }
    public void SortCarListByStar() { }
    public void SetItemUseGravity(bool on) { }
    public bool IsInSlicingArea(Vector3 p) => false;
    public Vector3 GetPositionInMap(float h) => default;
    public BattlePlayerEntity? GetPlayerEntity(ulong id) => null;
    public void ShowGuideFinger(BattlePlayerEntity s) { }
    public void HideGuideFinger() { }
    public void OnUserRemovePlayer(CarEntity c, Ray r) { }
    public void ShowEffect(int id, Vector3 p, Quaternion r, float s, int layer) { }
    public CarEntity? CreateSelfCarEntity(int id, int group, CarInfo car, MapField<int, PlayerInfo> soldiers) => null;
    public CarEntity? CreateEnemyCarEntity(bool isNew, int id, int group, MapField<int, CarInfo> cars, MapField<int, PlayerInfo> soldiers) => null;
    public BattlePlayerEntity? CreatePeopleEntity(int id, Vector3 p, float s, Quaternion r, int state) => null;
}

public class MapObjectManager : Component, IManager
{
    public bool IsInitialized { get; private set; }
    public void Initialize() => IsInitialized = true;
    public void UnInitialize() { }
    public void OnAppFocus(bool focus, float time) { }
    public void InitMatchScene(SceneConfigItem? row, bool destroy, Action<SceneConfigItem?, MapInfo?> callback) => callback(row, null);
    public void SwichCarRootMode(bool on) { }
    public void RemoveUnusedRenderObject() { }
    public void HideMapScaleNotice() { }
}

public class BattleAIManager : IManager
{
    public bool IsInitialized => true;
    public void Initialize() { }
    public void UnInitialize() { }
    public void OnAppFocus(bool focus, float time) { }
    public void SetAiConfigLevel(AiLevelConfigItem row) { }
}

public static class AttributeSystem
{
    public static MapField<int, PlayerInfo> DefaultPlayerInfos = [];
    public static void Init() { }
    public static CarInfo LevelledCar(int id, int level) => new() { Id = id };
    public static PlayerInfo LevelledSoldier(int id, int level) => new() { Id = id };
}

public static class SkillSystem { public static void Update(BattleEntity w) { } }
public static class BuffSystem { public static void Update(BattleEntity w) { } }
public static class SliceMeshPools { public static void Clear() { } }
public class Machine { public void InitStates(int count) { } public void Update(BattleEntity w) { } }
public class BattlePlayerStateMachine : Machine;
public class CarStateMachine : Machine;
public class BulletStateMachine : Machine;
public class PetStateMachine : Machine;
#endif
