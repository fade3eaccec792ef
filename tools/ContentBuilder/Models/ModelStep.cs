using Toys;

namespace ContentBuilder.Models;

/// <summary>Recipes (or .glb files of the same name) become models.</summary>
public sealed class ModelStep : IContentStep
{
    public IEnumerable<Asset> Assets(ContentFolders folders)
    {
        var code = folders.Files("content/models", "*.cs");
        foreach (var (name, recipe) in ModelCatalog.All)
        {
            string own = Path.Combine(folders.Content, "models", name + ".glb");
            string path = name.StartsWith("prefabs/") ? $"data/{name}.prefab" : $"data/models/{name}.prefab";
            yield return File.Exists(own)
                ? new("model", path, [own], () => [("near.glb", File.ReadAllBytes(own))])
                : new("model", path, code, () => ModelCatalog.Build(recipe));
        }
    }
}
