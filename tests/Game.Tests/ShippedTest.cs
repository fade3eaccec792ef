using ContentBuilder;
using Engine;
using Engine.Platform;
using Framework;

namespace Game.Tests;

/// <summary>A game with a user folder of its own and only the assets that a test ships.</summary>
public abstract class ShippedTest : GameTest
{
    protected string Folder { get; } = Directory.CreateTempSubdirectory("game-").FullName;

    protected ShippedTest()
    {
        Folders.User = Folder;
        Setting.config = new SettingConfig();
    }

    /// <summary>An asset with the files that its bundle holds.</summary>
    protected readonly record struct Parcel(string Kind, string Path, IReadOnlyList<(string Name, byte[] Bytes)> Files);

    protected static Parcel Pack(Asset asset) => new(asset.Kind, asset.Path, asset.Make());

    /// <summary>For a model or a place that a test need not see.</summary>
    protected static Parcel PackNothing(string path) => new("window", path, [("window.xml", "<window/>"u8.ToArray())]);

    /// <summary>One bundle for each asset, in place of all that was shipped before.</summary>
    protected static Dictionary<uint, ResourceItem> Ship(params (string Kind, string Path, byte[] Bytes)[] assets) =>
        Ship(assets.Select(asset => new Parcel(asset.Kind, asset.Path, [(FileOf(asset.Kind), asset.Bytes)])));

    static string FileOf(string kind) => kind switch
    {
        "window" => "window.xml",
        "sound" => "sound.wav",
        "sounds" => "beep.wav",
        _ => kind,
    };

    protected static Dictionary<uint, ResourceItem> Ship(IEnumerable<Parcel> parcels)
    {
        var list = new ResourceUpdateList();
        foreach (var (kind, path, files) in parcels)
        {
            var item = new ResourceItem
            {
                assetHash = NativeTool.LowerPathToHash(path),
                bundleName = path.Replace('/', '-'),
                location = ResourceLocation.Persistent,
            };
            Bundle.Write(Path.Combine(Folders.User, "data", item.bundleName), [(kind, path, files)]);
            list.items[item.assetHash] = item;
        }
        ResourceManager.Instance.LoadResourceItemInfo(list);
        return list.items;
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(Folder, true);
    }
}
