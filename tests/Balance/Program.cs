using System.Diagnostics;
using System.Globalization;
using Balance;
using Engine;
using Engine.Platform;

// Plays many matches without a window, on all processors, and reports how they went.
//   Balance [matches] [lowest level] [highest level]
// "Balance part" plays the share of one process.
Folders.Shipped = Environment.GetEnvironmentVariable("GAME_CONTENT") ?? Path.GetFullPath("build/content");
if (!Directory.Exists(Folders.Shipped))
{
    Console.Error.WriteLine($"no built content in {Folders.Shipped}: run ./play or ./test first, and start this program in the project's folder");
    return 1;
}
if (args is ["part", ..])
{
    Play(Number(1, 1), Number(2, 1), Number(3, 0), Number(4, 3));
    return 0;
}

int matches = Number(0, 64), processes = Math.Min(Environment.ProcessorCount, matches);
// Started by "dotnet Balance.dll", a part has to name the program again.
string[] self = Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet" ? [typeof(Arena).Assembly.Location] : [];
var total = new Figures();
var clock = Stopwatch.StartNew();
Parallel.For(0, processes, new ParallelOptions { MaxDegreeOfParallelism = processes }, i =>
{
    int share = matches / processes + (i < matches % processes ? 1 : 0);
    using var part = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [.. self, "part", $"{i + 1}", $"{share}", $"{Number(1, 0)}", $"{Number(2, 3)}"]) { RedirectStandardOutput = true, RedirectStandardError = true })!;
    part.BeginErrorReadLine(); // warnings are of no interest here
    while (part.StandardOutput.ReadLine() is { } line)
        lock (total)
        {
            if (line.StartsWith("= ", StringComparison.Ordinal)) total.Read(line);
            else if (line.StartsWith("ERROR", StringComparison.Ordinal)) Console.WriteLine(line);
        }
    part.WaitForExit();
});
Report.Print(total, clock.Elapsed.TotalSeconds);
return total["matches"] == matches ? 0 : 1;

int Number(int at, int otherwise) => args.Length > at ? int.Parse(args[at], CultureInfo.InvariantCulture) : otherwise;

static void Play(int seed, int count, int lowest, int highest)
{
    Folders.User = Directory.CreateTempSubdirectory("balance-").FullName;
    int errors = 0;
    Log.Written += (level, text) => { if (level == Log.Level.Error && ++errors <= 5) Console.WriteLine("ERROR " + text); };
    var arena = new Arena(seed);
    var figures = new Figures();
    for (int i = 0; i < count; i++)
    {
        int level = lowest + (i + seed) % (highest - lowest + 1);
        var world = arena.Open(cups: GameRandom.Range(0, 5000), level);
        figures.Add($"scene {world.runtime.sceneId}", 1);
        long start = Stopwatch.GetTimestamp();
        new Match(world, level, figures).Play();
        figures.Add("computed seconds", Stopwatch.GetElapsedTime(start).TotalSeconds);
        arena.Close();
    }
    figures.Write(Console.Out);
    Directory.Delete(Folders.User, true);
}
