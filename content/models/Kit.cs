/*
 * Turns a tree of parts into a binary glTF file, and can thin the tree out beforehand. ToGlb first
 * walks the parts, making a node for each and a mesh where there is a shape, and remembers them by
 * name; the clips then find their targets through those names. Trim works on the given tree
 * itself, so it has to run before ToGlb to have an effect on the file.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using SharpGLTF.Memory;
using SharpGLTF.Schema2;
using SharpGLTF.Transforms;
using static System.MathF;

namespace Toys;

public static class Kit
{
    /// <summary>Drops loose pieces smaller than size (for the far version: buttons, brows, highlights).</summary>
    public static Part Trim(this Part root, float size)
    {
        // Pieces yields a size for each vertex. The first corner of a triangle can speak for all
        // three, since connected corners belong to one piece.
        foreach (var (part, _) in root.Walk())
            if (part.Shape is { } s) { var piece = s.Pieces(); s.Keep([.. Enumerable.Range(0, s.I.Count / 3).Select(k => piece[s.I[k * 3]] >= size)]); }
        return root;
    }

    /// <summary>
    /// Part names must be unique within the tree, because a second one makes nodes.Add throw, and a
    /// track that names an unknown part fails at the lookup.
    /// </summary>
    public static byte[] ToGlb(this Part root)
    {
        var model = ModelRoot.CreateModel();
        var material = model.CreateMaterial("toy");
        material.InitializePBRMetallicRoughness();
        // glTF takes a missing metallic factor as 1, which would make everything look like metal.
        material.FindChannel("MetallicRoughness")!.Value.SetFactor("MetallicFactor", 0);
        var nodes = new Dictionary<string, (Node node, Part part)>();
        // Has to come before the clips, which read the nodes it fills in.
        Build(root, model.UseScene("scene").CreateNode(root.Name));

        foreach (var clip in root.Clips)
        {
            var animation = model.CreateAnimation(clip.Name);
            foreach (var (name, kind, keys) in clip.Tracks)
            {
                var (node, part) = nodes[name];
                var frames = clip.Keys(kind, keys);
                // A channel replaces the node's rotation, so the resting one is multiplied in; the
                // key's turn is applied first, in the part's own axes. Translation likewise adds
                // the resting place.
                if (kind == 'r') animation.CreateRotationChannel(node, frames.ToDictionary(k => k.Key, k => part.Turned * Clip.Degrees(k.Value.X, k.Value.Y, k.Value.Z)));
                if (kind == 't') animation.CreateTranslationChannel(node, frames.ToDictionary(k => k.Key, k => part.At + k.Value));
                if (kind == 's') animation.CreateScaleChannel(node, frames);
            }
        }
        return model.WriteGLB().ToArray();

        void Build(Part part, Node node)
        {
            node.LocalTransform = new AffineTransform(new Vector3(part.Size), part.Turned, part.At);
            nodes.Add(part.Name, (node, part));
            // A part without triangles still gets its node, so children and clips can hang on it.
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
                // Indices are stored in 16 bits, so the vertices of one shape must be few enough
                // for that.
                indices.SetIndexData(model.UseBufferView(Bytes(s.I.Select(i => (ushort)i)), 0, null, 0, BufferMode.ELEMENT_ARRAY_BUFFER), 0, s.I.Count, IndexEncodingType.UNSIGNED_SHORT);
                primitive.SetIndexAccessor(indices);
                node.Mesh = mesh;
            }
            foreach (var child in part.Children) Build(child, node.CreateNode(child.Name));
        }

        Accessor Attribute<T>(IEnumerable<T> data, AttributeFormat format) where T : unmanaged
        {
            var accessor = model.CreateAccessor();
            // The zero stride means tightly packed, so the layout of T must match the format: four
            // ushorts for a colour, 8 bytes.
            accessor.SetVertexData(model.UseBufferView(Bytes(data), 0, null, 0, BufferMode.ARRAY_BUFFER), 0, data.Count(), format);
            return accessor;
        }
        static byte[] Bytes<T>(IEnumerable<T> data) where T : unmanaged => MemoryMarshal.AsBytes<T>(data.ToArray()).ToArray();
        // Clamping keeps Pow from a negative base and the result within 16 bits. A value of .5
        // becomes about 14263.
        static ushort Linear(float srgb) => (ushort)(Pow(Math.Clamp(srgb, 0, 1), 2.2f) * 65535);
    }
}
