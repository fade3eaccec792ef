using System.Numerics;

namespace Engine.Ui;

/// <summary>
/// Root of interface elements. It stands before a camera of its own, a few units high and centred at its object's place, so that world
/// positions of elements can be used. Design size 1080 x 1920: scaled by height when the window is wider than 9:16, else by width,
/// so that the whole design stays visible.
/// </summary>
public sealed class Canvas : Component
{
    internal static readonly List<Canvas> All = [];
    public static readonly Vector2 DesignSize = new(1080, 1920);
    /// <summary>Height of every canvas in world units.</summary>
    public const float WorldHeight = 10;

    int order, width, height;
    public Camera? Camera;
    /// <summary>Higher is drawn later and touched first.</summary>
    public int Order
    {
        get => order;
        set
        {
            order = value;
            if (!IsActive) return;
            All.Remove(this);
            Enter();
        }
    }

    /// <summary>Window pixels for one canvas unit.</summary>
    public float ScaleFactor => MathF.Min(Platform.Screen.Width / DesignSize.X, Platform.Screen.Height / DesignSize.Y);
    public Vector2 Size => new Vector2(Platform.Screen.Width, Platform.Screen.Height) / ScaleFactor;
    public UiRect Rect { get; private set; } = null!;

    internal override void Attached()
    {
        Rect = Object.GetOrAddComponent<UiRect>();
        Rect.rootSize = () => Size;
    }

    void Enter()
    {
        int at = All.Count;
        while (at > 0 && All[at - 1].Order > Order) at--;
        All.Insert(at, this);
    }

    protected internal override void Activated() { Enter(); Fit(); }
    protected internal override void Deactivated() => All.Remove(this);

    void Fit()
    {
        if (width == Platform.Screen.Width && height == Platform.Screen.Height) return;
        (width, height) = (Platform.Screen.Width, Platform.Screen.Height);
        Object.LocalScale = new(WorldHeight / Size.Y);
        UiRect.Changes++;
    }

    internal static void FitAll()
    {
        foreach (var canvas in All) canvas.Fit();
    }

    /// <summary>Window pixels from the bottom left to a point in the world, on the canvas.</summary>
    public Vector3 ScreenToWorld(Vector2 screen) =>
        Object.ToWorld(new((screen - new Vector2(Platform.Screen.Width, Platform.Screen.Height) / 2) / ScaleFactor, 0));

    public Vector2 WorldToScreen(Vector3 world)
    {
        var local = Object.ToLocal(world);
        return new Vector2(local.X, local.Y) * ScaleFactor + new Vector2(Platform.Screen.Width, Platform.Screen.Height) / 2;
    }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        order = ((Canvas)source).order;
    }

    internal static void Reset()
    {
        All.Clear();
        UiRect.Changes++;
    }
}

/// <summary>One alpha and one touch switch for an element and all below it.</summary>
public sealed class CanvasGroup : Component
{
    public float Alpha = 1;
    public bool Interactable = true, TakesTouches = true;

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var g = (CanvasGroup)source;
        (Alpha, Interactable, TakesTouches) = (g.Alpha, g.Interactable, g.TakesTouches);
    }
}

/// <summary>Clips all descendants and their touches to this rectangle.</summary>
public sealed class Mask : Component
{
    /// <summary>Draws the picture of its own object, too.</summary>
    public bool ShowsGraphic = true;
    /// <summary>Clips by the shape of the object's image, not only by its rectangle.</summary>
    public bool Shaped;
    /// <summary>Leaves a hole of the shape of the object's image in what lies below it; touches go through the hole only.</summary>
    public bool Inverted;

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var m = (Mask)source;
        (ShowsGraphic, Shaped, Inverted) = (m.ShowsGraphic, m.Shaped, m.Inverted);
    }
}
