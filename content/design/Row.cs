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
