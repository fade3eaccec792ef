/*
 * Views of three things that go with a car or a person: a bubble, a held weapon and an umbrella.
 * The bubble runs through a begin, a looping and an end animation, moved on by ShowBubble,
 * OnUpdate and HideBubble. The weapon has its pose set anew on each update from the state of its
 * owner. The umbrella turns trigger contacts into caught bullets, and Show decides whether it
 * catches at all.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>The bubble in which a car floats.</summary>
public sealed class BubbleRenderObject : AnimRenderObject
{
    const int BurstEffect = DefineEffectId.Car_Bubble_Break;

    /// <summary>
    /// Cleared by HideBubble, so that OnUpdate can't start the looping animation after the end
    /// animation was asked for.
    /// </summary>
    bool isShowing;

    public void Initialize(ModelConfigItem config, float scale)
    {
        base.Initialize();
        // This comes before the loop, so that a collider added here becomes a trigger too.
        AddMissingCollider();
        foreach (var collider in Object.GetComponentsInChildren<Collider>()) collider.IsTrigger = true;
        Object.SetLayer(DefineLayer.Bubble);
        Object.SetTag(DefineTag.Bubble);
        SetMaterial(Global.MapObjectManager.CreateBubbleMaterial(config.texture));
        Object.LocalScale = new(scale);
        if (string.IsNullOrWhiteSpace(config.battleController)) return;
        ResourceManager.Instance.LoadAsync(config.battleController, (_, info) =>
        {
            // The view may be gone by the time the load ends; the loaded asset is then released
            // here, as nothing will use it.
            if (!this.Exists())
            {
                info.Release();
                return;
            }
            if (info.Require<AnimationSet>(this) is not { } controller || _animator == null) return;
            _animator.Set = controller;
            // The set must be assigned first, because PlayAnimation ignores requests while the
            // animator has none.
            ShowBubble();
        });
    }

    public void ShowBubble()
    {
        isShowing = true;
        PlayAnimation(DefineAnimName.People_LongAttackBegin, 0);
    }

    public void HideBubble()
    {
        isShowing = false;
        PlayAnimation(DefineAnimName.People_LongAttackEnd, 0);
        Effects.Show(BurstEffect, Object.Position);
    }

    public override void OnUpdate()
    {
        // Once the looping animation is current, the begin animation no longer counts as
        // completed, so the loop is started once and not on every update.
        if (isShowing && IsAnimCompleted(DefineAnimName.People_LongAttackBegin)) PlayAnimation(DefineAnimName.People_LongAttacking, 0);
    }
}

/// <summary>A weapon or hammer in a person's hand.</summary>
public sealed class WeaponRenderObject : EntityRenderObject
{
    /// <summary>How it lies in the hand while the holder repairs on the ground.</summary>
    public Quaternion _localRotation = MathExtra.Euler(0, 15, 180);

    protected override void Created()
    {
        base.Created();
        Object.GetComponent<BoxCollider>()?.Destroy();
        Object.GetComponentInChildren<TrailRenderer>()?.Object.SetActive(false);
    }

    public void Initialize(int modelId) => SetMaterial(Global.MapObjectManager.CreateWeaponEntityMaterial(modelId, -1, Color.White));
    public void OnScaleModify(float scale) => Object.LocalScale = new(scale);
    public void SetBaseLocalRotation(Quaternion rotation) => _localRotation = rotation;

    public override void OnUpdate()
    {
        // The pose is written on every update, so a position or rotation set directly on the
        // object lasts only until the next one. To change the repair pose, use
        // SetBaseLocalRotation. With no owner the rotation is the identity.
        Object.LocalPosition = Vector3.Zero;
        Object.LocalRotation = owner?.state.curState == (int)EBattlePlayerState.FixOnLand ? _localRotation : Quaternion.Identity;
    }

    public void SetColor(Color color)
    {
        if (material == null) Log.Error("the material is null");
        else material.SetColor("_MaskColor", color);
    }

    protected override void OnCollisionAction(in Contact contact, ECollisionState state) { }
    protected override void OnTriggerAction(Collider other, ECollisionState state) { }
}

/// <summary>The guard's umbrella stops bullets while it is open: those that touch it, and those that touch his car.</summary>
public sealed class UmbrellaRenderObject : EntityRenderObject
{
    const int UnstoppableBullet = 3;

    BattlePlayerEntity? player;
    bool isShowing;

    protected override void Created()
    {
        base.Created();
        var body = Object.GetOrAddComponent<Body>();
        (body.UsesGravity, body.Continuous) = (false, true);
        // With gravity off and the body frozen, physics does not carry the umbrella away; it is
        // there to report contacts.
        body.FreezeAll();
        AddMissingCollider();
        foreach (var collider in Object.GetComponentsInChildren<Collider>()) collider.IsTrigger = true;
    }

    public override void Initialize()
    {
        base.Initialize();
        // The owner has to be set before this call. If it is not a BattlePlayerEntity, player is
        // null and OnTriggerAction ignores every contact.
        player = owner as BattlePlayerEntity;
        // The layer is set here because Show returns early when nothing changes: a first
        // Show(false) would leave it untouched.
        Object.SetLayer(isShowing ? DefineLayer.Equip : DefineLayer.Hidden);
        Object.SetTag(DefineTag.Guard);
    }

    public void Show(bool show)
    {
        if (show == isShowing) return;
        isShowing = show;
        Object.SetLayer(show ? DefineLayer.Equip : DefineLayer.Hidden);
    }

    protected override void OnCollisionAction(in Contact contact, ECollisionState state) { }

    protected override void OnTriggerAction(Collider other, ECollisionState state)
    {
        // A bullet that leaves has been stopped on entering, and may serve for the next shot already.
        if (state != ECollisionState.Exit && player != null && BulletItemEntity.From(other, player.runtime.playerGroup) is { } bullet) Catch(bullet);
    }

    /// <summary>False when it flies on.</summary>
    public bool Catch(BulletItemEntity bullet)
    {
        // A bullet without a weapon config is caught, since a missing type does not equal
        // UnstoppableBullet.
        if (!isShowing || bullet.WeaponConfig?.bulletType == UnstoppableBullet) return false;
        bullet.Catch();
        bullet.Play3DAudio(BattleCommonAudio.umbrellaDefenceAudio);
        return true;
    }
}
