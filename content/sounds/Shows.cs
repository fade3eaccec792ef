using static SoundKit.Bits;
using static SoundKit.Curves;

namespace SoundKit;

/// <summary>Longer pieces that go with an animation or close a match.</summary>
static class Shows
{
    public static readonly (string, Func<Clip>)[] All =
    [
        ("victory", Victory),
        ("defeat", Defeat),
        ("speed_up", SpeedUp),

        // The names of these four stand in the code: entrance and draw of the duck master's two shows.
        ("yadashi1", DropIn),
        ("yadashi2", () => Draw("C5 E5 G5 C6", 1)),
        ("yadashi3", WaddleIn),
        ("yadashi4", () => Draw("D5 F#5 A5 D6", 2)),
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
            Curve tone = (last ? Glide(pitch, pitch * 0.92f, length) : Glide(pitch * 1.02f, pitch * 0.98f, length))
                .Vibrato(last ? 0.03f : 0.004f, 6, 0.1f);
            return new Voice(Wave.Saw, tone, Blow(length, 0.03f, 0.1f), length)
                { Gain = strength, Pass = Pass.Low, Cutoff = Line((0, 500), (0.12f, 3200), (0.4f, 1300)), Resonance = 2.5f }.Render();
        }
        return new Song(132, 8, tail: 0.8f)
            .Play(Muted, 0.6f, 0, 2, "D#4 - . D4 - . C#4 - | . C4 - - - - - -")
            .Play(Instruments.Bass, 0.5f, 0, 2, "G#2 - . G2 - . F#2 - | . F2 - - - - - -")
            .Play(Instruments.Marimba, 0.5f, 0, 2, ". . . . . . . . | . . . . . . . C3+F#3")
            .Play(Instruments.Drums, 0.6f, 0, 2, ". . t . . t . . | t . . . . . . k")
            .Clip.Room(0.2f, 1).Finish(-19);
    }

    /// <summary>
    /// Five blows on a chest, a roll, and the last one by all together, in time with its animation,
    /// which starts a tenth of a second earlier.
    /// It does not tell whether the chest will open. The game plays it faster the faster the player taps.
    /// </summary>
    static Clip SpeedUp()
    {
        var clip = new Clip(4.5f);
        for (int i = 0; i < 5; i++) Blow(0.6f + i * 0.5f, 1 + i * 0.12f, 0.8f);
        for (int i = 0; i < 16; i++)
            clip
                .Add(2.75f + i * 0.04f, Tick(700 + i * 60, 0.05f, 0.15f + i * 0.03f, i + 1))
                .Add(2.75f + i * 0.04f, Thump(180 + i * 8, 120, 0.06f, 0.1f + i * 0.03f));
        Blow(3.4f, 0.8f, 1.5f);
        return clip
            .Add(0, Whoosh(250, 900, 0.9f, 0.3f))
            .Add(3.4f, Clank(196, 2.7f, 1, 0.4f))
            .Room(0.14f, 0.8f).Mono().Finish(-20);

        void Blow(float at, float pitch, float gain) =>
            clip
                .Add(at - 0.12f, Whoosh(400, 1500, 0.14f, 0.4f * gain))
                .Add(at, Thump(190 * pitch, 75, 0.3f, gain))
                .Add(at, Clank(310 * pitch, 1.41f, 0.2f, 0.6f * gain))
                .Add(at, Blast(2200, 400, 0.12f, 0.7f * gain));
    }

    // ---- the duck master, in time with his animations

    static readonly Speaker duck = new(270, 0.82f, 0.14f) { Rough = 0.7f, Breath = 0.1f };

    /// <summary>He falls from the sky, lands on his belly and greets.</summary>
    static Clip DropIn() => new Clip(1.5f)
        .Add(0, Slide(1300, 420, 0.5f, 0.4f))
        .Add(0.52f, Thump(170, 60, 0.4f, 1.3f))
        .Add(0.52f, Blast(1600, 300, 0.25f, 0.8f))
        .Add(0.6f, Slide(200, 420, 0.2f, 0.4f, Wave.Triangle))
        .Add(0.82f, duck.Say("wa5/2 wa~7/0"), 0.9f)
        .Room(0.12f, 0.6f).Mono().Finish(-20);

    /// <summary>Flat feet, then the same greeting.</summary>
    static Clip WaddleIn()
    {
        var clip = new Clip(2.1f);
        for (int i = 0; i < 8; i++)
            clip
                .Add(i * 0.18f, Thump(i % 2 == 0 ? 210 : 180, 110, 0.1f, 0.8f))
                .Add(i * 0.18f, Tick(900, 0.04f, 0.5f, i + 1));
        return clip.Add(1.45f, duck.Say("wa2/0 wa~9/2"), 0.9f).Room(0.12f, 0.6f).Mono().Finish(-20);
    }

    /// <summary>He jumps, squats, and out of his hat flies the prize: it lands after two seconds.</summary>
    static Clip Draw(string chord, int flourishes)
    {
        var clip = new Clip(3.4f)
            .Add(0.2f, Slide(240, 620, 0.3f, 0.5f, Wave.Triangle))
            .Add(0.75f, Thump(180, 80, 0.3f))
            .Add(0.75f, Blast(1400, 300, 0.15f, 0.6f))
            .Add(0.85f, Slide(330, 190, 0.3f, 0.4f, Wave.Triangle))
            .Add(1.22f, duck.Say("wa~7/4"), 0.8f)
            .Add(1.2f, Slide(400, 1500, 0.4f, 0.35f))
            .Add(1.6f, Slide(1500, 500, 0.38f, 0.3f))
            .Add(2, Thump(200, 90, 0.25f))
            .Add(2, Tick(2000, 0.05f, 0.5f));
        for (int i = 0; i < flourishes; i++) clip.Notes(2.02f + i * 0.26f, 0.065f, chord, 0.8f);
        return clip.Room(0.2f, 1).Mono().Finish(-20);
    }
}
