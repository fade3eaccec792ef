/*
 * Writes the movements of three kinds of figures as clips of keys, each key being seconds, x, y,
 * z. Digger, Helper and Mechanic each return a new array. Small extension methods such as Legs,
 * Behind, Holding and Walk add the keys of one habit to a clip and hand it back, so they can be
 * chained; Pick, Dig, Show and Carry make whole clips from a few numbers. Clips reach body parts
 * by name, so those names must match the model's. An end given to a helper has to be the clip's
 * own length, and most clips finish on their first pose so that they can repeat.
 */
using static System.MathF;
using Key = (float, float, float, float);   // seconds, x, y, z

namespace Toys;

/// <summary>Moves of the old digger, his helpers and the mechanics.</summary>
public static class WorkClips
{
    /// <summary>At the middle of the cave a box stands where he stands: he works from behind it.</summary>
    const float Back = -.75f;
    /// <summary>From the ground before him to over his head.</summary>
    static readonly (float x, float y, float z) overhead = (0, 1.12f, -.62f);

    /// <summary>Both legs keep their angle.</summary>
    static Clip Legs(this Clip clip, float left, float right, float end) => clip
        .Turn("leg_l", (0, left, 0, 0), (end, left, 0, 0))
        .Turn("leg_r", (0, right, 0, 0), (end, right, 0, 0));

    /// <summary>
    /// Two equal keys hold him back for the whole clip. This fills the "body" move, so clips that
    /// hop or step, like "delight", "unlock-4" and "put-down", don't call it but write Back into
    /// their own keys.
    /// </summary>
    static Clip Behind(this Clip clip, float end) => clip.Move("body", (0, 0, 0, Back), (end, 0, 0, Back));

    /// <summary>
    /// Hides the pickaxe by shrinking it to a hundredth from the first second to the last. "lift"
    /// and "put-down" write these keys themselves, since "lift" lets it shrink during the first .15
    /// seconds.
    /// </summary>
    static Clip EmptyHands(this Clip clip, float end) => clip.Size("pick", (0, .01f, .01f, .01f), (end, .01f, .01f, .01f));

    /// <summary>Something rests on his hands, over his head.</summary>
    static Clip Holding(this Clip clip, float end) => clip
        .EmptyHands(end)
        .Move("weapon_r", (0, overhead.x, overhead.y, overhead.z), (end, overhead.x, overhead.y, overhead.z))
        .TurnBoth("arm", (0, 0, 0, 104), (end, 0, 0, 104));

    /// <summary>Two steps, of so many seconds each.</summary>
    static Clip Walk(this Clip clip, float step, float swing, float bob)
    {
        // The legs swing against each other and are back at their start after two steps, so the
        // clip lasts 2 * step: .7 seconds for "walk". Arm keys and Holding in the callers must end
        // at that same time. The result is dropped, as the calls change the clip itself.
        clip
            .Turn("leg_l", (0, -swing, 0, 0), (step, swing, 0, 0), (step * 2, -swing, 0, 0))
            .Turn("leg_r", (0, swing, 0, 0), (step, -swing, 0, 0), (step * 2, swing, 0, 0));
        // The body rises twice, in the middle of each step, when the legs pass each other upright,
        // and is lowest when they are spread. It sways to the sides only once in the two steps,
        // and leans forward by 4 degrees throughout.
        return clip
            .Move("body", (0, 0, 0, 0), (step / 2, 0, bob, 0), (step, 0, 0, 0), (step * 1.5f, 0, bob, 0), (step * 2, 0, 0, 0))
            .Turn("body", (0, 4, 5, 3), (step, 4, -5, -3), (step * 2, 4, 5, 3));
    }

    /// <summary>Swings the pickaxe; the strokes land at the given parts of the clip.</summary>
    static Clip Pick(string name, float end, float lean, params float[] strokes)
    {
        // Each list opens with the pose that closes the clip further down. Keys are added in the
        // order of the strokes, so strokes must be given rising. One stroke takes from t - .3 to t
        // + .12: the first may not land before .3 seconds, the last must leave .12 before the end,
        // and two need more than .42 between them.
        var rightArm = new List<Key> { (0, -60, 0, 10) };
        // The left arm reaches across to the shaft, hence its stronger sideways angle.
        var leftArm = new List<Key> { (0, -50, 0, -24) };
        var torso = new List<Key> { (0, 6, 0, 0) };
        foreach (float part in strokes)
        {
            // Strokes are fractions of the clip, so .28 of "dig-1" with its 1.8 seconds lands at
            // .504.
            float t = part * end;
            // Raised over his head .3 seconds before the blow, down at t, then a small rebound of
            // 8 degrees.
            rightArm.AddRange([(t - .3f, -165, 0, 12), (t, -38, 0, 10), (t + .12f, -46, 0, 10)]);
            // Same times as the right arm, or the hands would come apart on the shaft.
            leftArm.AddRange([(t - .3f, -150, 0, -34), (t, -30, 0, -30), (t + .12f, -38, 0, -30)]);
            // He leans back by 16 degrees to gather strength and bends 34 forward at the blow.
            // Lean twists him to one side first and half as far to the other with the blow: 24 in
            // "dig-2" gives 24, then -12. With 0 he strikes straight ahead.
            torso.AddRange([(t - .3f, -16, lean, 0), (t, 34, -lean / 2, 0), (t + .12f, 28, -lean / 2, 0)]);
        }
        // The last key repeats the first pose, so the clip closes. With no strokes he would just
        // stand in that pose.
        return new Clip(name)
            .Turn("arm_r", [.. rightArm, (end, -60, 0, 10)])
            .Turn("arm_l", [.. leftArm, (end, -50, 0, -24)])
            .Turn("torso", [.. torso, (end, 6, 0, 0)])
            .Legs(-16, 18, end);
    }

    /// <summary>
    /// Three clips join up around the box: "lift" ends with it over his head, "hold" and "carry"
    /// keep it there, and "put-down" starts from there. "lift" spells out the place (0, 1.12, -.62)
    /// and the arm angle 104 by hand, so a change to overhead or Holding must be made there as
    /// well. "put-down" ends at Back, where the clips at the box begin.
    /// </summary>
    public static Clip[] Digger() =>
    [
        new Clip("lean")
            .Turn("arm_r", (0, -35, 0, 6), (.9f, -38, 0, 6), (1.8f, -35, 0, 6))
            .Turn("head", (0, 0, -8, 0), (.9f, 3, 8, 2), (1.8f, 0, -8, 0))
            .Size("torso", (0, 1, 1, 1), (.9f, 1.03f, .97f, 1.03f), (1.8f, 1, 1, 1))
            .Legs(0, 0, 1.8f),

        new Clip("watch")
            .Behind(1.6f)
            .EmptyHands(1.6f)
            .Turn("torso", (0, 6, 0, 0), (.4f, 2, 0, 4), (.8f, 6, 0, 0), (1.2f, 2, 0, -4), (1.6f, 6, 0, 0))
            .TurnBoth("arm", (0, -60, 0, -20), (.8f, -78, 0, -20), (1.6f, -60, 0, -20))
            .Turn("head", (0, 6, 0, 0), (.8f, -4, 0, 0), (1.6f, 6, 0, 0)),

        // wipes his brow
        new Clip("rest-1")
            .Turn("arm_l", (0, 0, 0, 0), (.4f, -150, 0, -30), (.7f, -150, 0, -50), (1, -150, 0, -26), (1.3f, -150, 0, -50), (1.7f, 0, 0, 0), (2, 0, 0, 0))
            .Turn("head", (0, 0, 0, 0), (.4f, -10, 0, 8), (1.3f, -10, 0, 8), (1.8f, 0, 0, 0), (2, 0, 0, 0))
            .Turn("arm_r", (0, -30, 0, 0), (2, -30, 0, 0))
            .Turn("torso", (0, 0, 0, 0), (.6f, -6, 0, 0), (2, 0, 0, 0)),

        // looks for the next good spot
        new Clip("rest-2")
            .Turn("head", (0, 10, -40, 0), (.6f, 14, -40, 0), (1.1f, 10, 40, 0), (1.7f, 14, 40, 0), (2.2f, 10, -40, 0))
            .Turn("torso", (0, 8, -12, 0), (1.1f, 8, 12, 0), (2.2f, 8, -12, 0))
            .Turn("arm_r", (0, -30, 0, 0), (2.2f, -30, 0, 0))
            .Turn("arm_l", (0, 20, 0, 10), (2.2f, 20, 0, 10)),

        new Clip("hold")
            .Holding(1.4f)
            .Size("torso", (0, 1.02f, .97f, 1.02f), (.7f, .98f, 1.03f, .98f), (1.4f, 1.02f, .97f, 1.02f))
            .Turn("head", (0, -6, -8, 0), (.7f, -6, 8, 0), (1.4f, -6, -8, 0)),

        new Clip("delight")
            .EmptyHands(1)
            .Move("body", (0, 0, 0, Back), (.25f, 0, .18f, Back), (.5f, 0, 0, Back), (.75f, 0, .18f, Back), (1, 0, 0, Back))
            .TurnBoth("arm", (0, 0, 0, 110), (.25f, 0, 0, 145), (.5f, 0, 0, 110), (.75f, 0, 0, 145), (1, 0, 0, 110))
            .Turn("head", (0, 8, 0, 6), (.5f, 8, 0, -6), (1, 8, 0, 6)),

        new Clip("walk")
            .Turn("arm_r", (0, -120, 0, 10), (.7f, -120, 0, 10))
            .Turn("arm_l", (0, -30, 0, 0), (.35f, 40, 0, 0), (.7f, -30, 0, 0))
            .Walk(.35f, 38, .05f),

        new Clip("stroll")
            .Turn("arm_r", (0, 30, 0, 0), (.45f, -30, 0, 0), (.9f, 30, 0, 0))
            .Turn("arm_l", (0, -30, 0, 0), (.45f, 30, 0, 0), (.9f, -30, 0, 0))
            .Walk(.45f, 32, .04f),

        new Clip("carry")
            .Holding(1.2f)
            .Walk(.6f, 26, .05f),

        new Clip("lift")
            .Move("weapon_r", (0, 0, 0, 0), (.3f, 0, 0, 0), (.8f, 0, 1.3f, -.62f), (1, 0, 1.12f, -.62f))
            .Turn("torso", (0, 0, 0, 0), (.3f, 42, 0, 0), (.8f, -8, 0, 0), (1, 0, 0, 0))
            .TurnBoth("arm", (0, 0, 0, 0), (.3f, -50, 0, 0), (.8f, 0, 0, 112), (1, 0, 0, 104))
            .Move("body", (0, 0, 0, 0), (.3f, 0, -.06f, 0), (.8f, 0, .05f, 0), (1, 0, 0, 0))
            .Size("pick", (0, 1, 1, 1), (.15f, .01f, .01f, .01f), (1, .01f, .01f, .01f)),

        // The box ends exactly where he stood; he steps back behind it.
        new Clip("put-down")
            .Move("body", (0, 0, 0, 0), (.3f, 0, 0, -.4f), (.8f, 0, -.04f, Back), (1, 0, 0, Back))
            .Move("weapon_r", (0, overhead.x, overhead.y, overhead.z), (.3f, 0, 1.2f, -.2f), (.8f, 0, 0, .13f), (1, 0, -.06f, .13f))
            .Turn("torso", (0, 0, 0, 0), (.3f, -8, 0, 0), (.8f, 40, 0, 0), (1, 10, 0, 0))
            .TurnBoth("arm", (0, 0, 0, 104), (.3f, 0, 0, 104), (.8f, -60, 0, 0), (1, -40, 0, 0))
            .Size("pick", (0, .01f, .01f, .01f), (1, .01f, .01f, .01f)),

        Pick("dig-1", 1.8f, 0, .28f, .72f),
        Pick("dig-2", 1.5f, 24, .5f),
        Pick("dig-3", 2.4f, -20, .24f, .5f, .78f),

        // at the locked box he swings the pickaxe
        Pick("unlock-1", 2, 0, .25f, .7f).Behind(2),

        // tugs at the lid
        new Clip("unlock-2")
            .Behind(2)
            .EmptyHands(2)
            .Turn("torso", (0, 24, 0, 0), (.4f, -6, 0, 0), (.6f, 24, 0, 0), (1, -10, 0, 0), (1.2f, 24, 0, 0), (1.7f, -14, 0, 0), (2, 24, 0, 0))
            .TurnBoth("arm", (0, -70, 0, -14), (2, -70, 0, -14))
            .Legs(-20, 10, 2),

        // listens to it
        new Clip("unlock-3")
            .Behind(2.2f)
            .EmptyHands(2.2f)
            .Turn("torso", (0, 10, 0, 0), (.5f, 26, 0, 24), (1.5f, 26, 0, 24), (1.9f, 4, 0, 0), (2.2f, 10, 0, 0))
            .Turn("head", (0, 0, 0, 0), (.5f, 0, 0, 26), (1, 4, 0, 30), (1.5f, 0, 0, 26), (1.9f, -14, 0, 0), (2.2f, 0, 0, 0))
            .Turn("arm_r", (0, -40, 0, 0), (.5f, -110, 0, -20), (1.5f, -110, 0, -20), (2.2f, -40, 0, 0))
            .Turn("arm_l", (0, -40, 0, 0), (1.6f, -40, 0, 0), (1.9f, 0, 0, 120), (2.2f, -40, 0, 0)),

        // dances with impatience
        new Clip("unlock-4")
            .EmptyHands(1.6f)
            .Move("body",
                (0, 0, 0, Back),
                (.2f, .06f, .1f, Back),
                (.4f, 0, 0, Back),
                (.6f, -.06f, .1f, Back),
                (.8f, 0, 0, Back),
                (1, .06f, .1f, Back),
                (1.2f, 0, 0, Back),
                (1.4f, -.06f, .1f, Back),
                (1.6f, 0, 0, Back))
            .Turn("arm_l", (0, -50, 0, 0), (.4f, -90, 0, 0), (.8f, -50, 0, 0), (1.2f, -90, 0, 0), (1.6f, -50, 0, 0))
            .Turn("arm_r", (0, -90, 0, 0), (.4f, -50, 0, 0), (.8f, -90, 0, 0), (1.2f, -50, 0, 0), (1.6f, -90, 0, 0)),
    ];

    // ---- helpers, who run on wheels

    public static Clip[] Helper()
    {
        // Loops count from 0, names from 1. "born" and "show" clips alternate in the list, so a
        // place in the array doesn't tell the kind.
        var clips = new List<Clip>();
        for (int i = 0; i < 5; i++)
        {
            // The direction changes from one helper to the next. All turns end on a full circle,
            // so each stands upright and faces front at the end. The jumps grow with i from .5 to
            // .82, and the arms fly up further too, from 120 to 152 degrees.
            float spin = i % 2 == 0 ? 360 : -360;
            // out of the ground with a jump: the second turns a somersault, the others whirl
            clips.Add(new Clip($"born-{i + 1}")
                .Move("body", (0, 0, -1.4f, 0), (.35f, 0, .5f + i * .08f, 0), (.7f, 0, -.05f, 0), (.85f, 0, .04f, 0), (1, 0, 0, 0))
                .Turn("body",
                    (0, 0, 0, 0),
                    (.35f, i == 1 ? -180 : 0, i == 1 ? 0 : spin / 2, 0),
                    (.7f, i == 1 ? -360 : 0, i == 1 ? 0 : spin, 0),
                    (1, i == 1 ? -360 : 0, i == 1 ? 0 : spin, 0))
                .Turn("arm_l", (0, 0, 0, 20), (.35f, 0, 0, 120 + i * 8), (.8f, 0, 0, 20), (1, 0, 0, 0))
                .Turn("arm_r", (0, 0, 0, -20), (.35f, 0, 0, -120 - i * 8), (.8f, 0, 0, -20), (1, 0, 0, 0)));
            // Show reads a blow time for this index and the shared sixth one.
            clips.Add(Show(i));
        }

        // Gives "scrape-1" to "scrape-6".
        for (int i = 0; i < 6; i++) clips.Add(Dig(i));

        // Unlike the others, these clips don't come back: they end 1.5 below the ground or 7 above
        // it. Of the two that dig, the second also tips over by 180 degrees and goes in head
        // first; of the two that fly, the first spins twice and the second drifts forward by 2
        // instead. The brackets around the choice let the arm keys apply to all four.
        for (int i = 0; i < 4; i++)
        {
            // two drill themselves into the ground, two shoot up into the air
            clips.Add((i < 2
                ? new Clip($"gone-{i + 1}")
                    .Move("body", (0, 0, 0, 0), (.25f, 0, .45f, 0), (.5f, 0, 0, 0), (.9f, 0, -1.5f, 0))
                    .Turn("body", (0, 0, 0, 0), (.25f, 0, 180, 0), (.9f, i * 180, 900, 0))
                : new Clip($"gone-{i + 1}")
                    .Move("body", (0, 0, 0, 0), (.2f, 0, -.08f, 0), (.9f, 0, 7, i == 2 ? 0 : 2))
                    .Turn("body", (0, 0, 0, 0), (.2f, 0, 0, 0), (.9f, 0, i == 2 ? 720 : 0, 0)))
                .TurnBoth("arm", (0, 0, 0, 0), (.3f, 0, 0, 150), (.9f, 0, 0, 150)));
        }

        // Leans of 14 and 28 degrees.
        for (int i = 0; i < 2; i++)
        {
            // skating: one long stride after the other; the second way leans far forward
            float lean = 14 + i * 14;
            // The head turns back by just as much as the body leans, so he keeps looking ahead. In
            // the first way the arms swing in turn between -60 and 50; in the second both stay at
            // 50, stretched out behind him. All keys at .5 equal those at 0, so strides follow
            // each other smoothly.
            clips.Add(new Clip($"skate-{i + 1}")
                .Turn("body", (0, lean, 12, 6), (.25f, lean, -12, -6), (.5f, lean, 12, 6))
                .Move("body", (0, 0, .04f, 0), (.25f, 0, .04f, 0), (.5f, 0, .04f, 0))
                .Turn("leg_l", (0, -35, 0, 0), (.25f, 42, 0, 16), (.5f, -35, 0, 0))
                .Turn("leg_r", (0, 42, 0, -16), (.25f, -35, 0, 0), (.5f, 42, 0, -16))
                .Turn("arm_l", (0, 50, 0, 30), (.25f, i == 0 ? -60 : 50, 0, 30), (.5f, 50, 0, 30))
                .Turn("arm_r", (0, i == 0 ? -60 : 50, 0, -30), (.25f, 50, 0, -30), (.5f, i == 0 ? -60 : 50, 0, -30))
                .Turn("head", (0, -lean, 0, 0), (.5f, -lean, 0, 0)));
        }
        return [.. clips];
    }

    /// <summary>Six ways of making a hole.</summary>
    static Clip Dig(int way)
    {
        // The clip is made and named once; the chosen case adds its keys to it.
        var clip = new Clip($"scrape-{way + 1}");
        // Every way lasts one second and ends in its first pose or after full turns, so the
        // digging can go on in a loop. Head first, for example, he flips by 180 degrees, whirls
        // once while upside down, and flips on to 360. The last case takes each number from 5 up,
        // as well as negative ones.
        return way switch
        {
            // with his fists
            0 => clip
                .Turn("torso", (0, 40, 0, 0), (.5f, 46, 0, 0), (1, 40, 0, 0))
                .Turn("arm_l", (0, -100, 0, 0), (.25f, -10, 0, 0), (.5f, -100, 0, 0), (.75f, -10, 0, 0), (1, -100, 0, 0))
                .Turn("arm_r", (0, -10, 0, 0), (.25f, -100, 0, 0), (.5f, -10, 0, 0), (.75f, -100, 0, 0), (1, -10, 0, 0)),

            // with his feet
            1 => clip
                .Turn("leg_l", (0, -70, 0, 0), (.25f, 50, 0, 0), (.5f, -70, 0, 0), (.75f, 50, 0, 0), (1, -70, 0, 0))
                .Turn("leg_r", (0, 50, 0, 0), (.25f, -70, 0, 0), (.5f, 50, 0, 0), (.75f, -70, 0, 0), (1, 50, 0, 0))
                .TurnBoth("arm", (0, 0, 0, 60), (1, 0, 0, 60))
                .Move("body", (0, 0, .12f, 0), (1, 0, .12f, 0)),

            // head first
            2 => clip
                .Move("body", (0, 0, 0, 0), (.3f, 0, .6f, 0), (.55f, 0, .35f, 0), (.75f, 0, .4f, 0), (1, 0, 0, 0))
                .Turn("body", (0, 0, 0, 0), (.3f, 180, 0, 0), (.55f, 180, 0, 0), (.75f, 180, 360, 0), (1, 360, 360, 0)),

            // spinning
            3 => clip
                .Turn("body", (0, 0, 0, 0), (.5f, 0, 360, 0), (1, 0, 720, 0))
                .Move("body", (0, 0, 0, 0), (.5f, 0, -.18f, 0), (1, 0, 0, 0))
                .TurnBoth("arm", (0, 0, 0, 60), (1, 0, 0, 60)),

            // hopping
            4 => clip
                .Move("body", (0, 0, 0, 0), (.3f, 0, .5f, 0), (.5f, 0, -.08f, 0), (.7f, 0, .1f, 0), (1, 0, 0, 0))
                .Size("torso", (0, 1, 1, 1), (.3f, .92f, 1.1f, .92f), (.5f, 1.2f, .7f, 1.2f), (.7f, 1, 1, 1), (1, 1, 1, 1))
                .TurnBoth("leg", (0, 0, 0, 0), (.3f, -80, 0, 0), (.5f, 0, 0, 0), (1, 0, 0, 0)),

            // with both arms at once
            _ => clip
                .Turn("torso", (0, -14, 0, 0), (.45f, -20, 0, 0), (.6f, 44, 0, 0), (.75f, 38, 0, 0), (1, -14, 0, 0))
                .TurnBoth("arm", (0, -160, 0, -10), (.45f, -175, 0, -10), (.6f, -30, 0, -10), (.75f, -40, 0, -10), (1, -160, 0, -10)),
        };
    }

    /// <summary>Five helpers come from five sides, hit the box one after the other and then all at once.</summary>
    static Clip Show(int i)
    {
        // Where each one comes from, in degrees around the box: 0 is in front of it, towards +z,
        // and 180 behind it. There are five, so i must be 0 to 4.
        float[] sides = [-75, 75, -125, 125, 180];
        // The first time is this helper's own blow, the last one is common to all. For the keys to
        // stay in order, hit must come after .65 seconds and last more than .9 after it; the
        // leaping helper needs .85 and a gap of more than 1. The common blow must come before 4.1,
        // to leave half a second until the end.
        float hit = Boxes.Blows[i], last = Boxes.Blows[5], end = 4.6f;
        // Sine and cosine give the direction from the box to him. For 180 degrees that is straight
        // back along -z, and a turn of side + 180 makes him face the middle again.
        var (sin, cos) = SinCos(sides[i] * PI / 180);
        // A place given by its distance from the box and its height, so all paths are written
        // alike, whatever the side: 1.7 away at 75 degrees is x 1.64, z .44.
        Key At(float t, float away, float high) => (t, sin * away, high, cos * away);
        // he looks at the box
        float yaw = sides[i] + 180, spin = i % 2 == 0 ? 360 : 0, roll = i is 1 or 3 ? 360 : 0;
        var limb = i switch { 0 => "arm_r", 1 => "leg_r", 2 => "arm_l", 3 => "leg_l", _ => "head" };
        float blow = i == 4 ? 50 : -95;

        // The last one has the old man before him, who stands behind the box: he leaps over him, and down on the lid.
        Key[] Leap(float t) =>
        [
            At(t - .5f, 1.75f, 0),
            At(t - .3f, 1.6f, 1.4f),
            At(t - .15f, .75f, 1.8f),
            At(t, .1f, .85f),
            At(t + .15f, .75f, 1.8f),
            At(t + .3f, 1.6f, 1.4f),
            At(t + .5f, 1.75f, 0),
        ];
        // The leaping helper does the same jump for both blows. He is 1.8 high when .75 away,
        // which at 180 degrees is just the place Back where the old man stands, and he comes down
        // near the middle of the lid. The others run in low for their own blow, striking from .85
        // away, and jump from 1.3 high for the common one, which throws them back to 2.
        Key[] way = i == 4 ? [.. Leap(hit), .. Leap(last)] :
        [
            At(hit - .3f, 1.7f, 0),
            At(hit - .12f, 1.4f, .5f),
            At(hit, .85f, .28f),
            At(hit + .25f, 1.6f, .3f),
            At(hit + .4f, 1.7f, 0),

            At(last - .5f, 1.8f, 0),
            At(last - .25f, 1.5f, 1.3f),
            At(last, .8f, .5f),
            At(last + .3f, 2, .5f),
            At(last + .5f, 2.1f, 0),
        ];

        // All drop in from 5 away within .35 seconds. Helpers with even i whirl once before their
        // own blow; the second and fourth turn a somersault around the common one, 370 degrees at
        // the blow and 360 after it. Full circles are kept to the end, as going back to 0 would
        // unwind them. The limb first swings half as far the other way: 47.5 degrees, then -95 for
        // arms and legs, and -25, then 50 for the head.
        return new Clip($"show-{i + 1}")
            .Move("body", [At(0, 5, 2.5f), At(.35f, 1.7f, 0), .. way, At(end, 2.1f, 0)])
            .Turn("body",
                (0, 0, yaw, 0),
                (hit - .3f, 0, yaw, 0),
                (hit, 10, yaw + spin, 0),
                (hit + .4f, 0, yaw + spin, 0),
                (last - .5f, 0, yaw + spin, 0),
                (last, roll + 10, yaw + spin, 0),
                (last + .5f, roll, yaw + spin, 0),
                (end, roll, yaw + spin, 0))
            .Turn(limb,
                (0, 0, 0, 0),
                (hit - .2f, -blow * .5f, 0, 0),
                (hit, blow, 0, 0),
                (hit + .25f, 0, 0, 0),
                (last - .3f, -blow * .5f, 0, 0),
                (last, blow, 0, 0),
                (last + .3f, 0, 0, 0),
                (end, 0, 0, 0));
    }

    // ---- mechanics

    public static Clip[] Mechanic() =>
    [
        new Clip("wrench")
            .Turn("torso", (0, 24, -16, 0), (.4f, 24, 16, 0), (.8f, 24, -16, 0))
            .Turn("arm_r", (0, -70, -30, 0), (.4f, -70, 30, 0), (.8f, -70, -30, 0))
            .Turn("arm_l", (0, -60, 0, -20), (.8f, -60, 0, -20))
            .Legs(-30, 10, .8f),

        new Clip("wipe")
            .Turn("arm_r", (0, -90, -35, 0), (.3f, -110, 0, 0), (.6f, -90, 35, 0), (.9f, -70, 0, 0), (1.2f, -90, -35, 0))
            .Turn("torso", (0, 10, -10, 0), (.6f, 10, 10, 0), (1.2f, 10, -10, 0))
            .Turn("arm_l", (0, 10, 0, 24), (1.2f, 10, 0, 24)),

        new Clip("pump")
            .Turn("torso", (0, 6, 0, 0), (.3f, 36, 0, 0), (.6f, 6, 0, 0))
            .Move("body", (0, 0, 0, 0), (.3f, 0, -.07f, 0), (.6f, 0, 0, 0))
            .TurnBoth("arm", (0, -60, 0, -20), (.3f, -30, 0, -20), (.6f, -60, 0, -20)),

        // three ways of slacking off
        new Clip("nap")
            .Turn("head", (0, 24, 0, 10), (1, 32, 0, 12), (2, 24, 0, 10))
            .Turn("torso", (0, 8, 0, 4), (1, 12, 0, 4), (2, 8, 0, 4))
            .Size("torso", (0, 1, 1, 1), (1, 1.06f, 1.02f, 1.06f), (2, 1, 1, 1))
            .TurnBoth("arm", (0, 10, 0, 0), (2, 10, 0, 0)),

        new Clip("stretch")
            .TurnBoth("arm", (0, 0, 0, 0), (.8f, 0, 0, 150), (1.6f, 0, 0, 150), (2.4f, 0, 0, 0))
            .Turn("torso", (0, 0, 0, 0), (.8f, -14, 0, 8), (1.6f, -14, 0, -8), (2.4f, 0, 0, 0))
            .Size("torso", (0, 1, 1, 1), (.8f, .95f, 1.08f, .95f), (1.6f, .95f, 1.08f, .95f), (2.4f, 1, 1, 1)),

        new Clip("whistle")
            .Turn("head", (0, -14, -20, 0), (.5f, -18, 0, 6), (1, -14, 20, 0), (1.5f, -18, 0, -6), (2, -14, -20, 0))
            .TurnBoth("arm", (0, 30, 0, -20), (2, 30, 0, -20))
            .Turn("leg_r",
                (0, 0, 0, 0),
                (.25f, -20, 0, 0),
                (.5f, 0, 0, 0),
                (.75f, -20, 0, 0),
                (1, 0, 0, 0),
                (1.25f, -20, 0, 0),
                (1.5f, 0, 0, 0),
                (1.75f, -20, 0, 0),
                (2, 0, 0, 0)),

        // the fast ones carry the car on their shoulders and dance
        Carry("carry-1", 1),
        Carry("carry-2", -1),

        new Clip("groove")
            .Move("body", (0, -.08f, 0, 0), (.2f, 0, .12f, 0), (.4f, .08f, 0, 0), (.6f, 0, .12f, 0), (.8f, -.08f, 0, 0))
            .Turn("body", (0, 0, 20, 6), (.4f, 0, -20, -6), (.8f, 0, 20, 6))
            .Turn("arm_l", (0, -150, 0, -10), (.4f, -20, 0, 40), (.8f, -150, 0, -10))
            .Turn("arm_r", (0, -20, 0, -40), (.4f, -150, 0, 10), (.8f, -20, 0, -40))
            .Turn("leg_l", (0, -20, 0, 0), (.4f, 10, 0, 0), (.8f, -20, 0, 0))
            .Turn("leg_r", (0, 10, 0, 0), (.4f, -20, 0, 0), (.8f, 10, 0, 0)),

        new Clip("spin")
            .Turn("body", (0, 0, 0, 0), (.5f, 0, 360, 0), (1, 0, 360, 0))
            .Move("body", (0, 0, 0, 0), (.25f, 0, .2f, 0), (.5f, 0, 0, 0), (.75f, 0, -.08f, 0), (1, 0, 0, 0))
            .Turn("arm_l", (0, 0, 0, 90), (.5f, 0, 0, 40), (.75f, -170, 0, 0), (1, 0, 0, 90))
            .Turn("arm_r", (0, 0, 0, -90), (.5f, 0, 0, -40), (.75f, 0, 0, -30), (1, 0, 0, -90)),
    ];

    /// <summary>
    /// Side is 1 or -1 and mirrors the sway, tilt and look, so "carry-1" starts at x -.07 and
    /// "carry-2" at .07. Arms, legs and the bobbing are the same in both, which keeps their steps
    /// and the height of their shoulders together. The last keys equal the first, for a loop of .8
    /// seconds.
    /// </summary>
    static Clip Carry(string name, float side) => new Clip(name)
        .TurnBoth("arm", (0, -172, 0, 0), (.8f, -172, 0, 0))
        .Move("body", (0, -.07f * side, 0, 0), (.2f, 0, .06f, 0), (.4f, .07f * side, 0, 0), (.6f, 0, .06f, 0), (.8f, -.07f * side, 0, 0))
        .Turn("body", (0, 0, 0, 7 * side), (.4f, 0, 0, -7 * side), (.8f, 0, 0, 7 * side))
        .Turn("leg_l", (0, -40, 0, 0), (.4f, 6, 0, 0), (.8f, -40, 0, 0))
        .Turn("leg_r", (0, 6, 0, 0), (.4f, -40, 0, 0), (.8f, 6, 0, 0))
        .Turn("head", (0, 0, 16 * side, 0), (.4f, 0, -16 * side, 0), (.8f, 0, 16 * side, 0));
}
