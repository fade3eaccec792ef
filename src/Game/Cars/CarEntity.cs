/*
 * Holds a car's components, seats and attach points and runs it through a match. The constructor
 * sizes the arrays from the config row, SetAttributes fills in attributes and skills, and
 * OnResourceLoaded places the points once the view is there; until then they are null. OnUpdate
 * steers the car, lets the crew attack and runs the timers, while OnAnimated tilts the body and
 * carries the crew when the deck is thrown. Contacts show crashes and pass bullets on to
 * OnReciveDamage. Many methods ask IsDead first, so that a wreck neither acts nor changes its
 * look.
 */
using System.Numerics;
using Engine;
using Framework;
using Google.Protobuf.Collections;

namespace Game;

/// <summary>A car of a match, the player's or a computer-driven one. Here: its parts, its tick, contacts and skills.</summary>
public partial class CarEntity : BaseCarEntity, IBattleUnit
{
    /// <summary>
    /// Seconds between two looks at the damage model and between two resets of the velocity, then
    /// the size of a crash effect shown by a car that is not the player's.
    /// </summary>
    const float ModelCheckTime = 3, CalmTime = 0.5f, ForeignCrash = 0.6f;
    /// <summary>A car that is slower stands still: a tap throws a soldier off.</summary>
    internal const float Standstill = 0.1f;
    // Degrees of the body, by a change of speed and by turning at a speed.
    const float PitchByGain = 0.2f, MostPitch = 4, RollByTurn = 0.005f, MostRoll = 7, LeanRate = 9;

    static readonly List<int> intListBuffer = new(10);

    public readonly CarRuntimeComponent runtime = new();
    public readonly CarAIComponent ai = new();
    public AttributeComponent attribute { get; } = new((int)ECarAttribute.Max);
    public readonly CarInputComponent input = new();
    public readonly CarMatchDataComponent match = new();
    public readonly CarAudioComponent audio = new();
    public BuffComponent buff { get; } = new();
    public readonly SkillComponent skill = new();
    public readonly CarPeople[] People;
    /// <summary>
    /// The lengths are fixed in the constructor, but the entries stay null until OnResourceLoaded,
    /// so readers have to test them with Exists.
    /// </summary>
    public readonly SceneObject?[] SeatPoints, FixPoints, CheckPoints, BurningPoints;
    public SceneObject? SeatPivot, CenterPivot, SmokePos, BubblePivot;
    CarPickRim? PickRim;
    CarBulletCollider? BulletCollider;
    EffectItem? smokeEffect, ownRing;
    float driftDelay, carModelSwitchDelay;
    /// <summary>
    /// What held at the previous look, kept to notice the moment in which a touch or a throw ends.
    /// </summary>
    bool wasTouched, isThrown;
    Vector3 lastForward = Vector3.UnitZ;
    float lastSpeed;
    /// <summary>
    /// The tilt shown now, in degrees: pitch in X, roll in Y. It outlives a body model, so that
    /// SwitchCarModel can give it to the next one.
    /// </summary>
    Vector2 lean;

    BuffComponent? IBattleUnit.buff => buff;
    public AIBaseBehavior? AIBaseBehavior { get; set; }
    public float CarHeight { get; }

    protected static ConfigManager Tables => Global.ConfigManager;
    protected static BattleEntity? World => Global.BattleManager?.BattleEntity;

    /// <summary>
    /// Without a config row the height is 0 and the arrays are empty, so loops over seats and
    /// points do nothing.
    /// </summary>
    public CarEntity(int carId, int group)
    {
        Initialize(carId);
        runtime.playerGroup = group;
        var row = config;
        CarHeight = row == null ? 0 : row.carHeight * row.scale;
        int seats = row?.SeatCount ?? 0;
        People = new CarPeople[seats];
        for (int i = 0; i < seats; i++) People[i] = new CarPeople(i);
        (SeatPoints, FixPoints) = (new SceneObject?[seats], new SceneObject?[seats]);
        (BurningPoints, CheckPoints) = (new SceneObject?[row?.burningPos.Count ?? 0], new SceneObject?[row?.checkPos.Count ?? 0]);
    }

    public void SetAttributes(CarInfo info, MapField<int, PlayerInfo> soldiers)
    {
        (runtime.carInfo, runtime.playerInfos) = (info, soldiers);
        AttributeSystem.InitCarAttribute(this, info.FightLevels);
        // Has to follow InitCarAttribute, which sets up the attributes from the fight levels.
        runtime.powerPoint = GetAttribute(ECarAttribute.Power);
        skill.Reset();
        // An index outside the row's carSkills is passed over, as is a level or skill without a
        // row: with 3 skills only 0 to 2 count.
        foreach (var (index, level) in info.SkillLevels)
            if (index >= 0 && Tables.carLevelConfig.Of(config!.id, level) is { } row && index < row.carSkills.Count
                && Tables.skillConfig.GetItem(row.carSkills[index]) is { } skillRow)
                skill.skills.Add(Skill.CreateSkill(skillRow, 0, true));
    }

    // ---- state and values

    public bool IsIn(ECarState state) => this.state.curState == (int)state;
    protected bool IsAskedInto(ECarState state) => this.state.nextState == (int)state;
    /// <summary>
    /// Counts a death from the moment it is asked for, so code that runs later in the same tick
    /// already treats the car as dead.
    /// </summary>
    public bool IsDead => IsIn(ECarState.Dead) || IsIn(ECarState.Disappeared) || IsAskedInto(ECarState.Dead) || IsAskedInto(ECarState.Disappeared);
    public bool IsFloating => IsIn(ECarState.FloatStart) || IsIn(ECarState.Floating) || IsIn(ECarState.FloatEnd);
    /// <summary>
    /// Comes from the buff group and not from the state: a car in a floating state without this
    /// buff can be hurt.
    /// </summary>
    public bool IsInvincible => BuffSystem.HasBuffGroup(this, DefineBuffGroup.CAR_FLOATING);

    /// <summary>A dead car accepts only its end.</summary>
    public override void SetNextState(int next) { if (!IsDead || next == (int)ECarState.Disappeared) base.SetNextState(next); }
    protected void SetNextState(ECarState next) => SetNextState((int)next);

    public float GetAttribute(ECarAttribute type) => AttributeSystem.GetAttribute(this, (int)type);
    public float GetBaseAttribute(ECarAttribute type) => AttributeSystem.GetBaseAttribute(this, (int)type);
    public void SetAttribute(ECarAttribute type, float value) => AttributeSystem.SetAttribute(this, (int)type, value);
    public void IncreaseAttribute(ECarAttribute type, float value) => AttributeSystem.IncreaseCarAttribute(this, type, value, entityId);
    public void IncreaseBaseAttribute(ECarAttribute type, float value) => AttributeSystem.IncreaseCarBaseAttribute(this, type, value);
    public bool IsHpFull => Util.IsFloatEqual(GetAttribute(ECarAttribute.HpMax), GetAttribute(ECarAttribute.Hp));
    public float HpPercent => AttributeSystem.GetHpRatio(this);
    /// <summary>
    /// Each person aboard takes the same share off: with a SpeedLoadParam of 0.05, 4 people leave
    /// 80 % of MoveSpeed. The lower bound keeps a heavy load from making the top speed negative.
    /// </summary>
    public float GetCarSpeedMax => GetAttribute(ECarAttribute.MoveSpeed) * MathF.Max(1 - GlobalConfig.SpeedLoadParam * GetPeopleNum, 0);

    public void SetTarget(ulong id) => ai.target = id;
    public void ResetTarget() => ai.target = 0;

    public void FreezeMove()
    {
        input.touched = false;
        move.MoveSpeed = 0;
        _renderObject?.SetVelocity(Vector3.Zero);
    }

    public void WinFreeze()
    {
        FreezeMove();
        StopAllAudio();
        _renderObject?.WinFreeze();
        // Its state goes on no more: wheels would roll on the spot, and the exhaust puff.
        ShowSmoke(false);
        // The time is height over fall speed: from a height of 3 at a FallSpeed of 6 the car is
        // down after half a second.
        if (IsIn(ECarState.FloatEnd)) _renderObject?.Object.LocalMoveTo(position.Flat(), position.Y / CarFloatEndState.FallSpeed); // nobody else lets it down
        // Only a standing or driving car changes to the idle animation; in other states the
        // current one stays.
        if (!IsIn(ECarState.Idle) && !IsIn(ECarState.Move)) return;
        SetNextAnimState(DefineAnimName.Car_Idle);
        PlayNextAnim(true);
    }

    // ---- view

    public void CreateRenderObject<T>(EEntityType kind) where T : EntityRenderObject, new() =>
        Global.MapObjectManager.CreateRenderObject<T>(entityId, this, kind, OnResourceLoaded);

    /// <summary>
    /// Places the points on the view and ties the rim, the collider and the behaviour tree to this
    /// car. Without a view or a row it stops early and the points stay null. The row needs a
    /// standPos for each seat, since the loop reads it by seat index.
    /// </summary>
    public override void OnResourceLoaded(EntityRenderObject? view)
    {
        base.OnResourceLoaded(view);
        if (_renderObject == null || config is not { } row) return;
        SmokePos = Point("smokePos", row.carSmokePos);
        for (int i = 0; i < People.Length; i++)
        {
            SeatPoints[i] = Point("seat" + i, row.standPos[i]);
            // Seats beyond the end of fixPos use their standPos: with 2 entries for 4 seats, seats
            // 2 and 3 do so.
            FixPoints[i] = Point("fix" + i, i < row.fixPos.Count ? row.fixPos[i] : row.standPos[i]);
        }
        SeatPivot = Point("seatPivot", row.seatPivot);
        CenterPivot = Point("centerPivot", row.centerPivot with { Y = 0.1f });
        BubblePivot = Point("bubblePivot", row.colliderCenter);
        for (int i = 0; i < BurningPoints.Length; i++) BurningPoints[i] = Point("burningPos" + i, row.burningPos[i]);
        for (int i = 0; i < CheckPoints.Length; i++) CheckPoints[i] = Point("checkPos" + i, row.checkPos[i]);
        PickRim = Point("PickRim", Vector3.Zero).GetOrAddComponent<CarPickRim>();
        PickRim.Initialize(this, row.pickCenter, row.pickSize);
        // Needs the CenterPivot set above. A ring that is already there is kept, so loading again
        // adds no second one.
        if (runtime.isUser) ownRing ??= Global.EffectManager?.AddEffect(DefineEffectName.OWN_RING, CenterPivot, Vector3.Zero, DefineLayer.Effect);
        BulletCollider = Point("BulletCollider", Vector3.Zero).GetOrAddComponent<CarBulletCollider>();
        BulletCollider.Initialize(this, row.colliderCenter, row.colliderSize);
        if (World is { } world && !runtime.isUser && ai.AiConfig is { } mind) LoadBehaviorTree(mind.behaviorPath, world);
        PlayDriveAudio();
    }

    /// <summary>
    /// Takes an object already there under this name before making one, so loading again adds no
    /// duplicates, and resets its local transform either way. _renderObject must be set before the
    /// call.
    /// </summary>
    SceneObject Point(string name, Vector3 at)
    {
        var point = _renderObject!.Object.Find(name) ?? new SceneObject(name, _renderObject.Object);
        (point.LocalPosition, point.LocalRotation, point.LocalScale) = (at, Quaternion.Identity, Vector3.One);
        return point;
    }

    void LoadBehaviorTree(string path, BattleEntity world) => ResourceManager.Instance.LoadAsync(path, (_, info) =>
    {
        // Loading ends at some later time, when the view may be gone. Then there is nothing to
        // attach the tree to, and the resource is given back.
        if (_renderObject == null)
        {
            info.Release();
            return;
        }
        // If no behaviour comes out of this, AIBaseBehavior stays as it was; OnUpdate reaches it
        // through ?. and also runs without one.
        if (info.Instantiate(_renderObject.Object) is not { } node || node.GetComponent<AIBaseBehavior>() is not { } mind) return;
        node.Name = "behaviorNode";
        (node.LocalPosition, node.LocalRotation, node.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        AIBaseBehavior = mind;
        mind.Initialize(world, this);
        mind.SetDetectRim(config!.detectPos, config.detectRadius);
    }, (_, _) => Log.Error("load behavior tree failed " + path));

    public void ChangeLayer(int layer) => _renderObject?.Object.SetLayer(layer, withDescendants: false);
    public Vector3 CarRearPos => SmokePos.Exists() ? SmokePos.Position : Vector3.Zero;

    // ---- every tick

    public override void OnUpdate(BattleEntity world)
    {
        // For a dead car the timers below stand still and its people are no longer updated from
        // here.
        if (IsDead) return;
        float dt = world.runtime.deltaTime;
        // Health also changes through attributes, without a call of OnReciveDamage. Such changes
        // show in the model here, after about 3 seconds at the latest.
        if ((carModelSwitchDelay += dt) > ModelCheckTime)
        {
            carModelSwitchDelay = 0;
            CheckDamageModel();
        }
        // Clears what velocity the view has picked up, twice a second, so that a push does not
        // become a lasting drift.
        if ((driftDelay += dt) > CalmTime)
        {
            driftDelay = 0;
            _renderObject?.SetVelocity(Vector3.Zero);
        }
        // A car that is being hit or knocked away takes no input, and its crew does not attack;
        // only StayInside handles its place.
        if (!IsIn(ECarState.HitAway) && !IsIn(ECarState.BeHit))
        {
            // In the Attack state new input is ignored, but the movement on land below still runs.
            if (!IsIn(ECarState.Attack)) MoveSystem.CheckCarInput(world, this);
            if (IsFloating)
            {
                // Fixing stops in all three floating states, while FloatEnd is also left out of
                // the floating movement.
                StopFixAction(world);
                if (!IsIn(ECarState.FloatEnd)) MoveSystem.CarMoveFloating(world, this);
            }
            else
            {
                AIBaseBehavior?.LookAhead(world);
                MoveSystem.CarMoveOnLand(world, this);
                for (int i = 0; i < People.Length; i++)
                    if (Soldier(world, i) is { IsDead: false } soldier) soldier.CheckAttackAction(world);
            }
        }
        else MoveSystem.StayInside(world, this);
        UpdatePeopleState(world);
        ShowCountdown(world);
        // The time is lowered only while above 0, so the cheer is ended once: 0.01 left and a tick
        // of 0.02 give -0.01, and later ticks stop at the first test.
        if (cheerDelay > 0 && (cheerDelay -= dt) <= 0) StartCheer(false, world);
        // Sounds only in the tick in which the touch ends, so the comparison must come before
        // wasTouched is overwritten.
        if (wasTouched && !input.touched) PlayStopAudio();
        wasTouched = input.touched;
        bubbleRenderObject?.OnUpdate();
        AIBaseBehavior?.OnUpdate(world);
    }

    public override void OnAnimated(BattleEntity world)
    {
        if (!IsDead) Lean(Clock.Delta);
        var deck = ThrownDeck;
        // The first call after a throw still gets past this line because isThrown is set, so Carry
        // runs once more with no deck. Later calls return here.
        if (deck == null && !isThrown) return;
        isThrown = deck != null;
        Carry(world, deck);
        if (!isThrown) CheckDamageModel(); // its next look has waited
    }

    /// <summary>Into turns, back on starting and forwards on braking.</summary>
    void Lean(float dt)
    {
        if (dt <= 0) return; // the game stands still
        var (way, speed) = (forward, move.MoveSpeed);
        // Both are rates per second. Speed rising from 10 to 12 within 0.1 s gains 20, which gives
        // a pitch of -4 degrees, just at the limit. Turning by 90 degrees a second at speed 10
        // gives a roll of 4.5 degrees, with the sign opposite to the turn.
        float turned = MathExtra.SignedAngle(lastForward, way, Vector3.UnitY) / dt, gained = (speed - lastSpeed) / dt;
        (lastForward, lastSpeed) = (way, speed);
        var wanted = new Vector2(Math.Clamp(-gained * PitchByGain, -MostPitch, MostPitch), Math.Clamp(-turned * speed * RollByTurn, -MostRoll, MostRoll));
        // Differences below about 0.03 degrees are left alone, which spares the model a write in
        // each frame of steady driving.
        if ((wanted - lean).LengthSquared() < 0.001f) return;
        // Closes a part of the gap per frame: 18 % at 0.02 s. The bound of 1 keeps frames longer
        // than 1/9 s from swinging past the wanted tilt.
        lean += (wanted - lean) * MathF.Min(LeanRate * dt, 1);
        ShowLean();
    }

    void ShowLean() { if (curCarModel is { IsDestroyed: false } model) model.LocalRotation = MathExtra.Euler(lean.X, 0, lean.Y); }

    /// <summary>
    /// The player's car keeps its own paint. The others wear the colour in which reports name their driver, or a tone of it when it comes too
    /// near to his.
    /// </summary>
    protected override Color BodyColor
    {
        get
        {
            if (runtime.isUser) return base.BodyColor;
            var color = DefineConstant.ColorOf(runtime.playerGroup, DefineConstant.UI_NAME_COLOR);
            // Until the player and his config are known, the group's colour is used unchanged.
            return World?.statsData.player?.config is { } own ? CarPaint.Beside(color, own.nameColor) : color;
        }
    }

    // ---- stages of damage

    protected void CheckDamageModel()
    {
        if (IsDead || _renderObject == null) return;
        float health = HpPercent;
        var limits = config!.hpPercent;
        // Takes the first limit that the health exceeds, so the limits must run from high to low.
        // With 0.6, 0.3 and 0, a health of 0.5 gives stage 1, and so does exactly 0.6. If no limit
        // is exceeded, the model stays.
        for (int stage = 0; stage < limits.Count; stage++)
        {
            if (health <= limits[stage]) continue;
            OnSwitchCarModel(stage);
            return;
        }
    }

    public override void OnSwitchCarModel(int index) { if (!IsDead) base.OnSwitchCarModel(index); }

    protected override void OnCarModelLoaded(int index, string path, SceneObject? model)
    {
        // The car may have died while the model was loading. The model then goes back to the
        // manager, and the wreck keeps its look.
        if (IsDead) Global.MapObjectManager.RecycleCarModel(path, model);
        else base.OnCarModelLoaded(index, path, model);
    }

    // While the body leaps or turns over, another model would begin that anew.
    protected override bool CanSwitchModel => ThrownDeck == null;

    // A wreck keeps the look with which it began to burst.
    protected override void SwitchCarModel(int index)
    {
        if (IsDead) return;
        base.SwitchCarModel(index);
        // Lean writes the tilt only when it changes enough, so a new model would stand untilted on
        // a steady drive without this.
        ShowLean();
        // Stages count from 0, so this turns the smoke gray at the last one and white at the
        // others.
        smokeEffect?.SetParticleColor(index == ModelCount - 1 ? Color.Gray : Color.White);
    }

    // ---- attacks of the car itself: its state calls these

    public virtual void OnAttackBegin(BattleEntity world) { }
    public virtual void OnAttackFinished(BattleEntity world) { }
    public virtual void OnAttackEnd(BattleEntity world) { }

    // ---- contacts

    public override void OnCollisionEnterAction(in Contact contact)
    {
        if (contact.Other.Layer != DefineLayer.Car || IsDead) return;
        // Both cars hear of a crash; one shows it, the player's in full size.
        var other = contact.Other.Object.GetComponentInParent<CarRenderObject>()?.Car as CarEntity;
        // The player's car goes first, then the lower id: of 5 and 8, car 5 shows the crash. If
        // the other side is no CarEntity, this car shows it. The sound below is not part of this
        // choice.
        bool isShownByOther = other != null && !runtime.isUser && (other.runtime.isUser || other.entityId < entityId);
        if (!isShownByOther) Effects.Show(DefineEffectId.Car_Collision, contact.Point, runtime.isUser ? 1 : ForeignCrash);
        if (runtime.isUser)
        {
            Global.BattleManager.ShakeCamera(0.3f, 3);
            Global.Vibrate(0.1f, 2);
        }
        Play3DAudio(BattleCommonAudio.crashAudio);
    }

    public override void OnTriggerEnterAction(Collider other)
    {
        if (IsDead || World is not { } world || BulletItemEntity.From(other, runtime.playerGroup) is not { } bullet) return;
        // Guards are asked before anything else happens to the bullet. The first to catch it ends
        // the method, so the car takes neither damage nor buffs.
        for (int i = 0; i < People.Length; i++)
            if (Soldier(world, i) is BattleGuardPlayerEntity guard && guard.Catches(bullet)) return;
        bullet.SetNextState((int)EItemState.Disappear);
        // Tracers and eggs only show what their pet does: the mildest hit, 15 times a second, would be a good part of its strength.
        float damage = bullet.GetAttribute(EBulletAttribute.Damage);
        // With neither damage nor buffs the bullet just vanishes, and the hit sound in
        // OnReciveDamage is not played either.
        if (damage > 0 || bullet.appendBuffs is { Count: > 0 }) OnReciveDamage(world, damage, bullet.runtime.ownerId, bullet.WeaponConfig, bullet.appendBuffs);
    }

    // ---- smoke and sounds

    public virtual void ShowSmoke(bool show)
    {
        // The effect is made on the first show for which the smoke point exists. Hiding only
        // pauses it, so that a later show can resume it; HideEffects is what removes it.
        if (smokeEffect == null && show && SmokePos.Exists())
        {
            smokeEffect = Effects.Follow(DefineEffectId.Car_Weiqi, SmokePos, scalesParts: false);
            smokeEffect?.SetParticleColor(Color.White);
        }
        if (show) smokeEffect?.Resume();
        else smokeEffect?.Pause();
    }

    public void PlayDriveAudio()
    {
        // The old loop is stopped first, or a second call would leave two of them running.
        StopAudio(ref audio.driveId);
        audio.driveId = Play3DAudio(baseComponent.driveAudio, loop: true);
    }

    /// <summary>While the car stands.</summary>
    public void MuteDriveAudio(bool mutes) => Global.AudioManager?.MuteAudio(audio.driveId, mutes);

    public void PlayStopAudio() => Play3DAudio(baseComponent.stopAudio);

    /// <summary>
    /// An id of 0 means that no repair sound is held, so repeated calls during a repair do not
    /// start further loops.
    /// </summary>
    public void PlayRepairAudio() { if (audio.repaireId == 0) audio.repaireId = Play3DAudio(BattleCommonAudio.repaireAudio, loop: true); }
    public void StopRepairAudio() => StopAudio(ref audio.repaireId);

    public void StopAllAudio()
    {
        StopAudio(ref audio.driveId);
        StopRepairAudio();
    }

    // ---- skills

    public void ReleaseHoloSkill(BattleEntity world)
    {
        // A call covers one pair of group and target, hence one for the car, one for the crew and
        // two for pets, which may be reached as Self or as SelfGroup.
        TryReleaseSkill(ESkillType.Holo, EEffectGroup.Self, ESkillEffectTarget.Car, world);
        TryReleaseSkill(ESkillType.Holo, EEffectGroup.SelfGroup, ESkillEffectTarget.People, world);
        TryReleaseSkill(ESkillType.Holo, EEffectGroup.SelfGroup, ESkillEffectTarget.Pet, world);
        TryReleaseSkill(ESkillType.Holo, EEffectGroup.Self, ESkillEffectTarget.Pet, world);
    }

    public void TryReleaseSkill(ESkillType type, EEffectGroup group, ESkillEffectTarget target, BattleEntity world) =>
        BattleUnitHelper.TryReleaseSkill(this, type, group, target, world);
    /// <summary>
    /// Aims at the target and place held in ai at this moment, so they have to be set before the
    /// release.
    /// </summary>
    public void OnSkillRelease(BattleEntity world, SkillConfigItem released) =>
        SkillSystem.OnReleaseSkill(world, released, this, runtime.playerGroup, ai.skillTarget, ai.skillTargetPos);
    public bool HaveSkillCanRelease(ESkillType type, EEffectGroup group, ESkillEffectTarget target, List<Skill> ready) =>
        !IsDead && SkillSystem.HaveSkillCanRelease(type, group, target, skill, ready);
    public bool CheckSkillCanRelease(ESkillType type, EEffectGroup group, ESkillEffectTarget target) =>
        !IsDead && SkillSystem.CheckSkillCanRelease(type, group, target, skill);
    public void ResetSkillCooldown(int skillId) { if (!IsDead) BattleUnitHelper.ResetSkillCooldown(skill, skillId); }

    // ---- as a target

    public BaseEntity Entity => this;
    public float GetHeight() => CarHeight;
    /// <summary>
    /// Gives the zero point for a dead car or one whose view is not loaded, so callers have to rule
    /// these out before they take it as a place.
    /// </summary>
    public Vector3 GetCenterPos() => !IsDead && CenterPivot.Exists() ? CenterPivot.Position : Vector3.Zero;
    /// <summary>
    /// A car being knocked away is ruled out only while HitAway is both its current and its next
    /// state. Once another state is asked for, it can be chosen again.
    /// </summary>
    public virtual bool CanBeTarget(int team) =>
        team != runtime.playerGroup && !IsDead && !IsFloating && !(IsIn(ECarState.HitAway) && IsAskedInto(ECarState.HitAway));

    /// <summary>
    /// The radius comes in squared, so 100 stands for 10 units, and height is ignored. One check
    /// point within reach is enough, which lets a long car be hit at its ends; the centre is tried
    /// last.
    /// </summary>
    public bool IsInSqrtAttackRange(Vector3 pos, float squaredRadius)
    {
        for (int i = CheckPoints.Length - 1; i >= 0; i--)
            if (CheckPoints[i].Exists() && (pos - CheckPoints[i]!.Position).Flat().LengthSquared() < squaredRadius) return true;
        return (pos - GetCenterPos()).Flat().LengthSquared() < squaredRadius;
    }
}
