/*
 * Places child rectangles in a row, a column or a grid, only when something may have changed. A
 * setting that changes raises the shared counter UiRect.Changes, and Arrange compares it with the
 * value noted after its last run before it calls PlaceChildren. Each PlaceChildren measures the
 * children that Child lets through, fits its own rectangle if asked, and only then hands out
 * positions through PlaceAt. Attached has to run first, because it supplies Rect.
 */
using System.Numerics;

namespace Engine.Ui;

/// <summary>Places the children of its rectangle; it happens by itself before anything is read or drawn.</summary>
public abstract class LayoutGroup : Component
{
    int arrangedAt;
    /// <summary>
    /// Set while PlaceChildren runs, so that a nested Arrange returns at once instead of recursing.
    /// </summary>
    bool working;

    /// <summary>left, right, top, bottom</summary>
    public Vector4 Padding { get; set => Set(ref field, value); }
    public TextAlign ChildAlign { get; set => Set(ref field, value); }
    /// <summary>Own size follows the content.</summary>
    public bool FitsWidth { get; set => Set(ref field, value); }
    public bool FitsHeight { get; set => Set(ref field, value); }

    /// <summary>
    /// An equal value leaves the counter alone and so causes no new layout; a template stores the
    /// value without raising it.
    /// </summary>
    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        if (Object is { IsTemplate: false }) UiRect.Changes++;
    }

    protected UiRect Rect { get; private set; } = null!;

    internal override void Attached()
    {
        Rect = Object.GetOrAddComponent<UiRect>();
        Rect.layout = this;
    }

    /// <summary>Lays out now, whether anything seems to have changed or not.</summary>
    public void Rebuild()
    {
        // Makes the noted count differ from the present one; a disabled or destroyed group still
        // places nothing, as Arrange checks that itself.
        arrangedAt = 0;
        Arrange();
    }

    /// <summary>False while it is at work.</summary>
    internal bool Arrange()
    {
        if (working) return false;
        if (arrangedAt == UiRect.Changes || !Enabled || IsDestroyed) return true;
        working = true;
        // The counter is read after this, not before: placing can raise it (Squeeze does, through
        // Text.Room), and the group would otherwise find itself out of date again.
        PlaceChildren();
        (arrangedAt, working) = (UiRect.Changes, false);
        return true;
    }

    protected abstract void PlaceChildren();

    /// <summary>The rectangle of a child that takes part, or none.</summary>
    protected UiRect? Child(int index)
    {
        var child = Object.GetChild(index);
        return child.ActiveSelf && !child.IsDestroyed && child.poser is UiRect rect && rect.GetComponent<IgnoresLayout>() == null ? rect : null;
    }

    protected static void PlaceAt(UiRect child, Vector2 topLeft, Vector2 size)
    {
        (child.AnchorMin, child.AnchorMax) = (new(0, 1), new(0, 1));
        child.SizeDelta = size;
        // Turns a place counted downwards from the upper left into one for the pivot, with y up:
        // topLeft (10, 20), size (100, 40) and a pivot in the middle give (60, -40).
        child.AnchoredPosition = new(topLeft.X + size.X * child.Pivot.X, -topLeft.Y - size.Y * (1 - child.Pivot.Y));
    }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var l = (LayoutGroup)source;
        Padding = l.Padding;
        ChildAlign = l.ChildAlign;
        FitsWidth = l.FitsWidth;
        FitsHeight = l.FitsHeight;
    }
}

/// <summary>Leaves an element where it is inside a layout.</summary>
public sealed class IgnoresLayout : Component;

/// <summary>Children in a row or a column.</summary>
public sealed class LinearLayout : LayoutGroup
{
    public bool Vertical { get; set => Set(ref field, value); }
    public float Spacing { get; set => Set(ref field, value); }
    /// <summary>Gives the children the full width (of a column) or height (of a row).</summary>
    public bool StretchesChildren { get; set => Set(ref field, value); }

    protected override void PlaceChildren()
    {
        Vector2 padding = new(Padding.X + Padding.Y, Padding.Z + Padding.W);
        // Has to come before measuring, because it can change the width of a label.
        if (!Vertical && !FitsWidth) Squeeze(Rect.Width - padding.X);
        float along = 0, across = 0;
        int count = 0;
        for (int i = 0; i < Object.ChildCount; i++)
        {
            if (Child(i) is not { } child) continue;
            // Its length may follow from its width: a text that wraps.
            if (StretchesChildren) Stretch(child, Rect.Size - padding);
            var size = child.Size;
            along += Vertical ? size.Y : size.X;
            across = MathF.Max(across, Vertical ? size.X : size.Y);
            count++;
        }
        // Gaps lie only between children: three with a spacing of 10 add 20, none add 0.
        along += MathF.Max(0, count - 1) * Spacing;
        var content = (Vertical ? new(across, along) : new Vector2(along, across)) + padding;
        if (FitsWidth) Rect.Width = content.X;
        if (FitsHeight) Rect.Height = content.Y;
        var room = Rect.Size - padding;
        var align = ChildAlign.Part();
        // With 300 of room, 200 of content and a part of 0.5, the first child starts 50 after the
        // padding. Content that is too long makes this negative and sticks out on both sides when
        // centred.
        float at = Vertical ? Padding.Z + (room.Y - along) * align.Y : Padding.X + (room.X - along) * align.X;
        for (int i = 0; i < Object.ChildCount; i++)
        {
            if (Child(i) is not { } child) continue;
            // Repeated because fitting may have changed the rectangle since the first pass.
            if (StretchesChildren) Stretch(child, room);
            var size = child.Size;
            PlaceAt(child, Vertical ? new(Padding.X + (room.X - size.X) * align.X, at) : new(at, Padding.Z + (room.Y - size.Y) * align.Y), size);
            at += (Vertical ? size.Y : size.X) + Spacing;
        }
    }

    /// <summary>A row that is too narrow takes what is missing from its first text that shrinks: the label of a button.</summary>
    void Squeeze(float room)
    {
        Text? label = null;
        // Each child adds one spacing, so starting one below leaves just the gaps. With a room of
        // 200, a spacing of 10, a picture 50 wide and the label, 60 is taken and the label gets
        // 140.
        float taken = -Spacing;
        for (int i = 0; i < Object.ChildCount; i++)
        {
            if (Child(i) is not { } child) continue;
            if (label == null && child.text is { Yields: true } text) label = text;
            else taken += child.Width;
            taken += Spacing;
        }
        // At least 1, because a Room of 0 would mean no limit.
        if (label != null) label.Room = MathF.Max(room - taken, 1);
    }

    void Stretch(UiRect child, Vector2 room)
    {
        // Skipped where the group fits its content, or its size and that of its children would
        // follow from each other.
        if (Vertical && !FitsWidth) child.Width = room.X;
        else if (!Vertical && !FitsHeight) child.Height = room.Y;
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
    public Vector2 CellSize { get; set => Set(ref field, value); } = new(100);
    public Vector2 Spacing { get; set => Set(ref field, value); }
    /// <summary>0: as many as fit.</summary>
    public int Columns { get; set => Set(ref field, value); }

    protected override void PlaceChildren()
    {
        int count = 0;
        for (int i = 0; i < Object.ChildCount; i++)
            if (Child(i) != null) count++;
        var padding = new Vector2(Padding.X + Padding.Y, Padding.Z + Padding.W);
        // The last cell needs no spacing after it, so one is added to the free width: 320 with
        // cells of 100 and a spacing of 10 gives 330 / 110 = 3 columns.
        int columns = Columns > 0 ? Columns : Math.Max(1, (int)((Rect.Width - padding.X + Spacing.X) / (CellSize.X + Spacing.X)));
        // Rounds up: 7 children in 3 columns need 3 rows.
        int rows = (count + columns - 1) / columns;
        var content = new Vector2(
            Math.Min(columns, Math.Max(count, 1)) * (CellSize.X + Spacing.X) - Spacing.X,
            Math.Max(0, rows * (CellSize.Y + Spacing.Y) - Spacing.Y));
        if (FitsWidth) Rect.Width = content.X + padding.X;
        if (FitsHeight) Rect.Height = content.Y + padding.Y;
        // Aligns the block as a whole; a last row that is not full still begins at the block's
        // left edge.
        var start = new Vector2(Padding.X, Padding.Z) + (Rect.Size - padding - content) * ChildAlign.Part();
        for (int i = 0, cell = 0; i < Object.ChildCount; i++)
        {
            if (Child(i) is not { } child) continue;
            // Fills row by row: cell 4 of 3 columns lands in column 1, row 1, both counted from 0.
            PlaceAt(child, start + new Vector2(cell % columns, cell / columns) * (CellSize + Spacing), CellSize);
            cell++;
        }
    }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var l = (GridLayout)source;
        (CellSize, Spacing, Columns) = (l.CellSize, l.Spacing, l.Columns);
    }
}
