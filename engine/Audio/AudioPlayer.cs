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
    // Two copies of a sound that start together are one sound, only too loud. A much softer one, from far away, hides nothing.
    const int StepsBetweenCopies = 3;
    /// <summary>A sound takes the place of another one that is softer than this part of it.</summary>
    const float Softer = 0.7f;

    /// <summary>What one source plays. Reused, since sounds start many times a second.</summary>
    internal sealed class Play(AudioSource source)
    {
        public AudioClip? Clip;
        public bool IsOn, IsListed;
        bool loops, isHeard, begins;
        float left, volume, pan;
        double place;                                                      // in the clip, for a recording
        Sound sound;
        Music music;
        GCHandle pinned;

        public void Start(AudioClip clip)
        {
            Clip = clip;
            loops = source.Loops;
            left = clip.Seconds;
            place = 0;
            IsOn = true;
            if (!IsListed) plays.Add(this);
            IsListed = true;
            volume = 0;
            if (!IsLive || clip.Seconds == 0 || loops) return;             // loops fade in with the next steps
            Listen();
            if (volume == 0 || IsCopy(clip) || !HasRoom()) return;
            (clip.LastStart, clip.LastVolume) = (Clock.Frame, volume);
            MakeHeard();
        }

        public void Step()
        {
            if (!loops)
            {
                left -= Clock.UnscaledDelta * source.Pitch;
                if (left <= 0) Stop();
            }
            if (!IsOn || !IsLive || Clip!.Seconds == 0) return;
            float before = volume;
            Listen();
            if (!loops) return;                                            // heard or unheard, it stays as it began
            volume = before + Math.Clamp(volume - before, -0.1f, 0.1f);    // a jump would click
            // Loops fall silent and come back: a car that stands, or one that is far away.
            if (isHeard && volume <= 0) Silence();
            else if (!isHeard && volume > 0 && HasRoom()) MakeHeard();
        }

        /// <summary>How far it can swing in this step and its neighbours: the device may be a little ahead or behind.</summary>
        public float Swing
        {
            get
            {
                if (!isHeard) return 0;
                float peak = loops ? Clip!.Peak : Clip!.PeakAt(Clip.Seconds - left);
                return volume * AudioRecording.Side(Math.Max(pan, 1 - pan)) * peak;
            }
        }

        /// <summary>
        /// How loud it still is. Coins that land are all heard, since each takes the place of one that has faded; in the scene fading does not
        /// count, else a fight would be one long noise.
        /// </summary>
        float Rest => loops || source.Is3D ? volume : volume * Clip!.PeakAt(Clip.Seconds - left) / Clip.Peak;

        public void Stop()
        {
            if (!IsOn) return;
            IsOn = false;
            if (isHeard) Silence();
            if (music.FrameCount == 0) return;
            Raylib.UnloadMusicStream(music);
            pinned.Free();
            music = default;
        }

        /// <summary>How loud it is at the ears now, and on which side.</summary>
        void Listen()
        {
            (volume, pan) = (IsMuted ? 0 : source.Volume, 0.5f);
            if (!source.Is3D || AudioListener.Current is not { } ears) return;
            var way = source.Object.Position - ears.Object.Position;
            float distance = way.Length();
            volume *= Math.Clamp((source.MaxDistance - distance) / MathF.Max(source.MaxDistance - source.MinDistance, 0.01f), 0, 1);
            // Close by it comes from everywhere, so a sound that passes does not jump from ear to ear.
            pan -= 0.4f * Vector3.Dot(way, ears.Object.Right) / MathF.Max(MathF.Max(distance, source.MinDistance), 0.01f);
        }

        bool IsCopy(AudioClip clip) => (uint)(Clock.Frame - clip.LastStart) < StepsBetweenCopies && volume < 2 * clip.LastVolume;

        /// <summary>When too many sound already, one may take the place of a softer one: the player's own crash that of one far away.</summary>
        bool HasRoom()
        {
            if (Clip!.Heard < MostOfOneClip && heard < MostInAll) return true;
            Play? softest = null;
            foreach (var other in plays)
            {
                bool couldGo = other.isHeard && other.loops == loops && (other.Clip == Clip || Clip.Heard < MostOfOneClip);
                if (couldGo && other.Rest < (softest?.Rest ?? volume * Softer)) softest = other;
            }
            softest?.Silence();
            return softest != null;
        }

        void MakeHeard()
        {
            bool isOpen = Recording != null || (loops ? OpenStream() : OpenSound());
            if (!isOpen) return;
            isHeard = true;
            Clip!.Heard++;
            heard++;
            begins = true;                                                 // with the next step, when it is known what else sounds
        }

        void Silence()
        {
            isHeard = false;
            Clip!.Heard--;
            heard--;
            if (Recording != null) return;
            if (loops) Raylib.PauseMusicStream(music);
            else
            {
                Raylib.StopSound(sound);
                Clip.Free.Push(sound);
            }
        }

        bool OpenStream()
        {
            if (music.FrameCount > 0) return true;
            pinned = GCHandle.Alloc(Clip!.File, GCHandleType.Pinned);      // the stream goes on reading these bytes
            fixed (byte* type = Clip.FileType)
                music = Raylib.LoadMusicStreamFromMemory((sbyte*)type, (byte*)pinned.AddrOfPinnedObject(), Clip.File.Length);
            if (music.FrameCount == 0) pinned.Free();
            return music.FrameCount > 0;
        }

        bool OpenSound()
        {
            if (Clip!.Source.FrameCount == 0)
            {
                fixed (byte* type = Clip.FileType, bytes = Clip.File)
                {
                    var wave = Raylib.LoadWaveFromMemory((sbyte*)type, bytes, Clip.File.Length);
                    if (wave.SampleCount > 0) Clip.Source = Raylib.LoadSoundFromWave(wave);
                    Raylib.UnloadWave(wave);
                }
                if (Clip.Source.FrameCount == 0) return false;
            }
            sound = Clip.Free.TryPop(out var free) ? free : Raylib.LoadSoundAlias(Clip.Source);
            return true;
        }

        public void Apply(float gain)
        {
            if (!isHeard) return;
            float pitch = Math.Clamp(source.Pitch, 0.05f, 10);
            if (Recording != null) Recording.Add(Clip!, ref place, loops, volume * gain, pan, pitch);
            else if (loops)
            {
                Raylib.SetMusicVolume(music, volume * gain);
                Raylib.SetMusicPitch(music, pitch);
                Raylib.SetMusicPan(music, pan);
                if (begins) Raylib.PlayMusicStream(music);
                Raylib.UpdateMusicStream(music);
            }
            else
            {
                Raylib.SetSoundVolume(sound, volume * gain);
                Raylib.SetSoundPitch(sound, pitch);
                Raylib.SetSoundPan(sound, pan);
                if (begins) Raylib.PlaySound(sound);
            }
            begins = false;
        }
    }

    /// <summary>Silence for a while; every source keeps its volume.</summary>
    public static bool IsMuted { get; set; }

    static readonly List<Play> plays = [];
    static int heard;
    static float gain = 1;
    static bool hasDevice;
    static bool IsLive => hasDevice || Recording != null;

    /// <summary>Hears everything in place of a sound device, from the first sound on: for programs without a window.</summary>
    public static AudioRecording? Recording { get; set; }

    /// <summary>Opens the sound device; without one the game goes on mute.</summary>
    internal static void Open()
    {
        Raylib.SetAudioStreamBufferSizeDefault(16384);      // music goes on while home or a match opens: a step may take a third of a second
        // Linux' sound server asks for the next sounds only 19 ms before it needs them. A busy machine is late then, and the sound crackles.
        if (OperatingSystem.IsLinux()) SDL.SDL3.SDL_setenv_unsafe("PULSE_LATENCY_MSEC", "60", 0);
        Raylib.InitAudioDevice();
        hasDevice = Raylib.IsAudioDeviceReady();
    }

    internal static void Close()
    {
        StopAll();
        // The library waits until Linux' sound server plays on. One that was started anew, or serves another user now, never does.
        if (hasDevice && OperatingSystem.IsLinux()) Task.Run(Raylib.CloseAudioDevice).Wait(2000);
        else if (hasDevice) Raylib.CloseAudioDevice();
        hasDevice = false;
    }

    internal static void Step()
    {
        for (int i = 0; i < plays.Count; i++)
        {
            var play = plays[i];
            if (play.IsOn) play.Step();
            if (play.IsOn) continue;
            play.IsListed = false;
            plays.RemoveAt(i);
            i--;
        }
        // The device would cut off what is beyond full scale. So all sounds give way at once to a blow that is too much, and come back slowly.
        float sum = 0, squares = 0;
        foreach (var play in plays)
        {
            float swing = play.Swing;
            (sum, squares) = (sum + swing, squares + swing * swing);
        }
        // Different sounds hardly ever swing the same way at once: their plain sum would make every fight too soft.
        float most = Math.Min(sum, 1.65f * MathF.Sqrt(squares));
        gain = Math.Min(1 / Math.Max(most, 1), gain + 0.04f);
        foreach (var play in plays) play.Apply(gain);
        Recording?.EndStep();
    }

    /// <summary>The clip's memory goes, so nothing may play it any more.</summary>
    internal static void Forget(AudioClip clip)
    {
        foreach (var play in plays)
            if (play.Clip == clip) play.Stop();
        if (!IsLive || clip.Source.FrameCount == 0) return;
        while (clip.Free.TryPop(out var alias)) Raylib.UnloadSoundAlias(alias);
        Raylib.UnloadSound(clip.Source);
        clip.Source = default;
    }

    static void StopAll()
    {
        foreach (var play in plays)
        {
            play.Stop();
            play.IsListed = false;
        }
        plays.Clear();
    }

    internal static void Reset()
    {
        StopAll();
        AudioListener.Current = null;
        IsMuted = false;
        Recording = null;
        gain = 1;
    }
}
