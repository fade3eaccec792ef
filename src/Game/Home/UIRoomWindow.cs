using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;
using SDK;

namespace Game;

/// <summary>Base of the windows over the side rooms of home: their counters are those of the top bar, and their road leads home again.</summary>
public abstract class UIRoomWindow : UIGameLoadModelWindow
{
    const int NoMoneySound = 3017;
    const float NoticeTime = 2;
    protected const int WaysToGold = 10087, WaysToDiamonds = 10088;

    float nextRefusal;
    GameTask? advising;

    protected static BattleManager Room => Global.BattleManager;
    protected static UIGameTop? Top => UIGameTop.Current;

    public override Text? goldText => Top?._txtGold;
    public override Text? diamondText => Top?._txtDiamond;
    public override Vector3 GetGoldPos() => Top?._goldIcon?.Position ?? default;
    public override Vector3 GetDiamondPos() => Top?._diamondIcon?.Position ?? default;

    protected static void GoHome(string window)
    {
        Hide(window);
        Room.GoHome();
    }

    /// <summary>A button that is pressed throws coins or diamonds, if he can pay.</summary>
    protected UIButtonEffect? SetPressEffect(string button, int effect, Func<bool> canPay)
    {
        var press = Find<UIButtonEffect>(button);
        press?.SetEffectId(effect);
        press?.CheckCondition(() => press.allowEffect = canPay());
        return press;
    }

    /// <summary>A tap buys once. A button that is held buys on and on, and letting it go buys no more.</summary>
    protected UIButtonEffect? OnBuy(string button, int effect, Func<bool> canPay, Action buy)
    {
        var (press, repeat) = (SetPressEffect(button, effect, canPay), Find<RepeatButton>(button));
        OnClick(button, () => { if (repeat is not { hadInvoke: true }) buy(); });
        repeat?.onPress.Add(() =>
        {
            press?.Play();
            if (canPay()) Global.PlayNormalBtnAudio();
            buy();
        });
        return press;
    }

    /// <summary>Says what is missing, one notice at a time while a button is held, and then where it comes from.</summary>
    protected void Refuse(string notice, int advice)
    {
        if (Clock.UnscaledTime < nextRefusal) return;
        nextRefusal = Clock.UnscaledTime + NoticeTime;
        Global.PlayAudio(NoMoneySound, false, null);
        Util.ShowNotice(notice);
        // A held button refuses again before this: he hears it when he lets go.
        advising?.Stop();
        advising = Tasks.After(NoticeTime + 0.5f, () => Util.ShowNotice(LanguageConfig.GetValue(advice)), this);
    }

    /// <summary>The counters of the top bar run to what the player has now.</summary>
    protected static void OnRewardLanded(AnimationInfo info)
    {
        if (info.reward.rewardType == ERankRewardType.Gold) CountTo(Top?._txtGold, Data.gold, 0.7f);
        else if (info.reward.rewardType == ERankRewardType.Diamond) CountTo(Top?._txtDiamond, Data.diamond, 0.7f);
    }

    // ---- reports and breaks

    protected static void Report(string eventId, params (string, object)[] values) =>
        Global.SDKManager.SendEvent(eventId, values.ToDictionary(static v => v.Item1, static v => v.Item2));

    /// <summary>Earned only when it was watched to its end.</summary>
    protected void Watch(AdsPosType place, string source, Action earned, Action? missed = null) => Breaks.Offer(this, place, source, earned, missed);
}
