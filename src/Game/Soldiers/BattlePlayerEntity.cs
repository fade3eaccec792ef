/*
 * Keeps a match soldier's changing data and turns events into state requests. Most behaviour lives
 * in the state machine, which reads and writes the same runtime and parabola components that are
 * filled here. A jump shows the path: a method computes an end point, Launch stores it in parabola
 * and asks for a state, and the path states then move him along it. Joining a car replaces his
 * attributes and skills with those of a player's info, and leaving it puts the defaults back.
 * Power is read from the attributes, so it has to be reset after they are set.
 */
using System.Numerics;
using Engine;
using Framework;
using Google.Protobuf.Collections;

namespace Game;

/// <summary>A buff for a pet or car that may come later.</summary>
public record struct BuffCache(int buffId, ulong senderId, EEffectGroup effectGroup, int source);

/// <summary>
/// What changes about a soldier during a match. One instance lives as long as the soldier and is
/// put back by Reset, so a field added here needs its line there, or its value outlives the car he
/// left.
/// </summary>
public sealed class BattlePlayerRuntimeComponent : BaseComponent
{
    /// <summary>
    /// deadDisappearDelay counts up from the moment of death. dizzyDelay counts down and holds him
    /// in Recover until it is used up.
    /// </summary>
    public float attackDelay, deadDisappearDelay, dizzyDelay;
    /// <summary>On a repair errand for the car.</summary>
    public bool isFixing;
    /// <summary>
    /// Time since the last repair stroke; it counts up to the FixFrequence attribute, which is
    /// therefore an interval and not a rate.
    /// </summary>
    public float fixDelay;
    /// <summary>-1 while free.</summary>
    public int playerGroup = -1;
    /// <summary>Where he repairs from.</summary>
    public SceneObject? fixPos;
    /// <summary>
    /// Time spent in the current standing animation; a new choice of idle animation sets it back to
    /// 0.
    /// </summary>
    public float idleAnimChangeDelay;
    public ulong killer;
    /// <summary>His car; 0 while free.</summary>
    public ulong ownerId;
    public bool deadEnd, isCheering;
    /// <summary>
    /// GetPower multiplies the two: powerPoint is a sum that crew mates and the car add to,
    /// powerPointParam a factor that starts at 1 and has no effect there.
    /// </summary>
    public float powerPoint, powerPointParam = 1;
    /// <summary>Sits on the car; frozen: neither attacks nor skills.</summary>
    public bool isInCar, isFreezed;
    public PlayerInfo? playerInfo;
    /// <summary>By crew combo: 1 while its buffs hold.</summary>
    public readonly List<int> comboBuffs = new(20);
    /// <summary>
    /// Waiting buffs, grouped by the kind of target they are meant for.
    /// </summary>
    public readonly Dictionary<EBuffEffectTarget, List<BuffCache>> buffCache = [];

    /// <summary>
    /// Brings back the values of a free soldier: group -1 and owner 0, which HaveOwner tests, and
    /// factor 1, since 0 would wipe out his power.
    /// </summary>
    public override void Reset()
    {
        attackDelay = deadDisappearDelay = dizzyDelay = fixDelay = idleAnimChangeDelay = 0;
        isFixing = isInCar = isFreezed = isCheering = deadEnd = false;
        (playerGroup, ownerId, killer) = (-1, 0, 0);
        (powerPoint, powerPointParam) = (0, 1);
        (fixPos, playerInfo) = (null, null);
        comboBuffs.Clear();
        buffCache.Clear();
    }
}

/// <summary>A soldier of a match: free on the ground, or one of a car's crew. Here: his data, attributes, power and view.</summary>
public partial class BattlePlayerEntity : PlayerBaseEntity, IBattleUnit
{
    protected static readonly Vector3 OverHead = new(0, 1.1f, 0);
    static readonly List<int> intListBuffer = new(10);
    /// <summary>From here one looks down on a place, to see what stands there.</summary>
    static readonly Vector3 Above = new(0, 20, 0);
    /// <summary>Half the width that a soldier takes.</summary>
    const float Room = 0.4f;
    /// <summary>Ways past a thing, in degrees, the straight one first.</summary>
    static readonly int[] Turns = [0, 45, -45, 90, -90, 135, -135, 180];

    public readonly BattlePlayerRuntimeComponent runtime = new();
    public readonly AIComponent ai = new();
    public AttributeComponent attribute { get; } = new((int)EBattlePlayerAttribute.Max);
    public BuffComponent buff { get; } = new();
    public readonly SkillComponent skill = new();
    /// <summary>
    /// Created at the first repair, then paused and resumed for later ones, and removed in
    /// OnDisappear.
    /// </summary>
    EffectItem? fixEffectItem;
    /// <summary>
    /// Running effects by effect id, so each id is shown at most once and can be found again to be
    /// taken away.
    /// </summary>
    readonly Dictionary<int, EffectItem> headEffects = [];
    /// <summary>Rocks, trees and crates that he touches at the moment.</summary>
    readonly List<Collider> touched = [];
    /// <summary>His seat on the car.</summary>
    public int SeatIndex;

    BuffComponent? IBattleUnit.buff => buff;
    protected static ConfigManager Tables => Global.ConfigManager;
    protected static BattleEntity? World => Global.BattleManager?.BattleEntity;
    /// <summary>
    /// Null while no view is loaded or when the view is of another type; callers have to cope with
    /// that.
    /// </summary>
    protected BattlePlayerRenderObject? BattleView => _renderObject as BattlePlayerRenderObject;

    /// <summary>
    /// The order matters: the default attributes are looked up by the id in SoldierConfig, and the
    /// power is then read from the Power attribute they have set.
    /// </summary>
    public BattlePlayerEntity(SoldierConfigItem config)
    {
        Initialize(config);
        render.controller = baseComponent.playerModel?.battleController ?? "";
        ResetToDefaultAttribute();
        ResetPowerPoint();
    }

    public SoldierConfigItem SoldierConfig => baseComponent.playerConfig!;
    public ulong ownerId => runtime.ownerId;
    /// <summary>
    /// Both have to be set, as SetPlayGroup does; an owner without a group does not count.
    /// </summary>
    public bool HaveOwner => ownerId != 0 && runtime.playerGroup != -1;
    public bool IsIn(EBattlePlayerState state) => this.state.curState == (int)state;
    bool IsAskedInto(EBattlePlayerState state) => this.state.nextState == (int)state;
    /// <summary>
    /// True as soon as Disappeared is asked for, not only once it is entered, so nothing can call
    /// him back in between.
    /// </summary>
    public bool IsDead => IsIn(EBattlePlayerState.Disappeared) || IsAskedInto(EBattlePlayerState.Disappeared);
    public bool CanPickUp => !HaveOwner && !IsDead && IsIn(EBattlePlayerState.IdleOnLand);
    /// <summary>By a tap on him, while he does nothing else on the car than mend it.</summary>
    public bool CanBeFlickedOff => runtime.isFixing || IsIn(EBattlePlayerState.IdleInCar);
    /// <summary>
    /// Either the Dizzy state or the separate flag is enough, so clearing the flag does not free
    /// someone who is still dizzy.
    /// </summary>
    public bool IsFreezed => IsIn(EBattlePlayerState.Dizzy) || runtime.isFreezed;
    public bool IsHpFull => GetAttribute(EBattlePlayerAttribute.Hp) >= GetAttribute(EBattlePlayerAttribute.HpMax);
    protected CarEntity? OwnerCar(BattleEntity? world) => ownerId == 0 ? null : world?.GetCarEntity(ownerId);

    /// <summary>Whoever is disappearing stays so.</summary>
    public override void SetNextState(int next) { if (!IsDead) base.SetNextState(next); }
    /// <summary>
    /// Goes through the overload above, so its refusal for the disappearing holds here too.
    /// </summary>
    public void SetNextState(EBattlePlayerState next) => SetNextState((int)next);

    // ---- attributes

    public float GetAttribute(EBattlePlayerAttribute type) => AttributeSystem.GetAttribute(this, (int)type);
    public void SetAttribute(EBattlePlayerAttribute type, float value) => AttributeSystem.SetAttribute(this, (int)type, value);
    public void IncreaseAttribute(EBattlePlayerAttribute type, float value) => AttributeSystem.IncreasePlayerAttribute(this, type, value, entityId);
    public void RecoverHp() => SetAttribute(EBattlePlayerAttribute.Hp, GetAttribute(EBattlePlayerAttribute.HpMax));

    /// <summary>
    /// If there is no default info for his id, the attributes and skills stay as they are.
    /// </summary>
    public void ResetToDefaultAttribute()
    {
        if (AttributeSystem.DefaultPlayerInfos.TryGetValue(SoldierConfig.id, out var info)) SetAttributes(info);
    }

    /// <summary>
    /// Attributes come before skills because InitSkills reads the cooldown cut from them.
    /// </summary>
    public void SetAttributes(PlayerInfo info)
    {
        runtime.playerInfo = info;
        AttributeSystem.InitPlayerAttribute(this, info.FightLevels);
        InitSkills(info.SkillLevels);
    }

    /// <summary>
    /// Rebuilds the skill list from pairs of skill index and level. The pair (1, 3) takes his row
    /// for level 3 and from it playerSkills[1]. A negative index, a missing row, an index past the
    /// row's list or an unknown skill is passed over; null leaves him with no skills.
    /// </summary>
    void InitSkills(MapField<int, int>? levels)
    {
        skill.Reset();
        if (levels == null) return;
        foreach (var (index, level) in levels)
            if (index >= 0 && Tables.soldierLevelConfig.Of(SoldierConfig.id, level) is { } row && index < row.playerSkills.Count
                && Tables.skillConfig.GetItem(row.playerSkills[index]) is { } skillRow)
                skill.skills.Add(Skill.CreateSkill(skillRow, GetAttribute(EBattlePlayerAttribute.SKillCdCut), true));
    }

    // ---- crew

    public virtual void SetPlayGroup(BattleEntity world, int group, ulong ownerId) => (runtime.playerGroup, runtime.ownerId) = (group, ownerId);
    public void SetRelativeMoveData(Vector3 direction, float speed) => (move.MoveDir, move.MoveSpeed) = (direction, speed);
    public void SetKiller(ulong id) => runtime.killer = id;

    /// <summary>
    /// SetAttributes comes first, so that the car's cached buffs and the Holo skills meet this
    /// player's levels and not the defaults. Group and owner are not set here; that is the job of
    /// SetPlayGroup.
    /// </summary>
    public virtual void OnTakeCar(BattleEntity world, CarEntity car, PlayerInfo info)
    {
        SetAttributes(info);
        car.AppendCachedBuffs(world, this, EBuffEffectTarget.People);
        TryReleaseSkill(ESkillType.Holo, EEffectGroup.SelfGroup, ESkillEffectTarget.People, world);
        TryReleaseSkill(ESkillType.Holo, EEffectGroup.SelfGroup, ESkillEffectTarget.Car, world);
    }

    /// <summary>
    /// Buffs go before the default attributes return, and power comes last because it is read from
    /// them. Reset also drops playerInfo, which ResetToDefaultAttribute fills again when defaults
    /// exist.
    /// </summary>
    public virtual void OnDownCar(BattleEntity world, CarEntity car)
    {
        SetPlayGroup(world, -1, 0);
        runtime.Reset();
        SetRelativeMoveData(Vector3.Zero, 0);
        BuffSystem.RemoveAllBuff(world, this);
        ResetToDefaultAttribute();
        ResetPowerPoint();
    }

    // ---- power: what he adds to his car

    public void ResetPowerPoint() => (runtime.powerPoint, runtime.powerPointParam) = (GetAttribute(EBattlePlayerAttribute.Power), 1);
    public float GetPower() => runtime.powerPoint * runtime.powerPointParam;

    /// <summary>
    /// Returns the new sum, not the change; 0 means that nothing was counted, as for himself or
    /// null.
    /// </summary>
    public float CalculatePower(BattlePlayerEntity? other, EPointGroup pointGroup, bool positive) =>
        other == null || other == this ? 0 : AddPower(Tables.ssPointConfig, other.SoldierConfig.soldierGroup, pointGroup, positive);

    public float CalculatePower(CarEntity? car, EPointGroup pointGroup, bool positive) =>
        car?.config is not { } row ? 0 : AddPower(Tables.svPointConfig, row.carGroup, pointGroup, positive);

    /// <summary>
    /// Adds the table's points for the two groups or takes them off: 10 points on a sum of 100 give
    /// 110, and the same call with positive false returns to 100. The points depend on the Power
    /// attribute, so the two calls cancel out only if it has not changed in between.
    /// </summary>
    float AddPower<T>(PointTable<T> table, int group, EPointGroup pointGroup, bool positive) where T : PointItem, new()
    {
        if (IsDead) return 0;
        float points = table.GetPointValueAdd(SoldierConfig.soldierGroup, group, pointGroup, GetAttribute(EBattlePlayerAttribute.Power));
        return runtime.powerPoint += positive ? points : -points;
    }

    /// <summary>Several of one kind count less each.</summary>
    public float CalculatePowerParam(BattlePlayerEntity? other, bool positive)
    {
        if (IsDead || other == null || other == this || other.SoldierConfig.soldierGroup != SoldierConfig.soldierGroup) return 0;
        // With a powerParam of 0.8, two mates of his kind bring the factor from 1 to 0.8 and then
        // 0.64, and one leaving brings it back to 0.8. At 1 there is nothing to take back, and a
        // powerParam of 0 is never divided by.
        if (positive) runtime.powerPointParam *= SoldierConfig.powerParam;
        else if (runtime.powerPointParam < 1) runtime.powerPointParam /= SoldierConfig.powerParam > 0 ? SoldierConfig.powerParam : 1;
        return runtime.powerPointParam;
    }

    // ---- view

    /// <summary>Where his shots start.</summary>
    public SceneObject? AttackPoint { get; private set; }
    /// <summary>
    /// Without a living attack point, a spot one unit above his position stands in.
    /// </summary>
    public Vector3 AttackPosition => AttackPoint.Exists() ? AttackPoint.Position : position + Vector3.UnitY;
    /// <summary>Where a thrown pet starts and comes back to.</summary>
    public virtual SceneObject? GetAttackPoint() => null;
    public Vector3 HandPosition => GetAttackPoint() is { IsDestroyed: false } point ? point.Position : position + Vector3.UnitY;
    public Vector3 GetDeadPoint() => BattleView?.GetDeadPoint() ?? position;
    public virtual Color GetColorByGroup() => Color.White;
    protected Color ColorOf(Color[] colors) => DefineConstant.ColorOf(runtime.playerGroup, colors);

    /// <summary>
    /// The weapon stays hidden until a state such as Spawn or IdleInCar shows it. If the view loads
    /// again, an existing attack point is used once more and only attached anew.
    /// </summary>
    public override void OnResourceLoaded(EntityRenderObject? view)
    {
        base.OnResourceLoaded(view);
        if (BattleView == null) return;
        SetWeaponActive(false);
        if (!AttackPoint.Exists()) AttackPoint = new SceneObject("attack_point");
        BattleView.SetAttackPoint(AttackPoint, SoldierConfig.attackPosOffset);
    }

    /// <summary>
    /// Without a view the call does nothing and is not remembered, so states repeat it when they
    /// are entered.
    /// </summary>
    public void SetWeaponActive(bool show) => _renderObject?.SetWeaponActive(show);
    public void SwitchToHammer() => _renderObject?.SwitchToHammer();
    public virtual void SwitchToWeapon() => _renderObject?.SwitchToWeapon();

    /// <summary>
    /// The effect is made once; each call then sets place and size anew and resumes it. The size is
    /// the table's scale times the given one.
    /// </summary>
    public void ShowFixEffect(Vector3 at, float scale)
    {
        if (Tables.effectConfig.GetItem(DefineEffectId.Player_Fix) is not { } row || Global.EffectManager is not { } effects) return;
        if (fixEffectItem == null)
        {
            fixEffectItem = effects.AddEffect(row.path, Vector3.Zero, DefineLayer.Effect);
            fixEffectItem.SetRotation(row.rotation);
            fixEffectItem.SetUseYZero(false);
        }
        fixEffectItem.SetPosition(at);
        fixEffectItem.SetScale(row.scale * scale);
        fixEffectItem.Resume();
    }

    public void UpdateFixPos(Vector3 at) => fixEffectItem?.SetPosition(at);
    public void HideFixEffect() => fixEffectItem?.Pause();

    /// <summary>How he feels, for all to see.</summary>
    public void ShowOverHead(int effectId)
    {
        // A second call for a shown id changes nothing. Without a view nothing is stored either,
        // so a later call can still succeed.
        if (!headEffects.ContainsKey(effectId) && RenderObject is { } view && Effects.Follow(effectId, view.Object, OverHead) is { } effect)
            headEffects.Add(effectId, effect);
    }

    public void HideOverHead(int effectId) { if (headEffects.Remove(effectId, out var effect)) Global.EffectManager?.RemoveEffect(effect); }

    /// <summary>
    /// Takes away what he owns in the scene and asks for Disappeared; the state machine removes him
    /// from the world once he is in that state.
    /// </summary>
    public override void OnDisappear()
    {
        if (fixEffectItem != null) Global.EffectManager?.RemoveEffect(fixEffectItem);
        fixEffectItem = null;
        // HideOverHead removes entries during this loop, which Dictionary permits for Remove,
        // though not for Add.
        foreach (int effectId in headEffects.Keys) HideOverHead(effectId);
        SetNextState(EBattlePlayerState.Disappeared);
        if (AttackPoint.Exists()) AttackPoint.Destroy();
        AttackPoint = null;
        base.OnDisappear();
    }

    // ---- per tick

    public virtual void OnUpdate(BattleEntity world)
    {
        _renderObject?.OnUpdate();
        // Jumps, rides and repairs are left alone; their own states deal with the edge. For one
        // who stands, the edge comes before falling ground, and that before things he touches.
        if (!IsIn(EBattlePlayerState.IdleOnLand)) return;
        if (!world.IsInSide(position)) OnDead();
        else if (world.IsInSlicingArea(position)) EscapeToCenter();
        else if (touched.Count > 0) EscapeTo(ClearEnd(world, WayFrom(touched[0])));
    }

    // ---- jumps

    static float Draw(List<float> range) => range switch { [] => 0, [var only] => only, [var least, var most, ..] => GameRandom.Range(least, most) };
    /// <summary>
    /// An empty list gives 20 here but 0 for the float version. [5] gives 5, and [5, 9, 12] draws
    /// between 5 and 9 and ignores the 12.
    /// </summary>
    static int Draw(List<int> range) => range switch { [] => 20, [var only] => only, [var least, var most, ..] => GameRandom.Range(least, most) };

    /// <summary>Starts a jump: the state asked for follows the path.</summary>
    public void Launch(Vector3 end, List<int> speed, List<float> height, float extraHeight, SceneObject? target,
        AudioConfigItem? sound, EBattlePlayerState next)
    {
        parabola.startPos = position;
        // Without a target the end is lifted to ground level at least. With one it is kept as it
        // is, since the path state replaces it by the target's position anyway.
        parabola.endPos = target == null ? end with { Y = MathF.Max(end.Y, 0) } : end;
        parabola.speed = Draw(speed);
        parabola.hight = Draw(height) + extraHeight;
        // Null is stored as well, so that a seat from an earlier jump does not pull him along.
        parabola.target = target;
        Play3DAudio(sound);
        SetNextState(next);
    }

    /// <summary>Away along a direction, by the distance of his kind.</summary>
    public void Escape(Vector3 way) => EscapeTo(EscapeEnd(way));

    /// <summary>
    /// Expects a flat direction of length 1: from (3, 0, 4) along (1, 0, 0) with distance 5 he ends
    /// at (8, 0, 4), on the ground.
    /// </summary>
    Vector3 EscapeEnd(Vector3 way) => (position + way * Draw(SoldierConfig.escapeDistanceRange)) with { Y = 0 };

    void EscapeTo(Vector3 end) =>
        Launch(end, SoldierConfig.escapeSpeedRange, SoldierConfig.escapeSpeedHight, 0, null, BattleCommonAudio.upAudio, EBattlePlayerState.OnJump);

    /// <summary>
    /// The centre of the map is the origin, so the way there is his own position negated. In any
    /// other state than IdleOnLand the call does nothing.
    /// </summary>
    public void EscapeToCenter() { if (IsIn(EBattlePlayerState.IdleOnLand)) Escape((-position).Flat().Normalized()); }

    /// <summary>No car takes him: he jumps aside, or towards the centre where the map ends.</summary>
    public void TurnAway(BattleEntity world, Vector3 way)
    {
        var end = EscapeEnd(way);
        if (world.IsInSide(end)) EscapeTo(end);
        else EscapeToCenter();
    }

    Vector3 WayFrom(Collider thing) => (position - thing.Object.Position).Flat().Normalized();

    /// <summary>
    /// Who gets out of a thing's way comes down neither beyond the edge nor in the next thing, nor on falling ground, if any way leads elsewhere.
    /// </summary>
    Vector3 ClearEnd(BattleEntity world, Vector3 way)
    {
        // Tries the same distance in eight directions and takes the one with the fewest faults:
        // outside 4, taken 2, falling ground 1. If straight ends at a crate (2), 45 degrees on
        // falling ground (1) and -45 in the clear (0), he goes to -45. Only a lower count wins, so
        // among equals the earlier turn stays. Outside is worse than both others together, 4
        // against 3.
        var best = EscapeEnd(way);
        if (!world.IsInSide(position)) return best; // he falls already
        var reach = best - position.Flat();
        int fewest = int.MaxValue;
        foreach (int turn in Turns)
        {
            var end = position.Flat() + Vector3.Transform(reach, MathExtra.AngleAxis(turn, Vector3.UnitY));
            int faults = !world.IsInSide(end) ? 4 : (IsTaken(end) ? 2 : 0) + (world.IsInSlicingArea(end) ? 1 : 0);
            if (faults < fewest) (best, fewest) = (end, faults);
        }
        return best;

        // Sweeps a ball of his half width from 20 units above down to the place and asks only for
        // things of the Item layer.
        static bool IsTaken(Vector3 place) => Physics.SphereCast(place + Above, Room, -Above, Above.Y, 1u << DefineLayer.Item, out _);
    }

    /// <summary>
    /// The seat is handed on as target too, so he follows it while the car drives; without a seat
    /// he heads for where the car is now.
    /// </summary>
    public void JumpAboard(CarEntity car, SceneObject? seat) =>
        Launch(seat?.Position ?? car.position, SoldierConfig.jumpSpeedRange, SoldierConfig.jumpSpeedHight, car.CarHeight, seat,
            BattleCommonAudio.upAudio, EBattlePlayerState.OnJump);

    /// <summary>
    /// The fix point is passed as a place and not as a target, so this path keeps its end even if
    /// the car moves on.
    /// </summary>
    public void JumpDownTo(CarEntity car, SceneObject fixPoint) =>
        Launch(fixPoint.Position, SoldierConfig.jumpSpeedRange, SoldierConfig.jumpSpeedHight, car.CarHeight, null,
            BattleCommonAudio.downAudio, EBattlePlayerState.OnJump);

    /// <summary>Off the car in any direction: it exploded, or was hit away.</summary>
    public void ThrowOff(CarEntity car, bool explodes)
    {
        var row = SoldierConfig;
        var (distance, speed, height) = explodes
            ? (row.boomDistanceRange, row.boomSpeedRange, row.boomSpeedHight)
            : (row.removeDistanceRange, row.removeSpeedRange, row.removeSpeedHight);
        // A random turn about the vertical axis gives the direction; he lands at ground level, the
        // drawn distance away.
        var way = Vector3.Transform(-Vector3.UnitX, MathExtra.AngleAxis(GameRandom.Range(0, 360), Vector3.UnitY));
        Launch((position + way * Draw(distance)) with { Y = 0 }, speed, height, car.CarHeight, null, null, EBattlePlayerState.OnBoom);
    }

    // A free soldier bounces off what stands on the map. Who has come down in it, by whatever way, jumps out as soon as he stands.
    public override void OnCollisionEnterAction(in Contact contact)
    {
        if (contact.Other.Layer != DefineLayer.Item) return;
        // Noted before any state is checked, so that OnUpdate still finds the thing when he comes
        // to stand later.
        touched.Add(contact.Other);
        bool bounces = IsIn(EBattlePlayerState.Jump) || IsIn(EBattlePlayerState.OnBoom) || IsIn(EBattlePlayerState.IdleOnLand);
        if (!bounces || ownerId != 0 || World is not { } world) return;
        var way = WayFrom(contact.Other);
        var aside = position + way;
        // One who is already past the edge is not pulled back in, so his fall goes on.
        if (world.IsInSide(position)) world.MakeSureInSide(ref aside);
        // He is moved one step away first, because both ClearEnd and Launch start from his
        // position.
        SetPosition(aside);
        Launch(ClearEnd(world, way), SoldierConfig.jumpSpeedRange, SoldierConfig.jumpSpeedHight, 0, null, BattleCommonAudio.upAudio, EBattlePlayerState.OnJump);
    }

    /// <summary>
    /// Takes out one entry, the counterpart of the one that the matching enter added.
    /// </summary>
    public override void OnCollisionExitAction(in Contact contact) => touched.Remove(contact.Other);
}
