using Framework;
using NTP;

namespace Game;

/// <summary>Outcomes of a check of the device's clock.</summary>
public enum ESyncRemoteState { None, NetNotReachable, Success, Failed, TimeError, Max }

/// <summary>The two clocks in whole seconds since 1970. "Server time" is the device's UTC clock; a build may name a server that checks it.</summary>
public static class SyncSystem
{
    static readonly TimeSpan Tolerance = TimeSpan.FromMinutes(5);

    /// <summary>Tests put a clock of their own here.</summary>
    internal static TimeProvider Source = TimeProvider.System;

    static SyncSystem() => Engine.Runtime.AtReset(() => (Source, isOpenServerCheck) = (TimeProvider.System, false));

    public static bool isOpenServerCheck { get; set; }
    public static DateTime LocalNow => Source.GetLocalNow().DateTime;
    public static ulong UtcTimeStamp => (ulong)Math.Max(Util.CaculateTimeStamp(Source.GetUtcNow().DateTime), 0);
    public static long CurrentTimeZoneTimeStamp => Util.CaculateTimeStamp(LocalNow);

    /// <summary>Compares the device's clock with the time server's. Without a server, or with the check switched off, it is right at once.</summary>
    public static void SyncServerTime(Action<ESyncRemoteState> answer)
    {
        if (!isOpenServerCheck || NetworkTime.TIME_SERVER_URL.Length == 0)
        {
            answer(ESyncRemoteState.Success);
            return;
        }
        NetworkTime.SyncNetworkTime((time, state) =>
        {
            bool isWrong = (time - Source.GetUtcNow().UtcDateTime).Duration() > Tolerance;
            answer(isWrong ? ESyncRemoteState.TimeError : state);
        });
    }
}
