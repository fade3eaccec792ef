/*
 * Turns hits on a car into lost health, buffs and finally a death credited to another car.
 * OnReciveDamage lowers the Hp attribute and then reads IsDead, so a death that follows from the
 * hit is noticed in the same call. OnDead hands the killer noted by SetKiller to OnDeadAction,
 * which changes the state and lets the winning car collect cheers, stars and buffs in OnKilledCar.
 * OnCarWin, LeaveStage and OnDisappear close the car's part in the match and take down its
 * effects.
 */
using Engine;
using Framework;

namespace Game;

// Damage, death, and what a kill brings.
partial class CarEntity
{
    const float CheerTime = 2, StageSmoke = 2.5f;
    /// <summary>What a kill brings: a faster car, and a quicker crew or, for a badly hurt car, repairs.</summary>
    internal const int CrewKillBuff = DefineBuffGroup.KILL_PEOPLE_ATTRACT_RATE, CarKillBuff = DefineBuffGroup.KILL_CAR_SPEED_UP,
        RepairKillBuff = DefineBuffGroup.KILL_CAR_HP_RECOVER;
    /// <summary>Share of the health up to which a kill mends the car.</summary>
    const double BadlyHurt = 0.3;

    /// <summary>
    /// Seconds of cheering left. Each kill adds CheerTime, so two quick ones give nearly 4 seconds;
    /// OnUpdate counts it down and ends the cheer.
    /// </summary>
    float cheerDelay;

    /// <summary>
    /// Only notes the id. OnDead reads it, so it must be set before the car dies for the kill to be
    /// credited.
    /// </summary>
    public void SetKiller(ulong id) => runtime.killer = id;

    public void OnReciveDamage(BattleEntity world, float damage, ulong sender, WeaponConfigItem? weapon, List<int>? buffs)
    {
        if (weapon == null || IsDead || IsInvincible) return;
        if (damage > 0 && weapon.CanMakeDamage(EDamageTargetType.Car))
        {
            // The damage is negated first, so amount is a change of health: 10 that passes the
            // clamp unchanged, with a DamageValue of 1.5, becomes -15. The tallies below subtract
            // it and so grow by 15.
            float amount = CalculateWeaponDamagePercent(weapon, -damage);
            if (!runtime.isUser) amount *= Setting.config.attackPower;
            if (CarOf(world, sender) is { } attacker)
            {
                if (attacker.runtime.isUser) runtime.lostToUser -= amount;
                if (runtime.isUser) attacker.runtime.takenFromUser -= amount;
            }
            AttributeSystem.IncreaseCarAttribute(this, ECarAttribute.Hp, amount, sender);
            CheckDamageModel();
        }
        Play3DAudio(runtime.isUser ? BattleCommonAudio.selfHitAudio : BattleCommonAudio.otherHitAudio);
        // IsDead also counts a death that is only asked for, so a hit that kills leaves out the
        // buffs and the vibration.
        if (IsDead) return;
        if (buffs != null) TakeBuffs(world, sender, buffs);
        if (runtime.isUser && weapon is { vibrateTime: > 0, vibrateType: > 0 }) Global.Vibrate(weapon.vibrateTime, weapon.vibrateType);
    }

    void TakeBuffs(BattleEntity world, ulong sender, List<int> buffs)
    {
        for (int i = buffs.Count - 1; i >= 0; i--)
        {
            // Count is read anew because the list may shrink while a buff is applied: at i = 3
            // with 2 entries left, 3 and 2 are skipped and the walk goes on at 1.
            if (i >= buffs.Count) continue; // shooters share one list
            int id = buffs[i];
            // Who boards later was not hit.
            if (Tables.buffConfig.GetItem(id) is { BuffEffectTarget: EBuffEffectTarget.People }) AddBuffToPlayers(world, sender, id, EEffectGroup.Enemy, -1);
            else AddBuff(world, sender, id, EEffectGroup.Enemy, -1);
        }
    }

    /// <param name="damage">Below 0, as the limits of the kinds of bullets are.</param>
    protected virtual float CalculateWeaponDamagePercent(WeaponConfigItem weapon, float damage) =>
        BattleCommonData.ClampBulletDamage(weapon.bulletType, damage) * GetAttribute(ECarAttribute.DamageValue);

    /// <summary>
    /// An undead or invincible car keeps its state, though the player's still vibrates. Once Dead
    /// is asked for, the first test keeps a second call from counting the kill twice.
    /// </summary>
    public virtual void OnDead()
    {
        if (IsDead) return;
        if (!BuffSystem.HasBuffGroup(this, DefineBuffGroup.CAR_UNDEAD) && !IsInvincible)
        {
            UIHpBars.TellDeath(entityId);
            if (World is { } world)
            {
                for (int i = 0; i < People.Length; i++)
                    if (Soldier(world, i) is { } soldier && soldier.IsAttacking()) soldier.SetNextState(EBattlePlayerState.IdleInCar);
                OnDeadAction(runtime.killer, world);
            }
        }
        if (runtime.isUser) Global.Vibrate(0.5f, 3);
    }

    /// <summary>
    /// Finds the car behind an id: soldiers and pets lead to the car they belong to, and any other
    /// target gives null.
    /// </summary>
    static CarEntity? CarOf(BattleEntity world, ulong id) => world.GetTargetEntity(id) switch
    {
        BattlePlayerEntity soldier => world.GetCarEntity(soldier.ownerId),
        PetEntity pet => world.GetCarEntity(pet.runtime.ownerCarId),
        CarEntity car => car,
        _ => null,
    };

    void OnDeadAction(ulong killer, BattleEntity world)
    {
        ShowSmoke(false); // first: some kinds ignore it once they are dead
        SetNextState(ECarState.Dead);
        Remove(ref ownRing); // it would stay in the air while the wreck falls
        var winner = CarOf(world, killer);
        // The state was changed before this test, so a car that is its own killer is already dead
        // here and earns nothing.
        if (winner == null || winner.IsDead) return;
        if (runtime.isUser) world.statsData.playerKiller = winner;
        else if (winner.runtime.isUser) world.statsData.playerKillNum++;
        else world.statsData.aiKillNum++;
        UIBattleControl.TellKill(winner, this);
        winner.OnKilledCar(match.starNum, world);
    }

    /// <summary>
    /// Runs on the winner, with the stars the victim held. Stars come before the kill buffs, so
    /// buffs from a new star may already have changed the health that is read for the choice below.
    /// </summary>
    void OnKilledCar(int victimStars, BattleEntity world)
    {
        match.killedNum++;
        cheerDelay += CheerTime;
        StartCheer(true, world);
        if (runtime.isUser) Global.AudioManager?.SetAudioSpeed(Play3DAudio(BattleCommonAudio.cheerAudio), 1); // a voice keeps its pitch
        CalculateStars(world, victimStars);
        if (Global.GameDataManager.BattleTotalNum < GlobalConfig.KillBuffMatchNum) return;
        Give(CarKillBuff);
        // Divided as double so that the limit itself counts as badly hurt: 30 of 100 is not above
        // 0.3 and brings repairs, 31 brings the crew buff. As float, 30 / 100 would come out
        // slightly above the double 0.3.
        Give((double)GetAttribute(ECarAttribute.Hp) / GetAttribute(ECarAttribute.HpMax) > BadlyHurt ? CrewKillBuff : RepairKillBuff);

        void Give(int id)
        {
            if (Tables.buffConfig.GetItem(id) is not { } row) return;
            CLogger.Log(ELoggerLevel.Log, "add buff {0}", id);
            if (id == CrewKillBuff) AddBuffToPlayers(world, entityId, id, row.EffectGroup, 0);
            else AddBuff(world, entityId, id, row.EffectGroup, 0);
        }
    }

    // The victim's stars pass over, and enough kills earn one more.
    void CalculateStars(BattleEntity world, int victimStars)
    {
        for (int i = 0; i < victimStars && HasRoomForStar; i++) AddStar(world);
        // Room is tested first because NextStar uses starNum as an index. Kills are spent only on
        // a star: with 4 kills and a requestNum of 3, one is left over.
        if (!HasRoomForStar || NextStar is not { } next || match.killedNum < next.requestNum) return;
        match.killedNum -= next.requestNum;
        AddStar(world);
    }

    bool HasRoomForStar => match.starNum < config!.StarCount;
    StarConfigItem? NextStar => Tables.starConfig.GetItem(config!.starUpgrade[match.starNum]);

    void AddStar(BattleEntity world)
    {
        // Read before starNum rises, or the row of the following star would be taken. A star
        // without a row still counts but brings no buffs.
        var star = NextStar;
        match.starNum++;
        if (star != null) OnAddStar(world, star);
    }

    void OnAddStar(BattleEntity world, StarConfigItem star)
    {
        for (int i = star.buffs.Count - 1; i >= 0; i--)
            if (Tables.buffConfig.GetItem(star.buffs[i]) is { } row) AddBuff(world, entityId, row.id, row.EffectGroup, -1);
    }

    /// <summary>
    /// Reaches whoever holds a seat at this moment; somebody who boards during the cheer is not
    /// marked here.
    /// </summary>
    void StartCheer(bool cheer, BattleEntity world)
    {
        for (int i = 0; i < People.Length; i++)
            if (Soldier(world, i) is { } soldier) soldier.runtime.isCheering = cheer;
    }

    public void OnCarWin(BattleEntity world)
    {
        Log.Info("OnCarWin");
        if (world.runtime.rank == 1) Global.EffectManager?.AddEffect(DefineEffectName.MATCH_WIN, position, DefineLayer.Effect);
        HideBuffs(); // nothing hides the cheering crew
        for (int i = 0; i < People.Length; i++)
        {
            if (Soldier(world, i) is not { } soldier) continue;
            if (soldier.IsIn(EBattlePlayerState.Jump)) KeepSeated(soldier, i); // nobody cheers in mid-air
            soldier.SetNextState(EBattlePlayerState.Win);
        }
    }

    /// <summary>It goes up in smoke, with all that burns and shines on it.</summary>
    public void LeaveStage()
    {
        // The pivot is read directly because GetCenterPos gives the zero point for a dead car.
        Effects.Show(DefineEffectId.Pet_Appear, CenterPivot.Exists() ? CenterPivot.Position : position, StageSmoke); // also where a wreck stands
        ShowSmoke(false);
        HideEffects();
        _renderObject?.Object.SetActive(false);
    }

    /// <summary>
    /// Fields are set to null and the collections emptied, so the second run, in OnDisappear after
    /// LeaveStage, finds nothing left to remove.
    /// </summary>
    void HideEffects()
    {
        Remove(ref smokeEffect);
        Remove(ref ownRing);
        while (burningEffects.TryDequeue(out var fire)) Global.EffectManager?.RemoveEffect(fire.EffectItem);
        HideBuffs();
    }

    void HideBuffs()
    {
        foreach (var effect in buffEffects.Values) Global.EffectManager?.RemoveEffect(effect);
        buffEffects.Clear();
    }

    public override void OnDisappear()
    {
        StopAllAudio();
        // The one state a dead car still accepts. From here on IsDead holds, so a body model that
        // finishes loading late is recycled instead of shown.
        SetNextState(ECarState.Disappeared);
        ClearAllPeople(World);
        HideEffects();
        if (bubbleRenderObject.Exists()) bubbleRenderObject.Object.Destroy();
        bubbleRenderObject = null;
        PickRim?.SetOwner(null);
        BulletCollider?.SetOwner(null);
        AIBaseBehavior?.SetOwner(null);
        AIBaseBehavior = null;
        // The squared flat distance is compared with CarBombRange as it stands, so a value of 100
        // reaches 10 units.
        if (!runtime.isUser && BattleEntity.Self is { } self && self != this && (self.position - position).Flat().LengthSquared() < GlobalConfig.CarBombRange)
            Global.Vibrate(0.1f, 2);
        base.OnDisappear();
    }

    static void Remove(ref EffectItem? effect)
    {
        if (effect != null) Global.EffectManager?.RemoveEffect(effect);
        effect = null;
    }
}
