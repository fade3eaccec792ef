using System.Numerics;

namespace Engine.Ui;

/// <summary>
/// The rectangle of an interface element: anchored to its parent's rectangle, y up. Sizes and corners are right whenever they are read,
/// since the place of the object follows from the anchors at that moment.
/// </summary>
public sealed class UiRect : Component, IPoser
{
    Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f), anchoredPosition, sizeDelta = new(100);
    bool changed = true;

    public Vector2 AnchorMin { get => anchorMin; set { anchorMin = value; changed = true; } }
    public Vector2 AnchorMax { get => anchorMax; set { anchorMax = value; changed = true; } }
    public Vector2 Pivot { get => pivot; set { pivot = value; changed = true; } }
    /// <summary>From the anchors to the pivot.</summary>
    public Vector2 AnchoredPosition { get => anchoredPosition; set { anchoredPosition = value; changed = true; } }
    /// <summary>How much larger than the space between the anchors.</summary>
    public Vector2 SizeDelta { get => sizeDelta; set { sizeDelta = value; changed = true; } }

    public Vector2 OffsetMin
    {
        get => anchoredPosition - sizeDelta * pivot;
        set { var max = OffsetMax; sizeDelta = max - value; anchoredPosition = value + sizeDelta * pivot; changed = true; }
    }

    public Vector2 OffsetMax
    {
        get => anchoredPosition + sizeDelta * (Vector2.One - pivot);
        set { var min = OffsetMin; sizeDelta = value - min; anchoredPosition = min + sizeDelta * pivot; changed = true; }
    }

    public UiRect? ParentRect => Object.Parent?.GetComponent<UiRect>();

    public Vector2 Size
    {
        get => (ParentRect?.Size ?? Vector2.Zero) * (anchorMax - anchorMin) + sizeDelta;
        set => SizeDelta = value - (ParentRect?.Size ?? Vector2.Zero) * (anchorMax - anchorMin);
    }

    public float Width { get => Size.X; set => Size = new(value, Size.Y); }
    public float Height { get => Size.Y; set => Size = new(Size.X, value); }

    /// <summary>Lower left corner of the rectangle, seen from the pivot.</summary>
    public Vector2 LocalMin => -Size * pivot;

    /// <summary>Covers the parent's rectangle exactly.</summary>
    public void Stretch()
    {
        (AnchorMin, AnchorMax, Pivot) = (Vector2.Zero, Vector2.One, new(0.5f));
        (AnchoredPosition, SizeDelta) = (Vector2.Zero, Vector2.Zero);
    }

    void IPoser.RefreshPose() { _ = changed; }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var r = (UiRect)source;
        (anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta, changed) = (r.anchorMin, r.anchorMax, r.pivot, r.anchoredPosition, r.sizeDelta, true);
    }
}
