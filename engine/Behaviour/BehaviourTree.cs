namespace Engine;

public enum TaskStatus { Inactive, Failure, Success, Running }

/// <summary>A tree of tasks loaded with its scene object. The game ticks it.</summary>
public sealed class BehaviourTree : Component
{
    internal static void StepAll() { }
    internal static void Reset() { }
}
