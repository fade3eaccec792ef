/*
 * Edits the player's name, the volumes, vibration and the battle view. AwakeImpl first fills the
 * controls from Data and only then attaches the listeners, which apply each change at once;
 * OnDestroyImpl asks for the save. A name takes a longer way: ending the edit, also by the Blur on
 * closing, leads to OnNameEdited, which checks it before storing. The window also runs the
 * nickname lesson, which OnShow starts and which a stored name or OnCloseClick ends.
 */
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>Name, volumes, vibration and the view of the battle.</summary>
public sealed class UISetting : UIWindow
{
    internal const int CupsForName = 60;
    /// <summary>
    /// The hint beside the view slider shows below WideView; TimeToOpen is the wait before the
    /// guide points at the name field.
    /// </summary>
    const float WideView = 0.99f, TimeToOpen = 0.3f;

    TextField? inputFiled;
    Text? tips, viewTips;
    Slider? musicSlider, audioSlider, viewSlider;
    SceneObject? shakeOnGo, shakeOffGo;

    protected override void AwakeImpl()
    {
        inputFiled = Find<TextField>("Panel/Top/InputField");
        tips = Find<Text>("Panel/Top/Tips");
        musicSlider = Find<Slider>("Panel/Bottom/Music/Slider");
        audioSlider = Find<Slider>("Panel/Bottom/Audio/Slider");
        viewSlider = Find<Slider>("Panel/Bottom/View/Slider");
        viewTips = Find<Text>("Panel/Bottom/View/Tips");
        shakeOnGo = Find("Panel/Bottom/Shake/ShakeBtn/ShakeBottomOpen");
        shakeOffGo = Find("Panel/Bottom/Shake/ShakeBtn/ShakeBottomClose");

        if (inputFiled != null) inputFiled.Content = Data.userName;
        if (audioSlider != null) audioSlider.Value = Data.audioVolume;
        if (musicSlider != null) musicSlider.Value = Data.musicVolume;
        if (viewSlider != null)
        {
            (viewSlider.Min, viewSlider.Max) = Setting.config.enableGM ? (-1, 3) : (GlobalConfig.ViewPointMin, GlobalConfig.ViewPointMax);
            viewSlider.Value = Data.BattleViewPoint;
        }
        ShowViewTip();
        ShowVibrate();

        // Only what the player does counts from here on.
        inputFiled?.EditBegan.Add(_ => { if (Data.HasGivenName) inputFiled.Content = ""; }); // it makes room for his own
        inputFiled?.EditEnded.Add(OnNameEdited);
        audioSlider?.Changed.Add(Global.SetAudioVolume);
        musicSlider?.Changed.Add(Global.SetBGMusicVolume);
        viewSlider?.Changed.Add(value =>
        {
            Data.BattleViewPoint = value;
            ShowViewTip();
        });
        OnClick("Panel/Bottom/Shake/ShakeBtn", OnVibrateClick);
        OnClick("BottomContainer/Close", OnCloseClick);
    }

    /// <summary>
    /// Data may already be gone when the window is destroyed, and then there is nothing to save.
    /// </summary>
    protected override void OnDestroyImpl() => Data?.SaveSoon();
    public override void OnHide() => inputFiled?.Blur(); // a name that was typed counts, however the window closes

    public override void OnShow()
    {
        if (Data.GetGuideStatus(EGuideType.EditNickname)) return;
        // The nickname lesson waits for the lessons on choosing a car and on the third fight; 60
        // cups exactly are enough.
        bool isNext = Data.GetGuideStatus(EGuideType.ChooseCar) && Data.GetGuideStatus(EGuideType.ThirdFight);
        if (isNext && Data.cup >= CupsForName) Tasks.After(TimeToOpen, PointAtName, this);
    }

    void PointAtName()
    {
        // Asked again, because the player may have given a name while the delay was running.
        if (!Data.GetGuideStatus(EGuideType.EditNickname)) UIGuide.Open(guide => guide.PointAt(inputFiled?.Object, new Vector3(180, 0, 0)));
    }

    void ShowViewTip() => Util.SetActive(viewTips, Data.BattleViewPoint < WideView);

    void ShowVibrate()
    {
        Util.SetActive(shakeOnGo, Data.vibrate);
        Util.SetActive(shakeOffGo, !Data.vibrate);
    }

    void OnVibrateClick()
    {
        Global.SetVibrate(!Data.vibrate);
        ShowVibrate();
    }

    static void HideGuide() => Hide(DefineUIName.UI_GUIDE);

    void OnNameEdited(string name)
    {
        // A blank entry counts as no change: the field goes back to the stored name and the lesson
        // stays open.
        if (string.IsNullOrWhiteSpace(name))
        {
            if (inputFiled != null) inputFiled.Content = Data.userName;
            return;
        }
        // A refused name stays in the field with a hint asking for another, and nothing is stored.
        if (Tables.sensitiveConfig.HasSensitiveWords(name))
        {
            Util.SetText(tips, "名字有违禁词汇，请重新输入");
            return;
        }
        Data.SetUserName(name);
        // Reported only the first time; later changes of name find the lesson done.
        if (!Data.GetGuideStatus(EGuideType.EditNickname))
        {
            Data.SetGuideStatus(EGuideType.EditNickname, true);
            UIGuide.Report(9);
        }
        HideGuide();
        Util.SetText(tips, "");
    }

    void OnCloseClick()
    {
        // Blur comes first, so that a typed name is checked and stored before the lesson is judged
        // below.
        inputFiled?.Blur();
        // Who has been led here to his name and keeps it is not asked again.
        if (Global.UIManager.IsViewShowing(DefineUIName.UI_GUIDE) || Data.GetGuideStatus(EGuideType.ThirdFight) && Data.cup > CupsForName)
            Data.SetGuideStatus(EGuideType.EditNickname, true);
        HideGuide();
        // Only after the lesson's state is set, since home picks its next lesson from it.
        UIMain.CheckGuide();
        Hide(DefineUIName.UI_SETTING);
    }
}
