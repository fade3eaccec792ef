using static System.MathF;
using static Toys.Colors;

namespace Toys;

// The garden of the main menu, and the podium in it.
public static partial class Places
{
    /// <param name="Tree">Two stand behind the car, two larger ones at the sides.</param>
    /// <param name="Things">Two of the arena's obstacles.</param>
    sealed record Garden((string A, string B) Bushes, Func<Shape> Tree, Func<Shape> Tall, (string A, string B) Things);

    /// <summary>An obstacle of the arenas as a thing in the background.</summary>
    static Shape Prop(string name, float size = 1) => Far(() => Whole(ModelCatalog.All["props/" + name].Make())).Scale(size);

    /// <summary>Three storeys, snow on each.</summary>
    static Shape Pine() => Shape.Lathe(8, (.2f, 0), (.16f, .6f), (0, .6f)).Paint("#A0684A", .1f).Add(
        [.. Enumerable.Range(0, 3).SelectMany(k => (Shape[])
        [
            Shape.Lathe(10, (1 - k * .24f, .5f + k * .62f), (.1f, 1.5f + k * .62f), (0, 1.5f + k * .62f)).Paint("#3FAE8E", .1f).Fade(.8f, 1.1f),
            Shape.Lathe(10, (.62f - k * .16f, .93f + k * .62f), (.08f, 1.56f + k * .62f), (0, 1.6f + k * .62f)).Paint(White, .1f),
        ])]);

    static Shape Lollipop(string a, string b) => Shape.Cylinder(.07f, .07f, 1.5f, .01f, 8).Paint(White, .5f).Add(
        Shape.Cylinder(.72f, .72f, .3f, .1f, 24)
            .Paint(a, .9f)
            .PaintFaces(p => Shape.Sector(p, 12) % 2 == 0 ? b : null)
            .Turn(90, 0, 0)
            .Move(0, 2, .15f));

    static readonly Dictionary<string, Garden> gardens = new()
    {
        ["meadow"] = new(
            Bushes: ("#8BE070", "#6FD465"),
            Tree: () => Tree(2.3f),
            Tall: () => Prop("palm", 1.7f),
            Things: ("crate", "barrel")),

        ["beach"] = new(
            Bushes: ("#7FE0A0", "#5FCF8C"),
            Tree: () => Prop("palm", 1.25f),
            Tall: () => Prop("palm", 1.8f),
            Things: ("beachball", "swimring")),

        ["farm"] = new(
            Bushes: ("#A8D94E", "#8FC83E"),
            Tree: () => Tree(2.3f, crown: "#7FBF3A", light: Coral),
            Tall: () => Tree(3, crown: "#8CCB3F", light: "#B4E05A"),
            Things: ("haystack", "pumpkin")),

        ["site"] = new(
            Bushes: ("#E8C25A", "#D9A844"),
            Tree: () => Tree(2.3f, crown: "#FF9F45", light: "#FFC35C"),
            Tall: () => Tree(3, crown: "#F28A3C", light: "#FFB04F"),
            Things: ("pipe", "cone")),

        ["snow"] = new(
            Bushes: ("#FFFFFF", "#DCEBFF"),
            Tree: Pine,
            Tall: () => Pine().Scale(1.4f),
            Things: ("snowman", "present")),

        ["candy"] = new(
            Bushes: ("#FF9EC4", "#FFFFFF"),
            Tree: () => Lollipop("#FF5A8C", White),
            Tall: () => Lollipop("#47D9D0", "#FFF3C9").Scale(1.5f),
            Things: ("donut", "macarons")),

        ["harbour"] = new(
            Bushes: ("#5FBFB0", "#4AA89E"),
            Tree: () => Lantern(2.6f, "#FFE98A"),
            Tall: () => Prop("container", 1.6f),
            Things: ("container", "barrel")),

        ["oasis"] = new(
            Bushes: ("#57CC80", "#3FB56B"),
            Tree: () => Prop("cactus", 1.3f),
            Tall: () => Prop("palm", 1.8f),
            Things: ("pot", "cactus")),

        ["garden"] = new(
            Bushes: ("#FFC9E6", "#D9B8FF"),
            Tree: () => Prop("blossom", 1.1f),
            Tall: () => Prop("blossom", 1.5f),
            Things: ("flowerpot", "hedge")),

        ["stadium"] = new(
            Bushes: ("#79D98C", "#5FCB77"),
            Tree: () => Tree(2.3f),
            Tall: () => Lantern(4, "#FFFBE0"),
            Things: ("cone", "barrel")),
    };

    /// <summary>What grows in the arena, on a ring of lawn.</summary>
    static Shape Grown(Arenas.Theme theme, Random random, int count, float from, float to)
    {
        var s = new Shape();
        for (int k = 0; k < count; k++)
        {
            float a = random.NextSingle() * Tau, r = from + random.NextSingle() * (to - from);
            s.Add(At(theme.Growth(random.NextSingle()), Cos(a) * r, 0, Sin(a) * r, random.Next(360), 1.1f));
        }
        return s;
    }

    /// <summary>The garden looks like the arena of the player's rank. Its lawn lies at -0.45; a race track leads from the podium to the viewer.</summary>
    public static Part Home(string arena)
    {
        var random = new Random(5);
        var (theme, garden) = (Arenas.Themes[arena], gardens[arena]);
        var lawn = Island(9.5f, theme.Tile.A, theme.Tile.B, theme.Soil.Top, random).Add(Grown(theme, random, 70, 4.8f, 9));

        // High at the sides and low in the middle: there the sky shows behind the car.
        var land = new Shape();
        for (int k = 0; k < 15; k++)
        {
            float a = PI * (.06f + k * .063f), x = Cos(a) * 8.4f;
            land.Add(At(
                Bush(Min(.34f + Abs(x) * .16f, 1.3f) + random.NextSingle() * .2f, k % 2 == 0 ? garden.Bushes.A : garden.Bushes.B),
                x, 0, Sin(a) * 8.4f));
        }
        land.Add(
            At(garden.Tall(), -7.2f, 0, 2.4f),
            At(garden.Tall(), 7.2f, 0, 2.2f, 90),
            At(Prop(garden.Things.A), -4.2f, 0, 3.2f, 20, 1.1f),
            At(Prop(garden.Things.B), -5.3f, 0, 2, 0, 1.1f),
            At(Prop(garden.Things.B), 4.2f, 0, 3.3f, -20, 1.1f),
            At(Prop(garden.Things.A), 5.4f, 0, 2.3f, 70, 1.1f));

        // kerbs in the arena's colours
        for (int k = 0; k < 19; k++)
            foreach (float x in new[] { -1.48f, 1.48f })
                land.Add(Shape.Box(.22f, .12f, .44f, .04f).Paint(k % 2 == 0 ? theme.Kerb.A : theme.Kerb.B, .4f).Move(x, .05f, -1.4f - k * .44f));
        foreach (float x in new[] { -2.1f, 2.1f })
            land.Add(
                At(Prop("tyres"), x, 0, -3.1f, 0, .8f),
                At(Prop("cone"), x * 1.1f, 0, -4.2f, 0, .9f));
        land.Cut(Unseen);

        // the place under the podium, and the track with its start line
        var flat = Shape.Patch(Scenery.Circle(4.6f, 48, 0, 0, .02f)).Paint(arena == "meadow" ? "#F7E3A6" : theme.Light, 0).Add(
            Shape.Tile(-1.4f, 1, 1.4f, 9.3f).Paint("#8C97E6", .1f).Move(0, .01f, 0));
        const float square = .28f;
        for (int x = 0; x < 10; x++)
            for (int z = 0; z < 3; z++)
                flat.Add(Shape.Tile(x * square - 1.4f, 2.3f + z * square, (x + 1) * square - 1.4f, 2.3f + (z + 1) * square)
                    .Paint((x + z) % 2 == 0 ? White : "#4A4478", .1f)
                    .Move(0, .02f, 0));

        Part Swaying(string name, Shape shape, float x, float z) => new(name, x, -.45f, z, shape.Cut(Unseen));
        var moves = new Clip("idle", eased: false)
            .TurnWave("flags", Round, 8, 5, 0, .6f)
            .MoveWave("balloon_1", Round, 2, .25f, .35f, 0)
            .MoveWave("balloon_2", Round, 3, .2f, .3f, 0, .4f)
            .MoveWave("balloon_3", Round, 1, 1.2f, .4f, 0, .2f)
            .MoveWave("clouds", Round, 1, 1.4f, 0, 0)
            .TurnWave("tree_1", Round, 6, 0, 0, 1.3f)
            .TurnWave("tree_2", Round, 5, 0, 0, 1.3f, .3f)
            .TurnWave("tall_1", Round, 7, 1, 0, 1.6f)
            .TurnWave("tall_2", Round, 6, 1, 0, 1.6f, .5f);

        return new Part("home")
            .Add(new Part("plants", 0, -.45f, 0, land))
            .Bake(.6f, .5f, ground: false)
            .Add(
                new Part("lawn", 0, -.45f, 0, lawn.Cut(Unseen)),
                new Part("path", 0, -.42f, 0, flat),
                Swaying("tree_1", garden.Tree(), -3.1f, 6.9f),
                Swaying("tree_2", garden.Tree(), 3.2f, 6.9f),
                Swaying("tall_1", garden.Tall().Turn(0, 40, 0), -5.2f, 5.4f),
                Swaying("tall_2", garden.Tall().Turn(0, 150, 0), 5.4f, 5.2f),
                new Part("flags", 0, 2.4f, 5.6f, Scenery.Bunting().Scale(.68f).Move(0, -2.85f, 0)),
                new Part("balloon_1", -2.7f, -.6f, 17, Scenery.Balloon(Coral, Ivory)),
                new Part("balloon_2", 2.9f, -1.3f, 20, Scenery.Balloon(Gold, "#FF8A2B")),
                new Part("balloon_3", .3f, -1.6f, 34, Scenery.Balloon(SkyBlue, Ivory)),
                new Part("clouds", 0, -.45f, 0, Clouds(random, 9, 24, -6)),
                new Part("effect-petals", 0, 2.2f, 1))
            .Animate(moves);
    }

    /// <summary>
    /// A turntable for the car, and before it room for up to nine of the crew; the front centre is Pos_0.
    /// The game stands this at height -0.45.
    /// </summary>
    public static Part Podium()
    {
        const float back = 1.2f, step = .16f, top = .6f;

        // a step to stand on, with a white line, and the drum of the turntable
        var stage = Shape.Lathe(56, (2.98f, 0), (2.98f, .1f), (2.9f, step), (2.62f, step)).Paint(Ivory, .5f).Add(
            Shape.Lathe(56, (2.62f, step), (1.7f, step)).Paint("#5CC8F5", .3f),
            Shape.Lathe(56, (1.72f, .1f), (1.7f, top - .12f), (1.62f, top - .03f), (1.5f, top - .03f)).Paint(Coral, .6f),
            Shape.Line(.07f, true, Scenery.Circle(2.5f, 56)).Paint(White, .3f).Move(0, step + .01f, 0));

        // lamps round the drum
        for (int k = 0; k < 22; k++)
        {
            float a = (k + .5f) * Tau / 22;
            stage.Add(Shape.Ball(.13f, .13f, .13f, 1).Paint(k % 2 == 0 ? "#FFF6C0" : Gold, -.8f).Move(Cos(a) * 1.71f, .36f, Sin(a) * 1.71f));
        }

        // the table that turns: a star within a ring
        var table = Shape.Lathe(52, (1.53f, top - .06f), (1.53f, top), (1.5f, top + .01f), (0, top + .01f)).Paint("#FFD95E", .4f).Add(
            Shape.Patch(Scenery.Star(1.2f, .5f)).Paint("#FFE99A", .4f).Move(0, top + .02f, 0),
            Shape.Line(.06f, true, Scenery.Circle(1.36f, 48)).Paint("#FFF6D0", .4f).Move(0, top + .025f, 0));

        // In a half circle round the car; whoever is added stands farther out.
        (float x, float z)[] spots =
        [
            (0, -1.62f),
            (-.5f, -2.1f), (.5f, -2.1f),
            (1.75f, .4f), (-1.75f, .4f),
            (-1.36f, -1.26f), (-.7f, -1.48f), (.7f, -1.48f), (1.36f, -1.26f),
        ];

        // files are seen from the other side: x is mirrored
        return new Part("podium")
            .Add(new Part("stage", 0, 0, back, stage))
            .Bake(.4f, .5f)
            .Add(new Part("turntable", 0, 0, back).Add(new Part("Pos_car", 0, top, 0, table.Move(0, -top, 0))))
            .Add([.. spots.Select((p, i) => new Part("Pos_" + i, -p.x, step, p.z))]);
    }
}
