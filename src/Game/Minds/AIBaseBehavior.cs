using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>What a computer-driven car is doing. Some are passing: a branch of its tree turns them into a concrete one.</summary>
public enum EAIBehavior
{
    None, Recheck, ReachBorder, ReachBarrier, ReachRoadBarrier, StandBy, Attack, Escape, PickPeople, Fix, MoveRandom, MoveToTarget,
    KeepMove, Stay, HideBarrier, HideBorder, FloatAway, HideRoadBarrier, FollowGuidePoint,
}

/// <summary>What a car knew when its decision began, the rival that it weighs just now, and what lost rolls have added to its chances.</summary>
public sealed class BehaviorParams
{
    public EAIBehavior behavier;
    public EBattlePhase battlePhase;
    public float valueParam;
    public int checkkIndex, peopleCount;
    public float selfHp, selfHpPercent, selfHpMax, selfPower;
    public int selfPeopleCount;
    public float attackPercentAdd, tracePercentAdd, escapePercentAdd, perishTogetherPercentAdd, huntPercentAdd, pickPercentAdd, killPercentAdd;
    public ulong targetEid;
    public float targetHp, targetPower;
    public int targetPeopleCount;
}

/// <summary>
/// The mind of a computer-driven car, on an object that follows it. The tree beside it decides; here is what its tasks share:
/// the one way to change the behaviour, the rim that notices obstacles ahead, and the comparison of strength with a rival.
/// </summary>
public sealed class AIBaseBehavior : Component
{
    const float RoadBarrierPause = 1;
    /// <summary>Who comes no farther than this in that time pushes against something.</summary>
    const float StuckDistance = 0.3f, StuckTime = 0.25f;
    const int StuckTurn = 60;
    /// <summary>With its nose pressed against something a car can't turn, so it backs off first: so far, and units a second.</summary>
    const float BackOff = 0.5f, BackOffSpeed = 4;

    readonly AiSight sight = new();
    SphereCollider? collider;
    bool initSuccess, _canRecover;
    Vector3 centerOffset;
    float hideRoadBarrierDelay = -1, autoRecoverDelay, killAddDelay, stuckTime, backOff;
    Vector3 lastPlace;

    /// <summary>Lighter things are pushed aside, not driven round.</summary>
    internal const float HeavyMass = 1000;
    public float HideMass = HeavyMass;

    public CarEntity? Owner { get; private set; }
    public AiConfigItem? AiConfig { get; private set; }
    public BattleEntity? BattleEntity { get; private set; }
    public BehaviourTree? BehaviorTree { get; private set; }
    public BehaviorParams BehaviorParams { get; } = new();
    public float DetectRadius { get; private set; }
    public bool IsVisible { get; private set; }
    public bool IsGetPeopleOn { get; private set; }
    public bool IsAddPeopleOn { get; private set; }
    public bool IsSwapPeopleOn { get; private set; }
    public bool IsOpenKill { get; private set; }
    /// <summary>Squared, like the distances that it is compared with.</summary>
    public float HuntDistance { get; private set; }
    public string DebugName { get; private set; } = "";

    public float AttackPercent => AiConfig!.attackPercent + BehaviorParams.attackPercentAdd;
    public float TracePercent => AiConfig!.tracePercent + BehaviorParams.tracePercentAdd;
    public float EscapePercent => AiConfig!.escapePercent + BehaviorParams.escapePercentAdd;
    public float PerishTogetherPercent => AiConfig!.perishTogetherPercent + BehaviorParams.perishTogetherPercentAdd;
    public float HuntPercent => AiConfig!.huntPercent + BehaviorParams.huntPercentAdd;
    public float PickPercent => AiConfig!.pickPercent + BehaviorParams.pickPercentAdd;
    public float KillPercent => AiConfig!.killPercent + BehaviorParams.killPercentAdd;
    public bool CanRecover => _canRecover && !IsVisible && autoRecoverDelay <= 0;
    public bool RunLogic => initSuccess && Owner is { IsDead: false, ai.startLogic: true } && BattleEntity is { runtime.isStart: true };
    public Vector3 DetectCenter => Object.Position + Vector3.Transform(centerOffset, Object.Rotation);

    public void Initialize(BattleEntity world, CarEntity? owner)
    {
        SetOwner(owner);
        BattleEntity = world;
        var shared = Global.BattleAIManager;
        (_canRecover, IsGetPeopleOn, IsAddPeopleOn) = (shared.CanRecover, shared.IsGetPeopleOn, shared.IsAddPeopleOn);
        (IsSwapPeopleOn, IsOpenKill, HuntDistance) = (shared.IsSwapPeopleOn, shared.IsOpenKill, shared.HuntDistance * shared.HuntDistance);
        if (owner != null)
        {
            owner.ai.curAiBehavior = owner.ai.lastAiBehavior = EAIBehavior.Stay;
            owner.ai.startLogic = !owner.runtime.isUser;
            collider = Object.GetOrAddComponent<SphereCollider>();
            (collider.IsTrigger, collider.Enabled) = (true, !owner.runtime.isUser);
            AiConfig = owner.ai.AiConfig;
            DebugName = owner.entityId.ToString(System.Globalization.CultureInfo.InvariantCulture);
            if (Setting.config.debugAIInfo)
            {
                DebugName = StringHelper.Format("E{0}_AI_{1}", owner.entityId, AiConfig?.id);
                if (owner.RenderObject is { } view) view.Object.Name = DebugName;
            }
        }
        BehaviorTree = Object.GetOrAddComponent<BehaviourTree>();
        initSuccess = AiConfig != null;
        // While the match waits every tick stops the cars: a mind at work would press the stick in between, and make its car twitch.
        BehaviorTree.MayTick ??= () => BattleEntity is { runtime.isRunLogic: true };
        BehaviorTree.Enabled = !Setting.config.enableDebugShoot;
        Object.SetLayer(DefineLayer.DetectRim);
        SetTag(Object);
        var chances = BehaviorParams;
        chances.attackPercentAdd = chances.tracePercentAdd = chances.escapePercentAdd = chances.perishTogetherPercentAdd = chances.huntPercentAdd = 0;
        (autoRecoverDelay, hideRoadBarrierDelay, killAddDelay, backOff) = (0, -1, 1, 0);
        sight.Forget();
    }

    static void SetTag(SceneObject node)
    {
        node.Tag = DefineTag.DetectRim;
        foreach (var child in node.Children) SetTag(child);
    }

    public void SetOwner(CarEntity? owner)
    {
        Owner = owner;
        if (owner == null && BehaviorTree != null) BehaviorTree.Enabled = false;
    }

    public void SetDetectRim(Vector3 center, float radius)
    {
        if (collider == null) return;
        (collider.Center, collider.Radius) = (center, radius);
        float scale = Owner?.config?.scale ?? 1;
        (DetectRadius, centerOffset) = (scale * radius, center * scale);
    }

    public void SetNextBehavior(EAIBehavior behavier)
    {
        if (!RunLogic || behavier == Owner!.ai.curAiBehavior) return;
        (Owner.ai.lastAiBehavior, Owner.ai.curAiBehavior) = (Owner.ai.curAiBehavior, behavier);
    }

    public void OnUpdate(BattleEntity world)
    {
        float dt = world.runtime.deltaTime;
        bool seen = Camera.Main is { } camera && IsAnyPartOnScreen(camera);
        if (IsVisible && !seen) autoRecoverDelay = AiConfig?.autoRecoverDelay ?? 0;
        IsVisible = seen;
        if (hideRoadBarrierDelay > 0) hideRoadBarrierDelay -= dt;
        if (!IsVisible && autoRecoverDelay > 0) autoRecoverDelay -= dt;
        CheckStuck(dt);
        killAddDelay -= dt;
        if (killAddDelay < 0 && IsOpenKill && AiConfig != null)
        {
            BehaviorParams.killPercentAdd += AiConfig.killPercentAdd;
            killAddDelay = 1;
        }
    }

    /// <summary>Nose to nose with another car, or before a wall that nothing else noticed: turns away and tries another way.</summary>
    void CheckStuck(float dt)
    {
        if (backOff > 0 && Owner is { IsDead: false } backing)
        {
            backOff -= BackOffSpeed * dt;
            backing.move.MoveSpeed = 0;
            backing.SetPosition(backing.position - backing.forward * (BackOffSpeed * dt));
            lastPlace = backing.position;
            return;
        }
        if (!RunLogic || Owner is not { input.touched: true } car || !car.IsIn(ECarState.Move)
            || (car.position - lastPlace).Flat().LengthSquared() > StuckDistance * StuckDistance)
        {
            (stuckTime, lastPlace) = (0, Owner?.position ?? default);
            return;
        }
        if ((stuckTime += dt) < StuckTime) return;
        (stuckTime, backOff) = (0, BackOff);
        var way = sight.FindWay(BattleEntity!, car, car.forward.Flat().Normalized(), StuckTurn);
        car.input.moveDir = new Vector2(way.X, way.Z).Normalized();
        SetNextBehavior(EAIBehavior.HideBarrier);
    }

    /// <summary>Round an obstacle on the side to which the way leads, in no wider a turn than it takes.</summary>
    public Vector3 PassOn(Vector3 way) => sight.FindWay(BattleEntity!, Owner!, Owner!.forward.Flat().Normalized(), 0, way);

    public void LookAhead(BattleEntity world) { if (RunLogic) sight.SteerClear(world, Owner!); }

    /// <summary>Nobody sees how a soldier comes from nowhere, not even on half a car.</summary>
    bool IsAnyPartOnScreen(Camera camera) =>
        IsOnScreen(camera, Object.Position) || (Owner is { } car && (IsAnyOnScreen(camera, car.CheckPoints) || IsAnyOnScreen(camera, car.SeatPoints)));

    static bool IsAnyOnScreen(Camera camera, SceneObject?[] points)
    {
        foreach (var point in points)
            if (point is { IsDestroyed: false } && IsOnScreen(camera, point.Position)) return true;
        return false;
    }

    internal static bool IsOnScreen(Camera camera, Vector3 position) => camera.WorldToViewport(position) is { X: >= 0 and <= 1, Y: >= 0 and <= 1, Z: > 0 };

    // ---- obstacles ahead

    protected override void TriggerEntered(Collider other) => OnHideBarrier(other);
    protected override void TriggerStayed(Collider other) => OnHideBarrier(other);

    public void OnHideBarrier(Collider collider)
    {
        if (!RunLogic) return;
        if (collider.Object.Layer == DefineLayer.Item) OnThing(collider);
        else if (collider.Object.Layer == DefineLayer.Pet && collider.Object.Tag == DefineTag.Barrier) OnRoadBarrier(collider.Object);
    }

    void OnThing(Collider thing)
    {
        if (MassOf(thing) <= HideMass) return;
        sight.Notice(thing);
        var ai = Owner!.ai;
        if (ai.curAiBehavior is not (EAIBehavior.None or EAIBehavior.Escape or EAIBehavior.PickPeople or EAIBehavior.MoveRandom or EAIBehavior.HideBorder))
            return;
        ai.hideTarget = thing.Object;
        SetNextBehavior(EAIBehavior.ReachBarrier);
    }

    void OnRoadBarrier(SceneObject barrier)
    {
        if (hideRoadBarrierDelay > 0 || Owner!.config!.CarType == ECarType.Roller) return;
        var ai = Owner.ai;
        if (ai.curAiBehavior is not (EAIBehavior.Attack or EAIBehavior.Escape or EAIBehavior.PickPeople or EAIBehavior.MoveRandom)) return;
        if (barrier.GetComponent<BarrierRenderObject>()?.PetEntity is not BarrierEntity { IsDead: false, IsWorking: true }) return;
        ai.hideTarget = barrier;
        SetNextBehavior(EAIBehavior.ReachRoadBarrier);
        hideRoadBarrierDelay = RoadBarrierPause;
    }

    /// <summary>What stands firm has no body; its row knows its mass.</summary>
    internal static float MassOf(Collider obstacle) =>
        obstacle.Body?.Mass ?? obstacle.Object.GetComponentInParent<ItemRenderObject>()?.itemEntity?.property.config?.mass ?? 0;

    // ---- strength

    /// <summary>How strong the target is against this car.</summary>
    public float GetTargetBehaviorScore(CarEntity target)
    {
        if (!RunLogic || target.IsDead) return 0;
        return MathF.Max(0, target.GetPower() + CrewScore(target, Owner!) + CarScore(target, Owner!, target)) * target.GetAttribute(ECarAttribute.Hp);
    }

    /// <summary>How strong this car is against the target.</summary>
    public float GetSelfBehaviorScore(CarEntity target)
    {
        if (!RunLogic || target.IsDead) return 0;
        // Both sides start from the target's power: what counts is the difference that crews and kinds make.
        return MathF.Max(0, target.GetPower() + CrewScore(Owner!, target) + CarScore(Owner!, target, target)) * Owner!.GetAttribute(ECarAttribute.Hp);
    }

    static float CarScore(CarEntity from, CarEntity against, CarEntity target) =>
        Global.ConfigManager.vvPointConfig.GetPointValueAdd(from.config!.carGroup, against.config!.carGroup, EPointGroup.Enemy,
            target.GetAttribute(ECarAttribute.Power));

    /// <summary>A crew's power against another crew and against this mind's own car.</summary>
    float CrewScore(CarEntity car, CarEntity against)
    {
        var tables = Global.ConfigManager;
        float total = 0;
        foreach (var seat in car.People)
        {
            if (BattleEntity!.GetPlayerEntity(seat.PeoplEntityId) is not { } soldier) continue;
            int group = soldier.SoldierConfig!.soldierGroup;
            float basePoint = soldier.GetAttribute(EBattlePlayerAttribute.Power), power = soldier.GetPower();
            foreach (var other in against.People)
                if (BattleEntity.GetPlayerEntity(other.PeoplEntityId) is { } rival)
                    power += tables.ssPointConfig.GetPointValueAdd(group, rival.SoldierConfig!.soldierGroup, EPointGroup.Enemy, basePoint);
            total += MathF.Max(0, power + tables.svPointConfig.GetPointValueAdd(group, Owner!.config!.carGroup, EPointGroup.Enemy, basePoint));
        }
        return total;
    }
}
