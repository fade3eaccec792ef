using System.Numerics;
using Engine.Platform;

namespace Engine.Ui;

/// <summary>One finger or the mouse. Points are in window pixels from the bottom left.</summary>
public sealed class PointerEvent
{
    public Vector2 Position, PressPosition, Delta;
    public SceneObject? Target;
    public bool IsDragging;
}

// An event goes to the topmost element under the pointer that takes touches, or to its nearest parent that listens, and there to all components.
public interface IPointerDown { void OnPointerDown(PointerEvent e); }
public interface IPointerUp { void OnPointerUp(PointerEvent e); }
public interface IPointerLeave { void OnPointerLeave(PointerEvent e); }
public interface IPointerClick { void OnPointerClick(PointerEvent e); }
public interface IDragStart { void OnDragStart(PointerEvent e); }
public interface IDrag { void OnDrag(PointerEvent e); }
public interface IDragEnd { void OnDragEnd(PointerEvent e); }
public interface IScroll { void OnScroll(float amount); }

/// <summary>Turns the pointer and the keys into events for the windows; code can raise them too.</summary>
public static class UiInput
{
    const float DragThreshold = 12, Pause = 0.5f;

    static readonly PointerEvent pointer = new();
    /// <summary>While the pointer is down: who will hear of a click or a drag, and the element that it is over.</summary>
    static SceneObject? click, drag, over;
    /// <summary>Who clicks on and on at one place means what he clicked there first: until he pauses, nothing else there hears him.</summary>
    static (SceneObject? On, Vector2 Place, float Until) lastClick;

    /// <summary>The mouse works as a finger. Window pixels from the bottom left.</summary>
    public static Vector2 PointerPosition { get; private set; }
    public static bool IsPointerDown { get; private set; }
    /// <summary>Went down in this step.</summary>
    public static bool WentDown { get; private set; }
    /// <summary>The element under the pointer that takes touches, if any.</summary>
    public static SceneObject? Under => Hit(PointerPosition);
    internal static TextField? Focused { get; set; }

    // For tests and tutorials: the same road as the player's own hand.
    public static void Press(Vector2 position) => Input.Add(new(InputKind.Down, position));
    public static void Move(Vector2 position) => Input.Add(new(InputKind.Move, position));
    public static void Release(Vector2 position) => Input.Add(new(InputKind.Up, position));

    /// <summary>He clicks on where he has just clicked. Also told of presses that nothing can hear, since he has not paused then.</summary>
    internal static bool ClicksOn(Vector2 place)
    {
        if (Clock.UnscaledTime >= lastClick.Until || IsFar(place, lastClick.Place)) return false;
        (lastClick.Place, lastClick.Until) = (place, Clock.UnscaledTime + Pause);
        return true;
    }

    internal static void Step()
    {
        Canvas.FitAll();
        WentDown = false;
        while (Input.TryTake(out var e))
        {
            try { Handle(e); }
            catch (Exception fault) when (!Guard.Rethrow) { Guard.Report(pointer.Target, fault); }
            // One press or release a step: everybody who asks in this step sees it.
            if (e.Kind is InputKind.Down or InputKind.Up) break;
        }
    }

    static void Handle(in InputEvent e)
    {
        if (e.Kind is InputKind.Down or InputKind.Move or InputKind.Up)
        {
            pointer.Delta = e.Position - PointerPosition;
            pointer.Position = PointerPosition = e.Position;
        }
        switch (e.Kind)
        {
            case InputKind.Down: Down(); break;
            case InputKind.Move: Moved(); break;
            case InputKind.Up: Up(); break;
            case InputKind.Wheel: Scroll(e.Amount); break;
            case InputKind.Text: Focused?.Type(e.Rune); break;
            case InputKind.Compose: Focused?.Compose(e.Text); break;
            case InputKind.Key: Focused?.Press(e.Key); break;
        }
    }

    static void Down()
    {
        (IsPointerDown, WentDown) = (true, true);
        var target = Hit(pointer.Position);
        pointer.Target = target;
        pointer.PressPosition = pointer.Position;
        pointer.IsDragging = false;
        over = target;
        if (Focused != null && !IsPartOf(target, Focused.Object)) Focused.Blur();
        (click, drag) = (Listener<IPointerClick>(target), Listener<IDrag>(target));
        if (ClicksOn(pointer.Position) && click != lastClick.On) click = null;
        Send<IPointerDown>(Listener<IPointerDown>(target), static (listener, e) => listener.OnPointerDown(e));
    }

    static void Moved()
    {
        if (!IsPointerDown) return;
        var now = Hit(pointer.Position);
        if (over != null && !IsPartOf(now, over))
        {
            if (Listener<IPointerLeave>(over) is { } left && !IsPartOf(now, left))
                Send<IPointerLeave>(left, static (listener, e) => listener.OnPointerLeave(e));
            over = now;
        }
        if (drag == null) return;
        if (!pointer.IsDragging)
        {
            if (!IsFar(pointer.Position, pointer.PressPosition)) return;
            pointer.IsDragging = true;
            Send<IDragStart>(drag, static (listener, e) => listener.OnDragStart(e));
            // Whoever scrolls a list does not press the buttons in it.
            if (drag != click) click = null;
        }
        Send<IDrag>(drag, static (listener, e) => listener.OnDrag(e));
    }

    static void Up()
    {
        IsPointerDown = false;
        var target = Hit(pointer.Position);
        if (pointer.IsDragging) Send<IDragEnd>(drag, static (listener, e) => listener.OnDragEnd(e));
        Send<IPointerUp>(Listener<IPointerUp>(pointer.Target), static (listener, e) => listener.OnPointerUp(e));
        if (click != null && Listener<IPointerClick>(target) == click)
        {
            lastClick = (click, pointer.Position, Clock.UnscaledTime + Pause);
            Send<IPointerClick>(click, static (listener, e) => listener.OnPointerClick(e));
        }
        click = drag = over = null;
        pointer.IsDragging = false;
    }

    static bool IsPartOf(SceneObject? element, SceneObject whole) => element != null && element.IsBelow(whole);

    /// <summary>Farther than a hand trembles.</summary>
    static bool IsFar(Vector2 a, Vector2 b) => (a - b).Length() >= DragThreshold * Platform.Screen.Height / 1280f;

    static void Scroll(float amount)
    {
        if (Listener<IScroll>(Hit(PointerPosition))?.GetComponent<IScroll>() is { } list) list.OnScroll(amount);
    }

    /// <summary>The object itself or its nearest parent that listens to such events.</summary>
    static SceneObject? Listener<T>(SceneObject? at) where T : class
    {
        for (; at != null; at = at.Parent)
            for (int i = 0; i < at.Components.Count; i++)
                if (at.Components[i] is T && at.Components[i].IsActive) return at;
        return null;
    }

    // One listener may destroy the object, or fail, without harm to the others.
    static void Send<T>(SceneObject? to, Action<T, PointerEvent> call) where T : class
    {
        for (int i = 0; to != null && i < to.Components.Count; i++)
        {
            var component = to.Components[i];
            if (component is not T listener || !component.IsActive || component.IsDestroyed) continue;
            try { call(listener, pointer); }
            catch (Exception fault) when (!Guard.Rethrow) { Guard.Report(component, fault); }
        }
    }

    /// <summary>The topmost element at a place of the window that takes touches.</summary>
    public static SceneObject? Hit(Vector2 screen)
    {
        for (int i = Canvas.All.Count - 1; i >= 0; i--)
            if (Hit(Canvas.All[i].Object, Canvas.All[i].ScreenToWorld(screen)) is { } found) return found;
        return null;
    }

    static SceneObject? Hit(SceneObject o, Vector3 world)
    {
        if (!o.IsActive || o.IsDestroyed || o.poser is not UiRect rect) return null;
        Graphic? graphic = null;
        for (int i = 0; i < o.Components.Count; i++)
        {
            if (!o.Components[i].Enabled) continue;
            if (o.Components[i] is CanvasGroup { TakesTouches: false }) return null;
            if (o.Components[i] is Mask mask && rect.Contains(world) == mask.Inverted) return null;
            if (o.Components[i] is Graphic g) graphic ??= g;
        }
        for (int i = o.ChildCount - 1; i >= 0; i--)
            if (Hit(o.GetChild(i), world) is { } found) return found;
        return graphic is { TakesTouches: true, IsCulled: false } && rect.Contains(world) ? o : null;
    }

    internal static void Reset()
    {
        Input.Reset();
        Canvas.Reset();
        DebugLabel.Reset();
        IsPointerDown = WentDown = false;
        PointerPosition = default;
        Focused = null;
        click = drag = over = pointer.Target = null;
        lastClick = default;
    }
}
