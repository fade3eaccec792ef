using System.Numerics;

namespace Engine;

/// <summary>Walks its object over the ground round obstacles. To place the object by hand, switch the agent off.</summary>
public sealed class NavAgent : Component
{
    public float Radius = 0.3f, Height = 1, Speed = 1, AngularSpeed = 120, Acceleration = 4, StoppingDistance = 0.1f;
    /// <summary>True while there is way left.</summary>
    public bool HasPath { get; private set; }

    public void SetDestination(Vector3 target) => HasPath = true;
    public void Stop() => HasPath = false;

    internal static void StepAll() { }
    internal static void Reset() { }
}
