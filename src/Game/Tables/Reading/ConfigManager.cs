/*
 * Holds the game's design tables and fills them from their files at start-up. Initialize starts a
 * coroutine that requests the file of each table in configs, and each file that arrives goes
 * through Read, which hands its bytes to the table as a TableReader. IsInitialized turns true once
 * all requests have been answered, so code that looks up rows has to wait for it. ReloadConfig
 * later swaps the rows inside the same table object, so holders of a table keep a valid reference.
 */
using System.Collections;
using Engine;
using Framework;

namespace Game;

/// <summary>All tables of the game's design. Each is read once at start-up; a missing one stays empty.</summary>
public sealed class ConfigManager : Component, IManager
{
    public SoldierConfig soldierConfig { get; } = new();
    public ModelConfig modelConfig { get; } = new();
    public SceneConfig sceneConfig { get; } = new();
    public EffectConfig effectConfig { get; } = new();
    public WeaponConfig weaponConfig { get; } = new();
    public GlobalConfig globalConfig { get; } = new();
    public AudioConfig audioConfig { get; } = new();
    public ShooterConfig shooterConfig { get; } = new();
    public CarConfig carConfig { get; } = new();
    public BuffConfig buffConfig { get; } = new();
    public ItemConfig itemConfig { get; } = new();
    public PetConfig petConfig { get; } = new();
    public CarEquipConfig carEquipConfig { get; } = new();
    public AiConfig aiConfig { get; } = new();
    /// <summary>
    /// The path given here replaces the default one of RandomNameConfig; the language and tips
    /// tables get theirs in the same way.
    /// </summary>
    public RandomNameConfig randomNameConfig { get; } = new("data/configs/randomnameconfig_zh.bytes");
    public StarConfig starConfig { get; } = new();
    public SkillConfig skillConfig { get; } = new();
    public SoliderShowConfig soliderShowConfig { get; } = new();
    public VvPointConfig vvPointConfig { get; } = new();
    public SsPointConfig ssPointConfig { get; } = new();
    public SvPointConfig svPointConfig { get; } = new();
    public SoliderShowEffectConfig soliderShowEffectConfig { get; } = new();
    public CarShowConfig carShowConfig { get; } = new();
    public CarComboConfig carComboConfig { get; } = new();
    public CarLevelConfig carLevelConfig { get; } = new();
    public SoldierLevelConfig soldierLevelConfig { get; } = new();
    public ChannelConfig channelConfig { get; } = new();
    public BoxConfig boxConfig { get; } = new();
    public PropConfig propConfig { get; } = new();
    public LanguageConfig languageConfig { get; } = new("data/configs/languageconfig_zh.bytes");
    public SoldierShowLevelConfig soldierShowLevelConfig { get; } = new();
    public AiLevelConfig aiLevelConfig { get; } = new();
    public CarShowLevelConfig carShowLevelConfig { get; } = new();
    public CupRankConfig cupRankCofnig { get; } = new();
    public CupRewardConfig cupRewardConfig { get; } = new();
    public ModeConfig modeConfig { get; } = new();
    public SensitiveConfig sensitiveConfig { get; } = new();
    public TipsConfig tipsConfig { get; } = new("data/configs/tipsconfig_zh.bytes");
    public AiCarUnlockConfig aiCarUnlockConfig { get; } = new();
    public AbtestConfig abTestConfig { get; } = new();
    public HandupBOXConfig handupBOXConfig { get; } = new();
    public HandupDiamondConfig diamondConfig { get; } = new();

    public IReadOnlyList<IBaseConfig> configs { get; }

    /// <summary>
    /// Property initializers run before this body, so no entry is null here. The start-up load
    /// walks only this list: a table added as a property but not entered here would stay empty.
    /// </summary>
    public ConfigManager() => configs =
    [
        soldierConfig, modelConfig, sceneConfig, effectConfig, weaponConfig, globalConfig, audioConfig, shooterConfig, carConfig,
        buffConfig, itemConfig, petConfig, carEquipConfig, aiConfig, randomNameConfig, starConfig, skillConfig, soliderShowConfig,
        vvPointConfig, ssPointConfig, svPointConfig, soliderShowEffectConfig, carShowConfig, carComboConfig, carLevelConfig,
        soldierLevelConfig, channelConfig, boxConfig, propConfig, languageConfig, soldierShowLevelConfig, aiLevelConfig,
        carShowLevelConfig, cupRankCofnig, cupRewardConfig, modeConfig, sensitiveConfig, tipsConfig, aiCarUnlockConfig, abTestConfig,
        handupBOXConfig, diamondConfig,
    ];

    public bool IsInitialized { get; private set; }
    public void UnInitialize() { }
    public void OnAppFocus(bool focus, float time) { }

    public void Initialize() => Run(CoInitialize());

    // All files are asked for in one step, so that they can be opened side by side.
    IEnumerator CoInitialize()
    {
        // Set in full before the first request, so an early answer can't bring it to 0 while files
        // are still to be asked for. With three tables and one missing file it still goes 3, 2, 1,
        // 0, since the failure callback lowers it too.
        int allConfigCount = configs.Count;
        foreach (var config in configs)
        {
            ResourceManager.Instance.LoadAsync(config.configPath, (_, info) =>
            {
                // The rows go in before the count drops, so at 0 no file that arrived is still
                // waiting to be read.
                Read(config, info);
                allConfigCount--;
            }, (_, _) => allConfigCount--);
        }
        while (allConfigCount > 0) yield return null;
        IsInitialized = true;
    }

    /// <summary>Replaces a table's rows by those of another file; without that file the old ones stay. Calls back in any case.</summary>
    public void ReloadConfig(IBaseConfig config, string path, Action? callback)
    {
        // The old rows stay in use until the new file arrives, and the callback runs after Read,
        // so it already sees the new ones.
        ResourceManager.Instance.LoadAsync(path, (_, info) =>
        {
            Read(config, info);
            callback?.Invoke();
        }, (_, _) => callback?.Invoke());
    }

    static void Read(IBaseConfig config, ResourceInfo info)
    {
        // Without bytes the table is left as it was. With them the old rows are dropped first, so
        // a damaged file doesn't bring them back: a Table then holds only the rows before the
        // damage.
        if (info.Require<BytesAsset>(null) is { } file)
        {
            config.UnInitialize();
            config.Initialize(new TableReader(file.Bytes));
        }
        // Comes after the reading, because TableReader works directly on the memory it is given.
        info.Release();
    }
}
