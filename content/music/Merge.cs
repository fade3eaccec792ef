/*
 * Builds two looping songs, a slow one of 144 beats and a fast one of 192, each three passes of
 * its score. Each has its own chord list, from which Harmony derives the accompaniment; the tunes
 * and drums are written by hand to fit.
 */
namespace SoundKit;

/// <summary>Where soldiers are merged: a music box that dreams, and the same harmonies in a rush while it happens.</summary>
static class Merge
{
    /// <summary>
    /// Each chord fills one bar. Dream has 12, or 48 beats, and Rush 16, or 64. Rush holds the
    /// first four chords of Dream for two bars each, then runs through them again at one bar each.
    /// </summary>
    const string Dream = "F Dm A# C F Dm Gm C A# C F C", Rush = "F F Dm Dm A# A# C C F Dm A# C Gm A# C C";

    /// <summary>
    /// The closing C of Dream leads back to its opening F, so the seam sounds like one more chord
    /// change.
    /// </summary>
    public static Clip Waiting() => new Song(96, 144, loops: true)
        .Play(Instruments.Marimba, 0.5f, 0.17f, 2, """
            C5 - A4 C5 F5 - - .  | D5 - A4 D5 F5 - - .  | D5 - F5 - A#5 - A5 -  | G5 - - . E5 - . .
            A5 - F5 - C5 - . .   | A5 - F5 - D5 - . .   | A#5 - A5 G5 D5 - . .  | G5 - E5 - C5 - . .
            F5 - D5 F5 A#5 - - . | G5 - E5 G5 C6 - - .  | A5 - G5 F5 C5 - . .   | E5 - G5 - - . . .
            """, "xxx .xx vvx")
        .Play(Instruments.String, 0.34f, -0.59f, 2, Harmony.Arpeggio(Dream, "1 2 3 4 3 2 3 2", 3), "xxx xx. xxx")
        .Play(Instruments.Bell, 0.13f, 0.77f, 2, Harmony.Arpeggio(Dream, ". . . . 5 . 6 ."), "xxx xxx .xx")
        .Play(Instruments.Bass, 0.41f, 0, 2, Harmony.Bass(Dream, "1 - - - 5 - - ."), "xxx .xx .xx")
        .Play(Instruments.Drums, 0.4f, 0, 2, "k? a? a? a? c? a? a? a?", "xxx ..x .xx")
        .Clip.Room(0.22f, 1.2f).Finish(-22);

    /// <summary>
    /// The Marimba pattern has 16 steps at 4 a beat and the Bass pattern 8 at 2, so both spend 4
    /// beats on a chord and change together.
    /// </summary>
    public static Clip Running() => new Song(140, 192, loops: true)
        .Play(Instruments.Horn, 0.34f, 0.26f, 2, """
            F4 - . A4 - . C5 -  | - . . C5 F5 - . .  | D4 - . F4 - . A4 -    | - . . A4 D5 - . .
            A#4 - . D5 - . F5 - | - . . F5 A#5 - . . | G5 - . E5 - . C5 -    | - . . D5 E5 - . .
            F5 . F5 . A5 - . .  | F5 . F5 . A5 - . . | F5 . F5 . A#5 - A5 -  | G5 - - - E5 - . .
            G5 . G5 . A#5 - . . | F5 . F5 . A#5 - . . | G5 - A5 - A#5 - . .  | C5 D5 E5 F5 G5 A5 A#5 .
            """, "xxxx ..xx vvxx")
        .Play(Instruments.Marimba, 0.34f, -0.51f, 4, Harmony.Arpeggio(Rush, "1 . 2 . 3 . 4 . 3 . 4 . 5 . 4 ."), "xxxx xxxx .xxx")
        .Play(Instruments.Bass, 0.46f, 0, 2, Harmony.Bass(Rush, "1 1 . 1 1 . 5 5"), "xxxx .xxx xxxx")
        .Play(Instruments.Drums, 0.5f, 0, 4, "k . a? . s . a? . k . k . s . a? a? k . a? . s . a? . k . k . s . s? s?", "xxxx x.xx .xxx")
        .Clip.Room(0.14f, 0.8f).Finish(-22);
}
