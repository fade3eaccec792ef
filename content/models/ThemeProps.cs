/*
 * Builds arena obstacles from primitive shapes, one private method for each kind. All pairs a name
 * with a function that runs the method and wraps its shape as a solid part, so a prop is modelled
 * only when that function is called. The methods share no state and put their props on the ground
 * at about y = 0. Within them the order of calls matters: a turn before a move tilts a piece in
 * place, while a turn after it swings the piece around the middle.
 */
using static System.MathF;
using static Toys.Colors;

namespace Toys;

/// <summary>Obstacles that belong to one arena: as large and heavy as the common crates, barrels, tyres, trees and rocks, whose places they take.</summary>
public static class ThemeProps
{
    /// <summary>
    /// To add a prop, write its method and list it here. Filling the table builds no shapes.
    /// </summary>
    public static readonly (string Name, Func<Part> Make)[] All =
    [
        Prop("beachball", BeachBall),
        Prop("swimring", SwimRings),
        Prop("pumpkin", Pumpkin),
        Prop("snowman", Snowman),
        Prop("present", Present),
        Prop("ice_rock", IceRock),
        Prop("macarons", Macarons),
        Prop("jelly", Jelly),
        Prop("donut", Donut),
        Prop("container", Container),
        Prop("pot", Pot),
        Prop("hedge", Hedge),
        Prop("flowerpot", FlowerPot),
        Prop("blossom", Blossom),
        Prop("cactus", Cactus),
    ];

    /// <summary>
    /// The call to body() stands inside the lambda, so each call of Make models the prop afresh.
    /// The name in the table is also given to the part, which keeps the two equal.
    /// </summary>
    static (string, Func<Part>) Prop(string name, Func<Shape> body) => (name, () => Part.Solid(name, body()));

    static Shape BeachBall()
    {
        var ball = Shape.Lathe(18, 6, (0, 0), (.2f, .05f), (.37f, .2f), (.43f, .43f), (.37f, .66f), (.2f, .81f), (0, .86f)).Paint(White, .9f);
        // One entry for each of the 6 sectors used below, since the sector number is the index.
        // Null lets the white paint show through, giving three coloured stripes with white between
        // them.
        string?[] stripes = [Red, null, SkyBlue, null, Gold, null];
        return ball.PaintFaces(p => stripes[Shape.Sector(p, 6)]).Add(
            Shape.Cylinder(.09f, .09f, .03f, .01f, 10).Paint(White, .8f).Move(0, .845f, 0));
    }

    /// <summary>A pile of three.</summary>
    static Shape SwimRings()
    {
        var s = new Shape();
        (string Color, string? Stripes)[] rings = [("#FF6FB8", null), (White, "#FFB02E"), (Turquoise, null)];
        // The rings lie at y = .14, .395 and .65. The step of .255 is a little less than the
        // tube's thickness of .27, so they sink into each other. Only the middle one is shifted,
        // by .04, to make the pile look loose.
        for (int k = 0; k < rings.Length; k++)
        {
            // With null stripes the odd sectors keep the ring's own colour. The white ring needs a
            // stripe colour, or its white sectors would not show.
            var (color, stripes) = rings[k];
            s.Add(
                Shape.Torus(.33f, .135f, 16, 8)
                    .Paint(color, .8f)
                    .PaintFaces(p => Shape.Sector(p, 8) % 2 == 0 ? White : stripes)
                    .Move(k % 2 * .04f, .14f + k * .255f, 0));
        }
        return s;
    }

    static Shape Pumpkin()
    {
        var s = new Shape();
        // Each segment is moved out by .2 first and then turned by k * 45 degrees, which sets the
        // eight in a ring. The other way round they would pile up along one side. Eight is even,
        // so the two oranges alternate all the way round.
        for (int k = 0; k < 8; k++)
            s.Add(
                Shape.Ball(.4f, .66f, .52f, 2)
                    .Move(0, 0, .2f)
                    .Turn(0, k * 45, 0)
                    .Paint(k % 2 == 0 ? "#FF8F2B" : "#FFA046", .4f)
                    .Fade(.85f, 1.05f)
                    .Move(0, .34f, 0));

        // the stalk
        return s.Add(Shape.Lathe(6, (.09f, 0), (.05f, .14f), (.07f, .22f), (0, .22f)).Turn(0, 0, 14).Paint("#5E8C3A", .2f).Move(0, .62f, 0));
    }

    /// <summary>
    /// The body ends at y = .64 and the head begins at .56, so they overlap, and the scarf at .6
    /// covers the joint. The nose starts at z = .24, inside the head's radius of .26.
    /// </summary>
    static Shape Snowman() => new Shape().Add(
        Shape.Ball(.74f, .66f, .74f, 3).Paint(White, .1f).Move(0, .31f, 0),
        Shape.Ball(.52f, .48f, .52f, 3).Paint(White, .1f).Move(0, .8f, 0),
        // scarf
        Shape.Torus(.2f, .06f, 12, 6).Paint(Red, .3f).Move(0, .6f, 0),
        // nose, eyes and a button
        Shape.Lathe(6, (.045f, 0), (0, .24f)).Turn(90, 0, 0).Paint("#FF9838", .4f).Move(0, .79f, .24f),
        Shape.Ball(.07f, .08f, .04f, 1).Paint(Ink, .8f).Move(.09f, .88f, .23f).Both(),
        Shape.Ball(.07f, .07f, .05f, 1).Paint(Ink, .6f).Move(0, .42f, .35f),
        // hat
        Shape.Cylinder(.17f, .15f, .2f, .03f, 12).Paint(Blue, .5f).Move(0, 1.0f, 0),
        Shape.Cylinder(.26f, .26f, .04f, .015f, 14).Paint(Blue, .5f).Move(0, .99f, 0));

    /// <summary>
    /// The ribbons are boxes right through the present. At .97 wide and .88 high they stand out
    /// .015 beyond the lid's sides and .03 above its top, so a bigger lid needs bigger ribbons.
    /// </summary>
    static Shape Present() => new Shape().Add(
        // box and lid
        Shape.Box(.86f, .74f, .86f, .06f).Paint("#FF5A6E", .5f).Move(0, .37f, 0),
        Shape.Box(.94f, .18f, .94f, .05f).Paint("#FF7A8A", .5f).Move(0, .76f, 0),
        // ribbons
        Shape.Box(.2f, .88f, .97f, .03f).Paint(White, .6f).Move(0, .44f, 0),
        Shape.Box(.97f, .88f, .2f, .03f).Paint(White, .6f).Move(0, .44f, 0),
        // bow
        Shape.Ball(.3f, .2f, .17f, 2).Turn(0, 0, 24).Paint(Gold, .8f).Move(.15f, .96f, 0).Both(),
        Shape.Ball(.14f, .14f, .18f, 1).Paint(Gold, .8f).Move(0, .92f, 0));

    /// <summary>
    /// The smaller blocks are turned before they are moved and so lean about their own feet. The
    /// snow is centred on the ground, so only its upper .15 shows.
    /// </summary>
    static Shape IceRock() => new Shape().Add(
        Shape.Lathe(7, (.85f, 0), (.8f, .5f), (.5f, 1.25f), (0, 1.45f)).Turn(4, 0, -6).Paint("#A5E4F7", .8f).Fade(.8f, 1.1f),
        Shape.Lathe(6, (.5f, 0), (.46f, .35f), (0, .85f)).Turn(0, 20, 14).Paint("#C9F0FF", .8f).Fade(.85f, 1.05f).Move(.75f, 0, -.3f),
        Shape.Lathe(5, (.36f, 0), (.3f, .2f), (0, .55f)).Turn(0, 40, 10).Paint("#8FD6F2", .8f).Move(-.75f, 0, -.35f),
        // snow at its foot
        Shape.Ball(1.9f, .3f, 1.6f, 2).Paint(White, .1f));

    /// <summary>A pile of three.</summary>
    static Shape Macarons()
    {
        var s = new Shape();
        string[] colors = ["#FF9EC4", "#8CE0C0", "#FFD27A"];
        // Each macaron takes .27 of height. For k = 0 the lower shell fills 0 to .13 and the upper
        // .15 to .28, so the next one sinks in by .01.
        for (int k = 0; k < colors.Length; k++)
        {
            float x = k == 1 ? .04f : 0;
            // Both halves use one profile; a y scale of -1 turns the lower one upside down. The
            // gap of .02 between them is filled by cream that reaches .015 into either shell.
            foreach (bool upper in new[] { false, true })
                s.Add(
                    Shape.Lathe(16, (0, 0), (.36f, 0), (.42f, .04f), (.41f, .08f), (.3f, .12f), (0, .13f))
                        .Scale(1, upper ? 1 : -1, 1)
                        .Paint(colors[k], .3f)
                        .Move(x, .13f + k * .27f + (upper ? .02f : 0), 0));
            // filling
            s.Add(Shape.Cylinder(.37f, .37f, .05f, .02f, 14).Paint(White, .2f).Move(x, .115f + k * .27f, 0));
        }
        return s;
    }

    static Shape Jelly() => new Shape().Add(
        Shape.Lathe(14, (0, 0), (.42f, 0), (.44f, .06f), (.36f, .55f), (.28f, .68f), (0, .7f)).Paint("#FF5A8C", 1),
        Shape.Torus(.4f, .05f, 14, 6).Paint(White, .4f).Move(0, .04f, 0),
        // cream and a cherry
        Shape.Ball(.34f, .2f, .34f, 2).Paint("#FFF8F2", .3f).Move(0, .74f, 0),
        Shape.Ball(.17f, .17f, .17f, 1).Paint("#E8203F", 1).Move(0, .88f, 0));

    /// <summary>
    /// The icing is a second ring, .005 thicker than the dough so that it lies outside it. Cut
    /// takes away the faces whose middle is below y = .04. This happens before the whole donut is
    /// tilted, so the cut follows the donut's own plane.
    /// </summary>
    static Shape Donut()
    {
        // dough, and icing on its upper half
        var s = new Shape().Add(
            Shape.Torus(.72f, .38f, 22, 10).Paint("#E8B06E", .2f),
            Shape.Torus(.72f, .385f, 22, 10).Paint("#FF8FC0", .8f).Cut((middle, _) => middle.Y < .04f));

        string[] sprinkles = [White, "#47D9D0", Gold];
        for (int k = 0; k < 18; k++)
        {
            // Eighteen steps of 20 degrees around the ring, with the sine for x and the cosine for
            // z.
            var (sin, cos) = SinCos(k * Tau / 18);
            // The distance switches between .72, the crest of the ring, and .86. There the icing
            // is about .36 high, so a sprinkle centred at .38 still touches it.
            float away = .72f + k % 2 * .14f;
            s.Add(Shape.Box(.14f, .05f, .05f, .015f).Turn(0, k * 70, 0).Paint(sprinkles[k % 3], .6f).Move(sin * away, .38f, cos * away));
        }
        // Tilting comes last so that the sprinkles go along. The lowest point is then about .72 *
        // sin 24° + .38 = .67 below the middle, so a lift of .66 leaves it barely sunk into the
        // ground.
        return s.Turn(0, 0, 24).Move(0, .66f, 0);
    }

    static Shape Container()
    {
        // A rib box is 1.03 long and passes through this .98 body, so it shows .025 on two
        // opposite sides. Turns of 0 and 90 degrees thus cover four sides. The rims, at 1.05,
        // stand out a little further.
        var s = Shape.Box(.98f, .94f, .98f, .04f).Paint("#2FA8C9", .4f).Move(0, .48f, 0);

        // ribs on all four sides
        for (int k = 0; k < 4; k++)
            foreach (float turn in new[] { 0f, 90 })
                s.Add(Shape.Box(.09f, .78f, 1.03f, .02f).Move((k - 1.5f) * .22f, 0, 0).Turn(0, turn, 0).Paint("#3FC0E0", .4f).Move(0, .48f, 0));

        // rims
        foreach (float y in new[] { .05f, .92f })
            s.Add(Shape.Box(1.05f, .1f, 1.05f, .03f).Paint(Gold, .5f).Move(0, y, 0));
        return s;
    }

    /// <summary>
    /// The last profile points turn inwards and down, from .88 to .74, which makes a hollow mouth.
    /// The rings are placed by hand to hug the belly, so a new profile needs new radii for them.
    /// </summary>
    static Shape Pot() => new Shape().Add(
        Shape.Lathe(14, (0, 0), (.2f, 0), (.38f, .2f), (.42f, .42f), (.3f, .66f), (.19f, .74f), (.26f, .86f), (.2f, .88f), (.14f, .76f), (0, .74f))
            .Paint("#D9794A", .4f)
            .Fade(.88f, 1.05f),
        // painted rings
        Shape.Torus(.405f, .03f, 14, 5).Paint("#FFE0B0", .3f).Move(0, .5f, 0),
        Shape.Torus(.37f, .03f, 14, 5).Paint("#2FB8A8", .4f).Move(0, .22f, 0));

    static Shape Hedge()
    {
        var s = Shape.Box(1.25f, 1.0f, 1.1f, .22f, 1).Paint("#5CCB78", .1f).Fade(.8f, 1.08f).Move(0, .52f, 0);
        string[] flowers = [White, "#FF9EC4", "#B98BFF"];
        // Four columns (k % 4) by three rows (k / 4, a whole-number division). The small k % 3 and
        // k % 2 shifts break up the grid: k = 5 lands at x = -.04, z = .07. The height 1.02 is the
        // top of the hedge.
        for (int k = 0; k < 12; k++)
            s.Add(
                Shape.Lathe(6, (0, -.03f), (.1f, 0), (0, .06f))
                    .Paint(flowers[k % 3], .2f)
                    .Move((k % 4 - 1.5f) * .24f + k % 3 * .04f, 1.02f, (k / 4 - 1) * .26f + k % 2 * .07f));
        return s;
    }

    static Shape FlowerPot()
    {
        var s = Shape.Lathe(10, (0, 0), (.17f, 0), (.24f, .26f), (.27f, .27f), (.27f, .34f), (0, .32f)).Paint("#B98BFF", .5f);
        for (int k = 0; k < 3; k++)
        {
            // Stems stand at x = -.1, 0 and .1, the middle one .06 forward. They start at .3,
            // below the soil, and are .26 long, which gives the .56 of the flowers.
            float x = (k - 1) * .1f, z = k % 2 * .06f;
            s.Add(
                Shape.Cylinder(.016f, .016f, .26f, 0, 5).Paint(Green).Move(x, .3f, z),
                Shape.Lathe(6, (0, -.03f), (.11f, .02f), (0, .05f)).Paint(k == 1 ? Gold : "#FF6FB8", .3f).Move(x, .56f, z));
        }
        return s;
    }

    /// <summary>A tree in bloom.</summary>
    static Shape Blossom()
    {
        // trunk and branch
        var s = new Shape().Add(
            Shape.Lathe(8, (.26f, 0), (.17f, .3f), (.14f, 1.2f), (0, 1.2f)).Paint("#A0684A", .1f),
            Shape.Tube(.07f, 6, false, new(0, .8f, 0), new(.4f, 1.25f, .1f)).Paint("#A0684A", .1f));

        // The crown is one big ball with four smaller ones around it, flattened to .8 of their
        // width. The big one reaches down to y = 1.15, which hides the trunk's flat top at 1.2.
        foreach (var (x, y, z, size, color) in new[]
        {
            (0f, 1.75f, 0f, 1.5f, "#FFC4E1"),
            (.6f, 1.45f, .2f, 1f, "#FFAFD4"),
            (-.55f, 1.5f, -.15f, 1.05f, "#FFAFD4"),
            (.05f, 1.45f, -.6f, 1f, "#FFAFD4"),
            (0, 1.5f, .6f, .95f, "#FFAFD4"),
        })
            s.Add(Shape.Ball(size, size * .8f, size, 2).Paint(color, .1f).Fade(.85f, 1.08f).Move(x, y, z));
        return s;
    }

    /// <summary>
    /// Ten sectors on a ten-sided lathe give one face to a stripe, alternating light and dark. The
    /// arms begin at x = ±.25, inside the trunk's radius of about .34, so no gap opens where they
    /// join.
    /// </summary>
    static Shape Cactus() => new Shape().Add(
        Shape.Lathe(10, 10, (0, 0), (.3f, .02f), (.34f, .6f), (.33f, 1.3f), (.2f, 1.6f), (0, 1.68f))
            .Paint("#3FB56B", .2f)
            .PaintFaces(p => Shape.Sector(p, 10) % 2 == 0 ? "#57CC80" : null),
        // arms
        Shape.Tube(.15f, 8, false, new(.25f, .65f, 0), new(.6f, .7f, 0), new(.66f, 1.1f, 0)).Paint("#3FB56B", .2f),
        Shape.Tube(.13f, 8, false, new(-.25f, .9f, 0), new(-.55f, .95f, 0), new(-.6f, 1.25f, 0)).Paint("#3FB56B", .2f),
        // a flower on top
        Shape.Lathe(6, (0, 0), (.2f, .08f), (0, .14f)).Paint("#FF6FB8", .3f).Move(0, 1.64f, 0));
}
