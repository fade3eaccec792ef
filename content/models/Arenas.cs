using System.Numerics;
using static System.MathF;

namespace Toys;

/// <summary>
/// The grounds of the matches. The game cuts slices off "ground_ceil" (the top) and "ground_floor" (what is below);
/// everything else, sea or clouds, stays where it is. The camera looks from the south and down.
/// </summary>
public static partial class Arenas
{
    /// <summary>Half the size of the drivable ground, in x and z.</summary>
    public const int Width = 26, Depth = 31;
    /// <summary>Cars stop where their middle reaches the edge: the kerb is broad enough for their wheels.</summary>
    const float KerbWidth = 1.8f;

    /// <param name="Tile">Two tones that barely differ.</param>
    /// <param name="Light">Plazas and stripes.</param>
    /// <param name="Spot">Rim and middle of the round spots.</param>
    /// <param name="Rim">Overhanging edge.</param>
    /// <param name="Soil">Layers from top to bottom.</param>
    /// <param name="Kerb">Stones round the ground, in turns. Never red and white: those stripes warn of falling ground.</param>
    /// <param name="Around">What lies below the island: clouds, or the colour of a sea.</param>
    internal sealed record Theme((string A, string B) Tile, string Line, string Light, (string Rim, string Middle) Spot, string Rim, (string Top, string Middle, string Low) Soil, (string A, string B) Kerb, string Around, Func<Random, float, Shape> Growth, Action<GroundPaint, Theme> Paint, params Func<Shape>[] Landmarks);

    static readonly (string, string, string) earth = ("#F2B272", "#DE925A", "#BC7052"), stone = ("#C9CBE8", "#A6A9D1", "#8083B3");

    internal static readonly Dictionary<string, Theme> themes = new()
    {
        ["meadow"] = new(("#A5E06A", "#98D85C"), "#E9F9C4", "#BDEE84", ("#7CC84C", "#F7E3A6"), "#7ACB4A", earth, ("#4A86F5", "#FFF8EA"), "clouds", Meadow, RaceTrack, Landmarks.Mill, Landmarks.Wheel),
        ["beach"] = new(("#FBE5A9", "#F7DC98"), "#FFF8E0", "#FFEFC4", ("#EBC87C", "#7FE3E0"), "#F2D083", ("#EBC07A", "#D9A262", "#B98350"), ("#2FBFD0", "#FFF8EA"), "#35C4DB", Shells, River, Landmarks.Lighthouse, Landmarks.Ship),
        ["farm"] = new(("#C3D95B", "#B7CF50"), "#F3F4C0", "#D6E87C", ("#A9883F", "#C98E52"), "#93BF45", earth, ("#E8954A", "#FFE0A8"), "clouds", Crops, Fields, Landmarks.Barn, Landmarks.Mill),
        ["site"] = new(("#F2C078", "#EBB56A"), "#FFF1D6", "#F8D197", ("#C98F4B", "#A8A9C9"), "#E0A457", ("#D99A5E", "#B97845", "#93593B"), ("#FFC928", "#4B4370"), "clouds", Rubble, LandingPlace, Landmarks.Crane),
        ["snow"] = new(("#CFE2FC", "#C0D7F8"), "#FFFFFF", "#E6F1FF", ("#FFFFFF", "#9FDCF5"), "#FFFFFF", ("#BFDDF7", "#95C2EC", "#6E9CD6"), ("#8A6BF2", "#FFFFFF"), "#3E8FD8", Icicles, FrozenLake, Landmarks.Igloo),
        ["candy"] = new(("#FFC4E1", "#FFB5D8"), "#FFF4FA", "#FFD9EC", ("#FF8FC0", "#FFF3C9"), "#FFF8F2", ("#E8A06A", "#C97B4E", "#A45A42"), ("#47D9D0", "#FFFFFF"), "clouds", Sweets, Lollipops, Landmarks.Sweets),
        ["harbour"] = new(("#8C93D9", "#8289CF"), "#E4E8FF", "#A6ACEB", ("#6B71B8", "#F2C98A"), "#7279C4", stone, ("#FFC928", "#3F3F7A"), "#2B4FA8", Lights, Quays, Landmarks.Ship, Landmarks.Lighthouse),
        ["oasis"] = new(("#F7B56E", "#F2A95F"), "#FFE9C4", "#FFC98C", ("#4CBF6B", "#5FD8E8"), "#E5944E", ("#DB8450", "#BF6748", "#9B4F42"), ("#2FB8A8", "#FFF1D6"), "#F3C27C", Cactuses, WaterHole, Landmarks.Pyramid),
        ["garden"] = new(("#B9F0CF", "#ABE8C4"), "#FFFFFF", "#D6FBE4", ("#FFFFFF", "#FFC9E6"), "#FFFFFF", ("#F3E6FF", "#DCC9F7", "#BFA8EA"), ("#B98BFF", "#FFFFFF"), "clouds", Flowers, GreatFlower, Landmarks.Blossoms),
        ["stadium"] = new(("#5FCB77", "#53C06B"), "#FFFFFF", "#79D98C", ("#3FA95A", "#FFC928"), "#46B060", ("#5C66B8", "#4A53A0", "#3A4285"), ("#FFC928", "#FF5A4F"), "clouds", Confetti, Pitch, Landmarks.Stand, Landmarks.Wheel),
    };

    public static IEnumerable<string> Names => themes.Keys;

    public static Part Make(string name)
    {
        var theme = themes[name];
        var rnd = new Random(name[0] * 7 + name.Length);
        return new Part("arena").Add(new Part("ground_ceil", 0, 0, 0, Top(theme, rnd)), new Part("ground_floor", 0, 0, 0, Below(theme, rnd)), new Part("around", 0, 0, 0, Around(theme, rnd)));
    }

    static Shape Top(Theme theme, Random rnd)
    {
        const float thick = .55f, w = Width, d = Depth;
        var s = new Shape();
        const int tile = 2;
        for (float x = -w; x < w; x += tile)
            for (float y = -d; y < d; y += tile)
            {
                float right = Min(x + tile, w), up = Min(y + tile, d);
                s.Add(Shape.Patch((x, y), (right, y), (right, up), (x, up)).Paint(((int)(x + w) / 2 + (int)(y + d) / 2) % 2 == 0 ? theme.Tile.A : theme.Tile.B, 0).Map(v => { v.C *= 1.03f - .08f * new Vector2(v.P.X / w, v.P.Z / d).LengthSquared(); return v; }));
            }
        Skids(s, theme, rnd);
        var paint = new GroundPaint();
        theme.Paint(paint, theme);
        s = paint.Finish().Add(s);
        // walls and underside close the slab, so that it can be cut
        s.Add(Shape.Box(w * 2, thick, d * 2, 0).Paint(theme.Rim, 0).Move(0, -thick / 2, 0).Cut((_, n) => n.Y > .9f));
        const float kerbX = w + KerbWidth / 2 - .04f, kerbZ = d + KerbWidth / 2 - .04f;
        void Kerb(float x, float z, float length, bool along, int k) => s.Add(Shape.Box(along ? length - .04f : KerbWidth, .62f, along ? KerbWidth : length - .04f, .13f).Paint(k % 2 == 0 ? theme.Kerb.A : theme.Kerb.B, .4f).Move(x, -.2f, z).Cut((_, n) => n.Y < -.5f));
        int nx = (int)(w * 2 / 2.5f), nz = (int)(d * 2 / 2.5f);
        for (int i = 0; i < nx; i++) foreach (int side in new[] { -1, 1 }) Kerb((i + .5f) * w * 2 / nx - w, side * kerbZ, w * 2 / nx, true, i);
        for (int i = 0; i < nz; i++) foreach (int side in new[] { -1, 1 }) Kerb(side * kerbX, (i + .5f) * d * 2 / nz - d, d * 2 / nz, false, i);
        foreach (var (x, z) in new[] { (kerbX, kerbZ), (kerbX, -kerbZ), (-kerbX, kerbZ), (-kerbX, -kerbZ) }) Kerb(x, z, KerbWidth, true, 1);
        var small = new Shape();
        // Models show x mirrored.
        void Grow(float x, float z, float size)
        {
            (x, z) = (Math.Clamp(x, 1 - w, w - 1), Math.Clamp(z, 1 - d, d - 1));
            if (paint.CanGrow(x, z)) small.Add(theme.Growth(rnd, rnd.NextSingle()).Scale(size, size, size).Turn(0, rnd.Next(360), 0).Move(-x, 0, z));
        }
        // Most of it grows in clumps, round the spots and here and there; ways stay clean.
        foreach (var (x, z, r) in paint.Spots)
            for (int k = 0; k < 6; k++) Clump(x, z, r * 1.06f, rnd.NextSingle() * Tau);
        for (int k = 0; k < 44; k++)
        {
            float x = (rnd.NextSingle() - .5f) * (w * 2 - 5), z = (rnd.NextSingle() - .5f) * (d * 2 - 5);
            Clump(x, z, 0, 0);
        }
        for (int k = 0; k < 70; k++) Grow((rnd.NextSingle() - .5f) * w * 2, (rnd.NextSingle() - .5f) * d * 2, 1.5f);
        return s.Add(small.Cut(Unseen));

        void Clump(float x, float z, float away, float angle)
        {
            (x, z) = (x + Cos(angle) * away, z + Sin(angle) * away);
            for (int k = 0; k < 4; k++) Grow(x + Cos(k * 2.1f) * .5f * k, z + Sin(k * 2.1f) * .5f * k, 2.1f - k * .3f);
        }
    }

    /// <summary>What earlier matches left: pairs of dark curves.</summary>
    static void Skids(Shape ground, Theme theme, Random rnd)
    {
        for (int k = 0; k < 8; k++)
        {
            float x = (rnd.NextSingle() - .5f) * Width * 1.6f, z = (rnd.NextSingle() - .5f) * Depth * 1.6f, from = rnd.NextSingle() * Tau, bend = 4 + rnd.NextSingle() * 4, length = 1 + rnd.NextSingle() * .5f;
            foreach (float side in new[] { 0, 1.3f })
                ground.Add(Shape.Line(.26f, false, [.. Enumerable.Range(0, 9).Select(i => from + i * length / 8).Select(a => (x + Cos(a) * (bend + side), z + Sin(a) * (bend + side)))])
                    .Paint(theme.Tile.B, 0).Map(v => { v.C *= .93f; return v; }).Move(0, .004f, 0));
        }
    }

    /// <summary>The camera always looks down and north.</summary>
    static bool Unseen(Vector3 middle, Vector3 normal) => normal.Y < -.3f || normal.Z > .75f;

    /// <summary>Layers of soil with an overhang that hangs down in tufts; details only where the camera sees them.</summary>
    static Shape Below(Theme theme, Random rnd)
    {
        const float w = Width * 2 + KerbWidth * 2 - .3f, d = Depth * 2 + KerbWidth * 2 - .3f;
        var s = Shape.Box(w, 1.15f, d, .22f).Paint(theme.Rim, 0).Move(0, -.635f, 0).Add(Shape.Box(w - .5f, 1.5f, d - .5f, .16f).Paint(theme.Soil.Top, 0).Move(0, -1.8f, 0), Shape.Box(w - .7f, 1.4f, d - .7f, .2f).Paint(theme.Soil.Middle, 0).Move(0, -3.1f, 0), Shape.Box(w - 1.2f, 1.2f, d - 1.2f, .3f).Paint(theme.Soil.Low, 0).Move(0, -4.2f, 0));
        s.Cut((m, n) => n.Y > .9f || n.Y < -.9f && m.Y > -4.5f);
        // What the turf and the kerb hide until they break off: it closes the rim, or each new edge would have slits.
        const float right = w / 2 - .22f, far = d / 2 - .22f;
        s.Add(Shape.Patch((-right, -far), (right, -far), (right, far), (-right, far)).Paint(theme.Soil.Low, 0).Map(v => { v.C *= .65f; return v; }).Move(0, -.06f, 0));
        for (float x = -w / 2 + .5f; x < w / 2 - .4f; x += .9f + rnd.NextSingle() * .5f)
        {
            float r = rnd.NextSingle();
            s.Add(Shape.Box(.95f, .8f + r * .7f, .5f, .3f).Paint(theme.Rim, 0).Fade(.9f).Move(x, -1.15f - r * .3f, -d / 2 + .22f));
            if (r > .45f) s.Add(Shape.Box(.5f + r * .6f, .3f + r * .2f, .4f, .1f).Paint(r > .7f ? theme.Soil.Middle : theme.Soil.Low, 0).Fade(1.1f, 1.15f).Move(x, -2f - r * 1.6f, -d / 2 + .3f));
            if (r < .4f) s.Add(Shape.Lathe(6, (0, -1.2f - r * 3), (.6f, -.7f), (1, 0), (0, .2f)).Paint(theme.Soil.Low, 0).Fade(.8f).Move(x, -4.6f, -d / 2 + 1.2f));
        }
        return s;
    }

    static Shape Around(Theme theme, Random rnd)
    {
        var s = new Shape();
        if (theme.Around == "clouds")
        {
            // A loose floor of them, also below the island: it falls to pieces, and then they are all there is.
            const float step = 13;
            for (float z = -Depth - 26; z < Depth + 40; z += step)
                for (float x = -Width - 39; x < Width + 40; x += step)
                {
                    float r = rnd.NextSingle(), size = .55f + r * .6f, cx = x + (rnd.NextSingle() - .5f) * 9 + (int)(z / step) % 2 * 6, cz = z + (rnd.NextSingle() - .5f) * 8;
                    if (r < .2f) continue;
                    for (int i = 0; i < 3; i++) s.Add(Shape.Ball((8 - i * 1.6f) * size, (4.4f - i * .7f) * size, 5.6f * size, 2).Paint("#FFFFFF", -.5f).Move(cx + (i == 0 ? 0 : i * 2 - 3) * 4.2f * size, -11 - r * 5 - i * .5f, cz - i * size));
                }
            // A bank of them behind the far edge, which the camera sees most.
            for (int k = 0; k < 7; k++)
                for (int i = 0; i < 3; i++) s.Add(Shape.Ball(9 - i * 1.6f, 5.4f - i * .8f + k % 2, 6, 2).Paint("#FFFFFF", -.5f).Move(k * 11 - 33 + (i == 0 ? 0 : i * 2 - 3) * 4.4f, -5.5f - k % 3 * 1.3f - i * .4f, Depth + 15 + k % 2 * 5 - i));
            int number = 0;
            foreach (var (x, y, z, size) in new[] { (-12f, -4.6f, 38.6f, 1.5f), (12, -5, 38.8f, 1.45f), (34.5f, -5.5f, 2, 1.4f), (-34.5f, -5.5f, -8, 1.4f), (12, -12.5f, 13, 1.2f), (-12, -12.5f, 2, 1.2f), (9, -12.5f, -14, 1.2f), (-10, -12.5f, -25, 1.2f) })
            {
                var landmark = theme.Landmarks[number % theme.Landmarks.Length];
                s.Add(Landmarks.Make(() => Landmarks.Islet(4.2f, theme.Tile.A, theme.Rim, theme.Soil.Top).Add(landmark()), near: number++ < 4).Scale(size, size, size).Move(x, y, z));
            }
            s.Cut(Unseen);
            // The far ones are seen from the side: without their lower half they would be parasols.
            foreach (var (x, y, z, color) in new[] { (-34f, -3f, 6f, theme.Kerb.A), (35, -4, -14, "#FFC928"), (33, -2, 22, "#3D9BFF"), (-35, -5, -22, "#A46BFF"), (1, -3, 41, "#2FD0B5") })
                s.Add(Scenery.Balloon(color, "#FFF8EA").Cut((_, normal) => normal.Z > .75f).Scale(1.7f, 1.7f, 1.7f).Move(x, y, z));
            return s;
        }
        // a wide sea with foam round the island
        s.Add(Shape.Patch((-120, -120), (120, -120), (120, 120), (-120, 120)).Paint(theme.Around, -.2f).Move(0, -3.4f, 0));
        var (foam, shallow) = (Vector3.Lerp(Shape.Rgb(theme.Around), Vector3.One, .65f), Vector3.Lerp(Shape.Rgb(theme.Around), Vector3.One, .28f));
        s.Add(Shape.Patch(Scenery.Rect(Width * 2 + 9, Depth * 2 + 9, 7)).Paint("#FFFFFF", -.2f).Map(v => { v.C = shallow; return v; }).Move(0, -3.3f, 0), Shape.Line(1.6f, true, Scenery.Rect(Width * 2 + 2, Depth * 2 + 2, 3)).Paint("#FFFFFF", -.2f).Map(v => { v.C = foam; return v; }).Move(0, -3.2f, 0));
        // Fish are seen where the ground has fallen.
        var deep = Vector3.Lerp(Shape.Rgb(theme.Around), shallow, .45f);
        for (int k = 0; k < 16; k++) s.Add(Landmarks.Fish(deep, 1 + rnd.NextSingle()).Turn(0, rnd.Next(360), 0).Move((rnd.NextSingle() - .5f) * Width * 1.8f, -3.2f, (rnd.NextSingle() - .5f) * Depth * 1.8f));
        for (int k = 0; k < 70; k++)
        {
            float x = (rnd.NextSingle() - .5f) * 130, z = (rnd.NextSingle() - .5f) * 140;
            if (Abs(x) < Width + 6 && Abs(z) < Depth + 6) continue;
            s.Add(Shape.Line(.3f, false, (x - 1.6f, z), (x - .6f, z + .3f), (x + .6f, z + .3f), (x + 1.6f, z)).Paint("#FFFFFF", -.2f).Map(v => { v.C = shallow; return v; }).Move(0, -3.28f, 0));
        }
        foreach (var (x, z, turn, color) in new[] { (-33f, 9f, 20, theme.Kerb.A), (34, -12, 200, "#FF6558"), (33, 21, 160, "#FFC928"), (-34, -20, 330, "#A46BFF"), (1, 40, 70, "#FF6558") })
            s.Add(Scenery.Boat(color, color).Turn(0, turn, 0).Move(x, -3.1f, z));
        int at = 0;
        foreach (var (x, z) in new[] { (-12, 37.5f), (13, 38), (35, 3), (-35, -8) }) s.Add(Landmarks.Make(theme.Landmarks[at++ % theme.Landmarks.Length], true).Scale(1.5f, 1.5f, 1.5f).Move(x, -3.2f, z));
        return s;
    }

    // ---- small things on the ground, a few triangles each

    static Shape Spike(float x, float h, float lean, string color) => Shape.Lathe(4, (.07f, 0), (0, h)).Turn(lean, 0, -lean).Paint(color, 0).Move(x, 0, 0);
    static Shape Tuft(string color) => Spike(-.1f, .24f, 14, color).Add(Spike(0, .32f, 0, color), Spike(.1f, .22f, -14, color));
    static Shape Stone(string color, float size) => Shape.Box(.4f * size, .24f * size, .32f * size, .09f * size).Paint(color, 0).Move(0, .05f * size, 0);
    static Shape Flower(string color) => Shape.Patch(Scenery.Star(.15f, .55f)).Paint(color, 0).Move(0, .05f, 0).Add(Shape.Patch(Scenery.Circle(.05f, 6)).Paint("#FFC928", 0).Move(0, .06f, 0));

    static Shape Meadow(Random rnd, float r) => r < .55f ? Tuft("#76C748") : r < .92f ? Flower(r < .75f ? "#FFFFFF" : "#FF9EC4") : Stone("#C9C5E6", .8f);
    static Shape Shells(Random rnd, float r) => r < .4f ? Stone(r < .2f ? "#F2CFA0" : "#E8B98C", .8f) : r < .7f ? Shape.Extrude(.05f, 0, Scenery.Star(.2f)).Turn(-90, 0, 0).Paint("#FF8A6E", 0).Move(0, .04f, 0) : Shape.Lathe(5, (.13f, 0), (.09f, .08f), (0, .1f)).Scale(1, 1, .8f).Paint(r < .85f ? "#FFFFFF" : "#FFB8C9", 0);
    static Shape Crops(Random rnd, float r) => r < .6f ? Tuft("#9CB838") : r < .8f ? Shape.Lathe(6, (.12f, 0), (.15f, .1f), (0, .2f)).Paint("#FF9838", .2f).Add(Spike(0, .3f, 0, "#4CCB66")) : Flower("#FFE34D");
    static Shape Rubble(Random rnd, float r) => Stone(r < .4f ? "#D9A05E" : r < .7f ? "#B8BAD6" : "#C98A5E", .5f + r * .6f);
    static Shape Icicles(Random rnd, float r) => r < .4f ? Stone("#FFFFFF", .7f + r) : r < .8f ? Spike(0, .3f, 8, "#A5E4F7").Add(Spike(.12f, .2f, -10, "#C9F0FF")) : Tuft("#7FB8A8");
    static Shape Sweets(Random rnd, float r) => Shape.Lathe(6, (.13f, 0), (.13f, .09f), (0, .15f)).Paint(r < .25f ? "#FF5A8C" : r < .5f ? "#47D9D0" : r < .75f ? "#FFD34D" : "#A05CFF", .8f);
    static Shape Lights(Random rnd, float r) => r < .5f ? Stone("#A6ACEB", .8f) : Shape.Lathe(5, (.08f, 0), (.1f, .12f), (0, .2f)).Paint(r < .75f ? "#FFE98A" : "#8CF0FF", -1);
    static Shape Cactuses(Random rnd, float r) => r < .45f ? Stone("#E5944E", 1) : r < .8f ? Tuft("#C98A45") : Shape.Lathe(6, (.12f, 0), (.15f, .2f), (.1f, .36f), (0, .42f)).Paint("#4CBF6B", .1f).Add(Flower("#FF6FB8").Move(0, .38f, 0));
    static Shape Flowers(Random rnd, float r) => r < .3f ? Tuft("#7FD6A3") : Flower(r < .5f ? "#FFFFFF" : r < .75f ? "#FF9EC4" : "#B98BFF").Scale(1.4f, 1.4f, 1.4f);
    static Shape Confetti(Random rnd, float r) => Shape.Patch((-.12f, -.07f), (.12f, -.07f), (.12f, .07f), (-.12f, .07f)).Paint(r < .25f ? "#FF5A4F" : r < .5f ? "#3D8BFF" : r < .75f ? "#FFC928" : "#FFFFFF", 0).Move(0, .035f, 0);
}
