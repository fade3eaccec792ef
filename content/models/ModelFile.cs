/*
 * Thins out a finished tree of parts and writes it as a binary glTF file through SharpGLTF. ToGlb
 * first turns each part into a node, with a mesh if it has triangles, and remembers the nodes by
 * name; after that it adds the clips, whose tracks find their nodes by that name. Part names must
 * therefore be unique within a model, and a track must name an existing part. Trim changes the
 * shapes in place and has to run before ToGlb to have an effect.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using SharpGLTF.Memory;
using SharpGLTF.Schema2;
using SharpGLTF.Transforms;
using static System.MathF;

namespace Toys;

/// <summary>From a finished model to its file.</summary>
public static class ModelFile
{
    /// <summary>Drops loose pieces smaller than size (for the far version: buttons, brows, highlights).</summary>
    public static Part Trim(this Part root, float size)
    {
        foreach (var (part, _) in root.Walk())
        {
            if (part.Shape is not { } shape) continue;
            // One number for each vertex: the size of the loose piece it belongs to. The corners
            // of a triangle are in the same piece, so asking the first one is enough. Keep gets
            // one answer per triangle, in their order; a piece of exactly the given size stays.
            float[] pieces = shape.Pieces();
            shape.Keep([.. shape.I.Chunk(3).Select(corners => pieces[corners[0]] >= size)]);
        }
        return root;
    }

    public static byte[] ToGlb(this Part root)
    {
        var model = ModelRoot.CreateModel();
        var material = model.CreateMaterial("toy");
        material.InitializePBRMetallicRoughness();
        // Without this the glTF default of 1 would make everything metal.
        material.FindChannel("MetallicRoughness")!.Value.SetFactor("MetallicFactor", 0);

        var nodes = new Dictionary<string, (Node Node, Part Part)>();
        AddNode(root, model.UseScene("scene").CreateNode(root.Name));
        foreach (var clip in root.Clips) AddClip(clip);
        return model.WriteGLB().ToArray();

        void AddNode(Part part, Node node)
        {
            node.LocalTransform = new AffineTransform(new Vector3(part.Size), part.Turned, part.At);
            // Add throws when two parts have the same name, which keeps the tracks of a clip
            // unambiguous.
            nodes.Add(part.Name, (node, part));
            // Attach points and emptied shapes stay as bare nodes, because glTF allows no accessor
            // without elements.
            if (part.Shape is { I.Count: > 0 } shape) node.Mesh = AddMesh(part.Name, shape);
            foreach (var child in part.Children) AddNode(child, node.CreateNode(child.Name));
        }

        Mesh AddMesh(string name, Shape shape)
        {
            var mesh = model.CreateMesh(name);
            var primitive = mesh.CreatePrimitive();
            primitive.Material = material;
            Attribute("POSITION", v => v.P, DimensionType.VEC3);
            Attribute("NORMAL", v => v.N, DimensionType.VEC3);
            // The first texture coordinate stays free for real textures; group tint and gloss travel in the second.
            Attribute("TEXCOORD_0", v => new Vector2(v.P.X + .5f, v.P.Y), DimensionType.VEC2);
            Attribute("TEXCOORD_1", v => new Vector2(v.Tint, v.Gloss), DimensionType.VEC2);
            // glTF vertex colours are linear: 16 bits keep the dark tones clean
            Attribute("COLOR_0", v => (Linear(v.C.X), Linear(v.C.Y), Linear(v.C.Z), ushort.MaxValue), (DimensionType.VEC4, EncodingType.UNSIGNED_SHORT, true));

            var indices = model.CreateAccessor();
            // Indices are written with 16 bits, so the vertex numbers of one shape must not go
            // above 65535.
            var numbers = model.UseBufferView(Bytes(shape.I.Select(i => (ushort)i)), 0, null, 0, BufferMode.ELEMENT_ARRAY_BUFFER);
            indices.SetIndexData(numbers, 0, shape.I.Count, IndexEncodingType.UNSIGNED_SHORT);
            primitive.SetIndexAccessor(indices);
            return mesh;

            // Takes one value from every vertex and packs them tightly into a buffer of their own.
            // The memory layout of T must match the format: a Vector3 for VEC3, four ushorts for
            // the colour.
            void Attribute<T>(string semantic, Func<Vertex, T> value, AttributeFormat format) where T : unmanaged
            {
                var accessor = model.CreateAccessor();
                var values = model.UseBufferView(Bytes(shape.V.Select(value)), 0, null, 0, BufferMode.ARRAY_BUFFER);
                accessor.SetVertexData(values, 0, shape.V.Count, format);
                primitive.SetVertexAccessor(semantic, accessor);
            }
        }

        void AddClip(Clip clip)
        {
            var animation = model.CreateAnimation(clip.Name);
            foreach (var (name, change, keys) in clip.Tracks)
            {
                var (node, part) = nodes[name];
                var frames = clip.Keys(change, keys);
                switch (change)
                {
                    case Clip.Change.Turn:
                        // A channel replaces the node's rotation instead of adding to it, so the
                        // rest pose is multiplied in. With it on the left, the keys turn the part
                        // about its own axes. Moves add part.At for the same reason.
                        animation.CreateRotationChannel(node, frames.ToDictionary(frame => frame.Key, frame => part.Turned * Degrees(frame.Value)));
                        break;
                    case Clip.Change.Move:
                        animation.CreateTranslationChannel(node, frames.ToDictionary(frame => frame.Key, frame => part.At + frame.Value));
                        break;
                    case Clip.Change.Size:
                        // Sizes go in as they are: a key holds the whole scale, not a factor on
                        // part.Size.
                        animation.CreateScaleChannel(node, frames);
                        break;
                }
            }
        }

        static Quaternion Degrees(Vector3 turn) => Clip.Degrees(turn.X, turn.Y, turn.Z);

        static byte[] Bytes<T>(IEnumerable<T> data) where T : unmanaged => MemoryMarshal.AsBytes<T>(data.ToArray()).ToArray();

        // A power of 2.2 stands in for the sRGB curve: .5 becomes about .218, written as 14262.
        // The clamp keeps the result within 16 bits.
        static ushort Linear(float srgb) => (ushort)(Pow(Math.Clamp(srgb, 0, 1), 2.2f) * 65535);
    }
}
