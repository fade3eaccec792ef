using static System.MathF;
using static Toys.Colors;

namespace Toys;

// The ring where soldiers duel for their levels.
public static partial class Places
{
    /// <summary>
    /// Each soldier type has the ring in surroundings of its own. Its floor lies at 0.96; soldiers stand between radius 3.6 and 4.6
    /// and fight in the middle, guests watch from the lawn.
    /// </summary>
    public static Part Merge(string arena)
    {
        const string lamp = "#FFE98A";

        var random = new Random(3);
        var (theme, garden) = (Arenas.Themes[arena], gardens[arena]);
        const float floor = .96f;
        var lawn = Island(11.5f, theme.Tile.A, theme.Tile.B, theme.Soil.Top, random).Add(Grown(theme, random, 80, 6, 11));
        var land = new Shape();

        // from the outside to the middle: step, red rim, the ring to stand on, a white line, the floor to fight on
        var stage = Shape.Lathe(56, (5.6f, 0), (5.5f, .45f), (5.4f, .5f), (5.25f, .5f)).Paint(Ivory, .4f).Add(
            Shape.Lathe(56, (5.25f, .3f), (5.2f, floor - .1f), (5.1f, floor), (4.75f, floor)).Paint(Coral, .5f),
            Shape.Lathe(56, (4.75f, floor), (3.5f, floor)).Paint("#FFE08A", .2f),
            Shape.Lathe(56, (3.5f, floor), (3.3f, floor)).Paint(White, .2f),
            Shape.Lathe(56, (3.3f, floor), (0, floor)).Paint("#5FC4F0", .2f));
        var marks = Shape.Patch(Scenery.Star(1.9f)).Paint("#8EDCFA", .2f)
            .Add(Shape.Line(.1f, true, Scenery.Circle(2.2f, 44)).Paint(White, .2f))
            .Move(0, floor + .02f, 0);
        var bulbs = new Shape();
        for (int k = 0; k < 24; k++)
        {
            float a = (k + .5f) * Tau / 24;
            bulbs.Add(Shape.Ball(.3f, .3f, .3f, 1).Paint(k % 2 == 0 ? "#FFFBE0" : "#FFB21E", -.8f).Move(Cos(a) * 5.42f, .66f, Sin(a) * 5.42f));
        }

        // tents of the crew behind, each with a golden knob and a dark way in
        Shape Tent(string a, string b) => Shape.Lathe(12, (1.25f, 0), (1.2f, 1.1f), (1.5f, 1.15f), (.5f, 2f), (0, 2.7f))
            .Paint(a, .3f)
            .PaintFaces(p => Shape.Sector(p, 12) % 2 == 0 ? b : null)
            .Add(
                Shape.Ball(.22f, .22f, .22f, 1).Paint(Gold, 1).Move(0, 2.75f, 0),
                Shape.Box(.7f, .9f, .1f, .04f).Paint(Dark, .1f).Move(0, .45f, -1.2f));
        land.Add(
            At(Tent(Coral, Ivory), -5.4f, 0, 7.6f, 20, 1.2f),
            At(Tent(SkyBlue, Ivory), 0, 0, 9.2f, 0, 1.4f),
            At(Tent(Gold, Ivory), 5.4f, 0, 7.6f, -20, 1.2f));

        // trees, bushes, lanterns, and two things that belong to the arena
        foreach (var (x, z) in new[] { (-7.6f, 3.5f), (7.6f, 3.5f), (-7.8f, -3.2f), (7.8f, -3.2f), (-3.4f, 10), (3.4f, 10.2f) })
            land.Add(At(garden.Tree(), x, 0, z, random.Next(360), 1.2f + random.NextSingle() * .3f));
        foreach (var (x, z) in new[] { (-6.4f, -6.6f), (6.4f, -6.6f), (-4.4f, -8.4f), (4.4f, -8.4f), (-8.6f, .2f), (8.6f, .2f) })
            land.Add(At(Bush(.8f, x > 0 ? garden.Bushes.A : garden.Bushes.B), x, 0, z));
        foreach (float x in new[] { -6.3f, 6.3f })
            land.Add(At(Lantern(2.2f, lamp), x, 0, -4.6f), At(Lantern(2.2f, lamp), x, 0, 5));
        land.Add(
            At(Prop(garden.Things.A), -3.1f, 0, 7.9f, 30, 1.1f),
            At(Prop(garden.Things.B), 3, 0, 8, -40, 1.1f));
        land.Cut(Unseen);

        // Guests hop by turns, so there are two groups behind the ring and two before it.
        string[] colors = ["#FFD62E", White, "#FF9EC4", "#8FD8FF", "#FFB35C"];
        Shape Guests(float from, float to, int count, float r, int group) => Far(() =>
        {
            var s = new Shape();
            for (int k = group; k < count; k += 2)
            {
                float a = (from + (to - from) * k / (count - 1)) * PI / 180, far = r + k * 7 % 3 * .16f;
                s.Add(At(Chick(colors[k * 3 % colors.Length]), Cos(a) * far, 0, Sin(a) * far, 90 - a * 180 / PI, 1.25f + k * 5 % 3 * .1f));
            }
            return s;
        });

        var moves = new Clip("idle", eased: false)
            .MoveWave("guests_1", Round, 30, 0, .12f, 0)
            .MoveWave("guests_2", Round, 30, 0, .12f, 0, .5f)
            .MoveWave("guests_3", Round, 26, 0, .1f, 0)
            .MoveWave("guests_4", Round, 26, 0, .1f, 0, .5f)
            .MoveWave("balloon", Round, 3, .4f, .5f, 0)
            .MoveWave("clouds", Round, 1, 1.5f, 0, 0)
            .Turn("bulbs", (0, 0, 0, 0), (Round, 0, 360, 0));

        return new Part("merge")
            .Add(
                new Part("plants", 0, 0, 0, land),
                new Part("stage", 0, 0, 0, stage))
            .Bake(.6f, .5f, ground: false)
            .Add(
                new Part("lawn", 0, 0, 0, lawn.Cut(Unseen)),
                new Part("marks", 0, 0, 0, marks),
                new Part("bulbs", 0, 0, 0, bulbs),
                new Part("guests_1", 0, .1f, 0, Guests(50, 130, 13, 6.5f, 0)),
                new Part("guests_2", 0, .1f, 0, Guests(50, 130, 13, 6.5f, 1)),
                new Part("guests_3", 0, .1f, 0, Guests(232, 308, 11, 6.7f, 0)),
                new Part("guests_4", 0, .1f, 0, Guests(232, 308, 11, 6.7f, 1)),
                new Part("balloon", -3.4f, 3.4f, 14, Scenery.Balloon("#A46BFF", Ivory)),
                new Part("clouds", 0, 0, 0, Clouds(random, 5, 26, -3)),
                new Part("effect-petals", 0, 4, 0))
            .Animate(moves);
    }
}
