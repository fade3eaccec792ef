using System.Numerics;
using static System.MathF;

namespace Toys;

// What is painted on the ground of each arena: its landmarks. They lie between the obstacles that stay, never below them.
partial class Arenas
{
    static void RaceTrack(GroundPaint paint, Theme theme)
    {
        paint.Track(1, theme.Spot.Rim, 39, 45, 10, 7.2f);
        paint.Track(2, "#EDCF92", 39, 45, 10, 6.4f);
        paint.Track(3, theme.Spot.Middle, 39, 45, 10, 4.6f);
        paint.Dashes(4, "#FFFFFF", .3f, 1.8f, Scenery.Rect(39, 45, 10));
        foreach (int side in new[] { -1, 1 }) paint.Chequers(5, "#4B4370", "#FFFFFF", 0, 22.5f * side, 3, 7, .92f);
        Plaza(paint, theme, 5.4f);
        paint.Area(4, theme.Line, Scenery.Star(3.6f));
        foreach (var (x, z, r) in new[] { (-9.5f, 10f, 3.2f), (9, -10.5f, 3.6f) })
        {
            paint.Spot(1, theme.Spot.Rim, "#8FE3F0", x, z, r);
            paint.Disc(3, "#63CFE8", x + .2f, z - .2f, r * .66f, .09f);
        }
    }

    /// <summary>A round place with stones in two colours.</summary>
    static void Plaza(GroundPaint paint, Theme theme, float r, int layer = 1)
    {
        const int stones = 28;
        paint.Disc(layer, theme.Light, 0, 0, r + .5f);
        for (int k = 0; k < stones; k++)
        {
            (float, float) At(float q, float at) => (Cos((k + at) * Tau / stones) * q, Sin((k + at) * Tau / stones) * q);
            paint.Area(layer + 1, k % 2 == 0 ? theme.Kerb.A : theme.Kerb.B, At(r, 0), At(r + .8f, 0), At(r + .8f, 1), At(r, 1));
        }
        paint.KeepBare(r + 1, (0, 0));
    }

    static void River(GroundPaint paint, Theme theme)
    {
        (float, float)[] bed = [.. Enumerable.Range(-14, 29).Select(k => (k * 1.86f, Sin(k * .45f) * 2.2f))];
        paint.Road(1, theme.Spot.Rim, 7, bed);
        paint.Line(2, "#F2FFFA", 6, bed);
        paint.Line(3, theme.Spot.Middle, 5.2f, bed);
        paint.Line(4, "#5FD3DC", 2.6f, bed);
        // A bridge of planks in the middle, and two fords with stepping stones.
        for (int k = 0; k < 9; k++) paint.Box(5, k % 2 == 0 ? "#E8A866" : "#D9965A", 0, (k - 4) * 1.1f, 6.4f, 1.02f);
        foreach (float x in new[] { -3.4f, 3.4f }) paint.Box(5, "#B97845", x, 0, .4f, 10);
        for (int k = -2; k < 3; k++) foreach (int side in new[] { -1, 1 }) paint.Disc(5, "#E9E4F5", side * 14 + k % 2 * .5f, Sin(side * 3.39f) * 2.2f + k * 1.25f, .55f, .05f);
        paint.Spot(1, theme.Spot.Rim, theme.Spot.Middle, -17, -20, 4);
        paint.Spot(1, theme.Spot.Rim, theme.Spot.Middle, 16, 21, 4.4f);
        Towels(paint, 15, -21);
        Towels(paint, -16, 21);
    }

    /// <summary>None is red and white: such ground falls.</summary>
    static void Towels(GroundPaint paint, float x, float z)
    {
        foreach (var (dx, turn, a, b) in new[] { (-2.6f, 14, "#2FBFA4", "#FFF8EA"), (.4f, -8, "#3D9BFF", "#FFF8EA"), (3.3f, 6, "#FFC928", "#FF8FC0") })
        {
            paint.Box(1, a, x + dx, z, 2, 3.6f, turn);
            foreach (int k in new[] { -1, 0, 1 }) paint.Box(2, b, x + dx - Sin(turn * PI / 180) * k * 1.1f, z + Cos(turn * PI / 180) * k * 1.1f, 2, .5f, turn);
        }
    }

    static void Fields(GroundPaint paint, Theme theme)
    {
        (float, float)[][] lanes = [[(-Width, 0), (Width, 0)], [(0, -Depth), (0, Depth)]];
        foreach (var lane in lanes) paint.Road(1, "#D9B36A", 5.4f, lane);
        foreach (var lane in lanes) paint.Line(2, "#EBCB86", 4.6f, lane);
        foreach (var lane in lanes) foreach (float side in new[] { -1.1f, 1.1f }) paint.Line(3, "#D9B36A", .5f, [.. lane.Select(p => p.Item1 == 0 ? (side, p.Item2) : (p.Item1, side))]);
        Plaza(paint, theme, 4.6f, layer: 4);
        paint.Disc(6, "#EBCB86", 0, 0, 4.6f);
        paint.Area(7, "#F7E3A6", Scenery.Star(3));
        foreach (var (x, z, w, d, crop) in new[] { (13f, 21f, 17, 13, "#FFC94A"), (-13, -21, 17, 13, "#FFC94A"), (-14, 22, 15, 11, "#6FBF4A"), (14, -22, 15, 11, "#6FBF4A") })
        {
            paint.Box(1, theme.Spot.Rim, x, z, w + .7f, d + .7f);
            paint.Box(2, theme.Spot.Middle, x, z, w, d);
            for (float row = 1 - d / 2f; row < d / 2f; row += 2) paint.Box(3, crop, x, z + row, w - 1, .9f);
        }
    }

    static void LandingPlace(GroundPaint paint, Theme theme)
    {
        paint.Track(1, "#7F7BA6", 40, 48, 9, 6.8f);
        paint.Track(2, "#8F8BB5", 40, 48, 9, 6);
        paint.Dashes(3, "#FFE27A", .36f, 2, Scenery.Rect(40, 48, 9));
        paint.Disc(1, "#7F7BA6", 0, 0, 6.9f);
        paint.Disc(2, "#A8A9C9", 0, 0, 6.4f);
        paint.Ring(3, "#FFC928", 0, 0, 5.6f, .5f);
        foreach (float x in new[] { -1.7f, 1.7f }) paint.Box(4, "#FFFFFF", x, 0, 1, 6);
        paint.Box(4, "#FFFFFF", 0, 0, 2.4f, 1);
        paint.KeepBare(7, (0, 0));
        foreach (var (x, z) in new[] { (-11f, 15f), (11, -15) }) Hazard(paint, x, z, 9, 5);
    }

    /// <summary>A place that nobody should park on.</summary>
    static void Hazard(GroundPaint paint, float x, float z, float w, float d)
    {
        paint.Box(1, "#FFC928", x, z, w, d);
        paint.Box(3, "#A8A9C9", x, z, w - 1.4f, d - 1.4f);
        for (float k = -w / 2 + .6f; k < w / 2 - .4f; k += 1.4f) paint.Area(2, "#4B4370", (x + k - .35f, z - d / 2), (x + k + .35f, z - d / 2), (x + k + .75f, z + d / 2), (x + k + .05f, z + d / 2));
        paint.KeepBare(d / 2, (x - w / 2, z), (x + w / 2, z));
    }

    static void FrozenLake(GroundPaint paint, Theme theme)
    {
        paint.Disc(1, "#FFFFFF", 0, 0, 10.2f, .05f);
        paint.Disc(2, "#8FD0F2", 0, 0, 9.4f, .05f);
        paint.Disc(3, "#A9E0F7", 0, 0, 8.4f, .05f);
        paint.Ring(4, "#D6F3FF", 0, 0, 5, .26f);
        paint.Ring(4, "#D6F3FF", 0, 0, 2, .26f);
        foreach (var (x, z, a) in new[] { (-6f, 3f, 20f), (5, 5, 140), (4, -6, 60), (-5, -5, 100) })
            paint.Line(5, "#FFFFFF", .2f, [.. Enumerable.Range(0, 5).Select(k => (x + Cos(a) * (k - 2) * .9f + k % 2 * .5f, z + Sin(a) * (k - 2) * .9f))]);
        paint.KeepBare(9.5f, (0, 0));
        // Somebody has been here on skis.
        foreach (int side in new[] { -1, 1 })
            foreach (float gap in new[] { 0, .9f }) paint.Line(1, "#A9C8F2", .3f, [.. Enumerable.Range(0, 25).Select(k => (side * (18.5f + gap + Sin(k * .55f) * 2.2f), k * 2.2f - 26))]);
        paint.Spot(1, theme.Spot.Rim, theme.Spot.Middle, -9, 23, 3.8f);
        paint.Spot(1, theme.Spot.Rim, theme.Spot.Middle, 9, -23, 3.8f);
    }

    static void Lollipops(GroundPaint paint, Theme theme)
    {
        foreach (var (x, z, r, color) in new[] { (0f, 0f, 7.6f, "#9B7BF0"), (-14, 13, 4.4f, "#47D9D0"), (14, -13, 4.4f, "#47D9D0"), (14.5f, 3, 2.6f, "#FFC94A"), (-14.5f, -3, 2.6f, "#FFC94A") })
        {
            paint.Disc(1, "#FFFFFF", x, z, r + .5f);
            paint.Disc(2, "#FFF4FA", x, z, r);
            paint.Swirl(3, color, x, z, r, r > 5 ? 7 : 5, 1.6f);
            paint.KeepBare(r + .5f, (x, z));
        }
        // Icing runs in from all sides.
        Icing(1, "#C98A5E", 1.1f);
        Icing(2, "#FFFFFF", 0);

        void Icing(int layer, string color, float more)
        {
            foreach (int side in new[] { -1, 1 })
            {
                paint.Area(layer, color, [.. Edge(Width, more).Select(p => (p.X * side, (p.Y - Depth) * side))]);
                paint.Area(layer, color, [.. Edge(Depth - 3, more).Select(p => ((Width - p.Y) * side, p.X * side))]);
            }
        }

        static IEnumerable<Vector2> Edge(float half, float more) =>
            [new(-half, 0), new(half, 0), .. Enumerable.Range(0, 61).Select(k => half - k * half / 30).Select(x => new Vector2(x, 2.4f + more * .5f + Abs(Sin(x * .62f)) * 1.6f))];
    }

    static void Quays(GroundPaint paint, Theme theme)
    {
        paint.Disc(1, "#6B71B8", 0, 0, 7);
        paint.Ring(2, "#FFC928", 0, 0, 6.3f, .4f);
        foreach (var (layer, turn, r, a, b) in new[] { (2, 45, 4.2f, "#A6ACEB", "#C9CEFA"), (4, 0, 5.8f, "#FFFFFF", "#FF8A6B") })
            for (int k = 0; k < 4; k++)
            {
                (float, float) At(float q, float degrees) => (Cos((degrees + turn + k * 90) * PI / 180) * q, Sin((degrees + turn + k * 90) * PI / 180) * q);
                paint.Area(layer, a, (0, 0), At(r, 0), At(r * .27f, 45));
                paint.Area(layer, b, (0, 0), At(r * .27f, -45), At(r, 0));
            }
        paint.KeepBare(7, (0, 0));
        // Where trucks wait: bays with yellow lines.
        foreach (int side in new[] { -1, 1 })
        {
            paint.Box(1, "#6B71B8", 0, side * 25, 34, 7);
            for (int k = 0; k < 8; k++) paint.Box(2, "#FFC928", (k - 3.5f) * 4.7f, side * 25, .34f, 6);
            paint.Road(1, "#6B71B8", 6, (side * 21, -20), (side * 21, 20));
            paint.Dashes(2, "#E4E8FF", .32f, 2, (side * 21, -20), (side * 21, 20));
            paint.KeepBare(3.5f, (-17, side * 25), (17, side * 25));
        }
    }

    static void WaterHole(GroundPaint paint, Theme theme)
    {
        paint.Disc(1, "#E5944E", 0, 0, 6.6f, .06f);
        paint.Disc(2, theme.Spot.Rim, 0, 0, 6.2f, .06f);
        paint.Disc(3, "#8FEFF0", 0, 0, 5, .06f);
        paint.Disc(4, theme.Spot.Middle, 0, 0, 4.3f, .06f);
        paint.Spots.Add((0, 0, 6));
        paint.KeepBare(5.4f, (0, 0));
        // A paved way round it, and waves that the wind has drawn.
        paint.Track(1, "#E5944E", 36, 44, 12, 4.6f);
        paint.Track(2, "#FFDDA6", 36, 44, 12, 4);
        paint.Dashes(3, "#F2BC7C", 3.2f, .9f, Scenery.Rect(36, 44, 12));
        foreach (var (x, z) in new[] { (-22f, 26f), (22, -26), (0, 13), (0, -13), (23, 27), (-23, -27) })
            for (int k = 0; k < 3; k++) paint.Line(1, "#E89A50", .35f, [.. Enumerable.Range(0, 9).Select(i => (x + (i - 4) * .75f, z + k * 1.1f + Sin(i * .9f + k) * .35f))]);
    }

    static void GreatFlower(GroundPaint paint, Theme theme)
    {
        foreach (var (layer, r, size, color, shift) in new[] { (1, 6f, 2.9f, "#B98BFF", 0f), (2, 4.3f, 2.3f, "#FF9ED2", .5f), (3, 2.6f, 1.6f, "#FFE0F0", 0) })
            for (int k = 0; k < 8; k++)
            {
                float a = (k + shift) * Tau / 8;
                // Petals of one layer would touch: every other one lies higher.
                paint.Disc(layer * 2 - k % 2, color, Cos(a) * r, Sin(a) * r, size);
            }
        paint.Disc(7, "#FFC928", 0, 0, 2);
        paint.Disc(8, "#FFE27A", 0, 0, 1.3f);
        paint.KeepBare(9, (0, 0));
        foreach (int side in new[] { -1, 1 })
            foreach (var way in new (float, float)[][] { [(side * 9.5f, 0), (side * Width, 0)], [(0, side * 9.5f), (0, side * Depth)] })
            {
                paint.Road(1, "#E9DBFF", 4.4f, way);
                paint.Line(2, "#FFFFFF", 3.6f, way);
                paint.Dashes(3, "#E9DBFF", 2.6f, .8f, way);
            }
        foreach (var (x, z) in new[] { (-11f, 20f), (11, -20), (11, 23), (-11, -23) }) paint.Spot(1, theme.Spot.Rim, theme.Spot.Middle, x, z, 2.8f);
    }

    static void Pitch(GroundPaint paint, Theme theme)
    {
        paint.Track(1, "#FFFFFF", 43, 52, 12, 7.2f);
        paint.Track(2, "#F2A086", 43, 52, 12, 6.8f);
        foreach (float lane in new[] { -3.4f, 0, 3.4f }) paint.Track(3, "#FFE3D6", 43 + lane, 52 + lane, 12 + lane / 2, .2f);
        foreach (int side in new[] { -1, 1 }) paint.Chequers(4, "#4B4370", "#FFFFFF", 0, 26 * side, 3, 7, .95f);
        for (int k = -3; k < 4; k += 2) paint.Box(1, theme.Light, 0, k * 6, 34, 6);
        paint.Line(2, theme.Line, .3f, (-17, 0), (17, 0));
        paint.Track(2, theme.Line, 34, 42, 1, .3f);
        foreach (int side in new[] { -1, 1 }) paint.Line(3, theme.Line, .3f, (-7, side * 21), (-7, side * 15), (7, side * 15), (7, side * 21));
        paint.Disc(4, theme.Line, 0, 0, 5.3f);
        paint.Disc(5, "#4B59C4", 0, 0, 4.9f);
        paint.Area(6, "#FFC928", Scenery.Star(4.2f));
        paint.KeepBare(5.5f, (0, 0));
    }
}
