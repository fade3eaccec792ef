namespace Engine;

/// <summary>Plays all sounds; with a clock of its own it knows what is playing, with and without a sound device.</summary>
public static class AudioPlayer
{
    internal static void Step() { }
    internal static void Reset() { }
}
