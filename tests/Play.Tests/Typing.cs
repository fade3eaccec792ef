/*
 * Pushes made-up key and text events into SDL's queue while a text field has the focus, then lets
 * one read and one engine step handle them together, so the result hangs on their order within a
 * single frame.
 */
using System.Runtime.InteropServices;
using Engine;
using Engine.Platform;
using Engine.Ui;
using SDL;
using static SDL.SDL3;

namespace Play.Tests;

/// <summary>A name that is typed in the real window.</summary>
[Collection("the window")]
public class Typing
{
    [Fact]
    public void APasteStandsBetweenWhatWasTypedBeforeItAndAfterIt()
    {
        GameWindow.Open("typing");
        var canvas = new SceneObject("canvas");
        canvas.AddComponent<Canvas>();
        var field = new SceneObject("field", canvas).AddComponent<TextField>();
        new SceneObject("text", field.Object).AddComponent<Text>();
        field.Focus();
        SDL_SetClipboardText("水晶");
        // All of it between two pictures.
        foreach (uint key in (uint[])[SDLK_A, SDLK_LCTRL, SDLK_V, SDLK_B, SDLK_C, SDLK_BACKSPACE]) Press(key);
        SystemWindow.ReadEvents();
        Runtime.Step();
        // The backspace takes the c away again, so a, the paste and b remain.
        Assert.Equal("a水晶b", field.Content);
        GameWindow.End();
    }

    static unsafe void Press(uint key)
    {
        var held = key == SDLK_V ? SDL_Keymod.SDL_KMOD_LCTRL : SDL_Keymod.SDL_KMOD_NONE;
        Push(new() { key = new() { type = SDL_EventType.SDL_EVENT_KEY_DOWN, key = (SDL_Keycode)key, down = true, mod = held } });
        // Ctrl+V brings no text event. The queue keeps only the pointer, so the letter lies in
        // unmanaged memory that outlives this call.
        if (key is SDLK_A or SDLK_B or SDLK_C)
            Push(new() { text = new() { type = SDL_EventType.SDL_EVENT_TEXT_INPUT, text = (byte*)Marshal.StringToCoTaskMemUTF8($"{(char)key}") } });
        // Ctrl is let go before B arrives.
        if (key == SDLK_V) Push(new() { key = new() { type = SDL_EventType.SDL_EVENT_KEY_UP, key = (SDL_Keycode)SDLK_LCTRL } });

        static void Push(SDL_Event e) => SDL_PushEvent(&e);
    }
}
