namespace Engine;

/// <summary>All living scene objects, and the components that want to hear of each step.</summary>
public static class World
{
    static readonly List<SceneObject> roots = [];
    static readonly List<Component?> updating = [], lateUpdating = [];
    static readonly List<Component> starting = [], startingNow = [], dyingComponents = [];
    static readonly List<SceneObject> dying = [];
    static int updatingGaps, lateGaps;

    public static IReadOnlyList<SceneObject> Roots => roots;

    /// <summary>An active object by its name or path "itemsPoint/1", over all scenes.</summary>
    public static SceneObject? Find(string path)
    {
        int slash = path.IndexOf('/');
        string first = slash < 0 ? path : path[..slash];
        foreach (var root in roots)
            if (FindActive(root, first) is { } found)
                return slash < 0 ? found : found.Find(path[(slash + 1)..]);
        return null;
    }

    static SceneObject? FindActive(SceneObject o, string name)
    {
        if (!o.IsActive || o.IsDestroyed) return null;
        if (o.Name == name) return o;
        foreach (var child in o.Children)
            if (FindActive(child, name) is { } found) return found;
        return null;
    }

    /// <summary>The first active component of a kind, over all scenes.</summary>
    public static T? FindComponent<T>() where T : class
    {
        foreach (var root in roots)
            if (!root.IsDestroyed && root.GetComponentInChildren<T>(includeInactive: false) is { } found) return found;
        return null;
    }

    /// <summary>Asks for the removal of everything that is not marked to survive a scene change.</summary>
    public static void ClearScene()
    {
        for (int i = roots.Count - 1; i >= 0; i--)
            if (!roots[i].IsKept) roots[i].Destroy();
    }

    internal static void AddRoot(SceneObject o)
    {
        o.rootSlot = roots.Count;
        roots.Add(o);
    }

    internal static void RemoveRoot(SceneObject o)
    {
        if (o.rootSlot < 0) return;
        // The order of roots means nothing, so the last one fills the gap.
        var last = roots[^1];
        roots[o.rootSlot] = last;
        last.rootSlot = o.rootSlot;
        roots.RemoveAt(roots.Count - 1);
        o.rootSlot = -1;
    }

    internal static void Enlist(Component c, bool mustStart)
    {
        if (mustStart) starting.Add(c);
        if (c.type.Updates)
        {
            c.updateSlot = updating.Count;
            updating.Add(c);
        }
        if (c.type.LateUpdates)
        {
            c.lateSlot = lateUpdating.Count;
            lateUpdating.Add(c);
        }
    }

    internal static void Delist(Component c)
    {
        if (c.updateSlot >= 0)
        {
            updating[c.updateSlot] = null;
            c.updateSlot = -1;
            updatingGaps++;
        }
        if (c.lateSlot >= 0)
        {
            lateUpdating[c.lateSlot] = null;
            c.lateSlot = -1;
            lateGaps++;
        }
    }

    internal static void DestroyLater(SceneObject o)
    {
        if (o.IsDestroyed) return;
        o.MarkDestroyed();
        if (!o.IsTemplate) dying.Add(o);
    }

    internal static void DestroyLater(Component c)
    {
        c.MarkDestroyed();
        dyingComponents.Add(c);
    }

    internal static void StartAndUpdate()
    {
        StartNew();
        Walk(updating, late: false);
        CloseGaps(updating, ref updatingGaps, late: false);
    }

    internal static void LateUpdate()
    {
        Walk(lateUpdating, late: true);
        CloseGaps(lateUpdating, ref lateGaps, late: true);
    }

    static void StartNew()
    {
        if (starting.Count == 0) return;
        startingNow.AddRange(starting);
        starting.Clear();
        foreach (var c in startingNow)
            if (!c.IsDestroyed) Guard.Call(c, static c => c.Start());
        startingNow.Clear();
    }

    // Components that join during the walk wait for the next step: their start has not run yet.
    static void Walk(List<Component?> list, bool late)
    {
        for (int i = 0, count = list.Count; i < count; i++)
        {
            if (list[i] is not { IsDestroyed: false } c) continue;
            try
            {
                if (late) c.LateUpdated();
                else c.Updated();
            }
            catch (Exception e) when (!Guard.Rethrow) { Guard.Report(c, e); }
        }
    }

    /// <summary>Components that left have left gaps. They are closed once there are more of them than of others.</summary>
    static void CloseGaps(List<Component?> list, ref int gaps, bool late)
    {
        const int few = 64;
        if (gaps <= few || gaps * 2 <= list.Count) return;
        int to = 0;
        for (int i = 0; i < list.Count; i++)
        {
            if (list[i] is not { } c) continue;
            if (late) c.lateSlot = to;
            else c.updateSlot = to;
            list[to++] = c;
        }
        list.RemoveRange(to, list.Count - to);
        gaps = 0;
    }

    /// <summary>Takes away what was asked to go in this step.</summary>
    internal static void RemoveDestroyed()
    {
        for (int i = 0; i < dyingComponents.Count; i++)
        {
            var c = dyingComponents[i];
            c.Object.Detach(c);
            Guard.Call(c, static c => c.FinishDestroy());
        }
        dyingComponents.Clear();
        // Hooks may ask for further removals: the list can grow while it is walked.
        for (int i = 0; i < dying.Count; i++) Guard.Call(dying[i], static o => o.FinishDestroy());
        dying.Clear();
    }

    internal static void Reset()
    {
        // Hooks may take other roots along, or make new ones, which are only forgotten.
        for (int i = roots.Count - 1; i >= 0; i--)
            if (i < roots.Count) roots[i].DestroyNow();
        RemoveDestroyed();
        roots.Clear();
        updating.Clear();
        lateUpdating.Clear();
        starting.Clear();
        updatingGaps = lateGaps = 0;
    }
}

/// <summary>One failing hook must not stop the others: it is logged and the step goes on. Tests let it through.</summary>
public static class Guard
{
    public static bool Rethrow;

    public static void Call<T>(T target, Action<T> action)
    {
        try { action(target); }
        catch (Exception e) when (!Rethrow) { Report(target, e); }
    }

    /// <summary>Told of each failure, also while the log is off.</summary>
    public static event Action<string>? Failed;

    public static void Report(object? where, Exception e)
    {
        string fault = $"{where?.GetType().Name} {where}: {e}";
        Log.Error(fault);
        Failed?.Invoke(fault);
    }
}
