using System.Collections.Concurrent;

namespace Engine;

/// <summary>
/// Turns the files of bundles into things that the game can use, and finds loaded assets by path, so that one can refer to another
/// (a window to its sprites). <see cref="Importers"/> lists their kinds.
/// </summary>
public static class Assets
{
    static readonly ConcurrentDictionary<string, object> loaded = new(StringComparer.OrdinalIgnoreCase);

    // Importers run beside the main thread: they touch nothing but the asset that they make.
    static readonly ConcurrentDictionary<string, Func<AssetFiles, object?>> importers = new()
    {
        ["bytes"] = files => new BytesAsset(files.Name, files.Read("bytes")),
    };

    /// <summary>Names a reader for a kind of asset; the engine lists its own in Importers.</summary>
    public static void AddImporter(string kind, Func<AssetFiles, object?> import) => importers[kind] = import;

    public static T? Find<T>(string path) where T : class => loaded.TryGetValue(path, out var asset) ? asset as T : null;

    internal static object? Import(AssetFiles files, string kind)
    {
        Importers.Register();
        try
        {
            if (importers.TryGetValue(kind, out var import)) return import(files);
            Log.Error($"{files.Path}: nothing reads assets of the kind '{kind}'");
        }
        catch (Exception e) { Log.Error($"{files.Path}: {e.Message}"); }
        return null;
    }

    internal static void Remember(string path, object? asset)
    {
        if (asset != null) loaded[path] = asset;
    }

    internal static void Forget(string path, object? asset)
    {
        if (asset != null && loaded.TryGetValue(path, out var now) && ReferenceEquals(now, asset)) loaded.TryRemove(path, out _);
    }

    internal static void Reset() => loaded.Clear();
}
