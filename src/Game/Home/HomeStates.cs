/*
 * Runs home and its side rooms as battle states, each with an enter, an update and an exit.
 * Entering hands onChanged to the base, then sets up the camera and, apart from the duck lottery,
 * the light. Four of the rooms ask the manager for their scene and finish in its callback, which
 * ends by calling _onChanged; the merge room asks for none and reports at once. Updates go to the
 * manager, except at home, where old effects are cleared. Light and shadows are global, so a state
 * that changes them has to put them back when it is left.
 */
using Engine;
using Framework;

namespace Game;

/// <summary>Home or one of its side rooms: a scene with a light of its own, and actors that the manager ticks.</summary>
public abstract class HomeStateBase : BattleStateBase
{
    /// <summary>
    /// The angles are in degrees. Both settings are global and stay in force until OnExit resets
    /// them.
    /// </summary>
    protected static void SetLight(float intensity, float pitch, float yaw, float roll)
    {
        Global.SetLightIntensity(intensity);
        Global.SetLightRotation(MathExtra.Euler(pitch, yaw, roll));
    }

    /// <summary>
    /// An override with clean-up of its own still has to call this, or the next scene would inherit
    /// the room's light, for example home's intensity of 0.7 instead of 1.
    /// </summary>
    public override void OnExit(BattleEntity? world, BattleManager manager)
    {
        Global.SetLightIntensity(1);
        Global.ResetLightRotation();
    }
}

public sealed class BattleStateHome : HomeStateBase
{
    /// <summary>
    /// Near holds while home is shown, far is written on leaving. The far value is fixed, not
    /// remembered from before entering, so a distance set elsewhere is overwritten.
    /// </summary>
    const float NearShadows = 50, FarShadows = 100;

    public override EBattleState type => EBattleState.Home;

    public override void OnEnter(BattleEntity? world, BattleManager manager, Action<MapInfo?, SceneConfigItem?>? onChanged)
    {
        base.OnEnter(world, manager, onChanged);
        // The player's cups choose the rank, and the rank its title scene; without a rank row the
        // id falls back to 0.
        int sceneId = Global.ConfigManager.cupRankCofnig.GetRankConfigItem(false, Global.GameDataManager.cup)?.titleSceneID ?? 0;
        manager.OnInitHome(sceneId, false, (map, scene) =>
        {
            Global.MapObjectManager.RemoveUnusedRenderObject();
            manager.BattleCamera.ChangeDstOffset(ECameraState.Home);
            manager.BattleCamera.StepBack();
            manager.BattleCamera.SetCameraPosition(new(0, 5, -5)); // here it begins at the car and draws back
            // The pattern skips a missing or empty list, so the random index has at least one
            // piece to choose from.
            if (DefineAudioName.GAME_HOLL_MUSIC is { Length: > 0 } music) Global.PlayBGMusic(music[GameRandom.Range(0, music.Length)]);
            SetLight(0.7f, 41, -25, 70);
            Global.SetLightShadow(0.3f);
            Light.ShadowDistance = NearShadows;
            _onChanged?.Invoke(map, scene);
        });
    }

    public override void OnUpdate(BattleEntity? world, BattleManager manager) => Global.EffectManager.CheckExpireEffect();

    public override void OnExit(BattleEntity? world, BattleManager manager)
    {
        // The base resets only intensity and rotation; the shadow strength and distance that home
        // changed are put back here.
        base.OnExit(world, manager);
        Global.ResettLightShadow();
        Light.ShadowDistance = FarShadows;
    }
}

/// <summary>Soldiers duel for their levels. The window loads the scene of the soldier that the player chooses.</summary>
public sealed class BattleStateMerge : HomeStateBase
{
    public override EBattleState type => EBattleState.Merge;

    public override void OnEnter(BattleEntity? world, BattleManager manager, Action<MapInfo?, SceneConfigItem?>? onChanged)
    {
        base.OnEnter(world, manager, onChanged);
        manager.BattleCamera.ChangeDstOffset(ECameraState.Merge);
        manager.BattleCamera.StepBack();
        Global.MapObjectManager.RemoveUnusedRenderObject();
        SetLight(0.75f, 41.6f, -27.3f, 33.9f);
        // No scene is loaded on entering, so the listener is told directly and gets null for both
        // map and scene.
        onChanged?.Invoke(null, null);
    }

    public override void OnUpdate(BattleEntity? world, BattleManager manager) => manager.UpdateMergeStates();

    public override void OnExit(BattleEntity? world, BattleManager manager)
    {
        // Merge and bird are ended first, then the light is reset by the base.
        manager.ExitMerge();
        manager.ExitBird();
        base.OnExit(world, manager);
    }
}

/// <summary>The workshop.</summary>
public sealed class BattleStateCarFix : HomeStateBase
{
    const int SceneId = 16;

    public override EBattleState type => EBattleState.CarFix;

    public override void OnEnter(BattleEntity? world, BattleManager manager, Action<MapInfo?, SceneConfigItem?>? onChanged)
    {
        base.OnEnter(world, manager, onChanged);
        manager.InitCarFixEntity(SceneId, (map, scene) =>
        {
            Global.MapObjectManager.SwichCarRootMode(true);
            manager.BattleCamera.ChangeDstOffset(ECameraState.CarFix);
            manager.BattleCamera.StepBack();
            // The intensity is a constant of CarFixEntity, so a change there also alters the light
            // on entering.
            SetLight(CarFixEntity.DayLight, 40, -20.1f, -24.9f);
            _onChanged?.Invoke(map, scene);
        });
    }

    public override void OnUpdate(BattleEntity? world, BattleManager manager) => manager.UpdateLevelUpStates();

    public override void OnExit(BattleEntity? world, BattleManager manager)
    {
        // The manager may hold no entity here, in which case only the light is reset.
        manager.carFixEntity?.OnExit();
        base.OnExit(world, manager);
    }
}

public sealed class BattleStateBoxCave : HomeStateBase
{
    const int SceneId = 17;

    public override EBattleState type => EBattleState.BoxCave;

    public override void OnEnter(BattleEntity? world, BattleManager manager, Action<MapInfo?, SceneConfigItem?>? onChanged)
    {
        base.OnEnter(world, manager, onChanged);
        // The camera is turned before the scene is requested; home and the workshop do this inside
        // the callback.
        manager.BattleCamera.ChangeDstOffset(ECameraState.BoxCave);
        manager.BattleCamera.StepBack();
        manager.InitBoxCaveEntity(SceneId, (map, scene) =>
        {
            Global.MapObjectManager.RemoveUnusedRenderObject();
            SetLight(0.7f, 40, -20.1f, -24.9f);
            // The window and the top bar open in the callback, so they don't appear before the
            // manager has reported the scene.
            Global.UIManager.SendEvent(EUIOption.Show, DefineUIName.UI_GAME_BOX_CAVE);
            UIGameTop.Open(withCups: false);
            _onChanged?.Invoke(map, scene);
        });
    }

    public override void OnUpdate(BattleEntity? world, BattleManager manager) => manager.UpdateBoxCaveStates();

    public override void OnExit(BattleEntity? world, BattleManager manager)
    {
        manager.ExitBoxCave();
        base.OnExit(world, manager);
    }
}

/// <summary>The duck lottery. It leaves the light as it is.</summary>
public sealed class BattleStateDuckMaster : BattleStateBase
{
    const int SceneId = 21;

    public override EBattleState type => EBattleState.DuckMaster;
    /// <summary>Hears of the duck's old and new state.</summary>
    public Action<EDuckState, EDuckState>? onDuckStateChange;

    public override void OnEnter(BattleEntity? world, BattleManager manager, Action<MapInfo?, SceneConfigItem?>? onChanged)
    {
        base.OnEnter(world, manager, onChanged);
        // The listener is read at this moment and handed on. It has to be assigned before the
        // state is entered; a later assignment doesn't reach the scene that is already set up.
        manager.InitDuckMasterEntity(SceneId, onDuckStateChange, (map, scene) =>
        {
            manager.BattleCamera.ChangeDstOffset(ECameraState.DuckMaster);
            manager.BattleCamera.StepBack();
            _onChanged?.Invoke(map, scene);
        });
    }

    public override void OnUpdate(BattleEntity? world, BattleManager manager) => manager.UpdateDuckMaster();
    /// <summary>
    /// This state doesn't derive from HomeStateBase and set no light, so there is none to reset.
    /// </summary>
    public override void OnExit(BattleEntity? world, BattleManager manager) => manager.ExitDuckMaster();
}
