using static System.MathF;

namespace Toys;

/// <summary>
/// Each car has one big feature that a child would draw. All carry their crew on an open deck at height .8 behind the windscreen.
/// Wheels and points have the same names everywhere, so that every car plays the same clips. Stage 1 is intact, 3 a rolling wreck.
/// </summary>
public static partial class Cars
{
    const string Dark = "#3B3558", Cream = "#FFF1D6", Metal = "#C9CCE0", Tyre = "#3A3350", Gold = "#FFC629", Glass = "#9BE4FF";

    /// <summary>Width and length of the body, how far the wheels stand from the middle, their size; rows of seats.</summary>
    readonly record struct Frame(float Width, float Length, float Axle, float Wheel = 1, int Rows = 3)
    {
        public float Side => Width / 2;
        public float Front => Length / 2;
        /// <summary>Where the deck begins; the hood lies before it.</summary>
        public float Screen => Length / 2 - .84f;
    }

    static readonly Dictionary<string, (Frame Frame, Action<Build> Body)> types = new()
    {
        ["normal"] = (new(1.3f, 3, .95f), Taxi), ["outfire"] = (new(1.35f, 3.2f, 1.05f, 1.05f, 2), FireEngine), ["fix"] = (new(1.35f, 3, .95f), TowTruck), ["raid"] = (new(1.35f, 2.7f, .85f, 1.15f), Fist), ["rocket"] = (new(1.2f, 3.3f, 1.1f, .95f, 4), Rocket),
        ["bat"] = (new(1.35f, 3.3f, 1.1f), Bat), ["roller"] = (new(1.45f, 3.2f, .8f, 1.15f), Roller), ["cyber"] = (new(1.4f, 3.2f, 1.05f, 1.05f, 4), Cyber), ["banana"] = (new(1.2f, 3.1f, .95f, .95f), Banana), ["watermelon"] = (new(1.5f, 2.9f, .9f, .95f), Watermelon),
    };

    public static IEnumerable<string> Types => types.Keys;

    /// <summary>A car while it is made: its still parts in one shape, moving parts and points beside it.</summary>
    sealed class Build(Frame frame, int stage)
    {
        public readonly Frame F = frame;
        public readonly int Stage = stage;
        public readonly Shape Body = new();
        public readonly List<Part> Parts = [new("point_ride", 0, .8f, 0), new("centre", 0, 1, 0)];
        public bool Fenders = true, FrontWheels = true;

        public void Add(params Shape[] shapes) => Body.Add(shapes);
        public void Point(string name, float x, float y, float z, float pitch = 0) => Parts.Add(new Part(name, x, y, z).Facing(pitch, 0, 0));
    }

    public static Part Make(string type, int stage)
    {
        var (f, body) = types[type];
        var car = new Build(f, stage);
        body(car);
        if (car.Fenders) Fenders(car);
        Damage(car, type);
        float x = f.Side + .1f, r = .41f * f.Wheel;
        var root = new Part("car").Add(new Part("body", 0, 0, 0, car.Body).Add([.. car.Parts]),
            new Part("wheel_rl", x, r, -f.Axle, Wheel(f, true)), new Part("wheel_rr", -x, r, -f.Axle, Wheel(f, false)));
        if (car.FrontWheels) root.Add(new Part("wheel_fl", x, r, f.Axle, Wheel(f, true)), new Part("wheel_fr", -x, r, f.Axle, Wheel(f, false)));
        return root;
    }

    // ---- pieces that many cars share

    /// <summary>Chassis, floor and low walls; the hood and everything else come on top.</summary>
    static void Tub(Build car, Func<Shape, Shape>? paint = null)
    {
        var f = car.F;
        paint ??= s => s.Team();
        float deck = f.Screen + f.Front, middle = (f.Screen - f.Front) / 2;
        car.Add(Shape.Box(f.Width - .2f, .2f, f.Length - .2f, .07f).Paint(Dark, .3f).Move(0, .42f, 0), paint(Shape.Box(f.Width, .3f, f.Length, .11f, 1)).Fade(.9f).Move(0, .62f, 0), Shape.Box(f.Width - .2f, .05f, deck - .1f, .02f).Paint("#7A6799", .1f).Move(0, .775f, middle));
        car.Add(Shape.Box(.22f, .14f, .06f, .04f).Paint(car.Stage == 3 ? "#7A3A52" : "#FF4D5E", 1).Move(.46f, .84f, -f.Front - .01f).Both());
        Benches(car, f.Width - .34f);
        car.Add(paint(Shape.Box(.15f, .27f, deck, .07f, 1)).Move(f.Side - .06f, .86f, middle).Both(), paint(Shape.Box(f.Width, .27f, .16f, .07f, 1)).Move(0, .86f, -f.Front + .08f));
    }

    /// <summary>Under every row of the crew; their places stand in the tables: from 1.25 behind the nose to 0.45 before the tail.</summary>
    static void Benches(Build car, float width)
    {
        float front = car.F.Front - 1.25f, back = .45f - car.F.Front;
        for (int row = 0; row < car.F.Rows; row++)
        {
            float z = front + (back - front) * row / (car.F.Rows - 1);
            car.Add(Shape.Box(width, .13f, .3f, .05f, 1).Paint(Cream, .2f).Move(0, .85f, z - .01f), Shape.Box(width, .26f, .09f, .04f, 1).Turn(-8, 0, 0).Paint("#FFE2B0", .2f).Move(0, .96f, z - .17f));
        }
    }

    static void Fenders(Build car)
    {
        var f = car.F;
        var arch = new List<(float, float)>();
        int bend = Shape.Level > 0 ? 4 : 8;
        float r = .41f * f.Wheel;
        for (int k = 0; k <= bend; k++) arch.Add(((r + .15f) * Cos(k * PI / bend), (r + .15f) * Sin(k * PI / bend)));
        for (int k = bend; k >= 0; k--) arch.Add(((r + .03f) * Cos(k * PI / bend), (r + .03f) * Sin(k * PI / bend)));
        foreach (float z in car.FrontWheels ? [f.Axle, -f.Axle] : new[] { -f.Axle }) car.Add(Shape.Extrude(.36f, Shape.Level > 0 ? 0 : .05f, [.. arch]).Turn(0, 90, 0).Team(.88f).Move(f.Side + .1f, r + .02f, z).Both());
    }

    /// <summary>Lamps are eyes. The left one goes out first, the right one comes loose.</summary>
    static Shape Lamps(Build car, float x, float y, float z, float size = 1)
    {
        Shape One(int side)
        {
            bool broken = car.Stage == 3 || car.Stage == 2 && side > 0;
            var s = Shape.Cylinder(.17f, .17f, .12f, .03f, 12).Turn(90, 0, 0).Paint("#FFFFFF", .7f).Move(0, 0, -.12f);
            s.Add(broken ? Shape.Ball(.24f, .24f, .06f, 2).Paint("#6A5A86", .4f) : Shape.Ball(.26f, .26f, .13f, 2).Paint("#FFE98A", 1).Add(Shape.Ball(.07f, .07f, .03f, 1).Paint("#FFFFFF", 0).Move(.04f, .05f, .055f)));
            if (car.Stage == 3 && side < 0) s.Turn(38, 0, 24).Move(0, -.12f, .07f);
            return s.Scale(size, size, size).Move(x * side, y, z);
        }
        return One(1).Add(One(-1));
    }

    /// <summary>Fat bumpers at both ends; the front one hangs lower and lower.</summary>
    static Shape Bumpers(Build car, string color = Cream, float height = .5f)
    {
        var front = Shape.Box(car.F.Width + .16f, .24f, .24f, .115f, 1).Paint(color, .6f);
        if (car.Stage > 1) front.Turn(0, 0, car.Stage == 2 ? 5 : 15).Move(0, car.Stage == 2 ? -.03f : -.1f, 0);
        return front.Move(0, height, car.F.Front + .05f).Add(Shape.Box(car.F.Width + .06f, .17f, .18f, .08f, 1).Paint(color, .6f).Move(0, height, -car.F.Front - .03f));
    }

    /// <summary>Sinks towards the front. A wreck's gapes open.</summary>
    static Shape Hood(Build car, float height = .4f, float narrow = .16f)
    {
        const float length = .8f;
        var s = Shape.Box(car.F.Width - .04f, height, length, .15f, 2, 1).Warp(p => new(p.X * (1 - Max(0, p.Z) * narrow), p.Y - (p.Y > 0 ? Max(0, p.Z + .1f) * .22f : 0), p.Z)).Team();
        if (car.Stage == 3) s.Move(0, 0, length / 2).Turn(-9, 0, 3).Move(0, .05f, -length / 2);
        return s.Move(0, .72f + height / 2, car.F.Front - length / 2 - .02f);
    }

    /// <summary>Windscreen; cracked, then only its frame.</summary>
    static Shape Screen(Build car, float y = 1.02f, float size = 1, string frame = "#FFFFFF")
    {
        var s = Shape.Extrude(.07f, .02f, Shape.Round(.09f, 2, (-.54f, 0), (.54f, 0), (.46f, .32f), (-.46f, .32f))).Paint(frame, .7f);
        s.Add(Shape.Extrude(.10f, .012f, Shape.Round(.06f, 1, (-.45f, .06f), (.45f, .06f), (.4f, .265f), (-.4f, .265f))).Paint(car.Stage == 3 ? "#5C5080" : Glass, car.Stage == 3 ? .2f : 1));
        if (car.Stage > 1) foreach (var (x, turn) in new[] { (-.16f, 35f), (-.16f, -30f), (.2f, 12f) }) s.Add(Shape.Box(.02f, .2f, .115f, 0).Turn(0, 0, turn).Paint("#FFFFFF", .2f).Move(x, .16f, 0));
        return s.Scale(size, size, 1).Turn(-24, 0, 0).Move(0, y, car.F.Screen - .06f);
    }

    static Shape Wheel(Frame f, bool left)
    {
        // from afar nobody sees the side towards the car
        var w = (Shape.Level > 0 ? Shape.Lathe(16, (.36f, -.18f), (.42f, -.08f), (.42f, .1f), (.35f, .18f), (.20f, .17f)) : Shape.Lathe(16, (.20f, -.17f), (.35f, -.18f), (.41f, -.12f), (.42f, 0), (.41f, .12f), (.35f, .18f), (.20f, .17f))).Paint(Tyre, .15f);
        w.Map(v => { if (Abs(v.P.Y) < .13f && (int)Round(Atan2(v.P.Z, v.P.X) / Tau * (Shape.Level > 0 ? 10 : 16) + 32) % 2 == 0) { v.P.X *= 1.08f; v.P.Z *= 1.08f; v.C *= 1.25f; } return v; });
        w.Add(Shape.Lathe(12, (.235f, .165f), (.215f, .2f), (.19f, .19f), (.15f, .13f), (0, .13f)).Paint("#FFFFFF", .6f), Shape.Cylinder(.1f, .075f, .08f, .02f, 8).Paint(Gold, .8f).Move(0, .12f, 0));
        for (int k = 0; k < 5; k++) w.Add(Shape.Box(.035f, .03f, .09f, .01f).Move(0, .145f, .135f).Turn(0, k * 72, 0).Paint("#B9BCD8", .6f));
        return w.Turn(0, 0, left ? -90 : 90).Scale(f.Wheel, f.Wheel, f.Wheel);
    }

    static Shape Beacon(string color) => Shape.Cylinder(.12f, .12f, .06f, .02f, 10).Paint(Dark, .4f).Add(Shape.Ball(.22f, .26f, .22f, 1).Paint(color, -.2f).Move(0, .11f, 0));

    /// <summary>A small flag of the team, for cars whose body has colours of its own.</summary>
    static Shape Flag(float x, float z) => Shape.Tube(.018f, 5, false, new(0, 0, 0), new(0, .95f, 0)).Paint("#FFFFFF", .5f)
        .Add(Shape.Box(.03f, .3f, .46f, .012f, 0, 2).Warp(p => new(p.X + .05f * Sin(p.Z * 12), p.Y * (1.05f + p.Z * .9f), p.Z)).Team().Move(0, .80f, -.24f), Shape.Ball(.07f, .07f, .07f, 1).Paint(Gold, .9f).Move(0, .98f, 0)).Move(x, .95f, z);
}
