/*
 * Loads a level table whose rows inherit every column from ShowLevelItem.
 */
namespace Game;

public sealed class CarShowLevelConfig(string path = "data/configs/carshowlevelconfig.bytes") : LevelTable<CarShowLevelConfigItem>(path);
public sealed class CarShowLevelConfigItem : ShowLevelItem;
