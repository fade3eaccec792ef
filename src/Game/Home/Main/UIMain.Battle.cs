/*
 * Takes the player from the start button to the battle's loading screen. The field boot tells
 * whether the side panels are out and the start button is shown: SlideOut sets it, a touch on the
 * background clears it, and only a press while it is set goes on to battle. If the boxes are full,
 * OfferDoubleUnlock asks first, with models drawn into the dialog. OpenTwoBoxes then collects the
 * rewards, shows them and comes back through OnStartClicked, which checks the room again.
 */
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;
using SDK;

namespace Game;

// The start button, and the offer to open two boxes when there is no room for another.
partial class UIMain
{
    const string LoadingPath = DefineUIName.UI_LOADING_BATTLE, DoubleUnlock = "VIDEO_BOX_DOUBLE_UNLOCK";
    const float Near = 70, Far = 300, SlideTime = 0.2f;
    const int Digger = 96, OpenEffect = 30;

    /// <summary>
    /// Filled by OfferDoubleUnlock and read by OpenTwoBoxes; an entry stays null when there was no
    /// box for it.
    /// </summary>
    readonly BoxEntity?[] boxs = new BoxEntity?[2];
    readonly EffectItem?[] effects = new EffectItem?[2];

    static void CompleteSlide(SceneObject? panel) => panel?.StopTweens();
    /// <summary>
    /// Moves along x only and keeps the other two coordinates. A missing panel gives null, which is
    /// why callers chain OnComplete with a question mark.
    /// </summary>
    static Tween? Slide(SceneObject? panel, float x) =>
        panel.Exists() ? panel.LocalMoveTo(panel.LocalPosition with { X = x }, SlideTime).Ease(Ease.OutBack) : null;

    void OnStartClicked()
    {
        // While the panels are in, a press only brings them out; it takes another press to start.
        if (!boot)
        {
            SlideOut();
            return;
        }
        Global.SDKManager.SendEvent("click_ui", new() { ["ui_id"] = 6 });
        // Reports just the first of the three opening fights that is not done yet.
        if (!Data.GetGuideStatus(EGuideType.FirstFight)) UIGuide.Report(0);
        else if (!Data.GetGuideStatus(EGuideType.SecondFight)) UIGuide.Report(2);
        else if (!Data.GetGuideStatus(EGuideType.ThirdFight)) UIGuide.Report(5);
        if (Data.isBoxFull) OfferDoubleUnlock();
        else StartBattle();
    }

    void SlideOut()
    {
        boot = true;
        // Running slides are stopped first, or an old one would go on moving a panel that is about
        // to be put back at its starting place.
        CompleteSlide(modelSelect);
        CompleteSlide(carSelect);
        Util.SetActive(modelSelect, true);
        Util.SetActive(carSelect, true);
        modelSelect?.SetLocalPositionX(Near);
        carSelect?.SetLocalPositionX(-Near);
        Slide(modelSelect, Far);
        // Set before any later CheckGuideUI, which would otherwise pull the panels' state back and
        // point at the start button again.
        Data.SetGuideStatus(EGuideType.StartUp, true);
        HideGuide();
        // The finger waits for the end of the slide, so that it points at where the panel comes to
        // rest.
        Slide(carSelect, -Far)?.OnComplete(() =>
        {
            if (!Data.GetGuideStatus(EGuideType.ChooseCar) && Data.cars.Count >= 2) UIGuide.Open(guide => guide.PointAt(carSelect, new(0, 1, 0)));
        });
        Util.SetActive(go, true);
    }

    void OnBgBtnClick()
    {
        Global.MainUIPosManager.OnTouch(UiInput.PointerPosition);
        // With a single car the panels stay as they are; the touch itself has been passed on
        // already.
        if (!boot || Data.cars.Count <= 1) return;
        boot = false;
        CompleteSlide(modelSelect);
        CompleteSlide(carSelect);
        Slide(modelSelect, Near)?.OnComplete(() => Util.SetActive(modelSelect, false));
        // The guide is chosen only after the panel is inactive, because ChooseGuide reads its
        // ActiveSelf to decide whether to point at it.
        Slide(carSelect, -Near)?.OnComplete(() =>
        {
            Util.SetActive(carSelect, false);
            CheckGuideUI();
        });
        Util.SetActive(go, false);
        if (!Data.GetGuideStatus(EGuideType.ChooseCar)) HideGuide();
    }

    /// <summary>The loading screen takes over.</summary>
    public static void StartBattle()
    {
        HideGuide();
        // The picture is kept before the main window goes, and the loading screen is instantiated
        // last.
        BattleManager.KeepPictureUntil<UILoadingBattle>();
        Hide(DefineUIName.UI_GAME_MAIN);
        ResourceManager.Instance.LoadSync(LoadingPath, static (_, info) => info.Instantiate(Windows.UiCanvas)?.GetOrAddComponent<UiRect>().Stretch());
    }

    // ---- no room for boxes

    void OfferDoubleUnlock()
    {
        var root = new SceneObject("boxes");
        var view = new ConfirmParam.RenderObjectInfo
        {
            renderObject = root, position = new(0, -1, 40), size = new(1000, 400), rotation = new(-20, 0, 0), scale = Vector3.One, isPerspective = true,
            fieldofView = 24, cameraRotation = new(20, 0, 0), showShadow = true, shadowSize = new(300, 70), shadowPosition = new(0, -110),
        };
        Refresh(DefineUIName.UI_CONFIRM, UIParam.Require("renderObjectInfo", view));
        for (int i = 0; i < boxs.Length && i < Data.boxCount; i++)
        {
            // A copy for the callback, which may run after the loop has moved on. It places the
            // models side by side: 0 gives x = -8, 1 gives x = 8.
            int at = i;
            var box = boxs[i] = new BoxEntity(Data.boxDatas[i].BoxId);
            LoadModel<BoxRenderObject>(box, _ => Arrange(box, root, DefineAnimName.BoxIdle[3], 0.6f, new(at * 16 - 8, -1, -5)), false, EEntityType.Item);
        }
        if (Tables.soldierConfig.GetItem(Digger) is { } row)
        {
            var digger = new ShowBoxOldManPlayerEntity(row);
            LoadModel<ShowPlayerRenderObject>(digger, _ => Arrange(digger, root, "idle_2", 0.8f, new(0, -3.6f, -5)), false, EEntityType.Player);
        }

        // One group has to make room first: for as long as there are breaks that pay it.
        bool canOpen = Breaks.AreLeft, canStart = Data.InsertABTest == EABTest.TestA || !canOpen;
        Windows.ShowConfirm(new ConfirmParam
        {
            content = LanguageConfig.GetValue(10065), title = LanguageConfig.GetValue(10070),
            orangeConfirmContent = LanguageConfig.GetValue(canStart ? 10078 : 10067),
            orangeConfirmDescription = canStart ? LanguageConfig.GetValue(10079) : null,
            orangeConfirmCallback = () =>
            {
                if (canStart) StartBattle();
                Hide(DefineUIName.UI_CONFIRM);
            },
            blueConfirmContent = "<size=65>" + LanguageConfig.GetValue(10066) + "</size>", blueConfirmDescription = LanguageConfig.GetValue(10076),
            blueContentLineSpacing = 0.5f,
            blueConfirmCallback = WatchForDoubleUnlock,
            blueWidth = 600, orangeWidth = 550, blueHeight = 200, orangeHeight = canStart ? 195 : 0, hideBlue = !canOpen,
            showRawImage = true, renderObjectInfo = view, isBlueAdIcon = true, lateClose = true,
        });
        Global.SDKManager.SendEvent("box_full", []);
        if (canOpen) Breaks.Report("show", DoubleUnlock);
    }

    static void Arrange(AnimEntity entity, SceneObject root, string anim, float scale, Vector3 place)
    {
        // A model can finish loading after the dialog and its root are gone; then nothing is
        // placed.
        if (entity.RenderObject is not { } view || !root.Exists()) return;
        entity.ForcePlayAnim(anim, false);
        // The parent comes first, since the place, turn and scale that follow are local to it.
        view.Object.SetParent(root, keepWorldPlace: false);
        (view.Object.LocalPosition, view.Object.LocalEuler, view.Object.LocalScale) = (place, new(0, 180, 0), new(scale));
        view.Object.SetLayer(DefineLayer.Default);
    }

    void WatchForDoubleUnlock()
    {
        Breaks.Report("click", DoubleUnlock);
        // The first callback opens the boxes, the second only closes the dialog and leaves the
        // player at home.
        Breaks.Offer(null, AdsPosType.Pos1, DoubleUnlock, OpenTwoBoxes, static () => Hide(DefineUIName.UI_CONFIRM));
    }

    void OpenTwoBoxes()
    {
        Global.SDKManager.SendEvent(DoubleUnlock, (string?)null);
        Breaks.Report("finish", DoubleUnlock);
        for (int i = 0; i < boxs.Length; i++)
        {
            // Only the show depends on a loaded model. The boxes that are really opened are picked
            // from the data below, so a missing model costs no reward.
            if (boxs[i] is not { RenderObject: { } view } box) continue;
            box.ForcePlayAnim(DefineAnimName.BoxOpen, false);
            effects[i] = Effects.Show(OpenEffect, view.Object.Position + new Vector3(0, 3, 0), layer: DefineLayer.Default);
        }
        // ToList fixes the choice before OpenBox runs. The ids and the rewards are both built from
        // it, so entry n of one list belongs to entry n of the other, whatever OpenBox does to
        // boxDatas.
        var opened = Data.boxDatas.Where(static box => box.BoxId > 0).Take(boxs.Length).ToList();
        List<int> ids = [.. opened.Select(static box => box.BoxId)];
        List<List<BoxReward>> rewards = [.. opened.Select(Data.OpenBox)];
        // The delay leaves time for the opening animation. It runs on the shared controller and
        // not on this window, so the dialog and the effects are cleared first and only then is it
        // checked whether the window still exists.
        CoroutineController.Instance.DelayDoAction(1, () =>
        {
            Hide(DefineUIName.UI_CONFIRM);
            for (int i = 0; i < effects.Length; i++)
            {
                Global.EffectManager.RemoveEffect(effects[i]);
                effects[i] = null;
            }
            if (!this.Exists()) return; // what was in the boxes is saved already
            // When the rewards lead to no other scene, the start is tried again: it goes to
            // battle, or repeats the offer if the boxes are still full.
            UIGameBoxRewards.Open(rewards, ids, changesScene =>
            {
                if (changesScene) Hide(DefineUIName.UI_GAME_MAIN);
                else if (this.Exists()) OnStartClicked();
            });
        });
    }
}
