/*
 * Fills the car windows from the player's own car, which may be null, and its configuration row;
 * subclasses serve details, level-up and locked cars. OnShow in UIGameCarBase sets the sequence:
 * InitCarInstanceInfo for level and bars, then InitCarConfigInfo for name, description and model.
 * Subclasses override steps of it, and the order matters, since the level-up window chooses its
 * description from a flag set while the bars were filled. ShowCar also serves the trial window.
 */
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>Shows one car: its model, name, seats, level and description.</summary>
public abstract class UIGameCarBase : DetailWindow
{
    UI3DEffect? carModel;
    RawImage? carRawImage;

    /// <param name="window">The car's details, its level-up, or what a locked one asks for: three windows of this class.</param>
    public static void Open(string window, int carId) => Show(window, UIParam.Require("carId", carId));
    /// <summary>
    /// The isNew flag turns the window into a celebration: ShowName hides the ordinary close button
    /// and gives the large one OnCloseClicked, which hides the window and then calls closed.
    /// </summary>
    public static void ShowNew(int carId, Action closed) =>
        Show(DefineUIName.UI_GAME_CAR_INFO, UIParam.Require("callback", closed, "carId", carId, "isNew", true));

    protected override void AwakeImpl()
    {
        base.AwakeImpl();
        carModel = Find<UI3DEffect>("panel_info/raw_car");
        carRawImage = Find<RawImage>("panel_info/raw_car");
    }

    public override void OnShow()
    {
        if (TryGetParam("carId", out int carId))
        {
            TryGetParam("isNew", out bool isNew);
            var car = Data.GetCar(carId);
            InitCarInstanceInfo(car);
            InitCarConfigInfo(carId, car, isNew);
        }
        base.OnShow();
    }

    protected virtual void InitCarInstanceInfo(CarInfo? car) => SetText("panel_info/panel_level/txt_level", (car?.level ?? 1).ToString());

    void InitCarConfigInfo(int id, CarInfo? car, bool isNew)
    {
        // Off until the load callback in ShowCar turns it on, so no empty picture shows meanwhile;
        // if the row is missing, it stays off.
        Util.SetBehaviourEnable(carRawImage, false);
        if (Tables.carConfig.GetItem(id) is not { } row)
        {
            CLogger.Log(ELoggerLevel.Error, "UIGameCarBase:InitCarConfigInfo the car config is not exists!!! car id = {0}", id);
            return;
        }
        // Has to run before InitCarDesc, where the level-up window writes its praise into the same
        // label; the other way round, the car's name would replace it.
        ShowName(LanguageConfig.GetValue(row.name), row.nameColor, isNew ? OnCloseClicked : null);
        Util.SetColor(Object, "panel_info/bg_top", row.bgColor);
        SetText("panel_info/panel_sets/txt_count", row.SeatCount.ToString());
        InitCarDesc(row, car);
        ShowCar(this, row, carModel, carRawImage);
    }

    /// <summary>Turns the car's best side to the viewer.</summary>
    internal static void ShowCar(UIGameLoadModelWindow window, CarConfigItem row, UI3DEffect? view, RawImage? image)
    {
        if (Tables.carShowConfig.GetItem(row.showId) is { } show)
            ShowCar(window, row, view, image, (show.onUIDetailScale, show.onUIDetailPos, show.onUIDetailRotation), "show_2", true, false);
        else CLogger.Log(ELoggerLevel.Warning, "UIGameCarBase:Car show config not found. carId={0} showId={1}", row.id, row.showId);
    }

    /// <param name="cache">The car goes with the window; else with the picture, or when another takes its place.</param>
    /// <param name="isOutline">Only its dark outline shows.</param>
    internal static void ShowCar(UIGameLoadModelWindow window, CarConfigItem row, UI3DEffect? view, RawImage? image,
        (float Scale, Vector3 Place, Vector3 Turn) pose, string animation, bool cache, bool isOutline)
    {
        if (view == null || image == null)
        {
            CLogger.Log(ELoggerLevel.Warning, "UIGameCarBase:Effect component no found.");
            return;
        }
        var car = new ShowCarEntity(window.Object);
        car.Initialize(row);
        (car.show.layer, car.show.showBlack) = (DefineLayer.Default, isOutline);
        car.SetLocalScale(pose.Scale);
        // Two waits are nested: the render object loads first, then SwitchCarModel calls back. The
        // view may be gone by then, so it is checked again before it receives the model. The image
        // is enabled last, once the model is placed and turned.
        window.LoadModel<ShowCarRenderObject>(car, _ => car.SwitchCarModel(0, () =>
        {
            car.ForcePlayAnim(animation, true);
            if (car.RenderObject is not { } model || !view.Exists()) return;
            view.SetRenderObject(model.Object, pose.Place, !cache);
            model.Object.LocalRotation = MathExtra.Euler(pose.Turn);
            image.Enabled = true;
        }), cache, EEntityType.Car);
    }

    protected virtual void InitCarDesc(CarConfigItem row, CarInfo? car) =>
        SetText("panel_info/txt_desc", car?.level >= GlobalConfig.CarMaxLevel ? AllAtTop : row.desc);
}

/// <summary>With bars for what the car is good at, and tips for its skill.</summary>
public class UIGameCarInfo : UIGameCarBase
{
    protected SceneObject? _panelAttrs, _panelSets;
    protected AttributeList? attributes;
    SkillTips? tips;

    public override string UIName => DefineUIName.UI_GAME_CAR_INFO;

    protected override void AwakeImpl()
    {
        base.AwakeImpl();
        _panelAttrs = Find("panel_info/list_attrs");
        _panelSets = Find("panel_info/panel_sets");
        tips = new SkillTips(Object, _panelAttrs);
    }

    /// <summary>
    /// Without a car the bars are hidden and the level counts as 1 for the tips. From
    /// CarShowTipsLevel on, the seats panel gives way to the tips button.
    /// </summary>
    protected override void InitCarInstanceInfo(CarInfo? car)
    {
        base.InitCarInstanceInfo(car);
        Util.SetActive(_panelAttrs, car != null);
        if (car != null)
        {
            InitCarAttributes(car);
            tips!.SetText(Tables.carConfig.GetItem(car.Id)?.skillTips ?? 0);
        }
        bool hasTips = (car?.level ?? 1) >= GlobalConfig.CarShowTipsLevel;
        Util.SetActive(_panelSets, !hasTips);
        tips!.Offer(hasTips);
    }

    protected virtual void InitCarAttributes(CarInfo car)
    {
        // The field is set before Fill runs, because the level-up window's HandleExtraAttr reads
        // it from inside the callback.
        attributes = new AttributeList(_panelAttrs, car, level => Tables.carShowLevelConfig.Of(car.Id, level), GlobalConfig.CarMaxLevel);
        attributes.Fill((row, index) => HandleExtraAttr(row, car, index));
    }

    protected virtual void HandleExtraAttr(SceneObject row, CarInfo car, int index) => Util.SetActive(row, "btn_add", false);
}

/// <summary>Where the points of a car are spent: by themselves at first, later one by one.</summary>
public sealed class UIGameCarLevelUp : UIGameCarInfo
{
    /// <summary>
    /// Both start true and are lowered by HandleExtraAttr: full when an attribute has room,
    /// showClose when an add button is offered. InitCarInstanceInfo reads them after its base call,
    /// when the rows are done.
    /// </summary>
    bool full = true, showClose = true;

    public override string UIName => DefineUIName.UI_GAME_CAR_LEVELUP;

    static bool Chooses(CarInfo car) => car.level > GlobalConfig.CarAutoIncreaseLevel;
    static void RefreshCarRedPoint(CarInfo car) => UIGameCarFix.TellPoints(car.Id);

    public override void OnShow()
    {
        base.OnShow();
        Global.PlayAudio(Fanfare, false, null);
    }

    protected override void InitCarInstanceInfo(CarInfo? car)
    {
        base.InitCarInstanceInfo(car);
        Util.SetActive(_panelSets, true);
        if (car == null) return;
        Global.SDKManager.SendEvent("upgrade_car", new() { ["car_id"] = car.Id, ["car_level"] = car.level });
        SetActive("btn_close", showClose);
        // With no room in any attribute the points cannot be spent. They are cleared before the
        // red point is refreshed and the save is requested.
        if (full) car.remainSkillPoint = 0;
        RefreshCarRedPoint(car);
        Data.SaveSoon();
    }

    protected override void InitCarAttributes(CarInfo car)
    {
        base.InitCarAttributes(car);
        // Cleared after the list is filled, because the points are given to the rows in full, not
        // shared out: with 2 points the first row rises by 2, the second by 2 and so on. Clearing
        // them earlier would leave later rows with 0.
        if (!Chooses(car)) car.remainSkillPoint = 0;
    }

    protected override void HandleExtraAttr(SceneObject row, CarInfo car, int index)
    {
        // Room is measured before the raise below, so full tells how things stood at opening. A
        // choosing car without points gets no add buttons and keeps its close button.
        bool canGrow = attributes!.CanGrow(index), offers = canGrow && Chooses(car) && car.remainSkillPoint > 0;
        Util.SetActive(row, "btn_add", offers);
        if (offers) showClose = false;
        if (canGrow) full = false;
        if (!Chooses(car))
        {
            Raise(row, car, index, car.remainSkillPoint);
            return;
        }
        OnClick(row, "btn_add", () =>
        {
            Raise(row, car, index, ByChoice);
            car.remainSkillPoint--;
            Global.SDKManager.SendEvent("upgrade_car_attribute",
                new() { ["car_id"] = car.Id, ["attribute_id"] = index, ["attribute_level"] = attributes.LevelOf(index) });
            Global.SDKManager.SendEvent("CAR_BUPGRADE_PROP", $"{car.Id}_{index}");
            OnLevelUpFinish(car);
        });
    }

    void Raise(SceneObject row, CarInfo car, int index, int by)
    {
        // Set, not added: two choices in a row leave 3 easier matches, not 6.
        car.EasyMatchesLeft = EasierMatches;
        attributes!.Raise(row, index, by);
    }

    /// <summary>
    /// Decides after a spent point whether the player goes on. With 2 points, the first choice
    /// leaves 1: rows with room stay clickable and the close button stays hidden. The second leaves
    /// 0: the buttons are disabled, the close button appears and a description replaces the prompt.
    /// </summary>
    void OnLevelUpFinish(CarInfo car)
    {
        // Points for which no attribute has room left must not hold the window open.
        bool hasPoints = car.remainSkillPoint > 0, canSpend = false;
        for (int i = 0; i < _panelAttrs!.ChildCount; i++)
        {
            var row = _panelAttrs.GetChild(i);
            // The child's position doubles as the attribute index, so rows must keep that order.
            // Inactive rows do not count as room to spend.
            if (!row.ActiveSelf) continue;
            bool canGrow = attributes!.CanGrow(i);
            canSpend |= canGrow;
            Util.SetButtonEnable(Find<Button>(row, "btn_add"), hasPoints && canGrow);
        }
        if (!canSpend) car.remainSkillPoint = 0;
        RefreshCarRedPoint(car);
        SetActive("btn_close", car.remainSkillPoint <= 0);
        if (car.remainSkillPoint <= 0) ShowChoice(LanguageConfig.GetValue(canSpend ? Tables.carConfig.GetItem(car.Id)?.desc ?? 0 : AllAtTop));
        Data.SaveSoon();
    }

    protected override void InitCarDesc(CarConfigItem row, CarInfo? car)
    {
        // A null car makes both false and gets the plain description, as do cars that still grow
        // by themselves. At the maximum level the text depends on whether there was room at
        // opening.
        bool chooses = car != null && Chooses(car), grows = car?.level < GlobalConfig.CarMaxLevel;
        if (chooses && grows) ShowChoice("", LanguageConfig.GetValue(30062), StringHelper.Format(LanguageConfig.GetValue(30063), GlobalConfig.CarMaxLevel));
        else if (chooses) ShowChoice(LanguageConfig.GetValue(full ? AllAtTop : 30055));
        else ShowChoice(LanguageConfig.GetValue(row.desc));
        Util.SetTextWithColor(Object, "txt_name", LanguageConfig.GetValue(20073), Praise);
    }
}

/// <summary>A car that the player does not own yet: how to get it, and the key if he has it.</summary>
public sealed class UIGameCarLock : UIGameCarBase
{
    Button? unlockBtn;
    CarConfigItem? carConfig;

    public override string UIName => DefineUIName.UI_GAME_CAR_LOCK;

    protected override void AwakeImpl()
    {
        base.AwakeImpl();
        unlockBtn = OnClick("panel_info/btn_unlock", OnUnlockClicked);
        Util.SetActive(unlockBtn, false);
    }

    protected override void InitCarDesc(CarConfigItem row, CarInfo? car)
    {
        base.InitCarDesc(row, car);
        carConfig = row;
        // A propId below 1 means that no key opens the car, and the hint is unlockDesc. A key in
        // hand gives 30108, a missing one the text for its colour; a key of another kind gives 0,
        // which leaves the hint blank.
        bool needsKey = row.propId >= 1, hasKey = needsKey && Data.GetPropCount(row.propId) > 0;
        int text = hasKey ? 30108 : row.propId switch
        {
            PropConfigItem.BlueKey => 30075,
            PropConfigItem.GoldenKey => 30076,
            PropConfigItem.PurpleKey => 30105,
            _ => needsKey ? 0 : row.unlockDesc,
        };
        Util.SetActive(unlockBtn, hasKey);
        var hint = Find<Text>("panel_info/panel_desc/txt_desc_1");
        Util.SetText(hint, text > 0 ? LanguageConfig.GetValue(text) : "");
        SetActive("panel_info/img_lock", false);
        if (!needsKey || hasKey || row.unlockCount <= 0 || Find<Text>("panel_info/panel_desc/txt_desc_2") is not { } trials)
        {
            if (hint != null) hint.Rect.AnchoredPosition = Vector2.Zero; // alone on its board
            return;
        }
        // How many more trial drives win it.
        string color = row.propId switch { PropConfigItem.GoldenKey => "#c39a46", PropConfigItem.PurpleKey => "#8d51cc", _ => "#415684" };
        // The format receives the total and the drives so far, not their difference: a golden-key
        // car that needs 5 and has had 2 passes 5, 2 and #c39a46.
        trials.Object.SetActive(true);
        trials.Content = StringHelper.Format(LanguageConfig.GetValue(30107), row.unlockCount, Data.GetCarTrialCount(row.id), color);
    }

    void OnUnlockClicked()
    {
        // The car is added only if a key could be spent, and before ShowNew, whose window looks it
        // up for level and bars. The button goes away after a failed attempt too.
        if (carConfig != null && Data.UseProp(carConfig.propId, 1))
        {
            Data.AddCar(carConfig.id, false);
            UIGameCarFix.TellUnlocked(carConfig.id);
            Hide(UIName);
            ShowNew(carConfig.id, static () => { });
        }
        Util.SetActive(unlockBtn, false);
    }
}
