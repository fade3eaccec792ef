namespace Game;

partial class UIGameCarFix
{
    /// <summary>Some car has enough pieces, or points to spend.</summary>
    public static bool CheckCarWaitMerge() => Global.ConfigManager.carConfig.dataLst.Exists(static row =>
        Global.GameDataManager.GetPropCount(row.pieceId) >= row.pieceCount || Global.GameDataManager.GetCar(row.id) is { remainSkillPoint: > 0 });
}
