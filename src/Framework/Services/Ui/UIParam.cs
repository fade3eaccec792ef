namespace Framework;

/// <summary>Values for a window by name. Whoever shares one sees later changes.</summary>
public sealed class UIParam
{
    readonly Dictionary<string, object?> _keyValues = [];

    /// <param name="param">Key, value, key, value...</param>
    public UIParam(params object?[] param)
    {
        if (param.Length % 2 != 0)
        {
            CLogger.Log(ELoggerLevel.Error, "the param is not match");
            return;
        }
        for (int i = 0; i < param.Length; i += 2) Push((string)param[i]!, param[i + 1]);
    }

    public static UIParam Require(params object?[] param) => new(param);
    public void Push(string key, object? data) => _keyValues[key] = data;
    public void Set(string key, object? data) => _keyValues[key] = data;
    public bool ContainKey(string key) => _keyValues.ContainsKey(key);
    public void Clear() => _keyValues.Clear();

    /// <summary>False when the key is missing, or holds a value of another type.</summary>
    public bool Get<T>(string key, out T result)
    {
        result = default!;
        if (!_keyValues.TryGetValue(key, out var value)) return false;
        if (value is T || value == null && default(T) == null)
        {
            result = (T)value!;
            return true;
        }
        CLogger.Log(ELoggerLevel.Error, "the param {0} is no {1}", key, typeof(T).Name);
        return false;
    }
}
