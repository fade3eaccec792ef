/*
 * The common base of the cave's actors: it passes walking orders on to the loaded model and offers
 * empty hooks that the states call when something has ended. A subclass overrides the hooks it
 * cares about, as the old man does. Timers and flags of the current action are kept in runtime,
 * which both the states and the actor change.
 */
using System.Numerics;
using Engine;

namespace Game;

/// <summary>An actor of the home scenes. He walks by himself, and the states of his scene tell him when something has ended.</summary>
public class ShowBoxPlayerEntity : PlayerBaseEntity
{
    /// <summary>So near he has arrived.</summary>
    public const float Near = 0.12f;

    /// <summary>
    /// Holds digDelay, moveTarget, isAnimEnd and isTold. They belong to the actor because all
    /// actors share the same state objects.
    /// </summary>
    public readonly BoxPlayerRuntimeComponent runtime = new();
    protected ShowPlayerRenderObject? _playerRenderObject;

    public bool IsLoaded { get; set; }
    public bool IsShowing;

    public ShowBoxPlayerEntity(SoldierConfigItem scfg) => Initialize(scfg);

    /// <summary>
    /// The constructor calls this, so an override would run before the constructor body of its own
    /// class.
    /// </summary>
    public override void Initialize(SoldierConfigItem? row)
    {
        base.Initialize(row);
        if (baseComponent.playerModel is { } model) render.controller = model.showController;
    }

    public override void OnResourceLoaded(EntityRenderObject? view)
    {
        base.OnResourceLoaded(view);
        IsLoaded = true;
        // Null if the view is of another kind; the walking methods below then do nothing.
        _playerRenderObject = RenderObject as ShowPlayerRenderObject;
    }

    public override void OnDisappear()
    {
        base.OnDisappear();
        // Later walking orders no longer reach the old model.
        _playerRenderObject = null;
    }

    /// <summary>
    /// Left empty on purpose of the override: the base class's step has no effect for these actors.
    /// </summary>
    protected override void LoadHammer() { }

    // ---- what the scene's states call

    public virtual void OnUpdate(BoxCaveEntity cave) { }

    public virtual void ShowPlayer(bool show)
    {
        // The layer is touched only when the wish differs from the last one.
        if (show != IsShowing) _playerRenderObject?.Object.SetLayer(show ? DefineLayer.People : DefineLayer.Hidden);
        IsShowing = show;
    }

    public virtual void OnMoveArrived(BoxCaveEntity cave) { }
    public virtual void OnIdleEnd(BoxCaveEntity cave) { }
    public virtual void OnDigEnd(BoxCaveEntity cave) { }
    public virtual void OnTakeBox(BoxCaveEntity cave) { }
    public virtual void OnDropBox(BoxCaveEntity cave) { }
    public virtual void OnTakeBoxStand(BoxCaveEntity cave) { }
    public virtual void OnRudivBirthEnd(BoxCaveEntity cave) { }
    public virtual void OnRudivDigEnd(BoxCaveEntity cave) { }
    public virtual void OnRudivMoveEnd(BoxCaveEntity cave) { }
    public virtual void OnRudivLeaveEnd(BoxCaveEntity cave) { }

    /// <summary>Whoever works shows his face.</summary>
    protected void FaceViewer(float aside)
    {
        // Start and goal are taken once, so a rotation set by others while the tween runs is
        // overwritten. An aside of 30 makes him face 210 degrees.
        var (from, to) = (localRotation, MathExtra.Euler(0, 180 + aside, 0));
        Tween.Run(_playerRenderObject, 0.25f, t => SetLocalRotation(Quaternion.Slerp(from, to, t)));
    }

    // ---- walking; nothing happens before the model is there

    public void EnableAgent(bool enable) => _playerRenderObject?.EnableAgent(enable);
    public void SetMoveSpeed(float speed) => _playerRenderObject?.SetMoveSpeed(speed);
    public void SetAngularSpeed(float speed) => _playerRenderObject?.SetAngularSpeed(speed);
    public void SetAcceleration(float acceleration) => _playerRenderObject?.SetAcceleration(acceleration);
    public void SetStopDistance(float dis) => _playerRenderObject?.SetStopDistance(dis);
    public void MoveTo(Vector3 des) => _playerRenderObject?.MoveTo(des);
    public void StopMove() => _playerRenderObject?.StopMove();
    public bool IsWalking => _playerRenderObject?.IsWalking ?? false;
    /// <summary>
    /// This is the agent's own opinion; Walk trusts it only after measuring the distance to
    /// moveTarget.
    /// </summary>
    public bool IsArrived() => _playerRenderObject?.IsArrived() ?? false;
    public SceneObject? GetTransform() => _playerRenderObject?.Object.Parent;
}
