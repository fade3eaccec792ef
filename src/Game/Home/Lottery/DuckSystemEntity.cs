/*
 * Stages the duck lottery as a small state machine. OnEnter with a callback creates the duck,
 * picks one of his shows and sets the Enter state; OnUpdate then ticks the machine. Enter passes
 * to Idle when its animation is done, Idle waits for StartLottery, and Lottery passes to Fixed.
 * The two passages that follow a finished animation are reported to the callback, while the start
 * of the draw is not. The show's index picks the row in both the animation and the sound table.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>
/// The values serve as state numbers, and Max, here 5, tells the machine how many there are. A new
/// state belongs before Max and needs its own AddState.
/// </summary>
public enum EDuckState { None, Enter, Idle, Lottery, Fixed, Max }

/// <summary>The lottery's stage: the duck master comes in, waits, and performs the draw. The window decides what is won.</summary>
public sealed class DuckSystemEntity : HomeRoom
{
    const int DuckActor = 200;

    readonly DuckStateMachine machine = new();
    Action<EDuckState, EDuckState>? onDuckStateChange;

    public DuckMasterEntity? duckEntity { get; private set; }

    public DuckSystemEntity() => machine.InitStates((int)EDuckState.Max);

    /// <summary>
    /// Leaves first, so that a second entry removes the earlier duck. Without a config row no duck
    /// is made, and updates, StartLottery and SetAnimSpeed then do nothing to him.
    /// </summary>
    public void OnEnter(Action<EDuckState, EDuckState>? callback)
    {
        OnExit();
        onDuckStateChange = callback;
        if (Global.ConfigManager.soldierConfig.GetItem(DuckActor) is not { } row) return;
        duckEntity = new DuckMasterEntity(row);
        duckEntity.SetLocalScale(1);
        duckEntity.SetLocalRotation(MathExtra.Euler(0, 180, 0));
        duckEntity.SetPosition(Vector3.Zero);
        duckEntity.LoadResource<DuckMasterRenderObject>(EEntityType.Player);
        // Has to be chosen before the Enter state runs, because its animation and sound are looked
        // up by this index.
        duckEntity.duck.animIndex = GameRandom.Range(0, DefineAnimName.Duck_Anims.Length);
        duckEntity.SetNextState((int)EDuckState.Enter);
    }

    public override void OnUpdate()
    {
        // He is touched within a quarter of the screen's height, 270 pixels on a screen 1080 high,
        // instead of the usual 0.06.
        if (duckEntity != null) HomeTouch.Check([duckEntity], reach: 0.25f);
        machine.Update(this);
        // Read after the machine's update, so a state change in this step counts at once. With no
        // duck the comparison is false and the pace is 1.
        SetSceneryPace(duckEntity?.state.curState == (int)EDuckState.Lottery ? 12 : 1);
    }

    public override void OnExit()
    {
        duckEntity?.OnDisappear();
        (duckEntity, onDuckStateChange) = (null, null);
    }

    /// <summary>
    /// Doesn't check the present state; the window calls it only once its panel has been shown.
    /// </summary>
    public void StartLottery() => duckEntity?.SetNextState((int)EDuckState.Lottery);

    /// <summary>
    /// Animation and sound get the same speed, so they stay together. An id of 0 means there is no
    /// sound to change.
    /// </summary>
    public void SetAnimSpeed(float speed)
    {
        if (duckEntity == null) return;
        duckEntity.SetAnimatorSpeed(speed);
        if (duckEntity.audio_id != 0) Global.AudioManager.SetAudioSpeed(duckEntity.audio_id, speed);
    }

    public void OnDuckStateChange(EDuckState before, EDuckState now) => onDuckStateChange?.Invoke(before, now);
}

public sealed class DuckComponent : BaseComponent
{
    /// <summary>Which of his shows he performs.</summary>
    public int animIndex;

    public override void Reset() => animIndex = 0;
}

public sealed class DuckMasterEntity(SoldierConfigItem scfg) : ShowBoxPlayerEntity(scfg)
{
    public readonly DuckComponent duck = new();
    /// <summary>His last sound; 0 when the game is silent.</summary>
    public ulong audio_id;

    protected override void ResetComponents()
    {
        base.ResetComponents();
        duck.Reset();
    }
}

public sealed class DuckMasterRenderObject : BasePlayerRenderObject;

public sealed class DuckStateMachine : BaseStateMachine<DuckSystemEntity, DuckMasterEntity>
{
    protected override void CreateStates()
    {
        // Added in the order of EDuckState; the base state itself fills the place of None.
        AddState<DuckBaseState>();
        AddState<DuckEnterState>();
        AddState<DuckIdleState>();
        AddState<DuckLotteryState>();
        AddState<DuckFixedState>();
    }

    public void Update(DuckSystemEntity scene) { if (scene.duckEntity is { } duck) Update(scene, duck); }
}

class DuckBaseState : BaseState<DuckSystemEntity, DuckMasterEntity>
{
    /// <summary>
    /// Positions within one show's row of Duck_Anims.
    /// </summary>
    protected const int Entrance = 0, Waiting = 1, Draw = 2;

    public override int actionType => (int)EDuckState.None;
    public override bool TryEnter(DuckSystemEntity scene, DuckMasterEntity duck) => true;
    public override void OnEnter(DuckSystemEntity scene, DuckMasterEntity duck) { }
    public override void OnUpdate(DuckSystemEntity scene, DuckMasterEntity duck) { }
    public override void OnExit(DuckSystemEntity scene, DuckMasterEntity duck) { }

    protected static void Play(DuckMasterEntity duck, int part)
    {
        duck.SetNextAnimState(DefineAnimName.Duck_Anims[duck.duck.animIndex][part]);
        duck.PlayNextAnim(crossFade: false);
    }

    protected static void Perform(DuckSystemEntity scene, DuckMasterEntity duck, int part, int sound)
    {
        // The new id is stored before the speed is set, so speed 1 reaches this sound and not the
        // previous one. The sound index differs from the part: the draw is part 2 but sound 1,
        // since waiting has no sound.
        duck.audio_id = Global.PlayAudio(DefineAudioName.DUCK_MASTER_AUDIOS[duck.duck.animIndex][sound], false, null, 1, 0.2f, 6);
        scene.SetAnimSpeed(1);
        Play(duck, part);
    }

    /// <summary>
    /// Called on each update and does nothing until the animation is done. The next state is set
    /// before the listener hears of it; from Lottery it hears (Lottery, Fixed).
    /// </summary>
    protected void EndWith(EDuckState next, DuckSystemEntity scene, DuckMasterEntity duck)
    {
        if (!duck.IsAnimCompleted()) return;
        duck.SetNextState((int)next);
        scene.OnDuckStateChange((EDuckState)actionType, next);
    }
}

sealed class DuckEnterState : DuckBaseState
{
    public override int actionType => (int)EDuckState.Enter;
    public override void OnEnter(DuckSystemEntity scene, DuckMasterEntity duck) => Perform(scene, duck, Entrance, sound: 0);
    public override void OnUpdate(DuckSystemEntity scene, DuckMasterEntity duck) => EndWith(EDuckState.Idle, scene, duck);
}

sealed class DuckIdleState : DuckBaseState
{
    public override int actionType => (int)EDuckState.Idle;

    public override void OnEnter(DuckSystemEntity scene, DuckMasterEntity duck)
    {
        // The entrance may have been sped up by the player, so waiting goes back to normal speed.
        // There is no OnUpdate here: he waits until StartLottery.
        duck.SetAnimatorSpeed(1);
        Play(duck, Waiting);
    }
}

sealed class DuckLotteryState : DuckBaseState
{
    public override int actionType => (int)EDuckState.Lottery;
    public override void OnEnter(DuckSystemEntity scene, DuckMasterEntity duck) => Perform(scene, duck, Draw, sound: 1);
    public override void OnUpdate(DuckSystemEntity scene, DuckMasterEntity duck) => EndWith(EDuckState.Fixed, scene, duck);
}

/// <summary>He holds his last pose.</summary>
sealed class DuckFixedState : DuckBaseState
{
    public override int actionType => (int)EDuckState.Fixed;
}
