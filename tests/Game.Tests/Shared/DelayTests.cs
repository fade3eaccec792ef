/*
 * Checks the delayed and repeated actions of the coroutine controller. Each action adds a number
 * to a shared list, either the game time or a label, so the list shows both when and in which
 * order they ran. Sixty steps make one second.
 */
using Engine;

namespace Game.Tests.Shared;

public class DelayTests : GameTest
{
    readonly List<float> runs = [];

    void Note() => runs.Add(MathF.Round(Clock.Time, 1));

    [Fact]
    public void RepeatedActionsKeepTheirCount()
    {
        var later = CoroutineController.Instance;
        later.DelayDoAction(Note, 1, 2);
        // A count of 0 runs nothing, and neither does -2 below; -1 there repeats until StopAll.
        later.DelayDoAction(Note, 1, 0);
        Runtime.Steps(300);
        Assert.Equal([1, 2], runs);

        runs.Clear();
        later.DelayDoActionTimes(Note, 1, 2); // at once, and twice more
        later.DelayDoActionTimes(Note, 1, -2);
        Runtime.Steps(300);
        Assert.Equal([5, 6, 7], runs);

        runs.Clear();
        later.DelayDoActionTimes(Note, 1, -1);
        // 130 steps are a little over two seconds: one run at once and two more.
        Runtime.Steps(130);
        later.StopAll();
        Runtime.Steps(300);
        Assert.Equal(3, runs.Count);
    }

    [Fact]
    public void TheEndOfAFrameComesAfterAllElse()
    {
        var later = CoroutineController.Instance;
        // Asked for first and last alike, the actions marked true still run after the plain one of
        // the same frame.
        later.DelayFrameDoAction(2, true, () => runs.Add(2));
        later.DelayFrameDoAction(1, true, () => runs.Add(1));
        later.DelayFrameDoAction(1, () => runs.Add(0));
        Assert.Empty(runs);
        Runtime.Step();
        Assert.Equal([0, 1], runs);
        Runtime.Steps(3);
        Assert.Equal([0, 1, 2], runs);
    }

    [Fact]
    public void AStandingClockStopsGameTimeOnly()
    {
        var later = CoroutineController.Instance;
        Clock.Scale = 0;
        later.DelayDoAction(-5, Note);
        later.DelayDoAction(0.5f, true, () => runs.Add(99));
        later.DelayFrameDoAction(0, () => runs.Add(0));
        later.DelayFrameDoAction(2, () => runs.Add(2));
        // Zero frames means at once, while a negative delay still waits for a step. Frames and the
        // delay marked true go on although game time stands at 0.
        Assert.Equal([0], runs);
        Runtime.Steps(60);
        Assert.Equal([0, 0, 2, 99], runs); // a delay of nothing is over at the next step
    }
}
