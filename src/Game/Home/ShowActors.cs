/*
 * Puts a soldier on show together with a pet that copies his animation. Initialize picks his show
 * row, OnResourceLoaded asks for the pet once his own view is there, and OnPetLoaded hangs it
 * under that view. From then on PlayNextAnim and SetAnimatorSpeed pass accepted changes on to the
 * pet, until OnDisappear gives it back to the pool. The soldier's walking view moves by a
 * NavAgent, which exists only after the first EnableAgent.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>What a soldier of the merge scene is about to do.</summary>
public sealed class ShowMergePlayerComponent : BaseComponent
{
    public Vector3 bornPosition, targetPos, posDelta, jumpendpos;
    public float bornAngle, targetAngle, moveSpeed = 1, Acctacktime = 0.5f;
    public bool win, startReturn, StartJump, runOver;
    public Quaternion targetRotation = Quaternion.Identity;
    public int showAnimIndex, mergeGroupIndex = -1, index, indexjump;
    public ModelConfigItem? petModel;
    public SoliderShowConfigItem? showItem;

    public override void Reset()
    {
        bornPosition = targetPos = posDelta = Vector3.Zero;
        targetRotation = Quaternion.Identity;
        bornAngle = targetAngle = 0;
        moveSpeed = 1;
        win = false;
        showAnimIndex = 0;
        mergeGroupIndex = -1;
        (petModel, showItem) = (null, null);
    }
}

/// <summary>A soldier on show, with his pet beside him: in the merge scene, and as a model in windows.</summary>
public sealed class ShowMergePlayerEntity : PlayerBaseEntity
{
    public readonly ShowMergePlayerComponent showProperty = new();
    PetRenderObject? petRenderObject;

    public ShowMergePlayerEntity(SoldierConfigItem config) => Initialize(config);

    public override void Initialize(SoldierConfigItem? row)
    {
        base.Initialize(row);
        if (row == null) return;
        showProperty.showItem = Global.ConfigManager.soliderShowConfig.GetItem(row.showId);
        render.controller = baseComponent.playerModel?.showController ?? "";
    }

    public override void OnResourceLoaded(EntityRenderObject? view)
    {
        base.OnResourceLoaded(view);
        // No pet is requested without a view, without a show row, with a petModel of 0, or when
        // the model table has no such row.
        if (_renderObject == null || showProperty.showItem is not { petModel: not 0 } show
            || Global.ConfigManager.modelConfig.GetItem(show.petModel) is not { } model) return;
        // Stored before the request, because OnPetLoaded and OnDisappear both read the resource
        // path from it.
        showProperty.petModel = model;
        Global.MapObjectManager.LoadRenderObject<PetRenderObject>(model.resource, model.showController, this, EEntityType.Pet, OnPetLoaded);
    }

    void OnPetLoaded(EntityRenderObject? view)
    {
        if (view is not PetRenderObject pet || showProperty.petModel is not { } model) return;
        // The soldier may have lost his view while the pet was loading; the pet then goes back to
        // the pool under the path it was loaded from.
        if (_renderObject == null)
        {
            Global.MapObjectManager.RecycleRenderObject(model.resource, pet);
            return;
        }
        petRenderObject = pet;
        // Only a soldier on the People layer has his pet on the Pet layer; on another layer, such
        // as a window's, the pet shares his.
        pet.Object.SetLayer(_renderObject.Object.Layer == DefineLayer.People ? DefineLayer.Pet : _renderObject.Object.Layer);
        pet.SetMaterial(Global.MapObjectManager.CreatePetEntityMaterial(model, DefineConstant.FLIGHT_GROUP_COLOR[0]));
        pet.Object.SetParent(_renderObject.Object, keepWorldPlace: false);
        pet.Object.ResetTranform();
        pet.SetAnimatorEnable(true); // one that has flown in a match comes back asleep
        // The pet joins whatever state the soldier is in, from its start and at the product of
        // speed and rate.
        pet.PlayAnimation(anim.stateName, 0);
        pet.SetAnimatorSpeed(anim.animSpeed * anim.animSpeedRate);
        if (model.texture.Length > 0)
            ResourceManager.Instance.LoadAsync(model.texture, (_, info) =>
            {
                // The texture arrives later still, so a pet destroyed meanwhile must release it
                // here.
                if (!pet.Exists()) info.Release();
                else if (info.Require<Texture>(pet) is { } texture) pet.SetTexture("_MainTex", texture);
            });
    }

    public override bool PlayNextAnim(bool crossFade)
    {
        // When the base refuses the change the pet is left alone too, so both stay in the same
        // state.
        if (!base.PlayNextAnim(crossFade)) return false;
        if (crossFade) petRenderObject?.CrossFadeAnimation(anim.stateName, 0);
        else petRenderObject?.PlayAnimation(anim.stateName, 0);
        return true;
    }

    public override bool SetAnimatorSpeed(float speed)
    {
        if (!base.SetAnimatorSpeed(speed)) return false;
        // With a speed of 2 and an animSpeedRate of 1.5 the pet runs at 3.
        petRenderObject?.SetAnimatorSpeed(speed * anim.animSpeedRate);
        return true;
    }

    public override void OnDisappear()
    {
        // Speed is reset while petRenderObject is still set, so that the pet gets it as well.
        SetAnimatorSpeed(1);
        ForcePlayAnim("idle_2", false);
        if (petRenderObject.Exists())
        {
            // Detached first, or the pet would stay a child of the soldier's view while in the
            // pool. Reset clears petModel, which is needed below, so it must not run before this.
            petRenderObject.Object.SetParent(null, keepWorldPlace: false);
            petRenderObject.OnDisappear();
            Global.MapObjectManager.RecycleRenderObject(showProperty.petModel!.resource, petRenderObject);
        }
        petRenderObject = null;
        base.OnDisappear();
    }

    protected override void LoadHammer() { }
    /// <summary>
    /// Without a show row he carries weapons; only a row with useWeapon false takes them away.
    /// </summary>
    protected override bool CarriesWeapons => showProperty.showItem is not { useWeapon: false };
    public override void OnWeaponLoaded(WeaponRenderObject? weapon)
    {
        if (showProperty.showItem is { useWeapon: true } show) weapon?.SetColor(show.weaponColor);
    }

    public override void OnAnimationEvent(string eventName)
    {
        // showAnimIndex chooses the effect row for the current animation; an index past the end of
        // the list shows nothing.
        if (eventName != DefineAnimEvents.Fight || showProperty.showItem is not { } show || showProperty.showAnimIndex >= show.fightEffectIds.Count) return;
        if (Global.ConfigManager.soliderShowEffectConfig.GetItem(show.fightEffectIds[showProperty.showAnimIndex]) is not { } effects) return;
        // Each entry must hold exactly three numbers, otherwise it is skipped. [12, 1, 0] shows
        // effect 12 at the weapon's point and leaves it there; a last number other than 0 makes it
        // follow.
        for (int i = effects.fightEffect.Count - 1; i >= 0; i--)
            if (effects.fightEffect[i] is [var id, var point, var follow] && GetEffectPoint(point) is { } at)
                ShowEffect(id, at, follow != 0, showProperty.win ? show.winEffectScale : show.loseEffectScale);
    }

    static void ShowEffect(int id, SceneObject point, bool follows, float scale)
    {
        var effect = follows
            ? Effects.Follow(id, point, scale: scale, turn: point.Rotation)
            : Effects.Show(id, point.Position, scale, point.Rotation);
        effect?.SetUseRotation(true);
    }

    /// <summary>
    /// An index of 1 is the weapon's point and other values are the soldier himself; null while he
    /// has no view.
    /// </summary>
    public SceneObject? GetEffectPoint(int index) => index == 1 ? _renderObject?.GetWeaponEffectPoint() : _renderObject?.Object;
}

/// <summary>The view of a person on show: nothing can hit it, and it can walk.</summary>
public sealed class ShowPlayerRenderObject : BasePlayerRenderObject
{
    /// <summary>
    /// Null until EnableAgent is first called; before that the setters and MoveTo do nothing, so
    /// values set earlier are lost.
    /// </summary>
    NavAgent? agent;

    protected override void Created()
    {
        base.Created();
        Object.GetComponent<Body>()?.Destroy();
    }

    public void EnableAgent(bool enable)
    {
        agent ??= Object.AddComponent<NavAgent>();
        agent.Enabled = enable;
    }

    public void SetMoveSpeed(float speed) { if (agent != null) agent.Speed = speed; }
    public void SetAngularSpeed(float speed) { if (agent != null) agent.AngularSpeed = speed; }
    public void SetAcceleration(float acceleration) { if (agent != null) agent.Acceleration = acceleration; }
    public void SetStopDistance(float distance) { if (agent != null) agent.StoppingDistance = distance; }

    public void MoveTo(Vector3 destination)
    {
        if (agent == null) return;
        // StopMove leaves the agent disabled, so a new walk has to enable it again.
        agent.Enabled = true;
        agent.SetDestination(destination);
    }

    public bool IsWalking => agent is { IsActive: true };
    /// <summary>
    /// Also true with no agent or before a first destination, so it doesn't prove that a walk took
    /// place.
    /// </summary>
    public bool IsArrived() => agent is not { HasPath: true };

    public void StopMove()
    {
        if (agent is not { IsActive: true }) return;
        agent.Stop();
        agent.Enabled = false;
    }

    public override void OnDisappear()
    {
        if (agent != null) agent.Enabled = false;
        base.OnDisappear();
    }
}
