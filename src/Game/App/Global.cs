/*
 * Holds the running managers in static properties, so any code can reach them without a reference.
 * Only this assembly can set them, and each must be set before its first use.
 */
using Engine;
using Framework;

namespace Game;

/// <summary>The way to the managers of the running game.</summary>
public sealed partial class Global : Component
{
    /// <summary>
    /// Registered once, when the class is first used. A reset clears these two references; the
    /// others are not touched here.
    /// </summary>
    static Global() => Runtime.AtReset(() => (ConfigManager, GameDataManager) = (null!, null!));

    /// <summary>
    /// Declared as never null but null until assigned, so the compiler gives no warning about
    /// reading it too early.
    /// </summary>
    public static ConfigManager ConfigManager { get; internal set; } = null!;
    public static GameDataManager GameDataManager { get; internal set; } = null!;
    public static HttpManager HttpManager { get; internal set; } = null!;
    public static PatchManager PatchManager { get; internal set; } = null!;
    public static WebRequestManager WebRequestManager { get; internal set; } = null!;
    public static RemoteCfgManager RemoteCfgManager { get; internal set; } = null!;
    public static AudioManager AudioManager { get; internal set; } = null!;
    public static DeviceManager DeviceManager { get; internal set; } = null!;
    public static EffectManager EffectManager { get; internal set; } = null!;
    public static UIManager UIManager { get; internal set; } = null!;
    public static SDKManager SDKManager { get; internal set; } = null!;
    public static BattleManager BattleManager { get; internal set; } = null!;
    public static BoxManager BoxManager { get; internal set; } = null!;
    public static ABTestManager ABTestManager { get; internal set; } = null!;

    /// <summary>
    /// Unsigned, while LocalTime is signed: comparing the two needs a cast.
    /// </summary>
    public static ulong ServerTime => SyncSystem.UtcTimeStamp;
    public static long LocalTime => SyncSystem.CurrentTimeZoneTimeStamp;
    public static bool IsUILogoShowing { get; set; }
}
