using Engine;
using Game;

namespace SDK;

public enum BugReportSdkType { None, Bugdra, Max }

/// <summary>Keeps what goes wrong, for those who mend it.</summary>
public abstract class BugReportSdk
{
    public static BugReportSdk? CreateSdk(BugReportSdkType type, ChannelConfigItem? config, string mark)
    {
        if (type != BugReportSdkType.Bugdra) return null;
        BugReportSdk sdk = Phone.Bridge == null ? new CrashLog() : new BugdraSdk();
        sdk.Initialize(config, mark);
        return sdk;
    }

    public abstract void Initialize(ChannelConfigItem? config, string mark);
    /// <summary>Reports go on.</summary>
    public virtual void UnInitialize() { }
}

/// <summary>Faults stand in "crashes.log" of the player's folder, also in builds without a log. Each is told once a run.</summary>
sealed class CrashLog : BugReportSdk
{
    const int Most = 20;

    static readonly HashSet<string> known = [];
    static string? build;

    static CrashLog()
    {
        AppDomain.CurrentDomain.UnhandledException += static (_, e) => Report(e.ExceptionObject.ToString() ?? "");
        Guard.Failed += Report;
        Runtime.AtReset(static () =>
        {
            build = null;
            known.Clear();
        });
    }

    public override void Initialize(ChannelConfigItem? config, string mark) =>
        build = $"{Global.gameVersion} {config?.channelMark}, {DeviceHelper.GetSystemVersion()}";

    static void Report(string fault)
    {
        lock (known)
            if (build == null || known.Count == Most || !known.Add(fault)) return;
        LocalLog.Write("crashes.log", $"{SyncSystem.Source.GetUtcNow():u} {build}\n{fault}\n");
    }
}
