using Framework;

namespace Game;

/// <summary>An owned soldier type.</summary>
public sealed partial class PlayerInfo
{
    public const int ShowAttributes = 19, FightAttributes = 20, PetAttributes = 11;

    public int remainNeedPieces { get => B; set => B = value; }
    /// <summary>Kept masked in the file.</summary>
    public int level => Util.D3(C);
    public float unlockAnimRemainTime => J;
    public int unlockAnimIndex => K;
    public bool isUnlockFinish => M;
    public bool isMerging { get => N; set => N = value; }
    public bool isAddSpeed { get => O; set => O = value; }
    public int remainSkillPoint { get => P; set => P = value; }
    public int InScenetimes { get => Z; set => Z = value; }

    public void IncreaseLevel() => C = Util.E3(level + 1);

    public void EnsureShowAttr(int count) => AttributeLevels.Ensure(E, count);
    public void EnsureFightAttr(int count) => AttributeLevels.Ensure(D, count);
    public void EnsurePetAttr(int count) => AttributeLevels.Ensure(F, count);
    public void EnsurePlayerSkillAttr(int count) => AttributeLevels.Reset(G, count);
    public void EnsurePetSkillAttr(int count) => AttributeLevels.Reset(H, count);

    public int GetShowAttrLevel(int attrIndex)
    {
        if (attrIndex >= 0 && attrIndex < E.Count) return E[attrIndex];
        Engine.Log.Error("attr index id out of range " + attrIndex);
        return 1;
    }

    public void IncreasePlayerShowAttrLevel(int attrIndex, int level) => AttributeLevels.Increase(E, attrIndex, level);
    public void IncreasePlayerFightAttrLevel(int attrIndex, int level) => AttributeLevels.Increase(D, attrIndex, level);
    public void IncreasePetFightAttrLevel(int attrIndex, int level) => AttributeLevels.Increase(F, attrIndex, level);
    public void IncreasePlayerSkillLevel(int index, int level) => AttributeLevels.Increase(G, index, level);
    public void IncreasePetSkillLevel(int index, int level) => AttributeLevels.Increase(H, index, level);
    public void IncreaseSkillPoint() => P++;

    /// <summary>The last step of raising an attribute.</summary>
    public void UseSkillPoint()
    {
        P = Math.Max(P - 1, 0);
        Global.GameDataManager?.SaveSoon();
    }

    // ---- show animations unlock one after another, each after its time

    static List<float> Durations => Global.ConfigManager.globalConfig.GetFloatArr(3010);

    public void StartUnlockAnim()
    {
        M = false;
        var durations = Durations;
        if (K < 0 || K >= durations.Count)
        {
            J = -1;
            return;
        }
        L = durations[K] > 0 ? 1 / durations[K] : 1;
        J = MathF.Max(durations[K], 1e-6f); // without a duration it ends at the next update
    }

    public void CheckStartUnlockNextAnim(int limitCount)
    {
        if (K >= limitCount || M || J > 0) return;
        var steps = Global.ConfigManager.globalConfig.GetFloatArr(3085);
        if (steps.Count < 2) return;
        if (level - (int)steps[1] >= K * (int)steps[0] && K < Durations.Count) StartUnlockAnim();
    }

    public void GetUnlockAnim(int limitCount)
    {
        if (M)
        {
            K++;
            M = false;
            CheckStartUnlockNextAnim(limitCount);
            Global.SDKManager?.SendEvent(DefineAnalysisEventId.PLAYER_UNLOCK_ANIM, $"{Id}_{K}");
        }
        M = false;
    }

    public void OnUpdate(float dt)
    {
        if (J <= 0) return;
        J -= dt;
        if (J <= 0) M = true;
    }
}
