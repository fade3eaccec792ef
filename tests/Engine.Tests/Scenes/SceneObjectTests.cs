/*
 * Tests the life of scene objects and their components: the order of hooks, copying through a
 * prefab, placement under parents and creation in large numbers. Diary notes each hook in a static
 * list shared by its instances, and Read hands out the entries and empties the list. Each
 * comparison therefore covers just what happened since the previous Read or Clear. Tests that use
 * the diary clear it first, since entries outlive the test that made them.
 */
using System.Numerics;

namespace Engine.Tests.Scenes;

public class SceneObjectTests : EngineTest
{
    sealed class Diary : Component
    {
        public static readonly List<string> Pages = [];
        public string Text = "";
        public SceneObject? Friend;
        protected internal override void Created() => Pages.Add(Object.Name + " created");
        protected internal override void Activated() => Pages.Add(Object.Name + " activated");
        protected internal override void Started() => Pages.Add(Object.Name + " started");
        protected internal override void Updated() => Pages.Add(Object.Name + " updated");
        protected internal override void LateUpdated() => Pages.Add(Object.Name + " late");
        protected internal override void Deactivated() => Pages.Add(Object.Name + " deactivated");
        protected internal override void Destroyed() => Pages.Add(Object.Name + " destroyed");
        /// <summary>
        /// Text is taken over as it is, but a reference to another object has to go through the
        /// map; copied directly, the new component would still point into the template.
        /// </summary>
        protected internal override void CopySettings(Component source, CopyMap map)
        {
            base.CopySettings(source, map);
            Text = ((Diary)source).Text;
            Friend = map.Find(((Diary)source).Friend);
        }
    }

    /// <summary>
    /// Copies before clearing, as the returned list would otherwise be emptied along with the
    /// shared one.
    /// </summary>
    static List<string> Read()
    {
        var pages = Diary.Pages.ToList();
        Diary.Pages.Clear();
        return pages;
    }

    [Fact]
    public void AComponentLivesItsHooksInOrder()
    {
        Diary.Pages.Clear();
        var a = new SceneObject("a");
        a.AddComponent<Diary>();
        // Created and activated run within AddComponent, while started waits for the next step and
        // comes just before the first update.
        Assert.Equal(["a created", "a activated"], Read());
        Runtime.Step();
        Assert.Equal(["a started", "a updated", "a late"], Read());
        a.SetActive(false);
        Runtime.Step();
        Assert.Equal(["a deactivated"], Read());
        a.SetActive(true);
        a.Destroy();
        // Destroy takes effect for queries at once, but the deactivated and destroyed hooks come
        // only with the next step. Reactivation before it calls activated alone, not created a
        // second time.
        Assert.False(a.Exists());
        Assert.Null(a.GetComponent<Diary>());
        Assert.Equal(["a activated"], Read());
        Runtime.Step();
        Assert.Equal(["a deactivated", "a destroyed"], Read());
    }

    [Fact]
    public void AnInactiveObjectIsCreatedAtItsFirstActivation()
    {
        Diary.Pages.Clear();
        var a = new SceneObject("a") { ActiveSelf = false };
        a.AddComponent<Diary>();
        Runtime.Step();
        // Even a step does not wake a component on an inactive object; created is put off until
        // the activation below.
        Assert.Empty(Read());
        a.SetActive(true);
        Assert.Equal(["a created", "a activated"], Read());
    }

    [Fact]
    public void ACopyKeepsSettingsAndPointsAtItsOwnParts()
    {
        var template = new SceneObject("car", template: true);
        var wheel = new SceneObject("wheel", template) { LocalPosition = new(1, 0, 0) };
        var diary = template.AddComponent<Diary>();
        (diary.Text, diary.Friend) = ("hello", wheel);
        // Drops whatever setting up the template may have noted, so the last check sees the hooks
        // of the copy alone.
        Diary.Pages.Clear();

        var car = new Prefab(template).Instantiate(null, new Vector3(0, 0, 5));
        var copy = car.GetComponent<Diary>()!;
        Assert.Equal("hello", copy.Text);
        Assert.Same(car.Find("wheel"), copy.Friend);
        Assert.Equal(new Vector3(1, 0, 5), copy.Friend!.Position);
        Assert.Equal(["car created", "car activated"], Read());
    }

    [Fact]
    public void PlacementFollowsParentsAndSurvivesANewOne()
    {
        var parent = new SceneObject("parent") { LocalPosition = new(10, 0, 0), LocalEuler = new(0, 90, 0), LocalScale = new(2) };
        var child = new SceneObject("child", parent) { LocalPosition = new(0, 0, 1) };
        // The local z of 1 is doubled by the parent's scale and turned to x, so the child stands
        // at 10 + 2 = 12.
        Near(new(12, 0, 0), child.Position);           // +90 degrees about y take +z to +x
        Near(new(1, 0, 0), child.Forward);
        // A change of parent keeps the world placement and recomputes the local one: without a
        // parent local equals world, and back under the old one it is 1 again.
        child.SetParent(null);
        Near(new(12, 0, 0), child.LocalPosition);
        Near(new(0, 90, 0), child.LocalEuler);
        child.SetParent(parent);
        Near(new(0, 0, 1), child.LocalPosition);
        parent.Position += Vector3.UnitY;
        Near(new(12, 1, 0), child.Position);
        // A direction of any length will do; it reads back with length 1.
        child.Forward = new(0, 0, -3);
        Near(new(0, 0, -1), child.Forward);
        // The child is below the parent, so this would close a loop and is refused.
        Assert.Throws<InvalidOperationException>(() => parent.SetParent(child));
    }

    /// <summary>
    /// Rotations leave small rounding errors, so vectors count as equal when less than 0.001 apart.
    /// </summary>
    static void Near(Vector3 expected, Vector3 actual) =>
        Assert.True((expected - actual).Length() < 1e-3f, $"expected {expected}, got {actual}");

    [Fact]
    public void TenThousandObjectsComeAndGoQuickly()
    {
        for (int round = 0; round < 3; round++)
        {
            for (int i = 0; i < 10_000; i++) new SceneObject("o").AddComponent<Light>();
            // Roots are destroyed while World.Roots is being enumerated, so the enumeration must
            // stand that. After one step the world has to be empty before the next round fills it.
            foreach (var root in World.Roots) root.Destroy();
            Runtime.Step();
            Assert.Empty(World.Roots);
        }
    }
}
