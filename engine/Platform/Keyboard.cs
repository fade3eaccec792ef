using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Platform;

/// <summary>
/// Text, and the keys that change it, in the order in which they were pressed: the library below keeps them apart. It also tells of keys that go into a word
/// which the player's input method still composes: those are not for the game, or who corrects a Chinese word would lose the character before it.
/// </summary>
static partial class Keyboard
{
    static readonly Dictionary<KeyboardKey, Key> keys = new()
    {
        [KeyboardKey.Enter] = Key.Enter, [KeyboardKey.KpEnter] = Key.Enter, [KeyboardKey.Escape] = Key.Escape,
        [KeyboardKey.Backspace] = Key.Backspace, [KeyboardKey.Delete] = Key.Delete,
        [KeyboardKey.Left] = Key.Left, [KeyboardKey.Right] = Key.Right, [KeyboardKey.Home] = Key.Home, [KeyboardKey.End] = Key.End,
    };

    /// <summary>A letter that is pressed together with one of these brings no text, and is no part of a word either.</summary>
    static readonly KeyboardKey[] shortcuts =
        [KeyboardKey.LeftControl, KeyboardKey.RightControl, KeyboardKey.LeftAlt, KeyboardKey.RightAlt, KeyboardKey.LeftSuper, KeyboardKey.RightSuper];

    /// <summary>Seconds that a letter may be on its way. Without any text for so long it has gone into a word.</summary>
    const float Patience = 0.4f;

    static readonly List<int> text = [];
    static readonly List<KeyboardKey> pressed = [];
    static KeyboardKey held;

    /// <summary>
    /// Keys whose text has not come yet, and those pressed after them. An input method answers some pictures later, also where it lets every
    /// letter through.
    /// </summary>
    static readonly List<(KeyboardKey Key, float Since)> waiting = [];
    /// <summary>The last answer was a Chinese word: letters that wait are the next one.</summary>
    static bool composes;
    /// <summary>Answers come later than their keys. Without such an input method a key that has no text by then brings none, as the one for an accent.</summary>
    static bool isLate;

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
        // With Control a V brings no text: else it was typed just after that was let go.
        bool pastes = (isLate || text.Count < pressed.Count(BringsText)) && (Holds(KeyboardKey.LeftControl) || Holds(KeyboardKey.RightControl));
        // A key that is held down repeats until the next one is pressed.
        if (Raylib.IsKeyPressedRepeat(held)) pressed.Insert(0, held);
        if (pressed.Count > 0) held = pressed[^1];
        if (!shortcuts.Any(WasDown) && Raylib.IsWindowFocused())
        {
            Hear(text, pressed);
            return;
        }
        waiting.Clear();
        // What was typed after V comes behind what is pasted.
        int at = 0, before = text.Count;
        if (pastes)
        {
            at = pressed.LastIndexOf(KeyboardKey.V);
            before = Math.Max(text.Count - pressed[(at + 1)..].Count(BringsText), 0);
        }
        Hear(text[..before], pressed[..at].FindAll(keys.ContainsKey));
        if (pastes)
            foreach (var rune in (Raylib.GetClipboardText_() ?? "").EnumerateRunes()) // null when it holds a picture
                Input.Add(new(InputKind.Text, Rune: rune.Value));
        Hear(text[before..], pressed[at..].FindAll(keys.ContainsKey));

        static bool Holds(KeyboardKey control) => WasDown(control) && pressed.LastIndexOf(KeyboardKey.V) > pressed.IndexOf(control);
    }

    /// <summary>At any time since the last picture.</summary>
    static bool WasDown(KeyboardKey key) => Raylib.IsKeyDown(key) || Raylib.IsKeyReleased(key) || pressed.Contains(key);

    internal static void Hear(List<int> text, List<KeyboardKey> pressed)
    {
        waiting.RemoveAll(static each => BringsText(each.Key) && !IsOfWord(each.Key) && IsOld(each.Since)); // a number pad that moves a cursor, or a dead key
        foreach (var key in pressed) if (keys.ContainsKey(key) || BringsText(key)) waiting.Add((key, Clock.UnscaledTime));
        int open = waiting.Count(static each => BringsText(each.Key));
        if (text.Count > 0 && open > 0)
        {
            bool wasWord = composes || IsOld(waiting[0].Since);
            (composes, isLate) = (text[^1] >= Ui.Font.FirstChinese, isLate || !pressed.Exists(BringsText));
            // Enter has sent its letters as they are.
            if (wasWord && !composes && waiting.FindIndex(static each => keys.GetValueOrDefault(each.Key) == Key.Enter) is >= 0 and var enter) waiting.RemoveAt(enter);
        }
        for (; !isLate && !composes && text.Count > 0 && open > text.Count; open--)
        {
            LetGo();
            waiting.RemoveAt(0);
        }
        for (int i = 0; i < text.Count; i++)
        {
            // What no key waits for is of one that was held down: it came first.
            bool isAnswer = i >= text.Count - open;
            if (isAnswer) LetGo();
            Input.Add(new(InputKind.Text, Rune: text[i]));
            if (isAnswer && !composes) waiting.RemoveAt(0);
        }
        if (composes && text.Count > 0) EndWord();
        LetGo();
        if (waiting.Count > 0 && (composes || IsOld(waiting[0].Since))) ChangeWord();
    }

    /// <summary>The keys that no letter keeps waiting any more.</summary>
    static void LetGo()
    {
        while (waiting.Count > 0 && keys.TryGetValue(waiting[0].Key, out var key))
        {
            Input.Add(new(InputKind.Key, Key: key));
            waiting.RemoveAt(0);
        }
    }

    /// <summary>A space, a digit or a sign has chosen it; what was pressed since then belongs to the next one.</summary>
    static void EndWord()
    {
        int end = waiting.FindLastIndex(static each =>
            BringsText(each.Key) && each.Key is not (>= KeyboardKey.A and <= KeyboardKey.Z or KeyboardKey.Apostrophe));
        if (end < 0) end = waiting.FindLastIndex(static each => BringsText(each.Key));
        waiting.RemoveRange(0, end + 1);
    }

    /// <summary>The keys that wait behind letters have gone into the word with them.</summary>
    static void ChangeWord()
    {
        for (int i = 0; i < waiting.Count && IsOfWord(waiting[0].Key); i++)
        {
            if (!keys.TryGetValue(waiting[i].Key, out var key)) continue;
            // Backspace has taken out the letter before it, Enter and Escape have ended the word, and others have only moved in it.
            int first = key switch
            {
                Key.Backspace => waiting.FindLastIndex(i, static each => IsOfWord(each.Key)),
                Key.Enter or Key.Escape => 0,
                _ => i,
            };
            waiting.RemoveRange(first, i + 1 - first);
            LetGo();
            i = first - 1;
        }
    }

    static bool IsOfWord(KeyboardKey key) => key is
        >= KeyboardKey.A and <= KeyboardKey.Z or >= KeyboardKey.Zero and <= KeyboardKey.Nine or KeyboardKey.Space or KeyboardKey.Apostrophe;

    static bool BringsText(KeyboardKey key) => key is
        >= KeyboardKey.Space and < KeyboardKey.Escape or >= KeyboardKey.Kp0 and <= KeyboardKey.KpEqual and not KeyboardKey.KpEnter;

    static bool IsOld(float since) => Clock.UnscaledTime - since > Patience;
}
