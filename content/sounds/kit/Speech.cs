namespace SoundKit;

/// <summary>
/// Calls in a toy language. "ya0 hu~7/12" says two syllables: the first at the speaker's own pitch, the second long (~),
/// sliding from 7 to 12 half tones above it. A syllable is one consonant (h b d g k m w y r s f) or none, and one vowel.
/// </summary>
/// <param name="Pitch">The speaker's own pitch in Hz.</param>
/// <param name="Size">Length of the mouth: 0.8 is a child or a small animal, 1.2 a giant.</param>
/// <param name="Tempo">Seconds a short syllable.</param>
public sealed record Speaker(float Pitch, float Size = 1, float Tempo = 0.14f)
{
    public float Rough { get; init; }                        // 0 is clear, 1 growls
    public float Breath { get; init; } = 0.04f;
    public bool IsMachine { get; init; }                     // steps in place of slides, and a metal throat

    // The two or three places where the mouth rings tell the vowels apart.
    static (float, float, float) Mouth(char vowel) => vowel switch
    {
        'a' => (760, 1250, 2500), 'e' => (530, 1850, 2550), 'i' => (300, 2250, 2950), 'o' => (520, 900, 2450), 'u' => (330, 800, 2300),
        _ => throw new ArgumentException($"no vowel is written {vowel}"),
    };

    readonly record struct Syllable(char Consonant, char Vowel, float Start, float Length, float From, float To);

    List<Syllable> Read(string text)
    {
        var result = new List<Syllable>();
        float at = 0;
        foreach (string word in text.Split(' '))
        {
            int digits = word.IndexOfAny(['-', '0', '1', '2', '3', '4', '5', '6', '7', '8', '9']);
            string letters = word[..digits].TrimEnd('~');
            var tones = word[digits..].Split('/');
            float from = int.Parse(tones[0]), length = Tempo * (1 + 0.9f * (digits - letters.Length));
            result.Add(new(letters.Length > 1 ? letters[0] : ' ', letters[^1], at, length, from, tones.Length > 1 ? int.Parse(tones[1]) : from));
            at += length;
        }
        return result;
    }

    public float[] Say(string text)
    {
        const float dt = 1f / Clip.Rate;
        var syllables = Read(text);
        float end = syllables[^1].Start + syllables[^1].Length;
        var result = new float[(int)((end + 0.05f) * Clip.Rate)];
        var noise = new Voice(Wave.Noise, Curves.Hold(1), Curves.Hold(1), end + 0.06f) { Steady = true, Seed = 7 }.Render();
        Hollow throat = default, tongue = default, nose = default, palate = default, teeth = default;
        double phase = 0;
        float first = 0, second = 0, third = 0, tone = 0, level = 0, hiss = 0, before = 0, boom = 0;
        int now = 0;
        for (int i = 0; i < result.Length; i++)
        {
            float t = i * dt;
            while (now + 1 < syllables.Count && t >= syllables[now + 1].Start) now++;
            var s = syllables[now];
            float into = t - s.Start, part = Math.Clamp(into / s.Length, 0, 1);

            // What the consonant does at the syllable's start: close the lips, hum, blow, or begin with another mouth.
            char vowel = s.Vowel;
            float open = 1, blow = Breath, burst = 0;
            switch (s.Consonant)
            {
                case 'b' or 'd' or 'g' or 'k':
                    open = into < 0.03f ? 0 : 1;
                    burst = into is > 0.025f and < 0.04f ? s.Consonant == 'k' ? 0.5f : 0.25f : 0;
                    break;
                case 'm': if (into < 0.07f) (open, vowel) = (0.35f, 'u'); break;
                case 'h': if (into < 0.05f) (open, blow) = (0.1f, 0.5f); break;
                case 'w': if (into < 0.05f) vowel = 'u'; break;
                case 'y': if (into < 0.05f) vowel = 'i'; break;
                case 'r': open = into < 0.12f ? 0.55f + 0.45f * MathF.Cos(MathF.Tau * 26 * into) : 1; break;
                case 's' or 'f': if (into < 0.08f) (open, burst) = (0, s.Consonant == 's' ? 0.35f : 0.2f); break;
            }
            bool last = now == syllables.Count - 1;
            float fade = Math.Clamp((s.Length - into) / (last ? 0.09f : 0.03f), last ? 0 : 0.35f, 1);

            // The mouth and the voice move there in a few hundredths of a second.
            var (a, b, c) = Mouth(vowel);
            float follow = i == 0 ? 1 : IsMachine ? 0.02f : 0.0016f;
            first += (a / Size - first) * follow;
            second += (b / Size - second) * follow;
            third += (c / Size - third) * follow;
            float wanted = IsMachine
                ? MathF.Round(s.From + (s.To - s.From) * MathF.Round(part * 3) / 3)
                : s.From + (s.To - s.From) * part + 0.25f * MathF.Sin(MathF.Tau * 5.5f * t) * part;
            tone += (wanted - tone) * (i == 0 ? 1 : IsMachine ? 0.05f : 0.004f);
            level += (open * fade - level) * 0.006f;
            hiss += (burst - hiss) * 0.02f;

            // The throat opens slowly and closes fast; it is rough when every second swing is weaker.
            float pitch = Pitch * MathF.Pow(2, tone / 12);
            phase = (phase + pitch * dt) % 2;
            float swing = (float)(phase % 1), weak = phase >= 1 ? 1 - 0.6f * Rough : 1;
            float air = weak * (swing switch
            {
                < 0.5f => 0.5f - 0.5f * MathF.Cos(MathF.Tau * swing),
                < 0.6f => MathF.Cos(MathF.PI / 2 * (swing - 0.5f) / 0.1f),
                _ => 0,
            });
            float x = 0.15f * (air - 0.3f) + (air - before) * Clip.Rate / (12 * pitch) + blow * noise[i] * (0.3f + air);
            before = air;

            // Small mouths ring high enough without help, big ones need more of it.
            float bright = 1.2f * MathF.Pow(Size, 4);
            float high = 1.8f * tongue.Ring(x, second, 8) + 1.4f * nose.Ring(x, third, 8) + 1.2f * palate.Ring(x, 3700 / Size, 8);
            float y = 0.05f * x + 0.7f * throat.Ring(x, first, 6) + bright * high;
            // a call has no depth: it must carry
            boom += (y - boom) * 0.05f;
            y -= boom;
            if (IsMachine) y *= 0.65f + 0.35f * MathF.Sin(MathF.Tau * 70 * t);
            result[i] = y * level + hiss * teeth.Ring(noise[i], s.Consonant == 's' ? 5500 : 2200, 1.5f);
        }
        return result;
    }

    /// <summary>A space in the mouth that rings at one frequency.</summary>
    struct Hollow
    {
        float low, band, g;
        int age;

        public float Ring(float x, float frequency, float sharpness)
        {
            if ((age++ & 15) == 0) g = MathF.Tan(MathF.PI * Math.Min(frequency, 9000) / Clip.Rate);
            float k = 1 / sharpness, high = (x - low - (g + k) * band) / (1 + g * (g + k));
            float middle = band + g * high;
            low += 2 * g * middle;
            band = middle + g * high;
            return middle * k;
        }
    }
}
