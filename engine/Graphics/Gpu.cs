using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine;

/// <summary>Sends meshes and pictures to the graphics card, and takes them back. Nothing happens without a window.</summary>
static unsafe class Gpu
{
    public static bool IsReady { get; set; }

    // Raylib binds these names to these places in every shader.
    const int PositionAt = 0, UvAt = 1, NormalAt = 2, ColorAt = 3, LookAt = 4;
    const int Floats = 0x1406, Bytes = 0x1401;

    /// <summary>A function of the driver that the library for drawing does not hand on.</summary>
    static nint Driver(string name) => SDL.SDL3.SDL_GL_GetProcAddress(name);

    static delegate* unmanaged<void> flush;

    /// <summary>Where there is no graphics card, the processor's other cores draw what was sent so far, while this one goes on sending.</summary>
    public static void BeginWithWhatIsThere()
    {
        if (!OperatingSystem.IsLinux()) return;
        if (flush == null) flush = (delegate* unmanaged<void>)Driver("glFlush");
        flush();
    }

    /// <summary>
    /// The depth of a picture that is drawn into. The library leaves it to the driver how fine that is, and with 16 bits the grounds would show through
    /// the thin layers of paint that lie on them.
    /// </summary>
    public static uint LoadDepth(int width, int height)
    {
        const uint buffer = 0x8D41, bits24 = 0x81A6;
        uint depth = Rlgl.LoadTextureDepth(width, height, true);
        var bind = (delegate* unmanaged<uint, uint, void>)Driver("glBindRenderbuffer");
        bind(buffer, depth);
        ((delegate* unmanaged<uint, uint, int, int, void>)Driver("glRenderbufferStorage"))(buffer, bits24, width, height);
        bind(buffer, 0);
        return depth;
    }

    public static void Send(PartMesh mesh)
    {
        if (mesh.Vao != 0 || mesh.Corners == 0) return;
        uint vao = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(vao);
        var span = CollectionsMarshal.AsSpan(mesh.Vertices);
        int stride = sizeof(PartVertex);
        uint vertices, indices;
        fixed (PartVertex* v = span) vertices = Rlgl.LoadVertexBuffer(v, span.Length * stride, false);
        SetLayout();
        var corners = CollectionsMarshal.AsSpan(mesh.Indices);
        fixed (ushort* i = corners) indices = Rlgl.LoadVertexBufferElement(i, corners.Length * 2, false);
        Rlgl.DisableVertexArray();
        mesh.Sent(vao, vertices, indices);
    }

    /// <summary>How a <see cref="PartVertex"/> lies in memory.</summary>
    static void SetLayout()
    {
        Attribute(PositionAt, 3, Floats, 0);
        Attribute(NormalAt, 3, Floats, 12);
        Attribute(UvAt, 2, Floats, 24);
        Attribute(LookAt, 4, Floats, 32);
        Attribute(ColorAt, 4, Bytes, 48);
        static void Attribute(uint at, int size, int type, int offset)
        {
            Rlgl.SetVertexAttribute(at, size, type, type == Bytes, sizeof(PartVertex), offset);
            Rlgl.EnableVertexAttribute(at);
        }
    }

    public static void Free(uint vao, List<uint> buffers)
    {
        if (!IsReady) return;
        foreach (uint buffer in buffers) Rlgl.UnloadVertexBuffer(buffer);
        Rlgl.UnloadVertexArray(vao);
    }

    static PartVertex[] scratch = [];
    static ushort[] corners = [];

    /// <summary>Meshes made in code may change each frame: buffers are reused while they are large enough.</summary>
    public static void Send(Mesh mesh)
    {
        if (mesh.sentVersion == mesh.version) return;
        mesh.sentVersion = mesh.version;
        int n = mesh.Vertices.Length, stride = sizeof(PartVertex);
        if (n > ushort.MaxValue)
        {
            Log.Error($"a mesh has {n} vertices, but can have at most {ushort.MaxValue}: it is not drawn");
            (mesh.Vertices, mesh.Triangles) = ([], []);
            return;
        }
        if (scratch.Length < n) scratch = new PartVertex[n * 2];
        if (corners.Length < mesh.Triangles.Length) corners = new ushort[mesh.Triangles.Length * 2];
        for (int i = 0; i < n; i++)
        {
            scratch[i] = new PartVertex
            {
                Position = mesh.Vertices[i],
                Normal = i < mesh.Normals.Length ? mesh.Normals[i] : Vector3.UnitY,
                Uv = i < mesh.Uvs.Length ? mesh.Uvs[i] : default,
                Color = PartVertex.Pack(i < mesh.Colors.Length ? mesh.Colors[i] : Color.White),
            };
        }
        for (int i = 0; i < mesh.Triangles.Length; i++) corners[i] = (ushort)mesh.Triangles[i];
        if (mesh.vao != 0 && (mesh.sentVertices < n || mesh.sentCorners < mesh.Triangles.Length)) Free(mesh);
        fixed (PartVertex* v = scratch)
        fixed (ushort* c = corners)
        {
            if (mesh.vao != 0)
            {
                // An index buffer belongs to the vertex array that is bound while it changes.
                Rlgl.EnableVertexArray(mesh.vao);
                Rlgl.UpdateVertexBuffer(mesh.vertexBuffer, v, n * stride, 0);
                Rlgl.UpdateVertexBufferElements(mesh.indexBuffer, c, mesh.Triangles.Length * 2, 0);
                return;
            }
            mesh.vao = Rlgl.LoadVertexArray();
            Rlgl.EnableVertexArray(mesh.vao);
            mesh.vertexBuffer = Rlgl.LoadVertexBuffer(v, n * stride, true);
            SetLayout();
            mesh.indexBuffer = Rlgl.LoadVertexBufferElement(c, mesh.Triangles.Length * 2, true);
            Rlgl.DisableVertexArray();
            (mesh.sentVertices, mesh.sentCorners) = (n, mesh.Triangles.Length);
        }
    }

    public static void Free(Mesh mesh)
    {
        if (mesh.vao == 0 || !IsReady) return;
        Rlgl.UnloadVertexBuffer(mesh.vertexBuffer);
        Rlgl.UnloadVertexBuffer(mesh.indexBuffer);
        Rlgl.UnloadVertexArray(mesh.vao);
        mesh.vao = 0;
    }

    static readonly List<uint> freedTextures = [];

    public static uint Send(Texture texture)
    {
        if (texture.gpuId != 0 || texture.pixels == null) return texture.gpuId;
        fixed (byte* p = texture.pixels) texture.gpuId = Rlgl.LoadTexture(p, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8, 1);
        texture.pixels = null;
        var t = InLibrary(texture);
        Raylib.GenTextureMipmaps(ref t);
        Raylib.SetTextureFilter(t, t.Mipmaps > 1 ? TextureFilter.Trilinear : TextureFilter.Bilinear);
        Raylib.SetTextureWrap(t, texture.Repeats ? TextureWrap.Repeat : TextureWrap.Clamp);
        return texture.gpuId;
    }

    /// <summary>What the library below calls a texture that was sent.</summary>
    public static Texture2D InLibrary(Texture texture) => new()
    {
        Id = texture.gpuId, Width = texture.Width, Height = texture.Height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8,
    };

    /// <summary>The pixels of a texture that was sent, or an empty picture.</summary>
    public static byte[] Read(Texture texture)
    {
        var pixels = new byte[texture.Width * texture.Height * 4];
        if (!IsReady || texture.gpuId == 0) return pixels;
        void* data = Rlgl.ReadTexturePixels(texture.gpuId, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8);
        if (data == null) return pixels;
        new ReadOnlySpan<byte>(data, pixels.Length).CopyTo(pixels);
        Raylib.MemFree(data);
        return pixels;
    }

    /// <summary>What an earlier window still had to free went with it; its numbers are given out anew.</summary>
    public static void Open()
    {
        lock (freedTextures) freedTextures.Clear();
        IsReady = true;
    }

    /// <summary>Textures may be given up in the middle of a frame, or on another thread: they go before the next one.</summary>
    public static void FreeTexture(uint id) { lock (freedTextures) freedTextures.Add(id); }

    public static void FreeOld()
    {
        lock (freedTextures)
        {
            foreach (uint id in freedTextures) Rlgl.UnloadTexture(id);
            freedTextures.Clear();
        }
    }

    public static void Send(RenderTarget target)
    {
        if (target.frame != 0) return;
        target.frame = Rlgl.LoadFramebuffer();
        target.gpuId = Rlgl.LoadTexture(null, target.Width, target.Height, PixelFormat.UncompressedR8G8B8A8, 1);
        target.depth = LoadDepth(target.Width, target.Height);
        Rlgl.FramebufferAttach(target.frame, target.gpuId, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        Rlgl.FramebufferAttach(target.frame, target.depth, FramebufferAttachType.Depth, FramebufferAttachTextureType.Renderbuffer, 0);
        var t = InLibrary(target);
        Raylib.SetTextureFilter(t, TextureFilter.Bilinear);
        Raylib.SetTextureWrap(t, TextureWrap.Clamp);
    }

    public static void FreeTarget(RenderTarget target) { if (IsReady) Rlgl.UnloadFramebuffer(target.frame); }
}
