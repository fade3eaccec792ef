using Engine;
using Google.Protobuf.Collections;

namespace Game;

partial class GameDataManager
{
    const int MaxShowLevel = 30;
    /// <summary>On the older scale an attribute grew from the third level to the tenth; each of these steps is worth four levels now.</summary>
    const int OldFirst = 3, OldTop = 10, Step = 4;

    /// <summary>Each lifts a save to the next version. The order is for ever; new ones join at the end.</summary>
    internal Action[] Migrations => [FixGameData1];

    /// <summary>Saves of version 0 counted show attributes on an older scale and handed the cup road out differently.</summary>
    public void FixGameData1()
    {
        foreach (var soldier in gameData.Soldiers.Values)
            if (Tables.soldierShowLevelConfig.Of(soldier.Id, 1) is { } row)
                Rescale(soldier.ShowLevels, soldier.FightLevels, soldier.PetLevels, soldier.SkillLevels, soldier.PetSkillLevels, row, isSoldier: true);
        foreach (var car in gameData.Cars.Values)
            if (Tables.carShowLevelConfig.Of(car.Id, 1) is { } row)
                Rescale(car.ShowLevels, car.FightLevels, car.PetLevels, car.SkillLevels, car.PetSkillLevels, row, isSoldier: false);

        foreach (var (id, record) in GetAllUnreceiveReward())
        {
            if (Tables.cupRewardConfig.GetItem(id)?.RewardType is ERankRewardType.RankIcon or ERankRewardType.Car or ERankRewardType.Player)
                OnReceiveRankReward(id, true);
            record.isReceive = true;
        }
        const int beforeTrials = 8; // whoever has this reward has come far enough for test drives
        if (GetRankReward(beforeTrials).isReceive) gameData.TrialCar = TrialsBegin;
    }

    static void Rescale(RepeatedField<int> show, RepeatedField<int> fight, RepeatedField<int> pet, MapField<int, int> skills, MapField<int, int> petSkills,
        ShowLevelItem row, bool isSoldier)
    {
        List<int> open = [];
        // Levels above the old top, and one for whoever had grown at all, go to other attributes by chance.
        int extra = 0, lowest = MaxShowLevel;
        bool hasGrown = false;
        for (int i = 0; i < row.attrIndexes.Count; i++)
        {
            int attribute = row.attrIndexes[i];
            if (attribute < 0 || attribute >= show.Count) continue;
            int level = show[attribute];
            if (isSoldier && i <= 2) lowest = Math.Min(lowest, level);
            if (level >= OldFirst)
            {
                hasGrown = true;
                extra += Math.Max(level - OldTop, 0);
                level = Step * (Math.Min(level, OldTop) - OldFirst) + 2;
            }
            if (isSoldier && i == 3) level = Math.Min(lowest, 2); // it follows the weakest of the three before it
            if (level < MaxShowLevel) open.Add(attribute);
            show[attribute] = level;
        }
        if (hasGrown) extra++;
        for (; extra > 0 && open.Count > 0; extra--)
        {
            int drawn = GameRandom.Range(0, open.Count), attribute = open[drawn];
            show[attribute] = Math.Min(MaxShowLevel, show[attribute] + Step);
            if (show[attribute] == MaxShowLevel) open.RemoveAt(drawn);
        }

        for (int i = 0; i < row.attrIndexes.Count; i++)
        {
            int attribute = row.attrIndexes[i];
            if (attribute < 0 || attribute >= show.Count) continue;
            int level = show[attribute];
            foreach (int index in At(row.playerIndexMap, i)) AttributeLevels.Set(fight, index, level);
            foreach (int index in At(row.petIndexMap, i)) AttributeLevels.Set(pet, index, level);
            foreach (int index in At(row.playerSkillMap, i)) if (index >= 0) skills[index] = level;
            foreach (int index in At(row.petSkillMap, i)) if (index >= 0) petSkills[index] = level;
        }
    }

    static List<int> At(List<List<int>> lists, int i) => i < lists.Count ? lists[i] : [];
}
