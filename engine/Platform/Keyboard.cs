using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Platform;

/// <summary>
/// Text, and the keys that change it. The library below also tells of keys that go into a word which the player's input method still composes:
/// those are not for the game, or who corrects a Chinese word would lose the character before it.
/// </summary>
static partial class Keyboard
{
    static readonly Dictionary<KeyboardKey, Key> keys = new()
    {
        [KeyboardKey.Enter] = Key.Enter, [KeyboardKey.KpEnter] = Key.Enter, [KeyboardKey.Escape] = Key.Escape, [KeyboardKey.Backspace] = Key.Backspace,
        [KeyboardKey.Delete] = Key.Delete, [KeyboardKey.Left] = Key.Left, [KeyboardKey.Right] = Key.Right, [KeyboardKey.Home] = Key.Home, [KeyboardKey.End] = Key.End,
    };

    /// <summary>A letter that is pressed together with one of these brings no text, and is no part of a word either.</summary>
    static readonly KeyboardKey[] shortcuts =
        [KeyboardKey.LeftControl, KeyboardKey.RightControl, KeyboardKey.LeftAlt, KeyboardKey.RightAlt, KeyboardKey.LeftSuper, KeyboardKey.RightSuper];

    static readonly List<int> text = [];
    static readonly List<KeyboardKey> pressed = [];

    /// <summary>Keys of which no text has come yet: so long is the word that an input method composes. Where it lets letters through, their text comes a picture or more later.</summary>
    static int composed;

    [LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint setlocale(int category, string locale);

    /// <summary>Before the window opens. Where the player's language is not installed, or none is set, composed words would not arrive.</summary>
    public static void Prepare()
    {
        const int characters = 0;
        if (OperatingSystem.IsLinux() && Marshal.PtrToStringUTF8(setlocale(characters, "")) is null or "C") setlocale(characters, "C.UTF-8");
    }

    /// <summary>Once for each picture.</summary>
    public static void Read()
    {
        text.Clear();
        pressed.Clear();
        for (int rune = Raylib.GetCharPressed(); rune > 0; rune = Raylib.GetCharPressed()) text.Add(rune);
        for (int key = Raylib.GetKeyPressed(); key > 0; key = Raylib.GetKeyPressed()) pressed.Add((KeyboardKey)key);
        foreach (var key in keys.Keys) if (Raylib.IsKeyPressedRepeat(key)) pressed.Add(key);
        bool isControl = WasDown(KeyboardKey.LeftControl) || WasDown(KeyboardKey.RightControl);
        if (isControl && pressed.Contains(KeyboardKey.V)) text.AddRange((Raylib.GetClipboardText_() ?? "").EnumerateRunes().Select(static rune => rune.Value)); // null when it holds a picture
        Hear(text, pressed);
        if (shortcuts.Any(WasDown) || !Raylib.IsWindowFocused()) composed = 0;
    }

    /// <summary>At any time since the last picture.</summary>
    static bool WasDown(KeyboardKey key) => Raylib.IsKeyDown(key) || Raylib.IsKeyReleased(key) || pressed.Contains(key);

    internal static void Hear(List<int> text, List<KeyboardKey> pressed)
    {
        foreach (int rune in text) Input.Add(new(InputKind.Text, Rune: rune));
        int letters = 0;
        foreach (var one in pressed)
            if (!keys.TryGetValue(one, out var key)) letters += IsOfWord(one) ? 1 : 0;
            else if (composed <= (key is Key.Enter ? 0 : text.Count)) Input.Add(new(InputKind.Key, Key: key)); // Enter may have sent the letters as they are
            else composed = key switch { Key.Backspace => composed - 1, Key.Escape or Key.Enter => 0, _ => composed };
        composed = text.Count > 0 ? 0 : composed + letters;
    }

    static bool IsOfWord(KeyboardKey key) => key is >= KeyboardKey.A and <= KeyboardKey.Z or >= KeyboardKey.Zero and <= KeyboardKey.Nine or KeyboardKey.Space or KeyboardKey.Apostrophe;
}
