using Engine;
using Google.Protobuf.Collections;

namespace Game;

/// <summary>What a match brought. It is the player's already; the result window shows it, and its offers add to it.</summary>
/// <param name="Slot">Where the box lies; null when there was no room for it, or the player is too new for boxes.</param>
public sealed record MatchReward(int Cups, int Gold, int BoxId, BoxInfo? Slot);

// What a match leaves behind: counts, runs, new opponents and the next match's difficulty.
partial class GameDataManager
{
    public int BattleTotalNum { get => gameData.Matches; set => gameData.Matches = value; }
    public int BattleWinNum { get => gameData.MatchesWon; set => gameData.MatchesWon = value; }
    public int BattleLoseNum { get => gameData.MatchesLost; set => gameData.MatchesLost = value; }
    public int BattleTieNum { get => gameData.MatchesDrawn; set => gameData.MatchesDrawn = value; }
    public int BattleWinsNum { get => gameData.MatchesSinceLoss; set => gameData.MatchesSinceLoss = value; }
    public int BattleLosesNum { get => gameData.LossesInARow; set => gameData.LossesInARow = value; }
    public float BattleTotalTime { get => gameData.SecondsInMatches; set => gameData.SecondsInMatches = value; }
    public float DamageParam { get => gameData.DamageAdjustment; set => gameData.DamageAdjustment = value; }
    public float PeopleDamageValue { get => gameData.SoldierDamageFactor; set => gameData.SoldierDamageFactor = value; }
    public int NewerMatchCount { get => gameData.NewcomerMatchesLeft; set => gameData.NewcomerMatchesLeft = value; }
    public int BattleAIUnlockIndex { get => gameData.NextOpponentCarRow; set => gameData.NextOpponentCarRow = value; }
    public int LevelUpplayertimes { get => gameData.EasyMatchesLeft; set => gameData.EasyMatchesLeft = value; }
    public float BattleViewPoint { get => gameData.ViewDistance; set => gameData.ViewDistance = value; }
    public RepeatedField<int> UnlockedAICars => gameData.OpponentCars;

    public bool IsReduceParams => CurrentSelectedCar is { EasyMatchesLeft: > 0 } || gameData.EasyMatchesLeft > 0;
    /// <summary>The enemies' level in the easier matches after a level-up: the more of them are left, the lower.</summary>
    public int EasyLevel =>
        Math.Clamp(Tables.cupRankCofnig.GetLevelforCup(0, false) - Math.Max(CurrentSelectedCar?.EasyMatchesLeft ?? 0, gameData.EasyMatchesLeft), 1, 30);

    /// <summary>A match has begun: one of the easier ones less.</summary>
    public void CountEasyMatch()
    {
        if (CurrentSelectedCar is { EasyMatchesLeft: >= 1 } car) car.EasyMatchesLeft--;
        gameData.EasyMatchesLeft = Math.Max(0, gameData.EasyMatchesLeft - 1);
    }

    public bool IsInNewerMatch => gameData.NewcomerMatchesLeft > 0;
    public bool IsInNewerProtect => gameData.SecondsInMatches <= GlobalConfig.NewerProtectMatchNum;

    /// <param name="result">1 won, 0 out of time, -1 lost.</param>
    public void OnBattleEnd(int result, int rank, float matchTime)
    {
        var data = gameData;
        lastBattleTime = Now;
        data.Matches++;
        data.MatchesToday++;
        data.SecondsInMatches += matchTime;
        bool isLost = result == -1;
        if (isLost) data.MatchesLost++;
        else if (result == 1) data.MatchesWon++;
        else data.MatchesDrawn++;
        data.LossesInARow = isLost ? data.LossesInARow + 1 : 0;
        data.MatchesSinceLoss = isLost ? 0 : data.MatchesSinceLoss + 1;
        CheckAIUnlock();
        CalculateAILevel(result, rank);
        if (data.TrialCar > 0) data.TrialProgress += Math.Clamp((rank + 1) / 2, 1, 4);
        SaveGameData();
    }

    const int MostGold = 1_000_000;

    /// <summary>Pays what the place has earned, or takes the loser's cups.</summary>
    public MatchReward RewardMatch(int place)
    {
        var rank = Tables.cupRankCofnig.GetRankConfigItem(false, -1);
        int gold = MatchGold(GlobalConfig.MatchGold * (rank?.rankId ?? 1), place), cups = 0, box = 1;
        if (rank is { rankMatchReward.Count: > 0 } && rank.rankMatchReward[Math.Clamp(place, 1, rank.rankMatchReward.Count) - 1] is { Count: >= 2 } reward)
            (cups, box) = (reward[0], reward[1]);
        AddCup(cups, true);
        AddGold(gold, true);
        bool hasBox = BattleTotalNum >= GlobalConfig.BattlesBeforeBoxes && AddNewBox(box, EBoxSource.Battle);
        return new(cups, gold, box, hasBox ? boxDatas[^1] : null);
    }

    /// <summary>The first earns all, the next their share of it, and nobody less than a third or more than the cap.</summary>
    internal static int MatchGold(int full, int place) => Math.Min(Math.Max(full / Math.Max(place, 1), full / 3), MostGold);

    /// <summary>One new opponent model at most for each call.</summary>
    public void CheckAIUnlock()
    {
        var rows = Tables.aiCarUnlockConfig.dataLst;
        if (gameData.NextOpponentCarRow >= rows.Count - 1 || rows[gameData.NextOpponentCarRow].unLockCup >= cup) return;
        var candidates = rows[gameData.NextOpponentCarRow].unlockID.FindAll(id => !gameData.OpponentCars.Contains(id));
        gameData.NextOpponentCarRow++;
        if (candidates.Count > 0) gameData.OpponentCars.Add(candidates[GameRandom.Range(0, candidates.Count)]);
    }

    public void CalculateAILevel(int result, int rank)
    {
        var data = gameData;
        if (CurrentSelectedCar is not { } car) return;
        car.DamageValue = CreepUp(car.DamageValue);
        data.SoldierDamageFactor = CreepUp(data.SoldierDamageFactor);
        if (data.NewcomerMatchesLeft >= 0)
        {
            data.NewcomerMatchesLeft--;
            if (data.NewcomerMatchesLeft == 0) data.MatchesSinceLoss = data.LossesInARow = 0;
        }
        int winScore = Math.Max(0, data.MatchesSinceLoss - 1), loseScore = Math.Max(0, data.LossesInARow - 1);
        if (data.NewcomerMatchesLeft >= 0)
        {
            data.DamageAdjustment = 0;
            return;
        }
        int levels = Tables.aiLevelConfig.dataLst.Count;
        int level = car.AILevel + GetAILevelChangeB(winScore, loseScore, result, rank);
        // Beyond the ends of the table the damage goes on where the levels stop.
        if (level > levels) data.DamageAdjustment = GlobalConfig.DamageParamAdd * winScore;
        else if (level <= 0) data.DamageAdjustment = -(GlobalConfig.DamageParamAdd * loseScore);
        else data.DamageAdjustment = 0;
        car.AILevel = Math.Max(1, Math.Min(level, levels - 1));
        Log.Info("rank" + rank);
        ChangeCarParam(rank, car);
    }

    static float CreepUp(float damage) => MathF.Max(MathF.Min(damage + GlobalConfig.AIDefaultDamageParamAdd, 1), GlobalConfig.AIDefaultDamageParam);

    public int GetAILevelChange(int winScore, int loseScore, int result, int rank) => GetAILevelChangeB(winScore, loseScore, result, rank);

    public int GetAILevelChangeA(int winScore, int loseScore, int result, int rank) => (result, rank) switch
    {
        (1, >= 1 and <= 3) => winScore / rank,
        (-1, >= 4 and <= 12) => -(loseScore + 1),
        _ => 0,
    };

    public int GetAILevelChangeB(int winScore, int loseScore, int result, int rank) => (result, rank) switch
    {
        (1, >= 1 and <= 3) => winScore + 1,
        (-1, >= 4 and <= 12) => -((rank - 1) / 3),
        _ => 0,
    };

    public int GetAILevelChangeC(int winScore, int loseScore, int result, int rank) => (result, rank) switch
    {
        (1, >= 1 and <= 3) => winScore + 4 - rank,
        (-1, >= 4 and <= 12) => -(loseScore + (rank - 4) / 3),
        _ => 0,
    };

    /// <summary>The enemies' attribute level of the next match: a good place asks for the rank steps above.</summary>
    public void ChangeCarParam(int rank, CarInfo car)
    {
        var ranks = Tables.cupRankCofnig;
        if (ranks.GetRankConfigItem(false, -1) is not { } current) return;
        var next = ranks.GetRankConfigItem(true, -1);
        car.OpponentLevel = FirstLevel(current);
        Log.Info("当前AI属性等级" + car.OpponentLevel);
        Log.Info("now" + current.id);
        Log.Info("next" + next?.id);
        if (rank is >= 1 and <= 3)
        {
            const int pastTheTop = 31;
            int wanted = next == null ? pastTheTop : Math.Max(next.id, current.id + 3);
            // Near the top there may be no such step: the highest one below it serves.
            var step = ranks.GetItem(wanted);
            for (int id = wanted - 1; step == null && id >= current.id; id--) step = ranks.GetItem(id);
            car.OpponentLevel = Math.Clamp(FirstLevel(step ?? current), 1, 30);
        }
        Log.Info("计算后的AI属性对应的等级" + car.OpponentLevel);

        static int FirstLevel(CupRankConfigItem step) => step.enemyLevel.Count > 0 ? step.enemyLevel[0] : 1;
    }
}
