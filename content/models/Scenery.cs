/*
 * Supplies point lists for flat outlines and builds larger ornaments from Shape solids. Circle,
 * Star and Rect make no triangles: their points go to calls such as Shape.Line, as Podium does
 * with Circle. They run counter-clockwise, which Extrude and Patch need, because their
 * triangulation takes only corners that turn that way as ears. Podium returns a finished part,
 * while the other ornaments return shapes that a caller can still move, scale or join.
 */
using System.Numerics;
using static System.MathF;
using static Toys.Colors;

namespace Toys;

/// <summary>Outlines that many recipes share, and decorations.</summary>
public static class Scenery
{
    // ---- outlines

    /// <param name="wobble">How far the rim strays from a true circle, as a share of the radius; phase turns its bumps.</param>
    internal static (float, float)[] Circle(float r, int n = 40, float x = 0, float y = 0, float wobble = 0, float phase = 0)
    {
        var rim = new (float, float)[n];
        for (int k = 0; k < n; k++)
        {
            // Stops one step short of the full turn, so the first point is not repeated; whoever
            // uses the rim as closed joins the last point to it.
            float a = k * Tau / n;
            // Three bumps and five weaker ones, whole numbers per turn, so the rim meets itself
            // without a step. The reach stays within 1.6 * wobble of the radius: for r = 10 and
            // wobble = .05, between 9.2 and 10.8.
            float reach = r * (1 + wobble * Sin(a * 3 + phase) + wobble * .6f * Sin(a * 5 + phase * 2));
            rim[k] = (x + reach * Cos(a), y + reach * Sin(a));
        }
        return rim;
    }

    /// <param name="inner">How near to the middle the notches between its points lie.</param>
    internal static (float, float)[] Star(float r, float inner = .48f)
    {
        var rim = new (float, float)[10];
        for (int k = 0; k < 10; k++)
        {
            float reach = k % 2 == 0 ? 1 : inner;
            // Even corners are tips and odd ones notches, 36 degrees apart, beginning straight up.
            // With r = 1 the first two are (0, 1) and about (-.28, .39).
            rim[k] = (-Sin(k * PI / 5) * r * reach, Cos(k * PI / 5) * r * reach);
        }
        return rim;
    }

    /// <summary>
    /// Six steps give seven points per corner, 28 in all. Round limits the cut to .48 of the
    /// shorter side, so w = 4, d = 1, r = .6 is cut by .48 and corners never meet. The radius must
    /// be above zero, or each corner becomes seven equal points.
    /// </summary>
    internal static (float, float)[] Rect(float w, float d, float r) =>
        Shape.Round(r, 6, (-w / 2, -d / 2), (w / 2, -d / 2), (w / 2, d / 2), (-w / 2, d / 2));

    // ---- decorations

    public static Part Podium() => Part.Solid("podium",
        Shape.Lathe(44, (2.35f, -.05f), (2.35f, .22f), (2.27f, .30f), (0, .30f)).Paint(Ivory, .5f),
        Shape.Lathe(44, (2.1f, .28f), (2.1f, .45f), (2.02f, .52f), (0, .52f)).Paint(Coral, .6f),
        Shape.Lathe(44, (1.82f, .5f), (1.82f, .54f), (1.78f, .56f), (0, .56f)).Paint("#FFD95E", .4f),
        Shape.Line(.07f, true, Circle(1.55f, 44)).Paint("#FFF0B0", .3f).Move(0, .575f, 0));

    /// <summary>Two poles with a string of flags; looks along +Z.</summary>
    internal static Shape Bunting()
    {
        // Half the distance between the poles; the rope uses it too, so both move together.
        const float pole = 2.65f;
        // The flags pick with k % 6, so the number of colours and that 6 must agree.
        string[] colors = [Coral, Gold, SkyBlue, White, "#A46BFF", "#2FD0B5"];
        var s = new Shape();
        foreach (float x in new[] { -pole, pole })
            s.Add(
                Shape.Cylinder(.09f, .07f, 4.1f, .02f, 10).Paint(Ivory, .5f).Move(x, 0, 0),
                Shape.Ball(.28f, .28f, .28f, 2).Paint(Gold, .9f).Move(x, 4.2f, 0),
                Shape.Cylinder(.24f, .2f, .16f, .05f, 12).Paint(Coral, .5f).Move(x, 0, 0));

        // Dividing by 14 makes the fifteen points include both ends. The rope hangs from 4.0 at
        // the poles to 3.1 in the middle.
        s.Add(Shape.Tube(.025f, 5, false, [.. Enumerable.Range(0, 15).Select(k => Rope(k / 14f))]).Paint(Ivory, .2f));
        for (int k = 0; k < 11; k++)
        {
            // The middle of each eleventh, so that no flag hangs at a pole itself.
            var at = Rope((k + .5f) / 11);
            // The flag's upper edge lies at the origin, so it turns about the line it hangs from.
            // It leans with the rope, from -21 to 21 degrees, and tips by -8, 0 or 8 in turn.
            s.Add(
                Shape.Extrude(.035f, .01f, (-.21f, 0), (0, -.46f), (.21f, 0))
                    .Turn(k % 3 * 8 - 8, 0, (k - 5) * 4.2f)
                    .Paint(colors[k % 6], .4f)
                    .Move(at.X, at.Y, 0));
        }
        return s;

        // It sags between the poles.
        static Vector3 Rope(float t) => new(-pole + pole * 2 * t, 4.0f - .9f * 4 * t * (1 - t), 0);
    }

    /// <summary>
    /// The origin lies inside the envelope, not at the ground: the basket reaches down to about
    /// -2.96.
    /// </summary>
    internal static Shape Balloon(string color, string stripes)
    {
        // Twenty sides make ten stripes of two sides each; for the battle camera Lathe rounds to
        // ten sides, one per stripe. Paint must come before PaintFaces, which it would overwrite,
        // and Fade after both but before the basket joins, so that it shades only the envelope.
        var s = Shape.Lathe(20, 10, (.34f, -1.9f), (.62f, -1.45f), (1.25f, -.6f), (1.5f, .1f), (1.42f, .7f), (1.05f, 1.2f), (.5f, 1.47f), (0, 1.55f))
            .Paint(color, .5f)
            .PaintFaces(p => Shape.Sector(p, 10) % 2 == 0 ? stripes : null)
            .Fade(.85f, 1.05f);

        // the basket, and its ropes
        s.Add(
            Shape.Box(.52f, .42f, .52f, .09f, 1).Paint(Wood, .2f).Move(0, -2.75f, 0),
            Shape.Box(.58f, .1f, .58f, .05f).Paint(Cream, .2f).Move(0, -2.55f, 0));
        // Each rope starts inside the basket's rim and spreads from .22 to .3, ending just above
        // the envelope's lower edge at -1.9.
        foreach (var (x, z) in new[] { (-1, -1), (1, -1), (1, 1), (-1, 1) })
            s.Add(Shape.Tube(.018f, 4, false, new(x * .22f, -2.55f, z * .22f), new(x * .3f, -1.85f, z * .3f)).Paint(Cream));
        return s;
    }

    /// <summary>Floats on the sea beside an island.</summary>
    internal static Shape Boat(string hull, string sail) => new Shape().Add(
        Shape.Ball(1.5f, 1.3f, 3.4f, 2).Cut((middle, _) => middle.Y > .1f).Paint(hull, .5f),
        Shape.Box(1.3f, .12f, 3f, .04f).Paint("#F2D2A0", .2f),
        // the mast and two sails
        Shape.Cylinder(.07f, .05f, 3.6f, .01f, 6).Paint(Ivory, .3f),
        Shape.Extrude(.06f, .02f, (.12f, .6f), (1.7f, .7f), (.12f, 3.4f)).Turn(0, 90, 0).Paint(sail, .3f),
        Shape.Extrude(.06f, .02f, (-.12f, .8f), (-.12f, 3f), (-1.2f, .8f)).Turn(0, 90, 0).Paint(Ivory, .3f));
}
