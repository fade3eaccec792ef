using Engine;

namespace Framework;

/// <summary>Plays any clip by name on a model without a state for each: clips take turns in two placeholder states, so one can fade into the next.</summary>
public sealed class ModelAnimatorController
{
    static readonly string[] stateNames = ["state1", "state2"];

    readonly Dictionary<string, AnimationState> animClipsDic = [];
    readonly Animator animator;
    readonly AnimationSet states;
    int curStateIndex;

    /// <summary>Gives the animator a set of its own: other models share the old one.</summary>
    public ModelAnimatorController(Animator animator)
    {
        this.animator = animator;
        var shared = animator.Set;
        states = new AnimationSet { Name = shared?.Name ?? "", DefaultState = shared?.DefaultState ?? "", Parts = shared?.Parts ?? [] };
        foreach (var state in shared?.States ?? []) states.Add(state);
        animator.Set = states;
    }

    /// <param name="clips">States whose clips may be played, each under its own name.</param>
    public void SetAnimationClips(IEnumerable<AnimationState> clips)
    {
        animClipsDic.Clear();
        foreach (var clip in clips) animClipsDic.Add(clip.Name, clip);
    }

    public void PlayAnimation(string clipName) => animator.Play(ReplaceClip(clipName));
    public void CrossFade(string clipName, float seconds) =>
        animator.CrossFade(ReplaceClip(clipName), seconds / MathF.Max(animClipsDic[clipName].Length, 0.01f));

    string ReplaceClip(string clipName)
    {
        var clip = animClipsDic[clipName];
        curStateIndex = (curStateIndex + 1) % 2;
        string state = stateNames[curStateIndex];
        states.Add(new AnimationState(state) { Clip = clip.Clip, Length = clip.Length, Speed = clip.Speed, Loops = clip.Loops, Events = clip.Events });
        return state;
    }
}
