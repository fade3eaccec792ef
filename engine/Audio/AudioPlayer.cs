using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine;

/// <summary>
/// Plays all sounds. A clock of its own knows what is playing, so the game behaves the same with a sound device, without one, and in tests.
/// </summary>
public static unsafe class AudioPlayer
{
    const int MostOfOneClip = 4, MostInAll = 32;

    internal sealed class Play(AudioSource source, AudioClip clip)
    {
        public readonly AudioSource Source = source;
        public readonly AudioClip Clip = clip;
        public float Left = clip.Seconds;
        public Sound Sound;
        public Music Music;
        public GCHandle Pinned;
        public bool IsHeard, IsOver;

        public void Stop()
        {
            if (IsOver) return;
            IsOver = true;
            Clip.Playing--;
            if (!IsHeard) return;
            if (Music.FrameCount > 0)
            {
                Raylib.StopMusicStream(Music);
                Raylib.UnloadMusicStream(Music);
                Pinned.Free();
            }
            else
            {
                Raylib.StopSound(Sound);
                Clip.Free.Push(Sound);
            }
        }
    }

    static readonly List<Play> plays = [];
    static bool isLive;

    /// <summary>Opens the sound device; without one the game goes on mute.</summary>
    internal static void Open()
    {
        Raylib.SetAudioStreamBufferSizeDefault(8192);
        Raylib.InitAudioDevice();
        isLive = Raylib.IsAudioDeviceReady();
    }

    internal static void Close()
    {
        foreach (var play in plays) play.Stop();
        plays.Clear();
        if (isLive) Raylib.CloseAudioDevice();
        isLive = false;
    }

    internal static Play Start(AudioSource source)
    {
        var clip = source.Clip!;
        var play = new Play(source, clip);
        // Too many at once only clip: further ones are counted, but not heard.
        play.IsHeard = isLive && (source.Loops || clip.Playing < MostOfOneClip && plays.Count < MostInAll);
        clip.Playing++;
        plays.Add(play);
        if (!play.IsHeard) return play;
        if (source.Loops)
        {
            // The stream goes on reading these bytes.
            play.Pinned = GCHandle.Alloc(clip.File, GCHandleType.Pinned);
            fixed (byte* type = ".wav\0"u8) play.Music = Raylib.LoadMusicStreamFromMemory((sbyte*)type, (byte*)play.Pinned.AddrOfPinnedObject(), clip.File.Length);
            if (play.Music.FrameCount == 0) { play.Pinned.Free(); play.IsHeard = false; return play; }
            Apply(play);
            Raylib.PlayMusicStream(play.Music);
            return play;
        }
        if (clip.Source.FrameCount == 0)
        {
            fixed (byte* type = ".wav\0"u8)
            fixed (byte* bytes = clip.File)
            {
                var wave = Raylib.LoadWaveFromMemory((sbyte*)type, bytes, clip.File.Length);
                clip.Source = Raylib.LoadSoundFromWave(wave);
                Raylib.UnloadWave(wave);
            }
        }
        play.Sound = clip.Free.TryPop(out var free) ? free : Raylib.LoadSoundAlias(clip.Source);
        Apply(play);
        Raylib.PlaySound(play.Sound);
        return play;
    }

    static void Apply(Play play)
    {
        var s = play.Source;
        float volume = s.Volume, pan = 0.5f;
        if (s.Is3D && AudioListener.Current is { } ears)
        {
            var way = s.Object.Position - ears.Object.Position;
            float distance = way.Length();
            volume *= Math.Clamp((s.MaxDistance - distance) / MathF.Max(s.MaxDistance - s.MinDistance, 0.01f), 0, 1);
            pan = 0.5f - 0.4f * Vector3.Dot(way.Normalized(), ears.Object.Right);
        }
        if (play.Music.FrameCount > 0)
        {
            Raylib.SetMusicVolume(play.Music, volume);
            Raylib.SetMusicPitch(play.Music, s.Pitch);
            Raylib.SetMusicPan(play.Music, pan);
            Raylib.UpdateMusicStream(play.Music);
        }
        else
        {
            Raylib.SetSoundVolume(play.Sound, volume);
            Raylib.SetSoundPitch(play.Sound, s.Pitch);
            Raylib.SetSoundPan(play.Sound, pan);
        }
    }

    internal static void Step()
    {
        for (int i = 0; i < plays.Count; i++)
        {
            var play = plays[i];
            if (!play.IsOver && !play.Source.Loops && (play.Left -= Clock.UnscaledDelta * play.Source.Pitch) <= 0) play.Stop();
            if (!play.IsOver) { if (play.IsHeard) Apply(play); continue; }
            plays.RemoveAt(i--);
        }
    }

    internal static void Forget(AudioClip clip)
    {
        foreach (var play in plays)
            if (play.Clip == clip) play.Stop();
        if (!isLive || clip.Source.FrameCount == 0) return;
        while (clip.Free.TryPop(out var alias)) Raylib.UnloadSoundAlias(alias);
        Raylib.UnloadSound(clip.Source);
        clip.Source = default;
    }

    internal static void Reset()
    {
        foreach (var play in plays) play.Stop();
        plays.Clear();
        AudioListener.Current = null;
    }
}
