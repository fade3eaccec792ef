using System.Buffers.Binary;

namespace Engine.Tests.Audio;

public class AudioTests : EngineTest
{
    static byte[] Wav(float seconds)
    {
        int bytes = (int)(seconds * 8000) * 2;
        var file = new byte[44 + bytes];
        "RIFF....WAVEfmt "u8.CopyTo(file);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(16), 16);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(28), 16000);
        "data"u8.CopyTo(file.AsSpan(36));
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(40), bytes);
        return file;
    }

    static AudioSource Source(AudioClip clip, bool loops = false)
    {
        var source = new SceneObject("sound").AddComponent<AudioSource>();
        (source.Clip, source.Loops) = (clip, loops);
        return source;
    }

    [Fact]
    public void ASoundEndsAfterItsLengthAtItsSpeed_ALoopDoesNot()
    {
        var clip = new AudioClip("half a second", Wav(0.5f));
        AudioSource plain = Source(clip), fast = Source(clip), loop = Source(clip, loops: true);
        fast.Pitch = 2;
        plain.Play(); fast.Play(); loop.Play();

        Clock.Scale = 0;                                     // the game stands still, sounds go on
        Runtime.Steps(13);
        Assert.True(plain.IsPlaying && fast.IsPlaying);
        Runtime.Steps(4);
        Assert.True(plain.IsPlaying && !fast.IsPlaying);
        Runtime.Steps(15);
        Assert.True(!plain.IsPlaying && loop.IsPlaying);

        plain.Play();                                            // a player is used again and again
        Runtime.Steps(20);
        plain.Play();
        Runtime.Steps(20);
        Assert.True(plain.IsPlaying);
        loop.Object.ActiveSelf = false;
        Assert.False(loop.IsPlaying);
    }

    [Fact]
    public void PlayingCostsNoMemoryEachStep()
    {
        var clip = new AudioClip("tick", Wav(0.05f));
        var sources = Enumerable.Range(0, 40).Select(_ => Source(clip)).ToArray();
        Round();
        long before = GC.GetAllocatedBytesForCurrentThread();
        Round();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Round()
        {
            foreach (var source in sources) source.Play();
            Runtime.Steps(10);
        }
    }

    [Theory]
    [InlineData("")]
    [InlineData("RIFF")]
    [InlineData("OggS, but nothing that follows makes any sense to a reader of music")]
    [InlineData("a text")]
    public void ABrokenFileIsReportedOnceAndSilent(string text)
    {
        var lines = new List<string>();
        Log.Written += (_, line) => lines.Add(line);
        var source = Source(new AudioClip("broken", System.Text.Encoding.ASCII.GetBytes(text)));
        source.Play();
        Runtime.Step();
        Assert.False(source.IsPlaying);
        Assert.Single(lines);
    }
}
