/*
 * Keeps one dialog object across scenes and pauses the game while it is up. OnShow loads the
 * object at the first need and reuses it later; Show picks the dialog and asks for a pause, which
 * Updated carries out once nothing stands against it. OnHide resumes the game and withdraws a
 * pause still waiting.
 */
using Engine;
using Framework;

namespace Game;

/// <summary>Blocks the game while the device's clock cannot be trusted: one dialog for no network, one for a wrong time.</summary>
public sealed class UIConnecting : Component
{
    static UIConnecting? instance;

    SceneObject? panel_bg, wnd_netError, wnd_timeError;
    bool hasToPause;

    static UIConnecting() => Runtime.AtReset(() => (instance, IsShowing) = (null, false));

    public static bool IsShowing { get; private set; }

    protected override void Created()
    {
        (instance, IsShowing) = (this, false);
        panel_bg = Util.FindChild(Object, "panel_bg");
        wnd_netError = Util.FindChild(Object, "panel_bg/wnd_netError");
        wnd_timeError = Util.FindChild(Object, "panel_bg/wnd_timeError");
    }

    /// <summary>
    /// Only the present instance may clear the shared state; another copy going away leaves it
    /// alone.
    /// </summary>
    protected override void Destroyed() { if (instance == this) (instance, IsShowing) = (null, false); }

    public static void OnShow(ESyncRemoteState errorType)
    {
        if (instance != null) instance.Show(errorType);
        else
            ResourceManager.Instance.LoadSync("data/ui/ui_connecting.prefab", (_, info) =>
            {
                if (instance != null) info.Release(); // asked for twice
                else info.Instantiate()?.KeepAcrossScenes();
                // Only Created sets the instance, so this reaches the new dialog because Created
                // has run by then.
                instance?.Show(errorType);
            });
    }

    /// <summary>
    /// Changes a dialog that has been loaded before, and unlike OnShow never loads one.
    /// </summary>
    public static void OnRefresh(ESyncRemoteState errorType) => instance?.Show(errorType);

    public static void OnHide()
    {
        if (instance == null) return;
        // Only the child is hidden: the object itself stays loaded for the next OnShow.
        Util.SetActive(instance.panel_bg, false);
        Global.GameDataManager?.ResumeGame();
        IsShowing = instance.hasToPause = false; // else a dialog that has just come would still stop the game
    }

    void Show(ESyncRemoteState errorType)
    {
        Util.SetActive(panel_bg, true);
        // Any other state leaves both dialogs as they were, yet still shows the panel and asks for
        // a pause.
        if (errorType is ESyncRemoteState.TimeError or ESyncRemoteState.NetNotReachable)
        {
            Util.SetActive(wnd_timeError, errorType == ESyncRemoteState.TimeError);
            Util.SetActive(wnd_netError, errorType == ESyncRemoteState.NetNotReachable);
        }
        hasToPause = true;
        IsShowing = true;
    }

    protected override void Updated()
    {
        // The request waits here while the logo is showing or the server check is off, and is then
        // used up, so one Show pauses once.
        if (!hasToPause || Global.IsUILogoShowing || !SyncSystem.isOpenServerCheck) return;
        hasToPause = false;
        Global.GameDataManager?.PauseGame();
    }
}
