using System.Buffers.Binary;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine;

/// <summary>Mixes what the player would hear, as fast as the game steps: volumes, sides and speeds as the sound device has them.</summary>
public sealed unsafe class AudioRecording
{
    public const int Rate = 44100;
    const int StepFrames = Rate / 60;

    readonly Dictionary<AudioClip, float[]> sounds = [];
    readonly List<float> samples = [];
    readonly float[] step = new float[StepFrames * 2];

    /// <summary>Left and right in turn; 1 is full scale.</summary>
    public ReadOnlySpan<float> Samples => CollectionsMarshal.AsSpan(samples);

    /// <summary>How many sounds were heard at once, at most.</summary>
    public int MostAtOnce { get; private set; }

    int now;

    internal void Add(AudioClip clip, ref double place, bool loops, float volume, float pan, float pitch)
    {
        now++;
        if (!sounds.TryGetValue(clip, out var sound)) sounds[clip] = sound = Read(clip);
        int frames = sound.Length / 2;
        float left = volume * Side(pan), right = volume * Side(1 - pan);
        for (int i = 0; i < StepFrames; i++, place += pitch)
        {
            if (place >= frames)
            {
                if (!loops) return;
                place %= frames;
            }
            int a = (int)place, b = a + 1 < frames ? a + 1 : loops ? 0 : a;
            float part = (float)(place - a);
            step[2 * i] += left * (sound[2 * a] + (sound[2 * b] - sound[2 * a]) * part);
            step[2 * i + 1] += right * (sound[2 * a + 1] + (sound[2 * b + 1] - sound[2 * a + 1]) * part);
        }
    }

    /// <summary>How much one ear hears of a sound that is so far on its side, as the library below has it.</summary>
    internal static float Side(float x) => 0.5f * x * (3 - x * x);

    internal void EndStep()
    {
        samples.AddRange(step);
        Array.Clear(step);
        (MostAtOnce, now) = (Math.Max(MostAtOnce, now), 0);
    }

    static float[] Read(AudioClip clip)
    {
        fixed (byte* type = clip.IsOgg ? ".ogg\0"u8 : ".wav\0"u8, bytes = clip.File)
        {
            Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
            var wave = Raylib.LoadWaveFromMemory((sbyte*)type, bytes, clip.File.Length);
            Raylib.WaveFormat(&wave, Rate, 32, 2);
            float[] result = new Span<float>(wave.Data, (int)wave.SampleCount * 2).ToArray();
            Raylib.UnloadWave(wave);
            return result;
        }
    }

    /// <summary>As a WAV file of 16 bits; what is beyond full scale is cut off, as a sound device does.</summary>
    public void Save(string path)
    {
        int bytes = samples.Count * 2;
        var file = new byte[44 + bytes];
        "RIFF"u8.CopyTo(file);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(4), 36 + bytes);
        "WAVEfmt "u8.CopyTo(file.AsSpan(8));
        ReadOnlySpan<int> head = [16, 1 | 2 << 16, Rate, Rate * 4, 4 | 16 << 16];
        MemoryMarshal.AsBytes(head).CopyTo(file.AsSpan(16));
        "data"u8.CopyTo(file.AsSpan(36));
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(40), bytes);
        var sound = MemoryMarshal.Cast<byte, short>(file.AsSpan(44));
        for (int i = 0; i < sound.Length; i++) sound[i] = (short)(Math.Clamp(samples[i], -1, 1) * short.MaxValue);
        File.WriteAllBytes(path, file);
    }
}
