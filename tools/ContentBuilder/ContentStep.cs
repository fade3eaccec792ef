namespace ContentBuilder;

/// <summary>One asset that the game can ask for by its path, and how its files are made from sources.</summary>
/// <param name="Kind">Which of the engine's importers reads it.</param>
/// <param name="Path">"data/ui/ui_main.prefab"</param>
/// <param name="Make">Makes the files; runs beside other assets, so it shares no changing state.</param>
/// <param name="Sources">Files whose change makes a new build necessary.</param>
/// <param name="Recipe">
/// What else it is made of: functions, texts, numbers. Without sources and recipe it is cheap, so it is made and checked in every run.
/// </param>
/// <param name="DependsOn">Asset paths that must be loaded before this one.</param>
/// <param name="Check">Throws at a fault that can come from outside its sources; runs also when nothing is made.</param>
public sealed record Asset(
    string Kind,
    string Path,
    Func<IReadOnlyList<(string Name, byte[] Bytes)>> Make,
    IReadOnlyList<string>? Sources = null,
    object? Recipe = null,
    IReadOnlyList<string>? DependsOn = null,
    Action? Check = null);

/// <summary>Finds the assets of one sort of source. Every step is listed in Program.cs.</summary>
public interface IContentStep
{
    IEnumerable<Asset> Assets(ContentFolders folders);

    /// <summary>Asset paths that these sources ask for, each with the place that does.</summary>
    IEnumerable<(string Path, string Place)> Wanted() => [];
}

/// <summary>Broken content, said so that its author finds the place.</summary>
public sealed class ContentException(string message) : Exception(message);

/// <summary>Where sources lie and results go.</summary>
public sealed record ContentFolders(string Root)
{
    public string Content => Path.Combine(Root, "content");
    public string Output => Path.Combine(Root, "build", "content");

    public IReadOnlyList<string> Files(string folder, string pattern)
    {
        // With the system's own separators throughout, so that paths can be compared.
        string full = Path.GetFullPath(folder, Root);
        return Directory.Exists(full) ? [.. Directory.EnumerateFiles(full, pattern, SearchOption.AllDirectories).Order(StringComparer.Ordinal)] : [];
    }
}
