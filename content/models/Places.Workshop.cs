/*
 * Builds the garage: a baked room with its furniture, flat markings on the floor, and a few parts
 * that stay separate, among them a sweeping robot, a swinging engine and a sleeping cat. Workshop
 * gathers the fixed things in one shape, room, and all markings in another, flat, then hangs them
 * in a tree of named parts whose idle clip finds them by name. Cabinet, Bench, Pump and Cat each
 * make a new shape that stands on height 0 round its own origin, so the caller only has to place
 * it. The viewer looks from negative z, which puts negative x on the right.
 */
using static Toys.Colors;

namespace Toys;

// The garage where cars are mended.
public static partial class Places
{
    /// <summary>
    /// For the loose tools on both the cabinet and the bench, hence a constant of the class.
    /// </summary>
    const string Steel = "#E6ECFF";

    /// <summary>Its floor lies at 0.96. The turntable in the middle and a lane round it stay free; tools and parts stand along both sides.</summary>
    public static Part Workshop()
    {
        // The shapes are built as if the floor lay at 0; only the parts at the end add this
        // height.
        const float floor = .96f;
        // The drops in pinkPaint lie beside the first open tin, whose colour is written out again
        // in paints: change both together.
        const string wall = "#FFB45E", puddle = "#5287DC", pinkPaint = "#FF8AC0";

        // tiles
        var flat = new Shape();
        // A tile counts its second coordinate towards the viewer, against the z of Move. So the
        // row z = 5, from -10.2 to -8.5, is the one at the back wall, and z = -12 ends at 20.4 in
        // front. The remainder is compared with 0 because it can be -1 for negative sums. The
        // ground box below has its top at the same height, and its upward faces are cut away to
        // leave only the tiles.
        for (int x = -5; x < 5; x++)
            for (int z = -12; z < 6; z++)
                flat.Add(Shape.Tile(x * 1.7f, -z * 1.7f - 1.7f, x * 1.7f + 1.7f, -z * 1.7f)
                    .Paint((x + z) % 2 == 0 ? "#74AEFF" : "#68A2FA", .25f));

        // arrows that lead to the car
        for (int k = 0; k < 3; k++)
            flat.Add(Shape.Patch(
                (-1.1f, 6.2f + k * 1.15f),
                (0, 5.5f + k * 1.15f),
                (1.1f, 6.2f + k * 1.15f),
                (1.1f, 6.75f + k * 1.15f),
                (0, 6.05f + k * 1.15f),
                (-1.1f, 6.75f + k * 1.15f))
                .Paint(Gold, .2f)
                .Move(0, .02f, 0));

        // lines of the bays at the sides
        foreach (float side in new[] { -1f, 1f })
            for (int k = 0; k < 5; k++)
                flat.Add(Shape.Tile(side * 6.5f - 1.4f, 8.2f - k * 3.2f, side * 6.5f + 1.4f, 8.34f - k * 3.2f)
                    .Paint(White, .2f)
                    .Move(0, .02f, 0));

        // the drops of many repairs
        foreach (var (x, z, r, color) in new[]
        {
            (-3.9f, 6.4f, .5f, puddle),
            (3.6f, 7.4f, .36f, puddle),
            (4.4f, -3.6f, .42f, puddle),
            (5.5f, 4.9f, .5f, pinkPaint),
            (5.1f, 5.6f, .22f, pinkPaint),
        })
            flat.Add(Shape.Patch(Scenery.Circle(r, 18, x, z, .16f, x)).Paint(color, .9f).Move(0, .03f, 0));

        // the turntable, its edge striped as a warning
        var table = Shape.Lathe(52, (4.1f, 0), (4.05f, .07f), (3.95f, .1f), (3.5f, .1f))
            .Paint(Gold, .5f)
            .PaintFaces(p => Shape.Sector(p, 26) % 2 == 0 ? Dark : null)
            .Add(
                Shape.Lathe(52, (3.5f, .1f), (3.44f, .06f), (0, .06f)).Paint("#4E62B8", .5f),
                Shape.Line(.1f, true, Scenery.Circle(3.05f, 52)).Paint("#7FA0EE", .4f).Move(0, .07f, 0));

        // the ground, the back wall with its ledges, low walls at the sides
        var room = Shape.Box(17.4f, 1.2f, 31, .3f, 1).Paint("#6C78B8", .2f).Move(0, -.62f, -4.5f).Cut((_, n) => n.Y > .9f).Add(
            Shape.Box(17.4f, 5.2f, .5f, .15f, 1).Paint(wall, .2f).Fade(.92f, 1.04f).Move(0, 2.5f, 10.4f),
            Shape.Box(17.5f, .5f, .62f, .12f, 1).Paint(Ivory, .4f).Move(0, 5.1f, 10.4f),
            Shape.Box(17.5f, .4f, .6f, .1f).Paint("#E8703C", .3f).Move(0, .2f, 10.35f));
        // These walls end at about 2.3, less than half the height of the back wall, so that the
        // trees outside show above them.
        foreach (float x in new[] { -8.5f, 8.5f })
            room.Add(
                Shape.Box(.5f, 2.2f, 30, .15f, 1).Paint(wall, .2f).Move(x, 1, -4.4f),
                Shape.Box(.62f, .3f, 30, .1f).Paint(Ivory, .4f).Move(x, 2.15f, -4.4f));

        // the gate
        room.Add(Shape.Box(5.2f, 3.6f, .2f, .1f, 1).Paint("#7FD0FF", .6f).Move(0, 1.9f, 10.1f));
        // Bars at .5, 1.4, 2.3 and 3.2, all within the gate, which reaches from .1 to 3.7. They
        // stand out .05 in front of it.
        for (int k = 0; k < 4; k++)
            room.Add(Shape.Box(5.2f, .1f, .26f, .03f).Paint(White, .4f).Move(0, .5f + k * .9f, 10.08f));

        // two shelves with tyres and tins on both sides of it, each with a lantern
        foreach (float x in new[] { -5.6f, 5.6f })
        {
            // With a depth of 1.1 round z = 9.6 the boards just reach the face of the back wall at
            // 10.15.
            room.Add(
                Shape.Box(3.6f, .16f, 1.1f, .05f).Paint(LightWood, .3f).Move(x, 1.7f, 9.6f),
                Shape.Box(3.6f, .16f, 1.1f, .05f).Paint(LightWood, .3f).Move(x, 3, 9.6f));
            // k - 1 gives -1, 0 and 1, so the middle pair sits at the centre of the shelf. The
            // tins start at 3.075, a hair below the top of the board at 3.08, and so do not float.
            for (int k = 0; k < 3; k++)
                room.Add(
                    Shape.Torus(.4f, .17f, 14, 6).Turn(90, 0, 0).Paint(k == 1 ? White : "#46406A", .3f).Move(x + (k - 1) * 1.1f, 2.3f, 9.5f),
                    Shape.Box(.7f, .55f, .7f, .1f).Paint(k == 0 ? Red : k == 1 ? Turquoise : Gold, .6f).Move(x + (k - 1) * 1.1f, 3.35f, 9.5f));
            room.Add(At(Lantern(3, "#FFF6C0"), x * .96f, 0, 7.4f));
        }

        // Adds straight to room, so call it before room is baked. The name is one from the
        // catalogue, without its "props/".
        void Put(string prop, float x, float z, float turn = 0, float size = 1.5f) => room.Add(At(Prop(prop), x, 0, z, turn, size));
        // The turns have opposite signs on the two sides, so that the fronts, at negative z in
        // their own shapes, look towards the middle.
        room.Add(
            At(Cabinet(Red), -5.9f, 0, 2.9f, 80),
            At(Bench(), -5.8f, 0, -.6f, 82),
            At(Cabinet(Turquoise), 5.9f, 0, -.4f, -80),
            At(Pump(), 6.2f, 0, 5.4f, -30));

        // on the right, as the camera sees it
        Put("tyres", -5.7f, 5.9f);
        Put("tyres", -6.8f, 5.2f, 40, 1.3f);
        Put("barrel", -5.6f, -3.5f);
        Put("barrel", -6.5f, -2.9f, 0, 1.35f);
        Put("crate", -4.75f, -6.4f, 20);
        Put("cone", -4, -8.3f, 0, 1.3f);

        // on the left
        Put("tyres", 5.5f, -3.4f, 10);
        // The cat sleeps on this crate: its part below repeats the same x and z, and its height
        // fits the size of 1.5. Move them together.
        Put("crate", 4.7f, -6.5f, -15);
        Put("cone", 3.9f, -8.3f, 30, 1.3f);

        // tins of paint, open
        string[] paints = ["#FF8AC0", Gold, "#47C8FF"];
        for (int k = 0; k < 3; k++)
            room.Add(Shape.Cylinder(.26f, .3f, .5f, .04f, 12).Paint("#F2F5FF", .7f)
                .Add(Shape.Cylinder(.25f, .25f, .06f, .02f, 12).Paint(paints[k], .9f).Move(0, .49f, 0))
                .Move(5 + k * .75f, 0, -4.9f - k % 2 * .3f));

        // a gallows of steel for engines
        room.Add(
            Shape.Box(.26f, 4.2f, .26f, .06f).Paint(Gold, .6f).Move(7, 2.1f, 2.7f),
            Shape.Box(2.4f, .28f, .28f, .06f).Paint(Gold, .6f).Move(5.95f, 4.15f, 2.7f),
            Shape.Box(2, .2f, 1.5f, .06f).Paint(Dark, .5f).Move(6.5f, .1f, 2.7f));

        // wide windows see the yard
        flat.Add(Shape.Tile(-60, -40, 60, 30).Paint("#A5E06A", 0).Move(0, -.5f, 0));
        // Bushes and trees outside, the same on both sides. k * 5 % 3 runs 0, 2, 1, so the
        // distance from the middle goes 11.5, 14.9, 13.2 and over again. The trees, at k = 1 and
        // 4, both fall on 14.9, behind the bushes.
        foreach (float side in new[] { -1f, 1f })
            for (int k = 0; k < 7; k++)
                room.Add(At(
                    k % 3 == 1 ? Tree(3.4f) : Bush(1 + k % 2 * .4f, k % 2 == 0),
                    side * (11.5f + k * 5 % 3 * 1.7f), -.5f, 9 - k * 3.4f, k * 50));

        // hangs on a rope: block, three cylinders, a wheel
        var engine = Shape.Cylinder(.03f, .03f, 1.9f, 0, 5).Paint(Dark, .5f).Move(0, -1.9f, 0).Add(
            Shape.Box(1.1f, .8f, .8f, .14f, 1).Paint("#C9D6F2", .9f).Move(0, -2.3f, 0));
        // The block ends at -1.9 and the cylinders start at -1.95, sunk in a little so that no gap
        // shows.
        for (int k = 0; k < 3; k++)
            engine.Add(Shape.Cylinder(.13f, .13f, .3f, .03f, 10).Paint(Red, .8f).Move((k - 1) * .34f, -1.95f, 0));
        // Everything hangs below height 0, the top of the rope, because the part swings about its
        // origin.
        engine.Add(Shape.Torus(.26f, .07f, 14, 6).Turn(90, 0, 0).Paint(Gold, .8f).Move(0, -2.3f, -.44f));

        // A small robot sweeps to and fro behind the car all day: in front of it people work and dance, and some cars reach far.
        float Heading(int k) => (k <= 30 ? 0 : k <= 32 ? 90 * (k - 30) : k <= 62 ? 180 : 180 + 90 * (k - 62)) + 9 * MathF.Sin(k * MathF.PI / 2);

        // a bumper all round, eyes, an aerial with its light
        var robot = Shape.Lathe(20, (.5f, .06f), (.56f, .16f), (.5f, .34f), (.3f, .44f), (0, .46f)).Paint(White, .8f).Add(
            Shape.Lathe(20, (.58f, .04f), (.6f, .12f), (.56f, .16f)).Paint(Turquoise, .7f),
            Shape.Ball(.12f, .14f, .08f, 1).Paint(Dark, .9f).Move(.16f, .36f, .36f).Both(),
            Shape.Cylinder(.02f, .02f, .4f, 0, 5).Paint(Dark, .5f).Move(0, .44f, -.1f),
            Shape.Ball(.14f, .14f, .14f, 1).Paint(Red, -.8f).Move(0, .88f, -.1f));

        // The robot's way is counted in 64 steps. "round" carries it half a circle in steps 0 to
        // 30, waits until 32, brings it back by 62 and waits again. In both pauses Heading turns
        // the robot on the spot, from 0 to 180 and from 180 to 360. Its sway of 9 degrees is zero
        // at even steps, so step 64 meets step 0 without a jump. Whoever changes the times here
        // must change Heading too.
        var moves = new Clip("idle", eased: false)
            .Turn("round", (0, 0, 0, 0), (Round * 30 / 64, 0, 180, 0), (Round / 2, 0, 180, 0), (Round * 62 / 64, 0, 0, 0), (Round, 0, 0, 0))
            .Turn("robot", [.. Enumerable.Range(0, 65).Select(k => (k * Round / 64, 0f, Heading(k), 0f))])
            .TurnWave("engine", Round, 8, 1.5f, 0, 4)
            .SizeWave("cat", Round, 10, .02f, .07f, .02f);

        // Only the room is baked; what moves must come after that. The robot sits 4.75 from the
        // origin of "round", and that distance is the radius of its path. The engine's origin lies
        // inside the beam of the gallows, at the same z, so the rope seems tied to it. The
        // negative scale mirrors the cat and puts its head on the side of the lane.
        return new Part("workshop")
            .Add(new Part("room", 0, floor, 0, room))
            .Bake(.7f, .5f, ground: false)
            .Add(
                new Part("floor", 0, floor - .02f, 0, flat),
                new Part("turntable", 0, floor, 0, table),
                new Part("round", 0, floor, -.5f).Add(new Part("robot", -4.75f, 0, 0, robot)),
                new Part("cat", 4.7f, floor + 1.46f, -6.5f, Cat().Scale(-1.35f, 1.35f, 1.35f).Turn(0, 10, 0)),
                new Part("engine", 5.1f, floor + 4.1f, 2.7f, engine))
            .Animate(moves);
    }

    /// <summary>
    /// The drawers are at negative z. The body spans .2 to 1.9: the castors fill the gap below, and
    /// the tools rest on the top.
    /// </summary>
    static Shape Cabinet(string color)
    {
        var s = Shape.Box(2, 1.7f, 1, .12f, 1).Paint(color, .7f).Move(0, 1.05f, 0);

        // drawers with handles
        for (int k = 0; k < 4; k++)
            s.Add(
                Shape.Box(1.76f, .3f, .1f, .04f).Paint(White, .5f).Move(0, .5f + k * .37f, -.48f),
                Shape.Box(.6f, .07f, .1f, .03f).Paint(Dark, .8f).Move(0, .52f + k * .37f, -.55f));

        // castors
        foreach (var (x, z) in new[] { (-.8f, -.35f), (.8f, -.35f), (.8f, .35f), (-.8f, .35f) })
            s.Add(Shape.Ball(.28f, .28f, .28f, 1).Paint(Dark, .4f).Move(x, .14f, z));

        // left lying on top: a spanner, a ring, a tube
        return s.Add(
            Shape.Box(.9f, .1f, .16f, .04f).Turn(0, 24, 0).Paint(Steel, .9f).Move(-.4f, 1.95f, .1f),
            Shape.Torus(.16f, .05f, 12, 6).Paint(Steel, .9f).Move(.1f, 1.95f, -.1f),
            Shape.Cylinder(.09f, .09f, .6f, .02f, 8).Turn(0, 0, 90).Paint(Gold, .7f).Move(.8f, 1.98f, .2f));
    }

    /// <summary>
    /// The upper board ends at 1.3 and the lower at .47; the things on them are placed by these two
    /// heights.
    /// </summary>
    static Shape Bench()
    {
        // two boards on four legs
        var s = Shape.Box(2.8f, .2f, 1.3f, .06f).Paint(LightWood, .3f).Move(0, 1.2f, 0).Add(
            Shape.Box(2.6f, .14f, 1.1f, .04f).Paint(LightWood, .2f).Move(0, .4f, 0));
        // The legs reach up to 1.2, the middle of the upper board, where their ends are hidden.
        foreach (var (x, z) in new[] { (-1.25f, -.5f), (1.25f, -.5f), (1.25f, .5f), (-1.25f, .5f) })
            s.Add(Shape.Box(.2f, 1.2f, .2f, .04f).Paint("#B9794A", .2f).Move(x, .6f, z));

        // a blue vice, and a spanner
        s.Add(
            Shape.Box(.5f, .4f, .4f, .08f).Paint(SkyBlue, .7f).Move(-.9f, 1.5f, 0),
            Shape.Box(.16f, .3f, .5f, .04f).Paint(SkyBlue, .7f).Move(-.5f, 1.5f, 0),
            Shape.Box(1, .1f, .16f, .04f).Turn(0, 30, 0).Paint(Steel, .9f).Move(.4f, 1.36f, -.1f));

        // a tin on top, two boxes on the lower board
        return s.Add(
            Shape.Cylinder(.18f, .2f, .34f, .03f, 10).Paint(Red, .7f).Move(1.05f, 1.3f, .2f),
            Shape.Box(.7f, .5f, .6f, .08f).Paint(Gold, .5f).Move(-.5f, .72f, 0),
            Shape.Box(.6f, .4f, .6f, .08f).Paint(Turquoise, .5f).Move(.5f, .67f, 0));
    }

    /// <summary>For fuel: body, window, a round sign with a star, the hose.</summary>
    static Shape Pump() => Shape.Box(1.1f, .2f, .9f, .06f).Paint(White, .5f).Move(0, .1f, 0).Add(
        Shape.Box(.9f, 1.9f, .7f, .16f, 1).Paint(Red, .8f).Move(0, 1.1f, 0),
        Shape.Box(.66f, .5f, .1f, .04f).Paint("#BFF0FF", .9f).Move(0, 1.5f, -.34f),
        Shape.Cylinder(.4f, .4f, .2f, .05f, 18).Turn(90, 0, 0).Paint(White, .8f).Move(0, 2.4f, .1f),
        Shape.Extrude(.05f, .01f, Scenery.Star(.26f)).Paint(Gold, .9f).Move(0, 2.4f, -.12f),
        Shape.Tube(.05f, 6, false, new(.45f, 1.4f, 0), new(.85f, 1.2f, -.1f), new(.8f, .5f, -.2f), new(.55f, .9f, -.3f)).Paint(Dark, .5f));

    /// <summary>Sleeps, rolled up.</summary>
    static Shape Cat()
    {
        // Mind the case: dark is the deep orange of ears, stripes and tail, while Dark, from the
        // shared colours, paints the closed eyes.
        const string fur = "#FFB35C", dark = "#F08A36";

        // body, head, muzzle, nose
        var s = Shape.Ball(1.05f, .6f, .85f, 2).Paint(fur, .2f).Move(0, .27f, .1f).Add(
            Shape.Ball(.64f, .54f, .56f, 2).Paint("#FFC37A", .2f).Move(.3f, .36f, -.42f),
            Shape.Ball(.3f, .2f, .16f, 1).Paint(Ivory, .2f).Move(.3f, .28f, -.64f),
            Shape.Ball(.09f, .07f, .06f, 1).Paint("#FF7A8A", .5f).Move(.3f, .36f, -.71f));

        // ears, closed eyes
        foreach (float x in new[] { -.17f, .17f })
            s.Add(
                Shape.Lathe(4, (.13f, 0), (0, .26f)).Paint(dark, .2f).Move(.3f + x, .56f, -.38f),
                Shape.Box(.15f, .04f, .03f, .01f).Paint(Dark, .2f).Move(.3f + x * .9f, .45f, -.66f));

        // stripes on the back
        foreach (float x in new[] { -.34f, -.14f })
            s.Add(Shape.Box(.09f, .06f, .46f, .02f).Turn(0, 0, x * -50).Paint(dark, .2f).Move(x, .53f, .16f));

        // the tail lies round it
        return s.Add(
            Shape.Tube(.1f, 6, false, new(-.48f, .12f, .1f), new(-.6f, .1f, -.3f), new(-.36f, .1f, -.56f), new(-.06f, .1f, -.58f)).Paint(dark, .2f));
    }
}
