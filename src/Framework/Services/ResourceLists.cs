/*
 * Reads and writes the binary lists that map an asset hash to its bundle, checksums and
 * dependencies. The built-in list is a bare item table, while the update list puts a version
 * number before the same table; both go through ReadItems and WriteItems. Raw bytes pass through
 * Util.D2 before parsing, and damaged data ends in InvalidDataException instead of a partial
 * table.
 */
using System.Text;

namespace Framework;

public enum ResourceLocation { Original, Persistent }

/// <summary>One asset path and the bundle that holds it.</summary>
public sealed class ResourceItem
{
    public uint assetHash;
    public string bundleName = "", dataMd5 = "", fileMd5 = "";
    public uint crc;
    public ulong offset;
    public uint[] dependencis = [];
    /// <summary>
    /// Not part of the stored record: ReadItems sets it according to which list is being read.
    /// </summary>
    public ResourceLocation location;
    /// <summary>Full path of the bundle file, once the lists are combined.</summary>
    public string resPath = "";

    // Hash, the lengths of three empty texts, checksum, offset, dependency count.
    internal const int SmallestSize = 4 + 3 + 4 + 8 + 4;

    public ResourceItem() { }
    public ResourceItem(BinaryReader reader) => Load(reader);

    /// <summary>
    /// Reads the fields in exactly the order in which Write puts them; a change to one needs the
    /// same change in the other, and in SmallestSize.
    /// </summary>
    public void Load(BinaryReader? reader)
    {
        if (reader == null) return;
        (assetHash, bundleName, dataMd5, fileMd5) = (reader.ReadUInt32(), reader.ReadString(), reader.ReadString(), reader.ReadString());
        (crc, offset) = (reader.ReadUInt32(), reader.ReadUInt64());
        int count = reader.ReadInt32();
        // Each dependency takes 4 bytes, so 40 bytes left allow at most 10. Checking this first
        // keeps a damaged count from allocating a huge array.
        if (count < 0 || count > (reader.BaseStream.Length - reader.BaseStream.Position) / 4)
            throw new InvalidDataException($"{bundleName}: {count} dependencies");
        // A name that leads out of the bundle folder is no name.
        if (bundleName.Length == 0 || bundleName != Path.GetFileName(bundleName) || bundleName is "." or ".." || bundleName.Contains('\\'))
            throw new InvalidDataException($"'{bundleName}' is no bundle name");
        dependencis = new uint[count];
        for (int i = 0; i < count; i++) dependencis[i] = reader.ReadUInt32();
    }

    public void Write(BinaryWriter? writer)
    {
        if (writer == null) return;
        writer.Write(assetHash);
        writer.Write(bundleName);
        writer.Write(dataMd5);
        writer.Write(fileMd5);
        writer.Write(crc);
        writer.Write(offset);
        // A null array is written as a count of 0 and is read back as an empty one.
        writer.Write(dependencis?.Length ?? 0);
        foreach (uint d in dependencis ?? []) writer.Write(d);
    }
}

/// <summary>The downloaded list of bundles.</summary>
public sealed class ResourceUpdateList
{
    public uint versionCode;
    public Dictionary<uint, ResourceItem> items = [];

    public ResourceUpdateList() { }
    public ResourceUpdateList(BinaryReader reader) => Load(reader);

    public void Load(BinaryReader reader)
    {
        // The version comes first in the data, so it has to be read before the table.
        versionCode = reader.ReadUInt32();
        items = ResourceUtil.ReadItems(reader, ResourceLocation.Persistent);
    }

    public void Write(BinaryWriter writer)
    {
        writer.Write(versionCode);
        ResourceUtil.WriteItems(writer, items.Values);
    }
}

public static class ResourceUtil
{
    /// <summary>The built-in list. Unscrambles the caller's bytes in place.</summary>
    public static Dictionary<uint, ResourceItem> ReadResourceInfos(byte[]? data)
    {
        if (data == null) return [];
        Util.D2(data);
        return ReadItems(Reader(data), ResourceLocation.Original);
    }

    public static ResourceUpdateList ReadResourceUpdateList(byte[]? data)
    {
        // No data yields an empty list with version 0 rather than null.
        if (data == null) return new ResourceUpdateList();
        Util.D2(data);
        return new ResourceUpdateList(Reader(data));
    }

    static BinaryReader Reader(byte[] data) => new(new MemoryStream(data), Encoding.UTF8);

    internal static Dictionary<uint, ResourceItem> ReadItems(BinaryReader reader, ResourceLocation location)
    {
        // A record takes at least 23 bytes, so with 230 bytes left a count above 10 is rejected
        // before the dictionary is sized by it.
        int count = reader.ReadInt32();
        // A damaged count must not take all memory.
        if (count < 0 || count > (reader.BaseStream.Length - reader.BaseStream.Position) / ResourceItem.SmallestSize)
            throw new InvalidDataException($"a list of {count} resources");
        var items = new Dictionary<uint, ResourceItem>(count);
        for (int i = 0; i < count; i++)
        {
            var item = new ResourceItem(reader) { location = location };
            // The hash is the key, so a repeated one is refused instead of silently replacing the
            // earlier bundle.
            if (!items.TryAdd(item.assetHash, item)) throw new InvalidDataException($"{item.bundleName} is listed twice");
        }
        return items;
    }

    internal static void WriteItems(BinaryWriter writer, IReadOnlyCollection<ResourceItem> items)
    {
        // The count goes first because ReadItems relies on it to know where the table ends.
        writer.Write(items.Count);
        foreach (var item in items) item.Write(writer);
    }

    /// <summary>For the content builder: the list "r" as its file holds it.</summary>
    public static byte[] ToBuiltInFile(IReadOnlyCollection<ResourceItem> items)
    {
        using var stream = new MemoryStream();
        WriteItems(new BinaryWriter(stream, Encoding.UTF8), items);
        var bytes = stream.ToArray();
        // Scrambles the array in place, the counterpart of the D2 step in ReadResourceInfos.
        Util.E2(bytes);
        return bytes;
    }

    public static void WriteResourceUpdateList(string path, ResourceUpdateList lst)
    {
        using var stream = new FileStream(path, FileMode.OpenOrCreate);
        lst.Write(new BinaryWriter(stream, Encoding.UTF8));
    }
}
