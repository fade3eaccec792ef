using System.Numerics;

namespace Engine.Ui;

/// <summary>
/// Root of interface elements, standing before a camera of its own. Design size 1080 x 1920: scaled by height when the window is wider
/// than 9:16, else by width, so that the whole design stays visible.
/// </summary>
public sealed class Canvas : Component
{
    public static readonly Vector2 DesignSize = new(1080, 1920);

    public Camera? Camera;
    public int Order;
    /// <summary>0: by width, 1: by height.</summary>
    public float MatchHeight = 1;
    public Vector2 Size => Object.GetOrAddComponent<UiRect>().Size;
    /// <summary>Window pixels for one canvas unit.</summary>
    public float ScaleFactor => MathF.Min(Platform.Screen.Width / DesignSize.X, Platform.Screen.Height / DesignSize.Y);
}

/// <summary>One alpha and one touch switch for an element and all below it.</summary>
public sealed class CanvasGroup : Component
{
    public float Alpha = 1;
    public bool Interactable = true, TakesTouches = true;
}

/// <summary>Clips all descendants and their touches to this rectangle.</summary>
public sealed class Mask : Component
{
    /// <summary>Draws the picture of its own object, too.</summary>
    public bool ShowsGraphic = true;
    /// <summary>Clip by the shape of the object's image in place of its rectangle.</summary>
    public bool ByShape;
    /// <summary>Draws only outside the shape.</summary>
    public bool Inverted;
}

public abstract class LayoutGroup : Component
{
    /// <summary>left, right, top, bottom</summary>
    public Vector4 Padding;
    public TextAlign ChildAlign = TextAlign.UpperLeft;
    /// <summary>Own size follows the content.</summary>
    public bool FitsWidth, FitsHeight;

    /// <summary>Lays out now; otherwise it happens by itself before anything is read or drawn.</summary>
    public virtual void Rebuild() { }
}

/// <summary>Children in a row or a column.</summary>
public sealed class LinearLayout : LayoutGroup
{
    public bool Vertical;
    public float Spacing;
    /// <summary>Gives the children the full width (of a column) or height (of a row).</summary>
    public bool StretchesChildren;
}

public sealed class GridLayout : LayoutGroup
{
    public Vector2 CellSize = new(100), Spacing;
    public int Columns;
}

/// <summary>Plays short clips (moves, scales, fades) on an element and its children by name.</summary>
public sealed class ClipPlayer : Component
{
    public bool IsPlaying { get; private set; }
    public void Play(string clip) { }
    public void Stop() => IsPlaying = false;
}

/// <summary>Turns the pointer and the keys into events for the windows; code can raise them too.</summary>
public static class UiInput
{
    /// <summary>The mouse works as a finger. Window pixels from the bottom left.</summary>
    public static Vector2 PointerPosition { get; internal set; }
    public static bool IsPointerDown { get; internal set; }
    /// <summary>Went down in this step.</summary>
    public static bool WentDown { get; internal set; }

    /// <summary>Queues pointer events for the next steps: for tests and tutorials.</summary>
    public static void Press(Vector2 position) { }
    public static void Move(Vector2 position) { }
    public static void Release(Vector2 position) { }

    internal static void Step() { }
    internal static void Reset() { }
}
