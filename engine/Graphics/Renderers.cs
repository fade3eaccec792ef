using System.Numerics;

namespace Engine;

/// <summary>Anything that cameras draw: a model, a mesh made in code, a trail, particles.</summary>
public abstract class Renderer : Component
{
    internal static readonly List<Renderer> All = [];
    int slot = -1;

    /// <summary>Shared: a change shows on every renderer that has it. None: the asset's own look.</summary>
    public Material? Material;
    public bool CastsShadow = true, NeverCulled;

    /// <summary>On the picture of a game camera (not counting those that draw for windows). Starts as off screen.</summary>
    public bool IsVisible { get; private set; }
    /// <summary>Told once a change.</summary>
    public event Action<bool>? VisibleChanged;

    /// <summary>A ball round what is drawn, in the world.</summary>
    internal abstract (Vector3 Center, float Radius) WorldBounds { get; }
    /// <summary>Nothing to draw at the moment.</summary>
    internal virtual bool IsEmpty => false;
    internal virtual int Queue => Material?.RenderQueue ?? Material.Solid;

    protected internal override void Activated()
    {
        slot = All.Count;
        All.Add(this);
    }

    protected internal override void Deactivated()
    {
        var last = All[^1];
        All[slot] = last;
        last.slot = slot;
        All.RemoveAt(All.Count - 1);
        SetVisible(false);
    }

    void SetVisible(bool now)
    {
        if (IsVisible == now) return;
        IsVisible = now;
        VisibleChanged?.Invoke(now);
    }

    /// <summary>Camera maths alone decide, so that it works without a window.</summary>
    internal static void StepAll()
    {
        if (Camera.Main is not { } camera) return;
        var frustum = new Frustum(camera);
        for (int i = 0; i < All.Count; i++)
        {
            var r = All[i];
            if (r.VisibleChanged == null && !r.IsVisible) continue;
            bool seen = camera.Draws(r.Object);
            if (seen && !r.NeverCulled)
            {
                var (center, radius) = r.WorldBounds;
                seen = frustum.Sees(center, radius);
            }
            r.SetVisible(seen);
        }
    }

    internal static void Reset() => All.Clear();

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var r = (Renderer)source;
        (Material, CastsShadow, NeverCulled) = (r.Material, r.CastsShadow, r.NeverCulled);
    }
}

/// <summary>What a camera sees, as a quick test.</summary>
internal readonly struct Frustum
{
    readonly Vector3 position, right, up, forward;
    readonly float near, far, halfWidth, halfHeight, slopeX, slopeY, lengthX, lengthY;
    readonly bool orthographic;

    public Frustum(Camera camera)
    {
        position = camera.Object.Position;
        right = camera.Object.Right;
        up = camera.Object.Up;
        forward = camera.Object.Forward;
        (near, far, orthographic) = (camera.Near, camera.Far, camera.Orthographic);
        var size = camera.PixelSize;
        float aspect = size.Y > 0 ? size.X / size.Y : 1;
        slopeY = MathF.Tan(camera.FieldOfView * MathExtra.Deg2Rad / 2);
        slopeX = slopeY * aspect;
        (lengthX, lengthY) = (MathF.Sqrt(1 + slopeX * slopeX), MathF.Sqrt(1 + slopeY * slopeY));
        (halfWidth, halfHeight) = (camera.OrthographicSize * aspect, camera.OrthographicSize);
    }

    public bool Sees(Vector3 center, float radius)
    {
        var d = center - position;
        float z = Vector3.Dot(d, forward), x = MathF.Abs(Vector3.Dot(d, right)), y = MathF.Abs(Vector3.Dot(d, up));
        if (z + radius < near || z - radius > far) return false;
        return orthographic
            ? x - radius < halfWidth && y - radius < halfHeight
            : x - z * slopeX < radius * lengthX && y - z * slopeY < radius * lengthY;
    }
}

/// <summary>Draws a model of rigid parts, moved by the animator of its object. Sits on the model's root.</summary>
public sealed class ModelRenderer : Renderer
{
    public Model? Model;
    /// <summary>The piece of the material's texture that this model shows: x, y, width, height in 0..1. Many things share one texture so.</summary>
    public Vector4 TextureArea = new(0, 0, 1, 1);
    /// <summary>The scene object of each drawn part; a part that is switched off is not drawn.</summary>
    internal SceneObject?[] Parts = [];

    internal override (Vector3 Center, float Radius) WorldBounds
    {
        get
        {
            if (Model == null) return (Object.Position, 0);
            var scale = Vector3.Abs(Object.WorldScale);
            // Animation may reach a little further than the resting pose.
            return (Object.ToWorld(Model.BoundsCenter), Model.BoundsSize.Length() * 0.6f * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z)));
        }
    }

    /// <summary>Makes one part a mesh of its own, on the part's object: for ground that is cut later.</summary>
    public MeshRenderer? Separate(SceneObject part)
    {
        int slot = Array.IndexOf(Parts, part);
        if (slot < 0 || Model == null) return null;
        var renderer = part.AddComponent<MeshRenderer>();
        (renderer.Mesh, renderer.Material, renderer.CastsShadow) = (Model.Near.Part(slot), Material, CastsShadow);
        Parts[slot] = null;
        return renderer;
    }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var m = (ModelRenderer)source;
        (Model, TextureArea) = (m.Model, m.TextureArea);
        Parts = new SceneObject?[m.Parts.Length];
        for (int i = 0; i < Parts.Length; i++) Parts[i] = map.Find(m.Parts[i]);
    }
}

/// <summary>Draws a mesh that code made or changes.</summary>
public sealed class MeshRenderer : Renderer
{
    public Mesh? Mesh;
    Vector3 center;
    float radius;
    int measured = -1;
    Mesh? measuredMesh;

    internal override (Vector3 Center, float Radius) WorldBounds
    {
        get
        {
            if (Mesh == null) return (Object.Position, 0);
            if (measured != Mesh.version || measuredMesh != Mesh)
            {
                (measured, measuredMesh) = (Mesh.version, Mesh);
                var (min, max) = Mesh.Bounds;
                (center, radius) = ((min + max) / 2, (max - min).Length() / 2);
            }
            var scale = Vector3.Abs(Object.WorldScale);
            return (Object.ToWorld(center), radius * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z)));
        }
    }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        Mesh = ((MeshRenderer)source).Mesh;
    }
}

/// <summary>The scene's one sun, shining along the forward axis of its object.</summary>
public sealed class Light : Component
{
    public static Light? Main { get; private set; }
    /// <summary>How far from the camera shadows are drawn.</summary>
    public static float ShadowDistance = 100;

    public Color Color = Color.White;
    public float Intensity = 1, ShadowStrength = 1;

    protected internal override void Activated() => Main = this;
    protected internal override void Deactivated() { if (Main == this) Main = null; }

    internal static void Reset() => (Main, ShadowDistance) = (null, 100);

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var l = (Light)source;
        (Color, Intensity, ShadowStrength) = (l.Color, l.Intensity, l.ShadowStrength);
    }
}

/// <summary>Sky and haze behind everything.</summary>
public static class Sky
{
    public static Color Top, Bottom, Haze;
    /// <summary>Haze grows with each unit below this height.</summary>
    public static float HazeHeight, HazeDensity;

    static Sky() => Reset();

    internal static void Reset()
    {
        (Top, Bottom, Haze) = (Color.Parse("#58BEFF"), Color.Parse("#BEECFF"), new(0.62f, 0.86f, 1));
        (HazeHeight, HazeDensity) = (-1, 0.07f);
    }
}
