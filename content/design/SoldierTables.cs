using System.Numerics;
using Game;

namespace ContentBuilder.Design;

static class SoldierConfig
{
    public static IEnumerable<string[]> Rows => Row.Sheet(Soldiers.All.Select(soldier => new Row
    {
        ["id"] = soldier.Id,
        ["sType"] = soldier.Type,
        ["soldierGroup"] = soldier.Id,
        ["soldierKind"] = soldier.Kind,
        ["name"] = soldier.Text,
        ["desc"] = soldier.Text + 1,
        ["skillTips"] = soldier.Text + 2,
        ["nameColor"] = Paint.Bright(soldier.Color),
        ["bgColor"] = Paint.Pale(soldier.Color),
        ["weaponColor"] = soldier.Color,

        ["model"] = ModelConfig.Soldier(soldier.Id),
        ["scale"] = 0.95f,
        ["wid"] = (int[][])[soldier.LeftHand, soldier.RightHand],
        ["eid"] = soldier.Extra,
        ["attackPosOffset"] = new Vector3(0, 0.05f, 0.4f),
        ["hammerRotation"] = new Vector3(0, 0, 0),
        ["attackActions"] = soldier.Shots,
        ["attackAudioIds"] = 5200 + soldier.Id,
        ["showAudioId"] = 5100 + soldier.Id,
        ["showId"] = soldier.Id,

        // He jumps aboard from a little outside the box in which a car picks him up: he could not catch up with it.
        ["moveSpeed"] = 6f,
        ["jumpDistance"] = 4.6f,

        // How he flies: aboard, to safety, off a seat in an explosion, off a seat otherwise.
        ["jumpSpeedRange"] = (int[])[22, 30],
        ["jumpSpeedHight"] = (float[])[0.8f, 1.3f],
        ["escapeDistanceRange"] = (float[])[2.2f, 3.4f],
        ["escapeSpeedRange"] = (int[])[24, 34],
        ["escapeSpeedHight"] = (float[])[1.2f, 2],
        ["boomDistanceRange"] = (float[])[2.5f, 4.5f],
        ["boomSpeedRange"] = (int[])[32, 44],
        ["boomSpeedHight"] = (float[])[2, 3.4f],
        ["removeDistanceRange"] = (float[])[2.5f, 4],
        ["removeSpeedRange"] = (int[])[26, 38],
        ["removeSpeedHight"] = (float[])[1.4f, 2.4f],

        ["powerParam"] = 0.9f,
        ["sequenceComboBuffs"] = CrewBuffs.Patterns(soldier.Strong),
        ["counterComboBuffs"] = CrewBuffs.Friends(soldier.Strong),
        ["upgradeSceneID"] = 100 + soldier.Id,
        ["levelUp"] = true,
        ["unlockCondition"] = soldier.Cups,
        ["maxAnimations"] = 9,
        ["showSpeed"] = 30,
        ["showHeight"] = 2.2f,

        // 30 pieces make a level: 1,500 gold at level 1 and 15 % more each level. Merges at the top pay back less than their pieces cost.
        ["pieceId"] = 1000 + soldier.Id,
        ["pieceCount"] = 30,
        ["piecePrice"] = 50,
        ["expandRate"] = 1.15f,
        ["rewardGoldRate"] = 12,
    }));
}

/// <summary>
/// A level is 30 pieces, won in chests or bought.
/// Playing 45 minutes a day brings the crew to level 8 on day 1, 16 on day 7 and 30 in the fourth week.
/// Only values that a player can improve grow, so computer-driven crews of a level are worth his own.
/// </summary>
static class SoldierLevelConfig
{
    public static IEnumerable<string[]> Rows => Row.Sheet(
        from soldier in Soldiers.All
        from level in Growth.Levels
        select Values(soldier, level));

    static Row Values(Soldier soldier, int level)
    {
        bool Improves(EBattlePlayerAttribute value) => soldier.Traits.Any(trait => trait.Attributes?.Contains(value) == true);
        bool ImprovesPet(EPetAttribute value) => soldier.Traits.Any(trait => trait.PetAttributes?.Contains(value) == true);

        // The level of a value: what nobody improves stays as it was at level 1.
        int Of(EBattlePlayerAttribute value) => Improves(value) ? level : 1;
        int OfPet(EPetAttribute value) => ImprovesPet(value) ? level : 1;

        var pet = soldier.Pet ?? new PetKind(0, 0, 0, 0, 0, 0);
        return new Row
        {
            ["id"] = soldier.Id * 1000 + level,
            ["playerHp"] = MathF.Round(150 * Growth.Strength(Of(EBattlePlayerAttribute.HpMax))),
            ["power"] = 10 * Growth.Strength(Of(EBattlePlayerAttribute.Power)),

            ["attack"] = soldier.Attack * Growth.Strength(Of(EBattlePlayerAttribute.Attack)),
            ["playerAttackDis"] = (float[])
            [
                soldier.Near * Growth.Pace(Of(EBattlePlayerAttribute.AttackDisL)),
                soldier.Reach * Growth.Pace(Of(EBattlePlayerAttribute.AttackDisR)),
            ],
            ["playerAttackFrequence"] = soldier.Type == ESoldierType.Sleep
                ? Soldiers.SleepLine(level)
                : soldier.Interval / Growth.Pace(Of(EBattlePlayerAttribute.AttackFrequence)),
            ["playerCriticalRate"] = Soldiers.CriticalRate(Of(EBattlePlayerAttribute.CriticalRate)),
            ["playerCriticalDamageRate"] = 1.5f,
            ["playerAccuracy"] = soldier.Type == ESoldierType.Robot ? Soldiers.Aim(level) : 0f,

            ["fix"] = soldier.Fix * Growth.Strength(Of(EBattlePlayerAttribute.Fix)),
            ["fixFrequence"] = 0.5f / Growth.Pace(Of(EBattlePlayerAttribute.FixFrequence)),
            ["playerSkillCdReduce"] = Improves(EBattlePlayerAttribute.SKillCdCut) ? Soldiers.SkillCut(soldier.Type, level) : 0f,
            ["bulletSpeedRate"] = 0f,

            ["petAttack"] = pet.Attack * Growth.Strength(OfPet(EPetAttribute.Attack)),
            ["petHp"] = pet.Hp * Growth.Strength(OfPet(EPetAttribute.HpMax)),
            ["petCheckRadius"] = pet.Search * Growth.Pace(OfPet(EPetAttribute.CheckRadius)),
            ["petAttackDis"] = pet.Reach * Growth.Pace(OfPet(EPetAttribute.AttackDis)),
            ["petAttackFrequence"] = pet.Interval,
            ["petMoveSpeed"] = pet.Speed,

            ["playerSkills"] = SoldierSkills.Own(soldier.Type, level),
            ["petSkills"] = SoldierSkills.OfPet(soldier.Type, level),
            ["attackBuffs"] = SoldierSkills.Hits(soldier.Type, level),
        };
    }
}

/// <summary>The four values that merging improves. At level 30 all four stand at 30.</summary>
static class SoldierShowLevelConfig
{
    public static IEnumerable<string[]> Rows => Row.Sheet(
        from soldier in Soldiers.All
        from level in Growth.Levels
        let traits = soldier.Traits
        select new Row
        {
            ["id"] = soldier.Id * 1000 + level,
            ["attrIndexes"] = traits.Select(trait => trait.Kind),
            ["languageIds"] = traits.Select(trait => trait.Text),
            ["units"] = traits.Select(trait => trait.Unit),
            ["values"] = traits.Select(trait => Shown(trait, soldier, level)),
            ["maxValues"] = traits.Select(trait => Shown(trait, soldier, Growth.Top)),
            ["playerIndexMap"] = traits.Select(trait => trait.Attributes ?? []),
            ["petIndexMap"] = traits.Select(trait => trait.PetAttributes ?? []),
            ["playerSkillMap"] = traits.Select(trait => trait.Skills ?? []),
            ["petSkillMap"] = traits.Select(trait => trait.PetSkills ?? []),
        });

    /// <summary>As many digits as it takes to see each level-up.</summary>
    static float Shown(Trait trait, Soldier soldier, int level)
    {
        float value = trait.Value(soldier, level);
        return trait.Unit == "" ? MathF.Round(value * Growth.Points) : MathF.Round(value, value < 10 ? 2 : 1);
    }
}

/// <summary>How soldiers show themselves in the merge scene.</summary>
static class SoliderShowConfig
{
    public static IEnumerable<string[]> Rows => Row.Sheet(Soldiers.All.Select(soldier => new Row
    {
        ["id"] = soldier.Id,
        ["petModel"] = soldier.Pet?.Model ?? 0,
        ["fightEffectIds"] = Enumerable.Range(1, 10),
        ["useWeapon"] = true,
        ["winEffectScale"] = 1f,
        ["loseEffectScale"] = 0.6f,
        ["weaponColor"] = soldier.Color,
    }));
}
