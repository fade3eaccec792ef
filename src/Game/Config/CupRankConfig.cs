namespace Game;

public sealed class CupRankConfig(string path = "data/configs/cuprankconfig.bytes") : Table<CupRankConfigItem>(path);

public sealed class CupRankConfigItem : ConfigItem
{
    // id: rank step id
    public int rankId; // rank group; several steps share one
    [Link<LanguageConfig>] public int rankName; // group name
    [Link<LanguageConfig>] public int levelName; // step name, shown after group name
    public int cupCount; // cups needed; unique, lowest row 0
    public string rankIcon = ""; // sprite name of the step's icon
    public string rankBgColor = ""; // HTML colour text
    [Link<BoxConfig>] public List<List<int>> rankMatchReward = []; // per place [cup change, box id]; last entry for later places
    [Link<SceneConfig>] public int sceneID; // match scene of this step
    [Link<SceneConfig>] public int titleSceneID; // home scene of this step
    public string matchMap = ""; // sprite name of match map picture
    public List<int> enemyLevel = []; // entry 0 enemy car level, entry 1 enemy soldier level
    [Link<AiLevelConfig>] public int basicAILevel; // lowest AI level at this step

    protected override void Columns(IColumns c)
    {
        c.Add(ref rankId); c.Add(ref rankName); c.Add(ref levelName); c.Add(ref cupCount); c.Add(ref rankIcon);
        c.Add(ref rankBgColor); c.Add(ref rankMatchReward); c.Add(ref sceneID); c.Add(ref titleSceneID); c.Add(ref matchMap);
        c.Add(ref enemyLevel); c.Add(ref basicAILevel);
    }
}
