/*
 * Plays the logo splash, then hands over to the game. Created opens the boot screen and chains the
 * fades on one timeline, whose completion calls OnEnd; without the canvas group or main image it
 * goes there directly. OnEnd calls Begin on the boot screen, so Open has to come before both
 * paths.
 */
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>The splash of the first scene. Below it the boot screen starts already; when it has faded, <see cref="Global"/> does.</summary>
public sealed class UILogo : Component
{
    const int TapRooChannel = 1001;
    const float Fade = 0.5f;

    CanvasGroup? canvasGroup;
    RawImage? imgBrisklow, imgTapRoo;

    protected override void Created()
    {
        (Global.IsUILogoShowing, Global.ArgeePrivacyPolicy) = (true, false);
        canvasGroup = GetComponent<CanvasGroup>();
        imgBrisklow = Util.FindChild<RawImage>(this, "img_brisklow");
        imgTapRoo = Util.FindChild<RawImage>(this, "img_taproo");
        UILoadingBoot.Open();
        if (canvasGroup == null || imgBrisklow == null)
        {
            OnEnd();
            return;
        }
        // Without its image the channel's logo is skipped, and the other logo is shown alone.
        bool hasStore = Setting.config.channelId == TapRooChannel && imgTapRoo != null;
        Util.SetActive(imgTapRoo, hasStore);
        Util.SetActive(imgBrisklow, !hasStore);
        var splash = new Timeline(this);
        if (hasStore)
        {
            splash.Append(imgTapRoo!.FadeTo(1, Fade)).AppendPause(1).Append(imgTapRoo!.FadeTo(0, Fade)).AppendCall(() =>
            {
                Util.SetActive(imgTapRoo, false);
                Util.SetActive(imgBrisklow, true);
            });
        }
        // The splash lasts 0.5 + 2 + 0.5 = 3, or 2 + 2 = 4 with the channel's logo first.
        splash.Append(imgBrisklow.FadeTo(1, Fade)).AppendPause(hasStore ? 1 : 2).Append(canvasGroup.FadeTo(0, Fade)).OnComplete(OnEnd);
    }

    void OnEnd()
    {
        imgBrisklow.SetAlpha(0);
        UILoadingBoot.Begin();
        Object.Destroy();
        // Cleared before Global.Create, so that code run from there finds the splash over.
        Global.IsUILogoShowing = false;
        Global.Create();
    }
}
