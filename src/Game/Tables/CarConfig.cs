using System.Numerics;
using Engine;

namespace Game;

public sealed class CarConfig(string path = "data/configs/carconfig.bytes") : Table<CarConfigItem>(path)
{
    public override void Handler() => dataLst.ForEach(row => row.FormateData());
}

public sealed class CarConfigItem : ConfigItem
{
    // id: car id
    public int rank; // not read
    public int carType; // ECarType class 0–9, picks the car class
    public int carGroup; // group for point tables and buff filters
    [Asset("data/textures/car/{0}.png")] public string icon = ""; // picture "data/textures/car/" + icon + ".png"
    [Link<LanguageConfig>] public int name; // name text
    [Link<ModelConfig>, AtLeast(1)] public List<int> carModelId = []; // models per damage stage, intact first
    public List<float> hpPercent = []; // health fractions, highest first; first one below Hp/HpMax wins
    public int panModelId; // not read
    [Positive] public float scale; // car model scale
    public float bubbleScale; // scale of bubble effect on this car
    public Vector3 carPanOffset; // local position of the model under the car object
    public Vector3 carSmokePos; // point "smokePos"
    public Vector3 pickCenter; // centre of soldier pick-up box
    public Vector3 pickSize; // size of soldier pick-up box
    public Vector3 colliderCenter; // centre of body and bullet collider; point "bubblePivot"
    public Vector3 colliderSize; // size of that collider box; against other cars and rocks BaseCarEntity.Bumpers comes on top
    public float warningTime; // barrier countdown is cut to this many seconds
    public float carHeight; // model height; real height = carHeight × scale
    public Vector3 seatPivot; // point "seatPivot"
    public Vector3 centerPivot; // point "centerPivot"; x,z with y 0.1 = centre-bottom
    public Vector3 detectPos; // centre of AI detection sphere
    public float detectRadius; // radius of AI detection sphere
    [Link<SoldierConfig>] public List<int> pickPriority = []; // soldier ids AI prefers, best first; unlisted rank 99
    [AtLeast(1)] public List<Vector3> standPos = []; // points "seat{0}"; entry count = seat count
    public List<Vector3> fixPos = []; // points "fix{0}", one per seat at least
    [AtLeast(1)] public List<Vector3> burningPos = []; // points "burningPos{0}"
    public List<Vector3> checkPos = []; // points "checkPos{0}" for range tests
    public float mass; // physics body mass
    public List<int> eid = []; // only first entry used; empty = no equipment (CarEquipConfig (Bat cars: PetConfig))
    [Link<BuffConfig>] public List<int> immuBuffs = []; // buffs that never take hold
    [Link<AudioConfig>] public int audioId; // driving sound
    [Link<AudioConfig>] public int stopAudioId; // stopping sound
    public float attackAnimDelay; // attack animation progress 0–1 at which attack is finished
    [Link<StarConfig>] public List<int> starUpgrade = []; // star rows in order; count = StarCount
    [Link<CarShowConfig>] public int showId; // show data of the car
    [Link<CarComboConfig>] public int comboId; // crew combo set
    [Link<PropConfig>] public int pieceId; // prop id of car pieces
    public int pieceCount; // pieces per repair; new car starts with this outstanding
    public int piecePrice; // gold per piece at level 1
    [Positive] public float expandRate; // price(L) = piecePrice × expandRate^(L−1), cut to integer
    public Color nameColor; // name colour in car windows
    public Color bgColor; // background colour in car windows
    [Link<PropConfig>] public int propId; // unlock key prop; 0 or less = no key
    [Link<LanguageConfig>] public int unlockDesc; // locked pop-up text when car has no key
    [Link<LanguageConfig>] public int desc; // description text
    public List<int> maxLvlRwardGold = []; // needs 2+ entries to pay gold at max level
    public List<int> maxLvlRwardDiamond = []; // 2+ entries: diamonds drawn from [0],[1) at max level
    [Link<LanguageConfig>] public int skillTips; // skill tip text
    [Sprite] public string backgroundTexture = ""; // sprite name in "data/atlas/ui_main.png"
    [Link<AudioConfig>] public int showAudioId; // sound when car is shown or chosen
    public bool lockBlack; // not read
    public int unlockCount; // trials that can be offered; reaching it wins the car
    public int rewardGoldRate; // gold multiplier at max level

    protected override void Columns(IColumns c)
    {
        c.Add(ref rank); c.Add(ref carType); c.Add(ref carGroup); c.Add(ref icon); c.Add(ref name); c.Add(ref carModelId);
        c.Add(ref hpPercent); c.Add(ref panModelId); c.Add(ref scale); c.Add(ref bubbleScale); c.Add(ref carPanOffset);
        c.Add(ref carSmokePos); c.Add(ref pickCenter); c.Add(ref pickSize); c.Add(ref colliderCenter); c.Add(ref colliderSize);
        c.Add(ref warningTime); c.Add(ref carHeight); c.Add(ref seatPivot); c.Add(ref centerPivot); c.Add(ref detectPos);
        c.Add(ref detectRadius); c.Add(ref pickPriority); c.Add(ref standPos); c.Add(ref fixPos); c.Add(ref burningPos);
        c.Add(ref checkPos); c.Add(ref mass); c.Add(ref eid); c.Add(ref immuBuffs); c.Add(ref audioId); c.Add(ref stopAudioId);
        c.Add(ref attackAnimDelay); c.Add(ref starUpgrade); c.Add(ref showId); c.Add(ref comboId); c.Add(ref pieceId);
        c.Add(ref pieceCount); c.Add(ref piecePrice); c.Add(ref expandRate); c.Add(ref nameColor); c.Add(ref bgColor);
        c.Add(ref propId); c.Add(ref unlockDesc); c.Add(ref desc); c.Add(ref maxLvlRwardGold); c.Add(ref maxLvlRwardDiamond);
        c.Add(ref skillTips); c.Add(ref backgroundTexture); c.Add(ref showAudioId); c.Add(ref lockBlack); c.Add(ref unlockCount);
        c.Add(ref rewardGoldRate);
    }

    public int StarCount { get; private set; }
    public int SeatCount => standPos.Count;
    public ECarType CarType => (ECarType)carType;

    public void FormateData() => StarCount = starUpgrade.Count;
}
