/*
 * Changes the state of one car: its level, its attribute and skill levels, and the timed repair
 * that comes before a level. StartFix checks the tables, spends the pieces and sets the timer;
 * OnUpdate runs it down and raises fixFinish. The caller then has to clear isFixing, as
 * GameDataManager.OnCarLevelUp does, or the next step would finish the same repair again.
 */
namespace Game;

/// <summary>An owned car, or the levels of a car in a match.</summary>
public sealed partial class CarInfo
{
    public const int ShowAttributes = 14, FightAttributes = 18, PetAttributes = 11;

    public void IncreaseLevel()
    {
        level++;
        remainSkillPoint++;
    }

    public void EnsureShowAttr(int count) => AttributeLevels.Ensure(ShowLevels, count);
    public void EnsureFightAttr(int count) => AttributeLevels.Ensure(FightLevels, count);
    public void EnsurePetAttr(int count) => AttributeLevels.Ensure(PetLevels, count);
    /// <summary>
    /// Unlike the three above, this clears the map before filling it, so skill levels already
    /// gained go back to 1. Call it for a new car.
    /// </summary>
    public void EnsureCarSkillAttr(int count) => AttributeLevels.Reset(SkillLevels, count);
    public void EnsurePetSkillAttr(int count) => AttributeLevels.Reset(PetSkillLevels, count);

    public int GetShowAttrLevel(int attrIndex)
    {
        if (attrIndex >= 0 && attrIndex < ShowLevels.Count) return ShowLevels[attrIndex];
        Engine.Log.Error("car attr index id out of range " + attrIndex);
        return 1;
    }

    public void IncreaseCarShowAttrLevel(int attrIndex, int level) => AttributeLevels.Increase(ShowLevels, attrIndex, level);
    public void IncreaseCarFightAttrLevel(int attrIndex, int level) => AttributeLevels.Increase(FightLevels, attrIndex, level);
    public void IncreasePetFightAttrLevel(int attrIndex, int level) => AttributeLevels.Increase(PetLevels, attrIndex, level);
    public void IncreaseCarSkillLevel(int index, int level) => AttributeLevels.Increase(SkillLevels, index, level);
    public void IncreasePetSkillLevel(int index, int level) => AttributeLevels.Increase(PetSkillLevels, index, level);

    /// <summary>Spends the pieces and starts the repair; false leaves everything as it was.</summary>
    public bool StartFix()
    {
        var tables = Global.ConfigManager;
        // The checks come before UseProp, so no pieces are spent on a repair that can't start.
        if (isFixing || tables.carLevelConfig.Of(Id, level) is not { carUpLvlTime: > 0 } levelRow || tables.carConfig.GetItem(Id) is not { } car) return false;
        if (!Global.GameDataManager.UseProp(car.pieceId, car.pieceCount)) return false;
        isFixing = true;
        remainTime = FixDuration = levelRow.carUpLvlTime;
        fixFinish = false;
        return true;
    }

    public void OnUpdate(float dt)
    {
        if (remainTime < 0 || !isFixing) return;
        remainTime -= dt;
        // Exactly 0 is not finished yet: with 0.5 left, a step of 0.5 gives 0, and the step after
        // that ends the repair.
        if (remainTime >= 0) return;
        fixFinish = true;
        remainTime = 0;
    }
}
