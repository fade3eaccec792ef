namespace Game;

public sealed class AiLevelConfig(string path = "data/configs/ailevelconfig.bytes") : Table<AiLevelConfigItem>(path);

public sealed class AiLevelConfigItem : ConfigItem
{
    // id: AI level; 0 = newcomer matches, consecutive ids
    public float huntHpLeft; // hunt phase starts below this player health fraction
    public float huntHpRight; // or above this player health fraction
    public float killingPercent; // killing phase when this > cars alive / cuts left
    public float huntTime; // seconds of a hunt phase
    public bool autoRecover; // AI cars may recover by themselves
    public bool getPlayer; // AI cars may pick up soldiers
    public bool addPlayer; // AI cars may add soldiers
    public bool swapPlayer; // AI cars may swap soldiers
    public bool killTarget; // AI cars may go for the kill
    public float damageValue; // AI damage factor on the player's car
    public int attackTotal; // attacks on the player before the count refills
    [Positive] public float attackResetDelay; // seconds until refill
    public float huntDistance; // hunt distance

    protected override void Columns(IColumns c)
    {
        c.Add(ref huntHpLeft); c.Add(ref huntHpRight); c.Add(ref killingPercent); c.Add(ref huntTime); c.Add(ref autoRecover);
        c.Add(ref getPlayer); c.Add(ref addPlayer); c.Add(ref swapPlayer); c.Add(ref killTarget); c.Add(ref damageValue);
        c.Add(ref attackTotal); c.Add(ref attackResetDelay); c.Add(ref huntDistance);
    }
}
