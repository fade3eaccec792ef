/*
 * Decides what the old man does next whenever the state machine reports that a walk, a rest or a
 * spell of digging has ended. ChooseNext picks the action and its duration, and the animation's
 * DigEvent leads to Strike, which pays out a find or brings up the box. From then on he follows
 * the cave's runtimeState: he lifts the box, carries it to the centre and has the panels shown.
 */
using System.Numerics;
using Engine;

namespace Game;

/// <summary>The old man who digs for boxes. He wanders, rests, finds a little gold, and brings what he has dug out.</summary>
public sealed class ShowBoxOldManPlayerEntity(SoldierConfigItem scfg) : ShowBoxPlayerEntity(scfg)
{
    const int RightHand = 1, GoldEffect = 31, DiamondEffect = 32;
    const float Stroll = 5;
    const string SoundEvent = "sound_";

    static GameDataManager Data => Global.GameDataManager;
    static BoxInfo Buried => Data.DiggingBox;
    /// <summary>He has dug deep enough for the box.</summary>
    static bool IsBoxReached => Buried is { IsEmpty: false, IsReady: true };

    public SceneObject? GetHand() => _playerRenderObject?.GetWeaponRenderObject(RightHand);
    /// <summary>
    /// Height is ignored, because the stage lifts him. Walk stops him within a circle of radius
    /// Near, which lies inside this square, so a finished walk to the centre counts as being there.
    /// </summary>
    public bool IsAtCenter => position - BoxCaveEntity.center is { X: > -Near and < Near, Z: > -Near and < Near };

    public override void OnResourceLoaded(EntityRenderObject? view)
    {
        // The base stores the render object, and without it EnableAgent would do nothing.
        base.OnResourceLoaded(view);
        EnableAgent(false);
    }

    public void WalkTo(Vector3 place)
    {
        // Walk measures his arrival against this target, so it has to be set along with the order
        // to move.
        runtime.moveTarget = place;
        MoveTo(place);
        SetForceState((int)EShowBoxPlayerState.Move);
    }

    public override void OnMoveArrived(BoxCaveEntity cave)
    {
        StopMove();
        switch (cave.runtimeState)
        {
            case EBoxCaveState.RudivDig:
                SetLocalRotation(Quaternion.Identity); // he watches them
                SetNextState((int)EShowBoxPlayerState.Idle);
                break;
            case EBoxCaveState.TransportBox: cave.ChangeBoxCaveState(EBoxCaveState.TakeBox, 0); break;
            default:
                FaceViewer(0);
                // He has just walked, so he draws no new find and does not set off again.
                ChooseNext(cave, false);
                break;
        }
    }

    /// <summary>
    /// Outside Dig he simply goes on resting.
    /// </summary>
    public override void OnIdleEnd(BoxCaveEntity cave) { if (cave.runtimeState == EBoxCaveState.Dig) ChooseNext(cave, true); }
    /// <summary>
    /// Once the box is ready he stays in Dig, so that a later stroke can bring it up.
    /// </summary>
    public override void OnDigEnd(BoxCaveEntity cave) { if (!Buried.IsReady) ChooseNext(cave, true); }
    public override void OnTakeBox(BoxCaveEntity cave) => cave.OnTransportBoxToCenter();
    /// <summary>
    /// After lifting, the state is soon TransportBox, so the panels wait until he stands in the
    /// centre with the box.
    /// </summary>
    public override void OnTakeBoxStand(BoxCaveEntity cave) { if (cave.runtimeState == EBoxCaveState.TakeBox) BoxCaveEntity.Tell(BoxCaveEventType.ShowPanels); }

    void Do(EShowBoxPlayerState state, float delay)
    {
        runtime.digDelay = delay;
        SetNextState((int)state);
    }

    void ChooseNext(BoxCaveEntity cave, bool mayWalk)
    {
        if (IsAtCenter) // nothing lies under the stage
        {
            WalkTo(cave.GetDigPoint(position));
            return;
        }
        if (IsBoxReached)
        {
            Do(EShowBoxPlayerState.Dig, BoxCaveEntity.GetDiggingDelay());
            return;
        }
        // The find is settled before he starts, so the choice between digging and resting depends
        // on it.
        if (mayWalk) cave.CheckOutput(false);
        if (cave.outputType != EOutputType.None)
        {
            Do(EShowBoxPlayerState.Dig, BoxCaveEntity.GetDiggingDelay());
            return;
        }
        float rest = BoxCaveEntity.GetDigIdleDelay();
        // Of 100 draws, 0 to 9 mean DigIdle, 10 to 59 DigDiging and 60 to 99 a stroll of up to 5.
        // After a spell of Dig, or after a walk, the draw is fixed at 0, so he rests first.
        int drawn = mayWalk && state.curState != (int)EShowBoxPlayerState.Dig ? GameRandom.Range(0, 100) : 0;
        if (drawn < 10) Do(EShowBoxPlayerState.DigIdle, rest);
        else if (drawn < 60) Do(EShowBoxPlayerState.DigDiging, rest);
        else WalkTo(cave.GetDigPoint(position, Stroll));
    }

    // ---- moments of his animations

    public override void OnAnimationEvent(string eventName)
    {
        switch (eventName)
        {
            case DefineAnimEvents.DigEvent: if (Global.BattleManager.boxCaveEntity is { } cave) Strike(cave); break;
            // HasWaited lets him change his action only between these two events, when a stroke is
            // complete.
            case DefineAnimEvents.LoopAnimEnd: runtime.isAnimEnd = true; break;
            case DefineAnimEvents.LoopAnimBegin: runtime.isAnimEnd = false; break;
            case DefineAnimEvents.PlayerSound3012: Sound(3012); break;
            // An event named sound_3011 plays sound 3011; a name without a number after the prefix
            // is ignored.
            default: if (eventName.StartsWith(SoundEvent) && int.TryParse(eventName.AsSpan(SoundEvent.Length), out int id)) Sound(id); break;
        }
    }

    static void Sound(int id) { if (!Global.UIManager.IsViewShowing(DefineUIName.UI_GAME_BOXREWARDS)) Global.PlayAudio(id, false, null); }

    void Strike(BoxCaveEntity cave)
    {
        if (IsBoxReached)
        {
            // digDelay has to run out first, so he digs for a while before the box appears.
            // Without a hand nothing is marked yet, and the next stroke tries again.
            if (cave.haveBox || runtime.digDelay >= 0 || GetHand() is not { } hand) return;
            // Marked before the box loads, so that further strokes do not create a second one.
            cave.haveBox = true;
            cave.outputType = EOutputType.None;
            cave.OnDigANewBox(hand.Position, hand.Rotation);
            return;
        }
        if (cave.outputType == EOutputType.None) return;
        bool isGold = cave.outputType == EOutputType.Gold;
        if (isGold) Data.AddGold(cave.outputValue, true);
        else Data.AddDiamond(cave.outputValue, true);
        Effects.Show(isGold ? GoldEffect : DiamondEffect, position);
        // After one find the following strokes turn up something too, until ChooseNext draws
        // afresh at the end of the spell.
        cave.CheckOutput(true);
    }
}
