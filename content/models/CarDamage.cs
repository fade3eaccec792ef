using System.Numerics;
using static System.MathF;
using static Toys.Colors;

namespace Toys;

// Wounds that can be seen from above: dents, soot, holes, plasters, a loose spring. They keep their places, so that damage grows instead of jumping.
public static partial class Cars
{
    static void Damage(Car car, string type)
    {
        if (!car.IsDamaged) return;
        Dent(car, type);
        if (Shape.Level == 2) return;

        // on the hood and the flanks, where every car has a surface
        float top = type switch
        {
            "outfire" => 1.45f,
            "cyber" => 1.16f,
            "roller" => 1.26f,
            "banana" => 1.42f,
            "rocket" => 1.17f,
            "watermelon" => 1.07f,
            _ => 1.13f,
        };
        float slope = type switch { "cyber" => 28, "outfire" => 0, _ => 10 };
        float hood = car.Front - (type == "watermelon" ? .05f : .42f);
        car.Add(
            Plaster(.36f).Turn(slope, 35, 0).Move(-.24f, top + .015f, hood),
            Hole(.15f).Turn(0, 0, -90).Move(car.Side + .045f, .66f, .12f),
            Hole(.13f).Turn(0, 0, 90).Move(-car.Side - .045f, .68f, -.25f));
        if (!car.IsWreck) return;

        // more holes, in the hood and behind
        car.Add(
            Hole(.2f).Turn(slope, 0, 0).Move(.26f, top + .05f, hood),
            Hole(.19f).Turn(-90, 0, 0).Move(.2f, .74f, car.Tail - .01f));

        // a spring that has jumped out
        var spring = Enumerable.Range(0, 18).Select(k => new Vector3(Cos(k * 1.1f) * .075f + k * .006f, k * .026f, Sin(k * 1.1f) * .075f));
        car.Add(Shape.Tube(.022f, 5, false, [.. spring]).Paint(White, .9f).Move(.26f, top, hood));

        // a board on each side, nailed over the worst of it
        car.Add(
            Shape.Box(.06f, .16f, .8f, .02f).Turn(14, 0, 0).Paint(LightWood, .1f).Move(car.Side + .05f, .82f, -.45f),
            Shape.Box(.06f, .15f, .7f, .02f).Turn(-11, 0, 0).Paint("#C58449", .1f).Move(-car.Side - .05f, .84f, -.2f));
    }

    /// <summary>Presses the body in at some places and blackens it there: the same places for a car at every stage.</summary>
    static void Dent(Car car, string type)
    {
        var (count, size, depth, black) = car.IsWreck ? (9, .6f, .17f, .85f) : (4, .46f, .09f, .6f);
        var random = new Random(type.Length * 7 + type[0]);
        var dents = Enumerable.Range(0, count).Select(k => new Vector3(
            (k % 2 == 0 ? 1 : -1) * (.35f + random.NextSingle() * .45f),
            .65f + random.NextSingle() * .55f,
            (random.NextSingle() - .5f) * car.Length)).ToArray();

        Batter(car.Body, default);
        foreach (var part in car.Parts)
            if (part.Shape != null) Batter(part.Shape, part.At);

        void Batter(Shape shape, Vector3 at) => shape.Map(v =>
        {
            var p = v.P + at;
            foreach (var dent in dents)
            {
                float near = 1 - (p - dent).Length() / size;
                if (near <= 0) continue;
                v.P -= Vector3.Normalize(new Vector3(dent.X, .3f, dent.Z * .4f)) * depth * near;
                float soot = near * black;
                v.C = Vector3.Lerp(v.C, new(.24f, .19f, .33f), soot);
                v.Tint *= 1 - soot;
            }
            if (car.IsWreck) v.C *= .86f;
            return v;
        });
    }

    /// <summary>Two strips across each other, with a pad.</summary>
    static Shape Plaster(float size) =>
        Shape.Box(.34f, .04f, 1, .016f).Paint("#FFD9A8", .2f)
            .Add(
                Shape.Box(.3f, .05f, .34f, .012f).Paint(Cream, .1f),
                Shape.Box(1, .04f, .34f, .016f).Paint("#FFD9A8", .2f))
            .Scale(size, 1, size);

    /// <summary>A torn hole: dark star with a bright rim.</summary>
    static Shape Hole(float size)
    {
        return Star(size).Paint("#E8E3F7", .3f).Add(Star(size * .78f).Paint("#2F2748", 0).Move(0, .012f, 0));

        static Shape Star(float size) => Shape.Patch([.. Enumerable.Range(0, 14).Select(k =>
        {
            float ray = k % 2 == 0 ? 1 : .62f + k % 3 * .06f;
            return (Cos(k * Tau / 14) * size * ray, Sin(k * Tau / 14) * size * ray);
        })]);
    }
}
