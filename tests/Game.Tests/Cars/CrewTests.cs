/*
 * Checks who may sit in a car and what the crew and its car give each other: seats, combos,
 * repairs, buffs and stronger pets. The constructor starts a plain match, and tests that need
 * models start it again with their names. Soldiers are seated with AddSoldier or picked up on
 * foot, then removed again, because a bonus has to vanish with the one who brought it. Several
 * tests repeat this or compare with a value taken beforehand, so that leftovers show.
 */
using System.Numerics;

namespace Game.Tests.Cars;

public class CrewTests : MatchTest
{
    public CrewTests() => Start();

    /// <summary>
    /// Equal numbers ask for equal groups and different numbers for different ones: "1 1 2" fits 5
    /// 5 7, but neither 5 5 5 nor 5 7 7. A 0 fits a seat of -1, while a 1 does not. A negative
    /// number or an empty pattern never holds in these rows.
    /// </summary>
    [Theory]
    [InlineData("1 1 2", "5 5 7", 1)]
    [InlineData("1 1 2", "5 5 5", 0)]
    [InlineData("1 1 2", "5 7 7", 0)]
    [InlineData("1 0 1", "4 -1 4", 1)]
    [InlineData("1 2 2 1", "5 7 7 5", 1)]
    [InlineData("1 1", "5 -1", 0)]
    [InlineData("-1 1", "5 5", 0)]
    [InlineData("", "5 5", 0)]
    public void APatternOfSeatsHolds(string pattern, string groups, int holds) =>
        Assert.Equal(holds, CarEntity.CheckSequenceCombo(Numbers(pattern), Numbers(groups)));

    /// <summary>
    /// Dropping empty entries makes "" an empty list; otherwise int.Parse would throw on it.
    /// </summary>
    static List<int> Numbers(string text) => [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(int.Parse)];

    [Fact]
    public void FriendsMakeACombo()
    {
        var car = AddCar(ECarType.Normal);
        // Marks below this count are left to the seat patterns. Two soldiers of one kind give the
        // mark right at the count, three the next one, and -1 means no combo.
        int patterns = car.baseComponent.comboConfig!.sequenceCombo.Count;
        var first = AddSoldier(car, ESoldierType.Remote);
        // Ticks twice before it looks, so that buffs can come or go. In the tuples below comboMark
        // is read first, before these ticks.
        bool IsSpurredOn()
        {
            Tick(2);
            return first.SoldierConfig.counterComboBuffs[0].Exists(buff => BuffSystem.HasBuff(first, buff));
        }
        float alone = car.GetPower();
        Assert.Equal((-1, false), (car.runtime.comboMark, IsSpurredOn()));
        var second = AddSoldier(car, ESoldierType.Remote);
        Assert.Equal((patterns, true), (car.runtime.comboMark, IsSpurredOn()));
        var third = AddSoldier(car, ESoldierType.Remote);
        Assert.Equal(patterns + 1, car.runtime.comboMark);
        car.OnPeopleDead(World, third);
        car.OnPeopleDead(World, second);
        // The dead man's seat is free and he has no owner any more; the one who is left has no
        // combo.
        Assert.Equal((-1, 1, 0ul), (car.runtime.comboMark, car.GetPeopleNum, second.ownerId));
        Assert.Equal(alone, car.GetPower(), 0.01f);
        Assert.False(IsSpurredOn());
    }

    [Fact]
    public void AFullCarTurnsPeopleAway()
    {
        var car = AddCar(ECarType.Outfire);
        for (int i = 0; i < car.People.Length; i++) Assert.Equal(i, AddSoldier(car, ESoldierType.Remote).SeatIndex);
        // One too many: he gets no seat, and he isn't left standing in the world either, as the
        // count shows.
        AddSoldier(car, ESoldierType.Remote);
        Assert.Equal(car.People.Length, World.totalPlayerLst.Count);

        var late = AddOnFoot(ESoldierType.Remote, new(2, 0, 0));
        Tick();
        car.OnPickupPeople(World, late);
        Assert.Equal((false, (int)EBattlePlayerState.OnJump), (late.HaveOwner, late.state.nextState));
        // He stood at x 2 beside a car at 0, so landing beyond 2 means that he is thrown away from
        // it.
        Assert.True(late.parabola.endPos.X > 2);

        car.SwapPeopleToCar(World, late.SoldierConfig.id, 1);
        // A swap in a full car keeps the number of people. Seat and soldier must also agree in
        // both directions: the soldier named by a seat has that seat's index.
        Assert.Equal((car.People.Length, true), (car.GetPeopleNum, car.People.All(seat => World.GetPlayerEntity(seat.PeoplEntityId)?.SeatIndex == seat.Index)));
    }

    /// <summary>The finger takes a moment: a car that has driven off by then keeps him.</summary>
    [Theory]
    [InlineData(0, 0, true)]
    [InlineData(5, 0, false)]
    [InlineData(0, 5, false)]
    public void ATappedSoldierIsFlickedOffACarThatStands(float speed, float speedThen, bool isFlickedOff)
    {
        // Starts again, now with models, since the tap needs a soldier who can be seen and the
        // finger an effect.
        Start("cars/normal_1", "soldiers/remote", "effects/finger");
        var car = AddCar(ECarType.Normal);
        var soldier = AddSoldier(car, ESoldierType.Remote);
        TickUntil(() => car.curCarModel != null && soldier.RenderObject != null && soldier.IsIn(EBattlePlayerState.IdleInCar));
        Tick(5);
        car.move.MoveSpeed = speed;
        // A ray from 9 above the soldier straight down, as a tap on him would give.
        World.OnUserRemovePlayer(car, new Engine.Ray(soldier.position + new Vector3(0, 9, 0), -Vector3.UnitY));
        for (int i = 0; i < 60; i++)
        {
            // Set anew before each tick, so that the car's own driving can't change the speed the
            // case asks for.
            car.move.MoveSpeed = speedThen;
            Tick();
        }
        Assert.Equal(isFlickedOff, !soldier.HaveOwner);
    }

    /// <summary>Who stopped with a second touch saw hammers but heard none, and the lesson went on telling him to stop.</summary>
    [Fact]
    public void ACarThatMovesOnWhileItsCrewJumpsDownIsMendedLikeAnyOther()
    {
        Start("soldiers/remote");
        var car = AddCar(ECarType.Normal);
        var soldier = AddSoldier(car, ESoldierType.Remote);
        TickUntil(() => soldier.RenderObject != null && soldier.IsIn(EBattlePlayerState.IdleInCar));
        // At 1 health the standing car sends its crew down to repair it.
        car.SetAttribute(ECarAttribute.Hp, 1);
        TickUntil(() => soldier.IsIn(EBattlePlayerState.OnJump));
        (car.input.touched, car.input.moveDir) = (true, Vector2.UnitY);
        // Driving on while he is in the air has to break off the repair first; only then does the
        // car stop again.
        TickUntil(() => !car.IsFixing);
        car.input.touched = false;
        TickUntil(() => soldier.IsIn(EBattlePlayerState.FixOnLand));
        Tick();
        // Both are needed: the car counts as being mended and also plays the animation for it.
        Assert.Equal((true, DefineAnimName.Car_Fix), (car.IsFixing, car.anim.stateName));
    }

    /// <summary>What somebody gives the crew reaches those who board later, until he leaves.</summary>
    [Fact]
    public void GiftsForTheCrewWaitForLaterBoarders()
    {
        var car = AddCar(ECarType.Normal);
        // Picks a buff for people of the giver's own side, of fixed duration type and without a
        // filter, so that the later boarder's kind can't keep it from him.
        var gift = Tables.buffConfig.dataLst.Find(static row => row is
        {
            BuffEffectTarget: EBuffEffectTarget.People,
            EffectGroup: EEffectGroup.SelfGroup,
            buffContinueType: EBuffContinueType.Fixed,
            effectTargetFilter.Count: 0,
        })!;
        var giver = AddSoldier(car, ESoldierType.Remote);
        car.AddBuff(World, giver.entityId, gift.id, EEffectGroup.SelfGroup, 0);
        var late = AddSoldier(car, ESoldierType.Girl);
        Tick(2);
        Assert.True(BuffSystem.HasBuff(giver, gift.id) && BuffSystem.HasBuff(late, gift.id));

        // The giver's leaving must take the buff from those who have it and also keep it from the
        // next one to board.
        car.OnRemovePeopleFromSeat(giver.SeatIndex, World, explodes: false);
        var last = AddSoldier(car, ESoldierType.Girl);
        Tick(2);
        Assert.False(BuffSystem.HasBuff(late, gift.id) || BuffSystem.HasBuff(last, gift.id));
    }

    /// <summary>Each cat who left the car left his luck with the pets, and brought more when he came back.</summary>
    [Fact]
    public void GiftsForPetsGoWithTheGiver()
    {
        var car = AddCar(ECarType.Normal);
        // Put straight into the seated state, which spares waiting for him to settle; the plane
        // then appears within 5 ticks.
        AddSoldier(car, ESoldierType.Girl).SetNextState(EBattlePlayerState.IdleInCar);
        Tick(5);
        var plane = Assert.Single(World.totalPetLst);
        float alone = plane.GetAttribute(EPetAttribute.Attack);
        // Done twice, because a bonus that stays behind or grows would show only when a cat comes
        // again.
        for (int i = 0; i < 2; i++)
        {
            var cat = AddSoldier(car, ESoldierType.Cat);
            Tick(2);
            Assert.True(plane.GetAttribute(EPetAttribute.Attack) > alone + 1);
            car.OnRemovePeopleFromSeat(cat.SeatIndex, World, explodes: false);
            // No tick in between: the plane loses the bonus in the same call that removes the cat.
            Assert.Equal(alone, plane.GetAttribute(EPetAttribute.Attack), 0.01f);
        }
    }

    /// <summary>A plane that was there before its girl came aboard hit half as hard as one that came later.</summary>
    [Fact]
    public void ACarStrengthensPetsThatCameWithTheirOwner()
    {
        var car = AddCar(ECarType.Outfire);
        AddSoldier(car, ESoldierType.Girl).SetNextState(EBattlePlayerState.IdleInCar);
        var late = AddOnFoot(ESoldierType.Girl, new(2, 0, 0));
        Tick(5);
        Assert.Equal(2, World.totalPetLst.Count);
        for (int i = 0; i < 2; i++)
        {
            // One plane has an owner aboard and the other an owner on foot, so only one is
            // strengthened. On the second pass this also proves that leaving took the strength
            // away again.
            Assert.NotEqual(World.totalPetLst[0].GetAttribute(EPetAttribute.Attack), World.totalPetLst[1].GetAttribute(EPetAttribute.Attack));
            car.OnPickupPeople(World, late);
            Tick(2);
            // The two planes are compared with each other, so neither their order in the list nor
            // the size of the bonus matters.
            Assert.Equal(World.totalPetLst[0].GetAttribute(EPetAttribute.Attack), World.totalPetLst[1].GetAttribute(EPetAttribute.Attack), 0.01f);
            car.OnRemovePeopleFromSeat(late.SeatIndex, World, explodes: false);
        }
    }
}
