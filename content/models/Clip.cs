using System.Numerics;
using static System.MathF;
using Key = (float t, float x, float y, float z);

namespace Toys;

/// <summary>Keyframes per node: turns in degrees, moves relative to the rest place, sizes as factors.</summary>
/// <param name="eased">Each way from key to key begins and ends slowly.</param>
public sealed class Clip(string name, bool eased = true)
{
    public enum Change { Turn, Move, Size }

    public readonly string Name = name;
    public readonly List<(string node, Change change, Key[] keys)> Tracks = [];

    public Clip Turn(string node, params Key[] keys) => Track(node, Change.Turn, keys);
    public Clip Move(string node, params Key[] keys) => Track(node, Change.Move, keys);
    public Clip Size(string node, params Key[] keys) => Track(node, Change.Size, keys);

    /// <summary>Turns "arm_l" like this, and "arm_r" as its mirror image.</summary>
    public Clip TurnBoth(string limb, params Key[] keys) =>
        Turn(limb + "_l", keys).Turn(limb + "_r", [.. keys.Select(key => (key.t, key.x, 0 - key.y, 0 - key.z))]);

    // There and back, so many times within the clip's length: x, y and z say how far, for sizes as a share.
    // A start of .5 swings against one of 0. All waves of a clip fit together when it loops.

    public Clip TurnWave(string node, float length, int times, float x, float y, float z, float start = 0) =>
        Track(node, Change.Turn, Wave(0, length, times, x, y, z, start));
    public Clip MoveWave(string node, float length, int times, float x, float y, float z, float start = 0) =>
        Track(node, Change.Move, Wave(0, length, times, x, y, z, start));
    public Clip SizeWave(string node, float length, int times, float x, float y, float z, float start = 0) =>
        Track(node, Change.Size, Wave(1, length, times, x, y, z, start));

    static Key[] Wave(float rest, float length, int times, float x, float y, float z, float start)
    {
        int steps = times * 12;
        return
        [
            .. Enumerable.Range(0, steps + 1)
                .Select(i => (t: i * length / steps, swing: Sin((i / 12f + start) * Tau)))
                .Select(k => (k.t, rest + x * k.swing, rest + y * k.swing, rest + z * k.swing)),
        ];
    }

    Clip Track(string node, Change change, Key[] keys)
    {
        Tracks.Add((node, change, keys));
        return this;
    }

    internal void Enlarge(float k)
    {
        for (int i = 0; i < Tracks.Count; i++)
        {
            if (Tracks[i].change == Change.Move)
                Tracks[i] = Tracks[i] with { keys = [.. Tracks[i].keys.Select(q => (q.t, q.x * k, q.y * k, q.z * k))] };
        }
    }

    public static Quaternion Degrees(float x, float y, float z) =>
        Quaternion.CreateFromYawPitchRoll(y * PI / 180, x * PI / 180, z * PI / 180);

    /// <summary>
    /// The file holds straight steps between keys: eased ways are cut into some, whirls into so many that none takes the short way back.
    /// </summary>
    public Dictionary<float, Vector3> Keys(Change change, Key[] keys)
    {
        var result = new Dictionary<float, Vector3>();
        for (int i = 0; i < keys.Length; i++)
        {
            var a = keys[i];
            result[a.t] = new(a.x, a.y, a.z);
            if (i + 1 == keys.Length) continue;
            var b = keys[i + 1];
            Vector3 from = new(a.x, a.y, a.z), way = new Vector3(b.x, b.y, b.z) - from;
            int steps = from + way == from ? 1 : eased ? 4 : 1;
            if (change == Change.Turn) steps = Math.Max(steps, (int)Ceiling(way.Length() / 60));
            for (int step = 1; step < steps; step++)
            {
                float k = step / (float)steps;
                result[a.t + (b.t - a.t) * k] = from + way * (eased ? k * k * (3 - 2 * k) : k);
            }
        }
        return result;
    }
}
