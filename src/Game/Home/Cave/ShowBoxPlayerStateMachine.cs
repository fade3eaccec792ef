/*
 * Describes each action of the cave's actors as a state with an enter step and, where needed, an
 * update and an exit step. Enter starts the animation, update watches for its end, the timer or
 * the arrival, and then calls a hook of the actor or the cave, which chooses what follows. The
 * states hold no data about an actor; that lies in actor.runtime, so one machine serves the whole
 * list. Update has to be called regularly with the cave, after its deltaTime is set.
 */
using Engine;
using Framework;

namespace Game;

/// <summary>
/// The old man's choices and the cave's orders are cast to int from here, and Max has to stay last
/// because the constructor counts with it.
/// </summary>
public enum EShowBoxPlayerState
{
    None, Idle, Move, Unpacking, Win, Skill, Watch, Dig, DigIdle, DigDiging, TakeBox, DropBox, TakeBoxIdle, Opening, RudivBirth, RudivDig, RudivMove,
    RudivLeave, Max,
}

/// <summary>What the people of the cave do.</summary>
public sealed class ShowBoxPlayerStateMachine : BaseStateMachine<BoxCaveEntity, ShowBoxPlayerEntity>
{
    // Nobody asks for Skill.
    public ShowBoxPlayerStateMachine() => InitStates((int)EShowBoxPlayerState.Max - 1);

    /// <summary>
    /// There are 17 calls of Add, one for each value below Max except Skill, which matches the Max
    /// - 1 given to InitStates. A new state needs an enum value before Max and a call here.
    /// </summary>
    protected override void CreateStates()
    {
        Add(EShowBoxPlayerState.None, static (_, _) => { });
        Add(EShowBoxPlayerState.Idle, static (_, actor) => actor.ForcePlayAnim(DefineAnimName.BoxPlayer_Idle, true));
        // The exit step restores the animator's speed, or what he does after a brisk walk would
        // play at 1.3 as well.
        Add(EShowBoxPlayerState.Move, StartWalk, Walk, static (_, actor) => actor.SetAnimatorSpeed(1));
        Add(EShowBoxPlayerState.Unpacking, static (_, actor) => actor.ForcePlayAnim(DefineAnimName.BoxPlayer_Unpacking[0], true), Unlock);
        Add(EShowBoxPlayerState.Win, static (_, _) => { });
        Add(EShowBoxPlayerState.Watch, static (_, actor) => actor.ForcePlayAnim(DefineAnimName.BoxPlayer_Watch, false));
        Add(EShowBoxPlayerState.Dig, static (_, actor) => actor.ForcePlayAnim(DefineAnimName.BoxPlayer_Dig, true),
            static (cave, actor) => { if (HasWaited(cave, actor)) actor.OnDigEnd(cave); });
        Add(EShowBoxPlayerState.DigIdle, static (_, actor) => PlayAny(actor, DefineAnimName.BoxPlayer_DigIdle), Rest);
        Add(EShowBoxPlayerState.DigDiging, static (_, actor) => PlayAny(actor, DefineAnimName.BoxPlayer_DigDiging), Rest);
        Add(EShowBoxPlayerState.TakeBox, static (_, actor) => actor.ForcePlayAnim(DefineAnimName.BoxIPlayer_TakeBox, true), static (cave, actor) =>
        {
            if (!actor.IsAnimCompleted()) return;
            // Comes before OnTakeBox, which can order Move or DropBox; the other way round this
            // would replace that order. If OnTakeBox orders nothing, he stands holding the box.
            actor.SetNextState((int)EShowBoxPlayerState.TakeBoxIdle);
            actor.OnTakeBox(cave);
        });
        Add(EShowBoxPlayerState.DropBox, static (_, actor) => Begin(actor, DefineAnimName.BoxIPlayer_DropBox), static (cave, actor) =>
        {
            // The animation stays completed on later updates, so isTold limits the report to one.
            if (actor.runtime.isTold || !actor.IsAnimCompleted()) return;
            actor.runtime.isTold = true;
            cave.OnBoxDown();
        });
        Add(EShowBoxPlayerState.TakeBoxIdle, static (_, actor) => Begin(actor, DefineAnimName.BoxPlayer_TakeingBox), TurnToViewer);
        Add(EShowBoxPlayerState.Opening, static (_, actor) => actor.ForcePlayAnim(DefineAnimName.BoxPlayer_Opening, false));
        // This state has no end of its own: it lasts until another is set, and leaving it calls
        // the hook.
        Add(EShowBoxPlayerState.RudivBirth, static (_, actor) => PlayAny(actor, DefineAnimName.BoxPlayer_RudivBirth), null,
            static (cave, actor) => actor.OnRudivBirthEnd(cave));
        Add(EShowBoxPlayerState.RudivDig, static (_, actor) => PlayAny(actor, DefineAnimName.BoxPlayer_RudivDig), null,
            static (cave, actor) => actor.OnRudivDigEnd(cave));
        Add(EShowBoxPlayerState.RudivMove, static (_, actor) => PlayAny(actor, DefineAnimName.BoxPlayer_RudivMove), Walk,
            static (cave, actor) => actor.OnRudivMoveEnd(cave));
        Add(EShowBoxPlayerState.RudivLeave, static (_, actor) => PlayAny(actor, DefineAnimName.BoxPlayer_RudivLeave));
    }

    public void Update(BoxCaveEntity cave)
    {
        // Nothing is updated while the game's clock stands still.
        if (Clock.Scale == 0) return;
        var actors = cave.totalPlayerLst;
        // An update can take actors off the list. If four are there and the last one's update
        // removes two, index 2 no longer exists and is skipped, and 1 and 0 still get their turn.
        for (int i = actors.Count - 1; i >= 0; i--)
            if (i < actors.Count) Update(cave, actors[i]);
    }

    static void PlayAny(ShowBoxPlayerEntity actor, string[] names) => actor.ForcePlayAnim(names[GameRandom.Range(0, names.Length)], true);

    static void Begin(ShowBoxPlayerEntity actor, string name)
    {
        // States that report only once have to start through here, or the flag of an earlier
        // action would silence them.
        actor.runtime.isTold = false;
        actor.ForcePlayAnim(name, true);
    }

    // ---- walking

    static void StartWalk(BoxCaveEntity cave, ShowBoxPlayerEntity actor)
    {
        // With the box he walks at 1 and with another animation; otherwise he walks at 1.3, and
        // the animation is sped up by the same factor.
        bool isCarrying = cave.runtimeState == EBoxCaveState.TransportBox;
        actor.SetMoveSpeed(isCarrying ? 1 : 1.3f);
        actor.SetAnimatorSpeed(isCarrying ? 1 : 1.3f);
        actor.ForcePlayAnim(DefineAnimName.BoxPlayer_Move[isCarrying ? 2 : 1], true);
    }

    static void Walk(BoxCaveEntity cave, ShowBoxPlayerEntity actor)
    {
        // Only X and Z count, because KeepOnGround changes his height on the stage. If the agent
        // claims to have arrived while the target is still farther than Near, it is sent there
        // again.
        var way = actor.runtime.moveTarget - actor.position;
        if (way.X * way.X + way.Z * way.Z < ShowBoxPlayerEntity.Near * ShowBoxPlayerEntity.Near) actor.OnMoveArrived(cave);
        else if (actor.IsArrived()) actor.MoveTo(actor.runtime.moveTarget);
    }

    // ---- working

    /// <summary>His time is over, and he has ended his stroke.</summary>
    static bool HasWaited(BoxCaveEntity cave, ShowBoxPlayerEntity actor)
    {
        // Runs on below zero while he finishes a stroke. Strike relies on that: a negative value
        // tells it that the box may come up.
        actor.runtime.digDelay -= cave.deltaTime;
        return actor.runtime.digDelay < 0 && actor.runtime.isAnimEnd;
    }

    static void Rest(BoxCaveEntity cave, ShowBoxPlayerEntity actor) { if (HasWaited(cave, actor)) actor.OnIdleEnd(cave); }

    static void Unlock(BoxCaveEntity cave, ShowBoxPlayerEntity actor)
    {
        if (!actor.IsAnimCompleted()) return;
        // The same index is used for the man and the box, so entry by entry the two lists of
        // animations have to belong together.
        int way = GameRandom.Range(0, DefineAnimName.BoxPlayer_Unpacking.Length);
        if (cave.ChangeBoxAnimation(way)) actor.ReplayAnim(DefineAnimName.BoxPlayer_Unpacking[way]);
    }

    static void TurnToViewer(BoxCaveEntity cave, ShowBoxPlayerEntity actor)
    {
        if (actor.runtime.isTold) return;
        // Takes a quarter of the remaining turn per update: from 90 degrees off, 67.5 remain, then
        // about 50.6.
        var turned = System.Numerics.Quaternion.Slerp(actor.localRotation, BoxCaveEntity.back, 0.25f);
        actor.SetLocalRotation(turned);
        // A quaternion and its negative mean the same rotation, hence Abs. 0.999 corresponds to
        // about 5 degrees, which a start at 90 degrees reaches after ten updates; the rest is then
        // set exactly.
        if (MathF.Abs(System.Numerics.Quaternion.Dot(turned, BoxCaveEntity.back)) < 0.999f) return;
        actor.SetLocalRotation(BoxCaveEntity.back);
        actor.runtime.isTold = true;
        actor.OnTakeBoxStand(cave);
    }

    void Add(EShowBoxPlayerState state, Act enter, Act? update = null, Act? exit = null) =>
        AddState(new State(state, enter, update, exit));

    delegate void Act(BoxCaveEntity cave, ShowBoxPlayerEntity actor);

    sealed class State(EShowBoxPlayerState state, Act enter, Act? update, Act? exit) : BaseState<BoxCaveEntity, ShowBoxPlayerEntity>
    {
        public override int actionType => (int)state;
        /// <summary>
        /// No state refuses entry, so whoever orders one has to know that it fits.
        /// </summary>
        public override bool TryEnter(BoxCaveEntity cave, ShowBoxPlayerEntity actor) => true;
        public override void OnEnter(BoxCaveEntity cave, ShowBoxPlayerEntity actor) => enter(cave, actor);
        public override void OnExit(BoxCaveEntity cave, ShowBoxPlayerEntity actor) => exit?.Invoke(cave, actor);

        public override void OnUpdate(BoxCaveEntity cave, ShowBoxPlayerEntity actor)
        {
            // The actor's own update goes first, so the state's step already sees what it changed.
            actor.OnUpdate(cave);
            update?.Invoke(cave, actor);
        }
    }
}
