using Engine;
using Google.Protobuf.Collections;

namespace Game;

/// <summary>What a match brought. It is the player's already; the result window shows it, and its offers add to it.</summary>
/// <param name="Slot">Where the box lies; null when there was no room for it, or the player is too new for boxes.</param>
public sealed record MatchReward(int Cups, int Gold, int BoxId, BoxInfo? Slot);

// What a match leaves behind: counts, runs, new opponents and the next match's difficulty.
partial class GameDataManager
{
    public int BattleTotalNum { get => _gameData.U; set => _gameData.U = value; }
    public int BattleWinNum { get => _gameData.V; set => _gameData.V = value; }
    public int BattleLoseNum { get => _gameData.W; set => _gameData.W = value; }
    public int BattleTieNum { get => _gameData.X; set => _gameData.X = value; }
    public int BattleWinsNum { get => _gameData.Y; set => _gameData.Y = value; }
    public int BattleLosesNum { get => _gameData.Aa; set => _gameData.Aa = value; }
    public float BattleTotalTime { get => _gameData.Ii; set => _gameData.Ii = value; }
    public float DamageParam { get => _gameData.Cc; set => _gameData.Cc = value; }
    public float PeopleDamageValue { get => _gameData.Vv; set => _gameData.Vv = value; }
    public int NewerMatchCount { get => _gameData.Dd; set => _gameData.Dd = value; }
    public int BattleAIUnlockIndex { get => _gameData.Ll; set => _gameData.Ll = value; }
    public int LevelUpplayertimes { get => _gameData.Abz; set => _gameData.Abz = value; }
    public float BattleViewPoint { get => _gameData.Ff; set => _gameData.Ff = value; }
    public RepeatedField<int> UnlockedAICars => _gameData.Jj;

    public bool IsReduceParams => CurrentSelectedCar is { Ab: > 0 } || _gameData.Abz > 0;
    public bool IsInNewerMatch => _gameData.Dd > 0;
    public bool IsInNewerProtect => _gameData.Ii <= GlobalConfig.NewerProtectMatchNum;

    /// <param name="result">1 won, 0 out of time, -1 lost.</param>
    public void OnBattleEnd(int result, int rank, float matchTime)
    {
        var data = _gameData;
        _lastBattleTime = Now;
        data.U++;
        data.Ab++;
        data.Ii += matchTime;
        switch (result)
        {
            case 1: (data.Aa, data.V, data.Y) = (0, data.V + 1, data.Y + 1); break;
            case 0: (data.Aa, data.X, data.Y) = (0, data.X + 1, data.Y + 1); break;
            case -1: (data.Aa, data.W, data.Y) = (data.Aa + 1, data.W + 1, 0); break;
        }
        CheckAIUnlock();
        CalculateAILevel(result, rank);
        if (data.Abc > 0) data.Abr += Math.Clamp((rank + 1) / 2, 1, 4);
        SaveGameData();
    }

    const int GoldPerRank = 3086, BattlesBeforeBoxes = 3092, MostGold = 1_000_000;

    /// <summary>Pays what the place has earned, or takes the loser's cups.</summary>
    public MatchReward RewardMatch(int place)
    {
        var rank = Tables.cupRankCofnig.GetRankConfigItem(false, -1);
        int gold = MatchGold(Tables.globalConfig.GetIntValue(GoldPerRank, 0) * (rank?.rankId ?? 1), place), cups = 0, box = 1;
        if (rank is { rankMatchReward.Count: > 0 } && rank.rankMatchReward[Math.Clamp(place, 1, rank.rankMatchReward.Count) - 1] is { Count: >= 2 } reward) (cups, box) = (reward[0], reward[1]);
        AddCup(cups, true);
        AddGold(gold, true);
        bool hasBox = BattleTotalNum >= Tables.globalConfig.GetIntValue(BattlesBeforeBoxes, 0) && AddNewBox(box, EBoxSource.Battle);
        return new(cups, gold, box, hasBox ? boxDatas[^1] : null);
    }

    /// <summary>The first earns all, the next their share of it, and nobody less than a third or more than the cap.</summary>
    internal static int MatchGold(int full, int place) => Math.Min(Math.Max(full / Math.Max(place, 1), full / 3), MostGold);

    /// <summary>One new opponent model at most for each call.</summary>
    public void CheckAIUnlock()
    {
        var rows = Tables.aiCarUnlockConfig.dataLst;
        if (_gameData.Ll >= rows.Count - 1 || rows[_gameData.Ll].unLockCup >= cup) return;
        var candidates = rows[_gameData.Ll].unlockID.FindAll(id => !_gameData.Jj.Contains(id));
        _gameData.Ll++;
        if (candidates.Count > 0) _gameData.Jj.Add(candidates[GameRandom.Range(0, candidates.Count)]);
    }

    public void CalculateAILevel(int result, int rank)
    {
        var data = _gameData;
        if (CurrentSelectedCar is not { } car) return;
        car.Q = CreepUp(car.Q);
        data.Vv = CreepUp(data.Vv);
        if (data.Dd >= 0 && --data.Dd == 0) data.Y = data.Aa = 0;
        int winScore = Math.Max(0, data.Y - 1), loseScore = Math.Max(0, data.Aa - 1);
        if (data.Dd >= 0)
        {
            data.Cc = 0;
            return;
        }
        int levels = Tables.aiLevelConfig.dataLst.Count;
        int level = car.P + GetAILevelChangeB(winScore, loseScore, result, rank);
        data.Cc = level > levels ? GlobalConfig.DamageParamAdd * winScore : level <= 0 ? -(GlobalConfig.DamageParamAdd * loseScore) : 0;
        car.P = Math.Max(1, Math.Min(level, levels - 1));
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
        car.Z = FirstLevel(current);
        Log.Info("当前AI属性等级" + car.Z);
        Log.Info("now" + current.id);
        Log.Info("next" + next?.id);
        if (rank is >= 1 and <= 3)
        {
            int wanted = next == null ? 31 : next.id <= current.id + 2 ? current.id + 3 : next.id;
            // Near the top there may be no such step: the highest one below it serves.
            var step = ranks.GetItem(wanted);
            for (int id = wanted - 1; step == null && id >= current.id; id--) step = ranks.GetItem(id);
            car.Z = Math.Clamp(FirstLevel(step ?? current), 1, 30);
        }
        Log.Info("计算后的AI属性对应的等级" + car.Z);

        static int FirstLevel(CupRankConfigItem step) => step.enemyLevel.Count > 0 ? step.enemyLevel[0] : 1;
    }
}
