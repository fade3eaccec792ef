namespace Engine;

/// <summary>Reading, decoding and asking others, which run beside the game's steps.</summary>
public static class Beside
{
    static readonly List<(string Name, Task Task)> running = [];

    /// <summary>In tests no step begins before the work that this names has ended: the same thing happens on every machine.</summary>
    public static Predicate<string>? Awaited { get; set; }

    /// <param name="name">The file or the address.</param>
    public static Task<T> Run<T>(string name, Func<T> work) => Keep(name, Task.Run(work));
    public static Task Run(string name, Func<Task> work) => Keep(name, Task.Run(work));

    static T Keep<T>(string name, T task) where T : Task
    {
        lock (running)
        {
            running.RemoveAll(static other => other.Task.IsCompleted);
            running.Add((name, task));
        }
        return task;
    }

    public static void WaitFor(Predicate<string> awaited)
    {
        while (Find(awaited) is { } task) task.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing).GetAwaiter().GetResult();
    }

    static Task? Find(Predicate<string> awaited)
    {
        lock (running)
            foreach (var (name, task) in running)
                if (!task.IsCompleted && awaited(name)) return task;
        return null;
    }
}
