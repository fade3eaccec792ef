/*
 * Collects log lines while active and shows them in the Text component beside it. Note may run on
 * any thread, so it only queues the shortened line and raises a flag; Updated turns the queue into
 * text when the flag is up.
 */
using System.Collections.Concurrent;
using Engine;
using Engine.Ui;

namespace Framework;

/// <summary>The last lines of the log, over the game: for developers.</summary>
public sealed class DebugConsole : Component
{
    public const string AssetPath = "data/prefabs/debug_console.prefab";
    const int LinesShown = 12, LongestLine = 160;

    readonly ConcurrentQueue<string> lines = new(); // other threads report, too
    volatile bool hasNews;

    protected override void Activated() => Log.Written += Note;
    protected override void Deactivated() => Log.Written -= Note;

    void Note(Log.Level level, string text)
    {
        string line = level == Log.Level.Info ? text : $"{level}: {text}";
        lines.Enqueue(line.Length > LongestLine ? line[..LongestLine] : line);
        while (lines.Count > LinesShown) lines.TryDequeue(out _);
        hasNews = true;
    }

    protected override void Updated()
    {
        if (!hasNews) return;
        // Lowered before the lines are read: one that arrives meanwhile raises it again and is
        // shown next time.
        hasNews = false;
        GetComponent<Text>()!.Content = string.Join('\n', lines);
    }
}
