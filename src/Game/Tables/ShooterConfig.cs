using System.Numerics;
using Engine;

namespace Game;

public sealed class ShooterConfig(string path = "data/configs/shooterconfig.bytes") : Table<ShooterConfigItem>(path)
{
    public override void Handler() => dataLst.ForEach(row => row.FormateData());
}

public sealed class ShooterConfigItem : ConfigItem
{
    // id: shooting pattern id
    public int toTarget; // 1: bullets fly at target; else volley laid out by angles
    public int lockTargetPos; // 1: end exactly at target / start from target direction
    public float shootDelay; // seconds between volleys (delay grows by dt × ActionSpeed)
    public float beginAngle; // sweep angle at pattern start, degrees
    public float initDelay; // delay at start; negative waits longer before first volley
    public float angleSpeed; // added to sweep angle every frame while delay positive
    public int shootTime; // number of volleys
    public int shootCount; // bullets per volley
    public float angleOffset; // angle of first bullet, degrees
    public float angleAdd; // angle step between bullets, degrees
    [Positive] public float flySpeed; // flight speed minus BulletSpeedRate, kept within 2 to 100
    public float flyHight; // arc height above attack point
    [Positive] public float flyRadius; // distance of end point from shooter
    [Bounds] public List<float> endRange = []; // [min,max] random factor on that distance
    public Vector3 targetPosOffset; // not read
    public List<float> inertiaParam = []; // [min,max] random factor on how far a moving target is led
    public bool selfRotate; // bullets spin in flight
    public Vector3 rotateAxis; // spin axis
    [Bounds] public List<float> rotateAngle = []; // [min,max] random spin angle
    [Link<WeaponConfig>] public int weaponId; // weapon row of the bullets
    public float weaponScale; // bullet scale
    public List<int> trailColor = []; // r, g, b; derived colour not read by game

    protected override void Columns(IColumns c)
    {
        c.Add(ref toTarget); c.Add(ref lockTargetPos); c.Add(ref shootDelay); c.Add(ref beginAngle); c.Add(ref initDelay);
        c.Add(ref angleSpeed); c.Add(ref shootTime); c.Add(ref shootCount); c.Add(ref angleOffset); c.Add(ref angleAdd);
        c.Add(ref flySpeed); c.Add(ref flyHight); c.Add(ref flyRadius); c.Add(ref endRange); c.Add(ref targetPosOffset);
        c.Add(ref inertiaParam); c.Add(ref selfRotate); c.Add(ref rotateAxis); c.Add(ref rotateAngle); c.Add(ref weaponId);
        c.Add(ref weaponScale); c.Add(ref trailColor);
    }

    public Color TrailColor { get; private set; } = Color.White;
    public bool IsToTarget => toTarget == 1;
    public bool LockTargetPos => lockTargetPos == 1;

    public void FormateData() => TrailColor = trailColor.Count == 3 ? new(trailColor[0], trailColor[1], trailColor[2]) : Color.White;
}
