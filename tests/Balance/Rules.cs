/*
 * Checks the state of a running match and describes the first contradiction found, or gives null.
 * FindBroken goes through cars, soldiers and pets in that order, and leaves the attributes of each
 * living unit to FindDrift. It only reads the world, so it can be called between any two steps.
 */
using Game;

namespace Balance;

/// <summary>What holds in every match, whatever the numbers of the design are.</summary>
sealed class Rules(BattleEntity world)
{
    /// <summary>
    /// Ground leaves half a unit of tolerance below height 0. Rounding is relative for large
    /// values: 0.001 up to 1, but 0.5 for an expected 500.
    /// </summary>
    const float Ground = -0.5f, Rounding = 0.001f;

    /// <summary>
    /// Soldiers found in a seat during one check. It is kept only to be reused, so it must be
    /// emptied first, or every soldier would seem to sit twice at the second check.
    /// </summary>
    readonly HashSet<ulong> seated = [];

    /// <summary>The first rule that is broken at the moment.</summary>
    public string? FindBroken()
    {
        seated.Clear();
        foreach (var car in world.totalCarLst)
        {
            // Id 0 is an empty seat and may occur often. Seats of dead cars are checked as well.
            foreach (var seat in car.People)
                if (seat.PeoplEntityId != 0 && !seated.Add(seat.PeoplEntityId))
                    return $"soldier {seat.PeoplEntityId} sits in two seats, one of them in car {car.entityId}";
            if (!car.IsDead && FindDrift(car, typeof(ECarAttribute)) is { } drift) return drift;
        }
        foreach (var soldier in world.totalPlayerLst)
        {
            // Being in a car counts only while that car exists and lives; soldiers neither aboard
            // nor free to pick up may be below the ground.
            bool isAboard = soldier.runtime.isInCar && world.GetCarEntity(soldier.ownerId) is { IsDead: false };
            if ((soldier.CanPickUp || isAboard) && soldier.position.Y < Ground)
                return $"{soldier.SoldierConfig.SoldierType} {soldier.entityId} lives at a height of {soldier.position.Y:0.0}";
            if (!soldier.IsDead && FindDrift(soldier, typeof(EBattlePlayerAttribute)) is { } drift) return drift;
        }
        foreach (var pet in world.totalPetLst)
            if (!pet.IsDead && FindDrift(pet, typeof(EPetAttribute)) is { } drift) return drift;
        return null;
    }

    /// <summary>Apart from health, a value is its base and what the running buffs have added.</summary>
    static string? FindDrift(IBattleUnit unit, Type names)
    {
        var values = unit.attribute;
        // Begins at 2, so the first two entries are not compared.
        for (int i = 2; i < values.attributes.Count; i++)
        {
            // With a base of 100 and buffs that gave 20 and -5, 115 is expected, and a difference
            // up to 0.115 passes.
            float expected = values.baseAttributes[i];
            foreach (var buff in unit.buff?.running ?? [])
                if (buff is AttributeBuff change && change.config!.attrType == i) expected += change.Given;
            if (MathF.Abs(values.attributes[i] - expected) > Rounding * MathF.Max(1, MathF.Abs(expected)))
                return $"{unit.GetType().Name} {unit.Entity.entityId}: {Enum.GetName(names, i)} is {values.attributes[i]}, by its buffs {expected}";
        }
        return null;
    }
}
