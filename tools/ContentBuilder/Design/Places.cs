using System.Numerics;

namespace ContentBuilder.Design;

/// <summary>The arena of each group of ranks. Arenas share scenes; sky, music and name differ.</summary>
static class Arenas
{
    public sealed record Arena(string Scene, string Sky, int Cars = 8);

    public static readonly Arena[] All =
    [
        new("meadow", "#6fc3ff", 6), new("beach", "#59d0e8"), new("farm", "#8fc9ff"), new("meadow", "#a58bff"), new("beach", "#ff9f7a"),
        new("farm", "#ffb25e"), new("meadow", "#3f4fa8"), new("beach", "#2f7fc8"), new("farm", "#ff8fb0"), new("meadow", "#ffc84a"),
    ];

    public static int Model(string scene) => scene switch { "meadow" => 7001, "beach" => 7002, "farm" => 7003, "workshop" => 7016, "cave" => 7017, "lottery" => 7021, "home" => 7031, _ => 7101 };
}

/// <summary>A match of 8 cars lasts 1 to 2 minutes: 13 cuts of 4.5 units, one every 7.5 s, and the last two cars have 20 s to finish.</summary>
static class SceneConfig
{
    public static IEnumerable<string[]> Rows => Row.Sheet(Arenas.All.Select((arena, i) => Place(i + 1, arena.Scene, i == 0 ? "meadow_first" : arena.Scene, 51001 + i, arena.Sky, arena.Cars))
        .Append(Place(16, "workshop", "workshop", 51016, "#5a4a86")).Append(Place(17, "cave", "cave", 51017, "#3b3558")).Append(Place(21, "lottery", "lottery", 51021, "#ffb84d"))
        .Concat(Arenas.All.Select((arena, i) => Place(31 + i, "home", "home", 51031, arena.Sky)))
        .Concat(Soldiers.All.Select(soldier => Place(100 + soldier.Id, "merge", "merge", 51101, "#5ca4ff"))));

    static Row Place(int id, string scene, string map, int name, string sky, int cars = 0) => new()
    {
        ["id"] = id, ["modelId"] = Arenas.Model(scene), ["dataPath"] = $"data/maps/{map}.bytes", ["textID"] = name, ["backColor"] = sky, ["scale"] = Vector3.One, ["rotation"] = Vector3.Zero,
        ["gameMapWidth"] = cars > 0 ? 26f : 12f, ["gameMapHeight"] = cars > 0 ? 31f : 12f, ["sceneBgm"] = cars > 0 ? ["data/music/battle01.mp3", "data/music/battle02.mp3"] : Array.Empty<string>(),
        ["scaleTime"] = cars == 6 ? 9f : 7.5f, ["scaleLengths"] = (float[])[4.5f], ["scaleLengthDelta"] = 0f, ["sliceCount"] = cars == 0 ? 0 : cars == 6 ? 11 : 13,
        ["countdownNum"] = 2, ["countdown"] = cars == 6 ? 25f : 20f, ["peopleCount"] = cars * 4,
        // Those who only help lie about less often.
        ["randomPriority"] = Soldiers.All.Select(soldier => (int[])[soldier.Id, soldier.Kind == Game.ESoldierKind.DPS ? 10 : 6]),
    };
}
