/*
 * Checks the rules of the match world: health, the shrinking map, advice after a defeat, barrier
 * cells, guide points, views of soldiers and cars, and volleys of bullets. Each test works on the
 * World that Start has prepared. Tests that need models call Start again with their names and go
 * on in the match made by that call. Time then passes through Tick and TickUntil, while the volley
 * tests set deltaTime or call Update by hand.
 */
using System.Numerics;
using Engine;

namespace Game.Tests.Match;

public class WorldTests : MatchTest
{
    /// <summary>
    /// xUnit makes a new instance for each test case, so every row of a theory begins with a match
    /// of its own.
    /// </summary>
    public WorldTests() => Start();

    [Fact]
    public void HealthStaysBetweenNothingAndItsMost()
    {
        var car = AddCar(ECarType.Normal);
        // The result is true in the call that brings health down to nothing and false in the
        // others tried here. The 5 names the doer and comes back as runtime.killer.
        bool Change(ECarAttribute type, float value) => AttributeSystem.IncreaseCarAttribute(car, type, value, 5);
        car.SetAttribute(ECarAttribute.HpMax, 100);
        car.SetAttribute(ECarAttribute.Hp, 50);
        // Health keeps its share when the maximum grows: 50 of 100 becomes 75 of 150.
        Change(ECarAttribute.HpMax, 50);
        Assert.Equal((75, 150), (car.GetAttribute(ECarAttribute.Hp), car.GetAttribute(ECarAttribute.HpMax)));
        // All three calls have to return false, so none is skipped by the short circuit. The first
        // fills health up to 150 and no further; the other two name no real attribute and must
        // change nothing.
        Assert.False(Change(ECarAttribute.Hp, 999) || Change(ECarAttribute.None, -999) || Change(ECarAttribute.Max, -999));
        Assert.Equal(150, car.GetAttribute(ECarAttribute.Hp));
        foreach (int type in (int[])[-1, 0, (int)ECarAttribute.Max]) Assert.Equal(0, AttributeSystem.GetAttribute(car, type));

        Assert.True(Change(ECarAttribute.Hp, -150));
        Assert.Equal((true, 5ul, 0), (car.IsDead, car.runtime.killer, car.GetAttribute(ECarAttribute.Hp)));
        // A maximum of zero leaves no share to carry over. Health and HpPercent must then come out
        // as 0, not as the result of a division by zero.
        car.SetAttribute(ECarAttribute.HpMax, 0);
        Change(ECarAttribute.HpMax, 10);
        Assert.Equal((0, 0), (car.GetAttribute(ECarAttribute.Hp), car.HpPercent));
    }

    /// <summary>Ten units off a side every second, three times; who stands beyond is lost.</summary>
    [Fact]
    public void TheMapShrinksOnTimeAndTakesWhoIsOutside()
    {
        LetGroundBreak(cuts: 3);
        var middle = AddCar(ECarType.Normal);
        // The order is that of the side numbers in mapRect (left, right, top, bottom), so
        // edges[side] is the car that stands at that side.
        CarEntity[] edges =
        [
            AddCar(ECarType.Normal, new(-35, 0, 0)),
            AddCar(ECarType.Normal, new(35, 0, 0)),
            AddCar(ECarType.Normal, new(0, 0, 35)),
            AddCar(ECarType.Normal, new(0, 0, -35)),
        ];
        World.runtime.isRunLogic = true;
        // Sums what all sides have lost; the ground starts with 4 x 40 = 160.
        float Cut() => 160 - Enumerable.Range(0, 4).Sum(side => World.map.mapRect[side]);

        Tick(2);
        int first = World.map.scaleIndex;
        // The first cut takes a side from 40 to 30, so only the car at 35 on that side stands on
        // ground about to fall.
        Assert.Equal([first], Enumerable.Range(0, 4).Where(side => World.IsInSlicingArea(edges[side].position)));
        edges[first].SetPosition(edges[first].position * (30f / 35)); // onto the very edge
        // After 59 ticks in all nothing has fallen yet; five more carry the match past its first
        // second.
        Tick(57);
        Assert.Equal(0, Cut());
        Tick(5);
        Assert.Equal((10, false), (Cut(), edges[first].IsDead));
        Tick(125);
        // Each cut is one unit longer than the last: 10 + 11 + 12 = 33. The count of cuts left
        // stands at -1 once the last is through.
        Assert.Equal((33, -1), (Cut(), World.map.remainSliceCount));
        // Which sides the later cuts take is not fixed here, so each car is judged by where it
        // stands now.
        for (int side = 0; side < 4; side++) Assert.Equal(!World.IsInSide(edges[side].position), edges[side].IsDead);
        Assert.Contains(edges, car => car.IsDead);
        Assert.All(edges, car => Assert.Equal(0ul, car.runtime.killer));
        Tick(300);
        Assert.Equal((33, false, false), (Cut(), middle.IsDead, World.IsInSlicingArea(middle.position)));
    }

    [Fact]
    public void AdviceFitsTheDefeat()
    {
        var own = World.statsData.player = AddCar(ECarType.Normal);
        // Nothing is undone between the steps, so each new number shows which reason wins over
        // those already there. The result is still unset at the first question; -1 makes it a
        // defeat while the car lives.
        List<int> told = [UIBattleControl.Advice(World)];
        World.runtime.result = -1;
        told.Add(UIBattleControl.Advice(World));
        AttributeSystem.IncreaseCarAttribute(own, ECarAttribute.Hp, -own.GetAttribute(ECarAttribute.Hp), 5);
        told.Add(UIBattleControl.Advice(World));
        // An entity id in each seat makes the car count as full, with no need for real soldiers.
        foreach (var seat in own.People) seat.PeoplEntityId = 1;
        told.Add(UIBattleControl.Advice(World));
        own.SetPosition(new(999, 0, 0));
        told.Add(UIBattleControl.Advice(World));
        Assert.Equal([70014, 70042, 70012, 70011, 70013], told); // count stars; stay with the match; fill the car; flee and repair; leave the edge
    }

    [Fact]
    public void NoTwoBarriersShareACell()
    {
        var grid = new BarrierGridGroup();
        grid.Init(20, 20, 2);
        var at = new Vector3(-0.5f, 0, -0.5f);
        List<int> taken = [];
        // The loop ends when no free cell is left near the place. SetIndexData has to mark each
        // cell as taken, or the same one would be offered for ever.
        while (grid.GetBarrierGridData(at, World) is { } cell)
        {
            taken.Add(cell.Index);
            grid.SetIndexData(cell.Index, 1);
        }
        // Neighbours in a row differ by 1 and rows by 10. Five cells of the first row come nearest
        // first, then the next row begins; the 25 in all fit a block of 5 x 5.
        Assert.Equal([55, 54, 56, 53, 57, 45], taken.Take(6));
        Assert.Equal(25, taken.Distinct().Count());
        Assert.Null(grid.GetBarrierGridData(new(999, 0, 0), World));
    }

    [Fact]
    public void GuidePointsLeadAlongThePaths()
    {
        var points = new NavGuidePoints();
        GuidePoint Ahead(Vector3 from, Vector3 way, float radius = 5) => points.GetPathPoint(World, from, way, radius);
        points.InitPointsData(new MapInfo());
        Assert.False(Ahead(default, Vector3.UnitX).IsValidPoint || points.GetPathPointInRange(World, default, 5, true).IsValidPoint);

        // A way of one unit has points at 0.2, 0.4 and 0.6 between its ends; a loop comes back along its last side.
        points.InitPointsData(new MapInfo
        {
            continuePaths = [[new(0, 0, 0), new(1, 0, 0)], [new(3, 0, 3)]],
            normalPaths = [[new(0, 0, 9), new(0, 0, 10)]],
        });
        // Rounding to three places keeps float errors in the points between the ends out of the
        // comparison.
        float NextX(float x) => MathF.Round(Ahead(new(x, 3, 0), Vector3.UnitX).Pos.X, 3);
        // From 0.1 the next point ahead is 0.2, from 0.3 it is 0.4, and from 0.7 only the end at 1
        // is left.
        Assert.Equal([0.2f, 0.4f, 0.6f, 1], new[] { 0.1f, 0.3f, 0.5f, 0.7f }.Select(NextX));
        Assert.Equal((Vector3.UnitX, true), (Ahead(new(0.3f, 0, 0), Vector3.UnitX).NavDir, Ahead(new(0.3f, 0, 0), Vector3.UnitX).IsContinuePath));
        // The line lies behind. The lone point at (3, 0, 3) is ahead and about 3.6 away, within
        // the radius of 5, but a path of one point offers nothing.
        Assert.False(Ahead(new(1.1f, 0, 0), Vector3.UnitX).IsValidPoint);
        Assert.False(Ahead(new(3, 0, 3), Vector3.UnitX, 1).IsValidPoint);
        // The point found belongs to the way back from 10 to 9, so its direction runs against the
        // look.
        Assert.Equal(-Vector3.UnitZ, Ahead(new(0, 0, 9.15f), Vector3.UnitZ).NavDir);
        Assert.False(points.GetPathPointInRange(World, new(5, 0, 5), 1, false).IsValidPoint);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AHandThatComesAfterItsLessonStaysOutOfSight(bool isNeeded)
    {
        Start("effects/finger");
        World.ShowGuideFinger(AddSoldier(AddCar(ECarType.Normal), ESoldierType.Remote));
        if (!isNeeded) World.HideGuideFinger();
        Assert.Equal(isNeeded, World.GuideFinger != null);
        SceneObject? hand = null;
        // The model arrives in both cases, as hiding the hand does not call off its loading. Only
        // the layer then tells whether it can be seen.
        TickUntil(() => (hand = Engine.World.FindComponent<FingerRenderObject>()?.Object) != null);
        Tick(5);
        Assert.Equal(isNeeded, hand!.Layer == DefineLayer.Default);
    }

    /// <summary>His view from the window would stand in the way like a rock, and no car could take him along.</summary>
    [Fact]
    public void ASoldierWhoWasLookedAtBeforeTheMatchCanBePickedUp()
    {
        Start("cars/normal_1", "soldiers/remote");
        var shown = new ShowMergePlayerEntity(Tables.soldierConfig.dataLst.Find(row => row.SoldierType == ESoldierType.Remote)!);
        shown.LoadResource<ShowPlayerRenderObject>(EEntityType.Player);
        // The view has to have its object before it disappears, or there would be nothing to leave
        // behind.
        TickUntil(() => shown.RenderObject != null);
        shown.OnDisappear();

        var car = AddCar(ECarType.Normal);
        var soldier = AddOnFoot(ESoldierType.Remote, new(1, 0, 0));
        TickUntil(() => soldier.ownerId == car.entityId);
    }

    [Fact]
    public void AfterAMatchTheLineUpStillCarriesItsOwnColours()
    {
        Start("cars/normal_1", "soldiers/swordman", "gear/sword");
        var row = Tables.soldierConfig.dataLst.Find(row => row.SoldierType == ESoldierType.SwordMan)!;
        // Waits for the weapon's model, which comes later than the soldier, and reads the colour
        // it is really drawn with.
        Color ColorOf(PlayerBaseEntity soldier)
        {
            TickUntil(() => soldier.RenderObject?.Object.GetComponentInChildren<WeaponRenderObject>() != null);
            return soldier.RenderObject!.Object.GetComponentInChildren<WeaponRenderObject>()!.material!.GetColor("_MaskColor");
        }
        var car = AddCar(ECarType.Normal);
        car.runtime.playerGroup = 0;
        // The match has to come first: a tint written into something both views share would show
        // up in the line-up's colour below.
        Assert.NotEqual(row.weaponColor, ColorOf(AddSoldier(car, row.SoldierType)));
        var shown = new MainUIPlayerEntity(row);
        shown.LoadResource<MainUIPlayerRenderObject>(EEntityType.Player);
        Assert.Equal(row.weaponColor, ColorOf(shown));
    }

    /// <summary>Turning by angles and by direction are two ways to the same object.</summary>
    [Fact]
    public void AViewTurnsBackToWhereItWas()
    {
        var car = AddCar(ECarType.Normal);
        car.SetLocalRotation(Quaternion.Identity);
        car.SetForward(Vector3.UnitX);
        // Identity was also the last rotation set by angles. If the call were skipped as no
        // change, the car would still look along X and the next check would fail. SetForward is
        // tried in the same way after it.
        car.SetLocalRotation(Quaternion.Identity);
        Assert.Equal(1, car.forward.Z, 3);
        car.SetForward(Vector3.UnitX);
        Assert.Equal(1, car.forward.X, 3);
    }

    /// <summary>
    /// A sound row of two volleys with three shots each, at -15, 0 and 15 degrees. The change runs
    /// last and so overrides any of these values.
    /// </summary>
    static ShooterConfigItem Pattern(Action<ShooterConfigItem>? change = null)
    {
        var row = new ShooterConfigItem
        {
            id = 1,
            toTarget = 1,
            lockTargetPos = 1,
            initDelay = -0.5f,
            shootDelay = 0.6f,
            shootTime = 2,
            shootCount = 3,
            angleOffset = -15,
            angleAdd = 15,
            flySpeed = 40,
            flyRadius = 20,
            endRange = [1, 1],
            inertiaParam = [0, 0],
            rotateAngle = [0, 0],
            weaponId = Tables.weaponConfig.dataLst[0].id,
            weaponScale = 1,
        };
        change?.Invoke(row);
        return row;
    }

    [Fact]
    public void VolleysComeInTimeAndLandInAFan()
    {
        Fill(Tables.shooterConfig, Pattern());
        var (car, target) = (AddCar(ECarType.Normal), AddCar(ECarType.Normal, new(10, 0, 0)));
        var soldier = AddSoldier(car, ESoldierType.Remote);
        var pattern = new AttackActionData(1, null);
        pattern.Reset();
        World.runtime.deltaTime = 0.25f;
        List<int> shots = [];
        // Update is called with no Tick between, so deltaTime stays at 0.25 and the bullets only
        // pile up.
        for (int i = 1; !pattern.ShootFinished; i++)
        {
            int before = World.bulletEntities.Count;
            pattern.Update(World, soldier, target.entityId);
            if (World.bulletEntities.Count > before) shots.Add(i);
        }
        // From -0.5 the clock first passes 0.6 at the fifth quarter second (0.75). It starts again
        // from zero, so the next volley takes three more.
        Assert.Equal([5, 8], shots);
        Assert.Equal(6, World.bulletEntities.Count);
        var ends = World.bulletEntities.Values.Take(3).Select(bullet => bullet.parabola.endPos - bullet.parabola.startPos).ToArray();
        Assert.Equal([15, 15], [.. ends.Zip(ends.Skip(1), (a, b) => MathF.Round(MathExtra.SignedAngle(a.Flat(), b.Flat(), Vector3.UnitY)))]);
        float reach = (target.position - soldier.position).Flat().Length();
        // Each shot aims beyond the target's middle by 0.65 of the car's height, whatever its
        // angle in the fan.
        Assert.All(ends, end => Assert.Equal(reach + 0.65f * target.CarHeight, end.Flat().Length(), 2));
        // Speed shrinks with distance: with a reach of 10 and a flyRadius of 20, 40 becomes 20.
        Assert.All(World.bulletEntities.Values, bullet => Assert.Equal((int)(40 * reach / 20), bullet.parabola.speed));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(0)]
    public void ADamagedPatternStillLandsSomewhere(int toTarget)
    {
        // A flyRadius of 0 would be a divisor in the speed, and an initial delay of 9 lets the
        // first Update fire at once.
        Fill(Tables.shooterConfig, Pattern(row => (row.toTarget, row.flySpeed, row.flyRadius, row.initDelay, row.selfRotate) = (toTarget, 0, 0, 9, true)));
        var car = AddCar(ECarType.Normal);
        var soldier = AddSoldier(car, ESoldierType.Remote);
        var pattern = new AttackActionData(1, null);
        pattern.Reset();
        pattern.Update(World, soldier, soldier.position + new Vector3(3, 0, 4));
        // One infinite or undefined part spoils the whole sum, so a single check covers all three.
        // It would also pass with no bullets, hence the count after it.
        Assert.All(World.bulletEntities.Values, static bullet =>
            Assert.True(float.IsFinite(bullet.parabola.endPos.Length() + bullet.parabola.hight + bullet.autoRotate.deltaAngle)));
        Assert.Equal(3, World.bulletEntities.Count);
        // No row has the id 99; the call passes if it throws nothing.
        new AttackActionData(99, null).Update(World, soldier, default(Vector3));
    }
}
