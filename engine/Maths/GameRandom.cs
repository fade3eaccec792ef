namespace Engine;

/// <summary>The one random source of the game. Seed it to repeat a run exactly.</summary>
public static class GameRandom
{
    static Random source = new();

    public static void Seed(int seed) => source = new Random(seed);

    /// <summary>From lower (included) to upper (excluded), whichever of the two comes first; equal bounds give the bound.</summary>
    public static int Range(int lower, int upper)
    {
        if (lower == upper) return lower;
        return lower < upper ? source.Next(lower, upper) : source.Next(upper, lower);
    }

    public static float Range(float lower, float upper) => lower + (upper - lower) * source.NextSingle();
    public static float Value => source.NextSingle();
}
