/*
 * Hands out loading tips by id, by place in the table or at random; an unknown id or a place out
 * of range gives an empty string.
 */
using Engine;

namespace Game;

public sealed class TipsConfig(string path = "data/configs/tipsconfig.bytes") : Table<TipsConfigItem>(path)
{
    static TipsConfig Tips => Global.ConfigManager.tipsConfig;

    public static string GetRandomTips() => GetValueAtIndex(GameRandom.Range(0, Tips.dataLst.Count));
    public static string GetValue(int id) => Tips.GetItem(id)?.text ?? "";
    /// <summary>
    /// Here index is the place in dataLst, not the id.
    /// </summary>
    public static string GetValueAtIndex(int index) => index >= 0 && index < Tips.dataLst.Count ? Tips.dataLst[index].text : "";
}

public sealed class TipsConfigItem : ConfigItem
{
    // id: tip id
    public string text = ""; // loading tip

    protected override void Columns(IColumns c)
    {
        c.Add(ref text);
    }
}
