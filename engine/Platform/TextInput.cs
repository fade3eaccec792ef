using System.Numerics;
using Engine.Ui;
using SDL;
using static SDL.SDL3;
using static SDL.SDL_EventType;

namespace Engine.Platform;

/// <summary>What is typed into a field: characters, words that an input method composes, the keys that change them, and what is pasted.</summary>
static unsafe class TextInput
{
    /// <summary>An input method still answers for the last keys: left too early, it would mix up the next word.</summary>
    const int PicturesToAnswer = 30;
    /// <summary>The list of characters leaves the line below the word free.</summary>
    const float CaretWithLine = 1.15f;

    /// <summary>The key for shortcuts.</summary>
    static readonly SDL_Keymod command = OperatingSystem.IsMacOS() ? SDL_Keymod.SDL_KMOD_GUI : SDL_Keymod.SDL_KMOD_CTRL;

    static bool composes;
    /// <summary>Since the player left the field, while the input method still has it.</summary>
    static int picturesSince;
    static TextField? field;
    static Vector2 place;

    /// <summary>Text comes only while there is a field for it; the system opens its list of characters below the caret.</summary>
    public static void Follow(TextField? focused, SDL_Window* window)
    {
        if (focused != field || picturesSince > 0)
        {
            if (focused == null && picturesSince++ < PicturesToAnswer) return;
            SDL_StopTextInput(window); // a word that was begun in one field does not go on in the next
            (field, composes, picturesSince) = (focused, false, 0);
        }
        if (field?.CaretInWindow is not var (low, high)) return;
        float density = SystemWindow.Density;
        var corner = new Vector2(low.X, Screen.Height - high.Y) / density;
        if (corner != place)
        {
            place = corner;
            SDL_Rect caret = new() { x = (int)corner.X, y = (int)corner.Y, w = 1, h = (int)((high.Y - low.Y) * CaretWithLine / density) };
            SDL_SetTextInputArea(window, &caret, 0);
        }
        if (!SDL_TextInputActive(window)) SDL_StartTextInput(window);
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

    public static void Reset() => (field, place, composes, picturesSince) = (null, default, false, 0);
}
