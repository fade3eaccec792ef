/*
 * Keeps the record of who sits where and works out from it the car's power, crew combos and
 * repairs. Boarding fills a seat first and then runs OnPeopleTakeCar; leaving empties the seat
 * first and then runs OnPeopleDownCar, so both reckon with the new crew. UpdatePeopleState puts
 * the seated soldiers in place and decides whether a repair starts or stops, while Carry does the
 * placing for a body that is thrown about. The combo lists are static and shared by all cars:
 * CalculateCombos clears and fills them on each run, and nothing may rely on them afterwards.
 */
using System.Numerics;
using Engine;

namespace Game;

// Seats, boarding and leaving, repairs by the crew, power and crew combos.
partial class CarEntity
{
    /// <summary>A car that is slower counts as standing: its crew mends it.</summary>
    internal const float StandingSpeed = 2;
    const float Foothold = 0.3f;

    // Of combos: the soldiers' groups by seat, how many there are of each, and the marks for the soldiers, 1 where a combo holds.
    static readonly List<int> groupsBySeat = new(9), sequenceMarks = new(9), counterMarks = new(9);
    static readonly Dictionary<int, int> groupSizes = new(9);

    /// <summary>The crew repairs the car.</summary>
    public bool IsFixing { get; set; }
    /// <summary>Without anybody aboard, too.</summary>
    protected virtual bool MendsItself => false;

    /// <summary>
    /// Null for an empty seat and also for an id the world doesn't know, so loops over the crew
    /// pass over both. GetPeopleNum counts ids and doesn't ask the world.
    /// </summary>
    BattlePlayerEntity? Soldier(BattleEntity world, int seat) => People[seat].PeoplEntityId is not 0 and var id ? world.GetPlayerEntity(id) : null;
    public bool HaveEmptySeat => GetEmptySeat != null;
    public CarPeople? GetEmptySeat => Array.Find(People, static seat => seat.PeoplEntityId == 0);

    public int GetPeopleNum
    {
        get
        {
            int count = 0;
            foreach (var seat in People) if (seat.PeoplEntityId != 0) count++;
            return count;
        }
    }

    /// <summary>
    /// From 0 to 1: 3 of 4 seats give 0.75. A car without seats gives 0 instead of dividing by
    /// zero.
    /// </summary>
    public float GetPeoplePercent => People.Length == 0 ? 0 : (float)GetPeopleNum / People.Length;

    // ---- coming aboard

    public void OnPickupPeople(BattleEntity world, BattlePlayerEntity soldier)
    {
        if (GetEmptySeat is not { } seat || IsFloating)
        {
            if (runtime.isUser) Global.BattleGuideManager?.OnTipsAction(soldier, EBattleGuideType.PeopleHide, EBattleGuideType.TakePeople);
            soldier.TurnAway(world, (soldier.position - position).Flat().Normalized());
            return;
        }
        // The seat is his before he has arrived, so nobody else can get it while he moves; his
        // power and combos count from now on as well.
        Seat(world, soldier, seat);
        soldier.SetNextState(EBattlePlayerState.MoveToCar);
        OnPeopleTakeCar(world, soldier);
        if (runtime.isUser) world.statsData.addNum++;
    }

    void Seat(BattleEntity world, BattlePlayerEntity soldier, CarPeople seat)
    {
        // Expects a free seat: an id already there would be overwritten, and its soldier would not
        // pass through OnPeopleDownCar.
        seat.PeoplEntityId = soldier.entityId;
        soldier.SetPlayGroup(world, runtime.playerGroup, entityId);
        soldier.SeatIndex = seat.Index;
        soldier.parabola.target = SeatPoints[seat.Index];
        soldier.runtime.isFixing = false;
    }

    /// <summary>For computer-driven cars out of sight: the soldier comes at once.</summary>
    public void GetPeopleToCar(BattleEntity world, BattlePlayerEntity? soldier)
    {
        if (soldier is not { CanPickUp: true } || !HaveEmptySeat) return;
        soldier.SetPosition(GetCenterPos().Flat());
        OnPickupPeople(world, soldier);
    }

    /// <param name="index">-1 for any free seat; one that is taken is cleared first.</param>
    public void AddPeopleToCar(BattleEntity world, int soldierId, int index)
    {
        if (index == -1)
        {
            if (HaveEmptySeat && world.CreatePeopleEntity(soldierId, GetCenterPos(), 1, Quaternion.Identity, (int)EBattlePlayerState.IdleInCar) is { } soldier)
                OnPickupPeople(world, soldier);
            return;
        }
        if (index < 0 || index >= People.Length) return;
        // Whoever sits here jumps off and is taken out of power, buffs and combos before the new
        // one is reckoned in.
        if (People[index].PeoplEntityId is not 0 and var seated) OnRemovePeopleFromCar(seated, (int)EBattlePlayerState.OnJump);
        OnAddPeople(world, soldierId, index);
    }

    /// <summary>
    /// Puts a new soldier straight into the seat, in IdleInCar and without the move from outside.
    /// It doesn't clear the seat: AddPeopleToCar and SwapPeopleToCar do so before they call.
    /// </summary>
    public void OnAddPeople(BattleEntity world, int soldierId, int index)
    {
        if (index < 0 || index >= People.Length
            || world.CreatePeopleEntity(soldierId, GetCenterPos().Flat(), 1, Quaternion.Identity, (int)EBattlePlayerState.IdleInCar) is not { } soldier) return;
        Seat(world, soldier, People[index]);
        OnPeopleTakeCar(world, soldier);
    }

    public void SwapPeopleToCar(BattleEntity world, int soldierId, int index)
    {
        if (index < 0 || index >= People.Length) return;
        if (Leave(world, index) is { } leaving)
        {
            // OnPeopleDownCar still works with the soldier, so he disappears after it.
            OnPeopleDownCar(world, leaving);
            leaving.OnDisappear();
        }
        OnAddPeople(world, soldierId, index);
    }

    // ---- leaving

    BattlePlayerEntity? Leave(BattleEntity world, int index)
    {
        var soldier = Soldier(world, index);
        // Emptied before OnPeopleDownCar runs: its loops, and the power and combos, then leave him
        // out.
        People[index].PeoplEntityId = 0;
        return soldier;
    }

    public void OnRemovePeopleFromSeat(int index, BattleEntity world, bool explodes)
    {
        if (index < 0 || index >= People.Length || Leave(world, index) is not { } soldier) return;
        soldier.ThrowOff(this, explodes);
        OnPeopleDownCar(world, soldier);
    }

    public void ClearAllPeople(BattleEntity? world)
    {
        // Without a world the loop ends before its first round, and the seats keep their ids.
        for (int i = 0; world != null && i < People.Length; i++) OnRemovePeopleFromSeat(i, world, explodes: true);
    }

    /// <summary>
    /// FlyAway and OnJump give the soldier a new state; any other value merely empties his seat and
    /// leaves his state alone.
    /// </summary>
    public void OnRemovePeopleFromCar(ulong soldierId, int nextState)
    {
        if (World is not { } world) return;
        int index = Array.FindLastIndex(People, seat => seat.PeoplEntityId == soldierId);
        // Id 0 would match an empty seat, so it is refused.
        if (index < 0 || soldierId == 0 || Leave(world, index) is not { } soldier) return;
        if (nextState == (int)EBattlePlayerState.FlyAway) soldier.SetNextState(EBattlePlayerState.FlyAway);
        else if (nextState == (int)EBattlePlayerState.OnJump) soldier.Escape(-soldier.forward.Flat().Normalized());
        OnPeopleDownCar(world, soldier);
    }

    public void OnPeopleDead(BattleEntity world, BattlePlayerEntity soldier)
    {
        int index = Array.FindIndex(People, seat => seat.PeoplEntityId == soldier.entityId);
        if (index < 0) return;
        People[index].PeoplEntityId = 0;
        OnPeopleDownCar(world, soldier);
    }

    // ---- what changes with the crew

    void OnPeopleTakeCar(BattleEntity world, BattlePlayerEntity soldier)
    {
        // Power is built anew: reset, then the car's part, then that of the crew. Without the
        // reset, parts from an earlier car would remain.
        soldier.ResetPowerPoint();
        soldier.CalculatePower(this, EPointGroup.Self, true);
        for (int i = People.Length - 1; i >= 0; i--)
        {
            if (Soldier(world, i) is not { } seated) continue;
            seated.CalculatePower(soldier, EPointGroup.Self, true);
            seated.CalculatePowerParam(soldier, true);
            soldier.CalculatePower(seated, EPointGroup.Self, true);
        }
        // After the soldiers, since it sums up their power.
        CalculatePower(world);
        int combo = runtime.comboMark;
        CalculateCombos(world);
        // Shown when the mark has changed to another combo: from -1 or 0 to 1 shows it, from 1 to
        // 1 or to -1 doesn't.
        if (runtime.comboMark >= 0 && runtime.comboMark != combo && CenterPivot.Exists())
            Global.EffectManager?.AddEffect(DefineEffectName.CREW_COMBO, CenterPivot, Vector3.Zero, DefineLayer.Effect);
        int kind = soldier.SoldierConfig.id;
        // The player's own data for this kind of soldier come first, then the defaults; with
        // neither, OnTakeCar is not called.
        var info = runtime.playerInfos?.GetValueOrDefault(kind) ?? AttributeSystem.DefaultPlayerInfos.GetValueOrDefault(kind);
        if (info != null) soldier.OnTakeCar(world, this, info);
    }

    void OnPeopleDownCar(BattleEntity world, BattlePlayerEntity soldier)
    {
        soldier.OnDownCar(world, this);
        RemoveBuffs(world, soldier.entityId, -1);
        // The effect hangs on the car while a soldier aboard has the buff; when the last of them
        // has left, it is removed by hand.
        if (buffEffects.ContainsKey(CrewKillBuff) && !HasCrewBuff(world, CrewKillBuff))
            OnBuffDisable(Tables.buffConfig.GetItem(CrewKillBuff)!, soldier.entityId, 0);
        // Otherwise soldiers who board later would still get the buffs of one who has left.
        foreach (var cached in runtime.buffCache.Values) cached.RemoveAll(held => held.senderId == soldier.entityId);
        for (int i = 0; i < People.Length; i++)
        {
            if (Soldier(world, i) is not { } seated) continue;
            seated.RemoveBuffs(world, soldier.entityId, -1, true);
            seated.RemoveBuffFromPet(world, soldier.entityId, -1, true);
            seated.CalculatePower(soldier, EPointGroup.Self, false);
            seated.CalculatePowerParam(soldier, false);
        }
        CalculatePower(world);
        CalculateCombos(world);
    }

    bool HasCrewBuff(BattleEntity world, int buffId)
    {
        for (int i = 0; i < People.Length; i++)
            if (Soldier(world, i) is { } soldier && BuffSystem.HasBuff(soldier, buffId)) return true;
        return false;
    }

    void CalculatePower(BattleEntity world)
    {
        // A dead car keeps its last value, but GetPower answers 0 for it. A car with 100 and two
        // soldiers of 20 and 30 has 150.
        if (IsDead) return;
        runtime.powerPoint = GetAttribute(ECarAttribute.Power);
        for (int i = People.Length - 1; i >= 0; i--) runtime.powerPoint += Soldier(world, i)?.GetPower() ?? 0;
    }

    public float GetPower() => IsDead ? 0 : runtime.powerPoint;

    // ---- placing the crew, and its repairs

    /// <summary>Where the crew stands on a body that falls, leaps, spins or turns over.</summary>
    protected SceneObject? ThrownDeck =>
        (ECarState)state.curState is ECarState.HitAway or ECarState.Attack or ECarState.BeHit or ECarState.FloatEnd or ECarState.Dead && curRidePoint.Exists()
            ? curRidePoint : null;

    /// <summary>A place of the resting car. The deck lies at the height of its seats.</summary>
    protected Vector3 PlaceOn(SceneObject deck, Vector3 place) => deck.ToWorld(place - new Vector3(0, config!.standPos[0].Y, 0));

    /// <summary>Seats go with the deck, and whoever sits there. Without one all is back at its place.</summary>
    protected virtual void Carry(BattleEntity world, SceneObject? deck)
    {
        for (int i = 0; i < People.Length; i++)
        {
            if (SeatPoints[i] is not { } seat) continue;
            if (deck == null) seat.LocalPosition = config!.standPos[i];
            else seat.Position = PlaceOn(deck, config!.standPos[i]);
            // Whoever is not marked as in the car keeps his own place, though his seat moves.
            if (Soldier(world, i) is not { runtime.isInCar: true } soldier) continue;
            soldier.SetPosition(seat.Position);
            // Turns halfway to the deck at each call, so he follows it smoothly; an attacker keeps
            // his aim.
            if (deck != null && !soldier.IsAttacking()) soldier.SetLocalRotation(Quaternion.Slerp(soldier.localRotation, deck.Rotation, 0.5f));
        }
    }

    /// <summary>Turns him the way the car goes; from exactly backwards, as after a throw behind the car, by way of the side.</summary>
    void LookAhead(BattlePlayerEntity soldier)
    {
        // A Lerp between opposite directions stays on one line: from (0, 0, -1) towards (0, 0, 1)
        // it gives (0, 0, -0.5), still backwards. Hence the detour by the side.
        var way = Vector3.Dot(soldier.forward, forward) < -0.99f ? Vector3.Cross(forward, Vector3.UnitY) : forward;
        soldier.SetForward(Vector3.Lerp(soldier.forward, way, 0.25f).Flat());
    }

    void KeepSeated(BattlePlayerEntity soldier, int seat)
    {
        LookAhead(soldier);
        if (SeatPoints[seat].Exists()) soldier.SetPosition(SeatPoints[seat]!.Position);
    }

    void UpdatePeopleState(BattleEntity world)
    {
        // The loop must see the whole crew before the decision below: one soldier who mends is
        // enough.
        bool isCarried = ThrownDeck != null, isWorkedOn = MendsItself;
        for (int i = 0; i < People.Length; i++)
        {
            if (Soldier(world, i) is not { } soldier) continue;
            isWorkedOn |= soldier.Mends;
            soldier.SetRelativeMoveData(forward, move.MoveSpeed);
            if (isCarried || !soldier.runtime.isInCar || !SeatPoints[i].Exists()) continue;
            // Whoever neither attacks nor mends in his seat turns with the car. In DoFix he is
            // turned outwards from SeatPivot, at a fire towards the flames; another attacker keeps
            // his own direction.
            if (!soldier.IsAttacking() && !soldier.IsIn(EBattlePlayerState.FixOnCar)) LookAhead(soldier);
            else if (soldier.IsIn(EBattlePlayerState.DoFix)) soldier.SetForward((soldier.position - SeatPivot!.Position).Flat());
            else if ((soldier.IsIn(EBattlePlayerState.OutFire) || soldier.IsIn(EBattlePlayerState.KeepOutFire)) && GetFirePos() is { } fire)
                soldier.SetForward((fire.Position - soldier.position).Flat());
            soldier.SetPosition(SeatPoints[i]!.Position);
        }
        if (IsFloating) return;
        // Starting and stopping have different conditions, so a repair doesn't flicker around a
        // speed of 2. It starts in Idle below 2. A car that rolls at 3 with the stick released
        // goes on being mended; with the stick held it stops.
        bool canBeMended = isWorkedOn && !IsHpFull, drivesOn = input.touched && move.MoveSpeed > StandingSpeed;
        if (canBeMended && IsIn(ECarState.Idle) && move.MoveSpeed < StandingSpeed) StartFix(world);
        else if (!canBeMended || drivesOn) StopFix(world);
    }

    void StartFix(BattleEntity world)
    {
        for (int i = 0; i < People.Length; i++)
        {
            if (Soldier(world, i) is not { } soldier) continue;
            // Whoever was in the air when the car drove on for a moment has stayed at work.
            bool hasStayed = soldier.runtime.isFixing && !IsFixing, joins = soldier.CanFix(world) && FixPoints[i].Exists();
            if (!hasStayed && !joins) continue;
            if (runtime.isUser) world.statsData.StartFixCar();
            IsFixing = soldier.runtime.isFixing = true;
            if (hasStayed) continue;
            bool mendsSeated = soldier.SoldierConfig.SoldierType == ESoldierType.Fix;
            // A Fix soldier mends from his seat. Others jump down, or stay up with a hammer where
            // the ground gives no foothold. FixPoints[i] exists here, since joins has tested it.
            if (mendsSeated || !world.IsInSide(FixPoints[i]!.Position, Foothold)) // beside a car at the edge there is nothing to stand on
            {
                if (!mendsSeated) soldier.SwitchToHammer();
                soldier.runtime.fixPos = SeatPoints[i];
                soldier.SetNextState(EBattlePlayerState.FixOnCar);
            }
            else
            {
                soldier.runtime.fixPos = FixPoints[i];
                soldier.JumpDownTo(this, FixPoints[i]!);
            }
        }
    }

    void StopFix(BattleEntity world)
    {
        // Sound and statistics end once, when a repair really ran; StopFixAction is called in any
        // case, for soldiers who are still marked from before.
        if (IsFixing)
        {
            StopRepairAudio();
            if (runtime.isUser) world.statsData.StopFixCar();
        }
        IsFixing = false;
        StopFixAction(world);
    }

    /// <summary>Calls everybody back to his seat.</summary>
    public void StopFixAction(BattleEntity world)
    {
        for (int i = People.Length - 1; i >= 0; i--)
        {
            if (Soldier(world, i) is not { runtime.isFixing: true } soldier) continue;
            // In any other state, such as a jump, the mark stays: a later call fetches him, or
            // StartFix finds him still at work.
            if (soldier.IsIn(EBattlePlayerState.FixOnLand) || soldier.IsIn(EBattlePlayerState.IdleOnLand) || soldier.IsIn(EBattlePlayerState.MoveToFixPos))
                CallBack(soldier);
            else if (soldier.IsIn(EBattlePlayerState.FixOnCar))
            {
                soldier.SetNextState(EBattlePlayerState.IdleInCar);
                soldier.runtime.isFixing = false;
            }
        }
    }

    /// <summary>From the ground to his seat.</summary>
    public void CallBack(BattlePlayerEntity soldier)
    {
        soldier.parabola.target = SeatPoints[soldier.SeatIndex];
        soldier.SetNextState(EBattlePlayerState.MoveToCar);
        soldier.runtime.isFixing = false;
    }

    public void OnFixAction(float amount, bool onLand)
    {
        if (IsDead) return;
        IncreaseAttribute(ECarAttribute.Hp, amount);
        if (runtime.isUser && onLand) Global.Vibrate(0.05f, 1);
    }

    // ---- crew combos

    void CalculateCombos(BattleEntity world)
    {
        runtime.comboMark = -1;
        if (baseComponent.comboConfig is not { } row) return;
        groupsBySeat.Clear();
        groupSizes.Clear();
        for (int i = 0; i < People.Length; i++)
        {
            int group = Soldier(world, i)?.SoldierConfig.soldierGroup ?? -1;
            groupsBySeat.Add(group);
            if (group != -1) groupSizes[group] = groupSizes.GetValueOrDefault(group) + 1;
        }
        sequenceMarks.Clear();
        for (int i = 0; i < row.sequenceCombo.Count; i++)
        {
            int holds = CheckSequenceCombo(row.sequenceCombo[i], groupsBySeat);
            sequenceMarks.Add(holds);
            // The first sequence that holds gives the mark; later ones still get their own entry
            // in sequenceMarks.
            if (holds == 1 && runtime.comboMark < 0) runtime.comboMark = i;
        }
        int surplus = -1; // by how many the largest group exceeds what a combo takes
        for (int i = 0; i < People.Length; i++)
        {
            if (Soldier(world, i) is not { } soldier) continue;
            // With a counterCombo of 3, a group of 2 gives the single mark 0, a group of 3 gives
            // 1, and a group of 4 gives 1, 1.
            int more = groupSizes.GetValueOrDefault(soldier.SoldierConfig.soldierGroup) - row.counterCombo;
            counterMarks.Clear();
            counterMarks.Add(more >= 0 ? 1 : 0);
            for (int extra = 0; extra < more; extra++) counterMarks.Add(1);
            surplus = Math.Max(surplus, more);
            // counterMarks is refilled for the next soldier, so the called method must not hold on
            // to the list.
            soldier.CheckComboBuffsState(world, sequenceMarks, counterMarks);
        }
        // Counter combos are numbered after the sequences: with 2 sequences and a surplus of 1 the
        // mark is 3. A sequence that holds has precedence.
        if (surplus >= 0 && runtime.comboMark < 0) runtime.comboMark = surplus + row.sequenceCombo.Count;
        if (runtime.isUser && !IsDead) NoteCombos(world.statsData, surplus + 1);
    }

    /// <summary>A letter for each of the first sequences that holds, and how many marks the largest group has.</summary>
    static void NoteCombos(BattleStatsComponent stats, int marks)
    {
        // With the first and third sequence holding and 2 marks the text is AC2.
        const string letters = "ABCD";
        string text = "";
        for (int i = 0; i < Math.Min(letters.Length, sequenceMarks.Count); i++)
            if (sequenceMarks[i] == 1) text += letters[i];
        stats.playerCombo = marks > 0 ? text + marks : text;
    }

    /// <summary>1 when the seats fit the pattern: equal symbols stand for equal groups, different ones for different groups, 0 for anybody.</summary>
    public static int CheckSequenceCombo(List<int> pattern, List<int> groups)
    {
        // Pattern 1, 1, 2 holds for groups 5, 5, 7. For 5, 5, 5 it fails at the last seat, which
        // equals the first though the symbols differ. An empty pattern never holds.
        if (pattern.Count == 0) return 0;
        for (int seat = 0; seat < pattern.Count; seat++)
        {
            int symbol = pattern[seat], group = GroupAt(seat);
            if (symbol == 0) continue;
            if (symbol == -1 || group == -1) return 0;
            for (int before = 0; before < seat; before++)
            {
                bool wantsSame = pattern[before] == symbol, isSame = GroupAt(before) == group;
                if (pattern[before] > 0 && wantsSame != isSame) return 0;
            }
        }
        return 1;

        int GroupAt(int seat) => seat < groups.Count ? groups[seat] : 0;
    }

    // ---- attack support

    /// <summary>One shared list: it holds until the next call.</summary>
    public List<int> GetAttackBuffs()
    {
        intListBuffer.Clear();
        const int slot = (int)ECarAttribute.AttackBuffs;
        // Without player data, a level for this slot or a row for that level the list stays empty.
        if (runtime.carInfo is not { } info || slot >= info.FightLevels.Count || Tables.carLevelConfig.Of(config!.id, info.FightLevels[slot]) is not { } row)
            return intListBuffer;
        BattleUnitHelper.AddAttackBuffs(intListBuffer, row.attackBuffs, buff);
        return intListBuffer;
    }

    /// <summary>How near the car must be for all of its shooters to reach; 0 without any.</summary>
    public virtual float GetMaxAttackDistance(BattleEntity world)
    {
        float shortest = 0;
        for (int i = 0; i < People.Length; i++)
        {
            if (Soldier(world, i) is not { SoldierConfig.SoldierKind: ESoldierKind.DPS } soldier) continue;
            float reach = soldier.GetAttribute(EBattlePlayerAttribute.AttackDisL);
            // 0 stands for none found yet. Reaches of 12 and 8 give 8: at that distance both can
            // shoot.
            if (shortest == 0 || reach < shortest) shortest = reach;
        }
        return shortest;
    }
}
