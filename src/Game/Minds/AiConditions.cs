/*
 * Chooses what a car without a human driver does next: fight, flee, repair, pick up crew or roam.
 * BT_CheckBasicStateBehaviorCondition has to run before the others, because it fills the mind's
 * BehaviorParams from which they read the car's own state. BT_CheckAttackOthersCondition then
 * writes one car after another into the same object, and the conditions that read targetEid judge
 * the car shown last. A condition that accepts calls Decide, which sets the next behaviour, and
 * answers Success; Failure leaves the choice open. The bonuses of lost rolls are kept in
 * BehaviorParams as well, while the battle phase and the count of attacks on the player are common
 * to all drivers through Shared.
 */
using System.Numerics;
using Engine;

namespace Game;

/// <summary>Begins each decision: notes what the car knows of itself, and may heal it while nobody sees it.</summary>
public sealed class BT_CheckBasicStateBehaviorCondition : SwitchCondition
{
    protected override TaskStatus CheckCondition()
    {
        var known = Params;
        // The behaviour is copied here so that DaresToAttack can later tell a driver who is
        // attacking already from one who would begin.
        known.behavier = OwnerCar.ai.curAiBehavior;
        known.battlePhase = Shared.BattlePhase;
        known.checkkIndex = 0;
        // This factor multiplies the chance to attack and divides the chance to escape, so a
        // higher value makes drivers bolder in both ways.
        known.valueParam = known.battlePhase switch
        {
            EBattlePhase.Killing => AiConfig.killingParam,
            EBattlePhase.Hunt => AiConfig.huntParam,
            _ => AiConfig.normalParam,
        };
        // Crew and health as they stand now are also the baseline against which
        // BaseAiAction.MustDecideAnew later measures losses.
        known.peopleCount = known.selfPeopleCount = OwnerCar.GetPeopleNum;
        known.selfHp = OwnerCar.GetAttribute(ECarAttribute.Hp);
        known.selfHpMax = OwnerCar.GetAttribute(ECarAttribute.HpMax);
        known.selfHpPercent = OwnerCar.HpPercent;
        // No rival has been shown yet; zeros keep the scores of the last round from being taken
        // for new ones.
        known.selfPower = known.targetHp = known.targetPower = 0;
        known.targetEid = 0;
        // Healing comes after the notes, so selfHp and selfHpPercent still hold the values from
        // before it.
        if (BattleEntity.Self is { IsDead: false } && AiBaseBehavior.CanRecover && AiConfig.autoRecoverPercent > GameRandom.Value && !OwnerCar.IsHpFull)
            OwnerCar.IncreaseAttribute(ECarAttribute.Hp, AiConfig.autoRecoverHp);
        // Taking notes is no decision, so the answer is Failure even after healing, and a selector
        // goes on to its next child.
        return TaskStatus.Failure;
    }
}

/// <summary>Shows its child every car of the match, one by one, until one of them brings a decision.</summary>
public sealed class BT_CheckAttackOthersCondition : BaseAiDecorator
{
    /// <summary>
    /// Index in totalCarLst of the car to be shown next, so it is one ahead of the car now in
    /// BehaviorParams.
    /// </summary>
    int counter;
    bool isLoaded;

    protected override void OnStart()
    {
        // The base call refreshes the context, and ShowNextCar needs its BattleEntity and
        // OwnerCar; the order matters.
        base.OnStart();
        counter = 0;
        ShowNextCar();
    }

    protected override void OnEnd()
    {
        base.OnEnd();
        (counter, isLoaded) = (0, false);
    }

    protected override bool CheckExcute() => isLoaded;
    /// <summary>
    /// Runs after a success too, so BehaviorParams may then describe the next car already; the
    /// chosen one is kept by the SetTarget call in Decide.
    /// </summary>
    protected override void OnChildExecuted() => ShowNextCar();

    void ShowNextCar()
    {
        var mind = context.AiBaseBehavior;
        // Ends the round when the list is used up or the logic has been switched off; CheckExcute
        // then stops the decorator from running its child again.
        isLoaded = mind.RunLogic && counter < context.BattleEntity.totalCarLst.Count;
        if (!isLoaded) return;
        var car = context.BattleEntity.totalCarLst[counter++];
        var known = mind.BehaviorParams;
        // The scores walk two crews: too dear for cars that no condition would accept.
        float farthest = MathF.Max(context.AiConfig.attackRadius, context.AiConfig.detectRadius);
        // The larger of the two radii is used, so that a car which either distance condition could
        // accept still gets its scores. For the others both scores are 0, and DaresToAttack turns
        // them down because 0 is not more than 0.
        bool counts = car != context.OwnerCar && !car.IsDead && context.SquareDistance(car) < farthest * farthest;
        (known.selfPower, known.targetPower) = counts ? (mind.GetSelfBehaviorScore(car), mind.GetTargetBehaviorScore(car)) : (0, 0);
        known.targetEid = car.entityId;
        known.targetHp = car.GetAttribute(ECarAttribute.Hp);
        known.targetPeopleCount = car.GetPeopleNum;
        known.checkkIndex = counter;
    }
}

public sealed class BT_CheckAttackBehaviorCondition : SwitchCondition
{
    protected override TaskStatus CheckCondition()
    {
        var known = Params;
        bool isPlayer = BattleEntity.Self is { } self && self.entityId == known.targetEid;
        // The allowance of attacks on the player is common to all drivers and blocks below 0. From
        // 2 it lets three attacks through, at 2, 1 and 0, unless it is changed elsewhere
        // meanwhile.
        if (isPlayer && Shared.AttackCount < 0) return TaskStatus.Failure;
        // The crew must be larger by more than killCount: with a killCount of 3, eight against
        // five is not enough, eight against four is. Success skips the comparison of strength
        // altogether.
        if (WantsToKill(known.peopleCount, known.targetPeopleCount)) known.killPercentAdd = 0;
        else if (!DaresToAttack(known)) return TaskStatus.Failure;
        if (isPlayer) Shared.AttackCount--;
        return Decide(EAIBehavior.Attack, known.targetEid);
    }

    /// <summary>Stronger, and lucky: whoever attacks already may go on by a roll of its own.</summary>
    bool DaresToAttack(BehaviorParams known)
    {
        // In the Killing phase killingParam counts twice: here it raises the own strength, and
        // through valueParam it raises the chance of the roll below.
        float own = known.battlePhase == EBattlePhase.Killing ? known.selfPower * AiConfig.killingParam : known.selfPower;
        if (own <= known.targetPower || known.peopleCount < AiConfig.attackMinCount || known.selfHpPercent <= AiConfig.attackHpPercent) return false;
        // Either a clear lead in power or one in health is enough to go on with the attack.
        bool isFarAhead = own > known.targetPower * AiConfig.tracePower || known.selfHp > known.targetHp * AiConfig.traceHp;
        bool mayTrace = known.behavier == EAIBehavior.Attack && isFarAhead;
        // A won trace roll skips the second roll and leaves attackPercentAdd as it is. After a
        // lost one the ordinary roll still follows, so a single call can raise both bonuses.
        return (mayTrace && Roll(AiBaseBehavior.TracePercent, ref known.tracePercentAdd, AiConfig.tracePercentAdd))
            || Roll(known.valueParam * AiBaseBehavior.AttackPercent, ref known.attackPercentAdd, AiConfig.attackPercentAdd);
    }
}

/// <summary>
/// Tests the car that BehaviorParams names at the moment. A car that is missing, dead or the
/// driver's own gives Failure, and so does one exactly at the radius.
/// </summary>
public abstract class RivalWithinCondition : SwitchCondition
{
    protected abstract float Radius { get; }

    protected override TaskStatus CheckCondition() =>
        Answer(BattleEntity.GetCarEntity(Params.targetEid) is { IsDead: false } car && car != OwnerCar && context.SquareDistance(car) < Radius * Radius);
}

public sealed class BT_CheckAttackDistanceBehaviorCondition : RivalWithinCondition { protected override float Radius => AiConfig.attackRadius; }
public sealed class BT_CheckDetectDistanceBehaviorCondition : RivalWithinCondition { protected override float Radius => AiConfig.detectRadius; }

/// <summary>While the player is hunted, the hunters keep out of each other's way.</summary>
public sealed class BT_CheckAvoidBehaviorCondition : SwitchCondition
{
    /// <summary>
    /// The player's car never matches, because isUser must be false. There is no roll and no
    /// weighing: in these two phases the other car shown is enough to make the driver escape.
    /// </summary>
    protected override TaskStatus CheckCondition() =>
        Params.battlePhase is EBattlePhase.Avoid or EBattlePhase.Hunt && BattleEntity.GetCarEntity(Params.targetEid) is { runtime.isUser: false } car
            ? Decide(EAIBehavior.Escape, car.entityId) : TaskStatus.Failure;
}

public sealed class BT_CheckEscapeBehaviorCondition : SwitchCondition
{
    protected override TaskStatus CheckCondition()
    {
        var known = Params;
        // Returning before the roll leaves escapePercentAdd alone, so the chance does not build up
        // against rivals that give no reason to flee.
        if (known.selfHp >= known.targetHp && known.selfPower >= known.targetPower && known.targetHp >= AiConfig.escapeHpPercent) return TaskStatus.Failure;
        // With a chance of 0.3 and a valueParam of 1.5 the driver flees at 0.2, whereas the same
        // chance to attack would become 0.45.
        return Roll(AiBaseBehavior.EscapePercent / known.valueParam, ref known.escapePercentAdd, AiConfig.escapePercentAdd)
            ? Decide(EAIBehavior.Escape, known.targetEid) : TaskStatus.Failure;
    }
}

/// <summary>Nearly lost: takes a rival along.</summary>
public sealed class BT_CheckPerishTogetherBehaviorCondition : SwitchCondition
{
    protected override TaskStatus CheckCondition()
    {
        var known = Params;
        // The health test comes first, so the bonus grows only while the car is below the line.
        return known.selfHpPercent < AiConfig.perishTogetherLine
            && Roll(AiBaseBehavior.PerishTogetherPercent, ref known.perishTogetherPercentAdd, AiConfig.perishTogetherPercentAdd)
            ? Decide(EAIBehavior.Attack, known.targetEid) : TaskStatus.Failure;
    }
}

/// <summary>
/// Goes for the player directly and does not depend on which car BehaviorParams shows. Unlike
/// BT_CheckAttackBehaviorCondition it needs no won roll when the driver is stronger.
/// </summary>
public sealed class BT_CheckHuntPlayerCondition : SwitchCondition
{
    protected override TaskStatus CheckCondition()
    {
        if (BattleEntity.Self is not { IsDead: false } player || Shared.AttackCount < 0 || Shared.BattlePhase == EBattlePhase.Normal) return TaskStatus.Failure;
        if (context.SquareDistance(player) >= AiConfig.attackRadius * AiConfig.attackRadius) return TaskStatus.Failure;
        int crew = OwnerCar.GetPeopleNum;
        if (!WantsToKill(crew, player.GetPeopleNum) && !IsStronger(player, crew)) return TaskStatus.Failure;
        // An attack has been decided, so the bonus starts over just as after a won roll, and the
        // common allowance is used up by one.
        Params.attackPercentAdd = 0;
        Shared.AttackCount--;
        return Decide(EAIBehavior.Attack, player.entityId);
    }

    /// <summary>
    /// The scores are worked out afresh for the player, since selfPower and targetPower in
    /// BehaviorParams belong to the car shown last.
    /// </summary>
    bool IsStronger(CarEntity player, int crew) =>
        AiBaseBehavior.GetSelfBehaviorScore(player) > AiBaseBehavior.GetTargetBehaviorScore(player)
            && crew >= AiConfig.attackMinCount && Params.selfHpPercent > AiConfig.attackHpPercent;
}

public sealed class BT_CheckFixCondition : SwitchCondition
{
    protected override TaskStatus CheckCondition()
    {
        if (context.HasRivalWithin(AiConfig.fixWarningRadius)) return TaskStatus.Failure;
        float health = OwnerCar.HpPercent;
        // Below the first limit the driver wants repair for certain, between the two by chance.
        // With limits of 0.3 and 0.6, a car at 0.5 has to win the roll and one at 0.2 does not.
        bool wantsRepair = health < AiConfig.fixHpPercent || (health < AiConfig.randomFixHpPercent && GameRandom.Value < AiConfig.randomFixPercent);
        if (!wantsRepair) return TaskStatus.Failure;
        return OwnerCar.GetPeopleNum > AiConfig.fixPeopleCount ? Decide(EAIBehavior.Fix) : TaskStatus.Failure;
    }
}

/// <summary>In a bubble the car drifts towards the middle, and away from up to three rivals nearby.</summary>
public sealed class BT_CheckFloatAwayBehaviorCondition : SwitchCondition
{
    protected override TaskStatus CheckCondition()
    {
        if (!OwnerCar.IsInvincible) return TaskStatus.Failure;
        var away = Vector3.Zero;
        var cars = BattleEntity.totalCarLst;
        // Takes the first three living rivals from the end of the list that are near enough, not
        // the three nearest.
        for (int i = cars.Count - 1, near = 0; i >= 0 && near < 3; i--)
        {
            if (cars[i].IsDead || cars[i] == OwnerCar || context.SquareDistance(cars[i]) >= AiConfig.detectRadius * AiConfig.detectRadius) continue;
            // Each rival pushes with length 1, however near it is.
            away -= context.Towards(cars[i]).Normalized();
            near++;
        }
        // Holds when no rival is near, but also when the pushes cancel out exactly.
        if (away == Vector3.Zero) return Decide(EAIBehavior.StandBy);
        // The middle of the map is the origin, so minus the position leads there. With the car at
        // (0, 0, 10) and a rival towards +X, the sum is (-1, 0, 0) - (0, 0, 1) = (-1, 0, -1),
        // diagonally inwards.
        context.Steer(away - OwnerCar.position.Flat().Normalized());
        return Decide(EAIBehavior.FloatAway);
    }
}

public sealed class BT_CheckPickupPeopleCondition : SwitchCondition
{
    const int Unlisted = 99;

    protected override TaskStatus CheckCondition()
    {
        if (OwnerCar.ai.curAiBehavior == EAIBehavior.PickPeople || !OwnerCar.HaveEmptySeat) return TaskStatus.Failure;
        // Taking a soldier aboard at once is open only to a car that is not visible;
        // IsTargetInView asks the same of the soldier's place.
        bool mayCheat = !AiBaseBehavior.IsVisible && AiBaseBehavior.IsGetPeopleOn;
        var forward = context.Forward;
        BattlePlayerEntity? best = null;
        int bestPriority = Unlisted;
        var soldiers = BattleEntity.totalPlayerLst;
        for (int i = soldiers.Count - 1; i >= 0; i--)
        {
            var soldier = soldiers[i];
            if (!soldier.CanPickUp) continue;
            float distance = context.SquareDistance(soldier);
            if (distance < AiConfig.quickPickRadius * AiConfig.quickPickRadius && mayCheat && GameRandom.Value < AiConfig.quickPickPercent
                && !IsTargetInView(soldier.position))
            {
                // Returns straight after boarding, so the list is not walked any further once the
                // soldier has been taken.
                OwnerCar.GetPeopleToCar(BattleEntity, soldier);
                return Decide(EAIBehavior.Recheck);
            }
            if (distance >= AiConfig.pickRadius * AiConfig.pickRadius || MathExtra.Angle(context.Towards(soldier), forward) >= AiConfig.pickAngle) continue;
            int priority = GetTargetPriority(soldier.SoldierConfig!.id);
            // A lower number is better, and of equals the one nearer the end of the list stays. A
            // kind that is not in pickPriority has 99, which is not below the starting value, so
            // it is never chosen here; the quick way above does not look at priority.
            if (priority < bestPriority) (best, bestPriority) = (soldier, priority);
        }
        if (best == null || Params.selfHp <= AiConfig.pickHpPercent) return TaskStatus.Failure;
        // Up to pickNumPercent the driver picks up without a roll; a fuller car must win one, and
        // its chance builds up with each loss.
        if (OwnerCar.GetPeoplePercent > AiConfig.pickNumPercent && !Roll(AiBaseBehavior.PickPercent, ref Params.pickPercentAdd, AiConfig.pickPercentAdd))
            return TaskStatus.Failure;
        // Needed for the way without a roll, which would otherwise leave an old bonus standing.
        Params.pickPercentAdd = 0;
        return Decide(EAIBehavior.PickPeople, best.entityId);
    }

    /// <summary>
    /// Without a main camera nothing counts as in view.
    /// </summary>
    static bool IsTargetInView(Vector3 pos) => Camera.Main is { } camera && AIBaseBehavior.IsOnScreen(camera, pos);

    int GetTargetPriority(int soldierId)
    {
        // With a list of 7, 3 the kind 3 gets priority 1, and kind 5, which is missing, gets 99.
        int index = OwnerCar.config!.pickPriority.IndexOf(soldierId);
        return index < 0 ? Unlisted : index;
    }
}

/// <summary>Off screen a strong crew may grow or improve by itself.</summary>
public sealed class BT_CheckAddPeopleCondition : SwitchCondition
{
    const int FewestCrew = 3, WeakerThan = 99;

    protected override TaskStatus CheckCondition()
    {
        if (OwnerCar.GetPeopleNum < FewestCrew || AiBaseBehavior.IsVisible) return TaskStatus.Failure;
        // The swap is tried first. When its roll is lost or no pair is found, control falls
        // through to adding, which has a roll of its own.
        if (AiBaseBehavior.IsSwapPeopleOn && AiConfig.swapPercent > GameRandom.Value)
        {
            GetSwapPair(out int weakestSeat, out int strongestKind);
            if (weakestSeat != -1 && strongestKind != -1)
            {
                OwnerCar.SwapPeopleToCar(BattleEntity, strongestKind, weakestSeat);
                return Decide(EAIBehavior.Recheck);
            }
        }
        if (!AiBaseBehavior.IsAddPeopleOn || AiConfig.addPercent <= GameRandom.Value || !OwnerCar.HaveEmptySeat) return TaskStatus.Failure;
        GetSwapPair(out _, out int strongest);
        // GetSwapPair also gives -1 when the weakest and the strongest are of one kind, so such a
        // crew gains nobody here.
        if (strongest == -1) return TaskStatus.Failure;
        OwnerCar.AddPeopleToCar(BattleEntity, strongest, -1);
        return Decide(EAIBehavior.Recheck);
    }

    /// <summary>The seat of the weakest, and the kind of the strongest fighter that may take his place; -1 for none.</summary>
    void GetSwapPair(out int weakestSeat, out int strongestKind)
    {
        (weakestSeat, strongestKind) = (-1, -1);
        // The limits start outside the expected range so that the first fitting soldier replaces
        // them; a power of 99 or more never counts as weakest.
        float maxPower = -1, minPower = WeakerThan;
        int weakestKind = -1;
        for (int i = 0; i < OwnerCar.People.Length; i++)
        {
            // Seats without a known soldier or without his configuration are passed over.
            if (BattleEntity.GetPlayerEntity(OwnerCar.People[i].PeoplEntityId) is not { SoldierConfig: { } row } soldier) continue;
            float power = soldier.GetPower();
            if (power > maxPower && row.SoldierKind == ESoldierKind.DPS) (strongestKind, maxPower) = (row.id, power);
            // The one to be replaced must be sitting idle in the car, while the strongest may be
            // in any state but has to be of kind DPS. Equal powers leave the earlier seat in
            // place.
            if (power < minPower && row.SoldierKind is (ESoldierKind.DPS or ESoldierKind.Support) && soldier.IsIn(EBattlePlayerState.IdleInCar))
                (weakestSeat, minPower, weakestKind) = (i, power, row.id);
        }
        // A swap within one kind would change nothing. If no seat qualified but a strongest kind
        // was found, that kind remains, which is enough for adding though not for swapping.
        if (weakestKind == strongestKind) (weakestSeat, strongestKind) = (-1, -1);
    }
}

public sealed class BT_CheckDefaultCondition : SwitchCondition { protected override TaskStatus CheckCondition() => Decide(EAIBehavior.StandBy); }

public sealed class BT_CheckMoveRandomCondition() : BranchCondition(EAIBehavior.StandBy)
{
    /// <summary>
    /// Degrees to either side of the present heading.
    /// </summary>
    const int MostTurn = 45;

    protected override TaskStatus CheckCondition()
    {
        var way = Vector3.Transform(context.Forward, MathExtra.AngleAxis(GameRandom.Range(-MostTurn, MostTurn), Vector3.UnitY));
        context.TurnStick(way);
        return Decide(EAIBehavior.MoveRandom);
    }
}

/// <summary>Sets out for the player from afar.</summary>
public sealed class BT_CheckMoveToHuntCondition() : BranchCondition(EAIBehavior.StandBy)
{
    protected override TaskStatus CheckCondition()
    {
        // Hunting asks for at least 1 left in the allowance but does not use it up; the conditions
        // that decide on an attack do that.
        if (OwnerCar.HpPercent <= AiConfig.huntHpPercent || OwnerCar.GetPeoplePercent <= AiConfig.huntPeoplePercent || Shared.AttackCount < 1)
            return TaskStatus.Failure;
        if (BattleEntity.Self is not { IsDead: false } player || context.SquareDistance(player) <= AiBaseBehavior.HuntDistance) return TaskStatus.Failure;
        // In the Hunt phase neither strength nor luck matters; otherwise both are needed, and the
        // roll is made only by the stronger.
        bool hunts = Shared.BattlePhase == EBattlePhase.Hunt
            || (AiBaseBehavior.GetSelfBehaviorScore(player) > AiBaseBehavior.GetTargetBehaviorScore(player) && GameRandom.Value < AiBaseBehavior.HuntPercent);
        // The bonus also grows when the driver was merely too weak, but not when one of the checks
        // above has sent him back.
        Params.huntPercentAdd = hunts ? 0 : Params.huntPercentAdd + AiConfig.huntPercentAdd;
        if (!hunts) return TaskStatus.Failure;
        // Only the direction is taken over, without a target, so the car heads for where the
        // player is now.
        context.TurnStick(context.Towards(player));
        return Decide(EAIBehavior.MoveRandom);
    }
}

public sealed class BT_CheckMoveToTargetCondition() : BranchCondition(EAIBehavior.StandBy)
{
    protected override TaskStatus CheckCondition()
    {
        if (OwnerCar.HpPercent <= AiConfig.moveToTargetHPPercent || OwnerCar.GetPeoplePercent <= AiConfig.moveToTargetPeoplePercent) return TaskStatus.Failure;
        var cars = BattleEntity.totalCarLst;
        for (int i = cars.Count - 1; i >= 0; i--)
        {
            var car = cars[i];
            if (car.IsDead || car == OwnerCar) continue;
            // In the Killing phase strength is not weighed, so the last living rival in the list
            // is taken, whatever its distance.
            if (Shared.BattlePhase != EBattlePhase.Killing && AiBaseBehavior.GetSelfBehaviorScore(car) <= AiBaseBehavior.GetTargetBehaviorScore(car)) continue;
            context.TurnStick(context.Towards(car));
            return Decide(EAIBehavior.MoveToTarget, car.entityId);
        }
        return TaskStatus.Failure;
    }
}

public sealed class BT_OnStandByCondition() : BranchCondition(EAIBehavior.StandBy)
{
    /// <summary>
    /// A car in its bubble does not rest; the others do so by chance.
    /// </summary>
    protected override TaskStatus CheckCondition() =>
        !OwnerCar.IsInvincible && AiConfig.stayPercent > GameRandom.Value ? Decide(EAIBehavior.Stay) : TaskStatus.Failure;
}
