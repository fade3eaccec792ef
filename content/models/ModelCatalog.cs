namespace Toys;

/// <summary>Every model of the game by name. A file from an artist's own tool can take the place of any of them: content/models/NAME.glb.</summary>
public static class ModelCatalog
{
    /// <param name="Reach">How far darkening in the creases looks, and how strong it is.</param>
    /// <param name="Ground">The ground under the model darkens it, too.</param>
    /// <param name="Levels">3: close-up, battle and shadow; 1: scenery that exists once.</param>
    public sealed record Recipe(Func<Part> Make, float Reach = .45f, float Strength = .58f, bool Ground = true, int Levels = 3);

    public static readonly IReadOnlyDictionary<string, Recipe> All = List();

    static Dictionary<string, Recipe> List()
    {
        var all = new Dictionary<string, Recipe>();
        foreach (var (type, hat, skin, hair, trousers) in Soldiers.Types)
            all["soldiers/" + type] = new(() => Soldiers.Soldier(hat, skin, hair, trousers), .35f, .6f, false);
        all["soldiers/rig"] = new(() => Soldiers.Soldier("helmet").Animate(SoldierClips.Battle()).Animate(ShowClips.All()), 0, 0, Levels: 1);
        foreach (string type in Cars.Types)
            for (int stage = 1; stage <= 3; stage++)
            {
                int s = stage;
                all[$"cars/{type}_{stage}"] = new(() => Cars.Make(type, s), .45f, .58f);
            }
        Gear(all, "gear", ("mortar", Toys.Gear.Mortar), ("watergun", Toys.Gear.WaterGun), ("hammer", Toys.Gear.Hammer), ("wrench", Toys.Gear.Wrench), ("briefcase", Toys.Gear.Briefcase), ("radio", Toys.Gear.Radio),
            ("cane", Toys.Gear.ClosedUmbrella), ("sword", Toys.Gear.Sword), ("disc", Toys.Gear.Disc), ("paw", Toys.Gear.LuckyPaw), ("pillow", Toys.Gear.Pillow), ("umbrella", Toys.Gear.OpenUmbrella), ("drum", Toys.Gear.Drum), ("blaster", Props.Blaster));
        Gear(all, "bullets", ("orange", () => Toys.Gear.Fruit("orange", "#FF9838", "#4CCB66")), ("apple", () => Toys.Gear.Fruit("apple", "#FF4D4D", "#4CCB66")), ("drop", Toys.Gear.Drop), ("shell", Toys.Gear.Shell), ("egg", Toys.Gear.Egg), ("ball", Scenery.Ball));
        Gear(all, "pets", ("plane", () => Toys.Gear.Plane(false)), ("plane_wreck", () => Toys.Gear.Plane(true)), ("dish", Toys.Gear.Dish), ("flysword", Toys.Gear.FlyingSword), ("pigeon", Toys.Gear.Pigeon),
            ("roadblock", () => Toys.Gear.RoadBlock(false)), ("roadblock_smashed", () => Toys.Gear.RoadBlock(true)), ("batgun", Toys.Gear.BatGun));
        all["effects/bubble"] = new(Toys.Gear.Bubble, 0, 0, Levels: 1);
        all["effects/finger"] = new(Toys.Gear.Hand, 2, .4f, false, Levels: 1);
        foreach (var (name, make) in new (string, Func<Part>)[] { ("crate", Props.Crate), ("barrel", Props.Barrel), ("tyres", Props.Tyres), ("palm", Props.Palm), ("barrier", Props.Barrier) }) all["props/" + name] = new(make, .45f, .6f);
        foreach (var (name, make) in new (string, Func<Part>)[]
        {
            ("garden", Scenery.Garden), ("podium", Scenery.Podium), ("bunting", Scenery.Bunting), ("balloon_red", () => Scenery.Balloon("balloon_red", "#FF6558", "#FFF8EA")), ("balloon_gold", () => Scenery.Balloon("balloon_gold", "#FFC928", "#FF8A2B")),
            ("cloud_1", () => Scenery.Cloud("cloud_1", 1)), ("cloud_2", () => Scenery.Cloud("cloud_2", 5)),
        }) all["scenery/" + name] = new(make, 0, 0, Levels: 1);
        return all;
    }

    static void Gear(Dictionary<string, Recipe> all, string folder, params (string Name, Func<Part> Make)[] things)
    {
        foreach (var (name, make) in things) all[$"{folder}/{name}"] = new(make, .2f, .45f, false);
    }

    /// <summary>The files of a model: near.glb, far.glb, shadow.glb.</summary>
    public static IReadOnlyList<(string Name, byte[] Bytes)> Build(Recipe recipe)
    {
        string[] names = ["near.glb", "far.glb", "shadow.glb"];
        var files = new (string, byte[])[recipe.Levels];
        for (int level = 0; level < recipe.Levels; level++)
        {
            Shape.Level = level;
            try
            {
                var part = recipe.Make();
                if (level < 2 && recipe.Reach > 0) part.Bake(recipe.Reach, recipe.Strength, recipe.Ground);
                if (level > 0) part.Trim(level == 1 ? .14f : .34f);
                files[level] = (names[level], part.ToGlb());
            }
            finally { Shape.Level = 0; }
        }
        return files;
    }
}
