/*
 * Ties ShowLevelItem's columns to the soldiers' file as a LevelTable.
 */
namespace Game;

public sealed class SoldierShowLevelConfig(string path = "data/configs/soldiershowlevelconfig.bytes") : LevelTable<SoldierShowLevelConfigItem>(path);
public sealed class SoldierShowLevelConfigItem : ShowLevelItem;
