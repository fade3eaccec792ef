using System.Numerics;
using static System.MathF;
using Key = (float, float, float, float);   // seconds, x, y, z

namespace Toys;

/// <summary>Models that show nothing: places for others, and paths for the camera.</summary>
public static class Rigs
{
    /// <summary>Too small to be seen; a model without any triangle would have no size.</summary>
    static Shape Speck() => Shape.Box(.002f, .002f, .002f, 0);

    /// <summary>
    /// Where the car stands in the workshop, facing the viewer, and who works where: each group is named after what its people do.
    /// In the special layout the car rides on the shoulders of the fast crew.
    /// </summary>
    public static Part Workshop()
    {
        int number = 0;
        Part Group(string work, params (float x, float y, float z, float yaw)[] places) =>
            new Part(work).Add([.. places.Select(p => new Part($"place_{++number}", p.x, p.y, p.z).Facing(0, p.yaw, 0))]);

        return new Part("root", 0, 0, 0, Speck()).Add(
            new Part("normal_1").Add(
                new Part("car_place").Add(new Part("anchor_1").Facing(0, 180, 0)),
                Group("fix_hammer", (2.25f, 0, 1.1f, -90), (-2.25f, 0, -1.2f, 90)),
                Group("fix_wrench", (2.2f, 0, -1, -90), (-2.2f, 0, 1, 90)),
                Group("fix_wipe", (-2.35f, 0, -2.8f, 60)),
                Group("fix_pump", (2.35f, 0, -2.8f, -60))),
            new Part("special_1").Add(
                new Part("car_high").Add(new Part("anchor_2", 0, .8f, 0).Facing(0, 180, 0)),
                Group("pro_lift1", (1.95f, 0, 1.5f, 180), (-1.95f, 0, 0, 180), (1.95f, 0, -1.5f, 180)),
                Group("pro_lift2", (-1.95f, 0, 1.5f, 180), (1.95f, 0, 0, 180), (-1.95f, 0, -1.5f, 180)),
                Group("pro_groove", (1, 0, -4, 180), (-1, 0, -4, 180)),
                Group("pro_spin", (3.3f, 0, -3, 180), (-3.3f, 0, -3, 180))));
    }

    /// <summary>
    /// The flight round the box during the helpers' show. The game uses this model at 0.13 of its size and turned round, as it does the boxes.
    /// </summary>
    public static Part CavePath()
    {
        const float scale = .13f;
        (float t, Vector3 eye)[] ride =
        [
            (0, new(0, 5.6f, -8.2f)),
            (.6f, new(1.2f, 4.4f, -6.6f)),
            (1.6f, new(3.6f, 3.2f, -5)),
            (2.6f, new(-3, 3, -5.2f)),
            (3.3f, new(-.6f, 3.6f, -6)),
            (3.55f, new(0, 2.9f, -4.8f)),
            (4.6f, new(0, 3.4f, -5.6f)),
        ];
        var middle = new Vector3(0, 1, 0);
        var move = new List<Key>();
        var turn = new List<Key>();
        foreach (var (t, eye) in ride)
        {
            var d = middle - eye;
            float yaw = Atan2(d.X, d.Z) * 180 / PI, pitch = Atan2(-d.Y, Sqrt(d.X * d.X + d.Z * d.Z)) * 180 / PI;
            move.Add((t, eye.X / scale, eye.Y / scale, -eye.Z / scale));
            turn.Add((t, -pitch, -yaw, 0));
        }
        Key[] Still((float t, float x, float y, float z) at) => [at, (1, at.x, at.y, at.z)];

        return new Part("root", 0, 0, 0, Speck()).Add(new Part("camera_root")).Animate(
            new Clip("still")
                .Move("camera_root", Still(move[0]))
                .Turn("camera_root", Still(turn[0])),
            new Clip("flight")
                .Move("camera_root", [.. move])
                .Turn("camera_root", [.. turn]));
    }
}
