using System.Numerics;
using Game;

namespace ContentBuilder.Design;

/// <summary>The arena of each group of ranks, from the first to the last. Its model and its map have the same name.</summary>
static class Arenas
{
    public sealed record Arena(string Name, string Sky, int Cars = 8);

    public static readonly Arena[] All =
    [
        new("meadow",  "#6fc3ff", Cars: 6),
        new("beach",   "#59d0e8"),
        new("farm",    "#8fc9ff"),
        new("site",    "#7d93e0"),
        new("snow",    "#a8d4ff"),
        new("candy",   "#3ec9c4"),
        new("harbour", "#3f4fa8"),
        new("oasis",   "#f7c98c"),
        new("garden",  "#c9b6ff"),
        new("stadium", "#4b5fc8"),
    ];
}

/// <summary>
/// A match of 8 cars lasts 1 to 2 minutes: a cut of 4.5 units every 7.5 s, until hardly any ground is left,
/// and the last two cars have 20 s to finish.
/// </summary>
static class SceneConfig
{
    public static IEnumerable<string[]> Rows => Row.Sheet(
        Arenas.All.Select((arena, i) => Place(1 + i, arena.Name, 7001 + i, 51001 + i, arena.Sky, arena.Cars))
            .Concat(Rooms)
            .Concat(Arenas.All.Select((arena, i) => Place(31 + i, "home", 7031 + i, 51031, arena.Sky)))
            .Concat(Soldiers.All.Select((soldier, i) => Merge(soldier, i % Arenas.All.Length))));

    static IEnumerable<Row> Rooms =>
    [
        //    id  map         model name   sky
        Place(16, "workshop", 7016, 51016, "#5a4a86"),
        Place(17, "cave",     7017, 51017, "#3b3558"),
        Place(21, "lottery",  7021, 51021, "#ffb84d"),
    ];

    static Row Merge(Soldier soldier, int arena) => Place(100 + soldier.Id, "merge", 7101 + arena, 51101, Arenas.All[arena].Sky);

    /// <param name="cars">0 where nobody fights; with 6, beginners have more time and more ground.</param>
    static Row Place(int id, string map, int model, int name, string sky, int cars = 0) => new()
    {
        ["id"] = id,
        ["modelId"] = model,
        ["dataPath"] = $"data/maps/{map}.bytes",
        ["textID"] = name,
        ["backColor"] = sky,
        ["scale"] = Vector3.One,
        ["rotation"] = Vector3.Zero,
        ["gameMapWidth"] = cars > 0 ? Toys.Arenas.Width : 12,
        ["gameMapHeight"] = cars > 0 ? Toys.Arenas.Depth : 12,
        ["sceneBgm"] = cars > 0 ? ["data/music/battle01.mp3", "data/music/battle02.mp3"] : Array.Empty<string>(),

        // The ground is cut off piece by piece, until the last two cars fight against the clock.
        ["scaleTime"] = cars == 6 ? 9f : 7.5f,
        ["scaleLengths"] = (float[])[4.5f],
        ["scaleLengthDelta"] = 0f,
        ["sliceCount"] = cars == 0 ? 0 : cars == 6 ? 16 : 20,
        ["countdownNum"] = 2,
        ["countdown"] = cars == 6 ? 25f : 20f,

        // Soldiers lie about; those who only help less often.
        ["peopleCount"] = cars * 4,
        ["randomPriority"] = Soldiers.All.Select(soldier => (int[])[soldier.Id, soldier.Kind == ESoldierKind.DPS ? 10 : 4]),
    };
}
