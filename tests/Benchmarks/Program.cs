using Benchmarks;
using Engine;
using Engine.Platform;

// Each benchmark prints its figures, one a line: name, value, unit. Names as arguments choose some of them; without any, all run.
// Those that draw need a display: on a machine without one, start the program with xvfb-run -a -s "-screen 0 1280x1100x24 -noreset".
var all = new (string Name, Action Run)[]
{
    ("match", Matches.Run),
    ("load", Windows.RunLoading),
    ("windows", Windows.RunWindows),
    ("list", Windows.RunList),
    ("engine-step", Steps.RunMatch),
    ("engine-objects", Steps.RunObjects),
    ("engine-pictures", Pictures.Run),
    ("engine-picture-smoothed", Pictures.RunSmoothed),
    ("match-pictures", Pictures.RunMatch),
};

Folders.Shipped = Environment.GetEnvironmentVariable("GAME_CONTENT") ?? Path.GetFullPath("build/content");
if (!Directory.Exists(Folders.Shipped))
{
    Console.Error.WriteLine($"no built content in {Folders.Shipped}: run ./play or ./test first, and start this program in the project's folder");
    return 1;
}
foreach (var (name, run) in all)
{
    if (args.Length > 0 && !args.Contains(name)) continue;
    Runtime.Reset();
    run();
}
return 0;
