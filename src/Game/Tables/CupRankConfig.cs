namespace Game;

public sealed class CupRankConfig(string path = "data/configs/cuprankconfig.bytes") : Table<CupRankConfigItem>(path)
{
    /// <summary>A new list by ascending cups.</summary>
    public List<CupRankConfigItem> GetSortList() => [.. dataLst.OrderBy(row => row.cupCount)];

    /// <summary>The step reached with that many cups, or the next one above (none at the top). -1 stands for the player's cups now.</summary>
    public CupRankConfigItem? GetRankConfigItem(bool isNext, int cup) => Step(isNext, cup == -1 ? Global.GameDataManager.cup : cup);

    /// <summary>As <see cref="GetRankConfigItem"/>, with -1 standing for the player's best cup count ever.</summary>
    public CupRankConfigItem? GetHighestRankConfigItem(bool isNext, int cup) => Step(isNext, cup == -1 ? Global.GameDataManager.historyHighestCup : cup);

    /// <summary>The lowest step of a rank group. -1 stands for the group below the player's own, from 1 to 9.</summary>
    public CupRankConfigItem? GetConfigItemByRankId(int rankId)
    {
        if (rankId == -1) rankId = Math.Clamp((GetRankConfigItem(false, -1)?.rankId ?? 1) - 1, 1, 9);
        return GetSortList().Find(row => row.rankId == rankId);
    }

    /// <summary>The level of the enemies' cars (0) or soldiers (any other type) at the player's step; 1 where the table gives none.</summary>
    public int GetLevelforCup(int leveltype, bool carTrial)
    {
        var levels = (carTrial ? GetConfigItemByRankId(-1) : GetRankConfigItem(false, -1))?.enemyLevel;
        int index = leveltype != 0 ? 1 : 0;
        return levels != null && index < levels.Count ? levels[index] : 1;
    }

    // Fewer cups than the lowest step asks for still mean the lowest step.
    CupRankConfigItem? Step(bool isNext, int cups)
    {
        var steps = GetSortList();
        int above = steps.FindIndex(row => row.cupCount > cups);
        if (isNext) return above < 0 ? null : steps[above];
        return above < 0 ? steps.LastOrDefault() : steps[Math.Max(above - 1, 0)];
    }
}

public sealed class CupRankConfigItem : ConfigItem
{
    // id: rank step id
    public int rankId; // rank group; several steps share one
    [Link<LanguageConfig>] public int rankName; // group name
    [Link<LanguageConfig>] public int levelName; // step name, shown after group name
    public int cupCount; // cups needed; unique, lowest row 0
    [Sprite] public string rankIcon = ""; // sprite name of the step's icon
    public string rankBgColor = ""; // HTML colour text
    [Link<BoxConfig>(Entry = 1), AtLeast(1)] public List<List<int>> rankMatchReward = []; // per place [cup change, box id]; last entry for later places
    [Link<SceneConfig>] public int sceneID; // match scene of this step
    [Link<SceneConfig>] public int titleSceneID; // home scene of this step
    [Sprite] public string matchMap = ""; // sprite name of match map picture
    [AtLeast(2)] public List<int> enemyLevel = []; // entry 0 enemy car level, entry 1 enemy soldier level
    [Link<AiLevelConfig>] public int basicAILevel; // lowest AI level at this step

    protected override void Columns(IColumns c)
    {
        c.Add(ref rankId); c.Add(ref rankName); c.Add(ref levelName); c.Add(ref cupCount); c.Add(ref rankIcon);
        c.Add(ref rankBgColor); c.Add(ref rankMatchReward); c.Add(ref sceneID); c.Add(ref titleSceneID); c.Add(ref matchMap);
        c.Add(ref enemyLevel); c.Add(ref basicAILevel);
    }
}
