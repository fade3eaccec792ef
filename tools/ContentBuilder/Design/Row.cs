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

    /// <summary>Attack, repair, pets: 5 % a level, four times as much at the top.</summary>
    public static float Strength(int level) => MathF.Pow(1.05f, level - 1);

    /// <summary>Speeds, intervals and distances: 1 % a level.</summary>
    public static float Pace(int level) => 1 + 0.01f * (level - 1);

    /// <summary>Health of cars: as crews grow stronger and quicker, so that a fight between equals lasts as long at the top as at the start.</summary>
    public static float Health(int level) => MathF.Pow(1.06f, level - 1);

    /// <summary>Shares, ranges and seconds that run in a straight line from level 1 to the top.</summary>
    public static float Line(float first, float last, int level) => first + (last - first) * (level - 1) / (Top - 1);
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
        var parts = Enumerable.Range(0, 3).Select(i => Convert.ToInt32(color.Substring(1 + 2 * i, 2), 16)).ToArray();
        return parts.Max() > 215 ? color : "#" + string.Concat(parts.Select(part => (part + (255 - part) / 2).ToString("x2")));
    }

    /// <summary>The ground on which something of this colour stands out.</summary>
    public static string Pale(string color) => "#" + string.Concat(Enumerable.Range(0, 3).Select(i => (255 - (255 - Convert.ToInt32(color.Substring(1 + 2 * i, 2), 16)) * 2 / 5).ToString("x2")));
}
