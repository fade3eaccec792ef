/*
 * Tests particle effects read from short XML snippets, from parsing through emission to the last
 * particle's end. Effect wraps a snippet in a root element, parses it and instantiates the result,
 * after which the tests advance time with Runtime.Steps. Sixty steps make one second, which turns
 * the durations and rates in the XML into the step counts used here.
 */
using System.Text;

namespace Engine.Tests.Graphics;

public class ParticleTests : EngineTest
{
    static SceneObject Effect(string particles) => EffectFile.Read("test", Encoding.UTF8.GetBytes($"<effect>{particles}</effect>")).Instantiate();

    [Fact]
    public void ABurstLivesItsTimeAndCanBePlayedAgain()
    {
        var system = Effect("""<particles burst="5" duration="0.2" life="0.5" size="0.4" />""").GetComponentInChildren<ParticleSystem>()!;
        Assert.Equal((0.2f, 0.5f, 0.4f), (system.Duration, system.StartLifetime, system.StartSize));
        // 20 steps are 0.33 s: emission ended at 0.2 s, but the particles live until 0.5 s, so the
        // system is neither playing nor stopped.
        Runtime.Steps(20);
        Assert.Equal((5, false, false), (system.Count, system.IsPlaying, system.IsStopped));
        Runtime.Steps(12);
        Assert.True(system.IsStopped);
        system.StartLifetime = 1;
        system.Play();
        // 45 steps are 0.75 s, which the particles survive only with the new lifetime of 1, not
        // with the 0.5 from the file.
        Runtime.Steps(45);
        Assert.Equal(5, system.Count);
        system.Clear();
        Assert.True(system.IsStopped);
    }

    [Fact]
    public void WithoutEmissionLivingParticlesGoOnAndPauseStopsAllButUnscaledOnes()
    {
        var effect = Effect("""<particles loops="true" rate="60" life="0.5" /><particles loops="true" rate="60" life="0.5" unscaled="true" />""");
        var systems = effect.GetComponentsInChildren<ParticleSystem>();
        Runtime.Steps(10);
        Clock.Scale = 0;
        Runtime.Steps(10);
        Assert.Equal((10, 20), (systems[0].Count, systems[1].Count));
        Clock.Scale = 1;
        systems[0].EmissionEnabled = false;
        // The scaled particles are now at most 15 steps old, 0.25 s of their 0.5 s. The 30 steps
        // after that outlast them all, yet the looping system still counts as playing.
        Runtime.Steps(5);
        Assert.Equal(10, systems[0].Count);
        Runtime.Steps(30);
        Assert.Equal((0, true), (systems[0].Count, systems[0].IsPlaying));
    }

    [Fact]
    public void ASteadyEffectAllocatesNothingAndWaitsOnTheHiddenLayer()
    {
        var effect = Effect("""<particles loops="true" rate="200" life="0.3" orbit="90" />""");
        var system = effect.GetComponentInChildren<ParticleSystem>()!;
        // Two seconds of warm-up bring the count to its steady level, about 200 * 0.3 = 60, before
        // allocations are measured.
        Runtime.Steps(120);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Runtime.Steps(60);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        effect.SetLayer(Camera.HiddenLayer);
        int count = system.Count;
        Runtime.Steps(60);
        Assert.Equal(count, system.Count);
    }

    [Theory]
    [InlineData("""<particles burst="1" sise="3" />""", "no attribute 'sise'")]
    [InlineData("""<particles burst="1" size="big" />""", "size=\"big\"")]
    [InlineData("""<particles burst="1" shape="13" />""", "shape=\"13\"")]
    [InlineData("""<particles burst="1" at="1 2" />""", "at=\"1 2\"")]
    [InlineData("""<particles size="1" />""", "neither a burst nor a rate")]
    [InlineData("", "without particles")]
    public void BrokenEffectsAreRefusedWithLineAndValue(string particles, string message)
    {
        var e = Assert.Throws<InvalidDataException>(() => Effect(particles));
        Assert.Contains(message, e.Message);
        Assert.StartsWith("line 1:", e.Message);
    }
}
