using Engine;

namespace ContentBuilder.Effects;

/// <summary>content/effects/NAME.xml becomes data/effects/NAME.prefab, once the game's own reader has accepted it.</summary>
public sealed class EffectStep : IContentStep
{
    public IEnumerable<Asset> Assets(ContentFolders folders)
    {
        foreach (string file in folders.Files("content/effects", "*.xml"))
        {
            string name = Path.GetFileNameWithoutExtension(file);
            yield return new("effect", $"data/effects/{name}.prefab", () => [("effect", Check(name, File.ReadAllBytes(file)))]);
        }
    }

    static byte[] Check(string name, byte[] xml)
    {
        string source = $"content/effects/{name}.xml";
        Prefab effect;
        try { effect = EffectFile.Read(name, xml); }
        catch (Exception e) when (e is InvalidDataException or System.Xml.XmlException) { throw new ContentException($"{source}: {e.Message}"); }

        // The game takes an effect away when it counts as over: by its first system, unless a later one emits longer than that.
        var systems = effect.Template.GetComponentsInChildren<ParticleSystem>();
        if (systems.Exists(s => s.Loops)) return xml;
        float counted = -1;
        foreach (var s in systems)
            if (s.Duration > counted) counted = s.Duration + s.StartLifetime;
        foreach (var s in systems)
        {
            // What only bursts is done long before its duration ends.
            float end = (s.EmissionRate > 0 ? s.Duration : s.Look.Delay) + s.StartLifetime;
            if (end > counted + 0.02f)
                throw new ContentException(
                    $"{source}: '{s.Object.Name}' lasts {end:0.##} s, but the effect ends after {counted:0.##} s: put the longest system first");
        }
        return xml;
    }
}
