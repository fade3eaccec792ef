/*
 * Checks the binary tables and maps by sending rows through TableWriter and back through
 * TableReader. Several tests walk through the tables in Tables.configs and fill rows by
 * reflection: Fields gives the columns in file order, RandomRow a value for each, and AssertSame
 * compares what comes back. Others pin down the bytes themselves, duplicate ids, cut files and
 * allocation. Damage spoils good files for the test of broken input.
 */
using System.Numerics;
using System.Reflection;
using System.Text;
using Engine;

namespace Game.Tests.Tables;

public class TableFileTests : GameTest
{
    [Fact]
    public void EveryTableReadsWhatItWrites()
    {
        var random = new Random(1);
        foreach (var table in Tables.configs.OfType<ITable>())
        {
            // ToArray matters: a lazy sequence would draw new random rows when they are compared
            // below.
            var rows = Enumerable.Range(1, 3).Select(id => RandomRow(table, id, random)).ToArray();
            var bytes = TableWriter.Write(rows);
            ((IBaseConfig)table).Initialize(new TableReader(bytes));

            Assert.Equal(3, table.Rows.Count);
            for (int i = 0; i < rows.Length; i++)
                foreach (var field in Fields(rows[i]))
                    AssertSame(field.GetValue(rows[i]), field.GetValue(table.Rows[i]), $"{table.GetType().Name}.{field.Name}");
        }
    }

    [Fact]
    public void ColumnsAreVisitedInTheOrderOfTheFields()
    {
        foreach (var table in Tables.configs.OfType<ITable>())
        {
            var row = table.NewRow();
            var visited = new Names();
            // The file holds no column names, so the order in which Visit goes through the fields
            // is the format.
            row.Visit(visited);
            Assert.Equal(Fields(row).Select(field => field.Name), visited);
        }
    }

    [Fact]
    public void EveryTableIsInTheListOnce()
    {
        // IsSubclassOf is never true for an interface, so IBaseConfig must be a class despite its
        // name. The order counts too, and a new table with its own path raises the 42.
        var tables = typeof(ConfigManager).GetProperties().Where(p => p.PropertyType.IsSubclassOf(typeof(IBaseConfig))).Select(p => p.GetValue(Tables));
        Assert.Equal(tables, Tables.configs);
        Assert.Equal(42, Tables.configs.Select(table => table.configPath).Distinct().Count());
    }

    [Fact]
    public void TheFormatIsAsDescribed()
    {
        string text = new('x', 128);
        byte[] file = [2, 0, 0, 0, 7, 0, 0, 0, 0x80, 1, .. Encoding.ASCII.GetBytes(text), 8, 0, 0, 0, 2, 0xFF, (byte)'a', 99, 99];
        Tables.tipsConfig.Initialize(new TableReader(file));
        Assert.Equal([text, "\uFFFDa"], Tables.tipsConfig.dataLst.Select(tip => tip.text));

        bool yes = false;
        new TableReader(new byte[] { 2 }).Add(ref yes, "");
        Assert.True(yes);

        var turned = Quaternion.Identity;
        // Three floats in degrees: 0, 90 (0x42B40000) and 0. A quarter turn about Y has the sine
        // and cosine of 45 degrees in Y and W.
        new TableReader(new byte[] { 0, 0, 0, 0, 0, 0, 0xB4, 0x42, 0, 0, 0, 0 }).Euler(ref turned, "");
        Assert.Equal(MathF.Sqrt(0.5f), turned.Y, 5);
        Assert.Equal(MathF.Sqrt(0.5f), turned.W, 5);
    }

    [Fact]
    public void TheFirstOfTwoRowsWithOneIdStays()
    {
        Fill(Tables.tipsConfig, new() { id = 5, text = "first" }, new() { id = 5, text = "second" }, new() { id = 6, text = "other" });
        Assert.Equal("first", Tables.tipsConfig.GetItem(5)!.text);
        Assert.Equal(2, Tables.tipsConfig.dataLst.Count);
        Assert.Equal(["TipsConfigItem the item id = 5 is exists"], Errors);
        Assert.Null(Tables.tipsConfig.GetItem(7));
    }

    [Fact]
    public void RowsBeforeTheDamageStay()
    {
        var file = TableWriter.Write([new SoldierConfigItem { id = 1, levelUp = true }, new SoldierConfigItem { id = 2, levelUp = true }]);
        // One byte short, the second row cannot be completed: it must not reach levelUpLst, and
        // the damage is reported once.
        Tables.soldierConfig.Initialize(new TableReader(file.AsMemory(0, file.Length - 1)));
        Assert.Equal([1], Tables.soldierConfig.levelUpLst.Select(row => row.id));
        Assert.Contains("soldierconfig.bytes", Assert.Single(Errors));
    }

    /// <summary>Random bytes changed, files cut anywhere: nothing may escape, hang, or take memory that the file could not fill.</summary>
    [Fact]
    public void DamagedFilesDoNoHarm()
    {
        Log.Enabled = false;
        var random = new Random(2);
        foreach (var table in Tables.configs.OfType<ITable>())
        {
            var good = TableWriter.Write([.. Enumerable.Range(1, 5).Select(id => RandomRow(table, id, random))]);
            // Nothing is caught here: a table must deal with damage itself, while a map may answer
            // with InvalidDataException.
            for (int i = 0; i < 100; i++) Try(Damage(good, random), reader => ((IBaseConfig)table).Initialize(reader));
        }
        var map = new TableWriter();
        RandomMap(random).Write(map);
        for (int i = 0; i < 1000; i++)
        {
            Try(Damage(map.ToArray(), random), reader =>
            {
                try { new MapInfo().Load(reader); }
                catch (InvalidDataException) { }
            });
        }

        static void Try(byte[] file, Action<TableReader> read)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            read(new TableReader(file));
            // A file of 200 bytes may cost 70,000 bytes, so a count damaged to two billion must
            // not reserve its list in advance. The counter covers this thread only.
            Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 100 * file.Length + 50_000);
        }
    }

    [Fact]
    public void RecordsOfAMapAreReadOneByOne()
    {
        var enemy = new EnemyInfo { enemyId = 4, tranInfo = new() { pos = Vector3.UnitX } };
        var mission = new MissionInfo { hasDucker = true, ducker = new() { pos = Vector3.UnitY }, enemies = [enemy] };
        var file = new TableWriter();
        foreach (var record in (IWriter[])[enemy, mission, new MapItemInfo { itemId = 7, uv = Vector4.One }]) record.Write(file);
        // One reader serves all: each constructor takes just its own bytes, so records must be
        // read in the order they were written.
        var reader = new TableReader(file.ToArray());
        Assert.Equal(enemy, new EnemyInfo(reader));
        var read = new MissionInfo(reader);
        Assert.Equal((mission.ducker, enemy), (read.ducker, Assert.Single(read.enemies)));
        Assert.Equal((7, Vector4.One), (new MapItemInfo(reader) is var item ? item.itemId : 0, item.uv));
    }

    [Fact]
    public void LookingUpARowAllocatesNothing()
    {
        Fill(Tables.carConfig, new CarConfigItem { id = 3 });
        // A first call before measuring keeps one-time costs out. Only id 3 was filled in, so
        // misses must be free of allocation as well.
        Tables.carConfig.GetItem(3);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 1000; i++) Tables.carConfig.GetItem(i);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    static byte[] Damage(byte[] good, Random random)
    {
        var bytes = good.ToArray();
        // Next(4) gives 0 to 3 and the loop includes 0, so one to four bytes are hit. 0xFF and
        // 0x7F can turn a count negative or huge.
        for (int n = random.Next(4); n >= 0; n--)
            bytes[random.Next(bytes.Length)] = (byte)(random.Next(3) switch { 0 => 0xFF, 1 => 0x7F, _ => random.Next(256) });
        // Half of the files are also cut, to anything from empty to one byte short.
        return random.Next(2) == 0 ? bytes : bytes[..random.Next(bytes.Length)];
    }

    static MapInfo RandomMap(Random random) => new()
    {
        robotPos = [.. Enumerable.Range(0, 6).Select(i => new MapTransformInfo { pos = new(i, 0, i) })],
        items = [.. Enumerable.Range(0, 9).Select(i => new MapItemInfo { itemId = i, uv = new(0, 0, 1, 1) })],
        texturePath = "data/textures/props.png",
        normalPaths = [[new(random.Next(), 0, 1), Vector3.One], []],
        continuePaths = [[Vector3.Zero, Vector3.One]],
    };

    /// <summary>
    /// Reflection promises no order. False sorts before true, so the fields of ConfigItem come
    /// first, then the others by MetadataToken, which follows the declaration.
    /// </summary>
    static IEnumerable<FieldInfo> Fields(ConfigItem row) =>
        row.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance)
            .OrderBy(field => field.DeclaringType != typeof(ConfigItem)).ThenBy(field => field.MetadataToken);

    static ConfigItem RandomRow(ITable table, int id, Random random)
    {
        var row = table.NewRow();
        foreach (var field in Fields(row)) field.SetValue(row, Value(field.FieldType));
        // Set after the loop, which gave id a random number too: of two equal ids one row would be
        // dropped.
        row.id = id;
        return row;

        object Value(Type type)
        {
            if (type == typeof(int)) return random.Next(0, 100);
            if (type == typeof(float)) return random.NextSingle();
            if (type == typeof(bool)) return random.Next(2) == 0;
            // This character takes three bytes in UTF-8, so a length counted in characters would
            // be noticed. The text may be empty.
            if (type == typeof(string)) return new string('车', random.Next(5));
            if (type == typeof(Vector3)) return new Vector3(random.NextSingle(), 1, 2);
            if (type == typeof(Color)) return new Color(random.NextSingle(), 1, 0.5f);
            if (type == typeof(Quaternion)) return MathExtra.Euler(random.Next(80), random.Next(360), random.Next(360));
            // What is left must be a list, of one to three values; a list of lists comes through
            // here again. A new simple type needs its own line above.
            var list = (System.Collections.IList)Activator.CreateInstance(type)!;
            for (int n = random.Next(1, 4); n > 0; n--) list.Add(Value(type.GetGenericArguments()[0]));
            return list;
        }
    }

    static void AssertSame(object? wanted, object? got, string what)
    {
        // q and -q are the same turn, hence Abs. 0.9999 allows a difference of about 1.6 degrees.
        if (wanted is Quaternion a && got is Quaternion b) Assert.True(MathF.Abs(Quaternion.Dot(a, b)) > 0.9999f, what);
        else Assert.Equivalent(wanted, got, strict: true);
    }

    sealed class Names : List<string>, IColumns
    {
        /// <summary>
        /// With one argument this is the Add of the list, so the names gather in the order of the
        /// visit.
        /// </summary>
        public void Add(ref int value, string name) => Add(name);
        public void Add(ref float value, string name) => Add(name);
        public void Add(ref bool value, string name) => Add(name);
        public void Add(ref string value, string name) => Add(name);
        public void Add(ref Vector3 value, string name) => Add(name);
        public void Add(ref Color value, string name) => Add(name);
        public void Add(ref List<int> value, string name) => Add(name);
        public void Add(ref List<float> value, string name) => Add(name);
        public void Add(ref List<string> value, string name) => Add(name);
        public void Add(ref List<Vector3> value, string name) => Add(name);
        public void Add(ref List<List<int>> value, string name) => Add(name);
        public void Euler(ref Quaternion value, string name) => Add(name);
    }
}
