using System.Numerics;
using static System.MathF;
using static Toys.Colors;

namespace Toys;

/// <summary>
/// The scenes outside the matches, each one model: home, merge stage, workshop, cave, lottery. Here: what they share.
/// Cameras look from the south and down. What moves is a part of its own; its moves all fit into one long clip.
/// </summary>
public static partial class Places
{
    /// <summary>Seconds until the scenery begins anew.</summary>
    const float Round = 24;

    /// <summary>Made as simple as for the battle camera: things in the background.</summary>
    static Shape Far(Func<Shape> make)
    {
        int level = Shape.Level;
        Shape.Level = 1;
        try { return make(); }
        finally { Shape.Level = level; }
    }

    /// <summary>All cameras look down and north.</summary>
    static bool Unseen(Vector3 middle, Vector3 normal) => normal.Y < -.5f || normal.Z > .75f;

    static Shape At(Shape shape, float x, float y, float z, float turn = 0, float size = 1) =>
        shape.Scale(size).Turn(0, turn, 0).Move(x, y, z);

    /// <summary>All shapes of a model in one.</summary>
    static Shape Whole(Part part)
    {
        var all = new Shape();
        foreach (var (p, world) in part.Walk())
            if (p.Shape is { } s)
                all.Add(s.Copy().Map(v =>
                {
                    v.P = Vector3.Transform(v.P, world);
                    v.N = Vector3.TransformNormal(v.N, world);
                    return v;
                }));
        return all;
    }

    static Shape Bush(float r, bool light) => Bush(r, light ? "#8BE070" : "#6FD465");
    static Shape Bush(float r, string color) => Shape.Ball(r * 2, r * 1.7f, r * 2, 2).Paint(color, .1f).Fade(.82f, 1.08f).Move(0, r * .4f, 0);

    static Shape Tree(float h, string crown = Green, string light = "#78E070") =>
        Shape.Lathe(8, (.2f, 0), (.14f, h * .5f), (0, h * .5f)).Paint("#B97845", .1f).Add(
            Shape.Ball(h * .75f, h * .62f, h * .75f, 2).Paint(crown, .1f).Fade(.8f, 1.1f).Move(0, h * .68f, 0),
            Shape.Ball(h * .45f, h * .4f, h * .45f, 2).Paint(light, .1f).Fade(.85f, 1.1f).Move(h * .24f, h * .5f, -h * .18f));

    /// <summary>Post, lamp, hood.</summary>
    static Shape Lantern(float h, string light) => Shape.Cylinder(.07f, .05f, h, .01f, 8).Paint(Dark, .5f).Add(
        Shape.Ball(.34f, .4f, .34f, 2).Paint(light, -1).Move(0, h + .14f, 0),
        Shape.Lathe(8, (.22f, 0), (.05f, .14f), (0, .16f)).Paint(Dark, .5f).Move(0, h + .3f, 0));

    /// <summary>A round island: flat top at height 0, overhanging edge, soil that runs to a point.</summary>
    static Shape Island(float r, string top, string rim, string soil, Random random)
    {
        const float depth = 5;
        var s = Shape.Lathe(48, (r - .15f, -.4f), (r, -.22f), (r - .05f, -.06f), (r - .25f, 0), (r * .7f, 0)).Paint(rim, 0).Add(
            Shape.Lathe(48, (r * .7f, 0), (r * .4f, .005f), (0, .005f)).Paint(top, 0),
            Shape.Lathe(24, (0, -depth), (r * .3f, -depth * .75f), (r * .6f, -depth * .45f), (r * .82f, -depth * .22f), (r - .35f, -.4f))
                .Paint(soil, 0)
                .Fade(.7f, 1.05f));

        // lumps of turf hang over the edge
        int n = (int)(r * 5);
        for (int k = 0; k < n; k++)
        {
            float a = k * Tau / n, q = random.NextSingle();
            s.Add(Shape.Box(1.25f, .7f + q * .6f, .6f, .28f, 1)
                .Paint(rim, 0)
                .Fade(.9f, 1)
                .Turn(0, 90 - a * 57.3f, 0)
                .Move(Cos(a) * (r - .25f), -.45f - q * .25f, Sin(a) * (r - .25f)));
        }
        return s;
    }

    static Shape Clouds(Random random, int count, float radius, float y) => Far(() =>
    {
        var s = new Shape();
        for (int k = 0; k < count; k++)
        {
            float a = PI * (.05f + .9f * (k + .5f) / count), far = radius * (1 + random.NextSingle() * .3f);
            for (int i = 0; i < 4; i++)
            {
                float r = 1.7f + random.NextSingle();
                s.Add(Shape.Ball(r * 2, r * 1.5f, r * 2, 2)
                    .Paint(White, -.55f)
                    .Move(Cos(a) * far + (i - 1.5f) * 2, y + k % 3 * 1.6f + i % 2 * .7f, Sin(a) * far));
            }
        }
        return s.Cut(Unseen);
    });

    /// <summary>A small guest who likes to watch.</summary>
    static Shape Chick(string color)
    {
        var s = Shape.Ball(.52f, .5f, .52f, 2).Paint(color, .3f).Move(0, .26f, 0).Add(
            Shape.Ball(.4f, .38f, .4f, 2).Paint(color, .3f).Move(0, .62f, -.04f));

        // beak, eyes, wings
        s.Add(
            Shape.Lathe(5, (.07f, 0), (0, .13f)).Turn(-90, 0, 0).Paint("#FF8F2B", .4f).Move(0, .6f, -.22f),
            Shape.Ball(.07f, .09f, .05f, 1).Paint("#3B2F4A", .9f).Move(.1f, .68f, -.2f).Both(),
            Shape.Ball(.1f, .26f, .24f, 1).Turn(0, 0, 40).Paint(color, .3f).Fade(.85f, .95f).Move(.28f, .34f, 0).Both());

        // comb
        return s.Add(Shape.Lathe(5, (.05f, 0), (0, .12f)).Paint(Coral, .3f).Move(0, .8f, -.02f));
    }

    /// <summary>Lamps on a rope that hangs between two points.</summary>
    static Shape Lights(Vector3 from, Vector3 to, float sag, int count, params string[] colors)
    {
        Vector3 At(float t) => Vector3.Lerp(from, to, t) - new Vector3(0, sag * 4 * t * (1 - t), 0);
        var s = Shape.Tube(.025f, 4, false, [.. Enumerable.Range(0, 13).Select(k => At(k / 12f))]).Paint(Dark, .1f);
        for (int k = 0; k < count; k++)
        {
            var p = At((k + .5f) / count);
            s.Add(Shape.Ball(.2f, .25f, .2f, 1).Paint(colors[k % colors.Length], -.9f).Move(p.X, p.Y - .14f, p.Z));
        }
        return s;
    }
}
