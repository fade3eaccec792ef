/*
 * Shows the running repair of the chosen car and lets the player hurry it. While one runs,
 * UpdateImpl calls RefreshFixRemainTime about four times a second, which draws the price, the
 * offers and the progress from the car's data. Paying or watching a break leads to HurryUp, which
 * cuts the time left and has the room begin the wild show; taps on the blinking text raise its
 * tempo. The end arrives as a refresh of the window, which RefreshImpl hands to OnLevelUp. The
 * progress texts and the slider are shared with the piece count of ShowPieces.
 */
using Engine;
using Engine.Ui;
using Framework;
using SDK;

namespace Game;

// A repair: its countdown, and help for diamonds or a break, which ends it within a wild show. The save counts down by itself.
partial class UIGameCarFix
{
    const string CallWorkers = "VIDEO_CAR_LEVELUP";
    const int StartSound = 3004, TopSpeed = 5;

    SceneObject? progressPanel, adCallPlayers, btn_call_ad_diam, blink_text;
    Text? txtUnlockDesc, txtUnlockProgress;
    UI9ScaleSlider? unlockSlider;
    float nextUpdateStep, calmTime;
    /// <summary>
    /// addSpeedCost is the price last shown, and PayWorkers charges just that. speed_count runs
    /// from 1, the usual tempo, to TopSpeed.
    /// </summary>
    int addSpeedCost, speed_count = 1;

    void BindFixing()
    {
        (progressPanel, adCallPlayers, btn_call_ad_diam, blink_text) =
            (Find("panel_progress"), Find("panel_progress/btn_call_ad"), Find("panel_bottom/btn_call_ad_diam"), Find("blink_text"));
        (txtUnlockDesc, txtUnlockProgress) = (Find<Text>("panel_progress/panel_desc/txt_unlock_desc"), Find<Text>("panel_progress/panel_desc/txt_unlock_time"));
        unlockSlider = Find<UI9ScaleSlider>("panel_progress/unlock_progress");
        OnClick(StartButton, OnStartFixClicked);
        OnClick("panel_progress/btn_call_ad", PayWorkers);
        OnClick("panel_bottom/btn_call_ad_diam", CallPlayers);
        OnClick("blink_text", OnAnimSpeedUpClick);
        SetPressEffect("panel_progress/btn_call_ad", DiamondEffect, () => Data.diamond >= addSpeedCost);
        SetActive("panel_progress/btn_call_ad/img_video", false);
        Util.SetActive(blink_text, false);
    }

    void OnStartFixClicked()
    {
        Global.PlayAudio(StartSound, false, null);
        // StartFix can refuse; then nothing is reported and the window stays in its state.
        if (selectCarInfo is not { } car || !car.StartFix()) return;
        Report("click_ui", ("ui_id", 10));
        Data.OnCarLevelUpClick();
        OnEnterCarState(ESelectCarState.EFixing, car);
    }

    protected override void UpdateImpl()
    {
        if (carState != ESelectCarState.EFixing || Clock.Time < nextUpdateStep) return;
        nextUpdateStep = Clock.Time + 0.25f;
        RefreshFixRemainTime();
    }

    void RefreshFixRemainTime()
    {
        if (selectCarInfo is not { } car) return;
        bool isHurrying = car is { isFixing: true, isAddSpeed: true }, isOffered = car is { isFixing: true, isAddSpeed: false, fixFinish: false };
        // A repair at the top level takes hours: there one may drive the car's show on at any time. It saves none, and calms down again.
        bool isLong = car.isFixing && car.level >= GlobalConfig.CarMaxLevel, mayTap = isHurrying || isLong;
        bool isCalm = !isHurrying && Clock.Time > calmTime;
        // During a wild show the tempo holds. In a long repair it falls back to 1 once calmTime
        // has passed without another tap.
        if (speed_count > 1 && (!mayTap || isCalm)) ResetSpeed();
        SetText("blink_text/text", isHurrying ? 30104 : 30109);
        Util.SetActive(blink_text, mayTap && speed_count < TopSpeed);
        Util.SetActive(progressPanel, !isHurrying);
        bool canWatch = isOffered && Breaks.AreLeft;
        // Asked before the button is switched on, so the offer is reported once when it appears
        // and not at each refresh.
        if (canWatch && btn_call_ad_diam is { ActiveSelf: false }) Breaks.Report("show", CallWorkers, ("car_id", car.Id));
        Util.SetActive(btn_call_ad_diam, canWatch);
        // Without a repair the texts and the slider belong to the piece count, so this leaves
        // before overwriting them.
        if (!car.isFixing)
        {
            Util.SetActive(adCallPlayers, false);
            return;
        }
        float left = MathF.Max(car.remainTime, 0);
        addSpeedCost = Data.GetDiamondCostByTime(left);
        Util.SetActive(adCallPlayers, isOffered && Data.diamond >= addSpeedCost);
        SetText("panel_progress/btn_call_ad/txt_cost", addSpeedCost.ToString());
        Util.SetText(txtUnlockDesc, LanguageConfig.GetValue(30051));
        Util.SetText(txtUnlockProgress, Util.FormatTimeCheckHour((int)MathF.Ceiling(left)));
        // With 150 s left of 600 the bar stands at 0.75. A duration of 0 gives a full bar instead
        // of a division by zero.
        if (unlockSlider != null) unlockSlider.progress = car.FixDuration > 0 ? 1 - left / car.FixDuration : 1;
    }

    // ---- help

    static void ReportHelp(CarInfo car, int way) => Report("accelerate_car", ("car_id", car.Id), ("car_level", car.level), ("getaway_id", way));

    void PayWorkers()
    {
        if (selectCarInfo is not { isFixing: true, isAddSpeed: false } car || Data.diamond < addSpeedCost) return;
        ReportHelp(car, 1);
        Data.AddDiamond(-addSpeedCost, true);
        // Taking off more than a repair can last brings the rest down to one show.
        HurryUp(car, float.MaxValue);
    }

    void CallPlayers()
    {
        if (selectCarInfo is not { isFixing: true } car) return;
        ReportHelp(car, 2);
        Breaks.Report("click", CallWorkers, ("car_id", car.Id));
        Watch(AdsPosType.Pos0, CallWorkers, () =>
        {
            Breaks.Report("finish", CallWorkers, ("car_id", car.Id));
            Global.SDKManager.SendEvent(CallWorkers, car.Id);
            // The repair may have ended while he was watching.
            if (car.isFixing) HurryUp(car, GlobalConfig.FixCarReduceTime);
        });
    }

    /// <summary>Takes time off, but leaves enough to enjoy the show.</summary>
    void HurryUp(CarInfo car, float seconds)
    {
        float show = GlobalConfig.FixCarAddSpeedTime;
        car.isAddSpeed = true;
        // Suppose a show of 10 s and 1800 s to take off: 3600 becomes 1800, 1000 becomes 10, and 6
        // stays 6, because the outer Min keeps help from adding time.
        car.remainTime = MathF.Min(car.remainTime, MathF.Max(car.remainTime - seconds, show));
        Data.SaveSoon();
        // He may have chosen another car during the break. The time is cut all the same, but the
        // room must not start a show for a car that is not there.
        if (car != selectCarInfo) return;
        Room.EnterAddSpeedState();
        RefreshFixRemainTime();
    }

    /// <summary>Whoever turns to another car does not wait for the whole show.</summary>
    static void ShortenShow(CarInfo? car)
    {
        // Only a repair in its last show is cut; a longer one keeps its time. The half is a cap,
        // so a rest below it stays as it is.
        if (car is { isFixing: true, isAddSpeed: true } && car.remainTime <= GlobalConfig.FixCarAddSpeedTime)
            car.remainTime = MathF.Min(car.remainTime, GlobalConfig.FixCarAddSpeedTimeHalf);
    }

    void OnAnimSpeedUpClick()
    {
        Global.PlayNormalBtnAudio();
        speed_count = Math.Min(speed_count + 1, TopSpeed);
        // Each tap starts the wait for calm anew.
        calmTime = Clock.Time + GlobalConfig.FixCarAddSpeedTime;
        Room.SetCarfixAnimSpeed(speed_count);
        if (speed_count == TopSpeed) Util.SetActive(blink_text, false);
    }

    void ResetSpeed()
    {
        speed_count = 1;
        Room.SetCarfixAnimSpeed(1);
    }

    // ---- the end. What it paid is in the save already.

    void OnLevelUp(int carId)
    {
        // RefreshSelectState redraws the list as well, so only the other branch has to ask for it.
        if (selectCarInfo is { } car && car.Id == carId && RowOf(car) is { } row)
        {
            RefreshSelectState(row, car);
            ShowLevel(car);
        }
        else carList?.RefreshList();
        // These amounts only feed the animation; when it lands, OnRewardLanded runs the counters
        // to the saved totals.
        var rewards = new List<GameReward>(2);
        if (TryGetParam("addGold", out int gold) && gold > 0) rewards.Add(new(ERankRewardType.Gold, 1, gold));
        if (TryGetParam("addDiamond", out int diamonds) && diamonds > 0) rewards.Add(new(ERankRewardType.Diamond, 1, diamonds));
        if (rewards.Count > 0) AddRewardWithAnimation(rewards, OnRewardLanded);
    }
}
