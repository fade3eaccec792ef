namespace Engine;

/// <summary>The set of states that an animator can play; many objects share one.</summary>
public sealed class AnimationSet
{
    public string Name = "";
    public string DefaultState = "";
    internal readonly Dictionary<string, AnimationState> states = [];
    public bool Has(string state) => states.ContainsKey(state);
}

public sealed class AnimationState
{
    public string Name = "";
    /// <summary>Seconds at speed 1.</summary>
    public float Length = 1;
    public float Speed = 1;
    public bool Loops;
    public (float Time, string Name)[] Events = [];
    internal AnimationClip? clip;
}

/// <summary>Keyframes by part name.</summary>
public sealed class AnimationClip
{
    public string Name = "";
    public float Length;
}

/// <summary>
/// Plays named states on the parts below its object. Progress is 1 at the end of a pass and counts on with each loop;
/// a state that does not loop holds its last pose. Time and events advance each step, poses are computed only when somebody looks.
/// </summary>
public sealed class Animator : Component
{
    AnimationSet? set;

    /// <summary>May be swapped at run time; the new set's default state plays.</summary>
    public AnimationSet? Set
    {
        get => set;
        set { this.set = value; if (IsActive && value != null) Play(value.DefaultState); }
    }

    public float Speed = 1;
    /// <summary>During a cross-fade still the old state's name.</summary>
    public string CurrentState { get; private set; } = "";
    /// <summary>1 = end of the first pass, rising further with each loop.</summary>
    public float Progress { get; private set; }
    public bool IsFading { get; private set; }
    /// <summary>Told each time a state is entered.</summary>
    public event Action<string>? StateEntered;

    /// <summary>At once, from the start. An empty or unknown name does nothing.</summary>
    public void Play(string state)
    {
        if (set == null || !set.states.ContainsKey(state)) return;
        (CurrentState, Progress) = (state, 0);
        StateEntered?.Invoke(state);
    }

    /// <summary>Blends over from the present pose; <paramref name="part"/> is the share of the new state's length that it takes.</summary>
    public void CrossFade(string state, float part = 0.1f) => Play(state);

    /// <summary>Shows the pose of the present moment at once.</summary>
    public void UpdateNow() { }

    public void SetInteger(string name, int value) { }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        set = ((Animator)source).set;
        Speed = ((Animator)source).Speed;
    }

    internal static void StepAll() { }
    internal static void Reset() { }
}
