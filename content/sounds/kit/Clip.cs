using System.Buffers.Binary;

namespace SoundKit;

/// <summary>A piece of stereo sound. In a looping clip everything that rings past the end goes on at the start.</summary>
public sealed class Clip(float seconds, bool loops = false)
{
    public const int Rate = 44100;
    public readonly float[] Left = new float[(int)MathF.Round(seconds * Rate)];
    public readonly float[] Right = new float[(int)MathF.Round(seconds * Rate)];

    public Clip Add(float at, Voice voice) => Add(at, voice.Render(), 1, voice.Pan);

    public Clip Add(float at, float[] samples, float gain = 1, float pan = 0)
    {
        float l = gain * MathF.Sqrt((1 - pan) / 2) * 1.414f, r = gain * MathF.Sqrt((1 + pan) / 2) * 1.414f;
        int start = (int)(at * Rate);
        for (int i = 0; i < samples.Length; i++)
        {
            int to = start + i;
            if (to >= Left.Length) { if (!loops) break; to %= Left.Length; }
            Left[to] += samples[i] * l;
            Right[to] += samples[i] * r;
        }
        return this;
    }

    /// <summary>Adds a room: amount 0.1 is a small one, 0.4 a hall; size is the ringing time in seconds.</summary>
    public Clip Room(float amount, float size = 0.8f)
    {
        Wet(Left, amount, size, 0);
        Wet(Right, amount, size, 23);
        return this;
    }

    void Wet(float[] dry, float amount, float size, int spread)
    {
        int[] lengths = [1116, 1277, 1422, 1617, 556, 225];             // four echoes side by side, two in a row
        var lines = lengths.Select(n => new float[n + spread]).ToArray();
        var keep = lines.Select(line => MathF.Pow(0.001f, line.Length / (size * Rate))).ToArray();
        var soft = new float[4];
        var wet = new float[dry.Length];
        for (int round = loops ? 0 : 1; round < 2; round++)             // a loop first fills the room
            for (int i = 0; i < dry.Length; i++)
            {
                float sum = 0;
                for (int c = 0; c < 4; c++)
                {
                    var line = lines[c];
                    int p = (i + round * dry.Length) % line.Length;
                    float back = line[p];
                    sum += back;
                    soft[c] += (back - soft[c]) * 0.6f;                 // walls swallow the treble
                    line[p] = dry[i] + soft[c] * keep[c];
                }
                for (int c = 4; c < 6; c++)
                {
                    var line = lines[c];
                    int p = (i + round * dry.Length) % line.Length;
                    float back = line[p];
                    line[p] = sum + back * 0.5f;
                    sum = back - sum * 0.5f;
                }
                wet[i] = sum * 0.25f;
            }
        for (int i = 0; i < dry.Length; i++) dry[i] += wet[i] * amount;
    }

    /// <summary>Makes both sides equal: sounds that the game places in the scene must be mono.</summary>
    public Clip Mono()
    {
        for (int i = 0; i < Left.Length; i++) Left[i] = Right[i] = (Left[i] + Right[i]) / 2;
        return this;
    }

    /// <summary>
    /// Brings the clip to a loudness, in decibels below full scale: the loudest quarter of a second as the ear
    /// takes it, which is nearly deaf to deep bass. Peaks are rounded off, so nothing clips.
    /// </summary>
    public Clip Finish(float loudness)
    {
        Thin(Left, 25).CopyTo(Left, 0);                                  // rumble that no speaker plays
        Thin(Right, 25).CopyTo(Right, 0);
        float[] l = Thin(Left, 250), r = Thin(Right, 250);
        const int window = Rate / 4;
        double loudest = 1e-9;
        for (int start = 0; start < l.Length; start += window / 4)
        {
            double sum = 0;
            for (int i = start; i < Math.Min(l.Length, start + window); i++) sum += l[i] * l[i] + r[i] * r[i];
            loudest = Math.Max(loudest, sum / (2 * window));
        }
        float gain = MathF.Pow(10, loudness / 20) / (float)Math.Sqrt(loudest);
        int fade = loops ? 0 : Math.Min(Left.Length / 4, Rate / 50);
        foreach (var side in new[] { Left, Right })
            for (int i = 0; i < side.Length; i++)
            {
                float x = side[i] * gain, over = Math.Abs(x) - 0.6f;
                if (over > 0) x = MathF.Sign(x) * (0.6f + 0.3f * MathF.Tanh(over / 0.3f));
                side[i] = fade == 0 ? x : x * Math.Min(1, (side.Length - 1 - i) / (float)fade);
            }
        return this;
    }

    /// <summary>Takes away what lies below a frequency; a loop is run through twice, so its ends still meet.</summary>
    float[] Thin(float[] samples, float below)
    {
        float keep = MathF.Exp(-MathF.Tau * below / Rate), last = 0, y = 0;
        var result = new float[samples.Length];
        for (int round = loops ? 0 : 1; round < 2; round++)
            for (int i = 0; i < samples.Length; i++)
            {
                y = keep * (y + samples[i] - last);
                last = samples[i];
                result[i] = y;
            }
        return result;
    }

    /// <summary>Writes 16-bit WAV; one channel when both sides are equal, which the game needs for placing sounds.</summary>
    public byte[] ToWav()
    {
        int channels = Left.AsSpan().SequenceEqual(Right) ? 1 : 2, bytes = Left.Length * channels * 2;
        var file = new byte[44 + bytes];
        "RIFF"u8.CopyTo(file);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(4), 36 + bytes);
        "WAVEfmt "u8.CopyTo(file.AsSpan(8));
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(16), 16);
        BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(20), 1);
        BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(22), (short)channels);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(24), Rate);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(28), Rate * channels * 2);
        BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(32), (short)(channels * 2));
        BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(34), 16);
        "data"u8.CopyTo(file.AsSpan(36));
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(40), bytes);
        for (int i = 0, at = 44; i < Left.Length; i++)
            for (int c = 0; c < channels; c++, at += 2)
                BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(at), (short)Math.Clamp((c == 0 ? Left : Right)[i] * 32767, -32768, 32767));
        return file;
    }
}
