using System.Collections;
using Engine;
using Engine.Platform;
using Engine.Ui;
using Framework;
using SDK;

namespace Game;

/// <summary>
/// From the first second until the player taps start: asks for consent, then shows how far start-up is. It stands outside the window manager.
/// </summary>
public sealed class UILoadingBoot : UIWindow
{
    const float leftPos = -269, rightPos = 269, total = rightPos - leftPos, SecondsForAll = 3, Full = 0.99f;
    const string Asset = "ui/ui_loading_boot";

    static bool _begin;

    static UILoadingBoot() => Runtime.AtReset(() => _begin = false);

    SceneObject? car, progress;
    Image? progressFront;
    /// <summary>The player has agreed, and he is old enough.</summary>
    bool mayPlay;
    bool isClickGameStart;
    Button? btn_gamestart, btn_cadpa, btn_cdapaClose;
    SceneObject? tr_cdapd;

    public static void Open() { if (BuiltIn.Open(Asset) == null) GameWindow.FailWithout(Asset); }

    /// <summary>The logo has gone.</summary>
    public static void Begin() => _begin = true;

    protected override void AwakeImpl()
    {
        car = Find("Car");
        progress = Find("Progress");
        progressFront = Find<Image>("Progress/Front");
        if (progressFront != null) progressFront.FillAmount = 0;
        ShowProgress(false);
        Util.AddButtonClickEventListener(btn_cdapaClose, () => Util.SetActive(tr_cdapd, false));
        Util.AddButtonClickEventListener(btn_cadpa, () => Util.SetActive(tr_cdapd, true));
        Util.AddButtonClickEventListener(btn_gamestart, () => isClickGameStart = true);
        var consent = PrivacyPolicyPanel.GetInstance();
        if (consent == null)
        {
            GameWindow.FailWithout(PrivacyPolicyPanel.Asset); // start-up waits for an answer that nobody can ask for
            return;
        }
        consent.Object.SetParent(Object, keepWorldPlace: false);
        consent.ShowPrivacyPolicyPanel(() => Run(AfterConsent()));
    }

    IEnumerator AfterConsent()
    {
        Global.ArgeePrivacyPolicy = true;
        PermissionSdk.Instance.RequestPermissions();
        yield return Wait.Seconds(0.5f);
        AntiAddictionSDK.Instance.RealNameAuth(AntiAddictionSDK.GetAddtictionUserId(), () =>
        {
            mayPlay = true;
            ShowProgress(true);
        });
    }

    void ShowProgress(bool show)
    {
        Util.SetActive(progress, show);
        Util.SetActive(car, show);
    }

    protected override void UpdateImpl()
    {
        if (!_begin || !mayPlay || progressFront == null) return;
        if (progressFront.FillAmount < Global.LoadingProgress / 100)
            progressFront.FillAmount = MathF.Min(progressFront.FillAmount + Clock.Delta / SecondsForAll, 1);
        car?.SetLocalPositionX(leftPos + progressFront.FillAmount * total);
        if (progressFront.FillAmount < Full || Global.LoadingSteps != ELoadingStep.End) return;
        if (btn_gamestart is { Object.ActiveSelf: false })
        {
            btn_gamestart.Object.SetActive(true);
            ShowProgress(false);
        }
        // A tap before the main window exists counts as soon as it does.
        if (!isClickGameStart || Global.UIManager.GetUIBaseWindow(DefineUIName.UI_GAME_MAIN) is not { } main) return;
        (Object.Parent ?? Object).Destroy();
        if (!Setting.config.debugAIInfo) (main as UIMain)?.OnLoadingComplete();
    }
}
