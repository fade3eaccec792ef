using Engine;
using Game;

namespace SDK;

/// <summary>Keeps what goes wrong in "crashes.log" of the player's folder, also in builds without a log. Each fault is told once a run.</summary>
public static class BugReportSdk
{
    const int Most = 20;

    static readonly HashSet<string> known = [];
    static string? build;

    static BugReportSdk()
    {
        AppDomain.CurrentDomain.UnhandledException += static (_, e) => Report(e.ExceptionObject.ToString() ?? "");
        Guard.Failed += Report;
        Runtime.AtReset(static () =>
        {
            build = null;
            known.Clear();
        });
    }

    public static void Initialize(ChannelConfigItem? config) => build = $"{Global.gameVersion} {config?.channelMark}, {DeviceHelper.GetSystemVersion()}";

    static void Report(string fault)
    {
        lock (known)
            if (build == null || known.Count == Most || !known.Add(fault)) return;
        LocalLog.Write("crashes.log", $"{SyncSystem.Source.GetUtcNow():u} {build}\n{fault}\n");
    }
}
