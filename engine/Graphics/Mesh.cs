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
    /// A plane that misses gives one piece. The new faces show the layers that the skin beside them shows, where it has none the colour <paramref name="cut"/>.
    /// </summary>
    /// <param name="top">What rises above this height only stands on the mesh: it is cut, but not filled.</param>
    public List<Mesh> Split(Vector3 point, Vector3 normal, Color cut, float top = float.PositiveInfinity)
    {
        using var alone = cutting.EnterScope();
        normal = normal.Normalized();
        if (depths.Length < Vertices.Length) depths = new float[Vertices.Length];
        for (int i = 0; i < Vertices.Length; i++)
        {
            float depth = Vector3.Dot(Vertices[i] - point, normal);
            depths[i] = MathF.Abs(depth) < 1e-4f ? 0 : depth;
        }
        front.Begin(this, normal, 1, cut, top);
        back.Begin(this, -normal, -1, cut, top);
        for (int i = 0; i + 2 < Triangles.Length; i += 3)
        {
            int a = Triangles[i], b = Triangles[i + 1], c = Triangles[i + 2];
            if (depths[a] > 0 && depths[b] > 0 && depths[c] > 0) front.AddWhole(a, b, c);
            else if (depths[a] < 0 && depths[b] < 0 && depths[c] < 0) back.AddWhole(a, b, c);
            else
            {
                front.AddCut(a, b, c);
                back.AddCut(a, b, c);
            }
        }
        var pieces = new List<Mesh>(2);
        if (front.IsSolid) pieces.Add(front.Close());
        if (back.IsSolid) pieces.Add(back.Close());
        if (pieces.Count == 0) pieces.Add(Copy());
        return pieces;
    }

    // What cuts work with is kept from one to the next; they can run beside the game.
    static readonly Lock cutting = new();
    static float[] depths = [];
    static readonly Piece front = new(), back = new();

    public void Dispose()
    {
        Gpu.Free(this);
        sentVersion = -1;
    }

    /// <summary>What lies on one side of a plane.</summary>
    sealed class Piece
    {
        readonly List<Vector3> vertices = [], normals = [];
        readonly List<Vector2> uvs = [];
        readonly List<Color> colors = [];
        readonly List<int> triangles = [];
        readonly List<Vector3> rim = []; // of the new face: two points for each edge
        readonly List<Layer> skin = [], layers = [];
        readonly List<float> heights = [];
        int[] places = []; // of the source's vertices among these, from 1 on
        Mesh source = null!;
        Vector3 normal;
        Color cut;
        float side, deepest, top;

        public bool IsSolid => triangles.Count > 0 && deepest > 1e-3f;

        public void Begin(Mesh source, Vector3 normal, float side, Color cut, float top)
        {
            this.source = source;
            this.normal = normal;
            this.side = side;
            this.cut = cut;
            this.top = top;
            deepest = 0;
            vertices.Clear();
            normals.Clear();
            uvs.Clear();
            colors.Clear();
            triangles.Clear();
            rim.Clear();
            skin.Clear();
            if (places.Length < source.Vertices.Length) places = new int[source.Vertices.Length];
            else Array.Clear(places);
        }

        float Depth(int i) => depths[i] * side;

        int Take(int i)
        {
            if (places[i] != 0) return places[i] - 1;
            vertices.Add(source.Vertices[i]);
            normals.Add(source.Normals.Length > i ? source.Normals[i] : Vector3.UnitY);
            uvs.Add(source.Uvs.Length > i ? source.Uvs[i] : default);
            colors.Add(source.Colors.Length > i ? source.Colors[i] : Color.White);
            places[i] = vertices.Count;
            return vertices.Count - 1;
        }

        public void AddWhole(int a, int b, int c)
        {
            deepest = MathF.Max(deepest, MathF.Max(Depth(a), MathF.Max(Depth(b), Depth(c))));
            triangles.Add(Take(a));
            triangles.Add(Take(b));
            triangles.Add(Take(c));
        }

        public void AddCut(int a, int b, int c)
        {
            ReadOnlySpan<int> corners = [a, b, c];
            Span<int> kept = stackalloc int[4];
            int n = 0;
            for (int i = 0; i < 3; i++)
            {
                int from = corners[i], to = corners[(i + 1) % 3];
                float fromDepth = Depth(from), toDepth = Depth(to);
                bool isFromKept = fromDepth >= 0, isToKept = toDepth >= 0;
                deepest = MathF.Max(deepest, fromDepth);
                if (isFromKept) kept[n++] = Take(from);
                if (isFromKept == isToKept) continue;
                kept[n++] = AddBetween(from, to, fromDepth / (fromDepth - toDepth));
                rim.Add(vertices[^1]);
                if (rim.Count % 2 == 0) AddSkin(rim[^2], rim[^1], colors[^1]);
            }
            for (int i = 2; i < n; i++) AddTriangle(kept[0], kept[i - 1], kept[i]);
        }

        /// <summary>A corner that lies on the plane leaves slivers without any area: they would pile up from cut to cut.</summary>
        void AddTriangle(int a, int b, int c)
        {
            if (Vector3.Cross(vertices[b] - vertices[a], vertices[c] - vertices[a]).LengthSquared() < 1e-12f) return;
            triangles.Add(a);
            triangles.Add(b);
            triangles.Add(c);
        }

        int AddBetween(int a, int b, float t)
        {
            vertices.Add(Vector3.Lerp(source.Vertices[a], source.Vertices[b], t));
            normals.Add(source.Normals.Length > a ? Vector3.Lerp(source.Normals[a], source.Normals[b], t) : Vector3.UnitY);
            uvs.Add(source.Uvs.Length > a ? Vector2.Lerp(source.Uvs[a], source.Uvs[b], t) : default);
            colors.Add(source.Colors.Length > a ? Color.Lerp(source.Colors[a], source.Colors[b], t) : Color.White);
            return vertices.Count - 1;
        }

        // ---- the new face

        /// <summary>A stretch of one colour; <paramref name="At"/> is its place along the cut.</summary>
        readonly record struct Layer(float Low, float High, Color Color, float At = 0)
        {
            /// <summary>What is thinner is no layer, but the rounding of an edge.</summary>
            public const float Thinnest = 0.02f;
            public float Height => High - Low;
        }

        void AddSkin(Vector3 a, Vector3 b, Color color)
        {
            float low = MathF.Min(a.Y, b.Y), high = MathF.Max(a.Y, b.Y), at = Vector3.Dot(a, Vector3.Cross(normal, Vector3.UnitY));
            if (high - low < Layer.Thinnest) return;
            for (int i = 0; i < skin.Count; i++)
            {
                if (skin[i].Color != color || MathF.Abs(skin[i].At - at) > 0.05f) continue;
                skin[i] = skin[i] with { Low = MathF.Min(skin[i].Low, low), High = MathF.Max(skin[i].High, high) };
                return;
            }
            skin.Add(new(low, high, color, at));
        }

        /// <summary>From below to above. Where several things are seen at one height, the largest is the ground itself.</summary>
        void FindLayers()
        {
            layers.Clear();
            heights.Clear();
            skin.RemoveAll(seen => seen.High > top + Layer.Thinnest);
            foreach (var seen in skin)
            {
                heights.Add(seen.Low);
                heights.Add(seen.High);
            }
            heights.Sort();
            for (int i = 0; i + 1 < heights.Count; i++)
            {
                if (heights[i + 1] - heights[i] < Layer.Thinnest) continue;
                float middle = (heights[i] + heights[i + 1]) / 2;
                Layer largest = new(0, 0, cut);
                foreach (var seen in skin)
                    if (seen.Low < middle && seen.High > middle && seen.Height > largest.Height) largest = seen;
                if (layers.Count == 0)
                {
                    layers.Add(new(float.NegativeInfinity, top, largest.Color));
                    continue;
                }
                // Between two layers nothing shows where the lower one was rounded: it reaches up to the next.
                if (layers[^1].Color == largest.Color || largest.Height == 0) continue;
                layers[^1] = layers[^1] with { High = heights[i] };
                layers.Add(new(heights[i], top, largest.Color));
            }
            if (layers.Count == 0) layers.Add(new(float.NegativeInfinity, top, cut));
        }

        /// <summary>Fills the open side with a fan round its middle: right for slabs, whose cuts are convex.</summary>
        public Mesh Close()
        {
            if (rim.Count >= 4)
            {
                var middle = Vector3.Zero;
                foreach (var p in rim) middle += p / rim.Count;
                FindLayers();
                for (int i = 0; i + 1 < rim.Count; i += 2)
                {
                    if ((rim[i] - rim[i + 1]).LengthSquared() < 1e-10f) continue;
                    bool turned = Vector3.Dot(Vector3.Cross(rim[i] - middle, rim[i + 1] - middle), normal) > 0;
                    foreach (var layer in layers) AddCap(layer, middle, rim[turned ? i : i + 1], rim[turned ? i + 1 : i]);
                }
            }
            return new Mesh { Vertices = [.. vertices], Normals = [.. normals], Uvs = [.. uvs], Colors = [.. colors], Triangles = [.. triangles] };
        }

        /// <summary>The part of a triangle that lies in the layer.</summary>
        void AddCap(in Layer layer, Vector3 a, Vector3 b, Vector3 c)
        {
            Span<Vector3> corners = [a, b, c, default, default], kept = stackalloc Vector3[5];
            int n = Keep(corners[..3], kept, layer.Low, above: true);
            n = Keep(kept[..n], corners, layer.High, above: false);
            if (n < 3) return;
            int first = vertices.Count;
            for (int i = 0; i < n; i++)
            {
                vertices.Add(corners[i]);
                normals.Add(-normal);
                uvs.Add(default);
                colors.Add(layer.Color);
            }
            for (int i = 2; i < n; i++) AddTriangle(first, first + i - 1, first + i);
        }

        /// <summary>Cuts a face by a height, and returns how many corners what lies above or below it has.</summary>
        static int Keep(ReadOnlySpan<Vector3> corners, Span<Vector3> kept, float height, bool above)
        {
            int n = 0, way = above ? 1 : -1;
            for (int i = 0; i < corners.Length; i++)
            {
                Vector3 from = corners[i], to = corners[(i + 1) % corners.Length];
                float fromDepth = (from.Y - height) * way, toDepth = (to.Y - height) * way;
                bool isFromKept = fromDepth >= 0, isToKept = toDepth >= 0;
                if (isFromKept) kept[n++] = from;
                if (isFromKept != isToKept) kept[n++] = Vector3.Lerp(from, to, fromDepth / (fromDepth - toDepth));
            }
            return n;
        }
    }
}
