/*
 * Shows an animated hand and reports the moment it touches its target. ShowStickFinger stores the
 * target and callback and starts an animation, whose "finger_stick" event calls the callback;
 * OnUpdate later hides the hand and marks it free. ShowGuideFinger just places and shows it, until
 * HideFinger. The wish to be shown is kept in IsShown, as the view may load later.
 */
using System.Numerics;

namespace Game;

/// <summary>The hand that points at a soldier, or flicks him off the car.</summary>
public sealed class FingerEntity : AnimItemEntity
{
    Action<ulong>? onStickAction;

    public bool IsFree { get; private set; }
    /// <summary>Whom it points at.</summary>
    public ulong TargetEid { get; private set; }

    public FingerEntity(ModelConfigItem model)
    {
        render.model = model;
        render.controller = model.battleController;
    }

    public override EEntityType EntityType => EEntityType.Finger;

    public bool IsShown { get; private set; }

    void SetShown(bool shown)
    {
        IsShown = shown;
        // Hides by layer, so the object itself stays active; without a view just IsShown changes.
        _renderObject?.Object.SetLayer(shown ? DefineLayer.Default : DefineLayer.Hidden);
    }

    public void ShowStickFinger(Vector3 pos, Action<ulong>? callback, ulong eid, string aniName)
    {
        (onStickAction, TargetEid, IsFree) = (callback, eid, false);
        SetPosition(pos);
        SetNextAnimState(aniName);
        SetShown(true);
        if (_renderObject != null) PlayNextAnim(false); // else it begins when the model has come
    }

    public void ShowGuideFinger(Vector3 pos)
    {
        SetPosition(pos);
        SetShown(true);
    }

    public void HideFinger() => SetShown(false);

    public override void OnResourceLoaded(EntityRenderObject? view)
    {
        base.OnResourceLoaded(view);
        SetShown(IsShown); // nobody may need it any more
    }

    public override void OnUpdate(BattleEntity world)
    {
        // Finger_Attack alone frees the hand by running out; with another animation it stays until
        // HideFinger, which leaves IsFree as it is.
        if (IsFree || anim.stateName != DefineAnimName.Finger_Attack || !IsAnimCompleted()) return;
        SetNextAnimState(DefineAnimName.Finger_Idle);
        PlayNextAnim(false);
        SetShown(false);
        (TargetEid, IsFree) = (0, true);
    }

    public override void OnAnimationEvent(string eventName) { if (eventName == "finger_stick") onStickAction?.Invoke(TargetEid); }
}

public sealed class FingerRenderObject : AnimItemRenderObject
{
    public FingerEntity? FingerEntity { get; private set; }

    public override void Initialize()
    {
        base.Initialize();
        FingerEntity = owner as FingerEntity;
        // The owner must be set before Initialize, or no material is made.
        if (FingerEntity is { render.model: { } model }) SetMaterial(Global.MapObjectManager.CreateItemMaterial(model.id));
    }
}
