using System.IO.Compression;
using System.IO.Hashing;
using System.Text;

namespace Engine;

/// <summary>
/// A zip file with one or more assets, not packed. Its entry "assets" lists them, a line each: kind, space, asset path;
/// the files of the n-th asset lie in the folder n. The checksum in the resource list is the CRC-32 of the whole file.
/// </summary>
public sealed class Bundle
{
    public string File { get; }
    /// <summary>Asset paths in the bundle's order; the first is its main asset.</summary>
    public IReadOnlyList<string> Names { get; }
    readonly Dictionary<string, object?> assets = new(StringComparer.OrdinalIgnoreCase);

    Bundle(string file, List<(string Path, object? Asset)> loaded)
    {
        File = file;
        Names = [.. loaded.Select(a => a.Path)];
        foreach (var (path, asset) in loaded) assets[path] = asset;
    }

    public object? Main => Names.Count > 0 ? assets[Names[0]] : null;
    public object? Get(string name) => assets.GetValueOrDefault(name);

    /// <summary>Reads and decodes everything in the file. Throws when it is missing, damaged, or not what the checksum says.</summary>
    /// <param name="crc">Of the whole file; 0: not checked.</param>
    /// <param name="offset">Where the bundle begins in it.</param>
    public static Bundle Open(string file, uint crc = 0, long offset = 0)
    {
        using var stream = Platform.SafeFile.Open(file);
        var bytes = new byte[stream.Length];
        stream.ReadExactly(bytes);
        if (crc != 0 && Crc32.HashToUInt32(bytes) != crc) throw new InvalidDataException($"{file}: checksum differs");
        using var zip = new ZipArchive(new MemoryStream(bytes, (int)offset, (int)(bytes.Length - offset), writable: false));
        var list = zip.GetEntry("assets") ?? throw new InvalidDataException($"{file}: no list of assets");
        using var reader = new StringReader(Encoding.UTF8.GetString(Read(list)));
        var loaded = new List<(string, object?)>();
        for (int n = 0; reader.ReadLine() is { } line; n++)
        {
            int space = line.IndexOf(' ');
            if (space <= 0) continue;
            var (kind, path) = (line[..space], line[(space + 1)..]);
            loaded.Add((path, Assets.Import(new AssetFiles(zip, n, path), kind)));
        }
        var bundle = new Bundle(file, loaded);
        foreach (var (path, asset) in loaded) Assets.Remember(path, asset);
        return bundle;
    }

    /// <summary>Files lie in a bundle as they are: one that claims to unfold could fill the memory.</summary>
    internal static byte[] Read(ZipArchiveEntry file)
    {
        if (file.Length != file.CompressedLength) throw new InvalidDataException($"{file.FullName} is packed");
        using var stream = file.Open(); // throws when it reaches beyond the bundle
        var bytes = new byte[file.Length];
        stream.ReadExactly(bytes);
        return bytes;
    }

    /// <summary>Reads beside the main thread; ask <see cref="System.Threading.Tasks.Task.IsCompleted"/> each step.</summary>
    public static Task<Bundle> OpenAsync(string file, uint crc = 0, long offset = 0) => Beside.Run(file, () => Open(file, crc, offset));

    public void Unload()
    {
        foreach (var (path, asset) in assets)
        {
            Assets.Forget(path, asset);
            (asset as IDisposable)?.Dispose();
        }
        assets.Clear();
    }

    /// <summary>Writes a bundle; the same input gives the same bytes.</summary>
    public static void Write(string file, IReadOnlyList<(string Kind, string Path, IReadOnlyList<(string Name, byte[] Bytes)> Files)> content)
    {
        using var stream = System.IO.File.Create(file);
        using var zip = new ZipArchive(stream, ZipArchiveMode.Create);
        Add("assets", Encoding.UTF8.GetBytes(string.Join('\n', content.Select(a => $"{a.Kind} {a.Path}"))));
        for (int n = 0; n < content.Count; n++)
            foreach (var (name, bytes) in content[n].Files) Add($"{n}/{name}", bytes);

        void Add(string name, byte[] bytes)
        {
            // Pictures and sounds are compressed already, and small files open faster plain.
            var entry = zip.CreateEntry(name, CompressionLevel.NoCompression);
            entry.LastWriteTime = new DateTimeOffset(2020, 1, 1, 0, 0, 0, TimeSpan.Zero);
            using var to = entry.Open();
            to.Write(bytes);
        }
    }
}

/// <summary>The files of one asset inside its bundle.</summary>
public sealed class AssetFiles(ZipArchive zip, int number, string path)
{
    public string Path { get; } = path;
    public string Name => System.IO.Path.GetFileNameWithoutExtension(Path);

    /// <summary>All files of the asset.</summary>
    public IEnumerable<string> Names => zip.Entries.Where(e => e.FullName.StartsWith($"{number}/")).Select(e => e.Name);

    public byte[]? Find(string file) => zip.GetEntry($"{number}/{file}") is { } entry ? Bundle.Read(entry) : null;

    public byte[] Read(string file) => Find(file) ?? throw new InvalidDataException($"{Path}: {file} is missing");
}
