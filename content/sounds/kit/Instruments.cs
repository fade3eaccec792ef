/*
 * Renders single notes into arrays of samples, called by Song.Play through the Instrument
 * delegate. Sounds built from oscillators and noise are described as Voices, which Mix renders and
 * sums; String and Twang go through Pluck instead, which sends noise round a delay line. Drums
 * chooses by name and ignores pitch and length. Nothing is kept between calls and noise seeds are
 * fixed, so equal arguments give equal samples, and Song.Play can reuse a note it has rendered.
 */
using static SoundKit.Curves;

namespace SoundKit;

/// <summary>Plays one note: name as written (drums use it), pitch in Hz, length in seconds, strength about 1.</summary>
public delegate float[] Instrument(string name, float pitch, float length, float strength);

public static class Instruments
{
    public static float[] Marimba(string name, float pitch, float length, float strength)
    {
        // 260 Hz gives 1 second, 130 Hz would give 2 and is held to 1.4. Hit has fallen to about a
        // thousandth by then, so the voice can end there; the written length plays no part.
        float ring = Math.Clamp(260 / pitch, 0.25f, 1.4f);               // low bars ring longer
        // The highest overtone takes strength squared: a strong note (1.3) gets 1.69 of it, a soft
        // one (0.6) only 0.36, so harder strokes are brighter as well as louder.
        return Mix(
            new(Wave.Sine, Hold(pitch), Hit(ring), ring) { Gain = 0.8f * strength },
            new(Wave.Sine, Hold(pitch * 3.93f), Hit(ring * 0.3f), ring * 0.3f) { Gain = 0.25f * strength },
            new(Wave.Sine, Hold(pitch * 9.4f), Hit(0.05f), 0.05f) { Gain = 0.1f * strength * strength },
            new(Wave.Noise, Hold(1), Hit(0.015f, 0.0005f), 0.02f) { Gain = 0.15f * strength, Pass = Pass.Band, Cutoff = Hold(2500) });
    }

    /// <summary>
    /// Metal dies in about 0.25 seconds while the main sine rings for 1.1, so a bright strike turns
    /// into a nearly plain tone, whatever the written length.
    /// </summary>
    public static float[] Bell(string name, float pitch, float length, float strength) => Mix(
        new(Wave.Sine, Hold(pitch), Hit(1.1f), 1.1f) { Gain = 0.6f * strength, MetalRatio = 3, Metal = Hit(0.25f, 0.001f) },
        new(Wave.Sine, Hold(pitch * 2.76f), Hit(0.35f), 0.35f) { Gain = 0.2f * strength });

    public static float[] Bass(string name, float pitch, float length, float strength)
    {
        float end = length + 0.05f;
        // Blow stays at 1 until the written length and reaches 0 at end, so the release falls
        // after the note's step; Hit lets the note die away while it is held.
        Curve level = t => Hit(1.6f, 0.004f)(t) * Blow(end, 0.004f, 0.05f)(t);
        return Mix(
            new(Wave.Triangle, Hold(pitch), level, end) { Gain = 0.8f * strength },
            new(Wave.Saw, Hold(pitch), level, end) { Gain = 0.5f * strength, Pass = Pass.Low, Cutoff = Glide(pitch * 14, pitch * 4, 0.15f) });
    }

    /// <summary>A plucked string: a burst of noise runs round a delay line and loses treble at each turn.</summary>
    public static float[] String(string name, float pitch, float length, float strength) => Pluck(pitch, length + 0.25f, strength, 0.996f, 0.5f);

    /// <summary>A brighter, longer string with some bite, for riffs.</summary>
    public static float[] Twang(string name, float pitch, float length, float strength)
    {
        var s = Pluck(pitch, length + 0.1f, strength, 0.999f, 0.15f);
        // Strength is already in the samples, so a strong note is bent further by Tanh and gains
        // bite; the result stays within 0.6.
        for (int i = 0; i < s.Length; i++) s[i] = MathF.Tanh(s[i] * 2.5f) * 0.6f;
        return s;
    }

    static float[] Pluck(float pitch, float length, float strength, float keep, float softness)
    {
        // Averaging two neighbours below delays by half a sample, so the line is that much
        // shorter. If Rate / pitch is 100.2, period is 99.7, n is 99 and part is 0.7.
        float period = Clip.Rate / pitch - 0.5f;
        int n = (int)period;
        float part = period - n, last = 0, smooth = 0;
        // One sample more than needed is rendered, so that rounding can't leave the slice short.
        // Steady also turns off the fade that would weaken the end of the burst.
        var line = new Voice(Wave.Noise, Hold(1), Hold(1), (n + 2f) / Clip.Rate) { Steady = true, Seed = 3 }.Render().AsSpan(0, n + 1).ToArray();
        for (int i = 0; i < line.Length; i++) line[i] = smooth += (line[i] - smooth) * (1 - softness);
        // A constant offset would pass the averaging untouched and shrink only by keep at each
        // turn, so it is removed first.
        float mean = line.Average();
        for (int i = 0; i < line.Length; i++) line[i] -= mean;
        var result = new float[(int)(length * Clip.Rate)];
        for (int i = 0, p = 0; i < result.Length; i++, p = (p + 1) % (n + 1))
        {
            // b was written n + 1 steps ago and a n steps ago, so x is n + part steps old; b must
            // be read before line[p] is overwritten.
            float a = line[(p + 1) % (n + 1)], b = line[p], x = a * (1 - part) + b * part;   // part of a sample keeps it in tune
            line[p] = keep * 0.5f * (x + last);
            last = x;
            result[i] = x * strength * Math.Min(1, Math.Min(i / 40f, (result.Length - i) / 2000f));
        }
        return result;
    }

    public static float[] Horn(string name, float pitch, float length, float strength)
    {
        float end = length + 0.04f;
        // bright is a multiple of the pitch, so high and low notes open alike: from 1.5 to 6 times
        // the pitch, then back to 4.
        Curve level = Blow(end, 0.035f, 0.07f), tone = Hold(pitch).Vibrato(0.006f), bright = Line((0, 1.5f), (0.06f, 6), (0.3f, 4));
        // The second saw is 0.4 percent sharp, so the two beat slowly, about 1.8 times a second at
        // 440 Hz.
        return Mix(
            new(Wave.Saw, tone, level, end) { Gain = 0.4f * strength, Pass = Pass.Low, Cutoff = t => pitch * bright(t), Resonance = 1 },
            new(Wave.Saw, t => tone(t) * 1.004f, level, end) { Gain = 0.4f * strength, Pass = Pass.Low, Cutoff = t => pitch * bright(t) });
    }

    /// <summary>k kick, s snare, h hat, o open hat, c clap, w wood block, t tom, y cymbal, a shaker, n anvil.</summary>
    public static float[] Drums(string name, float pitch, float length, float strength) => name switch
    {
        "k" => Mix(
            new(Wave.Sine, Glide(190, 52, 0.09f), Hit(0.32f, 0.001f), 0.35f) { Gain = strength, Drive = 0.5f },
            new(Wave.Noise, Hold(1), Hit(0.012f, 0.0005f), 0.015f) { Gain = 0.3f * strength, Pass = Pass.Low, Cutoff = Hold(3500) }),
        "s" => Mix(
            new(Wave.Noise, Hold(1), Hit(0.2f, 0.001f), 0.22f) { Gain = 0.5f * strength, Pass = Pass.Band, Cutoff = Hold(2600) },
            new(Wave.Triangle, Glide(260, 185, 0.04f), Hit(0.13f, 0.001f), 0.15f) { Gain = 0.6f * strength }),
        "h" => Mix(
            new Voice(Wave.Noise, Hold(1), Hit(0.06f, 0.001f), 0.07f) { Gain = 0.22f * strength, Pass = Pass.High, Cutoff = Hold(7500) }),
        "o" => Mix(
            new Voice(Wave.Noise, Hold(1), Hit(0.3f, 0.001f), 0.3f) { Gain = 0.2f * strength, Pass = Pass.High, Cutoff = Hold(7000) }),
        "a" => Mix(
            new Voice(Wave.Noise, Hold(1), Line((0, 0), (0.03f, 1), (0.08f, 0)), 0.09f)
                { Gain = 0.17f * strength, Pass = Pass.Band, Cutoff = Hold(6000) }),
        "c" => Mix(
            new Voice(Wave.Noise, Hold(1), t => t < 0.022f ? Pulse(90, 3)(t) : Hit(0.18f)(t - 0.022f), 0.2f)
                { Gain = 0.9f * strength, Pass = Pass.Band, Cutoff = Hold(1500), Resonance = 1.2f }),
        "w" => Mix(
            new Voice(Wave.Sine, Hold(880), Hit(0.08f, 0.0005f), 0.1f)
                { Gain = 0.5f * strength, MetalRatio = 1.52f, Metal = Hit(0.03f, 0.0005f) }),
        "t" => Mix(
            new Voice(Wave.Sine, Glide(220, 110, 0.12f), Hit(0.35f, 0.001f), 0.35f) { Gain = 0.8f * strength }),
        "y" => Mix(
            new Voice(Wave.Noise, Hold(1), Hit(1.6f, 0.001f), 1.5f) { Gain = 0.25f * strength, Pass = Pass.High, Cutoff = Hold(4500) }),
        "n" => Mix(
            new Voice(Wave.Sine, Hold(1040), Hit(0.3f, 0.0005f), 0.3f)
                { Gain = 0.35f * strength, MetalRatio = 2.7f, Metal = Hit(0.2f, 0.0005f) }),
        _ => throw new ArgumentException($"no drum is called {name}"),
    };

    /// <summary>
    /// Needs at least one voice, as Max throws on an empty list; shorter voices simply add nothing
    /// after their end.
    /// </summary>
    static float[] Mix(params Voice[] voices)
    {
        var parts = voices.Select(v => v.Render()).ToArray();
        var sum = new float[parts.Max(p => p.Length)];
        foreach (float[] part in parts)
            for (int i = 0; i < part.Length; i++) sum[i] += part[i];
        return sum;
    }
}
