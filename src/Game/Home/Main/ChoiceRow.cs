/*
 * Gives a list row a selection button and an info text that folds out. The constructor finds the
 * parts by path and wires both buttons; a subclass supplies _displayText and the reaction to a
 * choice. Folding changes the row's height, so refresh must lay the list out again before the row
 * is scrolled into view.
 */
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>A row of a list of choices: it can be chosen, and a text folds out of it.</summary>
public abstract class ChoiceRow
{
    const float infoOffset = 100, containerOffset = 100;

    protected readonly SceneObject _ui;
    readonly UiRect rt;
    readonly float containerHeight;
    readonly Text? infoText;
    readonly SceneObject? selected, infoShowGo, infoHideGo;
    readonly UiRect? bgInfoRT;
    readonly Action refresh;
    bool displayInfo;

    protected string _displayText = "";

    /// <param name="refresh">Lays the list out anew.</param>
    protected ChoiceRow(SceneObject row, Action refresh)
    {
        (_ui, this.refresh, rt) = (row, refresh, row.GetOrAddComponent<UiRect>());
        // Measured once while the row is folded; both later heights are built on it.
        containerHeight = rt.Height;
        infoText = Util.FindChild<Text>(row, "BottomLine/InfoBg/Text");
        bgInfoRT = Util.FindChild<UiRect>(row, "BottomLine/InfoBg");
        selected = Util.FindChild(row, "SelectionBtn/CurSelect");
        infoShowGo = Util.FindChild(row, "Info/DisplayBg");
        infoHideGo = Util.FindChild(row, "Info/Hide");
        Util.AddButtonClickEventListener(row, "Info", OnInfoBtnClick);
        Util.AddButtonClickEventListener(row, "SelectionBtn", OnSelectBtnClick);
    }

    protected abstract void OnSelectBtnClick();
    protected void ShowChosen(bool chosen) => Util.SetActive(selected, chosen);

    public void OnInfoBtnClick()
    {
        displayInfo = !displayInfo;
        Util.SetActive(infoShowGo, displayInfo);
        Util.SetActive(infoHideGo, !displayInfo);
        Util.SetText(infoText, displayInfo ? _displayText : "");
        // Read after the text is set, since it depends on it. With a text 60 high and a folded row
        // of 120, the info box becomes 160 and the row 280.
        float height = displayInfo ? infoText?.PreferredHeight ?? 0 : 0;
        if (bgInfoRT != null) bgInfoRT.Height = displayInfo ? height + infoOffset : 0;
        rt.Height = displayInfo ? height + containerHeight + containerOffset : containerHeight;
        refresh();
        // Waits one frame so that the positions are measured after the new layout.
        if (displayInfo) Tasks.AfterFrames(1, ComeIntoView, _ui);
    }

    /// <summary>The text of the lowest row would stay below the edge of the list.</summary>
    void ComeIntoView()
    {
        if (_ui.GetComponentInParent<ScrollView>() is not { } list) return;
        // Both lower edges in the viewport's coordinates: with the viewport's at -300 and the
        // row's at -340, 40 is hidden and the content moves up by 40. Zero or less means the edge
        // is visible.
        float hidden = list.Viewport.LocalMin.Y - list.Viewport.Object.ToLocal(_ui.ToWorld(new(rt.LocalMin, 0))).Y;
        if (hidden > 0) list.Content.AnchoredMoveTo(list.Content.AnchoredPosition + new Vector2(0, hidden), 0.2f);
    }
}
