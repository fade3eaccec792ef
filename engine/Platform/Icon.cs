using Raylib_cs;
using SkiaSharp;

namespace Engine.Platform;

/// <summary>The window's picture in title and task bars: "icon.ico" of the shipped folder, which holds it in several sizes.</summary>
static unsafe class Icon
{
    static readonly int[] sizes = [16, 32, 48, 256];

    public static void Show()
    {
        string file = Path.Combine(Folders.Shipped, "icon.ico");
        if (OperatingSystem.IsMacOS() || !File.Exists(file)) return; // a Mac shows icons of programs, not of windows
        using var codec = SKCodec.Create(file);
        if (codec == null) return;
        SKBitmap[] pictures = [.. sizes.Select(size => SKBitmap.Decode(codec, new(size, size, SKColorType.Rgba8888, SKAlphaType.Unpremul))).OfType<SKBitmap>()];
        Image[] images = [.. pictures.Select(static p => new Image
        {
            Data = (void*)p.GetPixels(), Width = p.Width, Height = p.Height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8,
        })];
        fixed (Image* first = images) Raylib.SetWindowIcons(first, images.Length);
        foreach (var picture in pictures) picture.Dispose();
    }
}
