using System.Numerics;
using Raylib_cs;

namespace Engine;

/// <summary>Draws a frame: shadows first, then each camera's picture, with the canvases that stand before it.</summary>
static unsafe class SceneRenderer
{
    const int ShadowMapSize = 1024;

    sealed class Program(string vertex, string fragment)
    {
        public readonly Shader Shader = Raylib.LoadShaderFromMemory(vertex, fragment);
        readonly Dictionary<string, int> places = [];
        int Place(string name) => places.TryGetValue(name, out int at) ? at : places[name] = Raylib.GetShaderLocation(Shader, name);
        public void Use() => Rlgl.EnableShader(Shader.Id);
        public void Set<T>(string name, T value, ShaderUniformDataType type) where T : unmanaged => Rlgl.SetUniform(Place(name), &value, (int)type, 1);
        public void Set(string name, float value) => Set(name, value, ShaderUniformDataType.Float);
        public void Set(string name, int value) => Set(name, value, ShaderUniformDataType.Int);
        public void Set(string name, Vector3 value) => Set(name, value, ShaderUniformDataType.Vec3);
        public void Set(string name, Color c) => Set(name, new Vector4(c.R, c.G, c.B, c.A), ShaderUniformDataType.Vec4);
        public void Set(string name, Matrix4x4 value) => Rlgl.SetUniformMatrix(Place(name), Matrix4x4.Transpose(value));   // the library keeps matrices transposed
        public void Set(string name, ReadOnlySpan<Vector4> values)
        {
            fixed (Vector4* v = values) Rlgl.SetUniform(Place(name), v, (int)ShaderUniformDataType.Vec4, values.Length);
        }
    }

    readonly record struct Item(Renderer Renderer, float Depth, int Queue);

    static Program? scene, shadow;
    static uint shadowFrame, shadowMap;
    static Matrix4x4 sunView;
    static readonly List<Item> items = [];
    static readonly Vector4[] rows = new Vector4[96], white = new Vector4[32];
    static readonly Vector3 defaultSun = new Vector3(-.55f, 1.15f, -.45f).Normalized();
    static readonly Comparison<Item> order = (a, b) =>
        a.Queue != b.Queue ? a.Queue.CompareTo(b.Queue) : a.Queue >= 3000 ? b.Depth.CompareTo(a.Depth) : a.Depth.CompareTo(b.Depth);

    public static bool Shadows = true;

    static Vector3 SunDirection => Light.Main is { } sun ? -sun.Object.Forward : defaultSun;

    public static void Start()
    {
        (scene, shadow) = (new Program(Shaders.Vertex, Shaders.Fragment), new Program(Shaders.ShadowVertex, Shaders.ShadowFragment));
        shadowFrame = Rlgl.LoadFramebuffer();
        shadowMap = Rlgl.LoadTextureDepth(ShadowMapSize, ShadowMapSize, false);
        Rlgl.FramebufferAttach(shadowFrame, shadowMap, FramebufferAttachType.Depth, FramebufferAttachTextureType.Texture2D, 0);
        Array.Fill(white, Vector4.One);
        Gpu.IsReady = true;
    }

    public static void DrawFrame()
    {
        Gpu.FreeOld();
        foreach (var camera in Camera.All)
            if (camera.Target is { } target && Clock.UnscaledTime >= target.nextDraw)
            {
                target.nextDraw = Clock.UnscaledTime + 1 / target.PicturesPerSecond;
                Gpu.Send(target);
                Draw(camera, target.frame, 0, 0, target.Width, target.Height);
            }
        int width = Platform.Screen.Width, height = Platform.Screen.Height;
        bool first = true;
        foreach (var camera in Camera.All)
        {
            if (camera.Target != null) continue;
            var v = camera.Viewport;
            Draw(camera, 0, (int)(v.X * width), (int)(v.Y * height), (int)(v.Z * width), (int)(v.W * height), first);
            first = false;
        }
        Ui.UiPainter.DrawAll();
    }

    static void Draw(Camera camera, uint frame, int x, int y, int width, int height, bool first = true)
    {
        bool drawsScene = Collect(camera);
        bool shadows = drawsScene && Shadows && camera.CastsShadows && (frame == 0 || items.Count < 12);
        if (shadows) DrawShadows(camera);

        Rlgl.DrawRenderBatchActive();
        if (frame != 0) Rlgl.EnableFramebuffer(frame);
        Rlgl.Viewport(x, y, width, height);
        if (camera.ClearsColor && (first || camera.Viewport != new Vector4(0, 0, 1, 1)))
        {
            Rlgl.EnableScissorTest();
            Rlgl.Scissor(x, y, width, height);
            var b = frame != 0 || camera.Background.A > 0 ? camera.Background : Sky.Bottom;
            Rlgl.ClearColor((byte)(b.R * b.A * 255), (byte)(b.G * b.A * 255), (byte)(b.B * b.A * 255), (byte)(b.A * 255));
            Rlgl.ClearScreenBuffers();
            Rlgl.DisableScissorTest();
            if (frame == 0 && camera.Background.A == 0) DrawSky(width, height);
        }
        if (drawsScene) DrawScene(camera, shadows);
        if (frame != 0) Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, Platform.Screen.Width, Platform.Screen.Height);
    }

    static void DrawSky(int width, int height)
    {
        Rlgl.DisableDepthTest();
        Raylib.DrawRectangleGradientV(0, 0, Platform.Screen.Width, Platform.Screen.Height, ToRaylib(Sky.Top), ToRaylib(Sky.Bottom));
        Rlgl.DrawRenderBatchActive();
    }

    internal static Raylib_cs.Color ToRaylib(Color c) => new((byte)(c.R * 255), (byte)(c.G * 255), (byte)(c.B * 255), (byte)(c.A * 255));

    /// <summary>What the camera sees: solid things near to far, so that hidden pixels cost nothing, then transparent ones far to near.</summary>
    static bool Collect(Camera camera)
    {
        items.Clear();
        var frustum = new Frustum(camera);
        Vector3 eye = camera.Object.Position, forward = camera.Object.Forward;
        foreach (var r in Renderer.All)
        {
            if ((camera.LayerMask >> r.Object.Layer & 1) == 0 || r.IsDestroyed) continue;
            var (center, radius) = r.WorldBounds;
            if (!r.NeverCulled && !frustum.Sees(center, radius)) continue;
            float depth = Vector3.Dot(center - eye, forward);
            // Large flat things (the ground) come last among the solid ones: much of them is hidden.
            if (radius > 15) depth += 1000;
            items.Add(new Item(r, depth, r.Material?.RenderQueue ?? (r is TrailRenderer or ParticleSystem ? 3000 : 2000)));
        }
        items.Sort(order);
        return items.Count > 0;
    }

    static void DrawShadows(Camera camera)
    {
        var (center, radius) = ShadowArea(camera);
        var sun = SunDirection;
        var side = MathExtra.LookRotation(-sun, Vector3.UnitZ);
        // Moved by whole texels only, or edges would crawl while the camera follows.
        float texel = radius * 2 / ShadowMapSize;
        var local = Vector3.Transform(center, Quaternion.Conjugate(side));
        local = new(MathF.Floor(local.X / texel) * texel, MathF.Floor(local.Y / texel) * texel, local.Z);
        center = Vector3.Transform(local, side);
        const float depth = 60;
        var view = Matrix4x4.CreateTranslation(-(center + sun * depth / 2)) * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(side));
        sunView = view * new Matrix4x4(1 / radius, 0, 0, 0, 0, 1 / radius, 0, 0, 0, 0, 2 / depth, 0, 0, 0, -1, 1);

        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableFramebuffer(shadowFrame);
        Rlgl.Viewport(0, 0, ShadowMapSize, ShadowMapSize);
        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.DisableBackfaceCulling();
        Rlgl.ClearScreenBuffers();
        shadow!.Use();
        shadow.Set("viewProj", sunView);
        foreach (var r in Renderer.All)
        {
            if (!r.CastsShadow || (camera.LayerMask >> r.Object.Layer & 1) == 0 || r.Material is { IsTransparent: true }) continue;
            if (r is not ModelRenderer { Model: { } model } m) continue;
            var (at, size) = r.WorldBounds;
            var there = Vector3.Transform(at, sunView);
            if (MathF.Abs(there.X) > 1 + size / radius || MathF.Abs(there.Y) > 1 + size / radius || size > 15) continue;
            PartRows(m);
            shadow.Set("nodes", rows.AsSpan(0, model.SlotCount * 3));
            DrawMesh(model.Shadow);
        }
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.DisableFramebuffer();
        Rlgl.EnableBackfaceCulling();
    }

    /// <summary>The ball round the piece of ground that the camera sees, no further than shadows reach.</summary>
    static (Vector3, float) ShadowArea(Camera camera)
    {
        if (camera.Target != null) return (camera.Object.ToWorld(new(0, 0, items[0].Depth)), 8);
        float reach = MathF.Min(Light.ShadowDistance, 45);
        Vector3 min = new(float.MaxValue), max = new(float.MinValue), eye = camera.Object.Position;
        for (int i = 0; i < 4; i++)
        {
            var ray = camera.ScreenRay(new Vector2((i & 1) * Platform.Screen.Width, (i >> 1) * Platform.Screen.Height));
            float way = ray.Direction.Y < -0.05f ? MathF.Min(eye.Y / -ray.Direction.Y, reach) : reach;
            var p = eye + ray.Direction * way;
            (min, max) = (Vector3.Min(min, p), Vector3.Max(max, p));
        }
        return ((min + max) / 2, Math.Clamp((max - min).Length() / 2, 6, 32));
    }

    static void DrawScene(Camera camera, bool shadows)
    {
        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        scene!.Use();
        var viewProj = camera.View * camera.Projection;
        scene.Set("viewProj", viewProj);
        scene.Set("sunProj", sunView);
        scene.Set("eye", camera.Object.Position);
        scene.Set("sunDir", camera.Target != null ? Vector3.Transform(new Vector3(-.6f, 1, -.75f).Normalized(), camera.Object.Rotation) : SunDirection);
        var sun = Light.Main;
        scene.Set("sunColor", sun == null ? Vector3.One : new Vector3(sun.Color.R, sun.Color.G, sun.Color.B) * sun.Intensity);
        scene.Set("shadowStrength", sun?.ShadowStrength ?? 1);
        scene.Set("haze", camera.Target != null ? default : Sky.Haze.WithAlpha(Sky.HazeDensity));
        scene.Set("hazeHeight", Sky.HazeHeight);
        scene.Set("mapSize", shadows ? (float)ShadowMapSize : 0f);
        scene.Set("shadowMap", 5);
        scene.Set("picture", 0);
        Rlgl.ActiveTextureSlot(5);
        Rlgl.EnableTexture(shadowMap);
        scene.Set("tints", white);

        bool transparent = false;
        foreach (var item in items)
        {
            if (item.Queue >= 3000 && !transparent)
            {
                transparent = true;
                Rlgl.DisableDepthMask();
            }
            switch (item.Renderer)
            {
                case ModelRenderer { Model: { } model } m:
                    PartRows(m);
                    Look(m.Material);
                    scene.Set("nodes", rows.AsSpan(0, model.SlotCount * 3));
                    float size = model.BoundsSize.Length() * m.Object.WorldScale.X / MathF.Max(item.Depth, 0.1f);
                    DrawMesh(size > 0.35f || camera.Target != null ? model.Near : model.Far);
                    break;
                case MeshRenderer { Mesh: { Triangles.Length: > 0 } mesh } m:
                    Rows(m.Object, 0);
                    Look(m.Material);
                    scene.Set("nodes", rows.AsSpan(0, 3));
                    Gpu.Send(mesh);
                    Rlgl.DisableBackfaceCulling();
                    Rlgl.EnableVertexArray(mesh.vao);
                    Rlgl.DrawVertexArrayElements(0, mesh.Triangles.Length, null);
                    Rlgl.EnableBackfaceCulling();
                    break;
                case TrailRenderer trail:
                    DrawTrail(trail, camera);
                    break;
                case ParticleSystem particles:
                    Look(particles.Material);
                    ParticleDrawing.Draw(particles, camera, (rows, colors, mesh) =>
                    {
                        scene.Set("nodes", rows);
                        scene.Set("tints", colors);
                        DrawMesh(mesh);
                    });
                    scene.Set("tints", white);
                    break;
            }
        }
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.ActiveTextureSlot(5);
        Rlgl.DisableTexture();
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableDepthMask();
        Rlgl.DisableDepthTest();
        Rlgl.SetBlendMode(BlendMode.Alpha);
    }

    static void Look(Material? material)
    {
        scene!.Set("team", material?.Team ?? Color.White);
        scene.Set("tone", material?.Tone ?? Color.White);
        scene.Set("rimColor", material?.Rim ?? Color.White);
        scene.Set("mode", material?.Mode ?? 0);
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

    static void Rows(SceneObject o, int slot)
    {
        var m = o.WorldMatrix;
        rows[slot * 3] = new(m.M11, m.M21, m.M31, m.M41);
        rows[slot * 3 + 1] = new(m.M12, m.M22, m.M32, m.M42);
        rows[slot * 3 + 2] = new(m.M13, m.M23, m.M33, m.M43);
    }

    static void DrawMesh(PartMesh mesh)
    {
        if (mesh.Corners == 0) return;
        Gpu.Send(mesh);
        Rlgl.EnableVertexArray(mesh.Vao);
        Rlgl.DrawVertexArrayElements(0, mesh.Corners, null);
    }

    static readonly Mesh ribbon = new();

    /// <summary>Turned to the camera; one mesh serves all trails in turn.</summary>
    static void DrawTrail(TrailRenderer trail, Camera camera)
    {
        if (trail.Count < 2) return;
        int n = trail.Count;
        if (ribbon.Vertices.Length != n * 2)
        {
            (ribbon.Vertices, ribbon.Colors, ribbon.Triangles) = (new Vector3[n * 2], new Color[n * 2], new int[(n - 1) * 6]);
            for (int i = 0; i + 1 < n; i++)
            {
                int v = i * 2, t = i * 6;
                (ribbon.Triangles[t], ribbon.Triangles[t + 1], ribbon.Triangles[t + 2]) = (v, v + 1, v + 2);
                (ribbon.Triangles[t + 3], ribbon.Triangles[t + 4], ribbon.Triangles[t + 5]) = (v + 2, v + 1, v + 3);
            }
        }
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
        Gpu.Send(ribbon);
        (rows[0], rows[1], rows[2]) = (Vector4.UnitX, Vector4.UnitY, Vector4.UnitZ);
        scene!.Set("nodes", rows.AsSpan(0, 3));
        scene.Set("team", Color.White);
        scene.Set("tone", Color.White);
        scene.Set("mode", Shaders.Unlit);
        Rlgl.DisableBackfaceCulling();
        Rlgl.EnableVertexArray(ribbon.vao);
        Rlgl.DrawVertexArrayElements(0, ribbon.Triangles.Length, null);
        Rlgl.EnableBackfaceCulling();
    }
}
