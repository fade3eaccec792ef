/*
 * Prepares the camera that follows the battle and offers it to the rest of the game. Initialize
 * must run before BattleCamera is used, as it is null until then.
 */
using Engine;
using Framework;

namespace Game;

public enum EBattleState { None, Home, Merge, CarFix, Battle, BoxCave, DuckMaster, BirdIdl, Max }

/// <summary>Decides what the scene is: home, one of its side rooms, or a match.</summary>
public sealed partial class BattleManager : Component, IManager
{
    public FollowCamera BattleCamera { get; private set; } = null!;
    public EBattleState CurrentBattleState => EBattleState.None;
    public MergeEntity? mergeEntity { get; private set; }
    public bool IsInitialized { get; private set; }

    public void Initialize()
    {
        // Uses the main camera's object or, if there is none, makes a new one. An existing
        // FollowCamera is kept, so calling this twice adds no second one.
        BattleCamera = (Camera.Main?.Object ?? new SceneObject("Main Camera")).GetOrAddComponent<FollowCamera>();
        IsInitialized = true;
    }

    public void UnInitialize() { }
    public void OnAppFocus(bool focus, float time) { }
    public void ChangeState(EBattleState state, Action<MapInfo?, SceneConfigItem?>? onChanged) { }
}

public enum EBattleGuideType { None, TouchScreen, TakePeople, Attack, Escape, EventTrans, Fix, Stick, StickEnd, TakePeopleAgain, PeopleHide, BorderHide, Max }
