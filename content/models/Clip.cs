using System.Numerics;
using static System.MathF;

namespace Toys;

/// <summary>Keyframes per node: turns in degrees, moves relative to the rest place, sizes as factors.</summary>
public sealed class Clip(string name, bool eased = true)
{
    public readonly string Name = name;
    public readonly List<(string node, char kind, (float t, float x, float y, float z)[] keys)> Tracks = [];
    public Clip Turn(string node, params (float t, float x, float y, float z)[] keys) { Tracks.Add((node, 'r', keys)); return this; }
    public Clip Move(string node, params (float t, float x, float y, float z)[] keys) { Tracks.Add((node, 't', keys)); return this; }
    public Clip Size(string node, params (float t, float x, float y, float z)[] keys) { Tracks.Add((node, 's', keys)); return this; }

    internal void Enlarge(float k)
    {
        for (int i = 0; i < Tracks.Count; i++)
            if (Tracks[i].kind == 't') Tracks[i] = Tracks[i] with { keys = [.. Tracks[i].keys.Select(q => (q.t, q.x * k, q.y * k, q.z * k))] };
    }

    public static Quaternion Degrees(float x, float y, float z) =>
        Quaternion.CreateFromYawPitchRoll(y * PI / 180, x * PI / 180, z * PI / 180);

    /// <summary>The file holds linear keys; the ease-in-out between two poses is baked as three keys in between.</summary>
    public Dictionary<float, Vector3> Keys((float t, float x, float y, float z)[] keys)
    {
        var result = new Dictionary<float, Vector3>();
        for (int i = 0; i < keys.Length; i++)
        {
            var a = keys[i];
            result[a.t] = new(a.x, a.y, a.z);
            if (i + 1 == keys.Length || !eased) continue;
            var b = keys[i + 1];
            foreach (float k in new[] { .25f, .5f, .75f })
                result[a.t + (b.t - a.t) * k] = Vector3.Lerp(new(a.x, a.y, a.z), new(b.x, b.y, b.z), k * k * (3 - 2 * k));
        }
        return result;
    }
}
