using System.Numerics;
using Engine;

namespace Game;

/// <summary>One shooting pattern of a soldier: volleys of bullets, spread by angles or aimed.</summary>
public sealed class AttackActionData(int shooterId, Action<ulong, BattleEntity, FlyItemEntity>? onArrowArrived)
{
    /// <summary>Bullets for a car land behind it, by this share of its height: so they come down through its body.</summary>
    const float BehindBody = 0.65f;
    /// <summary>Who stands higher than the arc would rise shoots over the target, by this share of his height above it.</summary>
    const float Over = 0.75f;
    static readonly Vector3 axis = -Vector3.UnitX;

    float delay, angleOffset;
    int shootTime;

    public ShooterConfigItem? Config { get; } = Global.ConfigManager.shooterConfig.GetItem(shooterId);
    public bool ShootFinished { get; private set; }

    public void Reset()
    {
        if (Config == null)
        {
            ShootFinished = true;
            return;
        }
        (delay, shootTime, angleOffset) = (Config.initDelay, Config.shootTime, Config.beginAngle);
        ShootFinished = false;
    }

    public void Stop() => ShootFinished = true;

    public void Update(BattleEntity world, BattlePlayerEntity? sender, ulong target)
    {
        if (Advance(world, sender)) Shoot(world, sender!, target);
        End(sender);
    }

    public void Update(BattleEntity world, BattlePlayerEntity? sender, Vector3 targetPos)
    {
        if (Advance(world, sender)) Shoot(world, sender!, targetPos);
        End(sender);
    }

    // True when the next volley is due.
    bool Advance(BattleEntity world, BattlePlayerEntity? sender)
    {
        if (sender == null || ShootFinished || Config == null) return false;
        delay += world.runtime.deltaTime * AttributeSystem.GetAttribute(sender, (int)EBattlePlayerAttribute.ActionSpeed);
        if (delay > 0) angleOffset += Config.angleSpeed;
        if (delay <= Config.shootDelay || shootTime <= 0) return false;
        delay = 0;
        return true;
    }

    void End(BattlePlayerEntity? sender) { if (sender != null && shootTime <= 0) ShootFinished = true; }

    static float Draw(List<float> range) => range switch { [] => 1, [var only] => only, [var least, var most, ..] => GameRandom.Range(least, most) };
    static Vector3 Turn(Vector3 way, float angle) => Vector3.Transform(way, MathExtra.AngleAxis(angle, Vector3.UnitY));
    // Rows with a radius or speed of 0 are refused by the builder; a damaged table must still not divide by it.
    static float Safe(float value) => value > 0 ? value : 1;

    /// <summary>The way from the soldier to where an unspread bullet lands, and how far of the full range it is.</summary>
    Vector3 Spread(Vector3 toTarget, bool limitRange, out float range)
    {
        var row = Config!;
        float drawn = Draw(row.endRange), radius = Safe(row.flyRadius);
        range = 1;
        if (row.LockTargetPos && (row.IsToTarget || limitRange))
        {
            range = toTarget.Length() / radius;
            if (limitRange) range = MathF.Min(range, 1);
        }
        if (row.IsToTarget) return row.LockTargetPos ? toTarget * drawn : toTarget.Normalized() * radius * drawn;
        if (!row.LockTargetPos) return Turn(axis * radius * drawn, angleOffset);
        float angle = MathExtra.SignedAngle(axis, toTarget, Vector3.UnitY);
        return Turn(axis * radius * drawn * range, angle + angleOffset);
    }

    public void Shoot(BattleEntity world, BattlePlayerEntity sender, ulong targetId)
    {
        shootTime--;
        if (world.GetTargetEntity(targetId) is not { } target) return;
        var row = Config!;
        var way = target.Entity.position - sender.position;
        var spread = Spread(row is { IsToTarget: true, LockTargetPos: false } ? way : way.Flat(), true, out float range);
        float height = target is CarEntity car ? car.CarHeight : 0;
        var lead = target.Entity.move.MoveDir.Flat().Normalized() * target.Entity.move.MoveDelta.Length(); // as far as it comes in a tick
        for (int i = 0; i < row.shootCount; i++)
        {
            var from = sender.AttackPosition;
            var turned = Turn(spread, row.angleOffset + row.angleAdd * i);
            var end = new Vector3(from.X + turned.X, 0, from.Z + turned.Z);
            float arc = height - from.Y + range * row.flyHight;
            if (arc < 0) arc = height + (from.Y - height) * Over;
            if (height > 0) end += (end - from).Flat().Normalized() * height * BehindBody;
            end += lead * (row.inertiaParam.Count > 1 ? Draw(row.inertiaParam) : 0);
            Fire(world, sender, from, end, range, arc, target.Entity.entityId);
        }
    }

    public void Shoot(BattleEntity world, BattlePlayerEntity sender, Vector3 targetPos)
    {
        shootTime--;
        var row = Config!;
        var spread = Spread(targetPos - sender.position, false, out float range);
        for (int i = 0; i < row.shootCount; i++)
        {
            var from = sender.AttackPosition;
            var end = sender.position + Turn(spread, row.angleOffset + row.angleAdd * i);
            Fire(world, sender, from, end, range, from.Y + range * row.flyHight, sender.ai.target);
        }
    }

    void Fire(BattleEntity world, BattlePlayerEntity sender, Vector3 from, Vector3 end, float range, float arc, ulong target)
    {
        var row = Config!;
        float spin = row.selfRotate ? Draw(row.rotateAngle) : 0;
        int points = (int)(range * Math.Clamp(row.flySpeed - AttributeSystem.GetAttribute(sender, (int)EBattlePlayerAttribute.BulletSpeedRate), 2, 100));
        var bullet = world.CreateBulletEntity(row.weaponId, sender.GetDamage(), from, end, row.weaponScale, points, arc,
            row.selfRotate, row.rotateAxis, spin / Safe(row.flySpeed), target, sender.ownerId, onArrowArrived);
        bullet?.AppendAttackState(sender.GetAttackBuffs());
    }
}
