using System.Numerics;

namespace Engine;

public enum ParticleShape { Puff, Ball, Star, Shard, Ring, Flake, Heart, Glow }

/// <summary>Where particles fly off to.</summary>
public enum ParticleSpread { Cone, Sphere, Circle, Up, None }

/// <summary>The settings of a particle system that its effect file gives; ranges are drawn for each particle.</summary>
public sealed class ParticleLook
{
    public ParticleShape Shape;
    public ParticleSpread Spread = ParticleSpread.Sphere;
    /// <summary>Half the opening of a cone, in degrees.</summary>
    public float Angle = 30;
    /// <summary>Particles start within this distance.</summary>
    public float Radius;
    public Vector2 Life = new(1), Size = new(0.3f), Speed = new(1), Spin;
    public float Gravity, Drag;
    /// <summary>Thrown out at once when the system starts.</summary>
    public int Burst;
    public float Delay;
    /// <summary>One is drawn for each particle.</summary>
    public Color[] Colors = [Color.White];
    /// <summary>Colour at the end of the life; none: it keeps its own.</summary>
    public Color? EndColor;
    /// <summary>Factors over the life, evenly spread.</summary>
    public float[] Sizes = [0, 1, 0.9f, 0];
    /// <summary>Longer along their way.</summary>
    public float Stretch;
    /// <summary>Particles move with the object instead of staying behind.</summary>
    public bool Follows;
}

internal struct Particle
{
    public Vector3 Position, Velocity;
    public float Age, Life, Size, Turn, Spin;
    public Color Color;
}

/// <summary>Solid little shapes that pop up, fly and shrink to nothing.</summary>
public sealed class ParticleSystem : Renderer
{
    static readonly List<ParticleSystem> running = [];

    Particle[] particles = [];
    float elapsed, owed;
    bool burstDone;

    public ParticleLook Look = new();
    public float Duration = 1, PlaybackSpeed = 1, EmissionRate;
    /// <summary>Factors on the look's own values.</summary>
    public float StartLifetime = 1, StartSize = 1;
    public Color StartColor = Color.White;
    public bool Loops, PlaysOnStart = true, EmissionEnabled = true;
    /// <summary>Counts time that the game's pause does not stop: for windows.</summary>
    public bool Unscaled;
    public bool IsPlaying { get; private set; }
    internal int Count { get; private set; }
    internal ReadOnlySpan<Particle> Alive => particles.AsSpan(0, Count);

    /// <summary>Neither emitting nor any particle alive.</summary>
    public bool IsStopped => !IsPlaying && Count == 0;

    public ParticleSystem() => CastsShadow = false;

    public void Play()
    {
        (IsPlaying, elapsed, owed, burstDone) = (true, 0, 0, false);
    }

    /// <summary>Emits no more; living particles go on.</summary>
    public void Stop() => IsPlaying = false;
    /// <summary>Removes living particles.</summary>
    public void Clear() => Count = 0;

    internal override (Vector3 Center, float Radius) WorldBounds =>
        (Object.Position, Count == 0 ? 0 : (Look.Radius + Look.Speed.Y * Look.Life.Y + Look.Size.Y) * MathF.Max(Object.LocalScale.X, 0.1f) + MathF.Abs(Look.Gravity) * Look.Life.Y * Look.Life.Y / 2);

    protected internal override void Activated()
    {
        base.Activated();
        running.Add(this);
        if (PlaysOnStart) Play();
    }

    protected internal override void Deactivated()
    {
        base.Deactivated();
        running.Remove(this);
        Clear();
    }

    void Step(float seconds)
    {
        seconds *= PlaybackSpeed;
        if (IsPlaying) Emit(seconds);
        float slow = MathF.Max(0, 1 - Look.Drag * seconds);
        for (int i = 0; i < Count; i++)
        {
            ref var p = ref particles[i];
            p.Age += seconds;
            if (p.Age >= p.Life)
            {
                p = particles[--Count];
                i--;
                continue;
            }
            p.Velocity = p.Velocity * slow + new Vector3(0, -Look.Gravity * seconds, 0);
            p.Position += p.Velocity * seconds;
            p.Turn += p.Spin * seconds;
        }
    }

    void Emit(float seconds)
    {
        elapsed += seconds;
        if (elapsed < Look.Delay) return;
        if (!burstDone)
        {
            burstDone = true;
            if (EmissionEnabled) for (int i = 0; i < Look.Burst; i++) Add();
        }
        if (EmissionEnabled && EmissionRate > 0)
            for (owed += seconds * EmissionRate; owed >= 1; owed--) Add();
        if (elapsed < Look.Delay + Duration) return;
        if (Loops) (elapsed, burstDone) = (Look.Delay, Look.Burst == 0);
        else IsPlaying = false;
    }

    static float Draw(Vector2 range) => range.X == range.Y ? range.X : ParticleRandom.Range(range.X, range.Y);

    void Add()
    {
        if (Count == particles.Length) Array.Resize(ref particles, Math.Max(8, Count * 2));
        // Size and spread follow the scale of this object alone: callers scale an effect's root and its parts alike.
        float scale = Object.LocalScale.X;
        var way = Direction();
        var start = way * Look.Radius * ParticleRandom.Range(0.3f, 1);
        if (Look.Spread is ParticleSpread.Up or ParticleSpread.Cone)
        {
            float a = ParticleRandom.Range(0, MathF.Tau), r = Look.Radius * MathF.Sqrt(ParticleRandom.Range(0, 1));
            start = new(MathF.Cos(a) * r, 0, MathF.Sin(a) * r);
        }
        var turn = Look.Follows ? Quaternion.Identity : Object.Rotation;
        var colors = Look.Colors;
        particles[Count++] = new Particle
        {
            Position = Vector3.Transform(start * scale, turn) + (Look.Follows ? Vector3.Zero : Object.Position),
            Velocity = Vector3.Transform(way * Draw(Look.Speed) * scale, turn),
            Life = MathF.Max(0.02f, Draw(Look.Life) * StartLifetime), Size = Draw(Look.Size) * StartSize * scale,
            Turn = ParticleRandom.Range(0, MathF.Tau), Spin = Draw(Look.Spin),
            Color = colors[(int)ParticleRandom.Range(0, colors.Length - 0.001f)] * StartColor,
        };
    }

    Vector3 Direction()
    {
        float a = ParticleRandom.Range(0, MathF.Tau);
        switch (Look.Spread)
        {
            case ParticleSpread.None: return Vector3.Zero;
            case ParticleSpread.Up: return Vector3.UnitY;
            case ParticleSpread.Circle: return new(MathF.Cos(a), 0, MathF.Sin(a));
            case ParticleSpread.Cone:
                float tilt = Look.Angle * MathExtra.Deg2Rad * MathF.Sqrt(ParticleRandom.Range(0, 1));
                return new(MathF.Sin(tilt) * MathF.Cos(a), MathF.Cos(tilt), MathF.Sin(tilt) * MathF.Sin(a));
            default:
                float y = ParticleRandom.Range(-1, 1), r = MathF.Sqrt(1 - y * y);
                return new(r * MathF.Cos(a), y, r * MathF.Sin(a));
        }
    }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var p = (ParticleSystem)source;
        (Look, Duration, PlaybackSpeed, EmissionRate, StartLifetime, StartSize) = (p.Look, p.Duration, p.PlaybackSpeed, p.EmissionRate, p.StartLifetime, p.StartSize);
        (StartColor, Loops, PlaysOnStart, EmissionEnabled, Unscaled) = (p.StartColor, p.Loops, p.PlaysOnStart, p.EmissionEnabled, p.Unscaled);
    }

    internal new static void StepAll()
    {
        for (int i = 0; i < running.Count; i++) running[i].Step(running[i].Unscaled ? Clock.UnscaledDelta : Clock.Delta);
        TrailRenderer.StepTrails();
    }

    internal new static void Reset()
    {
        running.Clear();
        TrailRenderer.ResetTrails();
        ParticleRandom.Reset();
    }
}

/// <summary>Looks must not change the game: particles draw from a source of their own.</summary>
static class ParticleRandom
{
    static Random source = new(1);
    public static float Range(float from, float to) => from + (to - from) * source.NextSingle();
    public static void Reset() => source = new(1);
}
