/*
 * Tests what runs over time: stepwise tasks, delayed and repeated actions, tweens and timelines.
 * Each test starts its work, advances the clock with Runtime and checks what has been noted by
 * then. Sixty steps make one second, and most counts go a step beyond the exact time to leave room
 * for rounding.
 */
using System.Collections;

namespace Engine.Tests.Tasks;

public class TaskTests : EngineTest
{
    [Fact]
    public void AStepwiseTaskWaitsForStepsTimeAndOtherTasks()
    {
        var seen = new List<string>();
        IEnumerator Inner()
        {
            seen.Add("inner");
            yield return null;
            seen.Add("inner end");
        }
        IEnumerator Outer()
        {
            seen.Add("start");
            yield return null;
            seen.Add("step");
            yield return Inner();
            yield return Wait.Seconds(0.5f);
            seen.Add("half a second");
        }
        Engine.Tasks.Start(Outer());
        // The task runs up to its first yield within Start, before any step.
        Assert.Equal(["start"], seen);
        Runtime.Step();
        // An inner task begins in the very step in which the outer one yields it.
        Assert.Equal(["start", "step", "inner"], seen);
        Runtime.Step();
        Assert.Equal("inner end", seen[^1]);
        // The half second is 30 steps: after 29 it must still be waiting, and two more carry it
        // past the end.
        Runtime.Steps(29);
        Assert.Equal("inner end", seen[^1]);
        Runtime.Steps(2);
        Assert.Equal("half a second", seen[^1]);
    }

    [Fact]
    public void WhatBelongsToAnObjectEndsWithIt()
    {
        var o = new SceneObject("owner");
        int runs = 0;
        Engine.Tasks.Repeat(0, -1, () => runs++, o);
        o.MoveTo(new(1, 0, 0), 1).OnComplete(() => runs = 1000);
        Runtime.Steps(3);
        Assert.Equal(3, runs);
        o.Destroy();
        // The tween takes 60 steps, so 100 would complete it and set runs to 1000 if it outlived
        // its owner.
        Runtime.Steps(100);
        Assert.Equal(3, runs);
    }

    [Fact]
    public void PausedGameTimeLetsUnscaledTimeRunOn()
    {
        bool game = false, unscaled = false;
        Engine.Tasks.After(0.1f, () => game = true);
        Engine.Tasks.After(0.1f, () => unscaled = true, unscaled: true);
        Clock.Scale = 0;
        Runtime.Steps(60);
        Assert.False(game);
        Assert.True(unscaled);
        Clock.Scale = 1;
        // 0.1 s is 6 steps, and the seventh allows for rounding. The 60 steps at scale 0 must not
        // have counted.
        Runtime.Steps(7);
        Assert.True(game);
    }

    [Fact]
    public void ATimelinePlaysItsPartsInOrderAndFasterOnDemand()
    {
        var seen = new List<string>();
        float value = 0;
        var line = new Timeline()
            .Append(Tween.Value(null, 0, 1, 1, v => value = v).Ease(Ease.Linear).OnComplete(() => seen.Add("first")))
            .AppendPause(1)
            .Append(Tween.Pause(null, 1).OnStart(() => seen.Add("second")))
            .OnComplete(() => seen.Add("end"));
        Runtime.Steps(30);
        Assert.InRange(value, 0.49f, 0.51f);
        Runtime.Steps(31);
        Assert.Equal(["first"], seen);
        // After 61 steps the line is just past 1 s of its 3. At speed 4 the next 31 steps count as
        // about 2.07 s, enough for the pause and the second part.
        line.Speed = 4;
        Runtime.Steps(31);
        Assert.Equal(["first", "second", "end"], seen);
        Assert.False(line.IsRunning);
    }

    [Fact]
    public void WhatStandsAtTheEndOfATimelineIsNeverMissed()
    {
        int played = 0, wanted = 0;
        // Each timeline gets a pause and a second one of no length placed exactly at its end. The
        // many lengths give many different roundings, and neither callback may get lost. The
        // longest ends before 3.2 s, within the 240 steps.
        for (float end = 0.05f; end < 3; end += 0.05f, wanted += 2)
            new Timeline().Insert(0.2f, Tween.Pause(null, end).OnComplete(() => played++)).Insert(0.2f + end, Tween.Pause(null, 0).OnComplete(() => played++));
        Runtime.Steps(240);
        Assert.Equal(wanted, played);
    }
}
