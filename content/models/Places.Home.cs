using System.Numerics;
using static System.MathF;

namespace Toys;

// The garden of the main menu, and the podium in it.
public static partial class Places
{
    /// <summary>Its lawn lies at -0.45; a race track leads from the podium to the viewer.</summary>
    public static Part Home()
    {
        var rnd = new Random(5);
        var lawn = Island(9.5f, "#A5E06A", "#8FD553", "#E9A468", rnd).Add(Meadow(rnd, 130, 4.6f, 9));
        var land = new Shape();
        // High at the sides and low in the middle: there the sky shows behind the car.
        for (int k = 0; k < 15; k++)
        {
            float a = PI * (.06f + k * .063f), x = Cos(a) * 8.4f;
            land.Add(At(Bush(Min(.34f + Abs(x) * .16f, 1.3f) + rnd.NextSingle() * .2f, k % 2 == 0), x, 0, Sin(a) * 8.4f));
        }
        land.Add(At(Tree(3), -7.2f, 0, 2.4f), At(Tree(2.6f), 7.2f, 0, 2.2f, 90));
        land.Add(At(Far(() => Whole(Props.Crate())), -4.6f, 0, 2.2f, 20), At(Far(() => Whole(Props.Barrel())), -5.5f, 0, 1.4f), At(Far(() => Whole(Props.Tyres())), 4.4f, 0, 2.6f), At(Far(() => Whole(Props.Barrel())), 5.9f, 0, 2.5f));
        // kerbs, red and white
        for (int k = 0; k < 19; k++)
            foreach (float x in new[] { -1.48f, 1.48f }) land.Add(Shape.Box(.22f, .12f, .44f, .04f).Paint(k % 2 == 0 ? "#FF6558" : "#FFFFFF", .4f).Move(x, .05f, -1.4f - k * .44f));
        foreach (float x in new[] { -2.1f, 2.1f }) land.Add(At(Far(() => Whole(Props.Tyres())), x, 0, -3.1f, 0, .8f), At(Far(() => Whole(Props.Cone())), x * 1.1f, 0, -4.2f, 0, .9f));
        land.Cut(Unseen);

        var flat = Shape.Patch(Scenery.Circle(4.6f, 48, 0, 0, .02f)).Paint("#F7E3A6", 0).Add(Shape.Patch((-1.4f, 1), (1.4f, 1), (1.4f, 9.3f), (-1.4f, 9.3f)).Paint("#8C97E6", .1f).Move(0, .01f, 0));
        const float square = .28f;
        for (int x = 0; x < 10; x++)
            for (int z = 0; z < 3; z++)
                flat.Add(Shape.Patch((x * square - 1.4f, 2.3f + z * square), ((x + 1) * square - 1.4f, 2.3f + z * square), ((x + 1) * square - 1.4f, 2.3f + (z + 1) * square), (x * square - 1.4f, 2.3f + (z + 1) * square)).Paint((x + z) % 2 == 0 ? "#FFFFFF" : "#4A4478", .1f).Move(0, .02f, 0));
        for (int k = 0; k < 5; k++) flat.Add(Shape.Patch((-.07f, 3.8f + k), (.07f, 3.8f + k), (.07f, 4.35f + k), (-.07f, 4.35f + k)).Paint("#FFFFFF", .1f).Move(0, .02f, 0));

        Part Swaying(string name, Shape shape, float x, float z) => new(name, x, -.45f, z, shape.Cut(Unseen));
        var moves = new Clip("idle", eased: false).Wave("flags", 'r', Round, 8, 5, 0, .6f).Wave("balloon_1", 't', Round, 2, .25f, .35f, 0).Wave("balloon_2", 't', Round, 3, .2f, .3f, 0, .4f).Wave("balloon_3", 't', Round, 1, 1.2f, .4f, 0, .2f)
            .Wave("clouds", 't', Round, 1, 1.4f, 0, 0).Wave("tree_1", 'r', Round, 6, 0, 0, 1.3f).Wave("tree_2", 'r', Round, 5, 0, 0, 1.3f, .3f).Wave("palm_1", 'r', Round, 7, 1, 0, 1.6f).Wave("palm_2", 'r', Round, 6, 1, 0, 1.6f, .5f);
        return new Part("home").Add(new Part("plants", 0, -.45f, 0, land)).Bake(.6f, .5f, false).Add(new Part("lawn", 0, -.45f, 0, lawn.Cut(Unseen)), new Part("path", 0, -.42f, 0, flat),
            Swaying("tree_1", Tree(2.3f), -3.1f, 6.9f), Swaying("tree_2", Tree(2.3f), 3.2f, 6.9f), Swaying("palm_1", At(Far(() => Whole(Props.Palm())), 0, 0, 0, 40, 1.7f), -5.2f, 5.4f), Swaying("palm_2", At(Far(() => Whole(Props.Palm())), 0, 0, 0, 150, 1.6f), 5.4f, 5.2f),
            new Part("flags", 0, 2.4f, 5.6f, At(Whole(Scenery.Bunting()), 0, -2.85f, 0, 0, .68f)),
            new Part("balloon_1", -2.7f, -.6f, 17, Scenery.Balloon("#FF6558", "#FFF8EA")), new Part("balloon_2", 2.9f, -1.3f, 20, Scenery.Balloon(Gold, "#FF8A2B")), new Part("balloon_3", .3f, -1.6f, 34, Scenery.Balloon("#3D9BFF", "#FFF8EA")),
            new Part("clouds", 0, -.45f, 0, Clouds(rnd, 9, 24, -6)), new Part("effect-petals", 0, 2.2f, 1)).Animate(moves);
    }

    /// <summary>A turntable for the car, and before it room for up to nine of the crew; the front centre is Pos_0. The game stands this at height -0.45.</summary>
    public static Part Podium()
    {
        const float back = 1.2f, step = .16f, top = .6f;
        var s = Shape.Lathe(56, (2.98f, 0), (2.98f, .1f), (2.9f, step), (2.62f, step)).Paint("#FFF8EA", .5f).Add(Shape.Lathe(56, (2.62f, step), (1.7f, step)).Paint("#5CC8F5", .3f),
            Shape.Lathe(56, (1.72f, .1f), (1.7f, top - .12f), (1.62f, top - .03f), (1.5f, top - .03f)).Paint("#FF6558", .6f), Shape.Line(.07f, true, Scenery.Circle(2.5f, 56)).Paint("#FFFFFF", .3f).Move(0, step + .01f, 0));
        for (int k = 0; k < 22; k++) { float a = (k + .5f) * Tau / 22; s.Add(Shape.Ball(.13f, .13f, .13f, 1).Paint(k % 2 == 0 ? "#FFF6C0" : "#FFC928", -.8f).Move(Cos(a) * 1.71f, .36f, Sin(a) * 1.71f)); }
        var table = Shape.Lathe(52, (1.53f, top - .06f), (1.53f, top), (1.5f, top + .01f), (0, top + .01f)).Paint("#FFD95E", .4f).Add(
            Shape.Patch(Scenery.Star(1.2f, .5f)).Paint("#FFE99A", .4f).Move(0, top + .02f, 0), Shape.Line(.06f, true, Scenery.Circle(1.36f, 48)).Paint("#FFF6D0", .4f).Move(0, top + .025f, 0));
        // In a half circle round the car; whoever is added stands farther out.
        (float x, float z)[] spots = [(0, -1.5f), (-.5f, -2), (.5f, -2), (1.75f, .5f), (-1.75f, .5f), (-1.47f, -.42f), (-.83f, -1.15f), (.83f, -1.15f), (1.47f, -.42f)];
        // files are seen from the other side: x is mirrored
        return new Part("podium").Add(new Part("stage", 0, 0, back, s)).Bake(.4f, .5f).Add(new Part("turntable", 0, 0, back).Add(new Part("Pos_car", 0, top, 0, table.Move(0, -top, 0)))).Add([.. spots.Select((p, i) => new Part("Pos_" + i, -p.x, step, p.z))]);
    }
}
