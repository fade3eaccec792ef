/*
 * Builds a treasure chest of a chosen kind as a tree of parts and gives it one shared set of
 * clips. Make picks colours, gloss and lid height from the kind, shapes box and lid, lets Adorn
 * add what sets the kind apart, then heaps the loot and folds the rays inside. Clips knows nothing
 * of the kind: it moves parts by the names box, lid, loot and rays, which must match the names
 * that Make gives them. Add and Move change a shape in place, so the order of the steps in Make
 * matters.
 */
using static System.MathF;
using static Toys.Colors;
using Key = (float, float, float, float);   // seconds, x, y, z

namespace Toys;

/// <summary>
/// Five treasure boxes, each richer than the one before. They open, shake and burst with the same clips.
/// The game shows them at a small part of their size, so they are built about seven units high.
/// </summary>
public static class Boxes
{
    /// <summary>
    /// Applied once, as the last step of Make. The shapes above it are therefore measured in small
    /// units, with a body 1.1 wide and .5 high.
    /// </summary>
    const float Size = 7.2f;

    /// <param name="Lining">Inside, and every other ray of light.</param>
    /// <param name="Arch">Height of the lid's arch.</param>
    readonly record struct Look(string Wall, string Band, string Lining, float Arch, float Gloss);

    /// <summary>
    /// The first four names are matched by the switches in Make and Adorn. The last one has no case
    /// of its own there and is built by the default arms, so a new kind needs a case in both.
    /// </summary>
    public static readonly string[] Kinds = ["wood", "iron", "bronze", "gold", "legend"];

    /// <summary>
    /// The lid is shaped in place over the box, adorned, and only then shifted to its hinge. An
    /// unknown kind raises no error: it gets the look and ornaments of the default arms, but plain
    /// coins without gems.
    /// </summary>
    public static Part Make(string kind)
    {
        // Wall, band and gloss colour the body, and Arch also sets how high Adorn puts things on
        // the lid. A higher arch lifts those ornaments with it.
        var look = kind switch
        {
            //                     wall       band       lining     arch  gloss
            "wood"   => new Look("#C98545", "#8C5430", "#FFE0A8", .17f, .2f),
            "iron"   => new Look("#5F9BE0", "#D6E2F7", "#CFE6FF", .22f, .8f),
            "bronze" => new Look("#D9813C", "#FFD08A", "#FFE6B8", .33f, .8f),
            "gold"   => new Look("#FFC629", "#FF5A4F", "#FFF3C4", .36f, 1),
            _        => new Look("#B45CFF", "#FF8AD8", "#FFE3FA", .40f, 1),
        };

        // The lining is a thin plate just under the opening, smaller than the body, so it reads as
        // the inside. Bottom band and rim are wider than the 1.1 of the body and stand out from
        // its walls.
        var box = Shape.Box(1.1f, .5f, .78f, .08f, 1, 1).Paint(look.Wall, look.Gloss).Fade(.84f).Move(0, .29f, 0).Add(
            Shape.Box(.98f, .03f, .66f, .01f).Paint(look.Lining, .4f).Move(0, .545f, 0),
            Shape.Box(1.15f, .1f, .83f, .045f).Paint(look.Band, look.Gloss).Move(0, .08f, 0),
            Rim().Paint(look.Band, look.Gloss).Move(0, .53f, 0));
        // Still centred over its own origin here, with front and back edges at z .39 and -.39.
        // Adorn counts on that when it places locks and crowns.
        var lid = Arch(1.1f, look.Arch, 1).Paint(look.Wall, look.Gloss).Add(
            Shape.Box(1.15f, .09f, .83f, .04f).Paint(look.Band, look.Gloss).Move(0, .03f, 0));

        // two bands run round box and lid
        if (kind != "iron")
            foreach (float x in new[] { -.40f, .40f })
            {
                // The strips are .84 deep against .78 for the body, so they show on both faces.
                // The arches on the lid use size 1.09 for the same reason: they reach .39 * 1.09 =
                // .425 instead of .39. Iron goes without, as its corner posts take their place.
                box.Add(Shape.Box(.15f, .54f, .84f, .05f).Paint(look.Band, look.Gloss).Move(x, .30f, 0));
                lid.Add(Arch(.15f, look.Arch, 1.09f).Paint(look.Band, look.Gloss).Move(x, 0, 0));
            }
        // Must come before the lid is shifted, since Adorn places its ornaments around the middle
        // of the lid.
        Adorn(kind, box, lid, look);
        // Brings the back edge of the lid to z 0. The part itself sits at z -.39, so the closed
        // lid lands back over the box, and a turn about x swings it on its back edge.
        lid.Move(0, 0, .39f);

        // a heap of coins, with gems in the two best boxes
        var loot = new Shape();
        // Thirty pieces in a spiral: 2.4 radians is close to the golden angle, and the square root
        // spreads them evenly. The last, k = 29, has r of about .31, so it lies at most .42 to the
        // side and .25 to the front or back, within the lining. Its height falls from .1 in the
        // middle to about .01.
        for (int k = 0; k < 30; k++)
        {
            float a = k * 2.4f, r = .058f * Sqrt(k);
            // The && binds before the ||. Of the thirty pieces, legend gets ten gems (0, 3, ...
            // 27) and gold gets five (0, 6, ... 24). Gold's gem numbers are even, so its gems
            // share one colour, while those of legend alternate.
            bool gem = kind == "legend" && k % 3 == 0 || kind == "gold" && k % 6 == 0;
            // The remainders scatter the tilts without random numbers, so the heap comes out the
            // same at each build: -25 to 24 degrees about x and -20 to 19 about z. Turning before
            // moving tilts a piece on the spot instead of swinging it round the box.
            loot.Add((gem
                ? Shape.Lathe(6, (0, 0), (.07f, .06f), (.05f, .1f), (0, .11f)).Paint(k % 2 == 0 ? "#47E0FF" : "#FF6FB8", 1)
                : Shape.Cylinder(.085f, .085f, .035f, .012f, 9).Paint(k % 3 == 0 ? "#FFDF6B" : Gold, 1))
                .Turn(k * 31 % 50 - 25, k * 77, k * 47 % 40 - 20)
                .Move(Cos(a) * r * 1.35f, .1f - r * r * .9f, Sin(a) * r * .8f));
        }

        // Folded up small inside the closed box; the clips let them shoot up.
        var rays = new Shape();
        // Steps of 51 degrees spread seven rays round almost the full circle. They lean from -39
        // to 39 degrees, and the middle one, k = 3, stands upright.
        for (int k = 0; k < 7; k++)
            rays.Add(Shape.Extrude(.01f, 0, (-.022f, 0), (.022f, 0), (0, .26f))
                .Turn(0, k * 51, (k - 3) * 13)
                .Paint(k % 2 == 0 ? "#FFF6C0" : look.Lining, -1));

        // Lid, loot and rays hang under box, so a clip that shakes or squashes box needs no keys
        // for them. The last child has a place but no shape, and no clip here moves it.
        return new Part("chest").Add(
            new Part("box", 0, 0, 0, box).Add(
                new Part("lid", 0, .56f, -.39f, lid),
                new Part("loot", 0, .51f, 0, loot) { Plain = true },
                new Part("rays", 0, .2f, 0, rays) { Plain = true },
                new Part("xiangzi03", 0, .45f, 0)))
            .Animate(Clips()).Enlarge(Size);
    }

    /// <summary>
    /// Half an ellipse from the front edge to the back, drawn out to the given width and then
    /// turned so that the width runs along x. Size stretches depth and height alike. For iron at
    /// eight steps the middle point is (0, .22 + .02).
    /// </summary>
    static Shape Arch(float width, float height, float size)
    {
        // Five steps make six points and none at the very top, so the coarser lid is slightly
        // flatter: iron peaks at about .229 instead of .24.
        int bend = Shape.Level > 0 ? 5 : 8;
        return Shape.Extrude(width, .04f,
            [.. Enumerable.Range(0, bend + 1).Select(k => (.39f * size * Cos(k * PI / bend), height * size * Sin(k * PI / bend) + .02f))])
            .Turn(0, 90, 0);
    }

    /// <summary>Round the opening of the box: front, back, sides.</summary>
    static Shape Rim() => Shape.Box(1.15f, .08f, .09f, .03f).Move(0, 0, .37f).Add(
        Shape.Box(1.15f, .08f, .09f, .03f).Move(0, 0, -.37f),
        Shape.Box(.09f, .08f, .7f, .03f).Move(.53f, 0, 0).Both());

    /// <summary>What only this kind has: feet, handles, its lock, and something on the lid.</summary>
    static void Adorn(string kind, Shape box, Shape lid, Look look)
    {
        // a plate with a keyhole
        Shape Lock(string color, float size = 1) => Shape.Box(.25f, .28f, .1f, .06f, 1).Paint(color, .9f)
            .Add(
                Shape.Ball(.09f, .09f, .05f, 1).Paint(Dark).Move(0, .02f, .055f),
                Shape.Box(.035f, .09f, .03f, .01f).Paint(Dark).Move(0, -.04f, .05f))
            .Scale(size)
            .Move(0, -.03f, .42f);

        // Box ornaments are measured from the box's own origin, lid ornaments from the unshifted
        // lid, whose front edge is at z .39. What sits on top starts from look.Arch, so it follows
        // the lid's height.
        switch (kind)
        {
            case "wood":
                // gaps between the planks, rings of rope at the sides
                for (int k = 0; k < 2; k++)
                    box.Add(Shape.Box(1.11f, .02f, .79f, .004f).Paint("#A96A38").Move(0, .23f + k * .15f, 0));
                foreach (float x in new[] { -.62f, .62f })
                    box.Add(Shape.Torus(.1f, .032f, 10, 6).Turn(90, 90, 0).Paint("#F2D08A", .1f).Move(x, .32f, 0));

                // a lock, and a plank across the lid
                lid.Add(
                    Lock("#9AA3C7", .9f),
                    Shape.Box(.3f, .04f, .1f, .015f).Turn(0, 25, 0).Paint("#E8B36E").Move(.12f, look.Arch + .03f, .05f));
                break;

            case "iron":
                // posts at the corners, rivets in front and behind
                foreach (float x in new[] { -.52f, .52f })
                    foreach (float z in new[] { -.36f, .36f })
                        box.Add(Shape.Box(.16f, .54f, .16f, .05f).Paint(look.Band, .9f).Move(x, .3f, z));
                // Five rivets from -.34 to .34, which keeps them clear of the corner posts, whose
                // inner edges are at .44.
                for (int k = 0; k < 5; k++)
                    foreach (float z in new[] { .4f, -.4f })
                        box.Add(Shape.Ball(.07f, .07f, .05f, 1).Paint(White, 1).Move((k - 2) * .17f, .2f, z));

                // a safe's wheel in place of a lock
                lid.Add(
                    Shape.Cylinder(.17f, .17f, .06f, .02f, 14).Turn(90, 0, 0).Paint("#D6E2F7", 1).Move(0, -.05f, .39f),
                    Shape.Torus(.12f, .022f, 12, 6).Turn(90, 0, 0).Paint(Dark, .6f).Move(0, -.05f, .47f),
                    Shape.Ball(.09f, .09f, .06f, 1).Paint(Gold, 1).Move(0, -.05f, .48f));
                // Each spoke is pushed out from the hub before it is turned by 0, 120 or 240
                // degrees, and only then carried to the wheel. Turning it first would change the
                // direction of the push.
                for (int k = 0; k < 3; k++)
                    lid.Add(Shape.Box(.035f, .15f, .035f, .012f).Move(0, .07f, 0).Turn(0, 0, k * 120).Paint(Gold, .9f).Move(0, -.05f, .48f));

                // a handle on top
                lid.Add(
                    Shape.Box(.4f, .06f, .1f, .03f, 1).Paint(look.Band, .9f).Move(0, look.Arch + .1f, 0),
                    Shape.Box(.06f, .12f, .1f, .02f).Paint(look.Band, .9f).Move(.18f, look.Arch + .05f, 0).Both());
                break;

            case "bronze":
                // feet, rings at the sides
                foreach (float x in new[] { -.5f, .5f })
                    foreach (float z in new[] { -.34f, .34f })
                        box.Add(Shape.Ball(.2f, .16f, .2f, 2).Paint(look.Band, .9f).Move(x, .05f, z));
                box.Add(Shape.Torus(.11f, .03f, 10, 6).Turn(90, 90, 0).Paint(look.Band, .9f).Move(.62f, .3f, 0).Both());

                // a lock, and a green gem in its setting
                lid.Add(
                    Lock(look.Band, 1.1f),
                    Shape.Cylinder(.14f, .1f, .06f, .02f, 10).Paint(look.Band, .9f).Move(0, look.Arch, 0),
                    Shape.Ball(.18f, .18f, .18f, 2).Paint(Green, 1).Move(0, look.Arch + .1f, 0));
                break;

            case "gold":
                // feet, a lock
                foreach (float x in new[] { -.5f, .5f })
                    foreach (float z in new[] { -.34f, .34f })
                        box.Add(Shape.Ball(.22f, .18f, .22f, 2).Paint(LightGold, 1).Move(x, .05f, z));
                lid.Add(Lock(LightGold, 1.2f));

                // a crown on the lid, a gem on each point
                lid.Add(Shape.Cylinder(.2f, .2f, .08f, .02f, 12).Paint(LightGold, 1).Move(0, look.Arch, 0));
                // Six points, 60 degrees apart, beginning at the front. Each leans outward by 14
                // degrees, which carries its tip about .04 out from radius .18; hence the gem at
                // .215 and near the tip's height.
                for (int k = 0; k < 6; k++)
                {
                    var (s, c) = SinCos(k * Tau / 6);
                    lid.Add(
                        Shape.Lathe(5, (.07f, 0), (.075f, .05f), (0, .17f))
                            .Turn(c * 14, 0, -s * 14)
                            .Paint(LightGold, 1)
                            .Move(s * .18f, look.Arch + .05f, c * .18f),
                        Shape.Ball(.06f, .06f, .06f, 1).Paint(k % 2 == 0 ? Scarlet : Blue, 1).Move(s * .215f, look.Arch + .22f, c * .215f));
                }
                break;

            // Takes legend and any name without a case above.
            default:
                // feet
                foreach (float x in new[] { -.5f, .5f })
                    foreach (float z in new[] { -.34f, .34f })
                        box.Add(Shape.Ball(.22f, .2f, .22f, 2).Paint(Gold, 1).Move(x, .05f, z));

                // little wings
                (float, float)[] wing = [(0, 0), (.3f, .02f), (.5f, .2f), (.62f, .48f), (.4f, .38f), (.36f, .52f), (.2f, .36f), (.12f, .44f), (0, .26f)];
                box.Add(Shape.Extrude(.07f, .025f, wing).Turn(0, 22, 0).Paint("#FFF4FF", .8f).Move(.54f, .3f, -.1f).Both());

                // a star of light on a golden one
                (float X, float Y)[] star =
                [
                    .. Enumerable.Range(0, 10)
                        .Select(k => (-Sin(k * PI / 5) * (k % 2 == 0 ? .2f : .095f), Cos(k * PI / 5) * (k % 2 == 0 ? .2f : .095f))),
                ];
                // The radius alternates between .2 and .095 every 36 degrees, from the top. The
                // golden star is 1.3 times as wide but .04 thinner, so the light one stands out
                // .02 in front and leaves a golden edge.
                lid.Add(
                    Shape.Extrude(.12f, .04f, [.. star.Select(p => (p.X * 1.3f, p.Y * 1.3f))]).Paint(Gold, 1).Move(0, -.02f, .42f),
                    Shape.Extrude(.16f, .03f, star).Paint("#FFF6C0", -.6f).Move(0, -.02f, .42f));

                // a gem between horns of gold
                lid.Add(
                    Shape.Lathe(6, (0, -.02f), (.13f, .1f), (.1f, .18f), (0, .2f)).Paint("#47E0FF", 1).Move(0, look.Arch + .02f, 0),
                    Shape.Lathe(5, (.07f, 0), (.05f, .12f), (0, .24f)).Turn(0, 0, -24).Paint(Gold, 1).Move(.3f, look.Arch - .02f, 0).Both());
                break;
        }
    }

    /// <summary>The five blows of the helpers' show fall at these seconds; the last one is everybody's.</summary>
    public static readonly float[] Blows = [.7f, 1.2f, 1.7f, 2.2f, 2.7f, 3.5f];

    /// <summary>
    /// Size keys are factors with 1 as rest, turns are in degrees, and moves are offsets from the
    /// part's place. Each track starts with a key at 0, and the tracks of one clip end at the same
    /// second; keep both when adding keys.
    /// </summary>
    static Clip[] Clips()
    {
        // Both shows share the shaking of the box up to the last blow, and opens picks what the
        // lid does then.
        Clip Show(string name, bool opens)
        {
            var size = new List<Key> { (0, 1, 1, 1) };
            var turn = new List<Key> { (0, 0, 0, 0) };
            // A blow fills the time from .04 before to .34 after it. Blows must therefore lie at
            // least .38 apart and end before 4.6, or the keys run out of order. Now .7 ends at
            // 1.04 and the next starts at 1.16.
            for (int i = 0; i < Blows.Length; i++)
            {
                // Index 5 is the last blow and squashes twice as hard: height goes to 1 - .28 =
                // .72 and width to 1.2. The sideways tilt changes direction with each blow but
                // does not double.
                float t = Blows[i], side = i % 2 == 0 ? 1 : -1, k = i == 5 ? 2 : 1;
                size.AddRange(
                [
                    (t - .04f, 1, 1, 1),
                    (t + .05f, 1 + .1f * k, 1 - .14f * k, 1 + .1f * k),
                    (t + .2f, 1 - .04f * k, 1 + .07f * k, 1 - .04f * k),
                    (t + .34f, 1, 1, 1),
                ]);
                turn.AddRange(
                [
                    (t - .04f, 0, 0, 0),
                    (t + .08f, 3 * k, 0, 8 * side),
                    (t + .2f, 0, 0, -4 * side),
                    (t + .34f, 0, 0, 0),
                ]);
            }
            var clip = new Clip(name)
                .Size("box", [.. size, (4.6f, 1, 1, 1)])
                .Turn("box", [.. turn, (4.6f, 0, 0, 0)]);
            // The 3.5 in these keys is the time of the last blow, written out, so it has to change
            // together with Blows. Lid, loot and the size of the rays end on the values that Open
            // starts from.
            return opens
                ? clip
                    .Turn("lid", (0, 0, 0, 0), (3.5f, 0, 0, 0), (3.7f, -125, 0, 0), (3.9f, -100, 0, 0), (4.05f, -108, 0, 0), (4.6f, -106, 0, 0))
                    .Size("rays", (0, 1, 1, 1), (3.5f, 1, 1, 1), (3.8f, 5, 6, 5), (4.6f, 4, 5, 4))
                    .Turn("rays", (0, 0, 0, 0), (4.6f, 0, 120, 0))
                    .Move("loot", (0, 0, 0, 0), (3.5f, 0, 0, 0), (3.75f, 0, .3f, 0), (4.1f, 0, .05f, 0), (4.6f, 0, .05f, 0))
                : clip
                    .Turn("lid", (0, 0, 0, 0), (3.5f, 0, 0, 0), (3.62f, -24, 0, 0), (3.8f, 0, 0, 0), (3.9f, -8, 0, 0), (4, 0, 0, 0), (4.6f, 0, 0, 0));
        }

        // Holds the opened chest: lid, loot and ray size end where they began. The rays turn by
        // 51.4 degrees, about a seventh of a circle, the step between two of them.
        Clip Open(string name) => new Clip(name)
            .Turn("lid", (0, -106, 0, 0), (.8f, -103, 0, 0), (1.6f, -106, 0, 0))
            .Size("rays", (0, 4, 5, 4), (.8f, 4.4f, 5.6f, 4.4f), (1.6f, 4, 5, 4))
            .Turn("rays", (0, 0, 0, 0), (1.6f, 0, 51.4f, 0))
            .Move("loot", (0, 0, .05f, 0), (.8f, 0, .07f, 0), (1.6f, 0, .05f, 0));

        // Not all clips start at rest: worked-2 begins and ends with the box leaning 4 degrees,
        // and fall begins with it stretched to 1.1 of its height.
        return
        [
            new Clip("rest")
                .Size("box", (0, 1, 1, 1), (.9f, 1.01f, .985f, 1.01f), (1.8f, 1, 1, 1)),

            new Clip("ticking")
                .Size("box", (0, 1, 1, 1), (.2f, 1.02f, .97f, 1.02f), (.4f, 1, 1, 1), (2, 1, 1, 1))
                .Turn("box", (0, 0, 0, 0), (1.2f, 0, 0, 0), (1.3f, 0, 0, 2.5f), (1.45f, 0, 0, -2.5f), (1.6f, 0, 0, 0), (2, 0, 0, 0)),

            new Clip("eager")
                .Move("box", (0, 0, 0, 0), (.12f, 0, 0, 0), (.32f, 0, .14f, 0), (.5f, 0, 0, 0), (1.2f, 0, 0, 0))
                .Size("box", (0, 1, 1, 1), (.12f, 1.07f, .88f, 1.07f), (.3f, .96f, 1.06f, .96f), (.5f, 1.06f, .9f, 1.06f), (.65f, 1, 1, 1), (1.2f, 1, 1, 1))
                .Turn("lid", (0, 0, 0, 0), (.3f, -14, 0, 0), (.5f, 0, 0, 0), (.62f, -8, 0, 0), (.74f, 0, 0, 0), (1.2f, 0, 0, 0))
                .Turn("box", (0, 0, 0, 0), (.2f, 0, 0, 5), (.4f, 0, 0, -5), (.55f, 0, 0, 0), (1.2f, 0, 0, 0)),

            new Clip("worked-1")
                .Size("box", (0, 1, 1, 1), (.25f, 1, 1, 1), (.32f, 1.07f, .9f, 1.07f), (.45f, 1, 1, 1), (1, 1, 1, 1))
                .Turn("lid", (0, 0, 0, 0), (.3f, 0, 0, 0), (.36f, -6, 0, 0), (.5f, 0, 0, 0), (1, 0, 0, 0)),

            new Clip("worked-2")
                .Turn("box", (0, 0, 0, 4), (.2f, 0, 0, -4), (.4f, 0, 0, 4), (.6f, 0, 0, -4), (.8f, 0, 0, 4)),

            new Clip("worked-3")
                .Turn("box", (0, 0, 0, 0), (.3f, -7, 0, 0), (.6f, 0, 0, 0), (1, 0, 0, 0))
                .Turn("lid", (0, 0, 0, 0), (.3f, -10, 0, 0), (.6f, 0, 0, 0), (1, 0, 0, 0)),

            new Clip("worked-4")
                .Turn("box", (0, 0, 0, 0), (.25f, 0, 9, 0), (.5f, 0, 0, 0), (.75f, 0, -9, 0), (1, 0, 0, 0))
                .Size("box", (0, 1, 1, 1), (.25f, .98f, 1.04f, .98f), (.5f, 1, 1, 1), (.75f, .98f, 1.04f, .98f), (1, 1, 1, 1)),

            Show("burst", opens: true),
            Show("holds", opens: false),

            new Clip("open")
                .Turn("lid", (0, 0, 0, 0), (.3f, 4, 0, 0), (.55f, -122, 0, 0), (.72f, -98, 0, 0), (.9f, -106, 0, 0), (1.2f, -106, 0, 0))
                .Size("box", (0, 1, 1, 1), (.3f, 1.1f, .82f, 1.1f), (.48f, .93f, 1.12f, .93f), (.65f, 1.03f, .96f, 1.03f), (.8f, 1, 1, 1), (1.2f, 1, 1, 1))
                .Size("rays", (0, 1, 1, 1), (.4f, 1, 1, 1), (.7f, 5, 6.4f, 5), (1.2f, 4, 5, 4))
                .Move("loot", (0, 0, 0, 0), (.4f, 0, 0, 0), (.6f, 0, .28f, 0), (.85f, 0, .05f, 0), (1.2f, 0, .05f, 0)),

            Open("stays-open"),

            new Clip("fall")
                .Turn("box", (0, 0, 0, 0), (.2f, 20, 0, 14), (.5f, 0, 0, 0), (1.1f, 0, 0, 0))
                .Size("box",
                    (0, .94f, 1.1f, .94f),
                    (.5f, .94f, 1.1f, .94f),
                    (.58f, 1.16f, .72f, 1.16f),
                    (.75f, .96f, 1.06f, .96f),
                    (.9f, 1, 1, 1),
                    (1.1f, 1, 1, 1)),
        ];
    }
}
