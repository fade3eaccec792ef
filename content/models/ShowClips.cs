/*
 * Builds a fixed set of named keyframe clips for figures whose parts are addressed by name, such
 * as body, torso, head, arms and legs. All is the entry point: it joins the poses, the dances and
 * a won and a lost clip for each dance number into one array. Each track is a run of keys with the
 * time in seconds first and three values after it, which are angles in degrees for Turn, offsets
 * for Move and scale factors for Size. No state is kept, so the helpers can run in any order, and
 * the clips are told apart by their name strings.
 */
using Key = (float, float, float, float);   // seconds, x, y, z

namespace Toys;

/// <summary>
/// What soldiers do at home: posing, walking about, and ten dances against each other, after each of which one cheers and one drops.
/// Several pairs dance at once across the middle of the stage, so everybody keeps to his own place. The blows fall at 0.6 and 1.5 s.
/// </summary>
public static class ShowClips
{
    /// <summary>
    /// Length of a dance in seconds. EachBeat divides it into twelve beats of 0.15 s, so a change
    /// here shifts those tracks, while the times written out by hand in the other tracks stay where
    /// they are. The hand-written keys go up to 1.7, so End must stay above that for the times in a
    /// track to keep rising.
    /// </summary>
    const float End = 1.8f;

    /// <summary>
    /// Yields 33 clips: three from Poses, ten dances, then won-1, lost-1, won-2, lost-2 and so on
    /// up to lost-10. The range of ten has to match the number of dances, because an eleventh dance
    /// would get no won-11 or lost-11 unless the range grows too. Each call builds the whole set
    /// anew.
    /// </summary>
    public static Clip[] All() =>
    [
        .. Poses(),
        .. Dances(),
        .. Enumerable.Range(0, 10).SelectMany(i => new[] { Won(i), Lost(i) }),
    ];

    /// <summary>
    /// Each of these clips ends on the values it started with, so it can be repeated or left
    /// without a jump. The two poses last 1.6 s and sway about their middle key at 0.8 s. The
    /// strike takes 0.7 s: the arm draws back until 0.2, comes down by 0.32, and is at zero again
    /// at the end, as is the torso.
    /// </summary>
    static Clip[] Poses() =>
    [
        new Clip("pose-1")
            .Turn("torso", (0, 0, -10, 0), (.8f, 0, 10, 0), (1.6f, 0, -10, 0))
            .Turn("arm_r", (0, -30, 0, -40), (.8f, -34, 0, -44), (1.6f, -30, 0, -40))
            .Turn("arm_l", (0, 0, 0, 14), (1.6f, 0, 0, 14))
            .Turn("head", (0, 0, 10, 4), (.8f, 0, -10, -4), (1.6f, 0, 10, 4)),

        new Clip("pose-2")
            .Move("body", (0, 0, 0, 0), (.4f, 0, .06f, 0), (.8f, 0, 0, 0), (1.2f, 0, .06f, 0), (1.6f, 0, 0, 0))
            .Turn("arm_l", (0, 0, 0, 70), (.4f, 0, 0, 130), (.8f, 0, 0, 70), (1.6f, 0, 0, 70))
            .Turn("arm_r", (0, 0, 0, -70), (.8f, 0, 0, -70), (1.2f, 0, 0, -130), (1.6f, 0, 0, -70))
            .Turn("head", (0, 0, 0, 8), (.8f, 0, 0, -8), (1.6f, 0, 0, 8)),

        new Clip("strike")
            .Turn("torso", (0, 0, 0, 0), (.2f, -10, -40, 0), (.32f, 16, 30, 0), (.7f, 0, 0, 0))
            .Turn("arm_r", (0, 0, 0, 0), (.2f, -160, 0, -20), (.32f, -60, 0, 10), (.7f, 0, 0, 0)),
    ];

    /// <summary>To and fro, on each of a dance's twelve beats.</summary>
    static Key[] EachBeat((float x, float y, float z) here, (float x, float y, float z) there)
    {
        // Twelve beats need thirteen keys, since both the start of the first beat and the end of
        // the last one get a key.
        var keys = new Key[13];
        // The last index is 12, which is even, so the track closes on the same values it opened
        // with.
        for (int beat = 0; beat < keys.Length; beat++)
        {
            // Even beats take the first position and odd beats the second. The blows at 0.6 and
            // 1.5 s are beats 4 and 10, both even, so the first position is the one held at a
            // blow: in duel-9 that is feet on the ground with arms and legs together.
            var (x, y, z) = beat % 2 == 0 ? here : there;
            // The multiplication comes first and is done in floating point, so beat 5 gives 5 *
            // 1.8 / 12 = 0.75 s. Dividing beat by 12 first would be integer division and give 0
            // for each beat but the last.
            keys[beat] = (beat * End / 12, x, y, z);
        }
        return keys;
    }

    /// <summary>
    /// Every dance ends in the pose it began with, give or take full turns: duel-10 finishes at
    /// 1440 degrees, which is four whole turns. Angles run on past 360 and are held at the total
    /// reached, because a key back at 0 would unwind the spin. Keys at 0.6 and 1.5 s carry the hits
    /// where a dance has them, as with the kicks of duel-2, the claps of duel-5 and the landing
    /// feet of duel-4, whose torso squashes 0.02 s later. The body shifts only up, down, forward or
    /// back, at most 0.3 along z, which keeps a dancer on his place.
    /// </summary>
    static Clip[] Dances() =>
    [
        // boxing: left, right, and an uppercut from the knees
        new Clip("duel-1")
            .Turn("arm_l", (0, -90, 0, -20), (.2f, -95, 0, 0), (.3f, -70, 0, -40), (.5f, -70, 0, -40), (1.2f, -60, 0, -40), (End, -90, 0, -20))
            .Turn("arm_r", (0, -70, 0, 40), (.4f, -70, 0, 40), (.6f, -95, 0, 0), (.8f, -60, 0, 40), (1.2f, 30, 0, 0), (1.5f, -175, 0, -10), (End, -70, 0, 40))
            .Turn("torso", (0, 0, 0, 0), (.2f, 6, -24, 0), (.6f, 10, 30, 0), (1.2f, 24, 20, 0), (1.5f, -14, -20, 0), (End, 0, 0, 0))
            .Move("body", (0, 0, 0, 0), (.6f, 0, 0, .25f), (1.2f, 0, -.1f, 0), (1.5f, 0, .5f, .2f), (End, 0, 0, 0)),

        // a roundhouse kick, twice
        new Clip("duel-2")
            .Turn("body", (0, 0, 0, 0), (.3f, 0, -40, 0), (.75f, 0, 360, 0), (1.2f, 0, 320, 0), (1.65f, 0, 720, 0), (End, 0, 720, 0))
            .Turn("leg_r", (0, 0, 0, 0), (.4f, -20, 0, 0), (.6f, -60, 0, -70), (.8f, 0, 0, 0), (1.3f, -20, 0, 0), (1.5f, -60, 0, -70), (1.7f, 0, 0, 0))
            .Move("body", (0, 0, 0, 0), (.6f, 0, .2f, .1f), (.8f, 0, 0, 0), (1.5f, 0, .3f, .1f), (End, 0, 0, 0))
            .TurnBoth("arm", (0, 0, 0, 60), (End, 0, 0, 60)),

        // disco: points up, points down
        new Clip("duel-3")
            .Turn("arm_r",
                (0, -20, 0, 20),
                (.3f, -20, 0, 20),
                (.6f, -160, 0, -50),
                (.9f, -20, 0, 20),
                (1.2f, -160, 0, -50),
                (1.5f, -20, 0, 20),
                (End, -20, 0, 20))
            .Turn("arm_l", (0, 0, 0, 40), (End, 0, 0, 40))
            .Turn("body", (0, 0, 0, 8), (.3f, 0, 20, 8), (.6f, 0, -20, -8), (.9f, 0, 20, 8), (1.2f, 0, -20, -8), (1.5f, 0, 20, 8), (End, 0, 0, 8))
            .Turn("leg_l", (0, 0, 0, 10), (.6f, -30, 0, 10), (.9f, 0, 0, 10), (1.2f, -30, 0, 10), (End, 0, 0, 10)),

        // stamps until the ground shakes
        new Clip("duel-4")
            .Turn("leg_l", (0, 0, 0, 0), (.3f, -85, 0, 0), (.6f, 0, 0, 0), (End, 0, 0, 0))
            .Turn("leg_r", (0, 0, 0, 0), (1.2f, -85, 0, 0), (1.5f, 0, 0, 0), (End, 0, 0, 0))
            .Turn("body", (0, 0, 0, 0), (.3f, 0, 0, -16), (.6f, 0, 0, 0), (1.2f, 0, 0, 16), (1.5f, 0, 0, 0), (End, 0, 0, 0))
            .Size("torso",
                (0, 1, 1, 1),
                (.5f, 1, 1, 1),
                (.62f, 1.2f, .74f, 1.2f),
                (.8f, 1, 1, 1),
                (1.4f, 1, 1, 1),
                (1.52f, 1.2f, .74f, 1.2f),
                (1.7f, 1, 1, 1),
                (End, 1, 1, 1))
            .TurnBoth("arm", (0, -40, 0, 60), (.3f, -40, 0, 110), (.6f, -40, 0, 40), (1.2f, -40, 0, 110), (1.5f, -40, 0, 40), (End, -40, 0, 60)),

        // swings his hips and claps
        new Clip("duel-5")
            .Turn("body", EachBeat((0, -12, -10), (0, 12, 10)))
            .TurnBoth("arm",
                (0, -80, 0, 20),
                (.45f, -80, 0, 20),
                (.6f, -90, 0, -40),
                (.75f, -80, 0, 20),
                (1.35f, -150, 0, 20),
                (1.5f, -160, 0, -30),
                (1.65f, -80, 0, 20),
                (End, -80, 0, 20)),

        // spins on his head, legs apart
        new Clip("duel-6")
            .Turn("body", (0, 0, 0, 0), (.4f, 180, 0, 0), (1.35f, 180, 1080, 0), (1.65f, 360, 1080, 0), (End, 360, 1080, 0))
            .Move("body", (0, 0, 0, 0), (.2f, 0, .5f, 0), (.4f, 0, .62f, 0), (1.35f, 0, .62f, 0), (1.5f, 0, .7f, 0), (1.7f, 0, 0, 0), (End, 0, 0, 0))
            .TurnBoth("leg", (0, 0, 0, 0), (.5f, 0, 0, 60), (1.3f, 0, 0, 60), (1.65f, 0, 0, 0)),

        // the crane: stands on one leg, then kicks
        new Clip("duel-7")
            .Turn("leg_r",
                (0, 0, 0, 0),
                (.3f, -70, 0, 0),
                (.5f, -60, 0, 0),
                (.6f, -100, 0, 0),
                (.8f, -60, 0, 0),
                (1.35f, -60, 0, 0),
                (1.5f, -110, 0, 0),
                (1.65f, 0, 0, 0),
                (End, 0, 0, 0))
            .TurnBoth("arm", (0, 0, 0, 0), (.3f, -20, 0, 100), (.6f, -20, 0, 60), (.9f, -20, 0, 110), (1.5f, -20, 0, 50), (End, 0, 0, 0))
            .Move("body", (0, 0, 0, 0), (.6f, 0, 0, .1f), (.9f, 0, 0, 0), (1.5f, 0, .35f, .3f), (End, 0, 0, 0)),

        // throws with both hands, as if he had a ball of light
        new Clip("duel-8")
            .TurnBoth("arm",
                (0, -40, 0, -30),
                (.4f, 10, 0, -20),
                (.6f, -95, 0, -20),
                (.9f, -95, 0, -20),
                (1.3f, 10, 0, -20),
                (1.5f, -95, 0, -20),
                (End, -40, 0, -30))
            .Turn("torso", (0, 0, 0, 0), (.4f, 10, 50, 0), (.6f, 12, 0, 0), (1.3f, 10, -50, 0), (1.5f, 12, 0, 0), (End, 0, 0, 0))
            .Move("body", (0, 0, 0, 0), (.4f, 0, -.06f, -.1f), (.6f, 0, 0, .15f), (1.3f, 0, -.06f, -.1f), (1.5f, 0, 0, .15f), (End, 0, 0, 0)),

        // star jumps
        new Clip("duel-9")
            .Move("body", EachBeat((0, 0, 0), (0, .34f, 0)))
            .TurnBoth("arm", EachBeat((0, 0, 0), (0, 0, 120)))
            .TurnBoth("leg", EachBeat((0, 0, 0), (0, 0, 38))),

        // a top: winds up, whirls, takes off
        new Clip("duel-10")
            .Turn("body", (0, 0, 0, 0), (.35f, 0, -120, 0), (1.6f, 0, 1440, 0), (End, 0, 1440, 0))
            .Move("body", (0, 0, 0, 0), (.35f, 0, -.08f, 0), (.6f, 0, .1f, 0), (1.1f, 0, .8f, 0), (1.5f, 0, .15f, 0), (1.65f, 0, 0, 0), (End, 0, 0, 0))
            .TurnBoth("arm", (0, 0, 0, 0), (.35f, 0, 0, 20), (.6f, 0, 0, 80), (1.5f, 0, 0, 80), (End, 0, 0, 0)),
    ];

    /// <summary>
    /// Takes a zero-based index from 0 to 9. There are five kinds of cheer, so dances 1 and 6 share
    /// one, 2 and 7 the next, and so on. These clips run 0.8 to 1 s and stop in the cheering pose,
    /// not at rest, so whatever plays next has to set the limbs back.
    /// </summary>
    static Clip Won(int i)
    {
        // The remainder is taken before the multiplication. Only the jump uses this height, and it
        // is reached with i 0 and 5, which gives 0.25 for won-1 and 0.25 + 2 * 0.08 = 0.41 for
        // won-6.
        float high = .25f + i % 3 * .08f;
        // The name counts from one, so index 0 becomes won-1 and bears the same number as duel-1.
        var clip = new Clip($"won-{i + 1}");
        // Only the chosen arm runs, so the clip gets the tracks of one cheer. The last arm catches
        // remainder 4, that is won-5 and won-10. In the whirl the index also sets the direction:
        // won-4 turns two rounds one way, won-9 two rounds the other way.
        return (i % 5) switch
        {
            // jumps with his arms up
            0 => clip
                .Move("body", (0, 0, 0, 0), (.2f, 0, high, 0), (.4f, 0, 0, 0), (.6f, 0, high, 0), (.8f, 0, 0, 0))
                .TurnBoth("arm", (0, 0, 0, 0), (.2f, 0, 0, 120), (.8f, 0, 0, 100)),

            // shows his muscles
            1 => clip
                .TurnBoth("arm", (0, 0, 0, 0), (.25f, -90, 0, 70), (.5f, -120, 0, 60), (.75f, -90, 0, 70), (1, -120, 0, 60))
                .Size("torso", (0, 1, 1, 1), (.5f, 1.12f, 1.02f, 1.1f), (.75f, 1, 1, 1), (1, 1.12f, 1.02f, 1.1f))
                .Turn("head", (0, 0, 0, 0), (.5f, -14, 20, 0), (1, -14, -20, 0)),

            // turns a somersault backwards
            2 => clip
                .Move("body", (0, 0, 0, 0), (.15f, 0, -.08f, 0), (.45f, 0, .9f, 0), (.75f, 0, 0, 0), (.9f, 0, 0, 0))
                .Turn("body", (0, 0, 0, 0), (.15f, 0, 0, 0), (.75f, -360, 0, 0), (.9f, -360, 0, 0))
                .TurnBoth("arm", (0, 0, 0, 0), (.9f, 0, 0, 130)),

            // whirls with one arm up
            3 => clip
                .Turn("body", (0, 0, 0, 0), (.8f, 0, i < 5 ? 720 : -720, 0), (1, 0, i < 5 ? 720 : -720, 0))
                .Turn("arm_r", (0, 0, 0, 0), (.2f, -170, 0, -20), (1, -170, 0, -20))
                .Turn("arm_l", (0, 0, 0, 0), (.2f, 0, 0, 50), (1, 0, 0, 50)),

            // takes a bow
            _ => clip
                .Turn("torso", (0, 0, 0, 0), (.3f, 50, 0, 0), (.6f, 50, 0, 0), (.9f, -6, 0, 0))
                .Turn("arm_r", (0, 0, 0, 0), (.3f, -40, 0, 60), (.6f, -40, 0, 60), (.9f, 0, 0, -130))
                .Turn("arm_l", (0, 0, 0, 0), (.3f, 50, 0, 30), (.6f, 50, 0, 30), (.9f, 0, 0, 130)),
        };
    }

    /// <summary>
    /// Works like Won, with five kinds of fall over ten indexes, but here i affects nothing beyond
    /// the name and the choice of fall, so lost-1 and lost-6 move alike. None of them returns to
    /// the starting pose: the loser stays down when the clip ends, after 1.1 to 1.3 s.
    /// </summary>
    static Clip Lost(int i)
    {
        // The number has to be formed as in Won, so that both outcomes of a dance carry the same
        // one.
        var clip = new Clip($"lost-{i + 1}");
        // Most falls reach the ground early and then hold the body still by repeating its last
        // key. The spin stops at 900 degrees, two and a half turns, and keeps that value while he
        // tips over. Size tracks rest at 1, not 0, and the squashed body is lowered by 0.17 as it
        // flattens. The last arm, for lost-5 and lost-10, has no hold: he is still moving at its
        // final key, 6 up and 7 back.
        return (i % 5) switch
        {
            // flat on his back
            0 => clip
                .Turn("body", (0, 0, 0, 0), (.3f, -50, 0, 0), (.55f, -88, 0, 0), (1.2f, -88, 0, 0))
                .Move("body", (0, 0, 0, 0), (.3f, 0, .3f, -.3f), (.55f, 0, -.05f, -.6f), (.7f, 0, .02f, -.6f), (.85f, 0, -.05f, -.6f), (1.2f, 0, -.05f, -.6f))
                .TurnBoth("arm", (0, 0, 0, 0), (.3f, 0, 0, 120), (1.2f, 0, 0, 90)),

            // spins and drops
            1 => clip
                .Turn("body", (0, 0, 0, 0), (.7f, 0, 900, 10), (1, 86, 900, 0), (1.3f, 86, 900, 0))
                .Move("body", (0, 0, 0, 0), (.7f, 0, 0, 0), (1, 0, -.05f, .1f), (1.3f, 0, -.05f, .1f))
                .TurnBoth("arm", (0, 0, 0, 0), (.4f, 0, 0, 80), (1.3f, 0, 0, 60)),

            // down on his knees
            2 => clip
                .Move("body", (0, 0, 0, 0), (.3f, 0, -.11f, 0), (1.3f, 0, -.11f, 0))
                .TurnBoth("leg", (0, 0, 0, 0), (.3f, 90, 0, 0), (1.3f, 90, 0, 0))
                .Turn("torso", (0, 0, 0, 0), (.4f, 30, 0, 0), (.7f, 20, 0, 0), (1, 34, 0, 0), (1.3f, 24, 0, 0))
                .TurnBoth("arm", (0, 0, 0, 0), (.4f, -120, 0, -40), (1.3f, -120, 0, -40))
                .Turn("head", (0, 0, 0, 0), (.4f, 20, 0, 0), (1.3f, 26, 0, 0)),

            // squashed like a pancake
            3 => clip
                .Size("body",
                    (0, 1, 1, 1),
                    (.15f, .9f, 1.15f, .9f),
                    (.32f, 1.7f, .14f, 1.7f),
                    (.6f, 1.6f, .2f, 1.6f),
                    (.8f, 1.7f, .16f, 1.7f),
                    (1.2f, 1.7f, .16f, 1.7f))
                .Move("body", (0, 0, 0, 0), (.15f, 0, .2f, 0), (.32f, 0, -.17f, 0), (1.2f, 0, -.17f, 0)),

            // blown over the tents
            _ => clip
                .Move("body", (0, 0, 0, 0), (.15f, 0, .1f, -.2f), (1.1f, 0, 6, -7))
                .Turn("body", (0, 0, 0, 0), (1.1f, -1080, 0, 200))
                .TurnBoth("arm", (0, 0, 0, 0), (.2f, 0, 0, 120), (1.1f, 0, 0, 120)),
        };
    }
}
