/*
 * Keeps animation states by name and turns the whole set into bytes and back. ToBytes and
 * FromBytes mirror each other value by value, as do Write and Read of a clip. The bytes carry no
 * field names, so a change of order or type on one side must be made on the other, with a new
 * Version. Clips go ahead of the states, which refer to them by index. At blends the evenly spaced
 * samples of a track for a given moment.
 */
using System.Numerics;
using System.Text;

namespace Engine;

/// <summary>The states that an animator can play, with their clips; many objects share one.</summary>
public sealed class AnimationSet
{
    /// <summary>
    /// The key is the state's own Name, which has no setter, so the two can't drift apart; adding a
    /// second state of that name replaces the first.
    /// </summary>
    readonly Dictionary<string, AnimationState> states = [];

    public string Name { get; init; } = "";
    public string DefaultState { get; init; } = "";
    /// <summary>Every part that any clip of the set moves; clips refer to them by index.</summary>
    public IReadOnlyList<string> Parts { get; init; } = [];

    public IReadOnlyCollection<AnimationState> States => states.Values;
    public AnimationState? Find(string state) => states.GetValueOrDefault(state);
    public bool Has(string state) => states.ContainsKey(state);
    public void Add(AnimationState state) => states[state.Name] = state;

    // ---- the file: written by the content builder, read by the game

    const int Version = 1;

    public byte[] ToBytes()
    {
        using var stream = new MemoryStream();
        using var w = new BinaryWriter(stream, Encoding.UTF8);
        // Stands first so that FromBytes can refuse another layout before it reads anything else.
        w.Write(Version);
        w.Write(Name);
        w.Write(DefaultState);
        w.Write(Parts.Count);
        foreach (string part in Parts) w.Write(part);
        // Clips compare by reference, so one shared by several states is written once. If walk and
        // run share a clip and idle has another, two clips are written and the states store 0, 0
        // and 1.
        var clips = states.Values.Select(s => s.Clip).Where(c => c != null).Distinct().ToList();
        w.Write(clips.Count);
        foreach (var clip in clips) clip!.Write(w);
        w.Write(states.Count);
        foreach (var state in states.Values)
        {
            w.Write(state.Name);
            // Nulls were filtered out above, so a state without a clip stores -1, which FromBytes
            // turns back into null.
            w.Write(clips.IndexOf(state.Clip));
            w.Write(state.Length);
            w.Write(state.Speed);
            w.Write(state.Loops);
            w.Write(state.Events.Length);
            foreach (var (time, name) in state.Events)
            {
                w.Write(time);
                w.Write(name);
            }
        }
        return stream.ToArray();
    }

    /// <summary>How many things follow. Each takes a byte at least, so a number above the bytes that are left comes from a damaged file.</summary>
    internal static int ReadCount(BinaryReader r)
    {
        int count = r.ReadInt32();
        // The position is already past the count itself. With 10 bytes left, 12 is refused and 10
        // passes, so a damaged number can't ask for a huge array. This is only an upper bound: a
        // vector takes 12 bytes, and reading past the end still throws.
        bool isPossible = count >= 0 && count <= r.BaseStream.Length - r.BaseStream.Position;
        return isPossible ? count : throw new InvalidDataException("a damaged animation set");
    }

    public static AnimationSet FromBytes(byte[] bytes)
    {
        using var r = new BinaryReader(new MemoryStream(bytes), Encoding.UTF8);
        if (r.ReadInt32() != Version) throw new InvalidDataException("an animation set of another version: build the content anew");
        string name = r.ReadString(), defaultState = r.ReadString();
        var parts = new string[ReadCount(r)];
        for (int i = 0; i < parts.Length; i++) parts[i] = r.ReadString();
        var clips = new AnimationClip[ReadCount(r)];
        for (int i = 0; i < clips.Length; i++) clips[i] = AnimationClip.Read(r);
        var set = new AnimationSet { Name = name, DefaultState = defaultState, Parts = parts };
        for (int left = r.ReadInt32(); left > 0; left--)
        {
            string state = r.ReadString();
            int clip = r.ReadInt32();
            float length = r.ReadSingle(), speed = r.ReadSingle();
            bool loops = r.ReadBoolean();
            var events = new (float, string)[ReadCount(r)];
            // Tuple parts are evaluated from left to right, so time is read before name, as
            // ToBytes wrote them.
            for (int i = 0; i < events.Length; i++) events[i] = (r.ReadSingle(), r.ReadString());
            // States with the same index receive the same clip object, so sharing survives saving
            // and loading.
            set.Add(new AnimationState(state) { Clip = clip < 0 ? null : clips[clip], Length = length, Speed = speed, Loops = loops, Events = events });
        }
        return set;
    }
}

public sealed class AnimationState(string name)
{
    public string Name { get; } = name;
    /// <summary>Seconds at speed 1.</summary>
    public float Length { get; init; } = 1;
    public float Speed { get; init; } = 1;
    public bool Loops { get; init; }
    /// <summary>Time 0..1 of a pass, in rising order.</summary>
    public (float Time, string Name)[] Events { get; init; } = [];
    public AnimationClip? Clip { get; init; }
}

/// <summary>Moves of parts, sampled evenly, so that finding the present moment needs no search.</summary>
public sealed class AnimationClip
{
    /// <summary>The moves of one part; an empty list means that it keeps its resting value.</summary>
    public readonly record struct Track(int Part, Vector3[] Positions, Quaternion[] Rotations, Vector3[] Scales);

    /// <summary>
    /// The Part of a track is an index into the Parts of the owning set, so a clip only fits a set
    /// with the same order of parts.
    /// </summary>
    public Track[] Tracks { get; init; } = [];

    /// <summary>A value at a moment 0..1; the first and the last sample stand at the ends.</summary>
    internal static Vector3 At(Vector3[] samples, float time)
    {
        // samples must not be empty, as no index would be valid; the caller has to test for the
        // empty list that stands for the resting value.
        var (from, to, part) = MathExtra.Between(samples.Length, time);
        return Vector3.Lerp(samples[from], samples[to], part);
    }

    internal static Quaternion At(Quaternion[] samples, float time)
    {
        var (from, to, part) = MathExtra.Between(samples.Length, time);
        // Lerp takes the shorter way round and normalizes, so the result is still a rotation; the
        // turning speed is slightly uneven between two samples.
        return Quaternion.Lerp(samples[from], samples[to], part);
    }

    /// <summary>
    /// Each list follows its own count, so the three may differ in length, and an empty one is
    /// stored as a zero and comes back empty.
    /// </summary>
    internal void Write(BinaryWriter w)
    {
        w.Write(Tracks.Length);
        foreach (var track in Tracks)
        {
            w.Write(track.Part);
            WriteVectors(track.Positions);
            w.Write(track.Rotations.Length);
            foreach (var q in track.Rotations)
            {
                w.Write(q.X);
                w.Write(q.Y);
                w.Write(q.Z);
                w.Write(q.W);
            }
            WriteVectors(track.Scales);
        }

        void WriteVectors(Vector3[] values)
        {
            w.Write(values.Length);
            foreach (var v in values)
            {
                w.Write(v.X);
                w.Write(v.Y);
                w.Write(v.Z);
            }
        }
    }

    internal static AnimationClip Read(BinaryReader r)
    {
        var tracks = new Track[AnimationSet.ReadCount(r)];
        for (int i = 0; i < tracks.Length; i++)
        {
            int part = r.ReadInt32();
            var positions = ReadVectors();
            var rotations = new Quaternion[AnimationSet.ReadCount(r)];
            // Arguments are evaluated from left to right, so the four reads match the X, Y, Z, W
            // order of Write.
            for (int k = 0; k < rotations.Length; k++) rotations[k] = new(r.ReadSingle(), r.ReadSingle(), r.ReadSingle(), r.ReadSingle());
            // ReadVectors runs here as the last argument, after positions and rotations have been
            // read, because the scales stand last in a track.
            tracks[i] = new Track(part, positions, rotations, ReadVectors());
        }
        return new AnimationClip { Tracks = tracks };

        Vector3[] ReadVectors()
        {
            var values = new Vector3[AnimationSet.ReadCount(r)];
            for (int k = 0; k < values.Length; k++) values[k] = new(r.ReadSingle(), r.ReadSingle(), r.ReadSingle());
            return values;
        }
    }
}
