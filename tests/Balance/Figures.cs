using System.Globalization;

namespace Balance;

/// <summary>Sums by name. Those of several processes are added up.</summary>
public sealed class Figures
{
    readonly SortedDictionary<string, double> sums = new(StringComparer.Ordinal);

    public double this[string name] => sums.GetValueOrDefault(name);
    public List<string> Errors { get; } = [];
    public IEnumerable<string> Names => sums.Keys;

    /// <summary>What stands behind a common beginning: "scene " gives the names of the scenes.</summary>
    public IEnumerable<string> Behind(string beginning) =>
        sums.Keys.Where(name => name.StartsWith(beginning, StringComparison.Ordinal)).Select(name => name[beginning.Length..]);

    public void Add(string name, double value) => sums[name] = this[name] + value;

    public void Write(TextWriter to)
    {
        foreach (var (name, value) in sums) to.WriteLine(string.Create(CultureInfo.InvariantCulture, $"= {name}\t{value}"));
    }

    public void Read(string line)
    {
        if (!line.StartsWith("= ", StringComparison.Ordinal)) return;
        var parts = line[2..].Split('\t');
        Add(parts[0], double.Parse(parts[1], CultureInfo.InvariantCulture));
    }
}
