/*
 * Shows the player's cups, gold and diamonds in a bar and reacts to amounts that come in. Open and
 * SetVisible send parameters, which OnShow and RefreshImpl read to choose the layout, write the
 * numbers or start the cup effect. The ShowAdd methods end in Pop, which bounces the counter
 * concerned; queued gold waits for UpdateImpl to let it out piece by piece. The numbers come from
 * Data when the bar is shown or refreshed, not from the ShowAdd methods.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>Cups, gold and diamonds over the side rooms of home. It shows what there is; it changes nothing.</summary>
public sealed class UIGameTop : UIWindow
{
    /// <summary>
    /// Least time in seconds between two amounts from goldAnimQueue.
    /// </summary>
    const float delayAnimTime = 0.1f;
    const string Bounce = "bounce";
    /// <summary>What a call is about: the bar opens with cups or without, or it only comes and goes.</summary>
    const int WithCups = 0, WithoutCups = 1, Visibility = 2;

    static readonly Color CupColor = new(0.9529412f, 0.6117647f, 0.07058824f), DiamondColor = new(0.40392157f, 0.80784315f, 0.9647059f);

    readonly Queue<string> goldAnimQueue = new();
    SceneObject? panel_top, cupPanel, panel_car, addGoldPanel, addDiamondPanel, addCupPanel, add_car_panel, addGoldObject, lastCupEffectObj;
    Text? txtCar;
    /// <summary>
    /// Starts at the full delay, so the first queued amount doesn't have to wait.
    /// </summary>
    float tempDelayTime = delayAnimTime;
    /// <summary>
    /// The effect that lastCupEffectObj was made from; the object is used again as long as the id
    /// stays the same.
    /// </summary>
    int lastCupEffectId;
    GameTask? cupEffect;

    // Where rewards of other windows fly to, and what they count up.
    public SceneObject? _cupIcon { get; private set; }
    public SceneObject? _goldIcon { get; private set; }
    public SceneObject? _diamondIcon { get; private set; }
    public Text? _txtCup { get; private set; }
    public Text? _txtGold { get; private set; }
    public Text? _txtDiamond { get; private set; }

    /// <summary>The bar, while it is open.</summary>
    public static UIGameTop? Current => Global.UIManager.GetUIBaseWindow(DefineUIName.UI_GAME_TOP) as UIGameTop;

    /// <param name="withCups">Merges bring cups; the other rooms leave them out.</param>
    public static void Open(bool withCups) => Show(DefineUIName.UI_GAME_TOP, UIParam.Require("type", withCups ? WithCups : WithoutCups));
    public static void SetVisible(bool show) => Refresh(DefineUIName.UI_GAME_TOP, UIParam.Require("type", Visibility, "show", show));

    protected override void AwakeImpl()
    {
        // The panels have children of the same names, such as "txt_count" and "icon", so each is
        // searched from its own panel.
        panel_top = Find("panel_top");
        cupPanel = Find(panel_top, "panel_cup");
        panel_car = Find(panel_top, "panel_car");
        var (gold, diamond) = (Find(panel_top, "panel_gold"), Find(panel_top, "panel_diamond"));
        (_txtCup, _cupIcon, addCupPanel) = (Find<Text>(cupPanel, "txt_count"), Find(cupPanel, "icon"), Find(cupPanel, "add_cup_panel"));
        (_txtGold, _goldIcon, addGoldPanel) = (Find<Text>(gold, "txt_count"), Find(gold, "icon"), Find(gold, "add_gold_panel"));
        (_txtDiamond, _diamondIcon, addDiamondPanel) = (Find<Text>(diamond, "txt_count"), Find(diamond, "icon"), Find(diamond, "add_diamond_panel"));
        (txtCar, add_car_panel) = (Find<Text>(panel_car, "txt_count"), Find(panel_car, "add_cup_panel"));
    }

    public override void OnShow()
    {
        // Diamonds are spent in every room.
        if (IsOpening(out int type)) Util.SetActive(cupPanel, type == WithCups);
        // Only one of the two is held back: if both are given, addCup wins and diamonds show in
        // full.
        if (TryGetParam("addCup", out int cups)) RefreshMoney(cups, 0);
        else if (TryGetParam("addDiamond", out int diamonds)) RefreshMoney(0, diamonds);
        else RefreshMoney(0, 0);
    }

    void RefreshMoney(int cup, int diamond)
    {
        // An amount still on its way is left out: with 120 cups in Data and an addCup of 20 the
        // bar reads 100.
        Util.SetText(_txtCup, Data.cup - cup);
        Util.SetText(_txtGold, Data.gold);
        Util.SetText(_txtDiamond, Data.diamond - diamond);
    }

    /// <summary>
    /// Hands out the type even when it returns false, and RefreshImpl relies on that to recognise
    /// Visibility.
    /// </summary>
    bool IsOpening(out int type) => TryGetParam("type", out type) && (type is WithCups or WithoutCups);

    public override void RefreshImpl()
    {
        // A refresh without parameters only writes the numbers again, and one with an opening type
        // is treated like a new opening.
        if (!HasParam || IsOpening(out int type))
        {
            OnShow();
            return;
        }
        // Only the presence of "showCup" counts; its value isn't read.
        if (TryGetParam("showCup", out object _))
        {
            TryGetParam("effectPos", out Vector3 from);
            TryGetParam("effectId", out int id);
            ShowCupEffect(id, from);
        }
        // Hides the content but not the window, so UpdateImpl is not stopped by this.
        if (type == Visibility && TryGetParam("show", out bool show)) Util.SetActive(panel_top, show);
    }

    // ---- amounts that come in

    static string Plus(float amount) => "+" + amount.ToString("G7", CultureInfo.InvariantCulture);

    public void ShowAddGold(int goldCount) { if (goldCount > 0) ShowAddAnim("+" + goldCount); }
    public void ShowAddGold(float goldCount) { if (goldCount > 0) ShowAddAnim(Plus(goldCount)); }
    /// <summary>
    /// Only the text is queued; amounts of zero or less are dropped here, so they cost no delay.
    /// </summary>
    public void ShowAddGoldQueue(int goldCount) { if (goldCount > 0) goldAnimQueue.Enqueue("+" + goldCount); }

    public void ThreaShowAddGold(float goldCount)
    {
        if (goldCount <= 0) return;
        // Unlike ShowAddGold, this also plays the icon's clip.
        _goldIcon?.GetComponent<ClipPlayer>()?.Play();
        ShowAddAnim(Plus(goldCount));
    }

    public void ShowAddCup(int cupCount) => Pop(addCupPanel, cupCount, CupColor, ERankRewardType.Cup);
    public void ShowAddDiamond(int diamondCount) => Pop(addDiamondPanel, diamondCount, DiamondColor, ERankRewardType.Diamond);

    public void ShowAddCarfixpro(int goldcount)
    {
        if (goldcount <= 0) return;
        // A positive amount brings up the car panel; zero or less leaves it as it was.
        Util.SetActive(panel_car, true);
        Pop(add_car_panel, goldcount, Color.White, ERankRewardType.carpro);
    }

    void ShowAddAnim(string text) => Pop(addGoldPanel, text, null, ERankRewardType.Gold);
    /// <summary>
    /// Zero or less doesn't even bounce the counter.
    /// </summary>
    void Pop(SceneObject? panel, int count, Color color, ERankRewardType counter) { if (count > 0) Pop(panel, "+" + count, color, counter); }

    void Pop(SceneObject? panel, string text, Color? color, ERankRewardType counter)
    {
        if (panel.Exists() && addGoldObject != null)
        {
            // When much comes in at once, the latest amount shows alone.
            for (int i = panel.ChildCount - 1; i >= 0; i--) panel.GetChild(i).Destroy();
            var pop = addGoldObject.Copy(panel);
            pop.LocalPosition = Vector3.Zero;
            pop.SetActive(true);
            if (pop.GetComponent<Text>() is { } label) (label.Content, label.Color) = (text, color ?? label.Color);
            pop.GetComponent<ClipPlayer>()?.Play();
        }
        // Outside the condition, so the counter bounces even when no label could be made.
        ShowAddResouceTxt(counter);
    }

    public void ShowAddResouceTxt(ERankRewardType reward)
    {
        var counter = reward switch
        {
            ERankRewardType.Gold => _txtGold,
            ERankRewardType.Diamond => _txtDiamond,
            ERankRewardType.Cup => _txtCup,
            ERankRewardType.carpro => txtCar,
            _ => null,
        };
        // A bounce in progress isn't started again, so many amounts in a row don't hold it at its
        // beginning. Rewards without a counter here do nothing.
        if (counter?.GetComponent<ClipPlayer>() is { IsPlaying: false } clip) clip.Play(Bounce);
    }

    protected override void UpdateImpl()
    {
        RemoveFinished(addGoldPanel);
        RemoveFinished(addDiamondPanel);
        RemoveFinished(addCupPanel);
        RemoveFinished(add_car_panel);
        // Time adds up while the queue is empty too, so after a pause the next amount goes out at
        // once. The cap of 1 lies well above the delay and only keeps the number small.
        tempDelayTime = Math.Clamp(tempDelayTime + Clock.Delta, 0, 1);
        if (goldAnimQueue.Count == 0 || tempDelayTime < delayAnimTime) return;
        ShowAddAnim(goldAnimQueue.Dequeue());
        // With frames of 0.03 seconds the next amount follows on the fourth frame, at 0.12; the
        // surplus isn't carried over.
        tempDelayTime = 0;
    }

    static void RemoveFinished(SceneObject? panel)
    {
        if (panel == null) return;
        // Runs backwards so that removing a child can't shift those still to be checked. A child
        // without a ClipPlayer counts as finished.
        for (int i = panel.ChildCount - 1; i >= 0; i--)
            if (panel.GetChild(i).GetComponent<ClipPlayer>() is not { IsPlaying: true }) panel.GetChild(i).Destroy();
    }

    // ---- cups that fly in as an effect

    void ShowCupEffect(int id, Vector3 worldPos)
    {
        if (cupPanel?.GetComponent<UiRect>() is not { } panel) return;
        // Both runs would move the same lastCupEffectObj, so the earlier one stops first.
        cupEffect?.Stop();
        cupEffect = Run(PlayCupEffect(id, Global.UIManager.ConvertWorldPos2UIPos(worldPos, panel)));
    }

    IEnumerator PlayCupEffect(int id, Vector3 from)
    {
        // Another effect can't use the old object, so it goes before the new one is loaded.
        if (id != lastCupEffectId && lastCupEffectObj.Exists()) lastCupEffectObj.Destroy();
        lastCupEffectId = id;
        if (Tables.effectConfig.GetItem(id) is not { } row) yield break;
        if (!lastCupEffectObj.Exists()) yield return LoadResource(row.path, info => lastCupEffectObj = info?.Instantiate(cupPanel));
        // The load may have failed, or the icon may have gone during the wait.
        if (!lastCupEffectObj.Exists() || !_cupIcon.Exists()) yield break;
        // A local copy, so that the end of the flight hides this very object even if the field
        // holds another by then.
        var effect = lastCupEffectObj;
        (effect.LocalPosition, effect.LocalScale) = (from, row.scale);
        // The last flight left a reused object on the Hidden layer.
        effect.SetLayer(DefineLayer.UI);
        effect.LocalMoveTo(_cupIcon.LocalPosition, 1).OnComplete(() => effect.SetLayer(DefineLayer.Hidden));
        foreach (var particles in effect.GetComponentsInChildren<ParticleSystem>())
        {
            // Clears what is left of the previous flight before starting over.
            particles.Clear();
            particles.Play();
        }
    }
}
