using static System.MathF;
using static Toys.Colors;

namespace Toys;

/// <summary>
/// Each car has one big feature that a child would draw. All carry their crew on an open deck at height .8 behind the windscreen.
/// Wheels and points have the same names everywhere, so that every car plays the same clips. Stage 1 is intact, 2 damaged, 3 a rolling wreck.
/// </summary>
public static partial class Cars
{
    const string Tyre = "#3A3350";

    /// <param name="Axle">How far the wheels stand from the middle.</param>
    /// <param name="Rows">Of seats.</param>
    readonly record struct Frame(float Width, float Length, float Axle, float WheelSize = 1, int Rows = 3);

    static readonly Dictionary<string, (Frame Frame, Action<Car> Body)> types = new()
    {
        ["normal"] = (new(1.3f, 3, .95f), Taxi),
        ["outfire"] = (new(1.35f, 3.2f, 1.05f, WheelSize: 1.05f, Rows: 2), FireEngine),
        ["fix"] = (new(1.35f, 3, .95f), TowTruck),
        ["raid"] = (new(1.35f, 2.7f, .85f, WheelSize: 1.15f), Fist),
        ["rocket"] = (new(1.2f, 3.3f, 1.1f, WheelSize: .95f, Rows: 4), Rocket),
        ["bat"] = (new(1.35f, 3.3f, 1.1f), Bat),
        ["roller"] = (new(1.45f, 3.2f, .8f, WheelSize: 1.15f), Roller),
        ["cyber"] = (new(1.4f, 3.2f, 1.05f, WheelSize: 1.05f, Rows: 4), Cyber),
        ["banana"] = (new(1.2f, 3.1f, .95f, WheelSize: .95f), Banana),
        ["watermelon"] = (new(1.5f, 2.9f, .9f, WheelSize: .95f), Watermelon),
    };

    public static IEnumerable<string> Types => types.Keys;

    /// <summary>A car while it is made: its still parts in one shape, moving parts and points beside it.</summary>
    sealed class Car(Frame frame, int stage)
    {
        public readonly Shape Body = new();
        public readonly List<Part> Parts = [new("point_ride", 0, .8f, 0), new("centre", 0, 1, 0)];
        public bool HasFenders = true, HasFrontWheels = true;

        public bool IsDamaged => stage > 1;
        public bool IsWreck => stage == 3;

        public float Width => frame.Width;
        public float Length => frame.Length;
        public int Rows => frame.Rows;
        public float WheelSize => frame.WheelSize;
        public float WheelRadius => .41f * frame.WheelSize;

        // Places, seen from the middle of the car: its left side, both ends, the front wheels.
        public float Side => frame.Width / 2;
        public float Front => frame.Length / 2;
        public float Tail => -Front;
        public float Axle => frame.Axle;
        /// <summary>Where the deck begins; the hood lies before it.</summary>
        public float Screen => Front - .84f;

        public void Add(params Shape[] shapes) => Body.Add(shapes);
        public void Point(string name, float x, float y, float z, float pitch = 0) => Parts.Add(new Part(name, x, y, z).Facing(pitch, 0, 0));
    }

    public static Part Make(string type, int stage)
    {
        var (frame, body) = types[type];
        var car = new Car(frame, stage);
        body(car);
        if (car.HasFenders) Fenders(car);
        Damage(car, type);

        float x = car.Side + .1f, y = car.WheelRadius;
        var root = new Part("car").Add(
            new Part("body", 0, 0, 0, car.Body).Add([.. car.Parts]),
            new Part("wheel_rl", x, y, -car.Axle, Wheel(car, left: true)),
            new Part("wheel_rr", -x, y, -car.Axle, Wheel(car, left: false)));
        if (car.HasFrontWheels)
            root.Add(
                new Part("wheel_fl", x, y, car.Axle, Wheel(car, left: true)),
                new Part("wheel_fr", -x, y, car.Axle, Wheel(car, left: false)));
        return root;
    }

    // ---- pieces that many cars share

    /// <summary>Chassis, floor and low walls; the hood and everything else come on top.</summary>
    static void Tub(Car car, Func<Shape, Shape>? paint = null)
    {
        paint ??= s => s.Team();
        float deck = car.Screen - car.Tail, middle = (car.Screen + car.Tail) / 2;

        // chassis, hull, floor
        car.Add(
            Shape.Box(car.Width - .2f, .2f, car.Length - .2f, .07f).Paint(Dark, .3f).Move(0, .42f, 0),
            paint(Shape.Box(car.Width, .3f, car.Length, .11f, 1)).Fade(.9f).Move(0, .62f, 0),
            Shape.Box(car.Width - .2f, .05f, deck - .1f, .02f).Paint("#7A6799", .1f).Move(0, .775f, middle));

        // rear lamps
        car.Add(Shape.Box(.22f, .14f, .06f, .04f).Paint(car.IsWreck ? "#7A3A52" : "#FF4D5E", 1).Move(.46f, .84f, car.Tail - .01f).Both());

        Benches(car, car.Width - .34f);

        // walls at the sides and behind
        car.Add(
            paint(Shape.Box(.15f, .27f, deck, .07f, 1)).Move(car.Side - .06f, .86f, middle).Both(),
            paint(Shape.Box(car.Width, .27f, .16f, .07f, 1)).Move(0, .86f, car.Tail + .08f));
    }

    /// <summary>Under every row of the crew; their places stand in the tables: from 1.25 behind the nose to 0.45 before the tail.</summary>
    static void Benches(Car car, float width)
    {
        float front = car.Front - 1.25f, back = car.Tail + .45f;
        for (int row = 0; row < car.Rows; row++)
        {
            float z = front + (back - front) * row / (car.Rows - 1);
            car.Add(
                Shape.Box(width, .13f, .3f, .05f, 1).Paint(Cream, .2f).Move(0, .85f, z - .01f),
                Shape.Box(width, .26f, .09f, .04f, 1).Turn(-8, 0, 0).Paint("#FFE2B0", .2f).Move(0, .96f, z - .17f));
        }
    }

    static void Fenders(Car car)
    {
        float r = car.WheelRadius;
        var arch = Arch(r + .03f, r + .15f, Shape.Level > 0 ? 4 : 8);
        float[] axles = car.HasFrontWheels ? [car.Axle, -car.Axle] : [-car.Axle];
        foreach (float z in axles)
            car.Add(Shape.Extrude(.36f, Shape.Level > 0 ? 0 : .05f, arch).Turn(0, 90, 0).Team(.88f).Move(car.Side + .1f, r + .02f, z).Both());
    }

    /// <summary>The outline of half a ring, made of so many straight pieces.</summary>
    static (float, float)[] Arch(float inner, float outer, int pieces)
    {
        IEnumerable<(float, float)> Bow(float r) =>
            Enumerable.Range(0, pieces + 1).Select(k => (r * Cos(k * PI / pieces), r * Sin(k * PI / pieces)));
        return [.. Bow(outer), .. Bow(inner).Reverse()];
    }

    /// <summary>Lamps are eyes. The left one goes out first, the right one comes loose.</summary>
    static Shape Lamps(Car car, float x, float y, float z, float size = 1)
    {
        return Lamp(1).Add(Lamp(-1));

        Shape Lamp(int side)
        {
            var lamp = Shape.Cylinder(.17f, .17f, .12f, .03f, 12).Turn(90, 0, 0).Paint(White, .7f).Move(0, 0, -.12f);
            if (car.IsWreck || car.IsDamaged && side > 0)
                lamp.Add(Shape.Ball(.24f, .24f, .06f, 2).Paint("#6A5A86", .4f));
            else
                lamp.Add(
                    Shape.Ball(.26f, .26f, .13f, 2).Paint("#FFE98A", 1),
                    Shape.Ball(.07f, .07f, .03f, 1).Paint(White, 0).Move(.04f, .05f, .055f));
            if (car.IsWreck && side < 0) lamp.Turn(38, 0, 24).Move(0, -.12f, .07f);
            return lamp.Scale(size).Move(x * side, y, z);
        }
    }

    /// <summary>Hangs lower and lower, with all that is on it.</summary>
    static Shape FrontBumper(Car car, string color = Cream, params Shape[] marks)
    {
        var bumper = Shape.Box(car.Width + .16f, .24f, .24f, .115f, 1).Paint(color, .6f).Add(marks);
        if (car.IsWreck) bumper.Turn(0, 0, 15).Move(0, -.1f, 0);
        else if (car.IsDamaged) bumper.Turn(0, 0, 5).Move(0, -.03f, 0);
        return bumper.Move(0, .5f, car.Front + .05f);
    }

    static Shape RearBumper(Car car, string color = Cream) =>
        Shape.Box(car.Width + .06f, .17f, .18f, .08f, 1).Paint(color, .6f).Move(0, .5f, car.Tail - .03f);

    /// <summary>Sinks towards the front. A wreck's gapes open.</summary>
    static Shape Hood(Car car, float height = .4f, float narrow = .16f)
    {
        const float length = .8f;
        var hood = Shape.Box(car.Width - .04f, height, length, .15f, 2, 1)
            .Warp(p => new(p.X * (1 - Max(0, p.Z) * narrow), p.Y - (p.Y > 0 ? Max(0, p.Z + .1f) * .22f : 0), p.Z))
            .Team();
        if (car.IsWreck) hood.Move(0, 0, length / 2).Turn(-9, 0, 3).Move(0, .05f, -length / 2);
        return hood.Move(0, .72f + height / 2, car.Front - length / 2 - .02f);
    }

    /// <summary>Cracked when damaged, and dark in a wreck.</summary>
    static Shape Windscreen(Car car, float y = 1.02f, string frame = White)
    {
        var outside = Shape.Round(.09f, 2, (-.54f, 0), (.54f, 0), (.46f, .32f), (-.46f, .32f));
        var inside = Shape.Round(.06f, 1, (-.45f, .06f), (.45f, .06f), (.4f, .265f), (-.4f, .265f));
        var screen = Shape.Extrude(.07f, .02f, outside).Paint(frame, .7f);
        screen.Add(Shape.Extrude(.10f, .012f, inside).Paint(car.IsWreck ? "#5C5080" : Glass, car.IsWreck ? .2f : 1));
        if (car.IsDamaged)
            foreach (var (x, turn) in new[] { (-.16f, 35f), (-.16f, -30f), (.2f, 12f) })
                screen.Add(Shape.Box(.02f, .2f, .115f, 0).Turn(0, 0, turn).Paint(White, .2f).Move(x, .16f, 0));
        return screen.Turn(-24, 0, 0).Move(0, y, car.Screen - .06f);
    }

    static Shape Wheel(Car car, bool left)
    {
        // from afar nobody sees the side towards the car
        var wheel = Shape.Level > 0
            ? Shape.Lathe(16, (.36f, -.18f), (.42f, -.08f), (.42f, .1f), (.35f, .18f), (.20f, .17f))
            : Shape.Lathe(16, (.20f, -.17f), (.35f, -.18f), (.41f, -.12f), (.42f, 0), (.41f, .12f), (.35f, .18f), (.20f, .17f));
        wheel.Paint(Tyre, .15f);

        // every other piece of the tread stands out and is lighter
        int treads = Shape.Level > 0 ? 10 : 16;
        wheel.Map(v =>
        {
            bool isTread = Abs(v.P.Y) < .13f && (int)Round(Atan2(v.P.Z, v.P.X) / Tau * treads + 32) % 2 == 0;
            if (!isTread) return v;
            v.P.X *= 1.08f;
            v.P.Z *= 1.08f;
            v.C *= 1.25f;
            return v;
        });

        // rim, hub, spokes
        wheel.Add(
            Shape.Lathe(12, (.235f, .165f), (.215f, .2f), (.19f, .19f), (.15f, .13f), (0, .13f)).Paint(White, .6f),
            Shape.Cylinder(.1f, .075f, .08f, .02f, 8).Paint(Gold, .8f).Move(0, .12f, 0));
        for (int k = 0; k < 5; k++)
            wheel.Add(Shape.Box(.035f, .03f, .09f, .01f).Move(0, .145f, .135f).Turn(0, k * 72, 0).Paint("#B9BCD8", .6f));

        return wheel.Turn(0, 0, left ? -90 : 90).Scale(car.WheelSize);
    }

    static Shape Beacon(string color) =>
        Shape.Cylinder(.12f, .12f, .06f, .02f, 10).Paint(Dark, .4f)
            .Add(Shape.Ball(.22f, .26f, .22f, 1).Paint(color, -.2f).Move(0, .11f, 0));

    /// <summary>A small flag of the team, for cars whose body has colours of its own.</summary>
    static Shape Flag(float x, float z)
    {
        var pole = Shape.Tube(.018f, 5, false, new(0, 0, 0), new(0, .95f, 0)).Paint(White, .5f);
        var cloth = Shape.Box(.03f, .3f, .46f, .012f, 0, 2)
            .Warp(p => new(p.X + .05f * Sin(p.Z * 12), p.Y * (1.05f + p.Z * .9f), p.Z))
            .Team();
        var knob = Shape.Ball(.07f, .07f, .07f, 1).Paint(Gold, .9f);
        return pole.Add(cloth.Move(0, .80f, -.24f), knob.Move(0, .98f, 0)).Move(x, .95f, z);
    }
}
