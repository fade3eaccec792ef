using static SoundKit.Curves;

namespace SoundKit;

/// <summary>The small noises that most sounds are put together from, as voices to add to a clip.</summary>
public static class Bits
{
    /// <summary>Something heavy or hollow is struck: a dull blow whose tones fall.</summary>
    public static Voice Thump(float from, float to, float ring, float gain = 1) =>
        new(Wave.Sine, Glide(from, to, ring * 0.3f), Hit(ring, 0.001f), ring)
        {
            Gain = 0.7f * gain,
            With =
            [
                new(Wave.Sine, Glide(from * 1.59f, to * 1.59f, ring * 0.2f), Hit(ring * 0.6f, 0.001f), ring * 0.6f) { Gain = 0.35f * gain },
                new(Wave.Sine, Glide(from * 2.3f, to * 2.14f, ring * 0.2f), Hit(ring * 0.4f, 0.001f), ring * 0.4f) { Gain = 0.25f * gain },
                Blast(from * 8, from * 2, ring * 0.5f, 0.5f * gain, (int)from),
            ],
        };

    /// <summary>A tone that slides for its whole length.</summary>
    public static Voice Slide(float from, float to, float seconds, float gain = 1, Wave wave = Wave.Sine) =>
        new(wave, Glide(from, to, seconds), Blow(seconds, 0.01f, seconds * 0.5f), seconds)
            { Gain = gain, Pass = wave == Wave.Sine ? Pass.All : Pass.Low, Cutoff = Hold(Math.Max(from, to) * 4) };

    // Where the tones of a struck plate lie: no multiples of each other.
    static readonly float[] tones = [0, 0.36f, 1, 1.55f, 2.2f, 3.1f, 4.2f];

    /// <summary>Metal, glass or wood rings: 1.4 is wooden, 2.7 a pan, 3.5 a coin. The higher a tone, the sooner it is gone.</summary>
    public static Voice Clank(float pitch, float ratio, float ring, float gain = 1)
    {
        var voices = tones
            .Select(tone => pitch * (1 + (ratio - 1) * tone))
            .Where(tone => tone < 16000)
            .Select((tone, i) =>
            {
                float length = ring / (1 + 0.35f * i);
                return new Voice(Wave.Sine, Hold(tone), Hit(length, 0.001f), length) { Gain = gain * 0.6f / (1 + 0.25f * i) };
            });
        return voices.First() with { With = [.. voices.Skip(1), Tick(pitch * (1 + ratio), 0.03f, 0.6f * gain, (int)pitch)] };
    }

    // A filter that lets little noise through would leave it too soft beside a tone.

    /// <summary>A short burst of noise, the touch at the start of most sounds.</summary>
    public static Voice Tick(float pitch, float ring, float gain = 1, int seed = 1) =>
        new(Wave.Noise, Hold(1), Hit(ring, 0.0008f), ring)
            { Gain = gain * MathF.Sqrt(4000 / pitch), Pass = Pass.Band, Cutoff = Hold(pitch), Seed = seed };

    /// <summary>Noise whose colour sinks: blasts, splashes, dust. It stays up for a moment, which makes it big.</summary>
    public static Voice Blast(float from, float to, float ring, float gain = 1, int seed = 1) =>
        new(Wave.Noise, Hold(1), t => MathF.Min(t / 0.002f, MathF.Exp(-6.9f * MathF.Pow(t / ring, 1.5f))), ring)
            { Gain = gain * MathF.Sqrt(9000 / from), Pass = Pass.Low, Cutoff = Glide(from, to, ring * 0.5f), Seed = seed };

    /// <summary>Sheet metal folds, or a thing breaks to pieces: hundreds of small cracks, fewer and fewer.</summary>
    public static Clip Crunch(this Clip clip, int seed, float at, float seconds, float pitch, float gain = 1) =>
        clip.Scatter(seed, (int)(seconds * 160), at, at + seconds, (random, part) =>
            Tick(
                pitch * MathF.Pow(2, random.Between(-1.5f, 1.5f)),
                random.Between(0.015f, 0.07f),
                gain * random.Between(0.2f, 1) * MathF.Pow(1 - part, 1.5f),
                random.Next(999)));

    /// <summary>Something flies past.</summary>
    public static Voice Whoosh(float low, float high, float seconds, float gain = 1, int seed = 1) =>
        new(Wave.Noise, Hold(1), Line((0, 0), (seconds * 0.4f, 1), (seconds, 0)), seconds)
            { Gain = 0.8f * gain, Pass = Pass.Low, Cutoff = Line((0, low), (seconds * 0.45f, high), (seconds, low)), Resonance = 3, Seed = seed };

    /// <summary>Notes one after another on marimba and bell.</summary>
    public static Clip Notes(this Clip clip, float at, float step, string notes, float gain = 1)
    {
        foreach (string note in notes.Split(' '))
        {
            float pitch = Song.Pitch(note);
            clip
                .Add(at, Instruments.Marimba(note, pitch, 0.3f, 0.8f), gain)
                .Add(at, Instruments.Bell(note, pitch * 2, 0.3f, 0.25f), gain);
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
