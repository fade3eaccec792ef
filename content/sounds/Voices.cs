/*
 * Makes spoken-sounding calls out of a buzzing wave and a soft sine, one pair a syllable, and
 * lists them by name. The table holds functions, so a call is computed only when its function
 * runs. All go through one method and end at the same loudness.
 */
using static SoundKit.Curves;

namespace SoundKit;

/// <summary>Short calls in a language of their own: pitch, speed and roughness tell the soldier types apart.</summary>
static class Voices
{
    /// <param name="syllables">Pitch factors, one a syllable.</param>
    /// <param name="vowel">Where the mouth resonates, in Hz.</param>
    static Clip Call(float pitch, float vowel, float step, float rough, params float[] syllables)
    {
        // The extra 0.2 s leaves room for the echo after the last syllable.
        var clip = new Clip(step * syllables.Length + 0.2f);
        for (int i = 0; i < syllables.Length; i++)
        {
            float tone = pitch * syllables[i];
            // The filter opens towards the vowel and half closes again whatever the syllable's
            // pitch, so the mouth stays the same while the tune moves. The sine below follows the
            // same glide and gives back the ground tone that the band filter thins out.
            clip.Add(i * step, new(Wave.Saw, Glide(tone * 0.9f, tone * 1.08f, step * 0.7f).Vibrato(0.02f, 7, 0.05f), Blow(step * 0.85f, 0.015f, 0.05f), step) { Pass = Pass.Band, Cutoff = Line((0, vowel * 0.7f), (step * 0.4f, vowel), (step, vowel * 0.8f)), Resonance = 4, Drive = rough })
                .Add(i * step, new(Wave.Sine, Glide(tone * 0.9f, tone * 1.08f, step * 0.7f), Blow(step * 0.85f, 0.015f, 0.05f), step) { Gain = 0.35f });
        }
        return clip.Room(0.06f, 0.4f).Mono().Finish(-21);
    }

    /// <summary>
    /// The fourth number is roughness and the syllables start at the fifth: voice_guard has
    /// roughness 1 and syllables 1.2 and 1. The hops climb from 305 to 530 Hz, rough for odd
    /// numbers only.
    /// </summary>
    public static readonly KeyValuePair<string, Func<Clip>>[] All =
    [
        new("voice_remote", () => Call(210, 900, 0.16f, 1, 1, 1.25f)), new("voice_fix", () => Call(150, 700, 0.2f, 1, 1, 0.85f, 1.1f)), new("voice_kid", () => Call(460, 1500, 0.1f, 0, 1, 1.3f, 1.6f)),
        new("voice_boss", () => Call(120, 600, 0.26f, 2, 1, 0.8f)), new("voice_girl", () => Call(390, 1400, 0.13f, 0, 1, 1.5f, 1.25f)), new("voice_guard", () => Call(180, 800, 0.18f, 1, 1.2f, 1)),
        new("voice_robot", () => Call(240, 1100, 0.09f, 5, 1, 1, 1.5f, 1)), new("voice_swordman", () => Call(230, 1000, 0.12f, 2, 1.4f, 0.8f)), new("voice_fancier", () => Call(270, 650, 0.15f, 0, 1, 1.15f, 1, 1.15f)),
        new("voice_dog", () => Call(280, 850, 0.11f, 3, 1.3f, 1)), new("voice_cat", () => Call(520, 1700, 0.34f, 0, 1.15f)), new("voice_sleep", () => Call(170, 500, 0.5f, 0, 1, 0.7f)),
        new("cheer", () => Call(300, 1200, 0.14f, 0, 1, 1.3f, 1.6f, 1.6f)),
        .. Enumerable.Range(1, 6).Select(i => new KeyValuePair<string, Func<Clip>>($"hop_{i}", () => Call(260 + i * 45, 900 + i * 110, 0.12f, i % 2, 1, 1.2f + i * 0.08f))),
    ];
}
