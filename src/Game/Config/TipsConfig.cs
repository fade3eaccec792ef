/*
 * Holds the loading tips, one text per row, filled through the single column below.
 */
namespace Game;

public sealed class TipsConfig(string path = "data/configs/tipsconfig.bytes") : Table<TipsConfigItem>(path);

public sealed class TipsConfigItem : ConfigItem
{
    // id: tip id
    public string text = ""; // loading tip

    protected override void Columns(IColumns c)
    {
        c.Add(ref text);
    }
}
