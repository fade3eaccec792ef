using Engine;

namespace Framework;

public enum ELoggerLevel { Log, Warning, Error, Max }

/// <summary>The game's log, switched by the build settings together with the engine's own.</summary>
public static class CLogger
{
    static bool isEnable;

    static CLogger() => Runtime.AtReset(() => isEnable = false);

    public static void SetEnable(bool enable) => Engine.Log.Enabled = isEnable = enable;

    public static void Log(ELoggerLevel level, string format, params object?[] args)
    {
        if (!isEnable) return;
        switch (level)
        {
            case ELoggerLevel.Log: LogFormat(format, args); break;
            case ELoggerLevel.Warning: LogWarningFormat(format, args); break;
            case ELoggerLevel.Error: LogErrorFormat(format, args); break;
        }
    }

    public static void LogFormat(string format, params object?[] args) => Engine.Log.Info(Text(format, args));
    public static void LogWarningFormat(string format, params object?[] args) => Engine.Log.Warning(Text(format, args));
    public static void LogErrorFormat(string format, params object?[] args) => Engine.Log.Error(Text(format, args));

    // Messages without arguments may hold braces of their own (a record as JSON).
    static string Text(string format, object?[] args) => args.Length == 0 ? format : StringHelper.Format(format, args);
}
