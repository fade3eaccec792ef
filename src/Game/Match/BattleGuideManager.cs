using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>Steps of the tutorial in battle, and the kinds of its tips. The numbers stand in saves.</summary>
public enum EBattleGuideType { None, TouchScreen, TakePeople, Attack, Escape, EventTrans, Fix, Stick, StickEnd, TakePeopleAgain, PeopleHide, BorderHide, Max }

/// <summary>
/// Teaches a new player during his first matches: driving, picking soldiers up, attacking, fleeing, repairing, throwing soldiers off.
/// It also warns of the falling border and softens the last blows.
/// </summary>
public sealed class BattleGuideManager : IManager
{
    const float Forever = -1, AtOnce = -1;
    /// <summary>So much lower than over a car speaks who stands on the ground.</summary>
    const float OnLand = -200;
    const float HalfDamaged = 0.5f, MostlyMended = 0.7f, TimeToWatchRepair = 5, BorderShown = 99, TimeToCalmDown = 3;
    const float PickUpRange = 99, EnemyRange = 100; // squared
    /// <summary>What the soldiers say.</summary>
    const int PickMeUp = 90000, TapMe = 90003, Leaving = 90004, FullAgain = 90005, NoSeat = 90006, GoAndFight = 90007, GroundFalls = 90008;
    internal const int Flee = 90001, Repair = 90002;

    readonly HashSet<EBattleGuideType> finishedActions = [];
    float fixTipsDelay, tipsDelay, health, fireDelay, lostBefore;
    bool isStarted, isInSliceArea, activeNewerProtect;
    int advised;
    BattlePlayerEntity? wanted;

    static GameDataManager Data => Global.GameDataManager;

    /// <summary>None outside matches.</summary>
    public EBattleGuideType CurGuideType { get; private set; }
    public bool IsInitialized { get; private set; }
    public void Initialize() => IsInitialized = true;
    public void UnInitialize() { }
    public void OnAppFocus(bool focus, float time) { }

    /// <summary>In the first matches everything is taught again.</summary>
    public void OnStart(IEnumerable<int> finished)
    {
        isStarted = true;
        activeNewerProtect = isInSliceArea = false;
        (wanted, tipsDelay) = (null, AtOnce);
        finishedActions.Clear();
        if (!Data.IsInNewerMatch)
            foreach (int step in finished) finishedActions.Add((EBattleGuideType)step);
        CurGuideType = !IsGuideEnd(EBattleGuideType.TouchScreen) ? EBattleGuideType.TouchScreen
            : !IsGuideEnd(EBattleGuideType.TakePeople) ? EBattleGuideType.TakePeople
            : EBattleGuideType.EventTrans;
        finishedActions.Add(EBattleGuideType.None); // so None can stand for "no condition"
    }

    public void OnEnd()
    {
        (CurGuideType, isStarted, wanted) = (EBattleGuideType.None, false, null);
        finishedActions.Clear();
    }

    public bool IsGuideEnd(EBattleGuideType step) => finishedActions.Contains(step);

    /// <param name="checkPre">Must be done before.</param>
    public void OnGuideActionFinished(EBattleGuideType action, EBattleGuideType nextAction, EBattleGuideType checkPre)
    {
        if (IsGuideEnd(action) || !IsGuideEnd(checkPre)) return;
        Log.Info($"OnGuideActionFinished {action}  {nextAction}");
        Data.AddBattleGuideAction(action);
        finishedActions.Add(action);
        tipsDelay = AtOnce;
        // The match begins with the first lesson: who taps a soldier before he drives has not had it yet.
        if (nextAction != EBattleGuideType.None && (CurGuideType != EBattleGuideType.TouchScreen || action == CurGuideType)) CurGuideType = nextAction;
        HideTips(action);
    }

    /// <summary>Steps that are done by being told once.</summary>
    public void OnTipsAction(BattlePlayerEntity? soldier, EBattleGuideType step, EBattleGuideType preCheck)
    {
        if (soldier == null || IsGuideEnd(step) || !IsGuideEnd(preCheck)) return;
        var (text, yOffset) = step switch
        {
            EBattleGuideType.PeopleHide => (NoSeat, OnLand),
            EBattleGuideType.StickEnd => (Leaving, OnLand),
            EBattleGuideType.TakePeopleAgain => (FullAgain, 0f),
            _ => (0, 0f),
        };
        if (text == 0) return;
        OnGuideActionFinished(step, EBattleGuideType.None, preCheck);
        ShowTip(text, 3, soldier, step, yOffset);
    }

    public void SwichToState(EBattleGuideType step)
    {
        HideTips(CurGuideType);
        CurGuideType = step;
    }

    // ---- tips over whoever speaks

    static void ShowTip(int text, float hideTime, BaseEntity? speaker, EBattleGuideType kind, float yOffset)
    {
        if (speaker?.RenderObject is { } view)
            UIPlayerInfo.Say(kind, text, hideTime, view.Object, yOffset);
    }

    /// <summary>None hides all.</summary>
    public void HideTips(EBattleGuideType action) => UIPlayerInfo.Silence(action);

    bool IsDue(BattleEntity world, float interval)
    {
        bool isDue = tipsDelay < 0;
        tipsDelay = isDue ? interval : tipsDelay - world.runtime.deltaTime;
        return isDue;
    }

    static BattlePlayerEntity? CrewMember(BattleEntity world, CarEntity car, bool mends = false)
    {
        for (int i = car.People.Length - 1; i >= 0; i--)
            if (world.GetPlayerEntity(car.People[i].PeoplEntityId) is { } soldier && (!mends || soldier.Mends)) return soldier;
        return null;
    }

    /// <summary>The one nearest to the viewer: behind the car nobody sees whom the hand points at.</summary>
    static BattlePlayerEntity? Foremost(BattleEntity world, CarEntity car)
    {
        BattlePlayerEntity? first = null;
        foreach (var seat in car.People)
        {
            if (world.GetPlayerEntity(seat.PeoplEntityId) is not { CanBeFlickedOff: true } soldier) continue;
            if (first == null || soldier.position.Z < first.position.Z) first = soldier;
        }
        return first;
    }

    static float SquareDistance(BaseEntity a, BaseEntity b) => (a.position - b.position).Flat().LengthSquared();

    static BattlePlayerEntity? NearestFreeSoldier(BattleEntity world, CarEntity car)
    {
        BattlePlayerEntity? nearest = null;
        float least = PickUpRange;
        for (int i = world.totalPlayerLst.Count - 1; i >= 0; i--)
        {
            var soldier = world.totalPlayerLst[i];
            float distance = SquareDistance(soldier, car);
            if (distance < least && soldier.CanPickUp) (nearest, least) = (soldier, distance);
        }
        return nearest;
    }

    /// <summary>What a damaged car should do now. Nobody is told to stop where the ground is about to fall: 0.</summary>
    internal static int Advice(BattleEntity world, CarEntity car)
    {
        foreach (var other in world.totalCarLst)
            if (other != car && !other.IsDead && SquareDistance(other, car) < EnemyRange) return Flee;
        return world.IsInSlicingArea(car.position) ? 0 : Repair;
    }

    // ---- each tick

    public void OnUpdate(BattleEntity? world, CarEntity? car)
    {
        if (!isStarted || world == null || car == null || car.IsDead) return;
        if (Data.IsInNewerMatch) WarnOfBorder(world, car);
        if (!activeNewerProtect && Data.IsInNewerProtect && car.HpPercent < GlobalConfig.NewerProtectHpPercent) SoftenBlows(car);
        float left = car.GetAttribute(ECarAttribute.Hp);
        if (left < health) fireDelay = TimeToCalmDown;
        else fireDelay -= world.runtime.deltaTime;
        health = left;
        switch (CurGuideType)
        {
            case EBattleGuideType.TouchScreen: TouchScreen(world, car); break;
            case EBattleGuideType.TakePeople: TakePeople(world, car); break;
            case EBattleGuideType.Attack: Attack(world, car); break;
            case EBattleGuideType.Escape: Escape(world, car); break;
            case EBattleGuideType.Fix: Fix(world, car); break;
            case EBattleGuideType.Stick: Stick(world, car); break;
            case EBattleGuideType.EventTrans: EventTrans(world, car); break;
        }
    }

    void SoftenBlows(CarEntity car)
    {
        // Added, not set: a buff that runs takes its own share away again.
        car.IncreaseAttribute(ECarAttribute.DamageValue, GlobalConfig.NewerProtectDamageValue - car.GetBaseAttribute(ECarAttribute.DamageValue));
        AttributeSystem.SetBaseAttribute(car, (int)ECarAttribute.DamageValue, GlobalConfig.NewerProtectDamageValue);
        activeNewerProtect = true;
    }

    void WarnOfBorder(BattleEntity world, CarEntity car)
    {
        bool isInside = world.IsInSlicingArea(car.position);
        if (isInside == isInSliceArea) return;
        isInSliceArea = isInside;
        HideTips(isInside ? EBattleGuideType.None : EBattleGuideType.BorderHide);
        if (isInside) ShowTip(GroundFalls, Forever, CrewMember(world, car) ?? (BaseEntity)car, EBattleGuideType.BorderHide, 0); // an empty car falls, too
        tipsDelay = isInside ? BorderShown : 1;
    }

    void TouchScreen(BattleEntity world, CarEntity car)
    {
        if (car.state.curState != (int)ECarState.Move) return;
        OnGuideActionFinished(EBattleGuideType.TouchScreen, EBattleGuideType.TakePeople, EBattleGuideType.None);
        UIBattleControl.HideLesson();
        world.runtime.isRunLogic = true;
    }

    void TakePeople(BattleEntity world, CarEntity car)
    {
        if (!car.HaveEmptySeat)
        {
            OnGuideActionFinished(EBattleGuideType.TakePeople, EBattleGuideType.Attack, EBattleGuideType.None);
            lostBefore = LostToUser(world);
        }
        else if (IsDue(world, 2) && NearestFreeSoldier(world, car) is { } nearest)
        {
            wanted = nearest;
            ShowTip(PickMeUp, 3, nearest, EBattleGuideType.TakePeople, OnLand);
        }
        else if (wanted is { CanPickUp: false })
        {
            HideTips(EBattleGuideType.TakePeople); // he is on his way
            wanted = null;
        }
    }

    static float LostToUser(BattleEntity world)
    {
        float lost = 0;
        foreach (var car in world.totalCarLst) lost += car.runtime.lostToUser;
        return lost;
    }

    void Attack(BattleEntity world, CarEntity car)
    {
        if (car.HpPercent < HalfDamaged && !IsGuideEnd(EBattleGuideType.Escape)) SwichToState(EBattleGuideType.Escape);
        else if (!car.HaveEmptySeat && IsDue(world, 6))
        {
            if (LostToUser(world) > lostBefore) // who fights with planes, swords or pigeons doesn't report it
                OnGuideActionFinished(EBattleGuideType.Attack, EBattleGuideType.EventTrans, EBattleGuideType.TakePeople);
            else ShowTip(GoAndFight, 3, CrewMember(world, car), EBattleGuideType.Attack, 0);
        }
    }

    void Escape(BattleEntity world, CarEntity car)
    {
        if (car.IsFixing)
        {
            OnGuideActionFinished(EBattleGuideType.Escape, EBattleGuideType.Fix, EBattleGuideType.None);
            fixTipsDelay = TimeToWatchRepair;
        }
        else if (car.IsHpFull) SwichToState(EBattleGuideType.EventTrans); // somebody has mended it on the way
        else if (Advice(world, car) is > 0 and var advice)
        {
            if (advice == Flee && advised == Repair && !isInSliceArea) tipsDelay = AtOnce; // whoever stops now is lost; the border has its own words
            if (!IsDue(world, 3)) return;
            advised = advice;
            ShowTip(advice, 4, CrewMember(world, car, mends: advice == Repair), EBattleGuideType.Escape, 0);
        }
        else HideTips(EBattleGuideType.Escape); // he was told to stop, and has driven on to where he must not
    }

    // The others wait while he learns to repair.
    void Fix(BattleEntity world, CarEntity car)
    {
        world.FreezeMove();
        if (!car.IsFixing)
        {
            OnGuideActionFinished(EBattleGuideType.Fix, EBattleGuideType.EventTrans, EBattleGuideType.None);
            world.HideGuideFinger();
        }
        else if ((fixTipsDelay -= world.runtime.deltaTime) < 0)
        {
            // Whoever has thrown somebody off already has seen enough.
            var next = IsGuideEnd(EBattleGuideType.Stick) ? EBattleGuideType.EventTrans : EBattleGuideType.Stick;
            OnGuideActionFinished(EBattleGuideType.Fix, next, EBattleGuideType.None);
        }
    }

    void Stick(BattleEntity world, CarEntity car)
    {
        if (!car.IsFixing)
        {
            SwichToState(EBattleGuideType.EventTrans);
            world.HideGuideFinger();
            return;
        }
        if (fireDelay > 0 || world.IsInSlicingArea(car.position) || Foremost(world, car) is not { } soldier)
        {
            // Nobody gives a man away under fire, or stays where the ground falls, and perhaps there is nobody to tap: the lesson waits, and the match goes on.
            HideTips(EBattleGuideType.Stick);
            world.HideGuideFinger();
            return;
        }
        world.FreezeMove();
        if (tipsDelay >= 0) tipsDelay -= world.runtime.deltaTime;
        else
        {
            ShowTip(TapMe, Forever, soldier, EBattleGuideType.Stick, OnLand);
            world.ShowGuideFinger(soldier);
        }
    }

    /// <summary>Nothing to teach just now: waits for an occasion.</summary>
    void EventTrans(BattleEntity world, CarEntity car)
    {
        if (!car.HaveEmptySeat && IsGuideEnd(EBattleGuideType.StickEnd) && !IsGuideEnd(EBattleGuideType.TakePeopleAgain))
            OnTipsAction(CrewMember(world, car), EBattleGuideType.TakePeopleAgain, EBattleGuideType.StickEnd);
        if (car.HpPercent < HalfDamaged && !IsGuideEnd(EBattleGuideType.Escape)) SwichToState(EBattleGuideType.Escape);
        else if (car.HpPercent > MostlyMended && car.IsFixing && IsGuideEnd(EBattleGuideType.Fix) && !IsGuideEnd(EBattleGuideType.Stick))
            SwichToState(EBattleGuideType.Stick);
    }
}
