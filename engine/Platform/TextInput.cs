using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Ui;
using SDL;
using static SDL.SDL3;
using static SDL.SDL_EventType;

namespace Engine.Platform;

/// <summary>What is typed into a field: characters, words that an input method composes, the keys that change them, and what is pasted.</summary>
static unsafe partial class TextInput
{
    /// <summary>The keys for shortcuts. What the library says of them is how they are by now, and a slow picture comes late.</summary>
    static readonly uint[] commandKeys = OperatingSystem.IsMacOS() ? [SDLK_LGUI, SDLK_RGUI] : [SDLK_LCTRL, SDLK_RCTRL];

    static bool composes, commands;
    static TextField? field;
    static Vector2 place;

    [LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint setlocale(int category, string? locale);

    /// <summary>Before the window opens. Where the player's language is not installed, or none is set, the first Chinese word would crash the library.</summary>
    public static void Prepare()
    {
        SDL_SetHint(SDL_HINT_IME_IMPLEMENTED_UI, "composition"u8);
        if (!OperatingSystem.IsLinux()) return;
        const int all = 6;
        string? before = Marshal.PtrToStringUTF8(setlocale(all, null)), own = Marshal.PtrToStringUTF8(setlocale(all, ""));
        setlocale(all, before);
        if (own?.Contains("utf", StringComparison.OrdinalIgnoreCase) != true) SDL_setenv_unsafe("LC_ALL", "C.UTF-8", 1);
    }

    /// <summary>Text comes only while there is a field for it; the system opens its list of characters below the caret.</summary>
    public static void Follow(TextField? focused, SDL_Window* window)
    {
        if (focused != field)
        {
            SDL_StopTextInput(window); // a word that was begun in one field does not go on in the next
            (field, composes) = (focused, false);
        }
        if (field?.CaretInWindow is not var (low, high)) return;
        float density = SystemWindow.Density;
        var corner = new Vector2(low.X, Screen.Height - high.Y) / density;
        if (corner != place)
        {
            place = corner;
            SDL_Rect caret = new() { x = (int)corner.X, y = (int)corner.Y, w = 1, h = (int)((high.Y - low.Y) / density) };
            SDL_SetTextInputArea(window, &caret, 0);
        }
        if (!SDL_TextInputActive(window)) SDL_StartTextInput(window);
    }

    public static void Hear(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EVENT_TEXT_INPUT: Type(e.text.GetText()); break;
            case SDL_EVENT_TEXT_EDITING:
                string word = e.edit.GetText() ?? "";
                composes = word.Length > 0;
                Input.Add(new(InputKind.Compose, Text: word));
                break;
            case SDL_EVENT_KEY_DOWN or SDL_EVENT_KEY_UP when commandKeys.Contains((uint)e.key.key): commands = e.key.down; break;
            // Some systems also tell of keys that change a word which is still being composed: those are not for the game.
            case SDL_EVENT_KEY_DOWN when !composes: Press((uint)e.key.key, e.key.mod); break;
        }
    }

    static void Type(string? text) { foreach (var rune in (text ?? "").EnumerateRunes()) Input.Add(new(InputKind.Text, Rune: rune.Value)); }

    static void Press(uint code, SDL_Keymod held)
    {
        const SDL_Keymod alt = SDL_Keymod.SDL_KMOD_ALT | SDL_Keymod.SDL_KMOD_MODE; // with Control it brings signs: @ on a Czech keyboard's V
        if (code == SDLK_V && commands && (held & alt) == 0) Type(SDL_GetClipboardText());
        var key = code switch
        {
            SDLK_RETURN or SDLK_KP_ENTER => Key.Enter,
            SDLK_ESCAPE => Key.Escape,
            SDLK_BACKSPACE => Key.Backspace,
            SDLK_DELETE => Key.Delete,
            SDLK_LEFT => Key.Left,
            SDLK_RIGHT => Key.Right,
            SDLK_HOME => Key.Home,
            SDLK_END => Key.End,
            _ => Key.None,
        };
        if (key != Key.None) Input.Add(new(InputKind.Key, Key: key));
    }

    public static void Reset() => composes = commands = false;
}
