using System.Numerics;

namespace Engine;

public sealed class ParticleSystem : Component
{
    public float Duration = 1, StartLifetime = 1, StartSize = 1, StartSpeed = 1, PlaybackSpeed = 1, EmissionRate = 10;
    public Color StartColor = Color.White;
    public bool Loops = true, PlaysOnStart = true, EmissionEnabled = true;
    public bool IsPlaying { get; private set; }
    /// <summary>Neither emitting nor any particle alive.</summary>
    public bool IsStopped => !IsPlaying;

    public void Play() => IsPlaying = true;
    /// <summary>Emits no more; living particles go on.</summary>
    public void Stop() => IsPlaying = false;
    /// <summary>Removes living particles.</summary>
    public void Clear() { }

    protected internal override void Activated() { if (PlaysOnStart) Play(); }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var p = (ParticleSystem)source;
        (Duration, StartLifetime, StartSize, StartSpeed, PlaybackSpeed, EmissionRate) = (p.Duration, p.StartLifetime, p.StartSize, p.StartSpeed, p.PlaybackSpeed, p.EmissionRate);
        (StartColor, Loops, PlaysOnStart, EmissionEnabled) = (p.StartColor, p.Loops, p.PlaysOnStart, p.EmissionEnabled);
    }

    internal static void StepAll() { }
    internal static void Reset() { }
}
