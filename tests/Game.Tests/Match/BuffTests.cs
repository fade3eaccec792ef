/*
 * Checks how timed and lasting buffs change a car's attributes, stack, harm, end and alter each
 * other. The constructor gives the car round numbers, 100 health and 50 power, so that expected
 * values can be worked out by hand. A test fills the buff table with variants of Row, makes
 * requests with Ask and lets them take effect with Step. Requests wait until an update, so a
 * result is read only after Step.
 */
namespace Game.Tests.Match;

public class BuffTests : MatchTest
{
    const int Buff = 900, Group = 90, Effect = 901, EffectGroup = 91, Friend = 77, Foe = 78, ForEver = (int)EBuffContinueType.Fixed;

    readonly CarEntity car;

    public BuffTests()
    {
        Start();
        car = AddCar(ECarType.Normal);
        // Buffs that the car brings along would shift the numbers below.
        BuffSystem.RemoveAllBuff(World, car);
        foreach (var attribute in (ECarAttribute[])[ECarAttribute.Hp, ECarAttribute.HpMax]) car.SetAttribute(attribute, 100);
        car.SetAttribute(ECarAttribute.Power, 50);
        // The base of 4 differs from the present 50, so a share of one cannot be mistaken for a
        // share of the other.
        AttributeSystem.SetBaseAttribute(car, (int)ECarAttribute.Power, 4);
    }

    /// <summary>
    /// Unless changed, a row adds 10 power for 2 seconds and takes it back at the end.
    /// </summary>
    static BuffConfigItem Row(Action<BuffConfigItem>? change = null)
    {
        var row = new BuffConfigItem
        {
            id = Buff,
            groupId = Group,
            buffType = (int)EBuffType.ChangeAttribute,
            continueType = (int)EBuffContinueType.Time,
            continueParam = 2,
            attrType = (int)ECarAttribute.Power,
            modifyType = 1,
            modifyValue = [10],
            revertAttr = true,
        };
        change?.Invoke(row);
        return row;
    }

    /// <summary>
    /// Only puts the request in line; the buff is not held until the next Step.
    /// </summary>
    void Ask(int buff = Buff, ulong source = Friend) => BuffSystem.AddBuff(World, source, car, buff, -1);

    /// <summary>
    /// With zero seconds the waiting requests begin but the running buffs lose no time.
    /// </summary>
    static void Step(float seconds = 0)
    {
        World.runtime.deltaTime = seconds;
        BuffSystem.Update(World);
    }

    float Power => car.GetAttribute(ECarAttribute.Power);

    /// <summary>
    /// The first buff has 1 of its 2 seconds left when two more requests come. None ignores them,
    /// AddTime brings the time back to 2, AddValue makes 50 + 3 * 10 = 80 in one buff, and Alone
    /// reaches 80 with three, the first still having 1 second.
    /// </summary>
    [Theory]
    [InlineData(EBuffAppendType.None, 1, 60, 1)]
    [InlineData(EBuffAppendType.AddTime, 1, 60, 2)]
    [InlineData(EBuffAppendType.AddValue, 1, 80, 1)]
    [InlineData(EBuffAppendType.Alone, 3, 80, 1)]
    public void ASecondRequestStacksAsItsRowSays(EBuffAppendType append, int held, float power, float lasts)
    {
        Fill(Tables.buffConfig, Row(row => row.appendType = (int)append));
        Ask();
        Assert.False(BuffSystem.HasBuffGroup(car, Group));
        Step();
        Step(1);
        Ask();
        Ask();
        Step();
        Assert.Equal((held, power, true), (car.buff.buffList.Count, Power, BuffSystem.HasBuff(car, Buff)));
        Assert.Equal(lasts, car.buff.running[0].remainTime);
        Step(2.1f);
        Assert.Equal((0, 50, false), (car.buff.buffList.Count, Power, BuffSystem.HasBuff(car, Buff)));
    }

    /// <summary>
    /// A value of 1 is the whole of what is named: 50 + 4 = 54 for the base, 50 + 50 = 100 for the
    /// present value, and 50 + 100 = 150 for all health.
    /// </summary>
    [Theory]
    [InlineData(Buff, 1, 0, 54)] // a share of the base value
    [InlineData(Buff, 2, 0, 100)] // of the present one
    [InlineData(2031, 0, 0, 150)] // of all health
    [InlineData(Buff, 0, 18, 50)] // no such attribute
    public void AShareIsTakenOfWhatTheRowNames(int id, int of, int attribute, float power)
    {
        Fill(Tables.buffConfig, Row(row =>
        {
            (row.id, row.modifyType, row.modifyValue, row.effectAttrType) = (id, 2, [1], of);
            if (attribute != 0) row.attrType = attribute;
        }));
        Ask(id);
        Step();
        Assert.Equal(power, Power);
    }

    [Fact]
    public void HarmComesAtIntervalsUntilItKillsOnce()
    {
        Fill(Tables.buffConfig, Row(static row =>
        {
            (row.continueType, row.effectStep) = (ForEver, 1);
            (row.attrType, row.modifyValue, row.revertAttr) = ((int)ECarAttribute.Hp, [-40], false);
        }));
        Ask(source: Foe);
        // The first harm comes as the buff begins, without waiting for an interval: 100 - 40 = 60.
        Step();
        for (int i = 0; i < 3; i++) Step(0.3f);
        Assert.Equal(60, car.GetAttribute(ECarAttribute.Hp));
        Step(0.3f);
        // The second harm came after 1.2 seconds. The 0.2 too many is not carried over, or 1.1
        // seconds would have passed here and the third would have struck already.
        for (int i = 0; i < 3; i++) Step(0.3f);
        Assert.Equal(20, car.GetAttribute(ECarAttribute.Hp));
        Step(0.3f);
        // Health stops at 0 instead of -20, and the source of the buff counts as the killer.
        Assert.Equal((true, 0, (ulong)Foe), (car.IsDead, car.GetAttribute(ECarAttribute.Hp), car.runtime.killer));
        Ask();
        Step(9);
        Assert.Single(car.buff.addBuffIds); // nothing happens to the dead
    }

    [Fact]
    public void EachSourceTakesBackOnlyItsOwn()
    {
        Fill(Tables.buffConfig,
            Row(static row => (row.appendType, row.continueType) = ((int)EBuffAppendType.Alone, ForEver)),
            Row(static row => (row.id, row.continueType, row.debuff) = (Effect, ForEver, true)));
        Ask();
        Ask(source: Foe);
        Ask(Effect);
        // Three buffs of 10 run now, two from Friend and one from Foe, which makes 80.
        Step(99);
        Ask();
        BuffSystem.RemoveBuff(World, Friend, car, -1, false); // the one that has not begun goes first
        Step();
        Assert.Equal(80, Power);
        // Takes Friend's running buff only; the one with the same id from Foe stays, hence 70.
        BuffSystem.RemoveBuff(World, Friend, car, Buff, true);
        Assert.Equal((70, true), (Power, BuffSystem.HasBuff(car, Buff)));

        Ask();
        // Removes the running debuff, and the request just made does not begin either. Only Foe's
        // 10 is left.
        BuffSystem.RemoveBuff(World, car, debuff: true);
        Step();
        Assert.Equal((60, (ulong)Foe), (Power, Assert.Single(car.buff.buffList).trigger));
    }

    /// <summary>A buff on buffs lengthens or strengthens those that run, and those that begin later.</summary>
    [Theory]
    [InlineData(EBuffAttribute.Time, 1, 5, 60)]
    [InlineData(EBuffAttribute.Time, 2, 8, 60)]
    [InlineData(EBuffAttribute.Value, 1, 2, 63)]
    [InlineData(EBuffAttribute.Value, 2, 2, 90)]
    public void BuffsChangeOthers(EBuffAttribute what, int pattern, float lasts, float power)
    {
        // With pattern 1 the 3 is added: 2 seconds become 5, and 10 power becomes 13. With pattern
        // 2 it is a share on top: 2 + 3 * 2 = 8 seconds, or 10 + 3 * 10 = 40 power. checkTrigger
        // limits it to buffs of the same source.
        BuffConfigItem Changes(int target) => new()
        {
            id = Effect,
            groupId = EffectGroup,
            buffType = (int)EBuffType.EffectToBuff,
            continueType = ForEver,
            attrType = (int)what,
            modifyType = pattern,
            modifyValue = [3],
            targetBuff = target,
            checkTrigger = true,
        };
        Fill(Tables.buffConfig, Row(), Changes(Group));
        Ask();
        Step();
        Ask(Effect, Foe); // of another source
        Step();
        Assert.Equal((2, 60), (car.buff.running[0].remainTime, Power));
        BuffSystem.RemoveBuff(World, Foe, car, Effect, true);
        Ask(Effect);
        Step();
        Assert.Equal((lasts, power), (car.buff.running[0].remainTime, Power));

        BuffSystem.RemoveAllBuff(World, car);
        // The strengthened amount must be taken back in full, not just the 10 of the row.
        Assert.Equal(50, Power);
        // Now the target is matched through sourceBuff instead of the buff's own group, and the
        // changing buff runs first, so the changed one is at index 1.
        Fill(Tables.buffConfig, Row(row => row.sourceBuff = EffectGroup), Changes(EffectGroup));
        Ask(Effect);
        Step();
        Ask();
        Step();
        Assert.Equal((lasts, power), (car.buff.running[1].remainTime, Power));
    }
}
