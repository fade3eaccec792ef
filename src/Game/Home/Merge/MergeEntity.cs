/*
 * Holds the crowd of the merge scene and drives everything in it. SetEmptyPosCount lays out the
 * places and must come before AddPlayers, which puts soldiers on them. Each frame PreUpdate takes
 * the time step, then OnUpdate moves the soldiers through the shared state machine and lets duels,
 * coin and tree follow. A soldier is entered in several lists at once, and RemoveSoldier and
 * OnExit keep them in step. Delayed work goes through After, so that it ends with the scene.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>
/// The merge scene: a crowd of one soldier type on a ring, one for each piece. Here: the crowd and the scene's life.
/// </summary>
public sealed partial class MergeEntity : HomeRoom
{
    public const int MostSoldiers = 30;
    const float StageHeight = 0.96f, DropHeight = 10;
    const int MarkerEffect = 54;

    /// <summary>A free place on the ring.</summary>
    readonly record struct Spot(Vector3 Place, float Angle);

    readonly ShowPlayerStateMachine machine = new();
    /// <summary>
    /// Places nobody has. A soldier takes one when he is added and gives it back in RemoveSoldier.
    /// </summary>
    readonly List<Spot> emptyPoses = new(MostSoldiers), mergeEmptyPoses = new(10);
    /// <summary>
    /// idlePlayers are those not yet drawn for a duel, totalPlayers those still in the merge; a
    /// drawn soldier leaves only the first.
    /// </summary>
    readonly List<ShowMergePlayerEntity> idlePlayers = new(40), totalPlayers = new(40);
    /// <summary>
    /// Carries the pauses made by After; it exists only between OnEnter and OnExit.
    /// </summary>
    SceneObject? clock;
    SceneObject? tip1, tip2;
    ulong entityId;

    public readonly List<ShowMergePlayerEntity> showPlayerEntities = new(40);
    /// <summary>
    /// Kept for states entered later: Idle and HandUpAttack set the animator from it.
    /// </summary>
    public float animation_speed = 1;
    /// <summary>Health of a bird whose scene was left; its next visit goes on with it.</summary>
    public float Birdlasthp;
    /// <summary>The soldier type that duels here.</summary>
    public int curplayerid { get; set; } = -1;
    /// <summary>
    /// Taken once in PreUpdate, so that states, coin and duels count with the same step.
    /// </summary>
    public float deltaTime { get; private set; }
    public bool isMergeStart { get; private set; }
    public int showPlayerCount => showPlayerEntities.Count;
    public bool IsFull => showPlayerCount >= MostSoldiers;

    public MergeEntity() => machine.InitStates((int)EShowMergePlayerState.Max);

    // ---- life

    public override void OnEnter()
    {
        clock = new SceneObject("merge clock");
        clock.KeepAcrossScenes();
        // Has to be paired with the removal in OnExit; otherwise a second visit would run
        // InitSceneTip twice.
        GameRespones.WaittoLoadScene += InitSceneTip;
    }

    /// <summary>What waits here ends with the scene.</summary>
    internal void After(float seconds, Action action) { if (clock.Exists()) Tween.Pause(clock, seconds).OnComplete(action); }

    public override void OnExit()
    {
        clock?.Destroy();
        clock = null;
        // StartRound moves the camera closer for the last two, so it is set back here.
        Global.BattleManager.BattleCamera.SetCameraOffset(0, new(46.1f, 0, 0), new(0, 20, -22.5f));
        for (int i = showPlayerEntities.Count - 1; i >= 0; i--) showPlayerEntities[i].OnDisappear();
        showPlayerEntities.Clear();
        // The duel lists still hold soldiers that have just disappeared, and the next visit uses
        // the same lists.
        ClearDuels();
        (isMergeStart, entityId, tip1, tip2) = (false, 0, null, null);
        GameRespones.WaittoLoadScene -= InitSceneTip;
        tree.OnExit();
    }

    public override void PreUpdate() => deltaTime = Clock.Delta;

    public override void OnUpdate()
    {
        HomeTouch.Check(showPlayerEntities);
        SetSceneryPace(isMergeStart ? 2 : 1);
        // Runs before UpdateDuels: results are reported from the states, so a round that ends here
        // is followed by the next in the same frame.
        machine.Update(this);
        UpdateDuels();
        UpdateGold();
        tree.Update();
    }

    public void SetAnimSpeed(float speed)
    {
        animation_speed = speed;
        foreach (var soldier in showPlayerEntities)
        {
            soldier.SetAnimatorSpeed(speed);
            soldier.showProperty.moveSpeed = speed;
        }
        Global.BattleManager.birdSystemEntity.birdEntity?.SetAnimatorSpeed(speed);
    }

    // ---- the crowd

    public void SetEmptyPosCount(int posCount, int normalMergeGroup, int tempMergeGroup)
    {
        emptyPoses.Clear();
        showPlayerEntities_runing.Clear();
        for (int i = 0; i < posCount; i++)
        {
            // A full circle in radians: 30 places are 12 degrees apart. Each place is kept with
            // its angle, from which FacingCentre gets the direction.
            float angle = i * MathF.Tau / posCount;
            emptyPoses.Add(new(OnRing(GlobalConfig.MergePlaneRadius, angle), angle));
        }
        SetDuelSpots(normalMergeGroup, tempMergeGroup);
    }

    static Vector3 OnRing(float radius, float angle) => new(radius * MathF.Cos(angle), StageHeight, radius * MathF.Sin(angle));
    /// <summary>
    /// Takes radians: angle 0 gives a yaw of -90 degrees, a quarter circle gives -180.
    /// </summary>
    internal static Quaternion FacingCentre(float angle) => MathExtra.Euler(0, -angle * MathExtra.Rad2Deg - 90, 0);

    public void AddPlayers(int playerId, int count)
    {
        // Stops adding without notice when the places run out, so fewer than count may come.
        for (int i = 0; i < count; i++) AddShowEntity(playerId, null);
        SetPlayerAnimatorSpeed();
        // A coin brings new soldiers, so it comes only while there is room for one.
        if (!IsFull)
        {
            AddGoldEntity();
            return;
        }
        ExitGold(false);
        ShowSceneTipBird(false);
    }

    void SetPlayerAnimatorSpeed()
    {
        foreach (var soldier in totalPlayers)
        {
            soldier.showProperty.moveSpeed = GlobalConfig.MergeMoveSpeed;
            soldier.SetAnimatorSpeed(GlobalConfig.MergeAnimSpeed);
        }
    }

    /// <param name="from">The coin that he was born on; without it he drops in.</param>
    void AddShowEntity(int playerId, Vector3? from)
    {
        if (emptyPoses.Count == 0 || Global.ConfigManager.soldierConfig.GetItem(playerId) is not { } row) return;
        int at = GameRandom.Range(0, emptyPoses.Count);
        var spot = emptyPoses[at];
        // Taken out at once, so that no two soldiers share a place.
        emptyPoses.RemoveAt(at);
        var soldier = new ShowMergePlayerEntity(row);
        soldier.SetEntityId(++entityId);
        // A newborn starts on the coin and jumps to his place; the others start 10 above theirs
        // and fall.
        soldier.SetPosition(from ?? spot.Place + new Vector3(0, DropHeight, 0));
        soldier.SetLocalRotation(FacingCentre(spot.Angle));
        soldier.SetLocalScale(GlobalConfig.MergePlayerScale * row.scale);
        soldier.SetNextState((int)(from == null ? EShowMergePlayerState.Spawn : EShowMergePlayerState.HandUpJumpRturn));
        soldier.LoadResource<ShowPlayerRenderObject>(EEntityType.Player);
        (soldier.showProperty.bornAngle, soldier.showProperty.bornPosition) = (spot.Angle, spot.Place);
        showPlayerEntities.Add(soldier);
        showPlayerEntities_runing.Add(soldier);
        totalPlayers.Add(soldier);
        idlePlayers.Add(soldier);
        // Holds the first round back until he has landed and recovered; see OnSpawnComplete.
        remainSpwanCount++;
    }

    /// <summary>
    /// idlePlayers is left alone, because StartDuel has already taken the loser out of it or out of
    /// winPlayers.
    /// </summary>
    void RemoveSoldier(ShowMergePlayerEntity soldier)
    {
        totalPlayers.Remove(soldier);
        showPlayerEntities_runing.Remove(soldier);
        soldier.OnDisappear();
        showPlayerEntities.Remove(soldier);
        emptyPoses.Add(new(soldier.showProperty.bornPosition, soldier.showProperty.bornAngle));
    }

    // ---- visitors

    readonly BananaTreeSystemEntity tree = new();

    /// <summary>The bird or the tree that the crowd attacks.</summary>
    public HangupTarget? Visitor => Global.BattleManager.birdSystemEntity.birdEntity ?? (HangupTarget?)tree.treeEntity;

    /// <summary>Whoever drops in or is on his way to the coin joins when he has landed.</summary>
    public void AttackBird()
    {
        foreach (var soldier in showPlayerEntities)
        {
            // He is not disturbed in his fall: Recover sends him to the attack when it finds a
            // visitor.
            if (soldier.state.curState == (int)EShowMergePlayerState.Spawn) continue;
            bool isOnHisWay = soldier.state.curState is (int)EShowMergePlayerState.HandUpJump or (int)EShowMergePlayerState.HandUpJumpRturn;
            soldier.SetNextState((int)(isOnHisWay ? EShowMergePlayerState.HandUpJumpRturn : EShowMergePlayerState.HandUpAttack));
        }
    }

    internal void StopAttack()
    {
        foreach (var soldier in showPlayerEntities)
            if (soldier.state.curState == (int)EShowMergePlayerState.HandUpAttack) soldier.SetNextState((int)EShowMergePlayerState.HandUpIdle);
    }

    /// <summary>Grows after a while on the stage of its soldier type, unless that is busy by then.</summary>
    public void OnEnterTree()
    {
        // Nothing is planned unless treetime has at least two entries, the least and the most
        // seconds to wait.
        if (Global.ConfigManager.diamondConfig.Of(curplayerid, 1) is not { treetime: [var least, var most, ..] } row) return;
        After(GameRandom.Range(least, most), () =>
        {
            // Checked when the time is up, as the crowd may have filled or a merge begun
            // meanwhile. The coin goes only if the tree has really come.
            if (showPlayerCount is 0 or >= MostSoldiers || isMergeStart || !tree.OnEnter(this, row, curplayerid)) return;
            ExitGold(false); // it grows where the coin stood
            // Comes after the tree exists, because the attack state looks for a Visitor on entry.
            AttackBird();
        });
    }

    // ---- the markers in front of the stage

    void InitSceneTip()
    {
        (tip1, tip2) = (World.Find("itemsPoint/1"), World.Find("itemsPoint/2"));
        Util.SetActive(tip1, true);
        Util.SetActive(tip2, false);
    }

    public void ShowSceneTipBird(bool bl)
    {
        // The markers may be asked for before the scene has reported, or be gone with an old one,
        // so they are looked up again; if that fails, nothing is shown.
        if (!tip1.Exists() || !tip2.Exists()) InitSceneTip();
        if (!tip1.Exists() || !tip2.Exists()) return;
        Util.SetActive(tip1, !bl);
        Util.SetActive(tip2, bl);
        // tip1 gives the place in both cases, also when it has just been hidden.
        Effects.Show(MarkerEffect, tip1.Position + new Vector3(0, 2, 0));
    }
}
