/*
 * Runs one helper as a loop of animation events and cave callbacks. When the birth animation ends
 * he gets his speeds and a number of strokes; each finished stroke is counted, and enough of them
 * move him on to a new spot, where arriving starts the next dig. Strokes pay diamonds or gold
 * through Find. Once prepareLeave is set the loop starts no new walk or dig, and the end of the
 * leaving animation hides him and tells the cave. Wheels and flames follow IsShowing.
 */
using Engine;
using Framework;

namespace Game;

/// <summary>A helper on wheels of fire. He breaks boxes open, or digs for gold here and there until it is time to go.</summary>
public sealed class ShowBoxRudivPlayerEntity(SoldierConfigItem scfg) : ShowBoxPlayerEntity(scfg)
{
    const int WheelModel = 50002, WheelEffect = 29, GoldEffect = 31, DiamondEffect = 32;
    const float Stroll = 5;

    /// <summary>
    /// Shares its index with fhlPoints, wheels and fhlEffects: the same index is the same foot in
    /// all four.
    /// </summary>
    static readonly string[] fhlPointStrings = ["fenghuolun_l", "fenghuolun_r"];

    readonly SceneObject?[] fhlPoints = new SceneObject?[2], wheels = new SceneObject?[2];
    readonly EffectItem?[] fhlEffects = new EffectItem?[2];
    int needDigCount, digCount;
    /// <summary>
    /// Carries the fraction of a coin from one stroke to the next, so it stays below one between
    /// strokes.
    /// </summary>
    float digGoldCount;

    public bool prepareLeave;

    static GameDataManager Data => Global.GameDataManager;

    public override void OnResourceLoaded(EntityRenderObject? view)
    {
        base.OnResourceLoaded(view);
        if (view == null) return;
        var tables = Global.ConfigManager;
        for (int i = 0; i < fhlPoints.Length; i++)
        {
            if (view.Object.FindDeep(fhlPointStrings[i]) is not { } point) continue;
            // The loading callback needs its own copy: a for loop shares one i, which would
            // already be 2, past the arrays' end, if the callback ran after the loop.
            int at = i;
            fhlPoints[at] = point;
            if (tables.modelConfig.GetItem(WheelModel) is { resource.Length: > 0 } row)
                ResourceManager.Instance.LoadAsync(row.resource, (_, info) =>
                {
                    // Loading can outlast the helper. The resource is then released instead of
                    // being hung on a point that is gone.
                    if (!point.Exists() || entity.isDisappear) { info.Release(); return; }
                    if (info.Instantiate(point) is not { } wheel) return;
                    wheel.ResetTranform();
                    wheel.SetLayer(point.Layer);
                    wheels[at] = wheel;
                    // The call at the end of OnResourceLoaded may have run before this wheel
                    // existed, so its trail is set here.
                    ShowWheels();
                });
            fhlEffects[at] = Effects.Follow(WheelEffect, point);
        }
        EnableAgent(false);
        view.Object.SetLayer(IsShowing ? DefineLayer.People : DefineLayer.Hidden);
        ShowWheels();
    }

    public override void ShowPlayer(bool show)
    {
        base.ShowPlayer(show);
        ShowWheels();
    }

    /// <summary>
    /// Reads IsShowing afresh and skips what is missing, so it can be called again whenever a part
    /// arrives or visibility changes.
    /// </summary>
    void ShowWheels()
    {
        for (int i = 0; i < wheels.Length; i++)
        {
            if (wheels[i].Exists()) Util.SetTrailEnable(wheels[i]!.GetComponentInChildren<TrailRenderer>(), IsShowing);
            if (IsShowing) fhlEffects[i]?.Resume();
            else fhlEffects[i]?.Pause();
        }
    }

    public override void OnUpdate(BoxCaveEntity cave)
    {
        if (!IsShowing) return;
        for (int i = 0; i < fhlEffects.Length; i++)
            if (fhlPoints[i].Exists()) fhlEffects[i]?.SetRotation(fhlPoints[i]!.Rotation);
    }

    public override void OnDisappear()
    {
        for (int i = 0; i < wheels.Length; i++)
        {
            if (wheels[i].Exists()) wheels[i]!.Destroy();
            // References are cleared after removal, so a later ShowWheels finds nothing to touch.
            Global.EffectManager.RemoveEffect(fhlEffects[i]);
            (fhlEffects[i], wheels[i], fhlPoints[i]) = (null, null, null);
        }
        base.OnDisappear();
    }

    // ---- digging here and there

    void ChooseSpot(BoxCaveEntity cave) => runtime.moveTarget = cave.GetDigPoint(position, Stroll);
    /// <summary>
    /// The upper bound is exclusive, so he makes 4, 5 or 6 strokes before walking on.
    /// </summary>
    void StartDigging() => (needDigCount, digCount) = (GameRandom.Range(4, 7), 0);

    public override void OnRudivBirthEnd(BoxCaveEntity cave) => ChooseSpot(cave);
    public override void OnRudivDigEnd(BoxCaveEntity cave) => ChooseSpot(cave);
    public override void OnRudivMoveEnd(BoxCaveEntity cave) => StartDigging();

    public override void OnMoveArrived(BoxCaveEntity cave)
    {
        StopMove();
        // A helper about to leave only stops here; another dig would keep him in the loop.
        if (prepareLeave) return;
        FaceViewer(GameRandom.Range(-50f, 50f));
        SetNextState((int)EShowBoxPlayerState.RudivDig);
    }

    public override void OnAnimationEvent(string eventName)
    {
        switch (eventName)
        {
            case DefineAnimEvents.RudivBirthEnd:
                SetMoveSpeed(5);
                SetAngularSpeed(360);
                SetAcceleration(8);
                StartDigging();
                SetNextState((int)EShowBoxPlayerState.RudivDig);
                break;
            case DefineAnimEvents.RudivDigEnd:
                digCount++;
                if (digCount >= needDigCount && !prepareLeave) SetNextState((int)EShowBoxPlayerState.RudivMove);
                break;
            case DefineAnimEvents.RudivLeaveEnd:
                SetNextState((int)EShowBoxPlayerState.Idle);
                ShowPlayer(false);
                BoxCaveEntity.Tell(BoxCaveEventType.SpeedUpDigEnd);
                break;
            // Strokes of a hidden helper pay nothing.
            case DefineAnimEvents.DigEvent: if (IsShowing) Find(); break;
        }
    }

    void Find()
    {
        var tables = Global.ConfigManager;
        // One value out of DigLuck + 1 wins: with DigLuck 9 the range is 1 to 10, a chance of one
        // in ten. A stroke that pays diamonds returns before the gold.
        if (GameRandom.Range(1, (int)GlobalConfig.DigLuck + 2) == 1)
        {
            int diamonds = (int)GlobalConfig.DigDiamonds;
            Data.AddDiamond(diamonds, true);
            UIGameTop.Current?.ShowAddDiamond(diamonds);
            Effects.Show(DiamondEffect, position);
            return;
        }
        // The stroke's worth grows with this soldier's level; level 1 gives the power 0 and so a
        // factor of 1. A share times price of 2, a rate of 1.5 and level 3 give 2 * 2.25 = 4.5: 4
        // coins are paid and 0.5 stays.
        if (Data.GetPlayer(1) is not { } soldier || tables.soldierConfig.GetItem(soldier.Id) is not { } row) return;
        // What is less than a coin is kept for the next stroke.
        digGoldCount += GlobalConfig.DigGoldShare * row.piecePrice * MathF.Pow(row.expandRate, soldier.level - 1);
        int gold = (int)digGoldCount;
        digGoldCount -= gold;
        if (gold == 0) return;
        Data.AddGold(gold, true);
        UIGameTop.Current?.ShowAddGold(gold);
        Effects.Show(GoldEffect, position);
    }
}
