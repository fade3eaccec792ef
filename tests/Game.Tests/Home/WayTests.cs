/*
 * Clicks through the main window's buttons to the windows and rooms behind them and back again,
 * and starts a match in which a finger steers the car. Both tests prepare the player in StartHome,
 * then call GoHome and wait for the main window before the first click. The first runs down a
 * table of ways, the second follows one press from touch to release.
 */
using System.Numerics;
using Engine;
using Engine.Ui;

namespace Game.Tests.Home;

/// <summary>All rooms of home and the arenas, empty but for the duck, who shows the lottery's window.</summary>
public class WayTests : WindowTest
{
    static readonly string[] needed = ["data/models/places/", "data/models/arenas/", "data/maps/", "actors/duck", "animations/duck"];

    protected override bool Needs(string path) => needed.Any(path.Contains);

    [Fact]
    public void EachButtonOfHomeLeadsSomewhereAndFromThereOneLeadsBack()
    {
        const string fromRoom = "panel_bottom/btn_close", fromChoice = "CloseAnchor/Close";
        // A room replaces the main window, while the other windows open above it.
        const bool aRoom = true, overHome = false;
        (string Button, string Window, string Back, bool IsRoom)[] ways =
        [
            ("Middle/CarSelect", DefineUIName.UI_CAR_SELECT, fromChoice, overHome),
            ("Middle/ModeSelect", DefineUIName.UI_MODE_SELECT, fromChoice, overHome),
            ("CupBtn", DefineUIName.UI_GAME_LEVEL_ROAD, "main_panel/close_button", overHome),
            ("Top/UserInfo/UserNamgBg", DefineUIName.UI_SETTING, "BottomContainer/Close", overHome),
            ("Top/Right/LoginPrize", DefineUIName.UI_LOGIN_PRIZE, "root/btn_close", overHome),
            ("Battle", DefineUIName.UI_GAME_MERGE, fromRoom, aRoom),
            ("FixStation", DefineUIName.UI_GAME_FIX, fromRoom, aRoom),
            ("Box/Box", DefineUIName.UI_GAME_BOX_CAVE, fromRoom, aRoom),
            ("Top/Right/DuckMaster/DuckIcon", DefineUIName.UI_GAME_GACHA, "gacha_panel/btn_close", aRoom),
        ];
        StartHome(() =>
        {
            // Only the guide for choosing a car is left open, so the first click on the start
            // button completes it instead of starting a match.
            DoAllGuidesBut(EGuideType.ChooseCar);
            Player.AddCup(60, false);
            Player.AddCar(1, false);
            SettleCupRoad();
        });
        Global.BattleManager.GoHome();
        Click(WaitFor(DefineUIName.UI_GAME_MAIN), "Middle/StartGame"); // the first touch shows what can be chosen
        foreach (var (button, window, back, isRoom) in ways)
        {
            var home = WaitFor(DefineUIName.UI_GAME_MAIN);
            // After coming back a button may need some steps until it is shown, and a click before
            // that would miss it.
            StepUntil(() => Shows(home, button));
            Click(home, button);
            var there = WaitFor(window);
            StepUntil(() => Shows(there, back));
            // The window's name stands on both sides only to tell in a failure which way broke.
            Assert.Equal((window, !isRoom), (window, IsOpen(DefineUIName.UI_GAME_MAIN)));
            if (window is DefineUIName.UI_GAME_MERGE or DefineUIName.UI_GAME_FIX) Assert.True(IsOpen(DefineUIName.UI_GAME_TOP)); // what he can spend
            ClickUntilItCloses(there, back);
        }
        WaitFor(DefineUIName.UI_GAME_MAIN);
        Assert.True(Player.GetGuideStatus(EGuideType.ChooseCar)); // no hand points there again
        Assert.Empty(Faults);
    }

    [Fact]
    public void TheStartLeadsToAMatchWhereTheCarFollowsTheFinger()
    {
        const int trial = 5;
        StartHome(DoAllGuides);
        // The trial car must be set before the start. It is used up by entering the match, so
        // nothing is left of it below.
        Player.SetTrialCar(trial);
        Framework.Setting.config.enableDebugShoot = true; // nobody rams him
        Global.BattleManager.GoHome();
        ClickUntilItCloses(WaitFor(DefineUIName.UI_GAME_MAIN), "Middle/StartGame"); // the first touch may show what can be chosen
        WaitFor(DefineUIName.UI_BATTLE_CONTROL);
        Pass(1);
        var (match, own) = (Global.BattleManager.BattleEntity!.runtime, BattleEntity.Self!);
        Assert.Equal((trial, true), (own.config!.id, Player.GetTrialCar == null)); // for one match
        Assert.False(match.isRunLogic); // nothing happens before a newcomer has driven
        Assert.Same(Player.players, own.runtime.playerInfos); // who comes aboard fights at the level that the player gave him
        Vector2 thumb = new(270, 300);
        // The press needs a step of its own, so that the point from which the moves are measured
        // is taken before the finger moves.
        UiInput.Press(thumb);
        Runtime.Step();
        // The finger's Y becomes Z in the world. Turning from right to up also shows that a held
        // finger can change the direction.
        foreach (var way in (Vector2[])[Vector2.UnitX, -Vector2.UnitY])
        {
            var before = own.position;
            UiInput.Move(thumb + way * 50);
            Pass(1);
            Assert.Equal(way, own.input.moveDir);
            // Measured along the wanted direction only, so drifting sideways does not count as
            // driving.
            Assert.True(Vector3.Dot(own.position - before, new(way.X, 0, way.Y)) > 1);
        }
        Assert.True(match.isRunLogic);
        UiInput.Release(thumb);
        Pass(3);
        Assert.Equal(0, own.move.MoveSpeed);
    }
}
