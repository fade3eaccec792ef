/*
 * Plays clips from one loaded AudioClipSet through pooled AudioItem players. PlayAudio takes a
 * player from the queue and registers it in both a list and a dictionary by id; Updated lets the
 * players follow their targets and sends finished ones back to the queue. Background music borrows
 * from the same pool but stays out of both collections, so the calls by id, the volume for all
 * sounds and the sweep in Updated don't reach it. Initialize has to run first, and sounds can be
 * found only once the clip set has arrived.
 */
using System.Collections;
using Engine;

namespace Framework;

/// <summary>One pooled player.</summary>
public sealed class AudioItem : Component
{
    AudioSource audioSource = null!;
    SceneObject? target;
    /// <summary>
    /// The volume last asked for, kept apart from the source so that Mute can bring it back.
    /// </summary>
    float volume;

    public ulong id { get; private set; }
    public string audioName => audioSource.Clip?.Name ?? "";

    protected override void Created() => audioSource = Object.GetOrAddComponent<AudioSource>();

    public void Play(AudioClip clip, bool loop, float volume, SceneObject? target, float minDis, float maxDis)
    {
        (this.target, this.volume) = (target, volume);
        (audioSource.Clip, audioSource.Loops, audioSource.Volume) = (clip, loop, volume);
        (audioSource.Is3D, audioSource.MinDistance, audioSource.MaxDistance) = (target != null, minDis, maxDis);
        // No two blows sound alike: what happens in the scene is a little higher or lower each time.
        if (target != null && !loop) audioSource.Pitch = 0.95f + 0.1f * Random.Shared.NextSingle();
        // Moves the player to its target before the sound starts, not one update later.
        OnUpdate();
        audioSource.Play();
    }

    /// <summary>
    /// Drops the clip as soon as the source has ended; the caller then returns the player to the
    /// pool.
    /// </summary>
    public bool CheckStop()
    {
        if (audioSource.IsPlaying) return false;
        audioSource.Clip = null;
        return true;
    }

    /// <summary>
    /// Pitch goes back to 1 because Play sets it only for sounds in the scene that don't loop;
    /// other sounds would inherit the last user's pitch.
    /// </summary>
    public void Stop()
    {
        audioSource.Stop();
        (audioSource.Clip, audioSource.Pitch, target) = (null, 1, null);
    }

    public void OnUpdate() { if (target.Exists()) Object.Position = target.Position; }
    /// <summary>
    /// Writes to the source directly, so it also ends a mute.
    /// </summary>
    public void SetVolume(float volume) => audioSource.Volume = this.volume = volume;
    /// <summary>It goes on unheard, and comes back as loud as it was.</summary>
    public void Mute(bool mutes) => audioSource.Volume = mutes ? 0 : volume;
    public void SetAudioPitch(float pitch) => audioSource.Pitch = pitch;
    public void SetAudioId(ulong value) => id = value;
}

/// <summary>Plays sounds by clip name, each with an id of its own (0 names none), and one looping background music.</summary>
public sealed class AudioManager : Component, IManager
{
    const string BundlePath = "data/audio";

    readonly List<AudioItem> playingItems = new(10);
    /// <summary>
    /// Holds the same players as playingItems, for access by id. Add to and remove from both
    /// together.
    /// </summary>
    readonly Dictionary<ulong, AudioItem> playingItemDic = new(10);
    readonly Queue<AudioItem> audioItemsCache = new(10);
    ResourceInfo? audioInfo, bgResourceInfo;
    AudioClipSet? clips;
    SceneObject? audioParent;
    AudioItem? bgMusicItem;
    float bgMusicSpeed = 1, musicVolume;
    string curMusicName = "";
    ulong globalItemId;

    public bool IsInitialized { get; private set; }

    public void Initialize()
    {
        audioParent = new SceneObject("AudioParent");
        audioParent.KeepAcrossScenes();
        Run(CoInitialize());
    }

    IEnumerator CoInitialize()
    {
        bool done = false;
        // Both outcomes set done, so a failed load still ends the wait. clips is then null and
        // PlayAudio answers 0.
        ResourceManager.Instance.LoadAsync(BundlePath, (_, info) =>
        {
            (audioInfo, done) = (info, true);
            clips = info.mainAsset as AudioClipSet;
        }, (_, _) => done = true);
        while (!done) yield return null;
        IsInitialized = true;
    }

    /// <summary>
    /// The music goes first, while its player still exists, and that puts the player into the
    /// queue. The queue is therefore cleared last, after the parent has been destroyed.
    /// </summary>
    public void UnInitialize()
    {
        IsInitialized = false;
        StopBGMusic();
        audioInfo?.Release();
        (audioInfo, clips) = (null, null);
        if (audioParent.Exists()) audioParent.Destroy();
        playingItems.Clear();
        playingItemDic.Clear();
        audioItemsCache.Clear();
    }

    public void OnAppFocus(bool focus, float time) { }

    /// <summary>
    /// Counts before it returns, so the first id is 1 and 0 stays free for "no sound".
    /// </summary>
    public ulong GenerateId() => ++globalItemId;

    AudioItem TakePlayer()
    {
        if (!audioItemsCache.TryDequeue(out var item)) item = new SceneObject("audioItem", audioParent).AddComponent<AudioItem>();
        // A new id for each use: an id kept from an earlier sound can't stop or change the one
        // that has the player now.
        item.SetAudioId(GenerateId());
        return item;
    }

    void ReturnPlayer(AudioItem item)
    {
        item.Stop();
        audioItemsCache.Enqueue(item);
    }

    // ---- sounds

    public ulong PlayAudio(string? clipName, bool loop, SceneObject? target, float volume, float minDis, float maxDis)
    {
        if (string.IsNullOrEmpty(clipName) || clips?.Find(clipName) is not { } clip) return 0;
        var item = TakePlayer();
        item.Play(clip, loop, volume, target, minDis, maxDis);
        playingItems.Add(item);
        playingItemDic.Add(item.id, item);
        return item.id;
    }

    public void StopAudio(ulong id)
    {
        // An id of 0, or of a sound that has already ended, is not found and changes nothing.
        if (!playingItemDic.Remove(id, out var item)) return;
        playingItems.Remove(item);
        ReturnPlayer(item);
    }

    public void SetAudioSpeed(ulong id, float speed) { if (playingItemDic.TryGetValue(id, out var item)) item.SetAudioPitch(speed); }
    public void SetAudioVolume(ulong id, float volume) { if (playingItemDic.TryGetValue(id, out var item)) item.SetVolume(volume); }
    public void MuteAudio(ulong id, bool mutes) { if (playingItemDic.TryGetValue(id, out var item)) item.Mute(mutes); }
    public void SetAudioVolume(float volume) { foreach (var item in playingItems) item.SetVolume(volume); }

    protected override void Updated()
    {
        // Runs backwards because RemoveAt moves the later entries down.
        for (int i = playingItems.Count - 1; i >= 0; i--)
        {
            var item = playingItems[i];
            if (!item.CheckStop())
            {
                item.OnUpdate();
                continue;
            }
            playingItems.RemoveAt(i);
            playingItemDic.Remove(item.id);
            ReturnPlayer(item);
        }
    }

    // ---- music

    public void PlayBGMusic(string path, float volume)
    {
        // The current path asked for again changes nothing, not even the volume. A failed load
        // clears the name, so the same path can then be tried again.
        if (path == curMusicName) return;
        (curMusicName, musicVolume) = (path, volume);
        ReleaseMusic();
        ResourceManager.Instance.LoadAsync(path, (_, info) =>
        {
            // Replaced or stopped while it was loading.
            if (curMusicName != path || !this.Exists()) { info.Release(); return; }
            // Play, stop and play of one path can leave two loads under way that both pass the
            // check above. The second to arrive replaces what the first one set up.
            ReleaseMusic();
            if (info.mainAsset is AudioClip clip)
            {
                bgMusicItem = TakePlayer();
                // Set before Play, which leaves the pitch alone when there is no target.
                bgMusicItem.SetAudioPitch(bgMusicSpeed);
                bgMusicItem.Play(clip, true, musicVolume, null, 1, 500);
            }
            // Kept even when the asset is no clip, so that ReleaseMusic can give it back.
            bgResourceInfo = info;
        }, (_, _) => { if (curMusicName == path) curMusicName = ""; });
    }

    void ReleaseMusic()
    {
        bgResourceInfo?.Release();
        if (bgMusicItem.Exists()) ReturnPlayer(bgMusicItem);
        (bgResourceInfo, bgMusicItem) = (null, null);
    }

    public void StopBGMusic()
    {
        curMusicName = "";
        ReleaseMusic();
    }

    /// <summary>Also for music that is still loading.</summary>
    public void SetBGMusicVolume(float volume)
    {
        musicVolume = volume;
        bgMusicItem?.SetVolume(volume);
    }

    public void SetBGMusicSpeed(float speed)
    {
        bgMusicSpeed = speed;
        bgMusicItem?.SetAudioPitch(speed);
    }
}
