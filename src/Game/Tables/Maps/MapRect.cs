using System.Numerics;
using Engine;

namespace Game;

/// <summary>The playing area while it shrinks: how far its four sides lie from the centre. Borders belong to it; height plays no part.</summary>
public record struct MapRect(float left, float right, float top, float bottom)
{
    public static readonly MapRect zero;

    /// <summary>By side: 0 left, 1 right, 2 top, 3 bottom.</summary>
    public float this[int index]
    {
        readonly get => index switch { 0 => left, 1 => right, 2 => top, 3 => bottom, _ => Invalid(index) };
        set
        {
            switch (index)
            {
                case 0: left = value; break;
                case 1: right = value; break;
                case 2: top = value; break;
                case 3: bottom = value; break;
                default: Invalid(index); break;
            }
        }
    }

    static float Invalid(int index)
    {
        Log.Error($"Invalid index {index}");
        return 0;
    }

    public readonly bool Contains(Vector3 pos) => -left <= pos.X && pos.X <= right && -bottom <= pos.Z && pos.Z <= top;

    /// <summary>Moves the position inside; true when it was outside.</summary>
    public readonly bool Clamp(ref Vector3 pos) => ClampDistance(ref pos, 0);

    /// <summary>Moves the position inside, away from every side by the distance; true when it was not there.</summary>
    public readonly bool ClampDistance(ref Vector3 pos, float distance)
    {
        bool isInside = new MapRect(left - distance, right - distance, top - distance, bottom - distance).Contains(pos);
        pos.X = Limit(pos.X, distance - left, right - distance);
        pos.Z = Limit(pos.Z, distance - bottom, top - distance);
        return !isInside;

        // The area may be narrower than twice the distance: then the lower limit lies above the upper one.
        static float Limit(float value, float lower, float upper) => value < lower ? lower : value > upper ? upper : value;
    }

    /// <summary>The way out over a side.</summary>
    public static Vector3 GetNormal(int index) => index switch
    {
        0 => -Vector3.UnitX,
        1 => Vector3.UnitX,
        3 => -Vector3.UnitZ,
        _ => Vector3.UnitZ,
    };

    public override readonly string ToString() => $"{left}-{right}-{top}-{bottom}";
}
