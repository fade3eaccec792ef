using System.Numerics;
using System.Runtime.InteropServices;
using SharpGLTF.Memory;
using SharpGLTF.Schema2;
using SharpGLTF.Transforms;
using static System.MathF;

namespace Toys;

public static class Kit
{
    /// <summary>
    /// Casts short rays from every vertex against the whole model in its rest pose: creases get darker and richer in colour.
    /// Triangles that are buried inside another shape of the same part are dropped.
    /// </summary>
    public static Part Bake(this Part root, float reach = .45f, float strength = .75f, bool ground = true)
    {
        var tri = new List<(Vector3 a, Vector3 ab, Vector3 ac, Vector3 middle, float size, Part part)>();
        var parts = root.Walk().Where(p => p.part.Shape != null).ToList();
        foreach (var (part, world) in parts)
        {
            var s = part.Shape!;
            for (int i = 0; i < s.I.Count; i += 3)
            {
                Vector3 P(int k) => Vector3.Transform(s.V[s.I[i + k]].P, world);
                Vector3 a = P(0), b = P(1), c = P(2), m = (a + b + c) / 3;
                tri.Add((a, b - a, c - a, m, Max((a - m).Length(), Max((b - m).Length(), (c - m).Length())), part));
            }
        }
        const int rays = 40;
        var fan = Enumerable.Range(0, rays).Select(k =>
        {
            float u = (k + .5f) / rays, r = Sqrt(u);
            return new Vector3(r * Cos(k * 2.4f), r * Sin(k * 2.4f), Sqrt(1 - u));
        }).ToArray();

        foreach (var (part, world) in parts)
        {
            var s = part.Shape!;
            (float dark, bool buried) Look(Vector3 p, Vector3 normal)
            {
                var n = Vector3.Normalize(Vector3.TransformNormal(normal, world));
                var at = Vector3.Transform(p, world) + n * .008f;
                var side = Vector3.Normalize(Vector3.Cross(n, Abs(n.Y) > .9f ? Vector3.UnitX : Vector3.UnitY));
                var up = Vector3.Cross(n, side);
                var near = tri.Where(t => (t.middle - at).LengthSquared() < (reach + t.size) * (reach + t.size)).ToArray();
                float dark = 0; int inside = 0;
                foreach (var f in fan)
                {
                    var d = side * f.X + up * f.Y + n * f.Z;
                    float free = ground && d.Y < 0 ? Min(reach, Max(0, at.Y) / -d.Y) : reach; bool back = false;
                    foreach (var t in near)
                        if (Hit(at, d, t.a, t.ab, t.ac) is var h && h < free) { free = h; back = t.part == part && Vector3.Dot(Vector3.Cross(t.ab, t.ac), d) > 0; }
                    dark += 1 - free / reach;
                    if (back) inside++;
                }
                return (dark / rays, inside > rays * .8f);
            }
            var seen = new (float dark, bool buried)[s.V.Count];
            Parallel.For(0, seen.Length, i => seen[i] = Look(s.V[i].P, s.V[i].N));
            var keep = new bool[s.I.Count / 3];
            Parallel.For(0, keep.Length, k =>
            {
                int a = s.I[k * 3], b = s.I[k * 3 + 1], c = s.I[k * 3 + 2];
                bool Hidden(float x, float y, float z) => Look(s.V[a].P * x + s.V[b].P * y + s.V[c].P * z, s.V[a].N + s.V[b].N + s.V[c].N).buried;
                keep[k] = !(seen[a].buried && seen[b].buried && seen[c].buried);
                for (int x = 0; x <= 5 && !keep[k]; x++)
                    for (int y = 0; x + y <= 5 && !keep[k]; y++) keep[k] = !Hidden(x / 5f, y / 5f, 1 - (x + y) / 5f);
            });
            for (int i = 0; i < seen.Length; i++)
            {
                var v = s.V[i];
                float dark = strength * seen[i].dark;
                // richer first, then darker with a violet lean: creases never turn grey or olive
                v.C = new Vector3(Pow(v.C.X, 1 + dark), Pow(v.C.Y, 1 + dark), Pow(v.C.Z, 1 + dark)) * (Vector3.One - dark * new Vector3(.50f, .68f, .50f));
                s.V[i] = v;
            }
            s.Keep(keep);
        }
        return root;

        static float Hit(Vector3 o, Vector3 d, Vector3 a, Vector3 ab, Vector3 ac)
        {
            var p = Vector3.Cross(d, ac);
            float det = Vector3.Dot(ab, p);
            if (Abs(det) < 1e-9f) return float.MaxValue;
            var s = o - a;
            float u = Vector3.Dot(s, p) / det;
            if (u < 0 || u > 1) return float.MaxValue;
            var q = Vector3.Cross(s, ab);
            float w = Vector3.Dot(d, q) / det, dist = Vector3.Dot(ac, q) / det;
            return w < 0 || u + w > 1 || dist <= 0 ? float.MaxValue : dist;
        }
    }

    /// <summary>Drops loose pieces smaller than size (for the far version: buttons, brows, highlights).</summary>
    public static Part Trim(this Part root, float size)
    {
        foreach (var (part, _) in root.Walk())
            if (part.Shape is { } s) { var piece = s.Pieces(); s.Keep([.. Enumerable.Range(0, s.I.Count / 3).Select(k => piece[s.I[k * 3]] >= size)]); }
        return root;
    }

    public static byte[] ToGlb(this Part root)
    {
        var model = ModelRoot.CreateModel();
        var material = model.CreateMaterial("toy");
        material.InitializePBRMetallicRoughness();
        material.FindChannel("MetallicRoughness")!.Value.SetFactor("MetallicFactor", 0);
        var nodes = new Dictionary<string, (Node node, Part part)>();
        Build(root, model.UseScene("scene").CreateNode(root.Name));

        foreach (var clip in root.Clips)
        {
            var animation = model.CreateAnimation(clip.Name);
            foreach (var (name, kind, keys) in clip.Tracks)
            {
                var (node, part) = nodes[name];
                var frames = clip.Keys(keys);
                if (kind == 'r') animation.CreateRotationChannel(node, frames.ToDictionary(k => k.Key, k => part.Turned * Clip.Degrees(k.Value.X, k.Value.Y, k.Value.Z)));
                if (kind == 't') animation.CreateTranslationChannel(node, frames.ToDictionary(k => k.Key, k => part.At + k.Value));
                if (kind == 's') animation.CreateScaleChannel(node, frames);
            }
        }
        return model.WriteGLB().ToArray();

        void Build(Part part, Node node)
        {
            node.LocalTransform = new AffineTransform(Vector3.One, part.Turned, part.At);
            nodes.Add(part.Name, (node, part));
            if (part.Shape is { I.Count: > 0 } s)
            {
                var mesh = model.CreateMesh(part.Name);
                var primitive = mesh.CreatePrimitive();
                primitive.Material = material;
                primitive.SetVertexAccessor("POSITION", Attribute(s.V.Select(v => v.P), DimensionType.VEC3));
                primitive.SetVertexAccessor("NORMAL", Attribute(s.V.Select(v => v.N), DimensionType.VEC3));
                // The first texture coordinate stays free for real textures; group tint and gloss travel in the second.
                primitive.SetVertexAccessor("TEXCOORD_0", Attribute(s.V.Select(v => new Vector2(v.P.X + .5f, v.P.Y)), DimensionType.VEC2));
                primitive.SetVertexAccessor("TEXCOORD_1", Attribute(s.V.Select(v => new Vector2(v.Tint, v.Gloss)), DimensionType.VEC2));
                // glTF vertex colours are linear: 16 bits keep the dark tones clean
                primitive.SetVertexAccessor("COLOR_0", Attribute(s.V.Select(v => (Linear(v.C.X), Linear(v.C.Y), Linear(v.C.Z), ushort.MaxValue)), (DimensionType.VEC4, EncodingType.UNSIGNED_SHORT, true)));
                var indices = model.CreateAccessor();
                indices.SetIndexData(model.UseBufferView(Bytes(s.I.Select(i => (ushort)i)), 0, null, 0, BufferMode.ELEMENT_ARRAY_BUFFER), 0, s.I.Count, IndexEncodingType.UNSIGNED_SHORT);
                primitive.SetIndexAccessor(indices);
                node.Mesh = mesh;
            }
            foreach (var child in part.Children) Build(child, node.CreateNode(child.Name));
        }

        Accessor Attribute<T>(IEnumerable<T> data, AttributeFormat format) where T : unmanaged
        {
            var accessor = model.CreateAccessor();
            accessor.SetVertexData(model.UseBufferView(Bytes(data), 0, null, 0, BufferMode.ARRAY_BUFFER), 0, data.Count(), format);
            return accessor;
        }
        static byte[] Bytes<T>(IEnumerable<T> data) where T : unmanaged => MemoryMarshal.AsBytes<T>(data.ToArray()).ToArray();
        static ushort Linear(float srgb) => (ushort)(Pow(Math.Clamp(srgb, 0, 1), 2.2f) * 65535);
    }
}
