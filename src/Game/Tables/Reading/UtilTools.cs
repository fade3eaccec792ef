/*
 * Breaks vectors, quaternions and rectangles into single floats, and puts them together again in
 * the same order. TableReader and TableWriter both call it, so each load method has to match its
 * write method.
 */
using System.Numerics;

namespace Game;

/// <summary>Reads and writes the values of several numbers that tables and map files hold.</summary>
public static class UtilTools
{
    /// <summary>
    /// C# evaluates arguments from left to right, so the three reads yield x, y and z in file
    /// order.
    /// </summary>
    public static Vector3 LoadVector3(TableReader reader) => new(reader.Single(), reader.Single(), reader.Single());
    public static Quaternion LoadQuaternion(TableReader reader) => new(LoadVector3(reader), reader.Single());

    /// <summary>x, y, width, height</summary>
    public static Vector4 LoadRect(TableReader reader) => new(LoadVector3(reader), reader.Single());

    public static void WriteVector3(Vector3 value, TableWriter writer)
    {
        writer.Single(value.X);
        writer.Single(value.Y);
        writer.Single(value.Z);
    }

    public static void WriteQuaternion(Quaternion value, TableWriter writer) => WriteRect(value.AsVector4(), writer);

    public static void WriteRect(Vector4 value, TableWriter writer)
    {
        WriteVector3(value.AsVector3(), writer);
        writer.Single(value.W);
    }

    /// <summary>
    /// A null list is written as a count of 0 and so comes back as an empty list.
    /// </summary>
    public static void WriteLst<T>(List<T>? records, TableWriter writer) where T : IWriter
    {
        writer.Int32(records?.Count ?? 0);
        records?.ForEach(record => record.Write(writer));
    }
}
