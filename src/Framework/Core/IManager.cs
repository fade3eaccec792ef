namespace Framework;

/// <summary>A long-lived part of the game that the application root creates, waits for, tells of focus changes and shuts down.</summary>
public interface IManager
{
    bool IsInitialized { get; }
    void Initialize();
    void UnInitialize();
    /// <param name="focus">False when the window was minimised.</param>
    /// <param name="time">Seconds away, when it came back.</param>
    void OnAppFocus(bool focus, float time);
}
