/*
 * Shows the login keys as a row of days and hands out the one that is due when the window opens.
 * OnShow draws the slots from the count of keys already taken, then, if a prize is waiting, takes
 * it and runs Present, which stamps the tick, opens the key window and hides this window and the
 * main one from its callback. The home button picks its sprite with the same Look and follows the
 * data through a callback held only while it is active.
 */
using System.Collections;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>A key a day, from the second day on. Opening the window grants it.</summary>
public sealed class UILoginPrize : UIWindow
{
    UILoginPrizeItem[] days = [];

    public override string UIName => DefineUIName.UI_LOGIN_PRIZE;

    protected override void AwakeImpl() => OnClick("root/btn_close", () => Hide(UIName));

    public override void OnShow()
    {
        var keys = GlobalConfig.LoginPrizes;
        int got = Data.LoginPrizeGotCount, shown = Math.Min(days.Length, keys.Count);
        // Slot 0 stands for day 2, so slot i shows day i + 2 and is ticked once i + 1 keys are
        // taken.
        for (int i = 0; i < shown; i++) days[i].Init(i + 2, (int)keys[i], got);
        for (int i = shown; i < days.Length; i++) days[i].Object.SetActive(false);
        if (!Data.HasTodayPrize || shown == 0) return;
        // The count was read before the key is taken, so it is the index of the slot being won:
        // with 2 taken, slots 0 and 1 are ticked already and slot 2 gets the animation.
        Run(Present(days[Math.Clamp(got, 0, shown - 1)], Data.TakeLoginPrize()));
    }

    IEnumerator Present(UILoginPrizeItem day, int key)
    {
        yield return Wait.Seconds(0.5f);
        bool done = false;
        // Without a tick to animate there is nothing to wait for, and the key window opens at
        // once.
        if (day.checkObj is { } mark)
        {
            mark.SetActive(true);
            mark.LocalScale = new(3);
            mark.ScaleTo(1, 0.5f).Ease(Ease.OutBack).OnComplete(() => done = true);
            while (!done) yield return null;
        }
        UIGetKey.Open(key, () =>
        {
            Hide(DefineUIName.UI_GAME_MAIN);
            Hide(UIName);
        });
    }
}

public sealed class UILoginPrizeItem : Component
{
    const int FirstKey = PropConfigItem.BlueKey, LastKey = PropConfigItem.PurpleKey, NameOffset = 27004;

    Image? bgImg, keyImg;
    Text? dayTxt, keyNameTxt;
    internal SceneObject? checkObj;
    Sprite[] keySprites = [], bgSprites = [];

    /// <summary>
    /// Null for an id outside the key range or an empty array; a shorter array gives its last
    /// sprite to the ids beyond it.
    /// </summary>
    internal static Sprite? Look(Sprite[] sprites, int keyId) =>
        sprites.Length == 0 || keyId is < FirstKey or > LastKey ? null : sprites[Math.Min(keyId - FirstKey, sprites.Length - 1)];

    public void Init(int day, int keyId, int prizeGetDay)
    {
        if (Look(keySprites, keyId) is not { } key) return;
        if (bgImg != null) bgImg.Sprite = Look(bgSprites, keyId);
        if (keyImg != null) keyImg.Sprite = key;
        keyImg?.SetNativeSize();
        Util.SetText(dayTxt, StringHelper.Format("第{0}天", day));
        Util.SetText(keyNameTxt, LanguageConfig.GetValue(keyId + NameOffset));
        Util.SetActive(checkObj, prizeGetDay >= day - 1);
    }
}

/// <summary>The button to the prizes shows the next key, which pulses while it waits.</summary>
public sealed class UILoginPrizeIcon : Component
{
    Image? keyImg;
    Sprite[] keySprites = [];

    protected override void Activated()
    {
        if (Global.GameDataManager is not { IsInitialized: true } data) return;
        // Listening starts before the date check, so Init is already registered if the check
        // reports a change.
        data.RegisterOnLoginPrizeChangedCallback(Init);
        data.CheckLoginDateChange();
    }

    protected override void Deactivated() => Global.GameDataManager?.UnRegisterOnLoginPrizeChangedCallback(Init);

    public void Init(bool hasPrize)
    {
        var keys = GlobalConfig.LoginPrizes;
        int got = Global.GameDataManager.LoginPrizeGotCount;
        if (got >= keys.Count) Object.SetActive(false); // he has just taken the last one
        if (got >= keys.Count || keyImg == null || UILoginPrizeItem.Look(keySprites, (int)keys[got]) is not { } key) return;
        keyImg.Sprite = key;
        Util.SetBehaviourEnable(keyImg.GetComponent<UIScaleAction>(), hasPrize);
    }
}
