namespace Engine;

/// <summary>Game time, which <see cref="Scale"/> stretches and stops, and unscaled time. Both advance in fixed steps of 1/60 s.</summary>
public static class Clock
{
    public const float Step = 1f / 60f;

    static double time, unscaled;

    /// <summary>0 pauses game time; interface, sound and unscaled waits go on.</summary>
    public static float Scale = 1;

    public static float Time => (float)time;
    public static float UnscaledTime => (float)unscaled;
    public static double ExactTime => time;
    public static float Delta { get; private set; }
    public static float UnscaledDelta => Step;
    public static int Frame { get; private set; }

    internal static void Advance()
    {
        Frame++;
        Delta = Step * Scale;
        time += Delta;
        unscaled += Step;
    }

    internal static void Reset()
    {
        time = unscaled = 0;
        Scale = 1;
        Frame = 0;
        Delta = 0;
    }
}
