using System.Numerics;
using static System.MathF;

namespace Toys;

/// <summary>Outlines that many recipes share, and decorations.</summary>
public static class Scenery
{
    internal static (float, float)[] Circle(float r, int n = 40, float x = 0, float y = 0, float wobble = 0, float phase = 0) =>
        [.. Enumerable.Range(0, n).Select(k => k * Tau / n).Select(a => { float q = r * (1 + wobble * Sin(a * 3 + phase) + wobble * .6f * Sin(a * 5 + phase * 2)); return (x + q * Cos(a), y + q * Sin(a)); })];
    internal static (float, float)[] Star(float r, float inner = .48f) =>
        [.. Enumerable.Range(0, 10).Select(k => (-Sin(k * PI / 5) * r * (k % 2 == 0 ? 1 : inner), Cos(k * PI / 5) * r * (k % 2 == 0 ? 1 : inner)))];
    internal static (float, float)[] Rect(float w, float d, float r) => Shape.Round(r, 6, (-w / 2, -d / 2), (w / 2, -d / 2), (w / 2, d / 2), (-w / 2, d / 2));

    public static Part Podium() => new Part("podium").Add(new Part("stand", 0, 0, 0,
        Shape.Lathe(44, (2.35f, -.05f), (2.35f, .22f), (2.27f, .30f), (0, .30f)).Paint("#FFF8EA", .5f)
            .Add(Shape.Lathe(44, (2.1f, .28f), (2.1f, .45f), (2.02f, .52f), (0, .52f)).Paint("#FF6558", .6f))
            .Add(Shape.Lathe(44, (1.82f, .5f), (1.82f, .54f), (1.78f, .56f), (0, .56f)).Paint("#FFD95E", .4f))
            .Add(Shape.Line(.07f, true, Circle(1.55f, 44)).Paint("#FFF0B0", .3f).Move(0, .575f, 0))));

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

    internal static Shape Balloon(string a, string b)
    {
        var s = Shape.Lathe(20, 10, (.34f, -1.9f), (.62f, -1.45f), (1.25f, -.6f), (1.5f, .1f), (1.42f, .7f), (1.05f, 1.2f), (.5f, 1.47f), (0, 1.55f)).Paint(a, .5f)
            .PaintFaces(p => Shape.Sector(p, 10) % 2 == 0 ? b : null).Fade(.85f, 1.05f);
        s.Add(Shape.Box(.52f, .42f, .52f, .09f, 1).Paint("#C98A55", .2f).Move(0, -2.75f, 0), Shape.Box(.58f, .1f, .58f, .05f).Paint("#FFF1D6", .2f).Move(0, -2.55f, 0));
        foreach (var (x, z) in new[] { (-1, -1), (1, -1), (1, 1), (-1, 1) }) s.Add(Shape.Tube(.018f, 4, false, new(x * .22f, -2.55f, z * .22f), new(x * .3f, -1.85f, z * .3f)).Paint("#FFF1D6"));
        return s;
    }

    /// <summary>Floats on the sea beside an island.</summary>
    internal static Shape Boat(string hull, string sail) =>
        Shape.Ball(1.5f, 1.3f, 3.4f, 2).Cut((m, _) => m.Y > .1f).Paint(hull, .5f).Add(Shape.Box(1.3f, .12f, 3f, .04f).Paint("#F2D2A0", .2f), Shape.Cylinder(.07f, .05f, 3.6f, .01f, 6).Paint("#FFF8EA", .3f),
            Shape.Extrude(.06f, .02f, (.12f, .6f), (1.7f, .7f), (.12f, 3.4f)).Turn(0, 90, 0).Paint(sail, .3f), Shape.Extrude(.06f, .02f, (-.12f, .8f), (-.12f, 3f), (-1.2f, .8f)).Turn(0, 90, 0).Paint("#FFF8EA", .3f));
}
