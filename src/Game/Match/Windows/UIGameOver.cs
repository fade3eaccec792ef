/*
 * Fills the result window of a match from the parameters that Open packs: title and colours by
 * place, rewards, car and crew on their stage, and the boxes. AwakeImpl looks up the nodes, then
 * OnShow does the rest in a fixed order. It unpacks the reward into fields before PlayEntry and
 * ShowBoxes, because both read rewardBox or slot from there. Models load asynchronously, so their
 * pictures stay disabled until the model is in place. Delayed steps are coroutines made by Later
 * and started with Run.
 */
using System.Collections;
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>The result of a match: place, cups, gold and box. Here: what is shown.</summary>
public sealed partial class UIGameOver : UIGameLoadModelWindow
{
    const float TwoCards = 163;
    /// <summary>Matches before he is told of full boxes, is given advice, and is asked for a rating.</summary>
    const int FirstBattles = 2, BattlesBeforeAdvice = 5, BattlesBeforeRating = 2;
    /// <summary>
    /// TopBox is the box id that gets no upgrade offer and is shown as the next box. From
    /// LowerPlaces on, all places share one look and the party is hidden.
    /// </summary>
    const int TopBox = 5, LowerPlaces = 4;
    /// <summary>
    /// The sound changes later than the look: places 4 and 5 have the lower look but still play the
    /// good sound.
    /// </summary>
    const int GoodPlaceSound = 3015, LowPlaceSound = 3016, LowestGoodPlace = 5;
    const float Dim = 0.6f;
    const float CrewSize = 11.5f, CarShare = 0.94f, WinnerFont = 220, LowerFont = 176;
    /// <summary>Their faces are seen, and their guns stay on the screen.</summary>
    const float CrewTurn = 225;

    /// <summary>
    /// Indexed by look - 1, as rims is, so both need LowerPlaces entries.
    /// </summary>
    static readonly Color[] rankColors = [Color.Parse("#9f4ab8"), Color.Parse("#efcc2a"), Color.Parse("#a3c4d2"), Color.Parse("#697878")];
    static readonly Color shade = Color.Parse("#3A1C8C");
    // Each colour stands out from the sky by a rim of its own.
    static readonly Color[] rims = [Color.White, Color.Parse("#7A2A00"), Color.Parse("#2B2350"), Color.White];

    ClipPlayer? animator;
    SceneObject? box, nextBox;
    Text? titleTxt, cupTxt, adCupTxt, goldTxt, notboxContent;
    int rewardCup, rewardBox, rewardGold;
    BoxInfo? slot;
    bool closed, isCarTrial;

    /// <summary>There was no place for this match's box.</summary>
    bool IsFull => slot == null && Data.isBoxFull;

    /// <summary>
    /// The place travels under the key "rank", and OnShow reads the same keys, so rename them in
    /// both. The advice is a text id for LanguageConfig.
    /// </summary>
    public static void Open(int result, int place, bool isTrial, MatchReward reward, int advice) =>
        Show(DefineUIName.UI_GAME_OVER,
            UIParam.Require("result", result, "rank", place, "carTrial", isTrial, "reward", reward, "advice", advice));

    protected override void AwakeImpl()
    {
        animator = GetComponent<ClipPlayer>();
        (box, nextBox) = (Find("box"), Find("btn_upgrade_reward/next_box"));
        titleTxt = Find<Text>("title");
        cupTxt = Find<Text>("cup_bg/txt_cup_num");
        goldTxt = Find<Text>("cup_bg/txt_gold_num");
        adCupTxt = Find<Text>("btn_cup/txt_cup_num");
        notboxContent = Find<Text>("notboxContent");
        BindButtons();
    }

    /// <summary>
    /// Null without a note or when the note has no child, so callers must check it.
    /// </summary>
    Text? SecondNote => notboxContent is { Object.ChildCount: > 0 } note ? note.Object.GetChild(0).GetComponent<Text>() : null;

    /// <summary>
    /// Undoes the dimming from OnShow, which would otherwise outlast the window.
    /// </summary>
    protected override void OnDestroyImpl() => Global.SetLightIntensity(1);

    /// <summary>For the window's animations.</summary>
    public void ShowCupAdBtn(bool show) => SetActive("btn_cup", show);

    public override void OnShow()
    {
        TryGetParam("carTrial", out isCarTrial);
        // A missing or too small place counts as first; 0 would give the index -1 into the colour
        // tables below.
        if (!TryGetParam("rank", out int place) || place < 1) place = 1;
        Util.SetActive(notboxContent, false);
        if (isCarTrial) LetBoxBeOpened();
        Global.SetLightIntensity(Dim);
        closed = false;

        SetActive("party", place < LowerPlaces);
        SetActive("winner", place == 1);
        // Place 2 gives look 2 and colour index 1; place 7 gives look 4 and index 3. The sticker
        // uses the place itself, so 7 loads the picture ending in 07.
        int look = Math.Min(place, LowerPlaces);
        var color = rankColors[look - 1];
        if (titleTxt != null)
            (titleTxt.FontSize, titleTxt.OutlineColor, titleTxt.BottomColor) =
                (place == 1 ? WinnerFont : LowerFont, rims[look - 1], Color.Lerp(color, shade, 0.25f));
        Util.SetTextWithColor(titleTxt, StringHelper.Format(LanguageConfig.GetValue(80000), place), color);
        foreach (string card in (string[])["cup_bg", "cup_bg/cup_bg", "shadow"])
            Util.SetTexture(Find<RawImage>(card), $"data/textures/result/car_fight_js_dk{look}.png");
        Util.SetTexture(Find<RawImage>("show/stage"), $"data/textures/result/stage_{look}.png");
        Util.SetTexture(Find<RawImage>("sticker"), $"data/textures/result/car_fight_bq_{place:D2}.png");
        ShowHeroes(place);

        if (!TryGetParam("reward", out MatchReward reward)) reward = Data.RewardMatch(place); // developers open it without a match
        (rewardCup, rewardGold, rewardBox, slot) = reward;
        Util.SetText(cupTxt, Signed(rewardCup));
        // The button names the total with the offered cups included: a reward of 10 with 20
        // offered reads +30.
        Util.SetText(adCupTxt, "+" + (rewardCup + GlobalConfig.OfferedCups));
        Util.SetText(goldTxt, "+" + rewardGold);

        int battles = Data.BattleTotalNum;
        // With too few matches played or no breaks left both offer buttons are destroyed, not
        // hidden, so every later lookup of them has to accept null.
        if (battles < GlobalConfig.BattlesBeforeOffers || !Breaks.AreLeft)
        {
            Find("btn_double_gold")?.Destroy();
            Find("btn_cup")?.Destroy();
            if (Find<UiRect>("btn_close") is { } close)
            {
                // Only X changes: the button moves to the middle of the space the offers leave and
                // keeps its height.
                close.AnchoredPosition = close.AnchoredPosition with { X = 0 };
                // Without any offer it is the one thing to press.
                if (battles <= GlobalConfig.NewerProtectTime || !Breaks.AreLeft) close.Size = new(600, 190);
            }
        }
        // Needs the reward fields and the outline colour of the title, both set above.
        PlayEntry(battles, color);
        ShowBoxes(battles);
        Global.PlayAudio(place <= LowestGoodPlace ? GoodPlaceSound : LowPlaceSound, false, null);
        // The saved flag keeps the request for a rating from being repeated after later wins.
        if (place == 1 && !Data.RateInAppStore && battles >= BattlesBeforeRating)
        {
            Global.SDKManager.RateInAppStore();
            Data.RateInAppStore = true;
        }
        if (place >= LowerPlaces && battles >= BattlesBeforeAdvice && TryGetParam("advice", out int advice)) Run(Later(0.95f, () => ShowTip(advice)));
        // Until the guide for the second fight is done, closed stays true for about a second, and
        // PointToClose sets it back once the guide is open.
        if (!Data.GetGuideStatus(EGuideType.SecondFight))
        {
            closed = true;
            Run(Later(1, PointToClose));
        }
    }

    /// <summary>
    /// Zero counts as a gain: 5 gives +5, 0 gives +0, -3 gives -3.
    /// </summary>
    static string Signed(long number) => number >= 0 ? "+" + number : number.ToString(System.Globalization.CultureInfo.InvariantCulture);

    /// <summary>
    /// Calling this does nothing by itself; the wait begins when the result is given to Run.
    /// </summary>
    static IEnumerator Later(float seconds, Action action)
    {
        yield return Wait.Seconds(seconds);
        action();
    }

    void PlayEntry(int battles, Color color)
    {
        // An upgrade is offered only below the top box, after the newcomers' time and while breaks
        // are left.
        bool mayUpgrade = rewardBox != TopBox && battles > GlobalConfig.NewerProtectTime && Breaks.AreLeft, isFull = IsFull;
        // Only test group A is told of full boxes. Others with full boxes get the plain entry
        // without an offer.
        bool tellsOfFullBoxes = !isCarTrial && isFull && battles > FirstBattles && Data.InsertABTest == EABTest.TestA;
        string entry;
        // A car trial comes first and ignores full boxes, since its box is shown in any case.
        if (isCarTrial) entry = mayUpgrade ? "CarTrialShow" : "CarTrialShowNoAd";
        else if (tellsOfFullBoxes) entry = "boxfull";
        else entry = mayUpgrade && !isFull ? "Show" : "ShowNoAd";
        if (tellsOfFullBoxes)
        {
            // Title and note share two colours: small letters read best as one on the other.
            foreach (var note in new[] { notboxContent, SecondNote })
                if (note != null) note.Color = color;
            if (Find<Image>("notboxBoard") is { } board && titleTxt != null) board.Color = titleTxt.OutlineColor;
            Run(Later(1, () => Util.SetActive(notboxContent, true)));
        }
        // The offer is reported only for the two entries that contain it; "boxfull" sends nothing
        // even when an upgrade would be allowed.
        if (entry is "Show" or "CarTrialShow") SendOffer("show", BoxOffer);
        animator?.Play(entry);
    }

    // ---- the car and its crew on their stage

    void ShowHeroes(int place)
    {
        var manager = Global.BattleManager;
        // Without a running battle the selected car stands in; with none selected the id is 0, and
        // a null row skips the picture.
        var car = manager.BattleEntity?.statsData.player?.config ?? Tables.carConfig.GetItem(Data.CurrentSelectedCar?.Id ?? 0);
        if (car != null && Tables.carShowConfig.GetItem(car.showId) is { } show && Find("show/car") is { } picture)
            UIGameCarBase.ShowCar(this, car, picture.GetComponent<UI3DEffect>(), picture.GetComponent<RawImage>(),
                (show.onUIDetailScale * CarShare, show.onUIDetailPos, show.onUIDetailRotation), "show_2", true, false);
        // Soldiers in the buffer come before the owned ones. Ids 7, 7, 9 give 7 and 9; a single id
        // is shown on both sides, because first and last are then the same; an empty list gives id
        // 0 twice.
        int[] crew = [.. manager.RandomIdBuffer.Concat(Data.players.Keys).Distinct().Take(2)];
        string pose = place < LowerPlaces ? DefineAnimName.ShowPlayerWin : DefineAnimName.ShowPlayerIdle2;
        // The negative X scale mirrors the right soldier, so that one turn angle serves both.
        if (Find("show/mirror") is { } mirror) mirror.LocalScale = new(-1, 1, 1);
        ShowSoldier("show/left", crew.ElementAtOrDefault(0), pose);
        ShowSoldier("show/mirror/right", crew.ElementAtOrDefault(crew.Length - 1), pose);
    }

    void ShowSoldier(string place, int id, string pose)
    {
        if (Tables.soldierConfig.GetItem(id) is not { } row || Find<UI3DEffect>(place) is not { } picture
            || picture.GetComponent<RawImage>() is not { } image) return;
        image.Enabled = false;
        var soldier = new ShowMergePlayerEntity(row);
        LoadModel<ShowPlayerRenderObject>(soldier, _ =>
        {
            soldier.ForcePlayAnim(pose, true);
            // The load may end after the picture is gone, so both are checked before use.
            if (soldier.RenderObject is not { } view || !picture.Exists()) return;
            picture.SetRenderObject(view.Object, new(0, -6.6f, 28.3f), false);
            (view.Object.LocalRotation, view.Object.LocalScale) = (MathExtra.Euler(0, CrewTurn, 0), new(CrewSize));
            image.Enabled = true;
        }, true, EEntityType.Player);
    }

    // ---- the boxes

    void ShowBoxes(int battles)
    {
        // A trial shows its box even when all slots are full. Otherwise the box card is hidden and
        // the remaining cards are moved by TwoCards.
        if ((!IsFull || isCarTrial) && battles >= GlobalConfig.BattlesBeforeBoxes)
        {
            RefreshBox();
            // The empty animation name makes ShowBox switch the animator off, so this box stands
            // still.
            ShowBox(nextBox, TopBox, new(0, -4, 9), new(0.5f, 0.6f, 0.5f), "");
            return;
        }
        Util.SetBehaviourEnable(Util.GetComponent<RawImage>(box), false);
        SetActive("shadow", false);
        SetActive("Text", false);
        // Two cards stand in the middle.
        if (Find<UiRect>("cup_bg") is { } cards) cards.AnchoredPosition = cards.AnchoredPosition with { X = -TwoCards };
    }

    public void RefreshBox() => ShowBox(box, rewardBox, new(0, -3, 9), new(0.5f), isCarTrial ? "idle_4" : "idle_3");

    void ShowBox(SceneObject? picture, int boxId, Vector3 position, Vector3 scale, string animation)
    {
        if (Util.GetComponent<UI3DEffect>(picture) is not { } view || Util.GetComponent<RawImage>(picture) is not { } image) return;
        image.Enabled = false;
        // An unknown box id leaves the picture disabled rather than showing an empty frame.
        if (Tables.boxConfig.GetItem(boxId) is null) return;
        var box = new BoxEntity(boxId);
        bool isLoaded = false;
        // Registered before the load begins, so a load that finishes at once is noticed too. Place
        // waits on the shared isLoaded.
        box.SetResourceLoadCallback(_ => isLoaded = true);
        box.LoadResource<BoxRenderObject>(EEntityType.Box);
        Run(Place());

        IEnumerator Place()
        {
            while (!isLoaded) yield return null;
            if (box.RenderObject is not { } model || !view.Exists()) yield break;
            if (animation.Length > 0) box.ForcePlayAnim(animation, true);
            else Util.SetBehaviourEnable(model.Object.GetComponentInChildren<Animator>(), false);
            view.SetRenderObject(model.Object, position);
            view.SetRotation(MathExtra.Euler(120, 100, 0));
            model.Object.LocalEuler = new(20, 180, 0);
            model.Object.LocalScale = scale;
            image.Enabled = true;
        }
    }

    // ---- hints

    void ShowTip(int text)
    {
        SetActive("title/Image", true);
        SetText("title/Image/Text", LanguageConfig.GetValue(text));
    }

    void PointToClose() => UIGuide.Open(guide =>
    {
        // Released only when the guide calls back, not when its opening is requested.
        closed = false;
        guide.PointAt(Find("btn_close"), Vector3.UnitY);
    });
}
