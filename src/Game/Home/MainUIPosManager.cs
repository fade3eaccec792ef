/*
 * Gives the crew manager its life cycle: Initialize and UnInitialize flip IsInitialized, while
 * focus changes, updates, ClearPlayer and HidePlayer do nothing here.
 */
using Framework;

namespace Game;

/// <summary>The player's crew before the main window.</summary>
public sealed partial class MainUIPosManager : IManager
{
    public bool IsInitialized { get; private set; }
    public void Initialize() => IsInitialized = true;
    public void UnInitialize() => IsInitialized = false;
    public void OnAppFocus(bool focus, float time) { }
    public void OnUpdate(float dt) { }
    public void ClearPlayer() { }
    public void HidePlayer() { }
}
