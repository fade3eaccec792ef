/*
 * Drives the merge stage as a player would, by clicking paths in its window and stepping the game
 * until a state, a text or a window shows up. Each test calls StartHome and then Enter, which
 * gives a soldier and his pieces, lets the test alter the save, changes the battle state and opens
 * the windows. Results are read from Player, which holds money, cups and levels, and from Stage,
 * which holds the soldiers, the coin and the tree. Several tests end by checking that Faults
 * stayed empty.
 */
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game.Tests.Home;

/// <summary>The merge stage with its real soldiers and visitors, played through its window.</summary>
public class MergeTests : WindowTest
{
    const string Path = DefineUIName.UI_GAME_MERGE;
    const string Start = "panel_bottom/panel_states/state_level_up", Gather = "panel_bottom/panel_states/state_gather";
    const int First = 1, Second = 2, Third = 3;

    static readonly string[] needed =
    [
        "/soldiers/remote", "/soldiers/fix", "/soldiers/kid", "box_5", "/actors/bird", "/actors/coin", "/actors/tree", "merge",
        "data/animations/",
    ];

    protected override bool Needs(string path) => needed.Any(path.Contains);

    /// <summary>
    /// The entity may be null outside the merge stage, which the ! hides, so this is to be read
    /// after Enter.
    /// </summary>
    static MergeEntity Stage => Global.BattleManager.mergeEntity!;

    /// <summary>
    /// Puts the given soldier on the stage with the given number of pieces and returns the merge
    /// window once it can be used. AddProp adds to what the save holds, so 28 pieces for a soldier
    /// without any make a ring of 28.
    /// </summary>
    static UIGameMerge Enter(int soldier, int pieces, Action? before = null)
    {
        var row = Tables.soldierConfig.GetItem(soldier)!;
        if (Player.GetPlayer(soldier) == null) Player.AddPlayer(soldier);
        Player.AddProp(row.pieceId, pieces);
        (Player.lastSelectPlayer, Player.FirsttoMergeui) = (soldier, true);
        // Runs after the soldier and his pieces exist and before the stage is entered, so a test
        // can overwrite saved values here and the stage starts from them.
        before?.Invoke();
        bool isThere = false;
        Global.BattleManager.ChangeState(EBattleState.Merge, (_, _) => isThere = true);
        StepUntil(() => isThere);
        Open<UIGameTop>(DefineUIName.UI_GAME_TOP, "type", 0);
        var window = Open<UIGameMerge>(Path);
        // Models may arrive later than the soldiers. Without this wait a test could touch one
        // whose RenderObject is still null; with no soldiers at all the condition holds at once.
        StepUntil(() => Stage.showPlayerEntities.TrueForAll(static soldier => soldier.RenderObject != null));
        return window;
    }

    void StartHome() => StartHome(DoAllGuides);

    /// <summary>
    /// Five pieces make five soldiers, and a duel removes one of them, so four duels leave the one
    /// who rises. With one normal and one temporary group, two pairs of fighters can be busy at the
    /// same time.
    /// </summary>
    [Fact]
    public void SoldiersDuelUntilOneRisesAndEveryPieceIsUsedOnce()
    {
        GameRandom.Seed(1);
        StartHome();
        (GlobalConfig.MergeNoramlGroupCount, GlobalConfig.MergeTempGroupCount) = (1, 1);
        // A damaged save knows no fight at all.
        var window = Enter(First, 5, static () => (Player.GetPlayer(First)!.remainNeedPieces, Player.GetPlayer(First)!.unlockAnimIndex) = (5, -1));
        StepUntil(() => Shows(window, Start));
        int gold = Player.gold, cups = Player.cup, piece = Tables.soldierConfig.GetItem(First)!.pieceId;
        Click(window, Start);
        Pass(0.5f);
        Click(window, "panel_bottom/panel_states/state_ad_group/btn_watch");
        List<float> speeds = [];
        // The speed is added after the click, so the list holds the result of each tap: 3 after
        // the first, 12 after the seventh, and then the text is gone.
        for (; Shows(window, "blink_text"); speeds.Add(Stage.animation_speed)) Click(window, "blink_text");
        Assert.Equal([3, 5, 7, 9, 11, 11, 12], speeds);
        int atOnce = 0;
        // The condition also takes a sample in each step, because the largest number of
        // simultaneous fighters cannot be read any more once the level has risen.
        StepUntil(() =>
        {
            atOnce = Math.Max(atOnce, Stage.showPlayerEntities.Count(static soldier => soldier.state.curState == (int)EShowMergePlayerState.Fight));
            return Player.GetPlayer(First)!.level == 2;
        }, 60 * 60);
        Assert.Equal(4, atOnce); // the help is a second pair
        Assert.Equal((0, 30, false), (Player.GetPropCount(piece), Player.GetPlayer(First)!.remainNeedPieces, Player.GetPlayer(First)!.isMerging));
        Assert.Equal(cups + GlobalConfig.MergePlayerCupBase, Player.cup);
        Assert.Equal(gold + 4 * 10, Player.gold); // four duels
        Pass(1);
        Assert.True(Stage.showPlayerEntities[0].forward.Z < -0.99f); // he cheers to the player
        WaitFor(DefineUIName.UI_GAME_PLAYER_LEVELUP);
        StepUntil(() => TextOf(Global.UIManager.GetUIBaseWindow(DefineUIName.UI_GAME_TOP)!, "panel_top/panel_cup/txt_count") == Player.cup.ToString());
        Assert.Empty(Faults);
    }

    /// <param name="before">How often he has had help; the first three times are free.</param>
    /// <param name="again">He paid with diamonds the last time, too.</param>
    [Theory]
    [InlineData(2, false, "state_ad_group/btn_watch")]
    [InlineData(3, false, "state_ad_group/btn_watch")]
    [InlineData(3, true, "state_buy_group/btn_buy")]
    public void HelpInAMergeCostsItsPriceOnce(int before, bool again, string button)
    {
        StartHome();
        var window = Enter(First, 5, () =>
        {
            // Replays earlier helps, since the price depends on how often one was paid. After two
            // the next is still free, after three it costs diamonds.
            for (int gift = 0; gift < before; gift++) Player.OnMergeGroupPaid(First);
            Player.AddDiamond(100, false);
            (Player.GetPlayer(First)!.remainNeedPieces, Player.isUseDiamondBuyMergeGroup) = (5, again);
        });
        StepUntil(() => Shows(window, Start));
        // Both are read before the click, because the help itself raises the price of the next
        // one: in the first row from 0 to a positive amount.
        var (diamonds, price) = (Player.diamond, Player.MergeGroupPrice(First));
        Click(window, Start);
        StepUntil(() => Shows(window, "panel_bottom/panel_states/" + button));
        Pass(0.5f);
        Click(window, "panel_bottom/panel_states/" + button);
        // btn_watch does not mean free help: the row with three earlier helps and no diamonds used
        // last time clicks it and still expects the price to be taken.
        Assert.Equal((diamonds - price, before == 3, true), (Player.diamond, price > 0, Player.GetPlayer(First)!.isAddSpeed));
        Assert.True(Player.MergeGroupPrice(First) > 0);
        Assert.False(Shows(window, "panel_bottom/panel_states/" + button));
    }

    [Fact]
    public void AMergeThatWasLeftBeforeItsEndIsEndedLater()
    {
        StartHome();
        // The save says that a merge is running and that one piece is needed, so the stage has to
        // finish it without a click on Start.
        var window = Enter(First, 1, static () => (Player.GetPlayer(First)!.remainNeedPieces, Player.GetPlayer(First)!.isMerging) = (1, true));
        const string help = "panel_bottom/panel_states/state_ad_group";
        StepUntil(() => Shows(window, help));
        StepUntil(() => Player.GetPlayer(First)!.level == 2);
        Assert.False(Player.GetPlayer(First)!.isMerging);
        Runtime.Steps(2);
        Assert.False(Shows(window, help)); // nobody pays for help that comes too late
        Assert.Empty(Faults);
    }

    /// <summary>
    /// The reward for rising is still pending when the choice moves to Third and back to First. The
    /// two selections must neither lose the level-up window nor open it twice.
    /// </summary>
    [Fact]
    public void AWinnerWhoIsChosenAgainWhileHeCelebratesGrowsOnce()
    {
        StartHome();
        var window = Enter(First, 1, static () =>
        {
            (Player.GetPlayer(First)!.remainNeedPieces, Player.GetPlayer(First)!.isMerging) = (1, true);
            Player.AddPlayer(Third);
        });
        StepUntil(() => Player.GetPlayer(First)!.level == 2);
        Runtime.Steps(2);
        window.SelectPlayer(Third, false, false);
        Pass(1.1f);
        window.SelectPlayer(First, false, false);
        WaitFor(DefineUIName.UI_GAME_PLAYER_LEVELUP);
        Close(DefineUIName.UI_GAME_PLAYER_LEVELUP);
        Pass(3);
        Assert.Null(Global.UIManager.GetUIBaseWindow(DefineUIName.UI_GAME_PLAYER_LEVELUP));
        Assert.Equal(2, Player.GetPlayer(First)!.GetShowAttrLevel(Tables.soldierShowLevelConfig.Of(First, 1)!.attrIndexes[0]));
        Assert.Empty(Faults);
    }

    [Fact]
    public void ADanceThatTakesHoursSaysHowMany()
    {
        StartHome();
        var window = Enter(First, 1, static () => Player.GetPlayer(First)!.unlockAnimRemainTime = 2 * 3600);
        StepUntil(() => Shows(window, "panel_unlock_anim"));
        Assert.Equal("02:00:00", TextOf(window, "panel_unlock_anim/panel_time/txt_unlock_time"));
    }

    [Fact]
    public void PointsThatASoldierStillHasAreOfferedWithHim()
    {
        StartHome();
        // No merge takes place here: the unspent point in the save is enough to open the level-up
        // window on entry.
        Enter(First, 1, static () => Player.GetPlayer(First)!.remainSkillPoint = 1);
        WaitFor(DefineUIName.UI_GAME_PLAYER_LEVELUP);
    }

    [Fact]
    public void ASlowTapBuysOnePieceAndAHeldButtonMany()
    {
        StartHome(static () => DoAllGuidesBut(EGuideType.FirstBuyPlayer1Piece));
        var window = Enter(First, 0, static () => Player.AddGold(100_000, false));
        var held = window.Object.Find(Gather + "/btn_buy")!.GetComponent<RepeatButton>()!;
        List<int> bought = [];
        // Presses of 3 and 14 steps are too short to repeat and leave the one purchase of the
        // click that follows the release. Thirty steps are long enough for a repeat, and the total
        // becomes two.
        foreach (int steps in (int[])[3, 14, 30])
        {
            int pieces = Player.GetPropCount(Tables.soldierConfig.GetItem(First)!.pieceId);
            held.OnPointerDown(new());
            Runtime.Steps(steps);
            held.OnPointerUp(new());
            Click(window, Gather + "/btn_buy");
            bought.Add(Player.GetPropCount(Tables.soldierConfig.GetItem(First)!.pieceId) - pieces);
        }
        Assert.Equal([1, 1, 2], bought);
        Assert.True(Player.GetGuideStatus(EGuideType.FirstBuyPlayer1Piece)); // no hand points there again
    }

    [Fact]
    public void WhoCannotPayGetsTheMissingSoldiersForABreak()
    {
        StartHome();
        Global.SDKManager.InitSdks(null, 0, "", null);
        // Ten pieces at this price use up the gold exactly, because the setup below fills the
        // purse to price and not by price.
        int price = 10 * GameDataManager.PiecePrice(Tables.soldierConfig.GetItem(Second)!, 1);
        var window = Enter(Second, 10, () => Player.AddGold(price - Player.gold, false));
        for (int i = 0; i < 10; i++) Click(window, Gather + "/btn_buy");
        Assert.Equal((0, true), (Player.gold, Shows(window, Gather + "/tip")));
        Click(window, Gather + "/btn_buy");
        Assert.False(Shows(window, Gather + "/tip")); // it would lie over the offer
        Click(window, Gather + "/ad_getall");
        // Ten pieces came with Enter, ten were bought, and the offer adds the ten that are still
        // short of 30, for one watched break.
        Assert.Equal((30, 30, 1), (Player.GetPropCount(Tables.soldierConfig.GetItem(Second)!.pieceId), Stage.showPlayerCount, Player.DailyWatchAdsTimes));
        StepUntil(() => Shows(window, Start));
    }

    [Fact]
    public void WhoLeavesBeforeASoldierAtTheTopHasBeenPaidIsNotToldOfALevelLater()
    {
        StartHome();
        Enter(First, 1, static () =>
        {
            // Makes a soldier with nothing left to raise: his level reaches PlayerMaxLevel and his
            // shown attributes are lifted by Highest - 1. The loop relies on IncreaseLevel raising
            // level, or it would not end.
            var soldier = Player.GetPlayer(First)!;
            (soldier.remainNeedPieces, soldier.isMerging) = (1, true);
            while (soldier.level < GlobalConfig.PlayerMaxLevel) soldier.IncreaseLevel();
            for (int i = 0; i < PlayerInfo.ShowAttributes; i++) soldier.IncreasePlayerShowAttrLevel(i, AttributeList.Highest - 1);
        });
        int cups = Player.cup;
        StepUntil(() => Player.cup > cups);
        Close(Path);
        Open<UIGameMerge>(Path);
        Pass(0.5f);
        Assert.Null(Global.UIManager.GetUIBaseWindow(DefineUIName.UI_GAME_PLAYER_LEVELUP));
    }

    [Fact]
    public void ATouchedSoldierGivesWayAndStandsAsBefore()
    {
        StartHome();
        Enter(Second, 20);
        Pass(1.5f);
        // The press has to reach the soldier and not a part of the window, so one is chosen whose
        // middle has no UI above it.
        var soldier = Stage.showPlayerEntities.First(static soldier => UiInput.Hit(Waist(soldier.RenderObject!.Object)) == null);
        var view = soldier.RenderObject!.Object;
        var (size, at) = (view.LocalScale, Waist(view));
        UiInput.Press(at);
        Runtime.Steps(8);
        Assert.NotEqual(size, view.LocalScale);
        UiInput.Release(at);
        Pass(1);
        Assert.Equal(size.Y, view.LocalScale.Y, 3);

        UiInput.Press(Waist(view));
        Runtime.Steps(8);
        Assert.NotEqual(size, view.LocalScale);
        // He disappears in the middle of the touch. The view may then belong to somebody else, so
        // the touch must stop writing its scale, and the 2 set below has to survive.
        soldier.OnDisappear();
        view.LocalScale = new(2); // by the next owner
        Runtime.Steps(8);
        Assert.Equal(2, view.LocalScale.Y);
        Assert.Empty(Faults);

        static Vector2 Waist(SceneObject view)
        {
            var seen = Camera.Main!.WorldToScreen(view.Position + new Vector3(0, 0.8f, 0));
            return new(seen.X, seen.Y);
        }
    }

    [Fact]
    public void TheCoinPaysUntilTheRingIsFull()
    {
        StartHome();
        var window = Enter(Second, 28);
        int gold = Player.gold;
        StepUntil(() => Player.gold > gold, 60 * 30);
        Runtime.Steps(2);
        Assert.NotEqual(Vector3.UnitZ, Stage.goldEntity!.forward); // it looks after whom it throws back
        var thrown = Stage.showPlayerEntities.Find(static soldier => soldier.state.curState == (int)EShowMergePlayerState.HandUpJumpRturn)!;
        StepUntil(() => thrown.state.curState == (int)EShowMergePlayerState.Idle);
        // The negated position without its height points to the centre of the ring. A dot product
        // above 0.99 allows him about 8 degrees of error.
        Assert.True(Vector3.Dot(thrown.forward, Vector3.Normalize(-thrown.position with { Y = 0 })) > 0.99f); // and he turns to it again

        Player.AddGold(100, false);
        Click(window, Gather + "/btn_buy");
        Click(window, Gather + "/btn_buy");
        Assert.Equal((30, true), (Stage.showPlayerCount, Stage.goldEntity == null));
        StepUntil(() => Shows(window, Start));
        gold = Player.gold;
        Pass(6);
        Assert.InRange(Player.gold - gold, 0, 3); // who was on his way still lands
        Assert.Empty(Faults);
    }

    [Fact]
    public void BoostsMakeTheCoinPayMoreAndMoreOftenForAWhile()
    {
        GameRandom.Seed(1);
        StartHome();
        Global.SDKManager.InitSdks(null, 0, "", null);
        Player.Guid_firsthangupbuff = false;
        var window = Enter(Second, 6);
        StepUntil(() => Shows(window, "Tip_block"));
        // Lets play go on for a fixed time and returns the gold gained, so the order of its calls
        // matters: each measures the boosts that are active just then.
        int Earned()
        {
            int gold = Player.gold;
            Pass(10);
            return Player.gold - gold;
        }
        int plain = Earned();
        Click(window, "Tip_block/addspeed");
        Assert.Equal(0, Player.DailyWatchAdsTimes); // the first one is a gift
        int often = Earned();
        Click(window, "Tip_block/addglod");
        Assert.Equal(1, Player.DailyWatchAdsTimes);
        int both = Earned();
        // The second boost has to multiply what the first one brings: with 10 plain, the first
        // must yield at least 21 and both together at least 43.
        Assert.True(often > 2 * plain && both > 2 * often, $"{plain} {often} {both}");
        // Moves time past the end of both boosts; the short Pass after it gives the window a
        // chance to offer them again.
        TestClock.Pass(600);
        Pass(1);
        Assert.True(Shows(window, "Tip_block/addspeed") && Shows(window, "Tip_block/addglod"));
        int after = Earned();
        Assert.True(after < often / 2, $"{after} after {often}");
        Click(window, "Tip_block/addspeed");
        Assert.Equal(2, Player.DailyWatchAdsTimes);
    }

    [Fact]
    public void ALearntDancePaysOnceAndTheNextOneBegins()
    {
        StartHome();
        Global.SDKManager.InitSdks(null, 0, "", null);
        var window = Enter(First, 1, static () => Player.GetPlayer(First)!.unlockAnimRemainTime = 1);
        var soldier = Player.GetPlayer(First)!;
        var (dances, gold, cups, diamonds) = (soldier.unlockAnimIndex, Player.gold + Player.GetUnlockMergeGold, Player.cup, Player.diamond);
        Player.OnUpdate(2);
        StepUntil(() => Shows(window, "panel_unlock_anim/btn_unlock"));
        Click(window, "panel_unlock_anim/btn_unlock");
        Click(WaitFor(DefineUIName.UI_GAME_PLAYER_NOTE), "root/panel_info/btn_unlock");
        Assert.Equal(
            (dances + 1, cups + 15, diamonds + GlobalConfig.UnlockAnimReward, gold),
            (soldier.unlockAnimIndex, Player.cup, Player.diamond, Player.gold));
        Pass(1);
        Assert.False(Shows(window, "panel_unlock_anim/btn_unlock"));
    }

    /// <summary>Whoever stayed where the tree met him would never jump again, and a tree that nobody hits would never fall.</summary>
    [Fact]
    public void WhoIsOnHisWayToTheCoinGoesHomeAndThenToTheTree()
    {
        StartHome();
        Enter(Third, 1);
        var soldier = Stage.showPlayerEntities[0];
        // The tree is called shortly after his jump has begun, the moment at which he is bound for
        // the coin and not standing on his place.
        StepUntil(() => soldier.state.curState == (int)EShowMergePlayerState.HandUpJump);
        Pass(0.3f);
        Tables.diamondConfig.Of(Third, 1)!.treetime = [0, 0];
        Stage.OnEnterTree();
        StepUntil(() => Stage.Visitor != null);
        StepUntil(() => soldier.position == soldier.showProperty.bornPosition, 60 * 2);
        StepUntil(() => soldier.state.curState == (int)EShowMergePlayerState.HandUpAttack, 60 * 2);
        // Keeps a second tree from coming soon after this one has fallen; otherwise the coin might
        // not return in time for the last wait.
        Tables.diamondConfig.Of(Third, 1)!.treetime = [999, 999];
        StepUntil(() => Stage.Visitor == null, 60 * 60); // it has fallen
        StepUntil(() => Stage.isHangupGold);
        Assert.Empty(Faults);
    }

    [Fact]
    public void TheBirdLosesItsBoxToTheCrowd()
    {
        StartHome();
        var window = Enter(First, 12, static () => Player.AddGold(-Player.gold, false));
        StepUntil(() => Global.BattleManager.birdSystemEntity.birdEntity != null, 60 * 60);
        StepUntil(() => Shows(window, "hangup/hpbg"), 60 * 10);
        StepUntil(() => Shows(window, "panel_box"), 60 * 120);
        Assert.False(Shows(window, "hangup/hpbg"));
        Assert.True(Player.gold > 0); // blows at it pay, too
        Click(window, "panel_box/boxcontent/panel_info/btn_unlock");
        WaitFor(DefineUIName.UI_GAME_BOXREWARDS);
        Assert.Equal(EBoxSource.Hang_up, Assert.Single(Player.boxDatas).Source); // and one like it to take home
        Assert.Empty(Faults);
    }

    /// <summary>It was offered for a break all the same, refused, and lost.</summary>
    [Fact]
    public void ABirdBringsNoBoxThatTheDayHasNoBreakFor()
    {
        StartHome();
        Tables.handupBOXConfig.Of(First, 1)!.birdtime = [1, 1];
        var window = Enter(First, 12, static () => Player.AddGold(-Player.gold, false));
        var visit = Global.BattleManager.birdSystemEntity;
        // The limit is set after the bird has arrived, which matters for the first visit alone:
        // later birds come when it has been reached already. One remaining health point lets the
        // next blow end the visit.
        void MeetABird()
        {
            StepUntil(() => visit.birdEntity != null);
            StepUntil(() => Shows(window, "hangup/hpbg"));
            Player.DailyWatchAdsTimes = GlobalConfig.DailyAdsLimit;
            visit.birdEntity!.surplusHP = 1;
            StepUntil(() => visit.birdEntity == null);
        }

        MeetABird(); // the last break is taken while it is here: what it has brought is his
        StepUntil(() => Shows(window, "panel_box"));
        Click(window, "panel_box/boxcontent/panel_info/btn_unlock");
        WaitFor(DefineUIName.UI_GAME_BOXREWARDS);
        Close(DefineUIName.UI_GAME_BOXREWARDS);
        for (int i = 0; i < 2; i++)
        {
            Player.AddGold(-Player.gold, false); // it comes to who cannot pay
            MeetABird();
            // Gives the box panel time to appear, since checking at once would pass even if it
            // were about to open.
            Pass(2);
            Assert.False(Shows(window, "panel_box"));
        }
        Assert.Empty(Faults);
    }
}
