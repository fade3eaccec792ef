namespace Game;

public sealed class AiCarUnlockConfig(string path = "data/configs/aicarunlockconfig.bytes") : Table<AiCarUnlockConfigItem>(path);

public sealed class AiCarUnlockConfigItem : ConfigItem
{
    // id: unlock step id; file order decides
    public float unLockCup; // unlocks when cups are greater than this (float)
    [Link<CarConfig>] public List<int> unlockID = []; // car ids; one becomes a new AI opponent

    protected override void Columns(IColumns c)
    {
        c.Add(ref unLockCup); c.Add(ref unlockID);
    }
}
