using System.Buffers.Binary;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine;

/// <summary>A sound in memory, as a WAV or Ogg Vorbis file. Its length is known with and without a sound device. A broken one is silent.</summary>
public sealed class AudioClip : IDisposable
{
    public string Name { get; }
    public float Seconds { get; }

    internal readonly byte[] File;
    internal Sound Source;
    internal readonly Stack<Sound> Free = new();
    /// <summary>How many of its plays can be heard now.</summary>
    internal int Heard;
    internal int LastStart = int.MinValue;
    internal float LastVolume;
    internal bool IsOgg { get; }
    /// <summary>What the library below wants to be told of the file.</summary>
    internal ReadOnlySpan<byte> FileType => IsOgg ? ".ogg\0"u8 : ".wav\0"u8;

    const int PeaksPerSecond = 60;
    /// <summary>The loudest sample of each stretch, 1 is full scale. Songs are not searched for it, which would take too long: they reach about half.</summary>
    float[] Peaks => peaks ??= IsOgg ? [0.5f] : FindPeaks();
    float[]? peaks;
    Range samples;

    /// <summary>The loudest sample of all.</summary>
    internal float Peak => peak ??= Peaks.Max();
    float? peak;

    /// <summary>The loudest sample around a time.</summary>
    internal float PeakAt(float seconds)
    {
        int at = Math.Clamp((int)(seconds * PeaksPerSecond), 0, Peaks.Length - 1);
        float result = 0;
        for (int i = Math.Max(at - 1, 0); i < Math.Min(at + 3, Peaks.Length); i++) result = Math.Max(result, Peaks[i]);
        return result;
    }

    float[] FindPeaks()
    {
        var sound = MemoryMarshal.Cast<byte, short>(File.AsSpan(samples));
        var result = new float[(int)(Seconds * PeaksPerSecond) + 1];
        for (int i = 0; i < sound.Length; i++)
        {
            ref float peak = ref result[(int)((long)i * result.Length / sound.Length)];
            peak = Math.Max(peak, Math.Abs(sound[i] / 32768f));
        }
        return result;
    }

    public AudioClip(string name, byte[] file)
    {
        (Name, File) = (name, file);
        IsOgg = file.AsSpan().StartsWith("OggS"u8);
        try { Seconds = IsOgg ? ReadOgg(file) : ReadWav(file); }
        catch (Exception e) when (e is InvalidDataException or IndexOutOfRangeException or ArgumentOutOfRangeException)
        {
            Log.Error($"The sound {name} is broken and stays silent: {e.Message}");
        }
    }

    // "RIFF", then chunks of an even length: "fmt " tells bytes a second, "data" how many there are.
    float ReadWav(ReadOnlySpan<byte> file)
    {
        if (!file.StartsWith("RIFF"u8)) throw new InvalidDataException("neither WAV nor Ogg");
        float bytesPerSecond = 0;
        for (int at = 12; at + 8 <= file.Length;)
        {
            var id = file.Slice(at, 4);
            int size = (int)Math.Min(BinaryPrimitives.ReadUInt32LittleEndian(file[(at + 4)..]), (uint)(file.Length - at - 8));
            if (id.SequenceEqual("fmt "u8)) bytesPerSecond = BinaryPrimitives.ReadInt32LittleEndian(file[(at + 16)..]);
            if (id.SequenceEqual("data"u8) && bytesPerSecond > 0 && size > 0)
            {
                samples = (at + 8)..(at + 8 + size);
                return size / bytesPerSecond;
            }
            at += 8 + size + (size & 1);
        }
        throw new InvalidDataException("no sound in it");
    }

    // Bytes of an Ogg page: how many samples end with it, its checksum, how many parts it has, and then the length of each. The first page tells the rate.
    const int SamplesAt = 6, ChecksumAt = 22, PartsAt = 26, LengthsAt = 27, RateAt = 40;

    // The decoder may hang on damaged pages, so each checksum is tested.
    static float ReadOgg(ReadOnlySpan<byte> file)
    {
        int rate = BinaryPrimitives.ReadInt32LittleEndian(file[RateAt..]);
        long samples = 0;
        for (int at = 0; at < file.Length;)
        {
            if (!file[at..].StartsWith("OggS"u8)) throw new InvalidDataException($"no page at byte {at}");
            int parts = file[at + PartsAt], size = LengthsAt + parts;
            foreach (byte length in file.Slice(at + LengthsAt, parts)) size += length;
            var page = file.Slice(at, size);
            if (Checksum(page) != BinaryPrimitives.ReadUInt32LittleEndian(page[ChecksumAt..])) throw new InvalidDataException($"damaged at byte {at}");
            samples = BinaryPrimitives.ReadInt64LittleEndian(page[SamplesAt..]);
            at += size;
        }
        return rate > 0 && samples > 0 ? samples / (float)rate : throw new InvalidDataException("no sound in it");
    }

    static readonly uint[] table = MakeTable();

    static uint[] MakeTable()
    {
        var result = new uint[256];
        for (uint i = 0; i < 256; i++)
        {
            uint x = i << 24;
            for (int bit = 0; bit < 8; bit++) x = x << 1 ^ (x >> 31) * 0x04C11DB7;
            result[i] = x;
        }
        return result;
    }

    static uint Checksum(ReadOnlySpan<byte> page)
    {
        uint sum = 0;
        for (int i = 0; i < page.Length; i++)
        {
            bool isChecksum = i is >= ChecksumAt and < PartsAt; // which counts as 0
            sum = sum << 8 ^ table[(sum >> 24) ^ (isChecksum ? 0u : page[i])];
        }
        return sum;
    }

    public void Dispose() => AudioPlayer.Forget(this);

    internal static AudioClipSet ImportSet(AssetFiles files) => new(files.Names.Select(n => new AudioClip(Path.GetFileNameWithoutExtension(n), files.Read(n))));
    internal static AudioClip Import(AssetFiles files) => new(files.Name, files.Read(files.Names.First()));
}

/// <summary>Many clips in one asset, by name.</summary>
public sealed class AudioClipSet(IEnumerable<AudioClip> clips) : IDisposable
{
    readonly Dictionary<string, AudioClip> byName = clips.ToDictionary(c => c.Name, StringComparer.OrdinalIgnoreCase);
    public IReadOnlyCollection<AudioClip> Clips => byName.Values;
    public AudioClip? Find(string name) => byName.GetValueOrDefault(name);

    public void Dispose()
    {
        foreach (var clip in byName.Values) clip.Dispose();
    }
}
