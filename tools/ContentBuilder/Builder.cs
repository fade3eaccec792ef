/*
 * Asks the steps for their assets, brings the bundles up to date in parallel, then writes the
 * resource list and the stamps for the next run. An asset is skipped when its stamp equals the one
 * in stamps.txt and its bundle is still there; otherwise Write makes it and replaces the file only
 * if the bytes differ. The workers meet only in concurrent collections and one interlocked
 * counter. What follows the loop relies on "now" holding just the assets that succeeded. An
 * asset's exception becomes a fault, so the others are still built.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.IO.Hashing;
using System.Text;
using Engine;

namespace ContentBuilder;

/// <summary>Builds what has changed since the last time, and writes the list that the game finds its bundles by.</summary>
public sealed class Builder(ContentFolders folders, IReadOnlyList<IContentStep> steps, bool complete = false, bool all = false)
{
    /// <summary>
    /// Stamp stands for what goes into a bundle, Crc for the bytes that came out. Keeping both lets
    /// a skipped asset enter the list without its bundle being read again.
    /// </summary>
    sealed record Built(string Stamp, uint Crc);

    string DataFolder => Path.Combine(folders.Output, "data");
    string StampFile => Path.Combine(folders.Output, "stamps.txt");
    string MissingFile => Path.Combine(folders.Output, "missing.txt");

    /// <summary>Returns the number of faults found.</summary>
    public int Run()
    {
        var watch = Stopwatch.StartNew();
        Directory.CreateDirectory(DataFolder);
        var faults = new ConcurrentBag<string>();
        var assets = FindAssets(faults);
        var missing = FindMissing(assets);
        File.WriteAllLines(MissingFile, missing);
        if (complete) missing.ForEach(faults.Add);

        var before = ReadStamps();
        var now = new ConcurrentDictionary<string, Built>();
        int made = 0;
        // One by one: some take as long as a hundred others.
        Parallel.ForEach(Partitioner.Create(assets, EnumerablePartitionerOptions.NoBuffering), asset =>
        {
            try
            {
                asset.Check?.Invoke();
                string file = BundleFile(asset.Path), stamp = Stamp(asset);
                // With neither sources nor recipe the stamp covers only kind and code, too little
                // to prove that nothing changed, so such an asset is made in every run.
                bool canStay = !all && (asset.Sources ?? asset.Recipe) != null && File.Exists(file);
                if (canStay && before.TryGetValue(asset.Path, out var old) && old.Stamp == stamp)
                {
                    now[asset.Path] = old;
                    return;
                }
                Directory.CreateDirectory(Path.GetDirectoryName(file)!);
                if (Write(file, asset, out uint crc)) Interlocked.Increment(ref made);
                now[asset.Path] = new Built(stamp, crc);
            }
            catch (Exception e) { faults.Add(e is ContentException ? e.Message : $"{asset.Path}: {e.Message}"); }
        });

        // A failed asset is not in "now", so its old bundle goes too, like those of assets that no
        // longer exist. Built-in bundles lie outside this folder and are not swept.
        foreach (var leftover in Directory.EnumerateFiles(DataFolder).Except(now.Keys.Select(BundleFile))) File.Delete(leftover);
        ResourceListWriter.Write(folders, [.. assets.Where(a => now.ContainsKey(a.Path) && !IsBuiltIn(a.Path)).DistinctBy(a => a.Path)], path => now[path].Crc);
        File.WriteAllLines(StampFile, now.OrderBy(p => p.Key, StringComparer.Ordinal).Select(p => $"{p.Value.Stamp} {p.Value.Crc} {p.Key}"));

        foreach (var fault in faults.Order(StringComparer.Ordinal)) Console.Error.WriteLine(fault);
        Console.WriteLine($"content: {assets.Count} assets, {made} built, {faults.Count} faults, {watch.ElapsedMilliseconds} ms"
            + (missing.Count > 0 ? $"; {missing.Count} assets are still to be made: {Path.GetRelativePath(folders.Root, MissingFile)}" : ""));
        return faults.Count;
    }

    List<Asset> FindAssets(ConcurrentBag<string> faults)
    {
        var assets = new List<Asset>();
        foreach (var step in steps)
        {
            // If a step yields its assets one by one, those before its ContentException stay in
            // the list; any other exception ends the run.
            try { assets.AddRange(step.Assets(folders)); }
            catch (ContentException e) { faults.Add(e.Message); }
        }
        // Compared without case because BundleName lowers it: two such paths would share one file.
        foreach (var twice in assets.GroupBy(a => a.Path, StringComparer.OrdinalIgnoreCase).Where(g => g.Count() > 1))
            faults.Add($"{twice.Key}: made twice");
        return assets;
    }

    /// <summary>What tables and code ask for, and nobody makes.</summary>
    List<string> FindMissing(List<Asset> assets)
    {
        var paths = assets.Select(a => a.Path).ToHashSet(StringComparer.OrdinalIgnoreCase);
        return [.. steps.SelectMany(step => step.Wanted())
            .Where(wanted => !paths.Contains(wanted.Path))
            .GroupBy(wanted => wanted.Path, wanted => wanted.Place)
            .Select(places => $"{places.Key} is missing, wanted by {string.Join("; ", places.Distinct().Take(3))}")
            .Order(StringComparer.Ordinal)];
    }

    /// <summary>Whether it differs from the file that was there.</summary>
    static bool Write(string file, Asset asset, out uint crc)
    {
        // Finished under another name first, so that an equal result leaves the old file
        // untouched.
        string next = file + ".new";
        Bundle.Write(next, [(asset.Kind, asset.Path, asset.Make())]);
        byte[] bytes = File.ReadAllBytes(next);
        crc = Crc32.HashToUInt32(bytes);
        bool differs = !File.Exists(file) || !bytes.AsSpan().SequenceEqual(File.ReadAllBytes(file));
        if (differs) File.Move(next, file, overwrite: true);
        else File.Delete(next);
        return differs;
    }

    /// <summary>"builtin/mat/map_scale" is read by its name before any list exists, so it keeps its place.</summary>
    static bool IsBuiltIn(string assetPath) => assetPath.StartsWith("builtin/");

    string BundleFile(string assetPath) =>
        IsBuiltIn(assetPath) ? Path.Combine(folders.Output, assetPath + ".bundle") : Path.Combine(DataFolder, BundleName(assetPath));

    /// <summary>Flat and readable: "ui_main.prefab" in "data/ui" becomes "ui-ui_main.prefab.bundle".</summary>
    public static string BundleName(string assetPath)
    {
        string name = assetPath.ToLowerInvariant();
        return (name.StartsWith("data/") ? name[5..] : name).Replace('/', '-') + ".bundle";
    }

    /// <summary>
    /// Sources count by content and order, not by name. A missing one adds a single zero byte, an
    /// existing one the eight bytes of its hash, so losing or regaining a file changes the stamp.
    /// </summary>
    static string Stamp(Asset asset)
    {
        var hash = new XxHash64();
        hash.Append(Encoding.UTF8.GetBytes(asset.Kind));
        hash.Append(BitConverter.GetBytes(CodeStamp.Of(asset.Make, asset.Recipe)));
        foreach (string source in asset.Sources ?? [])
            hash.Append(File.Exists(source) ? XxHash64.Hash(File.ReadAllBytes(source)) : [0]);
        return Convert.ToHexString(hash.GetCurrentHash());
    }

    /// <summary>
    /// Without the file, or for a line that does not parse, there is no old stamp and the asset is
    /// built again.
    /// </summary>
    Dictionary<string, Built> ReadStamps()
    {
        var stamps = new Dictionary<string, Built>();
        if (!File.Exists(StampFile)) return stamps;
        foreach (string line in File.ReadLines(StampFile))
        {
            // At most three parts, so a path may contain spaces: "AB12 77 data/my tree.prefab"
            // gives stamp AB12, checksum 77 and the whole path.
            var parts = line.Split(' ', 3);
            if (parts.Length == 3 && uint.TryParse(parts[1], out uint crc)) stamps[parts[2]] = new Built(parts[0], crc);
        }
        return stamps;
    }
}
