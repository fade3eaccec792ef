/*
 * Measures the loading of assets, the start of the game, the opening of its windows and the
 * scrolling of a long list. Loading happens beside the steps, so Wait keeps stepping the engine
 * until a condition holds. Loading, start-up and scrolling are given in elapsed time, the windows
 * in processor time of the whole process. The first run of a measurement is dropped, overwritten
 * or reported by itself, because it also pays for the disk and for compiling.
 */
using System.Diagnostics;
using System.Numerics;
using Engine;
using Engine.Platform;
using Engine.Ui;
using Framework;
using Game;

namespace Benchmarks;

/// <summary>What it takes to start the game, to bring its assets, and to open and scroll its windows.</summary>
static class Windows
{
    /// <summary>
    /// Steps until done holds, but for 20,000 rounds at most, which is 20 seconds or more. The
    /// sleep leaves time for work on other threads, whose results the steps then pick up.
    /// </summary>
    static void Wait(Func<bool> done)
    {
        for (int i = 0; i < 20_000 && !done(); i++)
        {
            Runtime.Step();
            Thread.Sleep(1);
        }
    }

    public static void RunLoading()
    {
        ResourceManager.Instance.LoadResourceItemInfo(null);
        var paths = new ConfigManager().configs.Select(table => table.configPath).Take(42).ToList();
        var times = new List<double>();
        for (int run = 0; run < 5; run++)
        {
            // The callbacks count this down to zero, and Wait watches the same captured variable.
            int missing = paths.Count;
            long start = Stopwatch.GetTimestamp();
            foreach (string path in paths)
                ResourceManager.Instance.LoadAsync(path, (_, info) =>
                {
                    info.Release();
                    missing--;
                });
            Wait(() => missing == 0);
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            // Each callback released its asset; these steps give the engine time to drop them, so
            // that the next run loads them anew.
            Runtime.Steps(400); // they go again
        }
        // The first run warms the disk.
        Figure.Print("load-42-assets", times.Skip(1).Max(), "ms");
    }

    public static void RunWindows()
    {
        Folders.User = Directory.CreateTempSubdirectory("benchmarks-").FullName;
        var watch = Stopwatch.StartNew();
        Launcher.OpenFirstScene();
        Global.ArgeePrivacyPolicy = true;
        // The first scene may have brought a Global already, and a second one must not be made.
        if (World.FindComponent<Global>() == null) Global.Create();
        Wait(() => Global.LoadingSteps == ELoadingStep.End);
        Figure.Print("start-up", watch.Elapsed.TotalMilliseconds, "ms");

        // At least 1.5 seconds for start-up work to run out. The processor time read below covers
        // the whole process, so leftovers would be charged to the first window.
        for (int i = 0; i < 300; i++)
        {
            Runtime.Step();
            Thread.Sleep(5);
        }

        string[] paths =
        [
            DefineUIName.UI_GAME_MAIN, DefineUIName.UI_SETTING, DefineUIName.UI_GAME_MERGE, DefineUIName.UI_GAME_FIX,
            DefineUIName.UI_GAME_LEVEL_ROAD, DefineUIName.UI_LOGIN_PRIZE, DefineUIName.UI_CAR_SELECT,
        ];
        double first = 0, usual = 0;
        foreach (string path in paths)
        {
            var times = new List<double>();
            for (int run = 0; run < 7; run++)
            {
                // Hiding and its five steps come before the counter is read, so closing is not
                // part of the figure.
                Global.UIManager.SendEvent(EUIOption.Hide, path);
                Runtime.Steps(5);
                var before = Environment.CpuUsage.TotalTime;
                Global.UIManager.SendEvent(EUIOption.Show, path);
                for (int i = 0; i < 3; i++) Runtime.Step();
                // The size is thrown away; it is read so that the work of finding it falls into
                // the measured time.
                if (Global.UIManager.GetUIBaseWindow(path) is { } window) _ = window.Object.GetComponent<UiRect>()!.Size;
                times.Add((Environment.CpuUsage.TotalTime - before).TotalMilliseconds);
            }
            // The first opening must be taken before the sort moves it. Over all paths the slowest
            // window wins, both here and for the median, which is the fourth of seven.
            first = Math.Max(first, times[0]);
            times.Sort();
            usual = Math.Max(usual, times[times.Count / 2]);
        }
        // Processor time on all cores; the first opening reads the assets and compiles the code.
        Figure.Print("open-window-first", first, "ms");
        Figure.Print("open-window", usual, "ms");
        Runtime.Reset();
        Directory.Delete(Folders.User, true);
    }

    public static void RunList()
    {
        var canvas = new SceneObject("canvas");
        canvas.AddComponent<Canvas>();
        var o = new SceneObject("list", canvas);
        o.AddComponent<UiRect>().Size = new(1000, 1500);
        var cell = new SceneObject("cell", o);
        cell.AddComponent<UiRect>().Size = new(1000, 150);
        var label = new SceneObject("text", cell).AddComponent<Text>();
        label.Content = "0";
        var list = o.AddComponent<UIList>();
        var names = Enumerable.Range(0, 1000).Select(i => i.ToString()).ToArray();
        list.Init("cell", names.Length, (i, shown) => Util.SetText(shown.GetChild(0).GetComponent<Text>(), names[i]), null, null, refresh: true);
        var content = o.Find("Content")!.GetComponent<UiRect>()!;
        long bytes = 0;
        double time = 0;
        const int steps = 1000;
        // Each pass overwrites the figures, so the last one counts and the earlier two warm up.
        for (int pass = 0; pass < 3; pass++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread(), start = Stopwatch.GetTimestamp();
            for (int i = 0; i < steps; i++)
            {
                // Rows are 150 high, so 148 a step brings up a new row nearly every time. The last
                // position is 999 * 148 = 147,852, still inside 1000 rows of 150.
                content.AnchoredPosition = new Vector2(0, i * 148);
                Runtime.Step();
            }
            (bytes, time) = (GC.GetAllocatedBytesForCurrentThread() - before, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        Figure.Print("scroll-1000-rows", time / steps, "ms");
        Figure.Print("scroll-1000-rows-bytes", bytes / (double)steps, "bytes");
    }
}
