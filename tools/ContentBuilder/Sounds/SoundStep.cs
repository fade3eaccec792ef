using SoundKit;

namespace ContentBuilder.Sounds;

/// <summary>All short sounds go into one asset, each song into one of its own.</summary>
public sealed class SoundStep : IContentStep
{
    public IEnumerable<Asset> Assets(ContentFolders folders)
    {
        yield return new(
            "sounds", "data/audio", () => [.. Catalog.Sounds.AsParallel().AsOrdered().Select(s => ($"{s.Name}.wav", s.Make().ToWav()))],
            Recipe: Catalog.Sounds);
        foreach (var (name, make) in Catalog.Music)
            yield return new("sound", $"data/music/{name}.mp3", () => [("sound.ogg", OggWriter.Write(make()))], Recipe: make);
    }
}
