namespace Balance;

static class Report
{
    public static void Print(Figures f, double seconds)
    {
        double matches = f["matches"], deaths = f["deaths"];
        Console.WriteLine($"{matches:0} matches in {seconds:0} s; one processor plays {f["seconds"] / f["computed seconds"]:0.0} times as fast as a player");
        Console.WriteLine($"length {f["seconds"] / matches:0} s; shorter than 45 s: {f["shorter than 45 s"] / matches:P0}, longer than 120 s: {f["longer than 120 s"] / matches:P0}");
        if (f["broken rules"] is > 0 and var broken) Console.WriteLine($"MATCHES THAT BROKE A RULE: {broken:0} (above)");
        if (f["without an end"] is > 0 and var endless) Console.WriteLine($"without an end after 4 minutes: {endless:0} matches");
        Console.WriteLine($"two cars were left after {f["seconds until two were left"] / matches:0} s; ended by the clock: {f["ended by the clock"] / matches:P0}, with equal stars: {f["ended by the clock with equal stars"] / matches:P0}");
        const string kills = "player's kills ";
        Console.WriteLine("the player's stars by his kills: " + string.Join(", ", f.Names.Where(n => n.StartsWith(kills, StringComparison.Ordinal)).Select(n => n[kills.Length..]).Select(n => $"{n}: {f["player's stars by kills " + n] / f[kills + n]:0.0} ({f[kills + n]:0} matches)")));
        Console.WriteLine($"stuck against something for 2 s: {f["stuck"]:0} times in all");
        Console.WriteLine($"pushed against a rock for half a second: {f["pushed a rock"]:0} times in all");
        Console.WriteLine($"cars that had been on breaking ground for 3 s when it fell: {f["avoidable falls"] / deaths:P0} of all deaths");
        Group("fell in", "fell in ", 0);
        Group("deaths, of all", "death by ", deaths);
        Shares("wins by car", "cars ", "wins ");
        if (f.Names.Any(n => n.StartsWith("crews ", StringComparison.Ordinal))) Shares("wins by crew of a kind", "crews ", "crews' wins ");
        Group("soldiers aboard the winners", "winners' soldiers ", 0);
        Group("time in each behaviour", "behaviour ", 0);
        Group("stuck in", "stuck in ", f["stuck"]);
        Group("scenes", "scene ", 0);
        for (int level = 0; level < 30; level++)
            if (f[$"level {level} matches"] is > 0 and var played)
                Console.WriteLine($"level {level}: {played:0} matches of {f[$"level {level} seconds"] / played:0} s, player first {f[$"level {level} player first"] / played:P0}, beaten on stars {f[$"level {level} player beaten on stars"] / played:P0}, fell {f[$"level {level} player fell"] / played:P0}, fourth or worse {f[$"level {level} player fourth or worse"] / played:P0}, mean place {f[$"level {level} player's places"] / played:0.0}, attacked {f[$"level {level} attacks on the player"] / played:0.0} times a match");

        // 1 is as many wins as their number among the cars promises.
        void Shares(string title, string all, string won)
        {
            double Sum(string prefix) => f.Names.Where(n => n.StartsWith(prefix, StringComparison.Ordinal)).Sum(n => f[n]);
            double wins = Sum(won), cars = Sum(all);
            Console.WriteLine($"{title}, as a multiple of the fair share");
            foreach (string name in f.Names.Where(n => n.StartsWith(all, StringComparison.Ordinal)))
                Console.WriteLine($"  {name[all.Length..],-24}{f[won + name[all.Length..]] / wins / (f[name] / cars),6:0.00}   ({f[name]:0} cars)");
        }

        void Group(string title, string prefix, double whole)
        {
            var names = f.Names.Where(n => n.StartsWith(prefix, StringComparison.Ordinal)).ToList();
            if (whole == 0) whole = names.Sum(n => f[n]);
            Console.WriteLine(title);
            foreach (string name in names.OrderByDescending(n => f[n])) Console.WriteLine($"  {name[prefix.Length..],-24}{f[name] / whole,6:P0}");
        }
    }
}
