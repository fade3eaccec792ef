using SoundKit;

namespace ContentBuilder.Sounds;

/// <summary>All short sounds go into one asset, each song into one of its own.</summary>
public sealed class SoundStep : IContentStep
{
    public IEnumerable<Asset> Assets(ContentFolders folders)
    {
        var code = folders.Files("content/sounds", "*.cs");
        yield return new("sounds", "data/audio", code, () => [.. Catalog.Sounds.AsParallel().AsOrdered().Select(s => ($"{s.Name}.wav", s.Make().ToWav()))]);
        var songs = folders.Files("content/music", "*.cs").Concat(code).ToList();
        foreach (var (name, make) in Catalog.Music) yield return new("sound", $"data/music/{name}.mp3", songs, () => [("sound.ogg", OggWriter.Write(make()))]);
    }
}
