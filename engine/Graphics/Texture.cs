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

    public Texture(int width, int height, byte[]? pixels = null)
    {
        (Width, Height, this.pixels) = (width, height, pixels);
    }

    public virtual void Dispose() => GC.SuppressFinalize(this);
}

/// <summary>A texture that a camera draws into.</summary>
public sealed class RenderTarget(int width, int height) : Texture(width, height);
