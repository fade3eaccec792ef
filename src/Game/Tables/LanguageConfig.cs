/*
 * Looks up display texts by their id; an id that finds no row gives an empty text instead of null,
 * so callers can show the result unchecked.
 */
namespace Game;

public sealed class LanguageConfig(string path = "data/configs/languageconfig.bytes") : Table<LanguageConfigItem>(path)
{
    public static string GetValue(int id) => Global.ConfigManager.languageConfig.GetItem(id)?.text ?? "";
}

public sealed class LanguageConfigItem : ConfigItem
{
    // id: text id
    public string text = ""; // text, may hold numbered placeholders {0}

    protected override void Columns(IColumns c)
    {
        c.Add(ref text);
    }
}
