using System.Numerics;
using Engine;

namespace Framework;

/// <summary>A mesh made in code on a scene object: one material, no shadow, never culled.</summary>
public abstract class ProceduralMesh : Component
{
    protected Mesh? _mesh;
    MeshRenderer meshRender = null!;
    Material? material;

    protected override void Created()
    {
        meshRender = Object.GetOrAddComponent<MeshRenderer>();
        (meshRender.CastsShadow, meshRender.NeverCulled) = (false, true);
    }

    protected void Show(Material material, Mesh mesh)
    {
        _mesh?.Dispose();
        (_mesh, this.material) = (mesh, material);
        (meshRender.Mesh, meshRender.Material) = (mesh, material);
    }

    public void SetFloat(string name, float value) => material?.SetFloat(name, value);
    protected override void Destroyed() => _mesh?.Dispose();
}

/// <summary>One quad whose corners move. Corner 0 has the texture coordinate (0, 0), 1 (0, 1), 2 (1, 0), 3 (1, 1).</summary>
public sealed class ProceduralQuadMesh : ProceduralMesh
{
    static readonly int[] INDICEX_ARR = [0, 1, 2, 2, 1, 3];
    Vector3[] vertices = new Vector3[4];

    /// <summary>Above 0 the texture does not stretch with the corners: it runs in stripes from corner to corner of squares this wide.</summary>
    public float StripeWidth { get; set; }

    public void InitMesh(Material material) => Show(material, new Mesh
    {
        Vertices = vertices, Triangles = INDICEX_ARR, Uvs = [new(0, 0), new(0, 1), new(1, 0), new(1, 1)],
        Normals = [Vector3.UnitY, Vector3.UnitY, Vector3.UnitY, Vector3.UnitY],
    });

    /// <summary>Keeps the caller's array.</summary>
    public void ApplyVertex(Vector3[] vertices)
    {
        this.vertices = vertices;
        if (_mesh == null) return;
        _mesh.Vertices = vertices;
        if (StripeWidth > 0)
            for (int i = 0; i < vertices.Length; i++) _mesh.Uvs![i] = new((vertices[i].X + vertices[i].Z) / StripeWidth, 0);
        _mesh.Changed();
    }
}

/// <summary>A flat disc: plain inside, blending outwards from the inner to the outer colour.</summary>
public sealed class ProceduralCircleMesh : ProceduralMesh
{
    int partNum = 1;
    float deltaAngle = 360, radius;

    public void InitMesh(Material material, int partNum, Color innerColor, Color outColor)
    {
        if (partNum <= 2) CLogger.Log(ELoggerLevel.Error, "the part count is invalid = {0}", partNum);
        (this.partNum, deltaAngle) = (partNum, 360f / partNum);
        const int cornersOfPart = 9; // three triangles: one inside, two that blend outwards
        var triangles = new int[partNum * cornersOfPart];
        var colors = new Color[partNum * 2 + 1];
        colors[0] = innerColor;
        for (int i = 0; i < partNum; i++)
        {
            int inner = 2 * i + 1, outer = inner + 1, nextInner = i == partNum - 1 ? 1 : inner + 2, nextOuter = nextInner + 1;
            ReadOnlySpan<int> corners = [0, inner, nextInner, inner, outer, nextInner, nextInner, outer, nextOuter];
            corners.CopyTo(triangles.AsSpan(i * cornersOfPart));
            (colors[inner], colors[outer]) = (innerColor, outColor);
        }
        Show(material, new Mesh { Vertices = new Vector3[partNum * 2 + 1], Triangles = triangles, Colors = colors });
    }

    public void UpdateRadius(float radius1, float radius2)
    {
        if (radius1 == radius || _mesh == null) return;
        radius = radius1;
        for (int i = 0; i < partNum; i++)
        {
            var way = RotateNoY(Vector3.UnitZ, -deltaAngle * i);
            (_mesh.Vertices[2 * i + 1], _mesh.Vertices[2 * i + 2]) = (way * radius1, way * radius2);
        }
        _mesh.Changed();
    }

    public static Vector3 RotateNoY(Vector3 pos, float angle)
    {
        var (sin, cos) = MathF.SinCos(angle * MathExtra.Deg2Rad);
        return new(cos * pos.X - sin * pos.Z, pos.Y, cos * pos.Z + sin * pos.X);
    }
}
