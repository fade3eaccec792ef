/*
 * Drives the workshop, the box cave and the main window's car stage as a player would, and checks
 * resources, boxes, cars and windows afterwards. A test hands StartHome an action that prepares
 * Player, then usually goes through Enter into a room, and only then opens or awaits its window.
 * From there it clicks widgets by path and lets time run with Pass or StepUntil. State is shared
 * through Player, Global, Tables and GlobalConfig, so a value set there directly, such as a
 * countdown, takes effect in the running room.
 */
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game.Tests.Home;

/// <summary>The workshop and the cave with their real actors and windows.</summary>
public class RoomTests : WindowTest
{
    const string Fix = DefineUIName.UI_GAME_FIX, Cave = DefineUIName.UI_GAME_BOX_CAVE, Rewards = DefineUIName.UI_GAME_BOXREWARDS;
    /// <summary>
    /// CarPiece is the prop that a repair of car 2 uses up. With 30 of them StartFix succeeds, and
    /// starting takes the count back to 0.
    /// </summary>
    const int Car = 2, CarPiece = 2002;
    /// <summary>Steps.</summary>
    const int Long = 60 * 600;

    static readonly string[] needed =
        ["/boxes/", "/actors/", "workshop", "cave", "outfire_1", "normal_1", "/Pos.", "rig", "data/animations/"];

    /// <summary>
    /// A path counts as soon as it contains one of the fragments, compared case-sensitively. A test
    /// that uses another kind of model needs a fragment for it in the list.
    /// </summary>
    protected override bool Needs(string path) => needed.Any(path.Contains);

    static void Enter(EBattleState room)
    {
        bool isThere = false;
        // The change of room is reported through a callback, so steps run until it has fired.
        // Callers can then rely on the room having been reached.
        Global.BattleManager.ChangeState(room, (_, _) => isThere = true);
        StepUntil(() => isThere);
    }

    // ---- line-up

    [Fact]
    public void TheChosenCarStandsOnTheTurntable()
    {
        StartHome(static () =>
        {
            // The loop below selects car 1 as well, so the player has to own it. It is added only
            // when it is missing.
            if (Player.GetCar(1) == null) Player.AddCar(1, false);
        });
        Global.MainUIPosManager.RefrehPlayer(false);
        // Car 2 comes first and car 1 second, so the second round also proves that a standing car
        // is replaced.
        foreach (var (car, model) in new[] { (Car, "outfire_1"), (1, "normal_1") })
        {
            Player.lastSelectCar = car;
            StepUntil(() =>
            {
                // The stage is updated by hand at each poll, with no time passing, so that it
                // takes up the new choice.
                Global.MainUIPosManager.OnUpdate(0);
                var shown = World.Find("Pos_car")?.GetComponentsInChildren<ModelRenderer>().Select(static part => part.Model!.Name);
                // The parts must be exactly the rig and then the model. A part left over from the
                // previous car keeps the wait going, and so does a missing stage, because null is
                // not true.
                return shown?.SequenceEqual(["car_rig", model]) == true;
            });
            // Touched, it leaps, also when another one stood there before.
            var view = World.Find("Pos_car")!.GetComponentInChildren<ShowCarRenderObject>()!.Object;
            // The touch needs screen coordinates, so a point 0.8 above the car's origin, on its
            // body and not at its wheels, is projected through the camera.
            var seen = Camera.Main!.WorldToScreen(view.Position + new Vector3(0, 0.8f, 0));
            Global.MainUIPosManager.OnTouch(new(seen.X, seen.Y));
            Pass(0.2f);
            // The height is read 0.2 seconds after the touch, while the car is still in the air.
            Assert.True(view.LocalPosition.Y > 0.1f);
        }
        Assert.Empty(Faults);
    }

    [Fact]
    public void TheStageStaysWhenTheMainWindowIsOpenedAnew()
    {
        StartHome(DoAllGuides);
        Open<UIMain>(DefineUIName.UI_GAME_MAIN);
        StepUntil(() => World.Find("Pos_car") != null);
        // The window is hidden by event and opened again without a wait between, so a late
        // reaction to the hiding would show as a stage that is gone.
        Global.UIManager.SendEvent(EUIOption.Hide, DefineUIName.UI_GAME_MAIN);
        Open<UIMain>(DefineUIName.UI_GAME_MAIN);
        Assert.True(World.Find("Pos_car") is { IsActive: true });
        Close(DefineUIName.UI_GAME_MAIN);
        // The pattern is also false for null, so the stage may be either switched off or removed
        // once the window is closed.
        Assert.False(World.Find("Pos_car") is { IsActive: true });
    }

    // ---- workshop

    [Fact]
    public void PartsBecomeARepairAndHelpEndsItWithAShow()
    {
        StartHome(() =>
        {
            DoAllGuides();
            Player.AddProp(CarPiece, 28);
            // AddGold takes a difference, so subtracting the present gold leaves exactly 130,
            // whatever a new player starts with. Two pieces at 60 each then bring 28 pieces to 30
            // and 130 gold to 10.
            Player.AddGold(130 - Player.gold, false);
            Player.AddDiamond(50, false);
        });
        Enter(EBattleState.CarFix);
        var window = Open<UIGameCarFix>(Fix);
        const string gather = "panel_bottom/panel_states/state_gather", start = "panel_bottom/panel_states/state_prepare";
        for (int i = 0; i < 3; i++) Click(window, gather + "/btn_buy"); // the third is one too many
        Assert.Equal((30, 10), (Player.GetPropCount(CarPiece), Player.gold));

        // The start panel replaces the gathering panel only once the pieces are complete, and that
        // may take some steps.
        StepUntil(() => Shows(window, start));
        Click(window, start);
        var car = Player.GetCar(Car)!;
        Assert.True(car.isFixing);
        // The pieces are paid when the repair starts, not when it ends.
        Assert.Equal(0, Player.GetPropCount(CarPiece));
        var room = Global.BattleManager.carFixEntity!;
        // Help is recognised below by the room leaving its normal state, so the room must first
        // have its players and have reached that state.
        StepUntil(() => room.totalPlayers.Count > 0 && room.isNormalState);

        // Remembered before both clicks, so that a second payment would show as a difference of
        // two.
        int diamonds = Player.diamond;
        Click(window, "panel_progress/btn_call_ad");
        Click(window, "panel_progress/btn_call_ad"); // once is enough
        Assert.Equal(diamonds - 1, Player.diamond);
        // One call brings the remaining time down to no more than the length of the speed-up.
        Assert.InRange(car.remainTime, 0, GlobalConfig.FixCarAddSpeedTime);
        Assert.False(room.isNormalState);
        Click(window, "blink_text");
        Pass(1);
        Assert.InRange(room.GetAnimRemainTime(), 7.5f, 8.2f); // twice as fast
        StepUntil(() => car.fixFinish);
        // One more player update is run by hand after the repair has finished, so that the new
        // level and the cleared flags can be read.
        Player.OnUpdate(0.02f);
        Assert.Equal(2, car.level);
        Assert.False(car.isFixing || car.isAddSpeed);
        Assert.Empty(Faults);
    }

    [Fact]
    public void WhoCannotPayGetsTheMissingPartsForABreak()
    {
        StartHome(() =>
        {
            DoAllGuides();
            Player.AddProp(CarPiece, 10);
            // The gold is set to the price of exactly ten pieces. With the ten already held that
            // makes 20 of the 30 needed, so ten remain missing.
            Player.AddGold(10 * GameDataManager.PiecePrice(Tables.carConfig.GetItem(Car)!, 1) - Player.gold, false);
        });
        Global.SDKManager.InitSdks(null, 0, "", null);
        Enter(EBattleState.CarFix);
        var window = Open<UIGameCarFix>(Fix);
        const string gather = "panel_bottom/panel_states/state_gather";
        for (int i = 0; i < 10; i++) Click(window, gather + "/btn_buy");
        // The tip appears when the last coin is spent, before the player tries to buy without
        // money.
        Assert.Equal((0, true), (Player.gold, Shows(window, gather + "/tip")));
        Click(window, gather + "/btn_buy");
        Assert.False(Shows(window, gather + "/tip")); // it would lie over the offer
        // The offer fills up whatever is missing: 10 held, 10 bought and 10 given make 30. It
        // counts as one watched ad of the day.
        Click(window, gather + "/ad_getall");
        Assert.Equal((30, 1), (Player.GetPropCount(CarPiece), Player.DailyWatchAdsTimes));
        StepUntil(() => Shows(window, "panel_bottom/panel_states/state_prepare"));
    }

    [Fact]
    public void PointsThatACarStillHasAreOfferedWithIt()
    {
        StartHome(() =>
        {
            // Only the guide for the first purchase is left open, so that the click on btn_buy can
            // be seen to complete it.
            DoAllGuidesBut(EGuideType.FirstBuyCar1Piece);
            Player.AddGold(1000, false);
        });
        Enter(EBattleState.CarFix);
        var window = Open<UIGameCarFix>(Fix);
        Click(window, "panel_bottom/panel_states/state_gather/btn_buy");
        Assert.True(Player.GetGuideStatus(EGuideType.FirstBuyCar1Piece)); // and no hand points there again
        Close(Fix);
        // The point is given while the window is closed, so it is the opening that must notice it.
        // The growth window then comes without a click.
        Player.GetCar(Car)!.remainSkillPoint = 1;
        Open<UIGameCarFix>(Fix);
        WaitFor(DefineUIName.UI_GAME_CAR_LEVELUP);
    }

    /// <summary>
    /// The result is the time left less 3600, but at least 10, and never more than before. So 5000
    /// becomes 1400; 600 would fall below zero and becomes 10; 5 is already under the floor and
    /// stays 5.
    /// </summary>
    [Theory]
    [InlineData(5, 5)]       // never longer than it was
    [InlineData(600, 10)]
    [InlineData(5000, 1400)] // a break takes an hour off
    public void AHelpersBreakShortensARepair(float left, float then)
    {
        StartHome(() =>
        {
            DoAllGuides();
            Player.AddProp(CarPiece, 30);
            Assert.True(Player.GetCar(Car)!.StartFix());
        });
        Enter(EBattleState.CarFix);
        var window = Open<UIGameCarFix>(Fix);
        // Set after the repair has started and the window is open, which replaces the duration
        // that StartFix gave.
        Player.GetCar(Car)!.remainTime = left;
        Click(window, "panel_bottom/btn_call_ad_diam");
        Assert.Equal(then, Player.GetCar(Car)!.remainTime);
    }

    [Fact]
    public void ALongRepairAtTheTopCanBeTappedAndANewCarDoesNotInterruptIt()
    {
        StartHome(() =>
        {
            DoAllGuides();
            Player.AddProp(CarPiece, 30);
            Assert.True(Player.GetCar(Car)!.StartFix());
            // The level is raised only when the repair is already running, so StartFix itself is
            // still called at the car's first level.
            Player.GetCar(Car)!.level = GlobalConfig.CarMaxLevel;
        });
        Enter(EBattleState.CarFix);
        var window = Open<UIGameCarFix>(Fix);
        // A car at the highest level keeps both the progress panel and the invitation to tap.
        Assert.True(Shows(window, "blink_text") && Shows(window, "panel_progress"));
        Click(window, "blink_text");
        Player.AddCar(1, false);
        UIGameCarFix.TellUnlocked(1);
        Pass(1);
        // Unlocking car 1 must change neither the selected car nor the doubled animation speed
        // that the tap has brought.
        Assert.Equal((Car, 2), (Player.LastUISelectCar, Global.BattleManager.carFixEntity!.car!.anim.animSpeed));
        // Together with the second that has already passed, this is longer than the speed-up
        // lasts, so the speed must be back at 1.
        Pass(GlobalConfig.FixCarAddSpeedTime);
        Assert.Equal(1, Global.BattleManager.carFixEntity!.car!.anim.animSpeed); // the music, too, calms down
    }

    /// <summary>
    /// In the first case all attributes stand at 30 and the single point finds no room at once. In
    /// the second the first attribute stands at 26, one click fills it, and the other point is left
    /// over.
    /// </summary>
    [Theory]
    [InlineData(30, 1)]
    [InlineData(26, 2)] // the first of them fills the last attribute
    public void ACarDoesNotCallThePlayerToPointsThatFindNoRoom(int last, int points)
    {
        StartHome(() =>
        {
            DoAllGuides();
            // Level and points are written directly, one level below the top, so no repair is
            // needed to get there.
            var car = Player.GetCar(Car)!;
            (car.level, car.remainSkillPoint) = (GlobalConfig.CarMaxLevel - 1, points);
            var attributes = Tables.carShowLevelConfig.Of(Car, 1)!.attrIndexes;
            // The call takes an increase and not a target, so the level an attribute starts with
            // is subtracted: 29 more make 30, and 25 more make 26.
            foreach (int attribute in attributes) car.IncreaseCarShowAttrLevel(attribute, (attribute == attributes[0] ? last : 30) - 1);
        });
        Enter(EBattleState.CarFix);
        var workshop = Open<UIGameCarFix>(Fix);
        var growth = WaitFor(DefineUIName.UI_GAME_CAR_LEVELUP);
        // There is something to add only when the first attribute is not yet full.
        if (last < 30) Click(growth, "panel_info/list_attrs/attr_1/btn_add");
        Runtime.Steps(2);
        // The window can be closed although a point is unspent; otherwise the player would be held
        // by a point that he cannot use.
        Assert.True(Shows(growth, "btn_close"));
        var dots = workshop.Object.GetComponentsInChildren<Image>().Where(static image => image.Object.Name == "img_full");
        // The workshop's marks must be off too, since they would call him back to the same useless
        // point.
        Assert.DoesNotContain(true, dots.Select(static dot => dot.Object.IsActive));
    }

    [Fact]
    public void WhatARepairPaysWhileItsRoomIsClosedShowsAtHome()
    {
        StartHome(() =>
        {
            DoAllGuides();
            Player.AddProp(CarPiece, 30);
            var car = Player.GetCar(Car)!;
            Assert.True(car.StartFix());
            // At the highest level there is no further level to gain, and the repair pays gold
            // instead.
            car.level = GlobalConfig.CarMaxLevel;
        });
        var main = Open<UIMain>(DefineUIName.UI_GAME_MAIN);
        int gold = Player.gold;
        // A very long time passes in one call without the workshop having been entered, so the
        // repair ends while only the main window is open.
        Player.UpdateCars(1e6f);
        Assert.True(Player.gold > gold);
        // No steps run between the payment and this reading, so the shown numbers must change
        // together with the player's.
        Assert.Equal(
            (Player.gold.ToString(), Player.diamond.ToString()),
            (TextOf(main, "Top/GoldContainer/GoldText"), TextOf(main, "Top/DiamondContainer/DiamondText")));
    }

    // ---- cave

    [Fact]
    public void ReadyBoxesOpenOneAfterTheOtherAndTheNextCountsDown()
    {
        StartHome(() =>
        {
            DoAllGuides();
            // The different id in the middle shows the order: after the first box has gone, the
            // current one must be box 2.
            foreach (int box in new[] { 1, 2, 1 }) Player.AddNewBox(box, EBoxSource.Battle);
            Player.boxDatas[0].Countdown = 0;
        });
        int gold = Player.gold;
        Enter(EBattleState.BoxCave);
        // No click comes before this: entering the cave is enough to open a box whose countdown is
        // 0.
        WaitFor(Rewards);
        Assert.Equal(2, Player.boxCount);
        // The box is gone and its gold is paid while the rewards are still on show, so leaving the
        // window early loses nothing.
        Assert.True(Player.gold > gold);
        var window = Global.UIManager.GetUIBaseWindow(Cave)!;
        // The next box begins only after the rewards are closed.
        CloseRewards();
        StepUntil(() => Shows(window, "panel_unlock_anim"));
        Assert.Equal((EBoxCaveState.Unlocking, 2), (Global.BattleManager.boxCaveEntity!.runtimeState, Player.CurUnlockingBox!.BoxId));

        Click(window, "panel_bottom/btn_unlock_ad"); // the helpers break it open
        Assert.Equal(EBoxCaveState.SpeedUp, Global.BattleManager.boxCaveEntity.runtimeState);
        WaitFor(Rewards);
        Assert.Equal(1, Player.boxCount);
        Assert.Empty(Faults);
    }

    [Fact]
    public void ANewcomerWatchesHisBoxForAMomentBeforeHeIsHelped()
    {
        StartHome(() =>
        {
            // The guide for the first call is left open, which is what makes this player a
            // newcomer to the cave.
            DoAllGuidesBut(EGuideType.FirstCallPlayers);
            Player.AddNewBox(1, EBoxSource.Battle);
        });
        Enter(EBattleState.BoxCave);
        var window = WaitFor(Cave);
        StepUntil(() => Shows(window, "panel_unlock_anim"));
        (bool, bool, bool) Offered() =>
            (Shows(window, "panel_unlock_anim/btn_unlock"), Shows(window, "panel_bottom/btn_close"), IsOpen(DefineUIName.UI_GUIDE));
        // Nothing is offered after 2 seconds, and button, way out and guide are there after 3.5,
        // so the delay must lie between the two.
        Pass(2);
        Assert.Equal((false, false, false), Offered());
        Pass(1.5f);
        Assert.Equal((true, true, true), Offered());
        int diamonds = Player.diamond;
        Click(window, "panel_unlock_anim/btn_unlock");
        // The first call costs nothing: the diamonds stay the same and the guide is completed.
        Assert.Equal((diamonds, true), (Player.diamond, Player.GetGuideStatus(EGuideType.FirstCallPlayers)));
        Assert.Equal(EBoxCaveState.SpeedUp, Global.BattleManager.boxCaveEntity!.runtimeState);
    }

    /// <summary>For two pictures it filled the whole screen: when it got ready, and when the cup road was closed.</summary>
    [Fact]
    public void TheChestInTheMainWindowIsNeverSeenInTheScene()
    {
        StartHome(() =>
        {
            DoAllGuides();
            Player.AddNewBox(1, EBoxSource.Battle);
        });
        Global.UIManager.SendEvent(EUIOption.Show, DefineUIName.UI_GAME_MAIN);
        float height = 0;
        StepUntil(() =>
        {
            // The chest may not have been created yet, which is no failure. From the first poll
            // that finds it, its height is checked.
            if (World.FindComponent<BoxRenderObject>() is not { } chest) return false;
            height = chest.Object.Position.Y;
            // Asserting inside the condition checks the height at each poll, so a chest that is in
            // the scene for a single picture fails, even if it is moved away later.
            Assert.True(height > 900);
            return height > 9000; // before the window's own camera
        });
    }

    /// <summary>Else the show that waits for its end would never end, and no button comes back.</summary>
    [Fact]
    public void ABoxWhoseModelComesLatePlaysWhatWasAskedForMeanwhile()
    {
        StartHome();
        var box = new BoxEntity(1);
        // A first animation is queued before the load and another is forced during it. The later
        // wish must win when the model arrives.
        box.SetNextAnimState(DefineAnimName.BoxUnpacking[0]);
        box.LoadResource<BoxRenderObject>(EEntityType.Box);
        // Proves that the load is still under way; with a model already there the test would not
        // touch the late case.
        Assert.Null(box.RenderObject);
        box.ForcePlayAnim(DefineAnimName.BoxWin, false);
        StepUntil(() => box.RenderObject != null);
        Assert.Equal(DefineAnimName.BoxWin, box.Animator!.CurrentState);
    }

    [Fact]
    public void DiamondsTakeOffAsMuchTimeAsABreak()
    {
        StartHome(() =>
        {
            DoAllGuides();
            Player.AddDiamond(1000, false);
            Player.AddNewBox(1, EBoxSource.Battle);
            // The 200 above the speed-up is what must remain after paying.
            Player.boxDatas[0].Countdown = GlobalConfig.BoxSpeedUpTime + 200;
        });
        Enter(EBattleState.BoxCave);
        var window = WaitFor(Cave);
        StepUntil(() => Shows(window, "panel_unlock_anim/btn_unlock"));
        // The price is taken from the button before the click, so what is charged is compared with
        // what was shown.
        var (diamonds, price) = (Player.diamond, int.Parse(TextOf(window, "panel_unlock_anim/btn_unlock/txt_cost")));
        Click(window, "panel_unlock_anim/btn_unlock");
        // Up to two seconds may have run off while the window got ready, hence 198 to 200.
        Assert.InRange(Player.boxDatas[0].Countdown, 198, 200);
        // A price above zero is demanded too, or a free button would pass the comparison.
        Assert.Equal((diamonds - price, true), (Player.diamond, price > 0));
    }

    [Fact]
    public void ANewcomerIsShownTheWayOutButNotAwayFromAFoundBox()
    {
        StartHome(() =>
        {
            DoAllGuidesBut(EGuideType.ClickBoxCaveCloseBtn);
            // Box 3 waits as a found one besides the box that is counting down. It must be dealt
            // with before the way out is taught.
            Player.SetPendingBoxInfo(3, EBoxSource.Offline);
            Player.AddNewBox(1, EBoxSource.Battle);
        });
        static bool IsTaught() => IsOpen(DefineUIName.UI_GUIDE);
        Enter(EBattleState.BoxCave);
        StepUntil(IsTaught);
        // Finishing the box while the guide is open interrupts the lesson with the rewards.
        Player.boxDatas[0].Countdown = 0;
        WaitFor(Rewards);
        CloseRewards();
        var window = Global.UIManager.GetUIBaseWindow(Cave)!;
        StepUntil(() => Shows(window, "panel_box_anim"));
        Assert.False(IsTaught());
        // Throwing the found box away leaves nothing to decide, so the guide comes back.
        Click(window, "panel_bottom/btn_throwBox");
        StepUntil(IsTaught);
        Click(window, "panel_bottom/btn_close");
        Assert.Equal((true, false), (Player.GetGuideStatus(EGuideType.ClickBoxCaveCloseBtn), IsTaught()));
        Assert.Empty(Faults);
    }

    /// <summary>
    /// Expects the rewards to be open. It clicks the background to move the show on until the close
    /// button appears, then clicks that. After 100 rounds it gives up without an error, and the
    /// caller's next wait has to notice.
    /// </summary>
    static void CloseRewards()
    {
        var rewards = Global.UIManager.GetUIBaseWindow(Rewards)!;
        for (int i = 0; i < 100 && IsOpen(Rewards); i++)
        {
            Click(rewards, "img_bg");
            Pass(0.5f);
            if (Shows(rewards, "btn_close")) Click(rewards, "btn_close");
            Pass(0.1f);
        }
    }

    /// <summary>
    /// Brings the cave to the state in which the old man digs and returns its entity. The pending
    /// box is set to -1, meaning none, since a found box would be offered first.
    /// </summary>
    BoxCaveEntity WatchTheOldManDig()
    {
        StartHome(() =>
        {
            DoAllGuides();
            Player.SetPendingBoxInfo(-1, EBoxSource.None);
        });
        Enter(EBattleState.BoxCave);
        var cave = Global.BattleManager.boxCaveEntity!;
        StepUntil(() => cave.runtimeState == EBoxCaveState.Dig);
        return cave;
    }

    [Fact]
    public void TheOldManDigsABoxOutAndBringsItToThePlayer()
    {
        var cave = WatchTheOldManDig();
        // The id is kept because the buried box becomes -1 as soon as it is handed over as the
        // pending one.
        int buried = Player.DiggingBox.BoxId;
        // Shortens the digging to a moment; the lifting and the way to the player still take their
        // time, hence the larger number of steps below.
        Player.DiggingBox.Countdown = 0.1f;
        var window = Global.UIManager.GetUIBaseWindow(Cave)!;
        StepUntil(() => Shows(window, "panel_box_anim"), Long);
        Assert.Equal((buried, -1), (Player.PendingBox.BoxId, Player.DiggingBox.BoxId));

        Click(window, "panel_bottom/btn_throwBox"); // the next one waits in the ground
        Assert.Equal((-1, EBoxCaveState.Dig), (Player.PendingBox.BoxId, cave.runtimeState));
        Player.DiggingBox.Countdown = 0.1f;
        StepUntil(() => Shows(window, "panel_box_anim"), Long);
        Click(window, "panel_box_anim/btn_box");
        StepUntil(() => IsOpen(Rewards), Long);
        // A found box is opened on the spot and does not pass through the player's own boxes, so
        // their count stays 0.
        Assert.Equal((-1, 0), (Player.PendingBox.BoxId, Player.boxCount));
        Assert.Empty(Faults);
    }

    [Fact]
    public void ABoxThatWasDugOutWhileHeWasAwayIsOfferedWhenHeComes()
    {
        StartHome(() =>
        {
            DoAllGuides();
            Player.SetPendingBoxInfo(-1, EBoxSource.None);
            // A countdown of 0 stands for a box whose digging ended during the absence.
            Player.SetDiggingBoxInfo(3, 0);
        });
        Enter(EBattleState.BoxCave);
        var window = WaitFor(Cave);
        StepUntil(() => Shows(window, "panel_box_anim"), Long);
        Assert.Equal((3, EBoxSource.Dig, -1), (Player.PendingBox.BoxId, Player.PendingBox.Source, Player.DiggingBox.BoxId));
    }

    [Theory]
    [InlineData(EOutputType.Gold)]
    [InlineData(EOutputType.Diamond)]
    public void WhatTheOldManFindsBelongsToThePlayer(EOutputType find)
    {
        WatchTheOldManDig();
        // Keeps the buried box far from ready, so that only small finds can change the gold or the
        // diamonds.
        Player.DiggingBox.Countdown = 1e6f;
        // One entry for each output type in enum order, holding an amount and a weight. Only the
        // wanted type has a weight above zero, so it is certain to be drawn and brings 7.
        GlobalConfig.DigOutputValues = [.. Enum.GetValues<EOutputType>().Select(type => new List<int> { 7, type == find ? 1 : 0 })];
        var (gold, diamonds) = (Player.gold, Player.diamond);
        StepUntil(() => (Player.gold, Player.diamond) != (gold, diamonds), Long);
        Assert.Equal(find == EOutputType.Gold ? (gold + 7, diamonds) : (gold, diamonds + 7), (Player.gold, Player.diamond));
        Assert.Empty(Faults);
    }

    [Fact]
    public void HelpersWhoComeForABreakBringWhatTheirStrokesAreWorth()
    {
        var cave = WatchTheOldManDig();
        Player.DiggingBox.Countdown = 1e6f;
        // The share is divided by the soldier's piece price, so one stroke is worth half a coin
        // whatever the table says.
        var soldier = Tables.soldierConfig.GetItem(1)!;
        (GlobalConfig.DigLuck, GlobalConfig.DigGoldShare) = (1e6f, 0.5f / soldier.piecePrice);
        Click(Global.UIManager.GetUIBaseWindow(Cave)!, "panel_bottom/speed_dig");
        ShowBoxRudivPlayerEntity? helper = null;
        // Helpers arrive and are loaded over many steps, so the first one that is showing is kept
        // for the strokes below.
        StepUntil(() => (helper = cave.totalPlayerLst.OfType<ShowBoxRudivPlayerEntity>().FirstOrDefault(static each => each.IsShowing)) != null, Long);
        int gold = Player.gold;
        // The strokes are raised by hand with no steps between, so their number is exact. Eight
        // halves make 4 coins, which requires that fractions are added up and not dropped.
        for (int i = 0; i < 8; i++) helper!.OnAnimationEvent(DefineAnimEvents.DigEvent);
        Assert.Equal(gold + 4, Player.gold);
        (GlobalConfig.DigLuck, GlobalConfig.DigDiamonds) = (0, 3);
        int diamonds = Player.diamond;
        // With DigLuck at 0 a single stroke brings the 3 diamonds.
        helper!.OnAnimationEvent(DefineAnimEvents.DigEvent);
        Assert.Equal(diamonds + 3, Player.diamond);
        Assert.Empty(Faults);
    }

    /// <summary>He finds it again when they have gone; and nobody laughs any more where they stood.</summary>
    [Fact]
    public void HelpersLeaveInTheGroundWhatTheOldManWasJustLifting()
    {
        var cave = WatchTheOldManDig();
        Player.DiggingBox.Countdown = 0.1f;
        // haveBox marks the moment of lifting, in which the helpers are called.
        StepUntil(() => cave.haveBox, Long);
        cave.PlaySpeedUpDig();
        cave.SetAnimSpeed(100_000); // their minute passes before they are loaded
        Runtime.Steps(1);
        // The normal speed returns after one step; otherwise the digging that follows would race
        // as well.
        cave.SetAnimSpeed(1);
        StepUntil(() => cave.runtimeState == EBoxCaveState.Dig, Long);
        Pass(3);
        foreach (var helper in cave.totalPlayerLst.OfType<ShowBoxRudivPlayerEntity>())
        {
            var seen = Camera.Main!.WorldToScreen(helper.position + new Vector3(0, 0.8f, 0));
            // The helpers are still in the list after leaving, so each is tried alone at the point
            // where he would be seen, and must not be found.
            Assert.Null(HomeTouch.Find([helper], new Vector2(seen.X, seen.Y)));
        }
        // The box must still be in the ground: shortening its countdown again leads to the same
        // offer.
        Player.DiggingBox.Countdown = 0.1f;
        StepUntil(() => Shows(Global.UIManager.GetUIBaseWindow(Cave)!, "panel_box_anim"), Long);
        Assert.Empty(Faults);
    }
}
