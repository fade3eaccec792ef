using static SoundKit.Bits;
using static SoundKit.Curves;

namespace SoundKit;

/// <summary>Longer pieces that go with an animation or close a match.</summary>
static class Shows
{
    public static readonly (string, Func<Clip>)[] All =
    [
        ("victory", Victory), ("defeat", Defeat), ("speed_up", SpeedUp),
        // The names of these four stand in the code: entrance and draw of the duck master's two shows.
        ("yadashi1", () => Entrance("C4 . E4 G4 . E4 C5! . . G4 A4 B4 C5! - . .", "hu0 ha~5/7")), ("yadashi2", () => Draw("C", "F", "G")),
        ("yadashi3", () => Entrance("A3 . C4 E4 . C4 A4! . . E4 G4 G#4 A4! - . .", "wa0 wa4 wa~7/0")), ("yadashi4", () => Draw("Am", "Dm", "E")),
    ];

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
        static float[] Muted(string name, float pitch, float length, float strength)
        {
            bool last = length > 0.8f;
            Curve tone = (last ? Glide(pitch, pitch * 0.92f, length) : Glide(pitch * 1.02f, pitch * 0.98f, length)).Vibrato(last ? 0.03f : 0.004f, 6, 0.1f);
            return new Voice(Wave.Saw, tone, Blow(length, 0.03f, 0.1f), length)
                { Gain = strength, Pass = Pass.Low, Cutoff = Line((0, 350), (0.12f, 1900), (0.4f, 600)), Resonance = 2.5f }.Render();
        }
        return new Song(132, 8, tail: 0.8f)
            .Play(Muted, 0.6f, 0, 2, "D#4 - . D4 - . C#4 - | . C4 - - - - - -")
            .Play(Instruments.Bass, 0.5f, 0, 2, "G#2 - . G2 - . F#2 - | . F2 - - - - - -")
            .Play(Instruments.Marimba, 0.5f, 0, 2, ". . . . . . . . | . . . . . . . C3+F#3")
            .Play(Instruments.Drums, 0.6f, 0, 2, ". . t . . t . . | t . . . . . . k")
            .Clip.Room(0.2f, 1).Finish(-19);
    }

    /// <summary>Five seconds of blows on a chest, ever higher and denser; the game plays it faster the faster the player taps.</summary>
    static Clip SpeedUp()
    {
        var clip = new Clip(5.2f);
        float at = 0;
        for (int i = 0; at < 4.7f; i++)
        {
            float part = at / 4.7f;
            clip.Add(at, Thump(150 + 90 * part, 80, 0.2f)).Add(at, Clank(300 + 260 * part, 1.41f, 0.14f, 0.5f)).Add(at, Tick(1400 + 800 * part, 0.04f, 0.6f, i + 1));
            if (i % 4 == 3) clip.Add(at, Clank(784 * MathF.Pow(2, MathF.Round(part * 12) / 12), 3, 0.3f, 0.25f));
            at += 0.24f - 0.1f * part;
        }
        return clip.Room(0.12f, 0.6f).Mono().Finish(-21);
    }

    static Clip Entrance(string tune, string call)
    {
        var song = new Song(150, 8, tail: 0.6f)
            .Play(Instruments.Twang, 0.5f, 0, 2, tune)
            .Play(Instruments.Marimba, 0.35f, 0, 2, tune)
            .Play(Instruments.Drums, 0.6f, 0, 2, "k . s . k k s . k . s . k+y! . . .");
        // A duck with a big beak: the voice comes in after the last note.
        return song.Clip.Add(2.55f, new Speaker(290, 0.8f, 0.13f) { Rough = 0.8f }.Say(call), 0.8f).Room(0.2f, 0.9f).Mono().Finish(-19);
    }

    /// <summary>The wheel of luck: a roll over three chords that climbs and opens into a fanfare.</summary>
    static Clip Draw(string one, string two, string three)
    {
        var song = new Song(150, 12, tail: 0.8f)
            .Play(Instruments.Marimba, 0.5f, 0, 4, Harmony.Arpeggio($"{one} {two} {three}", "1 2 3 4 3 2 3 4 2 3 4 5 4 3 4 5"))
            .Play(Instruments.Bass, 0.5f, 0, 2, Harmony.Bass($"{one} {two} {three}", "1 . 1 . 5 . 1 ."))
            .Play(Instruments.Drums, 0.5f, 0, 4, "s? s? s? s? s? s? s? s? s? s? s? s? s? s? s? s? s? s? s? s? s? s? s? s? s? s? s? s? s? s? s? s? s s s s s s s s s s s s s! s! s! s!")
            .Play(Instruments.Horn, 0.35f, 0, 1, $". . . . . . . . {Harmony.Chord(three)}! - - -");
        return song.Clip.Room(0.2f, 1).Mono().Finish(-20);
    }
}
