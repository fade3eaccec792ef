using Engine;

namespace Game;

public sealed class BuffConfig(string path = "data/configs/buffconfig.bytes") : Table<BuffConfigItem>(path);

public sealed class BuffConfigItem : ConfigItem
{
    // id: buff id
    public int groupId; // buff group; code tests some groups by number
    public int buffType; // EBuffType 1–7; other values create no buff
    public int continueType; // 1 Time, 2 Fixed (until removed), 3 Once
    public float continueParam; // seconds for Time buffs
    public float effectStep; // seconds between periodic effects
    public int attrType; // attribute index changed; or buff / skill id by buffType (SkillConfig (SkillAdd), BuffConfig (AttackStateAdd))
    public int modifyType; // 1 Fixed value, 2 Percent of attribute (effectAttrType)
    public List<float> modifyValue = []; // one value, or [min,max] draw; SkillSwap: old, new skill id
    public int sourceBuff; // group whose effect buffs act on this; 0 none
    public int targetBuff; // EffectToBuff: group it acts on
    public int checkAttrType; // target attribute added to value; cars: sum clamped; 0 none
    public int effectGroup; // EEffectGroup: 1 own team, 2 enemy, 3 all, 4 self
    public int effectTarget; // 1 Car, 2 People, 3 Pet
    public List<int> effectTargetFilter = []; // soldier/pet/car groups reached; empty = all
    public bool revertAttr; // change is undone when buff ends
    public int appendType; // 1 AddTime, 2 AddValue, 3 Alone
    public string icon = ""; // not read
    [Link<EffectConfig>] public int effectId; // effect on car when buff becomes active
    public int effectAttrType; // Percent base: 1 base value, 2 current value
    public bool checkTrigger; // EffectToBuff acts only on buffs of same sender
    public bool debuff; // harmful; refused while car cannot be hurt

    protected override void Columns(IColumns c)
    {
        c.Add(ref groupId); c.Add(ref buffType); c.Add(ref continueType); c.Add(ref continueParam); c.Add(ref effectStep);
        c.Add(ref attrType); c.Add(ref modifyType); c.Add(ref modifyValue); c.Add(ref sourceBuff); c.Add(ref targetBuff);
        c.Add(ref checkAttrType); c.Add(ref effectGroup); c.Add(ref effectTarget); c.Add(ref effectTargetFilter);
        c.Add(ref revertAttr); c.Add(ref appendType); c.Add(ref icon); c.Add(ref effectId); c.Add(ref effectAttrType);
        c.Add(ref checkTrigger); c.Add(ref debuff);
    }

    public EBuffType BuffType => (EBuffType)buffType;
    public EBuffContinueType buffContinueType => (EBuffContinueType)continueType;
    public EBuffModifyPattern modifyPattern => (EBuffModifyPattern)modifyType;
    public EBuffAppendType AppendType => (EBuffAppendType)appendType;
    public EEffectGroup EffectGroup => (EEffectGroup)effectGroup;
    public EBuffEffectTarget BuffEffectTarget => (EBuffEffectTarget)effectTarget;
    public EBuffEffctAttrType BuffEffectAttrType => (EBuffEffctAttrType)effectAttrType;

    /// <summary>-1 when the buff does not end by time.</summary>
    public float continueTime => buffContinueType == EBuffContinueType.Time ? continueParam : -1;

    /// <summary>Drawn anew at every call when the row gives a range.</summary>
    public float GetModifyValue() => modifyValue.Count switch
    {
        0 => 0,
        1 => modifyValue[0],
        _ => GameRandom.Range(modifyValue[0], modifyValue[1]),
    };
}
