/*
 * A plain value of four floats that nothing here clamps, so blends and products can leave 0..1;
 * text is read by TryParse alone, which Parse wraps for callers that want a colour even from bad
 * text.
 */
using System.Globalization;

namespace Engine;

/// <summary>Red, green, blue and alpha, 0..1.</summary>
public record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color
        White = new(1, 1, 1), Gray = new(0.5f, 0.5f, 0.5f), Black = new(0, 0, 0), Clear = new(0, 0, 0, 0),
        Red = new(1, 0, 0), Green = new(0, 1, 0), Yellow = new(1, 0.92f, 0.016f);

    public readonly Color WithAlpha(float alpha) => this with { A = alpha };

    /// <summary>"#rrggbb" or "#rrggbbaa"; anything else gives transparent black.</summary>
    public static Color Parse(ReadOnlySpan<char> text) => TryParse(text, out var color) ? color : Clear;

    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        color = Clear;
        if (text.Length is not (7 or 9) || text[0] != '#' ||
            !uint.TryParse(text[1..], NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint rgba)) return false;
        // Six digits get an opaque alpha byte, so both lengths unpack alike: #ff8000 becomes
        // 0xFF8000FF, which gives 1, 0.502, 0, 1.
        if (text.Length == 7) rgba = rgba << 8 | 0xFF;
        color = new((rgba >> 24) / 255f, (rgba >> 16 & 255) / 255f, (rgba >> 8 & 255) / 255f, (rgba & 255) / 255f);
        return true;
    }

    /// <summary>
    /// t is not clamped: 0 gives a, 1 gives b, and 1.5 goes half the way further.
    /// </summary>
    public static Color Lerp(Color a, Color b, float t) =>
        new(a.R + (b.R - a.R) * t, a.G + (b.G - a.G) * t, a.B + (b.B - a.B) * t, a.A + (b.A - a.A) * t);

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);
}
