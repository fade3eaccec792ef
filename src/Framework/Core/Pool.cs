namespace Framework;

/// <summary>Reusable objects, the one that has rested longest first.</summary>
public sealed class Pool<T>(int capacity, Action<T>? requireCallback = null, Action<T>? returnCallback = null) where T : class, new()
{
    readonly Queue<T> _queue = new(capacity);
    Action<T>? _requireCallback = requireCallback, _returnCallback = returnCallback;

    public void InitCallback(Action<T>? requireCallback, Action<T>? returnCallback) => (_requireCallback, _returnCallback) = (requireCallback, returnCallback);

    public T Require()
    {
        if (!_queue.TryDequeue(out var item)) item = new T();
        _requireCallback?.Invoke(item);
        return item;
    }

    public void Return(T item)
    {
        _returnCallback?.Invoke(item);
        _queue.Enqueue(item);
    }

    public void Clear() => _queue.Clear();
}
