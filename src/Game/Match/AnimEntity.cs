/*
 * Playing an animation is split between an entity, which remembers what should play, and its view,
 * which holds the animator. A name goes through SetNextAnimState and PlayNextAnim, or straight
 * through ForcePlayAnim; both ways end in Begin, which writes the shared anim component and then
 * asks the view. The view drops what it can't play yet, so AnimItemEntity.OnResourceLoaded starts
 * from the names kept in the component once its model has arrived.
 */
using Engine;

namespace Game;

/// <summary>An entity whose model plays animations by name. What is asked for before the model has come is played then.</summary>
public abstract class AnimEntity : BaseEntity
{
    public readonly AnimComponent anim = new();

    protected AnimRenderObject? AnimView => RenderObject as AnimRenderObject;
    public Animator? Animator => AnimView?.Animator;

    protected override void ResetComponents()
    {
        base.ResetComponents();
        anim.Reset();
    }

    public void SetNextAnimState(string name) => anim.nextAnimState = name;

    /// <summary>True when another animation begins; the one that already plays is not started again.</summary>
    public virtual bool PlayNextAnim(bool crossFade)
    {
        bool isNew = anim.nextAnimState != anim.stateName;
        if (isNew) Begin(anim.nextAnimState, crossFade);
        anim.nextAnimState = "";
        return isNew;
    }

    public void ForcePlayAnim(string name, bool crossFade) { if (name.Length > 0) Begin(name, crossFade); }

    /// <summary>
    /// Name and time are recorded even with no view, when the calls below do nothing;
    /// OnResourceLoaded relies on that name.
    /// </summary>
    void Begin(string name, bool crossFade)
    {
        anim.stateName = name;
        anim.startTime = Clock.Time;
        if (crossFade) AnimView?.CrossFadeAnimation(name, 0);
        else AnimView?.PlayAnimation(name, 0);
    }

    public virtual bool SetAnimatorSpeed(float speed)
    {
        if (speed == anim.animSpeed) return false;
        anim.animSpeed = speed;
        AnimView?.SetAnimatorSpeed(speed);
        return true;
    }

    /// <summary>
    /// Without a view the answer is false, so whoever waits for the end goes on waiting until the
    /// model is there.
    /// </summary>
    public bool IsAnimCompleted() => AnimView?.IsAnimCompleted(anim.stateName) ?? false;
    public float GetAnimProgress() => AnimView?.GetAnimProgress(anim.stateName) ?? 0;
}

public abstract class AnimRenderObject : EntityRenderObject
{
    const float FadePart = 0.1f; // of the new state's length

    protected Animator? _animator;

    public Animator? Animator => _animator;
    public void SetAnimator(Animator? animator) => _animator = animator;

    protected override void Created()
    {
        base.Created();
        _animator = Object.GetComponentInChildren<Animator>();
    }

    public override void Initialize()
    {
        base.Initialize();
        SetAnimatorEnable(true);
    }

    public override void OnDisappear() => SetAnimatorEnable(false);
    public void SetAnimatorEnable(bool on) { if (_animator.Exists()) _animator.Enabled = on; }

    /// <summary>
    /// An animator can exist before its animation set, as in the bubble, whose set is loaded later.
    /// Until both are there a request is dropped, not queued.
    /// </summary>
    bool CanPlay(string name) => name.Length > 0 && _animator is { Set: not null };

    public void CrossFadeAnimation(string name, int layer) { if (CanPlay(name)) _animator!.CrossFade(name, FadePart); }

    public void PlayAnimation(string name, int layer)
    {
        if (!CanPlay(name)) return;
        _animator!.Play(name);
        _animator.UpdateNow();
    }

    public virtual void SetAnimatorSpeed(float speed) { if (_animator != null) _animator.Speed = speed; }
    /// <summary>
    /// Another state's progress doesn't count, and during a fade the answer is false whatever the
    /// progress.
    /// </summary>
    public bool IsAnimCompleted(string name) =>
        _animator is { Set: not null, IsFading: false } animator && animator.CurrentState == name && animator.Progress >= 1;
    /// <summary>
    /// An empty name asks for whatever state is current; during a fade the answer is 0.
    /// </summary>
    public float GetAnimProgress(string name) =>
        _animator is { IsFading: false } animator && (name.Length == 0 || animator.CurrentState == name) ? animator.Progress : 0;
    public void SetMaskColor(Color color) => material?.SetColor("_MaskColor", color);

    protected override void OnCollisionAction(in Contact contact, ECollisionState state) { }
    protected override void OnTriggerAction(Collider other, ECollisionState state) { }
}

/// <summary>A prop whose only life is its animations: boxes and pointing fingers.</summary>
public class AnimItemEntity : AnimEntity
{
    protected AnimItemRenderObject? _renderObject;

    public virtual void OnUpdate(BattleEntity world) { }

    public override void OnResourceLoaded(EntityRenderObject? view)
    {
        base.OnResourceLoaded(view);
        LoadTexture(view);
        _renderObject = RenderObject as AnimItemRenderObject;
        if (_renderObject == null) return;
        // PlayNextAnim would start nothing if the name already stood in stateName, hence the
        // forced start. With stateName empty the waiting request is taken; with both empty nothing
        // plays.
        ForcePlayAnim(anim.stateName.Length > 0 ? anim.stateName : anim.nextAnimState, false);
        _renderObject.Object.SetLayer(DefineLayer.Default);
    }
}

public class AnimItemRenderObject : AnimRenderObject;
