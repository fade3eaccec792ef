using System.Numerics;
using Engine;
using Engine.Ui;

namespace Framework;

/// <summary>One-line changes of engine values and scene objects. The ground plane is x and z, y is height.</summary>
public static class Extension
{
    public static void SetAlpha(this Graphic? graphic, float alpha) { if (graphic.Exists()) graphic.Alpha = alpha; }
    public static Color SetAlpha(this Color color, float alpha) => color.WithAlpha(alpha);

    public static Vector3 SetX(this Vector3 v, float x) => v with { X = x };
    public static Vector3 SetY(this Vector3 v, float y) => v with { Y = y };
    public static Vector3 SetZ(this Vector3 v, float z) => v with { Z = z };

    public static void SetLocalPositionX(this SceneObject tras, float x) => tras.LocalPosition = tras.LocalPosition with { X = x };
    public static void SetAnchoredPositionX(this UiRect tras, float x) => tras.AnchoredPosition = tras.AnchoredPosition with { X = x };
    public static void SetAnchoredPositionY(this UiRect tras, float y) => tras.AnchoredPosition = tras.AnchoredPosition with { Y = y };

    public static SceneObject Identity(this SceneObject obj)
    {
        obj.Position = Vector3.Zero;
        obj.Rotation = Quaternion.Identity;
        obj.LocalScale = Vector3.One;
        return obj;
    }

    public static UiRect Identity(this UiRect obj)
    {
        (obj.Object.LocalPosition, obj.Object.LocalRotation, obj.Object.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        return obj;
    }

    public static void RemoveComponent<T>(this SceneObject obj) where T : Component => obj.GetComponent<T>()?.Destroy();

    /// <summary>The rectangle is minimum x, maximum x, maximum z, minimum z; its borders belong to it.</summary>
    public static bool Contains(this Vector4 rect, Vector3 pos) => rect.X <= pos.X && pos.X <= rect.Y && rect.W <= pos.Z && pos.Z <= rect.Z;

    /// <summary>Turns about the vertical axis: the second number is a height, and stays.</summary>
    public static Vector2 V2RotateAround(this Vector2 origin, Vector2 point, float angle)
    {
        var turned = Vector3.Transform(new Vector3(origin - point, 0), MathExtra.AngleAxis(angle, Vector3.UnitY));
        return point + new Vector2(turned.X, turned.Y);
    }
}

public static class ListEx
{
    public static void ResetCapacity<T>(this List<T> list, int capacity) => list.EnsureCapacity(capacity);
}

/// <summary>Distances here are squared: no root is taken.</summary>
public static class Vector3Ex
{
    public static Vector3 YZero(this Vector3 vec) => vec with { Y = 0 };
    public static Vector2 YZeroV2(this Vector3 vec) => new(vec.X, vec.Z);

    public static Vector2 YZeroV2Normalize(this Vector3 vec)
    {
        var flat = vec.YZero().Normalized();
        return new(flat.X, flat.Z);
    }

    public static Vector3 ZValue(this Vector3 vec, float value) => vec with { Z = value };
    public static float SqrtDistanceXZ(this Vector3 vec) => vec.X * vec.X + vec.Z * vec.Z;
    public static float SqrtDistanceXZ(this Vector3 vec, Vector3 other) => (vec - other).SqrtDistanceXZ();
    public static float SqrtDistanceXZ(this Vector3 vec, Vector4 other) => vec.SqrtDistanceXZ(new Vector3(other.X, 0, other.Z));
    public static float SqrtDistanceXZ(this Vector4 vec, Vector4 other) => new Vector3(vec.X, 0, vec.Z).SqrtDistanceXZ(other);
    public static float SqrtDistance(this Vector3 vec, Vector3 other) => (vec - other).LengthSquared();
}

public static class TransformEx
{
    public static void Reset(this SceneObject tran, bool worldPositionStay = true)
    {
        (tran.LocalPosition, tran.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        tran.SetParent(null, worldPositionStay);
    }

    public static void ResetRotation(this SceneObject tran) => tran.LocalRotation = Quaternion.Identity;

    public static void ResetTranform(this SceneObject tran) =>
        (tran.LocalPosition, tran.LocalRotation, tran.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
}
