/*
 * Checks the loaded design tables and collects every breach as a pair of table path and message,
 * rather than stopping at the first. Run goes through the columns first, where attributes on the
 * row fields state the rules and Broken judges one value at a time. The methods after that hold
 * rules which need a whole row, its neighbours or another table. They report through Refuse and
 * look up ids through IsMissing, which shares one cache of ids between them.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Reflection;
using Game;

namespace ContentBuilder.Tables;

/// <summary>
/// Finds what would break a running game: rules that stand beside the columns, and rules between columns, rows and tables.
/// Nothing is said about tables that are not written yet.
/// </summary>
sealed class TableChecks(ConfigManager tables, IReadOnlyList<ITable> variants)
{
    /// <summary>
    /// Filled by Refuse alone, in the order in which the checks run.
    /// </summary>
    readonly List<(string Path, string Fault)> faults = [];

    /// <summary>
    /// Meant to be called once per instance: the list is not emptied, so a second call would add
    /// the same faults again.
    /// </summary>
    public IReadOnlyList<(string Path, string Fault)> Run()
    {
        // Variants get the column rules too, but a link in them is looked up in the main tables.
        foreach (var table in tables.configs.OfType<ITable>().Concat(variants)) CheckColumns(table);
        CheckNamedRows();
        CheckParameters();
        CheckCars();
        CheckSoldiers();
        CheckBuffsAndSkills();
        CheckAi();
        CheckRanks();
        CheckBoxes();
        return faults;
    }

    /// <summary>
    /// Notes the fault and returns, so the caller goes on and must itself guard against the bad
    /// value it has just reported.
    /// </summary>
    void Refuse(ITable table, int row, string column, object? value, string why) =>
        faults.Add((table.configPath, $"{table.GetType().Name} row {row}, {column}: {Text(value)} {why}"));

    /// <summary>
    /// Lists are written out with their inner lists, as [1,[2,3]]. A string is a sequence of
    /// characters too, hence the exception for it; null and empty text become "(nothing)".
    /// </summary>
    static string Text(object? value) => value switch
    {
        IEnumerable list and not string => $"[{string.Join(',', list.Cast<object>().Select(Text))}]",
        _ => Convert.ToString(value, CultureInfo.InvariantCulture) is { Length: > 0 } text ? text : "(nothing)",
    };

    /// <summary>
    /// Flattens nested lists and vectors, so [[1,2],[3]] gives 1, 2, 3. Values of other types give
    /// no numbers, and a rule that looks for a bad number then finds none.
    /// </summary>
    static IEnumerable<double> Numbers(object? value) => value switch
    {
        IEnumerable list and not string => list.Cast<object>().SelectMany(Numbers),
        int or float => [Convert.ToDouble(value, CultureInfo.InvariantCulture)],
        Vector3 v => [v.X, v.Y, v.Z],
        _ => [],
    };

    void CheckColumns(ITable table)
    {
        // The row type is taken from the first row, which an empty table does not have.
        if (table.Rows.Count == 0) return;
        foreach (var column in table.Rows[0].GetType().GetFields())
            foreach (var rule in column.GetCustomAttributes())
                foreach (var row in table.Rows)
                {
                    // Actors of the home scenes have rows among the soldiers, but never fight.
                    if (row is SoldierConfigItem { soldierKind: 0 } && rule is not ILink) continue;
                    var value = column.GetValue(row);
                    // One rule gives at most one fault for a row, even if several entries of the
                    // value break it.
                    if (Broken(rule, value) is { } why) Refuse(table, row.id, column.Name, value, why);
                }
    }

    /// <summary>
    /// Returns the reason for a refusal, or null if the value keeps the rule. It sees neither the
    /// row nor the table, so a rule that depends on another column belongs in one of the methods
    /// below.
    /// </summary>
    string? Broken(Attribute rule, object? value)
    {
        switch (rule)
        {
            case ILink link:
                // A negative Entry checks every number in the value; otherwise only the number at
                // that place of each inner list is an id. With Entry 0, [[5,2],[7,1]] checks 5 and
                // 7. Inner lists that are too short are passed over.
                var ids = link.Entry < 0 ? Numbers(value)
                    : ((List<List<int>>)value!).Where(inner => inner.Count > link.Entry).Select(inner => (double)inner[link.Entry]);
                // Ids of 0 and below count as "no link" here, unlike in MustExist. The message
                // names the first missing id only.
                return ids.Where(id => id > 0 && IsMissing(link.Table, (int)id))
                    .Select(id => $"names no row of {link.Table.Name} ({id})").FirstOrDefault();
            case PositiveAttribute:
                return Numbers(value).Any(number => number <= 0) ? "must be above 0" : null;
            // The cast needs a collection, so this attribute may stand on list columns only.
            case AtLeastAttribute least:
                return ((ICollection)value!).Count < least.Entries ? $"needs {least.Entries} entries or more" : null;
            case BoundsAttribute:
                // Only the first two numbers are compared, and equal bounds are allowed.
                if (Numbers(value).ToArray() is not [var lower, var upper, ..]) return "needs a lower and an upper bound";
                return lower > upper ? "is the wrong way round" : null;
            default:
                return null;
        }
    }

    /// <summary>
    /// An empty table misses nothing, so links into a table without rows pass. The type must be one
    /// of tables.configs, or First throws.
    /// </summary>
    bool IsMissing(Type type, int id)
    {
        var rows = ((ITable)tables.configs.First(table => table.GetType() == type)).Rows;
        if (!idsOf.TryGetValue(type, out var ids)) idsOf[type] = ids = [.. rows.Select(row => row.id)];
        return ids.Count > 0 && !ids.Contains(id);
    }

    /// <summary>
    /// Ids by table type, gathered at the first question about a table. Rows added after that are
    /// not seen, so the tables must be fully loaded before Run.
    /// </summary>
    readonly Dictionary<Type, HashSet<int>> idsOf = [];

    /// <summary>
    /// For links whose target table depends on the row or on the parameter. An id of 0 is refused
    /// like any other missing one, so callers leave out the rows that need no link.
    /// </summary>
    void MustExist<TTable>(ITable from, int row, string column, int id) where TTable : IBaseConfig
    {
        if (IsMissing(typeof(TTable), id)) Refuse(from, row, column, id, $"names no row of {typeof(TTable).Name}");
    }

    /// <summary>The id of the same owner's row for level 1.</summary>
    static int FirstLevel(ConfigItem row) => row.id / 1000 * 1000 + 1;

    /// <summary>Every owner has every level, and every level an owner.</summary>
    void CheckLevels(ITable levels, IEnumerable<int> owners, int top)
    {
        if (levels.Rows.Count == 0) return;
        // Ids are owner * 1000 + level: level 30 of owner 2 is row 2030.
        var ids = levels.Rows.Select(row => row.id).ToHashSet();
        // Take(1) reports only the lowest missing level of an owner, which spares 30 messages for
        // an owner without any rows.
        foreach (int owner in owners)
            foreach (int level in Enumerable.Range(1, top).Where(level => !ids.Contains(owner * 1000 + level)).Take(1))
                Refuse(levels, owner * 1000 + level, "id", owner * 1000 + level, $"is missing: {owner} has no level {level}");
        // Integer division gives the owner back: 2030 / 1000 is 2.
        foreach (int id in ids.Where(id => !owners.Contains(id / 1000)))
            Refuse(levels, id, "id", id, "belongs to nobody");
    }

    /// <summary>Rows that the code asks for by number.</summary>
    void CheckNamedRows()
    {
        // These numbers mirror ids used in code. Whoever adds such an id there should add it here,
        // or a deleted row goes unnoticed.
        Need(tables.soldierConfig, 1, 3, 96, 97, 98, 99, 200, 300, 301, 302);
        Need(tables.carConfig, 1, 2);
        Need(tables.weaponConfig, 0);
        Need(tables.sceneConfig, 1, 16, 17, 21);
        Need(tables.modelConfig, 30039, 50001, 50002);
        Need(tables.itemConfig, 243, 244, 245);
        Need(tables.boxConfig, 5);
        Need(tables.buffConfig, 2029, 2030, 2031);
        Need(tables.modeConfig, 0);
        Need(tables.cupRankCofnig, 1, 31);
        Need(tables.randomNameConfig, 1);
        Need(tables.handupBOXConfig, 1001);
        Need(tables.diamondConfig, 3001);
        Need(tables.abTestConfig, 1, 2, 3, 4);
        Need(tables.audioConfig, [.. Range(1001, 1012), 2001, 3001, 3002, .. Range(3004, 3011), .. Range(3013, 3027), .. Range(5017, 5022), 6005]);
        // The constants of DefineEffectId are read by reflection, so a new one demands its row
        // without a change here. Its public fields must all be constants, as GetRawConstantValue
        // throws on others.
        Need(tables.effectConfig, [27, 42, 44, 45, 46, 49, 51, 52, 53, 54, .. typeof(DefineEffectId).GetFields().Select(id => (int)id.GetRawConstantValue()!)]);

        // Both ends are included: Range(1001, 1012) gives 12 ids, whereas Enumerable.Range takes a
        // count.
        static IEnumerable<int> Range(int first, int last) => Enumerable.Range(first, last - first + 1);

        void Need(ITable table, params int[] ids)
        {
            if (table.Rows.Count == 0) return;
            foreach (int id in ids.Except(table.Rows.Select(row => row.id)))
                Refuse(table, id, "id", id, "is missing: the code asks for it by number");
        }
    }

    void CheckParameters()
    {
        var table = tables.globalConfig;
        // Without this return, an empty table would be refused once for nearly every parameter
        // below.
        if (table.dataLst.Count == 0) return;

        foreach (int id in (int[])[1003, 1005, 1012, 3044, 3071, 3072, 3080])
        {
            float value = table.GetFloatValue(id, 0);
            Need(id, "floatData", value, value > 0, "must be above 0");
        }
        foreach (int id in (int[])[3067, 3054, 3091])
        {
            int value = table.GetIntValue(id, 0);
            Need(id, "intData", value, value > 0, "must be above 0");
        }
        foreach (int id in (int[])[3006, 3015])
        {
            int value = table.GetIntValue(id, 0);
            Need(id, "intData", value, value == 30, "must be 30, as windows and prices reckon with it");
        }
        // Only the row's existence matters, so empty text stands in for the value and the message
        // shows "(nothing)".
        Need(1001, "floatData", "", table.GetItem(1001) != null, "must exist");

        var view = table.GetFloatArr(3050);
        // The default comes first and must lie between the other two: [60,40,80] passes,
        // [40,60,80] does not. The count is tested first, as the indexes would throw on a shorter
        // list.
        Need(3050, "floatArr", view, view.Count == 3 && view[1] <= view[0] && view[0] <= view[2], "must be [default, smallest, largest]");
        Need(3061, "floatArr", table.GetFloatArr(3061), table.GetFloatArr(3061).Count >= 2, "needs 2 entries");
        Need(3085, "floatArr", table.GetFloatArr(3085), table.GetFloatArr(3085).Count >= 2, "needs 2 entries");
        Need(3003, "intArrData", table.GetIntArr(3003), table.GetIntArr(3003).Count >= 3, "needs 3 entries");

        // Damage arrives as a negative number: with bounds above 0 no bullet would hurt a car.
        foreach (int max in (int[])[2001, 2003, 2005, 2007, 2009, 2011, 2013])
        {
            // The upper bound stands in the row listed above, the lower one in the row after it:
            // 2001 holds the upper, 2002 the lower. From -50 to 0 passes, from -50 to -50 does
            // not.
            float lower = table.GetFloatValue(max + 1, 0), upper = table.GetFloatValue(max, 0);
            Need(max + 1, "floatData", lower, lower < 0 && lower < upper && upper <= 0, $"to {upper} (row {max}) must be a range below 0");
        }
        foreach (int id in (int[])[1539, 3021, 3045, 3046])
        {
            // The lengths are tested before the sum, which would throw on a pair with one entry.
            // The second numbers must add up to more than 0, so [[5,0],[6,0]] is refused although
            // both pairs are complete.
            var pairs = table.GetIntArr(id);
            bool isRight = pairs.Count > 0 && pairs.All(pair => pair.Count >= 2) && pairs.Sum(pair => pair[1]) > 0;
            Need(id, "intArrData", pairs, isRight, "must hold pairs of box id and number");
            // Need does not stop the method, so empty pairs can still arrive here and have to be
            // left out before pair[0].
            foreach (var pair in pairs.Where(pair => pair.Count > 0)) MustExist<BoxConfig>(table, id, "intArrData", pair[0]);
        }
        MustExist<CarConfig>(table, 3001, "intData", table.GetIntValue(3001, 0));
        MustExist<SoldierConfig>(table, 3002, "intData", table.GetIntValue(3002, 0));

        void Need(int id, string column, object value, bool isRight, string why)
        {
            if (!isRight) Refuse(table, id, column, value, why);
        }
    }

    void CheckCars()
    {
        var cars = tables.carConfig;
        // Kind 0 marks the actors that never fight, and no car has to pick those up.
        var fighters = tables.soldierConfig.dataLst.Where(soldier => soldier.soldierKind != 0).Select(soldier => soldier.id).ToList();
        foreach (var car in cars.dataLst)
        {
            // Every seat needs its point in fixPos; spare points do no harm.
            if (car.fixPos.Count < car.standPos.Count)
                Refuse(cars, car.id, "fixPos", car.fixPos.Count, $"points are too few for {car.standPos.Count} seats");
            if (car.carModelId.Count < car.hpPercent.Count)
                Refuse(cars, car.id, "carModelId", car.carModelId, "has fewer entries than hpPercent");
            // [70,30,0] passes, [70,30] lacks the 0 and [30,70,0] does not fall. Equal neighbours
            // pass, since the list is only compared with its sorted self. The test for an empty
            // list must come first, or [^1] throws.
            if (car.hpPercent.Count == 0 || car.hpPercent[^1] != 0 || !car.hpPercent.SequenceEqual(car.hpPercent.OrderDescending()))
                Refuse(cars, car.id, "hpPercent", car.hpPercent, "must fall and end with 0");
            // A new fighter has to be entered in the pickPriority of every car. The message lists
            // the forgotten ids, not the column's value.
            if (fighters.Except(car.pickPriority).ToList() is { Count: > 0 } forgotten)
                Refuse(cars, car.id, "pickPriority", forgotten, "are missing: no computer-driven car would pick them up");
            // An empty eid is a fault only for the three types named here. Where there is one, its
            // first entry is an id: of a pet for a Bat car, of car equipment for the others.
            if (car.eid.Count == 0)
            {
                if (car.CarType is ECarType.Raid or ECarType.Roller or ECarType.Bat)
                    Refuse(cars, car.id, "eid", car.eid, $"must name the equipment of a {car.CarType} car");
            }
            else if (car.CarType == ECarType.Bat) MustExist<PetConfig>(cars, car.id, "eid", car.eid[0]);
            else MustExist<CarEquipConfig>(cars, car.id, "eid", car.eid[0]);
        }
        CheckLevels(tables.carLevelConfig, cars.dataLst.Select(car => car.id), 30);
        foreach (var row in tables.carLevelConfig.dataLst.Where(row => row.hp <= 0 || row.moveSpeed <= 0))
            Refuse(tables.carLevelConfig, row.id, "hp, moveSpeed", (float[])[row.hp, row.moveSpeed], "must be above 0");

        var shown = tables.carShowLevelConfig;
        CheckLevels(shown, cars.dataLst.Select(car => car.id), 30);
        // The slots stand in the owner's row for level 1 and hold for all its levels: row 2017 is
        // measured against row 2001.
        foreach (var row in shown.dataLst)
            CheckSlots(shown, row.id, shown.GetItem(FirstLevel(row))?.attrIndexes, row.values, row.maxValues, row.languageIds);
    }

    void CheckSlots(ITable table, int id, List<int>? slots, List<float> values, List<float> maxValues, List<int> names)
    {
        // Without a row for level 1 there is nothing to measure against, and CheckLevels has
        // already reported its absence or that the rows belong to nobody.
        if (slots == null) return;
        // More values than slots are allowed, fewer are not.
        if (values.Count < slots.Count) Refuse(table, id, "values", values, $"needs {slots.Count} entries");
        if (names.Count < slots.Count) Refuse(table, id, "languageIds", names, $"needs {slots.Count} entries");
        if (maxValues.Any(max => max <= 0)) Refuse(table, id, "maxValues", maxValues, "must be above 0");
    }

    void CheckSoldiers()
    {
        var soldiers = tables.soldierConfig;
        foreach (var soldier in soldiers.dataLst)
        {
            // The same column points to a model for a guard and to a pet for a sword man, which a
            // rule on the column alone could not tell apart.
            if (soldier.SoldierType == ESoldierType.Guard) MustExist<ModelConfig>(soldiers, soldier.id, "eid", soldier.eid);
            if (soldier.SoldierType == ESoldierType.SwordMan) MustExist<PetConfig>(soldiers, soldier.id, "eid", soldier.eid);
        }
        // Only fighters need levels, so a level row for an actor of kind 0 is reported as
        // belonging to nobody.
        var fighters = soldiers.dataLst.Where(soldier => soldier.soldierKind != 0).Select(soldier => soldier.id).ToList();
        var shown = tables.soldierShowLevelConfig;
        CheckLevels(shown, fighters, 30);
        foreach (var row in shown.dataLst)
            CheckSlots(shown, row.id, shown.GetItem(FirstLevel(row))?.attrIndexes, row.values, row.maxValues, row.languageIds);

        var levels = tables.soldierLevelConfig;
        CheckLevels(levels, fighters, 30);
        foreach (var row in levels.dataLst)
        {
            if (row.playerAttackDis.Any(distance => distance <= 0))
                Refuse(levels, row.id, "playerAttackDis", row.playerAttackDis, "must be above 0");
            // A missing first level is already reported by CheckLevels. For the first row itself,
            // the comparisons below are with its own lists and pass.
            if (levels.GetItem(FirstLevel(row)) is not { } first) continue;
            if (row.playerSkills.Count != first.playerSkills.Count)
                Refuse(levels, row.id, "playerSkills", row.playerSkills, "must hold as many skills as at level 1");
            if (row.petSkills.Count != first.petSkills.Count)
                Refuse(levels, row.id, "petSkills", row.petSkills, "must hold as many skills as at level 1");
        }
    }

    void CheckBuffsAndSkills()
    {
        var buffs = tables.buffConfig;
        foreach (var buff in buffs.dataLst)
        {
            // The buff type decides what attrType is: the id of a buff, the id of a skill, or
            // something that is not looked up here.
            if (buff.BuffType == EBuffType.AttackStateAdd) MustExist<BuffConfig>(buffs, buff.id, "attrType", buff.attrType);
            if (buff.BuffType == EBuffType.SkillAdd) MustExist<SkillConfig>(buffs, buff.id, "attrType", buff.attrType);
            // For a swap the two numbers are skill ids, so their order means nothing. For other
            // types they are a lower and an upper bound, and [5,2] is refused.
            if (buff.BuffType == EBuffType.SkillSwap)
            {
                if (buff.modifyValue.Count < 2)
                    Refuse(buffs, buff.id, "modifyValue", buff.modifyValue, "must be [old skill, new skill]");
                // Runs after a refusal too, so a lone entry is still looked up. The list holds
                // floats, hence the cast to an id.
                foreach (float skill in buff.modifyValue) MustExist<SkillConfig>(buffs, buff.id, "modifyValue", (int)skill);
            }
            else if (buff.modifyValue.Count >= 2 && buff.modifyValue[0] > buff.modifyValue[1])
                Refuse(buffs, buff.id, "modifyValue", buff.modifyValue, "is the wrong way round");
        }
        var skills = tables.skillConfig;
        // A summoning skill keeps a pet's id at the front of buffId; for other skills every entry
        // is a buff, and an empty list is fine.
        foreach (var skill in skills.dataLst)
            if (skill.SkillType != ESkillType.Summon) skill.buffId.ForEach(buff => MustExist<BuffConfig>(skills, skill.id, "buffId", buff));
            else if (skill.buffId.Count > 0) MustExist<PetConfig>(skills, skill.id, "buffId", skill.buffId[0]);
            else Refuse(skills, skill.id, "buffId", skill.buffId, "must begin with the pet that is summoned");
    }

    void CheckAi()
    {
        // The pattern matches a table with exactly one row; an empty one counts as not written
        // yet.
        if (tables.aiConfig.dataLst is [var only])
            Refuse(tables.aiConfig, only.id, "id", 1, "profile is too few: the first one serves newcomers only");

        var levels = tables.aiLevelConfig;
        // Counts through the number of rows and asks for each level by id, so their order is free.
        // With the ids 0, 1 and 3 there are three rows, and level 2 is reported.
        for (int level = 0; level < levels.dataLst.Count; level++)
            if (levels.GetItem(level) == null)
                Refuse(levels, level, "id", level, "is missing: levels run from 0 without gaps");

        var unlocks = tables.aiCarUnlockConfig;
        var steps = unlocks.dataLst;
        if (steps.Count > 0 && steps[0].unLockCup >= 0)
            Refuse(unlocks, steps[0].id, "unLockCup", steps[0].unLockCup, "must be below 0, or newcomers meet nobody");
        // Rows are compared in table order, not by id, and equal values are refused: -1, 0, 50
        // passes, -1, 50, 50 does not. The first row is judged above.
        for (int i = 1; i < steps.Count; i++)
            if (steps[i].unLockCup <= steps[i - 1].unLockCup)
                Refuse(unlocks, steps[i].id, "unLockCup", steps[i].unLockCup, "must rise from row to row");
    }

    void CheckRanks()
    {
        var ranks = tables.cupRankCofnig;
        for (int i = 0; i < ranks.dataLst.Count; i++)
        {
            var rank = ranks.dataLst[i];
            // The first row has no predecessor and must be exactly 0, so that a player without
            // cups has a rank. After that 0, 50, 50 is refused at the third row.
            if (i == 0 ? rank.cupCount != 0 : rank.cupCount <= ranks.dataLst[i - 1].cupCount)
                Refuse(ranks, rank.id, "cupCount", rank.cupCount, "must begin with 0 and rise from row to row");
            // 30 is also the top level that CheckLevels asks for; the two must change together.
            if (rank.enemyLevel.Any(level => level is < 1 or > 30))
                Refuse(ranks, rank.id, "enemyLevel", rank.enemyLevel, "must lie from 1 to 30");
            if (rank.rankMatchReward.Any(reward => reward.Count < 2))
                Refuse(ranks, rank.id, "rankMatchReward", rank.rankMatchReward, "must hold pairs of cups and box id");
            if (rank.basicAILevel < 1) Refuse(ranks, rank.id, "basicAILevel", rank.basicAILevel, "must be 1 or more");
            // Only the success of parsing counts; the colour itself is dropped.
            if (!Engine.Color.TryParse(rank.rankBgColor, out _))
                Refuse(ranks, rank.id, "rankBgColor", rank.rankBgColor, "is no colour (#rrggbb)");
        }
        var rewards = tables.cupRewardConfig;
        foreach (var reward in rewards.dataLst)
        {
            // The reward type decides which table rewardId points into; types not named here are
            // not looked up.
            if (reward.RewardType == ERankRewardType.Box) MustExist<BoxConfig>(rewards, reward.id, "rewardId", reward.rewardId);
            if (reward.RewardType == ERankRewardType.Car) MustExist<CarConfig>(rewards, reward.id, "rewardId", reward.rewardId);
            if (reward.RewardType == ERankRewardType.Player) MustExist<SoldierConfig>(rewards, reward.id, "rewardId", reward.rewardId);
            // An icon is found by its rank group rather than by a row id, so MustExist would ask
            // the wrong question.
            if (reward.RewardType == ERankRewardType.RankIcon && ranks.GetConfigItemByRankId(reward.rewardId) == null)
                Refuse(rewards, reward.id, "rewardId", reward.rewardId, "names no rank group");
        }
        // Gives one fault per shared cupCount, naming the last and the first row that have it,
        // even if there are more between them.
        foreach (var same in rewards.dataLst.GroupBy(reward => reward.cupCount).Where(group => group.Count() > 1))
            Refuse(rewards, same.Last().id, "cupCount", same.Key, $"is also that of row {same.First().id}");

        var scenes = tables.sceneConfig;
        foreach (var scene in scenes.dataLst)
        {
            if (scene.randomPriority.Any(pair => pair.Count < 2))
                Refuse(scenes, scene.id, "randomPriority", scene.randomPriority, "must hold pairs of soldier id and weight");
            // One axis at 0 is enough to refuse the scale; negative values pass.
            if (scene.scale.X == 0 || scene.scale.Y == 0 || scene.scale.Z == 0)
                Refuse(scenes, scene.id, "scale", scene.scale, "must not be 0");
        }
    }

    void CheckBoxes()
    {
        // Variants of the box table have to keep these bounds as well; variants of other tables
        // get the column rules only.
        foreach (var table in variants.OfType<BoxConfig>().Append(tables.boxConfig))
            foreach (var box in table.dataLst)
            {
                Range("carPieceMin", box.carPieceMin, box.carPieceMax);
                Range("playerPieceMin", box.playerPieceMin, box.playerPieceMax);
                Range("otherMin", box.otherMin, box.otherMax);
                Range("goldMin", box.goldMin, box.goldMax);
                Range("diamondMin", box.diamondMin, box.diamondMax);

                // Stands inside the loop because it uses the current table and box. Equal bounds
                // pass, as they give a fixed amount; the fault is noted under the lower bound's
                // column.
                void Range(string column, int min, int max)
                {
                    if (min > max) Refuse(table, box.id, column, min, $"is above its upper bound {max}");
                }
            }
    }
}
