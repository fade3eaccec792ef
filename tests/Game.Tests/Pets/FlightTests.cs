using System.Numerics;
using Engine;

namespace Game.Tests.Pets;

public class FlightTests : MatchTest
{
    /// <summary>Without reach or speed there is no path to divide up; the pet must neither hang nor leave the world.</summary>
    [Theory]
    [InlineData(EPetState.FlyTrace)]
    [InlineData(EPetState.Flying)]
    [InlineData(EPetState.FlyCircle)]
    public void APetWithoutReachOrSpeedFliesNowhere(EPetState flight)
    {
        Start();
        var soldier = AddSoldier(AddCar(ECarType.Normal), ESoldierType.Dog);
        var target = AddCar(ECarType.Normal, new(8, 0, 0));
        var pet = World.CreateFlyDishEntity(
            Tables.petConfig.dataLst[0].id, soldier.entityId, soldier.ownerId, soldier.SoldierConfig.id, 1, Vector3.Zero, 1, Quaternion.Identity,
            0, soldier.runtime.playerInfo!, null, null, null)!;
        foreach (var attribute in new[] { EPetAttribute.AttackDis, EPetAttribute.CheckRadius, EPetAttribute.MoveSpeed }) pet.SetAttribute(attribute, 0);
        pet.SetTarget(target.entityId);
        pet.SetNextState((int)flight);
        for (int i = 0; i < 20; i++)
        {
            Tick();
            Assert.True(float.IsFinite(pet.position.LengthSquared()));
            Assert.InRange(pet.flyTrace.points.Count + pet.parabola.points.Count, 0, 1000);
        }
    }

    /// <summary>A wreck has no place, and the pigeon was in the middle of the map from one picture to the next.</summary>
    [Fact]
    public void APigeonWhoseTargetDiesFliesOn()
    {
        Start();
        var soldier = AddSoldier(AddCar(ECarType.Normal), ESoldierType.Fancier);
        var target = AddCar(ECarType.Normal, new(16, 0, 16));
        var pigeon = World.CreatePigeonEntity(
            Tables.petConfig.dataLst[0].id, soldier.entityId, soldier.ownerId, soldier.SoldierConfig.id, 1, new(16, 2, 0), 1, Quaternion.Identity,
            0, soldier.runtime.playerInfo!, null, null, null)!;
        pigeon.SetAttribute(EPetAttribute.CheckRadius, 16);
        pigeon.SetAttribute(EPetAttribute.MoveSpeed, 60);
        pigeon.SetTarget(target.entityId);
        pigeon.SetNextState((int)EPetState.Flying);
        for (int i = 0; i < 90; i++)
        {
            if (i == 30) target.SetNextState((int)ECarState.Dead);
            var last = pigeon.position;
            Tick();
            Assert.InRange((pigeon.position - last).Length(), 0, 1);
        }
    }

    /// <summary>
    /// It fell where it had been born, often far behind the car, and a second one stayed on the dead man's cap. His view goes on to the next
    /// keeper, who began without a pigeon.
    /// </summary>
    [Fact]
    public void APigeonFallsFromTheHeadOnWhichItSits()
    {
        Start("cars/normal_1", "soldiers/fancier", "pets/pigeon");
        var own = AddCar(ECarType.Normal);
        var keeper = AddSoldier(own, ESoldierType.Fancier);
        bool Wears(BattlePlayerEntity man) => man.RenderObject!.Object.FindDeep("driver_gezi")!.IsActive;
        TickUntil(() => keeper.RenderObject != null && own.curCarModel != null
            && World.totalPetLst is [PigeonEntity { RenderObject: not null } pigeon] && pigeon.IsIn(EPetState.StandBy));
        own.SetPosition(12, 0, 0);
        Tick(5);
        Assert.True(Wears(keeper));
        keeper.OnDead();
        Tick(2);
        Assert.False(Wears(keeper));
        Assert.InRange((World.totalPetLst[0].position - keeper.position).Length(), 0, 2);

        TickUntil(() => World.totalPlayerLst.Count == 0);
        var next = AddSoldier(own, ESoldierType.Fancier);
        TickUntil(() => next.RenderObject != null);
        Assert.True(Wears(next));

        TickUntil(() => World.totalPetLst is [PigeonEntity pigeon] && pigeon.IsIn(EPetState.StandBy));
        next.SetPosition(0, -95, 0); // over the edge: his pigeon would come up again
        next.OnDead();
        Tick(3);
        Assert.Empty(World.totalPetLst);
    }

    /// <summary>Her first wish is that it hovers beside her; that must not undo the attack on an enemy who is already there.</summary>
    [Fact]
    public void APlaneThatComesWhenAnEnemyIsNearAttacksHim()
    {
        Start();
        AddCar(ECarType.Normal, new(4, 0, 0));
        AddSoldier(AddCar(ECarType.Normal), ESoldierType.Girl).SetNextState(EBattlePlayerState.IdleInCar);
        TickUntil(() => World.totalPetLst is [FlightEntity plane] && plane.IsIn(EPetState.Attack));
    }

    /// <summary>It stayed in the air over the wreck until she had landed, and was with her from one picture to the next.</summary>
    [Fact]
    public void APlaneFliesAfterWhoeverIsThrownOff()
    {
        Start("cars/normal_1", "soldiers/girl", "pets/plane");
        AddCar(ECarType.Normal, new(8, 0, 0));
        var own = AddCar(ECarType.Normal);
        var girl = AddSoldier(own, ESoldierType.Girl);
        TickUntil(() => World.totalPetLst is [FlightEntity { RenderObject: not null } plane] && plane.IsIn(EPetState.Attack));
        Tick(60);
        own.OnRemovePeopleFromSeat(girl.SeatIndex, World, explodes: true);
        var last = World.totalPetLst[0].position;
        TickUntil(() =>
        {
            var now = World.totalPetLst[0].position;
            Assert.InRange((now - last).Length(), 0, 0.5f);
            last = now;
            return girl.CanPickUp && (now - girl.position).Flat().Length() < 0.1f;
        });
    }

    /// <summary>By an egg: the plane shoots at fruit that comes near.</summary>
    [Fact]
    public void AGirlWhosePlaneIsShotDownSendsAnother()
    {
        Start("cars/normal_1", "soldiers/girl", "pets/plane", "pets/plane_wreck", "bullets/egg");
        var (own, foe) = (AddCar(ECarType.Normal), AddCar(ECarType.Normal, new(25, 0, 0)));
        AddSoldier(own, ESoldierType.Girl);
        FlightEntity? Plane() => World.totalPetLst.OfType<FlightEntity>().FirstOrDefault(static plane => plane is { IsDead: false, RenderObject: not null });
        TickUntil(() => Plane() != null);
        Tick(60);
        var first = Plane()!;
        Fire(105, 1e6f, first.position + new Vector3(0, 6, 0), first.position, 90, by: foe, target: first.entityId);
        TickUntil(() => !World.totalPetLst.Contains(first));
        Assert.True(own.IsHpFull);
        TickUntil(() => Plane() != null);
    }

    [Fact]
    public void ABubbleStopsBulletsBeforeTheyReachItsCar()
    {
        Start("cars/normal_1", "bullets/shell", "effects/bubble");
        var (own, foe) = (AddCar(ECarType.Normal), AddCar(ECarType.Normal, new(12, 0, 0)));
        TickUntil(() => foe.curCarModel != null);
        float ReachesAt()
        {
            Fire(104, 5, new(4, 1.5f, 0), new(14, 1.5f, 0), 10, by: own, target: foe.entityId);
            float farthest = 0;
            TickUntil(() =>
            {
                foreach (var bullet in World.bulletEntities.Values) farthest = MathF.Max(farthest, bullet.position.X);
                return World.bulletEntities.Count == 0;
            });
            return farthest;
        }
        float bare = ReachesAt();
        var bubble = BuffOf(DefineBuffGroup.CAR_FLOATING);
        foe.AddBuff(World, foe.entityId, bubble.id, bubble.EffectGroup, -1);
        TickUntil(() => foe.IsIn(ECarState.Floating));
        Assert.InRange(ReachesAt(), 4, bare - 0.3f);
    }

    /// <summary>
    /// It is no wider than a seat, and keeps the whole car from harm. A pigeon's egg does its harm when it arrives: not from the umbrella that
    /// caught it.
    /// </summary>
    [Fact]
    public void AnOpenUmbrellaCatchesWhatWouldHurt()
    {
        Start("cars/normal_1", "soldiers/guard", "gear/umbrella", "bullets/egg", "bullets/orange");
        var (own, foe) = (AddCar(ECarType.Normal), AddCar(ECarType.Normal, new(12, 0, 0)));
        var guard = AddSoldier(foe, ESoldierType.Guard);
        UmbrellaRenderObject? Umbrella() => guard.RenderObject?.Object.GetComponentInChildren<UmbrellaRenderObject>();
        bool Arrives()
        {
            bool arrived = false;
            var place = Umbrella()!.Object.Position;
            Vector3 above = place + new Vector3(0, 6, 0), below = place - new Vector3(0, 0.5f, 0);
            Fire(105, 0, above, below, 20, by: own, target: foe.entityId, arrives: () => arrived = true);
            TickUntil(() => World.bulletEntities.Count == 0);
            return arrived;
        }
        int SidesHurt() => new[] { Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ }.Count(side =>
        {
            float health = foe.GetAttribute(ECarAttribute.Hp);
            Fire(101, 50, foe.position + side * 5 + Vector3.UnitY, foe.position, 12, by: own, target: foe.entityId);
            TickUntil(() => World.bulletEntities.Count == 0);
            return foe.GetAttribute(ECarAttribute.Hp) < health;
        });
        TickUntil(() => guard.IsIn(EBattlePlayerState.LongAttacking) && Umbrella() != null);
        Assert.Equal((false, 0), (Arrives(), SidesHurt()));
        TickUntil(() => !guard.IsAttacking());
        Assert.Equal((true, 4), (Arrives(), SidesHurt()));
    }

    /// <summary>Shot down before its model has come, and fired again as another kind: what comes late must not hang in the air.</summary>
    [Fact]
    public void ABulletHasOneModel()
    {
        Start("bullets/orange", "bullets/shell");
        var own = AddCar(ECarType.Normal);
        BulletItemEntity Shoot(int weapon) => Fire(weapon, 0, new(0, 5, 0), new(8, 5, 0), 200, by: own);
        var bullet = Shoot(101);
        bullet.OnDead();
        Tick();
        Assert.Same(bullet, Shoot(104));
        TickUntil(() => bullet.RenderObject != null);
        Tick(30);
        Assert.Equal("shell", Assert.Single(bullet.RenderObject!.Object.Parent!.Children, view => view.IsActive).Name);
    }

    /// <summary>The tracers of planes and turrets fly by the dozen: what hurts is the pet itself, at its own pace.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(5, true)]
    public void BulletsWithoutDamageOnlyShow(float damage, bool hurts)
    {
        const int tracer = 104;
        Start("cars/normal_1", "bullets/shell");
        var (own, foe) = (AddCar(ECarType.Normal), AddCar(ECarType.Normal, new(6, 0, 0)));
        TickUntil(() => foe.curCarModel != null);
        Fire(tracer, damage, new(2, 1, 0), new(9, 1, 0), 10, by: own, target: foe.entityId);
        TickUntil(() => World.bulletEntities.Count == 0);
        Assert.Equal(hurts, !foe.IsHpFull);
    }
}
