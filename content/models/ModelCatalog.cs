/*
 * Maps the name of a model to a recipe for building it, and turns a recipe into the bytes of its
 * files. The table holds only functions, so filling it builds no model; Build calls the function
 * later, once for each level of detail. For each run it sets the static Shape.Level, lets the
 * recipe make its part, darkens the creases, drops small pieces and writes the result as GLB.
 */
using static Toys.Colors;

namespace Toys;

/// <summary>Every model of the game by name. A file from an artist's own tool can take the place of any of them: content/models/NAME.glb.</summary>
public static class ModelCatalog
{
    /// <param name="Reach">How far darkening in the creases looks, and how strong it is.</param>
    /// <param name="Ground">The ground under the model darkens it, too.</param>
    /// <param name="Levels">3: close-up, battle and shadow; 1: scenery that exists once.</param>
    /// <param name="Trim">Loose pieces below this size are left out of the battle level.</param>
    /// <param name="First">Scenery that is always far away starts with the battle level.</param>
    public sealed record Recipe(
        Func<Part> Make, float Reach = .45f, float Strength = .58f, bool Ground = true, int Levels = 3, int First = 0, float Trim = .14f);

    /// <summary>
    /// Filled once, when the class is first used. An exception in List would surface there as a
    /// TypeInitializationException.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, Recipe> All = List();

    /// <summary>
    /// Entries are set through the indexer, so a name that comes twice doesn't fail: the later
    /// recipe replaces the earlier one. The order of the blocks matters for that reason.
    /// </summary>
    static Dictionary<string, Recipe> List()
    {
        var all = new Dictionary<string, Recipe>();

        foreach (var (type, hat, skin, hair, trousers, shirt) in Soldiers.Types)
            all["soldiers/" + type] = new(() => Soldiers.Soldier(hat, skin, hair, trousers, shirt), Reach: .35f, Strength: .6f, Ground: false);
        // Carries the clips that the soldiers above are not given here. Reach 0 skips the
        // darkening, and one level means that only near.glb is written.
        all["soldiers/rig"] = new(
            () => Soldiers.Soldier("helmet").Animate(SoldierClips.Battle()).Animate(SoldierClips.Characters()).Animate(ShowClips.All()),
            Reach: 0, Strength: 0, Levels: 1);

        foreach (string type in Cars.Types)
            for (int stage = 1; stage <= 3; stage++)
            {
                // A for loop has one variable for all its rounds, and the recipe runs long after
                // the loop. Without this copy every car would be made with stage 4. The foreach
                // variable type is new in each round and needs no copy.
                int s = stage;
                all[$"cars/{type}_{stage}"] = new(() => Cars.Make(type, s), Reach: .45f, Strength: .58f, Trim: .21f);
            }
        all["cars/rig"] = new(CarClips.Rig, Reach: 0, Strength: 0, Levels: 1);

        Small(all, "gear",
            ("mortar", Gear.Mortar),
            ("watergun", Gear.WaterGun),
            ("hammer", Gear.Hammer),
            ("wrench", Gear.Wrench),
            ("briefcase", Gear.Briefcase),
            ("radio", Gear.Radio),
            ("cane", Gear.ClosedUmbrella),
            ("sword", Gear.Sword),
            ("disc", Gear.Disc),
            ("paw", Gear.LuckyPaw),
            ("pillow", Gear.Pillow),
            ("umbrella", Gear.OpenUmbrella),
            ("drum", Gear.Drum),
            ("collar", Gear.Collar));
        Small(all, "bullets",
            ("orange", () => Gear.Fruit("orange", "#FF9838", Green)),
            ("apple", () => Gear.Fruit("apple", Scarlet, Green)),
            ("drop", Gear.Drop),
            ("shell", Gear.Shell),
            ("egg", Gear.Egg),
            ("ball", Gear.Ball));
        Small(all, "pets",
            ("plane", () => Gear.Plane(false)),
            ("plane_wreck", () => Gear.Plane(true)),
            ("dish", Gear.Dish),
            ("flysword", Gear.FlyingSword),
            ("pigeon", Gear.Pigeon),
            ("roadblock", () => Gear.RoadBlock(false)),
            ("roadblock_smashed", () => Gear.RoadBlock(true)),
            ("batgun", Gear.BatGun));

        // Reach is measured in the model's own units. Digger and helper are enlarged ten times, so
        // their 3.5 matches the .35 of the mechanics; the enlarged wheel has 2 for the same
        // reason.
        foreach (var (name, make, reach) in new (string, Func<Part>, float)[]
        {
            ("digger", People.Digger, 3.5f),
            ("helper", People.Helper, 3.5f),
            ("worker", () => People.Mechanic(false), .35f),
            ("worker_fast", () => People.Mechanic(true), .35f),
            ("bird", Visitors.Bird, 3),
            ("tree", Visitors.BananaTree, .45f),
            ("coin", Visitors.Coin, .3f),
            ("duck", Visitors.Duck, .8f),
            ("wheel", People.Wheel, 2),
        })
            all["actors/" + name] = new(make, Reach: reach, Strength: .58f, Ground: false);
        all["actors/car_rig"] = new(Rigs.Workshop, Reach: 0, Strength: 0, Levels: 1);
        all["actors/camera_path"] = new(Rigs.CavePath, Reach: 0, Strength: 0, Levels: 1);

        // File names count from 1, so Kinds[0] becomes box_1. The position in Kinds is thus part
        // of the name: inserting a kind renames those after it.
        for (int i = 0; i < Boxes.Kinds.Length; i++)
        {
            // Looks the kind up now; inside the recipe, i would already be past the end of the
            // array.
            string kind = Boxes.Kinds[i];
            all[$"boxes/box_{i + 1}"] = new(() => Boxes.Make(kind), Reach: 2.6f, Strength: .5f);
        }
        for (int grade = 1; grade <= 3; grade++)
        {
            // A copy, as for the stages of the cars: grade is 4 by the time a recipe runs.
            int g = grade;
            all["props/key_" + g] = new(() => Visitors.Key(g), Reach: 8, Strength: .4f, Ground: false);
        }

        all["effects/bubble"] = new(Gear.Bubble, Reach: 0, Strength: 0, Levels: 1);
        all["effects/finger"] = new(Gear.Hand, Reach: 2, Strength: .4f, Ground: false, Levels: 1);

        foreach (var (name, make) in new (string, Func<Part>)[]
        {
            ("crate", Props.Crate),
            ("barrel", Props.Barrel),
            ("tyres", Props.Tyres),
            ("palm", Props.Palm),
            ("barrier", Props.Barrier),
            ("rock", Props.Rock),
            ("haystack", Props.Haystack),
            ("cone", Props.Cone),
            ("pipe", Props.Pipe),
            ("marker_normal", () => Props.Marker(false)),
            ("marker_coin", () => Props.Marker(true)),
        })
            all["props/" + name] = new(make, Reach: .45f, Strength: .6f);
        // These share the folder with the props above, so a theme prop of the same name takes the
        // place of the common one.
        foreach (var (name, make) in ThemeProps.All)
            all["props/" + name] = new(make, Reach: .45f, Strength: .55f);

        // First: 1 with a single level builds the arena once, with Shape.Level at 1.
        foreach (string name in Arenas.Names)
            all["arenas/" + name] = new(() => Arenas.Make(name), Reach: 0, Strength: 0, Levels: 1, First: 1);
        foreach (var (name, make) in new (string, Func<Part>)[]
        {
            ("workshop", Places.Workshop),
            ("cave", Places.Cave),
            ("lottery", Places.Lottery),
        })
            all["places/" + name] = new(make, Reach: 0, Strength: 0, Levels: 1);
        // Every arena name needs a home and a merge place as well, so a new name must be known to
        // Arenas.Make, Places.Home and Places.Merge.
        foreach (string name in Arenas.Names)
        {
            all["places/home_" + name] = new(() => Places.Home(name), Reach: 0, Strength: 0, Levels: 1);
            all["places/merge_" + name] = new(() => Places.Merge(name), Reach: 0, Strength: 0, Levels: 1);
        }
        all["scenery/podium"] = new(Scenery.Podium, Reach: 0, Strength: 0, Levels: 1);
        // Names are compared with their case, so this one is found only with the capital P.
        all["prefabs/Pos"] = new(Places.Podium, Reach: 0, Strength: 0, Levels: 1);
        return all;
    }

    /// <summary>
    /// One recipe for small things: a short reach, no darkening from the ground, and the usual
    /// three levels.
    /// </summary>
    static void Small(Dictionary<string, Recipe> all, string folder, params (string Name, Func<Part> Make)[] things)
    {
        foreach (var (name, make) in things) all[$"{folder}/{name}"] = new(make, Reach: .2f, Strength: .45f, Ground: false);
    }

    /// <summary>The files of a model: near.glb, far.glb, shadow.glb.</summary>
    public static IReadOnlyList<(string Name, byte[] Bytes)> Build(Recipe recipe)
    {
        // Chosen by position and not by level: an arena starts at level 1, yet its only file is
        // near.glb. Levels can be 3 at most, as there are three names.
        string[] names = ["near.glb", "far.glb", "shadow.glb"];
        var files = new (string, byte[])[recipe.Levels];
        for (int i = 0; i < recipe.Levels; i++)
        {
            int level = recipe.First + i;
            // Has to be set before Make, which builds its shapes for this level. The finally block
            // returns it to 0 even after a failure, so later shapes come out in full detail.
            Shape.Level = level;
            try
            {
                // Made anew for each level, since Bake and Trim change the part they are given.
                var part = recipe.Make();
                // Runs before Trim, so small pieces still count for the creases even if they are
                // dropped afterwards. Level 2, the shadow, is left out.
                if (level < 2 && recipe.Reach > 0) part.Bake(recipe.Reach, recipe.Strength, recipe.Ground);
                // The first file is never trimmed, whatever its level. A loose piece of size .2
                // stays in the far version of a prop (.14), goes from that of a car (.21), and
                // goes from both shadows (.34).
                if (i > 0) part.Trim(level == 1 ? recipe.Trim : .34f);
                files[i] = (names[i], part.ToGlb());
            }
            finally { Shape.Level = 0; }
        }
        return files;
    }
}
