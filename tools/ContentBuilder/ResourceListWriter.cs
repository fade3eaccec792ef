/*
 * Fills the builtin output folder from the finished bundles and the text settings under
 * content/builtin. Write is the entry point, and the bundles must lie in the data folder before it
 * runs, because it takes the MD5 of each one there. ReadSettings fills an object from text by
 * reflection, and WriteChanged leaves a file untouched when its bytes would stay the same.
 */
using BuildConfigSDK;
using ContentBuilder.Pictures;
using Engine.Ui;
using Framework;

namespace ContentBuilder;

/// <summary>Writes what must be there before any bundle: the list "r" of all bundles, the build settings "client", the font and the icon.</summary>
static class ResourceListWriter
{
    public static void Write(ContentFolders folders, IReadOnlyList<Asset> assets, Func<string, uint> crc)
    {
        string builtIn = Path.Combine(folders.Output, "builtin"), data = Path.Combine(folders.Output, "data");
        Directory.CreateDirectory(builtIn);
        // Holds lower-case paths, so a dependency matches whatever its case. One that names no
        // asset of this list is dropped from the entry without an error.
        var known = assets.Select(a => a.Path.ToLowerInvariant()).ToHashSet();
        var items = assets.Select(a => new ResourceItem
        {
            assetHash = NativeTool.LowerPathToHash(a.Path),
            bundleName = Builder.BundleName(a.Path),
            crc = crc(a.Path),
            fileMd5 = NativeTool.FileToMd5(Path.Combine(data, Builder.BundleName(a.Path))),
            dependencis = [.. (a.DependsOn ?? []).Where(d => known.Contains(d.ToLowerInvariant())).Select(NativeTool.LowerPathToHash)],
        }).ToList();
        WriteChanged(Path.Combine(builtIn, "r.bytes"), ResourceUtil.ToBuiltInFile(items));
        var settings = ReadSettings<SettingConfig>(Path.Combine(folders.Content, "builtin", "client.txt"));
        WriteChanged(Path.Combine(builtIn, "client.bytes"), Setting.ToFile(settings));
        string services = Path.Combine(folders.Content, "builtin", "BuildConfig.local.txt"), shipped = Path.Combine(builtIn, "BuildConfig.bytes");
        // The result is dropped: the call is here for its exceptions, so that a misspelt name
        // stops the build.
        ReadSettings<BuildConfig>(services); // the game passes over what it does not know
        // Without the local file, a copy left by an earlier run has to go, or it would still ship.
        if (File.Exists(services)) WriteChanged(shipped, File.ReadAllBytes(services));
        else File.Delete(shipped);
        CopyFont(builtIn);
        IconWriter.Write(folders);
    }

    internal static void WriteChanged(string file, byte[] bytes)
    {
        if (!File.Exists(file) || !File.ReadAllBytes(file).AsSpan().SequenceEqual(bytes)) File.WriteAllBytes(file, bytes);
    }

    /// <summary>A field and its value a line; what the file leaves out keeps its default.</summary>
    internal static T ReadSettings<T>(string file) where T : new()
    {
        var config = new T();
        foreach (string line in File.Exists(file) ? File.ReadAllLines(file) : [])
        {
            // "speed = 5 # fast" gives "speed" and "5". Only the first = divides, so a value may
            // hold more of them, but a # cuts the line wherever it stands.
            var parts = line.Split('#')[0].Split('=', 2, StringSplitOptions.TrimEntries);
            if (parts[0].Length == 0) continue;
            // Finds public fields only, and the case of the name counts.
            var field = typeof(T).GetField(parts[0]);
            if (parts.Length != 2 || field == null) throw new ContentException($"{file}: '{line}' sets nothing");
            try { field.SetValue(config, Convert.ChangeType(parts[1], field.FieldType, System.Globalization.CultureInfo.InvariantCulture)); }
            catch (FormatException) { throw new ContentException($"{file}: '{line}' needs a value of the type {field.FieldType.Name}"); }
        }
        return config;
    }

    static void CopyFont(string builtIn)
    {
        string own = Path.Combine(builtIn, "font.ttc");
        // A font that is already there stays, whatever is installed now; delete it to have it
        // copied again.
        if (File.Exists(own)) return;
        if (Font.Installed is { } file) File.Copy(file, own);
        else if (OperatingSystem.IsLinux()) throw new ContentException("the font is missing: install the package fonts-noto-cjk");
    }
}
