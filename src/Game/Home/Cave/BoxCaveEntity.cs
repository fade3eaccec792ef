/*
 * Runs the cave around one value, runtimeState, which decides where the old man stands, what he
 * does and whether a box is shown. OnEnter has a box buried if there is none; each OnUpdate then
 * advances the digging data, lifts walkers onto the stage and keeps a carried box in the old man's
 * hand. When his stroke reaches the box, OnDigANewBox creates it and switches to TakeBox, and
 * OnTransportBoxToCenter has it carried to the middle. ChangeBoxCaveState stages the other scenes,
 * and Tell reports progress to the window. The actors' states count down with deltaTime, so
 * PreUpdate has to run before them.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>
/// ChangeBoxCaveState sets a scene for Dig, Idle, Unlocking, TakeBox, Open and TransportBox. For
/// the others it stores the value and removes the opening effect, and for RudivDig it also hides
/// the guide. In TakeBox and TransportBox the box follows the old man's hand.
/// </summary>
public enum EBoxCaveState { None, Dig, Unlocking, SpeedUp, TakeBox, TransportBox, Idle, Open, RudivDig }
/// <summary>What the old man's next stroke turns up; the rows of the table are in this order.</summary>
public enum EOutputType { None, Diamond, Gold }

/// <summary>What the cave tells its window.</summary>
public static class BoxCaveEventType
{
    public const int ShowPanels = 1, SpeedUpEnd = 2, OnBoxDown = 3, BoxCountdownEnd = 4, HidePanels = 5, OpenBoxEnd = 6, SpeedUpDigEnd = 7;
}

/// <summary>The cave where an old man digs treasure boxes out, unlocks and opens them. Here: its states, its actors and what he finds on the way.</summary>
public sealed partial class BoxCaveEntity : HomeRoom
{
    const int OldMan = 96, Rudiv = 97, OpenEffect = 30, HitEffect = 34, Laugh = 3011;
    /// <summary>
    /// Up to StageTop from the centre the ground has the full StageHeight, beyond StageFoot it is
    /// 0, and in between it slopes. FirstDelay keeps the old man from choosing his next action as
    /// soon as he is created or sent back to digging.
    /// </summary>
    const float BoxScale = 0.16f, StageHeight = 0.38f, StageTop = 1.4f, StageFoot = 1.9f, FirstDelay = 3, Anywhere = 999;

    const string Shine = "data/effects/box_shine.prefab";

    /// <summary>On the stage, which lies so far back that the panels leave it free.</summary>
    internal static readonly Vector3 center = new(0, StageHeight, 1.2f);
    /// <summary>
    /// The pose of box and old man on the stage, and the goal of TurnToViewer.
    /// </summary>
    internal static readonly Quaternion back = MathExtra.Euler(0, 180, 0);

    readonly List<ShowBoxPlayerEntity> _totalPlayerLst = new(16);
    readonly object timers = new();
    /// <summary>
    /// The same actor is also in _totalPlayerLst, so OnExit has to let go of both.
    /// </summary>
    ShowBoxOldManPlayerEntity? oldManEntity;
    BoxEntity? boxCenter;
    EffectItem? openBoxEffect, shine;
    /// <summary>
    /// Counted up by both Add and CreateBoxEntity, so an actor and a box do not get the same id.
    /// </summary>
    ulong lastId;
    bool isStart;

    public List<ShowBoxPlayerEntity> totalPlayerLst => _totalPlayerLst;
    public EBoxCaveState runtimeState { get; private set; }
    public EOutputType outputType { get; internal set; }
    public int outputValue { get; private set; }
    /// <summary>A box has come out of the ground and is on its way.</summary>
    public bool haveBox { get; internal set; }
    public float deltaTime { get; private set; }
    public float animation_speed { get; private set; } = 1;

    static GameDataManager Data => Global.GameDataManager;
    static ConfigManager Tables => Global.ConfigManager;
    static FollowCamera Camera => Global.BattleManager.BattleCamera;

    internal static void Tell(int what) => Global.UIManager.SendEvent(EUIOption.Refresh, DefineUIName.UI_GAME_BOX_CAVE, UIParam.Require("type", what));

    // ---- life

    public override void OnEnter()
    {
        CheckDigBox();
        isStart = true;
    }

    public override void OnExit()
    {
        Tasks.StopAll(timers);
        for (int i = _totalPlayerLst.Count - 1; i >= 0; i--) _totalPlayerLst[i].OnDisappear();
        _totalPlayerLst.Clear();
        RemoveBox();
        RemoveOpenEffect();
        LeaveShows();
        oldManEntity = null;
        lastId = 0;
        isStart = haveBox = false;
        runtimeState = EBoxCaveState.None;
        (outputType, outputValue) = (EOutputType.None, 0);
        animation_speed = 1;
    }

    public override void PreUpdate() => deltaTime = Clock.Delta;

    public override void OnUpdate()
    {
        if (!isStart) return;
        Data.UpdateDiggingBox(deltaTime);
        HomeTouch.Check(_totalPlayerLst, Laugh);
        foreach (var actor in _totalPlayerLst) KeepOnGround(actor);
        // In these two states the hand decides where the box is, so a place given by PutBox lasts
        // only until this runs. Without a loaded model there is no hand, and the box stays where
        // it is.
        if (runtimeState is EBoxCaveState.TakeBox or EBoxCaveState.TransportBox && boxCenter != null && oldManEntity?.GetHand() is { } hand)
        {
            boxCenter.SetPosition(hand.Position);
            boxCenter.SetLocalRotation(hand.Rotation);
        }
        UpdateShows();
    }

    /// <summary>Walkers know no heights, but the stage has a step.</summary>
    static void KeepOnGround(ShowBoxPlayerEntity actor)
    {
        // Whoever stands keeps the height he last got.
        if (!actor.IsWalking) return;
        var at = actor.position;
        // At 1.65 from the centre this gives (1.9 - 1.65) / 0.5 = 0.5, so half of 0.38, or 0.19.
        // The clamp keeps the ground level on top of the stage and around it.
        float away = (at - center).Flat().Length(), ground = StageHeight * Math.Clamp((StageFoot - away) / (StageFoot - StageTop), 0, 1);
        actor.SetPosition(at with { Y = ground });
    }

    // ---- states

    /// <summary>An empty cave: a new box waits in the ground.</summary>
    public void CheckDigBox()
    {
        // All three checks must find nothing, so a box that is being dug for or waits to be taken
        // is not replaced. An id without a row in the table buries nothing.
        if (!Data.isBoxEmpty || !Data.PendingBox.IsEmpty || !Data.DiggingBox.IsEmpty || Tables.boxConfig.GetItem(Data.GetDigBox()) is not { } row) return;
        Data.SetDiggingBoxInfo(row.id, row.digTime);
        // Strike brings up no box while this is true.
        haveBox = false;
    }

    /// <summary>
    /// The id counts only for Unlocking and Open. TakeBox uses the pending box instead, so its
    /// callers can pass 0.
    /// </summary>
    public void ChangeBoxCaveState(EBoxCaveState st, int boxId)
    {
        // Staging Dig a second time would interrupt his stroke with DigIdle and remove a box that
        // is still loading.
        if (st == EBoxCaveState.Dig && runtimeState == st) return;
        // Must come before the staging below, because CreateOldMan picks his first action from it.
        runtimeState = st;
        if (st is EBoxCaveState.TakeBox or EBoxCaveState.TransportBox or EBoxCaveState.RudivDig)
            Global.UIManager.SendEvent(EUIOption.Hide, DefineUIName.UI_GUIDE);
        RemoveOpenEffect();
        switch (st)
        {
            case EBoxCaveState.Dig or EBoxCaveState.Idle:
                Camera.ChangeDstOffset(ECameraState.BoxDig);
                RemoveBox();
                if (oldManEntity == null) CreateOldMan();
                else
                {
                    // PutBox switches the agent off to stand him exactly in the centre; he needs
                    // it again to walk to a digging place.
                    oldManEntity.EnableAgent(true);
                    oldManEntity.runtime.digDelay = FirstDelay;
                    oldManEntity.SetNextState((int)EShowBoxPlayerState.DigIdle);
                }
                break;
            case EBoxCaveState.Unlocking: PutBox(boxId, DefineAnimName.BoxUnpacking[0], EShowBoxPlayerState.Unpacking); break;
            case EBoxCaveState.TakeBox: PutBox(Data.PendingBox.BoxId, DefineAnimName.BoxIdle[0], EShowBoxPlayerState.TakeBoxIdle); break;
            case EBoxCaveState.Open: PutBox(boxId, DefineAnimName.BoxOpen, EShowBoxPlayerState.Opening); break;
            case EBoxCaveState.TransportBox:
                Camera.ChangeDstOffset(ECameraState.BoxCave);
                Tell(BoxCaveEventType.HidePanels);
                // On arrival he asks for TakeBox, and PutBox then sets him and the box in place.
                oldManEntity?.WalkTo(center);
                break;
        }
    }

    /// <summary>The box stands in the middle, and the old man with it.</summary>
    void PutBox(int boxId, string animation, EShowBoxPlayerState work)
    {
        Camera.ChangeDstOffset(ECameraState.BoxCave);
        // A box with the same id is kept and only moved, so its model need not load again; any
        // other is removed first.
        if (boxCenter?.BoxConfig?.id != boxId) RemoveBox();
        if (boxCenter == null) boxCenter = CreateBoxEntity(boxId, center, BoxScale, back, animation, null);
        else
        {
            boxCenter.SetPosition(center);
            boxCenter.SetLocalRotation(back);
            boxCenter.ForcePlayAnim(animation, false);
        }
        // RemoveBox takes the shine away together with the box, so a new box gets a new one here,
        // while a kept box keeps its own.
        if (shine == null)
        {
            shine = Global.EffectManager.AddEffect(Shine, center + new Vector3(0, 0.9f, 0.8f), DefineLayer.Effect);
            shine.SetUseYZero(false);
        }
        // CreateOldMan derives from runtimeState the same action that work names, and places him
        // in the centre facing the viewer, so the steps below are not needed.
        if (oldManEntity == null)
        {
            CreateOldMan();
            return;
        }
        oldManEntity.EnableAgent(false);
        oldManEntity.SetPosition(center);
        // For TakeBoxIdle he keeps his rotation, since TurnToViewer turns him step by step from
        // wherever he looks.
        if (work != EShowBoxPlayerState.TakeBoxIdle) oldManEntity.SetLocalRotation(back);
        oldManEntity.SetForceState((int)work);
    }

    void CreateOldMan()
    {
        bool isDigging = runtimeState is EBoxCaveState.Dig or EBoxCaveState.RudivDig or EBoxCaveState.SpeedUp;
        var work = runtimeState switch
        {
            EBoxCaveState.Unlocking => EShowBoxPlayerState.Unpacking,
            EBoxCaveState.TakeBox => EShowBoxPlayerState.TakeBoxIdle,
            EBoxCaveState.Idle => EShowBoxPlayerState.Watch,
            EBoxCaveState.Open => EShowBoxPlayerState.Opening,
            _ => EShowBoxPlayerState.DigIdle,
        };
        if (Tables.soldierConfig.GetItem(OldMan) is not { } row) return;
        oldManEntity = new ShowBoxOldManPlayerEntity(row);
        Add(oldManEntity, row, center, isDigging ? MathExtra.Euler(0, GameRandom.Range(0, 360), 0) : back, work);
        oldManEntity.runtime.digDelay = FirstDelay;
    }

    void Add(ShowBoxPlayerEntity actor, SoldierConfigItem row, Vector3 place, Quaternion rotation, EShowBoxPlayerState state)
    {
        actor.SetEntityId(++lastId);
        actor.SetPosition(place);
        actor.SetLocalRotation(rotation);
        actor.SetLocalScale(row.scale);
        actor.SetNextState((int)state);
        actor.LoadResource<ShowPlayerRenderObject>(EEntityType.Player);
        _totalPlayerLst.Add(actor);
    }

    // ---- the box

    BoxEntity? CreateBoxEntity(int boxId, Vector3 place, float scale, Quaternion rotation, string animation, Action<BaseEntity>? loaded)
    {
        // An unknown id gives null, and boxCenter then stays empty.
        if (Tables.boxConfig.GetItem(boxId) == null) return null;
        var box = new BoxEntity(boxId);
        box.SetEntityId(++lastId);
        box.SetPosition(place);
        box.SetLocalScale(scale);
        box.SetLocalRotation(rotation);
        box.SetNextAnimState(animation);
        // Has to be set before LoadResource, which can call it at once.
        if (loaded != null) box.SetResourceLoadCallback(loaded);
        box.LoadResource<BoxRenderObject>(EEntityType.Box);
        return box;
    }

    void RemoveBox()
    {
        boxCenter?.OnDisappear();
        Global.EffectManager.RemoveEffect(shine);
        (boxCenter, shine) = (null, null);
    }

    /// <summary>The box that he has dug for is in his hands: it becomes the one that the player may take.</summary>
    public void OnDigANewBox(Vector3 position, Quaternion rotation)
    {
        if (Tables.boxConfig.GetItem(Data.DiggingBox.BoxId) is not { } row) return;
        RemoveBox();
        // The callback can run before boxCenter is assigned, so it must not rely on that field.
        boxCenter = CreateBoxEntity(row.id, position, BoxScale, rotation, DefineAnimName.BoxIdle[0], _ => // at once, when such a box was here before
        {
            // Loading can take a while. If the cave has left Dig by then, or another box is
            // buried, the result no longer counts.
            if (runtimeState != EBoxCaveState.Dig || Data.DiggingBox.BoxId != row.id) return;
            // Recorded before the digging box is cleared, so there is no moment at which
            // CheckDigBox would find both empty.
            Data.SetPendingBoxInfo(row.id, EBoxSource.Dig);
            Data.SetDiggingBoxInfo(-1, -1);
            // Set directly, because ChangeBoxCaveState would put man and box in the centre at once
            // and leave out the lifting and the walk.
            runtimeState = EBoxCaveState.TakeBox;
            oldManEntity?.SetNextState((int)EShowBoxPlayerState.TakeBox);
        });
    }

    /// <summary>Brings it to the middle, or puts it down there.</summary>
    public void OnTransportBoxToCenter()
    {
        // The first call comes when he has lifted the box, away from the centre, and starts the
        // walk. A call when he stands in the centre starts DropBox, whose end leads to OnBoxDown.
        if (runtimeState != EBoxCaveState.TakeBox || oldManEntity == null || boxCenter == null) return;
        if (!oldManEntity.IsAtCenter) ChangeBoxCaveState(EBoxCaveState.TransportBox, 0);
        else
        {
            oldManEntity.EnableAgent(false);
            oldManEntity.SetPosition(center);
            oldManEntity.SetLocalRotation(back);
            oldManEntity.SetNextState((int)EShowBoxPlayerState.DropBox);
        }
    }

    /// <summary>He has put it down: it stands on the stage again.</summary>
    public void OnBoxDown()
    {
        boxCenter?.SetPosition(center);
        boxCenter?.SetLocalRotation(back);
        Tell(BoxCaveEventType.OnBoxDown);
    }

    public void OnOpenBoxEnd() => Tell(BoxCaveEventType.OpenBoxEnd);

    /// <summary>The old man tries another way; false when the box has given way meanwhile.</summary>
    public bool ChangeBoxAnimation(int index)
    {
        // The countdown is over, so he goes on to Opening. False keeps Unlock from replaying an
        // unpacking animation over it.
        if (Data.GetUnlockedBox() != null)
        {
            oldManEntity?.SetNextState((int)EShowBoxPlayerState.Opening);
            Tell(BoxCaveEventType.BoxCountdownEnd);
            return false;
        }
        if (boxCenter == null || index < 0 || index >= DefineAnimName.BoxUnpacking.Length) return false;
        boxCenter.ForcePlayAnim(DefineAnimName.BoxUnpacking[index], false);
        return true;
    }

    public void PlayerOpenBoxEffect()
    {
        if (boxCenter == null) return;
        // Only one opening effect is kept at a time; ChangeBoxCaveState and OnExit remove it too.
        RemoveOpenEffect();
        openBoxEffect = Effects.Show(OpenEffect, boxCenter.position);
    }

    void RemoveOpenEffect()
    {
        Global.EffectManager.RemoveEffect(openBoxEffect);
        openBoxEffect = null;
    }

    public void PlayHitBoxEffect() { if (boxCenter != null) Effects.Show(HitEffect, boxCenter.GetCenterPos()); }

    // ---- what the diggers ask

    /// <summary>One where nobody else digs, if there is any.</summary>
    public Vector3 GetDigPoint(Vector3 position, float radius = Anywhere)
    {
        const int tries = 12;
        const float room = 1;
        Vector3 point = default;
        for (int i = 0; i < tries && Global.BattleManager.BattleEntity is { } world; i++)
        {
            point = world.GetGuidePointInRange(position, radius, false).Pos;
            // The old man is in the list himself, so a free point also lies at least 1 from where
            // he stands and from his last target. When all 12 tries fail, the last point is used
            // although somebody is near.
            if (!_totalPlayerLst.Exists(actor => IsNear(actor.position) || IsNear(actor.runtime.moveTarget))) break;
        }
        return point;

        // The distance is squared and room is not, which agrees only while room is 1: a room of 4
        // would mean a distance of 2.
        bool IsNear(Vector3 place) => Vector3.DistanceSquared(place, point) < room;
    }

    public static float GetDigIdleDelay() => Util.RandomRange(GlobalConfig.DigIdleDelay);
    public static float GetDiggingDelay() => Util.RandomRange(GlobalConfig.DiggingDelay);

    /// <summary>Draws what the next stroke turns up.</summary>
    /// <param name="banEmpty">It must turn up something.</param>
    public void CheckOutput(bool banEmpty)
    {
        (outputType, outputValue) = (EOutputType.None, 0);
        var rows = GlobalConfig.DigOutputValues;
        // A row holds the value at [0] and its weight at [1]. Starting at 1 leaves out the row of
        // None, both from the total and from the draw.
        int first = banEmpty ? 1 : 0, total = 0;
        for (int i = first; i < rows.Count; i++) total += rows[i][1];
        int drawn = GameRandom.Range(0, total);
        for (int i = first; i < rows.Count; i++)
        {
            // With weights 70, 10 and 20, a draw of 75 leaves 5 after the first row and -5 after
            // the second, so the result is Diamond.
            drawn -= rows[i][1];
            if (drawn >= 0) continue;
            (outputType, outputValue) = ((EOutputType)i, rows[i][0]);
            return;
        }
    }
}
