namespace Framework;

/// <summary>Values for a window by name. Whoever shares one sees later changes.</summary>
public sealed class UIParam
{
    readonly Dictionary<string, object?> keyValues = [];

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
    public void Push(string key, object? data) => keyValues[key] = data;
    public void Set(string key, object? data) => keyValues[key] = data;
    public bool ContainKey(string key) => keyValues.ContainsKey(key);
    public void Clear() => keyValues.Clear();

    /// <summary>False when the key is missing. A value of another type is a mistake of the caller.</summary>
    public bool Get<T>(string key, out T result)
    {
        result = default!;
        if (!keyValues.TryGetValue(key, out var value)) return false;
        result = (T)value!;
        return true;
    }
}
