/*
 * Passes counted events and page views on to a platform service chosen in Initialize: the local
 * log when there is no phone bridge, the Android service otherwise. Before Initialize and after
 * UnInitialize there is no service, and events are dropped silently. LocalAnalyticsSdk turns each
 * event into one JSON line, and its overloads all end in Write.
 */
using System.Text.Json;
using Framework;
using Game;

namespace SDK;

/// <summary>Counts simple events and views of windows.</summary>
public sealed class UmoraAnalysisSdk : AnalysisSdk
{
    IAnalyticsSDK? analyticsSdk;

    public override void Initialize(ChannelConfigItem? config, string mark)
    {
        analyticsSdk = Phone.Bridge == null ? new LocalAnalyticsSdk() : new UMoraAndroidSdk();
        analyticsSdk.InitSdk();
        // The developer setting switches debug output on; for the local service this also shows
        // each line in the engine's log.
        analyticsSdk.SetEnableDebug(Setting.config.enableGM);
    }

    public override void UnInitialize() => analyticsSdk = null;

    public override void SendEvent(string eventId, string? value)
    {
        // Null and empty take the form without a value, so the local line then has no "value" key
        // at all.
        if (string.IsNullOrEmpty(value)) analyticsSdk?.SendEvent(eventId);
        else analyticsSdk?.SendEvent(eventId, value);
    }

    public override void SendEvent(string eventId, Dictionary<string, object>? profile, Dictionary<string, object> values)
    {
        // The two lists are joined, not merged: a key in both appears twice, profile first. Keys
        // and values are then drawn from this one array, so their positions match.
        KeyValuePair<string, object>[] all = [.. profile ?? [], .. values];
        analyticsSdk?.SendEvent(eventId, [.. all.Select(static each => each.Key)], [.. all.Select(static each => $"{each.Value}")]);
    }

    public override void SendPageEvent(string pageName, int eventId) => analyticsSdk?.SendPageEvent(pageName, eventId);
}

public interface IAnalyticsSDK
{
    void InitSdk();
    void SetEnableDebug(bool enable);
    void SendEvent(string eventId);
    void SendEvent(string eventId, string data);
    /// <summary>
    /// The arrays are parallel: values[i] belongs to keys[i].
    /// </summary>
    void SendEvent(string eventId, string[] keys, string[] values);
    void SendPageEvent(string pageName, int eventId);
}

/// <summary>No service takes these events on a desktop: they stay in the local log.</summary>
sealed class LocalAnalyticsSdk : IAnalyticsSDK
{
    bool isDebug;

    public void InitSdk() { }
    public void SetEnableDebug(bool enable) => isDebug = enable;
    public void SendEvent(string eventId) => Write(new() { ["event"] = eventId });
    public void SendEvent(string eventId, string data) => Write(new() { ["event"] = eventId, ["value"] = data });
    /// <summary>
    /// Only 0 counts as opened; any other number is written as closed.
    /// </summary>
    public void SendPageEvent(string pageName, int eventId) => Write(new() { ["page"] = pageName, ["opened"] = eventId == 0 });

    public void SendEvent(string eventId, string[] keys, string[] values)
    {
        Dictionary<string, object> line = new() { ["event"] = eventId };
        // Zip stops at the shorter array. A repeated key keeps its last value, so an event's own
        // value replaces the profile's, and a key named "event" would replace the id.
        foreach (var (key, value) in keys.Zip(values)) line[key] = value;
        Write(line);
    }

    void Write(Dictionary<string, object> line)
    {
        // Set last, so it overrides a "time" key that came with the event.
        line["time"] = AnalysisSdk.GetISOTimeNow();
        string text = JsonSerializer.Serialize(line);
        // Debug decides only about this echo; the file gets the line either way.
        if (isDebug) Engine.Log.Info(text);
        LocalLog.Write("events.log", text);
    }
}
