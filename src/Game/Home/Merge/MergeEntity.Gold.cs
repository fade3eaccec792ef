/*
 * Earns gold on the big coin between merges. AddGoldEntity brings the coin and, after its arrival,
 * opens the jumps; UpdateGold then counts down and sends a soldier from showPlayerEntities_runing
 * into the jump state. That state calls back MakeJump for its curve and OnCoinHit on landing,
 * which pays and may add a soldier. OnJumpedBack returns the jumper to the list. ExitGold ends it
 * all when a merge starts, a tree grows or the crowd is full.
 */
using System.Numerics;
using Engine;

namespace Game;

// While nothing is merged, soldiers take turns to jump on a big coin: each jump pays, and now and then brings a new soldier.
partial class MergeEntity
{
    const int CoinActor = 302;
    const float CalmSpeed = 0.7f, CalmInterval = 1.5f, FastInterval = 0.3f, ArrivalTime = 2;
    const int JumpEffect = 51, GoldEffect = 52, MoreGoldEffect = 53, FirstCoinSound = 5017, CoinSounds = 6;

    /// <summary>
    /// Soldiers who may be sent to the coin; a jumper is out of the list until a second after he is
    /// back.
    /// </summary>
    readonly List<ShowMergePlayerEntity> showPlayerEntities_runing = new(40);
    bool isFast;
    float nextJump;

    public GoldEntity? goldEntity { get; private set; }
    public float goldSpeed { get; private set; } = CalmSpeed;
    /// <summary>
    /// True once the coin has arrived; only then does UpdateGold count down to jumps.
    /// </summary>
    public bool isHangupGold { get; private set; }
    /// <summary>Server seconds at which the boosts end. The save has them.</summary>
    public long AddGoldtime { get => Global.GameDataManager.AddGoldtime; set => Global.GameDataManager.AddGoldtime = value; }
    public long AddSpeedtime { get => Global.GameDataManager.AddSpeedtime; set => Global.GameDataManager.AddSpeedtime = value; }

    static long Now => (long)Global.ServerTime;

    public void AddGoldEntity()
    {
        if (curplayerid == BirdSystemEntity.SoldierType) return; // a bird comes there
        bool isTaken = goldEntity != null || Visitor != null || isMergeStart, canJump = showPlayerCount > 0 && !IsFull;
        if (isTaken || !canJump || Global.ConfigManager.soldierConfig.GetItem(CoinActor) is not { } row) return;
        goldEntity = new GoldEntity(row);
        goldEntity.CreatGold();
        After(ArrivalTime, () =>
        {
            // The coin may have been sent away during its arrival, and then no jumps may begin.
            if (goldEntity == null) return;
            SetPace(Now < AddSpeedtime);
            ShowSceneTipBird(true);
            isHangupGold = true;
        });
    }

    /// <summary>The coin goes at once in any case.</summary>
    public void ExitGold(bool now)
    {
        goldEntity?.OnDisappear();
        (goldEntity, isHangupGold) = (null, false);
    }

    /// <summary>
    /// Resetting nextJump makes the next countdown fire at once, so a boost shows immediately.
    /// </summary>
    void SetPace(bool isFast)
    {
        (this.isFast, nextJump) = (isFast, 0);
        goldSpeed = isFast && GlobalConfig.CoinSpeedBuff is [var speed, ..] ? speed : CalmSpeed;
        foreach (var soldier in showPlayerEntities)
        {
            soldier.SetAnimatorSpeed(isFast ? goldSpeed : GlobalConfig.MergeAnimSpeed);
            soldier.showProperty.moveSpeed = isFast ? goldSpeed : GlobalConfig.MergeMoveSpeed;
        }
    }

    void UpdateGold()
    {
        goldEntity?.OnUpdate();
        if (!isMergeStart)
        {
            if (isHangupGold) CountToJump();
            if (isFast && Now >= AddSpeedtime) SetPace(false);
        }
        // Seconds left; zero or negative once the boost is over.
        GameRespones.UpdateSpeedtime?.Invoke(AddSpeedtime - Now);
        GameRespones.UpdateGoldtime?.Invoke(AddGoldtime - Now);
    }

    void CountToJump()
    {
        nextJump -= deltaTime;
        if (nextJump > 0) return;
        nextJump = isFast ? FastInterval : CalmInterval;
        RandomPlayertoGetGold();
    }

    void RandomPlayertoGetGold()
    {
        if (showPlayerEntities_runing.Count == 0 || IsFull) return;
        int at = GameRandom.Range(0, showPlayerEntities_runing.Count - 1);
        var soldier = showPlayerEntities_runing[at];
        // Whoever is still landing is not sent. The turn is lost, and the next draw comes after a
        // full interval.
        if (soldier.state.curState is (int)EShowMergePlayerState.Spawn or (int)EShowMergePlayerState.Recover) return;
        showPlayerEntities_runing.RemoveAt(at);
        soldier.SetNextState((int)EShowMergePlayerState.HandUpJump);
    }

    public void AddSpeedBuff()
    {
        if (isMergeStart || GlobalConfig.CoinSpeedBuff is not [_, var seconds, ..]) return;
        // The end is set anew from now, not added to the time left: a boost of 60 seconds taken
        // again after 50 lasts 60 more, not 70.
        AddSpeedtime = Now + (long)seconds;
        SetPace(true);
    }

    public void AddGoldBuff()
    {
        // Unlike the speed boost, this one can also be taken during a merge.
        if (GlobalConfig.CoinGoldBuff is not [_, var seconds, ..]) return;
        AddGoldtime = Now + (long)seconds;
    }

    // ---- jumps

    internal void MakeJump(ShowMergePlayerEntity soldier, Vector3 end, float height, int steps)
    {
        var start = soldier.position;
        // The control point is the middle raised by height: from 0.96 up to 1.96 with height 2 it
        // lies at 3.46. The jump states use one point per update, so more steps make a slower
        // jump.
        var control = (start + end) / 2 + new Vector3(0, height, 0);
        MoveSystem.CmakeCurve(start, control, end, control, Math.Max(1, steps), ref soldier.parabola.points);
    }

    internal void OnCoinHit(Vector3 place)
    {
        goldEntity?.ReplayAnim(DefineAnimName.Attack);
        float gold = Global.GameDataManager.GetGoldHangupGold(curplayerid);
        bool isBoosted = Now < AddGoldtime && GlobalConfig.CoinGoldBuff.Count > 0;
        if (isBoosted) gold *= (int)GlobalConfig.CoinGoldBuff[0];
        // Rounded up once, after the boost: 1.2 doubled is 2.4 and pays 3, while rounding first
        // would pay 4.
        int paid = (int)MathF.Ceiling(gold);
        Global.GameDataManager.AddGold(paid, true);
        if (isBoosted) UIGameTop.Current?.ThreaShowAddGold(paid);
        else UIGameTop.Current?.ShowAddGold(paid);
        Effects.Show(isBoosted ? MoreGoldEffect : GoldEffect, new(0, 2, 0));
        Effects.Show(JumpEffect, default);
        Global.PlayAudio(WinSound, false, null);
        Global.PlayAudio(FirstCoinSound + GameRandom.Range(0, CoinSounds), false, null);
        CreatNewPlayer(place);
    }

    /// <summary>
    /// In the second until then he may have lost a duel, and a newborn is in the list from the
    /// start; hence both checks, made when the time is up.
    /// </summary>
    internal void OnJumpedBack(ShowMergePlayerEntity soldier) =>
        After(1, () => { if (showPlayerEntities.Contains(soldier) && !showPlayerEntities_runing.Contains(soldier)) showPlayerEntities_runing.Add(soldier); });

    /// <summary>Sometimes two come back from the coin.</summary>
    void CreatNewPlayer(Vector3 pos)
    {
        // With a chance of 0.1, a draw of 0.05 brings a soldier and one of 0.1 does not.
        if (GameRandom.Value >= GlobalConfig.CoinBirthChance || IsFull || Global.ConfigManager.soldierConfig.GetItem(curplayerid) is not { } row) return;
        AddShowEntity(curplayerid, pos);
        SetPlayerAnimatorSpeed();
        // The new soldier stands for a piece, so the stock of pieces has to grow with the crowd.
        Global.GameDataManager.AddProp(row.pieceId, 1);
        (Global.UIManager.GetUIBaseWindow(DefineUIName.UI_GAME_MERGE) as UIGameMerge)?.AddPlayer();
        // He may have taken the last place; a full crowd needs no coin.
        if (!IsFull) return;
        ExitGold(false);
        ShowSceneTipBird(false);
    }
}

/// <summary>The big coin in the middle of the ring.</summary>
public sealed class GoldEntity(SoldierConfigItem scfg) : ShowBoxPlayerEntity(scfg)
{
    const string Turning = "idle";

    public void CreatGold()
    {
        // Set before loading starts, so that it is in place whenever the model arrives.
        SetResourceLoadCallback(_ =>
        {
            SetLocalScale(config!.scale);
            SetPosition(config.modelPosOffset);
            ForcePlayAnim(DefineAnimName.Pet_Birth, true);
        });
        LoadResource<ShowPlayerRenderObject>(EEntityType.Player);
    }

    public void OnUpdate()
    {
        // Birth and hit animations play to their end first. The rotation is then reset, because
        // the jump back turns the coin towards the soldier it throws.
        if (anim.stateName == Turning || !IsAnimCompleted()) return;
        SetLocalRotation(Quaternion.Identity);
        ForcePlayAnim(Turning, true);
    }
}
