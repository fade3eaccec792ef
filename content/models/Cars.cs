using System.Numerics;
using static System.MathF;

namespace Toys;

/// <summary>
/// Ten cars, each with one big feature that a child would draw. All stand on the same kind of chassis: an open deck for the crew at height .8,
/// wheels and points with the same names, so that every car plays the same clips. Stage 1 is intact, 3 is a rolling wreck.
/// </summary>
public static class Cars
{
    const string Dark = "#3B3558", Cream = "#FFF1D6", Metal = "#C9CCE0", Tyre = "#3A3350", Gold = "#FFC629", Glass = "#9BE4FF";

    /// <summary>Width of the body, its length, how far the wheels stand apart, their size.</summary>
    readonly record struct Frame(float Width = 1.3f, float Length = 2.7f, float Axle = .85f, float Wheel = 1);

    public static readonly string[] Types = ["normal", "outfire", "fix", "raid", "rocket", "bat", "roller", "cyber", "banana", "watermelon"];

    public static Part Make(string type, int stage)
    {
        var frame = type switch
        {
            "outfire" => new Frame(1.35f, 3.2f, 1.05f, 1.05f), "fix" => new Frame(1.35f, 3f, .95f), "raid" => new Frame(1.35f, 2.7f, .85f, 1.1f), "rocket" => new Frame(1.2f, 3.3f, 1.1f, .95f),
            "bat" => new Frame(1.35f, 3.3f, 1.1f), "roller" => new Frame(1.45f, 3.2f, 1f, 1.15f), "cyber" => new Frame(1.4f, 3.2f, 1.05f), "banana" => new Frame(1.2f, 3.1f, .95f, .95f),
            "watermelon" => new Frame(1.5f, 2.9f, .9f, 1.1f), _ => new Frame(1.3f, 3f, .95f),
        };
        var body = Deck(frame);
        var points = new List<Part> { new("point_ride", 0, .8f, 0), new("centre", 0, 1, 0) };
        switch (type)
        {
            case "normal": Taxi(body, frame); break;
            case "outfire": FireEngine(body, frame); break;
            case "fix": Workshop(body, frame); break;
            case "raid": Fist(body, frame); break;
            case "rocket":
                Rocket(body, frame);
                foreach (var (i, x) in new[] { (2, .42f), (3, -.42f) }) points.Add(new Part($"point_ride00{i}", x, .62f, -1.9f).Facing(-90, 0, 0));
                foreach (var (i, x, y) in new[] { (4, .42f, .72f), (5, -.42f, .72f), (6, .42f, .52f), (7, -.42f, .52f) }) points.Add(new Part($"point_ride00{i}", x, y, -1.95f).Facing(-90, 0, 0));
                break;
            case "bat":
                Bat(body, frame);
                points.Add(new("paoguan01", .62f, 1.12f, .9f));
                points.Add(new("paoguan02", -.62f, 1.12f, .9f));
                break;
            case "roller": Roller(body, frame); break;
            case "cyber": Cyber(body, frame); break;
            case "banana": Banana(body, frame); AddPuffs(points, frame); break;
            case "watermelon": Watermelon(body, frame); AddPuffs(points, frame); break;
        }
        Damage(body, stage, type.Length * 7 + type[0]);
        float w = frame.Width / 2 + .1f, r = .41f * frame.Wheel;
        var root = new Part("car").Add(new Part("body", 0, 0, 0, body).Add([.. points]),
            new Part("wheel_fl", w, r, frame.Axle, Wheel(frame, true)), new Part("wheel_fr", -w, r, frame.Axle, Wheel(frame, false)),
            new Part("wheel_rl", w, r, -frame.Axle, Wheel(frame, true)), new Part("wheel_rr", -w, r, -frame.Axle, Wheel(frame, false)));
        if (stage == 3) root.Children[3].Facing(0, 0, 12);
        return root.Animate(Clips());
    }

    static void AddPuffs(List<Part> points, Frame f)
    {
        int i = 1;
        foreach (float z in new[] { f.Axle, -f.Axle }) foreach (float x in new[] { f.Width / 2, -f.Width / 2 }) points.Add(new Part($"point_ride00{i++}", x, .4f, z));
    }

    // ---- shared pieces

    /// <summary>Floor, low walls in the group's colour, bumpers, lamps like eyes, fenders.</summary>
    static Shape Deck(Frame f)
    {
        float w = f.Width, l = f.Length;
        var s = Shape.Box(w - .2f, .2f, l - .2f, .07f).Paint(Dark, .3f).Move(0, .42f, 0);
        s.Add(Shape.Box(w, .28f, l, .1f, 1).Team(.94f).Move(0, .62f, 0));
        s.Add(Shape.Box(w - .22f, .05f, l * .62f, .02f).Paint("#6A5A86", .1f).Move(0, .77f, -l * .1f));
        s.Add(Shape.Box(.13f, .24f, l * .64f, .06f, 1).Team().Move(w / 2 - .05f, .84f, -l * .1f).Both());
        s.Add(Shape.Box(w, .24f, .14f, .06f, 1).Team().Move(0, .84f, -l / 2 + .08f));
        var arch = new List<(float, float)>();
        int bend = Shape.Level > 0 ? 4 : 8;
        float r = .41f * f.Wheel;
        for (int k = 0; k <= bend; k++) arch.Add(((r + .14f) * Cos(k * PI / bend), (r + .14f) * Sin(k * PI / bend)));
        for (int k = bend; k >= 0; k--) arch.Add(((r + .02f) * Cos(k * PI / bend), (r + .02f) * Sin(k * PI / bend)));
        foreach (float z in new[] { f.Axle, -f.Axle }) s.Add(Shape.Extrude(.34f, .045f, [.. arch]).Turn(0, 90, 0).Team(.86f).Move(w / 2 + .1f, r + .02f, z).Both());
        return s;
    }

    static Shape Lamps(float x, float y, float z, float size = 1) =>
        Shape.Cylinder(.17f, .17f, .12f, .03f, 12).Turn(90, 0, 0).Paint("#FFFFFF", .7f).Move(0, 0, -.12f)
            .Add(Shape.Ball(.26f, .26f, .13f, 2).Paint("#FFE98A", 1), Shape.Ball(.07f, .07f, .03f, 1).Paint("#FFFFFF", 0).Move(.04f, .05f, .055f)).Scale(size, size, size).Move(x, y, z).Both();

    static Shape Bumper(Frame f, string color = Cream) => Shape.Box(f.Width + .16f, .23f, .23f, .11f, 1).Paint(color, .6f).Move(0, .5f, f.Length / 2 + .04f).Add(Shape.Box(f.Width + .06f, .17f, .18f, .08f, 1).Paint(color, .6f).Move(0, .5f, -f.Length / 2 - .02f));

    static Shape Hood(Frame f, float length = .75f, float height = .38f) =>
        Shape.Box(f.Width - .04f, height, length, .14f, 2, 1).Warp(p => new(p.X * (1 - Max(0, p.Z) * .16f), p.Y - (p.Y > 0 ? Max(0, p.Z + .1f) * .2f : 0), p.Z)).Team().Move(0, .72f + height / 2, f.Length / 2 - length / 2 - .02f);

    static Shape Screen(Frame f, float z) =>
        Shape.Extrude(.07f, .02f, Shape.Round(.09f, 2, (-.54f, 0), (.54f, 0), (.46f, .32f), (-.46f, .32f))).Paint("#FFFFFF", .7f)
            .Add(Shape.Extrude(.10f, .012f, Shape.Round(.06f, 1, (-.45f, .06f), (.45f, .06f), (.4f, .265f), (-.4f, .265f))).Paint(Glass, 1)).Turn(-24, 0, 0).Move(0, 1.02f, z);

    static Shape Wheel(Frame f, bool left)
    {
        var w = Shape.Lathe(16, (.20f, -.17f), (.35f, -.18f), (.41f, -.12f), (.42f, 0), (.41f, .12f), (.35f, .18f), (.20f, .17f)).Paint(Tyre, .15f);
        w.Map(v => { if (Abs(v.P.Y) < .13f && (int)Round(Atan2(v.P.Z, v.P.X) / Tau * (Shape.Level > 0 ? 10 : 16) + 32) % 2 == 0) { v.P.X *= 1.08f; v.P.Z *= 1.08f; v.C *= 1.25f; } return v; });
        w.Add(Shape.Lathe(12, (.235f, .165f), (.215f, .2f), (.19f, .19f), (.15f, .13f), (0, .13f)).Paint("#FFFFFF", .6f), Shape.Cylinder(.1f, .075f, .08f, .02f, 8).Paint(Gold, .8f).Move(0, .12f, 0));
        return w.Turn(0, 0, left ? -90 : 90).Scale(f.Wheel, f.Wheel, f.Wheel);
    }

    static Shape Beacon(string color) => Shape.Cylinder(.11f, .11f, .06f, .02f, 10).Paint(Dark, .4f).Add(Shape.Ball(.2f, .22f, .2f, 1).Paint(color, 1).Move(0, .1f, 0));

    // ---- what makes each car itself

    static void Taxi(Shape s, Frame f)
    {
        s.Add(Hood(f), Screen(f, .58f), Bumper(f), Lamps(.38f, .82f, f.Length / 2 + .02f), Shape.Box(.42f, .18f, .08f, .07f, 1).Paint(Dark, .3f).Move(0, .76f, f.Length / 2));
        for (int k = 0; k < 10; k++) s.Add(Shape.Box(.03f, .1f, .16f, .008f).Paint(k % 2 == 0 ? "#FFFFFF" : Dark, .4f).Move(f.Width / 2 + .022f, k % 2 == 0 ? .80f : .90f, -.95f + k * .16f).Both());
        // the sign stands on a bow over the last row
        s.Add(Shape.Tube(.035f, 6, false, new(.58f, .9f, -1.3f), new(.56f, 1.75f, -1.32f), new(.3f, 1.9f, -1.32f), new(-.3f, 1.9f, -1.32f), new(-.56f, 1.75f, -1.32f), new(-.58f, .9f, -1.3f)).Paint(Metal, .8f));
        s.Add(Shape.Box(.7f, .3f, .26f, .1f, 1).Paint(Gold, .9f).Move(0, 2.02f, -1.32f), Shape.Box(.5f, .12f, .28f, .03f).Paint(Dark, .4f).Move(0, 2.02f, -1.32f));
    }

    static void FireEngine(Shape s, Frame f)
    {
        s.Add(Shape.Box(f.Width - .06f, .5f, .62f, .13f, 2).Team().Move(0, .95f, 1.22f), Shape.Box(f.Width - .2f, .26f, .1f, .05f, 1).Paint(Glass, 1).Move(0, 1.06f, 1.53f), Bumper(f, "#FFFFFF"), Lamps(.42f, .74f, 1.62f, .8f));
        s.Add(Beacon("#3D8BFF").Move(.35f, 1.2f, 1.2f), Beacon("#3D8BFF").Move(-.35f, 1.2f, 1.2f));
        s.Add(Shape.Cylinder(.14f, .11f, .2f, .03f, 10).Paint(Metal, .8f).Move(0, 1.2f, 1.15f), Shape.Cylinder(.1f, .07f, .62f, .02f, 10).Turn(72, 0, 0).Paint(Gold, .9f).Move(0, 1.42f, 1.1f));
        foreach (float x in new[] { .74f, -.74f })
        {
            for (int k = 0; k < 6; k++) s.Add(Shape.Box(.05f, .24f, .05f, .02f).Paint("#FFFFFF", .6f).Move(x, 1.05f, -1.35f + k * .42f));
            foreach (float y in new[] { .94f, 1.17f }) s.Add(Shape.Box(.06f, .06f, 2.5f, .025f).Paint("#FFFFFF", .6f).Move(x, y, -.3f));
        }
        s.Add(Shape.Torus(.2f, .07f, 12, 6).Turn(90, 0, 0).Paint("#FF9838", .4f).Move(0, .95f, -1.66f));
    }

    static void Workshop(Shape s, Frame f)
    {
        s.Add(Hood(f, .7f, .44f), Screen(f, .68f), Bumper(f, Gold), Lamps(.4f, .84f, f.Length / 2 + .02f));
        for (int k = 0; k < 6; k++) s.Add(Shape.Box(.2f, .24f, .05f, .01f).Warp(p => p with { X = p.X + p.Y * .7f }).Paint(k % 2 == 0 ? Dark : Gold, .5f).Move((k - 2.5f) * .22f, .5f, f.Length / 2 + .16f));
        // crane with a hook, tool boxes on both sides
        s.Add(Shape.Cylinder(.2f, .16f, .5f, .04f, 10).Paint(Dark, .4f).Move(0, .8f, -1.2f), Shape.Box(.18f, .2f, 1.5f, .05f).Turn(-38, 0, 0).Paint(Gold, .7f).Move(0, 1.72f, -.75f));
        s.Add(Shape.Tube(.025f, 5, false, new(0, 2.15f, -.15f), new(0, 1.85f, -.15f)).Paint(Dark), Shape.Torus(.11f, .035f, 10, 6).Turn(90, 0, 0).Paint(Metal, .9f).Move(0, 1.76f, -.15f));
        s.Add(Shape.Box(.2f, .3f, .62f, .05f, 1).Paint("#FF5A4F", .6f).Move(.78f, .92f, -.05f).Both(), Shape.Box(.05f, .06f, .2f, .02f).Paint(Metal, .9f).Move(.89f, .95f, -.05f).Both());
    }

    static void Fist(Shape s, Frame f)
    {
        s.Add(Hood(f, .6f), Screen(f, .62f), Lamps(.5f, .92f, 1.3f, .8f), Bumper(f, Metal));
        // A boxing glove on a spring, as wide as the car.
        for (int k = 0; k < 4; k++) s.Add(Shape.Torus(.2f, .05f, 12, 6).Turn(90, 0, 0).Paint(Metal, .9f).Move(0, .72f, 1.42f + k * .1f));
        s.Add(Shape.Box(.96f, .8f, .7f, .32f, 2).Paint("#FF4D4D", .9f).Move(0, .78f, 2.1f), Shape.Box(.34f, .34f, .5f, .15f, 2).Paint("#E23B45", .9f).Move(.5f, .86f, 1.98f), Shape.Cylinder(.3f, .3f, .16f, .05f, 14).Turn(90, 0, 0).Paint("#FFFFFF", .6f).Move(0, .75f, 1.7f));
        for (int k = -1; k < 2; k++) s.Add(Shape.Box(.03f, .4f, .1f, .012f).Paint("#B82B38", .4f).Move(k * .22f, .82f, 2.43f));
        s.Add(Shape.Lathe(6, (0, 0), (.1f, 0), (0, .26f)).Turn(0, 0, -80).Paint(Metal, .9f).Move(.78f, .75f, 0).Both(), Shape.Lathe(6, (0, 0), (.1f, 0), (0, .26f)).Turn(0, 0, -80).Paint(Metal, .9f).Move(.78f, .75f, -.5f).Both());
    }

    static void Rocket(Shape s, Frame f)
    {
        s.Add(Shape.Lathe(16, (.5f, 0), (.47f, .25f), (.34f, .55f), (.14f, .78f), (0, .84f)).Turn(90, 0, 0).Scale(1.1f, .8f, 1).Paint("#FFFFFF", .8f).Move(0, .82f, 1.2f));
        s.Map(v => { if (v.P.Z > 1.72f && v.P.Y > .5f) { v.C = Shape.Rgb("#FF5A4F"); v.Tint = 0; } return v; });
        s.Add(Screen(f, .85f), Lamps(.36f, .62f, 1.6f, .7f));
        foreach (float x in new[] { .42f, -.42f })
        {
            s.Add(Shape.Lathe(14, (.16f, 0), (.25f, .06f), (.27f, .5f), (.22f, .95f), (.1f, 1.15f), (0, 1.2f)).Turn(90, 0, 0).Paint("#FFFFFF", .8f).Move(x, .62f, -1.75f));
            s.Add(Shape.Torus(.25f, .05f, 14, 6).Turn(90, 0, 0).Paint("#FF5A4F", .7f).Move(x, .62f, -1.2f), Shape.Lathe(12, (.2f, -.18f), (.24f, -.2f), (.16f, .02f), (.1f, 0), (.17f, -.16f)).Turn(90, 0, 0).Paint(Dark, .5f).Move(x, .62f, -1.75f));
        }
        s.Add(Shape.Extrude(.07f, .02f, (0, 0), (.75f, 0), (.15f, .85f), (-.1f, .85f)).Turn(0, 90, 0).Team().Move(0, .9f, -1.25f), Shape.Extrude(.07f, .02f, (0, 0), (.8f, 0), (.1f, .5f)).Turn(0, 90, 90).Turn(0, 0, 180).Team(.9f).Move(-.6f, .7f, -1.2f).Both());
    }

    static void Bat(Shape s, Frame f)
    {
        s.Add(Hood(f, .9f, .36f).Map(v => { v.C *= .5f; return v; }), Screen(f, .7f), Bumper(f, Dark));
        // slanting yellow eyes, ears, and wings with three points each
        s.Add(Shape.Box(.34f, .12f, .1f, .04f).Turn(0, 0, 20).Paint("#FFE34D", -1).Move(.34f, .88f, 1.64f).Both(), Shape.Lathe(5, (0, 0), (.15f, 0), (.03f, .42f), (0, .44f)).Scale(1, 1, .5f).Turn(-10, 0, -12).Paint(Dark, .5f).Move(.42f, 1.05f, 1.05f).Both());
        (float, float)[] wing = [(0, 0), (.95f, .1f), (1.35f, .75f), (1.02f, .55f), (.78f, .82f), (.55f, .52f), (.3f, .72f), (.05f, .45f)];
        s.Add(Shape.Extrude(.08f, .02f, wing).Turn(0, 68, 0).Paint("#54407F", .6f).Move(.62f, .84f, -1.0f).Both(), Shape.Extrude(.1f, .02f, [.. wing.Select(p => (p.Item1 * .8f + .05f, p.Item2 * .8f + .03f))]).Turn(0, 68, 0).Paint("#A05CFF", .6f).Move(.62f, .86f, -1.0f).Both());
        s.Add(Shape.Cylinder(.16f, .13f, .16f, .03f, 10).Paint(Dark, .5f).Move(.62f, .96f, .9f).Both());
    }

    static void Roller(Shape s, Frame f)
    {
        s.Add(Shape.Box(f.Width - .1f, .5f, .5f, .12f, 2).Team().Move(0, .95f, .95f), Screen(f, .72f), Lamps(.42f, 1.06f, 1.22f, .8f));
        // The drum itself is a weapon of its own; here are its arms and the chimney.
        s.Add(Shape.Box(.12f, .2f, 1.0f, .05f).Paint(Gold, .7f).Move(.82f, .72f, 1.62f).Both(), Shape.Cylinder(.1f, .13f, .62f, .03f, 10).Paint(Dark, .5f).Move(.45f, 1.15f, .95f), Shape.Cylinder(.15f, .12f, .1f, .02f, 10).Paint(Metal, .8f).Move(.45f, 1.75f, .95f));
        for (int k = 0; k < 7; k++) s.Add(Shape.Box(.04f, .2f, .2f, .01f).Warp(p => p with { Z = p.Z + p.Y * .7f }).Paint(k % 2 == 0 ? Dark : Gold, .5f).Move(f.Width / 2 + .02f, .82f, -1.25f + k * .24f).Both());
    }

    static void Cyber(Shape s, Frame f)
    {
        (float, float)[] wedge = [(-1.55f, .62f), (1.72f, .55f), (1.7f, .72f), (.72f, 1.2f), (.5f, 1.22f), (.42f, .85f), (-1.5f, .85f)];
        s.Add(Shape.Extrude(f.Width + .02f, .05f, [.. wedge]).Turn(0, -90, 0).Paint("#B9C4E6", 1), Shape.Extrude(f.Width - .26f, .02f, (.68f, 1.19f), (.78f, 1.2f), (1.45f, .88f), (1.35f, .86f)).Turn(0, -90, 0).Paint("#35305A", 1));
        s.Add(Shape.Box(f.Width + .08f, .06f, .06f, .02f).Paint("#47F0FF", -1).Move(0, .66f, f.Length / 2 + .12f), Shape.Box(.04f, .05f, 2.6f, .015f).Paint("#47F0FF", -1).Move(f.Width / 2 + .03f, .78f, -.2f).Both(), Shape.Box(f.Width, .05f, .05f, .015f).Paint("#FF5ACD", -1).Move(0, .78f, -f.Length / 2 - .04f));
        s.Add(Shape.Tube(.02f, 5, false, new(.5f, .9f, -1.4f), new(.55f, 1.9f, -1.5f)).Paint(Metal), Shape.Ball(.1f, .1f, .1f, 1).Paint("#47F0FF", -1).Move(.55f, 1.92f, -1.5f));
    }

    static void Banana(Shape s, Frame f)
    {
        // A fat banana bent upwards at both ends, its peel folded back as doors.
        Vector3 Bend(Vector3 p) => new(p.X, p.Y + p.Z * p.Z * .2f - .05f, p.Z * 1.05f);
        s.Add(Shape.Box(f.Width + .06f, .62f, 3.5f, .3f, 2, 4).Warp(p => { float taper = 1 - Pow(Abs(p.Z) / 1.8f, 4) * .75f; return Bend(new(p.X * taper, p.Y * taper, p.Z)); }).Paint("#FFD93B", .5f).Move(0, .6f, 0));
        s.Add(Shape.Cylinder(.13f, .1f, .34f, .03f, 8).Turn(55, 0, 0).Paint("#8C5A2E", .3f).Move(0, 1.1f, 1.8f), Shape.Cylinder(.1f, .05f, .16f, .02f, 8).Turn(-55, 0, 0).Paint("#5A4030", .3f).Move(0, 1.12f, -1.85f));
        s.Add(Shape.Extrude(.06f, .02f, Shape.Round(.2f, 2, (-.5f, 0), (.5f, 0), (0, .85f))).Turn(0, 90, -62).Paint("#FFF0A8", .3f).Move(.68f, .86f, -.1f).Both(), Screen(f, .72f), Lamps(.3f, .86f, 1.52f, .75f));
    }

    static void Watermelon(Shape s, Frame f)
    {
        // Half a melon: striped rind outside, red flesh as the deck.
        var rind = Shape.Ball(f.Width + .42f, 1.5f, f.Length + .35f, 3).Cut((m, _) => m.Y > .14f).Paint("#37B84A", .7f).Move(0, .78f, 0);
        rind.Map(v => { float a = Atan2(v.P.X, v.P.Z) * 8; if (Sin(a + Sin(v.P.Y * 9) * .6f) > .35f) v.C = Shape.Rgb("#1E7D3A"); if (v.P.Y > .88f) v.C = Shape.Rgb("#F4FFD9"); return v; });
        s.Add(rind, Shape.Cylinder(.98f, .98f, .05f, .02f, 24).Scale(.82f, 1, 1.5f).Paint("#FF5468", .4f).Move(0, .88f, 0));
        for (int k = 0; k < 14; k++) s.Add(Shape.Ball(.07f, .04f, .11f, 1).Paint(Dark, .8f).Turn(0, k * 26, 0).Move(Sin(k * Tau / 14) * .68f, .94f, Cos(k * Tau / 14) * 1.25f));
        s.Add(Lamps(.36f, .66f, f.Length / 2 + .1f, .9f), Shape.Tube(.05f, 6, false, new(0, .95f, -1.45f), new(.05f, 1.25f, -1.5f), new(.2f, 1.35f, -1.42f)).Paint("#5E8C3A", .3f));
    }

    /// <summary>Dents, lost pieces and soot. The places stay the same from stage to stage, so that damage grows instead of jumping.</summary>
    static void Damage(Shape s, int stage, int seed)
    {
        if (stage <= 1) return;
        var rnd = new Random(seed);
        var dents = Enumerable.Range(0, 9).Select(_ => new Vector3((rnd.NextSingle() - .5f) * 1.7f, .5f + rnd.NextSingle() * .6f, (rnd.NextSingle() - .5f) * 3.2f)).ToArray();
        float depth = stage == 2 ? .1f : .2f, size = stage == 2 ? .42f : .55f;
        int count = stage == 2 ? 5 : 9;
        if (Shape.Level < 2)
        {
            // Loose pieces (lamps, signs, bumper ends) near the worst dents are gone.
            var piece = s.Pieces();
            s.Keep([.. Enumerable.Range(0, s.I.Count / 3).Select(k => !(piece[s.I[k * 3]] < (stage == 2 ? .34f : .62f) && dents.Take(stage == 2 ? 2 : 5).Any(d => (d - s.V[s.I[k * 3]].P).Length() < .55f)))]);
        }
        s.Map(v =>
        {
            for (int i = 0; i < count; i++)
            {
                float near = 1 - (v.P - dents[i]).Length() / size;
                if (near <= 0) continue;
                v.P -= Vector3.Normalize(new Vector3(dents[i].X, .2f, dents[i].Z * .4f)) * depth * near;
                float soot = near * (stage == 2 ? .55f : .85f);
                v.C = Vector3.Lerp(v.C, new(.22f, .18f, .30f), soot);
                v.Tint *= 1 - soot;
            }
            if (stage == 3) v.C *= .82f;
            return v;
        });
    }

    static Clip[] Clips()
    {
        string[] wheels = ["wheel_fl", "wheel_fr", "wheel_rl", "wheel_rr"];
        Clip Turning(Clip clip, float end, int turns) { foreach (string w in wheels) clip.Turn(w, [.. Enumerable.Range(0, turns * 3 + 1).Select(k => (end * k / (turns * 3), k * 120f, 0f, 0f))]); return clip; }
        return
        [
            new Clip("idle").Move("body", (0, 0, 0, 0), (.15f, 0, .012f, 0), (.3f, 0, 0, 0)).Size("body", (0, 1, 1, 1), (.15f, 1, 1.012f, 1), (.3f, 1, 1, 1)),
            Turning(new Clip("move", eased: false), .45f, 1).Move("body", (0, 0, 0, 0), (.11f, 0, .03f, 0), (.225f, 0, 0, 0), (.34f, 0, .02f, 0), (.45f, 0, 0, 0)).Turn("body", (0, -1.5f, 0, 0), (.225f, 1, 0, 0), (.45f, -1.5f, 0, 0)),
            new Clip("boom").Move("body", (0, 0, 0, 0), (.5f, 0, .9f, 0), (1.1f, 0, 1.5f, 0), (2.2f, 0, .3f, 0), (3, 0, 0, 0)).Turn("body", (0, 0, 0, 0), (1.1f, 40, 60, 90), (2.2f, 10, 150, 190), (3, 0, 170, 184)).Size("body", (0, 1, 1, 1), (.25f, 1.25f, .8f, 1.25f), (.6f, 1, 1.1f, 1), (3, 1, 1, 1)),
            new Clip("shake").Turn("body", (0, 0, 0, 2.5f), (.06f, 0, 0, -2.5f), (.12f, 0, 0, 2.5f), (.18f, 0, 0, -2.5f), (.24f, 0, 0, 2.5f)),
            new Clip("hitaway").Move("body", (0, 0, 0, 0), (.25f, 0, .8f, 0), (.5f, 0, .95f, 0), (.8f, 0, 0, 0), (.9f, 0, .12f, 0), (1, 0, 0, 0)).Turn("body", (0, 0, 0, 0), (.3f, -14, 80, 16), (.6f, 10, 240, -12), (.8f, 0, 352, 0), (1, 0, 360, 0)).Size("body", (0, 1.1f, .85f, 1.1f), (.25f, 1, 1.1f, 1), (.8f, 1.12f, .8f, 1.12f), (1, 1, 1, 1)),
            new Clip("attack").Move("body", (0, 0, 0, 0), (.18f, 0, 0, -.25f), (.3f, 0, .05f, .45f), (.42f, 0, 0, .4f), (.7f, 0, 0, 0)).Turn("body", (0, 0, 0, 0), (.18f, -6, 0, 0), (.3f, 5, 0, 0), (.7f, 0, 0, 0)),
            new Clip("fix").Size("body", (0, 1, 1, 1), (.12f, 1.03f, .94f, 1.03f), (.3f, 1, 1, 1), (.42f, 1.03f, .94f, 1.03f), (.6f, 1, 1, 1)).Turn("body", (0, 0, 0, 0), (.12f, 1.5f, 0, 1.5f), (.3f, 0, 0, 0), (.42f, -1.5f, 0, -1.5f), (.6f, 0, 0, 0)),
            new Clip("hit").Turn("body", (0, 0, 0, 0), (.08f, -7, 0, 5), (.18f, 4, 0, -3), (.3f, 0, 0, 0), (.9f, 0, 0, 0)).Size("body", (0, 1, 1, 1), (.08f, 1.06f, .9f, 1.06f), (.3f, 1, 1, 1), (.9f, 1, 1, 1)),
            Turning(new Clip("show", eased: false), 1.2f, 1).Move("body", (0, 0, 0, 0), (.3f, 0, .05f, 0), (.6f, 0, 0, 0), (.9f, 0, .05f, 0), (1.2f, 0, 0, 0)).Size("body", (0, 1, 1, 1), (.3f, .99f, 1.02f, .99f), (.6f, 1.01f, .985f, 1.01f), (.9f, .99f, 1.02f, .99f), (1.2f, 1, 1, 1)),
            new Clip("fix-wild").Turn("body", (0, 0, 0, 4), (.07f, 4, 0, -4), (.14f, -4, 0, 4), (.21f, 3, 0, -4), (.28f, 0, 0, 4)).Move("body", (0, 0, 0, 0), (.14f, 0, .08f, 0), (.28f, 0, 0, 0)),
        ];
    }
}
