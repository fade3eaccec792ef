using System.Diagnostics;
using Engine;
using Engine.Platform;
using Game;

namespace Balance;

/// <summary>Many matches, shared out among processes: the game knows one match at a time.</summary>
public static class Series
{
    /// <summary>Not as many as there are processors: the same matches are played on every machine.</summary>
    const int Parts = 8;

    /// <summary>Levels are those of the drivers; they take turns.</summary>
    /// <param name="crews">Each opponent starts with four soldiers of a kind, at their top level.</param>
    public static Figures Play(string content, int matches, int lowest, int highest, Habit habit = Habit.Careful, bool crews = false)
    {
        int parts = Math.Min(Parts, matches);
        var total = new Figures();
        Parallel.For(0, parts, new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount }, i =>
        {
            int share = matches / parts + (i < matches % parts ? 1 : 0);
            string program = typeof(Series).Assembly.Location;
            string[] arguments = [program, "part", $"{i + 1}", $"{share}", $"{lowest}", $"{highest}", $"{habit}", crews ? "crews" : ""];
            using var part = Process.Start(new ProcessStartInfo("dotnet", arguments)
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
                Environment = { ["GAME_CONTENT"] = content },
            })!;
            part.BeginErrorReadLine(); // warnings are of no interest here
            while (part.StandardOutput.ReadLine() is { } line)
                lock (total)
                {
                    if (line.StartsWith("= ", StringComparison.Ordinal)) total.Read(line);
                    else if (line.StartsWith("ERROR", StringComparison.Ordinal)) total.Errors.Add(line);
                }
            part.WaitForExit();
        });
        return total;
    }

    static void SeatFriends(BattleEntity world)
    {
        var kinds = Global.ConfigManager.soldierConfig.dataLst.FindAll(row => row.SoldierKind != ESoldierKind.None);
        foreach (var car in world.totalCarLst)
        {
            if (car.runtime.isUser) continue;
            int kind = kinds[GameRandom.Range(0, kinds.Count)].id;
            for (int seat = 0; seat < Match.Friends; seat++) car.AddPeopleToCar(world, kind, seat);
        }
    }

    /// <summary>The share of one process.</summary>
    public static void PlayPart(int seed, int count, int lowest, int highest, Habit habit = Habit.Careful, bool crews = false)
    {
        Folders.User = Directory.CreateTempSubdirectory("balance-").FullName;
        int errors = 0;
        Log.Written += (level, text) => { if (level == Log.Level.Error && ++errors <= 5) Console.WriteLine("ERROR " + text); };
        var arena = new Arena(seed);
        var figures = new Figures();
        var ranks = Global.ConfigManager.cupRankCofnig.GetSortList();
        for (int i = 0; i < count; i++)
        {
            // Steps without a common divisor, so that a few matches already come to all arenas and levels.
            int level = lowest + (i + seed) % (highest - lowest + 1);
            var possible = ranks.FindAll(rank => rank.basicAILevel <= Math.Max(level, 1)); // higher ranks have stronger drivers at least
            var world = arena.Open((crews ? ranks[^1] : possible[(i * 11 + seed * 7) % possible.Count]).cupCount, level);
            if (crews) SeatFriends(world);
            figures.Add($"scene {world.runtime.sceneId}", 1);
            long start = Stopwatch.GetTimestamp();
            new Match(world, level, figures, habit).Play();
            figures.Add("computed seconds", Stopwatch.GetElapsedTime(start).TotalSeconds);
            arena.Close();
            if (i == 1) Count("objects after two matches");
        }
        Count("objects after all matches");
        figures.Write(Console.Out);
        Directory.Delete(Folders.User, true);

        void Count(string name)
        {
            Runtime.Steps(600); // what fades away is gone by then
            figures.Add(name, World.Roots.Sum(Objects));
        }
        static int Objects(SceneObject o) => 1 + o.Children.Sum(Objects);
    }
}
