/*
 * Joins a soldier's data to what is seen of him. PlayerBaseEntity.Initialize looks up model,
 * sound, attachments and weapons from a SoldierConfigItem and keeps them in BasePlayerComponent;
 * OnResourceLoaded later takes the view and starts loading what he carries. Loaded objects go to
 * BasePlayerRenderObject, which hangs them on points of the model and hands weapons and hammer
 * back to the pool when it disappears. The field _renderObject links the two halves and is null
 * without a view, so loading and its callbacks test it before they attach anything.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

public sealed class BasePlayerComponent : BaseComponent
{
    public ModelConfigItem? playerModel, hammerModel;
    /// <summary>
    /// The index of a weapon in its list is also the number of the socket it is hung on, so the
    /// order matters.
    /// </summary>
    public readonly List<WeaponConfigItem> leftWeapons = [], rightWeapons = [];
    public List<ModelConfigItem> attachmentModels = [];
    public SoldierConfigItem? playerConfig;
    public AudioConfigItem? attackAudioConfig;

    public override void Reset()
    {
        (playerModel, hammerModel, playerConfig, attackAudioConfig) = (null, null, null, null);
        leftWeapons.Clear();
        rightWeapons.Clear();
        attachmentModels.Clear();
    }
}

/// <summary>A person: in battle, or in a scene at home. He holds weapons in both hands and has a hammer.</summary>
public abstract class PlayerBaseEntity : AnimEntity
{
    /// <summary>
    /// Id of the row in the weapon table whose model serves as the hammer.
    /// </summary>
    const int HammerWeapon = 0;
    /// <summary>In lists of weapons: an empty hand.</summary>
    protected const int NoWeapon = -1;
    /// <summary>His hands.</summary>
    internal const int Left = 0, Right = 1;

    public readonly BasePlayerComponent baseComponent = new();
    public readonly ParabolaComponent parabola = new();
    protected BasePlayerRenderObject? _renderObject;

    public SoldierConfigItem? config => baseComponent.playerConfig;
    public override EEntityType EntityType => EEntityType.Player;

    /// <summary>
    /// Has to run before OnResourceLoaded, which reads the model and the lists filled here. A null
    /// row is logged and leaves config null, so users of config must allow for that.
    /// </summary>
    public virtual void Initialize(SoldierConfigItem? row)
    {
        baseComponent.playerConfig = row;
        if (row == null)
        {
            Log.Error("PlayerBaseEntity Initialize Failed");
            return;
        }
        var models = Global.ConfigManager.modelConfig;
        render.model = baseComponent.playerModel = models.GetItem(row.model);
        baseComponent.attackAudioConfig = Global.ConfigManager.audioConfig.GetItem(row.attackAudioIds);
        // An id without a row in the model table gives null, which OfType drops, so the list holds
        // no gaps.
        baseComponent.attachmentModels = [.. row.attachmentID.Select(models.GetItem).OfType<ModelConfigItem>()];
        SetWeapons(row.wid);
    }

    /// <summary>
    /// The outer list goes by hand: ids[0] is the left, ids[1] the right. A list with one entry
    /// leaves the right hand empty.
    /// </summary>
    void SetWeapons(List<List<int>> ids)
    {
        Fill(baseComponent.leftWeapons, Left);
        Fill(baseComponent.rightWeapons, Right);

        void Fill(List<WeaponConfigItem> weapons, int hand)
        {
            // Cleared before the length check, so that a hand missing from ids ends up empty
            // instead of keeping its former weapons.
            weapons.Clear();
            if (hand >= ids.Count) return;
            // Negative ids, NoWeapon among them, and unknown ids are skipped without leaving a
            // gap: [-1, 7] puts weapon 7 at index 0 and so on socket 0.
            foreach (int id in ids[hand])
                if (id >= 0 && Global.ConfigManager.weaponConfig.GetItem(id) is { } weapon) weapons.Add(weapon);
        }
    }

    public override void OnResourceLoaded(EntityRenderObject? view)
    {
        base.OnResourceLoaded(view);
        _renderObject = RenderObject as BasePlayerRenderObject;
        if (_renderObject == null) return;
        // Without a picture of its own the model is complete at once.
        if (render.model is { texture.Length: > 0 }) LoadTexture(view);
        else OnTextureLoaded();
        _renderObject.SetColliderParams(baseComponent.playerModel);
        _renderObject.SetPlayerLayer(DefineLayer.People);
        LoadWeapons();
        LoadHammer();
    }

    /// <summary>
    /// Attachments wait for this moment because Wear copies _MainTex from the body's material;
    /// started earlier, they could take over a texture that is not yet the right one.
    /// </summary>
    public override void OnTextureLoaded() => LoadAttachment();

    public override void OnDisappear()
    {
        base.OnDisappear();
        // Load callbacks read this field when they run, not a copy from when they were started, so
        // clearing it makes a load still under way release its result.
        _renderObject = null;
    }

    /// <summary>From the beginning, also when it plays already.</summary>
    public void ReplayAnim(string name)
    {
        anim.stateName = "";
        ForcePlayAnim(name, false);
    }

    public virtual void OnCollisionEnterAction(in Contact contact) { }
    public virtual void OnCollisionExitAction(in Contact contact) { }
    public virtual void OnTriggerEnterAction(Collider other) { }

    // ---- weapons, hammer, hats

    protected virtual bool CarriesWeapons => true;

    /// <summary>
    /// Adds to what the view holds already and removes nothing; to change weapons, go through
    /// ReplaceWeapon, which empties the hands first.
    /// </summary>
    public void LoadWeapons()
    {
        if (!CarriesWeapons) return;
        for (int i = 0; i < baseComponent.leftWeapons.Count; i++) LoadWeapon(Left, baseComponent.leftWeapons[i], i);
        for (int i = 0; i < baseComponent.rightWeapons.Count; i++) LoadWeapon(Right, baseComponent.rightWeapons[i], i);
    }

    /// <param name="ids">Weapon ids of the left and of the right hand.</param>
    public void ReplaceWeapon(List<List<int>> ids)
    {
        // Without a view nothing happens at all: the lists keep the old weapons too.
        if (_renderObject == null) return;
        // The lists may be refilled before the old weapons are gone, since the view keeps its own
        // row beside each weapon and does not need these lists to give them back.
        SetWeapons(ids);
        _renderObject.DestroyWeapons();
        LoadWeapons();
    }

    public virtual void OnWeaponLoaded(WeaponRenderObject? weapon) { }
    public void SetWeaponColor(Color color, int group) => _renderObject?.SetWeaponColor(color, group);

    protected void LoadWeapon(int hand, WeaponConfigItem? row, int socket)
    {
        if (row == null || Global.ConfigManager.modelConfig.GetItem(row.modelId) is not { } model) return;
        LoadHeld(model, weapon =>
        {
            _renderObject!.OnWeaponLoaded(hand, weapon, row, socket);
            OnWeaponLoaded(weapon);
        });
    }

    protected virtual void LoadHammer()
    {
        // The model is stored, not just used, because DestroyHammer needs it later to find the
        // pool the hammer belongs to. A missing weapon row falls back to model id 0.
        baseComponent.hammerModel = Global.ConfigManager.modelConfig.GetItem(Global.ConfigManager.weaponConfig.GetItem(HammerWeapon)?.modelId ?? 0);
        if (baseComponent.hammerModel is { } model) LoadHeld(model, hammer => _renderObject!.OnHammerLoaded(hammer));
    }

    // From the pool at once, else in a later step; whoever has lost his view by then gets nothing.
    void LoadHeld(ModelConfigItem model, Action<WeaponRenderObject> attach)
    {
        // A model with an empty resource name has nothing to load, and the hand stays as it is.
        if (_renderObject == null || model.resource.Length == 0) return;
        // A pooled model is attached before this method returns, so callers must have their own
        // state ready when they call.
        if (Global.MapObjectManager.TryGetWeaponModel(model.resource) is { } pooled)
        {
            Attach(pooled);
            return;
        }
        ResourceManager.Instance.LoadAsync(model.resource, (_, info) =>
        {
            if (!_renderObject.Exists()) info.Release();
            else if (info.Instantiate() is { } made) Attach(made.GetOrAddComponent<WeaponRenderObject>());
        });

        // The texture comes last: weapon.material is read only after attach has run the weapon's
        // Initialize.
        void Attach(WeaponRenderObject weapon)
        {
            attach(weapon);
            MapObjectManager.LoadTexture(weapon.material, model.texture);
        }
    }

    void LoadAttachment()
    {
        foreach (var row in baseComponent.attachmentModels)
        {
            if (row.resource.Length == 0) continue;
            ResourceManager.Instance.LoadAsync(row.resource, (_, info) =>
            {
                if (!_renderObject.Exists()) info.Release();
                else if (info.Instantiate() is { } made) _renderObject.Wear(made, row);
            });
        }
    }
}

public abstract class BasePlayerRenderObject : AnimRenderObject
{
    /// <summary>
    /// Both arrays are indexed by hand, so their order must match PlayerBaseEntity.Left and Right.
    /// </summary>
    static readonly string[] WEAPON_ROOT_POINT = ["weapon_l", "weapon_r"], WEAPON_CHILD_POINT = ["weapon_l_point", "weapon_r_point"];

    /// <summary>
    /// The child point where the model has one, else the root; null when the model has neither.
    /// </summary>
    readonly SceneObject?[] weaponPoint = new SceneObject?[2];
    // Sockets of the model itself: what a hand holds later hangs beside them.
    readonly int[] weaponPointChildCount = new int[2];
    /// <summary>
    /// The row is kept with the object because recycling and recolouring both need its modelId.
    /// </summary>
    readonly List<(WeaponConfigItem Row, WeaponRenderObject Object)> weapons = new(10);
    BoxCollider collider = null!;
    SceneObject? weaponEffectPoint, attachMent;
    /// <summary>
    /// Remembered so that a weapon or hammer arriving late from an asynchronous load is shown or
    /// hidden correctly at once.
    /// </summary>
    bool isHammerShow;

    public PlayerBaseEntity? player { get; private set; }
    public WeaponRenderObject? hammerRenderObject { get; private set; }

    protected override void Created()
    {
        base.Created();
        // Runs before anything is hung on the model, so the child count covers its own sockets
        // alone. Without a child point the count is 0 and the root serves for every index.
        for (int hand = 0; hand < 2; hand++)
        {
            var root = Object.FindDeep(WEAPON_ROOT_POINT[hand]);
            var point = root?.Find(WEAPON_CHILD_POINT[hand]);
            (weaponPoint[hand], weaponPointChildCount[hand]) = (point ?? root, point?.ChildCount ?? 0);
        }
        weaponEffectPoint = Object.FindDeep("point_effect");
        collider = Object.GetOrAddComponent<BoxCollider>();
        var body = Object.GetOrAddComponent<Body>();
        // With gravity off and all movement frozen, physics does not carry the soldier away.
        body.UsesGravity = false;
        body.FreezeAll();
    }

    /// <summary>
    /// The owner must be set by now. If it is no PlayerBaseEntity, player becomes null and material
    /// and animation are left alone.
    /// </summary>
    public override void Initialize()
    {
        weapons.Clear();
        player = owner as PlayerBaseEntity;
        base.Initialize();
        if (player == null) return;
        SetMaterial(Global.MapObjectManager.CreatePlayerEntityMaterial(player.render.model, Color.White));
        // The soldier may have begun an animation before his view came, so the view joins it
        // without a fade.
        CrossFadeAnimation(player.anim.stateName, 0);
        SetAnimatorSpeed(player.anim.animSpeed);
    }

    public override void OnUpdate()
    {
        for (int i = weapons.Count - 1; i >= 0; i--) weapons[i].Object.OnUpdate();
        hammerRenderObject?.OnUpdate();
    }

    public override void OnDisappear()
    {
        base.OnDisappear();
        if (attachMent.Exists()) attachMent.Destroy();
        attachMent = null;
        DestroyWeapons();
        DestroyHammer();
    }

    /// <summary>
    /// The rate multiplies whatever speed is asked for: speed 1.5 at rate 2 plays at 3. Without a
    /// player the factor is 1.
    /// </summary>
    public override void SetAnimatorSpeed(float speed) => base.SetAnimatorSpeed(speed * (player?.anim.animSpeedRate ?? 1));
    public void SetPlayerLayer(int layer) => Object.SetLayer(layer);
    public void SetColliderParams(ModelConfigItem? model) { if (model != null) (collider.Center, collider.Size) = (model.colliderCenter, model.colliderSize); }
    public SceneObject? GetWeaponEffectPoint() => weaponEffectPoint;
    public SceneObject? GetWeaponRenderObject(int hand) => hand is PlayerBaseEntity.Left or PlayerBaseEntity.Right ? weaponPoint[hand] : null;

    // ---- what he holds

    static void Show(WeaponRenderObject? held, bool show) => held?.Object.SetLayer(show ? DefineLayer.Default : DefineLayer.Hidden);

    /// <summary>
    /// Hides by layer and does not switch the object off, so OnUpdate goes on updating hidden
    /// weapons. A weapon loaded afterwards follows isHammerShow, not this call.
    /// </summary>
    public void SetWeaponActive(bool show)
    {
        foreach (var (_, weapon) in weapons) Show(weapon, show);
    }

    public void SwitchToHammer() => ShowHammer(true);
    public void SwitchToWeapon() => ShowHammer(false);

    void ShowHammer(bool hammer)
    {
        isHammerShow = hammer;
        Show(hammerRenderObject, hammer);
        SetWeaponActive(!hammer);
    }

    /// <summary>
    /// Zeroes the offset and rotation left from an earlier use; the scale is not touched here and
    /// is set by the callers.
    /// </summary>
    static void Hold(SceneObject held, SceneObject point)
    {
        held.SetParent(point, keepWorldPlace: false);
        (held.LocalPosition, held.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
    }

    /// <summary>
    /// With two sockets, indexes 0 and 1 give those and index 2 falls back to the point itself.
    /// Comparing with the stored count keeps a weapon hung on the point from being taken for a
    /// socket. Null when the hand has no point.
    /// </summary>
    SceneObject? Socket(int hand, int index) => index < weaponPointChildCount[hand] ? weaponPoint[hand]!.GetChild(index) : weaponPoint[hand];

    public virtual void OnWeaponLoaded(int hand, WeaponRenderObject weapon, WeaponConfigItem row, int socket)
    {
        if (Socket(hand, socket) is not { } point)
        {
            weapon.Object.Destroy();
            return;
        }
        weapon.SetOwner(player);
        weapon.Initialize(row.modelId);
        Hold(weapon.Object, point);
        weapon._localRotation = row.localRotation;
        weapon.OnScaleModify(row.weaponScale);
        weapons.Add((row, weapon));
        Show(weapon, !isHammerShow);
    }

    /// <summary>
    /// Uses the first socket of the right hand, the same place as the first right weapon, which is
    /// why the two are never shown together by ShowHammer.
    /// </summary>
    public virtual void OnHammerLoaded(WeaponRenderObject hammer)
    {
        hammerRenderObject = hammer;
        hammer.SetOwner(player);
        hammer.Initialize(0);
        if (Socket(PlayerBaseEntity.Right, 0) is { } hand) Hold(hammer.Object, hand);
        hammer._localRotation = player?.config?.hammerRotation ?? hammer._localRotation;
        hammer.OnScaleModify(1);
        Show(hammer, isHammerShow);
    }

    public void DestroyWeapons()
    {
        for (int i = weapons.Count - 1; i >= 0; i--) GiveBack(weapons[i].Object, Global.ConfigManager.modelConfig.GetItem(weapons[i].Row.modelId));
        weapons.Clear();
    }

    public void DestroyHammer()
    {
        if (hammerRenderObject != null) GiveBack(hammerRenderObject, player?.baseComponent.hammerModel);
        hammerRenderObject = null;
    }

    static void GiveBack(WeaponRenderObject held, ModelConfigItem? model)
    {
        // The object may already have been destroyed along with its parent or scene; then there is
        // nothing to return.
        if (!held.Exists()) return;
        if (model == null)
        {
            held.Object.Destroy();
            return;
        }
        // Detached so that it does not perish with the soldier's model, and kept across scenes so
        // that the pool does not lose it. The pool key is the resource name, the same one LoadHeld
        // asks for.
        held.Object.SetParent(null, keepWorldPlace: false);
        held.Object.KeepAcrossScenes();
        Global.MapObjectManager.RecycleWeaponModel(model.resource, held);
    }

    /// <summary>
    /// Reaches the weapons hung at this moment, not the hammer and not weapons still loading.
    /// </summary>
    public void SetWeaponColor(Color color, int group)
    {
        foreach (var (row, weapon) in weapons) weapon.SetMaterial(Global.MapObjectManager.CreateWeaponEntityMaterial(row.modelId, group, color));
    }

    /// <summary>Puts a point into the right hand, for what starts there.</summary>
    public void SetAttackPoint(SceneObject point, Vector3 offset)
    {
        if (Socket(PlayerBaseEntity.Right, 0) is not { } hand) return;
        Hold(point, hand);
        // Must follow Hold, which sets the local position to zero.
        point.LocalPosition = offset;
    }

    public void Wear(SceneObject attachment, ModelConfigItem row)
    {
        attachMent = attachment;
        if (attachment.GetComponentInChildren<Renderer>() is { } renderer && Global.MapObjectManager.CreateAttachmentMaterial(row.id) is { } look)
        {
            look.SetTexture("_MainTex", material?.GetTexture("_MainTex"));
            renderer.Material = look;
        }
        if (Object.FindDeep("point_head") is not { } head)
        {
            Log.Error("can not head point");
            return;
        }
        // Unlike Hold, this leaves the attachment's own local position and rotation, so its model
        // decides how it sits on the head.
        attachment.SetParent(head, keepWorldPlace: false);
        attachment.SetLayer(head.Layer);
    }
}

/// <summary>The view of a soldier in battle.</summary>
public sealed class BattlePlayerRenderObject : BasePlayerRenderObject
{
    SceneObject? deadEffectPoint;

    protected override void Created()
    {
        base.Created();
        deadEffectPoint = Object.FindDeep("Bip001 Spine1");
    }

    /// <summary>
    /// A model without that bone gives the position of the model itself.
    /// </summary>
    public Vector3 GetDeadPoint() => (deadEffectPoint ?? Object).Position;

    protected override void OnCollisionAction(in Contact contact, ECollisionState state)
    {
        if (state == ECollisionState.Enter) player?.OnCollisionEnterAction(contact);
        else player?.OnCollisionExitAction(contact);
    }
    protected override void OnTriggerAction(Collider other, ECollisionState state) { if (state == ECollisionState.Enter) player?.OnTriggerEnterAction(other); }
}
