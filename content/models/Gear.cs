/*
 * Builds the models of hand gear, car fittings, shots, pets and effects out of simple shapes that
 * are painted, turned and moved into place. Plain things are one solid part; those that move have
 * a root part with a "hull" node below it and clips that drive this node and others by name, so a
 * renamed node needs its tracks renamed too. Plane, dish, flying sword and pigeon share the clips
 * of Flying, and the plane replaces one of them and adds a propeller track to all of its own.
 * Turns and scalings work about the origin, so the order of Turn, Scale and Move decides where a
 * piece ends up.
 */
using System.Numerics;
using static System.MathF;
using static Toys.Colors;

namespace Toys;

/// <summary>What soldiers hold, throw, fly and shoot. Grips are at the origin, barrels point along +Z.</summary>
public static class Gear
{
    // ---- in the hand

    public static Part Mortar() => Part.Solid("mortar",
        // barrel, two rings, the ball in its mouth
        Shape.Lathe(12, (0, -.06f), (.1f, -.05f), (.13f, .02f), (.1f, .22f), (.15f, .42f), (.16f, .47f), (.1f, .46f), (.07f, .3f), (0, .3f))
            .Turn(90, 0, 0)
            .Paint(Blue, .7f)
            .Move(0, .05f, 0),
        Shape.Torus(.145f, .03f, 12, 6).Turn(90, 0, 0).Paint(Red, .7f).Move(0, .05f, .43f),
        Shape.Torus(.1f, .025f, 12, 6).Turn(90, 0, 0).Paint(Gold, .8f).Move(0, .05f, .2f),
        Shape.Ball(.18f, .18f, .18f, 1).Paint("#FF8A2B", .6f).Move(0, .05f, .46f));

    /// <summary>
    /// The nozzle is laid along +Z while still at the origin and only then moved to .27, which is
    /// the front face of the body: .1 + .34 / 2. Moved first, it would swing away from the gun.
    /// </summary>
    public static Part WaterGun() => Part.Solid("watergun",
        // body, tank, nozzle, grip
        Shape.Box(.11f, .14f, .34f, .045f, 1).Paint("#3FC4FA", .8f).Move(0, .05f, .1f),
        Shape.Ball(.17f, .2f, .26f, 2).Paint("#FF8A2B", .9f).Move(0, .17f, .06f),
        Shape.Cylinder(.035f, .05f, .14f, .01f, 8).Turn(90, 0, 0).Paint("#FFE34D", .8f).Move(0, .06f, .27f),
        Shape.Box(.07f, .14f, .08f, .025f).Turn(15, 0, 0).Paint("#2B86F5", .5f).Move(0, -.04f, 0));

    /// <summary>
    /// The shaft runs from -.06 to .38 and the head from .34 to .46, so they overlap by .04 and no
    /// gap shows.
    /// </summary>
    public static Part Hammer() => Part.Solid("hammer",
        Shape.Cylinder(.028f, .028f, .44f, .01f, 8).Paint(Wood, .3f).Move(0, -.06f, 0),
        Shape.Box(.12f, .12f, .28f, .035f, 1).Paint("#8E96B8", .9f).Move(0, .4f, .02f));

    /// <summary>
    /// A ring lies flat until it is turned; the quarter turn stands it upright with its hole facing
    /// along Z. Its centre at .4 less its radius of .08 is below the bar's upper end at .35, which
    /// joins the two.
    /// </summary>
    public static Part Wrench() => Part.Solid("wrench",
        Shape.Box(.06f, .4f, .04f, .015f).Paint(Red, .8f).Move(0, .15f, 0),
        Shape.Torus(.08f, .035f, 10, 6).Turn(90, 0, 0).Paint(Metal, .9f).Move(0, .4f, 0));

    /// <summary>
    /// The case hangs below the grip, from -.34 to -.06. The gold band is .01 larger in width and
    /// depth, so its faces stand clear of the case instead of sharing a plane with it.
    /// </summary>
    public static Part Briefcase() => Part.Solid("briefcase",
        Shape.Box(.14f, .28f, .4f, .05f, 1).Paint("#8C5430", .6f).Move(0, -.2f, 0),
        Shape.Box(.15f, .05f, .41f, .015f).Paint(Gold, .9f).Move(0, -.16f, 0));

    /// <summary>
    /// The antenna's far end and the ball on it use the same point (.1, .4, .08); move both or the
    /// tip comes off.
    /// </summary>
    public static Part Radio() => Part.Solid("radio",
        // case, antenna and its tip
        Shape.Box(.2f, .1f, .14f, .03f, 1).Paint("#FF6FB8", .7f).Move(0, .02f, .06f),
        Shape.Tube(.01f, 5, false, new(.06f, .06f, .06f), new(.1f, .4f, .08f)).Paint(Metal),
        Shape.Ball(.05f, .05f, .05f, 1).Paint("#FFE34D", 1).Move(.1f, .4f, .08f));

    /// <summary>
    /// The part is named "cane", not after the method, and whatever looks it up by name must use
    /// that.
    /// </summary>
    public static Part ClosedUmbrella() => Part.Solid("cane",
        Shape.Cylinder(.06f, .015f, .6f, .01f, 8).Paint(Turquoise, .6f).Move(0, .05f, 0),
        Shape.Torus(.05f, .018f, 8, 6).Turn(90, 0, 0).Paint(Wood, .5f).Move(0, -.04f, 0));

    /// <summary>
    /// The profile runs down the outside to the rim at (.95, 1.12) and back up the inside, so the
    /// cloth has thickness and can be seen from below. The lathe's 12 sides match the 12 sectors:
    /// even ones are repainted, and null leaves the odd ones turquoise, which is why Paint must
    /// come before PaintFaces. The stick ends at .5 + 1.3 = 1.8, where the tip sits.
    /// </summary>
    public static Part OpenUmbrella() => Part.Solid("umbrella",
        // cloth in two colours, stick, tip
        Shape.Lathe(12, 12, (0, 1.75f), (.35f, 1.68f), (.75f, 1.45f), (.95f, 1.12f), (.9f, 1.14f), (.7f, 1.38f), (.3f, 1.6f), (0, 1.66f))
            .Paint(Turquoise, .6f)
            .PaintFaces(p => Shape.Sector(p, 12) % 2 == 0 ? "#FFF6D8" : null),
        Shape.Cylinder(.03f, .03f, 1.3f, .01f, 6).Paint(Metal, .8f).Move(0, .5f, 0),
        Shape.Ball(.09f, .12f, .09f, 1).Paint(Gold, .9f).Move(0, 1.8f, 0));

    /// <summary>
    /// The blade is thinned while it is still centred on the origin, with Z from -.39 to .39, so
    /// just its front half tapers, to 1 - .39 * 1.1 = .57 of its height at the tip. After the Move
    /// the tip would be at Z .89 and shrink to about .02.
    /// </summary>
    public static Part Sword() => Part.Solid("sword",
        // blade, guard, grip, knob
        Shape.Box(.1f, .12f, .78f, .035f).Warp(p => p with { Y = p.Y * (1 - Max(0, p.Z) * 1.1f) }).Paint("#E8F4FF", 1).Move(0, 0, .5f),
        Shape.Box(.2f, .07f, .06f, .025f).Paint(Gold, .9f).Move(0, 0, .1f),
        Shape.Cylinder(.035f, .035f, .2f, .01f, 8).Turn(90, 0, 0).Team().Move(0, 0, -.1f),
        Shape.Ball(.08f, .08f, .08f, 1).Paint(Scarlet, .9f).Move(0, 0, -.12f));

    public static Part Disc() => Part.Solid("disc", DiscShape());

    /// <summary>
    /// Used both for the disc in the hand and, at double size, for the flying dish, so a change
    /// shows in both. Each call returns a new shape, which lets Dish scale it and add to it.
    /// </summary>
    static Shape DiscShape() => new Shape().Add(
        Shape.Lathe(18, (0, .05f), (.2f, .05f), (.29f, .02f), (.3f, -.03f), (.26f, -.04f), (0, .01f)).Team(),
        Shape.Torus(.2f, .02f, 18, 5).Paint(White, .8f).Move(0, .05f, 0));

    /// <summary>
    /// Both adds the mirror image across X, giving pads at .08 and -.08. The middle pad lies on the
    /// axis and goes without it, or it would be there twice. The outer pads sit slightly lower
    /// because the paw curves away there.
    /// </summary>
    public static Part LuckyPaw() => Part.Solid("paw",
        Shape.Ball(.3f, .28f, .3f, 2).Paint(White, .4f).Move(0, 0, .12f),
        // pads
        Shape.Ball(.13f, .05f, .12f, 1).Paint("#FF9EC4", .4f).Move(0, .125f, .1f),
        Shape.Ball(.06f, .05f, .06f, 1).Paint("#FF9EC4", .4f).Move(.08f, .115f, .2f).Both(),
        Shape.Ball(.06f, .05f, .06f, 1).Paint("#FF9EC4", .4f).Move(0, .11f, .23f),
        // golden band
        Shape.Torus(.12f, .03f, 12, 5).Turn(90, 0, 0).Paint(Gold, .9f).Move(0, 0, -.02f));

    /// <summary>
    /// The stripe is .01 higher and deeper than the pillow, so it shows on the surface instead of
    /// vanishing inside.
    /// </summary>
    public static Part Pillow() => Part.Solid("pillow",
        Shape.Box(.42f, .16f, .3f, .075f, 2).Paint(White, .2f).Move(0, .02f, .12f),
        Shape.Box(.1f, .17f, .31f, .06f, 1).Paint("#8FA0FF", .2f).Move(0, .02f, .12f));

    // ---- on a car

    /// <summary>Spikes round the wrist of the boxing glove, which is part of its car.</summary>
    public static Part Collar()
    {
        // The ring stays centred on the origin, facing along Z, until all spikes are on it,
        // because they are set out by turns about that point.
        var collar = Shape.Torus(.37f, .07f, 16, 6).Turn(90, 0, 0).Paint(Gold, .9f);
        // Each spike is first moved up by .42 and then turned about Z, which carries it round the
        // ring: k = 2 gives 90 degrees and a spike at the side, at height 0. Turning first would
        // leave all eight in one place.
        for (int k = 0; k < 8; k++)
            collar.Add(Shape.Lathe(6, (0, 0), (.07f, 0), (0, .2f)).Move(0, .42f, 0).Turn(0, 0, k * 45).Paint(Metal, .9f));
        // The finished collar goes to its place on the car in one move, so ring and spikes keep
        // together.
        return Part.Solid("collar", collar.Move(0, .75f, 1.72f));
    }

    /// <summary>The caps of the drum's axle; the drum itself turns with the wheels of its car.</summary>
    public static Part Drum() => Part.Solid("drum",
        Shape.Cylinder(.16f, .1f, .08f, .02f, 10).Turn(0, 0, -90).Paint(Gold, .9f).Move(.97f, .16f, 0).Both());

    // ---- flying things that hit

    static Part Trail(float width) => new("trail", 0, 0, -.05f) { Size = width / .3f };

    /// <summary>
    /// The given name becomes the part's name, so one shape serves several fruits. The trail is a
    /// node of its own with no shape, .05 behind the centre, and its width is stored as a share of
    /// .3: here .2 / .3 = .67.
    /// </summary>
    public static Part Fruit(string name, string color, string leaf) => Part.Solid(name,
        // fruit, stalk, leaf
        Shape.Ball(.3f, .28f, .3f, 2).Paint(color, .8f),
        Shape.Cylinder(.02f, .03f, .1f, .005f, 5).Paint("#7A4A2E").Move(0, .12f, 0),
        Shape.Ball(.14f, .03f, .08f, 1).Turn(0, 20, 20).Paint(leaf, .4f).Move(.06f, .17f, 0)).Add(Trail(.2f));

    /// <summary>
    /// The profile's sharp end is at -.2 and its round end at .16; the quarter turn puts the round
    /// end in front and lets the point trail behind.
    /// </summary>
    public static Part Drop() => Part.Solid("drop",
        Shape.Lathe(10, (0, -.2f), (.1f, -.08f), (.13f, .04f), (.08f, .13f), (0, .16f)).Turn(90, 0, 0).Paint("#6FD9FF", 1)).Add(Trail(.14f));

    /// <summary>
    /// The blunt end lies at the back and the profile narrows from .04 to the tip at .14, so after
    /// the turn the shell flies tip first.
    /// </summary>
    public static Part Shell() => Part.Solid("shell",
        Shape.Lathe(8, (0, -.14f), (.05f, -.12f), (.05f, .04f), (0, .14f)).Turn(90, 0, 0).Paint("#FFD34D", -.4f)).Add(Trail(.1f));

    public static Part Egg() => Part.Solid("egg", Shape.Ball(.3f, .38f, .3f, 2).Paint("#FFFDF4", .7f)).Add(Trail(.2f));

    public static Part Ball() => Part.Solid("ball", Shape.Ball(.3f, .3f, .3f, 2).Paint(Slate, 1)).Add(Trail(.16f));

    // ---- pets

    static Clip[] Flying() =>
    [
        new Clip("hover")
            .Move("hull", (0, 0, 0, 0), (.5f, 0, .12f, 0), (1, 0, 0, 0))
            .Turn("hull", (0, 0, 0, -4), (.5f, 0, 0, 4), (1, 0, 0, -4)),
        new Clip("dash")
            .Turn("hull", (0, 12, 0, -10), (.3f, 14, 0, 10), (.6f, 12, 0, -10)),
        new Clip("spin", eased: false)
            .Turn("hull", (0, 0, 0, 0), (.1f, 0, 120, 0), (.2f, 0, 240, 0), (.3f, 0, 360, 0)),
        new Clip("appear")
            .Size("hull", (0, .05f, .05f, .05f), (.25f, 1.2f, 1.2f, 1.2f), (.4f, 1, 1, 1)),
        new Clip("fall")
            .Turn("hull", (0, 0, 0, 0), (.5f, 50, 140, 60), (1, 80, 260, 100))
            .Move("hull", (0, 0, 0, 0), (1, 0, -.2f, 0)),
        new Clip("vanish")
            .Size("hull", (0, 1, 1, 1), (.12f, 1.25f, .8f, 1.25f), (.4f, .02f, .02f, .02f))
            .Turn("hull", (0, 0, 0, 0), (.4f, 0, 180, 0)),
    ];

    /// <summary>
    /// Wreck and whole plane have the same nodes and clips and differ just in the hull's points and
    /// colours, so one can stand in for the other.
    /// </summary>
    public static Part Plane(bool wreck)
    {
        var hull = PlaneHull();
        if (wreck)
            hull.Map(v =>
            {
                // sooty and crumpled
                v.C = Vector3.Lerp(v.C, new(.25f, .2f, .32f), .55f);
                // The shift depends on X alone, so points that share a place move together and the
                // surface does not tear. One wave is 2π / 9, about .7 long, which makes some two
                // and a half dents over the 1.8 of the wings.
                v.P += new Vector3(0, .1f * Sin(v.P.X * 9), 0);
                return v;
            });
        // Two crossed bars make four blades. They stay out of the hull's shape because they need a
        // node of their own to turn.
        var blades = new Shape().Add(
            Shape.Box(.07f, .62f, .03f, .012f).Paint(Cream, .5f),
            Shape.Box(.62f, .07f, .03f, .012f).Paint(Cream, .5f));

        // It crashes where others just vanish.
        var clips = Flying().Where(clip => clip.Name != "vanish").Append(Crash()).Append(Escort());
        // Crash also bears the name "vanish", so the common clip of that name had to be dropped
        // first. Whirl comes last and goes over each clip, as the propeller would stand still in
        // any clip without its own track. The nodes below the hull follow its moves and turns.
        return new Part("plane")
            .Add(new Part("hull", 0, 0, 0, hull).Add(
                new Part("propeller", 0, 0, .6f, blades),
                new Part("qiang_effect", 0, -.1f, .7f),
                new Part("body_fly1", .7f, 0, 0),
                new Part("body_fly2", -.7f, 0, 0),
                new Part("body_fly3", .2f, 0, -.5f),
                new Part("body_fly4", -.2f, 0, -.5f)))
            .Animate([.. clips.Select(Whirl)]);
    }

    /// <summary>Short and fat, like a bee; round wings with white bands, which can be seen from far above.</summary>
    static Shape PlaneHull()
    {
        // The body is warped before anything joins it. Max(0, -p.Z) is 0 for the front half, which
        // stays round; at the tail, Z -.6, the width falls to .58, the height to .7, and the
        // points rise by .07.
        return new Shape().Add(
            // body, slimmer towards the tail
            Shape.Ball(.6f, .56f, 1.2f, 3)
                .Warp(p => p with
                {
                    X = p.X * (1 - Max(0, -p.Z) * .7f),
                    Y = p.Y * (1 - Max(0, -p.Z) * .5f) + Max(0, -p.Z) * .12f,
                })
                .Team(),

            // wings and their bands, the small wings behind, the fin
            Wings(.1f, .08f, 1.8f, .52f).Move(0, .08f, 0),
            Shape.Box(.17f, .13f, .53f, .02f).Paint(White, .6f).Move(.56f, .08f, .08f).Both(),
            Wings(.08f, -.52f, .8f, .3f).Move(0, .1f, 0),
            Shape.Box(.09f, .4f, .32f, .035f, 1).Warp(p => p with { Z = p.Z - p.Y * .4f }).Team().Move(0, .27f, -.54f),

            // window, white ring, golden nose
            Shape.Ball(.34f, .34f, .44f, 2).Paint(Glass, 1).Move(0, .25f, .06f),
            Shape.Torus(.23f, .06f, 14, 6).Turn(90, 0, 0).Paint(White, .7f).Move(0, 0, .42f),
            Shape.Ball(.24f, .24f, .2f, 2).Paint(Gold, .9f).Move(0, 0, .58f),

            // eyes
            Shape.Ball(.08f, .12f, .06f, 1).Paint(Dark, 1).Move(.15f, .09f, .47f).Both());

        // from tip to tip in one piece
        static Shape Wings(float thick, float z, float wide, float deep)
        {
            // For the large wings this gives x = .9, front = .34 and back = -.18.
            float x = wide / 2, front = z + deep / 2, back = z - deep / 2;
            // The outline is drawn flat in X and Y, and the turn lays its Y along Z, so the
            // extruded thickness becomes the height. Both calls get a corner radius of .2, since a
            // third of the smaller width, .8, is still .27.
            return Shape.Extrude(thick, .02f, Shape.Round(Min(.2f, wide / 3), 3, (-x, back), (x, back), (x, front), (-x, front))).Turn(90, 0, 0).Team();
        }
    }

    /// <summary>Rounds over the head of its owner, who shows herself.</summary>
    static Clip Escort()
    {
        // Seventeen keys make sixteen steps of 22.5 degrees and .2 each, so the last, at 3.2 and
        // 360 degrees, closes the circle on the first.
        var rounds = Enumerable.Range(0, 17).Select(k => (T: k * .2f, Angle: k * 22.5f)).ToArray();
        // At angle 0 the plane is at Z .6 and moves towards +X, and the added 90 degrees point its
        // nose that way. PI / 90 doubles the angle, so it bobs twice a round, between 1.24 and
        // 1.36. The turn climbs from 90 to 450 instead of wrapping, and without easing the pace
        // stays even from key to key.
        return new Clip("escort", eased: false)
            .Move("hull", [.. rounds.Select(k => (k.T, .6f * Sin(k.Angle * PI / 180), 1.3f + .06f * Sin(k.Angle * PI / 90), .6f * Cos(k.Angle * PI / 180)))])
            .Turn("hull", [.. rounds.Select(k => (k.T, 0f, k.Angle + 90, -18f))])
            .Size("hull", (0, .42f, .42f, .42f), (3.2f, .42f, .42f, .42f));
    }

    /// <summary>Down from the height at which planes fly, and a last hop.</summary>
    static Clip Crash() => new Clip("vanish", eased: false)
        .Move("hull",
            (0, 0, 0, 0),
            (.2f, .2f, -.35f, .8f),
            (.4f, 0, -1.3f, 1.6f),
            (.6f, -.2f, -2.6f, 2.2f),
            (.75f, -.1f, -2, 2.6f),
            (.95f, 0, -2.65f, 3),
            (1.5f, 0, -2.65f, 3))
        .Turn("hull", (0, 0, 0, 0), (.2f, 20, 60, 25), (.4f, 35, 160, 40), (.6f, 50, 260, 30), (.95f, 25, 330, 18), (1.5f, 25, 330, 18))
        .Size("hull", (0, 1, 1, 1), (1.25f, 1, 1, 1), (1.5f, .02f, .02f, .02f));

    /// <summary>Ten rounds of the propeller a second.</summary>
    static Clip Whirl(Clip clip)
    {
        // Takes the latest of the tracks' last keys as the clip's length, so the clip must already
        // have a track, each track a key, and the keys must be in order of time.
        float length = clip.Tracks.Max(track => track.keys[^1].t);
        // The cast keeps whole rounds, three steps to each, so the propeller ends as it began and
        // a loop shows no jump. A length of 1 gives 10 rounds and 30 steps; the clip must last at
        // least .1, or there are no steps to divide by.
        int steps = (int)(length * 10) * 3;
        // The angle keeps growing, to 3600 degrees after ten rounds, so the direction never
        // reverses. Clip.Keys cuts each step of 120 degrees further, as a straight way between
        // keys might otherwise go the short way back. The track is added to the given clip itself.
        return clip.Turn("propeller", [.. Enumerable.Range(0, steps + 1).Select(k => (k * length / steps, 0f, 0f, k * 120f))]);
    }

    /// <summary>Wide enough to be followed from above; the star shows how it spins.</summary>
    public static Part Dish()
    {
        // The disc's top is at .05 * 2 = .1 after doubling, so the star at .13 lies clear of it.
        var star = Shape.Extrude(.03f, 0, Scenery.Star(.34f)).Turn(-90, 0, 0).Paint(White, .7f).Move(0, .13f, 0);
        // The disc is doubled before the star is added, which keeps the star at its own size. The
        // trail stands beside the hull, not below it, so it neither spins nor shrinks with the
        // dish.
        return new Part("dish")
            .Add(new Part("hull", 0, 0, 0, DiscShape().Scale(2).Add(star)), new Part("trail") { Size = 1.7f })
            .Animate(Flying());
    }

    /// <summary>Its broad side lies up.</summary>
    public static Part FlyingSword()
    {
        // The width is measured from the middle to one edge, and the point reaches 1.6 widths past
        // the length: for .17 and 1.15 that is 1.42. The turn lays the blade along +Z with its
        // thickness upright.
        static Shape Blade(float width, float length, float high) =>
            Shape.Extrude(high, .01f, (-width, 0), (width, 0), (width * .85f, length), (0, length + width * 1.6f), (-width * .85f, length)).Turn(90, 0, 0);

        // The stripe is .1 thick against the blade's .07, so it stands out on the upper side.
        var sword = new Shape().Add(
            // blade with a stripe, guard, grip, knob
            Blade(.17f, 1.15f, .07f).Paint("#E8F4FF", 1).Move(0, .035f, .1f),
            Blade(.07f, 1, .1f).Team().Move(0, .05f, .12f),
            Shape.Box(.62f, .15f, .14f, .06f, 1).Paint(Gold, .9f).Move(0, 0, .08f),
            Shape.Cylinder(.07f, .07f, .36f, .02f, 8).Turn(-90, 0, 0).Team(.9f).Move(0, 0, .04f),
            Shape.Ball(.2f, .2f, .2f, 1).Paint(Scarlet, .9f).Move(0, 0, -.38f));
        // Here the trail hangs below the hull, unlike the dish's, and so turns, moves and shrinks
        // with the sword.
        return new Part("flysword")
            .Add(new Part("hull", 0, 0, 0, sword).Add(new Part("trail", 0, 0, .5f) { Size = .9f }))
            .Animate(Flying());
    }

    /// <summary>Flies half as large again as it sits; broad wings with tips in the team's colour.</summary>
    public static Part Pigeon()
    {
        // Built once along +X from the shoulder at the origin, then mirrored by a side of -1. The
        // warp sweeps it back by the square of X: nothing at the shoulder, about .21 at the tip,
        // where X is .55.
        static Shape Wing(float side) => new Shape()
            .Add(
                Shape.Ball(.5f, .06f, .3f, 2).Paint("#F4F1FF", .5f).Move(.2f, 0, 0),
                Shape.Ball(.26f, .07f, .21f, 2).Team().Move(.42f, 0, 0))
            .Warp(p => p with { Z = p.Z - p.X * p.X * .7f })
            .Scale(side, 1, 1);

        // TurnBoth writes to "wing_l" and "wing_r", so the nodes below must keep these names. The
        // right wing gets -40 where the left gets 40, and both tips rise together.
        var flap = new Clip("flap")
            .TurnBoth("wing", (0, 0, 0, 40), (.12f, 0, 0, -35), (.24f, 0, 0, 40));
        // Flap drives just the wings and the clips of Flying just the hull, so they share no node.
        // The trail is kept outside the hull and does not turn with it.
        return new Part("pigeon")
            .Add(
                new Part("hull", 0, .14f, 0, PigeonBody()).Add(
                    new Part("wing_l", .1f, .06f, 0, Wing(1)),
                    new Part("wing_r", -.1f, .06f, 0, Wing(-1))),
                new Part("trail", 0, .14f, -.2f) { Size = .5f })
            .Animate([.. Flying(), flap])
            .Enlarge(1.5f);
    }

    /// <summary>Wings folded, on its keeper's cap.</summary>
    public static Shape PerchedPigeon()
    {
        // One folded wing is turned and placed at the side, then mirrored, so both follow the same
        // numbers.
        var wings = Shape.Ball(.08f, .2f, .38f, 2).Turn(-12, 8, 0).Paint("#C7CDF0", .4f).Move(.14f, .02f, -.04f).Both();
        // Returns a shape and not a part, so it can be added to another shape. Scaling comes after
        // the lift and shrinks that too, from .14 to about .12, which keeps the belly at height 0.
        return PigeonBody().Add(wings).Move(0, .14f, 0).Scale(.85f);
    }

    /// <summary>
    /// Shared by the flying and the perched pigeon, each of which adds its own wings. The body is
    /// centred on the origin and .28 high, which is why both lift it by .14.
    /// </summary>
    static Shape PigeonBody() => new Shape().Add(
        // body, head, beak, eyes
        Shape.Ball(.3f, .28f, .44f, 2).Paint("#E9ECFF", .4f),
        Shape.Ball(.2f, .2f, .2f, 2).Paint("#9FA8D8", .5f).Move(0, .17f, .16f),
        Shape.Lathe(5, (0, 0), (.035f, 0), (0, .1f)).Turn(90, 0, 0).Paint("#FF9838", .6f).Move(0, .16f, .25f),
        Shape.Ball(.035f, .045f, .03f, 1).Paint(Dark, .9f).Move(.075f, .2f, .22f).Both(),
        // tail, collar
        Shape.Box(.16f, .03f, .2f, .012f).Turn(-14, 0, 0).Team().Move(0, .04f, -.28f),
        Shape.Torus(.1f, .03f, 10, 5).Team().Move(0, .09f, .13f));

    /// <summary>The game turns every road block to the left: along Z it bars the road from side to side. Its lamps flash in turn.</summary>
    public static Part RoadBlock(bool smashed)
    {
        // The fixed seed below gives the same wreck at each build. A smashed piece takes four
        // numbers in order, three turns and a shift, so another draw in between would change all
        // that follow.
        var block = new Shape();

        // one plank in five pieces, red and white
        var random = new Random(3);
        // The plank is laid along X and centred by k - 2. Whole pieces are .42 wide at steps of
        // .41 and overlap slightly, from -1.03 to 1.03 in all; smashed ones lie .46 apart at
        // height .18, half of their own.
        for (int k = 0; k < 5; k++)
        {
            // Even pieces are red, so both ends are. Just the two end pieces get the rounder edge;
            // the inner ones stay sharp to close the joints.
            var piece = Shape.Box(.42f, .36f, .2f, k is 0 or 4 ? .05f : .02f).Paint(k % 2 == 0 ? Red : White, .5f);
            if (smashed)
                piece.Turn(random.Next(-40, 40), random.Next(-60, 60), random.Next(-50, 50)).Move((k - 2) * .46f, .18f, random.NextSingle() * .6f - .3f);
            else
                piece.Move((k - 2) * .41f, .66f, 0);
            block.Add(piece);
        }

        // posts and their feet
        foreach (float x in new[] { -.7f, .7f })
            block.Add(
                Shape.Box(.15f, smashed ? .2f : .62f, .15f, .04f).Paint("#5C5480", .4f).Move(x, smashed ? .1f : .36f, 0),
                Shape.Box(.24f, .14f, .74f, .05f).Paint(Slate, .5f).Move(x, .07f, 0));

        // The lamps are nodes of their own because the stand clip sizes each one apart. They are
        // placed along Z, since the block is turned by 90 degrees before they join it, and .7
        // matches the posts.
        Part Lamp(string name, float z) => new(name, 0, smashed ? .3f : .92f, z, Shape.Ball(.27f, .27f, .27f, 2).Paint(Gold, -.6f));
        // The two lamps swap these sizes at half time, so one is large while the other is small,
        // and each ends as it began.
        const float most = 1.5f, least = .7f;
        return new Part("roadblock")
            .Add(new Part("hull", 0, 0, 0, block.Turn(0, 90, 0)).Add(Lamp("lamp_l", -.7f), Lamp("lamp_r", .7f)))
            .Animate(
                new Clip("thrown", eased: false)
                    .Turn("hull", (0, 0, 0, 0), (.2f, 0, 0, 120), (.4f, 0, 0, 240), (.6f, 0, 0, 360))
                    .Size("hull", (0, .65f, .65f, .65f), (.6f, .65f, .65f, .65f)),
                new Clip("unfold")
                    .Size("hull", (0, .6f, .1f, .4f), (.2f, 1.1f, 1.25f, 1.1f), (.35f, 1, 1, 1)),
                new Clip("stand")
                    .Size("hull", (0, 1, 1, 1), (1, 1, 1, 1))
                    .Size("lamp_l", (0, most, most, most), (.5f, least, least, least), (1, most, most, most))
                    .Size("lamp_r", (0, least, least, least), (.5f, most, most, most), (1, least, least, least)),
                new Clip("fold")
                    .Size("hull", (0, 1, 1, 1), (.1f, 1.2f, 1.2f, 1.2f), (.35f, .05f, .02f, .05f)));
    }

    /// <summary>Looks backwards: the game turns it to its target by half a turn.</summary>
    public static Part BatGun()
    {
        // body, two barrels, their rims
        var gun = new Shape().Add(
            Shape.Box(.34f, .26f, .4f, .1f, 2).Paint("#6B5BA8", .7f).Move(0, .16f, 0),
            Shape.Cylinder(.06f, .06f, .52f, .015f, 8).Turn(-90, 0, 0).Paint(Dark, .7f).Move(.08f, .18f, -.1f).Both(),
            Shape.Torus(.065f, .02f, 8, 5).Turn(90, 0, 0).Paint(Gold, .9f).Move(.08f, .18f, -.6f).Both());
        // The two empty nodes mark the muzzle, midway between the barrels and just beyond their
        // ends at -.62. As the barrels point along -Z, the recoil in "fire" goes to +Z. "fire-up"
        // starts and ends at -20 degrees, not level, so repeated shots join without a jump.
        return new Part("batgun")
            .Add(new Part("hull", 0, 0, 0, gun).Add(
                new Part("point_effort", 0, .18f, -.66f),
                new Part("point_effort_zidan", 0, .18f, -.66f)))
            .Animate(
                new Clip("rest").Turn("hull", (0, 0, -10, 0), (1, 0, 10, 0), (2, 0, -10, 0)),
                new Clip("fire").Move("hull", (0, 0, 0, 0), (.05f, 0, 0, .08f), (.2f, 0, 0, 0)),
                new Clip("fire-up").Turn("hull", (0, -20, 0, 0), (.05f, -26, 0, 0), (.2f, -20, 0, 0)));
    }

    // ---- round and over others

    public static Part Bubble() => new Part("bubble")
        .Add(new Part("hull", 0, 0, 0, Shape.Ball(2.2f, 2.2f, 3.05f, 3).Paint(White, 1)))
        .Animate(
            new Clip("form").Size("hull", (0, .1f, .1f, .1f), (.3f, 1.15f, 1.15f, 1.15f), (.5f, 1, 1, 1)),
            new Clip("float").Size("hull", (0, 1.03f, .97f, 1.03f), (.6f, .97f, 1.03f, .97f), (1.2f, 1.03f, .97f, 1.03f)),
            new Clip("burst").Size("hull", (0, 1, 1, 1), (.15f, 1.3f, 1.3f, 1.3f), (.2f, .01f, .01f, .01f)));

    /// <summary>The pointing hand, tip down. It begins high over its soldier and comes down to him.</summary>
    public static Part Hand()
    {
        // The finger is 5.2 long and lifted by half of that, so its tip is at height 0. The later
        // scaling by 1.9 is about the origin and leaves the tip at that height.
        var hand = Shape.Box(1.7f, 5.2f, 1.7f, .8f, 2).Paint(White, .6f).Move(-.9f, 2.6f, 0);

        // bent fingers
        for (int k = 0; k < 3; k++)
            hand.Add(Shape.Box(1.4f, 2.2f, 1.7f, .68f, 2).Paint("#F4F1FF", .6f).Move(.75f + k * 1.35f, 5.0f - k * .2f, 0));

        // palm, thumb, sleeve
        hand.Add(
            Shape.Box(5.4f, 3.8f, 2.2f, 1f, 2).Paint(White, .6f).Move(1.0f, 7.2f, 0),
            Shape.Box(1.5f, 3.2f, 1.7f, .7f, 2).Turn(0, 0, 40).Paint(White, .6f).Move(-2.4f, 6.9f, 0),
            Shape.Box(4.4f, 2.4f, 2.5f, .6f, 2).Paint(Blue, .7f).Move(1.0f, 10.4f, 0));

        // The scaling is done on the shape, so the clips' moves are not multiplied by it. In
        // "poke" the hand grows in, is lowest and squashed to .8 of its height at .3, regains its
        // shape by .36 while still down, and shrinks away as it rises.
        return new Part("hand")
            .Add(new Part("hull", 0, 0, 0, hand.Scale(1.9f)))
            .Animate(
                new Clip("hover")
                    .Move("hull", (0, 0, -18, 0), (.4f, 0, -31, 0), (.8f, 0, -18, 0)),
                new Clip("poke")
                    .Move("hull", (0, 0, -15, 0), (.14f, 0, -12, 0), (.3f, 0, -48, 0), (.36f, 0, -48, 0), (.6f, 0, -10, 0))
                    .Size("hull", (0, .1f, .1f, .1f), (.14f, 1, 1, 1), (.3f, 1.06f, .8f, 1.06f), (.36f, 1, 1, 1), (.5f, 1, 1, 1), (.6f, .05f, .05f, .05f)));
    }
}
