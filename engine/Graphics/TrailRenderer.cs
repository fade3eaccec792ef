/*
 * Remembers where an object has lately been, as a ring of timed points from which a ribbon can be
 * drawn. Activated and Deactivated enter and remove the trail in a shared list, and StepTrails
 * goes through that list to age, drop and add points by Clock.Delta.
 */
using System.Numerics;

namespace Engine;

/// <summary>A ribbon behind a moving object, thinner and paler towards its end.</summary>
public sealed class TrailRenderer : Renderer
{
    internal const int Most = 32;

    readonly Vector3[] points = new Vector3[Most];
    readonly float[] ages = new float[Most];
    /// <summary>
    /// Slot of the oldest point; the others follow and wrap round: with first = 30, point 3 lies in
    /// slot 1.
    /// </summary>
    int first;
    static readonly List<TrailRenderer> running = [];

    public Color StartColor = Color.White, EndColor = Color.White.WithAlpha(0);
    public float Width = 0.3f, Seconds = 0.22f;
    internal int Count { get; private set; }

    /// <summary>Forgets the old points.</summary>
    public void Clear() => Count = 0;

    internal Vector3 Point(int i) => points[(first + i) % Most];
    /// <summary>0 at the moving end, 1 where the trail ends.</summary>
    internal float Age(int i) => MathF.Min(1, ages[(first + i) % Most] / Seconds);

    internal override bool IsEmpty => Count < 2;
    internal override int Queue => Material?.RenderQueue ?? Material.Transparent;
    internal override (Vector3 Center, float Radius) WorldBounds => (Object.Position, Count > 0 ? Vector3.Distance(Object.Position, Point(0)) + Width : Width);

    protected internal override void Activated()
    {
        base.Activated();
        running.Add(this);
        Clear();
    }

    protected internal override void Deactivated()
    {
        base.Deactivated();
        running.Remove(this);
    }

    void Step(float seconds)
    {
        // Points are stored in order of age, so the loop after this need only check the front.
        for (int i = 0; i < Count; i++) ages[(first + i) % Most] += seconds;
        while (Count > 0 && ages[first] > Seconds) DropFirst();
        var now = Object.Position;
        // Squared distance: a move under 0.1 adds no point, so the trail of a resting object runs
        // out.
        if (Count > 0 && (Point(Count - 1) - now).LengthSquared() < 0.01f) return;
        // In a full ring the next slot is the oldest point's own, so that one must go first.
        if (Count == Most) DropFirst();
        int next = (first + Count) % Most;
        (points[next], ages[next]) = (now, 0);
        Count++;
    }

    void DropFirst()
    {
        first = (first + 1) % Most;
        Count--;
    }

    internal static void StepTrails()
    {
        foreach (var trail in running) trail.Step(Clock.Delta);
    }

    internal static void ResetTrails() => running.Clear();

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var t = (TrailRenderer)source;
        StartColor = t.StartColor;
        EndColor = t.EndColor;
        Width = t.Width;
        Seconds = t.Seconds;
    }
}
