/*
 * Builds toy models in code and returns each as a tree of named parts. A method first makes shapes
 * from balls, boxes, lathes and tubes, colours and joins them, then hangs them on parts and, for
 * all but the key, adds clips of keys written as seconds, x, y, z. Clips find their parts by name,
 * so a name has to be changed in the tree and in the clips together; TurnBoth takes the name
 * without its "_l" or "_r". The order of calls on a shape matters, since Warp and Map see the
 * points where the earlier calls have left them. Nothing is kept between calls.
 */
using System.Numerics;
using static System.MathF;
using static Toys.Colors;

namespace Toys;

/// <summary>What turns up in the home scenes: the bird with its box, the banana tree, the gold coin, the duck of the lottery; and keys.</summary>
public static class Visitors
{
    /// <summary>An eye with a light in it; looks along +z.</summary>
    static Shape Eye(float size) => Shape.Ball(size, size * 1.35f, size * .5f, 2).Paint(Ink, 1).Add(
        Shape.Ball(size * .4f, size * .45f, size * .2f, 1).Paint(White).Move(size * .16f, size * .3f, size * .22f));

    /// <summary>A round toucan. The box hangs below its right foot at a place that the game knows, so sizes and names of that leg are fixed.</summary>
    public static Part Bird()
    {
        // Map colours by position, so it has to run before Move. The beak is .74 long and reaches
        // from z -.37 to .37: the test z > .2 catches just its tip there, but after the move by .5
        // it would turn nearly the whole beak red. The warp lowers points by .7 times z squared,
        // in front of the middle only, which is about .1 at the tip.
        const string darkBlue = "#2C66D9", lightBlue = "#5FA2FF", orange = "#FF9838";

        // a pale belly, and tail feathers
        var body = Shape.Ball(.9f, .84f, 1.05f, 3).Paint(Blue, .4f)
            .Map(v => v.P.Z > .12f && v.P.Y < .22f && Abs(v.P.X) < .34f ? v with { C = Shape.Rgb("#FFF4DC") } : v)
            .Add(
                Shape.Box(.34f, .06f, .5f, .025f, 1).Turn(-24, 0, 0).Paint(darkBlue, .4f).Move(0, .1f, -.66f),
                Shape.Box(.2f, .06f, .56f, .025f, 1).Turn(-32, 16, 0).Paint(Gold, .4f).Move(.12f, .12f, -.66f).Both());

        // eyes on white rings, and a beak that bends down to its red tip
        var head = Shape.Ball(.66f, .64f, .64f, 3).Paint(Blue, .4f)
            .Add(
                Eye(.13f).Turn(0, 38, 0).Move(.21f, .08f, .22f).Both(),
                Shape.Ball(.22f, .24f, .1f, 2).Turn(0, 38, 0).Paint(White, .3f).Move(.19f, .08f, .205f).Both())
            .Add(Shape.Ball(.3f, .26f, .74f, 3)
                .Warp(p => new(p.X, p.Y - Max(0, p.Z) * Max(0, p.Z) * .7f, p.Z))
                .Paint(orange, .8f)
                .Map(v => v.P.Z > .2f ? v with { C = Shape.Rgb(Red) } : v)
                .Move(0, -.04f, .5f));
        // Three tufts in a row towards the back: they tilt by -30, -52 and -74 degrees and sit at
        // heights .28, .25 and .22. The result of Add is dropped here, so this relies on Add
        // changing the head itself.
        for (int tuft = 0; tuft < 3; tuft++)
            head.Add(Shape.Lathe(5, (.06f, 0), (.04f, .12f), (0, .24f))
                .Turn(-30 - tuft * 22, 0, 0)
                .Paint(tuft == 1 ? Gold : darkBlue, .4f)
                .Move(0, .28f - tuft * .03f, -.04f - tuft * .08f));

        // Side is 1 for the left wing and -1 for the right; it mirrors both the place and the fan
        // of the feathers. The shape is laid out from the shoulder: the first feather is .62 wide
        // with its middle at .34, so it starts .03 from the origin, and a turn of the part swings
        // it like a hinge.
        Shape Wing(float side)
        {
            var wing = new Shape();
            // Feathers get shorter towards the back, .62 down to .38, and fan out by 12 degrees
            // more each. They are .26 deep but only .16 apart, so they overlap; the drop of .012
            // keeps their upper faces out of one plane.
            for (int k = 0; k < 4; k++)
                wing.Add(Shape.Box(.62f - k * .08f, .05f, .26f, .024f, 1)
                    .Turn(0, side * k * 12, 0)
                    .Paint(k == 0 ? darkBlue : k == 3 ? Gold : lightBlue, .4f)
                    .Move(side * (.34f - k * .02f), -.012f * k, .14f - k * .16f));
            return wing;
        }

        // a leg with three toes
        Shape Foot() => Shape.Tube(.035f, 6, false, new(0, 0, 0), new(0, -.16f, 0))
            .Add(
                Shape.Ball(.07f, .06f, .2f, 1).Move(0, -.17f, .05f),
                Shape.Ball(.06f, .05f, .16f, 1).Turn(0, 50, 0).Move(.06f, -.17f, .03f).Both())
            .Paint(orange, .5f);

        // The game hangs the box at (-0.05, 2.28, 2.46) of "weapon_r", tipped by 13.7 degrees: this place and turn make it hang upright below the feet.
        var pelvis = new Part("Bip001 Pelvis", 0, 0, 0, body).Add(
            new Part("bird_head", 0, .42f, .34f, head),
            new Part("wing_l", .36f, .14f, -.02f, Wing(1)),
            new Part("wing_r", -.36f, .14f, -.02f, Wing(-1)),
            new Part("foot_l", .16f, -.38f, 0, Foot()),
            new Part("Bip001 R Thigh", -.16f, -.38f, 0).Add(
                new Part("Bip001 R Calf").Add(
                    new Part("Bip001 R Foot", 0, 0, 0, Foot()).Add(
                        new Part("weapon_r", .16f, -1.10f, -.33f).Facing(13.7f, 0, 0)))));

        // the wings beat so many times until the end of the clip
        Clip Flap(Clip clip, float end, int beats, float wide) => clip
            .Turn("wing_l", [.. Enumerable.Range(0, beats * 2 + 1).Select(k => (end * k / (beats * 2f), 0f, 0f, k % 2 == 0 ? wide : -wide * .7f))])
            .Turn("wing_r", [.. Enumerable.Range(0, beats * 2 + 1).Select(k => (end * k / (beats * 2f), 0f, 0f, k % 2 == 0 ? -wide : wide * .7f))]);

        // Flap spreads 2 * beats + 1 keys evenly over the clip: "hover" has 5, at 0, .2, .4, .6
        // and .8 seconds, going 38, -26.6, 38, -26.6, 38. The count is odd, so the wings end as
        // they began and the clip can repeat without a jerk. End must match the last key of the
        // clip's other moves. "arrive" brings "Bip001" to 0, where "hover" and "hurt" start.
        return new Part("root").Add(new Part("Bip001").Add(pelvis)).Animate(
            Flap(new Clip("arrive")
                .Move("Bip001", (0, -4, 5, 0), (1, -1, 1, 0), (1.5f, 0, -.15f, 0), (1.8f, 0, 0, 0))
                .Turn("Bip001", (0, 0, 60, -16), (1, 0, 50, -16), (1.5f, 0, 0, 8), (1.8f, 0, 0, 0)),
                end: 1.8f, beats: 6, wide: 44),

            Flap(new Clip("hover")
                .Move("Bip001", (0, 0, 0, 0), (.4f, 0, .1f, 0), (.8f, 0, 0, 0))
                .Turn("bird_head", (0, 0, -8, 0), (.4f, 4, 8, 0), (.8f, 0, -8, 0)),
                end: .8f, beats: 2, wide: 38),

            Flap(new Clip("hurt")
                .Move("Bip001", (0, 0, 0, 0), (.1f, 0, .35f, 0), (.35f, 0, -.1f, 0), (.6f, 0, 0, 0))
                .Turn("Bip001", (0, 0, 0, 0), (.1f, -14, 0, 16), (.25f, 8, 0, -12), (.6f, 0, 0, 0))
                .Size("Bip001 Pelvis", (0, 1, 1, 1), (.08f, 1.12f, .86f, 1.12f), (.3f, 1, 1, 1), (.6f, 1, 1, 1)),
                end: .6f, beats: 3, wide: 60))
            .Enlarge(8);
    }

    /// <summary>A tree with a face and fat bananas; gold springs from its crown.</summary>
    public static Part BananaTree()
    {
        var trunk = new Shape();
        // Six tapering rings, each .32 high but only .28 above the one before, so they sink .04
        // into each other and leave no gap. The top is at 5 * .28 + .32 = 1.72, which is where the
        // crown part is placed below: another count or step needs another height there. The tilt
        // changes between -1.5 and 1.5 degrees.
        for (int k = 0; k < 6; k++)
            trunk.Add(Shape.Lathe(10, (0, 0), (.27f - k * .02f, 0), (.32f - k * .024f, .26f), (.24f - k * .02f, .32f), (0, .32f))
                .Turn(0, k * 25, k % 2 * 3 - 1.5f)
                .Paint(k % 2 == 0 ? LightWood : "#C58449", .15f)
                .Move(0, k * .28f, 0));

        // eyes, cheeks, mouth
        trunk.Add(
            Eye(.11f).Move(.1f, .98f, .22f).Both(),
            Shape.Ball(.1f, .07f, .04f, 1).Paint("#FF8F7A").Move(.17f, .84f, .21f).Both(),
            Shape.Ball(.09f, .05f, .04f, 1).Paint("#8E3B4E").Move(0, .83f, .245f));

        var crown = new Shape();
        // Nine leaves, 40 degrees apart, close the circle. Every second one sits .1 higher, so
        // that neighbours don't lie in one another.
        for (int k = 0; k < 9; k++)
        {
            // rises from the trunk, then droops, also at its sides
            var leaf = Shape.Ball(.62f, .12f, 1.3f, 2)
                .Warp(p =>
                {
                    // The ball is 1.3 long around its middle, so z from -.65 to .65 becomes t from
                    // 0 at the trunk to 1 at the tip.
                    float t = (p.Z + .65f) / 1.3f;
                    // The middle line has the height .5t - t²: it peaks at .0625 for t = .25, is
                    // back at 0 halfway and hangs at -.5 at the tip. The width shrinks from 1.15
                    // to .8 of the ball's. The new z runs from 0 to 1.25, and the Map below uses
                    // it to brighten the colour from .84 to 1.09.
                    return new(p.X * (1.15f - .35f * t), p.Y + .5f * t - 1.0f * t * t - Abs(p.X) * .22f, t * 1.25f);
                })
                .Paint(k % 2 == 0 ? Green : "#78E070", .3f)
                .Map(v => v with { C = v.C * (.84f + .2f * v.P.Z) });
            // Since the warp put the foot of the leaf at z = 0, this turn swings it around the
            // trunk's axis.
            crown.Add(leaf.Turn(0, k * 40, 0).Move(0, k % 2 * .1f, 0));
        }
        // Seven bananas go round the trunk, about a seventh of a circle apart. The same step is
        // written twice below, as 51 degrees for the turn and as .89 radians for the place; change
        // both together, or the bananas no longer point outwards.
        for (int k = 0; k < 7; k++)
        {
            // The path is an arc of radius .42 from 0 to 1.4 radians: it starts straight down at
            // the origin and curves outwards to y -.41, z .35. The brown end takes points below
            // -.36, a height that the middle line passes between its fourth point (-.313) and its
            // fifth (-.378). That limit counts before the scaling below.
            var banana = Shape.Tube(.075f, 8, false,
                [.. Enumerable.Range(0, 6).Select(i => { var (s, c) = SinCos(i * .28f); return new Vector3(0, -.42f * s, .42f * (1 - c)); })])
                .Paint("#FFDD3C", .6f)
                .Map(v => v.P.Y < -.36f ? v with { C = Shape.Rgb("#8C5A3C") } : v);
            crown.Add(banana.Scale(1.25f, 1.15f, 1.25f).Turn(8, k * 51, 0).Move(Sin(k * .89f) * .26f, .02f, Cos(k * .89f) * .26f));
        }

        // The crown is a child of the trunk and rides on its moves. In "grow" it stays at a tenth
        // until .4 seconds and bursts open when the trunk has nearly shot up. "sway" ends on its
        // first keys, so it can repeat; "hurt" ends at rest.
        return new Part("tree").Add(new Part("trunk", 0, 0, 0, trunk).Add(new Part("crown", 0, 1.72f, 0, crown))).Animate(
            new Clip("grow")
                .Size("trunk", (0, .05f, .02f, .05f), (.5f, .8f, 1.25f, .8f), (.75f, 1.12f, .88f, 1.12f), (1, 1, 1, 1))
                .Size("crown", (0, .05f, .05f, .05f), (.4f, .1f, .1f, .1f), (.8f, 1.2f, 1.2f, 1.2f), (1, 1, 1, 1)),

            new Clip("sway")
                .Turn("trunk", (0, 0, 0, -2), (1, 0, 0, 2), (2, 0, 0, -2))
                .Turn("crown", (0, 0, 0, -3), (.5f, 2, 0, 0), (1, 0, 0, 3), (1.5f, -2, 0, 0), (2, 0, 0, -3)),

            new Clip("hurt")
                .Turn("trunk", (0, 0, 0, 0), (.08f, -6, 0, 9), (.2f, 4, 0, -7), (.35f, 0, 0, 4), (.55f, 0, 0, 0))
                .Turn("crown", (0, 0, 0, 0), (.1f, 8, 0, -14), (.25f, -6, 0, 12), (.55f, 0, 0, 0))
                .Size("trunk", (0, 1, 1, 1), (.08f, 1.1f, .88f, 1.1f), (.3f, .97f, 1.04f, .97f), (.55f, 1, 1, 1)));
    }

    /// <summary>As high as a soldier can jump on: it squashes, rings and turns.</summary>
    public static Part Coin()
    {
        // The cylinder stands on its base, so after the turn it reaches from z 0 to .2; the move
        // by -.1 centres it, and the disc spins about its own middle. Rims, star and face are set
        // at or just beyond the faces at -.1 and .1. The smile has 7 points, k from -3 to 3, with
        // its middle at -.12 and its corners raised to -.066.
        var coin = Shape.Cylinder(.5f, .5f, .2f, .05f, 28).Turn(90, 0, 0).Move(0, 0, -.1f).Paint(Gold, 1)
            // a rim on both sides
            .Add(
                Shape.Torus(.42f, .035f, 26, 6).Turn(90, 0, 0).Paint(LightGold, 1).Move(0, 0, .1f),
                Shape.Torus(.42f, .035f, 26, 6).Turn(90, 0, 0).Paint(LightGold, 1).Move(0, 0, -.1f))
            // a star on the back; eyes, cheeks and a smile
            .Add(
                Shape.Extrude(.06f, .02f, Scenery.Star(.3f, .5f)).Paint("#FFF0A0", 1).Move(0, 0, -.11f),
                Eye(.1f).Move(.13f, .06f, .115f).Both(),
                Shape.Ball(.1f, .06f, .03f, 1).Paint("#FF9A5A").Move(.24f, -.08f, .11f).Both(),
                Shape.Tube(.018f, 5, false, [.. Enumerable.Range(-3, 7).Select(k => new Vector3(k * .033f, -.12f + k * k * .006f, .12f))]).Paint("#8E3B4E"));

        // The disc is a part of its own, so the stand keeps still while the coin moves. Its middle
        // is at .54 and its radius .5, so it dips .06 into the stand, which is .1 high. When it is
        // landed on, it shrinks to .62 and sinks by .17: the top drops from 1.04 to .68 while the
        // lower edge stays near .06. "turning" goes 120 degrees each second and closes after a
        // full turn.
        return new Part("coin")
            .Add(
                new Part("stand", 0, 0, 0, Shape.Cylinder(.3f, .22f, .1f, .03f, 14).Paint(Coral, .6f)),
                new Part("disc", 0, .54f, 0, coin))
            .Animate(
                new Clip("appear")
                    .Size("disc", (0, .02f, .02f, .02f), (.25f, 1.25f, 1.25f, 1.25f), (.4f, .92f, .92f, .92f), (.5f, 1, 1, 1))
                    .Turn("disc", (0, 0, -540, 0), (.5f, 0, 0, 0)),

                new Clip("turning", eased: false)
                    .Turn("disc", (0, 0, 0, 0), (1, 0, 120, 0), (2, 0, 240, 0), (3, 0, 360, 0))
                    .Move("disc", (0, 0, 0, 0), (.75f, 0, .03f, 0), (1.5f, 0, 0, 0), (2.25f, 0, .03f, 0), (3, 0, 0, 0)),

                new Clip("landed-on")
                    .Size("disc", (0, 1, 1, 1), (.08f, 1.2f, .62f, 1.2f), (.2f, .9f, 1.14f, .9f), (.32f, 1.05f, .95f, 1.05f), (.45f, 1, 1, 1))
                    .Move("disc", (0, 0, 0, 0), (.08f, 0, -.17f, 0), (.2f, 0, .07f, 0), (.45f, 0, 0, 0)),

                new Clip("leave")
                    .Size("disc", (0, 1, 1, 1), (.12f, 1.2f, 1.2f, 1.2f), (.4f, .02f, .02f, .02f))
                    .Turn("disc", (0, 0, 0, 0), (.4f, 0, 540, 0)));
    }

    /// <summary>A duck in a magician's hat: the prize pops out of it.</summary>
    public static Part Duck()
    {
        // The feet hang on "duck_walk" beside the body, not below it, so they stay down when the
        // body jumps in Draw; for the same reason "drop-in" has to lower them with keys of their
        // own. The prize is a child of the hat and follows head and body; its keys count from its
        // place in there. Its shape is scaled to .6 and the clip enlarges that by 2.2, so it ends
        // at 1.32 of the size it was built in.
        const string yellow = "#FFD62E", orange = "#FF8F2B", violet = "#6B4DE0";

        // The warp lifts what lies behind z = -.4 by half its distance from there, .325 at the
        // very back, to raise the rump. The pale tint starts at z = .28 and reaches about .7 at
        // the front. It is laid on before tail and bow tie are added, so those keep their own
        // colours.
        var body = Shape.Ball(2.0f, 1.7f, 2.1f, 3)
            .Warp(p => new(p.X, p.Y + Max(0, -p.Z - .4f) * .5f, p.Z))
            .Paint(yellow, .5f)
            // pale in front
            .Map(v => v with { C = Vector3.Lerp(v.C, Shape.Rgb("#FFF3B0"), Math.Clamp(v.P.Z * .9f - .25f, 0, .9f)) })
            // the tail
            .Add(Shape.Lathe(7, (0, 0), (.2f, .1f), (.1f, .4f), (0, .5f)).Turn(-60, 0, 0).Paint(yellow, .5f).Move(0, .42f, -.9f))
            // a bow tie with its knot
            .Add(
                Shape.Ball(.36f, .3f, .16f, 2).Turn(0, 0, 18).Paint(Scarlet, .7f).Move(.19f, .68f, .86f).Both(),
                Shape.Ball(.17f, .17f, .2f, 1).Paint("#FF8A7A", .7f).Move(0, .68f, .92f));

        // Built around its own middle, because the part turns about that point in the clips.
        var head = Shape.Ball(1.36f, 1.24f, 1.28f, 3).Paint(yellow, .5f).Add(
            Eye(.2f).Turn(-6, 24, 0).Move(.28f, .12f, .53f).Both(),
            Shape.Ball(.2f, .12f, .08f, 1).Turn(0, 34, 0).Paint("#FF9A6B").Move(.42f, -.1f, .48f).Both());
        // Moved forward so that it reaches from z -.1 to .4: its back end sits inside the head.
        var beak = Shape.Ball(.62f, .2f, .5f, 3).Paint(orange, .8f).Move(0, .04f, .15f);
        // Apart from the beak, so that the "jaw" keys can open it. The origin lies near its back
        // end, which makes that the hinge: at 26 degrees the front, .32 away, sinks by about .14.
        var jaw = Shape.Ball(.5f, .13f, .4f, 2).Paint("#F0761E", .7f).Move(0, -.06f, .12f);

        // brim, crown, ribbon, star
        var hat = Shape.Cylinder(.62f, .62f, .08f, .03f, 20).Paint(violet, .7f).Add(
            Shape.Lathe(18, (.40f, .06f), (.42f, .5f), (.46f, .66f), (.42f, .7f), (.36f, .7f), (.34f, .5f), (0, .45f)).Paint(violet, .7f),
            Shape.Cylinder(.43f, .435f, .15f, .02f, 18).Paint(Gold, .8f).Move(0, .08f, 0),
            Shape.Extrude(.05f, .015f, Scenery.Star(.13f)).Paint("#FFF6C0", -.6f).Move(0, .16f, .44f));

        // The origin is the shoulder: the wing is .9 high and hangs from .1 down to -.8, so a turn
        // lifts its lower end. It is the same on both sides, and each call makes a new shape for
        // its part.
        Shape Wing() => Shape.Ball(.24f, .9f, .8f, 2).Paint("#FFC51E", .5f).Move(0, -.35f, 0);
        // Lowered so that the sole is at -.01, about on the ground, as the foot parts have height
        // 0.
        Shape Foot() => Shape.Ball(.5f, .16f, .66f, 2).Paint(orange, .6f).Move(0, .07f, .14f);

        // a capsule: white below, red above, with a golden ring
        var prize = Shape.Lathe(16, (0, -.3f), (.21f, -.21f), (.3f, 0)).Paint(White, 1).Add(
            Shape.Lathe(16, (.3f, 0), (.21f, .21f), (0, .3f)).Paint("#FF4D8B", 1),
            Shape.Torus(.295f, .03f, 16, 6).Paint(Gold, 1));

        // at rest the prize is small and deep in the hat
        const float small = .6f;

        // it jumps, squats, and out of the hat flies the prize
        Clip Draw(string name, bool spins) => new Clip(name)
            .Move("duck_body",
                (0, 0, 0, 0),
                (.2f, 0, -.12f, 0),
                (.5f, 0, .35f, 0),
                (.75f, 0, -.05f, 0),
                (1.1f, 0, -.15f, 0),
                (1.35f, 0, .1f, 0),
                (1.6f, 0, 0, 0),
                (2.6f, 0, 0, 0))
            .Turn("duck_body", (0, 0, 0, 0), (.2f, 0, 0, 0), (.75f, 0, spins ? 360 : 0, 0), (2.6f, 0, spins ? 360 : 0, 0))
            .Size("duck_body",
                (0, 1, 1, 1),
                (.2f, 1.1f, .88f, 1.1f),
                (.5f, .94f, 1.08f, .94f),
                (.8f, 1.08f, .9f, 1.08f),
                (1.1f, 1.12f, .84f, 1.12f),
                (1.3f, .94f, 1.1f, .94f),
                (1.6f, 1, 1, 1),
                (2.6f, 1, 1, 1))
            .Turn("duck_head", (0, 0, 0, 0), (.9f, 24, 0, 0), (1.15f, 30, 0, 0), (1.3f, -12, 0, 0), (1.8f, -18, 0, 0), (2.6f, 0, 0, 0))
            .Turn("jaw", (0, 0, 0, 0), (1.2f, 0, 0, 0), (1.35f, 26, 0, 0), (2.2f, 20, 0, 0), (2.6f, 10, 0, 0))
            .TurnBoth("duck_wing", (0, 0, 0, 0), (.5f, 0, 0, 100), (.8f, 0, 0, 20), (1.3f, 0, 0, 120), (1.8f, -60, 0, 30), (2.6f, -60, 0, 30))
            .Move("prize", (0, 0, 0, 0), (1.2f, 0, 0, 0), (1.6f, 0, 1.1f, .4f), (2, 0, -1.85f, 1.3f), (2.2f, 0, -1.65f, 1.35f), (2.6f, 0, -1.78f, 1.3f))
            .Size("prize", (0, 1, 1, 1), (1.2f, 1, 1, 1), (1.6f, 1.5f, 1.5f, 1.5f), (2, 2.2f, 2.2f, 2.2f), (2.6f, 2.2f, 2.2f, 2.2f))
            .Turn("prize", (0, 0, 0, 0), (1.2f, 0, 0, 0), (2, 360, 0, 0), (2.6f, 360, 0, 0));

        // the game places the model itself, so what walks in is a part below it
        return new Part("duck")
            .Add(new Part("duck_walk").Add(
                new Part("duck_body", 0, .95f, 0, body).Add(
                    new Part("duck_head", 0, 1.15f, .32f, head).Add(
                        new Part("beak", 0, -.12f, .6f, beak),
                        new Part("jaw", 0, -.14f, .56f, jaw),
                        new Part("hat", 0, .5f, -.06f, hat).Facing(-8, 0, 6).Add(
                            new Part("prize", 0, .34f, 0, prize.Scale(small)) { Plain = true })),
                    new Part("duck_wing_l", .92f, .3f, -.05f, Wing()).Facing(0, 0, 16),
                    new Part("duck_wing_r", -.92f, .3f, -.05f, Wing()).Facing(0, 0, -16)),
                new Part("duck_foot_l", .42f, 0, .35f, Foot()),
                new Part("duck_foot_r", -.42f, 0, .35f, Foot())))
            .Animate(
                new Clip("drop-in")
                    .Move("duck_body", (0, 0, 7, 0), (.5f, 0, 0, 0), (.6f, 0, -.25f, 0), (.85f, 0, .2f, 0), (1.1f, 0, 0, 0))
                    .Size("duck_body", (0, .9f, 1.12f, .9f), (.5f, .9f, 1.12f, .9f), (.6f, 1.25f, .7f, 1.25f), (.85f, .95f, 1.06f, .95f), (1.1f, 1, 1, 1))
                    .Move("duck_foot_l", (0, 0, 7, 0), (.5f, 0, 0, 0))
                    .Move("duck_foot_r", (0, 0, 7, 0), (.5f, 0, 0, 0))
                    .TurnBoth("duck_wing", (0, 0, 0, 110), (.5f, 0, 0, 110), (.8f, 0, 0, 0), (1.1f, 0, 0, 0)),

                new Clip("waddle-in")
                    .Move("duck_walk", (0, -5, 0, 0), (1.4f, 0, 0, 0))
                    .Turn("duck_walk", (0, 0, 90, 0), (1.2f, 0, 90, 0), (1.6f, 0, 0, 0))
                    .Turn("duck_body", [.. Enumerable.Range(0, 9).Select(k => (k * .18f, 0f, 0f, k == 8 ? 0 : k % 2 == 0 ? 9f : -9f))])
                    .Turn("duck_foot_l", (0, -20, 0, 0), (.36f, 20, 0, 0), (.72f, -20, 0, 0), (1.08f, 20, 0, 0), (1.5f, 0, 0, 0))
                    .Turn("duck_foot_r", (0, 20, 0, 0), (.36f, -20, 0, 0), (.72f, 20, 0, 0), (1.08f, -20, 0, 0), (1.5f, 0, 0, 0)),

                new Clip("wait-1")
                    .Size("duck_body", (0, 1, 1, 1), (.6f, 1.02f, .97f, 1.02f), (1.2f, 1, 1, 1))
                    .Turn("duck_head", (0, 0, -8, 0), (.6f, 3, 8, 3), (1.2f, 0, -8, 0))
                    .TurnBoth("duck_wing", (0, 0, 0, 0), (.6f, 0, 0, 12), (1.2f, 0, 0, 0)),

                new Clip("wait-2")
                    .Turn("duck_body", (0, 0, 0, 5), (.4f, 0, 0, -5), (.8f, 0, 0, 5))
                    .Turn("duck_head", (0, 0, 0, -9), (.4f, 0, 0, 9), (.8f, 0, 0, -9))
                    .Turn("jaw", (0, 0, 0, 0), (.2f, 18, 0, 0), (.4f, 0, 0, 0), (.6f, 18, 0, 0), (.8f, 0, 0, 0))
                    .Turn("duck_wing_l", (0, 0, 0, 50), (.4f, 0, 0, 20), (.8f, 0, 0, 50))
                    .Turn("duck_wing_r", (0, 0, 0, -20), (.4f, 0, 0, -50), (.8f, 0, 0, -20)),

                Draw("draw-1", spins: false),
                Draw("draw-2", spins: true));
    }

    /// <summary>Car keys with a steering wheel as their grip; three grades.</summary>
    public static Part Key(int grade)
    {
        // Each grade other than 1 and 2 gets the last colours, but the crown further down asks for
        // exactly 3: a grade of 4 would have those colours and no crown.
        var (metal, wheel, gem) = grade switch
        {
            1 => ("#C9D6F2", Blue, "#47E0FF"),
            2 => (Gold, "#FF9A2E", "#FFF3B0"),
            _ => (Gold, "#A05CFF", "#FF4D8B"),
        };

        // the steering wheel: rim, hub, a gem on each side, spokes
        var key = Shape.Torus(.26f, .065f, 24, 8).Turn(90, 0, 0).Paint(wheel, .9f).Add(
            Shape.Cylinder(.1f, .1f, .12f, .03f, 14).Turn(90, 0, 0).Move(0, 0, -.06f).Paint(metal, 1),
            Shape.Ball(.13f, .13f, .1f, 2).Paint(gem, 1).Move(0, 0, .07f),
            Shape.Ball(.13f, .13f, .1f, 2).Paint(gem, 1).Move(0, 0, -.07f));
        // Here Move comes before Turn: the spoke is first set from .06 to .26 above the hub, then
        // swung around it to 60, 180 and 300 degrees. The other way round, all three would cross
        // at one spot above the hub.
        for (int k = 0; k < 3; k++)
            key.Add(Shape.Box(.07f, .2f, .06f, .02f).Move(0, .16f, 0).Turn(0, 0, 60 + k * 120).Paint(metal, 1));

        // the shaft with its collar and two teeth
        key.Add(
            Shape.Cylinder(.07f, .07f, .5f, .02f, 12).Paint(metal, 1).Move(0, -.78f, 0),
            Shape.Torus(.085f, .03f, 12, 6).Paint(wheel, .9f).Move(0, -.34f, 0),
            Shape.Box(.2f, .08f, .08f, .02f).Paint(metal, 1).Move(.12f, -.73f, 0),
            Shape.Box(.14f, .08f, .08f, .02f).Paint(metal, 1).Move(.1f, -.58f, 0));

        // the best one wears a crown
        if (grade == 3)
            for (int k = 0; k < 3; k++)
                key.Add(Shape.Lathe(5, (.05f, 0), (.055f, .04f), (0, .14f))
                    .Turn(0, 0, (1 - k) * 26)
                    .Move((k - 1) * .13f, .30f - Abs(k - 1) * .04f, 0)
                    .Paint(Gold, 1));
        // The hub ends up .45 above the root and the end of the shaft .33 below it, before the
        // whole is enlarged. The key has no clips.
        return new Part("key").Add(new Part("key_body", 0, .45f, 0, key)).Enlarge(150);
    }
}
