/*
 * Handles the buttons that shorten waiting in the cave window. A press is paid by the free first
 * help, diamonds or a watched break; the result shortens the countdown, takes the found box or
 * sends helpers digging. A break ends later, so its callbacks check the cave's state again before
 * touching the scene. StartShow and EndShow bracket the unlocking show, during which taps raise
 * speed_count and with it the animation speed.
 */
using Engine;
using Framework;
using SDK;

namespace Game;

// Help for diamonds or a break: a box opens sooner, a found box is taken, a troop digs for gold.
partial class UIGameBoxCave
{
    const string UnlockVideo = "VIDEO_BOX_UNLOCK", TakeVideo = "VIDEO_BOX_DIG", DigVideo = "VIDEO_SPEED_BOX_DIG";
    /// <summary>
    /// FreeHelp is taken off the countdown in seconds, BeforeTheFirst is a delay in seconds, and
    /// Aside is the buttons' distance from the middle.
    /// </summary>
    const float FreeHelp = 3600, BeforeTheFirst = 3, Aside = 246;
    const int TopSpeed = 5, TopDigTaps = 10;

    SceneObject? btn_unlock, btn_unlock_ad, speedUpDig, blink_text;
    /// <summary>Runs while a newcomer only watches.</summary>
    GameTask? firstHelp;
    /// <summary>
    /// The price is refreshed by SetUnlockProgress; speed_count starts from 1 for each show and
    /// rises with each tap.
    /// </summary>
    int addSpeedCost, speed_count = 1;

    static bool KnowsHelp => Data.GetGuideStatus(EGuideType.FirstCallPlayers);

    static void ReportVideo(string what, string place, BoxInfo? box) => Breaks.Report(what, place, ("box_id", box?.BoxId ?? -1));

    void BindHelp()
    {
        (btn_unlock, btn_unlock_ad, speedUpDig, blink_text) =
            (Find("panel_unlock_anim/btn_unlock"), Find("panel_bottom/btn_unlock_ad"), Find("panel_bottom/speed_dig"), Find("blink_text"));
        OnClick("panel_unlock_anim/btn_unlock", () => OnUnlockAnimClicked(false));
        OnClick("panel_bottom/btn_unlock_ad", () => OnUnlockAnimClicked(true));
        OnClick("panel_box_anim/btn_box", OnGetBoxButtonClicked);
        OnClick("panel_bottom/btn_throwBox", OnThrowBoxClicked);
        OnClick("panel_bottom/speed_dig", OnDigSpeedUpClick);
        OnClick("blink_text", OnAnimSpeedUpClick);
        SetActive("panel_unlock_anim/btn_unlock/img_video", false);
        Util.SetActive(blink_text, false);
    }

    /// <summary>The first help is free; later a break is offered, and diamonds are taken from who has them.</summary>
    void SwitchCallAdType()
    {
        bool isUnlocking = Cave?.runtimeState == EBoxCaveState.Unlocking;
        // A newcomer can always press the free button and is offered no break. Later, a price of
        // 20 with 5 diamonds leaves only the break button, at 0; with 30 diamonds and breaks left
        // they stand at -246 and 246.
        bool canPay = !KnowsHelp || Data.diamond >= addSpeedCost, canWatch = KnowsHelp && Breaks.AreLeft;
        Util.SetActive(btn_unlock_ad, isUnlocking && canWatch);
        // This runs again as the countdown moves, so without the check on firstHelp the button
        // would appear before the newcomer's wait is over.
        Util.SetActive(btn_unlock, isUnlocking && canPay && firstHelp is not { IsRunning: true });
        // Side by side, or the only one in the middle.
        btn_unlock_ad?.SetLocalPositionX(canPay ? -Aside : 0);
        btn_unlock?.SetLocalPositionX(canWatch ? Aside : 0);
        SetText("panel_unlock_anim/btn_unlock/txt_cost", KnowsHelp ? addSpeedCost.ToString() : "0");
        Util.SetActive(btn_unlock, "free", !KnowsHelp);
    }

    /// <summary>A newcomer sees his box for a moment before he is shown how to hurry: until then he has nothing to press.</summary>
    void OfferFreeHelp()
    {
        if (KnowsHelp) return;
        Util.SetActive(btn_close, false);
        Util.SetActive(btn_unlock, false);
        // The scene may be set up again within the wait; stopping the old task keeps two of them
        // from running.
        firstHelp?.Stop();
        firstHelp = Tasks.After(BeforeTheFirst, () =>
        {
            // The box may have left the unlocking state during the wait, and then there is nothing
            // to point at.
            if (Cave?.runtimeState != EBoxCaveState.Unlocking) return;
            Util.SetActive(btn_close, true);
            Util.SetActive(btn_unlock, true);
            PointAt(btn_unlock, new(180, 0, 0));
        }, this);
    }

    void OnUnlockAnimClicked(bool byBreak)
    {
        if (Cave?.runtimeState != EBoxCaveState.Unlocking || Data.CurUnlockingBox is not { } box) return;
        Report("accelerate_box", ("box_id", box.BoxId), ("source_id", BoxInfo.ReportedSource(box.Source)), ("getaway_id", byBreak ? 2 : 1));
        // For a newcomer byBreak does not matter. The status is set before the speed-up, so the
        // free help is given once.
        if (!KnowsHelp)
        {
            UIGuide.Report(10);
            Data.SetGuideStatus(EGuideType.FirstCallPlayers, true);
            OnSpeedUp(box, FreeHelp);
        }
        else if (!byBreak)
        {
            if (Data.diamond < addSpeedCost)
            {
                Refuse("钻石不足!!!", WaysToDiamonds);
                return;
            }
            Data.AddDiamond(-addSpeedCost, true);
            OnSpeedUp(box, GlobalConfig.BoxSpeedUpTime);
        }
        else
        {
            ReportVideo("click", UnlockVideo, box);
            // The callback keeps the box that was current at the press, so the time is taken off
            // that one even if another is current when the break ends.
            Watch(AdsPosType.Pos1, UnlockVideo, () =>
            {
                ReportVideo("finish", UnlockVideo, box);
                Global.SDKManager.SendEvent(UnlockVideo, box.BoxId);
                OnSpeedUp(box, GlobalConfig.BoxSpeedUpTime);
            });
        }
    }

    void OnSpeedUp(BoxInfo box, float seconds)
    {
        // Never below zero: 1000 seconds left less 3600 gives 0, while 5000 leaves 1400.
        box.Countdown = MathF.Max(box.Countdown - seconds, 0);
        Data.SaveSoon();
        // It may have opened by itself during the break.
        if (Cave is { runtimeState: EBoxCaveState.Unlocking } cave) StartShow(cave, box.IsReady);
    }

    // ---- shows

    void StartShow(BoxCaveEntity cave, bool win)
    {
        // The music and the top bar are not restored by EndShow; the window does that when
        // SpeedUpEnd arrives.
        Global.StopBGMusic();
        Hide(DefineUIName.UI_GUIDE);
        UIGameTop.SetVisible(false);
        HidePannels();
        speed_count = 1;
        Util.SetActive(blink_text, true);
        cave.PlaySpeedUp(win);
    }

    /// <summary>
    /// Undoes the speed and the tap prompt only, so that the next animations run at normal pace.
    /// </summary>
    void EndShow(BoxCaveEntity cave)
    {
        speed_count = 1;
        cave.SetAnimSpeed(1);
        Util.SetActive(blink_text, false);
    }

    void OnAnimSpeedUpClick()
    {
        if (Cave is not { } cave) return;
        Global.PlayNormalBtnAudio();
        speed_count++;
        bool isDigging = cave.runtimeState == EBoxCaveState.RudivDig;
        // The first tap makes speed_count 2. While helpers dig that gives 1.4, and a count of 10
        // reaches the limit of 3; in other shows the speed is the count itself, up to 5. The
        // prompt goes at the same counts, after nine or four taps.
        cave.SetAnimSpeed(isDigging ? MathF.Min(1 + 0.2f * speed_count, 3) : MathF.Min(speed_count, TopSpeed));
        if (speed_count >= (isDigging ? TopDigTaps : TopSpeed)) Util.SetActive(blink_text, false);
    }

    // ---- a box that was found

    void OnGetBoxButtonClicked()
    {
        // Taken before the break so that both reports name the same box.
        var box = Data.PendingBox;
        ReportVideo("click", TakeVideo, box);
        Watch(AdsPosType.Pos1, TakeVideo, () =>
        {
            ReportVideo("finish", TakeVideo, box);
            Global.SDKManager.SendEvent(TakeVideo, box.BoxId);
            // The cave must still be offering a box when the break ends; otherwise nothing is
            // carried.
            if (Cave is not { runtimeState: EBoxCaveState.TakeBox } cave) return;
            HidePannels();
            cave.OnTransportBoxToCenter();
        });
    }

    void OnThrowBoxClicked()
    {
        Report("abandon_box", ("box_id", Data.PendingBox.BoxId.ToString()), ("source_id", BoxInfo.ReportedSource(Data.PendingBox.Source)));
        Global.SDKManager.SendEvent("BOX_ABANDON", Data.PendingBox.BoxId);
        // Cleared so that the next found box is reported as a new offer. The reports above come
        // first because they read the pending box, which is emptied next.
        showPendingBox = false;
        Data.SetPendingBoxInfo(-1, EBoxSource.None);
        OpenUnlockedBox();
    }

    void OnDigSpeedUpClick()
    {
        if (Cave?.runtimeState != EBoxCaveState.Dig) return;
        Breaks.Report("click", DigVideo);
        Watch(AdsPosType.Pos0, DigVideo, () =>
        {
            Global.SDKManager.SendEvent(DigVideo, (string?)null);
            Breaks.Report("finish", DigVideo);
            // Digging may have ended during the break, and the helpers are sent only into a cave
            // that is still digging.
            if (Cave is not { runtimeState: EBoxCaveState.Dig } cave) return;
            cave.PlaySpeedUpDig();
            speed_count = 1;
            Util.SetActive(blink_text, true);
            // Stays hidden while the helpers dig; setting up the scene afterwards shows it again.
            Util.SetActive(btn_close, false);
            Util.SetActive(speedUpDig, false);
        });
    }
}
