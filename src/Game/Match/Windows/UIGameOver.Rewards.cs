/*
 * Carries out the buttons of the result screen: leaving with the rewards, opening a trial's box
 * and taking the offers. rewardCup, rewardGold and rewardBox hold what he has so far; a finished
 * offer raises them, and leaving turns them into the list for the way home. The closed flag is
 * shared by both ways out, so only the first one acts, and an offer that finishes after it changes
 * nothing.
 */
using Engine.Ui;
using Framework;
using SDK;

namespace Game;

// What the buttons of the result do: go home with the rewards, open a trial's box at once, and two offers for watching a break.
partial class UIGameOver
{
    const string CupOffer = "VIDEO_BATTLE_CUP", BoxOffer = "VIDEO_BOX_UPGRADE", GoldOffer = "VIDEO_DOUBLE_GOLD";
    const int UpgradeSound = 3026;
    const float CountTime = 1;

    void BindButtons()
    {
        OnClick("btn_close", OnClose);
        OnClick("btn_cup", OnCupOffer);
        OnClick("btn_upgrade_reward", OnUpgradeOffer);
        OnClick("btn_double_gold", OnUpgradeOffer);
        // The box does not react to a click until LetBoxBeOpened turns its button on.
        Util.SetBehaviourEnable(Util.GetComponent<Button>(box), false);
    }

    void LetBoxBeOpened()
    {
        SetText("Text", 10086);
        Util.SetBehaviourEnable(Util.GetComponent<Button>(box), true);
        Util.AddButtonClickEventListener(Util.GetComponent<Button>(box), OnOpenTrialBox, clear: true);
    }

    // ---- closing

    void OnClose()
    {
        if (closed) return;
        closed = true;
        // The first matches stay free of this ad: a total equal to FirstBattles still shows none.
        if (IsFull && !isCarTrial && Data.BattleTotalNum > FirstBattles)
            Global.SDKManager.ShowFullScreenAd(AdsPosType.Pos1, "VIDEO_INSERT",
                static (_, _) => Global.SDKManager.SendEvent("video_insert", new() { ["video_location"] = "insert_gameover" }), true, false);
        AdvanceGuide();
        var rewards = Rewards();
        // The box goes behind the cups and before the gold, so its index is 1 with cups and 0
        // without.
        if (slot != null) rewards.Insert(rewardCup > 0 ? 1 : 0, new(ERankRewardType.Box, rewardBox, 1));
        GoHome(rewards);
    }

    List<GameReward> Rewards()
    {
        List<GameReward> rewards = [];
        if (rewardCup > 0) rewards.Add(new(ERankRewardType.Cup, 1, rewardCup));
        // Gold is listed even when it is zero, cups only above zero.
        rewards.Add(new(ERankRewardType.Gold, 1, rewardGold));
        return rewards;
    }

    static void Hide() => Hide(DefineUIName.UI_GAME_OVER);

    static void GoHome(List<GameReward> rewards)
    {
        Hide();
        Global.BattleManager.GoHome(rewards, fromBattle: true);
    }

    static void AdvanceGuide()
    {
        // One closing finishes at most one fight of the guide, the first that is still open.
        if (!Data.GetGuideStatus(EGuideType.FirstFight)) Finish(EGuideType.FirstFight, step: 1);
        else if (!Data.GetGuideStatus(EGuideType.SecondFight)) Finish(EGuideType.SecondFight, step: 3);
        else if (!Data.GetGuideStatus(EGuideType.ThirdFight)) Data.SetGuideStatus(EGuideType.ThirdFight, true);

        static void Finish(EGuideType fight, int step)
        {
            Data.SetGuideStatus(fight, true);
            UIGuide.Report(step);
            // The keys are copied first, because receiving a reward may change the collection that
            // is being walked through.
            foreach (int id in Data.GetAllUnreceiveReward().Keys.ToArray()) Data.OnReceiveRankReward(id, true);
            Hide(DefineUIName.UI_GUIDE);
        }
    }

    // ---- the box of a match with a trial car is opened here

    void OnOpenTrialBox()
    {
        if (rewardBox <= 0 || closed) return;
        closed = true; // the way home leads through the box
        var content = slot != null ? Data.OpenBox(slot) : Global.BoxManager.Open(rewardBox);
        // The box is left out of this list, as its content is already handed over here.
        var rewards = Rewards();
        UIGameBoxRewards.Open([content], [rewardBox], toWorkshop =>
        {
            if (toWorkshop) Hide();
            else GoHome(rewards);
        });
        // Cleared only after Open was given the number; zero also marks the box as used.
        rewardBox = 0;
    }

    // ---- offers

    void SendOffer(string what, string location)
    {
        if (location == BoxOffer)
            Breaks.Report(what, location, ("box_id", rewardBox), ("boxupgradetry_id", isCarTrial ? 1 : 0), ("boxupgradelevel_id", rewardBox == TopBox ? 1 : 0));
        else Breaks.Report(what, location);
    }

    /// <summary>The reward is earned when Reward came before AllDone.</summary>
    void Offer(AdsPosType place, string source, string location, Action earned)
    {
        animator?.Complete(); // what has not appeared yet must not stay hidden
        SendOffer("click", location);
        Breaks.Offer(this, place, source, () =>
        {
            if (closed) return;
            earned();
            if (!Breaks.AreLeft) // the other offers could only refuse him
                foreach (string offer in (ReadOnlySpan<string>)["btn_cup", "btn_double_gold", "btn_upgrade_reward"]) SetActive(offer, false);
            // Runs after earned(), which may just have hidden the cup button; without that button
            // beside it, the close button slides to the middle.
            if (Find("btn_cup") is not { ActiveSelf: true } && Find<UiRect>("btn_close") is { } close)
                close.AnchoredMoveTo(close.AnchoredPosition with { X = 0 }, 0.25f);
        });
    }

    static void CountTo(Text? label, int from, int to) => label?.CountTo(from, to, CountTime, Signed);

    void OnCupOffer() => Offer(AdsPosType.Pos0, CupOffer, CupOffer, () =>
    {
        Global.SDKManager.SendEvent(CupOffer, CupOffer);
        SendOffer("finish", CupOffer);
        Data.AddCup(GlobalConfig.OfferedCups, true);
        // Counts from the old number, so rewardCup may be raised only afterwards.
        CountTo(cupTxt, rewardCup, rewardCup + GlobalConfig.OfferedCups);
        rewardCup += GlobalConfig.OfferedCups;
        SetActive("btn_cup", false);
    });

    void OnUpgradeOffer()
    {
        // Settled before the break starts, so that the source named to it fits what is given at
        // the end. A trial's box needs no place, so a full row does not matter there.
        bool upgradesBox = rewardBox != TopBox && (isCarTrial || !IsFull); // a box that finds no place stays as it is
        string source = upgradesBox ? BoxOffer : GoldOffer;
        Offer(AdsPosType.Pos2, source, BoxOffer, () =>
        {
            // With 100 gold he gets 200 more, the label counts from 100 to 300, and rewardGold
            // becomes 300. This holds whether or not the box is upgraded.
            Data.AddGold(2 * rewardGold, true); // the first third is his already
            CountTo(goldTxt, rewardGold, 3 * rewardGold);
            rewardGold *= 3;
            SetActive("btn_double_gold", false);
            SetActive("btn_upgrade_reward", false);
            // Both reports come before rewardBox is raised, so they name the box that he had.
            Global.SDKManager.SendEvent(source, rewardBox);
            SendOffer("finish", BoxOffer);
            if (!upgradesBox) return;
            rewardBox = TopBox;
            // Without a slot the raised rewardBox alone decides what OnOpenTrialBox opens.
            if (slot != null) Data.ChangeBox(slot, TopBox);
            Run(Later(0.5f, RefreshBox));
            SetActive("shadow/glow", true);
            Global.PlayAudio(UpgradeSound, false, null);
        });
    }
}
