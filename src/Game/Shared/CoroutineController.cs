using Engine;

namespace Game;

/// <summary>Delayed and repeated actions that outlive scenes. Stopping its tasks cancels all that are pending.</summary>
public sealed class CoroutineController : MonoSingleton<CoroutineController>
{
    public override void Init() => Object.KeepAcrossScenes();

    public GameTask? DelayDoAction(float delay, Action? action) => DelayDoAction(delay, false, action);

    public GameTask? DelayDoAction(float delay, bool realtime, Action? action) =>
        action == null ? null : Tasks.After(MathF.Max(delay, 0), action, this, realtime);

    /// <summary>The first run comes one interval after the call.</summary>
    public void DelayDoAction(Action action, float time, int times) { if (times > 0) Tasks.Repeat(time, times, action, this); }

    /// <summary>The first run comes at once, then as many more as asked for; -1 goes on until cancelled.</summary>
    public void DelayDoActionTimes(Action ac, float time, int times)
    {
        if (times < -1) return;
        ac();
        if (times != 0) Tasks.Repeat(time, times, ac, this);
    }

    public void DelayFrameDoAction(int frame, Action? action) => DelayFrameDoAction(frame, false, action);

    /// <param name="EndOfFrame">After a picture has been drawn, the present one being the first.</param>
    public void DelayFrameDoAction(int frame, bool EndOfFrame, Action? action)
    {
        if (action == null) return;
        if (frame <= 0) action();
        else if (EndOfFrame) Tasks.AfterPicture(frame, action, this);
        else Tasks.AfterFrames(frame, action, this);
    }

    public void StopAll() => Tasks.StopAll(this);
}

/// <summary>Removes its own object after a fixed time.</summary>
public sealed class Destroy : Component
{
    public float lifetime = 2;

    protected override void Created() => Tasks.After(lifetime, () => Object.Destroy(), this);
}
