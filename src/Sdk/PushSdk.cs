using Engine.Platform;
using Game;

namespace SDK;

/// <summary>Reminders for a player who is away.</summary>
public abstract class PushSdk
{
    public static PushSdk CreateSdk(ChannelConfigItem? config)
    {
        PushSdk sdk = Phone.Bridge == null ? new DesktopPushSdk() : new AndroidPushSdk();
        sdk.Initialize(config);
        return sdk;
    }

    public virtual void Initialize(ChannelConfigItem? config) { }
    public virtual void UnInitialize() { }
    public virtual void Notify(int groupId, string title, string msg, DateTime time) { }
    public virtual void ClearNotify() { }
    public virtual void Update() { }
}

/// <summary>
/// For a player who has minimised the game: each reminder appears on his desktop when its time comes. When he is back, or ends the game, they
/// go.
/// </summary>
sealed class DesktopPushSdk : PushSdk
{
    readonly List<(DateTime Time, string Title, string Msg)> notes = [];

    public override void Notify(int groupId, string title, string msg, DateTime time) { if (time > SyncSystem.LocalNow) notes.Add((time, title, msg)); }
    public override void ClearNotify() => notes.Clear();

    public override void Update()
    {
        notes.RemoveAll(static note =>
        {
            if (note.Time > SyncSystem.LocalNow) return false;
            Notice.Remind(note.Title, note.Msg);
            return true;
        });
    }
}
