namespace SoundKit;

/// <summary>Accompaniment from chord names ("C", "Am", "F#m"), one chord a bar, so that a song needs only its tune written out.</summary>
public static class Harmony
{
    static readonly string[] names = ["C", "C#", "D", "D#", "E", "F", "F#", "G", "G#", "A", "A#", "B"];

    /// <summary>Half tones above C of the chord's root, third and fifth.</summary>
    static (int Root, int Third, int Fifth) Read(string chord)
    {
        bool minor = chord.EndsWith('m');
        int root = Array.IndexOf(names, minor ? chord[..^1] : chord);
        if (root < 0) throw new ArgumentException($"no chord is called {chord}");
        return (root, root + (minor ? 3 : 4), root + 7);
    }

    static string Note(int halfTones, int octave) => names[halfTones % 12] + (octave + halfTones / 12);

    /// <summary>The chord's three notes, as close as possible to the middle of the piano.</summary>
    public static string Chord(string chord)
    {
        var (root, third, fifth) = Read(chord);
        return string.Join('+', new[] { root, third, fifth }.Select(n => Note(n % 12, n % 12 < 7 ? 4 : 3)));
    }

    /// <summary>One bar a chord in the rhythm of the pattern, where x strikes the chord.</summary>
    public static string Strum(string chords, string pattern) => Each(chords, chord => pattern.Replace("x", Chord(chord)));

    /// <summary>1 is the root, between E2 and D#3, 3 the third, 5 the fifth, 6 the sixth, 8 the octave.</summary>
    public static string Bass(string chords, string pattern) => Each(chords, chord =>
    {
        var (root, third, fifth) = Read(chord);
        int octave = root < 4 ? 3 : 2;
        return Replace(pattern, digit => Note(digit switch { '1' => root, '3' => third, '5' => fifth, '6' => root + 9, _ => root + 12 }, octave));
    });

    /// <summary>1 to 9 are the chord's notes from the root upwards.</summary>
    public static string Arpeggio(string chords, string pattern, int octave = 4) => Each(chords, chord =>
    {
        var (root, third, fifth) = Read(chord);
        int[] steps = [root, third, fifth];
        int down = root > 7 ? 1 : 0;
        return Replace(pattern, digit => Note(steps[(digit - '1') % 3] + (digit - '1') / 3 * 12, octave - down));
    });

    static string Each(string chords, Func<string, string> bar) =>
        string.Join(" ", chords.Split([' ', '|', '\n', '\r'], StringSplitOptions.RemoveEmptyEntries).Select(bar));

    static string Replace(string pattern, Func<char, string> note) =>
        string.Concat(pattern.Select(c => char.IsAsciiDigit(c) ? note(c) : c.ToString()));
}
