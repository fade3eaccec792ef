using System.Numerics;
using Engine;

namespace Game;

/// <summary>A trigger on the car's view.</summary>
public abstract class CarTrigger : Component
{
    protected CarEntity? _owner;
    BoxCollider collider = null!;

    protected abstract int Layer { get; }
    protected override void Created() => collider = Object.GetOrAddComponent<BoxCollider>();

    public void Initialize(CarEntity car, Vector3 center, Vector3 size)
    {
        _owner = car;
        collider.IsTrigger = true;
        (collider.Center, collider.Size) = (center, size);
        Object.SetLayer(Layer);
    }

    public void SetOwner(CarEntity? car) => _owner = car;
}

/// <summary>Soldiers who touch it come aboard.</summary>
public sealed class CarPickRim : CarTrigger
{
    protected override int Layer => DefineLayer.PickRim;

    protected override void Created()
    {
        base.Created();
        Object.SetTag(DefineTag.PickRim);
    }

    protected override void TriggerEntered(Collider other) => Check(other);
    protected override void TriggerStayed(Collider other) => Check(other);

    void Check(Collider other)
    {
        if (_owner == null || other.Layer != DefineLayer.People || Global.BattleManager.BattleEntity is not { } world) return;
        // Who was turned away in this step is on his way already.
        if (other.Object.GetComponentInParent<BattlePlayerRenderObject>()?.owner is BattlePlayerEntity { CanPickUp: true } soldier
            && soldier.state.nextState is 0 or (int)EBattlePlayerState.IdleOnLand) _owner.OnPickupPeople(world, soldier);
    }
}

/// <summary>What bullets hit.</summary>
public sealed class CarBulletCollider : CarTrigger
{
    protected override int Layer => DefineLayer.CarBase;
    protected override void TriggerEntered(Collider other) { if (other.Layer == DefineLayer.Bullet) _owner?.OnTriggerEnterAction(other); }
}

/// <summary>Carries the ears of the game to the player's car. At home they are where the scenes are: in the middle.</summary>
public sealed class FollowListener : Component
{
    protected override void Updated()
    {
        if (BattleEntity.Self is { } own) Object.Position = own.position;
        else if (Global.BattleManager?.CurrentBattleState != EBattleState.Battle) Object.Position = Vector3.Zero;
    }
}
