namespace Engine;

/// <summary>One plain line over everything, outside all canvases.</summary>
public static class DebugLabel
{
    internal static string Text = "";
    internal static Color Color;
    public static void Show(string text, Color color) => (Text, Color) = (text, color);
}
