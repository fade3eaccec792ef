/*
 * Lays out equal cells in a scrolling view and gives objects only to those in sight. Init must
 * come first: it finds and measures the template cell, then ResizeContent computes a fixed place
 * for each index. Scrolling, resizing and jumping all end in CheckView, which takes objects from a
 * pool for cells coming into view and gives back those of cells leaving it. The callbacks fill,
 * clear and refresh the objects by index.
 */
using System.Numerics;
using Engine;
using Engine.Ui;

namespace Framework;

public enum EDirection { Vertical, Horizontal }

/// <summary>A scrolling list or grid of equal cells; only those in view have objects, which are reused.</summary>
public sealed class UIList : Component
{
    sealed class ListCell
    {
        /// <summary>
        /// Top left corner measured from that of the content, so y is zero or negative.
        /// </summary>
        public Vector2 Place;
        public UiRect? CellObj;
    }

    public EDirection moveDirection;
    public float xPadding, yPadding;
    /// <summary>Cells a row of a vertical list, or a column of a horizontal one.</summary>
    public int count = 1;
    public Action<int, SceneObject>? onShowCellCallback, onHideCellCallback, onRefreshCellCallback;

    readonly List<ListCell> listCells = [];
    /// <summary>
    /// Holds the objects in use as well as the free ones; an inactive object counts as free. A
    /// callback must therefore leave its cell's object active, or another cell may take it.
    /// </summary>
    readonly List<UiRect> recycleCells = [];
    SceneObject cloneItem = null!;
    UiRect content = null!, maskRect = null!;
    ScrollView scrollRect = null!;
    int rowCount, colCount, cellCount;
    float cellWidth, cellHeight;
    Vector2 checkedView;

    protected override void Created()
    {
        maskRect = Object.GetOrAddComponent<UiRect>();
        Object.GetOrAddComponent<Mask>();
        content = new SceneObject("Content", Object).AddComponent<UiRect>();
        // Invisible, so that a drag anywhere scrolls.
        content.Object.AddComponent<Image>().Color = Color.White.WithAlpha(0);
        (content.Pivot, content.AnchorMin, content.AnchorMax, content.AnchoredPosition) = (new(0, 1), new(0, 1), new(0, 1), Vector2.Zero);
        scrollRect = Object.GetOrAddComponent<ScrollView>();
        (scrollRect.Content, scrollRect.Horizontal, scrollRect.Vertical) =
            (content, moveDirection == EDirection.Horizontal, moveDirection == EDirection.Vertical);
        scrollRect.Moved.Add(_ => UpdateCells());
    }

    public void Init(string cloneItemName, int itemCount, Action<int, SceneObject>? onShow, Action<int, SceneObject>? onHide,
        Action<int, SceneObject>? onRefresh, bool refresh)
    {
        (onShowCellCallback, onHideCellCallback, onRefreshCellCallback) = (onShow, onHide, onRefresh);
        // The template stays inactive itself; GetFreeCell copies it, and TakeCell switches the
        // copy on.
        cloneItem = Util.FindChild(Object, cloneItemName) ?? throw new InvalidOperationException($"the list {Object.Name} has no cell '{cloneItemName}'");
        var size = cloneItem.GetOrAddComponent<UiRect>().Size;
        (cellWidth, cellHeight) = (size.X + xPadding, size.Y + yPadding);
        cloneItem.SetActive(false);
        ResizeContent(itemCount, refresh);
    }

    /// <summary>
    /// Without refresh, the change shows at the next scroll, resize or jump.
    /// </summary>
    public void ResizeContent(int itemCount, bool refresh)
    {
        cellCount = itemCount;
        // Rounds up, so a last line that is not full still counts: 50 items at 3 a line give 52 /
        // 3 = 17. The count must be at least 1 here.
        int lines = (itemCount + count - 1) / count;
        (rowCount, colCount) = moveDirection == EDirection.Horizontal ? (count, lines) : (lines, count);
        content.Size = new(cellWidth * colCount, cellHeight * rowCount);
        // Only missing cells are added, and existing ones keep their place. After shrinking, the
        // surplus stays in the list and CheckView hides it, because its index is past cellCount.
        for (int i = listCells.Count; i < itemCount; i++)
        {
            // In a vertical list of 3 a row, item 7 lands in row 2, column 1.
            var (row, column) = moveDirection == EDirection.Horizontal ? (i % count, i / count) : (i / count, i % count);
            listCells.Add(new ListCell { Place = new(cellWidth * column, -cellHeight * row) });
        }
        if (refresh) ForceCheckView();
    }

    // The player may have resized the window.
    protected override void Updated() { if (maskRect.Size != checkedView) UpdateCells(); }

    /// <summary>Brings the cells in line with the view and fills every visible one anew.</summary>
    public void ForceCheckView() => CheckView(fillAll: true);
    public void UpdateCells() => CheckView(fillAll: false);

    void CheckView(bool fillAll)
    {
        var offset = content.AnchoredPosition;
        // Remembered so that Updated can notice a changed view size without checking the cells
        // each time.
        var view = checkedView = maskRect.Size;
        // Goes by index, so when scrolling back, an upper cell may take an object before a lower
        // one has given its own up. The pool can thus grow beyond what fits in view.
        for (int i = 0; i < listCells.Count; i++)
        {
            var cell = listCells[i];
            if (i < cellCount && IsCellInView(cell, offset, view))
            {
                bool isNew = cell.CellObj == null;
                if (isNew) TakeCell(cell, i);
                if (isNew || fillAll) onShowCellCallback?.Invoke(i, cell.CellObj!.Object);
            }
            else if (cell.CellObj is { } gone)
            {
                // Called while the object is still active and still belongs to this index.
                onHideCellCallback?.Invoke(i, gone.Object);
                gone.Object.SetActive(false);
                cell.CellObj = null;
            }
        }
    }

    bool IsCellInView(ListCell cell, Vector2 offset, Vector2 view)
    {
        float x = offset.X + cell.Place.X, y = offset.Y + cell.Place.Y;
        // Cells that only touch an edge are out. With cells 100 high, a view of 300 and no
        // scrolling, the rows at 0, -100 and -200 are in and the one at -300 is not; scrolled by
        // 100, the first row is out.
        return y < cellHeight && y > -view.Y && x > -cellWidth && x < view.X;
    }

    void TakeCell(ListCell cell, int index)
    {
        var rect = GetFreeCell();
        cell.CellObj = rect;
        rect.Object.SetActive(true);
        rect.AnchoredPosition = cell.Place;
        rect.Object.Name = CellName(index);
    }

    // Scrolling back and forth must not build the same names again and again.
    static readonly List<string> cellNames = [];

    static string CellName(int index)
    {
        while (cellNames.Count <= index) cellNames.Add("cell_" + cellNames.Count);
        return cellNames[index];
    }

    UiRect GetFreeCell()
    {
        foreach (var free in recycleCells)
            if (!free.Object.ActiveSelf) return free;
        var made = cloneItem.Copy(content.Object).GetOrAddComponent<UiRect>();
        made.Object.ResetTranform();
        (made.Pivot, made.AnchorMin, made.AnchorMax) = (new(0, 1), new(0, 1), new(0, 1));
        recycleCells.Add(made);
        return made;
    }

    /// <summary>
    /// Reaches only the cells that have objects now; the others are filled by onShowCellCallback
    /// when they come into view.
    /// </summary>
    public void RefreshList()
    {
        for (int i = 0; i < cellCount && i < listCells.Count; i++)
            if (listCells[i].CellObj is { } cell) onRefreshCellCallback?.Invoke(i, cell.Object);
    }

    public void JumpToHead() => Jump(0);
    public void JumpToRear() => Jump(float.MaxValue);

    public void JumpToIndex(int index)
    {
        int line = Math.Clamp(index, 0, cellCount) / Math.Max(count, 1);
        Jump(line * (moveDirection == EDirection.Horizontal ? cellWidth : cellHeight));
    }

    /// <summary>Never beyond the end, and a list that is shorter than its view stays at its start.</summary>
    void Jump(float way)
    {
        scrollRect.StopMoving();
        var view = maskRect.Size;
        // Content moves left (negative x) or up (positive y) to show what comes later. With 17
        // rows of 100 in a view of 300 the way ends at 1400, which is where JumpToRear lands. The
        // inner Max keeps the upper limit from falling below 0, for which Clamp would throw.
        content.AnchoredPosition = moveDirection == EDirection.Horizontal
            ? new(-Math.Clamp(way, 0, MathF.Max(0, colCount * cellWidth - view.X)), 0)
            : new(0, Math.Clamp(way, 0, MathF.Max(0, rowCount * cellHeight - view.Y)));
        UpdateCells();
    }

    /// <summary>
    /// Only the layout settings are taken over. Callbacks, template and cells are not, so the copy
    /// needs an Init of its own.
    /// </summary>
    protected override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var l = (UIList)source;
        (moveDirection, xPadding, yPadding, count) = (l.moveDirection, l.xPadding, l.yPadding, l.count);
    }
}
