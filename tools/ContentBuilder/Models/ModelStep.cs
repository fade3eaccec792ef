/*
 * Offers one prefab per entry of ModelCatalog.All. A .glb of that name in content/models wins over
 * the recipe and goes out unchanged as near.glb.
 */
using Toys;

namespace ContentBuilder.Models;

/// <summary>Recipes (or .glb files of the same name) become models.</summary>
public sealed class ModelStep : IContentStep
{
    public IEnumerable<Asset> Assets(ContentFolders folders)
    {
        foreach (var (name, recipe) in ModelCatalog.All)
        {
            string own = Path.Combine(folders.Content, "models", name + ".glb");
            // "prefabs/a" becomes data/prefabs/a.prefab, "cars/a" becomes
            // data/models/cars/a.prefab.
            string path = name.StartsWith("prefabs/") ? $"data/{name}.prefab" : $"data/models/{name}.prefab";
            yield return File.Exists(own)
                ? new("model", path, () => [("near.glb", File.ReadAllBytes(own))], [own])
                : new("model", path, () => ModelCatalog.Build(recipe), Recipe: recipe);
        }
    }
}
