namespace Game;

partial class UIGameMerge
{
    /// <summary>Some soldier type has enough pieces for a new soldier.</summary>
    public static bool CheckPeopleWaitMerge()
    {
        var row = Global.ConfigManager.soldierConfig.levelUpLst.Find(static soldier => Global.GameDataManager.GetPropCount(soldier.pieceId) >= soldier.pieceCount);
        return row != null;
    }
}
