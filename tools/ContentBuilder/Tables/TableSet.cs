using System.Reflection;
using Game;

namespace ContentBuilder.Tables;

/// <summary>
/// All tables as their authors wrote them. The rows of CarConfig come from CarConfig.csv and CarConfig.*.csv in content/tables and
/// content/texts, and from a class ContentBuilder.Design.CarConfig, whose Rows (the header first) are made by formulas.
/// </summary>
public sealed class TableSet
{
    public const string LocalFile = ".local.csv";

    readonly ContentFolders folders;
    readonly Dictionary<string, byte[]> bytes = [];
    readonly ILookup<string, string> faults;
    readonly bool formulas;

    /// <summary>The tables with their rows, as the game will see them.</summary>
    public ConfigManager Tables { get; } = new();

    public TableSet(ContentFolders folders)
    {
        this.folders = folders;
        formulas = folders.Files("content/design", "*.cs").Count > 0;
        var found = new List<(string Path, string Fault)>();
        foreach (var table in Tables.configs.OfType<ITable>()) Read(table, table.GetType().Name, found);

        // Variants for test groups. Every player gets this one of the levels, so it is the table itself unless it has rows of its own.
        var boxes = new BoxConfig("data/configs/boxConfig_1.bytes");
        var levels = new AiLevelConfig("data/configs/aiLevelConfig_3.bytes");
        Read(boxes, "BoxConfig_1", found);
        Read(levels, "AiLevelConfig_3", found);
        if (levels.dataLst.Count == 0 && bytes.TryGetValue(Tables.aiLevelConfig.configPath, out var same)) bytes[levels.configPath] = same;

        if (Files("SensitiveConfig.txt").FirstOrDefault() is { } words) ReadWords(words);
        found.AddRange(new TableChecks(Tables, [boxes, levels]).Run());
        faults = found.ToLookup(f => f.Path, f => f.Fault);
    }

    public IEnumerable<string> Paths => bytes.Keys;

    /// <summary>The files of all tables, broken ones too.</summary>
    public IReadOnlyDictionary<string, byte[]> Unchecked => bytes;

    /// <summary>The file of a table; refused when it breaks a rule.</summary>
    public byte[] Bytes(string path) =>
        faults.Contains(path) ? throw new ContentException(string.Join('\n', faults[path])) : bytes[path];

    IEnumerable<string> Files(string pattern) => folders.Files("content/tables", pattern).Concat(folders.Files("content/texts", pattern));

    void Read(ITable table, string name, List<(string, string)> found)
    {
        var rows = new List<ConfigItem>();
        var sources = Files($"{name}.csv").Concat(Files($"{name}.*.csv")).OrderBy(file => file.EndsWith(LocalFile))
            .Select(file => (IsLocal: file.EndsWith(LocalFile), Lines: Csv.Read(File.ReadAllText(file)))).ToList();
        if (formulas && Formulas(name) is { } made) sources.Add((false, made.Select(cells => cells.ToList())));
        if (sources.Count == 0) return;

        foreach (var (isLocal, lines) in sources)
        {
            List<string>? header = null;
            foreach (var cells in lines)
            {
                if (header == null)
                {
                    header = cells;
                    continue;
                }
                var row = table.NewRow();
                var columns = new TextColumns(name, header, cells);
                try { row.Visit(columns); }
                catch (ContentException e) { found.Add((table.configPath, e.Message)); }
                if (columns.Unknown.FirstOrDefault() is { } unknown)
                {
                    found.Add((table.configPath, $"{name}: no column is called '{unknown}'"));
                    break;
                }
                // Settings of this machine replace what is shipped.
                if (isLocal) rows.RemoveAll(shipped => shipped.id == row.id);
                else if (NamesServices(row))
                    found.Add((table.configPath,
                        $"{name} row {row.id}: ids and keys of outside services belong into {name}{LocalFile}, which is never published"));
                else if (rows.Exists(other => other.id == row.id)) found.Add((table.configPath, $"{name} row {row.id}, id: is there twice"));
                rows.Add(row);
            }
        }
        bytes[table.configPath] = TableWriter.Write(rows);
        ((IBaseConfig)table).Initialize(new TableReader(bytes[table.configPath]));
    }

    static bool NamesServices(ConfigItem row)
    {
        if (row is not ChannelConfigItem channel) return false;
        string[] services =
        [
            channel.bugdraAppId, channel.adappId_en, channel.adappId_zh, channel.analysisURL, channel.game_id,
            .. channel.adIds_en, .. channel.adIds_zh,
        ];
        return services.Any(service => service.Length > 0);
    }

    static IEnumerable<string[]>? Formulas(string table)
    {
        var design = typeof(TableSet).Assembly.GetType($"ContentBuilder.Design.{table}");
        return design?.GetProperty("Rows", BindingFlags.Public | BindingFlags.Static)?.GetValue(null) as IEnumerable<string[]>;
    }

    // One word a line. The game wants them in one text, each with a comma behind it, and only ever compares lower case.
    void ReadWords(string file)
    {
        var writer = new TableWriter();
        var words = File.ReadLines(file).Where(line => !line.StartsWith('#'))
            .Select(line => line.Replace(" ", "").Replace("&", "").ToLowerInvariant()).Where(word => word.Length > 0).Distinct();
        writer.String(string.Concat(words.Select(word => word + ",")));
        bytes[Tables.sensitiveConfig.configPath] = writer.ToArray();
        Tables.sensitiveConfig.Initialize(new TableReader(writer.ToArray()));
    }
}
