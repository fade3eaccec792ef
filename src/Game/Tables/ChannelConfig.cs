namespace Game;

public sealed class ChannelConfig(string path = "data/configs/channelconfig.bytes") : Table<ChannelConfigItem>(path);

public sealed class ChannelConfigItem : ConfigItem
{
    // id: channel id = build settings channelId
    public string channelMark = ""; // channel mark for analytics and crash reports
    public string appName = ""; // not read
    public int payChannel; // not read
    public int channelType; // 1 = channel login; any other = none
    public int slashDelayCount; // not read
    public string bugdraAppId = ""; // crash-report SDK app id
    public string adappId_en = ""; // not read
    public string adappId_zh = ""; // ad SDK app id
    public List<string> adIds_en = []; // not read
    public List<string> adIds_zh = []; // ad unit ids, one ad item each
    public List<int> adTypes = []; // ad type per adIds_zh entry, at least as many
    public string analysisURL = ""; // not read
    public string game_id = ""; // game id of analytics events
    public string pushTime = ""; // not read

    protected override void Columns(IColumns c)
    {
        c.Add(ref channelMark); c.Add(ref appName); c.Add(ref payChannel); c.Add(ref channelType); c.Add(ref slashDelayCount);
        c.Add(ref bugdraAppId); c.Add(ref adappId_en); c.Add(ref adappId_zh); c.Add(ref adIds_en); c.Add(ref adIds_zh);
        c.Add(ref adTypes); c.Add(ref analysisURL); c.Add(ref game_id); c.Add(ref pushTime);
    }
}
