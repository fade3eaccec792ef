/*
 * Turns a soldier id into a battle entity by looking up its row and choosing the class from the
 * row's SoldierType.
 */
namespace Game;

public static class PlayerFactory
{
    /// <summary>
    /// Null for an unknown id and also for a type without an arm here, so callers must check. A new
    /// ESoldierType needs its own arm.
    /// </summary>
    public static BattlePlayerEntity? CreatePlayer(int soldierId) =>
        Global.ConfigManager.soldierConfig.GetItem(soldierId) is not { } row ? null : row.SoldierType switch
    {
        ESoldierType.Remote => new BattleRemotePlayerEntity(row),
        ESoldierType.Fix => new BattleFixPlayerEntity(row),
        ESoldierType.Kid => new BattleKidPlayerEntity(row),
        ESoldierType.Boss => new BattleBossPlayerEntity(row),
        ESoldierType.Girl => new BattleGirlPlayerEntity(row),
        ESoldierType.Guard => new BattleGuardPlayerEntity(row),
        ESoldierType.Robot => new BattleRobotPlayerEntity(row),
        ESoldierType.SwordMan => new BattleSwordManPlayerEntity(row),
        ESoldierType.Fancier => new BattleFancierPlayerEntity(row),
        ESoldierType.Dog => new BattleDogPlayerEntity(row),
        ESoldierType.Cat => new BattleCatPlayerEntity(row),
        ESoldierType.Sleep => new BattleSleepPlayerEntity(row),
        _ => null,
    };
}
