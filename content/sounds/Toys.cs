/*
 * Builds short game noises as clips and lists them under their names. Looking a name up in the
 * table gives a function, and sound is computed only when that function is called, as a fresh
 * clip, so entries share no state. Most entries pass their numbers to one of four builders: a
 * sliding tone, a rush of noise, a run of notes or a series of blows. Each builder makes a clip
 * long enough for its voices, adds them, and calls Finish last, since that sets the loudness of
 * the whole mix.
 */
using static SoundKit.Curves;

namespace SoundKit;

/// <summary>The noises of cars, tools, weapons and rewards: one line each, since they differ in pitch, length and colour only.</summary>
static class Toys
{
    /// <summary>
    /// The pitch arrives after 80% of the time and then holds. A metal of exactly 1 leaves the
    /// metal envelope null, so any other ratio switches it on. Sines pass unfiltered; the other
    /// waves lose their treble above about 2600 Hz.
    /// </summary>
    static Clip Tone(float from, float to, float seconds, float loudness, Wave wave = Wave.Sine, float metal = 1) =>
        new Clip(seconds + 0.05f).Add(0, new(wave, Glide(from, to, seconds * 0.8f), Hit(seconds, 0.003f), seconds) { MetalRatio = metal, Metal = metal == 1 ? null : Hit(seconds * 0.6f), Pass = wave == Wave.Sine ? Pass.All : Pass.Low, Cutoff = Hold(2600) }).Finish(loudness);

    /// <summary>
    /// Loudness peaks at 35% of the time and the filter at 40%, so the noise still brightens a
    /// little after it is loudest. Unlike the voice of this name in Bits, this is a finished clip
    /// with a band filter.
    /// </summary>
    static Clip Whoosh(float low, float high, float seconds, float loudness) =>
        new Clip(seconds + 0.05f).Add(0, new(Wave.Noise, Hold(1), Line((0, 0), (seconds * 0.35f, 1), (seconds, 0)), seconds) { Pass = Pass.Band, Cutoff = Line((0, low), (seconds * 0.4f, high), (seconds, low)), Resonance = 1.4f }).Finish(loudness);

    /// <summary>
    /// Loudness comes first because the pitches, in Hz, take up all remaining arguments.
    /// </summary>
    static Clip Notes(float loudness, float step, params float[] pitches)
    {
        // The last note starts one step before step * count, so it has step + 0.5 s to ring: two
        // notes at 0.1 s make 0.7 s, the second starting at 0.1.
        var clip = new Clip(step * pitches.Length + 0.5f);
        for (int i = 0; i < pitches.Length; i++) clip.Add(i * step, Instruments.Marimba("", pitches[i], 0.3f, 0.8f)).Add(i * step, Instruments.Bell("", pitches[i] * 2, 0.3f, 0.3f));
        // Room delays the right side differently from the left; Mono evens them out again, so that
        // ToWav writes one channel.
        return clip.Room(0.12f, 0.6f).Mono().Finish(loudness);
    }

    /// <summary>Blows of a tool, a little different each time.</summary>
    static Clip Knocks(float pitch, float ratio, int count, float step, float loudness)
    {
        var clip = new Clip(count * step + 0.25f);
        // Starting pitches go up by 0, 5 and 10% and then repeat, while all fall to 85%: the
        // hammer's two blows start at 520 and 546 Hz. The seed changes with each blow too.
        for (int i = 0; i < count; i++)
            clip.Add(i * step, new(Wave.Sine, Glide(pitch * (1 + i % 3 * 0.05f), pitch * 0.85f, 0.05f), Hit(0.2f, 0.001f), 0.22f) { MetalRatio = ratio, Metal = Hit(0.14f, 0.001f) })
                .Add(i * step, new(Wave.Noise, Hold(1), Hit(0.03f, 0.0005f), 0.03f) { Gain = 0.5f, Pass = Pass.High, Cutoff = Hold(2200), Seed = i + 1 });
        return clip.Finish(loudness);
    }

    static Clip Skid() => new Clip(0.7f)
        .Add(0, new(Wave.Saw, Glide(900, 620, 0.5f).Vibrato(0.05f, 23, 0), Line((0, 0), (0.05f, 1), (0.4f, 0.7f), (0.65f, 0)), 0.66f) { Gain = 0.5f, Pass = Pass.Band, Cutoff = Hold(1500), Resonance = 3 })
        .Add(0, new(Wave.Noise, Hold(1), Line((0, 0), (0.05f, 1), (0.6f, 0)), 0.62f) { Gain = 0.6f, Pass = Pass.Band, Cutoff = Glide(2600, 1100, 0.5f) }).Finish(-24);

    /// <summary>
    /// Both voices get the clip's own 1.5 s. Because the clip loops, Finish leaves out the fade at
    /// the end, which would be heard as a gap at each turn.
    /// </summary>
    static Clip Burning() => new Clip(1.5f, loops: true).Add(0, new(Wave.Noise, Hold(1), Pulse(7, 0.6f), 1.5f) { Pass = Pass.Band, Cutoff = Hold(700), Steady = true }).Add(0, new(Wave.Noise, Hold(1), Pulse(13, 8), 1.5f) { Gain = 0.7f, Pass = Pass.High, Cutoff = Hold(2600), Seed = 4, Steady = true }).Finish(-28);

    /// <summary>
    /// Loudness runs from -28 for a step to -16 for the ram; nearer to 0 is louder. The yadashi
    /// names also stand in Shows, and hit_self and umbrella_open in Weapons, with sounds of their
    /// own that a change here does not touch.
    /// </summary>
    public static readonly KeyValuePair<string, Func<Clip>>[] All =
    [
        new("skid", Skid), new("burning", Burning),
        new("hammer", () => Knocks(520, 2.7f, 2, 0.28f, -23)), new("jump_up", () => Tone(320, 820, 0.22f, -22, Wave.Triangle)), new("jump_down", () => Tone(620, 240, 0.22f, -23, Wave.Triangle)),
        new("hit_small", () => Knocks(300, 1.4f, 1, 0.1f, -26)), new("hit_self", () => Knocks(190, 1.9f, 1, 0.1f, -18)), new("roadblock", () => Knocks(240, 3.1f, 3, 0.07f, -18)),
        new("umbrella_hit", () => Tone(260, 190, 0.2f, -22, Wave.Triangle, 1.5f)), new("umbrella_open", () => Whoosh(500, 2600, 0.25f, -22)), new("gun_small", () => Tone(1400, 300, 0.09f, -25, Wave.Square)),
        new("ram", () => Knocks(130, 1.3f, 1, 0.1f, -16)), new("water", () => Whoosh(900, 4200, 0.35f, -23)), new("throw", () => Whoosh(400, 1800, 0.22f, -23)), new("sword", () => Whoosh(1800, 6500, 0.2f, -23)),
        new("disc", () => Whoosh(700, 2400, 0.4f, -24)), new("plane", () => Tone(180, 230, 0.5f, -25, Wave.Saw, 1.5f)), new("wings", () => Knocks(900, 1.01f, 4, 0.06f, -26)), new("snore", () => Tone(95, 70, 0.9f, -24, Wave.Saw)),
        new("whistle", () => Tone(1500, 2300, 0.3f, -23)), new("luck_bell", () => Notes(-23, 0.1f, 1568, 2093)), new("denied", () => Notes(-21, 0.12f, 330, 262)), new("level_up", () => Notes(-19, 0.08f, 523, 659, 784, 1047, 1319)),
        new("start", () => Notes(-19, 0.09f, 392, 523, 784)), new("card", () => Tone(700, 1100, 0.12f, -23, Wave.Triangle)), new("diamond", () => Notes(-24, 0.05f, 1760, 2637)), new("cups", () => Notes(-21, 0.07f, 523, 659, 880, 1047)),
        new("box_fly", () => Whoosh(300, 1500, 0.5f, -22)), new("climb", () => Notes(-24, 0.1f, 262, 294, 330, 349, 392, 440, 494, 523, 587, 659)), new("reached", () => Notes(-19, 0.06f, 784, 1047, 1568)),
        new("dig", () => Knocks(380, 1.7f, 1, 0.1f, -22)), new("step", () => Knocks(150, 1.1f, 1, 0.1f, -28)), new("box_show", () => Notes(-18, 0.12f, 262, 330, 392, 523, 659, 784, 1047, 1319, 1568)), new("countdown", () => Tone(880, 880, 0.25f, -21, Wave.Triangle)),
        new("yadashi1", () => Notes(-20, 0.14f, 392, 523, 659, 523, 784)), new("yadashi2", () => Notes(-19, 0.1f, 523, 587, 659, 698, 784, 880, 988, 1047, 1319)), new("yadashi3", () => Notes(-20, 0.14f, 440, 554, 659, 880)), new("yadashi4", () => Notes(-19, 0.1f, 440, 494, 554, 659, 740, 880, 1109)),
        new("bubble", () => Tone(260, 900, 0.35f, -22)), new("ground_crack", () => Knocks(110, 1.6f, 5, 0.09f, -19)),
    ];
}
