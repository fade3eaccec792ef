/*
 * Tests the import of models, the reading of materials from text and the PNG round trip of
 * textures. The model tests build a small GLB in memory with Glb, which Load packs into a zip and
 * imports as a prefab, so they need no asset on disk. The expected positions and bounds follow
 * from the corners and translations in Glb with x negated, so a change there shifts the asserted
 * numbers.
 */
using System.IO.Compression;
using System.Numerics;
using System.Runtime.InteropServices;
using SharpGLTF.Memory;
using SharpGLTF.Schema2;

namespace Engine.Tests.Graphics;

public class ModelTests : EngineTest
{
    /// <summary>A body with an arm; the arm has a triangle at x 1..2 and holds an empty point.</summary>
    static byte[] Glb()
    {
        var file = ModelRoot.CreateModel();
        var body = file.UseScene("scene").CreateNode("body");
        var arm = body.CreateNode("arm");
        arm.LocalTransform = Matrix4x4.CreateTranslation(3, 1, 0);
        arm.CreateNode("hand_point").LocalTransform = Matrix4x4.CreateTranslation(1, 0, 2);
        Vector3[] corners = [new(1, 0, 0), new(2, 0, 0), new(1, 1, 0)];
        foreach (var node in (Node[])[body, arm])
        {
            var part = (node.Mesh = file.CreateMesh(node.Name)).CreatePrimitive();
            var positions = file.CreateAccessor();
            positions.SetVertexData(View(corners, BufferMode.ARRAY_BUFFER), 0, corners.Length, new AttributeFormat(DimensionType.VEC3));
            part.SetVertexAccessor("POSITION", positions);
            var triangle = file.CreateAccessor();
            triangle.SetIndexData(View<ushort>([0, 1, 2], BufferMode.ELEMENT_ARRAY_BUFFER), 0, 3, IndexEncodingType.UNSIGNED_SHORT);
            part.SetIndexAccessor(triangle);
        }
        return file.WriteGLB().ToArray();

        // Copies the values into bytes of their own and makes a new view for each call; use tells
        // whether they serve as vertices or as indices.
        BufferView View<T>(T[] values, BufferMode use) where T : unmanaged =>
            file.UseBufferView(MemoryMarshal.AsBytes<T>(values).ToArray(), 0, null, 0, use);
    }

    static Prefab Load(byte[] glb)
    {
        var stream = new MemoryStream();
        // The entry closes before the archive, and disposing the archive writes its directory into
        // the stream. Without leaveOpen that would also close the stream, which is read again
        // below.
        using (var zip = new ZipArchive(stream, ZipArchiveMode.Create, leaveOpen: true))
        using (var entry = zip.CreateEntry("0/near.glb", CompressionLevel.NoCompression).Open()) entry.Write(glb);
        return ModelImporter.Import(new AssetFiles(new ZipArchive(stream), 0, "data/models/test.prefab"));
    }

    [Fact]
    public void PartsAndPointsAreSceneObjectsInTheLeftHandedWorld()
    {
        var prefab = Load(Glb());
        var first = prefab.Instantiate(null, new(10, 0, 0));
        var second = prefab.Instantiate();
        // The translations add up to x 3 + 1 = 4, y 1 and z 2. The import turns x into -4, and the
        // instance placed at x 10 moves the point to 6.
        Assert.Equal(new Vector3(10 - 4, 1, 2), first.FindDeep("hand_point")!.Position);
        Assert.Equal(new Vector3(-4, 1, 2), second.Find("body/arm/hand_point")!.Position);
        var renderer = first.GetComponent<ModelRenderer>()!;
        Assert.Same(renderer.Model, second.GetComponent<ModelRenderer>()!.Model);
        // The body's triangle spans x 1..2 and y 0..1, the arm's 4..5 and 1..2, so together they
        // are 4 wide and 2 high.
        Assert.Equal(new Vector3(4, 2, 0), renderer.Model!.BoundsSize);
    }

    [Fact]
    public void APartCanBecomeAMeshOfItsOwnAndBeCut()
    {
        var model = Load(Glb()).Instantiate();
        var arm = model.FindDeep("arm")!;
        var renderer = model.GetComponent<ModelRenderer>()!.Separate(arm)!;
        // The bounds are in the arm's own space: x 1..2 mirrored to -2..-1, without the arm's
        // translation. The cut at -1.5 thus runs through the middle.
        Assert.Equal((new Vector3(-2, 0, 0), new Vector3(-1, 1, 0)), renderer.Mesh!.Bounds);
        Assert.Equal(2, renderer.Mesh.Split(new(-1.5f, 0, 0), Vector3.UnitX, Color.White).Count);
        // The arm has already been taken out of the model, so asking for it again gives null.
        Assert.Null(model.GetComponent<ModelRenderer>()!.Separate(arm));
    }

    [Fact]
    public void MaterialsAreReadFromTextAndKeepValuesOfTheirOwn()
    {
        // A # at the start of a line makes it a comment, while the one inside a value belongs to
        // the colour.
        var material = Material.FromText("# strip\nshader = flat-transparent\nqueue = 3001\n_Color = #FF0000\n_Alpha = 0.5");
        var copy = material.Copy();
        copy.SetColor("_Color", Color.Green);
        Assert.Equal((3001, Color.Red, 0.5f), (material.RenderQueue, material.GetColor("_Color"), copy.GetFloat("_Alpha")));
        Assert.Throws<InvalidDataException>(() => Material.FromText("shader = glas"));

        copy.SetFloat("_Diffuse_Light", 0.91f);
        Assert.Equal((0, 1.5f, 0.5f), (copy.Tone.R, MathF.Round(copy.Tone.G, 3), copy.Tone.A));
    }

    [Fact]
    public void APictureSurvivesItsFile()
    {
        // Four pixels of four bytes, alpha last. Half and fully transparent ones are among them,
        // so colour that changed with alpha on the way would show.
        byte[] pixels = [255, 0, 0, 255, 0, 128, 0, 128, 0, 0, 0, 0, 10, 20, 30, 255];
        var read = Texture.FromFile("copy", new Texture(2, 2, pixels).ToPng());
        Assert.Equal((2, 2), (read.Width, read.Height));
        Assert.Equal(pixels, read.pixels);
        Assert.Throws<InvalidDataException>(() => Texture.FromFile("broken", [1, 2, 3]));
    }
}
