using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>Finds classes by the plain names that content uses: components of prefabs, tasks of behaviour trees.</summary>
public static class KnownTypes
{
    static readonly ConcurrentDictionary<string, Type> byName = new();
    static readonly ConcurrentDictionary<Assembly, bool> searched = new();

    static KnownTypes() => Register(typeof(KnownTypes).Assembly);

    /// <summary>Makes the components and tasks of an assembly known.</summary>
    public static void Register(Assembly assembly)
    {
        if (!searched.TryAdd(assembly, true)) return;
        foreach (var type in assembly.GetTypes())
            if (!type.IsAbstract && !type.IsGenericTypeDefinition && (type.IsSubclassOf(typeof(Component)) || type.IsSubclassOf(typeof(BehaviourTask))))
                byName.TryAdd(type.Name, type);
    }

    public static T? Create<T>(string name) where T : class =>
        byName.TryGetValue(name, out var type) && type.IsAssignableTo(typeof(T)) ? (T)Activator.CreateInstance(type)! : null;
}
