namespace Game;

public sealed class CupRewardConfig(string path = "data/configs/cuprewardconfig.bytes") : Table<CupRewardConfigItem>(path);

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
}
