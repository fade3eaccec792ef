using Engine;

namespace Game;

/// <summary>How home scenes, matches and the player's progress tell the windows something, without knowing them.</summary>
public static class GameRespones
{
    public static Action<bool>? ShowHpBar, ShowBox, ShowAddSpeedUI, CallbackOpenBox;
    public static Action? UpdateHp, ShowMerge, WaittoLoadScene;
    public static Action<bool, int, int>? ShowBoxPanel; // shown, soldier, box
    public static Action<long>? UpdateSpeedtime, UpdateGoldtime; // seconds left
    public static Func<bool>? OfflinetoShowPanel;

    static GameRespones() => Runtime.AtReset(() =>
    {
        ShowHpBar = ShowBox = ShowAddSpeedUI = CallbackOpenBox = null;
        UpdateHp = ShowMerge = WaittoLoadScene = null;
        ShowBoxPanel = null;
        UpdateSpeedtime = UpdateGoldtime = null;
        OfflinetoShowPanel = null;
    });
}
