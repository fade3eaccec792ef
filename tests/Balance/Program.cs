using System.Diagnostics;
using System.Globalization;
using Balance;
using Engine.Platform;

// Plays many matches without a window, on all processors, and reports how they went.
//   Balance [matches] [lowest level] [highest level] [habit of the player] [crews]
// With "crews" each opponent starts with four soldiers of a kind, all at their top level: what is each kind worth?
// "Balance part" plays the share of one process.
//   Balance road <habit> [seed] [real matches] [days] [minutes a day] [breaks a day]
// lives the first days of a player: what is new when, his levels and his money. After the real matches places are drawn by the odds that these gave.
//   Balance sound <file.wav> [seed]
// keeps what would be heard of one match: to listen to it on another machine, or to measure it.
Folders.Shipped = Environment.GetEnvironmentVariable("GAME_CONTENT") ?? Path.GetFullPath("build/content");
if (!Directory.Exists(Folders.Shipped))
{
    Console.Error.WriteLine($"no built content in {Folders.Shipped}: run ./play or ./test first, and start this program in the project's folder");
    return 1;
}
if (args is ["part", ..])
{
    Series.PlayPart(Number(1, 1), Number(2, 1), Number(3, 0), Number(4, 3), Plays(5), args is [.., "crews"]);
    return 0;
}

if (args is ["road", var habit, ..])
{
    new Journey(Enum.Parse<Habit>(habit, true), Number(2, 1), Number(3, 0), Number(5, 0), Number(6, int.MaxValue)).Live(Number(4, 14));
    return 0;
}

if (args is ["sound", var file, ..])
{
    Sound.Record(file, Number(2, 1));
    return 0;
}

int matches = Number(0, 64);
var clock = Stopwatch.StartNew();
var total = Series.Play(Folders.Shipped, matches, Number(1, 0), Number(2, 3), Plays(3), args is [.., "crews"]);
total.Errors.ForEach(Console.WriteLine);
Report.Print(total, clock.Elapsed.TotalSeconds);
return total["matches"] == matches && total["broken rules"] == 0 ? 0 : 1;

Habit Plays(int at) => args.Length > at ? Enum.Parse<Habit>(args[at], true) : Habit.Careful;
int Number(int at, int otherwise) => args.Length > at ? int.Parse(args[at], CultureInfo.InvariantCulture) : otherwise;
