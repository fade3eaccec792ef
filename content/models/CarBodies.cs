/*
 * Builds the bodies of the cars, one method for each, by adding shapes to the Car it is given;
 * nothing is returned. Most start with Tub and then add hood, windscreen, bumpers and lamps, while
 * Banana and Watermelon bring their own hull and finish with Flag and Puffs. Places are taken from
 * the car's own measures: z grows toward the front and x toward the left side. Pieces that move by
 * themselves go into car.Parts, and named places for effects or guns are set with car.Point.
 * IsWreck bends, dims or leaves out pieces, and a higher Shape.Level gives simpler ones.
 */
using System.Numerics;
using static System.MathF;
using static Toys.Colors;

namespace Toys;

// What makes each car itself, one method a car. Cars.cs has the pieces that they share, and says which car of the game each of them is.
public static partial class Cars
{
    /// <summary>
    /// Neighbouring squares are spaced by exactly their own length, so the rows close without gaps.
    /// The second row on each side is drawn with k + row, which shifts its colours by one and makes
    /// the chequered pattern.
    /// </summary>
    static void Taxi(Car car)
    {
        Tub(car);
        car.Add(
            Hood(car),
            Windscreen(car),
            FrontBumper(car),
            RearBumper(car),
            Lamps(car, .38f, .84f, car.Front + .02f));

        // grille
        car.Add(Shape.Box(.42f, .18f, .08f, .07f, 1).Paint(Dark, .3f).Move(0, .76f, car.Front));
        // Three bars at -.11, 0 and .11, set .03 in front of the dark plate.
        for (int k = -1; k < 2; k++)
            car.Add(Shape.Box(.05f, .12f, .05f, .02f).Paint(Cream, .6f).Move(k * .11f, .76f, car.Front + .03f));

        // checks: two rows along the sides
        for (int k = 0; k < 9; k++)
            for (int row = 0; row < 2; row++)
                car.Add(Check(k + row, .1f, .21f).Turn(0, 0, -90).Move(car.Side + .027f, .82f + row * .1f, -1.2f + k * .21f).Both());

        // checks: round the rim of the deck, for those who look from above
        for (int k = 0; k < 9; k++)
            car.Add(Check(k, .155f, .245f).Move(car.Side - .06f, 1.003f, -1.36f + k * .245f).Both());
        // Five squares centred on the car, from -.42 to .42. They lie .002 higher than those along
        // the sides, so the two sets of flat tiles do not share one plane.
        for (int k = 0; k < 5; k++)
            car.Add(Check(k, .21f, .16f).Move((k - 2) * .21f, 1.005f, car.Tail + .08f));

        // sign: low on the hood, since on the windscreen it would hide the crew from the front
        var sign = TaxiSign();
        // Tilted while the sign is still at the origin, so it turns about its own middle. The
        // small shift adds to the move that follows: a wreck's sign ends at x .06 and height 1.26.
        if (car.IsWreck) sign.Turn(0, 8, 12).Move(.06f, -.04f, 0);
        car.Add(sign.Move(0, 1.3f, car.Front - .42f));

        // spare wheel
        if (!car.IsWreck)
            car.Add(Wheel(car, left: true).Turn(0, 90, 0).Scale(.66f).Move(0, .86f, car.Tail - .08f));
    }

    /// <summary>One of a row of flat squares, white and dark in turn.</summary>
    static Shape Check(int number, float width, float length) =>
        Shape.Tile(-width / 2, -length / 2, width / 2, length / 2).Paint(number % 2 == 0 ? White : Dark, .4f);

    /// <summary>
    /// Returns the sign around its own origin; Taxi tilts and places it. The coarser levels return
    /// early with one bar that is deeper than the sign, .34 against .28, so that it shows in front
    /// and behind.
    /// </summary>
    static Shape TaxiSign()
    {
        var sign = Shape.Box(.86f, .34f, .28f, .1f, 1).Paint("#FFD93B", .8f);
        sign.Add(Shape.Box(.92f, .08f, .32f, .035f).Paint(Dark, .5f).Move(0, -.17f, 0));

        // from afar the word is a bar
        if (Shape.Level > 0) return sign.Add(Shape.Box(.56f, .15f, .34f, 0).Paint(Dark, .3f).Move(0, .02f, 0));

        const string word = "TAXI";
        // The four letters are centred by i - 1.5, which gives -.255, -.085, .085 and .255. Each
        // is first moved to the front face and then turned by 0 or 180 degrees about the sign's
        // middle, so the word also reads the right way round from behind.
        for (int i = 0; i < word.Length; i++)
            foreach (int side in new[] { 0, 180 })
                sign.Add(Letter(word[i]).Move((i - 1.5f) * .17f, .015f, .14f).Turn(0, side, 0).Paint(Dark, .3f));
        return sign;
    }

    static Shape Letter(char letter)
    {
        (float X, float Y, float Width, float Height, float Turn)[] strokes = letter switch
        {
            'T' => [(0, .07f, .13f, .035f, 0), (0, -.015f, .038f, .15f, 0)],
            'A' => [(-.032f, 0, .036f, .18f, -18), (.032f, 0, .036f, .18f, 18), (0, -.025f, .07f, .03f, 0)],
            'X' => [(0, 0, .036f, .19f, 38), (0, 0, .036f, .19f, -38)],
            _ => [(0, 0, .038f, .175f, 0)],
        };
        var shape = new Shape();
        // Lean first, then move, so that a stroke turns about its own middle. The legs of the A
        // lean 18 degrees toward each other and meet at the top.
        foreach (var (x, y, width, height, turn) in strokes)
            shape.Add(Shape.Box(width, height, .03f, 0).Turn(0, 0, turn).Move(x, y, 0));
        return shape;
    }

    /// <summary>
    /// The cab replaces the hood and windscreen that other cars take from the shared pieces. On a
    /// wreck the front window goes dull, one beacon is gone and the left ladder sags.
    /// </summary>
    static void FireEngine(Car car)
    {
        Tub(car);

        // cab: tall, all window in front, with a white stripe
        car.Add(
            Shape.Box(car.Width, .74f, .74f, .16f, 2).Team().Move(0, 1.06f, car.Front - .36f),
            Shape.Box(car.Width - .16f, .36f, .1f, .08f, 1).Paint(car.IsWreck ? "#5C5080" : Glass, 1).Move(0, 1.17f, car.Front),
            Shape.Box(.1f, .3f, .4f, .05f, 1).Paint(Glass, 1).Move(car.Side - .02f, 1.17f, car.Front - .36f).Both(),
            Shape.Box(car.Width + .03f, .12f, .78f, .05f, 1).Paint(White, .6f).Move(0, .9f, car.Front - .36f));

        car.Add(
            FrontBumper(car, White),
            RearBumper(car, White),
            Lamps(car, .44f, .72f, car.Front + .03f, size: .85f));

        // beacons; a wreck has lost the left one
        if (!car.IsWreck) car.Add(Beacon(Blue).Move(.42f, 1.42f, car.Front - .3f));
        car.Add(Beacon(Blue).Move(-.42f, 1.42f, car.Front - .3f));

        // water cannon
        car.Add(
            Shape.Cylinder(.17f, .13f, .16f, .03f, 10).Paint(Dark, .5f).Move(0, 1.42f, car.Front - .42f),
            Shape.Lathe(12, (0, -.2f), (.13f, -.18f), (.14f, 0), (.09f, .5f), (.14f, .6f), (.13f, .66f), (.08f, .64f), (0, .5f))
                .Turn(68, 0, 0)
                .Paint(Gold, .9f)
                .Move(0, 1.68f, car.Front - .46f));

        // ladders: long ones on both sides, which reach out behind
        var ladder = new Shape();
        // The ladder lies along z around its own origin: two rails 2.9 long, .3 apart.
        foreach (float y in new[] { -.15f, .15f })
            ladder.Add(Shape.Box(.07f, .07f, 2.9f, .025f).Paint(White, .6f).Move(0, y, 0));
        // Eight rungs from -1.3 to 1.29, which leaves a little bare rail at both ends.
        for (int rung = 0; rung < 8; rung++)
            ladder.Add(Shape.Box(.055f, .26f, .06f, .02f).Paint(Metal, .7f).Move(0, 0, -1.3f + rung * .37f));
        // Turn and Move change the ladder itself, so the left one is a copy, taken while the
        // ladder is still straight. Swapping the two lines would copy one that is already turned
        // and moved. At 13 degrees instead of 7, the rear end of a wreck's left ladder hangs
        // lower.
        car.Add(
            ladder.Copy().Turn(car.IsWreck ? -13 : -7, 0, -18).Move(car.Side + .08f, 1.14f, -.75f),
            ladder.Turn(-7, 0, 18).Move(-car.Side - .08f, 1.14f, -.75f));

        // hose: rolled up behind; golden caps at the sides, where it is screwed on
        car.Add(
            Shape.Torus(.24f, .085f, 14, 6).Turn(90, 0, 0).Paint("#FF9838", .4f).Move(0, .94f, car.Tail - .06f),
            Shape.Cylinder(.12f, .1f, .12f, .03f, 10).Turn(-90, 0, 0).Paint(Gold, .8f).Move(0, .94f, car.Tail));
        foreach (float z in new[] { -.55f, -.1f })
            car.Add(Shape.Ball(.16f, .16f, .06f, 1).Turn(0, 90, 0).Paint(Gold, 1).Move(car.Side + .01f, .66f, z).Both());
    }

    /// <summary>
    /// The crane's beams are raised by .65 before they lean, so they swing about their foot and not
    /// their middle. A lean of 40 degrees then puts the top about .85 behind the foot and 1.0 above
    /// it, which is where the drum is placed; a change to length or lean has to move drum and rope
    /// too.
    /// </summary>
    static void TowTruck(Car car)
    {
        Tub(car);

        // for the bumper
        var stripes = new Shape();
        // Six stripes, centred by k - 2.5, from -.6 to .6. The warp pushes each point sideways by
        // .7 of its height, about .086 at the top and the same the other way at the bottom.
        // FrontBumper receives them as one shape.
        for (int k = 0; k < 6; k++)
            stripes.Add(Shape.Box(.13f, .245f, .05f, 0)
                .Warp(p => p with { X = p.X + p.Y * .7f })
                .Paint(Dark, .5f)
                .Move((k - 2.5f) * .24f, 0, .1f));

        car.Add(
            Hood(car, height: .46f),
            Windscreen(car, y: 1.08f),
            FrontBumper(car, Gold, stripes),
            RearBumper(car, Gold),
            Lamps(car, .4f, .86f, car.Front + .02f));

        // grille
        car.Add(Shape.Box(.4f, .16f, .08f, .05f, 1).Paint(Dark, .3f).Move(0, .74f, car.Front));

        // crane: foot, two beams, drum; it leans out behind, so that it never hides the crew
        car.Add(
            Shape.Box(.62f, .3f, .3f, .08f, 1).Paint(Dark, .5f).Move(0, 1.02f, car.Tail + .02f),
            Shape.Box(.17f, 1.35f, .2f, .06f).Move(0, .65f, 0).Turn(-40, 0, 0).Paint(Gold, .7f).Move(.15f, 1.0f, car.Tail + .02f).Both(),
            Shape.Cylinder(.17f, .17f, .56f, .04f, 12).Turn(0, 0, 90).Move(.28f, 0, 0).Paint(Red, .7f).Move(0, 1.98f, car.Tail - .79f));

        // the crane's rope and hook
        float hook = car.Tail - .92f;
        // The rope drops along the rear of the drum, .13 behind its axis. The hook is drawn around
        // z 0 and then moved there as a whole; its first point has the height of the rope's end,
        // 1.25, so the two must change together.
        car.Add(
            Shape.Tube(.028f, 5, false, new(0, 1.95f, hook), new(0, 1.25f, hook)).Paint(Dark, .3f),
            Shape.Tube(.055f, 7, false, new(0, 1.25f, 0), new(0, 1.13f, .02f), new(0, 1.01f, .13f), new(0, .89f, .06f), new(0, .9f, -.09f))
                .Paint(Metal, 1)
                .Move(0, 0, hook));

        car.Add(Beacon("#FF9838").Move(.36f, 1.34f, car.Screen - .2f).Both());

        // tool boxes and their handles
        if (!car.IsWreck)
            car.Add(
                Shape.Box(.24f, .32f, .7f, .06f, 1).Paint(Red, .6f).Move(car.Side + .1f, .86f, 0).Both(),
                Shape.Box(.06f, .07f, .24f, .025f).Paint(Metal, .9f).Move(car.Side + .23f, .9f, 0).Both());

        // wrench, as long as the hood: handle, jaws, ring
        (float, float)[] jaws =
        [
            (.17f, .05f), (.12f, .17f), (.05f, .17f), (.05f, .05f), (-.05f, .05f),
            (-.05f, .17f), (-.12f, .17f), (-.17f, .05f), (-.1f, -.09f), (.1f, -.09f),
        ];
        // Handle, jaws and ring are joined around one origin first, so that a single paint, turn
        // and move below treats them as one tool.
        var wrench = new Shape().Add(
            Shape.Box(.12f, .07f, .46f, .03f),
            Shape.Extrude(.07f, .02f, jaws).Turn(90, 0, 0).Scale(1, 1, -1).Move(0, 0, .27f),
            Shape.Torus(.09f, .04f, 10, 5).Move(0, 0, -.28f));
        // Lies aslant on the hood: tipped by 11 degrees to follow its slope and swung by 28
        // degrees.
        car.Add(wrench.Paint(White, .9f).Turn(11, 28, 0).Move(0, 1.19f, car.Front - .45f));
    }

    /// <summary>
    /// A metal plate takes the place of the front bumper, with the spring and glove before it.
    /// These two go into car.Parts instead of the body, each with an origin of its own, so they can
    /// move while the car stands still.
    /// </summary>
    static void Fist(Car car)
    {
        Tub(car);
        car.Add(
            Hood(car, height: .42f),
            Windscreen(car),
            Lamps(car, .46f, .98f, car.Front - .02f, size: .9f));

        // front plate
        car.Add(Shape.Box(car.Width + .1f, .3f, .3f, .12f, 1).Paint(Metal, .9f).Move(0, .56f, car.Front + .04f));

        // angry brows
        car.Add(Shape.Box(.34f, .09f, .2f, .035f).Turn(0, 0, 20).Paint(Dark, .4f).Move(.44f, 1.14f, car.Front - .04f).Both());

        // exhaust pipes with golden rims
        foreach (float z in new[] { -.9f, -.6f })
            car.Add(
                Shape.Tube(.07f, 7, false, new(car.Side + .04f, .7f, z), new(car.Side + .26f, .95f, z - .05f), new(car.Side + .3f, 1.35f, z - .16f))
                    .Paint(Metal, 1)
                    .Both(),
                Shape.Torus(.075f, .028f, 9, 5).Paint(Gold, .9f).Move(car.Side + .3f, 1.38f, z - .17f).Both());

        // spikes
        foreach (float z in new[] { -.15f, .2f })
            car.Add(Shape.Lathe(6, (.1f, 0), (0, .28f)).Turn(0, 0, -90).Paint(White, .9f).Move(car.Side + .02f, .72f, z).Both());

        // boxing glove on a spring: both are parts of their own, for the punch
        var spring = new Shape();
        // Four separate rings, .1 apart, stand in for a coil. They begin at the part's origin and
        // run forward to .3.
        for (int k = 0; k < 4; k++)
            spring.Add(Shape.Torus(.21f, .055f, 12, 6).Turn(90, 0, 0).Paint(White, .9f).Move(0, 0, k * .1f));
        // The spring starts .16 before the front and the glove .56. The .4 between them is four
        // steps of .1, so the glove begins one step after the last ring. Change one of these
        // numbers and the others have to follow.
        car.Parts.Add(new Part("spring", 0, .74f, car.Front + .16f, spring));
        car.Parts.Add(new Part("fist", 0, .74f, car.Front + .56f, BoxingGlove(car)));
    }

    /// <summary>As wide as the car.</summary>
    static Shape BoxingGlove(Car car)
    {
        // fingers, thumb, cuff
        var glove = new Shape().Add(
            Shape.Box(1.16f, .98f, .86f, .4f, Shape.Level == 0 ? 3 : 2).Paint(Scarlet, .9f).Move(0, .1f, .5f),
            Shape.Ball(.42f, .4f, .62f, 2).Turn(0, -16, 0).Paint("#F23F46", .9f).Move(.56f, .22f, .36f),
            Shape.Cylinder(.4f, .38f, .24f, .08f, 16).Turn(90, 0, 0).Paint(White, .6f).Move(0, .05f, -.06f));

        // seams
        for (int k = -1; k < 2; k++)
            glove.Add(Shape.Box(.045f, .46f, .2f, .02f).Paint("#B82B38", .4f).Move(k * .26f, .16f, .87f));

        // Depends on IsDamaged alone; IsWreck plays no part in this method. The plaster goes on
        // the upper front edge, a little to the right.
        if (car.IsDamaged) glove.Add(Plaster(.3f).Turn(-60, 0, 20).Move(-.2f, .5f, .72f));
        return glove;
    }

    /// <summary>
    /// Nose, engines, wings and fins are drawn upright or flat and then turned into place; a lathe
    /// turned by 90 degrees about x points forward. A wreck lacks the engine on the negative x
    /// side, but its flame points are still set.
    /// </summary>
    static void Rocket(Car car)
    {
        Tub(car);

        // hood: a rocket's nose, white with a red tip, a golden ring between them
        float nose = car.Screen - .04f;
        // The white and the red piece share the point (.5, .66), the same scale and the same
        // place, so they meet without a gap; change them in pairs. The golden ring covers the
        // seam: nose is Screen - .04, and .66 further on is Screen + .62.
        car.Add(
            Shape.Lathe(18, (.62f, 0), (.6f, .3f), (.5f, .66f))
                .Turn(90, 0, 0)
                .Scale(1.02f, .62f, 1)
                .Paint(White, .8f)
                .Move(0, .84f, nose),
            Shape.Lathe(18, (.5f, .66f), (.34f, .98f), (.15f, 1.2f), (0, 1.26f))
                .Turn(90, 0, 0)
                .Scale(1.02f, .62f, 1)
                .Paint(Scarlet, .9f)
                .Move(0, .84f, nose),
            Shape.Torus(.51f, .045f, 18, 6).Turn(90, 0, 0).Scale(1.02f, .64f, 1).Paint(Gold, .9f).Move(0, .84f, car.Screen + .62f));

        car.Add(
            Windscreen(car, y: 1.08f),
            Lamps(car, .27f, 1.0f, car.Screen + .78f, size: .62f));

        // engines; a wreck has lost the right one
        const float engine = .42f * 1.1f;
        // The left engine is there in any state, at x .462. The same builder makes the right one
        // from the negated number.
        car.Add(RocketEngine(car, engine));
        if (!car.IsWreck) car.Add(RocketEngine(car, -engine));

        // swept wings
        car.Add(Shape.Extrude(.1f, .03f, (0, 0), (0, 1.25f), (.95f, .05f), (.95f, -.35f))
            .Turn(-90, 0, 0)
            .Scale(1, 1, -1)
            .Move(0, 0, -.35f)
            .Turn(0, 0, 5)
            .Team()
            .Move(car.Side - .02f, .92f, car.Tail + .35f)
            .Both());

        // tail fins
        car.Add(Shape.Extrude(.1f, .03f, (0, 0), (.8f, 0), (-.1f, .85f), (-.38f, .85f))
            .Turn(0, 90, 0)
            .Turn(0, 0, -14)
            .Team()
            .Move(.46f, 1.0f, car.Tail + .1f)
            .Both());

        // where flames come out
        car.Point("point_ride002", .42f, .62f, -1.9f, -90);
        // Points come in pairs, the even number on the left and the odd one mirrored on the right.
        // Their places are plain numbers, not taken from car.Tail as those of the engines are, so
        // they do not follow when the car's length changes.
        car.Point("point_ride003", -.42f, .62f, -1.9f, -90);
        car.Point("point_ride004", .46f, .86f, -1.95f, -90);
        car.Point("point_ride005", -.46f, .86f, -1.95f, -90);
        car.Point("point_ride006", .46f, .70f, -1.95f, -90);
        car.Point("point_ride007", -.46f, .70f, -1.95f, -90);
    }

    /// <summary>
    /// Puts the engine at its place on the car itself, so the caller gives just x, negative for the
    /// right side. The ring sits at Tail + .22, half a unit along the barrel, where that is widest.
    /// The nozzle's outline goes back inward to (0, 0), which makes it hollow toward the rear and
    /// closes it.
    /// </summary>
    static Shape RocketEngine(Car car, float x) => new Shape().Add(
        // barrel, ring, nozzle
        Shape.Lathe(14, (.18f, 0), (.29f, .06f), (.31f, .5f), (.26f, .95f), (.12f, 1.2f), (0, 1.26f))
            .Turn(90, 0, 0)
            .Paint(White, .8f)
            .Move(x, .78f, car.Tail - .28f),
        Shape.Torus(.3f, .05f, 14, 6).Turn(90, 0, 0).Paint(Scarlet, .7f).Move(x, .78f, car.Tail + .22f),
        Shape.Lathe(12, (.2f, .1f), (.3f, -.14f), (.24f, -.16f), (.16f, 0), (0, 0))
            .Turn(90, 0, 0)
            .Paint(Dark, .6f)
            .Move(x, .78f, car.Tail - .26f));

    /// <summary>
    /// Has no Lamps: the slanting eyes take their place. The shared hood is painted over in the
    /// dark colour after Hood has made it.
    /// </summary>
    static void Bat(Car car)
    {
        const string night = "#54407F";
        Tub(car);
        car.Add(
            Hood(car, height: .44f).Paint(night, .6f),
            Windscreen(car, y: 1.06f, frame: Dark),
            FrontBumper(car, Dark),
            RearBumper(car, Dark));

        // slanting eyes
        car.Add(Shape.Extrude(.1f, .02f, (-.2f, .02f), (.02f, -.1f), (.2f, .0f), (.2f, .13f))
            .Paint("#FFE34D", -1)
            .Move(.33f, .9f, car.Front + .02f)
            .Both());

        // ears, pink inside
        car.Add(
            Shape.Lathe(5, (.02f, 0), (.2f, .02f), (.03f, .56f), (0, .58f))
                .Scale(1, 1, .55f)
                .Turn(-12, 0, -14)
                .Paint(night, .6f)
                .Move(.42f, 1.1f, car.Front - .42f)
                .Both(),
            Shape.Lathe(5, (.02f, 0), (.11f, .02f), (0, .38f))
                .Scale(1, 1, .5f)
                .Turn(-12, 0, -14)
                .Paint("#FF8AD8", .4f)
                .Move(.42f, 1.12f, car.Front - .37f)
                .Both());

        // teeth and mouth
        car.Add(
            Shape.Lathe(5, (0, -.24f), (.07f, 0), (0, .02f)).Paint(White, .8f).Move(.2f, .68f, car.Front + .08f).Both(),
            Shape.Box(.62f, .07f, .06f, .02f).Paint("#2F2748", .4f).Move(0, .71f, car.Front + .01f));

        // wings: skin in the team's colour, dark fingers
        (float, float)[] skin =
        [
            (0, -.55f), (.34f, -.12f), (.62f, -.5f), (.76f, .02f), (1.1f, -.2f),
            (1.02f, .3f), (1.2f, .95f), (.5f, .62f), (0, .55f),
        ];
        // The outline is drawn in x and y; the turn lays it flat so that its y runs toward the
        // front. That is why the fingers below can use the same pairs as x and z.
        var wing = Shape.Extrude(.05f, .012f, skin).Turn(90, 0, 0).Team();
        // The three tips are points of the skin's outline, so a change there must be repeated
        // here. Each finger starts at (0, .5) and bends through a point 55% of the way out but 40%
        // of the way along, a little higher. The tip (1.2, .95) gives a bend at x .66, z .68.
        foreach (var (x, z) in new[] { (1.2f, .95f), (1.1f, -.2f), (.62f, -.5f) })
            wing.Add(Shape.Tube(.045f, 5, false, new(0, .03f, .5f), new(x * .55f, .06f, .5f + (z - .5f) * .4f), new(x, .03f, z)).Paint(night, .5f));
        // The left wing is a copy because the right one is made by mirroring and turning the shape
        // itself. The copy has to be taken first. On a wreck the left wing hangs by 22 degrees
        // instead of rising by 16.
        car.Add(
            wing.Copy().Turn(0, 0, car.IsWreck ? -22 : 16).Move(car.Side - .02f, 1.0f, -.55f),
            wing.Scale(-1, 1, 1).Turn(0, 0, -16).Move(.02f - car.Side, 1.0f, -.55f));

        // two stands, and where the guns sit on them
        car.Add(Shape.Cylinder(.16f, .13f, .16f, .03f, 10).Paint(Dark, .5f).Move(.62f, .96f, .9f).Both());
        // The stand begins at .96 and is .16 high, so 1.12 is its top. These two points must move
        // along with the stands.
        car.Point("paoguan01", .62f, 1.12f, .9f);
        car.Point("paoguan02", -.62f, 1.12f, .9f);
    }

    /// <summary>
    /// Has neither bumper: the fork and the drum fill the front. The hazard stripes are sheared
    /// like those on the tow truck's bumper, but along z, since they lie on the sides.
    /// </summary>
    static void Roller(Car car)
    {
        Tub(car);
        // The drum runs where the front wheels would be.
        car.HasFrontWheels = false;
        car.Add(
            Hood(car, height: .56f, narrow: .1f),
            Windscreen(car, y: 1.18f),
            Lamps(car, .42f, 1.1f, car.Front, size: .8f));

        // grille
        car.Add(Shape.Box(car.Width - .2f, .3f, .3f, .08f, 1).Paint(Dark, .4f).Move(0, .62f, car.Front + .02f));

        // chimney with a golden rim; a wreck's leans
        float lean = car.IsWreck ? .2f : 0;
        // A wreck's chimney tips by 16 degrees forward and 14 inward. Over its length of .8 that
        // shifts the top by about .22 and .19, and lean, .2, moves the rim by nearly as much in
        // both directions to keep it on the pipe.
        car.Add(
            Shape.Cylinder(.11f, .14f, .8f, .03f, 10)
                .Turn(car.IsWreck ? 16 : 0, 0, car.IsWreck ? 14 : 0)
                .Paint(Dark, .5f)
                .Move(.42f, 1.15f, car.Front - .45f),
            Shape.Torus(.14f, .05f, 10, 6).Paint(Gold, .9f).Move(.42f - lean, 1.93f, car.Front - .45f + lean));

        // fork that holds the drum: arms, crossbar, caps of the axle
        car.Add(
            Shape.Box(.13f, .24f, 1.15f, .06f, 1).Paint(Gold, .7f).Move(car.Side + .2f, .66f, car.Front - .1f).Both(),
            Shape.Box(car.Width + .5f, .16f, .16f, .05f).Paint(Gold, .7f).Move(0, .78f, car.Front - .55f),
            Shape.Cylinder(.14f, .14f, .14f, .03f, 10).Turn(0, 0, -90).Paint(Metal, .9f).Move(car.Side + .2f, .62f, car.Front + .35f).Both());

        // hazard stripes along the sides
        for (int k = 0; k < 8; k++)
            car.Add(Shape.Box(.035f, .25f, .12f, 0)
                .Warp(p => p with { Z = p.Z + p.Y * .7f })
                .Paint(k % 2 == 0 ? Dark : Gold, .5f)
                .Move(car.Side + .012f, .86f, -1.35f + k * .23f)
                .Both());

        // drum: a part of its own, which turns while the car drives
        (float, float)[] profile =
        [
            (0, -.86f), (.34f, -.86f), (.38f, -.8f), (.54f, -.82f), (.6f, -.76f),
            (.6f, .76f), (.54f, .82f), (.38f, .8f), (.34f, .86f), (0, .86f),
        ];
        // A lathe shape stands upright around y, so it is laid over to bring the axle along x. It
        // stays centred on its origin, which lets the part roll in place.
        var drum = Shape.Lathe(20, profile).Paint("#B9BEDC", .8f).Turn(0, 0, 90);
        // Each bar is lifted to the drum's radius of .6 first and then turned about the axle, in
        // steps of 36 degrees. With an even number of bars the two colours alternate all the way
        // round.
        for (int k = 0; k < 10; k++)
            drum.Add(Shape.Box(1.5f, .07f, .1f, .025f).Move(0, .6f, 0).Turn(k * 36, 0, 0).Paint(k % 2 == 0 ? Gold : "#E4E8FA", .7f));
        // The same height and distance as the axle caps on the fork above. If one moves, the other
        // has to follow, or the drum no longer turns about its caps.
        car.Parts.Add(new Part("drum", 0, .62f, car.Front + .35f, drum));
    }

    /// <summary>
    /// The outlines are pairs of z and height, seen from the side. Turning them by -90 degrees
    /// about y makes the first number run toward the front, and the thickness then runs across the
    /// car. Most points are tied to car.Front, car.Tail or peak, so the plates keep meeting when
    /// the car's measures change.
    /// </summary>
    static void Cyber(Car car)
    {
        const string steel = "#C3CDEE", light = "#47F0FF";
        // Cleared before Tub is called, so that it is already off there. Angular fenders are added
        // further down at both axles.
        car.HasFenders = false;
        // Hands Tub a function that paints a shape in steel with full gloss.
        Tub(car, s => s.Paint(steel, 1));

        // flat plates with sharp edges: one straight line from the nose to a peak and down to the tail
        float peak = car.Screen - .18f;
        (float, float)[] side =
        [
            (car.Front + .14f, .5f), (car.Front + .1f, .82f), (peak + .12f, 1.52f),
            (peak, 1.52f), (car.Tail - .06f, .98f), (car.Tail - .06f, .5f),
        ];
        (float, float)[] door = [(car.Tail + .2f, .62f), (peak - .05f, .62f), (peak - .05f, 1.3f), (car.Tail + .2f, .9f)];
        (float, float)[] front = [(car.Front + .1f, .66f), (car.Front + .1f, .84f), (peak + .12f, 1.5f), (peak, 1.42f), (peak + .1f, .8f)];
        (float, float)[] window = [(peak + .62f, 1.08f), (peak + .62f, 1.23f), (peak + .16f, 1.5f), (peak + .14f, 1.36f)];
        // The side plates are .12 thick and centred .02 outside car.Side, so they end at .08. The
        // doors reach .105 and stand out by .025, which shows the team's colour as a panel on the
        // steel.
        car.Add(
            Shape.Extrude(.12f, .03f, side).Turn(0, -90, 0).Paint(steel, 1).Move(car.Side + .02f, 0, 0).Both(),
            Shape.Extrude(.06f, .01f, door).Turn(0, -90, 0).Team().Move(car.Side + .075f, 0, 0).Both(),
            Shape.Extrude(car.Width, .02f, front).Turn(0, -90, 0).Paint(steel, 1),
            Shape.Extrude(car.Width - .2f, .01f, window).Turn(0, -90, 0).Paint("#35305A", 1));

        // lamp: one bar of light is its face
        car.Add(Shape.Box(car.Width + .16f, .085f, .08f, .02f)
            .Paint(car.IsWreck ? "#5C6A9A" : light, car.IsWreck ? .3f : -1)
            .Move(0, .86f, car.Front + .13f));

        // more bars of light, behind and along the sides
        car.Add(
            Shape.Box(car.Width + .12f, .07f, .06f, .02f).Paint("#FF4D8B", -1).Move(0, .92f, car.Tail - .09f),
            Shape.Box(.04f, .05f, car.Length - .3f, .01f).Paint(light, -1).Move(car.Side + .1f, .56f, 0).Both());

        // bumper
        car.Add(Shape.Box(car.Width + .1f, .22f, .2f, .05f).Paint(Dark, .4f).Move(0, .5f, car.Front + .1f));

        // fenders with corners
        foreach (float z in new[] { car.Axle, -car.Axle })
            car.Add(Shape.Extrude(.34f, .03f, Arch(.47f, .60f, 4)).Turn(0, 90, 0).Paint(Dark, .5f).Move(car.Side + .12f, .42f, z).Both());

        // antenna
        car.Add(
            Shape.Tube(.02f, 5, false, new(.5f, .95f, car.Tail + .1f), new(.56f, 1.9f, car.Tail)).Paint(Metal, .7f),
            Shape.Ball(.12f, .12f, .12f, 1).Paint(light, -1).Move(.56f, 1.93f, car.Tail));
    }

    /// <summary>From the middle of the banana to either end.</summary>
    const float BananaHalf = 2.15f;

    /// <summary>
    /// Needs no Tub: two skins, a larger one and one .06 thinner that faces inward, form the hull.
    /// Deck, seats and folded strips of peel go into the opening that BananaSkin leaves. The strips
    /// on the right are mirrored after their turn, and on a wreck the rear left one drops by a
    /// further 40 degrees.
    /// </summary>
    static void Banana(Car car)
    {
        // peel outside, flesh inside, the stalk at the nose, the other end behind
        car.Add(
            Shape.Loft(BananaSkin(0)).Paint("#FFD93B", .5f).Map(BrownAtTheEnds),
            Shape.Loft(BananaSkin(.06f), inward: true).Paint("#FFF3C4", .2f),
            Shape.Cylinder(.15f, .12f, .34f, .04f, 8).Turn(38, 0, 0).Paint("#7A4A2E", .3f).Move(0, 1.6f, BananaHalf - .06f),
            Shape.Ball(.26f, .22f, .2f, 1).Paint("#5A4030", .3f).Move(0, 1.62f, -BananaHalf));

        // deck
        car.Add(Shape.Lathe(24, (1, 0), (.6f, .005f), (0, .005f)).Scale(.62f, 1, 1.2f).Paint("#FFE9A0", .1f).Move(0, .78f, -.28f));
        Benches(car, .84f);

        // strips of peel folded down on both sides; one of a wreck's hangs lower
        foreach (var (z, turn, low) in new[] { (-.95f, 16f, car.IsWreck ? 40f : 0), (.15f, -10f, 0f) })
            car.Add(
                PeelStrip().Turn(0, turn, -low).Move(car.Side + .02f, 1.06f, z),
                PeelStrip().Turn(0, turn, 0).Scale(-1, 1, 1).Move(-car.Side - .02f, 1.06f, z));

        // face
        var smile = Enumerable.Range(-3, 7).Select(k => new Vector3(k * .06f, .84f + k * k * .01f, car.Front + .21f - k * k * .006f));
        // The mouth runs through seven points, k from -3 to 3. The squares of k lift its corners
        // by .09 and draw them back by .054, which makes the smile and follows the round nose.
        car.Add(
            Lamps(car, .29f, 1.5f, car.Front - .06f, size: .95f),
            Shape.Tube(.03f, 6, false, [.. smile]).Paint("#7A4A2E", .3f));

        car.Add(Flag(.3f, car.Tail + .02f));
        Puffs(car);
    }

    /// <summary>A tube that curls up at both ends and is peeled open where the crew sits.</summary>
    static Vector3[][] BananaSkin(float thinner)
    {
        // Rings along the banana; fewer at each coarser level, and never less than two, as the
        // next step divides by rings - 1.
        int rings = Shape.Level == 0 ? 25 : Shape.Level == 1 ? 14 : 8;
        int points = Shape.Level == 0 ? 15 : 9;
        // Spreads the rings evenly from -1 at the rear to 1 at the front, both ends included. With
        // 25 rings, number 12 falls on 0, the middle.
        return [.. Enumerable.Range(0, rings).Select(i => Ring(i / (rings - 1f) * 2 - 1))];

        // Makes one cross-section. The high powers leave the middle nearly straight and put the
        // change near the ends, where the radius shrinks from .76 to about .14 and the centre
        // climbs from .66 to 1.61. Both skins share this centre line, so the peel keeps its
        // thickness.
        Vector3[] Ring(float along)
        {
            float z = along * BananaHalf, end = Abs(along);
            float radius = .76f * (1 - Pow(end, 3.4f) * .82f) - thinner;
            float middle = .66f + .95f * Pow(end, 2.6f);
            // This is 1 where the peel is open, from z -1.2 to .6, and 0 behind -1.5 and ahead of
            // .95, with soft passages between. The crew has to sit within the open stretch.
            float open = Rise(-1.5f, -1.2f, z) * (1 - Rise(.6f, .95f, z));
            // How far the ring runs up each side from the bottom. Closed, it is a half circle each
            // way and both ends meet at the top. Fully open, it stops at .64 of that, about 115
            // degrees, and leaves a gap of some 130 degrees overhead.
            float reach = PI * (1 - open * .36f);
            return [.. Enumerable.Range(0, points).Select(j =>
            {
                // Angle 0 is the bottom, and j runs from one edge of the opening to the other.
                float angle = (j / (points - 1f) * 2 - 1) * reach;
                // Five soft ridges, 3.5% of the radius high. A whole number of ridges makes the
                // two ends of a closed ring agree.
                float r = radius * (1 + .035f * Cos(angle * 5));
                return new Vector3(Sin(angle) * r, middle - Cos(angle) * r * .86f, z);
            })];
        }

        // smoothly from 0 at one place to 1 at the other
        static float Rise(float from, float to, float z)
        {
            // Clamped, so places outside the passage give exactly 0 or 1. The two bounds must
            // differ, as their distance is the divisor.
            float t = Math.Clamp((z - from) / (to - from), 0, 1);
            // Flat at both ends, so the opening has no kink: a quarter of the way gives about .16,
            // half way gives .5.
            return t * t * (3 - 2 * t);
        }
    }

    /// <summary>
    /// Runs over the painted outer skin and replaces the colour near both ends; the other vertices
    /// keep their yellow, so Paint has to come first.
    /// </summary>
    static Vertex BrownAtTheEnds(Vertex v)
    {
        float end = Abs(v.P.Z) / BananaHalf;
        // The stricter test has to stand first, since the one below holds for these vertices too.
        // Brown starts at 1.935 from the middle and the greenish band at 1.72.
        if (end > .9f) v.C = Shape.Rgb("#8C5A2E");
        else if (end > .8f) v.C = Shape.Rgb("#D9C94A");
        return v;
    }

    /// <summary>Bends down and ends in a point; its inside shows.</summary>
    static Shape PeelStrip()
    {
        // The order counts: bend first, then paint all yellow, then recolour the faces that look
        // upward on the bent strip. A later Paint would wipe out the pale inside.
        return Shape.Box(1.0f, .07f, .74f, .03f, 1, 3)
            .Warp(p =>
            {
                // Runs from 0 at the car to 1 at the tip, as the box is one unit long and centred.
                // The strip rises slightly, by .027 near t = .2, then falls to -.36 at the tip,
                // where its width is down to 15%.
                float t = p.X + .5f;
                return new(t, p.Y - t * t * .62f + t * .26f, p.Z * (1 - t * t * .85f));
            })
            .Paint("#FFD93B", .5f)
            .Map(v => v.N.Y > .2f ? v with { C = Shape.Rgb("#FFF3C4") } : v);
    }

    /// <summary>
    /// Rind, rim and flesh are round shapes of radius 1, stretched by the same side and front into
    /// one oval. Their outlines share end points, (1, 0) and (.9, -.02), which closes the hull;
    /// move such a point in both outlines.
    /// </summary>
    static void Watermelon(Car car)
    {
        // half a melon: striped rind, white rim, red flesh as the deck
        const float rim = 1.0f;
        float side = car.Side + .1f, front = car.Front + .25f;
        var rind = Shape.Lathe(32, (0, -.86f), (.36f, -.81f), (.66f, -.64f), (.87f, -.38f), (.97f, -.12f), (1, 0))
            .Scale(side, 1, front)
            .Paint("#3CC24F", .7f);
        // Fewer stripes at the coarser levels. Every third sector is dark: 11 of 32, or 7 of 20.
        int sectors = Shape.Level == 0 ? 32 : 20;
        // Dividing by side and front undoes the stretch, so sectors are counted on the round
        // shape. Null leaves a face in the green painted before.
        rind.PaintFaces(p => Shape.Sector(new(p.X / side, 0, p.Z / front), sectors) % 3 == 0 ? "#1E7D3A" : null);
        car.Add(
            rind.Move(0, rim, 0),
            Shape.Lathe(32, (1, 0), (.985f, .05f), (.93f, .05f), (.9f, -.02f)).Scale(side, 1, front).Paint("#F4FFD9", .5f).Move(0, rim, 0),
            Shape.Lathe(32, (.9f, -.02f), (.86f, -.2f), (0, -.21f)).Scale(side, 1, front).Paint("#FF5468", .4f).Move(0, rim, 0));

        // seeds
        for (int k = 0; k < 16; k++)
        {
            // The half step keeps the ring of 16 seeds even on both sides: the first lies 11.25
            // degrees from the front, and none sits exactly on the middle line.
            var (sin, cos) = SinCos((k + .5f) * Tau / 16);
            // Atan2 finds the direction of the stretched place, and 57.3 makes degrees of it, so
            // each seed's long side points outward. The turn comes before the move, while the seed
            // is still at the origin.
            car.Add(Shape.Ball(.07f, .05f, .12f, 1)
                .Paint(Dark, .9f)
                .Turn(0, Atan2(sin * side, cos * front) * 57.3f, 0)
                .Move(sin * side * .78f, rim - .19f, cos * front * .8f));
        }

        Benches(car, 1.0f);

        // face: eyes, mouth, cheeks
        var smile = Enumerable.Range(-3, 7).Select(k => new Vector3(k * .07f, .52f + k * k * .011f, front - .15f - k * k * .008f));
        // The same kind of smile as the banana's: its corners are .099 higher and .072 further
        // back than its middle.
        car.Add(
            Lamps(car, .36f, .8f, front - .08f),
            Shape.Tube(.035f, 6, false, [.. smile]).Paint("#14542A", .3f),
            Shape.Ball(.16f, .1f, .05f, 1).Paint("#FF8AA0", .2f).Move(.62f, .66f, front - .27f).Both());

        // stalk and leaf
        car.Add(
            Shape.Tube(.05f, 6, false, new(0, rim, -front + .06f), new(.04f, rim + .3f, -front - .04f), new(.2f, rim + .42f, -front + .02f))
                .Paint("#5E8C3A", .3f),
            Shape.Ball(.5f, .07f, .3f, 2).Turn(0, 30, 18).Paint("#78E070", .3f).Move(-.2f, rim + .3f, -front));

        car.Add(Flag(-.45f, -front + .3f));
        Puffs(car);
    }

    /// <summary>Where puffs come out at the wheels.</summary>
    static void Puffs(Car car)
    {
        // The four points pair each side with each axle: front left, front right, rear left, rear
        // right, all at height .4.
        car.Point("point_ride001", car.Side, .4f, car.Axle);
        car.Point("point_ride002", -car.Side, .4f, car.Axle);
        car.Point("point_ride003", car.Side, .4f, -car.Axle);
        car.Point("point_ride004", -car.Side, .4f, -car.Axle);
    }
}
