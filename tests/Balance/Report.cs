/*
 * Turns the summed figures of many matches into text on the console. Print writes the general
 * lines first, then the tables through Group and Shares, then one line for each level that was
 * played. Values are found by name, and Behind lists what follows a prefix, so the names here must
 * match those under which the matches added them. A mistyped name would not show up at compile
 * time.
 */
namespace Balance;

static class Report
{
    /// <summary>
    /// The seconds are real time for the whole run, while the figures hold game time and computing
    /// time.
    /// </summary>
    public static void Print(Figures f, double seconds)
    {
        // Divisors for much of what follows. They are doubles, so without a single death the share
        // prints as not a number instead of throwing.
        double matches = f["matches"], deaths = f["deaths"];
        string Share(string name) => $"{f[name] / matches:P0}";
        // Game seconds divided by the computing seconds summed over all processes, so the ratio is
        // per processor: 6000 s played in 100 s of computing is 60.0.
        Console.WriteLine($"{matches:0} matches in {seconds:0} s; one processor plays {f["seconds"] / f["computed seconds"]:0.0} times as fast as a player");
        Console.WriteLine(
            $"length {f["seconds"] / matches:0} s; "
            + $"shorter than 45 s: {Share("shorter than 45 s")}, longer than 120 s: {Share("longer than 120 s")}");
        if (f["broken rules"] is > 0 and var broken) Console.WriteLine($"MATCHES THAT BROKE A RULE: {broken:0} (above)");
        if (f["without an end"] is > 0 and var endless) Console.WriteLine($"without an end after 4 minutes: {endless:0} matches");
        Console.WriteLine(
            $"two cars were left after {f["seconds until two were left"] / matches:0} s; "
            + $"ended by the clock: {Share("ended by the clock")}, with equal stars: {Share("ended by the clock with equal stars")}");
        Console.WriteLine($"the player's stars by his kills: {string.Join(", ", f.Behind("player's kills ").Select(Stars))}");
        Console.WriteLine($"stuck against something for 2 s: {f["stuck"]:0} times in all");
        Console.WriteLine($"pushed against a rock for half a second: {f["pushed a rock"]:0} times in all");
        Console.WriteLine($"cars that had been on breaking ground for 3 s when it fell: {f["avoidable falls"] / deaths:P0} of all deaths");
        Group("fell in", "fell in ", 0);
        Group("deaths, of all", "death by ", deaths);
        Shares("wins by car", "cars ", "wins ");
        // Crews of a kind are counted only where cars started with them, so otherwise the table is
        // left out.
        if (f.Behind("crews ").Any()) Shares("wins by crew of a kind", "crews ", "crews' wins ");
        Group("soldiers aboard the winners", "winners' soldiers ", 0);
        Group("time in each behaviour", "behaviour ", 0);
        Group("stuck in", "stuck in ", f["stuck"]);
        Group("scenes", "scene ", 0);
        // Levels without a match are skipped, which also keeps Level from dividing by zero. Levels
        // from 30 on would not be printed.
        for (int level = 0; level < 30; level++)
            if (f[$"level {level} matches"] is > 0 and var played) Level(level, played);

        // The average stars of the matches that ended with this number of kills; the second key is
        // added together with the first, so each is at least 1.
        string Stars(string kills)
        {
            double each = f["player's kills " + kills];
            return $"{kills}: {f["player's stars by kills " + kills] / each:0.0} ({each:0} matches)";
        }

        void Level(int level, double played)
        {
            // Sums become averages per match of this level, and counts become shares.
            double Each(string name) => f[$"level {level} {name}"] / played;
            Console.WriteLine(
                $"level {level}: {played:0} matches of {Each("seconds"):0} s, player first {Each("player first"):P0}, "
                + $"beaten on stars {Each("player beaten on stars"):P0}, fell {Each("player fell"):P0}, "
                + $"fourth or worse {Each("player fourth or worse"):P0}, mean place {Each("player's places"):0.0}, "
                + $"attacked {Each("attacks on the player"):0.0} times a match");
        }

        // 1 is as many wins as their number among the cars promises.
        void Shares(string title, string all, string won)
        {
            // Share of the wins divided by share of the cars. With 2 of 8 wins and 10 of 120 cars
            // it is 0.25 / 0.083 = 3.00. The player is in neither sum, as his car and his wins are
            // not booked under these names.
            double wins = f.Behind(won).Sum(kind => f[won + kind]), cars = f.Behind(all).Sum(kind => f[all + kind]);
            Console.WriteLine($"{title}, as a multiple of the fair share");
            foreach (string kind in f.Behind(all))
                Console.WriteLine($"  {kind,-24}{f[won + kind] / wins / (f[all + kind] / cars),6:0.00}   ({f[all + kind]:0} cars)");
        }

        // Prints the names behind a prefix as shares, the largest first. A whole of 0 means that
        // the shares are of their own sum and add up to 100%.
        void Group(string title, string prefix, double whole)
        {
            var names = f.Behind(prefix).ToList();
            if (whole == 0) whole = names.Sum(name => f[prefix + name]);
            Console.WriteLine(title);
            foreach (string name in names.OrderByDescending(name => f[prefix + name]))
                Console.WriteLine($"  {name,-24}{f[prefix + name] / whole,6:P0}");
        }
    }
}
