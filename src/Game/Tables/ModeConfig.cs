namespace Game;

public sealed class ModeConfig(string path = "data/configs/modeconfig.bytes") : Table<ModeConfigItem>(path);

public sealed class ModeConfigItem : ConfigItem
{
    // id: mode id; save keeps last chosen
    [Link<LanguageConfig>] public int name; // name text
    [Asset("data/textures/mode/{0}.png")] public string icon = ""; // picture "data/textures/mode/" + icon + ".png"
    [Link<LanguageConfig>] public int desc; // description text
    [Link<LanguageConfig>] public int info; // info panel text
    public int order; // no stated use; file order decides the list

    protected override void Columns(IColumns c)
    {
        c.Add(ref name); c.Add(ref icon); c.Add(ref desc); c.Add(ref info); c.Add(ref order);
    }
}
