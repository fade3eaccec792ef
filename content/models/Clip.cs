using System.Numerics;
using static System.MathF;
using Key = (float t, float x, float y, float z);

namespace Toys;

/// <summary>Keyframes per node: turns in degrees, moves relative to the rest place, sizes as factors.</summary>
public sealed class Clip(string name, bool eased = true)
{
    public readonly string Name = name;
    public readonly List<(string node, char kind, Key[] keys)> Tracks = [];

    public Clip Named(string other)
    {
        var copy = new Clip(other, eased);
        copy.Tracks.AddRange(Tracks);
        return copy;
    }

    public Clip Turn(string node, params Key[] keys) { Tracks.Add((node, 'r', keys)); return this; }
    public Clip Move(string node, params Key[] keys) { Tracks.Add((node, 't', keys)); return this; }
    public Clip Size(string node, params Key[] keys) { Tracks.Add((node, 's', keys)); return this; }

    /// <summary>Turns "arm_l" like this, and "arm_r" as its mirror image.</summary>
    public Clip TurnBoth(string limb, params Key[] keys) =>
        Turn(limb + "_l", keys).Turn(limb + "_r", [.. keys.Select(key => (key.t, key.x, 0 - key.y, 0 - key.z))]);

    /// <summary>
    /// There and back, some times within the clip: 'r' turns, 't' moves, 's' grows by a share.
    /// All waves of a clip fit together when it loops.
    /// </summary>
    public Clip Wave(string node, char kind, float length, int times, float x, float y, float z, float start = 0)
    {
        int steps = times * 12;
        float rest = kind == 's' ? 1 : 0;
        Tracks.Add((node, kind,
        [
            .. Enumerable.Range(0, steps + 1)
                .Select(i => (t: i * length / steps, swing: Sin((i / 12f + start) * Tau)))
                .Select(k => (k.t, rest + x * k.swing, rest + y * k.swing, rest + z * k.swing)),
        ]));
        return this;
    }

    internal void Enlarge(float k)
    {
        for (int i = 0; i < Tracks.Count; i++)
        {
            if (Tracks[i].kind == 't')
                Tracks[i] = Tracks[i] with { keys = [.. Tracks[i].keys.Select(q => (q.t, q.x * k, q.y * k, q.z * k))] };
        }
    }

    public static Quaternion Degrees(float x, float y, float z) =>
        Quaternion.CreateFromYawPitchRoll(y * PI / 180, x * PI / 180, z * PI / 180);

    /// <summary>
    /// The file holds straight steps between keys: eased ways are cut into some, whirls into so many that none takes the short way back.
    /// </summary>
    public Dictionary<float, Vector3> Keys(char kind, Key[] keys)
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
            if (kind == 'r') steps = Math.Max(steps, (int)Ceiling(way.Length() / 60));
            for (int step = 1; step < steps; step++)
            {
                float k = step / (float)steps;
                result[a.t + (b.t - a.t) * k] = from + way * (eased ? k * k * (3 - 2 * k) : k);
            }
        }
        return result;
    }
}
