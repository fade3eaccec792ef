using System.Numerics;
using static System.MathF;

namespace Toys;

// Wounds that can be seen from above: dents, soot, holes, plasters, a loose spring. They keep their places, so that damage grows instead of jumping.
static partial class Cars
{
    static Shape Plaster(float size) => Shape.Box(.34f, .04f, 1, .016f).Paint("#FFD9A8", .2f).Add(Shape.Box(.3f, .05f, .34f, .012f).Paint("#FFF1D6", .1f), Shape.Box(1, .04f, .34f, .016f).Paint("#FFD9A8", .2f)).Scale(size, 1, size);

    /// <summary>A torn hole: dark star with a bright rim.</summary>
    static Shape Hole(float size)
    {
        (float, float)[] Jagged(float r) => [.. Enumerable.Range(0, 14).Select(k => (Cos(k * Tau / 14) * r * (k % 2 == 0 ? 1 : .62f + k % 3 * .06f), Sin(k * Tau / 14) * r * (k % 2 == 0 ? 1 : .62f + k % 3 * .06f)))];
        return Shape.Patch(Jagged(size)).Paint("#E8E3F7", .3f).Add(Shape.Patch(Jagged(size * .78f)).Paint("#2F2748", 0).Move(0, .012f, 0));
    }

    static void Damage(Build car, string type)
    {
        if (car.Stage == 1) return;
        var (f, s, stage) = (car.F, car.Body, car.Stage);
        var rnd = new Random(type.Length * 7 + type[0]);
        var dents = Enumerable.Range(0, 9).Select(k => new Vector3((k % 2 == 0 ? 1 : -1) * (.35f + rnd.NextSingle() * .45f), .65f + rnd.NextSingle() * .55f, (rnd.NextSingle() - .5f) * f.Length)).ToArray();
        float depth = stage == 2 ? .09f : .17f, size = stage == 2 ? .46f : .6f;
        int count = stage == 2 ? 4 : 9;
        void Batter(Shape shape, Vector3 at) => shape.Map(v =>
        {
            var p = v.P + at;
            for (int i = 0; i < count; i++)
            {
                float near = 1 - (p - dents[i]).Length() / size;
                if (near <= 0) continue;
                v.P -= Vector3.Normalize(new Vector3(dents[i].X, .3f, dents[i].Z * .4f)) * depth * near;
                float soot = near * (stage == 2 ? .6f : .85f);
                v.C = Vector3.Lerp(v.C, new(.24f, .19f, .33f), soot);
                v.Tint *= 1 - soot;
            }
            if (stage == 3) v.C *= .86f;
            return v;
        });
        Batter(s, default);
        foreach (var part in car.Parts) if (part.Shape != null) Batter(part.Shape, part.At);
        if (Shape.Level == 2) return;

        // on the hood and the flanks, where every car has a surface
        float top = type switch { "outfire" => 1.45f, "cyber" => 1.16f, "roller" => 1.26f, "banana" => 1.42f, "rocket" => 1.17f, "watermelon" => 1.07f, _ => 1.13f }, slope = type is "cyber" ? 28 : type is "outfire" ? 0 : 10;
        float at = type is "watermelon" ? f.Front - .05f : f.Front - .42f;
        s.Add(Plaster(.36f).Turn(slope, 35, 0).Move(-.24f, top + .015f, at));
        s.Add(Hole(.15f).Turn(0, 0, -90).Move(f.Side + .045f, .66f, .12f), Hole(.13f).Turn(0, 0, 90).Move(-f.Side - .045f, .68f, -.25f));
        if (stage < 3) return;
        s.Add(Hole(.2f).Turn(slope, 0, 0).Move(.26f, top + .05f, at), Hole(.19f).Turn(-90, 0, 0).Move(.2f, .74f, -f.Front - .01f));
        // a spring that has jumped out
        s.Add(Shape.Tube(.022f, 5, false, [.. Enumerable.Range(0, 18).Select(k => new Vector3(Cos(k * 1.1f) * .075f + k * .006f, k * .026f, Sin(k * 1.1f) * .075f))]).Paint("#FFFFFF", .9f).Move(.26f, top, at));
        // a board nailed over the worst of it
        s.Add(Shape.Box(.06f, .16f, .8f, .02f).Turn(14, 0, 0).Paint("#D99A5E", .1f).Move(f.Side + .05f, .82f, -.45f), Shape.Box(.06f, .15f, .7f, .02f).Turn(-11, 0, 0).Paint("#C58449", .1f).Move(-f.Side - .05f, .84f, -.2f));
    }
}
