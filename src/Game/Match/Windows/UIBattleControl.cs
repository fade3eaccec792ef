/*
 * Passes touches on the match screen to the battle manager as "startMove", "move", "stopMove" and
 * "tap", and shows the clock, car count, stars, kills and shouted words. Other code reports
 * through the static Tell, TellKill and HideLesson, whose named values RefreshImpl unpacks and
 * sorts by type. UpdateImpl does the work of each frame: it repeats the drag direction, watches
 * health and the edge, and feeds the kill banner from a queue. The end of the match is taken once:
 * it starts TellEnd for the last words and FinishMatch, which books the result, waits, hides the
 * match windows and opens UIGameOver.
 */
using System.Collections;
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>What a refresh of the battle controls is about.</summary>
public enum UIBattleControlEventId { None, OnGameOver, OnRefresh, OnKill, OnStartCountDown, HideGuide }

/// <summary>The touch surface and the display of a match. It acts on nothing itself: every touch goes on to the scene's mode.</summary>
public sealed class UIBattleControl : UIWindow, IPointerDown, IPointerUp, IDrag
{
    /// <summary>
    /// Delays are in seconds. TapDistance is measured between pointer event positions, StickRadius
    /// in the window's own coordinates, so the two lengths do not compare.
    /// </summary>
    const float HandleDelay = 0.25f, WarnInterval = 4, TapTime = 0.25f, TapDistance = 5, StickRadius = 120;
    /// <summary>
    /// ResultDelay must stay longer than TimeIsOver: after a timeout the place is shouted 1.1 s
    /// into these 3 s, which leaves 1.9 s to read it.
    /// </summary>
    const float ResultDelay = 3, GuideEnd = 3;
    const int WinningRank = 3, DurationStep = 30, Hurry = 5;
    /// <summary>Shares of the full health: what hurts at once, how much of it is forgotten in a second, and when it gets serious.</summary>
    const float Hurts = 0.06f, Forgotten = 0.03f, Serious = 0.25f;
    const int FleeAndRepair = 70011, FillTheCar = 70012, LeaveTheEdge = 70013, CountStars = 70014;
    const float ClockHeight = 230, RuleHeight = 310, KillHeight = 330, ShoutHeight = 460, TimeIsOver = 1.1f;
    /// <summary>The last words lie on the player's own wreck, or below his car that the camera comes close to; this far from the edges of the screen.</summary>
    const float EndBelow = 150, HeroBelow = 430, EndSide = 360, EndTop = 330;
    static readonly Color hurryColor = Color.Parse("#FF8A7A"), aheadColor = Color.Parse("#FFE46A"), darkRim = Color.Parse("#2B2350");

    /// <summary>
    /// Both lists are read by a number less one, and the last entry serves for whatever lies
    /// beyond: the eighth kill takes index 5, rank 7 is clamped to 4 and takes index 3. The order
    /// is therefore the meaning.
    /// </summary>
    static readonly string[] KillShouts = ["击毁！", "二连击毁！", "三连击毁！", "四连击毁！", "五连击毁！", "无人能挡！"], PlaceShouts = ["胜利！", "第二名！", "第三名！", "下次再来！"];

    readonly record struct KillData(string KillerName, int KillerGroup, string DeadName, int DeadGroup);

    /// <summary>
    /// Kills wait here because one banner shows one kill at a time. While showBattleUI is off
    /// nothing is taken out, so they pile up until it is on again.
    /// </summary>
    readonly Queue<KillData> killDatas = new();
    Image? img_joystick, img_joystickDir;
    Text? txt_countOutline, txt_count, txt_timeOutline, txt_time, txt_killer, txt_dead, txt_kills, txt_shout, txt_ownStars, txt_rivalStars, txt_rival;
    ClipPlayer? img_tips, img_hurt, guide_finger_panel, txt_rule;
    bool isMoving, isGameOver;
    /// <summary>He has outlived the match: the camera comes close to him.</summary>
    bool isHero;
    /// <summary>
    /// tapPos is the raw event position that "tap" sends on; touchPos is the same touch in window
    /// coordinates, the centre of the stick. They must not be mixed.
    /// </summary>
    Vector2 dir, tapPos, touchPos;
    /// <summary>
    /// A tapDelay above zero means that the touch may still become a tap; -1 means that there is
    /// none.
    /// </summary>
    float tapDelay = -1, showHandleDelay, health, pain, warnDelay;
    /// <summary>
    /// -1 is no possible car count, so the first refresh writes its text even for zero.
    /// </summary>
    int shownCars = -1, shownSeconds = -1, ownKills;

    static void Send(string type, Vector2 dir = default) => Global.BattleManager.OnUIEvent(type, dir);

    /// <summary>
    /// The given values alternate between name and value. RefreshImpl looks them up by the same
    /// names, so a name changed in Tell or TellKill must change there too.
    /// </summary>
    static void Refresh(UIBattleControlEventId what, params object?[] given)
    {
        var param = new UIParam(given);
        param.Push("type", (int)what);
        Refresh(DefineUIName.UI_BATTLE_CONTROL, param);
    }

    /// <summary>The match has begun its countdown, has ended, or its figures have changed.</summary>
    public static void Tell(UIBattleControlEventId what, BattleEntity world) => Refresh(what, "be", world);
    /// <summary>
    /// Only names and groups are passed on, so a kill can wait in the queue without holding on to
    /// its cars.
    /// </summary>
    public static void TellKill(CarEntity killer, CarEntity dead) => Refresh(UIBattleControlEventId.OnKill,
        "killerName", killer.match.name, "killerGroup", killer.runtime.playerGroup, "deadName", dead.match.name, "deadGroup", dead.runtime.playerGroup);
    /// <summary>The player drives.</summary>
    public static void HideLesson() => Refresh(UIBattleControlEventId.HideGuide);

    protected override void AwakeImpl()
    {
        ShowStick(false);
        // ToldHeight takes a hidden clock to mean that no countdown runs, so it has to start
        // hidden; OnStartCountDown shows it.
        Util.SetActive(txt_timeOutline, false);
        Util.SetActive(img_tips, false);
        Util.SetActive(txt_shout, false);
        Util.SetText(txt_kills, "0");
        Util.SetActive(guide_finger_panel, false);
    }

    public override void OnShow()
    {
        if (Global.BattleManager.BattleEntity is { } world) RefreshTop(world);
        // Once the touch lesson is done the match opens with a shout; until then the finger is
        // shown instead, and stays until HideLesson.
        if (Global.BattleGuideManager.IsGuideEnd(EBattleGuideType.TouchScreen))
        {
            Shout("开战！");
            return;
        }
        Util.SetActive(guide_finger_panel, true);
        guide_finger_panel?.Play("guide_finger");
    }

    // ---- steering

    void ShowStick(bool show)
    {
        Util.SetActive(img_joystick, show);
        Util.SetActive(img_joystickDir, show);
    }

    Vector2 PointerPlace => Global.UIManager.ConvertInputPos2UIPos(new(UiInput.PointerPosition, 0), GetComponent<UiRect>()!);

    static void Put(Image? image, Vector2 place) { if (image != null) image.Object.LocalPosition = new(place, 0); }

    public void OnPointerDown(PointerEvent e)
    {
        touchPos = PointerPlace;
        // Both images are placed while still hidden, so that UpdateImpl has only to show them once
        // the finger has dragged long enough.
        Put(img_joystick, touchPos);
        Put(img_joystickDir, touchPos);
        // Sent for every touch, so a mere tap also gives a "startMove" and a "stopMove" before its
        // "tap".
        Send("startMove");
        (showHandleDelay, tapDelay, tapPos) = (HandleDelay, TapTime, e.Position);
    }

    public void OnDrag(PointerEvent e)
    {
        // Only the direction is stored here. UpdateImpl sends it in each frame, so a finger held
        // still after a drag keeps steering.
        isMoving = true;
        var way = PointerPlace - touchPos;
        dir = way.Normalized();
        // The knob follows the finger up to the radius and then stays on the rim: a drag of 80
        // puts it at 80, one of 200 at 120. The direction sent is the same for both.
        Put(img_joystickDir, touchPos + (way.Length() < StickRadius ? way : dir * StickRadius));
    }

    public void OnPointerUp(PointerEvent e)
    {
        ShowStick(false);
        Send("stopMove");
        // A tap is a release within 0.25 s that either never dragged or ended less than 5 from
        // where it began, so a trembling finger still taps. The place sent is that of the first
        // touch.
        if (tapDelay > 0 && (!isMoving || (tapPos - e.Position).Length() < TapDistance)) Send("tap", tapPos);
        (tapDelay, isMoving) = (-1, false);
    }

    protected override void UpdateImpl()
    {
        if (isMoving)
        {
            Send("move", dir);
            // The delay shrinks only while dragging, and the test before it makes isDue true in
            // just one frame of a touch, the one that reaches zero. If the stick is switched off
            // in that frame, it stays hidden until another touch.
            bool isDue = showHandleDelay > 0 && (showHandleDelay -= Clock.Delta) <= 0;
            if (isDue && Setting.config.showHandle && !isGameOver) ShowStick(true);
        }
        if (tapDelay > 0) tapDelay -= Clock.Delta;
        WatchHealth();
        WarnOfTheEdge();
        if (isGameOver) KeepWordsOnOwnCar();
        // The pattern also fails when there is no banner, which is what lets ShowKill use img_tips
        // without a check.
        if (killDatas.Count > 0 && img_tips is { IsPlaying: false } && Setting.config.showBattleUI) ShowKill(killDatas.Dequeue());
    }

    /// <summary>
    /// Losses add up in pain while 0.03 fades each second; healing does not lower it. A loss of
    /// 0.05 stays under 0.06, and another 0.02 a second later gives only 0.04, but both within a
    /// moment play the clip. Health starts at zero, so the first reading counts as a rise, not as a
    /// blow.
    /// </summary>
    void WatchHealth()
    {
        float now = BattleEntity.Self?.HpPercent ?? 0;
        pain = MathF.Max(pain + MathF.Max(health - now, 0) - Forgotten * Clock.Delta, 0);
        health = now;
        // Below a quarter of the health a third of the loss is enough, 0.02 instead of 0.06.
        float bearable = now < Serious ? Hurts / 3 : Hurts;
        if (pain < bearable || now <= 0) return;
        pain = 0;
        img_hurt?.Play("battle_blow");
    }

    void WarnOfTheEdge()
    {
        warnDelay -= Clock.Delta;
        // The delay runs on outside the area as well, so driving in after a long while warns at
        // once, and staying there warns again every 4 s.
        if (warnDelay > 0 || isGameOver || BattleEntity.Self is not { IsDead: false } own
            || Global.BattleManager.BattleEntity is not { runtime.isRunLogic: true } world || !world.IsInSlicingArea(own.position)) return;
        warnDelay = WarnInterval;
        if (!Data.IsInNewerMatch || own.GetPeopleNum == 0) Shout("快离开！"); // a newcomer's crew tells him why, too
    }

    // ---- the display

    public override void RefreshImpl()
    {
        if (!TryGetParam("type", out int type)) return;
        TryGetParam("be", out BattleEntity? world);
        switch ((UIBattleControlEventId)type)
        {
            case UIBattleControlEventId.OnGameOver when world != null:
                RefreshTop(world);
                // The figures may be refreshed again, but the rest must run once: a second
                // FinishMatch would book the match and its reward twice.
                if (isGameOver) break;
                isGameOver = true;
                ShowStick(false);
                UIPlayerInfo.Silence(EBattleGuideType.None); // advice comes too late
                // TellEnd goes first because it reads runtime.result before its first wait, and
                // FinishMatch may turn that result into Won.
                Run(TellEnd(world.runtime));
                Run(FinishMatch(world));
                break;
            case UIBattleControlEventId.OnRefresh when world != null:
                RefreshTop(world);
                break;
            case UIBattleControlEventId.OnKill:
                if (TryGetParam("killerName", out string killer) && TryGetParam("killerGroup", out int killerGroup) && TryGetParam("deadName", out string dead)
                    && TryGetParam("deadGroup", out int deadGroup))
                {
                    killDatas.Enqueue(new(killer, killerGroup, dead, deadGroup));
                    // Groups are compared, not cars. The kill is counted at once, so the number
                    // can be ahead of the banners still in the queue.
                    if (BattleEntity.Self is { } own && own.runtime.playerGroup == killerGroup) CountOwnKill();
                }
                break;
            case UIBattleControlEventId.OnStartCountDown when world != null:
                // Clock and stars are written before the clock is shown, so it never appears with
                // old figures.
                WriteCountdown(world);
                WriteStars(world);
                Util.SetActive(txt_timeOutline, true);
                Shout("决战！");
                break;
            case UIBattleControlEventId.HideGuide:
                Run(HideGuide());
                break;
        }
    }

    IEnumerator TellEnd(BattleRuntimeComponent runtime)
    {
        string place = PlaceShouts[Math.Clamp(runtime.rank, 1, PlaceShouts.Length) - 1];
        isHero = BattleEntity.Self is { IsDead: false } && runtime.result != BattleRuntimeComponent.Lost;
        if (isHero) Hide(DefineUIName.UI_HP_BAR);
        // Both shouts use the same label, so the place has to wait or it would overwrite the news
        // that time is up.
        if (runtime is { countDownActive: true, countDown: <= 0 })
        {
            Shout("时间到，数星星！");
            yield return Wait.Seconds(TimeIsOver);
        }
        if (isHero) Find<ClipPlayer>("panel_top")?.Play("battle_hero");
        Shout(place, isHero ? "battle_won" : "battle_end");
    }

    /// <summary>On a rival's car they would seem to be meant for him.</summary>
    void KeepWordsOnOwnCar()
    {
        if (txt_shout == null || BattleEntity.Self is not { } own) return;
        var half = Global.UIManager.canvasSize / 2;
        var place = Global.UIManager.ConvertWorldPos2UIPos(own.position, GetComponent<UiRect>()!);
        // Words keep 360 from the sides; on a canvas narrower than 720 the limit becomes 0 and
        // they stay in the middle, where a negative one would make Math.Clamp throw.
        float side = MathF.Max(half.X - EndSide, 0), below = isHero ? HeroBelow : EndBelow;
        // Subtracting half.Y turns a height from the middle into one from the upper edge. On a
        // canvas 1920 high, a wreck at height 0 gives 0 - 150 - 960 = -1110, which lies between
        // the limits -1590 and -330.
        txt_shout.Rect.AnchoredPosition = new(Math.Clamp(place.X, -side, side), Util.Clamp(place.Y - below - half.Y, EndTop - 2 * half.Y, -EndTop));
    }

    /// <summary>He drives: the lesson fades, and his own stick stands in place of the drawn one.</summary>
    IEnumerator HideGuide()
    {
        if (guide_finger_panel == null) yield break;
        var lesson = guide_finger_panel.Object.GetOrAddComponent<CanvasGroup>();
        for (float left = GuideEnd; left > 0; left -= Clock.Delta)
        {
            lesson.Alpha = left / GuideEnd;
            // Asked anew in each frame, since the real stick can come and go during the fade.
            Util.SetActive(lesson.Object, "ring", Stick == null);
            Util.SetActive(lesson.Object, "knob", Stick == null);
            yield return null;
        }
        Util.SetActive(guide_finger_panel, false);
    }

    void RefreshTop(BattleEntity world)
    {
        if (world.runtime.countDownActive)
        {
            WriteCountdown(world);
            WriteStars(world);
        }
        // This leaves only the car count unwritten; clock and stars stand above it because they
        // change while the count stays. A new total is written only along with a changed count.
        if (shownCars == world.totalCarLst.Count) return;
        shownCars = world.totalCarLst.Count;
        string count = StringHelper.Format("{0}/{1}", shownCars, world.runtime.totalCount);
        Util.SetText(txt_count, count);
        Util.SetText(txt_countOutline, count);
    }

    void WriteCountdown(BattleEntity world)
    {
        int seconds = (int)world.runtime.countDown;
        // Because the same second is not written twice, the hurry clip below plays once a second.
        // Fractions are cut off, so it starts at 5.9 s left.
        if (shownSeconds == seconds) return;
        shownSeconds = seconds;
        string time = Util.FormatTimeToMinutes(seconds);
        Util.SetText(txt_time, time);
        Util.SetText(txt_timeOutline, time);
        if (seconds > Hurry || txt_time == null) return;
        txt_time.Color = hurryColor;
        txt_time.GetComponent<ClipPlayer>()?.Play("battle_hurry");
    }

    /// <summary>The player's stars beside those of his strongest rival: they decide when time is over.</summary>
    void WriteStars(BattleEntity world)
    {
        if (BattleEntity.Self is not { } own) return;
        CarEntity? rival = null;
        foreach (var car in world.totalCarLst)
            if (car != own && !car.IsDead && (rival == null || car.match.starNum > rival.match.starNum)) rival = car;
        // With no living rival the last figures stay as they are.
        if (rival == null) return;
        bool isAhead = own.match.starNum >= rival.match.starNum; // as many are enough
        Util.SetTextWithColor(txt_ownStars, own.match.starNum.ToString(), isAhead ? aheadColor : Color.White);
        Util.SetTextWithColor(txt_rivalStars, rival.match.starNum.ToString(), isAhead ? Color.White : aheadColor);
        Write(txt_rival, "他", rival.runtime.playerGroup);
    }

    void ShowKill(in KillData kill)
    {
        Util.SetActive(img_tips, true);
        Write(txt_killer, kill.KillerName, kill.KillerGroup);
        Write(txt_dead, kill.DeadName, kill.DeadGroup);
        img_tips!.Play("battle_tips");
    }

    void CountOwnKill()
    {
        ownKills++;
        Util.SetText(txt_kills, ownKills.ToString());
        Find<ClipPlayer>("panel_top/kills_bg/kills_boom")?.Play("battle_scored");
        // Once the match is over the label belongs to the last words, so a late kill only raises
        // the number.
        if (!isGameOver) Shout(KillShouts[Math.Min(ownKills, KillShouts.Length) - 1]);
    }

    void Shout(string words, string clip = "battle_shout")
    {
        if (!Setting.config.showBattleUI || txt_shout == null) return;
        Util.SetActive(txt_shout, true);
        Util.SetText(txt_shout, words);
        txt_shout.GetComponent<ClipPlayer>()?.Play(clip);
    }

    /// <summary>Where the stick is shown, and how far it reaches; none while it is hidden.</summary>
    public (Vector2 Place, float Reach)? Stick => img_joystick is { Object.ActiveSelf: true } stick ? (touchPos, stick.Rect.Size.X / 2) : null;

    /// <summary>How far down the clock, the kill line or large words reach that are to be read now, from the upper edge of the screen.</summary>
    public float ToldHeight
    {
        get
        {
            // Tested from the longest reach to the shortest, 460, 330, 310, 230, so the first
            // match covers those after it.
            if (txt_shout?.GetComponent<ClipPlayer>() is { IsPlaying: true }) return ShoutHeight;
            if (img_tips is { IsPlaying: true }) return KillHeight;
            if (txt_timeOutline is not { Object.ActiveSelf: true }) return 0;
            return txt_rule is { IsPlaying: true } ? RuleHeight : ClockHeight;
        }
    }

    /// <summary>In the colour of the driver's group; a dark one has a light rim, as the banner is dark.</summary>
    static void Write(Text? label, string name, int group)
    {
        var color = DefineConstant.ColorOf(group, DefineConstant.UI_NAME_COLOR);
        Util.SetTextWithColor(label, name, color);
        // The sum weighs brightness: pure yellow gives 0.9 and gets the dark rim, pure blue gives
        // 0.1 and gets the white one.
        if (label != null) label.OutlineColor = 0.3f * color.R + 0.6f * color.G + 0.1f * color.B > 0.5f ? darkRim : Color.White;
    }

    // ---- the end

    static IEnumerator FinishMatch(BattleEntity world)
    {
        var runtime = world.runtime;
        // A place among the first three counts as won whatever the result was. This must precede
        // the notes below, since Advice reads the result too.
        if (runtime.rank <= WinningRank) runtime.result = BattleRuntimeComponent.Won;
        // The next scene clears the world: what is shown later is noted now.
        var (result, rank, isTrial, advice) = (runtime.result, runtime.rank, world.carTrial, Advice(world));
        Data.OnBattleEnd(result, rank, runtime.time);
        // The reward may lift him to the next league: the reports are about the one that he played in.
        var (league, time) = (Tables.cupRankCofnig.GetRankConfigItem(false, -1)?.id, runtime.time);
        var reward = Data.RewardMatch(rank);
        yield return Wait.Seconds(ResultDelay);
        BattleManager.KeepPictureUntil<UIGameOver>();
        // No wait follows the hiding of this window, so the report and the result screen still
        // come in the same step.
        foreach (string window in (string[])[DefineUIName.UI_BATTLE_CONTROL, DefineUIName.UI_HP_BAR, DefineUIName.UI_PLAYER_INFO])
            Hide(window);
        Report(world.statsData, result, rank, time, league);
        UIGameOver.Open(result, rank, isTrial, reward, advice);
    }

    /// <summary>What would have helped him: the text for a low place.</summary>
    internal static int Advice(BattleEntity world) => world.statsData.player switch
    {
        { IsDead: false } => world.runtime.result == BattleRuntimeComponent.Lost ? BattleManager.LostByAbsence : CountStars,
        { } own when !world.IsInSide(own.position) => LeaveTheEdge,
        { HaveEmptySeat: true } => FillTheCar,
        _ => FleeAndRepair,
    };

    static void Report(BattleStatsComponent stats, int result, int rank, float time, int? league)
    {
        var sdk = Global.SDKManager;
        // Rounded up to full steps of 30: 61 s is reported as 90, 60 s as 60.
        int level = stats.aiLevelCfg?.id ?? 0, duration = (int)MathF.Ceiling(time / DurationStep) * DurationStep;
        sdk.SendEvent("finish_fight", new()
        {
            ["car_id"] = stats.player?.config?.id ?? 0, ["buff_id"] = stats.playerCombo, ["finish_level"] = rank, ["fight_time"] = time,
            ["kill_Ai_num"] = stats.playerKillNum, ["ai_Kill_num"] = stats.aiKillNum, ["ai_level"] = level, ["fix_time"] = stats.fixTime,
            ["change_num"] = stats.changeNum, ["add_num"] = stats.addNum,
        });
        sdk.SendEvent("BATTLE_OVER", "");
        sdk.SendEvent("BATTLE_OVER_RNAK", rank);
        if (result == BattleRuntimeComponent.OutOfTime && !string.IsNullOrEmpty(stats.playerCombo)) sdk.SendEvent("BATTLE_BUFF", stats.playerCombo);
        sdk.SendEvent("BATTLE_DURATION", duration);
        // Without a league the part before the underscore is empty, as in "_90".
        sdk.SendEvent("BATTLE_CUP_N_DURATION", $"{league}_{duration}");
        sdk.SendEvent("BATTLE_AI_LEVEL", $"{level}_{result}");
    }
}
