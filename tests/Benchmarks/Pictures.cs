using System.Diagnostics;
using Balance;
using Engine;
using Engine.Platform;
using Game;

namespace Benchmarks;

/// <summary>How fast a full match is drawn, shadows and all.</summary>
static class Pictures
{
    public static void Run()
    {
        var (time, bytes) = Measure(isBare: false);
        Figure.Print("engine-pictures", 1000 / time, "pictures/s");
        Figure.Print("engine-pictures-bytes", bytes, "bytes");
    }

    /// <summary>Without windows and smoke, but always with truly smooth edges.</summary>
    public static void RunSmoothed() => Figure.Print("engine-picture-smoothed", Measure(isBare: true).Time, "ms");

    static (double Time, double Bytes) Measure(bool isBare)
    {
        GameWindow.Open("pictures");
        (Screen.Width, Screen.Height) = (540, 960);
        var scene = new MatchScene(isBare);
        for (int i = 0; i < 60; i++) scene.Step();
        // The first pictures prepare the driver.
        for (int i = 0; i < 30; i++) GameWindow.DrawOnce();
        if (Environment.GetEnvironmentVariable("PICTURE") is { } file) GameWindow.DrawTo(file);

        var times = new List<double>();
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        var all = Stopwatch.StartNew();
        while (all.Elapsed.TotalSeconds < 5)
        {
            if (isBare) SceneRenderer.Smoothness = 2;
            double before = all.Elapsed.TotalMilliseconds;
            scene.Step();
            scene.Step();
            GameWindow.DrawOnce();
            times.Add(all.Elapsed.TotalMilliseconds - before);
        }
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        times.Sort();
        GameWindow.End();
        return (times[times.Count / 2], bytes / (double)times.Count);
    }

    /// <summary>
    /// The longest picture of a whole match, with the steps that it shows. With MESA_SHADER_CACHE_DISABLE=true it is the first match on a
    /// machine.
    /// </summary>
    public static void RunMatch()
    {
        Folders.User = Directory.CreateTempSubdirectory("benchmarks-").FullName;
        GameWindow.Open("pictures");
        (Screen.Width, Screen.Height) = (540, 960);
        var arena = new Arena(7);
        Engine.Ui.Font.Width('中'); // the first window has long loaded it
        // As many as the loading bars show at least.
        for (int i = 0; i < 60; i++) GameWindow.DrawOnce();
        var world = arena.Open(cups: 100_000, level: 2);
        var own = BattleEntity.Self!;
        GameWindow.DrawOnce();
        Matches.MakeRoom();
        Beside.Awaited = null; // as in the game, no step waits for what is read beside it
        double worst = 0;
        for (int picture = 0; picture < 600; picture++)
        {
            long start = Stopwatch.GetTimestamp();
            for (int step = 0; step < 4; step++)
            {
                if (!own.IsDead) Match.Drive(world, own);
                Runtime.Step();
            }
            GameWindow.DrawOnce();
            worst = Math.Max(worst, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        Figure.Print("match-picture-worst", worst, "ms");
        arena.Close();
        GameWindow.End();
        Directory.Delete(Folders.User, true);
    }
}
