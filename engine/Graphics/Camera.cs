using System.Numerics;

namespace Engine;

/// <summary>Looks along the +z of its object. Screen, pointer and viewport points start at the bottom left, y up.</summary>
public sealed class Camera : Component
{
    /// <summary>No game camera draws it: things wait there unseen.</summary>
    public const int HiddenLayer = 31;
    /// <summary>Particles and models on it are drawn over the windows, where canvases stand, and not in the scene.</summary>
    public const int InterfaceLayer = 5;

    static readonly List<Camera> all = [];

    /// <summary>Cameras that draw, the lowest <see cref="Order"/> first.</summary>
    public static IReadOnlyList<Camera> All => all;
    /// <summary>The first that draws into the window.</summary>
    public static Camera? Main
    {
        get
        {
            foreach (var camera in all)
                if (camera.Target == null) return camera;
            return null;
        }
    }

    /// <summary>Vertical, in degrees.</summary>
    public float FieldOfView = 60;
    public bool Orthographic;
    /// <summary>Half the height that an orthographic camera sees.</summary>
    public float OrthographicSize = 5;
    public float Near = 0.3f, Far = 200;
    public Color Background = Color.Clear;
    /// <summary>Without it the camera draws over what is there (only depth is cleared).</summary>
    public bool ClearsColor = true;
    /// <summary>x, y, width, height as parts of the window, from the bottom left.</summary>
    public Vector4 Viewport = new(0, 0, 1, 1);
    /// <summary>Bit n: draws objects on layer n.</summary>
    public uint LayerMask = ~(1u << HiddenLayer | 1u << InterfaceLayer);
    public int Order;
    public RenderTarget? Target;
    public bool CastsShadows = true;

    protected internal override void Activated()
    {
        int at = all.Count;
        while (at > 0 && all[at - 1].Order > Order) at--;
        all.Insert(at, this);
    }

    protected internal override void Deactivated() => all.Remove(this);

    internal bool Draws(SceneObject o) => (LayerMask >> o.Layer & 1) != 0;

    public Vector2 PixelSize => Target != null
        ? new(Target.Width, Target.Height)
        : new(Platform.Screen.Width * Viewport.Z, Platform.Screen.Height * Viewport.W);

    /// <summary>World to camera space: x right, y up, z forward.</summary>
    public Matrix4x4 View
    {
        get
        {
            var rotation = Quaternion.Conjugate(Object.Rotation);
            return Matrix4x4.CreateTranslation(-Object.Position) * Matrix4x4.CreateFromQuaternion(rotation);
        }
    }

    /// <summary>Left-handed, depth -1 to 1 as the graphics library wants it.</summary>
    public Matrix4x4 Projection
    {
        get
        {
            var size = PixelSize;
            float aspect = size.Y > 0 ? size.X / size.Y : 1;
            float yScale = Orthographic ? 1 / OrthographicSize : 1 / MathF.Tan(FieldOfView * MathExtra.Deg2Rad / 2);
            return Orthographic
                ? new(yScale / aspect, 0, 0, 0, 0, yScale, 0, 0, 0, 0, 2 / (Far - Near), 0, 0, 0, -(Far + Near) / (Far - Near), 1)
                : new(yScale / aspect, 0, 0, 0, 0, yScale, 0, 0, 0, 0, (Far + Near) / (Far - Near), 1, 0, 0, -2 * Far * Near / (Far - Near), 0);
        }
    }

    /// <summary>0..1 on screen, with the depth before the camera (negative behind it).</summary>
    public Vector3 WorldToViewport(Vector3 point)
    {
        var local = Vector3.Transform(point, View);
        var clip = Vector4.Transform(new Vector4(local, 1), Projection);
        float w = clip.W == 0 ? 1e-6f : clip.W;
        return new(clip.X / w / 2 + 0.5f, clip.Y / w / 2 + 0.5f, local.Z);
    }

    /// <summary>Pixels from the bottom left, with the depth before the camera.</summary>
    public Vector3 WorldToScreen(Vector3 point)
    {
        var v = WorldToViewport(point);
        var size = PixelSize;
        var origin = Target != null ? Vector2.Zero : new Vector2(Platform.Screen.Width * Viewport.X, Platform.Screen.Height * Viewport.Y);
        return new(origin.X + v.X * size.X, origin.Y + v.Y * size.Y, v.Z);
    }

    public Ray ScreenRay(Vector2 screen)
    {
        var size = PixelSize;
        float x = (screen.X - Platform.Screen.Width * Viewport.X) / size.X * 2 - 1, y = (screen.Y - Platform.Screen.Height * Viewport.Y) / size.Y * 2 - 1;
        float aspect = size.X / size.Y;
        if (Orthographic)
            return new(Object.ToWorld(new(x * OrthographicSize * aspect, y * OrthographicSize, 0)), Object.Forward);
        float t = MathF.Tan(FieldOfView * MathExtra.Deg2Rad / 2);
        return new(Object.Position, Vector3.Transform(new(x * t * aspect, y * t, 1), Object.Rotation).Normalized());
    }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var c = (Camera)source;
        FieldOfView = c.FieldOfView;
        Orthographic = c.Orthographic;
        OrthographicSize = c.OrthographicSize;
        Near = c.Near;
        Far = c.Far;
        Background = c.Background;
        ClearsColor = c.ClearsColor;
        Viewport = c.Viewport;
        LayerMask = c.LayerMask;
        Order = c.Order;
        CastsShadows = c.CastsShadows;
    }

    internal static void Reset() => all.Clear();
}

public readonly record struct Ray(Vector3 Origin, Vector3 Direction);
