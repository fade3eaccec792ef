using System.Numerics;
using Engine;

namespace Game.Tests.Soldiers;

/// <summary>One soldier of each type sits beside a friend on a damaged car; an enemy with a crew stands near.</summary>
public class SoldierTests : MatchTest
{
    const float Half = 0.5f, NearlyDone = 0.2f;

    CarEntity own = null!, foe = null!;
    BattlePlayerEntity soldier = null!, friend = null!, victim = null!;

    /// <param name="Models">What he throws, besides himself.</param>
    /// <param name="Works">Seen at some moment of the first seconds.</param>
    /// <param name="Health">Of his car at the start.</param>
    sealed record Deed(string Models, Func<SoldierTests, bool> Works, float Health = 1);

    static readonly Dictionary<ESoldierType, Deed> deeds = new()
    {
        [ESoldierType.Remote] = new("bullets/orange", static t => !t.foe.IsHpFull),
        [ESoldierType.Kid] = new("bullets/drop", static t => !t.foe.IsHpFull && BuffSystem.HasBuffGroup(t.foe, DefineBuffGroup.CAR_SPEED_DOWN)),
        [ESoldierType.Fix] = new("", static t => t.soldier.IsIn(EBattlePlayerState.DoFix) && t.own.HpPercent > Half + 0.01f, Half),
        [ESoldierType.Girl] = new("pets/plane", static t => !t.foe.IsHpFull),
        [ESoldierType.Dog] = new("pets/dish", static t => t.victim.IsIn(EBattlePlayerState.Dizzy) && !t.friend.IsIn(EBattlePlayerState.Dizzy)),
        [ESoldierType.Boss] = new("", static t => SpeedOf(t.friend) > 1 && SpeedOf(t.victim) == 1),
        [ESoldierType.Fancier] = new("pets/pigeon bullets/egg", static t => BuffSystem.HasBuffGroup(t.foe, DefineBuffGroup.CAR_BURNING)),
        [ESoldierType.Guard] = new("gear/umbrella", static t => t.soldier.IsIn(EBattlePlayerState.LongAttacking) && HasUmbrella(t.soldier)),
        [ESoldierType.Robot] = new("pets/roadblock", static t => World.totalPetLst.Exists(pet => pet.IsIn(EPetState.BarrierWarning)) && t.foe.IsHpFull),
        [ESoldierType.Sleep] = new("",
            static t => t.own.IsFloating && t.own.HpPercent > NearlyDone + 0.01f && t.friend.IsFreezed && !t.victim.IsFreezed, NearlyDone),
        [ESoldierType.Cat] = new("", static t => StrengthOf(t.friend) > StrengthOf(t.victim)),
        [ESoldierType.SwordMan] = new("pets/flysword", static t => !t.foe.IsHpFull),
    };

    static float SpeedOf(BattlePlayerEntity man) => man.GetAttribute(EBattlePlayerAttribute.ActionSpeed);
    static float StrengthOf(BattlePlayerEntity man) => man.GetAttribute(EBattlePlayerAttribute.Attack);
    static bool HasUmbrella(BattlePlayerEntity man) =>
        man.RenderObject!.Object.GetComponentInChildren<UmbrellaRenderObject>()!.Object.Layer == DefineLayer.Equip;

    void Seat(ESoldierType type)
    {
        var deed = deeds[type];
        Start(["cars/normal_1", $"soldiers/{type.ToString().ToLowerInvariant()}", .. deed.Models.Split(' ', StringSplitOptions.RemoveEmptyEntries)]);
        (own, foe) = (AddCar(ECarType.Normal), AddCar(ECarType.Normal, new(5, 0, 0)));
        (soldier, friend, victim) = (Board(own, type), Board(own, ESoldierType.Remote), Board(foe, ESoldierType.Remote));
        TickUntil(() => soldier.RenderObject != null && own.curCarModel != null && foe.curCarModel != null);
        own.SetAttribute(ECarAttribute.Hp, own.GetAttribute(ECarAttribute.HpMax) * deed.Health);
        (own.input.touched, own.input.moveDir) = (deed.Health == Half, Vector2.UnitY); // a car that stands is repaired by everybody
        TickUntil(() => deed.Works(this));
    }

    /// <summary>He sits at once.</summary>
    static BattlePlayerEntity Board(CarEntity car, ESoldierType type)
    {
        car.AddPeopleToCar(World, IdOf(type), car.GetEmptySeat!.Index);
        return World.totalPlayerLst[^1];
    }

    void SeatAlone(ESoldierType type)
    {
        own = AddCar(ECarType.Normal);
        soldier = AddSoldier(own, type);
        TickUntil(() => own.curCarModel != null && IsSeated(soldier));
    }

    static bool IsSeated(BattlePlayerEntity man) => man.RenderObject != null && man.IsIn(EBattlePlayerState.IdleInCar);

    void Stun()
    {
        soldier.AddBuff(World, own.entityId, BuffOf(DefineBuffGroup.PEOPLE_DIZZY).id, EEffectGroup.Enemy, -1);
        TickUntil(() => soldier.IsIn(EBattlePlayerState.Dizzy));
    }

    public static TheoryData<ESoldierType> All => [.. deeds.Keys];

    /// <summary>Off the car he takes back what he gave; when he has died nothing of his stays, once a block on the road has done its work.</summary>
    [Theory]
    [MemberData(nameof(All))]
    public void EachDoesHisOwnAndLeavesNothingBehind(ESoldierType type)
    {
        Seat(type);
        own.OnRemovePeopleFromSeat(soldier.SeatIndex, World, explodes: false);
        TickUntil(() => soldier.IsIn(EBattlePlayerState.IdleOnLand));
        Assert.DoesNotContain(own.buff.running.Concat(friend.buff.running), held => held.trigger == soldier.entityId);
        Assert.False(friend.IsFreezed);
        soldier.OnDead();
        TickUntil(() => !World.totalPlayerLst.Contains(soldier) && !World.totalPetLst.Exists(pet => pet.runtime.ownerId == soldier.entityId));
        Assert.DoesNotContain(Errors, static text => text.Contains("Exception"));
    }

    /// <summary>At the top level: what the window promises for it must be felt.</summary>
    [Theory]
    [InlineData(ESoldierType.Remote)]
    [InlineData(ESoldierType.Kid)]
    [InlineData(ESoldierType.Dog)]
    [InlineData(ESoldierType.Fancier)]
    [InlineData(ESoldierType.Robot)]
    [InlineData(ESoldierType.SwordMan)]
    public void HeStrikesAsOftenAsHisWindowSays(ESoldierType type)
    {
        const int seconds = 40;
        Seat(type);
        int id = soldier.SoldierConfig.id, last = 0;
        soldier.SetAttributes(AttributeSystem.LevelledSoldier(id, GlobalConfig.PlayerMaxLevel));
        EBattlePlayerState[] attacks = [EBattlePlayerState.DoAttack, EBattlePlayerState.LongAttackBegin, EBattlePlayerState.DropBarrier];
        List<int> strikes = [];
        for (int i = 0; i < seconds * 60; i++)
        {
            // Nobody dies or stops for repairs.
            foreach (var car in (CarEntity[])[own, foe]) car.SetAttribute(ECarAttribute.Hp, car.GetAttribute(ECarAttribute.HpMax));
            Tick();
            if (soldier.state.curState != last && attacks.Any(soldier.IsIn)) strikes.Add(i);
            last = soldier.state.curState;
        }
        var shown = Tables.soldierShowLevelConfig.Of(id, GlobalConfig.PlayerMaxLevel)!;
        float promised = shown.values[shown.units.IndexOf("次/分")];
        Assert.InRange((strikes.Count - 1) * 3600f / (strikes[^1] - strikes[0]), promised * 0.93f, promised * 1.07f);
    }

    /// <summary>He is the one against full cars: the first head that a disc came near used to be the only one.</summary>
    [Fact]
    public void TheDogsDiscMakesHalfACrewDizzy()
    {
        Start("cars/normal_1", "soldiers/dog", "pets/dish");
        (own, foe) = (AddCar(ECarType.Normal), AddCar(ECarType.Normal, new(5, 0, 0)));
        while (foe.HaveEmptySeat) Board(foe, ESoldierType.Cat);
        soldier = Board(own, ESoldierType.Dog);
        List<int> dizzy = [];
        for (int i = 0, last = 0; i < 60 * 60 && dizzy.Count < 8; i++)
        {
            foe.SetPosition(Vector3.Transform(new(5, 0, 0), MathExtra.AngleAxis(dizzy.Count * 45, Vector3.UnitY)));
            Tick();
            bool hasThrown = soldier.state.curState != last && soldier.IsIn(EBattlePlayerState.LongAttackEnd);
            if (hasThrown) dizzy.Add(World.totalPlayerLst.Count(static man => man.IsIn(EBattlePlayerState.Dizzy)));
            last = soldier.state.curState;
        }
        Assert.InRange(dizzy.Average(), foe.People.Length * 0.4, foe.People.Length * 0.7);
    }

    /// <summary>Whoever is still dizzy is not made dizzy again: at the top level every second throw was in vain.</summary>
    [Fact]
    public void TheDogsNextDiscFindsClearHeads()
    {
        LoadDesign();
        for (int level = 1; level <= GlobalConfig.PlayerMaxLevel; level++)
        {
            var shown = Tables.soldierShowLevelConfig.Of(IdOf(ESoldierType.Dog), level)!;
            float Shown(string unit) => shown.values[shown.units.IndexOf(unit)];
            Assert.InRange(Shown("秒"), 0, 60 / Shown("次/分") - 0.05f);
        }
    }

    /// <summary>A fire on his own car is more urgent than the enemy in front of him.</summary>
    [Fact]
    public void TheKidPutsOutFires()
    {
        Seat(ESoldierType.Kid);
        own.AddBuff(World, foe.entityId, BuffOf(DefineBuffGroup.CAR_BURNING).id, EEffectGroup.Enemy, -1);
        TickUntil(() => soldier.IsIn(EBattlePlayerState.OutFire) && own.FireCount <= 0);
        TickUntil(() => !BuffSystem.HasBuffGroup(own, DefineBuffGroup.CAR_BURNING));
        TickUntil(() => soldier.IsIn(EBattlePlayerState.DoAttack) && soldier.ai.target == foe.entityId);
    }

    [Fact]
    public void AStunThatNeverHeldHimEndsUnnoticed()
    {
        Start("cars/normal_1", "soldiers/remote");
        own = AddCar(ECarType.Normal);
        soldier = AddSoldier(own, ESoldierType.Remote);
        TickUntil(() => soldier.IsIn(EBattlePlayerState.Jump));
        int stun = BuffOf(DefineBuffGroup.PEOPLE_DIZZY).id;
        soldier.AddBuff(World, own.entityId, stun, EEffectGroup.Enemy, -1);
        Tick(2);
        Assert.True(BuffSystem.HasBuff(soldier, stun) && soldier.IsIn(EBattlePlayerState.Jump));
        soldier.RemoveBuffs(World, own.entityId, stun, true);
        Tick();
        Assert.True(soldier.IsIn(EBattlePlayerState.Jump));
    }

    /// <summary>Aboard only his car is hit.</summary>
    [Fact]
    public void WhoeverRepairsOnTheGroundCanBeShot()
    {
        Start("cars/normal_1", "soldiers/remote", "gear/hammer", "bullets/orange");
        (own, foe) = (AddCar(ECarType.Normal), AddCar(ECarType.Normal, new(25, 0, 0)));
        soldier = AddSoldier(own, ESoldierType.Remote);
        TickUntil(() => own.curCarModel != null && IsSeated(soldier));
        float health = soldier.GetAttribute(EBattlePlayerAttribute.Hp);
        float Shoot(float damage)
        {
            Fire(101, damage, soldier.position + new Vector3(0, 6, 0), soldier.position, 20, by: foe, target: soldier.entityId);
            TickUntil(() => World.bulletEntities.Count == 0);
            return soldier.GetAttribute(EBattlePlayerAttribute.Hp);
        }
        Assert.Equal((health, false), (Shoot(1), own.IsHpFull));
        own.SetAttribute(ECarAttribute.Hp, 9);
        TickUntil(() => soldier.IsIn(EBattlePlayerState.FixOnLand));
        Assert.Equal(health - 1, Shoot(1));
        Shoot(health);
        Tick(2);
        Assert.Equal((true, 0, false), (soldier.IsDead || soldier.IsIn(EBattlePlayerState.Dead), own.GetPeopleNum, own.IsDead));
    }

    /// <summary>Stunned at work on his seat, or in the very step in which the car has sent him.</summary>
    [Theory]
    [InlineData(ESoldierType.Fix, EBattlePlayerState.FixOnCar)]
    [InlineData(ESoldierType.Remote, EBattlePlayerState.FixOnLand)]
    public void WhoeverWasStunnedOnTheCarRepairsAgain(ESoldierType type, EBattlePlayerState repairs)
    {
        Start("cars/normal_1", $"soldiers/{type.ToString().ToLowerInvariant()}");
        SeatAlone(type);
        own.SetAttribute(ECarAttribute.Hp, 1);
        TickUntil(() => soldier.runtime.isFixing);
        if (type == ESoldierType.Fix) TickUntil(() => soldier.IsIn(repairs));
        Stun();
        TickUntil(() => soldier.IsIn(repairs));
    }

    /// <summary>Else he hangs in the air while the wreck is pushed away from under him.</summary>
    [Fact]
    public void ADizzyOneGoesWithHisWreck()
    {
        Start("cars/normal_1", "soldiers/remote");
        SeatAlone(ESoldierType.Remote);
        Stun();
        own.SetNextState((int)ECarState.Dead);
        Tick();
        own.SetPosition(5, 0, 0);
        Tick(2);
        Assert.True(soldier.IsIn(EBattlePlayerState.Dizzy));
        Assert.InRange(soldier.position.X, 3, 7);
    }

    /// <summary>A crew hung in the air beside a car that spun, above one whose match ended meanwhile, and stood on the belly of its wreck.</summary>
    [Theory]
    [InlineData(ECarState.HitAway, 60)]
    [InlineData(ECarState.HitAway, 25)]
    [InlineData(ECarState.Dead, 50)]
    public void HeGoesRoundWithACarThatIsThrownAbout(ECarState state, int ticksOfTheMatch)
    {
        Start("cars/normal_1", "soldiers/remote");
        SeatAlone(ESoldierType.Remote);
        var deck = own.curCarModel!.FindDeep("point_ride")!;
        var seat = own.config!.standPos[soldier.SeatIndex] with { Y = 0 };
        if (state == ECarState.Dead) own.OnDead();
        else own.SetNextState((int)state);
        Tick();
        float turned = 0;
        for (int i = 0; i < 50; i++)
        {
            if (i < ticksOfTheMatch) Global.BattleManager.UpdateBattleStates();
            else if (i == ticksOfTheMatch)
            {
                World.WinFreeze();
                own.OnCarWin(World);
            }
            Runtime.Step(); // last, as before a picture
            turned = MathF.Max(turned, MathExtra.Angle(deck.Forward, own.forward));
            Assert.InRange((soldier.position - deck.ToWorld(seat)).Length(), 0, 0.001f);
            Assert.InRange(MathExtra.Angle(soldier.RenderObject!.Object.Up, deck.Up), 0, 60);
        }
        Assert.InRange(turned, 150, 180);
    }

    /// <summary>
    /// Two of three blocks fell beside a car that stood towards the upper right, and struck it. After each throw he sat with his back to the
    /// front.
    /// </summary>
    [Theory]
    [InlineData(45)]
    [InlineData(270)]
    public void TheRobotSparesHisOwnCarAndLooksAheadAgain(float turn)
    {
        Start("cars/normal_1", "soldiers/robot", "pets/roadblock");
        own = AddCar(ECarType.Normal, default, turn);
        TickUntil(() => own.curCarModel != null);
        soldier = AddSoldier(own, ESoldierType.Robot);
        for (int i = 0, rests = 0; i < 40 * 60; i++)
        {
            Tick();
            Assert.True(own.IsHpFull);
            rests = soldier.IsIn(EBattlePlayerState.IdleInCar) ? rests + 1 : 0;
            if (rests == 40) Assert.InRange(Vector3.Dot(soldier.forward, own.forward), 0.9f, 1.1f);
        }
        Assert.Contains(World.totalPetLst, static pet => pet.IsIn(EPetState.BarrierWarning));
    }

    /// <summary>It was shot down on its way into his hand, and he had a new target already.</summary>
    [Fact]
    public void NobodyWaitsForADishThatHasBroken()
    {
        Seat(ESoldierType.Dog);
        TickUntil(() => soldier.IsIn(EBattlePlayerState.IdleInCar));
        ((BattleDogPlayerEntity)soldier).FlyDishEntity!.SetNextState((int)EPetState.Disappear);
        Tick();
        soldier.SetNextState(EBattlePlayerState.LongAttackBegin);
        Tick();
        Assert.True(soldier.IsIn(EBattlePlayerState.LongAttackBegin));
        TickUntil(() => soldier.IsIn(EBattlePlayerState.IdleInCar));
    }

    /// <summary>Beside a car at the edge there is only air, from the start or since the ground there has fallen: he mends it from his seat.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void NobodyStandsInTheAirToRepair(bool groundFalls)
    {
        Start("cars/normal_1", "soldiers/remote", "gear/hammer");
        own = AddCar(ECarType.Normal, new(0, 0, groundFalls ? 0 : World.map.mapRect.top), 90);
        do soldier = AddSoldier(own, ESoldierType.Remote); // of two neighbours one sits on the outer side
        while (own.HaveEmptySeat);
        TickUntil(() => own.curCarModel != null && World.totalPlayerLst.TrueForAll(IsSeated));
        own.SetAttribute(ECarAttribute.Hp, 1);
        TickUntil(() => World.totalPlayerLst.TrueForAll(man => man.IsIn(EBattlePlayerState.FixOnLand) || man.IsIn(EBattlePlayerState.FixOnCar)));
        if (groundFalls)
        {
            Assert.All(World.totalPlayerLst, man => Assert.True(man.IsIn(EBattlePlayerState.FixOnLand)));
            World.map.mapRect[2] = 0;
            Tick(240);
        }
        Assert.All(World.totalPlayerLst, man => Assert.True(man.IsIn(EBattlePlayerState.FixOnCar) || World.IsInSide(man.position)));
        soldier = World.totalPlayerLst.First(man => man.IsIn(EBattlePlayerState.FixOnCar));
        bool HasHammer() => ((BattlePlayerRenderObject)soldier.RenderObject!).hammerRenderObject!.Object.Layer != DefineLayer.Hidden;
        Assert.True(HasHammer());
        World.map.mapRect[2] = 99; // ground to land on
        own.OnRemovePeopleFromCar(soldier.entityId, (int)EBattlePlayerState.OnJump);
        TickUntil(() => soldier.IsIn(EBattlePlayerState.IdleOnLand));
        Assert.False(HasHammer());
    }

    /// <summary>Even if he was looking up at a car when he missed the ground.</summary>
    [Fact]
    public void WhoeverJumpsPastTheEdgeFallsToTheEnd()
    {
        Start();
        var edge = new Vector3(0, -3, World.map.mapRect.top);
        soldier = AddOnFoot(ESoldierType.Kid, edge, EBattlePlayerState.IdleInCar);
        soldier.Launch(edge + new Vector3(0, 3, 6), [20], [1], 0, null, null, EBattlePlayerState.Jump);
        TickUntil(() => soldier.IsIn(EBattlePlayerState.Dead));
    }

    [Fact]
    public void WhoeverStandsOnBreakingGroundJumpsTowardsTheMiddle()
    {
        Start("soldiers/remote");
        World.map.mapSlicingRect = new(7, 7, 7, 7);
        soldier = AddOnFoot(ESoldierType.Remote, new(0, 0, 9));
        Assert.True(World.IsInSlicingArea(soldier.position));
        TickUntil(() => soldier.CanPickUp && !World.IsInSlicingArea(soldier.position));
    }

    /// <summary>He stood hidden inside it for up to a minute, and most cars could not reach him.</summary>
    [Fact]
    public void WhoeverFallsIntoARockJumpsOut()
    {
        Start("soldiers/remote", "props/rock");
        var rock = AddRockAndSoldier(new(0.3f, 10, 0));
        Assert.True(IsInside());
        Tick(180);
        Assert.True(soldier.CanPickUp && !IsInside(), $"he stands at {soldier.position}");

        bool IsInside()
        {
            var shape = rock.RenderObject!.Object.GetComponentInChildren<Collider>()!;
            return shape.Nearest(soldier.position).Flat() == soldier.position.Flat();
        }
    }

    /// <summary>One in every match jumped over the edge, away from what a car had pushed against him or what he had run into.</summary>
    [Fact]
    public void WhoeverIsPushedBesideTheEdgeStaysOnTheGround()
    {
        Start("soldiers/remote", "props/rock");
        var rock = AddRockAndSoldier(new(10, 1, World.map.mapRect.top - 0.5f));
        rock.SetPosition(soldier.position - Vector3.UnitZ);
        TickUntil(() => soldier.IsIn(EBattlePlayerState.OnJump));
        TickUntil(() => soldier.CanPickUp || soldier.IsDead || soldier.position.Y < 0);
        Assert.True(soldier.CanPickUp && World.IsInSide(soldier.position), $"he is at {soldier.position}");
    }

    /// <summary>The rock in the middle; the soldier has come down and stands.</summary>
    ItemEntity AddRockAndSoldier(Vector3 falls)
    {
        var rock = AddItem("rock");
        soldier = AddOnFoot(ESoldierType.Remote, falls, EBattlePlayerState.Spawn);
        TickUntil(() => soldier.CanPickUp);
        return rock;
    }

    [Theory]
    [InlineData(ESoldierType.Dog, "gear/disc")]
    [InlineData(ESoldierType.Robot, "pets/roadblock")]
    public void WhoeverFallsFromTheSkyHoldsNothingYet(ESoldierType type, string held)
    {
        Start($"soldiers/{type.ToString().ToLowerInvariant()}", held);
        soldier = AddOnFoot(type, new(0, 10, 0), EBattlePlayerState.Spawn);
        bool Holds() => soldier.RenderObject?.Object.GetComponentsInChildren<WeaponRenderObject>().Any(IsSeen) == true;
        static bool IsSeen(WeaponRenderObject weapon) => weapon.Object.Layer == DefineLayer.Default;
        TickUntil(() =>
        {
            bool isReady = World.totalPetLst.Count == 1;
            Assert.Equal(isReady, Holds());
            return isReady;
        });
    }
}
