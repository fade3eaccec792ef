/*
 * Names the kinds, attributes and targets that soldiers, cars, pets, buffs and skills are
 * described with. No member has an explicit number, so its position is its value, counting from 0.
 * Add new members at the end, or just before Max where there is one: Max then moves up by one and
 * all others keep their numbers.
 */
namespace Game;

// Numbers of these enumerations stand in the tables and in saves: never renumber them.

public enum ESoldierType { None, Remote, Fix, Kid, Boss, Girl, Guard, Robot, SwordMan, Fancier, Dog, Cat, Sleep }
public enum ESoldierKind { None, DPS, Control, Support, Recover }
/// <summary>
/// Has no None: 0, the default value, already means a normal car.
/// </summary>
public enum ECarType { Normal, Outfire, Fix, Raid, Rocket, Bat, Roller, Cyber, Banana, Watermelon }
public enum EPetType { Normal, Flight, Barrier, BetGun, FlySword, Pigeon, FlyDish }

public enum ECarAttribute
{
    /// <summary>
    /// Max is 18 here, one more than the last real attribute.
    /// </summary>
    None, Hp, HpMax, MoveSpeed, StartSpeed, StopSpeed, RotateSpeed, FireResistance, MoveResistance, ViewPortSize, MoveDelay, Power,
    EffectDelay, EffectValue, FloatSpeed, CarSkills, AttackBuffs, DamageValue, Max,
}

public enum EBattlePlayerAttribute
{
    /// <summary>
    /// Apart from Hp and HpMax, numbers do not carry over between the attribute enumerations:
    /// MoveSpeed is 3 for cars, 7 here and 6 for pets.
    /// </summary>
    None, Hp, HpMax, Attack, AttackDisL, AttackDisR, AttackFrequence, MoveSpeed, JumpDistance, Fix, FixFrequence, ActionSpeed, Power,
    CriticalRate, CriticalDamageRate, Accuracy, PlayerSkills, AttackBuffs, SKillCdCut, BulletSpeedRate, Max,
}

public enum EPetAttribute
{
    None, Hp, HpMax, CheckRadius, AttackDis, AttackFrequence, MoveSpeed, Attack, CriticalRate, CriticalDamageRate, PetSkills, Max,
}

/// <summary>What the windows list of a soldier; each raises several attributes.</summary>
public enum EShowPlayerAttribute
{
    None, Attack, AttackFrequence, AttackDistance, FixIntensity, FixFrequence, AttackEffect, SkillEffect, PetAttack, PetHp,
    /// <summary>
    /// SkillEffect2 to SkillEffect4 are 16 to 18 and do not follow SkillEffect, which is 7, so they
    /// cannot be reached by counting up from it.
    /// </summary>
    PetAttackDistance, Accuracy, CriticalRate, PetSkillEffect, PlayerSkillCD, BulletSpeed, SkillEffect2, SkillEffect3, SkillEffect4, Max,
}

public enum EBuffType { None, ChangeAttribute, EffectToBuff, StateAdd, AttackStateAdd, Summon, SkillAdd, SkillSwap, Max }
public enum EBuffContinueType { None, Time, Fixed, Once, Max }
public enum EBuffModifyPattern { None, Fixed, Percent, Max }
public enum EBuffEffectTarget { None, Car, People, Pet }
public enum EBuffEffctAttrType { None, Base, Current, Max }
public enum EBuffAppendType { None, AddTime, AddValue, Alone }
public enum EEffectGroup { None, SelfGroup, Enemy, All, Self, Max }

public enum ESkillType { None, ActiveHelp, PassiveDefend, ActiveAttack, Holo, Combo, Summon }
public enum ESkillEffectTarget { None, Car, People, Pet }
public enum ESkillTarget { None, Single, Range }
public enum ESkillResetType { None, Time, Target }

/// <summary>
/// People come before cars here, the reverse of ESkillEffectTarget and EBuffEffectTarget; a cast
/// between them would swap the two.
/// </summary>
public enum EDamageTargetType { None, People, Car, Pet, Bullet }
public enum EBulletDamageType { None, Watermelon, Watergun, Airplane, Banana, Worry }

public enum EPointType { None, Fixed, Percent, Max }
/// <summary>
/// Without None, an unset value means Enemy.
/// </summary>
public enum EPointGroup { Enemy, Self }

public enum EPropType { None, PlayerPiece, CarPiece, Max }
public enum ERankRewardType { None, Gold, Diamond, Box, RankIcon, Car, Player, Cup, carpro }
public enum EABTest { None, TestA, TestB, TestC, TestD }
