using Engine;
using Framework;

namespace Game;

/// <summary>Draws from the [lower, upper] lists of the tables.</summary>
public static class Bounds
{
    /// <summary>False, and a line in the log, when the list has no two entries: whatever waits for the value does not happen.</summary>
    public static bool TryDraw(this List<float> bounds, out float value)
    {
        value = IsWhole(bounds.Count) ? GameRandom.Range(bounds[0], bounds[1]) : 0;
        return bounds.Count >= 2;
    }

    /// <summary>As for fractions, but never the upper bound itself.</summary>
    public static bool TryDraw(this List<int> bounds, out int value)
    {
        value = IsWhole(bounds.Count) ? GameRandom.Range(bounds[0], bounds[1]) : 0;
        return bounds.Count >= 2;
    }

    static bool IsWhole(int entries)
    {
        if (entries < 2) CLogger.Log(ELoggerLevel.Error, "a range of a table has {0} entries", entries);
        return entries >= 2;
    }
}
