/*
 * Fills and changes the level stores of soldiers and cars: lists indexed from 0, and maps keyed by
 * number. Ensure or Reset has to size a list or map first, with new entries at level 1, because
 * list changes outside the range are dropped silently.
 */
using Google.Protobuf.Collections;

namespace Game;

/// <summary>The attribute and skill levels that soldiers and cars share.</summary>
static class AttributeLevels
{
    public static void Ensure(RepeatedField<int> levels, int count)
    {
        while (levels.Count < count) levels.Add(1);
    }

    public static void Reset(MapField<int, int> skills, int count)
    {
        skills.Clear();
        for (int i = 0; i < count; i++) skills[i] = 1;
    }

    public static void Increase(RepeatedField<int> levels, int index, int by)
    {
        if (index >= 0 && index < levels.Count) levels[index] += by;
    }

    public static void Set(RepeatedField<int> levels, int index, int level)
    {
        if (index >= 0 && index < levels.Count) levels[index] = level;
    }

    /// <summary>
    /// A missing key counts as 0, so increasing it by 2 stores 2; unlike the list version, this
    /// creates the entry.
    /// </summary>
    public static void Increase(MapField<int, int> values, int key, int by) => values[key] = Get(values, key) + by;

    public static int Get(MapField<int, int> values, int key) => values.TryGetValue(key, out int value) ? value : 0;
}
