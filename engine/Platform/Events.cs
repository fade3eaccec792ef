using System.Numerics;
using Engine.Ui;
using SDL;
using static SDL.SDL3;
using static SDL.SDL_EventType;

namespace Engine.Platform;

/// <summary>What the player does with the window, the mouse and the keys, in the order in which he does it. The mouse works as a finger.</summary>
static unsafe class Events
{
    static bool isDown;
    static Vector2 pointer, told;

    /// <summary>Once for each picture.</summary>
    public static void Read(SDL_Window* window)
    {
        TextInput.Follow(UiInput.Focused, window); // first, so that what he has typed since he tapped the field is not lost
        SDL_Event e;
        while (SDL_PollEvent(&e)) Hear(e);
        Move();
    }

    internal static void Hear(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EVENT_QUIT: GameWindow.Close(); break;
            case SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED: (Screen.Width, Screen.Height) = (e.window.data1, e.window.data2); break;
            case SDL_EVENT_WINDOW_FOCUS_LOST: // nobody tells where he lets go then, nor what becomes of a word
                Turn(false);
                TextInput.Compose("");
                break;
            case SDL_EVENT_MOUSE_MOTION: Point(e.motion.x, e.motion.y); break;
            case SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EVENT_MOUSE_BUTTON_UP when e.button.Button == SDLButton.SDL_BUTTON_LEFT:
                Point(e.button.x, e.button.y);
                Turn(e.button.down);
                break;
            case SDL_EVENT_MOUSE_WHEEL:
                Move();
                Input.Add(new(InputKind.Wheel, pointer, e.wheel.y));
                break;
            default: TextInput.Hear(e); break;
        }
    }

    /// <summary>The game counts pixels from the bottom left.</summary>
    static void Point(float x, float y) => pointer = new(x * SystemWindow.Density, Screen.Height - y * SystemWindow.Density);

    /// <summary>A fast mouse tells of many places between two pictures: the last one is enough.</summary>
    static void Move() { if (pointer != told) Input.Add(new(InputKind.Move, told = pointer)); }

    static void Turn(bool down)
    {
        if (down == isDown) return;
        if (down && (GameWindow.ShowsOldPicture || Input.IsBehind)) // he means what he sees, and that has gone
        {
            UiInput.ClicksOn(pointer);
            return;
        }
        isDown = down;
        Move();
        Input.Add(new(down ? InputKind.Down : InputKind.Up, pointer));
    }

    public static void Reset() => isDown = false;
}
