/*
 * Buttons, toggles, sliders, text fields, dropdowns and scroll views, with the small events
 * through which they tell of changes. Each is a component that gets pointer calls through the
 * interfaces it implements, updates its own state and then raises its event. Clicks, drags and
 * typed keys of the toggle, slider and text field pass through the same property setters as code
 * does; these drop an unchanged value, redraw, and raise Changed last. Text fields share
 * UiInput.Focused, which holds the one being edited. Parts are child objects found by name.
 * CopySettings carries over settings, but neither listeners nor a press, drag or edit under way.
 */
using System.Numerics;
using Engine.Platform;

namespace Engine.Ui;

/// <summary>Listeners of a control's event. One that joins or leaves while it is raised counts from the next time on.</summary>
public sealed class UiEvent
{
    /// <summary>
    /// A delegate does not change in place: += and -= store a new one, so Raise works through the
    /// list it started with.
    /// </summary>
    Action? listeners;
    public void Add(Action listener) => listeners += listener;
    /// <summary>
    /// Takes away one entry; a listener added twice needs two calls.
    /// </summary>
    public void Remove(Action listener) => listeners -= listener;
    public void Clear() => listeners = null;
    public void Raise() => listeners?.Invoke();
}

public sealed class UiEvent<T>
{
    Action<T>? listeners;
    public void Add(Action<T> listener) => listeners += listener;
    public void Remove(Action<T> listener) => listeners -= listener;
    public void Clear() => listeners = null;
    public void Raise(T value) => listeners?.Invoke(value);
}

/// <summary>Gives way under the finger and springs back; acts on release.</summary>
public class Button : Component, IPointerClick, IPointerDown, IPointerUp, IPointerLeave
{
    /// <summary>Told of every click on any button: the game's click sound hangs here.</summary>
    public static event Action<Button>? AnyClicked;

    public readonly UiEvent Clicked = new();
    public bool Interactable = true;
    /// <summary>Off for buttons that show their press in their own way.</summary>
    public bool Springs = true;
    /// <summary>A method of the window that a click calls, too: how a window file binds its buttons.</summary>
    public string Calls = "";
    /// <summary>
    /// Found at the first click and kept, so a later change of Calls has no effect on it. While
    /// nothing is found, each click searches and logs again.
    /// </summary>
    Action? bound;
    /// <summary>
    /// The scale to return to. It means something only during a press or while a spring runs.
    /// </summary>
    Vector3 rest;
    Tween? spring;
    bool isPressed;

    /// <summary>Its size belongs to the finger now, not to a clip.</summary>
    internal bool IsSpringing => isPressed || spring is { IsRunning: true };

    /// <summary>
    /// The order is fixed: listeners of all buttons first, then the window's method, then those of
    /// this button.
    /// </summary>
    public virtual void OnPointerClick(PointerEvent e)
    {
        if (!Interactable) return;
        AnyClicked?.Invoke(this);
        if (Calls.Length > 0) (bound ??= GivenValues.Method<Action>(this, Calls))?.Invoke();
        Clicked.Raise();
    }

    public virtual void OnPointerDown(PointerEvent e)
    {
        if (!Interactable || !Springs || isPressed) return;
        // In the middle of a spring the scale is not the resting one. A second press at 0.97 on
        // the way back to 1 keeps rest at 1 and aims at 0.94 again; reading it anew would aim at
        // about 0.91 and shrink the button with each quick tap.
        if (spring is not { IsRunning: true }) rest = Object.LocalScale;
        spring?.Stop();
        isPressed = true;
        spring = Object.ScaleTo(rest * 0.94f, 0.06f).Unscaled();
    }

    public virtual void OnPointerUp(PointerEvent e) => SpringBack();
    public virtual void OnPointerLeave(PointerEvent e) => SpringBack();

    void SpringBack()
    {
        // Release and leaving both end here, and whichever comes first ends the press. A release
        // after the finger has left finds nothing to do.
        if (!isPressed) return;
        isPressed = false;
        spring?.Stop();
        spring = Object.ScaleTo(rest, 0.14f).Ease(Ease.OutBack).Unscaled();
    }

    protected internal override void Deactivated()
    {
        // Without a press or spring, rest may be outdated or still zero, and writing it below
        // would make the button vanish.
        if (!isPressed && spring is not { IsRunning: true }) return;
        spring?.Stop();
        isPressed = false;
        Object.LocalScale = rest;
    }

    /// <summary>
    /// The event is static and would hold on to its listeners, and whatever they refer to, until
    /// emptied.
    /// </summary>
    internal static void ResetListeners() => AnyClicked = null;

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        // The bound method is left out, because it belongs to a component above the source; the
        // copy searches from its own place.
        base.CopySettings(source, map);
        var b = (Button)source;
        (Interactable, Springs, Calls) = (b.Interactable, b.Springs, b.Calls);
    }
}

public sealed class Toggle : Component, IPointerClick
{
    bool isOn;
    public readonly UiEvent<bool> Changed = new();
    /// <summary>Child objects that show the two positions: "on" and "off".</summary>
    SceneObject? on, off;
    public bool Interactable = true;

    public bool IsOn
    {
        get => isOn;
        set
        {
            // Ends the circle when a listener sets the same value again.
            if (isOn == value) return;
            isOn = value;
            // State and children are up to date before listeners run, so one that reads IsOn gets
            // the new value.
            Show();
            Changed.Raise(value);
        }
    }

    /// <summary>
    /// A child that is not found is skipped and searched again next time; once found, it is kept.
    /// </summary>
    void Show()
    {
        (on ??= Object.Find("on"))?.SetActive(isOn);
        (off ??= Object.Find("off"))?.SetActive(!isOn);
    }

    protected internal override void Created() => Show();
    public void OnPointerClick(PointerEvent e) { if (Interactable) IsOn = !IsOn; }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        // The next step writes the field and not IsOn, so copying raises no event.
        base.CopySettings(source, map);
        (isOn, Interactable) = (((Toggle)source).isOn, ((Toggle)source).Interactable);
    }
}

/// <summary>Its children "fill" (a filled image) and "handle" follow the value.</summary>
public sealed class Slider : Component, IPointerDown, IDrag
{
    float value, min, max = 1;
    public readonly UiEvent<float> Changed = new();
    public bool Interactable = true;
    /// <summary>
    /// Moving an end only redraws. The value is held to the range in the setter of Value, not here.
    /// </summary>
    public float Min { get => min; set { min = value; Show(); } }
    public float Max { get => max; set { max = value; Show(); } }

    public float Value
    {
        get => value;
        set
        {
            // Math.Clamp throws if the lower bound is above the upper, which happens when Min is
            // set to 5 while max is still 1. The range is then 5 to 5, and the value becomes 5.
            float now = Math.Clamp(value, min, MathF.Max(min, max));
            // Compared after clamping, so dragging on beyond an end raises nothing more.
            if (now == this.value) return;
            this.value = now;
            Show();
            Changed.Raise(now);
        }
    }

    void Show()
    {
        // Values set before creation are only stored; Activated comes here again.
        if (!WasCreated) return;
        // With a range of 10 to 20 a value of 15 gives 0.5. An empty range gives 0 instead of a
        // division by zero.
        float part = max > min ? (value - min) / (max - min) : 0;
        if (Object.FindDeep("fill")?.GetComponent<Image>() is { } fill) fill.FillAmount = part;
        // Both anchors on one point pin the handle there, at this part of its parent's width and
        // at half its height.
        if (Object.FindDeep("handle")?.GetComponent<UiRect>() is { } handle) handle.AnchorMin = handle.AnchorMax = new(part, 0.5f);
    }

    protected internal override void Activated() => Show();
    public void OnPointerDown(PointerEvent e) => Follow(e);
    public void OnDrag(PointerEvent e) => Follow(e);

    /// <summary>
    /// Turns the finger's place into a part of the slider's own width. With a left edge at -100, a
    /// width of 200 and x at 50 that is 0.75, so a range of 0 to 10 gives 7.5. Places outside count
    /// as the nearer end, and a width below 1 counts as 1 to keep the division sound.
    /// </summary>
    void Follow(PointerEvent e)
    {
        if (!Interactable || Object.GetComponentInParent<Canvas>() is not { } canvas || Object.GetComponent<UiRect>() is not { } rect) return;
        float x = Object.ToLocal(canvas.ScreenToWorld(e.Position)).X;
        Value = min + (max - min) * Math.Clamp((x - rect.LocalMin.X) / MathF.Max(rect.Width, 1), 0, 1);
    }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var s = (Slider)source;
        // Fields, not properties: the setter of Value would clamp to a range that is not copied
        // yet, and raise Changed.
        value = s.value;
        min = s.min;
        max = s.max;
        Interactable = s.Interactable;
    }
}

/// <summary>Text that the player types. The first text below it shows the content, a child "placeholder" what to do.</summary>
public sealed class TextField : Component, IPointerClick
{
    /// <summary>
    /// In frames, for each half of the blinking.
    /// </summary>
    const int BlinkSteps = 30;

    string content = "";
    /// <summary>What an input method has not finished yet: it stands underlined at the caret, and is no part of the content.</summary>
    string composed = "";
    /// <summary>
    /// The caret is an index into content, from 0 to its length, counted in UTF-16 units and not in
    /// characters. blinkStart is the frame of the last Show.
    /// </summary>
    int caret, blinkStart;
    Text? label;
    /// <summary>
    /// Made by Show when the field first has the focus and a label; null until then.
    /// </summary>
    Image? bar, line;
    public readonly UiEvent<string> Changed = new(), EditBegan = new(), EditEnded = new();
    /// <summary>In characters; 0: no limit.</summary>
    public int MaxLength;

    public string Content
    {
        get => content;
        set
        {
            value ??= "";
            if (content == value) return;
            content = value;
            // A shorter content may end before the caret, and the Insert in Show would throw
            // there.
            caret = Math.Min(caret, content.Length);
            Show();
            Changed.Raise(content);
        }
    }

    public bool IsFocused => UiInput.Focused == this;

    public void Focus()
    {
        if (IsFocused) return;
        // The former field ends its edit first, so its EditEnded comes before EditBegan of this
        // one.
        UiInput.Focused?.Blur();
        UiInput.Focused = this;
        caret = content.Length;
        Show();
        EditBegan.Raise(content);
    }

    public void Blur()
    {
        if (!IsFocused) return;
        // Given up before listeners are told, so one that focuses another field does not bring a
        // second Blur here.
        UiInput.Focused = null;
        composed = "";
        Show();
        EditEnded.Raise(content);
    }

    public void OnPointerClick(PointerEvent e)
    {
        // Has to be read before Focus, which makes it true and puts the caret at the end.
        bool goesOn = IsFocused;
        Focus();
        // The first click begins behind the last character, wherever it hits; the next ones choose a place.
        if (!goesOn || label == null || Object.GetComponentInParent<Canvas>() is not { } canvas) return;
        float x = label.Object.ToLocal(canvas.ScreenToWorld(e.Position)).X;
        // Steps right while the middle of the next character lies left of the finger. With
        // characters at 0 to 20 and 20 to 40, x = 25 passes the middle at 10 and stops before the
        // one at 30, so the caret is 1.
        caret = 0;
        while (caret < content.Length && (label.CaretAt(caret) + label.CaretAt(caret + LengthAfter)) / 2 < x) caret += LengthAfter;
        Show();
    }

    protected internal override void Activated() => Show();

    protected internal override void Deactivated()
    {
        // Set directly rather than through Blur, so no EditEnded is raised on this path.
        if (IsFocused) UiInput.Focused = null;
        composed = "";
    }

    // Of the character on either side of the caret: rare ones take two places.
    int LengthBefore => caret > 1 && char.IsLowSurrogate(content[caret - 1]) ? 2 : 1;
    int LengthAfter => caret + 1 < content.Length && char.IsHighSurrogate(content[caret]) ? 2 : 1;

    internal void Type(int rune)
    {
        // Brackets would work as size and colour tags wherever the text is shown.
        if (rune < 32 || rune is '<' or '>' || !Font.Has(rune)) return;
        // Counts whole characters: one that takes two places in the string still counts once.
        if (MaxLength > 0 && content.EnumerateRunes().Count() >= MaxLength) return;
        string typed = char.ConvertFromUtf32(rune);
        int at = caret;
        // Moves before the content does, because the setter draws at once with this caret. With
        // "ab" and the caret at 1, typing x gives "axb" and 2.
        caret += typed.Length;
        Content = content.Insert(at, typed);
    }

    internal void Compose(string text)
    {
        // Each call replaces the whole unfinished text, and an empty one removes it. Changed stays
        // silent, as the content is the same.
        composed = text;
        Show();
    }

    internal void Press(Key key)
    {
        switch (key)
        {
            case Key.Enter or Key.Escape: Blur(); return;
            case Key.Backspace when caret > 0:
                int length = LengthBefore;
                // The caret goes first. In "abc" at 3, the setter would otherwise pull it back to
                // 2 by itself, and subtracting afterwards would leave it at 1.
                caret -= length;
                Content = content.Remove(caret, length);
                break;
            case Key.Delete when caret < content.Length: Content = content.Remove(caret, LengthAfter); break;
            case Key.Left when caret > 0: caret -= LengthBefore; break;
            case Key.Right when caret < content.Length: caret += LengthAfter; break;
            case Key.Home: caret = 0; break;
            case Key.End: caret = content.Length; break;
        }
        // Caret moves alone do not pass through the setter of Content, so they are drawn here.
        // This also restarts the blinking, which keeps the bar visible while keys come in.
        Show();
    }

    protected internal override void Updated()
    {
        if (bar == null || line == null) return;
        // Frames 0 to 29 since the last Show give 0 and show the bar, 30 to 59 give 1 and hide it.
        bool isBlinkedOff = (Clock.Frame - blinkStart) / BlinkSteps % 2 == 1;
        bar.IsCulled = !IsFocused || isBlinkedOff;
        line.IsCulled = composed.Length == 0;
    }

    /// <summary>Two corners in window pixels from the bottom left.</summary>
    internal (Vector2 Low, Vector2 High) PlaceInWindow
    {
        get
        {
            var canvas = Object.GetComponentInParent<Canvas>()!;
            var rect = Object.GetOrAddComponent<UiRect>();
            return (At(rect.LocalMin), At(rect.LocalMax));

            Vector2 At(Vector2 corner) => canvas.WorldToScreen(Object.ToWorld(new(corner, 0)));
        }
    }

    void Show()
    {
        blinkStart = Clock.Frame;
        label ??= Object.FindDeep("text")?.GetComponent<Text>() ?? Object.GetComponentInChildren<Text>();
        Object.Find("placeholder")?.SetActive(content.Length == 0 && !IsFocused);
        if (label == null) return;
        // Only the label gets the unfinished text: "abc" with the caret at 1 and "xy" composed
        // reads "axybc".
        label.Content = content.Insert(caret, composed);
        if (!IsFocused) return;
        bar ??= Mark("caret");
        line ??= Mark("composed");
        // The composed text spans from and to, and the bar stands behind it at to. Subtracting
        // middle turns a place in the label into an offset from its centre. With nothing composed
        // both ends meet and the line has no width.
        float from = label.CaretAt(caret), to = label.CaretAt(caret + composed.Length), middle = (label.Rect.LocalMin.X + label.Rect.LocalMax.X) / 2;
        (bar.Rect.Size, bar.Rect.AnchoredPosition) = (new(5, label.FontSize * 1.1f), new(to - middle, 0));
        (line.Rect.Size, line.Rect.AnchoredPosition) = (new(to - from, 4), new((from + to) / 2 - middle, label.FontSize * -0.55f));
    }

    Image Mark(string name)
    {
        // A child of the label, so its place is measured there. It takes no touches, or it would
        // catch taps meant for the field.
        var mark = new SceneObject(name, label!.Object).AddComponent<Image>();
        (mark.Color, mark.TakesTouches) = (label.Color, false);
        return mark;
    }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        (content, MaxLength) = (((TextField)source).content, ((TextField)source).MaxLength);
    }
}

/// <summary>Shows the chosen option; a click opens the list of all.</summary>
public sealed class Dropdown : Component, IPointerClick
{
    const int MostRows = 14;

    int value;
    SceneObject? list;
    public readonly UiEvent<int> Changed = new();
    public readonly List<string> Options = [];

    public int Value
    {
        get => value;
        // Unlike the other controls this raises Changed for an unchanged value, too, so choosing
        // the same option again is told. A listener that sets Value unconditionally would
        // therefore call itself without end.
        set
        {
            this.value = Options.Count == 0 ? 0 : Math.Clamp(value, 0, Options.Count - 1);
            if (Object.GetComponentInChildren<Text>() is { } label && Options.Count > 0) label.Content = Options[this.value];
            Changed.Raise(this.value);
        }
    }

    public void OnPointerClick(PointerEvent e)
    {
        if (Options.Count == 0 || list.Exists() || Object.GetComponentInParent<Canvas>() is not { } canvas) return;
        // Hung under the canvas and not under this control, so that the stretched background
        // covers the whole canvas.
        list = new SceneObject("options", canvas.Object);
        list.AddComponent<UiRect>().Stretch();
        // A tap beside the list closes it.
        list.AddComponent<Image>().Color = Color.Black.WithAlpha(0.5f);
        list.AddComponent<Button>().Springs = false;
        list.GetComponent<Button>()!.Clicked.Add(Close);
        // Rounds up: 14 options make one column, 15 make two with cells 500 wide, 30 make three.
        int columns = (Options.Count + MostRows - 1) / MostRows;
        var grid = new SceneObject("grid", list).AddComponent<GridLayout>();
        grid.CellSize = new(1000f / columns, 110);
        grid.Spacing = new(8);
        grid.Columns = columns;
        grid.FitsWidth = true;
        grid.FitsHeight = true;
        for (int i = 0; i < Options.Count; i++)
        {
            // The click handler needs a variable of its own: i is shared by all rounds and would
            // equal Options.Count by the time a row is clicked.
            int choice = i;
            var row = new SceneObject(Options[i], grid.Object);
            row.AddComponent<Image>().Color = i == value ? new(1, 0.9f, 0.6f) : Color.White;
            row.AddComponent<Button>().Clicked.Add(() => { Close(); Value = choice; });
            var label = new SceneObject("text", row).AddComponent<Text>();
            label.Rect.Stretch();
            label.Content = Options[i];
            label.Color = new(0.17f, 0.14f, 0.31f);
            label.FontSize = 44;
            label.ShrinksToFit = true;
        }
    }

    void Close() => list?.Destroy();
    /// <summary>
    /// The list is no child of this object, so it would stay open without it.
    /// </summary>
    protected internal override void Deactivated() => Close();
}

/// <summary>Drags its content (the child "content", if no other is named) with inertia and elastic ends; the content's parent is what shows of it.</summary>
public sealed class ScrollView : Component, IDragStart, IDrag, IDragEnd, IPointerDown, IScroll
{
    UiRect? content, viewport;
    /// <summary>
    /// The place last reported. It begins at zero, so a content that starts elsewhere is reported
    /// at the first update.
    /// </summary>
    Vector2 last;
    bool isDragged;

    public bool Horizontal, Vertical = true;
    public Vector2 Velocity;
    /// <summary>Sent at each change of the content's place, whoever made it.</summary>
    public readonly UiEvent<Vector2> Moved = new();
    /// <summary>A method of the window that each change calls, too.</summary>
    public string Calls = "";
    Action<Vector2>? bound;

    public UiRect Content
    {
        get => content ??= (Object.FindDeep("content")
            ?? throw new InvalidOperationException($"the scroll view {Object.Name} has no child 'content'")).GetOrAddComponent<UiRect>();
        set => content = value;
    }
    public UiRect Viewport => viewport ??= (Content.Object.Parent ?? Object).GetOrAddComponent<UiRect>();
    public void StopMoving() => Velocity = Vector2.Zero;

    /// <summary>How far the content has been pulled beyond its ends. One that is smaller than its view rests at its anchor.</summary>
    Vector2 Overshoot(Vector2 at)
    {
        Vector2 view = Viewport.Size, size = Content.Size, pivot = Content.Pivot;
        // The content's lower or left edge, measured from that of the view. With a view of 100, a
        // size of 300 and anchors and pivot at 1, a place of 0 gives -200 and no overshoot; -20
        // puts the far edge at 80, an overshoot of -20; 250 gives 50.
        var first = view * (Content.AnchorMin + (Content.AnchorMax - Content.AnchorMin) * pivot) + at - size * pivot;
        return new(Horizontal ? Along(at.X, first.X, size.X, view.X) : 0, Vertical ? Along(at.Y, first.Y, size.Y, view.Y) : 0);

        static float Along(float at, float first, float size, float view)
        {
            if (size <= view) return at;
            if (first > 0) return first;
            float last = first + size;
            return last < view ? last - view : 0;
        }
    }

    /// <summary>
    /// Pointer movement comes in pixels, the content's place in canvas units.
    /// </summary>
    Vector2 Units(Vector2 pixels) => pixels / (Object.GetComponentInParent<Canvas>()?.ScaleFactor ?? 1);

    public void OnPointerDown(PointerEvent e) => StopMoving();
    public void OnDragStart(PointerEvent e) => isDragged = true;

    public void OnDrag(PointerEvent e)
    {
        var way = Units(e.Delta) * new Vector2(Horizontal ? 1 : 0, Vertical ? 1 : 0);
        // Beyond its ends the content follows only half as far.
        if (Overshoot(Content.AnchoredPosition) != Vector2.Zero) way *= 0.5f;
        Content.AnchoredPosition += way;
        // Blends in 40 percent of the newest speed, so one jerky frame does not decide the swing:
        // at a steady 100 it goes from 0 to 40, then 64, damping aside.
        Velocity = Vector2.Lerp(Velocity, way / Clock.Step, 0.4f);
    }

    public void OnDragEnd(PointerEvent e) => isDragged = false;
    /// <summary>
    /// With both directions on, the wheel moves the content vertically.
    /// </summary>
    public void OnScroll(float amount) => Velocity += (Vertical ? new Vector2(0, -amount) : new Vector2(amount, 0)) * 1400;

    protected internal override void LateUpdated()
    {
        if (isDragged) Velocity *= 0.9f; // a finger that rests takes the swing out
        else Glide();
        var now = Content.AnchoredPosition;
        if (now == last) return;
        last = now;
        if (Calls.Length > 0) (bound ??= GivenValues.Method<Action<Vector2>>(this, Calls))?.Invoke(now);
        // If a listener moves the content further, that is reported at the next update and not
        // within this one.
        Moved.Raise(now);
    }

    /// <summary>Runs out slowly, and comes back from beyond the ends.</summary>
    void Glide()
    {
        var at = Content.AnchoredPosition;
        var over = Overshoot(at);
        if (over != Vector2.Zero)
        {
            // Takes back a fifth each frame, 100 to 80 to 64, which alone would never quite
            // arrive; below 0.5 it jumps to the end.
            Content.AnchoredPosition = over.Length() < 0.5f ? at - over : at - over * 0.2f;
            Velocity *= 0.7f;
        }
        // Compares squares, so gliding stops at a speed of 2. Losing 5 percent a frame, 1000 takes
        // some 120 frames.
        if (Velocity.LengthSquared() > 4)
        {
            Content.AnchoredPosition += Velocity * Clock.Step;
            Velocity *= 0.95f;
        }
        else Velocity = Vector2.Zero;
    }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        // Content, viewport and bound method stay behind, since they belong to the source's
        // surroundings; the copy finds its own.
        var s = (ScrollView)source;
        (Horizontal, Vertical, Calls) = (s.Horizontal, s.Vertical, s.Calls);
    }
}
