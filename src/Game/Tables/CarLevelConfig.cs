namespace Game;

public sealed class CarLevelConfig(string path = "data/configs/carlevelconfig.bytes") : LevelTable<CarLevelConfigItem>(path);

public sealed class CarLevelConfigItem : ConfigItem
{
    // id: car id × 1000 + level
    public float hp; // HpMax (Hp starts equal)
    public float viewPortsize; // ViewPortSize: camera widening with speed
    public float moveSpeed; // MoveSpeed
    public float startSpeed; // StartSpeed
    public float stopSpeed; // StopSpeed
    public float rotateSpeed; // RotateSpeed; attribute holds value / 60
    public float moveDelay; // MoveDelay
    [Link<SkillConfig>] public List<int> carSkills = []; // skill id per skill index
    public float power; // Power
    public float effectDelay; // EffectDelay
    public float effectValue; // EffectValue
    public float fireResistance; // FireResistance
    public float moveResistance; // MoveResistance
    public float floatSpeed; // FloatSpeed
    public float petHp; // pet HpMax
    public float petCheckRadius; // pet CheckRadius
    public float petAttack; // pet Attack
    public float petAttackDis; // pet AttackDis
    public float petAttackFrequence; // pet AttackFrequence
    public float petMoveSpeed; // pet MoveSpeed
    [Link<SkillConfig>] public List<int> petSkills = []; // pet skill id per skill index
    [Link<BuffConfig>] public List<int> attackBuffs = []; // buffs carried by the car's attacks
    public int carUpLvlTime; // seconds of repair from this level; ≤ 0 none possible

    protected override void Columns(IColumns c)
    {
        c.Add(ref hp); c.Add(ref viewPortsize); c.Add(ref moveSpeed); c.Add(ref startSpeed); c.Add(ref stopSpeed);
        c.Add(ref rotateSpeed); c.Add(ref moveDelay); c.Add(ref carSkills); c.Add(ref power); c.Add(ref effectDelay);
        c.Add(ref effectValue); c.Add(ref fireResistance); c.Add(ref moveResistance); c.Add(ref floatSpeed); c.Add(ref petHp);
        c.Add(ref petCheckRadius); c.Add(ref petAttack); c.Add(ref petAttackDis); c.Add(ref petAttackFrequence);
        c.Add(ref petMoveSpeed); c.Add(ref petSkills); c.Add(ref attackBuffs); c.Add(ref carUpLvlTime);
    }
}
