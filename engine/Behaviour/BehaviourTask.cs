using System.Reflection;

namespace Engine;

public enum TaskStatus { Inactive, Failure, Success, Running }

/// <summary>A value that a tree's asset may override, with a default from the task's class.</summary>
public sealed class SharedFloat(float value)
{
    public float Value = value;
    public static implicit operator SharedFloat(float value) => new(value);
    public static implicit operator float(SharedFloat shared) => shared.Value;
}

/// <summary>
/// One task of a behaviour tree. Its life: awake once, start at each run, update each tick while it runs,
/// end after every answer but Running and when it is aborted.
/// </summary>
public abstract class BehaviourTask
{
    bool isRunning;

    public BehaviourTree Tree { get; private set; } = null!;
    public SceneObject Object => Tree.Object;
    public T? GetComponent<T>() where T : class => Object.GetComponent<T>();

    protected virtual void OnAwake() { }
    protected virtual void OnStart() { }
    protected virtual TaskStatus OnUpdate() => TaskStatus.Success;
    protected virtual void OnEnd() { }

    internal virtual void Add(BehaviourTask child) => throw new InvalidDataException($"{GetType().Name} takes no children");

    internal virtual void Awake(BehaviourTree tree)
    {
        Tree = tree;
        OnAwake();
    }

    internal TaskStatus Tick()
    {
        if (!isRunning)
        {
            isRunning = true;
            OnStart();
        }
        var status = OnUpdate();
        if (status == TaskStatus.Running || !isRunning) return status;
        isRunning = false;
        OnEnd();
        return status;
    }

    internal virtual void Abort()
    {
        if (!isRunning) return;
        isRunning = false;
        OnEnd();
    }

    internal bool SetValue(string name, float value)
    {
        var field = GetType().GetField(name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.IgnoreCase);
        if (field?.FieldType == typeof(SharedFloat)) field.SetValue(this, new SharedFloat(value));
        else if (field?.FieldType == typeof(float)) field.SetValue(this, value);
        else return false;
        return true;
    }
}

/// <summary>Does something, often for a while.</summary>
public abstract class ActionTask : BehaviourTask;

/// <summary>Answers a question at once.</summary>
public abstract class ConditionTask : BehaviourTask;

/// <summary>Runs one child, in its own way.</summary>
public abstract class ParentTask : BehaviourTask
{
    private protected BehaviourTask? child;

    internal override void Add(BehaviourTask task) => child = child == null ? task : throw new InvalidDataException($"{GetType().Name} takes one child");

    internal override void Awake(BehaviourTree tree)
    {
        base.Awake(tree);
        child?.Awake(tree);
    }

    internal override void Abort()
    {
        child?.Abort();
        base.Abort();
    }
}

/// <summary>
/// Decides whether its child may run: asked before the first run and again after each, all within one tick.
/// Its result is Success when one of the runs succeeded.
/// </summary>
public abstract class DecoratorTask : ParentTask
{
    bool childRuns, succeeded;

    protected virtual bool CanExecute() => true;
    protected virtual void OnChildExecuted(TaskStatus status) { }

    protected sealed override TaskStatus OnUpdate()
    {
        if (child == null) return TaskStatus.Failure;
        if (!childRuns) succeeded = false;
        while (childRuns || CanExecute())
        {
            var status = child.Tick();
            childRuns = status == TaskStatus.Running;
            if (childRuns) return status;
            succeeded |= status == TaskStatus.Success;
            OnChildExecuted(status);
        }
        return succeeded ? TaskStatus.Success : TaskStatus.Failure;
    }

    internal override void Abort()
    {
        childRuns = false;
        base.Abort();
    }
}

/// <summary>Runs its children in order and goes on at the one that is running.</summary>
public abstract class CompositeTask : BehaviourTask
{
    readonly List<BehaviourTask> children = [];
    int at;

    /// <summary>The answer of a child that ends the whole.</summary>
    protected abstract TaskStatus EndsWith { get; }

    internal override void Add(BehaviourTask task) => children.Add(task);

    internal override void Awake(BehaviourTree tree)
    {
        base.Awake(tree);
        foreach (var child in children) child.Awake(tree);
    }

    protected override void OnStart() => at = 0;

    protected sealed override TaskStatus OnUpdate()
    {
        for (; at < children.Count; at++)
        {
            var status = children[at].Tick();
            if (status == TaskStatus.Running || status == EndsWith) return status;
        }
        return EndsWith == TaskStatus.Success ? TaskStatus.Failure : TaskStatus.Success;
    }

    internal override void Abort()
    {
        if (at < children.Count) children[at].Abort();
        base.Abort();
    }
}

/// <summary>The first child that succeeds.</summary>
public sealed class Selector : CompositeTask { protected override TaskStatus EndsWith => TaskStatus.Success; }

/// <summary>All children, until one fails.</summary>
public sealed class Sequence : CompositeTask { protected override TaskStatus EndsWith => TaskStatus.Failure; }

/// <summary>Starts its child again at the tick after its end, whatever the answer was.</summary>
public sealed class Repeat : ParentTask
{
    protected override TaskStatus OnUpdate()
    {
        child?.Tick();
        return TaskStatus.Running;
    }
}

/// <summary>Passes its child's answer on; when the time is over it aborts the child and succeeds.</summary>
public sealed class TimeLimit : ParentTask
{
    readonly SharedFloat seconds = 1;
    float left;
    protected override void OnStart() => left = seconds;

    protected override TaskStatus OnUpdate()
    {
        var status = child?.Tick() ?? TaskStatus.Failure;
        left -= Clock.Delta;
        if (status != TaskStatus.Running || left > 0) return status;
        child?.Abort();
        return TaskStatus.Success;
    }
}

/// <summary>"Wait" in a tree.</summary>
public sealed class WaitTask : BehaviourTask
{
    readonly SharedFloat seconds = 1;
    float left;
    protected override void OnStart() => left = seconds;
    protected override TaskStatus OnUpdate() => (left -= Clock.Delta) > 0 ? TaskStatus.Running : TaskStatus.Success;
}
