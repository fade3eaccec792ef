namespace Game;

public sealed class CarShowLevelConfig(string path = "data/configs/carshowlevelconfig.bytes") : LevelTable<CarShowLevelConfigItem>(path);

public sealed class CarShowLevelConfigItem : ConfigItem
{
    // id: car id × 1000 + level
    public List<int> attrIndexes = []; // show-attribute index per slot (level-1 row counts)
    public List<float> values = []; // shown value per slot at this level
    public List<float> maxValues = []; // full-bar value per slot; missing = 1
    public List<List<int>> playerIndexMap = []; // per slot: car attributes that rise with it
    public List<List<int>> petIndexMap = []; // per slot: pet attributes that rise with it
    public List<List<int>> playerSkillMap = []; // per slot: car skill indexes that rise; negative skipped
    public List<List<int>> petSkillMap = []; // per slot: pet skill indexes that rise; negative skipped
    [Link<LanguageConfig>] public List<int> languageIds = []; // attribute names
    public List<string> units = []; // unit per slot; "*" writes no unit

    protected override void Columns(IColumns c)
    {
        c.Add(ref attrIndexes); c.Add(ref values); c.Add(ref maxValues); c.Add(ref playerIndexMap); c.Add(ref petIndexMap);
        c.Add(ref playerSkillMap); c.Add(ref petSkillMap); c.Add(ref languageIds); c.Add(ref units);
    }
}
