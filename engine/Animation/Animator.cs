using System.Numerics;

namespace Engine;

/// <summary>
/// Plays named states on the parts below its object. Progress is 1 at the end of a pass and counts on with each loop;
/// a state that does not loop holds its last pose. Time and events advance each step, poses are computed only when somebody looks.
/// </summary>
public sealed class Animator : Component, IPoser
{
    struct Part
    {
        public SceneObject Object;
        public Vector3 RestPosition, FromPosition;
        public Quaternion RestRotation, FromRotation;
        public Vector3 RestScale, FromScale;
    }

    static readonly List<Animator> running = [];

    AnimationSet? set;
    Part[] parts = [];
    int[] partOfSet = [];                   // index in the set's list -> index in parts, -1 for parts that this model lacks
    AnimationState? current, next;
    float progress, nextProgress, fadePart; // in passes of their states, like Progress
    bool poseIsOld, isBound;
    int slot = -1;
    int entered; // grows with each state that begins: tells whether a listener has started another one

    /// <summary>May be swapped at run time; the new set's default state plays.</summary>
    public AnimationSet? Set
    {
        get => set;
        set
        {
            if (set == value) return;
            set = value;
            (current, next, isBound) = (null, null, false);
            if (!IsActive) return;
            Bind();
            if (set != null) Play(set.DefaultState);
        }
    }

    public float Speed = 1;
    /// <summary>During a cross-fade still the old state's name.</summary>
    public string CurrentState => current?.Name ?? "";
    public bool IsFading => next != null;
    /// <summary>1 = end of the first pass, rising further with each loop.</summary>
    public float Progress => progress;
    /// <summary>Told each time a state is entered.</summary>
    public event Action<string>? StateEntered;

    /// <summary>At once, from the start. An empty or unknown name does nothing.</summary>
    public void Play(string state)
    {
        if (set?.Find(state) is not { } found) return;
        (current, next, progress) = (found, null, 0);
        Enter(found);
    }

    /// <summary>Blends over from the present pose, which takes a part of the new state's length.</summary>
    public void CrossFade(string state, float part = 0.1f)
    {
        if (set?.Find(state) is not { } found) return;
        if (current == null || part <= 0)
        {
            Play(state);
            return;
        }
        RefreshPose();
        for (int i = 0; i < parts.Length; i++)
        {
            ref var p = ref parts[i];
            if (p.Object.IsDestroyed) continue;
            (p.FromPosition, p.FromRotation, p.FromScale) = (p.Object.LocalPosition, p.Object.LocalRotation, p.Object.LocalScale);
        }
        (next, nextProgress, fadePart) = (found, 0, part);
        Enter(found);
    }

    void Enter(AnimationState state)
    {
        poseIsOld = true;
        entered++;
        StateEntered?.Invoke(state.Name);
    }

    /// <summary>Shows the pose of the present moment at once.</summary>
    public void UpdateNow() => RefreshPose();

    protected internal override void Activated()
    {
        slot = running.Count;
        running.Add(this);
        if (!isBound) Bind();
        if (current == null && set != null) Play(set.DefaultState);
    }

    protected internal override void Deactivated()
    {
        var last = running[^1];
        running[slot] = last;
        last.slot = slot;
        running.RemoveAt(running.Count - 1);
        slot = -1;
    }

    protected internal override void Destroyed()
    {
        foreach (var part in parts) part.Object.poser = null;
    }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        set = ((Animator)source).set;
        Speed = ((Animator)source).Speed;
    }

    /// <summary>Finds the set's parts below this object. Resting places are those of the first time that a part was met.</summary>
    void Bind()
    {
        isBound = true;
        if (set == null)
        {
            partOfSet = [];
            return;
        }
        var found = new List<Part>(parts);
        partOfSet = new int[set.Parts.Count];
        Array.Fill(partOfSet, -1);
        var indexes = new Dictionary<string, int>(set.Parts.Count);
        for (int i = 0; i < set.Parts.Count; i++) indexes[set.Parts[i]] = i;
        Search(Object);
        parts = [.. found];

        void Search(SceneObject at)
        {
            if (indexes.TryGetValue(at.Name, out int i) && partOfSet[i] < 0)
            {
                int known = found.FindIndex(p => p.Object == at);
                if (known < 0)
                {
                    known = found.Count;
                    found.Add(new Part { Object = at, RestPosition = at.LocalPosition, RestRotation = at.LocalRotation, RestScale = at.LocalScale });
                    at.poser = this;
                }
                partOfSet[i] = known;
            }
            foreach (var child in at.Children)
                // What hangs on a point and has an animator of its own moves by itself.
                if (child.GetComponent<Animator>() == null) Search(child);
        }
    }

    public void RefreshPose()
    {
        if (!poseIsOld) return;
        poseIsOld = false;
        var state = next ?? current;
        if (state == null) return;
        if (!isBound) Bind(); // asked for while it is switched off
        float passes = next != null ? nextProgress : progress;
        float time = state.Loops ? passes - MathF.Floor(passes) : Math.Min(passes, 1);
        float weight = next != null ? Math.Clamp(nextProgress / fadePart, 0, 1) : 1;

        Span<bool> moved = stackalloc bool[parts.Length];
        foreach (var track in state.Clip?.Tracks ?? [])
        {
            int index = partOfSet[track.Part];
            if (index < 0) continue;
            moved[index] = true;
            ref var part = ref parts[index];
            Show(ref part, weight,
                track.Positions.Length > 0 ? AnimationClip.At(track.Positions, time) : part.RestPosition,
                track.Rotations.Length > 0 ? AnimationClip.At(track.Rotations, time) : part.RestRotation,
                track.Scales.Length > 0 ? AnimationClip.At(track.Scales, time) : part.RestScale);
        }
        for (int i = 0; i < parts.Length; i++)
            if (!moved[i]) Show(ref parts[i], weight, parts[i].RestPosition, parts[i].RestRotation, parts[i].RestScale);
    }

    static void Show(ref Part part, float weight, Vector3 position, Quaternion rotation, Vector3 scale)
    {
        if (weight >= 1) part.Object.SetPose(position, rotation, scale);
        else
            part.Object.SetPose(
                Vector3.Lerp(part.FromPosition, position, weight),
                Quaternion.Lerp(part.FromRotation, rotation, weight),
                Vector3.Lerp(part.FromScale, scale, weight));
    }

    void Advance(float seconds)
    {
        if (current == null || seconds <= 0) return;
        if (next == null)
        {
            Advance(current, ref progress, seconds, tellsEvents: true);
            return;
        }
        Advance(current, ref progress, seconds, tellsEvents: false);
        if (!Advance(next, ref nextProgress, seconds, tellsEvents: true)) return;
        if (next == null) return; // a listener has taken the set away
        if (nextProgress >= fadePart) (current, progress, next) = (next, nextProgress, null);
    }

    /// <summary>False when a listener has started another state meanwhile.</summary>
    bool Advance(AnimationState state, ref float passes, float seconds, bool tellsEvents)
    {
        float before = passes, length = Math.Max(state.Length, 1e-3f);
        float after = before + seconds * Speed * state.Speed / length;
        bool rests = !state.Loops && before >= 1;
        passes = after;
        if (!rests) poseIsOld = true;
        if (!tellsEvents || rests || state.Events.Length == 0) return true;

        if (!state.Loops) after = Math.Min(after, 1);
        int enteredBefore = entered;
        for (int pass = (int)before; pass <= (int)after; pass++)
        {
            foreach (var (at, name) in state.Events)
            {
                float moment = pass + at;
                // A moment on the edge of two steps belongs to the first; the very start has none before it.
                bool wasTold = moment < before || moment == before && before > 0;
                if (wasTold || moment > after) continue;
                Tell(name);
                if (entered != enteredBefore || IsDestroyed || !IsActive) return false;
            }
        }
        return true;
    }

    void Tell(string name)
    {
        for (var at = Object; at != null; at = at.Parent)
        {
            bool heard = false;
            for (int i = 0; i < at.Components.Count; i++)
            {
                var c = at.Components[i];
                if (!c.type.AnimationEvents || c.IsDestroyed) continue;
                heard = true;
                c.AnimationEvent(name);
            }
            if (heard) return;
        }
    }

    internal static void StepAll()
    {
        float seconds = Clock.Delta;
        for (int i = 0; i < running.Count; i++)
        {
            var animator = running[i];
            if (animator.IsDestroyed) continue;
            try { animator.Advance(seconds); }
            catch (Exception e) when (!Guard.Rethrow) { Guard.Report(animator, e); }
        }
    }

    internal static void Reset() => running.Clear();
}
