using System.Numerics;
using Raylib_cs;

namespace Engine.Ui;

/// <summary>Draws all canvases, parents before children, into the window.</summary>
static unsafe class UiPainter
{
    const string GreyFragment = """
        #version 330
        in vec2 fragTexCoord; in vec4 fragColor; out vec4 result; uniform sampler2D texture0; uniform vec4 colDiffuse;
        void main() { vec4 c = texture(texture0, fragTexCoord) * fragColor; result = vec4(vec3(dot(c.rgb, vec3(0.3, 0.55, 0.15))) * 0.95, c.a); }
        """;
    // Keeps what lies inside the shape of a picture, or outside it; the shape stretches like a picture of nine parts.
    const string ShapeFragment = """
        #version 330
        in vec2 fragTexCoord; in vec4 fragColor; out vec4 result; uniform sampler2D texture0, shape;
        uniform vec2 origin, across, up; uniform vec4 area, rectBorder, areaBorder; uniform float inverted;
        float part(float t, float a, float b, float ta, float tb) { return t < a ? t / a * ta : t > 1.0 - b ? 1.0 - (1.0 - t) / b * tb : ta + (t - a) / max(1.0 - a - b, 0.0001) * (1.0 - ta - tb); }
        void main() {
            vec2 p = gl_FragCoord.xy - origin, at = vec2(dot(p, across), dot(p, up));
            vec2 uv = vec2(part(at.x, rectBorder.x, rectBorder.z, areaBorder.x, areaBorder.z), part(at.y, rectBorder.w, rectBorder.y, areaBorder.w, areaBorder.y));
            bool inside = at == clamp(at, 0.0, 1.0);
            float cover = inside ? textureLod(shape, mix(area.xy, area.zw, uv), 0.0).a : 0.0;
            result = texture(texture0, fragTexCoord) * fragColor * abs(inverted - cover);
        }
        """;
    const int ShapeSlot = 6;                    // the drawing library uses the first four itself

    // Two slanted bands, one wide and one narrow, that run over a picture; its place in a larger texture is taken out first.
    const string SweepFragment = """
        #version 330
        in vec2 fragTexCoord; in vec4 fragColor; out vec4 result; uniform sampler2D texture0;
        uniform vec4 _FlowlightColor; uniform float _Power, _MoveSpeed, _LargeWidth, _LittleWidth, _SkewRadio, _Lengthlitandlar, _MoveTime, _WidthRate, _HeightRate, _XOffset, _YOffset;
        void main() {
            vec4 c = texture(texture0, fragTexCoord) * fragColor;
            vec2 at = vec2((fragTexCoord.x - _XOffset) / max(_WidthRate, 0.001), (1.0 - fragTexCoord.y - _YOffset) / max(_HeightRate, 0.001));
            float way = fract(_MoveTime * _MoveSpeed * 0.1) * 2.0 - 0.5, wide = at.x + at.y * _SkewRadio - way, thin = wide + _Lengthlitandlar;
            float light = exp(-wide * wide / max(_LargeWidth, 0.00001)) + exp(-thin * thin / max(_LittleWidth, 0.00001));
            result = vec4(c.rgb + _FlowlightColor.rgb * c.a * _Power * light, c.a);
        }
        """;
    static readonly string[] sweepNumbers = ["_Power", "_MoveSpeed", "_LargeWidth", "_LittleWidth", "_SkewRadio", "_Lengthlitandlar", "_MoveTime", "_WidthRate", "_HeightRate", "_XOffset", "_YOffset"];

    static void BeginSweep(Material material)
    {
        Raylib.BeginShaderMode(sweep);
        foreach (string name in sweepNumbers)
        {
            float value = material.GetFloat(name);
            Raylib.SetShaderValue(sweep, Raylib.GetShaderLocation(sweep, name), &value, ShaderUniformDataType.Float);
        }
        var color = material.GetColor("_FlowlightColor");
        Raylib.SetShaderValue(sweep, Raylib.GetShaderLocation(sweep, "_FlowlightColor"), &color, ShaderUniformDataType.Vec4);
    }

    /// <summary>How an element's units lie in the window: y down, as the drawing library wants it.</summary>
    readonly record struct Frame(Vector2 Origin, Vector2 X, Vector2 Y)
    {
        public Vector2 At(float x, float y) => Origin + X * x + Y * y;
    }

    static Shader grey, shape, sweep;
    static bool isShaped;
    static Texture2D white;
    static Vector4 clip;                        // left, top, right, bottom in window pixels
    static bool clips;
    static float scale;
    static Canvas canvas = null!;

    public static void DrawAll()
    {
        if (white.Id == 0)
        {
            grey = Raylib.LoadShaderFromMemory(null, GreyFragment);
            shape = Raylib.LoadShaderFromMemory(null, ShapeFragment);
            sweep = Raylib.LoadShaderFromMemory(null, SweepFragment);
            var image = Raylib.GenImageColor(4, 4, Raylib_cs.Color.White);
            white = Raylib.LoadTextureFromImage(image);
            Raylib.UnloadImage(image);
        }
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Raylib.BeginBlendMode(BlendMode.AlphaPremultiply);
        foreach (var c in Canvas.All)
        {
            canvas = c;
            scale = c.ScaleFactor / c.Object.WorldScale.X;
            (clips, isShaped) = (false, false);
            Draw(c.Object, 1);
        }
        Rlgl.DrawRenderBatchActive();
        Raylib.EndBlendMode();
        Rlgl.EnableBackfaceCulling();
    }

    static void Draw(SceneObject o, float alpha)
    {
        if (o.poser is not UiRect rect) return;
        Mask? mask = null;
        Graphic? graphic = null;
        for (int i = 0; i < o.Components.Count; i++)
        {
            var c = o.Components[i];
            if (!c.Enabled || c.IsDestroyed) continue;
            if (c is CanvasGroup group) alpha *= group.Alpha;
            else if (c is Mask m) mask = m;
            else if (c is Graphic g) graphic ??= g;
        }
        if (alpha <= 0.002f) return;
        if (graphic is { IsCulled: false } && graphic.Color.A > 0.002f && mask is not ({ ShowsGraphic: false } or { Inverted: true })) Paint(graphic, rect, alpha);
        if (mask == null)
        {
            DrawChildren(o, alpha);
            return;
        }
        var (oldClip, oldClips) = (clip, clips);
        // One shape at a time: an outer one goes on outside the inner one's elements.
        bool shaped = (mask.Inverted || mask.Shaped) && !isShaped;
        if (shaped) BeginShape(mask, rect);
        if (!mask.Inverted) ClipTo(rect);
        DrawChildren(o, alpha);
        if (shaped) EndShape();
        (clip, clips) = (oldClip, oldClips);
        ApplyClip();
    }

    static void DrawChildren(SceneObject o, float alpha)
    {
        for (int i = 0; i < o.ChildCount; i++)
            if (o.GetChild(i) is { IsActive: true } child) Draw(child, alpha);
    }

    static void BeginShape(Mask mask, UiRect rect)
    {
        isShaped = true;
        Rlgl.DrawRenderBatchActive();
        var frame = FrameOf(rect.Object);
        Vector2 min = rect.LocalMin, size = Vector2.Max(rect.Size, new(0.01f));
        Vector2 Up(Vector2 p) => new(p.X, -p.Y);
        // The shader counts window pixels from the bottom.
        Vector2 origin = frame.At(min.X, min.Y), across = Up(frame.X) * size.X, up = Up(frame.Y) * size.Y;
        Set("origin", new Vector2(origin.X, Platform.Screen.Height - origin.Y));
        Set("across", across / across.LengthSquared());
        Set("up", up / up.LengthSquared());
        float inverted = mask.Inverted ? 1 : 0;
        Raylib.SetShaderValue(shape, Raylib.GetShaderLocation(shape, "inverted"), &inverted, ShaderUniformDataType.Float);
        uint picture = white.Id;
        Vector4 area = new(0, 0, 1, 1), rectBorder = default, areaBorder = default;
        if (rect.GetComponent<Image>() is { Sprite: { } sprite } image)
        {
            picture = Gpu.Send(sprite.Texture);
            float w = sprite.Texture.Width, h = sprite.Texture.Height;
            var a = sprite.Area;
            area = new(a.X / w, (a.Y + a.W) / h, (a.X + a.Z) / w, a.Y / h);
            if (sprite.IsSliced)
            {
                float k = BorderScale(sprite, size, image.BorderScale);
                rectBorder = sprite.Border * k / new Vector4(size, size.X, size.Y);
                areaBorder = sprite.Border / new Vector4(sprite.Size, sprite.Size.X, sprite.Size.Y);
            }
        }
        Set4("area", area);
        Set4("rectBorder", rectBorder);
        Set4("areaBorder", areaBorder);
        int slot = ShapeSlot;
        Raylib.SetShaderValue(shape, Raylib.GetShaderLocation(shape, "shape"), &slot, ShaderUniformDataType.Int);
        Rlgl.ActiveTextureSlot(ShapeSlot);
        Rlgl.EnableTexture(picture);
        Rlgl.ActiveTextureSlot(0);
        Raylib.BeginShaderMode(shape);

        static void Set(string name, Vector2 value) => Raylib.SetShaderValue(shape, Raylib.GetShaderLocation(shape, name), &value, ShaderUniformDataType.Vec2);
        static void Set4(string name, Vector4 value) => Raylib.SetShaderValue(shape, Raylib.GetShaderLocation(shape, name), &value, ShaderUniformDataType.Vec4);
    }

    static void EndShape()
    {
        Raylib.EndShaderMode();
        isShaped = false;
    }

    static Frame FrameOf(SceneObject o)
    {
        var m = o.WorldMatrix;
        var at = canvas.Object.Position;
        return new(
            new((m.M41 - at.X) * scale + Platform.Screen.Width / 2f, Platform.Screen.Height / 2f - (m.M42 - at.Y) * scale),
            new Vector2(m.M11, -m.M12) * scale, new Vector2(m.M21, -m.M22) * scale);
    }

    static Vector4 BoundsOf(UiRect rect)
    {
        var frame = FrameOf(rect.Object);
        Vector2 min = rect.LocalMin, max = rect.LocalMax, a = frame.At(min.X, min.Y), b = frame.At(max.X, max.Y);
        return new(MathF.Min(a.X, b.X), MathF.Min(a.Y, b.Y), MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y));
    }

    static void ClipTo(UiRect rect)
    {
        var b = BoundsOf(rect);
        clip = clips ? new(MathF.Max(clip.X, b.X), MathF.Max(clip.Y, b.Y), MathF.Min(clip.Z, b.Z), MathF.Min(clip.W, b.W)) : b;
        clips = true;
        ApplyClip();
    }

    static void ApplyClip()
    {
        Rlgl.DrawRenderBatchActive();
        if (!clips) { Rlgl.DisableScissorTest(); return; }
        Rlgl.EnableScissorTest();
        Rlgl.Scissor((int)clip.X, Platform.Screen.Height - (int)clip.W, Math.Max(0, (int)(clip.Z - clip.X)), Math.Max(0, (int)(clip.W - clip.Y)));
    }

    static void Paint(Graphic graphic, UiRect rect, float alpha)
    {
        var frame = FrameOf(rect.Object);
        var color = graphic.Color.WithAlpha(graphic.Color.A * alpha);
        bool hasShader = graphic.Material is { IsGrey: true } or { IsSweep: true };
        if (graphic.Material is { IsGrey: true }) Raylib.BeginShaderMode(grey);
        else if (hasShader) BeginSweep(graphic.Material!);
        switch (graphic)
        {
            case Image image: Paint(image, frame, rect, color); break;
            case RawImage { Texture: { } texture }:
                uint id = texture is RenderTarget target ? target.gpuId : Gpu.Send(texture);
                // What a camera has drawn lies upside down.
                if (id != 0) Quad(frame, rect.LocalMin, rect.LocalMax, id, texture is RenderTarget ? new(0, 0, 1, 1) : new(0, 1, 1, 0), color);
                break;
            case Text text: Paint(text, frame, rect, color, alpha); break;
        }
        if (!hasShader) return;
        Raylib.EndShaderMode();
        if (isShaped) Raylib.BeginShaderMode(shape);
    }

    static readonly Vector2[] corners = new Vector2[4];

    static void Paint(Image image, Frame frame, UiRect rect, Color color)
    {
        Vector2 min = rect.LocalMin, max = rect.LocalMax;
        var lower = image.BottomColor is { } bottom ? bottom.WithAlpha(bottom.A * color.A) : color;
        if (image.Sprite is not { } sprite) { Quad(frame, min, max, white.Id, new(0, 1, 1, 0), color, lower); return; }
        uint id = Gpu.Send(sprite.Texture);
        float w = sprite.Texture.Width, h = sprite.Texture.Height;
        var a = sprite.Area;
        Vector4 uv = new(a.X / w, (a.Y + a.W) / h, (a.X + a.Z) / w, a.Y / h);           // left, bottom, right, top
        if (image.KeepsAspect)
        {
            Vector2 size = max - min, middle = (min + max) / 2;
            float k = MathF.Min(size.X / sprite.Size.X, size.Y / sprite.Size.Y);
            (min, max) = (middle - sprite.Size * k / 2, middle + sprite.Size * k / 2);
        }
        if (image.Kind == ImageKind.Sliced && sprite.IsSliced) { Sliced(frame, min, max, sprite, id, image.BorderScale, color); return; }
        if (image.Kind == ImageKind.Filled)
        {
            float fill = Math.Clamp(image.FillAmount, 0, 1);
            if (fill <= 0) return;
            if (sprite.IsSliced && image.FillDirection <= FillDirection.TopToBottom)
            {
                // A bar keeps its round ends: it grows from a dot.
                Vector2 whole = max - min, part = Vector2.Max(whole * fill, new(MathF.Min(whole.X, whole.Y)));
                switch (image.FillDirection)
                {
                    case FillDirection.LeftToRight: max.X = min.X + part.X; break;
                    case FillDirection.RightToLeft: min.X = max.X - part.X; break;
                    case FillDirection.BottomToTop: max.Y = min.Y + part.Y; break;
                    default: min.Y = max.Y - part.Y; break;
                }
                Sliced(frame, min, max, sprite, id, image.BorderScale, color);
                return;
            }
            if (image.FillDirection == FillDirection.Clockwise) { Pie(frame, min, max, id, uv, color, fill); return; }
            var size = max - min;
            switch (image.FillDirection)
            {
                case FillDirection.LeftToRight: max.X = min.X + size.X * fill; uv.Z = uv.X + (uv.Z - uv.X) * fill; break;
                case FillDirection.RightToLeft: min.X = max.X - size.X * fill; uv.X = uv.Z - (uv.Z - uv.X) * fill; break;
                case FillDirection.BottomToTop: max.Y = min.Y + size.Y * fill; uv.W = uv.Y + (uv.W - uv.Y) * fill; break;
                case FillDirection.TopToBottom: min.Y = max.Y - size.Y * fill; uv.Y = uv.W - (uv.W - uv.Y) * fill; break;
            }
        }
        if (image.ChangeCorners is { } change)
        {
            (corners[0], corners[1], corners[2], corners[3]) = (min, new(min.X, max.Y), max, new(max.X, min.Y));
            change(corners);
            Begin(id);
            var c = Premultiply(color);
            Vertex(frame.At(corners[1].X, corners[1].Y), uv.X, uv.W, c);
            Vertex(frame.At(corners[0].X, corners[0].Y), uv.X, uv.Y, c);
            Vertex(frame.At(corners[3].X, corners[3].Y), uv.Z, uv.Y, c);
            Vertex(frame.At(corners[2].X, corners[2].Y), uv.Z, uv.W, c);
            Rlgl.End();
            return;
        }
        Quad(frame, min, max, id, uv, color, lower);
    }

    /// <summary>Lower than its own height a picture shrinks as a whole: a squeezed gradient would show lines.</summary>
    static float BorderScale(Sprite s, Vector2 size, float wanted) =>
        MathF.Min(wanted, MathF.Min(size.X / MathF.Max(s.Border.X + s.Border.Z, 1), size.Y / s.Size.Y));

    static void Sliced(Frame frame, Vector2 min, Vector2 max, Sprite s, uint id, float k, Color color)
    {
        float unit = s.PixelsPerUnit, w = s.Texture.Width, h = s.Texture.Height;
        k = BorderScale(s, max - min, k);
        Span<float> u = [s.Area.X, s.Area.X + s.Border.X * unit, s.Area.X + s.Area.Z - s.Border.Z * unit, s.Area.X + s.Area.Z];
        Span<float> v = [s.Area.Y, s.Area.Y + s.Border.Y * unit, s.Area.Y + s.Area.W - s.Border.W * unit, s.Area.Y + s.Area.W];
        Span<float> x = [min.X, min.X + s.Border.X * k, max.X - s.Border.Z * k, max.X];
        Span<float> y = [max.Y, max.Y - s.Border.Y * k, min.Y + s.Border.W * k, min.Y];
        // From left to right the middle is all alike: a narrow one shows only a part of it.
        float spare = MathF.Max(0, u[2] - u[1] - (x[2] - x[1]) / k * unit) / 2;
        for (int i = 0; i < 3; i++)
        {
            float cut = i == 1 ? spare : 0;
            for (int j = 0; j < 3; j++)
                if (x[i + 1] > x[i] && y[j] > y[j + 1]) Quad(frame, new(x[i], y[j + 1]), new(x[i + 1], y[j]), id, new((u[i] + cut) / w, v[j + 1] / h, (u[i + 1] - cut) / w, v[j] / h), color);
        }
    }

    static void Pie(Frame frame, Vector2 min, Vector2 max, uint id, Vector4 uv, Color color, float share)
    {
        Vector2 middle = (min + max) / 2, half = (max - min) / 2;
        var c = Premultiply(color);
        int parts = Math.Max(1, (int)(share * 24));
        Vector2 At(float t)
        {
            float a = t * MathF.Tau, sx = MathF.Sin(a), sy = MathF.Cos(a), k = 1 / MathF.Max(MathF.Abs(sx), MathF.Abs(sy));
            return new(sx * k, sy * k);
        }
        void Corner(Vector2 d) => Vertex(frame.At(middle.X + d.X * half.X, middle.Y + d.Y * half.Y), uv.X + (uv.Z - uv.X) * (d.X + 1) / 2, uv.Y + (uv.W - uv.Y) * (d.Y + 1) / 2, c);
        for (int i = 0; i < parts; i++)
        {
            Begin(id);
            Corner(Vector2.Zero);
            Corner(At(share * i / parts));
            Corner(At(share * (i + 0.5f) / parts));
            Corner(At(share * (i + 1) / parts));
            Rlgl.End();
        }
    }

    static void Paint(Text text, Frame frame, UiRect rect, Color color, float alpha)
    {
        var layout = text.Layout;
        if (layout.Runes.Count == 0) return;
        float shrink = text.Shrink, unit = canvas.ScaleFactor * shrink;
        var block = layout.Size * shrink;
        int align = (int)text.Align;
        float top = rect.LocalMax.Y - (rect.Height - block.Y) * (align / 3) / 2f;
        if (text.Outline > 0 && text.OutlineColor.A > 0)
        {
            var rim = text.OutlineColor.WithAlpha(text.OutlineColor.A * color.A);
            if (text.Shadow > 0) Pass(text.Shadow, text.Outline, rim, rim);
            Pass(0, text.Outline, rim, rim);
        }
        Pass(0, 0, color, (text.BottomColor ?? text.Color).WithAlpha(color.A));

        // Rims of all lines first, or one line's rim would lie over the line above it.
        void Pass(float drop, float rimEm, Color upper, Color lower)
        {
            foreach (var (first, end, width) in layout.Lines)
                Line(first, end, rect.LocalMin.X + (rect.Width - width * shrink) * (align % 3) / 2f, drop, rimEm, upper, lower);
        }

        void Line(int first, int end, float left, float drop, float rimEm, Color upper, Color lower)
        {
            const float u = 1f / GlyphAtlas.Side;
            for (int i = first; i < end; i++)
            {
                var r = layout.Runes[i];
                int pixels = Math.Clamp((int)MathF.Round(r.Size * unit), 4, 400), rim = (int)MathF.Round(pixels * rimEm * 4);
                var g = GlyphAtlas.Get(r.Rune, pixels, rim);
                if (g.Width == 0) continue;
                float size = r.Size * shrink, k = size / pixels;
                float cell = text.FixedDigits && r.Rune is >= '0' and <= '9' ? (Font.Width('0') - Font.Width(r.Rune)) / 2 * size : 0;
                float x = left + r.X * shrink + cell + g.Left * k, y = top - r.Y * shrink - (drop * size) - g.Top * k;
                float x2 = x + g.Width * k, y2 = y - g.Height * k;
                // The gradient runs over the height of a character, whatever its rim.
                Color At(float dy) => r.IsTinted && rimEm == 0 ? r.Tint.WithAlpha(r.Tint.A * upper.A) : Color.Lerp(upper, lower, Math.Clamp((dy / size) + 0.85f, 0, 1));
                var c1 = Premultiply(At(g.Top * k));
                var c2 = Premultiply(At((g.Top + g.Height) * k));
                Begin(GlyphAtlas.TextureId);
                var a = Snap(frame.At(x, y));
                var span = new Vector2(frame.X.X, frame.X.Y) * (x2 - x);
                var down = new Vector2(frame.Y.X, frame.Y.Y) * (y2 - y);
                Vertex(a, g.X * u, g.Y * u, c1);
                Vertex(a + down, g.X * u, (g.Y + g.Height) * u, c2);
                Vertex(a + down + span, (g.X + g.Width) * u, (g.Y + g.Height) * u, c2);
                Vertex(a + span, (g.X + g.Width) * u, g.Y * u, c1);
                Rlgl.End();
            }
        }
    }

    // Characters on whole pixels stay crisp.
    static Vector2 Snap(Vector2 p) => new(MathF.Round(p.X), MathF.Round(p.Y));

    static void Begin(uint texture)
    {
        Rlgl.CheckRenderBatchLimit(4);
        Rlgl.SetTexture(texture);
        Rlgl.Begin(DrawMode.Quads);
    }

    static Raylib_cs.Color Premultiply(Color c)
    {
        float a = Math.Clamp(c.A, 0, 1);
        return new((byte)(Math.Clamp(c.R, 0, 1) * a * 255), (byte)(Math.Clamp(c.G, 0, 1) * a * 255), (byte)(Math.Clamp(c.B, 0, 1) * a * 255), (byte)(a * 255));
    }

    static void Vertex(Vector2 at, float u, float v, Raylib_cs.Color c)
    {
        Rlgl.Color4ub(c.R, c.G, c.B, c.A);
        Rlgl.TexCoord2f(u, v);
        Rlgl.Vertex2f(at.X, at.Y);
    }

    /// <param name="uv">left, bottom, right, top</param>
    static void Quad(Frame frame, Vector2 min, Vector2 max, uint texture, Vector4 uv, Color color, Color? lower = null)
    {
        Raylib_cs.Color c = Premultiply(color), low = lower is { } other ? Premultiply(other) : c;
        Begin(texture);
        Vertex(frame.At(min.X, max.Y), uv.X, uv.W, c);
        Vertex(frame.At(min.X, min.Y), uv.X, uv.Y, low);
        Vertex(frame.At(max.X, min.Y), uv.Z, uv.Y, low);
        Vertex(frame.At(max.X, max.Y), uv.Z, uv.W, c);
        Rlgl.End();
    }
}
