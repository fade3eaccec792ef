/*
 * Runs the audio and effect managers in a world that is advanced step by step, and reads the
 * results back from the scene objects they create. The constructor ships generated sounds and two
 * small effects, then waits until the audio manager is ready, so tests can play "beep" at once.
 * Music and effects are loaded by path and arrive some steps after the call, so tests wait with
 * StepUntil or Steps. Sounds are found under "AudioParent", effects under "EffectParent", where
 * finished ones stay hidden on layer 31 until they are used again or cleared away.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game.Tests;

public class SoundAndEffectTests : ShippedTest
{
    const string Music = "data/audio/music/a.ogg", Other = "data/audio/music/b.ogg";
    const string Hit = "data/effects/hit.prefab", Smoke = "data/effects/smoke.prefab";

    readonly AudioManager audio;
    readonly EffectManager effects;

    /// <summary>
    /// xUnit builds a new instance for each test, so each starts with fresh managers and sound ids
    /// count from 1.
    /// </summary>
    public SoundAndEffectTests()
    {
        // Tests play the half-second wave as "beep"; it lasts 30 steps. Hit ends by itself after
        // about 1.5 seconds (duration 1 plus life 0.5), while Smoke loops until it is removed.
        Ship(
            ("sounds", "data/audio", Wave(0.5f)),
            ("sound", Music, Wave(1)),
            ("sound", Other, Wave(1)),
            ("effect", Hit, """<effect><particles burst="1" duration="1" life="0.5" /></effect>"""u8.ToArray()),
            ("effect", Smoke, """<effect><particles rate="9" loops="true" size="2" /></effect>"""u8.ToArray()));
        var o = new SceneObject("root");
        (audio, effects) = (o.AddComponent<AudioManager>(), o.AddComponent<EffectManager>());
        audio.Initialize();
        effects.Initialize();
        StepUntil(() => audio.IsInitialized);
    }

    /// <summary>
    /// Builds a WAV file in memory: 8-bit mono at 8000 samples a second, so bytes and samples are
    /// equal in number. Half a second gives 4000 bytes of data.
    /// </summary>
    static byte[] Wave(float seconds)
    {
        int size = (int)(8000 * seconds);
        var stream = new MemoryStream();
        var w = new BinaryWriter(stream);
        w.Write("RIFF"u8);
        // The size of all that follows this field: 4 bytes for "WAVE", 24 for the format chunk and
        // 8 for the data header make 36, plus the samples.
        w.Write(36 + size);
        w.Write("WAVEfmt "u8);
        w.Write(16);
        w.Write((short)1); // plain samples
        w.Write((short)1); // one channel
        w.Write(8000); // samples a second
        w.Write(8000); // bytes a second
        w.Write((short)1); // bytes a sample
        w.Write((short)8); // bits a sample
        w.Write("data"u8);
        w.Write(size);
        w.Write(new byte[size]);
        return stream.ToArray();
    }

    /// <summary>
    /// Evaluated anew at each use, so it shows what is playing at that moment. It needs the audio
    /// manager to have created "AudioParent".
    /// </summary>
    static IEnumerable<AudioSource> Heard =>
        World.Find("AudioParent")!.GetComponentsInChildren<AudioSource>().Where(static source => source.IsPlaying);

    /// <summary>Clip and volume of all that is playing.</summary>
    static string Playing() => string.Join(' ', Heard.Select(static source => $"{source.Clip!.Name}:{source.Volume}"));

    [Fact]
    public void EverythingIsAsLoudAsThePlayerWantsIt()
    {
        Global.AudioManager = audio;
        Global.GameDataManager.Initialize();
        Global.GameDataManager.Load();
        Fill(Tables.audioConfig, new AudioConfigItem { id = 1, name = "beep", volume = 0.5f });
        Global.SetAudioVolume(0.5f);
        Global.SetBGMusicVolume(0.2f);
        Global.PlayBGMusic(Music);
        StepUntil(static () => Heard.Any());
        Global.PlayAudio(1, false, null);
        Global.PlayAudio(Tables.audioConfig.GetItem(1), false, null); // a sound of matches
        // Music has its own volume, 0.2. The sound gets 0.5 of the table times 0.5 of the player,
        // 0.25, and the overload for matches halves that again to 0.125.
        Assert.Equal([0.2f, 0.25f, 0.125f], Heard.Select(static source => source.Volume));
        Global.SetAudioVolume(0);
        // With the volume at zero no sound is started, and 0 is the id that stands for none.
        Assert.Equal(0ul, Global.PlayAudio(1, false, null));
    }

    [Fact]
    public void SoundsPlayUntilTheyEndOrAreStopped()
    {
        var car = new SceneObject("car") { Position = Vector3.One };
        // Unknown and empty names give 0 and use up no id: the first real sound still gets 1.
        Assert.Equal((0ul, 0ul), (audio.PlayAudio("none", false, null, 1, 1, 2), audio.PlayAudio("", false, null, 1, 1, 2)));
        ulong first = audio.PlayAudio("beep", false, car, 0.5f, 1, 2), second = audio.PlayAudio("beep", true, null, 1, 1, 2);
        Assert.Equal((1ul, 2ul, "beep:0.5 beep:1"), (first, second, Playing()));
        car.Position = new(5);
        // The player follows its object once a step, so the new place shows only after this one.
        Runtime.Step();
        Assert.Equal(new Vector3(5), World.FindComponent<AudioItem>()!.Object.Position);
        car.Destroy();
        // With the step before, 33 have passed, more than the 30 that "beep" lasts. The first
        // sound is over; the second loops and goes on, and the destroyed car has done no harm.
        Runtime.Steps(32);
        Assert.Equal("beep:1", Playing());
        // With an id it changes that one sound, and an id that is over is ignored. The overload
        // without an id, used next, reaches all that play.
        audio.SetAudioVolume(first, 0.1f); // names nothing any more
        audio.SetAudioVolume(0.2f);
        Assert.Equal("beep:0.2", Playing());
        // The player is used again but the id is new, so the old handle 1 cannot reach the new
        // sound.
        Assert.Equal(3ul, audio.PlayAudio("beep", false, null, 1, 1, 2));
        Assert.Equal(2, World.Find("AudioParent")!.ChildCount); // the first player plays again
        audio.StopAudio(second);
        audio.StopAudio(3);
        Assert.Equal("", Playing());
    }

    /// <summary>
    /// Only a sound that is tied to an object, does not loop and has no speed set by the caller
    /// gets a pitch of its own.
    /// </summary>
    [Fact]
    public void NoTwoBlowsAlike_ButCallsAndJinglesKeepTheirPitch()
    {
        var car = new SceneObject("car");
        for (int i = 0; i < 5; i++) audio.PlayAudio("beep", false, car, 1, 1, 2);
        Assert.Equal(5, Pitches().Distinct().Count());
        // The five have to stop first, since Pitches counts all that is playing and would find
        // eight instead of three.
        for (ulong id = 1; id <= 5; id++) audio.StopAudio(id);
        audio.SetAudioSpeed(audio.PlayAudio("beep", false, car, 1, 1, 2), 1);
        audio.PlayAudio("beep", false, null, 1, 1, 2);
        audio.PlayAudio("beep", true, car, 1, 1, 2);
        Assert.Equal([1, 1, 1], Pitches());

        static float[] Pitches() => [.. Heard.Select(static source => source.Pitch)];
    }

    [Fact]
    public void OnlyTheMusicThatIsWantedPlays()
    {
        // Twenty steps give the music time to load and start, so an unwanted one would be heard by
        // now.
        string Heard()
        {
            Runtime.Steps(20);
            return Playing();
        }
        audio.PlayBGMusic(Music, 1);
        // Comes before the first piece has loaded, which must then not start when it arrives. The
        // volume set next applies to the piece still on its way.
        audio.PlayBGMusic(Other, 1);
        audio.SetBGMusicVolume(0.5f);
        Assert.Equal("b:0.5", Heard());
        audio.PlayBGMusic(Music, 1);
        audio.StopBGMusic();
        Assert.Equal("", Heard());
        audio.PlayBGMusic("data/none", 1);
        Assert.Equal("", Heard());
        int errors = Errors.Count;
        // A failed path must not be remembered as the current music; otherwise this call would do
        // nothing and log no second error.
        audio.PlayBGMusic("data/none", 1); // may be asked for again
        Heard();
        Assert.True(Errors.Count > errors);
        audio.PlayBGMusic(Music, 1);
        Assert.Equal("a:1", Heard());
    }

    /// <summary>
    /// An item can be used before its asset has loaded: colour, layer and pause are kept and
    /// applied on arrival. A paused effect still counts as playing but emits nothing.
    /// </summary>
    [Fact]
    public void AnEffectEndsByItselfAndIsUsedAgainAsNew()
    {
        var item = effects.AddEffect(Smoke, Vector3.One, 3, new Color(1, 0, 0));
        item.Pause(); // before its asset is there
        StepUntil(() => World.FindComponent<ParticleSystem>() != null);
        var particles = World.FindComponent<ParticleSystem>()!;
        Assert.Equal((new Color(1, 0, 0), 3, true, false), (particles.StartColor, particles.Object.Layer, particles.IsPlaying, particles.EmissionEnabled));
        item.SetEffectStartSize(9);
        item.SetPlaySpeed(5);
        item.SetRotation(Quaternion.CreateFromYawPitchRoll(1, 1, 1));
        effects.RemoveEffect(item);
        // Removing twice must not put the item into the pool twice, or the two AddEffect calls
        // below would both be given the same one.
        effects.RemoveEffect(item); // its owner is late
        Assert.Equal((31, false), (particles.Object.Layer, particles.IsPlaying));

        var again = effects.AddEffect(Smoke, Vector3.Zero, 4);
        Assert.Same(item, again);
        Assert.NotSame(item, effects.AddEffect(Smoke, Vector3.Zero, 4));
        // All that the last user changed is back to what the asset says: size 2 from its
        // definition, speed 1, white, emitting and unrotated.
        Assert.Equal(
            (Color.White, 2, 1, true, 4),
            (particles.StartColor, particles.StartSize, particles.PlaybackSpeed, particles.EmissionEnabled, particles.Object.Layer));
        Assert.Equal(Quaternion.Identity, particles.Object.Rotation);
        Runtime.Steps(600);
        Assert.True(item.IsPlaying);

        // The manager must notice that the item was destroyed behind its back and still show the
        // next effect.
        item.Destroy(); // by its owner
        Runtime.Step();
        effects.AddEffect(Smoke, Vector3.Zero, 5);
        StepUntil(() => World.Find("EffectParent")!.Children.Any(child => child.Layer == 5));
    }

    [Fact]
    public void EffectsThatEndAreClearedAwayAFewAtATime()
    {
        effects.AddEffect(Hit, Vector3.Zero, 0);
        // Waits for the asset, so that the twelve below start at once and all thirteen end at
        // nearly the same time.
        StepUntil(() => World.FindComponent<ParticleSystem>() != null);
        for (int i = 0; i < 12; i++) effects.AddEffect(Hit, Vector3.Zero, 0);
        // 60 steps are one second, short of the 1.5 that the effect takes. With the next 40 it is
        // over: all thirteen are hidden but still exist for another use.
        Runtime.Steps(60);
        int Alive() => World.Find("EffectParent")!.Children.Count(child => child.Exists());
        int Shown() => World.Find("EffectParent")!.Children.Count(child => child.Layer == 0);
        Assert.Equal((13, 13), (Alive(), Shown()));
        Runtime.Steps(40);
        Assert.Equal((13, 0), (Alive(), Shown()));
        Runtime.Steps(300);
        var left = new List<int>();
        for (int i = 0; i < 4; i++)
        {
            // One call destroys at most five: 13, 8, 3, 0. The 300 steps before have cleared none
            // away by themselves.
            effects.CheckExpireEffect();
            left.Add(Alive());
        }
        Assert.Equal([8, 3, 0, 0], left);
    }

    [Fact]
    public void AnEffectThatIsRemovedBeforeItCameStaysAway()
    {
        var car = new SceneObject("car") { Position = new(1, 5, 1) };
        // The asset still arrives, but what is made from it goes straight to the hidden layer and
        // does not play.
        effects.RemoveEffect(effects.AddEffect(Hit, car, Vector3.Zero, 0));
        StepUntil(() => World.FindComponent<ParticleSystem>() != null);
        Assert.Equal((31, false), (World.FindComponent<ParticleSystem>()!.Object.Layer, World.FindComponent<ParticleSystem>()!.IsPlaying));
        // One that follows keeps to the ground.
        effects.AddEffect(Hit, car, Vector3.UnitX, 0);
        Runtime.Step();
        // The car is at (1, 5, 1) and the offset is (1, 0, 0); x and z are added, while the height
        // becomes 0 instead of 5.
        Assert.Equal(new Vector3(2, 0, 1), World.FindComponent<ParticleSystem>()!.Object.Position);
        // One without an asset is over when that is known.
        var missing = effects.AddEffect("data/effects/none.prefab", Vector3.Zero, 0);
        StepUntil(() => !missing.IsPlaying);
    }

    /// <summary>Splinters fly at once: from where something was hit, not from under it.</summary>
    [Fact]
    public void AnEffectOnSomethingStartsInItsPlace()
    {
        Global.EffectManager = effects;
        var car = new SceneObject("car") { Position = new(1, 0, 1) };
        // Leaves a loaded effect ready for use, so that the next one can start inside its call.
        effects.RemoveEffect(Effects.Follow(Hit, car, Vector3.UnitY));
        StepUntil(() => World.FindComponent<ParticleSystem>() != null);
        Effects.Follow(Hit, car, Vector3.UnitY);
        // No step lies between the call and this check: the place (1, 0, 1) + (0, 1, 0) has to be
        // set by the call itself.
        Assert.Equal(new Vector3(1, 1, 1), World.FindComponent<ParticleSystem>()!.Object.Position);
    }

    /// <summary>
    /// The controller plays clips through states of its own, "state1" and "state2", and changes
    /// between them, so that one can fade into the other.
    /// </summary>
    [Fact]
    public void AnyClipPlaysWithoutAStateOfItsOwn()
    {
        var shared = new AnimationSet { DefaultState = "idle" };
        foreach (string name in (string[])["idle", "run", "jump"]) shared.Add(new AnimationState(name) { Length = 2 });
        var animator = new SceneObject("model").AddComponent<Animator>();
        animator.Set = shared;
        var controller = new ModelAnimatorController(animator);
        controller.SetAnimationClips(shared.States);
        controller.PlayAnimation("run");
        Assert.Equal("state2", animator.CurrentState);
        controller.CrossFade("jump", 0.5f);
        Runtime.Steps(35);
        // 35 steps outlast the fade of 0.5 seconds, which is 30. The shared set must not have
        // gained "state1", since other animators may use the same set.
        Assert.Equal(("state1", false), (animator.CurrentState, shared.Has("state1")));
    }
}
