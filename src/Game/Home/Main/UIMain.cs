/*
 * Runs the home screen: AwakeImpl wires the buttons and counters once, and after that they are
 * repainted when a refresh arrives or the data reports a change. OnShow decides what greets the
 * player: an offline offer or else an ad, then rewards, then the next step or a trial. The static
 * Open, CheckGuide and CheckBoxes reach the window by packing named parameters, which OnShow and
 * RefreshImpl read back. UpdateImpl drives the box, the crew's calls and the duck. OnHide closes
 * what lies over home, while OnDestroyImpl takes back the callbacks registered in AwakeImpl.
 */
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;
using SDK;

namespace Game;

/// <summary>The home screen. Here: its controls, its life and its counters.</summary>
public sealed partial class UIMain : UIGameLoadModelWindow
{
    /// <summary>
    /// An inclusive limit: with 9 soldiers the Tips object is hidden, with 10 it stays as the
    /// layout has it.
    /// </summary>
    const int FewSoldiers = 9;
    /// <summary>What opens over home, also by itself.</summary>
    static readonly string[] overHome =
    [
        DefineUIName.UI_GAME_LEVEL_ROAD, DefineUIName.UI_GAME_CAR_TRIAL, DefineUIName.UI_GAME_PLAYER_INFO,
        DefineUIName.UI_GAME_CAR_INFO, DefineUIName.UI_CAR_SELECT, DefineUIName.UI_MODE_SELECT, DefineUIName.UI_SETTING, DefineUIName.UI_LOGIN_PRIZE,
        DefineUIName.UI_GET_KEY, DefineUIName.UI_GAME_BOXREWARDS,
    ];

    Image? levelIcon, boxFillAmount, go;
    SceneObject? modelSelect, carSelect, box, offline_panel;
    /// <summary>The start button starts a battle; else its first tap shows what can be chosen.</summary>
    bool boot;
    RawImage? carImage, modeImage;
    Text? carName, modeName, userNameText, txt_gm;
    /// <summary>
    /// sinceBoxCheck counts up by the frame time; audioTime counts down and is due below zero.
    /// </summary>
    float sinceBoxCheck, audioTime;
    /// <summary>
    /// The running cup count, kept so that RefreshCup can stop it before writing a new number.
    /// </summary>
    Tween? counting;

    static UIManager Windows => Global.UIManager;

    static void HideGuide() => Hide(DefineUIName.UI_GUIDE);

    /// <param name="isStart">The game has just started.</param>
    public static void Open(bool isStart) =>
        Show(DefineUIName.UI_GAME_MAIN, isStart ? UIParam.Require("start_game", true) : null);
    /// <param name="rewards">They fly to their counters.</param>
    public static void Open(List<GameReward> rewards, bool fromBattle)
    {
        var param = UIParam.Require("rewards", rewards);
        // Pushed only when true, because OnShow tests whether the parameter is there and not its
        // value.
        if (fromBattle) param.Push("frombattle", true);
        Show(DefineUIName.UI_GAME_MAIN, param);
    }

    /// <summary>Something has changed that the next lesson, the line-up or the boxes depend on.</summary>
    public static void CheckGuide(bool hasNewSoldier = false, bool hasNewBox = false) =>
        Refresh(DefineUIName.UI_GAME_MAIN,
            UIParam.Require("checkGuide", true, "refreshPlayer", hasNewSoldier, "refreshBox", hasNewBox));
    /// <summary>
    /// Sends refreshBox alone, so RefreshImpl skips the guide and the crew but still redraws car,
    /// mode, name and red point.
    /// </summary>
    public static void CheckBoxes() => Refresh(DefineUIName.UI_GAME_MAIN, UIParam.Require("refreshBox", true));

    protected override void AwakeImpl()
    {
        audioTime = GameRandom.Range(5f, 10f);
        ShowRedPoints();
        Util.SetBehaviourEnable(Find<Image>("Battle/RedPoint"), UIGameMerge.CheckPeopleWaitMerge());

        OnClick("Middle/StartGame", OnStartClicked);
        OnClick("Battle", OnMergeClicked);
        OnClick("FixStation", OnFixClicked);
        OnClick("Box/Box", OnBoxCaveClicked);
        OnClick("CupBtn", () => OnCupBtnClick(0));
        OnClick("BgBtn", OnBgBtnClick);
        OnClick("Top/Right/DuckMaster/DuckIcon", OnDuckMasterClick);
        OnClick("Middle/CarSelect", OnCarSelectClicked);
        OnClick("Middle/ModeSelect", OnModeSelectClicked);
        OnClick("Top/UserInfo/UserNamgBg", OnSettingClick);
        OnClick("Top/WkBtn", QTVCanvas.Show);
        // The button is wired in any case but visible only while a root URL is configured.
        SetActive("Top/WkBtn", QTVDef.RootUrl.Length > 0);
        btn_RemoteAPk = OnClick("Top/Right/RemoteAPk", RemoteAPk);
        btn_LoginPrize = OnClick("Top/Right/LoginPrize", OnLoginPrize);

        userNameText = Find<Text>("Top/UserInfo/UserNamgBg/UserNameText");
        diamondText = Find<Text>("Top/DiamondContainer/DiamondText");
        goldText = Find<Text>("Top/GoldContainer/GoldText");
        cups = Find<Text>("CupBtn/CupsText");
        (carImage, modeImage) = (Find<RawImage>("Middle/CarSelect/CarIcon"), Find<RawImage>("Middle/ModeSelect/ModeIcon"));
        (carName, modeName) = (Find<Text>("Middle/CarSelect/Text"), Find<Text>("Middle/ModeSelect/Text"));
        txt_gm = Find<Text>("txt_gm");
        offline_panel = Find("offline_panel");
        duckBtn = Find("Top/Right/DuckMaster");
        duckBgLight = Find("Top/Right/DuckMaster/Light");
        duckCDTxt = Find<Text>("Top/Right/DuckMaster/Text");

        go = Find<Image>("Middle/StartGame/Go");
        (modelSelect, carSelect) = (Find("Middle/ModeSelect"), Find("Middle/CarSelect"));
        Util.SetActive(modelSelect, false);
        Util.SetActive(carSelect, false);
        if (Setting.config.enableGM)
        {
            SetActive("GM", true);
            OnClick("GM", OnGMClick);
        }
        // -1 asks for the present number of cups; nothing counts up while the window is being
        // built.
        RefreshCup(-1, false);
        if (Data.players.Count <= FewSoldiers) SetActive("Tips", false);
        // Filled by hand, so that gold and diamonds show a number even if no change is reported.
        OnGoldChanged(true);
        OnDiamondChanged(true);
        RefreshName();
        RefreshCarAndMode();
        // These three registrations, and the one on OfflinetoShowPanel below, have their
        // counterparts in OnDestroyImpl. Change them in pairs, or a destroyed window goes on being
        // called.
        Data.RegisterOnGoldChangedCallback(OnGoldChanged);
        Data.RegisterOnDiamondChangedCallback(OnDiamondChanged);
        Data.RegisterCupChangedCallback(OnCupChanged);
        Global.MainUIPosManager.RefrehPlayer(false);

        box = Find("Box");
        boxFillAmount = Find<Image>("Box/Progress/Front");
        CheckBoxState();
        Util.SetActive(go, false);
        Util.SetActive(txt_gm, Setting.config.enableGM);
        GameRespones.OfflinetoShowPanel += ShowOffLinPanel;
    }

    void ShowRedPoints() => Util.SetBehaviourEnable(Find<Image>("FixStation/RedPoint"), UIGameCarFix.CheckCarWaitMerge());

    public override void OnShow()
    {
        // Without a handler the answer is null and counts as not offered; a handler that returns
        // true keeps the ad away.
        bool isOffered = GameRespones.OfflinetoShowPanel?.Invoke() ?? false;
        // Zero stands for not set yet, so the server time is stored here once and a value already
        // present is kept.
        if (Data.Gametime == 0) Data.Gametime = (long)Global.ServerTime;
        if (!isOffered)
            Global.SDKManager.ShowFullScreenAd(AdsPosType.Pos1, "VIDEO_INSERT", (_, result) =>
            {
                Global.SDKManager.SendEvent("video_insert", new() { ["video_location"] = "insert_OnMainUIShow" });
                Log.Info("ruslut" + result);
            }, false, TryGetParam("frombattle", out object _));
        Hide(DefineUIName.UI_GAME_TOP);
        // Before the first match there is nothing but the way to it.
        if (!Data.GetGuideStatus(EGuideType.FirstFight) && Data.BattleTotalNum == 0)
            for (int i = 0; i < Object.ChildCount - 1; i++)
                if (Object.GetChild(i) is { Name: not "Middle" } child) child.SetActive(false);
        ShowSideButtons();
        // ShowRewards runs first in every case. If it returns false, or the game has just started,
        // the chain ends here; otherwise OfferTrial gets its turn only when ShowNext had nothing
        // to show.
        if (!ShowRewards() || TryGetParam("start_game", out object _)) return;
        if (!ShowNext()) OfferTrial();
    }

    public override void RefreshImpl()
    {
        // These three run whatever the parameters are, so a window that changed the car or the
        // name only has to call CheckGuide for home to follow.
        RefreshCarAndMode();
        RefreshName();
        ShowRedPoints();
        // Each flag must be present and true. CheckGuide sends all three names, so a plain
        // CheckGuide() arrives as true, false, false and touches neither the crew nor the boxes.
        if (TryGetParam("checkGuide", out bool guide) && guide) CheckGuideUI();
        if (TryGetParam("refreshPlayer", out bool players) && players) Global.MainUIPosManager.RefrehPlayer(true);
        if (TryGetParam("refreshBox", out bool box) && box) CheckBoxState();
    }

    protected override void UpdateImpl()
    {
        UpdateBox();
        sinceBoxCheck += Clock.Delta;
        audioTime -= Clock.Delta;
        if (audioTime < 0)
        {
            // The countdown restarts even when home is covered, so a call that falls due then is
            // dropped and not made up for later.
            audioTime = GameRandom.Range(5, 10);
            if (IsInFront) Global.MainUIPosManager.RandomAudio(); // nobody calls from behind the title or another window
        }
        UpdateDuck();
    }

    public override void OnHide()
    {
        // The guide is not among overHome, so it has to be closed separately.
        HideGuide();
        foreach (string window in overHome) Hide(window); // one that is just opening would stay over the next room, or over a match
        Windows.DropConfirms();
        StopDuck();
        // Not when the window is destroyed: its successor may be there before.
        Global.MainUIPosManager.HidePlayer();
    }

    protected override void OnDestroyImpl()
    {
        // Done before the look at Data, because this static delegate must let go of the window
        // even when the player data is already gone.
        GameRespones.OfflinetoShowPanel -= ShowOffLinPanel;
        if (Data is not { } data) return;
        data.UnRegisterOnGoldChangedCallback(OnGoldChanged);
        data.UnRegisterOnDiamondCallback(OnDiamondChanged);
        data.UnRegisterCupChangedCallback(OnCupChanged);
    }

    public override void OnGetFocus()
    {
        // Read once per focus and handed to both, so that the duck button and the login prize rest
        // on the same answer.
        isDuckShow = Data.CanShowDuck;
        Util.SetActive(duckBtn, isDuckShow);
        ShowLoginPrize(isDuckShow);
    }

    // ---- counters. Rewards that are on their way count up to the new number by themselves.

    void OnGoldChanged(bool refresh) { if (refresh) Util.SetText(goldText, Data.gold); }
    void OnDiamondChanged(bool refresh) { if (refresh) Util.SetText(diamondText, Data.diamond); }
    void OnCupChanged(bool refresh) { if (refresh) Util.SetText(cups, Data.cup); }

    /// <param name="cup">The number to show; -1 the present one.</param>
    public void RefreshCup(int cup, bool playAnim)
    {
        // To animate, pass the old number: with cup 100 and Data.cup 120 the text starts at 100
        // and playAddCupAnim adds 20. If Data.cup is not above cup, the number is set without
        // counting.
        int shown = cup == -1 ? Data.cup : cup;
        // A count still running would overwrite the new text with its own next step.
        counting?.Stop();
        Util.SetText(cups, shown);
        levelIcon = Find<Image>("CupBtn/LevelIcon");
        // Both rows are looked up with -1 and not with cup, so the number shown may lie below the
        // start of the rank; ShowCupProgress clamps that to an empty bar.
        var (rank, next) = (Tables.cupRankCofnig.GetRankConfigItem(false, -1), Tables.cupRankCofnig.GetRankConfigItem(true, -1));
        if (rank != null)
        {
            Util.SetSpriteNativeSize(DefineAtlasName.ICON_UI_SUB, levelIcon, rank.rankIcon);
            SetText("CupBtn/LevelName", LanguageConfig.GetValue(rank.rankName) + LanguageConfig.GetValue(rank.levelName));
        }
        ShowCupProgress(shown, rank, next);
        if (cup != -1 && playAnim && Data.cup > cup) playAddCupAnim(Data.cup - cup);
    }

    void ShowCupProgress(int shown, CupRankConfigItem? rank, CupRankConfigItem? next)
    {
        if (rank == null || Find<Image>("CupBtn/Progress/ProgressFront") is not { } bar) return;
        // The share of the way from this rank to the next: with ranks at 100 and 200, 150 cups
        // give 50 / 100 = 0.5. A missing next rank, or one that does not lie higher, gives a full
        // bar and avoids dividing by zero. The cast keeps the division from being cut to whole
        // numbers.
        bar.FillAmount = next == null || next.cupCount <= rank.cupCount
            ? 1 : Math.Clamp((float)(shown - rank.cupCount) / (next.cupCount - rank.cupCount), 0, 1);
    }

    void playAddCupAnim(int cup)
    {
        // The start is read back from the text that RefreshCup has just written; text that is no
        // number makes it 0.
        int.TryParse(cups?.Content, out int from);
        // No count from zero upwards can equal -1, so the first step is written too, even when it
        // is 0.
        int last = -1;
        counting = Tween.Value(Object, from, from + cup, 1, value =>
        {
            int now = (int)value;
            // Several frames can fall on the same whole number; only a new one is worth a text
            // change and two table lookups.
            if (now == last) return;
            last = now;
            Util.SetText(cups, now);
            // The ranks are looked up for the number now shown, so the bar starts afresh when the
            // count passes into a new rank.
            ShowCupProgress(now, Tables.cupRankCofnig.GetRankConfigItem(false, now), Tables.cupRankCofnig.GetRankConfigItem(true, now));
        });
    }

    void RefreshName() => Util.SetText(userNameText, Data.userName);

    void RefreshCarAndMode()
    {
        // A car without a table row leaves the former picture and name in place, and the mode is
        // still brought up to date.
        if (Tables.carConfig.GetItem(Data.lastSelectCar) is { } car)
        {
            Util.SetTexture(carImage, "data/textures/car/" + car.icon + ".png");
            Util.SetText(carName, LanguageConfig.GetValue(car.name));
        }
        if (Tables.modeConfig.GetItem(Data.lastSelectMode) is not { } mode) return;
        Util.SetTexture(modeImage, "data/textures/mode/" + mode.icon + ".png");
        Util.SetText(modeName, LanguageConfig.GetValue(mode.name));
    }

    // ---- where rewards fly to

    static Vector3 PlaceOf(Component? text, int sibling, float lower) =>
        text?.Object.Parent is { } counter && counter.ChildCount > sibling ? counter.GetChild(sibling).Position - new Vector3(0, lower, 0) : default;

    /// <summary>
    /// Takes child 1 of the text's parent and goes 0.1 lower. Without the text, or with fewer than
    /// two children there, the result is the zero vector.
    /// </summary>
    public override Vector3 GetDiamondPos() => PlaceOf(diamondText, 1, 0.1f);
    public override Vector3 GetGoldPos() => PlaceOf(goldText, 1, 0.1f);
    public override Vector3 GetLevelIconPos() => levelIcon?.Object.Position ?? default;
    public override Vector3 GetCupPos() => PlaceOf(cups, 0, 0.2f);
    /// <summary>
    /// The offset is taken off even without a box, which then gives (0, -0.2, 0).
    /// </summary>
    public override Vector3 GetBoxPos() => (box?.Position ?? default) - new Vector3(0, 0.2f, 0);
}
