/*
 * Builds one soldier figure from primitive shapes and returns it as a tree of named parts. Soldier
 * shapes the head, torso and limbs itself, lets Dress add chest pieces to the torso, and calls Hat
 * for the headgear while the part tree is put together. Dress and Hat both switch on the same hat
 * string, so that one name decides the whole outfit. Types holds the hat and colours for each kind
 * of soldier, in the order in which Soldier takes them. Shapes are changed in place by Add, so
 * pieces go on a shape before or after it is moved depending on which frame their numbers belong
 * to.
 */
using System.Numerics;
using static System.MathF;
using static Toys.Colors;

namespace Toys;

/// <summary>One lively body with a big head for all; hats, weapons and colours tell the types apart from above.</summary>
public static class Soldiers
{
    /// <summary>Shirts have colours of their own; only the pigeon keeper's takes that of his team.</summary>
    public static readonly (string Type, string Hat, string Skin, string Hair, string Trousers, string Shirt)[] Types =
    [
        // type      hat          skin       hair       trousers   shirt
        ("remote",   "helmet",    "#FFCB9E", "#7A4A2E", "#5A4A6E", "#FF5A4F"),
        ("fix",      "hardhat",   "#D9986B", "#4A2E22", "#3E6FB0", "#FFFFFF"),
        ("kid",      "propeller", "#FFCB9E", "#E08A3C", "#4FB3E8", "#FFC928"),
        ("boss",     "tophat",    "#FFCB9E", "#5A3A2E", "#3B3558", "#7A4DD0"),
        ("girl",     "bow",       "#FFD5B0", "#7A3E2E", "#FF6FB5", "#FF8FC4"),
        ("guard",    "rainhat",   "#FFCB9E", "#6B4A2E", "#F0A81E", "#FFD22E"),
        ("robot",    "robot",     "#C3D3EE", "#5C5480", "#6E7FA8", "#8FA6CF"),
        ("swordman", "bandana",   "#F2B98A", "#2E2440", "#FFFFFF", "#FFF1D6"),
        ("fancier",  "flatcap",   "#FFCB9E", "#B9B4CC", "#7A5A3E", ""),
        ("dog",      "dogears",   "#FFCB9E", "#8C5430", "#8C5430", "#FF9838"),
        ("cat",      "catears",   "#FFE0C2", "#FF9F45", "#FFFFFF", "#FFFFFF"),
        ("sleep",    "nightcap",  "#FFD5B0", "#9A6A48", "#8FA0FF", "#A9B8FF"),
    ];

    /// <summary>
    /// The parameters follow the columns of Types after the type name, so a row can be passed
    /// straight through. Left and right are the figure's own: it looks along +Z, and the parts
    /// ending in _l lie at positive x.
    /// </summary>
    public static Part Soldier(string hat, string skin = "#FFC79A", string hair = "#7A4A2E", string trousers = "#5A4A6E", string shirt = "")
    {
        // The belt is painted with this colour too, so changing it alters more than the feet.
        const string boots = "#4A3B57";
        // An empty shirt means team colour instead of paint, as in the fancier row. Torso and
        // sleeves both go through here and so match.
        Shape Cloth(Shape cut) => shirt == "" ? cut.Team(1, .3f) : cut.Paint(shirt, .3f);

        // Half the box is .28 by .25 by .26 and the rounding radius is .24, which leaves a flat
        // core of .04, .01 and .02. OnFace relies on those numbers. Moving it up by .25 puts the
        // bottom of the head at y = 0, where the head part turns.
        var head = Shape.Box(.56f, .50f, .52f, .24f, 2).Paint(skin, .15f).Move(0, .25f, 0);

        // face features lie on the head's rounded front, which looks along +Z
        Shape OnFace(Shape s, float x, float y, float lift = 0)
        {
            // Takes off the flat core and solves the .24 sphere for depth (.0576 is .24 squared).
            // For an eye at x = .115, y = -.005, dx is .075 and dy is 0, so dz is about .228 and
            // the surface lies at z = .248. The offsets must stay inside the sphere: beyond it the
            // root is of a negative number and gives NaN.
            float dx = Max(0, Abs(x) - .04f) * Sign(x), dy = Max(0, Abs(y) - .01f) * Sign(y), dz = Sqrt(.0576f - dx * dx - dy * dy);
            // Turning comes before moving, so a feature tilts about its own middle to lie flat on
            // the curve. 57.3 turns radians into degrees. The lift goes straight along z and keeps
            // layers apart, as with the glint, .012 in front of the eye.
            return s.Turn(-Asin(dy / .24f) * 57.3f, Atan2(dx, dz) * 57.3f, 0).Move(x, y + .25f, dz + .02f + lift);
        }
        // The lathe makes a disc of diameter 1 and height 1 standing on y. Only after the quarter
        // turn does its height run along z, so the scale that follows can be read as width, height
        // and a thickness of .018.
        Shape Oval(float width, float height, string color, float gloss = 0) =>
            Shape.Lathe(14, (.5f, 0), (.42f, 1), (0, 1)).Turn(90, 0, 0).Scale(width, height, .018f).Paint(color, gloss);

        // A loop instead of Both(), because the glint is shifted by +.018 on both eyes: it lands
        // at x = .133 and x = -.097. A mirrored copy would put the glints on opposite sides.
        foreach (int side in new[] { -1, 1 })
        {
            // an eye with its glint, a cheek, a brow
            head.Add(
                OnFace(Oval(.10f, .155f, Ink, .15f), side * .115f, -.005f),
                OnFace(Oval(.042f, .052f, White), side * .115f + .018f, .034f, .012f),
                OnFace(Oval(.095f, .06f, "#FF8F7A"), side * .185f, -.085f),
                OnFace(Shape.Box(.09f, .028f, .03f, .012f).Turn(0, 0, side * -10).Paint(hair, 0), side * .12f, .115f, .005f));
        }
        // The second argument of Range is a count, so k runs from -2 to 2. The middle lies at y =
        // .125, z = .243 and the corners at x = ±.048, y = .149, z = .231: they curl up and draw
        // back with the roundness of the head. These points are in the head's own frame, without
        // the .25 that OnFace adds.
        var smile = Enumerable.Range(-2, 5).Select(k => new Vector3(k * .024f, .125f + k * k * .006f, .243f - k * k * .003f));
        head.Add(
            Shape.Tube(.014f, 5, false, [.. smile]).Paint("#8E3B4E", 0),
            // ears
            Shape.Ball(.09f, .13f, .10f, 1).Paint(skin, .15f).Move(.28f, .22f, 0).Both());

        // The warp reads y from the middle of the box, -.17 to .17, so it has to come before the
        // move. Width is scaled by 1.165 at the bottom and .995 at the top, which gives a
        // pear-shaped body. Once moved, the torso reaches from -.02 to .32.
        var torso = Cloth(Shape.Box(.36f, .34f, .27f, .11f, 1).Warp(p => new(p.X * (1.08f - p.Y * .5f), p.Y, p.Z * (1.05f - p.Y * .35f))))
            .Move(0, .15f, 0);

        // belt and buckle
        torso.Add(
            Shape.Box(.385f, .06f, .305f, .028f).Paint(boots, .4f).Move(0, .045f, 0),
            Shape.Box(.075f, .075f, .03f, .014f).Paint("#FFD34D", .8f).Move(0, .045f, .15f));
        // Dress returns nothing and works by adding to this very shape, so it must run before the
        // torso is handed to its part below.
        Dress(torso, hat);

        // The leg hangs from y = 0, the hip it swings about. The sole is at -.155 - .055 = -.21,
        // and the body part stands at .21, so the feet just meet the ground. A longer leg needs a
        // higher body. Being a function, it gives either side a shape of its own.
        Shape Leg() => Shape.Box(.13f, .16f, .15f, .05f).Paint(trousers, .2f).Move(0, -.07f, 0)
            .Add(Shape.Box(.155f, .11f, .23f, .05f, 1).Paint(boots, .5f).Move(0, -.155f, .03f));
        // The capsule is pushed down from the origin so that the arm part turns at the shoulder
        // and not at the middle of the sleeve.
        Shape Arm() => Cloth(Shape.Capsule(.066f, .22f, 8, 2).Move(0, -.19f, 0));
        Shape Hand() => Shape.Ball(.15f, .15f, .15f, 1).Paint(skin, .15f);

        // Positions are relative to the parent part: the hat sits at .21 + .29 + .35 = .85 above
        // the ground. The arms are spread by 28 degrees and each weapon leans 28 the other way, so
        // the two angles must change together. In Grip the right-hand quaternion acts first: it
        // tips the barrel from +z down to -y, and then the lean is applied. The part driver_gezi
        // exists for all hats, but only the flatcap gives it a shape.
        return new Part("soldier").Add(
            new Part("body", 0, .21f, 0).Add(
                new Part("torso", 0, 0, 0, torso).Add(
                    new Part("head", 0, .29f, 0, head).Add(
                        new Part("hat", 0, .35f, -.015f, Hat(hat, hair)).Facing(hat == "rainhat" ? -18 : -8, 0, 0),
                        new Part("point_head", 0, .5f, 0),
                        new Part("driver_gezi", 0, .62f, .02f, hat == "flatcap" ? Gear.PerchedPigeon() : null)),
                    new Part("arm_l", .195f, .25f, 0, Arm()).Facing(0, 0, 28).Add(
                        new Part("hand_l", 0, -.22f, 0, Hand()).Add(
                            new Part("weapon_l", 0, -.03f, .05f) { Turned = Grip(-28) }.Add(
                                new Part("weapon_l_point")))),
                    new Part("arm_r", -.195f, .25f, 0, Arm()).Facing(0, 0, -28).Add(
                        new Part("hand_r", 0, -.22f, 0, Hand()).Add(
                            new Part("weapon_r", 0, -.03f, .05f) { Turned = Grip(28) }.Add(
                                new Part("weapon_r_point"),
                                new Part("point_effect", 0, .05f, .45f)))),
                    new Part("Bip001 Spine1", 0, .18f, 0)),
                new Part("leg_l", .09f, 0, 0, Leg()),
                new Part("leg_r", -.09f, 0, 0, Leg())));

        // A barrel (+z of the weapon) carries on where the arm points.
        static Quaternion Grip(float lean) => Clip.Degrees(0, 0, lean) * Clip.Degrees(90, 0, 0);
    }

    /// <summary>Something on the chest that goes with the hat.</summary>
    static void Dress(Shape torso, string hat)
    {
        // Numbers here are in the torso's frame, after its move, with the chest facing +z. There
        // is no default: a hat without a case, such as propeller, bow or flatcap, leaves the torso
        // with just its belt and buckle.
        switch (hat)
        {
            // The blue is written out here and equals the trousers in the fix row, so that bib and
            // trousers read as one garment. Change both together.
            case "hardhat":
                // dungarees
                torso.Add(
                    Shape.Box(.24f, .18f, .05f, .02f).Paint("#3E6FB0", .2f).Turn(-6, 0, 0).Move(0, .15f, .142f),
                    Shape.Box(.06f, .34f, .295f, .02f).Paint("#3E6FB0", .2f).Move(.1f, .16f, 0).Both());
                break;

            // The tie's front reaches z = .165 and the shirt front's .148 before the slight tilt
            // they share, so the tie stays visible on top.
            case "tophat":
                // shirt front and tie
                torso.Add(
                    Shape.Box(.12f, .22f, .04f, .015f).Paint(White, .3f).Turn(-6, 0, 0).Move(0, .19f, .128f),
                    Shape.Box(.06f, .2f, .05f, .015f).Paint(Scarlet, .5f).Turn(-6, 0, 0).Move(0, .17f, .14f));
                break;

            // The buttons sit at y = .1, .17 and .24 and step back from z = .152 to .136, because
            // the torso gets shallower towards the top.
            case "rainhat":
                // three buttons
                for (int k = 0; k < 3; k++)
                    torso.Add(Shape.Ball(.05f, .05f, .03f, 1).Paint(Turquoise, .8f).Move(0, .1f + k * .07f, .152f - k * .008f));
                break;

            // The panel's front is at z = .155 and the lamps are centred there, so half of each
            // lamp stands out.
            case "robot":
                // a panel with two lamps
                torso.Add(
                    Shape.Box(.2f, .15f, .05f, .02f).Paint("#5C5480", .6f).Move(0, .17f, .13f),
                    Shape.Ball(.06f, .06f, .04f, 1).Paint(Red, -.6f).Move(-.05f, .18f, .155f),
                    Shape.Ball(.06f, .06f, .04f, 1).Paint("#47F0FF", -.6f).Move(.05f, .18f, .155f));
                break;

            case "bandana":
                // sash and shoulder strap
                torso.Add(
                    Shape.Box(.4f, .1f, .32f, .03f).Paint(Scarlet, .3f).Move(0, .07f, 0),
                    Shape.Box(.07f, .34f, .03f, .012f).Turn(-6, 0, 32).Paint(Dark, .2f).Move(0, .2f, .135f));
                break;

            case "dogears":
                // collar with a tag
                torso.Add(
                    Shape.Torus(.125f, .032f, 12, 5).Paint(Blue, .5f).Move(0, .3f, 0),
                    Shape.Ball(.07f, .07f, .03f, 1).Paint(Gold, 1).Move(0, .25f, .15f));
                break;

            case "catears":
                // collar with a bell
                torso.Add(
                    Shape.Torus(.125f, .034f, 12, 5).Paint(Scarlet, .5f).Move(0, .3f, 0),
                    Shape.Ball(.1f, .1f, .09f, 1).Paint(Gold, 1).Move(0, .25f, .155f));
                break;

            // The stripes shrink with height as the torso does: .379 by .297 at y = .13 and .361
            // by .288 at y = .22.
            case "nightcap":
                // striped pyjamas
                foreach (float y in new[] { .13f, .22f })
                    torso.Add(Shape.Box(.405f - y * .2f, .035f, .31f - y * .1f, .015f).Paint(White, .2f).Move(0, y, 0));
                break;

            case "helmet":
                // shoulder strap
                torso.Add(Shape.Box(.07f, .36f, .05f, .02f).Turn(-6, 0, -36).Paint("#5E8C4A", .3f).Move(0, .17f, .13f));
                break;
        }
    }

    /// <summary>Sits on the head: y = 0 is a little above the middle of the head (.56 wide, .20 left above).</summary>
    static Shape Hat(string kind, string hair)
    {
        // Slightly wider than the head, yet its front ends at z = .245, or .23 once the hat part's
        // -.015 is counted. The head's front is at .26, so the hair leaves the face free.
        Shape Hair() => Shape.Box(.59f, .30f, .55f, .15f, 1).Paint(hair, .3f).Move(0, .075f, -.03f);
        // The hat part sits at y = .35 in a head that ends at .5, so the skull reaches up to about
        // .15 here. The brows still take the hair colour under hats that hide the hair.
        switch (kind)
        {
            case "helmet":
                // Profile points are radius and height, from the rim upwards. Ending at radius 0
                // closes the crown, while the open bottom is filled by the head. The widest
                // radius, .345, clears the head's half width of .28.
                return Shape.Lathe(14, (.335f, -.03f), (.345f, 0), (.335f, .03f), (.30f, .13f), (.2f, .235f), (.08f, .27f), (0, .272f))
                    .Paint("#5E8C4A", .35f)
                    .Fade(.85f, 1.1f)
                    .Add(
                        // rim
                        Shape.Torus(.325f, .032f, 14, 6).Paint("#47703A", .3f).Move(0, -.015f, 0),
                        // badge
                        Shape.Box(.13f, .12f, .05f, .02f).Paint("#FFD34D", .7f).Turn(-24, 0, 0).Move(0, .11f, .29f));

            case "hardhat":
                // The ridge is bent over the dome by the warp: its middle is raised by .235, its
                // ends at z = ±.28 by only about .10. A new dome profile needs new numbers there.
                return Shape.Lathe(14, (.31f, -.03f), (.32f, 0), (.31f, .06f), (.26f, .17f), (.15f, .245f), (0, .265f)).Paint(Gold, .8f).Add(
                    // brim
                    Shape.Cylinder(.37f, .37f, .035f, .014f, 16).Scale(1, 1, 1.12f).Paint("#FFB000", .8f).Move(0, -.035f, .05f),
                    // ridge from front to back
                    Shape.Box(.09f, .08f, .56f, .035f, 0, 4).Warp(p => new(p.X, p.Y + .235f - p.Z * p.Z * 1.7f, p.Z)).Paint(White, .7f));

            case "propeller":
                // Null from PaintFaces keeps the red already painted. The sector count is even at
                // either detail level, 12 or 8, so red and cream still alternate where the circle
                // closes.
                return Shape.Lathe(12, (.31f, -.05f), (.32f, 0), (.29f, .11f), (.2f, .2f), (.08f, .24f), (0, .243f))
                    .Paint("#FF5B6E", .4f)
                    .PaintFaces(p => Shape.Sector(p, Shape.Level == 0 ? 12 : 8) % 2 == 0 ? "#FFF3DC" : null)
                    .Add(
                        // peak
                        Shape.Box(.34f, .035f, .2f, .016f).Paint("#3E8BFF", .5f).Move(0, -.03f, .36f),
                        // propeller on its axle
                        Shape.Cylinder(.02f, .02f, .1f, .005f, 6).Paint("#FFD34D").Move(0, .23f, 0),
                        Shape.Box(.36f, .025f, .085f, .012f).Turn(12, 35, 0).Paint("#FFD34D", .6f).Move(0, .33f, 0));

            // The empty shape gathers brim, pipe and ribbon so that one move lifts them together.
            // Hair is added after that move and therefore stays down on the head, flattened to end
            // at y = .18.
            case "tophat":
                // brim, pipe and ribbon
                return new Shape().Add(
                    Shape.Cylinder(.36f, .36f, .045f, .02f, 16).Paint("#40305E", .6f),
                    Shape.Lathe(14, (.22f, .04f), (.235f, .3f), (.245f, .34f), (.225f, .365f), (0, .365f)).Paint("#4B3A70", .6f),
                    Shape.Cylinder(.24f, .243f, .09f, .012f, 14).Paint("#FF5B6E", .5f).Move(0, .045f, 0))
                    .Move(0, .1f, 0)
                    .Add(Hair().Scale(1, .8f, 1));

            // The warp scales height by .41 at the inner end of a loop and by 1.19 at the outer
            // end, which pinches it towards the knot. It reads x from the middle of the box, so it
            // has to come before the turn and move; Both() then makes the other loop.
            case "bow":
                return Hair().Add(
                    // a bun on either side
                    Shape.Ball(.2f, .26f, .2f, 1).Paint(hair, .3f).Move(.31f, .02f, -.06f).Both(),
                    // loops and knot of the bow
                    Shape.Box(.3f, .3f, .18f, .08f, 2)
                        .Warp(p => p with { Y = p.Y * (.8f + p.X * 2.6f) })
                        .Paint("#FF5FAE", .6f)
                        .Turn(0, -14, 18)
                        .Move(.18f, .29f, -.02f)
                        .Both(),
                    Shape.Ball(.16f, .16f, .18f, 1).Paint("#FFC2DF", .6f).Move(0, .27f, -.01f));

            // The warp pushes points above y = .1 sideways by a growing amount and halves the rise
            // above .22. The tip at y = .43 ends near x = .35, y = .325, which is where the bobble
            // is placed by hand; move it whenever the curve changes.
            case "nightcap":
                return Shape.Torus(.285f, .055f, 14, 8).Paint(White, .1f).Add(
                    // its tip hangs over to one side, with a bobble
                    Shape.Lathe(12, (.29f, 0), (.26f, .11f), (.19f, .21f), (.12f, .3f), (.05f, .4f), (0, .43f))
                        .Warp(p => new(p.X + Max(0, p.Y - .1f) * Max(0, p.Y - .1f) * 3.2f, p.Y - Max(0, p.Y - .22f) * .5f, p.Z))
                        .Paint("#6F7BFF", .3f),
                    Shape.Ball(.13f, .13f, .13f, 1).Paint(White, .1f).Move(.33f, .31f, 0));

            // A hood in a fixed colour takes the place of the hair. The pink cones are smaller but
            // set .045 forward: at their widest they reach z = .0775 against .066 for the outer
            // ear, so they show in front.
            case "catears":
                return Shape.Box(.60f, .34f, .57f, .17f, 1).Paint("#FF9F45", .3f).Move(0, .06f, -.03f).Add(
                    // ears, pink inside
                    Shape.Lathe(6, (0, 0), (.11f, .02f), (.015f, .21f), (0, .215f))
                        .Scale(1, 1, .6f)
                        .Turn(0, 0, -16)
                        .Paint("#FF9F45", .3f)
                        .Move(.19f, .16f, 0)
                        .Both(),
                    Shape.Lathe(6, (0, 0), (.065f, .02f), (.01f, .14f), (0, .145f))
                        .Scale(1, 1, .5f)
                        .Turn(0, 0, -16)
                        .Paint("#FFD9E3", .3f)
                        .Move(.19f, .17f, .045f)
                        .Both());

            // Points further back than z = -.2 drop by half the extra distance, about .115 at the
            // rim, so the brim slopes down over the neck. The pupils end at z = .195, in front of
            // the whites at .175.
            case "rainhat":
                // a frog's face for rainy days
                return Shape.Lathe(14, (0, -.06f), (.40f, -.12f), (.43f, -.09f), (.31f, .05f), (.26f, .17f), (.15f, .26f), (0, .28f))
                    .Warp(p => new(p.X, p.Y - Max(0, -p.Z - .2f) * .5f, p.Z * 1.06f))
                    .Paint(Turquoise, .7f)
                    .Add(
                        Shape.Ball(.17f, .17f, .15f, 2).Paint(White, .8f).Move(.14f, .27f, .1f).Both(),
                        Shape.Ball(.09f, .10f, .06f, 1).Paint(Ink, 1).Move(.14f, .29f, .165f).Both());

            case "flatcap":
                // The pigeon is a part of the head and not of this shape. Its y = .62 there is .27
                // here, the height of the button, so a taller cap must raise the bird as well.
                return Hair().Add(
                    Shape.Ball(.66f, .22f, .66f, 2).Paint("#8C6BD6", .2f).Move(0, .16f, .03f),
                    // peak
                    Shape.Box(.42f, .05f, .2f, .024f).Turn(12, 0, 0).Paint("#6B4DB3", .2f).Move(0, .10f, .33f),
                    // button
                    Shape.Ball(.08f, .06f, .08f, 1).Paint(Gold, .8f).Move(0, .27f, .03f));

            case "dogears":
                return Shape.Box(.60f, .34f, .57f, .17f, 1).Paint("#B9733F", .3f).Move(0, .06f, -.03f).Add(
                    // ears
                    Shape.Box(.13f, .34f, .22f, .06f, 1).Turn(0, 0, 24).Paint("#7A4526", .3f).Move(.35f, .02f, 0).Both(),
                    // a light patch on top
                    Shape.Box(.2f, .07f, .2f, .03f).Paint(Cream, .2f).Move(0, .225f, .1f));

            // The aerial starts at y = .2, inside a box that ends at .27, so no gap shows at its
            // foot. The red ball is centred just above the tip and swallows it.
            case "robot":
                return Shape.Box(.62f, .40f, .58f, .09f, 1).Paint("#9FB4D9", .9f).Move(0, .07f, -.03f).Add(
                    // aerial
                    Shape.Tube(.02f, 6, false, new(0, .2f, 0), new(0, .46f, 0)).Paint("#5C5480", .6f),
                    Shape.Ball(.13f, .13f, .13f, 1).Paint(Red, 1).Move(0, .49f, 0),
                    // screws in place of ears
                    Shape.Cylinder(.1f, .08f, .08f, .02f, 10).Turn(0, 0, -90).Paint(Gold, .9f).Move(.31f, .02f, 0).Both());

            case "bandana":
                return Hair().Add(
                    Shape.Torus(.283f, .045f, 16, 6).Paint(Scarlet, .3f).Move(0, .0f, 0),
                    // the ends of the knot
                    Shape.Box(.05f, .09f, .26f, .02f).Turn(28, 20, 0).Paint(Scarlet, .3f).Move(.07f, -.06f, -.38f),
                    Shape.Box(.05f, .09f, .22f, .02f).Turn(20, -20, 0).Paint("#D93A3A", .3f).Move(-.07f, -.07f, -.36f),
                    // topknot
                    Shape.Ball(.2f, .24f, .2f, 1).Paint(hair, .3f).Move(0, .28f, -.08f));

            // A cylinder grows from its base, so after the quarter turn the lamp housing runs from
            // z = .27 to .35. The flat ball is centred right at its mouth.
            case "miner":
                return Shape.Lathe(14, (.32f, -.03f), (.33f, 0), (.31f, .08f), (.26f, .17f), (.15f, .245f), (0, .265f)).Paint("#FF8A2B", .7f).Add(
                    // brim
                    Shape.Cylinder(.36f, .36f, .035f, .014f, 16).Scale(1, 1, 1.1f).Paint("#E8702A", .7f).Move(0, -.035f, .03f),
                    // lamp
                    Shape.Cylinder(.1f, .09f, .08f, .02f, 10).Turn(90, 0, 0).Paint("#5C5480", .6f).Move(0, .1f, .27f),
                    Shape.Ball(.14f, .14f, .06f, 1).Paint("#FFF6C0", -1).Move(0, .1f, .35f));

            case "goggles":
                return Hair().Add(
                    // strap, rims and lenses
                    Shape.Torus(.285f, .03f, 14, 6).Paint("#5C5480", .4f).Move(0, .06f, -.02f),
                    Shape.Cylinder(.1f, .1f, .08f, .02f, 10).Turn(90, 0, 0).Paint(Gold, .9f).Move(.115f, .07f, .24f).Both(),
                    Shape.Ball(.15f, .15f, .05f, 1).Paint(Glass, 1).Move(.115f, .07f, .32f).Both(),
                    // three tufts
                    Shape.Lathe(5, (.08f, 0), (0, .22f)).Turn(-30, 0, 0).Paint(hair, .3f).Move(0, .2f, -.05f),
                    Shape.Lathe(5, (.07f, 0), (0, .18f)).Turn(-40, 0, -25).Paint(hair, .3f).Move(.1f, .18f, -.08f).Both());

            case "cap":
                // Scaling the hair before Add flattens the hair alone. Its top comes down to y =
                // .18 and stays under the cap, which keeps its full height.
                return Hair().Scale(1, .8f, 1).Add(
                    Shape.Lathe(12, (.34f, .02f), (.345f, .07f), (.31f, .18f), (.2f, .26f), (0, .28f)).Paint("#3D7BD9", .3f),
                    // peak
                    Shape.Box(.36f, .035f, .24f, .016f).Paint("#2C5EB0", .4f).Move(0, .045f, .36f),
                    // button
                    Shape.Ball(.08f, .06f, .08f, 1).Paint(Gold, .6f).Move(0, .28f, 0));

            case "slick":
                // a shining quiff
                return Hair().Add(Shape.Box(.42f, .16f, .44f, .075f, 1).Turn(-12, 0, 0).Paint(hair, .9f).Move(0, .25f, .05f));

            // A name without a case gives plain hair instead of an error, so a misspelt hat shows
            // as a bare-headed soldier.
            default:
                return Hair();
        }
    }
}
