/*
 * Builds the bytes of a table or map file in memory, in the layout that TableReader expects. Write
 * puts down the row count and then lets each row visit the writer, which appends the columns in
 * the order the row names them. Any change to the form of a value here needs the same change in
 * TableReader, or every value after it is read from the wrong place.
 */
using System.Numerics;
using System.Text;
using Engine;

namespace Game;

/// <summary>The mirror of <see cref="TableReader"/>, for the tools that make tables and maps.</summary>
public sealed class TableWriter : IMapColumns
{
    readonly MemoryStream stream = new();
    readonly BinaryWriter writer;

    public TableWriter() => writer = new BinaryWriter(stream, Encoding.UTF8);

    /// <summary>
    /// No rows give just a count of 0. Repeated ids are written as they come; on reading, Table
    /// keeps the first.
    /// </summary>
    public static byte[] Write<TItem>(IReadOnlyCollection<TItem> rows) where TItem : ConfigItem
    {
        var table = new TableWriter();
        table.Int32(rows.Count);
        foreach (var row in rows) row.Visit(table);
        return table.ToArray();
    }

    public byte[] ToArray() => stream.ToArray();

    public void Int32(int value) => writer.Write(value);
    public void Single(float value) => writer.Write(value);
    /// <summary>
    /// BinaryWriter puts the length in UTF-8 bytes first, seven bits to a byte, as
    /// TableReader.String expects: "abc" takes 4 bytes, and a text of 200 bytes starts with 0xC8
    /// 0x01.
    /// </summary>
    public void String(string value) => writer.Write(value);

    /// <summary>
    /// A four-byte count, then the values without gaps, which lets TableReader copy plain numbers
    /// in one block: [5, 7] takes 12 bytes.
    /// </summary>
    void List<T>(List<T> values, Action<T> write)
    {
        writer.Write(values.Count);
        values.ForEach(write);
    }

    void Vector(Vector3 value) => UtilTools.WriteVector3(value, this);

    public void Add(ref int value, string name) => writer.Write(value);
    public void Add(ref float value, string name) => writer.Write(value);
    public void Add(ref bool value, string name) => writer.Write(value);
    public void Add(ref string value, string name) => writer.Write(value);
    public void Add(ref Vector3 value, string name) => Vector(value);
    public void Add(ref Color value, string name) => UtilTools.WriteRect(new(value.R, value.G, value.B, value.A), this);
    public void Add(ref List<int> value, string name) => List(value, writer.Write);
    public void Add(ref List<float> value, string name) => List(value, writer.Write);
    public void Add(ref List<string> value, string name) => List(value, writer.Write);
    public void Add(ref List<Vector3> value, string name) => List(value, Vector);
    public void Add(ref List<List<int>> value, string name) => List(value, inner => List(inner, writer.Write));
    public void Euler(ref Quaternion value, string name) => Vector(MathExtra.ToEuler(value));

    public void Add(ref Quaternion value, string name) => UtilTools.WriteQuaternion(value, this);
    public void Add(ref Vector4 value, string name) => UtilTools.WriteRect(value, this);
    public void Add(ref List<List<Vector3>> value, string name) => List(value, inner => List(inner, Vector));
    /// <summary>
    /// Each record writes itself through Write but is read back through Columns, so both must keep
    /// the same order.
    /// </summary>
    public void Add<T>(ref List<T> value, string name) where T : IMapRecord, new() => UtilTools.WriteLst(value, this);
}
