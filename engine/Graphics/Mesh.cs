using System.Numerics;

namespace Engine;

/// <summary>Triangles made in code. Change the arrays, then call <see cref="Changed"/>.</summary>
public sealed class Mesh : IDisposable
{
    public Vector3[] Vertices = [], Normals = [];
    public Vector2[] Uvs = [];
    public Color[] Colors = [];
    public int[] Triangles = [];
    internal int version, sentVersion = -1;
    internal uint vao, vertexBuffer, indexBuffer;
    internal int sentVertices, sentCorners;

    public void Changed() => version++;

    public Mesh Copy() => new()
    {
        Vertices = [.. Vertices], Normals = [.. Normals], Uvs = [.. Uvs], Colors = [.. Colors], Triangles = [.. Triangles],
    };

    public (Vector3 Min, Vector3 Max) Bounds
    {
        get
        {
            if (Vertices.Length == 0) return default;
            Vector3 min = Vertices[0], max = min;
            foreach (var v in Vertices) (min, max) = (Vector3.Min(min, v), Vector3.Max(max, v));
            return (min, max);
        }
    }

    /// <summary>
    /// Cuts the mesh by a plane of its own space into closed pieces: first the one on the side of the normal.
    /// A plane that misses gives one piece; the new faces take the colour <paramref name="cut"/>.
    /// </summary>
    public List<Mesh> Split(Vector3 point, Vector3 normal, Color cut)
    {
        normal = normal.Normalized();
        var front = new Piece(this, normal, cut);
        var back = new Piece(this, -normal, cut);
        for (int i = 0; i + 2 < Triangles.Length; i += 3)
        {
            front.AddCut(Triangles[i], Triangles[i + 1], Triangles[i + 2], point);
            back.AddCut(Triangles[i], Triangles[i + 1], Triangles[i + 2], point);
        }
        var pieces = new List<Mesh>(2);
        if (front.IsSolid) pieces.Add(front.Close());
        if (back.IsSolid) pieces.Add(back.Close());
        if (pieces.Count == 0) pieces.Add(Copy());
        return pieces;
    }

    public void Dispose()
    {
        Gpu.Free(this);
        sentVersion = -1;
    }

    /// <summary>What lies on one side of a plane.</summary>
    sealed class Piece(Mesh source, Vector3 normal, Color cut)
    {
        readonly List<Vector3> vertices = [], normals = [];
        readonly List<Vector2> uvs = [];
        readonly List<Color> colors = [];
        readonly List<int> triangles = [];
        readonly List<Vector3> rim = [];
        float deepest;

        public bool IsSolid => triangles.Count > 0 && deepest > 1e-3f;

        public void AddCut(int a, int b, int c, Vector3 point)
        {
            Span<int> corners = [a, b, c];
            Span<int> kept = stackalloc int[4];
            int n = 0;
            for (int i = 0; i < 3; i++)
            {
                int from = corners[i], to = corners[(i + 1) % 3];
                float df = Depth(from), dt = Depth(to);
                deepest = MathF.Max(deepest, df);
                if (df >= 0) kept[n++] = Add(from, from, 0);
                if (df >= 0 == dt >= 0) continue;
                kept[n++] = Add(from, to, df / (df - dt));
                rim.Add(vertices[^1]);
            }
            for (int i = 2; i < n; i++) AddTriangle(kept[0], kept[i - 1], kept[i]);

            float Depth(int i)
            {
                float depth = Vector3.Dot(source.Vertices[i] - point, normal);
                return MathF.Abs(depth) < 1e-4f ? 0 : depth;
            }
        }

        /// <summary>A corner that lies on the plane leaves slivers without any area: they would pile up from cut to cut.</summary>
        void AddTriangle(int a, int b, int c)
        {
            if (Vector3.Cross(vertices[b] - vertices[a], vertices[c] - vertices[a]).LengthSquared() < 1e-12f) return;
            triangles.Add(a);
            triangles.Add(b);
            triangles.Add(c);
        }

        int Add(int a, int b, float t)
        {
            vertices.Add(Vector3.Lerp(source.Vertices[a], source.Vertices[b], t));
            normals.Add(source.Normals.Length > a ? Vector3.Lerp(source.Normals[a], source.Normals[b], t) : Vector3.UnitY);
            uvs.Add(source.Uvs.Length > a ? Vector2.Lerp(source.Uvs[a], source.Uvs[b], t) : default);
            colors.Add(source.Colors.Length > a ? Color.Lerp(source.Colors[a], source.Colors[b], t) : Color.White);
            return vertices.Count - 1;
        }

        /// <summary>Fills the open side with a fan round its middle: right for slabs, whose cuts are convex.</summary>
        public Mesh Close()
        {
            if (rim.Count >= 4)
            {
                var middle = Vector3.Zero;
                foreach (var p in rim) middle += p / rim.Count;
                int center = AddCap(middle);
                for (int i = 0; i + 1 < rim.Count; i += 2)
                {
                    if ((rim[i] - rim[i + 1]).LengthSquared() < 1e-10f) continue;
                    int a = AddCap(rim[i]), b = AddCap(rim[i + 1]);
                    bool turned = Vector3.Dot(Vector3.Cross(rim[i] - middle, rim[i + 1] - middle), normal) > 0;
                    AddTriangle(center, turned ? a : b, turned ? b : a);
                }
            }
            return new Mesh { Vertices = [.. vertices], Normals = [.. normals], Uvs = [.. uvs], Colors = [.. colors], Triangles = [.. triangles] };

            int AddCap(Vector3 at)
            {
                vertices.Add(at);
                normals.Add(-normal);
                uvs.Add(default);
                colors.Add(cut);
                return vertices.Count - 1;
            }
        }
    }
}
