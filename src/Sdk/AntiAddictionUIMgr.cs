/*
 * Shows the real-name form, the bedtime tip and short error messages, all from one interface tree
 * that survives scene changes. GetInstance creates the component and opens the tree; Init must
 * follow, since it finds the parts that the other methods switch. The button hands the typed texts
 * to SendUserInfo, and its receiver answers through IsOnChild, OnRealNameParamFail or
 * OnRealNameSueecess. The last of these destroys everything, so a later GetInstance starts afresh.
 */
using Engine;
using Engine.Platform;
using Engine.Ui;
using Framework;

namespace SDK;

/// <summary>
/// The panels of the real-name check: name and number, the tip that sends a minor to bed, and short messages. They stand above everything else.
/// </summary>
public sealed class AntiAddictionUIMgr : Component
{
    const float MessageTime = 1.25f;

    static AntiAddictionUIMgr? intance;
    static SceneObject? KVLAddictionUI;

    /// <summary>
    /// Statics outlive a reset of the runtime, so the references to its objects are dropped there.
    /// </summary>
    static AntiAddictionUIMgr() => Runtime.AtReset(() => (intance, KVLAddictionUI) = (null, null));

    SceneObject? RealNameCheckPanel, childTipPanel, Dialog;
    Text? dialogtext;
    TextField? InputName, InputCard;
    string? userName, cardId;

    /// <summary>Takes name, number and user id.</summary>
    public Action<string?, string?, string>? SendUserInfo;

    public static AntiAddictionUIMgr GetInstance()
    {
        if (intance.Exists()) return intance;
        intance = new SceneObject(nameof(AntiAddictionUIMgr)).AddComponent<AntiAddictionUIMgr>();
        intance.Object.KeepAcrossScenes();
        KVLAddictionUI = BuiltIn.Open("KVLAddictionUI");
        KVLAddictionUI?.KeepAcrossScenes();
        return intance;
    }

    public void Init()
    {
        RealNameCheckPanel = Util.FindChild(KVLAddictionUI, "RealNameCheckPanel");
        childTipPanel = Util.SetActive(KVLAddictionUI, "childTipPanel", false);
        Dialog = Util.SetActive(KVLAddictionUI, "Dialog", false);
        dialogtext = Util.FindChild<Text>(Dialog, "BG/Text");
        InputName = Util.FindChild<TextField>(RealNameCheckPanel, "input/InputName");
        InputCard = Util.FindChild<TextField>(RealNameCheckPanel, "input/InputCard");
        // Init may run again on the same tree; without clearing, each field would keep its old
        // listeners beside the new ones.
        InputName?.EditEnded.Clear();
        InputCard?.EditEnded.Clear();
        InputName?.EditEnded.Add(text => userName = text);
        InputCard?.EditEnded.Add(text => cardId = text);
        Util.AddButtonClickEventListener(RealNameCheckPanel, "Btn_define", DefineUserInfo, clear: true);
    }

    /// <summary>
    /// Leaving a field raises EditEnded, which fills userName and cardId, so both fields are left
    /// before the texts are read. A field never edited gives null.
    /// </summary>
    void DefineUserInfo()
    {
        // A field that still has the caret counts, too.
        InputName?.Blur();
        InputCard?.Blur();
        SendUserInfo?.Invoke(userName, cardId, AntiAddictionSDK.Instance.userid);
    }

    public void IsOnChild()
    {
        Util.SetActive(RealNameCheckPanel, false);
        Util.SetActive(childTipPanel, true);
        Util.AddButtonClickEventListener(childTipPanel, "Btn_quitGame", QiutGame, clear: true);
    }

    static void QiutGame() => GameWindow.Close();

    /// <summary>One message at a time.</summary>
    public void OnRealNameParamFail(string msg)
    {
        // Also returns when there is no dialog. A message that comes while another is visible is
        // dropped, so the running timer always belongs to the text on screen.
        if (Dialog is not { ActiveSelf: false }) return;
        Dialog.SetActive(true);
        Util.SetText(dialogtext, msg);
        Tasks.After(MessageTime, HideDialog, this, unscaled: true);
    }

    void HideDialog() => Util.SetActive(Dialog, false);

    public void OnRealNameSueecess()
    {
        // The tree is an object of its own, so destroying the component's object wouldn't remove
        // it.
        if (KVLAddictionUI.Exists()) KVLAddictionUI.Destroy();
        Object.Destroy();
        (intance, KVLAddictionUI) = (null, null);
    }
}
