using System.Numerics;
using Engine;

namespace Game;

public sealed class WeaponConfig(string path = "data/configs/weaponconfig.bytes") : Table<WeaponConfigItem>(path)
{
    public override void Handler() => dataLst.ForEach(row => row.FormateData());
}

public sealed class WeaponConfigItem : ConfigItem
{
    // id: weapon id
    public int bulletType; // damage kind 1–5 clamped by GlobalConfig 2001–2014; 0 none
    public string name = ""; // not read
    [Link<AudioConfig>] public int hittedAudioIds; // one sound id: hit sound; 0 none
    [Link<EffectConfig>] public int hittedEffectIds; // one effect id: bullet hits or disappears
    public bool effectFollowTarget; // hit effect attached to hit target's model
    public List<int> damageTargetType = []; // EDamageTargetType values damaged: 1 People, 2 Car, 3 Pet, 4 Bullet
    public float hp; // bullet hit points
    public bool canDestroy; // bullet can be targeted and shot down
    [Link<ModelConfig>] public int modelId; // weapon or bullet model
    public List<float> rotation = []; // exactly 3 Euler degrees in hand; otherwise identity
    public float weaponScale; // weapon model scale
    public float vibrateTime; // seconds of vibration when hitting player's car; 0 none
    public int vibrateType; // EVibrateType 1 light, 2 medium, 3 heavy; 0 none

    protected override void Columns(IColumns c)
    {
        c.Add(ref bulletType); c.Add(ref name); c.Add(ref hittedAudioIds); c.Add(ref hittedEffectIds);
        c.Add(ref effectFollowTarget); c.Add(ref damageTargetType); c.Add(ref hp); c.Add(ref canDestroy); c.Add(ref modelId);
        c.Add(ref rotation); c.Add(ref weaponScale); c.Add(ref vibrateTime); c.Add(ref vibrateType);
    }

    readonly HashSet<EDamageTargetType> damageTargetTypes = [];
    Quaternion? turned;

    public bool CanMakeDamage(EDamageTargetType targetType) => damageTargetTypes.Contains(targetType);

    /// <summary>How the model sits on the hand; no rotation unless the row gives three angles.</summary>
    public Quaternion localRotation => turned ??= rotation.Count == 3 ? MathExtra.Euler(rotation[0], rotation[1], rotation[2]) : Quaternion.Identity;

    public void FormateData()
    {
        foreach (int type in damageTargetType) damageTargetTypes.Add((EDamageTargetType)type);
    }
}
