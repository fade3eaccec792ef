using Engine;
using Engine.Ui;
using Framework;
using SDK;

namespace Game;

// What a battle brought, rewards of the cup road that nobody has taken, and gold for the time away.
partial class UIMain
{
    const string OfflineBonus = "VIDEO_OFFLINE_BONUS", Panel = "offline_panel/content (1)";

    int offliengold, offtime, flights;

    bool isFlying => flights > 0;

    /// <summary>False when the cup road opens: everything else waits until it closes.</summary>
    bool ShowRewards()
    {
        if (TryGetParam("rewards", out List<GameReward> rewards)) return FlyIn(rewards);
        return offline_panel is { ActiveSelf: true } || ShowRoad(); // the road does not cover that offer, but follows it
    }

    bool ShowRoad()
    {
        if (!Data.HasRewardToTake) return true;
        if (Data.GetGuideStatus(EGuideType.ThirdFight))
        {
            OnCupBtnClick(0);
            return false;
        }
        foreach (int id in Data.GetAllUnreceiveReward().Keys) Data.OnReceiveRankReward(id, true); // money comes quietly to a newcomer
        if (Data.ToIntroduce.Count > 0) Global.MainUIPosManager.RefrehPlayer(true);
        return true;
    }

    /// <summary>What the cup road has given: it flies, then comes the question about chests that stayed behind, then each new soldier and car.</summary>
    public void TakeFromRoad(List<GameReward> rewards, bool asksForRoom)
    {
        bool hasNewBox = curBox == null && rewards.Exists(static reward => reward.rewardType == ERankRewardType.Box);
        flights++;
        // Each kind of money flies once, however many rewards it comes from.
        var flying = rewards.GroupBy(static reward => (reward.rewardType, reward.rewardId))
            .Select(static kind => kind.First() with { rewardCount = kind.Sum(static reward => reward.rewardCount) }).ToList();
        AddRewardWithAnimation(flying, OnRewardArrived, () =>
        {
            flights--;
            if (!this.Exists()) return;
            void GoOn() => CheckGuide(Data.ToIntroduce.Count > 0, hasNewBox);
            if (asksForRoom && IsInFront) SingleRankReward.ShowBoxFull(GoOn, static () => { });
            else GoOn();
        });
    }

    bool FlyIn(List<GameReward> rewards)
    {
        int Sum(ERankRewardType kind) => rewards.Where(reward => reward.rewardType == kind).Sum(static reward => reward.rewardCount);
        int cupSum = Sum(ERankRewardType.Cup);
        if (cupSum != 0)
        {
            var road = Tables.cupRewardConfig;
            bool isReached = road.GetLastRewardConfig(Data.cup - cupSum)?.id != road.GetLastRewardConfig(Data.cup)?.id;
            if (isReached && Data.cup == Data.historyHighestCup && Data.GetGuideStatus(EGuideType.ThirdFight))
            {
                OnCupBtnClick(cupSum);
                OnGoldChanged(true);
                OnDiamondChanged(true);
                return false;
            }
            Util.SetText(cups, Data.cup - cupSum);
        }
        Util.SetText(goldText, Data.gold - Sum(ERankRewardType.Gold));
        Util.SetText(diamondText, Data.diamond - Sum(ERankRewardType.Diamond));
        flights++;
        AddRewardWithAnimation(rewards, OnRewardArrived, () =>
        {
            flights--;
            if (this.Exists() && !ShowNext() && IsInFront) OfferTrial();
        });
        return true;
    }

    /// <summary>He has not opened anything else meanwhile.</summary>
    bool IsInFront => Find("Middle/StartGame") is { } start && Object.GetComponentInParent<Canvas>() is { } canvas
        && UiInput.Hit(canvas.WorldToScreen(start.Position))?.IsBelow(Object) == true;

    /// <summary>What he has won, or else the next lesson. True when he is shown something new: an offer would cover it.</summary>
    bool ShowNext()
    {
        int waiting = Data.ToIntroduce.Count;
        CheckGuideUI();
        return Data.ToIntroduce.Count < waiting;
    }

    /// <summary>After the rewards, not over them. An offer that was not made comes the next time.</summary>
    void OfferTrial()
    {
        if (!isFlying && offline_panel is not { ActiveSelf: true } && Data.ShouldShowCarTrial && (Data.IsAdFreeTrial || Breaks.AreLeft)) ShowCarTrial();
    }

    public void OnRewardArrived(AnimationInfo info)
    {
        if (!this.Exists()) return;
        switch (info.reward.rewardType)
        {
            case ERankRewardType.Gold: Arrive(goldText, Data.gold, 0.2f); break;
            case ERankRewardType.Diamond: Arrive(diamondText, Data.diamond, 0.2f); break;
            case ERankRewardType.RankIcon: RefreshCup(-1, false); break;
            case ERankRewardType.Cup: RefreshCup(Data.cup - info.reward.rewardCount, true); break;
        }
    }

    static void Arrive(Text? counter, int total, float seconds)
    {
        CountTo(counter, total, seconds);
        counter?.GetComponent<ClipPlayer>()?.Play("bounce");
    }

    // ---- gold for the time away

    public bool ShowOffLinPanel()
    {
        offtime = Data.offtime_gold;
        bool isOffered = Data.IsTimeAwayPaid && Global.SDKManager.IsRewardAdLoaded(AdsPosType.Pos0);
        Util.SetActive(offline_panel, isOffered);
        if (!isOffered) return false;
        HideGuide(); // a lesson would keep touches away from the offer
        offliengold = Data.GoldForTimeAway;
        const string button = Panel + "/panel_info/bg_down/button_group/orange_button";
        SetText(Panel + "/title", 10082);
        SetText(Panel + "/panel_info/bg_top/content", 10083);
        SetText(button + "/content/orange_content", 10084);
        SetText(Panel + "/panel_info/bg_top/Image/Text", offliengold.ToString());
        OnClick(Panel + "/btn_close", () => Close_offlinePanel(1));
        OnClick(button, WatchAD_Offline);
        SetActive(button, Breaks.AreLeft);
        if (Find<UiRect>(Panel) is { } card) card.Height = Breaks.AreLeft ? 1100 : 870; // without the offer there is less to show
        return true;
    }

    void EndOffer()
    {
        (Data.offtime_gold, Data.lastOfflineTime) = (0, (long)Global.ServerTime);
        Util.SetActive(offline_panel, false);
    }

    /// <param name="times">How many times the gold is paid.</param>
    void Close_offlinePanel(int times)
    {
        EndOffer();
        int gold = offliengold * times;
        Data.AddGold(gold, false); // his already; the counter follows when the coins land
        flights++;
        AddRewardWithAnimation([new(ERankRewardType.Gold, 0, gold)], _ => Arrive(goldText, Data.gold, 0.7f), () =>
        {
            flights--;
            GoOnAfterOffer();
        });
    }

    void GoOnAfterOffer() { if (this.Exists() && offline_panel is not { ActiveSelf: true } && ShowRoad()) CheckGuideUI(); }

    void WatchAD_Offline()
    {
        void Report(string what, int seconds) => Breaks.Report(what, OfflineBonus, ("offlientime", seconds));
        Report("click", Data.offtime_gold);
        bool hasBreak = !Data.ReachWatchAdsLimit; // else he can still take the gold once
        // The offer ends with the break, not before it: whoever closes the game meanwhile finds it again.
        if (hasBreak) Util.SetActive(offline_panel, false);
        Breaks.Offer(null, AdsPosType.Pos0, OfflineBonus, () =>
        {
            Report("finish", offtime);
            Global.SDKManager.SendEvent(OfflineBonus, OfflineBonus);
            Close_offlinePanel(3);
        }, () =>
        {
            if (hasBreak) EndOffer();
            GoOnAfterOffer();
        });
    }
}
