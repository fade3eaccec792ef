using Engine;
using Framework;

namespace Game;

/// <summary>Words that no player may use in a name. The file is one text, each word followed by a comma.</summary>
public sealed class SensitiveConfig(string path = "data/configs/sensitiveconfig_zh.bytes") : IBaseConfig
{
    WordFilter? wordFilter;

    public override string configPath => path;

    public override void Initialize(TableReader reader)
    {
        UnInitialize();
        try { wordFilter = WordFilter.Create(reader.String()); }
        catch (InvalidDataException e) { Log.Error($"{configPath}: {e.Message}"); }
    }

    public override void UnInitialize()
    {
        wordFilter?.Destroy();
        wordFilter = null;
    }

    public bool HasSensitiveWords(string content) => wordFilter?.HasSensitiveWords(content) ?? false;
    public string FilterSensitive(string content) => wordFilter?.FilterSensitiveWords(content) ?? content;
}
