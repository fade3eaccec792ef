/*
 * Gives a mechanic a body at a fixed place by the car, and turns his state into animation and
 * visibility. CarFixEntity asks for a state with SetNextState; the state machine walks the room's
 * totalPlayers, and its states play the work animation of the place, play a random idle one, or
 * hide him. His model may arrive after he was told to hide, so isHidden remembers the wish until
 * then.
 */
using Engine;
using Framework;

namespace Game;

/// <summary>
/// Max gives InitStates the number of states, so a new state goes before it and needs its own
/// AddState in CreateStates.
/// </summary>
public enum EShowFixPlayerState { None, Work, Idle, Hidden, Max }

/// <summary>A mechanic at his place beside the car.</summary>
public sealed class ShowFixPlayerEntity : PlayerBaseEntity
{
    public readonly SceneObject parent;
    public readonly string fixAnimName;
    bool isHidden;

    public ShowFixPlayerEntity(SoldierConfigItem row, SceneObject parent, string fixAnimName)
    {
        (this.parent, this.fixAnimName) = (parent, fixAnimName);
        Initialize(row);
    }

    public override void Initialize(SoldierConfigItem? row)
    {
        base.Initialize(row);
        if (baseComponent.playerModel is { } model) render.controller = model.showController;
    }

    public override void OnResourceLoaded(EntityRenderObject? view)
    {
        base.OnResourceLoaded(view);
        // The place may be gone by the time the model arrives; then the model is not attached.
        if (_renderObject is not { } own || !parent.Exists()) return;
        own.Object.SetParent(parent, keepWorldPlace: false);
        own.Object.ResetTranform();
        SetActive(!isHidden);
    }

    protected override void LoadHammer() { }

    public void SetActive(bool active)
    {
        isHidden = !active;
        // Hiding moves the model to another layer and stops its animator; the object itself is not
        // switched off.
        _renderObject?.Object.SetLayer(active ? DefineLayer.People : DefineLayer.Hidden);
        _renderObject?.SetAnimatorEnable(active);
    }

    public override void OnDisappear()
    {
        // The tempo of the wild show and the tie to the car are undone before the base class takes
        // over.
        SetAnimatorSpeed(1);
        if (_renderObject.Exists()) _renderObject.Object.SetParent(null, keepWorldPlace: false);
        base.OnDisappear();
    }
}

public sealed class ShowFixPlayerStateMachine : BaseStateMachine<CarFixEntity, ShowFixPlayerEntity>
{
    public ShowFixPlayerStateMachine() => InitStates((int)EShowFixPlayerState.Max);

    protected override void CreateStates()
    {
        AddState(new State(EShowFixPlayerState.None, static _ => { }));
        AddState(new State(EShowFixPlayerState.Work, static player => player.ReplayAnim(player.fixAnimName)));
        AddState(new State(EShowFixPlayerState.Idle, static player =>
            player.ForcePlayAnim(DefineAnimName.ShowFixPlayerIdles[GameRandom.Range(0, DefineAnimName.ShowFixPlayerIdles.Length)], true)));
        // Leaving this state shows him again, so Work or Idle sent to a hidden mechanic needs no
        // call of SetActive.
        AddState(new State(EShowFixPlayerState.Hidden, static player => player.SetActive(false), static player => player.SetActive(true)));
    }

    public void Update(CarFixEntity room)
    {
        for (int i = room.totalPlayers.Count - 1; i >= 0; i--) Update(room, room.totalPlayers[i]);
    }

    sealed class State(EShowFixPlayerState state, Action<ShowFixPlayerEntity> enter, Action<ShowFixPlayerEntity>? exit = null)
        : BaseState<CarFixEntity, ShowFixPlayerEntity>
    {
        public override int actionType => (int)state;
        public override bool TryEnter(CarFixEntity room, ShowFixPlayerEntity player) => true;
        public override void OnEnter(CarFixEntity room, ShowFixPlayerEntity player) => enter(player);
        public override void OnUpdate(CarFixEntity room, ShowFixPlayerEntity player) { }
        public override void OnExit(CarFixEntity room, ShowFixPlayerEntity player) => exit?.Invoke(player);
    }
}
