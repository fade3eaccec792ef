/*
 * Deals the contents of opened boxes as cards, one box at a time, and then offers what follows
 * from them. OnShow reads the parameters that Open has packed, and ProcessRewardsData turns them
 * into cards and into the amounts that later boxes bring. ShowCurrentRewards deals the box at
 * currIndex; its closing timeline writes the texts on the cards and leads to Next, which deals the
 * following box, or to End, which lets the player close the window. A tap speeds up the current
 * box only. OnHide stops the timelines and tells the caller whether the player is leaving.
 */
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>Shows, card by card and box by box, what opened boxes gave. Everything is credited before.</summary>
public sealed class UIGameBoxRewards : UIGameLoadModelWindow
{
    const int CardSound = 3018;
    /// <summary>
    /// Faster multiplies the speed of the timelines; TimeToRead is a separate delay outside them,
    /// so a tap does not shorten it.
    /// </summary>
    const float CardInterval = 0.4f, Faster = 6.5f, TimeToRead = 1.5f;
    /// <summary>Seconds for which a card stands large in the middle.</summary>
    const float InTheMiddle = 0.45f;
    const int Columns = 5, RowsOfAll = 4;
    static readonly Vector2 cardStep = new(199, 263);

    /// <summary>
    /// Indexed by box id minus one, so ids 1 to 5 have a colour.
    /// </summary>
    static readonly Color[] TitleColors = [Color.Parse("#836444"), Color.Parse("#3e7fb2"), Color.Parse("#ad823e"),
        Color.Parse("#f4cf28"), Color.Parse("#e251ee")];

    /// <summary>
    /// One entry for each card to deal, not for each reward: a reward of several pieces is
    /// repeated. Same order and length as countDic.
    /// </summary>
    readonly List<List<BoxReward>> rewardItems = [];
    /// <summary>For each box: how many of each kind the later ones still bring.</summary>
    readonly List<Dictionary<int, int>> countDic = [];
    /// <summary>
    /// The timelines of the current box only, including the closing one.
    /// </summary>
    readonly List<Timeline> animations = [];
    Action<bool>? closeCallback;
    Action? tryCarCallBack;
    SceneObject? container, itemTemplate, title, btnClose;
    Vector2 containerPlace;
    Text? txtTip;
    Tween? txtAnim;
    List<int>? boxIds;
    /// <summary>
    /// rewardKey is the prop id of the first key found, 0 if there is none.
    /// </summary>
    int currIndex, rewardKey;
    bool isShow, willChangeScene;

    /// <param name="rewards">A list for each box.</param>
    /// <param name="closed">Hears whether the player leaves the room for what he has won.</param>
    /// <param name="tried">Offers a test drive when the cards lie open.</param>
    public static void Open(List<List<BoxReward>> rewards, List<int> boxIds, Action<bool> closed, Action? tried = null)
    {
        var param = UIParam.Require("rewards", rewards, "boxId", boxIds, "callback", closed);
        if (tried != null) param.Push("tryCarCallBack", tried);
        Show(DefineUIName.UI_GAME_BOXREWARDS, param);
    }

    protected override void AwakeImpl()
    {
        (container, itemTemplate) = (Find("items_container"), Find("item_template"));
        (title, btnClose, txtTip) = (Find("title"), Find("btn_close"), Find<Text>("txt_tips"));
        // Kept because Centre offsets from this place for each box; offsets from the current place
        // would add up from box to box.
        containerPlace = container?.GetComponent<UiRect>()?.AnchoredPosition ?? default;
        Util.SetActive(btnClose, false);
        OnClick("btn_close", OnCloseClick);
        OnClick("img_bg", SpeedUp);
    }

    public override void OnShow()
    {
        // The hint under the title appears only for the first BoxRewardTipTimes openings; after
        // that the title is moved by 20 instead.
        if (Data.boxRewardTipCount < GlobalConfig.BoxRewardTipTimes)
        {
            Data.boxRewardTipCount++;
            Util.SetActive(title, "Text", true);
        }
        else if (title?.GetComponent<UiRect>() is { } rect) rect.AnchoredPosition -= new Vector2(0, 20);
        // Must be set before ShowCurrentRewards, which does nothing while it is false.
        isShow = true;
        TryGetParam("callback", out closeCallback);
        TryGetParam("tryCarCallBack", out tryCarCallBack);
        TryGetParam("boxId", out boxIds);
        if (TryGetParam("rewards", out List<List<BoxReward>> rewards)) ProcessRewardsData(rewards);
        Log.Info($"box reward count {rewardItems.Count} {(rewardItems.Count > 0 ? rewardItems[0].Count : 0)}");
        ShowCurrentRewards();
    }

    /// <summary>
    /// Joins id and type in one number: id 12 of type 3 gives 12003. Keys stay distinct as long as
    /// types lie between 0 and 999. Totals and card texts must both use it, or the lookup finds
    /// nothing.
    /// </summary>
    internal static int CardKey(BoxReward reward) => reward.id * 1000 + reward.type;

    /// <summary>
    /// Two passes, since a box's later amounts can be summed only when the totals of all boxes are
    /// known. If three boxes bring 2, 3 and 4 of a piece, their entries in countDic are 7, 4 and 0.
    /// A kind that a box does not hold itself has no entry there.
    /// </summary>
    void ProcessRewardsData(List<List<BoxReward>> rewards)
    {
        List<Dictionary<int, int>> totals = [];
        foreach (var box in rewards)
        {
            List<BoxReward> cards = [];
            Dictionary<int, int> total = [];
            foreach (var reward in box)
            {
                // Each repeated card carries the whole reward, so three pieces give three cards
                // that all say count 3. The total below therefore adds the count once for each
                // reward, not for each card.
                for (int i = CardsOf(reward); i > 0; i--) cards.Add(reward);
                total[CardKey(reward)] = total.GetValueOrDefault(CardKey(reward)) + reward.count;
                if (rewardKey == 0 && reward is { type: BoxReward.Key, id: not 0 }) rewardKey = reward.id;
            }
            rewardItems.Add(cards);
            totals.Add(total);
        }
        for (int i = 0; i < totals.Count; i++)
            countDic.Add(totals[i].Keys.ToDictionary(static key => key, key => totals.Skip(i + 1).Sum(later => later.GetValueOrDefault(key))));
    }

    /// <summary>Each piece has a card of its own; money lies on one.</summary>
    static int CardsOf(BoxReward reward) => reward switch
    {
        { type: (int)EPropType.PlayerPiece or (int)EPropType.CarPiece } => reward.count,
        { type: BoxReward.Gold or BoxReward.Diamond, count: 0 } => 0,
        _ => 1,
    };

    // ---- one box

    /// <summary>Each kind of box has its colour.</summary>
    void ColourTitle()
    {
        // With no id for this box, or an id outside the colours, the title keeps the colour it
        // had.
        if (boxIds == null || currIndex >= boxIds.Count || title?.GetComponent<Text>() is not { } heading) return;
        int id = boxIds[currIndex];
        if (id >= 1 && id <= TitleColors.Length) heading.Color = TitleColors[id - 1];
    }

    void ShowCurrentRewards()
    {
        if (!isShow || currIndex >= rewardItems.Count || container == null || itemTemplate == null) return;
        ColourTitle();
        Util.SetActive(txtTip, true);
        txtAnim?.Stop();
        txtTip.SetAlpha(1); // the box before may have left it pale
        txtAnim = txtTip?.ColorTo(Color.White.WithAlpha(0.2f), 0.5f).Loops(-1, LoopKind.BackAndForth);
        animations.Clear();
        var box = rewardItems[currIndex];
        var later = countDic[currIndex];
        Log.Info($"ShowRewards {currIndex}, {box.Count}");
        List<RewardItem> cards = [];
        // Entries from the KeyMark on are not dealt as cards.
        int count = box.TakeWhile(static reward => reward.type != BoxReward.KeyMark).Count();
        Centre(count);
        for (int i = 0; i < count; i++)
        {
            var card = itemTemplate.Copy(container);
            // Invisible until its own timeline scales it up; all cards of the box are created at
            // once.
            card.LocalScale = Vector3.Zero;
            card.SetActive(true);
            var item = card.GetComponent<RewardItem>()!;
            item.Init(box[i]);
            cards.Add(item);
            animations.Add(Deal(card, i));
        }
        var closing = new Timeline(this);
        // Card n of a box lands 0.4 * (n - 1) + 0.65 seconds after the start, and the end comes at
        // 0.4 * n + 0.3, so 0.05 seconds later: for five cards, 2.25 and 2.3. box.Count is at
        // least the number dealt, so the end never comes too early.
        float end = 0.3f + CardInterval * box.Count;
        // A pause of no length serves only to run this callback at its time. The texts come on all
        // cards together, and hiding the tip also makes further taps do nothing.
        closing.Insert(end, Tween.Pause(this, 0).OnComplete(() =>
        {
            foreach (var card in cards) card.ShowText(later);
            HideTip();
            bool isLast = currIndex + 1 == rewardItems.Count;
            // The next box, an offer or the key would cover what has just been won. Who hurries the cards still wants to read them.
            if (isLast && tryCarCallBack == null && rewardKey == 0) End();
            else Tasks.After(TimeToRead, isLast ? End : Next, this);
        }));
        // Belongs to the list so that SpeedUp hurries it along with the cards and OnHide stops it;
        // at normal speed the texts would lag behind hurried cards.
        animations.Add(closing);
    }

    /// <summary>Each card is shown large in the middle, one after the other, and then goes to its place.</summary>
    static Timeline Deal(SceneObject card, int number)
    {
        // Fills rows of five from the top left. Card 7, counted from 0, is in column 2 of row 1,
        // so at (-398 + 2 * 199, 526 - 263) = (0, 263).
        var place = new Vector2(-398, 526) + cardStep * new Vector2(number % Columns, -(number / Columns));
        var timeline = new Timeline(card);
        // InTheMiddle is a little longer than CardInterval, so the next card starts to grow 0.05
        // seconds before this one leaves.
        float appears = CardInterval * number, leaves = appears + InTheMiddle;
        timeline.Insert(appears, card.ScaleTo(2, 0.2f));
        timeline.Insert(leaves, Tween.Pause(card, 0).OnComplete(static () => Global.PlayAudio(CardSound, false, null)));
        timeline.Insert(leaves, card.GetComponent<UiRect>()!.AnchoredMoveTo(place, 0.2f));
        timeline.Insert(leaves, card.ScaleTo(1, 0.2f));
        return timeline;
    }

    void Next()
    {
        // Backwards, so that a shrinking list of children cannot make the loop skip one.
        // Everything in the container goes, so the template must lie outside it.
        for (int i = container!.ChildCount - 1; i >= 0; i--) container.GetChild(i).Destroy();
        currIndex++;
        ShowCurrentRewards();
    }

    /// <summary>Few cards lie in the middle of the screen.</summary>
    void Centre(int cards)
    {
        if (container?.GetComponent<UiRect>() is not { } rect) return;
        // Rounded up, then half a step is added for each missing column and row. Three cards make
        // one row and shift by (2 * 99.5, -3 * 131.5) = (199, -394.5); a full grid of 20 does not
        // shift.
        int rows = (cards + Columns - 1) / Columns;
        rect.AnchoredPosition = containerPlace + cardStep / 2 * new Vector2(Math.Max(Columns - cards, 0), -Math.Max(RowsOfAll - rows, 0));
    }

    void HideTip()
    {
        // txtAnim also tells SpeedUp whether a tap still counts, so it must become null here and
        // not only be stopped.
        txtAnim?.Stop();
        txtAnim = null;
        Util.SetActive(txtTip, false);
    }

    void SpeedUp()
    {
        // Null once the box has been hurried or has ended. The next box gets new timelines and a
        // new tip, and so starts at normal speed.
        if (txtAnim == null) return;
        HideTip();
        foreach (var animation in animations) animation.Speed = Faster;
    }

    // ---- after the last box

    void End()
    {
        // AwakeImpl hid the button, so the player cannot close with it before the last box is
        // done.
        if (btnClose != null)
        {
            btnClose.LocalEuler = new(0, 0, -180);
            btnClose.SetActive(true);
            btnClose.LocalRotateTo(Vector3.Zero, 0.5f);
        }
        tryCarCallBack?.Invoke();
        if (!Data.GetGuideStatus(EGuideType.ClickOpenBoxCloseBtn)) UIGuide.Open(guide => guide.PointAt(btnClose, Vector3.Zero));
        // Asked only if the key belongs to a car. willChangeScene must be set before Hide, because
        // OnHide passes it on to closeCallback.
        if (rewardKey != 0 && UIGetKey.CarOf(rewardKey) != null)
            UIGetKey.Open(rewardKey, () =>
            {
                willChangeScene = true;
                Hide(DefineUIName.UI_GAME_BOXREWARDS);
            });
    }

    void OnCloseClick()
    {
        if (Global.UIManager.IsViewShowing(DefineUIName.UI_GET_KEY)) return; // its question is on the way, and whoever goes to the car leaves this room, too
        // Storing the status here ends the guide for good; End opens it again each time until
        // then.
        if (!Data.GetGuideStatus(EGuideType.ClickOpenBoxCloseBtn))
        {
            UIGuide.Report(11);
            Data.SetGuideStatus(EGuideType.ClickOpenBoxCloseBtn, true);
            Hide(DefineUIName.UI_GUIDE);
        }
        Hide(DefineUIName.UI_GAME_BOXREWARDS);
    }

    public override void OnHide()
    {
        // Makes ShowCurrentRewards refuse to deal if a delayed Next still arrives.
        isShow = false;
        foreach (var animation in animations) animation.Stop();
        animations.Clear();
        // The field is cleared before the call, so that the caller hears of the closing once, even
        // if its callback leads back here.
        var callback = closeCallback;
        closeCallback = null;
        callback?.Invoke(willChangeScene);
    }
}

/// <summary>One card: a picture, and later how many the player has of what the next level needs, with a bar that fills up to it.</summary>
public sealed class RewardItem : Component
{
    const float Filling = 0.4f;
    static readonly Color Enough = new(1, 0.949f, 0.157f), full = Color.Parse("#3FA82A");

    Image? plate;
    RawImage? picture;
    /// <summary>One for each type of reward, from 1 on.</summary>
    Sprite[] plates = [];
    BoxReward boxReward;

    /// <summary>
    /// An id of 0 means money: gold gets the coin, any other type the diamond. Otherwise the icon
    /// comes from the prop's row; without a row the error is logged and the picture stays as it
    /// was. Only pieces show a name.
    /// </summary>
    public void Init(BoxReward reward)
    {
        boxReward = reward;
        if (plate != null && reward.type > 0 && reward.type <= plates.Length) plate.Sprite = plates[reward.type - 1];
        string name = reward.type == BoxReward.Gold ? "item_coin" : "item_diamond";
        if (reward.id != 0)
        {
            if (Global.ConfigManager.propConfig.GetItem(reward.id) is not { } prop)
            {
                Log.Error($"Prop data for item {reward.id} not found.");
                return;
            }
            name = prop.icon;
            if (IsPiece) Util.SetText(Object, "name", LanguageConfig.GetValue(prop.nameID));
        }
        Util.SetTexture(picture, $"data/textures/items/{name}.png");
    }

    bool IsPiece => boxReward is { id: not 0, type: (int)EPropType.PlayerPiece or (int)EPropType.CarPiece };

    /// <summary>
    /// Called when the cards of a box lie open. Everything is already credited, so what later boxes
    /// bring is taken off the owned count: with 12 owned, 4 still to come and a goal of 20, the
    /// label says 8/20 and the bar fills to 0.4.
    /// </summary>
    public void ShowText(Dictionary<int, int> later)
    {
        if (Util.FindChild<Text>(this, "Text") is not { } label) return;
        var (id, type, count) = boxReward;
        var tables = Global.ConfigManager;
        // Stays null for money and keys, which need no bar, and for pieces whose owner is not
        // found; all of these leave before the count is written.
        int? needed = null;
        if (id == 0) label.Content = count.ToString();
        else if (type == (int)EPropType.PlayerPiece)
        {
            needed = tables.soldierConfig.dataLst.Find(row => row.pieceId == id) is { } soldier
                ? Global.GameDataManager.GetPlayer(soldier.id)?.remainNeedPieces : null;
            if (needed == null) Log.Error($"player info not found by pieceId {id}");
        }
        else if (type == (int)EPropType.CarPiece)
        {
            needed = tables.carConfig.dataLst.Find(row => row.pieceId == id) is { } car ? Global.GameDataManager.GetCar(car.id)?.remainNeedPieces : null;
            if (needed == null) Log.Error($"car info not found by pieceId {id}");
        }
        else if (type == BoxReward.Key) label.Content = LanguageConfig.GetValue(tables.propConfig.GetItem(id)?.nameID ?? 0);
        else Log.Error($"unhandled reward type {type}");
        if (needed is not { } goal) return;
        int owned = Global.GameDataManager.GetPropCount(id);
        int now = owned - later.GetValueOrDefault(UIGameBoxRewards.CardKey(boxReward));
        label.Content = StringHelper.Format("{0}/{1}", now, goal);
        if (owned >= goal) (label.Color, label.FontSize) = (Enough, 50);
        if (Util.FindChild<Image>(this, "bar/fill") is not { } bar) return;
        Util.SetActive(Object, "bar", true);
        // The divisor is at least 1, so a goal of 0 cannot divide by zero, and the share is kept
        // between 0 and 1 when more is owned than needed.
        bar.FillTo(Math.Clamp(now / (float)Math.Max(goal, 1), 0, 1), Filling);
        if (owned >= goal) bar.Color = full;
    }
}
