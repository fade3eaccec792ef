using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>The splash of the first scene. Below it the boot screen starts already; when it has faded, <see cref="Global"/> does.</summary>
public sealed class UILogo : Component
{
    const int TapRooChannel = 1001;
    const float Fade = 0.5f;

    CanvasGroup? _canvasGroup;
    RawImage? _imgBrisklow, _imgTapRoo;

    protected override void Created()
    {
        (Global.IsUILogoShowing, Global.ArgeePrivacyPolicy) = (true, false);
        _canvasGroup = GetComponent<CanvasGroup>();
        _imgBrisklow = Util.FindChild<RawImage>(this, "img_brisklow");
        _imgTapRoo = Util.FindChild<RawImage>(this, "img_taproo");
        BuiltIn.Load<Prefab>("ui/ui_loading_boot")?.Instantiate();
        if (_canvasGroup == null || _imgBrisklow == null)
        {
            OnEnd();
            return;
        }
        bool hasStore = Setting.config.channelId == TapRooChannel && _imgTapRoo != null;
        Util.SetActive(_imgTapRoo, hasStore);
        Util.SetActive(_imgBrisklow, !hasStore);
        var splash = new Timeline(this);
        if (hasStore)
        {
            splash.Append(_imgTapRoo!.FadeTo(1, Fade)).AppendPause(1).Append(_imgTapRoo!.FadeTo(0, Fade)).AppendCall(() =>
            {
                Util.SetActive(_imgTapRoo, false);
                Util.SetActive(_imgBrisklow, true);
            });
        }
        splash.Append(_imgBrisklow.FadeTo(1, Fade)).AppendPause(hasStore ? 1 : 2).Append(_canvasGroup.FadeTo(0, Fade)).OnComplete(OnEnd);
    }

    void OnEnd()
    {
        _imgBrisklow.SetAlpha(0);
        UILoadingBoot.Begin();
        Object.Destroy();
        Global.IsUILogoShowing = false;
        Global.Create();
    }
}
