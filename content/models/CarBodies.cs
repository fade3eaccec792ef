using System.Numerics;
using static System.MathF;

namespace Toys;

// What makes each car itself.
static partial class Cars
{
    static Shape Letter(char c)
    {
        // strokes: x, y, width, height, turn
        (float, float, float, float, float)[] strokes = c switch
        {
            'T' => [(0, .07f, .13f, .035f, 0), (0, -.015f, .038f, .15f, 0)], 'A' => [(-.032f, 0, .036f, .18f, -18), (.032f, 0, .036f, .18f, 18), (0, -.025f, .07f, .03f, 0)],
            'X' => [(0, 0, .036f, .19f, 38), (0, 0, .036f, .19f, -38)], _ => [(0, 0, .038f, .175f, 0)],
        };
        var s = new Shape();
        foreach (var (x, y, w, h, turn) in strokes) s.Add(Shape.Box(w, h, .03f, 0).Turn(0, 0, turn).Move(x, y, 0));
        return s;
    }

    static Shape Tile(float width, float length) => Shape.Patch((-width / 2, -length / 2), (width / 2, -length / 2), (width / 2, length / 2), (-width / 2, length / 2));

    static void Taxi(Build car)
    {
        var f = car.F;
        Tub(car);
        car.Add(Hood(car), Screen(car), Bumpers(car), Lamps(car, .38f, .84f, f.Front + .02f), Shape.Box(.42f, .18f, .08f, .07f, 1).Paint(Dark, .3f).Move(0, .76f, f.Front));
        for (int k = -1; k < 2; k++) car.Add(Shape.Box(.05f, .12f, .05f, .02f).Paint(Cream, .6f).Move(k * .11f, .76f, f.Front + .03f));
        // two rows of checks along the sides
        for (int k = 0; k < 9; k++) for (int row = 0; row < 2; row++) car.Add(Tile(.1f, .21f).Turn(0, 0, -90).Paint((k + row) % 2 == 0 ? "#FFFFFF" : Dark, .4f).Move(f.Side + .027f, .82f + row * .1f, -1.2f + k * .21f).Both());
        // and round the rim of the deck, for those who look from above
        for (int k = 0; k < 9; k++) car.Add(Tile(.155f, .245f).Paint(k % 2 == 0 ? "#FFFFFF" : Dark, .4f).Move(f.Side - .06f, 1.003f, -1.36f + k * .245f).Both());
        for (int k = 0; k < 5; k++) car.Add(Tile(.21f, .16f).Paint(k % 2 == 0 ? "#FFFFFF" : Dark, .4f).Move((k - 2) * .21f, 1.005f, -f.Front + .08f));
        // the sign lies low on the hood: on the windscreen it would hide the crew from the front
        var sign = Shape.Box(.86f, .34f, .28f, .1f, 1).Paint("#FFD93B", .8f).Add(Shape.Box(.92f, .08f, .32f, .035f).Paint(Dark, .5f).Move(0, -.17f, 0));
        string word = "TAXI";
        if (Shape.Level > 0) sign.Add(Shape.Box(.56f, .15f, .34f, 0).Paint(Dark, .3f).Move(0, .02f, 0));
        else for (int i = 0; i < 4; i++) foreach (int face in new[] { 1, -1 }) sign.Add(Letter(word[i]).Move((i - 1.5f) * .17f, .015f, .14f).Turn(0, face > 0 ? 0 : 180, 0).Scale(1, 1, 1).Paint(Dark, .3f));
        if (car.Stage == 3) sign.Turn(0, 8, 12).Move(.06f, -.04f, 0);
        car.Add(sign.Move(0, 1.3f, f.Front - .42f));
        if (car.Stage < 3) car.Add(Wheel(f, true).Turn(0, 90, 0).Scale(.66f, .66f, .66f).Move(0, .86f, -f.Front - .08f));
    }

    static void FireEngine(Build car)
    {
        var f = car.F;
        Tub(car);
        // a tall cab, all window in front
        car.Add(Shape.Box(f.Width, .74f, .74f, .16f, 2).Team().Move(0, 1.06f, f.Front - .36f), Shape.Box(f.Width - .16f, .36f, .1f, .08f, 1).Paint(car.Stage == 3 ? "#5C5080" : Glass, 1).Move(0, 1.17f, f.Front), Shape.Box(.1f, .3f, .4f, .05f, 1).Paint(Glass, 1).Move(f.Side - .02f, 1.17f, f.Front - .36f).Both(),
            Shape.Box(f.Width + .03f, .12f, .78f, .05f, 1).Paint("#FFFFFF", .6f).Move(0, .9f, f.Front - .36f), Bumpers(car, "#FFFFFF"), Lamps(car, .44f, .72f, f.Front + .03f, .85f));
        if (car.Stage < 3) car.Add(Beacon("#3D8BFF").Move(.42f, 1.42f, f.Front - .3f));
        car.Add(Beacon("#3D8BFF").Move(-.42f, 1.42f, f.Front - .3f));
        // water cannon
        car.Add(Shape.Cylinder(.17f, .13f, .16f, .03f, 10).Paint(Dark, .5f).Move(0, 1.42f, f.Front - .42f), Shape.Lathe(12, (0, -.2f), (.13f, -.18f), (.14f, 0), (.09f, .5f), (.14f, .6f), (.13f, .66f), (.08f, .64f), (0, .5f)).Turn(68, 0, 0).Paint(Gold, .9f).Move(0, 1.68f, f.Front - .46f));
        // long ladders on both sides reach out behind
        var ladder = new Shape();
        foreach (float y in new[] { -.15f, .15f }) ladder.Add(Shape.Box(.07f, .07f, 2.9f, .025f).Paint("#FFFFFF", .6f).Move(0, y, 0));
        for (int k = 0; k < 8; k++) ladder.Add(Shape.Box(.055f, .26f, .06f, .02f).Paint(Metal, .7f).Move(0, 0, -1.3f + k * .37f));
        car.Add(ladder.Copy().Turn(car.Stage == 3 ? -13 : -7, 0, -18).Move(f.Side + .08f, 1.14f, -.75f), ladder.Turn(-7, 0, 18).Move(-f.Side - .08f, 1.14f, -.75f));
        car.Add(Shape.Torus(.24f, .085f, 14, 6).Turn(90, 0, 0).Paint("#FF9838", .4f).Move(0, .94f, -f.Front - .06f), Shape.Cylinder(.12f, .1f, .12f, .03f, 10).Turn(-90, 0, 0).Paint(Gold, .8f).Move(0, .94f, -f.Front));
        foreach (float z in new[] { -.55f, -.1f }) car.Add(Shape.Ball(.16f, .16f, .06f, 1).Turn(0, 90, 0).Paint(Gold, 1).Move(f.Side + .01f, .66f, z).Both());
    }

    static void TowTruck(Build car)
    {
        var f = car.F;
        Tub(car);
        car.Add(Hood(car, .46f), Screen(car, 1.08f), Bumpers(car, Gold), Lamps(car, .4f, .86f, f.Front + .02f), Shape.Box(.4f, .16f, .08f, .05f, 1).Paint(Dark, .3f).Move(0, .74f, f.Front));
        for (int k = 0; k < 6; k++) car.Add(Shape.Box(.13f, .245f, .05f, 0).Warp(p => p with { X = p.X + p.Y * .7f }).Paint(Dark, .5f).Move((k - 2.5f) * .26f, .5f - (car.Stage == 3 ? .1f : 0), f.Front + .15f));
        // the crane leans out behind, so that it never hides the crew
        car.Add(Shape.Box(.62f, .3f, .3f, .08f, 1).Paint(Dark, .5f).Move(0, 1.02f, -f.Front + .02f), Shape.Box(.17f, 1.35f, .2f, .06f).Move(0, .65f, 0).Turn(-40, 0, 0).Paint(Gold, .7f).Move(.15f, 1.0f, -f.Front + .02f).Both(), Shape.Cylinder(.17f, .17f, .56f, .04f, 12).Turn(0, 0, 90).Move(.28f, 0, 0).Paint("#FF5A4F", .7f).Move(0, 1.98f, -f.Front - .79f));
        car.Add(Shape.Tube(.028f, 5, false, new(0, 1.95f, -f.Front - .92f), new(0, 1.25f, -f.Front - .92f)).Paint(Dark, .3f), Shape.Tube(.055f, 7, false, new(0, 1.25f, 0), new(0, 1.13f, .02f), new(0, 1.01f, .13f), new(0, .89f, .06f), new(0, .9f, -.09f)).Paint(Metal, 1).Move(0, 0, -f.Front - .92f));
        car.Add(Beacon("#FF9838").Move(.36f, 1.34f, f.Screen - .2f).Both());
        // tool boxes, and a wrench as long as the hood
        if (car.Stage < 3) car.Add(Shape.Box(.24f, .32f, .7f, .06f, 1).Paint("#FF5A4F", .6f).Move(f.Side + .1f, .86f, 0).Both(), Shape.Box(.06f, .07f, .24f, .025f).Paint(Metal, .9f).Move(f.Side + .23f, .9f, 0).Both());
        var wrench = Shape.Box(.12f, .07f, .46f, .03f).Add(Shape.Extrude(.07f, .02f, (.17f, .05f), (.12f, .17f), (.05f, .17f), (.05f, .05f), (-.05f, .05f), (-.05f, .17f), (-.12f, .17f), (-.17f, .05f), (-.1f, -.09f), (.1f, -.09f)).Turn(90, 0, 0).Scale(1, 1, -1).Move(0, 0, .27f), Shape.Torus(.09f, .04f, 10, 5).Move(0, 0, -.28f));
        car.Add(wrench.Paint("#FFFFFF", .9f).Turn(11, 28, 0).Move(0, 1.19f, f.Front - .45f));
    }

    static void Fist(Build car)
    {
        var f = car.F;
        Tub(car);
        car.Add(Hood(car, .42f), Screen(car), Lamps(car, .46f, .98f, f.Front - .02f, .9f), Shape.Box(f.Width + .1f, .3f, .3f, .12f, 1).Paint(Metal, .9f).Move(0, .56f, f.Front + .04f));
        // angry brows, pipes that spit, spikes
        car.Add(Shape.Box(.34f, .09f, .2f, .035f).Turn(0, 0, 20).Paint(Dark, .4f).Move(.44f, 1.14f, f.Front - .04f).Both());
        foreach (float z in new[] { -.9f, -.6f }) car.Add(Shape.Tube(.07f, 7, false, new(f.Side + .04f, .7f, z), new(f.Side + .26f, .95f, z - .05f), new(f.Side + .3f, 1.35f, z - .16f)).Paint(Metal, 1).Both(), Shape.Torus(.075f, .028f, 9, 5).Paint(Gold, .9f).Move(f.Side + .3f, 1.38f, z - .17f).Both());
        foreach (float z in new[] { -.15f, .2f }) car.Add(Shape.Lathe(6, (.1f, 0), (0, .28f)).Turn(0, 0, -90).Paint("#FFFFFF", .9f).Move(f.Side + .02f, .72f, z).Both());
        // A boxing glove as wide as the car, on a spring: both are parts of their own, for the punch.
        var glove = Shape.Box(1.16f, .98f, .86f, .4f, Shape.Level == 0 ? 3 : 2).Paint("#FF4D4D", .9f).Move(0, .1f, .5f).Add(Shape.Ball(.42f, .4f, .62f, 2).Turn(0, -16, 0).Paint("#F23F46", .9f).Move(.56f, .22f, .36f), Shape.Cylinder(.4f, .38f, .24f, .08f, 16).Turn(90, 0, 0).Paint("#FFFFFF", .6f).Move(0, .05f, -.06f));
        for (int k = -1; k < 2; k++) glove.Add(Shape.Box(.045f, .46f, .2f, .02f).Paint("#B82B38", .4f).Move(k * .26f, .16f, .87f));
        if (car.Stage > 1) glove.Add(Plaster(.3f).Turn(-60, 0, 20).Move(-.2f, .5f, .72f));
        var spring = new Shape();
        for (int k = 0; k < 4; k++) spring.Add(Shape.Torus(.21f, .055f, 12, 6).Turn(90, 0, 0).Paint("#FFFFFF", .9f).Move(0, 0, k * .1f));
        car.Parts.Add(new Part("spring", 0, .74f, f.Front + .16f, spring));
        car.Parts.Add(new Part("fist", 0, .74f, f.Front + .56f, glove));
    }

    static void Rocket(Build car)
    {
        var f = car.F;
        Tub(car);
        // a rocket's nose for a hood, wings for fenders
        car.Add(Shape.Lathe(18, (.62f, 0), (.6f, .3f), (.5f, .66f)).Turn(90, 0, 0).Scale(1.02f, .62f, 1).Paint("#FFFFFF", .8f).Move(0, .84f, f.Screen - .04f), Shape.Lathe(18, (.5f, .66f), (.34f, .98f), (.15f, 1.2f), (0, 1.26f)).Turn(90, 0, 0).Scale(1.02f, .62f, 1).Paint("#FF4D4D", .9f).Move(0, .84f, f.Screen - .04f),
            Shape.Torus(.51f, .045f, 18, 6).Turn(90, 0, 0).Scale(1.02f, .64f, 1).Paint(Gold, .9f).Move(0, .84f, f.Screen + .62f));
        car.Add(Screen(car, 1.08f), Lamps(car, .27f, 1.0f, f.Screen + .78f, .62f));
        foreach (float x in new[] { .42f, -.42f })
        {
            if (car.Stage == 3 && x < 0) continue;
            car.Add(Shape.Lathe(14, (.18f, 0), (.29f, .06f), (.31f, .5f), (.26f, .95f), (.12f, 1.2f), (0, 1.26f)).Turn(90, 0, 0).Paint("#FFFFFF", .8f).Move(x * 1.1f, .78f, -f.Front - .28f), Shape.Torus(.3f, .05f, 14, 6).Turn(90, 0, 0).Paint("#FF4D4D", .7f).Move(x * 1.1f, .78f, -f.Front + .22f), Shape.Lathe(12, (.2f, .1f), (.3f, -.14f), (.24f, -.16f), (.16f, 0), (0, 0)).Turn(90, 0, 0).Paint(Dark, .6f).Move(x * 1.1f, .78f, -f.Front - .26f));
        }
        // swept wings and two tail fins
        car.Add(Shape.Extrude(.1f, .03f, (0, 0), (0, 1.25f), (.95f, .05f), (.95f, -.35f)).Turn(-90, 0, 0).Scale(1, 1, -1).Move(0, 0, -.35f).Turn(0, 0, 5).Team().Move(f.Side - .02f, .92f, -f.Front + .35f).Both(), Shape.Extrude(.1f, .03f, (0, 0), (.8f, 0), (-.1f, .85f), (-.38f, .85f)).Turn(0, 90, 0).Turn(0, 0, -14).Team().Move(.46f, 1.0f, -f.Front + .1f).Both());
        foreach (var (i, x) in new[] { (2, .42f), (3, -.42f) }) car.Point($"point_ride00{i}", x, .62f, -1.9f, -90);
        foreach (var (i, x, y) in new[] { (4, .46f, .86f), (5, -.46f, .86f), (6, .46f, .70f), (7, -.46f, .70f) }) car.Point($"point_ride00{i}", x, y, -1.95f, -90);
    }

    static void Bat(Build car)
    {
        var f = car.F;
        const string night = "#54407F";
        Tub(car);
        var hood = Hood(car, .44f).Paint(night, .6f);
        car.Add(hood, Screen(car, 1.06f, 1, Dark), Bumpers(car, Dark));
        // a face: slanting eyes, ears, two white teeth
        car.Add(Shape.Extrude(.1f, .02f, (-.2f, .02f), (.02f, -.1f), (.2f, .0f), (.2f, .13f)).Paint("#FFE34D", -1).Move(.33f, .9f, f.Front + .02f).Both(), Shape.Lathe(5, (.02f, 0), (.2f, .02f), (.03f, .56f), (0, .58f)).Scale(1, 1, .55f).Turn(-12, 0, -14).Paint(night, .6f).Move(.42f, 1.1f, f.Front - .42f).Both(),
            Shape.Lathe(5, (.02f, 0), (.11f, .02f), (0, .38f)).Scale(1, 1, .5f).Turn(-12, 0, -14).Paint("#FF8AD8", .4f).Move(.42f, 1.12f, f.Front - .37f).Both(), Shape.Lathe(5, (0, -.24f), (.07f, 0), (0, .02f)).Paint("#FFFFFF", .8f).Move(.2f, .68f, f.Front + .08f).Both(), Shape.Box(.62f, .07f, .06f, .02f).Paint("#2F2748", .4f).Move(0, .71f, f.Front + .01f));
        // spread wings: dark fingers, skin in the team's colour
        (float, float)[] skin = [(0, .55f), (.5f, .62f), (1.2f, .95f), (1.02f, .3f), (1.1f, -.2f), (.76f, .02f), (.62f, -.5f), (.34f, -.12f), (0, -.55f)];
        var wing = Shape.Extrude(.05f, .012f, [.. skin.AsEnumerable().Reverse()]).Turn(90, 0, 0).Team();
        foreach (var (x, z) in new[] { (1.2f, .95f), (1.1f, -.2f), (.62f, -.5f) }) wing.Add(Shape.Tube(.045f, 5, false, new(0, .03f, .5f), new(x * .55f, .06f, .5f + (z - .5f) * .4f), new(x, .03f, z)).Paint(night, .5f));
        car.Add((car.Stage == 3 ? wing.Copy().Turn(0, 0, -22) : wing.Copy().Turn(0, 0, 16)).Move(f.Side - .02f, 1.0f, -.55f), wing.Scale(-1, 1, 1).Turn(0, 0, -16).Move(.02f - f.Side, 1.0f, -.55f));
        foreach (var (name, x) in new[] { ("paoguan01", .62f), ("paoguan02", -.62f) }) car.Point(name, x, 1.12f, .9f);
        car.Add(Shape.Cylinder(.16f, .13f, .16f, .03f, 10).Paint(Dark, .5f).Move(.62f, .96f, .9f).Both());
    }

    static void Roller(Build car)
    {
        var f = car.F;
        Tub(car);
        car.FrontWheels = false;
        car.Add(Hood(car, .56f, .1f), Screen(car, 1.18f), Lamps(car, .42f, 1.1f, f.Front, .8f), Shape.Box(f.Width - .2f, .3f, .3f, .08f, 1).Paint(Dark, .4f).Move(0, .62f, f.Front + .02f));
        // chimney with a cap, hazard stripes, arms that hold the drum
        car.Add(Shape.Cylinder(.11f, .14f, .8f, .03f, 10).Turn(car.Stage == 3 ? 16 : 0, 0, car.Stage == 3 ? 14 : 0).Paint(Dark, .5f).Move(.42f, 1.15f, f.Front - .45f), Shape.Torus(.14f, .05f, 10, 6).Paint(Gold, .9f).Move(.42f + (car.Stage == 3 ? -.2f : 0), 1.93f, f.Front - .45f + (car.Stage == 3 ? .2f : 0)));
        car.Add(Shape.Box(.13f, .24f, 1.15f, .06f, 1).Paint(Gold, .7f).Move(f.Side + .2f, .66f, f.Front - .1f).Both(), Shape.Box(f.Width + .5f, .16f, .16f, .05f).Paint(Gold, .7f).Move(0, .78f, f.Front - .55f), Shape.Cylinder(.14f, .14f, .14f, .03f, 10).Turn(0, 0, -90).Paint(Metal, .9f).Move(f.Side + .2f, .62f, f.Front + .35f).Both());
        for (int k = 0; k < 8; k++) car.Add(Shape.Box(.035f, .25f, .12f, 0).Warp(p => p with { Z = p.Z + p.Y * .7f }).Paint(k % 2 == 0 ? Dark : Gold, .5f).Move(f.Side + .012f, .86f, -1.35f + k * .23f).Both());
        // the drum turns while the car drives
        var drum = Shape.Lathe(20, (0, -.86f), (.34f, -.86f), (.38f, -.8f), (.54f, -.82f), (.6f, -.76f), (.6f, .76f), (.54f, .82f), (.38f, .8f), (.34f, .86f), (0, .86f)).Paint("#B9BEDC", .8f).Turn(0, 0, 90);
        for (int k = 0; k < 10; k++) drum.Add(Shape.Box(1.5f, .07f, .1f, .025f).Move(0, .6f, 0).Turn(k * 36, 0, 0).Paint(k % 2 == 0 ? Gold : "#E4E8FA", .7f));
        car.Parts.Add(new Part("drum", 0, .62f, f.Front + .35f, drum));
    }

    static void Cyber(Build car)
    {
        var f = car.F;
        const string steel = "#C3CDEE", light = "#47F0FF";
        car.Fenders = false;
        Tub(car, s => s.Paint(steel, 1));
        // One straight line from the nose to a peak and down to the tail: flat plates, sharp edges.
        float peak = f.Screen - .18f;
        (float, float)[] plate = [(-f.Front - .06f, .5f), (-f.Front - .06f, .98f), (peak, 1.52f), (peak + .12f, 1.52f), (f.Front + .1f, .82f), (f.Front + .14f, .5f)];
        car.Add(Shape.Extrude(.12f, .03f, [.. plate.AsEnumerable().Reverse()]).Turn(0, -90, 0).Paint(steel, 1).Move(f.Side + .02f, 0, 0).Both(), Shape.Extrude(.06f, .01f, (-f.Front + .2f, .62f), (peak - .05f, .62f), (peak - .05f, 1.3f), (-f.Front + .2f, .9f)).Turn(0, -90, 0).Team().Move(f.Side + .075f, 0, 0).Both());
        car.Add(Shape.Extrude(f.Width, .02f, (f.Front + .1f, .66f), (f.Front + .1f, .84f), (peak + .12f, 1.5f), (peak, 1.42f), (peak + .1f, .8f)).Turn(0, -90, 0).Paint(steel, 1), Shape.Extrude(f.Width - .2f, .01f, (peak + .62f, 1.08f), (peak + .62f, 1.23f), (peak + .16f, 1.5f), (peak + .14f, 1.36f)).Turn(0, -90, 0).Paint("#35305A", 1));
        // one bar of light is its face
        string lamp = car.Stage == 3 ? "#5C6A9A" : light;
        car.Add(Shape.Box(f.Width + .16f, .085f, .08f, .02f).Paint(lamp, car.Stage == 3 ? .3f : -1).Move(0, .86f, f.Front + .13f), Shape.Box(f.Width + .12f, .07f, .06f, .02f).Paint("#FF4D8B", -1).Move(0, .92f, -f.Front - .09f), Shape.Box(.04f, .05f, f.Length - .3f, .01f).Paint(light, -1).Move(f.Side + .1f, .56f, 0).Both(), Shape.Box(f.Width + .1f, .22f, .2f, .05f).Paint(Dark, .4f).Move(0, .5f, f.Front + .1f));
        // six-sided arches
        var arch = Enumerable.Range(0, 5).Select(k => (.60f * Cos(k * PI / 4), .60f * Sin(k * PI / 4))).Concat(Enumerable.Range(0, 5).Reverse().Select(k => (.47f * Cos(k * PI / 4), .47f * Sin(k * PI / 4)))).ToArray();
        foreach (float z in new[] { f.Axle, -f.Axle }) car.Add(Shape.Extrude(.34f, .03f, arch).Turn(0, 90, 0).Paint(Dark, .5f).Move(f.Side + .12f, .42f, z).Both());
        car.Add(Shape.Tube(.02f, 5, false, new(.5f, .95f, -f.Front + .1f), new(.56f, 1.9f, -f.Front)).Paint(Metal, .7f), Shape.Ball(.12f, .12f, .12f, 1).Paint(light, -1).Move(.56f, 1.93f, -f.Front));
    }

    static void Banana(Build car)
    {
        var f = car.F;
        const float half = 2.15f;
        int rows = Shape.Level == 0 ? 25 : Shape.Level == 1 ? 14 : 8, points = Shape.Level == 0 ? 15 : 9;
        static float Step(float a, float b, float x) { x = Math.Clamp((x - a) / (b - a), 0, 1); return x * x * (3 - 2 * x); }
        // A tube that curls up at both ends and is peeled open where the crew sits.
        Vector3[][] Skin(float thin) => [.. Enumerable.Range(0, rows).Select(i =>
        {
            float t = i / (rows - 1f) * 2 - 1, z = t * half, end = Abs(t), radius = .76f * (1 - Pow(end, 3.4f) * .82f) - thin, middle = .66f + .95f * Pow(end, 2.6f);
            float open = Step(-1.5f, -1.2f, z) * (1 - Step(.6f, .95f, z)), reach = PI * (1 - open * .36f);
            return Enumerable.Range(0, points).Select(j => { float a = (j / (points - 1f) * 2 - 1) * reach, r = radius * (1 + .035f * Cos(a * 5)); return new Vector3(Sin(a) * r, middle - Cos(a) * r * .86f, z); }).ToArray();
        })];
        var hull = Shape.Loft(Skin(0)).Paint("#FFD93B", .5f).Map(v => { float end = Abs(v.P.Z) / half; if (end > .9f) v.C = Shape.Rgb("#8C5A2E"); else if (end > .8f) v.C = Shape.Rgb("#D9C94A"); return v; });
        car.Add(hull, Shape.Loft(Skin(.06f), true).Paint("#FFF3C4", .2f), Shape.Cylinder(.15f, .12f, .34f, .04f, 8).Turn(38, 0, 0).Paint("#7A4A2E", .3f).Move(0, 1.6f, half - .06f), Shape.Ball(.26f, .22f, .2f, 1).Paint("#5A4030", .3f).Move(0, 1.62f, -half));
        car.Add(Shape.Lathe(24, (1, 0), (.6f, .005f), (0, .005f)).Scale(.62f, 1, 1.2f).Paint("#FFE9A0", .1f).Move(0, .78f, -.28f));
        Benches(car, .84f);
        // peel folded down on both sides
        foreach (var (z, turn, low) in new[] { (-.95f, 16f, car.Stage == 3 ? 40f : 0), (.15f, -10f, 0f) })
        {
            Shape Peel(float more) => Shape.Box(1.0f, .07f, .74f, .03f, 1, 3).Warp(p => { float t = p.X + .5f; return new(t, p.Y - t * t * .62f + t * .26f, p.Z * (1 - t * t * .85f)); }).Paint("#FFD93B", .5f).Map(v => { if (v.N.Y > .2f) v.C = Shape.Rgb("#FFF3C4"); return v; }).Turn(0, turn, -more);
            car.Add(Peel(low).Move(f.Side + .02f, 1.06f, z), Peel(0).Scale(-1, 1, 1).Move(-f.Side - .02f, 1.06f, z));
        }
        car.Add(Lamps(car, .29f, 1.5f, f.Front - .06f, .95f), Shape.Tube(.03f, 6, false, [.. Enumerable.Range(-3, 7).Select(k => new Vector3(k * .06f, .84f + k * k * .01f, f.Front + .21f - k * k * .006f))]).Paint("#7A4A2E", .3f), Flag(.3f, -f.Front + .02f));
        Puffs(car);
    }

    static void Watermelon(Build car)
    {
        var f = car.F;
        const float rim = 1.0f;
        // Half a melon: striped rind outside, red flesh as the deck.
        float x = f.Side + .1f, z = f.Front + .25f;
        var rind = Shape.Lathe(32, (0, -.86f), (.36f, -.81f), (.66f, -.64f), (.87f, -.38f), (.97f, -.12f), (1, 0)).Scale(x, 1, z).Paint("#3CC24F", .7f);
        rind.PaintFaces(p => Shape.Sector(new(p.X / x, 0, p.Z / z), Shape.Level == 0 ? 32 : 20) % 3 == 0 ? "#1E7D3A" : null);
        car.Add(rind.Move(0, rim, 0), Shape.Lathe(32, (1, 0), (.985f, .05f), (.93f, .05f), (.9f, -.02f)).Scale(x, 1, z).Paint("#F4FFD9", .5f).Move(0, rim, 0), Shape.Lathe(32, (.9f, -.02f), (.86f, -.2f), (0, -.21f)).Scale(x, 1, z).Paint("#FF5468", .4f).Move(0, rim, 0));
        for (int k = 0; k < 16; k++) { var (s, c) = SinCos((k + .5f) * Tau / 16); car.Add(Shape.Ball(.07f, .05f, .12f, 1).Paint(Dark, .9f).Turn(0, Atan2(s * x, c * z) * 57.3f, 0).Move(s * x * .78f, rim - .19f, c * z * .8f)); }
        Benches(car, 1.0f);
        // face, leaf and curl
        car.Add(Lamps(car, .36f, .8f, z - .08f, 1.0f), Shape.Tube(.035f, 6, false, [.. Enumerable.Range(-3, 7).Select(k => new Vector3(k * .07f, .52f + k * k * .011f, z - .15f - k * k * .008f))]).Paint("#14542A", .3f), Shape.Ball(.16f, .1f, .05f, 1).Paint("#FF8AA0", .2f).Move(.62f, .66f, z - .27f).Both());
        car.Add(Shape.Tube(.05f, 6, false, new(0, rim, -z + .06f), new(.04f, rim + .3f, -z - .04f), new(.2f, rim + .42f, -z + .02f)).Paint("#5E8C3A", .3f), Shape.Ball(.5f, .07f, .3f, 2).Turn(0, 30, 18).Paint("#78E070", .3f).Move(-.2f, rim + .3f, -z), Flag(-.45f, -z + .3f));
        Puffs(car);
    }

    /// <summary>Where puffs come out at the wheels.</summary>
    static void Puffs(Build car)
    {
        int i = 1;
        foreach (float z in new[] { car.F.Axle, -car.F.Axle }) foreach (float x in new[] { car.F.Side, -car.F.Side }) car.Point($"point_ride00{i++}", x, .4f, z);
    }
}
