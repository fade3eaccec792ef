using Engine;
using Framework;

namespace Game;

public abstract class IBaseConfig
{
    public abstract string configPath { get; }
    public abstract void UnInitialize();
    public abstract void Initialize(TableReader reader);

    /// <summary>Called after the last row has been read, for what is derived from the rows.</summary>
    public virtual void Handler() { }
}

/// <summary>What tools need of any table.</summary>
public interface ITable
{
    string configPath { get; }
    IReadOnlyList<ConfigItem> Rows { get; }
    ConfigItem NewRow();
}

/// <summary>Rows by id and in file order. Whoever holds a row never changes it.</summary>
public abstract class Table<TItem>(string path) : IBaseConfig, ITable where TItem : ConfigItem, new()
{
    const int SmallestRow = 4;

    public Dictionary<int, TItem> dataDic { get; private set; } = [];
    public List<TItem> dataLst { get; private set; } = [];
    public override string configPath => path;

    IReadOnlyList<ConfigItem> ITable.Rows => dataLst;
    ConfigItem ITable.NewRow() => new TItem();

    public TItem? GetItem(int id) => dataDic.GetValueOrDefault(id);

    /// <summary>A damaged file is reported, and the rows before the damage stay.</summary>
    public override void Initialize(TableReader reader)
    {
        dataDic = [];
        dataLst = [];
        try
        {
            int count = reader.Count(SmallestRow, out int room);
            dataDic.EnsureCapacity(Math.Min(count, room));
            dataLst.EnsureCapacity(Math.Min(count, room));
            for (int i = 0; i < count; i++)
            {
                var item = new TItem();
                item.Load(reader);
                if (dataDic.TryAdd(item.id, item)) dataLst.Add(item);
                else CLogger.Log(ELoggerLevel.Error, typeof(TItem).Name + " the item id = {0} is exists", item.id);
            }
        }
        catch (InvalidDataException e) { Log.Error($"{configPath}: {e.Message}; {dataLst.Count} rows kept"); }
        Handler();
    }

    public override void UnInitialize()
    {
        dataDic.Clear();
        dataLst.Clear();
    }
}

/// <summary>A row for each level of a soldier or car.</summary>
public abstract class LevelTable<TItem>(string path) : Table<TItem>(path) where TItem : ConfigItem, new()
{
    public TItem? Of(int id, int level) => GetItem(id * 1000 + level);
}
