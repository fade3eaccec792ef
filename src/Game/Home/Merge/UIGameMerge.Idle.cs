/*
 * Runs the waiting side of the merge window: the dance that unlocks with time, the boosts for
 * dancing soldiers, and the bird that leaves a box. BindIdle finds the controls and subscribes to
 * GameRespones, through which the scene reports health, countdowns and boxes; UpdateImpl polls the
 * chosen soldier type each step and decides which panels are visible. A box goes from ShowBoxPanel
 * through WatchtoOpenBOX and TakeBox to OpenHangupBox, and CallbackOpenBox then turns its pieces
 * into soldiers on the stage. The chosen type, selectPlayerInfo, is shared with the rest of the
 * class, and boxId must be set before any step of the box is reported or opened.
 */
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;
using SDK;

namespace Game;

// What happens while the player watches: a dance unlocks, soldiers dance for gold, a bird brings a box.
partial class UIGameMerge
{
    const string Faster = "VIDEO_DANCE_SPEED", MoreGold = "VIDEO_DANCE_GOLD", BirdsBox = "VIDEO_HANGUP_BOX";
    const int FewForTheBoost = 5, TopMergeSpeed = 12, TopBirdSpeed = 5;
    const float TipTime = 5;

    static readonly string[] tips = ["不足30人时会跳招财舞", "天天招财舞！遇事特靠谱!", "人物平均等级越高金币越多", "竞技新姿势越多金币越多", "偶尔会一人过去两人回来"];

    SceneObject? unlockAnimPanel, unlockTimePanel, Tip_block, speedtime, goldtime, blink_text, blinkhangup_text, healthBar, boxButton;
    Button? unlockAnimBtn, addspeed, addglod;
    Text? unlockTime, unlockFinish, Tip_block_text, text_speedtime, text_goldtime;
    UI9ScaleSlider? unlockSlider;
    Image? hangup_bar;
    /// <summary>
    /// speed_count is shared by the taps for the merge and for the bird, so both start from the
    /// same 1. A boxId of 0 or less means that there is nothing to open: 0 before the first bird,
    /// -1 after a box was given up.
    /// </summary>
    int speed_count = 1, nextTipNumber, boxId;
    /// <summary>
    /// Both are moments on Clock.Time. Setting nextUpdateStep to 0 makes the next step refresh the
    /// panels at once.
    /// </summary>
    float nextUpdateStep, nextTip;
    /// <summary>
    /// True from the moment the finger is shown until Tip_block goes or another type is chosen;
    /// without it the guide would be opened again on each check.
    /// </summary>
    bool showguid;
    /// <summary>
    /// Filled when a box is opened and read in CallbackOpenBox, so that its money flies only after
    /// the rewards window has answered.
    /// </summary>
    List<BoxReward> rewards = [];

    /// <summary>
    /// Finds by path and name, so a renamed scene object has to be renamed here too. Runs once from
    /// AwakeImpl.
    /// </summary>
    void BindIdle()
    {
        unlockAnimPanel = Find("panel_unlock_anim");
        unlockTimePanel = Find(unlockAnimPanel, "panel_time");
        unlockTime = Find<Text>(unlockTimePanel, "txt_unlock_time");
        unlockFinish = Find<Text>(unlockAnimPanel, "txt_finish");
        unlockSlider = Find<UI9ScaleSlider>(unlockAnimPanel, "unlock_progress");
        unlockAnimBtn = OnClick(unlockAnimPanel, "btn_unlock", OnUnlockAnimClicked);
        Tip_block = Find("Tip_block");
        Tip_block_text = Find<Text>(Tip_block, "tips/Text");
        (speedtime, goldtime) = (Find(Tip_block, "speedtime"), Find(Tip_block, "goldtime"));
        (text_speedtime, text_goldtime) = (Find<Text>(speedtime, "time"), Find<Text>(goldtime, "time"));
        addspeed = OnClick(Tip_block, "addspeed", AddhangupSpeed);
        addglod = OnClick(Tip_block, "addglod", AddhangupGold);
        (blink_text, blinkhangup_text) = (Find("blink_text"), Find("blinkhangup_text"));
        OnClick("blink_text", OnAnimSpeedUpClick);
        OnClick("blinkhangup_text", OnAnimSpeedUpClick_Bird);
        // Both stay hidden until there is something to hurry: SpeedUpMerge shows the first,
        // ShowAddSpeedUI the second.
        Util.SetActive(blink_text, false);
        Util.SetActive(blinkhangup_text, false);
        (healthBar, boxButton, hangup_bar) =
            (Find("hangup/hpbg"), Find("hangup/box"), Find<Image>("hangup/hpbg/Image"));
        OnClick("hangup/box", OpenHangupBox);
        OnClick("panel_box/boxcontent/panel_info/btn_unlock", WatchtoOpenBOX);
        OnClick("panel_box/boxcontent/panel_info/btn_close", ClosePanel_box);

        // These delegates are static and outlive the window. Each handler added here needs its
        // partner in Unsubscribe, or a destroyed window would still be called.
        GameRespones.ShowHpBar += ShowHpBar;
        GameRespones.UpdateHp += UpdateHp;
        GameRespones.ShowBoxPanel += ShowBoxPanel;
        GameRespones.ShowAddSpeedUI += ShowAddSpeedUI;
        GameRespones.CallbackOpenBox += CallbackOpenBox;
        GameRespones.ShowMerge += ShowMerge;
        GameRespones.UpdateSpeedtime += UpdateSpeedtime;
        GameRespones.UpdateGoldtime += UpdateGoldtime;
    }

    void Unsubscribe()
    {
        GameRespones.ShowHpBar -= ShowHpBar;
        GameRespones.UpdateHp -= UpdateHp;
        GameRespones.ShowBoxPanel -= ShowBoxPanel;
        GameRespones.ShowAddSpeedUI -= ShowAddSpeedUI;
        GameRespones.CallbackOpenBox -= CallbackOpenBox;
        GameRespones.ShowMerge -= ShowMerge;
        GameRespones.UpdateSpeedtime -= UpdateSpeedtime;
        GameRespones.UpdateGoldtime -= UpdateGoldtime;
    }

    // ---- each step

    protected override void UpdateImpl()
    {
        // The gold check and the tips come before the return below, so they run on each step, even
        // with no type chosen or while the countdown waits for its next second.
        UpdateGoldenough();
        if (Clock.Time >= nextTip) ShowTips();
        if (selectPlayerInfo is not { } info || Clock.Time < nextUpdateStep) return;
        bool dances = Merge is { isHangupGold: true }, isUnlocking = info.unlockAnimRemainTime > 0;
        if (isUnlocking || info.isUnlockFinish)
        {
            // While the time runs the boosts are shown for any number of soldiers; once it is over
            // at least one must be on the stage.
            ShowDance(dances && (isUnlocking || SoldiersInScene > 0), withTips: false);
            Util.SetActive(unlockAnimPanel, true);
            Util.SetActive(monitor_, false);
            SetUnlockProgress(info);
            if (isUnlocking) nextUpdateStep = Clock.Time + 1; // its countdown shows whole seconds
        }
        else
        {
            Util.SetActive(unlockAnimPanel, false);
            // The ordinary dance needs at least one soldier but not a full stage: with
            // MostSoldiers on it the merge is due instead. The bird's own type and a running merge
            // are left out.
            ShowDance(dances && info.Id != BirdSystemEntity.SoldierType && !info.isMerging && SoldiersInScene is > 0 and < MergeEntity.MostSoldiers,
                withTips: true);
            // Only switched on here; RefreshSelectState and Advance switch it off when no merge
            // runs.
            if (info.isMerging) Util.SetActive(monitor_, true);
        }
        if (Tip_block is { ActiveSelf: true }) ShowGuid_hangupBuff();
        else if (showguid) // what the finger points at has gone
        {
            showguid = false;
            Hide(DefineUIName.UI_GUIDE);
        }
    }

    void ShowDance(bool show, bool withTips)
    {
        Util.SetActive(Tip_block, show);
        Util.SetActive(Tip_block, "tips", withTips);
    }

    /// <summary>
    /// Called whenever a type is chosen. The first tip comes a second later and goes on from where
    /// the row of tips had stopped, as nextTipNumber is kept.
    /// </summary>
    void RestartTips()
    {
        showguid = false;
        nextTip = Clock.Time + 1;
    }

    void ShowTips()
    {
        nextTip = Clock.Time + TipTime;
        // The number wraps round: after tip 4, the last of five, (4 + 1) % 5 gives 0 again.
        Util.SetText(Tip_block_text, tips[nextTipNumber]);
        nextTipNumber = (nextTipNumber + 1) % tips.Length;
    }

    // ---- the next dance

    void RefreshUnlockAnim(PlayerInfo info)
    {
        Util.SetActive(unlockAnimPanel, info.unlockAnimRemainTime > 0 || info.isUnlockFinish);
        if (info.Id == 1) Util.SetActive(Tip_block, false);
        // A countdown may have put the next refresh up to a second ahead for the type chosen
        // before; the new one must not wait for that.
        nextUpdateStep = 0;
        SetUnlockProgress(info);
    }

    /// <summary>
    /// The bar fills as the rest shrinks: with a rate of 0.01 and 25 seconds left it stands at 1 -
    /// 25 * 0.01 = 0.75. A rest below zero counts as zero, so the bar ends at exactly 1.
    /// </summary>
    void SetUnlockProgress(PlayerInfo info)
    {
        float rest = info.unlockAnimRemainTime;
        Util.SetActive(unlockTimePanel, rest > 0);
        Util.SetActive(unlockAnimBtn, info.isUnlockFinish && Breaks.AreLeft);
        // Rounded up, so 0.4 seconds left reads as 1 and the label does not show zero while the
        // time still runs.
        if (rest > 0) Util.SetText(unlockTime, Util.FormatTimeCheckHour((int)MathF.Ceiling(rest)));
        Util.SetText(unlockFinish, rest > 0 ? "" : LanguageConfig.GetValue(Breaks.AreLeft ? 20075 : 20104));
        if (unlockSlider != null) unlockSlider.progress = 1 - MathF.Max(rest, 0) * info.unlockAnimRate;
    }

    /// <summary>
    /// The note window hands back the cups and gold. They are booked in Data first and animated
    /// afterwards, so an animation that is cut short costs the player nothing.
    /// </summary>
    void OnUnlockAnimClicked()
    {
        Report("click_ui", ("ui_id", 11));
        if (selectPlayerInfo is not { } info) return;
        UIGamePlayerNote.Open(info, (cupCount, goldCount) =>
        {
            Data.AddCup(cupCount, false);
            Data.AddGold(goldCount, false); // his already; the counter follows when the coins land
            AddRewardWithAnimation([new(ERankRewardType.Cup, 0, cupCount), new(ERankRewardType.Gold, 0, goldCount)], landed =>
            {
                // CountCounters raises the top bar's notice for cups only, so the one for gold is
                // raised here.
                if (landed.reward.rewardType == ERankRewardType.Gold) Top?.ShowAddGold(goldCount);
                CountCounters(landed);
            });
        });
    }

    // ---- dancing for gold

    void ShowGuid_hangupBuff()
    {
        // The finger waits until the guide for the first purchase is done, and it is not shown any
        // more once the free boost was taken.
        if (!Data.GetGuideStatus(EGuideType.FirstBuyPlayer1Piece) || showguid || Data.Guid_firsthangupbuff || SoldiersInScene < FewForTheBoost) return;
        showguid = true;
        UIGuide.Open(guide => guide.PointAt(addspeed?.Object, new(180, 0, 0)));
    }

    void SendDance(string what, string location) =>
        Breaks.Report(what, location, ("player_id", selectPlayerInfo?.Id ?? 0), ("player_level", selectPlayerInfo?.level ?? 0));

    /// <summary>
    /// The first speed boost is free and needs no break; Guid_firsthangupbuff remembers that it was
    /// used. Later ones go through WatchDance.
    /// </summary>
    void AddhangupSpeed()
    {
        if (!Data.Guid_firsthangupbuff)
        {
            Data.Guid_firsthangupbuff = true;
            Merge?.AddSpeedBuff();
            Hide(DefineUIName.UI_GUIDE);
            return;
        }
        WatchDance(Faster, () => Merge?.AddSpeedBuff());
    }

    void AddhangupGold() => WatchDance(MoreGold, () => Merge?.AddGoldBuff());

    /// <summary>
    /// The boost is granted only when Watch reports success. Merge is read inside the boost at that
    /// moment, so it reaches the merge entity that exists then, not the one from the click.
    /// </summary>
    void WatchDance(string location, Action boost)
    {
        SendDance("click", location);
        Watch(AdsPosType.Pos0, location, () =>
        {
            SendDance("finish", location);
            Global.SDKManager.SendEvent(location, location);
            boost();
        });
    }

    /// <summary>
    /// The speed button is offered even with no breaks left as long as the free first boost is
    /// unused.
    /// </summary>
    void UpdateSpeedtime(long left) => ShowCountdown(left, speedtime, text_speedtime, addspeed, !Data.Guid_firsthangupbuff || Breaks.AreLeft);
    void UpdateGoldtime(long left) => ShowCountdown(left, goldtime, text_goldtime, addglod, Breaks.AreLeft);

    /// <summary>
    /// Countdown and button exclude each other: the button returns only when left has reached 0.
    /// SetActive is called just on a change, as these updates come repeatedly.
    /// </summary>
    static void ShowCountdown(long left, SceneObject? panel, Text? label, Button? button, bool isOffered)
    {
        if (panel == null || !button.Exists()) return;
        bool runs = left > 0;
        if (panel.ActiveSelf != runs) panel.SetActive(runs);
        if (button.Object.ActiveSelf != (isOffered && !runs)) button.Object.SetActive(isOffered && !runs);
        if (runs) Util.SetText(label, Util.FormatTimeToMinutes((int)left));
    }

    // ---- tapping makes it faster

    void OnAnimSpeedUpClick() => SpeedUp(2, TopMergeSpeed);
    void OnAnimSpeedUpClick_Bird() => SpeedUp(1, TopBirdSpeed);

    /// <summary>
    /// Merge taps lead from 1 over 3, 5, 7, 9 and 11 to 13. That last value is not below 12, so it
    /// is not passed to the scene; the next tap sets exactly 12 and removes the hint. For the bird
    /// the counter goes 2, 3, 4, 5, and the fifth tap applies 5.
    /// </summary>
    void SpeedUp(int step, int top)
    {
        Global.PlayNormalBtnAudio();
        if (speed_count < top)
        {
            speed_count += step;
            if (speed_count < top) Room.SetMergeAnimSpeed(speed_count);
            return;
        }
        // One tap more than it takes: whoever taps wildly feels the last leap.
        speed_count = top;
        Room.SetMergeAnimSpeed(top);
        Util.SetActive(blink_text, false);
        Util.SetActive(blinkhangup_text, false);
    }

    /// <summary>
    /// Hiding the hint resets only the tap counter, so the next bird starts from 1; the scene's
    /// speed is not touched here.
    /// </summary>
    void ShowAddSpeedUI(bool show)
    {
        Util.SetActive(blinkhangup_text, show);
        if (!show) speed_count = 1;
    }

    // ---- the bird and its box

    void ShowHpBar(bool show) => Util.SetActive(healthBar, show);
    void UpdateHp() { if (Merge?.Visitor is { } visitor && hangup_bar != null) hangup_bar.FillAmount = visitor.GetBloodPre(); }
    /// <summary>
    /// OnShow invokes this through GameRespones, so Birdlasthp is back at 0 on each opening of the
    /// window.
    /// </summary>
    static void ShowMerge() { if (Merge != null) Merge.Birdlasthp = 0; }

    void SendBox(string what) => Breaks.Report(what, BirdsBox, ("box_id", boxId));

    /// <summary>
    /// boxId has to be stored before SendBox, which reports it. Hiding leaves boxId as it is, since
    /// the box may still be opened afterwards.
    /// </summary>
    void ShowBoxPanel(bool show, int playerId, int box)
    {
        Util.SetActive(panel_box, show);
        if (!show) return;
        boxId = box;
        if (Tables.soldierConfig.GetItem(playerId) is { } row)
            LoadModel(Find(panel_box, "boxcontent/panel_info/player_img"), row, new(-1.3f, -5, 12.55f), 8.2f, "show_2", soldier => PutBoxBeside(soldier, box));
        SendBox("show");
        Room.ExitBird();
    }

    /// <summary>
    /// The box loads after the soldier, who may have been destroyed by then, hence the check. It
    /// takes his layer and parent, so that its place, 6.2 to his side along x, is measured in the
    /// same space as his.
    /// </summary>
    void PutBoxBeside(EntityRenderObject soldier, int box)
    {
        var entity = new BoxEntity(box);
        LoadModel<BoxRenderObject>(entity, _ =>
        {
            if (entity.RenderObject is not { } view || !soldier.Exists()) return;
            entity.ForcePlayAnim("idle_4", true);
            view.Object.SetLayer(soldier.Object.Layer);
            view.Object.SetParent(soldier.Object.Parent, keepWorldPlace: false);
            view.Object.LocalPosition = soldier.Object.LocalPosition + new Vector3(6.2f, 0, 0);
            view.Object.LocalEuler = new(0, 200, 0);
            view.Object.LocalScale = new(0.54f);
        }, false, EEntityType.Box);
    }

    /// <summary>
    /// Three ways out: with no break left the box is free, a finished break gives it, a failed one
    /// only lets the scene go on. After TakeBox it is CallbackOpenBox that continues the scene.
    /// </summary>
    void WatchtoOpenBOX()
    {
        SendBox("click");
        Util.SetActive(panel_box, false);
        if (!Breaks.AreLeft) // he took the day's last one while the bird was here
        {
            TakeBox();
            return;
        }
        Watch(AdsPosType.Pos0, BirdsBox, () =>
        {
            Global.SDKManager.SendEvent(BirdsBox, "");
            SendBox("finish");
            TakeBox();
        }, () =>
        {
            SendBox("fail");
            GoOnAfterBox();
        });
    }

    void TakeBox()
    {
        OpenHangupBox();
        // Counted up before the report, so the number sent includes this box.
        Data.HangupBoxTimes++;
        ADEvent.VIDEO_HANG_UP_BONUS(Data.HangupBoxTimes, selectPlayerInfo?.Id ?? 0, boxId);
        Data.AddNewBox(boxId, EBoxSource.Hang_up);
    }

    /// <summary>
    /// Both reports need the number of the box, so boxId becomes -1 only after them. OpenHangupBox
    /// then does no more than hide the button.
    /// </summary>
    void ClosePanel_box()
    {
        Util.SetActive(panel_box, false);
        Report("abandon_box", ("box_id", boxId.ToString()), ("source_id", 1));
        Global.SDKManager.SendEvent("BOX_ABANDON", boxId);
        boxId = -1;
        OpenHangupBox();
        GoOnAfterBox();
    }

    /// <summary>
    /// OnEnterPlayerState does not allow EPrepareMerge while the bird's box is in the scene, so
    /// with a full stage that state is requested again here, after GetBoxReward.
    /// </summary>
    void GoOnAfterBox()
    {
        Room.birdSystemEntity.GetBoxReward();
        if (SoldiersInScene >= MergeEntity.MostSoldiers) OnEnterPlayerState(ESelectPlayerState.EPrepareMerge);
    }

    void OpenHangupBox()
    {
        Util.SetActive(boxButton, false);
        if (boxId <= 0) return;
        rewards = Global.BoxManager.Open(boxId);
        // The answer goes through GameRespones and not straight to the method, so a window that
        // has unsubscribed does not receive it.
        UIGameBoxRewards.Open([rewards], [boxId], leaves => GameRespones.CallbackOpenBox?.Invoke(leaves));
    }

    /// <summary>
    /// The pieces are counted in Data already, so OnBuyPlayerPieces is used and not GainPiece,
    /// which would add them twice. With 12 pieces and 9 soldiers on a stage that holds at least 12,
    /// three soldiers join. If the player leaves, neither soldiers nor money are shown.
    /// </summary>
    void CallbackOpenBox(bool leaves)
    {
        if (leaves)
        {
            Room.SetMergeAnimSpeed(1);
            Hide(DefineUIName.UI_GAME_MERGE);
            return;
        }
        GoOnAfterBox();
        // For the pieces that were in the box.
        for (int missing = Math.Clamp(Pieces(SelectedType), 0, MergeEntity.MostSoldiers) - SoldiersInScene; missing > 0; missing--) OnBuyPlayerPieces();
        var money = BoxReward.MoneyOf(rewards);
        if (money.Count > 0) AddRewardWithAnimation(money, CountCounters);
    }
}
