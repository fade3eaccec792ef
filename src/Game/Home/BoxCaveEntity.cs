namespace Game;

/// <summary>The cave where boxes are dug out and opened.</summary>
public sealed partial class BoxCaveEntity : HomeRoom
{
    // Moments of the box's animations.
    public void PlayerOpenBoxEffect() { }
    public void PlayHitBoxEffect() { }
    public void OnOpenBoxEnd() { }
}
