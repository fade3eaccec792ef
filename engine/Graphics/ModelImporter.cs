using System.Numerics;
using SharpGLTF.Schema2;
using SharpGLTF.Validation;

namespace Engine;

/// <summary>
/// Reads models. Their files are right-handed like all glTF; here, and nowhere else, they are mirrored in x into the engine's left-handed world.
/// Colours are albedo, the second texture coordinate is (group tint, gloss; negative gloss glows), the first stays free for real textures.
/// </summary>
static class ModelImporter
{
    public static Prefab Import(AssetFiles files)
    {
        var model = new Model { Name = files.Name };
        var near = Load(files.Read("near.glb"));
        var nodes = near.LogicalNodes;
        model.PartNames = [.. nodes.Select(n => n.Name ?? "")];
        model.Parents = [.. nodes.Select(n => n.VisualParent?.LogicalIndex ?? -1)];
        model.Slots = new int[nodes.Count];
        int slots = 0;
        foreach (var node in nodes) model.Slots[node.LogicalIndex] = node.Mesh != null ? slots++ : -1;
        if (slots > Model.MostParts)
            throw new InvalidDataException(
                $"{slots} parts with triangles, but a model may have {Model.MostParts}: join those that never move against each other");
        model.SlotCount = slots;
        model.Near = Merge(near, model);
        model.Far = files.Find("far.glb") is { } far ? Merge(Load(far), model) : model.Near;
        model.Shadow = files.Find("shadow.glb") is { } shadow ? Merge(Load(shadow), model) : model.Far;
        model.IsGlossy = model.Near.Vertices.Exists(v => v.Look.Y != 0) || model.Far.Vertices.Exists(v => v.Look.Y != 0);
        return new Prefab(MakeTemplate(model, near), model);
    }

    static ModelRoot Load(byte[] bytes) => ModelRoot.ReadGLB(new MemoryStream(bytes), new ReadSettings { Validation = ValidationMode.Skip });

    /// <summary>One scene object a node, so that code can find points and hang things on them.</summary>
    static SceneObject MakeTemplate(Model model, ModelRoot file)
    {
        var root = new SceneObject(model.Name, template: true);
        var objects = new SceneObject[model.PartNames.Length];
        var order = Enumerable.Range(0, objects.Length).OrderBy(i => Depth(i)).ThenBy(i => i);
        foreach (int i in order)
        {
            var t = file.LogicalNodes[i].LocalTransform.GetDecomposed();   // other tools write matrices
            objects[i] = new SceneObject(model.PartNames[i], model.Parents[i] < 0 ? root : objects[model.Parents[i]])
            {
                LocalPosition = Mirror(t.Translation), LocalRotation = Mirror(t.Rotation), LocalScale = t.Scale,
            };
            // Files know no trails: a point of that name leaves one, as wide as the point is large.
            if (objects[i].Name == "trail") objects[i].AddComponent<TrailRenderer>().Width *= t.Scale.X;
        }
        var renderer = root.AddComponent<ModelRenderer>();
        renderer.Model = model;
        renderer.Parts = new SceneObject?[model.SlotCount];
        for (int i = 0; i < objects.Length; i++)
            if (model.Slots[i] >= 0) renderer.Parts[model.Slots[i]] = objects[i];
        model.SetBounds(renderer.Parts, root);
        root.AddComponent<Animator>();
        return root;

        int Depth(int i) => model.Parents[i] < 0 ? 0 : 1 + Depth(model.Parents[i]);
    }

    internal static Vector3 Mirror(Vector3 v) => v with { X = -v.X };
    internal static Quaternion Mirror(Quaternion q) => new(q.X, -q.Y, -q.Z, q.W);

    /// <summary>All rigid parts become one mesh; each vertex remembers its part.</summary>
    static PartMesh Merge(ModelRoot file, Model like)
    {
        var mesh = new PartMesh();
        var primitives = file.LogicalNodes.Where(n => n.Mesh != null).SelectMany(n => n.Mesh.Primitives);
        mesh.Vertices.Capacity = primitives.Sum(p => p.GetVertexAccessor("POSITION").Count);
        mesh.Indices.Capacity = primitives.Sum(p => p.IndexAccessor?.Count ?? 0);
        foreach (var node in file.LogicalNodes)
        {
            if (node.Mesh == null) continue;
            int same = Array.IndexOf(like.PartNames, node.Name);
            int slot = same >= 0 ? Math.Max(like.Slots[same], 0) : 0;
            foreach (var part in node.Mesh.Primitives)
            {
                int first = mesh.Vertices.Count;
                var positions = part.GetVertexAccessor("POSITION").AsVector3Array();
                var normals = part.GetVertexAccessor("NORMAL")?.AsVector3Array();
                var colors = part.GetVertexAccessor("COLOR_0")?.AsColorArray();
                var uvs = part.GetVertexAccessor("TEXCOORD_0")?.AsVector2Array();
                var looks = part.GetVertexAccessor("TEXCOORD_1")?.AsVector2Array();
                for (int i = 0; i < positions.Count; i++)
                {
                    var c = colors?[i] ?? Vector4.One;
                    var look = looks?[i] ?? Vector2.Zero;
                    mesh.Vertices.Add(new PartVertex
                    {
                        Position = Mirror(positions[i]), Normal = Mirror(normals?[i] ?? Vector3.UnitY), Uv = uvs?[i] ?? Vector2.Zero,
                        Look = new(look.X, look.Y, slot, 0), Color = Pack(c),
                    });
                }
                foreach (uint corner in part.GetIndices()) mesh.Indices.Add((ushort)(first + corner));
            }
        }
        if (mesh.Vertices.Count > ushort.MaxValue) throw new InvalidDataException($"{like.Name} has more than 65535 vertices");
        return mesh;

        // glTF colours are linear; the shader squares what it gets.
        static uint Pack(Vector4 c)
        {
            static uint Srgb(float linear) => (uint)Math.Clamp(MathF.Pow(linear, 1 / 2.2f) * 255 + 0.5f, 0, 255);
            return Srgb(c.X) | Srgb(c.Y) << 8 | Srgb(c.Z) << 16 | 0xFF000000;
        }
    }
}
