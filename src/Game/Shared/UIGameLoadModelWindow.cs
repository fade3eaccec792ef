/*
 * Loads 3D models for windows and turns rewards into icons that fly to counters. LoadModel and
 * LoadBoxModel start CoLoadModel, which hands the entity over some steps later; entities holds
 * what OnHide removes, loading what Destroyed removes if it comes before the callback.
 * AddRewardWithAnimation starts CoAddReward, which collects the icons from CreateIcon, waits for
 * them and passes them to Fly, where a timeline moves them. Callbacks still due wait in
 * outstanding, and Destroyed runs them, so a window closed early still reports its rewards.
 */
using System.Collections;
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>Base of the windows that show 3D models, or let rewards fly to their counters.</summary>
public abstract class UIGameLoadModelWindow : UIWindow
{
    /// <summary>A flying reward.</summary>
    public record struct AnimationInfo(GameReward reward, SceneObject tran, Vector3 targetPos);

    const float InHand = 0.5f;
    const float Interval = 0.5f, CloneInterval = 0.05f, Patience = 5;
    /// <summary>Seconds of an icon: it rests, flies to its counter, and shrinks on the way and there.</summary>
    const float Rest = 0.2f, Flight = 0.8f, Shrinking = 1;
    const int MostCopies = 20, RightHand = 1;
    const int GoldSound = 3019, DiamondSound = 3020, CupSound = 3021, BoxSound = 3022;

    readonly HashSet<BaseEntity> entities = [];
    // Nobody shows them yet, so nobody else would remove them.
    readonly HashSet<BaseEntity> loading = [];
    /// <summary>
    /// Replaced with a new list by each call of AddRewardWithAnimation; CoAddReward holds on to the
    /// one it began with.
    /// </summary>
    List<AnimationInfo> animationInfos = [];
    // What closing the window must not swallow: rewards may be credited when they land.
    readonly List<Action> outstanding = [];
    Text? _diamondText, _goldText, _cups;

    public virtual Text? diamondText { get => _diamondText; set => _diamondText = value; }
    public virtual Text? goldText { get => _goldText; set => _goldText = value; }
    public virtual Text? cups { get => _cups; set => _cups = value; }

    /// <summary>
    /// Where icons fly to, asked when a picture is ready, not when the flight begins. Zero is also
    /// where CreateNode puts an icon, so without an override it hardly moves.
    /// </summary>
    public virtual Vector3 GetDiamondPos() => Vector3.Zero;
    public virtual Vector3 GetGoldPos() => Vector3.Zero;
    public virtual Vector3 GetLevelIconPos() => Vector3.Zero;
    public virtual Vector3 GetCupPos() => Vector3.Zero;
    public virtual Vector3 GetBoxPos() => Vector3.Zero;

    public override void OnHide()
    {
        foreach (var entity in entities) entity.OnDisappear();
        entities.Clear();
    }

    protected override void Destroyed()
    {
        // Runs over a copy, because an action made by Once takes itself out of outstanding while
        // it runs. The steps of a batch were added before its final callback, so they run first.
        foreach (var action in outstanding.ToArray()) Guard.Call(action, static a => a());
        outstanding.Clear();
        foreach (var entity in loading) entity.OnDisappear();
        loading.Clear();
        base.Destroyed();
    }

    // ---- models

    /// <param name="onModelLoaded">Called in a later step, when the model stands complete.</param>
    /// <param name="cache">The model goes with the window; else it belongs to the picture that shows it.</param>
    public BaseEntity LoadModel<T>(BaseEntity entity, Action<BaseEntity>? onModelLoaded, bool cache, EEntityType entityType) where T : EntityRenderObject, new()
    {
        if (cache) entities.Add(entity);
        Run(CoLoadModel<T, BaseEntity>(entity, onModelLoaded, entityType));
        return entity;
    }

    IEnumerator CoLoadModel<T, TEntity>(TEntity entity, Action<TEntity>? onModelLoaded, EEntityType entityType)
        where T : EntityRenderObject, new() where TEntity : BaseEntity
    {
        bool loaded = false;
        // From here until the callback, Destroyed removes the entity, even one loaded without
        // cache.
        loading.Add(entity);
        entity.SetPosition(0, 1000, 0); // far from every scene, until it has its place
        // Set before LoadResource, which may finish at once and would otherwise find no callback.
        entity.SetResourceLoadCallback(_ => loaded = true);
        entity.LoadResource<T>(entityType);
        yield return null; // also for a model that was there at once
        while (!loaded) yield return null;
        yield return null;
        // Taken out before the callback, which may give the model a new owner; Destroyed would
        // otherwise remove it from there.
        loading.Remove(entity);
        onModelLoaded?.Invoke(entity);
    }

    /// <summary>
    /// The box is filed in entities at once, so OnHide reaches it even while it is still loading.
    /// </summary>
    public BoxEntity LoadBoxModel(BoxConfigItem config, Action<BoxEntity>? onModelLoaded)
    {
        var box = new BoxEntity(config.id);
        entities.Add(box);
        Run(CoLoadModel<BoxRenderObject, BoxEntity>(box, onModelLoaded, EEntityType.Box));
        return box;
    }

    /// <summary>Shows a box in a picture, or puts it into the right hand of a person who is shown there.</summary>
    public void LoadBoxModel(SceneObject? item, BoxConfigItem config, Vector3 pos, string animName, BasePlayerRenderObject? oldMan)
    {
        var view = Util.GetComponentInChild<UI3DEffect>(item);
        var image = Util.GetComponentInChild<RawImage>(item);
        // The item needs both parts even when the box goes into a hand; without them nothing is
        // loaded.
        if (view == null || image == null) return;
        if (oldMan == null && !view.RenderObject.Exists()) image.Enabled = false; // else the last one stays until the box is there
        LoadBoxModel(config, box =>
        {
            box.ForcePlayAnim(animName, true);
            if (box.RenderObject is not { } model) return;
            if (oldMan != null)
            {
                // The person may have gone, or have no such hand, by the time the box has loaded.
                if (!oldMan.Exists() || oldMan.GetWeaponRenderObject(RightHand) is not { } hand) return;
                model.Object.SetParent(hand, keepWorldPlace: false);
                model.Object.SetLayer(hand.Layer);
                (model.Object.LocalPosition, model.Object.LocalEuler, model.Object.LocalScale) = (Vector3.Zero, new(0, 180, 0), new(InHand));
                return;
            }
            if (!view.Exists()) return;
            Show(view, image, model, pos, 0.45f);
        });
    }

    /// <summary>
    /// The picture is enabled last, when the model has its place, turn and size.
    /// </summary>
    static void Show(UI3DEffect view, RawImage image, EntityRenderObject model, Vector3 pos, float scale)
    {
        view.SetRenderObject(model.Object, pos);
        model.Object.LocalEuler = new(0, 180, 0);
        model.Object.LocalScale = new(scale);
        image.Enabled = true;
    }

    /// <summary>
    /// For a model that must go before the window hides. Once out of entities, it gets no second
    /// OnDisappear from OnHide.
    /// </summary>
    public void RemovePlayerEntity(BaseEntity entity)
    {
        entity.OnDisappear();
        entities.Remove(entity);
    }

    // ---- rewards that fly

    /// <summary>Each reward becomes icons that fly from the middle of the screen to its counter.</summary>
    /// <param name="stepCallback">One reward has landed. Also called when the window closes during the flight.</param>
    public void AddRewardWithAnimation(List<GameReward> rewards, Action<AnimationInfo> stepCallback, Action? callback = null)
    {
        animationInfos = [];
        Run(CoAddReward([.. rewards], stepCallback, callback));
    }

    /// <summary>
    /// Waits until every reward has answered, with or without an icon, or until Patience runs out,
    /// then settles what lost its picture and starts the flight.
    /// </summary>
    IEnumerator CoAddReward(List<GameReward> rewards, Action<AnimationInfo> stepCallback, Action? callback)
    {
        var infos = animationInfos;
        // Until they fly, a closing window still owes all of them.
        var owed = rewards.Select(reward => Owe(() => stepCallback(new(reward, Object, default)))).ToList();
        var end = callback == null ? null : Owe(callback);
        int ready = 0;
        bool isFlying = false;
        for (int i = 0; i < rewards.Count; i++)
        {
            int at = i;
            CreateIcon(rewards[i], (node, target) =>
            {
                // Counts answers, not icons, so that a failed load does not use up the whole wait.
                ready++;
                if (node == null) return;
                // The flight has begun without this one, so it is dropped.
                if (isFlying) node.Destroy();
                else infos.Add(new(rewards[at], node, target));
            });
        }
        // Unscaled, so a paused or slowed game cannot stretch the wait.
        float limit = Clock.UnscaledTime + Patience;
        while (ready < rewards.Count && Clock.UnscaledTime < limit) yield return null;
        isFlying = true;
        // Pictures finish loading in any order; the flight follows the order of rewards.
        infos.Sort((a, b) => rewards.IndexOf(a.reward).CompareTo(rewards.IndexOf(b.reward)));
        // The direct calls below and the entries that Fly makes replace these. Left in, they would
        // report a reward twice if the window closed during the flight.
        foreach (var action in owed) outstanding.Remove(action);
        if (end != null) outstanding.Remove(end);
        // What has no picture because a load failed arrives without one.
        foreach (var reward in rewards)
            if (HasIcon(reward) && !infos.Exists(info => info.reward == reward)) stepCallback(new(reward, Object, default));
        Fly(infos, stepCallback, callback);
    }

    Action Owe(Action action)
    {
        outstanding.Add(action);
        return action;
    }

    /// <summary>Runs once: when its moment comes, or when the window closes before.</summary>
    Action Once(Action action)
    {
        Action? once = null;
        once = Owe(() =>
        {
            // The first call finds its entry and takes it out; a second finds none and does
            // nothing as long as the window exists.
            if (outstanding.Remove(once!) || !this.Exists()) action();
        });
        return once;
    }

    SceneObject CreateNode(string name)
    {
        var node = new SceneObject(name, Object) { Position = Vector3.Zero };
        node.AddComponent<UiRect>();
        node.Position = Vector3.Zero;
        node.LocalScale = Vector3.One;
        return node;
    }

    /// <summary>
    /// Kinds that get a step even when their picture is missing, such as a box without a config
    /// row. Other kinds get none once the flight begins. The list must match the cases of
    /// CreateIcon.
    /// </summary>
    static bool HasIcon(GameReward reward) =>
        reward.rewardType is ERankRewardType.Gold or ERankRewardType.Diamond or ERankRewardType.Box or ERankRewardType.RankIcon or ERankRewardType.Cup;

    /// <param name="ready">Is told the icon and its target, or nothing when this reward has none.</param>
    void CreateIcon(GameReward reward, Action<SceneObject?, Vector3> ready)
    {
        switch (reward.rewardType)
        {
            case ERankRewardType.Gold: CreateImage(DefineAtlasName.ICON_UI_MAIN, "carui_arena_icon_coin", GetGoldPos, ready); break;
            case ERankRewardType.Diamond: CreateImage(DefineAtlasName.ICON_UI_MAIN, "icon_zuanshi", GetDiamondPos, ready); break;
            case ERankRewardType.Cup: CreateImage(DefineAtlasName.ICON_UI_MAIN, "icon_jiangbei", GetCupPos, ready); break;
            case ERankRewardType.RankIcon:
                CreateImage(DefineAtlasName.ICON_UI_SUB,
                    Tables.cupRankCofnig.GetConfigItemByRankId(reward.rewardId)?.rankIcon ?? "", GetLevelIconPos, ready);
                break;
            case ERankRewardType.Box when Tables.boxConfig.GetItem(reward.rewardId) is { } box: CreateBox(box, ready); break;
            default: ready(null, default); break;
        }
    }

    void CreateImage(string atlas, string sprite, Func<Vector3> target, Action<SceneObject?, Vector3> ready)
    {
        ResourceManager.Instance.LoadAsync(atlas, (_, info) =>
        {
            // The window closed during the load: the picture is given back and no node is made for
            // it.
            if (!this.Exists()) { info.Release(); return; }
            var node = CreateNode(sprite);
            var image = node.AddComponent<Image>();
            image.TakesTouches = false;
            image.Sprite = info.Require<SpriteAtlas>(image)?.Get(sprite);
            image.SetNativeSize();
            ready(node, target());
        }, (_, _) => ready(null, default));
    }

    void CreateBox(BoxConfigItem config, Action<SceneObject?, Vector3> ready)
    {
        var node = CreateNode("box");
        var image = node.AddComponent<RawImage>();
        (image.Rect.Size, image.TakesTouches, image.Enabled) = (new(200, 180), false, false);
        var view = node.AddComponent<UI3DEffect>();
        view.SetOrthographic(true);
        LoadBoxModel(config, box =>
        {
            box.ForcePlayAnim(DefineAnimName.BoxIdle[2], true);
            // The load may end without a model, or after the view has gone. Both are answered as
            // no picture, so CoAddReward need not wait for this reward.
            if (box.RenderObject is not { } model || !view.Exists())
            {
                ready(null, default);
                return;
            }
            Show(view, image, model, new(-0.3f, -4.5f, 5), 0.8f);
            ready(node, GetBoxPos());
        });
    }

    /// <summary>
    /// 100 gold give ceil(3.33) + 1 = 5 copies, 10 diamonds ceil(2.5) + 1 = 4; 600 gold would give
    /// 21 and stop at 20. An amount of 0 gives 1, so the icon itself flies, as for a box.
    /// </summary>
    static int Copies(GameReward reward) => Math.Min(MostCopies, reward.rewardType switch
    {
        ERankRewardType.Gold => (int)MathF.Ceiling(reward.rewardCount / 30f) + 1,
        ERankRewardType.Diamond => (int)MathF.Ceiling(reward.rewardCount * 0.25f) + 1,
        ERankRewardType.Cup => (int)MathF.Ceiling(reward.rewardCount * 0.5f) + 1,
        _ => 1,
    });

    void Fly(List<AnimationInfo> infos, Action<AnimationInfo> stepCallback, Action? callback)
    {
        if (infos.Count == 0)
        {
            callback?.Invoke();
            return;
        }
        var master = new Timeline(this);
        float end = 0;
        for (int number = 0; number < infos.Count; number++)
        {
            var info = infos[number];
            // The third reward starts at 2 * 0.5 = 1 s and, as a single icon, lands at 1 + 0.2 + 1
            // = 2.2 s.
            float start = number * Interval, landed = start + Rest + Shrinking;
            int copies = Copies(info.reward);
            // 0 stands for silence here; gold and diamonds sound in Land, once for each copy.
            int startSound = info.reward.rewardType switch { ERankRewardType.Box => BoxSound, ERankRewardType.Cup => CupSound, _ => 0 };
            if (startSound != 0) At(master, start, () => Global.PlayAudio(startSound, false, null));
            if (copies > 1) landed = FlyCopies(master, info, start, copies);
            else FlyOne(master, info.tran, info.targetPos, start, appears: false);
            // Entered in outstanding now, before the timeline has run, so closing at any point of
            // the flight still gives the step.
            var step = Once(() => stepCallback(info));
            At(master, landed, () =>
            {
                // The step comes first, while info.tran is still there for it to use.
                step();
                UIGameTop.Current?.ShowAddResouceTxt(info.reward.rewardType);
                if (info.tran.Exists()) info.tran.Destroy();
            });
            // An earlier reward can land later: 20 copies from 0 s end at 0.95 + 1.2 = 2.15 s, a
            // single icon from 0.5 s at 1.7 s.
            end = MathF.Max(end, landed);
        }
        if (callback != null) At(master, end + 1, Once(callback));
    }

    /// <summary>Many small ones in place of the one. Returns when the last has landed.</summary>
    float FlyCopies(Timeline master, AnimationInfo info, float start, int copies)
    {
        float landed = start;
        for (int i = 0; i < copies; i++)
        {
            var clone = info.tran.Copy(Object);
            clone.Position = new(GameRandom.Range(-0.5f, 0.5f), GameRandom.Range(-0.5f, 0.5f), 0);
            float from = start + i * CloneInterval;
            FlyOne(master, clone, info.targetPos, from, appears: true);
            landed = from + Rest + Shrinking;
            At(master, landed, () => Land(clone, info.reward.rewardType));
        }
        // Only hidden, and after the copies are made: Fly still hands it to the step and then
        // destroys it.
        info.tran.SetActive(false);
        return landed;
    }

    /// <summary>
    /// An empty pause serves as a marker on the timeline: its end runs the action.
    /// </summary>
    void At(Timeline master, float time, Action action) => master.Insert(time, Tween.Pause(this, 0).OnComplete(action));

    /// <summary>
    /// Copies grow from nothing during Rest; a single icon already has its full size. Counted from
    /// start, the way lasts from 0.2 to 1 s and the shrinking from 0.2 to 1.2 s, so it ends at the
    /// counter.
    /// </summary>
    static void FlyOne(Timeline master, SceneObject icon, Vector3 target, float start, bool appears)
    {
        if (appears)
        {
            icon.LocalScale = Vector3.Zero;
            master.Insert(start, icon.ScaleTo(1, Rest).Ease(Ease.OutBack));
        }
        master.Insert(start + Rest, icon.MoveTo(target, Flight).Ease(Ease.InSine));
        master.Insert(start + Rest, icon.ScaleTo(0.5f, Shrinking).Ease(Ease.InBack));
    }

    static void Land(SceneObject clone, ERankRewardType kind)
    {
        if (kind == ERankRewardType.Diamond) Global.PlayAudio(DiamondSound, false, null);
        else if (kind == ERankRewardType.Gold) Global.PlayAudio(GoldSound, false, null);
        clone.Destroy();
    }

    /// <summary>Counts a label from the number that it shows to what the player has now: right also when two rewards land at once.</summary>
    protected static void CountTo(Text? label, int target, float seconds)
    {
        if (!label.Exists()) return;
        // A label that shows no number gives 0, so the count begins there.
        int.TryParse(label.Content, out int from);
        // An older count would go on writing to the same label.
        Tween.StopAll(label);
        label.CountTo(from, target, seconds);
    }
}
