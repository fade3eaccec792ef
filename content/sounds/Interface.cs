/*
 * Makes the sounds of the windows, from a plain click to short jingles. Small sounds stack a few
 * voices and effects on a Clip at given seconds; the bigger rewards write their notes as patterns
 * for a Song and then treat its Clip in the same way. The chain ends in Finish, which sets the
 * loudness, and where there is an echo, Room and Mono come before it. AddCoin is the one shared
 * building block, used by both coin sounds. Where chance is used directly, the generator has a
 * fixed seed, so a sound comes out the same at each build.
 */
using static SoundKit.Bits;
using static SoundKit.Curves;

namespace SoundKit;

/// <summary>Buttons, coins, prizes and other sounds of windows.</summary>
static class Interface
{
    /// <summary>
    /// Holds methods, not clips: nothing is rendered until an entry is called, and each call builds
    /// a new clip.
    /// </summary>
    public static readonly (string, Func<Clip>)[] All =
    [
        ("click", Click),
        ("denied", Denied),
        ("coin", Coin),
        ("coin_burst", CoinBurst),
        ("diamond", Diamond),
        ("cups", Cups),
        ("card", Card),
        ("box_fly", BoxFly),
        ("box_open", BoxOpen),
        ("box_upgrade", BoxUpgrade),
        ("climb", Climb),
        ("reached", Reached),
        ("level_up", LevelUp),
        ("merge_start", MergeStart),
        ("repair_start", RepairStart),
        ("countdown", Countdown),
    ];

    /// <summary>
    /// The tone shoots up from 620 to 1400 Hz within 0.04 s and is gone by 0.11 s, just inside the
    /// clip of 0.12 s. Lengthen the clip along with the voice.
    /// </summary>
    static Clip Click() => new Clip(0.12f)
        .Add(0, new(Wave.Sine, Glide(620, 1400, 0.04f), Hit(0.09f, 0.001f), 0.11f) { Gain = 0.8f })
        .Add(0, Tick(2600, 0.045f, 1.2f))
        .Finish(-25);

    /// <summary>Two dull notes downwards: a head that is shaken.</summary>
    static Clip Denied() => new Clip(0.45f)
        .Add(0, new(Wave.Saw, Hold(262), Blow(0.11f, 0.005f, 0.05f), 0.12f) { Pass = Pass.Low, Cutoff = Hold(1400) })
        .Add(0.13f, new(Wave.Saw, Glide(208, 196, 0.2f), Blow(0.22f, 0.005f, 0.14f), 0.24f) { Pass = Pass.Low, Cutoff = Hold(1200) })
        .Add(0, Tick(1200, 0.05f, 0.5f))
        .Add(0.13f, Tick(900, 0.06f, 0.5f))
        .Finish(-21);

    /// <summary>
    /// The second tap starts at 0.05 s and rings for 0.6 s, so it ends at 0.65 s, inside the 0.7 s
    /// of the clip.
    /// </summary>
    static Clip Coin() => AddCoin(new Clip(0.7f), 0, 1175, 0.6f, 1).Finish(-23);

    /// <summary>
    /// Fourteen coins that climb the scale with a little disorder in time, pitch and strength.
    /// </summary>
    static Clip CoinBurst()
    {
        // Five notes to the octave without half steps, so coins that ring into each other don't
        // clash.
        string[] scale = ["D5", "E5", "G5", "A5", "B5", "D6", "E6", "G6"];
        var clip = new Clip(1.5f);
        // The seed fixes the whole burst. The arguments below draw from it in the order start,
        // note, strength; another order or an extra draw changes each coin after it.
        var random = new Random(4);
        // Starts lie 0.06 s apart plus up to 0.04 s, so the coins keep their order and the last
        // begins by 0.82 s. Each note is used about twice: i = 6 gives index 3 or 4, A5 or B5. The
        // highest index is 13 / 2 + 1 = 7, the last of the scale; Min guards it if the count is
        // raised.
        for (int i = 0; i < 14; i++)
            AddCoin(clip,
                i * 0.06f + random.Between(0, 0.04f),
                Song.Pitch(scale[Math.Min(i / 2 + random.Next(2), 7)]),
                0.3f,
                random.Between(0.4f, 0.8f));
        // The last coin is over by 0.82 + 0.05 + 0.3 = 1.17 s, which leaves the rest of the 1.5 s
        // to the echo.
        return clip.Room(0.12f, 0.6f).Mono().Finish(-21);
    }

    /// <summary>A small metal disc tapped twice, the second tap higher and ringing.</summary>
    static Clip AddCoin(Clip clip, float at, float pitch, float ring, float gain)
    {
        // The second tap is a fifth above the first: 1175 Hz is followed by 1762.5 Hz. Each tap is
        // a sine with a metallic start, a weaker overtone at 2.74 times its pitch that dies in
        // half the time, and a tick. The overtone is no whole multiple, which is what makes it
        // sound like metal and not like a string.
        foreach (var (start, tone, length) in new[] { (0f, pitch, 0.12f), (0.05f, pitch * 1.5f, ring) })
            clip
                .Add(at + start, new(Wave.Sine, Hold(tone), Hit(length), length)
                    { Gain = 0.5f * gain, MetalRatio = 3.52f, Metal = Hit(0.12f, 0.001f) })
                .Add(at + start, new(Wave.Sine, Hold(tone * 2.74f), Hit(length * 0.5f), length) { Gain = 0.18f * gain })
                .Add(at + start, Tick(6000, 0.03f, gain));
        // The voices went into the clip that was passed in; it is returned only so that Coin can
        // chain on. CoinBurst ignores the result.
        return clip;
    }

    /// <summary>Glass in place of metal: higher, with a shimmer of two close tones.</summary>
    static Clip Diamond() => new Clip(0.9f)
        .Add(0, new(Wave.Sine, Hold(1319), Hit(0.35f), 0.4f) { Gain = 0.5f })
        .Add(0, new(Wave.Sine, Hold(1327), Hit(0.35f), 0.4f) { Gain = 0.4f })
        .Add(0.07f, new(Wave.Sine, Hold(1976), Hit(0.7f), 0.75f) { Gain = 0.5f })
        .Add(0.07f, new(Wave.Sine, Hold(1988), Hit(0.7f), 0.75f) { Gain = 0.4f })
        .Add(0, Clank(2640, 3.1f, 0.4f, 0.12f))
        .Add(0.07f, Clank(3950, 2.9f, 0.5f, 0.12f))
        .Room(0.15f, 0.8f).Mono().Finish(-24);

    /// <summary>
    /// The notes start at 0, 0.075, 0.15 and 0.225 s, so the chord is complete halfway through the
    /// whoosh of 0.45 s.
    /// </summary>
    static Clip Cups() => new Clip(1.1f)
        .Notes(0, 0.075f, "C5 E5 A5 C6")
        .Add(0, Whoosh(500, 2200, 0.45f, 0.3f))
        .Room(0.12f, 0.6f).Mono().Finish(-21);

    /// <summary>
    /// The card lands at 0.07 s, before the whoosh of 0.1 s is over, so that flight and landing run
    /// together. The faint clank follows 0.01 s later.
    /// </summary>
    static Clip Card() => new Clip(0.3f)
        .Add(0, Whoosh(900, 3200, 0.1f, 0.6f))
        .Add(0.07f, Thump(330, 170, 0.12f))
        .Add(0.07f, Tick(2200, 0.03f, 0.7f))
        .Add(0.08f, Clank(1047, 3, 0.16f, 0.2f))
        .Finish(-22);

    /// <summary>
    /// The whoosh outlasts the tone by 0.1 s, so the flight ends in air and not on a note.
    /// </summary>
    static Clip BoxFly() => new Clip(0.75f)
        .Add(0, Whoosh(280, 1500, 0.6f))
        .Add(0, Slide(220, 520, 0.5f, 0.35f, Wave.Triangle))
        .Finish(-22);

    static Clip BoxOpen()
    {
        // 5 beats at 150 a minute last 2 s, and the tail adds 0.5 s. The number before each
        // pattern is its steps per beat, so four per beat need 20 steps and the bell's eight need
        // 40. The high note, the horn chord, the cymbal and the bell's run all fall on beat 2, at
        // 0.8 s: step 8 in the patterns of four, step 16 in the bell's. Move them together.
        var song = new Song(150, 5, tail: 0.5f)
            .Play(Instruments.Marimba, 0.7f, 0, 4, ". . . . C5 E5 G5 C6 E6! . . . . . . . . . . .")
            .Play(Instruments.Horn, 0.5f, 0, 4, ". . . . . . . . C5+E5+G5! - - - - - - - . . . .")
            .Play(Instruments.Bell, 0.3f, 0, 8, ". . . . . . . . . . . . . . . . G5 C6 E6 G6 C7 E7 . . . . . . . . . . . . . . . . . .")
            .Play(Instruments.Drums, 0.7f, 0, 4, "w . w . k . . . k+y . . . . . . . . . . .");
        return song.Clip.Add(0, Whoosh(400, 4000, 0.45f, 0.8f)).Room(0.25f, 1.2f).Mono().Finish(-18);
    }

    /// <summary>The chest turns into the best one: a run upwards, then a sparkle over a warm chord.</summary>
    static Clip BoxUpgrade()
    {
        // 6 beats of four steps make 24 steps in each pattern. The run takes two beats, the F
        // chord lands on step 8 and the G chord on step 12, at about 1.29 s, where the bell begins
        // to sparkle.
        var song = new Song(140, 6, tail: 0.8f)
            .Play(Instruments.Marimba, 0.6f, 0, 4, "C4 E4 G4 C5 E5 G5 C6 E6 F6! . . . G6! . . . . . . . . . . .")
            .Play(Instruments.Horn, 0.5f, 0, 4, ". . . . . . . . F4+A4+C5 - - . G4+B4+D5+G5! - - - - - - - - . . .")
            .Play(Instruments.Bell, 0.28f, 0, 4, ". . . . . . . . . . . . G6 D6 B5 G6 B6 D7 . . . . . .")
            .Play(Instruments.Drums, 0.6f, 0, 4, "s? s? s? s? s s s s k . . . k+y! . . . . . . . . . . .");
        return song.Clip.Room(0.25f, 1.3f).Mono().Finish(-18);
    }

    /// <summary>Steps of a cup road for one second, then a little more in case the road is long.</summary>
    static Clip Climb() => new Clip(1.6f).Notes(0, 0.1f, "C4 D4 E4 G4 A4 C5 D5 E5 G5 A5 C6").Finish(-25);

    /// <summary>
    /// Three quick notes at 0, 0.06 and 0.12 s; the rest of the second is for their ringing and the
    /// echo.
    /// </summary>
    static Clip Reached() => new Clip(1)
        .Notes(0, 0.06f, "G5 C6 G6")
        .Add(0, Tick(2500, 0.03f, 0.3f))
        .Room(0.15f, 0.8f).Mono().Finish(-21);

    static Clip LevelUp()
    {
        // At 150 beats a minute and four steps per beat, a step lasts 0.1 s. The accent of
        // marimba, horn and drums sits on step 5, one step after the beat, which gives it its
        // push; the bell answers from step 6.
        var song = new Song(150, 4, tail: 0.8f)
            .Play(Instruments.Marimba, 0.6f, 0, 4, "C5 E5 G5 C6 . E6! . . . . . . . . . .")
            .Play(Instruments.Horn, 0.45f, 0, 4, "C4+E4 . C4+E4 . . E4+G4+C5! - - - - - . . . . .")
            .Play(Instruments.Drums, 0.6f, 0, 4, "k . s . . k+s! . . . . . . . . . .")
            .Play(Instruments.Bell, 0.35f, 0, 4, ". . . . . . E6 G6 C7 . . . . . . .");
        return song.Clip.Room(0.2f, 1).Mono().Finish(-19);
    }

    /// <summary>
    /// The slide climbs two octaves from 196 to 784 Hz in 0.6 s. The last of the notes, G5, has the
    /// same 784 Hz and starts at 0.35 + 3 * 0.08 = 0.59 s, so slide and notes arrive together.
    /// </summary>
    static Clip MergeStart() => new Clip(1.3f)
        .Add(0, Whoosh(300, 2600, 0.7f, 0.6f))
        .Add(0, Slide(196, 784, 0.6f, 0.3f, Wave.Triangle))
        .Notes(0.35f, 0.08f, "G4 C5 E5 G5")
        .Room(0.15f, 0.8f).Mono().Finish(-20);

    /// <summary>A ratchet is wound up and the tools fall into place.</summary>
    static Clip RepairStart()
    {
        var clip = new Clip(0.95f);
        // Six clicks, 0.045 s apart, each higher than the last: the tick goes from 1500 to 2250 Hz
        // and the clank from 620 to 920 Hz. The last one starts at 0.225 s.
        for (int i = 0; i < 6; i++)
            clip
                .Add(i * 0.045f, Tick(1500 + i * 150, 0.025f, 0.6f, i + 1))
                .Add(i * 0.045f, Clank(620 + i * 60, 1.4f, 0.05f, 0.3f));
        // The tools fall at 0.33 s, about 0.1 s after the last click; that short pause separates
        // the winding from the fall.
        return clip
            .Add(0.33f, Clank(523, 2.7f, 0.45f, 0.6f))
            .Add(0.33f, Thump(220, 110, 0.2f))
            .Add(0.33f, Tick(2200, 0.04f, 0.5f))
            .Room(0.1f, 0.5f).Mono().Finish(-20);
    }

    /// <summary>
    /// The triangle an octave below the clank, 440 under 880 Hz, gives the short beep some body.
    /// </summary>
    static Clip Countdown() => new Clip(0.4f)
        .Add(0, Clank(880, 2, 0.3f, 0.8f))
        .Add(0, new(Wave.Triangle, Hold(440), Hit(0.3f), 0.32f) { Gain = 0.6f })
        .Finish(-21);
}
