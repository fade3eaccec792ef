/*
 * Makes the car sounds and lists them by name in a table of functions, so a sound is built only
 * when its function is called. A recipe creates a Clip, lays sounds on it at times in seconds and
 * ends with Finish. Some sounds come from shared helpers such as Thump and Clank, others are
 * spelled out as a wave, a pitch curve, a loudness curve and a length. The engines are loops, so
 * whatever swings in them must complete whole cycles within the clip; the rest, apart from the
 * repair loop, play once.
 */
using static SoundKit.Bits;
using static SoundKit.Curves;

namespace SoundKit;

/// <summary>Engines, brakes, crashes and repairs, and how each car presents itself.</summary>
static class Cars
{
    /// <summary>
    /// Recipes with arguments are wrapped in a lambda, the others are named directly. Horn is
    /// different: it runs while this table is built, but only returns a function that will compose
    /// the tune. Its first and rest must make six steps together, because two rests are added and 8
    /// steps at 2 a beat fill the 4 beats of its Song.
    /// </summary>
    public static readonly (string, Func<Clip>)[] All =
    [
        ("engine", () => Motor(beats: 84, body: 620, rattle: 1200)),
        ("engine_heavy", () => Motor(beats: 64, body: 300, rattle: 700)),
        ("engine_light", () => Motor(beats: 112, body: 400, rattle: 950)),
        ("engine_rocket", RocketMotor),
        ("engine_electric", ElectricMotor),

        ("skid", () => Skid(980, 2100)),
        ("skid_heavy", SkidHeavy),
        ("skid_electric", SkidElectric),

        ("crash", Crash),
        ("barrier", Barrier),
        ("explosion", Explosion),
        ("ground_break", GroundBreak),
        ("repair", Repair),

        ("car_normal", Horn("F4+A4", ". F4+A4 . F4+A4+C5 -", Instruments.Horn)),
        ("car_outfire", Siren),
        ("car_fix", Workshop),
        ("car_raid", Fist),
        ("car_rocket", Launch),
        ("car_bat", Bat),
        ("car_roller", Horn("C3+G3", "C3+G3 - . C3+G3+C4 -", Instruments.Horn)),
        ("car_cyber", Cyber),
        ("car_banana", Banana),
        ("car_watermelon", Melon),
    ];

    /// <summary>
    /// Two seconds, seamless, at driving speed: a car that stands is silent.
    /// Four cylinders fire in turn, none quite as strong as the next.
    /// </summary>
    /// <param name="beats">Strokes a second, an even number, or the loop stumbles at its seam: fewer make a deeper, larger engine.</param>
    /// <param name="body">Hertz up to which it hums.</param>
    /// <param name="rattle">Hertz about which it rattles.</param>
    static Clip Motor(int beats, float body, float rattle)
    {
        float[] cylinders = [1, 0.82f, 0.93f, 0.75f];
        // Loudness over time, shared by the three layers below so that they pulse as one.
        Curve fire = t =>
        {
            // How far the current stroke has got, from 0 up to 1.
            float x = t * beats % 1;
            // The loudness never falls below 0.7, so the strokes ride on a steady hum. Each swells
            // during its first eighth and then decays: the strongest peaks at 0.7 + 0.3 x 1 x 0.73
            // = 0.92, the weakest at about 0.86. The whole part of t * beats counts strokes and
            // picks the cylinder, so t must not be negative.
            return 0.7f + 0.3f * cylinders[(int)(t * beats) % 4] * Math.Min(1, x * 8) * MathF.Exp(-2.5f * x);
        };
        // Two seconds hold 2 x beats strokes, a multiple of four when beats is even: 84 gives 168
        // strokes, or 42 full rounds of the cylinders. An even number also keeps beats / 2, an
        // integer division, exact.
        return new Clip(2, loops: true)
            .Add(0, new(Wave.Saw, Hold(beats), fire, 2)
                { Gain = 0.6f, Pass = Pass.Low, Cutoff = Hold(body), Resonance = 2.5f, Drive = 1, Steady = true })
            .Add(0, new(Wave.Saw, Hold(beats / 2), fire, 2) { Gain = 0.7f, Pass = Pass.Band, Cutoff = Hold(body * 1.3f), Steady = true })
            .Add(0, new(Wave.Noise, Hold(1), fire, 2) { Gain = 0.35f, Pass = Pass.Band, Cutoff = Hold(rattle), Steady = true })
            .Room(8, 0.12f).Mono().Finish(-30);   // the bonnet blurs the strokes into a hum
    }

    /// <summary>
    /// The loop lasts one second, so the rates 17, 9 and 76 must stay whole numbers to meet at the
    /// seam.
    /// </summary>
    static Clip RocketMotor() => new Clip(1, loops: true)
        .Add(0, new(Wave.Noise, Hold(1), t => 0.8f + 0.2f * MathF.Sin(MathF.Tau * 17 * t), 1)
            { Pass = Pass.Low, Cutoff = Hold(700), Steady = true })
        .Add(0, new(Wave.Noise, Hold(1), t => 0.3f + 0.1f * MathF.Sin(MathF.Tau * 9 * t), 1)
            { Pass = Pass.Band, Cutoff = Hold(1700), Seed = 3, Steady = true })
        .Add(0, new(Wave.Saw, Hold(76), Hold(0.4f), 1) { Pass = Pass.Low, Cutoff = Hold(300), Steady = true })
        .Finish(-30);

    /// <summary>
    /// The pitches 110, 220 and 330 are multiples of one tone, and the swings run at 6, 4 and 2 a
    /// second, so all of them close within the one-second loop. The filter of the last layer moves
    /// between 500 and 1100.
    /// </summary>
    static Clip ElectricMotor() => new Clip(1, loops: true)
        .Add(0, new(Wave.Triangle, Hold(110), t => 0.7f + 0.2f * MathF.Sin(MathF.Tau * 6 * t), 1) { Steady = true })
        .Add(0, new(Wave.Sine, Hold(330), t => 0.35f + 0.1f * MathF.Sin(MathF.Tau * 4 * t), 1)
            { MetalRatio = 2, Metal = Hold(0.4f), Steady = true })
        .Add(0, new(Wave.Noise, Hold(1), Hold(0.25f), 1) { Pass = Pass.Band, Cutoff = Hold(1400), Steady = true })
        .Add(0, new(Wave.Saw, Hold(220), Hold(0.6f), 1)
            { Pass = Pass.Band, Cutoff = t => 800 + 300 * MathF.Sin(MathF.Tau * 2 * t), Resonance = 3, Steady = true })
        .Finish(-31);

    /// <summary>
    /// The squeal drops by a quarter, from 980 to 735, and the hiss to 0.6 of its start, from 2100
    /// to 1260. Both fade to zero before their sounds end, which avoids a click. The default length
    /// just covers them; SkidHeavy asks for 0.95 because it adds air at 0.3 seconds.
    /// </summary>
    static Clip Skid(float pitch, float hiss, float seconds = 0.6f) => new Clip(seconds)
        .Add(0, new(Wave.Saw,
            Glide(pitch, pitch * 0.75f, 0.5f).Vibrato(0.05f, 31, 0),
            Line((0, 0), (0.03f, 1), (0.3f, 0.6f), (0.5f, 0)),
            0.52f)
            { Gain = 0.3f, Pass = Pass.Band, Cutoff = Hold(pitch * 1.5f) })
        .Add(0, new(Wave.Noise, Hold(1), Line((0, 0), (0.03f, 1), (0.52f, 0)), 0.54f)
            { Gain = 1.4f, Pass = Pass.Low, Cutoff = Glide(hiss, hiss * 0.6f, 0.5f), Resonance = 4 })
        .Finish(-26);

    /// <summary>Lorries squeal lower, and their brakes let off air.</summary>
    static Clip SkidHeavy() => Skid(620, 1400, 0.95f).Add(0.3f, Whoosh(1800, 3000, 0.5f, 0.12f, 5)).Finish(-25);

    static Clip SkidElectric() => new Clip(0.6f)
        .Add(0, Slide(520, 110, 0.5f, 0.6f, Wave.Triangle))
        .Add(0, Whoosh(900, 1500, 0.4f, 0.8f))
        .Finish(-26);

    /// <summary>
    /// The factor 1.1 - part makes the rattle fade as part grows, yet leaves a little at the end:
    /// 0.132 when part is 0 and 0.012 when it is 1.
    /// </summary>
    static Clip Crash() => new Clip(0.9f)
        .Crunch(9, 0, 0.4f, 900)
        .Add(0, Thump(150, 60, 0.35f, 0.8f))
        .Add(0.02f, Blast(3500, 300, 0.6f, 0.8f))
        .Add(0, Clank(340, 2.71f, 0.4f, 0.25f))
        // loose parts rattle on the ground
        .Scatter(9, 5, 0.2f, 0.6f, (random, part) => Clank(random.Between(700, 1800), 1.83f, 0.1f, 0.12f * (1.1f - part)))
        .Room(0.12f, 0.5f).Mono().Finish(-22);

    /// <summary>Planks break.</summary>
    static Clip Barrier() => new Clip(0.9f)
        .Crunch(3, 0, 0.35f, 800)
        .Add(0, Thump(190, 90, 0.3f, 0.8f))
        .Add(0, Blast(3500, 500, 0.35f, 0.6f))
        .Scatter(3, 9, 0, 0.45f, (random, part) => Clank(random.Between(260, 620), 1.41f, 0.1f, 0.6f * (1.1f - part)))
        .Scatter(5, 9, 0, 0.4f, (random, part) => Tick(random.Between(900, 2400), 0.03f, 0.8f * (1.1f - part), random.Next(99)))
        .Room(0.08f, 0.4f).Mono().Finish(-21);

    /// <summary>
    /// The layers differ in length on purpose: the boom lasts 1.2 seconds and the bang 1.6, while
    /// the thunder runs from 0.05 to 1.95 and so just fits the clip.
    /// </summary>
    static Clip Explosion() => new Clip(2)
        // a deep boom
        .Add(0, new(Wave.Sine, Glide(120, 36, 0.6f), Hit(1.3f, 0.004f), 1.2f) { Gain = 0.6f, Drive = 2 })
        // the bang
        .Add(0, Blast(3000, 120, 1.6f, 0.8f))
        // its thunder
        .Add(0.05f, Blast(800, 80, 1.9f, 1.6f, 2))
        // metal tears
        .Crunch(2, 0, 0.9f, 260, 0.6f)
        // falling bits crackle
        .Scatter(2, 12, 0.3f, 1.3f, (random, part) => Tick(random.Between(700, 2200), 0.05f, 0.12f * (1.2f - part), random.Next(99)))
        .Room(0.2f, 1.2f).Mono().Finish(-17);

    /// <summary>A crack runs along the edge, then the slab grinds off and stones roll after it.</summary>
    static Clip GroundBreak() => new Clip(2)
        .Scatter(6, 8, 0, 0.3f, (random, part) => Tick(random.Between(500, 1500), 0.06f, 0.9f * (1.1f - part), random.Next(99)))
        .Add(0.12f, new(Wave.Sine, Glide(90, 40, 0.8f), Hit(1.4f, 0.01f), 1.4f) { Gain = 0.5f, Drive = 1 })
        .Add(0.1f, new(Wave.Noise, Hold(1), Line((0, 0), (0.12f, 1), (0.7f, 0.5f), (1.5f, 0)), 1.6f)
            { Pass = Pass.Low, Cutoff = Glide(1300, 220, 1.2f), Drive = 1 })
        .Crunch(5, 0.1f, 1.4f, 700)
        .Scatter(4, 12, 0.35f, 1.5f, (random, part) => Thump(random.Between(110, 240), 70, 0.1f, 0.5f * (1.2f - part)))
        .Room(0.2f, 1).Mono().Finish(-19);

    /// <summary>Hammer blows of a busy crew, a loop of two bars.</summary>
    static Clip Repair()
    {
        var clip = new Clip(1.2f, loops: true);
        // The blows sit on a grid of 0.15 seconds, eight to the loop. From the last one at 0.9 to
        // the seam at 1.2 is the same 0.3 as between the first two, so the beat carries on. The
        // gain scales all three layers of a blow, but the pitch changes only the Clank. The result
        // of the chain is dropped, so this relies on Add changing clip itself.
        foreach (var (at, pitch, gain) in new[]
        {
            (0f, 520f, 1f),
            (0.3f, 560f, 0.6f),
            (0.6f, 520f, 0.9f),
            (0.75f, 640f, 0.5f),
            (0.9f, 560f, 0.7f),
        })
            clip
                .Add(at, Clank(pitch, 2.7f, 0.2f, 0.6f * gain))
                .Add(at, Thump(240, 150, 0.08f, 0.7f * gain))
                .Add(at, Tick(2600, 0.02f, 0.5f * gain));
        return clip.Room(0.06f, 0.3f).Mono().Finish(-25);
    }

    // ---- presentations, about a second each

    static Func<Clip> Horn(string first, string rest, Instrument instrument) => () =>
        new Song(220, 4, tail: 0.4f)
            .Play(instrument, 0.8f, 0, 2, $"{first} {rest} . .")
            .Clip.Room(0.15f, 0.7f).Mono().Finish(-20);

    /// <summary>
    /// The remainder of t by 0.7 restarts the pair of tones: at 0.5 it is 0.5 and gives 587, at 0.8
    /// it is 0.1 and gives 440. Two pairs fill the 1.4 seconds. Both waves repeat the same
    /// expression and must be changed together.
    /// </summary>
    static Clip Siren() => new Clip(1.7f)
        .Add(0, new(Wave.Saw, t => t % 0.7f < 0.35f ? 440 : 587, Blow(1.4f, 0.02f, 0.15f), 1.4f)
            { Gain = 0.6f, Pass = Pass.Low, Cutoff = Hold(1500) })
        .Add(0, new(Wave.Triangle, t => t % 0.7f < 0.35f ? 440 : 587, Blow(1.4f, 0.02f, 0.15f), 1.4f) { Gain = 0.6f })
        .Room(0.15f, 0.8f).Mono().Finish(-21);

    /// <summary>
    /// The three clanks are C, E and G, a rising major chord, and then an engine revs up. Within
    /// this class the bare name Workshop means this method, not the class with the songs.
    /// </summary>
    static Clip Workshop() => new Clip(1.3f)
        .Add(0, Clank(523, 2.7f, 0.3f, 0.7f))
        .Add(0.16f, Clank(659, 2.7f, 0.3f, 0.7f))
        .Add(0.32f, Clank(784, 2.7f, 0.4f, 0.8f))
        .Add(0.32f, Tick(2500, 0.03f, 0.6f))
        .Add(0.55f, new(Wave.Saw, Line((0, 90), (0.2f, 240), (0.4f, 150)), Blow(0.45f, 0.03f, 0.2f), 0.45f)
            { Gain = 0.5f, Pass = Pass.Low, Cutoff = Hold(1400) })
        .Room(0.1f, 0.5f).Mono().Finish(-21);

    /// <summary>Two punches, the second one harder.</summary>
    static Clip Fist() => new Clip(1.2f)
        .Add(0, Whoosh(250, 1400, 0.25f, 0.8f))
        .Add(0.2f, Thump(180, 55, 0.45f, 1.3f))
        .Add(0.2f, Blast(2600, 300, 0.25f, 0.6f))
        .Add(0.5f, Whoosh(250, 1600, 0.2f, 0.8f))
        .Add(0.66f, Thump(210, 60, 0.45f, 1.4f))
        .Add(0.66f, Blast(3000, 300, 0.3f, 0.7f))
        .Add(0.66f, Clank(300, 2.7f, 0.3f, 0.3f))
        .Room(0.1f, 0.5f).Mono().Finish(-21);

    /// <summary>
    /// Loudness and filter both peak at 0.7 seconds, so the roar is loudest when it is brightest.
    /// </summary>
    static Clip Launch() => new Clip(1.7f)
        .Add(0, new(Wave.Noise, Hold(1), Line((0, 0), (0.5f, 0.5f), (0.7f, 1), (1.6f, 0)), 1.6f)
            { Pass = Pass.Low, Cutoff = Line((0, 300), (0.7f, 2600), (1.6f, 500)), Resonance = 1 })
        .Add(0, new(Wave.Triangle, Glide(90, 420, 1.3f), Line((0, 0), (0.6f, 0.5f), (1.4f, 0)), 1.4f))
        .Room(0.12f, 0.8f).Mono().Finish(-20);

    /// <summary>Wings, then two squeaks.</summary>
    static Clip Bat()
    {
        var clip = new Clip(1.1f);
        // Each beat lasts 0.09 seconds but the next starts after 0.08, so the wings overlap
        // slightly. The fifth ends at 0.41, just before the first squeak. Passing i + 1 gives each
        // beat a different last argument.
        for (int i = 0; i < 5; i++) clip.Add(i * 0.08f, Whoosh(350, 1100, 0.09f, 0.8f, i + 1));
        return clip
            .Add(0.45f, Slide(1500, 2100, 0.09f, 0.35f))
            .Add(0.58f, Slide(1700, 2300, 0.13f, 0.35f))
            .Add(0.45f, Clank(196, 1.5f, 0.5f, 0.3f))
            .Room(0.25f, 1).Mono().Finish(-21);
    }

    /// <summary>
    /// The sweep rises two octaves to 440, which is the A4 that opens the notes, and these start
    /// just before it arrives.
    /// </summary>
    static Clip Cyber() => new Clip(1.3f)
        .Add(0, new(Wave.Saw, Glide(110, 440, 0.5f), Line((0, 0), (0.4f, 0.8f), (1, 0)), 1)
            { Gain = 0.6f, Pass = Pass.Low, Cutoff = Line((0, 300), (0.5f, 2200), (1, 500)), Resonance = 2.5f })
        .Notes(0.45f, 0.07f, "A4 E5 A5 C#6", 0.5f)
        .Room(0.2f, 0.9f).Mono().Finish(-21);

    /// <summary>A slide whistle up and down, and a squeak at its end.</summary>
    static Clip Banana() => new Clip(1.1f)
        .Add(0, new(Wave.Sine, Line((0, 500), (0.35f, 1250), (0.75f, 560)).Vibrato(0.015f, 7, 0), Blow(0.78f, 0.03f, 0.06f), 0.78f))
        .Add(0, new(Wave.Noise, Hold(1), Blow(0.78f, 0.03f, 0.06f), 0.78f)
            { Gain = 0.12f, Pass = Pass.Band, Cutoff = Line((0, 500), (0.35f, 1250), (0.75f, 560)), Resonance = 4 })
        .Add(0.8f, Slide(700, 1050, 0.08f, 0.8f))
        .Room(0.1f, 0.5f).Mono().Finish(-22);

    /// <summary>Something big and round bounces and comes to rest.</summary>
    static Clip Melon()
    {
        var clip = new Clip(1.3f);
        float at = 0, gap = 0.34f, gain = 1.2f;
        // The step adds the old gap before shrinking it, so the bounces fall at about 0, 0.34,
        // 0.56, 0.71 and 0.81 seconds, with gains from 1.2 down to 0.38. The last one ends near
        // 1.11, within the clip; more bounces or a longer gap need a longer clip.
        for (int i = 0; i < 5; i++, at += gap, gap *= 0.66f, gain *= 0.75f)
            clip
                .Add(at, new(Wave.Sine, Line((0, 120), (0.05f, 210), (0.2f, 95)), Hit(0.35f), 0.3f) { Gain = gain })
                .Add(at, Blast(1800, 300, 0.2f, 1.1f * gain, i + 1));
        return clip.Room(0.08f, 0.4f).Mono().Finish(-22);
    }
}
