/*
 * Checks the windows shown during and after a match, the cards of opened boxes and the cup road,
 * both in what they show and in what the player owns afterwards. A window test starts home with
 * StartWith or StartHome, opens its window, feeds it through events or static calls and lets time
 * pass before it reads texts and places. Speakers and cars are placed relative to the main camera,
 * so that their place in the picture is known. Player, Tables, Global and BattleEntity.Self are
 * shared state, which is why the tests set the battles, boxes and cups they depend on.
 */
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game.Tests.Match;

/// <summary>The windows of a match, its result, and what is won.</summary>
public class MatchWindowTests : WindowTest
{
    const string Result = DefineUIName.UI_GAME_OVER, Controls = DefineUIName.UI_BATTLE_CONTROL;
    const string Rewards = DefineUIName.UI_GAME_BOXREWARDS, Road = DefineUIName.UI_GAME_LEVEL_ROAD;

    /// <summary>
    /// The player is prepared inside the callback of StartHome. All guides count as done here, so a
    /// test about lessons has to call StartHome itself.
    /// </summary>
    void StartWith(int battles, int boxes = 0) => StartHome(() =>
    {
        DoAllGuides();
        Player.BattleTotalNum = battles;
        for (int i = 0; i < boxes; i++) Player.AddNewBox(1, EBoxSource.Battle);
    });

    // ---- controls

    [Fact]
    public void KillsAreToldOneAfterAnotherInTheirOrder()
    {
        StartWith(1);
        var window = Open<UIBattleControl>(Controls);
        string[] dead = ["甲", "乙", "丙"];
        // All three are sent before the first step, so the window has to keep the later ones until
        // the earlier ones have been shown.
        foreach (string name in dead) Tell("killerName", "我", "killerGroup", 0, "deadName", name, "deadGroup", 11);
        // A message without a dead player must neither show a tip, which would add a fourth name
        // to the list, nor leave a fault.
        Tell("killerName", "谁");
        List<string> told = [];
        for (int i = 0; i < 900; i++)
        {
            Runtime.Step();
            if (!Shows(window, "panel_top/img_tips")) continue;
            string name = TextOf(window, "panel_top/img_tips/txt_dead");
            // A tip stays for many steps, so a name is taken down only when it differs from the
            // last one. On the empty list LastOrDefault gives null, which lets the first name in.
            if (told.LastOrDefault() != name) told.Add(name);
        }
        Assert.Equal(dead, told);
        Assert.Empty(Faults);

        static void Tell(params object[] what) =>
            Global.UIManager.SendEvent(EUIOption.Refresh, Controls, UIParam.Require(["type", 3, .. what]));
    }

    [Fact]
    public void TheStarsToBeatAreThoseOfALivingRival()
    {
        StartWith(1);
        var window = Open<UIBattleControl>(Controls);
        var world = new BattleEntity { runtime = { countDownActive = true } };
        // The cars have 1, 2 and 3 stars. The first is his own and the third is set to dead below,
        // which leaves 2 as the number to beat.
        for (int stars = 1; stars <= 3; stars++) world.totalCarLst.Add(new(Player.lastSelectCar, stars) { match = { starNum = stars } });
        BattleEntity.Self = world.totalCarLst[0];
        world.totalCarLst[2].SetNextState((int)ECarState.Dead);
        UIBattleControl.Tell(UIBattleControlEventId.OnRefresh, world);
        Pass(0.1f);
        Assert.Equal("2", window.Object.FindDeep("txt_rivalStars")!.GetComponent<Text>()!.Content);
    }

    /// <summary>The drawn stick would be a second one beside his own.</summary>
    [Fact]
    public void TheDrivingLessonFadesOnceHeDrives()
    {
        StartWith(0);
        var window = Open<UIBattleControl>(Controls);
        var lesson = window.Object.Find("guide_finger_panel")!;
        // An inactive panel counts as 0, and one without a CanvasGroup is drawn in full and counts
        // as 1.
        float Shown() => lesson.IsActive ? lesson.GetComponent<CanvasGroup>()?.Alpha ?? 1 : 0;
        Pass(5);
        Assert.Equal(1, Shown());
        UIBattleControl.HideLesson();
        // The fade takes about three seconds: half is left after 1.5, and nothing after 1.5 + 1.6
        // = 3.1.
        Pass(1.5f);
        Assert.InRange(Shown(), 0.4f, 0.6f);
        Pass(1.6f);
        Assert.Equal(0, Shown());
    }

    /// <summary>In the middle of the picture, unless said otherwise.</summary>
    static SceneObject AddSpeaker(float right = 0, float up = 0)
    {
        // The shifts follow the camera's own axes, so right and up are meant as seen in the
        // picture. The tests use 90 to the right for a speaker who is out of it.
        var camera = Global.UIManager.mainCamera!.Object;
        return new("speaker") { Position = camera.Position + camera.Forward * 30 + camera.Right * right + camera.Up * up };
    }

    /// <summary>
    /// Hidden bubbles can remain as children of the window, so only active ones count. The order of
    /// the children is kept, and tests rely on the words said first coming first.
    /// </summary>
    static IEnumerable<SceneObject> BubblesOf(UIPlayerInfo window) => window.Object.Children.Where(static bubble => bubble.ActiveSelf);

    [Fact]
    public void BubblesStayWithTheirSpeakersAndOffEachOther()
    {
        StartWith(0);
        var window = Open<UIPlayerInfo>(DefineUIName.UI_PLAYER_INFO);
        SceneObject first = AddSpeaker(), second = AddSpeaker(right: 0.5f);
        UIPlayerInfo.Say(EBattleGuideType.TakePeople, 90000, 3, first, -200);
        UIPlayerInfo.Say(EBattleGuideType.Attack, 90007, 0, second, -200);
        UiRect[] Bubbles() => [.. BubblesOf(window).Select(static bubble => bubble.GetComponent<UiRect>()!)];
        Pass(1);
        var bubbles = Bubbles();
        Assert.Equal(2, bubbles.Length);
        // Two boxes are clear of each other if, on one axis at least, their places are half the
        // sum of their sizes apart. Widths of 200 and 100 need 150.
        var (apart, room) = (bubbles[0].Object.LocalPosition - bubbles[1].Object.LocalPosition, (bubbles[0].Size + bubbles[1].Size) / 2);
        Assert.True(MathF.Abs(apart.X) >= room.X || MathF.Abs(apart.Y) >= room.Y, $"{apart} {room}");

        first.Position = AddSpeaker(right: 90).Position; // out of the picture
        Pass(0.1f);
        Assert.Equal([bubbles[1]], Bubbles());
        first.Position = second.Position;
        Pass(0.1f);
        Assert.Equal(2, Bubbles().Length);
        // The time of the first words also runs while their speaker is out of the picture: 1 + 0.1
        // + 0.1 + 2 = 3.2 seconds is past their 3. The other words were said with 0 and stay until
        // silenced.
        Pass(2);
        Assert.Equal([bubbles[1]], Bubbles()); // his time is over
        UIPlayerInfo.Silence(EBattleGuideType.None);
        Assert.Empty(Bubbles());

        // At the upper edge the words hang below their speaker; the next one has them above himself again.
        foreach (var (up, side) in new[] { (11, -1), (0, 1) })
        {
            var speaker = AddSpeaker(up: up);
            // Words of the same kind replace the earlier ones: in the second round the first three
            // seconds are not over, and still there may be only one bubble.
            UIPlayerInfo.Say(EBattleGuideType.TakePeople, 90000, 3, speaker, -200);
            Pass(0.5f);
            var place = Global.UIManager.ConvertWorldPos2UIPos(speaker.Position, window.GetComponent<UiRect>()!);
            var way = Assert.Single(Bubbles()).Object.LocalPosition - place;
            // The side is the expected sign, so one range serves both cases: an offset of -120
            // below the speaker times -1 is 120.
            Assert.InRange(way.Y * side, 50, 250);
        }
    }

    /// <summary>In the middle of the picture.</summary>
    static CarEntity AddOwnCar()
    {
        var (car, camera) = (new NormalCarEntity(Player.lastSelectCar, 1), Global.UIManager.mainCamera!.Object);
        car.CreateRenderObject<CarRenderObject>(EEntityType.Car);
        car.SetPosition(camera.Position + camera.Forward * 30);
        return BattleEntity.Self = car;
    }

    /// <summary>Who has picked up nobody yet has nobody aboard to tell him.</summary>
    [Fact]
    public void AnEmptyCarIsWarnedOfFallingGround()
    {
        StartWith(0);
        var window = Open<UIPlayerInfo>(DefineUIName.UI_PLAYER_INFO);
        var (world, own, guide) = (new BattleEntity(), AddOwnCar(), Global.BattleGuideManager);
        (world.map.mapRect, world.map.mapSlicingRect) = (new(99, 99, 99, 99), default);
        guide.OnStart([]);
        // Nobody was added to the car, and a single update has to be enough for the warning.
        guide.OnUpdate(world, own);
        Pass(1);
        Assert.Contains("塌", Assert.Single(BubblesOf(window)).GetComponentsInChildren<Text>().Single().Content);
    }

    /// <summary>Whoever drives up to a soldier sees him slide past names and other words: his own leapt from one side of him to the other.</summary>
    [Fact]
    public void WordsThatBrushSomethingStayWhereTheyAre()
    {
        StartWith(0);
        var window = Open<UIPlayerInfo>(DefineUIName.UI_PLAYER_INFO);
        // With a time of 0 these words last for the whole test. The passer starts at -6 and moves
        // 100 times 0.1 to the right, up to 4, close to this speaker at 6.
        UIPlayerInfo.Say(EBattleGuideType.Attack, 90000, 0, AddSpeaker(right: 6), -110);
        var passer = AddSpeaker(right: -6);
        UIPlayerInfo.Say(EBattleGuideType.TakePeople, 90000, 9, passer, -200);
        Pass(0.5f);
        // The lasting words were said first and the passer's last, so they are the first and the
        // last child.
        var (lasting, words) = (BubblesOf(window).First(), window.Object.Children.Last());
        bool brushes = false;
        for (int i = 0; i < 100; i++)
        {
            var before = words.LocalPosition;
            passer.Position += Global.UIManager.mainCamera!.Object.Right * 0.1f;
            Runtime.Step();
            // This is the leap that must not happen: a step moves the speaker by only 0.1, so his
            // words may not jump from one side of him to the other.
            Assert.InRange((words.LocalPosition - before).Length(), 0, 50);
            var (apart, size) = (Vector3.Abs(words.LocalPosition - lasting.LocalPosition), words.GetComponent<UiRect>()!.Size);
            brushes |= apart.X < size.X && apart.Y < size.Y;
        }
        // Had the two never come near each other, the limit on each step would prove nothing.
        Assert.True(brushes);
    }

    /// <summary>A soldier for whom there was no seat stood beside the car, and his words hid half of the player's name.</summary>
    [Fact]
    public void WordsThatStayLeaveThePlayersNameFree()
    {
        StartWith(0);
        var (window, bars) = (Open<UIPlayerInfo>(DefineUIName.UI_PLAYER_INFO), Open<UIHpBars>(DefineUIName.UI_HP_BAR));
        var camera = Global.UIManager.mainCamera!.Object;
        var own = AddOwnCar();
        UIHpBars.Refresh([own]);
        var passer = new SceneObject("speaker") { Position = own.position + camera.Up * 6 };
        UIPlayerInfo.Say(EBattleGuideType.PeopleHide, 90000, 0, passer, -200);
        Pass(0.5f);
        float hidden = 0;
        // The passer comes down from 6 above the car to the car itself in sixty steps, so his
        // words pass the height of the name plate on the way.
        for (int i = 0; i < 60; i++, passer.Position -= camera.Up * 0.1f)
        {
            UIHpBars.Refresh([own]);
            Runtime.Step();
            // The plate comes as its centre and half its size. Steps in which the plate or the
            // words are missing have nothing to compare.
            if (bars.OwnPlate is not var (plate, half) || BubblesOf(window).FirstOrDefault() is not { } words) continue;
            var apart = Vector2.Abs(new Vector2(words.LocalPosition.X, words.LocalPosition.Y) - plate);
            // On each axis the overlap is half the plate plus half the bubble minus the distance
            // of their centres. The plate is covered only where both values are positive.
            var common = half + words.GetComponent<UiRect>()!.Size / 2 - apart;
            // The covered share of the width times that of the height, each at most 1. With half a
            // width of 60 and an overlap of 30 the first is 30 / 60 / 2 = 0.25, and the worst step
            // is kept.
            if (common is { X: > 0, Y: > 0 }) hidden = MathF.Max(hidden, MathF.Min(common.X / half.X / 2, 1) * MathF.Min(common.Y / half.Y / 2, 1));
        }
        // The lower bound proves that the words did touch the plate; without it a bubble that
        // never came near would pass.
        Assert.InRange(hidden, 0.001f, 0.25f);
    }

    [Fact]
    public void WordsCanBeReadAlsoWhereThereIsNoRoomForThem()
    {
        StartWith(0);
        var window = Open<UIPlayerInfo>(DefineUIName.UI_PLAYER_INFO);
        var speaker = AddSpeaker();
        // The first and the last value of the enum are left out.
        var lessons = Enum.GetValues<EBattleGuideType>()[1..^1];
        int Seen() => BubblesOf(window).Count();
        foreach (int words in (int[])[90001, 90007]) // the second ones take as long as the first
        {
            foreach (var lesson in lessons) UIPlayerInfo.Say(lesson, words, 9, speaker, -200);
            Pass(1.5f);
            Assert.Equal(lessons.Length, Seen());
            // They make way for one another instead of lying in one pile.
            var places = BubblesOf(window).GroupBy(static bubble => Vector3.Round(bubble.LocalPosition / 9));
            // Dividing by 9 and rounding puts bubbles into cells nine units wide, and those in one
            // cell count as a pile. With twelve lessons at most four may share a cell.
            Assert.InRange(places.Max(static place => place.Count()), 1, lessons.Length / 3);
        }
        Pass(1);
        // Although they were said with 9, some words have to be gone 1.5 + 1 = 2.5 seconds after
        // the second round, but not all of them together.
        Assert.InRange(Seen(), 1, lessons.Length - 1);
    }

    /// <summary>
    /// Zero degrees points up and positive angles turn to the right. The corners lie at 45 and 135
    /// degrees whatever the shape of the screen, and between them the point moves evenly with the
    /// angle. So -22.5 is half way to the left corner: x is -0.5 * 500 = -250 and y is 900.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 1)]
    [InlineData(-22.5f, -0.5f, 1)]
    [InlineData(45, 1, 1)]
    [InlineData(90, 1, 0)]
    [InlineData(-135, -1, -1)]
    [InlineData(157.5f, 0.5f, -1)]
    [InlineData(180, 0, -1)]
    public void MarkersStandWhereTheWayLeavesTheScreen(float angle, float x, float y) =>
        Assert.True(Vector3.Distance(new(x * 500, y * 900, 0), UIHpBars.EdgePoint(angle, new(500, 900))) < 0.01f);

    /// <summary>Seven in nine seats, with a stranger among them, are more than there are badges for.</summary>
    [Fact]
    public void ASeventhFriendLeavesTheCrewItsBadge()
    {
        StartWith(0);
        var bars = Open<UIHpBars>(DefineUIName.UI_HP_BAR);
        var own = AddOwnCar();
        int six = 4 + own.baseComponent.comboConfig!.sequenceCombo.Count;
        // The marks are tried in turn on one car, each set before its refresh: -1 shows no badge,
        // the highest mark with a badge of its own shows one, and the mark beyond it must still
        // show one.
        Assert.Equal([false, true, true], new[] { -1, six, six + 1 }.Select(mark =>
        {
            own.runtime.comboMark = mark;
            UIHpBars.Refresh([own]);
            return bars.Object.GetComponentsInChildren<Image>(false).Any(static image => image.Object.Name == "img_combo");
        }));
    }

    /// <summary>
    /// What a kill brings ends at different times. The countdown left out a second when the car's speed or the crew's ended, and after a second
    /// kill two of them took turns.
    /// </summary>
    [Theory]
    [InlineData(70, "crew 6, car 4, car 3, car 2, car 1, crew 1, ")]
    [InlineData(235, "crew 6, crew 5, crew 4, crew 3, car 4, car 3, car 2")]
    public void OneCountdownAfterAnotherStandsOverTheCar(int secondKill, string expected)
    {
        StartWith(0);
        Global.BattleManager.OnInitHome(0, true, null);
        var bars = Open<UIHpBars>(DefineUIName.UI_HP_BAR);
        (Tables.languageConfig.GetItem(90014)!.text, Tables.languageConfig.GetItem(90012)!.text) = ("crew {0}", "car {0}");
        AttributeSystem.Init();
        var world = Global.BattleManager.BattleEntity!;
        // The loop below updates the buffs and the car directly instead of stepping the runtime,
        // so the length of a step has to be given to the world by hand.
        world.runtime.deltaTime = Clock.Step;
        int car = Player.lastSelectCar;
        var own = world.CreateSelfCarEntity(car, 1, AttributeSystem.DefaultCarInfos[car], AttributeSystem.DefaultPlayerInfos)!;
        own.AddPeopleToCar(world, Player.players.Keys.First(), -1);
        own.SetPosition(Global.UIManager.mainCamera!.Object.ToWorld(new(0, 0, 30)));
        UIHpBars.Refresh([own]);
        Give(CarEntity.CarKillBuff);
        own.AddBuffToPlayers(world, own.entityId, CarEntity.CrewKillBuff, EEffectGroup.SelfGroup, 0);
        List<string> told = [];
        for (int step = 1; step <= 390; step++)
        {
            // Given ahead of the update, the new buff already counts in this step.
            if (step == secondKill) Give(CarEntity.RepairKillBuff);
            BuffSystem.Update(world);
            own.OnUpdate(world);
            // Readings are taken in the middle of a second, at steps 30, 90 and so on to 390,
            // seven in all, so that a step of rounding at a full second changes nothing.
            if (step % 60 == 30) told.Add(Countdown());
        }
        // With the second kill at step 70 the seventh reading is empty, hence the comma at the end
        // of the expected text. The crew's time runs on unseen behind the car's: it reads 6 at
        // step 30 and 1 at step 330, five seconds later.
        Assert.Equal(expected, string.Join(", ", told));

        // Single also fails when two countdowns are visible at once or when the text is gone
        // altogether; an ended countdown is an empty text.
        string Countdown() => bars.Object.GetComponentsInChildren<Text>(false).Single(static text => text.Object.Name == "txt_buff").Content;
        void Give(int buff) => own.AddBuff(world, own.entityId, buff, EEffectGroup.SelfGroup, 0);
    }

    /// <summary>In a heap that is all that tells whose bar it is.</summary>
    [Fact]
    public void BarsAndMarkersHaveTheColourOfTheirCar()
    {
        // A line with an equals sign describes a sprite: its first word is the name and its fourth
        // the colour.
        var sprites = File.ReadLines(Path.Combine(Sources.Content, "sprites", "ui_battle", "more.txt"))
            .Where(static line => line.Contains('=')).Select(static line => line.Split(' '))
            .ToDictionary(static words => words[0], static words => Color.Parse(words[3]));
        for (int group = 0; group < 11; group++)
        {
            // Sprite names count from one and groups from zero, so group 0 has "1-1" and "ui_1".
            // The second kind is compared for ten groups only.
            var car = DefineConstant.ColorOf(group, DefineConstant.UI_NAME_COLOR);
            Assert.Equal(car, sprites[$"{group + 1}-1"]);
            if (group < 10) Assert.Equal(car, sprites[$"ui_{group + 1}"]);
        }
    }

    // ---- the result

    [Theory]
    [InlineData(300, 1, 300)]
    [InlineData(300, 2, 150)]
    [InlineData(300, 7, 100)]
    [InlineData(9_000_000, 1, 1_000_000)]
    [InlineData(9_000_000, 5, 1_000_000)] // never more than the winner
    public void GoldByPlace(int full, int place, int gold) => Assert.Equal(gold, GameDataManager.MatchGold(full, place));

    [Fact]
    public void TheRewardIsHisBeforeHeClosesAnythingAndOffersAddToIt()
    {
        StartWith(10, boxes: 1);
        // Taken before the window opens, because opening it already pays the reward.
        var (gold, cups) = (Player.gold, Player.cup);
        var window = Open<UIGameOver>(Result, "rank", 2);
        Pass(2);
        Assert.False(Shows(window, "btn_double_gold"));
        int shownGold = int.Parse(TextOf(window, "cup_bg/txt_gold_num")), shownCups = int.Parse(TextOf(window, "cup_bg/txt_cup_num"));
        // Nothing has been clicked yet, and the won box has already joined the one he had.
        Assert.Equal((gold + shownGold, cups + shownCups, 2), (Player.gold, Player.cup, Player.boxCount));
        Click(window, "btn_upgrade_reward");
        Click(window, "btn_cup");
        Assert.False(Shows(window, "btn_upgrade_reward") || Shows(window, "btn_cup"));
        Click(window, "btn_close");
        // The shown gold was paid on opening and the offers add it twice more: with 100 shown he
        // ends 300 richer. The box count stays 2, so the better box does not come as a third.
        Assert.Equal((gold + 3 * shownGold, cups + shownCups + 10, 2), (Player.gold, Player.cup, Player.boxCount));
        Assert.Equal(5, Player.boxDatas.Max(static box => box.BoxId));
        WaitFor(DefineUIName.UI_GAME_MAIN);
    }

    [Fact]
    public void ABubbleThatNobodySeesTakesNoRoom()
    {
        StartWith(0);
        var window = Open<UIPlayerInfo>(DefineUIName.UI_PLAYER_INFO);
        var speaker = AddSpeaker(up: -3);
        // Says the same words afresh, lets them settle and reads their place. Silencing them
        // afterwards gives the next call the same start.
        Vector3 Place()
        {
            UIPlayerInfo.Say(EBattleGuideType.Attack, 90007, 0, speaker, -200);
            Pass(1);
            var place = Assert.Single(BubblesOf(window)).LocalPosition;
            UIPlayerInfo.Silence(EBattleGuideType.Attack);
            return place;
        }
        var unseen = AddSpeaker(right: 90);
        UIPlayerInfo.Say(EBattleGuideType.TakePeople, 90000, 0, unseen, -200);
        // Despite its name this is measured while the unseen speaker's words still last. The
        // second measurement follows his removal, and equal places show that words outside the
        // picture push nothing aside.
        var alone = Place();
        unseen.Destroy();
        Assert.Equal(alone, Place());
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void NothingIsOfferedThatTheDayHasNoBreaksLeftFor(int left)
    {
        StartWith(10);
        // With 1 left the offers are there, and taking one uses up the day, so the others have to
        // go as well. With 0 left there are none from the start.
        Player.DailyWatchAdsTimes = GlobalConfig.DailyAdsLimit - left;
        var window = Open<UIGameOver>(Result, "rank", 2);
        Pass(2);
        Assert.Equal(left > 0, Shows(window, "btn_upgrade_reward") && Shows(window, "btn_cup"));
        if (left > 0) Click(window, "btn_cup");
        Pass(1);
        Assert.False(Shows(window, "btn_upgrade_reward") || Shows(window, "btn_double_gold") || Shows(window, "btn_cup"));
        // With no offer beside it, the close button stands in the middle.
        Assert.Equal(0, window.Object.Find("btn_close")!.GetComponent<UiRect>()!.AnchoredPosition.X);
    }

    [Fact]
    public void EachOfTheFirstThreeMatchesEndsItsLesson()
    {
        EGuideType[] lessons = [EGuideType.FirstFight, EGuideType.SecondFight, EGuideType.ThirdFight];
        // StartWith would mark all guides as done, and then the first comparison below would find
        // all three lessons learnt.
        StartHome();
        for (int learnt = 1; learnt <= lessons.Length; learnt++)
        {
            ClickUntilItCloses(Open<UIGameOver>(Result, "rank", 2), "btn_close");
            // Where keeps the order of the list, so this also fails if a match ends a later lesson
            // too early.
            Assert.Equal(lessons.Take(learnt), lessons.Where(Player.GetGuideStatus));
            WaitFor(DefineUIName.UI_GAME_MAIN);
            // Each result leads home, which is closed again before the next result is opened.
            Close(DefineUIName.UI_GAME_MAIN);
        }
    }

    [Fact]
    public void WithoutRoomForABoxOnlyTheGoldGrows()
    {
        StartWith(10, boxes: GlobalConfig.BoxCount);
        Player.InsertABTest = EABTest.TestA;
        int gold = Player.gold;
        var window = Open<UIGameOver>(Result, "rank", 2);
        Pass(2);
        int shown = int.Parse(TextOf(window, "cup_bg/txt_gold_num"));
        Click(window, "btn_double_gold");
        Pass(1);
        Assert.False(Shows(window, "shadow/glow")); // no box that he will not get
        Click(window, "btn_close");
        // The shown gold was paid on opening and the offer adds twice as much again, while the
        // full number of boxes stays as it was.
        Assert.Equal((gold + 3 * shown, GlobalConfig.BoxCount), (Player.gold, Player.boxCount));
    }

    [Fact]
    public void TheBoxOfATrialIsOpenedAtOnceAndNothingIsPaidTwice()
    {
        StartWith(10);
        int cups = Player.cup;
        var window = Open<UIGameOver>(Result, "rank", 1, "carTrial", true);
        Pass(2);
        int won = int.Parse(TextOf(window, "cup_bg/txt_cup_num"));
        Click(window, "box");
        // Read after the first click, so that whatever it paid is included. Neither the second
        // click nor closing may add to it.
        int gold = Player.gold;
        Click(window, "box");
        Click(window, "btn_close");
        // The count of 0 shows that the box was not put among his boxes to be opened later.
        Assert.Equal((gold, cups + won, 0), (Player.gold, Player.cup, Player.boxCount));
        WaitFor(Rewards);
        Close(Rewards);
        WaitFor(DefineUIName.UI_GAME_MAIN);
        Assert.Null(Global.UIManager.GetUIBaseWindow(Result));
    }

    // ---- boxes and the cup road

    static UIGameBoxRewards OpenCards(List<List<BoxReward>> rewards, List<int> boxes, Action<bool> leaves) =>
        Open<UIGameBoxRewards>(Rewards, "rewards", rewards, "boxId", boxes, "callback", leaves);

    [Fact]
    public void CardsCountWhatThePlayerHadAfterTheirBox()
    {
        StartWith(10);
        int piece = Tables.soldierConfig.GetItem(1)!.pieceId, needed = Player.GetPlayer(1)!.remainNeedPieces;
        // Leaves him one piece short, and this already includes what both boxes bring. With 10
        // needed he has 9; taking off two boxes of 2 pieces gives 5 before them, so the cards have
        // to read 7/10 and then 9/10.
        Player.AddProp(piece, needed - 1 - Player.GetPropCount(piece));
        // The key mark for soldier 1 carries no pieces and shows the same count as the card before
        // it.
        List<BoxReward> box = [new(0, BoxReward.Gold, 120), new(piece, 1, 2), new(1, BoxReward.KeyMark, 0)];
        bool? toWorkshop = null;
        var window = OpenCards([box, box], [3, 9], goes => toWorkshop = goes);
        var cards = window.Object.Find("items_container")!;
        List<string> Texts() => [.. cards.Children.Select(card => card.Find("Text")!.GetComponent<Text>()!.Content)];
        // The texts arrive over time, so the box counts as shown once there are three cards and
        // the last one has its text.
        StepUntil(() => Texts() is [_, _, { Length: > 0 }]);
        Assert.Equal(["120", $"{needed - 3}/{needed}", $"{needed - 3}/{needed}"], Texts());
        // The second box is still to come, so the cards cannot be closed yet.
        Assert.False(Shows(window, "btn_close"));
        StepUntil(() => Shows(window, "btn_close"));
        Assert.Equal(["120", $"{needed - 1}/{needed}", $"{needed - 1}/{needed}"], Texts());
        Click(window, "btn_close");
        // It starts as null, and Assert.False rejects null too, so this also proves that the
        // callback was called.
        Assert.False(toWorkshop);
        Assert.Empty(Faults);
    }

    [Fact]
    public void WhoGoesToTheCarOfAWonKeyLeavesTheRoomHoweverFastHeClosesTheCards()
    {
        StartWith(10);
        // The car has to be one he does not own yet, so that its key leads to a question.
        int key = Tables.carConfig.dataLst.First(static car => car.propId >= 3001 && Player.GetCar(car.id) == null).propId;
        bool? toWorkshop = null;
        var window = OpenCards([[new(key, BoxReward.Key, 1)]], [3], goes => toWorkshop = goes);
        StepUntil(() => Shows(window, "btn_close"));
        Click(window, "btn_close"); // the question about the key is not there yet
        var question = WaitFor(DefineUIName.UI_GET_KEY);
        Pass(1);
        Click(question, "contentObject/btn_unlock");
        // The answer need not reach the callback at the click itself, so steps are run until it
        // has a value.
        StepUntil(() => toWorkshop != null);
        Assert.True(toWorkshop);
    }

    [Fact]
    public void WhatCanBeTakenShinesAlsoWhenTheCupRoadIsOpenedAgainAtOnce()
    {
        StartWith(10);
        Player.AddCup(100, false);
        for (int i = 0; i < 2; i++)
        {
            var window = Open<UIGameLevelRoad>(Road);
            List<UI3DEffect> Lights() => window.Object.GetComponentsInChildren<UI3DEffect>(includeInactive: false)
                .FindAll(static view => view.Object.Name == "flashModel");
            // TrueForAll holds for an empty list as well, so at least one light is required. The
            // second round opens the road right after it was closed, and its lights need their
            // render targets again.
            StepUntil(() => Lights() is { Count: > 0 } lights && lights.TrueForAll(static light => light.RenderTarget != null));
            Close(Road);
        }
    }

    [Fact]
    public void ClosingTheCupRoadTakesAllThatHasRoom()
    {
        StartWith(10);
        Open<UIMain>(DefineUIName.UI_GAME_MAIN);
        var boxes = Tables.cupRewardConfig.GetSortList().FindAll(static row => row.RewardType == ERankRewardType.Box);
        // These cups make the second box due as well as the first, while the loop below leaves a
        // single free place. One box fits and the other has to wait.
        Player.AddCup(boxes[1].cupCount, false);
        while (Player.boxCount < GlobalConfig.BoxCount - 1) Player.AddNewBox(1, EBoxSource.Battle);
        int gold = Player.gold;
        // Added up before the road opens, since the rewards no longer count as waiting once they
        // are taken.
        int waiting = Player.GetAllUnreceiveReward().Keys.Select(id => Tables.cupRewardConfig.GetItem(id)!)
            .Where(static row => row.RewardType == ERankRewardType.Gold).Sum(static row => row.rewardCount);
        void OpenAndClose(params object?[] param)
        {
            var window = Open<UIGameLevelRoad>(Road, param);
            StepUntil(() =>
            {
                // Clicked again in each step until the window is gone, as a single click may come
                // too early to close it.
                if (window.Exists()) Click(window, "main_panel/close_button");
                return !window.Exists();
            });
        }
        OpenAndClose("cup", 30);
        Assert.Equal(gold + waiting, Player.gold);
        // The box of the lower row took the free place, and only the second one is left.
        Assert.Equal([boxes[1].id], Player.GetAllUnreceiveReward().Keys);
        Assert.False(Player.HasRewardToTake); // so home does not open the road for it again
        Assert.Null(Global.UIManager.GetUIBaseWindow(DefineUIName.UI_CONFIRM)); // first the rewards fly
        WaitFor(DefineUIName.UI_CONFIRM);

        // Only the chest is left: who opens the road himself hears why he does not get it.
        Close(DefineUIName.UI_CONFIRM);
        OpenAndClose();
        WaitFor(DefineUIName.UI_CONFIRM);
    }

    /// <summary>It stood past the next reward before that was reached, and fell back with the last cup.</summary>
    [Fact]
    public void TheBarOfTheCupRoadRisesWithEveryCup()
    {
        StartWith(10);
        float before = 0;
        // The second round adds a single cup, and the bar has to be higher than after the 49
        // before it; staying level fails too.
        foreach (int cups in new[] { 49, 1 })
        {
            Player.AddCup(cups, false);
            var bar = Open<UIGameLevelRoad>(Road).Object.Find("main_panel/road/viewport/road_content/progress")!;
            float height = bar.GetComponent<UiRect>()!.Height;
            Assert.True(height > before, $"{height} after {before}");
            before = height;
            Close(Road);
        }
    }
}
