/*
 * Builds one skeleton of named parts without shapes and hangs every car clip on it. The rig
 * borrows the places of the few special parts from two finished cars, then gets the clips, whose
 * tracks find their parts by name. Those names must therefore agree with the ones Cars.Make gives
 * its parts. Tracks on "car" carry the whole vehicle, while tracks on "body" leave the wheels
 * where they stand.
 */
namespace Toys;

/// <summary>The moves of all cars, on a bare rig that has every part that any of them moves.</summary>
public static class CarClips
{
    /// <summary>
    /// Same names as in Cars.Make. They serve twice, as parts of the rig and as targets of the
    /// rolling tracks, so both stay in step.
    /// </summary>
    static readonly string[] wheels = ["wheel_fl", "wheel_fr", "wheel_rl", "wheel_rr"];

    /// <summary>
    /// Copies only name and place from the real parts, not their shapes or facing. A part that
    /// neither car has is silently left out of the rig.
    /// </summary>
    public static Part Rig()
    {
        // Places are those of the punching car and of the roller: only they have these parts.
        var special = PartsOf("raid").Concat(PartsOf("roller"))
            .Where(part => part.Name is "spring" or "fist" or "drum")
            .Select(part => new Part(part.Name, part.At.X, part.At.Y, part.At.Z));
        // Spring, fist and drum hang under the body and so follow its sway; the wheels are its
        // siblings and do not.
        return new Part("car")
            .Add(new Part("body").Add([.. special]))
            .Add([.. wheels.Select(wheel => new Part(wheel))])
            .Animate(Clips());

        // Make adds the body before the wheels, so child 0 is the body and its children are the
        // car's moving parts and points. Putting another part first there would make this look in
        // the wrong place.
        static List<Part> PartsOf(string car) => Cars.Make(car, 1).Children[0].Children;
    }

    /// <summary>
    /// Each key is a time followed by three values; zeros for Move and Turn, and ones for Size,
    /// mean rest. Tracks of one clip share their times: in "attack" the fist is at 1.0 forward at
    /// .28, just when the spring is stretched to 3.6.
    /// </summary>
    static Clip[] Clips() =>
    [
        new Clip("idle")
            .Move("body", (0, 0, 0, 0), (.15f, 0, .012f, 0), (.3f, 0, 0, 0))
            .Size("body", (0, 1, 1, 1), (.15f, 1, 1.015f, 1), (.3f, 1, 1, 1)),

        Rolling(new Clip("move", eased: false), .45f)
            .Move("body", (0, 0, 0, 0), (.06f, 0, .025f, 0), (.11f, 0, .035f, 0), (.17f, 0, .02f, 0), (.225f, 0, 0, 0), (.34f, 0, .03f, 0), (.45f, 0, 0, 0))
            .Turn("body", (0, -1.6f, 0, .8f), (.11f, 0, 0, 0), (.225f, 1.2f, 0, -.8f), (.34f, 0, 0, 0), (.45f, -1.6f, 0, .8f)),

        // leaps, somersaults, lies on its back and rocks until it is gone
        new Clip("boom")
            .Move("car",
                (0, 0, 0, 0),
                (.2f, 0, -.08f, 0),
                (.7f, 0, 1.6f, 0),
                (1.3f, 0, 1.5f, 0),
                (1.7f, 0, 1.1f, 0),
                (1.95f, 0, 1.35f, 0),
                (2.2f, 0, 1.15f, 0),
                (3, 0, 1.15f, 0))
            .Turn("car",
                (0, 0, 0, 0),
                (.2f, 0, 0, 0),
                (.7f, 20, 60, 90),
                (1.3f, 0, 140, 176),
                (1.7f, 0, 150, 188),
                (2.1f, 0, 155, 172),
                (2.5f, 0, 158, 184),
                (3, 0, 160, 180))
            .Size("car",
                (0, 1, 1, 1),
                (.2f, 1.2f, .74f, 1.2f),
                (.5f, .92f, 1.15f, .92f),
                (1.3f, 1, 1, 1),
                (1.7f, 1.1f, .84f, 1.1f),
                (2, 1, 1, 1),
                (3, 1, 1, 1)),

        new Clip("shake")
            .Turn("body", (0, 0, 0, 2.5f), (.06f, 1, 1, -2.5f), (.12f, 0, 0, 2.5f), (.18f, -1, -1, -2.5f), (.24f, 0, 0, 2.5f))
            .Move("body", (0, 0, 0, 0), (.06f, .02f, .02f, 0), (.12f, 0, 0, 0), (.18f, -.02f, .02f, 0), (.24f, 0, 0, 0)),

        new Clip("hitaway")
            .Move("car", (0, 0, 0, 0), (.25f, 0, .8f, 0), (.5f, 0, .95f, 0), (.8f, 0, 0, 0), (.9f, 0, .12f, 0), (1, 0, 0, 0))
            .Turn("car", (0, 0, 0, 0), (.3f, -14, 80, 16), (.6f, 10, 240, -12), (.8f, 0, 352, 0), (1, 0, 360, 0))
            .Size("car", (0, 1.1f, .85f, 1.1f), (.25f, 1, 1.1f, 1), (.8f, 1.12f, .8f, 1.12f), (1, 1, 1, 1)),

        // the glove shoots out at 0.4 of the clip
        new Clip("attack")
            .Move("fist", (0, 0, 0, 0), (.2f, 0, 0, -.16f), (.28f, 0, .05f, 1.0f), (.36f, 0, .05f, 1.05f), (.6f, 0, 0, -.06f), (.7f, 0, 0, 0))
            .Size("spring", (0, 1, 1, 1), (.2f, 1, 1, .6f), (.28f, .9f, .9f, 3.6f), (.36f, .9f, .9f, 3.7f), (.6f, 1, 1, .85f), (.7f, 1, 1, 1))
            .Size("fist", (0, 1, 1, 1), (.2f, 1.05f, 1.05f, .9f), (.28f, 1.2f, 1.2f, 1.1f), (.36f, 1.25f, 1.2f, .85f), (.6f, 1, 1, 1), (.7f, 1, 1, 1))
            .Move("body", (0, 0, 0, 0), (.2f, 0, 0, -.12f), (.3f, 0, .05f, .16f), (.7f, 0, 0, 0))
            .Turn("body", (0, 0, 0, 0), (.2f, -6, 0, 0), (.3f, 5, 0, 0), (.7f, 0, 0, 0)),

        new Clip("fix")
            .Size("body", (0, 1, 1, 1), (.12f, 1.03f, .94f, 1.03f), (.3f, 1, 1, 1), (.42f, 1.03f, .94f, 1.03f), (.6f, 1, 1, 1))
            .Turn("body", (0, 0, 0, 0), (.12f, 1.5f, 0, 1.5f), (.3f, 0, 0, 0), (.42f, -1.5f, 0, -1.5f), (.6f, 0, 0, 0)),

        new Clip("hit")
            .Turn("body", (0, 0, 0, 0), (.08f, -7, 0, 5), (.18f, 4, 0, -3), (.3f, 0, 0, 0), (.9f, 0, 0, 0))
            .Size("body", (0, 1, 1, 1), (.08f, 1.06f, .9f, 1.06f), (.3f, 1, 1, 1), (.9f, 1, 1, 1)),

        Rolling(new Clip("show", eased: false), 1.2f)
            .Move("body", (0, 0, 0, 0), (.3f, 0, .05f, 0), (.6f, 0, 0, 0), (.9f, 0, .05f, 0), (1.2f, 0, 0, 0))
            .Size("body", (0, 1, 1, 1), (.3f, .99f, 1.02f, .99f), (.6f, 1.01f, .985f, 1.01f), (.9f, .99f, 1.02f, .99f), (1.2f, 1, 1, 1)),

        new Clip("fix-wild")
            .Turn("body", (0, 0, 0, 4), (.07f, 4, 0, -4), (.14f, -4, 0, 4), (.21f, 3, 0, -4), (.28f, 0, 0, 4))
            .Move("body", (0, 0, 0, 0), (.14f, 0, .08f, 0), (.28f, 0, 0, 0)),
    ];

    /// <summary>The wheels and the roller's drum turn round once in so many seconds.</summary>
    static Clip Rolling(Clip clip, float seconds)
    {
        // Four keys, 120 degrees apart, make one full turn about the axle: for .45 seconds they
        // are 0 at 0, 120 at .15, 240 at .3 and 360 at .45. The last pose equals the first, so a
        // repeat joins without a jump. The seconds must match the last body key of the clip.
        foreach (string wheel in wheels.Append("drum"))
            clip.Turn(wheel, [.. Enumerable.Range(0, 4).Select(k => (seconds * k / 3, k * 120f, 0f, 0f))]);
        // The same clip that came in, now with its wheel tracks, so that the caller can chain the
        // body's moves onto it.
        return clip;
    }
}
