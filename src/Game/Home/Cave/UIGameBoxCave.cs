/*
 * Decides what the cave window shows and drives the cave's state. OpenUnlockedBox is the hub: a
 * ready box goes to the Open state, otherwise InitScene shows the countdown, the found box or the
 * digging. The cave answers through RefreshImpl with a type, and nearly every ending leads back to
 * the hub, so boxes are opened one after another. Rewards gather in pendingReward until no box is
 * ready. UpdateImpl keeps the countdown, price and tips current between events.
 */
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>
/// The window over the box cave. The cave's actors tell it when something has ended; it decides what comes next:
/// boxes that are ready are opened, one counts down, a found one is offered, or the old man digs.
/// </summary>
public sealed partial class UIGameBoxCave : UIRoomWindow
{
    const string Music = DefineAudioName.GAME_BOX_CAVE, CurrentBox = "panel_bottom/panel_boxs/panel_cur_box/";
    const string ShortTip = "box_cave_tips_short", LongTip = "box_cave_tips_long";
    const int Winged = 5, OpenSound = 3025, TipsHead = 60022, RoundsOfTips = 3;

    static readonly int[] boxTipsId = [60012, 60013, 60014, 60015, 60016, 60017, 60018];
    static readonly Quaternion showBoxRotation = MathExtra.Euler(32.976f, -23.397f, 1.128f);

    /// <summary>
    /// List cells look boxes up here by index, so it is filled before the list is told to check its
    /// view.
    /// </summary>
    readonly List<BoxInfo> waiting = [];
    /// <summary>
    /// Money from boxes opened in a row, kept until FlyRewards adds it up and clears it.
    /// </summary>
    readonly List<GameReward> pendingReward = [];
    UIList? boxList;
    SceneObject? panel_bottom, panel_unlock_anim, panel_box_anim, panel_tips, btn_throwBox, btn_close;
    Text? unlockTime, txt_tips;
    ClipPlayer? txt_tipsAnim;
    UI9ScaleSlider? unlockSlider;
    /// <summary>
    /// No countdown is negative once clamped, so -1 makes the first pass write the time.
    /// </summary>
    int shownTime = -1, boxTipsIndex, boxTipsRounds;
    /// <summary>
    /// True once the pending box has been offered; it keeps a repeated offer from being reported
    /// again.
    /// </summary>
    bool showPendingBox;

    static BoxCaveEntity? Cave => Room.boxCaveEntity;

    // ---- life

    protected override void AwakeImpl()
    {
        (panel_bottom, panel_unlock_anim, panel_box_anim, panel_tips) =
            (Find("panel_bottom"), Find("panel_unlock_anim"), Find("panel_box_anim"), Find("panel_tips"));
        (btn_throwBox, btn_close) = (Find("panel_bottom/btn_throwBox"), Find("panel_bottom/btn_close"));
        (unlockTime, unlockSlider) = (Find<Text>("panel_unlock_anim/txt_unlock_time"), Find<UI9ScaleSlider>("panel_unlock_anim/unlock_progress"));
        (txt_tips, txt_tipsAnim, boxList) =
            (Find<Text>("panel_tips/txt_tips"), Find<ClipPlayer>("panel_tips/txt_tips"), Find<UIList>("panel_bottom/panel_boxs/panel_box_list"));
        OnClick("panel_bottom/btn_close", OnCloseClicked);
        BindHelp();
    }

    public override void OnShow()
    {
        Global.PlayBGMusic(Music);
        // One place belongs to the box that counts down and has a panel of its own, hence one less
        // here, and never below zero.
        boxList?.Init("box_item", Math.Max(GlobalConfig.BoxCount - 1, 0), OnBoxShow, null, null, true);
        OpenUnlockedBox();
    }

    void OnCloseClicked()
    {
        // Only the first close reports and ends the guide step; later ones go straight home.
        if (!Data.GetGuideStatus(EGuideType.ClickBoxCaveCloseBtn))
        {
            UIGuide.Report(12);
            Hide(DefineUIName.UI_GUIDE);
            Data.SetGuideStatus(EGuideType.ClickBoxCaveCloseBtn, true);
        }
        // Taps may have sped the cave up, and it would otherwise keep that pace after the window
        // closes.
        Cave?.SetAnimSpeed(1);
        GoHome(DefineUIName.UI_GAME_BOX_CAVE);
    }

    public override void OnHide()
    {
        base.OnHide();
        Hide(DefineUIName.UI_GUIDE);
        UIGameTop.SetVisible(true);
    }

    // ---- what comes next

    /// <summary>A box that may be opened, or one for which there is no place.</summary>
    static BoxInfo? FindReady()
    {
        for (int i = 0; i < Data.boxCount; i++)
            if (Data.boxDatas[i] is { BoxId: > 0 } box && (box.IsReady || i < Data.boxCount - GlobalConfig.BoxCount)) return box;
        return null;
    }

    void OpenUnlockedBox()
    {
        // Called again after each opening, until FindReady finds nothing and the scene is set up.
        // Without a cave it does nothing.
        if (Cave is not { } cave) return;
        if (FindReady() is { } ready)
        {
            HidePannels();
            Hide(DefineUIName.UI_GUIDE); // what the hand points at is gone
            cave.ChangeBoxCaveState(EBoxCaveState.Open, ready.BoxId);
            return;
        }
        // Comes before InitScene, which reads the digging box.
        cave.CheckDigBox();
        InitScene(cave);
    }

    void HidePannels()
    {
        foreach (var panel in new[] { panel_bottom, panel_unlock_anim, panel_tips, panel_box_anim, btn_throwBox, btn_close, btn_unlock_ad, speedUpDig })
            Util.SetActive(panel, false);
    }

    void InitScene(BoxCaveEntity cave)
    {
        // All is hidden first, so each branch below only has to switch on what it needs.
        HidePannels();
        UIGameTop.SetVisible(true);
        Util.SetActive(panel_bottom, true);
        Util.SetActive(btn_close, true);
        // Must come before the list is filled, since FillList leaves out the current box.
        Data.CheckUnlockingBox();
        FillList();
        var current = Data.CurUnlockingBox;
        // A box without a config row is treated like no box: the empty panel is shown and the cave
        // turns to digging.
        var row = current == null ? null : Tables.boxConfig.GetItem(current.BoxId);
        SetActive(CurrentBox + "panel_empty", row == null);
        SetActive(CurrentBox + "panel_normal", row != null);
        if (row != null) ShowUnlocking(cave, current!, row);
        else ShowDigging(cave);
        // Nobody is led away from a found box that is offered to him.
        if (KnowsHelp && !Data.GetGuideStatus(EGuideType.ClickBoxCaveCloseBtn) && cave.runtimeState != EBoxCaveState.TakeBox) PointAt(btn_close, default);
        // Reached only when no box is ready, so several openings end in one flight of rewards.
        FlyRewards();
    }

    void ShowUnlocking(BoxCaveEntity cave, BoxInfo box, BoxConfigItem row)
    {
        Util.SetActive(panel_unlock_anim, true);
        SetText(CurrentBox + "panel_normal/panel_view/txt_box_name", row.name);
        ShowBox(Find(CurrentBox + "panel_normal/raw_box"), row, new(-0.4f, -3.4f, 15));
        // The state is changed before the progress is set, because SwitchCallAdType shows its
        // buttons only while the cave is unlocking.
        cave.ChangeBoxCaveState(EBoxCaveState.Unlocking, row.id);
        SetUnlockProgress();
        if (Data.diamond < addSpeedCost)
        {
            ReportVideo("show", UnlockVideo, box);
            Log.Info("show box unlock");
        }
        // Comes last: setting the progress can show the unlock button, which a newcomer must not
        // see yet.
        OfferFreeHelp();
    }

    void ShowDigging(BoxCaveEntity cave)
    {
        var buried = Data.DiggingBox;
        // A dug-up box moves on only when no other is pending, so a found box still waiting for an
        // answer is not overwritten.
        if (Data.PendingBox.IsEmpty && !buried.IsEmpty && buried.IsReady)
        {
            Data.SetPendingBoxInfo(buried.BoxId, EBoxSource.Dig);
            Data.SetDiggingBoxInfo(-1, -1);
        }
        if (!Data.PendingBox.IsEmpty) cave.ChangeBoxCaveState(EBoxCaveState.TakeBox, 0); // its panel comes when the old man shows the box
        else if (buried.IsEmpty) cave.ChangeBoxCaveState(EBoxCaveState.Idle, 0);
        else
        {
            // CheckTips waits for the clip to stop, so stopping it lets a new tip start at the
            // next step; until then the old text is invisible.
            txt_tips.SetAlpha(0);
            txt_tipsAnim?.Stop();
            Util.SetActive(panel_tips, true);
            cave.ChangeBoxCaveState(EBoxCaveState.Dig, 0);
            Util.SetActive(speedUpDig, Breaks.AreLeft);
            if (Breaks.AreLeft) Breaks.Report("show", DigVideo);
        }
    }

    static void PointAt(SceneObject? button, Vector3 turn) => UIGuide.Open(guide => guide.PointAt(button, turn));

    // ---- what the cave tells

    public override void RefreshImpl()
    {
        if (!TryGetParam("type", out int type) || Cave is not { } cave) return;
        switch (type)
        {
            case BoxCaveEventType.ShowPanels: OfferBox(); break;
            // The cave finishes its part before FindReady is asked. A box that is ready then goes
            // straight to its rewards, without the opening animation.
            case BoxCaveEventType.SpeedUpEnd:
                EndShow(cave);
                cave.OnSpeedUpEnd();
                UIGameTop.SetVisible(true);
                Global.PlayBGMusic(Music);
                if (FindReady() != null) OnOpenBox(); // the helpers have broken it open already
                else OpenUnlockedBox();
                break;
            case BoxCaveEventType.OnBoxDown: OnBoxDown(cave); break;
            // Ignored in other states: a show may be running, and its own end event continues the
            // flow.
            case BoxCaveEventType.BoxCountdownEnd: if (cave.runtimeState == EBoxCaveState.Unlocking) OpenUnlockedBox(); break;
            case BoxCaveEventType.HidePanels: HidePannels(); break;
            case BoxCaveEventType.OpenBoxEnd:
                Global.PlayAudio(OpenSound, false, null);
                OnOpenBox();
                break;
            // Each helper who leaves sends this. The first changes the state to Idle, so the
            // others fail the condition and the scene is not set up twice.
            case BoxCaveEventType.SpeedUpDigEnd when cave.runtimeState == EBoxCaveState.RudivDig: // the first who has left
                EndShow(cave);
                cave.ChangeBoxCaveState(EBoxCaveState.Idle, 0);
                // They dug for gold, not for the box.
                if (Tables.boxConfig.GetItem(Data.DiggingBox.BoxId) is { } buried) Data.SetDiggingBoxInfo(buried.id, buried.digTime);
                OpenUnlockedBox();
                break;
        }
    }

    void OfferBox()
    {
        HidePannels();
        Util.SetActive(panel_bottom, true);
        Util.SetActive(btn_throwBox, true);
        Util.SetActive(btn_close, true); // the box waits until he comes back
        Util.SetActive(panel_box_anim, true);
        // Without breaks the box cannot be taken: the button is hidden, another text is shown and
        // it moves to the middle. Throwing the box away stays possible.
        bool canTake = Breaks.AreLeft;
        SetActive("panel_box_anim/btn_box", canTake);
        SetText("panel_box_anim/txt_box_desc", canTake ? 60023 : 60034);
        if (Find<UiRect>("panel_box_anim/txt_box_desc") is { } words) words.AnchoredPosition = new(0, canTake ? 84 : 6); // alone, in the middle
        if (!showPendingBox && canTake) ReportVideo("show", TakeVideo, Data.PendingBox);
        showPendingBox = true;
    }

    /// <summary>Taken and put down: the helpers break it open at once.</summary>
    void OnBoxDown(BoxCaveEntity cave)
    {
        // With nothing pending there is no box to add, so the flow goes on from the hub.
        if (Data.PendingBox.IsEmpty)
        {
            OpenUnlockedBox();
            return;
        }
        showPendingBox = false;
        // The box is added before the pending one is cleared, because its id is read from there.
        Data.AddNewBox(Data.PendingBox.BoxId, EBoxSource.Dig);
        Data.SetPendingBoxInfo(-1, EBoxSource.None);
        Data.CheckUnlockingBox();
        // The countdown is set to zero after CheckUnlockingBox, which may change which box is
        // current; the show then runs as won.
        if (Data.CurUnlockingBox is { } box) box.Countdown = 0;
        StartShow(cave, true);
    }

    // ---- opening

    void OnOpenBox()
    {
        // Looked up again here, since the event carries no box. If none is ready, the hub decides.
        if (FindReady() is not { } box)
        {
            OpenUnlockedBox();
            return;
        }
        // Read before OpenBox, so the rewards window gets the id whatever becomes of the box.
        int id = box.BoxId;
        var rewards = Data.OpenBox(box);
        pendingReward.AddRange(BoxReward.MoneyOf(rewards));
        UIGameBoxRewards.Open([rewards], [id], OnOpenPendingBoxEnd);
    }

    void OnOpenPendingBoxEnd(bool changesScene)
    {
        // The rewards window can outlive this one, and its callback must then do nothing.
        if (!this.Exists()) return;
        if (changesScene) Hide(DefineUIName.UI_GAME_BOX_CAVE);
        else OpenUnlockedBox();
    }

    /// <summary>Gold and diamonds of all boxes that were opened in a row.</summary>
    void FlyRewards()
    {
        if (pendingReward.Count == 0) return;
        // Gold 100, gold 50 and 5 diamonds become two rewards, 150 and 5, ordered by type. ToList
        // is needed: the query is lazy and would find an empty list after the Clear below.
        var sums = pendingReward.GroupBy(static r => r.rewardType).OrderBy(static g => g.Key)
            .Select(static g => new GameReward(g.Key, 1, g.Sum(static r => r.rewardCount))).ToList();
        pendingReward.Clear();
        AddRewardWithAnimation(sums, OnRewardLanded);
    }

    // ---- the boxes

    void FillList()
    {
        waiting.Clear();
        // Ready boxes are left out as well as the current one, so the cells hold only boxes that
        // still have to wait.
        foreach (var box in Data.boxDatas)
            if (box is { BoxId: > 0, IsReady: false } && box != Data.CurUnlockingBox) waiting.Add(box);
        boxList?.ForceCheckView();
    }

    void OnBoxShow(int index, SceneObject cell)
    {
        // Cells past the end of waiting, or whose box has no config row, show the locked panel.
        var row = index < waiting.Count ? Tables.boxConfig.GetItem(waiting[index].BoxId) : null;
        Util.SetActive(cell, "panel_unlock", row != null);
        Util.SetActive(cell, "panel_lock", row == null);
        if (row == null) return;
        Util.SetText(cell, "panel_unlock/txt_level", StringHelper.Format(LanguageConfig.GetValue(60006), index + 1));
        ShowBox(Find(cell, "panel_unlock/raw_box"), row, new(-0.4f, -3.4f, 13));
    }

    void ShowBox(SceneObject? picture, BoxConfigItem row, Vector3 place)
    {
        if (Util.GetComponent<UI3DEffect>(picture) is not { } view || Util.GetComponent<RawImage>(picture) is not { } image) return;
        // Hidden until the model is in place, so no picture without a box is seen while it loads.
        image.Enabled = false;
        var box = new BoxEntity(row.id);
        box.SetNextAnimState(DefineAnimName.BoxIdle[2]);
        LoadModel<BoxRenderObject>(box, _ =>
        {
            // The cell's view may be gone by the time the model arrives.
            if (box.RenderObject is not { } model || !view.Exists()) return;
            view.SetRenderObject(model.Object, row.id == Winged ? place * 1.3f : place); // farther away
            view.SetRotation(showBoxRotation);
            model.Object.LocalRotation = MathExtra.Euler(0, -135, 0);
            image.Enabled = true;
        }, false, EEntityType.Box);
    }

    // ---- each step

    protected override void UpdateImpl()
    {
        if (Cave?.runtimeState == EBoxCaveState.Unlocking) SetUnlockProgress();
        if (panel_tips is { ActiveSelf: true }) CheckTips();
        // Catches every way out of digging, so no state change has to hide this button itself.
        if (Cave?.runtimeState != EBoxCaveState.Dig) Util.SetActive(speedUpDig, false);
    }

    void SetUnlockProgress()
    {
        if (Data.CurUnlockingBox is not { } box || Tables.boxConfig.GetItem(box.BoxId) is not { } row) return;
        float left = MathF.Max(box.Countdown, 0);
        // With 7200 seconds in all and 1800 left the slider stands at 0.75. A box that takes no
        // time counts as full, which also avoids dividing by zero.
        if (unlockSlider != null) unlockSlider.progress = row.time > 0 ? 1 - left / row.time : 1;
        // Rounded up, so 0.4 seconds still shows as 1 and zero appears only when the time is over.
        int seconds = (int)MathF.Ceiling(left);
        // Called each step, but text, price and buttons change only with the shown second, or
        // while the panel is hidden.
        if (seconds == shownTime && panel_unlock_anim is { ActiveSelf: true }) return;
        shownTime = seconds;
        Util.SetText(unlockTime, Util.FormatTimeCheckHour(seconds));
        addSpeedCost = Data.GetDiamondCostByTime(left);
        SwitchCallAdType();
    }

    /// <summary>The old man talks: first of boxes, later of everything.</summary>
    void CheckTips()
    {
        // The clip's length sets the pace: the next tip waits until the last has played out.
        if (txt_tipsAnim is null or { IsPlaying: true }) return;
        // Seven tips in three rounds make 21 in fixed order; after that they are drawn at random.
        bool isKnown = boxTipsRounds >= RoundsOfTips;
        Util.SetText(txt_tips, LanguageConfig.GetValue(TipsHead) + (isKnown ? AnyTip() : NextBoxTip()));
        txt_tipsAnim.Play(isKnown ? LongTip : ShortTip);
    }

    string NextBoxTip()
    {
        int text = boxTipsId[boxTipsIndex];
        boxTipsIndex++;
        // The right side is worked out first, so the index returns to 0 and the round count rises
        // by one together.
        if (boxTipsIndex == boxTipsId.Length) (boxTipsIndex, boxTipsRounds) = (0, boxTipsRounds + 1);
        return LanguageConfig.GetValue(text);
    }

    static string AnyTip()
    {
        // Half the draws take a general tip, the other half one of the box tips.
        if (GameRandom.Range(0, 100) < 50) return TipsConfig.GetRandomTips();
        return LanguageConfig.GetValue(boxTipsId[GameRandom.Range(0, boxTipsId.Length)]);
    }
}
