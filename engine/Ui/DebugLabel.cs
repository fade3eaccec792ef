/*
 * Keeps one text laid out in design units, which Draw scales by the window's height and hands to
 * UiBatch character by character.
 */
using Engine.Ui;

namespace Engine;

/// <summary>One plain line over everything, outside all canvases.</summary>
public static class DebugLabel
{
    const float Size = 50, Margin = 12;

    static readonly TextLayout layout = new();
    static string text = "";
    static Color color;

    public static void Show(string text, Color color)
    {
        // Only a new text needs a new layout; the colour is applied while drawing.
        if (DebugLabel.text != text) layout.Build(text, Size, lineSpacing: 1, maxWidth: 0, fixedDigits: false);
        (DebugLabel.text, DebugLabel.color) = (text, color);
    }

    internal static void Draw()
    {
        if (text.Length == 0) return;
        float scale = Platform.Screen.Height / Canvas.DesignSize.Y;
        foreach (var rune in layout.Runes)
        {
            // Asks for the glyph at its final pixel size, so it is not stretched afterwards.
            var g = GlyphAtlas.Get(rune.Rune, Math.Max(4, (int)(Size * scale)), 0);
            if (g.Width == 0) continue;
            float left = (int)((Margin + rune.X) * scale) + g.Left, top = (int)((Margin + rune.Y) * scale) + g.Top;
            float right = left + g.Width, bottom = top + g.Height;
            UiBatch.Quad(0, new(left, top), new(left, bottom), new(right, bottom), new(right, top), g.Place, color, color);
        }
    }

    /// <summary>
    /// The old layout may stay, since Draw stops at an empty text.
    /// </summary>
    internal static void Reset() => text = "";
}
