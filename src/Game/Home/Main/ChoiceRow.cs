using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>A row of a list of choices: it can be chosen, and a text folds out of it.</summary>
public abstract class ChoiceRow
{
    const float _infoOffset = 100, _containerOffset = 100;

    protected readonly SceneObject _ui;
    readonly UiRect _rt;
    readonly float _containerHeight;
    readonly Text? _infoText;
    readonly SceneObject? _selected, _infoShowGo, _infoHideGo;
    readonly UiRect? _bgInfoRT;
    readonly Action refresh;
    bool _displayInfo;

    protected string _displayText = "";

    /// <param name="refresh">Lays the list out anew.</param>
    protected ChoiceRow(SceneObject row, Action refresh)
    {
        (_ui, this.refresh, _rt) = (row, refresh, row.GetOrAddComponent<UiRect>());
        _containerHeight = _rt.Height;
        _infoText = Util.FindChild<Text>(row, "BottomLine/InfoBg/Text");
        _bgInfoRT = Util.FindChild<UiRect>(row, "BottomLine/InfoBg");
        _selected = Util.FindChild(row, "SelectionBtn/CurSelect");
        _infoShowGo = Util.FindChild(row, "Info/DisplayBg");
        _infoHideGo = Util.FindChild(row, "Info/Hide");
        Util.AddButtonClickEventListener(row, "Info", OnInfoBtnClick);
        Util.AddButtonClickEventListener(row, "SelectionBtn", OnSelectBtnClick);
    }

    protected abstract void OnSelectBtnClick();
    protected void ShowChosen(bool chosen) => Util.SetActive(_selected, chosen);

    public void OnInfoBtnClick()
    {
        Global.PlayNormalBtnAudio();
        _displayInfo = !_displayInfo;
        Util.SetActive(_infoShowGo, _displayInfo);
        Util.SetActive(_infoHideGo, !_displayInfo);
        Util.SetText(_infoText, _displayInfo ? _displayText : "");
        float height = _displayInfo ? _infoText?.PreferredHeight ?? 0 : 0;
        if (_bgInfoRT != null) _bgInfoRT.Height = _displayInfo ? height + _infoOffset : 0;
        _rt.Height = _displayInfo ? height + _containerHeight + _containerOffset : _containerHeight;
        refresh();
    }
}
