/*
 * Builds a round stage with a curtain, presents, a wheel of fortune and hanging stars, and
 * animates it in one idle clip. The shapes come first, with loops that fill them in place through
 * Add; then they are sorted into named parts, the still ones before Bake and the moving ones after
 * it. The clip finds its parts by name, so both spellings must change together. The viewer stands
 * at negative z, the curtain at the back.
 */
using static System.MathF;
using static Toys.Colors;

namespace Toys;

// The theatre of the lucky duck.
public static partial class Places
{
    public static Part Lottery()
    {
        const string pink = "#FF5A8C";

        // Pairs of radius and height, from the outside in. The pink floor begins at -.2, below the
        // inner end of the golden rim, so no gap shows between them; its top is height 0.
        var stage = Shape.Lathe(48, (4.6f, -.7f), (4.6f, -.2f), (4.5f, -.08f), (4.2f, -.08f)).Paint(Gold, .6f).Add(
            Shape.Lathe(48, (4.25f, -.2f), (4.2f, -.05f), (4.1f, 0), (0, 0)).Paint("#FF7FA8", .5f));

        // lamps round the edge of the stage
        var bulbs = new Shape();
        for (int k = 0; k < 30; k++)
        {
            float a = (k + .5f) * Tau / 30;
            // Radius 4.6 is the upright wall of the rim, so each lamp sits half sunk in it. The
            // count is even: the two colours still alternate where the ring closes.
            bulbs.Add(Shape.Ball(.24f, .24f, .2f, 1).Paint(k % 2 == 0 ? "#FFFBE0" : pink, -1).Move(Cos(a) * 4.6f, -.38f, Sin(a) * 4.6f));
        }

        // a star within a ring on the floor
        var flat = Shape.Patch(Scenery.Star(2.9f, .55f)).Paint("#FFD95E", .4f)
            .Add(
                Shape.Patch(Scenery.Star(2.2f, .55f)).Paint("#FFE78F", .4f).Move(0, .01f, 0),
                Shape.Line(.12f, true, Scenery.Circle(3.4f, 48)).Paint("#FFF0F6", .4f))
            .Move(0, .02f, 0);

        // curtain in folds with a golden hem, drawn aside at the edges
        var curtain = new Shape();
        for (int k = 0; k < 19; k++)
        {
            // Dividing by 18 puts the 19 folds at both ends of the arc: k = 0 at 10.8 degrees, k =
            // 9 in the middle, k = 18 at 169.2.
            float a = PI * (.06f + .88f * k / 18f);
            // Fold and hem share one position, so move both together. The hem is .03 wider than
            // the foot of the fold, else it would vanish inside.
            curtain.Add(
                Shape.Lathe(8, (.5f, -.4f), (.46f, 3.5f), (.4f, 8.4f), (0, 8.4f))
                    .Paint(k % 2 == 0 ? "#8A4DE8" : "#7A3FD9", .3f)
                    .Fade(.85f, 1.08f)
                    .Move(Cos(a) * 4.9f, 0, Sin(a) * 3.6f + .8f),
                Shape.Lathe(8, (.53f, -.1f), (.53f, .16f), (.5f, .2f)).Paint(Gold, .7f).Move(Cos(a) * 4.9f, 0, Sin(a) * 3.6f + .8f));
        }

        // pink and golden balls along its top
        for (int k = 0; k < 11; k++)
        {
            float a = PI * k / 10;
            curtain.Add(Shape.Ball(1.3f, 1.5f, .6f, 2).Paint(k % 2 == 0 ? pink : Gold, .4f).Move(Cos(a) * 4.7f, 7.6f, Sin(a) * 3.4f + .3f));
        }

        // presents at the sides, with a ribbon both ways and a bow
        foreach (var (x, z, size, color, ribbon) in new[]
        {
            (-2.75f, .9f, 1f, SkyBlue, White),
            (2.8f, 1, 1.15f, Turquoise, pink),
            (-2.3f, 1.9f, 1.3f, "#FF8A2B", "#FFF6C0"),
            (2.2f, 2, .9f, Red, Gold),
        })
            stage.Add(At(
                Shape.Box(.9f, .8f, .9f, .08f, 1).Paint(color, .5f).Move(0, .4f, 0).Add(
                    Shape.Box(.2f, .83f, .93f, .03f).Paint(ribbon, .6f).Move(0, .4f, 0),
                    Shape.Box(.93f, .83f, .2f, .03f).Paint(ribbon, .6f).Move(0, .4f, 0),
                    Shape.Ball(.3f, .2f, .16f, 1).Turn(0, 0, 20).Paint(ribbon, .6f).Move(.14f, .9f, 0).Both()),
                x, 0, z, x * 14, size));

        // capsules in front, white below
        for (int k = 0; k < 8; k++)
        {
            float a = PI + k * PI / 7, r = 3.75f;
            // Painted before it is turned, so the coloured half tips over with the capsule. The
            // points of the outline lie about .26 from its centre, so at height .26 it touches the
            // floor at whatever tilt.
            stage.Add(Shape.Lathe(12, (0, -.26f), (.19f, -.18f), (.26f, 0), (.19f, .18f), (0, .26f))
                .Paint(White, 1)
                .PaintFaces(p => p.Y > 0 ? k % 2 == 0 ? "#FF4D8B" : "#47C8FF" : null)
                .Turn(20, k * 40, 20)
                .Move(Cos(a) * r, .26f, Sin(a) * r * .9f));
        }

        // a wheel of fortune turns behind the duck: golden rim and hub, lamps
        var wheel = Shape.Cylinder(2.2f, 2.2f, .2f, .04f, 32).Paint("#FF7FA8", .5f)
            .PaintFaces(p => Shape.Sector(p, 16) % 2 == 0 ? "#5E6EF2" : "#8796FF")
            .Turn(90, 0, 0)
            .Add(
                Shape.Torus(2.2f, .16f, 40, 8).Turn(90, 0, 0).Paint(Gold, .9f),
                Shape.Cylinder(.5f, .5f, .2f, .05f, 18).Turn(90, 0, 0).Paint(Gold, .9f).Move(0, 0, -.14f));
        for (int k = 0; k < 16; k++)
        {
            float a = k * Tau / 16;
            // The wheel already stands upright, so its lamps go round in x and y; -.16 brings them
            // to the viewer's side.
            wheel.Add(Shape.Ball(.2f, .2f, .2f, 1).Paint(k % 2 == 0 ? White : LightGold, -1).Move(Cos(a) * 2.2f, Sin(a) * 2.2f, -.16f));
        }

        // Wheel and bulbs make one full turn, so the end of the clip matches its start.
        var moves = new Clip("idle", eased: false)
            .Turn("wheel", (0, 0, 0, 0), (Round, 0, 0, 360))
            .Turn("bulbs", (0, 0, 0, 0), (Round, 0, 360, 0))
            .MoveWave("star_1", Round, 6, 0, .14f, 0)
            .MoveWave("star_2", Round, 5, 0, .16f, 0, .3f)
            .TurnWave("star_1", Round, 4, 0, 30, 0)
            .TurnWave("star_2", Round, 4, 0, 30, 0, .5f);

        // a star on a golden cord
        Shape Hung(string color) => Shape.Extrude(.14f, .04f, Scenery.Star(.5f, .55f)).Paint(color, .8f).Add(
            Shape.Cylinder(.02f, .02f, 3, 0, 4).Paint(Gold, .5f).Move(0, .48f, 0));

        return new Part("lottery")
            .Add(
                new Part("stage", 0, 0, 0, stage),
                new Part("curtain", 0, 0, 0, curtain))
            .Bake(.6f, .5f, ground: false)
            .Add(
                new Part("star", 0, 0, 0, flat),
                new Part("bulbs", 0, 0, 0, bulbs),
                new Part("wheel", 0, 3.5f, 3.1f, wheel),
                new Part("star_1", -2.5f, 5.1f, 1.4f, Hung("#FFD95E")),
                new Part("star_2", 2.5f, 4.7f, 1.4f, Hung("#8CEBFF")),
                new Part("effect-stage_glitter", 0, 3, .5f))
            .Animate(moves);
    }
}
