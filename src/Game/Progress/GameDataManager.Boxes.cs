using Engine;
using Google.Protobuf.Collections;

namespace Game;

// Treasure boxes, the cup road, the login prize and the duck lottery's day.
partial class GameDataManager
{
    const int CupsForDuck = 40;

    BoxInfo? _curUnlockingBox;
    int onlineBoxIndex;

    /// <summary>Counts down while the player plays without any box.</summary>
    public BoxInfo OnlineBox { get; } = BoxInfo.Empty();
    public BoxInfo DiggingBox { get; } = BoxInfo.Empty();
    /// <summary>Found, but not yet taken into a slot.</summary>
    public BoxInfo PendingBox => gameData.PendingBox;

    // ---- slots: the boxes unlock one after the other

    public RepeatedField<BoxInfo> boxDatas => gameData.Boxes;
    public int boxCount => gameData.Boxes.Count;
    public bool isBoxFull => boxCount >= GlobalConfig.BoxCount;
    public bool isBoxEmpty => boxCount == 0;
    public bool HaveUnlockedBox => GetUnlockedBox() != null;
    public BoxInfo? CurUnlockingBox => _curUnlockingBox;
    public void CheckUnlockingBox() => _curUnlockingBox = GetUnlockingBox();

    public BoxInfo? GetUnlockedBox() => FirstBox(isReady: true);
    public BoxInfo? GetUnlockingBox() => FirstBox(isReady: false);

    // By number: this runs in every step, and walking the save's own list leaves garbage.
    BoxInfo? FirstBox(bool isReady)
    {
        for (int i = 0; i < gameData.Boxes.Count; i++)
            if (gameData.Boxes[i].IsReady == isReady) return gameData.Boxes[i];
        return null;
    }

    public bool AddNewBox(int id, EBoxSource source)
    {
        if (Tables.boxConfig.GetItem(id) is not { } row || isBoxFull) return false;
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.EVENT_GET_BOX, new() { ["box_id"] = id, ["source_id"] = BoxInfo.ReportedSource(source) });
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.BOX_GET, id.ToString());
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.BOX_SOURCE, BoxInfo.ReportedSource(source).ToString());
        var box = new BoxInfo();
        box.Set(id, row.time, source);
        gameData.Boxes.Add(box);
        _curUnlockingBox ??= box;
        InitGameDatas();
        SaveSoon();
        return true;
    }

    /// <summary>Another box in the same place.</summary>
    public void ChangeBox(BoxInfo box, int id)
    {
        if (Tables.boxConfig.GetItem(id) is { } row) box.Set(id, row.time, box.Source);
        SaveSoon();
    }

    /// <summary>The windows decide whether a box may be opened yet. A box that has left its slot was opened before and gives nothing.</summary>
    public List<BoxReward> OpenBox(BoxInfo box)
    {
        if (SlotOf(box) < 0) return [];
        var rewards = Global.BoxManager.Open(box.BoxId);
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.BOX_OPEN, box.BoxId.ToString());
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.EVENT_OPEN_BOX,
            new() { ["box_id"] = box.BoxId, ["source_id"] = BoxInfo.ReportedSource(box.Source) });
        RemoveBox(box);
        SaveGameData();
        return rewards;
    }

    public void RemoveBox(BoxInfo box)
    {
        if (SlotOf(box) is >= 0 and var slot) gameData.Boxes.RemoveAt(slot);
        CheckUnlockingBox();
        SaveSoon();
    }

    // By the object itself: two boxes of the same kind are equal as messages.
    int SlotOf(BoxInfo box)
    {
        for (int i = 0; i < gameData.Boxes.Count; i++)
            if (ReferenceEquals(gameData.Boxes[i], box)) return i;
        return -1;
    }

    public void UpdateBoxs(float dt)
    {
        if (GetUnlockingBox() is { } box) box.Countdown -= dt;
        else if (isBoxEmpty && Global.BattleManager?.CurrentBattleState != EBattleState.BoxCave) UpdateOnlineBox(dt);
    }

    // ---- pending, online and digging boxes

    public void SetPendingBoxInfo(int id, EBoxSource source)
    {
        if (PendingBox == null) return;
        if (id == -1 && PendingBox.Source == EBoxSource.Online) RestartOnlineBoxes();
        PendingBox.Set(id, -1, source);
        SaveSoon();
    }

    public void SetBoxToEmpty(BoxInfo? box) => box?.Set(-1, -1, EBoxSource.None);
    public void SetOnlineBoxInfo(int id, float seconds) => OnlineBox.Set(id, seconds, EBoxSource.Online);
    public void SetDiggingBoxInfo(int id, float seconds) => DiggingBox.Set(id, seconds, EBoxSource.Dig);
    public void UpdateDiggingBox(float dt) { if (!DiggingBox.IsEmpty) DiggingBox.Countdown -= dt; }

    public void SetOnlineBoxByIndex(int index)
    {
        if (index >= GlobalConfig.OnlineBox.Count) return;
        var row = GlobalConfig.OnlineBox[index];
        if (Tables.boxConfig.GetItem(row[0]) != null) SetOnlineBoxInfo(row[0], row[1]);
    }

    public int GetOnlineBoxIndexById(int id) => Math.Max(GlobalConfig.OnlineBox.FindIndex(row => row[0] == id), 0);

    public void UpdateOnlineBox(float dt)
    {
        bool pendingOther = !PendingBox.IsEmpty && PendingBox.Source != EBoxSource.Online;
        if (pendingOther || OnlineBox.IsEmpty || onlineBoxIndex >= GlobalConfig.OnlineBox.Count) return;
        OnlineBox.Countdown -= dt;
        if (OnlineBox.Countdown > 0) return;
        SetPendingBoxInfo(OnlineBox.BoxId, EBoxSource.Online);
        UIMain.CheckBoxes();
        StartOnlineBox(onlineBoxIndex + 1);
    }

    void StartOnlineBox(int index)
    {
        onlineBoxIndex = index;
        SetOnlineBoxByIndex(index);
    }

    void RestartOnlineBoxes() => StartOnlineBox(0);

    /// <summary>The old man and the clock begin anew; a box that was found stays.</summary>
    public void InitGameDatas()
    {
        ClearBoxs();
        if (!PendingBox.IsEmpty && PendingBox.Source == EBoxSource.Online) StartOnlineBox(GetOnlineBoxIndexById(PendingBox.BoxId));
    }

    public void ClearBoxs()
    {
        SetBoxToEmpty(DiggingBox);
        RestartOnlineBoxes();
    }

    /// <summary>-1 when the table gives none.</summary>
    public int GetDigBox() => DrawBox(GlobalConfig.DigBox);

    /// <summary>Each row has a box and its weight.</summary>
    static int DrawBox(List<List<int>> rows)
    {
        int total = rows.Sum(static row => row[1]), drawn = total > 0 ? GameRandom.Range(0, total) : 0;
        foreach (var row in rows)
        {
            drawn -= row[1];
            if (drawn < 0) return row[0];
        }
        return -1;
    }

    public int boxK => gameData.BoxLuck.KeyLuck;
    public void SetBoxK(int value) => gameData.BoxLuck.KeyLuck = value;
    public int boxRewardTipCount { get => gameData.BoxTipsShown; set => gameData.BoxTipsShown = value; }
    public int Box4times { get => gameData.Level4BoxesOpened; set => gameData.Level4BoxesOpened = value; }
    public int Box5times { get => gameData.Level5BoxesOpened; set => gameData.Level5BoxesOpened = value; }

    // ---- cup road

    public RewardInfo GetRankReward(int rewardId)
    {
        if (gameData.CupRoad.TryGetValue(rewardId, out var known)) return known;
        var record = new RewardInfo { id = rewardId };
        gameData.CupRoad.Add(rewardId, record);
        return record;
    }

    public Dictionary<int, RewardInfo> GetAllUnreceiveReward()
    {
        var open = new Dictionary<int, RewardInfo>();
        foreach (var row in Tables.cupRewardConfig.dataLst)
            if (GetRankReward(row.id) is { isReceive: false } record && historyHighestCup >= row.cupCount) open.Add(row.id, record);
        return open;
    }

    bool HasRoomFor(CupRewardConfigItem? row) => row != null && (row.RewardType != ERankRewardType.Box || !isBoxFull);

    /// <summary>Some reached reward can be taken now; chests wait for a free place.</summary>
    public bool HasRewardToTake => GetAllUnreceiveReward().Keys.Any(id => HasRoomFor(Tables.cupRewardConfig.GetItem(id)));

    /// <summary>What the player gets. For a soldier or car that he has already it is gold: what the pieces for its next level cost.</summary>
    public GameReward RewardOf(CupRewardConfigItem row) => row.RewardType switch
    {
        ERankRewardType.Car when GetCar(row.rewardId) is { } car && Tables.carConfig.GetItem(car.Id) is { } type =>
            new(ERankRewardType.Gold, 0, type.pieceCount * PiecePrice(type, car.level)),
        ERankRewardType.Player when GetPlayer(row.rewardId) is { } soldier && Tables.soldierConfig.GetItem(soldier.Id) is { } type =>
            new(ERankRewardType.Gold, 0, type.pieceCount * PiecePrice(type, soldier.level)),
        _ => new(row.RewardType, row.rewardId, row.rewardCount),
    };

    /// <summary>False when nothing was given: unknown, already received, or a box without a free slot (it stays on the road).</summary>
    public bool OnReceiveRankReward(int rewardId, bool refresh)
    {
        if (!gameData.CupRoad.TryGetValue(rewardId, out var record) || record.isReceive || Tables.cupRewardConfig.GetItem(rewardId) is not { } row)
            return false;
        var reward = RewardOf(row);
        switch (reward.rewardType)
        {
            case ERankRewardType.Gold: AddGold(reward.rewardCount, refresh); break;
            case ERankRewardType.Diamond: AddDiamond(reward.rewardCount, refresh); break;
            case ERankRewardType.Box when !AddNewBox(reward.rewardId, EBoxSource.Cup): return false;
            case ERankRewardType.Car: AddCar(reward.rewardId, false); break;
            case ERankRewardType.Player: AddPlayer(reward.rewardId); break;
        }
        if (reward.rewardType is ERankRewardType.Car or ERankRewardType.Player) ToIntroduce.Enqueue(reward);
        record.isReceive = true;
        SaveSoon();
        Global.SDKManager?.SendEvent(DefineAnalysisEventId.EVENT_GET_PROCESS_PRIZE, new() { ["process_num"] = row.cupCount });
        return true;
    }

    public int GetOldestUnreceiveRewardId()
    {
        int answer = -1, cups = int.MaxValue;
        foreach (var (id, record) in gameData.CupRoad)
        {
            if (record.isReceive || Tables.cupRewardConfig.GetItem(id) is not { } row || row.cupCount > historyHighestCup || row.cupCount >= cups) continue;
            (answer, cups) = (id, row.cupCount);
        }
        return answer;
    }

    // ---- login prize: from the second day on, one for each day after the first

    public bool HasTodayPrize => gameData.LoginDays >= 2 && gameData.LoginPrizesTaken < gameData.LoginDays - 1;
    public long LoginTimeStamp { get => (uint)gameData.LastLoginDay; set => gameData.LastLoginDay = (int)value; }

    public int LoginDayCount
    {
        get => gameData.LoginDays;
        set
        {
            gameData.LoginDays = value;
            SaveSoon();
            Tell(OnLoginPrizeChanged, HasTodayPrize);
        }
    }

    public int LoginPrizeGotCount
    {
        get => gameData.LoginPrizesTaken;
        set
        {
            gameData.LoginPrizesTaken = value;
            SaveSoon();
            Tell(OnLoginPrizeChanged, HasTodayPrize);
        }
    }

    /// <summary>Grants the key of the day and returns it. Days without a visit are not made up for.</summary>
    public int TakeLoginPrize()
    {
        int taken = LoginPrizeGotCount;
        int key = (int)GlobalConfig.LoginPrizes[Math.Clamp(taken, 0, GlobalConfig.LoginPrizes.Count - 1)];
        AddProp(key, 1);
        LoginPrizeGotCount = taken + 1;
        LoginDayCount = taken + 2;
        SaveGameData();
        return key;
    }

    // ---- duck lottery

    public int DuckMasterCount { get => gameData.DuckPlaysToday; set => gameData.DuckPlaysToday = value; }
    public long DuckMasterTime { get => gameData.LastDuckPlay; set => gameData.LastDuckPlay = value; }
    public bool CanShowDuck => cup >= CupsForDuck && DuckMasterCount < GlobalConfig.GachaLimit;
    public int GetDuckRemainCount => GlobalConfig.GachaLimit - DuckMasterCount;
    /// <summary>Never more than one wait, also after the clock was set back.</summary>
    public long GetDuckRemainTime => DuckMasterTime == 0 ? 0 : Math.Clamp(DuckMasterTime + (long)GlobalConfig.GachaCD - Now, 0, (long)GlobalConfig.GachaCD);

    /// <summary>-1 when the table gives none.</summary>
    public static int DrawDuckBox() => DrawBox(GlobalConfig.GachaBoxes);

    public void OnDuckFinish()
    {
        (DuckMasterCount, DuckMasterTime) = (DuckMasterCount + 1, Now);
        SaveSoon();
    }
}
