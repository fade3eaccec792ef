/*
 * Shows particle effects and reuses them by asset path. AddEffect takes an EffectItem from the
 * pool or makes one, which starts loading at once; its setters store their values, and
 * SetEffectObject applies them when the asset arrives. Updated moves each playing item with its
 * target and hands ended ones to ReturnEffect, which hides and pools them. CheckExpireEffect later
 * destroys pooled items whose time is up. IsPooled marks who holds an item: the pool when true, a
 * user when false.
 */
using System.Numerics;
using Engine;

namespace Framework;

/// <summary>One effect in the scene: loaded once, then reused. What is set before its asset arrives holds when it does.</summary>
public sealed class EffectItem
{
    readonly string effectName;
    readonly SceneObject parent;
    /// <summary>
    /// The layer to show it on. Hide moves the object to the hidden layer, and Play brings it back
    /// to this one.
    /// </summary>
    internal int _layer;
    SceneObject? effectObject, target;
    ParticleSystem[] particles = [];
    // The asset's own looks, for the next user.
    (Color Color, float Size, float Speed)[] looks = [];
    Quaternion rotation = Quaternion.Identity;
    Vector3 scale = Vector3.One, positionOffset = Vector3.One;
    /// <summary>Seconds until it is over; below 0 it has no end, or none is known yet.</summary>
    float length = -1;
    float startPlayTime, expireTime;
    float? startSize, playSpeed;
    bool _isPlaying, changeChild = true, useYZero = true, useRotation, isDestroyed, isPaused;

    public Vector3 position { get; private set; }
    public string key { get; private set; } = "";
    public Color? color { get; internal set; }
    internal string Name => effectName;
    internal bool IsPooled;
    /// <summary>Destroyed by its owner, or with the object that it was put under.</summary>
    internal bool IsLost => isDestroyed || effectObject is { IsDestroyed: true };

    public EffectItem(string path, SceneObject parent, int layer)
    {
        (effectName, this.parent, _layer) = (path, parent, layer);
        // Without its asset an effect is over at once.
        ResourceManager.Instance.LoadAsync(path, OnResourceLoaded, (_, _) => length = 0);
    }

    void OnResourceLoaded(string path, ResourceInfo info)
    {
        // The item or its parent may have gone while the asset was loading; nothing would show it
        // now, so the asset is given back.
        if (isDestroyed || !parent.Exists()) { info.Release(); return; }
        if (info.Instantiate(parent) is not { } made)
        {
            length = 0;
            return;
        }
        made.SetLayer(_layer);
        SetEffectObject(made);
    }

    void SetEffectObject(SceneObject made)
    {
        effectObject = made;
        particles = [.. made.GetComponentsInChildren<ParticleSystem>()];
        // Read before any setting below is applied, since Hide restores the asset's look from
        // here. Entry i belongs to particles[i].
        looks = [.. particles.Select(p => (p.StartColor, p.StartSize, p.PlaybackSpeed))];
        foreach (var p in particles)
        {
            // One looping system makes the whole effect endless, even when an earlier one has
            // given a length. An asset without particle systems keeps -1 and is endless too.
            if (p.Loops) { length = -1; break; }
            p.Stop();
            if (p.Duration > length) length = p.Duration + p.Look.Life.Y; // what it threw out last lives on
        }
        SetPosition(position);
        if (color is { } c) SetParticleColor(c);
        SetRotation(rotation);
        SetScale(scale, changeChild);
        if (startSize is { } size) SetEffectStartSize(size);
        if (playSpeed is { } speed) SetPlaySpeed(speed);
        if (isPaused) Pause();
        OnUpdate(); // its target has moved on meanwhile
        // Playing again restarts the clock, so the time spent loading doesn't shorten the effect.
        // An item that was pooled meanwhile is no longer playing and goes out of sight instead.
        if (_isPlaying) Play();
        else
        {
            Stop();
            Hide();
        }
    }

    /// <summary>
    /// While the asset loads, length is -1 and the effect counts as playing; a failed load sets 0
    /// and ends it. With a duration of 2 and a longest life of 1, a single system gives 3: played
    /// at 10, it is over at 13.
    /// </summary>
    public bool IsPlaying => _isPlaying && !IsLost && (length < 0 || Clock.Time - startPlayTime < length);

    public void Play()
    {
        if (effectObject.Exists()) effectObject.SetLayer(_layer);
        (_isPlaying, startPlayTime) = (true, Clock.Time);
        foreach (var p in particles)
        {
            p.Clear();
            p.Play();
        }
    }

    public void Stop()
    {
        _isPlaying = false;
        foreach (var p in particles) p.Stop();
    }

    /// <summary>Back to the asset's own look, out of sight: the next user starts anew.</summary>
    public void Hide()
    {
        _isPlaying = false;
        if (effectObject.Exists()) effectObject.SetLayer(Camera.HiddenLayer);
        // The fields are reset even without an object, so an asset that arrives later starts from
        // these defaults and not from the last user's settings.
        key = "";
        rotation = Quaternion.Identity;
        scale = positionOffset = Vector3.One;
        startSize = playSpeed = null;
        color = null;
        target = null;
        changeChild = useYZero = true;
        useRotation = isPaused = false;
        // Before the asset arrives, and after Destroy, particles is empty and the loop does
        // nothing.
        for (int i = 0; i < particles.Length; i++)
        {
            (particles[i].StartColor, particles[i].StartSize, particles[i].PlaybackSpeed) = looks[i];
            particles[i].EmissionEnabled = true;
        }
        if (!effectObject.Exists()) return;
        (effectObject.Rotation, effectObject.LocalScale) = (Quaternion.Identity, Vector3.One);
        ScaleChildren(Vector3.One);
    }

    /// <summary>
    /// Turns off emission only. Playing time goes on, so an effect with a length can end while it
    /// is paused.
    /// </summary>
    public void Pause() => Emit(false);
    public void Resume() => Emit(true);

    void Emit(bool on)
    {
        isPaused = !on;
        foreach (var p in particles) p.EmissionEnabled = on;
    }

    public void SetPlaySpeed(float speed)
    {
        playSpeed = speed;
        foreach (var p in particles) p.PlaybackSpeed = speed;
    }

    public void SetPosition(Vector3 value)
    {
        position = value;
        if (effectObject.Exists()) effectObject.Position = value;
    }

    public void SetRotation(Quaternion value)
    {
        rotation = value;
        if (effectObject.Exists()) effectObject.Rotation = value;
    }

    public void SetScale(Vector3 value, bool changeChild = true)
    {
        (scale, this.changeChild) = (value, changeChild);
        if (!effectObject.Exists()) return;
        effectObject.LocalScale = value;
        if (changeChild) ScaleChildren(value);
    }

    /// <summary>
    /// Reaches direct children only. Callers must have checked that effectObject exists.
    /// </summary>
    void ScaleChildren(Vector3 value) { for (int i = 0; i < effectObject!.ChildCount; i++) effectObject.GetChild(i).LocalScale = value; }

    public void SetParticleColor(Color value)
    {
        color = value;
        foreach (var p in particles) p.StartColor = value;
    }

    public void SetRenderParticleColor(string name, Color value)
    {
        // The name is only stored; the color goes to all particle systems as their start color. An
        // empty name leaves the color as it is.
        key = name;
        if (name.Length > 0) SetParticleColor(value);
    }

    public void SetEffectStartSize(float value)
    {
        startSize = value;
        foreach (var p in particles) p.StartSize = value;
    }

    public void SetParent(SceneObject parent) { if (effectObject.Exists()) effectObject.SetParent(parent); }
    public void SetTarget(SceneObject? target) => this.target = target;
    public void SetPositionOffset(Vector3 offset) => positionOffset = offset;
    public void SetUseYZero(bool value) => useYZero = value;
    public void SetUseRotation(bool value) => useRotation = value;
    /// <summary>
    /// Takes a Clock.UnscaledTime value, as CheckEffectExpired is given one; playing time runs on
    /// Clock.Time instead.
    /// </summary>
    public void SetExpiredTime(float time) => expireTime = time;
    public bool CheckEffectExpired(float now) => now >= expireTime;

    public void OnUpdate()
    {
        if (target == null || !effectObject.Exists()) return;
        // A target was set but is gone. An effect with a length stays where it was until that has
        // passed.
        if (!target.Exists())
        {
            if (length < 0) _isPlaying = false; // nobody else would end it
            return;
        }
        var at = target.Position + positionOffset;
        // With useYZero the effect stays on height 0: a target at (4, 3, 5) and an offset of (1,
        // 2, 1) give (5, 0, 6).
        SetPosition(useYZero ? at with { Y = 0 } : at);
        // Written past SetRotation on purpose: rotation has to stay the offset from the target, or
        // each update would turn the effect further.
        if (useRotation) effectObject.Rotation = target.Rotation * rotation;
    }

    public void Destroy()
    {
        // isDestroyed also makes a load that is still under way release its asset on arrival.
        if (effectObject.Exists()) effectObject.Destroy();
        (effectObject, particles, isDestroyed) = (null, [], true);
    }
}

/// <summary>Shows effects by asset path and keeps ended ones for the next use.</summary>
public sealed class EffectManager : Component, IManager
{
    const float KeepSeconds = 5;
    const int MostDestroyed = 5;

    readonly List<EffectItem> playingEffects = new(100);
    readonly Dictionary<string, List<EffectItem>> unusedEffects = [];
    SceneObject? effectParent;

    public bool IsInitialized { get; private set; }

    public void Initialize()
    {
        effectParent = new SceneObject("EffectParent");
        effectParent.KeepAcrossScenes();
        IsInitialized = true;
    }

    public void UnInitialize() => Clear();
    public void OnAppFocus(bool focus, float time) { }

    public EffectItem AddEffect(string path, Vector3 position, int layer, Color? color = null, bool autoPlay = true)
    {
        var item = RequireEffect(path, layer);
        item.SetPosition(position);
        if (color is { } c) item.SetParticleColor(c);
        playingEffects.Add(item);
        // Without autoPlay the caller has to call Play before the next Updated, which otherwise
        // pools the item as ended.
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
        // Starts at the target itself; the offset counts from the first OnUpdate with a loaded
        // asset. A null target leaves the effect at zero.
        var item = AddEffect(path, target.Exists() ? target.Position : Vector3.Zero, layer);
        item.SetPositionOffset(positionOffset);
        item.SetTarget(target);
        return item;
    }

    /// <summary>
    /// The item is not in playingEffects, so a direct caller has to update and return it. Needs
    /// Initialize, which makes the parent.
    /// </summary>
    public EffectItem RequireEffect(string path, int layer)
    {
        var item = TakeUnused(path) ?? new EffectItem(path, effectParent!, layer);
        (item._layer, item.IsPooled) = (layer, false);
        return item;
    }

    EffectItem? TakeUnused(string path)
    {
        if (!unusedEffects.TryGetValue(path, out var pool)) return null;
        while (pool.Count > 0)
        {
            // Takes the one pooled last, and drops lost ones on the way.
            var item = pool[^1];
            pool.RemoveAt(pool.Count - 1);
            if (!item.IsLost) return item;
        }
        return null;
    }

    public void RemoveEffect(EffectItem? item) => ReturnEffect(item, Clock.UnscaledTime);

    /// <summary>An effect that has ended by itself is in its pool already: its owner's late removal changes nothing.</summary>
    public void ReturnEffect(EffectItem? item, float now)
    {
        // Without this check a second return would put the item into the pool twice, and two users
        // could then share it.
        if (item == null || item.IsPooled) return;
        item.IsPooled = true;
        playingEffects.Remove(item);
        if (!unusedEffects.TryGetValue(item.Name, out var pool)) unusedEffects[item.Name] = pool = new(20);
        pool.Add(item);
        item.Stop();
        item.Hide();
        // now has to be Clock.UnscaledTime, which CheckExpireEffect compares with: returned at
        // 100, it may be destroyed from 105 on.
        item.SetExpiredTime(now + KeepSeconds);
    }

    protected override void Updated()
    {
        float now = Clock.UnscaledTime;
        // Backwards, because ReturnEffect takes the item out of this list. OnUpdate comes first,
        // so an endless effect that has lost its target is pooled in the same pass.
        for (int i = playingEffects.Count - 1; i >= 0; i--)
        {
            var item = playingEffects[i];
            item.OnUpdate();
            if (!item.IsPlaying) ReturnEffect(item, now);
        }
    }

    /// <summary>Called while the home scene runs: destroys a few of those that nobody has used for a while.</summary>
    public void CheckExpireEffect()
    {
        float now = Clock.UnscaledTime;
        int destroyed = 0;
        foreach (var pool in unusedEffects.Values)
            for (int i = pool.Count - 1; i >= 0; i--)
            {
                if (!pool[i].CheckEffectExpired(now)) continue;
                pool[i].Destroy();
                pool.RemoveAt(i);
                // Spreads the work over several calls: 12 expired effects go as 5, 5 and 2.
                if (++destroyed == MostDestroyed) return;
            }
    }

    public void Clear()
    {
        // Effects still loading find their parent gone and release their asset.
        if (effectParent.Exists()) effectParent.Destroy();
        unusedEffects.Clear();
        playingEffects.Clear();
    }
}
