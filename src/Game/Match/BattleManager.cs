using System.Numerics;
using System.Runtime;
using Engine;
using Engine.Platform;
using Framework;

namespace Game;

public enum EBattleState { None, Home, Merge, CarFix, Battle, BoxCave, DuckMaster, BirdIdl, Max }

/// <summary>What the scene is at the moment. Each mode exists once and is entered and left.</summary>
public abstract class BattleStateBase
{
    protected Action<MapInfo?, SceneConfigItem?>? _onChanged;

    public abstract EBattleState type { get; }
    /// <param name="onChanged">Wants to know when the mode's scene is there.</param>
    public virtual void OnEnter(BattleEntity? world, BattleManager manager, Action<MapInfo?, SceneConfigItem?>? onChanged) => _onChanged = onChanged;
    public virtual void OnUpdate(BattleEntity? world, BattleManager manager) { }
    public virtual void OnLateUpdate(BattleEntity? world, BattleManager manager) { }
    public virtual void OnExit(BattleEntity? world, BattleManager manager) { }
    public virtual void OnEvent(BattleEntity? world, BattleManager manager, string type, Vector2 dir) { }
}

/// <summary>Decides what the scene is: home, one of its side rooms, or a match. Here: the modes, their scenes and the battle tick.</summary>
public sealed partial class BattleManager : Component, IManager
{
    /// <summary>Seconds away.</summary>
    const float LosesTheMatch = 10, LongAway = 180;
    internal const int LostByAbsence = 70042;
    /// <summary>Pictures without anything loading, and seconds that a change of rooms may take at most.</summary>
    const int CalmPictures = 8;
    const float LongestChange = 3;

    readonly Dictionary<EBattleState, BattleStateBase> battleStates = new(8);
    readonly BattlePlayerStateMachine playerStateMachine = new();
    readonly CarStateMachine carStateMachine = new();
    readonly BulletStateMachine itemStateMachine = new();
    readonly PetStateMachine petStateMachine = new();
    readonly List<int> dpsBuffer = new(10), totalBuffer = new(20);
    BattleStateBase? curBattleState;
    BattleEntity? _battleEntity;
    int sceneNumber;

    static ConfigManager Tables => Global.ConfigManager;

    /// <summary>The car that the player drives in the next match.</summary>
    public int UserId { get; set; } = 1;
    public int AILevel { get; set; } = 1;
    // For developers.
    public int AddPIndex { get; set; }
    public int CupNum { get; set; }

    /// <summary>Made with the first scene and kept.</summary>
    public BattleEntity? BattleEntity => _battleEntity;
    public FollowCamera BattleCamera { get; private set; } = null!;
    public EBattleState CurrentBattleState => curBattleState?.type ?? EBattleState.None;
    public bool IsInitialized { get; private set; }

    public void Initialize()
    {
        BattleCamera = (Camera.Main?.Object ?? new SceneObject("Main Camera")).GetOrAddComponent<FollowCamera>();
        BattleStateBase[] modes =
        [
            new BattleStateBattle(), new BattleStateHome(), new BattleStateMerge(), new BattleStateCarFix(), new BattleStateBoxCave(),
            new BattleStateDuckMaster(),
        ];
        foreach (var mode in modes) battleStates.Add(mode.type, mode);
        playerStateMachine.InitStates((int)EBattlePlayerState.Max);
        carStateMachine.InitStates((int)ECarState.Max - 1); // no car asks for Shake
        itemStateMachine.InitStates((int)EItemState.Max);
        petStateMachine.InitStates((int)EPetState.Max);
        IsInitialized = true;
    }

    public void UnInitialize() { }

    /// <summary>Who leaves a running match for long has lost it.</summary>
    public void OnAppFocus(bool focus, float time)
    {
        if (!focus) return;
        if (_battleEntity?.runtime is { isRunLogic: true, isStart: true, isGameOver: false } && time > LosesTheMatch)
        {
            OnUIEvent("game_over", Vector2.Zero);
            Util.ShowNotice(LanguageConfig.GetValue(LostByAbsence));
        }
        if (time > LongAway) Global.GameDataManager.ResetSlashCD(GlobalConfig.PeaceAfterLongAway, false);
    }

    // ---- modes

    /// <summary>Asking for the present mode does nothing, and its callback is not called.</summary>
    public void ChangeState(EBattleState state, Action<MapInfo?, SceneConfigItem?>? onChanged)
    {
        if (curBattleState?.type == state) return;
        if (curBattleState != null && state != EBattleState.Battle) KeepOldRoom(); // a match has a loading screen
        sceneNumber++; // what is still loading belongs to the mode that ends here
        curBattleState?.OnExit(_battleEntity, this);
        curBattleState = battleStates.GetValueOrDefault(state);
        curBattleState?.OnEnter(_battleEntity, this, onChanged);
    }

    /// <summary>The next room shows itself when its scene, its people and its windows stand: nobody sees an empty floor.</summary>
    public static void KeepOldRoom()
    {
        int calm = 0;
        GameWindow.KeepPicture(() =>
        {
            calm = ResourceManager.Instance.IsLoading ? 0 : calm + 1;
            return calm > CalmPictures;
        }, LongestChange);
    }

    /// <summary>The same for a window that covers everything, and that has to load first.</summary>
    public static void KeepPictureUntil<T>() where T : UIWindow => GameWindow.KeepPicture(static () => World.FindComponent<T>() != null, LongestChange);

    /// <summary>Home with its windows, also when the scene is home already.</summary>
    public void GoHome() => GoHome(static () => ShowHome(false));

    /// <summary>The same with rewards that the main window counts up.</summary>
    public void GoHome(List<GameReward> rewards, bool fromBattle) => GoHome(() => UIMain.Open(rewards, fromBattle));

    void GoHome(Action show)
    {
        if (CurrentBattleState != EBattleState.Home)
        {
            ChangeState(EBattleState.Home, (_, _) => show());
            return;
        }
        KeepOldRoom(); // the main window has to load all the same
        show();
    }

    /// <param name="isStart">The game has just started.</param>
    public static void ShowHome(bool isStart)
    {
        UIMain.Open(isStart);
        // The player's main window has counters of its own, the developers' has none.
        if (Setting.config.debugAIInfo) Global.UIManager.SendEvent(EUIOption.Show, DefineUIName.UI_GAME_TOP);
    }

    protected override void Updated() => curBattleState?.OnUpdate(_battleEntity, this);
    protected override void LateUpdated() => curBattleState?.OnLateUpdate(_battleEntity, this);
    public void OnUIEvent(string type, Vector2 dir) => curBattleState?.OnEvent(_battleEntity, this, type, dir);

    // ---- scenes

    /// <summary>Clears the last scene and loads another one into the same world.</summary>
    public void OnInitHome(int sceneId, bool destroyMaterial, Action<MapInfo?, SceneConfigItem?>? onChanged)
    {
        CleanUpBattle();
        var world = _battleEntity ??= new BattleEntity();
        int number = ++sceneNumber;
        Global.MapObjectManager.InitMatchScene(Tables.sceneConfig.GetItem(sceneId), destroyMaterial, (row, map) =>
        {
            if (number != sceneNumber) return;
            if (map == null)
            {
                OnSceneMissing(sceneId, row, onChanged);
                return;
            }
            world.runtime.sceneId = sceneId;
            world.Init(row, map);
            BattleCamera.SetBackColor(row!.backColor);
            SliceMeshPools.Clear();
            GC.Collect(); // behind a loading screen; it also frees the bundles that nobody uses any more
            onChanged?.Invoke(map, row);
        });
    }

    /// <summary>Tidying up memory would hold up a picture, so a match gets room for all that it throws away. The next scene's collection ends this.</summary>
    public static void DelayCollection()
    {
        const int room = 128 << 20;
        if (GCSettings.LatencyMode == GCLatencyMode.NoGCRegion) return;
        try { GC.TryStartNoGCRegion(room); }
        catch (ArgumentOutOfRangeException) { } // the system gives the game less: then there are short pauses
    }

    /// <summary>Home works without its scene; from anywhere else the way leads home.</summary>
    void OnSceneMissing(int sceneId, SceneConfigItem? row, Action<MapInfo?, SceneConfigItem?>? onChanged)
    {
        Log.Error($"the scene {sceneId} cannot be opened");
        if (CurrentBattleState == EBattleState.Home)
        {
            onChanged?.Invoke(null, row);
            return;
        }
        UILoadingBattle.Cancel();
        Global.UIManager.CloseAll();
        GoHome();
        Util.ShowNotice("赛场打不开，先回家看看吧");
    }

    public void CleanUpBattle()
    {
        _battleEntity?.CleanUpBattle();
        Global.BattleGuideManager.OnEnd();
    }

    // ---- the match

    /// <summary>One tick of the world, in this order.</summary>
    public void UpdateBattleStates()
    {
        if (_battleEntity is not { } world) return;
        world.PreUpdate();
        Global.BattleGuideManager.OnUpdate(world, BattleEntity.Self);
        SkillSystem.Update(world);
        BuffSystem.Update(world);
        playerStateMachine.Update(world);
        carStateMachine.Update(world);
        itemStateMachine.Update(world);
        petStateMachine.Update(world);
        world.LateUpdate();
    }

    /// <summary>For a match that has ended: everything stands still, but its soldiers show how they feel about it.</summary>
    public void UpdateSoldiers() { if (_battleEntity is { } world) playerStateMachine.Update(world); }

    public void ShakeCamera(float time, int level) => BattleCamera.StartShake(30, time, level);
    public void ShowEffect(int effectId, Vector3 pos, Quaternion rotation, float scale, int layer) =>
        _battleEntity?.ShowEffect(effectId, pos, rotation, scale, layer);

    /// <summary>The crew that <see cref="RandomPeoples"/> drew last.</summary>
    public List<int> RandomIdBuffer { get; private set; } = [];

    /// <summary>Draws the soldier types of the next match: some that shoot first, then any. Each call returns a new list.</summary>
    public List<int> RandomPeoples(IReadOnlyList<int> soldierIds)
    {
        RandomIdBuffer = [];
        dpsBuffer.Clear();
        totalBuffer.Clear();
        for (int i = soldierIds.Count - 1; i >= 0; i--)
        {
            if (Tables.soldierConfig.GetItem(soldierIds[i]) is not { SoldierType: not ESoldierType.None } row) continue;
            (row.SoldierKind == ESoldierKind.DPS ? dpsBuffer : totalBuffer).Add(row.id);
        }
        Draw(dpsBuffer, GlobalConfig.RandomPeopleDSPCount);
        totalBuffer.AddRange(dpsBuffer);
        Draw(totalBuffer, GlobalConfig.RandomPeopleTotalCount);
        return RandomIdBuffer;
    }

    void Draw(List<int> from, int until)
    {
        while (RandomIdBuffer.Count < until && from.Count > 0)
        {
            int at = GameRandom.Range(0, from.Count);
            RandomIdBuffer.Add(from[at]);
            from.RemoveAt(at);
        }
    }
}
