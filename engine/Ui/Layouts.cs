using System.Numerics;

namespace Engine.Ui;

/// <summary>Places the children of its rectangle; it happens by itself before anything is read or drawn.</summary>
public abstract class LayoutGroup : Component
{
    int arrangedAt;
    bool working;

    /// <summary>left, right, top, bottom</summary>
    public Vector4 Padding;
    public TextAlign ChildAlign = TextAlign.UpperLeft;
    /// <summary>Own size follows the content.</summary>
    public bool FitsWidth, FitsHeight;

    protected UiRect Rect { get; private set; } = null!;

    internal override void Attached()
    {
        Rect = Object.GetOrAddComponent<UiRect>();
        Rect.layout = this;
    }

    /// <summary>Lays out now, whether anything seems to have changed or not.</summary>
    public void Rebuild()
    {
        arrangedAt = 0;
        Arrange();
    }

    internal void Arrange()
    {
        if (working || arrangedAt == UiRect.Changes || !Enabled || IsDestroyed) return;
        working = true;
        PlaceChildren();
        (arrangedAt, working) = (UiRect.Changes, false);
    }

    protected abstract void PlaceChildren();

    protected IEnumerable<UiRect> Children()
    {
        for (int i = 0; i < Object.ChildCount; i++)
        {
            var child = Object.GetChild(i);
            if (child.ActiveSelf && !child.IsDestroyed && child.poser is UiRect rect && rect.GetComponent<IgnoresLayout>() == null) yield return rect;
        }
    }

    protected static void PlaceAt(UiRect child, Vector2 topLeft, Vector2 size)
    {
        (child.AnchorMin, child.AnchorMax) = (new(0, 1), new(0, 1));
        child.SizeDelta = size;
        child.AnchoredPosition = new(topLeft.X + size.X * child.Pivot.X, -topLeft.Y - size.Y * (1 - child.Pivot.Y));
    }

    /// <summary>0, 0.5 or 1 from the left and from the top.</summary>
    protected Vector2 AlignPart => new((int)ChildAlign % 3 / 2f, (int)ChildAlign / 3 / 2f);

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var l = (LayoutGroup)source;
        (Padding, ChildAlign, FitsWidth, FitsHeight) = (l.Padding, l.ChildAlign, l.FitsWidth, l.FitsHeight);
    }
}

/// <summary>Leaves an element where it is inside a layout.</summary>
public sealed class IgnoresLayout : Component;

/// <summary>Children in a row or a column.</summary>
public sealed class LinearLayout : LayoutGroup
{
    public bool Vertical;
    public float Spacing;
    /// <summary>Gives the children the full width (of a column) or height (of a row).</summary>
    public bool StretchesChildren;

    protected override void PlaceChildren()
    {
        float along = 0, across = 0;
        int count = 0;
        foreach (var child in Children())
        {
            var size = child.Size;
            along += Vertical ? size.Y : size.X;
            across = MathF.Max(across, Vertical ? size.X : size.Y);
            count++;
        }
        along += MathF.Max(0, count - 1) * Spacing;
        Vector2 padding = new(Padding.X + Padding.Y, Padding.Z + Padding.W), content = (Vertical ? new(across, along) : new Vector2(along, across)) + padding;
        if (FitsWidth) Rect.Width = content.X;
        if (FitsHeight) Rect.Height = content.Y;
        var room = Rect.Size - padding;
        var align = AlignPart;
        float at = Vertical ? Padding.Z + (room.Y - along) * align.Y : Padding.X + (room.X - along) * align.X;
        foreach (var child in Children())
        {
            var size = child.Size;
            if (StretchesChildren) size = Vertical ? new(room.X, size.Y) : new(size.X, room.Y);
            PlaceAt(child, Vertical ? new(Padding.X + (room.X - size.X) * align.X, at) : new(at, Padding.Z + (room.Y - size.Y) * align.Y), size);
            at += (Vertical ? size.Y : size.X) + Spacing;
        }
    }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var l = (LinearLayout)source;
        (Vertical, Spacing, StretchesChildren) = (l.Vertical, l.Spacing, l.StretchesChildren);
    }
}

/// <summary>Children of one size in rows.</summary>
public sealed class GridLayout : LayoutGroup
{
    public Vector2 CellSize = new(100), Spacing;
    /// <summary>0: as many as fit.</summary>
    public int Columns;

    protected override void PlaceChildren()
    {
        int count = Children().Count();
        var padding = new Vector2(Padding.X + Padding.Y, Padding.Z + Padding.W);
        int columns = Columns > 0 ? Columns : Math.Max(1, (int)((Rect.Width - padding.X + Spacing.X) / (CellSize.X + Spacing.X)));
        int rows = (count + columns - 1) / columns;
        var content = new Vector2(Math.Min(columns, Math.Max(count, 1)) * (CellSize.X + Spacing.X) - Spacing.X, Math.Max(0, rows * (CellSize.Y + Spacing.Y) - Spacing.Y));
        if (FitsWidth) Rect.Width = content.X + padding.X;
        if (FitsHeight) Rect.Height = content.Y + padding.Y;
        var start = new Vector2(Padding.X, Padding.Z) + (Rect.Size - padding - content) * AlignPart;
        int i = 0;
        foreach (var child in Children())
        {
            PlaceAt(child, start + new Vector2(i % columns, i / columns) * (CellSize + Spacing), CellSize);
            i++;
        }
    }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var l = (GridLayout)source;
        (CellSize, Spacing, Columns) = (l.CellSize, l.Spacing, l.Columns);
    }
}
