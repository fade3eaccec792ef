using static SoundKit.Curves;

namespace SoundKit;

/// <summary>The small noises that most sounds are put together from, as voices to add to a clip.</summary>
public static class Bits
{
    /// <summary>Something heavy or hollow is struck: a tone that falls.</summary>
    public static Voice Thump(float from, float to, float ring, float gain = 1) =>
        new(Wave.Sine, Glide(from, to, ring * 0.3f), Hit(ring, 0.001f), ring) { Gain = gain };

    /// <summary>A tone that slides for its whole length.</summary>
    public static Voice Slide(float from, float to, float seconds, float gain = 1, Wave wave = Wave.Sine) =>
        new(wave, Glide(from, to, seconds), Blow(seconds, 0.01f, seconds * 0.5f), seconds) { Gain = gain, Pass = wave == Wave.Sine ? Pass.All : Pass.Low, Cutoff = Hold(Math.Max(from, to) * 4) };

    /// <summary>Metal, glass or wood rings: 1.4 is wooden, 2.7 a pan, 3.5 a coin.</summary>
    public static Voice Clank(float pitch, float ratio, float ring, float gain = 1) =>
        new(Wave.Sine, Hold(pitch), Hit(ring, 0.001f), ring) { Gain = gain, MetalRatio = ratio, Metal = Hit(ring * 0.6f, 0.001f) };

    /// <summary>A short burst of noise, the touch at the start of most sounds.</summary>
    public static Voice Tick(float pitch, float ring, float gain = 1, int seed = 1) =>
        new(Wave.Noise, Hold(1), Hit(ring, 0.0008f), ring) { Gain = gain, Pass = Pass.Band, Cutoff = Hold(pitch), Seed = seed };

    /// <summary>Noise whose colour sinks: blasts, splashes, dust.</summary>
    public static Voice Blast(float from, float to, float ring, float gain = 1, int seed = 1) =>
        new(Wave.Noise, Hold(1), Hit(ring, 0.002f), ring) { Gain = gain, Pass = Pass.Low, Cutoff = Glide(from, to, ring * 0.5f), Seed = seed };

    /// <summary>Something flies past.</summary>
    public static Voice Whoosh(float low, float high, float seconds, float gain = 1, int seed = 1) =>
        new(Wave.Noise, Hold(1), Line((0, 0), (seconds * 0.4f, 1), (seconds, 0)), seconds) { Gain = gain, Pass = Pass.Band, Cutoff = Line((0, low), (seconds * 0.45f, high), (seconds, low)), Resonance = 1.3f, Seed = seed };

    /// <summary>Notes one after another on marimba and bell.</summary>
    public static Clip Notes(this Clip clip, float at, float step, string notes, float gain = 1)
    {
        foreach (string note in notes.Split(' '))
        {
            float pitch = Song.Pitch(note);
            clip.Add(at, Instruments.Marimba(note, pitch, 0.3f, 0.8f), gain).Add(at, Instruments.Bell(note, pitch * 2, 0.3f, 0.25f), gain);
            at += step;
        }
        return clip;
    }

    /// <summary>Many small noises at random places, for rattling, crackling and drops; the same ones in every build.</summary>
    public static Clip Scatter(this Clip clip, int seed, int count, float from, float to, Func<Random, float, Voice> make)
    {
        var random = new Random(seed);
        for (int i = 0; i < count; i++)
        {
            float part = (i + random.NextSingle()) / count;
            clip.Add(from + (to - from) * part, make(random, part));
        }
        return clip;
    }

    public static float Between(this Random random, float low, float high) => low + (high - low) * random.NextSingle();
}
