namespace Game;

/// <summary>The merge scene.</summary>
public sealed partial class MergeEntity
{
    /// <summary>Server seconds at which the boosts end.</summary>
    public long AddGoldtime { get; set; }
    public long AddSpeedtime { get; set; }
}
