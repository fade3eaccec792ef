namespace ContentBuilder.Behaviours;

/// <summary>Behaviour trees, content/behaviours/*.txt. The first line names the component that the tree's object carries.</summary>
public sealed class BehaviourStep : IContentStep
{
    public IEnumerable<Asset> Assets(ContentFolders folders) =>
        folders.Files("content/behaviours", "*.txt").Select(file =>
            new Asset("behaviour", $"data/behaviours/{Path.GetFileNameWithoutExtension(file)}.prefab", () => [("tree.txt", File.ReadAllBytes(file))]));
}
