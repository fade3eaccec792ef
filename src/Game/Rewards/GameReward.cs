namespace Game;

/// <summary>One thing that the player gets. For gold, diamonds and cups the id says nothing.</summary>
public record struct GameReward(ERankRewardType rewardType, int rewardId, int rewardCount);
