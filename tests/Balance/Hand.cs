using System.Numerics;
using Engine;
using Game;

namespace Balance;

/// <summary>How somebody plays, in matches and at home.</summary>
public enum Habit
{
    /// <summary>Drives in circles, picks up soldiers, saves his breaks for good matches.</summary>
    Careful,
    /// <summary>Hunts the weak, flees and mends himself, and takes every advantage.</summary>
    Skilled,
    /// <summary>Taps what shines, at once.</summary>
    Shiny,
    /// <summary>Never touches the car.</summary>
    Idle,
    /// <summary>Stands still, and only leaves ground that is about to fall.</summary>
    Dodger,
    /// <summary>Drives off the edge at once.</summary>
    Quitter,
}

/// <summary>Drives the player's car.</summary>
public static class Hand
{
    public static void Steer(Habit habit, BattleEntity world, CarEntity own)
    {
        switch (habit)
        {
            case Habit.Idle: break;
            case Habit.Dodger:
                if (!world.IsInSide(own.position, 1) || world.IsInSlicingArea(own.position)) Go(own, -own.position);
                else own.input.touched = false;
                break;
            case Habit.Quitter: Go(own, own.position.Flat() + new Vector3(0.01f, 0, 0)); break;
            case Habit.Skilled: Hunt(world, own); break;
            default: Match.Drive(world, own); break;
        }
    }

    static void Go(CarEntity own, Vector3 way) => (own.input.touched, own.input.moveDir) = (true, new Vector2(way.X, way.Z).Normalized());

    static void Hunt(BattleEntity world, CarEntity own)
    {
        if (!world.IsInSide(own.position, 5) || world.IsInSlicingArea(own.position))
        {
            Go(own, -own.position);
            return;
        }
        CarEntity? prey = null;
        float nearest = float.MaxValue, best = float.MaxValue;
        foreach (var car in world.totalCarLst)
        {
            if (car == own || car.IsDead) continue;
            float distance = (car.position - own.position).Flat().Length(), worth = distance + 15 * car.HpPercent;
            nearest = MathF.Min(nearest, distance);
            if (worth < best) (best, prey) = (worth, car);
        }
        if (prey == null) return;
        var to = (prey.position - own.position).Flat();
        if (own.HpPercent < 0.55f)
        {
            if (nearest > 13) own.input.touched = false; // the crew mends the car
            else Go(own, -to.Normalized() - own.position.Flat() * 0.04f);
            return;
        }
        if (own.HaveEmptySeat)
        {
            var free = world.totalPlayerLst.Where(soldier => soldier.CanPickUp && world.IsInSide(soldier.position, 4))
                .MinBy(soldier => (soldier.position - own.position).Flat().LengthSquared());
            if (free != null && (free.position - own.position).Flat().Length() < 16)
            {
                Go(own, free.position - own.position);
                return;
            }
        }
        float gap = to.Length() - 6;
        Go(own, Vector3.Cross(to, Vector3.UnitY).Normalized() + to.Normalized() * Math.Clamp(gap, -1, 3) - own.position.Flat() * 0.02f);
    }
}
