namespace Game;

public sealed class SkillConfig(string path = "data/configs/skillconfig.bytes") : Table<SkillConfigItem>(path);

public sealed class SkillConfigItem : ConfigItem
{
    // id: skill id
    public int groupId; // not read
    public int skillType; // ESkillType 1–6; code asks for skills by type
    public List<int> buffId = []; // buffs on release; summon skills: entry 0 is pet id (BuffConfig (Summon: PetConfig))
    public float coolDown; // seconds, less holder's cooldown cut
    public float releaseTime; // seconds of release phase when reset type is Time
    public int resetCoolDownType; // 0 at once, 1 after releaseTime, 2 by battle code
    public int effectGroup; // EEffectGroup: 1 own team, 2 enemy, 3 all, 4 self
    public int effectTarget; // 1 Car, 2 People, 3 Pet
    public int skillTarget; // 1 single target, 2 targets in radius
    public int targetCount; // number of targets taken
    public float effectRadius; // radius for taking targets
    public string icon = ""; // not read
    [Link<EffectConfig>] public int effectId; // effect on the releasing unit

    protected override void Columns(IColumns c)
    {
        c.Add(ref groupId); c.Add(ref skillType); c.Add(ref buffId); c.Add(ref coolDown); c.Add(ref releaseTime);
        c.Add(ref resetCoolDownType); c.Add(ref effectGroup); c.Add(ref effectTarget); c.Add(ref skillTarget);
        c.Add(ref targetCount); c.Add(ref effectRadius); c.Add(ref icon); c.Add(ref effectId);
    }

    public ESkillType SkillType => (ESkillType)skillType;
    public EEffectGroup EffectGroup => (EEffectGroup)effectGroup;
    public ESkillEffectTarget SkillEffectTarget => (ESkillEffectTarget)effectTarget;
    public ESkillTarget SkillTarget => (ESkillTarget)skillTarget;
    public ESkillResetType SkillResetType => (ESkillResetType)resetCoolDownType;
}
