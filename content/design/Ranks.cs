using Game;

namespace ContentBuilder.Design;

/// <summary>The ten groups of ranks and their steps.</summary>
static class Ranks
{
    /// <param name="Cups">Won or lost by place, the last for all lower places. Beginners never lose any.</param>
    /// <param name="Steps">Cups at which each step begins.</param>
    public sealed record Group(int Id, string Color, int AiLevel, int[] Cups, int[] Steps);

    /// <summary>
    /// Playing 45 minutes a day, and an hour and a half on the first: platinum on day 1, diamond on day 2, master on day 4,
    /// grandmaster on day 5, legend on day 7, the highest group on day 8.
    /// The highest group has enemies for every level up to the top. Its steps lie close together, because a good place brings
    /// the enemies of three steps higher. There must be 31 steps in all: the game knows the last one by its number.
    /// </summary>
    public static readonly Group[] All =
    [
        //       colour    AI cups by place              steps
        new(1,  "#8fd16a", 1, [20, 15, 11,  8,  6,  4], [0, 15, 40]),
        new(2,  "#d99a5b", 1, [16, 12,  9,  6,  4,  3], [80, 120, 170]),
        new(3,  "#a9b8d6", 1, [16, 12,  8,  5,  3,  2], [230, 310, 400]),
        new(4,  "#ffc22a", 2, [16, 11,  7,  4,  2,  0], [460, 560, 650]),
        new(5,  "#5fd0c0", 2, [15, 10,  6,  3,  0, -2], [750, 950]),
        new(6,  "#5ca4ff", 3, [15, 10,  6,  2, -1, -4], [1150, 1400]),
        new(7,  "#a05cff", 3, [12,  8,  5,  1, -2, -6], [1660, 1890]),
        new(8,  "#ff6fb5", 4, [12,  8,  4,  1, -3, -7], [2130, 2400]),
        new(9,  "#ff8a2b", 4, [12,  8,  4,  0, -4, -8], [2650, 2880]),
        new(10, "#ff4d4d", 5, [12,  8,  4, -1, -5, -9], [3100, 3550, 4000, 4450, 4900, 5350, 5850, 6400, 7000]),
    ];
}

static class CupRankConfig
{
    // Bronze chest for the winner, iron for the next two, wood for everybody.
    static readonly int[] chests = [3, 2, 2, 1, 1, 1];

    static IEnumerable<(Ranks.Group Group, int Step, int Cups)> Steps =>
        Ranks.All.SelectMany(group => group.Steps.Select((cups, step) => (group, step, cups)));

    public static IEnumerable<string[]> Rows => Row.Sheet(Steps.Select((rank, index) => new Row
    {
        ["id"] = index + 1,
        ["rankId"] = rank.Group.Id,
        ["rankName"] = 50000 + rank.Group.Id,
        ["levelName"] = 50101 + rank.Step,
        ["cupCount"] = rank.Cups,
        ["rankIcon"] = $"rank_{rank.Group.Id}",
        ["rankBgColor"] = rank.Group.Color,
        ["rankMatchReward"] = rank.Group.Cups.Select((change, place) => (int[])[change, chests[place]]),
        ["sceneID"] = rank.Group.Id,
        ["titleSceneID"] = 30 + rank.Group.Id,
        ["matchMap"] = $"map_{rank.Group.Id}",
        ["basicAILevel"] = rank.Group.AiLevel,
        ["enemyLevel"] = (int[])[EnemyLevel(rank.Cups), EnemyLevel(rank.Cups)],
    }));

    /// <summary>
    /// A little behind what most players have with that many cups; after a good match the game takes the enemies of three steps higher,
    /// who are their equals.
    /// </summary>
    static int EnemyLevel(int cups) => Math.Clamp(Math.Min(cups / 110, 3 + cups / 250), 1, Growth.Top);
}

/// <summary>
/// The cup road. What is designed by hand stands in CupRewardConfig.csv; here are the gates between ranks,
/// and what waits for those who never stop.
/// </summary>
static class CupRewardConfig
{
    public static IEnumerable<string[]> Rows => Row.Sheet(
        Ranks.All.Select(group => Reward(200 + group.Id, ERankRewardType.RankIcon, group.Id, group.Steps[0], 0))
            .Concat(Enumerable.Range(1, 36).Select(i => Further(i, 5600 + i * 400)))
            .Append(Reward(999, ERankRewardType.Gold, 0, 99999, 1))); // the end of the road, never reached

    /// <summary>Chests in turn with diamonds, and with gold once there are no repairs left to hurry: merges turn it into cups.</summary>
    static Row Further(int i, int cups)
    {
        if (i % 2 == 1) return Reward(300 + i, ERankRewardType.Box, 5, cups, 1);
        return cups < Ranks.All[^1].Steps[^1]
            ? Reward(300 + i, ERankRewardType.Diamond, 0, cups, 60)
            : Reward(300 + i, ERankRewardType.Gold, 0, cups, 200_000);
    }

    static Row Reward(int id, ERankRewardType type, int what, int cups, int count) => new()
    {
        ["id"] = id,
        ["rewardType"] = type,
        ["rewardId"] = what,
        ["cupCount"] = cups,
        ["rewardCount"] = count,
    };
}
