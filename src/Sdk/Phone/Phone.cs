using Engine;

namespace SDK;

/// <summary>An object on the other side: the game calls the phone's, and the phone calls the game's listeners.</summary>
public interface INativeObject
{
    object? Call(string method, params object?[] arguments);
}

public static class Phone
{
    static Phone() => Runtime.AtReset(static () => Bridge = null);

    /// <summary>The way in, set by a phone's program before the game starts. It answers "getInstance" with a class's name, and "currentActivity".</summary>
    public static INativeObject? Bridge { get; set; }

    /// <summary>None when the phone doesn't know the class.</summary>
    public static INativeObject? GetInstance(string className) => Bridge?.Call("getInstance", className) as INativeObject;
    public static object? Activity => Bridge?.Call("currentActivity");
}

/// <summary>Called by the phone on a thread of its own; the game hears it in its next step.</summary>
/// <param name="interfaceName">What the phone takes it for.</param>
public abstract class NativeListener(string interfaceName) : INativeObject
{
    public string InterfaceName => interfaceName;

    public object? Call(string method, params object?[] arguments)
    {
        MainThreadDispatcher.PostTask(() => Hear(method, arguments));
        return null;
    }

    protected abstract void Hear(string method, object?[] arguments);
}
