using System.Numerics;
using Engine;

namespace Game.Tests.Cars;

public class DrivingTests : MatchTest
{
    /// <summary>Empty cars with wandering sticks push and crash for ten minutes: nobody gets stuck, leaves the ground or breaks, and it all ends the same way each time.</summary>
    [Fact]
    public void CarsCrashForTenMinutesAndAlwaysInTheSameWay()
    {
        var first = Drive();
        Runtime.Reset();
        Assert.Equal(first, Drive());

        Vector3[] Drive()
        {
            Start();
            var random = new Random(7);
            var types = Enum.GetValues<ECarType>();
            var cars = Enumerable.Range(0, 12).Select(i => AddCar(types[i % 10], new(i % 4 * 6 - 9, 0, i / 4 * 6 - 6), i * 30)).ToArray();
            var (anchors, held) = (cars.Select(car => car.position).ToArray(), new int[cars.Length]);
            for (int tick = 0; tick < 10 * 60 * 60; tick++)
            {
                for (int i = 0; i < cars.Length; i++)
                {
                    var (car, at) = (cars[i], cars[i].position);
                    if (random.Next(90) == 0)
                    {
                        var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
                        (car.input.touched, car.input.moveDir) = (random.Next(8) > 0, new(sin, cos));
                    }
                    Assert.True(float.IsFinite(at.X + at.Z) && MathF.Abs(at.Y) < 0.01f && World.IsInSide(at, -0.5f), $"car {i} is at {at} in tick {tick}");
                    if ((at - anchors[i]).LengthSquared() > 1) (anchors[i], held[i]) = (at, 0);
                    else if (car.input.touched && ++held[i] > 20 * 60) Assert.Fail($"car {i} has been stuck at {at} since 20 s in tick {tick}");
                }
                Tick();
            }
            return [.. cars.Select(car => car.position)];
        }
    }
}
