using System.Diagnostics;
using Engine.Platform;

namespace Benchmarks;

/// <summary>How fast a full match is drawn, shadows and all.</summary>
static class Pictures
{
    public static void Run()
    {
        GameWindow.Open("pictures");
        (Screen.Width, Screen.Height) = (540, 960);
        var scene = new MatchScene();
        for (int i = 0; i < 60; i++) scene.Step();
        for (int i = 0; i < 10; i++) GameWindow.DrawOnce();
        if (Environment.GetEnvironmentVariable("PICTURE") is { } file) GameWindow.DrawTo(file);

        var times = new List<double>();
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        var all = Stopwatch.StartNew();
        while (all.Elapsed.TotalSeconds < 5)
        {
            double before = all.Elapsed.TotalMilliseconds;
            scene.Step();
            scene.Step();
            GameWindow.DrawOnce();
            times.Add(all.Elapsed.TotalMilliseconds - before);
        }
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        times.Sort();
        Figure.Print("engine-pictures", 1000 / times[times.Count / 2], "pictures/s");
        Figure.Print("engine-pictures-bytes", bytes / (double)times.Count, "bytes");
    }
}
