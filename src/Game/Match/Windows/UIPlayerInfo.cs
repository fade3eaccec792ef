using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>Speech bubbles that follow soldiers, or a car without any: the battle's tutorial speaks through them. Each of its steps has one.</summary>
public sealed class UIPlayerInfo : UIWindow
{
    /// <summary>What the window is told.</summary>
    const int Talk = 1, Stop = 2, StopAll = 3;
    const float Above = 400, Gap = 12, Share = 0.2f, TimeToRead = 2;
    /// <summary>As much of a bubble may hide something before it leaps to another place: speakers slide past names and the stick.</summary>
    const float Patience = 0.5f;
    /// <summary>The player's car, its name and its health: so many times as much as anything else that a bubble hides.</summary>
    const float OwnCounts = 5;
    /// <summary>Room for the counts at the top, for the tail between a bubble and its speaker, and for the corners beside it.</summary>
    const float Counts = 180, TailRoom = 36, TailOut = 12, Corner = 60;
    /// <summary>How far the hand of a lesson reaches: up and down in the scene, and to the sides on the screen.</summary>
    const float HandUp = 0.5f, HandDown = 2.5f, HandSide = 70;
    /// <summary>From the feet of a soldier on the ground, and from the centre of the player's car.</summary>
    static readonly Box soldierBody = new(new(-40, -20), new(40, 110)), carBody = new(new(-110), new(110));

    /// <summary>Where a bubble may be, the best first: above its speaker, below or beside him, shifted along that side, and above the car's name.</summary>
    static readonly (Vector2 Side, int Shift, bool IsHigh)[] places =
    [
        (new(0, 1), 0, false), (new(0, 1), 1, false), (new(0, 1), -1, false), (new(0, -1), 0, false), (new(0, -1), 1, false), (new(0, -1), -1, false),
        (new(1, 0), 0, false), (new(-1, 0), 0, false), (new(0, 1), 0, true),
    ];

    sealed class PlayerInfoTip(SceneObject root, Text? text)
    {
        public readonly UiRect Rect = root.GetComponent<UiRect>()!;
        public readonly UiRect? Tail = Find<UiRect>(root, "tail");
        public readonly ClipPlayer? Pop = root.GetComponent<ClipPlayer>();
        public readonly Text? Text = text;
        public SceneObject? Target;
        public float AutoHideDelay, YOffset, Seen;
        /// <summary>Said again, it may go back to the best place.</summary>
        public bool IsShowing, IsAgain;
        /// <summary>One of those above; -1 while it has none.</summary>
        public int Place = -1;
        /// <summary>From its speaker: it eases to another place of the same side.</summary>
        public Vector2 Way;
    }

    readonly record struct Box(Vector2 Low, Vector2 High)
    {
        public static Box Around(Vector2 centre, Vector2 half) => new(centre - half, centre + half);
        public Vector2 Centre => (Low + High) / 2;
        public Box At(Vector2 place) => new(Low + place, High + place);
        public Box With(Box other) => new(Vector2.Min(Low, other.Low), Vector2.Max(High, other.High));
        public bool Holds(Box other) => With(other) == this;
        public float Covers(Box other)
        {
            var common = Vector2.Max(Vector2.Min(High, other.High) - Vector2.Max(Low, other.Low), Vector2.Zero);
            return common.X * common.Y;
        }
    }

    /// <param name="Body">The crew speaks for the whole car, but whom a hand points at for himself.</param>
    /// <param name="Height">At least this high is a bubble above him.</param>
    /// <param name="IsOutside">Not aboard: his words must not seem to be the car's.</param>
    /// <param name="Boards">There is a seat for him: once the car stands over him all is said.</param>
    readonly record struct Speaker(Vector2 Feet, Box Body, float Height, bool IsOutside, bool Boards);

    readonly Dictionary<EBattleGuideType, PlayerInfoTip> tips = [];
    /// <summary>What no bubble covers now.</summary>
    readonly List<Box> taken = [];
    /// <summary>What is left for bubbles; the player's car; its name and its health; and all that with the hand of a lesson.</summary>
    Box screen, car, plate, own;
    SceneObject? talk_panel;
    UiRect root = null!;

    static void Tell(params object?[] given) => Refresh(DefineUIName.UI_PLAYER_INFO, new UIParam(given));
    /// <summary>A bubble over somebody; each lesson has one.</summary>
    public static void Say(EBattleGuideType lesson, int text, float seconds, SceneObject speaker, float yOffset) =>
        Tell("type", Talk, "langId", text, "hideTime", seconds, "target", speaker, "tipsType", lesson, "yOffset", yOffset);
    /// <summary>None silences all.</summary>
    public static void Silence(EBattleGuideType lesson)
    {
        if (lesson == EBattleGuideType.None) Tell("type", StopAll);
        else Tell("type", Stop, "tipsType", lesson);
    }

    protected override void AwakeImpl()
    {
        root = GetComponent<UiRect>()!;
        Util.SetActive(talk_panel, false);
    }

    public override void RefreshImpl()
    {
        if (!TryGetParam("type", out int type)) return;
        if (type == Talk && TryGetParam("langId", out int text) && TryGetParam("hideTime", out float time) && TryGetParam("tipsType", out EBattleGuideType step)
            && TryGetParam("target", out SceneObject target) && TryGetParam("yOffset", out float yOffset)) Show(step, text, time, target, yOffset);
        else if (type == Stop && TryGetParam("tipsType", out EBattleGuideType ended) && tips.TryGetValue(ended, out var tip)) Hide(tip);
        else if (type == StopAll)
            foreach (var each in tips.Values) Hide(each);
    }

    static void Hide(PlayerInfoTip tip)
    {
        tip.IsShowing = false;
        tip.Rect.Object.SetActive(false);
    }

    void Show(EBattleGuideType step, int text, float time, SceneObject target, float yOffset)
    {
        if (talk_panel == null || Setting.config is { enableGM: true, showBattleUI: false }) return;
        if (!tips.TryGetValue(step, out var tip))
        {
            var copy = talk_panel.Copy(Object);
            (copy.LocalPosition, copy.LocalRotation, copy.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
            tips.Add(step, tip = new(copy, Find<Text>(copy, "txt_info")));
        }
        string words = LanguageConfig.GetValue(text);
        if (!tip.IsShowing || tip.Target != target) (tip.Place, tip.Seen) = (-1, 0);
        else if (tip.Text?.Content != words) tip.Seen = 0;
        (tip.Target, tip.AutoHideDelay, tip.YOffset, tip.IsShowing) = (target, time, yOffset, true);
        tip.IsAgain = time > 0;
        Util.SetText(tip.Text, words);
    }

    protected override void UpdateImpl()
    {
        if (tips.Count == 0) return;
        LookAround();
        foreach (var tip in tips.Values)
        {
            if (tip.AutoHideDelay > 0 && (tip.AutoHideDelay -= Clock.Delta) <= 0) Hide(tip);
            if (tip.IsShowing) Follow(tip);
        }
    }

    void LookAround()
    {
        var windows = Global.UIManager;
        taken.Clear();
        car = BattleEntity.Self is { } self ? carBody.At(ToScreen(self.GetCenterPos(), root)) : default;
        var bars = windows.GetUIBaseWindow(DefineUIName.UI_HP_BAR) as UIHpBars;
        plate = bars?.OwnPlate is (var middle, var half) ? Box.Around(middle, half) : Box.Around(car.Centre, default);
        own = car.With(plate);
        // Between the hand and whom it points at there is nothing to be tapped but him.
        if (Hand(root, down: true) is (var hand, var size)) own = own.With(Take(hand, size));
        var controls = windows.GetUIBaseWindow(DefineUIName.UI_BATTLE_CONTROL) as UIBattleControl;
        if (controls?.Stick is (var stick, var reach)) Take(stick, new(reach));
        var edge = windows.canvasSize / 2 - new Vector2(Gap);
        screen = new(-edge, edge with { Y = edge.Y - MathF.Max(Counts, controls?.ToldHeight ?? 0) }); // words in large letters are to be read, too
    }

    Box Take(Vector2 centre, Vector2 half)
    {
        var box = Box.Around(centre, half);
        taken.Add(box);
        return box;
    }

    /// <summary>The hand of a lesson on the screen, or all from there down to the ground; none while there is no lesson.</summary>
    internal static (Vector2 Centre, Vector2 Half)? Hand(UiRect window, bool down)
    {
        if (Global.BattleManager?.BattleEntity?.GuideFinger is not { } finger) return null;
        Vector2 high = ToScreen(finger with { Y = finger.Y + HandUp }, window), low = ToScreen(finger with { Y = down ? 0 : finger.Y - HandDown }, window);
        return ((high + low) / 2, new(HandSide, (high.Y - low.Y) / 2));
    }

    static Vector2 ToScreen(Vector3 place, UiRect window)
    {
        var found = Global.UIManager.ConvertWorldPos2UIPos(place, window);
        return new(found.X, found.Y);
    }

    /// <summary>A bubble stays at whoever speaks, and is gone while he is out of the picture. One whose speaker has vanished stays where it is.</summary>
    void Follow(PlayerInfoTip tip)
    {
        var bubble = tip.Rect.Object;
        var half = tip.Rect.Size / 2;
        if (tip.Target.Exists())
        {
            if (!Global.UIManager.IsObjectInViewport(tip.Target.Position))
            {
                bubble.SetActive(false);
                return;
            }
            var speaker = SpeakerOf(tip);
            int place = FindPlace(speaker, half, tip.IsAgain ? -1 : tip.Place, out float hidden);
            tip.IsAgain = false;
            if (hidden > 0 && tip.Seen >= TimeToRead && tip.AutoHideDelay > 0) // half a sentence helps nobody, but what counts is said again
            {
                Hide(tip);
                return;
            }
            bool isNew = place >= 0 && (tip.Place < 0 || places[place].Side != places[tip.Place].Side);
            tip.Place = place;
            bubble.SetActive(place >= 0);
            if (place < 0) return;
            var way = PlaceAt(speaker, place, half) - speaker.Feet;
            tip.Way = isNew ? way : Vector2.Lerp(tip.Way, way, Share);
            if (isNew) tip.Pop?.Play();
            var at = speaker.Feet + tip.Way;
            at.X = Util.Clamp(at.X, screen.Low.X + half.X, screen.High.X - half.X);
            tip.Way = at - speaker.Feet;
            bubble.LocalPosition = new(at, 0);
            tip.Seen += Clock.Delta;
            PointAt(tip, half);
        }
        if (bubble.ActiveSelf) Take(new(bubble.LocalPosition.X, bubble.LocalPosition.Y), half);
    }

    Speaker SpeakerOf(PlayerInfoTip tip)
    {
        var feet = ToScreen(tip.Target!.Position, root);
        var soldier = tip.Target.GetComponent<BasePlayerRenderObject>()?.owner as BattlePlayerEntity;
        bool isCrew = soldier != null && Global.BattleManager.BattleEntity?.GuideFinger == null && soldier.ownerId == BattleEntity.Self?.entityId;
        isCrew |= BattleEntity.Self?.RenderObject?.Object == tip.Target; // an empty car speaks for itself
        bool isOutside = soldier is { HaveOwner: false };
        bool boards = isOutside && BattleEntity.Self is { HaveEmptySeat: true };
        return new(feet, isCrew ? own : soldierBody.At(feet), feet.Y + Above + tip.YOffset, isOutside, boards);
    }

    /// <summary>The first place where it hides nothing, or else as little as it can; -1 when there is none at all.</summary>
    int FindPlace(in Speaker speaker, Vector2 half, int now, out float hidden)
    {
        int best = now;
        hidden = now < 0 ? float.PositiveInfinity : Hidden(speaker, now, half, stays: true);
        for (int i = 0; i < places.Length && hidden > 0; i++)
            if (i != now && Hidden(speaker, i, half, stays: false) is var less && less < hidden) (best, hidden) = (i, less);
        return float.IsFinite(hidden) ? best : -1;
    }

    /// <summary>How much of a name, the stick or other words, and most of all of the car. Where it stands already it bears a part of that.</summary>
    float Hidden(in Speaker speaker, int place, Vector2 half, bool stays)
    {
        var box = Box.Around(PlaceAt(speaker, place, half), half);
        if (!screen.Holds(box)) return float.PositiveInfinity;
        float hidden = speaker.IsOutside ? car.Covers(box) : 0, borne = stays ? Patience * 4 * half.X * half.Y : 0;
        if (speaker.Boards && hidden > 0) return float.PositiveInfinity;
        hidden = OwnCounts * (hidden + plate.Covers(box));
        foreach (var other in taken) hidden += other.Covers(box);
        return MathF.Max(hidden - borne, 0);
    }

    Vector2 PlaceAt(in Speaker speaker, int place, Vector2 half)
    {
        var (side, shift, isHigh) = places[place];
        var body = speaker.Body;
        if (side.Y == 0) return body.Centre with { X = side.X > 0 ? body.High.X + TailRoom + half.X : body.Low.X - TailRoom - half.X };
        float x = Util.Clamp(speaker.Feet.X + shift * (half.X - Corner), screen.Low.X + half.X, screen.High.X - half.X);
        if (side.Y < 0) return new(x, body.Low.Y - TailRoom - half.Y);
        if (isHigh && !speaker.Boards) body = own.With(body); // "pick me up" would seem to be the car's words there
        return new(x, MathF.Max(body.High.Y + TailRoom + half.Y, speaker.Height));
    }

    /// <summary>The tail lies on the side that faces the speaker.</summary>
    static void PointAt(PlayerInfoTip tip, Vector2 half)
    {
        if (tip.Tail is not { } tail) return;
        var side = places[tip.Place].Side;
        float reach = MathF.Max(half.X - Corner, 0);
        tail.AnchoredPosition = side.Y == 0 ? -side * (half + new Vector2(TailOut)) : new(Math.Clamp(-tip.Way.X, -reach, reach), -side.Y * (half.Y + TailOut));
        tail.Object.LocalEuler = new(0, 0, side.Y == 0 ? -90 * side.X : 90 - 90 * side.Y);
    }
}
