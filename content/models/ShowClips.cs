namespace Toys;

/// <summary>What soldiers do at home: posing, walking about, and ten little duels in which one wins.</summary>
public static class ShowClips
{
    public static Clip[] All()
    {
        var clips = new List<Clip>
        {
            new Clip("pose-1").Turn("torso", (0, 0, -10, 0), (.8f, 0, 10, 0), (1.6f, 0, -10, 0)).Turn("arm_r", (0, -30, 0, -40), (.8f, -34, 0, -44), (1.6f, -30, 0, -40)).Turn("arm_l", (0, 0, 0, 14), (1.6f, 0, 0, 14)).Turn("head", (0, 0, 10, 4), (.8f, 0, -10, -4), (1.6f, 0, 10, 4)),
            new Clip("pose-2").Move("body", (0, 0, 0, 0), (.4f, 0, .06f, 0), (.8f, 0, 0, 0), (1.2f, 0, .06f, 0), (1.6f, 0, 0, 0)).Turn("arm_l", (0, 0, 0, 70), (.4f, 0, 0, 130), (.8f, 0, 0, 70), (1.6f, 0, 0, 70)).Turn("arm_r", (0, 0, 0, -70), (.8f, 0, 0, -70), (1.2f, 0, 0, -130), (1.6f, 0, 0, -70)).Turn("head", (0, 0, 0, 8), (.8f, 0, 0, -8), (1.6f, 0, 0, 8)),
            new Clip("strike").Turn("torso", (0, 0, 0, 0), (.2f, -10, -40, 0), (.32f, 16, 30, 0), (.7f, 0, 0, 0)).Turn("arm_r", (0, 0, 0, 0), (.2f, -160, 0, -20), (.32f, -60, 0, 10), (.7f, 0, 0, 0)),
        };
        // A duel: both run into each other with the same move; where the blow lands, stars fly.
        (string Part, float X, float Y, float Z)[] blows =
        [
            ("arm_r", -95, 0, 0), ("arm_l", -95, 0, 0), ("leg_r", -100, 0, 0), ("leg_l", -100, 0, 0), ("head", 55, 0, 0),
            ("arm_r", -175, 0, -30), ("torso", 30, 90, 0), ("arm_l", -140, 0, 60), ("leg_r", -60, 0, 40), ("head", 30, 0, 40),
        ];
        for (int i = 0; i < 10; i++)
        {
            var (part, x, y, z) = blows[i];
            float turn = i % 3 == 2 ? 360 : 0;
            clips.Add(new Clip($"duel-{i + 1}").Move("body", (0, 0, 0, 0), (.25f, 0, .05f, -.15f), (.5f, 0, .12f, .35f), (.7f, 0, 0, .3f), (1, 0, .05f, -.1f), (1.25f, 0, .12f, .35f), (1.5f, 0, 0, 0))
                .Turn("body", (0, 0, 0, 0), (.25f, -8, 0, 0), (.5f, 12, turn, 0), (.7f, 0, turn, 0), (1.25f, 12, turn, 0), (1.5f, 0, turn, 0))
                .Turn(part, (0, 0, 0, 0), (.3f, -x * .4f, 0, -z * .3f), (.5f, x, y, z), (.7f, 0, 0, 0), (1.05f, -x * .4f, 0, -z * .3f), (1.25f, x, y, z), (1.5f, 0, 0, 0)));
            clips.Add(new Clip($"won-{i + 1}").Move("body", (0, 0, 0, 0), (.2f, 0, .25f, 0), (.4f, 0, 0, 0), (.6f, 0, .2f, 0), (.8f, 0, 0, 0)).Turn("body", (0, 0, 0, 0), (.4f, 0, i % 2 * 360, 0), (.8f, 0, i % 2 * 360, 0))
                .Turn("arm_l", (0, 0, 0, 0), (.2f, 0, 0, 100 + i * 6), (.8f, 0, 0, 100)).Turn("arm_r", (0, 0, 0, 0), (.2f, 0, 0, -100 - i * 6), (.8f, 0, 0, -100)));
            clips.Add(new Clip($"lost-{i + 1}").Move("body", (0, 0, 0, 0), (.3f, 0, .3f, -.6f - i * .04f), (.55f, 0, -.05f, -1.0f), (1.1f, 0, -.05f, -1.0f)).Turn("body", (0, 0, 0, 0), (.3f, -60 - i % 2 * 300, 0, i * 4 - 18), (.55f, -88 - i % 2 * 360, 0, 0), (1.1f, -88 - i % 2 * 360, 0, 0))
                .Turn("arm_l", (0, 0, 0, 0), (.3f, 0, 0, 120), (1.1f, 0, 0, 90)).Turn("arm_r", (0, 0, 0, 0), (.3f, 0, 0, -120), (1.1f, 0, 0, -90)));
        }
        return [.. clips];
    }
}
