/*
 * Lists the battle modes and marks the one in use. AwakeImpl builds a SingleModeUI from a hidden
 * template for each table row, then selects the stored mode and opens its description. A tap
 * passes through the row's OnSelectBtnClick, which lets only mode 0 on to UISelectMode.SelectMode;
 * that method keeps a single row marked. Closing sends home a refresh through UIMain.CheckGuide.
 */
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>The battle modes. Only the first can be played yet.</summary>
public sealed class UISelectMode : UIWindow
{
    const string List = "Container/Viewport/Content";

    SceneObject? singleModeGo;
    LayoutGroup? verticalGroup;
    SingleModeUI? lastSelectMode;

    protected override void AwakeImpl()
    {
        OnClick("CloseAnchor/Close", OnCloseClick);
        singleModeGo = Find(List + "/UISingleMode");
        verticalGroup = Find<LayoutGroup>(List);
        Util.SetActive(singleModeGo, false);
        if (singleModeGo == null) return;
        foreach (var mode in Tables.modeConfig.dataLst)
        {
            var row = singleModeGo.Copy(singleModeGo.Parent);
            row.SetActive(true);
            var view = new SingleModeUI(row, mode, this);
            if (mode.id != Data.lastSelectMode) continue;
            // Calls SelectMode directly, past the check for mode 0 in OnSelectBtnClick, so the
            // stored mode is marked whatever its id.
            SelectMode(view);
            view.OnInfoBtnClick();
        }
        // Moved last only after the loop, as each copy is appended behind it.
        Find(List + "/UIUnlockedMode")?.MakeLastChild();
    }

    public void SelectMode(SingleModeUI row)
    {
        if (lastSelectMode == row) return;
        lastSelectMode?.OnUnSelect();
        lastSelectMode = row;
        row.OnSelect();
    }

    public void Refresh() => verticalGroup?.Rebuild();

    void OnCloseClick()
    {
        Hide(DefineUIName.UI_MODE_SELECT);
        UIMain.CheckGuide();
    }
}

public sealed class SingleModeUI : ChoiceRow
{
    /// <summary>
    /// The first three are text keys for LanguageConfig; RefusedSound is the audio id for a tap on
    /// a locked mode.
    /// </summary>
    const int NotYet = 10030, Choose = 10036, Chosen = 10037, RefusedSound = 3017;

    readonly ModeConfigItem modeInfo;
    readonly UISelectMode uiSelectMode;
    readonly Text? unSelecttModeText, selectModeText;
    readonly SceneObject? bgColorImage;

    public SingleModeUI(SceneObject row, ModeConfigItem mode, UISelectMode picker) : base(row, picker.Refresh)
    {
        (modeInfo, uiSelectMode) = (mode, picker);
        // Here the object Text carries the wording of an unchosen row and UnSelectText that of a
        // chosen one, the reverse of SingleCarUI. Show fills one and empties the other, so
        // swapping the paths would put the words on the wrong label.
        unSelecttModeText = Util.FindChild<Text>(row, "SelectionBtn/Text");
        selectModeText = Util.FindChild<Text>(row, "SelectionBtn/UnSelectText");
        bgColorImage = Util.FindChild(row, "Selected");
        _displayText = LanguageConfig.GetValue(mode.info);
        Util.SetText(row, "Name", LanguageConfig.GetValue(mode.name));
        Util.SetText(row, "Desc", LanguageConfig.GetValue(mode.desc));
        Util.SetTextureNativeSize(Util.FindChild<RawImage>(row, "Icon"), "data/textures/mode/" + mode.icon + ".png");
        // The wording a row keeps until it is selected for the first time; from then on Choose and
        // Chosen take turns.
        Show(false, NotYet);
        if (mode.id != 0) Util.SetGrey(Util.FindChild(row, "SelectionBtn"), true);
    }

    public void OnSelect() => Show(true, Chosen);
    public void OnUnSelect() => Show(false, Choose);

    void Show(bool chosen, int text)
    {
        ShowChosen(chosen);
        Util.SetActive(bgColorImage, chosen);
        Util.SetText(unSelecttModeText, chosen ? "" : LanguageConfig.GetValue(text));
        Util.SetText(selectModeText, chosen ? LanguageConfig.GetValue(text) : "");
    }

    protected override void OnSelectBtnClick()
    {
        // A locked mode answers with a sound, and the marked row stays as it is.
        if (modeInfo.id != 0)
        {
            Global.PlayAudio(RefusedSound, false, null);
            return;
        }
        uiSelectMode.SelectMode(this);
    }
}
