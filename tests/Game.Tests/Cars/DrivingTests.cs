/*
 * Drives cars by their input alone and watches what the physics makes of it: crashes, wheels,
 * loose things and ground that breaks off. Each test starts its own match, sets the stick or
 * breaks the ground, ticks on, and then compares positions or rotations. Things that need a model
 * are waited for first. After the match has been frozen the tests go on with Runtime.Steps, to see
 * what still moves.
 */
using System.Numerics;
using Engine;

namespace Game.Tests.Cars;

public class DrivingTests : MatchTest
{
    /// <summary>
    /// Empty cars with wandering sticks push and crash for ten minutes: nobody gets stuck, leaves the ground or breaks, and it all ends the
    /// same way each time.
    /// </summary>
    [Fact]
    public void CarsCrashForTenMinutesAndAlwaysInTheSameWay()
    {
        var first = Drive();
        Runtime.Reset();
        // Compared without tolerance, so the slightest difference between the two runs fails. The
        // reset keeps the first run from reaching into the second.
        Assert.Equal(first, Drive());

        Vector3[] Drive()
        {
            Start();
            // A fixed seed gives both runs the same sticks.
            var random = new Random(7);
            var types = Enum.GetValues<ECarType>();
            // Four columns and three rows, 6 units apart: x runs from -9 to 9 and z from -6 to 6.
            // Car 5, for example, stands at (-3, 0, 0) and is turned by 150.
            var cars = Enumerable.Range(0, 12).Select(i => AddCar(types[i % 10], new(i % 4 * 6 - 9, 0, i / 4 * 6 - 6), i * 30)).ToArray();
            var (anchors, held) = (cars.Select(car => car.position).ToArray(), new int[cars.Length]);
            for (int tick = 0; tick < 10 * 60 * 60; tick++)
            {
                for (int i = 0; i < cars.Length; i++)
                {
                    var (car, at) = (cars[i], cars[i].position);
                    // On average a car gets a new direction every 90 ticks, or 1.5 seconds, and in
                    // one case out of eight the stick is let go.
                    if (random.Next(90) == 0)
                    {
                        var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
                        (car.input.touched, car.input.moveDir) = (random.Next(8) > 0, new(sin, cos));
                    }
                    Assert.True(float.IsFinite(at.X + at.Z) && MathF.Abs(at.Y) < 0.01f && World.IsInSide(at, -0.5f), $"car {i} is at {at} in tick {tick}");
                    // The anchor is where the car last got more than 1 unit away from its former
                    // anchor. Only ticks with the stick held count as stuck, and 20 * 60 of them
                    // are 20 seconds.
                    if ((at - anchors[i]).LengthSquared() > 1) (anchors[i], held[i]) = (at, 0);
                    else if (car.input.touched && ++held[i] > 20 * 60) Assert.Fail($"car {i} has been stuck at {at} since 20 s in tick {tick}");
                }
                Tick();
            }
            return [.. cars.Select(car => car.position)];
        }
    }

    /// <summary>The match ends in full speed, and the camera comes close.</summary>
    [Fact]
    public void TheWheelsOfAWinnerStandStill()
    {
        Start("cars/normal_1");
        var car = AddCar(ECarType.Normal);
        TickUntil(() => car.curCarModel != null);
        var wheel = car.curCarModel!.FindDeep("wheel_fl")!;
        (car.input.touched, car.input.moveDir) = (true, Vector2.UnitY);
        Tick(60);
        Assert.True(Turns());
        World.WinFreeze();
        Runtime.Steps(30);
        Assert.False(Turns());

        bool Turns()
        {
            var before = wheel.LocalRotation;
            Runtime.Steps(7);
            // The dot product is the cosine of half the angle turned, so below 0.99 means more
            // than about 16 degrees. The absolute value is needed because a quaternion and its
            // negative are the same rotation.
            return MathF.Abs(Quaternion.Dot(before, wheel.LocalRotation)) < 0.99f;
        }
    }

    /// <summary>Loose things lie on the ground until somebody rams them, or the ground below them breaks off.</summary>
    [Fact]
    public void CarsPushLooseThingsAbout()
    {
        Start(hasGround: true, "props/crate");
        // One crate lies in the car's way, the other at x = 10, beyond the cut that is made at 8
        // later on.
        ItemEntity[] crates = [AddItem("crate", new(0, 0, 5), isLoose: true), AddItem("crate", new(10, 0, 0), isLoose: true)];
        TickUntil(() => crates.All(crate => crate.RenderObject != null));
        World.SetItemUseGravity(true);
        Tick(120);
        Assert.All(crates, crate => Assert.InRange(crate.position.Y, -0.1f, 0.1f));

        var car = AddCar(ECarType.Normal);
        (car.input.touched, car.input.moveDir) = (true, Vector2.UnitY);
        Tick(90);
        // The car has passed the crate's first place and the crate is still ahead, so it was
        // pushed and not driven through.
        Assert.True(crates[0].position.Z > car.position.Z && car.position.Z > 5);
        Global.MapObjectManager.SplitGround(Vector3.UnitX, 8);
        Tick(90);
        Assert.True(crates[0].position.Y > -0.3f && crates[1].position.Y < -2, $"{crates[0].position} {crates[1].position}");
    }

    [Fact]
    public void RocksAndTreesFallWithTheirGround()
    {
        Start(hasGround: false, "props/crate");
        LetGroundBreak(cuts: 1);
        ItemEntity[] rocks = [.. new[] { Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ }.Select(side => AddItem("crate", side * 35))];
        TickUntil(() => rocks.All(rock => rock.RenderObject != null));
        World.runtime.isRunLogic = true;
        Tick(180);
        // Any one of the four sides may break off. Sorting puts false before true, so the test
        // needs one fallen rock and not a certain one.
        Assert.Equal([false, false, false, true], rocks.Select(rock => rock.RenderObject!.Object.Position.Y < -2).Order());
    }
}
