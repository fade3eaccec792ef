using System.Numerics;

namespace Engine.Ui;

/// <summary>Listeners of a control's event.</summary>
public sealed class UiEvent
{
    readonly List<Action> listeners = [];
    public void Add(Action listener) => listeners.Add(listener);
    public void Remove(Action listener) => listeners.Remove(listener);
    public void Clear() => listeners.Clear();
    public void Raise() { for (int i = 0; i < listeners.Count; i++) listeners[i](); }
}

public sealed class UiEvent<T>
{
    readonly List<Action<T>> listeners = [];
    public void Add(Action<T> listener) => listeners.Add(listener);
    public void Remove(Action<T> listener) => listeners.Remove(listener);
    public void Clear() => listeners.Clear();
    public void Raise(T value) { for (int i = 0; i < listeners.Count; i++) listeners[i](value); }
}

/// <summary>One finger or the mouse. Points are in window pixels from the bottom left.</summary>
public sealed class PointerEvent
{
    public Vector2 Position, PressPosition, Delta;
    public SceneObject? Target;
    public bool IsDragging;
}

// An event goes to the topmost element under the pointer that takes touches, then up to the nearest parent that listens.
public interface IPointerDown { void OnPointerDown(PointerEvent e); }
public interface IPointerUp { void OnPointerUp(PointerEvent e); }
public interface IPointerLeave { void OnPointerLeave(PointerEvent e); }
public interface IPointerClick { void OnPointerClick(PointerEvent e); }
public interface IDragStart { void OnDragStart(PointerEvent e); }
public interface IDrag { void OnDrag(PointerEvent e); }
public interface IDragEnd { void OnDragEnd(PointerEvent e); }

public class Button : Component, IPointerClick
{
    public readonly UiEvent Clicked = new();
    public bool Interactable = true;

    public virtual void OnPointerClick(PointerEvent e) { if (Interactable && IsActive) Clicked.Raise(); }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        Interactable = ((Button)source).Interactable;
    }
}

public sealed class Toggle : Component, IPointerClick
{
    bool isOn;
    public readonly UiEvent<bool> Changed = new();
    public Graphic? OnGraphic, OffGraphic;
    public bool Interactable = true;
    public bool IsOn { get => isOn; set { if (isOn == value) return; isOn = value; Changed.Raise(value); } }
    public void OnPointerClick(PointerEvent e) { if (Interactable && IsActive) IsOn = !IsOn; }
}

public sealed class Slider : Component
{
    float value;
    public readonly UiEvent<float> Changed = new();
    public float Min, Max = 1;
    public UiRect? Fill, Handle;
    public bool Interactable = true;
    public float Value { get => value; set { float v = Math.Clamp(value, Min, Max); if (v == this.value) return; this.value = v; Changed.Raise(v); } }
}

public sealed class TextField : Component
{
    public readonly UiEvent<string> Changed = new(), EditEnded = new();
    public Text? Label, Placeholder;
    public string Content = "";
    public int MaxLength;
    public bool IsFocused { get; private set; }
    public void Focus() => IsFocused = true;
}

public sealed class Dropdown : Component
{
    public readonly UiEvent<int> Changed = new();
    public readonly List<string> Options = [];
    public int Value;
}

/// <summary>Drags its content with inertia and elastic ends.</summary>
public sealed class ScrollView : Component
{
    public UiRect? Content, Viewport;
    public bool Horizontal, Vertical = true;
    public Vector2 Velocity;
    /// <summary>Sent at each change of the content's place, whoever made it.</summary>
    public readonly UiEvent<Vector2> Moved = new();
    public void StopMoving() => Velocity = Vector2.Zero;
}
