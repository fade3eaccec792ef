/*
 * Checks that a camera's conversions between world and screen agree, and that renderers are told
 * when they enter or leave the picture. MakeCamera supplies the camera; the conversions are asked
 * directly, while visibility is only worked out as the engine steps, so that test steps after each
 * change.
 */
using System.Numerics;

namespace Engine.Tests.Graphics;

public class CameraTests : EngineTest
{
    static Camera MakeCamera(Vector3 position, Vector3 euler)
    {
        var camera = new SceneObject("camera") { Position = position, Euler = euler }.AddComponent<Camera>();
        camera.FieldOfView = 38.3f;
        return camera;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ScreenPointsAndRaysFitTogether(bool orthographic)
    {
        var camera = MakeCamera(new(3, 20, -20), new(46.1f, 30, 0));
        camera.Orthographic = orthographic;
        // Off-centre and smaller than the screen, so a conversion that forgets the offset or the
        // scale fails.
        camera.Viewport = new(0.25f, 0.5f, 0.5f, 0.5f);
        foreach (var point in (Vector3[])[new(0, 0, 0), new(2, 1, -3), new(5, 0, 4)])
        {
            var screen = camera.WorldToScreen(point);
            var ray = camera.ScreenRay(new(screen.X, screen.Y));
            // The foot of the perpendicular from the point to the ray, which is right only if
            // Direction has length one.
            var nearest = ray.Origin + (ray.Direction * Vector3.Dot(point - ray.Origin, ray.Direction));
            Assert.True(Vector3.Distance(point, nearest) < 0.01f);
        }
        // A point behind the camera is marked by a negative depth.
        Assert.True(camera.WorldToScreen(camera.Object.Position - camera.Object.Forward).Z < 0);
    }

    [Fact]
    public void RightOfTheViewerIsRightOnTheScreenAndUpIsUp()
    {
        var camera = MakeCamera(new(0, 0, -10), default);
        Assert.True(camera.WorldToViewport(Vector3.UnitX).X > 0.5f);
        Assert.True(camera.WorldToViewport(Vector3.UnitY).Y > 0.5f);
    }

    [Fact]
    public void AnObjectIsToldOnceWhenItComesIntoThePictureAndWhenItLeaves()
    {
        var camera = MakeCamera(new(0, 0, -10), default);
        // A camera that draws for a window shows nothing to the player's enemies.
        var window = new SceneObject("window", null) { Position = new(50, 0, -10) }.AddComponent<Camera>();
        // This camera looks straight at the thing's first place, 50 to the side of the main
        // camera's view. It draws into a texture, so it must not count.
        window.Target = new RenderTarget(64, 64);
        var thing = new SceneObject("thing") { Position = new(50, 0, 0) };
        var renderer = thing.AddComponent<MeshRenderer>();
        renderer.Mesh = new Mesh { Vertices = [new(-1, 0, 0), new(1, 0, 0), new(0, 1, 0)], Triangles = [0, 1, 2] };
        var told = new List<bool>();
        renderer.VisibleChanged += told.Add;
        Runtime.Steps(3);
        Assert.Empty(told);
        thing.Position = Vector3.Zero;
        Runtime.Steps(3);
        thing.SetLayer(Camera.HiddenLayer);
        Runtime.Steps(3);
        thing.SetLayer(0);
        Runtime.Step();
        camera.Object.Euler = new(0, 180, 0);
        Runtime.Step();
        thing.SetActive(false);
        // In order: moved into view, put on the hidden layer, put back, camera turned away.
        // Switching the thing off adds nothing, because it was already out of the picture.
        Assert.Equal([true, false, true, false], told);
    }
}
