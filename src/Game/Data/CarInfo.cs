/*
 * Keeps a car's attribute and skill levels and runs its repair. StartFix pays with pieces and sets
 * the clock, OnUpdate counts it down, and fixFinish tells that it has run out. The level does not
 * rise with that: GameDataManager sees the end, calls IncreaseLevel and clears isFixing.
 */
namespace Game;

/// <summary>An owned car, or the levels of a car in a match.</summary>
public sealed partial class CarInfo
{
    public const int ShowAttributes = 14, FightAttributes = 18, PetAttributes = 11;

    public int level => B;
    public int remainNeedPieces { get => I; set => I = value; }
    public float remainTime { get => J; set => J = value; }
    public bool isFixing { get => K; set => K = value; }
    public bool isAddSpeed { get => L; set => L = value; }
    public bool fixFinish { get => M; set => M = value; }
    public int remainSkillPoint { get => O; set => O = value; }
    public int AILevel { get => P; set => P = value; }
    public float DamageValue { get => Q; set => Q = value; }

    public void IncreaseLevel()
    {
        B++;
        O++;
    }

    public void EnsureShowAttr(int count) => AttributeLevels.Ensure(E, count);
    public void EnsureFightAttr(int count) => AttributeLevels.Ensure(D, count);
    public void EnsurePetAttr(int count) => AttributeLevels.Ensure(F, count);
    public void EnsureCarSkillAttr(int count) => AttributeLevels.Reset(G, count);
    public void EnsurePetSkillAttr(int count) => AttributeLevels.Reset(H, count);

    public int GetShowAttrLevel(int attrIndex)
    {
        // An index outside the list is logged and answered with level 1, so the caller gets a
        // usable number instead of an exception.
        if (attrIndex >= 0 && attrIndex < E.Count) return E[attrIndex];
        Engine.Log.Error("car attr index id out of range " + attrIndex);
        return 1;
    }

    public void IncreaseCarShowAttrLevel(int attrIndex, int level) => AttributeLevels.Increase(E, attrIndex, level);
    public void IncreaseCarFightAttrLevel(int attrIndex, int level) => AttributeLevels.Increase(D, attrIndex, level);
    public void IncreasePetFightAttrLevel(int attrIndex, int level) => AttributeLevels.Increase(F, attrIndex, level);
    public void IncreaseCarSkillLevel(int index, int level) => AttributeLevels.Increase(G, index, level);
    public void IncreasePetSkillLevel(int index, int level) => AttributeLevels.Increase(H, index, level);

    /// <summary>Spends the pieces and starts the repair; false leaves everything as it was.</summary>
    public bool StartFix()
    {
        var tables = Global.ConfigManager;
        // The level row's key is car id × 1000 + level, so car 12 at level 3 reads row 12003.
        // These checks come before UseProp because pieces once spent are not given back here.
        if (K || tables.carLevelConfig.GetItem(Id * 1000 + B) is not { carUpLvlTime: > 0 } levelRow || tables.carConfig.GetItem(Id) is not { } car) return false;
        if (!Global.GameDataManager.UseProp(car.pieceId, car.pieceCount)) return false;
        K = true;
        J = N = levelRow.carUpLvlTime;
        M = false;
        return true;
    }

    public void OnUpdate(float dt)
    {
        if (J < 0 || !K) return;
        J -= dt;
        // With 0.1 s left a step of 0.25 s ends the repair; a clock that lands exactly on 0 ends
        // in the next step that takes time off it.
        if (J >= 0) return;
        M = true;
        J = 0;
    }
}
