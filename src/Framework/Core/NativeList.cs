using System.Collections;
using System.Runtime.InteropServices;

namespace Framework;

public enum Allocator { Invalid, None, Temp, TempJob, Persistent, AudioKernel }

public enum NativeArrayOptions { UninitializedMemory, ClearMemory }

/// <summary>
/// A growable list of plain values outside the collected heap. Copies share the buffer: only the owner grows or disposes it.
/// Reading outside the elements in use gives zero, writing there does nothing.
/// </summary>
public unsafe struct NativeList<T> : IEnumerable<T> where T : unmanaged, IEquatable<T>
{
    T* buffer;
    int _count, _capacity, elementSize;
    Allocator allocator;

    public NativeList(int capacity, int used, Allocator allocator, NativeArrayOptions options = NativeArrayOptions.ClearMemory)
    {
        Allocate(capacity, allocator);
        _count = used;
        if (options == NativeArrayOptions.ClearMemory) ClearData();
    }

    public NativeList(NativeList<T> other)
    {
        Allocate(other._capacity, other.allocator);
        _count = other._count;
        Buffer.MemoryCopy(other.buffer, buffer, Bytes, Bytes);
    }

    readonly long Bytes => (long)_capacity * elementSize;

    void Allocate(int length, Allocator allocator)
    {
        this = default;
        elementSize = sizeof(T);
        if (allocator < Allocator.Temp) throw new ArgumentException("The allocator must be Temp, TempJob, Persistent, AudioKernel");
        (_capacity, this.allocator) = (length, allocator);
        buffer = (T*)NativeMemory.Alloc((nuint)Math.Max(length, 1), (nuint)elementSize);
    }

    public readonly int Count => _count;
    public readonly int Capacity => _capacity;

    readonly bool Has(int index) => (uint)index < (uint)_count;

    public readonly T this[int index]
    {
        get => Has(index) ? buffer[index] : default;
        set { if (Has(index)) buffer[index] = value; }
    }

    /// <summary>The elements in use; valid until the list grows.</summary>
    public readonly Span<T> AsSpan() => new(buffer, _count);

    public readonly int IndexOf(T value) => AsSpan().IndexOf(value);

    public bool Remove(T value) => RemoveAt(IndexOf(value));

    public bool RemoveAt(int index)
    {
        if (!Has(index)) return false;
        AsSpan()[(index + 1)..].CopyTo(AsSpan()[index..]);
        _count--;
        return true;
    }

    public bool Insert(int index, T value)
    {
        if (!Has(index)) return false;
        Grow(_count + 1);
        _count++;
        AsSpan()[index..^1].CopyTo(AsSpan()[(index + 1)..]);
        buffer[index] = value;
        return true;
    }

    public void Add(T value)
    {
        Grow(_count + 1);
        buffer[_count++] = value;
    }

    public void AddRange(T[]? range) { if (range != null) AddRange(range.AsSpan()); }
    public void AddRange(NativeList<T> range) => AddRange(range.buffer == buffer ? range.ToArray() : range.AsSpan()); // its own buffer moves

    void AddRange(ReadOnlySpan<T> range)
    {
        if (range.Length == 0) return;
        Grow(_count + range.Length);
        range.CopyTo(new Span<T>(buffer + _count, range.Length));
        _count += range.Length;
    }

    void Grow(int needed) { if (_capacity < needed) ResetCapacity(needed * 2); }

    public void CheckResetCapacity(int capacity) { if (_capacity < capacity) ResetCapacity(capacity); }

    internal void ResetCapacity(int newCapacity)
    {
        if (allocator < Allocator.Temp) throw new InvalidOperationException("this list was never made");
        buffer = (T*)NativeMemory.Realloc(buffer, (nuint)Math.Max(newCapacity, 1) * (nuint)elementSize);
        _capacity = newCapacity;
    }

    public void Clear() => _count = 0;
    public readonly void ClearData() => new Span<byte>(buffer, (int)Bytes).Clear();

    public void Dispose()
    {
        if (allocator == Allocator.Invalid) return;
        NativeMemory.Free(buffer);
        allocator = Allocator.Invalid;
    }

    public readonly T[] ToArray() => AsSpan().ToArray();

    public static void Copy(T[] src, int srcIndex, NativeList<T> dst, int dstIndex, int length) =>
        Copy(Given(src, nameof(src)), srcIndex, dst.AsSpan(), dstIndex, length);
    public static void Copy(NativeList<T> src, NativeList<T> dst, int length) => Copy(src, 0, dst, 0, length);
    public static void Copy(NativeList<T> src, int srcIndex, NativeList<T> dst, int dstIndex, int length) =>
        Copy(src.AsSpan(), srcIndex, dst.AsSpan(), dstIndex, length);
    public static void Copy(NativeList<T> src, int srcIndex, T[] dst, int dstIndex, int length) =>
        Copy(src.AsSpan(), srcIndex, Given(dst, nameof(dst)), dstIndex, length);

    static T[] Given(T[]? array, string name) => array ?? throw new ArgumentNullException(name);

    static void Copy(ReadOnlySpan<T> src, int srcIndex, Span<T> dst, int dstIndex, int length)
    {
        static bool IsIndex(int index, int size) => index >= 0 && (index < size || index == 0 && size == 0);
        if (length < 0) throw new ArgumentOutOfRangeException(nameof(length), "length must be equal or greater than zero.");
        if (!IsIndex(srcIndex, src.Length))
            throw new ArgumentOutOfRangeException(nameof(srcIndex), "srcIndex is outside the range of valid indexes for the source NativeList.");
        if (!IsIndex(dstIndex, dst.Length))
            throw new ArgumentOutOfRangeException(nameof(dstIndex), "dstIndex is outside the range of valid indexes for the destination array.");
        if (length > src.Length - srcIndex)
            throw new ArgumentException("length is greater than the number of elements from srcIndex to the end of the source NativeArray.", nameof(length));
        if (length > dst.Length - dstIndex)
            throw new ArgumentException("length is greater than the number of elements from dstIndex to the end of the destination array.", nameof(length));
        src.Slice(srcIndex, length).CopyTo(dst[dstIndex..]);
    }

    public readonly void Print()
    {
        Engine.Log.Info("address " + (ulong)buffer);
        Engine.Log.Info(string.Concat(ToArray().Select(v => v + "  ")));
    }

    public readonly Enumerator GetEnumerator() => new(this);
    readonly IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();
    readonly IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public struct Enumerator(NativeList<T> list) : IEnumerator<T>
    {
        readonly NativeList<T> list = list;
        int index = -1;
        public readonly T Current => this.list[index];
        readonly object IEnumerator.Current => Current;
        public bool MoveNext() => ++index < this.list._count;
        public void Reset() => index = -1;
        public readonly void Dispose() { }
    }
}

/// <summary>A fixed block of equal-sized raw elements. Indexes are not checked.</summary>
public unsafe struct UnmanagedArray(int length, int elementSize)
{
    public int length = length, elementSize = elementSize;
    public byte* memory = (byte*)NativeMemory.Alloc((nuint)Math.Max(length, 1), (nuint)elementSize);

    /// <summary>The address of an element.</summary>
    public readonly byte* this[int index] => memory + (long)index * elementSize;

    public void Destroy()
    {
        NativeMemory.Free(memory);
        length = 0;
        memory = null;
    }
}
