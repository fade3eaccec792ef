/*
 * Times the engine's step on a busy match scene, and the making and destroying of many short-lived
 * objects. Both methods repeat the work in runs and boil them down to one steady figure, a median
 * or a minimum. Memory counters are read outside the timed stretch, so their cost is not in the
 * times.
 */
using System.Diagnostics;
using Engine;

namespace Benchmarks;

/// <summary>What the engine does without a window.</summary>
static class Steps
{
    public static void RunMatch()
    {
        var scene = new MatchScene();
        // Unmeasured steps come first, which keeps first-use costs such as compiling out of the
        // figures.
        for (int i = 0; i < 2000; i++) scene.Step();
        // The median of short runs: other programs disturb the rest.
        const int steps = 100, runs = 31;
        var times = new double[runs];
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        for (int run = 0; run < runs; run++)
        {
            long start = Stopwatch.GetTimestamp();
            for (int i = 0; i < steps; i++) scene.Step();
            times[run] = Stopwatch.GetElapsedTime(start).TotalMilliseconds / steps;
        }
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        Array.Sort(times);
        Figure.Print("engine-step", times[runs / 2], "ms");
        Figure.Print("engine-step-bytes", bytes / (double)(steps * runs), "bytes");
    }

    sealed class Plain : Component;

    public static void RunObjects()
    {
        const int count = 10_000;
        double best = double.MaxValue;
        long before = 0, after = 0;
        for (int run = 0; run < 5; run++)
        {
            before = GC.GetTotalMemory(forceFullCollection: true);
            long start = Stopwatch.GetTimestamp();
            // Each object is destroyed in the step it was made in; the step below is timed too, so
            // clean-up left to it counts.
            for (int i = 0; i < count; i++) new SceneObject("thing").AddComponent<Plain>().Object.Destroy();
            Runtime.Step();
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            after = GC.GetTotalMemory(forceFullCollection: true);
        }
        Figure.Print("engine-objects", best, "ms");
        // Both counters are overwritten each run, so only the last run counts; a shrinking heap
        // gives 0.
        Figure.Print("engine-objects-left", Math.Max(0, after - before) / (double)count, "bytes");
    }
}
