/*
 * Draws the contents of reward boxes and credits each item through GameDataManager as it is drawn,
 * so the returned list is only a record to show; crediting it again would pay twice. OpenBox gives
 * money first, then car pieces, soldier pieces and at last keys or their substitutes, all gathered
 * in one shared list. The piece methods share idList and ratesList as scratch space and refill
 * them for each draw, so openings must not overlap. The duck lottery's trial car is decided here
 * too.
 */
using Engine;
using Framework;

namespace Game;

/// <summary>What a box gave. Types: 1 soldier pieces, 2 car pieces, 4 gold (id 0) or a key, 5 diamonds, 6 the mark whether a key is still missing.</summary>
public record struct BoxReward(int id, int type, int count)
{
    public const int Gold = 4, Key = 4, Diamond = 5, KeyMark = 6;

    /// <summary>The gold and the diamonds of a box, as they fly to their counters.</summary>
    public static List<GameReward> MoneyOf(List<BoxReward> box)
    {
        List<GameReward> money = [];
        Add(ERankRewardType.Gold, Gold);
        Add(ERankRewardType.Diamond, Diamond);
        return money;

        void Add(ERankRewardType kind, int type)
        {
            // Keys share type 4 with gold; only the id of zero keeps them out of the sum.
            int count = box.Where(reward => reward.type == type && reward.id == 0).Sum(static reward => reward.count);
            if (count > 0) money.Add(new(kind, 1, count));
        }
    }
}

/// <summary>Draws what is in a box, and credits it at once.</summary>
public sealed class BoxManager : IManager
{
    /// <summary>What a row of <see cref="GlobalConfig.BoxKeys"/> holds.</summary>
    const int KeyId = 0, MostGained = 1, Weight = 2, LeastCups = 3, LeastLevel = 4;

    readonly List<BoxReward> reward = new(10);
    /// <summary>
    /// Piece ids; ratesList holds the weight of each at the same index.
    /// </summary>
    readonly List<int> idList = new(30);
    readonly List<float> ratesList = new(30);

    static GameDataManager Data => Global.GameDataManager;
    static ConfigManager Tables => Global.ConfigManager;

    public bool IsInitialized { get; private set; }
    public void Initialize() => IsInitialized = true;
    public void OnAppFocus(bool focus, float time) { }

    public void UnInitialize() => IsInitialized = false;

    /// <summary>The list is the caller's own.</summary>
    public List<BoxReward> Open(int boxId) => [.. OpenBox(boxId)];

    /// <summary>The list is the manager's own and holds until the next opening.</summary>
    public List<BoxReward> OpenBox(int boxId)
    {
        reward.Clear();
        if (Tables.boxConfig.GetItem(boxId) is not { } box)
        {
            CLogger.Log(ELoggerLevel.Error, "BoxLogic : OpenBox the box is not exist {0}", boxId);
            return reward;
        }
        int rank = Tables.cupRankCofnig.GetRankConfigItem(false, -1)?.rankId ?? 1;
        // A draw of 100 from box 3, with BoxGold 10 and rank 2, gives 100 + 3 * 10 * 2 = 160.
        int gold = GameRandom.Range(box.goldMin, box.goldMax) + boxId * GlobalConfig.BoxGold * rank;
        Log.Info("boxid" + boxId);
        Log.Info("rankid" + rank);
        reward.Add(new(0, BoxReward.Gold, gold));
        Data.AddGold(gold, false);
        int diamonds = GameRandom.Range(box.diamondMin, box.diamondMax);
        reward.Add(new(0, BoxReward.Diamond, diamonds));
        Data.AddDiamond(diamonds, false);
        // The number of cars is kept because it picks the key chance below.
        int cars = OpenCarPiece(box.carPieceCount, box.carPieceMin, box.carPieceMax);
        OpenPlayerPiece(box.playerPieceCount, box.playerPieceMin, box.playerPieceMax);
        OpenKeys(box, cars);
        return reward;
    }

    /// <returns>How many cars the player has.</returns>
    public int OpenCarPiece(int count, int pieceMin, int pieceMax)
    {
        // Cars without a table row are left out of both the draw and the returned number.
        idList.Clear();
        foreach (int id in Data.cars.Keys)
            if (Tables.carConfig.GetItem(id) is { } car) idList.Add(car.pieceId);
        int owned = idList.Count;
        OpenPieces(count, EPropType.CarPiece, pieceMin, pieceMax);
        return owned;
    }

    public void OpenPlayerPiece(int count, int pieceMin, int pieceMax)
    {
        idList.Clear();
        foreach (int id in Data.players.Keys)
            if (Tables.soldierConfig.GetItem(id) is { } soldier) idList.Add(soldier.pieceId);
        OpenPieces(count, EPropType.PlayerPiece, pieceMin, pieceMax);
    }

    // Those of which the player got few come more often.
    void OpenPieces(int count, EPropType type, int pieceMin, int pieceMax)
    {
        if (idList.Count == 0) return;
        long gained = Data.GetPropTotalCountByType(type), held = Data.GetPropCountByType(type);
        // With two ids that gained 30 and 10 and nothing spent, distance is 40 * 2 - 40 = 40, and
        // the weights are 0.25 and 0.75. Spent pieces make distance larger and the weights sum to
        // less than 1, but their ratio stays. The long type keeps the product from overflowing.
        long distance = gained * idList.Count - held;
        for (int slot = 0; slot < count; slot++)
        {
            ratesList.Clear();
            float sum = 0;
            foreach (int id in idList)
            {
                // gained is read once before the slots, while each credit raises the id's own
                // total, so the difference can fall below zero; the floor keeps such a weight from
                // spoiling the draw.
                float weight = gained == 0 || distance == 0 ? 1f / idList.Count : MathF.Max((float)(gained - Data.GetPropTotalCount(id)) / distance, 0);
                ratesList.Add(weight);
                sum += weight;
            }
            if (sum <= 0) // one type holds everything ever gained
            {
                for (int i = 0; i < ratesList.Count; i++) ratesList[i] = 1;
                sum = ratesList.Count;
            }
            int piece = PieceAt(GameRandom.Range(0f, sum)), pieces = GameRandom.Range(pieceMin, pieceMax);
            reward.Add(new(piece, (int)type, pieces));
            Data.AddProp(piece, pieces);
        }
    }

    /// <param name="drawn">A point on the line on which all weights lie one after another.</param>
    int PieceAt(float drawn)
    {
        for (int i = 0; i < ratesList.Count; i++)
        {
            // With weights 0.25 and 0.75, a draw of 0.6 leaves 0.35 and then -0.4, so the second
            // id is taken.
            drawn -= ratesList[i];
            if (drawn < 0) return idList[i];
        }
        // Reached when rounding, or a draw equal to the sum, leaves nothing below zero.
        return idList[^1];
    }

    void OpenKeys(BoxConfigItem box, int cars)
    {
        int promised = PromisedKey(box.level);
        if (promised >= 0 && promised < GlobalConfig.BoxKeys.Count)
        {
            // A promised key replaces all the chance slots: boxK stays as it is and no key mark is
            // added.
            GiveKey(GlobalConfig.BoxKeys[promised][KeyId]);
            return;
        }

        bool won = false;
        var chances = GlobalConfig.BoxKeyChances;
        // More cars than the table has entries use its last one; an empty table gives a factor of
        // zero.
        float factor = chances.Count == 0 ? 0 : chances[Math.Clamp(cars, 0, chances.Count - 1)];
        for (int slot = 0; slot < box.otherCount; slot++)
        {
            // A factor of 0.5, boxK 3 and KeyChance 0.1 give 0.15; each miss raises boxK and so
            // the next chance.
            float chance = factor * Data.boxK * GlobalConfig.KeyChance;
            Log.Info("出宝箱的概率" + chance);
            // One box gives at most one key by chance: after a win the remaining slots count as
            // misses, still raise boxK and give pieces.
            if (won || GameRandom.Range(0f, 1f) > chance) Data.SetBoxK(Data.boxK + 1);
            else
            {
                // Goes back to 1 even if DrawKey finds no key open to the player; the slot then
                // gives pieces.
                Data.SetBoxK(1);
                if (DrawKey(box.level) is { } key)
                {
                    GiveKey(key);
                    won = true;
                    continue;
                }
            }
            if (GameRandom.Range(0f, 1f) <= 0.5f) OpenCarPiece(1, box.otherMin, box.otherMax);
            else OpenPlayerPiece(1, box.otherMin, box.otherMax);
        }
        // The id carries the answer: 0 when a key was won, 1 when not.
        reward.Add(new(won ? 0 : 1, BoxReward.KeyMark, 0));
    }

    /// <summary>Counts the box. Some of the first that a player opens bring a certain key; -1 where chance decides.</summary>
    static int PromisedKey(int boxLevel)
    {
        // The results are rows of GlobalConfig.BoxKeys, not key ids. The count goes up before the
        // test, so 1 means the first box of that level.
        switch (boxLevel)
        {
            case 4:
                Data.Box4times++;
                return Data.Box4times == 1 ? 0 : -1;
            case 5:
                Data.Box5times++;
                return Data.Box5times switch { 1 => 1, 3 => 0, 5 => 2, _ => -1 };
            default:
                return -1;
        }
    }

    int? DrawKey(int boxLevel)
    {
        int cups = Data.cup;
        // A key is open while the player has gained fewer than its limit in all, spent ones
        // included, and has the cups and the box level it asks for.
        var open = GlobalConfig.BoxKeys.FindAll(key =>
            Data.GetPropTotalCount(key[KeyId]) < key[MostGained] && cups >= key[LeastCups] && boxLevel >= key[LeastLevel]);
        if (open.Count == 0) return null;
        int drawn = GameRandom.Range(0, open.Sum(key => key[Weight]));
        foreach (var key in open)
        {
            // With weights 5 and 15, a draw of 7 leaves 2 and then -13, so the second key is
            // taken.
            drawn -= key[Weight];
            if (drawn < 0) return key[KeyId];
        }
        return open[^1][KeyId];
    }

    void GiveKey(int key)
    {
        reward.Add(new(key, BoxReward.Key, 1));
        Data.AddProp(key, 1);
    }

    /// <summary>The duck lottery gave no key: perhaps a trial car instead; the first time always.</summary>
    public void DuckMaskterKey(bool getkey)
    {
        if (getkey) return;
        Log.Info("出试用");
        // The first time skips the draw below altogether.
        if (!Data.IsfirstTryCar) Data.IsfirstTryCar = true;
        else
        {
            float chance = GlobalConfig.FreeTrialChance, drawn = GameRandom.Range(0f, 1f);
            Log.Info("随机出试用车" + chance);
            Log.Info("随机出试用车curtRote" + drawn);
            if (chance < drawn) return;
        }
        int carId = Data.NextTrialCar();
        // A negative id means there is no car to try, so neither the trial flag nor the screen
        // changes.
        if (carId < 0) return;
        Data.ISDuckMasterFreeTrial = true;
        Global.BattleManager.ChangeState(EBattleState.Home, (_, _) => UIGameCarTrial.Open(carId));
    }
}
