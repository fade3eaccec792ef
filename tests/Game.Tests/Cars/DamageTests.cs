/*
 * Checks how damage works on a car in a running match: what it costs in health, what a kill brings
 * the killer, how a wreck leaves the world and how the model follows the health. The constructor
 * starts a match with one car model and prepares the shared weapon row; tests that need more
 * content call Start again with their own list. A test adds cars and soldiers, strikes through Hit
 * or calls OnReciveDamage itself, then ticks the world until the effect shows. The waiting matters
 * because models, states and buffs change while the match runs, not within the call that causes
 * them.
 */
using Engine;
using Framework;

namespace Game.Tests.Cars;

public class DamageTests : MatchTest
{
    const string Normal = "cars/normal_1";

    /// <summary>
    /// Built by hand and not taken from a table, so the constructor calls FormateData on it before
    /// a test strikes with it.
    /// </summary>
    static readonly WeaponConfigItem Hammer = new() { damageTargetType = [2] };

    /// <summary>
    /// The sender is the entity id of a soldier or a car, or 0 for a blow that nobody dealt. The
    /// last argument is null, so buffs of the attacker are left out; a test about them must call
    /// OnReciveDamage itself.
    /// </summary>
    static void Hit(CarEntity car, float damage, ulong sender) => car.OnReciveDamage(World, damage, sender, Hammer, null);

    public DamageTests()
    {
        Start(Normal);
        Hammer.FormateData();
    }

    [Fact]
    public void AWreckBurstsAndItsCrewFliesOff()
    {
        var (car, other) = (AddCar(ECarType.Normal), AddCar(ECarType.Normal, new(9, 0, 0)));
        // The model has to be there before the wreck bursts, because the end of the test asks
        // whether it can still be had afterwards.
        TickUntil(() => car.curCarModel != null);
        var (passenger, killer) = (AddSoldier(car, ESoldierType.Girl), AddSoldier(other, ESoldierType.Remote));
        car.match.starNum = 1;
        // Read before the first blow, since the stars won by the kill raise both values.
        var (health, attack) = (other.GetAttribute(ECarAttribute.HpMax), killer.GetAttribute(EBattlePlayerAttribute.Attack));
        Hit(car, car.GetAttribute(ECarAttribute.Hp) / 2, killer.entityId);
        Assert.Equal((false, 0.5f), (car.IsDead, MathF.Round(car.HpPercent, 2)));
        // A million is far beyond the health of a car, so this one blow kills.
        Hit(car, 1e6f, killer.entityId);
        Assert.Equal((true, 1, true), (car.IsDead, World.statsData.aiKillNum, killer.runtime.isCheering));
        Assert.Equal((2, 0), (other.match.starNum, other.match.killedNum)); // the victim's own, and one for the kill

        // Even a wreck that is told to idle has to burst and leave the list, within 45 to 120
        // ticks, which is 0.75 to 2 seconds at 60 ticks a second.
        car.SetNextState((int)ECarState.Idle);
        int ticks = 0;
        for (; World.totalCarLst.Contains(car); ticks++) Tick();
        Assert.InRange(ticks, 45, 120);
        Assert.True(other.GetAttribute(ECarAttribute.HpMax) > health && killer.GetAttribute(EBattlePlayerAttribute.Attack) > attack); // by the stars
        // An owner of 0 means that the passenger no longer belongs to a car; the killer's car is
        // the one left in the world.
        Assert.Equal((0ul, other), (passenger.ownerId, Assert.Single(World.totalCarLst)));
        Assert.NotNull(Global.MapObjectManager.TryGetCarModel($"data/models/{Normal}.prefab"));
        Assert.DoesNotContain(Errors, error => error.StartsWith("REF WARNING"));
    }

    /// <summary>
    /// The border belongs to the weak side: at 0.3 of full health the killer's car gets the buff
    /// that mends it, at 0.31 the soldier gets his own buff instead. Both are checked together, so
    /// getting both or neither fails.
    /// </summary>
    [Theory]
    [InlineData(0.3f, false)]
    [InlineData(0.31f, true)]
    public void AKillMendsWeakCarsAndSpursOnOtherCrews(float health, bool spursOn)
    {
        GlobalConfig.KillBuffMatchNum = 0;
        var (car, victim) = (AddCar(ECarType.Normal), AddCar(ECarType.Normal, new(9, 0, 0)));
        var soldier = AddSoldier(car, ESoldierType.Remote);
        car.SetAttribute(ECarAttribute.Hp, MathF.Round(car.GetAttribute(ECarAttribute.HpMax) * health));
        Hit(victim, 1e6f, soldier.entityId);
        Tick(2);
        Assert.Equal((spursOn, !spursOn), (
            BuffSystem.HasBuff(soldier, DefineBuffGroup.KILL_PEOPLE_ATTRACT_RATE),
            BuffSystem.HasBuff(car, DefineBuffGroup.KILL_CAR_HP_RECOVER)));
    }

    /// <summary>His hits are written larger than those of others.</summary>
    [Fact]
    public void WhatThePlayersCrewTakesIsCounted()
    {
        var (car, own, other) = (AddCar(ECarType.Normal), AddCar(ECarType.Normal, new(9, 0, 0)), AddCar(ECarType.Normal, new(-9, 0, 0)));
        // Marks this car as the player's; a hit counts as his when the sender rides in it.
        own.runtime.isUser = true;
        Hit(car, 1, AddSoldier(other, ESoldierType.Remote).entityId);
        Assert.Equal(0, car.runtime.lostToUser);
        float health = car.GetAttribute(ECarAttribute.Hp);
        Hit(car, 2, AddSoldier(own, ESoldierType.Remote).entityId);
        // The sum is compared with the health that really went, not with the 2 that were asked
        // for.
        Assert.Equal(health - car.GetAttribute(ECarAttribute.Hp), car.runtime.lostToUser, 0.01f);
    }

    /// <summary>A player at a low level takes only a part of the damage, and then a fifth more of that part.</summary>
    [Theory]
    [InlineData(1, 100, 120)]
    [InlineData(0.12f, 12, 14.4f)]
    public void AStrongerClassHitsAFifthHarderAfterItsFirstHit(float share, float first, float next)
    {
        var (car, heavy) = (AddCar(ECarType.Normal), AddCar(ECarType.Outfire, new(9, 0, 0)));
        var soldier = AddSoldier(heavy, ESoldierType.Remote);
        Tick(2);
        car.SetAttribute(ECarAttribute.DamageValue, share);
        // The share goes into the base value as well as the current one, so that both agree when
        // the second hit is worked out.
        AttributeSystem.SetBaseAttribute(car, (int)ECarAttribute.DamageValue, share);
        float Lost()
        {
            float health = car.GetAttribute(ECarAttribute.Hp);
            // The buffs are fetched anew for each hit, so the second one carries what the soldier
            // has gained by then.
            car.OnReciveDamage(World, 100, soldier.entityId, Hammer, soldier.GetAttackBuffs());
            Tick();
            return MathF.Round(health - car.GetAttribute(ECarAttribute.Hp), 2);
        }
        // The tuple is worked out from left to right, so the first hit comes before the second.
        // With a share of 0.12, 100 becomes 12, and then 12 * 1.2 = 14.4.
        Assert.Equal((first, next), (Lost(), Lost()));
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(1e6f, false)]
    public void ANewcomerWhoIsNearlyBeatenIsSpared(float played, bool isSpared)
    {
        var car = AddCar(ECarType.Normal);
        // Must be set before OnStart, which begins the guide for this match. No time played makes
        // a newcomer, a million an old hand.
        Global.GameDataManager.BattleTotalTime = played;
        Global.BattleGuideManager.OnStart([]);
        float Lost()
        {
            // The guide looks at the car before each blow, so it knows the health the car has at
            // that moment.
            Global.BattleGuideManager.OnUpdate(World, car);
            float health = car.GetAttribute(ECarAttribute.Hp);
            Hit(car, 10, 0);
            return MathF.Round(health - car.GetAttribute(ECarAttribute.Hp), 2);
        }
        float usual = Lost();
        // One hundredth below the limit of the protection; the same blow of 10 must now cost a
        // newcomer less than it did at full health.
        car.SetAttribute(ECarAttribute.Hp, car.GetAttribute(ECarAttribute.HpMax) * (GlobalConfig.NewerProtectHpPercent - 0.01f));
        Assert.Equal(isSpared, Lost() < usual);
    }

    /// <summary>In a bubble a car rises, cannot be hurt, and comes down with a bump.</summary>
    [Fact]
    public void ABubbleCarriesACarAway()
    {
        var (car, other) = (AddCar(ECarType.Normal), AddCar(ECarType.Raid, new(9, 0, 0)));
        TickUntil(() => car.curCarModel != null);
        var bubble = BuffOf(DefineBuffGroup.CAR_FLOATING);
        car.AddBuff(World, car.entityId, bubble.id, bubble.EffectGroup, 0);
        Tick(3);
        // A deadly blow and a hostile buff both arrive in mid-air, and neither may end the
        // floating or cost health.
        Hit(car, 1e6f, other.entityId);
        car.AddBuff(World, other.entityId, DefineBuffGroup.CAR_BITE, EEffectGroup.Enemy, 0);
        Tick(60);
        Assert.Equal(
            (true, true, false, GlobalConfig.BubbleFloatHeight),
            (car.IsIn(ECarState.Floating), car.IsHpFull, car.CanBeTarget(other.runtime.playerGroup), MathF.Round(car.position.Y, 3)));

        car.RemoveBuffs(World, car.entityId, bubble.id);
        Tick(30);
        Assert.Equal((true, 0f), (car.IsIn(ECarState.HitAway), car.position.Y));
        Tick(90);
        Assert.True(car.IsIn(ECarState.Idle));

        // The second flight is cut short: five ticks after the bubble has gone the car is still 1
        // to 2 units up, so the freeze catches it falling and it must reach the ground all the
        // same.
        car.AddBuff(World, car.entityId, bubble.id, bubble.EffectGroup, 0);
        Tick(60);
        car.RemoveBuffs(World, car.entityId, bubble.id);
        Tick(5);
        Assert.InRange(car.position.Y, 1, 2);
        World.WinFreeze(); // the match is over before it is down
        Runtime.Steps(30);
        Assert.Equal(0, car.position.Y);
    }

    /// <summary>Battered cars look alike, so models are passed on: for a moment the next one lay on its back, as the wreck had.</summary>
    [Fact]
    public void ABatteredCarStandsOnItsWheelsAlthoughAWreckWoreItsModel()
    {
        Start(Normal, "cars/normal_3");
        // The first pass leaves a used battered model behind, and the second car may be given that
        // very one.
        for (int i = 0; i < 2; i++)
        {
            var car = AddCar(ECarType.Normal, new(9 * i, 0, 0));
            TickUntil(() => car.curCarModel != null);
            var whole = car.curCarModel;
            car.SetNextState((int)ECarState.HitAway);
            Tick(20);
            // After the blow hardly any health is left, which calls for the battered model.
            car.SetAttribute(ECarAttribute.Hp, 9);
            Hit(car, 1, 0);
            TickUntil(() => car.curCarModel != whole);
            Assert.True(car.IsIn(ECarState.Idle)); // in its leap the next one would have begun anew
            // The y of the up vector is the cosine of the tilt, so above 0.9 means less than about
            // 26 degrees.
            Assert.True(car.curCarModel!.FindDeep("body")!.Up.Y > 0.9f);
            car.OnDead();
            TickUntil(() => !World.totalCarLst.Contains(car));
        }
    }

    /// <summary>The first one waits for its model, later ones find it loaded.</summary>
    [Fact]
    public void EachFloatingCarShowsItsBubble()
    {
        Start(Normal, "effects/bubble");
        var bubble = Tables.buffConfig.dataLst.Find(static row => row.groupId == DefineBuffGroup.CAR_FLOATING)!;
        for (int i = 0; i < 2; i++)
        {
            var car = AddCar(ECarType.Normal, new(9 * i, 0, 0));
            car.AddBuff(World, car.entityId, bubble.id, bubble.EffectGroup, 0);
            TickUntil(() => car.IsIn(ECarState.Floating));
            Assert.True(Bubble(car));
            car.RemoveBuffs(World, car.entityId, bubble.id);
            Tick(5);
            Assert.False(Bubble(car));
        }

        // Single demands exactly one bubble under the car, also after the buff has ended: it is
        // then switched off, not removed.
        static bool Bubble(CarEntity car) => car.RenderObject!.Object.GetComponentsInChildren<BubbleRenderObject>().Single().Object.ActiveSelf;
    }

    [Fact]
    public void OnlyOpponentsTakeTheBuildsExtraDamage()
    {
        var car = AddCar(ECarType.Normal);
        float health = car.GetAttribute(ECarAttribute.Hp);
        // The doubled power turns 100 into 200 for an opponent. The player's car then loses the
        // plain 100, which makes 300 in all.
        Setting.config.attackPower = 2;
        Hit(car, 100, 0);
        Assert.Equal(health - 200, car.GetAttribute(ECarAttribute.Hp));
        car.runtime.isUser = true;
        Hit(car, 100, 0);
        Assert.Equal(health - 300, car.GetAttribute(ECarAttribute.Hp));
    }

    /// <summary>A stage whose model cannot be loaded is skipped; the car goes on changing its looks.</summary>
    [Fact]
    public void AMissingModelIsNoEnd()
    {
        Runtime.Reset();
        // The second stage is left out on purpose, so loading it fails when half the health is
        // gone.
        Start(Normal, "cars/normal_3");
        Log.Written += (_, text) => Errors.Add(text);
        var car = AddCar(ECarType.Normal);
        TickUntil(() => car.curCarModel != null);
        var intact = car.curCarModel;
        Hit(car, car.GetAttribute(ECarAttribute.HpMax) * 0.5f, 0);
        // The logged error proves that the missing stage was asked for; until a later stage
        // arrives the car must keep the model it has.
        TickUntil(() => Errors.Any(error => error.Contains("normal_2")));
        Assert.Same(intact, car.curCarModel);
        // Now a tenth of the health is left, which calls for the third stage, and that one can be
        // loaded.
        Hit(car, car.GetAttribute(ECarAttribute.HpMax) * 0.4f, 0);
        TickUntil(() => car.curCarModel != intact && car.curCarModel!.Layer == DefineLayer.Car);
        Assert.Equal(DefineLayer.Hidden, intact!.Layer);
    }
}
