/*
 * Serialises rows and map records into a byte array. Write puts the row count first and then lets
 * each row visit the writer, so the order in which a row names its columns is the order of the
 * bytes. The Add, Euler and Records methods are the callbacks of such a visit: they take values by
 * ref to fit the column interface but just read them. The column names are not written, so a
 * reader has to ask for the same types in the same order.
 */
using System.Numerics;
using System.Text;
using Engine;

namespace Game;

/// <summary>The mirror of <see cref="TableReader"/>: used by the tools that make tables and maps.</summary>
public sealed class TableWriter : IMapColumns
{
    readonly MemoryStream stream = new();
    readonly BinaryWriter writer;

    public TableWriter() => writer = new BinaryWriter(stream, Encoding.UTF8);

    public byte[] ToArray() => stream.ToArray();

    public static byte[] Write<TItem>(IReadOnlyCollection<TItem> rows) where TItem : ConfigItem
    {
        var table = new TableWriter();
        table.Int32(rows.Count);
        foreach (var row in rows) row.Visit(table);
        return table.ToArray();
    }

    public void Int32(int value) => writer.Write(value);
    public void String(string value) => writer.Write(value);

    public void Vector3(Vector3 v)
    {
        writer.Write(v.X);
        writer.Write(v.Y);
        writer.Write(v.Z);
    }

    public void Vector4(Vector4 v)
    {
        Vector3(v.AsVector3());
        writer.Write(v.W);
    }

    /// <summary>
    /// Writes the count, then the items; a null list becomes count 0, the same bytes as an empty
    /// one.
    /// </summary>
    void List<T>(List<T>? values, Action<T> write)
    {
        writer.Write(values?.Count ?? 0);
        values?.ForEach(write);
    }

    public void Add(ref int value, string name) => writer.Write(value);
    public void Add(ref float value, string name) => writer.Write(value);
    public void Add(ref bool value, string name) => writer.Write(value);
    public void Add(ref string value, string name) => writer.Write(value);
    public void Add(ref Vector3 value, string name) => Vector3(value);
    public void Add(ref Color value, string name) => Vector4(new(value.R, value.G, value.B, value.A));
    public void Add(ref List<int> value, string name) => List(value, writer.Write);
    public void Add(ref List<float> value, string name) => List(value, writer.Write);
    public void Add(ref List<string> value, string name) => List(value, writer.Write);
    public void Add(ref List<Vector3> value, string name) => List(value, Vector3);
    /// <summary>
    /// [[1, 2], [3]] becomes the integers 2, 2, 1, 2, 1, 3: the outer count, then each inner count
    /// ahead of its items.
    /// </summary>
    public void Add(ref List<List<int>> value, string name) => List(value, inner => List(inner, writer.Write));
    /// <summary>
    /// Three floats, where Add for a Quaternion writes four, so a reader must not mix up the two.
    /// </summary>
    public void Euler(ref Quaternion value, string name) => Vector3(MathExtra.ToEuler(value));

    public void Add(ref List<List<Vector3>> value, string name) => List(value, inner => List(inner, Vector3));
    public void Add(ref Quaternion value, string name) => Vector4(value.AsVector4());
    public void Add(ref Vector4 value, string name) => Vector4(value);
    public void Records<T>(ref List<T> value, string name) where T : IMapRecord, new() => List(value, record => record.Columns(this));
}
