using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>What Linux' windows need beyond what the library for them does. Elsewhere nothing here is called.</summary>
static unsafe partial class X11
{
    [LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint setlocale(int category, string? locale);

    [LibraryImport("libX11.so.6")]
    private static partial nint XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, nint, int> handler);

    /// <summary>Before the library looks for a screen.</summary>
    public static void Prepare()
    {
        // Wayland does not tell of a minimised window, and the game would go on unseen.
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "x11,wayland"u8);
        // Else a short tap counts twice under many window managers: as the touchpad's, and as that of the pointer which it moves.
        SDL_SetHint("SDL_VIDEO_X11_XINPUT2"u8, "0"u8);
        SDL_SetX11EventHook(&TellControl, 0);
        SetLanguage();
    }

    /// <summary>A window's frame may go while the library asks where it is, and X ends a program for that unless it is told otherwise.</summary>
    public static void IgnoreErrors()
    {
        if (SDL_GetCurrentVideoDriver() == "x11") XSetErrorHandler(&Ignore);

        [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
        static int Ignore(nint display, nint error) => 0;
    }

    /// <summary>Where the player's language is not installed, or none is set, the first Chinese word would crash the library.</summary>
    static void SetLanguage()
    {
        const int all = 6;
        string? before = Marshal.PtrToStringUTF8(setlocale(all, null)), own = Marshal.PtrToStringUTF8(setlocale(all, ""));
        setlocale(all, before);
        if (own?.Contains("utf", StringComparison.OrdinalIgnoreCase) != true) SDL_setenv_unsafe("LC_ALL", "C.UTF-8", 1);
    }

    /// <summary>
    /// X says with each key whether Control was held. The library would go by Control's own key, whose release an input method may keep or tell
    /// too early: it would then count as held, and no word would come any more.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static SDLBool TellControl(nint _, nint keyEvent)
    {
        const int press = 2, release = 3, state = 20, control = 4; // of Xlib's XKeyEvent, in steps of four bytes
        int* e = (int*)keyEvent;
        if (e[0] is not (press or release)) return true;
        var others = SDL_GetModState() & ~SDL_Keymod.SDL_KMOD_CTRL;
        SDL_SetModState((e[state] & control) == 0 ? others : others | SDL_Keymod.SDL_KMOD_LCTRL);
        return true;
    }
}
