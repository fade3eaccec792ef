/*
 * Prints one measurement per line, with at most three decimals and a decimal point whatever the
 * machine's language.
 */
using System.Globalization;

namespace Benchmarks;

static class Figure
{
    public static void Print(string name, double value, string unit) =>
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{name} {value:0.###} {unit}"));
}
