/*
 * Renders a model on the processor, triangle by triangle. Collect walks the nodes and returns a
 * flat list of corners, three to a triangle, already turned towards the viewer; Place moves them
 * into the pixels of a grid three times as fine as the picture. Fill then covers the samples of
 * each triangle, keeps the nearest by depth and colours them through Light. Draw finally averages
 * each block of 3 by 3 samples into one pixel. Place must run before Fill, which expects pixels
 * with y running down.
 */
using System.Numerics;
using Engine;
using SharpGLTF.Schema2;
using SkiaSharp;

namespace ContentBuilder.Pictures;

/// <summary>Draws a model in the light of the game, without a graphics card, on a clear background.</summary>
static class ToyPicture
{
    const int Oversampling = 3;
    /// <summary>
    /// Given in the viewer's space: normals are turned before they are lit, so the light stays put
    /// while the model turns.
    /// </summary>
    static readonly Vector3 sun = Vector3.Normalize(new(-.6f, 1, .75f));

    /// <summary>
    /// Color is held squared, about linear light, and Light takes the root at the end. Gloss above
    /// zero shines, below zero glows.
    /// </summary>
    struct Corner
    {
        public Vector3 At, Normal, Color;
        public float Gloss;
    }

    /// <param name="turn">Degrees: tips towards the viewer, then turns.</param>
    /// <param name="pose">Moves the parts of the same name; none: at rest.</param>
    public static SKBitmap Draw(ModelRoot model, int width, int height, Vector2 turn, Vector3 team, (Animation Clip, float Time)? pose)
    {
        var corners = Collect(model, turn, team, pose);
        int w = width * Oversampling, h = height * Oversampling;
        Place(corners, w, h);
        var colors = new Vector4[w * h];
        var depths = new float[w * h];
        // A larger z is nearer, so the smallest number stands for "nothing here yet".
        Array.Fill(depths, float.MinValue);
        for (int i = 0; i + 2 < corners.Count; i += 3) Fill(corners[i], corners[i + 1], corners[i + 2], w, h, colors, depths);

        var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        var bytes = bitmap.GetPixelSpan();
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
            {
                var sum = Vector4.Zero;
                for (int k = 0; k < Oversampling * Oversampling; k++)
                {
                    int row = (y * Oversampling) + (k / Oversampling), column = (x * Oversampling) + (k % Oversampling);
                    sum += colors[(row * w) + column];
                }
                // Samples that nothing covers are zero in all four channels, so the average is
                // already premultiplied, as the bitmap expects. With 3 of 9 samples white, colour
                // and alpha all become 85.
                sum *= 255f / (Oversampling * Oversampling);
                // RowBytes is asked for because a row may be longer than its pixels.
                int at = (y * bitmap.RowBytes) + (x * 4);
                bytes[at] = (byte)(sum.X + .5f);
                bytes[at + 1] = (byte)(sum.Y + .5f);
                bytes[at + 2] = (byte)(sum.Z + .5f);
                bytes[at + 3] = (byte)(sum.W + .5f);
            }
        return bitmap;
    }

    static List<Corner> Collect(ModelRoot model, Vector2 turn, Vector3 team, (Animation Clip, float Time)? pose)
    {
        // System.Numerics multiplies from left to right: first the turn about the upright axis,
        // then the tip towards the viewer. For the same reason it is local * parent below.
        var view = Matrix4x4.CreateRotationY(turn.Y * MathF.PI / 180) * Matrix4x4.CreateRotationX(turn.X * MathF.PI / 180);
        var corners = new List<Corner>();
        foreach (var root in model.LogicalNodes.Where(n => n.VisualParent == null)) Walk(root, view);
        return corners;

        void Walk(Node node, Matrix4x4 parent)
        {
            var local = node.LocalMatrix;
            // Without a pose the pattern does not match. With one, a node that shares its name
            // with a channel's target takes that target's transform at the given time, and others
            // keep their own.
            if (pose is var (clip, time) && clip.Channels.FirstOrDefault(c => c.TargetNode.Name == node.Name)?.TargetNode is { } moved)
                local = moved.GetLocalTransform(clip, time).Matrix;
            var world = local * parent;
            foreach (var part in node.Mesh?.Primitives ?? [])
            {
                var at = part.GetVertexAccessor("POSITION").AsVector3Array();
                var normals = part.GetVertexAccessor("NORMAL").AsVector3Array();
                var colors = part.GetVertexAccessor("COLOR_0")?.AsColorArray();
                var looks = part.GetVertexAccessor("TEXCOORD_1")?.AsVector2Array();
                foreach (uint index in part.GetIndices())
                {
                    int i = (int)index;
                    // Without colours a corner is white; without a second texture coordinate it
                    // has neither team colour nor gloss.
                    var c = colors?[i] ?? Vector4.One;
                    var look = looks?[i] ?? Vector2.Zero;
                    // The team's colour is mixed in on values as a screen shows them, hence the
                    // power; squaring the result leads back to about linear. look.X says how much:
                    // 0 keeps the paint, 1 multiplies it fully by the team's colour.
                    var paint = new Vector3(MathF.Pow(c.X, 1 / 2.2f), MathF.Pow(c.Y, 1 / 2.2f), MathF.Pow(c.Z, 1 / 2.2f));
                    var color = paint * Vector3.Lerp(Vector3.One, team, look.X);
                    corners.Add(new Corner
                    {
                        At = Vector3.Transform(at[i], world),
                        Normal = Vector3.TransformNormal(normals[i], world),
                        Color = color * color,
                        Gloss = look.Y,
                    });
                }
            }
            foreach (var child in node.VisualChildren) Walk(child, world);
        }
    }

    /// <summary>Into pixels: as large as fits, with a little perspective.</summary>
    static void Place(List<Corner> corners, int w, int h)
    {
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (var c in corners) (min, max) = (Vector3.Min(min, c.At), Vector3.Max(max, c.At));
        var middle = (min + max) / 2;
        // The viewer stands 2.5 diagonals of the box away, and no corner lies more than half a
        // diagonal from the middle. So the factor "near" stays between about 0.83 and 1.25 and its
        // divisor above zero.
        float distance = (max - min).Length() * 2.5f;
        // Corner is a struct; the span lets the loops change the entries in place. The list must
        // not grow while it is in use.
        var span = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(corners);
        (min, max) = (new(float.MaxValue), new(float.MinValue));
        foreach (ref var c in span)
        {
            var p = c.At - middle;
            float near = distance / (distance - p.Z);
            // y is turned over because pixel rows run down; z stays as it was, for the depth test.
            c.At = new(p.X * near, -p.Y * near, p.Z);
            (min, max) = (Vector3.Min(min, c.At), Vector3.Max(max, c.At));
        }
        // Measured after the perspective, which changes the outline. The 6 leave 3 samples free on
        // each side, one pixel of the finished picture.
        float scale = MathF.Min((w - 6) / (max.X - min.X), (h - 6) / (max.Y - min.Y));
        var shift = new Vector3((w - ((min.X + max.X) * scale)) / 2, (h - ((min.Y + max.Y) * scale)) / 2, 0);
        foreach (ref var c in span) c.At = new Vector3(c.At.X * scale, c.At.Y * scale, c.At.Z) + shift;
    }

    static void Fill(in Corner a, in Corner b, in Corner c, int w, int h, Vector4[] colors, float[] depths)
    {
        // Twice the area, with a sign that tells which way the corners run. Zero is turned away
        // too, so the divisions below never meet it.
        float area = ((b.At.X - a.At.X) * (c.At.Y - a.At.Y)) - ((c.At.X - a.At.X) * (b.At.Y - a.At.Y));
        if (area >= 0) return;                                      // seen from behind: y runs down
        Vector3 min = Vector3.Min(a.At, Vector3.Min(b.At, c.At)), max = Vector3.Max(a.At, Vector3.Max(b.At, c.At));
        int left = Math.Max(0, (int)min.X), right = Math.Min(w - 1, (int)max.X + 1);
        int top = Math.Max(0, (int)min.Y), bottom = Math.Min(h - 1, (int)max.Y + 1);
        for (int y = top; y <= bottom; y++)
            for (int x = left; x <= right; x++)
            {
                float px = x + .5f, py = y + .5f;
                // u, v and t are the shares of a, b and c at the middle of the sample, and sum to
                // 1; a negative one means outside. With a (0,0), b (0,4) and c (4,0) the area is
                // -16, and the first sample, at (.5,.5), gets .75, .125 and .125.
                float u = (((b.At.X - px) * (c.At.Y - py)) - ((c.At.X - px) * (b.At.Y - py))) / area;
                float v = (((c.At.X - px) * (a.At.Y - py)) - ((a.At.X - px) * (c.At.Y - py))) / area, t = 1 - u - v;
                if (u < 0 || v < 0 || t < 0) continue;
                float z = (a.At.Z * u) + (b.At.Z * v) + (c.At.Z * t);
                int at = (y * w) + x;
                // At equal depth the triangle drawn first stays, so an edge shared by two is not
                // painted over.
                if (z <= depths[at]) continue;
                depths[at] = z;
                var color = (a.Color * u) + (b.Color * v) + (c.Color * t);
                var normal = Vector3.Normalize((a.Normal * u) + (b.Normal * v) + (c.Normal * t));
                float gloss = (a.Gloss * u) + (b.Gloss * v) + (c.Gloss * t);
                colors[at] = new(Light(color, normal, gloss), 1);
            }
    }

    /// <summary>The same two soft tones as the game's own shader.</summary>
    static Vector3 Light(Vector3 color, Vector3 n, float gloss)
    {
        float shine = MathF.Max(gloss, 0), glow = MathF.Max(-gloss, 0);
        // The step from shade to light runs from -.1 to .4 of the cosine to the sun, so it is half
        // done at .15. Full glow counts as fully lit.
        float key = MathExtra.Lerp(Smooth(-.1f, .4f, Vector3.Dot(n, sun)), 1, glow);
        var sky = Vector3.Lerp(new(.74f, .62f, .68f), new(.66f, .74f, 1), (n.Y * .5f) + .5f);
        // The small addition keeps the division below from failing on black.
        float most = MathF.Max(color.X, MathF.Max(color.Y, color.Z)) + .001f;
        var dark = Vector3.Lerp(color * Vector3.Lerp(Vector3.One, color / most, .35f) * sky, color, glow);
        // The viewer looks along z, so r grows from 0 on faces turned to him to 1 at the outline,
        // where the rim light sits.
        float r = 1 - MathF.Max(n.Z, 0), spec = Smooth(.9f, .99f, Vector3.Dot(n, Vector3.Normalize(sun + Vector3.UnitZ))) * shine * .35f;
        var rim = (new Vector3(.08f) + (color * .5f)) * r * r * r * (.35f + (.65f * MathF.Max(n.Y, 0))) * new Vector3(.75f, .9f, 1.1f);
        var c = Vector3.Lerp(dark, color * new Vector3(1.22f, 1.13f, .98f), key) + new Vector3(spec * key) + rim;
        // The root undoes the squaring from Collect. The clamp keeps the values within what Draw
        // can turn into bytes.
        return Vector3.Clamp(Vector3.SquareRoot(c), Vector3.Zero, Vector3.One);

        static float Smooth(float from, float to, float x)
        {
            x = Math.Clamp((x - from) / (to - from), 0, 1);
            return x * x * (3 - (2 * x));
        }
    }
}
