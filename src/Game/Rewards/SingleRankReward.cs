/*
 * Draws one entry of the cup road and lets the player take its reward. Init stores the config
 * first, because the card's state, size, labels and picture are all derived from it; ShowState
 * then compares cups and picks the look. The picture or 3D model loads separately in
 * CoLoadRewardModel, started by Init or later by ShowModel, and each way of loading reports its
 * end through the same local Done. A click on a waiting card goes to ReceiveReward, which leaves
 * the actual taking to the callback given to Init. RefreshRewardBg redraws the state for a new
 * count of cups.
 */
using System.Collections;
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>One reward of the cup road: locked, waiting to be taken, or received.</summary>
public sealed class SingleRankReward : UIGameLoadModelWindow
{
    /// <summary>
    /// Endings of sprite names: LoadBgImage puts them behind the prefix of a Look, so a small card
    /// that waits uses "ui_zx_huang".
    /// </summary>
    const string Locked = "blue", Received = "hui", Receivable = "huang";
    const int ArriveSound = 3024, LowCar = 5;
    /// <summary>
    /// Patience is in unscaled seconds, so a paused or slowed game does not lengthen the wait for a
    /// model.
    /// </summary>
    const float BounceTime = 0.2f, Patience = 5, SoldierTop = 0.48f;
    /// <summary>Low, so that a car stands inside its card.</summary>
    static readonly Vector2 carPivot = new(0.556f, 0.336f);

    /// <summary>Takes all that can be taken from the road.</summary>
    /// <param name="playAnim">The rewards fly to their counters; else he is leaving for the cave, and has them at once.</param>
    /// <param name="isPutOff">He has been told that no chest fits in, and takes nothing yet.</param>
    public delegate void Receive(bool playAnim, bool isPutOff);

    /// <summary>What the kinds of rewards differ in.</summary>
    readonly record struct Look(string Sprite, Vector2 Size, int Flash, Vector2 FlashPlace, Vector2 FlashScale);

    /// <summary>
    /// The number after the size picks the light's prefab: a box has 2 and loads flash_2. The two
    /// vectors behind it are the light's place and its scale.
    /// </summary>
    static readonly Look small = new("ui_zx_", new(370, 141), 1, new(3.6f, 3), new(1.25f, 1.27f)),
        box = new("ui_bx_", new(470, 237), 2, new(1.6f, 11.2f), new(1.65f, 1.6f)), large = new("ui_js_", new(540, 294), 3, new(1, 5), new(1.9f));

    SceneObject? receiveIcon;
    Text? nextReward, unlockDescription, rewardName, rewardCup;
    Image? rewardBg, rewardImage, rankIcon;
    RawImage? rewardModel, flashModel;
    Receive? receiveCallback;
    CupRewardConfigItem config = new();
    /// <summary>
    /// loadComplete is true only if the last load ended in time; onLoading keeps a second load from
    /// starting beside the first.
    /// </summary>
    bool loadComplete, onLoading;

    public int Cups => config.cupCount;

    /// <summary>
    /// Null for a kind without a card; LoadBgImage then changes nothing, neither the sprite nor the
    /// entry's height.
    /// </summary>
    Look? Style => config.RewardType switch
    {
        ERankRewardType.Gold or ERankRewardType.Diamond => small,
        ERankRewardType.Box => box,
        ERankRewardType.RankIcon or ERankRewardType.Car or ERankRewardType.Player => large,
        _ => null,
    };

    /// <summary>
    /// Decides which of the two slots is used: rewardImage for a flat sprite, rewardModel for a
    /// rendered model. Loading, hiding and showing must all ask here, or they would switch
    /// different slots.
    /// </summary>
    bool HasPicture => config.RewardType is ERankRewardType.Gold or ERankRewardType.Diamond or ERankRewardType.RankIcon;

    /// <summary>
    /// Call it once for each instance: the labels are shifted relative to where they stand, so a
    /// second call would shift them again. completeCb is heard only with loadImmediately; a load
    /// that ShowModel starts later runs without it.
    /// </summary>
    public void Init(CupRewardConfigItem reward, bool isNext, Receive receiveCallback, int cupCount, Action? completeCb, bool loadImmediately)
    {
        (this.receiveCallback, config) = (receiveCallback, reward);
        ShowState(cupCount);
        if (loadImmediately) Run(CoLoadRewardModel(completeCb));
        Util.SetText(rewardCup, reward.cupCount);
        (string caption, float captionSize, float nameSize) = reward.RewardType switch
        {
            ERankRewardType.Car or ERankRewardType.Player => ("解锁：", unlockDescription?.FontSize ?? 36, 56f),
            ERankRewardType.RankIcon =>
                (LanguageConfig.GetValue(Tables.cupRankCofnig.GetConfigItemByRankId(reward.rewardId)?.rankName ?? 0) + "：", 40, 56),
            _ => ("获得：", unlockDescription?.FontSize ?? 36, 40),
        };
        string name = reward.GetRewardName();
        var gives = Data.RewardOf(reward);
        // RewardOf may give another kind than the config names. As long as the entry is not
        // received, the labels then announce the gold given in exchange; afterwards they show the
        // entry's own name again.
        bool hasItAlready = gives.rewardType != reward.RewardType && !Data.GetRankReward(reward.id).isReceive;
        if (hasItAlready) (caption, name, nameSize) = ("换成：", $"金币{gives.rewardCount}", 44);
        Util.SetText(unlockDescription, caption);
        Util.SetText(rewardName, name);
        if (unlockDescription != null) unlockDescription.FontSize = captionSize;
        if (rewardName != null) rewardName.FontSize = nameSize;
        // Beside the model, not before it.
        if (reward.RewardType is ERankRewardType.Car or ERankRewardType.Player or ERankRewardType.Box)
            foreach (var label in (ReadOnlySpan<Text?>)[unlockDescription, rewardName])
                if (label != null) label.Rect.AnchoredPosition += new Vector2(74, 0);
        if (reward.RewardType == ERankRewardType.RankIcon)
        {
            if (unlockDescription != null) unlockDescription.Rect.AnchoredPosition += new Vector2(56, -55);
            if (rewardName != null) rewardName.Rect.AnchoredPosition += new Vector2(56, -60);
            Util.SetActive(rankIcon, true);
        }
        // Compares with the highest cups ever reached, not with cupCount. With a record of 300, a
        // reward at 280 is not marked as next, even if the player has fallen back to 250.
        Util.SetActive(nextReward, isNext && Data.historyHighestCup < reward.cupCount);
    }

    // ---- state

    void ShowState(int cupCount)
    {
        // Being reached comes first: below the needed cups the card is locked, whatever the record
        // says. For a reward at 200 cups, 150 gives locked, 200 without a received record gives
        // waiting, and 200 with one gives received. A null record counts as not received.
        bool isReached = cupCount >= config.cupCount;
        bool isReceived = isReached && Data.GetRankReward(config.id) is { isReceive: true }, waits = isReached && !isReceived;
        Util.SetActive(flashModel, waits); // first: its light may be there at once, and needs the picture
        if (waits) LoadBgImage(Receivable);
        else LoadBgImage(isReceived ? Received : Locked);
        Util.SetActive(receiveIcon, isReceived);
        if (waits && rewardBg != null) Util.AddButtonClickEventListener(rewardBg.Object.GetOrAddComponent<Button>(), ReceiveReward, clear: true);
    }

    void LoadBgImage(string type)
    {
        // Without a look or a background there is nothing to size, and no light is loaded either.
        if (Style is not { } look || rewardBg == null) return;
        Util.SetSprite(DefineAtlasName.ICON_UI_MAIN, rewardBg, look.Sprite + type);
        rewardBg.Rect.Size = look.Size;
        // Half the card's height below the anchor, x unchanged: a small card of 141 gets y =
        // -70.5.
        rewardBg.Rect.AnchoredPosition = new(rewardBg.Rect.AnchoredPosition.X, -look.Size.Y / 2);
        // A soldier's entry is the highest: lower in it, the card stands beside its count of cups, not above it.
        if (config.RewardType == ERankRewardType.Player) rewardBg.Rect.AnchorMin = rewardBg.Rect.AnchorMax = new(0.5f, SoldierTop);
        // The entry itself takes its height from the road's own table of kinds, so that both agree
        // on the space it fills; its width stays.
        var rect = GetComponent<UiRect>()!;
        rect.Size = new(rect.Width, UIGameLevelRoad.KindHeight(config.RewardType));
        if (type == Receivable) LoadFlashModel(look);
    }

    /// <summary>
    /// Runs on after the call returns. The picture is enabled only at the end of the callback, when
    /// the light is inside and placed, so an empty picture is never switched on here.
    /// </summary>
    void LoadFlashModel(Look look) => ResourceManager.Instance.LoadAsync($"data/effects/flash_{look.Flash}.prefab", (_, info) =>
    {
        // The entry may have been destroyed while the prefab was loading; the loaded asset must
        // then be released here, as nothing else will use it.
        if (!flashModel.Exists()) { info.Release(); return; }
        if (info.Instantiate() is not { } flash) return;
        flash.Name = "flash";
        flashModel.Rect.AnchoredPosition = look.FlashPlace;
        flashModel.Object.LocalScale = new(look.FlashScale, 1);
        flashModel.GetComponent<UI3DEffect>()?.SetRenderObject(flash, Vector3.UnitZ);
        flash.LocalScale = new(10);
        (flashModel.Enabled, flashModel.Color) = (true, Color.White);
    });

    /// <param name="arrived">The climbing bar has just passed it.</param>
    public IEnumerator RefreshRewardBg(int cupCount, bool arrived)
    {
        // As an iterator it does nothing until it is run. The state is redrawn in either case;
        // only an arrival adds the sound and the bounce, and then it ends after 0.4 seconds, when
        // growing and shrinking are both over.
        ShowState(cupCount);
        if (!arrived || rewardBg == null) yield break;
        Global.PlayAudio(ArriveSound, false, null);
        rewardBg.Object.ScaleTo(1.1f, BounceTime).OnComplete(() => rewardBg.Object.ScaleTo(1, BounceTime));
        yield return Wait.Seconds(2 * BounceTime);
    }

    void ReceiveReward()
    {
        // A box that finds no room leaves the card as it is. The player's answer decides what the
        // callback hears: put off, or take everything without animation before leaving.
        if (config.RewardType == ERankRewardType.Box && Data.isBoxFull)
        {
            ShowBoxFull(
                later: () => receiveCallback?.Invoke(playAnim: false, isPutOff: true),
                beforeLeaving: () => receiveCallback?.Invoke(playAnim: false, isPutOff: false));
            return;
        }
        // Sets the received look directly instead of through ShowState, which would read the
        // record in Data before the callback has had its chance to change it.
        LoadBgImage(Received);
        Util.SetActive(flashModel, false);
        Util.SetActive(receiveIcon, true);
        receiveCallback?.Invoke(playAnim: true, isPutOff: false);
    }

    /// <summary>No room for a box: later, or to the cave to open one.</summary>
    public static void ShowBoxFull(Action later, Action beforeLeaving)
    {
        // Closing the dialog counts as "later", the same as the orange button. On the blue one
        // beforeLeaving must come first, so that the rewards are taken before the main window is
        // hidden and the battle state changes.
        Global.UIManager.ShowConfirm(new ConfirmParam
        {
            content = LanguageConfig.GetValue(60027),
            orangeConfirmContent = LanguageConfig.GetValue(60029), orangeConfirmCallback = later, cancelCallback = later,
            blueConfirmContent = LanguageConfig.GetValue(60028), blueConfirmCallback = () =>
            {
                beforeLeaving();
                Hide(DefineUIName.UI_GAME_MAIN);
                Global.BattleManager.ChangeState(EBattleState.BoxCave, null);
            },
        });
        // Sent whenever the dialog is asked for, whichever button is pressed later.
        Global.SDKManager.SendEvent("box_full", []);
    }

    // ---- what is to be won

    IEnumerator CoLoadRewardModel(Action? completeCb)
    {
        // A call during a running load ends at once, and its completeCb is not invoked.
        if (onLoading) yield break;
        onLoading = true;
        bool isLoaded = false;
        void Done() => isLoaded = true;
        Util.SetActive(rewardImage, HasPicture);
        Util.SetActive(rewardModel, !HasPicture);
        // Cases with a "when" also need their table rows. If a row is missing, the case does not
        // match and the default ends the wait at once.
        switch (config.RewardType)
        {
            case ERankRewardType.Gold: SetPicture(DefineAtlasName.ICON_UI_SUB, rewardImage, "icon_jinbi", Done); break;
            case ERankRewardType.Diamond: SetPicture(DefineAtlasName.ICON_UI_SUB, rewardImage, "icon_zuanshi", Done); break;
            case ERankRewardType.RankIcon when Tables.cupRankCofnig.GetConfigItemByRankId(config.rewardId) is { } rank:
                // The small icon has an empty callback: only the large picture decides when
                // loading is done.
                SetPicture(DefineAtlasName.ICON_UI_ICONS, rankIcon, rank.rankIcon, static () => { });
                SetPicture(DefineAtlasName.ICON_UI_ICONS, rewardImage, rank.matchMap, Done);
                if (rewardImage != null)
                    (rewardImage.Rect.AnchoredPosition, rewardImage.Object.LocalScale) = (rewardImage.Rect.AnchoredPosition - new Vector2(16, 0), new(0.85f));
                break;
            case ERankRewardType.Box when Tables.boxConfig.GetItem(config.rewardId) is { } row:
                if (rewardModel != null) rewardModel.Rect.Size = new(200, 200);
                rewardModel?.GetComponent<UI3DEffect>()?.SetOrthographic(true);
                LoadInPicture<BoxRenderObject>(new BoxEntity(row.id), EEntityType.Box, Placed(new(-0.3f, -4.5f, 5), new(5, 200, 0), 0.8f, "idle_3", Done));
                break;
            // Needs two rows, the car and its show data, which holds the base place, turn and
            // scale.
            case ERankRewardType.Car when Tables.carConfig.GetItem(config.rewardId) is { } car && Tables.carShowConfig.GetItem(car.showId) is { } show:
                LoadCar(car, show, Done);
                if (rewardModel != null)
                    (rewardModel.Rect.Pivot, rewardModel.Rect.AnchoredPosition) =
                        (carPivot, new(rewardModel.Rect.AnchoredPosition.X, car.id == LowCar ? -3 : 27));
                break;
            case ERankRewardType.Player when Tables.soldierConfig.GetItem(config.rewardId) is { } soldier:
                LoadInPicture<ShowPlayerRenderObject>(new ShowMergePlayerEntity(soldier), EEntityType.Player,
                    Placed(new(-0.7f, -5.4f, 14), new(0, 150, 0), 6.4f, "show_2", Done));
                break;
            default: Done(); break; // nothing to show must not keep the road closed
        }
        // After five seconds the road goes on without the model. completeCb is invoked in both
        // cases, but loadComplete stays false after a timeout, so the next ShowModel loads again.
        float limit = Clock.UnscaledTime + Patience;
        while (!isLoaded && Clock.UnscaledTime < limit) yield return null;
        (loadComplete, onLoading) = (isLoaded, false);
        completeCb?.Invoke();
    }

    /// <summary>
    /// The native size is known only once the sprite is there, so it is set in the callback, before
    /// done reports the end.
    /// </summary>
    static void SetPicture(string atlas, Image? image, string sprite, Action done) => Util.SetSprite(atlas, image, sprite, () =>
    {
        image!.SetNativeSize();
        done();
    });

    /// <summary>The picture is out of sight until its model has come.</summary>
    void LoadInPicture<T>(BaseEntity entity, EEntityType type, Action<BaseEntity> loaded) where T : EntityRenderObject, new()
    {
        // Placed enables it again once the model is in the picture.
        Util.SetBehaviourEnable(rewardModel, false);
        LoadModel<T>(entity, loaded, false, type);
    }

    /// <summary>What is to be done with a model that has come: it takes its place in the picture.</summary>
    Action<BaseEntity> Placed(Vector3 place, Vector3 turn, float scale, string animation, Action done) => entity =>
    {
        ((AnimEntity)entity).ForcePlayAnim(animation, true);
        // The entity must be an AnimEntity, or the cast above throws. Without a view or a
        // UI3DEffect the picture stays disabled, yet done is still called, so that the coroutine
        // does not wait out its limit.
        if (entity.RenderObject is { } view && rewardModel?.GetComponent<UI3DEffect>() is { } picture)
        {
            picture.SetRenderObject(view.Object, place);
            (view.Object.LocalEuler, view.Object.LocalScale) = (turn, new(scale));
            rewardModel.Enabled = true;
        }
        done();
    };

    /// <summary>
    /// Loads in two steps: the entity first, then its car model through SwitchCarModel. Only the
    /// second callback places the car and calls done; placing it earlier would show it before the
    /// switch has finished.
    /// </summary>
    void LoadCar(CarConfigItem row, CarShowConfigItem show, Action done)
    {
        var car = new ShowCarEntity(Object);
        car.Initialize(row);
        car.show.layer = 0;
        // The same reduced scale goes to the entity and, through Placed, to its view: 1 in the
        // table becomes 0.93 for both.
        float scale = show.onUISelectScale - 0.07f;
        car.SetLocalScale(scale);
        var place = Placed(show.onUISelectPos + new Vector3(1.5f, -4, 3), show.onUISelectRotation + new Vector3(13, 0, 0), scale, "show_2", done);
        LoadInPicture<ShowCarRenderObject>(car, EEntityType.Car, _ => car.SwitchCarModel(0, () => place(car)));
    }

    /// <summary>
    /// Only deactivates the slot and keeps loadComplete, so ShowModel can bring the model back
    /// without loading.
    /// </summary>
    public void HideModel() => Util.SetActive(HasPicture ? rewardImage : rewardModel, false);

    /// <summary>
    /// Three cases: a loaded model is switched on, a running load is left alone, and otherwise a
    /// load starts, which activates the slot itself.
    /// </summary>
    public void ShowModel()
    {
        if (loadComplete) Util.SetActive(HasPicture ? rewardImage : rewardModel, true);
        else if (!onLoading) Run(CoLoadRewardModel(null));
    }
}
