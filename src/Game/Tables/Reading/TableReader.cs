using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using Engine;

namespace Game;

/// <summary>
/// Reads tables and map files from memory. Every step is checked against the end of the data, and no count in a file
/// makes a list larger than the rest of the file could fill: damage ends in an <see cref="InvalidDataException"/>.
/// </summary>
public sealed class TableReader(ReadOnlyMemory<byte> data) : IMapColumns
{
    int position;

    int Left => data.Length - position;

    ReadOnlySpan<byte> Take(int bytes)
    {
        if (bytes < 0 || bytes > Left) throw new InvalidDataException($"{bytes} bytes wanted at {position}, {Left} left");
        position += bytes;
        return data.Span.Slice(position - bytes, bytes);
    }

    public byte Byte() => Take(1)[0];
    public int Int32() => BinaryPrimitives.ReadInt32LittleEndian(Take(4));
    public float Single() => BinaryPrimitives.ReadSingleLittleEndian(Take(4));

    public string String()
    {
        uint length = 0;
        for (int shift = 0; ; shift += 7)
        {
            if (shift > 28) throw new InvalidDataException($"text length of more than 5 bytes at {position}");
            byte part = Byte();
            length |= (part & 0x7Fu) << shift;
            if (part < 0x80) break;
        }
        return length == 0 ? "" : Encoding.UTF8.GetString(Take((int)length));
    }

    /// <summary>Reads a count, and says how many values of that size the rest of the data can hold at most.</summary>
    public int Count(int smallestValue, out int room)
    {
        int count = Int32();
        if (count < 0) throw new InvalidDataException($"count {count} at {position - 4}");
        room = Left / smallestValue;
        return count;
    }

    int Count(int smallestValue)
    {
        int count = Count(smallestValue, out int room);
        return count <= room ? count : throw new InvalidDataException($"{count} values at {position}, room for {room}");
    }

    List<T> List<T>(int smallestValue, Func<TableReader, T> read)
    {
        int count = Count(smallestValue);
        var list = new List<T>(count);
        for (int i = 0; i < count; i++) list.Add(read(this));
        return list;
    }

    // The values lie in the file as in memory: every machine that runs the game is little-endian.
    List<T> Plain<T>() where T : unmanaged
    {
        int size = Unsafe.SizeOf<T>(), count = Count(size);
        var list = new List<T>(count);
        CollectionsMarshal.SetCount(list, count);
        MemoryMarshal.Cast<byte, T>(Take(count * size)).CopyTo(CollectionsMarshal.AsSpan(list));
        return list;
    }

    public void Add(ref int value, string name) => value = Int32();
    public void Add(ref float value, string name) => value = Single();
    public void Add(ref bool value, string name) => value = Byte() != 0;
    public void Add(ref string value, string name) => value = String();
    public void Add(ref Vector3 value, string name) => value = UtilTools.LoadVector3(this);
    public void Add(ref Color value, string name) => value = new(Single(), Single(), Single(), Single());
    public void Add(ref List<int> value, string name) => value = Plain<int>();
    public void Add(ref List<float> value, string name) => value = Plain<float>();
    public void Add(ref List<string> value, string name) => value = List(1, static r => r.String());
    public void Add(ref List<Vector3> value, string name) => value = Plain<Vector3>();
    public void Add(ref List<List<int>> value, string name) => value = List(4, static r => r.Plain<int>());
    public void Euler(ref Quaternion value, string name) => value = MathExtra.Euler(UtilTools.LoadVector3(this));

    public void Add(ref Quaternion value, string name) => value = UtilTools.LoadQuaternion(this);
    public void Add(ref Vector4 value, string name) => value = UtilTools.LoadRect(this);
    public void Add(ref List<List<Vector3>> value, string name) => value = List(4, static r => r.Plain<Vector3>());
    public void Add<T>(ref List<T> value, string name) where T : IMapRecord, new() => value = List(T.Size, static r =>
    {
        var record = new T();
        record.Columns(r);
        return record;
    });
}
