using System.Collections;
using System.Numerics;
using Engine;
using Framework;

namespace Game;

// Helpers on wheels: five of them break a box open while the camera flies round, eight dig for a minute.
partial class BoxCaveEntity
{
    const int Breakers = 5, Diggers = 8, CameraPath = 50001, ShowSound = 3013;
    const float DigSeconds = 60, DigRange = 10, FarAway = 9999;

    readonly ShowBoxRudivPlayerEntity?[] rudivHelperEntities = new ShowBoxRudivPlayerEntity?[Breakers],
        rudivDigEntities = new ShowBoxRudivPlayerEntity?[Diggers];
    Animator? _cameraPath;
    SceneObject? cameraPathRoot;
    ulong rudiv_audio_id;
    float rudiv_dig_time;

    ShowBoxRudivPlayerEntity? CreateRudivEntity(Vector3 place)
    {
        if (Tables.soldierConfig.GetItem(Rudiv) is not { } row) return null;
        var actor = new ShowBoxRudivPlayerEntity(row);
        Add(actor, row, place, Quaternion.Identity, EShowBoxPlayerState.Idle);
        return actor;
    }

    static IEnumerator WaitFor(ShowBoxRudivPlayerEntity?[] actors)
    {
        foreach (var actor in actors)
            while (actor is { IsLoaded: false }) yield return null;
    }

    // ---- breaking a box open

    /// <param name="win">The box gives way; else it holds.</param>
    public void PlaySpeedUp(bool win)
    {
        runtimeState = EBoxCaveState.SpeedUp;
        Tasks.Start(Show(), timers);

        IEnumerator Show()
        {
            for (int i = 0; i < Breakers; i++) rudivHelperEntities[i] ??= CreateRudivEntity(new(0, FarAway, 0));
            yield return LoadCameraPath();
            yield return WaitFor(rudivHelperEntities);
            oldManEntity?.SetNextState((int)EShowBoxPlayerState.Watch);
            boxCenter?.ForcePlayAnim(win ? DefineAnimName.BoxWin : DefineAnimName.BoxLose, false);
            for (int i = 0; i < Breakers; i++)
            {
                if (rudivHelperEntities[i] is not { } helper) continue;
                helper.SetPosition(center);
                helper.SetLocalRotation(back);
                helper.ReplayAnim(DefineAnimName.BoxPlayer_RudivSkill[i]);
                helper.ShowPlayer(true);
            }
            if (_cameraPath.Exists())
            {
                _cameraPath.Play(DefineAnimName.BoxCameraAni);
                _cameraPath.UpdateNow();
            }
            yield return Wait.Seconds(0.1f);
            rudiv_audio_id = Global.PlayAudio(ShowSound, false, null);
            Camera.ChangeDstOffset(ECameraState.BoxOpen);
        }
    }

    IEnumerator LoadCameraPath()
    {
        if (_cameraPath.Exists() || Tables.modelConfig.GetItem(CameraPath) is not { resource.Length: > 0 } row) yield break;
        bool isReady = false;
        ResourceManager.Instance.LoadAsync(row.resource, (_, info) =>
        {
            if (!isStart) // the cave was left meanwhile
            {
                info.Release();
                isReady = true;
                return;
            }
            if (info.Instantiate() is not { } path)
            {
                isReady = true;
                return;
            }
            (path.LocalPosition, path.LocalScale, path.LocalRotation) = (center.Flat(), new(BoxScale), back);
            _cameraPath = path.GetComponentInChildren<Animator>();
            cameraPathRoot = new SceneObject("cameraPoint", path.FindDeep("camera_root") ?? path) { LocalRotation = back };
            if (row.showController.Length == 0 || _cameraPath == null) isReady = true;
            else
                ResourceManager.Instance.LoadAsync(row.showController, (_, set) =>
                {
                    if (_cameraPath.Exists()) _cameraPath.Set = set.Require<AnimationSet>(path);
                    else set.Release();
                    isReady = true;
                }, (_, _) => isReady = true);
        }, (_, _) => isReady = true);
        while (!isReady) yield return null;
    }

    public void OnSpeedUpEnd()
    {
        if (_cameraPath is { Set: not null }) _cameraPath.Play(DefineAnimName.BoxCameraDefault);
        RemoveOpenEffect();
        foreach (var helper in rudivHelperEntities)
        {
            helper?.ShowPlayer(false);
            helper?.SetPosition(0, FarAway, 0);
        }
    }

    // ---- digging for gold

    public void PlaySpeedUpDig()
    {
        runtimeState = EBoxCaveState.RudivDig;
        rudiv_dig_time = float.NegativeInfinity; // their minute begins when all are here: sent off before, they would never leave
        RemoveBox(); // one that he was just lifting stays in the ground
        haveBox = false;
        oldManEntity?.WalkTo(center);
        Tasks.Start(Dig(), timers);

        IEnumerator Dig()
        {
            for (int i = 0; i < Diggers; i++)
            {
                var place = GetDigPoint(default, DigRange);
                if (rudivDigEntities[i] is { } there) there.SetPosition(place);
                else rudivDigEntities[i] = CreateRudivEntity(place);
            }
            yield return WaitFor(rudivDigEntities);
            rudiv_dig_time = 0;
            foreach (var digger in rudivDigEntities)
            {
                if (digger == null) continue;
                digger.prepareLeave = false;
                digger.EnableAgent(true);
                digger.SetLocalRotation(back);
                digger.SetNextState((int)EShowBoxPlayerState.RudivBirth);
                digger.ShowPlayer(true);
            }
        }
    }

    void UpdateShows()
    {
        if (runtimeState == EBoxCaveState.SpeedUp && cameraPathRoot.Exists() && Camera.CurrentState == ECameraState.BoxOpen)
            Camera.SetCameraOffset(1, MathExtra.ToEuler(cameraPathRoot.Rotation), cameraPathRoot.Position);
        if (runtimeState != EBoxCaveState.RudivDig) return;
        rudiv_dig_time += deltaTime * animation_speed;
        if (rudiv_dig_time <= DigSeconds) return;
        rudiv_dig_time = float.NegativeInfinity; // they are told once
        foreach (var digger in rudivDigEntities)
        {
            if (digger == null) continue;
            digger.SetAnimatorSpeed(1);
            digger.prepareLeave = true;
            digger.SetNextState((int)EShowBoxPlayerState.RudivLeave);
        }
    }

    /// <summary>Tapping makes every show quicker.</summary>
    public void SetAnimSpeed(float speed)
    {
        animation_speed = speed;
        boxCenter?.SetAnimatorSpeed(speed);
        foreach (var helper in rudivHelperEntities) helper?.SetAnimatorSpeed(speed);
        foreach (var digger in rudivDigEntities)
        {
            digger?.SetMoveSpeed(10 * speed);
            digger?.SetAngularSpeed(360 * speed);
            digger?.SetAcceleration(16 * speed);
            digger?.SetAnimatorSpeed(speed);
        }
        if (_cameraPath.Exists()) _cameraPath.Speed = speed;
        if (runtimeState == EBoxCaveState.SpeedUp) Global.AudioManager?.SetAudioSpeed(rudiv_audio_id, speed);
    }

    void LeaveShows()
    {
        if (_cameraPath.Exists()) _cameraPath.Object.Destroy();
        (_cameraPath, cameraPathRoot, rudiv_dig_time) = (null, null, 0);
        Array.Clear(rudivHelperEntities);
        Array.Clear(rudivDigEntities);
    }
}
