using System.Numerics;
using Engine;

namespace Game;

/// <summary>Tells the player's car from the others by its paint.</summary>
public static class CarPaint
{
    /// <summary>Hues this near, in radians, are taken for the same colour.</summary>
    const float Near = 0.52f;

    /// <summary>The colour itself, or its darkest or palest tone: whichever is farther from the player's.</summary>
    public static Color Beside(Color color, Color own)
    {
        if (MathF.Abs(MathF.IEEERemainder(Hue(color) - Hue(own), MathF.Tau)) > Near) return color;
        Color dark = Color.Lerp(color, Color.Black, 0.6f), pale = Color.Lerp(color, Color.White, 0.65f);
        return Distance(dark, own) > Distance(pale, own) ? dark : pale;
    }

    static float Distance(Color a, Color b) => new Vector3(a.R - b.R, a.G - b.G, a.B - b.B).Length();
    static float Hue(Color color) => MathF.Atan2(MathF.Sqrt(3) * (color.G - color.B), 2 * color.R - color.G - color.B);
}
