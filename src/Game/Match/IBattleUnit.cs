/*
 * Lets battle code deal with any fighter through one contract, without knowing its kind. Damage,
 * new buffs and skill releases come in with the battle world, and whoever caused a hit or buff is
 * named by id instead of by reference, so an implementation that needs the sender has to look it
 * up.
 */
using System.Numerics;

namespace Game;

/// <summary>Everything that fights: cars, soldiers, pets and bullets.</summary>
public interface IBattleUnit
{
    BaseEntity Entity { get; }
    bool IsDead { get; }
    AttributeComponent attribute { get; }
    /// <summary>Bullets have none.</summary>
    BuffComponent? buff { get; }
    /// <summary>Height plays no part.</summary>
    bool IsInSqrtAttackRange(Vector3 position, float squaredRadius);
    /// <summary>Whether a unit of that team may aim at this one.</summary>
    bool CanBeTarget(int team);
    Vector3 GetCenterPos();
    float GetHeight();
    /// <summary>
    /// Weapon and buffs may both be null, so an implementation has to check each before use.
    /// </summary>
    void OnReciveDamage(BattleEntity world, float damage, ulong sender, WeaponConfigItem? weapon, List<int>? buffs);
    /// <summary>
    /// The three buff callbacks get no world, unlike the methods that add buffs.
    /// </summary>
    void OnBuffEnable(BuffConfigItem buff, ulong sender, int param);
    void OnBuffEffect(BuffConfigItem buff, ulong sender, int param);
    void OnBuffDisable(BuffConfigItem buff, ulong sender, int param);
    void AddBuff(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param);
    void AddBuffToCar(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param);
    void AddBuffToPlayers(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param);
    void AddBuffToPets(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param);
    void OnSkillRelease(BattleEntity world, SkillConfigItem skill);
    bool HaveSkillCanRelease(ESkillType type, EEffectGroup group, ESkillEffectTarget target, List<Skill> ready);
    void ResetSkillCooldown(int skillId);
    void OnDead();
}
