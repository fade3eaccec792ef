using System.Buffers.Binary;
using Raylib_cs;

namespace Engine;

/// <summary>A sound in memory (a WAV file). Its length is known with and without a sound device.</summary>
public sealed class AudioClip : IDisposable
{
    public string Name { get; }
    public float Seconds { get; }
    internal readonly byte[] File;
    internal Sound Source;
    internal readonly Stack<Sound> Free = new();
    internal int Playing;

    public AudioClip(string name, byte[] file)
    {
        (Name, File) = (name, file);
        Seconds = ReadLength(file);
    }

    // RIFF header, then chunks: "fmt " tells bytes a second, "data" how many there are.
    static float ReadLength(byte[] file)
    {
        if (file.Length < 12 || BinaryPrimitives.ReadUInt32LittleEndian(file) != 0x46464952) throw new InvalidDataException("not a WAV file");
        float bytesPerSecond = 0;
        for (int at = 12; at + 8 <= file.Length;)
        {
            uint id = BinaryPrimitives.ReadUInt32LittleEndian(file.AsSpan(at));
            int size = (int)Math.Min(BinaryPrimitives.ReadUInt32LittleEndian(file.AsSpan(at + 4)), (uint)(file.Length - at - 8));
            if (id == 0x20746D66 && size >= 16) bytesPerSecond = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(at + 16));
            if (id == 0x61746164 && bytesPerSecond > 0) return size / bytesPerSecond;
            at += 8 + size + (size & 1);
        }
        throw new InvalidDataException("a WAV file without sound");
    }

    public void Dispose() => AudioPlayer.Forget(this);

    internal static AudioClipSet ImportSet(AssetFiles files) => new(files.Names.Select(n => new AudioClip(Path.GetFileNameWithoutExtension(n), files.Read(n))));
    internal static AudioClip Import(AssetFiles files) => new(files.Name, files.Read("sound.wav"));
}

/// <summary>Many clips in one asset, by name.</summary>
public sealed class AudioClipSet(IEnumerable<AudioClip> clips)
{
    readonly Dictionary<string, AudioClip> byName = clips.ToDictionary(c => c.Name, StringComparer.OrdinalIgnoreCase);
    public IReadOnlyCollection<AudioClip> Clips => byName.Values;
    public AudioClip? Find(string name) => byName.GetValueOrDefault(name);
}
