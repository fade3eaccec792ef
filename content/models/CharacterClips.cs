/*
 * Supplies the keyframe clips that give each soldier type its own way of sitting, fighting and
 * waiting. Each entry starts from a new Clip, and each chained call appends one track or more to
 * it and hands the same clip back. The tracks find the limb they drive by its node name, so those
 * strings must agree with the models. Clip.Keys later turns the keys into straight steps, cutting
 * eased ways into at least four parts and long turns into pieces of about 60 degrees.
 */
namespace Toys;

// How each type sits and fights when it is not the common way: postures that can be told apart from above.
public static partial class SoldierClips
{
    /// <summary>
    /// Each call builds a fresh array of fresh clips, which matters because a Clip can be changed
    /// afterwards. The number given to Seated equals the last key time of the clip's other tracks,
    /// so change both together. The -sit and -wait clips end on their first key and loop without a
    /// jump; sword-start instead ends with arm_r at (-90, 0, 10), where sword-wait takes it up.
    /// TurnBoth negates y and z for the right side: arm_l at z -34 puts arm_r at 34, as in
    /// girl-sit. Without easing, robot-sit holds still between its sudden turns.
    /// </summary>
    public static Clip[] Characters() =>
    [
        // the mechanic beats time with his tool
        new Clip("fix-sit")
            .Seated(1.2f)
            .Turn("arm_r", (0, -62, 0, -16), (.3f, -48, 0, -16), (.6f, -62, 0, -16), (.9f, -48, 0, -16), (1.2f, -62, 0, -16))
            .Turn("arm_l", (0, -30, 0, 16), (1.2f, -30, 0, 16))
            .Turn("head", (0, 0, 14, 4), (.6f, 0, -14, -4), (1.2f, 0, 14, 4)),

        // the boss leans back with folded arms
        new Clip("boss-sit")
            .Seated(1.4f)
            .Turn("torso", (0, -14, 0, 0), (.7f, -11, 0, 0), (1.4f, -14, 0, 0))
            .Turn("arm_l", (0, -70, 0, -62), (1.4f, -70, 0, -62))
            .Turn("arm_r", (0, -62, 0, 62), (1.4f, -62, 0, 62))
            .Turn("head", (0, 8, -12, 0), (.7f, 8, 12, 0), (1.4f, 8, -12, 0)),

        // jumps up and shouts
        new Clip("boss-shout")
            .TurnBoth("leg", (0, Sit, -10, 0), (.2f, 0, 0, 6), (.7f, 0, 0, 6), (.9f, Sit, -10, 0))
            .Move("body", (0, 0, 0, 0), (.2f, 0, .24f, 0), (.45f, 0, .16f, 0), (.7f, 0, .16f, 0), (.9f, 0, 0, 0))
            .Turn("arm_l", (0, -70, 0, -62), (.2f, -100, 0, 40), (.3f, -90, 0, 60), (.45f, -100, 0, 40), (.6f, -90, 0, 60), (.9f, -70, 0, -62))
            .Turn("arm_r", (0, -62, 0, 62), (.2f, -170, 0, 0), (.35f, -130, 0, 0), (.5f, -170, 0, 0), (.9f, -62, 0, 62))
            .Turn("torso", (0, -14, 0, 0), (.25f, 14, 0, 0), (.4f, 4, 0, 0), (.55f, 14, 0, 0), (.9f, -14, 0, 0))
            .Size("head", (0, 1, 1, 1), (.25f, 1.1f, 1.06f, 1.1f), (.4f, 1, 1, 1), (.55f, 1.1f, 1.06f, 1.1f), (.9f, 1, 1, 1)),

        // the pilot looks up to her plane, both thumbs on the radio
        new Clip("girl-sit")
            .Seated(1.6f)
            .Turn("arm_l", (0, -78, 0, -34), (.8f, -84, 0, -34), (1.6f, -78, 0, -34))
            .Turn("arm_r", (0, -78, 0, 34), (.8f, -72, 0, 34), (1.6f, -78, 0, 34))
            .Turn("head", (0, -22, -22, 0), (.8f, -26, 22, 0), (1.6f, -22, -22, 0))
            .Turn("torso", (0, 0, -8, 6), (.8f, 0, 8, -6), (1.6f, 0, -8, 6)),

        new Clip("girl-attack")
            .Seated(.6f)
            .Turn("torso", (0, 0, 0, 0), (.2f, 12, 0, 14), (.4f, 12, 0, -14), (.6f, 0, 0, 0))
            .TurnBoth("arm", (0, -78, 0, -34), (.2f, -100, 0, -34), (.6f, -78, 0, -34))
            .Turn("head", (0, -22, 0, 0), (.2f, -10, 20, 10), (.4f, -10, -20, -10), (.6f, -22, 0, 0)),

        // the guard holds his umbrella upright like a soldier his rifle
        new Clip("guard-sit")
            .Seated(1.5f)
            .Turn("arm_r", (0, -58, 0, -22), (.75f, -61, 0, -22), (1.5f, -58, 0, -22))
            .Turn("arm_l", (0, -10, 0, 6), (1.5f, -10, 0, 6))
            .Turn("head", (0, -4, -30, 0), (.3f, -4, -30, 0), (.75f, -4, 30, 0), (1.1f, -4, 30, 0), (1.5f, -4, -30, 0)),

        // the robot moves in jerks
        new Clip("robot-sit", eased: false)
            .Seated(1.6f)
            .Turn("arm_l", (0, -90, 0, -28), (.7f, -90, 0, -28), (.75f, -70, 0, -28), (1.5f, -70, 0, -28), (1.6f, -90, 0, -28))
            .Turn("arm_r", (0, -70, 0, 28), (.7f, -70, 0, 28), (.75f, -90, 0, 28), (1.5f, -90, 0, 28), (1.6f, -70, 0, 28))
            .Turn("head",
                (0, 0, -35, 0),
                (.35f, 0, -35, 0),
                (.4f, 0, 0, 0),
                (.75f, 0, 0, 0),
                (.8f, 0, 35, 0),
                (1.2f, 0, 35, 0),
                (1.25f, 0, 0, 0),
                (1.55f, 0, 0, 0),
                (1.6f, 0, -35, 0)),

        // throws the barrier over his head behind him: it leaves the hand at 0.45 of the clip
        new Clip("robot-attack")
            .Seated(.9f)
            .Turn("torso", (0, 0, 0, 0), (.2f, 26, 0, 0), (.42f, -24, 0, 0), (.9f, 0, 0, 0))
            .Turn("arm_l", (0, -90, 0, -28), (.2f, -40, 0, -20), (.42f, -210, 0, 0), (.9f, -90, 0, -28))
            .Turn("arm_r", (0, -70, 0, 28), (.2f, -40, 0, 20), (.42f, -210, 0, 0), (.9f, -70, 0, 28)),

        // the swordsman: blade up, two fingers before his face
        new Clip("sword-sit")
            .Seated(1.6f)
            .Turn("arm_r", (0, -150, 0, -52), (.8f, -146, 0, -52), (1.6f, -150, 0, -52))
            .Turn("arm_l", (0, -112, 0, -48), (.8f, -116, 0, -48), (1.6f, -112, 0, -48))
            .Turn("torso", (0, 2, 16, 0), (.8f, 0, 16, 0), (1.6f, 2, 16, 0)),

        new Clip("sword-start")
            .Seated(.5f)
            .Turn("torso", (0, 2, 16, 0), (.2f, -16, -40, 0), (.38f, 20, 34, 0), (.5f, 10, 20, 0))
            .Turn("arm_r", (0, -150, 0, -52), (.2f, -190, 0, -50), (.38f, -80, 0, 20), (.5f, -90, 0, 10))
            .Turn("arm_l", (0, -112, 0, -48), (.5f, -112, 0, -48)),

        new Clip("sword-wait")
            .Seated(1)
            .Turn("arm_l", (0, -112, 0, -48), (.25f, -122, 0, -48), (.5f, -112, 0, -48), (.75f, -122, 0, -48), (1, -112, 0, -48))
            .Turn("arm_r", (0, -90, 0, 10), (.5f, -98, 0, 16), (1, -90, 0, 10))
            .Turn("head", (0, -6, -20, 0), (.5f, -6, 20, 0), (1, -6, -20, 0)),

        // the pigeon keeper follows his bird with the eyes and offers a perch
        new Clip("keeper-sit")
            .Seated(2)
            .Turn("arm_l", (0, -30, 0, 74), (1, -30, 0, 80), (2, -30, 0, 74))
            .Turn("arm_r", (0, -40, 0, 20), (2, -40, 0, 20))
            .Turn("head", (0, -12, 28, -6), (.6f, -8, 28, 6), (1.2f, -14, 24, -6), (2, -12, 28, -6)),

        new Clip("keeper-attack")
            .Seated(.7f)
            .Turn("torso", (0, 0, 0, 0), (.2f, 14, 0, 0), (.38f, -14, 0, 0), (.7f, 0, 0, 0))
            .Turn("arm_l", (0, -30, 0, 74), (.2f, -20, 0, 10), (.38f, -30, 0, 150), (.7f, -30, 0, 74))
            .Turn("arm_r", (0, -40, 0, 20), (.2f, -20, 0, -10), (.38f, -30, 0, -150), (.7f, -40, 0, 20))
            .Turn("head", (0, -12, 0, 0), (.38f, -30, 0, 0), (.7f, -12, 0, 0)),

        // the dog cannot sit still; his disc is ready at the side
        new Clip("dog-sit")
            .Seated(.6f)
            .Move("body", (0, 0, 0, 0), (.15f, 0, .05f, 0), (.3f, 0, 0, 0), (.45f, 0, .05f, 0), (.6f, 0, 0, 0))
            .Turn("arm_r", (0, -30, 0, -46), (.3f, -36, 0, -52), (.6f, -30, 0, -46))
            .Turn("arm_l", (0, -60, 0, -10), (.15f, -70, 0, -10), (.3f, -60, 0, -10), (.6f, -60, 0, -10))
            .Turn("head", (0, -8, 0, 12), (.3f, -8, 0, -12), (.6f, -8, 0, 12)),

        new Clip("dog-start")
            .Seated(.5f)
            .Turn("torso", (0, 0, 0, 0), (.2f, 0, 60, 0), (.36f, 8, -46, 0), (.5f, 4, -20, 0))
            .Turn("arm_r", (0, -30, 0, -46), (.2f, -70, 0, 50), (.36f, -84, 0, -50), (.5f, -70, 0, -30)),

        new Clip("dog-wait")
            .Seated(.5f)
            .Move("body", (0, 0, 0, 0), (.12f, 0, .12f, 0), (.25f, 0, 0, 0), (.37f, 0, .12f, 0), (.5f, 0, 0, 0))
            .Turn("arm_l", (0, -140, 0, 0), (.25f, -110, 0, 0), (.5f, -140, 0, 0))
            .Turn("arm_r", (0, -110, 0, 0), (.25f, -140, 0, 0), (.5f, -110, 0, 0))
            .Turn("head", (0, -16, -14, 0), (.25f, -16, 14, 0), (.5f, -16, -14, 0)),

        // the lucky cat waves, and that is all
        new Clip("cat-sit")
            .Seated(1)
            .Turn("arm_r", (0, -160, 0, -52), (.25f, -160, 0, -52), (.5f, -100, 0, -36), (.75f, -100, 0, -36), (1, -160, 0, -52))
            .Turn("arm_l", (0, -36, 0, -16), (1, -36, 0, -16))
            .Turn("head", (0, 0, 0, 6), (.5f, 3, 0, 2), (1, 0, 0, 6)),
    ];
}
