using System.Numerics;

namespace Engine;

/// <summary>Anything that cameras draw: a model, a mesh made in code, a trail, particles.</summary>
public abstract class Renderer : Component
{
    /// <summary>Shared: a change shows on every renderer that has it. None: the asset's own look.</summary>
    public Material? Material;
    public bool CastsShadow = true, NeverCulled;

    /// <summary>Box around what is drawn, in the object's own space.</summary>
    public virtual (Vector3 Center, Vector3 Size) LocalBounds => default;

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var r = (Renderer)source;
        (Material, CastsShadow, NeverCulled) = (r.Material, r.CastsShadow, r.NeverCulled);
    }
}

/// <summary>Draws a model of rigid parts, moved by the animator of its object. Sits on the model's root.</summary>
public sealed class ModelRenderer : Renderer
{
    public Model? Model;

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        Model = ((ModelRenderer)source).Model;
    }
}

/// <summary>Draws a mesh that code made or changes.</summary>
public sealed class MeshRenderer : Renderer
{
    public Mesh? Mesh;

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        Mesh = ((MeshRenderer)source).Mesh;
    }
}

/// <summary>A ribbon behind a moving object.</summary>
public sealed class TrailRenderer : Renderer
{
    public Color StartColor = Color.White, EndColor = Color.White.WithAlpha(0);
    public float Width = 0.3f, Seconds = 0.4f;

    /// <summary>Forgets the old points.</summary>
    public void Clear() { }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var t = (TrailRenderer)source;
        (StartColor, EndColor, Width, Seconds) = (t.StartColor, t.EndColor, t.Width, t.Seconds);
    }
}

/// <summary>The scene's one sun.</summary>
public sealed class Light : Component
{
    public static Light? Main { get; private set; }
    /// <summary>How far from the camera shadows are drawn.</summary>
    public static float ShadowDistance = 100;

    public Color Color = Color.White;
    public float Intensity = 1, ShadowStrength = 1;

    protected internal override void Activated() => Main = this;
    protected internal override void Deactivated() { if (Main == this) Main = null; }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var l = (Light)source;
        (Color, Intensity, ShadowStrength) = (l.Color, l.Intensity, l.ShadowStrength);
    }
}
