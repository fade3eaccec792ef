using static SoundKit.Curves;

namespace SoundKit;

public enum Wave { Sine, Triangle, Saw, Square, Noise }
public enum Pass { All, Low, Band, High }

/// <summary>One sound source with its pitch, loudness and filter.</summary>
public sealed record Voice(Wave Wave, Curve Pitch, Curve Level, float Length)
{
    public float Gain { get; init; } = 1;
    public float Pan { get; init; }                          // -1 left, 1 right
    public Pass Pass { get; init; } = Pass.All;
    public Curve Cutoff { get; init; } = Hold(1000);         // filter frequency in Hz
    public float Resonance { get; init; } = 0.7f;            // 0.7 is plain, 5 and more whistles
    public float MetalRatio { get; init; } = 1;              // a second oscillator at this ratio bends the first:
    public Curve? Metal { get; init; }                       // whole ratios ring like bells, odd ones clank
    public float Drive { get; init; }                        // 0 is clean, 5 is rough
    public int Seed { get; init; } = 1;                      // other seeds give other noise
    public bool Steady { get; init; }                        // for loops: begins as if it had always sounded
    public Voice[] With { get; init; } = [];                 // what sounds together with it, as its overtones

    public float[] Render()
    {
        var result = Alone();
        foreach (var voice in With)
        {
            var other = voice.Render();
            if (other.Length > result.Length) Array.Resize(ref result, other.Length);
            for (int i = 0; i < other.Length; i++) result[i] += other[i];
        }
        return result;
    }

    float[] Alone()
    {
        const float dt = 1f / Clip.Rate;
        int n = (int)(Length * Clip.Rate);
        var result = new float[n];
        double phase = 0, metalPhase = 0;
        float low = 0, band = 0, g = 0, k = 1 / Resonance;
        for (int i = Steady ? -n : 0; i < n; i++)            // a steady voice plays one unheard round first
        {
            float t = (i < 0 ? i + n : i) * dt, pitch = Pitch(t);
            double step = pitch * dt;
            float bend = Metal is null ? 0 : 0.3f * Metal(t) * MathF.Sin(MathF.Tau * (float)metalPhase);
            float x = Wave switch
            {
                Wave.Sine => MathF.Sin(MathF.Tau * ((float)phase + bend)),
                Wave.Triangle => 1 - 4 * MathF.Abs((float)phase - 0.5f),
                Wave.Saw => 2 * (float)phase - 1 - Edge(phase, step),
                Wave.Square => (phase < 0.5 ? 1 : -1) + Edge(phase, step) - Edge((phase + 0.5) % 1, step),
                _ => Noise(i < 0 ? i + n : i, Seed),
            };
            phase = (phase + step) % 1;
            metalPhase = (metalPhase + step * MetalRatio) % 1;

            if (Pass != Pass.All)
            {   // two-pole filter that stays stable while its frequency moves
                if ((i & 15) == 0 || g == 0) g = MathF.Tan(MathF.PI * Math.Clamp(Cutoff(t), 20, 18000) * dt);
                float high = (x - low - (g + k) * band) / (1 + g * (g + k));
                float b = band + g * high, l = low + g * b;
                band = b + g * high; low = l + g * b;
                x = Pass switch { Pass.Low => l, Pass.High => high, _ => b * k };
            }
            if (Drive > 0) x = MathF.Tanh(x * (1 + Drive)) / MathF.Tanh(1 + Drive);
            if (i < 0) continue;
            float fade = Steady ? 1 : Math.Min(1, (n - i) / 200f);       // no click when a voice is cut off
            result[i] = x * Level(t) * Gain * fade;
        }
        return result;
    }

    /// <summary>Rounds the jumps of saw and square waves, which would hiss otherwise.</summary>
    static float Edge(double phase, double step)
    {
        if (phase < step) { float t = (float)(phase / step); return t + t - t * t - 1; }
        if (phase > 1 - step) { float t = (float)((phase - 1) / step); return t * t + t + t + 1; }
        return 0;
    }

    static float Noise(int i, int seed)
    {
        uint h = (uint)i * 0x9E3779B1u ^ (uint)seed * 0x85EBCA77u;
        h ^= h >> 15; h *= 0x2C1B3C6Du; h ^= h >> 12; h *= 0x297A2D39u; h ^= h >> 15;
        return h / 2147483648f - 1;
    }
}
