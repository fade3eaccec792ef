/*
 * Builds pieces of scenery in code, by joining painted solids such as lathes, boxes and balls into
 * one Shape. Y points up, height 0 is the ground for what stands, and doors and gates face
 * negative Z. Turn and Move act on what a shape holds at that moment, so the order in a chain, and
 * whether a piece is added before or after it, decides where the piece ends up. Make wraps such a
 * method to choose its level of detail through the static Shape.Level, and Tree and Pine are small
 * helpers that several landmarks plant beside themselves.
 */
using System.Numerics;
using static System.MathF;
using static Toys.Colors;

namespace Toys;

/// <summary>
/// What stands round the arenas and, on islands of clouds, also below them: it comes to light when the ground falls.
/// Few triangles; the camera looks from the south and down.
/// </summary>
static class Landmarks
{
    /// <summary>
    /// Wheel, Stand and Ship pick from this list with a literal % 6, so the list must keep six
    /// entries or those three must change with it.
    /// </summary>
    static readonly string[] toys = [Coral, SkyBlue, Gold, "#A46BFF", "#2FD0B5", "#FF8FC0"];

    /// <summary>Scenery is made for the distance; these may be seen from near.</summary>
    public static Shape Make(Func<Shape> landmark, bool near)
    {
        // Shape.Level is shared by whatever builds shapes, so the caller's value is kept here and
        // put back in the finally block, even when the landmark throws. Without near, the landmark
        // is built at the level already set.
        int level = Shape.Level;
        if (near) Shape.Level = 0;
        try { return landmark(); }
        finally { Shape.Level = level; }
    }

    /// <summary>A small island that floats; its top is at height 0.</summary>
    public static Shape Islet(float r, string top, string rim, string soil) => new Shape().Add(
        Shape.Lathe(14, (0, -r * 1.1f), (r * .35f, -r * .75f), (r * .7f, -r * .35f), (r * .94f, -.35f)).Paint(soil, 0).Fade(.72f, 1.05f),
        Shape.Lathe(14, (r * .94f, -.4f), (r, -.2f), (r * .93f, 0)).Paint(rim, 0),
        Shape.Lathe(14, (r * .93f, 0), (0, .01f)).Paint(top, 0));

    /// <summary>Seen from above in clear water; lies flat.</summary>
    public static Shape Fish(Vector3 color, float size)
    {
        // Twelve points round an ellipse: k = 0 gives the nose at (size, 0), k = 3 the widest
        // point at (0, .42 * size).
        var body = Enumerable.Range(0, 12).Select(k => (Cos(k * Tau / 12) * size, Sin(k * Tau / 12) * size * .42f));
        // The tail begins at -.8 * size, inside the body that ends at -size, so that no gap opens
        // between the two.
        var tail = Shape.Patch((-size * .8f, 0), (-size * 1.5f, size * .45f), (-size * 1.5f, -size * .45f));
        return Shape.Patch([.. body]).Add(tail).Paint(color, -.2f);
    }

    /// <summary>
    /// The sizes grow with height, except for the thickness of the trunk, which stays the same. For
    /// a height of 1.4 the trunk ends at .7, the crown has its middle at .91 and the lighter ball
    /// at 1.19.
    /// </summary>
    static Shape Tree(float height, string leaves = Green, string light = "#78E070") => new Shape().Add(
        Shape.Lathe(6, (.2f, 0), (.14f, height * .5f)).Paint("#B97845", 0),
        Shape.Ball(height * .8f, height * .66f, height * .8f, 1).Paint(leaves, 0).Fade(.8f, 1.1f).Move(0, height * .65f, 0),
        Shape.Ball(height * .45f, height * .4f, height * .45f, 1).Paint(light, 0).Move(height * .2f, height * .85f, -height * .15f));

    /// <summary>With snow on top.</summary>
    static Shape Pine(float height) => new Shape().Add(
        Shape.Lathe(7, (.34f * height, .18f * height), (.1f * height, .62f * height)).Paint("#3E9C8C", 0),
        Shape.Lathe(7, (.26f * height, .48f * height), (0, height)).Paint(White, 0),
        Shape.Cylinder(.08f * height, .08f * height, .2f * height, 0, 5).Paint("#B97845", 0));

    /// <summary>
    /// A sail is first moved away from the origin and then turned, so it swings round the hub and
    /// not round its own middle; only after that does it go to the hub's place at height 2.8 in
    /// front of the tower. The four stand at 20, 110, 200 and 290 degrees.
    /// </summary>
    public static Shape Mill()
    {
        // tower, roof and door
        var s = new Shape().Add(
            Shape.Lathe(9, (1.15f, 0), (.8f, 2.8f)).Paint(Ivory, .1f).Fade(.9f),
            Shape.Lathe(9, (1.1f, 2.7f), (0, 3.9f)).Paint(Coral, .2f),
            Shape.Box(.6f, 1, .1f, .04f).Paint(Wood, 0).Move(0, .5f, -1.1f));

        // sails
        for (int k = 0; k < 4; k++)
            s.Add(
                Shape.Box(.55f, 1.9f, .06f, .01f)
                    .Move(.2f, 1.15f, 0)
                    .Turn(0, 0, k * 90 + 20)
                    .Paint(k % 2 == 0 ? White : "#FFD95E", .1f)
                    .Move(0, 2.8f, -1.15f));

        return s.Add(
            Tree(1.8f).Move(2.2f, 0, .6f),
            Tree(1.4f).Move(-2.1f, 0, -.9f));
    }

    /// <summary>At a fair.</summary>
    public static Shape Wheel()
    {
        // lying first: rim, hub, and eight spokes with their cabins
        var s = new Shape().Add(
            Shape.Torus(2.2f, .12f, 20, 5).Paint("#FF6FB8", .3f),
            Shape.Ball(.6f, .6f, .5f, 1).Paint(Gold, .5f));
        // Colours repeat after six, so cabins 6 and 7 look like 0 and 1.
        for (int k = 0; k < 8; k++)
        {
            // SinCos wants radians and Turn wants degrees: k * Tau / 8 and k * 45 are the same
            // angle. If the number of spokes changes, both must change, and so must the loop.
            var (sin, cos) = SinCos(k * Tau / 8);
            s.Add(
                Shape.Box(2.2f, .07f, .07f, 0).Move(1.1f, 0, 0).Turn(0, k * 45, 0).Paint(Ivory, 0),
                Shape.Ball(.7f, .7f, .6f, 1).Paint(toys[k % 6], .3f).Move(cos * 2.2f, 0, sin * 2.2f));
        }
        // Sets the finished wheel upright and lifts its hub to height 3, which leaves about .8
        // below the rim. Legs and tree have to be added after this line, or they would be tipped
        // over as well.
        s.Turn(-90, 0, 0).Move(0, 3, 0);

        // legs
        foreach (int side in new[] { -1, 1 })
            s.Add(Shape.Box(.2f, 3.3f, .2f, .02f).Turn(0, 0, side * 22).Move(side * .62f, 1.5f, .4f).Paint(SkyBlue, .2f));
        return s.Add(Tree(1.5f).Move(2.4f, 0, -1));
    }

    /// <summary>
    /// The tower's foot at height .3 is sunk a little into the rock, whose top rises from .3 at the
    /// edge to .4 in the middle. The rock itself goes down to -.6, below the ground.
    /// </summary>
    public static Shape Lighthouse()
    {
        // the rock below, and a striped tower
        var s = Shape.Lathe(9, (1.9f, -.6f), (1.5f, .3f), (0, .4f)).Paint("#A9A3CF", 0);
        // The upper radius and height of a stripe are the lower ones of the next, so the tower has
        // no steps: k = 0 runs from (1, .3) to (.89, 1.1), k = 1 from there to (.78, 1.9). The
        // last one ends at height 4.3, where the gallery sits.
        for (int k = 0; k < 5; k++)
            s.Add(Shape.Lathe(10, (1 - k * .11f, .3f + k * .8f), (.89f - k * .11f, 1.1f + k * .8f)).Paint(k % 2 == 0 ? Coral : Ivory, .3f));

        // gallery, lamp and roof
        return s.Add(
            Shape.Cylinder(.75f, .75f, .14f, 0, 10).Paint(Slate, .2f).Move(0, 4.3f, 0),
            Shape.Cylinder(.38f, .38f, .6f, 0, 8).Paint("#FFE98A", -1).Move(0, 4.4f, 0),
            Shape.Lathe(9, (.62f, 5), (0, 5.6f)).Paint(Coral, .3f));
    }

    /// <summary>
    /// The front wall is at Z -1.2. The gate reaches to -1.3 and its inner panel to -1.35, so that
    /// no two faces share a plane and flicker.
    /// </summary>
    public static Shape Barn() => new Shape().Add(
        Shape.Box(3, 1.8f, 2.4f, .05f).Paint("#E8503F", .1f).Move(0, .9f, 0),
        // roof, and the gable below it
        Shape.Extrude(2.7f, 0, (-1.75f, 1.7f), (1.75f, 1.7f), (.9f, 2.7f), (0, 3.1f), (-.9f, 2.7f)).Paint("#8C5A3C", .1f),
        Shape.Extrude(.1f, 0, (-1.3f, 1.7f), (1.3f, 1.7f), (0, 2.8f)).Paint("#E8503F", .1f).Move(0, 0, -1.36f),
        // gate
        Shape.Box(1.2f, 1.3f, .1f, .02f).Paint(Ivory, .1f).Move(0, .65f, -1.25f),
        Shape.Box(.9f, 1.05f, .1f, .01f).Paint("#C23B2E", .1f).Move(0, .6f, -1.3f),
        // silo
        Shape.Lathe(10, (.8f, 0), (.8f, 3), (.55f, 3.6f), (0, 3.8f)).Paint("#DCE0F5", .4f).Move(-2.5f, 0, .3f),
        Tree(1.6f, "#8CC63F", "#B4E05C").Move(2.5f, 0, -.6f));

    /// <summary>
    /// Arm, rope and load fit by their numbers alone: the rope hangs at X 3.4 from 4.6 down to 2.4,
    /// with its ends inside the arm and the load, so these move together. For the crates, k / 2 is
    /// a whole-number division: crates 0 and 1 stand on the ground, and crate 2 gets height .9
    /// exactly above crate 0.
    /// </summary>
    public static Shape Crane()
    {
        var s = new Shape().Add(
            // foot, tower and arm
            Shape.Box(1.5f, .5f, 1.5f, .05f).Paint("#A8A9C9", 0).Move(0, .25f, 0),
            Shape.Box(.5f, 4.4f, .5f, .03f).Paint(Gold, .3f).Move(0, 2.4f, 0),
            Shape.Box(5.6f, .35f, .4f, .03f).Paint(Gold, .3f).Move(1.2f, 4.7f, 0),
            // counterweight and cabin
            Shape.Box(.8f, .7f, .7f, .05f).Paint(Slate, .2f).Move(-1.5f, 4.5f, 0),
            Shape.Box(.7f, .8f, .7f, .06f).Paint(Glass, .7f).Move(.1f, 4.3f, -.5f),
            // rope and load
            Shape.Box(.06f, 2.2f, .06f, 0).Paint(Slate, 0).Move(3.4f, 3.5f, 0),
            Shape.Box(1.2f, .4f, .5f, .04f).Paint(Coral, .3f).Move(3.4f, 2.3f, 0));

        // a pile of crates
        for (int k = 0; k < 3; k++)
            s.Add(
                Shape.Box(.9f, .6f, .9f, .05f)
                    .Paint(k == 1 ? "#E8954A" : "#C98F4B", 0)
                    .Move(-1.9f + k % 2 * .4f, .3f + k / 2 * .6f, -1.2f + k % 2));
        return s;
    }

    /// <summary>
    /// Cut takes away the faces of the ball whose middle lies below the ground. It runs before the
    /// other pieces join, so it touches only the dome. The dark disc starts .15 further out than
    /// the passage and therefore shows as its opening.
    /// </summary>
    public static Shape Igloo() => new Shape().Add(
        Shape.Ball(3.2f, 3, 3.2f, 2).Paint("#F2F8FF", .3f).Fade(.82f, 1.03f).Cut((middle, _) => middle.Y < 0),
        // the way in
        Shape.Cylinder(.75f, .75f, 1.2f, .05f, 10).Turn(90, 0, 0).Paint("#CFE2FC", .2f).Move(0, .3f, -2.1f),
        Shape.Cylinder(.5f, .5f, .2f, 0, 10).Turn(90, 0, 0).Paint("#4A76B8", 0).Move(0, .3f, -2.25f),
        Pine(2.6f).Move(2.3f, 0, .8f),
        Pine(2).Move(-2.4f, 0, .2f));

    /// <summary>Lollipops with a white ring.</summary>
    public static Shape Sweets()
    {
        return new Shape().Add(
            Lollipop(3.2f, 1.1f, "#FF5A8C").Move(-1.5f, 0, .6f),
            Lollipop(2.5f, .9f, "#2FC7BD").Move(1.6f, 0, -.3f),
            Lollipop(1.6f, .7f, Gold).Move(.1f, 0, -1.2f));

        // Three discs share one middle. As the radius shrinks the thickness grows from .34 to .4
        // and .46, so each smaller disc stands out by .03 on both sides; with equal thickness
        // their faces would coincide.
        static Shape Lollipop(float height, float r, string color) => new Shape().Add(
            Shape.Cylinder(.09f, .09f, height, 0, 6).Paint(White, .3f),
            Disc(r, .34f, color).Move(0, height, 0),
            Disc(r * .66f, .4f, White).Move(0, height, 0),
            Disc(r * .34f, .46f, color).Move(0, height, 0));

        // A cylinder stands on its base, so it is lowered by half its thickness first. The tilt
        // then goes round its middle, and the discs of a lollipop stay centred on each other.
        static Shape Disc(float r, float thick, string color) =>
            Shape.Cylinder(r, r, thick, .04f, 14).Move(0, -thick / 2, 0).Turn(-62, 0, 0).Paint(color, .6f);
    }

    /// <summary>
    /// Four segments make a lathe a pyramid. At height 2.48 the big one has a radius of about .72;
    /// the tip starts there with .75 and ends .04 higher, so it covers the stone like a cap. Both
    /// need the same turn of 20 degrees for their edges to line up.
    /// </summary>
    public static Shape Pyramid() => new Shape().Add(
        Shape.Lathe(4, (2.9f, 0), (0, 3.3f)).Turn(0, 20, 0).Paint("#FFD08A", 0).Fade(.85f, 1.1f),
        // a smaller one beside it
        Shape.Lathe(4, (1.5f, 0), (0, 1.7f)).Turn(0, 35, 0).Paint("#F2B66C", 0).Fade(.85f, 1.1f).Move(2.4f, 0, -1.3f),
        // the coloured tip
        Shape.Lathe(4, (.75f, 2.48f), (0, 3.34f)).Turn(0, 20, 0).Paint("#2FB8A8", .5f));

    /// <summary>Flowers as tall as trees.</summary>
    public static Shape Blossoms()
    {
        return new Shape().Add(
            Blossom(-1.4f, .5f, 2.8f, "#FF8FC0"),
            Blossom(1.5f, .2f, 2.2f, "#B98BFF"),
            Blossom(0, -1.3f, 1.5f, White));

        static Shape Blossom(float x, float z, float height, string color)
        {
            var s = Shape.Cylinder(.12f, .1f, height, 0, 6).Paint(Green, 0).Move(x, 0, z);
            // The petal is moved outwards, turned to its place in the ring, tilted with the whole
            // flower and only then carried to the top of the stem. Tilting before the turn would
            // lean the petals in six different directions.
            for (int petal = 0; petal < 6; petal++)
                s.Add(Shape.Ball(.9f, .24f, .62f, 1).Move(.68f, 0, 0).Turn(0, petal * 60, 0).Turn(-35, 0, 0).Paint(color, .2f).Move(x, height, z));
            // The heart has the tilt of the petals and sits slightly above and in front of them,
            // so that they don't swallow it.
            return s.Add(Shape.Ball(.7f, .45f, .7f, 1).Turn(-35, 0, 0).Paint(Gold, .3f).Move(x, height + .08f, z - .05f));
        }
    }

    /// <summary>A stand full of people, and the lamps over it.</summary>
    public static Shape Stand()
    {
        var s = new Shape();
        for (int row = 0; row < 4; row++)
        {
            // Rows are .85 apart but .9 deep, and rise by .6 while a step is .7 high, so
            // neighbouring steps overlap and leave no slit.
            float z = row * .85f - 1.4f;
            s.Add(Shape.Box(6.4f, .7f, .9f, 0).Paint(row % 2 == 0 ? "#6C78D8" : "#5A66C8", 0).Move(0, .35f + row * .6f, z));
            // Seat 4 is in the middle, and odd rows are shifted by .3, nearly half a seat, so
            // people look between those in front. The step of 5 through six colours gives
            // neighbours different ones: 0, 5, 4, 3 and so on in the first row.
            for (int seat = 0; seat < 9; seat++)
                s.Add(
                    Shape.Ball(.42f, .5f, .42f, 1)
                        .Paint(toys[(seat * 5 + row * 2) % 6], .1f)
                        .Move((seat - 4) * .68f + row % 2 * .3f, .95f + row * .6f, z));
        }
        foreach (int side in new[] { -1, 1 })
            s.Add(
                Shape.Box(.16f, 4.2f, .16f, 0).Paint(Ivory, 0).Move(side * 3.3f, 2.1f, 1.4f),
                Shape.Box(1.1f, .6f, .2f, .03f).Turn(-20, 0, 0).Paint("#FFF3B0", -1).Move(side * 3.3f, 4.3f, 1.3f));
        return s;
    }

    /// <summary>
    /// The containers get their place from k alone: k % 4 is the column, k / 4 % 2 the row and k /
    /// 8 the layer. So 0 to 3 and 4 to 7 fill two rows, while 8 and 9 fall back to the first row,
    /// .62 higher; k = 9 stands at (.02, 1.97, -.42).
    /// </summary>
    public static Shape Ship()
    {
        // hull, bridge and funnel
        var s = new Shape().Add(
            Shape.Extrude(1.9f, .12f, (-3.6f, 1.1f), (-3, -.3f), (3, -.3f), (4.1f, 1.3f), (2.9f, 1.05f)).Paint(Coral, .3f),
            Shape.Box(1.3f, 1.6f, 1.5f, .08f).Paint(Ivory, .3f).Move(-2.6f, 1.8f, 0),
            Shape.Cylinder(.3f, .3f, .9f, .02f, 8).Paint(Gold, .3f).Move(-2.7f, 2.5f, 0));

        // two rows of containers, and two more on top of the first
        for (int k = 0; k < 10; k++)
            s.Add(
                Shape.Box(1.05f, .6f, .75f, .02f)
                    .Paint(toys[k * 5 % 6], .2f)
                    .Move(-1.1f + k % 4 * 1.12f, 1.35f + k / 8 * .62f, k / 4 % 2 * .84f - .42f));
        return s;
    }
}
