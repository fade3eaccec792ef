/*
 * Holds the rules of an owned soldier: his masked level, his attribute and skill levels, and the
 * timed unlocking of show animations. An unlock runs as a cycle: StartUnlockAnim sets the clock,
 * OnUpdate runs it down and raises isUnlockFinish, and GetUnlockAnim collects the animation and
 * tries to start the next. The state lives in the saved message, so a half-finished unlock goes on
 * after a restart.
 */
using Framework;

namespace Game;

/// <summary>An owned soldier type.</summary>
public sealed partial class PlayerInfo
{
    public const int ShowAttributes = 19, FightAttributes = 20, PetAttributes = 11;

    /// <summary>Kept masked in the file.</summary>
    public int level => Util.D3(MaskedLevel);

    /// <summary>
    /// Decodes, adds one and encodes again; adding to the masked number itself would not give the
    /// next level.
    /// </summary>
    public void IncreaseLevel() => MaskedLevel = Util.E3(level + 1);

    public void EnsureShowAttr(int count) => AttributeLevels.Ensure(ShowLevels, count);
    public void EnsureFightAttr(int count) => AttributeLevels.Ensure(FightLevels, count);
    public void EnsurePetAttr(int count) => AttributeLevels.Ensure(PetLevels, count);
    public void EnsurePlayerSkillAttr(int count) => AttributeLevels.Reset(SkillLevels, count);
    public void EnsurePetSkillAttr(int count) => AttributeLevels.Reset(PetSkillLevels, count);

    public int GetShowAttrLevel(int attrIndex)
    {
        if (attrIndex >= 0 && attrIndex < ShowLevels.Count) return ShowLevels[attrIndex];
        Engine.Log.Error("attr index id out of range " + attrIndex);
        return 1;
    }

    public void IncreasePlayerShowAttrLevel(int attrIndex, int level) => AttributeLevels.Increase(ShowLevels, attrIndex, level);
    public void IncreasePlayerFightAttrLevel(int attrIndex, int level) => AttributeLevels.Increase(FightLevels, attrIndex, level);
    public void IncreasePetFightAttrLevel(int attrIndex, int level) => AttributeLevels.Increase(PetLevels, attrIndex, level);
    public void IncreasePlayerSkillLevel(int index, int level) => AttributeLevels.Increase(SkillLevels, index, level);
    public void IncreasePetSkillLevel(int index, int level) => AttributeLevels.Increase(PetSkillLevels, index, level);
    public void IncreaseSkillPoint() => remainSkillPoint++;

    /// <summary>The last step of raising an attribute.</summary>
    public void UseSkillPoint()
    {
        remainSkillPoint = Math.Max(remainSkillPoint - 1, 0);
        Global.GameDataManager?.SaveSoon();
    }

    // ---- show animations unlock one after another, each after its time

    public void StartUnlockAnim()
    {
        isUnlockFinish = false;
        var durations = GlobalConfig.UnlockAnimTimes;
        if (unlockAnimIndex < 0 || unlockAnimIndex >= durations.Count)
        {
            // Past the last duration nothing runs: OnUpdate ignores a remaining time of zero or
            // less.
            unlockAnimRemainTime = -1;
            return;
        }
        unlockAnimRate = durations[unlockAnimIndex] > 0 ? 1 / durations[unlockAnimIndex] : 1;
        unlockAnimRemainTime = MathF.Max(durations[unlockAnimIndex], 1e-6f); // without a duration it ends at the next update
    }

    public void CheckStartUnlockNextAnim(int limitCount)
    {
        // A finished animation must be collected before the next may start.
        if (unlockAnimIndex >= limitCount || isUnlockFinish || unlockAnimRemainTime > 0) return;
        var steps = GlobalConfig.UnlockAnimLevels;
        if (steps.Count < 2) return;
        // steps[1] is the base level and steps[0] the levels between animations: with 5 and 3,
        // index 2 needs level 13.
        if (level - (int)steps[1] >= unlockAnimIndex * (int)steps[0] && unlockAnimIndex < GlobalConfig.UnlockAnimTimes.Count) StartUnlockAnim();
    }

    public void GetUnlockAnim(int limitCount)
    {
        if (!isUnlockFinish) return;
        unlockAnimIndex++;
        // Cleared before the check below, which returns at once while it is set.
        isUnlockFinish = false;
        CheckStartUnlockNextAnim(limitCount);
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.PLAYER_UNLOCK_ANIM, $"{Id}_{unlockAnimIndex}");
    }

    public void OnUpdate(float dt)
    {
        if (unlockAnimRemainTime <= 0) return;
        unlockAnimRemainTime -= dt;
        // Time left over is not carried into the next animation, however long dt was.
        if (unlockAnimRemainTime <= 0) isUnlockFinish = true;
    }
}
