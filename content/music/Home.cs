/*
 * Builds one looping song of 192 beats, three passes of a 16-bar score at 2 steps a beat. Tune,
 * Bass and Bell are written out, while the String part is strummed from a chord list.
 */
namespace SoundKit;

/// <summary>The town's tune: carefree, with a skip in its step.</summary>
static class Home
{
    /// <summary>
    /// The initializer sets Swing before the first Play runs. Each of the 16 chords of the String
    /// part lasts one bar, 16 x 4 = 64 beats, and the written Bass takes its notes from the same
    /// chords: C3 and G2 under C, then G2 and D3 under G. Changing a chord therefore means changing
    /// the Bass, and checking the Marimba. The A2 B2 in bars 4 and 16 walks up to the C3 of the bar
    /// that follows.
    /// </summary>
    public static Clip Song01() => new Song(128, 192, loops: true) { Swing = 0.25f }
        .Play(Instruments.Marimba, 0.55f, 0.26f, 2, """
            E5 . G5 . C6! . G5 .  | D5 . G5 . B5! - G5 .  | E5 . A5 . C6! . A5 .  | F5 E5 F5 A5 G5 - . .
            E5 . G5 . C6! . G5 .  | D5 . G5 . B5! . D6 .  | C6 . A5 . F5 . A5 .   | G5! - . G5 C6 - . .
            A5! - . E5 C6 - B5 A5 | G5! - . E5 B5 - . .   | A5! - . F5 C6 - A5 F5 | G5! - . E5 G5 - . .
            F5 A5 C6! . A5 . C6 . | G5 B5 D6! . B5 . D6 . | E6! . C6 . G5 . E5 .  | D5 E5 F5 G5 A5 B5 . .
            """, "xxxx .x.x vvxx")
        .Play(Instruments.String, 0.34f, -0.77f, 2, Harmony.Strum("C G Am F C G F C Am Em F C F G C G", ". x - x . x - x?"), "xxxx xxxx .xxx")
        .Play(Instruments.Bass, 0.43f, 0, 2, """
            C3 - . . G2 - . G2 | G2 - . . D3 - . D3 | A2 - . . E3 - . E3 | F2 - . . C3 - A2 B2
            C3 - . . G2 - . G2 | G2 - . . D3 - . D3 | F2 - . . C3 - . C3 | C3 - . . G2 - A2 B2
            A2 - . . E3 - . E3 | E2 - . . B2 - . B2 | F2 - . . C3 - . C3 | C3 - . . G2 - C3 E3
            F2 - . . C3 - . C3 | G2 - . . D3 - . D3 | C3 - . . G2 - . G2 | G2 - . . G2 A2 B2 .
            """, "xxxx .xxx xxxx")
        .Play(Instruments.Bell, 0.22f, 0.8f, 2, """
            . . . . . . . . | . . . . . . . . | . . . . . . . . | . . . . . . C6 E6
            . . . . . . . . | . . . . . . . . | . . . . . . . . | . . . . . . E6 G6
            . . . . . . E6 . | . . . . . . D6 . | . . . . . . C6 . | . . . . . . G6 E6
            . . . . . . . . | . . . . . . . . | . . . . . . . . | . . . . . . G6 .
            """, "xxxx x.xx xxxx")
        .Play(Instruments.Drums, 0.6f, 0, 2, "k a? a a? c a? a a? | k a? a k? c a? a w?", "xxxx ..xx .xxx")
        .Clip.Room(0.12f, 0.7f).Finish(-21);
}
