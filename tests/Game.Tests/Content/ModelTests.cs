/*
 * Builds models and animation sets from their sources in memory and checks them against what the
 * game asks for: names of parts, states, events and timings. Models come from ModelCatalog and are
 * searched part by part through Walk; animation sets come through Set, which runs the builder's
 * own step. The last tests look at geometry instead: they cut arena floors to find gaps and send
 * rays down onto the seats of the cars. Most checks carry the model or state in their message,
 * because one test goes through many of them.
 */
using System.Numerics;
using ContentBuilder.Models;
using Engine;
using Toys;

namespace Game.Tests.Content;

/// <summary>What the game's code looks for by name: without it nothing fails, things just hang or never happen.</summary>
public class ModelTests : GameTest
{
    /// <summary>
    /// Runs the maker of the one controller with this name and reads its bytes back as the game's
    /// type. A name without a source makes Single throw.
    /// </summary>
    static AnimationSet Set(string name)
    {
        var made = new AnimationStep().Assets(Sources).Single(asset => asset.Path == $"data/animations/{name}.controller");
        return AnimationSet.FromBytes(made.Make()[0].Bytes);
    }

    /// <summary>
    /// The names are parted by spaces. A name that has a space itself can't stand in that list and
    /// goes into withSpace.
    /// </summary>
    [Theory]
    [InlineData("soldiers/*", "weapon_l weapon_l_point weapon_r weapon_r_point point_head point_effect", "Bip001 Spine1")]
    [InlineData("cars/*_?", "point_ride")]
    [InlineData("cars/rocket_?", "point_ride002 point_ride003 point_ride004 point_ride005 point_ride006 point_ride007")]
    [InlineData("cars/banana_?", "point_ride001 point_ride002 point_ride003 point_ride004")]
    [InlineData("cars/watermelon_?", "point_ride001 point_ride002 point_ride003 point_ride004")]
    [InlineData("cars/bat_?", "paoguan01 paoguan02")]
    [InlineData("pets/plane", "body_fly1 body_fly2 body_fly3 body_fly4 qiang_effect")]
    [InlineData("pets/batgun", "point_effort point_effort_zidan")]
    [InlineData("bullets/*", "trail")]
    [InlineData("boxes/*", "xiangzi03")]
    [InlineData("arenas/*", "ground_ceil ground_floor")]
    [InlineData("actors/digger", "weapon_r_point")]
    [InlineData("actors/helper", "fenghuolun_l fenghuolun_r")]
    [InlineData("prefabs/Pos", "Pos_0 Pos_1 Pos_2 Pos_3 Pos_4 Pos_5 Pos_6 Pos_7 Pos_8")]
    public void ModelsHaveThePointsThatCodeLooksFor(string pattern, string names, string? withSpace = null)
    {
        var models = ModelCatalog.All.Where(m => System.IO.Enumeration.FileSystemName.MatchesSimpleExpression(pattern, m.Key)).ToList();
        // A pattern that matches nothing would otherwise pass without checking a single model.
        Assert.NotEmpty(models);
        foreach (var (model, recipe) in models)
        {
            var parts = recipe.Make().Walk().Select(p => p.part).ToList();
            foreach (string name in withSpace == null ? names.Split(' ') : [.. names.Split(' '), withSpace])
                Assert.True(parts.Any(p => p.Name == name), $"{model} lacks {name}");
            // Parts without a shape, such as mere points, don't count towards the limit of 32.
            Assert.True(parts.Count(p => p.Shape != null) <= 32, $"{model} has too many parts that move");
        }
    }

    [Fact]
    public void TheBoxHangsUprightBelowTheBird()
    {
        var bird = ModelCatalog.All["actors/bird"].Make();
        Assert.Equal("root", bird.Name);
        var path = new[] { "Bip001", "Bip001 Pelvis", "Bip001 R Thigh", "Bip001 R Calf", "Bip001 R Foot", "weapon_r" };
        // Goes down one child at a time, so a part that is renamed, doubled or put in between
        // breaks the chain and Single throws.
        Assert.Equal("weapon_r", path.Aggregate(bird, (part, name) => part.Children.Single(c => c.Name == name)).Name);
    }

    [Fact]
    public void RigOfTheWorkshopHasBothLayoutsWithAPlaceForTheCar()
    {
        var rig = ModelCatalog.All["actors/car_rig"].Make();
        var states = Set("worker");
        Assert.Equal("root", rig.Name);
        Assert.Contains(rig.Children, layout => layout.Name.Contains("normal"));
        Assert.Contains(rig.Children, layout => !layout.Name.Contains("normal"));
        // In each layout one group has "car" in its name and must not be empty. Any other group is
        // named after a state of the worker set, and that state has to loop.
        foreach (var layout in rig.Children)
        {
            Assert.NotEmpty(Assert.Single(layout.Children, group => group.Name.Contains("car")).Children);
            foreach (var group in layout.Children.Where(group => !group.Name.Contains("car")))
                Assert.True(states.Find(group.Name)?.Loops, group.Name);
        }
    }

    /// <summary>States that loop, states that play once, and lengths in seconds that the game's timing allows.</summary>
    [Theory]
    [InlineData("soldier-*",
        "idle1 idle2 run climbhovering dizzy dofix down fix gamewin spawn loop_attack",
        "idle3:2-4 attack:0.5-1 climbup:0.15-0.3 climbdown:0.15-0.3 death:0-4 recover:0.5-1 attack_start:0-1 attack_end:0-1")]
    [InlineData("soldier-show",
        "idle_1 idle_2 run gamewin show_1 show_2",
        "recover:0-1 attack:0-1 climbup:0-1 game_1:0-3 game_10:0-3 win_1:0-3 win_10:0-3 lose_1:0-3 lose_10:0-3")]
    [InlineData("car-battle", "idle move shake fix", "hitaway:0.8-1.2 boom:1-14 attack:0-2 hit:0-2")]
    [InlineData("car-show", "show_1 show_2 fix_normal fix_pro", "")]
    [InlineData("box", "idle_1 idle_2 idle_3 idle_4 loop_open", "baoxiang_win:2-8 baoxiang_lose:2-8 open:0.8-1.5 fall:0-2")]
    [InlineData("digger",
        "idle_1 idle_2 idle_3 idle_4 idle_5 idle_6 move move_2 move_3 digging digging2 digging3 rudiv_move1 rudiv_move2 rudiv_dig1 rudiv_dig6",
        "up:0-2 down:0-2 rudiv_birth1:0-2 rudiv_leave4:0-2 rudiv_skill5:2-8")]
    [InlineData("worker", "fix_relax1 fix_relax2 fix_relax3", "")]
    [InlineData("duck", "choujiang_idle1 choujiang_idle2", "choujiang_birth1:0-3 choujiang_birth2:0-3 choujiang_start1:1-4 choujiang_start2:1-4")]
    [InlineData("pet-*", "", "destory:0-3")]
    public void SetsHaveTheStatesThatCodePlays(string pattern, string loops, string once)
    {
        foreach (string file in Directory.GetFiles(Path.Combine(Sources.Content, "animations"), pattern + ".xml"))
        {
            string name = Path.GetFileNameWithoutExtension(file);
            // The pattern soldier-* also finds soldier-show, which has other states and a row of
            // its own.
            if (pattern.EndsWith('*') && name == "soldier-show") continue;
            var set = Set(name);
            foreach (string state in loops.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                Assert.True(set.Find(state)?.Loops, $"{name} {state} must loop");
            foreach (string entry in once.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                // "idle3:2-4" becomes idle3, 2 and 4: the state, and its shortest and longest time
                // in seconds. A state name with a hyphen would be torn apart here.
                var words = entry.Split(':', '-');
                var state = set.Find(words[0]);
                Assert.True(state is { Loops: false }, $"{name} {words[0]} must end");
                // Length divided by speed is the time the state really takes: 3 seconds at double
                // speed count as 1.5.
                Assert.InRange(state!.Length / state.Speed, float.Parse(words[1]), float.Parse(words[2]) + 0.001f);
            }
        }
    }

    [Theory]
    [InlineData("soldier-dog", "attack_start", "attack_begin")]
    [InlineData("soldier-swordman", "attack_start", "attack_begin")]
    [InlineData("soldier-fancier", "attack", "attack_begin")]
    [InlineData("soldier-show", "game_7", "anim_fight")]
    [InlineData("finger", "attack", "finger_stick")]
    [InlineData("box", "open", "baoxiang_open_end")]
    [InlineData("box", "baoxiang_win", "boxing_hit_effect baoxiang_effect baoxiang_end")]
    [InlineData("box", "baoxiang_lose", "boxing_hit_effect baoxiang_end")]
    [InlineData("digger", "digging", "loop_anim_begin dig_event loop_anim_end")]
    [InlineData("digger", "idle_3", "loop_anim_begin loop_anim_end")]
    [InlineData("digger", "idle_4", "loop_anim_begin loop_anim_end")]
    [InlineData("digger", "digging2", "loop_anim_begin loop_anim_end")]
    [InlineData("digger", "digging3", "loop_anim_begin loop_anim_end")]
    [InlineData("digger", "rudiv_birth3", "rudiv_birth_end")]
    [InlineData("digger", "rudiv_dig5", "dig_event rudiv_dig_end")]
    [InlineData("digger", "rudiv_leave2", "rudiv_leave_end")]
    public void EventsThatScenesWaitForAreThereInOrder(string set, string state, string events)
    {
        // Repeated events shrink to their first occurrence and events not asked for are dropped,
        // so the rest can be compared as one string. Several hits before baoxiang_end, for
        // example, still give "boxing_hit_effect baoxiang_end".
        var found = Set(set).Find(state)!.Events.Select(e => e.Item2).Distinct().Where(events.Split(' ').Contains);
        Assert.Equal(events, string.Join(' ', found));
    }

    [Fact]
    public void HelpersHitTheBoxWhenItJumps()
    {
        var (box, helpers) = (Set("box").Find("baoxiang_win")!, Set("digger"));
        // The helpers' states must last as long as the box's, to two decimals, or the two would
        // drift apart.
        for (int i = 1; i <= 5; i++) Assert.Equal(box.Length, helpers.Find($"rudiv_skill{i}")!.Length, 2);
        // Events hold their time as a fraction of the state, so the length turns it into seconds.
        // Each hit may miss its planned blow by 0.05 seconds.
        var hits = box.Events.Where(e => e.Item2 == "boxing_hit_effect").Select(e => e.Item1 * box.Length).ToArray();
        Assert.Equal(Boxes.Blows.Length, hits.Length);
        for (int i = 0; i < hits.Length; i++) Assert.InRange(hits[i], Boxes.Blows[i] - 0.05f, Boxes.Blows[i] + 0.05f);
    }

    /// <summary>Whoever looked at the edge of a shrunken arena saw the sky through thin lines.</summary>
    [Fact]
    public void GroundsBreakWithoutSlits()
    {
        // The floor is cut at z = -26, and the new face is examined along the upright line at x =
        // 20.3.
        const float edge = 26, along = 20.3f;
        foreach (string arena in Arenas.Names)
        {
            var floor = ModelCatalog.All["arenas/" + arena].Make().Walk().Single(p => p.part.Name == "ground_floor").part.Shape!;
            var whole = new Mesh { Vertices = [.. floor.V.Select(v => v.P)], Triangles = [.. floor.I] };
            var rest = whole.Split(new(0, 0, -edge), -Vector3.UnitZ, Color.White)[1];
            // So far each triangle of the new face reaches on one upright line.
            var filled = new List<(float Low, float High)>();
            foreach (var corners in rest.Triangles.Select(i => rest.Vertices[i]).Chunk(3))
            {
                // Triangles with all corners on the cutting plane make up the new face; the others
                // belong to the old surface.
                if (!corners.All(corner => MathF.Abs(corner.Z + edge) < 0.001f)) continue;
                List<float> heights = [];
                for (int i = 0; i < 3; i++)
                {
                    var (a, b) = (corners[i], corners[(i + 1) % 3]);
                    // An edge counts when exactly one of its ends lies left of the line. Upright
                    // edges never do, so the division can't be by zero. An edge from (20, 0) to
                    // (21, -2) meets the line at 0.3 of its way, at height -0.6.
                    if (a.X < along != b.X < along) heights.Add(float.Lerp(a.Y, b.Y, (along - a.X) / (b.X - a.X)));
                }
                if (heights.Count > 0) filled.Add((heights.Min(), heights.Max()));
            }
            // Min throws on an empty list, so a cut that leaves no face along this line fails as
            // well.
            float reached = filled.Min(stretch => stretch.Low);
            // Sweeps upwards from the lowest stretch, and each one must begin no higher than the
            // filled part reaches. Stretches 0 to 1 and 1 to 3 are closed, while 0 to 1 and 1.2 to
            // 3 leave a gap. The maximum is needed because a short stretch may lie within a longer
            // one.
            foreach (var (low, high) in filled.Order())
            {
                Assert.True(low < reached + 0.001f, $"{arena} is open between {reached} and {low}");
                reached = MathF.Max(reached, high);
            }
        }
    }

    [Fact]
    public void EverySeatHasABenchBelowIt()
    {
        LoadDesign();
        Assert.NotEmpty(Tables.carConfig.dataLst);
        foreach (var car in Tables.carConfig.dataLst)
        {
            string path = Tables.modelConfig.GetItem(car.carModelId[0])!.resource;
            var solid = new TriangleTree();
            // Cuts the folder and the ending off the resource path, which leaves the key of the
            // catalog, such as cars/normal_1.
            string name = path["data/models/".Length..^".prefab".Length];
            foreach (var (part, world) in ModelCatalog.All[name].Make().Walk())
            {
                if (part.Shape is not { } s) continue;
                // Each part has its own space, so its corners are brought into that of the whole
                // car before the triangles are gathered.
                var corners = s.V.ConvertAll(v => Vector3.Transform(v.P, world));
                for (int i = 0; i < s.I.Count; i += 3) solid.Add(corners[s.I[i]], corners[s.I[i + 1]], corners[s.I[i + 2]], 0);
            }
            // The tree must be built after the last triangle is added and before the first ray is
            // sent.
            solid.Build();
            foreach (var seat in car.standPos)
            {
                // Goes in as the longest distance of interest and comes back as the distance to
                // the hit. If nothing is hit it stays 1, which fails the check below.
                float drop = 1;
                var above = new Vector3(-seat.X, seat.Y + 0.4f, seat.Z); // files are mirrored in x
                // The ray starts 0.4 above the seat, so the accepted drop of 0.1 to 0.45 allows a
                // surface from 0.3 above the seat point to 0.05 below it. The tiny slant leaves no
                // component of the direction at zero.
                solid.Hit(above, new Vector3(1e-5f, -1, 1e-5f), ref drop, out _);
                Assert.True(drop is > 0.1f and < 0.45f, $"{path}: nothing to sit on at {seat}, but something {drop - 0.4f} below");
            }
        }
    }
}
