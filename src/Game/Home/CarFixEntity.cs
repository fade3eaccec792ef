using Engine;

namespace Game;

/// <summary>The workshop with its car and workers.</summary>
public sealed partial class CarFixEntity : HomeRoom
{
    public void CreateCarEntity(int carId, SceneObject window) { }
    public void StartFix(bool normal, bool crossFade) { }
    public void StopFix() { }
    public void EnterAddSpeedState(bool crossFade) { }
    public void SetAnimSpeed(float speed) { }
}
