/*
 * Builds three looping songs that share one scheme: a hand-written tune over accompaniment which
 * Harmony derives from a chord list, one chord a bar. The score is played three times, so the
 * length given to Song is chords x 4 x 3 beats. Only the idle song sets Swing.
 */
namespace SoundKit;

/// <summary>The workshop: a lazy blues while nobody works, hammers in time during a repair, and a mad gallop when it is sped up.</summary>
static class Workshop
{
    /// <summary>
    /// A twelve-bar blues in G: 12 x 4 = 48 beats, three times 144. The tune moves with the chords,
    /// so its figure G4 A#4 B4 returns as C5 D#5 E5 when bar 5 turns to C.
    /// </summary>
    public static Clip Waiting() => new Song(108, 144, loops: true) { Swing = 0.3f }
        .Play(Instruments.Twang, 0.4f, 0.34f, 2, """
            G4 . A#4 B4 - . D5 .  | . . D5 . B4 G4 . . | G4 . A#4 B4 - . D5 E5 | D5 - . B4 G4 - . .
            C5 . D#5 E5 - . G5 .  | . . G5 . E5 C5 . . | G4 . A#4 B4 - . D5 .  | B4 - . G4 . D4 E4 .
            A4 . D5 . F#5 - . D5  | G4 . C5 . E5 - . C5 | B4 . D5 . B4 G4 . .   | A4 - . F#4 . D4 F#4 .
            """, "xxx .xx vvx")
        .Play(Instruments.String, 0.3f, -0.68f, 2, Harmony.Strum(Blues, ". . x - . . x? ."), "xxx xx. xxx")
        .Play(Instruments.Bass, 0.49f, 0, 2, Harmony.Bass(Blues, "1 - 3 - 5 - 6 -"), "xxx xxx .xx")
        .Play(Instruments.Drums, 0.45f, 0, 2, "k a? c? a? k a? c? h?", "xxx x.x .xx")
        .Clip.Room(0.14f, 0.7f).Finish(-22);

    /// <summary>
    /// Blues has 12 chords, Busy 16 and Mad 20, for 144, 192 and 240 beats. Adding or dropping a
    /// chord means changing the tune, the length and the arrangement strings of its song as well.
    /// Being constants, they can be used above this line.
    /// </summary>
    const string Blues = "G G G G C C G G D C G D", Busy = "G G C D G Em C D C G C G Em C D D", Mad = "C C G G G G C C Am Am E E Am Am E E F C G C";

    /// <summary>
    /// The drum pattern is 16 steps at 2 a beat, so it spans two bars and fits eight times into the
    /// 64-beat pass.
    /// </summary>
    public static Clip Repairing() => new Song(132, 192, loops: true)
        .Play(Instruments.Marimba, 0.5f, 0.34f, 2, """
            G4 G4 . B4 . D5 - .  | B4 B4 . D5 . G5 - .  | E5 . C5 . E5 . G5 .    | F#5 . D5 . A4 - . .
            G4 G4 . B4 . D5 - .  | B4 B4 . E5 . G5 - .  | E5 . G5 . E5 . C5 .    | D5 - F#5 - A5 - . .
            G5 - E5 . C5 . E5 .  | D5 - B4 . G4 . B4 .  | G5 - E5 . C5 . E5 .    | D5 - . . B4 - . .
            E5 . E5 G5 - . B5 .  | G5 . E5 . C5 - . .   | F#5 . F#5 A5 - . F#5 . | D5 E5 F#5 G5 A5 - . .
            """, "xxxx ..xx vvxx")
        .Play(Instruments.Twang, 0.28f, -0.68f, 2, Harmony.Arpeggio(Busy, "1 . 1 3 . 1 2 .", 3), "xxxx xxxx .xxx")
        .Play(Instruments.Bass, 0.46f, 0, 2, Harmony.Bass(Busy, "1 . 1 . 5 . 1 5"), "xxxx x.xx xxxx")
        .Play(Instruments.Drums, 0.5f, 0, 2, "k a? s+n? a? k k s n? k a? s+n? a? k n? s n?", "xxxx xx.x xxxx")
        .Clip.Room(0.12f, 0.6f).Finish(-22);

    /// <summary>
    /// Mad keeps each chord for two bars up to bar 16 and then changes in every bar, so the harmony
    /// hurries towards the seam. The tune has G#5 where the chord is E and must keep to these bars.
    /// </summary>
    public static Clip SpedUp() => new Song(176, 240, loops: true)
        .Play(Instruments.Marimba, 0.5f, 0.26f, 2, """
            C5 E5 G5 E5 C5 E5 G5 E5 | C6! - G5 - E5 - C5 -    | B4 D5 G5 D5 B4 D5 G5 D5 | B5! - G5 - D5 - B4 -
            D5 G5 B5 G5 D5 G5 B5 G5 | A5 G5 F#5 G5 D5 - . .   | E5 G5 C6 G5 E5 G5 C6 G5 | C6! . C6 . C6 - . .
            A5 . A5 . C6 B5 A5 .    | E5 . E5 . A5 G5 E5 .    | G#5 . G#5 . B5 A5 G#5 . | E5 . E5 . G#5 F#5 E5 .
            A5 . A5 . C6 B5 A5 .    | E6! - C6 - A5 - E5 -    | B5 A5 G#5 F#5 E5 F#5 G#5 A5 | B5! . B5 . B5 - . .
            A5 C6 A5 F5 A5 C6 A5 F5 | G5 C6 G5 E5 G5 C6 G5 E5 | D5 E5 F5 G5 A5 B5 A5 G5 | C6! . G5 . C5 - . .
            """, "xxxxx vv.xx vvxxx")
        .Play(Instruments.String, 0.32f, -0.68f, 2, Harmony.Strum(Mad, ". x . x . x . x"), "xxxxx xxx.x .xxxx")
        .Play(Instruments.Bass, 0.46f, 0, 2, Harmony.Bass(Mad, "1 . 5 . 1 . 5 ."), "xxxxx .xxxx xxxxx")
        .Play(Instruments.Drums, 0.5f, 0, 2, "k s? k s? k s? k s+n?", "xxxxx x..xx xxxxx")
        .Clip.Room(0.1f, 0.5f).Finish(-22);
}
