/*
 * Leads the player from the duck's entrance to the prize. OnShow enters the duck scene with
 * OnDuckStateChanged as listener, and the panel appears once the entrance ends. A click offers a
 * break, whose callback Draw books the draw, opens the box and starts the show. So the rewards are
 * settled before the animation, which only delays their display. When it ends, a timeline plays
 * the burst and opens the popup, and closing that leads home.
 */
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;
using SDK;

namespace Game;

/// <summary>The duck lottery: a short break pays one draw, and the duck master makes a show of it.</summary>
public sealed class UIGameGacha : UIWindow
{
    const string Location = DefineAnalysisEventId.VIDEO_GACHA;
    const int FastestSpeed = 5;
    const string Burst = "data/effects/gacha_burst.prefab";
    static readonly Vector3 burstPlace = new(0, 0, 12);

    SceneObject? gacha_panel, btn_gacha_disable, btn_speed, effectLayer, btn_close;
    Text? txt_time, txt_cd;
    UI3DEffect? burst;
    /// <summary>
    /// lotteryStarted tells taps during the draw from taps during the entrance; only the former set
    /// speedUpEffect, which quickens the reveal.
    /// </summary>
    bool isPanelShow, hasCDTime, speedUpEffect, lotteryStarted;
    /// <summary>
    /// A box of -1 means that none is drawn yet. The speed counts up from 1, the normal pace.
    /// </summary>
    int rewardBox = -1, speed_count = 1;
    /// <summary>
    /// The seconds last written to the label; -1 matches no real time, so the first refresh writes.
    /// </summary>
    long shownTime = -1;
    List<BoxReward>? rewards;

    protected override void AwakeImpl()
    {
        gacha_panel = Find("gacha_panel");
        btn_close = Find("gacha_panel/btn_close");
        btn_gacha_disable = Find("gacha_panel/btn_gacha_disable");
        btn_speed = Find("speed_up");
        effectLayer = Find("effectLayer");
        burst = Find<UI3DEffect>("effectLayer/burst");
        txt_time = Find<Text>("gacha_panel/btn_gacha/txt_time");
        txt_cd = Find<Text>("gacha_panel/btn_gacha_disable/txt_time");
        OnClick("gacha_panel/btn_gacha", OnGachaButtonClicked);
        OnClick("gacha_panel/btn_close", OnCloseButtonClicked);
        OnClick("speed_up", OnSpeedUp);
    }

    public override void OnShow()
    {
        ShowGachaPanel(false);
        Util.SetActive(btn_speed, true);
        Global.BattleManager.EnterDuckMasterScene(OnDuckStateChanged);
        // Each draw takes one of the day's breaks, and other offers take them too.
        int draws = Math.Max(0, Math.Min(Data.GetDuckRemainCount, GlobalConfig.DailyAdsLimit - Data.DailyWatchAdsTimes));
        // With 5 duck draws left but only 3 of the day's breaks, 3 is shown. A negative difference
        // becomes 0.
        Util.SetText(txt_time, StringHelper.Format(LanguageConfig.GetValue(70009), draws));
        Util.SetGrey(Find("gacha_panel/btn_gacha"), draws == 0); // a touch still says why
        hasCDTime = Data.GetDuckRemainTime > 0;
        Util.SetActive(btn_gacha_disable, hasCDTime);
        if (hasCDTime) RefreshCountdown();
    }

    protected override void UpdateImpl() { if (hasCDTime) RefreshCountdown(); }

    /// <summary>
    /// Minutes aren't folded into hours: 125 seconds read 02:05, and 3700 read 61:40. At 0 the
    /// cover goes away and UpdateImpl stops calling.
    /// </summary>
    void RefreshCountdown()
    {
        long remain = Data.GetDuckRemainTime;
        if (remain == 0)
        {
            hasCDTime = false;
            Util.SetActive(btn_gacha_disable, false);
        }
        // Called on each update, but the text changes only when the second does.
        if (remain == shownTime) return;
        shownTime = remain;
        Util.SetText(txt_cd, $"{remain / 60:D2}:{remain % 60:D2}");
    }

    void ShowGachaPanel(bool show)
    {
        isPanelShow = show;
        Util.SetActive(gacha_panel, show);
    }

    void OnDuckStateChanged(EDuckState before, EDuckState now)
    {
        // The listener lives in the scene and can be called after the window is gone.
        if (!this.Exists()) return;
        if ((before, now) == (EDuckState.Lottery, EDuckState.Fixed)) OnGachaAnimationEnd();
        if ((before, now) != (EDuckState.Enter, EDuckState.Idle)) return;
        if (btn_close != null)
        {
            btn_close.LocalEuler = new(0, 0, -180);
            btn_close.LocalRotateTo(Vector3.Zero, 0.5f);
        }
        ShowGachaPanel(true);
        Util.SetActive(btn_speed, false);
        Report("show");
    }

    static void Report(string what) => Breaks.Report(what, Location);

    // ---- the draw

    void OnGachaButtonClicked()
    {
        // The cooldown is checked here too, not only by the cover. A count of 0 draws is let
        // through, so that the offer can answer.
        if (!isPanelShow || hasCDTime) return;
        Report("click");
        Breaks.Offer(null, AdsPosType.Pos0, Location, Draw);
    }

    /// <summary>
    /// The order matters: the draw is booked and the box opened before the window is checked, so
    /// closing it during the break doesn't cost the prize. The speed goes back to 1 to match the
    /// duck, who starts the draw at normal speed.
    /// </summary>
    void Draw()
    {
        Report("finish");
        Global.SDKManager.SendEvent(Location, (string?)null);
        Data.OnDuckFinish();
        OpenDrawnBox();
        if (!this.Exists()) return; // what he won is his all the same
        ShowGachaPanel(false);
        speed_count = 1;
        Util.SetActive(btn_speed, true);
        Global.BattleManager.StartLottery();
        lotteryStarted = true;
    }

    void OpenDrawnBox()
    {
        int id = GetBoxId();
        CLogger.Log(ELoggerLevel.Log, "open box id {0}", id);
        rewards = Global.BoxManager.Open(id);
    }

    /// <summary>Drawn once for the life of the window.</summary>
    internal int GetBoxId()
    {
        // Opening the box and showing the popup both ask for the id, and keeping it makes them
        // name the same box.
        if (rewardBox < 0) rewardBox = GameDataManager.DrawDuckBox();
        return rewardBox;
    }

    /// <summary>
    /// Four taps lead from 1 to 5, and the fourth hides the button. Draw starts the count afresh,
    /// so taps at the entrance don't use up those of the draw.
    /// </summary>
    void OnSpeedUp()
    {
        speed_count++;
        speedUpEffect |= lotteryStarted;
        if (speed_count > FastestSpeed) return;
        Global.PlayNormalBtnAudio();
        Global.BattleManager.SetGachaAnimSpeed(speed_count);
        if (speed_count == FastestSpeed) Util.SetActive(btn_speed, false);
    }

    // ---- the prize

    void OnGachaAnimationEnd()
    {
        Util.SetActive(btn_speed, false);
        Util.SetActive(effectLayer, true);
        ShowBurst(speedUpEffect ? 8 : 1);
        // The steps follow one another: the clip at 0.35 seconds, the popup at 1.2, the layer
        // hidden at 1.45. At speed 2 these times are halved.
        var reveal = new Timeline(this) { Speed = speedUpEffect ? 2 : 1 };
        reveal.AppendPause(0.35f).AppendCall(() =>
        {
            if (effectLayer?.GetComponent<ClipPlayer>() is not { } player) return;
            player.Speed = speedUpEffect ? 2 : 1;
            player.Play("gacha_effect");
        });
        reveal.AppendPause(0.85f).AppendCall(() =>
        {
            ShowGachaPanel(false);
            ShowGetPopup();
        });
        reveal.AppendPause(0.25f).AppendCall(() => Util.SetActive(effectLayer, false));
    }

    void ShowBurst(float speed)
    {
        if (burst == null) return;
        ResourceManager.Instance.LoadAsync(Burst, (_, info) =>
        {
            // The window may close while the effect loads; there is then nothing to attach it to,
            // and the loaded resource is released.
            if (!burst.Exists())
            {
                info.Release();
                return;
            }
            if (info.Instantiate(null, burst) is not { } made) return;
            foreach (var particles in made.GetComponentsInChildren<ParticleSystem>()) particles.PlaybackSpeed = speed;
            burst.SetRenderObject(made, burstPlace);
        });
    }

    void ShowGetPopup()
    {
        // Normally Draw has filled the rewards already; the box is opened here only if they are
        // missing.
        if (rewards == null) OpenDrawnBox();
        var won = rewards!;
        // The first callback leaves the window. The second calls DuckMaskterKey only if a key mark
        // with id 1 is among the rewards.
        UIGameBoxRewards.Open([won], [GetBoxId()], changeScene => Leave(won, changeScene),
            () => { if (won.Exists(static reward => reward is { type: BoxReward.KeyMark, id: 1 })) Global.BoxManager.DuckMaskterKey(false); });
    }

    /// <summary>
    /// When the scene is changing anyway, hiding the window is enough; otherwise the money won goes
    /// along to home.
    /// </summary>
    static void Leave(List<BoxReward> rewards, bool changeScene)
    {
        Hide();
        if (changeScene) return;
        Global.BattleManager.GoHome(BoxReward.MoneyOf(rewards), fromBattle: false);
    }

    // ---- leaving

    static void Hide() => Hide(DefineUIName.UI_GAME_GACHA);

    void OnCloseButtonClicked()
    {
        Hide();
        Global.BattleManager.GoHome();
    }
}
