using Raylib_cs;

namespace Engine;

// The first drawing of each look.
static partial class SceneRenderer
{
    /// <summary>
    /// The first time that a look is drawn, the driver translates its shader, which takes as long as several pictures. So each is drawn once, one pixel large,
    /// in the first pictures after the window opens, where a loading bar runs: one in each, so that the bar moves on.
    /// </summary>
    static void DrawNewLook(int smoothness)
    {
        const int straight = 3;
        if (newLook >= newLooks.Length + straight) return;
        uint frame = SmoothFrame(Platform.Screen.Width * smoothness, Platform.Screen.Height * smoothness);
        int number = newLook++;
        // The last three go straight into the window: the picture that follows covers them.
        switch (number - newLooks.Length)
        {
            case 0: ShowFrame(smoothness: 1); return;
            case 1: Ui.UiBatch.DrawMaskedDots(Gpu.Send(shape)); return;
            case 2: Ui.UiBatch.DrawDots(Gpu.Send(shape), smooth!.gpuId); return;
        }
        var (mode, way) = newLooks[number];
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableFramebuffer(way == Way.Shadow ? wideShadows.Frame : frame);
        Rlgl.Viewport(0, 0, 1, 1);
        // A part is cleared in another way than the whole: a shaking camera does so.
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(0, 0, 1, 1);
        Rlgl.ClearScreenBuffers();
        Rlgl.DisableScissorTest();
        Rlgl.EnableDepthTest();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        (seenBy, seenShadows, inUse) = (interfaceCamera, (mode & Shaders.Shadowed) != 0 ? wideShadows : null, null);
        pictures++;
        Rlgl.ActiveTextureSlot(ShadowSlot);
        Rlgl.EnableTexture(wideShadows.Picture);
        Rlgl.ActiveTextureSlot(0);
        if ((mode & Shaders.Textured) != 0) Rlgl.EnableTexture(Gpu.Send((mode & Shaders.Unlit) != 0 ? band : dot));
        else Rlgl.DisableTexture();
        if (way == Way.Shadow)
        {
            inUse = shadow!;
            inUse.Use();
            Rlgl.DisableColorBlend();
        }
        else Use(mode);
        if (way == Way.SeeThrough) Rlgl.DisableDepthMask();
        if (way == Way.DepthOnly) Rlgl.ColorMask(false, false, false, false);
        StayInPlace();
        inUse!.Set("nodes", rows.AsSpan(0, 3));
        DrawMesh(speck);
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.DisableTexture();
        Rlgl.ActiveTextureSlot(ShadowSlot);
        Rlgl.DisableTexture();
        Rlgl.ActiveTextureSlot(0);
        Rlgl.ColorMask(true, true, true, true);
        Rlgl.EnableDepthMask();
        Rlgl.DisableDepthTest();
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, Platform.Screen.Width, Platform.Screen.Height);
    }

    enum Way { Solid, SeeThrough, DepthOnly, Shadow }

    /// <summary>
    /// What a match and the windows around it show, the most usual first. The driver keeps a translation for each way to mix a look with what
    /// is there.
    /// </summary>
    static readonly (int Mode, Way Way)[] newLooks =
    [
        (Shaders.Shadowed | Shaders.Glossy, Way.Solid),
        (Shaders.Shadowed, Way.Solid),
        (Shaders.Unlit, Way.SeeThrough),
        (Shaders.Unlit | Shaders.Textured, Way.SeeThrough),
        (Shaders.Shadowed | Shaders.Glossy, Way.SeeThrough),
        (Shaders.Shadowed | Shaders.Glossy, Way.DepthOnly),
        (Shaders.Bubble | Shaders.Textured, Way.SeeThrough),
        (Shaders.Bubble, Way.SeeThrough),
        (Shaders.Unlit, Way.Solid),
        (Shaders.Glossy, Way.Solid),
        (Shaders.Shadowed, Way.SeeThrough),
        (Shaders.Shadowed, Way.DepthOnly),
        (Shaders.Unlit, Way.DepthOnly),
        (Shaders.Shadowed | Shaders.Glossy | Shaders.Grey, Way.Solid),
        (Shaders.Shadowed | Shaders.Grey, Way.Solid),
        (Shaders.Silhouette, Way.Solid),
        (0, Way.Solid),
        (0, Way.Shadow),
    ];
    static int newLook;
    static Mesh speck = null!;
    /// <summary>Pictures as they are drawn on toys, and again and again along lines: that too makes a translation of its own.</summary>
    static Texture dot = null!, band = null!, shape = null!;
}
