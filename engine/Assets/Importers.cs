using System.Text;

namespace Engine;

/// <summary>The one list of what reads which kind of asset.</summary>
static class Importers
{
    /// <summary>The first call fills the list; bundles that open at the same time wait for it.</summary>
    public static void Register() { }

    static Importers()
    {
        Assets.AddImporter("model", ModelImporter.Import);
        Assets.AddImporter("effect", files => EffectFile.Read(files.Name, files.Read("effect")));
        Assets.AddImporter("material", files => Material.FromText(Encoding.UTF8.GetString(files.Read("material"))));
        Assets.AddImporter("sound", AudioClip.Import);
        Assets.AddImporter("sounds", AudioClip.ImportSet);
        Assets.AddImporter("atlas", Ui.SpriteAtlas.Import);
        Assets.AddImporter("window", Ui.WindowImporter.Import);
        Assets.AddImporter("texture", files => Texture.FromFile(files.Name, files.Read("picture")));
        Assets.AddImporter("behaviour", BehaviourTree.Import);
        Assets.AddImporter("states", files => AnimationSet.FromBytes(files.Read("states")));
    }
}
