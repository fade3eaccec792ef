using System.Numerics;
using static System.MathF;

namespace Toys;

public static class Scenery
{
    internal static (float, float)[] Circle(float r, int n = 40, float x = 0, float y = 0, float wobble = 0, float phase = 0) =>
        [.. Enumerable.Range(0, n).Select(k => k * Tau / n).Select(a => { float q = r * (1 + wobble * Sin(a * 3 + phase) + wobble * .6f * Sin(a * 5 + phase * 2)); return (x + q * Cos(a), y + q * Sin(a)); })];
    internal static (float, float)[] Star(float r, float inner = .48f) =>
        [.. Enumerable.Range(0, 10).Select(k => (-Sin(k * PI / 5) * r * (k % 2 == 0 ? 1 : inner), Cos(k * PI / 5) * r * (k % 2 == 0 ? 1 : inner)))];
    internal static (float, float)[] Rect(float w, float d, float r) => Shape.Round(r, 6, (-w / 2, -d / 2), (w / 2, -d / 2), (w / 2, d / 2), (-w / 2, d / 2));

    public static Part Arena(int w, int d)
    {
        var rnd = new Random(11);
        var top = new Shape(); var edge = new Shape();
        const string line = "#E9F9C4";
        // lawn: mown squares, a little lighter in the middle
        for (int i = 0; i < w; i++)
            for (int j = 0; j < d; j++)
            {
                float x = i - w / 2f, z = j - d / 2f;
                top.Add(Shape.Patch((x, -z - 1), (x + 1, -z - 1), (x + 1, -z), (x, -z)).Paint((i / 2 + j / 2) % 2 == 0 ? "#A5E06A" : "#98D85C", 0)
                    .Map(v => { v.C *= 1.03f - .10f * new Vector2(v.P.X / w, v.P.Z / d).LengthSquared() * 4; return v; }));
            }
        void Mark(Shape s, string color, float lift = .012f) => top.Add(s.Paint(color, 0).Move(0, lift, 0));
        foreach (var (x, y, r, p) in new[] { (-w * .36f, d * .34f, 1.7f, 0f), (w * .38f, -d * .20f, 1.5f, 2f), (w * .30f, d * .40f, 1.3f, 4f), (-w * .40f, -d * .30f, 1.4f, 1f) })
        {
            Mark(Shape.Patch(Circle(r, 28, x, y, .09f, p)), "#7CC84C", .008f);
            Mark(Shape.Patch(Circle(r * .93f, 28, x, y, .09f, p)), "#F7E3A6", .013f);
        }
        Mark(Shape.Line(.13f, true, Rect(w - 1.6f, d - 1.6f, 1.4f)), line, .02f);
        Mark(Shape.Line(.13f, true, Circle(2.5f, 48)), line, .02f);
        Mark(Shape.Patch(Star(1.7f)), "#BDEE84", .02f);
        // kerb stones
        void Kerb(float x, float z, bool alongX, int k) =>
            edge.Add(Shape.Box(alongX ? 1.17f : .46f, .5f, alongX ? .46f : 1.17f, .1f).Paint(k % 2 == 0 ? "#FF6558" : "#FFF8EA", .4f).Move(x, -.07f, z));
        int nx = (int)Round(w / 1.2f), nz = (int)Round(d / 1.2f);
        for (int i = 0; i < nx; i++) foreach (int s in new[] { -1, 1 }) Kerb((i + .5f) * w / nx - w / 2f, s * (d / 2f + .22f), true, i);
        for (int j = 0; j < nz; j++) foreach (int s in new[] { -1, 1 }) Kerb(s * (w / 2f + .22f), (j + .5f) * d / nz - d / 2f, false, j);
        foreach (int a in new[] { -1, 1 }) foreach (int b in new[] { -1, 1 })
            edge.Add(Shape.Cylinder(.36f, .34f, .55f, .09f, 12).Paint("#FFC928", .6f).Move(a * (w / 2f + .22f), -.28f, b * (d / 2f + .22f)));
        // cut edge: grass icing over soil over rock (only the near and side faces are ever seen)
        float W = w + 1.1f, D = d + 1.1f;
        edge.Add(Shape.Box(W, .6f, D, .22f, 1).Paint("#7ACB4A", 0).Move(0, -.42f, 0));
        edge.Add(Shape.Box(W - .3f, 1.5f, D - .3f, .16f, 1).Paint("#F2B272", 0).Move(0, -1.2f, 0));
        edge.Add(Shape.Box(W - .36f, 1.3f, D - .36f, .2f, 1).Paint("#DE925A", 0).Move(0, -2.4f, 0));
        edge.Add(Shape.Box(W - .6f, 1.1f, D - .6f, .3f, 1).Paint("#BC7052", 0).Move(0, -3.4f, 0));
        void Side(Func<float, float, float, Shape> make, float step, float inset)
        {
            for (float t = -W / 2 + .3f; t < W / 2 - .2f; t += step * (.75f + .5f * rnd.NextSingle())) edge.Add(make(t, -D / 2 + inset, rnd.NextSingle()));
            for (float t = -D / 2 + .3f; t < D / 2 - .2f; t += step * (.75f + .5f * rnd.NextSingle())) foreach (int s in new[] { -1, 1 }) edge.Add(make(s * (W / 2 - inset), t, rnd.NextSingle()));
        }
        Side((x, z, r) => Shape.Box(.62f, .55f + r * .6f, .5f, .24f, 1).Paint("#7ACB4A", 0).Fade(.9f, 1).Move(x, -.62f - r * .26f, z), .72f, .22f);
        Side((x, z, r) => Shape.Box(.35f + r * .45f, .24f + r * .2f, .4f, .1f).Paint(r > .5f ? "#FFD29A" : "#D98F58", 0).Move(x, -1.35f - r * .6f, z), 1.6f, .27f);
        Side((x, z, r) => Shape.Box(.5f + r * .6f, .34f + r * .2f, .5f, .13f).Paint(r > .5f ? "#C27A55" : "#E9A36B", 0).Move(x, -2.5f - r * .5f, z), 1.9f, .30f);
        for (int k = 0; k < w + 1; k++)
            edge.Add(Shape.Lathe(7, (0, -1.2f - rnd.NextSingle() * 1.5f), (.45f, -.7f), (.85f, 0), (0, .2f)).Paint(k % 2 == 0 ? "#BC7052" : "#A4604F", 0).Move(k - w / 2f, -3.6f, -D / 2 + 1.1f));
        // tufts, flowers, pebbles
        for (int k = 0; k < w * d / 5; k++)
        {
            float x = (rnd.NextSingle() - .5f) * (w - 1), z = (rnd.NextSingle() - .5f) * (d - 1);
            int kind = rnd.Next(6);
            if (kind < 3) for (int b = 0; b < 3; b++) top.Add(Shape.Lathe(4, (.05f, 0), (.04f, .1f), (0, .22f)).Turn(b * 20 - 20, b * 50, b * 24 - 24).Paint("#76C748", 0).Move(x + b * .08f - .08f, 0, z));
            else if (kind < 5) top.Add(Shape.Cylinder(.075f, .06f, .05f, .02f, 6).Paint(kind == 3 ? "#FFFFFF" : "#FF9EC4", 0).Move(x, 0, z), Shape.Cylinder(.035f, .03f, .07f, .01f, 5).Paint("#FFD34D", 0).Move(x, 0, z));
            else top.Add(Shape.Box(.22f, .14f, .18f, .06f).Turn(0, k * 40, 0).Paint("#EEF0DC", 0).Move(x, .03f, z));
        }
        // the camera always looks down and towards +Z: drop the inside, the far side and the undersides
        edge.Cut((m, n) => n.Y < -.6f || n.Z > .8f && m.Y < -.4f || m.Y < -.1f && n.Y > .5f && Abs(m.X) < W / 2 - .8f && Abs(m.Z) < D / 2 - .8f);
        return new Part("arena").Add(new Part("ground", 0, 0, 0, top), new Part("edge", 0, 0, 0, edge));
    }

    public static Part Cloud(string name, int seed)
    {
        var rnd = new Random(seed);
        var s = new Shape();
        for (int k = 0; k < 5; k++)
        {
            float t = k / 4f - .5f, r = 1.5f - 1.5f * Abs(t) + rnd.NextSingle() * .35f;
            s.Add(Shape.Ball(r * 2, r * 1.6f, r * 2, 2).Paint("#FFFFFF", -.55f).Move(t * 5, r * .5f, (rnd.NextSingle() - .5f) * 1.2f));
        }
        return new Part(name).Add(new Part("puff", 0, 0, 0, s));
    }

    public static Part Podium() => new Part("podium").Add(new Part("stand", 0, 0, 0,
        Shape.Lathe(44, (2.35f, -.05f), (2.35f, .22f), (2.27f, .30f), (0, .30f)).Paint("#FFF8EA", .5f)
            .Add(Shape.Lathe(44, (2.1f, .28f), (2.1f, .45f), (2.02f, .52f), (0, .52f)).Paint("#FF6558", .6f))
            .Add(Shape.Lathe(44, (1.82f, .5f), (1.82f, .54f), (1.78f, .56f), (0, .56f)).Paint("#FFD95E", .4f))
            .Add(Shape.Line(.07f, true, Circle(1.55f, 44)).Paint("#FFF0B0", .3f).Move(0, .575f, 0))));

    /// <summary>Round garden island of the home scene.</summary>
    public static Part Garden()
    {
        var rnd = new Random(5);
        const float R = 6.2f;
        var s = Shape.Lathe(48, (R - .15f, -.4f), (R, -.22f), (R - .05f, -.06f), (R - .25f, 0), (4.6f, .0f)).Paint("#8FD553", 0)
            .Add(Shape.Lathe(48, (4.6f, 0), (3.4f, .01f), (0, .01f)).Paint("#A5E06A", 0))
            .Add(Shape.Lathe(24, (0, -6), (1.6f, -4.6f), (3.4f, -3f), (4.9f, -1.6f), (R - .35f, -.4f)).Paint("#E9A468", 0).Fade(.7f, 1.05f));
        for (int k = 0; k < 34; k++)
        {
            float a = k * Tau / 34, r = rnd.NextSingle();
            s.Add(Shape.Box(1.0f, .7f + r * .6f, .6f, .28f, 1).Paint("#8FD553", 0).Fade(.9f, 1).Turn(0, 90 - a * 57.3f, 0).Move(Cos(a) * (R - .25f), -.45f - r * .25f, Sin(a) * (R - .25f)));
        }
        var sand = Shape.Patch(Circle(3.0f, 40, 0, 0, .025f)).Add(Shape.Patch(Shape.Round(.3f, 4, (-.95f, 2f), (.95f, 2f), (1.25f, 6.0f), (-1.25f, 6.0f)))).Paint("#F7E3A6", 0).Move(0, .03f, 0);
        for (int k = 0; k < 60; k++)
        {
            float a = rnd.NextSingle() * Tau, r = 3.5f + rnd.NextSingle() * 2.2f, x = Cos(a) * r, z = Sin(a) * r;
            if (Abs(x) < 1.5f && z < 0) continue;
            if (k % 3 > 0) for (int b = 0; b < 3; b++) s.Add(Shape.Lathe(4, (.05f, 0), (.04f, .1f), (0, .22f)).Turn(b * 20 - 20, b * 50, b * 24 - 24).Paint("#6FC247", 0).Move(x + b * .08f - .08f, 0, z));
            else s.Add(Shape.Cylinder(.09f, .07f, .06f, .02f, 7).Paint(k % 2 == 0 ? "#FFFFFF" : "#FF9EC4", 0).Move(x, 0, z), Shape.Cylinder(.04f, .035f, .085f, .01f, 6).Paint("#FFD34D", 0).Move(x, 0, z));
        }
        // round bushes along the back
        for (int k = 0; k < 9; k++)
        {
            float a = PI * (.08f + k * .105f), r = .75f + rnd.NextSingle() * .5f;
            s.Add(Shape.Ball(r * 2, r * 1.7f, r * 2, 2).Paint(k % 2 == 0 ? "#6FD465" : "#8BE070", .1f).Fade(.82f, 1.08f).Move(Cos(a) * 5.1f, r * .4f, Sin(a) * 5.1f));
        }
        return new Part("garden").Add(new Part("land", 0, 0, 0, s)).Bake(.6f, .6f, false).Add(new Part("sand", 0, 0, 0, sand));     // flat marks after the bake: they would darken the lawn below
    }

    /// <summary>Two poles with a string of flags; looks along +Z.</summary>
    public static Part Bunting()
    {
        string[] c = ["#FF6558", "#FFC928", "#3D9BFF", "#FFFFFF", "#A46BFF", "#2FD0B5"];
        var s = new Shape();
        foreach (float x in new[] { -2.65f, 2.65f })
            s.Add(Shape.Cylinder(.09f, .07f, 4.1f, .02f, 10).Paint("#FFF8EA", .5f).Move(x, 0, 0), Shape.Ball(.28f, .28f, .28f, 2).Paint("#FFC928", .9f).Move(x, 4.2f, 0), Shape.Cylinder(.24f, .2f, .16f, .05f, 12).Paint("#FF6558", .5f).Move(x, 0, 0));
        Vector3 Rope(float t) => new(-2.65f + 5.3f * t, 4.0f - .9f * 4 * t * (1 - t), 0);
        s.Add(Shape.Tube(.025f, 5, false, [.. Enumerable.Range(0, 15).Select(k => Rope(k / 14f))]).Paint("#FFF8EA", .2f));
        for (int k = 0; k < 11; k++)
        {
            var p = Rope((k + .5f) / 11);
            s.Add(Shape.Extrude(.035f, .01f, (-.21f, 0), (0, -.46f), (.21f, 0)).Turn(k % 3 * 8 - 8, 0, (k - 5) * 4.2f).Paint(c[k % 6], .4f).Move(p.X, p.Y, 0));
        }
        return new Part("bunting").Add(new Part("flags", 0, 0, 0, s));
    }

    public static Part Balloon(string name, string a, string b)
    {
        var s = Shape.Lathe(20, (.34f, -1.9f), (.62f, -1.45f), (1.25f, -.6f), (1.5f, .1f), (1.42f, .7f), (1.05f, 1.2f), (.5f, 1.47f), (0, 1.55f)).Paint(a, .5f)
            .PaintFaces(p => Shape.Sector(p, 10) % 2 == 0 ? b : null).Fade(.85f, 1.05f);
        s.Add(Shape.Box(.52f, .42f, .52f, .09f, 1).Paint("#C98A55", .2f).Move(0, -2.75f, 0), Shape.Box(.58f, .1f, .58f, .05f).Paint("#FFF1D6", .2f).Move(0, -2.55f, 0));
        foreach (var (x, z) in new[] { (-1, -1), (1, -1), (1, 1), (-1, 1) }) s.Add(Shape.Tube(.018f, 4, false, new(x * .22f, -2.55f, z * .22f), new(x * .3f, -1.85f, z * .3f)).Paint("#FFF1D6"));
        return new Part(name).Add(new Part("envelope", 0, 0, 0, s));
    }

    public static Part Marker() => new Part("marker").Add(new Part("ring", 0, 0, 0,
        Shape.Line(.16f, true, Circle(1.75f, 44)).Paint("#FFFFFF", 0).Add(Shape.Patch((.3f, -2.05f), (-.3f, -2.05f), (0, -2.5f)).Paint("#FFFFFF", 0))));

    // ---- effects are solid toys too: they pop up, then shrink to nothing (no soft particles)
    public static Part Puff(string name, string a, string b)
    {
        var s = new Shape();
        foreach (var (x, y, z, r) in new[] { (0f, .1f, 0f, .62f), (.3f, .22f, .1f, .42f), (-.28f, .2f, .12f, .46f), (.05f, .42f, -.1f, .4f), (-.1f, .1f, -.32f, .38f), (.26f, .02f, -.24f, .34f) })
            s.Add(Shape.Ball(r, r, r, 2).Paint(r > .41f ? a : b, -.5f).Fade(.92f, 1.05f).Move(x, y, z));
        return new Part(name).Add(new Part("puffs", 0, 0, 0, s));
    }
    public static Part Spark() => new Part("spark").Add(new Part("flash", 0, 0, 0,
        Shape.Extrude(.1f, .03f, [.. Star(.55f, .5f)]).Paint("#FFC928", -1).Add(Shape.Extrude(.16f, .03f, [.. Star(.34f, .5f)]).Paint("#FFF6C8", -1))));
    public static Part Ball() => new Part("ball").Add(new Part("iron", 0, 0, 0, Shape.Ball(.3f, .3f, .3f, 2).Paint("#4B4370", 1)));
}
