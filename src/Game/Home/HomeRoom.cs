using Engine;
using Framework;

namespace Game;

/// <summary>A side room of home with its actors. Entered when its scene is there, updated each step, left with the mode.</summary>
public abstract class HomeRoom : Entity
{
    public virtual void OnEnter() { }
    public virtual void PreUpdate() { }
    public virtual void OnUpdate() { }
    public virtual void OnExit() { }

    /// <summary>Guests, lamps and wheels move faster while something happens.</summary>
    protected static void SetSceneryPace(float pace)
    {
        if (Global.MapObjectManager.MatchSceneRoot?.GetComponentInChildren<Animator>() is { } scenery) scenery.Speed = pace;
    }
}
