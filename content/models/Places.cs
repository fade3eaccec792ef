using System.Numerics;
using static System.MathF;

namespace Toys;

/// <summary>The scenes outside the matches, each one model: home, merge stage, workshop, cave, lottery. Cameras look from the south and down.</summary>
public static class Places
{
    const string Gold = "#FFC629", Dark = "#3B3558", Cream = "#FFF1D6", Wood = "#D99A5E";

    /// <summary>Made as simple as for the battle camera: things in the background.</summary>
    static Shape Far(Func<Shape> make)
    {
        int level = Shape.Level;
        Shape.Level = 1;
        try { return make(); }
        finally { Shape.Level = level; }
    }

    /// <summary>All cameras look down and north.</summary>
    static bool Unseen(Vector3 middle, Vector3 normal) => normal.Y < -.5f || normal.Z > .75f;

    static Shape At(Shape shape, float x, float y, float z, float turn = 0, float size = 1) => shape.Scale(size, size, size).Turn(0, turn, 0).Move(x, y, z);
    static Shape Whole(Part part)
    {
        var all = new Shape();
        foreach (var (p, world) in part.Walk())
            if (p.Shape is { } s) all.Add(s.Copy().Map(v => { v.P = Vector3.Transform(v.P, world); v.N = Vector3.TransformNormal(v.N, world); return v; }));
        return all;
    }

    static Shape Bush(float r, bool light) => Shape.Ball(r * 2, r * 1.7f, r * 2, 2).Paint(light ? "#8BE070" : "#6FD465", .1f).Fade(.82f, 1.08f).Move(0, r * .4f, 0);
    static Shape Tree(float h) => Shape.Lathe(8, (.2f, 0), (.14f, h * .5f), (0, h * .5f)).Paint("#B97845", .1f).Add(Shape.Ball(h * .75f, h * .62f, h * .75f, 2).Paint("#4CCB66", .1f).Fade(.8f, 1.1f).Move(0, h * .68f, 0), Shape.Ball(h * .45f, h * .4f, h * .45f, 2).Paint("#78E070", .1f).Fade(.85f, 1.1f).Move(h * .24f, h * .5f, -h * .18f));
    static Shape Lantern(float h, string light) => Shape.Cylinder(.07f, .05f, h, .01f, 8).Paint(Dark, .5f).Add(Shape.Ball(.34f, .4f, .34f, 2).Paint(light, -1).Move(0, h + .14f, 0), Shape.Lathe(8, (.22f, 0), (.05f, .14f), (0, .16f)).Paint(Dark, .5f).Move(0, h + .3f, 0));

    /// <summary>A round island: flat top at height 0, overhanging edge, soil that runs to a point.</summary>
    static Shape Island(float r, string top, string rim, string soil, Random rnd, float depth = 5)
    {
        var s = Shape.Lathe(48, (r - .15f, -.4f), (r, -.22f), (r - .05f, -.06f), (r - .25f, 0), (r * .7f, 0)).Paint(rim, 0).Add(Shape.Lathe(48, (r * .7f, 0), (r * .4f, .005f), (0, .005f)).Paint(top, 0), Shape.Lathe(24, (0, -depth), (r * .3f, -depth * .75f), (r * .6f, -depth * .45f), (r * .82f, -depth * .22f), (r - .35f, -.4f)).Paint(soil, 0).Fade(.7f, 1.05f));
        int n = (int)(r * 5);
        for (int k = 0; k < n; k++)
        {
            float a = k * Tau / n, q = rnd.NextSingle();
            s.Add(Shape.Box(1.25f, .7f + q * .6f, .6f, .28f, 1).Paint(rim, 0).Fade(.9f, 1).Turn(0, 90 - a * 57.3f, 0).Move(Cos(a) * (r - .25f), -.45f - q * .25f, Sin(a) * (r - .25f)));
        }
        return s;
    }

    static Shape Meadow(Random rnd, int count, float from, float to)
    {
        var s = new Shape();
        for (int k = 0; k < count; k++)
        {
            float a = rnd.NextSingle() * Tau, r = from + rnd.NextSingle() * (to - from), x = Cos(a) * r, z = Sin(a) * r;
            if (k % 3 > 0) for (int b = 0; b < 3; b++) s.Add(Shape.Lathe(4, (.06f, 0), (0, .24f)).Turn(b * 20 - 20, b * 50, b * 24 - 24).Paint("#6FC247", 0).Move(x + b * .08f - .08f, 0, z));
            else s.Add(Shape.Lathe(7, (.1f, .01f), (.08f, .06f), (0, .06f)).Paint(k % 2 == 0 ? "#FFFFFF" : "#FF9EC4", 0).Move(x, 0, z), Shape.Lathe(6, (.045f, .05f), (0, .09f)).Paint("#FFD34D", 0).Move(x, 0, z));
        }
        return s;
    }

    static Shape Clouds(Random rnd, int count, float radius, float y) => Far(() =>
    {
        var s = new Shape();
        for (int k = 0; k < count; k++)
        {
            float a = PI * (.05f + .9f * (k + .5f) / count), far = radius * (1 + rnd.NextSingle() * .3f);
            for (int i = 0; i < 4; i++) { float r = 1.7f + rnd.NextSingle(); s.Add(Shape.Ball(r * 2, r * 1.5f, r * 2, 2).Paint("#FFFFFF", -.55f).Move(Cos(a) * far + (i - 1.5f) * 2, y + k % 3 * 1.6f + i % 2 * .7f, Sin(a) * far)); }
        }
        return s.Cut(Unseen);
    });

    /// <summary>The garden of the main menu. Its lawn lies at -0.45; the podium of the crew is a model of its own.</summary>
    public static Part Home()
    {
        var rnd = new Random(5);
        var lawn = Island(9.5f, "#A5E06A", "#8FD553", "#E9A468", rnd).Add(Meadow(rnd, 110, 4.6f, 9));
        var land = new Shape();
        // High at the sides and low in the middle: there the sky shows behind the crew.
        for (int k = 0; k < 15; k++)
        {
            float a = PI * (.06f + k * .063f), x = Cos(a) * 8.4f;
            land.Add(At(Bush(Min(.34f + Abs(x) * .16f, 1.3f) + rnd.NextSingle() * .2f, k % 2 == 0), x, 0, Sin(a) * 8.4f));
        }
        foreach (float x in new[] { -3.1f, 3.2f }) land.Add(At(Tree(2.3f), x, 0, 6.9f, x * 40));
        land.Add(At(Far(() => Whole(Props.Palm())), -5.2f, 0, 5.4f, 40, 1.7f), At(Far(() => Whole(Props.Palm())), 5.4f, 0, 5.2f, 150, 1.6f), At(Tree(3), -7.2f, 0, 2.4f), At(Tree(2.6f), 7.2f, 0, 2.2f, 90));
        land.Add(At(Far(() => Whole(Props.Crate())), -4.6f, 0, 2.2f, 20), At(Far(() => Whole(Props.Barrel())), -5.5f, 0, 1.4f), At(Far(() => Whole(Props.Tyres())), 5, 0, 1.7f), At(Far(() => Whole(Props.Barrel())), 5.9f, 0, 2.5f));
        var flat = Shape.Patch(Scenery.Circle(4.6f, 48, 0, 0, .02f)).Add(Shape.Patch(Shape.Round(.3f, 4, (-1.1f, 4f), (1.1f, 4f), (1.5f, 9.2f), (-1.5f, 9.2f)))).Paint("#F7E3A6", 0).Move(0, .03f, 0);
        var sky = At(Whole(Scenery.Bunting()), 0, 0, 5.6f, 0, .68f).Add(At(Whole(Scenery.Balloon("a", "#FF6558", "#FFF8EA")), -2.5f, .4f, 17), At(Whole(Scenery.Balloon("b", Gold, "#FF8A2B")), 2.9f, -.4f, 20), Clouds(rnd, 9, 24, -6));
        land.Cut(Unseen);
        return new Part("home").Add(new Part("plants", 0, -.45f, 0, land)).Bake(.6f, .5f, false).Add(new Part("lawn", 0, -.45f, 0, lawn.Cut(Unseen))).Add(new Part("path", 0, -.45f, 0, flat), new Part("sky", 0, -.45f, 0, sky));
    }

    /// <summary>A turntable for the car, and before it room for up to nine of the crew; the front centre is Pos_0. The game stands this at height -0.45.</summary>
    public static Part Podium()
    {
        const float back = 1.2f, step = .16f, top = .56f;
        var s = Shape.Lathe(56, (2.62f, 0), (2.62f, .1f), (2.55f, step), (2.3f, step)).Paint("#FFF8EA", .5f).Add(Shape.Lathe(56, (2.3f, step), (1.7f, step)).Paint("#5CC8F5", .3f),
            Shape.Lathe(56, (1.72f, .1f), (1.7f, top - .12f), (1.62f, top - .03f), (1.5f, top - .03f)).Paint("#FF6558", .6f), Shape.Line(.07f, true, Scenery.Circle(2.18f, 52)).Paint("#FFFFFF", .3f).Move(0, step + .01f, 0));
        for (int k = 0; k < 22; k++) { float a = (k + .5f) * Tau / 22; s.Add(Shape.Ball(.13f, .13f, .13f, 1).Paint(k % 2 == 0 ? "#FFF6C0" : "#FFC928", -.8f).Move(Cos(a) * 1.71f, .33f, Sin(a) * 1.71f)); }
        var table = Shape.Lathe(52, (1.53f, top - .06f), (1.53f, top), (1.5f, top + .01f), (0, top + .01f)).Paint("#FFD95E", .4f).Add(
            Shape.Patch(Scenery.Star(1.2f, .5f)).Paint("#FFE99A", .4f).Move(0, top + .02f, 0), Shape.Line(.06f, true, Scenery.Circle(1.36f, 48)).Paint("#FFF6D0", .4f).Move(0, top + .025f, 0));
        // In a half circle round the car; whoever is added stands farther out.
        (float x, float z)[] spots = [(0, -1.2f), (-.5f, -1.75f), (.5f, -1.75f), (1.75f, .6f), (-1.75f, .6f), (-1.55f, -.2f), (-.84f, -.85f), (.84f, -.85f), (1.55f, -.2f)];
        // files are seen from the other side: x is mirrored
        return new Part("podium").Add(new Part("stage", 0, 0, back, s)).Bake(.4f, .5f).Add(new Part("turntable", 0, 0, back).Add(new Part("Pos_car", 0, 0, 0, table))).Add([.. spots.Select((p, i) => new Part("Pos_" + i, -p.x, step, p.z))]);
    }

    /// <summary>A round ring at height 0.96 among tents; soldiers stand between radius 3.6 and 4.6 and fight in the middle.</summary>
    public static Part Merge()
    {
        var rnd = new Random(3);
        const float floor = .96f;
        var lawn = Island(11.5f, "#A5E06A", "#8FD553", "#E9A468", rnd).Add(Meadow(rnd, 120, 6, 11));
        var land = new Shape();
        var stage = Shape.Lathe(56, (5.6f, 0), (5.5f, .45f), (5.4f, .5f), (5.25f, .5f)).Paint("#FFF8EA", .4f).Add(Shape.Lathe(56, (5.25f, .3f), (5.2f, floor - .1f), (5.1f, floor), (4.62f, floor)).Paint("#FF6558", .5f), Shape.Lathe(56, (4.62f, floor), (3.5f, floor)).Paint("#FFE08A", .2f), Shape.Lathe(56, (3.5f, floor), (3.3f, floor)).Paint("#FFFFFF", .2f), Shape.Lathe(56, (3.3f, floor), (0, floor)).Paint("#7CD3F2", .2f));
        var marks = Shape.Patch(Scenery.Star(1.9f)).Paint("#A5E6FA", .2f).Add(Shape.Line(.1f, true, Scenery.Circle(2.2f, 44)).Paint("#FFFFFF", .2f)).Move(0, floor + .02f, 0);
        for (int k = 0; k < 24; k++)
        {
            float a = (k + .5f) * Tau / 24;
            stage.Add(Shape.Ball(.3f, .3f, .3f, 1).Paint(k % 2 == 0 ? "#FFF6C0" : "#FFC928", -.7f).Move(Cos(a) * 5.42f, .66f, Sin(a) * 5.42f));
        }
        // tents of the crew behind, flags at the sides, low flowers in front
        Shape Tent(string a, string b) => Shape.Lathe(12, (1.25f, 0), (1.2f, 1.1f), (1.5f, 1.15f), (.5f, 2f), (0, 2.7f)).Paint(a, .3f).PaintFaces(p => Shape.Sector(p, 12) % 2 == 0 ? b : null).Add(Shape.Ball(.22f, .22f, .22f, 1).Paint(Gold, 1).Move(0, 2.75f, 0), Shape.Box(.7f, .9f, .1f, .04f).Paint(Dark, .1f).Move(0, .45f, -1.2f));
        land.Add(At(Tent("#FF6558", "#FFF8EA"), -5.4f, 0, 7.6f, 20, 1.2f), At(Tent("#3D9BFF", "#FFF8EA"), 0, 0, 9.2f, 0, 1.4f), At(Tent("#FFC928", "#FFF8EA"), 5.4f, 0, 7.6f, -20, 1.2f));
        foreach (var (x, z) in new[] { (-7.6f, 3.5f), (7.6f, 3.5f), (-7.8f, -3.2f), (7.8f, -3.2f), (-3.4f, 10), (3.4f, 10.2f) }) land.Add(At(Tree(2.8f + rnd.NextSingle()), x, 0, z, rnd.Next(360)));
        foreach (var (x, z) in new[] { (-6.4f, -6.6f), (6.4f, -6.6f), (-4.4f, -8.4f), (4.4f, -8.4f), (-8.6f, .2f), (8.6f, .2f) }) land.Add(At(Bush(.8f, x > 0), x, 0, z));
        foreach (float x in new[] { -6.3f, 6.3f }) land.Add(At(Lantern(2.2f, "#FFE98A"), x, 0, -4.6f), At(Lantern(2.2f, "#FFE98A"), x, 0, 5));
        land.Cut(Unseen);
        return new Part("merge").Add(new Part("plants", 0, 0, 0, land), new Part("stage", 0, 0, 0, stage)).Bake(.6f, .5f, false).Add(new Part("lawn", 0, 0, 0, lawn.Cut(Unseen))).Add(new Part("marks", 0, 0, 0, marks), new Part("sky", 0, 0, 0, Clouds(rnd, 5, 26, -3)));
    }

    /// <summary>A bright garage: checked floor at height 0.96, a turntable for the car, tools along the walls.</summary>
    public static Part Workshop()
    {
        const float floor = .96f;
        var flat = new Shape();
        for (int x = -5; x < 5; x++) for (int z = -12; z < 6; z++) flat.Add(Shape.Patch((x * 1.7f, -z * 1.7f - 1.7f), (x * 1.7f + 1.7f, -z * 1.7f - 1.7f), (x * 1.7f + 1.7f, -z * 1.7f), (x * 1.7f, -z * 1.7f)).Paint((x + z) % 2 == 0 ? "#DCE6FA" : "#C6D4F2", .3f));
        flat.Add(Shape.Line(.14f, true, Scenery.Rect(15.6f, 27, 1)).Paint(Gold, .2f).Move(0, .03f, -4));
        var table = Shape.Lathe(52, (4.1f, 0), (4.05f, .07f), (3.95f, .1f), (3.5f, .1f)).Paint(Gold, .5f).PaintFaces(p => Shape.Sector(p, 26) % 2 == 0 ? Dark : null).Add(Shape.Lathe(52, (3.5f, .1f), (3.4f, .04f), (0, .04f)).Paint("#8FA3D9", .5f));
        var room = Shape.Box(17.4f, 1.2f, 31, .3f, 1).Paint("#6C78B8", .2f).Move(0, -.62f, -4.5f).Cut((_, n) => n.Y > .9f).Add(
            Shape.Box(17.4f, 5.2f, .5f, .15f, 1).Paint("#FFB45E", .2f).Fade(.92f, 1.04f).Move(0, 2.5f, 10.4f), Shape.Box(17.5f, .5f, .62f, .12f, 1).Paint("#FFF8EA", .4f).Move(0, 5.1f, 10.4f), Shape.Box(17.5f, .4f, .6f, .1f).Paint("#E8703C", .3f).Move(0, .2f, 10.35f));
        foreach (float x in new[] { -8.5f, 8.5f }) room.Add(Shape.Box(.5f, 2.2f, 30, .15f, 1).Paint("#FFB45E", .2f).Move(x, 1, -4.4f), Shape.Box(.62f, .3f, 30, .1f).Paint("#FFF8EA", .4f).Move(x, 2.15f, -4.4f));
        // a big wrench and a gate on the back wall, shelves with tyres
        room.Add(Shape.Box(5.2f, 3.6f, .2f, .1f, 1).Paint("#7FD0FF", .6f).Move(0, 1.9f, 10.1f));
        for (int k = 0; k < 4; k++) room.Add(Shape.Box(5.2f, .1f, .26f, .03f).Paint("#FFFFFF", .4f).Move(0, .5f + k * .9f, 10.08f));
        foreach (float x in new[] { -5.6f, 5.6f })
        {
            room.Add(Shape.Box(3.6f, .16f, 1.1f, .05f).Paint(Wood, .3f).Move(x, 1.7f, 9.6f), Shape.Box(3.6f, .16f, 1.1f, .05f).Paint(Wood, .3f).Move(x, 3, 9.6f));
            for (int k = 0; k < 3; k++) room.Add(Shape.Torus(.4f, .17f, 14, 6).Turn(90, 0, 0).Paint(k == 1 ? "#FFFFFF" : "#46406A", .3f).Move(x + (k - 1) * 1.1f, 2.3f, 9.5f), Shape.Box(.7f, .55f, .7f, .1f).Paint(k == 0 ? "#FF5A4F" : k == 1 ? "#2BD6CB" : Gold, .6f).Move(x + (k - 1) * 1.1f, 3.35f, 9.5f));
            room.Add(At(Far(() => Whole(Props.Tyres())), x * 1.28f, 0, 6.6f, 0, 1.5f), At(Far(() => Whole(Props.Barrel())), x * 1.3f, 0, 4.2f, 0, 1.5f), At(Far(() => Whole(Props.Crate())), x * 1.28f, 0, -7.4f, 20, 1.5f), At(Far(() => Whole(Props.Tyres())), x * 1.3f, 0, -5, 0, 1.5f));
        }
        // tool trolley, work lamps
        foreach (float side in new[] { -1f, 1f })
        {
            var trolley = Shape.Box(1.5f, 1.2f, .9f, .12f, 1).Paint("#FF5A4F", .7f).Move(0, .85f, 0);
            for (int k = 0; k < 3; k++) trolley.Add(Shape.Box(1.3f, .28f, .1f, .04f).Paint("#FF7F6E", .7f).Move(0, .5f + k * .36f, -.44f), Shape.Box(.5f, .07f, .1f, .03f).Paint("#FFFFFF", .9f).Move(0, .52f + k * .36f, -.5f));
            foreach (var (x, z) in new[] { (-.6f, -.3f), (.6f, -.3f), (.6f, .3f), (-.6f, .3f) }) trolley.Add(Shape.Ball(.26f, .26f, .26f, 1).Paint(Dark, .4f).Move(x, .13f, z));
            room.Add(At(trolley, side * 6.6f, 0, .6f, side * 60), At(Lantern(3, "#FFF6C0"), side * 5.4f, 0, 7.4f));
        }
        return new Part("workshop").Add(new Part("room", 0, floor, 0, room)).Bake(.7f, .5f, false).Add(new Part("floor", 0, floor - .02f, 0, flat), new Part("turntable", 0, floor - .1f, 0, table));
    }

    /// <summary>A treasure cave: a low stone stage in the middle, soft earth for digging all round, crystals and rails behind.</summary>
    public static Part Cave()
    {
        var rnd = new Random(8);
        var floor = Shape.Lathe(40, (14, -.6f), (14, -.05f), (12, 0), (8, 0)).Paint("#9A6A72", 0).Add(Shape.Lathe(40, (8, 0), (4, .01f), (0, .01f)).Paint("#B57E78", 0));
        var flat = new Shape();
        for (int k = 0; k < 26; k++)
        {
            float a = k * 2.4f, r = 2.6f + Sqrt(k) * 1.5f;
            flat.Add(Shape.Patch(Scenery.Circle(.5f + rnd.NextSingle() * .7f, 16, Cos(a) * r, Sin(a) * r, .1f, k)).Paint(k % 3 == 0 ? "#8A5A66" : "#C48F82", 0).Move(0, .02f + k * .0006f, 0));
        }
        var stage = Shape.Lathe(36, (1.75f, 0), (1.7f, .2f), (1.6f, .26f), (1.4f, .26f)).Paint("#8C86C9", .3f).Add(Shape.Lathe(36, (1.45f, .2f), (1.42f, .33f), (1.36f, .38f), (0, .38f)).Paint("#B7B0F0", .4f), Shape.Line(.06f, true, Scenery.Circle(1.18f, 36)).Paint(Gold, -.5f).Move(0, .39f, 0));
        var rock = new Shape();
        void Rock(float x, float z, float size, string color, float high) => rock.Add(Shape.Box(size * 1.5f, size * high, size * 1.3f, size * .4f, 1).Paint(color, 0).Fade(.8f, 1.12f).Turn(rnd.Next(-8, 8), rnd.Next(360), rnd.Next(-8, 8)).Move(x, size * high * .35f, z));
        string[] tones = ["#6B5AA0", "#5A4A8C", "#7C69B3"];
        for (int k = 0; k < 30; k++)
        {
            // high behind, low at the sides, open in front
            float a = -.35f + k * (PI + .7f) / 29, sin = Sin(a), r = 11.6f + rnd.NextSingle() * 1.4f;
            Rock(Cos(a) * r, sin * r, 2 + Max(0, sin) * 1.4f, tones[k % 3], 1.2f + Max(0, sin) * 1.8f);
            if (sin > .2f) Rock(Cos(a) * (r + 2.4f), sin * (r + 2.4f), 3.4f, tones[(k + 1) % 3], 3 + sin);
        }
        Shape Crystal(string color)
        {
            var c = new Shape();
            for (int k = 0; k < 4; k++) c.Add(Shape.Lathe(6, (.16f, 0), (.22f, .7f - k * .1f), (0, 1.1f - k * .14f)).Turn(k * 17 - 20, k * 90, k * 12 - 18).Paint(color, -.45f).Move((k - 1.5f) * .2f, 0, k % 2 * .2f));
            return c;
        }
        foreach (var (x, z, size, color) in new[] { (-6.8f, 7, 2f, "#47E0FF"), (7.4f, 6, 1.7f, "#FF8AD8"), (-9.4f, 1.8f, 1.4f, "#FF8AD8"), (9.6f, .6f, 1.5f, "#47E0FF"), (-9, -4.4f, 1.1f, "#A98CFF"), (9, -4.6f, 1.1f, "#8CF0A8") })
            rock.Add(At(Crystal(color), x, 0, z, rnd.Next(360), size));
        // rails with a cart full of gold
        foreach (float x in new[] { -.45f, .45f }) rock.Add(Shape.Box(.1f, .1f, 5, .02f).Paint("#C9CCE0", .8f).Turn(0, 38, 0).Move(5.1f + x * .8f, .12f, 6.6f - x * .6f));
        for (int k = 0; k < 7; k++) rock.Add(Shape.Box(1.5f, .1f, .26f, .03f).Paint("#A0683E", .1f).Turn(0, 38, 0).Move(5.1f + (k - 3) * .44f, .05f, 6.6f + (k - 3) * .56f));
        var cart = Shape.Box(1.2f, .8f, 1.6f, .12f, 1).Warp(p => new(p.X * (1 + p.Y * .3f), p.Y, p.Z * (1 + p.Y * .2f))).Paint("#5C5480", .5f).Move(0, .75f, 0).Add(Shape.Ball(1.15f, .6f, 1.5f, 2).Paint(Gold, 1).Move(0, 1.1f, 0));
        foreach (var (x, z) in new[] { (-.55f, -.5f), (.55f, -.5f), (.55f, .5f), (-.55f, .5f) }) cart.Add(Shape.Cylinder(.22f, .22f, .12f, .03f, 10).Turn(0, 0, 90).Paint(Dark, .5f).Move(x, .32f, z));
        rock.Add(At(cart, 5.3f, 0, 6.9f, 38));
        foreach (var (x, z) in new[] { (-4.6f, 6.4f), (4, -5.6f), (-5.6f, -4.2f), (8, 2.6f) }) rock.Add(At(Lantern(1.6f, "#FFD98A"), x, 0, z));
        // heaps of earth with a little gold, aside from where people walk
        foreach (var (x, z, gold) in new[] { (-6.6f, 2.2f, true), (6.4f, 3.4f, false), (-4.4f, 8.2f, true), (7.6f, -1.6f, true), (-7.8f, -1.4f, false), (3.4f, 8.6f, true) })
        {
            rock.Add(Shape.Lathe(10, (.95f, 0), (.6f, .4f), (0, .62f)).Paint("#A8727A", 0).Move(x, 0, z));
            if (gold) for (int k = 0; k < 5; k++) rock.Add(Shape.Cylinder(.14f, .14f, .06f, .02f, 8).Turn(k * 31 % 60 - 30, 0, k * 47 % 60 - 30).Paint(k % 2 == 0 ? Gold : "#FFDF6B", 1).Move(x + (k - 2) * .17f, .5f - Abs(k - 2) * .09f, z - .35f));
        }
        // the way in: a timber frame, a dark tunnel and a lamp
        rock.Add(Shape.Box(2.7f, 3.1f, 1.2f, .2f, 1).Paint("#2F2748", 0).Move(0, 1.5f, 8.9f));
        foreach (float x in new[] { -1.5f, 1.5f }) rock.Add(Shape.Box(.42f, 3.3f, .42f, .1f, 1).Turn(0, 0, x * 2).Paint(Wood, .2f).Move(x, 1.6f, 8.2f));
        rock.Add(Shape.Box(4, .46f, .46f, .12f, 1).Turn(0, 0, 2).Paint("#C58449", .2f).Move(0, 3.3f, 8.2f), Shape.Box(1.5f, .5f, .12f, .05f).Turn(0, 0, -4).Paint(Cream, .2f).Move(0, 2.75f, 7.92f), Shape.Extrude(.08f, .02f, Scenery.Star(.2f)).Paint(Gold, .9f).Move(0, 2.76f, 7.8f), Shape.Ball(.36f, .42f, .36f, 2).Paint("#FFD98A", -1).Move(1.25f, 2.6f, 7.85f));
        foreach (var (x, z, size, color) in new[] { (-3.1f, 9.3f, 1.5f, "#47E0FF"), (3.3f, 9.9f, 1.9f, "#FF8AD8"), (-5.2f, 5.2f, .9f, "#FF8AD8"), (5.9f, .6f, .9f, "#8CF0A8"), (-5.9f, -.4f, .8f, "#47E0FF") }) rock.Add(At(Crystal(color), x, 0, z, rnd.Next(360), size));
        return new Part("cave").Add(new Part("floor", 0, 0, 0, floor), new Part("stage", 0, 0, 0, stage), new Part("rocks", 0, 0, 0, rock)).Bake(.9f, .5f, false).Add(new Part("earth", 0, 0, 0, flat));
    }

    /// <summary>A little theatre for the lucky duck.</summary>
    public static Part Lottery()
    {
        var s = Shape.Lathe(48, (4.6f, -.7f), (4.6f, -.2f), (4.5f, -.08f), (4.2f, -.08f)).Paint(Gold, .6f).Add(Shape.Lathe(48, (4.25f, -.2f), (4.2f, -.05f), (4.1f, 0), (0, 0)).Paint("#FF7FA8", .5f));
        for (int k = 0; k < 30; k++) { float a = (k + .5f) * Tau / 30; s.Add(Shape.Ball(.24f, .24f, .2f, 1).Paint(k % 2 == 0 ? "#FFFBE0" : "#FF5A8C", -1).Move(Cos(a) * 4.6f, -.38f, Sin(a) * 4.6f)); }
        var flat = Shape.Patch(Scenery.Star(2.9f, .55f)).Paint("#FFD95E", .4f).Add(Shape.Line(.12f, true, Scenery.Circle(3.4f, 48)).Paint("#FFF0F6", .4f)).Move(0, .02f, 0);
        // curtain in folds, drawn aside at the edges
        var curtain = new Shape();
        for (int k = 0; k < 19; k++)
        {
            float a = PI * (.06f + .88f * k / 18f);
            curtain.Add(Shape.Lathe(8, (.5f, -.4f), (.46f, 3.5f), (.4f, 7.4f), (0, 7.4f)).Paint(k % 2 == 0 ? "#8A4DE8" : "#7A3FD9", .3f).Fade(.85f, 1.08f).Move(Cos(a) * 4.9f, 0, Sin(a) * 3.6f + .8f));
        }
        for (int k = 0; k < 11; k++) { float a = PI * k / 10; curtain.Add(Shape.Ball(1.3f, 1.5f, .6f, 2).Paint(k % 2 == 0 ? "#FF5A8C" : Gold, .4f).Move(Cos(a) * 4.7f, 6.6f, Sin(a) * 3.4f + .3f)); }
        // presents and capsules at the sides
        foreach (var (x, z, size, color, ribbon) in new[] { (-2.75f, .9f, 1f, "#3D9BFF", "#FFFFFF"), (2.8f, 1, 1.15f, "#2BD6CB", "#FF5A8C"), (-2.3f, 1.9f, 1.3f, "#FF8A2B", "#FFF6C0"), (2.2f, 2, .9f, "#FF5A4F", Gold) })
            s.Add(At(Shape.Box(.9f, .8f, .9f, .08f, 1).Paint(color, .5f).Move(0, .4f, 0).Add(Shape.Box(.2f, .83f, .93f, .03f).Paint(ribbon, .6f).Move(0, .4f, 0), Shape.Box(.93f, .83f, .2f, .03f).Paint(ribbon, .6f).Move(0, .4f, 0), Shape.Ball(.3f, .2f, .16f, 1).Turn(0, 0, 20).Paint(ribbon, .6f).Move(.14f, .9f, 0).Both()), x, 0, z, x * 14, size));
        for (int k = 0; k < 8; k++) { float a = PI + k * PI / 7, r = 3.75f; s.Add(Shape.Lathe(12, (0, -.26f), (.19f, -.18f), (.26f, 0), (.19f, .18f), (0, .26f)).Paint("#FFFFFF", 1).PaintFaces(p => p.Y > 0 ? k % 2 == 0 ? "#FF4D8B" : "#47C8FF" : null).Turn(20, k * 40, 20).Move(Cos(a) * r, .26f, Sin(a) * r * .9f)); }
        return new Part("lottery").Add(new Part("stage", 0, 0, 0, s), new Part("curtain", 0, 0, 0, curtain)).Bake(.6f, .5f, false).Add(new Part("star", 0, 0, 0, flat));
    }
}
