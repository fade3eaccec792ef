namespace Engine;

/// <summary>
/// Something that a scene object can do. Override the hooks that you need; only those are called.
/// Order of a life: Created, Activated, Started (before the first update), Updated and LateUpdated each step, Deactivated, Destroyed.
/// </summary>
public abstract class Component
{
    internal int updateSlot = -1, lateSlot = -1;
    internal ComponentType type = null!;
    /// <summary>Values that a window file has given; copies take them over by themselves.</summary>
    internal Ui.GivenValues? given;
    bool enabled = true, wasCreated, isActive, wasStarted;

    public SceneObject Object { get; private set; } = null!;
    public bool IsDestroyed { get; private set; }
    public bool WasCreated => wasCreated;

    /// <summary>Enabled, on an object that is active with all its parents.</summary>
    public bool IsActive => isActive;

    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            Refresh();
        }
    }

    public T? GetComponent<T>() where T : class => Object.GetComponent<T>();
    public T AddComponent<T>() where T : Component, new() => Object.AddComponent<T>();

    /// <summary>Runs a stepwise task that ends with this component's object.</summary>
    public GameTask Run(System.Collections.IEnumerator steps) => Tasks.Start(steps, this);
    public void StopTasks() => Tasks.StopAll(this);

    /// <summary>Removes this component from its object at the end of the step; it counts as missing at once.</summary>
    public void Destroy()
    {
        if (IsDestroyed) return;
        if (Object.IsTemplate) Object.Detach(this);
        else World.DestroyLater(this);
    }

    protected internal virtual void Created() { }
    protected internal virtual void Activated() { }
    protected internal virtual void Started() { }
    protected internal virtual void Updated() { }
    protected internal virtual void LateUpdated() { }
    protected internal virtual void Deactivated() { }
    protected internal virtual void Destroyed() { }

    protected internal virtual void CollisionEntered(in Contact contact) { }
    protected internal virtual void CollisionExited(in Contact contact) { }
    protected internal virtual void TriggerEntered(Collider other) { }
    /// <summary>Called at every physics step while the other collider is inside.</summary>
    protected internal virtual void TriggerStayed(Collider other) { }
    protected internal virtual void TriggerExited(Collider other) { }

    /// <summary>A named moment of an animation clip on this object or below it.</summary>
    protected internal virtual void AnimationEvent(string name) { }

    /// <summary>
    /// Takes over the settings of the component that this one is a copy of (never its running state).
    /// <paramref name="map"/> finds the copy of an object or component that the original refers to inside the copied tree.
    /// </summary>
    protected internal virtual void CopySettings(Component source, CopyMap map)
    {
        enabled = source.enabled;
        given = source.given;
        given?.Copy(source, this, map);
    }

    internal void Attach(SceneObject owner)
    {
        Object = owner;
        type = ComponentType.Of(GetType());
        Attached();
    }

    /// <summary>Runs also for templates and inactive objects, before any setting is made.</summary>
    internal virtual void Attached() { }

    /// <summary>Brings the hooks up to date with the object's and the component's own switches.</summary>
    internal void Refresh()
    {
        if (IsDestroyed || Object.IsTemplate || Object.isBeingBuilt) return;
        bool objectActive = Object.IsActive;
        if (objectActive && !wasCreated)
        {
            wasCreated = true;
            Guard.Call(this, static c => c.Created());
            if (IsDestroyed) return;
        }
        bool now = enabled && objectActive;
        if (now == isActive) return;
        isActive = now;
        if (now)
        {
            World.Enlist(this, !wasStarted);
            Guard.Call(this, static c => c.Activated());
        }
        else
        {
            World.Delist(this);
            Guard.Call(this, static c => c.Deactivated());
        }
    }

    internal void Start()
    {
        if (wasStarted || !isActive) return;
        wasStarted = true;
        Started();
    }

    internal void MarkDestroyed() => IsDestroyed = true;

    internal void FinishDestroy()
    {
        IsDestroyed = true;
        if (isActive)
        {
            isActive = false;
            World.Delist(this);
            Guard.Call(this, static c => c.Deactivated());
        }
        if (wasCreated) Guard.Call(this, static c => c.Destroyed());
        Tasks.StopAll(this);
    }
}

/// <summary>The pieces of a copied tree, found by their originals.</summary>
public sealed class CopyMap
{
    readonly Dictionary<object, object> copies = new(ReferenceEqualityComparer.Instance);

    internal void Add(object original, object copy) => copies[original] = copy;

    /// <summary>The copy when the original was part of the tree, else the original itself.</summary>
    public T? Find<T>(T? original) where T : class => original != null && copies.TryGetValue(original, out var copy) ? (T)copy : original;
}
