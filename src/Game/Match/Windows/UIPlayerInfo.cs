using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>Speech bubbles that follow soldiers: the battle's tutorial speaks through them. Each of its steps has one.</summary>
public sealed class UIPlayerInfo : UIWindow
{
    const float Above = 400, Share = 0.25f, Gap = 12;
    /// <summary>Room for the counts at the top, for the tail below a bubble, and for the corners beside it.</summary>
    const float Counts = 180, Tail = 40, Corner = 60;
    /// <summary>How far the hand of a lesson reaches: up and down in the scene, and to the sides on the screen.</summary>
    const float HandReach = 1.25f, HandSide = 70;

    sealed class PlayerInfoTip(SceneObject root, Text? text)
    {
        public readonly UiRect Rect = root.GetComponent<UiRect>()!;
        public readonly UiRect? Tail = Find<UiRect>(root, "tail");
        public readonly Text? Text = text;
        public SceneObject? Target;
        public float AutoHideDelay, YOffset;
        public bool IsShowing;
        public Vector2 Shift;
    }

    readonly record struct Box(Vector2 Centre, Vector2 Half);

    readonly Dictionary<EBattleGuideType, PlayerInfoTip> tips = [];
    /// <summary>What no bubble covers now.</summary>
    readonly List<Box> taken = [];
    SceneObject? talk_panel;
    UiRect root = null!;

    static void Tell(params object?[] given) => Refresh(DefineUIName.UI_PLAYER_INFO, new UIParam(given));
    /// <summary>A bubble over somebody; each lesson has one.</summary>
    public static void Say(EBattleGuideType lesson, int text, float seconds, SceneObject speaker, float yOffset) =>
        Tell("type", 1, "langId", text, "hideTime", seconds, "target", speaker, "tipsType", lesson, "yOffset", yOffset);
    /// <summary>None silences all.</summary>
    public static void Silence(EBattleGuideType lesson)
    {
        if (lesson == EBattleGuideType.None) Tell("type", 3);
        else Tell("type", 2, "tipsType", lesson);
    }

    protected override void AwakeImpl()
    {
        root = GetComponent<UiRect>()!;
        Util.SetActive(talk_panel, false);
    }

    public override void RefreshImpl()
    {
        if (!TryGetParam("type", out int type)) return;
        if (type == 1 && TryGetParam("langId", out int text) && TryGetParam("hideTime", out float time) && TryGetParam("tipsType", out EBattleGuideType step)
            && TryGetParam("target", out SceneObject target) && TryGetParam("yOffset", out float yOffset)) Show(step, text, time, target, yOffset);
        else if (type == 2 && TryGetParam("tipsType", out EBattleGuideType ended) && tips.TryGetValue(ended, out var tip)) Hide(tip);
        else if (type == 3)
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
        (tip.Target, tip.AutoHideDelay, tip.YOffset, tip.IsShowing) = (target, time, yOffset, true);
        Util.SetText(tip.Text, LanguageConfig.GetValue(text));
    }

    protected override void UpdateImpl()
    {
        if (tips.Count == 0) return;
        float told = FindTaken();
        foreach (var tip in tips.Values)
        {
            if (tip.AutoHideDelay > 0 && (tip.AutoHideDelay -= Clock.Delta) <= 0) Hide(tip);
            if (tip.IsShowing) Follow(tip, told);
        }
    }

    /// <summary>The player's own name and health, his stick, and the hand of a lesson. Returns how far down words reach that are to be read now.</summary>
    float FindTaken()
    {
        var windows = Global.UIManager;
        taken.Clear();
        if ((windows.GetUIBaseWindow(DefineUIName.UI_HP_BAR) as UIHpBars)?.OwnPlate is var (plate, half)) taken.Add(new(plate, half));
        var controls = windows.GetUIBaseWindow(DefineUIName.UI_BATTLE_CONTROL) as UIBattleControl;
        if (controls?.Stick is var (stick, reach)) taken.Add(new(stick, new(reach)));
        // Between the hand and whom it points at there is nothing to be tapped but him.
        if (Hand(root, down: true) is var (hand, size)) taken.Add(new(hand, size));
        return controls?.ToldHeight ?? 0;
    }

    /// <summary>The hand of a lesson on the screen, or all from there down to the ground; none while there is no lesson.</summary>
    internal static (Vector2 Centre, Vector2 Half)? Hand(UiRect window, bool down)
    {
        if (Global.BattleManager?.BattleEntity?.GuideFinger is not { } finger) return null;
        Vector2 high = ToScreen(finger with { Y = finger.Y + HandReach }, window), low = ToScreen(finger with { Y = down ? 0 : finger.Y - HandReach }, window);
        return ((high + low) / 2, new(HandSide, (high.Y - low.Y) / 2));
    }

    static Vector2 ToScreen(Vector3 place, UiRect window)
    {
        var found = Global.UIManager.ConvertWorldPos2UIPos(place, window);
        return new(found.X, found.Y);
    }

    /// <summary>A bubble stays over whoever speaks, and is gone while he is out of the picture. One whose speaker has vanished stays where it is.</summary>
    void Follow(PlayerInfoTip tip, float told)
    {
        var bubble = tip.Rect.Object;
        if (tip.Target.Exists())
        {
            bool isNew = !bubble.ActiveSelf, isSeen = Global.UIManager.IsObjectInViewport(tip.Target.Position);
            bubble.SetActive(isSeen);
            if (!isSeen) return;
            var half = HalfOf(tip);
            var speaker = ToScreen(tip.Target.Position, root);
            // The whole text stays on the screen.
            var edge = Global.UIManager.canvasSize / 2 - half;
            float side = MathF.Max(edge.X - Gap, 0), highest = edge.Y - Counts;
            var wanted = new Vector2(Math.Clamp(speaker.X, -side, side), MathF.Min(speaker.Y + Above + tip.YOffset - Tail / 2, highest));
            var place = FreePlace(MathF.Min(highest, edge.Y - told)) ?? FreePlace(highest) ?? wanted;
            Vector2? FreePlace(float top) =>
                FindPlace(wanted with { Y = MathF.Min(wanted.Y, top) }, wanted + tip.Shift, half, new(side, top), speaker.Y + half.Y);

            var eased = wanted + Vector2.Lerp(tip.Shift, place - wanted, Share);
            if (!isNew && IsFree(eased, half, 0)) place = eased; // on its way, too, it covers nothing
            tip.Shift = place - wanted;
            bubble.LocalPosition = new(place.X, place.Y + Tail / 2, 0);
            float reach = MathF.Max(half.X - Corner, 0);
            if (tip.Tail != null) tip.Tail.AnchoredPosition = tip.Tail.AnchoredPosition with { X = Math.Clamp(speaker.X - place.X, -reach, reach) };
        }
        taken.Add(new(new(bubble.LocalPosition.X, bubble.LocalPosition.Y - Tail / 2), HalfOf(tip)));
    }

    static Vector2 HalfOf(PlayerInfoTip tip) => (tip.Rect.Size + new Vector2(0, Tail)) / 2;

    /// <summary>The place nearest to the wanted one, and to where the bubble is now, that covers nothing. It rather rises than moves aside or sinks.</summary>
    Vector2? FindPlace(Vector2 wanted, Vector2 now, Vector2 half, Vector2 most, float lowest)
    {
        Vector2? best = null;
        float least = float.MaxValue;
        for (int i = -1; i < 2 * taken.Count; i++)
            for (int j = -1; j < 2 * taken.Count; j++)
            {
                var place = new Vector2(i < 0 ? wanted.X : Beside(i).X, j < 0 ? wanted.Y : Beside(j).Y);
                if (MathF.Abs(place.X) > most.X || place.Y > most.Y || place.Y < MathF.Min(lowest, wanted.Y) || !IsFree(place, half, Gap - 1)) continue;
                float way = Way(wanted) + Way(now) / 2;
                if (way < least) (best, least) = (place, way);

                float Way(Vector2 from) => 2 * MathF.Abs(place.X - from.X) + MathF.Max(place.Y - from.Y, 4 * (from.Y - place.Y));
            }
        return best;

        // Each thing has two sides: right and above, left and below.
        Vector2 Beside(int side) => taken[side / 2].Centre + (taken[side / 2].Half + half + new Vector2(Gap)) * (side % 2 == 0 ? 1 : -1);
    }

    bool IsFree(Vector2 place, Vector2 half, float gap)
    {
        foreach (var box in taken)
            if (MathF.Abs(box.Centre.X - place.X) < box.Half.X + half.X + gap && MathF.Abs(box.Centre.Y - place.Y) < box.Half.Y + half.Y + gap) return false;
        return true;
    }
}
