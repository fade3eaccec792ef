/*
 * Builds the soldiers' calls, the jump sounds and the sounds of the cave's digger. Each table
 * pairs a name with a function, so filling the tables renders nothing; a clip is made when its
 * function is called. Spoken entries go through Call, which lets a Speaker turn syllables into
 * samples and wraps them in a clip, while the others layer the effects of Bits by hand. The
 * speakers are shared: the kid serves voice_kid, hop_1 and the cheer, so a change to one speaker
 * is heard in each entry that uses it.
 */
using static SoundKit.Bits;
using static SoundKit.Curves;

namespace SoundKit;

/// <summary>The soldiers: a voice for each type, cheers, and jumps on and off the cars.</summary>
static class Crew
{
    /// <summary>
    /// The clip is made to fit the speech: its length is the number of samples over the rate, plus
    /// 0.25 s left for the echo of Room. Finish comes last, so the loudness is set with the echo
    /// already in.
    /// </summary>
    static Clip Call(Speaker speaker, string text, float loudness = -21)
    {
        // The text is spoken first because its length is known only from the samples. The cast to
        // float in the next line keeps the fraction of a second: half a rate's worth of samples
        // gives 0.5 + 0.25 = 0.75 s.
        var samples = speaker.Say(text);
        return new Clip(samples.Length / (float)Clip.Rate + 0.25f).Add(0, samples).Room(0.08f, 0.4f).Mono().Finish(loudness);
    }

    // Pitch in Hz, length of the mouth, seconds a short syllable.
    static readonly Speaker
        gunner = new(135, 0.95f) { Rough = 0.2f },
        mechanic = new(118, 1.02f, 0.15f),
        kid = new(330, 0.74f, 0.11f),
        boss = new(92, 1.15f, 0.19f) { Rough = 0.5f },
        girl = new(250, 0.84f, 0.12f),
        guard = new(105, 1.05f, 0.16f),
        robot = new(165, 1, 0.1f) { IsMachine = true },
        swordsman = new(160, 0.95f, 0.11f) { Rough = 0.3f },
        fancier = new(185, 1, 0.13f),
        dog = new(210, 0.9f, 0.1f) { Rough = 0.9f, Breath = 0.3f },
        cat = new(430, 0.72f, 0.2f),
        sleeper = new(125, 1.05f, 0.3f) { Breath = 0.2f };

    /// <summary>
    /// The hops reuse speakers of the voices with a single short syllable each. The names are what
    /// callers look up, so renaming an entry here changes what the Catalog offers.
    /// </summary>
    public static readonly (string, Func<Clip>)[] All =
    [
        // what each of them calls
        ("voice_remote", () => Call(gunner, "he0 yo~7/4")),
        ("voice_fix", () => Call(mechanic, "o0 ke~5/3")),
        ("voice_kid", () => Call(kid, "yi0 bi4 yi~7/12")),
        ("voice_boss", () => Call(boss, "ha2 ha0 ho~-2/-5")),
        ("voice_girl", () => Call(girl, "hi4 ya~9/7")),
        ("voice_guard", () => Call(guard, "hu0 ha~5/4")),
        ("voice_robot", () => Call(robot, "bi0 bo12 bi7 bu~0")),
        ("voice_swordman", () => Call(swordsman, "ha0 ya~9/2")),
        ("voice_fancier", () => Call(fancier, "gu0 gu3 gu~2/0")),
        ("voice_dog", () => Call(dog, "wa7/0 wa~9/0")),
        ("voice_cat", () => Call(cat, "mi~2/6 ya~6/-3")),
        ("voice_sleep", () => Call(sleeper, "ha~2/5 u~3/-5")),

        ("cheer", Cheer),
        ("jump_up", JumpUp),
        ("jump_down", JumpDown),

        ("hop_1", () => Call(kid, "yi4/9")),
        ("hop_2", () => Call(girl, "ya4/9")),
        ("hop_3", () => Call(gunner, "ho2/7")),
        ("hop_4", () => Call(boss, "hu3/7")),
        ("hop_5", () => Call(cat, "mi2/7")),
        ("hop_6", () => Call(fancier, "yu3/10")),
    ];

    /// <summary>Five of them, never quite together.</summary>
    static Clip Cheer()
    {
        // The length is fixed here, not measured as in Call, so check it against the texts when
        // making them longer.
        var clip = new Clip(1.3f);
        // Each row has its own start, from 0 to 0.09 s, so that the five voices don't fuse into
        // one. The rows needn't be in order of time, as the mechanic at 0.02 s shows; pan runs
        // from -0.5 to 0.5.
        foreach (var (at, who, text, pan) in new[]
        {
            (0f, gunner, "ye~4/7 he~7/5", 0f),
            (0.03f, kid, "ye~0/7 ye~7/5", 0.3f),
            (0.06f, girl, "ye~2/7 he~9/4", -0.3f),
            (0.02f, mechanic, "he~5/9 he~7/3", 0.5f),
            (0.09f, boss, "ha~7/12 ha~9/5", -0.5f),
        })
            clip.Add(at, who.Say(text), 1, pan);
        // Room works on the whole mix, so the five shout in the same space.
        return clip.Room(0.2f, 0.8f).Mono().Finish(-19);
    }

    /// <summary>A spring, and feet on sheet metal.</summary>
    static Clip JumpUp() => new Clip(0.4f)
        .Add(0, new(Wave.Triangle, Glide(340, 920, 0.18f).Vibrato(0.05f, 28, 0), Blow(0.2f, 0.01f, 0.1f), 0.21f) { Gain = 0.6f })
        .Add(0, Whoosh(500, 1900, 0.2f, 0.5f))
        .Add(0.19f, Thump(210, 120, 0.12f, 0.8f))
        .Add(0.19f, Tick(900, 0.03f, 0.4f))
        .Finish(-24);

    /// <summary>
    /// The mirror of JumpUp: the tone falls from 860 to 330 Hz where that one climbs from 340 to
    /// 920. The landing comes at 0.17 s, just before the glide ends at 0.18 s, and is a lower thump
    /// with a burst of noise in place of the tick.
    /// </summary>
    static Clip JumpDown() => new Clip(0.4f)
        .Add(0, new(Wave.Triangle, Glide(860, 330, 0.18f), Blow(0.19f, 0.01f, 0.1f), 0.2f) { Gain = 0.5f })
        .Add(0, Whoosh(1600, 600, 0.2f, 0.5f))
        .Add(0.17f, Thump(150, 80, 0.14f))
        .Add(0.17f, Blast(1400, 400, 0.08f, 0.5f))
        .Finish(-25);

    // ---- the digger of the cave

    static readonly Speaker old = new(112, 1.08f, 0.17f) { Rough = 0.25f, Breath = 0.12f };

    /// <summary>
    /// Kept apart from All, so whoever collects the sounds has to add both tables, as the Catalog
    /// does. In digger_dig the strength of the falling crumbs is 0.5 * (1.1 - part): 0.55 at part 0
    /// and still 0.05 at part 1, so they fade without reaching zero. The step has the lowest
    /// loudness of the table, -30, well under the strike at -23.
    /// </summary>
    public static readonly (string, Func<Clip>)[] Digger =
    [
        ("digger_step", () => new Clip(0.2f)
            .Add(0, Thump(130, 75, 0.12f))
            .Add(0, Blast(1100, 300, 0.09f, 0.7f))
            .Finish(-30)),
        ("digger_dig", () => new Clip(0.55f)
            .Add(0, Thump(190, 110, 0.12f))
            .Add(0, Clank(640, 2.7f, 0.16f, 0.3f))
            .Add(0.02f, Blast(2600, 500, 0.2f, 0.9f))
            .Scatter(3, 8, 0.1f, 0.45f, (random, part) => Tick(random.Between(600, 1700), 0.03f, 0.5f * (1.1f - part), random.Next(99)))
            .Finish(-24)),
        ("digger_strike", () => new Clip(0.7f)
            .Add(0, Clank(980, 2.71f, 0.5f, 0.7f))
            .Add(0, Tick(2800, 0.03f, 0.6f))
            .Add(0, Thump(240, 130, 0.12f))
            .Room(0.25f, 1).Mono().Finish(-23)),

        ("digger_effort", () => Call(old, "he0 yu~5/-2", -23)),
        ("digger_hum", () => Call(old, "mu0 mu4 mu2 mu~7/5", -25)),
        ("digger_wonder", () => Call(old, "o~0/9 ho5/3", -22)),
        ("digger_laugh", () => Call(old, "he5 he4 he3 he~2/0", -23)),

        ("digger_rummage", () => new Clip(0.9f)
            .Scatter(8, 12, 0, 0.7f, (random, part) => Clank(random.Between(250, 700), 1.41f, 0.09f, random.Between(0.2f, 0.6f)))
            .Scatter(9, 14, 0, 0.7f, (random, part) => Tick(random.Between(700, 2200), 0.04f, random.Between(0.2f, 0.7f), random.Next(99)))
            .Room(0.1f, 0.5f).Mono().Finish(-24)),
    ];
}
