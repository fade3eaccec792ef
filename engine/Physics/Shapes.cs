using System.Numerics;
using static System.MathF;

namespace Engine;

/// <summary>A collider's shape in the world for one step: a turned box or a ball, with the upright box around it.</summary>
internal struct WorldShape
{
    public Vector3 Center, HalfSize, AxisX, AxisY, AxisZ, Min, Max;
    public float Radius;
    public readonly bool IsBall => Radius > 0;

    public void SetBall(Vector3 center, float radius)
    {
        (Center, Radius) = (center, Max(radius, 1e-4f));
        (Min, Max) = (center - new Vector3(Radius), center + new Vector3(Radius));
    }

    public void SetBox(Vector3 center, Vector3 halfSize, Quaternion rotation)
    {
        (Center, HalfSize, Radius) = (center, Vector3.Abs(halfSize), 0);
        var m = Matrix4x4.CreateFromQuaternion(rotation);
        AxisX = new(m.M11, m.M12, m.M13);
        AxisY = new(m.M21, m.M22, m.M23);
        AxisZ = new(m.M31, m.M32, m.M33);
        var reach = Vector3.Abs(AxisX) * HalfSize.X + Vector3.Abs(AxisY) * HalfSize.Y + Vector3.Abs(AxisZ) * HalfSize.Z;
        (Min, Max) = (center - reach, center + reach);
    }

    public readonly bool BoundsMeet(Vector3 min, Vector3 max) =>
        Min.X <= max.X && min.X <= Max.X && Min.Z <= max.Z && min.Z <= Max.Z && Min.Y <= max.Y && min.Y <= Max.Y;

    public static bool Overlap(in WorldShape a, in WorldShape b)
    {
        if (!a.BoundsMeet(b.Min, b.Max)) return false;
        if (a.IsBall && b.IsBall) return (a.Center - b.Center).LengthSquared() <= (a.Radius + b.Radius) * (a.Radius + b.Radius);
        if (a.IsBall) return (b.Nearest(a.Center) - a.Center).LengthSquared() <= a.Radius * a.Radius;
        if (b.IsBall) return (a.Nearest(b.Center) - b.Center).LengthSquared() <= b.Radius * b.Radius;
        return BoxesMeet(a, b);
    }

    /// <summary>The point of the box nearest to another point.</summary>
    public readonly Vector3 Nearest(Vector3 p)
    {
        if (IsBall) return Center + (p - Center).Normalized() * MathF.Min(Radius, (p - Center).Length());
        var d = p - Center;
        return Center + AxisX * Math.Clamp(Vector3.Dot(d, AxisX), -HalfSize.X, HalfSize.X)
            + AxisY * Math.Clamp(Vector3.Dot(d, AxisY), -HalfSize.Y, HalfSize.Y)
            + AxisZ * Math.Clamp(Vector3.Dot(d, AxisZ), -HalfSize.Z, HalfSize.Z);
    }

    // Two boxes are apart when their shadows on one of 15 axes are: the sides of each, and the products of their edges.
    static bool BoxesMeet(in WorldShape a, in WorldShape b)
    {
        var d = b.Center - a.Center;
        return !Apart(a, b, d, a.AxisX) && !Apart(a, b, d, a.AxisY) && !Apart(a, b, d, a.AxisZ)
            && !Apart(a, b, d, b.AxisX) && !Apart(a, b, d, b.AxisY) && !Apart(a, b, d, b.AxisZ)
            && !EdgesApart(a, b, d, a.AxisX) && !EdgesApart(a, b, d, a.AxisY) && !EdgesApart(a, b, d, a.AxisZ);
    }

    static bool EdgesApart(in WorldShape a, in WorldShape b, Vector3 d, Vector3 edge) =>
        Apart(a, b, d, Vector3.Cross(edge, b.AxisX)) || Apart(a, b, d, Vector3.Cross(edge, b.AxisY)) || Apart(a, b, d, Vector3.Cross(edge, b.AxisZ));

    static bool Apart(in WorldShape a, in WorldShape b, Vector3 d, Vector3 axis) =>
        Abs(Vector3.Dot(d, axis)) > a.Reach(axis) + b.Reach(axis) + 1e-6f;

    readonly float Reach(Vector3 axis) =>
        Abs(Vector3.Dot(AxisX, axis)) * HalfSize.X + Abs(Vector3.Dot(AxisY, axis)) * HalfSize.Y + Abs(Vector3.Dot(AxisZ, axis)) * HalfSize.Z;

    /// <summary>Where a ball of a radius (0: a ray) on its way touches first. Starting inside is no hit.</summary>
    public readonly bool Hit(Vector3 from, Vector3 way, float length, float radius, out float distance, out Vector3 normal)
    {
        distance = 0;
        normal = default;
        var p = from - Center;
        if (IsBall)
        {
            float reach = Radius + radius;
            float along = Vector3.Dot(p, way), outside = p.LengthSquared() - reach * reach;
            if (outside <= 0 || along > 0) return false; // it starts inside, or moves away
            float discriminant = along * along - outside;
            if (discriminant < 0) return false;
            distance = -along - Sqrt(discriminant);
            if (distance > length) return false;
            normal = (from + way * distance - Center).Normalized();
            return true;
        }
        // The box grown by the radius; its corners stay sharp, which errs by less than the radius.
        float enter = 0, leave = length;
        bool startsOutside = false;
        bool touches =
            Slab(Vector3.Dot(p, AxisX), Vector3.Dot(way, AxisX), HalfSize.X + radius, AxisX, ref enter, ref leave, ref normal, ref startsOutside)
            && Slab(Vector3.Dot(p, AxisY), Vector3.Dot(way, AxisY), HalfSize.Y + radius, AxisY, ref enter, ref leave, ref normal, ref startsOutside)
            && Slab(Vector3.Dot(p, AxisZ), Vector3.Dot(way, AxisZ), HalfSize.Z + radius, AxisZ, ref enter, ref leave, ref normal, ref startsOutside);
        if (!touches || !startsOutside) return false;
        distance = enter;
        return true;
    }

    /// <summary>Shortens the piece of the way that lies in the box to what lies between two opposite sides; false when nothing is left.</summary>
    static bool Slab(float start, float speed, float half, Vector3 axis, ref float enter, ref float leave, ref Vector3 normal, ref bool startsOutside)
    {
        if (Abs(start) > half) startsOutside = true;
        if (Abs(speed) < 1e-7f) return Abs(start) <= half;
        float sign = speed > 0 ? -1 : 1, near = (sign * half - start) / speed, far = (-sign * half - start) / speed;
        if (near > enter)
        {
            enter = near;
            normal = axis * sign;
        }
        if (far < leave) leave = far;
        return enter <= leave;
    }
}
