/*
 * Builds the digger's cave as one Part, from a floor, a stage and a single large shape for rocks,
 * crystals, rails and treasure, plus some parts that move. Positive Z is the back, where the rocks
 * are highest and the way in stands; the front stays open. Only floor, stage and rocks are there
 * when Bake darkens the creases, and the rest is added afterwards. The clip at the end moves cart,
 * lights and bat by their part names, so those names must stay the same in both places.
 */
using System.Numerics;
using static System.MathF;
using static Toys.Colors;

namespace Toys;

// The cave of the old digger.
public static partial class Places
{
    /// <summary>A low stone stage near the middle, soft earth for digging all round, crystals and rails behind.</summary>
    public static Part Cave()
    {
        const string cyan = "#35D6FF", pink = "#FF7AD0", violet = "#A98CFF", mint = "#8CF0A8";

        // The fixed seed gives the same cave on every build. Earth, crystals and treasure draw
        // from it in turn, so one more or one fewer draw changes everything that follows.
        var random = new Random(8);
        var floor = Shape.Lathe(40, (14, -.6f), (14, -.05f), (12, 0), (8.6f, 0)).Paint("#7B5FB5", 0).Add(
            Shape.Lathe(40, (8.6f, 0), (4, .01f), (0, .01f)).Paint("#9C7BD0", 0));

        // soft earth where people dig, and light under the crystals
        var flat = new Shape();
        for (int k = 0; k < 24; k++)
        {
            // Steps of 2.4 radians, close to the golden angle, keep the patches from forming rows,
            // and the square root spreads them evenly: the distance grows from 2.9 for the first
            // to about 8.9 for the last.
            float a = k * 2.4f, r = 2.9f + Sqrt(k) * 1.25f;
            // Each patch lies .0006 above the one before, so overlapping ones don't flicker. The
            // last is at about .034, still below the light under the crystals at .045.
            flat.Add(Shape.Patch(Scenery.Circle(.55f + random.NextSingle() * .6f, 16, Cos(a) * r, Sin(a) * r, .12f, k))
                .Paint(k % 3 == 0 ? "#8462B4" : k % 3 == 1 ? "#B48AD8" : "#C08A9C", 0)
                .Move(0, .02f + k * .0006f, 0));
        }

        // a lighter top with a golden ring and a star
        var stage = Shape.Lathe(36, (1.75f, 0), (1.7f, .2f), (1.6f, .26f), (1.4f, .26f)).Paint("#6F6AC8", .3f).Add(
            Shape.Lathe(36, (1.45f, .2f), (1.42f, .33f), (1.36f, .38f), (0, .38f)).Paint("#C9C2FF", .4f),
            Shape.Line(.08f, true, Scenery.Circle(1.18f, 36)).Paint(Gold, -.5f).Move(0, .39f, 0),
            Shape.Patch(Scenery.Star(.8f, .5f)).Paint("#DDD8FF", .4f).Move(0, .385f, 0));

        var rock = new Shape();
        // Places a dented box at angle a and distance far. Its dents and its turn come from the
        // angle, so boulders differ without using up random numbers. The box is twice as high as
        // high and its middle is near the ground, so almost half is buried and the top is at about
        // 1.1 * high before the dents.
        void Boulder(float a, float far, float width, float high, string color)
        {
            float phase = a * 9;
            rock.Add(Shape.Box(width, high * 2, width * .9f, width * .44f, 1, 2)
                .Warp(p => p * (1 + .07f * Sin(p.X * 1.7f + phase) + .06f * Sin(p.Y * 1.3f + phase * 2)))
                .Paint(color, .05f)
                .Fade(.62f, 1.2f)
                .Turn(0, phase * 40, 0)
                .Move(Cos(a) * far, high * .1f, Sin(a) * far));
        }

        // three rows, darker and higher towards the back, low at the sides, open in front
        for (int k = 0; k < 9; k++)
        {
            // Runs from .08 to .92 of a half circle, so this row covers the back alone.
            float a = PI * (.08f + .84f * k / 8);
            Boulder(a, 15.2f, 6.6f, 8 + k % 3 * 1.3f, "#3E3078");
        }
        for (int k = 0; k < 12; k++)
        {
            // The ends go slightly past the half circle, where the sine is negative; Max holds it
            // at 0. Heights go from 1.8 at the sides to at most 6.8 at the back.
            float a = PI * (-.06f + 1.12f * k / 11), sin = Max(0, Sin(a));
            Boulder(a, 12.6f, 4.2f, 1.8f + sin * (2.6f + k * 5 % 4 * .8f), "#57449A");
        }
        for (int k = 0; k < 17; k++)
        {
            float a = PI * (-.12f + 1.24f * k / 16);
            // Leaves a gap round the middle of the back for the way in. Of the 17 places, k = 7, 8
            // and 9 fall within .28 radians of it and stay empty.
            if (Abs(a - PI / 2) > .28f) Boulder(a, 11 + k % 2 * .5f, 2.1f + k * 7 % 3 * .4f, .9f + k * 5 % 3 * .35f, "#7D64C4");
        }

        // the wall behind everything
        rock.Add(Shape.Box(44, 24, 1, .1f).Paint("#33286A", 0).Move(0, 8, 19));

        // stone teeth hang into the picture
        for (int k = 0; k < 7; k++)
            rock.Add(Shape.Lathe(8, (0, -2.4f - k % 3 * .8f), (.34f, -1.1f), (.75f, 0), (.8f, .6f))
                .Paint("#4B3A8C", .05f)
                .Fade(.8f, 1.1f)
                .Move(-7.5f + k * 2.5f, 9.6f, 9.5f + k % 2));

        // five points that lean apart
        Shape Crystal(string color)
        {
            // The points get shorter from 1.15 to .59 and lean from -26 to 34 degrees, side by
            // side round the middle.
            var c = new Shape();
            for (int k = 0; k < 5; k++)
                c.Add(Shape.Lathe(6, (.15f, 0), (.21f, .72f - k * .09f), (0, 1.15f - k * .14f))
                    .Turn(k * 15 - 26, k * 80, k * 11 - 20)
                    .Paint(color, -.5f)
                    .Fade(.72f, 1.15f)
                    .Move((k - 2) * .19f, 0, k % 2 * .2f));
            return c;
        }
        foreach (var (x, z, size, color) in new[]
        {
            // behind the stage
            (-5.6f, 8.2f, 3.9f, cyan),
            (6, 8.4f, 3.4f, pink),
            (-3.4f, 9.9f, 2.1f, violet),
            (3.7f, 10.2f, 2.4f, cyan),
            // along the walls
            (-8.9f, 3.2f, 2.6f, pink),
            (9, 2.2f, 2.6f, cyan),
            (-9, -3.2f, 1.8f, mint),
            (9, -3.8f, 1.8f, pink),
            // small ones
            (-5.3f, -5.6f, 1.1f, cyan),
            (5.4f, -5.4f, 1, mint),
            (-6.3f, 3, .9f, pink),
            (6.4f, 2.2f, .9f, mint),
        })
        {
            rock.Add(At(Crystal(color), x, 0, z, random.Next(360), size));
            // The light on the floor is the crystal's colour mixed a little over halfway with that
            // of the ground. A patch's second axis runs against Z, so it takes -z to lie under a
            // crystal at z.
            flat.Add(Shape.Patch(Scenery.Circle(size * .62f, 20, x, -z, .05f, x))
                .Paint(Vector3.Lerp(Shape.Rgb(color), Shape.Rgb("#9C7BD0"), .55f), -.3f)
                .Move(0, .045f, 0));
        }

        // rails from wall to wall, and their sleepers
        foreach (float z in new[] { 6.75f, 7.45f })
            rock.Add(Shape.Box(19, .1f, .1f, .02f).Paint(Metal, .8f).Move(0, .14f, z));
        // Sleepers run from -9.2 to 9.28 at Z 7.1, midway between the rails. The cart part below
        // stands on the same line, so rails, sleepers and cart move together.
        for (int k = 0; k < 22; k++)
            rock.Add(Shape.Box(.28f, .1f, 1.2f, .03f).Paint("#A0683E", .1f).Move(-9.2f + k * .88f, .05f, 7.1f));

        // a cart full of gold rolls along them
        var cart = Shape.Box(1.7f, .85f, 1.1f, .12f, 1)
            .Warp(p => new(p.X * (1 + p.Y * .2f), p.Y, p.Z * (1 + p.Y * .3f)))
            .Paint("#5C5490", .6f)
            .Move(0, .8f, 0)
            .Add(
                Shape.Box(1.9f, .12f, 1.36f, .05f).Paint(Gold, .8f).Move(0, 1.2f, 0),
                Treasure(random, .75f, 12).Scale(1, .8f, .7f).Move(0, 1.15f, 0));
        foreach (var (x, z) in new[] { (-.55f, -.42f), (.55f, -.42f), (.55f, .42f), (-.55f, .42f) })
            cart.Add(Shape.Cylinder(.24f, .24f, .1f, .03f, 10).Turn(90, 0, 0).Paint(Dark, .5f).Move(x, .38f, z));

        foreach (var (x, z) in new[] { (-3.9f, 6.2f), (4.1f, 6.2f), (-6.6f, -2), (6.8f, -1.2f) })
            rock.Add(At(Lantern(1.6f, "#FFD98A"), x, 0, z));
        foreach (var (x, z, r) in new[] { (-6.4f, 5.4f, .9f), (6.6f, 5, 1.1f), (-7.9f, .6f, .8f), (2.6f, 8.9f, .8f), (-2.5f, 8.8f, .6f) })
            rock.Add(Treasure(random, r, 16).Move(x, 0, z));

        // the way in: warm light from deep inside
        rock.Add(
            Shape.Box(2.9f, 3.2f, .6f, .2f, 1).Paint("#2A2050", 0).Move(0, 1.5f, 9.7f),
            Shape.Box(1.9f, 2.3f, .3f, .4f, 1).Paint("#FF9A4A", -.5f).Fade(1.1f, .6f).Move(0, 1.1f, 9.42f),
            Shape.Box(1.1f, 1.5f, .3f, .3f, 1).Paint("#FFD98A", -.9f).Move(0, .7f, 9.34f));

        // and a timber frame round it: posts, a beam, a sign with a star
        foreach (float x in new[] { -1.5f, 1.5f })
            rock.Add(Shape.Box(.46f, 3.4f, .46f, .1f, 1).Turn(0, 0, x * 2).Paint(LightWood, .2f).Move(x, 1.6f, 9.1f));
        rock.Add(
            Shape.Box(4.1f, .5f, .5f, .12f, 1).Turn(0, 0, 2).Paint("#C58449", .2f).Move(0, 3.3f, 9.1f),
            Shape.Box(1.7f, .6f, .12f, .05f).Turn(0, 0, -4).Paint(Cream, .2f).Move(0, 3.35f, 8.8f),
            Shape.Extrude(.08f, .02f, Scenery.Star(.24f)).Paint(Gold, .9f).Move(0, 3.35f, 8.7f));
        // Removes the faces for which Unseen holds. It comes after the last addition to rock,
        // since later pieces would not be tested, and before Bake, which then has fewer faces to
        // work on.
        rock.Cut(Unseen);

        // The cart rolls across in 10 seconds, waits 2, rolls back and stands until Round, which
        // must not be less than 22. It ends where it began, so the clip repeats without a jump.
        // The two wings differ only in the sign of the last angle and so beat as mirror images.
        var moves = new Clip("idle", eased: false)
            .Move("cart", (0, -9, 0, 0), (10, 9, 0, 0), (12, 9, 0, 0), (22, -9, 0, 0), (Round, -9, 0, 0))
            .TurnWave("cart_load", Round, 48, 0, 0, 1.2f)
            .TurnWave("lights", Round, 6, 2.5f, 0, .8f)
            .MoveWave("bat", Round, 2, 5, .8f, .6f)
            .TurnWave("bat_wing_l", Round, 72, 0, 0, 45)
            .TurnWave("bat_wing_r", Round, 72, 0, 0, -45);

        // Drawn upright and then laid flat; side is 1 or -1 and mirrors the wing for the other
        // half of the bat.
        Shape Wing(float side) => Shape.Extrude(.04f, .01f, (0, -.1f), (.5f, -.22f), (.62f, .08f), (.3f, .2f), (0, .12f))
            .Turn(90, 0, 0)
            .Paint("#8E78E0", .3f)
            .Scale(side, 1, 1);

        // ears, and eyes that glow
        var bat = Shape.Ball(.34f, .36f, .34f, 2).Paint("#A08CF0", .3f).Add(
            Shape.Lathe(4, (.07f, 0), (0, .17f)).Paint("#A08CF0", .3f).Move(.1f, .13f, 0).Both(),
            Shape.Ball(.08f, .1f, .05f, 1).Paint(White, -.4f).Move(.08f, .03f, -.15f).Both());

        // The order is what matters here: Bake sees just the three parts added before it. The flat
        // patches, which lie almost on the floor, and the things that move keep their painted
        // colours. The catalog gives places a Reach of 0, so they are not baked a second time.
        return new Part("cave")
            .Add(
                new Part("floor", 0, 0, 0, floor),
                new Part("stage", 0, 0, 1.2f, stage),
                new Part("rocks", 0, 0, 0, rock))
            .Bake(.9f, .5f, ground: false)
            .Add(
                new Part("earth", 0, 0, 0, flat),
                new Part("cart", 0, 0, 7.1f).Add(new Part("cart_load", 0, 0, 0, cart)),
                new Part("lights", 0, 6.2f, 8.6f, Lights(new(-6.6f, 0, 0), new(6.6f, 0, 0), 1.1f, 13, "#FFD98A", "#FF9EDC", "#8CEBFF")),
                new Part("bat", 0, 4.6f, 7.6f, bat).Add(
                    new Part("bat_wing_l", .13f, 0, 0, Wing(1)),
                    new Part("bat_wing_r", -.13f, 0, 0, Wing(-1))),
                new Part("effect-cave_sparks", 0, 2, 2))
            .Animate(moves);
    }

    /// <summary>A heap of coins and gems.</summary>
    static Shape Treasure(Random random, float r, int coins)
    {
        var s = Shape.Lathe(12, (r, 0), (r * .72f, r * .42f), (r * .3f, r * .66f), (0, r * .7f)).Paint("#F2A81D", .8f);
        string[] gems = ["#FF5A8C", "#47E0FF", "#8CF0A8"];
        for (int k = 0; k < coins; k++)
        {
            // The root spreads the pieces evenly over the heap, and y follows a dome that falls
            // with the square of the distance. With r = .75 and 12 coins, the first lies .13 from
            // the middle at height .53, the last .63 out at height .17.
            float a = k * 2.4f, q = Sqrt((k + .5f) / coins) * r * .86f, y = r * .7f * (1 - q / r * q / r) + .02f;
            // Every sixth piece is a gem, starting with k = 5, and the others alternate between
            // two golds. Each piece takes two random numbers for its tilt, so the number of coins
            // also affects what is drawn later.
            s.Add((k % 6 == 5
                ? Shape.Lathe(6, (0, -.12f), (.14f, .02f), (.08f, .12f), (0, .12f)).Paint(gems[k / 6 % 3], -.3f)
                : Shape.Cylinder(.15f, .15f, .06f, .02f, 9).Paint(k % 2 == 0 ? Gold : LightGold, 1))
                .Turn(random.Next(-35, 35), 0, random.Next(-35, 35))
                .Move(Cos(a) * q, y, Sin(a) * q));
        }
        return s;
    }
}
