using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>What the engine knows of a component class: how to make one, and which hooks it listens to.</summary>
public sealed class ComponentType
{
    // Bundles are decoded beside the main thread, and build their templates there.
    static readonly ConcurrentDictionary<Type, ComponentType> known = new();

    public readonly bool Updates, LateUpdates, Contacts, Triggers, AnimationEvents;
    public readonly Func<Component> Make;

    ComponentType(Type type)
    {
        bool Overrides(string hook) =>
            type.GetMethod(hook, BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public)!.DeclaringType != typeof(Component);
        Updates = Overrides(nameof(Component.Updated));
        LateUpdates = Overrides(nameof(Component.LateUpdated));
        Contacts = Overrides(nameof(Component.CollisionEntered)) || Overrides(nameof(Component.CollisionExited));
        Triggers = Overrides(nameof(Component.TriggerEntered)) || Overrides(nameof(Component.TriggerStayed)) || Overrides(nameof(Component.TriggerExited));
        AnimationEvents = Overrides(nameof(Component.AnimationEvent));
        Make = type.IsAbstract || type.GetConstructor(Type.EmptyTypes) == null
            ? () => throw new InvalidOperationException($"{type.Name} cannot be made by the engine")
            : () => (Component)Activator.CreateInstance(type)!;
    }

    public static ComponentType Of(Type type) =>
        known.TryGetValue(type, out var info) ? info : known.GetOrAdd(type, static t => new ComponentType(t));
}
