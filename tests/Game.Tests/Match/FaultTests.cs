/*
 * Makes a car, a soldier or a buff fail in every step and checks that it is removed after a run of
 * failures while the rest goes on. The constructor starts a match with a sound car that is driving
 * and a broken one, and each test damages something on the broken one, ticks past the limit and
 * looks at what is left.
 */
using Engine;

namespace Game.Tests.Match;

/// <summary>One unit that fails in every step leaves the match, and the others play on.</summary>
public class FaultTests : MatchTest
{
    sealed class BrokenBuff(BuffConfigItem row) : BaseBuff(row, default)
    {
        public override void OnUpdate(BattleEntity world, IBattleUnit unit) => throw new InvalidOperationException("broken");
    }

    readonly CarEntity broken, sound;

    public FaultTests()
    {
        Start();
        // The failures have to be caught and counted; coming out of Tick, they would end the test
        // at the first one.
        Guard.Rethrow = false;
        // The one that fails comes later in the list, so that it is updated first.
        (sound, broken) = (AddCar(ECarType.Normal), AddCar(ECarType.Fix, new(8, 0, 0)));
        (sound.input.touched, sound.input.moveDir) = (true, new(0, 1));
    }

    int Reports(string text) => Errors.Count(error => error.Contains(text));

    void AssertOthersPlayOn()
    {
        // The stick of the sound car is held since the constructor, so it covers ground only if
        // the world still updates it.
        var place = sound.position;
        Tick(30);
        Assert.True((sound.position - place).Length() > 1);
    }

    [Fact]
    public void ACarThatFailsForASecondLeaves()
    {
        broken.People[0] = null!; // it fails in going as well
        // Fifty failing ticks are not yet enough. The thirty in AssertOthersPlayOn make eighty, so
        // the car may be looked for as gone only after that call.
        Tick(50);
        Assert.Contains(broken, World.totalCarLst);
        AssertOthersPlayOn();
        Assert.Equal([sound], World.totalCarLst);
        Assert.Null(World.GetCarEntity(broken.entityId));
        Assert.Equal(1, Reports("leaves the match"));
    }

    [Fact]
    public void ASoldierLeavesHisSeat()
    {
        var soldier = AddSoldier(broken, ESoldierType.Remote);
        soldier.state.curState = 999; // no such state
        Tick(70);
        Assert.DoesNotContain(soldier, World.totalPlayerLst);
        Assert.Equal(0, broken.GetPeopleNum);
        Assert.Contains(broken, World.totalCarLst);
    }

    [Fact]
    public void ABuffIsDroppedAndItsUnitStays()
    {
        var row = Tables.buffConfig.dataLst.Find(row => row.BuffType == EBuffType.ChangeAttribute)!;
        // The long time keeps the buff from running out by itself within the seventy ticks.
        var buff = new BrokenBuff(row) { enable = true, remainTime = 99 };
        broken.buff.Instances(row).Add(buff);
        broken.buff.Take(buff);
        Tick(50);
        Assert.Contains(buff, broken.buff.running);
        Tick(20);
        Assert.DoesNotContain(buff, broken.buff.running);
        Assert.False(broken.IsDead);
        // It throws in tick after tick, yet the log may hold the exception only once.
        Assert.Equal(1, Reports("InvalidOperationException"));
        AssertOthersPlayOn();
    }
}
