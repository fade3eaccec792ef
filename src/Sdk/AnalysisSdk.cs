using System.Text.Json;
using Engine.Platform;

namespace SDK;

/// <summary>Receives what the game reports about itself.</summary>
public abstract class AnalysisSdk
{
    public abstract void SendEvent(string eventId, string? value);
    public abstract void SendEvent(string eventId, Dictionary<string, object> profile, Dictionary<string, object> values);
    public virtual void SendPageEvent(string pageName, int eventId) { }
    public virtual void RegisterUserInfo(string userId, string registerChannel, string registerSource, string registerVersion) { }
    public virtual void OnAppFocus(bool focus, float time) { }
}

/// <summary>No address is set: events stay on this machine, one JSON line each, in "events.log" of the player's folder.</summary>
public sealed class EventLog : AnalysisSdk
{
    const long Limit = 1 << 20;

    readonly StreamWriter? writer;

    public EventLog()
    {
        string file = Path.Combine(Folders.User, "events.log");
        try
        {
            if (File.Exists(file) && new FileInfo(file).Length > Limit) File.Move(file, file + ".old", overwrite: true);
            writer = new StreamWriter(new FileStream(file, FileMode.Append, FileAccess.Write, FileShare.ReadWrite)) { AutoFlush = true };
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Engine.Log.Warning("events are not kept: " + e.Message); }
    }

    public override void SendEvent(string eventId, string? value) => Write(new() { ["event"] = eventId, ["value"] = value ?? "" });
    public override void SendPageEvent(string pageName, int eventId) => Write(new() { ["page"] = pageName, ["opened"] = eventId == 0 });

    public override void SendEvent(string eventId, Dictionary<string, object> profile, Dictionary<string, object> values) =>
        Write(new() { ["event"] = eventId, ["values"] = values, ["player"] = profile });

    void Write(Dictionary<string, object> line)
    {
        line["time"] = DateTime.UtcNow.ToString("s");
        try { writer?.WriteLine(JsonSerializer.Serialize(line)); }
        catch (IOException) { } // a full disk must not stop the game
    }
}
