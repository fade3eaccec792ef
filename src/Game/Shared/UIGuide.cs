using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>A pointing finger and a highlight over other windows. It knows no steps: whoever opens it says where to point.</summary>
public sealed class UIGuide : UIGameLoadModelWindow
{
    const float Larger = 1.2f;
    /// <summary>Of the hand: how far it lies over the control, and the room that it takes beside and behind its tip.</summary>
    const float Overlap = 20, Aside = 170, Behind = 290;

    SceneObject? finger, block;
    Image? maskImage;
    Action? callback;
    Component? pointed;
    UiRect? highlighted;
    /// <summary>Where on the control the finger was put.</summary>
    Vector3 spot;
    Vector2 windowSize;

    bool IsMasked => Frame is { ActiveSelf: true };
    SceneObject? Frame => maskImage is { Object.ChildCount: > 0 } mask ? mask.Object.GetChild(0) : null;

    public override void OnHide() { }
    /// <param name="place">Places the hand and what it says, as soon as the window is there.</param>
    public static void Open(Action<UIGuide> place) => Show(DefineUIName.UI_GUIDE, UIParam.Require("callback", place));

    public override void OnShow()
    {
        if (!TryGetParam("callback", out Action<UIGuide> place)) return;
        place(this);
        UpdateImpl(); // or the hand's first picture shows it somewhere else
    }

    /// <summary>
    /// The hand shows only while what it points at lies under its tip, not over whatever has opened above that.
    /// The surround of a highlight goes, too: it would keep touches away from that window for ever.
    /// </summary>
    protected override void UpdateImpl()
    {
        if (finger is not { ChildCount: > 0 } || Object.GetComponentInParent<Canvas>() is not { } canvas) return;
        Follow(canvas.Size);
        if (highlighted != null) Util.SetActive(Frame, IsInFront(highlighted, canvas));
        var control = IsMasked ? null : ControlAt(UiInput.Hit(canvas.WorldToScreen(finger.Position)));
        if (pointed is not { IsActive: true }) Aim(control);
        bool isAtPointed = control != null && control == pointed;
        Util.SetActive(finger.GetChild(0), IsMasked || isAtPointed);
        if ((IsMasked ? maskImage!.Rect : pointed?.GetComponent<UiRect>()) is { } target && canvas.GetComponent<UiRect>() is { } window)
            PlaceHand(finger.GetChild(0), target, window);
    }

    /// <summary>A touch on the highlight gets to the control, or to this window.</summary>
    bool IsInFront(UiRect control, Canvas canvas)
    {
        var touched = UiInput.Hit(canvas.WorldToScreen(maskImage!.Object.Position));
        return touched != null && (touched.IsBelow(control.Object) || touched.IsBelow(Object));
    }

    static Component? ControlAt(SceneObject? touched) => touched?.GetComponentInParent<Button>() as Component ?? touched?.GetComponentInParent<TextField>();
    void Aim(Component? control) => (pointed, spot) = (control, control?.Object.ToLocal(finger!.Position) ?? default);

    /// <summary>In a window of another shape the control lies elsewhere.</summary>
    void Follow(Vector2 size)
    {
        if (size == windowSize) return;
        windowSize = size;
        if (highlighted.Exists()) Object.Position = Middle(highlighted);
        else if (pointed is { IsActive: true }) finger!.Position = pointed.Object.ToWorld(spot);
    }

    static Vector3 Middle(UiRect control) => control.Object.ToWorld(new((control.LocalMin + control.LocalMax) / 2, 0));

    /// <summary>The tip touches the edge of the control, not its word, and the whole hand stays in the window.</summary>
    void PlaceHand(SceneObject hand, UiRect control, UiRect window)
    {
        var tip = window.Object.ToLocal(Middle(control));
        float edge = control.Height / 2;
        bool isBelow = finger!.Up.Y < 0 ? tip.Y - edge - Behind > window.LocalMin.Y : tip.Y + edge + Behind > window.LocalMax.Y;
        tip.Y += (edge - Overlap) * (isBelow ? -1 : 1);
        hand.Position = window.Object.ToWorld(tip) with { Z = finger.Position.Z };
        hand.Rotation = MathExtra.Euler(isBelow ? 180 : 0, 0, 0);
        hand.LocalScale = new(tip.X - Aside < window.LocalMin.X ? -1 : 1, 1, 1);
    }

    /// <summary>The hand alone, without a frame.</summary>
    public void PointAt(Vector3 place, Vector3 rotation)
    {
        HideMask();
        SetFinger(place, rotation, false);
    }

    /// <summary>The same at a control, if it is still there; not at what has opened over it meanwhile.</summary>
    public void PointAt(SceneObject? control, Vector3 rotation)
    {
        if (!control.Exists())
        {
            HideMask();
            return;
        }
        PointAt(control.Position, rotation);
        if (finger.Exists()) Aim(ControlAt(control));
    }

    /// <summary>A lesson is learned. One of the two events counts lessons from 1000.</summary>
    public static void Report(int lesson)
    {
        Global.SDKManager.SendEvent(DefineAnalysisEventId.EVENT_FTE, new() { ["fte_num"] = lesson });
        Global.SDKManager.SendEvent(DefineAnalysisEventId.GUIDE, 1000 + lesson);
    }

    public void HideMask()
    {
        highlighted = null;
        Util.SetActive(Frame, false);
    }

    /// <summary>While the highlight shows, the finger goes there, whatever place is given.</summary>
    public void SetFinger(Vector3 offset, Vector3 rotation, bool playAnim)
    {
        if (!finger.Exists()) return;
        pointed = null;
        if (IsMasked) offset = maskImage!.Object.Position;
        var target = offset - Vector3.UnitZ;
        finger.Rotation = MathExtra.Euler(rotation);
        if (playAnim && finger.IsActive) finger.MoveTo(target, 1);
        else finger.Position = target;
    }

    public void SetMask(Image image, bool playFocusAnim, Action? callback) => SetMask(image.Rect, image.Sprite, playFocusAnim, callback);
    public void SetMask(RawImage image, bool playFocusAnim, Action? callback) => SetMask(image.Rect, null, playFocusAnim, callback);
    public void SetMask(UiRect rect, bool playFocusAnim, Action? callback) => SetMask(rect, null, playFocusAnim, callback);

    void SetMask(UiRect control, Sprite? shape, bool playFocusAnim, Action? callback)
    {
        if (maskImage == null) return;
        highlighted = control;
        // The highlight is the middle of this window, so the window moves.
        Object.Position = Middle(control);
        maskImage.Sprite = shape;
        maskImage.Rect.Size = control.Size;
        Util.SetActive(Frame, true);
        maskImage.TakesTouches = callback != null;
        if (callback != null) this.callback = callback;
        Util.SetActive(block, callback != null);
        if (callback != null && block?.GetComponent<UiRect>() is { } area)
        {
            (area.AnchoredPosition, area.Size) = (maskImage.Rect.AnchoredPosition, maskImage.Rect.Size);
            block.LocalScale = maskImage.Object.LocalScale * Larger;
        }
        if (!playFocusAnim) return;
        var scale = maskImage.Object.LocalScale;
        maskImage.Object.LocalScale = scale * 3;
        maskImage.Object.ScaleTo(scale * Larger, 0.5f);
    }

    void OnShowAreaClick()
    {
        Global.PlayNormalBtnAudio();
        callback?.Invoke();
    }
}
