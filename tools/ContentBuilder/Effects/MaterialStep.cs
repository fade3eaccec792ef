/*
 * Offers one asset per text file of content/builtin/mat. When it is made, Material.FromText reads
 * the text only as a trial: a fault becomes a ContentException with the file's path, and the
 * result is dropped.
 */
using Engine;

namespace ContentBuilder.Effects;

/// <summary>content/builtin/mat/NAME.txt: materials that the game takes by name before anything is loaded.</summary>
public sealed class MaterialStep : IContentStep
{
    public IEnumerable<Asset> Assets(ContentFolders folders)
    {
        foreach (string file in folders.Files("content/builtin/mat", "*.txt"))
        {
            string name = Path.GetFileNameWithoutExtension(file);
            yield return new("material", "builtin/mat/" + name, () =>
            {
                string text = File.ReadAllText(file);
                try { Material.FromText(text); }
                catch (InvalidDataException e) { throw new ContentException($"content/builtin/mat/{name}.txt: {e.Message}"); }
                // The text goes out as it was read, not as parsed.
                return [("material", System.Text.Encoding.UTF8.GetBytes(text))];
            });
        }
    }
}
