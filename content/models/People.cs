using static System.MathF;
using static Toys.Colors;

namespace Toys;

/// <summary>
/// People who never fight: the old digger and his helpers in the cave, the mechanics of the workshop.
/// Bodies and part names are those of the soldiers.
/// </summary>
public static class People
{
    /// <summary>
    /// Diggers and what they lift are built ten times as large: windows show both at the same scale, and the cave shows both small.
    /// </summary>
    const float Size = 10;

    static Part Find(Part root, string name) => root.Walk().First(p => p.part.Name == name).part;

    /// <summary>White beard, miner's helmet with a lamp, a pickaxe.</summary>
    public static Part Digger()
    {
        var root = Soldiers.Soldier("miner", skin: "#F2B98A", hair: White, trousers: "#4F78C4", shirt: "#F0524A");
        Find(root, "head").Shape!.Add(
            // beard, moustache and nose
            Shape.Box(.40f, .30f, .16f, .08f, 1).Warp(p => new(p.X * (1 + p.Y * 1.2f), p.Y, p.Z)).Paint(White, .1f).Move(0, -.03f, .21f),
            Shape.Ball(.16f, .07f, .08f, 1).Turn(0, 0, -14).Paint(White, .1f).Move(.075f, .115f, .29f).Both(),
            Shape.Ball(.11f, .10f, .10f, 1).Paint("#F09A7E", .3f).Move(0, .17f, .29f));

        // braces
        Find(root, "torso").Shape!.Add(Shape.Box(.05f, .34f, .3f, .02f).Paint("#4F78C4", .2f).Move(.1f, .17f, 0).Both());

        var pick = Shape.Cylinder(.028f, .028f, .62f, .01f, 8).Paint(Wood, .3f).Move(0, -.16f, 0)
            .Add(
                Shape.Tube(.04f, 6, false, new(0, .36f, -.27f), new(0, .45f, -.12f), new(0, .47f, 0), new(0, .45f, .12f), new(0, .36f, .27f))
                    .Paint(Metal, 1),
                Shape.Box(.1f, .1f, .1f, .025f).Paint(Dark, .5f).Move(0, .45f, 0));
        var hand = Find(root, "hand_r");
        var old = hand.Children[0];
        hand.Children.Clear();
        hand.Add(new Part("pick", 0, -.03f, .05f, pick) { Turned = old.Turned });

        // What he lifts stands on a point of its own, first on the ground, then over his head.
        Find(root, "body").Add(
            new Part("weapon_r", 0, -.15f, .62f).Add(
                new Part("weapon_r_point"),
                new Part("point_effect", 0, .1f, 0)));
        // His helpers play the same set of states (content/animations/digger.xml), which takes all its clips from here.
        return root.Animate(SoldierClips.Battle()).Animate(WorkClips.Digger()).Animate(WorkClips.Helper()).Enlarge(Size);
    }

    /// <summary>Goggles, a long scarf, and a turning wheel under each foot (the wheels are models of their own).</summary>
    public static Part Helper()
    {
        var root = Soldiers.Soldier("goggles", skin: "#FFCB9E", hair: "#E2574C", trousers: "#FF9838", shirt: "#FFB02E");

        // the scarf, and its end that waves behind him
        Find(root, "torso").Shape!.Add(
            Shape.Torus(.15f, .055f, 12, 6).Paint(Scarlet, .3f).Move(0, .30f, 0),
            Shape.Box(.12f, .05f, .5f, .02f, 0, 3)
                .Warp(p => new(p.X, p.Y + .05f * Sin(p.Z * 12), p.Z))
                .Turn(-20, 12, 0)
                .Paint(Scarlet, .3f)
                .Move(.06f, .32f, -.38f));
        Find(root, "leg_l").Add(new Part("fenghuolun_l", 0, -.2f, .02f));
        Find(root, "leg_r").Add(new Part("fenghuolun_r", 0, -.2f, .02f));
        return root.Animate(SoldierClips.Battle()).Animate(WorkClips.Helper()).Enlarge(Size);
    }

    public static Part Wheel()
    {
        var wheel = Shape.Torus(.13f, .035f, 14, 6).Paint("#FF8A2B", -.3f)
            .Add(Shape.Torus(.085f, .02f, 12, 5).Paint(Gold, -.5f));

        // flames
        for (int k = 0; k < 6; k++)
            wheel.Add(Shape.Lathe(4, (.035f, 0), (0, .1f)).Turn(0, 0, -90).Move(.14f, 0, 0).Turn(0, k * 60, 0).Paint("#FFE34D", -1));
        return new Part("wheel")
            .Add(
                new Part("rim", 0, 0, 0, wheel.Turn(0, 0, 90)),
                new Part("trail") { Size = .7f })
            .Animate(new Clip("turn", eased: false).Turn("rim", (0, 0, 0, 0), (.15f, 120, 0, 0), (.3f, 240, 0, 0), (.45f, 360, 0, 0)))
            .Enlarge(Size);
    }

    /// <summary>Blue overalls, cap and wrench; the fast ones wear white suits and dark glasses.</summary>
    public static Part Mechanic(bool fast)
    {
        var root = fast
            ? Soldiers.Soldier("slick", skin: "#FFD5B0", hair: Gold, trousers: White, shirt: White)
            : Soldiers.Soldier("cap", skin: "#FFCB9E", hair: "#7A4A2E", trousers: "#3D7BD9", shirt: Gold);
        var torso = Find(root, "torso").Shape!;
        if (fast)
        {
            // tie
            torso.Add(Shape.Box(.1f, .18f, .05f, .02f).Paint(Scarlet, .5f).Move(0, .2f, .135f));
            // dark glasses
            Find(root, "head").Shape!.Add(
                Shape.Box(.2f, .13f, .06f, .03f, 1).Paint(Dark, 1).Move(.12f, .25f, .26f).Both(),
                Shape.Box(.5f, .035f, .04f, .012f).Paint(Dark, 1).Move(0, .29f, .25f));
        }
        else
        {
            // the overalls' bib and braces
            torso.Add(
                Shape.Box(.26f, .2f, .06f, .025f).Paint("#3D7BD9", .2f).Move(0, .14f, .13f),
                Shape.Box(.06f, .32f, .29f, .02f).Paint("#3D7BD9", .2f).Move(.11f, .17f, 0).Both());
            Find(root, "weapon_r_point").Shape = Gear.Wrench().Children[0].Shape!;
        }
        return root.Animate(SoldierClips.Battle()).Animate(WorkClips.Mechanic());
    }
}
