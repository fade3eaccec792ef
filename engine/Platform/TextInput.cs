using System.Numerics;
using Engine.Ui;
using SDL;
using static SDL.SDL3;
using static SDL.SDL_EventType;

namespace Engine.Platform;

/// <summary>What is typed into a field: characters, words that an input method composes, the keys that change them, and what is pasted.</summary>
static unsafe class TextInput
{
    /// <summary>
    /// An input method still answers for the last keys, and can only do one thing at a time: whoever asks it for something else meanwhile
    /// mixes up the next word, or waits for ever.
    /// </summary>
    const int PicturesToAnswer = 30;

    /// <summary>The key for shortcuts.</summary>
    static readonly SDL_Keymod command = OperatingSystem.IsMacOS() ? SDL_Keymod.SDL_KMOD_GUI : SDL_Keymod.SDL_KMOD_CTRL;

    static bool composes;
    static TextField? field;
    static int picturesSinceLeft;

    /// <summary>Text comes only while there is a field for it; the system opens its list of characters below it.</summary>
    public static void Follow(TextField? focused, SDL_Window* window)
    {
        if (focused != null) picturesSinceLeft = 0;
        if (focused == field || (focused == null && picturesSinceLeft++ < PicturesToAnswer)) return;
        SDL_StopTextInput(window); // a word that was begun in one field does not go on in the next
        (field, composes) = (focused, false);
        if (field == null) return;
        var (low, high) = field.PlaceInWindow;
        var size = (high - low) / SystemWindow.Density;
        var corner = new Vector2(low.X, Screen.Height - high.Y) / SystemWindow.Density;
        SDL_Rect area = new() { x = (int)corner.X, y = (int)corner.Y, w = (int)size.X, h = (int)size.Y };
        SDL_StartTextInput(window);
        SDL_SetTextInputArea(window, null, 0); // ibus keeps its list where it was, over a window that has moved, unless this changes
        SDL_SetTextInputArea(window, &area, 0);
    }

    public static void Hear(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EVENT_TEXT_INPUT: Type(e.text.GetText()); break;
            case SDL_EVENT_TEXT_EDITING: Compose(e.edit.GetText() ?? ""); break;
            // Some systems also tell of keys that change a word which is still being composed: those are not for the game.
            case SDL_EVENT_KEY_DOWN when !composes: Press((uint)e.key.key, e.key.mod); break;
        }
    }

    public static void Compose(string word)
    {
        composes = word.Length > 0;
        Input.Add(new(InputKind.Compose, Text: word));
    }

    static void Type(string? text) { foreach (var rune in (text ?? "").EnumerateRunes()) Input.Add(new(InputKind.Text, Rune: rune.Value)); }

    static void Press(uint code, SDL_Keymod held)
    {
        const SDL_Keymod alt = SDL_Keymod.SDL_KMOD_ALT | SDL_Keymod.SDL_KMOD_MODE; // with Control it brings signs: @ on a Czech keyboard's V
        if (code == SDLK_V && (held & command) != 0 && (held & alt) == 0) Type(SDL_GetClipboardText());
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

    public static void Reset() => (field, composes) = (null, false);
}
