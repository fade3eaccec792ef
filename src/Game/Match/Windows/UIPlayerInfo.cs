using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>Speech bubbles that follow soldiers: the battle's tutorial speaks through them. Each of its steps has one.</summary>
public sealed class UIPlayerInfo : UIWindow
{
    const float Above = 400, Share = 0.25f, Gap = 12;

    sealed class PlayerInfoTip(SceneObject root, Text? text)
    {
        public readonly SceneObject Root = root;
        public readonly Text? Text = text;
        public SceneObject? Target;
        public float AutoHideDelay, YOffset, Shift;
    }

    readonly Dictionary<EBattleGuideType, PlayerInfoTip> tips = [];
    SceneObject? talk_panel;
    UiRect root = null!;

    static void Tell(params object?[] given) => Global.UIManager?.SendEvent(EUIOption.Refresh, DefineUIName.UI_PLAYER_INFO, new UIParam(given));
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
        else if (type == 2 && TryGetParam("tipsType", out EBattleGuideType ended) && tips.TryGetValue(ended, out var tip)) tip.Root.SetActive(false);
        else if (type == 3)
            foreach (var each in tips.Values) each.Root.SetActive(false);
    }

    void Show(EBattleGuideType step, int text, float time, SceneObject target, float yOffset)
    {
        if (talk_panel == null || Setting.config is { enableGM: true, showBattleUI: false }) return;
        if (!tips.TryGetValue(step, out var tip))
        {
            var copy = talk_panel.Copy(Object);
            (copy.LocalPosition, copy.LocalRotation, copy.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
            tips.Add(step, tip = new(copy, Util.FindChild<Text>(copy, "txt_info")));
        }
        (tip.Target, tip.AutoHideDelay, tip.YOffset) = (target, time, yOffset);
        Util.SetText(tip.Text, LanguageConfig.GetValue(text));
        tip.Root.SetActive(true);
    }

    protected override void UpdateImpl()
    {
        foreach (var tip in tips.Values)
        {
            if (tip.AutoHideDelay > 0 && (tip.AutoHideDelay -= Clock.Delta) <= 0) tip.Root.SetActive(false);
            if (!tip.Target.Exists()) continue;
            var place = Global.UIManager.ConvertWorldPos2UIPos(tip.Target.Position, root) + new Vector3(0, Above + tip.YOffset, 0);
            // The whole text stays on the screen.
            float room = MathF.Max((Global.UIManager.canvasSize.X - (tip.Root.GetComponent<UiRect>()?.Size.X ?? 0)) / 2 - Gap, 0);
            place.X = Math.Clamp(place.X, -room, room);
            tip.Shift += (MakeWay(tip, place) - tip.Shift) * Share;
            tip.Root.LocalPosition = place with { Y = place.Y + tip.Shift };
        }
    }

    /// <summary>
    /// A bubble stays below the kill line and large words, and beside the stick, and above the bubbles before it, or below them where there is
    /// no room.
    /// </summary>
    float MakeWay(PlayerInfoTip tip, Vector3 place)
    {
        if (!tip.Root.ActiveSelf || tip.Root.GetComponent<UiRect>()?.Size is not { } size) return 0;
        var controls = Global.UIManager.GetUIBaseWindow(DefineUIName.UI_BATTLE_CONTROL) as UIBattleControl;
        float told = controls?.ToldHeight ?? 0;
        float top = Global.UIManager.canvasSize.Y / 2 - told - size.Y / 2, y = told > 0 ? MathF.Min(place.Y, top) : place.Y;
        if (controls?.Stick is var (stick, reach) && MathF.Abs(stick.X - place.X) < reach + size.X / 2 && MathF.Abs(stick.Y - y) < reach + size.Y / 2 + Gap)
            y = stick.Y + (y < stick.Y ? -1 : 1) * (reach + size.Y / 2 + Gap);
        foreach (var other in tips.Values)
        {
            if (other == tip) break;
            if (!other.Root.ActiveSelf || other.Root.GetComponent<UiRect>()?.Size is not { } taken) continue;
            var there = other.Root.LocalPosition;
            float apart = (taken.Y + size.Y) / 2 + Gap;
            if (MathF.Abs(there.X - place.X) < (taken.X + size.X) / 2 && MathF.Abs(there.Y - y) < apart)
                y = there.Y + apart < top ? there.Y + apart : there.Y - apart;
        }
        return y - place.Y;
    }
}
