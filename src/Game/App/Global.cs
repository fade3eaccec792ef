using Engine;
using Framework;
using SDK;

namespace Game;

/// <summary>The way to the managers of the running game.</summary>
public sealed partial class Global : Component
{
    static Global() => Runtime.AtReset(() => (ConfigManager, GameDataManager) = (null!, null!));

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
}
