namespace Game;

public sealed class CupRewardConfig(string path = "data/configs/cuprewardconfig.bytes") : Table<CupRewardConfigItem>(path)
{
    /// <summary>A new list by ascending cups.</summary>
    public List<CupRewardConfigItem> GetSortList() => [.. dataLst.OrderBy(row => row.cupCount)];

    /// <summary>The first reward still ahead. -1 stands for the player's best cup count ever.</summary>
    public CupRewardConfigItem? GetNextRewardConfig(int currentCupCount)
    {
        int cups = Cups(currentCupCount);
        return GetSortList().Find(row => row.cupCount > cups);
    }

    /// <summary>The last reward already reached. -1 stands for the player's best cup count ever.</summary>
    public CupRewardConfigItem? GetLastRewardConfig(int currentCupCount)
    {
        int cups = Cups(currentCupCount);
        return GetSortList().FindLast(row => row.cupCount <= cups);
    }

    static int Cups(int cups) => cups == -1 ? Global.GameDataManager.historyHighestCup : cups;
}

public sealed class CupRewardConfigItem : ConfigItem
{
    // id: reward id; save keeps claimed ids
    public int rewardType; // ERankRewardType 1 gold, 2 diamond, 3 box, 4 rank, 5 car, 6 soldier
    public int rewardId; // what is given, by rewardType (BoxConfig, CupRankConfig.rankId, CarConfig or SoldierConfig)
    public int cupCount; // best cup count that unlocks it; unique
    public int rewardCount; // amount for gold and diamonds

    protected override void Columns(IColumns c)
    {
        c.Add(ref rewardType); c.Add(ref rewardId); c.Add(ref cupCount); c.Add(ref rewardCount);
    }

    public ERankRewardType RewardType => (ERankRewardType)rewardType;

    /// <summary>Empty for rewards without a name, and for one whose row is missing.</summary>
    public string GetRewardName()
    {
        var tables = Global.ConfigManager;
        return RewardType switch
        {
            ERankRewardType.Gold => $"金币{rewardCount}",
            ERankRewardType.Diamond => $"钻石{rewardCount}",
            ERankRewardType.Box => Text(tables.boxConfig.GetItem(rewardId)?.name),
            ERankRewardType.RankIcon => Text(tables.sceneConfig.GetItem(tables.cupRankCofnig.GetConfigItemByRankId(rewardId)?.sceneID ?? 0)?.textID),
            ERankRewardType.Car => Text(tables.carConfig.GetItem(rewardId)?.name),
            ERankRewardType.Player => Text(tables.soldierConfig.GetItem(rewardId)?.name),
            _ => "",
        };

        static string Text(int? textId) => textId is { } known ? LanguageConfig.GetValue(known) : "";
    }
}
