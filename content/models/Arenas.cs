using System.Numerics;
using static System.MathF;
using static Toys.Colors;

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

    /// <param name="Tile">The ground itself, grass or sand, in squares of two tones that barely differ.</param>
    /// <param name="Line">Thin marks on the ground.</param>
    /// <param name="Light">Plazas and stripes.</param>
    /// <param name="Spot">Rim and middle of the round spots.</param>
    /// <param name="Rim">Overhanging edge.</param>
    /// <param name="Soil">Layers from top to bottom.</param>
    /// <param name="Kerb">Stones round the ground, in turns. Never red and white: those stripes warn of falling ground.</param>
    /// <param name="Around">What lies below the island: clouds, or the colour of a sea.</param>
    /// <param name="Growth">Small things on the ground; a number from 0 to 1 picks one.</param>
    /// <param name="Paint">Large marks on the ground, by which a player knows where he is.</param>
    /// <param name="Landmarks">Stand round the island, in turns.</param>
    internal sealed record Theme(
        (string A, string B) Tile,
        string Line,
        string Light,
        (string Rim, string Middle) Spot,
        string Rim,
        (string Top, string Middle, string Low) Soil,
        (string A, string B) Kerb,
        string Around,
        Func<float, Shape> Growth,
        Action<GroundPaint, Theme> Paint,
        Func<Shape>[] Landmarks);

    static readonly (string, string, string)
        earth = ("#F2B272", "#DE925A", "#BC7052"),
        stone = ("#C9CBE8", "#A6A9D1", "#8083B3");

    internal static readonly Dictionary<string, Theme> Themes = new()
    {
        ["meadow"] = new(
            Tile: ("#A5E06A", "#98D85C"),
            Line: "#E9F9C4",
            Light: "#BDEE84",
            Spot: ("#7CC84C", "#F7E3A6"),
            Rim: "#7ACB4A",
            Soil: earth,
            Kerb: ("#4A86F5", "#FFF8EA"),
            Around: "clouds",
            Growth: Meadow,
            Paint: RaceTrack,
            Landmarks: [Landmarks.Mill, Landmarks.Wheel]),

        ["beach"] = new(
            Tile: ("#FBE5A9", "#F7DC98"),
            Line: "#FFF8E0",
            Light: "#FFEFC4",
            Spot: ("#EBC87C", "#7FE3E0"),
            Rim: "#F2D083",
            Soil: ("#EBC07A", "#D9A262", "#B98350"),
            Kerb: ("#2FBFD0", "#FFF8EA"),
            Around: "#35C4DB",
            Growth: Shells,
            Paint: River,
            Landmarks: [Landmarks.Lighthouse, Landmarks.Ship]),

        ["farm"] = new(
            Tile: ("#C3D95B", "#B7CF50"),
            Line: "#F3F4C0",
            Light: "#D6E87C",
            Spot: ("#A9883F", "#C98E52"),
            Rim: "#93BF45",
            Soil: earth,
            Kerb: ("#E8954A", "#FFE0A8"),
            Around: "clouds",
            Growth: Crops,
            Paint: Fields,
            Landmarks: [Landmarks.Barn, Landmarks.Mill]),

        ["site"] = new(
            Tile: ("#F2C078", "#EBB56A"),
            Line: "#FFF1D6",
            Light: "#F8D197",
            Spot: ("#C98F4B", "#A8A9C9"),
            Rim: "#E0A457",
            Soil: ("#D99A5E", "#B97845", "#93593B"),
            Kerb: ("#FFC928", "#4B4370"),
            Around: "clouds",
            Growth: Rubble,
            Paint: LandingPlace,
            Landmarks: [Landmarks.Crane]),

        ["snow"] = new(
            Tile: ("#CFE2FC", "#C0D7F8"),
            Line: "#FFFFFF",
            Light: "#E6F1FF",
            Spot: ("#FFFFFF", "#9FDCF5"),
            Rim: "#FFFFFF",
            Soil: ("#BFDDF7", "#95C2EC", "#6E9CD6"),
            Kerb: ("#8A6BF2", "#FFFFFF"),
            Around: "#3E8FD8",
            Growth: Icicles,
            Paint: FrozenLake,
            Landmarks: [Landmarks.Igloo]),

        ["candy"] = new(
            Tile: ("#FFC4E1", "#FFB5D8"),
            Line: "#FFF4FA",
            Light: "#FFD9EC",
            Spot: ("#FF8FC0", "#FFF3C9"),
            Rim: "#FFF8F2",
            Soil: ("#E8A06A", "#C97B4E", "#A45A42"),
            Kerb: ("#47D9D0", "#FFFFFF"),
            Around: "clouds",
            Growth: Sweets,
            Paint: Lollipops,
            Landmarks: [Landmarks.Sweets]),

        ["harbour"] = new(
            Tile: ("#8C93D9", "#8289CF"),
            Line: "#E4E8FF",
            Light: "#A6ACEB",
            Spot: ("#6B71B8", "#F2C98A"),
            Rim: "#7279C4",
            Soil: stone,
            Kerb: ("#FFC928", "#3F3F7A"),
            Around: "#2B4FA8",
            Growth: Lights,
            Paint: Quays,
            Landmarks: [Landmarks.Ship, Landmarks.Lighthouse]),

        ["oasis"] = new(
            Tile: ("#F7B56E", "#F2A95F"),
            Line: "#FFE9C4",
            Light: "#FFC98C",
            Spot: ("#4CBF6B", "#5FD8E8"),
            Rim: "#E5944E",
            Soil: ("#DB8450", "#BF6748", "#9B4F42"),
            Kerb: ("#2FB8A8", "#FFF1D6"),
            Around: "#F3C27C",
            Growth: Cactuses,
            Paint: WaterHole,
            Landmarks: [Landmarks.Pyramid]),

        ["garden"] = new(
            Tile: ("#B9F0CF", "#ABE8C4"),
            Line: "#FFFFFF",
            Light: "#D6FBE4",
            Spot: ("#FFFFFF", "#FFC9E6"),
            Rim: "#FFFFFF",
            Soil: ("#F3E6FF", "#DCC9F7", "#BFA8EA"),
            Kerb: ("#B98BFF", "#FFFFFF"),
            Around: "clouds",
            Growth: Flowers,
            Paint: GreatFlower,
            Landmarks: [Landmarks.Blossoms]),

        ["stadium"] = new(
            Tile: ("#5FCB77", "#53C06B"),
            Line: "#FFFFFF",
            Light: "#79D98C",
            Spot: ("#3FA95A", "#FFC928"),
            Rim: "#46B060",
            Soil: ("#5C66B8", "#4A53A0", "#3A4285"),
            Kerb: ("#FFC928", "#FF5A4F"),
            Around: "clouds",
            Growth: Confetti,
            Paint: Pitch,
            Landmarks: [Landmarks.Stand, Landmarks.Wheel]),
    };

    public static IEnumerable<string> Names => Themes.Keys;

    public static Part Make(string name)
    {
        var theme = Themes[name];
        var random = new Random(name[0] * 7 + name.Length);
        return new Part("arena").Add(
            new Part("ground_ceil", 0, 0, 0, Top(theme, random)),
            new Part("ground_floor", 0, 0, 0, Below(theme, random)),
            new Part("around", 0, 0, 0, theme.Around == "clouds" ? Clouds(theme, random) : Sea(theme, random)));
    }

    /// <summary>From -.5 to .5.</summary>
    static float Stray(Random random) => random.NextSingle() - .5f;

    /// <summary>The camera always looks down and north.</summary>
    static bool Unseen(Vector3 middle, Vector3 normal) => normal.Y < -.3f || normal.Z > .75f;

    // ---- the top

    static Shape Top(Theme theme, Random random)
    {
        const float thick = .55f;
        var tiles = Tiles(theme);
        Skids(tiles, theme, random);
        var paint = new GroundPaint();
        theme.Paint(paint, theme);
        return paint.Finish().Add(
            tiles,
            // walls and underside close the slab, so that it can be cut
            Shape.Box(Width * 2, thick, Depth * 2, 0).Paint(theme.Rim, 0).Move(0, -thick / 2, 0).Cut((_, normal) => normal.Y > .9f),
            Kerb(theme),
            Growth(theme, paint, random).Cut(Unseen));
    }

    /// <summary>Squares in two tones; the ground darkens a little towards its corners.</summary>
    static Shape Tiles(Theme theme)
    {
        const int size = 2;
        var tiles = new Shape();
        for (float x = -Width; x < Width; x += size)
            for (float z = -Depth; z < Depth; z += size)
            {
                float right = Min(x + size, Width), far = Min(z + size, Depth);
                bool even = ((int)(x + Width) / size + (int)(z + Depth) / size) % 2 == 0;
                tiles.Add(Shape.Tile(x, z, right, far).Paint(even ? theme.Tile.A : theme.Tile.B, 0));
            }
        return tiles.Map(v =>
        {
            v.C *= 1.03f - .08f * new Vector2(v.P.X / Width, v.P.Z / Depth).LengthSquared();
            return v;
        });
    }

    /// <summary>What earlier matches left: pairs of dark curves.</summary>
    static void Skids(Shape ground, Theme theme, Random random)
    {
        for (int k = 0; k < 8; k++)
        {
            float x = Stray(random) * Width * 1.6f, z = Stray(random) * Depth * 1.6f;
            float from = random.NextSingle() * Tau, radius = 4 + random.NextSingle() * 4, length = 1 + random.NextSingle() * .5f;
            foreach (float wheel in new[] { 0, 1.3f })
            {
                var angles = Enumerable.Range(0, 9).Select(i => from + i * length / 8);
                var curve = angles.Select(a => (x + Cos(a) * (radius + wheel), z + Sin(a) * (radius + wheel)));
                ground.Add(Shape.Line(.26f, false, [.. curve]).Paint(theme.Tile.B, 0).Shade(.93f).Move(0, .004f, 0));
            }
        }
    }

    static Shape Kerb(Theme theme)
    {
        const float width = Width * 2, depth = Depth * 2, gap = .04f;
        const float sideX = Width + KerbWidth / 2 - gap, endZ = Depth + KerbWidth / 2 - gap;
        const int across = (int)(width / 2.5f), along = (int)(depth / 2.5f);
        var kerb = new Shape();

        for (int i = 0; i < across; i++)
            foreach (int end in new[] { -1, 1 })
                AddStone(i, (i + .5f) * width / across - Width, end * endZ, width / across - gap, KerbWidth);

        for (int i = 0; i < along; i++)
            foreach (int side in new[] { -1, 1 })
                AddStone(i, side * sideX, (i + .5f) * depth / along - Depth, KerbWidth, depth / along - gap);

        foreach (var (x, z) in new[] { (sideX, endZ), (sideX, -endZ), (-sideX, endZ), (-sideX, -endZ) })
            AddStone(1, x, z, KerbWidth - gap, KerbWidth);

        return kerb;

        void AddStone(int number, float x, float z, float w, float d)
        {
            string color = number % 2 == 0 ? theme.Kerb.A : theme.Kerb.B;
            kerb.Add(Shape.Box(w, .62f, d, .13f).Paint(color, .4f).Move(x, -.2f, z).Cut((_, normal) => normal.Y < -.5f));
        }
    }

    /// <summary>Most of it grows in clumps, round the spots and here and there; ways stay clean.</summary>
    static Shape Growth(Theme theme, GroundPaint paint, Random random)
    {
        var all = new Shape();
        foreach (var (x, z, radius) in paint.Spots)
            for (int k = 0; k < 6; k++)
            {
                var (right, far) = Polar(radius * 1.06f, random.NextSingle() * Tau);
                Clump(x + right, z + far);
            }
        for (int k = 0; k < 44; k++)
            Clump(Stray(random) * (Width * 2 - 5), Stray(random) * (Depth * 2 - 5));
        for (int k = 0; k < 70; k++)
            Grow(Stray(random) * Width * 2, Stray(random) * Depth * 2, 1.5f);
        return all;

        void Clump(float x, float z)
        {
            for (int k = 0; k < 4; k++)
                Grow(x + Cos(k * 2.1f) * .5f * k, z + Sin(k * 2.1f) * .5f * k, 2.1f - k * .3f);
        }

        void Grow(float x, float z, float size)
        {
            (x, z) = (Math.Clamp(x, 1 - Width, Width - 1), Math.Clamp(z, 1 - Depth, Depth - 1));
            if (!paint.CanGrow(x, z)) return;
            // Models show x mirrored.
            all.Add(theme.Growth(random.NextSingle()).Scale(size).Turn(0, random.Next(360), 0).Move(-x, 0, z));
        }
    }

    // ---- what is below

    /// <summary>Layers of soil with an overhang that hangs down in tufts; details only where the camera sees them.</summary>
    static Shape Below(Theme theme, Random random)
    {
        const float width = Width * 2 + KerbWidth * 2 - .3f, depth = Depth * 2 + KerbWidth * 2 - .3f;
        var soil = new Shape().Add(
            Shape.Box(width, 1.15f, depth, .22f).Paint(theme.Rim, 0).Move(0, -.635f, 0),
            Shape.Box(width - .5f, 1.5f, depth - .5f, .16f).Paint(theme.Soil.Top, 0).Move(0, -1.8f, 0),
            Shape.Box(width - .7f, 1.4f, depth - .7f, .2f).Paint(theme.Soil.Middle, 0).Move(0, -3.1f, 0),
            Shape.Box(width - 1.2f, 1.2f, depth - 1.2f, .3f).Paint(theme.Soil.Low, 0).Move(0, -4.2f, 0));
        soil.Cut((middle, normal) => normal.Y > .9f || normal.Y < -.9f && middle.Y > -4.5f);

        // What the turf and the kerb hide until they break off: it closes the rim, or each new edge would have slits.
        const float right = width / 2 - .22f, far = depth / 2 - .22f;
        var lid = Shape.Tile(-right, -far, right, far);
        soil.Add(lid.Paint(theme.Soil.Low, 0).Shade(.65f).Move(0, -.06f, 0));

        // along the near side
        for (float x = -width / 2 + .5f; x < width / 2 - .4f; x += .9f + random.NextSingle() * .5f)
        {
            float r = random.NextSingle();
            soil.Add(Shape.Box(.95f, .8f + r * .7f, .5f, .3f).Paint(theme.Rim, 0).Fade(.9f).Move(x, -1.15f - r * .3f, -depth / 2 + .22f));
            // stones that stick out
            if (r > .45f)
                soil.Add(
                    Shape.Box(.5f + r * .6f, .3f + r * .2f, .4f, .1f)
                        .Paint(r > .7f ? theme.Soil.Middle : theme.Soil.Low, 0)
                        .Fade(1.1f, 1.15f)
                        .Move(x, -2f - r * 1.6f, -depth / 2 + .3f));
            // points that hang down
            if (r < .4f)
                soil.Add(
                    Shape.Lathe(6, (0, -1.2f - r * 3), (.6f, -.7f), (1, 0), (0, .2f))
                        .Paint(theme.Soil.Low, 0)
                        .Fade(.8f)
                        .Move(x, -4.6f, -depth / 2 + 1.2f));
        }
        return soil;
    }

    // ---- what is around

    static Shape Clouds(Theme theme, Random random)
    {
        var sky = new Shape();

        // Each cloud is three balls: in the middle, to the left and to the right.
        int[] aside = [0, -1, 1];

        // A loose floor of them, also below the island: it falls to pieces, and then they are all there is.
        const float step = 13;
        for (float z = -Depth - 26; z < Depth + 40; z += step)
            for (float x = -Width - 39; x < Width + 40; x += step)
            {
                float r = random.NextSingle(), size = .55f + r * .6f;
                float cloudX = x + Stray(random) * 9 + (int)(z / step) % 2 * 6, cloudZ = z + Stray(random) * 8;
                if (r < .2f) continue;
                for (int i = 0; i < 3; i++)
                    sky.Add(
                        Shape.Ball((8 - i * 1.6f) * size, (4.4f - i * .7f) * size, 5.6f * size, 2)
                            .Paint(White, -.5f)
                            .Move(cloudX + aside[i] * 4.2f * size, -11 - r * 5 - i * .5f, cloudZ - i * size));
            }

        // A bank of them behind the far edge, which the camera sees most.
        for (int k = 0; k < 7; k++)
            for (int i = 0; i < 3; i++)
                sky.Add(
                    Shape.Ball(9 - i * 1.6f, 5.4f - i * .8f + k % 2, 6, 2)
                        .Paint(White, -.5f)
                        .Move(k * 11 - 33 + aside[i] * 4.4f, -5.5f - k % 3 * 1.3f - i * .4f, Depth + 15 + k % 2 * 5 - i));

        (float X, float Y, float Z, float Size)[] islets =
        [
            // behind the far edge and at the sides: seen from near
            (-12, -4.6f, 38.6f, 1.5f),
            (12, -5, 38.8f, 1.45f),
            (34.5f, -5.5f, 2, 1.4f),
            (-34.5f, -5.5f, -8, 1.4f),
            // below the ground
            (12, -12.5f, 13, 1.2f),
            (-12, -12.5f, 2, 1.2f),
            (9, -12.5f, -14, 1.2f),
            (-10, -12.5f, -25, 1.2f),
        ];
        for (int i = 0; i < islets.Length; i++)
        {
            var (x, y, z, size) = islets[i];
            var landmark = theme.Landmarks[i % theme.Landmarks.Length];
            var islet = Landmarks.Make(() => Landmarks.Islet(4.2f, theme.Tile.A, theme.Rim, theme.Soil.Top).Add(landmark()), near: i < 4);
            sky.Add(islet.Scale(size).Move(x, y, z));
        }
        sky.Cut(Unseen);

        // The far ones are seen from the side: without their lower half they would be parasols.
        foreach (var (x, y, z, color) in new[]
        {
            (-34f, -3f, 6f, theme.Kerb.A),
            (35, -4, -14, Gold),
            (33, -2, 22, SkyBlue),
            (-35, -5, -22, "#A46BFF"),
            (1, -3, 41, "#2FD0B5"),
        })
            sky.Add(Scenery.Balloon(color, Ivory).Cut((_, normal) => normal.Z > .75f).Scale(1.7f).Move(x, y, z));
        return sky;
    }

    /// <summary>A wide sea with foam round the island.</summary>
    static Shape Sea(Theme theme, Random random)
    {
        var water = Shape.Rgb(theme.Around);
        var foam = Vector3.Lerp(water, Vector3.One, .65f);
        var shallow = Vector3.Lerp(water, Vector3.One, .28f);
        var deep = Vector3.Lerp(water, shallow, .45f);
        var sea = new Shape().Add(
            Shape.Tile(-120, -120, 120, 120).Paint(water, -.2f).Move(0, -3.4f, 0),
            Shape.Patch(Scenery.Rect(Width * 2 + 9, Depth * 2 + 9, 7)).Paint(shallow, -.2f).Move(0, -3.3f, 0),
            Shape.Line(1.6f, true, Scenery.Rect(Width * 2 + 2, Depth * 2 + 2, 3)).Paint(foam, -.2f).Move(0, -3.2f, 0));

        // Fish are seen where the ground has fallen.
        for (int k = 0; k < 16; k++)
            sea.Add(
                Landmarks.Fish(deep, 1 + random.NextSingle())
                    .Turn(0, random.Next(360), 0)
                    .Move(Stray(random) * Width * 1.8f, -3.2f, Stray(random) * Depth * 1.8f));

        // waves
        for (int k = 0; k < 70; k++)
        {
            float x = Stray(random) * 130, z = Stray(random) * 140;
            if (Abs(x) < Width + 6 && Abs(z) < Depth + 6) continue;
            var wave = Shape.Line(.3f, false, (x - 1.6f, z), (x - .6f, z + .3f), (x + .6f, z + .3f), (x + 1.6f, z));
            sea.Add(wave.Paint(shallow, -.2f).Move(0, -3.28f, 0));
        }

        foreach (var (x, z, turn, color) in new[]
        {
            (-33f, 9f, 20, theme.Kerb.A),
            (34, -12, 200, Coral),
            (33, 21, 160, Gold),
            (-34, -20, 330, "#A46BFF"),
            (1, 40, 70, Coral),
        })
            sea.Add(Scenery.Boat(color, color).Turn(0, turn, 0).Move(x, -3.1f, z));

        int number = 0;
        foreach (var (x, z) in new[] { (-12, 37.5f), (13, 38), (35, 3), (-35, -8) })
        {
            var landmark = theme.Landmarks[number++ % theme.Landmarks.Length];
            sea.Add(Landmarks.Make(landmark, near: true).Scale(1.5f).Move(x, -3.2f, z));
        }
        return sea;
    }
}
