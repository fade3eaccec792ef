using System.Numerics;
using Raylib_cs;

namespace Engine;

/// <summary>Draws a frame: shadows first, then each camera's picture, with the canvases that stand before it.</summary>
static unsafe partial class SceneRenderer
{
    sealed class Program(string vertex, string fragment)
    {
        public readonly Shader Shader = Raylib.LoadShaderFromMemory(vertex, fragment);
        readonly Dictionary<string, int> places = [];
        int Place(string name) => places.TryGetValue(name, out int at) ? at : places[name] = Raylib.GetShaderLocation(Shader, name);
        public void Use() => Rlgl.EnableShader(Shader.Id);
        /// <summary>The last picture whose camera and light it was told.</summary>
        public int Picture;
        public void Set<T>(string name, T value, ShaderUniformDataType type) where T : unmanaged => Rlgl.SetUniform(Place(name), &value, (int)type, 1);
        public void Set(string name, float value) => Set(name, value, ShaderUniformDataType.Float);
        public void Set(string name, int value) => Set(name, value, ShaderUniformDataType.Int);
        public void Set(string name, Vector3 value) => Set(name, value, ShaderUniformDataType.Vec3);
        public void Set(string name, Color c) => Set(name, new Vector4(c.R, c.G, c.B, c.A), ShaderUniformDataType.Vec4);
        /// <summary>The library keeps matrices transposed.</summary>
        public void Set(string name, Matrix4x4 value) => Rlgl.SetUniformMatrix(Place(name), Matrix4x4.Transpose(value));
        public void Set(string name, ReadOnlySpan<Vector4> values)
        {
            fixed (Vector4* v = values) Rlgl.SetUniform(Place(name), v, (int)ShaderUniformDataType.Vec4, values.Length);
        }
    }

    readonly record struct Item(Renderer Renderer, float Depth, int Queue);

    /// <summary>
    /// Distances to the sun's side of things, seen from the sun, in a picture's red and green: without a graphics card
    /// that is read faster than a depth texture.
    /// </summary>
    sealed class ShadowMap(int size)
    {
        public readonly int Size = size;
        public readonly uint Frame = Rlgl.LoadFramebuffer(), Picture = Rlgl.LoadTexture(null, size, size, PixelFormat.UncompressedR8G8B8A8, 1);

        public ShadowMap Attach()
        {
            Rlgl.FramebufferAttach(Frame, Picture, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
            Rlgl.FramebufferAttach(Frame, Gpu.LoadDepth(Size, Size), FramebufferAttachType.Depth, FramebufferAttachTextureType.Renderbuffer, 0);
            return this;
        }
    }

    const int TargetsAFrame = 4;
    /// <summary>Closer than this (half the height that the camera sees there) models are drawn with all their detail.</summary>
    const float NearDetail = 8;
    /// <summary>What has a larger radius is ground: things stand before it, and it throws no shadow.</summary>
    const float LargestThing = 15;
    /// <summary>Where the shaders find the shadows' texture; 0 is the material's own.</summary>
    const int ShadowSlot = 5;

    static Program? inUse, shadow, sky;
    /// <summary>The shader of each combination of <see cref="Shaders"/>' modes that was drawn so far.</summary>
    static readonly Dictionary<int, Program> looks = [];
    // Of the present picture; each camera draws one.
    static Camera seenBy = null!;
    static ShadowMap? seenShadows;
    static int pictures;
    /// <summary>The sky is still to be drawn.</summary>
    static bool hasSky;
    static Shader soften;
    static int softenPixel;
    static ShadowMap wideShadows = null!, smallShadows = null!;
    static RenderTarget? smooth;
    static Matrix4x4 sunView;
    /// <summary>What the present camera sees, in the order of drawing.</summary>
    static readonly List<Item> items = [];
    /// <summary>Where the parts of the present model are: three rows of a matrix for each.</summary>
    static readonly Vector4[] rows = new Vector4[Model.MostParts * 3], white = new Vector4[Model.MostParts];
    static readonly Vector3 defaultSun = new Vector3(-.55f, 1.15f, -.45f).Normalized(), windowSun = new Vector3(-.6f, 1, -.75f).Normalized();
    static readonly Comparison<Item> order = static (a, b) =>
    {
        if (a.Queue != b.Queue) return a.Queue.CompareTo(b.Queue);
        return a.Queue >= Material.Transparent ? b.Depth.CompareTo(a.Depth) : a.Depth.CompareTo(b.Depth);
    };
    /// <summary>The next frame begins with this one: each has its turn.</summary>
    static int firstTarget;

    /// <summary>The scene is drawn this many times wider and higher than the window and then shrunk: smooth edges. At 1 they are softened.</summary>
    public static int Smoothness = 2;

    static Vector3 SunDirection => Light.Main is { } sun ? -sun.Object.Forward : defaultSun;
    /// <summary>What stands in a window's picture is lit from the front, over the viewer's left shoulder.</summary>
    static Vector3 SunFor(Camera camera) => camera.Target == null ? SunDirection : Vector3.Transform(windowSun, camera.Object.Rotation);

    /// <summary>Looks at the place where canvases stand, from no scene.</summary>
    static readonly Camera interfaceCamera = MakeInterfaceCamera();

    /// <summary>The scene in the window: neither a picture for the interface, nor what stands over it.</summary>
    static bool ShowsScene(Camera camera) => camera.Target == null && camera != interfaceCamera;

    static Camera MakeInterfaceCamera()
    {
        var camera = new SceneObject("interface", template: true) { LocalPosition = new(0, 0, -50) }.AddComponent<Camera>();
        (camera.Orthographic, camera.OrthographicSize) = (true, Ui.Canvas.WorldHeight / 2);
        (camera.LayerMask, camera.CastsShadows) = (1u << Camera.InterfaceLayer, false);
        return camera;
    }

    public static void Start()
    {
        // What an earlier window of this process was sent went with it; its numbers belong to other things now.
        Ui.UiBatch.Forget();
        ParticleDrawing.Forget();
        looks.Clear();
        (newLook, smooth) = (0, null);
        const float far = 10_000;
        speck = new Mesh { Vertices = [new(-far, -far, 0), new(0, far, 0), new(far, -far, 0)], Triangles = [0, 1, 2] };
        ribbon = MakeRibbon();
        // The driver tells sides that are a power of two from others: pictures of the interface are 2048 wide and of any height.
        dot = new Texture(8, 8, new byte[8 * 8 * 4]);
        shape = new Texture(8, 6, new byte[8 * 6 * 4]);
        band = new Texture(8, 8, new byte[8 * 8 * 4]) { Repeats = true };
        (shadow, sky) = (new Program(Shaders.ShadowVertex, Shaders.ShadowFragment), new Program(Shaders.SkyVertex, Shaders.SkyFragment));
        (wideShadows, smallShadows) = (new ShadowMap(1024).Attach(), new ShadowMap(512).Attach());
        soften = Raylib.LoadShaderFromMemory(null, Shaders.Soften);
        softenPixel = Raylib.GetShaderLocation(soften, "pixel");
        Array.Fill(white, Vector4.One);
        Gpu.Open();
    }

    /// <summary>The last frame showed more than windows.</summary>
    public static bool DrewScene { get; private set; }

    public static void DrawFrame(int smoothness)
    {
        Gpu.FreeOld();
        DrawNewLook(smoothness);
        DrawTargets();
        int width = Platform.Screen.Width, height = Platform.Screen.Height;
        bool isBlank = true, isHidden = Ui.UiPainter.HidesScene();
        uint frame = Camera.Main != null ? SmoothFrame(width * smoothness, height * smoothness) : 0;
        if (frame != 0) (width, height) = (smooth!.Width, smooth.Height);
        // A few pixels are enough then: the graphics card has everything when the window goes, and nearly nothing to do until then.
        if (isHidden) (width, height) = (width / 16, height / 16);
        for (int i = 0; i < Camera.All.Count; i++)
        {
            var camera = Camera.All[i];
            if (camera.Target != null) continue;
            var v = camera.Viewport;
            // Below the first picture lies nothing: where a jolt would uncover an edge, it grows to the other side instead.
            if (isBlank) v = new(MathF.Min(v.X, 0), MathF.Min(v.Y, 0), v.Z + 2 * MathF.Max(v.X, 0), v.W + 2 * MathF.Max(v.Y, 0));
            Collect(camera);
            Draw(camera, frame, (int)(v.X * width), (int)(v.Y * height), (int)(v.Z * width), (int)(v.W * height), isBlank);
            isBlank = false;
        }
        DrewScene = !isBlank && !isHidden;
        if (isBlank) Raylib.ClearBackground(Raylib_cs.Color.Black);
        if (frame != 0 && !isHidden) ShowFrame(smoothness);
        Ui.UiPainter.DrawAll();
        if (!Collect(interfaceCamera)) return;
        ClearDepth();
        DrawScene(interfaceCamera, null);
    }

    /// <summary>Pictures for windows: only those that changed, a few a frame, new ones at once.</summary>
    static void DrawTargets()
    {
        int count = Camera.All.Count, drawn = 0, start = firstTarget;
        for (int i = 0; i < count; i++)
        {
            int at = (start + i) % count;
            var camera = Camera.All[at];
            if (camera.Target is not { } target) continue;
            bool isNew = target.frame == 0;
            if (!isNew && (drawn >= TargetsAFrame || Clock.UnscaledTime < target.nextDraw)) continue;
            Collect(camera);
            long stamp = StampOf(camera);
            if (!isNew && stamp == target.stamp) continue;
            (target.stamp, target.nextDraw) = (stamp, Clock.UnscaledTime + (1 / target.PicturesPerSecond));
            Gpu.Send(target);
            Draw(camera, target.frame, 0, 0, target.Width, target.Height);
            drawn++;
            firstTarget = at + 1;
        }
    }

    /// <summary>A number that changes when anything in the collected picture does.</summary>
    static long StampOf(Camera camera)
    {
        long stamp = camera.Object.PlacementStamp;
        void Add(long value) => stamp = (stamp * 1000003) ^ value;
        Add(BitConverter.SingleToInt32Bits(camera.Orthographic ? -camera.OrthographicSize : camera.FieldOfView));
        Add(SunDirection.GetHashCode());
        foreach (var item in items)
        {
            Add(item.Renderer.Object.PlacementStamp);
            Add(item.Renderer.Material?.Stamp ?? 0);
            switch (item.Renderer)
            {
                case ModelRenderer m:
                    foreach (var part in m.Parts) Add(part is { IsActive: true } ? part.PlacementStamp : 0);
                    break;
                case MeshRenderer { Mesh: { } mesh }: Add(mesh.version); break;
                default: Add(Clock.Frame); break; // particles and trails never stand still
            }
        }
        return stamp;
    }

    static uint SmoothFrame(int width, int height)
    {
        if (smooth?.Width != width || smooth.Height != height)
        {
            smooth?.Dispose();
            smooth = new RenderTarget(width, height);
        }
        Gpu.Send(smooth);
        return smooth.frame;
    }

    static void ShowFrame(int smoothness)
    {
        Rlgl.DisableDepthTest();
        Rlgl.DisableColorBlend();
        if (smoothness == 1)
        {
            Raylib.BeginShaderMode(soften);
            var pixel = new Vector2(1f / smooth!.Width, 1f / smooth.Height);
            Raylib.SetShaderValue(soften, softenPixel, &pixel, ShaderUniformDataType.Vec2);
        }
        var whole = new Rectangle(0, 0, smooth!.Width, -smooth.Height); // what was drawn into lies upside down
        var window = new Rectangle(0, 0, Platform.Screen.Width, Platform.Screen.Height);
        Raylib.DrawTexturePro(Gpu.InLibrary(smooth), whole, window, default, 0, Raylib_cs.Color.White);
        Rlgl.DrawRenderBatchActive();
        if (smoothness == 1) Raylib.EndShaderMode();
        Rlgl.EnableColorBlend();
    }

    /// <param name="isBlank">Nothing was drawn there yet.</param>
    static void Draw(Camera camera, uint frame, int x, int y, int width, int height, bool isBlank = true)
    {
        bool showsScene = ShowsScene(camera);
        ShadowMap? shadows = null;
        if (items.Count > 0 && camera.CastsShadows)
        {
            shadows = showsScene ? wideShadows : smallShadows;
            DrawShadows(camera, shadows);
        }

        Rlgl.DrawRenderBatchActive();
        if (frame != 0) Rlgl.EnableFramebuffer(frame);
        Rlgl.Viewport(x, y, width, height);
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(x, y, width, height);
        if (camera.ClearsColor && (isBlank || camera.Viewport != new Vector4(0, 0, 1, 1)))
        {
            bool sky = showsScene && camera.Background.A == 0;
            var b = sky ? Sky.Bottom : camera.Background;
            Rlgl.ClearColor((byte)(b.R * b.A * 255), (byte)(b.G * b.A * 255), (byte)(b.B * b.A * 255), (byte)(b.A * 255));
            Rlgl.ClearScreenBuffers();
            hasSky = sky;
        }
        else ClearDepth();
        Rlgl.DisableScissorTest();
        DrawScene(camera, shadows);
        if (frame != 0) Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, Platform.Screen.Width, Platform.Screen.Height);
    }

    static void ClearDepth()
    {
        Rlgl.EnableDepthMask();
        Rlgl.ColorMask(false, false, false, false);
        Rlgl.ClearScreenBuffers();
        Rlgl.ColorMask(true, true, true, true);
    }

    /// <summary>Once a picture, behind all that is solid: what is hidden costs nothing.</summary>
    static void DrawSky()
    {
        if (!hasSky) return;
        hasSky = false;
        inUse = null;
        sky!.Use();
        sky.Set("upper", Sky.Top);
        sky.Set("lower", Sky.Bottom);
        Rlgl.DisableBackfaceCulling();
        Rlgl.LoadDrawQuad();
        Rlgl.EnableBackfaceCulling();
    }

    /// <summary>What the camera sees: solid things near to far, so that hidden pixels cost nothing, then transparent ones far to near.</summary>
    static bool Collect(Camera camera)
    {
        items.Clear();
        var frustum = new Frustum(camera);
        Vector3 eye = camera.Object.Position, forward = camera.Object.Forward;
        for (int i = 0; i < Renderer.All.Count; i++)
        {
            var r = Renderer.All[i];
            if (!camera.Draws(r.Object) || r.IsDestroyed || r.IsEmpty) continue;
            var (center, radius) = r.WorldBounds;
            if (!r.NeverCulled && !frustum.Sees(center, radius)) continue;
            float depth = Vector3.Dot(center - eye, forward);
            int queue = r.Queue;
            // What is solid looks the same in any order.
            if (queue < Material.Transparent) queue = 0;
            // The ground comes last among the solid things: much of it is hidden.
            if (radius > LargestThing) depth += 1000;
            items.Add(new Item(r, depth, queue));
        }
        items.Sort(order);
        return items.Count > 0;
    }

    static void DrawShadows(Camera camera, ShadowMap map)
    {
        var (center, radius) = ShadowArea(camera);
        var sun = SunFor(camera);
        var side = MathExtra.LookRotation(-sun, Vector3.UnitZ);
        // Moved by whole texels only, or edges would crawl while the camera follows.
        float texel = radius * 2 / map.Size;
        var local = Vector3.Transform(center, Quaternion.Conjugate(side));
        local = new(MathF.Floor(local.X / texel) * texel, MathF.Floor(local.Y / texel) * texel, local.Z);
        center = Vector3.Transform(local, side);
        const float depth = 60;
        var view = Matrix4x4.CreateTranslation(-(center + sun * depth / 2)) * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(side));
        sunView = view * new Matrix4x4(1 / radius, 0, 0, 0, 0, 1 / radius, 0, 0, 0, 0, 2 / depth, 0, 0, 0, -1, 1);

        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableFramebuffer(map.Frame);
        Rlgl.Viewport(0, 0, map.Size, map.Size);
        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        // Only the sides turned away from the sun: round toys then throw no teeth of shadow onto themselves.
        const int front = 0, back = 1;
        Rlgl.EnableBackfaceCulling();
        Rlgl.SetCullFace(front);
        Rlgl.DisableColorBlend();
        Rlgl.ClearColor(255, 255, 255, 255);
        Rlgl.ClearScreenBuffers();
        shadow!.Use();
        shadow.Set("viewProj", sunView);
        foreach (var r in Renderer.All)
        {
            if (!r.CastsShadow || !camera.Draws(r.Object) || r.Material is { IsTransparent: true }) continue;
            if (r is not ModelRenderer { Model: { } model } m) continue;
            var (at, size) = r.WorldBounds;
            if (size > LargestThing) continue;
            var there = Vector3.Transform(at, sunView);
            float reach = 1 + size / radius;
            if (MathF.Abs(there.X) > reach || MathF.Abs(there.Y) > reach) continue;
            PartRows(m);
            shadow.Set("nodes", rows.AsSpan(0, model.SlotCount * 3));
            DrawMesh(model.Shadow);
        }
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.DisableFramebuffer();
        Rlgl.EnableColorBlend();
        Rlgl.SetCullFace(back);
    }

    /// <summary>The ball round the piece of ground that the camera sees, no further than shadows reach.</summary>
    static (Vector3, float) ShadowArea(Camera camera)
    {
        if (camera.Target != null)
        {
            // In a window's picture: round its largest model.
            var (middle, size) = items[0].Renderer.WorldBounds;
            foreach (var item in items)
            {
                if (item.Renderer is not ModelRenderer) continue;
                var (at, radius) = item.Renderer.WorldBounds;
                if (radius > size) (middle, size) = (at, radius);
            }
            return (middle, Math.Clamp(size, 0.5f, 20) * 1.05f);
        }
        float reach = MathF.Min(Light.ShadowDistance, 45);
        Vector3 min = new(float.MaxValue), max = new(float.MinValue), eye = camera.Object.Position;
        foreach (var corner in (ReadOnlySpan<Vector2>)[Vector2.Zero, Vector2.UnitX, Vector2.UnitY, Vector2.One])
        {
            var ray = camera.ScreenRay(corner * new Vector2(Platform.Screen.Width, Platform.Screen.Height));
            float way = ray.Direction.Y < -0.05f ? MathF.Min(eye.Y / -ray.Direction.Y, reach) : reach;
            var p = eye + ray.Direction * way;
            (min, max) = (Vector3.Min(min, p), Vector3.Max(max, p));
        }
        // In whole steps: the map's texels keep their size while the camera moves.
        return ((min + max) / 2, Math.Clamp(MathF.Ceiling((max - min).Length() / 4) * 2, 6, 32));
    }

    static void DrawScene(Camera camera, ShadowMap? shadows)
    {
        bool showsScene = ShowsScene(camera);
        float slope = camera.Orthographic ? 0 : MathF.Tan(camera.FieldOfView * MathExtra.Deg2Rad / 2);
        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        (seenBy, seenShadows, inUse) = (camera, shadows, null);
        pictures++;
        Rlgl.ActiveTextureSlot(ShadowSlot);
        Rlgl.EnableTexture((shadows ?? wideShadows).Picture);

        bool transparent = false;
        int drawn = 0;
        foreach (var item in items)
        {
            if (showsScene && (drawn == items.Count / 4 || drawn == items.Count / 2)) Gpu.BeginWithWhatIsThere();
            drawn++;
            if (item.Queue >= Material.Transparent || item.Renderer.Material is { Tone.A: < 1 }) DrawSky();
            if (item.Queue >= Material.Transparent && !transparent)
            {
                transparent = true;
                Rlgl.DisableDepthMask();
            }
            switch (item.Renderer)
            {
                case ModelRenderer { Model: { } model } m:
                    PartRows(m);
                    Look(m.Material, model.IsGlossy, m.TextureArea);
                    inUse!.Set("nodes", rows.AsSpan(0, model.SlotCount * 3));
                    var detail = showsScene && item.Depth * slope >= NearDetail ? model.Far : model.Near;
                    if (transparent && m.Material is not { IsBubble: true })
                    {
                        // Its depth alone comes first, so that a see-through toy does not show its own inside.
                        Rlgl.EnableDepthMask();
                        Rlgl.ColorMask(false, false, false, false);
                        DrawMesh(detail);
                        Rlgl.ColorMask(true, true, true, true);
                        Rlgl.DisableDepthMask();
                    }
                    DrawMesh(detail);
                    break;
                case MeshRenderer { Mesh: { Triangles.Length: > 0 } mesh } m:
                    Rows(m.Object, 0);
                    Look(m.Material, isGlossy: false);
                    inUse!.Set("nodes", rows.AsSpan(0, 3));
                    DrawMesh(mesh);
                    break;
                case TrailRenderer trail:
                    DrawTrail(trail, camera);
                    break;
                case ParticleSystem particles:
                    Look(particles.Material, isGlossy: true);
                    ParticleDrawing.Draw(particles, camera, static (rows, colors, mesh, corners) =>
                    {
                        inUse!.Set("nodes", rows);
                        inUse.Set("tints", colors);
                        DrawMesh(mesh, corners);
                    });
                    inUse!.Set("tints", white);
                    break;
            }
        }
        DrawSky();
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.ActiveTextureSlot(ShadowSlot);
        Rlgl.DisableTexture();
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableDepthMask();
        Rlgl.DisableDepthTest();
        Rlgl.SetBlendMode(BlendMode.Alpha);
    }

    /// <summary>Takes the shader for a look, and tells it of the camera and the light once a picture.</summary>
    static void Use(int mode)
    {
        if ((mode & Shaders.Silhouette) != 0) mode = Shaders.Silhouette;
        else if ((mode & (Shaders.Unlit | Shaders.Bubble)) != 0) mode &= ~(Shaders.Glossy | Shaders.Grey);
        else if (seenShadows != null) mode |= Shaders.Shadowed;
        if (!looks.TryGetValue(mode, out var program)) looks[mode] = program = new Program(Shaders.Vertex, Shaders.Fragment(mode));
        if (inUse == program) return;
        inUse = program;
        inUse.Use();
        if (inUse.Picture == pictures) return;
        inUse.Picture = pictures;
        inUse.Set("viewProj", seenBy.View * seenBy.Projection);
        inUse.Set("sunProj", sunView);
        inUse.Set("eye", seenBy.Object.Position);
        inUse.Set("sunDir", SunFor(seenBy));
        var sun = Light.Main;
        // A weaker sun dims gently: toys stay bright in every scene.
        inUse.Set("sunColor", sun == null ? Vector3.One : new Vector3(sun.Color.R, sun.Color.G, sun.Color.B) * MathExtra.Lerp(1, sun.Intensity, 0.35f));
        inUse.Set("shadowStrength", sun?.ShadowStrength ?? 1);
        inUse.Set("haze", ShowsScene(seenBy) ? Sky.Haze.WithAlpha(Sky.HazeDensity) : default);
        inUse.Set("hazeHeight", Sky.HazeHeight);
        inUse.Set("mapSize", (float)(seenShadows?.Size ?? 0));
        inUse.Set("shadowMap", ShadowSlot);
        inUse.Set("picture", 0);
        inUse.Set("tints", white);
    }

    static void Look(Material? material, bool isGlossy) => Look(material, isGlossy, new(0, 0, 1, 1));

    static void Look(Material? material, bool isGlossy, Vector4 area)
    {
        Use((material?.Mode ?? 0) | (isGlossy ? Shaders.Glossy : 0));
        inUse!.Set("area", area, ShaderUniformDataType.Vec4);
        inUse.Set("team", material?.Team ?? Color.White);
        inUse.Set("tone", material?.Tone ?? Color.White);
        inUse.Set("rimColor", material?.Rim ?? Color.White);
        Rlgl.ActiveTextureSlot(0);
        if (material?.Picture is { } picture) Rlgl.EnableTexture(Gpu.Send(picture));
        else Rlgl.DisableTexture();
    }

    static void PartRows(ModelRenderer m)
    {
        for (int i = 0; i < m.Parts.Length; i++)
            if (m.Parts[i] is { IsActive: true } part) Rows(part, i);
            else rows.AsSpan(i * 3, 3).Clear();
    }

    /// <summary>For a mesh whose corners are places in the world.</summary>
    static void StayInPlace() => (rows[0], rows[1], rows[2]) = (Vector4.UnitX, Vector4.UnitY, Vector4.UnitZ);

    static void Rows(SceneObject o, int slot)
    {
        var m = o.WorldMatrix;
        rows[slot * 3] = new(m.M11, m.M21, m.M31, m.M41);
        rows[slot * 3 + 1] = new(m.M12, m.M22, m.M32, m.M42);
        rows[slot * 3 + 2] = new(m.M13, m.M23, m.M33, m.M43);
    }

    static void DrawMesh(PartMesh mesh) => DrawMesh(mesh, mesh.Corners);

    static void DrawMesh(PartMesh mesh, int corners)
    {
        if (corners == 0) return;
        Gpu.Send(mesh);
        Rlgl.EnableVertexArray(mesh.Vao);
        Rlgl.DrawVertexArrayElements(0, corners, null);
    }

    /// <summary>Seen from both sides.</summary>
    /// <param name="corners">All of them, unless it is told.</param>
    static void DrawMesh(Mesh mesh, int? corners = null)
    {
        Gpu.Send(mesh);
        Rlgl.DisableBackfaceCulling();
        Rlgl.EnableVertexArray(mesh.vao);
        Rlgl.DrawVertexArrayElements(0, corners ?? mesh.Triangles.Length, null);
        Rlgl.EnableBackfaceCulling();
    }

    static Mesh ribbon = null!;

    static Mesh MakeRibbon()
    {
        const int most = TrailRenderer.Most;
        var mesh = new Mesh { Vertices = new Vector3[most * 2], Colors = new Color[most * 2], Triangles = new int[(most - 1) * 6] };
        for (int i = 0; i + 1 < most; i++)
        {
            int v = i * 2;
            ReadOnlySpan<int> corners = [v, v + 1, v + 2, v + 2, v + 1, v + 3];
            corners.CopyTo(mesh.Triangles.AsSpan(i * 6));
        }
        return mesh;
    }

    /// <summary>Turned to the camera; one mesh, long enough for any, serves all trails in turn.</summary>
    static void DrawTrail(TrailRenderer trail, Camera camera)
    {
        if (trail.Count < 2) return;
        int n = trail.Count;
        for (int i = 0; i < n; i++)
        {
            var p = trail.Point(i);
            var way = trail.Point(Math.Min(i + 1, n - 1)) - trail.Point(Math.Max(i - 1, 0));
            float age = trail.Age(i);
            var side = Vector3.Cross(way, camera.Object.Position - p).Normalized() * trail.Width * (1 - age) / 2;
            (ribbon.Vertices[i * 2], ribbon.Vertices[i * 2 + 1]) = (p - side, p + side);
            ribbon.Colors[i * 2] = ribbon.Colors[i * 2 + 1] = Color.Lerp(trail.StartColor, trail.EndColor, age);
        }
        ribbon.Changed();
        StayInPlace();
        Use(Shaders.Unlit);
        inUse!.Set("nodes", rows.AsSpan(0, 3));
        inUse.Set("team", Color.White);
        inUse.Set("tone", Color.White);
        DrawMesh(ribbon, (n - 1) * 6);
    }
}
