/*
 * Plays the lottery from the home screen with real models, animations and map. A test calls
 * StartHome first, with an action that prepares the player if needed, then opens a window, clicks
 * it by the paths of its parts and waits for the window that should follow. The gacha window shows
 * its panel only some steps after opening, so tests wait for the panel before they click. Draw
 * counts and rest times are read from the player, and the duck from the battle manager.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game.Tests.Home;

/// <summary>The lottery with its real stage and its real duck.</summary>
public class DuckLotteryTests : WindowTest
{
    /// <summary>
    /// Path is a window's name here and hides System.IO.Path inside this class.
    /// </summary>
    const string Rewards = DefineUIName.UI_GAME_BOXREWARDS, Path = DefineUIName.UI_GAME_GACHA, Panel = "gacha_panel";

    protected override bool Needs(string path) => path is
        "data/models/actors/duck.prefab" or "data/animations/duck.controller" or "data/models/places/lottery.prefab" or "data/maps/lottery.bytes";

    /// <summary>
    /// There is a duck only once the lottery stage is up, so ask for it after the panel shows.
    /// </summary>
    static DuckMasterEntity Duck => Global.BattleManager.duckSystemEntity.duckEntity!;

    [Fact]
    public void ABreakPaysOneDrawWhoseShowCanBeHurried()
    {
        StartHome(() => Player.AddCup(60, false));
        var window = Open<UIGameGacha>(Path);
        Assert.False(Shows(window, Panel));
        StepUntil(() => Shows(window, Panel));
        Runtime.Steps(2);
        Assert.Equal((Vector3.Zero, (int)EDuckState.Idle), (Duck.RenderObject!.Object.Position, Duck.state.curState));

        Click(window, Panel + "/btn_gacha");
        // The draw is counted at the click, before its show has run.
        Assert.Equal((1, false), (Player.DuckMasterCount, Shows(window, Panel)));
        Runtime.Steps(2);
        // Each click adds one to the speed. At 5 the button disappears, so there is no sixth
        // speed.
        for (int speed = 2; speed <= 5; speed++)
        {
            Assert.True(Shows(window, "speed_up"));
            Click(window, "speed_up");
            Assert.Equal(speed, Duck.anim.animSpeed);
        }
        Assert.False(Shows(window, "speed_up"));

        WaitFor(Rewards);
        Close(Rewards);
        WaitFor(DefineUIName.UI_GAME_MAIN);
        Assert.Equal((null, EBattleState.Home), (Global.UIManager.GetUIBaseWindow(Path), Global.BattleManager.CurrentBattleState));
        // Hurrying the show and taking the rewards must not count as further draws.
        Assert.Equal(1, Player.DuckMasterCount);
    }

    [Fact]
    public void TheTrialIsOfferedOnceWhenAllPrizesCouldBeRead()
    {
        StartHome();
        int offers = 0;
        // One box with one prize, 5 gold; the wait below looks for that 5 on a card.
        List<List<BoxReward>> rewards = [[new(0, BoxReward.Gold, 5)]];
        var window = Open<UIGameBoxRewards>(Rewards, "rewards", rewards, "tryCarCallBack", (Action)(() => offers++));
        var cards = window.Object.Find("items_container")!;
        StepUntil(() => cards.Children.Any(static card => card.Find("Text")!.GetComponent<Engine.Ui.Text>()!.Content == "5"));
        Click(window, "img_bg"); // nobody reads faster for it
        Pass(1);
        Assert.Equal(0, offers);
        // The close button marks the end of the reading time, and the offer comes with it, not
        // with the closing.
        StepUntil(() => Shows(window, "btn_close"));
        Assert.Equal(1, offers);
        Click(window, "btn_close");
        Pass(3);
        Assert.Equal(1, offers);
    }

    [Fact]
    public void WhoLeavesWithoutADrawFindsWhatWaitsForHimAtHome()
    {
        StartHome(() =>
        {
            Player.SetGuideStatus(EGuideType.ThirdFight, true);
            Player.AddCup(60, false);
        });
        var window = Open<UIGameGacha>(Path);
        StepUntil(() => Shows(window, Panel));
        // No draw was made, so the text at home must show no rest time.
        Click(window, Panel + "/btn_close");
        WaitFor(DefineUIName.UI_GAME_LEVEL_ROAD);
        Assert.Equal("00:00", TextOf(Global.UIManager.GetUIBaseWindow(DefineUIName.UI_GAME_MAIN)!, "Top/Right/DuckMaster/Text"));
    }

    [Fact]
    public void TheDuckRestsBetweenDraws()
    {
        StartHome(Player.OnDuckFinish);
        var window = Open<UIGameGacha>(Path);
        StepUntil(() => Shows(window, Panel));
        const string cover = Panel + "/btn_gacha_disable";
        // Some seconds may pass before the text is read, so 01:00 and 00:50 to 00:59 will do.
        Assert.Matches("^0(1:00|0:5\\d)$", TextOf(window, cover + "/txt_time"));
        Click(window, Panel + "/btn_gacha");
        Assert.Equal(1, Player.DuckMasterCount);
        // Moves the stored time back by the whole rest instead of waiting for it.
        Player.DuckMasterTime -= 60;
        Runtime.Steps(2);
        Assert.Equal((false, "00:00"), (Shows(window, cover), TextOf(window, cover + "/txt_time")));
    }

    [Theory]
    [InlineData("8", 0, 5, 0)]
    [InlineData("7 9", 3, 0, 3)]
    [InlineData("-1", 0, 0, 0)]
    public void AllBoxesWithAWeightAreDrawnAndNoOthers(string boxes, params int[] weights)
    {
        StartHome();
        // Weights belong to boxes 7, 8, 9 in turn: "3, 0, 3" leaves 7 and 9. If all are zero, the
        // answer is -1.
        Tables.globalConfig.GetItem(1539)!.intArrData = [.. weights.Select((weight, i) => new List<int> { 7 + i, weight })];
        // With two equal weights, 60 draws miss a box so rarely that the test can rely on seeing
        // both.
        var drawn = Enumerable.Range(0, 60).Select(static _ => new SceneObject("lottery").AddComponent<UIGameGacha>().GetBoxId());
        Assert.Equal(boxes, string.Join(' ', drawn.Distinct().Order()));
    }

    [Fact]
    public void DevelopersStartMatchesWithValuesThatExist()
    {
        StartHome();
        Setting.config.debugAIInfo = Setting.config.enableGM = true;
        var window = Open<UIGameStart>(DefineUIName.UI_GAME_MAIN);
        void Type(string field, string text) => window.Object.Find("InputField_" + field)!.GetComponent<Engine.Ui.TextField>()!.Content = text;
        Type("car", "999");
        Type("aiLevel", "-5");
        Type("addPId", "999");
        Type("cupNum", "many");
        // The fields are read only in this call, so all must be filled before it.
        window.ReadFields();
        var manager = Global.BattleManager;
        // Numbers too high fall back to the last that exists, here one more than the number of
        // cars and the last soldier's id. Text that is no number gives 0.
        Assert.Equal((Tables.carConfig.dataLst.Count + 1, Tables.soldierConfig.dataLst[^1].id, 0), (manager.UserId, manager.AddPIndex, manager.CupNum));
        Assert.Equal(Tables.cupRankCofnig.GetRankConfigItem(false, -1)!.basicAILevel, manager.AILevel);
    }
}
