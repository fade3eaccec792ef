/*
 * Plays one match with sound, saves the recording and prints how long and how loud it is. The
 * recording and the listener must stand before the match is opened, and the audio manager must be
 * ready, or the beginning would be missing. The user folder is a temporary one, deleted after
 * saving.
 */
using System.Globalization;
using Engine;
using Engine.Platform;
using Framework;
using Game;

namespace Balance;

/// <summary>Plays one match and keeps what would be heard of it.</summary>
static class Sound
{
    public static void Record(string file, int seed)
    {
        Folders.User = Directory.CreateTempSubdirectory("balance-").FullName;
        var arena = new Arena(seed);
        var recording = AudioPlayer.Recording = new AudioRecording();
        var ears = new SceneObject("ears");
        // The listener must outlive the change of scene when the arena opens.
        ears.KeepAcrossScenes();
        ears.AddComponent<AudioListener>();
        ears.AddComponent<FollowListener>();
        Global.AudioManager = ears.AddComponent<AudioManager>();
        Global.AudioManager.Initialize();
        // Initialize does not finish at once, so the game is run on until the manager reports that
        // it is ready.
        Arena.Wait(() => Global.AudioManager.IsInitialized);
        var world = arena.Open(cups: 100_000, level: 2);
        new Match(world, 2, new Figures()).Play();
        recording.Save(file);
        Directory.Delete(Folders.User, true);

        var samples = recording.Samples;
        float peak = 0;
        // Counts samples outside -1 to 1, which is full scale; exactly 1 is still within.
        int beyond = 0;
        foreach (float sample in samples)
        {
            peak = Math.Max(peak, Math.Abs(sample));
            if (Math.Abs(sample) > 1) beyond++;
        }
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"{file}: {samples.Length / 2 / AudioRecording.Rate} s, at most {recording.MostAtOnce} sounds at once, "
            + $"peak {peak:0.00} of full scale, {beyond} samples beyond it"));
    }
}
