/*
 * Holds the items in memory and mirrors them under one key through StorageUtil. The constructor
 * loads once, and Add, Remove and RemoveAt write the whole list back when save is true. Changes
 * through data or the indexer stay in memory until the next Save.
 */
namespace Framework;

/// <summary>A list of small values that is kept as one masked preference.</summary>
public sealed class ValueList<T> where T : class, IStream
{
    readonly string key = "";
    readonly EProtoValueType type;

    public List<T> data { get; } = [];

    public ValueList(string key, EProtoValueType type)
    {
        (this.key, this.type) = (key, type);
        Load();
    }

    public int Count => data.Count;
    public T this[int index] { get => data[index]; set => data[index] = value; }

    public void Add(T item, bool save)
    {
        data.Add(item);
        if (save) Save();
    }

    public void Remove(T item, bool save)
    {
        if (data.Remove(item) && save) Save();
    }

    public bool RemoveAt(int index, bool save)
    {
        data.RemoveAt(index);
        if (save) Save();
        return save;
    }

    void Load()
    {
        try
        {
            if (StorageUtil.LoadValue(key, out var reader) <= 0 || reader == null) return;
            // Save writes the count first and then the items in order, so this reads in the same
            // order. A count of 0 or less adds nothing.
            for (int n = reader.ReadInt32(); n > 0; n--)
            {
                if (StorageUtil.CreateValueItemInstance(type) is not T item) return;
                item.Read(reader);
                data.Add(item);
            }
        }
        catch (Exception e) when (e is IOException or FormatException)
        {
            // Not ours to guess: a list that cannot be read starts empty.
            CLogger.Log(ELoggerLevel.Error, "the list {0} cannot be read: {1}", key, e.Message);
            data.Clear();
        }
    }

    /// <summary>
    /// Rewrites the list in full. A blank key makes it a list in memory alone.
    /// </summary>
    public void Save()
    {
        if (string.IsNullOrWhiteSpace(key)) return;
        StorageUtil.GetWriter(out var writer);
        writer.Write(data.Count);
        foreach (var item in data) item.Write(writer);
        StorageUtil.SaveCurrentMemory(key);
    }
}
