/*
 * Checks a follow camera by stepping the runtime and reading its position, field of view and
 * viewport. The constructor puts the camera on a fresh scene object, and the tests call Open
 * before anything else, which sets the static screen size ahead of Init.
 */
using System.Numerics;
using Engine;
using Engine.Platform;

namespace Game.Tests.Match;

public class CameraTests : GameTest
{
    readonly FollowCamera camera;

    public CameraTests() => camera = new SceneObject("Main Camera").AddComponent<FollowCamera>();

    Camera Lens => camera.GetComponent<Camera>()!;

    void Open(int width = 1080, int height = 1920)
    {
        (Screen.Width, Screen.Height) = (width, height);
        camera.Init();
    }

    [Fact]
    public void ItEasesToItsPlaceBeforeTheCentre()
    {
        Open();
        camera.SetTargetPosition(new(1, 0, 0));
        camera.ChangeDstOffset(ECameraState.Merge);
        camera.SetCameraFactor(2);
        Runtime.Steps(600);
        Assert.True(Vector3.Distance(new(1, 30, -32.5f), camera.Object.Position) < 0.01f);
        Assert.Equal(40, Lens.FieldOfView, 0.01f);
        Assert.Equal(46.1f, camera.Object.Euler.X, 0.01f);

        camera.ChangeDstOffset(ECameraState.None);
        camera.SetCameraFactor(9);
        camera.StartShake(30, 1, 2);
        var place = camera.Object.Position;
        // Neither the new factor nor the shake may move the object while the state is None, so the
        // shake cannot be looked for in its position.
        Runtime.Steps(60);
        Assert.Equal((place, ECameraState.None), (camera.Object.Position, camera.CurrentState));
    }

    [Fact]
    public void ATallScreenOpensTheView()
    {
        Open(1080, 2400);
        camera.ChangeDstOffset(ECameraState.Battle);
        // The height 2400 is a quarter more than 1920, and 0.7 of that quarter gives a rate of
        // 1.175. Battle has it squared, about 52.9 degrees, and after StepBack it counts once,
        // about 45.
        float rate = 1 + 0.7f * 0.25f;
        Assert.Equal(38.3f * rate * rate, Lens.FieldOfView, 0.01f);
        Assert.Equal(ECameraState.Battle, camera.CurrentState);
        camera.StepBack();
        Assert.Equal(38.3f * rate, Lens.FieldOfView, 0.01f);
        Screen.Height = 1920; // resized
        camera.ChangeDstOffset(ECameraState.Home);
        Assert.Equal(38.3f, Lens.FieldOfView, 0.01f);
    }

    [Fact]
    public void AShakeJoltsThePictureAndEnds()
    {
        Open();
        camera.StartShake(30, 0.5f, 2);
        camera.StartShake(30, 60, 9); // one at a time
        Runtime.Steps(5);
        Assert.InRange(MathF.Abs(Lens.Viewport.X), 0.004f, 0.006f);
        // The width shrinks by what the left edge moves: an X of 0.005 goes with a Z of 0.995.
        Assert.Equal(1, Lens.Viewport.X + Lens.Viewport.Z, 0.0001f);
        Runtime.Steps(30);
        Assert.Equal(new Vector4(0, 0, 1, 1), Lens.Viewport);
    }
}
