/*
 * Lets the player pick a car, buy its missing pieces and start its repair. SelectCar is the
 * centre: it tells the room which car to show, then RefreshSelectState chooses between gathering,
 * preparing and fixing from the car's data, and OnEnterCarState shows the panel and sets the room
 * to work. Purchases and watched breaks meet in OnBuyCarPieces, which redraws the count or, with
 * the last piece, moves on to the next state. News from outside comes through the Tell methods as
 * parameters that RefreshImpl reads. Cells, purchases and the repair half share selectCarInfo,
 * carState and piecePrice.
 */
using System.Collections;
using Engine;
using Engine.Ui;
using Framework;
using SDK;

namespace Game;

/// <summary>The workshop's window: the player chooses a car, gathers its parts and has it mended into the next level. Here: the cars and their parts.</summary>
public sealed partial class UIGameCarFix : UIRoomWindow
{
    public enum ESelectCarState { None, EPrepareFix, EGather, EFixing, Max }

    const string Cars = "panel_bottom/panel_cars/", Current = Cars + "panel_cur_car/", Gather = "panel_bottom/panel_states/state_gather/";
    const string StartButton = "panel_bottom/panel_states/state_prepare", RestOfPieces = "VIDEO_BUY_REST_CAR_PIECES";
    const int PressEffect = 44, DiamondEffect = 45, CellsInView = 4, SomePurchases = 4, ManyPurchases = 14;

    /// <summary>
    /// Shared by every window as the list before OnShow, so nothing may be added to it. While it is
    /// in use, the range checks of the cells turn each index away.
    /// </summary>
    static readonly List<CarConfigItem> noCars = [];

    readonly Dictionary<ESelectCarState, SceneObject?> carStatePanels = new(4);
    List<CarConfigItem> carConfigList = noCars;
    UIList? carList;
    SceneObject? ad_getall, tip;
    UIButtonEffect? buyEffect;
    CarInfo? selectCarInfo;
    ESelectCarState carState;
    /// <summary>
    /// The delayed change of state after the last piece. SelectCar stops it, or it would draw the
    /// old car's state over the new one.
    /// </summary>
    GameTask? pendingState;
    /// <summary>
    /// A piecePrice of 0 means that nothing is for sale, and OnBuyPiecesClicked then does nothing.
    /// buycount counts the purchases since SelectCar was last called.
    /// </summary>
    int piecePrice, buycount;
    /// <summary>
    /// 0 means that no voice is to be stopped.
    /// </summary>
    ulong curAudioId;

    static CarConfigItem? RowOf(CarInfo? car) => car == null ? null : Tables.carConfig.GetItem(car.Id);
    static int Pieces(CarConfigItem row) => Data.GetPropCount(row.pieceId);

    /// <summary>Some car has enough pieces, or points to spend.</summary>
    public static bool CheckCarWaitMerge() =>
        Tables.carConfig.dataLst.Exists(static row => Pieces(row) >= row.pieceCount || Data.GetCar(row.id) is { remainSkillPoint: > 0 });

    // ---- life

    /// <summary>Leads to the workshop, and there to this car.</summary>
    public static void GoTo(int carId) => Global.BattleManager.ChangeState(EBattleState.CarFix, (_, _) =>
    {
        // The window opens from the callback of the state change, not beside it. OnShow reads
        // showCar.
        Show(DefineUIName.UI_GAME_FIX, UIParam.Require("showCar", carId));
        UIGameTop.Open(withCups: false);
    });
    public static void TellUnlocked(int carId) => Refresh(DefineUIName.UI_GAME_FIX, UIParam.Require("unlockCar", carId));
    /// <summary>The car's unspent points have changed.</summary>
    public static void TellPoints(int carId) => Refresh(DefineUIName.UI_GAME_FIX, UIParam.Require("addPoint", carId));

    /// <summary>A repair has ended; home hears it too.</summary>
    public static void TellLevelUp(int carId, int gold, int diamonds)
    {
        if (Global.UIManager == null) return;
        // The keys must match those read in RefreshImpl and OnLevelUp; a wrong one would be passed
        // over in silence.
        var param = new UIParam("levelUp", carId, "addGold", gold, "addDiamond", diamonds);
        bool counts = Refresh(DefineUIName.UI_GAME_FIX, param);
        Refresh(DefineUIName.UI_GAME_MAIN, param);
        // If Refresh returns true, the window animates the reward and the counters follow as it
        // lands. Otherwise nothing here would update them, so the money is shown directly.
        if (!counts && gold + diamonds > 0) Data.ShowMoney();
    }

    protected override void AwakeImpl()
    {
        OnClick("panel_bottom/btn_close", OnCloseClicked);
        OnClick(Current + "btn_view", OnViewClicked);
        OnClick(Gather + "ad_getall", GetAllPieces);
        carList = Find<UIList>(Cars + "panel_car_list");
        (ad_getall, tip) = (Find(Gather + "ad_getall"), Find(Gather + "tip"));
        carStatePanels[ESelectCarState.EPrepareFix] = Find(StartButton);
        carStatePanels[ESelectCarState.EGather] = Find("panel_bottom/panel_states/state_gather");
        // The condition reads piecePrice whenever it is asked, so it follows the price that
        // RefreshGather sets later.
        buyEffect = OnBuy(Gather + "btn_buy", PressEffect, () => Data.gold >= piecePrice, OnBuyPiecesClicked);
        BindFixing();
    }

    public override void OnShow()
    {
        // Chosen before the list is filled, so the cells already know which of them to mark as
        // selected.
        SelectCar(Data.LastUISelectCar, true);
        carConfigList = Tables.carConfig.dataLst;
        carList?.Init("car_item", carConfigList.Count, OnCarShow, null, OnCarRefresh, true);
        // A newcomer buys a piece for the car that he has.
        Run(Scroll(Data.GetGuideStatus(EGuideType.FirstBuyCar1Piece) && TryGetParam("showCar", out int wanted) ? wanted : 0));
    }

    IEnumerator Scroll(int wanted)
    {
        // Gives the list time to come up before it is moved.
        yield return Wait.Seconds(0.3f);
        int id = wanted > 0 ? wanted : Data.LastUISelectCar, index = carConfigList.FindLastIndex(row => row.id == id);
        // With 10 cars and 4 cells in view, indexes 7 to 9 jump to the rear, while 6 can still
        // stand first. An id that is not in the list gives -1 and moves nothing.
        if (index > carConfigList.Count - CellsInView) carList?.JumpToRear();
        else if (index >= 0) carList?.JumpToIndex(index);
        // Without a wanted car the last one is already selected, and scrolling to it was all there
        // was to do.
        if (wanted <= 0) yield break;
        yield return Wait.Seconds(0.5f);
        SelectCar(wanted, true);
    }

    public override void OnHide()
    {
        base.OnHide();
        Hide(DefineUIName.UI_GUIDE);
        if (Top is { } top) Util.SetActive(top.Object, "panel_top/panel_car", false);
        StopVoice();
    }

    void OnCloseClicked()
    {
        if (!CanClick) return;
        // The tempo is put back before leaving, so that a sped-up show does not carry over.
        Room.SetCarfixAnimSpeed(1);
        GoHome(DefineUIName.UI_GAME_FIX);
    }

    void OnViewClicked()
    {
        if (selectCarInfo == null) return;
        UIGameCarInfo.Open(DefineUIName.UI_GAME_CAR_INFO, selectCarInfo.Id);
        Global.SDKManager.SendEvent("CAR_VIEW", (string?)null);
    }

    public override void RefreshImpl()
    {
        // Only the first key found is handled, so one refresh carries one kind of news.
        if (TryGetParam("unlockCar", out int unlocked))
        {
            carList?.RefreshList();
            if (Tables.carConfig.GetItem(unlocked) is { } row) Speak(row);
        }
        else if (TryGetParam("levelUp", out int levelled)) OnLevelUp(levelled);
        else if (TryGetParam("addPoint", out int _)) carList?.RefreshList();
    }

    void Speak(CarConfigItem row)
    {
        StopVoice();
        curAudioId = Global.PlayAudio(row.showAudioId, false, null);
    }

    void StopVoice()
    {
        if (curAudioId != 0) Global.StopAudio(curAudioId);
        curAudioId = 0;
    }

    // ---- the cars

    void OnCarShow(int index, SceneObject cell)
    {
        OnCarRefresh(index, cell);
        if (index < 0 || index >= carConfigList.Count) return;
        var row = carConfigList[index];
        // The handler keeps the car's id and not the index of the cell.
        OnClick(cell, "btn_select", () => SelectCar(row.id, true));
        if (Tables.carShowConfig.GetItem(row.showId) is { } show)
            UIGameCarBase.ShowCar(this, row, Find<UI3DEffect>(cell, "raw_car"), Find<RawImage>(cell, "raw_car"),
                (show.onUIScale, show.onUIPos, show.onUIRotation), "show_1", false, Data.GetCar(row.id) == null);
    }

    void OnCarRefresh(int index, SceneObject cell)
    {
        if (index < 0 || index >= carConfigList.Count)
        {
            CLogger.Log(ELoggerLevel.Error, "UIGameCarFix the index is out of range index = {0}", index);
            return;
        }
        var row = carConfigList[index];
        var car = Data.GetCar(row.id);
        Util.SetActive(cell, "panel_unlock", car != null);
        Util.SetActive(cell, "panel_lock", car == null);
        // Compares the objects themselves: selectCarInfo has to be the very one that Data.GetCar
        // returns.
        Util.SetActive(cell, "selected", car != null && car == selectCarInfo);
        Util.SetActive(cell, "img_lock", false);
        SetGrade(Find(cell, "panel_unlock"), row.propId);
        SetGrade(Find(cell, "panel_lock"), row.propId);
        if (car == null) return;
        Util.SetText(cell, "panel_unlock/txt_level", car.level.ToString());
        // The mark calls for attention in three cases: enough pieces, a running repair, or points
        // to spend.
        Util.SetActive(cell, "panel_unlock/img_full", Pieces(row) >= row.pieceCount || car.isFixing || car.remainSkillPoint > 0);
        // He has won it meanwhile: no longer a dark outline.
        if (Find<UI3DEffect>(cell, "raw_car")?.RenderObject is { } model)
            foreach (var renderer in model.GetComponentsInChildren<ModelRenderer>()) renderer.Material?.SetInt("_Black", 0);
    }

    static void SetGrade(SceneObject? panel, int key)
    {
        var (text, color) = key switch
        {
            PropConfigItem.BlueKey => (30111, "#a3c4d2"),
            PropConfigItem.GoldenKey => (30112, "#efcc2a"),
            PropConfigItem.PurpleKey => (30113, "#d08ae8"),
            _ => (0, ""),
        };
        // A text of 0 stands for a key without a grade: the label is hidden and no colour is
        // parsed.
        Util.SetActive(panel, "Grade", text != 0);
        if (text != 0) Util.SetTextWithColor(panel, "Grade/txt_grade", LanguageConfig.GetValue(text), Color.Parse(color));
    }

    public void SelectCar(int carId, bool playAudio)
    {
        buycount = 0;
        Util.SetActive(tip, false);
        // A car he does not own opens the lock window and leaves the selection as it was. The
        // count of purchases and the tip are reset even then.
        if (Data.GetCar(carId) is not { } car || Tables.carConfig.GetItem(carId) is not { } row)
        {
            UIGameCarInfo.Open(DefineUIName.UI_GAME_CAR_LOCK, carId);
            return;
        }
        if (car == selectCarInfo) return;
        // Both cars are treated before the selection changes: the one he leaves, which is null at
        // first, and the one he turns to, which may still be in its show.
        ShortenShow(selectCarInfo);
        ShortenShow(car);
        pendingState?.Stop();
        (selectCarInfo, Data.LastUISelectCar) = (car, carId);
        buyEffect?.CleanParticles();
        // The room gets the new car before RefreshSelectState, whose StartFix or StopFix is meant
        // for that car.
        Room.ChangeFixCar(carId, Object);
        RefreshSelectCarInfo(row, car);
        ResetSpeed();
        RefreshSelectState(row, car);
        StopVoice();
        if (playAudio) Speak(row);
    }

    void RefreshSelectCarInfo(CarConfigItem row, CarInfo car)
    {
        ShowLevel(car);
        SetText(Current + "btn_view/txt_car_name", row.name);
        SetGrade(Find("panel_bottom/panel_cars/panel_cur_car"), row.propId);
        if (Tables.carShowConfig.GetItem(row.showId) is { } show)
            UIGameCarBase.ShowCar(this, row, Find<UI3DEffect>(Current + "raw_car"), Find<RawImage>(Current + "raw_car"),
                (show.onUISelectScale, show.onUISelectPos, show.onUISelectRotation), "show_2", false, false);
    }

    void ShowLevel(CarInfo? car) => SetText(Current + "img_level/txt_level", (car?.level ?? 1).ToString());

    // ---- what can be done with the chosen one

    void RefreshSelectState(CarConfigItem row, CarInfo car)
    {
        Util.SetActive(ad_getall, false);
        // Cleared here and set again only by RefreshGather, so no price of another car or state
        // lingers.
        piecePrice = 0;
        int owned = Pieces(row);
        if (!car.isFixing)
        {
            ShowPieces(row, owned);
            // Stopped before the new state is entered, since only the fixing state sets the room
            // to work again.
            Room.StopFix();
        }
        // A running repair comes first, whatever the count of pieces. Otherwise, with 10 needed, 7
        // pieces lead to gathering, and 10 or 12 lead to preparing.
        if (car.isFixing) OnEnterCarState(ESelectCarState.EFixing, car);
        else OnEnterCarState(owned < row.pieceCount ? ESelectCarState.EGather : ESelectCarState.EPrepareFix, car);
        carList?.RefreshList();
        if (car.remainSkillPoint > 0) UIGameCarInfo.Open(DefineUIName.UI_GAME_CAR_LEVELUP, car.Id);
    }

    void ShowPieces(CarConfigItem row, int owned)
    {
        CountPieces(owned);
        Util.SetText(txtUnlockDesc, LanguageConfig.GetValue(30058));
        Util.SetText(txtUnlockProgress, StringHelper.Format("{0}/{1}", owned, row.pieceCount));
        // 7 of 10 pieces fill 0.7 of the bar. The cast avoids whole-number division, and Max
        // avoids dividing by a count of 0.
        if (unlockSlider != null) unlockSlider.progress = (float)owned / Math.Max(row.pieceCount, 1);
    }

    static void CountPieces(int owned) { if (Top is { } top) Util.SetText(top.Object, "panel_top/panel_car/txt_count", owned.ToString()); }

    void OnEnterCarState(ESelectCarState state, CarInfo car)
    {
        // Must come before carState is overwritten, since it compares the old state with the new
        // one.
        if (carState == ESelectCarState.EGather && state != carState) buyEffect?.CleanParticles();
        carState = state;
        // The fixing state has no panel in the dictionary, so entering it hides both.
        foreach (var (own, panel) in carStatePanels) Util.SetActive(panel, own == state);
        // For a repair the room picks the music itself, by the way of mending.
        if (state != ESelectCarState.EFixing) Global.PlayBGMusic(DefineAudioName.GAME_CAR_FIX_NORMAL);
        if (state == ESelectCarState.EGather) RefreshGather(car);
        else Hide(DefineUIName.UI_GUIDE);
        if (state == ESelectCarState.EPrepareFix) // at the top it pays, but the level stays
            SetText(StartButton + "/Text", car.level < GlobalConfig.CarMaxLevel ? 30052 : 30110);
        if (state == ESelectCarState.EFixing)
        {
            // A car already in its wild show goes straight back into it without a cross-fade; any
            // other starts with the normal crew.
            Room.StartFix(!car.isAddSpeed, !car.isAddSpeed);
            if (RowOf(car) is { } row) CountPieces(Pieces(row)); // the repair has used them up
        }
        // Needed in the other states too: UpdateImpl refreshes only while fixing, so this call is
        // what hides the offers of a repair that is over.
        RefreshFixRemainTime();
    }

    // ---- parts

    void RefreshGather(CarInfo car)
    {
        if (RowOf(car) is not { } row) return;
        // Pieces are sold from FixBuyPiecesLevel up to the level below the top. Outside that range
        // piecePrice stays 0.
        bool canBuy = car.level >= GlobalConfig.FixBuyPiecesLevel && car.level < GlobalConfig.CarMaxLevel;
        SetActive(Gather + "btn_buy", canBuy);
        SetActive(Gather + "panel_count", canBuy);
        SetText(Gather + "panel_count/txt_count", StringHelper.Format("{0}/{1}", Pieces(row), row.pieceCount));
        if (canBuy)
        {
            piecePrice = GameDataManager.PiecePrice(row, car.level);
            SetText(Gather + "btn_buy/txt_money", piecePrice.ToString());
        }
        // The lesson is for the default car only, while the first purchase has not been made and
        // the gold is there for it.
        bool isLesson = canBuy && !Data.GetGuideStatus(EGuideType.FirstBuyCar1Piece) && Data.gold >= piecePrice && car.Id == GlobalConfig.DefaultCarId;
        if (isLesson) UIGuide.Open(guide => guide.PointAt(Find(Gather + "btn_buy"), System.Numerics.Vector3.UnitY));
        else Hide(DefineUIName.UI_GUIDE);
    }

    static void ReportRest(string what, CarInfo car, int missing) =>
        Breaks.Report(what, RestOfPieces, ("car_id", car.Id), ("carevel", car.level + 1), ("piecenum", missing));

    void OnBuyPiecesClicked()
    {
        // A held button keeps calling, so each call checks again. The last test stops it once the
        // car is complete, even before the state has changed.
        if (selectCarInfo is not { } car || RowOf(car) is not { } row || piecePrice <= 0 || carState != ESelectCarState.EGather
            || Pieces(row) >= row.pieceCount) return;
        if (Data.gold < piecePrice)
        {
            Refuse("金币不足!!!", WaysToGold);
            Util.SetActive(tip, false); // the offer comes to its place
            int owned = Pieces(row);
            // The offer to watch for the rest needs at least one piece and a break left. An offer
            // already on view is neither shown nor reported again.
            if (owned == 0 || !Breaks.AreLeft || ad_getall is null or { ActiveSelf: true }) return;
            ad_getall.SetActive(true);
            ReportRest("show", car, row.pieceCount - owned);
            return;
        }
        Data.AddGold(-piecePrice, true);
        Report("buy_car_piece", ("car_id", car.Id), ("car_level", car.level));
        Global.SDKManager.SendEvent("CAR_BUY_PIECE", $"{car.Id}_{car.level}");
        Data.SetGuideStatus(EGuideType.FirstBuyCar1Piece, true);
        OnBuyCarPieces(car, row, 1);
        buycount++;
        if (Data.TipBuyCar) return;
        // The tip can first come with the 5th purchase, if the gold that is left still pays for 5
        // more. Once the count reaches 15 it goes, and TipBuyCar keeps it from coming back. The 5L
        // below makes the product a long, since an int would overflow at prices above 429,496,729.
        if (tip is { ActiveSelf: true } && buycount > ManyPurchases)
        {
            Data.TipBuyCar = true;
            tip.SetActive(false);
        }
        else if (buycount > SomePurchases && Data.gold >= 5L * piecePrice) Util.SetActive(tip, true);
    }

    void OnBuyCarPieces(CarInfo car, CarConfigItem row, int count)
    {
        Data.AddProp(row.pieceId, count);
        Data.OnBuyCarPiece(count);
        Top?.ShowAddCarfixpro(count);
        // A watched break can end after he has turned to another car: the pieces are added, but
        // the window is left alone.
        if (car != selectCarInfo || car.isFixing) return;
        int owned = Pieces(row);
        ShowPieces(row, owned);
        if (owned < row.pieceCount)
        {
            RefreshGather(car);
            return;
        }
        // The buttons go at once, so nothing more can be tapped in the short wait before the state
        // changes.
        SetActive(Gather + "btn_buy", false);
        SetActive(Gather + "panel_count", false);
        Util.SetActive(tip, false);
        pendingState?.Stop();
        pendingState = Tasks.After(0.2f, () => RefreshSelectState(row, car), this);
    }

    void GetAllPieces()
    {
        if (selectCarInfo is not { } car || RowOf(car) is not { } row) return;
        Util.SetActive(ad_getall, false);
        // Counted once at the tap. With 7 of 10 pieces it is 3, and the same 3 is reported and
        // handed out at the end.
        int missing = row.pieceCount - Pieces(row);
        ReportRest("click", car, missing);
        Watch(AdsPosType.Pos0, RestOfPieces, () =>
        {
            Global.SDKManager.SendEvent(RestOfPieces, (string?)null);
            ReportRest("finish", car, missing);
            // With nothing missing at the tap, the break is reported but no pieces are added.
            if (missing > 0) OnBuyCarPieces(car, row, missing);
        }, () => ReportRest("fail", car, missing));
    }
}
