/*
 * Checks how an Animator moves the parts of a model, when it calls out events, and how it changes
 * between states. Soldier builds the model and gives it the states from Set; the tests then play
 * states and step the engine, and look at the arm's position and at what Ear has heard. A step is
 * a sixtieth of a second, from which the step counts follow.
 */
namespace Engine.Tests.Animation;

public class AnimatorTests : EngineTest
{
    /// <summary>
    /// Sits on the parent of the animator's object, so it hears something only if events are passed
    /// up the hierarchy.
    /// </summary>
    sealed class Ear : Component
    {
        public readonly List<string> Heard = [];
        protected internal override void AnimationEvent(string name) => Heard.Add(name);
    }

    static AnimationSet Set()
    {
        var swing = new AnimationClip { Tracks = [new(0, [new(0, 0, 0), new(0, 1, 0)], [], [])] };
        var set = new AnimationSet { Name = "test", DefaultState = "idle", Parts = ["arm"] };
        set.Add(new AnimationState("idle") { Loops = true });
        // Event times are fractions of the length, not seconds: "blow" comes at 0.4 * 0.5 = 0.2
        // seconds and "end" with the last moment.
        set.Add(new AnimationState("attack") { Length = 0.5f, Clip = swing, Events = [(0.4f, "blow"), (1, "end")] });
        set.Add(new AnimationState("dig") { Length = 0.25f, Clip = swing, Loops = true, Events = [(0, "first"), (0.5f, "stroke")] });
        // Through the file and back, as the game gets it.
        return AnimationSet.FromBytes(set.ToBytes());
    }

    static (Animator, Ear, SceneObject Arm) Soldier()
    {
        var root = new SceneObject("soldier");
        var ear = root.AddComponent<Ear>();
        var body = new SceneObject("body", root);
        var arm = new SceneObject("arm", body) { LocalPosition = new(3, 0, 0) };
        var animator = body.AddComponent<Animator>();
        animator.Set = Set();
        return (animator, ear, arm);
    }

    [Fact]
    public void AStateThatPlaysOnceHoldsItsEndAndTellsEachEventOnce()
    {
        var (animator, ear, arm) = Soldier();
        Assert.Equal("idle", animator.CurrentState);
        animator.Play("attack");
        // 15 steps are 0.25 seconds, half of the attack, so the arm is halfway between heights 0
        // and 1.
        Runtime.Steps(15);
        Assert.InRange(arm.LocalPosition.Y, 0.45f, 0.55f);
        Runtime.Steps(60);
        Assert.Equal(["blow", "end"], ear.Heard);
        Assert.True(animator.Progress >= 1);
        Assert.Equal(1, arm.LocalPosition.Y, 3);
        // An unknown name is ignored and the state stays as it was.
        animator.Play("nonsense");
        Assert.Equal("attack", animator.CurrentState);
        animator.Play("idle");
        // Idle has no clip, so the arm must return to the place it had when the model was built.
        Assert.Equal(new(3, 0, 0), arm.LocalPosition);
    }

    [Fact]
    public void EventsOfALoopFireOnceAPassAlsoWhenStepsJumpOverThem()
    {
        var (animator, ear, _) = Soldier();
        animator.Play("dig");
        // Each step covers 20 / 60 = 0.33 seconds, or 1.33 passes of 0.25 seconds. One more event
        // than whole passes is allowed, for the pass that has only begun.
        animator.Speed = 20;                            // more than one pass a step
        Runtime.Steps(30);
        int strokes = ear.Heard.Count(h => h == "stroke"), passes = (int)animator.Progress;
        Assert.InRange(strokes, passes, passes + 1);
        Assert.InRange(ear.Heard.Count(h => h == "first"), passes, passes + 1);
    }

    [Fact]
    public void ACrossFadeBlendsAndKeepsTheOldNameUntilItsEnd()
    {
        var (animator, ear, arm) = Soldier();
        animator.Play("attack");
        Runtime.Steps(40);
        // The attack is over after 40 steps; with an empty list, the last assertion shows that the
        // fade repeats none of its events.
        ear.Heard.Clear();
        animator.CrossFade("idle", 0.1f);
        Assert.Equal("attack", animator.CurrentState);
        Assert.True(animator.IsFading);
        Runtime.Steps(3);
        // The fade takes 0.1 seconds, or 6 steps; 3 + 6 = 9 steps are safely past its end.
        Runtime.Steps(6);
        Assert.Equal("idle", animator.CurrentState);
        Assert.False(animator.IsFading);
        Assert.Equal(0, arm.LocalPosition.Y);
        Assert.Empty(ear.Heard);
    }

    [Fact]
    public void AnotherSetAndItsStatesCanBeGivenWhileTheModelIsHidden()
    {
        var (animator, _, arm) = Soldier();
        var leg = new SceneObject("leg", animator.Object);
        animator.Object.SetActive(false);
        // The track's 1 is an index into Parts, so it moves "leg", which the first set did not
        // know. The arm has no track here and must keep its place.
        var kick = new AnimationClip { Tracks = [new(1, [new(0, 2, 0)], [], [])] };
        animator.Set = new AnimationSet { Parts = ["arm", "leg"] };
        animator.Set.Add(new AnimationState("kick") { Clip = kick });
        animator.Play("kick");
        animator.CrossFade("kick");
        animator.Object.SetActive(true);
        Runtime.Steps(30);
        Assert.Equal((2, new(3, 0, 0)), (leg.LocalPosition.Y, arm.LocalPosition));
    }
}
