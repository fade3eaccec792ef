/*
 * Builds two looping battle songs by chaining Play calls on a Song, one voice a call, then taking
 * its Clip through Room and Finish. Each voice is text cut into steps, and the number before the
 * text says how many steps fill a beat, 2 or 4. Both songs last 240 beats, which is three passes
 * of an 80-beat score, so every voice must add up to 80 beats. The string of x, v and dots that
 * closes each Play has 15 characters, one for 16 beats, and arranges the passes. Times repeats the
 * drum bars.
 */
namespace SoundKit;

/// <summary>Music of a match: the first drives, the second hunts.</summary>
static class Battle
{
    // The drums' bar of each song.
    const string Drive = "k . h . s . h k . k h . s . h .", Hunt = "k . h . s . k . k . k . s . h .";

    /// <summary>
    /// The score is 20 bars of 4 beats. Twang, Horn and Bass write 20 x 8 steps at 2 a beat,
    /// Marimba and Drums 20 x 16 steps at 4 a beat, and both make 80 beats. The last four bars lock
    /// together: Twang and Bass strike on steps 0, 3, 6, 9, 12 and 14 of two bars, and the k hits
    /// of the drums on 0, 6, 12, 18, 24 and 28 of their finer steps, which are the same moments.
    /// Move one and the others must follow. Twang ends by climbing from B3 to D#4, which leads into
    /// the E4 that opens the score again.
    /// </summary>
    public static Clip Song01() => new Song(160, 240, loops: true)
        .Play(Instruments.Twang, 0.46f, -0.59f, 2, """
            E4! . E4 G4 . E4 A4 . | G4! . E4 D4 . E4 . .  | C4! . C4 E4 . C4 G4 .  | D4! . D4 F#4 . A4 . .
            E4! . E4 G4 . E4 A4 . | B4! . A4 G4 . E4 . .  | C4! . E4 G4 . E4 C4 .  | B3! . D#4 F#4 . B4 . .
            G4 . D4 . G4 . D4 .   | F#4 . D4 . F#4 . D4 . | E4 . B3 . E4 . B3 .    | E4 . C4 . E4 . G4 .
            G4 . D4 . G4 . D4 .   | F#4 . D4 . F#4 . D4 . | E4 . C4 . E4 . G4 .    | D#4 . F#4 . B4 . A4 F#4
            E4! . . E4! . . E4! . | . E4! . . G4! . A4! . | E4! . . E4! . . D4! .  | B3! C4 C#4 D4 D#4 - . .
            """, "xxxxx xx..x vvxxx")
        .Play(Instruments.Horn, 0.36f, 0.34f, 2, """
            . . . . . . . .       | . . . . . . . .       | . . . . . . . .        | . . . . . . . .
            E5 - - . . . . .      | D5 - - . . . . .      | C5 - - - . . . .       | B4 - - - . . . .
            B4 - - D5 G5! - - .   | F#5 - E5 D5 A4 - - .  | B4 - - E5 G5! - - .    | E5 - D5 C5 G4 - - .
            B4 - - D5 G5! - - A5  | A5 - G5 F#5 D5 - - .  | E5 - G5 - C6! - B5 A5  | B5! - - - D#5 - F#5 -
            E5! - . . . . . .     | . . . . . . . .       | E5! - . . . . . .      | F#5! - - - - - . .
            """, "xxxxx ..vv. .xxxx")
        .Play(Instruments.Bass, 0.41f, 0, 2, """
            E2! E2 E2 E2 E2 E2 G2 A2 | E2! E2 E2 E2 E2 E2 D3 B2   | C3! C3 C3 C3 C3 C3 G2 C3 | D3! D3 D3 D3 D3 D3 A2 D3
            E2! E2 E2 E2 E2 E2 G2 A2 | E2! E2 E2 E2 E2 E2 D3 B2   | C3! C3 C3 C3 C3 C3 G2 C3 | B2! B2 B2 B2 B2 B2 F#2 B2
            G2! G2 G2 G2 D3 D3 G2 G2 | D3! D3 D3 D3 A2 A2 D3 D3   | E2! E2 E2 E2 B2 B2 E2 E2 | C3! C3 C3 C3 G2 G2 C3 C3
            G2! G2 G2 G2 D3 D3 G2 G2 | D3! D3 D3 D3 A2 A2 D3 D3   | C3! C3 C3 C3 G2 G2 C3 C3 | B2! B2 B2 B2 F#2 F#2 B2 B2
            E2! . . E2! . . E2! .    | . E2! . . G2! . A2! .      | E2! . . E2! . . D3! .    | B2! C3 C#3 D3 D#3 - . .
            """, "xxxxx .xxxx xxxxx")
        .Play(Instruments.Marimba, 0.3f, 0.8f, 4, """
            . . . . . . . . . . . . . . . .         | . . . . . . . . . . . . B5 G5 E5 B4
            . . . . . . . . . . . . . . . .         | . . . . . . . . A5 F#5 D5 A4 . . . .
            E5 . B4 . E5 . G5 . E5 . B4 . E5 . G5 . | D5 . B4 . D5 . G5 . D5 . B4 . D5 . G5 .
            C5 . G4 . C5 . E5 . C5 . G4 . C5 . E5 . | B4 . F#4 . B4 . D#5 . B4 . D#5 . F#5 . B5 .
            G5 . . G5 . . G5 . . . . . . . . .      | F#5 . . F#5 . . F#5 . . . . . . . . .
            G5 . . G5 . . G5 . . . . . . . . .      | E5 . . E5 . . E5 . . . . . . . . .
            G5 . . G5 . . G5 . . . . . . . . .      | F#5 . . F#5 . . F#5 . . . . . . . . .
            E5 . . E5 . . E5 . . . . . . . . .      | D#5 . F#5 . B5 . D#6 . B5 . F#5 . D#5 . B4 .
            E5 G5 B5 E6 . . . . . . . . . . . .     | . . . . . . . . . . . . . . . .
            E5 G5 B5 E6 . . . . . . . . . . . .     | . . . . . . . . . . . . B4 C5 C#5 D5
            """, "xxxxx .xxx. xxxxx")
        .Play(Instruments.Drums, 0.62f, 0, 4,
            Times(3, Drive) + "k . h . s . h k s . s . s s s s "
            + "k+y . h . s . h k . k h . s . h . " + Times(2, Drive) + "k . h . s . h k s . s . s s s s "
            + "k+y . h . s . h k . k h . s . h . " + Times(6, Drive) + "k . h . s . h k s . s . s s t t "
            + "k+y! . t? . t? . k+s! . t? . t? . k+s! . t? . | t? . k+s! . t? . t? . k+s! . t? . k+s! . t? . "
            + "k+y! . t? . t? . k+s! . t? . t? . k+s! . t? . | s s s s s s s s s! s s s s! s s s",
            "xxxxx ..xxx xxxxx")
        .Clip.Room(0.1f, 0.6f).Finish(-24);

    /// <summary>
    /// Bass and Marimba are put together from chord names here, one bar to a chord: 16 + 3 + 1 bass
    /// chords make the 20 bars, and so do 8 empty bars, 8 arpeggio chords and 4 empty bars for the
    /// Marimba. Spaces at the joins keep the last step of one piece from fusing with the first of
    /// the next. In bars 17 to 19 Twang, Bass and the k hits share a 3 + 3 + 2 figure that starts
    /// afresh in each bar. The chords here must agree with the written-out Twang and Horn.
    /// </summary>
    public static Clip Song02() => new Song(172, 240, loops: true)
        .Play(Instruments.Twang, 0.44f, -0.51f, 2, """
            D4! D4 . F4 . D4 G4 F4  | F4! . D4 . C4 . D4 .  | A#3! A#3 . D4 . A#3 F4 . | C4! C4 . E4 . G4 . .
            D4! D4 . F4 . D4 G4 F4  | F4! . D4 . C4 . D4 .  | A#3! A#3 . D4 . A#3 F4 . | A3! . C#4 . E4 . A4 .
            F4 . C4 . F4 . A4 .     | E4 . C4 . E4 . G4 .   | D4 . G4 . A#4 . G4 .     | D4 . F4 . A4 . F4 .
            F4 . C4 . F4 . A4 .     | E4 . C4 . E4 . G4 .   | D4 . F4 . A#4 . F4 .     | C#4 . E4 . A4 . G4 .
            D4! . . D4! . . D4! .   | C4! . . C4! . . C4! . | A#3! . . A#3! . . A#3! . | A3! A3 C#4 C#4 E4 E4 G4 G4
            """, "xxxxx xx..x vvxxx")
        .Play(Instruments.Horn, 0.36f, 0.34f, 2, """
            . . . . . . . .         | . . . . . . . .       | . . . . . . . .          | . . . . . . . .
            D5! - - . . . . .       | F5! - - . . . . .     | D5 - F5 - A#4 - . .      | E5! - - - C#5 - . .
            A4 - - C5 F5! - - .     | E5 - D5 C5 G4 - . .   | A#4 - - D5 G5! - - .     | F5 - E5 D5 A4 - . .
            A5! - - F5 C5 - . .     | G5! - - E5 C5 - . .   | F5 - D5 - A#4 - D5 -     | E5! - - - C#5 - E5 -
            D5! - . . . . . .       | E5! - . . . . . .     | F5! - . . . . . .        | E5! - - - C#5 - . .
            """, "xxxxx ..vv. .xxxx")
        .Play(Instruments.Bass, 0.41f, 0, 2,
            Harmony.Bass("Dm Dm A# C Dm Dm A# A F C Gm Dm F C A# A", "1! 1 8 1 1 1 5 8") + " "
            + Harmony.Bass("Dm C A#", "1! . . 1! . . 1! .") + " "
            + Harmony.Bass("A", "1! 1 1 1 1 1 1 1"),
            "xxxxx .xxxx xxxxx")
        .Play(Instruments.Marimba, 0.26f, 0.8f, 4,
            string.Concat(Enumerable.Repeat(". . . . . . . . . . . . . . . . ", 8))
            + Harmony.Arpeggio("F C Gm Dm F C A# A", "3 . 4 . 5 . 4 . 3 . 4 . 5 . 6 .")
            + string.Concat(Enumerable.Repeat(" . . . . . . . . . . . . . . . .", 4)),
            "xxxxx .xxx. xxxxx")
        .Play(Instruments.Drums, 0.6f, 0, 4,
            "k+y . h . s . k . k . k . s . h . " + Times(6, Hunt) + "k . h . s . k . s . s . s s s s "
            + "k+y . h . s . k . k . k . s . h . " + Times(6, Hunt) + "k . h . s . k . s . s . s s t t "
            + "k+y! . t? . t? . k+s! . t? . t? . k+s! . t? . " + Times(2, "k+s! . t? . t? . k+s! . t? . t? . k+s! . t? .")
            + "s . s . s . s . s s s s s! s! s! s!",
            "xxxxx ..xxx xxxxx")
        .Clip.Room(0.1f, 0.6f).Finish(-24);

    /// <summary>
    /// Puts a space after each bar, the last one too, so that more steps can be appended directly:
    /// Times(3, Drive) gives 48 steps and a trailing space. Zero gives an empty string, and a
    /// negative n makes Enumerable.Repeat throw.
    /// </summary>
    static string Times(int n, string bar) => string.Concat(Enumerable.Repeat(bar + " ", n));
}
