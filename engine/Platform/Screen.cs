namespace Engine.Platform;

/// <summary>The window's size in pixels; without a window, the size that tests want to see.</summary>
public static class Screen
{
    public static int Width { get; set; } = 540;
    public static int Height { get; set; } = 960;
}
