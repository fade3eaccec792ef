/*
 * Lets computer-driven cars play and checks what they do at edges, rocks, barriers and each other,
 * and how the shared manager picks its phase. StartWithMinds starts the match and ships the tree
 * of decisions, and AddDriver waits until a car has its mind. The tests then tick and watch the
 * stick in car.input or the behaviour in car.ai. Some switch the tree off and hold the stick
 * themselves, which leaves only the steering beneath it. The tests of the manager need no drivers
 * and call its Update by hand.
 */
using System.Numerics;
using Engine;

namespace Game.Tests.Minds;

/// <summary>Computer-driven cars with the game's real tree of decisions.</summary>
public class MindTests : MatchTest
{
    static BattleAIManager Shared => Global.BattleAIManager;

    /// <param name="prop">Lies in the middle.</param>
    void StartWithMinds(string? prop = null, bool isLoose = false, MapInfo? map = null)
    {
        Start(hasGround: false, map ?? new MapInfo(), prop == null ? [] : ["props/" + prop]);
        if (prop != null)
        {
            var item = AddItem(prop, isLoose: isLoose);
            // The thing has to stand there with its model before a driver comes along.
            TickUntil(() => item.RenderObject != null);
        }
        byte[] tree = File.ReadAllBytes(Path.Combine(Sources.Content, "behaviours", "car.txt"));
        Ship([new Parcel("behaviour", "data/behaviours/car.prefab", [("tree.txt", tree)])]);
        // The match runs from here on, so a test that wants it at rest has to switch this off
        // before it adds a driver.
        World.runtime.isRunLogic = true;
        Shared.SetAiConfigLevel(Tables.aiLevelConfig.GetItem(1));
    }

    CarEntity AddDriver(ECarType type, Vector3 at, float turn = 0)
    {
        var car = AddCar(type, at, turn);
        // The mind comes some ticks after the car, and the car may already move once it has it.
        // Tests therefore read the starting position after this call, not from the argument.
        TickUntil(() => car.AIBaseBehavior != null);
        return car;
    }

    /// <summary>Models are missing here; nothing else may be.</summary>
    void AssertNoFault() => Assert.DoesNotContain(Errors, static text => text.Contains("Exception"));

    [Fact]
    public void NobodyTouchesTheStickWhileTheMatchStandsStill()
    {
        StartWithMinds();
        World.runtime.isRunLogic = false;
        var car = AddDriver(ECarType.Normal, Vector3.Zero);
        for (int i = 0; i < 300; i++)
        {
            Tick();
            Assert.False(car.input.touched);
        }
        World.runtime.isRunLogic = true;
        // Shows that the match at rest kept the stick still, and not a mind that never woke.
        TickUntil(() => car.input.touched);
        AssertNoFault();
    }

    /// <summary>Out of sight soldiers come and go by magic.</summary>
    [Fact]
    public void ACarIsSeenWhileAnyPartOfItIs()
    {
        StartWithMinds();
        World.runtime.isRunLogic = false;
        var car = AddDriver(ECarType.Normal, Vector3.Zero);
        Global.BattleManager.BattleCamera.ChangeDstOffset(ECameraState.None);
        var camera = Camera.Main!;
        (camera.Object.Position, camera.Object.LocalRotation) = (new(0, 26, 0), MathExtra.Euler(90, 0, 0));
        // Walks outwards in steps of 0.05 to the first point out of view, so the test needs no
        // number for the width of the picture.
        float edge = 0;
        while (AIBaseBehavior.IsOnScreen(camera, new(edge, 0, 0))) edge += 0.05f;
        // At 0.3 beyond the edge the car's middle is out of view but its side is still in; at 3
        // beyond nothing of it is.
        Assert.Equal((true, false), (IsSeenAt(edge + 0.3f), IsSeenAt(edge + 3)));

        bool IsSeenAt(float x)
        {
            car.SetPosition(x, 0, 0);
            // IsVisible is brought up to date by ticking, not by moving the car.
            Tick(2);
            return car.AIBaseBehavior!.IsVisible;
        }
    }

    [Fact]
    public void WhoComesNearTheEdgeTurnsBack()
    {
        StartWithMinds();
        // With no turn the car looks along +Z, straight at the edge two units ahead.
        var car = AddDriver(ECarType.Normal, new(0, 0, World.map.mapRect.top - 2));
        float start = car.position.Z;
        TickUntil(() => car.position.Z < start - 4);
        Assert.True(World.IsInSide(car.position, 4));
    }

    /// <summary>Late in a match the arena's old middle may lie at the edge, or no place be far from one: a driver has more to do than to turn back.</summary>
    [Theory]
    [InlineData(3.5f, 21.5f, 21.5f, 3.5f, 0.82f)]
    [InlineData(3.5f, 8, 13, 8.5f, 0.9f)]
    public void DriversAreAtEaseOnTheGroundThatIsLeft(float left, float right, float top, float bottom, float mostOfTheTime)
    {
        StartWithMinds();
        World.map.sceneConfig = null; // no further cuts
        // Equal rectangles mean that no strip is about to fall. The first row has its middle at
        // (9, 9), far from the old one. The second is 11.5 wide, so no place in it is more than
        // 5.75 from an edge.
        World.map.mapRect = World.map.mapSlicingRect = new(left, right, top, bottom);
        var car = AddDriver(ECarType.Normal, Vector3.Zero);
        const int Ticks = 3600;
        int turnsBack = 0;
        for (int i = 0; i < Ticks; i++)
        {
            Tick();
            if (car.ai.curAiBehavior == EAIBehavior.HideBorder) turnsBack++;
        }
        // A limit of 0.82 allows 2952 of the 3600 ticks for turning back.
        Assert.InRange((float)turnsBack / Ticks, 0, mostOfTheTime);
    }

    /// <summary>A car turns in a circle: not over ground that is about to fall.</summary>
    [Theory]
    [InlineData(50, -65)]
    [InlineData(-50, 65)]
    public void WhoTurnsRoundBesideTheEdgeStaysOnIt(float heading, float way)
    {
        StartWithMinds();
        var car = AddDriver(ECarType.Normal, Vector3.Zero, heading);
        // Without the tree nobody picks a new direction, so the test's stick is what the steering
        // has to make safe.
        car.AIBaseBehavior!.BehaviorTree!.Enabled = false;
        (World.map.sceneConfig, World.map.nextScaleTime, World.map.mapSlicingRect.top) = (null, World.runtime.time + 1, car.position.Z + 4.5f);
        car.move.MoveSpeed = car.GetCarSpeedMax;
        // From a heading of 50 to a stick at -65 the short way is 115 degrees and leads through 0,
        // straight at the edge 4.5 units off. The second row is its mirror image.
        var stick = Vector3.Transform(Vector3.UnitZ, MathExtra.AngleAxis(way, Vector3.UnitY));
        (car.input.touched, car.input.moveDir) = (true, new(stick.X, stick.Z));
        float farthest = 0;
        for (int i = 0; i < 120; i++)
        {
            Tick();
            // The farthest point counts, as a car that crossed the line and came back would end on
            // the right side.
            farthest = MathF.Max(farthest, car.position.Z);
        }
        Assert.True(farthest < World.map.mapSlicingRect.top, $"{farthest}");
    }

    /// <summary>In a lesson the others wait, but the ground does not.</summary>
    [Theory]
    [InlineData(true, 5)]
    [InlineData(false, 0)] // the match rests, and nothing falls
    public void WhoStandsOnFallingGroundDoesNotWait(bool isRunning, float speed)
    {
        Start();
        // With the line at 5, the car at 0 stands on firm ground and the one at 10 on the part
        // that falls.
        CarEntity waiting = AddCar(ECarType.Normal), leaving = AddCar(ECarType.Normal, new(0, 0, 10));
        (World.runtime.isRunLogic, World.map.mapSlicingRect.top) = (isRunning, 5);
        waiting.move.MoveSpeed = leaving.move.MoveSpeed = 5;
        World.FreezeMove();
        Assert.Equal((0, speed), (waiting.move.MoveSpeed, leaving.move.MoveSpeed));
    }

    /// <summary>The barrier may go off between the moment it is noticed and the moment it is passed.</summary>
    [Fact]
    public void ABarrierThatHasGoneIsNoReasonToTurn()
    {
        StartWithMinds();
        var car = AddDriver(ECarType.Normal, Vector3.Zero);
        var barrier = new SceneObject("barrier");
        car.ai.hideTarget = barrier;
        // The barrier is still there when the behaviour is chosen and gone before the next tick
        // acts on it.
        car.AIBaseBehavior!.SetNextBehavior(EAIBehavior.ReachRoadBarrier);
        barrier.Destroy();
        TickUntil(() => car.ai.curAiBehavior != EAIBehavior.ReachRoadBarrier);
        AssertNoFault();
    }

    /// <summary>Nose to nose for ever would bore everybody.</summary>
    [Fact]
    public void CarsThatBlockEachOtherPart()
    {
        StartWithMinds();
        // The second car is turned by 180 degrees, so the two face each other four units apart.
        CarEntity[] cars = [AddDriver(ECarType.Normal, new(0, 0, -2)), AddDriver(ECarType.Fix, new(0, 0, 2), 180)];
        var places = cars.Select(car => car.position).ToArray();
        for (int tick = 0, still = 0; tick < 60 * 60; tick++)
        {
            Tick();
            bool moves = false;
            for (int i = 0; i < cars.Length; i++)
            {
                // A fight that ends in a death has parted them too.
                if (cars[i].IsDead) return;
                // A car hangs while its stick is touched and it is less than 0.7 from its last
                // noted place. Slow creeping thus adds up to a move, and a car that rests on
                // purpose counts as moving.
                if (cars[i].input.touched && (cars[i].position - places[i]).Length() < 0.7f) continue;
                (places[i], moves) = (cars[i].position, true);
            }
            // Only ticks in which both hang add up; a move by either starts the count again.
            still = moves ? 0 : still + 1;
            Assert.True(still < 180, $"both stand at {places[0]} in tick {tick}");
        }
    }

    /// <summary>A rock stands firm and has no body that knows its mass; a crate has one, and is worth no turn.</summary>
    [Theory]
    [InlineData("rock", false)]
    [InlineData("crate", true)]
    public void DriversTurnForHeavyThingsOnly(string prop, bool isLoose)
    {
        StartWithMinds(prop, isLoose);
        var car = AddDriver(ECarType.Normal, new(0, 0, -12));
        car.AIBaseBehavior!.BehaviorTree!.Enabled = false;
        float aside = 0;
        // The stick is pushed forward anew in each tick because the steering may overwrite it.
        // Thirty ticks in a row with hardly a move, or 600 in all, count as hanging.
        for (int tick = 0, still = 0; car.position.Z < 6; tick++)
        {
            var before = car.position;
            (car.input.touched, car.input.moveDir) = (true, Vector2.UnitY);
            Tick();
            aside = MathF.Max(aside, MathF.Abs(car.position.X));
            still = (car.position - before).Length() < 0.01f ? still + 1 : 0;
            Assert.True(still < 30 && tick < 600, $"he hangs at {car.position}");
        }
        // For the rock the car must have swung out by more than 1.5, for the crate it must not.
        Assert.Equal(!isLoose, aside > 1.5f);
        AssertNoFault();
    }

    [Fact]
    public void WhoHangsAtARockBacksOffAndTurns()
    {
        StartWithMinds("rock");
        var car = AddDriver(ECarType.Normal, new(0, 0, -3));
        car.AIBaseBehavior!.BehaviorTree!.Enabled = false;
        (car.input.touched, car.input.moveDir) = (true, Vector2.UnitY);
        // Holds the farthest point reached, not the start: the loop ends when the car has come
        // back 0.3 from there. The stick was set once only, so the steering's own change to it can
        // be seen afterwards.
        float nearest = car.position.Z;
        int ticks = 0;
        for (; car.position.Z > nearest - 0.3f && ticks < 600; ticks++)
        {
            Tick();
            nearest = MathF.Max(nearest, car.position.Z);
        }
        // A car that never backs off leaves the loop at 600 and fails here.
        Assert.InRange(ticks, 1, 45);
        // For a stick at full length, below 0.6 means more than 53 degrees away from straight on.
        Assert.True(Vector2.Dot(car.input.moveDir, Vector2.UnitY) < 0.6f);
        AssertNoFault();
    }

    [Fact]
    public void DriversPassARockAlongItsLine()
    {
        var map = new MapInfo();
        // The line passes the rock on the near side, 2.5 units before its middle.
        map.continuePaths.Add([new(-8, 0, -2.5f), new(8, 0, -2.5f)]);
        StartWithMinds("rock", isLoose: false, map);
        var car = AddDriver(ECarType.Normal, new(0, 0, -12), 20);
        // The condition also steers: it runs before each tick and drives the car forward until the
        // mind takes up the barrier or the line. From then on it keeps its hands off and waits for
        // the line.
        TickUntil(() =>
        {
            if (car.ai.curAiBehavior is EAIBehavior.ReachBarrier or EAIBehavior.FollowGuidePoint) return car.ai.curAiBehavior == EAIBehavior.FollowGuidePoint;
            car.AIBaseBehavior!.SetNextBehavior(EAIBehavior.MoveRandom);
            (car.input.touched, car.input.moveDir) = (true, Vector2.UnitY);
            return false;
        });
        // Above 0.99 the car looks along the line to within about 8 degrees.
        TickUntil(() => car.forward.X > 0.99f);
        AssertNoFault();
    }

    /// <summary>So many of the player's car's health, so many cars and cuts left: the phase that follows.</summary>
    [Theory]
    [InlineData(0.5f, 2, 10, EBattlePhase.Normal)]
    [InlineData(1, 2, 10, EBattlePhase.Hunt)] // above the upper line
    [InlineData(0.1f, 2, 10, EBattlePhase.Hunt)] // below the lower line
    [InlineData(0.5f, 2, 30, EBattlePhase.Killing)]
    [InlineData(0.1f, 2, 0, EBattlePhase.Hunt)] // no cuts left: no killing phase
    public void ThePhaseFollowsFromTheMatch(float health, int rivals, int cuts, EBattlePhase expected)
    {
        Start();
        World.runtime.isRunLogic = true;
        var own = AddCar(ECarType.Normal);
        for (int i = 0; i < rivals; i++) AddCar(ECarType.Raid, new(5 * i + 5, 0, 5)).runtime.powerPoint = 1000;
        (own.runtime.isUser, BattleEntity.Self) = (true, own);
        World.map.remainSliceCount = cuts;
        // Health has to be set before Update, which picks the phase in this one call.
        EBattlePhase Begin(float health)
        {
            own.SetAttribute(ECarAttribute.Hp, own.GetAttribute(ECarAttribute.HpMax) * health);
            Shared.SetAiConfigLevel(new()
            {
                huntHpLeft = 0.2f, huntHpRight = 0.95f, killingPercent = 0.2f, huntTime = 5, attackTotal = 2, attackResetDelay = 1,
            });
            Shared.Update(World);
            return Shared.BattlePhase;
        }
        Assert.Equal(expected, Begin(health));
        // The hunt time of 5 is not over yet, so setting the level must start the phase afresh.
        Assert.NotEqual(EBattlePhase.Hunt, Begin(0.5f)); // a hunt ends with its match
    }

    [Fact]
    public void AttacksOnThePlayerAreCountedAndRefilled()
    {
        Start();
        World.runtime.isRunLogic = true;
        AddCar(ECarType.Normal);
        Shared.SetAiConfigLevel(new() { attackTotal = 2, attackResetDelay = 1, huntDistance = 20 });
        Assert.Equal((2, 20f, false), (Shared.AttackCount, Shared.HuntDistance, Shared.CanRecover));
        Shared.AttackCount = -1;
        World.runtime.deltaTime = 0.4f;
        // Two steps of 0.4 make 0.8, short of the delay of 1; the third makes 1.2 and fills the
        // count up to 2 again, whatever it had sunk to.
        for (int i = 0; i < 2; i++) Shared.Update(World);
        Assert.Equal(-1, Shared.AttackCount);
        Shared.Update(World);
        Assert.Equal(2, Shared.AttackCount);
        // Without a level the manager falls back to 99 for both values.
        Shared.SetAiConfigLevel(null);
        Assert.Equal((99, 99f), (Shared.AttackCount, Shared.HuntDistance));
    }
}
