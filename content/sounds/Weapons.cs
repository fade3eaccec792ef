/*
 * Builds the sounds of attacks and hits, and lists them by name as functions that make a new clip
 * at each call. Every sound lays voices over each other, mostly the ready-made ones from Bits, and
 * ends with Finish. Gains therefore only balance the voices within one clip, while the number
 * given to Finish decides how loud it is beside the others, here from -29 to -21. Random parts
 * come from fixed seeds, so a sound comes out the same each time.
 */
using static SoundKit.Bits;
using static SoundKit.Curves;

namespace SoundKit;

/// <summary>
/// How each soldier type attacks, and what their bullets sound like when they hit.
/// Heard many times a second: short and soft.
/// </summary>
static class Weapons
{
    /// <summary>
    /// Umbrella stands here twice, as the guard's attack and as the opening, so a change to it is
    /// heard in both.
    /// </summary>
    public static readonly (string, Func<Clip>)[] All =
    [
        ("attack_remote", Mortar),
        ("attack_kid", WaterGun),
        ("attack_fix", Wrench),
        ("attack_boss", Whistle),
        ("attack_girl", Plane),
        ("attack_guard", Umbrella),
        ("attack_robot", RoadBlock),
        ("attack_swordman", Sword),
        ("attack_fancier", Wings),
        ("attack_dog", Disc),
        ("attack_cat", LuckyBell),
        ("attack_sleep", Snore),

        ("air_shot", AirShot),
        ("umbrella_open", Umbrella),
        ("umbrella_block", UmbrellaBlock),

        ("hit_other", HitOther),
        ("hit_self", HitSelf),
        ("hit_water", WaterHit),
        ("hit_seed", SeedHit),
        ("hit_bottle", BottleHit),
        ("hit_banana", BananaHit),
        ("hit_plane", PlaneHit),
        ("hit_sword", SwordHit),
        ("hit_ram", Ram),
    ];

    /// <summary>A round "plop" out of a tube.</summary>
    static Clip Mortar() => new Clip(0.45f)
        .Add(0, new(Wave.Sine, Line((0, 150), (0.04f, 340), (0.2f, 130)), Hit(0.22f), 0.25f) { Gain = 0.7f })
        .Add(0, Blast(2600, 300, 0.42f))
        .Finish(-23);

    /// <summary>A jet that spits and bubbles.</summary>
    static Clip WaterGun() => new Clip(0.4f).Add(0, Whoosh(900, 2300, 0.34f)).Scatter(7, 24, 0, 0.3f, Drop).Finish(-25);

    /// <summary>
    /// Scatter calls this once a drop for WaterGun and WaterHit; part runs from 0 to 1 through the
    /// spray.
    /// </summary>
    static Voice Drop(Random random, float part)
    {
        // The order of the random draws matters: swapping or adding one changes all drops that
        // follow from the same seed.
        float pitch = random.Between(450, 1300);
        // Each drop slides up, say from 1000 to 1700 Hz. Gain sinks from 0.3 to 0.05 over the
        // spray, so the last drops are faint but not silent.
        return Slide(pitch, pitch * 1.7f, random.Between(0.015f, 0.045f), 0.25f * (1.2f - part));
    }

    /// <summary>
    /// The knock comes 0.02 s into the swing and is kept quiet, so the swing leads.
    /// </summary>
    static Clip Wrench() => new Clip(0.35f)
        .Add(0, Whoosh(350, 1300, 0.2f, 0.8f))
        .Add(0.02f, Clank(880, 1.4f, 0.2f, 0.25f))
        .Finish(-24);

    /// <summary>A pea whistle: short, long.</summary>
    static Clip Whistle() => new Clip(0.5f)
        .Add(0, new(Wave.Sine,
            Hold(1480).Vibrato(0.05f, 30, 0),
            t => Blow(0.12f, 0.01f, 0.03f)(t) + Blow(0.24f, 0.01f, 0.08f)(t - 0.16f),
            0.42f)
            { Gain = 0.7f })
        .Add(0, new(Wave.Noise,
            Hold(1),
            t => Blow(0.12f, 0.01f, 0.03f)(t) + Blow(0.24f, 0.01f, 0.08f)(t - 0.16f),
            0.42f)
            { Gain = 0.2f, Pass = Pass.Band, Cutoff = Hold(1500), Resonance = 3 })
        .Finish(-25);

    /// <summary>A toy propeller passes by.</summary>
    static Clip Plane() => new Clip(0.6f)
        .Add(0, new(Wave.Saw,
            Line((0, 105), (0.25f, 130), (0.5f, 95)),
            t => Line((0, 0), (0.2f, 1), (0.52f, 0))(t) * (0.6f + 0.4f * MathF.Sin(MathF.Tau * 32 * t)),
            0.54f)
            { Pass = Pass.Low, Cutoff = Hold(1100) })
        .Finish(-26);

    /// <summary>
    /// Thump and tick start together at 0.12 s, while the rush of air is dying down, and so are
    /// heard as one snap.
    /// </summary>
    static Clip Umbrella() => new Clip(0.35f)
        .Add(0, Whoosh(300, 1700, 0.18f))
        .Add(0.12f, Thump(260, 150, 0.12f, 0.9f))
        .Add(0.12f, Tick(1400, 0.04f, 0.6f))
        .Finish(-22);

    /// <summary>
    /// The tone jumps from 180 to 290 Hz in 0.03 s and then sinks, which makes the blow sound
    /// springy.
    /// </summary>
    static Clip UmbrellaBlock() => new Clip(0.3f)
        .Add(0, new(Wave.Sine, Line((0, 180), (0.03f, 290), (0.2f, 200)), Hit(0.2f), 0.22f) { Gain = 0.7f })
        .Add(0, Blast(2800, 500, 0.16f, 0.8f))
        .Finish(-23);

    /// <summary>
    /// Two blows 0.12 s apart: a light clack first, then the heavy landing with a clank one and a
    /// half times as high.
    /// </summary>
    static Clip RoadBlock() => new Clip(0.45f)
        .Add(0, Clank(240, 1.4f, 0.15f, 0.8f))
        .Add(0, Tick(1200, 0.04f, 0.6f))
        .Add(0.12f, Thump(170, 90, 0.2f, 1.1f))
        .Add(0.12f, Clank(360, 1.4f, 0.15f, 0.5f))
        .Finish(-21);

    /// <summary>
    /// The blade rings on after the swing, until 0.4 s; its low gain keeps it from sounding like a
    /// hit.
    /// </summary>
    static Clip Sword() => new Clip(0.5f)
        .Add(0, Whoosh(700, 2300, 0.22f, 0.9f))
        .Add(0.05f, Clank(1320, 2.7f, 0.35f, 0.12f))
        .Finish(-25);

    static Clip Wings()
    {
        var clip = new Clip(0.5f);
        // Flaps of 0.09 s start every 0.085 s, so they just overlap. Gains are 1, 0.85, 0.7 and
        // 0.55, and each flap has its own noise. More than seven flaps would bring the gain below
        // zero, and the clip's length does not follow the count.
        for (int i = 0; i < 4; i++) clip.Add(i * 0.085f, Whoosh(350, 1200, 0.09f, 1 - i * 0.15f, i + 1));
        return clip.Finish(-25);
    }

    /// <summary>
    /// The sine swings the noise between 0.2 and 1 of its level 22 times a second: it flutters as
    /// it spins, without gaps.
    /// </summary>
    static Clip Disc() => new Clip(0.5f)
        .Add(0, new(Wave.Noise,
            Hold(1),
            t => Line((0, 0), (0.1f, 1), (0.45f, 0))(t) * (0.6f + 0.4f * MathF.Sin(MathF.Tau * 22 * t)),
            0.46f)
            { Pass = Pass.Band, Cutoff = Line((0, 700), (0.15f, 1700), (0.45f, 900)), Resonance = 2 })
        .Finish(-25);

    /// <summary>
    /// The second note starts at 0.1 s, which leaves 0.7 s for it to ring.
    /// </summary>
    static Clip LuckyBell() => new Clip(0.8f).Notes(0, 0.1f, "G5 D6", 0.7f).Finish(-25);

    /// <summary>One breath in, rattling, and a soft whistle out.</summary>
    static Clip Snore() => new Clip(1.2f)
        .Add(0, new(Wave.Saw, Line((0, 62), (0.5f, 84)), Line((0, 0), (0.3f, 1), (0.52f, 0)), 0.54f)
            { Pass = Pass.Band, Cutoff = Hold(420), Resonance = 1.5f })
        .Add(0, new(Wave.Noise, Hold(1), t => Line((0, 0), (0.3f, 1), (0.52f, 0))(t) * Pulse(34, 2)(t), 0.54f)
            { Gain = 0.8f, Pass = Pass.Band, Cutoff = Hold(700) })
        .Add(0.6f, Slide(760, 560, 0.5f, 0.18f))
        .Finish(-24);

    /// <summary>
    /// The blast rings for 0.34 s of the clip's 0.35, so a longer one needs a longer clip.
    /// </summary>
    static Clip AirShot() => new Clip(0.35f)
        .Add(0, new(Wave.Triangle, Glide(900, 200, 0.07f), Hit(0.11f, 0.001f), 0.12f) { Gain = 0.5f })
        .Add(0, Blast(2600, 400, 0.34f))
        .Add(0, Thump(190, 90, 0.2f, 0.7f))
        .Finish(-25);

    /// <summary>
    /// Four decibels below HitSelf, and without its thump.
    /// </summary>
    static Clip HitOther() => new Clip(0.25f)
        .Add(0, Clank(420, 2.1f, 0.2f, 0.6f))
        .Add(0, Blast(3000, 600, 0.14f, 0.7f))
        .Finish(-27);

    /// <summary>Lower and fuller than a hit on others, so that it stands out.</summary>
    static Clip HitSelf() => new Clip(0.35f)
        .Add(0, Thump(210, 95, 0.28f))
        .Add(0, Clank(410, 1.9f, 0.24f, 0.4f))
        .Add(0, Blast(2800, 500, 0.22f, 0.9f))
        .Finish(-23);

    /// <summary>
    /// The crunch makes 48 cracks. Drops start before 0.4 s and last at most 0.045, so they end
    /// inside the clip.
    /// </summary>
    static Clip WaterHit() => new Clip(0.5f)
        .Add(0, Blast(4500, 900, 0.4f, 1.2f))
        .Crunch(6, 0, 0.3f, 1800, 0.6f)
        .Scatter(6, 16, 0.02f, 0.4f, Drop)
        .Finish(-26);

    /// <summary>
    /// Scatter puts one tick in each quarter of the stretch from 0.03 to 0.18 s, so the four cannot
    /// bunch up.
    /// </summary>
    static Clip SeedHit() => new Clip(0.3f)
        .Add(0, Thump(300, 130, 0.14f))
        .Add(0, Blast(1600, 350, 0.12f, 0.9f))
        .Scatter(4, 4, 0.03f, 0.18f, (random, part) => Tick(random.Between(1200, 2600), 0.02f, 0.5f, random.Next(99)))
        .Finish(-29);

    /// <summary>
    /// Splinters start anywhere up to 0.35 s and ring for 0.15, which fits the 0.55 s. Clank leaves
    /// out tones from 16000 Hz up, so the highest splinters have fewer of them.
    /// </summary>
    static Clip BottleHit() => new Clip(0.55f)
        .Add(0, Tick(5500, 0.12f))
        .Add(0, Thump(420, 260, 0.08f, 0.4f))
        .Crunch(8, 0, 0.25f, 6000, 0.7f)
        .Scatter(8, 12, 0, 0.35f, (random, part) => Clank(random.Between(3000, 7000), 1.7f, 0.15f, 0.3f * (1.1f - part)))
        .Finish(-26);

    /// <summary>
    /// The tone rises to 420 Hz and falls back to 210 for a soft, wet slap; the low crunch adds the
    /// squashing.
    /// </summary>
    static Clip BananaHit() => new Clip(0.35f)
        .Add(0, new(Wave.Sine, Line((0, 240), (0.05f, 420), (0.16f, 210)), Hit(0.22f), 0.24f) { Gain = 0.6f })
        .Add(0, Blast(1800, 350, 0.2f))
        .Crunch(4, 0.01f, 0.22f, 1100, 0.7f)
        .Finish(-25);

    /// <summary>
    /// The second, deeper blast has its own seed, and follows 0.04 s later as the rumble. It would
    /// last until 1.14 s; Add drops what lies past 1.1, where it has almost died away.
    /// </summary>
    static Clip PlaneHit() => new Clip(1.1f)
        .Add(0, Thump(170, 60, 0.4f, 0.8f))
        .Add(0, Blast(2400, 150, 0.9f, 0.8f))
        .Add(0.04f, Blast(700, 90, 1.1f, 1.4f, 2))
        .Crunch(5, 0, 0.5f, 300, 0.4f)
        .Finish(-22);

    /// <summary>
    /// The crunch is over after 0.12 s, so it roughens only the strike and leaves the ring clear.
    /// </summary>
    static Clip SwordHit() => new Clip(0.5f)
        .Add(0, Clank(780, 2.71f, 0.35f, 0.4f))
        .Add(0, Tick(3200, 0.2f))
        .Crunch(7, 0, 0.12f, 3000, 0.8f)
        .Add(0, Thump(260, 140, 0.12f, 0.5f))
        .Finish(-23);

    /// <summary>
    /// Everything starts at once, with 48 low cracks over 0.3 s as the crumpling. The metal is
    /// quiet, so weight comes first.
    /// </summary>
    static Clip Ram() => new Clip(0.7f)
        .Crunch(8, 0, 0.3f, 700)
        .Add(0, Thump(150, 60, 0.4f, 0.9f))
        .Add(0, Blast(2600, 300, 0.45f, 0.8f))
        .Add(0, Clank(230, 2.7f, 0.35f, 0.25f))
        .Finish(-23);
}
