/*
 * Checks the cutting of meshes by a plane: Split gives the piece on the normal's side first and
 * the rest second, and closes the cut with a new face. The tests build ground from boxes with Slab
 * and Add, cut it, and often cut the rest again, as errors add up over many cuts. Volume serves as
 * the test for closed surfaces, and vertex colours show which layer a part of a new face belongs
 * to.
 */
using System.Numerics;

namespace Engine.Tests.Graphics;

public class MeshCutTests : EngineTest
{
    static Mesh Slab(float width, float height, float depth)
    {
        var mesh = new Mesh { Vertices = new Vector3[8] };
        // The bits of i choose the sides: the lowest for x, the next for y, the highest for z. So
        // corner 5, binary 101, lies at +x, -y, +z.
        for (int i = 0; i < 8; i++) mesh.Vertices[i] = new Vector3((i & 1) - .5f, (i >> 1 & 1) - .5f, (i >> 2) - .5f) * new Vector3(width, height, depth);
        mesh.Triangles = [0, 1, 3, 0, 3, 2, 4, 6, 7, 4, 7, 5, 0, 4, 5, 0, 5, 1, 2, 3, 7, 2, 7, 6, 0, 2, 6, 0, 6, 4, 1, 5, 7, 1, 7, 3];
        return mesh;
    }

    /// <summary>Right only for a closed surface whose triangles all look outwards, or all inwards.</summary>
    static float Volume(Mesh mesh)
    {
        float sum = 0;
        // Each triangle forms a tetrahedron with the origin, whose volume counts as negative if
        // the triangle faces the other way. The surplus outside the body cancels out, and the sign
        // left over depends only on the winding.
        for (int i = 0; i < mesh.Triangles.Length; i += 3)
            sum += Vector3.Dot(Corner(i), Vector3.Cross(Corner(i + 1), Corner(i + 2))) / 6;
        return MathF.Abs(sum);

        Vector3 Corner(int i) => mesh.Vertices[mesh.Triangles[i]];
    }

    static void Add(Mesh ground, Mesh part, Vector3 place, Color color)
    {
        // The part's indices move up by the number of vertices already there, so this has to
        // happen before the vertices are appended. A second slab's corner 0 becomes 8.
        ground.Triangles = [.. ground.Triangles, .. part.Triangles.Select(i => i + ground.Vertices.Length)];
        ground.Vertices = [.. ground.Vertices, .. part.Vertices.Select(v => v + place)];
        ground.Colors = [.. ground.Colors, .. part.Vertices.Select(_ => color)];
    }

    [Fact]
    public void PiecesAreClosedAndTheOneOnTheNormalsSideComesFirst()
    {
        // The volume is 10 * 2 * 20 = 400. The first cut at x = 4 takes off 1 * 2 * 20 = 40 and
        // leaves 360; after the last, 6 * 2 * 10 = 120 remain.
        var ground = Slab(10, 2, 20);
        // The map shrinks from all four sides, twice; what falls off and what stays always make up the whole.
        (Vector3 Normal, float Distance, float Left)[] cuts =
        [
            (Vector3.UnitX, 4, 360), (-Vector3.UnitX, 4, 320), (Vector3.UnitZ, 9, 304), (-Vector3.UnitZ, 9, 288),
            (Vector3.UnitX, 3, 252), (-Vector3.UnitX, 3, 216), (Vector3.UnitZ, 5, 168), (-Vector3.UnitZ, 5, 120),
        ];
        foreach (var (normal, distance, left) in cuts)
        {
            float before = Volume(ground);
            var pieces = ground.Split(normal * distance, normal, Color.White);
            Assert.Equal(2, pieces.Count);
            // The middle of the first piece lies beyond the plane, so the order of the pieces is
            // checked as well as their number.
            Assert.True(Vector3.Dot((pieces[0].Bounds.Min + pieces[0].Bounds.Max) / 2, normal) > distance);
            Assert.Equal(before, Volume(pieces[0]) + Volume(pieces[1]), 0.01f);
            ground = pieces[1];
            Assert.Equal(left, Volume(ground), 0.01f);
        }
        // 36 indices are the 12 triangles of a plain box; the upper limit catches cuts that pile
        // up ever more triangles.
        Assert.InRange(ground.Triangles.Length, 36, 1000);
    }

    /// <summary>Earth with turf on it, and a stone that stands on the edge.</summary>
    [Fact]
    public void TheNewFaceShowsTheLayersOfTheSidesButIsNotFilledAboveTheTop()
    {
        Color earth = new(0.6f, 0.4f, 0.2f), turf = new(0.3f, 0.8f, 0.2f), stone = new(0.5f, 0.5f, 0.5f);
        var ground = new Mesh();
        Add(ground, Slab(10, 3, 20), new(0, -2.5f, 0), earth);
        Add(ground, Slab(10, 1, 20), new(0, -0.5f, 0), turf);
        // Earth reaches from -4 to -1 and turf from -1 to 0. The stone spans -0.2 to 0.6, so it
        // rises above the top given to Split.
        Add(ground, Slab(10, 0.8f, 0.5f), new(0, 0.2f, 10), stone);

        var rest = ground.Split(new(3, 0, 0), Vector3.UnitX, Color.White, top: 0)[1];
        // The old side at x = 5 went with the other piece, so only vertices of the new face have
        // this normal.
        var face = Enumerable.Range(0, rest.Vertices.Length).Where(i => rest.Normals[i] == Vector3.UnitX).ToList();
        Assert.Equal(0, face.Max(i => rest.Vertices[i].Y), 0.001f);
        Assert.Contains(face, i => rest.Colors[i] == earth);
        Assert.All(face, i =>
        {
            float height = rest.Vertices[i].Y;
            // The layers meet at -1, with 0.01 to spare. A vertex of another colour, the stone's
            // or white, fails too.
            Assert.True(rest.Colors[i] == turf ? height > -1.01f : rest.Colors[i] == earth && height < -0.99f);
        });
    }

    /// <summary>Each cut rounds the heights of the layers a little: the colour for bare faces shone through between them.</summary>
    [Fact]
    public void LayersStillTouchAfterManyCuts()
    {
        var ground = new Mesh();
        // Layers are 1.2 high but only 1 apart, so they overlap by 0.2, and each is a little
        // smaller than the one above. None is white, so white can only come from a bare face.
        for (int i = 0; i < 4; i++) Add(ground, Slab(50 - i * 0.4f, 1.2f, 60 - i * 0.4f), new(0, -i, 0), new(0.2f * i, 0, 0));
        // Distances 24, 21, 18 and 15 on four sides make 16 cuts in a row.
        for (int distance = 24; distance > 12; distance -= 3)
            foreach (var normal in (Vector3[])[-Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ])
            {
                ground = ground.Split(normal * distance, normal, Color.White)[1];
                Assert.DoesNotContain(Color.White, ground.Colors);
            }
    }

    [Fact]
    public void APlaneThatMissesOrCutsAgainAtTheSamePlaceLeavesOnePiece()
    {
        var ground = Slab(10, 2, 20);
        Assert.Single(ground.Split(new(6, 0, 0), Vector3.UnitX, Color.White));
        var rest = ground.Split(new(4, 0, 0), Vector3.UnitX, Color.White)[1];
        // The face of the first cut lies exactly in this plane; it must not be split off as an
        // empty second piece.
        var again = rest.Split(new(4, 0, 0), Vector3.UnitX, Color.White);
        Assert.Equal(Volume(rest), Volume(Assert.Single(again)), 0.01f);
    }
}
