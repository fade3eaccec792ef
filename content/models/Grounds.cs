/*
 * Paints the grounds of arenas as flat marks in numbered layers, and builds the small things that
 * stand or lie on them. An arena's method takes a GroundPaint and fills it; the layer number, not
 * the order of the calls, decides what covers what. Road, Track, Spot and KeepBare also record
 * where CanGrow answers no, while Disc, Box, Line and Dashes only add colour. Finish is not called
 * here and is left to whoever holds the paint. The methods that take a pick turn that one number
 * into one small Shape.
 */
using System.Numerics;
using static System.MathF;
using static Toys.Colors;

namespace Toys;

// What each arena has on its ground.
public static partial class Arenas
{
    // ---- large marks
    // They lie between the obstacles that stay, never below them. The first argument is the layer: a higher one covers a lower one.

    static (float X, float Z) Polar(float r, float angle) => (Cos(angle) * r, Sin(angle) * r);

    /// <summary>A round place with stones in two colours.</summary>
    static void Plaza(GroundPaint paint, Theme theme, float r, int layer = 1)
    {
        // An even count lets the two colours alternate all the way round: stone 27 is odd and
        // meets stone 0, which is even.
        const int stones = 28;
        // The stones reach from r to r + .8, so a disc of r + .5 runs on beneath them and leaves
        // no gap at the joint.
        paint.Disc(layer, theme.Light, 0, 0, r + .5f);
        for (int k = 0; k < stones; k++)
        {
            float from = k * Tau / stones, to = (k + 1) * Tau / stones;
            string color = k % 2 == 0 ? theme.Kerb.A : theme.Kerb.B;
            paint.Area(layer + 1, color, Polar(r, from), Polar(r + .8f, from), Polar(r + .8f, to), Polar(r, to));
        }
        // Disc and Area keep nothing free, so the place is claimed here, .2 beyond the outer edge
        // of the stones.
        paint.KeepBare(r + 1, (0, 0));
    }

    /// <summary>
    /// Three closed bands follow one course, each narrower than the one below, which leaves edges
    /// of .4 and .9 on either side. The chequers need layer 5 to cover the dashes; their 7 rows of
    /// .92 make 6.44 across, just enough for the band of 6.4.
    /// </summary>
    static void RaceTrack(GroundPaint paint, Theme theme)
    {
        var course = Scenery.Rect(39, 45, 10);
        paint.Track(1, theme.Spot.Rim, 7.2f, course);
        paint.Track(2, "#EDCF92", 6.4f, course);
        paint.Track(3, theme.Spot.Middle, 4.6f, course);
        paint.Dashes(4, White, .3f, length: 1.8f, course);

        // start and finish
        foreach (int side in new[] { -1, 1 })
            paint.Chequers(5, Slate, White, 0, 22.5f * side, columns: 3, rows: 7, size: .92f);

        // This takes layers 1 and 2, so the star has to lie higher.
        Plaza(paint, theme, 5.4f);
        paint.Area(4, theme.Line, Scenery.Star(3.6f));

        // ponds
        foreach (var (x, z, r) in new[] { (-9.5f, 10f, 3.2f), (9, -10.5f, 3.6f) })
        {
            paint.Spot(1, theme.Spot.Rim, "#8FE3F0", x, z, r);
            // Spot has already used layers 1 and 2. Moving x up and z down by the same .2 keeps
            // the sum x + z, which Disc hands to Circle along with the wobble, the same as for the
            // two discs below.
            paint.Disc(3, "#63CFE8", x + .2f, z - .2f, r * .66f, .09f);
        }
    }

    /// <summary>
    /// The bed is a sine through 29 points, 1.86 apart in x. The fords find its middle from the
    /// same curve: x = 14 is k = 14 / 1.86 = 7.53, and 7.53 * .45 gives the 3.39 in their sine.
    /// Whoever changes the bed must change that number too, or the stepping stones leave the water.
    /// </summary>
    static void River(GroundPaint paint, Theme theme)
    {
        (float, float)[] bed = [.. Enumerable.Range(-14, 29).Select(k => (k * 1.86f, Sin(k * .45f) * 2.2f))];
        // Only the widest band is a Road: it keeps 7 / 2 + .5 = 4 free on both sides of the line,
        // which covers the narrower ones above it.
        paint.Road(1, theme.Spot.Rim, 7, bed);
        paint.Line(2, "#F2FFFA", 6, bed);
        paint.Line(3, theme.Spot.Middle, 5.2f, bed);
        paint.Line(4, "#5FD3DC", 2.6f, bed);

        // a bridge of planks in the middle
        for (int k = 0; k < 9; k++)
            paint.Box(5, k % 2 == 0 ? "#E8A866" : "#D9965A", 0, (k - 4) * 1.1f, 6.4f, 1.02f);
        // The planks end at 3.2 from the middle and these rails reach from 3.2 to 3.6, so both can
        // share layer 5 without overlapping.
        foreach (float x in new[] { -3.4f, 3.4f })
            paint.Box(5, "#B97845", x, 0, .4f, 10);

        // two fords with stepping stones
        for (int k = -2; k < 3; k++)
            foreach (int side in new[] { -1, 1 })
                paint.Disc(5, "#E9E4F5", side * 14 + k % 2 * .5f, Sin(side * 3.39f) * 2.2f + k * 1.25f, .55f, .05f);

        // Spots and towels use layers 1 and 2 like the river, so they must stay clear of it. The
        // bed swings 2.2 and is 3.5 wide to each side, which makes about 5.7 from z = 0.
        paint.Spot(1, theme.Spot.Rim, theme.Spot.Middle, -17, -20, 4);
        paint.Spot(1, theme.Spot.Rim, theme.Spot.Middle, 16, 21, 4.4f);
        Towels(paint, 15, -21);
        Towels(paint, -16, 21);
    }

    /// <summary>None is red and white: such ground falls.</summary>
    static void Towels(GroundPaint paint, float x, float z)
    {
        Towel(x - 2.6f, 14, "#2FBFA4", Ivory);
        Towel(x + .4f, -8, SkyBlue, Ivory);
        Towel(x + 3.3f, 6, Gold, "#FF8FC0");

        // The x here is the towel's own and hides the outer one, while z is still that of the
        // whole group.
        void Towel(float x, float turn, string color, string stripes)
        {
            paint.Box(1, color, x, z, 2, 3.6f, turn);
            // The stripes must follow the turned towel, so they are set off along its long side,
            // which points to (-sin, cos) as in Box. With a turn of 14 and k = 1 that is -.27 in x
            // and 1.07 in z.
            var (sin, cos) = SinCos(turn * PI / 180);
            foreach (int k in new[] { -1, 0, 1 })
                paint.Box(2, stripes, x - sin * k * 1.1f, z + cos * k * 1.1f, 2, .5f, turn);
        }
    }

    /// <summary>
    /// Both lanes use the same layers and overlap where they cross, up to 3.8 from the middle. The
    /// plaza hides that, as its lowest disc lies on layer 4 and has a radius of 5.1.
    /// </summary>
    static void Fields(GroundPaint paint, Theme theme)
    {
        // two lanes with ruts that cross in the middle
        foreach (var lane in new (float X, float Z)[][] { [(-Width, 0), (Width, 0)], [(0, -Depth), (0, Depth)] })
        {
            paint.Road(1, "#D9B36A", 5.4f, lane);
            paint.Line(2, "#EBCB86", 4.6f, lane);
            // A point with X = 0 can only belong to the lane from south to north, as the other one
            // has its ends at -Width and Width. That lane is shifted in x, the other in z.
            foreach (float side in new[] { -1.1f, 1.1f })
                paint.Line(3, "#D9B36A", .5f, [.. lane.Select(p => p.X == 0 ? (side, p.Z) : (p.X, side))]);
        }
        Plaza(paint, theme, 4.6f, layer: 4);
        // The plaza has taken layers 4 and 5. This disc ends at 4.6, where the stones begin, and
        // recolours only what is inside them.
        paint.Disc(6, "#EBCB86", 0, 0, 4.6f);
        paint.Area(7, "#F7E3A6", Scenery.Star(3));

        foreach (var (x, z, w, d, crop) in new[]
        {
            (13f, 21f, 17, 13, "#FFC94A"),
            (-13, -21, 17, 13, "#FFC94A"),
            (-14, 22, 15, 11, "#6FBF4A"),
            (14, -22, 15, 11, "#6FBF4A"),
        })
        {
            paint.Box(1, theme.Spot.Rim, x, z, w + .7f, d + .7f);
            paint.Box(2, theme.Spot.Middle, x, z, w, d);
            // Rows are 2 apart and start 1 from the southern edge: a field with d = 13 gets six,
            // from -5.5 to 4.5, and one with d = 11 gets five. No KeepBare is called for the
            // fields, so things may still grow between the rows.
            for (float row = 1 - d / 2f; row < d / 2f; row += 2)
                paint.Box(3, crop, x, z + row, w - 1, .9f);
        }
    }

    /// <summary>
    /// The road and the landing ring both start at layer 1, which works because they lie far apart.
    /// Track keeps the road free by itself, but the discs and boxes in the middle need the KeepBare
    /// of 7, just beyond the outer disc of 6.9.
    /// </summary>
    static void LandingPlace(GroundPaint paint, Theme theme)
    {
        var road = Scenery.Rect(40, 48, 9);
        paint.Track(1, "#7F7BA6", 6.8f, road);
        paint.Track(2, "#8F8BB5", 6, road);
        paint.Dashes(3, LightGold, .36f, length: 2, road);

        // where helicopters land: a ring with an H
        paint.Disc(1, "#7F7BA6", 0, 0, 6.9f);
        paint.Disc(2, "#A8A9C9", 0, 0, 6.4f);
        paint.Ring(3, Gold, 0, 0, 5.6f, .5f);
        foreach (float x in new[] { -1.7f, 1.7f })
            paint.Box(4, White, x, 0, 1, 6);
        // The bar reaches 1.2 to each side, exactly to the inner edges of the uprights (1.7 - .5),
        // so the H is closed without an overlap in its layer.
        paint.Box(4, White, 0, 0, 2.4f, 1);
        paint.KeepBare(7, (0, 0));

        Hazard(paint, -11, 15, 9, 5);
        Hazard(paint, 11, -15, 9, 5);
    }

    /// <summary>A place that nobody should park on.</summary>
    static void Hazard(GroundPaint paint, float x, float z, float w, float d)
    {
        paint.Box(1, Gold, x, z, w, d);
        // Layer 3 leaves room for the stripes on layer 2 between the two boxes. Being 1.4 smaller,
        // this box shows a striped frame of .7 all round.
        paint.Box(3, "#A8A9C9", x, z, w - 1.4f, d - 1.4f);

        // slanting stripes, of which the box above leaves the ends
        float near = z - d / 2, far = z + d / 2;
        // With w = 9 the stripes start at k = -3.9 and the sixth and last is at 3.1. Each leans .4
        // to the right on its way north and still ends within the box, at 3.1 + .75 = 3.85.
        for (float k = -w / 2 + .6f; k < w / 2 - .4f; k += 1.4f)
            paint.Area(2, Slate, (x + k - .35f, near), (x + k + .35f, near), (x + k + .75f, far), (x + k + .05f, far));
        // A path along the middle with a reach of d / 2 covers the whole box, and a half circle
        // more at both ends.
        paint.KeepBare(d / 2, (x - w / 2, z), (x + w / 2, z));
    }

    /// <summary>
    /// The rings and cracks lie on layers 4 and 5, over the three discs of ice. Only 9.5 is kept
    /// bare although the white disc has a radius of 10.2, so things can grow on its outermost edge.
    /// </summary>
    static void FrozenLake(GroundPaint paint, Theme theme)
    {
        paint.Disc(1, White, 0, 0, 10.2f, .05f);
        paint.Disc(2, "#8FD0F2", 0, 0, 9.4f, .05f);
        paint.Disc(3, "#A9E0F7", 0, 0, 8.4f, .05f);
        paint.Ring(4, "#D6F3FF", 0, 0, 5, .26f);
        paint.Ring(4, "#D6F3FF", 0, 0, 2, .26f);

        // cracks
        foreach (var (x, z, degrees) in new[] { (-6f, 3f, 20f), (5, 5, 140), (4, -6, 60), (-5, -5, 100) })
        {
            // The zigzag is laid out along the x axis and then turned and moved to its place. For
            // the first crack, k = 0 gives (0, -.2), which ends up near (-5.93, 2.81).
            var (sin, cos) = SinCos(degrees * PI / 180);
            // a zigzag
            var crack = Enumerable.Range(-2, 5).Select(k => (Along: k * .9f, Aside: k % 2 == 0 ? -.2f : .2f));
            paint.Line(5, White, .2f, [.. crack.Select(p => (x + cos * p.Along - sin * p.Aside, z + sin * p.Along + cos * p.Aside))]);
        }
        paint.KeepBare(9.5f, (0, 0));

        // Somebody has been here on skis.
        foreach (int side in new[] { -1, 1 })
            foreach (float gap in new[] { 0, .9f })
            {
                // Multiplying the whole x by side mirrors the pair of tracks. They stay between
                // 16.3 and 21.6 from the middle, so they do not meet the spots, which share layer
                // 1.
                var trail = Enumerable.Range(0, 25).Select(k => (side * (18.5f + gap + Sin(k * .55f) * 2.2f), k * 2.2f - 26));
                paint.Line(1, "#A9C8F2", .3f, [.. trail]);
            }

        paint.Spot(1, theme.Spot.Rim, theme.Spot.Middle, -9, 23, 3.8f);
        paint.Spot(1, theme.Spot.Rim, theme.Spot.Middle, 9, -23, 3.8f);
    }

    /// <summary>
    /// The sweets share layers 1 to 3, so their discs must not reach each other. The nearest pair
    /// of centres, (0, 0) and (14.5, 3), is 14.8 apart, while the two white discs need 8.1 + 3.1 =
    /// 11.2.
    /// </summary>
    static void Lollipops(GroundPaint paint, Theme theme)
    {
        Lollipop(0, 0, 7.6f, 7, "#9B7BF0");
        Lollipop(-14, 13, 4.4f, 5, "#47D9D0");
        Lollipop(14, -13, 4.4f, 5, "#47D9D0");
        Lollipop(14.5f, 3, 2.6f, 5, "#FFC94A");
        Lollipop(-14.5f, -3, 2.6f, 5, "#FFC94A");

        // Icing runs in from all sides.
        Icing(1, "#C98A5E", 1.1f);
        // Without the extra depth of the layer below, this leaves a brown edge of 1.1 * .5 = .55
        // showing.
        Icing(2, White, 0);

        void Lollipop(float x, float z, float r, int arms, string color)
        {
            paint.Disc(1, White, x, z, r + .5f);
            paint.Disc(2, "#FFF4FA", x, z, r);
            // The twist is in radians, so an arm has turned by about 92 degrees when it reaches
            // the rim.
            paint.Swirl(3, color, x, z, r, arms, twist: 1.6f);
            paint.KeepBare(r + .5f, (x, z));
        }

        void Icing(int layer, string color, float more)
        {
            foreach (int side in new[] { -1, 1 })
            {
                // Edge describes a strip that grows upwards from y = 0. Here and in the next line
                // it is turned into place, not mirrored, so the outline runs counter-clockwise on
                // all four sides.
                paint.Area(layer, color, [.. Edge(Width, more).Select(p => (p.X * side, (p.Y - Depth) * side))]);
                // These strips stop 3 short of the corners, which the southern and northern ones,
                // at least 2.4 deep, already fill.
                paint.Area(layer, color, [.. Edge(Depth - 3, more).Select(p => ((Width - p.Y) * side, p.X * side))]);
            }
        }

        // Straight at the rim of the ground, and in drops towards its middle.
        static IEnumerable<Vector2> Edge(float half, float more)
        {
            yield return new(-half, 0);
            yield return new(half, 0);
            for (int k = 0; k <= 60; k++)
            {
                // Runs back from half to -half in 60 steps, so that the outline closes at its
                // first point's side.
                float x = half - k * half / 30;
                // Abs folds the sine into round drops about 5.1 wide (PI / .62) with sharp notches
                // between them; the depth goes from 2.4 to 4, plus the extra.
                yield return new(x, 2.4f + more * .5f + Abs(Sin(x * .62f)) * 1.6f);
            }
        }
    }

    static void Quays(GroundPaint paint, Theme theme)
    {
        // a compass: four short points, and four long ones over them
        paint.Disc(1, "#6B71B8", 0, 0, 7);
        paint.Ring(2, Gold, 0, 0, 6.3f, .4f);
        // The short points end at 4.2, inside the ring that starts at 6.1, and can therefore share
        // layer 2 with it.
        Points(2, 45, 4.2f, "#A6ACEB", "#C9CEFA");
        Points(4, 0, 5.8f, White, "#FF8A6B");
        paint.KeepBare(7, (0, 0));

        foreach (int side in new[] { -1, 1 })
        {
            // Where trucks wait: bays with yellow lines.
            paint.Box(1, "#6B71B8", 0, side * 25, 34, 7);
            // Eight lines from -16.45 to 16.45 make seven bays, 4.7 from line to line.
            for (int k = 0; k < 8; k++)
                paint.Box(2, Gold, (k - 3.5f) * 4.7f, side * 25, .34f, 6);
            paint.KeepBare(3.5f, (-17, side * 25), (17, side * 25));

            // the road between them
            paint.Road(1, "#6B71B8", 6, (side * 21, -20), (side * 21, 20));
            paint.Dashes(2, "#E4E8FF", .32f, length: 2, (side * 21, -20), (side * 21, 20));
        }

        // Each point is light on one side and dark on the other.
        void Points(int layer, float turn, float r, string left, string right)
        {
            // A point is two triangles that share the line from the middle to the tip. Their outer
            // corners, at .27 of r and 45 degrees aside, coincide with those of the neighbouring
            // points, so the four close into a star.
            for (int k = 0; k < 4; k++)
            {
                paint.Area(layer, left, (0, 0), At(r, 0), At(r * .27f, 45));
                paint.Area(layer, right, (0, 0), At(r * .27f, -45), At(r, 0));

                (float, float) At(float r, float degrees) => Polar(r, (degrees + turn + k * 90) * PI / 180);
            }
        }
    }

    static void WaterHole(GroundPaint paint, Theme theme)
    {
        paint.Disc(1, "#E5944E", 0, 0, 6.6f, .06f);
        paint.Disc(2, theme.Spot.Rim, 0, 0, 6.2f, .06f);
        paint.Disc(3, "#8FEFF0", 0, 0, 5, .06f);
        paint.Disc(4, theme.Spot.Middle, 0, 0, 4.3f, .06f);
        // Four discs are more than Spot draws, so its bookkeeping is done by hand: a radius of 6
        // for the rim, and .9 of that, 5.4, kept bare. Without this entry the water would be
        // missing from Spots.
        paint.Spots.Add((0, 0, 6));
        paint.KeepBare(5.4f, (0, 0));

        // a paved way round it
        var way = Scenery.Rect(36, 44, 12);
        paint.Track(1, "#E5944E", 4.6f, way);
        paint.Track(2, "#FFDDA6", 4, way);
        // The dashes are wider than they are long, which makes them slabs across the way, with
        // gaps of .9.
        paint.Dashes(3, "#F2BC7C", 3.2f, length: .9f, way);

        // waves that the wind has drawn
        foreach (var (x, z) in new[] { (-22f, 26f), (22, -26), (0, 13), (0, -13), (23, 27), (-23, -27) })
            for (int k = 0; k < 3; k++)
            {
                // Each wave is 6 long. Adding k to the phase shifts the three against each other,
                // so they do not run parallel.
                var wave = Enumerable.Range(0, 9).Select(i => (x + (i - 4) * .75f, z + k * 1.1f + Sin(i * .9f + k) * .35f));
                paint.Line(1, "#E89A50", .35f, [.. wave]);
            }
    }

    static void GreatFlower(GroundPaint paint, Theme theme)
    {
        // Each ring of petals takes two layers, hence the steps 1, 3, 5 and the discs from 7. The
        // turn of .5 sets the middle ring half a petal on, or 22.5 degrees.
        Petals(1, 6, 2.9f, "#B98BFF", 0);
        Petals(3, 4.3f, 2.3f, "#FF9ED2", .5f);
        Petals(5, 2.6f, 1.6f, "#FFE0F0", 0);
        paint.Disc(7, Gold, 0, 0, 2);
        paint.Disc(8, LightGold, 0, 0, 1.3f);
        // The outermost petals reach 6 + 2.9 = 8.9; the ways begin beyond that, at 9.5.
        paint.KeepBare(9, (0, 0));

        // ways to all four sides
        foreach (int side in new[] { -1, 1 })
            foreach (var way in new (float, float)[][] { [(side * 9.5f, 0), (side * Width, 0)], [(0, side * 9.5f), (0, side * Depth)] })
            {
                paint.Road(1, "#E9DBFF", 4.4f, way);
                paint.Line(2, White, 3.6f, way);
                paint.Dashes(3, "#E9DBFF", 2.6f, length: .8f, way);
            }

        foreach (var (x, z) in new[] { (-11f, 20f), (11, -20), (11, 23), (-11, -23) })
            paint.Spot(1, theme.Spot.Rim, theme.Spot.Middle, x, z, 2.8f);

        // Petals of one layer would touch: every other one lies higher.
        void Petals(int layer, float away, float size, string color, float turn)
        {
            // In the outer ring neighbours are 4.6 apart but 5.8 across, while every second one is
            // 8.5 away. The count must stay even, or the last petal would share a layer with the
            // first.
            for (int k = 0; k < 8; k++)
            {
                var (x, z) = Polar(away, (k + turn) * Tau / 8);
                paint.Disc(k % 2 == 0 ? layer + 1 : layer, color, x, z, size);
            }
        }
    }

    static void Pitch(GroundPaint paint, Theme theme)
    {
        // a track with lanes all round, with start and finish
        paint.Track(1, White, 7.2f, Scenery.Rect(43, 52, 12));
        paint.Track(2, "#F2A086", 6.8f, Scenery.Rect(43, 52, 12));
        // Adding lane to both sizes moves each side by half of it, and the corner radius grows by
        // the same half, so the lines stay parallel. They lie at -1.7, 0 and 1.7 and split the 6.8
        // into four lanes.
        foreach (float lane in new[] { -3.4f, 0, 3.4f })
            paint.Track(3, "#FFE3D6", .2f, Scenery.Rect(43 + lane, 52 + lane, 12 + lane / 2));
        foreach (int side in new[] { -1, 1 })
            paint.Chequers(4, Slate, White, 0, 26 * side, columns: 3, rows: 7, size: .95f);

        // mown stripes, and the lines of the field with a box before each goal
        for (int k = -3; k < 4; k += 2)
            paint.Box(1, theme.Light, 0, k * 6, 34, 6);
        // The mown stripes on layer 1 reach from z = -21 to 21 and are 34 wide, the same as the
        // field's outline; changing one means changing the other.
        paint.Line(2, theme.Line, .3f, (-17, 0), (17, 0));
        paint.Track(2, theme.Line, .3f, Scenery.Rect(34, 42, 1));
        foreach (int side in new[] { -1, 1 })
            paint.Line(3, theme.Line, .3f, (-7, side * 21), (-7, side * 15), (7, side * 15), (7, side * 21));

        // the star in the middle
        paint.Disc(4, theme.Line, 0, 0, 5.3f);
        paint.Disc(5, "#4B59C4", 0, 0, 4.9f);
        paint.Area(6, Gold, Scenery.Star(4.2f));
        paint.KeepBare(5.5f, (0, 0));
    }

    // ---- small things on the ground, a few triangles each

    static Shape Spike(float x, float height, float lean, string color) =>
        Shape.Lathe(4, (.07f, 0), (0, height)).Turn(lean, 0, -lean).Paint(color, 0).Move(x, 0, 0);

    /// <summary>
    /// Spike turns before it moves aside, so each blade leans about its own foot.
    /// </summary>
    static Shape Tuft(string color) => new Shape().Add(
        Spike(-.1f, .24f, 14, color),
        Spike(0, .32f, 0, color),
        Spike(.1f, .22f, -14, color));

    /// <summary>
    /// Every length, the lift included, goes with size, so a stone sits equally deep at any scale.
    /// </summary>
    static Shape Stone(string color, float size) =>
        Shape.Box(.4f * size, .24f * size, .32f * size, .09f * size).Paint(color, 0).Move(0, .05f * size, 0);

    /// <summary>
    /// The middle lies .01 above the petals, as both are flat and would otherwise share a plane.
    /// </summary>
    static Shape Flower(string color) => new Shape().Add(
        Shape.Patch(Scenery.Star(.15f, .55f)).Paint(color, 0).Move(0, .05f, 0),
        Shape.Patch(Scenery.Circle(.05f, 6)).Paint(Gold, 0).Move(0, .06f, 0));

    /// <summary>
    /// The limits add up, and the first that fits wins: for picks spread evenly from 0 to 1 that
    /// means 55% tufts, 37% flowers and 8% stones.
    /// </summary>
    static Shape Meadow(float pick) => pick switch
    {
        < .55f => Tuft("#76C748"),
        < .75f => Flower(White),
        < .92f => Flower("#FF9EC4"),
        _ => Stone("#C9C5E6", .8f),
    };

    static Shape Shells(float pick)
    {
        return pick switch
        {
            < .2f => Stone("#F2CFA0", .8f),
            < .4f => Stone("#E8B98C", .8f),
            < .7f => Shape.Extrude(.05f, 0, Scenery.Star(.2f)).Turn(-90, 0, 0).Paint("#FF8A6E", 0).Move(0, .04f, 0),
            < .85f => Shell(White),
            _ => Shell("#FFB8C9"),
        };

        static Shape Shell(string color) => Shape.Lathe(5, (.13f, 0), (.09f, .08f), (0, .1f)).Scale(1, 1, .8f).Paint(color, 0);
    }

    static Shape Crops(float pick) => pick switch
    {
        < .6f => Tuft("#9CB838"),
        // a pumpkin
        < .8f => Shape.Lathe(6, (.12f, 0), (.15f, .1f), (0, .2f)).Paint("#FF9838", .2f).Add(Spike(0, .3f, 0, Green)),
        _ => Flower("#FFE34D"),
    };

    /// <summary>
    /// The pick sets colour and size together: the first colour gets the stones from .5 to .74, the
    /// last those from .92 to 1.1.
    /// </summary>
    static Shape Rubble(float pick) => Stone(pick < .4f ? "#D9A05E" : pick < .7f ? "#B8BAD6" : "#C98A5E", .5f + pick * .6f);

    static Shape Icicles(float pick) => pick switch
    {
        < .4f => Stone(White, .7f + pick),
        < .8f => Spike(0, .3f, 8, "#A5E4F7").Add(Spike(.12f, .2f, -10, "#C9F0FF")),
        _ => Tuft("#7FB8A8"),
    };

    static Shape Sweets(float pick)
    {
        string color = pick < .25f ? "#FF5A8C" : pick < .5f ? "#47D9D0" : pick < .75f ? "#FFD34D" : "#A05CFF";
        return Shape.Lathe(6, (.13f, 0), (.13f, .09f), (0, .15f)).Paint(color, .8f);
    }

    static Shape Lights(float pick)
    {
        if (pick < .5f) return Stone("#A6ACEB", .8f);
        return Shape.Lathe(5, (.08f, 0), (.1f, .12f), (0, .2f)).Paint(pick < .75f ? "#FFE98A" : "#8CF0FF", -1);
    }

    /// <summary>
    /// The blossom's petals end up at .38 + .05 = .43, just over the tip at .42.
    /// </summary>
    static Shape Cactuses(float pick) => pick switch
    {
        < .45f => Stone("#E5944E", 1),
        < .8f => Tuft("#C98A45"),
        _ => Shape.Lathe(6, (.12f, 0), (.15f, .2f), (.1f, .36f), (0, .42f)).Paint("#4CBF6B", .1f).Add(Flower("#FF6FB8").Move(0, .38f, 0)),
    };

    static Shape Flowers(float pick)
    {
        if (pick < .3f) return Tuft("#7FD6A3");
        return Flower(pick < .5f ? White : pick < .75f ? "#FF9EC4" : "#B98BFF").Scale(1.4f);
    }

    static Shape Confetti(float pick)
    {
        string color = pick < .25f ? Red : pick < .5f ? Blue : pick < .75f ? Gold : White;
        // At .035 it lies above the paint, whose highest layer in use, 8, is at .02.
        return Shape.Tile(-.12f, -.07f, .12f, .07f).Paint(color, 0).Move(0, .035f, 0);
    }
}
