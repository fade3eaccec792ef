using System.Numerics;
using Engine;

namespace Framework;

/// <summary>One effect in the scene: loaded once, then reused. What is set before its asset arrives holds when it does.</summary>
public sealed class EffectItem
{
    const int HiddenLayer = 31;

    readonly string _effectName;
    readonly SceneObject _parent;
    internal int _layer;
    SceneObject? _effectObject, _target;
    ParticleSystem[] _particles = [];
    // The asset's own looks, for the next user.
    (Color Color, float Size, float Speed)[] looks = [];
    Quaternion _rotation = Quaternion.Identity;
    Vector3 _scale = Vector3.One, _positionOffset = Vector3.One;
    float _length = -1, _startPlayTime, _expireTime;
    float? _startSize, playSpeed;
    bool _isPlaying, _changeChild = true, _useYZero = true, _useRotation, isDestroyed, isPaused;

    public Vector3 position { get; private set; }
    public string key { get; private set; } = "";
    public Color? color { get; internal set; }
    internal string Name => _effectName;
    internal bool IsPooled;
    /// <summary>Destroyed by its owner, or with the object that it was put under.</summary>
    internal bool IsLost => isDestroyed || _effectObject is { IsDestroyed: true };

    public EffectItem(string path, SceneObject parent, int layer)
    {
        (_effectName, _parent, _layer) = (path, parent, layer);
        // Without its asset an effect is over at once.
        ResourceManager.Instance.LoadAsync(path, OnResourceLoaded, (_, _) => _length = 0);
    }

    void OnResourceLoaded(string path, ResourceInfo info)
    {
        if (isDestroyed || !_parent.Exists()) { info.Release(); return; }
        if (info.Instantiate(_parent) is not { } made)
        {
            _length = 0;
            return;
        }
        made.SetLayer(_layer);
        SetEffectObject(made);
    }

    void SetEffectObject(SceneObject made)
    {
        _effectObject = made;
        _particles = [.. made.GetComponentsInChildren<ParticleSystem>()];
        looks = [.. _particles.Select(p => (p.StartColor, p.StartSize, p.PlaybackSpeed))];
        foreach (var p in _particles)
        {
            if (p.Loops) { _length = -1; break; }
            p.Stop();
            if (p.Duration > _length) _length = p.Duration + p.Look.Life.Y;
        }
        SetPosition(position);
        if (color is { } c) SetParticleColor(c);
        SetRotation(_rotation);
        SetScale(_scale, _changeChild);
        if (_startSize is { } size) SetEffectStartSize(size);
        if (playSpeed is { } speed) SetPlaySpeed(speed);
        if (isPaused) Pause();
        if (_isPlaying) Play();
        else
        {
            Stop();
            Hide();
        }
    }

    public bool IsPlaying => _isPlaying && !IsLost && (_length < 0 || Clock.Time - _startPlayTime < _length);

    public void Play()
    {
        if (_effectObject.Exists()) _effectObject.SetLayer(_layer);
        (_isPlaying, _startPlayTime) = (true, Clock.Time);
        foreach (var p in _particles)
        {
            p.Clear();
            p.Play();
        }
    }

    public void Stop()
    {
        _isPlaying = false;
        foreach (var p in _particles) p.Stop();
    }

    /// <summary>Back to the asset's own look, out of sight: the next user starts anew.</summary>
    public void Hide()
    {
        _isPlaying = false;
        if (_effectObject.Exists()) _effectObject.SetLayer(HiddenLayer);
        (key, _rotation, _scale, _startSize, color, _target) = ("", Quaternion.Identity, Vector3.One, null, null, null);
        (_positionOffset, _changeChild, _useYZero, _useRotation, isPaused, playSpeed) = (Vector3.One, true, true, false, false, null);
        for (int i = 0; i < _particles.Length; i++)
        {
            (_particles[i].StartColor, _particles[i].StartSize, _particles[i].PlaybackSpeed) = looks[i];
            _particles[i].EmissionEnabled = true;
        }
        if (!_effectObject.Exists()) return;
        (_effectObject.Rotation, _effectObject.LocalScale) = (Quaternion.Identity, Vector3.One);
        ScaleChildren(Vector3.One);
    }

    public void Pause() => Emit(false);
    public void Resume() => Emit(true);

    void Emit(bool on)
    {
        isPaused = !on;
        foreach (var p in _particles) p.EmissionEnabled = on;
    }

    public void SetPlaySpeed(float speed)
    {
        playSpeed = speed;
        foreach (var p in _particles) p.PlaybackSpeed = speed;
    }

    public void SetPosition(Vector3 value)
    {
        position = value;
        if (_effectObject.Exists()) _effectObject.Position = value;
    }

    public void SetRotation(Quaternion value)
    {
        _rotation = value;
        if (_effectObject.Exists()) _effectObject.Rotation = value;
    }

    public void SetScale(Vector3 value, bool changeChild = true)
    {
        (_scale, _changeChild) = (value, changeChild);
        if (!_effectObject.Exists()) return;
        _effectObject.LocalScale = value;
        if (!changeChild) return;
        ScaleChildren(value);
    }

    void ScaleChildren(Vector3 value) { for (int i = 0; i < _effectObject!.ChildCount; i++) _effectObject.GetChild(i).LocalScale = value; }

    public void SetParticleColor(Color value)
    {
        color = value;
        foreach (var p in _particles) p.StartColor = value;
    }

    public void SetRenderParticleColor(string name, Color value)
    {
        key = name;
        if (name.Length > 0) SetParticleColor(value);
    }

    public void SetEffectStartSize(float value)
    {
        _startSize = value;
        foreach (var p in _particles) p.StartSize = value;
    }

    public void SetParent(SceneObject parent) { if (_effectObject.Exists()) _effectObject.SetParent(parent); }
    public void SetTarget(SceneObject? target) => _target = target;
    public void SetPositionOffset(Vector3 offset) => _positionOffset = offset;
    public void SetUseYZero(bool value) => _useYZero = value;
    public void SetUseRotation(bool value) => _useRotation = value;
    public void SetExpiredTime(float time) => _expireTime = time;
    public bool CheckEffectExpired(float now) => now >= _expireTime;

    public void OnUpdate()
    {
        if (_target == null || !_effectObject.Exists()) return;
        if (!_target.Exists())
        {
            if (_length < 0) _isPlaying = false; // nobody else would end it
            return;
        }
        var at = _target.Position + _positionOffset;
        SetPosition(_useYZero ? at with { Y = 0 } : at);
        if (_useRotation) _effectObject.Rotation = _target.Rotation * _rotation;
    }

    public void Destroy()
    {
        if (_effectObject.Exists()) _effectObject.Destroy();
        (_effectObject, _particles, isDestroyed) = (null, [], true);
    }
}

/// <summary>Shows effects by asset path and keeps ended ones for the next use.</summary>
public sealed class EffectManager : Component, IManager
{
    const float KeepSeconds = 5;
    const int MostDestroyed = 5;

    readonly List<EffectItem> _playingEffects = new(100);
    readonly Dictionary<string, List<EffectItem>> _unusedEffects = [];
    SceneObject? _effectParent;

    public bool IsInitialized { get; private set; }

    public void Initialize()
    {
        _effectParent = new SceneObject("EffectParent");
        _effectParent.KeepAcrossScenes();
        IsInitialized = true;
    }

    public void UnInitialize() => Clear();
    public void OnAppFocus(bool focus, float time) { }

    public EffectItem AddEffect(string path, Vector3 position, int layer, Color? color = null, bool autoPlay = true)
    {
        var item = RequireEffect(path, layer);
        item.SetPosition(position);
        if (color is { } c) item.SetParticleColor(c);
        _playingEffects.Add(item);
        if (autoPlay) item.Play();
        return item;
    }

    public EffectItem AddEffect(string path, Vector3 position, string colorProperty, Color color, int layer)
    {
        var item = AddEffect(path, position, layer);
        item.SetRenderParticleColor(colorProperty, color);
        return item;
    }

    /// <summary>Follows the target.</summary>
    public EffectItem AddEffect(string path, SceneObject? target, Vector3 positionOffset, int layer)
    {
        var item = AddEffect(path, target.Exists() ? target.Position : Vector3.Zero, layer);
        item.SetPositionOffset(positionOffset);
        item.SetTarget(target);
        return item;
    }

    public EffectItem RequireEffect(string path, int layer)
    {
        EffectItem? item = null;
        if (_unusedEffects.TryGetValue(path, out var pool))
            for (; item == null && pool.Count > 0; pool.RemoveAt(pool.Count - 1))
                if (!pool[^1].IsLost) item = pool[^1];
        item ??= new EffectItem(path, _effectParent!, layer);
        (item._layer, item.IsPooled) = (layer, false);
        return item;
    }

    public void RemoveEffect(EffectItem? item) => ReturnEffect(item, Clock.UnscaledTime);

    /// <summary>An effect that has ended by itself is in its pool already: its owner's late removal changes nothing.</summary>
    public void ReturnEffect(EffectItem? item, float now)
    {
        if (item == null || item.IsPooled) return;
        item.IsPooled = true;
        _playingEffects.Remove(item);
        if (!_unusedEffects.TryGetValue(item.Name, out var pool)) _unusedEffects[item.Name] = pool = new(20);
        pool.Add(item);
        item.Stop();
        item.Hide();
        item.SetExpiredTime(now + KeepSeconds);
    }

    protected override void Updated()
    {
        float now = Clock.UnscaledTime;
        for (int i = _playingEffects.Count - 1; i >= 0; i--)
        {
            var item = _playingEffects[i];
            item.OnUpdate();
            if (!item.IsPlaying) ReturnEffect(item, now);
        }
    }

    /// <summary>Called while the home scene runs: destroys a few of those that nobody has used for a while.</summary>
    public void CheckExpireEffect()
    {
        float now = Clock.UnscaledTime;
        int destroyed = 0;
        foreach (var pool in _unusedEffects.Values)
            for (int i = pool.Count - 1; i >= 0; i--)
            {
                if (!pool[i].CheckEffectExpired(now)) continue;
                pool[i].Destroy();
                pool.RemoveAt(i);
                if (++destroyed == MostDestroyed) return;
            }
    }

    public void Clear()
    {
        if (_effectParent.Exists()) _effectParent.Destroy();
        _unusedEffects.Clear();
        _playingEffects.Clear();
    }
}
