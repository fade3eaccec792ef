/*
 * Walks the element tree of every canvas and turns it into quads and free shapes for UiBatch.
 * DrawAll sets the shared canvas and scale, then Draw goes depth first: an element's graphic, then
 * its children over it, with alpha handed down and UiBatch.Clip narrowed under masks. Paint
 * chooses how a picture or a text is cut into pieces, working in the element's own units with y
 * up. FrameOf carries those points into the window and reads canvas and scale, so both must be set
 * before anything is measured or painted. HidesScene is a walk of its own over the same trees; it
 * sets both for itself and draws nothing.
 */
using System.Numerics;

namespace Engine.Ui;

/// <summary>Draws all canvases, parents before children, into the window.</summary>
static class UiPainter
{
    /// <summary>How an element's units lie in the window: y down, as the drawing library wants it.</summary>
    readonly record struct Frame(Vector2 Origin, Vector2 X, Vector2 Y)
    {
        /// <summary>
        /// Origin is where the element's local zero lies, X and Y are one local unit each in window
        /// pixels, so turned and scaled elements need no special case.
        /// </summary>
        public Vector2 At(float x, float y) => Origin + X * x + Y * y;
    }

    /// <summary>
    /// True while a mask's shape is open in UiBatch. Only the Draw call that opened it closes it
    /// and clears this.
    /// </summary>
    static bool isShaped;
    /// <summary>
    /// Window pixels for one world unit on the current canvas. FrameOf multiplies world distances
    /// by it.
    /// </summary>
    static float scale;
    static Canvas canvas = null!;

    public static void DrawAll()
    {
        UiBatch.Begin();
        foreach (var c in Canvas.All)
        {
            canvas = c;
            // World positions already contain the canvas object's own scale, so it is divided out:
            // with ScaleFactor 2 and a world scale of 0.5, one world unit is 4 pixels.
            scale = c.ScaleFactor / c.Object.WorldScale.X;
            isShaped = false;
            Draw(c.Object, 1);
        }
        // Drawn after the last canvas, so it lies over them all, and still before End because it
        // belongs to the same batch.
        DebugLabel.Draw();
        UiBatch.End();
    }

    /// <summary>A plain colour without a gap fills the window: nobody sees the scene behind it.</summary>
    public static bool HidesScene()
    {
        foreach (var c in Canvas.All)
        {
            (canvas, scale) = (c, c.ScaleFactor / c.Object.WorldScale.X);
            if (Hides(c.Object)) return true;
        }
        return false;
    }

    /// <summary>
    /// Looks for one element that covers the window by itself; several that cover it only together
    /// do not count. A "no" merely means that the scene is drawn as usual.
    /// </summary>
    static bool Hides(SceneObject o)
    {
        if (o.poser is not UiRect rect) return false;
        Graphic? graphic = null;
        for (int i = 0; i < o.Components.Count; i++)
        {
            var c = o.Components[i];
            if (!c.Enabled || c.IsDestroyed) continue;
            // A mask may cut the element and its children, and a group below full alpha lets the
            // scene shine through, so the whole branch is given up. Its siblings are still asked.
            if (c is Mask or CanvasGroup { Alpha: < 1 }) return false;
            if (c is Graphic g) graphic ??= g;
        }
        // A sprite may have gaps, so only an image without one counts, and both ends of its
        // gradient must be opaque.
        if (graphic is Image { Sprite: null, IsCulled: false, Color.A: >= 1, BottomColor: null or { A: >= 1 } } && Fills(rect)) return true;
        for (int i = 0; i < o.ChildCount; i++)
            if (o.GetChild(i) is { IsActive: true } child && Hides(child)) return true;
        return false;
    }

    static bool Fills(UiRect rect)
    {
        const float rounding = 0.1f; // a pixel is covered as soon as its middle is
        var frame = FrameOf(rect.Object);
        var bounds = BoundsOf(rect);
        // The axes must be upright first, since BoundsOf goes by two opposite corners and a turned
        // element could leave window corners bare. An edge at 0.09 still passes: the first pixel's
        // middle is at 0.5.
        return frame.X.Y == 0 && frame.Y.X == 0
            && bounds is { X: < rounding, Y: < rounding }
            && bounds.Z > Platform.Screen.Width - rounding && bounds.W > Platform.Screen.Height - rounding;
    }

    /// <summary>
    /// alpha is the product of the groups above. An element that has no UiRect ends the walk, and
    /// its children are not drawn either.
    /// </summary>
    static void Draw(SceneObject o, float alpha)
    {
        if (o.poser is not UiRect rect) return;
        Mask? mask = null;
        Graphic? graphic = null;
        // Everything is gathered before anything is painted, so the order of a group, a mask and a
        // graphic on one object does not matter. Of several enabled graphics the first is drawn,
        // the same one that UiInput.Hit asks.
        for (int i = 0; i < o.Components.Count; i++)
        {
            var c = o.Components[i];
            if (!c.Enabled || c.IsDestroyed) continue;
            if (c is CanvasGroup group) alpha *= group.Alpha;
            else if (c is Mask m) mask = m;
            else if (c is Graphic g) graphic ??= g;
        }
        // Drops the children too, not only this element's graphic. Two nested groups of 0.5 hand
        // down 0.25; one group of 0 ends the branch here.
        if (alpha <= 0.002f) return;
        // The mask's own graphic only. Its children are drawn either way.
        bool isHidden = mask is { ShowsGraphic: false } or { Inverted: true };
        if (graphic is { IsCulled: false } && graphic.Color.A > 0.002f && !isHidden) Paint(graphic, rect, alpha);
        if (mask == null)
        {
            DrawChildren(o, alpha);
            return;
        }
        // Kept so that the siblings drawn after this element get back the clip they had before it.
        var clip = UiBatch.Clip;
        // One shape at a time: an outer one goes on outside the inner one's elements.
        bool shaped = (mask.Inverted || mask.Shaped) && !isShaped;
        if (shaped) BeginShape(mask, rect);
        // An inverted mask shows what lies outside it, so its rectangle must not narrow the clip.
        // Otherwise the new clip is the part shared with the outer masks, so a child can never
        // widen it.
        var room = mask.Inverted ? clip : Overlap(clip, BoundsOf(rect));
        UiBatch.Clip = room;
        // Rectangles that do not meet give an inverted result: 0..100 and 150..200 overlap to X =
        // 150, Z = 100. Such a branch has nothing to show and is skipped.
        if (room.X < room.Z && room.Y < room.W) DrawChildren(o, alpha);
        UiBatch.Clip = clip;
        if (!shaped) return;
        UiBatch.EndShape();
        isShaped = false;
    }

    static void DrawChildren(SceneObject o, float alpha)
    {
        for (int i = 0; i < o.ChildCount; i++)
            if (o.GetChild(i) is { IsActive: true } child) Draw(child, alpha);
    }

    /// <summary>
    /// Hands UiBatch the mask's outline: the sprite of an Image on the same object, or the plain
    /// white picture over the full rectangle if there is none.
    /// </summary>
    static void BeginShape(Mask mask, UiRect rect)
    {
        isShaped = true;
        var frame = FrameOf(rect.Object);
        // The size is kept above zero because the borders are divided by it below.
        Vector2 min = rect.LocalMin, size = Vector2.Max(rect.Size, new(0.01f));
        uint picture = UiBatch.White;
        Vector4 area = new(0, 0, 1, 1), rectBorder = default, areaBorder = default;
        if (rect.GetComponent<Image>() is { Sprite: { } sprite } image)
        {
            picture = Gpu.Send(sprite.Texture);
            area = Area(sprite);
            if (sprite.IsSliced)
            {
                float k = BorderScale(sprite, size, image.BorderScale);
                // Borders become shares: of the element here, of the sprite in the next line. A
                // border of 10 at k = 2 on a width of 100 is 0.2. The divisor repeats width and
                // height because a border runs left, top, right, bottom.
                rectBorder = sprite.Border * k / new Vector4(size, size.X, size.Y);
                areaBorder = sprite.Border / new Vector4(sprite.Size, sprite.Size.X, sprite.Size.Y);
            }
        }
        UiBatch.BeginShape(frame.At(min.X, min.Y), frame.X * size.X, frame.Y * size.Y, picture, area, rectBorder, areaBorder, mask.Inverted);
    }

    /// <summary>left, bottom, right, top inside the texture, 0..1</summary>
    static Vector4 Area(Sprite sprite)
    {
        // Sprite.Area is left, top, width, height in texture pixels, counted from the top row, so
        // bottom is the larger number. Area (10, 20, 30, 40) in a texture of 100 x 200 gives 0.1,
        // 0.3, 0.4, 0.1.
        float w = sprite.Texture.Width, h = sprite.Texture.Height;
        var a = sprite.Area;
        return new(a.X / w, (a.Y + a.W) / h, (a.X + a.Z) / w, a.Y / h);
    }

    static Frame FrameOf(SceneObject o)
    {
        // The distance from the canvas's position is scaled and put around the middle of the
        // window. World y goes up and window y down, hence the minus signs on the y parts of both
        // axes.
        var m = o.WorldMatrix;
        var at = canvas.Object.Position;
        return new(
            new((m.M41 - at.X) * scale + Platform.Screen.Width / 2f, Platform.Screen.Height / 2f - (m.M42 - at.Y) * scale),
            new Vector2(m.M11, -m.M12) * scale, new Vector2(m.M21, -m.M22) * scale);
    }

    /// <summary>
    /// Left, top, right, bottom in window pixels, the form that UiBatch.Clip has here. Min and Max
    /// are needed because y flips on the way: the local lower corner has the larger window y.
    /// </summary>
    static Vector4 BoundsOf(UiRect rect)
    {
        var frame = FrameOf(rect.Object);
        Vector2 min = rect.LocalMin, max = rect.LocalMax, a = frame.At(min.X, min.Y), b = frame.At(max.X, max.Y);
        return new(MathF.Min(a.X, b.X), MathF.Min(a.Y, b.Y), MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y));
    }

    static Vector4 Overlap(Vector4 a, Vector4 b) => new(MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y), MathF.Min(a.Z, b.Z), MathF.Min(a.W, b.W));

    static void Paint(Graphic graphic, UiRect rect, float alpha)
    {
        var frame = FrameOf(rect.Object);
        var color = graphic.Color.WithAlpha(graphic.Color.A * alpha);
        bool sweeps = graphic.Material is { IsSweep: true } && graphic is not Text;
        if (sweeps) UiBatch.BeginSweep(graphic.Material!);
        // Grey and sweep are states of the batch, not of a quad. Both are undone after the switch,
        // or the next graphic would inherit them.
        UiBatch.IsGrey = graphic.Material is { IsGrey: true };
        switch (graphic)
        {
            case Image image: Paint(image, frame, rect, color); break;
            case RawImage { Texture: { } texture }:
                uint id = texture is RenderTarget target ? target.gpuId : Gpu.Send(texture);
                // What a camera has drawn lies upside down.
                if (id != 0) Quad(frame, rect.LocalMin, rect.LocalMax, id, texture is RenderTarget ? new(0, 0, 1, 1) : new(0, 1, 1, 0), color);
                break;
            case Text text: Paint(text, frame, rect, color); break;
        }
        UiBatch.IsGrey = false;
        if (sweeps) UiBatch.EndSweep();
    }

    /// <summary>
    /// One array serves every image with ChangeCorners, so its values last only until the next such
    /// image is painted.
    /// </summary>
    static readonly Vector2[] corners = new Vector2[4];

    static void Paint(Image image, Frame frame, UiRect rect, Color color)
    {
        Vector2 min = rect.LocalMin, max = rect.LocalMax;
        // color.A already holds the image's own alpha and the groups', so the lower end fades
        // along: 0.8 below, on an image of 0.5 in a group of 0.5, becomes 0.2.
        var lower = image.BottomColor is { } bottom ? bottom.WithAlpha(bottom.A * color.A) : color;
        if (image.Sprite is not { } sprite)
        {
            Quad(frame, min, max, UiBatch.White, new(0, 1, 1, 0), color, lower);
            return;
        }
        uint id = Gpu.Send(sprite.Texture);
        var uv = Area(sprite);
        if (image.KeepsAspect)
        {
            Vector2 size = max - min, middle = (min + max) / 2;
            // The smaller ratio fits the whole picture in: a 50 x 50 sprite in a 200 x 100 element
            // gets k = 2 and stands as 100 x 100 in the middle.
            float k = MathF.Min(size.X / sprite.Size.X, size.Y / sprite.Size.Y);
            (min, max) = (middle - sprite.Size * k / 2, middle + sprite.Size * k / 2);
        }
        if (image.Kind == ImageKind.Sliced && sprite.IsSliced)
        {
            Sliced(frame, min, max, sprite, id, image.BorderScale, color);
            return;
        }
        if (image.Kind == ImageKind.Filled)
        {
            float fill = Math.Clamp(image.FillAmount, 0, 1);
            if (fill <= 0) return;
            if (image.FillDirection == FillDirection.Clockwise)
            {
                Pie(frame, min, max, id, uv, color, fill);
                return;
            }
            var whole = max - min;
            if (sprite.IsSliced)
            {
                // A bar keeps its round ends: it grows from a dot.
                Shorten(image.FillDirection, Vector2.Max(whole * fill, new(MathF.Min(whole.X, whole.Y))), ref min, ref max);
                Sliced(frame, min, max, sprite, id, image.BorderScale, color);
                return;
            }
            Shorten(image.FillDirection, whole * fill, ref min, ref max);
            // The texture is cut by the same share on the same side, so the picture is uncovered
            // rather than squeezed. Differences keep their sign: bottom 0.8 and top 0.4 at half
            // fill give 0.8 - 0.2 = 0.6 as the new top.
            Vector2 first = new(uv.X, uv.Y), last = new(uv.Z, uv.W);
            Shorten(image.FillDirection, (last - first) * fill, ref first, ref last);
            uv = new(first, last.X, last.Y);
        }
        if (image.ChangeCorners is { } change)
        {
            // Local units in the order bottom left, top left, top right, bottom right. The
            // callback moves them in place, while the texture places below stay with their
            // corners, so the picture bends along.
            corners[0] = min;
            corners[1] = new(min.X, max.Y);
            corners[2] = max;
            corners[3] = new(max.X, min.Y);
            change(corners);
            UiBatch.BeginFree(id);
            var c = UiBatch.Premultiply(color);
            UiBatch.Vertex(frame.At(corners[1].X, corners[1].Y), uv.X, uv.W, c);
            UiBatch.Vertex(frame.At(corners[0].X, corners[0].Y), uv.X, uv.Y, c);
            UiBatch.Vertex(frame.At(corners[3].X, corners[3].Y), uv.Z, uv.Y, c);
            UiBatch.Vertex(frame.At(corners[2].X, corners[2].Y), uv.Z, uv.W, c);
            UiBatch.EndFree();
            return;
        }
        Quad(frame, min, max, id, uv, color, lower);
    }

    /// <summary>Leaves so much of a rectangle, on the side where filling begins.</summary>
    static void Shorten(FillDirection direction, Vector2 size, ref Vector2 min, ref Vector2 max)
    {
        switch (direction)
        {
            case FillDirection.LeftToRight: max.X = min.X + size.X; break;
            case FillDirection.RightToLeft: min.X = max.X - size.X; break;
            case FillDirection.BottomToTop: max.Y = min.Y + size.Y; break;
            case FillDirection.TopToBottom: min.Y = max.Y - size.Y; break;
        }
    }

    /// <summary>Lower than its own height a picture shrinks as a whole: a squeezed gradient would show lines.</summary>
    static float BorderScale(Sprite s, Vector2 size, float wanted) =>
        MathF.Min(wanted, MathF.Min(size.X / MathF.Max(s.Border.X + s.Border.Z, 1), size.Y / s.Size.Y));

    static void Sliced(Frame frame, Vector2 min, Vector2 max, Sprite s, uint id, float k, Color color)
    {
        float unit = s.PixelsPerUnit, w = s.Texture.Width, h = s.Texture.Height;
        k = BorderScale(s, max - min, k);
        // Four cuts each way make nine cells. u and v are texture pixels, x and y the element's
        // units; a border is multiplied by PixelsPerUnit for the one and by k for the other.
        Span<float> u = [s.Area.X, s.Area.X + s.Border.X * unit, s.Area.X + s.Area.Z - s.Border.Z * unit, s.Area.X + s.Area.Z];
        Span<float> v = [s.Area.Y, s.Area.Y + s.Border.Y * unit, s.Area.Y + s.Area.W - s.Border.W * unit, s.Area.Y + s.Area.W];
        Span<float> x = [min.X, min.X + s.Border.X * k, max.X - s.Border.Z * k, max.X];
        // Runs from the top down, as v does, so that index j means the same row in both.
        Span<float> y = [max.Y, max.Y - s.Border.Y * k, min.Y + s.Border.W * k, min.Y];
        // From left to right the middle is all alike: a narrow one shows only a part of it.
        float spare = MathF.Max(0, u[2] - u[1] - (x[2] - x[1]) / k * unit) / 2;
        for (int i = 0; i < 3; i++)
        {
            // Only the middle column is trimmed. If it is 100 texture pixels wide and the element
            // has room for 40 of them, 30 are left out on each side.
            float cut = i == 1 ? spare : 0;
            for (int j = 0; j < 3; j++)
                if (x[i + 1] > x[i] && y[j] > y[j + 1])
                    Quad(
                        frame, new(x[i], y[j + 1]), new(x[i + 1], y[j]), id,
                        new((u[i] + cut) / w, v[j + 1] / h, (u[i + 1] - cut) / w, v[j] / h), color);
        }
    }

    static void Pie(Frame frame, Vector2 min, Vector2 max, uint id, Vector4 uv, Color color, float share)
    {
        Vector2 middle = (min + max) / 2, half = (max - min) / 2;
        var c = UiBatch.Premultiply(color);
        // A full turn takes 24 pieces, half a turn 12, and the smallest share still gets one.
        int parts = Math.Max(1, (int)(share * 24));
        Vector2 At(float t)
        {
            // t is the share of a turn, clockwise from the top: 0 is up, 0.25 right. k pushes the
            // point from the circle out to the square's edge, so 0.125 gives (1, 1), the corner,
            // and a full pie covers the whole rectangle.
            float a = t * MathF.Tau, sx = MathF.Sin(a), sy = MathF.Cos(a), k = 1 / MathF.Max(MathF.Abs(sx), MathF.Abs(sy));
            return new(sx * k, sy * k);
        }
        void Corner(Vector2 d) => UiBatch.Vertex(
            frame.At(middle.X + d.X * half.X, middle.Y + d.Y * half.Y),
            uv.X + (uv.Z - uv.X) * (d.X + 1) / 2, uv.Y + (uv.W - uv.Y) * (d.Y + 1) / 2, c);
        for (int i = 0; i < parts; i++)
        {
            UiBatch.BeginFree(id);
            Corner(Vector2.Zero);
            Corner(At(share * i / parts));
            // The point halfway lets one four-cornered piece follow the edge in two steps. Each
            // piece starts where the last one ended, so no gap opens between them.
            Corner(At(share * (i + 0.5f) / parts));
            Corner(At(share * (i + 1) / parts));
            UiBatch.EndFree();
        }
    }

    static void Paint(Text text, Frame frame, UiRect rect, Color color)
    {
        var layout = text.Layout;
        if (layout.Runes.Count == 0) return;
        float shrink = text.Shrink, unit = canvas.ScaleFactor * shrink;
        var block = layout.Size * shrink;
        var align = text.Align.Part();
        // align.Y is the share of the free height left above the text. With 100 high, a block of
        // 40 and 0.5, it starts 30 below the upper edge; a block of 140 starts 20 above it.
        float top = rect.LocalMax.Y - (rect.Height - block.Y) * align.Y;
        if (text.Outline > 0 && text.OutlineColor.A > 0)
        {
            var rim = text.OutlineColor.WithAlpha(text.OutlineColor.A * color.A);
            // The shadow is the rim once more, moved down by a share of the character size. Later
            // passes cover earlier ones, so the order must stay shadow, rim, face.
            if (text.Shadow > 0) Pass(text.Shadow, text.Outline, rim, rim);
            Pass(0, text.Outline, rim, rim);
        }
        Pass(0, 0, color, (text.BottomColor ?? text.Color).WithAlpha(color.A));

        // Rims of all lines first, or one line's rim would lie over the line above it.
        void Pass(float drop, float rimEm, Color upper, Color lower)
        {
            foreach (var (first, end, width) in layout.Lines)
                Line(first, end, rect.LocalMin.X + (rect.Width - width * shrink) * align.X, drop, rimEm, upper, lower);
        }

        void Line(int first, int end, float left, float drop, float rimEm, Color upper, Color lower)
        {
            for (int i = first; i < end; i++)
            {
                var r = layout.Runes[i];
                // The glyph is fetched at the size it has in the window, in whole pixels and
                // within 4 to 400.
                int pixels = Math.Clamp((int)MathF.Round(r.Size * unit), 4, 400), rim = (int)MathF.Round(pixels * rimEm * 4);
                var g = GlyphAtlas.Get(r.Rune, pixels, rim);
                if (g.Width == 0) continue;
                // k turns glyph pixels back into local units, so rounding and limits above never
                // change the size of the text: a character of size 10 fetched at 20 pixels has k =
                // 0.5, and a glyph 14 wide takes 7 units.
                float size = r.Size * shrink, k = size / pixels;
                // A narrow digit stands in the middle of its room.
                float indent = text.FixedDigits && r.Rune is >= '0' and <= '9' ? (Font.Width('0') - Font.Width(r.Rune)) / 2 * size : 0;
                float x = left + r.X * shrink + indent + g.Left * k, y = top - r.Y * shrink - (drop * size) - g.Top * k;
                float x2 = x + g.Width * k, y2 = y - g.Height * k;
                // The gradient runs over the height of a character, whatever its rim.
                Color At(float dy) => r.IsTinted && rimEm == 0 ? r.Tint.WithAlpha(r.Tint.A * upper.A)
                    : Color.Lerp(upper, lower, Math.Clamp((dy / size) + 0.85f, 0, 1));
                // Only the top left corner is rounded. The sides are added to it unrounded, so the
                // glyph moves by at most half a pixel each way and keeps its size.
                var corner = Snap(frame.At(x, y));
                var across = frame.X * (x2 - x);
                var down = frame.Y * (y2 - y);
                // The colours are taken at the glyph's own upper and lower edge. The gradient
                // starts 0.85 of the size above the character's line and ends 0.15 below it, so an
                // edge 0.35 above gets an even mix. A tint replaces it on the face, never on a rim
                // or shadow.
                UiBatch.Quad(0, corner, corner + down, corner + down + across, corner + across, g.Place, At(g.Top * k), At((g.Top + g.Height) * k));
            }
        }
    }

    // Characters on whole pixels stay crisp.
    static Vector2 Snap(Vector2 p) => new(MathF.Round(p.X), MathF.Round(p.Y));

    /// <param name="uv">left, bottom, right, top</param>
    static void Quad(Frame frame, Vector2 min, Vector2 max, uint texture, Vector4 uv, Color color, Color? lower = null) =>
        UiBatch.Quad(texture, frame.At(min.X, max.Y), frame.At(min.X, min.Y), frame.At(max.X, min.Y), frame.At(max.X, max.Y), uv, color, lower ?? color);
}
