using System.Collections;
using System.Globalization;
using System.Numerics;

namespace ContentBuilder.Design;

/// <summary>One row of a table that is made by formulas: column name and value.</summary>
sealed class Row : Dictionary<string, object>
{
    /// <summary>The rows as the tables' files write them, the header first. All rows name the same columns.</summary>
    public static IEnumerable<string[]> Sheet(IEnumerable<Row> rows)
    {
        string[]? header = null;
        foreach (var row in rows)
        {
            if (header == null) yield return header = [.. row.Keys];
            if (row.Count != header.Length) throw new ContentException($"row {row["id"]} names other columns than the first row");
            yield return [.. header.Select(column => Text(row[column]))];
        }
    }

    static string Text(object value) => value switch
    {
        string text => text,
        bool yes => yes ? "true" : "false",
        float number => MathF.Round(number, 4).ToString("0.####", CultureInfo.InvariantCulture),
        Vector3 v => $"{Text(v.X)} {Text(v.Y)} {Text(v.Z)}",
        Enum name => Convert.ToInt32(name).ToString(),
        IEnumerable list => $"[{string.Join(',', list.Cast<object>().Select(Text))}]",
        _ => Convert.ToString(value, CultureInfo.InvariantCulture)!,
    };
}

/// <summary>How values grow from level 1 to the top.</summary>
static class Growth
{
    public const int Top = 30;

    public static IEnumerable<int> Levels => Enumerable.Range(1, Top);

    /// <summary>Up to here a level-up raises all four values by one level; later it raises one of them by four (GlobalConfig 3007 and 3022).</summary>
    const int Shared = 6, ByChoice = 4;

    /// <summary>Level-ups that a value has had: 11 on the way to the top. Each of them must be felt.</summary>
    static float Steps(int level) => Math.Min(level, Shared) - 1 + Math.Max(level - Shared, 0) / (float)ByChoice;

    /// <summary>Attack, repair, pets: 8 % for each of the first level-ups, a fifth for each chosen one.</summary>
    public static float Strength(int level) => MathF.Pow(1.08f, Math.Min(level, Shared) - 1) * MathF.Pow(1.05f, Math.Max(level - Shared, 0));

    /// <summary>Strengths and speeds are small numbers; windows show ten times as much, so that each level-up brings whole points.</summary>
    public const int Points = 10;

    /// <summary>Speeds, intervals and distances: each level-up brings 4 % of the first value.</summary>
    public static float Pace(int level) => 1 + 0.04f * Steps(level);

    /// <summary>Health of cars: as crews grow stronger and quicker, so that a fight between equals lasts as long at the top as at the start.</summary>
    public static float Health(int level) => Strength(level) * Pace(level);

    /// <summary>
    /// Shares, ranges and seconds: each level-up brings an equal part.
    /// The last value is at least 1.45 times the first, or the first 1.45 times the last.
    /// </summary>
    public static float Line(float first, float last, int level) => first + (last - first) * Steps(level) / Steps(Top);
}

/// <summary>Buffs and skills that grow with their owner have a row for each level.</summary>
static class Levelled
{
    public const int Soldier = 130, Car = 160;

    /// <param name="owner">Soldier + soldier id, or Car + car id.</param>
    /// <param name="slot">Tells several skills or buffs of one owner apart.</param>
    public static int Id(int owner, int slot, int level) => (slot * 100 + owner) * 1000 + level;
}

static class Paint
{
    /// <summary>Names stand before a dark ground: what is dull becomes lighter.</summary>
    public static string Bright(string color)
    {
        int[] parts = Parts(color);
        return parts.Max() > 215 ? color : Text(parts.Select(part => part + (255 - part) / 2));
    }

    /// <summary>The ground on which something of this colour stands out.</summary>
    public static string Pale(string color) => Text(Parts(color).Select(part => 255 - (255 - part) * 2 / 5));

    // "#ff8a2b" is 255, 138, 43.
    static int[] Parts(string color) => [.. Enumerable.Range(0, 3).Select(i => Convert.ToInt32(color.Substring(1 + 2 * i, 2), 16))];
    static string Text(IEnumerable<int> parts) => "#" + string.Concat(parts.Select(part => part.ToString("x2")));
}
