/*
 * Runs the skills of soldiers, cars and pets from cooldown to effect. SkillSystem.Update counts
 * the timers down each time it is called; TryReleaseSkill gathers the ready skills of a unit and
 * has each released, which calls the unit's OnSkillRelease and then starts the wait or the
 * cooldown. SkillSystem.OnReleaseSkill turns a skill's row into buffs for the sender, its group or
 * others in reach. Skill objects come from one shared pool, and a unit's list gives them back on
 * Reset. Buffs can also add or swap skills in that list through BattleUnitHelper.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>
/// Being ready is not a phase of its own: it is Cooldown with no time left.
/// </summary>
public enum ESkillPhase { None, Cooldown, Release }

/// <summary>One skill of a unit, ready from the start.</summary>
public sealed class Skill
{
    /// <summary>
    /// Shared by all units, so a skill that is returned here may turn up in another unit's list.
    /// </summary>
    static readonly Queue<Skill> skillPool = new(20);

    SkillConfigItem _config = null!;
    bool _isActive;
    /// <summary>
    /// nextEffectTime is a single countdown for two things: the rest of the cooldown, or in the
    /// Release phase the rest of the release time. At 0 or below it stands still.
    /// </summary>
    float coolDown, releaseTime, nextEffectTime, coolDownCut;

    public SkillConfigItem Config => _config;
    public bool IsActive => _isActive;
    public ESkillPhase SkillPhase { get; set; }
    public bool CanReleaseSkill => _isActive && SkillPhase == ESkillPhase.Cooldown && nextEffectTime <= 0;

    public static Skill CreateSkill(SkillConfigItem config, float coolDownCut, bool active)
    {
        if (!skillPool.TryDequeue(out var skill)) skill = new Skill();
        skill.Init(config, coolDownCut, active);
        return skill;
    }

    /// <summary>
    /// The caller must let go of the skill afterwards and return it once, since the next
    /// CreateSkill may hand it out with another row.
    /// </summary>
    public static void Return(Skill? skill) { if (skill != null) skillPool.Enqueue(skill); }

    /// <summary>
    /// Sets each field, so nothing of a pooled skill's former use remains. The countdown of -1 is
    /// what makes the skill ready at once instead of after a first cooldown.
    /// </summary>
    public void Init(SkillConfigItem config, float coolDownCut, bool active)
    {
        (_config, _isActive, this.coolDownCut) = (config, active, coolDownCut);
        (coolDown, releaseTime) = (config.coolDown, config.releaseTime);
        (SkillPhase, nextEffectTime) = (ESkillPhase.Cooldown, -1);
    }

    public void OnUpdate(float dt, BaseEntity entity)
    {
        // Also leaves alone a skill that waits in Release for its target: its countdown had
        // already run out when it was released, so it stays in that phase until ResetSkillCooldown
        // is called.
        if (!_isActive || nextEffectTime <= 0) return;
        switch (SkillPhase)
        {
            case ESkillPhase.Cooldown: nextEffectTime -= dt; break;
            case ESkillPhase.Release when _config.SkillResetType == ESkillResetType.Time:
                nextEffectTime -= dt;
                // The cooldown begins after the release time, so the two add up: a release time of
                // 2 and a cooldown of 5 make about 7 seconds from one use to the next.
                if (nextEffectTime <= 0) ResetSkillCooldown();
                break;
        }
    }

    public void ReleaseSkill(BattleEntity world, IBattleUnit? unit)
    {
        if (unit == null || !CanReleaseSkill) return;
        // The effect comes before the change of phase, so during this call the skill still counts
        // as ready.
        unit.OnSkillRelease(world, _config);
        switch (_config.SkillResetType)
        {
            case ESkillResetType.None: ResetSkillCooldown(); break;
            case ESkillResetType.Target: SkillPhase = ESkillPhase.Release; break;
            // Has to stand before the general Time case: with a countdown of 0 OnUpdate would
            // return early, and the skill would stay in Release.
            case ESkillResetType.Time when releaseTime <= 0: ResetSkillCooldown(); break; // there is nothing to wait for
            case ESkillResetType.Time: (SkillPhase, nextEffectTime) = (ESkillPhase.Release, releaseTime); break;
        }
    }

    /// <summary>
    /// A cooldown of 5 with a cut of 1 leaves 4 seconds. If the cut is as large as the cooldown,
    /// the skill is ready again immediately.
    /// </summary>
    public void ResetSkillCooldown() => (SkillPhase, nextEffectTime) = (ESkillPhase.Cooldown, coolDown - coolDownCut);
}

public sealed class SkillComponent : BaseComponent
{
    public readonly List<Skill> skills = new(10);

    /// <summary>
    /// The list owns its skills. They go back to the pool and the list is cleared in the same step,
    /// so that it does not keep skills that another unit may receive.
    /// </summary>
    public override void Reset()
    {
        for (int i = skills.Count - 1; i >= 0; i--) Skill.Return(skills[i]);
        skills.Clear();
    }
}

/// <summary>Lets cooldowns run, finds skills that are ready and performs them.</summary>
public static class SkillSystem
{
    /// <summary>
    /// Dead units and empty places are passed over, so the timers of a dead unit stand still.
    /// </summary>
    public static void Update(BattleEntity world)
    {
        float dt = world.runtime.deltaTime;
        for (int i = world.totalPlayerLst.Count - 1; i >= 0; i--)
            if (world.totalPlayerLst[i] is { IsDead: false } soldier) Update(soldier.skill, dt, soldier);
        for (int i = world.totalCarLst.Count - 1; i >= 0; i--)
            if (world.totalCarLst[i] is { IsDead: false } car) Update(car.skill, dt, car);
        for (int i = world.totalPetLst.Count - 1; i >= 0; i--)
            if (world.totalPetLst[i] is { IsDead: false } pet) Update(pet.skill, dt, pet);
    }

    static void Update(SkillComponent held, float dt, BaseEntity entity)
    {
        for (int i = held.skills.Count - 1; i >= 0; i--) held.skills[i].OnUpdate(dt, entity);
    }

    /// <summary>
    /// Group and target must match exactly: a question for Enemy does not find a skill whose group
    /// is All.
    /// </summary>
    static bool IsReady(Skill skill, ESkillType type, EEffectGroup group, ESkillEffectTarget target) =>
        skill.Config.SkillType == type && skill.Config.EffectGroup == group && skill.Config.SkillEffectTarget == target && skill.CanReleaseSkill;

    /// <summary>
    /// Fills the caller's list, last skill first. It is cleared before anything else, so it holds
    /// nothing old even when there are no skills to look through.
    /// </summary>
    public static bool HaveSkillCanRelease(ESkillType type, EEffectGroup group, ESkillEffectTarget target, SkillComponent? held, List<Skill> ready)
    {
        ready.Clear();
        if (held == null) return false;
        for (int i = held.skills.Count - 1; i >= 0; i--)
            if (IsReady(held.skills[i], type, group, target)) ready.Add(held.skills[i]);
        return ready.Count > 0;
    }

    /// <summary>
    /// The same test for callers that need just a yes or no; it stops at the first match and needs
    /// no list.
    /// </summary>
    public static bool CheckSkillCanRelease(ESkillType type, EEffectGroup group, ESkillEffectTarget target, SkillComponent? held)
    {
        if (held == null) return false;
        foreach (var skill in held.skills)
            if (IsReady(skill, type, group, target)) return true;
        return false;
    }

    public static void OnReleaseSkill(BattleEntity world, SkillConfigItem skill, IBattleUnit? sender, int senderTeam, ulong target,
        Vector3 targetPos)
    {
        if (sender?.Entity is not { } entity) return;
        // Plays on the sender if it has a view, whether or not the skill then reaches anybody.
        if (entity.RenderObject is { } view) Effects.Follow(skill.effectId, view.Object, new(0, 1, 0), scalesParts: false);
        switch (skill.EffectGroup)
        {
            // Enemy and All share one path; ToOthers tells them apart by comparing teams.
            case EEffectGroup.Enemy or EEffectGroup.All: ToOthers(world, skill, entity.entityId, senderTeam, target, targetPos); break;
            case EEffectGroup.SelfGroup: ToOwnGroup(world, skill, sender); break;
            case EEffectGroup.Self: Give(world, skill, entity.entityId, sender); break;
        }
    }

    static void Give(BattleEntity world, SkillConfigItem skill, ulong sender, IBattleUnit unit)
    {
        foreach (int buff in skill.buffId) unit.AddBuff(world, sender, buff, skill.EffectGroup, skill.id);
    }

    static void ToOwnGroup(BattleEntity world, SkillConfigItem skill, IBattleUnit sender)
    {
        ulong id = sender.Entity.entityId;
        // A Holo skill goes to the car whatever target its row names.
        var target = skill.SkillType == ESkillType.Holo ? ESkillEffectTarget.Car : skill.SkillEffectTarget;
        foreach (int buff in skill.buffId)
        {
            switch (target)
            {
                case ESkillEffectTarget.Car: sender.AddBuffToCar(world, id, buff, skill.EffectGroup, skill.id); break;
                case ESkillEffectTarget.People: sender.AddBuffToPlayers(world, id, buff, skill.EffectGroup, skill.id); break;
                case ESkillEffectTarget.Pet: sender.AddBuffToPets(world, id, buff, skill.EffectGroup, skill.id); break;
            }
        }
    }

    static void ToOthers(BattleEntity world, SkillConfigItem skill, ulong sender, int team, ulong target, Vector3 center)
    {
        if (skill.SkillTarget == ESkillTarget.Single)
        {
            // A single target is found by its id alone; neither distance nor team is tested here,
            // and an id that leads to no unit has no effect.
            if (world.GetTargetEntity(target) is { } unit) Give(world, skill, sender, unit);
            return;
        }
        // A count of 0 or less means no limit. Only units that are really given the buffs use it
        // up, and the lists are read from the end: with a count of 2 and five enemies in reach,
        // the last two in the list are hit, not the nearest two.
        int left = skill.targetCount > 0 ? skill.targetCount : int.MaxValue;
        switch (skill.SkillEffectTarget)
        {
            case ESkillEffectTarget.Pet:
                for (int i = world.totalPetLst.Count - 1; i >= 0 && left > 0; i--)
                    if (world.totalPetLst[i] is { runtime.ownerId: not 0 } pet && (skill.EffectGroup == EEffectGroup.All || pet.CanBeTarget(team)))
                        Reach(pet, pet.runtime.playerGroup);
                break;
            case ESkillEffectTarget.People:
                for (int i = world.totalPlayerLst.Count - 1; i >= 0 && left > 0; i--)
                    if (world.totalPlayerLst[i] is { ownerId: not 0 } soldier) Reach(soldier, soldier.runtime.playerGroup);
                break;
            case ESkillEffectTarget.Car:
                for (int i = world.totalCarLst.Count - 1; i >= 0 && left > 0; i--) Reach(world.totalCarLst[i], world.totalCarLst[i].runtime.playerGroup);
                break;
        }

        void Reach(IBattleUnit unit, int unitTeam)
        {
            if (skill.EffectGroup == EEffectGroup.Enemy && unitTeam == team) return;
            // Height is ignored, and the edge itself is outside: with radius 5, a unit 3 and 4
            // away along the two axes has 25 against 25 and is not reached.
            if ((unit.Entity.position - center).Flat().LengthSquared() >= skill.effectRadius * skill.effectRadius) return;
            Give(world, skill, sender, unit);
            left--;
        }
    }
}

/// <summary>What the kinds of units share about skills and buffs.</summary>
public static class BattleUnitHelper
{
    /// <summary>
    /// One list for all units, filled and emptied within TryReleaseSkill; nothing may rely on its
    /// content outside that call.
    /// </summary>
    static readonly List<Skill> skillBuffer = new(10);

    /// <summary>Releases every skill of that sort that is ready.</summary>
    public static void TryReleaseSkill(IBattleUnit sender, ESkillType type, EEffectGroup group, ESkillEffectTarget target, BattleEntity world)
    {
        if (!sender.HaveSkillCanRelease(type, group, target, skillBuffer)) return;
        // A release can lead back into this method, which clears the shared list, so the index is
        // tested again before each access. ReleaseSkill in turn checks that the skill is still
        // ready.
        for (int i = skillBuffer.Count - 1; i >= 0; i--)
            if (i < skillBuffer.Count) skillBuffer[i].ReleaseSkill(world, sender);
        skillBuffer.Clear();
    }

    public static void AddSkill(SkillComponent held, int skillId)
    {
        // An id without a row adds nothing. A skill added this way is active, has no cut in its
        // cooldown and can be used at once.
        if (Global.ConfigManager.skillConfig.GetItem(skillId) is { } row) held.skills.Add(Skill.CreateSkill(row, 0, true));
    }

    static int LastIndexOf(SkillComponent held, int skillId) => held.skills.FindLastIndex(skill => skill.Config.id == skillId);

    public static void SwapSkill(SkillComponent held, int skillId, int newSkillId)
    {
        int at = LastIndexOf(held, skillId);
        // The new skill takes the same place in the list and starts ready; the time left on the
        // old one is not carried over.
        if (at >= 0 && Global.ConfigManager.skillConfig.GetItem(newSkillId) is { } row) held.skills[at] = Skill.CreateSkill(row, 0, true);
    }

    /// <summary>One of them: each buff that added it takes its own away.</summary>
    public static void RemoveSkills(SkillComponent held, int skillId)
    {
        int at = LastIndexOf(held, skillId);
        if (at >= 0) held.skills.RemoveAt(at);
    }

    public static void ResetSkillCooldown(SkillComponent? held, int skillId)
    {
        if (held == null) return;
        // Applies to each copy of the skill, unlike RemoveSkills, which takes one. It ends the
        // wait of a released skill, and makes one that is already cooling down start again.
        foreach (var skill in held.skills)
            if (skill.Config.id == skillId) skill.ResetSkillCooldown();
    }

    /// <summary>Skills that running buffs add or swap, after the list was filled anew.</summary>
    public static void AppendSkills(BuffComponent? buffs, SkillComponent held, EBuffEffectTarget target)
    {
        // The list must have been rebuilt without these skills beforehand, otherwise each call
        // would add them once more.
        if (buffs == null) return;
        foreach (var buff in buffs.running)
        {
            if (buff.config is { } row && row.BuffEffectTarget == target) GiveSkill(held, row);
        }
    }

    /// <summary>The skill that a buff adds or puts in the place of another; nothing for other buffs.</summary>
    public static void GiveSkill(SkillComponent held, BuffConfigItem row)
    {
        // For SkillAdd the field attrType holds the id of a skill. For SkillSwap the first two
        // values are the old and the new id, and a row with fewer than two is ignored.
        if (row.BuffType == EBuffType.SkillAdd) AddSkill(held, row.attrType);
        else if (row.BuffType == EBuffType.SkillSwap && row.modifyValue.Count > 1) SwapSkill(held, (int)row.modifyValue[0], (int)row.modifyValue[1]);
    }

    /// <summary>
    /// Mirror of GiveSkill, with the two ids exchanged: values 12 and 15 turn skill 12 into 15
    /// there, and 15 into 12 here. A change to one of the methods needs the same change in the
    /// other.
    /// </summary>
    public static void TakeSkillBack(SkillComponent held, BuffConfigItem row)
    {
        if (row.BuffType == EBuffType.SkillAdd) RemoveSkills(held, row.attrType);
        else if (row.BuffType == EBuffType.SkillSwap && row.modifyValue.Count > 1) SwapSkill(held, (int)row.modifyValue[1], (int)row.modifyValue[0]);
    }

    /// <summary>What a unit's hits give: the buffs of its level, and those that it has from others.</summary>
    public static void AddAttackBuffs(List<int> buffs, List<int> own, BuffComponent held)
    {
        // Adds to what the list already holds, without clearing it or looking for duplicates: a
        // buff that comes both from the level and from another buff is entered twice.
        for (int i = own.Count - 1; i >= 0; i--) buffs.Add(own[i]);
        foreach (var running in held.running)
            if (running.config is { BuffType: EBuffType.AttackStateAdd } row) buffs.Add(row.attrType);
    }

    /// <summary>Whether a buff sent to a group takes hold of a unit.</summary>
    /// <param name="immune">Buffs that never do.</param>
    /// <param name="kind">The group of the unit's own kind: some buffs are for certain ones.</param>
    public static bool Accepts(BuffConfigItem row, EEffectGroup group, List<int> immune, int kind) =>
        (row.EffectGroup == group || row.EffectGroup == EEffectGroup.All) && !immune.Contains(row.id)
            && (row.effectTargetFilter.Count == 0 || row.effectTargetFilter.Contains(kind));
}
