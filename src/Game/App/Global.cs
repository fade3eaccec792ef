using Engine;

namespace Game;

/// <summary>The way to the managers of the running game.</summary>
public sealed class Global : Component
{
    static Global() => Runtime.AtReset(() => (ConfigManager, GameDataManager) = (null!, null!));

    public static ConfigManager ConfigManager { get; internal set; } = null!;
    public static GameDataManager GameDataManager { get; internal set; } = null!;
}
