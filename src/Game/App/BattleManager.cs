using Engine;

namespace Game;

public enum EBattleState { None, Home, Merge, CarFix, Battle, BoxCave, DuckMaster, BirdIdl, Max }

public sealed partial class BattleManager : Component
{
    public EBattleState CurrentBattleState => EBattleState.None;
    public MergeEntity? mergeEntity { get; private set; }
    public void ChangeState(EBattleState state, Action<MapInfo?, SceneConfigItem?>? onChanged) { }
}

public enum EBattleGuideType { None, TouchScreen, TakePeople, Attack, Escape, EventTrans, Fix, Stick, StickEnd, TakePeopleAgain, PeopleHide, BorderHide, Max }
