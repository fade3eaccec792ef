/*
 * Opens the other windows and modes from the home screen, and runs the duck lottery's button.
 * Handlers report the press or the guide step where there is one, then show a window or change the
 * battle state. ShowSideButtons sets up the duck, update and login prize buttons together;
 * afterwards UpdateDuck follows Data.CanShowDuck and acts on a change by comparing it with
 * isDuckShow. RefreshDuckCD writes the countdown and starts the two looping tweens at zero, and
 * StopDuck ends them.
 */
using System.Numerics;
using Engine;
using Engine.Platform;
using Engine.Ui;
using Framework;

namespace Game;

// The ways to the other windows and modes, and the duck lottery's countdown.
partial class UIMain
{
    static readonly Color Ready = Color.Parse("#ffe756");
    /// <summary>
    /// Takes the place of the seconds when no breaks are left. It differs from -1, the starting
    /// value of shownRemain, so the first refresh still writes its text.
    /// </summary>
    const int Tomorrow = -2;

    SceneObject? duckBtn, duckBgLight;
    Text? duckCDTxt;
    Tween? duckAnim, duckTxtAnim;
    bool isDuckShow;
    int shownRemain = -1;
    Button? btn_RemoteAPk, btn_LoginPrize;

    static void Pressed(int uiId) => Global.SDKManager.SendEvent("click_ui", new() { ["ui_id"] = uiId });

    /// <summary>
    /// The argument is the number of cups just won, and 0 when there is no win to show.
    /// </summary>
    void OnCupBtnClick(int won)
    {
        Pressed(1);
        HideGuide();
        UIGameLevelRoad.Open(won);
    }

    void OnDuckMasterClick()
    {
        Pressed(2);
        BattleManager.KeepOldRoom(); // the lottery's window changes the room, and has to load first
        Hide(DefineUIName.UI_GAME_MAIN);
        Show(DefineUIName.UI_GAME_GACHA);
    }

    void OnMergeClicked() => GoTo(3, EBattleState.Merge, DefineUIName.UI_GAME_MERGE, withCups: true);
    void OnFixClicked() => GoTo(4, EBattleState.CarFix, DefineUIName.UI_GAME_FIX, withCups: false);

    static void GoTo(int uiId, EBattleState mode, string window, bool withCups)
    {
        Pressed(uiId);
        Hide(DefineUIName.UI_GAME_MAIN);
        // The new window opens in the callback of the state change, and the top bar after it.
        Global.BattleManager.ChangeState(mode, (_, _) =>
        {
            Show(window);
            UIGameTop.Open(withCups);
        });
    }

    void OnBoxCaveClicked()
    {
        // Counts as the lesson only after the second fight, and only once, since the flag is set
        // here.
        if (Data.GetGuideStatus(EGuideType.SecondFight) && !Data.GetGuideStatus(EGuideType.ClickBox))
        {
            UIGuide.Report(4);
            Data.SetGuideStatus(EGuideType.ClickBox, true);
        }
        Pressed(5);
        Hide(DefineUIName.UI_GAME_MAIN);
        Global.BattleManager.ChangeState(EBattleState.BoxCave, null);
    }

    void OnCarSelectClicked()
    {
        // Before the third fight a press leaves the flag unset, so the lesson on choosing a car
        // can still come.
        if (Data.GetGuideStatus(EGuideType.ThirdFight)) Data.SetGuideStatus(EGuideType.ChooseCar, true);
        Pressed(7);
        // Asked before HideGuide, so step 7 is reported only when a guide was really on the
        // screen.
        if (Windows.IsViewShowing(DefineUIName.UI_GUIDE))
        {
            HideGuide();
            UIGuide.Report(7);
        }
        Show(DefineUIName.UI_CAR_SELECT);
    }

    void OnModeSelectClicked()
    {
        Pressed(8);
        HideGuide();
        Show(DefineUIName.UI_MODE_SELECT);
    }

    void OnSettingClick()
    {
        if (!Data.GetGuideStatus(EGuideType.EditNickname))
        {
            UIGuide.Report(8);
            HideGuide();
        }
        Show(DefineUIName.UI_SETTING);
    }

    void OnLoginPrize() => Show(DefineUIName.UI_LOGIN_PRIZE);
    void OnGMClick() => Show(DefineUIName.UI_GM);
    void RemoteAPk() => GameWindow.OpenAddress(Global.PatchManager.APKUrl);

    void ShowSideButtons()
    {
        isDuckShow = Data.CanShowDuck;
        Util.SetActive(duckBtn, isDuckShow);
        if (isDuckShow) RefreshDuckCD();
        ShowUpdatetip(isDuckShow);
        ShowLoginPrize(isDuckShow);
    }

    public void ShowUpdatetip(bool isOffered)
    {
        var patches = Global.PatchManager;
        // Cleared first, so that the button stays hidden unless this check finds a newer version
        // with an address to get it from.
        patches.NeedUpdateAPK = false;
        if (isOffered && !string.IsNullOrWhiteSpace(Setting.config.remoteUrl)) // else no newer version could be known
        {
            // The leading v is cut and the rest split at the dots: v1.4.2 is compared as 1, 4 and
            // 2.
            if (patches.remoteAPkVers is { } remote)
                patches.NeedUpdateAPK = patches.APKUrl.Length > 0 && remote.CheckAppicationUpdate(Global.gameVersion.TrimStart('v').Split('.'));
            else Log.Error("dont get gameconfig");
        }
        Util.SetActive(btn_RemoteAPk, patches.NeedUpdateAPK);
    }

    public void ShowLoginPrize(bool isOffered)
    {
        // The button goes when the count of keys taken reaches the length of the list.
        bool isShown = isOffered && Data.LoginPrizeGotCount < GlobalConfig.LoginPrizes.Count;
        Util.SetActive(btn_LoginPrize, isShown);
        if (isShown) btn_LoginPrize?.GetComponent<UILoginPrizeIcon>()?.Init(Data.HasTodayPrize);
    }

    public void ShowCarTrial()
    {
        int id = Data.NextTrialCar();
        if (id >= 0) UIGameCarTrial.Open(id);
    }

    // ---- duck lottery

    void UpdateDuck()
    {
        bool isShown = Data.CanShowDuck;
        // Only a change gets in here; an unchanged state just refreshes the countdown below.
        if (isShown != isDuckShow)
        {
            isDuckShow = isShown;
            if (!isShown) StopDuck();
            ShowLoginPrize(isShown); // a new day may begin while he is at home
        }
        Util.SetActive(duckBtn, isDuckShow);
        if (isDuckShow) RefreshDuckCD();
    }

    void StopDuck()
    {
        // The tween may have stopped at a pale yellow, so the text is put back to white, if it
        // still exists.
        if (duckTxtAnim != null && duckCDTxt.Exists()) duckCDTxt.Color = Color.White;
        duckTxtAnim?.Stop();
        duckAnim?.Stop();
        (duckTxtAnim, duckAnim) = (null, null);
        Util.SetActive(duckBgLight, false);
    }

    public void RefreshDuckCD()
    {
        int remain = Breaks.AreLeft ? (int)Data.GetDuckRemainTime : Tomorrow;
        // The text is written only when the value changes: 125 seconds become 02:05.
        if (remain != shownRemain) Util.SetText(duckCDTxt, remain == Tomorrow ? LanguageConfig.GetValue(70006) : $"{remain / 60:D2}:{remain % 60:D2}");
        shownRemain = remain;
        // Anything but zero means that the lottery is not ready. Running tweens are stopped, and
        // the light is off in either case.
        if (remain != 0)
        {
            if (duckAnim != null) StopDuck();
            else Util.SetActive(duckBgLight, false);
            return;
        }
        // A set duckAnim marks the tweens as running, so repeated calls at zero do not start them
        // twice.
        if (duckAnim != null || !duckCDTxt.Exists() || !duckBgLight.Exists()) return;
        // A short rest at full colour, then paler and back.
        duckTxtAnim = Tween.Run(duckCDTxt, 0.7f, t =>
        {
            // Of the 0.7 seconds the first 0.2 give 0 and keep full colour; the other 0.5 rise to
            // 1, where alpha is 0.5. The loop then plays it backwards.
            float paler = Tween.Curve(Ease.InSine, Math.Max(0, (t * 0.7f - 0.2f) / 0.5f));
            duckCDTxt.Color = Ready.WithAlpha(1 - 0.5f * paler);
        }).Ease(Ease.Linear).Loops(-1, LoopKind.BackAndForth);
        duckBgLight.SetActive(true);
        duckAnim = duckBgLight.RotateBy(new Vector3(0, 0, -360), 4).Ease(Ease.Linear).Loops(-1);
    }
}
