namespace Engine;

/// <summary>Plays a clip: everywhere alike, or from its object's place.</summary>
public sealed class AudioSource : Component
{
    AudioPlayer.Play? play;

    public AudioClip? Clip;
    public bool Loops, Is3D;
    public float Volume = 1, Pitch = 1, MinDistance = 1, MaxDistance = 50;

    /// <summary>Turns false in the step after the clip's end, but not while the game only stands still.</summary>
    public bool IsPlaying => play is { IsOn: true };

    public void Play()
    {
        Stop();
        if (Clip != null && IsActive) (play ??= new(this)).Start(Clip);
    }

    public void Stop() => play?.Stop();

    protected internal override void Deactivated() => Stop();

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var a = (AudioSource)source;
        Clip = a.Clip;
        Loops = a.Loops;
        Is3D = a.Is3D;
        Volume = a.Volume;
        Pitch = a.Pitch;
        MinDistance = a.MinDistance;
        MaxDistance = a.MaxDistance;
    }
}

/// <summary>The ears of the game. One is enough; the last that was switched on counts.</summary>
public sealed class AudioListener : Component
{
    internal static AudioListener? Current;
    protected internal override void Activated() => Current = this;
    protected internal override void Deactivated() { if (Current == this) Current = null; }
}
