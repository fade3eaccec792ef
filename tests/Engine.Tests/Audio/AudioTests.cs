/*
 * Checks the length, loudness and memory cost of sounds without any sound files: Wav builds them
 * in memory and Source makes a player for each. Where loudness matters, a test sets
 * AudioPlayer.Recording before it plays anything, steps the engine so that samples are mixed, and
 * looks for the highest peak. A step is a sixtieth of a second, so a sound of half a second lasts
 * 30 steps.
 */
using System.Buffers.Binary;

namespace Engine.Tests.Audio;

public class AudioTests : EngineTest
{
    /// <summary>Silence, or a loud blow that fades away.</summary>
    static byte[] Wav(float seconds, int blow = 0)
    {
        // 8000 samples a second with two bytes each: half a second gives 4000 samples and 8000
        // bytes. Doubling after the cast keeps the count even.
        int bytes = (int)(seconds * 8000) * 2;
        var file = new byte[44 + bytes];
        "RIFF....WAVEfmt "u8.CopyTo(file);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(16), 16);
        // Two fields of 16 bits are written as one number, the lower half first: format 1, plain
        // samples, and one channel. The same is done below for 2 bytes a frame and 16 bits a
        // sample.
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(20), 1 | 1 << 16);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(24), 8000);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(28), 16000);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(32), 2 | 16 << 16);
        "data"u8.CopyTo(file.AsSpan(36));
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(40), bytes);
        // The number of the blow is the seed, so different blows differ but each is the same in
        // every run. With 0 nothing is written and the samples stay silent.
        var noise = new Random(blow);
        for (int i = 0; i < bytes / 2 && blow > 0; i++)
            BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(44 + 2 * i), (short)(30000 * MathF.Exp(-0.003f * i) * (2 * noise.NextSingle() - 1)));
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
        foreach (var source in (AudioSource[])[plain, fast, loop]) source.Play();

        Clock.Scale = 0;                                     // the game stands still, sounds go on
        // At double pitch the sound needs 15 steps instead of 30. So both play after 13 steps,
        // only the plain one after 17, and neither after 32, while the loop goes on.
        Runtime.Steps(13);
        Assert.True(plain.IsPlaying && fast.IsPlaying);
        Runtime.Steps(4);
        Assert.True(plain.IsPlaying && !fast.IsPlaying);
        Runtime.Steps(15);
        Assert.True(!plain.IsPlaying && loop.IsPlaying);

        plain.Play();                                            // a player is used again and again
        Runtime.Steps(20);
        // Played again 20 steps in, it must start from the beginning: without that it would have
        // ended after 30 of the 40 steps.
        plain.Play();
        Runtime.Steps(20);
        Assert.True(plain.IsPlaying);
        // Switching the object off silences even a loop, without a step in between.
        loop.Object.ActiveSelf = false;
        Assert.False(loop.IsPlaying);
    }

    [Fact]
    public void ManyBlowsGiveWayToEachOther_SoThatNothingIsCutOff()
    {
        Assert.InRange(Loudest(1), 0.55f, 0.65f);            // as it is, in the middle between both ears
        // Sixteen blows, one step apart, overlap and must sound louder than one, yet no sample may
        // pass 1, where it would be cut off.
        Assert.InRange(Loudest(16), 0.65f, 1);

        static float Loudest(int count)
        {
            // Each call records into an object of its own, so the peak of one call cannot leak
            // into the next.
            var recording = AudioPlayer.Recording = new AudioRecording();
            for (int i = 1; i <= count; i++)
            {
                Source(new AudioClip("blow", Wav(0.5f, blow: i))).Play();
                Runtime.Step();
            }
            Runtime.Steps(30);
            AudioPlayer.Recording = null;
            return recording.Samples.ToArray().Max(Math.Abs);
        }
    }

    [Theory]
    [InlineData(1, 1)]                                           // just before
    [InlineData(4, 4)]                                           // as many as may sound at once
    public void ABlowCloseByIsHeard_AlsoWhileTheSameSoundsFarAway(int others, int stepsBetween)
    {
        new SceneObject("ears").AddComponent<AudioListener>();
        var clip = new AudioClip("crash", Wav(0.5f, blow: 1));
        var recording = AudioPlayer.Recording = new AudioRecording();
        // The steps run in the loop's increment, after each far sound. Four sounds four steps
        // apart take 16 steps, so all of them would still last when the near one starts.
        for (int i = 0; i < others; i++, Runtime.Steps(stepsBetween)) PlayAt(45);
        Assert.InRange(Loudest(), 0.01f, 0.1f);
        PlayAt(1);
        Runtime.Steps(3);
        // This is the peak since the recording began, far sounds included; it proves the near one
        // only because they stayed at 0.1 or below.
        Assert.InRange(Loudest(), 0.5f, 1);

        float Loudest() => recording.Samples.ToArray().Max(Math.Abs);

        void PlayAt(float distance)
        {
            var source = Source(clip);
            (source.Is3D, source.Object.Position) = (true, new(0, 0, distance));
            source.Play();
        }
    }

    [Fact]
    public void EachOfManyCoinsIsHeard_AlsoWhenTheLastOnesStillFade()
    {
        var clip = new AudioClip("coin", Wav(0.5f, blow: 1));
        var recording = AudioPlayer.Recording = new AudioRecording();
        for (int i = 0; i < 12; i++)
        {
            Source(clip).Play();
            // Only samples mixed after this point are examined, so an earlier coin's peak cannot
            // stand in for this one. Coins last 30 steps and come every 3, so up to ten would
            // overlap.
            int before = recording.Samples.Length;
            Runtime.Steps(3);
            Assert.InRange(recording.Samples[before..].ToArray().Max(Math.Abs), 0.5f, 1);
        }
    }

    [Fact]
    public void PlayingCostsNoMemoryEachStep()
    {
        var clip = new AudioClip("tick", Wav(0.05f));
        var sources = Enumerable.Range(0, 40).Select(_ => Source(clip)).ToArray();
        // The first round pays for whatever is set up once; only the second is measured. A tick
        // lasts 3 steps, so after 10 each source is free again.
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
        // Playing and stepping together may write one line only, however the file is broken.
        Assert.Single(lines);
    }
}
