using System.Diagnostics;
using Balance;
using Engine;
using Engine.Platform;
using Engine.Ui;
using Game;

namespace Benchmarks;

/// <summary>What a real match costs without a window.</summary>
static class Matches
{
    /// <summary>As the game does behind the loading screen. Memory is tidied up beside it for a moment more, and a player has not begun by then.</summary>
    internal static void MakeRoom()
    {
        BattleManager.DelayCollection();
        Thread.Sleep(500);
    }

    public static void Run()
    {
        Folders.User = Directory.CreateTempSubdirectory("benchmarks-").FullName;
        var arena = new Arena(7);
        // The game has read its font long before the first match.
        var text = new SceneObject("text").AddComponent<Text>();
        (text.FitsWidth, text.Content) = (true, "水晶湾");
        _ = text.Rect.Size;
        double seconds = 0, computed = 0, worst = 0;
        long bytes = 0, ticks = 0;
        for (int match = 0; match < 6; match++)
        {
            var world = arena.Open(cups: 100_000, level: 2);
            MakeRoom();
            var own = BattleEntity.Self!;
            // Until he has lost: the window of the result comes seconds later, and no part of it is a match's step.
            for (int step = 0; step < 60 * 40 && !world.runtime.isGameOver; step++)
            {
                Match.Drive(world, own);
                Beside.WaitFor(static _ => true); // what is read beside the game is no part of the step
                long before = GC.GetAllocatedBytesForCurrentThread(), start = Stopwatch.GetTimestamp();
                Runtime.Step();
                double taken = Stopwatch.GetElapsedTime(start).TotalSeconds;
                if (match == 0) continue; // the first warms up
                (seconds, computed, worst) = (seconds + Clock.Delta, computed + taken, Math.Max(worst, taken));
                (bytes, ticks) = (bytes + GC.GetAllocatedBytesForCurrentThread() - before, ticks + 1);
            }
            arena.Close();
        }
        Figure.Print("match-speed", seconds / computed, "times real time");
        Figure.Print("match-tick", computed * 1000 / ticks, "ms");
        Figure.Print("match-tick-worst", worst * 1000, "ms");
        Figure.Print("match-tick-bytes", bytes / (double)ticks, "bytes");
        Directory.Delete(Folders.User, true);
    }
}
