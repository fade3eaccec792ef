using Engine;

namespace Game;

/// <summary>The way to the managers of the running game.</summary>
public sealed class Global : Component
{
    public static ConfigManager ConfigManager { get; internal set; } = null!;
    public static GameDataManager GameDataManager { get; internal set; } = null!;
}
