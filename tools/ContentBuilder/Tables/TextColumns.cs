/*
 * Turns the cells of one line into the typed fields of a row. The row's Visit calls Add or Euler
 * with each field and its column name, and these hand Parse a converter for the field's type.
 * Converters report bad text as a FormatException, which Parse turns into a ContentException that
 * names table, row and column. Unknown compares the header with the names seen so far, so it is to
 * be read after the visit.
 */
using System.Globalization;
using System.Numerics;
using Engine;
using Game;

namespace ContentBuilder.Tables;

/// <summary>Fills a row from the texts of its cells. A column without a cell, or with an empty one, keeps its default.</summary>
sealed class TextColumns(string table, List<string> header, List<string> cells) : IColumns
{
    readonly HashSet<string> known = [];

    /// <summary>Columns of the header that the row does not have.</summary>
    public IEnumerable<string> Unknown => header.Where(name => name.Length > 0 && !known.Contains(name));

    void Parse<T>(ref T value, string name, Func<string, T> parse)
    {
        // Noted before the early return, so that a column left empty in this line does not count
        // as unknown.
        known.Add(name);
        int column = header.IndexOf(name);
        if (column < 0 || column >= cells.Count || cells[column].Length == 0) return;
        // The field is assigned only after the converter succeeds, so a bad cell leaves the
        // default. The first cell serves as the row's name in the message.
        try { value = parse(cells[column]); }
        catch (FormatException e) { throw new ContentException($"{table} row {cells[0]}, {name}: '{cells[column]}' {e.Message}"); }
    }

    static int Int(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out int value) ? value : throw new FormatException("is no whole number");
    /// <summary>
    /// A number too large for a float, such as 1e40, is parsed as infinity; IsFinite refuses it.
    /// </summary>
    static float Float(string text) =>
        float.TryParse(text, CultureInfo.InvariantCulture, out float value) && float.IsFinite(value) ? value : throw new FormatException("is no number");
    static bool Bool(string text) => bool.TryParse(text, out bool value) ? value : throw new FormatException("is neither true nor false");
    static Color Color(string text) => Engine.Color.TryParse(text, out var value) ? value : throw new FormatException("is no colour (#rrggbb)");

    static Vector3 Vector(string text)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        return parts.Length == 3 ? new(Float(parts[0]), Float(parts[1]), Float(parts[2])) : throw new FormatException("is no vector (x y z)");
    }

    /// <summary>
    /// Splits only at commas outside inner brackets: "[[1,2],[3]]" gives "[1,2]" and "[3]",
    /// brackets included, so that the converter can be List again. "[]" is an empty list, while
    /// "[1,]" has a second, empty item, which Int refuses.
    /// </summary>
    static List<T> List<T>(string text, Func<string, T> parse)
    {
        if (text is not ['[', .. var inner, ']']) throw new FormatException("is no list ([1,2])");
        var list = new List<T>();
        if (inner.Length == 0) return list;
        int depth = 0, start = 0;
        // Runs one step past the end, because no comma follows the last item. The length is tested
        // first, before inner[i] is read.
        for (int i = 0; i <= inner.Length; i++)
        {
            if (i == inner.Length || inner[i] == ',' && depth == 0)
            {
                list.Add(parse(inner[start..i].Trim()));
                start = i + 1;
            }
            else if (inner[i] == '[') depth++;
            else if (inner[i] == ']') depth--;
        }
        return list;
    }

    public void Add(ref int value, string name) => Parse(ref value, name, Int);
    public void Add(ref float value, string name) => Parse(ref value, name, Float);
    public void Add(ref bool value, string name) => Parse(ref value, name, Bool);
    public void Add(ref string value, string name) => Parse(ref value, name, text => text.Replace("\\n", "\n"));
    public void Add(ref Vector3 value, string name) => Parse(ref value, name, Vector);
    public void Add(ref Color value, string name) => Parse(ref value, name, Color);
    public void Add(ref List<int> value, string name) => Parse(ref value, name, text => List(text, Int));
    public void Add(ref List<float> value, string name) => Parse(ref value, name, text => List(text, Float));
    public void Add(ref List<string> value, string name) => Parse(ref value, name, text => List(text, item => item));
    public void Add(ref List<Vector3> value, string name) => Parse(ref value, name, text => List(text, Vector));
    public void Add(ref List<List<int>> value, string name) => Parse(ref value, name, text => List(text, inner => List(inner, Int)));
    public void Euler(ref Quaternion value, string name) => Parse(ref value, name, text => MathExtra.Euler(Vector(text)));
}
