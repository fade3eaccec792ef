using System.Text.Json;
using Framework;

namespace SDK;

/// <summary>Counts simple events and views of windows. No service takes them on a desktop: they stay in the local log.</summary>
public sealed class UmoraAnalysisSdk : AnalysisSdk
{
    public override void SendEvent(string eventId, string? value) =>
        Write(string.IsNullOrEmpty(value) ? new() { ["event"] = eventId } : new() { ["event"] = eventId, ["value"] = value });

    public override void SendEvent(string eventId, Dictionary<string, object>? profile, Dictionary<string, object> values) =>
        Write(new(values.Concat(profile ?? [])) { ["event"] = eventId });

    public override void SendPageEvent(string pageName, int eventId) => Write(new() { ["page"] = pageName, ["opened"] = eventId == 0 });

    static void Write(Dictionary<string, object> line)
    {
        line["time"] = GetISOTimeNow();
        string text = JsonSerializer.Serialize(line);
        if (Setting.config.enableGM) Engine.Log.Info(text);
        LocalLog.Write("events.log", text);
    }
}
