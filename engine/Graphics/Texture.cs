namespace Engine;

/// <summary>A picture in memory, sent to the graphics card at its first drawing.</summary>
public class Texture : IDisposable
{
    public string Name = "";
    public int Width { get; protected set; }
    public int Height { get; protected set; }
    internal uint gpuId;
    /// <summary>Red, green, blue, alpha, 8 bits each, premultiplied, top row first; given up once the graphics card has it.</summary>
    internal byte[]? pixels;
    /// <summary>Beyond its edges the picture begins anew.</summary>
    public bool Repeats;

    public Texture(int width, int height, byte[]? pixels = null) => (Width, Height, this.pixels) = (width, height, pixels);

    const int LargestSide = 8192;

    /// <summary>A PNG or JPEG file; throws when it is neither, or larger than graphics cards take.</summary>
    public static Texture FromFile(string name, byte[] bytes)
    {
        var info = new SkiaSharp.SKImageInfo(0, 0, SkiaSharp.SKColorType.Rgba8888, SkiaSharp.SKAlphaType.Premul);
        using var codec = SkiaSharp.SKCodec.Create(new MemoryStream(bytes)) ?? throw new InvalidDataException("not a picture");
        if (Math.Max(codec.Info.Width, codec.Info.Height) > LargestSide) throw new InvalidDataException("too large a picture");
        info = info.WithSize(codec.Info.Width, codec.Info.Height);
        var pixels = new byte[info.BytesSize];
        unsafe
        {
            fixed (byte* p = pixels)
                if (codec.GetPixels(info, (nint)p) is not (SkiaSharp.SKCodecResult.Success or SkiaSharp.SKCodecResult.IncompleteInput))
                    throw new InvalidDataException("a damaged picture");
        }
        return new Texture(info.Width, info.Height, pixels) { Name = name };
    }

    /// <summary>The picture as a PNG file; main thread only.</summary>
    public byte[] ToPng()
    {
        var bytes = pixels ?? Gpu.Read(this);
        using var bitmap = new SkiaSharp.SKBitmap(new SkiaSharp.SKImageInfo(Width, Height, SkiaSharp.SKColorType.Rgba8888, SkiaSharp.SKAlphaType.Premul));
        System.Runtime.InteropServices.Marshal.Copy(bytes, 0, bitmap.GetPixels(), bytes.Length);
        using var png = bitmap.Encode(SkiaSharp.SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }

    public virtual void Dispose()
    {
        if (gpuId != 0) Gpu.FreeTexture(gpuId);
        gpuId = 0;
        GC.SuppressFinalize(this);
    }
}

/// <summary>A texture that a camera draws into.</summary>
public sealed class RenderTarget(int width, int height) : Texture(width, height)
{
    internal uint frame, depth;
    /// <summary>Draws at most this often a second; still pictures cost nothing.</summary>
    public float PicturesPerSecond = 30;
    internal float nextDraw;
    /// <summary>Of what it shows: see SceneRenderer.</summary>
    internal long stamp;

    public override void Dispose()
    {
        if (frame != 0) Gpu.FreeTarget(this);
        frame = 0;
        base.Dispose();
    }
}
