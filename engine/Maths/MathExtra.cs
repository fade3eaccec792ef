using System.Numerics;
using static System.MathF;

namespace Engine;

/// <summary>Vector and rotation helpers for the engine's left-handed world: x right, y up, z forward, angles in degrees.</summary>
public static class MathExtra
{
    public const float Deg2Rad = PI / 180f, Rad2Deg = 180f / PI;

    extension(Vector2 v)
    {
        /// <summary>Of length 1; a zero vector stays zero.</summary>
        public Vector2 Normalized()
        {
            float length = v.Length();
            return length > 1e-5f ? v / length : Vector2.Zero;
        }
    }

    extension(Vector3 v)
    {
        /// <summary>Zero stays zero: never not-a-number.</summary>
        public Vector3 Normalized()
        {
            float length = v.Length();
            return length > 1e-5f ? v / length : Vector3.Zero;
        }

        public Vector3 Flat() => new(v.X, 0, v.Z);
    }

    /// <summary>Degrees turned about z, then x, then y.</summary>
    public static Quaternion Euler(float x, float y, float z) => Turn(y * Deg2Rad, x * Deg2Rad, z * Deg2Rad);

    /// <summary>
    /// The same, in radians. Quaternion.CreateFromYawPitchRoll would do, but its code is compiled anew for the wide registers of the machine
    /// once it has run often: some milliseconds in the middle of a match.
    /// </summary>
    public static Quaternion Turn(float yaw, float pitch, float roll)
    {
        var (sy, cy) = SinCos(yaw / 2);
        var (sp, cp) = SinCos(pitch / 2);
        var (sr, cr) = SinCos(roll / 2);
        return new(cy * sp * cr + sy * cp * sr, sy * cp * cr - cy * sp * sr, cy * cp * sr - sy * sp * cr, cy * cp * cr + sy * sp * sr);
    }

    public static Quaternion Euler(Vector3 degrees) => Euler(degrees.X, degrees.Y, degrees.Z);

    public static Vector3 ToEuler(Quaternion q)
    {
        float sinX = 2 * (q.W * q.X - q.Y * q.Z);
        if (Abs(sinX) > 0.99999f)
            return Wrap(new(CopySign(90, sinX), 2 * Atan2(q.Y, q.W) * Rad2Deg, 0));
        return Wrap(new(
            Asin(sinX) * Rad2Deg,
            Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y)) * Rad2Deg,
            Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z)) * Rad2Deg));

        static Vector3 Wrap(Vector3 e) => new(To360(e.X), To360(e.Y), To360(e.Z));
        static float To360(float a) => a < 0 ? a + 360 : a;
    }

    public static Quaternion LookRotation(Vector3 forward) => LookRotation(forward, Vector3.UnitY);

    public static Quaternion LookRotation(Vector3 forward, Vector3 up)
    {
        forward = forward.Normalized();
        if (forward == Vector3.Zero) return Quaternion.Identity;
        var right = Vector3.Cross(up, forward).Normalized();
        if (right == Vector3.Zero) return FromTo(Vector3.UnitZ, forward);
        up = Vector3.Cross(forward, right);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, forward.X, forward.Y, forward.Z, 0, 0, 0, 0, 1));
    }

    /// <summary>The shortest rotation that takes one direction to the other.</summary>
    public static Quaternion FromTo(Vector3 from, Vector3 to)
    {
        from = from.Normalized();
        to = to.Normalized();
        float dot = Vector3.Dot(from, to);
        if (dot < -0.99999f)
        {
            var axis = Vector3.Cross(Vector3.UnitX, from);
            if (axis.LengthSquared() < 1e-6f) axis = Vector3.Cross(Vector3.UnitY, from);
            return Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), PI);
        }
        var c = Vector3.Cross(from, to);
        return Quaternion.Normalize(new Quaternion(c, 1 + dot));
    }

    public static Quaternion AngleAxis(float degrees, Vector3 axis)
    {
        axis = axis.Normalized();
        return axis == Vector3.Zero ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(axis, degrees * Deg2Rad);
    }

    public static float Angle(Vector3 a, Vector3 b)
    {
        float scale = Sqrt(a.LengthSquared() * b.LengthSquared());
        return scale < 1e-15f ? 0 : Acos(Math.Clamp(Vector3.Dot(a, b) / scale, -1, 1)) * Rad2Deg;
    }

    /// <summary>Positive from +z towards +x when the axis is up.</summary>
    public static float SignedAngle(Vector3 a, Vector3 b, Vector3 axis) =>
        Angle(a, b) * (Vector3.Dot(axis, Vector3.Cross(a, b)) < 0 ? -1 : 1);

    /// <summary>Mixes two directions along the arc between them, their lengths linearly.</summary>
    public static Vector3 Slerp(Vector3 a, Vector3 b, float t)
    {
        t = Math.Clamp(t, 0, 1);
        float la = a.Length(), lb = b.Length();
        if (la < 1e-5f || lb < 1e-5f) return Vector3.Lerp(a, b, t);
        Vector3 na = a / la, nb = b / lb;
        float angle = Acos(Math.Clamp(Vector3.Dot(na, nb), -1, 1));
        if (angle < 1e-3f) return Vector3.Lerp(a, b, t);
        var axis = Vector3.Cross(na, nb);
        if (axis.LengthSquared() < 1e-6f) axis = Abs(na.Y) < 0.9f ? Vector3.Cross(na, Vector3.UnitY) : Vector3.Cross(na, Vector3.UnitX);
        return Vector3.Transform(na, Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), angle * t)) * (la + (lb - la) * t);
    }

    public static float Lerp(float a, float b, float t) => a + (b - a) * Math.Clamp(t, 0, 1);

    /// <summary>Of evenly spread samples, the two that a moment 0..1 lies between, and how far it is on the way from one to the next.</summary>
    internal static (int From, int To, float Part) Between(int samples, float moment)
    {
        int last = samples - 1;
        float at = moment * last;
        int from = Math.Min((int)at, last);
        return (from, Math.Min(from + 1, last), at - from);
    }
}
