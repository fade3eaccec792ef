/*
 * Holds single int, float or string values that can be kept in the preferences or passed through a
 * binary stream. An item with a key loads itself when constructed and saves on each change through
 * StorageUtil, whose InitToken must have run by then. An item without a key lives in memory only,
 * because StorageUtil ignores an empty key.
 */
namespace Framework;

/// <summary>
/// None and Max have no item class; StorageUtil.CreateValueItemInstance logs an error and returns
/// null for them.
/// </summary>
public enum EProtoValueType { None, Int, Float, String, Max }

public interface IStream
{
    void Write(BinaryWriter writer);
    void Read(BinaryReader reader);
}

public interface IStore
{
    /// <summary>
    /// False when nothing is stored under the key; the value then stays as it was.
    /// </summary>
    bool Load();
    void Save();
}

/// <summary>One small value under a key; setting it stores it at once.</summary>
public abstract class ValueItem<T> : IStream, IStore
{
    protected readonly string _key = "";
    /// <summary>
    /// A field, not a property, because Load passes it by ref.
    /// </summary>
    protected T _value;

    protected ValueItem(T value) => _value = value;

    protected ValueItem(string key, T value)
    {
        (_key, _value) = (key, value);
        // A stored value wins over the given one, which is saved only when there is none. This
        // calls the subclass before its constructor body runs, so Load and Save may rely only on
        // the key and value set above.
        if (!Load()) Save();
    }

    public T data
    {
        get => _value;
        set
        {
            // Setting an equal value writes nothing.
            if (EqualityComparer<T>.Default.Equals(_value, value)) return;
            _value = value;
            Save();
        }
    }

    public abstract void Write(BinaryWriter writer);
    /// <summary>
    /// Replaces the value without saving it.
    /// </summary>
    public abstract void Read(BinaryReader reader);
    public abstract bool Load();
    public abstract void Save();
}

public sealed class IntValueItem : ValueItem<int>
{
    public IntValueItem(int value = 0) : base(value) { }
    public IntValueItem(string key, int value) : base(key, value) { }
    public override void Write(BinaryWriter writer) => writer.Write(_value);
    public override void Read(BinaryReader reader) => _value = reader.ReadInt32();
    public override bool Load() => StorageUtil.LoadInt32(_key, ref _value);
    public override void Save() => StorageUtil.SaveInt32(_key, _value);
}

public sealed class FloatValueItem : ValueItem<float>
{
    public FloatValueItem(float value = 0) : base(value) { }
    public FloatValueItem(string key, float value) : base(key, value) { }
    public override void Write(BinaryWriter writer) => writer.Write(_value);
    public override void Read(BinaryReader reader) => _value = reader.ReadSingle();
    public override bool Load() => StorageUtil.LoadSingle(_key, ref _value);
    public override void Save() => StorageUtil.SaveSingle(_key, _value);
}

public sealed class StringValueItem : ValueItem<string>
{
    public StringValueItem(string value = "") : base(value) { }
    public StringValueItem(string key, string value) : base(key, value) { }
    /// <summary>
    /// BinaryWriter throws on a null string, so the value must not be null here.
    /// </summary>
    public override void Write(BinaryWriter writer) => writer.Write(_value);
    public override void Read(BinaryReader reader) => _value = reader.ReadString();
    public override bool Load() => StorageUtil.LoadString(_key, ref _value);
    public override void Save() => StorageUtil.SaveString(_key, _value);
}
