/*
 * Moves values over time, singly with Tween or scheduled together with Timeline. Tween.Run puts a
 * tween on a static list; StepAll advances that list and then the timelines. A tween taken into a
 * timeline leaves the list, so that only the timeline drives it. Advance adds up time, waits out
 * the delay, runs Begin once, turns the time into progress within a loop, bends it with Curve and
 * hands it to the apply callback. The extensions at the end build such tweens for scene objects.
 */
using System.Numerics;
using static System.MathF;

namespace Engine;

public enum Ease { OutQuad, Linear, InSine, OutSine, InOutSine, InBack, OutBack, InOutExpo, InQuad, InOutQuad, OutCubic, OutElastic, OutBounce, Flash }

public enum LoopKind { Restart, BackAndForth }

/// <summary>
/// A value on its way from one end to the other. It runs on game time unless told otherwise, ends silently with its target,
/// and can be stopped (values stay) or completed (jumps to the end and calls back).
/// </summary>
public sealed class Tween
{
    static readonly List<Tween> running = [];

    readonly object? owner;
    readonly float duration;
    readonly Action<float> apply;
    readonly Action? capture;
    Action? started, completed;
    Ease ease = Engine.Ease.OutQuad;
    LoopKind loopKind;
    int loops = 1;
    float delay, elapsed;
    bool unscaled, hasStarted;
    internal bool inTimeline;

    public bool IsRunning { get; private set; } = true;
    /// <summary>
    /// The delay counts once, not per loop: delay 1, duration 2 and 3 loops make 7. Timeline.Insert
    /// reads this when a tween is added, so delay and loops must be set before.
    /// </summary>
    public float Duration => loops < 0 ? float.PositiveInfinity : delay + duration * loops;

    Tween(object? owner, float duration, Action<float> apply, Action? capture)
    {
        this.owner = owner;
        this.duration = Max(duration, 0);
        this.apply = apply;
        this.capture = capture;
    }

    /// <summary>Calls back each step with the eased progress, 0 to 1.</summary>
    /// <param name="capture">Runs once at the real start, to note where the way begins.</param>
    public static Tween Run(object? owner, float seconds, Action<float> apply, Action? capture = null)
    {
        var tween = new Tween(owner, seconds, apply, capture);
        running.Add(tween);
        return tween;
    }

    public static Tween Value(object? owner, float from, float to, float seconds, Action<float> set) =>
        Run(owner, seconds, t => set(from + (to - from) * t));

    public static Tween Pause(object? owner, float seconds) => Run(owner, seconds, static _ => { });

    public Tween Ease(Ease value) { ease = value; return this; }
    public Tween Delay(float seconds) { delay = seconds; return this; }
    /// <summary>Count below 0: for ever.</summary>
    public Tween Loops(int count, LoopKind kind = LoopKind.Restart)
    {
        loops = count == 0 ? 1 : count;
        loopKind = kind;
        return this;
    }

    public Tween Unscaled(bool value = true) { unscaled = value; return this; }
    public Tween OnStart(Action action) { started += action; return this; }
    public Tween OnComplete(Action action) { completed += action; return this; }

    public void Stop() => IsRunning = false;

    /// <summary>Jumps to the end and calls back.</summary>
    public void Complete()
    {
        if (!IsRunning) return;
        // A tween completed before its first step has not noted its start yet, and apply would
        // work from an empty one.
        Begin();
        apply(End);
        Finish();
    }

    /// <summary>Progress at the end: an even number of loops back and forth ends where it began.</summary>
    float End => loopKind == LoopKind.BackAndForth && loops % 2 == 0 ? 0 : 1;

    /// <summary>
    /// Only marks the tweens, so a callback may call it while StepAll walks the list. Parts of a
    /// timeline have left the list and are not reached.
    /// </summary>
    public static void StopAll(object owner)
    {
        foreach (var tween in running)
            if (ReferenceEquals(tween.owner, owner)) tween.Stop();
    }

    internal bool IsEndless => loops < 0;

    internal void TakeIntoTimeline()
    {
        inTimeline = true;
        running.Remove(this);
    }

    void Begin()
    {
        if (hasStarted) return;
        hasStarted = true;
        capture?.Invoke();
        started?.Invoke();
    }

    void Finish()
    {
        // Set before the callback, so that a call of Complete in there does nothing.
        IsRunning = false;
        completed?.Invoke();
    }

    /// <summary>Moves on; returns the time that is left over after the end, or a negative number while it runs.</summary>
    internal float Advance(float seconds)
    {
        if (Tasks.IsGone(owner)) IsRunning = false;
        if (!IsRunning) return seconds;
        elapsed += seconds;
        float t = elapsed - delay;
        if (t < 0) return -1;
        Begin();
        if (!IsRunning) return 0;
        // Negative for endless loops, hence the test of loops. With duration 0.5 and 3 loops the
        // total is 1.5; at t = 1.6 the end is applied and about 0.1 returned.
        float total = duration * loops;
        if (loops > 0 && t >= total - 1e-6f)
        {
            apply(Eased(End));
            if (IsRunning) Finish();
            return Max(0, t - total);
        }
        // Only endless tweens without length get here; they would divide by zero below.
        if (duration <= 0)
        {
            apply(1);
            return -1;
        }
        // With duration 2 and t = 2.5, pass is 1.25 and progress 0.25; back and forth, pass 1 is
        // odd and gives 0.75. The curve comes after the mirroring, so the way back retraces the
        // same values.
        float pass = t / duration, progress = pass - Floor(pass);
        if (loopKind == LoopKind.BackAndForth && (int)pass % 2 == 1) progress = 1 - progress;
        apply(Eased(progress));
        return -1;
    }

    float Eased(float t) => Curve(ease, t);

    /// <summary>
    /// The result can leave 0 to 1: at 0.5 OutBack gives about 1.09 and InBack about -0.09. Flash
    /// is 0 in the first half, 1 in the second and 0 again at exactly 1, since (int)(1 * 2) is
    /// even. The arms with a guard must stay above the formulas of the same curves.
    /// </summary>
    public static float Curve(Ease ease, float t) => ease switch
    {
        Engine.Ease.Linear => t,
        Engine.Ease.InSine => 1 - Cos(t * PI / 2),
        Engine.Ease.OutSine => Sin(t * PI / 2),
        Engine.Ease.InOutSine => 0.5f - Cos(t * PI) / 2,
        Engine.Ease.InQuad => t * t,
        Engine.Ease.InOutQuad => t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t),
        Engine.Ease.OutCubic => 1 - (1 - t) * (1 - t) * (1 - t),
        Engine.Ease.InBack => t * t * (2.70158f * t - 1.70158f),
        Engine.Ease.OutBack => 1 + 2.70158f * Pow(t - 1, 3) + 1.70158f * Pow(t - 1, 2),
        // The formulas of these two miss their ends by a little.
        Engine.Ease.InOutExpo or Engine.Ease.OutElastic when t <= 0 => 0,
        Engine.Ease.InOutExpo or Engine.Ease.OutElastic when t >= 1 => 1,
        Engine.Ease.InOutExpo => t < 0.5f ? Pow(2, 20 * t - 10) / 2 : (2 - Pow(2, -20 * t + 10)) / 2,
        Engine.Ease.OutElastic => Pow(2, -10 * t) * Sin((t * 10 - 0.75f) * 2 * PI / 3) + 1,
        Engine.Ease.OutBounce => Bounce(t),
        Engine.Ease.Flash => (int)(t * 2) % 2 == 0 ? 0 : 1,
        _ => 1 - (1 - t) * (1 - t), // OutQuad
    };

    static float Bounce(float t)
    {
        // Four parabolas, each shorter and shallower than the one before it.
        const float steepness = 7.5625f, parts = 2.75f;
        // Middles are given in units of 1 / parts, and steepness is parts squared, so neighbours
        // meet at 1: at t = 2 / parts the second gives 0.25 + 0.75, the third 0.0625 + 0.9375.
        if (t < 1 / parts) return Parabola(0, 0);
        if (t < 2 / parts) return Parabola(1.5f, 0.75f);
        return t < 2.5f / parts ? Parabola(2.25f, 0.9375f) : Parabola(2.625f, 0.984375f);

        float Parabola(float middle, float lowest)
        {
            float away = t - middle / parts;
            return steepness * away * away + lowest;
        }
    }

    internal static void StepAll()
    {
        // The count is taken first: tweens that a callback starts are added behind it and wait for
        // the next step.
        for (int i = 0, count = running.Count; i < count; i++)
        {
            var tween = running[i];
            if (!tween.IsRunning) continue;
            try { tween.Advance(tween.unscaled ? Clock.UnscaledDelta : Clock.Delta); }
            catch (Exception e) when (!Guard.Rethrow)
            {
                tween.Stop();
                Guard.Report(tween.owner, e);
            }
        }
        running.RemoveAll(static t => !t.IsRunning || t.inTimeline);
        Timeline.StepAll();
    }

    internal static void Reset()
    {
        running.Clear();
        Timeline.Reset();
    }
}

/// <summary>Tweens in a row, side by side or inserted at an offset. Its speed can change while it runs.</summary>
public sealed class Timeline(object? owner = null)
{
    static readonly List<Timeline> running = [];

    readonly List<(float At, Tween Tween)> parts = [];
    /// <summary>
    /// Append puts the next part at end, Join at lastStart; neither includes the delay. Speed is
    /// already in elapsed, so at Speed 2 a delay of 1 is over after half a second.
    /// </summary>
    float end, lastStart, elapsed, delay;
    bool hasStarted, isListed;
    Action? started, completed;

    public float Speed = 1;
    public bool UnscaledTime;
    public bool IsRunning { get; private set; } = true;

    /// <summary>After everything so far.</summary>
    public Timeline Append(Tween tween) => Insert(end, tween);
    /// <summary>Beside the part that was added last.</summary>
    public Timeline Join(Tween tween) => Insert(lastStart, tween);
    public Timeline AppendPause(float seconds)
    {
        // Lets a Join after the pause run beside it: with end at 2, a pause of 1 gives lastStart 2
        // and end 3.
        lastStart = end;
        end += seconds;
        return Enlist();
    }

    /// <summary>
    /// A tween without length ends in its first Advance, which calls the action.
    /// </summary>
    public Timeline AppendCall(Action action) => Append(Tween.Pause(owner, 0).OnComplete(action));

    /// <summary>
    /// Appending 1 second and then 2 puts the parts at 0 and 1, with end at 3; joining 0.5 then
    /// goes to 1 and leaves end at 3. The tween's own Unscaled setting no longer counts, as the
    /// timeline hands it the time. An endless tween makes end infinite, so the timeline does not
    /// complete by itself.
    /// </summary>
    public Timeline Insert(float at, Tween tween)
    {
        tween.TakeIntoTimeline();
        parts.Add((at, tween));
        lastStart = at;
        end = Max(end, at + tween.Duration);
        return Enlist();
    }

    public Timeline Delay(float seconds) { delay = seconds; return this; }
    public Timeline Unscaled() { UnscaledTime = true; return this; }
    public Timeline OnStart(Action action) { started += action; return this; }
    public Timeline OnComplete(Action action) { completed += action; return this; }

    /// <summary>It runs from its first part on.</summary>
    Timeline Enlist()
    {
        if (!isListed) running.Add(this);
        isListed = true;
        return this;
    }

    public void Stop()
    {
        IsRunning = false;
        foreach (var (_, tween) in parts) tween.Stop();
    }

    public void Complete()
    {
        if (!IsRunning) return;
        Begin();
        // In the order of adding, whatever the offsets; parts that are already over ignore the
        // call.
        foreach (var (_, tween) in parts) tween.Complete();
        IsRunning = false;
        completed?.Invoke();
    }

    void Begin()
    {
        if (hasStarted) return;
        hasStarted = true;
        started?.Invoke();
    }

    void Advance(float seconds)
    {
        if (Tasks.IsGone(owner))
        {
            Stop();
            return;
        }
        float before = elapsed - delay;
        elapsed += seconds * Speed;
        float now = elapsed - delay;
        if (now < 0) return;
        Begin();
        // The count is read anew each time, because a callback may append parts.
        for (int i = 0; i < parts.Count && IsRunning; i++)
        {
            var (at, tween) = parts[i];
            // A part gets only the time since its own start: at 1, with before 0.9 and now 1.1, it
            // gets 0.1, later the whole step. The inner Max leaves out time spent in the delay.
            if (tween.IsRunning && now >= at) tween.Advance(now - Max(at, Max(before, 0)));
        }
        if (!IsRunning || now < end - 1e-6f) return;
        // Steps add up with small errors: a part that ends, or only begins, right here must not be missed.
        for (int i = 0; i < parts.Count; i++)
            if (parts[i].Tween is { IsEndless: false } part) part.Complete();
        IsRunning = false;
        completed?.Invoke();
    }

    internal static void StepAll()
    {
        for (int i = 0, count = running.Count; i < count; i++)
            if (running[i].IsRunning) Guard.Call(running[i], static t => t.Advance(t.UnscaledTime ? Clock.UnscaledDelta : Clock.Delta));
        running.RemoveAll(static t => !t.IsRunning);
    }

    internal static void Reset() => running.Clear();
}

public static class TweenExtensions
{
    extension(SceneObject o)
    {
        public Tween MoveTo(Vector3 position, float seconds)
        {
            Vector3 from = default;
            // The capture fills from at the real start, so after a delay or inside a timeline the
            // way begins where the object stands then.
            return Tween.Run(o, seconds, t => o.Position = from + (position - from) * t, () => from = o.Position);
        }

        public Tween LocalMoveTo(Vector3 position, float seconds)
        {
            Vector3 from = default;
            return Tween.Run(o, seconds, t => o.LocalPosition = from + (position - from) * t, () => from = o.LocalPosition);
        }

        public Tween ScaleTo(Vector3 scale, float seconds)
        {
            Vector3 from = default;
            return Tween.Run(o, seconds, t => o.LocalScale = from + (scale - from) * t, () => from = o.LocalScale);
        }

        public Tween ScaleTo(float scale, float seconds) => o.ScaleTo(new Vector3(scale), seconds);

        /// <summary>Turns by degrees from the present rotation on, beyond 360 too.</summary>
        public Tween RotateBy(Vector3 degrees, float seconds)
        {
            Quaternion from = default;
            // The angles grow with t, so 720 degrees make two full turns, which a Slerp between
            // the two ends could not show.
            return Tween.Run(o, seconds, t => o.LocalRotation = from * MathExtra.Euler(degrees * t), () => from = o.LocalRotation);
        }

        public Tween LocalRotateTo(Vector3 degrees, float seconds)
        {
            Quaternion from = default, to = MathExtra.Euler(degrees);
            // Slerp takes the shorter way: from no turn to 270 degrees about one axis, it turns 90
            // the other way.
            return Tween.Run(o, seconds, t => o.LocalRotation = Quaternion.Slerp(from, to, t), () => from = o.LocalRotation);
        }

        public void StopTweens() => Tween.StopAll(o);
    }
}
