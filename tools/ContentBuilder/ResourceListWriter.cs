namespace ContentBuilder;

/// <summary>Writes the list "r" that maps asset paths to bundles with checksum and dependencies.</summary>
static class ResourceListWriter
{
    public static void Write(ContentFolders folders, IReadOnlyList<Asset> assets, Func<string, uint> crc)
    {
        string builtIn = Path.Combine(folders.Output, "builtin");
        Directory.CreateDirectory(builtIn);
        File.WriteAllLines(Path.Combine(builtIn, "assets.txt"), assets.Select(a => $"{crc(a.Path):x8} {Builder.BundleName(a.Path)} {a.Path}"));
    }
}
