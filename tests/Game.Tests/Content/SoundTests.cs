/*
 * Makes sounds with the kit and checks that encoding repeats exactly, that damage is noticed, and
 * that the catalog's clips have a fitting volume and number of channels.
 */
using ContentBuilder.Sounds;
using Engine;
using SoundKit;
using static SoundKit.Curves;

namespace Game.Tests.Content;

public class SoundTests
{
    static byte[] Song() => OggWriter.Write(new Clip(1.5f, loops: true).Add(0, new(Wave.Sine, Hold(220), Hold(0.5f), 1.5f) { Steady = true }));

    [Fact]
    public void ASongKeepsItsExactLength_AndADamagedOneStaysSilent()
    {
        byte[] file = Song();
        Assert.Equal(file, Song());
        Assert.Equal(1.5f, new AudioClip("song", file).Seconds);
        // One flipped bit in the middle is enough: the clip then reports no length instead of
        // throwing.
        file[file.Length / 2] ^= 1;
        Assert.Equal(0, new AudioClip("damaged song", file).Seconds);
    }

    [Fact]
    public void SoundsAreLoudEnoughAndNeverClip_PlacedOnesAreMono()
    {
        Parallel.ForEach(Catalog.Sounds, sound =>
        {
            var clip = sound.Make();
            float peak = Math.Max(clip.Left.Max(Math.Abs), clip.Right.Max(Math.Abs));
            Assert.True(peak is > 0.05f and < 0.95f, $"{sound.Name}: peak {peak}");
            // A clip counts as stereo as soon as one sample differs between left and right.
            // Victory and defeat are allowed to.
            bool isStereo = !clip.Left.AsSpan().SequenceEqual(clip.Right);
            Assert.True(sound.Name is "victory" or "defeat" || !isStereo, $"{sound.Name} is stereo: it can't be placed in the scene");
        });
    }
}
