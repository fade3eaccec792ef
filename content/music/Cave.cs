/*
 * Builds one slow looping song of 144 beats, three passes of a 12-bar score, in which Bell, String
 * and Bass are derived from one chord list and only the tune and the drums are written out.
 */
namespace SoundKit;

/// <summary>Under the ground: slow, with long echoes and dripping water.</summary>
static class Cave
{
    /// <summary>
    /// One chord a bar, 12 x 4 = 48 beats. The written Marimba tune follows these chords, so change
    /// both together; the closing E leads back to the first Am.
    /// </summary>
    const string Chords = "Am F C E Am F Dm E F G Am E";

    /// <summary>
    /// The drum line is 16 steps at 2 a beat, so its 8 beats fit six times into a pass.
    /// </summary>
    public static Clip Song01() => new Song(100, 144, loops: true)
        .Play(Instruments.Marimba, 0.6f, 0.17f, 2, """
            A4 . . E5 - . D5 C5   | A4 - . . C5 - . .   | G4 . . E5 - . D5 C5   | B4 - - . G#4 - . .
            A4 . C5 E5 - . A5 -   | F5 - E5 - C5 - . .  | D5 . F5 A5 - . F5 D5  | E5 - - . B4 - . .
            C5 . . A4 - . C5 D5   | D5 - . B4 - . D5 E5 | E5 - C5 - A4 - . .    | G#4 . B4 . E5 - - .
            """, "xxx .xx vvx")
        .Play(Instruments.Bell, 0.16f, -0.68f, 2, Harmony.Arpeggio(Chords, ". . . . . . 6 5"), "xxx xx. xxx")
        .Play(Instruments.String, 0.3f, 0.68f, 2, Harmony.Arpeggio(Chords, "1 - 2 - 3 - 2 -", 3), "xxx xxx .xx")
        .Play(Instruments.Bass, 0.46f, 0, 2, Harmony.Bass(Chords, "1 - - . . . 5 ."), "xxx .xx .xx")
        .Play(Instruments.Drums, 0.5f, 0.34f, 2, "k . . w? . . w? . . . t? . . . . a?", "xxx x.. .xx")
        .Clip.Room(0.32f, 1.8f).Finish(-22);
}
