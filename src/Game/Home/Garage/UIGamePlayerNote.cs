/*
 * Offers a soldier's next dance for a break and hands out the rewards. OnShow takes the soldier
 * and the callback from the window's parameters and fills the texts; the unlock button goes
 * through Breaks.Offer to OnAdResult, which unlocks the dance, gives the rewards and hides the
 * window. Without a soldier that button is hidden, which is why the click handler uses playerInfo
 * unchecked.
 */
using Engine.Ui;
using Framework;
using SDK;

namespace Game;

/// <summary>Offers the next dance of a soldier type at once, for a short break.</summary>
public sealed class UIGamePlayerNote : UIWindow
{
    const string Offer = "VIDEO_PLAYER_UNLOCKANIM";
    const int Cups = 15;

    PlayerInfo? playerInfo;
    Button? btn_unlock;
    Action<int, int>? callback;

    public override string UIName => DefineUIName.UI_GAME_PLAYER_NOTE;

    /// <param name="earned">Hears the cups and the gold that come with the dance.</param>
    public static void Open(PlayerInfo soldier, Action<int, int> earned) =>
        Show(DefineUIName.UI_GAME_PLAYER_NOTE, UIParam.Require("playerInfo", soldier, "callback", earned));

    protected override void AwakeImpl()
    {
        btn_unlock = OnClick("root/panel_info/btn_unlock", OnUnlockClicked);
        OnClick("root/btn_close", () => Hide(UIName));
    }

    public override void OnShow()
    {
        string text = "";
        TryGetParam("playerInfo", out playerInfo);
        if (playerInfo != null && Tables.soldierConfig.GetItem(playerInfo.Id) is { } row)
        {
            string name = LanguageConfig.GetValue(row.name);
            // The text's number is two above the index: 0 gives 2, and 3 gives 5.
            text = StringHelper.Format(LanguageConfig.GetValue(20068), name, playerInfo.unlockAnimIndex + 2);
            UnLockPositionPopup(name);
        }
        TryGetParam("callback", out callback);
        SetText("root/panel_info/txt_content_1", text);
        // A click on the unlock button resets this count, so showings that end without one add up.
        Data.AddUnlockAnimAdCount();
        Util.SetActive(btn_unlock, playerInfo != null);
        Report("show");
    }

    void UnLockPositionPopup(string playerName) => SetText("root/panel_info/panel_descs/txt_content_2",
        StringHelper.Format(LanguageConfig.GetValue(20093), Data.GetUnlockMergeGold, playerName, playerName, GlobalConfig.UnlockAnimReward));

    void Report(string what)
    {
        if (playerInfo == null) return;
        Breaks.Report(what, Offer, ("position_id", playerInfo.unlockAnimIndex), ("role_id", playerInfo.Id));
    }

    void OnUnlockClicked()
    {
        Data.isUseDiamondUnlockAnim = false;
        Data.ResetUnlockAnimAdCount();
        Report("click");
        Global.SDKManager.SendEvent("unlock_role_anim",
            new() { ["role_id"] = playerInfo!.Id, ["position_id"] = playerInfo.unlockAnimIndex, ["getaway_id"] = 2 });
        Breaks.Offer(null, AdsPosType.Pos2, Offer, () =>
        {
            // Sent before OnAdResult, so it carries the index as it stood before the unlock.
            Report("finish");
            OnAdResult();
        });
    }

    void OnAdResult()
    {
        if (Data.UnlockPlayerAnim(playerInfo!)) Global.SDKManager.SendEvent(Offer, $"{playerInfo!.Id}_{playerInfo.unlockAnimIndex}");
        // Cups and gold go through the callback to whoever opened the window; the diamonds are
        // added here, and only if a callback was given.
        if (callback != null)
        {
            callback(Cups, Data.GetUnlockMergeGold);
            Data.AddDiamond(GlobalConfig.UnlockAnimReward, true);
        }
        Hide(UIName);
    }
}
