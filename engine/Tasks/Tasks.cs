using System.Collections;

namespace Engine;

/// <summary>What a stepwise task may wait for. A plain null waits for the next step, another task or enumerator for its end.</summary>
public abstract class Wait
{
    internal abstract bool IsOver();

    public static Wait Seconds(float seconds) => new Time(Clock.ExactTime + seconds);
    public static Wait UnscaledSeconds(float seconds) => new Unscaled(Clock.UnscaledTime + seconds);

    sealed class Time(double end) : Wait { internal override bool IsOver() => Clock.ExactTime >= end - 1e-6; }
    sealed class Unscaled(float end) : Wait { internal override bool IsOver() => Clock.UnscaledTime >= end - 1e-5f; }
}

/// <summary>A running task or delayed action.</summary>
public sealed class GameTask
{
    internal object? owner;
    internal Stack<IEnumerator>? steps;
    internal object? waitingFor;
    internal Action? action;
    internal double due;
    internal float interval;
    internal int runsLeft, frame = -1;
    internal bool unscaled;

    public bool IsRunning { get; internal set; } = true;
    public void Stop() => IsRunning = false;
}

/// <summary>Stepwise tasks and delayed actions. Each ends with its owner (a scene object or component), or lives until it is stopped.</summary>
public static class Tasks
{
    static readonly List<GameTask> tasks = [], afterPicture = [];
    static int ended;

    /// <summary>Runs the task up to its first wait inside this call, then once a step.</summary>
    public static GameTask Start(IEnumerator steps, object? owner = null)
    {
        var task = new GameTask { owner = owner, steps = new Stack<IEnumerator>() };
        task.steps.Push(steps);
        Advance(task);
        if (task.IsRunning) tasks.Add(task);
        return task;
    }

    /// <summary>Once after some seconds, never inside this call.</summary>
    public static GameTask After(float seconds, Action action, object? owner = null, bool unscaled = false) =>
        Repeat(seconds, 1, action, owner, unscaled);

    /// <summary>Again and again, the first time after one interval; runs below 0: for ever.</summary>
    public static GameTask Repeat(float interval, int runs, Action action, object? owner = null, bool unscaled = false, float? first = null)
    {
        var task = new GameTask
        {
            owner = owner, action = action, interval = interval, runsLeft = runs, unscaled = unscaled,
            due = Now(unscaled) + (first ?? interval), frame = Clock.Frame + 1,
        };
        tasks.Add(task);
        return task;
    }

    /// <summary>After n steps; 0 or less runs inside this call.</summary>
    public static GameTask? AfterFrames(int frames, Action action, object? owner = null)
    {
        if (frames <= 0)
        {
            action();
            return null;
        }
        var task = new GameTask { owner = owner, action = action, runsLeft = 1, frame = Clock.Frame + frames, due = double.MinValue };
        tasks.Add(task);
        return task;
    }

    /// <summary>When the present picture has been drawn, or a later one; without a window, at the end of a step.</summary>
    /// <param name="pictures">1 for the present one.</param>
    public static GameTask AfterPicture(int pictures, Action action, object? owner = null)
    {
        var task = new GameTask { owner = owner, action = action, runsLeft = pictures };
        afterPicture.Add(task);
        return task;
    }

    internal static void EndPicture()
    {
        if (afterPicture.Count == 0) return;
        for (int i = 0, count = afterPicture.Count; i < count; i++)
        {
            var task = afterPicture[i];
            if (IsGone(task.owner)) task.Stop();
            if (!task.IsRunning) continue;
            task.runsLeft--;
            if (task.runsLeft > 0) continue;
            task.Stop();
            try { task.action!(); }
            catch (Exception e) when (!Guard.Rethrow) { Guard.Report(task.owner, e); }
        }
        afterPicture.RemoveAll(static t => !t.IsRunning);
    }

    public static void StopAll(object owner)
    {
        foreach (var task in tasks)
            if (ReferenceEquals(task.owner, owner)) task.Stop();
        foreach (var task in afterPicture)
            if (ReferenceEquals(task.owner, owner)) task.Stop();
    }

    static double Now(bool unscaled) => unscaled ? Clock.UnscaledTime : Clock.ExactTime;

    internal static void Step()
    {
        for (int i = 0, count = tasks.Count; i < count; i++)
        {
            var task = tasks[i];
            if (task.IsRunning && IsGone(task.owner)) task.Stop();
            if (!task.IsRunning)
            {
                ended++;
                continue;
            }
            try
            {
                if (task.steps != null) Advance(task);
                else RunDue(task);
            }
            catch (Exception e) when (!Guard.Rethrow)
            {
                task.Stop();
                Guard.Report(task.owner, e);
            }
            if (!task.IsRunning) ended++;
        }
        if (ended > 0) tasks.RemoveAll(static t => !t.IsRunning);
        ended = 0;
    }

    internal static bool IsGone(object? owner) => owner is SceneObject { IsDestroyed: true } or Component { IsDestroyed: true };

    static void RunDue(GameTask task)
    {
        if (Clock.Frame < task.frame || Now(task.unscaled) < task.due - 1e-5) return;
        task.due += task.interval;
        if (task.runsLeft > 0) task.runsLeft--;
        if (task.runsLeft == 0) task.Stop();
        task.action!();
    }

    static void Advance(GameTask task)
    {
        while (task.IsRunning && IsReady(task.waitingFor))
        {
            var top = task.steps!.Peek();
            if (!top.MoveNext())
            {
                task.steps.Pop();
                task.waitingFor = null;
                if (task.steps.Count == 0) task.Stop();
                continue;
            }
            if (top.Current is IEnumerator inner)
            {
                task.steps.Push(inner);
                task.waitingFor = null;
                continue;
            }
            task.waitingFor = top.Current;
            return;
        }
    }

    static bool IsReady(object? waitingFor) => waitingFor switch
    {
        Wait wait => wait.IsOver(),
        GameTask other => !other.IsRunning,
        _ => true,
    };

    internal static void Reset()
    {
        tasks.Clear();
        afterPicture.Clear();
        ended = 0;
    }
}

/// <summary>Work that other threads hand over to the game's own: it runs in order at the start of the next step.</summary>
public static class MainThreadDispatcher
{
    static readonly System.Collections.Concurrent.ConcurrentQueue<Action> queue = new();

    public static void PostTask(Action task) => queue.Enqueue(task);

    internal static void RunPosted()
    {
        for (int n = queue.Count; n > 0 && queue.TryDequeue(out var action); n--) Guard.Call(action, static a => a());
    }

    internal static void Reset() => queue.Clear();
}

/// <summary>The same for work with a value.</summary>
public static class Loom
{
    public static void QueueOnMainThread<T>(Action<T> task, T value) => MainThreadDispatcher.PostTask(() => task(value));
}
