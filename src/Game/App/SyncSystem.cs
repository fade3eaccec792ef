using Framework;

namespace Game;

/// <summary>Outcomes of a check of the device's clock.</summary>
public enum ESyncRemoteState { None, NetNotReachable, Success, Failed, TimeError, Max }

/// <summary>The two clocks in whole seconds since 1970. "Server time" is the device's UTC clock; nothing asks a server.</summary>
public static class SyncSystem
{
    /// <summary>Tests put a clock of their own here.</summary>
    internal static TimeProvider Source = TimeProvider.System;

    static SyncSystem() => Engine.Runtime.AtReset(() => Source = TimeProvider.System);

    public static bool isOpenServerCheck { get; set; }
    public static DateTime LocalNow => Source.GetLocalNow().DateTime;
    public static ulong UtcTimeStamp => (ulong)Math.Max(Util.CaculateTimeStamp(Source.GetUtcNow().DateTime), 0);
    public static long CurrentTimeZoneTimeStamp => Util.CaculateTimeStamp(LocalNow);
}
