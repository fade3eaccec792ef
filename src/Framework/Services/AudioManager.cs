using System.Collections;
using Engine;

namespace Framework;

/// <summary>One pooled player.</summary>
public sealed class AudioItem : Component
{
    AudioSource _audioSource = null!;
    SceneObject? _target;

    public ulong id { get; private set; }
    public string audioName => _audioSource.Clip?.Name ?? "";

    protected override void Created() => _audioSource = Object.GetOrAddComponent<AudioSource>();

    public void Play(AudioClip clip, bool loop, float volume, SceneObject? target, float minDis, float maxDis)
    {
        _target = target;
        (_audioSource.Clip, _audioSource.Loops, _audioSource.Volume) = (clip, loop, volume);
        (_audioSource.Is3D, _audioSource.MinDistance, _audioSource.MaxDistance) = (target != null, minDis, maxDis);
        OnUpdate();
        _audioSource.Play();
    }

    public bool CheckStop()
    {
        if (_audioSource.IsPlaying) return false;
        _audioSource.Clip = null;
        return true;
    }

    public void Stop()
    {
        _audioSource.Stop();
        (_audioSource.Clip, _audioSource.Pitch, _target) = (null, 1, null);
    }

    public void OnUpdate() { if (_target.Exists()) Object.Position = _target.Position; }
    public void SetVolume(float volume) => _audioSource.Volume = volume;
    public void SetAudioPitch(float pitch) => _audioSource.Pitch = pitch;
    public void SetAudioId(ulong value) => id = value;
}

/// <summary>Plays sounds by clip name, each with an id of its own (0 names none), and one looping background music.</summary>
public sealed class AudioManager : Component, IManager
{
    const string BundlePath = "data/audio";

    readonly List<AudioItem> _playingItems = new(10);
    readonly Dictionary<ulong, AudioItem> _playingItemDic = new(10);
    readonly Queue<AudioItem> _audioItemsCache = new(10);
    ResourceInfo? _audioInfo, _bgResourceInfo;
    AudioClipSet? clips;
    SceneObject? _audioParent;
    AudioItem? _bgMusicItem;
    float _bgMusicSpeed = 1, musicVolume;
    string _curMusicName = "";
    ulong _globalItemId;

    public bool IsInitialized { get; private set; }

    public void Initialize()
    {
        _audioParent = new SceneObject("AudioParent");
        _audioParent.KeepAcrossScenes();
        Run(CoInitialize());
    }

    IEnumerator CoInitialize()
    {
        bool done = false;
        ResourceManager.Instance.LoadAsync(BundlePath, (_, info) =>
        {
            (_audioInfo, done) = (info, true);
            clips = info.mainAsset as AudioClipSet;
        }, (_, _) => done = true);
        while (!done) yield return null;
        IsInitialized = true;
    }

    public void UnInitialize()
    {
        IsInitialized = false;
        StopBGMusic();
        _audioInfo?.Release();
        (_audioInfo, clips) = (null, null);
        if (_audioParent.Exists()) _audioParent.Destroy();
        _playingItems.Clear();
        _playingItemDic.Clear();
        _audioItemsCache.Clear();
    }

    public void OnAppFocus(bool focus, float time) { }

    public ulong GenerateId() => ++_globalItemId;

    AudioItem TakePlayer()
    {
        if (!_audioItemsCache.TryDequeue(out var item)) item = new SceneObject("audioItem", _audioParent).AddComponent<AudioItem>();
        item.SetAudioId(GenerateId());
        return item;
    }

    void ReturnPlayer(AudioItem item)
    {
        item.Stop();
        _audioItemsCache.Enqueue(item);
    }

    // ---- sounds

    public ulong PlayAudio(string? clipName, bool loop, SceneObject? target, float volume, float minDis, float maxDis)
    {
        if (string.IsNullOrEmpty(clipName) || clips?.Find(clipName) is not { } clip) return 0;
        var item = TakePlayer();
        item.Play(clip, loop, volume, target, minDis, maxDis);
        _playingItems.Add(item);
        _playingItemDic.Add(item.id, item);
        return item.id;
    }

    public void StopAudio(ulong id)
    {
        if (!_playingItemDic.Remove(id, out var item)) return;
        _playingItems.Remove(item);
        ReturnPlayer(item);
    }

    public void SetAudioSpeed(ulong id, float speed) { if (_playingItemDic.TryGetValue(id, out var item)) item.SetAudioPitch(speed); }
    public void SetAudioVolume(ulong id, float volume) { if (_playingItemDic.TryGetValue(id, out var item)) item.SetVolume(volume); }
    public void SetAudioVolume(float volume) { foreach (var item in _playingItems) item.SetVolume(volume); }

    protected override void Updated()
    {
        for (int i = _playingItems.Count - 1; i >= 0; i--)
        {
            var item = _playingItems[i];
            if (!item.CheckStop()) { item.OnUpdate(); continue; }
            _playingItems.RemoveAt(i);
            _playingItemDic.Remove(item.id);
            ReturnPlayer(item);
        }
    }

    // ---- music

    public void PlayBGMusic(string path, float volume)
    {
        if (path == _curMusicName) return;
        (_curMusicName, musicVolume) = (path, volume);
        ReleaseMusic();
        ResourceManager.Instance.LoadAsync(path, (_, info) =>
        {
            // Replaced or stopped while it was loading.
            if (_curMusicName != path || !this.Exists()) { info.Release(); return; }
            ReleaseMusic();
            if (info.mainAsset is AudioClip clip)
            {
                _bgMusicItem = TakePlayer();
                _bgMusicItem.SetAudioPitch(_bgMusicSpeed);
                _bgMusicItem.Play(clip, true, musicVolume, null, 1, 500);
            }
            _bgResourceInfo = info;
        }, (_, _) => { if (_curMusicName == path) _curMusicName = ""; });
    }

    void ReleaseMusic()
    {
        _bgResourceInfo?.Release();
        if (_bgMusicItem.Exists()) ReturnPlayer(_bgMusicItem);
        (_bgResourceInfo, _bgMusicItem) = (null, null);
    }

    public void StopBGMusic()
    {
        _curMusicName = "";
        ReleaseMusic();
    }

    /// <summary>Also for music that is still loading.</summary>
    public void SetBGMusicVolume(float volume)
    {
        musicVolume = volume;
        _bgMusicItem?.SetVolume(volume);
    }

    public void SetBGMusicSpeed(float speed)
    {
        _bgMusicSpeed = speed;
        _bgMusicItem?.SetAudioPitch(speed);
    }
}
