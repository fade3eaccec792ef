/*
 * Keeps two tallies for each prop id: AddProp raises both, while UseProp lowers only the held one,
 * so spending leaves the lifetime tally as it was.
 */
using Google.Protobuf.Collections;

namespace Game;

/// <summary>The player's props: how many he holds and how many he ever gained.</summary>
public sealed partial class PackageInfo
{
    public void AddProp(int id, int count)
    {
        AttributeLevels.Increase(TotalCounts, id, count);
        AttributeLevels.Increase(Counts, id, count);
    }

    public bool UseProp(int id, int count)
    {
        // An id without an entry is refused, even for a count of zero.
        if (!Counts.TryGetValue(id, out int held) || held < count) return false;
        Counts[id] = held - count;
        return true;
    }

    public int GetPropCount(int id) => AttributeLevels.Get(Counts, id);
    public int GetPropTotalCount(int id) => AttributeLevels.Get(TotalCounts, id);
    public int GetPropCountByType(int type) => Sum(Counts, type);
    public int GetPropTotalCountByType(int type) => Sum(TotalCounts, type);

    static int Sum(MapField<int, int> counts, int type)
    {
        int sum = 0;
        // An id that has no row in the prop table adds to no type's sum.
        foreach (var (id, count) in counts)
            if (Global.ConfigManager.propConfig.GetItem(id)?.propType == type) sum += count;
        return sum;
    }
}
