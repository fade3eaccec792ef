/*
 * Tests collisions, triggers, ray and sphere queries and falling bodies in small worlds built from
 * boxes. Thing makes a box and Car a sliding body from it, while Ear writes down the contact and
 * trigger hooks it receives so that tests can compare or count them. Changes to positions, layers
 * and velocities take effect when Runtime steps, so the tests set up, step and then look. Sixty
 * steps make one second.
 */
using System.Numerics;

namespace Engine.Tests.Physics;

public class PhysicsTests : EngineTest
{
    /// <summary>
    /// Logs each hook as a verb and the other object's name: touch and leave for solid contacts,
    /// in, stay and out for triggers. Tests compare these strings exactly, so a changed word breaks
    /// them.
    /// </summary>
    sealed class Ear : Component
    {
        public readonly List<string> Heard = [];
        protected internal override void CollisionEntered(in Contact contact) => Heard.Add("touch " + contact.Other.Object.Name);
        protected internal override void CollisionExited(in Contact contact) => Heard.Add("leave " + contact.Other.Object.Name);
        protected internal override void TriggerEntered(Collider other) => Heard.Add("in " + other.Object.Name);
        protected internal override void TriggerStayed(Collider other) => Heard.Add("stay " + other.Object.Name);
        protected internal override void TriggerExited(Collider other) => Heard.Add("out " + other.Object.Name);
        public int Count(string what) => Heard.Count(h => h == what);
    }

    static SceneObject Thing(string name, Vector3 at, Vector3 size, bool trigger = false, int layer = 0)
    {
        var o = new SceneObject(name) { LocalPosition = at, Layer = layer };
        var box = o.AddComponent<BoxCollider>();
        (box.Size, box.IsTrigger) = (size, trigger);
        return o;
    }

    /// <summary>
    /// Without gravity and with height and rotation frozen, a car can only slide in the x-z plane,
    /// so its movement comes from its velocity and from contacts alone.
    /// </summary>
    static Body Car(string name, Vector3 at, float mass)
    {
        var body = Thing(name, at, new(2, 1.5f, 3.5f)).AddComponent<Body>();
        (body.Mass, body.UsesGravity, body.FreezeY, body.FreezesRotation, body.Continuous) = (mass, false, true, true, true);
        return body;
    }

    [Fact]
    public void AHeavyCarShovesALightOneFurther()
    {
        // Resets the world first, so that both runs start alike and no car of the first gets in
        // the way of the second.
        float Shoved(float mass)
        {
            Runtime.Reset();
            var rammer = Car("rammer", new(0, 0, -4), 1000);
            var other = Car("other", Vector3.Zero, mass);
            rammer.Velocity = new(0, 0, 10);
            Runtime.Steps(60);
            Assert.Equal(0, other.Object.Position.Y);
            return other.Object.Position.Z;
        }
        float light = Shoved(250), heavy = Shoved(4000);
        // The second condition keeps the first from passing just because the heavy car did not
        // move at all.
        Assert.True(light > 2 * heavy && heavy > 0.2f, $"light {light}, heavy {heavy}");
    }

    [Fact]
    public void OverlappingCarsThatCodeMovesArePushedApart()
    {
        var a = Car("a", new(0, 0, 0), 1000);
        // The cars are 2 wide and stand 0.8 apart, so they overlap by 1.2. They have no velocity;
        // only the solving of their contact can separate them.
        var b = Car("b", new(0.8f, 0, 0), 1000);
        Runtime.Steps(60);
        Assert.True(b.Object.Position.X - a.Object.Position.X > 1.9f, $"{a.Object.Position} {b.Object.Position}");
    }

    [Fact]
    public void ACarDrivesThroughTheGapThatASmashedWallLeaves()
    {
        float Reached(Action<SceneObject> happens)
        {
            Runtime.Reset();
            var wall = Thing("wall", new(0, 0, 6), new(4, 4, 1));
            var car = Car("car", Vector3.Zero, 1000);
            // The wall stands for one step before it is changed, so what is tested is the removal
            // of a wall the simulation has already stepped with.
            Runtime.Step();
            happens(wall);
            car.Velocity = new(0, 0, 10);
            Runtime.Steps(60);
            return car.Object.Position.Z;
        }
        // The wall's front is at z 5.5 and the car reaches 1.75 ahead of its centre, so it stops
        // near 3.75. With the way free it covers 10 units in a second.
        Assert.InRange(Reached(static _ => { }), 3, 4);
        Assert.InRange(Reached(static wall => wall.SetActive(false)), 9, 11);
        Assert.InRange(Reached(static wall => wall.Destroy()), 9, 11);
    }

    /// <summary>Bullets jump farther in a step than what they hit is wide.</summary>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 1)]
    public void ATailTouchesWhatWasJumpedOver(bool hasTail, int touches)
    {
        Thing("plane", new(0, 0, 2), new(0.5f));
        var bullet = Thing("bullet", Vector3.Zero, new(0.2f), trigger: true);
        var ears = bullet.AddComponent<Ear>();
        Runtime.Step();
        // The plane covers z 1.75..2.25 and the bullet lands at 3.9..4.1. A tail of -4 reaches
        // back to where it started and so passes through the plane.
        if (hasTail) bullet.GetComponent<BoxCollider>()!.Tail = new(0, 0, -4);
        bullet.Position = new(0, 0, 4);
        Runtime.Step();
        Assert.Equal(touches, ears.Count("in plane"));
    }

    [Fact]
    public void ATriggerTellsOnceOfEnteringAndLeavingAndEachStepOfStaying()
    {
        var rim = Thing("rim", Vector3.Zero, new(4), trigger: true, layer: 18);
        var ear = rim.AddComponent<Ear>();
        var soldier = Thing("soldier", new(1, 0, 0), new(1), layer: 13);
        soldier.AddComponent<Body>().FreezeAll();
        Runtime.Steps(10);
        Assert.Equal(1, ear.Count("in soldier"));
        // Both 9 and 10 pass, as the step of entering may or may not count as one of staying.
        Assert.InRange(ear.Count("stay soldier"), 9, 10);
        soldier.Position = new(20, 0, 0);
        Runtime.Steps(3);
        Assert.Equal(1, ear.Count("out soldier"));

        ear.Heard.Clear();
        soldier.Position = Vector3.Zero;
        Runtime.Step();
        // A change of layer while inside must end the overlap just as moving away does, with a
        // single exit and at most the one stay of the step before.
        soldier.Layer = 31;
        Runtime.Steps(5);
        Assert.True(ear.Count("stay soldier") <= 1);
        Assert.Equal(1, ear.Count("out soldier"));
    }

    /// <summary>Whoever is told first wins: that must not depend on who came first or on the library's memory.</summary>
    [Fact]
    public void ATriggerTellsOfThoseInsideInTheOrderOfTheirAge()
    {
        var ear = Thing("rim", Vector3.Zero, new(4), trigger: true, layer: 18).AddComponent<Ear>();
        // ToArray makes the objects once. The lazy query would create new ones each time it is
        // enumerated, and it is gone through twice below.
        var things = new[] { "old", "young" }.Select(name => Thing(name, new(20, 0, 0), new(1), layer: 13)).ToArray();
        foreach (var thing in things) thing.AddComponent<Body>().FreezeAll();
        // The younger one enters first, two steps ahead, so order of entry and order of age differ
        // and only age gives the expected list.
        foreach (var thing in things.Reverse())
        {
            thing.Position = new(1, 0, 0);
            Runtime.Steps(2);
        }
        ear.Heard.Clear();
        Runtime.Step();
        Assert.Equal(["stay old", "stay young"], ear.Heard);
    }

    [Fact]
    public void ASoldierMovedByCodeHearsOfAnObstacle()
    {
        Thing("crate", new(0, 0, 3), new(1), layer: 10);
        var soldier = Thing("soldier", Vector3.Zero, new(1), layer: 13);
        soldier.AddComponent<Body>().FreezeAll();
        var ear = soldier.AddComponent<Ear>();
        // The soldier moves 6 units in steps of 0.1, right through the crate at z 2.5..3.5. Though
        // the overlap lasts many steps, one touch and one leave are expected.
        for (int i = 0; i < 60; i++)
        {
            soldier.Position += new Vector3(0, 0, 0.1f);
            Runtime.Step();
        }
        Runtime.Steps(10);
        Assert.Equal(["touch crate", "leave crate"], ear.Heard);
    }

    [Fact]
    public void RaysAndBallsFindTheNearestThingOfTheirLayers()
    {
        Thing("near", new(0, 0, 5), new(2), layer: 10);
        Thing("far", new(0, 0, 9), new(2), layer: 12).AddComponent<Body>().FreezeAll();
        // The name is qualified because a plain Physics would mean this test's own namespace here.
        // ~0u lets the ray see all layers.
        Assert.True(Engine.Physics.Raycast(new(Vector3.Zero, Vector3.UnitZ), 30, ~0u, out var hit));
        Assert.Equal("near", hit.Object.Name);
        // The box is 2 deep around z 5, so its front face lies at 4 and its normal points back at
        // the ray.
        Assert.Equal(4, hit.Distance, 3);
        Assert.Equal(-Vector3.UnitZ, hit.Normal);
        // With only the bit of layer 12 set, the ray ignores the nearer box on layer 10.
        Assert.True(Engine.Physics.Raycast(new(Vector3.Zero, Vector3.UnitZ), 30, 1u << 12, out hit));
        Assert.Equal("far", hit.Object.Name);
        Assert.NotNull(hit.Body);
        // At x 1.5 the ray passes the boxes, which end at x 1; a ball of radius 1 reaches in to
        // 0.5 and hits.
        Assert.False(Engine.Physics.Raycast(new(new(1.5f, 0, 0), Vector3.UnitZ), 30, ~0u, out _));
        Assert.True(Engine.Physics.SphereCast(new(1.5f, 0, 0), 1, Vector3.UnitZ, 30, ~0u, out hit));
        Assert.Equal("near", hit.Object.Name);
    }

    [Fact]
    public void LoosePropsFallAndRestOnTheGround()
    {
        Thing("ground", new(0, -0.5f, 0), new(80, 1, 80), layer: 8);
        var crates = new List<SceneObject>();
        // The crates start 1.2 apart, each 0.1 further to the side, so they drop a little and land
        // on one another off centre.
        for (int i = 0; i < 5; i++)
        {
            var crate = Thing("crate", new(0.1f * i, 1 + i * 1.2f, 0), new(1), layer: 15);
            crate.AddComponent<Body>().Continuous = true;
            crates.Add(crate);
        }
        Runtime.Steps(400);
        Assert.All(crates, c => Assert.InRange(c.Position.Y, 0.4f, 5f));
        // The ground's top is at y 0, so the lowest crate rests with its centre near 0.5. A full
        // stack of five would have its highest centre near 4.5, below the limit of 5.
        Assert.InRange(crates[0].Position.Y, 0.4f, 0.6f);
    }
}
