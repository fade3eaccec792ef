using System.Collections.Concurrent;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Platform;

/// <summary>
/// The pointer and its left button. The library below only knows whether a button is down when a picture has been shown: a click between two
/// pictures would be lost, and with it each tap on a touchpad or a touch screen, which Windows sends as a press and a release at once.
/// On X11 and on Windows each press and release is heard on its way into the library; elsewhere the library's word has to do.
/// </summary>
static unsafe partial class Mouse
{
    /// <param name="Place">In pixels of the window from the top left.</param>
    readonly record struct Event(bool IsDown, Vector2 Place);

    const int Press = 4, Release = 5, Left = 1;              // as the X server numbers them
    const int KindAt = 0, ButtonAt = 1, XAt = 24, YAt = 26;  // bytes of its events
    const uint LeftDown = 0x201, LeftUp = 0x202;             // as Windows does

    static readonly ConcurrentQueue<Event> events = new();
    static delegate* unmanaged[Cdecl]<nint, nint, byte*, int> readOn;
    static nint handleOn;
    static bool hears, isDown, wasLetGo;
    static Vector2 last;

    [LibraryImport("libGL.so.1")]
    private static partial nint glXGetCurrentDisplay();

    [LibraryImport("libX11.so.6")]
    private static partial delegate* unmanaged[Cdecl]<nint, nint, byte*, int> XESetWireToEvent(
        nint display, int kind, delegate* unmanaged[Cdecl]<nint, nint, byte*, int> reader);

    [LibraryImport("user32")]
    private static partial nint SetWindowLongPtrW(nint window, int what, nint value);

    [LibraryImport("user32")]
    private static partial nint CallWindowProcW(nint handler, nint window, uint message, nint word, nint place);

    /// <summary>The window has just been opened.</summary>
    public static void Listen()
    {
        events.Clear();
        (hears, isDown) = (false, false);
        try
        {
            if (OperatingSystem.IsWindows())
            {
                const int handler = -4;
                delegate* unmanaged<nint, uint, nint, nint, nint> own = &HearMessage;
                handleOn = SetWindowLongPtrW((nint)Raylib.GetWindowHandle(), handler, (nint)own);
                hears = handleOn != 0;
            }
            if (!OperatingSystem.IsLinux()) return;
            nint display = glXGetCurrentDisplay();
            if (display == 0) return;
            readOn = XESetWireToEvent(display, Press, &Hear);
            XESetWireToEvent(display, Release, &Hear);
            hears = true;
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { }
    }

    /// <summary>Called for each event as it comes from the server, 32 bytes long; nothing may be asked of the server here.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Hear(nint display, nint result, byte* e)
    {
        const int sentByProgram = 0x80; // a bit of the kind
        bool isPress = (e[KindAt] & ~sentByProgram) == Press;
        if (e[ButtonAt] == Left) events.Enqueue(new(isPress, new(*(short*)(e + XAt), *(short*)(e + YAt))));
        return readOn(display, result, e);
    }

    /// <summary>The same for each message to the window.</summary>
    [UnmanagedCallersOnly]
    static nint HearMessage(nint window, uint message, nint word, nint place)
    {
        if (message is LeftDown or LeftUp) events.Enqueue(new(message == LeftDown, new((short)place, (short)(place >> 16))));
        return CallWindowProcW(handleOn, window, message, word, place);
    }

    /// <summary>Hands on what happened since the last picture, in its order.</summary>
    /// <returns>Where the pointer is now, from the bottom left.</returns>
    public static Vector2 Read()
    {
        var pointer = FromBelow(Raylib.GetMousePosition());
        while (events.TryDequeue(out var e)) Turn(e.IsDown, FromBelow(e.Place));
        Move(pointer);
        if (!hears)
        {
            if (Raylib.IsMouseButtonPressed(MouseButton.Left)) Turn(true, pointer);
            if (Raylib.IsMouseButtonReleased(MouseButton.Left)) Turn(false, pointer);
            return pointer;
        }
        // A window that loses the focus lets go of the button, which the server does not tell. Of a press the library may hear one picture
        // after us, so it is asked twice.
        bool isLetGo = isDown && Raylib.IsMouseButtonUp(MouseButton.Left);
        if (isLetGo && wasLetGo) Turn(false, pointer);
        wasLetGo = isLetGo && isDown;
        return pointer;
    }

    static Vector2 FromBelow(Vector2 place) => place with { Y = Screen.Height - place.Y };

    static void Move(Vector2 to)
    {
        if (to == last) return;
        last = to;
        Input.Add(new(InputKind.Move, to));
    }

    static void Turn(bool down, Vector2 place)
    {
        if (down == isDown) return;
        if (down && (GameWindow.ShowsOldPicture || Input.IsBehind)) // he means what he sees, and that has gone
        {
            Ui.UiInput.ClicksOn(place);
            return;
        }
        isDown = down;
        Move(place);
        Input.Add(new(down ? InputKind.Down : InputKind.Up, place));
    }
}
