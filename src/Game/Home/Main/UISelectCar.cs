/*
 * Lets the player choose the car for the next battle. AwakeImpl copies a hidden template row for
 * each owned car and wraps it in a SingleCarUI; StartImpl then scrolls the chosen one into view. A
 * tap goes from the row to UISelectCar.SelectCar, which unmarks the old row, marks the new one and
 * stores the id in Data.lastSelectCar. Closing the window refreshes home through
 * UIMain.CheckGuide, so the choice shows there.
 */
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>Which car drives the next battle.</summary>
public sealed class UISelectCar : UIWindow
{
    const string List = "Container/Viewport/Content";
    const float Margin = 20;

    SceneObject? singleCarGo, unlockCarGo;
    LayoutGroup? verticalGroup;
    /// <summary>
    /// lastSelectCar is the row marked now. taxi is set only if that car is owned but was not the
    /// chosen one when the window was built.
    /// </summary>
    SingleCarUI? lastSelectCar, taxi;

    protected override void AwakeImpl()
    {
        OnClick("CloseAnchor/Close", OnCloseClick);
        singleCarGo = Find(List + "/UISingleCar");
        unlockCarGo = Find(List + "/UIUnlockedCar");
        verticalGroup = Find<LayoutGroup>(List);
        // The template stays hidden and serves for copying only; each copy has to be switched on
        // by itself.
        Util.SetActive(singleCarGo, false);
        if (singleCarGo == null) return;
        foreach (var (id, car) in Data.cars)
        {
            var row = singleCarGo.Copy(singleCarGo.Parent);
            row.SetActive(true);
            var view = new SingleCarUI(row, car, this);
            if (id == SingleCarUI.Taxi && Data.lastSelectCar != id) taxi = view;
            // The id already equals the stored one, so this marks the row without saving. If it is
            // the taxi, its lesson counts as done as well.
            if (id == Data.lastSelectCar) SelectCar(view);
        }
        // The copies were appended after the row for locked cars, so it is moved behind them; it
        // is hidden once every car in the table is owned.
        if (Data.cars.Count < Tables.carConfig.dataLst.Count) unlockCarGo?.MakeLastChild();
        else Util.SetActive(unlockCarGo, false);
        // The lesson needs a taxi that can still be chosen and at most two cars. showGuide relies
        // on this check when it uses taxi without a null test.
        if (taxi != null && Data.cars.Count <= 2 && !Data.GetGuideStatus(EGuideType.SelectTaxi)) Tasks.After(0.1f, showGuide, this);
    }

    /// <summary>The chosen car is in view.</summary>
    protected override void StartImpl()
    {
        if (verticalGroup?.GetComponent<UiRect>() is not { } list || lastSelectCar is not { } chosen) return;
        // The layout must be rebuilt first, because the heights and the row position read below
        // depend on it.
        Refresh();
        // The farthest scroll is list height less viewport height: 1000 and 600 give 400. A row
        // top at -300 scrolls to 300 - 20 = 280, one at -700 stops at 400, and one at 0 stays at
        // 0. A list shorter than its viewport does not scroll.
        float most = Math.Max(0, list.Height - (list.Object.Parent?.GetComponent<UiRect>()?.Height ?? 0));
        list.AnchoredPosition = new(0, Math.Clamp(-chosen.Top - Margin, 0, most));
    }

    public void showGuide() => UIGuide.Open(guide =>
    {
        guide.PointAt(taxi!.GetSelectButtonPosition(), new Vector3(180, 0, 0)); // above it lies another button
    });

    public void SelectCar(SingleCarUI row)
    {
        if (lastSelectCar == row) return;
        lastSelectCar?.OnUnSelect();
        lastSelectCar = row;
        row.OnSelect();
        if (row.Id == SingleCarUI.Taxi)
        {
            Data.SetGuideStatus(EGuideType.SelectTaxi, true);
            Hide(DefineUIName.UI_GUIDE);
        }
        // Nothing to save when the stored car is merely marked again, as during AwakeImpl.
        if (Data.lastSelectCar == row.Id) return;
        Data.lastSelectCar = row.Id;
        Data.SaveSoon();
    }

    public void Refresh() => verticalGroup?.Rebuild();

    void OnCloseClick()
    {
        Hide(DefineUIName.UI_CAR_SELECT);
        UIMain.CheckGuide();
    }
}

/// <summary>One owned car in the list.</summary>
public sealed class SingleCarUI : ChoiceRow
{
    /// <summary>
    /// The id of the car that the SelectTaxi lesson is about.
    /// </summary>
    internal const int Taxi = 1;
    /// <summary>
    /// Bars is the number of Property_ rows on a card; the other three are text keys for
    /// LanguageConfig.
    /// </summary>
    const int Bars = 4, Chosen = 10037, Choose = 10036, Seats = 30057;

    readonly CarInfo carInfo;
    readonly UISelectCar uiSelectCar;
    readonly Text? selectCarText, unSelectCarText;

    public int Id => carInfo.Id;
    /// <summary>
    /// The upper edge of the row in its parent's space; it gets more negative down the list, which
    /// is why StartImpl negates it. The row must have a UiRect.
    /// </summary>
    public float Top => _ui.LocalPosition.Y + _ui.GetComponent<UiRect>()!.LocalMax.Y;

    public SingleCarUI(SceneObject row, CarInfo car, UISelectCar picker) : base(row, picker.Refresh)
    {
        (carInfo, uiSelectCar) = (car, picker);
        selectCarText = Util.FindChild<Text>(row, "SelectionBtn/Text");
        unSelectCarText = Util.FindChild<Text>(row, "SelectionBtn/UnSelectText");
        InitVal();
        OnUnSelect();
    }

    void InitVal()
    {
        // Without a table row the card keeps the template's texts and pictures.
        if (Global.ConfigManager.carConfig.GetItem(Id) is not { } config) return;
        _displayText = LanguageConfig.GetValue(config.desc);
        Util.SetText(_ui, "Name", LanguageConfig.GetValue(config.name));
        Util.SetText(_ui, "Level/Text", carInfo.level.ToString());
        Util.SetText(_ui, "Seats/Text", $"{LanguageConfig.GetValue(Seats)} {config.SeatCount}");
        Util.SetTexture(Util.FindChild<Image>(_ui, "Icon"), "data/textures/car/" + config.icon + ".png");
        Util.SetSprite(DefineAtlasName.ICON_UI_MAIN, Util.FindChild<Image>(_ui, "Background"), config.backgroundTexture);
        var levels = Global.ConfigManager.carShowLevelConfig;
        var attributes = levels.Of(Id, 1)?.attrIndexes ?? [];
        for (int i = 0; i < Bars; i++)
        {
            // attributes[i] only picks which level row is read; the text and numbers within that
            // row are taken at position i. Cards with fewer than four attributes hide the
            // remaining bars.
            var row = i < attributes.Count ? levels.Of(Id, carInfo.GetShowAttrLevel(attributes[i])) : null;
            Util.SetActive(_ui, $"Property_{i + 1}", row != null);
            if (row == null) continue;
            Util.SetText(_ui, $"Property_{i + 1}/Text", LanguageConfig.GetValue(row.languageIds[i]));
            // A maximum of zero or less gives a full bar and avoids the division.
            float part = row.maxValues[i] > 0 ? row.values[i] / row.maxValues[i] : 1;
            // Both fills get the same length, because Show later only switches the grey one on or
            // off.
            foreach (string bar in (string[])["Front", "FrontUnSelect"])
                if (Util.FindChild<Image>(_ui, $"Property_{i + 1}/{bar}") is { } fill) fill.FillAmount = part;
        }
    }

    public Vector3 GetSelectButtonPosition() => Util.FindChild(_ui, "SelectionBtn")?.Position ?? default;

    public void OnSelect() => Show(true);
    public void OnUnSelect() => Show(false);

    void Show(bool chosen)
    {
        ShowChosen(chosen);
        Util.SetText(selectCarText, chosen ? LanguageConfig.GetValue(Chosen) : "");
        Util.SetText(unSelectCarText, chosen ? "" : LanguageConfig.GetValue(Choose));
        // The grey bars lie over the coloured ones.
        for (int i = 1; i <= Bars; i++) Util.SetActive(_ui, $"Property_{i}/FrontUnSelect", !chosen);
    }

    /// <summary>
    /// Goes through the picker, since only that knows which other row has to be unmarked.
    /// </summary>
    protected override void OnSelectBtnClick() => uiSelectCar.SelectCar(this);
}
