/*
 * Makes the battle's materials and hands them out, setting the shader, draw order, light and group
 * colour of each. Cars, soldiers and pets get a new material with each call, whereas weapons,
 * items and attachments are looked up by key first, and bubbles and scene props have a single one
 * each. Nearly all of them pass through Create, which also records them in a list; the scene's
 * prop material goes its own way and outlives DestroyAllMaterials. A missing shader gives null, so
 * callers have to be ready for that.
 */
using Engine;
using Framework;

namespace Game;

// Materials. Whoever gets one must not destroy it: those of one kind share it.
partial class MapObjectManager
{
    /// <summary>How much light each kind throws back.</summary>
    const float PlainLight = Material.PlainLight, SoldierLight = 0.4f, WeaponLight = 0.62f;

    static readonly Color bubbleColor = new(0.53f, 0.72f, 0.81f);
    // Agreed values. The present look of bubbles has a rim of its own.
    static readonly (string Name, float Value)[] bubbleLook = [("_FresnelSize", 2), ("_FresnelInt", 1.43f), ("_USpeed", 0.2f), ("_VSpeed", 0.2f)];

    readonly List<Material> allMaterials = new(100);
    readonly Dictionary<int, Material> itemMaterials = new(100), weaponMaterials = new(20);
    Material? bubbleMaterial, _sceneItemMaterial;
    int sceneId = -1;

    public Material? SceneItemMaterial => _sceneItemMaterial;

    /// <summary>
    /// Only builds the material: queue, light and recording are left to the caller.
    /// </summary>
    public Material? CreateMaterial(string shaderName) => ResourceManager.Instance.GetShader(shaderName) is { } shader ? new Material(shader) : null;

    Material? Create(string shaderName, int renderQueue, Color? groupColor = null, float light = PlainLight)
    {
        if (CreateMaterial(shaderName) is not { } material) return null;
        material.RenderQueue = renderQueue;
        material.SetFloat("_Diffuse_Light", light);
        // Without a group colour the shader's own mask colour stays.
        if (groupColor is { } color) material.SetColor("_MaskColor", color);
        allMaterials.Add(material);
        return material;
    }

    public Material? CreateCarEntityMaterial() => Create(DefineShaderName.PLAYER_ENTITY_TOON, DefineRenderQueue.CAR);

    /// <param name="black">1 shows only the silhouette.</param>
    public Material? CreateShowCarEntityMaterial(int black)
    {
        var material = Create(DefineShaderName.PLAYER_ENTITY_TOON_TOG, DefineRenderQueue.CAR);
        material?.SetInt("_Black", black);
        return material;
    }

    // Which parts take the group's colour is marked in the model itself; the row says whether there are any.
    static bool IsMarked(ModelConfigItem? model) => !string.IsNullOrWhiteSpace(model?.mask);

    /// <summary>
    /// The mark is checked before the texture name, so a marked model gets the group colour even if
    /// its texture contains "_alpha". Without a model there is no material.
    /// </summary>
    public Material? CreatePlayerEntityMaterial(ModelConfigItem? model, Color color)
    {
        if (model == null) return null;
        if (IsMarked(model)) return Create(DefineShaderName.PET_ENTITY_TOON, DefineRenderQueue.PLAYER1, color, SoldierLight);
        return model.texture.Contains("_alpha")
            ? Create(DefineShaderName.PLAYER_ENTITY_TOON_ALPHA, DefineRenderQueue.PLAYER2, light: SoldierLight)
            : Create(DefineShaderName.PLAYER_ENTITY_TOON, DefineRenderQueue.PLAYER1, light: SoldierLight);
    }

    public Material? CreateWeaponEntityMaterial(int modelId, int group, Color color)
    {
        bool marked = IsMarked(Global.ConfigManager.modelConfig.GetItem(modelId));
        // Model 12 has key 12002 for group 2 and 12003 for group 3, but plain 12 when unmarked.
        int key = marked ? group + modelId * 1000 : modelId; // a marked model has a material for each group
        // The colour counts only when the material is made: a later call with the same key and
        // another colour gets the first one back.
        if (weaponMaterials.TryGetValue(key, out var material)) return material;
        // Each new weapon material is drawn one step later than the one before: with three stored,
        // the next gets WEAPON_START + 3. The count has to be read before the new one is added.
        int queue = DefineRenderQueue.WEAPON_START + weaponMaterials.Count;
        material = Create(marked ? DefineShaderName.PET_ENTITY_TOON : DefineShaderName.WEAPON_ENTITY_TOON, queue, marked ? color : null, WeaponLight);
        // A failure is not stored, so the next call tries again.
        if (material != null) weaponMaterials.Add(key, material);
        return material;
    }

    public Material? CreatePetEntityMaterial(ModelConfigItem? model, Color color) =>
        IsMarked(model) ? Create(DefineShaderName.PET_ENTITY_TOON, DefineRenderQueue.PET_START, color)
            : Create(DefineShaderName.PLAYER_ENTITY_TOON, DefineRenderQueue.PET_START);

    public Material? CreateItemMaterial(int itemId) => CreateItem(itemId, DefineRenderQueue.ITEM_START);
    public Material? CreateAttachmentMaterial(int modelId) => CreateItem(modelId, DefineRenderQueue.ATTACHMENT);

    /// <summary>
    /// Items and attachments share one dictionary. The id alone finds the material, so whichever
    /// kind asks first settles its queue, and the offset counts both kinds together.
    /// </summary>
    Material? CreateItem(int id, int firstQueue)
    {
        if (itemMaterials.TryGetValue(id, out var material)) return material;
        material = Create(DefineShaderName.ATTACHMENT_TOON, firstQueue + itemMaterials.Count);
        if (material != null) itemMaterials.Add(id, material);
        return material;
    }

    public Material? CreateBubbleMaterial(string texturePath)
    {
        // The path matters only to the call that makes the material; later ones get the same
        // bubble whatever they pass.
        if (bubbleMaterial != null) return bubbleMaterial;
        bubbleMaterial = Create(DefineShaderName.BUBBLE_TOON_ALPHA, DefineRenderQueue.BUBBLE);
        if (bubbleMaterial == null) return null;
        bubbleMaterial.SetColor("_Color", bubbleColor);
        foreach (var (name, value) in bubbleLook) bubbleMaterial.SetFloat(name, value);
        LoadTexture(bubbleMaterial, texturePath);
        return bubbleMaterial;
    }

    /// <summary>All props of a scene share one.</summary>
    public void CreateSceneItemMaterial(int sceneId, string texturePath)
    {
        // Asking again for the same scene keeps the material and its loaded texture; another scene
        // id replaces it, and so does a missing material.
        if (this.sceneId == sceneId && _sceneItemMaterial != null) return;
        (this.sceneId, _sceneItemMaterial) = (sceneId, CreateMaterial(DefineShaderName.ATTACHMENT_TOON));
        if (_sceneItemMaterial == null) return;
        // The offset is the number of item materials at this moment and does not move when more
        // are added.
        _sceneItemMaterial.RenderQueue = DefineRenderQueue.ITEM_START + itemMaterials.Count;
        // Set by hand because this material does not come from Create.
        _sceneItemMaterial.SetFloat("_Diffuse_Light", PlainLight);
        LoadTexture(_sceneItemMaterial, texturePath);
    }

    /// <summary>Puts a picture on a material as soon as it is there; most models are painted without one.</summary>
    public static void LoadTexture(Material? material, string path)
    {
        if (material == null || string.IsNullOrWhiteSpace(path)) return;
        // Loading does not hold up the caller: the material is usable at once and gets its picture
        // when the callback runs.
        ResourceManager.Instance.LoadAsync(path, (_, info) => material.SetTexture("_MainTex", info.Require<Texture>(material)));
    }

    /// <summary>
    /// Only lets go of the references; nothing is disposed here. Later requests build new
    /// materials, and the queue offsets of weapons and items start from zero again. The scene's
    /// prop material and its id stay, so the same scene can go on using it.
    /// </summary>
    public void DestroyAllMaterials()
    {
        allMaterials.Clear();
        itemMaterials.Clear();
        weaponMaterials.Clear();
        bubbleMaterial = null;
    }
}
