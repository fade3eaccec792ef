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

    int heardNow;

    internal void Add(AudioClip clip, ref double place, bool loops, float volume, float pan, float pitch)
    {
        heardNow++;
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
            int from = (int)place, to = from + 1;
            if (to == frames) to = loops ? 0 : from;
            float part = (float)(place - from);
            step[2 * i] += left * (sound[2 * from] + (sound[2 * to] - sound[2 * from]) * part);
            step[2 * i + 1] += right * (sound[2 * from + 1] + (sound[2 * to + 1] - sound[2 * from + 1]) * part);
        }
    }

    /// <summary>How much one ear hears of a sound that is so far on its side, as the library below has it.</summary>
    internal static float Side(float x) => 0.5f * x * (3 - x * x);

    internal void EndStep()
    {
        samples.AddRange(step);
        Array.Clear(step);
        MostAtOnce = Math.Max(MostAtOnce, heardNow);
        heardNow = 0;
    }

    static float[] Read(AudioClip clip)
    {
        fixed (byte* type = clip.FileType, bytes = clip.File)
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
        const short plain = 1, sides = 2, bits = 16, frameBytes = sides * bits / 8;
        const int headBytes = 36;
        int bytes = samples.Count * sizeof(short);
        using var file = new BinaryWriter(File.Create(path));
        file.Write("RIFF"u8);
        file.Write(headBytes + bytes);
        file.Write("WAVEfmt "u8);
        file.Write(16); // bytes of these six numbers
        file.Write(plain);
        file.Write(sides);
        file.Write(Rate);
        file.Write(Rate * frameBytes);
        file.Write(frameBytes);
        file.Write(bits);
        file.Write("data"u8);
        file.Write(bytes);
        foreach (float sample in samples) file.Write((short)(Math.Clamp(sample, -1, 1) * short.MaxValue));
    }
}
