using System.Numerics;

namespace Engine.Ui;

/// <summary>
/// The rectangle of an interface element: anchored to its parent's rectangle, y up. Sizes and corners are right whenever they are read,
/// since the place of the object follows from the anchors at that moment.
/// </summary>
public sealed class UiRect : Component, IPoser
{
    /// <summary>Grows whenever a size, an order or a switch changes: what was worked out before is then worked out again when asked for.</summary>
    internal static int Changes = 1;

    Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f), anchoredPosition, sizeDelta = new(100), size;
    int sizeAt, placeAt, settledAt; // how many changes there were when each was worked out
    internal LayoutGroup? layout;
    internal Text? text;
    internal Func<Vector2>? rootSize;

    internal override void Attached() => Object.poser = this;

    void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value) return;
        field = value;
        Changed();
    }

    // Templates are built beside the main thread, and nothing depends on them.
    void Changed()
    {
        if (Object.IsTemplate) sizeAt = 0;
        else Changes++;
    }

    public Vector2 AnchorMin { get => anchorMin; set => Set(ref anchorMin, value); }
    public Vector2 AnchorMax { get => anchorMax; set => Set(ref anchorMax, value); }
    public Vector2 Pivot { get => pivot; set => Set(ref pivot, value); }

    /// <summary>From the anchors to the pivot. A move changes nothing but the place of this element, so it costs next to nothing.</summary>
    public Vector2 AnchoredPosition
    {
        get { Parent?.Settle(); return anchoredPosition; }
        set { (anchoredPosition, placeAt) = (value, 0); }
    }

    /// <summary>How much larger than the space between the anchors.</summary>
    public Vector2 SizeDelta { get { _ = Size; return sizeDelta; } set => Set(ref sizeDelta, value); }

    public Vector2 OffsetMin
    {
        get => anchoredPosition - sizeDelta * pivot;
        set
        {
            var max = OffsetMax;
            SizeDelta = max - value;
            AnchoredPosition = value + sizeDelta * pivot;
        }
    }

    public Vector2 OffsetMax
    {
        get => anchoredPosition + sizeDelta * (Vector2.One - pivot);
        set
        {
            var min = OffsetMin;
            SizeDelta = value - min;
            AnchoredPosition = min + sizeDelta * pivot;
        }
    }

    public UiRect? Parent => Object.Parent?.poser as UiRect;

    /// <summary>Lets every layout from the canvas down to this element have its say. False while one of them is still at work.</summary>
    bool Settle()
    {
        if (settledAt == Changes) return true;
        bool done = Parent?.Settle() ?? true;
        if (layout != null) done &= layout.Arrange();
        if (done) settledAt = Changes;
        return done;
    }

    public Vector2 Size
    {
        get
        {
            if (sizeAt == Changes) return size;
            Parent?.Settle();
            layout?.Arrange();
            text?.FitRect();
            size = Laid;
            sizeAt = Changes;
            return size;
        }
        set => SizeDelta = value - (Parent?.Size ?? Vector2.Zero) * (anchorMax - anchorMin);
    }

    Vector2 Laid => rootSize?.Invoke() ?? (Parent?.Size ?? Vector2.Zero) * (anchorMax - anchorMin) + sizeDelta;

    public float Width { get => Size.X; set => Size = new(value, Size.Y); }
    public float Height { get => Size.Y; set => Size = new(Size.X, value); }

    /// <summary>Lower left and upper right corner, seen from the pivot.</summary>
    public Vector2 LocalMin => -Size * pivot;
    public Vector2 LocalMax => Size * (Vector2.One - pivot);

    /// <summary>Covers the parent's rectangle exactly.</summary>
    public void Stretch()
    {
        (AnchorMin, AnchorMax, Pivot) = (Vector2.Zero, Vector2.One, new(0.5f));
        (AnchoredPosition, SizeDelta) = (Vector2.Zero, Vector2.Zero);
    }

    /// <summary>Where the anchors hold the pivot, seen from the parent's pivot.</summary>
    Vector2 AnchorPoint
    {
        get
        {
            if (Parent is not { } parent) return Vector2.Zero;
            return parent.LocalMin + parent.Size * (anchorMin + (anchorMax - anchorMin) * pivot);
        }
    }

    void IPoser.RefreshPose()
    {
        if (placeAt == Changes || rootSize != null) return;
        Parent?.Settle();
        Object.SetPose(new(AnchorPoint + anchoredPosition, Object.LocalZ));
        placeAt = Changes;
    }

    void IPoser.WasMoved(Vector3 localPosition)
    {
        if (rootSize == null) AnchoredPosition = new Vector2(localPosition.X, localPosition.Y) - AnchorPoint;
    }

    public bool Contains(Vector3 world)
    {
        // What has no size yet or any more: every place would be its middle.
        if (Object.WorldScale is { X: 0 } or { Y: 0 }) return false;
        var p = Object.ToLocal(world);
        Vector2 min = LocalMin, max = LocalMax;
        return p.X >= min.X && p.X <= max.X && p.Y >= min.Y && p.Y <= max.Y;
    }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var r = (UiRect)source;
        anchorMin = r.anchorMin;
        anchorMax = r.anchorMax;
        pivot = r.pivot;
        anchoredPosition = r.anchoredPosition;
        sizeDelta = r.sizeDelta;
        Changed();
    }
}
