namespace Game;

/// <summary>The bird that carries a box over the merge scene.</summary>
public sealed partial class BirdSystemEntity : HomeRoom
{
    public BirdEntity? birdEntity { get; private set; }
    public object? boxEntity { get; private set; }

    /// <summary>False when the bird does not come.</summary>
    public bool OnEnter(MergeEntity merge, HandupBOXConfigItem row) => false;
    public void Update() { }
    public override void OnExit() => (birdEntity, boxEntity) = (null, null);
}

public sealed partial class BirdEntity
{
    /// <summary>For its next visit.</summary>
    public void SaveHp() { }
}
