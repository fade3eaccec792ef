/*
 * Builds small ground-standing models by code: simple solids are painted, turned, moved and
 * joined, then handed to Part.Solid under a name. Each Shape call changes and returns the same
 * object, so order counts: Turn works about the origin, and a Move made before it is carried round
 * too. Height 0 is the ground, and the last moves lift or lower the pieces to it. Shape.Level, set
 * before a call, decides how many triangles the solids get; nothing is kept here between calls.
 */
using static System.MathF;
using static Toys.Colors;

namespace Toys;

/// <summary>Obstacles that every arena may have, and the markers of the merge stage.</summary>
public static class Props
{
    /// <summary>
    /// Built around the origin so that the turns keep it centred; only the end lifts it. The beams
    /// reach .415 + .085 = .5 to each side, which makes the crate one unit wide.
    /// </summary>
    public static Part Crate()
    {
        var s = Shape.Box(.86f, .86f, .86f, .05f).Paint("#FFC879", .2f);

        // a beam along every edge
        foreach (var (x, z) in new[] { (-1, -1), (1, -1), (1, 1), (-1, 1) })
            s.Add(
                Beam(1, x, z),
                Beam(.98f, x, z).Turn(90, 0, 0),
                Beam(.98f, x, z).Turn(0, 0, 90));

        // a board across every side
        s.Add(
            Shape.Box(.14f, 1.0f, .90f, .03f).Turn(0, 0, 45).Paint("#F2AC60", .3f),
            Shape.Box(.90f, 1.0f, .14f, .03f).Turn(45, 0, 0).Paint("#F2AC60", .3f));
        // From -.5 to .5 becomes 0 to 1, so the crate stands on the ground.
        return Part.Solid("crate", s.Move(0, .5f, 0));

        // The offset comes before the caller's turn and swings with it: the same four corners
        // serve the upright edges and those along Z and X. The turned beams are .98 long, so their
        // ends stay .01 behind the outer faces and do not share a plane with them.
        static Shape Beam(float length, int x, int z) => Shape.Box(.17f, length, .17f, .045f).Paint("#E8954A", .3f).Move(.415f * x, 0, .415f * z);
    }

    /// <summary>
    /// The profile climbs the outside, then drops from .9 to a lid sunk at .86; the plug, .04 high,
    /// ends level with the rim. For shadows Lathe keeps the two ends and the wide points with odd
    /// index, here 1, 3, 5 and 7, so an extra point changes which ones survive.
    /// </summary>
    public static Part Barrel() => Part.Solid("barrel",
        Shape.Lathe(14, (0, 0), (.32f, 0), (.36f, .03f), (.40f, .25f), (.415f, .45f), (.40f, .65f), (.36f, .87f), (.32f, .9f), (.29f, .86f), (0, .86f))
            .Paint(Red, .6f),
        Shape.Torus(.395f, .035f, 14, 6).Paint(Cream, .6f).Move(0, .24f, 0),
        Shape.Torus(.395f, .035f, 14, 6).Paint(Cream, .6f).Move(0, .66f, 0),
        // the plug
        Shape.Cylinder(.07f, .07f, .04f, .01f, 8).Paint(Gold, .8f).Move(.13f, .86f, 0));

    /// <summary>
    /// A tyre is .27 high but the step is .265, so neighbours overlap by .005 and show no gap.
    /// Small shifts keep the pile from looking exact.
    /// </summary>
    public static Part Tyres() => Part.Solid("tyres",
        Tyre("#46406A"),
        Tyre(White).Move(.03f, .265f, 0),
        Tyre("#46406A").Move(0, .53f, .03f));

    /// <summary>
    /// The last point repeats the first: Lathe does not close a profile by itself, and this gives
    /// the ring its inner wall and leaves the hole open.
    /// </summary>
    static Shape Tyre(string color) =>
        Shape.Lathe(14, (.19f, .05f), (.22f, 0), (.36f, 0), (.43f, .07f), (.43f, .2f), (.36f, .27f), (.22f, .27f), (.19f, .22f), (.19f, .05f))
            .Paint(color, .3f);

    public static Part Palm()
    {
        // Trunk pieces are .33 high and set .29 apart, so each sinks into the next. Bend has a
        // slope of .2 * y, about 3.3 degrees more per piece, which the lean of 3.4 degrees
        // follows; change one and the other must follow.
        var s = new Shape();

        // the trunk, piece by piece
        for (int k = 0; k < 7; k++)
            s.Add(
                Shape.Lathe(8, (0, 0), (.13f - k * .006f, 0), (.17f - k * .008f, .28f), (.12f, .33f), (0, .33f))
                    .Turn(0, k * 20, -k * 3.4f)
                    .Paint(k % 2 == 0 ? Wood : "#B97845", .1f)
                    .Move(Bend(k * .29f), k * .29f, 0));

        // Just under the end of the trunk, 6 * .29 + .33 = 2.07, so that the leaves grow out of
        // it.
        const float height = 2.05f;
        float top = Bend(height);
        // Odd leaves are lighter, .1 higher and 6 degrees further round, so the gaps alternate
        // between 51 and 39 degrees.
        for (int k = 0; k < 8; k++)
            s.Add(Leaf(k % 2 == 0 ? Green : "#78E070").Turn(0, k * 45 + k % 2 * 6, 0).Move(top, height + k % 2 * .1f, 0));

        // coconuts
        foreach (var (x, z) in new[] { (.13f, .08f), (-.1f, .1f), (.02f, -.14f) })
            s.Add(Shape.Ball(.19f, .19f, .19f, 1).Paint("#8C5A3C", .5f).Move(top + x, height - .09f, z));
        return Part.Solid("palm", s);

        // How far the trunk leans to the side at a height.
        static float Bend(float y) => .10f * y * y;

        // Its stem end lies at the origin and it points along +Z, so the caller can fan the leaves
        // out with a turn about Y before moving them to the top.
        static Shape Leaf(string color)
        {
            var leaf = Shape.Ball(.72f, .13f, 1.45f, 2).Warp(p =>
            {
                // from the trunk to the tip
                float t = (p.Z + .725f) / 1.45f;
                // The middle line rises to about .05 at t = .225, then falls to -.55 at the tip.
                // The width shrinks from 1.15 to .8 of the ball's, and the sides hang lower the
                // further they are from the middle.
                return new(p.X * (1.15f - .35f * t), p.Y + .45f * t - 1.0f * t * t - Abs(p.X) * .22f, t * 1.3f);
            });
            // After the warp Z is the distance from the trunk, 0 to 1.3, so the colour runs from
            // .84 to 1.1. This must happen before the caller turns the leaf.
            return leaf.Paint(color, .3f).Map(v => v with { C = v.C * (.84f + .2f * v.P.Z) });
        }
    }

    public static Part Barrier()
    {
        // The planks are .36 wide at steps of .35, so the stripes overlap slightly. The posts are
        // thinner than the plank, .13 against .17, and vanish inside it.
        var s = new Shape();

        // the plank, striped
        for (int k = 0; k < 5; k++)
            s.Add(Shape.Box(.36f, .30f, .17f, k is 0 or 4 ? .05f : .02f).Paint(k % 2 == 0 ? Red : White, .5f).Move((k - 2) * .35f, .62f, 0));

        // posts with a foot and a lamp
        foreach (float x in new[] { -.62f, .62f })
            s.Add(
                Shape.Box(.13f, .62f, .13f, .04f).Paint("#5C5480", .4f).Move(x, .36f, 0),
                Shape.Box(.2f, .12f, .6f, .05f).Paint("#5C5480", .4f).Move(x, .06f, 0),
                Shape.Ball(.19f, .19f, .19f, 1).Paint(Gold, 1).Move(x, .84f, 0));
        return Part.Solid("barrier", s);
    }

    /// <summary>
    /// The three stones reach below the ground, the largest by about .1, so their tilted undersides
    /// leave no gap. Fade comes before Turn, so the shading tilts with each stone.
    /// </summary>
    public static Part Rock() => Part.Solid("rock",
        Shape.Box(1.5f, 1.1f, 1.3f, .42f, 1).Paint("#A9A3CF", .1f).Fade(.82f, 1.1f).Turn(4, 20, -5).Move(0, .45f, 0),
        Shape.Box(.9f, .7f, .8f, .26f, 1).Paint("#BDB7E0", .1f).Fade(.82f, 1.08f).Turn(0, 50, 8).Move(.72f, .26f, -.3f),
        Shape.Box(.5f, .4f, .5f, .15f).Paint("#A9A3CF", .1f).Move(-.75f, .14f, -.45f),
        // moss
        Shape.Ball(1f, .3f, .85f, 2).Paint("#7ED66B", 0).Move(-.06f, .97f, .03f));

    public static Part Haystack()
    {
        // A cylinder stands on y = 0; turned on its side it runs from 0 to -1.2 along x. Moving it
        // by .6 centres it, and .62, its radius, rests it on the ground.
        var s = Shape.Cylinder(.62f, .62f, 1.2f, .1f, 16).Turn(0, 0, 90).Move(.6f, .62f, 0).Paint("#F2C95E", .1f);

        // ribbons round it, and rings on its ends
        foreach (float x in new[] { -.35f, .35f })
            s.Add(Shape.Torus(.625f, .035f, 16, 5).Turn(0, 0, 90).Paint(Coral, .3f).Move(x, .62f, 0));
        // Placed on the end at +x only; Both adds the mirror image for the other end.
        foreach (float radius in new[] { .2f, .42f })
            s.Add(Shape.Torus(radius, .03f, 12, 5).Turn(0, 0, 90).Paint("#D9A53F", .1f).Move(.6f, .62f, 0).Both());
        return Part.Solid("haystack", s);
    }

    /// <summary>
    /// Paint colours a whole shape, so each band is a lathe of its own. Neighbours share their
    /// border point, such as (.16, .28), and must change together or a gap opens.
    /// </summary>
    public static Part Cone() => Part.Solid("cone",
        Shape.Box(.56f, .08f, .56f, .03f).Paint("#FF7A2E", .5f).Move(0, .04f, 0),
        Shape.Lathe(12, (.22f, .06f), (.16f, .28f)).Paint("#FF7A2E", .6f),
        Shape.Lathe(12, (.16f, .28f), (.11f, .46f)).Paint(White, .6f),
        Shape.Lathe(12, (.11f, .46f), (.055f, .66f), (0, .7f)).Paint("#FF7A2E", .6f));

    /// <summary>
    /// The profile goes up the outside, back down the inside and ends where it began, which makes a
    /// wall with an open bore. Laid along x, its radius of .74 is also its height above the ground.
    /// </summary>
    public static Part Pipe() => Part.Solid("pipe",
        Shape.Lathe(
            16,
            // outside, from end to end
            (.56f, -.95f), (.72f, -.95f), (.74f, -.9f), (.74f, -.5f), (.74f, 0), (.74f, .5f), (.74f, .9f), (.72f, .95f),
            // inside
            (.56f, .95f), (.56f, -.95f))
            .Turn(0, 0, 90)
            .Paint("#B8BAD6", .2f)
            .Move(0, .74f, 0),
        // rims
        Shape.Torus(.73f, .08f, 16, 6).Turn(0, 0, 90).Paint(Gold, .5f).Move(.86f, .74f, 0).Both());

    /// <summary>Where something is about to happen on the merge stage: a flag, or a coin on an arrow.</summary>
    public static Part Marker(bool coin)
    {
        // Lifted by .03 so that the flat ring does not lie in the same plane as the ground.
        var ring = Shape.Line(.1f, true, Scenery.Circle(.62f, 32)).Paint(coin ? Gold : White, 0).Move(0, .03f, 0);
        // The coin is turned upright and moved back by half its thickness to centre it over the
        // ring. The arrow is a cone on its tip, pointing down from .28 to .08.
        if (coin)
            ring.Add(
                Shape.Cylinder(.26f, .26f, .1f, .03f, 16).Turn(90, 0, 0).Paint(Gold, 1).Move(0, .62f, -.05f),
                Shape.Lathe(4, (0, 0), (.16f, .2f), (0, .2f)).Paint(Coral, .6f).Move(0, .08f, 0));
        else
            ring.Add(
                Shape.Cylinder(.03f, .03f, .8f, .01f, 6).Paint(White, .6f),
                Shape.Extrude(.04f, .012f, (0, .45f), (.42f, .6f), (0, .76f)).Paint(Coral, .5f));
        return Part.Solid("marker", ring);
    }
}
