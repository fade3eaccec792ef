using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>The battle modes. Only the first can be played yet.</summary>
public sealed class UISelectMode : UIBaseWindow
{
    const string List = "Container/Viewport/Content";

    SceneObject? _singleModeGo;
    LayoutGroup? _verticalGroup;
    SingleModeUI? _lastSelectMode;

    protected override void AwakeImpl()
    {
        Util.SetText(Object, "Title", LanguageConfig.GetValue(10005));
        Util.AddButtonClickEventListener(Object, "CloseAnchor/Close", OnCloseClick);
        _singleModeGo = Util.FindChild(Object, List + "/UISingleMode");
        _verticalGroup = Util.FindChild<LayoutGroup>(this, List);
        Util.SetActive(_singleModeGo, false);
        if (_singleModeGo == null) return;
        foreach (var mode in Global.ConfigManager.modeConfig.dataLst)
        {
            var row = _singleModeGo.Copy(_singleModeGo.Parent);
            row.SetActive(true);
            var view = new SingleModeUI(row, mode, this);
            if (mode.id != Global.GameDataManager.lastSelectMode) continue;
            SelectMode(view);
            view.OnInfoBtnClick();
        }
        Util.FindChild(Object, List + "/UIUnlockedMode")?.MakeLastChild();
    }

    protected override void StartImpl() { }
    protected override void OnDestroyImpl() { }
    public override void OnShow() { }
    public override void OnHide() { }

    public void SelectMode(SingleModeUI row)
    {
        if (_lastSelectMode == row) return;
        _lastSelectMode?.OnUnSelect();
        _lastSelectMode = row;
        row.OnSelect();
    }

    public void Refresh() => _verticalGroup?.Rebuild();

    void OnCloseClick()
    {
        Global.PlayNormalBtnAudio();
        Global.UIManager.SendEvent(EUIOption.Hide, DefineUIName.UI_MODE_SELECT);
        Global.UIManager.SendEvent(EUIOption.Refresh, DefineUIName.UI_GAME_MAIN, UIParam.Require("checkGuide", true));
    }
}

public sealed class SingleModeUI : ChoiceRow
{
    const int NotYet = 10030, Choose = 10036, Chosen = 10037, RefusedSound = 3017;

    readonly ModeConfigItem _modeInfo;
    readonly UISelectMode _uiSelectMode;
    readonly Text? _unSelecttModeText, _selectModeText;
    readonly SceneObject? _bgColorImage;

    public SingleModeUI(SceneObject row, ModeConfigItem mode, UISelectMode picker) : base(row, picker.Refresh)
    {
        (_modeInfo, _uiSelectMode) = (mode, picker);
        _unSelecttModeText = Util.FindChild<Text>(row, "SelectionBtn/Text");
        _selectModeText = Util.FindChild<Text>(row, "SelectionBtn/UnSelectText");
        _bgColorImage = Util.FindChild(row, "Selected");
        _displayText = LanguageConfig.GetValue(mode.info);
        Util.SetText(row, "Name", LanguageConfig.GetValue(mode.name));
        Util.SetText(row, "Desc", LanguageConfig.GetValue(mode.desc));
        Util.SetTextureNativeSize(Util.FindChild<RawImage>(row, "Icon"), "data/textures/mode/" + mode.icon + ".png");
        Show(false, NotYet);
        if (mode.id != 0) Util.SetGrey(Util.FindChild(row, "SelectionBtn"), true);
    }

    public void OnSelect() => Show(true, Chosen);
    public void OnUnSelect() => Show(false, Choose);

    void Show(bool chosen, int text)
    {
        ShowChosen(chosen);
        Util.SetActive(_bgColorImage, chosen);
        Util.SetText(_unSelecttModeText, chosen ? "" : LanguageConfig.GetValue(text));
        Util.SetText(_selectModeText, chosen ? LanguageConfig.GetValue(text) : "");
    }

    protected override void OnSelectBtnClick()
    {
        if (_modeInfo.id != 0)
        {
            Global.PlayAudio(RefusedSound, false, null);
            return;
        }
        Global.PlayNormalBtnAudio();
        _uiSelectMode.SelectMode(this);
    }
}
