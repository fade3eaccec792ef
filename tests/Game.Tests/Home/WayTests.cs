namespace Game.Tests.Home;

/// <summary>All rooms of home; only the duck is in his, since he shows his window.</summary>
public class WayTests : WindowTest
{
    protected override bool Needs(string path) =>
        path.StartsWith("data/models/places/") || path.StartsWith("data/maps/") || path is "data/models/actors/duck.prefab" or "data/animations/duck.controller";

    [Fact]
    public void EachButtonOfHomeLeadsSomewhereAndFromThereOneLeadsBack()
    {
        const string fromRoom = "panel_bottom/btn_close", fromChoice = "CloseAnchor/Close";
        (string Button, string Window, string Back)[] ways =
        [
            ("Middle/CarSelect", DefineUIName.UI_CAR_SELECT, fromChoice),
            ("Middle/ModeSelect", DefineUIName.UI_MODE_SELECT, fromChoice),
            ("CupBtn", DefineUIName.UI_GAME_LEVEL_ROAD, "main_panel/close_button"),
            ("Top/UserInfo/UserNamgBg", DefineUIName.UI_SETTING, "BottomContainer/Close"),
            ("Top/Right/LoginPrize", DefineUIName.UI_LOGIN_PRIZE, "root/btn_close"),
            ("Battle", DefineUIName.UI_GAME_MERGE, fromRoom),
            ("FixStation", DefineUIName.UI_GAME_FIX, fromRoom),
            ("Box/Box", DefineUIName.UI_GAME_BOX_CAVE, fromRoom),
            ("Top/Right/DuckMaster/DuckIcon", DefineUIName.UI_GAME_GACHA, "gacha_panel/btn_close"),
        ];
        StartHome(() =>
        {
            DoAllGuides();
            Player.AddCup(60, false);
            Player.AddCar(1, false);
            SettleCupRoad();
        });
        Global.BattleManager.GoHome();
        Click(WaitFor(DefineUIName.UI_GAME_MAIN), "Middle/StartGame"); // the first touch shows what can be chosen
        foreach (var (button, window, back) in ways)
        {
            var home = WaitFor(DefineUIName.UI_GAME_MAIN);
            StepUntil(() => Shows(home, button));
            Click(home, button);
            var there = WaitFor(window);
            StepUntil(() => Shows(there, back));
            ClickUntilItCloses(there, back);
        }
        WaitFor(DefineUIName.UI_GAME_MAIN);
        Assert.Empty(Faults);
    }
}
