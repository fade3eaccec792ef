namespace SoundKit;

/// <summary>Where soldiers are merged: a music box that dreams, and the same harmonies in a rush while it happens.</summary>
static class Merge
{
    const string Dream = "F Dm A# C F Dm Gm C A# C F C", Rush = "F F Dm Dm A# A# C C F Dm A# C Gm A# C C";

    public static Clip Waiting() => new Song(96, 48, loops: true)
        .Play(Instruments.Marimba, 0.5f, 0.1f, 2, """
            C5 - A4 C5 F5 - - .  | D5 - A4 D5 F5 - - .  | D5 - F5 - A#5 - A5 -  | G5 - - . E5 - . .
            A5 - F5 - C5 - . .   | A5 - F5 - D5 - . .   | A#5 - A5 G5 D5 - . .  | G5 - E5 - C5 - . .
            F5 - D5 F5 A#5 - - . | G5 - E5 G5 C6 - - .  | A5 - G5 F5 C5 - . .   | E5 - G5 - - . . .
            """)
        .Play(Instruments.String, 0.34f, -0.35f, 2, Harmony.Arpeggio(Dream, "1 2 3 4 3 2 3 2", 3))
        .Play(Instruments.Bell, 0.13f, 0.45f, 2, Harmony.Arpeggio(Dream, ". . . . 5 . 6 ."))
        .Play(Instruments.Bass, 0.3f, 0, 2, Harmony.Bass(Dream, "1 - - - 5 - - ."))
        .Play(Instruments.Drums, 0.4f, 0, 2, "k? a? a? a? c? a? a? a?")
        .Clip.Room(0.22f, 1.2f).Finish(-22);

    public static Clip Running() => new Song(140, 64, loops: true)
        .Play(Instruments.Horn, 0.34f, 0.15f, 2, """
            F4 - . A4 - . C5 -  | - . . C5 F5 - . .  | D4 - . F4 - . A4 -    | - . . A4 D5 - . .
            A#4 - . D5 - . F5 - | - . . F5 A#5 - . . | G5 - . E5 - . C5 -    | - . . D5 E5 - . .
            F5 . F5 . A5 - . .  | F5 . F5 . A5 - . . | F5 . F5 . A#5 - A5 -  | G5 - - - E5 - . .
            G5 . G5 . A#5 - . . | F5 . F5 . A#5 - . . | G5 - A5 - A#5 - . .  | C5 D5 E5 F5 G5 A5 A#5 .
            """)
        .Play(Instruments.Marimba, 0.34f, -0.3f, 4, Harmony.Arpeggio(Rush, "1 . 2 . 3 . 4 . 3 . 4 . 5 . 4 ."))
        .Play(Instruments.Bass, 0.34f, 0, 2, Harmony.Bass(Rush, "1 1 . 1 1 . 5 5"))
        .Play(Instruments.Drums, 0.5f, 0, 4, "k . a? . s . a? . k . k . s . a? a? k . a? . s . a? . k . k . s . s? s?")
        .Clip.Room(0.14f, 0.8f).Finish(-22);
}
