/*
 * Holds the caller's action back until the player has agreed. GetInstance opens the panel and
 * wires its refusal; ShowPrivacyPolicyPanel then runs the action at once if a yes is stored, or
 * leaves it to the agree button. A no stores nothing and shows a tip for a moment.
 */
using Engine;
using Engine.Platform;
using Engine.Ui;
using Framework;

namespace SDK;

/// <summary>Asks once an installation whether the player accepts what is stored. Only yes leads on.</summary>
public sealed class PrivacyPolicyPanel : Component
{
    internal const string Asset = "PrivacyPolicy";
    const string Key = "IShowTip";
    const float TipTime = 1.2f;

    static PrivacyPolicyPanel? instance;

    static PrivacyPolicyPanel() => Runtime.AtReset(() => instance = null);

    int IShowTip;
    Button? Btn_agree, Btn_disagree;
    SceneObject? tip;

    public static PrivacyPolicyPanel? GetInstance()
    {
        if (instance.Exists()) return instance;
        // The caller gets null when the panel can't be opened, and has to decide then how to go
        // on.
        if (BuiltIn.Open(Asset) is not { } made) return null;
        instance = made.GetOrAddComponent<PrivacyPolicyPanel>();
        instance.Btn_agree = Util.FindChild<Button>(made, "Btn_agree");
        instance.Btn_disagree = Util.FindChild<Button>(made, "Btn_disagree");
        instance.tip = Util.FindChild(made, "tip");
        Util.SetActive(instance.tip, false);
        Util.AddButtonClickEventListener(instance.Btn_disagree, instance.OnDisagree);
        return instance;
    }

    public void ShowPrivacyPolicyPanel(Action callBack)
    {
        Object.GetOrAddComponent<UiRect>().Stretch();
        Object.ResetTranform();
        IShowTip = Preferences.GetInt(Key);
        // Any stored value but 0 counts as yes, and the action runs before this method returns.
        if (IShowTip != 0)
        {
            callBack();
            return;
        }
        Object.SetActive(true);
        Util.AddButtonClickEventListener(Btn_agree, () =>
        {
            IShowTip = 1;
            // Stored before the action runs, so the answer is kept even if the action throws.
            Preferences.Set(Key, IShowTip);
            Object.SetActive(false);
            callBack();
        }, clear: true);
    }

    void OnDisagree()
    {
        // While the tip is up, more clicks do nothing, so no earlier timer can hide a later tip
        // too soon.
        if (tip is not { ActiveSelf: false }) return;
        tip.SetActive(true);
        Tasks.After(TipTime, Showtip, this);
    }

    /// <summary>Hides it again.</summary>
    void Showtip() => Util.SetActive(tip, false);
}

/// <summary>Where a platform would ask for permissions; a desktop needs none.</summary>
public sealed class PermissionSdk : MonoSingleton<PermissionSdk>
{
    public void RequestPermissions() { }
}
