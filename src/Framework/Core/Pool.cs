namespace Framework;

/// <summary>Reusable objects, the one that has rested longest first.</summary>
public sealed class Pool<T>(int capacity, Action<T>? requireCallback = null, Action<T>? returnCallback = null) where T : class, new()
{
    readonly Queue<T> queue = new(capacity);
    Action<T>? requireCallback = requireCallback, returnCallback = returnCallback;

    public void InitCallback(Action<T>? requireCallback, Action<T>? returnCallback) =>
        (this.requireCallback, this.returnCallback) = (requireCallback, returnCallback);

    public T Require()
    {
        if (!queue.TryDequeue(out var item)) item = new T();
        this.requireCallback?.Invoke(item);
        return item;
    }

    public void Return(T item)
    {
        this.returnCallback?.Invoke(item);
        queue.Enqueue(item);
    }

    public void Clear() => queue.Clear();
}
