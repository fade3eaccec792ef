namespace Game;

public sealed class PropConfig(string path = "data/configs/propconfig.bytes") : Table<PropConfigItem>(path);

public sealed class PropConfigItem : ConfigItem
{
    /// <summary>The keys that open cars.</summary>
    public const int BlueKey = 3001, GoldenKey = 3002, PurpleKey = 3003;

    // id: prop id
    public int propType; // EPropType: 0 none (keys), 1 soldier piece, 2 car piece
    [Asset("data/textures/items/{0}.png")] public string icon = ""; // picture "data/textures/items/" + icon + ".png"
    [Link<LanguageConfig>] public int nameID; // name text

    protected override void Columns(IColumns c)
    {
        c.Add(ref propType); c.Add(ref icon); c.Add(ref nameID);
    }
}
