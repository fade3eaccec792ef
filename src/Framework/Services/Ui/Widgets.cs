/*
 * Small components that animate or adjust the UI object they sit on. Each works alone through the
 * engine's hooks: Created prepares, Activated and Deactivated start and stop endless tweens, and
 * Updated keeps up state that can drift. Only UIToggle builds on another, adding clicks and
 * listeners to UISwitch. Most read the object's pose, scale or children once at creation, so later
 * outside changes to those are not picked up.
 */
using System.Numerics;
using Engine;
using Engine.Platform;
using Engine.Ui;

namespace Framework;

/// <summary>Turns back from an angle to its resting pose when it appears.</summary>
public sealed class UIRotateAction : Component
{
    public float time = 0.5f, angle = -180;
    public int count = 1;

    protected override void Created()
    {
        var end = Object.LocalRotation;
        // The extra turn shrinks as t goes from 0 to 1: with an angle of -180 it is -180 at 0, -90
        // at 0.5 and nothing at 1, which leaves exactly the resting pose.
        void Turn(float t) => Object.LocalRotation = end * MathExtra.Euler(0, 0, angle * (1 - t));
        // Sets the starting angle at once, so the resting pose is not seen before the tween's
        // first step.
        Turn(0);
        Tween.Run(Object, time, Turn).Loops(count);
    }
}

/// <summary>Pulses between two sizes while it is enabled.</summary>
public sealed class UIScaleAction : Component
{
    public float startScale = 1, endScale = 1.2f, time = 0.3f;

    protected override void Activated()
    {
        // Every activation begins at startScale, whatever size the object had before.
        Object.LocalScale = new(startScale);
        Object.ScaleTo(endScale, time).Loops(-1, LoopKind.BackAndForth);
    }

    protected override void Deactivated()
    {
        // The endless tween has to stop first, or it would overwrite the size set next.
        Object.StopTweens();
        Object.LocalScale = new(startScale);
    }
}

/// <summary>Grows while pressed and shrinks back on release; small buttons get a wider area to touch.</summary>
public sealed class UIScaleButton : Component, IPointerDown, IPointerUp
{
    public float _scale = 1.1f, _time = 0.05f;
    public bool _extendsClickArea = true;
    Vector3 originalScale = Vector3.One;

    protected override void Created()
    {
        if (GetComponent<Button>() is { } button) button.Springs = false;
        if (_extendsClickArea)
        {
            var area = new SceneObject("touch", Object);
            // The image is fully transparent and lies behind the other children, so it widens the
            // area to touch without being seen.
            area.AddComponent<UiRect>().SizeDelta = new(200);
            area.AddComponent<Image>().Color = Color.White.WithAlpha(0);
            area.MakeFirstChild();
        }
        // The size that both press and release are measured from; a scale set on the object later
        // is lost at the next press.
        originalScale = Object.LocalScale;
    }

    public void OnPointerDown(PointerEvent e) => Grow(_scale);
    public void OnPointerUp(PointerEvent e) => Grow(1);

    /// <summary>
    /// Multiplies the original scale, not the present one, so quick presses do not add up: an
    /// original of 2 goes to 2.2 and back to 2, even when released halfway. Unscaled lets it run
    /// while game time stands still.
    /// </summary>
    void Grow(float factor)
    {
        Object.StopTweens();
        Object.ScaleTo(originalScale * factor, _time).Unscaled();
    }
}

/// <summary>Moves to and fro between two places while it is enabled.</summary>
public sealed class UIShakeAction : Component
{
    public Vector2 startPos, endPos;
    public float time = 0.3f;

    protected override void Activated()
    {
        var rect = Object.GetOrAddComponent<UiRect>();
        rect.AnchoredPosition = startPos;
        rect.AnchoredMoveTo(endPos, time).Loops(-1, LoopKind.BackAndForth);
    }

    protected override void Deactivated()
    {
        var rect = Object.GetOrAddComponent<UiRect>();
        // The move was started on the rect, so it is stopped there and not on the object.
        Tween.StopAll(rect);
        rect.AnchoredPosition = startPos;
    }
}

/// <summary>Shows its child "on" or "off".</summary>
public class UISwitch : Component
{
    public SceneObject? on, off;
    protected bool _on;
    protected Action<bool>? _onValueChange;

    protected override void Created()
    {
        // Objects assigned beforehand win; the lookup by name only fills the gaps.
        on ??= Object.Find("on");
        off ??= Object.Find("off");
        OnValueChange();
    }

    /// <summary>Shows the state; no listener is told.</summary>
    public void SetOn(bool value)
    {
        _on = value;
        OnValueChange();
    }

    /// <summary>
    /// Makes the objects match _on, one shown and the other hidden. Despite its name it does not
    /// call _onValueChange.
    /// </summary>
    public void OnValueChange()
    {
        Util.SetActive(on, _on);
        Util.SetActive(off, !_on);
    }
}

/// <summary>Flips at each click and tells the new state.</summary>
public sealed class UIToggle : UISwitch
{
    protected override void Created()
    {
        base.Created();
        Util.AddButtonClickEventListener(GetComponent<Button>(), Flip, clear: true);
    }

    void Flip()
    {
        // The picture changes before the listeners are called, so they see the new state. SetOn
        // called from a listener does not call them again.
        SetOn(!_on);
        _onValueChange?.Invoke(_on);
    }

    public void AddEventListener(Action<bool> listener) => _onValueChange += listener;
    public void RemoveEventListener(Action<bool> listener) => _onValueChange -= listener;
    public void RemoveAllListeners() => _onValueChange = null;
}

/// <summary>Shows a part of a bar by its own width; the picture inside keeps its full shape.</summary>
public sealed class UI9ScaleSlider : Component
{
    float _width, _progress;
    UiRect? progressTran, rectTran;

    public float width { get => _width; set => Change(ref _width, value); }
    public float progress { get => _progress; set => Change(ref _progress, Math.Clamp(value, 0, 1)); }

    protected override void Created()
    {
        rectTran = Object.GetOrAddComponent<UiRect>();
        progressTran = Object.ChildCount > 0 ? Object.GetChild(0).GetComponent<UiRect>() : null;
        // With the pivot at the left edge, a change of width moves only the right end.
        rectTran.Pivot = rectTran.Pivot with { X = 0 };
        Show();
    }

    /// <summary>
    /// Written again each frame, so a width changed from elsewhere does not last.
    /// </summary>
    protected override void Updated() => Show();

    void Change(ref float size, float value)
    {
        if (size == value) return;
        size = value;
        Show();
    }

    void Show()
    {
        // Values set before Created are only stored; Created then shows them.
        if (rectTran == null) return;
        if (progressTran != null) progressTran.Width = _width;
        // A width of 200 at progress 0.25 makes this rect 50 wide while the child stays at 200.
        rectTran.Width = _width * _progress;
    }

    /// <summary>
    /// Copies only the two numbers; the copy finds its own rects in Created.
    /// </summary>
    protected override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        (_width, _progress) = (((UI9ScaleSlider)source)._width, ((UI9ScaleSlider)source)._progress);
    }
}

/// <summary>Plays an effect over a button at every press.</summary>
public sealed class UIButtonEffect : Component, IPointerDown
{
    public int effectId;
    public bool allowEffect = true;
    RawImage? image;
    SceneObject? effectObject;
    Action? checkAction;

    protected override void Created()
    {
        image = Object.GetComponentInChildren<RawImage>();
        Util.SetActive(image, false);
    }

    /// <summary>
    /// The effects object is made without a parent here, so it is destroyed explicitly.
    /// </summary>
    protected override void Destroyed() { if (effectObject.Exists()) effectObject.Destroy(); }

    protected override void Updated()
    {
        if (!effectObject.Exists()) return;
        // Runs backwards because children are removed on the way. A child with no particle system
        // counts as finished, since TrueForAll is true for an empty list.
        for (int i = effectObject.ChildCount - 1; i >= 0; i--)
            if (effectObject.GetChild(i).GetComponentsInChildren<ParticleSystem>().TrueForAll(static p => p.IsStopped)) effectObject.GetChild(i).Destroy();
    }

    public void OnPointerDown(PointerEvent e) => Play();

    public void Play()
    {
        // Runs before allowEffect is read, so the action can still allow or forbid this very
        // press.
        checkAction?.Invoke();
        if (!allowEffect || image?.GetComponent<UI3DEffect>() is not { } view || Host.EffectPath(effectId) is not { } path) return;
        ResourceManager.Instance.LoadAsync(path, (_, info) =>
        {
            if (!this.Exists() || !IsActive || !view.Exists()) { info.Release(); return; } // the press may have hidden its button
            image.Object.SetActive(true);
            // Made at the first effect and used again, so effects from quick presses play side by
            // side as its children.
            if (!effectObject.Exists()) view.SetRenderObject(effectObject = new SceneObject("effects"), Vector3.Zero);
            info.Instantiate(effectObject)?.GetComponentInChildren<ParticleSystem>()?.Play();
            image.Color = Color.White;
        });
    }

    public void SetEffectId(int id) => effectId = id;
    public void CheckCondition(Action action) => checkAction = action;
    public RawImage? GetEffectObject() => image;

    public void CleanParticles()
    {
        if (!effectObject.Exists()) return;
        // Over a copy, as destroying a child changes the collection.
        foreach (var child in effectObject.Children.ToArray()) child.Destroy();
    }
}

/// <summary>Moves an element down on screens that are taller than 17:9.</summary>
public sealed class IphonexAdpater : Component
{
    const float designRatio = 17f / 9, deltaRatio = 4.736843f;
    public float topDistance = 80;

    protected override void Started()
    {
        float ratio = (float)Screen.Height / Screen.Width;
        // On 1080 x 2400 the ratio is 2.222, which is 0.333 over the limit: 0.333 * 4.736843 * 80
        // moves the element by about 126. It happens once, relative to the position held at that
        // moment.
        if (ratio > designRatio && GetComponent<UiRect>() is { } rect)
            rect.SetAnchoredPositionY(rect.AnchoredPosition.Y - (ratio - designRatio) * deltaRatio * topDistance);
    }
}
