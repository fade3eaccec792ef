using System.Numerics;
using Engine;

namespace Game;

public sealed class SoldierConfig(string path = "data/configs/soldierconfig.bytes") : Table<SoldierConfigItem>(path)
{
    /// <summary>The soldiers that can be merged, in file order.</summary>
    public List<SoldierConfigItem> levelUpLst { get; private set; } = [];

    public override void Handler() => levelUpLst = dataLst.FindAll(row => row.levelUp);
}

public sealed class SoldierConfigItem : ConfigItem
{
    // id: soldier id
    public int sType; // ESoldierType class, picks soldier class; 0 never in random crew
    public int soldierGroup; // group for combos, point tables and buff filters
    public int soldierKind; // ESoldierKind role; 0 = not a fighter, 1 DPS drawn first
    public int rank; // not read
    public string icon = ""; // not read
    [Link<AudioConfig>] public int attackAudioIds; // one sound id: attack sound
    [Link<ShooterConfig>] public List<int> attackActions = []; // shooting patterns in order; Remote class only
    public float moveSpeed; // base MoveSpeed attribute
    public float jumpDistance; // runs to car, jumps on once closer than this
    [Bounds] public List<int> jumpSpeedRange = []; // boarding jump speed, integer draw [0],[1) upper excluded
    [Bounds] public List<float> jumpSpeedHight = []; // boarding jump height above car height, [min,max]
    [Bounds] public List<float> escapeDistanceRange = []; // escape jump distance [min,max]
    [Bounds] public List<int> escapeSpeedRange = []; // escape jump speed [min,max) integer
    [Bounds] public List<float> escapeSpeedHight = []; // escape jump height [min,max]
    [Bounds] public List<float> boomDistanceRange = []; // distance thrown off seat by explosion [min,max]
    [Bounds] public List<int> boomSpeedRange = []; // explosion throw speed [min,max) integer
    [Bounds] public List<float> boomSpeedHight = []; // explosion throw height above car height [min,max]
    [Bounds] public List<float> removeDistanceRange = []; // distance when removed from seat otherwise [min,max]
    [Bounds] public List<int> removeSpeedRange = []; // removal jump speed [min,max) integer
    [Bounds] public List<float> removeSpeedHight = []; // removal jump height above car height [min,max]
    [Link<ModelConfig>] public int model; // body model
    [Link<WeaponConfig>] public List<List<int>> wid = []; // entry 0 left-hand weapons, entry 1 right-hand; negative ids skipped
    public Quaternion hammerRotation; // local rotation of the repair hammer model
    public int eid; // Guard: umbrella model id; SwordMan: flying sword pet id
    public Vector3 attackPosOffset; // offset of attack point on model
    [Positive] public float scale; // model scale, multiplied with the scene's scale
    [Link<ModelConfig>] public List<int> attachmentID = []; // attachment models in order; missing rows skipped
    [Link<BuffConfig>] public List<int> immuBuffs = []; // buff ids ignored by this soldier
    [Link<SoliderShowConfig>] public int showId; // show row in home scenes
    [Link<BuffConfig>] public List<List<int>> sequenceComboBuffs = []; // entry i = buffs of sequence-combo slot i
    [Link<BuffConfig>] public List<List<int>> counterComboBuffs = []; // entry 0 first slot, entry 1 every later slot
    [Positive] public float powerParam; // factor on power when a soldier of its group counts
    [Link<SceneConfig>] public int upgradeSceneID; // merge scene loaded for this soldier
    [Link<PropConfig>] public int pieceId; // prop id of this soldier's piece
    public bool levelUp; // true: can be merged, enters levelUpLst (merge window order)
    public int pieceCount; // pieces needed per merge; set on unlock and after merges
    [Link<LanguageConfig>] public int name; // name text
    [Link<LanguageConfig>] public int desc; // description text
    public Color nameColor; // name text colour in soldier windows
    public Color bgColor; // top info background colour in soldier windows
    public int unlockCondition; // number put into the locked pop-up's text
    public int maxUpReward; // not read
    public int piecePrice; // gold per piece at level 1
    public float expandRate; // price growth: price(L) = piecePrice × expandRate^(L−1), cut to integer
    [Link<LanguageConfig>] public int skillTips; // skill tip text
    [Link<AudioConfig>] public int showAudioId; // sound when the soldier is presented
    public int maxAnimations; // number of unlockable show animations
    public Color weaponColor; // weapon colour in the main-menu line-up
    public Vector3 modelPosOffset; // model position of bird, tree and coin rows
    public Quaternion modelRotation; // local rotation of bird and tree models
    public Quaternion attackPointRotation; // not read
    public int rewardGoldRate; // gold of a max-level merge: floor(expandRate^29 × piecePrice × rewardGoldRate)
    public int showSpeed; // coin jump: curve segment count before speed division; larger is slower
    public float showHeight; // coin jump height in merge scene

    protected override void Columns(IColumns c)
    {
        c.Add(ref sType); c.Add(ref soldierGroup); c.Add(ref soldierKind); c.Add(ref rank); c.Add(ref icon);
        c.Add(ref attackAudioIds); c.Add(ref attackActions); c.Add(ref moveSpeed); c.Add(ref jumpDistance);
        c.Add(ref jumpSpeedRange); c.Add(ref jumpSpeedHight); c.Add(ref escapeDistanceRange); c.Add(ref escapeSpeedRange);
        c.Add(ref escapeSpeedHight); c.Add(ref boomDistanceRange); c.Add(ref boomSpeedRange); c.Add(ref boomSpeedHight);
        c.Add(ref removeDistanceRange); c.Add(ref removeSpeedRange); c.Add(ref removeSpeedHight); c.Add(ref model);
        c.Add(ref wid); c.Euler(ref hammerRotation); c.Add(ref eid); c.Add(ref attackPosOffset); c.Add(ref scale);
        c.Add(ref attachmentID); c.Add(ref immuBuffs); c.Add(ref showId); c.Add(ref sequenceComboBuffs);
        c.Add(ref counterComboBuffs); c.Add(ref powerParam); c.Add(ref upgradeSceneID); c.Add(ref pieceId); c.Add(ref levelUp);
        c.Add(ref pieceCount); c.Add(ref name); c.Add(ref desc); c.Add(ref nameColor); c.Add(ref bgColor);
        c.Add(ref unlockCondition); c.Add(ref maxUpReward); c.Add(ref piecePrice); c.Add(ref expandRate); c.Add(ref skillTips);
        c.Add(ref showAudioId); c.Add(ref maxAnimations); c.Add(ref weaponColor); c.Add(ref modelPosOffset);
        c.Euler(ref modelRotation); c.Euler(ref attackPointRotation); c.Add(ref rewardGoldRate); c.Add(ref showSpeed);
        c.Add(ref showHeight);
    }

    public ESoldierType SoldierType => (ESoldierType)sType;
    public ESoldierKind SoldierKind => (ESoldierKind)soldierKind;
}
