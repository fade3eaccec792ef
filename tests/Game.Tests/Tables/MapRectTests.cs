/*
 * Checks with small numbers how MapRect moves positions inside its four limits, when it reports a
 * move, and what it does with the number of a side that does not exist.
 */
using System.Numerics;

namespace Game.Tests.Tables;

public class MapRectTests : GameTest
{
    [Fact]
    public void PositionsAreMovedInside()
    {
        var area = new MapRect(10, 10, 20, 20);
        Vector3 outside = new(12, 5, -30), border = new(10, 0, -20), near = new(9, 0, 0), inside = new(8, 0, 0), nowhere = new(float.NaN, 0, 0);
        // True means that the position was moved; standing exactly on the limit counts as inside,
        // and Y stays as it is.
        Assert.Equal((true, false), (area.Clamp(ref outside), area.Clamp(ref border)));
        Assert.Equal(
            (true, false, true),
            (area.ClampDistance(ref near, 2), area.ClampDistance(ref inside, 2), area.ClampDistance(ref nowhere, 2)));
        Assert.Equal((new Vector3(10, 5, -20), new(10, 0, -20), new(8, 0, 0), new(8, 0, 0)), (outside, border, near, inside));

        // Too narrow for the distance: everything ends at one of the two limits.
        Vector3 left = new(-1, 0, 0), right = new(3.5f, 0, 0);
        // Limits of 1 and a distance of 3 give a range from 2 to -2: -1 lies below 2 and becomes
        // 2, 3.5 lies above both and becomes -2.
        new MapRect(1, 1, 20, 20).ClampDistance(ref left, 3);
        new MapRect(1, 1, 20, 20).ClampDistance(ref right, 3);
        Assert.Equal((2, -2), (left.X, right.X));
    }

    [Fact]
    public void SidesAreNumbered()
    {
        var area = new MapRect(1.5f, 2, 3, 4);
        Assert.Equal("1.5-2-3-4", area.ToString());
        Assert.Equal([1.5f, 2, 3, 4, 0], Enumerable.Range(0, 5).Select(side => area[side]));
        // Writing to a side that does not exist logs an error and changes nothing, just as reading
        // side 4 gave 0.
        area[-1] = 9;
        area[3] = 9;
        Assert.Equal(new MapRect(1.5f, 2, 3, 9), area);
        Assert.Equal(["Invalid index 4", "Invalid index -1"], Errors);
        Assert.Equal([-Vector3.UnitX, Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ, Vector3.UnitZ], ((int[])[0, 1, 2, 3, -1]).Select(MapRect.GetNormal));
    }
}
