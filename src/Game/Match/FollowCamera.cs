using System.Numerics;
using Engine;
using Engine.Platform;

namespace Game;

public enum ECameraState { None, Home, Merge, CarFix, Battle, BoxCave, BoxOpen, BoxDig, Win, DuckMaster, Max }

/// <summary>
/// The scene's camera for the whole run: follows the player's car in battle and stands before the centre elsewhere, by the rules of its current
/// state.
/// </summary>
public sealed class FollowCamera : Component
{
    /// <summary>Width by height of the design.</summary>
    const float baseRate = 9f / 16;
    /// <summary>Seconds of driving.</summary>
    const float LookAhead = 0.5f;
    /// <summary>Degrees by which the area of <see cref="IsCameraPosInArea"/> lies askew.</summary>
    const float AreaTurn = 60;

    readonly Dictionary<ECameraState, CameraBaseState> cameraStates = new(10);
    CameraBaseState? curCameraState;
    Vector3 _sceneCenterPos, lbPoint, rtPoint, lastCarPos;
    Camera? camera;

    public Vector3 LeftBottomBorder { get; set; } = new(0, 0, -3.5f);
    public Vector3 RightTopBorder { get; set; } = new(0, 0, 3.5f);
    /// <summary>What it looks at outside battles.</summary>
    public Vector3 sceneCenterPos => _sceneCenterPos;
    public ECameraState CurrentState => curCameraState?.type ?? ECameraState.None;

    /// <summary>By how much the window is taller than designed: it sees less of the sides, so the views open wider.</summary>
    internal static float Taller => MathF.Max(0, baseRate / Screen.Width * Screen.Height - 1);

    static Quaternion Turn(float degrees) => MathExtra.Euler(0, degrees, 0);

    public void Init()
    {
        camera = Object.GetOrAddComponent<Camera>();
        camera.Near = 1; // thin layers of paint lie on the grounds
        (lbPoint, rtPoint) = (Vector3.Transform(LeftBottomBorder, Turn(AreaTurn)), Vector3.Transform(RightTopBorder, Turn(AreaTurn)));
        foreach (var view in CameraView.All) cameraStates[view.Type] = new CameraBaseState(view, camera);
        ChangeDstOffset(ECameraState.Home);
    }

    /// <summary>None leaves the camera where it is.</summary>
    public void ChangeDstOffset(ECameraState state)
    {
        if (curCameraState?.type == state) return;
        curCameraState?.OnExit();
        curCameraState = cameraStates.GetValueOrDefault(state);
        curCameraState?.OnEnter();
    }

    protected override void LateUpdated()
    {
        if (curCameraState is not { } state) return;
        state.SetTarget(state.type is ECameraState.Battle or ECameraState.Win ? InFrontOfOwnCar() : _sceneCenterPos);
        state.OnUpdate();
    }

    /// <summary>
    /// The camera eases after its target: aimed at the car itself it would show the way behind rather than the way ahead.
    /// What counts is the way made: a car that pushes against a rock stays in the middle.
    /// </summary>
    Vector3? InFrontOfOwnCar()
    {
        if (BattleEntity.Self is not { } own) return null;
        var way = own.move.MoveDir.Flat();
        float speed = Clock.Delta > 0 ? Math.Clamp(Vector3.Dot(own.position - lastCarPos, way) / Clock.Delta, 0, own.move.MoveSpeed) : 0;
        lastCarPos = own.position;
        return own.position + way * speed * LookAhead;
    }

    // ---- for the scene modes

    public void SetCameraFactor(float factor) => curCameraState?.SetCameraFactor(factor);
    public void SetCameraOffset(float factor, Vector3 rotate, Vector3 position) => curCameraState?.SetCameraOffset(factor, rotate, position);
    public void SetCameraOffset(Vector3 offset) => curCameraState?.SetOffset(offset);
    public void SetCameraPosition(Vector3 position) => Object.Position = position;
    public void SetTargetPosition(Vector3 position) => _sceneCenterPos = position;
    /// <summary>In a new room it need not travel: it stands a step behind its place, looks the right way, and comes closer.</summary>
    public void StepBack() => curCameraState?.StepBack(_sceneCenterPos);

    /// <summary>What lies far below fades into the same colour.</summary>
    public void SetBackColor(Color color)
    {
        if (camera != null) camera.Background = color;
        Sky.Haze = Color.Lerp(color, Color.White, 0.65f);
    }

    public void StartShake(int fps, float time, int level) => curCameraState?.StartShake(fps, time, level);
    public void StopShake() => curCameraState?.StopShake();
    public void PlayAnimation(string stateName, Action? onComplete) => curCameraState?.PlayAnimation(stateName, onComplete);
    public void PlayLineAnimation(Vector3 start, Vector3 end, float time, Action? onComplete) =>
        curCameraState?.PlayLineAnimation(start, end, time, onComplete);

    /// <summary>Degrees for each unit of the zoom factor: set as designed, read as this screen shows them.</summary>
    public float DeltaFOV { get => curCameraState?.deltaFieldView ?? 0; set => curCameraState?.SetDeltaFieldView(value); }

    /// <summary>For this step only.</summary>
    public Camera? SetCameraTarget(SceneObject target)
    {
        curCameraState?.SetTarget(target.Position);
        return camera;
    }

    // ---- directions and places on the ground

    public Ray ScreenPosToRay(Vector2 screenPoint) => camera?.ScreenRay(screenPoint) ?? default;
    public Vector3 Forward => Object.Forward with { Y = 0 };
    public Vector3 Back => -Forward;
    public Vector3 Left => Vector3.Transform(Object.Forward, Turn(-90));
    public Vector3 Right => Vector3.Transform(Object.Forward, Turn(90));

    public bool IsCameraPosInArea(Vector3 position)
    {
        var turned = Vector3.Transform(position, Turn(AreaTurn));
        return turned.X > lbPoint.X && turned.X < rtPoint.X && turned.Z > lbPoint.Z && turned.Z < rtPoint.Z;
    }
}

/// <summary>What the states of the camera differ in. Offsets are from the target; a positive pitch looks down; fields of view in degrees.</summary>
/// <param name="Widening">How much a taller screen opens the view.</param>
/// <param name="Away">Added to the offset for each unit of the zoom factor.</param>
public sealed record CameraView(ECameraState Type, float Widening, Vector3 Offset, Vector3 Away, float Pitch, float Field, float FieldAway = 0)
{
    static readonly Vector3 back = new(0, 5, -5);

    public static readonly CameraView[] All =
    [
        new(ECameraState.Home, 0.7f, default, back, 28, 38.3f),
        new(ECameraState.Merge, 1.2f, new(0, 20, -22.5f), back, 46.1f, 40),
        new(ECameraState.CarFix, 0.6f, new(0, 20, -22.5f), back, 46.1f, 45),
        new(ECameraState.Battle, 0.7f, new(0, 20, -20), back, 46.1f, 38.3f),
        new(ECameraState.BoxCave, 0.6f, new(0, 7, -11.4f), default, 24.8f, 60),
        new(ECameraState.BoxOpen, 0.6f, new(0, 20, -20), back, 46.1f, 60),
        new(ECameraState.BoxDig, 0.6f, new(0, 16.5f, -13.74f), back, 46.1f, 50),
        new(ECameraState.Win, 0, new(0, 10, -10), new(0, 1, -1), 46.1f, 38.3f),
        new(ECameraState.DuckMaster, 0, new(0, 5.3f, -9.27f), back, 24.8f, 40, 22),
    ];

    /// <summary>At home the camera steps back for a larger line-up.</summary>
    public Vector3 CurrentOffset => Type != ECameraState.Home ? Offset
        : Vector3.Lerp(new(0, 4.56f, -7.46f), new(0, 6.66f, -12.3f), Global.GameDataManager?.players.Count switch { null or 0 => 0, < 7 => 0.7f, _ => 1 });
}

/// <summary>One way of looking at the scene: eases the camera to its place, and shakes it.</summary>
public sealed class CameraBaseState
{
    const float shakeDelta = 0.01f;
    static readonly Vector4 wholeScreen = new(0, 0, 1, 1);

    readonly CameraView view;
    readonly Camera camera;
    readonly Animator? animator;
    Vector3 offset, rotateOffset;
    /// <summary>Added for each unit of the zoom factor.</summary>
    Vector3 awayOffset;
    Vector3? targetPos;
    Quaternion targetRotation = Quaternion.Identity;
    float deltaXRotate, cameraFactor, minFieldView, fieldAway, shakeTime, joltInterval, sinceJolt;
    int easeRate = 3, shakeLevel = 2;
    bool isShakeCamera, isPlayLineAnim;
    Action? onAnimationComplete;

    public float deltaFieldView => fieldAway * FovRate;
    public ECameraState type => view.Type;

    float FovRate => 1 + view.Widening * FollowCamera.Taller;
    float WantedField => minFieldView * FovRate + deltaFieldView * cameraFactor;

    public CameraBaseState(CameraView view, Camera camera)
    {
        (this.view, this.camera, animator) = (view, camera, camera.GetComponent<Animator>());
        ResetData();
    }

    void ResetData()
    {
        (offset, awayOffset, rotateOffset) = (view.CurrentOffset, view.Away, new(view.Pitch, 0, 0));
        (deltaXRotate, cameraFactor) = (0, 0);
        SetMinFieldView(view.Field);
        SetDeltaFieldView(view.FieldAway);
        camera.Viewport = wholeScreen;
        if (animator != null) animator.Enabled = false;
        RecalculateTargetRotation();
    }

    public void OnEnter()
    {
        StopShake();
        ResetData();
        camera.FieldOfView = minFieldView * FovRate * FovRate; // on a taller screen it starts too wide and closes in
    }

    public void OnExit()
    {
        StopShake();
        ResetData();
    }

    public void OnUpdate()
    {
        if (isPlayLineAnim) return;
        if (animator is { Enabled: true }) UpdateByAnimation();
        else UpdateByTarget();
    }

    public void StepBack(Vector3 target)
    {
        const float step = 1.1f;
        (camera.Object.Position, camera.Object.LocalRotation, camera.FieldOfView) =
            (target + (offset + cameraFactor * awayOffset) * step, targetRotation, WantedField);
    }

    void UpdateByTarget()
    {
        if (targetPos is not { } target) return;
        float t = MathF.Min(Clock.Delta * easeRate, 1);
        var body = camera.Object;
        body.Position = Vector3.Lerp(body.Position, target + offset + cameraFactor * awayOffset, t);
        camera.FieldOfView += (WantedField - camera.FieldOfView) * t;
        body.LocalRotation = Quaternion.Lerp(body.LocalRotation, targetRotation, t);
        if (isShakeCamera && shakeTime > 0) Shake();
    }

    // ---- settings

    public void SetTarget(Vector3? position) => targetPos = position;
    public void SetOffset(Vector3 value) => offset = value;
    public void SetDstOffset(Vector3 value) => awayOffset = value;
    /// <param name="rate">How much of the way it eases in a second.</param>
    public void SetLerpFPS(int rate) => easeRate = rate;
    public void SetMinFieldView(float degrees) => minFieldView = degrees;
    public void SetDeltaFieldView(float degrees) => fieldAway = degrees;

    public void SetCameraFactor(float factor)
    {
        cameraFactor = factor;
        RecalculateTargetRotation();
    }

    public void SetDeltaXRotate(float degrees)
    {
        deltaXRotate = degrees;
        RecalculateTargetRotation();
    }

    public void SetRotateOffset(Vector3 degrees)
    {
        rotateOffset = degrees;
        RecalculateTargetRotation();
    }

    public void SetCameraOffset(float factor, Vector3 rotate, Vector3 position)
    {
        (cameraFactor, offset, awayOffset, deltaXRotate) = (factor, position, Vector3.Zero, 0);
        SetRotateOffset(rotate);
    }

    void RecalculateTargetRotation() => targetRotation = MathExtra.Euler(rotateOffset.X + deltaXRotate * cameraFactor, rotateOffset.Y, rotateOffset.Z);

    // ---- shaking moves two edges of the picture

    public void StartShake(int fps, float time, int level)
    {
        if (isShakeCamera) return;
        isShakeCamera = true;
        (shakeTime, shakeLevel) = (time, level);
        (joltInterval, sinceJolt) = (1f / Math.Max(fps, 1), 0);
    }

    public void StopShake()
    {
        isShakeCamera = false;
        camera.Viewport = wholeScreen;
    }

    void Shake()
    {
        shakeTime -= Clock.Delta;
        if (shakeTime <= 0)
        {
            StopShake();
            return;
        }
        sinceJolt += Clock.Delta;
        if (sinceJolt <= joltInterval) return;
        sinceJolt = 0;
        float left = Jolt(), bottom = Jolt();
        camera.Viewport = new(left, bottom, 1 - left, 1 - bottom);
    }

    float Jolt() => shakeLevel * GameRandom.Range(0.2f, 0.3f) * shakeDelta * (GameRandom.Range(0, 2) == 0 ? -1 : 1);

    // ---- camera paths

    public void PlayAnimation(string stateName, Action? onComplete)
    {
        if (animator == null)
        {
            onComplete?.Invoke();
            return;
        }
        onAnimationComplete = onComplete;
        animator.Enabled = true;
        animator.Play(stateName);
    }

    void UpdateByAnimation()
    {
        if (animator!.Progress < 1 || animator.IsFading) return;
        animator.Enabled = false;
        var complete = onAnimationComplete;
        onAnimationComplete = null;
        complete?.Invoke();
    }

    public void PlayLineAnimation(Vector3 start, Vector3 end, float time, Action? onComplete)
    {
        isPlayLineAnim = true;
        camera.Object.Position = start;
        camera.Object.LocalMoveTo(end, time).Ease(Ease.InOutExpo).OnComplete(() =>
        {
            isPlayLineAnim = false;
            onComplete?.Invoke();
        });
    }
}
