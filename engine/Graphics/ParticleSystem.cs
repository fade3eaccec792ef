using System.Numerics;

namespace Engine;

public enum ParticleShape { Puff, Ball, Star, Shard, Ring, Flake, Heart, Glow, Coin, Gem, Drop, Plus, Ray, Zed, Disc, Flash, Flame, Tongue }

/// <summary>Where particles fly off to.</summary>
public enum ParticleSpread { Cone, Sphere, Dome, Circle, Up, None }

/// <summary>How flat shapes are turned.</summary>
public enum ParticleFacing { Camera, Ground, Free }

/// <summary>The settings of a particle system that its effect file gives; ranges are drawn for each particle.</summary>
public sealed class ParticleLook
{
    public ParticleShape Shape;
    public ParticleSpread Spread = ParticleSpread.Sphere;
    public ParticleFacing Facing;
    /// <summary>Half the opening of a cone, in degrees.</summary>
    public float Angle = 30;
    /// <summary>Particles start within this distance, or anywhere in a box of these half sizes.</summary>
    public float Radius;
    public Vector3 Area;
    public Vector2 Life = new(1), Size = new(0.3f), Speed = new(1), Spin;
    /// <summary>Turn at the start, in degrees: flat shapes that must stand upright have none.</summary>
    public Vector2 Turn = new(0, 360);
    public float Gravity, Drag;
    /// <summary>Degrees a second round the system's upright axis.</summary>
    public float Orbit;
    /// <summary>Thrown out at once when the system starts, and again at each loop.</summary>
    public int Burst;
    /// <summary>Seconds of each pass before anything appears.</summary>
    public float Delay;
    /// <summary>One is drawn for each particle.</summary>
    public Color[] Colors = [Color.White];
    /// <summary>Factors on the colour over the life, evenly spread; none: it stays.</summary>
    public Color[] Tones = [];
    /// <summary>Factors on the size over the life, evenly spread.</summary>
    public float[] Sizes = [0, 1, 0.9f, 0];
    /// <summary>Longer along their way.</summary>
    public float Stretch;
    /// <summary>Particles move with the object instead of staying behind.</summary>
    public bool Follows;

    bool? isClear;
    internal bool IsClear => isClear ??= ParticleShapes.IsClear(Shape) || Array.Exists(Colors, c => c.A < 1) || Array.Exists(Tones, c => c.A < 1);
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

    float lifeFactor = 1, sizeFactor = 1;
    Vector3 min, max;

    public ParticleLook Look = new();
    public float Duration = 1, PlaybackSpeed = 1, EmissionRate;
    /// <summary>Seconds that the longest particles live; shorter ones change alike.</summary>
    public float StartLifetime { get => Look.Life.Y * lifeFactor; set => lifeFactor = Look.Life.Y > 0 ? value / Look.Life.Y : 1; }
    /// <summary>Size of the largest particles; smaller ones change alike.</summary>
    public float StartSize { get => Look.Size.Y * sizeFactor; set => sizeFactor = Look.Size.Y > 0 ? value / Look.Size.Y : 1; }
    /// <summary>Colours all particles: made for effects whose own colours are light.</summary>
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
        (elapsed, owed, burstDone) = (0, 0, false);
        IsPlaying = true;
    }

    /// <summary>Emits no more; living particles go on.</summary>
    public void Stop() => IsPlaying = false;
    /// <summary>Removes living particles.</summary>
    public void Clear() => Count = 0;

    internal override bool IsEmpty => Count == 0;
    /// <summary>Solid toys hide each other like anything else; what lets light through comes after them.</summary>
    internal override int Queue => Material?.RenderQueue ?? (Look.IsClear || StartColor.A < 1 ? Material.Transparent : Material.Solid);
    internal override (Vector3 Center, float Radius) WorldBounds
    {
        get
        {
            if (Count == 0) return (Object.Position, 0);
            var center = (min + max) / 2;
            return (Look.Follows ? Object.Position + center : center, (max - min).Length() / 2 + StartSize * MathF.Max(Object.LocalScale.X, 0.1f));
        }
    }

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
        // Effects wait on the hidden layer until they are played again.
        if ((!IsPlaying && Count == 0) || Object.Layer == Camera.HiddenLayer) return;
        seconds *= PlaybackSpeed;
        if (IsPlaying) Emit(seconds);
        if (Count == 0) return;
        float slow = MathF.Max(0, 1 - (Look.Drag * seconds)), fall = Look.Gravity * seconds;
        var (sin, cos) = MathF.SinCos(Look.Orbit * MathExtra.Deg2Rad * seconds);
        var center = Look.Follows ? Vector3.Zero : Object.Position;
        (min, max) = (new(float.MaxValue), new(float.MinValue));
        for (int i = 0; i < Count; i++)
        {
            ref var p = ref particles[i];
            p.Age += seconds;
            if (p.Age >= p.Life)
            {
                // The last one fills the gap, and comes next.
                Count--;
                p = particles[Count];
                i--;
                continue;
            }
            p.Velocity *= slow;
            p.Velocity.Y -= fall;
            p.Position += p.Velocity * seconds;
            p.Turn += p.Spin * seconds;
            if (Look.Orbit != 0)
            {
                var d = p.Position - center;
                p.Position = center + new Vector3((d.X * cos) + (d.Z * sin), d.Y, (d.Z * cos) - (d.X * sin));
            }
            (min, max) = (Vector3.Min(min, p.Position), Vector3.Max(max, p.Position));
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
        if (elapsed < Duration) return;
        if (Loops) (elapsed, burstDone) = (0, false);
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
        if (Look.Spread is ParticleSpread.Up or ParticleSpread.Cone or ParticleSpread.None)
        {
            float a = ParticleRandom.Range(0, MathF.Tau), r = Look.Radius * MathF.Sqrt(ParticleRandom.Range(0, 1));
            start = new(MathF.Cos(a) * r, 0, MathF.Sin(a) * r);
        }
        if (Look.Area != Vector3.Zero) start += Look.Area * new Vector3(ParticleRandom.Range(-1, 1), ParticleRandom.Range(-1, 1), ParticleRandom.Range(-1, 1));
        var turn = Object.Rotation;
        var colors = Look.Colors;
        particles[Count++] = new Particle
        {
            Position = Vector3.Transform(start * scale, turn) + (Look.Follows ? Vector3.Zero : Object.Position),
            Velocity = Vector3.Transform(way * Draw(Look.Speed) * scale, turn),
            Life = MathF.Max(0.02f, Draw(Look.Life) * lifeFactor), Size = Draw(Look.Size) * sizeFactor * scale,
            Turn = Draw(Look.Turn) * MathExtra.Deg2Rad, Spin = Draw(Look.Spin) * MathExtra.Deg2Rad,
            Color = colors[ParticleRandom.Index(colors.Length)] * StartColor,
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
                float y = ParticleRandom.Range(Look.Spread == ParticleSpread.Dome ? 0.1f : -1, 1), r = MathF.Sqrt(1 - y * y);
                return new(r * MathF.Cos(a), y, r * MathF.Sin(a));
        }
    }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var p = (ParticleSystem)source;
        Look = p.Look;
        Duration = p.Duration;
        PlaybackSpeed = p.PlaybackSpeed;
        EmissionRate = p.EmissionRate;
        (lifeFactor, sizeFactor) = (p.lifeFactor, p.sizeFactor);
        StartColor = p.StartColor;
        Loops = p.Loops;
        PlaysOnStart = p.PlaysOnStart;
        EmissionEnabled = p.EmissionEnabled;
        Unscaled = p.Unscaled;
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
    public static int Index(int count) => count == 1 ? 0 : source.Next(count);
    public static void Reset() => source = new(1);
}
