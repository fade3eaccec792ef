/*
 * Turns the game's tables into assets, then names what their rows and the source code ask for.
 * Assets has to run first: it reads the tables into a TableSet and keeps the tables and folders
 * that Wanted needs; before that, Wanted gives nothing. Wanted joins two lists, one from the text
 * columns of the rows and one from text numbers in the code, and pairs each finding with the place
 * that names it.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using Game;
using SoundKit;

namespace ContentBuilder.Tables;

/// <summary>Tables and texts of the game's design.</summary>
public sealed partial class TableStep : IContentStep
{
    ContentFolders folders = null!;

    /// <summary>The tables of this build, once their sources have been read.</summary>
    public ConfigManager? Tables { get; private set; }

    public IEnumerable<Asset> Assets(ContentFolders folders)
    {
        var set = new TableSet(this.folders = folders);
        Tables = set.Tables;
        // The rows are read by now, but a table that breaks a rule throws only when its own bytes
        // are asked for, not while the assets are listed.
        return set.Paths.Select(path => new Asset("bytes", path, () => [("bytes", set.Bytes(path))]));
    }

    public IEnumerable<(string Path, string Place)> Wanted()
    {
        if (Tables == null) return [];
        var sprites = Ui.AtlasStep.Sprites(folders).Select(sprite => sprite.Name).ToHashSet();
        return WantedByRows(sprites).Concat(TextsOfTheCode());
    }

    IEnumerable<(string, string)> WantedByRows(HashSet<string> sprites)
    {
        foreach (var table in Tables!.configs.OfType<ITable>().Where(table => table.Rows.Count > 0))
            foreach (var column in table.Rows[0].GetType().GetFields())
            {
                var rule = column.GetCustomAttributes().FirstOrDefault();
                foreach (var row in table.Rows)
                    foreach (string text in Texts(column.GetValue(row)))
                        if (text.Length > 0 && Missing(rule, text) is { } missing)
                            yield return (missing, $"{table.GetType().Name} row {row.id}, {column.Name}");
            }

        static IEnumerable<string> Texts(object? value) => value switch { string one => [one], List<string> several => several, _ => [] };

        // An asset column gives its path whether or not a file is there: "data/{0}.png" and "a"
        // make "data/a.png". Sprites and sounds are given only when none has that name.
        string? Missing(Attribute? rule, string text) => rule switch
        {
            AssetAttribute asset => string.Format(asset.Path, text),
            SpriteAttribute => sprites.Contains(text) ? null : $"sprite {text}",
            SoundAttribute => Catalog.Sounds.Any(sound => sound.Name == text) ? null : $"sound {text}",
            _ => text.StartsWith("data/") ? text : null,
        };
    }

    /// <summary>
    /// At most six digits match, so int.Parse cannot overflow.
    /// </summary>
    IEnumerable<(string, string)> TextsOfTheCode() =>
        from file in folders.Files("src", "*.cs")
        from Match match in TextNumber().Matches(File.ReadAllText(file))
        where Tables!.languageConfig.GetItem(int.Parse(match.Groups[1].Value)) == null
        select ($"text {match.Groups[1].Value}", Path.GetRelativePath(folders.Root, file));

    // Also one of two: SetText("title", isNew ? 10001 : 10002).
    [GeneratedRegex(@"(?<=LanguageConfig\.GetValue\([^)\n]*|SetText\(""[^""]*"",[^;\n]*)(?<![\w.])(\d{4,6})\b")]
    private static partial Regex TextNumber();
}
