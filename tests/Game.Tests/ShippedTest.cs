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

    /// <summary>One bundle for each asset, in place of all that was shipped before.</summary>
    protected static Dictionary<uint, ResourceItem> Ship(params (string Kind, string Path, byte[] Bytes)[] assets) =>
        Ship(assets.Select(asset => (asset.Kind, asset.Path, (IReadOnlyList<(string, byte[])>)[(asset.Kind switch { "window" => "window.xml", "sound" => "sound.wav", "sounds" => "beep.wav", var other => other }, asset.Bytes)])));

    protected static Dictionary<uint, ResourceItem> Ship(IEnumerable<(string Kind, string Path, IReadOnlyList<(string Name, byte[] Bytes)> Files)> assets)
    {
        var list = new ResourceUpdateList();
        foreach (var (kind, path, files) in assets)
        {
            var item = new ResourceItem { assetHash = NativeTool.LowerPathToHash(path), bundleName = path.Replace('/', '-'), location = ResourceLocation.Persistent };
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
