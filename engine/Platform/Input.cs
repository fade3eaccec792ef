using System.Numerics;

namespace Engine.Platform;

public enum InputKind { Down, Move, Up, Wheel, Text, Compose, Key }

public enum Key { None, Enter, Escape, Backspace, Delete, Left, Right, Home, End }

/// <param name="Position">Window pixels from the bottom left.</param>
/// <param name="Amount">How far the wheel was turned.</param>
/// <param name="Text">What an input method composes, before it has become text.</param>
public readonly record struct InputEvent(InputKind Kind, Vector2 Position = default, float Amount = 0, int Rune = 0, Key Key = Key.None, string Text = "");

/// <summary>What the player did since the last step. The window fills it, the interface empties it.</summary>
public static class Input
{
    static readonly Queue<InputEvent> events = new();

    /// <summary>Events from code look like the player's own: tests and tutorials use this.</summary>
    public static void Add(in InputEvent e) => events.Enqueue(e);
    /// <summary>More presses wait than the game hears in half a second.</summary>
    internal static bool IsBehind => events.Count(static e => e.Kind == InputKind.Down) >= 15;
    internal static bool TryTake(out InputEvent e) => events.TryDequeue(out e);

    internal static void Reset()
    {
        events.Clear();
        Events.Reset();
        TextInput.Reset();
    }
}
