/*
 * Checks the rules of modes, matches and the battle tutorial on tables, models and two maps that
 * the constructor makes up. The constructor fills the tables before the managers are initialised
 * and the game data is loaded, and clears Errors last, so that tests see what they caused
 * themselves. Enter changes the mode and steps until it has begun; Learn goes further and leaves
 * one rival and a chosen set of finished lessons. Tests then write attributes, states or positions
 * directly, step the game or call the guide's OnUpdate by hand, and read the outcome from the
 * match's runtime or from CurGuideType.
 */
using System.Numerics;
using Engine;

namespace Game.Tests.Home;

/// <summary>Scene modes and matches with cars that have no models: the rules need none.</summary>
public class ModeTests : ShippedTest
{
    const int Arena = 1, HomeScene = 2, Broken = 3;

    readonly BattleManager manager;
    readonly Progress.TestClock clock = new();

    public ModeTests()
    {
        SyncSystem.Source = clock;
        manager = Balance.Arena.AddManagers(new SceneObject("Global"));

        Fill(Tables.globalConfig,
            Parameter(1001, 0),
            // a new player's car and soldier; fighters of damage among a random crew, and all of it
            Parameter(3001, 2), Parameter(3002, 1), Parameter(3035, 1), Parameter(3036, 4),
            // damage of opponents
            Parameter(3043, 0.1f), Parameter(3044, 2f), Parameter(3061, [0.5f, 0.1f]),
            // the camera; seconds without breaks
            Parameter(3050, [2, 1, 3]), Parameter(3093, 300), Parameter(3094, 60));
        Fill(Tables.carConfig, new CarConfigItem
        {
            id = 2, standPos = [default, Vector3.One], fixPos = [default, default], carModelId = [1], hpPercent = [0], scale = 1,
        });
        FillRows(Tables.carLevelConfig, 30, static level => new() { id = 2000 + level, hp = 100, moveSpeed = 10 });
        // Ids up to 3 are of kind 1 and the others of kind 2, which ACrewHasShootersFirst relies
        // on.
        FillRows(Tables.soldierConfig, 5, static id => new() { id = id, sType = 1, soldierKind = id <= 3 ? 1 : 2 });
        FillRows(Tables.soldierLevelConfig, 5, static id => new() { id = id * 1000 + 1, playerAttackDis = [1, 2] });
        FillModels();
        Fill(Tables.cupRankCofnig, new CupRankConfigItem { id = 1, rankId = 1, sceneID = Arena, titleSceneID = HomeScene, enemyLevel = [4, 4] });
        Fill(Tables.aiLevelConfig, new() { id = 0, damageValue = 1 }, new() { id = 1, damageValue = 1 });
        // Broken names a map that is not among the files shipped below, so opening it fails;
        // AMatchThatCannotOpenEndsAtHome needs that.
        Fill(Tables.sceneConfig, Scene(Arena, "arena"), Scene(HomeScene, "home"), Scene(Broken, "missing"));
        Ship(
            ("window", "data/scenes/s.scene", "<window/>"u8.ToArray()),
            ("bytes", "data/maps/arena.bytes", Map(6)),
            ("bytes", "data/maps/home.bytes", Map(0)));

        manager.UserId = 2;
        manager.Initialize();
        Global.MapObjectManager.Initialize();
        manager.BattleCamera.Init();
        Global.GameDataManager.Initialize();
        Global.GameDataManager.Load();
        AttributeSystem.Init();
        Errors.Clear();
    }

    /// <summary>
    /// Writes models 1 and 5 again with whatever is added, so a test that needs one more keeps
    /// those that the cars and scenes use.
    /// </summary>
    static void FillModels(params ModelConfigItem[] more) =>
        Fill(Tables.modelConfig,
        [
            new() { id = 1, resource = "data/models/none.prefab" },
            new() { id = 5, resource = "data/scenes/s.scene" },
            .. more,
        ]);

    /// <summary>
    /// With countdownNum 2 a match starts its clock of 30 seconds when two cars are left, as
    /// TheLastCarsHaveLimitedTime plays through.
    /// </summary>
    static SceneConfigItem Scene(int id, string map) => new()
    {
        id = id,
        modelId = 5,
        dataPath = $"data/maps/{map}.bytes",
        gameMapWidth = 20,
        gameMapHeight = 20,
        sliceCount = 0,
        countdownNum = 2,
        countdown = 30,
    };

    /// <summary>
    /// Makes a map with start places in a row, one unit apart, through MapInfo's own Write, so the
    /// bytes have the layout that the class itself produces. The rotation is set explicitly because
    /// a default quaternion is all zeros and no valid rotation.
    /// </summary>
    static byte[] Map(int cars)
    {
        var map = new MapInfo();
        for (int i = 0; i < cars; i++) map.robotPos.Add(new MapTransformInfo { pos = new(i, 0, 0), scale = Vector3.One, rot = Quaternion.Identity });
        var writer = new TableWriter();
        map.Write(writer);
        return writer.ToArray();
    }

    /// <summary>
    /// A match counts as entered when its callback has come or when its runtime has started,
    /// whichever is first; the other modes wait for the callback. &amp;&amp; binds tighter than ||,
    /// so the second half applies to Battle alone.
    /// </summary>
    void Enter(EBattleState state)
    {
        bool isThere = false;
        manager.ChangeState(state, (_, _) => isThere = true);
        StepUntil(() => isThere || state == EBattleState.Battle && manager.BattleEntity is { runtime.isStart: true });
    }

    [Fact]
    public void AModeThatHasEndedHearsNothingOfItsScene()
    {
        int home = 0, merge = 0;
        // Home is replaced before a step has run, so its callback must stay silent. Merge has no
        // scene to hand over: two nulls add 1, anything else would add 9 and show in the sum.
        manager.ChangeState(EBattleState.Home, (_, _) => home++);
        manager.ChangeState(EBattleState.Merge, (map, scene) => merge += map == null && scene == null ? 1 : 9);
        Runtime.Steps(50);
        Assert.Equal((0, 1, EBattleState.Merge, ECameraState.Merge), (home, merge, manager.CurrentBattleState, manager.BattleCamera.CurrentState));

        // Asking for the mode that already runs does not call back, so the count stays at 1.
        manager.ChangeState(EBattleState.Merge, (_, _) => merge++);
        Assert.Equal(1, merge);
        manager.ChangeState(EBattleState.BirdIdl, null);
        Assert.Equal(EBattleState.None, manager.CurrentBattleState);
    }

    [Fact]
    public void AMatchThatCannotOpenEndsAtHome()
    {
        // Home's scene is broken as well, so the way back must not depend on a scene that opens.
        Fill(Tables.cupRankCofnig, new CupRankConfigItem { id = 1, rankId = 1, sceneID = Broken, titleSceneID = Broken });
        manager.ChangeState(EBattleState.Battle, null);
        StepUntil(() => manager.BattleCamera.CurrentState == ECameraState.Home && manager.CurrentBattleState == EBattleState.Home);
        Assert.Contains("the scene 3 cannot be opened", Errors);
    }

    [Fact]
    public void AMatchStartsWithOneCarAPlaceAndEndsWithOneLeft()
    {
        Enter(EBattleState.Battle);
        var world = manager.BattleEntity!;
        var own = BattleEntity.Self!;
        Assert.Equal([0, 1, 2, 3, 4, 5], world.totalCarLst.Select(car => car.runtime.playerGroup).Order());
        // Nobody is unlocked: the opponents drive the first car.
        Assert.Equal((0.5f, 2), (own.GetAttribute(ECarAttribute.DamageValue), own.baseComponent.carConfig!.id));
        Assert.Equal(4, Global.GameDataManager.CurrentSelectedCar!.OpponentLevel);

        own.AddPeopleToCar(world, Tables.soldierConfig.dataLst[0].id, -1);
        var soldier = world.totalPlayerLst[^1];
        // Goes through a copy, because cars that disappear leave the list.
        foreach (var car in world.totalCarLst.ToArray())
            if (car != own) car.SetNextState((int)ECarState.Disappeared);
        Runtime.Steps(3);
        Assert.Equal((1, 1, true, ECameraState.Win), (world.runtime.result, world.runtime.rank, world.runtime.isGameOver, manager.BattleCamera.CurrentState));
        Assert.True(soldier.IsIn(EBattlePlayerState.Win));
    }

    /// <param name="easier">Matches left that are easier after a level.</param>
    /// <param name="harm">The share of their damage that his car takes.</param>
    [Theory]
    [InlineData(-1, 0, 5, 9, 0.7f)]
    [InlineData(2, 0, 0, 9, 0.5f)] // a newcomer meets gentle drivers
    [InlineData(-1, 3, 5, 1, 0.7f)]
    public void OpponentsAreAsStrongAsTheLastResultsAsk(int newcomer, int easier, int mind, int strength, float harm)
    {
        Fill(Tables.aiLevelConfig, [.. Enumerable.Range(0, 10).Select(static level => new AiLevelConfigItem { id = level, damageValue = 1 })]);
        // Health is 100 times the level, so a rival's HpMax of 900 shows that he drives at level
        // 9. The third row expects 100, the level 1 of an easier match, and sees its three easier
        // matches become two.
        FillRows(Tables.carLevelConfig, 30, static level => new() { id = 2000 + level, hp = 100 * level });
        var data = Global.GameDataManager;
        (data.NewerMatchCount, data.LevelUpplayertimes) = (newcomer, easier);
        (data.CurrentSelectedCar!.AILevel, data.CurrentSelectedCar.OpponentLevel) = (5, 9);
        (data.CurrentSelectedCar.DamageValue, data.PeopleDamageValue, data.DamageParam) = (0.8f, 0.5f, 0.4f);
        Enter(EBattleState.Battle);
        var rivals = manager.BattleEntity!.totalCarLst.Where(static car => car != BattleEntity.Self);
        Assert.Equal((mind, Math.Max(easier - 1, 0)), (manager.AILevel, data.LevelUpplayertimes));
        Assert.All(rivals, rival => Assert.Equal(100 * strength, rival.GetAttribute(ECarAttribute.HpMax)));
        Assert.Equal(harm, BattleEntity.Self!.GetAttribute(ECarAttribute.DamageValue), 0.001f);
    }

    [Theory]
    [InlineData(false, 2)]
    [InlineData(true, 1)]
    public void TheLastCarsHaveLimitedTime(bool rivalBurns, int rank)
    {
        Enter(EBattleState.Battle);
        var world = manager.BattleEntity!;
        var own = BattleEntity.Self!;
        foreach (var car in world.totalCarLst.Where(car => car != own).Take(4).ToArray()) car.SetNextState((int)ECarState.Disappeared);
        Runtime.Steps(3);
        Assert.Equal((true, false), (world.runtime.countDownActive, world.runtime.isGameOver));
        var rival = world.totalCarLst.First(car => car != own);
        // The star puts the rival ahead when time runs out, so the player comes second. If the
        // rival is already burning by then, the star no longer helps him and the player comes
        // first.
        rival.match.starNum = 1;
        // At 60 steps a second this stops about one second short of the 30, and the 60 steps
        // further down cross the end.
        Runtime.Steps(29 * 60);
        if (rivalBurns) rival.SetNextState((int)ECarState.Dead);
        Runtime.Steps(60);
        Assert.Equal((0, rank, true), (world.runtime.result, world.runtime.rank, world.runtime.isGameOver));
    }

    /// <summary>Whoever is called away during the first lesson finds his first match as he left it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheClockDecidesLongMatchesThatHaveBegun(bool hasBegun)
    {
        Enter(EBattleState.Battle);
        var runtime = manager.BattleEntity!.runtime;
        // Tells the match whether it has begun. While it is false the 181 seconds must not count,
        // or a player who was away would come back to a running countdown.
        runtime.isRunLogic = hasBegun;
        Runtime.Steps(181 * 60);
        Assert.Equal((hasBegun, false), (runtime.countDownActive, runtime.isGameOver));
    }

    /// <summary>Wrecks burn for a while before they are gone.</summary>
    [Theory]
    [InlineData(3, 3)]
    [InlineData(5, 2)]
    public void WhoeverDiedFirstIsBehind(int wrecks, int rank)
    {
        Enter(EBattleState.Battle);
        var world = manager.BattleEntity!;
        var own = BattleEntity.Self!;
        // The rivals die before the player. Three wrecks leave two rivals ahead of him and so rank
        // 3; with five nobody is left ahead, yet a lost match is ranked 2 and not 1.
        foreach (var car in world.totalCarLst.Where(car => car != own).Take(wrecks)) car.SetNextState((int)ECarState.Dead);
        own.SetNextState((int)ECarState.Dead);
        Runtime.Steps(2);
        Assert.Equal((6, -1, rank), (world.totalCarLst.Count, world.runtime.result, world.runtime.rank));
    }

    [Theory]
    [InlineData(9, false)]
    [InlineData(11, true)]
    public void LeavingForLongLosesTheMatch(float seconds, bool isLost)
    {
        Enter(EBattleState.Battle);
        var runtime = manager.BattleEntity!.runtime;
        runtime.isRunLogic = true;
        // The absence is passed in as seconds on return, so no steps are needed. The limit lies
        // between 9 and 11.
        manager.OnAppFocus(false, 0);
        manager.OnAppFocus(true, seconds);
        Assert.Equal((isLost, isLost ? -1 : 0), (runtime.isGameOver, runtime.result));
        Runtime.Steps(3);
        Assert.Equal(isLost, Errors.Exists(static error => error.Contains("ui_game_notice"))); // he is told why, in a window that is missing here
    }

    /// <summary>Who taps a soldier slowly has set his car in motion, and nobody leaves a car that drives.</summary>
    [Fact]
    public void ATapLeavesACarStandingThatStood()
    {
        Enter(EBattleState.Battle);
        var own = BattleEntity.Self!;
        own.SetAttribute(ECarAttribute.StartSpeed, 30);
        // Plays one touch of the stick: start, push upwards, hold for the given steps, let go. A
        // tap is reported after stopMove, so the car has already been set in motion when the tap
        // has to undo it.
        void Press(int steps, bool isTap)
        {
            manager.OnUIEvent("startMove", default);
            manager.OnUIEvent("move", Vector2.UnitY);
            Runtime.Steps(steps);
            manager.OnUIEvent("stopMove", default);
            if (isTap) manager.OnUIEvent("tap", default);
        }
        Press(12, isTap: true);
        Assert.Equal(0, own.move.MoveSpeed);
        // Now the car is driving before the touch, so the tap at the end of the next short one
        // must not bring it to a halt.
        Press(12, isTap: false);
        Press(2, isTap: true);
        Assert.True(own.move.MoveSpeed > 1);
    }

    [Fact]
    public void ACrewHasShootersFirst()
    {
        // Twenty rounds, since the choice is random. Id 99 has no row in the soldier table, and
        // still the crew has four different members, led by one of ids 1 to 3.
        for (int i = 0; i < 20; i++)
        {
            var crew = manager.RandomPeoples([1, 2, 3, 4, 5, 99]);
            Assert.Equal(4, crew.Distinct().Count());
            Assert.InRange(crew[0], 1, 3);
        }
        Assert.Empty(manager.RandomPeoples([]));
    }

    [Fact]
    public void TheTutorialGoesOnWhereItWas()
    {
        var guide = Global.BattleGuideManager;
        var data = Global.GameDataManager;
        guide.OnStart([]);
        guide.OnGuideActionFinished(EBattleGuideType.Attack, EBattleGuideType.EventTrans, EBattleGuideType.TakePeople); // too early
        Assert.Equal((EBattleGuideType.TouchScreen, 0), (guide.CurGuideType, data.FinishedGuide.Count));
        // The second report comes when TakePeople is already current and is ignored, so the
        // finished lesson is recorded once.
        for (int i = 0; i < 2; i++) guide.OnGuideActionFinished(EBattleGuideType.TouchScreen, EBattleGuideType.TakePeople, EBattleGuideType.None);
        Assert.Equal((EBattleGuideType.TakePeople, 1), (guide.CurGuideType, data.FinishedGuide.Count));

        data.NewerMatchCount = 3;
        guide.OnStart(data.FinishedGuide);
        Assert.Equal(EBattleGuideType.TouchScreen, guide.CurGuideType); // the first matches teach everything again
        data.NewerMatchCount = -1;
        guide.OnStart(data.FinishedGuide);
        Assert.Equal(EBattleGuideType.TakePeople, guide.CurGuideType);
        guide.OnStart([1, 2]);
        Assert.Equal(EBattleGuideType.EventTrans, guide.CurGuideType);
        guide.OnStart([]);
        guide.OnGuideActionFinished(EBattleGuideType.Stick, EBattleGuideType.EventTrans, EBattleGuideType.None);
        Assert.Equal(EBattleGuideType.TouchScreen, guide.CurGuideType); // a soldier had fallen aboard, and he tapped him: the match still waits for its driver
        guide.OnEnd();
        Assert.False(guide.IsGuideEnd(EBattleGuideType.None));
    }

    /// <summary>A match with one rival, in which the player has done the given lessons.</summary>
    (BattleEntity World, CarEntity Own, CarEntity Rival) Learn(params EBattleGuideType[] done)
    {
        Enter(EBattleState.Battle);
        var (world, own) = (manager.BattleEntity!, BattleEntity.Self!);
        var rival = world.totalCarLst.First(car => car != own);
        foreach (var car in world.totalCarLst.ToArray())
            if (car != own && car != rival) car.SetNextState((int)ECarState.Disappeared);
        Runtime.Steps(2);
        // With -1 the lessons passed to OnStart count. With a positive number it would begin at
        // TouchScreen whatever has been done, as TheTutorialGoesOnWhereItWas shows.
        Global.GameDataManager.NewerMatchCount = -1;
        Global.BattleGuideManager.OnStart(done.Select(static step => (int)step));
        return (world, own, rival);
    }

    [Fact]
    public void ADamagedCarFleesFromAnyRivalNearAndElseStopsForRepair()
    {
        // The limit lies at about 10 units and the rival's health plays no part: at 9.9 even one
        // with 8 left means Flee, at 10.1 the advice is Repair.
        var (world, own, rival) = Learn();
        (float Health, float Distance, int Advice)[] rivals =
        [
            (90, 9.9f, BattleGuideManager.Flee),
            (8, 9.9f, BattleGuideManager.Flee),
            (90, 10.1f, BattleGuideManager.Repair),
        ];
        foreach (var (health, distance, advice) in rivals)
        {
            own.SetPosition(Vector3.Zero);
            rival.SetPosition(new(distance, 0, 0));
            rival.SetAttribute(ECarAttribute.Hp, health);
            Assert.Equal((distance, advice), (distance, BattleGuideManager.Advice(world, own)));
        }
    }

    [Fact]
    public void PickingUpIsLearntWhenNoSeatIsLeftAndFleeingWhenHalfTheHealthIsGone()
    {
        var (world, own, _) = Learn(EBattleGuideType.TouchScreen);
        var guide = Global.BattleGuideManager;
        // The lesson has to last as long as a seat is free. AddPeopleToCar is called directly, so
        // the count of people taken is raised by hand.
        for (int soldier = 1; own.HaveEmptySeat; soldier++)
        {
            guide.OnUpdate(world, own);
            Assert.Equal(EBattleGuideType.TakePeople, guide.CurGuideType);
            own.AddPeopleToCar(world, soldier, -1);
            world.statsData.addNum++;
        }
        guide.OnUpdate(world, own);
        Assert.Equal(EBattleGuideType.Attack, guide.CurGuideType);
        own.SetAttribute(ECarAttribute.Hp, own.GetAttribute(ECarAttribute.HpMax) * 0.49f);
        guide.OnUpdate(world, own);
        Assert.Equal(EBattleGuideType.Escape, guide.CurGuideType);
    }

    /// <summary>All lessons before that of throwing somebody off, whose finger needs a model.</summary>
    static EBattleGuideType[] LessonsBeforeStick()
    {
        FillModels(new ModelConfigItem { id = 30039, resource = "data/models/none.prefab" });
        // Relies on the numeric order of the enum: what lies strictly between None and Stick comes
        // before that lesson.
        return [.. Enum.GetValues<EBattleGuideType>().Where(static step => step is > EBattleGuideType.None and < EBattleGuideType.Stick)];
    }

    /// <summary>Under fire it would cost a man just when he is needed, and perhaps the match.</summary>
    [Fact]
    public void TheLessonOfThrowingOffWaitsForQuiet()
    {
        var (world, own, rival) = Learn(LessonsBeforeStick());
        var guide = Global.BattleGuideManager;
        own.AddPeopleToCar(world, 1, -1);
        var soldier = world.totalPlayerLst[^1];
        (own.IsFixing, soldier.runtime.isFixing, world.runtime.deltaTime) = (true, true, 0.5f);
        // Sets the car's health and updates the guide for some ticks of half a second. The rival
        // gets speed 5 before each update, so a 0 afterwards comes from the last update and not
        // from an earlier one.
        bool Teaches(float health, int ticks)
        {
            own.SetAttribute(ECarAttribute.Hp, health);
            for (int i = 0; i < ticks; i++)
            {
                rival.move.MoveSpeed = 5;
                guide.OnUpdate(world, own);
            }
            Assert.Equal(world.GuideFinger != null, rival.move.MoveSpeed == 0); // the others stand still for as long as something is taught
            return world.GuideFinger != null;
        }
        guide.OnGuideActionFinished(EBattleGuideType.StickEnd, EBattleGuideType.None, EBattleGuideType.None); // its first tip comes at once
        Assert.True(Teaches(80, 8));
        Assert.Equal(EBattleGuideType.Stick, guide.CurGuideType);
        // The drop from 80 to 75 counts as fire and hides the finger, still after 2.5 seconds.
        // Rising to 76 is repair and not fire, and 1.5 seconds later the finger is back.
        Assert.False(Teaches(75, 5));
        Assert.True(Teaches(76, 3));
        soldier.runtime.isFixing = false; // a tap would do nothing while he is on his way
        Assert.False(Teaches(76, 3));
        soldier.runtime.isFixing = true;
        // One tick is enough: his absence did not start the wait for quiet again.
        Assert.True(Teaches(76, 1));
        own.IsFixing = false;
        Assert.False(Teaches(76, 1));
        Assert.Equal(EBattleGuideType.EventTrans, guide.CurGuideType);
    }

    /// <summary>Most newcomers fall with the ground, and its warning holds back all other words for as long as it hangs there.</summary>
    [Fact]
    public void AWarningUnderWhichTheLastMatchEndedSilencesNoLesson()
    {
        var done = LessonsBeforeStick();
        var (world, own, _) = Learn(done);
        var guide = Global.BattleGuideManager;
        (Global.GameDataManager.NewerMatchCount, world.map.mapSlicingRect) = (1, default);
        // Gives the guide cause to warn just before the first match ends. The same guide manager
        // serves the next match, so whatever it remembers would reach that one too.
        guide.OnUpdate(world, own);
        Enter(EBattleState.Home);

        (world, own, _) = Learn(done);
        // The rectangle covers the whole map, so this match has no reason of its own to warn, and
        // the ten ticks below are five seconds of quiet.
        world.map.mapSlicingRect = world.map.mapRect;
        own.AddPeopleToCar(world, 1, -1);
        (own.IsFixing, world.totalPlayerLst[^1].runtime.isFixing, world.runtime.deltaTime) = (true, true, 0.5f);
        own.SetAttribute(ECarAttribute.Hp, 80);
        for (int i = 0; i < 10; i++) guide.OnUpdate(world, own);
        Assert.NotNull(world.GuideFinger);
    }

    /// <summary>A repair may take a minute: the others wait for him only while there is something new to see.</summary>
    [Fact]
    public void WhoeverHasThrownSomebodyOffKeepsTheOthersWaitingForSecondsOnly()
    {
        var (world, own, rival) = Learn(EBattleGuideType.TouchScreen, EBattleGuideType.TakePeople, EBattleGuideType.Attack, EBattleGuideType.Stick);
        var guide = Global.BattleGuideManager;
        // 40 of 100 is below half, which brings up Escape on the next update.
        own.SetAttribute(ECarAttribute.Hp, 40);
        world.runtime.deltaTime = 0.5f;
        guide.OnUpdate(world, own);
        Assert.Equal(EBattleGuideType.Escape, guide.CurGuideType);
        own.IsFixing = true;
        int waits = 0;
        for (int i = 0; i < 40; i++)
        {
            rival.move.MoveSpeed = 5;
            guide.OnUpdate(world, own);
            if (rival.move.MoveSpeed == 0) waits++;
        }
        // Forty ticks are 20 seconds, of which the rival may stand still for 4 to 6.
        Assert.InRange(waits, 8, 12);
        Assert.Equal(EBattleGuideType.EventTrans, guide.CurGuideType);
    }
}
