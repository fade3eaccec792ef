using System.Reflection;
using Game;

namespace ContentBuilder.Tables;

/// <summary>Tables and texts of the game's design.</summary>
public sealed class TableStep : IContentStep
{
    /// <summary>The tables of this build, once their sources have been read.</summary>
    public ConfigManager? Tables { get; private set; }

    public IEnumerable<Asset> Assets(ContentFolders folders)
    {
        var set = new TableSet(folders);
        Tables = set.Tables;
        var sources = TableSet.Sources(folders);
        return set.Paths.Select(path => new Asset("bytes", path, sources, () => [("bytes", set.Bytes(path))]));
    }

    public IEnumerable<(string Path, string Place)> Wanted()
    {
        foreach (var table in Tables?.configs.OfType<ITable>() ?? [])
            foreach (var row in table.Rows)
                foreach (var column in row.GetType().GetFields())
                {
                    string pattern = column.GetCustomAttribute<AssetAttribute>()?.Path ?? "{0}";
                    foreach (string text in column.GetValue(row) switch { string one => [one], List<string> many => many, _ => (IEnumerable<string>)[] })
                        if (text.Length > 0 && string.Format(pattern, text) is var path && path.StartsWith("data/"))
                            yield return (path, $"{table.GetType().Name} row {row.id}, {column.Name}");
                }
    }
}
