namespace Game;

public sealed class SoldierLevelConfig(string path = "data/configs/soldierlevelconfig.bytes") : LevelTable<SoldierLevelConfigItem>(path);

public sealed class SoldierLevelConfigItem : ConfigItem
{
    // id: soldier id × 1000 + level
    public float playerHp; // HpMax
    public float attack; // Attack
    public float power; // Power
    [AtLeast(2)] public List<float> playerAttackDis = []; // entry 0 AttackDisL, entry 1 AttackDisR; two entries needed
    public float playerAttackFrequence; // AttackFrequence
    public float playerCriticalRate; // CriticalRate, also of its pets
    public float playerCriticalDamageRate; // CriticalDamageRate, also of its pets
    public float playerAccuracy; // Accuracy
    public float fix; // Fix: repair amount
    public float fixFrequence; // FixFrequence
    [Link<SkillConfig>] public List<int> playerSkills = []; // skill id per skill index
    public float petAttack; // pet Attack
    public float petHp; // pet HpMax
    public float petCheckRadius; // pet CheckRadius
    public float petAttackDis; // pet AttackDis
    public float petAttackFrequence; // pet AttackFrequence
    public float petMoveSpeed; // pet MoveSpeed
    [Link<SkillConfig>] public List<int> petSkills = []; // pet skill id per skill index
    [Link<BuffConfig>] public List<int> attackBuffs = []; // buffs carried by the soldier's attacks
    public float playerSkillCdReduce; // SKillCdCut: cut of skill cooldowns
    public float bulletSpeedRate; // BulletSpeedRate: subtracted from flySpeed

    protected override void Columns(IColumns c)
    {
        c.Add(ref playerHp); c.Add(ref attack); c.Add(ref power); c.Add(ref playerAttackDis); c.Add(ref playerAttackFrequence);
        c.Add(ref playerCriticalRate); c.Add(ref playerCriticalDamageRate); c.Add(ref playerAccuracy); c.Add(ref fix);
        c.Add(ref fixFrequence); c.Add(ref playerSkills); c.Add(ref petAttack); c.Add(ref petHp); c.Add(ref petCheckRadius);
        c.Add(ref petAttackDis); c.Add(ref petAttackFrequence); c.Add(ref petMoveSpeed); c.Add(ref petSkills);
        c.Add(ref attackBuffs); c.Add(ref playerSkillCdReduce); c.Add(ref bulletSpeedRate);
    }
}
