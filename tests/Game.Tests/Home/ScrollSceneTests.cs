/*
 * Checks that a strip of cells of different lengths goes on endlessly, by moving the viewer
 * towards negative Z and comparing the cells' places.
 */
using Engine;

namespace Game.Tests.Home;

public class ScrollSceneTests : GameTest
{
    [Fact]
    public void WhatWasPassedComesAgainAtTheFarEnd()
    {
        var strip = new SceneObject("strip");
        var cells = new float[] { 10, 20, 30 }.Select((length, i) =>
        {
            var cell = new SceneObject("Scene" + (i + 1), strip);
            new SceneObject("Plane", cell).LocalScale = new(1, 1, length);
            return cell;
        }).ToList();
        var scroll = strip.AddComponent<ScrollScene>();
        float[] Places() => [.. cells.Select(cell => cell.LocalPosition.Z)];
        Assert.Equal([0, -15, 0], Places());

        scroll.UpdatePosition(new(0, 0, -14));
        Assert.Equal([0, -15, 0], Places());
        scroll.UpdatePosition(new(0, 0, -16));
        // Passing the second centre at -15 lays the third behind it: -15 - 10 - 15 = -40.
        Assert.Equal([0, -15, -40], Places());
        scroll.UpdatePosition(new(0, 0, -41));
        Assert.Equal([-60, -15, -40], Places());
        Assert.Equal([true, false, true], cells.Select(cell => cell.ActiveSelf));
    }
}
