/*
 * Plays short matches to check what sets single kinds of car apart: mending, punching, shrugging
 * off or stopping bullets, carrying guns, crushing road blocks and shoving. A test calls Start
 * first, naming the models it needs, then adds cars and soldiers and advances the match with Tick
 * or TickUntil. Tools and guns appear only after some ticks, so tests that depend on them wait for
 * them before they act. Expected amounts are mostly read from the car's attributes instead of
 * being written down here.
 */
using System.Numerics;
using Engine;

namespace Game.Tests.Cars;

public class CarKindTests : MatchTest
{
    /// <summary>
    /// Gives null while the tool is missing, so it can serve as a condition to wait for. The car
    /// must already have its render object, which is why the callers ask for curCarModel first.
    /// </summary>
    static T? ToolOf<T>(CarEntity car) where T : Component => car.RenderObject!.Object.GetComponentInChildren<T>();

    [Fact]
    public void EveryTypeHasAClass()
    {
        Start();
        Assert.All(Tables.carConfig.dataLst, static row => Assert.NotNull(CarFactory.CreateCar(row.id, 0)));
        // Changes the row itself, so it has to follow the check of the rows above. A type without
        // a class gives null and doesn't throw.
        Tables.carConfig.dataLst[0].carType = 99;
        Assert.Null(CarFactory.CreateCar(Tables.carConfig.dataLst[0].id, 0));
    }

    [Fact]
    public void TheWorkshopVanMendsItselfWhileItStands()
    {
        Start();
        var car = AddCar(ECarType.Fix);
        car.SetAttribute(ECarAttribute.Hp, 100);
        // A touch with a direction drives the car, and for these 60 ticks nothing may be mended.
        car.input.touched = true;
        car.input.moveDir = Vector2.UnitY;
        Tick(60);
        Assert.Equal(100, car.GetAttribute(ECarAttribute.Hp));
        car.input.touched = false;
        Tick(180);
        // The gain is counted in portions of EffectValue: 2 to 6 of them in 180 ticks. The bounds
        // leave the exact rhythm open.
        Assert.InRange((car.GetAttribute(ECarAttribute.Hp) - 100) / car.GetAttribute(ECarAttribute.EffectValue), 2, 6);
    }

    /// <summary>Only the workshop's van does without; who sleeps is no help.</summary>
    [Theory]
    [InlineData(ECarType.Normal, false)]
    [InlineData(ECarType.Fix, true)]
    public void WithoutACrewNobodyRepairs(ECarType type, bool mendsItself)
    {
        Start($"cars/{type.ToString().ToLowerInvariant()}_1", "soldiers/fix", "soldiers/sleep");
        var car = AddCar(type);
        AddSoldier(car, ESoldierType.Sleep).SetAttribute(EBattlePlayerAttribute.AttackFrequence, 0); // and no dream
        var soldier = AddSoldier(car, ESoldierType.Fix);
        // The soldier must be sitting before the damage is done, so that he starts repairing from
        // his seat.
        TickUntil(() => car.curCarModel != null && soldier.IsIn(EBattlePlayerState.IdleInCar));
        car.SetAttribute(ECarAttribute.Hp, 1);
        TickUntil(() => car.IsFixing);
        // Taken out in the middle of the repair. The sleeper stays aboard, so the car isn't empty,
        // yet only the van may still be mending after 90 ticks.
        car.OnRemovePeopleFromSeat(soldier.SeatIndex, World, explodes: false);
        Tick(90);
        Assert.Equal(mendsItself, car.IsFixing);
    }

    /// <summary>One punch hits each enemy in front once. An attack that something else prevented does not stop the next.</summary>
    [Fact]
    public void TheRaidCarPunchesWhoeverIsInFront()
    {
        Start("cars/raid_1", "cars/raid_2", "gear/collar");
        var car = AddCar(ECarType.Raid);
        TickUntil(() => car.curCarModel != null && ToolOf<RaidCarEquipmentRenderObject>(car) != null);
        // EffectDelay is in seconds and 60 ticks make one; the 5 are a margin. The first punch is
        // then due before anybody stands in front.
        Tick((int)(60 * car.GetAttribute(ECarAttribute.EffectDelay)) + 5);
        // Starts 15 ahead, out of reach, so that its full health can be read before it is moved to
        // 3.2.
        var victim = AddCar(ECarType.Normal, new(0, 0, 15));
        float health = victim.GetAttribute(ECarAttribute.Hp), punch = car.GetAttribute(ECarAttribute.EffectValue);
        victim.SetPosition(0, 0, 3.2f);
        Runtime.Steps(3);
        Assert.Equal((int)ECarState.Attack, car.state.nextState);
        // Replaces the attack that was about to begin before it can hurt anybody. The punch
        // awaited below must therefore come from a later attack.
        car.SetNextState((int)ECarState.HitAway);
        // Stops at the first loss of health, or after 480 ticks, in which case the last check
        // fails.
        for (int i = 0; i < 60 * 8 && victim.GetAttribute(ECarAttribute.Hp) == health; i++) Tick();
        // Time for the same punch to hit again, which would make the loss larger than one
        // EffectValue.
        Tick(30);
        Assert.Equal(health - punch, victim.GetAttribute(ECarAttribute.Hp), 0.5f);
    }

    /// <summary>The ring round its glove hung in the air where the car had been.</summary>
    [Fact]
    public void AToolGoesRoundWithACarThatIsThrownAbout()
    {
        Start("cars/raid_1", "gear/collar");
        var car = AddCar(ECarType.Raid);
        RaidCarEquipmentRenderObject? tool = null;
        TickUntil(() => car.curCarModel != null && (tool = ToolOf<RaidCarEquipmentRenderObject>(car)) != null);
        var glove = car.curCarModel!.FindDeep("fist")!;
        car.SetNextState((int)ECarState.HitAway);
        for (int i = 0; i < 70; i++)
        {
            Tick();
            // The point lies 2 ahead in the tool's own space, where the glove is. A tool that
            // followed the car's place but not its turning would swing this point far from the
            // fist.
            Assert.InRange((tool!.Object.ToWorld(new(0, 0.8f, 2)) - glove.Position).Length(), 0, 0.7f);
        }
    }

    [Fact]
    public void TheCyberCarShrugsOffSomeBullets()
    {
        Start();
        var car = AddCar(ECarType.Cyber);
        // Returns the health lost to one hit of 40 from a weapon with this bullet type. It
        // compares before and after, so the second call may start from a damaged car.
        float Loss(int bulletType)
        {
            var weapon = new WeaponConfigItem { bulletType = bulletType, damageTargetType = [2] };
            weapon.FormateData();
            float before = car.GetAttribute(ECarAttribute.Hp);
            car.OnReciveDamage(World, 40, 0, weapon, null);
            return before - car.GetAttribute(ECarAttribute.Hp);
        }
        // Type 0 hurts in full; only the type in the car's extraParam is reduced, to 40 times
        // EffectValue.
        Assert.Equal((40, 40 * car.GetAttribute(ECarAttribute.EffectValue)), (Loss(0), Loss(car.baseComponent.equiConfig!.extraParam[0])));
    }

    [Fact]
    public void TheRollerStopsEnemyBullets()
    {
        Start("cars/roller_1", "gear/drum", "bullets/orange");
        var (car, enemy) = (AddCar(ECarType.Roller), AddCar(ECarType.Normal, new(0, 0, 12)));
        TickUntil(() => car.curCarModel != null && ToolOf<RollerCarEquipmentRenderObject>(car) != null);
        float health = car.GetAttribute(ECarAttribute.Hp);
        // The bullet flies from z 9 to z -3, so ending more than 4 short of its aim means that it
        // was stopped in front, beyond z 1.
        Assert.True(Shoot(enemy) > 4);
        Assert.Equal(health, car.GetAttribute(ECarAttribute.Hp));
        // The roller's own bullet takes the same way and must pass its drum.
        Assert.True(Shoot(car) < 1);

        // How far from its aim, behind the drum, the bullet ended.
        float Shoot(CarEntity shooter)
        {
            var aim = new Vector3(0, 1, -3);
            var bullet = Fire(101, 10, new(0, 1, 9), aim, 80, by: shooter);
            TickUntil(() => bullet.RenderObject != null);
            var last = bullet.position;
            while (!bullet.IsDead)
            {
                // Kept before each tick, so the result is the last place where the bullet was
                // still alive, whatever its death does to the position.
                last = bullet.position;
                Tick();
            }
            return (last - aim).Length();
        }
    }

    [Fact]
    public void TheBatsGunsRideOnItsModelAndShootWhoeverComesNear()
    {
        Start("cars/bat_1", "pets/batgun", "bullets/shell");
        var car = AddCar(ECarType.Bat);
        TickUntil(() => World.totalPetLst.Count == 2);
        car.SetPosition(5, 0, 5);
        Tick(2);
        // At least 0.1 from the middle of the car and at most 2.5: the guns have followed the jump
        // to 5, 5 and sit on their own mounts.
        Assert.All(World.totalPetLst, gun => Assert.InRange((gun.position - car.position).Flat().Length(), 0.1f, 2.5f));
        var foe = AddCar(ECarType.Normal, new(10, 0, 5));
        TickUntil(() => !foe.IsHpFull);
        car.OnDead();
        Tick(40); // it lies on its back
        Assert.True(car.curCarModel!.FindDeep("paoguan01")!.Up.Y < -0.5f);
        // The guns outlive the car's death and must turn over with the model. They go only when
        // the car disappears.
        Assert.All(World.totalPetLst, gun => Assert.True(gun.RenderObject!.Object.Up.Y < -0.5f && gun.position.Y < 1));
        car.OnDisappear();
        Tick(3);
        Assert.Empty(World.totalPetLst);
    }

    /// <summary>It warns first; a roller needs no longer than that.</summary>
    [Theory]
    [InlineData(ECarType.Normal, true)]
    [InlineData(ECarType.Roller, false)]
    public void ARoadBlockStrikesWhoeverDoesNotCrushIt(ECarType type, bool strikes)
    {
        Start("cars/normal_1", "cars/roller_1", "gear/drum", "pets/roadblock");
        var car = AddCar(type);
        // The block needs an owner with a player behind him. The robot rides in another car 20
        // away, so the tested car is not its owner's.
        var robot = AddSoldier(AddCar(ECarType.Normal, new(20, 0, 0)), ESoldierType.Robot);
        // Only the roller has to wait for its drum, without which it would have nothing to crush
        // the block with.
        TickUntil(() => car.curCarModel != null && (strikes || ToolOf<RollerCarEquipmentRenderObject>(car) != null));
        var row = Tables.petConfig.dataLst.Find(static row => row.PetType == EPetType.Barrier)!;
        var block = World.CreateBarrierEntity(
            row.id, robot.entityId, robot.ownerId, robot.SoldierConfig.id, 1, default, 1, Quaternion.Identity, 0, robot.runtime.playerInfo!)!;
        (block.parabola.startPos, block.parabola.endPos, block.parabola.speed) = (new(0, 5, 2), new(0, 0, 2), 10);
        block.ShowBarrier(true);
        block.SetNextState((int)EPetState.Parabola);
        bool isCrushed = false;
        // The condition also watches: being crushed is a passing state, and at the end the block
        // has left the list, so it must be noted tick by tick.
        TickUntil(() =>
        {
            isCrushed |= block.IsIn(EPetState.BarrierCrash);
            return !World.totalPetLst.Contains(block);
        });
        Assert.Equal((strikes, !strikes), (!car.IsHpFull, isCrushed));
    }

    [Fact]
    public void HeavyCarsShoveLightOnesFarther()
    {
        Start();
        // The two trials run one after the other in the same match, at x -8 and 8, so that their
        // cars don't meet.
        float byHeavy = Shove(ECarType.Watermelon, ECarType.Banana, -8), byLight = Shove(ECarType.Banana, ECarType.Watermelon, 8);
        Assert.True(byHeavy > 1.5f * byLight, $"{byHeavy} and {byLight}");

        static float Shove(ECarType rammer, ECarType victim, float x)
        {
            var (car, other) = (AddCar(rammer, new(x, 0, -6)), AddCar(victim, new(x, 0, 0)));
            (car.input.touched, car.input.moveDir) = (true, Vector2.UnitY);
            Tick(120);
            // Lets go before measuring, and so that this car doesn't drive on during the second
            // trial.
            car.input.touched = false;
            // Half of both lengths plus the gap between bumpers: lengths of 4 and 2 would give 3
            // plus Bumpers.Z between the centres.
            float bumpers = (LengthOf(car) + LengthOf(other)) / 2 + BaseCarEntity.Bumpers.Z;
            Assert.InRange(other.position.Z - car.position.Z, bumpers - 0.2f, bumpers + 0.2f); // neither in each other nor apart
            // The victim started at z 0, so its place is the distance it was shoved.
            return other.position.Z;
        }

        static float LengthOf(CarEntity car) => car.config!.colliderSize.Z * car.config.scale;
    }
}
