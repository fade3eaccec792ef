namespace Game;

/// <summary>The merge scene.</summary>
public sealed partial class MergeEntity : HomeRoom
{
    /// <summary>Server seconds at which the boosts end.</summary>
    public long AddGoldtime { get; set; }
    public long AddSpeedtime { get; set; }

    /// <summary>The soldier type that duels here.</summary>
    public int curplayerid { get; set; }
    public bool isMergeStart { get; private set; }
    public int showPlayerCount { get; private set; }

    public void SetEmptyPosCount(int players, int normalGroups, int tempGroups) { }
    public void AddPlayers(int playerId, int count) => showPlayerCount += count;
    public void AddTempGroup() { }
    public void AddGoldEntity() { }
    public void ExitGold(bool now) { }
    public void StartMerge(PlayerInfo playerInfo) => isMergeStart = true;
    public void StartMergeClick() { }
    public void SetAnimSpeed(float speed) { }
    /// <summary>Everyone who stands here throws at the bird.</summary>
    public void AttackBird() { }
    public override void OnExit() => (isMergeStart, showPlayerCount) = (false, 0);
}
