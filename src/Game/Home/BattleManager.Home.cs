using Engine;

namespace Game;

// The side rooms of home: their scenes, their actors, and what the windows ask of them.
partial class BattleManager
{
    readonly ShowFixPlayerStateMachine showFixPlayerStateMachine = new();
    readonly ShowBoxPlayerStateMachine showBoxPlayerStateMachine = new();

    /// <summary>One is on its way already.</summary>
    GameTask? birdsFlight;

    // Made at the first visit and kept.
    public MergeEntity? mergeEntity { get; private set; }
    public CarFixEntity? carFixEntity { get; private set; }
    public BoxCaveEntity? boxCaveEntity { get; private set; }
    public DuckSystemEntity duckSystemEntity { get; } = new();
    public BirdSystemEntity birdSystemEntity { get; } = new();

    // ---- merge scene

    /// <summary>The entity is entered at once, its scene arrives later.</summary>
    public void InitMergeEntity(int sceneId, bool destroyMaterial, Action<MapInfo?, SceneConfigItem?>? callback)
    {
        OnInitHome(sceneId, destroyMaterial, callback);
        if (mergeEntity != null) mergeEntity.OnExit();
        else mergeEntity = new MergeEntity();
        mergeEntity.OnEnter();
    }

    /// <summary>Shows the merge scene of another soldier type.</summary>
    public void ChangeMergePlayer(int playerId, bool destroyMaterial, int playerCount)
    {
        if (CurrentBattleState != EBattleState.Merge || Tables.soldierConfig.GetItem(playerId) is not { } row) return;
        KeepOldRoom();
        birdSystemEntity.birdEntity?.SaveHp();
        ExitBird();
        InitMergeEntity(row.upgradeSceneID, destroyMaterial, null);
        var merge = mergeEntity!;
        merge.ExitGold(true);
        merge.curplayerid = playerId;
        Fill(merge, playerId, playerCount);
        merge.AddGoldEntity();
        merge.OnEnterTree();
        BirdOnEnter(playerId, merge);
    }

    static void Fill(MergeEntity merge, int playerId, int count)
    {
        merge.SetEmptyPosCount(GlobalConfig.MergePlayerCount, GlobalConfig.MergeNoramlGroupCount, GlobalConfig.MergeTempGroupCount);
        merge.AddPlayers(playerId, count);
    }

    public void AddMergePlayers(int playerId, int count)
    {
        if (mergeEntity == null) return;
        mergeEntity.AddPlayers(playerId, count);
        if (playerId == BirdSystemEntity.SoldierType) BirdOnEnter(playerId, mergeEntity);
    }

    /// <summary>After a level the crowd is built anew.</summary>
    public void OnPlayerLevelUp(int playerId, int count)
    {
        if (mergeEntity == null) return;
        mergeEntity.OnExit();
        mergeEntity.OnEnter();
        Fill(mergeEntity, playerId, count);
        if (count == 0) return;
        mergeEntity.OnEnterTree();
        if (playerId == BirdSystemEntity.SoldierType) BirdOnEnter(playerId, mergeEntity);
    }

    public void UpdateMergeStates()
    {
        if (mergeEntity == null) return;
        mergeEntity.PreUpdate();
        mergeEntity.OnUpdate();
        birdSystemEntity.Update();
    }

    public void ExitMerge()
    {
        mergeEntity?.OnExit();
        mergeEntity?.ExitGold(true);
    }

    public void StartMerge(PlayerInfo playerInfo) => mergeEntity?.StartMerge(playerInfo);
    public void ClickStartMerge() => mergeEntity?.StartMergeClick();
    public void AddMergeTemp() => mergeEntity?.AddTempGroup();
    public void StopMergeTemp() => mergeEntity?.StopTempGroup();
    public void SetMergeAnimSpeed(float speed) => mergeEntity?.SetAnimSpeed(speed);
    public bool IshangupSpeed => mergeEntity != null && (long)Global.ServerTime < mergeEntity.AddSpeedtime;
    public bool IsHangupGold => mergeEntity != null && (long)Global.ServerTime < mergeEntity.AddGoldtime;

    // ---- the bird

    /// <summary>Comes after a while, unless the soldiers are busy by then.</summary>
    public void BirdOnEnter(int playerId, MergeEntity merge)
    {
        if (Tables.handupBOXConfig.Of(playerId, 1) is not { birdtime: [var least, var most, ..] } row) return;
        bool isHere = birdSystemEntity.birdEntity != null || birdSystemEntity.boxEntity != null, isComing = birdsFlight is { IsRunning: true };
        if (merge.curplayerid != BirdSystemEntity.SoldierType || isHere || isComing) return;
        birdsFlight = CoroutineController.Instance.DelayDoAction(GameRandom.Range(least, most), () =>
        {
            if (merge.curplayerid != BirdSystemEntity.SoldierType || merge.isMergeStart || merge.showPlayerCount == 0 || merge.IsFull) return;
            if (birdSystemEntity.OnEnter(merge, row)) merge.AttackBird();
        });
    }

    public void ExitBird()
    {
        birdSystemEntity.OnExit();
        CoroutineController.Instance.StopAll();
        GameRespones.ShowHpBar?.Invoke(false);
        GameRespones.ShowBox?.Invoke(false);
    }

    // ---- workshop

    public void InitCarFixEntity(int sceneId, Action<MapInfo?, SceneConfigItem?>? callback) => OnInitHome(sceneId, false, (map, scene) =>
    {
        if (carFixEntity != null) carFixEntity.OnExit();
        else carFixEntity = new CarFixEntity();
        carFixEntity.OnEnter();
        callback?.Invoke(map, scene);
    });

    public void UpdateLevelUpStates()
    {
        if (carFixEntity == null) return;
        carFixEntity.PreUpdate();
        showFixPlayerStateMachine.Update(carFixEntity);
        carFixEntity.OnUpdate();
    }

    public void ChangeFixCar(int carId, SceneObject window)
    {
        if (carFixEntity == null) return;
        carFixEntity.CreateCarEntity(carId, window);
        Global.MapObjectManager.RemoveUnusedRenderObject();
    }

    public void StartFix(bool normal, bool crossFade) => carFixEntity?.StartFix(normal, crossFade);
    public void StopFix() => carFixEntity?.StopFix();
    public void EnterNormalState() => carFixEntity?.EnterNormalState();
    public void EnterAddSpeedState() => carFixEntity?.EnterAddSpeedState(true);
    public void SwitchToTouchFish(int count) => carFixEntity?.SwitchPlayerTouchFish(count);

    public void SetCarfixAnimSpeed(float speed)
    {
        carFixEntity?.SetAnimSpeed(speed);
        Global.SetBGMusicSpeed(speed);
    }

    // ---- box cave

    public void InitBoxCaveEntity(int sceneId, Action<MapInfo?, SceneConfigItem?>? callback) => OnInitHome(sceneId, false, (map, scene) =>
    {
        boxCaveEntity ??= new BoxCaveEntity();
        boxCaveEntity.OnEnter();
        callback?.Invoke(map, scene);
    });

    public void UpdateBoxCaveStates()
    {
        if (boxCaveEntity == null) return;
        boxCaveEntity.PreUpdate();
        showBoxPlayerStateMachine.Update(boxCaveEntity);
        boxCaveEntity.OnUpdate();
    }

    public void ExitBoxCave() => boxCaveEntity?.OnExit();

    // ---- duck lottery

    public void EnterDuckMasterScene(Action<EDuckState, EDuckState>? onDuckStateChange)
    {
        ((BattleStateDuckMaster)battleStates[EBattleState.DuckMaster]).onDuckStateChange = onDuckStateChange;
        ChangeState(EBattleState.DuckMaster, null);
    }

    public void InitDuckMasterEntity(int sceneId, Action<EDuckState, EDuckState>? onDuckStateChange, Action<MapInfo?, SceneConfigItem?>? callback) =>
        OnInitHome(sceneId, false, (map, scene) =>
        {
            duckSystemEntity.OnEnter(onDuckStateChange);
            callback?.Invoke(map, scene);
        });

    public void UpdateDuckMaster() => duckSystemEntity.OnUpdate();
    public void ExitDuckMaster() => duckSystemEntity.OnExit();
    public void StartLottery() => duckSystemEntity.StartLottery();
    public void SetGachaAnimSpeed(float speed) => duckSystemEntity.SetAnimSpeed(speed);
}
