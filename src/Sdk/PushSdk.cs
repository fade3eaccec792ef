using Engine.Platform;

namespace SDK;

/// <summary>
/// Reminders for a player who has minimised the game: each appears on his desktop when its time comes. When he is back, or ends the game, they
/// go.
/// </summary>
public sealed class PushSdk
{
    readonly List<(DateTime Time, string Title, string Msg)> notes = [];

    public void Notify(string title, string msg, DateTime time) { if (time > Game.SyncSystem.LocalNow) notes.Add((time, title, msg)); }
    public void ClearNotify() => notes.Clear();

    public void Update()
    {
        if (notes.Count == 0) return;
        var now = Game.SyncSystem.LocalNow;
        notes.RemoveAll(note =>
        {
            if (note.Time > now) return false;
            Notice.Remind(note.Title, note.Msg);
            return true;
        });
    }
}
