namespace SoundKit;

/// <summary>
/// Notes as text: "C5 . E5 - | G4+B4! - . ." One word is one step. A name with its octave plays (C#4, Bb3),
/// "-" holds the note before, "." is silence, "+" joins notes to a chord, "!" after a note makes it strong and
/// "?" soft. Bar lines are for the eye. A short text is repeated until the song is full.
/// </summary>
public sealed class Song(float beatsPerMinute, int beats, bool loops = false, float tail = 0)
{
    public Clip Clip { get; } = new(beats * 60 / beatsPerMinute + tail, loops);

    public float Swing { get; init; }                        // 0.3 delays every second half beat to a skip

    /// <param name="pieces">The song falls into as many pieces as this has letters: x plays, v plays an octave lower, a dot rests.</param>
    public Song Play(Instrument instrument, float gain, float pan, int stepsPerBeat, string text, string pieces = "x")
    {
        pieces = pieces.Replace(" ", "");
        var words = text.Split([' ', '|', '\n', '\r'], StringSplitOptions.RemoveEmptyEntries);
        var heard = new Dictionary<(string, int, bool, bool, char), float[]>();
        int steps = beats * stepsPerBeat;
        if (steps % words.Length != 0) throw new ArgumentException($"{words.Length} steps do not fill {steps} evenly");
        float step = 60 / beatsPerMinute / stepsPerBeat;
        for (int i = 0; i < steps; i++)
        {
            string word = words[i % words.Length];
            char way = pieces[i * pieces.Length / steps];
            if (word is "." or "-" || way == '.') continue;
            int length = 1;
            while (i + length < steps && words[(i + length) % words.Length] == "-") length++;
            bool strong = word.EndsWith('!'), soft = word.EndsWith('?');
            float late = stepsPerBeat == 2 && i % 2 == 1 ? Swing * step : 0, strum = 0;
            foreach (string name in word.TrimEnd('!', '?').Split('+'))
            {
                if (!heard.TryGetValue((name, length, strong, soft, way), out var sound))
                {
                    float pitch = Pitch(name) * (way == 'v' ? 0.5f : 1), strength = strong ? 1.3f : soft ? 0.6f : 1;
                    heard[(name, length, strong, soft, way)] = sound = instrument(name, pitch, length * step, strength);
                }
                Clip.Add(i * step + late + strum, sound, gain * (1 - i * 7 % 5 * 0.03f), pan);     // no player hits twice alike
                strum += 0.008f;                             // the notes of a chord follow each other closely
            }
        }
        return this;
    }

    /// <summary>"C#4" in Hz; 0 for a drum.</summary>
    public static float Pitch(string name)
    {
        if (!char.IsAsciiDigit(name[^1])) return 0;          // a drum
        int note = "C D EF G A B".IndexOf(name[0]) + (name.Contains('#') ? 1 : name.Contains('b') ? -1 : 0);
        return 440 * MathF.Pow(2, (note - 9) / 12f + (name[^1] - '0') - 4);
    }
}
