/*
 * Defines sounds and songs as methods that return a finished Clip, and offers them by name in two
 * dictionaries. The dictionary of sounds also takes in the tables of Toys and Voices; a name that
 * occurs twice there makes the Dictionary constructor throw, so names must be unique across all of
 * them. Effects add voices to a Clip, shaped by curves for pitch, strength and filter, while
 * jingles and music write patterns for a Song and use its Clip. Scattered details come from a
 * Random with a fixed seed, so each build gives the same result. Finish closes each recipe and
 * sets its loudness.
 */
using static SoundKit.Curves;

namespace SoundKit;

/// <summary>Every sound and song of the game. Loudness: music -21, small things -25 to -20, big things -18 to -13.</summary>
public static class Recipes
{
    /// <summary>Short sounds; the game asks for them by these names.</summary>
    public static readonly IReadOnlyDictionary<string, Func<Clip>> All = new Dictionary<string, Func<Clip>>(
        [new("click", Click), new("coin", Coin), new("coin_burst", CoinBurst), new("box_open", BoxOpen), new("engine", Engine),
        new("crash", Crash), new("explosion", Explosion), new("shot", Shot), new("hit", Knock), new("splash", Splash),
        new("victory", Victory), new("defeat", Defeat), .. Toys.All, .. Voices.All]);

    /// <summary>Songs, in seamless loops; names are those of their assets.</summary>
    public static readonly IReadOnlyDictionary<string, Func<Clip>> Music = new Dictionary<string, Func<Clip>>
    {
        ["home01"] = MusicHome, ["battle01"] = MusicBattle,
    };

    // ---------------------------------------------------------------- buttons and rewards

    static Clip Click() => new Clip(0.12f)
        .Add(0, new(Wave.Sine, Glide(480, 1100, 0.04f), Hit(0.09f, 0.001f), 0.11f))
        .Add(0, new(Wave.Noise, Hold(1), Hit(0.01f, 0.0005f), 0.012f) { Gain = 0.3f, Pass = Pass.High, Cutoff = Hold(3000) })
        .Finish(-25);

    /// <summary>
    /// One coin at full gain: taps of 1175 and 1762.5 Hz, the second ending at 0.05 + 0.6 = 0.65 s.
    /// </summary>
    static Clip Coin() => AddCoin(new Clip(0.7f), 0, 1175, 0.6f, 1).Finish(-22);

    /// <summary>
    /// Sixteen coins that tumble upwards. Unlike a fixed grid, each start follows from the one
    /// before it plus a random gap.
    /// </summary>
    static Clip CoinBurst()
    {
        var clip = new Clip(1.5f);
        // Hz of D5, E5, G5, A5, B5, D6, E6 and G6: a scale without half steps, so overlapping
        // coins stay in tune with each other.
        float[] scale = [587, 659, 784, 880, 988, 1175, 1319, 1568];
        // Each round draws three times: the note, the strength, then the gap. Adding or moving a
        // draw changes all the coins that follow.
        var random = new Random(4);
        float at = 0;
        for (int i = 0; i < 16; i++)
        {
            // i / 2 climbs one note for every two coins and Next(2) adds 0 or 1. For i = 15 that
            // can be 7 + 1 = 8, past the end of the scale, so Min holds it at the last index, 7.
            // The strength lies from 0.5 up to 0.9.
            AddCoin(clip, at, scale[Math.Min(i / 2 + random.Next(2), scale.Length - 1)], 0.3f, 0.5f + 0.4f * random.NextSingle());
            // The gap is 0.035 to 0.085 s, 0.06 on average, so the last of the sixteen coins
            // starts at around 0.9 s.
            at += 0.035f + 0.05f * random.NextSingle();
        }
        return clip.Room(0.12f, 0.6f).Mono().Finish(-20);
    }

    /// <summary>A small metal disc tapped twice, the second tap higher and ringing.</summary>
    static Clip AddCoin(Clip clip, float at, float pitch, float ring, float gain)
    {
        // The first tap is short, 0.12 s, and the second, a fifth higher, starts 0.05 s later
        // while the first still sounds, so they are heard as one coin. Each tap has a quieter
        // overtone at 2.74 times its pitch, which fades faster than the tone itself.
        foreach (var (start, tone, length) in new[] { (0f, pitch, 0.12f), (0.05f, pitch * 1.5f, ring) })
            clip.Add(at + start, new(Wave.Sine, Hold(tone), Hit(length), length) { Gain = 0.5f * gain, MetalRatio = 3.52f, Metal = Hit(0.15f, 0.001f) })
                .Add(at + start, new(Wave.Sine, Hold(tone * 2.74f), Hit(length * 0.6f), length) { Gain = 0.25f * gain });
        // The same clip that came in, now with the coin added; CoinBurst relies on that and drops
        // the result.
        return clip;
    }

    static Clip BoxOpen()
    {
        // 5 beats at 150 a minute are 2 s, plus 0.5 s of tail. Marimba, horn and drums have 4
        // steps per beat and so 20 steps, the bell has 8 and so 40. The lid opens on beat 2, at
        // 0.8 s: that is step 8 for the first group and step 16 for the bell, and all four lines
        // meet there.
        var song = new Song(150, 5, tail: 0.5f)
            .Play(Instruments.Marimba, 0.7f, 0, 4, ". . . . C5 E5 G5 C6 E6! . . . . . . . . . . .")
            .Play(Instruments.Horn, 0.5f, 0, 4, ". . . . . . . . C5+E5+G5! - - - - - - - . . . .")
            .Play(Instruments.Bell, 0.35f, 0, 8, ". . . . . . . . . . . . . . . . G5 C6 E6 G6 C7 E7 G7 C8 . . . . . . . . . . . . . . . .")
            .Play(Instruments.Drums, 0.7f, 0, 4, "w . w . k . . . k+y . . . . . . . . . . .");
        // A rush of air before the opening: the noise swells until 0.3 s and is silent from 0.42
        // s, while its band rises from 400 to 4500 Hz. It is added before Room so that it shares
        // the echo of the music.
        return song.Clip
            .Add(0, new(Wave.Noise, Hold(1), Line((0, 0), (0.3f, 0.8f), (0.42f, 0)), 0.45f) { Pass = Pass.Band, Cutoff = Glide(400, 4500, 0.4f), Resonance = 1.5f })
            .Room(0.25f, 1.2f).Mono().Finish(-18);
    }

    // ---------------------------------------------------------------- battle

    /// <summary>One second, seamless; the game changes its speed from about 0.7 (idle) to 1.8 (full throttle).</summary>
    static Clip Engine() => new Clip(1, loops: true)
        .Add(0, new(Wave.Saw, Hold(120), Pulse(30, 0.8f), 1) { Gain = 0.8f, Pass = Pass.Band, Cutoff = Hold(330), Drive = 1, Steady = true })
        .Add(0, new(Wave.Triangle, Hold(60), Pulse(30, 0.5f), 1) { Gain = 0.5f, Steady = true })
        .Add(0, new(Wave.Square, Hold(180), Pulse(15, 1.5f), 1) { Gain = 0.4f, Pass = Pass.Band, Cutoff = Hold(700), Steady = true })
        .Add(0, new(Wave.Noise, Hold(1), Pulse(30, 4), 1) { Gain = 0.9f, Pass = Pass.Band, Cutoff = Hold(1300), Resonance = 1.5f, Steady = true })
        .Finish(-26);

    /// <summary>
    /// A blow in three layers, a falling thud, noise that grows dull and a metallic ring, followed
    /// by rattling parts.
    /// </summary>
    static Clip Crash()
    {
        // The three layers start together at 0 to be heard as one impact. The filter on the noise
        // closes from 6000 to 700 Hz within 0.3 s, so the sharp edge is only at the start.
        var clip = new Clip(1.1f)
            .Add(0, new(Wave.Sine, Glide(210, 60, 0.15f), Hit(0.6f, 0.001f), 0.5f) { Gain = 1.1f, Drive = 1 })
            .Add(0, new(Wave.Noise, Hold(1), Hit(0.7f, 0.001f), 0.7f) { Gain = 0.7f, Pass = Pass.Low, Cutoff = Glide(6000, 700, 0.3f) })
            .Add(0, new(Wave.Sine, Hold(340), Hit(0.8f, 0.001f), 0.8f) { Gain = 0.5f, MetalRatio = 2.71f, Metal = Hit(0.8f, 0.001f) });
        var random = new Random(9);
        for (int i = 0; i < 7; i++)                                      // loose parts rattle on the ground
        {
            // The parts are 0.08 s apart plus up to 0.05 s, so they stay in order; the first comes
            // from 0.15 s, the last before 0.68 s.
            float at = 0.15f + i * 0.08f + random.NextSingle() * 0.05f;
            // The strength falls with time: 0.22 * (1.1 - 0.15) is about 0.21 for the earliest
            // part, 0.22 * (1.1 - 0.68) about 0.09 for the latest. It would turn negative after
            // 1.1 s, so later parts need another constant. The pitch is anywhere from 700 to 2200
            // Hz.
            clip.Add(at, new(Wave.Sine, Hold(700 + random.NextSingle() * 1500), Hit(0.12f, 0.0005f), 0.12f)
                { Gain = 0.22f * (1.1f - at), MetalRatio = 1.83f, Metal = Hit(0.08f, 0.0005f) });
        }
        return clip.Room(0.12f, 0.5f).Mono().Finish(-15);
    }

    /// <summary>
    /// The loudest target in this class, -13. A deep boom, a long rumble and a very short crack
    /// start together, then bits crackle down.
    /// </summary>
    static Clip Explosion()
    {
        // The boom sinks from 160 to 38 Hz. The rumble lasts nearly the whole clip and loses its
        // brightness as the filter closes from 6500 to 260 Hz within a second; the crack keeps
        // only what is above 2500 Hz and is over in 0.08 s.
        var clip = new Clip(2)
            .Add(0, new(Wave.Sine, Glide(160, 38, 0.7f), Hit(1.8f, 0.002f), 1.4f) { Gain = 1.1f, Drive = 2 })
            .Add(0, new(Wave.Noise, Hold(1), Hit(2.4f, 0.002f), 1.9f) { Gain = 1.2f, Pass = Pass.Low, Cutoff = Glide(6500, 260, 1), Drive = 1.5f })
            .Add(0, new(Wave.Noise, Hold(1), Hit(0.08f, 0.0005f), 0.08f) { Gain = 0.8f, Pass = Pass.High, Cutoff = Hold(2500), Seed = 2 });
        var random = new Random(2);
        for (int i = 0; i < 14; i++)                                     // crackle of falling bits
        {
            // Starts are drawn freely between 0.25 and 1.45 s, so bits may overlap or come out of
            // order, unlike the evenly spaced parts in Crash.
            float at = 0.25f + random.NextSingle() * 1.2f;
            // The fading strength is 0.5 * (1.6 - at), from 0.675 at 0.25 s to 0.075 at 1.45 s;
            // 1.6 has to stay above the latest start. The seeds run from 5 to 18, one for each
            // bit, so that the crackle isn't one burst of noise repeated.
            clip.Add(at, new(Wave.Noise, Hold(1), Hit(0.05f, 0.001f), 0.05f)
                { Gain = 0.5f * (1.6f - at), Pass = Pass.Band, Cutoff = Hold(700 + random.NextSingle() * 2500), Seed = i + 5 });
        }
        return clip.Room(0.2f, 1.2f).Mono().Finish(-13);
    }

    /// <summary>
    /// Zap, hiss and thump all fall in pitch or brightness within 0.07 to 0.12 s, which makes them
    /// one shot and not three sounds. There is no Room here, so the shot stays dry and short.
    /// </summary>
    static Clip Shot() => new Clip(0.35f)
        .Add(0, new(Wave.Square, Glide(950, 130, 0.09f), Hit(0.2f, 0.001f), 0.18f) { Gain = 0.5f, Pass = Pass.Low, Cutoff = Hold(3500) })
        .Add(0, new(Wave.Noise, Hold(1), Hit(0.28f, 0.0005f), 0.28f) { Gain = 0.7f, Pass = Pass.Band, Cutoff = Glide(3200, 600, 0.12f), Drive = 1 })
        .Add(0, new(Wave.Sine, Glide(260, 85, 0.07f), Hit(0.2f, 0.001f), 0.2f) { Gain = 0.7f })
        .Finish(-20);

    /// <summary>
    /// The table offers this as "hit". A method named Hit in this class would hide the curve Hit
    /// that comes in through the static using, and the recipes here that call it would no longer
    /// compile.
    /// </summary>
    static Clip Knock() => new Clip(0.3f)
        .Add(0, new(Wave.Sine, Glide(470, 240, 0.08f), Hit(0.28f, 0.001f), 0.28f) { Gain = 0.9f, MetalRatio = 1.41f, Metal = Hit(0.1f, 0.0005f) })
        .Add(0, new(Wave.Noise, Hold(1), Hit(0.07f, 0.0005f), 0.07f) { Gain = 0.7f, Pass = Pass.Band, Cutoff = Hold(1800) })
        .Finish(-20);

    /// <summary>
    /// A body plunges in, water rushes up and falls back, and bubbles follow.
    /// </summary>
    static Clip Splash()
    {
        // The noise has two swells: full at 0.02 s for the impact, down to half at 0.12 s, up
        // again to 0.65 at 0.28 s for the water thrown up, and out at 0.9 s. Its band opens to
        // 2300 Hz near that second swell, at 0.25 s, so change both lines together.
        var clip = new Clip(1.3f)
            .Add(0, new(Wave.Sine, Glide(300, 100, 0.12f), Hit(0.4f, 0.002f), 0.3f) { Gain = 0.9f })
            .Add(0, new(Wave.Noise, Hold(1), Line((0, 0), (0.02f, 1), (0.12f, 0.5f), (0.28f, 0.65f), (0.9f, 0)), 0.9f)
                { Gain = 1.1f, Pass = Pass.Band, Cutoff = Line((0, 500), (0.25f, 2300), (0.9f, 800)), Resonance = 0.6f });
        var random = new Random(6);
        for (int i = 0; i < 14; i++)                                     // drops and bubbles: short tones that rise
        {
            // The random part, under 0.04 s, is smaller than the spacing of 0.055 s, so the drops
            // keep their order. The last starts by about 1 s and lasts 0.08 s, which leaves time
            // for the echo in the 1.3 s of the clip.
            float at = 0.25f + i * 0.055f + random.NextSingle() * 0.04f, pitch = 350 + random.NextSingle() * 700;
            // Each drop rises to 2.1 times its pitch, a little over an octave: 700 Hz goes to 1470
            // Hz in 0.05 s. Its strength sinks from 0.575 for a start at 0.25 s to about 0.2 at 1
            // s.
            clip.Add(at, new(Wave.Sine, Glide(pitch, pitch * 2.1f, 0.05f), Hit(0.1f, 0.004f), 0.08f) { Gain = 0.5f * (1.4f - at) });
        }
        return clip.Room(0.1f, 0.5f).Mono().Finish(-18);
    }

    // ---------------------------------------------------------------- jingles

    static Clip Victory() => new Song(160, 8, tail: 1.3f)
        .Play(Instruments.Horn, 0.55f, -0.2f, 2, "G4 G4 C5 - E5 - G5 - | E5 - G5! - - - - -")
        .Play(Instruments.Horn, 0.4f, 0.2f, 2, "E4 E4 G4 - C5 - E5 - | C5 - C5+E5! - - - - -")
        .Play(Instruments.Bass, 0.6f, 0, 2, "C3 . C3 . G2 . G2 . | G2 . C3! - - - - -")
        .Play(Instruments.Marimba, 0.5f, 0.3f, 4, ". . . . C5 . E5 . G5 . C6 . G5 . C6 . | . . . . G5 A5 B5 C6 D6 E6 F6 G6 C7! . . .")
        .Play(Instruments.Bell, 0.3f, -0.3f, 2, ". . . . . . . . | . . C6+E6+G6 . . . C7 .")
        .Play(Instruments.Drums, 0.7f, 0, 4, "k . s? s? k . . . s . . . k . s s | s s s s k+y! . . . . . . . k+s . . .")
        .Clip.Room(0.25f, 1.3f).Finish(-18);

    /// <summary>Four sinking notes on a muted horn, the last one wobbling, and a drop.</summary>
    static Clip Defeat()
    {
        // An instrument made for this jingle alone. It has the shape that Play expects of one,
        // taking a note's name, pitch, length and strength and giving back samples; the name isn't
        // needed here.
        static float[] Muted(string name, float pitch, float length, float strength)
        {
            // The last note is known by its length alone. At 132 beats a minute and two steps per
            // beat a step lasts about 0.23 s, so the first three notes hold two steps, about 0.45
            // s, and the last holds seven, about 1.6 s. A new tempo or rhythm must keep 0.8 s
            // between the two.
            bool last = length > 0.8f;
            // The last note sinks by 8 percent, about one and a half half steps, with a wide
            // vibrato of 0.03. The others slip only from 2 percent above their pitch to 2 percent
            // below, with hardly any vibrato.
            Curve tone = (last ? Glide(pitch, pitch * 0.92f, length) : Glide(pitch * 1.02f, pitch * 0.98f, length)).Vibrato(last ? 0.03f : 0.004f, 6, 0.1f);
            // The filter opens from 350 to 1900 Hz and closes again to 600 Hz by 0.4 s, like a
            // hand moved off a mute and back. Render is needed because an instrument hands over
            // samples, not a Voice.
            return new Voice(Wave.Saw, tone, Blow(length, 0.03f, 0.1f), length)
                { Gain = strength, Pass = Pass.Low, Cutoff = Line((0, 350), (0.12f, 1900), (0.4f, 600)), Resonance = 2.5f }.Render();
        }
        // The bass moves in the rhythm of the horn, an octave and a fifth below each note, so
        // change both lines together. The drum t fills the rest before the second, third and
        // fourth notes. The drop is the harsh C3+F#3 with a kick on the very last step.
        return new Song(132, 8, tail: 0.8f)
            .Play(Muted, 0.6f, 0, 2, "D#4 - . D4 - . C#4 - | . C4 - - - - - -")
            .Play(Instruments.Bass, 0.5f, 0, 2, "G#2 - . G2 - . F#2 - | . F2 - - - - - -")
            .Play(Instruments.Marimba, 0.5f, 0, 2, ". . . . . . . . | . . . . . . . C3+F#3")
            .Play(Instruments.Drums, 0.6f, 0, 2, ". . t . . t . . | t . . . . . . k")
            .Clip.Room(0.2f, 1).Finish(-19);
    }

    // ---------------------------------------------------------------- music: both loops are exactly 30 seconds

    static readonly Dictionary<string, string> Chords = new()
    {
        ["C"] = "G4+C4+E4+C5", ["G"] = "G4+D4+G4+B4", ["Am"] = "A4+C4+E4+A4", ["F"] = "A4+C4+F4+A4",
        ["Em"] = "G4+B3+E4+B4", ["D"] = "A4+D4+F#4+A4", ["B"] = "F#4+B3+D#4+B4",
    };

    /// <summary>One chord per bar in the rhythm of the pattern, where x is a stroke and - holds it.</summary>
    static string Strum(string chords, string pattern) =>
        string.Join(" ", chords.Split(' ').Select(c => pattern.Replace("x", Chords[c])));

    /// <summary>
    /// 64 beats at 128 a minute are exactly 30 s. With two steps per beat that is 16 bars of 8
    /// steps, where the signs | only mark the bars; the drum line is written as just two bars.
    /// Strum makes a bar from each of its 16 chords: for C, "x?" becomes "G4+C4+E4+C5?", so marks
    /// after x stay with the chord. A chord missing from Chords throws when the song is built. A
    /// change of tempo needs another number of beats to keep the 30 s.
    /// </summary>
    static Clip MusicHome() => new Song(128, 64, loops: true) { Swing = 0.25f }
        .Play(Instruments.Marimba, 0.55f, 0.15f, 2, """
            E5 . G5 . C6! . G5 .  | D5 . G5 . B5! - G5 .  | E5 . A5 . C6! . A5 .  | F5 E5 F5 A5 G5 - . .
            E5 . G5 . C6! . G5 .  | D5 . G5 . B5! . D6 .  | C6 . A5 . F5 . A5 .   | G5! - . G5 C6 - . .
            A5! - . E5 C6 - B5 A5 | G5! - . E5 B5 - . .   | A5! - . F5 C6 - A5 F5 | G5! - . E5 G5 - . .
            F5 A5 C6! . A5 . C6 . | G5 B5 D6! . B5 . D6 . | E6! . C6 . G5 . E5 .  | D5 E5 F5 G5 A5 B5 . .
            """)
        .Play(Instruments.String, 0.34f, -0.45f, 2, Strum("C G Am F C G F C Am Em F C F G C G", ". x - x . x - x?"))
        .Play(Instruments.Bass, 0.32f, 0, 2, """
            C3 - . . G2 - . G2 | G2 - . . D3 - . D3 | A2 - . . E3 - . E3 | F2 - . . C3 - A2 B2
            C3 - . . G2 - . G2 | G2 - . . D3 - . D3 | F2 - . . C3 - . C3 | C3 - . . G2 - A2 B2
            A2 - . . E3 - . E3 | E2 - . . B2 - . B2 | F2 - . . C3 - . C3 | C3 - . . G2 - C3 E3
            F2 - . . C3 - . C3 | G2 - . . D3 - . D3 | C3 - . . G2 - . G2 | G2 - . . G2 A2 B2 .
            """)
        .Play(Instruments.Bell, 0.22f, 0.5f, 2, """
            . . . . . . . . | . . . . . . . . | . . . . . . . . | . . . . . . C6 E6
            . . . . . . . . | . . . . . . . . | . . . . . . . . | . . . . . . E6 G6
            . . . . . . E6 . | . . . . . . D6 . | . . . . . . C6 . | . . . . . . G6 E6
            . . . . . . . . | . . . . . . . . | . . . . . . . . | . . . . . . G6 .
            """)
        .Play(Instruments.Drums, 0.6f, 0, 2, "k a? a a? c a? a a? | k a? a k? c a? a w?")
        .Clip.Room(0.12f, 0.7f).Finish(-21);

    /// <summary>
    /// 80 beats at 160 a minute are 30 s, or 20 bars: 8 steps each for twang, horn and bass, 16 for
    /// marimba and drums. Bars 1 to 4 set the riff, 5 to 8 add held horn notes, 9 to 16 carry the
    /// melody, and 17 to 20 are stops. In the stops the accents of twang, bass and drums coincide:
    /// drum steps 0, 6 and 12 are steps 0, 3 and 6 of the others. The last bar climbs by half steps
    /// from B to D#, which leads back into the E of bar 1.
    /// </summary>
    static Clip MusicBattle() => new Song(160, 80, loops: true)
        .Play(Instruments.Twang, 0.46f, -0.35f, 2, """
            E4! . E4 G4 . E4 A4 . | G4! . E4 D4 . E4 . .  | C4! . C4 E4 . C4 G4 .  | D4! . D4 F#4 . A4 . .
            E4! . E4 G4 . E4 A4 . | B4! . A4 G4 . E4 . .  | C4! . E4 G4 . E4 C4 .  | B3! . D#4 F#4 . B4 . .
            G4 . D4 . G4 . D4 .   | F#4 . D4 . F#4 . D4 . | E4 . B3 . E4 . B3 .    | E4 . C4 . E4 . G4 .
            G4 . D4 . G4 . D4 .   | F#4 . D4 . F#4 . D4 . | E4 . C4 . E4 . G4 .    | D#4 . F#4 . B4 . A4 F#4
            E4! . . E4! . . E4! . | . E4! . . G4! . A4! . | E4! . . E4! . . D4! .  | B3! C4 C#4 D4 D#4 - . .
            """)
        .Play(Instruments.Horn, 0.36f, 0.2f, 2, """
            . . . . . . . .       | . . . . . . . .       | . . . . . . . .        | . . . . . . . .
            E5 - - . . . . .      | D5 - - . . . . .      | C5 - - - . . . .       | B4 - - - . . . .
            B4 - - D5 G5! - - .   | F#5 - E5 D5 A4 - - .  | B4 - - E5 G5! - - .    | E5 - D5 C5 G4 - - .
            B4 - - D5 G5! - - A5  | A5 - G5 F#5 D5 - - .  | E5 - G5 - C6! - B5 A5  | B5! - - - D#5 - F#5 -
            E5! - . . . . . .     | . . . . . . . .       | E5! - . . . . . .      | F#5! - - - - - . .
            """)
        .Play(Instruments.Bass, 0.3f, 0, 2, """
            E2! E2 E2 E2 E2 E2 G2 A2 | E2! E2 E2 E2 E2 E2 D3 B2   | C3! C3 C3 C3 C3 C3 G2 C3 | D3! D3 D3 D3 D3 D3 A2 D3
            E2! E2 E2 E2 E2 E2 G2 A2 | E2! E2 E2 E2 E2 E2 D3 B2   | C3! C3 C3 C3 C3 C3 G2 C3 | B2! B2 B2 B2 B2 B2 F#2 B2
            G2! G2 G2 G2 D3 D3 G2 G2 | D3! D3 D3 D3 A2 A2 D3 D3   | E2! E2 E2 E2 B2 B2 E2 E2 | C3! C3 C3 C3 G2 G2 C3 C3
            G2! G2 G2 G2 D3 D3 G2 G2 | D3! D3 D3 D3 A2 A2 D3 D3   | C3! C3 C3 C3 G2 G2 C3 C3 | B2! B2 B2 B2 F#2 F#2 B2 B2
            E2! . . E2! . . E2! .    | . E2! . . G2! . A2! .      | E2! . . E2! . . D3! .    | B2! C3 C#3 D3 D#3 - . .
            """)
        .Play(Instruments.Marimba, 0.3f, 0.5f, 4, """
            . . . . . . . . . . . . . . . .                | . . . . . . . . . . . . B5 G5 E5 B4  | . . . . . . . . . . . . . . . .                | . . . . . . . . A5 F#5 D5 A4 . . . .
            E5 . B4 . E5 . G5 . E5 . B4 . E5 . G5 .        | D5 . B4 . D5 . G5 . D5 . B4 . D5 . G5 . | C5 . G4 . C5 . E5 . C5 . G4 . C5 . E5 .     | B4 . F#4 . B4 . D#5 . B4 . D#5 . F#5 . B5 .
            G5 . . G5 . . G5 . . . . . . . . .             | F#5 . . F#5 . . F#5 . . . . . . . . . | G5 . . G5 . . G5 . . . . . . . . .             | E5 . . E5 . . E5 . . . . . . . . .
            G5 . . G5 . . G5 . . . . . . . . .             | F#5 . . F#5 . . F#5 . . . . . . . . . | E5 . . E5 . . E5 . . . . . . . . .             | D#5 . F#5 . B5 . D#6 . B5 . F#5 . D#5 . B4 .
            E5 G5 B5 E6 . . . . . . . . . . . .            | . . . . . . . . . . . . . . . .       | E5 G5 B5 E6 . . . . . . . . . . . .            | . . . . . . . . . . . . B4 C5 C#5 D5
            """)
        .Play(Instruments.Drums, 0.62f, 0, 4, Times(3, "k . h . s . h k . k h . s . h .") + "k . h . s . h k s . s . s s s s "
            + "k+y . h . s . h k . k h . s . h . " + Times(2, "k . h . s . h k . k h . s . h .") + "k . h . s . h k s . s . s s s s "
            + "k+y . h . s . h k . k h . s . h . " + Times(6, "k . h . s . h k . k h . s . h .") + "k . h . s . h k s . s . s s t t "
            + "k+y! . t? . t? . k+s! . t? . t? . k+s! . t? . | t? . k+s! . t? . t? . k+s! . t? . k+s! . t? . "
            + "k+y! . t? . t? . k+s! . t? . t? . k+s! . t? . | s s s s s s s s s! s s s s! s s s")
        .Clip.Room(0.1f, 0.6f).Finish(-22);

    /// <summary>
    /// Each repeat ends in a blank, the last one too, so that whatever is joined on behind it
    /// starts a new step: Times(2, "k .") gives "k . k . ". Literals that go before another piece
    /// in MusicBattle end in a blank for the same reason; without it two steps would merge into one
    /// and the drums would shift against the other lines.
    /// </summary>
    static string Times(int n, string bar) => string.Concat(Enumerable.Repeat(bar + " ", n));
}
