using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;
using SDL;
using static SDL.SDL3;
using static SDL.SDL_GLAttr;

namespace Engine.Platform;

/// <summary>
/// The window as the system knows it, and the way to draw in it. While it is open the screen stays on. Whatever Raylib offers for windows, time
/// and input has no effect: it only draws here, and plays sounds.
/// </summary>
static unsafe class SystemWindow
{
    static SDL_Window* window;
    static SDL_GLContextState* drawing;

    public static bool IsMinimised => SDL_GetWindowFlags(window).HasFlag(SDL_WindowFlags.SDL_WINDOW_MINIMIZED);
    public static bool HasFocus => SDL_GetWindowFlags(window).HasFlag(SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS);

    /// <summary>Pixels for each of the units in which the system says where something is.</summary>
    public static float Density => SDL_GetWindowPixelDensity(window);

    /// <summary>As many as the monitor can show a second; 0 when it does not say.</summary>
    public static float Rate => SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(window)) is var mode && mode != null ? mode->refresh_rate : 0;

    /// <returns>Why it does not open, in words for the player.</returns>
    public static string? Open(string title, int width, int height)
    {
        SDL_SetAppMetadata(title, null, Folders.ProgramName);
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8); // who comes back with a click on a button has pressed it
        SDL_SetHint(SDL_HINT_IME_IMPLEMENTED_UI, "composition"u8); // a word shows in the field while it is composed
        if (OperatingSystem.IsLinux()) X11.Prepare();
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
            return $"没有找到屏幕，游戏窗口打不开。\nThere is no screen to open a window on: {SDL_GetError()}";
        if (OperatingSystem.IsLinux()) X11.IgnoreErrors();
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
        var place = Place(width, height);
        const ulong kind = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_HIGH_PIXEL_DENSITY | SDL_WINDOW_HIDDEN;
        window = SDL_CreateWindow(title, place.w, place.h, (SDL_WindowFlags)kind);
        drawing = window == null ? null : SDL_GL_CreateContext(window);
        if (drawing == null)
            return $"游戏窗口打不开：请更新显卡驱动，再试一次。\nThe game's window needs a graphics driver with OpenGL 3.3: {SDL_GetError()}";
        SDL_GL_SetSwapInterval(1);
        SDL_SetWindowMinimumSize(window, 270, 480);
        SDL_SetWindowPosition(window, place.x, place.y);
        if (OperatingSystem.IsLinux()) // elsewhere the program's own picture shows
        {
            var icon = SDL_LoadPNG(Path.Combine(Folders.Shipped, "icon.png"));
            SDL_SetWindowIcon(window, icon);
            SDL_DestroySurface(icon);
        }
        SDL_ShowWindow(window);
        SDL_GetWindowSizeInPixels(window, &width, &height);
        (Screen.Width, Screen.Height) = (width, height);
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Rlgl.LoadExtensions((delegate* unmanaged[Cdecl]<byte*, nint>)&Find);
        Rlgl.GlInit(width, height);
        return null;

        [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
        static nint Find(byte* function) => SDL_GL_GetProcAddress(function);
    }

    public static void Close()
    {
        Rlgl.GlClose();
        SDL_GL_DestroyContext(drawing); // waits for the last picture: without a graphics card its threads would wait for each other for ever
        SDL_Quit();
    }

    public static void ReadEvents() => Events.Read(window);

    /// <summary>In the middle of the monitor at 9:16, and never so high that the title bar finds no room.</summary>
    static SDL_Rect Place(int width, int height)
    {
        var monitor = SDL_GetPrimaryDisplay();
        SDL_Rect room;
        SDL_GetDisplayUsableBounds(monitor, &room);
        float scale = SDL_GetDisplayContentScale(monitor); // the title bar is larger where texts are, and so is the game
        int bar = (int)(40 * scale), high = Math.Min(room.h - bar, (int)(height * scale)), wide = high * width / height;
        return new() { x = room.x + (room.w - wide) / 2, y = room.y + bar + (room.h - bar - high) / 2, w = wide, h = high };
    }

    /// <summary>Places are pixels from the top left from here on.</summary>
    public static void BeginPicture()
    {
        Rlgl.Viewport(0, 0, Screen.Width, Screen.Height);
        Rlgl.MatrixMode(MatrixMode.Projection);
        Rlgl.LoadIdentity();
        Rlgl.Ortho(0, Screen.Width, Screen.Height, 0, 0, 1);
        Rlgl.MatrixMode(MatrixMode.ModelView);
        Rlgl.LoadIdentity();
    }

    public static void EndPicture()
    {
        Rlgl.DrawRenderBatchActive();
        SDL_GL_SwapWindow(window);
    }
}
