/*
 * Releases skills by direct call and checks when a skill is ready again, and which cars or pets
 * its circle gives a buff to. Start has to come first, because the World that the cars are added
 * to is made there. Who was reached is read from addBuffIds, where the test's own buff row leaves
 * its id.
 */
using System.Numerics;

namespace Game.Tests.Match;

public class SkillTests : MatchTest
{
    const int Buff = 900;

    [Theory]
    [InlineData(ESkillResetType.None, 5, 0, 1, 4)]
    [InlineData(ESkillResetType.Time, 5, 2, 0, 7)]
    [InlineData(ESkillResetType.Time, 5, 0, 0, 5)] // no release to wait for
    [InlineData(ESkillResetType.None, 0, 0, 0, 0)]
    [InlineData(ESkillResetType.Target, 5, 0, 0, 99)] // until it is told
    public void ASkillIsReadyAtFirstAndAgainAfterItsCooldown(ESkillResetType reset, float coolDown, float release, float cut, int seconds)
    {
        Start();
        var car = AddCar(ECarType.Normal);
        var row = new SkillConfigItem { id = 1, coolDown = coolDown, releaseTime = release, resetCoolDownType = (int)reset };
        // The new skill is read back as skills[0], so whatever the car brought along has to be
        // gone first.
        car.skill.Reset();
        car.skill.skills.Add(Skill.CreateSkill(row, cut, true));
        var skill = car.skill.skills[0];
        Assert.True(skill.CanReleaseSkill);
        skill.ReleaseSkill(World, car);
        int waited = 0;
        // Each step is one second, so waited counts seconds: a cooldown of 5 after a release of 2
        // gives 7, and 5 with a cut of 1 gives 4. The limit of 99 ends the row that does not cool
        // by itself.
        for (; waited < 99 && !skill.CanReleaseSkill; waited++) skill.OnUpdate(1, car);
        Assert.Equal(seconds, waited);
        car.ResetSkillCooldown(1);
        // Five seconds are enough for the Target row too, once it has been told.
        for (int i = 0; i < 5; i++) skill.OnUpdate(1, car);
        Assert.True(skill.CanReleaseSkill);
    }

    [Theory]
    [InlineData(EEffectGroup.Enemy, 0, "1 2")]
    [InlineData(EEffectGroup.Enemy, 1, "2")] // the latest first
    [InlineData(EEffectGroup.All, -1, "0 1 2 4")]
    public void ACircleReachesWhomItIsMeantFor(EEffectGroup group, int count, string reached)
    {
        Start();
        // The sender, two foes, one on the very edge, and a friend.
        CarEntity[] cars = [.. new[] { 0, 3, 6, 8, 1 }.Select(x => AddCar(ECarType.Normal, new Vector3(x, 0, 0)))];
        // AddCar gives each car a team of its own, so the friend has to be moved into the
        // sender's.
        cars[4].runtime.playerGroup = cars[0].runtime.playerGroup;
        Fill(Tables.buffConfig, new BuffConfigItem { id = Buff, buffType = 3, continueType = 2, effectGroup = 3, effectTarget = 1 });
        // With a radius of 8 the car at x = 8 is left out. A count of 0 or -1 sets no limit.
        SkillConfigItem Row(ESkillTarget target) => new()
        {
            id = 1,
            buffId = [Buff],
            effectGroup = (int)group,
            effectTarget = 1,
            skillTarget = (int)target,
            targetCount = count,
            effectRadius = 8,
        };

        SkillSystem.OnReleaseSkill(World, Row(ESkillTarget.Single), cars[0], cars[0].runtime.playerGroup, 12345, default);
        // This has to be asked before the Range release, whose buffs would still be found in
        // addBuffIds.
        Assert.DoesNotContain(cars, car => car.buff.addBuffIds.ContainsKey(Buff));
        SkillSystem.OnReleaseSkill(World, Row(ESkillTarget.Range), cars[0], cars[0].runtime.playerGroup, 0, default);
        Assert.Equal(reached, string.Join(' ', Enumerable.Range(0, cars.Length).Where(i => cars[i].buff.addBuffIds.ContainsKey(Buff))));
    }

    /// <summary>An enemy's disc broke others in their keepers' hands and killed pigeons on caps, out of sight.</summary>
    [Fact]
    public void ACircleSparesPetsAtRest()
    {
        Start("cars/normal_1", "soldiers/dog", "soldiers/fancier", "soldiers/girl", "pets/dish", "pets/pigeon", "pets/plane");
        var foe = AddCar(ECarType.Normal);
        foreach (var keeper in new[] { ESoldierType.Dog, ESoldierType.Fancier, ESoldierType.Girl }) AddSoldier(foe, keeper);
        TickUntil(() => World.totalPetLst.Count == 3 && World.totalPetLst.Exists(static pet => pet.IsIn(EPetState.StandBy)));
        Fill(Tables.buffConfig, new BuffConfigItem { id = Buff, buffType = 3, continueType = 2, effectGroup = 3, effectTarget = 3 });
        var strike = new SkillConfigItem { id = 1, buffId = [Buff], effectGroup = 2, effectTarget = 3, skillTarget = 2, effectRadius = 50 };
        SkillSystem.OnReleaseSkill(World, strike, AddCar(ECarType.Normal, new(9, 0, 0)), 0, 0, default);
        // The list has one entry for each pet that was hit, so this checks two things at once: one
        // of the three was reached, and it is a FlightEntity.
        Assert.Equal([true], World.totalPetLst.Where(static pet => pet.buff.addBuffIds.ContainsKey(Buff)).Select(static pet => pet is FlightEntity));
    }
}
