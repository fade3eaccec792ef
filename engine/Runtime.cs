namespace Engine;

/// <summary>
/// The game's heartbeat: everything advances in fixed steps of 1/60 s, always in the same order.
/// Without a window, <see cref="Step"/> runs as fast as the processor allows.
/// </summary>
public static class Runtime
{
    public static void Step()
    {
        if (Beside.Awaited is { } awaited) Beside.WaitFor(awaited);
        Clock.Advance();
        MainThreadDispatcher.RunPosted();
        Ui.UiInput.Step();
        Physics.Step();
        BehaviourTree.StepAll();
        World.StartAndUpdate();
        Tasks.Step();
        Tween.StepAll();
        NavAgent.StepAll();
        Animator.StepAll();
        ParticleSystem.StepAll();
        AudioPlayer.Step();
        World.LateUpdate();
        Renderer.StepAll();
        World.RemoveDestroyed();
        if (!Platform.GameWindow.IsOpen) Tasks.EndPicture();
    }

    public static void Steps(int count)
    {
        for (int i = 0; i < count; i++) Step();
    }

    static readonly List<Action> resets = [];

    /// <summary>For static state of the game: the action runs at every reset from now on.</summary>
    public static void AtReset(Action action) => resets.Add(action);

    /// <summary>Clears every static state, so that a second game can start in this process.</summary>
    public static void Reset()
    {
        World.Reset();
        foreach (var reset in resets) reset();
        Tasks.Reset();
        Tween.Reset();
        MainThreadDispatcher.Reset();
        Ui.UiInput.Reset();
        Ui.Button.ResetListeners();
        Physics.Reset();
        BehaviourTree.Reset();
        NavAgent.Reset();
        Animator.Reset();
        ParticleSystem.Reset();
        Renderer.Reset();
        Camera.Reset();
        Light.Reset();
        Sky.Reset();
        AudioPlayer.Reset();
        Assets.Reset();
        Platform.Preferences.Reset();
        Platform.SingleCopy.Reset();
        Clock.Reset();
        Log.Reset();
        Guard.Rethrow = false;
    }
}
