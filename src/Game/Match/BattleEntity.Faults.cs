using Engine;

namespace Game;

// One unit that fails must not stop the others: its step is left out, and after a second of failures it leaves the match.
partial class BattleEntity
{
    /// <summary>Seconds; a unit that worked in between starts over.</summary>
    const float LongestFailing = 1, WorksAgain = 0.2f;

    readonly Dictionary<object, (float Since, float Last)> failing = [];

    /// <summary>True when the unit, or the buff, has failed for so long that it has to go.</summary>
    internal bool FailsForGood(object unit, Exception fault)
    {
        float now = _runtime.time;
        if (!failing.TryGetValue(unit, out var spell) || now - spell.Last > WorksAgain)
        {
            Guard.Report(unit, fault); // once, not in every step
            spell.Since = now;
        }
        failing[unit] = (spell.Since, now);
        if (now - spell.Since < LongestFailing) return false;
        failing.Remove(unit);
        Log.Error($"{unit} {(unit as BaseEntity)?.entityId} has failed for {LongestFailing} s and leaves the match");
        return true;
    }

    internal void OnFault(BaseEntity unit, Exception fault)
    {
        if (!FailsForGood(unit, fault)) return;
        // It may fail in going, too: then the rest of it is taken away by force.
        switch (unit)
        {
            case CarEntity car:
                car.SetKiller(0);
                Guard.Call(car, static car => car.OnDead());
                Guard.Call(car, static car => car.OnDisappear());
                RemoveCarEntity(car);
                break;
            case BattlePlayerEntity soldier:
                Guard.Call(soldier, soldier => GetCarEntity(soldier.ownerId)?.OnPeopleDead(this, soldier));
                Guard.Call(soldier, static soldier => soldier.OnDisappear());
                RemovePlayerEntity(soldier);
                break;
            case PetEntity pet:
                Guard.Call(pet, static pet => pet.OnDisappear());
                RemovePetEntity(pet);
                break;
            case BulletItemEntity bullet:
                Guard.Call(bullet, static bullet => bullet.OnDisappear());
                _bulletEntities.Remove(bullet.entityId); // not for the next shot
                break;
        }
        if (unit.RenderObject is { IsDestroyed: false } view) view.Object.Destroy();
    }
}
