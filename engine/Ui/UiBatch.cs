using System.Numerics;
using Raylib_cs;

namespace Engine.Ui;

/// <summary>
/// Collects the quads of all windows. One shader knows pictures, characters, grey and shapes, and quads are cut to lists and masks here,
/// so that nearly everything goes to the graphics card in one piece.
/// </summary>
static unsafe class UiBatch
{
    // A character's place in its own texture comes with 2 added to x; grey pictures have 2 added to y.
    // Under a mask only what lies inside the shape of a picture is kept, or outside it; the shape stretches like a picture of nine parts.
    const string Fragment = """
        in vec2 fragTexCoord; in vec4 fragColor; out vec4 result; uniform sampler2D texture0, glyphs, shape;
        uniform float outside; uniform vec2 origin, across, up; uniform vec4 area, rectBorder, areaBorder;
        float part(float t, float a, float b, float ta, float tb) {
            return t < a ? t / a * ta
                : t > 1.0 - b ? 1.0 - (1.0 - t) / b * tb
                : ta + (t - a) / max(1.0 - a - b, 0.0001) * (1.0 - ta - tb);
        }
        float cover() {
            vec2 p = gl_FragCoord.xy - origin, at = vec2(dot(p, across), dot(p, up));
            if (at != clamp(at, 0.0, 1.0)) return 0.0;
            float x = part(at.x, rectBorder.x, rectBorder.z, areaBorder.x, areaBorder.z);
            float y = part(at.y, rectBorder.w, rectBorder.y, areaBorder.w, areaBorder.y);
            return textureLod(shape, mix(area.xy, area.zw, vec2(x, y)), 0.0).a;
        }
        void main() {
            vec2 uv = fragTexCoord;
            bool grey = uv.y > 1.5;
            if (grey) uv.y -= 2.0;
            vec4 c = (uv.x > 1.5 ? texture(glyphs, uv - vec2(2.0, 0.0)) : texture(texture0, uv)) * fragColor;
            if (grey) c.rgb = vec3(dot(c.rgb, vec3(0.3, 0.55, 0.15))) * 0.95;
            if (masked) c *= abs(outside - cover());
            result = c;
        }
        """;

    // Two slanted bands, one wide and one narrow, that run over a picture; its place in a larger texture is taken out first.
    const string SweepFragment = """
        #version 330
        in vec2 fragTexCoord; in vec4 fragColor; out vec4 result; uniform sampler2D texture0;
        uniform vec4 _FlowlightColor;
        uniform float _Power, _MoveSpeed, _MoveTime, _LargeWidth, _LittleWidth, _SkewRadio, _Lengthlitandlar;
        uniform float _WidthRate, _HeightRate, _XOffset, _YOffset;
        void main() {
            vec4 c = texture(texture0, fragTexCoord) * fragColor;
            vec2 at = vec2((fragTexCoord.x - _XOffset) / max(_WidthRate, 0.001), (1.0 - fragTexCoord.y - _YOffset) / max(_HeightRate, 0.001));
            float way = fract(_MoveTime * _MoveSpeed * 0.1) * 2.0 - 0.5, wide = at.x + at.y * _SkewRadio - way, thin = wide + _Lengthlitandlar;
            float light = exp(-wide * wide / max(_LargeWidth, 0.00001)) + exp(-thin * thin / max(_LittleWidth, 0.00001));
            result = vec4(c.rgb + _FlowlightColor.rgb * c.a * _Power * light, c.a);
        }
        """;
    static readonly string[] sweepNumbers =
    [
        "_Power", "_MoveSpeed", "_LargeWidth", "_LittleWidth", "_SkewRadio", "_Lengthlitandlar", "_MoveTime",
        "_WidthRate", "_HeightRate", "_XOffset", "_YOffset",
    ];

    const int GlyphSlot = 6, ShapeSlot = 7;     // the drawing library uses the first four itself

    static Shader plain, masked, main, sweep;
    static Texture2D white;
    static Vector4 clip;
    static bool usesScissor;

    public static uint White => white.Id;
    /// <summary>Everything is drawn without its colours while this is on.</summary>
    public static bool IsGrey { get; set; }

    /// <summary>Nothing shows outside: left, top, right and bottom in window pixels.</summary>
    public static Vector4 Clip
    {
        get => clip;
        set
        {
            if (clip == value) return;
            EndScissor();
            clip = value;
        }
    }

    static void Load()
    {
        // Two shaders, because a machine without a graphics card works out the mask for each pixel even where there is none.
        plain = main = Raylib.LoadShaderFromMemory(null, "#version 330\nconst bool masked = false;\n" + Fragment);
        masked = Raylib.LoadShaderFromMemory(null, "#version 330\nconst bool masked = true;\n" + Fragment);
        sweep = Raylib.LoadShaderFromMemory(null, SweepFragment);
        SetSlot(plain, "glyphs", GlyphSlot);
        SetSlot(masked, "glyphs", GlyphSlot);
        SetSlot(masked, "shape", ShapeSlot);
        var image = Raylib.GenImageColor(4, 4, Raylib_cs.Color.White);
        white = Raylib.LoadTextureFromImage(image);
        Raylib.UnloadImage(image);
    }

    /// <summary>A new window knows nothing of what the last one had.</summary>
    public static void Forget()
    {
        white = default;
        GlyphAtlas.Forget();
    }

    static void SetSlot(Shader shader, string name, int slot) =>
        Raylib.SetShaderValue(shader, Raylib.GetShaderLocation(shader, name), &slot, ShaderUniformDataType.Int);

    static void Bind(int slot, uint texture)
    {
        Rlgl.ActiveTextureSlot(slot);
        Rlgl.EnableTexture(texture);
        Rlgl.ActiveTextureSlot(0);
    }

    public static void Begin()
    {
        if (white.Id == 0) Load();
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Raylib.BeginBlendMode(BlendMode.AlphaPremultiply);
        Bind(GlyphSlot, GlyphAtlas.TextureId);
        Use(plain);
        (clip, IsGrey) = (new(0, 0, Platform.Screen.Width, Platform.Screen.Height), false);
    }

    /// <summary>For all that follows, but for pictures with a light that runs over them.</summary>
    static void Use(Shader shader)
    {
        main = shader;
        Raylib.BeginShaderMode(shader);
    }

    public static void End()
    {
        EndScissor();
        Rlgl.SetTexture(0);
        Raylib.EndShaderMode();
        Raylib.EndBlendMode();
        Rlgl.EnableBackfaceCulling();
    }

    // ---- shapes

    /// <summary>
    /// From here on only what lies inside a shape is drawn, or outside it. The place is given by one corner and the ways along its lower and
    /// left edge, y down.
    /// </summary>
    public static void BeginShape(Vector2 corner, Vector2 across, Vector2 up, uint picture, Vector4 area, Vector4 rectBorder, Vector4 areaBorder, bool inverted)
    {
        Use(masked);
        // The shader counts window pixels from the bottom.
        (across.Y, up.Y) = (-across.Y, -up.Y);
        Set("origin", new(corner.X, Platform.Screen.Height - corner.Y));
        Set("across", across / across.LengthSquared());
        Set("up", up / up.LengthSquared());
        Set4("area", area);
        Set4("rectBorder", rectBorder);
        Set4("areaBorder", areaBorder);
        float outside = inverted ? 1 : 0;
        Raylib.SetShaderValue(main, Raylib.GetShaderLocation(main, "outside"), &outside, ShaderUniformDataType.Float);
        Bind(ShapeSlot, picture);

        static void Set(string name, Vector2 value) => Raylib.SetShaderValue(main, Raylib.GetShaderLocation(main, name), &value, ShaderUniformDataType.Vec2);
        static void Set4(string name, Vector4 value) => Raylib.SetShaderValue(main, Raylib.GetShaderLocation(main, name), &value, ShaderUniformDataType.Vec4);
    }

    public static void EndShape() => Use(plain);

    // ---- light that runs over a picture

    public static void BeginSweep(Material material)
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

    public static void EndSweep() => Raylib.BeginShaderMode(main);

    // ---- for the first pictures: see SceneRenderer

    public static void DrawMaskedDots(uint picture)
    {
        Begin();
        BeginShape(Vector2.Zero, Vector2.UnitX, Vector2.UnitY, picture, new(0, 0, 1, 1), default, default, inverted: false);
        Dot(picture);
        Dot(White);
        EndShape();
        End();
    }

    /// <param name="drawn">What a camera has drawn has no smaller sizes: that too makes a difference.</param>
    public static void DrawDots(uint picture, uint drawn)
    {
        Begin();
        Dot(drawn);
        BeginSweep(new Material("sweep"));
        Dot(picture);
        EndSweep();
        End();
    }

    static void Dot(uint picture) => Quad(picture, Vector2.Zero, Vector2.UnitY, Vector2.One, Vector2.UnitX, new(0, 0, 1, 1), Color.White, Color.White);

    // ---- quads

    /// <summary>A quad by its corners in the window.</summary>
    /// <param name="uv">left, bottom, right, top</param>
    public static void Quad(uint texture, Vector2 topLeft, Vector2 bottomLeft, Vector2 bottomRight, Vector2 topRight, Vector4 uv, Color upper, Color lower)
    {
        if (MathF.Abs(topLeft.X - bottomLeft.X) < 0.01f && MathF.Abs(topLeft.Y - topRight.Y) < 0.01f)
        {
            float left = topLeft.X, top = topLeft.Y, right = bottomRight.X, bottom = bottomRight.Y;
            float from = 0, to = 1; // what is left of the height
            if (!Cut(ref left, ref right, ref uv.X, ref uv.Z, clip.X, clip.Z) || !Cut(ref top, ref bottom, ref from, ref to, clip.Y, clip.W)) return;
            if (from != 0 || to != 1)
            {
                (uv.W, uv.Y) = (uv.W + (uv.Y - uv.W) * from, uv.W + (uv.Y - uv.W) * to);
                (upper, lower) = (Color.Lerp(upper, lower, from), Color.Lerp(upper, lower, to));
            }
            topLeft = new(left, top);
            bottomLeft = new(left, bottom);
            bottomRight = new(right, bottom);
            topRight = new(right, top);
        }
        else BeginScissor();
        Raylib_cs.Color high = Premultiply(upper), low = Premultiply(lower);
        Begin(texture);
        Vertex(topLeft, uv.X, uv.W, high);
        Vertex(bottomLeft, uv.X, uv.Y, low);
        Vertex(bottomRight, uv.Z, uv.Y, low);
        Vertex(topRight, uv.Z, uv.W, high);
        Rlgl.End();
    }

    /// <summary>For shapes that <see cref="Quad"/> cannot cut: four vertices follow, then <see cref="EndFree"/>.</summary>
    public static void BeginFree(uint texture)
    {
        BeginScissor();
        Begin(texture);
    }

    public static void EndFree() => Rlgl.End();

    public static void Vertex(Vector2 at, float u, float v, Raylib_cs.Color c)
    {
        Rlgl.Color4ub(c.R, c.G, c.B, c.A);
        Rlgl.TexCoord2f(u, IsGrey ? v + 2 : v);
        Rlgl.Vertex2f(at.X, at.Y);
    }

    public static Raylib_cs.Color Premultiply(Color c)
    {
        float a = Math.Clamp(c.A, 0, 1);
        return new((byte)(Math.Clamp(c.R, 0, 1) * a * 255), (byte)(Math.Clamp(c.G, 0, 1) * a * 255), (byte)(Math.Clamp(c.B, 0, 1) * a * 255), (byte)(a * 255));
    }

    /// <param name="texture">0 for characters: they have a place of their own.</param>
    static void Begin(uint texture)
    {
        Rlgl.CheckRenderBatchLimit(4);
        if (texture != 0) Rlgl.SetTexture(texture);
        Rlgl.Begin(DrawMode.Quads);
    }

    /// <summary>Shortens the way from a to b to what lies between two bounds, and the way through the picture with it.</summary>
    static bool Cut(ref float a, ref float b, ref float from, ref float to, float least, float most)
    {
        if (MathF.Min(a, b) >= least && MathF.Max(a, b) <= most) return true;
        if (MathF.Max(a, b) <= least || MathF.Min(a, b) >= most) return false;
        float start = Math.Clamp(a, least, most), end = Math.Clamp(b, least, most), step = (to - from) / (b - a);
        (from, to) = (from + (start - a) * step, from + (end - a) * step);
        (a, b) = (start, end);
        return true;
    }

    static void BeginScissor()
    {
        if (usesScissor || clip == new Vector4(0, 0, Platform.Screen.Width, Platform.Screen.Height)) return;
        Rlgl.DrawRenderBatchActive();
        usesScissor = true;
        Rlgl.EnableScissorTest();
        Rlgl.Scissor((int)clip.X, Platform.Screen.Height - (int)clip.W, Math.Max(0, (int)(clip.Z - clip.X)), Math.Max(0, (int)(clip.W - clip.Y)));
    }

    static void EndScissor()
    {
        if (!usesScissor) return;
        Rlgl.DrawRenderBatchActive();
        usesScissor = false;
        Rlgl.DisableScissorTest();
    }
}
