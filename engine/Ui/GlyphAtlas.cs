using System.Numerics;
using Raylib_cs;
using SkiaSharp;

namespace Engine.Ui;

/// <summary>Pictures of characters in the sizes that are really shown, drawn by need into one texture; with a rim or without.</summary>
static unsafe class GlyphAtlas
{
    public const int Side = 2048;
    const float Bolder = 0.035f;                // em added to every stroke: the friendly heavy look

    public readonly record struct Glyph(int X, int Y, int Width, int Height, int Left, int Top)
    {
        /// <summary>Its place in the atlas as <see cref="UiBatch"/> wants it: left, bottom, right, top, with 2 added to both x.</summary>
        public Vector4 Place
        {
            get
            {
                const float u = 1f / Side;
                return new((X * u) + 2, (Y + Height) * u, ((X + Width) * u) + 2, Y * u);
            }
        }
    }

    static readonly Dictionary<(int Rune, int Pixels, int Rim), Glyph> glyphs = [];
    static Texture2D texture;
    static int x = 2, y = 2, row;

    public static uint TextureId
    {
        get
        {
            if (texture.Id == 0) texture = Blank();
            return texture.Id;
        }
    }

    /// <param name="rim">Width of the outline in quarter pixels; 0 is the character itself.</param>
    public static Glyph Get(int rune, int pixels, int rim)
    {
        if (glyphs.TryGetValue((rune, pixels, rim), out var glyph)) return glyph;
        using var font = Font.At(pixels);
        using var path = font.GetGlyphPath(font.GetGlyph(rune));
        if (path == null || path.IsEmpty) return glyphs[(rune, pixels, rim)] = default;
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Color = SKColors.White,
            Style = SKPaintStyle.StrokeAndFill,
            StrokeWidth = rim / 2f + pixels * Bolder,
            StrokeJoin = SKStrokeJoin.Round,
        };
        if (rim == 0) paint.PathEffect = SKPathEffect.CreateCorner(pixels * (pixels < 32 ? 0.05f : 0.1f));
        var bounds = path.Bounds;
        float grow = rim / 4f + pixels * Bolder + 2;
        int left = (int)MathF.Floor(bounds.Left - grow), top = (int)MathF.Floor(bounds.Top - grow);
        int width = (int)MathF.Ceiling(bounds.Right + grow) - left, height = (int)MathF.Ceiling(bounds.Bottom + grow) - top;
        if (x + width + 2 > Side)
        {
            x = 2;
            y += row + 2;
            row = 0;
        }
        if (y + height + 2 > Side) Empty();

        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Alpha8));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear();
            canvas.Translate(-left, -top);
            canvas.DrawPath(path, paint);
        }
        var from = bitmap.GetPixelSpan();
        var pixelPairs = new byte[width * height * 2];
        for (int i = 0; i < width * height; i++) pixelPairs[i * 2] = pixelPairs[i * 2 + 1] = from[i / width * bitmap.RowBytes + i % width];
        fixed (byte* p = pixelPairs) Raylib.UpdateTextureRec(texture, new(x, y, width, height), p);
        glyph = new(x, y, width, height, left, top);
        x += width + 2;
        row = Math.Max(row, height);
        return glyphs[(rune, pixels, rim)] = glyph;
    }

    static Texture2D Blank()
    {
        var zeros = new byte[Side * Side * 2];
        fixed (byte* p = zeros)
        {
            var t = Raylib.LoadTextureFromImage(new Raylib_cs.Image
            {
                Width = Side, Height = Side, Mipmaps = 1, Format = PixelFormat.UncompressedGrayAlpha, Data = p,
            });
            Raylib.SetTextureFilter(t, TextureFilter.Bilinear);
            return t;
        }
    }

    internal static void Forget()
    {
        texture = default;
        (x, y, row) = (2, 2, 0);
        glyphs.Clear();
    }

    /// <summary>Full: what is queued is drawn first; old pixels would bleed into the edges of new characters.</summary>
    static void Empty()
    {
        Rlgl.DrawRenderBatchActive();
        fixed (byte* p = new byte[Side * Side * 2]) Raylib.UpdateTexture(texture, p);
        glyphs.Clear();
        (x, y, row) = (2, 2, 0);
    }
}
